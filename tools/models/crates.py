"""Crates of the shop and the arena, one for each look. All are of one build: a body, a lid on a hinge at its back, and
the light that lies in it. They face forward. CrateLight is what rises from an open one."""
from turned import *

WIDE, DEEP, HIGH, LID = 0.96, 0.60, 0.42, 0.24  # without the lid, and the lid's own height
HINGE = (-DEEP / 2, 0, HIGH)  # forward, side, up
WALL = 0.032

# planks, bands, the bands' worn edges, lock, stone, straps across, corners of metal
LOOKS = dict(
    Silver=('#8F5A36', '#84939E', '#DCE6EC', '#AAB8C1', None, 2, False),
    Gold=('#6E4028', '#C67C22', '#FFDD98', '#D89A38', '#2F9BE6', 2, True),
    Platinum=('#46535E', '#9D98BE', '#FFFFFF', '#C98A2C', '#8A3FE0', 3, True),
    Diamond=('#26386E', '#C98227', '#FFE3A8', '#B9D9E8', '#58CFFF', 3, True),
    Free=('#957147', '#5F6D3D', '#A7B47E', '#76864B', None, 2, False),
)


def arch(part, out=0.0):
    """A place on the lid's outline, from its front edge, 0, over its top to its back edge, 1."""
    a = math.pi * part
    bow = lambda x: math.copysign(abs(x) ** 0.78, x)
    return (DEEP / 2 + out) * bow(math.cos(a)), HIGH + (LID + out) * bow(math.sin(a))


def slab(start, end, thick, s0, s1, out=0.0):
    """A board of the lid between two places of its outline."""
    corners = []
    for part in (start, end):
        f, u = arch(part, out)
        inner = arch(part, out - thick)
        corners += [(f, u), inner]
    v = [P(f, s, u) for s in (s0, s1) for f, u in corners]
    return v, [(0, 1, 3, 2), (4, 6, 7, 5), (0, 4, 5, 1), (2, 3, 7, 6), (0, 2, 6, 4), (1, 5, 7, 3)]


def strap(thick, s0, s1, out=0.0, steps=14):
    """Iron that is bent over the lid."""
    rows = [[arch(k / steps, by) for k in range(steps + 1)] for by in (out, out - thick)]
    n = steps + 1
    at = lambda side, row, k: (2 * side + row) * n + k
    faces = [tuple(at(*c, k) for c in ((0, 0), (0, 1), (1, 1), (1, 0))) for k in (0, n - 1)]
    for k in range(steps):
        for row in (0, 1):
            f = (at(0, row, k), at(1, row, k), at(1, row, k + 1), at(0, row, k + 1))
            faces.append(f if row == 0 else tuple(reversed(f)))
        for side in (0, 1):
            f = (at(side, 0, k), at(side, 0, k + 1), at(side, 1, k + 1), at(side, 1, k))
            faces.append(f if side == 0 else tuple(reversed(f)))
    return [P(f, s, u) for s in (s0, s1) for row in rows for f, u in row], faces


def cap(s0, s1, out=0.0, steps=12):
    """The lid's outline as a board that closes its side."""
    rim = [arch(k / steps, out) for k in range(steps + 1)]
    n = len(rim)
    return [P(f, s, u) for s in (s0, s1) for f, u in rim], [
        tuple(range(n)), tuple(reversed(range(n, 2 * n))), *[(k, k + n, (k + 1) % n + n, (k + 1) % n) for k in range(n)]
    ]


def stone(f, u, r, sides=8):
    """A cut stone that looks forward."""
    rows = [(0.0, r * 0.86), (r * 0.28, r), (r * 0.62, r * 0.58)]
    v = [
        P(f + way, math.cos(a) * wide, u + math.sin(a) * wide)
        for way, wide in rows for a in (np.arange(sides) + 0.5) * TAU / sides
    ]
    ring = lambda k: range(k * sides, (k + 1) * sides)
    faces = [
        (k * sides + i, k * sides + (i + 1) % sides, (k + 1) * sides + (i + 1) % sides, (k + 1) * sides + i)
        for k in range(len(rows) - 1) for i in range(sides)
    ]
    return v, [*faces, tuple(ring(len(rows) - 1)), tuple(reversed(ring(0)))]


def crate(model):
    wood, band, edge, lock, gem, straps, has_corners = LOOKS[model.name.removeprefix('Crate')]
    body, lid, light = Surface(), Surface(), Surface()
    tone = np.random.RandomState(len(model.name))
    shade = lambda colour, by: '#' + ''.join(
        f'{min(255, int(int(colour[i:i + 2], 16) * by)):02X}' for i in (1, 3, 5)
    )
    plank = lambda surface, shape: solid(
        surface, [shape], shade(wood, tone.uniform(0.86, 1.08)), 'plain', 0.006, shade(wood, 1.7)
    )
    iron = lambda surface, *shapes: solid(surface, shapes, band, 'metal', 0.006, edge)

    w, d = WIDE / 2, DEEP / 2
    for k in range(3):
        low, high = HIGH * k / 3 + 0.003, HIGH * (k + 1) / 3 - 0.003
        plank(body, box(d - WALL, d, low, high, -w, w))
        plank(body, box(-d, WALL - d, low, high, -w, w))
        for side in (-1, 1):
            plank(body, box(WALL - d, d - WALL, low, high, *sorted((side * w, side * (w - WALL)))))
    plank(body, box(WALL - d, d - WALL, 0.01, 0.04, WALL - w, w - WALL))
    boards = 7
    for k in range(boards):
        plank(lid, slab(k / boards + 0.004, (k + 1) / boards - 0.004, WALL, -w, w))
    solid(lid, [strap(0.008, WALL - w, w - WALL, -WALL / 2)], shade(wood, 0.5), 'plain')  # no light between them
    for side in (-1, 1):
        plank(lid, cap(*sorted((side * (w - 0.002), side * (w - WALL))), out=-WALL * 0.9))

    broad, out = 0.095, 0.014
    spots = [broad / 2 - w - out, w + out - broad / 2] + ([0] if straps == 3 else [])
    for s in spots:
        s0, s1 = s - broad / 2, s + broad / 2
        iron(body, box(d, d + out, 0, HIGH, s0, s1), box(-d - out, -d, 0, HIGH, s0, s1))
        iron(lid, strap(out + 0.004, s0, s1, out))
        for u in (0.11, 0.21, 0.31):
            solid(body, [knob(d + out, u, s, 0.012)], edge, 'metal')
        for part in (0.16, 0.32, 0.5):
            f, u = arch(part, out)
            solid(lid, [knob(f, u, s, 0.012)], edge, 'metal')
    for side in (-1, 1):  # their ends, and what they frame
        s0, s1 = sorted((side * w, side * (w + out)))
        iron(body, box(-d - out, broad * 0.75 - d, 0, HIGH, s0, s1), box(d - broad * 0.75, d + out, 0, HIGH, s0, s1))
        iron(lid, strap(broad * 0.7, s0, s1, out))
        grip = [(-0.10, 0.27, side * (w + 0.012), 0.011), (-0.085, 0.20, side * (w + 0.045), 0.011),
                (0.085, 0.20, side * (w + 0.045), 0.011), (0.10, 0.27, side * (w + 0.012), 0.011)]
        solid(body, [pipe(grip, 7, 4)], lock, 'metal')
    for u0, u1 in ((0, 0.062), (HIGH - 0.056, HIGH)):
        iron(body, box(d, d + out * 1.3, u0, u1, -w - out, w + out), box(-d - out * 1.3, -d, u0, u1, -w - out, w + out),
             *[box(-d - out, d + out, u0, u1, *sorted((side * w, side * (w + out * 1.3)))) for side in (-1, 1)])
    iron(lid, box(d - 0.004, d + out * 1.3, HIGH + 0.002, HIGH + 0.046, -w - out, w + out))
    if has_corners:
        for side in (-1, 1):
            for f in (-1, 1):
                s, at = side * (w + out * 0.5), f * (d + out * 0.5)
                foot = box(at - 0.046, at + 0.046, -0.006, 0.085, s - 0.046, s + 0.046)
                solid(body, [foot], lock, 'metal', 0.012, edge)

    solid(body, [box(d + out, d + out + 0.016, HIGH - 0.17, HIGH - 0.02, -0.085, 0.085)], lock, 'metal', 0.01, edge)
    front = d + out + 0.014
    solid(lid, [box(front, front + 0.022, HIGH - 0.10, HIGH + 0.085, -0.062, 0.062)], lock, 'metal', 0.012, edge)
    if gem:
        setting = tube([(front + 0.018, 0.060), (front + 0.034, 0.055)], 8, HIGH - 0.004)
        solid(lid, [setting], band, 'metal', 0.004, edge)
        solid(lid, [stone(front + 0.030, HIGH - 0.004, 0.047)], gem, 'crystal', crease=5)
    else:
        solid(lid, [box(front + 0.02, front + 0.025, HIGH - 0.045, HIGH + 0.0, -0.011, 0.011)], '#1A2026', 'plain')
    solid(light, [box(WALL - d, d - WALL, HIGH * 0.66, HIGH * 0.68, WALL - w, w - WALL)], '#FFD98A', 'glow')

    for name, surface, at in (('body', body, (0, 0, 0)), ('lid', lid, P(*HINGE)), ('light', light, (0, 0, 0))):
        surface.open_up(0.3, floor=0.3)
        model.node(name, at, surface=surface)


def beam(model):
    rows = [(0.0, 0.74, 0.9), (0.25, 0.86, 0.62), (0.7, 1.08, 0.3), (1.3, 1.4, 0.0)]  # height, width, strength
    seg, surface = 40, Surface()
    around = [(math.cos(a), math.sin(a)) for a in np.arange(seg) * TAU / seg]
    v = [P(y * wide * DEEP * 0.5, x * wide * WIDE * 0.5, HIGH * 0.7 + u) for u, wide, _ in rows for x, y in around]
    t = [
        (k * seg + a, k * seg + b, (k + 1) * seg + c)
        for k in range(len(rows) - 1) for i in range(seg)
        for a, b, c in ((i, (i + 1) % seg, i), ((i + 1) % seg, (i + 1) % seg + seg, i))
    ]
    out = [P(y / DEEP, x / WIDE, 0).normalized() for _ in rows for x, y in around]
    surface.add(v, t, col('#FFDE9C'), np.array([tuple(n) for n in out]), material='beam')
    surface.open = np.repeat([strength for _, _, strength in rows], seg)[np.array(t)]
    model.node('beam', surface=surface)
