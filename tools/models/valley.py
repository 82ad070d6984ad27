"""The second map: a green river valley on a fresh morning, a waterfall at its head, and a research camp that was left
in a hurry. Players stand on three hills: in the south before the river, in the north-east below the fall, and in the
west where the cable car starts. Each can be reached on foot, also by animals."""
from yard import *

# Nothing but animals and things to use may wear the accent (#C8472A and its neighbours).
PAL = dict(
    meadow='#8CA65C', growth='#558A4E', deep='#2E5F40', fir='#1C4638', tip='#467A4A', fern='#5E9A52', stone='#62696A',
    pale='#A89F8A',
    gravel='#C4BE96', water='#0E7482', shallow='#55C2B8', wood='#7C725B', canvas='#E6E0C4', steel='#4F7A8A',
    dark='#263C43', white='#E9EFE6',
)
GREENS = [PAL['growth'], PAL['deep'], PAL['deep'], PAL['tip']]
TURF, BLADES = ('#78904E', '#4C6E3E', '#A8A060'), [PAL['growth'], PAL['tip'], PAL['deep'], '#C9BE78']
LARCH, HEATHER = '#A39A45', '#9B62C8'
MOUNTAINS = (
    (430, 120, '#6C8A70', -95, 60), (640, 190, '#6F8A8A', -150, 130), (1000, 330, '#748CA2', -140, 128),
    (1500, 430, '#869CB8', -120, 150), (1500, 150, '#869CB8', 150, 240),
)

RIVER = curve(
    [(28, 302), (27, 276), (10, 246), (-24, 216), (-42, 188), (-30, 163), (2, 146), (36, 128), (55, 100), (60, 60),
     (66, 20),
     (70, -40), (52, -120), (10, -220), (-20, -330)], 5
)
FORD, SHALLOWS, POOL = (4, 145), (70, -24), (28, 292)  # where animals can cross, the second out of sight
FALL, FALL_HIGH = 28, 92  # where the waterfall stands on the wall, and how high
# The foot of the cliffs, from the south-west round the valley's head to the south-east.
WALL = curve(
    [(-118, -190), (-132, -120), (-128, -50), (-140, 10), (-158, 60), (-166, 100), (-150, 140), (-128, 176),
     (-132, 205), (-176, 226), (-172, 246), (-122, 254), (-96, 284), (-52, 306), (0, 318), (28, 320), (56, 317),
     (98, 304), (134, 282), (150, 240), (142, 200), (124, 168), (120, 130), (128, 96), (172, 74), (170, 52), (128, 40),
     (122, 0), (134, -60), (126, -120), (112, -190)], 5
)

# Where the player stands and which way he looks (degrees from north to the right); the hill below him: middle, flat
# radius, height, width of its slopes, and where it meets the cliffs.
PLACES = [
    dict(at=(-6, 2), yaw=4, hill=(-6, -8, 12, 25.0, 60), spur=(-112, -44)),
    dict(at=(84, 238), yaw=226, hill=(92, 246, 11, 26.0, 54), spur=(150, 264), deepest=215),
    dict(at=(-114, 97), yaw=64, hill=(-123, 93, 11, 28.0, 66), spur=(-172, 94), deepest=205),
]
AREA, LOWEST = (-180, 176, -90, 312), -0.5  # where animals' routes may lie: from and to in x and z, and how low
CAMP, LODGE, ORCHARD, TOWER = (-62, 142), (101, 146), (96, 112), (62, 170)


def from_line(x, z, line):
    x, z = np.asarray(x, float), np.asarray(z, float)
    near = np.full(np.broadcast(x, z).shape, 1e9)
    for (ax, az), (bx, bz) in zip(line, line[1:]):
        dx, dz = bx - ax, bz - az
        t = np.clip(((x - ax) * dx + (z - az) * dz) / (dx * dx + dz * dz), 0, 1)
        near = np.minimum(near, np.hypot(x - ax - t * dx, z - az - t * dz))
    return near


def around(x, z, at, wide):
    return np.exp(-((x - at[0]) ** 2 + (z - at[1]) ** 2) / wide**2)


def ground(x, z):
    """Height of land and river bed."""
    w = np.sin(x * 0.047 + 1.3) * np.cos(z * 0.039) + 0.5 * np.sin(x * 0.13 - z * 0.09)
    h = 2.0 + 0.45 * w + 13 * smooth(52, 2, from_line(x, z, WALL)) * smooth(-230, -150, z)
    for place in PLACES:
        cx, cz, flat, top, wide = place['hill']
        away, turn = from_line(x, z, [(cx, cz), place['spur']]), np.arctan2(x - cx, z - cz)
        uneven = 1 + (0.13 * np.sin(3 * turn + cx) + 0.10 * np.sin(7 * turn + cz)) * smooth(
            flat, flat + 14, away
        ) * smooth(0.3, -0.2, np.cos(turn - math.radians(place['yaw'])))
        t = np.clip(1 - (away * uneven - flat) / wide, 0, 1)
        crest = top + 5 * smooth(16, 60, np.hypot(x - cx, z - cz))
        h = np.maximum(h, 1.5 + (crest - 1.5) * t**1.2)  # steepest at the top: he sees what stands below him
    ford = np.maximum(*(smooth(32, 17, np.hypot(x - a, z - b)) for a, b in (FORD, SHALLOWS)))
    half = 8 + 4 * ford + 15 * around(x, z, POOL, 24) + 60 * smooth(-170, -330, z)
    bank = from_line(x, z, RIVER) - half
    bank = 0.28 * bank + 40 * smooth(14, 70, bank)
    return np.minimum(h, np.maximum(bank, -2.4 + 2.1 * ford))


def height(x, z):
    return float(ground(np.array(float(x)), np.array(float(z))))


def ground_colour(p, level):
    x, y, z = p.T
    w = wobble(p, 46, 3) + 0.4 * wobble(p, 12, 4)
    c = mixed(col(PAL['meadow']), col(PAL['growth']), smooth(-0.1, 0.9, w) * 0.75)
    c = mixed(c, col('#BCAE62'), smooth(0.0, 0.8, wobble(p, 62, 8) + 0.3 * w) * smooth(17, 9, y) * 0.6)  # dry grass
    c = mixed(c, col(PAL['growth']), smooth(30, 12, from_line(x, z, RIVER) + 6 * w) * 0.8)
    c = mixed(c, col(PAL['deep']), smooth(7, 15, y + 4 * w) * 0.7)
    c = mixed(c, col(HEATHER), in_bloom(p) * 0.6)
    c = mixed(c, col('#9C8360'), smooth(0.45, 0.8, wobble(p, 21, 12)) * smooth(9, 4, y) * 0.6)  # bare earth
    c = mixed(c, col(PAL['stone']), smooth(0.84, 0.66, level))
    c = mixed(c, col(PAL['gravel']), smooth(1.3, 0.5, y + 0.3 * w))
    c = mixed(c, col('#93AE94'), smooth(0.1, -0.8, y))
    trodden = np.minimum(from_line(x, z, PATH) - 1.2, 9)
    return mixed(c, col('#C9B88C'), smooth(1.6, 0, trodden + 0.5 * w) * (y > 0.6) * 0.8)


def in_bloom(p):
    """How thick heather stands: in drifts across the meadow and up the slopes."""
    return smooth(0.25, 0.6, wobble(p, 44, 15)) * smooth(1.2, 2.0, p[:, 1]) * smooth(19, 13, p[:, 1])


PATH = [(-22, 40), (-34, 84), (-54, 122), (-62, 142), (-40, 148), (-14, 146), (22, 146), (52, 152), (90, 142)]


def land():
    xs = np.concatenate([np.arange(-700, -200, 60.0), np.arange(-200, 200, 4.6), np.arange(200, 720, 60.0)])
    zs = np.concatenate([np.arange(-560, -120, 18.0), np.arange(-120, 330, 4.6)])
    v, f, c = sheet(xs, zs, ground, ground_colour)
    middle = v[np.array(f)].mean(1)
    keep = ~is_behind(middle[:, 0], middle[:, 2], 12) | (middle[:, 2] < -130)
    return v, [t for t, k in zip(f, keep) if k], [t for t, k in zip(c, keep) if k]


def river():
    """Its colour's openness is the depth."""
    xs = np.concatenate([[-1400, -700, -380, -260], np.arange(-200, 120, 4.2), [180, 260, 400, 700, 1400]])
    zs = np.concatenate([[-2600, -1500, -900, -640], np.arange(-520, -160, 24.0), np.arange(-160, 322, 4.2)])

    def colour(p, level):
        depth = -ground(p[:, 0], p[:, 2])
        c = mixed(col(PAL['shallow']), col(PAL['water']), smooth(0.1, 2.2, depth + 0.3 * wobble(p, 12, 8)))
        c = mixed(c, col('#C8AE5C'), 0.42 * smooth(1.2, 0.2, depth))  # where it is shallow, its bed shows
        c = mixed(c, col('#D9F2E6'), 0.7 * around(p[:, 0], p[:, 2], (FALL, 303), 13))
        return c * (1 + rng.uniform(-0.03, 0.03, (len(p), 1)))

    v, f, c = sheet(xs, zs, lambda x, z: 0 * x, colour)
    corners = v[np.array(f)]
    middle, lowest = corners.mean(1), ground(corners[..., 0], corners[..., 2]).min(1)
    keep = (lowest < 0.2) & ((abs(middle[:, 0]) < 130) | (middle[:, 2] < -150))
    s = surface((v, [t for t, k in zip(f, keep) if k], [t for t, k in zip(c, keep) if k]), 'water')
    p = s.p[0]
    rapid = smooth(30, 18, np.hypot(-p[..., 0] - FORD[0], -p[..., 1] - FORD[1]))
    s.open = np.clip(-ground(-p[..., 0], -p[..., 1]) * (0.8 + 0.75 * rapid), 0, 1)
    return s


# How a cliff steps back as it rises: share of its height, metres.
STEPS = [(-0.06, -1), (0.03, 0), (0.20, 1.5), (0.29, 3), (0.31, 8), (0.47, 9.5), (0.62, 11), (0.64, 17), (0.82, 18.5),
         (0.97, 20), (1.0, 25), (1.03, 70), (1.0, 150)]


def wall_line():
    """Points along the cliffs' foot, each with its way back into the rock and its height."""
    p = WALL
    far = np.concatenate([[0], np.cumsum(np.hypot(*np.diff(p, axis=0).T))])
    s = np.arange(0, far[-1], 5.2)
    x, z = (np.interp(s, far, p[:, k]) for k in (0, 1))
    dx, dz = np.gradient(x), np.gradient(z)
    for _ in range(5):
        dx, dz = (np.convolve(np.pad(k, 2, 'edge'), np.ones(5) / 5, 'valid') for k in (dx, dz))
    long = np.hypot(dx, dz)
    high = 44 + 9 * np.sin(s * 0.021 + 1) + 6 * np.sin(s * 0.057) + 40 * smooth(150, 300, z)
    high = high + (FALL_HIGH - high) * np.exp(-(((x - FALL) / 26) ** 2)) * (z > 300)
    return x, z, -dz / long, dx / long, high


def inland(bx, bz):
    """The way back over whole stretches of the cliffs: a plateau that spreads so doesn't fold at their corners."""
    wide = [np.convolve(np.pad(k, 16, 'edge'), np.ones(33) / 33, 'valid') for k in (bx, bz)]
    return wide / np.hypot(*wide)


def is_behind(x, z, by):
    """More than so many metres into the rock."""
    wx, wz, bx, bz, _ = wall_line()
    x, z = np.atleast_1d(np.asarray(x, float)), np.atleast_1d(np.asarray(z, float))
    i = np.argmin(np.hypot(wx[:, None] - x, wz[:, None] - z), 0)
    return (x - wx[i]) * bx[i] + (z - wz[i]) * bz[i] > by


def cliffs():
    """Pillars of rock with green steps, and what hangs down from them."""
    x, z, bx, bz, high = wall_line()
    n, rows, hanging = len(x), [], []
    calm = 1 - 0.9 * np.exp(-(((x - FALL) / 12) ** 2)) * (z > 300)
    pillar = rng.uniform(-2.4, 2.4, n) * calm
    for k, (share, back) in enumerate(STEPS):
        off = back + pillar * (0.03 < share < 1.02) + rng.uniform(-0.7, 0.7, n) * calm * (k < 11)
        lift = share + (rng.uniform(-0.035, 0.035, n) * calm if 0 < k < 11 else 0)
        foot = np.array([height(a, b) for a, b in zip(x, z)])
        y = np.where(share < 0.05, foot - 2, foot * (1 - share) + high * lift) + (
            6 * np.sin(x * 0.05 + k) if k > 10 else 0
        )
        to_x, to_z = inland(bx, bz) if k > 10 else (bx, bz)
        rows.append(np.stack([x + to_x * off, y, z + to_z * off], 1))
    v, f = np.vstack(rows), []
    for k in range(len(rows) - 1):
        for i in range(n - 1):
            a, b = k * n + i, (k + 1) * n + i
            f += [(a, b, a + 1), (a + 1, b, b + 1)] if (i + k) % 2 else [(a, b, b + 1), (a, b + 1, a + 1)]
    corner = v[np.array(f)]
    normal = np.cross(corner[:, 1] - corner[:, 0], corner[:, 2] - corner[:, 0])
    level = normal[:, 1] / np.linalg.norm(normal, axis=1)
    plateau = len(f) - 4 * (n - 1)  # where it folds at the wall's corners, it is meadow all the same
    f[plateau:] = [x if up > 0 else x[::-1] for x, up in zip(f[plateau:], level[plateau:])]
    level[plateau:] = 1
    middle = corner.mean(1)
    c = mixed(col(PAL['stone']), col(PAL['pale']), smooth(-0.6, 0.8, wobble(middle * (1, 2.2, 1), 38, 5)))
    c = mixed(c, col('#4C6A68'), smooth(18, 2, middle[:, 1]) * 0.7)
    c = mixed(
        c,
        mixed(col(PAL['growth']), col(PAL['deep']), smooth(-0.5, 0.5, wobble(middle, 25, 6))),
        smooth(0.42, 0.62, level),
    )
    tone = np.repeat(rng.uniform(0.86, 1.10, n - 1), 2)  # each pillar has its own
    c = c * np.tile(tone, len(rows) - 1)[:, None] * (1 + rng.uniform(-0.06, 0.06, (len(c), 1)))
    for k in (3, 4, 6, 7, 9, 10):  # curtains of leaves from the steps' edges
        for i in range(1, n - 1):
            if wobble(rows[k][i : i + 1], 45, k)[0] + rnd(-0.3, 0.3) < 0.12 or (z[i] > 300 and abs(x[i] - FALL) < 14):
                continue
            at, side = rows[k][i] - 0.7 * np.array([bx[i], 0, bz[i]]), np.array([bz[i], 0, -bx[i]])
            tone, left = rng.choice([PAL['growth'], PAL['deep'], PAL['tip'], PAL['deep']]), -2.9
            while left < 2.6:
                wide, long = rnd(1.4, 2.9), rnd(2, 12) * rnd(0.5, 1)
                p = [
                    (left - 0.3, 0.8),
                    (left + wide + 0.3, 0.8),
                    (left + wide * 0.9, -0.5 * long),
                    (left + wide * 0.5, -long),
                    (left, -0.4 * long),
                ]
                p = np.array([at + side * a + (0, b, 0) for a, b in p])
                hanging.append((p, [(0, 1, 2), (0, 2, 4), (4, 2, 3)], [tint(tone, 0.08) for _ in range(3)]))
                left += wide
    return (v, f, list(c)), hanging


def fall():
    """The water itself, before the rock's steps. Its openness is how much of it is foam."""
    x, z, bx, bz, high = wall_line()
    i = int(np.argmin(np.hypot(x - FALL, z - 320)))
    rows = []
    for k, (share, back) in enumerate([(1.03, 34), (1.0, 22), (0.97, 18), (0.84, 15.8), (0.66, 13.8), (0.63, 12.5),
                                       (0.48, 7.2), (0.33, 5.4), (0.30, 3.2), (0.16, -2.2), (0.0, -4.5)]):
        wide = 7.0 + 0.45 * k + (2.4 if k > 4 else 0) + (1.6 if k > 7 else 0)
        for u in np.linspace(-1, 1, 7):
            rows.append((x[i] + u * wide, high[i] * share, z[i] + back - 1.5 - 1.3 * (1 - u * u) + rnd(-0.3, 0.3)))
    v, f, foam = np.array(rows), [], []
    for k in range(10):
        for j in range(6):
            a = k * 7 + j
            f += [(a, a + 1, a + 7), (a + 1, a + 8, a + 7)]
    s = surface((v, f, [tint('#BFE9E0', 0.03) for _ in f]), 'waterfall')
    s.open = np.ones(s.p[0].shape[:2])
    return s


def fir(at, high, tone):
    """Three or four cones on a trunk."""
    x, y, z = at
    v, f, c, wide = [], [], [], high * rnd(0.17, 0.24)
    tiers = 4 if high > 12.5 else 3
    for k in range(tiers):
        low, top = y + high * (0.13 + 0.80 / tiers * k), y + high * min(1.0, 0.13 + 0.80 / tiers * k + 0.46 - 0.04 * k)
        r, a0, n = wide * (1 - 0.74 * k / tiers), rnd(0, 1), len(v)
        v += [(x + r * rnd(0.85, 1.15) * math.cos(a), low + rnd(-0.04, 0.02) * high,
               z + r * rnd(0.85, 1.15) * math.sin(a)) for a in a0 + np.arange(5) * TAU / 5]
        v.append((x, top if k < tiers - 1 else y + high, z))
        f += [(n + i, n + 5, n + (i + 1) % 5) for i in range(5)]
        tip = col('#BDB25E' if tone == LARCH else PAL['tip'])
        c += [mixed(col(tone), tip, 0.15 + 0.5 * k / tiers)[0] * rnd(0.9, 1.1) for _ in range(5)]
    return np.array(v), f, c


def trunk(at, high, r, c=PAL['wood']):
    x, y, z = at
    a = np.arange(5) * TAU / 5
    v = np.vstack(
        [
            np.stack([x + k * np.cos(a), np.full(5, h), z + k * np.sin(a)], 1)
            for h, k in ((y - 0.5, r), (y + high, r * 0.6))
        ]
    )
    return v, [(i, 5 + i, 5 + (i + 1) % 5, (i + 1) % 5) for i in range(5)], [tint(c, 0.08) for _ in range(5)]


def tree_fern(at, high):
    """A bent trunk under a wheel of fronds."""
    at, turn, lean = np.array(at, float), rnd(0, TAU), rnd(0.03, 0.16)
    top = at + np.array([math.cos(turn) * lean * high, high, math.sin(turn) * lean * high])
    middle = (at + top) / 2 - np.array([math.cos(turn), 0, math.sin(turn)]) * lean * high * 0.2
    stem = [beam(at - (0, 0.4, 0), middle, high * 0.075, '#6B5F4C'), beam(middle, top, high * 0.06, '#77694F')]
    crown, n = [], 9
    for k in range(n):
        a, long, up = k * TAU / n + rnd(-0.2, 0.2), high * rnd(0.46, 0.62) + 0.8, rnd(0.35, 0.75)
        s = np.linspace(0, 1, 5)
        points = (
            top
            + np.outer(s * long, (math.cos(a), 0, math.sin(a)))
            + np.outer((up * s - (0.45 + up) * s**2) * long, (0, 1, 0))
        )
        crown.append(
            strip(
                points,
                np.array([0.03, 0.13, 0.16, 0.10, 0.005]) * long,
                rng.choice([PAL['fern'], PAL['tip'], PAL['growth']]),
            )
        )
    return stem, crown


def umbrella(at, high):
    """A tall bare trunk with flat storeys of green: seen against the sky."""
    x, y, z = at
    crown = []
    for k, (h, r) in enumerate(((0.80, 0.30), (0.90, 0.24), (1.0, 0.14))):
        crown.append(
            blob(
                (x + rnd(-0.4, 0.4), y + h * high, z + rnd(-0.4, 0.4)), r * high,
                (PAL['deep'], PAL['tip'], PAL['growth'])[k], 0.26, 0.14,
            )
        )
    return [trunk(at, high * 0.95, high * 0.026 + 0.1, '#8A7A62')], crown


def in_view(x, z, reach, wide=36):
    """Before one of the players, where trees would hide the animals."""
    for place in PLACES:
        dx, dz = x - place['at'][0], z - place['at'][1]
        aside = (math.degrees(math.atan2(dx, dz)) - place['yaw'] + 180) % 360 - 180
        if math.hypot(dx, dz) < 12 or (math.hypot(dx, dz) < reach and abs(aside) < wide):
            return True
    return False


def near(x, z, at, reach):
    return math.hypot(x - at[0], z - at[1]) < reach


def forest(rock, beside=50):
    """On the meadow, the slopes and the cliffs; so many metres beside the views of the players none stands."""
    trunks, crowns, leaves, bushes = [], [], [], []
    cliff = tree(rock[0], rock[1])

    def on_rock(x, z, above):
        """The fir's foot below the highest edge under it."""
        hits = [cliff.ray_cast(Vector((x + a, above, z + b)), Vector((0, -1, 0)))[0]
                for a, b in ((-1, 0), (1, 0), (0, -1), (0, 1))]
        return x, min([hit.y for hit in hits if hit] or [above]) - 0.3, z

    wx, wz, bx, bz, high = wall_line()
    for _ in range(3600):  # on the slopes below the cliffs, thinning out towards the meadow
        x, z = rnd(-172, 172), rnd(-150, 312)
        away = float(from_line(x, z, WALL))
        inside = abs(x) < 130 or away < 40
        thick = smooth(50, 14, away + 10 * math.sin(x * 0.06 + z * 0.045))
        y = height(x, z)
        if (
            rnd(0, 1) > thick
            or is_behind(x, z, -2)
            or not inside
            or y < 1.6
            or in_view(x, z, 62)
            or near(x, z, LODGE, 17)
            or near(x, z, ORCHARD, 17)
        ):
            continue
        if near(x, z, (FALL, 300), 34) or near(x, z, CAMP, 17):
            continue
        tall = rnd(7, 14.5)
        if rnd(0, 1) < 0.10:
            stem, crown = umbrella((x, y, z), tall * 1.25)
        else:
            stem = [trunk((x, y, z), tall * 0.3, 0.2 + tall * 0.012)]
            tone = rng.choice([PAL['fir'], PAL['fir'], PAL['deep']])
            is_larch = wobble(np.array([[x, 0, z]]), 31, 17)[0] > 0.3  # they stand together
            crown = [fir((x, y, z), tall, LARCH if is_larch else tone)]
        if z > -62 and not in_view(x, z, beside, 64):  # behind the first place's hill nobody sees them
            trunks += stem
            crowns += crown
    to_x, to_z = inland(bx, bz)
    for i in range(1, len(wx) - 1):  # on top of the cliffs and on their steps
        for k in range(2):
            off, share = rnd(28, 52), 1.02
            if wz[i] > 300 and abs(wx[i] - FALL) < 12:
                continue
            crowns.append(
                fir(
                    on_rock(wx[i] + to_x[i] * off + rnd(-3, 3), wz[i] + to_z[i] * off + rnd(-3, 3),
                            high[i] * share + 20),
                    rnd(7, 13),
                    PAL['fir'],
                )
            )
        for off, share in ((6, 0.305), (14.5, 0.64)):
            if rnd(0, 1) < 0.4 and not (wz[i] > 300 and abs(wx[i] - FALL) < 13):
                crowns.append(
                    fir((wx[i] + bx[i] * off, high[i] * share + 0.5, wz[i] + bz[i] * off), rnd(3, 6.5), PAL['fir'])
                )
    for place in PLACES:  # on the flanks of the hills
        cx, cz, flat, top, wide = place['hill']
        for _ in range(300):
            x, z = cx + rnd(-80, 80), cz + rnd(-80, 80)
            away = float(from_line(x, z, [(cx, cz), place['spur']]))
            hidden = in_view(x, z, 75, 50) or near(x, z, CAMP, 20) or near(x, z, ORCHARD, 17) or near(x, z, LODGE, 17)
            if (
                (away > flat + 8 or math.hypot(x - cx, z - cz) > 27)
                and away < flat + 46
                and height(x, z) > 4
                and not hidden
                and wobble(np.array([[x, 0, z]]), 34, 2)[0] > 0
                and not is_behind(x, z, -2)
            ):
                tall = rnd(5, 10)
                stem, crown = trunk((x, height(x, z), z), tall * 0.3, 0.3), fir((x, height(x, z), z), tall, PAL['fir'])
                if not in_view(x, z, beside, 64):
                    trunks.append(stem)
                    crowns.append(crown)
    for x, z, tall in FERN_TREES:
        stem, crown = tree_fern((x, height(x, z), z), tall)
        trunks += stem
        leaves += crown
    for _ in range(420):
        x, z = rnd(-150, 150), rnd(-100, 300)
        y = height(x, z)
        if (
            y < 1.4
            or float(from_line(x, z, WALL)) > 60
            or in_view(x, z, 40, 30)
            or any(near(x, z, p['at'], 16) for p in PLACES)
        ):
            continue
        if rnd(0, 1) < 0.24:
            leaves.append(fern((x, y - 0.1, z), rnd(1.0, 2.2), [PAL['fern'], PAL['growth'], PAL['tip']]))
        else:
            size = rnd(0.9, 2.4)
            bushes.append(bush((x, foot(height, x, z, size), z), size, GREENS))
    for place in PLACES:  # low ones on the slopes before the players: they hide nothing
        for _ in range(44):
            a, far = math.radians(place['yaw'] + rnd(-75, 75)), rnd(20, 58)
            x, z = place['at'][0] + math.sin(a) * far, place['at'][1] + math.cos(a) * far
            if height(x, z) > 4 and wobble(np.array([[x, 0, z]]), 26, 4)[0] > -0.1:
                bushes.append(blob((x, height(x, z), z), rnd(0.5, 1.2), rng.choice(GREENS), 0.6, 0.25))
    return trunks, crowns, leaves, bushes


FERN_TREES = [
    (-50, 206, 7), (-56, 198, 8.5), (-60, 190, 6), (-20, 236, 7.5), (-12, 246, 6), (48, 282, 8), (2, 284, 8.5),
    (-6, 276, 6.5), (58, 274, 7), (78, 86, 7.5), (82, 94, 6), (80, 50, 8), (-56, 66, 6.5), (-62, 74, 8), (-66, 62, 7),
    (-84, 172, 8), (-90, 164, 7), (-44, 104, 5.5), (44, 152, 6), (70, 122, 7), (76, 128, 8), (20, 186, 5.5),
    (-34, 22, 7), (-42, 30, 8.5), (34, 28, 8), (40, 20, 7), (30, 10, 6), (-88, 206, 8), (-104, 214, 7), (100, 190, 8),
    (108, 182, 7), (-66, 120, 6), (-100, 140, 7), (88, 30, 7.5), (92, 20, 8), (-60, 20, 8), (-72, 12, 7),
]


def reeds():
    """Along the water, low where the players look."""
    out = []
    for _ in range(2000):
        x, z = rnd(-80, 100), rnd(-60, 300)
        y = height(x, z)
        if -0.3 < y < 0.8 and not near(x, z, FORD, 15) and wobble(np.array([[x, 0, z]]), 24, 5)[0] > -0.1:
            out.append(tuft((x, y - 0.1, z), rnd(0.9, 1.9), rng.choice([PAL['growth'], PAL['tip'], '#B4C47A']), 5))
    for _ in range(900):
        x, z = rnd(-120, 120), rnd(-20, 300)
        y = height(x, z)
        if 1.2 < y < 9:
            out.append(tuft((x, y - 0.05, z), rnd(0.3, 0.7), rng.choice([PAL['growth'], PAL['meadow'], '#C4CC86']), 4))
    return out


def pasture():
    """Grass in clumps where animals graze: scopes rest on it."""
    out = []
    for place in PLACES:
        for _ in range(3000):
            a, far = math.radians(place['yaw'] - 6 + rnd(-24, 24)), rnd(48, 190)
            x, z = place['at'][0] + math.sin(a) * far, place['at'][1] + math.cos(a) * far
            at = np.array([[x, height(x, z), z]])
            if 0.9 < at[0][1] < 14 and wobble(at, 9, 21)[0] > 0.42 and not is_behind(x, z, -4):
                tone = rng.choice([PAL['growth'], PAL['tip'], '#B9B65E', '#D2C87E'])
                out.append(tuft(at[0] - (0, 0.05, 0), rnd(0.45, 1.1), tone, 4))
    print(len(out), 'tufts')
    return out


def heather():
    out = []
    for _ in range(5200):
        x, z = rnd(-125, 125), rnd(-30, 290)
        at = np.array([[x, height(x, z), z]])
        if rnd(0, 1) < in_bloom(at)[0] and not any(near(x, z, p['at'], 12) for p in PLACES):
            out.append(tuft(at[0] - (0, 0.05, 0), rnd(0.35, 0.75),
                            rng.choice([HEATHER, '#B78AE0', '#D8C4F0', '#7E4FB0']), 4))
    return out


def rocks():
    out = []
    for _ in range(900):
        x, z = rnd(-150, 150), rnd(-130, 312)
        y, away = height(x, z), float(from_line(x, z, WALL))
        if near(x, z, (FALL, 312), 12) or any(near(x, z, p['at'], 10) for p in PLACES):
            continue
        if away < 16 and rnd(0, 1) < 0.5:
            out.append(blob((x, y, z), rnd(1.0, 4.2), tint(PAL['stone'], 0.1), 0.75, 0.28))
        elif -1.6 < y < 0.8 and rnd(0, 1) < 0.30 and not near(x, z, FORD, 20):
            out.append(blob((x, y, z), rnd(0.4, 1.5), tint(PAL['pale'], 0.1), 0.6, 0.25))
    for place in PLACES:
        cx, cz, flat, top, wide = place['hill']
        for _ in range(26):
            a, far = rnd(0, TAU), rnd(flat + 9, flat + 34)
            x, z = cx + math.sin(a) * far, cz + math.cos(a) * far
            aside = (math.degrees(a) - place['yaw'] + 180) % 360 - 180
            if 40 < abs(aside) < 130 and height(x, z) > 3 and not in_view(x, z, 70, 46):
                for _ in range(rng.randint(2, 5)):
                    at = (x + rnd(-2.4, 2.4), height(x, z) - 0.4, z + rnd(-2.4, 2.4))
                    out.append(blob(at, rnd(1.2, 3.2), tint(PAL['stone'], 0.08), rnd(0.8, 1.3), 0.26))
    for x, z, s in BOULDERS:
        for k in range(3):
            out.append(
                blob(
                    (x + rnd(-0.7, 0.7) * s, height(x, z) + 0.1 * s, z + rnd(-0.7, 0.7) * s),
                    s * rnd(0.6, 1),
                    tint(PAL['stone'], 0.06),
                    0.95,
                    0.22,
                )
            )
    return out


BOULDERS = [(-60, 92, 3.4), (18, 180, 2.8), (-14, 176, 2.6), (58, 196, 2.8), (70, 204, 3.6), (-18, 112, 2.4),
            (14, 264, 3.4), (52, 262, 4), (-84, 228, 4.5)]


def pebbles():
    out = []
    for _ in range(700):
        x, z = rnd(-110, 110), rnd(-40, 300)
        if -0.4 < height(x, z) < 1.2 or rnd(0, 1) < 0.08:
            out.append(blob((x, height(x, z) - 0.04, z), rnd(0.12, 0.42), tint(PAL['pale'], 0.12), 0.55, 0.25, 1))
    for _ in range(30):  # they rise out of the ford, which isn't deep
        x, z = FORD[0] + rnd(-22, 22), FORD[1] + rnd(-14, 14)
        if height(x, z) < -0.15:
            out.append(blob((x, -0.12, z), rnd(0.2, 0.5), tint(PAL['stone'], 0.15), 0.6, 0.25, 1))
    return out


def lattice(long, wide, top, c, step=3.4, thick=0.2):
    """A square tower of steel, standing."""
    out, n = [], int(long / step)
    for k in range(n):
        y0, y1 = long * k / n, long * (k + 1) / n
        r0, r1 = (wide + (top - wide) * i / n for i in (k, k + 1))
        ring = [(-1, -1), (1, -1), (1, 1), (-1, 1)]
        for i, (a, b) in enumerate(ring):
            p, q = ring[(i + 1) % 4], ring[i - 1]
            out.append(beam((a * r0, y0, b * r0), (a * r1, y1, b * r1), thick * 1.5, c))
            out.append(beam((a * r1, y1, b * r1), (p[0] * r1, y1, p[1] * r1), thick, c))
            out.append(beam((a * r0, y0, b * r0), (p[0] * r1, y1, p[1] * r1), thick * 0.8, c))
    return out


def cabin(c=PAL['white']):
    """The observers' room with windows all round."""
    out = [
        box(-2.8, 2.8, 0, 0.35, -2.8, 2.8, PAL['steel']),
        box(-2.3, 2.3, 0.35, 1.3, -2.3, 2.3, c),
        box(-2.15, 2.15, 1.3, 2.4, -2.15, 2.15, PAL['dark']),
    ]
    out += [
        box(a * 2.2 - 0.14, a * 2.2 + 0.14, 1.2, 2.5, b * 2.2 - 0.14, b * 2.2 + 0.14, c)
        for a in (-1, 0, 1)
        for b in (-1, 0, 1)
        if a or b
    ]
    return out + [
        box(-2.9, 2.9, 2.5, 2.8, -2.9, 2.9, PAL['steel'], taper=0.3),
        beam((1.4, 2.8, 1.4), (1.4, 6, 1.4), 0.1, PAL['dark']),
    ]


def dish(r=2.4):
    """For listening to the sky."""
    rows, v, f = [(0, 0.12), (0.16, 0.55), (0.5, 1)], [], []
    for h, k in rows:
        v += [(math.cos(a) * k * r, h * r, math.sin(a) * k * r) for a in np.arange(10) * TAU / 10]
    for k in (0, 1):
        for i in range(10):
            a, b = k * 10 + i, k * 10 + (i + 1) % 10
            f += [(a, a + 10, b + 10, b), (b, b + 10, a + 10, a)]
    return [(np.array(v), f, [tint(PAL['white'], 0.05) for _ in f]), beam((0, 0, 0), (0, 0.9 * r, 0), 0.1, PAL['dark'])]


def fallen_tower():
    """It broke above its feet and lies across the meadow."""
    x, z, s = -44, 112, PAL['steel']
    out = [put(lattice(4.6, 2.4, 2.1, s), (x, height(x, z) - 0.3, z))]
    long = lattice(25, 2.1, 1.2, s) + [put(cabin(), (0, 25, 0), 20)] + [put(dish(), (1.6, 21, 1.5), 0, 70)]
    return out + [put(long, (x + 2.5, height(x, z) + 2.6, z + 0.5), 84, 88, 0)]


def watchtower():
    """Of wood; something heavy has leaned on it."""
    w, out = PAL['wood'], []
    for a in (-1, 1):
        for b in (-1, 1):
            out.append(beam((a * 2.3, -1, b * 2.3), (a * 1.6, 11, b * 1.6), 0.34, w))
        for y0, y1 in ((0.6, 4.2), (4.2, 7.8), (7.8, 10.6)):
            r0, r1 = 2.3 - 0.06 * y0, 2.3 - 0.06 * y1
            out += [
                beam((a * r0, y0, -r0), (a * r1, y1, r1), 0.16, w),
                beam((-r0, y0, a * r0), (r1, y1, a * r1), 0.16, w),
            ]
            out += [
                beam((a * r1, y1, -r1), (a * r1, y1, r1), 0.2, w),
                beam((-r1, y1, a * r1), (r1, y1, a * r1), 0.2, w),
            ]
    out += [
        box(-2.6, 2.6, 10.8, 11.1, -2.6, 2.6, '#A08A68'),
        box(-2.5, 2.5, 11.1, 12.0, -2.5, -2.38, w),
        box(-2.5, 2.5, 11.1, 12.0, 2.38, 2.5, w),
    ]
    out += [box(-2.5, -2.38, 11.1, 12.0, -2.5, 2.5, w), box(2.38, 2.5, 11.1, 12.0, -2.5, 0.6, w)]
    out += [beam((a * 2.3, 11, b * 2.3), (a * 2.2, 14, b * 2.2), 0.2, w) for a in (-1, 1) for b in (-1, 1)]
    roof = np.array([(-3.1, 13.8, -3.1), (3.1, 13.8, -3.1), (3.1, 13.8, 3.1), (-3.1, 13.8, 3.1), (0, 16, 0)])
    out.append(
        (roof, [(0, 4, 1), (1, 4, 2), (2, 4, 3), (3, 4, 0), (0, 1, 2, 3)], [tint('#5F8F8C', 0.06) for _ in range(5)])
    )
    out += [beam((2.9 - 0.09 * y, y, 0.4), (2.9 - 0.09 * y, y, 1.2), 0.08, w) for y in np.arange(0.4, 11, 0.6)]
    return [put(out, (TOWER[0], height(*TOWER) - 0.2, TOWER[1]), 24, 4, -13)]


def tent(c, long=4.4, fallen=False):
    h = 1.3 if fallen else 2.5
    v = np.array(
        [(-2, 0, 0), (2, 0, 0), (0, h, 0.3), (-2, 0, long), (2, 0, long), (0, h * (0.5 if fallen else 1), long - 0.3)]
    )
    out = [
        (
            v,
            [(0, 3, 5, 2), (1, 2, 5, 4), (0, 2, 1), (3, 4, 5)],
            [tint(c, 0.05), tint(c, 0.05), tint(PAL['dark']), tint(c, 0.1)],
        )
    ]
    out.append(box(-0.5, 0.5, 0, 1.4, -0.03, 0.1, PAL['dark'], taper=0.2))
    return out + [beam((s * 2, 0.2, k), (s * 3, 0, k), 0.05, PAL['wood']) for s in (-1, 1) for k in (0.3, long - 0.3)]


def camp():
    cx, cz = CAMP
    at = lambda x, z: (cx + x, height(cx + x, cz + z) - 0.05, cz + z)
    out = [
        put(tent(PAL['canvas']), at(-8, 4), 150),
        put(tent('#9CC4B8'), at(-2, 10), 190),
        put(tent(PAL['canvas'], fallen=True), at(6, 9), 235),
    ]
    out += [put(tent('#9CC4B8', 5.4), at(-11, -6), 95)]
    out.append(
        put(
            [
                drum((0, 0), 1.15, 0, 1.0, PAL['stone'], seg=9), drum((0, 0), 0.85, 0.9, 1.02, PAL['dark'], seg=9),
                beam((-1.3, 0, 0), (-1.1, 2.7, 0), 0.16, PAL['wood']),
                beam((1.3, 0, 0), (1.1, 2.7, 0), 0.16, PAL['wood']),
                beam((-1.2, 2.3, 0), (1.2, 2.3, 0), 0.2, PAL['wood']),
                box(-1.6, 1.6, 2.7, 2.85, -1, 1, '#5F8F8C', taper=0.25),
                drum((0.1, 0), 0.2, 1.4, 1.8, PAL['wood'], seg=7),
            ],
            at(5, -3),
            30,
        )
    )  # a dry well
    out.append(
        put(
            [box(-1.3, 1.3, 0.8, 0.9, -0.6, 0.6, PAL['wood'])]
            + [beam((a, 0, b), (a, 0.8, b), 0.1, PAL['wood']) for a in (-1.2, 1.2) for b in (-0.5, 0.5)]
            + [box(-0.6, 0.1, 0.9, 1.35, -0.3, 0.2, PAL['steel']), box(0.4, 0.9, 0.9, 1.1, -0.2, 0.2, PAL['canvas'])],
            at(-2, -1),
            20,
        )
    )
    for x, z in ((-5, -2), (-4.2, -3.1), (2.5, 5), (8, 2), (8.9, 2.8)):
        out.append(
            put(
                [
                    box(-0.5, 0.5, 0, 0.8, -0.4, 0.4, rng.choice(['#A9946E', PAL['steel'], '#7FA79A']), taper=0.03),
                    box(-0.54, 0.54, 0.35, 0.45, -0.44, 0.44, PAL['dark']),
                ],
                at(x, z),
                rnd(0, 90),
            )
        )
    out.append(
        put(
            [beam((0, 0, 0), (0, 3.4, 0), 0.14, PAL['wood']), beam((0, 3.3, 0), (0.9, 3.3, 0), 0.1, PAL['wood'])],
            at(1, 2),
            40,
        )
    )
    for k, (yaw, y) in enumerate(((10, 2.5), (70, 2.1), (-50, 1.7))):  # signposts; the lowest was eaten
        out.append(put([box(-0.1, 1.3 - 0.5 * (k == 2), y, y + 0.3, -0.05, 0.05, PAL['canvas'])], at(13, -8), yaw))
    out.append(put([beam((0, 0, 0), (0, 3, 0), 0.14, PAL['wood'])], at(13, -8)))
    fence = [(-18, -12), (-8, -17), (4, -18), (14, -14), (19, -4), (19, 8)]
    out += fenced([(cx + a, cz + b) for a, b in fence], 0.7)
    return out


def fenced(corners, whole=1.0):
    """Posts and two rails; some have been used to scratch."""
    out, w = [], PAL['wood']
    for (ax, az), (bx, bz) in zip(corners, corners[1:]):
        n = max(1, round(math.hypot(bx - ax, bz - az) / 2.6))
        p = [(ax + (bx - ax) * k / n, az + (bz - az) * k / n) for k in range(n + 1)]
        for a, b in zip(p, p[1:]):
            ya, yb = height(*a), height(*b)
            lean = rnd(-0.25, 0.25)
            out.append(beam((a[0], ya - 0.2, a[1]), (a[0] + lean, ya + 1.25, a[1]), 0.16, w))
            for h in (0.55, 1.05):
                if rnd(0, 1) < whole:
                    out.append(beam((a[0] + lean * 0.6, ya + h, a[1]), (b[0], yb + h * rnd(0.8, 1.05), b[1]), 0.10, w))
    return out


def orchard():
    trunks, crowns = [], []
    for i in range(4):
        for k in range(3):
            x, z = ORCHARD[0] - 9 + 6 * i + rnd(-0.5, 0.5), ORCHARD[1] - 6 + 6 * k + rnd(-0.5, 0.5)
            trunks.append(trunk((x, height(x, z), z), 1.8, 0.2))
            crowns.append(blob((x, height(x, z) + 3, z), rnd(1.6, 2.1), rng.choice(['#8DBB6C', '#7DB077']), 0.9, 0.15))
    a, b = ORCHARD
    return trunks + fenced([(a - 3, b - 11), (a - 13, b - 11), (a - 13, b + 11), (a + 12, b + 11)]), crowns


def lodge():
    """The researchers' house: two storeys, windows upstairs just high enough for a
    longneck; and the cable car's end."""
    c, t, d = PAL['canvas'], '#5F8F8C', PAL['dark']
    out = [
        box(-6, 6, -3, 0.4, -4.5, 4.5, PAL['stone']),
        box(-5.5, 5.5, 0.4, 3.6, -4, 4, PAL['wood'], 0.03),
        box(-5.5, 5.5, 3.6, 6.6, -4, 4, c, 0.03),
    ]
    out += [box(-5.7, 5.7, 3.5, 3.75, -4.2, 4.2, PAL['steel'])]
    roof = np.array(
        [(-6.3, 6.4, -4.9), (6.3, 6.4, -4.9), (6.3, 6.4, 4.9), (-6.3, 6.4, 4.9), (-6.3, 9.6, 0), (6.3, 9.6, 0)]
    )
    out.append(
        (
            roof,
            [(0, 4, 5, 1), (2, 5, 4, 3), (3, 4, 0), (1, 5, 2), (0, 1, 2, 3)],
            [tint(t, 0.06), tint(t, 0.06), tint(c), tint(c), tint(d)],
        )
    )
    for x in (-4, -1.3, 1.4, 4.1):
        for y, h in ((1.2, 1.5), (4.4, 1.4)):
            out += [box(x - 0.6, x + 0.6, y, y + h, s * 4 - 0.08, s * 4 + 0.08, d) for s in (-1, 1)]
            out += [box(x - 0.75, x + 0.75, y - 0.15, y, s * 4 - 0.14, s * 4 + 0.14, PAL['white']) for s in (-1, 1)]
    for z in (-2.3, 0, 2.3):
        out += [box(s * 5.5 - 0.08, s * 5.5 + 0.08, 4.4, 5.8, z - 0.5, z + 0.5, d) for s in (-1, 1)]
    out += [box(-5.5, 5.5, 3.6, 3.75, 4, 6.2, PAL['wood'])] + [
        beam((x, -2, 6), (x, 4.7, 6), 0.18, PAL['wood']) for x in (-5.3, -1.8, 1.8, 5.3)
    ]
    out += [beam((-5.3, 4.7, 6), (5.3, 4.7, 6), 0.12, PAL['wood']), box(3.2, 4.4, 8, 10.8, -1.6, -0.6, PAL['stone'])]
    return [put(out, (LODGE[0], height(*LODGE) + 0.6, LODGE[1]), -62)]


CABLE = ((-124, 47, 107), (112, 43, 138))  # from the western mast to the eastern one


def cable_at(t, drop=9):
    a, b = (np.array(p, float) for p in CABLE)
    return a + (b - a) * t - np.array([0, drop * 4 * t * (1 - t), 0])


def cable_car():
    """Its two masts. The cabin swings and is a model of its own."""
    out, (a, b) = [], CABLE
    way = math.degrees(math.atan2(b[0] - a[0], b[2] - a[2]))
    for x, y, z in CABLE:
        foot = height(x, z)
        out.append(put(lattice(y - foot - 0.5, 2.3, 0.7, PAL['steel'], 4), (x, foot, z), way))
        out.append(
            put(
                [
                    box(-2.4, 2.4, -0.5, 0, -0.5, 0.5, PAL['dark']),
                    drum((1.7, 0), 0.5, 0, 0.25, PAL['white'], seg=8),
                    drum((-1.7, 0), 0.5, 0, 0.25, PAL['white'], seg=8),
                ],
                (x, y, z),
                way,
            )
        )
    return out


def cable():
    """The ropes between the masts. They are too thin for shadows, which would be rows of dashes."""
    out, (a, b) = [], np.array(CABLE, float)
    side = np.cross((0, 1.7, 0), b - a) / math.hypot(*(b - a)[[0, 2]])
    for s in (-1, 1):
        rope = [cable_at(t) + s * side for t in np.linspace(0, 1, 25)]
        out += [beam(p, q, 0.13, PAL['dark']) for p, q in zip(rope, rope[1:])]
    return out


def gondola(model):
    """The cabin of the cable car, hung from its rope: it swings in the wind."""
    c, d = PAL['canvas'], PAL['dark']
    parts = [beam((0, 0, 0), (0, -2.6, 0), 0.14, d), box(-0.25, 0.25, -0.15, 0.2, -0.7, 0.7, d)]
    parts += [
        box(-1.3, 1.3, -5.4, -4.3, -1.8, 1.8, '#4E9A94'),
        box(-1.2, 1.2, -4.3, -3.1, -1.7, 1.7, d),
        box(-1.4, 1.4, -3.1, -2.7, -1.9, 1.9, c, taper=0.2),
    ]
    parts += [
        box(a * 1.25 - 0.08, a * 1.25 + 0.08, -4.4, -3.0, b * 1.75 - 0.08, b * 1.75 + 0.08, c)
        for a in (-1, 1)
        for b in (-1, 0, 1)
    ]
    parts += [box(-1.34, 1.34, -4.85, -4.6, -1.84, 1.84, c)]
    model.node('cabin', surface=surface(parts).open_up(1, rays=16))
    from mathutils import Quaternion

    t = np.arange(0, 8.0001, 1 / 30)
    swing = [
        Quaternion((0, 1, 0), 0.055 * math.sin(TAU * x / 4)) @ Quaternion((1, 0, 0), 0.03 * math.sin(TAU * x / 8))
        for x in t
    ]
    model.clip('Swing', {'cabin': (swing, None)}, loop=True)


def rope_bridge():
    """Over the river above the bend, and no longer whole."""
    a, b = np.array([-44.0, 5.6, 226.0]), np.array([2.0, 5.2, 204.0])
    across = np.cross((b - a) / np.linalg.norm(b - a), (0, 1, 0))
    out = []
    for end in (a, b):
        foot = height(end[0], end[2])
        for s in (-1, 1):
            p = end + across * s
            out.append(beam((p[0], foot - 0.5, p[2]), p + (0, 1.6, 0), 0.3, PAL['wood']))
        out.append(beam(end + across * 1.3, end - across * 1.3, 0.3, PAL['wood']))
        out += [blob((end[0], foot + 0.6, end[2]), 3.0, PAL['stone'], 0.75, 0.2)]
    line = [a + (b - a) * t - np.array([0, 2.4 * 4 * t * (1 - t), 0]) for t in np.linspace(0, 1, 15)]
    for s in (-1, 1):
        for h in (0, 1.1):
            out += [
                beam(
                    p + across * s * (1 + 0.15 * h) + (0, h, 0), q + across * s * (1 + 0.15 * h) + (0, h, 0), 0.08,
                    '#B7A57E',
                )
                for p, q in zip(line, line[1:])
            ]
        out += [beam(p + across * s, p + across * s * 1.16 + (0, 1.1, 0), 0.05, '#B7A57E') for p in line]
    for k in range(44):
        t = (k + 0.5) / 44
        if k not in (13, 14, 22, 23, 24, 31):
            p = a + (b - a) * t - np.array([0, 2.4 * 4 * t * (1 - t), 0])
            out.append(beam(p + across, p - across + (0, rnd(-0.1, 0.1), 0), 0.55, PAL['wood'], 0.08))
    return out


def boats():
    out = []
    for x, z, yaw, roll in ((-51, 172, 60, 16), (-20, 158, 100, 160)):
        t = np.linspace(0, 1, 6)
        half, rim = 0.8 * np.sin(np.pi * (0.1 + 0.85 * t)) ** 0.7, 0.5 + 0.35 * (2 * t - 1) ** 2
        boat = []
        for s in (-1, 1):
            v = np.array(
                [
                    p
                    for i in range(6)
                    for p in (
                        (0, 0, 4.4 * t[i]),
                        (s * half[i] * 0.85, rim[i] * 0.45, 4.4 * t[i]),
                        (s * half[i], rim[i], 4.4 * t[i]),
                    )
                ]
            )
            f = [(3 * i + k, 3 * i + k + 1, 3 * i + k + 4, 3 * i + k + 3)[::s] for i in range(5) for k in (0, 1)]
            boat.append(
                (
                    v,
                    f + [q[::-1] for q in f],
                    [tint('#4E9A94' if k % 2 else PAL['canvas'], 0.08) for k in range(10)]
                    + [tint(PAL['wood'], 0.1) for _ in f],
                )
            )
        boat += [box(-0.6, 0.6, 0.36, 0.42, z0, z0 + 0.3, PAL['wood'], 0.1) for z0 in (1.2, 2.6)]
        out.append(put(boat, (x, height(x, z) + (0.7 if roll > 90 else 0.05), z), yaw, 0, roll))
    return out


def frond(at, a, long, up):
    """A single large leaf of a tree fern with leaflets, from very near."""
    s = np.linspace(0, 1, 19) ** 0.75  # closer where it hangs down
    way = np.array([math.sin(a), 0, math.cos(a)])
    spine = np.array(at, float) + np.outer(s * long, way) + np.outer((up * s - (0.55 + up) * s**2) * long, (0, 1, 0))
    out, side = [
        beam(p, q, 0.022 * (1.2 - k / 18), '#6F8A55') for k, (p, q) in enumerate(zip(spine, spine[1:]))
    ], np.cross(way, (0, 1, 0))
    for k in range(1, 19):
        reach = long * 0.24 * math.sin(math.pi * min(0.94, 0.18 + 0.82 * s[k])) ** 0.8
        for e in (-1, 1):
            points = (
                spine[k]
                + np.outer(np.linspace(0, 1, 4), side * e * reach + way * reach * 0.45)
                - np.outer(np.linspace(0, 1, 4) ** 2, (0, reach * 0.35, 0))
            )
            out.append(
                strip(
                    points,
                    np.array([0.018, 0.052, 0.042, 0.003]) * long * 0.7,
                    rng.choice([PAL['fern'], PAL['tip'], PAL['growth']]),
                )
            )
    return out


LANTERN = (-1.34, 0.86, 2.42)


def put_lantern(at):
    """Somebody left it burning on the fence."""
    d = PAL['dark']
    parts = [drum((0, 0), 0.085, -0.30, -0.27, d, seg=8), drum((0, 0), 0.09, -0.09, -0.03, d, 0.03, 8)]
    parts += [
        beam((0.07 * math.cos(a), -0.28, 0.07 * math.sin(a)), (0.07 * math.cos(a), -0.08, 0.07 * math.sin(a)), 0.012, d)
        for a in np.arange(4) * TAU / 4
    ]
    return [put(parts + [beam((0, -0.03, 0), (0, 0.04, 0), 0.014, d)], at)] + [
        beam(np.array(at) + (0, 0.04, 0), np.array(at) + (0, 0.04, 0.2), 0.02, d)
    ]


def look_outs():
    """What frames the view from each place, shown to who stands there. Forward is +z,
    the player's feet are the origin."""
    w, d = '#6C6858', PAL['steel']
    posts = np.arange(-8.6, 9, 2.4)
    rail = rails(posts, (0.60, 0.25), 2.4, 0.055, w) + [beam((x, -7, 2.4), (x, 0.72, 2.4), 0.09, w) for x in posts]
    rope = [beam((x, -7, 2.6), (x + 0.04, 0.8, 2.6), 0.09, w) for x in np.arange(-9.8, 9, 2.8)]
    for x in np.arange(-9.8, 7, 2.8):
        for y in (0.74, 0.36):
            sag = [(x + 2.8 * t, y - 0.5 * t * (1 - t), 2.6) for t in np.linspace(0, 1, 7)]
            rope += [beam(a, b, 0.026, '#B7A57E') for a, b in zip(sag, sag[1:])]
    posts = np.arange(-8.4, 9, 2.1)
    steel = rails(posts, (0.6, 0.1), 2.2, 0.05, d) + [beam((x, -1, 2.2), (x, 0.6, 2.2), 0.045, d) for x in posts]
    top = (3.4, 3.9, -0.8)  # of a tree fern beside him
    trunk = [limb([(3.6, 1.5, -1.1), top], (0.24, 0.2), '#6B5F4C', 7)]
    trunk += trunk_foot((3.63, 0, -1.13), (3.6, 1.5, -1.1), 0.24, '#6B5F4C')
    leaves = [p for a, long in ((-0.62, 3.4), (-0.2, 3.0), (-1.1, 2.9)) for p in frond(top, a, long, 0.5)]
    s = np.linspace(0, 1, 5)
    for a in np.arange(6) * 0.75 + 0.4:
        leaf = np.outer(s, (math.sin(a), 0, math.cos(a))) + np.outer(0.5 * s - 1.05 * s**2, (0, 1, 0))
        leaves.append(strip(top + 2.7 * leaf, np.array([0.08, 0.35, 0.43, 0.27, 0.01]), PAL['fern']))
    out = []
    trees = ([], []), overhanging(1, 60, GREENS), (trunk, leaves)
    for place, fence, (wood, green) in zip(PLACES, (rail, rope, steel), trees):
        x, z = place['at']
        built = down_slopes(fence, ground, place) + (put_lantern(LANTERN) if fence is rope else []) + wood
        s = framing(built, green, (x, height(x, z), z), place['yaw'], 'weathered' if fence is steel else 'wild')
        more = []
        if fence is rope:
            flame = drum((LANTERN[0], LANTERN[2]), 0.06, LANTERN[1] - 0.27, LANTERN[1] - 0.09, '#FFC870', seg=8)
            more.append(surface([put([flame], (x, height(x, z), z), place['yaw'])], 'glow'))
        out.append(Surface.of([part.open_up(0.5, rays=12, floor=0.4) for part in (s, *more)]))
    return out


def hill_tops():
    tops = [hill_top(ground, ground_colour, place, TURF, BLADES, material='wild') for place in PLACES]
    return [top.open_up(0.5, rays=12, floor=0.4) for top in tops]


def build(model):
    rock, curtains = apart(1, cliffs)
    trunks, crowns, leaves, bushes = apart(2, lambda: forest(rock))
    fruit_trunks, fruit = apart(3, orchard)
    built = (
        apart(4, fallen_tower)
        + apart(5, watchtower)
        + apart(6, camp)
        + apart(7, lodge)
        + apart(8, cable_car)
        + apart(9, rope_bridge)
    )
    built += apart(10, boats) + apart(11, rocks) + trunks + fruit_trunks
    earth = apart(12, land)
    floor, solid, wall = surface([earth], 'wild'), surface(built), surface([rock], 'wild')
    soften(floor, len(earth[1]), ground_colour)
    litter, green = surface(apart(13, pebbles)), surface(crowns + bushes + fruit)
    leaves, hanging = surface(leaves + apart(14, reeds) + apart(19, heather) + apart(20, pasture),
                              'leaf'), surface(curtains + cable())
    floor.open_up(7, [solid, green], 0.25, 16)
    solid.open_up(4.5, [floor], 0.25, 16)
    wall.open_up(16, [], 0.35, 24)
    green.open_up(4, [floor], 0.35, 10)
    litter.open_up(0.5, [], 0.5, 4)
    leaves.open_up(2, [], 0.45, 6)
    hanging.open_up(1, [], 0.7, 1)
    hills = surface(apart(15, lambda: ridges(MOUNTAINS))).open_up(1, rays=1)
    frames = {f'LookOut{i}': s for i, s in enumerate(apart(16, look_outs))}
    parts = dict(
        Ground=floor, Solid=solid, Cliffs=wall, Litter=litter, Trees=green, Leaves=leaves, Hanging=hanging, Hills=hills,
        River=apart(17, river), Fall=apart(18, fall), HillTops=Surface.of(apart(21, hill_tops)),
    )
    total = 0
    for name, s in (parts | frames).items():
        print(name, s.count(), 'triangles')
        total += s.count()
        model.node(name, surface=s)
    print('all', total)
    for place in PLACES:
        print('place', place['at'][0], round(height(*place['at']), 2), place['at'][1], 'yaw', place['yaw'])
    print('cabin', cable_at(0.42).round(1))
