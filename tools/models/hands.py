"""The shooter's gloved hands round the first rifle, with sleeves that leave the picture. Places are (forward, up, side)."""
from turned import *

GLOVE, PALM, CUFF, CLOTH, SEAM = '#2F251D', '#4C3827', '#1D1815', '#3E432F', '#272B20'


def hand(fingers, palm, wrist, sleeve):
    shape = [pipe(f, 8, 3) for f in fingers]
    for at, size in palm:
        shape.append(ball(P(at[0], at[2], at[1]), 1, (size[2], size[0], size[1])))
    shape.append(pipe(wrist, 10, 3))

    def paint(p, rgb):  # worn knuckles
        return mixed(rgb, col(PALM), 0.55 * smooth(-0.2, 0.8, wobble(p, 0.035, 8)))

    out = solid(Surface(), shape, GLOVE, 'plain', carve=(0.0028, 900), paint=paint, crease=85)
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

    rows = curve(sleeve, 4)
    rows[:, 3] *= 1 + 0.06 * np.cos(np.arange(len(rows)) * 2.2)  # cloth lies in folds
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
