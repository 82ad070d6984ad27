"""Sews clothes on the hero's bones, and holds the measures of his body. Places are (forward, up, side)."""
from turned import *
from body import borrowed_normals, weights

TORSO = [
    (-0.006, 1.520, 0, 0.064, 0.058, 0.062, 2),
    (-0.010, 1.482, 0, 0.138, 0.078, 0.084, 2.3),
    (-0.012, 1.430, 0, 0.192, 0.100, 0.106, 2.6),
    (-0.008, 1.335, 0, 0.190, 0.122, 0.116, 2.6),
    (0, 1.200, 0, 0.170, 0.114, 0.102, 2.5),
    (0, 1.080, 0, 0.160, 0.110, 0.100, 2.5),
    (-0.005, 0.980, 0, 0.176, 0.114, 0.118, 2.5),
]
SLEEVE = [
    (-0.010, 1.440, 0.095, 0.046, 0.042, 0.066, 2.2),
    (-0.011, 1.426, 0.168, 0.064, 0.050, 0.072, 2.5),
    (-0.012, 1.380, 0.222, 0.063, 0.060, 0.066, 2.4),
    (-0.013, 1.300, 0.284, 0.055, 0.056, 0.059, 2.2),
    (-0.013, 1.215, 0.345, 0.050, 0.053, 0.055, 2.1),
    (0, 1.110, 0.417, 0.047, 0.050, 0.051, 2.1),
    (0.012, 1.050, 0.458, 0.046, 0.049, 0.049, 2.1),
    (0.017, 1.025, 0.476, 0.038, 0.040, 0.040, 2.1),
]
ARM = [(-0.012, 1.440, 0.180), (-0.014, 1.215, 0.345), (0.020, 1.010, 0.485)]  # shoulder, elbow, wrist
SHANK = [
    (-0.004, 0.960, 0.070, 0.080, 0.098, 0.105, 2.1),
    (0, 0.860, 0.098, 0.098, 0.104, 0.112, 2.2),
    (0.008, 0.700, 0.106, 0.083, 0.090, 0.092, 2.2),
    (0.014, 0.520, 0.112, 0.064, 0.068, 0.066, 2.2),
    (-0.004, 0.400, 0.115, 0.060, 0.058, 0.070, 2.2),
    (-0.018, 0.240, 0.119, 0.050, 0.050, 0.056, 2.1),
]
HEAD = [
    (0, 1.826, 0, 0.012, 0.012, 0.012, 2),
    (-0.002, 1.806, 0, 0.054, 0.062, 0.070, 2),
    (-0.004, 1.760, 0, 0.074, 0.086, 0.096, 2.1),
    (0, 1.708, 0, 0.0765, 0.090, 0.096, 2.2),
    (0.006, 1.660, 0, 0.0735, 0.084, 0.082, 2.3),
    (0.014, 1.618, 0, 0.0680, 0.074, 0.062, 2.5),
    (0.022, 1.584, 0, 0.0560, 0.064, 0.044, 2.6),
    (0.030, 1.562, 0, 0.0340, 0.042, 0.024, 2.2),
]
NECK = [
    (0.004, 1.640, 0, 0.050, 0.046, 0.056, 2),
    (-0.002, 1.560, 0, 0.054, 0.052, 0.058, 2),
    (-0.010, 1.480, 0, 0.066, 0.058, 0.066, 2),
]
FOOT = [
    (-0.082, 0.045, 0.122, 0.026, 0.030, 0.030, 2.2),
    (-0.060, 0.056, 0.122, 0.037, 0.046, 0.046, 2.3),
    (-0.020, 0.060, 0.124, 0.041, 0.062, 0.050, 2.4),
    (0.040, 0.052, 0.128, 0.045, 0.050, 0.042, 2.5),
    (0.100, 0.040, 0.132, 0.048, 0.036, 0.030, 2.6),
    (0.150, 0.034, 0.136, 0.040, 0.027, 0.024, 2.4),
    (0.176, 0.028, 0.138, 0.020, 0.012, 0.014, 2),
]


def wider(rows, by, longer=0.0):
    """Sections grown by so many metres; the last one is drawn out."""
    out = [(*r[:3], *(x + by for x in r[3:6]), r[6]) for r in rows]
    if longer:
        a, b = out[-2], out[-1]
        out.append(
            tuple(
                y + (y - x) / max(1e-6, math.dist(a[:3], b[:3])) * longer
                if i < 3
                else y * (1 + longer * 0.9)
                if i < 6
                else y
                for i, (x, y) in enumerate(zip(a, b))
            )
        )
    return out


def creases(q):
    """How far cloth stands out in folds: in the crook of the arm, above the cuffs, and where a belt draws it in."""
    f, u, s = q[:, 0], q[:, 1], np.abs(q[:, 2])
    q = np.stack([f, u, s], 1)
    far, down, ahead, start = np.full(len(q), 9.0), np.zeros(len(q)), np.zeros(len(q)), 0
    for a, b in zip(np.array(ARM), np.array(ARM[1:])):
        long = np.linalg.norm(b - a)
        t = np.clip((q - a) @ (b - a) / long**2, 0, 1)
        off = q - a - t[:, None] * (b - a)
        near = np.linalg.norm(off, axis=1) < far
        far = np.where(near, np.linalg.norm(off, axis=1), far)
        down, ahead = np.where(near, start + t * long, down), np.where(near, off[:, 0] / 0.05, ahead)
        start += long
    sharp = lambda x: 4 * np.abs(x - np.floor(x + 0.5)) - 1
    hill = lambda x, at, wide: np.exp(-(((x - at) / wide) ** 2))
    crook = hill(down, 0.275, 0.06) * smooth(-1.3, 0.7, ahead) * sharp((down + 0.010 * ahead) / 0.040)
    cuff = hill(down, 0.440, 0.050) * smooth(0.472, 0.448, down) * sharp((down - 0.012 * ahead) / 0.034)
    top = hill(down, 0.085, 0.05) * sharp((down + 0.030 * ahead) / 0.055)
    around = np.arctan2(s, f)
    belt = hill(u, 1.085, 0.045) * sharp(around * 2.6 + u * 6)
    return np.where((far < 0.085) & (s > 0.19), 0.0075 * crook + 0.006 * cuff + 0.003 * top, 0.005 * belt * (s < 0.185))


class Tailor:
    """Sews garments: soft ones take their weights from the bones around them, hard ones
    follow one bone or what they lie on."""

    def __init__(self, rig, detail=1.0):
        self.rig, self.detail, self.jackets = rig, detail, []

    def soft(self, out, tubes, colour, count, paint=None, voxel=0.0085, material='plain', bone=None, smooth_by=5,
             folds=None):
        full = make('full', *outwards(tubes))
        apply(full, 'REMESH', mode='VOXEL', voxel_size=voxel)
        relax(full, smooth_by, np.ones(len(full.data.vertices)))
        if folds:
            p = points(full)
            p += normals_of(p, triangles(full)) * folds(np.stack([-p[:, 1], p[:, 2], p[:, 0]], 1))[:, None]
            full.data.vertices.foreach_set('co', p.ravel())
            full.data.update()
        low = full.copy()
        low.data = full.data.copy()
        bpy.context.scene.collection.objects.link(low)
        apply(low, 'DECIMATE', ratio=self.detail * count / (2 * len(full.data.polygons)), use_symmetry=True,
              symmetry_axis='X')
        p, t = points(low), triangles(low)
        n = borrowed_normals(full, low, p)
        rgb = np.broadcast_to(col(colour), p.shape).copy()
        q = np.stack([-p[:, 1], p[:, 2], p[:, 0]], 1)
        rgb *= (1 + 0.07 * wobble(p, 0.12, 5))[:, None]
        if paint:
            rgb = paint(q, n, rgb)
        w = {bone: np.ones(len(p))} if bone else weights(low, self.rig)
        out.add(p, t, rgb, n, w, material)
        self.last = (tree(p, t), p, w)
        for o in (full, low):
            bpy.data.objects.remove(o)

    def hard(self, out, shapes, colour, bone=None, bevel=0.003, material='plain', both=False, edge='#8A8474', **more):
        """Without a bone each shape follows the cloth below its middle."""
        for shape in shapes:
            for side in (1, -1) if both else (1,):
                s = shape if side > 0 else mirrored(shape)
                if bone:
                    follow = bone if side > 0 or not both else bone.replace('_left', '_right')
                else:
                    middle = np.mean([tuple(v) for v in s[0]], 0)
                    _, p, w = self.last
                    near = int(np.argmin(((p - middle) ** 2).sum(1)))
                    follow = max((b for b in w), key=lambda b: w[b][near])
                solid(out, [s], colour, material, bevel, edge, weights=follow, **more)

    def on(self, start, way, lift=0.001):
        hit = self.last[0].ray_cast(Vector(start), Vector(way))
        return hit[0] + hit[1] * lift if hit[0] else None

    def band(self, path, width, over, inside, lift=0.007, sunk=0.012):
        """A flat band along (forward, up, side), laid on the outermost of the clothes 'over': so it fits them all.

        'inside' gives a place within the body behind each point."""
        rows, columns = curve(path, 2), 2 + int(width / 0.03)
        at = lambda row: P(row[0], row[2], row[1])
        verts = []
        for i, row in enumerate(rows):
            core = at(inside(*row))
            along = at(rows[min(i + 1, len(rows) - 1)]) - at(rows[max(i - 1, 0)])
            across = along.cross(at(row) - core).normalized() * width / 2
            ways = [(at(row) + across * k - core).normalized() for k in np.linspace(-1, 1, columns)]
            hits = [[tree.ray_cast(core, way)[0] for tree in over] for way in ways]
            far = [max((hit - core).length for hit in found if hit) for found in hits]
            top = [core + way * (f + lift) for way, f in zip(ways, far)]
            verts += [*top, top[-1] - ways[-1] * (lift + sunk), top[0] - ways[0] * (lift + sunk)]
        n, last = columns + 2, len(verts) - columns - 2
        edges = [(k, (k + 1) % n) for k in range(n)]
        faces = [(i + a, i + b, i + n + b, i + n + a) for i in range(0, last, n) for a, b in edges]
        return verts, faces + [tuple(reversed(range(n))), tuple(range(last, last + n))]

    def stripe(self, out, path, width, colour, bone, lift=0.0012):
        """A painted line on the face: (up, side) points, seen from the front."""
        row = curve([(u, s) for u, s in path], 4)
        points, faces = [], []
        for i, (u, s) in enumerate(row):
            d = row[min(i + 1, len(row) - 1)] - row[max(i - 1, 0)]
            d = (
                np.array([-d[1], d[0]])
                / max(np.linalg.norm(d), 1e-6)
                * width
                * math.sin(math.pi * (i + 0.6) / (len(row) + 0.2)) ** 0.5
            )
            for k in (1, -1):
                at = self.on(P(0.3, s + k * d[1], u + k * d[0]), (0, 1, 0), lift)
                points.append(at if at else P(0.08, s, u))
        for i in range(len(row) - 1):
            a = 2 * i
            faces.append((a, a + 1, a + 3, a + 2))
        n = (points[1] - points[0]).cross(points[2] - points[0])
        out.part((points, faces if n.y < 0 else [tuple(reversed(f)) for f in faces]), col(colour), weights=bone)
