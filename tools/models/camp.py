"""The hunters' camp behind the menu: a tent, the rifle's stand on a crate, a fire; and the ground under it, one for
each map. The camera stands at (0, 1.5, 0), looking along +z."""
from yard import *
import canyon, outpost, temple

CLOTH, DIM, POLE, IRON, WOOD, EDGE = '#C9A66B', '#9A7A4A', '#5B534C', '#2A2D30', '#837767', '#56626C'
TENT, CRATE, FIRE, LANTERN = (-2.6, 0, 9.2), (1.25, 0, 4.15), (-0.9, 0, 6.3), (0.35, 0, 3.75)


def tent():
    """Cloth between two poles, open at the front, hanging a little. Front is +z."""
    half, wide, top, n = 2.1, 1.55, 1.75, 6
    v, f, c = [], [], []
    for side in (-1, 1):
        first = len(v)
        for i in range(n + 1):
            for k in range(n + 1):
                u, t = i / n, k / n
                sag = 0.13 * math.sin(math.pi * u) * math.sin(math.pi * t)
                x = side * (wide * (1 - t) - sag)
                v.append((x, top * t - 0.6 * sag - 0.05 * math.sin(math.pi * u) * t, -half + 2 * half * u))
        for i in range(n):
            for k in range(n):
                a = first + i * (n + 1) + k
                f.append((a, a + 1, a + n + 2, a + n + 1)[::side])
                c.append(tint(CLOTH if side > 0 else DIM, 0.04))
    first = len(v)
    v += [
        (-wide, 0, -half),
        (wide, 0, -half),
        (0, top, -half),
        (-wide, 0, half),
        (-0.5, 0, half + 0.25),
        (0, top, half),
    ]
    v += [(wide, 0, half), (0.75, 0, half + 0.4), (0, top, half)]
    f += [tuple(first + i for i in t) for t in ((0, 1, 2), (3, 4, 5), (7, 6, 8))]
    c += [tint(DIM), tint(CLOTH), tint(CLOTH)]
    return np.array(v), f, c


def tent_poles():
    out = [beam((0, -0.1, z), (0, 1.95, z), 0.05, POLE) for z in (-2.12, 2.12)]
    for x in (-1, 1):
        for z in (-1.8, 0, 1.8):
            out += [
                beam((x * 1.5, 0.05, z), (x * 2.3, 0, z * 1.15), 0.012, '#A9926A'),
                beam((x * 2.3, -0.1, z * 1.15), (x * 2.34, 0.12, z * 1.15), 0.03, POLE),
            ]
    return out


def crate():
    """Planks between iron edges, and on it the stand: two forks that the rifle lies in."""
    out = []
    for k in range(4):
        y = 0.03 + 0.15 * k
        out.append(box(-0.62, 0.62, y, y + 0.145, -0.36, 0.36, WOOD, 0.08, 0.004))
    out += [
        box(-0.66, 0.66, 0.63, 0.69, -0.40, 0.40, WOOD, 0.05, 0.01),
        box(-0.66, 0.66, 0, 0.05, -0.39, 0.39, EDGE, 0.03),
    ]
    for x in (-1, 1):
        for z in (-1, 1):
            out.append(
                box(x * 0.62 - 0.05, x * 0.62 + 0.05, 0, 0.64, z * 0.36 - 0.05, z * 0.36 + 0.05, EDGE, 0.05, 0.004)
            )
    out += [
        box(-0.035, 0.035, 0.47, 0.66, -0.412, -0.36, IRON, 0.04, 0.004),  # hasp and lock
        box(-0.055, 0.055, 0.385, 0.485, -0.425, -0.375, '#54472F', 0.04, 0.01),
        box(-0.5, 0.5, 0.69, 0.715, -0.17, 0.17, POLE, 0.05, 0.01),
    ]
    for k in (-1, 0, 1):  # the hunters' mark
        top, foot = (-0.32 + 0.062 * k, 0.50 - 0.03 * abs(k)), (-0.32 + 0.02 * k, 0.27 + 0.015 * abs(k))
        out.append(beam((*top, -0.362), (*foot, -0.362), 0.026, '#5A4636'))
    for x in (-0.36, 0.40):
        out.append(beam((x, 0.70, 0), (x, 0.90, 0), 0.035, POLE))
        out += [beam((x, 0.89, 0), (x, 1.0, s * 0.075), 0.022, POLE) for s in (-1, 1)]
    return out


def lantern():
    iron = [drum((0, 0), 0.075, 0, 0.035, IRON), drum((0, 0), 0.08, 0.21, 0.28, IRON, 0.025)]
    iron += [
        beam(
            (0.062 * math.cos(a), 0.03, 0.062 * math.sin(a)),
            (0.062 * math.cos(a), 0.22, 0.062 * math.sin(a)),
            0.01,
            IRON,
        )
        for a in np.arange(4) * TAU / 4
    ]
    return iron, [drum((0, 0), 0.048, 0.035, 0.21, '#FFB84F', seg=10)]


def fire():
    stones = [
        blob((0.46 * math.cos(a), 0.03, 0.46 * math.sin(a)), rnd(0.10, 0.16), '#6F665E', 0.75, 0.2)
        for a in np.arange(11) * TAU / 11
    ]
    logs = [
        beam(
            (0.34 * math.cos(a), 0.03, 0.34 * math.sin(a)),
            (-0.05 * math.cos(a), 0.26, -0.05 * math.sin(a)),
            0.085,
            '#3A2A20',
        )
        for a in np.arange(5) * TAU / 5 + 0.3
    ]
    seat = [
        put([drum((0, 0), 0.19, -0.8, 0.8, POLE, 0.17, 9)], (-1.55, 0.17, 0.1), 20, 90),
        put([drum((0, 0), 0.17, -0.7, 0.7, POLE, 0.16, 9)], (0.5, 0.15, 1.35), 100, 90),
    ]
    embers = [blob((0, 0.04, 0), 0.22, '#FF7A2A', 0.4, 0.2)]
    return stones + logs + seat, embers


def ferns(look):
    out = []
    for x, z, size in ((3.9, 5.6, 1.0), (-4.9, 6.2, 0.9), (5.6, 8.4, 1.4), (-6.4, 9.6, 1.3), (3.2, 9.8, 0.8)):
        for a in np.arange(9) * TAU / 9 + rnd(0, 1):
            s = np.linspace(0, 1, 5)
            points = np.outer(s * size * 0.9, (math.cos(a), 0, math.sin(a))) + np.outer(
                (0.9 * s - 0.75 * s**2) * size, (0, 1, 0)
            )
            width = np.array([0.02, 0.10, 0.11, 0.07, 0.004]) * size
            out.append(strip(points + (x, 0, z), width, rng.choice(look['leaves'])))
    return [], out


def desert(look):
    """Cacti to both sides, and what needs as little water."""
    solid = [joined_parts(canyon.cactus(at, high)) for at, high in (((6.7, 0, 10.4), 3.5), ((-8.6, 0, 11.6), 3.0))]
    agaves = [
        canyon.agave(np.array(at), size)
        for at, size in (((4.0, 0, 5.5), 0.9), ((-4.9, 0, 6.3), 0.8), ((5.7, 0, 8.6), 1.1), ((2.9, 0, 9.9), 0.7))
    ]
    bushes = [canyon.brush(np.array(at), size) for at, size in (((-6.3, 0.1, 9.4), 0.9), ((4.5, 0.1, 10.6), 0.7))]
    return solid, agaves + bushes


def pines(look):
    places = (((7.0, 0, 10.8), 4.2), ((-9.4, 0, 11.4), 4.6), ((9.6, 0, 13.0), 5.6))
    trees = [temple.pine(np.array(at), high) for at, high in places]
    return [trunk for trunk, _ in trees], [crown for _, crown in trees]


def burnt(look):
    """Ferns are the first to come back."""
    trees = outpost.burnt_tree((7.4, 0, 11.0), 4.6) + outpost.burnt_tree((-8.6, 0, 12.4), 3.1)
    return trees, ferns(look)[1]


# The grass, where the light falls and where not, the trodden earth, blades and how many, rocks, and what grows beside.
GROUNDS = dict(
    Harbor=dict(
        grass=('#6F8348', '#51683F'), path='#A08A66', blades=['#6F8A44', '#4E6B43', '#9A9A5A'], rock='#857C74',
        beside=ferns, leaves=['#4E6B43', '#5F7D4A'],
    ),
    Valley=dict(
        grass=('#86A04E', '#55803F'), path='#AC9870', blades=['#7FA04A', '#558A4E', '#C9BE78'], rock='#7E8586',
        beside=ferns, leaves=['#4F8A4A', '#6AA050'],
    ),
    Canyon=dict(
        grass=('#CF8450', '#B8603E'), path='#E2B07C', blades=['#D2B26A', '#C39A58', '#8E9A63'], many=0.35,
        rock='#9A5A40',
        beside=desert,
    ),
    Temple=dict(
        grass=('#EEF3FB', '#CBD8EE'), path='#B9BFCE', blades=['#A89F7E', '#C4BC9C'], many=0.12, rock='#77828C',
        material='cold',
        beside=pines, is_snowed=True,
    ),
    Outpost=dict(
        grass=('#5F6844', '#4B4B46'), path='#7A6E64', blades=['#7C8A46', '#69763F', '#A39B6A'], many=0.7,
        rock='#47424A',
        beside=burnt, leaves=['#66803E', '#7C8A46'],
    ),
)


def blades(look):
    out = []
    for _ in range(420):
        x, z = rnd(-9, 9), rnd(2.6, 14)
        away = min(math.hypot(x - p[0], z - p[2]) for p in (CRATE, FIRE, TENT))
        if away > (1.2 if z < 7.5 else 2.3) and rnd(0, 1) < 0.75 * look.get('many', 1):
            out.append(tuft((x, -0.03, z), rnd(0.08, 0.26), rng.choice(look['blades']), 6))
    return out


def earth(look):
    """Trodden ground with finer facets than the land below."""

    def high(x, z):
        far = np.hypot(x, z - 6.5)
        return 0.05 + 0.035 * np.sin(x * 1.9 + z) * np.cos(z * 1.3) - 0.35 * smooth(8.4, 11, far)

    def colour(p, level):
        x, z = p[:, 0], p[:, 2]
        path = np.abs(x + 0.5 - 0.25 * (z - 4)) - 1.2 + 0.8 * wobble(p, 3, 5)
        near = np.min([np.hypot(x - a[0], z - a[2]) - r for a, r in ((FIRE, 1.7), (TENT, 2.2), (CRATE, 1.0))], 0)
        worn = smooth(0.9, -0.4, np.minimum(path, near) + 0.5 * wobble(p, 2.2, 6))
        light, dark = look['grass']
        return mixed(mixed(col(light), col(dark), smooth(-0.3, 0.6, wobble(p, 4, 2))), col(look['path']), worn * 0.9)

    land = sheet(np.arange(-11, 11.1, 0.8), np.arange(-4.5, 17.6, 0.8), high, colour)
    floor = surface(land, look.get('material', 'weathered'))
    soften(floor, len(land[1]), colour)
    return floor


def things():
    """What the hunters carry from map to map."""
    iron, light = lantern()
    hearth, embers = fire()
    solid = surface([put(crate(), CRATE, -8), put(iron, LANTERN), put(hearth, FIRE), put(tent_poles(), TENT, 152)])
    return solid, surface([put(tent(), TENT, 152)], 'leaf'), surface([put(light, LANTERN), put(embers, FIRE)], 'glow')


def build(model):
    solid, cloth, glow = apart(1, things)
    solid.open_up(1.2, [cloth], 0.25)
    cloth.open_up(1.2, [cloth], 0.5, 16)
    glow.open_up(0.1, rays=1)
    for name, s in dict(Camp=solid, Cloth=cloth, Glow=glow).items():
        model.node(name, surface=s)


def ground(name):
    def add(model):
        look = GROUNDS[name]
        solid, cloth, _ = apart(1, things)
        rocks = apart(2, lambda: [
            blob(at, size, look['rock'], 0.7, 0.22, 2)
            for at, size in (((4.4, 0.1, 7.0), 0.95), ((-6.6, 0.1, 7.4), 0.8), ((5.3, 0, 6.4), 0.5))
        ])
        if look.get('is_snowed'):
            rocks = [temple.snowed(rock, 0.5) for rock in rocks]
        stems, leaves = apart(3, lambda: look['beside'](look))
        floor, rock = apart(4, lambda: earth(look)), surface(rocks + stems, look.get('material', 'weathered'))
        green = surface(apart(5, lambda: blades(look)) + leaves, 'leaf')
        floor.open_up(1.5, [solid, cloth, rock], 0.2, 32)
        rock.open_up(1.2, [floor], 0.25)
        green.open_up(0.6, [solid], 0.4, 12)
        for part, s in dict(Earth=floor, Rocks=rock, Plants=green).items():
            model.node(part, surface=s)

    return add
