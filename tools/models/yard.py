"""Parts for maps, in the game's own axes: x right, y up, z forward, metres. A part is
(corners, faces, a colour a face)."""
from kit import *
from glb import Surface

rng = np.random.RandomState(11)  # one seed: the same map every time


def apart(seed, part):
    """What a function builds with chances of its own: a change of one thing leaves the others where they are."""
    rng.seed(seed)
    return part()


def rnd(a, b):
    return rng.uniform(a, b)


def tint(c, by=0.06):
    return (col(c) if isinstance(c, str) else c) * (1 + rng.uniform(-by, by))


BOX = [(0, 1, 2, 3), (4, 7, 6, 5), (0, 4, 5, 1), (1, 5, 6, 2), (2, 6, 7, 3), (3, 7, 4, 0)]


def box(x0, x1, y0, y1, z0, z1, c, by=0.04, taper=0.0, open_below=False):
    """A box that gets narrower upwards by 'taper'. What stands on the ground needs no underside."""
    t = taper
    low = [(x0, y0, z0), (x1, y0, z0), (x1, y0, z1), (x0, y0, z1)]
    high = [(x0 + t, y1, z0 + t), (x1 - t, y1, z0 + t), (x1 - t, y1, z1 - t), (x0 + t, y1, z1 - t)]
    faces = BOX[1:] if open_below else BOX
    return np.array(low + high, float), faces, [tint(c, by) for _ in faces]


def beam(a, b, w, c, h=None):
    """A bar from a to b, w wide and h high."""
    a, b, h = np.array(a, float), np.array(b, float), h or w
    d = (b - a) / np.linalg.norm(b - a)
    s = np.cross(d, (0, 1, 0)) if abs(d[1]) < 0.95 else np.array([1.0, 0, 0])
    s /= np.linalg.norm(s)
    u = np.cross(s, d)
    v = [p + s * i * w / 2 + u * j * h / 2 for p in (a, b) for i, j in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
    return np.array(v), BOX, [tint(c, 0.04) for _ in BOX]


def drum(at, radius, y0, y1, c, top=None, seg=10, by=0.04):
    """A standing cylinder or cone."""
    a = np.arange(seg) * TAU / seg
    rows = [(y0, radius), (y1, radius if top is None else top)]
    v = np.vstack(
        [np.stack([at[0] + r * np.cos(a), np.full(seg, float(y)), at[1] + r * np.sin(a)], 1) for y, r in rows]
    )
    f = [(i, seg + i, seg + (i + 1) % seg, (i + 1) % seg) for i in range(seg)]
    f += [tuple(range(seg)), tuple(range(2 * seg - 1, seg - 1, -1))]
    return v, f, [tint(c, by) for _ in f]


def joined_parts(parts):
    if isinstance(parts, tuple):
        return parts
    v, f, c, n = [], [], [], 0
    for p in parts:
        v.append(p[0])
        f += [tuple(i + n for i in x) for x in p[1]]
        c += list(p[2])
        n += len(p[0])
    return np.vstack(v), f, c


def put(parts, at=(0, 0, 0), yaw=0, tilt=0, roll=0, size=1.0):
    """Joins parts and places them: yaw to the right, tilt nose down, roll right side down (degrees)."""
    v, f, c = joined_parts(parts)
    y, t, r = (math.radians(k) for k in (yaw, tilt, roll))
    turn = np.array([[math.cos(y), 0, math.sin(y)], [0, 1, 0], [-math.sin(y), 0, math.cos(y)]])
    nod = np.array([[1, 0, 0], [0, math.cos(t), -math.sin(t)], [0, math.sin(t), math.cos(t)]])
    lean = np.array([[math.cos(r), math.sin(r), 0], [-math.sin(r), math.cos(r), 0], [0, 0, 1]])
    return (v * size) @ (turn @ nod @ lean).T + np.array(at, float), f, c


def blob(at, size, c, flat=0.75, rough=0.22, fine=1):
    """A bush, a rock or a cloud: a rough ball with facets, lighter on top."""
    v, f = ball((0, 0, 0), 1, fine=fine)
    v = np.array([tuple(x) for x in v])[:, (0, 2, 1)]
    v = v * (1 + rng.uniform(-rough, rough, (len(v), 1))) * np.array([1, flat, 1]) * size
    f = [t[::-1] for t in f]
    high = [v[list(t)].mean(0)[1] / size for t in f]
    base = col(c) if isinstance(c, str) else c
    return v + np.array(at, float), f, [base * (0.82 + 0.30 * h + rnd(-0.05, 0.05)) for h in high]


def strip(points, width, c):
    """A leaf or a cloth: a bent band along points, folded in the middle."""
    p = np.array(points, float)
    s = np.cross(np.gradient(p, axis=0), (0, 1, 0))
    s /= np.maximum(np.linalg.norm(s, axis=1, keepdims=True), 1e-6)
    w, n = np.array(width)[:, None], len(p)
    v = np.vstack([p - s * w - [0, 0.25, 0] * w, p, p + s * w - [0, 0.25, 0] * w])
    f = [(k + i, k + i + 1, k + n + i + 1, k + n + i) for k in (0, n) for i in range(n - 1)]
    return v, f, [tint(c, 0.08) for _ in f]


def tuft(at, size, c, n=5):
    v, f, colours = [], [], []
    for k in range(n):
        a = rnd(0, TAU)
        d = np.array([math.cos(a), 0, math.sin(a)])
        s = np.array([-d[2], 0, d[0]]) * size * 0.12
        b = np.array(at, float) + d * size * 0.1
        v += [b - s, b + s, b + d * size * rnd(0.25, 0.6) + np.array([0, size * rnd(0.7, 1.1), 0])]
        f.append((3 * k, 3 * k + 1, 3 * k + 2))
        colours.append(tint(c, 0.15))
    return np.array(v), f, colours


def tussock(at, size, c, eye, n=6):
    """Grass that is seen from near by: slender blades that bend out of a root in the ground. They turn their fronts to
    who stands at that place, since backs aren't drawn."""
    turn = rng.uniform(0, TAU, n)
    bend = np.stack([np.cos(turn), 0 * turn, np.sin(turn)], 1) * rng.uniform(0.1, 0.55, n)[:, None]
    up = np.outer(rng.uniform(0.55, 1.1, n), (0, 1, 0))
    front = math.atan2(eye[1] - at[2], eye[0] - at[0]) + rng.uniform(-0.8, 0.8, n)
    side = np.stack([-np.sin(front), 0 * front, np.cos(front)], 1) * 0.05
    middle = 0.35 * bend + 0.5 * up
    v = np.stack([0.1 * bend - (0, 0.3, 0), middle - side, middle + side, bend + up], 1).reshape(-1, 3)
    f = [tuple(4 * k + i for i in half) for k in range(n) for half in ((0, 1, 2), (1, 3, 2))]
    return v * size + at, f, [tone * light for tone in (tint(c, 0.12) for _ in range(n)) for light in (0.7, 0.95)]


def tussocks(land, place, many, sizes, tones, reach=10):
    """Three at each of so many spots of the ground around his place, where he can turn to."""
    v, f, out = land[0], np.array(land[1]), []
    x, z = (v[f].mean(1)[:, (0, 2)] - place['at']).T
    aside = (np.degrees(np.arctan2(x, z)) - place['yaw'] + 180) % 360 - 180
    away = np.hypot(x, z)
    for spot in rng.choice(np.flatnonzero((away > 1.8) & (away < reach) & (abs(aside) < 115)), many):
        c = rng.choice(tones)
        out += [tussock(share @ v[f[spot]], rnd(*sizes), c, place['at']) for share in rng.dirichlet((1, 1, 1), 3)]
    return out


def sheet(xs, zs, height, colour):
    """Ground or water: a grid over xs and zs, split into triangles. height(x, z); colour(middles, how level)."""
    x, z = np.meshgrid(xs, zs)
    inner = np.zeros(x.shape)
    inner[1:-1, 1:-1] = 1
    dx, dz = np.gradient(x, axis=1), np.gradient(z, axis=0)
    x = x + dx * rng.uniform(-0.28, 0.28, x.shape) * inner
    z = z + dz * rng.uniform(-0.28, 0.28, x.shape) * inner
    v = np.stack([x, height(x, z), z], 2).reshape(-1, 3)
    w, f = len(xs), []
    for j in range(len(zs) - 1):
        for i in range(w - 1):
            a = j * w + i
            f += (
                [(a, a + w + 1, a + 1), (a, a + w, a + w + 1)]
                if (i + j) % 2
                else [(a, a + w, a + 1), (a + 1, a + w, a + w + 1)]
            )
    return faceted(v, f, colour)


def near_by(land, x, z, reach):
    """What of a sheet lies within so many metres: further out it may be deep in the ground."""
    v, f, c = land
    seen = np.hypot(v[:, 0] - x, v[:, 2] - z)[np.array(f)].min(1) < reach
    return v, list(np.array(f)[seen]), list(np.array(c)[seen])


def faceted(v, f, colour):
    corner = v[np.array(f)]
    n = np.cross(corner[:, 1] - corner[:, 0], corner[:, 2] - corner[:, 0])
    return v, f, list(colour(corner.mean(1), abs(n[:, 1]) / np.linalg.norm(n, axis=1)))


def round_sheet(middle, radii, count, height, colour):
    """Water up to the horizon: rings of so many places. Seen from the middle no triangle is a sliver, since slivers are
    slow to draw."""
    rings, places = np.meshgrid(np.arange(len(radii)), np.arange(count), indexing='ij')
    inner = (rings < len(radii) - 1) * 0.25
    angle = TAU / count * (places + 0.5 * (rings % 2) + inner * rng.uniform(-1, 1, rings.shape))
    far = np.array(radii)[rings] + np.gradient(radii)[rings] * inner * rng.uniform(-1, 1, rings.shape)
    x, z = middle[0] + far * np.cos(angle), middle[1] + far * np.sin(angle)
    v = np.stack([x, height(x, z), z], 2).reshape(-1, 3)
    f = []
    for r in range(len(radii) - 1):
        for k in range(count):
            n = (k + 1) % count
            a, b, c, d = r * count + k, r * count + n, (r + 1) * count + k, (r + 1) * count + n
            f += [(a, b, c), (b, d, c)] if r % 2 == 0 else [(a, b, d), (a, d, c)]
    return faceted(v, f, colour)


def surface(parts, material='weathered'):
    """The parts as one faceted surface, in Blender's axes: that mirrors, so every face is turned round."""
    v, f, c = joined_parts(parts)
    t = [(x[0], x[i + 1], x[i]) for x in f for i in range(1, len(x) - 1)]
    colours = np.repeat(np.array(c), [len(x) - 2 for x in f], 0)
    v = np.stack([-v[:, 0], -v[:, 2], v[:, 1]], 1)
    return Surface().add(v, t, 0, cut=np.repeat(colours[:, None], 3, 1), material=material)


def grassy(parts, grass, material='weathered'):
    """A surface whose grass takes the light as the ground does."""
    s = surface([*parts, *grass], material)
    s.n[0][s.count() - sum(len(part[1]) for part in grass) :] = (0, 0, 1)
    return s


def shaft(rows, tone, strength, seg=18):
    """Light in the dusty air: a round body along z, smooth, brightest in its middle. Rows of (z, radius, share)."""
    a, n = np.arange(seg) * TAU / seg, len(rows)
    p = np.vstack([np.stack([-r * np.cos(a), np.full(seg, -float(z)), r * np.sin(a)], 1) for z, r, _ in rows])
    t = [
        x
        for i in range(n - 1)
        for k in range(seg)
        for a0, b0 in [(i * seg + k, i * seg + (k + 1) % seg)]
        for x in ((a0, a0 + seg, b0), (b0, a0 + seg, b0 + seg))
    ]
    flat = np.stack([-np.cos(a), 0 * a, np.sin(a)], 1)
    slope = [np.gradient([r[1] for r in rows])[i] / np.gradient([r[0] for r in rows])[i] for i in range(n)]
    normals = np.vstack([flat + (0, s, 0) for s in slope])
    s = Surface().add(p, t, col(tone), normals / np.linalg.norm(normals, axis=1, keepdims=True), material='beam')
    s.open = np.repeat([r[2] * strength for r in rows], seg)[np.array(t)]
    return s


def halo(at, radius, tone, strength):
    """A soft ball of light."""
    v, f = ball((-at[0], -at[2], at[1]), radius, fine=3)
    s = Surface().part((v, f), col(tone), rounded=True, material='beam')
    s.open = np.full((s.count(), 3), strength)
    return s


def soften(floor, n, colour, is_round=False):
    """The colours and the light of its first triangles run into each other:
    colour(corners, how level). Sharp edges stay, unless it is round everywhere."""
    p = floor.p[0][:n]
    face = np.cross(p[:, 1] - p[:, 0], p[:, 2] - p[:, 0])
    place = np.unique(np.round(p.reshape(-1, 3), 3), axis=0, return_inverse=True)[1].ravel()
    around = np.zeros((place.max() + 1, 3))
    np.add.at(around, place, np.repeat(face, 3, 0))
    mean = (around / np.linalg.norm(around, axis=1, keepdims=True))[place].reshape(-1, 3, 3)
    flat = floor.n[0][:n]
    share = 1 if is_round else 0.7 * smooth(0.80, 0.95, (mean * flat).sum(2, keepdims=True))
    normal = flat * (1 - share) + mean * share
    floor.n[0][:n] = normal / np.linalg.norm(normal, axis=2, keepdims=True)
    corners = colour(p.reshape(-1, 3)[:, (0, 2, 1)] * (-1, 1, -1), abs(mean[..., 2]).ravel()).reshape(-1, 3, 3)
    floor.c[0][:n] = corners * (1 + rng.uniform(-0.05, 0.05, (n, 1, 1)))


def rails(xs, heights, z, w, c):
    """From post to post."""
    return [beam((a, h, z), (b, h, z), w, c) for h in heights for a, b in zip(xs, xs[1:])]


def down_slopes(parts, ground, place):
    """A fence before him goes down with the ground to both sides. It is given as if that were level."""
    v, f, c = joined_parts(parts)
    (x, z), turn = place['at'], math.radians(place['yaw'])

    def below(aside, ahead):
        return ground(x + aside * math.cos(turn) + ahead * math.sin(turn),
                      z - aside * math.sin(turn) + ahead * math.cos(turn))

    fall = np.minimum(below(v[:, 0], v[:, 2]) - below(0 * v[:, 0], v[:, 2]), 0)
    return [(v + np.outer(fall, (0, 1, 0)), f, c)]


def limb(points, thick, c, seg=5):
    """A trunk or a branch, so thick at each of the points."""
    p = np.array(points, float)
    way = np.gradient(p, axis=0)
    side, rings = np.array([0.3, 0.1, 1.0]), []
    for at, d, t in zip(p, way / np.linalg.norm(way, axis=1, keepdims=True), thick):
        side = side - d * (side @ d)
        side /= np.linalg.norm(side)
        a = np.arange(seg)[:, None] * TAU / seg
        rings.append(at + t / 2 * (np.cos(a) * side + np.sin(a) * np.cross(d, side)))
    f = [
        (i + k, i + (k + 1) % seg, i + seg + (k + 1) % seg, i + seg + k)
        for i in range(0, seg * (len(p) - 1), seg) for k in range(seg)
    ]
    return np.vstack(rings), f, [tint(c, 0.08) for _ in f]


def leaning(side, c, low=0.0):
    """A young tree beside him reaches into the picture from that side (1: right). Wherever he looks, he sees what its
    branch grows from. It stands so far below his feet. The branch's way, and the wood."""
    stem = np.array(
        [(3.4, -4, -1), (3.3, 0.9, -0.9), (3.1, 2.4, -0.6), (2.8, 3.2, 0.3), (2.4, 3.3, 1.4), (1.9, 2.95, 2.2),
         (1.4, 2.7, 2.5), (0.9, 2.58, 2.6), (0.5, 2.56, 2.6)]
    ) * (side, 1, 1)
    thick = (0.19, 0.16, 0.14, 0.115, 0.085, 0.06, 0.042, 0.03, 0.012)
    bent = curve(np.column_stack([stem[1:], thick[1:]]), 3)
    out = [limb(bent[:, :3], bent[:, 3], c, 7)] + trunk_foot((3.32 * side, -low, -0.92), stem[1], 0.16, c)
    for k, *tops in ((2, (3.3, 3.3, -0.9), (3.2, 4.4, -1.2)), (3, (2.9, 3.9, 0.2), (3.4, 4.7, 0.5))):
        out.append(limb([stem[k], *(np.array(top) * (side, 1, 1) for top in tops)], (0.1, 0.07, 0.015), c))
    return stem, out


def trunk_foot(at, top, thick, c):
    """A trunk up to its top, which stands on roots: it widens where it meets the ground."""
    at, top = np.array(at, float), np.array(top, float)
    rows = ((-0.5, 4), (-0.1, 2.7), (0.08, 1.85), (0.3, 1.35), (0.6, 1.12))
    out = [limb([*(at + (0, y, 0) for y, _ in rows), top], [thick * wide for _, wide in rows] + [thick], c, 7)]
    for a in np.arange(5) * TAU / 5 + rnd(0, 1):
        way = np.array([math.cos(a), 0, math.sin(a)]) * thick * rnd(0.85, 1.3)
        root = [at + way * far + (0, y, 0) for far, y in ((0.3, 0.34), (1.1, 0.13), (2.4, 0.03), (4, -0.16))]
        out.append(limb(root, thick * np.array([0.5, 0.62, 0.5, 0.2]), c))
    return out


def along(line, t):
    """The place so many points along it."""
    return line[int(t)] + (line[int(t) + 1] - line[int(t)]) * (t - int(t))


def foliage(at, size, greens):
    """The leaves of a part of a crown that is seen from near by."""
    out = []
    for _ in range(int(260 * size)):
        way = rng.normal(size=3)
        way /= np.linalg.norm(way)
        side = np.cross(way, rng.normal(size=3))
        side *= rnd(0.045, 0.08) / np.linalg.norm(side)
        base, long = at + way * (1, 0.7, 1) * size * rnd(0.2, 0.95), rnd(0.2, 0.34)
        tip = base + (way * 0.8 + rng.uniform(-0.6, 0.6, 3) - (0, 0.35, 0)) * long
        middle = base * 0.55 + tip * 0.45
        tone = tint(rng.choice(greens), 0.12)
        out.append(([base, middle - side, tip, middle + side], [(0, 1, 2), (0, 2, 3)], [tone, tone * 0.88]))
    return out


# Parts of its crown: aside, up, ahead, how large.
CROWN = ((3.3, 3.9, -0.9, 0.9), (2.6, 4.2, -0.2, 0.8), (3.6, 3.5, 0, 0.7), (2.8, 3.9, 0.9, 0.6), (3.2, 4.7, 0, 0.8))


def overhanging(side, n, greens, low=0.0):
    """Such a tree with n leaves in the picture: its wood, and its leaves."""
    stem, wood = leaning(side, '#6B5138', low)
    out = []
    for x, y, z, size in CROWN:
        out += foliage(np.array([side * x, y, z]), size, greens)
    for _ in range(n):
        at = along(stem, rnd(4.3, 7.99))
        way = np.array([rnd(-0.7, 0.7), rnd(-1, 0.25), rnd(-0.4, 0.4)])
        way /= np.linalg.norm(way)
        s, long = np.linspace(0, 1, 4), rnd(0.16, 0.30)
        points = at + np.outer(s * long, way) - np.outer(s**2 * 0.06, (0, 1, 0))
        out.append(strip(points, np.array([0.004, 0.035, 0.028, 0.002]), rng.choice(greens)))
    return wood, out


def framing(wood, leaves, at, yaw, material='weathered'):
    """What frames the view from a place, as a surface. Leaves and cloth let light through."""
    s = surface([put(wood + leaves, at, yaw)], material)
    n, first = s.n[0], surface(wood).count() if wood else 0
    n[first:] = np.where(n[first:, :, 2:] < 0, -n[first:], n[first:])
    return s


def hill_top(ground, ground_colour, place, tones, blades, reach=13, material='weathered'):
    """The ground around a place once more, with finer facets and grass: it is seen from very near. At its edge it has
    the colours of the ground. A surface."""
    x, z = place['at']

    def high(a, b):
        bumps = 0.05 * np.sin(a * 2.3 + b) * np.cos(b * 1.7 - a * 0.6)
        return ground(a, b) + 0.07 + bumps - 0.4 * smooth(reach - 3, reach, np.hypot(a - x, b - z))

    def colour(p, level):
        w = wobble(p, 5, 3) + 0.5 * wobble(p, 1.8, 4)
        c = mixed(col(tones[0]), col(tones[1]), smooth(-0.2, 0.7, w))
        c = mixed(c, col(tones[2]), smooth(0.25, 0.9, wobble(p, 4, 9)) * 0.6)
        return mixed(c, ground_colour(p, level), smooth(reach - 7, reach - 3, np.hypot(p[:, 0] - x, p[:, 2] - z)))

    steps = np.arange(-reach, reach + 0.1, 0.95)
    land = near_by(sheet(x + steps, z + steps, high, colour), x, z, reach - 1)
    top = grassy([land], tussocks(land, place, 45, (0.14, 0.34), blades), material)
    soften(top, len(land[1]), colour, True)
    return top


def bush(at, size, greens):
    """Some round ones that grow together."""
    x, y, z = at
    c = rng.choice(greens)
    out = [blob((x, y + 0.25 * size, z), size * 0.8, c, rnd(0.7, 1.0), 0.2)]
    for a in rnd(0, TAU) + np.arange(rng.randint(1, 4)) * 2.2:
        s = size * rnd(0.4, 0.62)
        out.append(
            blob((x + math.cos(a) * size * 0.75, y + 0.2 * s, z + math.sin(a) * size * 0.75), s, c, rnd(0.7, 1.0), 0.2)
        )
    return joined_parts(out)


def foot(height, x, z, size):
    """The lowest ground under a bush: on a slope it would else hang in the air on one side."""
    r = 0.6 * size
    return min(height(x + dx, z + dz) for dx, dz in ((0, 0), (r, 0), (-r, 0), (0, r), (0, -r)))


def fern(at, size, greens):
    c, out = rng.choice(greens), []
    for a in np.arange(8) * TAU / 8 + rnd(0, 1):
        s = np.linspace(0, 1, 4)
        leaf = np.outer(s, (math.cos(a), 0, math.sin(a))) + np.outer(1.5 * s - 1.0 * s**2, (0, 1, 0))
        out.append(strip(leaf * size + at, np.array([0.04, 0.17, 0.15, 0.01]) * size, c))
    return joined_parts(out)


def ridges(rows):
    """Mountains that are only outline and air. A row: metres away, height, colour, from
    where to where (degrees from north to the right)."""
    out = []
    for far, high, c, start, end in rows:
        n = max(12, int((end - start) / 2.6))
        a = np.radians(np.linspace(start, end, n))
        u = np.linspace(0, 1, n)
        top = 0.42 + 0.30 * np.sin(u * 14 + far) + 0.16 * np.sin(u * 37 + far * 0.3) + 0.12 * rng.uniform(-1, 1, n)
        top = np.maximum(high * top * np.sin(np.pi * u) ** 0.4, 1)
        lines = []
        for k, (share, out_by) in enumerate([(1, 0), (0.62, 0.35), (0.25, 0.8), (0, 1.25)]):
            r = far - high * out_by * 1.5 + rng.uniform(-10, 10, n)
            y = np.maximum(top * share * rng.uniform(0.85, 1.1, n), -2) if k else top
            lines.append(np.stack([np.sin(a) * r, y, 130 + np.cos(a) * r], 1))
        f = []
        for k in range(3):
            for i in range(n - 1):
                p = k * n + i
                f += [(p, p + 1, p + n + 1), (p, p + n + 1, p + n)]
        out.append((np.vstack(lines), f, [tint(c, 0.10) for _ in f]))
    return out


def rounded(path, rounds=2, closed=False):
    """Corners cut off."""
    p = np.array(path, float)
    for _ in range(rounds):
        a, b = (p, np.roll(p, -1, 0)) if closed else (p[:-1], p[1:])
        inner = np.stack([a * 0.75 + b * 0.25, a * 0.25 + b * 0.75], 1).reshape(-1, 2)
        p = inner if closed else np.vstack([p[:1], inner, p[-1:]])
    return p


def away_from(path, x, z):
    """Metres to a line."""
    out = np.full(np.shape(x), 1e9)
    for a, b in zip(path[:-1], path[1:]):
        d = b - a
        t = np.clip(((x - a[0]) * d[0] + (z - a[1]) * d[1]) / (d @ d), 0, 1)
        out = np.minimum(out, np.hypot(x - a[0] - t * d[0], z - a[1] - t * d[1]))
    return out
