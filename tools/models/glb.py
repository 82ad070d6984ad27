"""Writes models as .glb files in the game's own form.

Nodes have no turn at rest, but for those that others are set on. A skin's joints are the first nodes, in their order.
COLOR_0 is linear colour, and in its alpha how open the place is to the sky. The material's name says how the surface
shines: plain, skin, metal, leaf, glow, water. A mesh's extras hold its hit tags as runs over its triangles: [tag,
count, tag, count ...]; a clip's extras tell whether it loops and which operations it calls when.
"""
import json, struct
from kit import *

FPS = 30
GONE = 0.001  # the scale of what is hidden


def creased(p, t, flat, angle):
    """Normals for each corner: the mean of the faces around it that don't turn away by more than the angle."""
    area = np.linalg.norm(np.cross(p[t[:, 1]] - p[t[:, 0]], p[t[:, 2]] - p[t[:, 0]]), axis=1)
    place = np.unique(np.round(p, 5), axis=0, return_inverse=True)[1].ravel()
    around = {}
    for f, corners in enumerate(place[t]):
        for c in corners:
            around.setdefault(c, []).append(f)
    out, least = np.empty((len(t), 3, 3)), math.cos(math.radians(angle))
    for f, corners in enumerate(place[t]):
        for k, c in enumerate(corners):
            near = [g for g in around[c] if g == f or flat[g] @ flat[f] > least]
            n = (flat[near] * area[near, None]).sum(0)
            out[f, k] = n / max(np.linalg.norm(n), 1e-12)
    return out


class Surface:
    """Triangles with a colour, a tag and weights for each corner. Bones are named."""

    def __init__(self):
        self.p, self.n, self.c, self.w, self.m, self.t, self.uv = [], [], [], [], [], [], []

    def add(self, p, t, colour, normals=None, weights=None, material='plain', tag=0, cut=None, crease=None, uv=None):
        """Points and triangles. Colours: one, one a point, or (in 'cut') one a corner. Without normals it is faceted,
        or smooth across edges that are less sharp than 'crease' degrees. 'uv': places on a picture, from its upper left
        corner.

        'weights' is a bone's name or a table {bone: share of each point}.
        """
        p, t = np.asarray([tuple(x) for x in p], float), np.asarray(t, int)
        colour = np.broadcast_to(np.asarray(colour, float), p.shape)
        flat = np.cross(p[t[:, 1]] - p[t[:, 0]], p[t[:, 2]] - p[t[:, 0]])
        flat /= np.maximum(np.linalg.norm(flat, axis=1, keepdims=True), 1e-12)
        self.p.append(p[t])
        self.n.append(
            creased(p, t, flat, crease)
            if crease
            else np.repeat(flat[:, None], 3, 1)
            if normals is None
            else np.asarray(normals)[t]
        )
        self.c.append(colour[t] if cut is None else cut)
        if isinstance(weights, str):
            weights = {weights: np.ones(len(p))}
        self.w.append({k: v[t] for k, v in (weights or {}).items()})
        self.m += [material] * len(t)
        self.uv.append(np.zeros((len(t), 3, 2)) if uv is None else np.asarray(uv, float)[t])
        self.t.append(np.broadcast_to(np.asarray(tag, int), len(t)))
        return self

    @staticmethod
    def of(others):
        """One surface from several whose openness is known."""
        s = Surface()
        for o in others:
            s.p += o.p
            s.n += o.n
            s.c += o.c
            s.w += o.w
            s.m += o.m
            s.t += o.t
            s.uv += o.uv
        s.open = np.concatenate([o.open for o in others])
        return s

    def part(self, shape, colour, rounded=False, **more):
        """A shape of kit.py."""
        verts, faces = shape
        t = np.array([(f[0], f[i], f[i + 1]) for f in faces for i in range(1, len(f) - 1)], int)
        p = np.array([tuple(v) for v in verts], float)
        return self.add(p, t, colour, normals_of(p, t) if rounded else None, **more)

    def count(self):
        return sum(len(x) for x in self.p)

    def arrays(self, bones):
        p, n, c = (np.concatenate(x) for x in (self.p, self.n, self.c))
        w = np.zeros((len(p), 3, len(bones)))
        at = 0
        for some, part in zip(self.w, self.p):
            for name, share in some.items():
                w[at : at + len(part), :, bones.index(name)] = share
            at += len(part)
        return p, n, c, w, np.array(self.m), np.concatenate(self.t)

    def open_up(self, reach, also=(), floor=0.0, rays=64):
        """Works out how open each corner is to the sky; call it when all is added.
        'also': surfaces that stand around."""
        every = np.concatenate([x for s in (self, *also) for x in s.p])
        bvh = tree(every.reshape(-1, 3), np.arange(len(every) * 3).reshape(-1, 3))
        p, n = np.concatenate(self.p).reshape(-1, 3), np.concatenate(self.n).reshape(-1, 3)
        key = np.round(np.hstack([p, n * 0.1]), 3) + 0.0
        _, first, which = np.unique(key, axis=0, return_index=True, return_inverse=True)
        found = openness(p[first], n[first], bvh, reach, rays)
        self.open = (floor + (1 - floor) * smooth(0.15, 0.95, found))[which.ravel()].reshape(-1, 3)
        return self


def turned(p):
    """Blender's axes to glTF's, for points; quaternions below."""
    p = np.asarray(p, float)
    return np.stack([p[..., 0], p[..., 2], -p[..., 1]], -1)


class Model:
    def __init__(self, name):
        self.name, self.nodes, self.clips = name, [], []

    def node(self, name, at=(0, 0, 0), parent=None, surface=None, skinned=False, bone=False, hidden=False, turn=None):
        """'at' is in the model's own space, whatever the parent. Add the bones first.
        What is hidden waits for a clip."""
        self.nodes.append(
            dict(
                name=name, at=np.array(tuple(at), float), parent=parent, surface=surface, skinned=skinned, bone=bone,
                hidden=hidden, turn=turn,
            )
        )

    def place(self, name):
        return next(n['at'] for n in self.nodes if n['name'] == name)

    def clip(self, name, tracks, loop=False, calls=(), exact=(), hidden={}):
        """tracks: {node: (turns or None, places or None)}, a row a frame, against the parent node.

        'exact': what feet hang on. 'hidden': {node: yes or no, each frame}.
        """
        self.clips.append((name, tracks, loop, calls, exact, hidden))

    def write(self, path):
        self.json = dict(
            asset=dict(version='2.0', generator='tools/models'), scene=0, nodes=[], meshes=[], materials=[],
            accessors=[], bufferViews=[],
        )
        self.data, self.shared = bytearray(), {}
        names = [n['name'] for n in self.nodes]
        assert len(set(names)) == len(names), 'two nodes of one name'
        bones = [n['name'] for n in self.nodes if n['bone']]
        for n in self.nodes:
            at = n['at'] - (self.place(n['parent']) if n['parent'] else 0)
            out = dict(name=n['name'])
            if np.abs(at).max() > 1e-6:
                out['translation'] = [round(float(x), 5) + 0.0 for x in turned(at)]
            if n['turn']:  # as glTF has it: x y z w
                out['rotation'] = n['turn']
            if n['hidden']:
                out['scale'] = [GONE] * 3
            children = [i for i, m in enumerate(self.nodes) if m['parent'] == n['name']]
            if children:
                out['children'] = children
            if n['surface']:
                out['mesh'] = self.mesh(n, bones)
                if n['skinned']:
                    out['skin'] = 0
            self.json['nodes'].append(out)
        self.json['scenes'] = [dict(name=self.name, nodes=[i for i, n in enumerate(self.nodes) if not n['parent']])]
        if bones:
            back = np.tile(np.eye(4, dtype='<f4'), (len(bones), 1, 1))
            back[:, 3, :3] = [-turned(self.place(b)) for b in bones]  # rows are glTF's columns
            self.json['skins'] = [
                dict(
                    joints=[names.index(b) for b in bones],
                    inverseBindMatrices=self.numbers(back.reshape(-1, 16), 'MAT4'),
                )
            ]
        for clip in self.clips:
            self.animation(names, *clip)
        self.json['buffers'] = [dict(byteLength=len(self.data))]
        text = json.dumps({k: v for k, v in self.json.items() if v != []}, separators=(',', ':')).encode()
        text += b' ' * (-len(text) % 4)
        with open(path, 'wb') as f:
            f.write(struct.pack('<4sII', b'glTF', 2, 28 + len(text) + len(self.data)))
            f.write(
                struct.pack('<I4s', len(text), b'JSON')
                + text
                + struct.pack('<I4s', len(self.data), b'BIN\0')
                + self.data
            )
        return 28 + len(text) + len(self.data)

    def numbers(self, a, kind, normalized=False, bounds=False):
        a = np.ascontiguousarray(a)
        code = {'f4': 5126, 'u1': 5121, 'u2': 5123, 'i2': 5122, 'u4': 5125}[a.dtype.str[1:]]
        key = (a.tobytes(), kind, code)
        if key in self.shared:
            return self.shared[key]
        self.data += b'\0' * (-len(self.data) % 4)
        self.json['bufferViews'].append(dict(buffer=0, byteOffset=len(self.data), byteLength=a.nbytes))
        self.data += a.tobytes()
        out = dict(bufferView=len(self.json['bufferViews']) - 1, componentType=code, count=len(a), type=kind)
        if normalized:
            out['normalized'] = True
        if bounds:
            b = a.reshape(len(a), -1)
            out['min'], out['max'] = [float(x) for x in b.min(0)], [float(x) for x in b.max(0)]
        self.json['accessors'].append(out)
        self.data += b'\0' * (-len(self.data) % 4)
        self.shared[key] = len(self.json['accessors']) - 1
        return self.shared[key]

    def mesh(self, node, bones):
        s = node['surface']
        p, n, c, w, m, tags = s.arrays(bones if node['skinned'] else [])
        if not node['skinned']:
            p = p - node['at']
        wide = np.concatenate([c, s.open[..., None]], 2)
        corner = [np.round(turned(p), 5) + 0.0, np.round(turned(n), 3) + 0.0, np.round(np.clip(wide, 0, 1) * 65535)]
        uv = np.concatenate(s.uv)
        corner.append(uv)
        if node['skinned']:
            four = np.argsort(-w, 2, kind='stable')[..., :4]
            share = np.take_along_axis(w, four, 2)
            share = np.round(share / share.sum(2, keepdims=True) * 255)
            share[..., 0] += 255 - share.sum(2)  # they must add up exactly
            four[share == 0] = 0
            corner += [four, share]
        runs, parts = [], []
        for material in dict.fromkeys(s.m):
            mine = np.nonzero(m == material)[0]
            mine = mine[np.argsort(tags[mine], kind='stable')]
            for tag in tags[mine]:
                if runs and runs[-2] == tag:
                    runs[-1] += 1
                else:
                    runs += [int(tag), 1]
            rows = np.hstack([x[mine].reshape(len(mine) * 3, -1) for x in corner])
            _, first, which = np.unique(rows, axis=0, return_index=True, return_inverse=True)
            order = np.argsort(first)  # keep the order of the triangles
            rank = np.empty(len(order), int)
            rank[order] = np.arange(len(order))
            rows, index = rows[first[order]], rank[which.ravel()]
            known = [x['name'] for x in self.json['materials']]
            if material not in known:
                self.json['materials'].append(
                    dict(
                        name=material,
                        doubleSided=material == 'leaf',
                        pbrMetallicRoughness=dict(
                            metallicFactor=0, roughnessFactor=0.4 if material == 'metal' else 0.9
                        ),
                    )
                )
                known.append(material)
            a = dict(
                POSITION=self.numbers(rows[:, :3].astype('<f4'), 'VEC3', bounds=True),
                NORMAL=self.numbers(rows[:, 3:6].astype('<f4'), 'VEC3'),
                COLOR_0=self.numbers(rows[:, 6:10].astype('<u2'), 'VEC4', True),
            )
            if rows[:, 10:12].any():
                a['TEXCOORD_0'] = self.numbers(rows[:, 10:12].astype('<f4'), 'VEC2')
            if node['skinned']:
                a['JOINTS_0'] = self.numbers(rows[:, 12:16].astype('u1'), 'VEC4')
                a['WEIGHTS_0'] = self.numbers(rows[:, 16:20].astype('u1'), 'VEC4', True)
            parts.append(
                dict(
                    attributes=a,
                    indices=self.numbers(index.astype('<u2' if len(rows) < 65535 else '<u4'), 'SCALAR'),
                    material=known.index(material),
                )
            )
        out = dict(name=node['name'], primitives=parts)
        if any(runs[::2]):
            out['extras'] = dict(tags=runs)
        self.json['meshes'].append(out)
        return len(self.json['meshes']) - 1

    def animation(self, names, name, tracks, loop, calls, exact, hidden):
        out = dict(name=name, channels=[], samplers=[], extras=dict(loop=loop))
        if calls:
            out['extras']['calls'] = [[round(t, 3), *call] for t, *call in sorted(calls)]
        for node, (turns, places) in tracks.items():
            if turns is not None:
                q = np.array([tuple(x) for x in turns], float)  # w x y z
                q = np.stack([q[:, 1], q[:, 3], -q[:, 2], q[:, 0]], 1)
                self.track(out, names.index(node), 'rotation', q, [0, 0, 0, 1], 0.0001 if node in exact else 0.0006)
            if places is not None:
                parent = next(n['parent'] for n in self.nodes if n['name'] == node)
                rest = turned(self.place(node) - (self.place(parent) if parent else 0))
                self.track(out, names.index(node), 'translation', turned(places), rest, 0.0005)
        for node, gone in hidden.items():
            keep = [i for i in range(len(gone)) if i == 0 or gone[i] != gone[i - 1]] + [len(gone) - 1]
            self.channel(
                out, names.index(node), 'scale', keep, np.where(gone, GONE, 1.0)[keep, None].repeat(3, 1), 'STEP'
            )
        self.json.setdefault('animations', []).append(out)

    def track(self, out, node, path, values, rest, slack):
        """Leaves out what stays at rest, and keys that a straight line between their neighbours gives as well."""
        if np.abs(values - rest).max() < (1e-4 if path == 'translation' else 1e-5):
            return
        keep, last = [0], 0
        for i in range(2, len(values)):
            t = (np.arange(last + 1, i) - last)[:, None] / (i - last)
            if np.abs(values[last + 1 : i] - (values[last] * (1 - t) + values[i] * t)).max() > slack:
                last = i - 1
                keep.append(last)
        if len(values) > 1:
            keep.append(len(values) - 1)
        self.channel(out, node, path, keep, np.round(values[keep], 5) + 0, 'LINEAR')

    def channel(self, out, node, path, frames, values, blend):
        times = self.numbers((np.array(frames) / FPS).astype('<f4'), 'SCALAR', bounds=True)
        values = self.numbers(values.astype('<f4'), 'VEC4' if path == 'rotation' else 'VEC3')
        sampler = dict(input=times, output=values)
        out['samplers'].append(sampler if blend == 'LINEAR' else dict(sampler, interpolation=blend))
        out['channels'].append(dict(sampler=len(out['samplers']) - 1, target=dict(node=node, path=path)))
