"""Builds an animal's body from its numbers: tubes, one skin, fewer triangles, marks, bones, weights, colours."""
from kit import *
from glb import Surface
import parts


def scaled(beast):
    """Animals are drawn at any size; 'scale' brings everything to metres."""
    k = beast['scale']
    rows = lambda part: [tuple(x * k for x in r[:6]) + tuple(r[6:]) for r in part]
    joints = lambda part: [tuple(x * k for x in j) for j in part]
    return dict(
        beast,
        middle=[rows(x) for x in beast['middle']],
        jaw=rows(beast['jaw']),
        sides=[rows(x) for x in beast['sides']],
        crests=[rows(x) for x in beast.get('crests', ())],
        chains=[(n, up, joints(j)) for n, up, j in beast['chains']],
        bands=[(f * k, w * k, d, lean * k) for f, w, d, lean in beast['bands']],
        voxel=beast['voxel'] * k,
        fine_from=beast['fine_from'] * k,
    )


def build(beast):
    """One skin from overlapping tubes: the full mesh, and the light one that the game gets."""
    k = beast['scale']
    tubes = [loft(s, least=0.004 * k) for s in beast['middle']]
    tubes += [loft(s, 16, least=0.004 * k) for s in beast['crests']]
    for s in beast['sides']:
        p = loft(s, 16, least=0.004 * k)
        tubes += [p, mirrored(p)]
    full = make('full', *tubes)
    apply(full, 'REMESH', mode='VOXEL', voxel_size=beast['voxel'])
    p = points(full) / k
    spare = 1 - 0.75 * smooth(beast['fine_from'] / k - 0.2, beast['fine_from'] / k + 0.1, -p[:, 1])
    relax(full, 14, spare * (0.25 + 0.75 * smooth(0.1, 0.6, p[:, 2])))

    # Fewer triangles, fewest where nobody looks: the group holds how much a place may lose.
    low = full.copy()
    low.data = full.data.copy()
    bpy.context.scene.collection.objects.link(low)
    p = points(low) / k
    keep = np.maximum(
        smooth(beast['fine_from'] / k - 0.2, beast['fine_from'] / k + 0.15, -p[:, 1]), smooth(0.5, 0.2, p[:, 2]) * 0.5
    )
    g = low.vertex_groups.new(name='keep')
    for level in range(11):
        g.add([int(i) for i in np.nonzero(np.round(keep * 10) == level)[0]], 1 - 0.095 * level, 'REPLACE')
    apply(
        low, 'DECIMATE', ratio=beast['triangles'] / (2 * len(full.data.polygons)), vertex_group='keep',
        vertex_group_factor=beast.get('spare', 0.05), use_symmetry=True, symmetry_axis='X',
    )
    low.vertex_groups.clear()
    bvh = tree(points(full), triangles(full))  # collapsing leaves folds: even out, lie down on the full skin
    for _ in range(3):
        p = 0.5 * points(low) + 0.5 * around(low, points(low))
        low.data.vertices.foreach_set('co', np.array([bvh.find_nearest(v)[0] for v in p]).ravel())
    low.data.update()
    return full, low, cut_bands(low, beast)


def core_line(beast):
    """Rows of (forward, up, side, half width, over, under, squareness) with the direction along, body and skull."""
    rows, way = [], []
    for part in beast['middle'][:2]:
        c = curve(part, 12)
        d = np.gradient(c[:, :2], axis=0)
        rows.append(c)
        way.append(d / np.linalg.norm(d, axis=1)[:, None])
    return np.vstack(rows), np.vstack(way)


def wedge(bm, mark, tip, ends):
    """Cuts a wedge through the mesh, from its tip to two ends (all forward, up), and marks the faces inside."""
    tip, ends = P(tip[0], 0, tip[1]), [P(e[0], 0, e[1]) for e in ends]
    out = (ends[0] + ends[1]) / 2 - tip
    long = out.length
    out.normalize()
    walls = [(e - tip).normalized().cross(Vector((1, 0, 0))) for e in ends]
    walls = [w if w.dot(o - tip) > 0 else -w for w, o in zip(walls, reversed(ends))]  # pointing inwards
    flat = lambda v: Vector((0, v.y, v.z)) - tip
    wide = (ends[0] - ends[1]).length
    for w in walls:
        near = [
            f
            for f in bm.faces
            if any(-0.05 < flat(v.co).dot(out) < long * 1.1 for v in f.verts)
            and abs(flat(f.calc_center_median()).dot(w)) < wide + 0.2
        ]
        geom = list(
            dict.fromkeys([*near, *(e for f in near for e in f.edges), *(v for f in near for v in f.verts)])
        )  # no set: order
        bmesh.ops.bisect_plane(bm, geom=geom, plane_co=tip, plane_no=w, dist=0.004)
    for f in bm.faces:
        d = flat(f.calc_center_median())
        if 0 < d.dot(out) < long * 1.1 and all(d.dot(w) > 0 for w in walls):
            f[mark] = 1


def cut_bands(low, beast):
    """Crisp stripes with few triangles: painted ones would smear between far points.
    Returns which triangles are dark."""
    rows, way = core_line(beast)
    bm = bmesh.new()
    bm.from_mesh(low.data)
    mark = bm.faces.layers.int.new('mark')
    for f, width, depth, lean in beast['bands']:
        k = int(np.argmin(abs(rows[:, 0] - f)))
        c, a = rows[k], way[k]
        over = np.array([-a[1], a[0]])
        top = c[:2] + over * c[4] * 1.1
        wedge(
            bm, mark, c[:2] + over * (c[4] - (c[4] + c[5]) * depth) - a * lean,
            (top - a * width / 2, top + a * width / 2),
        )
    bmesh.ops.triangulate(bm, faces=bm.faces[:])
    dark = np.array([f[mark] for f in bm.faces], bool)
    bm.to_mesh(low.data)
    bm.free()
    return dark


class Rig:
    """Bones in the order parents first: name, parent, where they start and end."""

    def __init__(self, chains):
        self.names, self.up, self.at, self.end = [], {}, {}, {}
        for name, parent, joints in chains:
            for side in ('_left', '_right') if name.endswith('*') else ('',):
                stem, sign, up = (
                    name.rstrip('*'),
                    -1 if side == '_right' else 1,
                    (parent or '').replace('*', side) or None,
                )
                for i in range(len(joints) - 1):
                    n = stem + (str(i + 1) if len(joints) > 2 else '') + side
                    self.names.append(n)
                    self.up[n] = up
                    self.at[n], self.end[n] = (P(f, s * sign, u) for f, u, s in joints[i : i + 2])
                    up = n

    def below(self, name):
        return [n for n in self.names if n == name or self.up[n] and name in self.line(n)]

    def line(self, name):
        out = []
        while name:
            out.append(name)
            name = self.up[name]
        return out


def weights(low, rig, size=0):
    """Weights by heat, at most four bones for each vertex, blended with the neighbours: {bone: share of each point}.

    'size' is given for animals: their flanks follow the hips more than the legs."""
    arm = bpy.data.armatures.new('rig')
    obj = bpy.data.objects.new('rig', arm)
    bpy.context.scene.collection.objects.link(obj)
    bpy.context.view_layer.objects.active = obj
    bpy.ops.object.mode_set(mode='EDIT')
    for n in rig.names:
        b = arm.edit_bones.new(n)
        b.head, b.tail = rig.at[n], rig.end[n]
        if rig.up[n]:
            b.parent = arm.edit_bones[rig.up[n]]
    for n in rig.names:
        if n in ('root', 'jaw') or n.startswith('sail'):  # parts of their own
            arm.edit_bones[n].use_deform = False
    bpy.ops.object.mode_set(mode='OBJECT')
    bpy.ops.object.select_all(action='DESELECT')
    low.select_set(True)
    obj.select_set(True)
    bpy.context.view_layer.objects.active = obj
    bpy.ops.object.parent_set(type='ARMATURE_AUTO')
    names = [g.name for g in low.vertex_groups]
    w = np.zeros((len(low.data.vertices), len(names)))
    for v in low.data.vertices:
        for g in v.groups:
            w[v.index, g.group] = g.weight
    bare = np.nonzero(w.sum(1) == 0)[0]
    if len(bare):
        print('vertices without a bone:', len(bare))
        w[bare, names.index('hips')] = 1
    for _ in range(2):
        w = 0.5 * w + 0.5 * around(low, w)
    up = points(low)[:, 2]
    for k, n in enumerate(names):  # a striding thigh must not drag the back along
        if size and rig.up[n] in ('hips', 'spine3') and n.endswith(('_left', '_right')):
            part = w[:, k] * 0.9 * smooth(rig.at[n].z - 0.12 * size, rig.at[n].z + 0.28 * size, up)
            w[:, k] -= part
            w[:, names.index(rig.up[n])] += part
    w[w < np.sort(w, 1)[:, -4:-3]] = 0
    w[w < 0.01] = 0
    w /= w.sum(1, keepdims=True)
    return {n: w[:, k] for k, n in enumerate(names) if w[:, k].any()}


def place_on_body(beast, p, n):
    """How high a place lies on the body's section: 0 belly, 1 back; limbs are paler inside."""
    q = np.stack([-p[:, 1], p[:, 0], p[:, 2]], 1)  # forward, side, up
    core, way = core_line(beast)
    which = np.argmin((q[:, :1] - core[None, :, 0]) ** 2 + (q[:, 2:] - core[None, :, 1]) ** 2, 1)
    c, along = core[which], way[which]
    rise = -(q[:, 0] - c[:, 0]) * along[:, 1] + (q[:, 2] - c[:, 1]) * along[:, 0]
    up = 0.5 + 0.5 * np.clip(np.where(rise > 0, rise / c[:, 4], rise / c[:, 5]), -1, 1)
    trunk = make('trunk', *[loft(s) for s in beast['middle']])
    inner = tree(points(trunk), triangles(trunk))
    bpy.data.objects.remove(trunk)
    near = [inner.find_nearest(v) for v in p]
    limb = smooth(0.0, 0.12 * beast['scale'], np.array([(Vector(v) - h[0]).dot(h[1]) for v, h in zip(p, near)]))
    return q, up * (1 - limb) + limb * (0.48 + 0.14 * np.sign(p[:, 0]) * n[:, 0] + 0.08 * n[:, 2])


def borrowed_normals(full, low, p):
    """The light mesh takes the normals of the full one, so that its few triangles do not show."""
    q, t = points(full), triangles(full)
    fine, skin = normals_of(q, t), tree(q, t)
    out = np.empty((len(p), 3))
    for i, v in enumerate(p):
        ring = t[skin.find_nearest(v)[2]]
        share = 1 / (np.linalg.norm(q[ring] - v, axis=1) + 1e-4)
        out[i] = (fine[ring] * share[:, None]).sum(0)
    return out / np.linalg.norm(out, axis=1, keepdims=True)


def palate(beast, rig, w, q, n):
    """How far each place is roof of the mouth: what the jaw covers."""
    jaw = curve(beast['jaw'], 8)
    f = q[:, 0]
    wide = np.interp(f, jaw[:, 0], jaw[:, 3], left=0, right=0)
    above = q[:, 2] - np.interp(f, jaw[:, 0], jaw[:, 1])
    inside = smooth(1.0, 0.8, np.abs(q[:, 1]) / np.maximum(wide, 1e-6)) * (above > -0.3 * wide) * (above < 1.2 * wide)
    return inside * smooth(-0.35, -0.7, n[:, 2]) * w.get('head', np.zeros(len(q)))


def skin_of(beast):
    """Skin, jaw and hard parts as one surface, and the bones."""
    k = beast['scale']
    full, low, dark = build(beast)
    rig = Rig(beast['chains'])
    w = weights(low, rig, k)
    p, t = points(low), triangles(low)
    n = borrowed_normals(full, low, p)
    q, up = place_on_body(beast, p, n)
    rgb = beast['skin'](q / k, n, up)
    rgb = mixed(rgb, col(parts.MOUTH), palate(beast, rig, w, q, n))
    corners = rgb[t]
    corners[dark] = mixed(rgb, np.tile(col(beast['band']), (len(rgb), 1)), 0.92)[t[dark]]
    head = sum(w[b] for b in rig.below('head') + [rig.up['head']] if b in w)
    surface = Surface().add(p, t, rgb, n, w, 'skin', np.where(head[t].mean(1) > 0.5, 3, 2), cut=corners)
    parts.dress(surface, beast, rig, tree(points(full), triangles(full)), w, p, tree(p, t))
    surface.open_up(0.9 * k)
    bpy.data.objects.remove(full)
    return rig, surface, p, w
