"""What always moves: gulls and flags."""
from yard import *
from mathutils import Quaternion

WHITE, GREY, BEAK, CLOTH = '#F4EEDC', '#8E9AA0', '#3A3530', '#D9CBA6'


def node(model, name, parts, at=(0, 0, 0), parent=None, material='plain'):
    """Places are in game axes, seen from the model's origin; the parts are seen from their node."""
    x, y, z = at
    model.node(name, (-x, -z, y), parent, surface([put(parts, at)], material).open_up(0.1, rays=1))


def gull(model, white=WHITE, grey=GREY):
    """1.4 m from tip to tip. It glides, then beats its wings a few times."""
    body = np.array(
        [
            (0, 0, 0.34),
            (0.07, 0.03, 0.12),
            (0, 0.09, 0.10),
            (-0.07, 0.03, 0.12),
            (0, -0.07, 0.08),
            (0, 0.03, -0.36),
            (0.08, 0.02, -0.42),
            (-0.08, 0.02, -0.42),
        ]
    )
    faces = [
        (0, 2, 1),
        (0, 3, 2),
        (0, 1, 4),
        (0, 4, 3),
        (1, 2, 5),
        (2, 3, 5),
        (4, 1, 5),
        (3, 4, 5),
        (5, 7, 6),
        (5, 6, 7),
    ]
    node(model, 'gull', [(body, faces, [tint(white, 0.03) for _ in faces])])
    for side, name in ((1, 'right'), (-1, 'left')):
        inner = np.array([(0, 0, 0.14), (0, 0, -0.10), (0.36, 0.02, 0.12), (0.36, 0.02, -0.08)]) * (side, 1, 1)
        outer = np.array([(0, 0, 0.12), (0, 0, -0.08), (0.40, 0, -0.12)]) * (side, 1, 1)
        both = lambda v, f, c: (v, f + [x[::-1] for x in f], [tint(c, 0.03) for _ in f * 2])
        node(model, f'wing_{name}', [both(inner, [(0, 1, 2), (2, 1, 3)], white)], (side * 0.05, 0.03, 0.02), 'gull')
        node(model, f'tip_{name}', [both(outer, [(0, 1, 2)], grey)], (side * 0.41, 0.05, 0.02), f'wing_{name}')
    t = np.arange(0, 4.0001, 1 / 30)
    beats = smooth(0.1, 0.5, t) * smooth(2.3, 1.9, t)
    lift = 0.10 + 0.55 * beats * np.sin(TAU * t * 2.5)
    tips = -0.12 + 0.45 * beats * np.sin(TAU * t * 2.5 - 1.1)
    # Up is a turn about the way it flies: Blender's -y. Its right lies at -x.
    tracks = {}
    for side, name in ((1, 'right'), (-1, 'left')):
        tracks[f'wing_{name}'] = ([Quaternion((0, 1, 0), side * a) for a in lift], None)
        tracks[f'tip_{name}'] = ([Quaternion((0, 1, 0), side * a) for a in tips], None)
    model.clip('Fly', tracks, loop=True)


def vulture(model):
    gull(model, '#3E2F2E', '#2A2224')


def mountain_bird(model):
    gull(model, '#2B2E3A', '#1D1F28')


PRAYERS = ('#3F74A8', '#E8E6DC', '#4C8A6A', '#D9AE5A', '#7C86B8', '#E8E6DC')


def prayer_flags(model, pairs=6, long=10.0, sag=0.9):
    """A cord of 10 m towards +x with cloths; two that hang equally low are one node and swing together."""
    n = 2 * pairs
    low = lambda x: -4 * sag * (x / long) * (1 - x / long)
    way = np.linspace(0, long, 13)
    cord = [beam((a, low(a), 0), (b, low(b), 0), 0.035, '#8C7A5E') for a, b in zip(way, way[1:])]
    node(model, 'cord', cord)
    wide, high = 0.62 * long / n, 0.72
    for k in range(pairs):
        at, parts = long * (k + 0.5) / n, []
        for x, c in ((0, k), (long - 2 * at, k + 2)):
            v = np.array([(x + i * wide / 2, -j * high / 2, 0.05 * (j == 1)) for j in range(3) for i in (-1, 1)])
            parts.append((v, [(0, 1, 3, 2), (2, 3, 5, 4)], [tint(PRAYERS[c % 6], 0.04) for _ in range(2)]))
        node(model, f'cloths{k}', parts, (at, low(at) - 0.02, 0), 'cord', 'leaf')
    t = np.arange(0, 2.0001, 1 / 30)
    swing = lambda k, x: 0.45 + 0.28 * math.sin(TAU * x - 1.3 * k) + 0.12 * math.sin(2 * TAU * x - 2.1 * k)
    model.clip(
        'Wave', {f'cloths{k}': ([Quaternion((1, 0, 0), swing(k, x)) for x in t], None) for k in range(pairs)}, loop=True
    )


def flag(model, pieces=7, long=2.6, high=1.3):
    """Cloth in upright strips, each turned a little later than the one before. Its pole is its own; it flies to +x."""
    node(model, 'pole', [drum((0, 0), 0.05, 0, 5.2, '#8C7A5E', 0.035, 6), blob((0, 5.24, 0), 0.09, '#C0A050', 1, 0)])
    wide, parent = long / pieces, 'pole'
    for k in range(pieces):
        a, b = (high * (1 - 0.10 * (k + i) / pieces) for i in (0, 1))
        v = np.array(
            [
                (0, -a / 2, 0),
                (0, a / 2, 0),
                (wide, -b / 2, 0),
                (wide, b / 2, 0),
                (0, -a / 6, 0),
                (0, a / 6, 0),
                (wide, -b / 6, 0),
                (wide, b / 6, 0),
            ]
        )
        f = [(0, 4, 6), (0, 6, 2), (4, 5, 7), (4, 7, 6), (5, 1, 3), (5, 3, 7)]
        c = [tint('#2F6E78' if 2 <= i < 4 else CLOTH, 0.03) for i in range(6)]
        node(model, f'cloth{k}', [(v, f, c)], (k * wide + 0.04, 4.4, 0), parent, 'leaf')
        parent = f'cloth{k}'
    t = np.arange(0, 2.0001, 1 / 30)
    tracks = {
        f'cloth{k}': ([Quaternion((0, 0, 1), (0.10 + 0.055 * k) * math.sin(TAU * x - 0.95 * k)) for x in t], None)
        for k in range(pieces)
    }
    model.clip('Wave', tracks, loop=True)
