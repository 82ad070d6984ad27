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
    verts, faces = loft(d.beast['jaw'], 14, 3, least=0.004 * d.k)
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
                x = np.interp(f * d.k, rows[:, 0], rows[:, 3]) * m.get('inset', 0.84)
                middle = np.interp(f * d.k, rows[:, 0], rows[:, 1])
                root = bvh.ray_cast(Vector((sign * x, -f * d.k, middle - way * d.k)), Vector((0, 0, way)))[0]
                if root:
                    root = root + Vector((0, 0, way * 0.012 * d.k))
                    long = size * (1, 0.7, 0.85)[i % 3] * d.k
                    d.add(
                        cone(root, root - Vector((0, -0.18 * long, way * long)), m['size'] * 0.27 * d.k, 4), bone, TOOTH
                    )


def lid(at, size, slant, upper=True):
    """The part of a shell round the eyeball that lies above (or below) a slanting line."""
    verts, faces = ball(at, size)
    way = Vector((0, -slant, 1)).normalized()
    edge = 0.34 if upper else -0.62
    high = lambda v: (v - at).dot(way) / size
    keep = [f for f in faces if (sum(high(verts[i]) for i in f) / 3 > edge) == upper]
    used = sorted({i for f in keep for i in f})
    new = {old: k for k, old in enumerate(used)}
    flat = [
        verts[i] - way * (high(verts[i]) - edge) * size * (abs(high(verts[i]) - edge) < 0.2) for i in used
    ]  # a clean rim
    return flat, [tuple(new[i] for i in f) for f in keep]


def eyes(d):
    """Ball, pupil, a spark of light, and lids: a slanting one makes it look angry."""
    e = d.beast['eyes']
    size, slant = e['size'] * d.k, e.get('slant', 0.1)
    for sign in (1, -1):
        at, n = d.side(*e['at'], sign)
        look = (n + Vector((0, -0.30, 0))).normalized()
        at = at - n * size * 0.30
        d.add(ball(at, size), 'head', e['colour'], True)
        pupil = (1, 0.36, 1.15) if e.get('slit', True) else (1, 0.85, 0.9)
        d.add(ball(at + look * size * 0.60, size * 0.5, pupil, 2), 'head', PUPIL, True)
        d.add(
            ball(at + look * size * 0.93 + Vector((sign * 0.02, -0.24, 0.20)) * size, size * 0.15, fine=1),
            'head',
            '#FFFFFF',
            True,
        )
        d.add(lid(at, size * 1.16, slant), 'head', e['lid'], True)
        d.add(lid(at, size * 1.12, slant * 0.3, False), 'head', e['lid'], True)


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
