"""The first map: an old harbour in the evening sun. Players stand on four hills around it: in the south below the
lighthouse, on the northern headland, in the west above the stores, and in the south-west, with the wreck before him.
Each can be reached on foot, also by animals."""
from yard import *

# Nothing but animals and things to use may wear the accent (#C8472A and its neighbours).
PAL = dict(
    concrete='#B8AA8D', stone='#9A8A72', soil='#AE9361', growth='#74894A', deep='#45643F', water='#1F7C86',
    shallow='#5FB5A4',
    rust='#86604B', teal='#3F7F7C', white='#E4DCC6', dark='#37444A', steel='#5C7F93', straw='#B59A62', wood='#9A7A55',
    sand='#D8BD88',
)
TWIG = [PAL['growth'], PAL['deep'], PAL['deep']]
TURF, BLADES = ('#627645', '#48623A', '#94865A'), [PAL['growth'], PAL['growth'], PAL['deep'], '#A9A65A']
FERNS, BUSHES = [PAL['growth'], PAL['deep'], '#5B7444'], [PAL['growth'], PAL['deep'], PAL['deep'], '#5B7444']
# In three distances; the sea stays open in the east.
MOUNTAINS = (
    (560, 74, '#5F7D5A', -172, 8), (880, 150, '#58766A', -186, 26), (1400, 265, '#5B7880', -200, 50),
    (1500, 60, '#5F7D72', 62, 88),
)
QUAY = 2.6
WEST, EAST, SOUTH, NORTH = -52, 12, 30, 178  # the quay's slabs

FREIGHTER = dict(at=(47, -3.2, 152), yaw=-38, tilt=-3.5, roll=13)

# Where the player stands and which way he looks (degrees from north to the right); the hill below him: middle, flat
# radius, height, width of its slopes. Hunters come up where he sees them.
PLACES = [
    dict(at=(0, 1.5), yaw=4, hill=(0, -9, 13, 23.5, 20), turn=80),
    dict(at=(27, 281), yaw=202, hill=(30, 290, 11, 25.0, 58)),
    dict(at=(-141, 193), yaw=118, hill=(-150, 198, 11, 31.0, 72), deepest=205),
    dict(at=(-112, -4), yaw=42, hill=(-119, -12, 11, 27.0, 64)),
]
RAMP = ((-4, 2.5, 23.5), (-66, 34, 2.6))  # up to the first place, whose hill is steep: from, to
LIGHTHOUSE = (7, -16)
LAMPS = (76, 108, 140, 170)  # along the quay
AREA = (-300, 96, -70, 360)  # where animals may walk: from and to in x and z
HERO = (-4.9, 104.8)  # where the hunter stands after a hunt; before him the camera looks at him
SHOWCASE = (-41, 39)  # between the animal that a hunt presents and the camera that looks at it from near the ground


def from_ramp(x, z, inland=1):
    """How far up it is, from 0 to 1, and metres beyond its edges; inland each counts so much. At its top it leaves the
    view over the quay free."""
    (ax, az, _), (bx, bz, _) = RAMP
    long = math.hypot(bx - ax, bz - az)
    along = ((x - ax) * (bx - ax) + (z - az) * (bz - az)) / long
    aside = ((x - ax) * (bz - az) - (z - az) * (bx - ax)) / long
    out = np.maximum(aside - np.clip(3 + 0.4 * along, 3, 9), inland * (-aside - 9))
    return 1 - np.clip(along / long, 0, 1), np.maximum(np.maximum(out, 0), np.maximum(-along, along - long))


def ground(x, z):
    """Height of land and sea bed."""
    w = np.sin(x * 0.071 + 1.3) * np.cos(z * 0.053) + 0.5 * np.sin(x * 0.19 - z * 0.13)
    beach = np.maximum(smooth(NORTH, 200, z), smooth(SOUTH, 16, z))  # where no quay wall stands
    shore = 13 + 62 * smooth(NORTH, 235, z) - 45 * smooth(320, 430, z)
    shore = shore + 24 * np.exp(-(((z + 8) / 24) ** 2)) - 70 * smooth(-24, -130, z)
    land = smooth(1.5, -1.5, x - shore - 2.2 * w * beach)
    hill = 26 * smooth(-84, -175, x) + 34 * smooth(-175, -330, x) + 12 * smooth(230, 400, z) * smooth(60, -60, x)
    h = QUAY - 0.12 + hill * (1 + 0.25 * w) + 0.5 * w * beach
    slope = (shore - x) * 0.22 - 0.8 + 0.5 * w
    h = np.where(beach > 0, np.minimum(h, slope * beach + h * (1 - beach)), h)
    for place in PLACES:
        cx, cz, flat, top, wide = place['hill']
        t = np.clip(1 - (np.hypot(x - cx, z - cz) - flat) / wide, 0, 1)
        h = np.maximum(h, 1.5 + (top - 1.5) * t**1.2)  # steepest at the top: he sees what stands below him
    up, beyond = from_ramp(x, z, 0.55)  # steeper would be spikes on so wide a grid
    h = np.maximum(h, RAMP[1][2] + (RAMP[0][2] - RAMP[1][2]) * up**1.3 - 1.8 * beyond)
    return np.maximum(np.where(land > 0.02, h * land - 5 * (1 - land), -5), -5)


def height(x, z):
    return float(ground(np.array(float(x)), np.array(float(z))))


def drawn_height(x, z):
    """Far away the ground's triangles are 16 m wide and cut off its curves."""
    if -150 < x and -60 < z < 332:
        return height(x, z)
    return min(height(x, z), sum(height(x + dx, z + dz) for dx in (-8, 8) for dz in (-8, 8)) / 4)


def ground_colour(p, level):
    x, y, z = p.T
    w = wobble(p, 34, 3) + 0.4 * wobble(p, 9, 4)
    wild = smooth(QUAY + 0.1, QUAY + 1, y + 0.8 * (x < WEST) + 0.9 * ((z > NORTH - 2) | (z < SOUTH)))
    c = mixed(col(PAL['concrete']), col(PAL['soil']), smooth(-0.1, 0.5, w) * wild)
    c = mixed(c, col(PAL['growth']), smooth(-0.3, 0.3, w + 0.55) * smooth(QUAY + 0.2, QUAY + 2.5, y))
    c = mixed(c, col(PAL['deep']), smooth(0.1, 0.8, w) * smooth(5, 12, y))
    c = mixed(c, col(PAL['stone']), smooth(0.88, 0.72, level))
    return mixed(c, col(PAL['sand']), smooth(2.0, 0.6, y) * (y > -1))


def land():
    def lines(*parts):
        return np.concatenate([np.arange(*part) for part in parts])

    # Finer where hunters come up to the first place.
    xs = lines((-430, -150, 16.0), (-150, -30, 4.4), (-30, 4, 2.2), (4.2, 92, 4.4), (92, 120, 14.0))
    zs = lines((-260, -60, 16.0), (-60, -6, 4.4), (-6, 22, 2.2), (22.2, 332, 4.4), (332, 560, 16.0))
    return sheet(xs, zs, ground, ground_colour)


def slabs():
    """The quay's floor: concrete slabs, each a little off."""
    out = []
    for i, x in enumerate(np.arange(WEST, EAST, 8.0)):
        for z in np.arange(SOUTH, NORTH, 9.25):
            if rnd(0, 1) < 0.05 and x < 4:
                continue
            y = QUAY + rnd(-0.05, 0.07)
            tone = tint(PAL['concrete'], 0.09) * (0.80 if i in (2, 3) else 1)
            out.append(box(x + 0.06, x + 7.94, y - 0.5, y, z + 0.06, z + 9.19, tone, 0.02, 0.05, open_below=True))
    return out


def edge():
    """Kerb, bollards, tyres, crane rails, the worn line of the road."""
    out = []
    for i, z in enumerate(np.arange(SOUTH, NORTH, 4.625)):
        out.append(box(EAST, EAST + 1, -3, QUAY + 0.35, z, z + 4.55, PAL['stone'], 0.07, 0.05, open_below=True))
        if i % 3 == 0:
            out.append(
                box(12.2, 12.8, QUAY + 0.3, QUAY + 1.0, z + 2, z + 2.6, PAL['dark'], taper=0.06, open_below=True)
            )
            out.append(box(12.05, 12.95, QUAY + 0.95, QUAY + 1.15, z + 1.85, z + 2.75, PAL['dark']))
        out.append(box(13.0, 13.35, 0.3, 1.9, z + 0.6, z + 2.2, PAL['dark'], taper=0.12))
    for z, turn in ((SOUTH, 0), (NORTH, 0)):
        for x in np.arange(WEST, EAST, 8.0):
            out.append(box(x, x + 7.9, 0, QUAY + 0.1, z - 0.6, z + 0.1, PAL['stone'], 0.07, 0.04, open_below=True))
    for x in (-1.2, 9.2):
        out.append(box(x - 0.09, x + 0.09, QUAY + 0.02, QUAY + 0.09, SOUTH + 6, NORTH, PAL['rust'], open_below=True))
    for z in np.arange(SOUTH + 6, NORTH - 2, 6):
        if rnd(0, 1) < 0.75:
            out.append(
                box(-13.6, -13.3, QUAY + 0.05, QUAY + 0.105, z, z + rnd(1.8, 3.4), PAL['white'], open_below=True)
            )
    return out


def container(c, long=12.2):
    """Corrugated walls between a frame; 2.44 wide, 2.6 high, origin in the middle of the floor."""
    c, w, h, end = tint(c, 0.10), 1.22, 2.6, long / 2
    parts, n = [], int(long / 0.72)
    z = np.linspace(-end + 0.12, end - 0.12, 2 * n + 1)
    for s in (-1, 1):
        x = s * (w - 0.03 - 0.07 * (np.arange(len(z)) % 2))
        v = np.vstack([np.stack([x, np.full(len(z), y), z], 1) for y in (0.14, h - 0.12)])
        f = [(i, i + 1, len(z) + i + 1, len(z) + i)[::-s] for i in range(len(z) - 1)]
        parts.append((v, f, [c * (1.04 if i % 2 else 0.93) for i in range(len(f))]))
    parts.append(box(-w + 0.04, w - 0.04, h - 0.1, h - 0.04, -end + 0.05, end - 0.05, c * 1.08, open_below=True))
    for e in (-1, 1):
        inner, outer = sorted((e * end - e * 0.07, e * end - e * 0.03))
        parts.append(box(-w + 0.06, w - 0.06, 0.1, h - 0.08, inner, outer, c * 0.97))
        parts += [
            box(x - 0.03, x + 0.03, 0.2, h - 0.2, e * end - 0.05, e * end + 0.03, c * 1.2)
            for x in (-0.75, -0.25, 0.25, 0.75)
        ]
        parts += [box(s * w - 0.08, s * w + 0.08, 0, h, e * end - 0.09, e * end + 0.09, c * 0.86) for s in (-1, 1)]
    for s in (-1, 1):
        for y in (0.07, h - 0.07):
            parts.append(box(s * w - 0.07, s * w + 0.07, y - 0.07, y + 0.07, -end, end, c * 0.90))
    return parts


# x, z, how many on each other
STACKS = [
    (-22, 88, 2), (-25.2, 88, 3), (-28.4, 88, 3), (-31.6, 89, 1), (-22, 102, 1), (-25.2, 102, 2), (-28.4, 102, 3),
    (-22, 122, 3), (-25.2, 122, 2), (-28.4, 122, 4), (-31.6, 122, 2), (-22, 136, 2), (-25.2, 136, 3), (-28.4, 136, 1),
    (-40, 106, 2), (-43.2, 106, 3), (-46.4, 107, 1), (-40, 120, 1), (-43.2, 120, 2), (-40, 140, 3), (-43.2, 140, 2),
    (-46.4, 140, 2), (-24, 158, 2), (-27.2, 158, 1), (-36, 160, 3), (-39.2, 160, 2), 
]


def stacks():
    out, green = [], []
    tones = [PAL[k] for k in ('teal', 'white', 'steel', 'rust', 'straw', 'teal', 'white')] + ['#4E6B78']
    for x, z, n in STACKS:
        for k in range(n):
            at = (x + rnd(-0.12, 0.12), QUAY + 0.04 + k * 2.62, z + rnd(-0.35, 0.35))
            out.append(put(container(tones[rng.randint(len(tones))]), at, rnd(-1.2, 1.2)))
        if rnd(0, 1) < 0.6:
            for _ in range(rng.randint(2, 6)):
                at = (x + rnd(-1, 1), QUAY + n * 2.62 + 0.1, z + rnd(-5, 5))
                green.append(blob(at, rnd(0.5, 1.3), rng.choice([PAL['growth'], PAL['deep']]), 0.6))
    out.append(put(container(PAL['white'], 6.1), (-27, QUAY, 52), 28))
    out.append(put(container(PAL['steel']), (-33, QUAY, 66), 74))
    out.append(put(container(PAL['rust']), (-36, QUAY, 73), 62))
    out.append(put(container(PAL['teal']), (16.5, -1.0, 98), 24, 22, 12))  # one went over the edge
    return out, green


def crane(yaw, white=PAL['white'], teal=PAL['teal']):
    """Harbour crane on four legs over the rails; its jib turned by yaw."""
    d, t, out = PAL['dark'], teal, []
    for x in (-5.2, 5.2):
        for z in (-5, 5):
            out += [
                beam((x, 0, z), (x * 0.62, 15, z * 0.62), 0.8, t),
                box(x - 0.6, x + 0.6, 0, 1.1, z - 1.5, z + 1.5, d),
            ]
        out += [beam((x * 0.83, 6.5, -4.15), (x * 0.83, 6.5, 4.15), 0.45, t)]
        out += [beam((x, 0.9, -5), (x * 0.83, 6.5, 4.1), 0.22, t), beam((x, 0.9, 5), (x * 0.83, 6.5, -4.1), 0.22, t)]
    for z in (-3.1, 3.1):
        out += [
            beam((-3.3, 14.6, z), (3.3, 14.6, z), 0.7, t),
            beam((-4.3, 6.5, z * 1.34), (4.3, 6.5, z * 1.34), 0.45, t),
        ]
    out += [box(-3.9, 3.9, 15, 15.7, -3.9, 3.9, d), box(-1.9, 1.9, 15.7, 17, -1.9, 1.9, d)]
    house = [box(-2.4, 2.4, 0, 3.6, -6.2, 1.6, white), box(-2.6, 2.6, 3.6, 3.85, -6.4, 1.8, t)]
    house += [box(-2.8, 2.8, -0.2, 2.6, -8.2, -6.2, d), box(2.4, 3.9, 0.4, 2.9, 0, 2.4, white)]
    house += [box(2.5, 3.95, 1.4, 2.5, 1.1, 2.46, d), box(2.3, 4.0, 2.9, 3.05, -0.1, 2.6, t)]
    tip, n = (0, 19.5, 27), 11
    for s in (-1, 1):  # mast and jib: chords, posts, diagonals
        top = (s * 0.4, 11.5, -2.2)
        house += [beam((s * 1.4, 3.8, -5), top, 0.34, t), beam((s * 1.4, 3.8, 1.2), top, 0.34, t)]
        k = np.arange(n + 1)[:, None] / n
        low = np.hstack([s * 1.25 * (1 - 0.75 * k), 2.8 + 16.7 * k, 1.6 + 25.4 * k])
        high = low + np.hstack([-s * 0.25 * (1 - k), 1.7 * (1 - 0.8 * k), -0.8 * (1 - k)])
        house += [beam(low[0], low[-1], 0.26, t), beam(high[0], high[-1], 0.22, t)]
        for i in range(n):
            house.append(beam(low[i], high[i + 1] if i % 2 else high[i], 0.12, t))
            house.append(beam(high[i] if i % 2 else high[i + 1], low[i + 1] if i % 2 else low[i], 0.12, t))
            if s > 0:
                house.append(beam(low[i], low[i] * (-1, 1, 1), 0.12, t))
        house += [beam(top, high[-1], 0.09, d), beam(top, high[6], 0.09, d), beam(top, (s * 2, 2.6, -8), 0.09, d)]
    house += [beam(tip, (0, 7.5, 27), 0.08, d), box(-0.45, 0.45, 6.3, 7.5, 26.55, 27.45, PAL['rust'], taper=0.1)]
    house.append(beam((0, 6.3, 27), (0.25, 5.5, 27), 0.16, d))
    return out + [put(house, (0, 17, 0), yaw)]


def freighter():
    """Hull from stations, deck, hatches, bridge, masts. Origin at the keel, bow to +z."""
    long, out, hull = 74, [], '#3E5A66'
    t = np.linspace(0, 1, 19)
    half = 6.2 * np.minimum(1, np.minimum((t + 0.10) / 0.25, 1)) ** 0.5 * np.clip((1 - t) / 0.30, 0, 1) ** 0.62
    deck = 8.2 + 2.6 * smooth(0.78, 1, t) + 1.2 * smooth(0.16, 0, t)
    profile = [(0, 0.12), (0.10, 0.62), (0.34, 0.90), (0.50, 0.96), (0.54, 0.965), (0.82, 1.0), (1, 1.03)]
    n = len(profile)
    for s in (-1, 1):
        v = np.array([
            [s * half[i] * b, deck[i] * y, (t[i] - 0.5) * long + 4.5 * max(0, t[i] - 0.8) / 0.2 * y]
            for i in range(len(t)) for y, b in profile
        ])
        f, c = [], []
        for i in range(len(t) - 1):
            for k in range(n - 1):
                if s < 0 and i in (7, 8) and k in (3, 4, 5):
                    continue  # torn open on one side
                f.append((i * n + k, i * n + k + 1, (i + 1) * n + k + 1, (i + 1) * n + k)[::s])
                base = col(PAL['rust']) * 0.8 if k < 3 else col(PAL['white']) if k == 3 else col(hull)
                streak = 0.5 * smooth(0.25, 0.9, np.sin(i * 12.9 + k * 2.2) + rnd(-0.3, 0.3)) * (k > 2)
                c.append(mixed(base, col(PAL['rust']), streak)[0] * rnd(0.92, 1.08))
        out.append((v, f, c))
    z = (t - 0.5) * long + 4.2 * np.maximum(0, t - 0.8) / 0.2
    for i in range(len(t) - 1):
        a, b, low, high = half[i], half[i + 1], deck[i] * 0.955, deck[i + 1] * 0.955
        v = np.array([(-a, low, z[i]), (a, low, z[i]), (b, high, z[i + 1]), (-b, high, z[i + 1])])
        out.append((v, [(0, 3, 2, 1)], [tint('#8C6F55', 0.1)]))
    for i in (7, 8, 9):  # ribs in the hole, darkness behind
        at = (t[i] - 0.5) * long
        out += [
            beam((-half[i] * 0.93, 2.5, at + k), (-half[i] * 0.99, 8, at + k), 0.28, PAL['rust']) for k in (-1.2, 1.2)
        ]
    out.append(box(-4.6, 4.6, 1, 7.4, (t[7] - 0.5) * long - 1, (t[9] - 0.5) * long + 1, '#1E2A2E'))
    for at in (-8, 4, 16):  # hatches, one open
        out.append(box(-3.1, 3.1, 7.6, 8.9, at - 4.2, at + 4.2, PAL['stone']))
        out.append(box(-3.3, 3.3, 8.9, 9.15, at - 4.4, at + 4.4, PAL['teal'] if at != 4 else '#1E2A2E'))
    for at in (-2, 10.2, 22):
        out += [
            beam((0, 7.5, at), (0, 21, at), 0.42, PAL['white']),
            beam((-3, 17.5, at), (3, 17.5, at), 0.22, PAL['white']),
        ]
        out += [
            beam((0, 9.6, at), (rnd(-4, 4), 17, at + 7.5), 0.24, PAL['white']),
            beam((0, 20.6, at), (0, 9, at + 9), 0.06, PAL['dark']),
        ]
    y = 7.8
    for w, z0, z1, h in [(5.6, -34, -16, 2.9), (5.2, -32, -17, 2.8), (4.6, -31, -18.5, 2.7), (4.9, -26, -18.5, 2.6)]:
        out += [
            box(-w, w, y, y + h, z0, z1, PAL['white'], 0.03),
            box(-w - 0.3, w + 0.3, y + h, y + h + 0.18, z0 - 0.3, z1 + 0.3, '#B9B09A'),
        ]
        n = int(w * 1.5)
        for i in range(n):
            left, right = (-w + (i + k) * 2 * w / n for k in (0.25, 0.8))
            out.append(box(left, right, y + 1.1, y + 2.1, z1 - 0.05, z1 + 0.06, PAL['dark']))
        for s in (-1, 1):
            for at in np.arange(z0 + 0.6, z1 - 1.5, 2.3):
                out.append(box(s * w - 0.06, s * w + 0.06, y + 1.1, y + 2.0, at + 0.5, at + 1.6, PAL['dark']))
        y += h + 0.18
    funnel = [box(-1.6, 1.6, 0, 5.2, -2, 2, hull, taper=0.25), box(-1.42, 1.42, 3.2, 4.3, -1.85, 1.85, PAL['white'])]
    out.append(put(funnel, (0, 16.4, -28.5), 0, -6))
    for s in (-1, 1):  # rail, with gaps
        for a in np.arange(-34, 34, 2.2):
            (x0, x1), (y0, y1) = (
                np.interp([a / long + 0.5, (a + 2.2) / long + 0.5], t, k) for k in (half, deck * 0.95)
            )
            if rnd(0, 1) < 0.8:
                out.append(beam((s * x0, y0, a), (s * x0, y0 + 1.1, a), 0.09, PAL['white']))
                out.append(beam((s * x0, y0 + 1.05, a), (s * x1, y1 + 1.05, a + 2.2), 0.08, PAL['white']))
    green = [
        blob((rnd(-4, 4), 8.4, rnd(-14, 30)), rnd(0.6, 1.7), rng.choice([PAL['growth'], PAL['deep']]), 0.5)
        for _ in range(26)
    ]
    return out, green


def trawler():
    """A fishing boat that the sea has left on the beach. Origin at the keel, bow to +z."""
    t = np.linspace(0, 1, 9)
    half = 2.3 * np.minimum(1, (t + 0.16) / 0.3) ** 0.5 * np.clip((1 - t) / 0.4, 0, 1) ** 0.55
    deck = 2.6 + 1.4 * smooth(0.55, 1, t)
    z = (t - 0.5) * 15 + 1.2 * np.maximum(0, t - 0.75) / 0.25
    out, rows = [], [(0, 0.1), (0.35, 0.75), (0.6, 0.92), (0.66, 0.94), (1, 1.04)]
    n = len(rows)
    for s in (-1, 1):
        v = np.array([[s * half[i] * b, deck[i] * y, z[i]] for i in range(len(t)) for y, b in rows])
        f, c = [], []
        for i in range(len(t) - 1):
            for k in range(n - 1):
                f.append((i * n + k, i * n + k + 1, (i + 1) * n + k + 1, (i + 1) * n + k)[::s])
                c.append(tint((PAL['rust'], PAL['rust'], PAL['white'], PAL['teal'])[k], 0.1))
        out.append((v, f, c))
    for i in range(len(t) - 1):
        a, b, low, high = half[i], half[i + 1], deck[i] * 0.86, deck[i + 1] * 0.86
        out.append(
            (
                np.array([(-a, low, z[i]), (a, low, z[i]), (b, high, z[i + 1]), (-b, high, z[i + 1])]),
                [(0, 3, 2, 1)],
                [tint('#8C6F55', 0.1)],
            )
        )
    out += [
        box(-1.2, 1.2, 2.1, 4.4, -4.6, -1.4, PAL['white'], 0.04, 0.1),
        box(-1.4, 1.4, 4.4, 4.55, -4.8, -1.1, PAL['teal']),
    ]
    out += [
        box(-1.0, 1.0, 3.3, 4.1, -1.5, -1.42, PAL['dark']),
        box(-1.16, -1.08, 3.3, 4.1, -4.0, -2.0, PAL['dark']),
        box(1.08, 1.16, 3.3, 4.1, -4.0, -2.0, PAL['dark']),
    ]
    out += [
        beam((0, 2, 1.2), (0, 9, 0.8), 0.2, PAL['wood']),
        beam((0, 3.4, 1.1), (0.8, 7.4, -3.6), 0.12, PAL['wood']),
        beam((0, 8.8, 0.8), (0, 4.4, 7.4), 0.04, PAL['dark']),
    ]
    return out + [beam((0, 8.8, 0.8), (s * 1.9, 2.6, -1), 0.04, PAL['dark']) for s in (-1, 1)]


def shed():
    """Store with a saw-tooth roof, partly fallen in. Origin at a corner, long side along z."""
    out, green = [], []
    for i in range(6):
        z = i * 9.0
        out.append(box(0, 20, 0, 6.5, z, z + 8.95, '#BFA983', 0.04, open_below=True))
        if i != 3:
            v = np.array(
                [
                    (-0.4, 6.5, z),
                    (20.4, 6.5, z),
                    (20.4, 6.5, z + 9),
                    (-0.4, 6.5, z + 9),
                    (-0.4, 10, z + 8.4),
                    (20.4, 10, z + 8.4),
                ]
            )
            tones = [tint('#8A7260', 0.05), tint('#5F7478'), tint('#BFA983'), tint('#BFA983')]
            out.append((v, [(0, 4, 5, 1), (3, 2, 5, 4), (0, 3, 4), (1, 5, 2)], tones))
        else:
            out += [
                beam((x, 6.4, z + 1), (x + rnd(-1, 1), rnd(7, 9.6), z + 8), 0.2, PAL['rust'])
                for x in np.arange(1, 20, 2.6)
            ]
            green += [blob((rnd(2, 18), 6.9, z + rnd(1, 8)), rnd(1, 2.2), PAL['growth'], 0.7) for _ in range(9)]
        for x0, x1 in ((19.95, 20.08), (-0.08, 0.05)):
            out.append(box(x0, x1, 0.2, 4.6, z + 2, z + 6.6, PAL['teal'] if i % 2 else PAL['dark'], 0.06))
            out.append(box(x0, x1, 4.9, 5.9, z + 0.9, z + 8, PAL['dark']))
        out.append(box(20, 20.35, 0, 6.6, z - 0.25, z + 0.25, '#A8926E', open_below=True))
    return out, green


def lighthouse():
    x, z = LIGHTHOUSE
    low, w, out, y = height(x, z) - 1, PAL['white'], [], height(x, z) + 21
    for i in range(5):  # bands
        y0, y1 = (low + (y - low) * k / 5 for k in (i, i + 1))
        r0, r1 = (4.4 - 1.6 * k / 5 for k in (i, i + 1))
        out.append(drum((x, z), r0, y0, y1, w if i % 2 == 0 else PAL['steel'], r1, 14))
    out += [
        drum((x, z), 4.0, y, y + 0.35, PAL['stone'], seg=14),
        drum((x, z), 2.0, y + 0.3, y + 3.4, '#F3E2B4', seg=12),
    ]
    out.append(drum((x, z), 2.9, y + 3.4, y + 5.6, PAL['teal'], 0.3, 12))
    ring = [(x + math.cos(a), z + math.sin(a)) for a in np.arange(12) * TAU / 12]
    for i, (a, b) in enumerate(ring):
        out.append(
            beam(
                (x + 2.05 * (a - x), y, z + 2.05 * (b - z)),
                (x + 2.05 * (a - x), y + 3.4, z + 2.05 * (b - z)),
                0.14,
                PAL['dark'],
            )
        )
        c, d = ring[(i + 1) % 12]
        out.append(
            beam(
                (x + 3.8 * (a - x), y + 1.3, z + 3.8 * (b - z)),
                (x + 3.8 * (c - x), y + 1.3, z + 3.8 * (d - z)),
                0.08,
                PAL['dark'],
            )
        )
    return out


def lamps():
    """Light that hangs around the quay's lamps and the lighthouse's at night."""
    x, z = LIGHTHOUSE
    out, top = [], (x, height(x, z) + 22.8, z)
    for radius, strength in ((3.2, 0.8), (8, 0.45)):
        out.append(halo(top, radius, '#FFD79A', strength))
    for z in LAMPS:
        at = (-17, QUAY + 9.3, z)
        cone = shaft([(0, 0.3, 1), (3, 1.5, 0.55), (6, 2.7, 0.25), (9.3, 4, 0)], '#FFC67E', 0.5, 12)
        cone.p[0], cone.n[0] = (v[..., (0, 2, 1)] * (1, -1, 1) for v in (cone.p[0], cone.n[0]))  # now it falls
        cone.p[0] = cone.p[0] + (-at[0], -at[2], at[1])
        out += [cone, halo(at, 0.6, '#FFE3B4', 0.9), halo(at, 2.2, '#FFC67E', 0.5)]
    return Surface.of(out)


def look_outs():
    """What frames the view from each place, shown to who stands there. Forward is +z,
    the player's feet are the origin."""
    d, wood = PAL['dark'], PAL['wood']
    posts = np.arange(-8.8, 9, 1.6)
    rail = rails(posts, (0.52, 0.2), 2.3, 0.022, d) + [beam((x, -7, 2.3), (x, 0.52, 2.3), 0.02, d) for x in posts]
    rope = [beam((x, -7, 2.6), (x + 0.05, 0.72, 2.6), 0.06, wood) for x in np.arange(-9.8, 9, 2.8)]
    for x in np.arange(-9.8, 7, 2.8):
        sag = [(x + 2.8 * t, 0.66 - 0.6 * t * (1 - t), 2.6) for t in np.linspace(0, 1, 7)]
        rope += [beam(a, b, 0.022, '#A9926A') for a, b in zip(sag, sag[1:])]
    trees = overhanging(-1, 50, TWIG), overhanging(1, 60, TWIG), ([], []), ([], [])
    stakes = [beam((x, -7, 2.5), (x + 0.06 * math.sin(x), 0.6 + 0.06 * math.sin(3 * x), 2.5), 0.07, wood)
              for x in np.arange(-10.6, 10, 1.9)]
    ends = [(x, 0.42 + 0.05 * math.sin(x), 2.42) for x in np.arange(-10.8, 10, 1.9)]
    planks = [beam(a, b, 0.05, '#8A7A64') for a, b in zip(ends, ends[1:]) if not 0.4 < a[0] < 2.4]  # one has gone
    out = []
    for place, fence, (wood, leaves) in zip(PLACES, (rail, [], rope, stakes + planks), trees):
        x, z = place['at']
        built = (down_slopes(fence, ground, place) if fence else []) + wood
        out.append(framing(built, leaves, (x, height(x, z), z), place['yaw']))
    return out


def hill_tops():
    tops = [hill_top(ground, ground_colour, place, TURF, BLADES) for place in PLACES]
    return [top.open_up(0.5, rays=16, floor=0.4) for top in tops]


def palm(at, high):
    """Trunk and leaves apart: the leaves move."""
    leaf = rng.choice([PAL['growth'], '#6B8B4A'])
    lean, turn = rnd(0.05, 0.22), rnd(0, TAU)
    t = np.linspace(0, 1, 6)
    middle = (
        np.array(at)
        + np.outer(t * high, (0, 1, 0))
        + np.outer(t**2 * high * lean, (math.cos(turn), 0, math.sin(turn)))
    )
    v, f, c = [], [], []
    for i, m in enumerate(middle):
        r = high * (0.034 - 0.016 * t[i]) * (1.25 if i % 2 else 1)
        v += [m + r * np.array([math.cos(a), 0, math.sin(a)]) for a in np.arange(6) * TAU / 6]
    for i in range(5):
        for k in range(6):
            f.append((i * 6 + k, (i + 1) * 6 + k, (i + 1) * 6 + (k + 1) % 6, i * 6 + (k + 1) % 6))
            c.append(tint(PAL['wood'], 0.08))
    leaves = []
    for k in range(9):
        a, long, up = k * TAU / 9 + rnd(-0.2, 0.2), high * rnd(0.40, 0.52), rnd(0.0, 0.45)
        s = np.linspace(0, 1, 5)
        points = middle[-1] + np.outer(s * long, (math.cos(a), 0, math.sin(a)))
        points = points + np.outer((up * s - (0.55 + up) * s**2) * long, (0, 1, 0))
        leaves.append(strip(points, np.array([0.03, 0.12, 0.13, 0.09, 0.005]) * long, leaf))
    return (np.array(v), f, c), leaves


PALMS = [
    (-56, 70, 11), (-60, 76, 8.5), (-49, 61, 9), (-53, 82, 5.5), (-20, 190, 12), (-11, 196, 6), (4, 199, 5.5),
    (-34, 186, 11), (-48, 182, 6), (15, 214, 5.5), (30, 226, 12), (-60, 160, 9), (-64, 170, 9), (-57, 176, 6.5),
    (44, 240, 11), (-33, 76, 5), (-88, 150, 13), (-92, 120, 12), (-18.6, 151, 8), (-86, 70, 12), (-82, 46, 11),
    (-58, 19, 9), (-40, 262, 12), (-46, 255, 10), (12, 262, 11),
]


def is_open(x, z):
    """Away from quay, stores and the players' hills."""
    quay = WEST - 2 < x < EAST + 2 and SOUTH - 2 < z < NORTH + 2
    return (
        not quay
        and not (-82 < x < -52 and 84 < z < 146)
        and from_ramp(x, z)[1] > 2
        and all(math.hypot(x - p['at'][0], z - p['at'][1]) > 32 for p in PLACES[:3])
    )


def growth():
    trunks, leaves, bushes = [], [], []
    for _ in range(900):  # in the cracks, thick where nobody drives
        x, z = rnd(-75, 11.5), SOUTH + 165 * rnd(0, 1) ** 1.2
        if (-12 < x < 8 and rnd(0, 1) < 0.72) or height(x, z) < 1:
            continue
        on_quay = x > WEST and z < NORTH
        blades = tuft(
            (x, QUAY if on_quay else height(x, z), z), rnd(0.5, 1.25),
            rng.choice([PAL['growth'], PAL['deep'], '#A9A65A']), 6,
        )
        if math.hypot(x - SHOWCASE[0], z - SHOWCASE[1]) > 12 and math.hypot(x - HERO[0], z - HERO[1]) > 3.5:
            leaves.append(blades)
    for _ in range(620):
        x, z = rnd(-240, 76), rnd(-90, 420)
        y = height(x, z)
        if is_open(x, z) and y > 1.2:
            if rnd(0, 1) < 0.3 and x > -130:
                leaves.append(fern((x, y - 0.1, z), rnd(0.8, 1.7), FERNS))
            else:
                size = rnd(1.0, 3.2)
                bushes.append(bush((x, foot(drawn_height, x, z, size), z), size, BUSHES))
    x, z = PLACES[3]['at']  # whose view is cut free last: all else stays as it has grown
    leaves, bushes = ([part for part in parts if np.hypot(*(part[0].mean(0)[[0, 2]] - (x, z))) > 32]
                      for parts in (leaves, bushes))
    for x, z, high in PALMS:
        trunk, crown = palm((x, height(x, z) - 0.1, z), high)
        trunks.append(trunk)
        leaves += crown
    return trunks, leaves, bushes


def driftwood():
    """What the sea has left on the beach, and stones everywhere: small enough to step over."""
    out = []
    for _ in range(520):
        x, z = rnd(-120, 84), rnd(-70, 330)
        y = height(x, z)
        if y < 0.9 or (WEST - 1 < x < EAST + 1 and SOUTH - 1 < z < NORTH + 1) or (-80 < x < -54 and 85 < z < 145):
            continue
        if min(math.hypot(x - p['at'][0], z - p['at'][1]) for p in PLACES) < 9:
            continue
        if rnd(0, 1) < 0.72 or y > 3.4:
            out.append(blob((x, y - 0.05, z), rnd(0.12, 0.5), tint(PAL['stone'], 0.15), 0.6, 0.25))
        else:
            a, long = rnd(0, TAU), rnd(0.8, 2.4)
            way = np.array([math.cos(a), rnd(-0.05, 0.05), math.sin(a)]) * long
            out.append(beam((x, y + 0.06, z) - way, (x, y + 0.1, z) + way, rnd(0.1, 0.24), tint('#A89778', 0.1)))
    return out


def boats():
    """For rowing, left on the beach."""
    out = []
    for x, z, yaw, roll in ((20, 192, 40, 24), (-2, 214, -70, -18), (46, 232, 10, 150)):
        t = np.linspace(0, 1, 6)
        half, rim = 0.75 * np.sin(np.pi * (0.12 + 0.88 * t)) ** 0.7, 0.55 + 0.25 * (2 * t - 1) ** 2
        boat = []
        for s in (-1, 1):
            v = np.array(
                [
                    p
                    for i in range(6)
                    for p in (
                        (0, 0, 4 * t[i]),
                        (s * half[i] * 0.8, rim[i] * 0.45, 4 * t[i]),
                        (s * half[i], rim[i], 4 * t[i]),
                    )
                ]
            )
            f = [(3 * i + k, 3 * i + k + 1, 3 * i + k + 4, 3 * i + k + 3)[::s] for i in range(5) for k in (0, 1)]
            boat.append(
                (
                    v,
                    f + [x[::-1] for x in f],
                    [tint(PAL['teal'] if k % 2 else PAL['white'], 0.08) for k in range(10)]
                    + [tint(PAL['wood'], 0.1) for _ in f],
                )
            )
        boat += [box(-0.62, 0.62, 0.36, 0.41, z0, z0 + 0.28, PAL['wood'], 0.1) for z0 in (1.1, 2.3)]
        out.append(put(boat, (x, height(x, z) + (0.7 if abs(roll) > 90 else 0.05), z), yaw, 0, roll))
    return out


def clutter():
    """Barrels, crates, lamps, a lorry that never left."""
    out = []
    for x, z in [
        (-20.4, 77),
        (-20.9, 78.4),
        (10.6, 62),
        (9.9, 63),
        (-18.6, 101),
        (10.4, 92),
        (10.9, 93),
        (-18, 132),
        (-23.4, 54),
    ]:
        if rng.randint(3) == 0:
            out.append(drum((x, z), 0.32, QUAY, QUAY + 0.9, PAL['steel'], seg=9))
        else:
            s = rnd(0.5, 0.8)
            crate = [box(-s, s, 0, 2 * s, -s, s, '#A98A5C', 0.08, 0.02)]
            crate += [
                box(-s - 0.04, s + 0.04, y, y + 0.15, -s - 0.04, s + 0.04, '#8C6F4A') for y in (0.1, 2 * s - 0.25)
            ]
            out.append(put(crate, (x, QUAY, z), rnd(0, 90)))
    for z in LAMPS:
        lean = rnd(-4, 4)
        lamp = [beam((0, 0, 0), (0, 9, 0), 0.22, PAL['dark']), beam((0, 9, 0), (2.2, 9.5, 0), 0.14, PAL['dark'])]
        out.append(put(lamp + [box(1.8, 2.9, 9.35, 9.55, -0.22, 0.22, PAL['white'])], (-19.4, QUAY, z), 0, lean, lean))
    lorry = [
        box(-1.2, 1.2, 0.9, 1.25, -4.5, 4.2, PAL['dark']),
        box(-1.2, 1.2, 1.1, 3.1, 2.2, 4.4, PAL['white'], 0.03, 0.12),
    ]
    lorry += [box(-1.05, 1.05, 2.0, 2.8, 4.2, 4.36, PAL['dark']), box(-1.25, 1.25, 1.25, 1.75, -4.5, 1.8, PAL['straw'])]
    for s in (-1, 1):
        lorry += [
            box(s * 1.15 - 0.2, s * 1.15 + 0.2, 0, 0.95, z - 0.48, z + 0.48, PAL['dark'], 0.02, 0.12)
            for z in (-3.4, -2.2, 3.2)
        ]
    return out + [put(lorry, (-16.5, QUAY, 114), 8)]


def rocks():
    spots = [(rnd(20, 78), rnd(160, 205)) for _ in range(40)] + [(13.5 + rnd(0, 5), rnd(172, 195)) for _ in range(16)]
    spots += [(rnd(-4, 38), rnd(-26, 26)) for _ in range(60)]
    return [
        blob((x, max(rnd(-1.2, 0.2), height(x, z)), z), rnd(1, 3.8), PAL['stone'], 0.7, 0.3)
        for x, z in spots
        if height(x, z) < 4
    ]


def sea():
    """Its colour's openness is the depth."""
    radii = np.concatenate([np.arange(8, 205, 9.0), np.geomspace(216, 3400, 14)])

    def swell(x, z):
        near = smooth(300, 150, np.hypot(x, z - 120))
        return 0.10 * near * (np.sin(x * 0.55 + z * 0.31) + np.sin(x * 0.23 - z * 0.47))

    def colour(p, level):
        depth = -ground(p[:, 0], p[:, 2])
        c = mixed(col(PAL['shallow']), col(PAL['water']), smooth(0.2, 3.2, depth + 0.5 * wobble(p, 12, 8)))
        c = mixed(c, col('#25606C'), smooth(120, 400, np.hypot(p[:, 0], p[:, 2] - 120)) * 0.6)
        return c * (1 + rng.uniform(-0.035, 0.035, (len(p), 1)))

    s = surface(round_sheet((0, 100), radii, 84, swell, colour), 'water')
    p = s.p[0]
    s.open = np.clip(-ground(-p[..., 0], -p[..., 1]), 0, 1)
    return s


def build(model):
    boxes, ivy = apart(1, stacks)
    hull, moss = apart(2, freighter)
    house, creeper = apart(3, shed)
    trunks, leaves, bushes = apart(4, growth)
    store = dict(at=(-77, QUAY - 0.3, 88))
    built = apart(5, edge) + boxes + [put(hull, **FREIGHTER), put(house, **store)]
    built += [put(crane(62), (4, QUAY + 0.07, 128)), put(crane(-38, PAL['straw'], '#7B5E4C'), (4, QUAY + 0.07, 166))]
    built += [put(trawler(), (57, height(57, 214) - 0.5, 214), 64, 3, 17)]
    built += apart(6, clutter) + apart(7, boats) + apart(8, rocks) + trunks + apart(9, lighthouse)
    earth = apart(10, land)
    floor, solid = surface([earth, *apart(11, slabs)]), surface(built)
    soften(floor, len(earth[1]), ground_colour)
    litter = surface(apart(12, driftwood))
    bushes = surface(bushes + ivy + [put(moss, **FREIGHTER), put(creeper, **store)])
    leaves = surface(leaves, 'leaf')
    floor.open_up(7, [solid], 0.2, 20)
    solid.open_up(4.5, [floor], 0.2, 20)
    litter.open_up(0.5, [floor], 0.4, 12)
    bushes.open_up(3, [floor], 0.3, 12)
    leaves.open_up(3, [], 0.4, 8)
    hills = surface(apart(13, lambda: ridges(MOUNTAINS))).open_up(1, rays=1)
    frames = {f'LookOut{i}': s.open_up(0.5, rays=16, floor=0.4) for i, s in enumerate(apart(14, look_outs))}
    parts = dict(
        Ground=floor, Solid=solid, Litter=litter, Bushes=bushes, Leaves=leaves, Hills=hills, Sea=apart(15, sea),
        HillTops=Surface.of(apart(16, hill_tops)), Lamps=lamps()
    )
    for name, s in (parts | frames).items():
        print(name, s.count(), 'triangles')
        model.node(name, surface=s)
    for place in PLACES:
        print('place', place['at'][0], round(height(*place['at']), 2), place['at'][1], 'yaw', place['yaw'])
