#!/usr/bin/env python3
"""Makes models small: pack.py <file.glb>... after they were written; with --open first, it makes them plain again, for
Blender and other programs that can't read packed ones.

Packed are glTF's own extensions EXT_meshopt_compression and KHR_mesh_quantization: lists of one kind stand together and
are coded as one. What changes is below what can be seen:
places      lie on a grid, 4 mm in a landscape, finer the smaller a thing is
normals     10 bits; faceted shapes have none, since their triangles tell them
colours     their roots with 8 bits ("colours": "roots" in the asset's extras), finer in the dark as the eye is
clips       have a key for each of the 30 frames a second, or only a first and a last one
"""
import ctypes, json, math, os, struct, sys
import numpy as np

PACKED, SMALL = 'EXT_meshopt_compression', 'KHR_mesh_quantization'
KINDS = {5120: 'i1', 5121: 'u1', 5122: '<i2', 5123: '<u2', 5125: '<u4', 5126: '<f4'}
WIDTHS = dict(SCALAR=1, VEC2=2, VEC3=3, VEC4=4, MAT4=16)
FPS = 30
library = None


def call(name, *given):
    """A function of the library, which takes lists and counts."""
    global library
    library = library or ctypes.CDLL('libmeshoptimizer.so')
    work = getattr(library, 'meshopt_' + name)
    work.restype = ctypes.c_size_t
    place = lambda x: x.ctypes.data_as(ctypes.c_void_p)
    return work(*(place(x) if isinstance(x, np.ndarray) else ctypes.c_size_t(x) for x in given))


def coded(rows, mode):
    count, step = len(rows), rows.nbytes // len(rows)
    if mode == 'TRIANGLES':
        rows = rows.astype('<u4')
        out = np.empty(call('encodeIndexBufferBound', count, count), 'u1')
        return out[: call('encodeIndexBuffer', out, len(out), rows, count)].tobytes()
    out = np.empty(call('encodeVertexBufferBound', count, step), 'u1')
    return out[: call('encodeVertexBuffer', out, len(out), rows, count, step)].tobytes()


def decoded(data, view):
    count, step = view['count'], view['byteStride']
    data, out = np.frombuffer(data, 'u1'), np.zeros(count * step, 'u1')
    decode = 'decodeIndexBuffer' if view['mode'] == 'TRIANGLES' else 'decodeVertexBuffer'
    assert call(decode, out, count, step, data, len(data)) & 0xFFFFFFFF == 0, 'is damaged'
    for name, short in dict(OCTAHEDRAL='Oct', QUATERNION='Quat', EXPONENTIAL='Exp').items():
        if view.get('filter') == name:
            call('decodeFilter' + short, out, count, step)
    return out.tobytes()


class Glb:
    """A file's lists, packed or not."""

    def __init__(self, path):
        data = open(path, 'rb').read()
        long = int.from_bytes(data[12:16], 'little')
        self.json, self.data, self.opened = json.loads(data[20 : 20 + long]), data[28 + long :], {}

    def numbers(self, i):
        accessor = self.json['accessors'][i]
        number = accessor['bufferView']
        view = self.json['bufferViews'][number]
        if number not in self.opened:
            packed = view.get('extensions', {}).get(PACKED)
            stored = packed or view
            start = stored.get('byteOffset', 0)
            data = self.data[start : start + stored['byteLength']]
            self.opened[number] = decoded(data, packed) if packed else data
        kind, width = np.dtype(KINDS[accessor['componentType']]), WIDTHS[accessor['type']]
        steps = view.get('byteStride', kind.itemsize * width), kind.itemsize
        out = np.ndarray((accessor['count'], width), kind, self.opened[number], accessor.get('byteOffset', 0), steps)
        return out / np.iinfo(kind).max if accessor.get('normalized') else out


class Lists:
    """The lists of a new file. Those of one 'group' stand together."""

    def __init__(self):
        self.accessors, self.groups, self.known = [], {}, {}

    def add(self, stored, kind, type, group=None, bounds=None, normalized=False, **how):
        """'stored' as it is coded; kind and type are what a reader finds."""
        stored = np.ascontiguousarray(stored)
        key = (stored.tobytes(), kind, type, group)
        if key not in self.known:
            parts, _ = self.groups.setdefault(group or len(self.groups), ([], how))
            out = dict(bufferView=list(self.groups).index(group or len(self.groups) - 1))
            if parts:
                out['byteOffset'] = sum(x.nbytes for x in parts)
            out.update(componentType=kind, count=len(stored), type=type)
            if normalized:
                out['normalized'] = True
            if bounds is not None:
                out['min'], out['max'] = [[float(x) for x in np.float32(b)] for b in (bounds.min(0), bounds.max(0))]
            parts.append(stored)
            self.known[key] = len(self.accessors)
            self.accessors.append(out)
        return self.known[key]

    def write(self, path, file):
        """Lists without a mode stay as they are."""
        data, views, whole = bytearray(), [], 0
        for parts, how in self.groups.values():
            rows = np.concatenate(parts)
            step, vertices = rows.nbytes // len(rows), how.pop('vertices', False)
            bytes = coded(rows, how['mode']) if how else rows.tobytes()
            place = dict(buffer=0, byteOffset=len(data), byteLength=len(bytes))
            view = dict(buffer=1, byteOffset=whole, byteLength=rows.nbytes) if how else place
            if vertices:
                view['byteStride'] = step
            if how:
                view['extensions'] = {PACKED: dict(place, byteStride=step, count=len(rows), **how)}
                whole += rows.nbytes + -rows.nbytes % 4
            views.append(view)
            data += bytes + b'\0' * (-len(bytes) % 4)
        file.update(accessors=self.accessors, bufferViews=views, buffers=[dict(byteLength=len(data))])
        if whole:
            file['buffers'].append(dict(byteLength=whole, extensions={PACKED: dict(fallback=True)}))
            file['extensionsUsed'] = file['extensionsRequired'] = [PACKED, SMALL]
        text = json.dumps(file, separators=(',', ':')).encode()
        text += b' ' * (-len(text) % 4)
        with open(path, 'wb') as f:
            f.write(struct.pack('<4sIIII', b'glTF', 2, 28 + len(text) + len(data), len(text), 0x4E4F534A) + text)
            f.write(struct.pack('<II', len(data), 0x004E4942) + data)
        return 28 + len(text) + len(data)


def on_grid(places, step):
    """Whole numbers of steps, a power of two, in the form of the filter EXPONENTIAL; and what a reader finds."""
    whole = np.round(places / 2.0**step)
    assert np.abs(whole).max() < 2**23, 'a place is too far away'
    return (whole.astype('<i4') & 0xFFFFFF).astype('<u4') | np.uint32((step & 255) << 24), whole * 2.0**step


def unit(v):
    return v / np.maximum(np.linalg.norm(v, axis=-1, keepdims=True), 1e-12)


def is_faceted(places, normals, triangles):
    """Whether the triangles tell all normals: on 99 % of the surface they differ by less than a degree."""
    corner = places[triangles]
    across = np.cross(corner[:, 1] - corner[:, 0], corner[:, 2] - corner[:, 0])
    area = np.linalg.norm(across, axis=1)
    same = (unit(normals)[triangles] * unit(across)[:, None]).sum(2).min(1) > math.cos(math.radians(1))
    return area[same].sum() > 0.99 * area.sum()


def in_order(triangles, cuts, count):
    """For the card's cache, within each run of a tag. Faceted landscapes share no vertices and keep their order."""
    if count > 1.5 * len(triangles):
        return triangles
    out = []
    for run in np.split(triangles, cuts):
        run = np.ascontiguousarray(run, '<u4')
        better = np.empty_like(run)
        if len(run):
            call('optimizeVertexCache', better, run, run.size, count)
        out.append(better)
    return np.concatenate(out)


def pack_part(was, part, lists, cuts):
    attributes = {name: was.numbers(i) for name, i in part['attributes'].items()}
    triangles = was.numbers(part['indices']).reshape(-1, 3)
    triangles = in_order(triangles, cuts, len(attributes['POSITION']))
    _, first, place = np.unique(triangles, return_index=True, return_inverse=True)
    used = triangles.ravel()[np.sort(first)]  # vertices as the triangles come to them
    rank = np.empty(len(first), int)
    rank[np.argsort(first)] = np.arange(len(first))
    triangles = rank[place.ravel()].reshape(-1, 3)
    out = {}
    for name, rows in attributes.items():
        rows, how = rows[used], dict(group=name, mode='ATTRIBUTES', vertices=True)
        if name == 'POSITION':
            size = math.floor(math.log2(max(np.abs(rows).max(), 1e-3)))
            stored, places = on_grid(rows.astype(float), min(size - 14, max(size - 22, -8)))
            out[name] = lists.add(stored, 5126, 'VEC3', bounds=places, filter='EXPONENTIAL', **how)
        elif name == 'NORMAL':
            if is_faceted(places, rows, triangles):
                continue
            four, stored = np.zeros((len(rows), 4), '<f4'), np.empty((len(rows), 4), '<i2')
            four[:, :3] = unit(rows.astype(float))
            call('encodeFilterOct', stored, len(rows), 8, 10, four)
            out[name] = lists.add(stored, 5122, 'VEC3', normalized=True, filter='OCTAHEDRAL', **how)
        elif name == 'COLOR_0':
            out[name] = lists.add(np.round(np.sqrt(rows) * 255).astype('u1'), 5121, 'VEC4', normalized=True, **how)
        elif name == 'WEIGHTS_0':
            out[name] = lists.add(np.round(rows * 255).astype('u1'), 5121, 'VEC4', normalized=True, **how)
        else:
            kind = dict(JOINTS_0=5121, TEXCOORD_0=5126)[name]
            out[name] = lists.add(rows.astype(KINDS[kind]), kind, f'VEC{rows.shape[1]}', **how)
    kind = 5123 if len(used) < 65535 else 5125
    corners = triangles.reshape(-1, 1).astype(KINDS[kind])
    return dict(part, attributes=out, indices=lists.add(corners, kind, 'SCALAR', mode='TRIANGLES'))


def pack_track(was, sampler, path, lists):
    times, values = (was.numbers(sampler[x]).astype(float) for x in ('input', 'output'))
    frames = np.round(times.ravel() * FPS).astype(int)
    if path == 'rotation':
        for k in range(1, len(values)):
            values[k] *= 1 if values[k] @ values[k - 1] >= 0 else -1
    if len(frames) > 2 and 'interpolation' not in sampler:  # so tracks share their times
        every = np.arange(frames[-1] + 1)
        values = np.stack([np.interp(every, frames, x) for x in values.T], 1)
        frames = every
    moments = (frames[:, None] / FPS).astype('<f4')
    times = lists.add(moments, 5126, 'SCALAR', 'times', moments, mode='ATTRIBUTES')
    if path == 'rotation':
        stored = np.empty((len(values), 4), '<i2')
        call('encodeFilterQuat', stored, len(values), 8, 13, unit(values).astype('<f4'))
        how = dict(kind=5122, type='VEC4', normalized=True, filter='QUATERNION')
    else:
        stored, how = on_grid(values, -13)[0], dict(kind=5126, type='VEC3', filter='EXPONENTIAL')
    return dict(sampler, input=times, output=lists.add(stored, group=path, mode='ATTRIBUTES', **how))


def pack(path):
    was, lists = Glb(path), Lists()
    file = was.json
    if 'extensionsRequired' in file:  # packed already
        return os.path.getsize(path)
    for mesh in file.get('meshes', []):
        ends = np.cumsum(mesh.get('extras', {}).get('tags', [])[1::2], dtype=int)
        for i, part in enumerate(mesh['primitives']):
            count = file['accessors'][part['indices']]['count'] // 3
            mesh['primitives'][i] = pack_part(was, part, lists, ends[(ends > 0) & (ends < count)])
            ends = ends - count
    for skin in file.get('skins', []):
        rows = was.numbers(skin['inverseBindMatrices'])
        skin['inverseBindMatrices'] = lists.add(rows, 5126, 'MAT4')
    for clip in file.get('animations', []):
        for channel in clip['channels']:
            i = channel['sampler']
            clip['samplers'][i] = pack_track(was, clip['samplers'][i], channel['target']['path'], lists)
    file['asset']['extras'] = dict(colours='roots')
    return lists.write(path, file)


def unpack(path):
    was, lists = Glb(path), Lists()
    file = was.json
    roots = file['asset'].pop('extras', {}).get('colours') == 'roots'
    colours = {p['attributes'].get('COLOR_0') for m in file.get('meshes', []) for p in m['primitives']} if roots else ()
    for i, accessor in enumerate(file['accessors']):
        rows, kind = was.numbers(i), accessor['componentType']
        if accessor.pop('normalized', False):
            rows, kind = (rows**2 if i in colours else rows).astype('<f4'), 5126
        accessor.pop('byteOffset', 0)
        lists.groups[i] = [np.ascontiguousarray(rows)], {}
        lists.accessors.append(dict(accessor, bufferView=i, componentType=kind))
    file.pop('extensionsRequired', 0), file.pop('extensionsUsed', 0)
    return lists.write(path, file)


if __name__ == '__main__':
    work, *paths = [unpack, *sys.argv[2:]] if sys.argv[1:2] == ['--open'] else [pack, *sys.argv[1:]]
    for path in paths:
        print(f'{path} {work(path) / 1000:.0f} KB')
