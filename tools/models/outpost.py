"""The fifth map: a base on a volcanic island, at dusk under falling ash. Players stand in the south above the runway's
end, on the headland in the west beyond the black river, and on the ridge in the east. From each the ground falls away
gently to the front: hunters come up that way, in plain view."""
from yard import *
from moving import node

# Nothing near the player wears amber, orange or red but things to shoot or use: lava glows only far away.
PAL = dict(
    ash='#9F978D', dust='#857F7B', lava='#3A383C', rock='#4C4949', sulphur='#BFA04A', crust='#9C8C55', cinder='#544F51',
    moss='#56643A', shoot='#7C9446', runway='#7A777A',
    army='#5B6048', drab='#75735F', dark='#2A2C30', steel='#7C7B76', pale='#CBC6B6', concrete='#A5A198', bone='#EDE6D4',
)
LAVA, EMBER = '#FF7A22', '#C23C12'
AREA = (-215, 235, -70, 342)  # where animals may walk: from and to in x and z

# Where the player stands and which way he looks (degrees from north to the right); the hill below him: middle, flat
# radius, height, width of its slopes.
PLACES = [
    dict(at=(0, 1.5), yaw=2, hill=(0, -8, 12, 22, 43)),
    dict(at=(-130, 265), yaw=138, hill=(-136.5, 272, 12, 20, 39), deepest=225),
    dict(at=(150, 130), yaw=304, hill=(158, 124.5, 12, 23, 45), deepest=200),
]
VOLCANO = (-150, 760)
RUNWAY = dict(at=(16, 50), yaw=-9)  # its southern end, and the way to the volcano
DAM = (-62, 338)
POOL, DEEP = (-34, 126), 0.9  # the officers'
CRATER = (-36, 240)  # a small one
DISH = (72, 26)
RIVER = np.array([(-60, 336), (-56, 300), (-64, 262), (-66, 226), (-78, 188), (-112, 164)], float)
FORD = (-66, 219)
VENTS = [(-30, 74), (34, 98), (-13, 208), (44, 172), (-92, 214), (-52, 158), (-2, 286)]  # steam
OUTCROPS = [
    (-52, 70, 2.6),
    (-20, 148, 1.9),
    (30, 126, 1.6),
    (8, 178, 1.7),
    (-52, 206, 2.2),
    (88, 152, 2.3),
    (82, 202, 2.0),
    (18, 214, 1.8),
    (104, 214, 2.8),
    (-100, 236, 1.9),
    (-46, 188, 1.7),
    (-88, 190, 1.6),
]
HELIPAD = (98, 164)
SHOWCASE = (-20, 58)  # between the animal that a hunt presents and the camera that looks at it from near the ground


def to_sea(x, z):
    """Metres to the shore; below 0 in the water."""
    west = np.interp(z, *np.array([
        (-200, 20), (-110, -30), (-50, -76), (0, -92), (50, -92), (90, -80), (130, -74), (165, -82), (190, -118),
        (215, -170),
        (250, -206), (310, -226), (370, -330), (520, -600), (900, -760),
    ]).T)
    east = np.interp(
        z, *np.array([(-200, 60), (-110, 130), (-40, 200), (60, 236), (160, 250), (300, 290), (420, 420), (900, 560)]).T
    )
    w = 5 * np.sin(x * 0.05 + z * 0.043) + 3 * np.sin(z * 0.13 - x * 0.02)
    return np.minimum(np.minimum(x - west, east - x) + w, z + 96 + w)


def ground(x, z):
    """Height of land and sea bed."""
    x, z = np.asarray(x, float), np.asarray(z, float)
    w = np.sin(x * 0.061 + 0.7) * np.cos(z * 0.047) + 0.5 * np.sin(x * 0.17 - z * 0.13)
    shore = to_sea(x, z)
    h = 3.1 + 0.35 * w + 15 * smooth(318, 430, z) + 9 * smooth(98, 190, x + 6 * w) * smooth(150, 230, z)
    h = h + 5 * smooth(92, 190, x) * smooth(90, 20, z)
    h = np.minimum(h, 0.16 * shore - 0.3 + 0.3 * w)
    for cx, cz, flat, top, wide in [place['hill'] for place in PLACES] + [(*DISH, 13, 15, 26)]:
        a, r = np.arctan2(z - cz, x - cx), np.hypot(x - cx, z - cz)
        t = 1 - (r * (1 + 0.035 * np.sin(a * 7 + cx) * smooth(flat, flat + 25, r)) - flat) / wide
        h = np.maximum(h, 2.0 + (top - 2.0) * np.minimum(t, 1))
    h = h - DEEP * smooth(12.5, 8.5, np.hypot((x - POOL[0]) / 1.3, z - POOL[1]))
    return np.maximum(h, -5)


def height(x, z):
    return float(ground(np.array(float(x)), np.array(float(z))))


def meadow(p):
    """How far grass has come back on the plain: islands in the ash."""
    return smooth(0.12, 0.5, wobble(p, 38, 31)) * smooth(2.2, 2.8, p[:, 1])


def from_vein(p):
    """How far from where thin lava ran, long ago: 0 is its middle."""
    return abs(wobble(p, 70, 21) + 0.25 * wobble(p, 17, 8))


def ground_colour(p, level):
    """Pale ash where animals walk, black lava and young green around it."""
    x, y, z = p.T
    w, v = wobble(p, 46, 3) + 0.35 * wobble(p, 12, 4), wobble(p, 17, 8)
    c = mixed(col(PAL['ash']), col(PAL['dust']), smooth(-0.1, 0.8, w))
    drift, slope = 0 * x, 0 * x  # ash lies where animals graze, and where hunters come up to a place
    for place in PLACES:
        a, b = x - place['at'][0], z - place['at'][1]
        aside = (np.degrees(np.arctan2(a, b)) - place['yaw'] + 188) % 360 - 180
        drift = np.maximum(drift, smooth(26, 9, abs(aside) + 5 * w) * smooth(38, 50, np.hypot(a, b)))
        slope = np.maximum(
            slope,
            smooth(50, 30, abs(aside - 8) + 6 * v) * smooth(5, 9, np.hypot(a, b)) * smooth(74, 58, np.hypot(a, b)),
        )
    c = mixed(
        c,
        mixed(col('#5F5B5C'), col('#4D4A4E'), smooth(-0.2, 0.5, v)),
        smooth(-0.4, 0.75, w + 0.5 * v - 1.2 * np.maximum(drift, slope) + 0.3),
    )
    wild = np.maximum(smooth(4.6, 8, y + 1.2 * w), smooth(16, 5, to_sea(x, z) + 6 * w))
    wild = wild * (1 - 0.9 * slope)
    c = mixed(c, mixed(col(PAL['lava']), col(PAL['rock']), smooth(-0.4, 0.6, v)), wild)
    c = mixed(c, col(PAL['moss']), smooth(0.1, 0.7, v + 0.5 * w) * wild * smooth(0.8, 0.93, level) * 0.85 * (y > 2))
    c = mixed(
        c,
        col(PAL['lava']),
        smooth(13, 8, away_from(RIVER, x, z) + 2 * v) * smooth(7, 13, np.hypot(x - FORD[0], z - FORD[1]) + 2 * v),
    )
    c = mixed(c, col(PAL['lava']), smooth(0.20, 0.05, from_vein(p)) * (1 - 0.6 * drift) * (y > 2) * 0.75)
    c = mixed(c, col('#77804A'), meadow(p) * smooth(0.8, 0.93, level) * 0.8)
    for a, b in VENTS:
        c = mixed(c, col('#A79C4E'), smooth(7.5, 2.5, np.hypot(x - a, z - b) + 2.2 * v) * 0.6)
    return mixed(c, col('#2C2A31'), smooth(1.3, 0.5, y))


def land():
    xs = np.concatenate(
        [
            np.arange(-760, -220, 36.0), np.arange(-216, -160, 8.0), np.arange(-158, 184, 4.4),
            np.arange(186, 230, 9.0), np.arange(236, 620, 30.0),
        ]
    )
    zs = np.concatenate(
        [np.arange(-160, -80, 20.0), np.arange(-76, -24, 9.0), np.arange(-22, 346, 4.4), np.arange(350, 640, 22.0)]
    )
    return sheet(xs, zs, ground, ground_colour)


def lathe(rows, c, seg=12, inside=None):
    """A round body along z through rows of (z, radius, how high its middle). Colours: one, or c(row, angle in degrees);
    None leaves a hole, and the inside shows."""
    a = (np.arange(seg) + 0.5) * TAU / seg
    v = np.vstack([np.stack([r * np.cos(a), y + r * np.sin(a), np.full(seg, float(z))], 1) for z, r, y in rows])
    f, colours = [], []
    for i in range(len(rows) - 1):
        for k in range(seg):
            n = (k + 1) % seg
            tone = c(i, 360 * (k + 1) / seg) if callable(c) else c
            face = (i * seg + k, i * seg + n, (i + 1) * seg + n, (i + 1) * seg + k)
            if tone is not None:
                f.append(face)
                colours.append(tint(tone, 0.05))
            if inside:
                f.append(face[::-1])
                colours.append(tint(inside, 0.05))
    if not inside:
        f += [tuple(range(seg))[::-1], tuple(range((len(rows) - 1) * seg, len(rows) * seg))]
        colours += [tint(PAL['dark'])] * 2
    return v, f, colours


def plate(outline, y0, y1, c):
    """A flat thing from its outline (x, z)."""
    p = np.array(outline, float)
    if sum(a[0] * b[1] - a[1] * b[0] for a, b in zip(p, np.roll(p, -1, 0))) < 0:
        p = p[::-1]
    n = len(p)
    v = np.vstack([np.stack([p[:, 0], np.full(n, float(y)), p[:, 1]], 1) for y in (y0, y1)])
    f = [tuple(range(n)), tuple(range(2 * n - 1, n - 1, -1))] + [
        (i, n + i, n + (i + 1) % n, (i + 1) % n) for i in range(n)
    ]
    return v, f, [tint(c, 0.04) for _ in f]


def runway():
    """Concrete slabs under drifts of ash, each a little off; white marks, worn."""
    out, wide = [], 6.4
    for i in range(4):
        for z in np.arange(0, 246, 9.5):
            if rnd(0, 1) < 0.06:
                continue
            x, y = (i - 2) * wide, rnd(-0.05, 0.06)
            tone = tint(PAL['runway'], 0.07)
            out.append(
                box(x + 0.06, x + wide - 0.06, y - 0.6, y, z + 0.06, z + 9.44, tone, 0.02, 0.04, open_below=True)
            )
    for z in np.arange(26, 236, 15):
        if rnd(0, 1) < 0.8:
            out.append(box(-0.25, 0.25, 0.02, 0.10, z, z + rnd(4, 7), PAL['pale'], open_below=True))
    for z0 in (4, 232):
        out += [
            box(x - 0.55, x + 0.55, 0.02, 0.10, z0, z0 + 9, PAL['pale'], open_below=True)
            for x in (-10, -7.4, -4.8, -2.2, 2.2, 4.8, 7.4, 10)
        ]
    v, f, c = put(out, (RUNWAY['at'][0], 0, RUNWAY['at'][1]), RUNWAY['yaw'])
    v[:, 1] += np.maximum(ground(v[:, 0], v[:, 2]), 2.6) + 0.14
    return [(v, f, c)]


def paved(x0, x1, z0, z1, step, y=0.12):
    out = []
    for x in np.arange(x0, x1 - 0.1, step):
        for z in np.arange(z0, z1 - 0.1, step):
            if rnd(0, 1) < 0.9:
                out.append(
                    box(
                        x + 0.05, x + step - 0.05, -0.6, rnd(-0.04, 0.05), z + 0.05, z + step - 0.05,
                        tint(PAL['runway'], 0.08), 0.02, 0.04, open_below=True,
                    )
                )
    v, f, c = joined_parts(out)
    v[:, 1] += ground(v[:, 0], v[:, 2]) + y
    return [(v, f, c)]


def aprons():
    """Before the hangar, and where helicopters landed."""
    out, (x, z), n = paved(30, 54, 68, 104, 6), HELIPAD, 24
    y = height(x, z) + 0.1
    a = np.arange(n) * TAU / n
    out.append(plate(np.stack([x + 9 * np.cos(a), z + 9 * np.sin(a)], 1), y - 1, y, PAL['runway']))
    for k in range(n):
        if k % 6 != 4:
            p = [
                (x + r * math.cos(t), z + r * math.sin(t))
                for r, t in ((7.6, a[k]), (8.2, a[k]), (8.2, a[k] + TAU / n), (7.6, a[k] + TAU / n))
            ]
            out.append(plate(p, y, y + 0.05, PAL['pale']))
    mark = [box(s * 2.1 - 0.45, s * 2.1 + 0.45, 0, 0.06, -3, 3, PAL['pale']) for s in (-1, 1)] + [
        box(-1.7, 1.7, 0, 0.06, -0.45, 0.45, PAL['pale'])
    ]
    return out + [put(mark, (x, y, z), 124)]


def aircraft():
    """A transport plane that broke behind its wings. Origin below them, nose to +z."""

    def skin(i, a):
        return PAL['pale'] if i % 5 != 1 else '#A7A496'

    nose = [(-3, 2.25, 0), (6, 2.3, 0), (9.5, 2.2, 0), (12, 1.75, -0.2), (13.6, 1.05, -0.5), (14.3, 0.4, -0.6)]
    out = [put([lathe(nose, skin, 12), lathe([(-3.02, 1.9, 0), (-3.01, 1.8, 0)], PAL['dark'])], (0, 2.2, 0), 0, 3)]
    out += [put(box(-1.35, 1.35, 2.45, 3.2, 11.0, 12.3, PAL['dark'], 0.02, 0.15), (0, 0.5, 0), 0, 3)]
    for s in (-1, 1):
        out += [box(s * 2.28 - 0.04, s * 2.28 + 0.04, 2.5, 3.1, z, z + 0.6, PAL['dark']) for z in np.arange(-1, 8, 1.9)]
    wing = [plate([(0, -1.9), (17, -0.9), (17, 1.2), (0, 2.2)], 0, 0.42, PAL['pale'])]
    wing += [plate([(15.2, -1.0), (17.02, -0.9), (17.02, 1.25), (15.2, 1.3)], -0.02, 0.45, PAL['sulphur'])]
    for x in (5.2, 10.6):
        wing.append(put(drum((0, 0), 0.75, -1.2, 2.4, PAL['drab'], 0.6, 9), (x, -0.1, 1.2), 0, 90))
        wing += [
            put(box(-0.16, 0.16, 0, 2.1, -0.05, 0.05, PAL['dark']), (x, -0.1, 3.75), 0, 0, a) for a in (20, 140, 260)
        ]
    out.append(put(wing, (1.2, 4.3, 4), -4, 0, 7))  # one hangs, one lies beside
    out.append(put(wing, (-6, 1.2, 5.5), 196, 4, -4))
    tail = [(-14, 0.5, 1.2), (-9, 1.45, 0.6), (-4, 2.2, 0), (0, 2.3, 0)]
    end = [lathe(tail, skin, 12), lathe([(0.01, 1.9, 0), (0.02, 1.8, 0)], PAL['dark'])]
    fin = plate([(0, -14.4), (0, -8.2), (7, -12.2), (7, -14.9)], -0.2, 0.2, PAL['pale'])
    end.append(put(fin, (0, 1.5, 0), 0, 0, -90))
    stripe = plate([(4.1, -14.7), (4.1, -10.55), (5.4, -11.3), (5.4, -14.8)], -0.24, 0.24, PAL['sulphur'])
    end.append(put(stripe, (0, 1.5, 0), 0, 0, -90))
    end.append(
        plate([(-6.4, -13.6), (-6.4, -12.2), (0, -10.4), (6.4, -12.2), (6.4, -13.6), (0, -14)], 1.9, 2.15, PAL['pale'])
    )
    out.append(put(end, (-2.2, 2.0, -7.5), 24, -3, 9))
    for _ in range(9):  # what fell out
        s = rnd(0.4, 0.9)
        out.append(
            put(
                box(-s, s, 0, 1.3 * s, -s, s, rng.choice([PAL['drab'], PAL['steel'], PAL['pale']])),
                (rnd(-6, 4), 0.1, rnd(-7, -3.5)),
                rnd(0, 90),
                rnd(-9, 9),
            )
        )
    return [put(out, size=1.25)]


def hangar():
    """An arch of sheet metal on ribs, some of it torn off. Its door is at +z."""
    out, r, high, long, n = [], 16, 14.5, 38, 12
    a = np.linspace(0, math.pi, n + 1)
    x, y = -r * np.cos(a), high * np.sin(a) ** 0.8
    holes = {(7, 2), (8, 2), (8, 3), (7, 3), (6, 3), (3, 6), (4, 6), (4, 7), (9, 7)}
    for j in range(8):
        z0, z1 = (long * ((j + k) / 8 - 0.5) for k in (0, 1))
        for i in range(n):
            if (i, j) in holes:
                continue
            v = np.array([(x[i], y[i], z0), (x[i + 1], y[i + 1], z0), (x[i + 1], y[i + 1], z1), (x[i], y[i], z1)])
            tone = tint(PAL['drab'] if (i + j) % 5 else PAL['steel'], 0.08)
            out.append((v, [(0, 1, 2, 3)[::-1], (0, 1, 2, 3)], [tone, col(PAL['dark'])]))
    for z in np.linspace(-long / 2, long / 2, 9):
        out += [
            beam((x[i] * 0.985, y[i] * 0.985, z), (x[i + 1] * 0.985, y[i + 1] * 0.985, z), 0.32, PAL['dark'])
            for i in range(n)
        ]
    back = [(x[i], y[i], -long / 2) for i in range(n + 1)]
    out.append((np.array(back), [tuple(range(n + 1)), tuple(range(n + 1))[::-1]], [col(PAL['army']), col(PAL['dark'])]))
    for x0, x1, lean in ((-15, -8.5, 0), (8, 14.5, -5)):
        out.append(put(box(x0, x1, 0, 9.3, 0, 0.35, PAL['army'], 0.05), (0, 0, long / 2 + 0.3), 0, lean))
    out += [box(-15.6, 15.6, 9.3, 9.9, long / 2 - 0.2, long / 2 + 0.7, PAL['dark'])]
    return out


def control_tower():
    """A shaft with a glass room that looks over all."""
    c, d, out = PAL['concrete'], PAL['dark'], []
    out += [
        box(-2.6, 2.6, 0, 13, -2.6, 2.6, c, 0.03, 0.35),
        box(-7, 2, 0, 4, -9, -1, c),
        box(-7.3, 2.3, 4, 4.3, -9.3, -0.7, d),
    ]
    out += [box(-0.5, 0.5, y, y + 1.4, 2.2, 2.62, d) for y in (3, 6, 9)] + [box(-6, -4, 1.2, 2.6, -1.05, -0.95, d)]
    ring = np.arange(8) * TAU / 8 + TAU / 16
    for y0, y1, r0, r1, tone in (
        (13, 14.2, 3.4, 4.6, c),
        (14.2, 16.8, 4.3, 5.0, '#3A4650'),
        (16.8, 17.4, 5.5, 5.3, PAL['army']),
    ):
        out.append(drum((0, 0), r0, y0, y1, tone, r1, 8, 0.05))
    out += [
        beam((4.4 * math.cos(a), 14.2, 4.4 * math.sin(a)), (5.1 * math.cos(a), 16.8, 5.1 * math.sin(a)), 0.22, c)
        for a in ring
    ]
    out += [beam((2, 17.4, 2), (2, 23.5, 2), 0.12, d), beam((-2.6, 17.4, 1), (-2.6, 21, 1), 0.1, d)]
    return out


def watchtower(lean=0):
    """Legs, a hut with a roof, a search light's stand."""
    w, d, out = PAL['drab'], PAL['dark'], []
    for x in (-1, 1):
        for z in (-1, 1):
            out += [
                beam((x * 2.3, 0, z * 2.3), (x * 1.5, 9, z * 1.5), 0.3, d),
                beam((x * 1.7, 10, z * 1.7), (x * 1.7, 12.3, z * 1.7), 0.18, d),
            ]
    for y, r in ((2.4, 2.09), (5.2, 1.84)):
        for s in (-1, 1):
            out += [
                beam((-r, y, s * r), (r, y + 2.4, s * r), 0.14, d),
                beam((s * r, y + 2.4, -r), (s * r, y, r), 0.14, d),
            ]
    out += [box(-2.2, 2.2, 8.9, 9.2, -2.2, 2.2, d)]
    out += [box(-2.0, 2.0, 9.2, 10.4, s * 1.95 - 0.08, s * 1.95 + 0.08, w) for s in (-1, 1)] + [
        box(s * 1.95 - 0.08, s * 1.95 + 0.08, 9.2, 10.4, -2, 2, w) for s in (-1, 1)
    ]
    roof = np.array([(-2.7, 12.2, -2.7), (2.7, 12.2, -2.7), (2.7, 12.2, 2.7), (-2.7, 12.2, 2.7), (0, 13.7, 0)])
    out.append(
        (roof, [(0, 1, 2, 3), (0, 4, 1), (1, 4, 2), (2, 4, 3), (3, 4, 0)], [tint(PAL['army']) for _ in range(5)])
    )
    out += [beam((2.5, 0, -0.3 + s * 0.5), (1.9, 9, -0.3 + s * 0.5), 0.08, d) for s in (0, 1)]
    return [put(out, roll=lean)]


def barrack(flat=False):
    """A hut for twenty; or what is left when something has rolled over it."""
    out, tone = [], tint(PAL['drab'], 0.06)
    if flat:
        out += [
            put(
                box(-3.4, 3.4, 0.1, 0.3, -3, 3, PAL['army'], 0.08), (rnd(-1, 1), 0.2 + 0.25 * i, z), rnd(-14, 14),
                rnd(-5, 5), rnd(-7, 7),
            )
            for i, z in enumerate((-4.5, 0.5, 5))
        ]
        out += [
            beam((rnd(-5, 5), 0.2, rnd(-8, 8)), (rnd(-5, 5), rnd(0.4, 1.6), rnd(-8, 8)), 0.16, PAL['pale'])
            for _ in range(10)
        ]
        return out + [put(box(-3, 3, 0, 2.6, -0.1, 0.1, tone), (0, 0, -7.4), 4, -16)]
    out += [box(-3, 3, 0, 2.7, -7.5, 7.5, tone, 0.03, open_below=True)]
    v = np.array(
        [(-3.5, 2.6, -7.9), (3.5, 2.6, -7.9), (3.5, 2.6, 7.9), (-3.5, 2.6, 7.9), (0, 4.5, -7.9), (0, 4.5, 7.9)]
    )
    out.append(
        (
            v,
            [(0, 3, 5, 4), (1, 4, 5, 2), (0, 4, 1), (2, 5, 3), (0, 1, 2, 3)],
            [tint(PAL['army'], 0.08) for _ in range(5)],
        )
    )
    out += [
        box(s * 3 - 0.05, s * 3 + 0.05, 1.2, 2.1, z, z + 1.2, PAL['dark'])
        for s in (-1, 1)
        for z in (-5.6, -2.6, 1.2, 4.2)
    ]
    return out + [box(-0.6, 0.6, 0, 2.1, 7.48, 7.56, PAL['dark'])]


def mess():
    """The officers' house. Chairs stand on its roof, where they sit when somebody else is in their pool."""
    c, out = PAL['pale'], []
    out += [box(-5, 5, 0, 4.2, -8, 8, c, 0.03, open_below=True), box(-5.4, 5.4, 4.2, 4.6, -8.4, 8.4, PAL['concrete'])]
    out += [box(4.95, 5.06, 1, 3.2, z, z + 2.2, PAL['dark']) for z in (-7, -3.9, 1.6, 4.7)] + [
        box(4.95, 5.08, 0, 3, -1, 0.6, PAL['army'])
    ]
    for z, turn in ((-5, 20), (-1.6, -10), (3, 30)):
        chair = [
            box(-0.35, 0.35, 0.4, 0.5, -0.6, 0.6, PAL['pale']),
            put(box(-0.35, 0.35, 0, 0.9, -0.05, 0.05, PAL['pale']), (0, 0.45, -0.6), 0, -25),
        ]
        out += [put(chair + [box(-0.3, 0.3, 0, 0.4, -0.5, 0.5, PAL['dark'])], (3, 4.6, z), 90 + turn)]
    for z, tone in ((-3.3, PAL['moss']), (4.9, PAL['sulphur'])):
        out += [beam((2.4, 4.6, z), (2.4, 7, z), 0.09, PAL['dark']), drum((2.4, z), 1.7, 6.6, 7.2, tone, 0.1, 8, 0.12)]
    return out


def pool():
    """Its rim, low enough to step over, and a board to jump from."""
    out, (x, z), n = [], POOL, 22
    for k in range(n):
        a, b = (TAU * (k + i) / n for i in (0.03, 0.97))
        p = [(x + r * 1.3 * math.cos(t), z + r * math.sin(t)) for r, t in ((9.3, a), (10.9, a), (10.9, b), (9.3, b))]
        out.append(plate(p, 2.2, height(*POOL) + DEEP + 0.12 + rnd(-0.03, 0.03), tint(PAL['pale'], 0.06)))
    return out


def dam():
    """A wall in an arc, cracked; it leaks. Origin in the middle of its foot, water would stand at +z. Lava apart."""
    out, lava, n, long, high = [], [], 11, 78, 27
    for i in range(n):
        u0, u1 = (2 * (i + k) / n - 1 for k in (0.01, 0.99))
        x0, x1, z = u0 * long / 2, u1 * long / 2, -9 * (1 - ((u0 + u1) / 2) ** 2) + 9
        tone = tint(PAL['concrete'], 0.07)
        out.append(
            put(
                box(0, x1 - x0, -6, high - (5 if i == 6 else 0), 0, 7, tone, 0.03, open_below=True),
                (x0, 0, z),
                -9 * (u0 + u1) / 2,
            )
        )
        out.append(
            put(
                box(-0.2, x1 - x0 + 0.2, high, high + 1, -0.6, 3, tint(PAL['concrete']) * 0.8),
                (x0, -5 if i == 6 else 0, z),
                -9 * (u0 + u1) / 2,
            )
        )
        out.append(
            put(
                box(0, 1.6, -4, high - 6, -3.4, 0.4, tone * 0.9, 0.03, open_below=True),
                (x0 - 0.6, 0, z),
                -9 * (u0 + u1) / 2,
                -5,
            )
        )
    fall = [
        (7.2, 22.3, 5.0, 3.0),
        (7.2, 22.2, 0.0, 3.0),
        (7.6, 13, -0.6, 2.2),
        (6.9, 4, -1.2, 2.6),
        (7.2, 0.8, -7, 4.2),
    ]
    for (x0, y0, z0, w0), (x1, y1, z1, w1) in zip(fall, fall[1:]):
        lava.append(
            (
                np.array(
                    [(x0 - w0, y0, z0 - 0.8), (x0 + w0, y0, z0 - 0.8), (x1 + w1, y1, z1 - 0.8), (x1 - w1, y1, z1 - 0.8)]
                ),
                [(0, 1, 2, 3)],
                [tint(LAVA, 0.1)],
            )
        )
    for a, b in (((-12, 16), (-8, 11)), ((-8, 11), (-9.5, 4)), ((20, 21), (16, 13)), ((16, 13), (19, 7))):
        z = [-9 * (1 - (2 * p[0] / long) ** 2) + 8.6 for p in (a, b)]
        lava.append(beam((*a, z[0]), (*b, z[1]), 0.7, LAVA, 0.5))
    return out, lava


def river():
    """Plates of black lava, still warm below. Solid; one place is filled with ash, there animals cross."""
    out, lava = [], []
    long = np.concatenate([[0], np.cumsum(np.hypot(*np.diff(RIVER, axis=0).T))])
    for s in np.arange(3, long[-1], 3.3):
        x, z = (np.interp(s, long, RIVER[:, k]) for k in (0, 1))
        dx, dz = (np.interp(s + 4, long, RIVER[:, k]) - np.interp(s - 4, long, RIVER[:, k]) for k in (0, 1))
        side = np.array([dz, -dx]) / math.hypot(dx, dz)
        for across in np.arange(-6.6, 7, 3.3):
            a, b = np.array([x, z]) + side * (across + rnd(-0.7, 0.7))
            if math.hypot(a - FORD[0], b - FORD[1]) < 11:
                continue
            n, r = rng.randint(5, 8), rnd(1.7, 2.7)
            edge = [
                (r * rnd(0.8, 1.15) * math.cos(t), r * rnd(0.8, 1.15) * math.sin(t)) for t in np.arange(n) * TAU / n
            ]
            out.append(
                put(
                    plate(edge, -0.8, rnd(0.5, 1.0), tint(rng.choice([PAL['lava'], '#2B2B33', '#3F3F49']), 0.1)),
                    (a, height(a, b), b),
                    0,
                    rnd(-9, 9),
                    rnd(-9, 9),
                )
            )
        if z > 286:  # it glows where it leaves the dam
            y = height(x, z) + 0.55
            lava.append(
                (
                    np.array(
                        [
                            (x - side[0] * 6, y, z - side[1] * 6),
                            (x + side[0] * 6, y, z + side[1] * 6),
                            (x + dx * 0.45 + side[0] * 6, y, z + dz * 0.45 + side[1] * 6),
                            (x + dx * 0.45 - side[0] * 6, y, z + dz * 0.45 - side[1] * 6),
                        ]
                    ),
                    [(0, 1, 2, 3), (3, 2, 1, 0)],
                    [tint(EMBER if z < 312 else LAVA, 0.1)] * 2,
                )
            )
    return out, lava


def crater():
    """A small cone of cinders, yellow at its mouth. What lives in it climbs out in good order."""
    rows, n = [
        (17, -1, 'cinder'),
        (13, 1.6, 'cinder'),
        (9.6, 4.6, 'cinder'),
        (7.4, 6.9, 'rock'),
        (6.2, 6.6, 'crust'),
        (4.4, 3.0, 'dark'),
    ], 22
    a = np.arange(n) * TAU / n
    v = np.vstack(
        [
            np.stack(
                [
                    r * k * np.cos(a),
                    y * (1 + 0.16 * np.sin(2 * a + 1) + rng.uniform(-0.07, 0.07, n)),
                    r * k * np.sin(a),
                ],
                1,
            )
            for r, y, _ in rows
            for k in [1 + 0.09 * np.sin(3 * a)]
        ]
    )
    f = [
        (i * n + k, (i + 1) * n + k, (i + 1) * n + (k + 1) % n, i * n + (k + 1) % n) for i in range(5) for k in range(n)
    ]
    return [
        (
            v,
            f + [tuple(range(6 * n - 1, 5 * n - 1, -1))],
            [tint(PAL[rows[i][2]], 0.12) for i in range(5) for _ in range(n)] + [col('#1C1B20')],
        )
    ]


def carcass():
    """Ribs as high as a house: what two tyrants met over."""
    out = []
    spine = [(0, 1.9 + 0.9 * math.sin(math.pi * (z + 7) / 15), z) for z in np.arange(-7, 8.1, 1.25)]
    out += [beam(a, b, 0.55 - 0.02 * i, PAL['bone']) for i, (a, b) in enumerate(zip(spine, spine[1:]))]
    for i, (x, y, z) in enumerate(spine[2:-2]):
        r = 2.5 * math.sin(math.pi * (i + 1.6) / 11)
        for s in (-1, 1):
            if (i, s) in ((3, 1), (6, -1)):
                continue
            arc = [
                (s * r * math.sin(t), y + 0.2 - r * 0.95 * (1 - math.cos(t)), z - 0.3 * t)
                for t in np.linspace(0.1, 2.4, 6)
            ]
            out += [beam(a, b, 0.24 - 0.025 * k, PAL['bone']) for k, (a, b) in enumerate(zip(arc, arc[1:]))]
    skull = [
        box(-0.7, 0.7, 0, 1.3, 0, 1.7, PAL['bone'], 0.04, 0.2),
        box(-0.5, 0.5, 0.1, 0.85, 1.5, 3.3, PAL['bone'], 0.04, 0.1),
    ]
    skull += [box(s * 0.62 - 0.1, s * 0.62 + 0.1, 0.65, 1.05, 0.7, 1.2, PAL['dark']) for s in (-1, 1)]
    return out + [put(skull, (0.8, 0, 9), 25, 0, 12)]


def boat():
    """The last one: a landing craft at its pier, ramp down. Bow to +z."""
    out, long = [], 22
    for s in (-1, 1):
        out.append(box(s * 3.4 - 0.35, s * 3.4 + 0.35, -1, 2.6, -long / 2, long / 2 - 2, PAL['steel'], 0.04))
        out.append(box(s * 3.4 - 0.4, s * 3.4 + 0.4, 2.6, 2.85, -long / 2, long / 2 - 2, PAL['dark']))
    out += [
        box(-3.4, 3.4, -1, 0.5, -long / 2, long / 2 - 2, PAL['steel']),
        put(box(-3, 3, 0, 0.25, 0, 5, PAL['dark']), (0, 0.5, long / 2 - 2.2), 0, 8),
    ]
    out += [
        box(-3.4, 3.4, 0.5, 3.1, -long / 2, -5, PAL['steel'], 0.03),
        box(-1.9, 1.9, 3.1, 6, -10, -6, PAL['pale'], 0.03, 0.15),
        box(-2.1, 2.1, 6, 6.2, -10.2, -5.8, PAL['army']),
    ]
    out += [
        box(-1.6, 1.6, 4.5, 5.5, -6.1, -5.95, PAL['dark']),
        beam((0, 6.2, -9), (0, 10.5, -9), 0.14, PAL['dark']),
        beam((-1.2, 9, -9), (1.2, 9, -9), 0.1, PAL['dark']),
    ]
    return out


def pier():
    out = []
    for i in range(11):
        z = i * 3.0
        if i != 8:
            out.append(
                put(
                    box(-1.8, 1.8, 1.9, 2.1, z + 0.05, z + 2.95, PAL['concrete'], 0.08),
                    (0, 0, 0),
                    0,
                    rnd(-1, 1),
                    rnd(-2, 2),
                )
            )
        out += [beam((s * 1.6, -4, z), (s * 1.6, rnd(2.2, 3), z), 0.3, PAL['dark']) for s in (-1, 1)]
    return out


def truck():
    out = [
        box(-1.2, 1.2, 0.9, 1.25, -4.2, 3.9, PAL['dark']),
        box(-1.2, 1.2, 1.1, 2.9, 1.9, 3.2, PAL['army'], 0.03, 0.1),
    ]
    out += [
        box(-1.1, 1.1, 1.1, 2.0, 3.2, 4.4, PAL['army'], 0.03, 0.06),
        box(-1.0, 1.0, 2.1, 2.75, 3.1, 3.28, PAL['dark']),
    ]
    out += [box(-1.3, 1.3, 1.25, 3.3, -4.2, 1.6, PAL['drab'], 0.05, 0.18)]
    return out + [
        box(s * 1.15 - 0.2, s * 1.15 + 0.2, 0, 1.05, z - 0.52, z + 0.52, PAL['dark'], 0.02, 0.12)
        for s in (-1, 1)
        for z in (-3.2, -1.9, 3.0)
    ]


FENCES = [  # from, to: standing pieces, wide gaps between them
    ((-34, 156), (-37, 172)), ((-41, 196), (-43, 208)), ((36, 60), (40, 44)), ((44, 140), (44, 152)),
    ((34, 232), (32, 250)), ((28, 272), (26, 290)),
]


def fences():
    """Posts and wires, bent away by something big; between the pieces the rest lies on the ground."""
    out, flat = [], []
    for (x0, z0), (x1, z1) in FENCES:
        n = max(2, round(math.hypot(x1 - x0, z1 - z0) / 4))
        posts = []
        for k in range(n + 1):
            x, z = x0 + (x1 - x0) * k / n, z0 + (z1 - z0) * k / n
            bend = 1.6 if k in (0, n) else rnd(-0.15, 0.15)
            posts.append(
                (np.array([x, height(x, z), z]), np.array([x + bend, height(x, z) + (2.6 if k in (0, n) else 3.3), z]))
            )
        for low, high in posts:
            out += [beam(low, high, 0.16, PAL['dark']), beam(high, high + np.array([0.45, 0.4, 0]), 0.1, PAL['dark'])]
        for (a, b), (c, d) in zip(posts, posts[1:]):
            out += [beam(a + (b - a) * t, c + (d - c) * t, 0.05, PAL['steel']) for t in (0.12, 0.36, 0.6, 0.84, 1.0)]
        a = math.degrees(math.atan2(x1 - x0, z1 - z0))
        for k in (3, 8):  # torn off, flat on the ground
            d = math.hypot(x1 - x0, z1 - z0) + k
            x, z = x0 + math.sin(math.radians(a)) * d + rnd(-2, 2), z0 + math.cos(math.radians(a)) * d
            piece = [beam((0, 0.1, z), (2.9, 0.16, z), 0.12, PAL['dark']) for z in (0, 3.6)] + [
                beam((x, 0.13, 0), (x, 0.13, 3.6), 0.045, PAL['steel']) for x in (0.4, 1.1, 1.8, 2.6)
            ]
            flat.append(put(piece, (x, height(x, z), z), a + rnd(-30, 30)))
    return out, flat


def things():
    """Lorries that never left, drums, crates, a siren."""
    out = [
        put(truck(), (38, height(38, 76), 76), 62),
        put(truck(), (-24, height(-24, 186), 186), 158),
        put(truck(), (60, height(60, 160), 160), 20, 0, 86),
    ]
    for x, z in [
        (35, 84),
        (36, 85.5),
        (34.6, 86),
        (47, 110),
        (48, 111.4),
        (-44, 108),
        (-45, 109.5),
        (40, 168),
        (41.5, 168.5),
        (-22, 262),
        (64, 176),
    ]:
        y = height(x, z)
        if rng.randint(3) == 0:
            s = rnd(0.5, 0.8)
            out.append(
                put(
                    [
                        box(-s, s, 0, 2 * s, -s, s, PAL['army'], 0.08, 0.02),
                        box(-s - 0.04, s + 0.04, s * 0.8, s * 1.1, -s - 0.04, s + 0.04, PAL['drab']),
                    ],
                    (x, y, z),
                    rnd(0, 90),
                )
            )
        else:
            out.append(drum((x, z), 0.34, y, y + 0.95, rng.choice([PAL['steel'], PAL['army']]), seg=9))
    for x, z in ((-19, 96), (34, 128)):
        y = height(x, z)
        horn = [put(drum((0, 0), 0.12, 0, 0.9, PAL['pale'], 0.5, 8), (0, 7.2, 0), a, 90) for a in (0, 120, 240)]
        out += [put([beam((0, 0, 0), (0, 7.6, 0), 0.2, PAL['dark'])] + horn, (x, y, z), rnd(0, 90), rnd(-3, 3))]
    return out


def burnt_tree(at, high):
    """Black, bare, leaning away from the mountain."""
    x, y, z = at
    way = np.array([rnd(-0.15, 0.15), 1, rnd(-0.25, 0.05)])
    top = np.array(at) + way * high
    out = [put(drum((0, 0), high * 0.035, -0.3, high, '#2B2930', high * 0.008, 5), at, 0, 0, 0)]
    for _ in range(rng.randint(3, 6)):
        t, a, long = rnd(0.4, 0.92), rnd(0, TAU), high * rnd(0.12, 0.3)
        start = np.array([x, y + high * t, z])
        out.append(
            beam(start, start + np.array([math.cos(a), rnd(0.5, 1.2), math.sin(a)]) * long, high * 0.014, '#2B2930')
        )
    return out


def sapling(at, high):
    """The first new trees, no higher than a man or two."""
    x, y, z = at
    tone = rng.choice([PAL['shoot'], '#5F7C40', '#6B8A44'])
    out = [drum((x, z), 0.05 * high, y - 0.2, y + 0.3 * high, '#4A4038', seg=4)]
    for k in range(3):
        low = y + high * (0.18 + 0.25 * k)
        out.append(
            drum(
                (x + rnd(-0.04, 0.04), z + rnd(-0.04, 0.04)), high * (0.30 - 0.07 * k), low, low + high * 0.42, tone,
                0.02, 6, 0.08,
            )
        )
    return out


def is_open(x, z):
    """Away from where animals graze and players stand."""
    return all(math.hypot(x - p['at'][0], z - p['at'][1]) > 16 for p in PLACES) and to_sea(x, z) > 6


def is_aside(x, z):
    """Not before a place, where it would stand in the picture."""
    for p in PLACES:
        a, b = x - p['at'][0], z - p['at'][1]
        turned = (math.degrees(math.atan2(a, b)) - p['yaw'] + 180) % 360 - 180
        if math.hypot(a, b) < 20 or (math.hypot(a, b) < 75 and abs(turned) < 62):
            return False
    return True


def outcrops():
    """Columns of black rock that came up through the ash: cover for animals, and for a moment only."""
    out = []
    for x, z, size in OUTCROPS:
        lean = (rnd(-7, 7), rnd(-7, 7))
        for i in range(-3, 4):
            for j in range(-2, 3):
                a, b = (i + 0.5 * (j % 2)) * 1.32, j * 1.14
                far = math.hypot(a / 1.5, b) + rnd(-0.3, 0.3)
                if far > 0.75 * size:
                    continue
                high = max(0.5, size * rnd(0.75, 1.25) * (1.25 - 0.45 * far))
                tone = tint(rng.choice([PAL['lava'], PAL['rock'], '#333138']), 0.1)
                out.append(
                    put(
                        drum((0, 0), 0.74, -1, high, tone, 0.70, 6, 0.05), (x + a, height(x + a, z + b), z + b), 0,
                        *lean,
                    )
                )
    return out


def growth():
    """Young green on the lava: what came back first."""
    trees, leaves, stones = [], [], []
    for _ in range(2600):
        x, z = rnd(-212, 212), rnd(-75, 344)
        y = height(x, z)
        if not is_open(x, z) or y < 1.2:
            continue
        wild = smooth(4.2, 7, y) if away_from(RIVER, x, z) > 11 else 0
        dice = rnd(0, 1)
        if dice < 0.30 * wild:
            leaves.append(fern((x, y - 0.1, z), rnd(0.7, 1.7), [PAL['shoot'], PAL['moss'], '#869643']))
        elif dice < 0.36 * wild and is_aside(x, z):
            trees += burnt_tree((x, y, z), rnd(5, 11))
        elif dice < 0.42 * wild and math.hypot(x - PLACES[0]['at'][0], z - PLACES[0]['at'][1]) > 30:
            trees += sapling((x, y, z), rnd(1.4, 3.6))
        elif dice < 0.42 * wild + 0.10:
            stones.append(
                blob(
                    (x, y - 0.05, z), rnd(0.15, 0.6) + 1.6 * wild * rnd(0, 1) ** 3,
                    rng.choice([PAL['lava'], PAL['rock'], '#2F2D34']), 0.7, 0.28,
                )
            )
        elif dice < 0.42 * wild + 0.16 and math.hypot(x - SHOWCASE[0], z - SHOWCASE[1]) > 12:
            leaves.append(tuft((x, y, z), rnd(0.35, 0.8), rng.choice([PAL['moss'], PAL['shoot'], '#A39B6A']), 5))
    return trees, leaves, stones


def pasture():
    """What animals come for."""
    out = []
    for _ in range(2600):
        x, z = rnd(-110, 190), rnd(30, 330)
        at = np.array([[x, height(x, z), z]])
        if rnd(0, 1) < meadow(at)[0] and is_open(x, z) and away_from(RIVER, x, z) > 12 and not is_paved(x, z):
            out.append(tuft(at[0], rnd(0.4, 1.0), rng.choice([PAL['shoot'], PAL['moss'], '#9AA052', '#B3A566']), 4))
    return out


def is_paved(x, z):
    return away_from(np.array([RUNWAY['at'], (-24.5, 305)], float), np.array(x), np.array(z)) < 14


ROADS = [
    [(55, 98), (76, 124), (90, 150)],
    [(92, 175), (84, 196), (80, 228), (76, 252)],
    [(-12, 112), (-34, 108), (-56, 112)],
    [(-18, 176), (-50, 150), (-62, 134)],
]


def roads():
    """Slabs side by side from the runway to whatever was in use. Ash has covered some."""
    out = []
    for road in ROADS:
        path = rounded(road)
        long = np.concatenate([[0], np.cumsum(np.hypot(*np.diff(path, axis=0).T))])
        for s in np.arange(0, long[-1] - 3, 3.6):
            x, z = (np.interp(s + 1.8, long, path[:, k]) for k in (0, 1))
            dx, dz = (np.interp(s + 3.6, long, path[:, k]) - np.interp(s, long, path[:, k]) for k in (0, 1))
            for side in (-1, 1):
                if rnd(0, 1) < 0.86:
                    slab = box(side * 1.6 - 1.55, side * 1.6 + 1.55, -0.5, rnd(0, 0.05), -1.74, 1.74,
                               tint(PAL['runway'], 0.09), 0.02, 0.04, open_below=True)
                    v, f, c = put(slab, (x, 0, z), math.degrees(math.atan2(dx, dz)))
                    v[:, 1] += ground(v[:, 0], v[:, 2]) + 0.09
                    out.append((v, f, c))
    return out


def old_lava():
    """What thin streams left on the plain: dark sheets, cracked into plates, flush with the ash."""
    out, step, wide, long = [], 2.5, 150, 150
    i, j = np.meshgrid(np.arange(wide), np.arange(long), indexing='ij')
    middles = np.stack([-190 + step * (i + j / 2), 20 + step * 0.87 * j], 2) + rng.uniform(-0.55, 0.55, (wide, long, 2))
    around = [(1, 0), (0, 1), (-1, 1), (-1, 0), (0, -1), (1, -1)]
    for i in range(1, wide - 1):
        for j in range(1, long - 1):
            x, z = middles[i, j]
            if from_vein(np.array([[x, 3.0, z]]))[0] > 0.046 or rnd(0, 1) < 0.28 or abs(x - 40) > 150:
                continue
            if not is_open(x, z) or is_paved(x, z) or height(x, z) < 2.2:
                continue
            beside = [middles[i + a, j + b] for a, b in around]
            rim = [(middles[i, j] + p + q) / 3 for p, q in zip(beside, beside[1:] + beside[:1])]
            tone = tint(mixed(col(PAL['rock']), col(PAL['dust']), rnd(0, 0.45))[0], 0.1)
            v, f, c = plate(np.array(rim) * 0.92 + middles[i, j] * 0.08, 0, rnd(0.03, 0.07), tone)
            v[:, 1] += ground(v[:, 0], v[:, 2])
            out.append((v, f[1:2], c[1:2]))  # nobody sees more of it
    print(len(out), 'plates')
    return out


TRACKS = [
    (-58, 186),
    (-40, 184),
    (-22, 188),
    (-6, 198),
    (12, 206),
    (28, 214),
    (43, 222),
    (52, 238),
]  # who came through the fence


def tracks():
    """Three toes, as long as a man."""
    out, left, path = [], 1, rounded(TRACKS)
    long = np.concatenate([[0], np.cumsum(np.hypot(*np.diff(path, axis=0).T))])
    for s in np.arange(0, long[-1], 3.1):
        x, z = (np.interp(s, long, path[:, k]) for k in (0, 1))
        dx, dz = (np.interp(s + 3, long, path[:, k]) - np.interp(s - 3, long, path[:, k]) for k in (0, 1))
        a, left = math.atan2(dx, dz), -left
        x, z = x + 0.75 * left * math.cos(a), z - 0.75 * left * math.sin(a)
        foot = [plate([(-0.32, -0.4), (0.32, -0.4), (0.42, 0.15), (-0.42, 0.15)], -0.3, 0, '#5C5456')]
        foot += [
            put(plate([(-0.16, 0), (0.16, 0), (0.05, k), (-0.05, k)], -0.3, 0, '#5C5456'), (0.24 * i, 0, 0.1), 24 * i)
            for i, k in ((-1, 0.85), (0, 1.1), (1, 0.85))
        ]
        y = height(x, z) + (
            0.2 if away_from(np.array([RUNWAY['at'], (-24.5, 305)], float), np.array(x), np.array(z)) < 13 else 0.05
        )
        out.append(put(foot, (x, y, z), math.degrees(a)))
    return out


def crusts():
    """Sulphur around the vents."""
    out = []
    for x, z in VENTS:
        for _ in range(13):
            a, r = rnd(0, TAU), rnd(0.6, 2.6)
            p, q = x + r * math.cos(a), z + r * math.sin(a)
            out.append(
                blob(
                    (p, height(p, q) - 0.05, q),
                    rnd(0.2, 0.55),
                    rng.choice([PAL['crust'], PAL['sulphur'], '#C4B88A', PAL['rock']]),
                    0.5,
                    0.25,
                )
            )
    return out


def volcano():
    """Ribs and gullies around a cone, open towards the base; streams of lava between its faces. Rock and lava apart."""
    rim, foot, high = 54, 350, 178
    streams = [
        (171, 0.0, 0.74, 6.5),
        (186, 0.10, 0.52, 3.2),
        (158, 0.06, 0.60, 3.6),
        (143, 0.16, 0.44, 2.6),
        (203, 0.2, 0.62, 2.8),
    ]  # azimuth, from, to, half width
    angles = sorted(
        [(a, 0, None) for a in np.arange(70, 292, 3.7) if min(abs(a - s[0]) for s in streams) > 2]
        + [(s[0], k, s) for s in streams for k in (-1, 1)],
        key=lambda x: (x[0], x[1]),
    )
    steps = np.linspace(0, 1, 17) ** 1.25
    rock, lava, v = [[], []], [[], []], []
    for a, side, s in angles:
        rib = 0.5 + 0.5 * math.cos(math.radians((a - 171) * 360 / 17.5)) if not s else 1
        notch = 50 * smooth(15, 4, abs(a - 171))
        uneven = rng.uniform(-1, 1, len(steps))
        for i, t in enumerate(steps):
            bend = 3.2 * math.sin(t * 9 + a * 0.02) * t * 2 * smooth(1, 0.8, t)
            r = rim + (foot - rim) * t
            wide = math.degrees(s[3] * (1 - 0.6 * t) / r) if s and s[1] <= t <= s[2] else 0.25 if s else 0
            b = math.radians(a + bend + side * wide)
            y = high * (1 - t) ** 1.5 * (1 - 0.17 * rib * math.sin(math.pi * min(1, t * 1.2 + 0.1)))
            y += (
                (uneven[i] * 5 * (0.3 + t) * (1 - t) if not s else 0)
                + (9 * math.sin(a * 0.31) + 6 * uneven[0]) * (1 - t) ** 6
                - notch * (1 - t) ** 8
            )
            v.append((VOLCANO[0] + math.sin(b) * r, y - 8 * (t == 1), VOLCANO[1] + math.cos(b) * r))
    v, n = np.array(v), len(steps)
    for j in range(len(angles) - 1):
        s = angles[j][2]
        for i in range(n - 1):
            face = (j * n + i, j * n + i + 1, (j + 1) * n + i + 1, (j + 1) * n + i)
            t = (steps[i] + steps[i + 1]) / 2
            if s and angles[j + 1][2] is s and s[1] <= t <= s[2]:
                lava[0].append(face)
                lava[1].append(mixed(col(LAVA), col(EMBER), smooth(s[1], s[2], t) * 0.9)[0] * rnd(0.85, 1.15))
                continue
            rib = 0.5 + 0.5 * math.cos(math.radians((angles[j][0] - 171) * 360 / 17.5))
            c = mixed(col(PAL['lava']), col('#6A626C'), (1 - rib) * 0.6 * smooth(0.9, 0.1, t))[0]
            c = mixed(c, col('#8C8468'), smooth(0.10, 0.0, t) * 0.6)[0]
            c = mixed(c, col('#5C6338'), smooth(0.55, 0.9, t + rnd(-0.2, 0.2)) * 0.7)[0]
            rock[0].append(face)
            rock[1].append(c * rnd(0.9, 1.1))
    a = np.radians(np.arange(0, 361, 15.0))  # what shows of its inside
    ring = [
        [(VOLCANO[0] + math.sin(b) * r, y, VOLCANO[1] + math.cos(b) * r) for b in a]
        for r, y in ((rim - 1, high - 4), (rim - 14, high - 40), (rim - 20, high - 62))
    ]
    w = np.array(sum(ring, []))
    inner = [
        (k * len(a) + i, k * len(a) + i + 1, (k + 1) * len(a) + i + 1, (k + 1) * len(a) + i)
        for k in (0, 1)
        for i in range(len(a) - 1)
    ]
    inside = (w, [f[::-1] for f in inner], [tint(EMBER if f[0] < len(a) else LAVA, 0.15) for f in inner])
    return [(v, rock[0], rock[1])], [(v, lava[0], lava[1]), inside]


def ridges():
    """The island's other mountains and its neighbours in the sea: only outline and air."""
    out = []
    for far, high, c, start, end, middle in (
        (400, 52, '#45424A', 14, 96, (60, 130)), (640, 96, '#4E4A55', 12, 84, (60, 130)),
        (1200, 120, '#57525F', 100, 136, (0, 130)),
        (1500, 170, '#5B5665', 148, 196, (0, 130)), (1400, 70, '#57525F', 262, 282, (0, 130)),
        (1700, 120, '#5B5665', 296, 318, (0, 130)),
    ):
        n = max(12, int((end - start) / 2.4))
        a, u = np.radians(np.linspace(start, end, n)), np.linspace(0, 1, n)
        top = 0.5 + 0.28 * np.sin(u * 11 + far) + 0.16 * np.sin(u * 29 + far * 0.3) + 0.12 * rng.uniform(-1, 1, n)
        top = np.maximum(high * top * np.sin(np.pi * u) ** 0.5, 1)
        rows = []
        for k, (share, by) in enumerate([(1, 0), (0.62, 0.35), (0.25, 0.8), (0, 1.25)]):
            r = far - high * by * 1.4 + rng.uniform(-8, 8, n)
            y = np.maximum(top * share * rng.uniform(0.85, 1.1, n), -2) if k else top
            rows.append(np.stack([middle[0] + np.sin(a) * r, y, middle[1] + np.cos(a) * r], 1))
        f = [
            t
            for k in range(3)
            for i in range(n - 1)
            for p in [k * n + i]
            for t in ((p, p + 1, p + n + 1), (p, p + n + 1, p + n))
        ]
        out.append((np.vstack(rows), f, [tint(c, 0.10) for _ in f]))
    return out


def sea():
    """Its colour's openness is the depth."""
    xs = np.concatenate(
        [-np.geomspace(2800, 240, 11), np.arange(-230, -56, 9.0), [100, 180], np.geomspace(230, 2800, 9)]
    )
    zs = np.concatenate([-np.geomspace(2800, 120, 10), np.arange(-110, 232, 9.5), np.geomspace(240, 3000, 9)])

    def colour(p, level):
        depth = -ground(p[:, 0], p[:, 2])
        c = mixed(col('#93B2AC'), col('#5A7BA6'), smooth(0.1, 2.6, depth + 0.5 * wobble(p, 12, 8)))
        return c * (1 + rng.uniform(-0.035, 0.035, (len(p), 1)))

    s = surface(sheet(xs, zs, lambda x, z: 0 * x, colour), 'water')
    p = s.p[0]
    s.open = np.clip(-ground(-p[..., 0], -p[..., 1]), 0, 1)
    return s


def hot_water():
    """In the pool: it steams."""
    (x, z), n, y = POOL, 22, height(*POOL) + DEEP - 0.12
    a = np.arange(n) * TAU / n
    v = np.vstack(
        [[(x, y, z)]] + [np.stack([x + r * 1.3 * np.cos(a), np.full(n, y), z + r * np.sin(a)], 1) for r in (4.5, 9.6)]
    )
    f = [(0, 1 + k, 1 + (k + 1) % n)[::-1] for k in range(n)] + [
        (1 + k, 1 + n + k, 1 + n + (k + 1) % n, 1 + (k + 1) % n)[::-1] for k in range(n)
    ]
    s = surface(
        [(v, f, [tint('#7FC0A6', 0.04) for _ in range(n)] + [tint('#A6CBA0', 0.04) for _ in range(n)])], 'water'
    )
    s.open = np.ones((s.count(), 3))
    return s


def near_colour(p, level):
    w = wobble(p, 5, 3) + 0.5 * wobble(p, 1.8, 4)
    c = mixed(col(PAL['rock']), col(PAL['lava']), smooth(-0.3, 0.6, w))
    c = mixed(c, col(PAL['moss']), smooth(0.15, 0.7, wobble(p, 6, 5)) * 0.8)
    return mixed(c, col(PAL['dust']), smooth(0.35, 0.9, wobble(p, 3.4, 9)) * 0.6)


def hill_top(place, reach=13):
    """The ground around a place once more, with finer facets: it is seen from very near. With its stones and grass."""
    x, z = place['at']

    def high(a, b):
        bumps = 0.06 * np.sin(a * 2.3 + b) * np.cos(b * 1.7 - a * 0.6)
        return ground(a, b) + 0.09 + bumps - 0.4 * smooth(reach - 3, reach, np.hypot(a - x, b - z))

    steps = np.arange(-reach, reach + 0.1, 0.95)
    land, stones = near_by(sheet(x + steps, z + steps, high, near_colour), x, z, reach - 1), []
    for _ in range(45):
        a, b = rnd(-reach + 2, reach - 2), rnd(-reach + 2, reach - 2)
        if math.hypot(a, b) > 1.8:
            at = (x + a, float(high(np.array(x + a), np.array(z + b))) - 0.04, z + b)
            stones.append(blob(at, rnd(0.08, 0.26), rng.choice([PAL['lava'], PAL['rock']]), 0.7, 0.25))
    return land, stones, tussocks(land, place, 28, (0.14, 0.34), [PAL['moss'], PAL['shoot'], '#A39B6A'])


def sandbags(x0, x1, z, rows=2):
    out = []
    for k in range(rows):
        for x in np.arange(x0 + 0.3 * (k % 2), x1, 0.62):
            bag = lathe(
                [(-0.31, 0.05, 0), (-0.24, 0.115, 0), (0, 0.135, 0), (0.24, 0.115, 0), (0.31, 0.05, 0)],
                tint('#8A8268', 0.08),
                6,
            )
            out.append(put(bag, (x, 0.19 * k - 0.02, z + rnd(-0.03, 0.03)), 90 + rnd(-6, 6), rnd(-4, 4)))
    return out


def rag(points, width, c):
    """A leaf or a piece of cloth that is seen from both sides."""
    v, f, colours = strip(points, width, c)
    return v, f + [x[::-1] for x in f], colours * 2


def net(a, b, c):
    """A camouflage net over his head, between three poles: rags on crossing cords."""
    a, b, c = (np.array(p, float) for p in (a, b, c))

    def at(u, v):
        w = 1 - u - v
        return a * w + b * u + c * v - (0, 0.5 * (u * v + v * w + w * u) + 4 * u * v * w, 0)

    def cord(p, q, thick, n=3):
        line = [at(*(np.array(p) + (np.array(q) - p) * t)) for t in np.linspace(0, 1, n + 1)]
        return [beam(s, e, thick, PAL['dark']) for s, e in zip(line, line[1:])]

    out = [beam(p - (0, 6, 0), p + (0, 0.1, 0), 0.07, PAL['dark']) for p in (a, b, c)]
    for p, q in (((0, 0), (1, 0)), ((1, 0), (0, 1)), ((0, 1), (0, 0))):
        out += cord(p, q, 0.02, 5)
    for k in np.arange(1, 12) / 12:
        out += cord((k, 0), (k, 1 - k), 0.006) + cord((0, k), (1 - k, k), 0.006)
    for _ in range(420):
        u, v = sorted((rnd(0, 1), rnd(0, 1)))
        long, wide = (rng.uniform(-0.13, 0.13, 3) * (1, 0.4, 1) for _ in range(2))
        corners = at(u, 1 - v) + np.array([-long, -wide, long, wide])
        tone = tint(rng.choice([PAL['army'], PAL['moss'], PAL['drab'], '#86855F']))
        out.append((corners, [(0, 1, 2, 3), (3, 2, 1, 0)], [tone, tone]))
    return out


def near_burnt_tree(side):
    """Green again at its ends."""
    stem, out = leaning(side, '#2E2B31')
    for k in range(30):
        t = 3.5 + 4.4 * k / 29
        at = along(stem, t)
        end = at + np.array([-side * rnd(0.05, 0.30), rnd(-0.22, 0.2), rnd(-0.1, 0.1)]) * (1.9 - 0.16 * t)
        out.append(beam(at, end, 0.010, '#2E2B31'))
        for _ in range(0 if k % 4 == 0 else rng.randint(3, 7)):
            s, turn = np.linspace(0, 1, 4)[:, None], np.array([rnd(-1, 0.7), rnd(-1, 0.5), rnd(-0.3, 0.3)])
            out.append(
                rag(
                    at + (end - at) * rnd(0.5, 1) + s * turn / np.linalg.norm(turn) * rnd(0.07, 0.12),
                    np.array([0.1, 1, 0.8, 0.05]) * 0.026,
                    rng.choice([PAL['shoot'], PAL['shoot'], PAL['moss']]),
                )
            )
    return out


def look_outs():
    """What frames the view from each place, shown to who stands there. Forward is +z,
    the player's feet are the origin."""
    d = PAL['dark']
    first = down_slopes(sandbags(-8, 7, 2.35), ground, PLACES[0])
    first += net((-4.4, 2.75, 3.4), (-4.2, 3.2, -2.6), (4.6, 2.7, 0.4))
    coil = []
    for k in range(26):  # razor wire
        t = np.arange(12) * TAU / 11
        ring = np.stack(
            [-7 + 0.29 * k + 0.17 * np.cos(t) * (-1) ** k, 0.14 + 0.25 * np.sin(t), 2.5 + 0.16 * np.cos(t)], 1
        )
        coil += [beam(p, q, 0.011, PAL['steel']) for p, q in zip(ring, ring[1:])]
    coil += [
        beam((x, -1, 2.5), (x + lean, high, 2.5), 0.06, d)
        for x, lean, high in ((-5.2, 0.1, 0.6), (-1.06, 0.06, 0.66), (1.2, 0.06, 0.4), (4.6, 0, 0.5))
    ]
    sign = [
        plate([(-0.24, -0.2), (0.24, -0.2), (0, 0.22)], 0, 0.015, PAL['pale']),
        plate([(-0.03, -0.08), (0.03, -0.08), (0.035, 0.09), (-0.035, 0.09)], 0.012, 0.022, d),
    ]
    coil.append(put(sign, (-1.03, 0.46, 2.4), 0, -90, 7, 0.55))
    coil = down_slopes(coil, ground, PLACES[1]) + near_burnt_tree(1)
    mast = [beam((x, -3, z), (x * 0.96 - 0.02, 6, z), 0.035, d) for x, z in ((-2.55, 2.4), (-2.2, 2.4), (-2.4, 2.7))]
    for k in range(12):
        y = -0.6 + 0.5 * k
        mast += [
            beam((-2.55, y, 2.4), (-2.2, y + 0.5, 2.4), 0.016, d),
            beam((-2.2, y, 2.4), (-2.4, y + 0.5, 2.7), 0.014, d),
        ]
    mast = [put(mast, (-4.8, 0, 0))]  # beside where one can step
    sag = [(-7.1 + 15.8 * t, 3.5 - 0.9 * t * (1 - t) * 1.4, 2.6) for t in np.linspace(0, 1, 14)]
    mast.append(beam((8.7, -6, 2.6), (8.7, 3.6, 2.6), 0.07, d))
    mast += [beam(a, b, 0.016, d) for a, b in zip(sag, sag[1:])]
    mast += down_slopes(sandbags(-1.2, 9, 2.4, 1), ground, PLACES[2])
    out = []
    for place, parts in zip(PLACES, (first, coil, mast)):
        x, z = place['at']
        out.append(surface([put(parts, (x, height(x, z), z), place['yaw'])]))
    return out


def radar(model):
    """A dish on its fork. It turns about its origin, on a mast that stands in the map."""
    rows = [(0.03 * r * r, r, 0) for r in (0.4, 3, 6, 9, 11.5)]
    dish = [lathe(rows, lambda i, a: PAL['pale'] if i < 3 else '#B9B3AA', 20, PAL['concrete'])]
    for a in np.arange(3) * TAU / 3 + 0.5:
        dish.append(beam((9 * math.cos(a), 9 * math.sin(a), 2.4), (0, 0, 9.2), 0.16, PAL['dark']))
    dish += [put(drum((0, 0), 0.7, -0.5, 0.8, PAL['dark'], seg=8), (0, 0, 9.2), 0, 90)]
    dish += [
        beam((7 * math.cos(a), 7 * math.sin(a), 1.1), (0, 0, -1.8), 0.3, PAL['steel']) for a in np.arange(8) * TAU / 8
    ]
    parts = [put(dish, (0, 7, 1.5), 0, -32), box(-1.8, 1.8, 0, 1.4, -1.8, 1.8, PAL['dark'])]
    parts += [beam((s * 1.5, 0.8, 0), (s * 1.1, 7, 0), 0.6, PAL['steel']) for s in (-1, 1)] + [
        box(-1.4, 1.4, 4, 6.4, -3.4, -1, PAL['steel'])
    ]
    model.node('radar', surface=surface(parts).open_up(3, rays=32))


def search_light(model):
    """Its lamp on a fork, and the beam that it throws along z."""
    parts = [
        drum((0, 0), 0.5, -0.5, 0.2, PAL['dark'], seg=8),
        put(drum((0, 0), 0.55, -0.6, 0.6, PAL['drab'], 0.75, 10), (0, 0.9, 0), 0, 90),
    ]
    parts.append(put(drum((0, 0), 0.66, 0.6, 0.64, '#F4F2E4', seg=10), (0, 0.9, 0), 0, 90))
    node(model, 'lamp', parts)
    light = shaft([(0.7, 0.6, 1), (12, 1.5, 0.8), (35, 3.2, 0.45), (70, 6, 0.16), (110, 9, 0)], '#DDE4F4', 0.5)
    down = math.radians(11)
    turn = np.array([[1, 0, 0], [0, math.cos(down), math.sin(down)], [0, -math.sin(down), math.cos(down)]])
    light.p[0], light.n[0] = light.p[0] @ turn + (0, 0, 0.9), light.n[0] @ turn
    spot = halo((0, 0, 0), 1, '#DDE4F4', 0.13)  # where it meets the ground
    spot.p[0] = spot.p[0] * (5, 15, 1.2) + (0, -72, -14.2)
    light = Surface.of([light, spot])
    model.node('beam', parent='lamp', surface=light)


def smoke(model):
    """One ball of the volcano's smoke, a metre wide; warm below."""
    lumps = [((0, 0, 0), 0.36)]
    for k in range(12):  # evenly around it, large and small ones
        up, a, r = 1 - (2 * k + 1) / 12, k * 2.4, (0.27, 0.18, 0.22)[k % 3]
        flat = math.sqrt(1 - up * up)
        lumps.append((np.array([flat * math.cos(a), 0.9 * up, flat * math.sin(a)]) * (0.44 - 0.5 * r), r))
    s = Surface()
    for at, r in lumps:
        v, f, _ = blob(at, r, '#5F5A62', 0.95, 0.07, 2)
        t = np.array([
            x[::-1] for x in f
            if not any(p is not at and max(np.linalg.norm(v[list(x)] - p, axis=1)) < 0.92 * q for p, q in lumps)
        ])
        tone = col('#5F5A62') * (0.82 + 0.3 * (v[:, 1:2] - at[1]) / r)  # one a corner, which all around it share
        tone = mixed(tone, col('#754A46'), smooth(-0.1, -0.45, v[:, 1]) * 0.6)
        s.add(np.stack([-v[:, 0], -v[:, 2], v[:, 1]], 1), t, tone, material='smoke', crease=55)
    model.node('Puff', surface=s.open_up(0.5, rays=32, floor=0.45))


def build(model):
    rock, streams = apart(1, volcano)
    wall, leak = apart(2, dam)
    plates, embers = apart(3, river)
    posts, torn = apart(4, fences)
    trees, leaves, stones = apart(5, growth)

    def stood(parts, x, z, yaw=0, sunk=0.1, **more):
        return put(parts, (x, height(x, z) - sunk, z), yaw, **more)

    dam_at = dict(at=(DAM[0], 3, DAM[1]), yaw=-4)
    built = apart(6, lambda: [
        put(wall, **dam_at), *plates, *posts, *trees, *outcrops(),
        stood(aircraft(), 25, 150, -56), stood(hangar(), 72, 86, -90), stood(control_tower(), 47, 118, 14),
        stood(watchtower(), -46, 88, 12), stood(watchtower(), 22, 264, -20), stood(watchtower(9), -26, 296, 5),
        stood(watchtower(), 112, 206, 40), stood(crater(), *CRATER), stood(barrack(), 62, 214, 70),
        stood(barrack(), 66, 226, 72), stood(barrack(True), 44, 222, 66), stood(barrack(True), 50, 236, 74),
        stood(barrack(), 70, 240, 76), stood(mess(), -56, 124, 0), stood(carcass(), -32, 176, 64),
        put(boat(), (-101, -0.2, 134), 62, 0, 2), put(pier(), (-78, 0, 118), -76),
    ])
    earth = apart(10, land)
    floor = surface([earth, *apart(11, runway), *apart(12, pool), *apart(20, aprons), *apart(23, roads)])
    soften(floor, len(earth[1]), ground_colour)
    solid = surface(built + apart(13, things))
    litter, leaves = surface(stones + torn + apart(14, crusts) + apart(21, tracks)
                             + apart(24, old_lava)), surface(leaves + apart(22, pasture), 'leaf')
    floor.open_up(7, [solid], 0.2, 20)
    solid.open_up(4.5, [floor], 0.2, 20)
    litter.open_up(0.5, [floor], 0.4, 12)
    leaves.open_up(3, [], 0.4, 8)
    hills = surface(rock + apart(15, ridges)).open_up(1, rays=1)
    glow = surface(streams + embers + [put(leak, **dam_at)], 'lava').open_up(1, rays=1)
    frames = {f'LookOut{i}': s.open_up(0.5, rays=16, floor=0.4) for i, s in enumerate(apart(16, look_outs))}
    lands, stones, grass = zip(*apart(17, lambda: [hill_top(place) for place in PLACES]))
    tops = grassy([*lands, *sum(stones, [])], sum(grass, []))
    soften(tops, sum(len(land[1]) for land in lands), near_colour)
    parts = dict(
        Ground=floor, Solid=solid, Litter=litter, Leaves=leaves, Hills=hills, Lava=glow, Sea=apart(18, sea),
        Pool=apart(19, hot_water),
        HillTops=tops.open_up(0.5, rays=16, floor=0.4)
    )
    halos = [
        halo((VOLCANO[0] - 22, 168, VOLCANO[1] + 72), 122, LAVA, 0.3),
        halo((DAM[0] - 6, 24, DAM[1] + 52), 40, LAVA, 0.3),
    ]
    parts['Glow'] = Surface.of(halos)
    for name, s in (parts | frames).items():
        print(name, s.count(), 'triangles')
        model.node(name, surface=s)
    for place in PLACES:
        print('place', place['at'][0], round(height(*place['at']), 2), place['at'][1], 'yaw', place['yaw'])
