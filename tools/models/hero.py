"""The hero: one skeleton, and seven kinds of clothes in five pieces each, named as the game's tables name them.

He stands with his arms held off, so that cloth and bones can be told apart. Places are (forward, up, side).
"""
from turned import *
from body import Rig, borrowed_normals, weights
import hero_moves

CHAINS = [
    ('root', None, [(0, 0, 0), (.2, 0, 0)]),
    ('hips', 'root', [(0, .97, 0), (0, 1.05, 0)]),
    ('spine', 'hips', [(0, 1.06, 0), (-.005, 1.20, 0), (-.008, 1.34, 0), (-.01, 1.48, 0)]),
    ('neck', 'spine3', [(-.008, 1.495, 0), (.008, 1.60, 0)]),
    ('head', 'neck', [(.008, 1.60, 0), (.01, 1.82, 0)]),
    ('thigh*', 'hips', [(0, .93, .095), (.016, .505, .112)]),
    ('shin*', 'thigh*', [(.016, .505, .112), (-.028, .095, .122)]),
    ('foot*', 'shin*', [(-.028, .095, .122), (.085, .030, .132)]),
    ('toes*', 'foot*', [(.085, .030, .132), (.165, .022, .138)]),
    ('shoulder*', 'spine3', [(-.008, 1.45, .03), (-.012, 1.44, .165)]),
    ('arm*', 'shoulder*', [(-.012, 1.44, .180), (-.014, 1.215, .345)]),
    ('forearm*', 'arm*', [(-.014, 1.215, .345), (.020, 1.010, .485)]),
    ('hand*', 'forearm*', [(.020, 1.010, .485), (.045, .915, .545)]),
]
PARTS = ('face', 'helmet', 'mask', 'backpack', 'jacket', 'trousers', 'boots')

TORSO = [(-.006, 1.520, 0, .064, .058, .062, 2), (-.010, 1.478, 0, .125, .078, .084, 2.2), (-.012, 1.420, 0, .186, .100, .106, 2.5), (-.008, 1.330, 0, .190, .122, .116, 2.6),
         (0, 1.200, 0, .170, .114, .102, 2.5), (0, 1.080, 0, .160, .110, .100, 2.5), (-.005, .980, 0, .176, .114, .118, 2.5)]
SLEEVE = [(-.010, 1.440, .110, .050, .066, .066, 2), (-.010, 1.430, .175, .070, .076, .078, 2.1), (-.012, 1.340, .254, .063, .067, .068, 2.1), (-.013, 1.220, .342, .053, .057, .058, 2.1),
          (0, 1.110, .417, .050, .053, .054, 2.1), (.015, 1.030, .472, .043, .046, .046, 2.1)]
SHANK = [(-.004, .960, .070, .080, .098, .105, 2.1), (0, .860, .098, .098, .104, .112, 2.2), (.008, .700, .106, .083, .090, .092, 2.2), (.014, .520, .112, .064, .068, .066, 2.2),
         (-.004, .400, .115, .060, .058, .070, 2.2), (-.018, .240, .119, .050, .050, .056, 2.1)]
HEAD = [(0, 1.826, 0, .012, .012, .012, 2), (-.002, 1.806, 0, .054, .062, .070, 2), (-.004, 1.760, 0, .074, .086, .096, 2.1), (0, 1.708, 0, .0765, .090, .096, 2.2),
        (.006, 1.660, 0, .0735, .084, .082, 2.3), (.014, 1.618, 0, .0680, .074, .062, 2.5), (.022, 1.584, 0, .0560, .064, .044, 2.6), (.030, 1.562, 0, .0340, .042, .024, 2.2)]
NECK = [(.004, 1.640, 0, .050, .046, .056, 2), (-.002, 1.560, 0, .054, .052, .058, 2), (-.010, 1.480, 0, .066, .058, .066, 2)]
FOOT = [(-.060, .110, .122, .036, .050, .050, 2), (-.020, .085, .124, .042, .060, .060, 2.3), (.040, .055, .128, .046, .052, .046, 2.5), (.100, .040, .132, .049, .036, .034, 2.6), (.150, .034, .136, .040, .026, .030, 2.4), (.172, .030, .138, .02, .012, .02, 2)]


def wider(rows, by, longer=0.0):
    """Sections grown by so many metres; the last one is drawn out."""
    out = [(*r[:3], *(x + by for x in r[3:6]), r[6]) for r in rows]
    if longer:
        a, b = out[-2], out[-1]
        out.append(tuple(y + (y - x) / max(1e-6, math.dist(a[:3], b[:3])) * longer if i < 3 else y * (1 + longer * .9) if i < 6 else y for i, (x, y) in enumerate(zip(a, b))))
    return out


class Tailor:
    """Sews garments: soft ones take their weights from the bones around them, hard ones follow one bone or what they lie on."""

    def __init__(self, rig):
        self.rig, self.made = rig, {}

    def soft(self, out, tubes, colour, count, paint=None, voxel=.0085, material='plain', bone=None, smooth_by=5):
        full = make('full', *outwards(tubes))
        apply(full, 'REMESH', mode='VOXEL', voxel_size=voxel)
        relax(full, smooth_by, np.ones(len(full.data.vertices)))
        low = full.copy(); low.data = full.data.copy()
        bpy.context.scene.collection.objects.link(low)
        apply(low, 'DECIMATE', ratio=count / (2 * len(full.data.polygons)), use_symmetry=True, symmetry_axis='X')
        p, t = points(low), triangles(low)
        n = borrowed_normals(full, low, p)
        rgb = np.broadcast_to(col(colour), p.shape).copy()
        q = np.stack([-p[:, 1], p[:, 2], p[:, 0]], 1)
        rgb *= (1 + .07 * wobble(p, .12, 5))[:, None]
        if paint:
            rgb = paint(q, n, rgb)
        w = {bone: np.ones(len(p))} if bone else weights(low, self.rig)
        out.add(p, t, rgb, n, w, material)
        self.last = (tree(p, t), p, w)
        for o in (full, low):
            bpy.data.objects.remove(o)

    def hard(self, out, shapes, colour, bone=None, bevel=.003, material='plain', both=False, edge='#8A8474', **more):
        """Without a bone each shape follows the cloth below its middle."""
        for shape in shapes:
            for side in ((1, -1) if both else (1,)):
                s = shape if side > 0 else mirrored(shape)
                if bone:
                    follow = bone if side > 0 or not both else bone.replace('_left', '_right')
                else:
                    middle = np.mean([tuple(v) for v in s[0]], 0)
                    _, p, w = self.last
                    near = int(np.argmin(((p - middle) ** 2).sum(1)))
                    follow = max((b for b in w), key=lambda b: w[b][near])
                solid(out, [s], colour, material, bevel, edge, weights=follow, **more)

    def on(self, start, way, lift=.001):
        hit = self.last[0].ray_cast(Vector(start), Vector(way))
        return hit[0] + hit[1] * lift if hit[0] else None

    def stripe(self, out, path, width, colour, bone):
        """A painted line on the face: (up, side) points, seen from the front."""
        row = curve([(u, s) for u, s in path], 4)
        points, faces = [], []
        for i, (u, s) in enumerate(row):
            d = row[min(i + 1, len(row) - 1)] - row[max(i - 1, 0)]
            d = np.array([-d[1], d[0]]) / max(np.linalg.norm(d), 1e-6) * width * math.sin(math.pi * (i + .6) / (len(row) + .2)) ** .5
            for k in (1, -1):
                at = self.on(P(.3, s + k * d[1], u + k * d[0]), (0, 1, 0), .0012)
                points.append(at if at else P(.08, s, u))
        for i in range(len(row) - 1):
            a = 2 * i
            faces.append((a, a + 1, a + 3, a + 2))
        n = (points[1] - points[0]).cross(points[2] - points[0])
        out.part((points, faces if n.y < 0 else [tuple(reversed(f)) for f in faces]), col(colour), weights=bone)


def block(f0, f1, u0, u1, s0, s1):
    return box(f0, f1, u0, u1, s0, s1)


def face(t, i):
    out = Surface()
    skin, hair = ('#B07A56', '#A9714E', '#9C6A4B', '#A8744F', '#B88460')[i], ('#2C1F17', '#3A2A1C', '#6A6258', '#1E1713', '#4B3524')[i]
    beard = (.25, .5, .85, .35, .95)[i]

    def paint(q, n, rgb):
        f, u, s = q.T
        rgb = mixed(rgb, col('#8E4A3A'), .35 * smooth(.018, .006, np.hypot((u - 1.626) * 1.2, s * .55)) * (f > .07))                        # lips
        rgb = mixed(rgb, col('#9A5A44'), .25 * smooth(.022, .006, np.hypot(u - 1.668, np.abs(s) - .038)))                           # cheeks
        line = 1.655 + (.082 + .24 * f) * smooth(-.030, .004, f)
        rgb = mixed(rgb, col(hair), smooth(-.012, .012, u - line) * .97)
        lip = smooth(.010, .016, np.hypot((u - 1.626) * 1.1, s * .55))
        return mixed(rgb, col(hair), beard * .55 * smooth(1.652, 1.635, u + .3 * np.maximum(0, .03 - np.abs(s))) * smooth(1.565, 1.585, u + f * .1) * lip * (f > .0))

    nose = [pipe([(.086, 1.712, 0, .0075), (.096, 1.692, 0, .0085), (.105, 1.672, 0, .0105), (.092, 1.660, 0, .008)], 8, 3), ball(P(.092, .0105, 1.665), .0078), ball(P(.092, -.0105, 1.665), .0078)]
    brow = [pipe([(.072, 1.712, s * .052, .008), (.083, 1.721, s * .032, .0095), (.085, 1.716, s * .012, .009)], 8, 3) for s in (1, -1)]
    ear = [ball(P(-.004, s * .079, 1.684), .019, (.34, .68, 1.25)) for s in (1, -1)]
    chin = [ball(P(.075, 0, 1.584), .0145, (1.5, .7, .8)), pipe([(.074, 1.631, -.024, .005), (.0835, 1.634, 0, .0058), (.074, 1.631, .024, .005)], 8, 3), pipe([(.073, 1.620, -.020, .005), (.0815, 1.619, 0, .0060), (.073, 1.620, .020, .005)], 8, 3)]
    cheek = [ball(P(.050, s * .046, 1.676), .024, (1, .9, .7)) for s in (1, -1)]
    t.soft(out, [loft(HEAD, 22, 5, .001), loft(NECK, 16, 3, .001), *nose, *brow, *ear, *chin, *cheek], skin, 1500, paint, .0045, 'skin', 'head', 3)
    for s in (1, -1):
        at = t.on(P(.3, s * .031, 1.698), (0, 1, 0), -.0082)
        out.part(ball(at, .0118), col('#D9D2C4'), True, weights='head', material='skin')
        out.part(ball(at + Vector((0, -.0074, 0)), .0058), col('#3B2A1C'), True, weights='head', material='skin')
        out.part(ball(at + Vector((.002, -.0124, .0025)), .0013, fine=1), col('#FFFFFF'), True, weights='head', material='skin')
        lid = ball(at + Vector((0, .0006, .0070)), .0128, (1.08, 1, .62))
        out.part(lid, col(skin) * .72, True, weights='head', material='skin')
        t.stripe(out, [(1.7155, s * .014), (1.7200, s * .032), (1.7125, s * .050)], .0030, hair, 'head')
    if i == 1:
        for s in (1, -1):
            t.stripe(out, [(1.672, s * .018), (1.668, s * .038), (1.676, s * .058)], .007, '#2E3A24', 'head')
            t.stripe(out, [(1.652, s * .026), (1.646, s * .044), (1.654, s * .060)], .005, '#20261B', 'head')
    if i == 2:
        t.stripe(out, [(1.745, .040), (1.70, .0345), (1.655, .046), (1.63, .044)], .0022, '#D8A68C', 'head')
    if i == 3:
        for s in (1, -1):
            for k in range(3):
                t.stripe(out, [(1.678 - .014 * k, s * .020), (1.674 - .015 * k, s * .040), (1.682 - .016 * k, s * .060)], .0036, '#C4532A' if k != 1 else '#E3D6BC', 'head')
    if i == 4:
        for s in (1, -1):
            t.hard(out, [tube([(.099, .0205), (.103, .0205)], 12, 1.697, s * .031)], '#14181B', 'head', .001, 'metal')
            t.hard(out, [peg((.100, 1.703, s * .050), (.0, 1.700, s * .079), .0016, 5)], '#8A7A50', 'head', 0, 'metal')
        t.hard(out, [peg((.103, 1.703, -.012), (.103, 1.703, .012), .0016, 5)], '#8A7A50', 'head', 0, 'metal')
    return out


def helmet(t, i):
    out = Surface()
    shell = lambda grow, low, high=0.0: [(r[0], r[1] + high * smooth(1.7, 1.83, r[1]), r[2], *(x + grow for x in r[3:6]), r[6]) for r in HEAD if r[1] > low]
    if i == 0:
        ribs = lambda q, n, rgb: rgb * (1 - .28 * (np.sin(np.arctan2(q[:, 2], q[:, 0]) * 20) > .1))[:, None]
        t.soft(out, [loft(shell(.010, 1.70, .012), 22, 4, .001)], '#6B3A2A', 620, ribs, .006, bone='head')
        t.hard(out, [loft([(.0, 1.752, 0, .090, .104, .112, 2.1), (.0, 1.722, 0, .091, .105, .113, 2.1)], 22, 1, .001)], '#542C20', 'head', .004)
    elif i == 1:
        t.soft(out, [loft(shell(.010, 1.73, .010), 22, 4, .001)], '#565B3C', 420, None, .006, bone='head')
        t.hard(out, [loft([(.075, 1.752, 0, .078, .004, .003, 3), (.125, 1.742, 0, .070, .004, .003, 3), (.160, 1.732, 0, .042, .003, .003, 3)], 12, 3, .001)], '#3F442D', 'head', .001)
        t.hard(out, [loft([(.0, 1.768, 0, .089, .104, .111, 2.1), (.0, 1.744, 0, .090, .105, .112, 2.1)], 20, 1, .001)], '#3F442D', 'head', .002)
    elif i == 2:
        t.soft(out, [loft(shell(.016, 1.745, .014), 22, 4, .001)], '#4F5650', 420, None, .006, 'metal', 'head')
        t.hard(out, [loft([(0, 1.772, 0, .100, .112, .122, 2.1), (0, 1.752, 0, .150, .170, .165, 2.1), (0, 1.747, 0, .152, .172, .167, 2.1), (0, 1.760, 0, .098, .110, .118, 2.1)], 24, 1, .001)], '#454C47', 'head', .001, 'metal')
    else:
        tone, trim = (('#5E6347', '#2B2E24'), ('#C9C7BC', '#B4461F'))[i - 3]
        t.soft(out, [loft(shell(.020, 1.70, .016), 22, 4, .001), *[ball(P(-.01, s * .090, 1.690), .034, (.45, 1, 1.15)) for s in (1, -1)]], tone, 620, None, .006, bone='head')
        t.hard(out, [loft([(.0, 1.768, 0, .100, .114, .122, 2.1), (.0, 1.750, 0, .1005, .115, .1225, 2.1)], 22, 1, .001)], trim, 'head', .002)
        t.hard(out, [pipe([(-.01, 1.70, s * .094, .005), (.03, 1.62, s * .072, .005), (.05, 1.555, s * .02, .005)], 6, 3) for s in (1, -1)], trim, 'head', 0)
        if i == 3:                                               # goggles pushed up
            t.hard(out, [block(.098, .124, 1.770, 1.806, -.068, .068)], '#1D2023', 'head', .007)
            t.hard(out, [block(.120, .1265, 1.776, 1.800, s * .036 - .027, s * .036 + .027) for s in (1, -1)], '#C77A2B', 'head', .003, 'metal')
        else:                                                    # a lamp
            t.hard(out, [block(.098, .122, 1.772, 1.812, -.026, .026)], '#24282B', 'head', .005)
            t.hard(out, [tube([(.120, .014), (.126, .014)], 12, 1.792)], '#FFE7B0', 'head', 0, 'glow')
            t.hard(out, [block(-.060, .055, 1.832, 1.848, -.009, .009)], trim, 'head', .002)
    return out


def mask(t, i):
    out = Surface()
    if i == 0:
        folds = lambda q, n, rgb: mixed(rgb, col('#7E3A22'), .5 * smooth(.1, .8, wobble(q * (1, 3, 1), .07, 2)))
        t.soft(out, [loft([(.002, 1.590, 0, .062, .062, .066, 2), (.000, 1.550, 0, .082, .082, .078, 2), (-.006, 1.510, 0, .086, .088, .082, 2)], 18, 3, .001),
                     loft([(.070, 1.555, 0, .060, .016, .02, 2.2), (.092, 1.500, 0, .040, .014, .02, 2.2), (.108, 1.440, 0, .010, .008, .01, 2)], 12, 3, .001)], '#A8552C', 480, folds, .006, bone='neck')
        return out
    front = [(.012, 1.690, 0, .070, .098, .03, 2.2), (.014, 1.660, 0, .0765, .102, .03, 2.3), (.018, 1.620, 0, .070, .094, .03, 2.3), (.026, 1.575, 0, .050, .070, .03, 2.2), (.028, 1.556, 0, .024, .040, .02, 2)]
    tone = ('', '#A99A78', '#5A615C', '#2C3032', '#1C1D1F')[i]
    t.soft(out, [loft(front, 20, 4, .001)], tone, 520, None, .005, 'plain', 'head')
    t.hard(out, [pipe([(.052, 1.655, s * .060, .0030), (.015, 1.662, s * .0745, .0030), (-.03, 1.672, s * .0760, .0030), (-.088, 1.685, s * .040, .0030)], 5, 3) for s in (1, -1)], '#26241F', 'head', 0)
    if i == 2:
        t.hard(out, [tube([(.100, .026), (.128, .026), (.134, .022)], 16, 1.622)], '#8F3D22', 'head', .002, 'metal')
    if i >= 3:
        for s in (1, -1):
            t.hard(out, [peg((.090, 1.618, s * .036), (.128, 1.604, s * .070), .021, 14)], '#4A5357', 'head', .003, 'metal')
            t.hard(out, [peg((.124, 1.6055, s * .0665), (.131, 1.603, s * .0725), .015, 14)], '#C77A2B', 'head', .001, 'metal')
    if i == 4:
        t.soft(out, [loft([(.006, 1.755, 0, .076, .092, .02, 2.2), (.008, 1.715, 0, .080, .100, .02, 2.3), (.012, 1.676, 0, .076, .098, .02, 2.3)], 20, 3, .001)], tone, 300, None, .005, 'plain', 'head')
        t.hard(out, [block(.094, .112, 1.686, 1.726, s * .033 - .026, s * .033 + .026) for s in (1, -1)], '#2A2D30', 'head', .006)
        t.hard(out, [block(.110, .1135, 1.692, 1.720, s * .033 - .020, s * .033 + .020) for s in (1, -1)], '#FF8A2A', 'head', .003, 'glow')
    return out


def backpack(t, i):
    out, leather = Surface(), '#4A3524'
    tone = ('#8A7A55', '#5F4E35', '#6A5A3A', '#474D39', '#3A4248')[i]
    straps = [pipe([(-.120, 1.42, s * .085, .010), (-.04, 1.515, s * .090, .010), (.070, 1.475, s * .096, .010), (.128, 1.38, s * .100, .010), (.120, 1.24, s * .118, .010), (.02, 1.13, s * .175, .010), (-.10, 1.12, s * .120, .010)], 5, 3) for s in (1, -1)]
    if i == 0:                                                    # hangs at the hip on one strap
        t.soft(out, [box(-.10, .06, .90, 1.08, .170, .235)], tone, 260, None, .010, bone='hips', smooth_by=3)
        t.hard(out, [block(-.103, .063, 1.02, 1.086, .168, .242)], leather, 'hips', .006)
        t.hard(out, [pipe([(-.02, 1.08, .20, .009), (.10, 1.22, .130, .009), (.128, 1.36, .02, .009), (.085, 1.465, -.07, .009), (-.02, 1.51, -.10, .009), (-.115, 1.42, -.04, .009), (-.118, 1.22, .10, .009), (-.05, 1.08, .20, .009)], 5, 3)], leather, 'spine2', 0)
        return out
    high, deep, wide = ((1.44, .13, .15), (1.46, .15, .16), (1.50, .17, .17), (1.52, .19, .175))[i - 1]
    t.soft(out, [box(-.115 - deep, -.112, 1.04, high, -wide, wide)], tone, 360, None, .014, bone='spine2', smooth_by=4)
    t.hard(out, [block(-.14 - deep, -.120 - deep, 1.08, 1.24, -wide * .6, wide * .6)], tone, 'spine2', .010)
    t.hard(out, [loft([(-.11 - deep * .5, high + .012, -wide * 1.02, .001, .045, .045, 2.4), (-.11 - deep * .5, high + .016, 0, .001, .05, .05, 2.4)], 4, 1, .001)] if False else [block(-.125 - deep, -.115, high - .035, high + .020, -wide * 1.04, wide * 1.04)], leather, 'spine2', .012)
    t.hard(out, straps, leather, 'spine2', 0)
    t.hard(out, [block(-.146 - deep, -.118 - deep, 1.05, high - .02, s * wide * .42 - .010, s * wide * .42 + .010) for s in (1, -1)], leather, 'spine2', .002)
    if i == 2:                                                    # a coil of rope
        ring = [(-.13 - deep - .012, 1.30 + .085 * math.cos(a), .085 * math.sin(a), .012) for a in np.arange(13) * TAU / 12]
        t.hard(out, [pipe(ring, 6, 2), pipe([(r[0] - .014, *r[1:]) for r in ring], 6, 2)], '#B79A62', 'spine2', 0)
    if i >= 3:                                                    # a bedroll across the top
        roll = (-.11 - deep * .5, high + .062)
        t.hard(out, [peg((roll[0], roll[1], -wide - .05), (roll[0], roll[1], wide + .05), .058, 14)], ('#7C5A3A', '#8A3B22')[i - 3], 'spine2', .008)
        t.hard(out, [peg((roll[0], roll[1], s * .09 - .008), (roll[0], roll[1], s * .09 + .008), .0615, 14) for s in (1, -1)], leather, 'spine2', 0)
        t.hard(out, [peg((-.15, 1.20, -wide - .012), (-.15, high + (.32 if i == 3 else .02), -wide - .012), .004, 6)], '#2B3033', 'spine2', 0, 'metal')
    if i == 4:
        t.hard(out, [peg((-.105, 1.00, s * .15), (-.105, high + .12, s * .15), .010, 8) for s in (1, -1)] + [peg((-.105, u, -.15), (-.105, u, .15), .009, 8) for u in (1.01, high + .11)], '#9AA3A6', 'spine2', 0, 'metal')
        t.hard(out, [block(-.30, -.18, 1.10, 1.30, .185, .245)], '#8F3D22', 'spine2', .010, 'metal')
    return out


def jacket(t, i):
    out = Surface()
    tone, trim = (('#5B5A3E', '#3E3E2B'), ('#4A5440', '#2F382B'), ('#6A5637', '#3B3022'), ('#5E7078', '#2E3A40'), ('#33302E', '#B4501F'))[i]
    thick, longer = (.004, .012, .006, .014, .012)[i], (.05, .14, .05, .08, .26)[i]

    def paint(q, n, rgb):
        f, u, s = q.T
        rgb = mixed(rgb, col(trim), .75 * (np.abs(s) < .011) * (f > .05) * (u < 1.49))                                      # the front seam
        rgb = mixed(rgb, col(trim), .55 * smooth(.10, .7, wobble(q * (1, 1.7, 1), .10, 3)) * .6)                             # folds
        if i in (3, 4):
            rgb = mixed(rgb, col(trim), .9 * smooth(1.385, 1.40, u + np.abs(s) * .12) * (np.abs(s) < .3))                    # shoulders of another cloth
        return rgb
    collar = [(.000, 1.570 + .02 * (i in (1, 3, 4)), 0, .066, .066, .072, 2), (-.005, 1.520, 0, .076, .074, .080, 2), (-.008, 1.480, 0, .09, .08, .085, 2)]
    sleeve = loft(wider(SLEEVE, thick), 14, 3, .001)
    hem = wider(TORSO, thick, longer)
    t.soft(out, [loft(hem, 24, 4, .001), sleeve, mirrored(sleeve), loft(collar, 18, 3, .001)], tone, 1250, paint, .0095)
    glove = pipe([(.012, 1.040, .466, .038), (.024, 1.000, .492, .034), (.036, .955, .521, .040), (.044, .905, .552, .032), (.046, .872, .570, .016)], 10, 3)
    thumb = pipe([(.040, .985, .500, .016), (.072, .950, .512, .014), (.082, .915, .525, .010)], 7, 3)
    for shape, side in ((joined(glove, thumb), 'left'), (mirrored(joined(glove, thumb)), 'right')):
        solid(out, [shape], '#2F251D', 'plain', carve=(.0055, 260), weights=f'hand_{side}', crease=80)
    pocket = lambda u, s, h=.035, w=.040, d=.020: block(.110, .110 + d + thick, u - h, u + h, s - w, s + w)
    if i == 0:
        t.hard(out, [pocket(1.33, .085), pocket(1.07, .095, .045, .05)], trim, None, .005, both=True)
    if i == 1:
        t.hard(out, [pocket(1.02, .10, .055, .055, .024)], trim, None, .008, both=True)
        hood = [(-.085, 1.545, 0, .10, .045, .045, 2.2), (-.115, 1.50, 0, .115, .05, .05, 2.2), (-.125, 1.44, 0, .085, .03, .03, 2.2)]
        t.hard(out, [loft(hood, 14, 3, .001)], trim, 'spine3', 0, crease=85)
    if i == 2:
        t.hard(out, [block(.112, .138, 1.19, 1.38, -.135, .135)], trim, 'spine2', .008)
        t.hard(out, [block(.134, .165, 1.20, 1.28, s - .034, s + .034) for s in (-.088, 0, .088)], '#7A6340', 'spine2', .008)
        t.hard(out, [block(.070, .128, 1.36, 1.47, s * .085 - .016, s * .085 + .016) for s in (1, -1)], trim, 'spine3', .005)
    if i == 3:
        t.hard(out, [block(.118, .128, 1.10, 1.46, -.008, .008)], '#D8A03A', 'spine2', .002)
        t.hard(out, [pocket(1.30, .09, .045, .035, .014)], trim, None, .004, both=True)
    if i == 4:
        t.hard(out, [loft([(-.01, 1.485, .150, .055, .070, .070, 2.6), (-.012, 1.440, .215, .070, .088, .088, 2.6), (-.012, 1.365, .262, .060, .082, .082, 2.6)], 12, 2, .001)], '#5A5E60', 'arm_left', .004, 'metal', both=True)
        t.hard(out, [block(.122, .140, 1.22, 1.42, -.105, .105)], '#4A4E50', 'spine2', .012, 'metal')
        t.hard(out, [block(.138, .142, 1.30, 1.312, -.080, .080)], '#FF8A2A', 'spine2', .001, 'glow')
    t.hard(out, [loft([(0, 1.035, 0, .171 + thick, .121 + thick, .113 + thick, 2.5), (0, .995, 0, .179 + thick, .124 + thick, .122 + thick, 2.5)], 24, 1, .001)], '#3A2A1C', 'hips', .003)
    t.hard(out, [block(.118 + thick, .131 + thick, .998, 1.034, -.026, .026)], '#B08A3C', 'hips', .003, 'metal')
    return out


def trousers(t, i):
    out = Surface()
    tone, trim = (('#4E4436', '#6E4B33'), ('#3F4A35', '#2C3326'), ('#6B4E33', '#3A2819'), ('#B9BCB4', '#7F8A8C'), ('#3B3A38', '#5A5E60'))[i]
    thick = (.002, .004, .004, .014, .005)[i]

    def paint(q, n, rgb):
        f, u, s = q.T
        rgb = mixed(rgb, col(trim), .5 * smooth(.1, .8, wobble(q * (1, 1.6, 1), .09, 6)))
        return mixed(rgb, col(trim), .85 * (i == 2) * smooth(.085, .07, np.abs(s)) * (u < .92))                              # leather inside
    leg = loft(wider(SHANK, thick), 16, 3, .001)
    seat = [(-.004, 1.045, 0, .158, .108, .100, 2.5), (-.005, .985, 0, .170, .112, .116, 2.5), (-.004, .915, 0, .170, .105, .112, 2.4), (-.002, .86, 0, .12, .07, .08, 2.2)]
    t.soft(out, [leg, mirrored(leg), loft(wider(seat, thick), 22, 3, .001)], tone, 900, paint, .0095)
    knee = lambda d, h=.05, w=.042: block(.056 + thick, .056 + thick + d, .515 - h, .515 + h, .112 - w, .112 + w)
    if i == 0:
        t.hard(out, [knee(.022)], trim, 'shin_left', .006, both=True)
    if i == 1:
        t.hard(out, [loft([(-.008, .40, .116, .068, .066, .078, 2.2), (-.018, .22, .119, .060, .060, .066, 2.2)], 12, 1, .001)], trim, 'shin_left', .003, both=True)
    if i in (2, 4):
        t.hard(out, [knee(.030, .055, .046)], trim, 'shin_left', .012, 'metal' if i == 4 else 'plain', both=True)
    if i == 4:
        t.hard(out, [block(.090, .112, .62, .83, .060, .158)], trim, 'thigh_left', .012, 'metal', both=True)
    t.hard(out, [block(-.035, .05, .70, .82, .188 + thick, .212 + thick)], trim, 'thigh_left', .008, both=True)
    return out


def boots(t, i):
    out = Surface()
    tone, sole = (('#3A2A1E', '#15120F'), ('#39402F', '#14160F'), ('#7A4E2C', '#2A1A10'), ('#8D9796', '#2C3236'), ('#232324', '#C4501F'))[i]
    high = (.24, .34, .30, .36, .40)[i]
    shaft = [(-.014, high, .118, .062, .062, .070, 2.2), (-.022, high * .6 + .05, .120, .054, .056, .062, 2.2), (-.030, .12, .122, .046, .056, .052, 2.2), (-.026, .07, .123, .043, .05, .045, 2.2)]
    one = joined(loft(wider(FOOT, .006), 14, 3, .001), loft(shaft, 14, 3, .001))
    t.soft(out, [one, mirrored(one)], tone, 700, None, .0075)
    outline = [(-.085, .036), (-.03, .042), (.04, .046), (.10, .054), (.155, .046), (.186, .020)]
    rim = [P(f, .128 + w, 0) for f, w in outline] + [P(f, .128 - w * .85, 0) for f, w in reversed(outline)]
    thick = (.018, .022, .020, .030, .030)[i]
    n = len(rim)
    slab = rim + [v + Vector((0, 0, thick)) for v in rim]
    faces = [tuple(range(n)), tuple(range(n, 2 * n))] + [(k, (k + 1) % n, n + (k + 1) % n, n + k) for k in range(n)]
    t.hard(out, [(slab, faces)], sole, 'foot_left', .003, both=True)
    t.hard(out, [loft([(-.018, u, .119, .064, .066, .070, 2.2), (-.020, u - .020, .119, .063, .065, .069, 2.2)], 12, 1, .001) for u in np.linspace(high - .01, .16, 2 + (i > 1))], ('#6A5233', '#20241C', '#3A2416', '#4A5357', '#5A5E60')[i], 'shin_left', .002, both=True)
    return out


MAKE = dict(face=face, helmet=helmet, mask=mask, backpack=backpack, jacket=jacket, trousers=trousers, boots=boots)


def dressed(rig):
    """All clothes: {part: [five surfaces]}. What is worn together darkens its corners together."""
    tailor = Tailor(rig)
    worn = {part: [MAKE[part](tailor, i) for i in range(5)] for part in PARTS}
    for part in PARTS:
        for surface in worn[part]:
            surface.open_up(.35, [worn[other][0] for other in PARTS if other != part], floor=.12)
    return worn


def body(model):
    """The hero in his first clothes, as one mesh, with his clips."""
    rig = bones(model)
    model.node('Body', surface=Surface.of([clothes[0] for clothes in dressed(rig).values()]), skinned=True)
    hero_moves.add(model, rig)


def wardrobe(model):
    """Every piece of clothing as a mesh of its own on the same bones."""
    for part, clothes in dressed(bones(model)).items():
        for i, surface in enumerate(clothes):
            model.node(f'{part}_{i}', surface=surface, skinned=True)


def bones(model):
    rig = Rig(CHAINS)
    for n in rig.names:
        model.node(n, rig.at[n], rig.up[n], bone=True)
    return rig
