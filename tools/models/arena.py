"""The arena, where hunters shoot at each other: the research station at the foot of the valley's fall. Ground, rock, water and
air are those of valley.py.

Eight places lie in a ring, two in the house in its middle. Each place of the ring looks past the edge of its cover at one
neighbour, at the house and at two places beyond; its cover, the house and the fallen tower hide the others. Who steps aside
by 'hide' metres stands behind his cover. tools/models/sights counts who sees whom and fails where it is unfair.
"""
import functools

from yard import *
import valley
from valley import BLADES, GREENS, PAL, TURF, fir, from_line, ground, height, lattice, tent, trunk

ROOF, RAW, PLANK, BRICK = '#5F8F8C', '#B9BFAF', '#9C917A', '#B5A88F'
HOUSE, HOUSE_YAW = (6, 205), -6
GROUND_FLOOR, UPPER_FLOOR = 2.45, 6.0
FOOT, BRIDGE = (12.5, 171.5), ((-41, 2.3, 214), (-10, 2.2, 210))


def of_house(x, z):
    a = math.radians(HOUSE_YAW)
    return HOUSE[0] + math.cos(a) * x + math.sin(a) * z, HOUSE[1] - math.sin(a) * x + math.cos(a) * z


# at; yaw: along which he steps, and looks at first; side of the cover (1: right); hide: metres to step behind it; floor:
# its height, where he does not stand on the ground; lift: metres above the ground.
PLACES = [
    dict(name='Tents', at=(-43, 221), yaw=106, side=1, hide=2.4),
    dict(name='Rocks', at=(-28, 246), yaw=145, side=-1, hide=2.4, lift=1.3),
    dict(name='Pump', at=(28, 250), yaw=200, side=1, hide=2.4, lift=0.7),
    dict(name='Greenhouse', at=(40, 228), yaw=233, side=-1, hide=2.4, lift=1.2),
    dict(name='Tank', at=(44, 196), yaw=285, side=1, hide=2.4, lift=2.5),
    dict(name='Hut', at=(28, 170), yaw=-34, side=-1, hide=2.4),
    dict(name='Reels', at=(-2, 164), yaw=13, side=1, hide=2.4, lift=0.9),
    dict(name='Landing', at=(-25, 186), yaw=60, side=-1, hide=2.4, lift=0.3),
    dict(name='Upstairs', at=of_house(-2, 4.15), yaw=-6, side=1, hide=3.3, floor=UPPER_FLOOR),
    dict(name='Court', at=of_house(0.6, -7.9), yaw=172, side=1, hide=4.2, floor=GROUND_FLOOR),
]


def feet(place):
    """Where he stands: x, y, z."""
    x, z = place['at']
    return x, place.get('floor', height(x, z) + place.get('lift', 0)), z


# Who is meant to see whom.
SIGHTS = [
    (0, 1), (2, 3), (4, 5), (6, 7), (0, 3), (0, 5), (1, 4), (1, 6), (2, 5), (2, 7), (3, 6), (4, 7), (8, 0), (8, 1), (8, 2), (8, 3), (9, 4),
    (9, 5), (9, 6), (9, 7),
]  # fmt: skip


@functools.cache
def lines():
    """Where those stand who see each other: x, y, z of both."""
    at = [feet(p) for p in PLACES]
    return np.array([at[i] for i, _ in SIGHTS]), np.array([at[j] for _, j in SIGHTS])


def free(x, z, wide=1.0, behind=20):
    """How high a thing of this width may stand without hiding anybody, and without standing right behind him."""
    a, b = lines()
    way = b - a
    far = np.hypot(way[:, 0], way[:, 2])
    dx, dz = x - a[:, 0], z - a[:, 2]
    along, aside = (dx * way[:, 0] + dz * way[:, 2]) / far, abs(dx * way[:, 2] - dz * way[:, 0]) / far
    t = along / far
    low = np.where(
        (t > 0) & (t < 1), a[:, 1] + way[:, 1] * t + 0.5 + 1.1 * np.minimum(t, 1 - t) - height(x, z), 0
    )  # from eyes to knees
    return float(np.min(np.where((along > -behind) & (along < far + behind) & (aside < wide + 0.5), low, 99.0)))


def block(s, x0, x1, y0, y1, z0, z1, c, by=0.04, taper=0.0):
    """A box on the side s."""
    return box(min(s * x0, s * x1), max(s * x0, s * x1), y0, y1, z0, z1, c, by, taper)


def crate(size, c=None, band=PAL['dark']):
    """Of boards, with battens. Its middle is the origin of its floor."""
    h, c = size / 2, c or rng.choice([PLANK, '#C2B491', '#B3A584', '#9CC4B8'])
    out = [box(-h, h, 0, size, -h, h, c, 0.06, 0.01, open_below=True)]
    for y in (0.08 * size, 0.82 * size):
        out.append(box(-h - 0.025, h + 0.025, y, y + 0.10 * size, -h - 0.025, h + 0.025, tint(c, 0.05) * 0.82))
    return out + [box(-0.12, 0.12, 0.38 * size, 0.62 * size, -h - 0.035, h + 0.035, band)]


def core(s, c, high=2.1, end=4.1, start=0.72):
    """What no shot goes through, inside the things that are seen: a bay that is open to the back."""
    return [
        block(s, start, end, -0.4, high, 1.1, 1.35, c),
        block(s, start + 0.28, start + 0.48, -0.4, high, 0.4, 1.1, c),
        block(s, end - 0.35, end, -0.4, high, -1.5, 1.4, c),
    ]


# Covers: seen from who stands at the origin and looks along +z; s is the side.


def screen(x0, x1, z, c, high=2.5):
    """Something pale at his back: his outline stands out against it, also in the shade of the cliffs."""
    n = max(1, round((x1 - x0) / 1.4))
    out = [beam((x, -0.3, z - 0.06), (x, high + 0.15, z - 0.06), 0.08, PAL['wood']) for x in np.linspace(x0, x1, n + 1)]
    for k in range(n):
        a, b = x0 + (x1 - x0) * k / n, x0 + (x1 - x0) * (k + 1) / n
        out.append(box(a, b, 0.05, high - 0.12 * (k % 2), z - 0.03, z + 0.03, tint(c, 0.05)))
    return out


def behind_crates(s):
    out = core(s, PLANK, 1.95, 4.2) + screen(-3.2, 2.6, -3.0, PAL['canvas'])
    for x, z, y, size, yaw in (
        (1.36, 1.5, 0, 1.15, 3), (2.45, 1.5, 0, 1.2, -4), (3.65, 1.5, 0, 1.2, 2), (1.34, 1.46, 1.15, 1.02, -6), (2.42, 1.5, 1.2, 1.0, 5),
        (3.6, 1.45, 1.2, 0.95, -3), (4.15, 0.35, 0, 1.1, 4), (4.1, -0.85, 0, 1.15, -5), (4.15, 0.3, 1.1, 0.95, 8), (4.1, -0.8, 1.15, 0.9, 0),
        (1.34, 0.62, 0, 0.62, 6), (1.34, 0.64, 0.62, 0.6, -5), (1.36, 0.62, 1.22, 0.56, 9), (3.4, 2.9, 0, 1.0, 24),
    ):  # fmt: skip
        out.append(put(crate(size, rng.choice(['#D9D2B8', '#CFC6A8', '#B9D2C6', '#DCCFAE'])), (s * x, y, z), s * yaw))
    v = np.array(
        [
            (s * 1.75, 2.3, 0.95),
            (s * 3.2, 2.42, 0.95),
            (s * 3.3, 2.35, 2.1),
            (s * 1.8, 2.28, 2.1),
            (s * 1.75, 1.5, 0.86),
            (s * 3.2, 1.3, 0.84),
        ]
    )
    faces = [(0, 3, 2, 1), (4, 0, 1, 5)]
    return out + [(v, [f[::s] for f in faces] + [f[::-s] for f in faces], [tint('#86B5AC', 0.05)] * 4)]  # a sheet


def behind_rocks(s):
    out = core(s, PAL['stone'], 1.5, 4.0, 1.15)
    for x, y, z, size, flat in (
        (2.05, 0.6, 1.65, 1.3, 1.3), (3.2, 0.7, 1.7, 1.6, 1.25), (4.5, 0.5, 0.5, 1.5, 1.25), (4.6, 0.3, -1.2, 1.3, 1.1), (1.28, 0.7, 1.2, 0.62, 1.9), (4.2, 0.0, 2.6, 1.5, 0.8),
        (-1.9, -0.9, 2.0, 1.2, 0.7),
    ):  # fmt: skip
        out.append(blob((s * x, y, z), size, tint(PAL['pale'], 0.06), flat, 0.13))
    for _ in range(16):  # the shelf he stands on
        a, far = rnd(0, TAU), rnd(0.6, 3.0)
        out.append(
            blob(
                (far * math.cos(a), -1.15, far * math.sin(a) - 0.4),
                rnd(1.3, 1.9),
                tint(PAL['pale'], 0.06) * 0.85,
                0.6,
                0.1,
            )
        )
    return out + [drum((0, -0.3), 3.0, -1.6, -0.02, PAL['pale'], 2.7, 11, 0.03)]


def behind_wall(s):
    """A wall of the pump house, with pipes."""
    out = [
        block(s, 0.88, 2.6, -1.2, 2.5, 1.1, 1.4, RAW), block(s, 1.0, 1.3, -1.2, 2.5, 0.4, 1.1, RAW), block(s, 2.6, 4.4, -1.2, 2.15, 1.1, 1.5, RAW), block(s, 4.0, 4.4, -1.2, 2.15, -1.8, 1.1, RAW),
        block(s, 0.82, 2.66, 2.5, 2.62, 1.04, 1.46, PAL['stone']), block(s, 3.1, 4.4, 2.15, 2.45, 1.15, 1.45, RAW),
        box(-3.2, 5.0, -1.6, -0.02, -3.2, 2.4, RAW, 0.03, 0.06),
    ]  # fmt: skip
    for y in (0.55, 1.05):
        out.append(beam((s * 0.95, y, 1.0), (s * 4.0, y, 1.0), 0.16, '#4E9A94'))
    out += [beam((s * 1.5, -0.1, 0.98), (s * 1.5, 1.7, 0.98), 0.14, '#4E9A94')]
    wheel = [(s * 1.5 + 0.26 * math.cos(a), 1.3 + 0.26 * math.sin(a), 0.78) for a in np.arange(9) * TAU / 8]
    out += [beam(p, q, 0.045, '#D9D2B8') for p, q in zip(wheel, wheel[1:])] + [
        beam((s * 1.5, 1.3, 1), (s * 1.5, 1.3, 0.76), 0.06, PAL['dark'])
    ]
    for z in (4.0, 6.2):  # the pumps on the far side
        out += [
            put(
                [drum((0, 0), 0.8, -1.4, 0.9, '#4E9A94', 0.7, 10), drum((0, 0), 0.5, 0.9, 1.2, PAL['dark'], seg=8)],
                (s * 2.6, -0.4, z),
            )
        ]
    return out + [beam((s * 2.6, 0.1, 2.2), (s * 2.6, 0.1, 8.5), 0.4, '#4E9A94')] + pinned(s, 2.55, 1.09, 1.72)


def behind_boards(s):
    """The potting shed at the greenhouse's end."""
    out = core(s, PLANK, 2.2, 4.1, 0.88) + [block(s, 0.88, 4.2, -1.8, 0.75, 1.1, 1.42, BRICK)]
    for k, x in enumerate(np.arange(0.88, 4.0, 0.3)):
        out.append(block(s, x, x + 0.27, 0.75, 2.2 + 0.10 * math.sin(k * 2.1), 1.08, 1.42, PAL['white'], 0.08))
    for z in np.arange(-1.5, 1.1, 0.3):
        out.append(block(s, 3.7, 4.16, 0, 2.2 + 0.1 * math.sin(z * 5), z, z + 0.27, PAL['white'], 0.08))
    out.append(block(s, 1.2, 3.5, 0.86, 0.92, 0.62, 1.08, PLANK))  # a shelf with pots
    for x in (1.4, 1.9, 2.35, 3.1):
        out.append(drum((s * x, 0.84), 0.10, 0.92, 1.14, '#A8806A', 0.14, 7))
        out.append(tuft((s * x, 1.1, 0.84), 0.34, rng.choice(BLADES), 5))
    return out + pinned(s, 2.5, 1.07, 1.75)


def behind_tank(s):
    """A deck on posts with the water tank."""
    out = core(s, PLANK, 1.9, 4.0, 1.0) + [box(-3.0, 4.6, -0.28, -0.02, -3.4, 2.0, PLANK, 0.05)]
    out += [beam((x, -3.4, z), (x, -0.2, z), 0.28, PAL['wood']) for x in (-2.7, 0.8, 4.3) for z in (-3.1, 1.7)]
    out += [beam((-2.7, -3.0, z), (0.8, -0.4, z), 0.14, PAL['wood']) for z in (-3.1, 1.7)]
    for x in np.arange(1.0, 4.0, 0.42):
        out.append(block(s, x, x + 0.39, 0, 1.95, 1.06, 1.4, tint(PAL['wood'], 0.10)))
    for z in np.arange(-1.6, 1.1, 0.42):
        out.append(block(s, 3.6, 4.06, 0, 1.95, z, z + 0.39, tint(PAL['wood'], 0.10)))
    out += [beam((s * x, -3.4, z), (s * x, 1.7, z), 0.22, PAL['wood']) for x in (1.7, 4.3) for z in (-6.3, -3.8)]
    out += [block(s, 1.2, 4.8, 1.6, 1.8, -6.9, -3.3, PAL['wood'])]
    out += [
        drum((s * 3.0, -5.1), 1.62, 1.8, 4.5, '#8FB3AC', 1.58, 12, 0.05),
        drum((s * 3.0, -5.1), 1.75, 4.5, 5.5, ROOF, 0.12, 12),
    ]
    out += pinned(s, 2.4, 1.05)
    return out + [drum((s * 3.0, -5.1), 1.67, y, y + 0.09, PAL['dark'], seg=12) for y in (2.3, 3.9)]


def behind_hut(s):
    """A hut on runners, where samples were kept."""
    c = PAL['canvas']
    out = [block(s, 1.7, 7.6, 0.15, 2.5, 1.1, 3.4, c, 0.03), block(s, 1.6, 7.8, 2.5, 2.68, 0.9, 3.6, ROOF)] + core(
        s, PAL['wood'], 1.7, 4.3
    )[1:]
    out += [block(s, 1.65, 7.7, -0.2, 0.2, z, z + 0.2, PAL['dark']) for z in (1.3, 3.0)]
    out += [block(s, 2.0, 2.9, 0.2, 2.1, 1.05, 1.12, '#4E9A94'), block(s, 2.7, 2.8, 1.05, 1.2, 1.0, 1.06, PAL['white'])]
    out += [block(s, x, x + 1.0, 1.2, 2.0, 1.05, 1.11, PAL['dark']) for x in (3.5, 5.6)]
    for x, z, size in ((4.0, 0.5, 1.2), (4.0, -0.7, 1.15), (1.22, 0.95, 0.95)):
        out.append(put(crate(size), (s * x, 0, z), rnd(-3, 3)))
    for x, y, z, size in ((4.0, 1.2, 0.6, 0.85), (4.0, 1.15, -0.5, 0.9), (1.22, 0.95, 0.95, 0.8)):
        out.append(put(crate(size), (s * x, y, z), rnd(-4, 4)))
    return out + pinned(s, 3.3, 1.04, 1.5)


def reel(r=1.1, wide=1.15):
    """Rope of the cable car on a wooden reel, standing on its rim; its axle runs along x."""
    parts = [drum((0, 0), r, y, y + 0.13, PLANK, seg=14) for y in (-wide / 2, wide / 2 - 0.13)]
    parts += [
        drum((0, 0), r * 0.78, -wide / 2, wide / 2, '#5F6E6C', seg=14),
        drum((0, 0), 0.2 * r, -wide / 2 - 0.06, wide / 2 + 0.06, PAL['dark'], seg=8),
    ]
    parts += [
        drum((0, 0), r * 1.02, y, y + 0.05, PAL['dark'], seg=14) for y in (0.04 - wide / 2, wide / 2 - 0.09)
    ]  # iron rims
    for a in np.arange(6) * TAU / 6:  # battens on both faces
        p, q = (np.array([k * r * math.cos(a), 0, k * r * math.sin(a)]) for k in (0.24, 0.9))
        parts += [
            beam(p + (0, s * (wide / 2 + 0.03), 0), q + (0, s * (wide / 2 + 0.03), 0), 0.12 * r, '#8A7452', 0.08)
            for s in (-1, 1)
        ]
    return [put(parts, (0, r, 0), 0, 0, 90)]


def behind_reels(s):
    out = core(s, PAL['wood'], 1.75, 4.2) + [box(-3.4, 5.0, -1.6, -0.02, -3.0, 3.0, RAW, 0.03, 0.05)]
    out += [
        put(reel(1.1, 0.9), (s * 1.95, 0, 1.5), 90),
        put(reel(1.0, 0.9), (s * 3.85, 0, 1.55), 86),
        put(reel(0.42, 0.5), (s * 1.2, 0, 0.62), 20),
    ]
    return out + [put(reel(1.05, 1.1), (s * 4.35, 0, -0.5), 84), put(reel(0.8, 0.9), (s * 4.4, 0, -2.0), 100)]


def behind_boat(s):
    """Boats were mended here: one leans on the boards."""
    out = (
        core(s, PLANK, 2.1, 4.1, 1.0)
        + [box(-4.6, 4.2, -0.9, -0.02, -3.2, 2.0, PLANK, 0.05)]
        + screen(-3.9, 3.0, -2.9, PAL['white'])
    )
    for k, x in enumerate(np.arange(1.0, 4.0, 0.36)):
        out.append(block(s, x, x + 0.33, 0, 2.15 + 0.16 * math.sin(k * 1.7), 1.06, 1.4, tint('#D3CDB6', 0.10)))
    for z in np.arange(-1.6, 1.1, 0.36):
        out.append(block(s, 3.7, 4.16, 0, 2.1, z, z + 0.33, tint('#D3CDB6', 0.10)))
    out += [
        beam((s * 1.3, 0, 0.95), (s * 1.2, 2.3, 1.02), 0.07, PLANK),
        strip([(s * 1.2, 2.2, 1.0), (s * 1.18, 2.5, 1.0), (s * 1.17, 2.8, 1.0)], np.array([0.09, 0.11, 0.07]), PLANK),
    ]
    out += [put(boat(), (s * 4.3, 0.1, 2.5), s * 84, 0, 62)]
    return out + pinned(s, 2.5, 1.05)


def boat(long=4.4):
    t = np.linspace(0, 1, 7)
    half, rim = 0.8 * np.sin(np.pi * (0.1 + 0.85 * t)) ** 0.7, 0.5 + 0.35 * (2 * t - 1) ** 2
    v = np.array(
        [
            p
            for i in range(7)
            for p in (
                (-half[i], rim[i], long * (t[i] - 0.5)),
                (0, 0, long * (t[i] - 0.5)),
                (half[i], rim[i], long * (t[i] - 0.5)),
            )
        ]
    )
    f = [(3 * i + k, 3 * i + k + 1, 3 * i + k + 4, 3 * i + k + 3) for i in range(6) for k in (0, 1)]
    return [(v, f + [q[::-1] for q in f], [tint('#4E9A94', 0.06) for _ in f] + [tint(PAL['wood'], 0.08) for _ in f])]


def pinned(s, x, z, y=1.58):
    """What the researchers left on the wall: who hides has it before his eyes. A map of the station, and notes."""
    out = [block(s, x + a - w / 2, x + a + w / 2, y + b - h / 2, y + b + h / 2, z - 0.012, z, c) for a, b, w, h, c in (
        (0, 0, 0.56, 0.40, '#E3E8CE'), (-0.44, 0.08, 0.17, 0.23, '#F3EEDC'), (-0.46, -0.17, 0.22, 0.15, '#F0E2A8'), (0.43, -0.06, 0.18, 0.25, '#F3EEDC'),
        (0.45, 0.17, 0.13, 0.10, '#BFDCD2'), (0.07, -0.02, 0.05, 0.035, PAL['dark']),
    )]  # fmt: skip
    river = [(-0.05, 0.19), (-0.07, 0.10), (-0.15, 0.02), (-0.17, -0.07), (-0.08, -0.14), (0.10, -0.19)]
    out += [
        beam((s * (x + a), y + b, z - 0.014), (s * (x + c), y + d, z - 0.014), 0.03, PAL['shallow'], 0.006)
        for (a, b), (c, d) in zip(river, river[1:])
    ]
    return out


def on_wall(x, z):
    return lambda s: pinned(s, x, z)


COVERS = dict(
    Tents=behind_crates, Rocks=behind_rocks, Pump=behind_wall, Greenhouse=behind_boards, Tank=behind_tank, Hut=behind_hut, Reels=behind_reels,
    Landing=behind_boat, Upstairs=on_wall(3.3, 0.54), Court=on_wall(4.2, 0.39),
)  # fmt: skip


def covers():
    return [put(COVERS[p['name']](p['side']), feet(p), p['yaw']) for p in PLACES if p['name'] in COVERS]


def wall(x0, x1, y0, y1, z, c, gap=None, thick=0.3, broken=0.0):
    """Along x, with a gap from, to; its top may be broken."""
    out = []
    for a, b in ((x0, x1),) if gap is None else ((x0, gap[0]), (gap[1], x1)):
        n = max(1, round((b - a) / 1.0)) if broken else 1
        for k in range(n):
            p, q = a + (b - a) * k / n, a + (b - a) * (k + 1) / n
            out.append(box(p, q, y0, y1 - (rnd(0, 1) * broken if broken else 0), z - thick / 2, z + thick / 2, c, 0.03))
    return out


def house():
    """Two storeys. A slide has taken the southern half of the upper one, and the roof with it."""
    g, u, w, d = GROUND_FLOOR, UPPER_FLOOR, PAL['canvas'], PAL['dark']
    a, b = 7.6, 5.0
    out = [
        box(-a - 0.5, a + 0.5, 0.4, g, -b - 4.0, b + 0.5, RAW, 0.03, 0.05),
        box(-a, a, u - 0.28, u, -b, b, RAW, 0.03),
    ]
    out += (
        wall(-a, a, g, u - 0.28, b - 0.15, w)
        + wall(-a, a, g, u - 0.28, 0, '#8E9A8E')
        + wall(-a, a, g, u - 0.28, 0.15 - b, w)
    )
    out += wall(-a, a, g, g + 2.35, -8.45, w, (-2.9, 6.4), broken=0.25)  # the court's wall
    out += [
        box(
            s * a - 0.15,
            s * a + 0.15,
            g,
            g + (2.2 - 0.3 * k if s < 0 else 0.5),
            -8.6 + 1.2 * k,
            -7.4 + 1.2 * k,
            w,
            0.03,
        )
        for s in (-1, 1)
        for k in range(3)
    ]
    out += [
        box(-1.1, 1.1, g, g + 2.3, -b - 0.06, 0.04 - b, PLANK),
        box(-1.3, 1.3, g + 2.3, g + 2.5, -b - 0.2, 0.04 - b, PAL['white']),
    ]
    out += [box(s * a - 0.15, s * a + 0.15, g, u - 0.28, -b, b, w, 0.03) for s in (-1, 1)]
    out += [box(0.4, 0.65, u, u + 2.6, 4.42, b, w), box(-3.2, -2.9, g, g + 2.1, -8.6, -8.05, w)]
    out += wall(-a, a, u, u + 3.0, b - 0.15, w, (-4.4, 0.4)) + wall(-a, a, u, u + 3.1, 0, '#F4F1E4', broken=0.5)
    out += [box(s * a - 0.15, s * a + 0.15, u, u + 3.0, 0, b, '#F4F1E4', 0.03) for s in (-1, 1)]
    for s in (-1, 1):  # what is left of the southern rooms
        for k in range(5):
            out.append(
                box(s * a - 0.15, s * a + 0.15, u, u + max(0.3, 2.6 - 0.62 * k + rnd(-0.2, 0.2)), -k - 1, -k, w, 0.03)
            )
    out += wall(-a, a, u, u + 1.0, 0.15 - b, w, broken=0.8)
    for x in (-6.2, -4.0, 2.2, 4.4, 6.2):  # windows with a sill; nobody looks through them
        for y, h in ((g + 0.9, 1.3), (u + 0.9, 1.3)):
            if y < u or x < -5 or x > 1:
                out += [
                    box(x - 0.6, x + 0.6, y, y + h, b - 0.04, b + 0.07, d),
                    box(x - 0.75, x + 0.75, y - 0.14, y, b - 0.04, b + 0.16, PAL['white']),
                ]
    for x in (-6.4, -4.2, 5.4):
        out += [
            box(x - 0.6, x + 0.6, g + 0.9, g + 2.2, -b - 0.07, 0.04 - b, d),
            box(x - 0.75, x + 0.75, g + 0.76, g + 0.9, -b - 0.16, 0.04 - b, PAL['white']),
        ]
    for z in (-2.6, 2.6):
        for s in (-1, 1):
            out.append(box(s * a - 0.22, s * a + 0.22, g + 0.9, g + 2.2, z - 0.6, z + 0.6, d))
            if z > 0 and s > 0:
                out.append(box(s * a - 0.22, s * a + 0.22, u + 0.9, u + 2.2, z - 0.6, z + 0.6, d))
    out += [box(-a - 0.12, a + 0.12, u - 0.34, u - 0.1, -b - 0.12, b + 0.12, ROOF, 0.03)]
    ridge = u + 4.9  # half a roof: its northern side, torn open above the breach
    for x0, x1, low in ((-a - 0.4, -6.6, 0.35), (0.9, 2.2, 0.55), (2.2, a + 0.4, 0.0)):
        v = np.array(
            [
                (x0, u + 3.0 + 1.9 * low, 5.5 - 5.5 * low),
                (x1, u + 3.0 + 1.9 * low, 5.5 - 5.5 * low),
                (x1, ridge, 0),
                (x0, ridge, 0),
            ]
        )
        v = np.vstack([v, v - (0, 0.14, 0)])
        out.append((v, BOX, [tint(ROOF, 0.06) for _ in BOX]))
    out += [beam((x, u + 2.95, 5.3), (x, ridge - 0.1, 0.1), 0.16, PAL['wood']) for x in np.arange(-7, 7.5, 1.55)]
    out += [beam((-a, ridge, 0), (a, ridge, 0), 0.22, PAL['wood'])] + [
        beam((x, u, 0.1), (x, ridge, 0.1), 0.22, PAL['wood']) for x in (-7.3, 0, 7.3)
    ]
    out += [
        beam((x, ridge, 0), (x + rnd(-0.4, 0.4), u + rnd(1.6, 3.0), rnd(-4.5, -3.0)), 0.15, PAL['wood'])
        for x in (-5.6, -2.4, 3.0)
    ]
    for _ in range(30):  # fallen masonry on the southern side
        out.append(
            put(
                [box(-0.35, 0.35, 0, rnd(0.2, 0.5), -0.25, 0.25, tint(w, 0.1))],
                (rnd(-7, 7), u + 0.0, rnd(-4.6, -0.6)),
                rnd(0, 180),
                rnd(-15, 15),
            )
        )
    out += [
        put(crate(0.9), (6.6, g + 0, -5.6), 12),
        put(crate(0.8), (-5.6, g, -5.8), 40),
        put(crate(0.75), (3.6, u, 2.2), 20),
    ]
    return [put(out, (HOUSE[0], 0, HOUSE[1]), HOUSE_YAW)]


def greenhouse():
    """Arches without glass; the garden has grown through them."""
    place = next(p for p in PLACES if p['name'] == 'Greenhouse')
    out, c = [
        box(-3.7, 5.3, -4.2, -0.02, -11.6, 6.0, BRICK, 0.03, 0.05),
        box(-3.6, 5.2, -0.1, 0.32, 4.2, 5.9, '#CFC6A8'),
    ], PAL['white']
    tiles = [(x, z) for x in np.arange(-2.7, 1.2, 1.0) for z in np.arange(-2.6, 3.3, 1.0)]
    out += [box(x, x + 0.98, -0.03, 0.03, z, z + 0.98, tint('#C3B49C', 0.07)) for x, z in tiles]
    for z in (*np.arange(-11.2, 1.2, 2.4), 3.4, 5.6):
        arc = [(4.0 * math.cos(a) + 0.8, 2.0 + 1.9 * math.sin(a), z) for a in np.linspace(0, math.pi, 7)]
        out += [beam(p, q, 0.11, c) for p, q in zip(arc, arc[1:])] + [
            beam((0.8 + s * 4.0, -0.1, z), (0.8 + s * 4.0, 2.0, z), 0.12, c) for s in (-1, 1)
        ]
    for a in np.linspace(0, math.pi, 5):
        p = np.array([4.0 * math.cos(a) + 0.8, 2.0 + 1.9 * math.sin(a), 0])
        out.append(beam(p + (0, 0, -11.2), p + (0, 0, 5.6 if a > 1 else 0.8), 0.08, c))
    out += [box(0.8 + s * 2.6 - 0.7, 0.8 + s * 2.6 + 0.7, 0, 0.7, -10.8, -3.6, PLANK) for s in (-1, 1)]
    green = [
        blob((0.8 + s * 2.6 + rnd(-0.3, 0.3), 0.9, z), rnd(0.5, 0.85), rng.choice(GREENS), 0.8)
        for s in (-1, 1)
        for z in np.arange(-10.4, -3.8, 1.1)
    ]
    green += [tuft((rnd(-3.4, 5), 0.28, rnd(4.4, 5.7)), rnd(0.3, 0.6), rng.choice(BLADES), 7) for _ in range(44)]
    edges = [((-3.7, 6.04), (5.3, 6.04)), ((-3.74, -11), (-3.74, 6)), ((5.34, 6), (5.34, -11))]
    for (ax, az), (bx, bz) in edges:  # leaves hang down from the terrace's edge
        along, far = np.array([bx - ax, 0, bz - az]) / math.hypot(bx - ax, bz - az), rnd(0, 0.8)
        while far < math.hypot(bx - ax, bz - az) - 1.2:
            wide, long = rnd(0.7, 1.5), rnd(0.5, 2.2)
            shape = [(0, 0.06), (wide, 0.06), (wide * 0.9, -0.5 * long), (wide * 0.5, -long), (0.05, -0.4 * long)]
            p = np.array([np.array([ax, 0, az]) + along * (far + a) + (0, b, 0) for a, b in shape])
            f = [(0, 1, 2), (0, 2, 4), (4, 2, 3)]
            green.append((p, f + [k[::-1] for k in f], [tint(rng.choice(GREENS), 0.08) for _ in range(6)]))
            far += wide * rnd(0.7, 1.8)
    x, y, z = feet(place)
    return [put(out, (x, y, z), place['yaw'])], [put(green, (x, y, z), place['yaw'])]


def rope_bridge():
    """From the tents to the station, hung after the tower had fallen."""
    a, b = (np.array(p) for p in BRIDGE)
    across = np.cross((b - a) / np.linalg.norm(b - a), (0, 1, 0))
    out, rope = [], '#B7A57E'
    at = lambda t: a + (b - a) * t - np.array([0, 1.0 * 4 * t * (1 - t), 0])
    for end in (a, b):
        out += [
            beam((end + across * s)[[0, 1, 2]] - (0, 2.5, 0), end + across * s + (0, 1.25, 0), 0.26, PAL['wood'])
            for s in (-1, 1)
        ]
    line = [at(t) for t in np.linspace(0, 1, 13)]
    for s in (-1, 1):
        for h in (0, 1.0):
            out += [
                beam(p + across * s + (0, h, 0), q + across * s + (0, h, 0), 0.07, rope) for p, q in zip(line, line[1:])
            ]
        out += [beam(p + across * s, p + across * s + (0, 1.0, 0), 0.045, rope) for p in line[1:-1]]
    for k in range(52):
        if k not in (14, 15, 29, 30, 31, 41):
            p = at((k + 0.5) / 52)
            out.append(beam(p + across, p - across + (0, rnd(-0.08, 0.08), 0), 0.46, PAL['wood'], 0.07))
    return out


def fallen_tower():
    """It broke above its feet; its head lies in the ford."""
    x, z, s = *FOOT, PAL['steel']
    out = [
        put(lattice(4.2, 2.0, 1.8, s), (x, height(x, z) - 0.3, z), 8),
        box(x - 2.8, x + 2.8, 0.6, height(x, z) + 0.4, z - 2.8, z + 2.8, RAW),
    ]
    head = lattice(23, 1.8, 1.0, s) + [put(valley.cabin(), (0, 23, 0), 20), put(valley.dish(), (1.4, 18, 1.3), 0, 70)]
    return out + [put(head, (x, height(x, z) + 3.2, z - 2.0), 186, 98, 0)]


def camp():
    """Tents behind the western place, and what was carried over the river."""
    x, z = PLACES[0]['at']
    at = lambda a, b: (x + a, height(x + a, z + b) - 0.05, z + b)
    out = [
        put(tent(PAL['canvas'], 5.2), at(-8, 3), -80),
        put(tent('#9CC4B8'), at(-10, -7), -60),
        put(tent(PAL['canvas'], fallen=True), at(-4, 11), 20),
    ]
    out += [
        put(
            [drum((0, 0), 0.7, 0, 0.25, PAL['stone'], seg=8), drum((0, 0), 0.5, 0.2, 0.27, PAL['dark'], seg=8)],
            at(-4, -3),
        )
    ]
    for a, b, size in ((-5.6, -0.5, 0.8), (-6.2, 5.2, 0.9), (-7.2, -8.4, 0.7), (3.4, -6.6, 0.8), (4.2, -5.8, 0.6)):
        out.append(put(crate(size), at(a, b), rnd(0, 90)))
    return out


def yard():
    """Low things between the places: nobody hides behind them, and they cover no line of sight."""
    out = []
    for x, z, size in (
        (16, 214, 0.9),
        (17.1, 213.4, 0.7),
        (-8, 200, 0.8),
        (20, 196, 0.9),
        (21, 197, 0.7),
        (34, 214, 0.8),
        (2, 184, 0.8),
        (24, 236, 0.8),
        (-12, 214, 0.9),
    ):
        out.append(put(crate(size), (x, height(x, z) - 0.04, z), rnd(0, 90)))
    for x, z, yaw in ((22, 232, 30), (12, 190, 100)):
        out.append(put(reel(0.6, 0.8), (x, height(x, z), z), yaw))
    out += [
        put(boat(), (x, height(x, z) + 0.1, z), yaw, 0, roll)
        for x, z, yaw, roll in ((-33, 178, 40, 14), (-20, 176, 120, 172), (14, 246, 70, 18))
    ]
    return out


def is_clear(x, z):
    """No trees, bushes or rocks of the valley stand here."""
    return math.hypot((x - 4) / 1.12, z - 208) < 62


def outside(parts):
    """What of the valley's things is not in the arena, nor so far south that nobody sees it."""
    out = []
    for part in parts:
        x, _, z = part[0].mean(0)
        if not is_clear(x, z) and z > -5:
            out.append(part)
    return out


PATHS = [
    [(-43, 219), (-36, 213), (-8, 210), (2, 213)],
    [(6, 197), (0, 182), (-2, 168)],
    [(10, 197), (26, 176)],
    [(14, 204), (40, 197)],
    [(10, 212), (26, 246)],
    [(14, 210), (36, 226)],
    [(2, 197), (-20, 187)],
]


def ground_colour(p, level):
    c = valley.ground_colour(p, level)
    x, y, z = p.T
    trodden = np.min([from_line(x, z, line) for line in PATHS], 0) - 0.9 + 0.5 * wobble(p, 9, 4)
    return mixed(
        c, col('#C9C296') * (1 + rng.uniform(-0.04, 0.04, (len(p), 1))), smooth(1.3, 0, trodden) * (y > 0.7) * 0.75
    )


def land():
    near_x, near_z = np.arange(-64, 70, 2.6), np.arange(148, 266, 2.6)
    xs = np.concatenate(
        [
            np.arange(-700, -200, 70.0),
            np.arange(-196, -68, 7.5),
            near_x,
            np.arange(74, 200, 7.5),
            np.arange(210, 720, 70.0),
        ]
    )
    zs = np.concatenate(
        [
            np.arange(-560, -60, 40.0),
            np.arange(-50, 100, 9.0),
            np.arange(103, 146, 4.5),
            near_z,
            np.arange(270, 330, 5.0),
        ]
    )
    v, f, c = sheet(xs, zs, ground, ground_colour)
    middle = v[np.array(f)].mean(1)
    keep = ~valley.is_behind(middle[:, 0], middle[:, 2], 12) | (middle[:, 2] < -130)
    return v, [t for t, k in zip(f, keep) if k], [t for t, k in zip(c, keep) if k]


def ruins():
    """Walls of what else stood here, broken down wherever somebody has to be seen."""
    out, green = [], []
    for corners, tall, c in RUINS:
        for (ax, az), (bx, bz) in zip(corners, corners[1:]):
            n = max(1, round(math.hypot(bx - ax, bz - az) / 1.1))
            for k in range(n):
                x, z = ax + (bx - ax) * (k + 0.5) / n, az + (bz - az) * (k + 0.5) / n
                high = min(tall * rnd(0.72, 1.0), free(x, z, 0.8) - 0.25)
                if high > 0.25 and min(math.dist((x, z), p['at']) for p in PLACES) > 4:
                    yaw = math.degrees(math.atan2(bx - ax, bz - az))
                    long = math.hypot(bx - ax, bz - az) / n / 2 + 0.01
                    at = (x, height(x, z), z)
                    out.append(put([box(-0.17, 0.17, -0.6, high, -long, long, c, 0.05, open_below=True)], at, yaw))
                    if rnd(0, 1) < 0.22:
                        green.append(
                            blob(
                                (x + rnd(-0.5, 0.5), at[1] + 0.1, z + rnd(-0.5, 0.5)),
                                rnd(0.35, 0.7),
                                rng.choice(GREENS),
                                0.8,
                            )
                        )
                    if rnd(0, 1) < 0.3:
                        green.append(put([blob((0, high - 0.15, 0), 0.42, rng.choice(GREENS), 0.45, 0.25)], at, yaw))
                elif rnd(0, 1) < 0.4:
                    out.append(
                        put(
                            [box(-0.3, 0.3, 0, 0.25, -0.2, 0.2, c, 0.08, 0.04)],
                            (x + rnd(-1, 1), height(x, z) - 0.03, z + rnd(-1, 1)),
                            rnd(0, 180),
                        )
                    )
    return out, green


RUINS = [
    ([(16, 217), (16, 229), (26, 231)], 1.9, PAL['canvas']), ([(30, 219), (30, 211), (37, 210), (37, 217)], 2.2, PAL['canvas']),
    ([(20, 182), (31, 186), (29, 193)], 1.3, BRICK), ([(38, 180), (45, 182), (44, 188)], 2.3, BRICK), ([(4, 172), (6, 180), (13, 184)], 1.8, BRICK),
    ([(-14, 180), (-8, 189), (-13, 193)], 1.9, PAL['canvas']), ([(-4, 219), (4, 222)], 2.2, PAL['canvas']), ([(-52, 200), (-46, 196), (-50, 190)], 2.4, BRICK),
]  # fmt: skip


def garden():
    """What has grown between the walls: high only where nobody has to be seen."""
    trunks, leaves, green = [], [], []
    for _ in range(1500):
        x, z = rnd(-72, 78), rnd(140, 276)
        at = min(math.dist((x, z), p['at']) for p in PLACES)
        if (
            not is_clear(x, z)
            or at < 5
            or math.dist((x, z), HOUSE) < 14
            or min(float(from_line(x, z, line)) for line in PATHS) < 2.2
        ):
            continue
        y = height(x, z)
        if y < 1.3:
            continue
        room, thick = free(x, z, 3.0), wobble(np.array([[x, 0, z]]), 30, 6)[0]
        if room > 50 and thick > 0.15 and rnd(0, 1) < 0.30:
            tall = rnd(5, 8.5)
            if rnd(0, 1) < 0.35:
                stem, crown = valley.tree_fern((x, y, z), tall)
                trunks, leaves = trunks + stem, leaves + crown
            else:
                trunks.append(trunk((x, y, z), tall * 0.3, 0.25))
                green.append(fir((x, y, z), tall * 1.2, rng.choice([PAL['fir'], PAL['deep']])))
        elif free(x, z, 1.2) > 50 and thick > -0.35 and rnd(0, 1) < 0.30:
            green.append(bush((x, y, z), rnd(0.8, 1.7), GREENS))
        elif rnd(0, 1) < 0.5 and thick > -0.5:
            for _ in range(rng.randint(2, 5)):  # grass grows together
                a, b = x + rnd(-0.8, 0.8), z + rnd(-0.8, 0.8)
                leaves.append(tuft((a, height(a, b) - 0.05, b), rnd(0.25, 0.55), rng.choice(BLADES), 5))
    return trunks, leaves, green


def awning(x0, x1, y, z, c):
    """The edge of a cloth overhead."""
    n, out = 7, []
    for k in range(n):
        a, b = x0 + (x1 - x0) * k / n, x0 + (x1 - x0) * (k + 1) / n
        v = np.array(
            [
                (a, y, z),
                (b, y, z),
                (b, y + 0.5, z - 1.6),
                (a, y + 0.5, z - 1.6),
                (a, y - 0.16, z + 0.02),
                ((a + b) / 2, y - 0.27, z + 0.02),
                (b, y - 0.16, z + 0.02),
            ]
        )
        f = [(0, 1, 2, 3), (0, 4, 5, 6, 1)]
        out.append((v, f + [q[::-1] for q in f], [tint(c if k % 2 else '#86B5AC', 0.04) for _ in range(4)]))
    return out


def look_outs():
    """What frames the view from each place and the ground at his feet, shown to who stands there. It hides nobody."""
    w, rope = PAL['wood'], '#B7A57E'

    def rail(x0, x1, z):
        return [beam((x0, h, z), (x1, h, z), 0.045, w) for h in (0.5, 0.9)] + [
            beam((x, 0, z), (x, 0.92, z), 0.07, w) for x in np.linspace(x0, x1, 4)
        ]

    def slack(a, b, low):
        p = [
            np.array(a) + (np.array(b) - np.array(a)) * t - np.array((0, low * 4 * t * (1 - t), 0))
            for t in np.linspace(0, 1, 10)
        ]
        return [beam(q, s, 0.035, rope) for q, s in zip(p, p[1:])]

    twig = hanging_leaves(-1.7, 2.5, 2.6, 44, GREENS)
    other = hanging_leaves(1.5, 2.5, 2.6, 44, GREENS)
    frames = dict(
        Tents=awning(-3.6, 0.9, 2.66, 2.6, PAL['canvas']) + [beam((-2.3, -0.2, 2.5), (-2.3, 2.6, 2.5), 0.06, w)],
        Rocks=other,
        Pump=[
            beam((-6, 2.75, 2.9), (4, 2.75, 2.9), 0.24, '#4E9A94'),
            beam((-2.6, 2.75, 2.85), (-2.6, 2.75, 2.95), 0.34, PAL['dark']),
        ]
        + twig[4:],
        Greenhouse=[],
        Tank=rail(-3.0, 0.7, 1.95) + slack((-4, 2.7, 2.6), (3, 2.9, 2.6), 0.25),
        Hut=awning(-0.9, 3.6, 2.72, 2.6, PAL['canvas']),
        Reels=slack((3.6, 2.9, 3), (-6, 3.7, 5), 0.35) + twig,
        Landing=[beam((x, 2.62, 2.9), (x + 0.3, 2.9, -0.4), 0.12, w) for x in np.arange(-3, 5, 1.2)]
        + [beam((-4, 2.6, 2.9), (5, 2.6, 2.9), 0.16, w)]
        + slack((0.4, 2.55, 2.8), (3.4, 2.55, 2.8), 0.5),
        Upstairs=twig,
        Court=other,
    )
    out = []
    for place in PLACES:
        (x, y, z), parts = feet(place), frames[place['name']]
        s = surface(
            [put(parts, (x, y, z), place['yaw'])]
            if parts
            else [put([box(0, 0.01, -0.1, -0.09, 0, 0.01, w)], (x, y, z))],
            'wild',
        )
        n = s.n[0]
        n[:] = np.where(n[:, :, 2:] < 0, -n, n)  # leaves and cloth let light through
        more = (
            [surface(hill_top(ground, x, z, TURF, BLADES, 8), 'wild')]
            if 'floor' not in place and place.get('lift', 0) < 1
            else []
        )
        out.append(Surface.of([part.open_up(0.5, rays=8, floor=0.5) for part in (s, *more)]))
    return out


def things():
    """What shots and looks do not go through, and what grows on it."""
    frame, green = apart(41, greenhouse)
    trunks, leaves, more = apart(49, garden)
    walls, ivy = apart(50, ruins)
    built = (
        trunks
        + walls
        + apart(42, covers)
        + apart(43, house)
        + frame
        + apart(44, rope_bridge)
        + apart(45, fallen_tower)
        + apart(46, camp)
        + apart(47, yard)
    )
    return built, green + more + ivy, leaves


def build(model):
    rock, curtains = apart(1, valley.cliffs)
    trunks, crowns, leaves, bushes = apart(2, valley.forest)
    built, planted, grown = things()
    built += (
        apart(5, valley.watchtower)
        + apart(7, valley.lodge)
        + apart(8, valley.cable_car)
        + outside(apart(11, valley.rocks) + trunks)
    )
    floor, solid, cliffs = surface([apart(12, land)], 'wild'), surface(built), surface([rock], 'wild')
    litter, green = surface(outside(apart(13, valley.pebbles))), surface(outside(crowns + bushes) + planted)
    leaves, hanging = surface(outside(leaves + apart(14, valley.reeds)) + grown, 'leaf'), surface(curtains)
    floor.open_up(7, [solid, green], 0.25, 16)
    solid.open_up(4.5, [floor], 0.25, 16)
    cliffs.open_up(16, [], 0.35, 16)
    green.open_up(4, [floor], 0.35, 10)
    litter.open_up(0.5, [], 0.5, 4)
    leaves.open_up(2, [], 0.45, 6)
    hanging.open_up(1, [], 0.7, 1)
    hills = surface(apart(15, lambda: ridges(valley.MOUNTAINS))).open_up(1, rays=1)
    parts = dict(
        Ground=floor, Solid=solid, Cliffs=cliffs, Litter=litter, Trees=green, Leaves=leaves, Hanging=hanging, Hills=hills,
        River=apart(17, valley.river), Fall=apart(18, valley.fall),
    )  # fmt: skip
    frames = {f'LookOut{i}': s for i, s in enumerate(apart(16, look_outs))}
    total = 0
    for name, s in (parts | frames).items():
        print(name, s.count(), 'triangles')
        total += s.count()
        model.node(name, surface=s)
    print('all', total)
