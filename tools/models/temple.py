"""The fourth map: a temple high in the snow, above a sea of clouds. Players stand in the south at the head of the old
stairs, in the temple's gate, and in the east beyond the gorge, before the rope bridge. To each leads one slope in plain
view, so that whoever attacks is seen coming."""
from yard import *

# Nothing but animals and things to use may wear the accent (#C8472A and its neighbours).
PAL = dict(
    snow='#E9EFF9', packed='#D2DDEE', ice='#B8E4F4', deep='#4A8FB8', rock='#918F99', cliff='#7C7B88', stone='#A79C92',
    pale='#D5CABB', dark='#3A3F52', slate='#5C5B66', tiles='#33607C', gold='#D9AE5A', lamp='#FFB84F', pine='#2C4A4C',
    needle='#3E6258',
    wood='#6E5748', rope='#B39B74', metal='#B9C4C6', stripe='#2F6E78', canvas='#C9B58C',
)
BASE, DEPTH = 3.0, -46  # the plateau and the gorge's floor, below the clouds

# Where the player stands and which way he looks (degrees from north to the right); the slope before him: which way it
# falls, from and to which height, how long, half its width above and below.
PLACES = [
    dict(at=(0, 0), yaw=-3, slope=(0, 23, 3.0, 62, 12, 19)),
    dict(at=(0, 262), yaw=180, slope=(180, 22, 5.2, 48, 14, 14)),
    dict(at=(122, 140), yaw=290, slope=(270, 21, 9.0, 31, 9, 8), deepest=185),
]
AREA = (-190, 150, -60, 350)  # where animals may walk
BRIDGE = (43.5, 88.0, 140.0, 4.0, 9.2, 2.2)  # from and to x, z, heights, how far it hangs
TARN = (-62, 190, 34, 27)
FALL = (-100, 264)  # the frozen waterfall's foot
STATUES, GIANT = ((-42, 220), (41, 220)), 22
PLANE = (-46, 98)
# Where the mountain goes on below the cliffs and into the clouds: x, z, height of its ridges.
SPURS = [
    [(44, 44, 1), (56, 23, -2), (66, 0, -18)],
    [(4, -12, 17), (18, -26, 8), (24, -44, 1), (44, -62, -14)],
]
# Ways into the mountains, out of sight: x, z, height
WAYS = [
    [(-100, 116, 4.2), (-140, 124, 8), (-164, 100, 10), (-168, 62, 10)],
    [(-58, 56, 3.4), (-90, 32, 5), (-104, 0, 7), (-96, -34, 7)],
    [(-76, 236, 5.6), (-78, 276, 10), (-100, 306, 13), (-134, 316, 13)],
    [(92, 142, 9.4), (97, 172, 10.5), (98, 206, 12), (120, 232, 13)],
]


def gorge(z):
    """Its western and eastern edge; at the bridge they are where its posts stand."""
    return 49 + 7 * np.sin((z - 140) * 0.037), 86 + 5 * np.sin((z - 140) * 0.05)


def slope_of(place, x, z):
    """Metres along and aside of a place's slope, and its height there; steep at its sides."""
    way, top, foot, long, above, below = place['slope']
    a = math.radians(way)
    dx, dz = x - place['at'][0], z - place['at'][1]
    ahead, aside = dx * math.sin(a) + dz * math.cos(a), dx * math.cos(a) - dz * math.sin(a)
    t = np.clip((ahead - 3) / long, 0, 1)
    half = above + (below - above) * t
    high = foot + (top - foot) * (1 - t) ** 1.2
    high = high - 2.6 * np.maximum(np.abs(aside) - half, 0) - 2.0 * np.maximum(-ahead - 11, 0)
    return ahead, aside, np.where(ahead < long + 4, high, -99)


def way_near(way, x, z):
    """Metres to a way and its height there."""
    near, high = np.full(np.shape(x), 999.0), np.zeros(np.shape(x))
    for (ax, az, ay), (bx, bz, by) in zip(way, way[1:]):
        t = np.clip(((x - ax) * (bx - ax) + (z - az) * (bz - az)) / ((bx - ax) ** 2 + (bz - az) ** 2), 0, 1)
        d = np.hypot(x - ax - t * (bx - ax), z - az - t * (bz - az))
        high = np.where(d < near, ay + (by - ay) * t, high)
        near = np.minimum(near, d)
    return near, high


def tarn(x, z):
    """1 on the frozen lake, 0 beyond its shore."""
    a = np.arctan2(z - TARN[1], x - TARN[0])
    return smooth(1.12, 0.96, np.hypot((x - TARN[0]) / TARN[2], (z - TARN[1]) / TARN[3]) + 0.07 * np.sin(3 * a + 1))


def ground(x, z):
    w = np.sin(x * 0.061 + 1.3) * np.cos(z * 0.047) + 0.5 * np.sin(x * 0.17 - z * 0.11)
    crag = np.sin(x * 0.061 + z * 0.031) * np.sin(z * 0.057 - x * 0.023 + 2)
    left, right = gorge(z)
    east = x > (left + right) / 2
    h = np.where(east, 9.3 + 2.5 * smooth(150, 230, z), BASE + 2.2 * smooth(60, 215, z)) + 0.32 * w
    for ax, az, bx, bz, high, wide in (
        (-84, 148, -70, 176, 0, 9),
        (-78, 86, -52, 80, 8, 11),
        (116, 178, 124, 196, 14, 19),
    ):
        d, _ = way_near([(ax, az, 0), (bx, bz, 0)], x, z)
        h = h + high * smooth(wide, 0.15 * wide, d) * (1 + 0.3 * crag)
    h = h + (4.4 - h) * tarn(x, z)
    # Mountains in the west and the north, cliffs down to the clouds in the south and the east.
    out_west = -114 + 8 * np.sin(z * 0.045) + 5 * np.sin(z * 0.12 + 1) - x
    out_north = z - 268 - 5 * np.sin(x * 0.08)
    corner = np.minimum(-52 - x, 40 - z + 5 * np.sin(x * 0.11))
    out = np.maximum(np.maximum(out_west, out_north), corner)
    behind = 1 - 0.62 * np.exp(-(((x + 5) / 62) ** 2)) * smooth(200, 280, z)  # lower behind the temple
    steep = 14 - 9 * np.exp(-(((x - FALL[0]) / 15) ** 2)) * (z > 240)
    near = smooth(60, 10, out) * (np.sin(x * 0.23 + 1) * np.sin(z * 0.21) + 0.4 * np.sin(x * 0.41 - z * 0.3))
    h = h + (24 * smooth(0, steep, out) + 60 * smooth(12, 170, out) * behind) * (1 + 0.38 * crag + 0.13 * near)
    fall = np.maximum(smooth(left - 1, left + 5, x) * smooth(right + 1, right - 5, x) * smooth(330, 290, z), 0)
    rim = np.where(east, 112, 33) + 4 * np.sin(x * 0.13)
    fall = np.maximum(fall, smooth(rim, rim - 9, z) * smooth(-64, -52, x))
    fall = np.maximum(fall, smooth(142, 152, x + 5 * np.sin(z * 0.09)))
    fall = np.maximum(fall, smooth(-50, -90, z))
    h = h + (DEPTH - h) * fall
    for spur in SPURS:
        d, high = way_near(spur, x, z)
        h = np.maximum(h, high - 1.6 * d + 2.5 * np.sin(x * 0.31 + z * 0.17) * np.sin(z * 0.29 - x * 0.12))
    for way in WAYS:
        d, high = way_near(way, x, z)
        h = h + (high + 0.2 * w - h) * smooth(13.5, 8, d)
    for place in PLACES:
        h = np.maximum(h, slope_of(place, x, z)[2])
    return h


def height(x, z):
    return float(ground(np.array(float(x)), np.array(float(z))))


def ground_colour(p, level):
    x, y, z = p.T
    w = wobble(p, 46, 3) + 0.4 * wobble(p, 12, 4)
    c = mixed(col(PAL['snow']), col(PAL['packed']), smooth(-0.2, 0.9, w) * 0.8)
    trodden = smooth(5.5, 2.5, np.abs(x + 2.5 * np.sin(z * 0.05))) * (z > 60) * (z < 214)
    c = mixed(c, col('#B7B8C6'), trodden * (0.35 + 0.25 * wobble(p, 6, 8)))
    bare = level + 0.10 * wobble(p, 31, 6) + 0.12 * smooth(25, 60, y)
    c = mixed(c, col(PAL['rock']), smooth(0.73, 0.66, bare))
    c = mixed(c, col(PAL['cliff']), smooth(0.55, 0.40, bare))
    return mixed(c, col('#B4C0DC'), 0.5 * smooth(22, 60, y))  # calm behind the animals


def lines(*parts):
    """Places of a grid: where it must be exact, lines are added."""
    return np.unique(np.round(np.concatenate(parts), 2))


GRID = (
    lines(np.arange(-520, -190, 22.0), np.arange(-190, 168, 4.4), (-17.5, -14, 14, 17.5), np.arange(172, 200, 12.0)),
    lines(np.arange(-120, -60, 12.0), np.arange(-60, 345, 4.4), np.arange(348, 640, 22.0)),
)


def land():
    return sheet(*GRID, ground, ground_colour)


def facet(x, z):
    """How high the land's facets are: on steep slopes they cut corners, and what stands there would hang in the air."""
    (i, a), (k, b) = (
        (n, (at - grid[n]) / (grid[n + 1] - grid[n]))
        for at, grid in zip((x, z), GRID)
        for n in [int(np.searchsorted(grid, at)) - 1]
    )
    h = ground(*np.meshgrid(GRID[0][i : i + 2], GRID[1][k : k + 2]))
    return float((h[0, 0] * (1 - a) + h[0, 1] * a) * (1 - b) + (h[1, 0] * (1 - a) + h[1, 1] * a) * b)


def snowed(parts, least=0.55, share=1.0):
    """Snow on all that faces up."""
    v, f, c = joined_parts(parts)
    a, b, d = (v[[x[i] for x in f]] for i in (0, 1, 2))
    n = np.cross(b - a, d - a)
    up = n[:, 1] / np.maximum(np.linalg.norm(n, axis=1), 1e-9)
    return v, f, [tint(PAL['snow'], 0.03) if u > least and rnd(0, 1) < share else k for u, k in zip(up, c)]


def tube(points, sizes, c, seg=8):
    """Along points; sizes are half widths, or pairs of half width and half height. For what lies around x = 0."""
    p, s = np.array(points, float), np.array(sizes, float)
    s = np.stack([s, s], 1) if s.ndim == 1 else s
    d = np.gradient(p, axis=0)
    d /= np.linalg.norm(d, axis=1, keepdims=True)
    side = np.array([1.0, 0, 0]) - d * d[:, :1]
    side /= np.linalg.norm(side, axis=1, keepdims=True)
    over = np.cross(d, side)
    a = (np.arange(seg) + 0.5) * TAU / seg
    v = (
        p[:, None]
        + side[:, None] * (s[:, :1] * np.cos(a))[..., None]
        + over[:, None] * (s[:, 1:] * np.sin(a))[..., None]
    ).reshape(-1, 3)
    f = [
        (i * seg + k, i * seg + (k + 1) % seg, (i + 1) * seg + (k + 1) % seg, (i + 1) * seg + k)
        for i in range(len(p) - 1)
        for k in range(seg)
    ]
    f += [tuple(range(seg))[::-1], tuple(range((len(p) - 1) * seg, len(p) * seg))]
    q = f[0]
    if np.cross(v[q[1]] - v[q[0]], v[q[2]] - v[q[0]]) @ (v[list(q)].mean(0) - p[:2].mean(0)) < 0:
        f = [x[::-1] for x in f]
    return v, f, [tint(c, 0.05) for _ in f]


# The tuskers that guard the temple, carved of stone. Shoulder 1 m high, forward is +z.


def carved_head(tusks=(1, 1), c=PAL['stone']):
    out = [
        tube(
            [(0, 0.74, 0.36), (0, 0.92, 0.48), (0, 0.95, 0.60), (0, 0.84, 0.71), (0, 0.66, 0.78), (0, 0.54, 0.80)],
            [(0.15, 0.20), (0.20, 0.21), (0.19, 0.17), (0.16, 0.13), (0.12, 0.10), (0.085, 0.08)],
            c,
            10,
        ),
        tube(
            [(0, 0.56, 0.80), (0, 0.40, 0.84), (0, 0.25, 0.83), (0, 0.12, 0.78), (0, 0.04, 0.82), (0, 0.05, 0.90)],
            [0.085, 0.078, 0.066, 0.056, 0.048, 0.035],
            c,
        ),
    ]
    for s, long in zip((-1, 1), tusks):
        way = [
            (0.10, 0.60, 0.72),
            (0.18, 0.44, 0.84),
            (0.24, 0.31, 1.00),
            (0.23, 0.26, 1.18),
            (0.15, 0.33, 1.33),
            (0.07, 0.46, 1.39),
        ]
        n = 6 if long == 1 else 3
        size = [0.056, 0.056, 0.052, 0.044, 0.032, 0.008][:n]
        out.append(tube([(s * x, y, z) for x, y, z in way[:n]], size, PAL['pale'], 7))
        out.append(
            put(
                [box(-0.035, 0.035, -0.14, 0.12, -0.07, 0.07, c, taper=0.015)],
                (s * 0.21, 0.80, 0.46),
                s * 25,
                0,
                s * 14,
            )
        )
        out.append(blob((s * 0.150, 0.76, 0.70), 0.026, PAL['dark'], 1, 0))
    return out


def carved_tusker(has_head=True):
    c = PAL['stone']
    body = tube(
        [(0, 0.50, -0.70), (0, 0.58, -0.60), (0, 0.64, -0.34), (0, 0.72, -0.02), (0, 0.77, 0.22), (0, 0.74, 0.40)],
        [(0.10, 0.12), (0.25, 0.25), (0.30, 0.30), (0.31, 0.33), (0.29, 0.31), (0.18, 0.22)],
        c,
        10,
    )
    out = [body]
    for s in (-1, 1):
        for z in (-0.45, 0.24):
            out += [drum((s * 0.18, z), 0.115, 0, 0.52, c, 0.125, 8), drum((s * 0.18, z), 0.135, 0, 0.07, c, 0.12, 8)]
        for k, z in enumerate(np.arange(-0.56, 0.40, 0.125)):  # its wool, in locks
            low = 0.26 + 0.05 * (k % 2)
            out.append(box(*sorted((s * 0.20, s * 0.31)), low, 0.62, z, z + 0.125, c, 0.07, taper=-0.035))
    if has_head:
        out += carved_head()
    else:
        out.append(blob((0, 0.78, 0.42), 0.17, c, 1.0, 0.3))
    return out


def statues():
    """One still whole; the other's head lies in the snow before it."""
    out, c = [], PAL['stone']
    for (x, z), whole in zip(STATUES, (True, False)):
        y = height(x, z)
        for k, (w, d) in enumerate(((9.6, 15.6), (8.6, 14.6), (7.7, 13.7))):
            out.append(
                box(x - w, x + w, y - 6, y + 1.5 + 1.5 * k, z - d, z + d, PAL['rock'] if k % 2 else c, 0.05, 0.15)
            )
        out.append(put(carved_tusker(whole), (x, y + 4.4, z), 180, size=GIANT))
    x, z = 31, 181
    out.append(put(carved_head((1, 0.5)), (x + 4, height(x, z) - 0.78 * GIANT, z + 9), 200, -40, 9, size=GIANT))
    for dx, dz, size in ((-8, 7, 1.6), (13, 10, 2.2), (12, 0, 1.2), (-2, 17, 1.3)):
        out.append(blob((x + dx, height(x + dx, z + dz), z + dz), size, c, 0.8, 0.3))
    return snowed(out, 0.62)


def roof(x, z, y, half, top, high, lift=1.6):
    """Four slopes with corners that rise, as wide as half, with what is left open above as wide as top."""
    rings = []
    for share, up, bend in (
        (0.70, -0.3, 0.2),
        (1, 0, 1),
        (1.01, 0.9, 1),
        (0.82, 0.16 * high + 0.8, 0.6),
        (0.60, 0.40 * high + 0.5, 0.25),
        (None, high + 0.5, 0),
    ):
        a, b = (half[0] * share, half[1] * share) if share else top
        c, m = y + up + lift * bend, y + up
        rings.append([(-a, c, -b), (0, m, -b), (a, c, -b), (a, m, 0), (a, c, b), (0, m, b), (-a, c, b), (-a, m, 0)])
    v, f, c = np.array(rings).reshape(-1, 3) + (x, 0, z), [], []
    for i in range(5):
        for k in range(8):
            f.append((i * 8 + k, (i + 1) * 8 + k, (i + 1) * 8 + (k + 1) % 8, i * 8 + (k + 1) % 8))
            c.append(tint((PAL['wood'], PAL['gold'], PAL['tiles'], PAL['snow'], PAL['snow'])[i], 0.05))
    f.append(tuple(range(40, 48))[::-1])
    return v, f, c + [tint(PAL['snow'])]


def storey(x, z, y0, y1, a, b, c, windows, lit):
    """Battered walls with rows of windows; the lit ones apart."""
    lean = (y1 - y0) * 0.07
    out, glow = [box(x - a, x + a, y0, y1, z - b, z + b, c, 0.03, lean)], []
    out.append(
        box(
            x - a + lean - 0.5, x + a - lean + 0.5, y1 - 2.4, y1 - 0.4, z - b + lean - 0.5, z + b - lean + 0.5,
            PAL['gold'], 0.05,
        )
    )
    out.append(
        box(
            x - a + lean - 0.3, x + a - lean + 0.3, y1 - 3.0, y1 - 2.4, z - b + lean - 0.3, z + b - lean + 0.3,
            PAL['dark'], 0.05,
        )
    )
    high, wide = (y1 - y0) * 0.30, 1.0 + (y1 - y0) * 0.03
    at = y0 + (y1 - y0) * 0.32
    inwards = lean * (at - y0) / (y1 - y0)
    for half, n, turn in ((a, windows, 180), (b, max(2, windows * 2 // 3), 90), (b, max(2, windows * 2 // 3), 270)):
        deep = (b if turn == 180 else a) - inwards
        for u in (np.arange(n) - (n - 1) / 2) * (2 * half * 0.84 / n):
            frame = [
                box(u - wide * 0.8, u + wide * 0.8, 0, high, -0.5, 0.25, PAL['dark'], taper=0.08),
                box(u - wide * 1.1, u + wide * 1.1, high, high + 0.5, -0.5, 0.7, PAL['pale']),
                box(u - wide, u + wide, -0.4, 0, -0.5, 0.5, PAL['pale']),
            ]
            place = dict(
                at=(x + deep * math.sin(math.radians(turn)), at, z + deep * math.cos(math.radians(turn))), yaw=turn
            )
            out.append(put(frame, **place))
            if rnd(0, 1) < lit:
                glow.append(
                    put([box(u - wide * 0.6, u + wide * 0.6, 0.15, high - 0.1, 0.2, 0.32, PAL['lamp'], 0.1)], **place)
                )
    return out, glow


def column(high, broken=False, c=PAL['stone']):
    """Square, narrower above; the broken one ends in a slant."""
    out = [
        box(-1.7, 1.7, -2, 0.9, -1.7, 1.7, c, 0.05, 0.1),
        box(-1.35, 1.35, 0.9, 1.5, -1.35, 1.35, PAL['pale'], 0.04, 0.05),
    ]
    v, f, k = box(-1.15, 1.15, 1.5, high, -1.15, 1.15, c, 0.05, 0.22)
    if broken:
        v = v + np.where(np.arange(8) >= 4, rng.uniform(-1.6, 0.6, 8), 0)[:, None] * (0, 1, 0)
        return out + [(v, f, k)]
    return out + [(v, f, k), box(-1.5, 1.5, high, high + 0.9, -1.5, 1.5, PAL['pale'], 0.04, -0.15)]


def stupa(size=1.0):
    out = [box(-3, 3, -1, 1, -3, 3, PAL['stone'], 0.04, 0.1), box(-2.3, 2.3, 1, 1.8, -2.3, 2.3, PAL['pale'], 0.04, 0.1)]
    out += [drum((0, 0), 1.75, 1.8, 3.9, '#E4DCD0', 2.05, 10), drum((0, 0), 2.05, 3.9, 5.0, '#E4DCD0', 0.9, 10)]
    out += [box(-0.8, 0.8, 5.0, 5.9, -0.8, 0.8, PAL['gold']), drum((0, 0), 0.62, 5.9, 8.6, PAL['gold'], 0.08, 8)]
    return put(out, size=size)


def lantern():
    """Of stone, with a lamp that is always lit."""
    stone = [
        box(-0.5, 0.5, -1, 0.4, -0.5, 0.5, PAL['stone'], taper=0.1),
        box(-0.22, 0.22, 0.4, 1.5, -0.22, 0.22, PAL['stone']),
    ]
    stone += [
        box(-0.45, 0.45, 1.5, 1.7, -0.45, 0.45, PAL['pale']),
        box(-0.7, 0.7, 2.4, 2.95, -0.7, 0.7, PAL['slate'], taper=0.5),
    ]
    stone += [beam((x, 1.6, z), (x, 2.5, z), 0.1, PAL['stone']) for x in (-0.34, 0.34) for z in (-0.34, 0.34)]
    return stone, [box(-0.24, 0.24, 1.75, 2.3, -0.24, 0.24, PAL['lamp'], 0.02)]


def stairs(place, half, blocks, first=3.0, last=None):
    """Steps on a place's slope; snow lies in their corners."""
    way, top, foot, long, *_ = place['slope']
    out, deep = [], 0.92
    high = lambda f: foot + (top - foot) * (1 - np.clip((f - 3) / long, 0, 1)) ** 1.2
    for f in np.arange(first, (last or long + 3) - 0.5, deep):
        y = (high(f) + high(f + deep)) / 2 + 0.03
        edges = np.linspace(-half, half, blocks + 1) + rng.uniform(-0.42, 0.42, blocks + 1) * half / blocks * (
            np.abs(np.linspace(-1, 1, blocks + 1)) < 1
        )
        for a, b in zip(edges, edges[1:]):
            middle = (a + b) / 2 / half
            white = (
                abs(middle) ** 2 * 0.9 + 0.5 * math.sin(f * 0.33 + 4 * middle) * math.sin(f * 0.21 + 2) + rnd(-0.3, 0.3)
                > 0.22
            )
            tone = PAL['packed'] if white else mixed(col('#B9B2B4'), col('#9C959C'), rnd(0, 1))[0]
            out.append(
                box(
                    a, b, y - 0.75, y + rnd(-0.02, 0.02) + 0.05 * white, f, f + deep, tone, 0.04, 0.0,
                    open_below=True,
                )
            )
    x, z = place['at']
    return put(out, (x, 0, z), way)


def side_walls(place, half, wide, over, cap):
    """Walls along both sides of the stairs, and posts. No snow on what hides animals:
    white before white looks like ground."""
    way, top, foot, long, *_ = place['slope']
    out, step = [], (long + 2) / 10
    high = lambda f: foot + (top - foot) * (1 - np.clip((f - 3) / long, 0, 1)) ** 1.2 + over
    for s in (-1, 1):
        a, b = sorted((s * half, s * (half + wide)))
        for k in range(10):
            f = 1 + k * step
            for part in (
                box(a, b, -16, 0, f, f + step, PAL['stone'], 0.05, open_below=True),
                box(a - 0.15, b + 0.15, 0, 0.3, f, f + step, cap, 0.02),
            ):
                part[0][:, 1] += high(part[0][:, 2])
                out.append(part)
            if k % 3 == 0:
                y = high(f)
                out += [
                    box(a - 0.2, b + 0.2, y - 8, y + 0.7, f - 0.9, f + 0.9, PAL['stone'], 0.04),
                    box(a - 0.35, b + 0.35, y + 0.7, y + 1.0, f - 1.05, f + 1.05, PAL['pale'], 0.02, 0.15),
                ]
    x, z = place['at']
    return put(out, (x, 0, z), way)


def temple():
    """Terraces on both sides of the stairs, the gate behind its columns, three roofs above each other."""
    out, glow, top = [], [], PLACES[1]['slope'][1]
    for s in (-1, 1):
        for k, (z, x, y) in enumerate(((238, 62, 8.6), (248, 54, 15.2), (257, 46, top + 0.02))):
            a, b = sorted((s * 17.4, s * x))
            out.append(
                box(a, b, -45 if s > 0 else -4, y, z, 322, (PAL['stone'], '#9A9088', PAL['stone'])[k], 0.03, 0.5)
            )
            for u in np.arange(20, x, 8.5):  # pillars in the walls, a ledge above
                out.append(box(s * u - 0.9, s * u + 0.9, y - 7.5, y - 0.7, z - 0.5, z + 1.5, '#958B85', 0.05, 0.1))
            out.append(box(a - 0.3, b + 0.3, y - 0.75, y + 0.55, z - 0.6, z + 1.0, PAL['pale'], 0.04, 0.05))
    for x in np.arange(-35, 36, 8.75):
        gone = round(x, 2) in (26.25,)
        out.append(put(column(15.5 if not gone else 7, gone), (x, top, 272), size=1.12))
    out.append(box(-39, 24, top + 18.2, top + 21, 270, 274, PAL['pale'], 0.04))
    for y0, y1, a, b, c, n, lit in (
        (top, 42, 33, 20, PAL['stone'], 6, 0.3),
        (47, 62, 21, 13, PAL['pale'], 5, 0.5),
        (68, 79, 12, 8, PAL['pale'], 3, 0.8),
    ):
        walls, lights = storey(0, 299, y0, y1, a, b, c, n, lit)
        out += walls
        glow += lights
    gate = 278.9  # where the hall's wall begins
    out += [
        box(-7, 7, top, top + 12.6, gate - 0.9, gate + 2, PAL['pale'], 0.03, 0.6),
        box(-8, 8, top + 12.6, top + 14, gate - 1.6, gate + 2, PAL['gold']),
    ]
    out.append(box(-5, 5, top, top + 11.2, gate - 1.15, gate + 1, PAL['dark'], 0.03, 0.4))
    glow.append(box(-2.2, 2.2, top + 0.1, top + 8, gate - 1.3, gate - 1.1, '#F2A24A', 0.05, 0.3))
    roofs = [roof(0, 296, 41.5, (45, 31), (23, 15), 10.5, 2.6), roof(0, 299, 61.5, (30, 21), (13, 9), 9, 2.2)]
    roofs += [roof(0, 299, 78.5, (18, 14), (1.2, 1.2), 13.5, 2.0)]
    out += [drum((0, 299), 1.6, 91, 94, PAL['gold'], 1.9, 8)]
    out += [drum((0, 299), 1.9, 94, 95, PAL['gold'], 0.6, 8), drum((0, 299), 0.5, 95, 102, PAL['gold'], 0.05, 6)]
    for x, z, y, size in (
        (-50, 243, 8.6, 0.9),
        (-41, 243, 8.6, 0.75),
        (-46, 252.5, 15.2, 0.8),
        (48, 252.5, 15.2, 0.8),
        (-40, 263, top, 0.9),
        (40, 263, top, 0.9),
    ):
        out.append(put([stupa(size)], (x, y, z)))
    # The kitchen, where there is soup.
    house, lights = storey(0, 0, 0, 6, 6, 4, PAL['pale'], 3, 1)
    roofs.append(put([roof(0, 0, 5.6, (8, 6), (4, 0.6), 3.2, 0.7)], (52, 8.6, 243.4)))
    house += [box(3, 4.6, 6, 11.4, 0.5, 2.1, PAL['stone'], taper=0.1)]
    out.append(put(house, (52, 8.6, 243.4), 0))
    glow.append(put(lights, (52, 8.6, 243.4), 0))
    # The monks' turnips.
    for k in range(5):
        z = 240.4 + k * 1.5
        out.append(box(-36, -21, 8.4, 8.95, z, z + 0.8, '#5E4F49', 0.1, 0.15))
        for x in np.arange(-35.4, -21.4, 1.1):
            if rnd(0, 1) < 0.8:
                out.append(blob((x, 9.15, z + 0.4), rnd(0.22, 0.34), '#7C9A62', 1.1, 0.3))
    return joined_parts([snowed(out, 0.75), *roofs]), glow


AVENUE = [(s * 23, z) for z in np.arange(78, 196, 23.0) for s in (-1, 1)]


def avenue():
    """Columns on both sides of the old way, some fallen: animals pass behind them. Lamps between."""
    out, glow = [], []
    for k, (x, z) in enumerate(AVENUE):
        if (x, z) == (23, 193):
            continue  # there lies the head
        y, high = height(x, z), (13, 5.5, 9, 13, 3.2, 11, 13, 7, 12, 4)[k % 10]
        out.append(put(column(high, high != 13), (x, y, z), rnd(-2, 2)))
        if high in (5.5, 3.2):  # its upper part lies beside
            part = [box(-1.1, 1.1, -0.2, 1.9, i * 2.7, i * 2.7 + 2.5, PAL['stone'], 0.07, 0.06) for i in range(3)]
            out.append(put(part, (x + np.sign(x) * 3.5, y, z - 4), rnd(30, 70) * np.sign(x), rnd(-2, 2), rnd(-8, 8)))
    for x, z in (
        [(s * x, z) for s in (-1, 1) for x, z in ((19.5, 211), (16, 68))]
        + [(s * 13.3, 1.5) for s in (-1, 1)]
        + [(84.5, 147.5), (84.5, 132.5), (45, 148), (45, 132)]
    ):
        stone, light = lantern()
        at = (x, height(x, z), z)
        out.append(put(stone, at, size=1.25))
        glow.append(put(light, at, size=1.25))
    return snowed(out), glow


def waterfall():
    """Frozen as it fell: columns of ice before the cliff, icicles between them, a fan at their foot."""
    (x0, z0), out = FALL, []
    for k in range(64):
        u = rnd(-1, 1)
        x, deep = x0 + 10 * u, rnd(-1.5, 1.5) + 2.5 * u * u
        top = min(height(x, z0 + 9), 38) + rnd(-1, 2)
        size, c = rnd(0.8, 2.1), mixed(col(PAL['ice']), col(PAL['deep']), rnd(0, 0.7))[0]
        if k % 3 == 0:
            low = top - rnd(6, 20)
            way = [(x, top, z0 + 4 + deep), (x, (top + low) / 2, z0 + 1.5 + deep), (x, low, z0 + 1 + deep)]
            out.append(tube(way, [size, size * 0.6, 0.05], c, 6))
        else:
            top -= rnd(0, 12) * u * u
            way = [(x, 3, z0 - 0.5 + deep), (x, 4 + (top - 4) * 0.4, z0 + 1.5 + deep), (x, top, z0 + 5 + deep)]
            out.append(tube(way, [size * 1.5, size * 0.9, size * 0.8], c, 6))
    for _ in range(22):
        a, d = rnd(0, math.pi), rnd(2, 14)
        x, z = x0 + d * math.cos(a), z0 - 0.7 * d * math.sin(a)
        out.append(blob((x, height(x, z) - 0.3, z), rnd(0.8, 2.6), PAL['ice'], 0.5, 0.25))
    return out


def ice():
    """The tarn's surface."""

    def colour(p, level):
        w = wobble(p, 17, 5) + 0.5 * wobble(p, 5, 6)
        c = mixed(col(PAL['deep']), col(PAL['ice']), smooth(-0.5, 0.5, w))
        c = mixed(c, col(PAL['snow']), smooth(0.45, 0.8, wobble(p, 23, 9)) * 0.7)
        return c * (1 + rng.uniform(-0.05, 0.05, (len(p), 1)))

    x, z, a, b = TARN
    high = lambda u, v: 4.46 - 1.2 * (1 - smooth(0.35, 0.8, tarn(u, v)))
    return sheet(np.arange(x - a * 1.2, x + a * 1.2, 3.4), np.arange(z - b * 1.2, z + b * 1.2, 3.4), high, colour)


def bridge():
    """Planks that animals walk on, and the ropes that carry them."""
    x0, x1, z, y0, y1, hang = BRIDGE
    deck, ropes, posts = [], [], []
    high = lambda x: y0 + (y1 - y0) * (x - x0) / (x1 - x0) - 4 * hang * (x - x0) * (x1 - x) / (x1 - x0) ** 2
    wide, step = 4.3, 0.8
    for x in np.arange(x0 - 1.5, x1 + 1.5, step):
        a, b = (float(high(np.clip(u, x0, x1))) for u in (x, x + step * 0.93))
        v = np.array(
            [
                (x, a - 0.25, z - wide),
                (x + step * 0.93, b - 0.25, z - wide),
                (x + step * 0.93, b - 0.25, z + wide),
                (x, a - 0.25, z + wide),
            ]
        )
        v = np.vstack([v, v + (0, 0.25, 0)]) + (0, 0, rnd(-0.25, 0.25))
        deck.append((v, BOX, [tint(PAL['wood'], 0.14) if rnd(0, 1) < 0.7 else tint(PAL['packed'], 0.04) for _ in BOX]))
    xs = np.linspace(x0 - 1.5, x1 + 1.5, 25)  # boards below, so that no step falls between two planks
    rows = [[(x, float(high(np.clip(x, x0, x1))) - 0.2, z + side) for x in xs] for side in (-3.9, 3.9)]
    below = [(i, i + 25, i + 26, i + 1) for i in range(24)]
    deck.append((np.array(rows[0] + rows[1]), below, [tint(PAL['dark'], 0.05) for _ in below]))
    for s in (-1, 1):
        side = z + s * (wide + 0.1)
        top = lambda x: high(x) + 1.5 + 3.4 * (2 * (x - x0) / (x1 - x0) - 1) ** 2
        way = np.linspace(x0, x1, 17)
        for a, b in zip(way, way[1:]):
            ropes.append(beam((a, top(a), side), (b, top(b), side), 0.22, PAL['rope']))
            ropes.append(beam((a, high(a) - 0.2, side), (b, high(b) - 0.2, side), 0.26, PAL['rope']))
            ropes.append(beam((b, top(b), side), (b, high(b) - 0.2, side), 0.09, PAL['rope']))
        for x, y in ((x0, y0), (x1, y1)):
            at = s * 5.9 + z
            posts += [
                box(x - 0.95, x + 0.95, y - 12, y + 5.3, at - 0.95, at + 0.95, PAL['stone'], 0.05, 0.12),
                box(x - 1.2, x + 1.2, y + 5.3, y + 5.9, at - 1.2, at + 1.2, PAL['slate'], 0.05, 0.2),
            ]
    return deck, snowed(ropes, 0.7, 0.5), joined_parts(posts)


def plane():
    """It brought supplies. Broken behind the wings; one of them stands in the snow. Nose to +z, its floor at 0."""
    c, s, d = PAL['metal'], PAL['stripe'], PAL['dark']

    def hull(rows, cap):
        v, f, k = tube([(0, y, z) for z, y, r in rows], [r for z, y, r in rows], c, 10)
        for i in range(len(rows) - 1):
            for j in range(10):
                if j in (0, 4, 5, 9) and i < len(rows) - 2:
                    k[i * 10 + j] = tint(s if (j in (0, 4)) else c, 0.05)
        k[-1 if cap else -2] = col(d)
        return v, f, k

    front = [
        hull(
            [(-4, 1.75, 1.7), (-1, 1.75, 1.75), (3, 1.75, 1.75), (5.6, 1.65, 1.5), (7.4, 1.35, 0.95), (8.2, 1.2, 0.3)],
            False,
        )
    ]
    front += [box(-0.95, 0.95, 2.35, 3.05, 5.0, 6.1, d, 0.02, 0.12)]
    for z in (-2.6, -0.6, 1.4, 3.4):
        front += [box(x - 0.06, x + 0.06, 1.9, 2.5, z, z + 0.7, d) for x in (-1.72, 1.72)]
    wing = [
        (
            np.array(
                [
                    (0, 0, 1.6),
                    (0, 0, -1.6),
                    (9.5, 0.5, -0.9),
                    (9.5, 0.5, 0.7),
                    (0, 0.42, 1.2),
                    (0, 0.42, -1.4),
                    (9.5, 0.65, -0.8),
                    (9.5, 0.65, 0.5),
                ]
            ),
            [(0, 3, 2, 1), (4, 5, 6, 7), (0, 4, 7, 3), (1, 2, 6, 5), (3, 7, 6, 2), (0, 1, 5, 4)],
            [tint(c, 0.05) for _ in range(6)],
        )
    ]
    wing += [
        tube([(4, 0.1, -1.2), (4, 0.1, 1.2), (4, 0.1, 2.8)], [0.5, 0.75, 0.62], s, 8),
        box(6.4, 9.3, 0.64, 0.72, -0.6, 0.3, s),
    ]
    blades = [
        beam((4, 0.1, 2.95), (4 + 1.9 * math.cos(a), 0.1 + 1.9 * math.sin(a), 3.0), 0.2, d, 0.06)
        for a in (0.4, 2.5, 4.6)
    ]
    right = put(wing + blades, (1.4, 2.3, 1.4), 0, 0, 9)
    left = put(wing, (-7.5, -0.6, -3.5), 200, 0, -62)  # torn off
    tail = [hull([(-9.5, 2.3, 0.35), (-6, 2.0, 0.95), (-1, 1.75, 1.55), (1.5, 1.75, 1.7)], True)]
    fin = lambda y: [
        (
            np.array(
                [
                    (-0.12, 0, 2.4),
                    (0.12, 0, 2.4),
                    (0.12, 0, -0.6),
                    (-0.12, 0, -0.6),
                    (-0.05, y, 0.2),
                    (0.05, y, 0.2),
                    (0.05, y, -1.0),
                    (-0.05, y, -1.0),
                ]
            ),
            BOX,
            [tint(s, 0.05) for _ in BOX],
        )
    ]
    tail += [
        put(fin(4.3), (0, 2.6, -8)),
        put(fin(3.6), (0.2, 2.4, -8), 0, 0, 90),
        put(fin(3.6), (-0.2, 2.4, -8), 0, 0, -90),
    ]
    return snowed([put(front + [right], (0, -0.5, 0), 0, 7, -7), left, put(tail, (-6.5, -0.2, -13), -38, -6, 10)], 0.8)


def camp():
    """What the expedition left: tents, crates that fell with the plane, a sledge, a parachute over the snow."""
    out = []
    for x, z in ((-33, 84), (-30, 91), (-36, 113), (-52, 83), (-28, 106), (-40, 80), (-31.5, 91.5), (-54, 112)):
        s = rnd(0.55, 0.85)
        crate = [
            box(-s, s, 0, 1.7 * s, -s, s, '#A98A5C', 0.08, 0.02),
            box(-s - 0.04, s + 0.04, 0.5 * s, 0.7 * s, -s - 0.04, s + 0.04, '#7E6548'),
        ]
        out.append(put(crate, (x, facet(x, z) - 0.15, z), rnd(0, 90), rnd(-9, 9), rnd(-9, 9)))
    for x, z, yaw in ((-58, 108, 70), (-60, 115, 95)):
        tent = [
            (
                np.array([(-2, 0, -2.4), (2, 0, -2.4), (0, 2.3, -2.2), (-2, 0, 2.4), (2, 0, 2.4), (0, 2.3, 2.2)]),
                [(0, 2, 1), (3, 4, 5), (0, 3, 5, 2), (1, 2, 5, 4)],
                [tint(PAL['canvas'], 0.08) for _ in range(4)],
            )
        ]
        out.append(put(tent, (x, height(x, z) - 0.1, z), yaw))
    sledge = [
        box(-0.7, 0.7, 0.5, 0.62, -1.8, 1.8, PAL['wood'], 0.1),
        box(-0.5, 0.5, 0.62, 1.3, -1.2, 0.6, PAL['canvas'], 0.06, 0.1),
    ]
    for s in (-0.6, 0.6):
        sledge += [tube([(s, 0.1, -2), (s, 0.08, 1.5), (s, 0.3, 2.3), (s, 0.75, 2.6)], [0.07] * 4, PAL['wood'], 5)]
    out.append(put(sledge, (-53, height(-53, 118), 118), 150))
    return snowed(out, 0.8, 0.6)


def pine(at, high):
    """Trunk and crown apart: nobody walks through the trunk."""
    out, turn = [], rnd(0, TAU)
    trunk = drum((at[0], at[2]), high * 0.028, at[1] - 0.5, at[1] + high * 0.3, PAL['wood'], seg=5)
    n = 4 if high > 7 else 3
    for k in range(n):
        low, up = 0.13 + 0.21 * k * 4 / n, 0.50 + 0.165 * k * 4 / n
        r, seg = high * (0.235 - 0.045 * k * 4 / n), 9
        a = turn + k * 0.5 + np.arange(seg) * TAU / seg
        far = r * np.where(np.arange(seg) % 2, 0.80, 1.08) * rng.uniform(0.9, 1.1, seg)
        ring = np.stack([far * np.cos(a), low * high - 0.05 * high * (np.arange(seg) % 2 == 0), far * np.sin(a)], 1)
        v = np.vstack([ring, [(0, min(up, 1) * high, 0), (0, (low + 0.05) * high, 0)]]) + at
        f = [(i, seg, (i + 1) % seg) for i in range(seg)] + [((i + 1) % seg, seg + 1, i) for i in range(seg)]
        c = [
            tint(PAL['snow'], 0.04) if rnd(0, 1) < 0.36 else tint(rng.choice([PAL['pine'], PAL['needle']]), 0.1)
            for _ in range(seg)
        ]
        out.append((v, f, c + [tint(PAL['pine'], 0.1) * 0.6 for _ in range(seg)]))
    return trunk, joined_parts(out)


def is_free(x, z, room):
    """Away from where animals walk and players look."""
    if any(way_near(way, np.array(x), np.array(z))[0] < 9 + room for way in WAYS):
        return False
    if -66 < x < 66 and z > 205 or math.hypot(x - FALL[0], z - FALL[1]) < 19:
        return False
    for place in PLACES:
        ahead, aside, _ = slope_of(place, np.array(x), np.array(z))
        if -30 < ahead < 75 and abs(aside) < 31 + room:
            return False
    return True


def forest():
    trunks, crowns, spots = [], [], []
    for _ in range(5200):
        x, z = rnd(-185, 146), rnd(-50, 335)
        y = height(x, z)
        slope = max(abs(height(x + 2, z) - y), abs(height(x, z + 2) - y)) / 2
        plateau = -96 < x < 62 and 36 < z < 260
        if y < 2 or y > 62 or slope > 0.95 or not is_free(x, z, 2):
            continue
        if plateau or abs(z - BRIDGE[2]) < 16 and 40 < x < 100:
            continue
        if (
            len(spots) < 290
            and all(math.hypot(x - a, z - b) > 3.6 for a, b in spots)
            and wobble(np.array([[x, 0, z]]), 60, 5)[0] > -0.35
        ):
            spots.append((x, z))
            trunk, crown = pine((x, y - 0.2, z), rnd(6, 13.5))
            trunks.append(trunk)
            crowns.append(crown)
    return trunks, crowns


def rocks():
    out = []
    for _ in range(300):
        x, z = rnd(-130, 140), rnd(36, 270)
        y, size = facet(x, z), rnd(0.5, 2.4) ** 1.2
        if (
            y > 1
            and is_free(x, z, size)
            and (x < -86 or x > 88 or rnd(0, 1) < 0.10)
            and tarn(np.array(x), np.array(z)) == 0
        ):
            out.append(
                blob((x, y - 0.2 * size, z), size, rng.choice([PAL['rock'], PAL['cliff'], PAL['stone']]), 0.8, 0.3)
            )
    for z in np.arange(40, 262, 5.0):  # the gorge's edges
        left, right = gorge(z)
        for x in (left - 0.5, right + 0.5):
            if abs(z - BRIDGE[2]) > 10 and (x < 60 or z > 112) and rnd(0, 1) < 0.7:
                x += rnd(1.5, 4) * (1 if x > (left + right) / 2 else -1)
                out.append(blob((x, height(x, z) - 0.5, z + rnd(-2, 2)), rnd(1.0, 2.6), PAL['rock'], 0.8, 0.3))
    return snowed(out, 0.45)


def peak(x, z, wide, high, c):
    """Ridges and gullies around a summit: each has a side in the sun and one in the shade."""
    n, levels = 14, (0.16, 0.36, 0.62, 1.0)
    turn, v = rnd(0, TAU), [(x, high, z)]
    ridge = np.where(np.arange(n) % 2, 1, 0)
    long = wide * rng.uniform(0.75, 1.25, n)
    for t in levels:
        a = turn + (np.arange(n) + rng.uniform(-0.22, 0.22, n)) * TAU / n
        r = long * t * np.where(ridge, 1.12, 0.80)
        y = high * (1 - t) ** 1.12 * np.where(ridge, 1.0, 0.80) * rng.uniform(0.90, 1.10, n) - 40 * t
        v += [(x + q * math.sin(b), h, z + q * math.cos(b)) for q, b, h in zip(r, a, y)]
    f, tones = [(0, 1 + k, 1 + (k + 1) % n) for k in range(n)], []
    for i in range(len(levels) - 1):
        for k in range(n):
            a, b, d, e = 1 + i * n + k, 1 + i * n + (k + 1) % n, 1 + (i + 1) * n + k, 1 + (i + 1) * n + (k + 1) % n
            f += [(a, d, e), (a, e, b)] if k % 2 else [(a, d, b), (b, d, e)]
    for k, t in enumerate(f):
        row = 0 if k < n else 1 + (k - n) // (2 * n)
        tones.append(tint(c if rnd(0, 1) < (0.05, 0.22, 0.42, 0.5)[row] else PAL['snow'], 0.04))
    return np.array(v), f, tones


# How far, from which to which direction (degrees from north to the right), how many, how high. Behind the temple and
# over the clouds in the south the sky is open.
PEAKS = [
    (560, 14, 84, 6, 150), (520, 262, 346, 7, 165), (700, 196, 256, 5, 150), (1000, 12, 120, 8, 280),
    (1050, 205, 350, 11, 300), (1000, 168, 176, 1, 120), (1500, 100, 200, 6, 230), (1900, 6, 110, 9, 520),
    (2000, 190, 354, 13, 540), (2400, 354, 366, 2, 250),
]


def ridges():
    out = []
    for far, start, end, n, high in PEAKS:
        for k in range(n):
            a = math.radians(start + (end - start) * (k + 0.5 + rnd(-0.25, 0.25)) / n)
            d, h = far * rnd(0.9, 1.12), high * rnd(0.62, 1.18)
            out.append(
                peak(
                    d * math.sin(a), 130 + d * math.cos(a), h * rnd(1.5, 2.0), h,
                    mixed(col('#6E7390'), col('#97A0C0'), far / 2400)[0],
                )
            )
    return out


def clouds():
    """A sea of them below the mountain, heap beside heap, larger with the distance. The whole turns slowly."""
    n, radii, heaps = 96, np.concatenate([np.geomspace(27, 900, 46), np.geomspace(1020, 3400, 6)]), []
    for r in np.geomspace(20, 3600, 28):
        a, far = (np.arange(30) + rng.uniform(-0.5, 0.5, 30)) * TAU / 30, r * rng.uniform(0.9, 1.1, 30)
        heaps.append(np.stack([np.sin(a) * far, np.cos(a) * far, r * rng.uniform(0.1, 0.17, 30)], 1))
    heaps, v, tones = np.vstack(heaps), [], []
    for i, r in enumerate(radii):
        a = (np.arange(n) + 0.5 * (i % 2)) * TAU / n
        x, z = np.sin(a) * r, np.cos(a) * r
        away = np.hypot(x[:, None] - heaps[:, 0], z[:, None] - heaps[:, 1]) / heaps[:, 2]
        up = np.maximum(1 - away**2, 0).max(1)
        v.append(np.stack([x, (10 + 0.04 * min(r, 900)) * (up - 0.5), z], 1))
        tones.append(up)
    f = []
    for i in range(len(radii) - 1):
        for k in range(n):
            a, b, c, d = i * n + k, i * n + (k + 1) % n, (i + 1) * n + k, (i + 1) * n + (k + 1) % n
            f += [(a, c, b), (b, c, d)] if i % 2 else [(a, c, d), (a, d, b)]
    high = np.concatenate(tones)[np.array(f)].mean(1)
    return [(np.vstack(v), f, list(mixed(col('#4058A4'), col('#E4D6DA'), smooth(0, 0.95, high))))]


def soft(parts, material):
    """As surface(), but round: its points have normals and colours between those of the faces around them."""
    v, f, c = joined_parts(parts)
    t = np.array([(x[0], x[i + 1], x[i]) for x in f for i in range(1, len(x) - 1)])
    c = np.repeat(np.array(c), [len(x) - 2 for x in f], 0)
    share = np.bincount(t.ravel(), minlength=len(v))[:, None]
    tone = np.stack([np.bincount(t.ravel(), np.repeat(c[:, k], 3), len(v)) for k in range(3)], 1) / np.maximum(share, 1)
    p = np.stack([-v[:, 0], -v[:, 2], v[:, 1]], 1)
    return Surface().add(p, t, tone, normals_of(p, t), material=material)


# What frames the view from each place. Forward is +z, the player's feet are the origin.


def icicles(x0, x1, y, z, n):
    out = []
    for x in np.linspace(x0, x1, n) + rng.uniform(-0.03, 0.03, n):
        long = rnd(0.05, 0.34) ** 1.1
        out.append(
            tube([(x, y + 0.02, z), (x, y - long * 0.5, z), (x, y - long, z)], [0.022, 0.014, 0.001], PAL['ice'], 5)
        )
    return out


def near_pine(side):
    """A pine beside him reaches with one branch into the picture from that side (1: right)."""
    x, z = side * 3.6, -1
    way = curve([(x, 3.5, z), (side * 3.0, 3.2, 0.7), (side * 2.0, 2.8, 2.1), (side * 1.0, 2.45, 2.8)], 7)
    out = [limb(way, np.linspace(0.08, 0.015, len(way)), PAL['wood'])]
    out += [drum((x, z), 0.17, -4, 4.2, PAL['wood'], seg=6), drum((x, z), 0.3, -0.5, 0.5, PAL['wood'], 0.17, 6)]
    out.append(blob((x, -0.14, z), 0.85, PAL['snow'], 0.42, 0.1))  # it stands in a drift
    out.append(pine((x, 2.8, z), 7)[1])
    for i, at in enumerate(way[3:]):
        for turn in (-1, 1, -0.4, 0.4):
            long = 0.62 - 0.022 * i + rnd(-0.12, 0.08)
            to = np.array([-side * rnd(0.4, 0.8), rnd(-0.55, -0.1), turn * rnd(0.7, 1.0)])
            t = np.linspace(0, 1, 5)[:, None]
            points = at + t * long * to / np.linalg.norm(to) - t**2 * (0, 0.08, 0)
            v, f, c = strip(
                points, np.array([0.015, 0.05, 0.055, 0.04, 0.003]), rng.choice(['#6E9C88', '#5C8C7E', '#86AE94'])
            )
            out.append((v, f + [q[::-1] for q in f], c * 2))
            if rnd(0, 1) < 0.4:
                out.append(blob(points[2] + (0, 0.03, 0), rnd(0.05, 0.08), PAL['snow'], 0.6, 0.1))
    for i, at in enumerate(way[1:]):  # a ridge of snow along it
        out.append(
            blob(at + (rnd(-0.03, 0.03), 0.045, 0), 0.145 - 0.004 * i + rnd(-0.02, 0.02), PAL['snow'], 0.5, 0.08)
        )
    return out


def look_outs():
    stone = PAL['stone']
    rail = []
    for x in np.arange(-9.5, 9.5, 1.9):  # low, so that the stairs are seen over it
        rail.append(
            box(x + 0.04, x + 1.86, -0.3, 0.22, 2.1, 2.6, mixed(col(stone), col(PAL['pale']), rnd(0, 1))[0], 0.04, 0.03)
        )
        rail.append(box(x, x + 1.9, 0.22, 0.22 + rnd(0.05, 0.11), 2.06, 2.64, PAL['snow'], 0.02, 0.10))
    for x, z in ((-8.6, 5.6), (8.8, 6.6)):  # flags hang between them
        rail += [beam((x, -3, z), (x, 4.35, z), 0.11, PAL['wood']), blob((x, 4.4, z), 0.12, PAL['gold'], 1, 0)]
    eave = [
        box(-8, 8, 3.12, 3.4, 3.6, 4.3, PAL['wood'], 0.05),
        box(-8, 8, 3.04, 3.14, 4.2, 4.36, PAL['gold'], 0.05),
        box(-8.2, 8.2, 3.4, 3.62, 3.5, 4.5, PAL['snow'], 0.02, 0.1),
    ]
    eave += [box(x - 0.07, x + 0.07, 3.0, 3.14, 3.5, 4.42, PAL['wood'], 0.08) for x in np.arange(-7.6, 8, 0.8)]
    eave += icicles(-7.9, 7.9, 3.05, 4.3, 110)
    for x in (-7.5, 7.5):
        eave += [box(x - 0.15, x + 0.15, -4, 3.12, 3.8, 4.1, PAL['wood'])]
        eave += [box(x - 0.5, x + 0.5, 2.86, 3.1, 3.78, 4.12, PAL['gold'], taper=0.04)]
    skis = []  # somebody left them here, beside where one can step
    for x, lean in ((-8.35, 0.10), (-8.15, 0.02)):
        ski = curve([(x, -1, 4.6), (x + lean, 0.9, 4.6), (x + lean * 1.5, 1.55, 4.57), (x + lean * 1.6, 1.78, 4.48)], 3)
        skis += [beam(a, b, 0.10, PAL['stripe'], 0.025) for a, b in zip(ski, ski[1:])]
        skis += [
            beam((x + 0.35, -1, 4.7), (x + 0.5 + lean, 1.15, 4.75), 0.025, PAL['wood']),
            drum((x + 0.37, 4.7), 0.09, 0.02, 0.04, PAL['wood'], seg=7),
        ]
    out = []
    lamp = [
        beam((-2.55, 2.62, 4), (-2.55, 3.2, 4), 0.02, PAL['dark']),
        drum((-2.55, 4), 0.15, 2.56, 2.66, PAL['gold'], 0.05, 8),
        drum((-2.55, 4), 0.13, 2.22, 2.27, PAL['gold'], seg=8),
    ]
    lamp += [
        beam((-2.55 + x, 2.25, 4 + z), (-2.55 + x, 2.6, 4 + z), 0.014, PAL['gold'])
        for x in (-0.1, 0.1)
        for z in (-0.1, 0.1)
    ]
    lit = [drum((-2.55, 4), 0.085, 2.28, 2.55, PAL['lamp'], 0.07, 8)]
    for place, parts, light in zip(PLACES, (rail, eave + lamp, skis + near_pine(-1)), ([], lit, [])):
        x, z = place['at']
        where = dict(at=(x, height(x, z), z), yaw=place['yaw'])
        frame = surface([put(parts, **where)], 'cold').open_up(0.5, rays=16, floor=0.4)
        out.append(Surface.of([frame, surface([put(light, **where)], 'glow').open_up(0.1, rays=1)]) if light else frame)
    return out


def hill_tops():
    """The ground around each place once more, with finer facets: it is seen from very near. A surface."""
    drifts, out, grass = [], [], []

    def colour(p, level):
        return mixed(col(PAL['snow']), col(PAL['packed']), smooth(-0.3, 0.8, wobble(p, 3.1, 4)))

    for place, paved in zip(PLACES, (True, True, False)):
        x, z = place['at']
        way, top, *_ = place['slope']

        def drift(a, b):
            """In the slope's own axes."""
            wave = 0.05 * np.sin(b * 2.1 + 0.7 * np.sin(a * 0.8)) + 0.05 * np.sin(a * 0.9 + b * 0.4)
            if paved:
                return 0.06 + wave + 0.07 * np.sin(a * 0.7 + 2) - 0.5 * smooth(2.4, 3.1, b)
            down = slope_of(place, x - b * 1.0 + 0 * a, z + a)[2] - top if way == 270 else 0 * a
            return 0.07 + wave + down - 0.5 * smooth(10, 13, np.hypot(a, b))

        reach = 3.2 if paved else 13
        snow = sheet(np.arange(-12, 12.1, 0.8), np.arange(-9, reach, 0.8), drift, colour)
        drifts.append(put([snow], (x, top, z), way))
        parts = []
        if paved:
            parts += [
                box(
                    u + 0.03, u + 1.77, -0.3, 0.05 + rnd(-0.02, 0.03), v + 0.03, v + 1.57, PAL['pale'], 0.08, 0.02,
                    open_below=True,
                )
                for u in np.arange(-10.8, 10.8, 1.8)
                for v in np.arange(-8, 2.4, 1.6)
            ]
        else:
            for _ in range(28):
                a, b = rnd(-11, 11), rnd(-6, 11)
                if math.hypot(a, b) > 2.2:
                    at = (a, float(drift(np.array(a), np.array(b))) - 0.03, b)
                    parts.append(snowed([blob(at, rnd(0.08, 0.26), '#A09486', 0.6, 0.3)], 0.8))
            here = dict(at=(0, 0), yaw=place['yaw'] - way)
            grass.append(put(tussocks(snow, here, 12, (0.14, 0.34), ['#B5A37C', '#9C8C6E']), (x, top, z), way))
        out.append(put(parts, (x, top, z), way))
    tops = grassy(drifts + out, grass, 'cold')
    soften(tops, sum(len(snow[1]) for snow in drifts), colour, True)
    return tops


def build(model):
    palace, windows = apart(1, temple)
    pillars, lamps = apart(2, avenue)
    deck, ropes, posts = apart(3, bridge)
    steps = apart(4, lambda: [stairs(PLACES[0], 11, 6), stairs(PLACES[1], 13.4, 7)])
    walls = apart(
        5,
        lambda: [
            side_walls(PLACES[0], 11.2, 1.5, 0.5, PAL['packed']),
            side_walls(PLACES[1], 13.6, 4.0, 0.7, PAL['pale']),
        ],
    )
    wreck = put([apart(6, plane)], (PLANE[0], height(*PLANE) - 0.3, PLANE[1]), 128)
    trunks, crowns = apart(11, forest)
    built = [*trunks, palace, pillars, posts, *steps, *walls, wreck, apart(7, statues), apart(8, camp), apart(9, rocks)]
    earth = apart(10, land)
    floor, solid = surface([earth, *deck], 'cold'), surface(built, 'cold')
    soften(floor, len(earth[1]), ground_colour)
    trees, frozen = surface(crowns, 'cold'), surface([*apart(12, waterfall), apart(13, ice)], 'ice')
    floor.open_up(7, [solid], 0.25, 20)
    solid.open_up(4.5, [floor], 0.2, 20)
    trees.open_up(3, [], 0.35, 12)
    frozen.open_up(3, [floor], 0.4, 12)
    ropes = surface([ropes]).open_up(0.5, rays=1)
    glow = surface(windows + lamps, 'glow').open_up(0.1, rays=1)
    hills = surface(apart(14, ridges), 'plain').open_up(1, rays=1)
    mist = soft(apart(15, clouds), 'cloud').open_up(1, rays=1)
    frames = {f'LookOut{i}': s for i, s in enumerate(apart(16, look_outs))}
    parts = dict(
        Ground=floor, Solid=solid, Trees=trees, Ice=frozen, Ropes=ropes, Glow=glow, Hills=hills, Clouds=mist,
        HillTops=apart(17, hill_tops).open_up(0.5, rays=16, floor=0.4)
    )
    for name, s in (parts | frames).items():
        print(name, s.count(), 'triangles')
        model.node(name, surface=s)
    for place in PLACES:
        print('place', place['at'][0], round(height(*place['at']), 2), place['at'][1], 'yaw', place['yaw'])
