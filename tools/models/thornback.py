"""Thornback: do not stroke, in any direction. A high back under two rows of spears, a small head that knows it."""
from kit import *
from coat import mark, near, scar
from families import BRISTLED
import beasts, parts

BODY = [
    (-4.95, 0.98, 0, 0.02, 0.025, 0.025, 2),
    (-4.30, 1.04, 0, 0.075, 0.085, 0.085, 2),
    (-3.50, 1.18, 0, 0.15, 0.175, 0.175, 2),
    (-2.70, 1.40, 0, 0.27, 0.31, 0.33, 2.1),
    (-1.90, 1.62, 0, 0.47, 0.47, 0.56, 2.2),
    (-1.05, 1.72, 0, 0.70, 0.56, 0.80, 2.3),
    (-0.25, 1.62, 0, 0.78, 0.55, 0.84, 2.3),
    (0.50, 1.40, 0, 0.72, 0.50, 0.72, 2.3),
    (1.10, 1.20, 0, 0.54, 0.42, 0.54, 2.2),
    (1.62, 1.10, 0, 0.36, 0.32, 0.37, 2.1),
    (2.10, 1.08, 0, 0.255, 0.245, 0.27, 2),
    (2.55, 1.11, 0, 0.205, 0.20, 0.205, 2),
    (2.85, 1.14, 0, 0.15, 0.15, 0.15, 2),
]
SKULL = [
    (2.46, 1.14, 0, 0.15, 0.16, 0.16, 2.1),
    (2.68, 1.20, 0, 0.235, 0.200, 0.190, 2.4),
    (2.92, 1.195, 0, 0.250, 0.195, 0.165, 2.5),
    (3.16, 1.135, 0, 0.200, 0.170, 0.135, 2.5),
    (3.38, 1.050, 0, 0.140, 0.145, 0.105, 2.4),
    (3.55, 0.960, 0, 0.090, 0.120, 0.085, 2.3),
    (3.64, 0.860, 0, 0.035, 0.055, 0.05, 2),
]
JAW = [
    (2.58, 1.07, 0, 0.04, 0.04, 0.04, 2),
    (2.72, 1.05, 0, 0.160, 0.05, 0.105, 2.2),
    (2.96, 1.045, 0, 0.165, 0.03, 0.115, 2.4),
    (3.20, 1.005, 0, 0.125, 0.025, 0.095, 2.4),
    (3.40, 0.945, 0, 0.085, 0.02, 0.070, 2.3),
    (3.52, 0.890, 0, 0.035, 0.015, 0.03, 2),
]
HIND = [
    (-1.02, 2.02, 0.30, 0.16, 0.36, 0.38, 2),
    (-0.98, 1.62, 0.48, 0.31, 0.48, 0.48, 2.1),
    (-0.84, 1.24, 0.54, 0.28, 0.34, 0.38, 2.2),
    (-0.78, 0.94, 0.55, 0.215, 0.24, 0.27, 2.2),
    (-0.92, 0.64, 0.55, 0.165, 0.185, 0.20, 2.2),
    (-1.04, 0.38, 0.55, 0.155, 0.17, 0.17, 2.2),
    (-1.00, 0.18, 0.55, 0.185, 0.20, 0.17, 2.4),
    (-0.96, 0.05, 0.55, 0.195, 0.22, 0.18, 2.6),
    (-0.96, 0.0, 0.55, 0.17, 0.19, 0.16, 2.6),
]
FORE = [
    (0.86, 1.36, 0.30, 0.13, 0.25, 0.27, 2),
    (0.82, 1.10, 0.48, 0.215, 0.28, 0.29, 2.1),
    (0.70, 0.82, 0.56, 0.19, 0.21, 0.23, 2.2),
    (0.66, 0.60, 0.56, 0.155, 0.17, 0.18, 2.2),
    (0.74, 0.38, 0.54, 0.135, 0.145, 0.145, 2.2),
    (0.82, 0.19, 0.53, 0.155, 0.165, 0.145, 2.4),
    (0.86, 0.05, 0.53, 0.170, 0.185, 0.15, 2.6),
    (0.86, 0.0, 0.53, 0.15, 0.16, 0.13, 2.6),
]

SPINE = ('#7A2C18', '#F3DFB4')


def skin(p, n, up):
    back, flank, belly = col('#33343B'), col('#5C5A5C'), col('#A9998A')
    dark, ember = col('#222226'), col('#B5482A')
    f, s, u = p.T
    h = up + 0.05 * wobble(p, 1.0, 1)
    c = mixed(belly, flank, smooth(0.10, 0.38, h))
    c = mixed(c, back, smooth(0.50, 0.80, h))
    c = mixed(c, ember, smooth(0.84, 0.99, h) * (f < 2.5) * 0.75)  # the thorns' ground glows
    c = mixed(c, dark, smooth(0.72, 0.25, u) * (f < 1.5) * (f > -2) * 0.8)
    head = smooth(2.66, 2.86, f)
    c = mixed(c, back, head * 0.6)
    return mixed(c, col('#B59B76'), smooth(3.30, 3.38, f + 0.25 * (u - 1.05)))  # the beak


def thorns(d, size=1.0, missing=()):
    """Spears in two rows that lean apart, longest over the hips; the tail ends in four."""
    f, i = 2.02, 0
    while f > -4.25:
        t = (2.02 - f) / 6.3
        long = size * (0.15 + 1.06 * math.exp(-(((f + 0.80) / 1.25) ** 2)) + 0.30 * smooth(-2.2, -3.6, f))
        for sign in (1, -1):
            if (i, sign) in missing:
                long *= 0.32
            side = sign * (0.07 + 0.17 * smooth(2.2, 0.2, f) * smooth(-4.2, -1.8, f))
            at, n = d.back(f, side)
            way = (n + Vector((sign * 0.34, 0.16 + 0.55 * t, 0.10))).normalized()
            foot, tip = at - way * 0.07 * d.k, at + way * long * d.k
            bend = tip + Vector((0, 0.14, -0.02)) * long * d.k
            wide = (0.050 + 0.085 * long) * d.k
            part = cone(foot, bend, wide, 6)
            d.add(part, None, parts.tinted(part, *SPINE, way=way))
        f -= 0.23 + 0.20 * long
        i += 1
    for k, f in enumerate((-4.45, -4.80)):
        for sign in (1, -1):
            at = d.at(f, 0.995 + 0.02 * (1 - k), sign * 0.03)
            tip = at + Vector((sign * 0.62, 0.46, 0.20 + 0.1 * k)) * d.k * size
            part = cone(at, tip, 0.075 * d.k, 6)
            d.add(part, None, parts.tinted(part, *SPINE, way=tip - at))
    for i in range(11):  # a ruff of spears round the neck: nobody comes from the front
        a = math.radians(-130 + 26 * i)
        at, n = near(d, 2.50, 1.14 + math.cos(a), math.sin(a))
        way = (n + Vector((0, -0.42 - 0.1 * (i % 2), 0))).normalized()
        part = cone(at - way * 0.06 * d.k, at + way * (0.50, 0.36)[i % 2] * d.k * size, 0.060 * d.k, 6)
        d.add(part, 'neck4', parts.tinted(part, *SPINE, way=way))
    for sign in (1, -1):  # one from each shoulder, straight out: nobody comes from the side either
        at, n = d.side(0.86, 1.22, sign)
        tip = at + Vector((sign * 0.86, 0.62, 0.10)) * d.k * size
        part = cone(at - n * 0.08 * d.k, tip, 0.115 * d.k, 7)
        d.add(part, 'spine3', parts.tinted(part, *SPINE, way=tip - at))
        for j, (f, u) in enumerate(
            ((0.30, 1.22), (-0.30, 1.34), (-1.70, 1.50), (-2.25, 1.46))
        ):  # studs along the flanks
            at, n = d.side(f, u, sign)
            part = cone(at - n * 0.04 * d.k, at + (n + Vector((0, 0.5, 0.1))) * 0.24 * d.k * size, 0.075 * d.k, 6)
            d.add(part, None, parts.tinted(part, *SPINE, way=n))
        at, n = d.side(2.90, 1.31, sign)  # brows
        part = cone(at - n * 0.03 * d.k, at + Vector((sign * 0.10, 0.12, 0.13)) * d.k, 0.05 * d.k, 5)
        d.add(part, 'head', parts.tinted(part, *SPINE))


def face(d):
    """Embers round the eyes."""
    ring = [
        (2.86, 1.24),
        (2.92, 1.32),
        (3.03, 1.33),
        (3.12, 1.26),
        (3.22, 1.12),
        (3.10, 1.14),
        (2.98, 1.15),
        (2.88, 1.17),
    ]
    mark(d, ring, '#C9602F', lift=0.006)


def extras(d):
    face(d)
    thorns(d)


def boss_extras(d):
    """The oldest one: thorns half as long again, some broken off, and somebody's harpoon still in its shoulder."""
    face(d)
    thorns(d, 1.30, {(7, 1), (9, -1), (10, 1)})
    for i in range(4):
        scar(d, (0.10 - 0.17 * i, 1.66 - 0.02 * i), (-0.20 - 0.17 * i, 1.16), 1, 0.085, 0.05)
    scar(d, (2.96, 1.26), (3.20, 1.04), -1, 0.05, 0.02)
    at, n = d.side(0.40, 1.56, -1)
    way = (n + Vector((0, -0.5, 0.75))).normalized()
    d.add(cone(at - way * 0.2, at + way * 1.45, 0.032, 6), None, '#4A3524')
    d.add(ball(at + way * 0.10, 0.085, (1, 1, 0.6), 1), None, '#8E8880')
    for k in range(3):
        d.add(
            cone(
                at + way * (0.85 + 0.06 * k),
                at + way * 0.8 + Vector((-0.10 + 0.02 * k, 0.10 * (k - 1), -0.48)),
                0.05,
                4,
                0.3,
            ),
            None,
            '#A33A24',
        )


CHAINS = [
    ('root', None, [(0, 0, 0), (0.6, 0, 0)]),
    ('hips', 'root', [(-0.95, 1.72, 0), (-0.6, 1.68, 0)]),
    ('spine', 'hips', [(-0.6, 1.68, 0), (-0.05, 1.56, 0), (0.45, 1.41, 0), (1.05, 1.21, 0)]),
    ('neck', 'spine3', [(1.05, 1.21, 0), (1.45, 1.13, 0), (1.85, 1.09, 0), (2.22, 1.09, 0), (2.60, 1.13, 0)]),
    ('head', 'neck4', [(2.60, 1.13, 0), (3.55, 0.98, 0)]),
    ('jaw', 'head', [(2.66, 1.06, 0), (3.52, 0.89, 0)]),
    (
        'tail',
        'hips',
        [
            (-1.60, 1.66, 0),
            (-2.05, 1.57, 0),
            (-2.50, 1.45, 0),
            (-2.95, 1.32, 0),
            (-3.40, 1.20, 0),
            (-3.85, 1.11, 0),
            (-4.35, 1.03, 0),
            (-4.9, 0.98, 0),
        ],
    ),
    ('thigh*', 'hips', [(-0.96, 1.66, 0.42), (-0.74, 0.90, 0.55)]),
    ('shin*', 'thigh*', [(-0.74, 0.90, 0.55), (-1.05, 0.36, 0.55)]),
    ('foot*', 'shin*', [(-1.05, 0.36, 0.55), (-0.96, 0.10, 0.55)]),
    ('toes*', 'foot*', [(-0.96, 0.10, 0.55), (-0.86, 0.07, 0.55), (-0.76, 0.04, 0.55)]),
    ('arm*', 'spine3', [(0.84, 1.12, 0.44), (0.65, 0.58, 0.56)]),
    ('forearm*', 'arm*', [(0.65, 0.58, 0.56), (0.82, 0.22, 0.53)]),
    ('hand*', 'forearm*', [(0.82, 0.22, 0.53), (0.86, 0.08, 0.53)]),
    ('fingers*', 'hand*', [(0.86, 0.08, 0.53), (1.02, 0.04, 0.53)]),
]

BEAST = dict(
    BRISTLED,
    own=beasts.bristled,
    multiplier=0.052,
    scale=0.97,
    voxel=0.020,
    fine_from=2.5,
    triangles=2600,
    skin=skin,
    extras=extras,
    chains=CHAINS,
    middle=[BODY, SKULL],
    jaw=JAW,
    sides=[HIND, FORE],
    band='#1E1E22',
    bands=[
        (-3.9, 0.22, 1.1, 0.02),
        (-3.2, 0.26, 0.9, 0.05),
        (-2.5, 0.30, 0.72, 0.08),
        (-1.8, 0.34, 0.60, 0.1),
        (-1.0, 0.38, 0.52, 0.12),
        (-0.2, 0.38, 0.50, 0.12),
        (0.55, 0.34, 0.52, 0.08),
        (1.2, 0.26, 0.56, 0.05),
        (1.75, 0.2, 0.6, 0.03),
    ],
    mouth={},
    eyes=dict(at=(2.99, 1.240), size=0.062, colour='#F6D060', lid='#1D1C1F', slant=0.35, slit=False),
    nose=(3.46, 1.03, 0.018),
    claws=[((-0.78, 0.03, 0.55 + a), (0.06, -0.02), 0.065) for a in (-0.12, 0, 0.12)]
    + [((1.03, 0.03, 0.53 + a), (0.05, -0.02), 0.055) for a in (-0.10, 0, 0.10)],
)

BOSS = dict(extras=boss_extras, eyes=dict(BEAST['eyes'], colour='#F7C33A', slant=0.5))
