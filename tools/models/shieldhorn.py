"""Shieldhorn: a wall on four legs. The shield over its neck is painted to be seen, the horns are meant."""
from kit import *
from families import PREY
import parts

BODY = [(-3.95, 1.02, 0, .03, .035, .035, 2), (-3.35, 1.20, 0, .11, .13, .13, 2), (-2.7, 1.46, 0, .24, .28, .28, 2.1), (-2.0, 1.74, 0, .46, .50, .52, 2.2),
        (-1.15, 1.96, 0, .78, .78, .88, 2.3), (-.25, 2.02, 0, .94, .80, 1.02, 2.3), (.6, 1.92, 0, .88, .76, .96, 2.3), (1.2, 1.84, 0, .66, .66, .76, 2.2),
        (1.62, 1.86, 0, .44, .50, .54, 2.1), (1.95, 1.90, 0, .34, .38, .40, 2.1), (2.2, 1.90, 0, .22, .24, .24, 2)]
SKULL = [(1.55, 1.94, 0, .24, .28, .28, 2.2), (1.85, 1.98, 0, .40, .38, .38, 2.4), (2.20, 1.94, 0, .405, .345, .34, 2.5), (2.55, 1.82, 0, .300, .285, .26, 2.5),
         (2.84, 1.68, 0, .190, .245, .20, 2.4), (3.06, 1.54, 0, .120, .200, .16, 2.3), (3.22, 1.38, 0, .062, .130, .10, 2.2), (3.28, 1.26, 0, .025, .05, .05, 2)]
JAW = [(1.78, 1.66, 0, .08, .07, .07, 2), (2.02, 1.62, 0, .235, .10, .17, 2.3), (2.34, 1.57, 0, .245, .06, .18, 2.4), (2.66, 1.47, 0, .165, .05, .14, 2.4),
       (2.92, 1.36, 0, .095, .04, .09, 2.3), (3.10, 1.28, 0, .040, .03, .04, 2)]
HIND = [(-1.20, 2.26, .34, .18, .36, .40, 2), (-1.10, 1.88, .54, .35, .50, .54, 2.1), (-.96, 1.50, .62, .33, .40, .46, 2.2), (-.82, 1.20, .64, .265, .29, .34, 2.2),
        (-.92, .90, .64, .215, .23, .26, 2.2), (-1.12, .62, .64, .185, .195, .21, 2.2), (-1.18, .42, .64, .185, .195, .19, 2.3), (-1.11, .20, .64, .215, .22, .20, 2.5),
        (-1.07, .06, .64, .225, .235, .21, 2.7), (-1.07, .0, .64, .20, .21, .19, 2.7)]
FORE = [(.92, 2.00, .36, .16, .30, .32, 2), (.84, 1.66, .58, .265, .34, .36, 2.1), (.68, 1.34, .68, .245, .28, .30, 2.2), (.56, 1.04, .69, .205, .225, .25, 2.2),
        (.66, .76, .66, .175, .19, .20, 2.2), (.80, .48, .64, .160, .175, .175, 2.2), (.88, .24, .63, .185, .20, .18, 2.4), (.92, .06, .63, .205, .22, .20, 2.6),
        (.92, .0, .63, .18, .195, .17, 2.6)]

HORN = ('#6B5A44', '#F0E3C2')


def skin(p, n, up):
    back, flank, belly = col('#4A362C'), col('#82604A'), col('#BF9F7C')
    dark = col('#2B211D')
    f, s, u = p.T
    h = up + 0.04 * wobble(p, 1.2, 1)
    c = mixed(belly, flank, smooth(0.10, 0.36, h))
    c = mixed(c, back, smooth(0.52, 0.86, h))
    c = mixed(c, dark, smooth(0.80, 0.25, u) * (f < 1.5) * .7)
    face = smooth(1.75, 2.0, f)
    c = mixed(c, col('#A9543A'), face * smooth(1.70, 1.95, u + (f - 2.1) * .45) * .75)
    return mixed(c, col('#3A3129'), smooth(2.88, 3.02, f))                                   # the beak


def shield(d):
    """Rings from the skull outwards; colours lie on the rings, so that they stay crisp."""
    rings, seg, k = 9, 28, d.k
    middle, tilt = (1.92, 2.08), math.radians(52)                                          # it leans back over the neck
    out, in_, eyespot, pale = col('#7A4A36'), col('#5A3A2E'), col('#E08A30'), col('#E2CDA0')
    p, c = [], []
    for r in range(rings + 1):
        t = r / rings
        for i in range(seg + 1):
            a = math.pi * (-.13 + 1.26 * i / seg)                                            # from one cheek over the top to the other
            wide, high = .34 + .80 * t, .26 + 1.00 * t
            edge = 1 + .035 * math.cos(TAU * i / 4) * (r == rings)                           # scalloped
            x, y = math.cos(a) * wide * edge, math.sin(a) * high * edge
            dish = .16 * t * t + .07 * math.cos(2 * a) * t
            f = middle[0] - math.cos(tilt) * y + math.sin(tilt) * dish - .06 * t
            u = middle[1] + math.sin(tilt) * y + math.cos(tilt) * dish - .10 * (1 - t)
            p.append(d.at(f, u, x))
            spot = math.hypot((x - math.copysign(.52, x)) / .30, (y - .74) / .34)
            tone = mixed(in_, out, smooth(.1, .6, t))[0]
            tone = mixed(tone, pale, smooth(.80, .90, t) * .85)[0]
            tone = mixed(tone, eyespot, smooth(1.12, .86, spot))[0]
            c.append(mixed(tone, col('#241A16'), smooth(.62, .42, spot))[0])
    n = seg + 1
    faces = [(r * n + i, r * n + i + 1, (r + 1) * n + i + 1, (r + 1) * n + i) for r in range(rings) for i in range(seg)]
    front = np.array([tuple(v) for v in p])
    t = np.array([(f[0], f[j], f[j + 1]) for f in faces for j in (1, 2)])
    norm = normals_of(front, t)
    if norm[n * 5 + seg // 2][1] > 0:                                                        # forward is -y
        t, norm = t[:, ::-1], -norm
    behind = front - norm * (.035 + .05 * np.repeat(1 - np.arange(rings + 1) / rings, n))[:, None] * k
    rim = [rings * n + i for i in range(seg)]
    back_colour = np.array(c) * .55 + col('#4A362C') * .45
    points = np.vstack([front, behind])
    size = len(front)
    side = np.array([(a, a + 1, size + a) for a in rim] + [(a + 1, size + a + 1, size + a) for a in rim])
    if np.cross(points[side[0][1]] - points[side[0][0]], points[side[0][2]] - points[side[0][0]]).dot(points[rim[0]] - front[n * 3 + seg // 2]) < 0:
        side = side[:, ::-1]
    d.out.add(front, t, np.array(c), norm, 'head', 'skin', 3)
    d.out.add(behind, t[:, ::-1], back_colour, -norm, 'head', 'skin', 3)
    d.out.add(points, side, np.vstack([c, c]) * 1.05, None, 'head', 'skin', 3)
    for i in range(1, seg, 3):                                                               # studs along the rim
        at, inner = Vector(front[rings * n + i]), Vector(front[(rings - 2) * n + i])
        way = (at - inner).normalized()
        part = cone(at - way * .06 * k, at + way * .17 * k, .062 * k, 5, .6)
        d.add(part, 'head', parts.tinted(part, *HORN, way=way))


def horn(d, rows, bone='head', mirror=True):
    for sign in (1, -1) if mirror else (1,):
        part = loft([tuple(x * d.k for x in (r[0], r[1], r[2])) + tuple(x * d.k for x in (r[3], r[3], r[3])) + (2,) for r in rows], 9, 3, least=.004)
        if sign < 0:
            part = mirrored(part)
        d.add(part, bone, parts.tinted(part, *HORN, way=(0, -1, .25)), True)


def extras(d):
    shield(d)
    horn(d, [(2.10, 2.18, .22, .115), (2.28, 2.42, .25, .105), (2.54, 2.60, .29, .085), (2.88, 2.68, .32, .055), (3.24, 2.66, .33, .012)])
    horn(d, [(2.90, 1.80, 0, .10), (2.98, 1.96, 0, .085), (3.07, 2.10, 0, .055), (3.17, 2.21, 0, .010)], mirror=False)
    for i in range(18):                                                                      # two rows of studs along the back
        f = 1.1 - .24 * i
        for sign in (1, -1):
            at, n = d.back(f, sign * .24 * smooth(-3.6, -1.5, f))
            high = .06 + .05 * math.sin(math.pi * i / 18)
            part = cone(at - n * .03 * d.k, at + (n + Vector((0, .3, 0))) * high * d.k, .085 * d.k, 5, .8)
            d.add(part, None, parts.tinted(part, '#2F241F', '#6E5540', way=n))


CHAINS = [
    ('root', None, [(0, 0, 0), (0.6, 0, 0)]),
    ('hips', 'root', [(-1.0, 1.98, 0), (-.7, 1.99, 0)]),
    ('spine', 'hips', [(-.7, 1.99, 0), (-.15, 2.0, 0), (.45, 1.94, 0), (1.1, 1.86, 0)]),
    ('neck', 'spine3', [(1.1, 1.86, 0), (1.3, 1.86, 0), (1.48, 1.88, 0), (1.64, 1.90, 0), (1.80, 1.92, 0)]),
    ('head', 'neck4', [(1.80, 1.92, 0), (3.1, 1.6, 0)]),
    ('jaw', 'head', [(2.0, 1.66, 0), (3.05, 1.3, 0)]),
    ('tail', 'hips', [(-1.6, 1.86, 0), (-1.95, 1.76, 0), (-2.3, 1.62, 0), (-2.65, 1.48, 0), (-2.95, 1.36, 0), (-3.25, 1.24, 0), (-3.55, 1.14, 0), (-3.9, 1.03, 0)]),
    ('thigh*', 'hips', [(-1.08, 1.82, .48), (-.80, 1.12, .64)]),
    ('shin*', 'thigh*', [(-.80, 1.12, .64), (-1.19, .46, .64)]),
    ('foot*', 'shin*', [(-1.19, .46, .64), (-1.06, .12, .64)]),
    ('toes*', 'foot*', [(-1.06, .12, .64), (-.95, .08, .64), (-.84, .05, .64)]),
    ('arm*', 'spine3', [(.88, 1.68, .52), (.55, 1.00, .69)]),
    ('forearm*', 'arm*', [(.55, 1.00, .69), (.86, .38, .635)]),
    ('hand*', 'forearm*', [(.86, .38, .635), (.92, .12, .63)]),
    ('fingers*', 'hand*', [(.92, .12, .63), (1.10, .05, .63)]),
]

SPEC = dict(PREY, multiplier=.06, nose_down=(46, 1), lies=dict(neck2=.45, neck3=.6, neck4=.8, head=.95),
    scale=.98, voxel=.020, fine_from=1.7, triangles=2400, skin=skin, extras=extras, chains=CHAINS,
    middle=[BODY, SKULL], jaw=JAW, sides=[HIND, FORE], band='#33261F',
    bands=[(-3.1, .20, 1.0, 0), (-2.5, .26, .80, .04), (-1.8, .32, .56, .08), (-1.0, .38, .42, .1), (-.1, .40, .36, .1), (.75, .34, .38, .06)],
    mouth={}, eyes=dict(at=(2.30, 2.00), size=.062, colour='#A8661E', lid='#2A1C17', slant=.15, slit=False), nose=(3.00, 1.62, .034),
    claws=[((-.86, .03, .64 + a), (.06, -.02), .075, 'toes1') for a in (-.14, 0, .14)] + [((1.12, .03, .63 + a), (.05, -.02), .068, 'fingers') for a in (-.13, 0, .13)],
)
