"""Shapes moulded from round masses that melt into each other, told by how far each place (forward, up, side) is."""
from kit import *
from body import borrowed_normals
from mathutils.kdtree import KDTree


def mass(q, at, size, slant=0.0):
    """How far each place is from an ellipsoid; 'slant' leans it back with its height."""
    d = q - at
    d[:, 0] += slant * d[:, 1]
    far, steep = np.linalg.norm(d / size, axis=1), np.linalg.norm(d / np.square(size), axis=1)
    return far * (far - 1) / np.maximum(steep, 1e-9)


def limb(q, a, b, thick, thin):
    """From one round end to the other."""
    a, b = np.array(a), np.array(b)
    along = np.clip((q - a) @ (b - a) / ((b - a) @ (b - a)), 0, 1)
    return np.linalg.norm(q - a - along[:, None] * (b - a), axis=1) - thick - (thin - thick) * along


def melted(a, b, soft):
    return np.minimum(a, b) - np.maximum(soft - np.abs(a - b), 0) ** 2 / (4 * soft)


def carved(a, b, soft):
    return -melted(-a, b, soft)


def as_drawn(distance, symmetric):
    """For points in Blender's axes."""
    return lambda p: distance(np.stack([-p[:, 1], p[:, 2], np.abs(p[:, 0]) if symmetric else p[:, 0]], 1))


def laid_on(p, distance, rounds=6):
    """Points moved onto the surface that the distance tells."""
    step = 0.0004
    for _ in range(rounds):
        slope = np.stack([distance(p + step * e) - distance(p - step * e) for e in np.eye(3)], 1) / (2 * step)
        far = np.clip(distance(p), -0.006, 0.006)
        p = p - slope * (far / np.maximum((slope**2).sum(1), 0.2))[:, None]
    return p


def cast(distance, low, high, size):
    """The surface where the distance is 0: a point in each cube of a grid that it passes, and four-sided faces."""
    axes = [np.arange(a, b, size) for a, b in zip(low, high)]
    grid = np.stack(np.meshgrid(*axes, indexing='ij'), -1)
    far = distance(grid.reshape(-1, 3)).reshape(grid.shape[:3])
    total, number, edges = np.zeros((*far.shape, 3)), np.zeros(far.shape), []
    for axis in range(3):
        ahead = np.roll(far, -1, axis)
        at = np.argwhere((far < 0) != (ahead < 0))
        at = at[(at > 0).all(1) & (at < np.array(far.shape) - 2).all(1)]
        a, b = far[tuple(at.T)], ahead[tuple(at.T)]
        place = grid[tuple(at.T)] + np.eye(3)[axis] * size * (a / (a - b))[:, None]
        one, two = np.eye(3, dtype=int)[(axis + 1) % 3], np.eye(3, dtype=int)[(axis + 2) % 3]
        cubes = [at, at - one, at - one - two, at - two]
        for cube in cubes:
            np.add.at(total, tuple(cube.T), place)
            np.add.at(number, tuple(cube.T), 1)
        edges.append(np.where((a < 0)[:, None, None], np.stack(cubes, 1), np.stack(cubes[::-1], 1)))
    which = np.full(far.shape, -1)
    which[number > 0] = np.arange((number > 0).sum())
    faces = np.concatenate([which[tuple(np.moveaxis(e, -1, 0))] for e in edges])
    return (total / np.maximum(number, 1)[..., None])[number > 0], faces


def moulded(distance, low, high, size, count, worth=None, symmetric=True):
    """The surface of a distance as so many triangles, most of them where they are worth most: points, triangles and the
    fine surface's normals."""
    distance = as_drawn(distance, symmetric)
    p, faces = cast(distance, low, high, size)
    full = make('full', (p, [tuple(int(i) for i in f) for f in faces]))
    for _ in range(3):
        p = laid_on(0.4 * p + 0.6 * around(full, p), distance, 2)
    full.data.vertices.foreach_set('co', p.ravel())
    full.data.update()
    # Magnified, a place keeps more triangles; each point left is then led back to where it came from.
    middle = p.mean(0)
    large = p if not worth else middle + (p - middle) * (1 + as_drawn(worth, symmetric)(p))[:, None]
    low = full.copy()
    low.data = full.data.copy()
    bpy.context.scene.collection.objects.link(low)
    low.data.vertices.foreach_set('co', large.ravel())
    apply(low, 'DECIMATE', ratio=count / (2 * len(full.data.polygons)), use_symmetry=symmetric,
          symmetry_axis='X')
    places = KDTree(len(p))
    for i, v in enumerate(large):
        places.insert(v, i)
    places.balance()
    low.data.vertices.foreach_set('co', np.array([p[places.find(v)[1]] for v in points(low)]).ravel())
    low.data.update()
    p, t = points(low), triangles(low)
    n = borrowed_normals(full, low, p)
    for o in (full, low):
        bpy.data.objects.remove(o)
    return p, t, n
