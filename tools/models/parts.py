"""What is set on an animal's skin: jaw, eyes, teeth, claws, plates, feathers, horns.
Each follows a bone or the skin below it."""
from kit import *

TOOTH, CLAW, PUPIL, MOUTH = '#EFE0BC', '#2C2622', '#120E0C', '#6E2A28'


class Dresser:
    """Places are drawn like the animal itself: forward, up, side, before it is scaled."""

    def __init__(self, surface, beast, rig, skin, weights, points, light=None):
        self.out, self.beast, self.rig, self.skin, self.k = surface, beast, rig, skin, beast['scale']
        self.light = light or skin
        self.weights, self.points = weights, points
        self.skull = curve(beast['middle'][1], 8)
        self.jaw_rows = curve(beast['jaw'], 8)

    def at(self, f, u, s=0.0):
        return P(f * self.k, s * self.k, u * self.k)

    def hit(self, start, way):
        """The point on the skin and its normal, seen from 'start'."""
        found = self.skin.ray_cast(start, Vector(way))
        assert found[0], f'nothing there: {start} {way}'
        return found[0], found[1]

    def side(self, f, u, sign):
        return self.hit(self.at(f, u, sign * 3), (-sign, 0, 0))

    def back(self, f, s=0.0):
        return self.hit(self.at(f, 9, s), (0, 0, -1))

    def to_tip(self, at):
        """The way back to the light skin, whose toes and trunks end sooner than those of the full one."""
        found, out, *_ = self.light.find_nearest(at)
        return found - at if (at - found).dot(out) > 0 else Vector()

    def add(self, part, bone, colour, rounded=False, tag=None, **more):
        """bone: a name; none: what the nearest place of the skin follows."""
        if isinstance(colour, str):
            colour = col(colour)
        if bone:
            follow = bone
            tag = tag or (3 if bone in self.rig.below('head') else 2)
        else:
            base = np.array(tuple(part[0][0]))
            near = int(np.argmin(((self.points - base) ** 2).sum(1)))
            n = len(part[0])
            follow = {b: np.full(n, v[near]) for b, v in self.weights.items() if v[near] > 0}
            tag = tag or 2
        self.out.part(part, colour, rounded, weights=follow, material='skin', tag=tag, **more)


def tinted(part, low, high, way=(0, 0, 1)):
    """From foot to tip, as if light shone through."""
    h = np.array([Vector(v).dot(Vector(way)) for v in part[0]])
    return mixed(col(low), col(high), smooth(0, 1, (h - h.min()) / (np.ptp(h) + 1e-9)))


def jaw(d):
    """A shell of its own, so that the mouth opens for real: skin outside, wet inside."""
    rows = np.array(d.beast['jaw'], float)
    ahead = (rows[:, 0] - rows[0, 0]) / (rows[-1, 0] - rows[0, 0])
    rows[:, 3] *= 0.76 + 0.24 * smooth(0, 0.5, ahead)  # it goes into the throat without an edge
    rows[:, 5] *= 0.62 + 0.38 * smooth(0, 0.6, ahead)
    verts, faces = loft(rows, 14, 3, least=0.004 * d.k)
    p = np.array([tuple(v) for v in verts])
    t = np.array([(f[0], f[i], f[i + 1]) for f in faces for i in range(1, len(f) - 1)])
    n = normals_of(p, t)
    q = np.stack([-p[:, 1], p[:, 0], p[:, 2]], 1) / d.k
    rgb = d.beast['skin'](q, n, np.clip(0.28 + 0.3 * n[:, 2], 0, 1))
    rgb = np.where((n[:, 2] > 0.55)[:, None], col(MOUTH), rgb)
    d.out.add(p, t, rgb, n, 'jaw', 'skin', 3)
    return tree(p, t)


def teeth(d, low):
    m = d.beast['mouth']
    for sign in (1, -1):
        for i in range(m['teeth']):
            f = m['from'] + (m['to'] - m['from']) * i / (m['teeth'] - 1)
            for rows, way, bone, size, bvh in (
                (d.skull, 1, 'head', m['size'], d.skin),
                (d.jaw_rows, -1, 'jaw', m['size'] * 0.75, low),
            ):
                x = np.interp(f * d.k, rows[:, 0], rows[:, 3]) * m.get('inset', 0.75)
                middle = np.interp(f * d.k, rows[:, 0], rows[:, 1])
                root = bvh.ray_cast(Vector((sign * x, -f * d.k, middle - way * d.k)), Vector((0, 0, way)))[0]
                if root:
                    root = root + Vector((0, 0, way * 0.012 * d.k))
                    long = size * (1, 0.7, 0.85)[i % 3] * d.k
                    d.add(
                        cone(root, root - Vector((0, -0.18 * long, way * long)), m['size'] * 0.27 * d.k, 4), bone, TOOTH
                    )


class Ball:
    """An eye's, and what lies on it: 'look' is where it looks, 'corner' its front corner, both from its middle."""

    def __init__(self, at, size, look, slant):
        self.at, self.size, self.look = at, size, look.normalized()
        corner = Vector((0, -1, -slant))
        self.corner = (corner - self.look * corner.dot(self.look)).normalized()
        self.up = self.look.cross(self.corner) * (1 if self.look.cross(self.corner).z > 0 else -1)

    def disc(self, wide, high, lift, aside=(0, 0), seg=14):
        """Round, on the ball: whole from wherever it is seen. Half as wide and high as told, in lengths of the ball."""
        look = self.look + self.corner * aside[0] + self.up * aside[1]
        rim = [
            look + self.corner * wide * math.cos(TAU * i / seg) + self.up * high * math.sin(TAU * i / seg)
            for i in range(seg)
        ]
        places = [self.at + v.normalized() * self.size * lift for v in (look, *rim)]
        faces = [(0, 1 + i, 1 + (i + 1) % seg) for i in range(seg)]
        return places, self.outward(places, faces)

    def lid(self, rim, far, thick, seg=9):
        """From corner to corner, where it meets the other one, and from its rim to far below the skin (angles)."""
        rows = [(rim, 1.01)] + [(rim + (far - rim) * part, thick) for part in (0.03, 0.35, 1)]
        places = [
            self.at
            + (
                self.corner * math.sin(a)
                + (self.look * math.cos(b) + self.up * math.sin(b)) * math.cos(a)
            ) * self.size * lift
            for b, lift in rows
            for a in np.linspace(-1.45, 1.45, seg)
        ]
        faces = [
            (r * seg + i, r * seg + i + 1, (r + 1) * seg + i + 1, (r + 1) * seg + i)
            for r in range(len(rows) - 1)
            for i in range(seg - 1)
        ]
        return places, self.outward(places, faces)

    def outward(self, places, faces):
        a, b, c = (places[i] for i in faces[len(faces) // 2][:3])
        return faces if (b - a).cross(c - a).dot(a - self.at) > 0 else [f[::-1] for f in faces]


def eyes(d):
    """Iris, pupil and a spark of light between two lids: slanting ones make it look angry."""
    e = d.beast['eyes']
    size, slant = e['size'] * d.k, e.get('slant', 0.1)
    isFierce = e.get('slit', True)
    for sign in (1, -1):
        at, n = d.side(*e['at'], sign)
        eye = Ball(at - n * size * 0.42, size, n + Vector((0, -0.30, 0)), slant)
        colour = col(e['colour'])
        d.add(ball(eye.at, size), 'head', colour * 0.35, True)
        d.add(eye.disc(0.78, 0.78, 1.02), 'head', colour, True)
        d.add(eye.disc(*((0.17, 0.62) if isFierce else (0.46, 0.46)), 1.05), 'head', PUPIL, True)
        d.add(eye.disc(0.13, 0.13, 1.08, (0.22, 0.26), 8), 'head', '#FFFFFF', True)
        for rim, far in ((0.30 if isFierce else 0.52, 1.9), (-0.55, -1.9)):
            lid = eye.lid(rim, far, 1.14)
            places = np.array([tuple(v) for v in lid[0]])
            out = (places - np.array(eye.at)) / size
            skin = d.beast['skin'](np.stack([-places[:, 1], places[:, 0], places[:, 2]], 1) / d.k, out, out[:, 2])
            tones = mixed(skin, col(e['lid']), np.where(np.arange(len(places)) < 18, 0.9, 0.45))
            d.add(lid, 'head', tones, True)


def nostrils(d):
    f, u, size = d.beast['nose']
    for sign in (1, -1):
        at, n = d.side(f, u, sign)
        d.add(ball(at - n * 0.25 * size * d.k, size * d.k, (0.5, 1.4, 0.8), 1), 'head', PUPIL, True)


def claws(d):
    for (f, u, s), (forward, down), width in d.beast['claws']:
        for sign in (1, -1):
            base = d.at(f - forward * 0.7, u - down * 0.2 + 0.01, s * sign)
            tip = d.at(f + forward, max(0.004, u + down), s * sign)
            back = d.to_tip(base)
            d.add(cone(base + back, tip + back, width * d.k, 6), None, CLAW)


def dress(surface, beast, rig, skin, weights, points, light):
    d = Dresser(surface, beast, rig, skin, weights, points, light)
    low = jaw(d)
    if beast['mouth'].get('teeth'):
        teeth(d, low)
    eyes(d)
    nostrils(d)
    claws(d)
    beast['extras'](d)
