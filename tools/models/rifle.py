"""The Huntsman: an old bolt-action rifle, mended with leather, and the hands that hold it.

The barrel lies at up 0.062, the trigger near the origin. Bolt, magazine, trigger and hands are nodes of their own, so
that the clips can move them; empty nodes tell where muzzle, scope, eye and hands belong.
"""
from turned import *
import hands

WOOD, DARK, STEEL, BRIGHT, BRASS, LEATHER = '#55321F', '#191D21', '#353D45', '#8C99A3', '#B07F2C', '#33231A'
AXIS, RAIL = 0.062, 0.086

STOCK = [(-.425, -.030, 0, .0210, .050, .070, 4), (-.36, -.020, 0, .0220, .047, .060, 4), (-.27, -.006, 0, .0215, .040, .044, 3.6),
         (-.18, .010, 0, .0190, .028, .033, 3), (-.10, .021, 0, .0180, .024, .032, 3), (-.03, .027, 0, .0235, .025, .034, 4),
         (.06, .031, 0, .0270, .027, .036, 5), (.20, .032, 0, .0270, .025, .034, 5), (.34, .034, 0, .0245, .021, .030, 4.5),
         (.45, .038, 0, .0210, .016, .025, 4), (.500, .042, 0, .0160, .010, .016, 3.5)]
GRIP = [(-.050, .016, 0, .0165, .032, .034, 3), (-.080, -.012, 0, .0180, .025, .028, 3), (-.103, -.046, 0, .0195, .022, .026, 3),
        (-.118, -.078, 0, .0195, .022, .028, 3.2), (-.125, -.094, 0, .0170, .020, .025, 3.2)]
CHEEK = [(-.372, .018, 0, .012, .010, .02, 3), (-.34, .030, 0, .0225, .018, .03, 3.2), (-.25, .034, 0, .0215, .016, .03, 3.2), (-.205, .026, 0, .012, .008, .02, 3)]
GUARD = [(.062, .000, 0, .0055, .002, .002, 4), (.058, -.034, 0, .0055, .002, .002, 4), (.015, -.046, 0, .0055, .002, .002, 4),
         (-.030, -.038, 0, .0055, .002, .002, 4), (-.052, -.010, 0, .0055, .002, .002, 4)]
TRIGGER = [(.006, .004, 0, .0035, .003, .003, 3), (.006, -.016, 0, .0035, .0028, .0028, 3), (.000, -.028, 0, .0035, .0025, .0025, 3),
           (.006, -.036, 0, .003, .002, .002, 3)]
MARKS = dict(muzzle=(.845, AXIS, 0), scope_mount=(.062, RAIL, 0), eye=(-.20, .125, 0), grip=(-.098, -.035, 0), support_hand=(.30, .002, 0),
             eject=(.06, AXIS + .012, -.02), shoulder=(-.452, -.03, 0), view=(-.60, .215, .150))      # 'view': where the eye is when nobody aims


def sleeve(f0, f1, grow, seg=12):
    """A band that fits round the stock."""
    c = curve(STOCK, 8)
    rows = [[f] + [np.interp(f, c[:, 0], c[:, k]) + (grow if k in (3, 4, 5) else 0) for k in range(1, 7)] for f in (f0, f1)]
    return loft(rows, seg, 1, .001)


def grain(p, rgb):
    """Long waves, darker towards the ends, paler where hands have been."""
    rgb = mixed(rgb, col('#28170C'), .70 * smooth(-.1, .9, wobble(p * (1, .10, 1), .018, 5)) + .45 * smooth(.36, .46, -p[:, 1]))
    return mixed(rgb, col('#7C4D2B'), .35 * smooth(.06, 0, np.abs(p[:, 1] + .31)) + .4 * smooth(.05, 0, np.linalg.norm(p - np.array(tuple(P(-.1, 0, -.03))), axis=1)))


def build(model):
    fine = lambda rows, seg=8, sub=2: loft(rows, seg, sub, .0005)
    body = Surface()
    solid(body, [loft(STOCK, 24, 6, .001), loft(GRIP, 20, 6, .001), loft(CHEEK, 20, 6, .001)], WOOD, 'wood', carve=(.0022, 1300), paint=grain, crease=80)
    solid(body, [loft([(-.446, -.036, 0, .0205, .052, .064, 4), (-.412, -.032, 0, .0226, .061, .072, 4)], 16, 1, .001)], DARK, 'plain', .002, '#4A4E52')
    solid(body, [sleeve(f, f + .016, .0016) for f in (.380, .398, .416)] + [sleeve(-.350, -.272, .0012)], LEATHER, 'plain', .001, '#7A5A40')
    solid(body, [tube([(-.075, .0140), (-.070, .0185), (.165, .0185), (.175, .0165), (.205, .0155)], 16, AXIS),
                 tube([(.18, .0140), (.30, .0118), (.52, .0105), (.76, .0098)], 14, AXIS)], STEEL)
    solid(body, [box(-.05, .165, AXIS + .012, RAIL, -.0095, .0095)] + [box(f, f + .006, RAIL - .002, RAIL + .003, -.0098, .0098) for f in np.arange(-.045, .16, .018)], STEEL, bevel=.0010)
    solid(body, [tube([(.750, .0118), (.757, .0145), (.775, .0145), (.778, .0115), (.786, .0115), (.789, .0145), (.802, .0145), (.805, .0115),
                       (.813, .0115), (.816, .0145), (.838, .0145), (.842, .0125)], 12, AXIS)], DARK)
    solid(body, [tube([(.8415, .006), (.843, .006)], 8, AXIS)], '#050505', 'plain')
    solid(body, [fine(GUARD, 6)], DARK)
    solid(body, [box(.020, .095, AXIS + .004, AXIS + .016, -.0192, -.0150)], '#0C0E10', 'plain')
    solid(body, [peg((f, .010, .0285), (f, -.038, .0275), .0052, 7) for f in (-.338, -.325, -.312, -.299, -.286)], BRASS)
    solid(body, [box(-.346, -.278, -.022, -.004, .0200, .0345)], LEATHER, 'plain', .001, '#7A5A40')
    solid(body, [box(.500, .512, AXIS - .002, AXIS + .022, -.0022, .0022)], DARK, bevel=.0008)

    bolt = solid(Surface(), [tube([(-.105, .0100), (-.100, .0125), (-.078, .0125), (-.076, .0100), (.09, .0100)], 12, AXIS),
                             peg((-.052, AXIS, -.010), (-.060, AXIS - .020, -.052), .0048, 8)], BRIGHT)
    solid(bolt, [knob(-.062, AXIS - .026, -.062, .0125)], DARK)
    magazine = solid(Surface(), [box(.085, .155, -.044, .012, -.0135, .0135, .006)], DARK, bevel=.002)
    solid(magazine, [box(.083, .158, -.049, -.042, -.015, .015, .006)], BRASS, bevel=.001, edge='#E8C880')
    trigger = solid(Surface(), [fine(TRIGGER, 6)], BRIGHT)

    left, right = hands.left(), hands.right()
    at = lambda name: P(MARKS[name][0], MARKS[name][2], MARKS[name][1])
    parts = dict(bolt=(bolt, P(0, 0, AXIS)), magazine=(magazine, P(.12, 0, 0)), trigger=(trigger, P(.006, 0, .002)),
                 hand_left=(left, at('support_hand')), hand_right=(right, at('grip')))
    every = [body, bolt, magazine, trigger, left, right]
    for s in every:
        s.open_up(.06, [x for x in every if x is not s and x not in (left, right)], floor=.1)
    model.node('rifle', surface=body)
    for name, (surface, at) in parts.items():
        model.node(name, at, 'rifle', surface)
    for name, (f, u, s) in MARKS.items():
        model.node(name, P(f, s, u), 'rifle')
