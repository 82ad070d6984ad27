"""Parts for maps, in the game's own axes: x right, y up, z forward, metres. A part is (corners, faces, a colour a face)."""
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
    corner = v[np.array(f)]
    n = np.cross(corner[:, 1] - corner[:, 0], corner[:, 2] - corner[:, 0])
    return v, f, list(colour(corner.mean(1), abs(n[:, 1]) / np.linalg.norm(n, axis=1)))


def surface(parts, material='weathered'):
    """The parts as one faceted surface, in Blender's axes: that mirrors, so every face is turned round."""
    v, f, c = joined_parts(parts)
    t = [(x[0], x[i + 1], x[i]) for x in f for i in range(1, len(x) - 1)]
    colours = np.repeat(np.array(c), [len(x) - 2 for x in f], 0)
    v = np.stack([-v[:, 0], -v[:, 2], v[:, 1]], 1)
    return Surface().add(v, t, 0, cut=np.repeat(colours[:, None], 3, 1), material=material)
