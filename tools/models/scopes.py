"""Three telescopes for the rail: a hunter's old one, a clear one, a heavy one. Each stands on its mount at (0, 0, 0)."""
from turned import *

DARK, STEEL, BRASS, LENS, RED = '#1D2226', '#4B555D', '#C08D35', '#2F6E7E', '#B23C22'

# Along the tube (forward, radius); where the rings sit, the turrets, the colour of its mark. All lie equally high, so that
# the eye finds each in the same place.
SCOPES = dict(
    Scope1=dict(high=.038, tube=[(-.180, .0185), (-.174, .0212), (-.130, .0212), (-.116, .0155), (.100, .0155), (.140, .0250), (.205, .0250), (.212, .0236)],
                rings=(-.060, .060), turret=.010, cap=.0115, mark=BRASS, knurl=0),
    Scope2=dict(high=.038, tube=[(-.190, .0205), (-.183, .0235), (-.132, .0235), (-.114, .0175), (.095, .0175), (.145, .0300), (.228, .0300), (.236, .0284)],
                rings=(-.064, .064), turret=.013, cap=.0130, mark=RED, knurl=14),
    Scope3=dict(high=.038, tube=[(-.205, .0225), (-.197, .0258), (-.140, .0258), (-.122, .0200), (.092, .0200), (.140, .0345), (.225, .0345), (.228, .0330),
                                 (.232, .0345), (.292, .0345), (.297, .0330)], rings=(-.068, .068), turret=.016, cap=.0150, mark='#D9A441', knurl=18),
)


def build(model, name):
    s = SCOPES[name]
    axis, rows = s['high'], s['tube']
    back, front, thick = rows[0], rows[-1], rows[4][1]
    body = Surface()
    solid(body, [tube(rows, 22, axis)], DARK, crease=35)
    solid(body, [tube([(rows[1][0] + .010, rows[1][1] + .0012), (rows[2][0] - .012, rows[1][1] + .0012)], 22, axis)], '#2B3238', bevel=.0006, edge='#3C464E')
    if s['knurl']:                                                     # the dial that the fingers turn
        f = rows[2][0] + .006
        solid(body, [box(f - .012, f - .001, axis + r[0], axis + r[0] + .003, r[1] - .0016, r[1] + .0016) for r in
                     [(math.cos(a) * (rows[1][1] - .001), math.sin(a) * (rows[1][1] - .001)) for a in np.arange(s['knurl']) * TAU / s['knurl']]], '#333B42', 'plain')
    solid(body, [tube([(f - .009, thick + .004), (f + .009, thick + .004)], 18, axis) for f in s['rings']]
          + [box(f - .010, f + .010, -.010, axis - thick * .6, -.0115, .0115) for f in s['rings']]
          + [box(f - .011, f + .011, -.012, .001, -.0135, .0135) for f in s['rings']], STEEL, bevel=.0010, edge='#59656E')
    solid(body, [peg((f, axis + .002, side * (thick + .003)), (f, axis + .002, side * (thick + .0075)), .0036, 6) for f in s['rings'] for side in (1, -1)], '#8C979F')
    t = s['turret']
    solid(body, [box(-.022, .022, axis - thick * 1.05, axis + thick * 1.05, -thick * 1.05, thick * 1.05)], DARK, bevel=.002, edge='#3C464E')
    solid(body, [peg((0, axis + thick, 0), (0, axis + thick + .010 + t, 0), s['cap'], 16), peg((0, axis, -thick), (0, axis, -thick - .008 - t), s['cap'], 16)]
          + ([peg((0, axis, thick), (0, axis, thick + .012), s['cap'] * .9, 16)] if s['knurl'] else []), '#262C31', bevel=.0008, edge='#4B565F')
    solid(body, [peg((0, axis + thick + .010 + t, 0), (0, axis + thick + .0118 + t, 0), s['cap'] * .62, 12),
                 tube([(front[0] - .006, front[1] + .0022), (front[0] - .0025, front[1] + .0022)], 22, axis)], s['mark'])
    solid(body, [tube([(front[0] - .001, front[1] - .003), (front[0] - .0006, front[1] - .003)], 22, axis)], LENS)
    body.open_up(.05, floor=.1)
    model.node('scope', surface=body)

    r = back[1] - .0025                                                # what the shooter sees: the glass, and behind it the picture
    for node, at, tone, material in (('glass', back[0] - .0012, '#9FC4CC', 'glass'), ('picture', back[0] - .0004, '#FFFFFF', 'lens')):
        ring = [P(at, math.sin(a) * r, axis + math.cos(a) * r) for a in np.arange(24) * TAU / 24]
        disc = Surface().part(outwards_to(ring, P(at, 0, axis), Vector((0, 1, 0))), col(tone), material=material, uv=[(.5 - .5 * (v.x / r), .5 - .5 * (v.z - axis) / r) for v in ring] + [(.5, .5)])
        disc.open = np.ones((disc.count(), 3))
        model.node(node, P(at, 0, axis), 'scope', disc)
    model.node('top', P(0, 0, axis + thick + .012 + t), 'scope')
    model.node('eye', P(back[0] - .075, 0, axis), 'scope')
    model.node('effects', P(front[0], 0, axis), 'scope')


def outwards_to(ring, centre, way):
    n = len(ring)
    a, b = ring[0] - centre, ring[1] - centre
    faces = [(i, (i + 1) % n, n) for i in range(n)]
    return ring + [centre], faces if a.cross(b).dot(way) > 0 else [tuple(reversed(f)) for f in faces]
