"""Shapes from numbers, colours, smoothing, openness to the sky. Shared by everything made here.

Axes are Blender's: x = the animal's left, -y = forward, z = up. P(f, s, u) keeps that in one place. Metres.
"""
import bpy, bmesh, math
import numpy as np
from mathutils import Vector
from mathutils.bvhtree import BVHTree

TAU = 2 * math.pi


def P(f, s, u):
    """A point from forward, side (left is positive) and up."""
    return Vector((s, -f, u))


def col(text):
    """'#C8923F' as linear RGB."""
    c = [int(text[i : i + 2], 16) / 255 for i in (1, 3, 5)]
    return np.array([x / 12.92 if x <= 0.04045 else ((x + 0.055) / 1.055) ** 2.4 for x in c])


def smooth(a, b, x):
    t = np.clip((x - a) / (b - a), 0, 1)
    return t * t * (3 - 2 * t)


def mixed(a, b, t):
    """Colours a and b (one, or one for each vertex) blended by t."""
    t = np.asarray(t, float).reshape(-1, 1)
    return a * (1 - t) + b * t


def wobble(p, size, seed=0):
    """Cheap smooth noise from a few waves, -1 to 1; the same on every machine."""
    rng = np.random.RandomState(seed)
    out = np.zeros(len(p))
    for k in range(6):
        d = rng.normal(size=3)
        out += np.sin(p @ (d / np.linalg.norm(d)) * (TAU / size) * (0.7 + 0.25 * k) + rng.uniform(0, 6.28))
    return out / 4


def reset():
    bpy.ops.wm.read_factory_settings(use_empty=True)


# Shapes: (points, faces) whose corners run anticlockwise seen from outside.


def curve(rows, sub):
    """Catmull-Rom through all columns of a table."""
    r = np.array(rows, float)
    r = np.vstack([2 * r[0] - r[1], r, 2 * r[-1] - r[-2]])
    out = []
    for i in range(1, len(r) - 2):
        a, b, c, d = r[i - 1 : i + 3]
        for t in np.arange(sub) / sub:
            out.append(
                0.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t**3)
            )
    out.append(r[-2])
    return np.array(out)


def loft(sections, seg=24, sub=6, least=0.004):
    """Closed tube through sections (forward, up, side, half width, over, under, squareness).

    'over' points up on a body that runs forward, and forward on a leg that runs down.
    """
    rows = curve(sections, sub)
    rows[:, 3:6] = np.maximum(rows[:, 3:6], least)
    mid = [P(r[0], r[2], r[1]) for r in rows]
    verts, faces = [], []
    for i, r in enumerate(rows):
        along = (mid[min(i + 1, len(mid) - 1)] - mid[max(i - 1, 0)]).normalized()
        over = along.cross(Vector((1, 0, 0))).normalized()
        side = over.cross(along).normalized()
        for k in range(seg):
            a = TAU * k / seg
            c, s, e = math.cos(a), math.sin(a), 2 / r[6]
            x = math.copysign(abs(c) ** e, c) * r[3]
            y = math.copysign(abs(s) ** e, s) * (r[4] if s > 0 else r[5])
            verts.append(mid[i] + side * x + over * y)
    n = len(rows)
    for i in range(n - 1):
        for k in range(seg):
            a, b = i * seg + k, i * seg + (k + 1) % seg
            faces.append((a, b, b + seg, a + seg))
    verts += [mid[0], mid[-1]]
    faces += [((k + 1) % seg, k, n * seg) for k in range(seg)]
    faces += [((n - 1) * seg + k, (n - 1) * seg + (k + 1) % seg, n * seg + 1) for k in range(seg)]
    return verts, faces


def grown(rows, by, pivot):
    """Sections enlarged around a point (forward, up)."""
    return [
        (
            pivot[0] + (r[0] - pivot[0]) * by, pivot[1] + (r[1] - pivot[1]) * by, r[2] * by, r[3] * by, r[4] * by,
            r[5] * by, r[6],
        )
        for r in rows
    ]


def cone(base, tip, width, seg=5, flat=1.0):
    base, tip = Vector(base), Vector(tip)
    axis = (tip - base).normalized()
    a = axis.orthogonal() if abs(axis.x) > 0.9 else axis.cross(Vector((1, 0, 0)))
    a.normalize()
    b = axis.cross(a)
    ring = [base + a * math.cos(t) * width + b * math.sin(t) * width * flat for t in np.arange(seg) * TAU / seg]
    return ring + [tip], [(i, (i + 1) % seg, seg) for i in range(seg)]


def ball(centre, size, stretch=(1, 1, 1), fine=2):
    bm = bmesh.new()
    bmesh.ops.create_icosphere(bm, subdivisions=fine, radius=size)
    out = (
        [Vector(centre) + Vector([a * b for a, b in zip(v.co, stretch)]) for v in bm.verts],
        [tuple(v.index for v in f.verts) for f in bm.faces],
    )
    bm.free()
    return out


def blade(base, along, out, length, width, thick=0.12):
    """A feather or a back plate: thin, thick in the middle, so that its two faces catch the light differently."""
    along, out = Vector(along).normalized(), Vector(out)
    out = (out - along * out.dot(along)).normalized()
    side = along.cross(out)
    rim = [
        Vector(base) + along * length * u + out * width * a
        for u, a in ((0, -0.2), (0.35, -0.5), (0.75, -0.42), (1, 0), (0.78, 0.40), (0.36, 0.5), (0, 0.2))
    ]
    mid, n = Vector(base) + along * length * 0.45, len(rim)
    return (
        rim + [mid + side * width * thick, mid - side * width * thick],
        [(i, (i + 1) % n, n) for i in range(n)] + [((i + 1) % n, i, n + 1) for i in range(n)],
    )


def fin(base, along, out, high, wide, thick=0.10):
    """A back plate that trails like a wave, sharp at its rim."""
    along, out = Vector(along).normalized(), Vector(out)
    out = (out - along * out.dot(along)).normalized()
    side = along.cross(out)
    rim = [
        Vector(base) + along * wide * a + out * high * u
        for a, u in ((-0.5, 0), (-0.36, 0.30), (-0.42, 0.62), (-0.78, 1), (-0.12, 0.80), (0.24, 0.44), (0.46, 0))
    ]
    mid, n = Vector(base) + out * high * 0.40 - along * wide * 0.08, len(rim)
    faces = [(i, (i + 1) % n, n) for i in range(n)] + [((i + 1) % n, i, n + 1) for i in range(n)]
    return rim + [mid - side * wide * thick, mid + side * wide * thick], faces


def mirrored(part):
    return [Vector((-v.x, v.y, v.z)) for v in part[0]], [tuple(reversed(f)) for f in part[1]]


def joined(*parts):
    verts, faces = [], []
    for v, f in parts:
        faces += [tuple(i + len(verts) for i in face) for face in f]
        verts += [Vector(x) for x in v]
    return verts, faces


# Blender's meshes, for what only Blender can do: one skin from many tubes, fewer triangles, weights.


def make(name, *parts):
    verts, faces = joined(*parts)
    mesh = bpy.data.meshes.new(name)
    mesh.from_pydata([tuple(v) for v in verts], [], faces)
    mesh.validate()
    obj = bpy.data.objects.new(name, mesh)
    bpy.context.scene.collection.objects.link(obj)
    return obj


def apply(obj, kind, **values):
    m = obj.modifiers.new(kind, kind)
    for k, v in values.items():
        setattr(m, k, v)
    bpy.context.view_layer.objects.active = obj
    bpy.ops.object.modifier_apply(modifier=m.name)


def points(obj):
    a = np.empty(len(obj.data.vertices) * 3)
    obj.data.vertices.foreach_get('co', a)
    return a.reshape(-1, 3)


def triangles(obj):
    """Three vertex numbers a row; the mesh holds only triangles, or is cut into them here."""
    mesh = obj.data
    mesh.calc_loop_triangles()
    t = np.empty(len(mesh.loop_triangles) * 3, int)
    mesh.loop_triangles.foreach_get('vertices', t)
    return t.reshape(-1, 3)


def normals_of(p, t):
    """Smooth normals, weighted by area, the same in every run."""
    face = np.cross(p[t[:, 1]] - p[t[:, 0]], p[t[:, 2]] - p[t[:, 0]])
    n = np.stack([sum(np.bincount(t[:, c], face[:, k], len(p)) for c in range(3)) for k in range(3)], 1)
    return n / np.maximum(np.linalg.norm(n, axis=1, keepdims=True), 1e-12)


def around(obj, values):
    """The mean of each vertex's neighbours, for any table with one row a vertex."""
    e = np.empty(len(obj.data.edges) * 2, int)
    obj.data.edges.foreach_get('vertices', e)
    a, b = e.reshape(-1, 2).T
    n = len(values)
    total = [np.bincount(a, values[b, k], n) + np.bincount(b, values[a, k], n) for k in range(values.shape[1])]
    return np.stack(total, 1) / np.maximum(np.bincount(e, minlength=n), 1)[:, None]


def relax(obj, rounds, amount):
    """Smoothing that keeps the volume; 'amount' (0 to 1 for each vertex) spares fine places."""
    p = points(obj)
    for i in range(rounds * 2):
        p = p + (around(obj, p) - p) * (0.6 if i % 2 == 0 else -0.57) * amount[:, None]
    obj.data.vertices.foreach_set('co', p.ravel())
    obj.data.update()


def tree(p, t):
    return BVHTree.FromPolygons([tuple(x) for x in p], [tuple(int(i) for i in f) for f in t])


def openness(places, norms, bvh, reach, rays=64):
    """How much of the sky above its surface each place sees within 'reach' metres, 0 to 1."""
    k = np.arange(rays) + 0.5
    r, a = np.sqrt(k / rays), k * 2.399963  # the same cosine-weighted directions for every place
    dirs = np.stack([r * np.cos(a), r * np.sin(a), np.sqrt(1 - k / rays)], 1)
    out = np.empty(len(places))
    for i, (p, n) in enumerate(zip(places, norms)):
        n = Vector(n)
        start = Vector(p) + n * reach * 0.01
        turn = np.array(n.to_track_quat('Z', 'X').to_matrix())
        light = 0.0
        for d in dirs @ turn.T:
            hit = bvh.ray_cast(start, Vector(d), reach)
            light += 1.0 if hit[0] is None else hit[3] / reach
        out[i] = light / rays
    return out
