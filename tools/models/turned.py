"""Parts of things that people make: turned, bevelled, carved. Sections are (forward, up, side) in metres."""
from kit import *
from glb import Surface


def tube(rows, seg=16, height=0.0, side=0.0):
    """A turned part along a barrel from (forward, radius) pairs; equal neighbours give a hard step."""
    verts, faces = [], []
    for f, r in rows:
        verts += [P(f, side + r * math.cos(a), height + r * math.sin(a)) for a in (np.arange(seg) + 0.5) * TAU / seg]
    for i in range(len(rows) - 1):
        faces += [
            (i * seg + k, i * seg + (k + 1) % seg, (i + 1) * seg + (k + 1) % seg, (i + 1) * seg + k) for k in range(seg)
        ]
    return verts, [
        tuple(reversed(f))
        for f in faces + [tuple(reversed(range(seg))), tuple(range((len(rows) - 1) * seg, len(rows) * seg))]
    ]


def box(f0, f1, u0, u1, s0, s1, slant=0.0):
    v = [P(f + (slant if u == u0 else 0), s, u) for f in (f0, f1) for u in (u0, u1) for s in (s0, s1)]
    return v, [(0, 1, 3, 2), (4, 6, 7, 5), (0, 4, 5, 1), (2, 3, 7, 6), (0, 2, 6, 4), (1, 5, 7, 3)]


def knob(f, u, s, r):
    return tube([(f - r * math.cos(a), max(0.0005, r * math.sin(a))) for a in np.linspace(0, math.pi, 7)], 10, u, s)


def peg(a, b, r, seg=10):
    """A round bar between two points (forward, up, side)."""
    a, b = P(a[0], a[2], a[1]), P(b[0], b[2], b[1])
    d = (b - a).normalized()
    x = d.orthogonal().normalized()
    y = d.cross(x)
    ring = [x * math.cos(t) * r + y * math.sin(t) * r for t in np.arange(seg) * TAU / seg]
    return (
        [a + v for v in ring] + [b + v for v in ring],
        [(k, (k + 1) % seg, seg + (k + 1) % seg, seg + k) for k in range(seg)]
        + [tuple(reversed(range(seg))), tuple(range(seg, 2 * seg))],
    )


def pipe(path, seg=8, sub=3):
    """A round tube through (forward, up, side, radius), in any direction."""
    rows = curve(path, sub)
    at = [P(r[0], r[2], r[1]) for r in rows]
    verts, faces, x = [], [], None
    for i, r in enumerate(rows):
        along = (at[min(i + 1, len(at) - 1)] - at[max(i - 1, 0)]).normalized()
        x = (x - along * x.dot(along)).normalized() if x else along.orthogonal().normalized()
        y = along.cross(x)
        verts += [at[i] + (x * math.cos(a) + y * math.sin(a)) * max(r[3], 0.00002) for a in np.arange(seg) * TAU / seg]
    n = len(rows)
    faces = [
        (i * seg + k, i * seg + (k + 1) % seg, (i + 1) * seg + (k + 1) % seg, (i + 1) * seg + k)
        for i in range(n - 1)
        for k in range(seg)
    ]
    return verts, faces + [tuple(reversed(range(seg))), tuple(range((n - 1) * seg, n * seg))]


def outwards(parts):
    """Closed bodies show their outside, whatever order their corners came in."""
    out = []
    for verts, faces in parts:
        c = sum((Vector(v) for v in verts), Vector()) / len(verts)
        total = 0
        for f in faces:
            a = Vector(verts[f[0]])
            for i in range(1, len(f) - 1):
                total += (a - c).dot((Vector(verts[f[i]]) - c).cross(Vector(verts[f[i + 1]]) - c))
        out.append((verts, faces if total > 0 else [tuple(reversed(f)) for f in faces]))
    return out


def solid(surface, parts, colour, material='metal', bevel=0.0, edge=None, carve=None, paint=None, crease=40, **more):
    """Adds parts of one colour. 'bevel' cuts their edges, which are worn lighter;
    'carve' melts them into one: (voxel, triangles)."""
    o = make('solid', *outwards(parts))
    worn = None
    if carve:
        apply(o, 'REMESH', mode='VOXEL', voxel_size=carve[0])
        relax(o, 6, np.ones(len(o.data.vertices)))
        apply(o, 'DECIMATE', ratio=carve[1] / (2 * len(o.data.polygons)), use_symmetry=True, symmetry_axis='X')
    elif bevel:
        for slot in ('face', 'edge'):
            o.data.materials.append(bpy.data.materials.get(slot) or bpy.data.materials.new(slot))
        apply(o, 'BEVEL', width=bevel, segments=1, limit_method='ANGLE', angle_limit=math.radians(38), material=1)
    p, t = points(o), triangles(o)
    polygon = np.empty(len(t), int)
    o.data.loop_triangles.foreach_get('polygon_index', polygon)
    slot = np.array([f.material_index for f in o.data.polygons])[polygon]
    rgb = np.broadcast_to(col(colour), p.shape).copy()
    rgb *= (1 + 0.10 * wobble(p * (0.25, 1, 1), 0.05, 4))[:, None]
    if paint:
        rgb = paint(p, rgb)
    corners = rgb[t]
    if bevel:
        corners[slot == 1] = mixed(corners[slot == 1].reshape(-1, 3), col(edge or '#A9B6BF'), 0.16).reshape(-1, 3, 3)
    bpy.data.objects.remove(o)
    return surface.add(p, t, colour=0, cut=corners, crease=crease, material=material, **more)
