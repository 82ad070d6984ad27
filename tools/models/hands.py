"""The hunter's hands in gloves: round the first rifle, with sleeves that leave the picture, and at rest.
Places are (forward, up, side)."""
from turned import *
from mould import *

GLOVE, WORN, CUFF, CLOTH, SEAM = '#3A3630', '#8A7658', '#5A3A24', '#737B5C', '#525A42'
SKIN = '#BE8C6C'


def finger(path):
    """Rows along it, thick at the joints; where the glove ends; its knuckle, where it bends outwards."""
    rows = curve(path, 4)
    rows[:, 3] *= 1 - 0.07 * np.sin(np.pi * (np.arange(len(rows)) % 4) / 4)
    gone = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(rows[:, :3], axis=0), axis=1))])
    bend = rows[4, :3] - (rows[0, :3] + rows[8, :3]) / 2
    knuckle = rows[4, :3] + bend / np.linalg.norm(bend) * 0.45 * rows[4, 3]
    return rows, int(np.argmin(abs(gone - 0.52 * gone[-1]))), knuckle


def gloved(out, fingers, palm, wrist, count, seg=7, step=2, cloth=GLOVE, worn=WORN, isWhole=False, bone=None):
    """A glove, and the fingertips that look out of its seams, if it isn't whole."""
    fingers = [finger(path) for path in fingers]

    def glove(q):
        d = limb(q, wrist[0][:3], wrist[1][:3], wrist[0][3], wrist[1][3])
        for a, b in zip(wrist[1:], wrist[2:]):
            d = melted(d, limb(q, a[:3], b[:3], a[3], b[3]), 0.010)
        for at, size in palm:
            d = melted(d, mass(q, at, size), 0.012)
        for rows, end, knuckle in fingers:
            one = limb(q, rows[0, :3], rows[1, :3], *(rows[:2, 3] + 0.0012))
            for i in range(1, end):
                one = np.minimum(one, limb(q, rows[i, :3], rows[i + 1, :3], *(rows[i : i + 2, 3] + 0.0012)))
            one = melted(one, np.linalg.norm(q - knuckle, axis=1) - 0.80 * rows[4, 3], 0.002)
            d = melted(d, one, 0.0035)
        return d

    every = np.vstack([*[rows[: end + 1] for rows, end, _ in fingers], wrist])
    low, high = (every[:, :3] - every[:, 3:]).min(0) - 0.012, (every[:, :3] + every[:, 3:]).max(0) + 0.012
    box = (low[2], -high[0], low[1]), (high[2], -low[0], high[1])
    p, t, n = moulded(glove, *box, 0.0028, count, symmetric=False)
    rgb = mixed(np.tile(col(cloth), (len(p), 1)), col(worn), 0.18 * smooth(-0.1, 0.9, wobble(p, 0.035, 8)))
    far = [np.linalg.norm(p - P(*knuckle[[0, 2, 1]]), axis=1) / rows[4, 3] for rows, _, knuckle in fingers]
    rgb = mixed(rgb, col(worn), 0.85 * smooth(1.05, 0.70, np.min(far, axis=0)))
    out.add(p, t, rgb, n, bone)
    for rows, end, _ in fingers:
        first = len(rows) - 1 - step * math.ceil((len(rows) - 1 - end) / step)
        on = (rows[-1] - rows[-2])[:3] / np.linalg.norm((rows[-1] - rows[-2])[:3])
        r = rows[-1, 3]
        round_end = [(*(rows[-1, :3] + on * r * far), r * thin) for far, thin in ((0.55, 0.80), (0.92, 0.36))]
        tip = pipe([*map(tuple, rows[max(first, 0) :: step]), *round_end], seg, 1)
        out.part(tip, col(cloth if isWhole else SKIN), True, weights=bone)
        if isWhole:
            continue
        way = (rows[end + 1] - rows[end - 1])[:3] / np.linalg.norm((rows[end + 1] - rows[end - 1])[:3])
        seam = [(*(rows[end, :3] + way * far), rows[end, 3] + off)
                for far, off in ((-0.001, 0.0023), (0.0075, 0.0026))]
        solid(out, [pipe(seam, seg, 1)], cloth, 'plain', crease=50, weights=bone)


def at_rest(side):
    """Fingers and wrist beside the body, closed as far as a rifle needs it. side: 1 left, -1 right."""
    wrist, on = np.array((0.020, 1.010, 0.485)), np.array((0.217, -0.826, 0.522))
    ahead, inwards = np.array((1, 0, 0)), np.array((0, -0.534, -0.845))
    place = lambda along, off, bent, r: (*((wrist + on * along + ahead * off + inwards * bent) * (1, 1, side)), r)
    fingers = [
        [place(0.020, 0.5 * off, 0, 0.0170), place(0.070, off, 0, 0.0125),
         *(place(0.070 + far * long, off, bent * long, r)
           for far, bent, r in ((0.34, 0.14, 0.0108), (0.50, 0.46, 0.0100), (0.38, 0.76, 0.0084)))]
        for off, long in ((0.031, 0.074), (0.011, 0.082), (-0.009, 0.077), (-0.028, 0.062))
    ]
    thumb = [place(0.015, 0.014, 0.004, 0.0170), place(0.045, 0.040, 0.010, 0.0135), place(0.072, 0.050, 0.020, 0.0115),
             place(0.094, 0.047, 0.032, 0.0090)]
    return [*fingers, thumb], [place(-0.042, 0, 0, 0.037), place(-0.010, 0, 0, 0.030), place(0.020, 0, 0, 0.026)]


def hand(fingers, palm, wrist, sleeve):
    out = Surface()
    gloved(out, fingers, palm, wrist, 400)
    a, b = np.array(wrist[-2]), np.array(wrist[-1])
    solid(
        out,
        [
            pipe(
                [(*(a + (b - a) * t)[:3], r) for t, r in ((0.25, 0.031), (0.30, 0.035), (0.75, 0.036), (0.82, 0.032))],
                12,
                1,
            )
        ],
        CUFF,
        'plain',
        crease=50,
    )

    def folds(p, rgb):
        return mixed(rgb, col(SEAM), 0.6 * smooth(0.1, 0.9, wobble(p * (1, 1.6, 1), 0.06, 3)))

    fine, fold = curve(sleeve, 16), np.arange(13)  # cloth lies in folds, which are closest above the hand
    rows = fine[np.round((len(fine) - 1) * (fold / 12) ** 1.6).astype(int)]
    rows[:, 3] *= 1 + 0.15 * (0.5 - fold % 2) * (fold > 0)
    rows[:, :3] += 0.004 * np.stack([np.sin(2.4 * fold), np.cos(2.4 * fold), np.sin(1.7 * fold)], 1)
    solid(out, [pipe([tuple(r) for r in rows], 12, 1)], CLOTH, 'plain', paint=folds, crease=70)
    return out


def left():
    fingers = [
        [
            (f, -0.014, 0.012, 0.0105),
            (f + 0.001, -0.020, -0.018, 0.0105),
            (f + 0.002, -0.001, -0.0365, 0.0100),
            (f + 0.001, 0.022, -0.0375, 0.0092),
            (f, 0.037, -0.0295, 0.0080),
        ]
        for f in (0.336, 0.314, 0.292, 0.271)
    ]
    fingers.append(
        [
            (0.258, -0.012, 0.018, 0.0130),
            (0.284, 0.000, 0.0355, 0.0118),
            (0.312, 0.013, 0.0385, 0.0105),
            (0.336, 0.021, 0.0365, 0.0088),
        ]
    )
    return hand(
        fingers,
        [((0.300, -0.020, 0.000), (0.046, 0.015, 0.030))],
        [(0.290, -0.022, 0.008, 0.026), (0.250, -0.045, 0.032, 0.027), (0.205, -0.072, 0.058, 0.029)],
        [
            (0.222, -0.062, 0.048, 0.037),
            (0.12, -0.125, 0.105, 0.046),
            (-0.02, -0.21, 0.175, 0.056),
            (-0.16, -0.29, 0.24, 0.064),
        ],
    )


def right():
    fingers = [
        [
            (f - 0.028, u - 0.004, -0.022, 0.0105),
            (f + 0.006, u + 0.004, -0.0305, 0.0102),
            (f + 0.0295, u + 0.010, -0.012, 0.0098),
            (f + 0.0285, u + 0.010, 0.013, 0.0092),
            (f + 0.008, u + 0.005, 0.0275, 0.0080),
        ]
        for f, u in ((-0.089, -0.020), (-0.103, -0.043), (-0.113, -0.066))
    ]
    fingers.append(
        [
            (-0.100, 0.000, -0.024, 0.0110),
            (-0.050, 0.002, -0.0285, 0.0100),
            (-0.010, -0.008, -0.020, 0.0092),
            (0.010, -0.015, -0.004, 0.0080),
        ]
    )
    fingers.append(
        [
            (-0.134, 0.000, -0.014, 0.0135),
            (-0.122, 0.045, -0.006, 0.0120),
            (-0.098, 0.0535, 0.010, 0.0108),
            (-0.072, 0.040, 0.0270, 0.0090),
        ]
    )
    return hand(
        fingers,
        [((-0.126, -0.035, -0.010), (0.020, 0.040, 0.024)), ((-0.098, -0.042, 0.000), (0.019, 0.036, 0.0165))],
        [(-0.130, -0.032, -0.008, 0.027), (-0.175, -0.052, -0.020, 0.027), (-0.225, -0.074, -0.036, 0.029)],
        [
            (-0.205, -0.066, -0.030, 0.038),
            (-0.32, -0.115, -0.065, 0.047),
            (-0.47, -0.175, -0.115, 0.057),
            (-0.62, -0.24, -0.16, 0.064),
        ],
    )


def bolting():
    """The right hand, closed round the knob of the bolt."""
    fingers = [
        [
            (f, 0.046, -0.104, 0.0105),
            (f + 0.002, 0.060, -0.084, 0.0105),
            (f + 0.003, 0.052, -0.060, 0.0100),
            (f + 0.002, 0.030, -0.050, 0.0090),
        ]
        for f in (-0.040, -0.061, -0.082, -0.101)
    ]
    fingers.append(
        [
            (-0.100, 0.020, -0.106, 0.0130),
            (-0.085, 0.008, -0.084, 0.0120),
            (-0.064, 0.010, -0.062, 0.0105),
            (-0.048, 0.018, -0.050, 0.0088),
        ]
    )
    return hand(
        fingers,
        [((-0.074, 0.030, -0.100), (0.036, 0.026, 0.020)), ((-0.066, 0.034, -0.074), (0.030, 0.018, 0.020))],
        [(-0.088, 0.022, -0.112, 0.026), (-0.130, -0.002, -0.136, 0.027), (-0.178, -0.028, -0.160, 0.029)],
        [
            (-0.160, -0.018, -0.151, 0.038),
            (-0.28, -0.085, -0.205, 0.047),
            (-0.42, -0.165, -0.255, 0.057),
            (-0.56, -0.24, -0.30, 0.064),
        ],
    )
