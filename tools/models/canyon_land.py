"""The ground and the rock of the red canyon (canyon.py)."""
from yard import *

# Nothing but animals and things to use may wear the accent (#2F8FB5 and its neighbours).
PAL = dict(
    red='#AB452E', deep='#8A3A2C', orange='#CF7D48', ember='#BF6038', cream='#E0BC8E', maroon='#7A3236',
    scree='#B4603F',
    sand='#DDA06A', bed='#E6C398',
    wood='#A08468', dark='#4A3A3C', iron='#6B4A40', sage='#8E9A63', cactus='#7C9A70', straw='#D2B26A', bone='#F1E6CC',
)
AREA = (-230, 330, -130, 350)  # where animals may walk: from and to in x and z

# Where the player stands and which way he looks (degrees from north to the right); the hill below him: middle, flat
# radius, height, width of its slopes.
PLACES = [
    dict(at=(0, 1.5), yaw=0, hill=(0, -9, 13, 24.0, 57)),
    dict(at=(66, 204), yaw=205, hill=(71.5, 215.5, 15, 25.5, 57)),
    dict(at=(-88, 158), yaw=92, hill=(-100.5, 158.5, 15, 25.5, 57), least={7: 9.5}),  # route 7 lies on the ledge
]
RAMP = ((-13, -10, 23.5), (-68, 8, 2.8))  # up to the first place: from, to

# The rock: three masses, each as the line of its foot along the canyon, from one end to the other, closed far away.
WEST = [
    (-420, -900), (-190, -560), (-110, -330), (-88, -180), (-98, -80), (-94, 6), (-136, 20), (-200, 8), (-206, 44),
    (-138, 56), (-92, 48), (-86, 84), (-90, 112), (-112, 132), (-122, 162), (-106, 190), (-84, 214), (-70, 244),
    (-76, 290), (-100, 350), (-150, 470), (-260, 640), (-600, 900), (-1500, 900), (-1500, -900),
]
NORTH_EAST = [
    (560, 900), (300, 620), (150, 450), (96, 350), (74, 290), (66, 250), (84, 230), (104, 212), (130, 196), (190, 204),
    (270, 226), (370, 280), (560, 420), (900, 640), (1500, 900),
]
SOUTH_EAST = [
    (1500, -700), (900, -330), (560, -120), (380, -10), (260, 36), (180, 50), (116, 54), (92, 44), (84, 6), (90, -50),
    (98, -120), (84, -200), (110, -330), (240, -560), (420, -900), (1500, -900),
]
ROCKS = [(WEST, 22), (NORTH_EAST, 13), (SOUTH_EAST, 14)]  # and how many of its points are seen from the canyon
BED = [
    (10, 460), (-12, 330), (-14, 250), (-6, 205), (14, 160), (20, 112), (-8, 72), (-34, 34), (-44, -30), (-30, -110),
    (10, -260), (20, -900),
]
# A way along the side valley's wall, up from the north-eastern slope.
LEDGE = [(96, 192), (142, 177), (186, 168), (214, 174)]
POOL = (20, 112)
WATER = 1.15

# Layers of the rock: top, colour, how far it leans back a metre, the ledge below it.
LAYERS = [
    (9, 'scree', 1.0, 0), (15, 'red', 0.03, 0.2), (15.8, 'maroon', 0.2, 0), (21.5, 'red', 0.05, 0),
    (23.2, 'cream', 0.05, -0.5), (29, 'orange', 0.05, 0.6), (34, 'ember', 0.08, 0), (39, 'deep', 1.3, 0.5),
    (45, 'red', 0.05, 0.6), (51, 'ember', 0.07, 0), (53.5, 'cream', 0.1, -0.6), (61, 'orange', 0.06, 0.9),
    (68, 'ember', 0.08, 0), (73, 'deep', 1.0, 0.5), (130, 'red', 0.05, 0.5),
]
TILT = np.array([0.018, 0.010])  # all layers rise a little to the north-east
DUST = col('#D9996A')


def inside(path, x, z):
    """Whether a closed line goes round a place."""
    out = np.zeros(np.shape(x), bool)
    for a, b in zip(path, np.roll(path, -1, 0)):
        crosses = (a[1] > z) != (b[1] > z)
        out ^= crosses & (x < a[0] + (z - a[1]) * (b[0] - a[0]) / (b[1] - a[1] + 1e-12))
    return out


OUTLINES = [rounded(path, closed=True) for path, _ in ROCKS]
STREAM, SHELF = rounded(BED), rounded(LEDGE)


def open_width(x, z):
    """Metres to the rock's foot; below 0 inside it."""
    out = np.full(np.shape(x), 1e9)
    for path in OUTLINES:
        d = away_from(np.vstack([path, path[:1]]), x, z)
        out = np.minimum(out, np.where(inside(path, x, z), -d, d))
    return out


def ground(x, z):
    """Height of the land; deep down where rock stands on it."""
    x, z = np.asarray(x, float), np.asarray(z, float)
    w = np.sin(x * 0.071 + 1.3) * np.cos(z * 0.053) + 0.5 * np.sin(x * 0.17 - z * 0.13)
    room = open_width(x, z)
    stream = away_from(STREAM, x, z)
    h = 3.4 + 0.45 * w + 0.7 * smooth(14, 30, stream)
    h = h - 1.7 * smooth(16, 7, stream + 1.5 * w)
    h = h + 6 * smooth(15, -2, room) ** 1.5 * (0.8 + 0.3 * w)
    for place in PLACES:
        cx, cz, flat, top, wide = place['hill']
        a, r = np.arctan2(z - cz, x - cx), np.hypot(x - cx, z - cz)
        down = r * (1 + 0.045 * np.sin(a * 9 + cx) * smooth(flat + 12, flat + 35, r)) - flat
        t = np.clip(1 - (down + np.sqrt(down**2 + 12)) / 2 / wide, 0, 1)  # with a round edge
        h = np.maximum(h, 1.5 + (top - 1.5) * t**1.25)  # steepest at the top: he sees what stands below him
    (ax, az, ay), (bx, bz, by) = RAMP
    t = np.clip(((x - ax) * (bx - ax) + (z - az) * (bz - az)) / ((bx - ax) ** 2 + (bz - az) ** 2), 0, 1)
    aside = np.hypot(x - ax - t * (bx - ax), z - az - t * (bz - az))
    h = np.maximum(h, ay + (by - ay) * t - 0.8 * np.maximum(aside - 7, 0))
    h = np.maximum(h, 11.5 + 0.3 * w - 1.9 * np.maximum(away_from(SHELF, x, z) - 11 - w, 0))
    d = np.hypot((x - POOL[0]) / 1.25, z - POOL[1]) + 1.6 * np.sin(np.arctan2(z - POOL[1], x - POOL[0]) * 3 + 1)
    h = h - 2.6 * smooth(15, 3, d)
    return np.where(room < -9, -6, h)


def height(x, z):
    return float(ground(np.array(float(x)), np.array(float(z))))


def layer_colours(p):
    """The rock's colour at places (x, y, z)."""
    level = p[:, 1] - p[:, (0, 2)] @ TILT
    tops = np.array([x[0] for x in LAYERS])
    c = np.array([col(PAL[x[1]]) for x in LAYERS])
    return c[np.minimum(np.searchsorted(tops, level), len(c) - 1)]


def ground_colour(p, level):
    x, y, z = p.T
    w = wobble(p, 40, 3) + 0.4 * wobble(p, 11, 4)
    stream = away_from(STREAM, x, z)
    c = mixed(col(PAL['sand']), col('#C67C4C'), smooth(-0.1, 0.7, w) * smooth(14, 30, stream))
    c = mixed(c, col(PAL['bed']), smooth(17, 9, stream + 3 * w))
    c = mixed(c, col('#B9663F'), smooth(16, 3, open_width(x, z)) * 0.9)
    pool = np.hypot((x - POOL[0]) / 1.25, z - POOL[1])
    c = mixed(c, col('#9C9A62'), smooth(19, 13, pool + 2.5 * w))
    c = mixed(c, col('#6E7B4C'), smooth(2.0, 1.2, y) * (pool < 24))
    scree = smooth(0.985, 0.93, level + 0.02 * w) * smooth(4, 7, y)
    c = mixed(c, mixed(col(PAL['scree']), col('#C9794C'), smooth(-0.3, 0.5, wobble(p, 9, 7))), scree * 0.85)
    steep = smooth(0.86, 0.74, level)[:, None]
    return c * (1 - steep) + layer_colours(p) * steep


def land():
    far, fine = np.geomspace, np.arange
    xs = [-far(2200, 250, 7), fine(-230, -120, 12.0), fine(-118, 214, 4.3), fine(216, 330, 9.0), far(336, 2400, 11)]
    zs = [-far(2200, 140, 11), fine(-126, -60, 10.0), fine(-56, 272, 4.4), fine(276, 420, 12.0), far(430, 2400, 10)]
    v, f, c = sheet(np.concatenate(xs), np.concatenate(zs), ground, ground_colour)
    f, c = np.array(f), np.array(c)
    middle = v[f].mean(1)
    keep = open_width(middle[:, 0], middle[:, 2]) > -11
    return v, [tuple(x) for x in f[keep]], list(c[keep])


def cliff(path, top, wide):
    """A wall of layered rock over the line of its foot, the open side to the right of who follows it: pillars with
    clefts between them, other ones in each storey. top(s) and wide(s) are the height and the pillars' width after s
    metres."""
    p = np.array(path, float)
    long = np.concatenate([[0], np.cumsum(np.hypot(*np.diff(p, axis=0).T))])
    s, out, cleft, high, at = [], [], [], [], 0.0
    while at < long[-1]:
        w = wide(at) * rnd(0.55, 1.6)
        o, h = rnd(-0.2, 0.2) * w, top(at + w / 2)
        s += [at + 0.10 * w, at + rnd(0.4, 0.7) * w, at + 0.92 * w, at + w]
        out += [o, o + rnd(0.02, 0.16) * w, o - 0.05 * w, o - 0.10 * w]
        cleft += [0, 0, 0, rnd(0.15, 0.42) * w]
        high += [h, h, h, h - rnd(1, 6)]
        at += w
    s, out, cleft, high = (np.array(k) for k in (s, out, cleft, high))
    x, z = (np.interp(s, long, p[:, k]) for k in (0, 1))
    dx, dz = (np.interp(s + 7, long, p[:, k]) - np.interp(s - 7, long, p[:, k]) for k in (0, 1))
    n = np.stack([dz, -dx], 1) / np.maximum(np.hypot(dx, dz), 1e-6)[:, None]
    turn = [
        np.unwrap(np.arctan2(*(np.interp(s + k + 14, long, q) - np.interp(s + k - 14, long, q) for q in p.T[::-1])))
        for k in (-14, 14)
    ]
    room = 0.75 * 28 / np.maximum(turn[1] - turn[0], 0.05)  # metres behind it before a corner of the rock meets itself
    room = np.min([np.interp(s + k, s, room) for k in (-16, -8, 0, 8, 16)], 0)
    size = np.array([wide(k) for k in s])
    v, names, y, lean = [], [], -5.0, 0.0
    for above, colour, slope, ledge in LAYERS:
        if y > high.max():
            break
        lean += ledge
        deep = cleft * rng.choice([0.25, 0.7, 1.0, 1.3], len(s)) - out + rng.uniform(-0.07, 0.07, len(s)) * size
        for level, back in ((y, lean), (above, lean + slope * (above - y)))[0 if ledge or not v else 1 :]:
            inwards = (
                room * np.tanh(np.maximum(back, 0) / room)
                + deep * np.minimum(1, room / 25)
                + rng.uniform(-0.02, 0.02, len(s)) * size
            )
            level = np.minimum(level + np.stack([x, z], 1) @ TILT, high)
            row = np.stack([x - n[:, 0] * inwards, level, z - n[:, 1] * inwards], 1)
            for i in range(1, len(s)):  # where the rock turns sharply its layers meet
                if (row[i, 0] - row[i - 1, 0]) * dx[i] + (row[i, 2] - row[i - 1, 2]) * dz[i] < 0:
                    row[i] = row[i - 1]
            v.append(row)
        names += [None, colour] if ledge and names else [colour]
        lean += slope * (above - y)
        y = above
    names.append(None)
    v.append(v[-1] - np.stack([n[:, 0], 0 * x, n[:, 1]], 1) * np.minimum(12, 0.3 * room)[:, None])
    return grid(v, names)


def grid(rows, names, closed=False):
    """Faces between rows of places, each row above the one before, in the layers' colours; level ones are dusty."""
    m, v = len(rows[0]), np.vstack(rows)
    f, c = [], []
    for k, name in enumerate(names):
        for i in range(m if closed else m - 1):
            a, b = k * m + i, k * m + (i + 1) % m
            for t in ((a, a + m, b + m), (a, b + m, b)):
                q = np.cross(v[t[1]] - v[t[0]], v[t[2]] - v[t[0]])
                area = np.linalg.norm(q)
                if area > 0.05:
                    f.append(t)
                    c.append((DUST if name is None or q[1] / area > 0.8 else col(PAL[name])) * (1 + rnd(-0.06, 0.06)))
    return v, f, c


def walls():
    out = []
    for k, (path, seen) in enumerate(ROCKS):
        line = rounded(path[:seen], 2)
        long = np.concatenate([[0], np.cumsum(np.hypot(*np.diff(line, axis=0).T))])

        def place(s, line=line, long=long):
            return np.interp(s, long, line[:, 0]), np.interp(s, long, line[:, 1])

        def wide(s, place=place):
            x, z = place(s)
            return float(np.interp(math.hypot(x, z - 110), [0, 150, 330, 800], [13, 15, 34, 90]))

        def top(s, k=k, place=place):
            x, z = place(s)
            base = (64, 56, 44)[k] + 9 * math.sin(s * 0.021 + k) + 5 * math.sin(s * 0.067 + 2 * k)
            if k == 2:  # the sun comes over it
                base = min(base, 33 + 0.06 * max(0, x - 100) + 0.2 * max(0, -z))
            return base + rng.choice([-12, -3, 0, 0, 4, 9])

        out.append(cliff(line, top, wide))
    return out


def monument(x, z, radius, high, columns=11, yaw=0, long=1.0):
    """A tower of rock on its own cone of scree."""
    a = (np.arange(columns) + rng.uniform(-0.3, 0.3, columns)) * TAU / columns
    r = radius * (1 + rng.uniform(-0.18, 0.18, columns))
    shape = np.stack([r * np.cos(a) * long, r * np.sin(a)], 1)
    t = math.radians(yaw)
    shape = shape @ np.array([[math.cos(t), math.sin(t)], [-math.sin(t), math.cos(t)]])
    tops = high * (1 - 0.07 * np.repeat(rng.choice([0, 0, 1], columns // 2 + 1), 2)[:columns])
    storeys = [  # share of its height, of its radius, the colour above
        (-0.1, 2.5, 'scree'), (0.2, 1.65, 'deep'), (0.36, 1.2, None), (0.37, 1.02, 'red'), (0.62, 0.98, 'cream'),
        (0.67, 0.97, 'orange'), (0.88, 0.92, 'cream'), (0.92, 0.95, 'red'), (1, 0.86, None), (1, 0.2, None),
    ]
    rows, names = [], []
    for share, out, name in storeys:
        p = shape * out * (1 + rng.uniform(-0.05, 0.05, (columns, 1)))
        level = np.minimum(share * high + (1 - abs(share - 0.5)) * p @ TILT * 0.5, tops if out > 0.5 else tops.min())
        rows.append(np.stack([x + p[:, 0], level, z + p[:, 1]], 1))
        names.append(name)
    return grid(rows, names[:-1], True)


def cut_in_layers(part):
    """Any rock, cut where its layers meet, in their colours."""
    v, f, c = joined_parts(part)
    bm = bmesh.new()
    corners = [bm.verts.new(tuple(p)) for p in v]
    for x in f:
        bm.faces.new([corners[i] for i in x])
    normal = Vector((-TILT[0], 1, -TILT[1])).normalized()
    for top, *_ in LAYERS:
        if top < v[:, 1].max() + 3:
            bmesh.ops.bisect_plane(
                bm, geom=bm.verts[:] + bm.edges[:] + bm.faces[:], dist=1e-4, plane_co=(0, top, 0), plane_no=normal
            )
    bmesh.ops.triangulate(bm, faces=bm.faces[:])
    bm.verts.index_update()
    v = np.array([tuple(p.co) for p in bm.verts])
    f = [tuple(p.index for p in x.verts) for x in bm.faces]
    bm.free()
    return v, f, list(layer_colours(v[np.array(f)].mean(1)) * (1 + rng.uniform(-0.06, 0.06, (len(f), 1))))


ARCH = (-6, 226)


def arch():
    """The landmark: a bow of rock over the bed, thick where it stands."""
    x, z = ARCH
    rows = [  # aside, up, thickness in the bow's plane and across it
        (-52, -6, 15, 13), (-47, 10, 13, 12), (-42, 26, 10.5, 10.5), (-33, 43, 9, 9), (-17, 55, 7.5, 8),
        (2, 59.5, 6.6, 7.5), (20, 56, 7.4, 8), (34, 45, 9.2, 9), (42, 28, 11.5, 10.5), (46, 11, 15, 13),
        (50, -6, 18, 15),
    ]
    r = curve(rows, 3)
    n, seg, v = len(r), 9, []
    way = np.gradient(r[:, :2], axis=0)
    way /= np.linalg.norm(way, axis=1, keepdims=True)
    rough = rng.uniform(-1, 1, (n, seg))
    for i in range(n):
        t = way[i]
        for k in range(seg):
            a = TAU * (k + 0.5 * (i % 2)) / seg
            q = 1 + 0.17 * rough[i, k]
            u = math.copysign(abs(math.cos(a)) ** 0.75, math.cos(a)) * r[i, 2] * q
            w = math.copysign(abs(math.sin(a)) ** 0.75, math.sin(a)) * r[i, 3] * q
            v.append((x + r[i, 0] - t[1] * u, r[i, 1] + t[0] * u, z + w + 5 * math.sin(r[i, 0] * 0.04)))
    f = []
    for i in range(n - 1):
        for k in range(seg):
            a, b = i * seg + k, i * seg + (k + 1) % seg
            f += [(a, b, b + seg), (a, b + seg, a + seg)] if i % 2 else [(a, b, a + seg), (b, b + seg, a + seg)]
    v = np.array(v)
    return cut_in_layers((v, f, [DUST] * len(f)))


def rocks():
    """What stands alone: at the arch's feet, in the side valley, in the bed far off."""
    x, z = ARCH
    out = [monument(x - 66, z + 4, 9, 40, 10), monument(x + 64, z + 8, 8, 33, 10), monument(x - 56, z - 13, 5, 19, 8)]
    out += [monument(178, 138, 8, 58, 13), monument(222, 92, 13, 70, 14, 20, 1.7), monument(238, 176, 6, 48, 11)]
    out += [monument(320, 128, 20, 84, 14, 80, 1.6), monument(-26, -150, 10, 36, 10), monument(30, -210, 12, 48, 10)]
    return out


def far_rocks():
    """Table mountains on the plain, in three distances, where the canyon opens: north, east and south."""
    out = [monument(-20, 640, 17, 96, 11)]  # through the arch
    for far, n, low, high, size in ((640, 3, 80, 130, 34), (1050, 4, 110, 200, 60), (1650, 5, 160, 280, 120)):
        for middle, spread in ((-2, 22), (88, 34), (184, 24)):
            for k in range(n):
                a = math.radians(middle + (2 * (k + rnd(0.1, 0.9)) / n - 1) * spread)
                d, r = far * rnd(0.85, 1.15), size * rnd(0.4, 1)
                x, z = math.sin(a) * d, 110 + math.cos(a) * d
                if open_width(np.array(x), np.array(z)) > r:
                    out.append(monument(x, z, r, rnd(low, high), 10, rnd(0, 180), rnd(1, 2.6)))
    return out
