"""Shieldhorn: a wall on four legs. The shield over its neck is painted to be seen, the horns are meant."""
from kit import *
from families import PREY
import manners, marks, parts

BODY = [
    (-3.95, 1.02, 0, 0.03, 0.035, 0.035, 2),
    (-3.35, 1.20, 0, 0.11, 0.13, 0.13, 2),
    (-2.7, 1.46, 0, 0.24, 0.28, 0.28, 2.1),
    (-2.0, 1.74, 0, 0.46, 0.50, 0.52, 2.2),
    (-1.15, 1.96, 0, 0.78, 0.78, 0.88, 2.3),
    (-0.25, 2.02, 0, 0.94, 0.80, 1.02, 2.3),
    (0.6, 1.92, 0, 0.88, 0.76, 0.96, 2.3),
    (1.2, 1.84, 0, 0.66, 0.66, 0.76, 2.2),
    (1.62, 1.86, 0, 0.44, 0.50, 0.54, 2.1),
    (1.95, 1.90, 0, 0.34, 0.38, 0.40, 2.1),
    (2.2, 1.90, 0, 0.22, 0.24, 0.24, 2),
]
SKULL = [
    (1.55, 1.94, 0, 0.24, 0.28, 0.28, 2.2),
    (1.85, 1.98, 0, 0.40, 0.38, 0.38, 2.4),
    (2.20, 1.94, 0, 0.405, 0.345, 0.34, 2.5),
    (2.55, 1.82, 0, 0.300, 0.285, 0.26, 2.5),
    (2.84, 1.68, 0, 0.190, 0.245, 0.20, 2.4),
    (3.06, 1.54, 0, 0.120, 0.200, 0.16, 2.3),
    (3.22, 1.38, 0, 0.062, 0.130, 0.10, 2.2),
    (3.28, 1.26, 0, 0.025, 0.05, 0.05, 2),
]
JAW = [
    (1.78, 1.70, 0, 0.08, 0.07, 0.07, 2),
    (2.02, 1.67, 0, 0.235, 0.10, 0.19, 2.3),
    (2.34, 1.625, 0, 0.245, 0.06, 0.19, 2.4),
    (2.66, 1.545, 0, 0.175, 0.04, 0.15, 2.4),
    (2.92, 1.455, 0, 0.105, 0.035, 0.10, 2.3),
    (3.09, 1.375, 0, 0.045, 0.025, 0.05, 2),
]
HIND = [
    (-1.20, 2.26, 0.34, 0.18, 0.36, 0.40, 2),
    (-1.10, 1.88, 0.54, 0.35, 0.50, 0.54, 2.1),
    (-0.96, 1.50, 0.62, 0.33, 0.40, 0.46, 2.2),
    (-0.82, 1.20, 0.64, 0.265, 0.29, 0.34, 2.2),
    (-0.92, 0.90, 0.64, 0.215, 0.23, 0.26, 2.2),
    (-1.12, 0.62, 0.64, 0.185, 0.195, 0.21, 2.2),
    (-1.18, 0.42, 0.64, 0.185, 0.195, 0.19, 2.3),
    (-1.11, 0.20, 0.64, 0.215, 0.22, 0.20, 2.5),
    (-1.07, 0.06, 0.64, 0.225, 0.235, 0.21, 2.7),
    (-1.07, 0.0, 0.64, 0.20, 0.21, 0.19, 2.7),
]
FORE = [
    (0.92, 2.00, 0.36, 0.16, 0.30, 0.32, 2),
    (0.84, 1.66, 0.58, 0.265, 0.34, 0.36, 2.1),
    (0.68, 1.34, 0.68, 0.245, 0.28, 0.30, 2.2),
    (0.56, 1.04, 0.69, 0.205, 0.225, 0.25, 2.2),
    (0.66, 0.76, 0.66, 0.175, 0.19, 0.20, 2.2),
    (0.80, 0.48, 0.64, 0.160, 0.175, 0.175, 2.2),
    (0.88, 0.24, 0.63, 0.185, 0.20, 0.18, 2.4),
    (0.92, 0.06, 0.63, 0.205, 0.22, 0.20, 2.6),
    (0.92, 0.0, 0.63, 0.18, 0.195, 0.17, 2.6),
]

HORN = ('#6B5A44', '#F0E3C2')


def skin(p, n, up):
    back, flank, belly = col('#4A362C'), col('#82604A'), col('#BF9F7C')
    dark = col('#2B211D')
    f, s, u = p.T
    h = up + 0.04 * wobble(p, 1.2, 1)
    c = mixed(belly, flank, smooth(0.10, 0.36, h))
    c = mixed(c, back, smooth(0.52, 0.86, h))
    c = mixed(c, dark, smooth(0.80, 0.25, u) * (f < 1.5) * 0.7)
    face = smooth(1.75, 2.0, f)
    c = mixed(c, col('#A9543A'), face * smooth(1.70, 1.95, u + (f - 2.1) * 0.45) * 0.75)
    return mixed(c, col('#3A3129'), smooth(2.88, 3.02, f))  # the beak


def frill(x, y, k):
    """The shield is a shallow bowl that leans back over the neck. Its middle lies at (0, 0)."""
    tilt, t = math.radians(52), 0.0
    for _ in range(24):  # which ring this place lies on
        t += 0.5 * (math.hypot(x / (0.34 + 0.80 * t), y / (0.26 + 1.00 * t)) - 1)
    t = max(0.0, t)
    dish = 0.16 * t * t + 0.07 * t * (x * x - y * y) / max(1e-6, x * x + y * y)
    return P(
        (1.92 - math.cos(tilt) * y + math.sin(tilt) * dish - 0.06 * t) * k,
        x * k,
        (2.08 + math.sin(tilt) * y + math.cos(tilt) * dish - 0.10 * (1 - t)) * k,
    )


def shield(d):
    """Rings from the skull outwards; colours lie on the rings, so that they stay crisp.
    The eyes are patches of their own."""
    rings, seg, k = 7, 26, d.k
    dark, flank, pale = col('#4A2F27'), col('#7E4B36'), col('#E2CDA0')
    p, c = [], []
    for r in range(rings + 1):
        t = (0, 0.16, 0.34, 0.52, 0.70, 0.86, 0.93, 1)[r]
        for i in range(seg + 1):
            a, end = (
                math.pi * (-0.16 + 1.32 * i / seg),
                min(i, seg - i) / seg,
            )  # from one cheek over the top to the other
            edge = (1 + 0.035 * math.cos(TAU * i / 4) * (r == rings)) * (1 - 0.34 * t * (1 - smooth(0, 0.16, end)))
            p.append(frill(math.cos(a) * (0.34 + 0.80 * t) * edge, math.sin(a) * (0.26 + 1.00 * t) * edge, k))
            c.append(pale if r >= 6 else mixed(dark, flank, t / 0.8)[0])
    n = seg + 1
    faces = [(r * n + i, r * n + i + 1, (r + 1) * n + i + 1, (r + 1) * n + i) for r in range(rings) for i in range(seg)]
    front, c = np.array([tuple(v) for v in p]), np.array(c)
    t = np.array([(f[0], f[j], f[j + 1]) for f in faces for j in (1, 2)])
    norm = normals_of(front, t)
    if norm[n * 4 + seg // 2][1] > 0:  # forward is -y
        t, norm = t[:, ::-1], -norm
    behind = front - norm * (0.035 + 0.05 * np.repeat(1 - np.arange(rings + 1) / rings, n))[:, None] * k
    rim = [rings * n + i for i in range(seg)]
    points, size = np.vstack([front, behind]), len(front)
    side = np.array([(a, a + 1, size + a) for a in rim] + [(a + 1, size + a + 1, size + a) for a in rim])
    if (
        np.cross(points[side[0][1]] - points[side[0][0]], points[side[0][2]] - points[side[0][0]]).dot(
            points[rim[0]] - front[n * 3 + seg // 2]
        )
        < 0
    ):
        side = side[:, ::-1]
    d.out.add(front, t, c, norm, 'head', 'skin', 3)
    d.out.add(behind, t[:, ::-1], c * 0.5 + col('#4A362C') * 0.5, -norm, 'head', 'skin', 3)
    d.out.add(points, side, np.vstack([c, c]), None, 'head', 'skin', 3)
    for i in range(2, seg, 3):  # studs along the rim
        at, inner = Vector(front[rings * n + i]), Vector(front[(rings - 3) * n + i])
        way = (at - inner).normalized()
        part = cone(at - way * 0.06 * k, at + way * 0.17 * k, 0.062 * k, 5, 0.6)
        d.add(part, 'head', parts.tinted(part, *HORN, way=way))
    for sign in (1, -1):  # two false eyes
        middle = frill(0.50 * sign, 0.66, k)
        out = (frill(0.50 * sign + 0.05, 0.66, k) - middle).cross(frill(0.50 * sign, 0.71, k) - middle).normalized()
        out = -out if out.y > 0 else out
        for size, tone, lift in ((1, '#E3943A', 0.010), (0.62, '#1D1411', 0.016), (0.26, '#F3E2B4', 0.022)):
            ring = [
                frill(0.50 * sign + math.cos(a) * 0.215 * size, 0.66 + math.sin(a) * 0.27 * size, k) + out * lift * k
                for a in np.arange(14) * TAU / 14
            ]
            fan = [(j, (j + 1) % 14, 14) for j in range(14)]
            if (ring[0] - middle).cross(ring[1] - middle).dot(out) < 0:
                fan = [tuple(reversed(f)) for f in fan]
            d.add((ring + [middle + out * lift * k * 1.3], fan), 'head', tone, True)


def horn(d, rows, bone='head', mirror=True):
    for sign in (1, -1) if mirror else (1,):
        part = loft(
            [
                tuple(x * d.k for x in (r[0], r[1], r[2])) + tuple(x * d.k for x in (r[3], r[3], r[3])) + (2,)
                for r in rows
            ],
            9,
            3,
            least=0.004,
        )
        if sign < 0:
            part = mirrored(part)
        d.add(part, bone, parts.tinted(part, *HORN, way=(0, -1, 0.25)), True)


def extras(d):
    shield(d)
    horn(
        d,
        [
            (2.10, 2.18, 0.22, 0.115),
            (2.28, 2.42, 0.25, 0.105),
            (2.54, 2.60, 0.29, 0.085),
            (2.88, 2.68, 0.32, 0.055),
            (3.24, 2.66, 0.33, 0.012),
        ],
    )
    horn(
        d, [(2.90, 1.80, 0, 0.10), (2.98, 1.96, 0, 0.085), (3.07, 2.10, 0, 0.055), (3.17, 2.21, 0, 0.010)], mirror=False
    )
    for i in range(18):  # two rows of studs along the back
        f = 1.1 - 0.24 * i
        for sign in (1, -1):
            at, n = d.back(f, sign * 0.24 * smooth(-3.6, -1.5, f))
            high = 0.06 + 0.05 * math.sin(math.pi * i / 18)
            part = cone(at - n * 0.03 * d.k, at + (n + Vector((0, 0.3, 0))) * high * d.k, 0.085 * d.k, 5, 0.8)
            d.add(part, None, parts.tinted(part, '#2F241F', '#6E5540', way=n))


CHAINS = [
    ('root', None, [(0, 0, 0), (0.6, 0, 0)]),
    ('hips', 'root', [(-1.0, 1.98, 0), (-0.7, 1.99, 0)]),
    ('spine', 'hips', [(-0.7, 1.99, 0), (-0.15, 2.0, 0), (0.45, 1.94, 0), (1.1, 1.86, 0)]),
    ('neck', 'spine3', [(1.1, 1.86, 0), (1.3, 1.86, 0), (1.48, 1.88, 0), (1.64, 1.90, 0), (1.80, 1.92, 0)]),
    ('head', 'neck4', [(1.80, 1.92, 0), (3.1, 1.6, 0)]),
    ('jaw', 'head', [(2.0, 1.66, 0), (3.05, 1.3, 0)]),
    (
        'tail',
        'hips',
        [
            (-1.6, 1.86, 0),
            (-1.95, 1.76, 0),
            (-2.3, 1.62, 0),
            (-2.65, 1.48, 0),
            (-2.95, 1.36, 0),
            (-3.25, 1.24, 0),
            (-3.55, 1.14, 0),
            (-3.9, 1.03, 0),
        ],
    ),
    ('thigh*', 'hips', [(-1.08, 1.82, 0.48), (-0.80, 1.12, 0.64)]),
    ('shin*', 'thigh*', [(-0.80, 1.12, 0.64), (-1.19, 0.46, 0.64)]),
    ('foot*', 'shin*', [(-1.19, 0.46, 0.64), (-1.06, 0.12, 0.64)]),
    ('toes*', 'foot*', [(-1.06, 0.12, 0.64), (-0.95, 0.08, 0.64), (-0.84, 0.05, 0.64)]),
    ('arm*', 'spine3', [(0.88, 1.68, 0.52), (0.55, 1.00, 0.69)]),
    ('forearm*', 'arm*', [(0.55, 1.00, 0.69), (0.86, 0.38, 0.635)]),
    ('hand*', 'forearm*', [(0.86, 0.38, 0.635), (0.92, 0.12, 0.63)]),
    ('fingers*', 'hand*', [(0.92, 0.12, 0.63), (1.10, 0.05, 0.63)]),
]

@marks.on_skin
def leader(d):
    """It ran a lorry down. The tyre on its horn is what was left."""
    for sign in (1, -1):
        for i in range(3):
            marks.scar(d, [(0.30 - 0.2 * i, 2.35, sign), (0.12 - 0.2 * i, 2.02, sign), (0.08 - 0.2 * i, 1.72, sign)],
                       0.055)
        marks.scar(d, [(2.42, 2.05, sign), (2.66, 1.86, sign)], 0.035)
    tyre = marks.hoop(d.at(2.80, 2.54, 0.315), d.at(0.34, 0.08, 0.03), 0.26 * d.k, 0.07 * d.k, 18)
    d.add(tyre, 'head', parts.tinted(tyre, '#1B1D1F', '#3C4043'), True)
    marks.harpoon(d, -0.5, 0.25, (0.5, 0.5, 1), 1.0)


BEAST = dict(
    PREY,
    multiplier=0.06,
    own=manners.limp,
    nose_down=(46, 1),
    lies=dict(neck1=0.6, neck2=0.9, neck3=1.1, neck4=1.3, head=1.05),
    scale=0.98,
    voxel=0.020,
    fine_from=1.7,
    triangles=2400,
    skin=skin,
    extras=extras,
    leader=leader,
    chains=CHAINS,
    middle=[BODY, SKULL],
    jaw=JAW,
    sides=[HIND, FORE],
    band='#33261F',
    bands=[
        (-3.1, 0.20, 1.0, 0),
        (-2.5, 0.26, 0.80, 0.04),
        (-1.8, 0.32, 0.56, 0.08),
        (-1.0, 0.38, 0.42, 0.1),
        (-0.1, 0.40, 0.36, 0.1),
        (0.75, 0.34, 0.38, 0.06),
    ],
    mouth={},
    eyes=dict(at=(2.30, 2.00), size=0.062, colour='#A8661E', lid='#2A1C17', slant=0.15, slit=False),
    nose=(3.00, 1.62, 0.034),
    claws=[((-0.86, 0.03, 0.64 + a), (0.06, -0.02), 0.075) for a in (-0.14, 0, 0.14)]
    + [((1.12, 0.03, 0.63 + a), (0.05, -0.02), 0.068) for a in (-0.13, 0, 0.13)],
)
