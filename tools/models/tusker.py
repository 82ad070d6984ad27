"""Woolly Tusker: a hill that breathes. A high dome, a sloping back, wool to the knees and tusks like gates."""
from kit import *
from coat import horn, near, scar, wool
from families import COLOSSUS
import beasts, parts

BODY = [
    (-2.10, 1.98, 0, 0.16, 0.18, 0.26, 2),
    (-1.92, 2.02, 0, 0.52, 0.42, 0.62, 2.1),
    (-1.50, 2.08, 0, 0.82, 0.66, 0.92, 2.2),
    (-0.85, 2.15, 0, 0.97, 0.78, 1.06, 2.2),
    (-0.15, 2.24, 0, 1.02, 0.82, 1.12, 2.2),
    (0.50, 2.36, 0, 1.00, 0.90, 1.14, 2.2),
    (1.00, 2.48, 0, 0.88, 0.92, 1.08, 2.2),
    (1.40, 2.58, 0, 0.68, 0.68, 0.88, 2.1),
    (1.72, 2.66, 0, 0.54, 0.46, 0.66, 2),
    (2.05, 2.74, 0, 0.40, 0.40, 0.48, 2),
]
SKULL = [
    (1.70, 2.76, 0, 0.34, 0.36, 0.40, 2.1),
    (1.92, 2.90, 0, 0.50, 0.62, 0.56, 2.2),
    (2.16, 2.94, 0, 0.53, 0.70, 0.60, 2.3),
    (2.42, 2.80, 0, 0.46, 0.66, 0.58, 2.3),
    (2.66, 2.56, 0, 0.34, 0.46, 0.48, 2.3),
    (2.84, 2.30, 0, 0.20, 0.24, 0.30, 2.2),
]
JAW = [
    (1.90, 2.40, 0, 0.06, 0.06, 0.06, 2),
    (2.08, 2.32, 0, 0.24, 0.12, 0.20, 2.2),
    (2.36, 2.16, 0, 0.22, 0.08, 0.18, 2.2),
    (2.58, 1.98, 0, 0.13, 0.06, 0.13, 2.2),
    (2.70, 1.86, 0, 0.04, 0.03, 0.05, 2),
]
TRUNK = [
    (2.44, 2.66, 0, 0.30, 0.24, 0.30, 2.1),
    (2.70, 2.36, 0, 0.245, 0.21, 0.26, 2.1),
    (2.88, 1.98, 0, 0.195, 0.175, 0.20, 2.1),
    (2.95, 1.56, 0, 0.160, 0.150, 0.160, 2),
    (2.93, 1.16, 0, 0.135, 0.125, 0.130, 2),
    (2.94, 0.80, 0, 0.115, 0.105, 0.105, 2),
    (3.06, 0.52, 0, 0.095, 0.085, 0.085, 2),
    (3.26, 0.43, 0, 0.075, 0.065, 0.065, 2),
    (3.38, 0.48, 0, 0.03, 0.03, 0.03, 2),
]
TAIL = [
    (-1.98, 2.28, 0, 0.10, 0.10, 0.12, 2),
    (-2.16, 2.10, 0, 0.085, 0.08, 0.08, 2),
    (-2.26, 1.78, 0, 0.06, 0.06, 0.06, 2),
    (-2.30, 1.42, 0, 0.045, 0.045, 0.045, 2),
    (-2.32, 1.16, 0, 0.02, 0.02, 0.02, 2),
]
HIND = [
    (-1.42, 2.30, 0.34, 0.20, 0.40, 0.40, 2),
    (-1.36, 1.88, 0.54, 0.37, 0.52, 0.50, 2.1),
    (-1.24, 1.46, 0.58, 0.33, 0.40, 0.40, 2.2),
    (-1.20, 1.12, 0.58, 0.28, 0.31, 0.31, 2.2),
    (-1.30, 0.78, 0.58, 0.24, 0.26, 0.27, 2.2),
    (-1.38, 0.46, 0.58, 0.225, 0.24, 0.24, 2.2),
    (-1.36, 0.22, 0.58, 0.255, 0.28, 0.24, 2.4),
    (-1.33, 0.06, 0.58, 0.275, 0.31, 0.25, 2.6),
    (-1.33, 0.0, 0.58, 0.25, 0.28, 0.23, 2.6),
]
FORE = [
    (1.02, 2.40, 0.34, 0.18, 0.36, 0.38, 2),
    (0.98, 1.94, 0.56, 0.33, 0.42, 0.44, 2.1),
    (0.90, 1.50, 0.62, 0.30, 0.35, 0.36, 2.2),
    (0.86, 1.14, 0.62, 0.26, 0.29, 0.30, 2.2),
    (0.90, 0.78, 0.61, 0.235, 0.25, 0.26, 2.2),
    (0.96, 0.44, 0.60, 0.225, 0.24, 0.24, 2.2),
    (1.00, 0.22, 0.60, 0.255, 0.28, 0.24, 2.4),
    (1.03, 0.06, 0.60, 0.280, 0.31, 0.25, 2.6),
    (1.03, 0.0, 0.60, 0.255, 0.28, 0.23, 2.6),
]


def hair(f, u):
    """Roots and tips: dark wool, and snow that nobody wipes off his back."""
    frost = smooth(2.90, 3.26, u + 0.34 * smooth(0.7, -1.9, f) - 0.24 * smooth(1.7, 2.5, f))
    return mixed(col('#2E211B'), col('#8F8078'), frost)[0], mixed(col('#66493A'), col('#DAD6D0'), frost)[0]


def skin(p, n, up):
    wool, warm, dark, bare = col('#38281F'), col('#56402F'), col('#2A211E'), col('#57463D')
    f, s, u = p.T
    c = mixed(wool, warm, smooth(0.30, 0.70, up + 0.10 * wobble(p, 0.7, 1)))
    frost = smooth(2.88, 3.24, u + 0.08 * wobble(p, 0.5, 2) + 0.34 * smooth(0.7, -1.9, f))
    c = mixed(c, col('#BDB6AF'), frost * smooth(2.6, 2.2, f))
    c = mixed(c, dark, smooth(1.15, 0.75, u))  # bare feet
    face = smooth(2.36, 2.52, f) * smooth(3.12, 2.94, u)
    c = mixed(c, bare, face)
    c = mixed(c, dark, face * (0.30 + 0.30 * np.sin(u * 40)) * smooth(2.4, 2.2, u))  # the trunk's folds
    return mixed(c, dark, face * smooth(0.16, 0.05, np.hypot(f - 2.52, u - 2.74)) * 0.8)  # round the eyes


def flanks(d):
    """Tier over tier, longest below; between the legs it hangs free."""
    for sign in (1, -1):
        for row, (u, s, long, step, ends) in enumerate(
            (
                (1.30, 1.4, 0.86, 0.17, (-1.98, 1.48)),
                (1.62, 1.4, 0.80, 0.20, (-2.04, 1.66)),
                (1.98, 1.4, 0.74, 0.22, (-2.10, 1.78)),
                (2.34, 1.4, 0.70, 0.23, (-2.06, 1.84)),
                (2.74, 1.3, 0.66, 0.24, (-1.90, 1.74)),
                (3.16, 1.2, 0.62, 0.25, (-1.64, 1.56)),
            )
        ):
            for i in range(int((ends[1] - ends[0]) / step) + 1):
                f = ends[0] + (i + 0.5 * (row % 2)) * step
                at, n = near(d, f, u + 0.07 * math.sin(f * 5), sign * s)
                yield at, n, long * (1 + 0.16 * math.sin(f * 3.1 + 1)), 0.31


def back(d):
    for i in range(14):
        f = 1.44 - 0.235 * i
        for s in (-0.34, 0, 0.34):
            at, n = d.back(f + 0.10 * (s != 0), s * (1 - 0.02 * i))
            yield at, n, 0.50, 0.36
    for f, u, s in ((-2.3, 2.3, 0.3), (-2.3, 2.3, -0.3), (-2.3, 1.9, 0.36), (-2.3, 1.9, -0.36), (-2.3, 2.1, 0)):
        yield *near(d, f, u, s), 0.62, 0.34


def crown(d):
    """The dome's cap, down to the brows."""
    for k, (u, f, wide) in enumerate(
        (
            (3.00, 3.1, 0.36),
            (3.25, 3.05, 0.46),
            (3.52, 2.9, 0.52),
            (3.78, 2.6, 0.56),
            (3.9, 2.25, 0.60),
            (3.9, 1.9, 0.56),
        )
    ):
        for i in range(5 - k % 2):
            yield *near(d, f, u, wide * (i / (2 - 0.5 * (k % 2)) - 1)), 0.50, 0.25


def ears(d, torn=()):
    """Small ones: it is cold where they live."""
    for sign in (1, -1):
        at, n = near(d, 2.02, 2.92, sign * 1.2)
        size = 0.44 * d.k
        rim = [(0, 0.55), (-0.42, 0.62), (-0.80, 0.30), (-0.92, -0.25), (-0.70, -0.85), (-0.36, -1.10), (-0.06, -0.62)]
        if sign in torn:
            rim[2:4] = [(-0.62, 0.40), (-0.40, 0.06), (-0.86, -0.16)]
        place = lambda f, u, out: at + Vector((sign * (0.02 + out - 0.34 * f), -f * 0.92, u)) * size - n * 0.02 * d.k
        verts = [place(f, u, 0) for f, u in rim] + [place(-0.42, -0.12, 0.10), place(-0.42, -0.12, -0.06)]
        k = len(rim)
        faces = [(i, (i + 1) % k, k) for i in range(k)] + [((i + 1) % k, i, k + 1) for i in range(k)]
        if (verts[1] - verts[0]).cross(verts[k] - verts[0]).x * sign < 0:
            faces = [tuple(reversed(f)) for f in faces]
        d.add((verts, faces), 'head', parts.tinted((verts, faces), '#6A4A3A', '#4E382D', way=(sign, 0.6, 0)), True)


TUSK = [
    (2.42, 2.42, 0.26, 0.10),
    (2.66, 2.02, 0.36, 0.135),
    (2.92, 1.58, 0.52, 0.130),
    (3.28, 1.28, 0.70, 0.118),
    (3.68, 1.24, 0.80, 0.100),
    (3.98, 1.46, 0.76, 0.080),
    (4.10, 1.82, 0.60, 0.055),
    (4.04, 2.12, 0.42, 0.012),
]


def coat(d):
    wool(d, flanks(d), hair, 3)
    wool(d, back(d), hair, 4, down=(0, 1, -0.25), away=0.05)
    wool(d, crown(d), hair, 5, away=0.06, bone='head')
    chest = [(f, u, s) for f, u in ((1.75, 1.55), (1.85, 1.85), (1.95, 2.15)) for s in (-0.42, -0.14, 0.14, 0.42)]
    wool(d, [(*near(d, *place), 0.56, 0.30) for place in chest], hair, 10)
    for sign in (1, -1):  # breeches, a beard, brows
        legs = [(-1.5, 1.02), (-1.28, 1.04), (-1.08, 1.06), (0.68, 1.06), (0.88, 1.04), (1.08, 1.02)]
        wool(d, [(*near(d, f, u, sign * 1.2), 0.44, 0.28) for f, u in legs], hair, 6)
        beard = [(1.84, 2.56), (1.98, 2.48), (2.12, 2.42), (2.26, 2.38)]
        wool(d, [(*near(d, f, u, sign * 1.2), 0.56, 0.22) for f, u in beard], hair, 7, bone='head')
        cheeks = [(1.92, 2.90), (2.06, 2.76), (2.22, 2.66)]
        wool(d, [(*near(d, f, u, sign * 1.2), 0.52, 0.28) for f, u in cheeks], hair, 9, bone='head')
        wool(d, [(*near(d, 2.50, 2.86, sign * 1.2), 0.20, 0.14)], hair, 7, down=(0.3 * sign, 0.5, -0.5), bone='head')
    for sign in (1, -1):
        nostril, _ = d.hit(d.at(9, 0.485, 0.026 * sign), (0, 1, 0))
        d.add(ball(nostril + d.to_tip(nostril), 0.020 * d.k, (0.8, 0.5, 1), 1), None, parts.PUPIL, True)
    end = d.at(-2.31, 1.34)
    wool(
        d,
        [(end, Vector((math.cos(a), math.sin(a), 0)), 0.52, 0.13) for a in (0, 1.26, 2.5, 3.8, 5.0)],
        hair,
        8,
        away=0.04,
    )


def extras(d):
    coat(d)
    ears(d)
    horn(d, TUSK, way=(0, -1, 0.1))


def boss_extras(d):
    """The old bull: one tusk lost in a fight, the other longer, frost all over, and claws that nearly had him."""
    coat(d)
    ears(d, (1,))
    long = [(f + 0.10 * i, u, s * 1.08, w * 1.18) for i, (f, u, s, w) in enumerate(TUSK)]
    whole, broken = long[:-1] + [(4.62, 2.46, 0.30, 0.012)], long[:4] + [(3.78, 1.17, 0.82, 0.115)]
    for rows, sign in ((whole, -1), (broken, 1)):
        horn(d, [(f, u, s * sign, w) for f, u, s, w in rows], mirror=False, way=(0, -1, 0.1))
    for i in range(3):
        scar(d, (2.62 + 0.10 * i, 2.98 - 0.13 * i), (2.28 + 0.08 * i, 2.46 - 0.06 * i), -1, 0.075, 0.05)


CHAINS = [
    ('root', None, [(0, 0, 0), (0.6, 0, 0)]),
    ('hips', 'root', [(-1.30, 2.10, 0), (-0.9, 2.14, 0)]),
    ('spine', 'hips', [(-0.9, 2.14, 0), (-0.25, 2.22, 0), (0.40, 2.34, 0), (1.15, 2.50, 0)]),
    ('neck', 'spine3', [(1.15, 2.50, 0), (1.36, 2.58, 0), (1.54, 2.64, 0), (1.70, 2.72, 0), (1.86, 2.80, 0)]),
    ('head', 'neck4', [(1.86, 2.80, 0), (2.62, 2.66, 0)]),
    ('jaw', 'head', [(2.02, 2.40, 0), (2.68, 1.90, 0)]),
    (
        'trunk',
        'head',
        [
            (2.62, 2.50, 0),
            (2.84, 2.12, 0),
            (2.94, 1.74, 0),
            (2.95, 1.36, 0),
            (2.93, 0.98, 0),
            (3.00, 0.64, 0),
            (3.32, 0.45, 0),
        ],
    ),
    ('tail', 'hips', [(-2.0, 2.24, 0), (-2.18, 2.05, 0), (-2.26, 1.75, 0), (-2.30, 1.45, 0), (-2.32, 1.16, 0)]),
    ('thigh*', 'hips', [(-1.36, 2.02, 0.46), (-1.10, 1.14, 0.58)]),
    ('shin*', 'thigh*', [(-1.10, 1.14, 0.58), (-1.40, 0.42, 0.58)]),
    ('foot*', 'shin*', [(-1.40, 0.42, 0.58), (-1.32, 0.12, 0.58)]),
    ('toes*', 'foot*', [(-1.32, 0.12, 0.58), (-1.18, 0.08, 0.58), (-1.06, 0.05, 0.58)]),
    ('arm*', 'spine3', [(0.90, 1.98, 0.52), (0.74, 1.16, 0.62)]),
    ('forearm*', 'arm*', [(0.74, 1.16, 0.62), (0.97, 0.42, 0.60)]),
    ('hand*', 'forearm*', [(0.97, 0.42, 0.60), (1.03, 0.12, 0.60)]),
    ('fingers*', 'hand*', [(1.03, 0.12, 0.60), (1.26, 0.05, 0.60)]),
]

BEAST = dict(
    COLOSSUS,
    own=beasts.colossus,
    puppet=beasts.Trunked,
    multiplier=0.058,
    lies=dict(head=0.74, neck4=0.74, neck3=0.74, neck2=0.76, neck1=0.78),
    scale=1.0,
    voxel=0.022,
    fine_from=2.2,
    triangles=2600,
    hide='wool',
    skin=skin,
    extras=extras,
    chains=CHAINS,
    middle=[BODY, SKULL],
    jaw=JAW,
    sides=[HIND, FORE],
    crests=[TRUNK, TAIL],
    band='#2E1D17',
    bands=[],
    mouth={},
    eyes=dict(at=(2.50, 2.74), size=0.066, colour='#D08A28', lid='#2E201A', slant=0.12, slit=False),
    nose=(2.5, 2.5, 0.001),  # it has a trunk
    claws=[((-1.08, 0.05, 0.58 + a), (0.05, -0.02), 0.085) for a in (-0.16, 0, 0.16)]
    + [((1.29, 0.05, 0.60 + a), (0.05, -0.02), 0.085) for a in (-0.16, 0, 0.16)],
)

BOSS = dict(extras=boss_extras, eyes=dict(BEAST['eyes'], colour='#E8E2D0', slant=0.3))
