"""Three telescopes for the rail: a hunter's old one, a clear one, a heavy one. Each
stands on its mount at (0, 0, 0)."""
from turned import *

DARK, STEEL, BRASS, LENS, RED = '#1D2226', '#4B555D', '#C08D35', '#2F6E7E', '#B23C22'

# Along the tube (forward, radius); where the rings sit, the turrets, the colour of its mark. All lie equally high, so
# that the eye finds each in the same place.
SCOPES = dict(
    Scope1=dict(
        high=0.038,
        tube=[
            (-0.180, 0.0185),
            (-0.174, 0.0212),
            (-0.130, 0.0212),
            (-0.116, 0.0155),
            (0.100, 0.0155),
            (0.140, 0.0250),
            (0.205, 0.0250),
            (0.212, 0.0236),
        ],
        rings=(-0.060, 0.060),
        turret=0.010,
        cap=0.0115,
        mark=BRASS,
        knurl=0,
    ),
    Scope2=dict(
        high=0.038,
        tube=[
            (-0.190, 0.0205),
            (-0.183, 0.0235),
            (-0.132, 0.0235),
            (-0.114, 0.0175),
            (0.095, 0.0175),
            (0.145, 0.0300),
            (0.228, 0.0300),
            (0.236, 0.0284),
        ],
        rings=(-0.064, 0.064),
        turret=0.013,
        cap=0.0130,
        mark=RED,
        knurl=14,
    ),
    Scope3=dict(
        high=0.038,
        tube=[
            (-0.205, 0.0225),
            (-0.197, 0.0258),
            (-0.140, 0.0258),
            (-0.122, 0.0200),
            (0.092, 0.0200),
            (0.140, 0.0345),
            (0.225, 0.0345),
            (0.228, 0.0330),
            (0.232, 0.0345),
            (0.292, 0.0345),
            (0.297, 0.0330),
        ],
        rings=(-0.068, 0.068),
        turret=0.016,
        cap=0.0150,
        mark='#D9A441',
        knurl=18,
    ),
)


def build(model, name):
    s = SCOPES[name]
    axis, rows = s['high'], s['tube']
    back, front, thick = rows[0], rows[-1], rows[4][1]
    body = Surface()
    solid(body, [tube(rows, 32, axis)], DARK, crease=35)
    solid(
        body,
        [tube([(rows[1][0] + 0.010, rows[1][1] + 0.0012), (rows[2][0] - 0.012, rows[1][1] + 0.0012)], 22, axis)],
        '#2B3238',
        bevel=0.0006,
        edge='#3C464E',
    )
    if s['knurl']:  # the dial that the fingers turn
        f = rows[2][0] + 0.006
        solid(
            body,
            [
                box(f - 0.012, f - 0.001, axis + r[0], axis + r[0] + 0.003, r[1] - 0.0016, r[1] + 0.0016)
                for r in [
                    (math.cos(a) * (rows[1][1] - 0.001), math.sin(a) * (rows[1][1] - 0.001))
                    for a in np.arange(s['knurl']) * TAU / s['knurl']
                ]
            ],
            '#333B42',
            'plain',
        )
    solid(
        body,
        [tube([(f - 0.009, thick + 0.004), (f + 0.009, thick + 0.004)], 18, axis) for f in s['rings']]
        + [box(f - 0.010, f + 0.010, -0.010, axis - thick * 0.6, -0.0115, 0.0115) for f in s['rings']]
        + [box(f - 0.011, f + 0.011, -0.012, 0.001, -0.0135, 0.0135) for f in s['rings']],
        STEEL,
        bevel=0.0010,
        edge='#59656E',
    )
    solid(
        body,
        [
            peg((f, axis + 0.002, side * (thick + 0.003)), (f, axis + 0.002, side * (thick + 0.0075)), 0.0036, 6)
            for f in s['rings']
            for side in (1, -1)
        ],
        '#8C979F',
    )
    t = s['turret']
    solid(
        body,
        [box(-0.022, 0.022, axis - thick * 1.05, axis + thick * 1.05, -thick * 1.05, thick * 1.05)],
        DARK,
        bevel=0.002,
        edge='#3C464E',
    )
    solid(
        body,
        [
            peg((0, axis + thick, 0), (0, axis + thick + 0.010 + t, 0), s['cap'], 16),
            peg((0, axis, -thick), (0, axis, -thick - 0.008 - t), s['cap'], 16),
        ]
        + ([peg((0, axis, thick), (0, axis, thick + 0.012), s['cap'] * 0.9, 16)] if s['knurl'] else []),
        '#262C31',
        bevel=0.0008,
        edge='#4B565F',
    )
    solid(
        body,
        [
            peg((0, axis + thick + 0.010 + t, 0), (0, axis + thick + 0.0118 + t, 0), s['cap'] * 0.62, 12),
            tube([(front[0] - 0.006, front[1] + 0.0022), (front[0] - 0.0025, front[1] + 0.0022)], 22, axis),
        ],
        s['mark'],
    )
    solid(body, [tube([(front[0] - 0.001, front[1] - 0.003), (front[0] - 0.0006, front[1] - 0.003)], 22, axis)], LENS)
    body.open_up(0.05, floor=0.1)
    model.node('scope', surface=body)

    r = back[1] - 0.0025  # what the shooter sees: the glass, and behind it the picture
    for node, at, tone, material in (
        ('glass', back[0] - 0.0012, '#9FC4CC', 'glass'),
        ('picture', back[0] - 0.0004, '#FFFFFF', 'lens'),
    ):
        ring = [P(at, math.sin(a) * r, axis + math.cos(a) * r) for a in np.arange(32) * TAU / 32]
        disc = Surface().part(
            outwards_to(ring, P(at, 0, axis), Vector((0, 1, 0))),
            col(tone),
            material=material,
            uv=[(0.5 - 0.5 * (v.x / r), 0.5 - 0.5 * (v.z - axis) / r) for v in ring] + [(0.5, 0.5)],
        )
        disc.open = np.ones((disc.count(), 3))
        model.node(node, P(at, 0, axis), 'scope', disc)
    model.node('top', P(0, 0, axis + thick + 0.012 + t), 'scope')
    model.node('eye', P(back[0] - 0.075, 0, axis), 'scope')
    model.node('effects', P(front[0], 0, axis), 'scope')


def outwards_to(ring, centre, way):
    n = len(ring)
    a, b = ring[0] - centre, ring[1] - centre
    faces = [(i, (i + 1) % n, n) for i in range(n)]
    return ring + [centre], faces if a.cross(b).dot(way) > 0 else [tuple(reversed(f)) for f in faces]
