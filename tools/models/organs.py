"""What the shots look for inside: brain, heart and lungs, closed meshes that follow
their bones; and the places the game asks for."""
from kit import *
from glb import Surface

ORGANS = dict(Brain=('head', 4, '#D98A8A'), Heart=('spine3', 5, '#C23A34'), Lung=('spine3', 6, '#C9777C'))


def shaped(part, change):
    return [Vector(change(Vector(v))) for v in part[0]], part[1]


def brain(at, r):
    lobes = [ball(at + Vector((s * 0.42 * r, 0, 0)), r * 0.78, (0.72, 1.35, 0.80)) for s in (1, -1)]
    return joined(*lobes, ball(at + Vector((0, 0.95 * r, -0.38 * r)), r * 0.45, (1.2, 1, 0.8), 1))


def heart(at, r):
    """Broad above, pointed below, with its two great vessels."""

    def shape(v):
        d = (v - at) / r
        wide = 1 - 0.45 * max(0, -d.z) + 0.10 * max(0, d.z)
        return (
            at
            + Vector(
                (d.x * wide, d.y * wide + 0.22 * max(0, -d.z), d.z * 1.15 - 0.25 * (d.z > 0) * max(0, 0.35 - abs(d.x)))
            )
            * r
        )

    vessel = lambda s, w: loft(
        [
            (-at.y / 1, at.z + 0.5 * r, at.x + s * r, w * r, w * r, w * r, 2),
            (-at.y - 0.12 * r, at.z + 1.25 * r, at.x + s * 1.5 * r, w * 0.8 * r, w * 0.8 * r, w * 0.8 * r, 2),
        ],
        7,
        2,
        0.001,
    )
    return joined(shaped(ball(at, r), shape), vessel(0.25, 0.24), vessel(-0.22, 0.20))


def lungs(at, long, high, wide):
    out = []
    for sign in (1, -1):
        rows = [
            (-at.y + f * long, at.z + u * high, sign * wide * s, w * wide * 0.42, h * high, h * high, 2.2)
            for f, u, s, w, h in (
                (-1, 0.05, 0.46, 0.25, 0.12),
                (-0.7, 0.02, 0.48, 0.80, 0.62),
                (-0.1, 0.0, 0.46, 0.95, 0.88),
                (0.45, 0.05, 0.40, 0.78, 0.66),
                (0.85, 0.12, 0.32, 0.45, 0.34),
                (1, 0.14, 0.30, 0.12, 0.08),
            )
        ]
        out.append(loft(rows, 10, 3, 0.001))
    return joined(*out)


def add(model, beast, rig, size):
    """beast: scaled numbers; size: what a drawn metre has become."""
    body = curve(beast['middle'][0], 12)
    chest = rig.at['arm_left']
    f = -chest.y
    middle, half, over, under = (np.interp(f, body[:, 0], body[:, k]) for k in (1, 3, 4, 5))
    half = min(half, 0.62 * (over + under))  # a flat body has no room for more
    eye_f, eye_u = (x * size for x in beast['eyes']['at'])
    skull = curve(beast['middle'][1], 8)
    behind = rig.at['head'].lerp(P(eye_f, 0, eye_u), 0.62)
    wide = np.interp(-behind.y, skull[:, 0], skull[:, 3])
    r = 0.34 * half
    places = dict(
        Brain=behind + Vector((0, 0, 0.12 * wide)),
        Heart=P(f + 0.05 * half, 0, middle - 0.42 * under),
        Lung=P(f - 0.42 * half, 0, middle + 0.20 * over),
    )
    shapes = dict(
        Brain=brain(places['Brain'], 0.50 * wide),
        Heart=heart(places['Heart'], r),
        Lung=lungs(places['Lung'], 1.0 * half, 0.36 * (over + under) / 2, 0.86 * half),
    )
    for name, (bone, tag, tone) in ORGANS.items():
        surface = (
            Surface().part(shapes[name], col(tone), True, tag=tag, material='plain').open_up(0.2 * half, floor=0.35)
        )
        model.node(name, places[name], bone, surface)

    model.node('centre', P(-rig.at['spine2'].y, 0, rig.at['spine2'].z), 'spine2')
    model.node('focus_head', P(eye_f, 0, eye_u - 0.3 * wide), 'head')
    for name in ORGANS:
        model.node('focus_' + name.lower(), places[name], ORGANS[name][0])
