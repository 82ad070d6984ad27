"""The Huntsman: an old bolt-action rifle, mended with leather, and the hands that hold it.

The barrel lies at up 0.062, the trigger near the origin. Bolt, magazine, trigger and hands are nodes of their own, so
that the clips can move them; empty nodes tell where muzzle, scope, eye and hands belong.
"""
from turned import *
import hands

WOOD, DARK, STEEL, BRIGHT, BRASS, LEATHER = '#55321F', '#191D21', '#353D45', '#8C99A3', '#B07F2C', '#33231A'
AXIS, RAIL = 0.062, 0.086

STOCK = [
    (-0.425, -0.030, 0, 0.0210, 0.050, 0.070, 4),
    (-0.36, -0.020, 0, 0.0220, 0.047, 0.060, 4),
    (-0.27, -0.006, 0, 0.0215, 0.040, 0.044, 3.6),
    (-0.18, 0.010, 0, 0.0190, 0.028, 0.033, 3),
    (-0.10, 0.021, 0, 0.0180, 0.024, 0.032, 3),
    (-0.03, 0.027, 0, 0.0235, 0.025, 0.034, 4),
    (0.06, 0.031, 0, 0.0270, 0.027, 0.036, 5),
    (0.20, 0.032, 0, 0.0270, 0.025, 0.034, 5),
    (0.34, 0.034, 0, 0.0245, 0.021, 0.030, 4.5),
    (0.45, 0.038, 0, 0.0210, 0.016, 0.025, 4),
    (0.500, 0.042, 0, 0.0160, 0.010, 0.016, 3.5),
]
GRIP = [
    (-0.050, 0.016, 0, 0.0165, 0.032, 0.034, 3),
    (-0.080, -0.012, 0, 0.0180, 0.025, 0.028, 3),
    (-0.103, -0.046, 0, 0.0195, 0.022, 0.026, 3),
    (-0.118, -0.078, 0, 0.0195, 0.022, 0.028, 3.2),
    (-0.125, -0.094, 0, 0.0170, 0.020, 0.025, 3.2),
]
CHEEK = [
    (-0.372, 0.018, 0, 0.012, 0.010, 0.02, 3),
    (-0.34, 0.030, 0, 0.0225, 0.018, 0.03, 3.2),
    (-0.25, 0.034, 0, 0.0215, 0.016, 0.03, 3.2),
    (-0.205, 0.026, 0, 0.012, 0.008, 0.02, 3),
]
GUARD = [
    (0.062, 0.000, 0, 0.0055, 0.002, 0.002, 4),
    (0.058, -0.034, 0, 0.0055, 0.002, 0.002, 4),
    (0.015, -0.046, 0, 0.0055, 0.002, 0.002, 4),
    (-0.030, -0.038, 0, 0.0055, 0.002, 0.002, 4),
    (-0.052, -0.010, 0, 0.0055, 0.002, 0.002, 4),
]
TRIGGER = [
    (0.006, 0.004, 0, 0.0035, 0.003, 0.003, 3),
    (0.006, -0.016, 0, 0.0035, 0.0028, 0.0028, 3),
    (0.000, -0.028, 0, 0.0035, 0.0025, 0.0025, 3),
    (0.006, -0.036, 0, 0.003, 0.002, 0.002, 3),
]
MARKS = dict(
    muzzle=(0.845, AXIS, 0),
    scope_mount=(0.062, RAIL, 0),
    eye=(-0.20, 0.125, 0),
    grip=(-0.098, -0.035, 0),
    support_hand=(0.30, 0.002, 0),
    eject=(0.06, AXIS + 0.012, -0.02),
    shoulder=(-0.452, -0.03, 0),
    view=(-0.60, 0.215, 0.150),
)  # 'view': where the eye is when nobody aims


def sleeve(f0, f1, grow, seg=12):
    """A band that fits round the stock."""
    c = curve(STOCK, 8)
    rows = [
        [f] + [np.interp(f, c[:, 0], c[:, k]) + (grow if k in (3, 4, 5) else 0) for k in range(1, 7)] for f in (f0, f1)
    ]
    return loft(rows, seg, 1, 0.001)


def grain(p, rgb):
    """Long waves, darker towards the ends, paler where hands have been."""
    rgb = mixed(
        rgb,
        col('#28170C'),
        0.70 * smooth(-0.1, 0.9, wobble(p * (1, 0.10, 1), 0.018, 5)) + 0.45 * smooth(0.36, 0.46, -p[:, 1]),
    )
    return mixed(
        rgb,
        col('#7C4D2B'),
        0.35 * smooth(0.06, 0, np.abs(p[:, 1] + 0.31))
        + 0.4 * smooth(0.05, 0, np.linalg.norm(p - np.array(tuple(P(-0.1, 0, -0.03))), axis=1)),
    )


def build(model):
    fine = lambda rows, seg=8, sub=2: loft(rows, seg, sub, 0.0005)
    body = Surface()
    solid(
        body,
        [loft(STOCK, 24, 6, 0.001), loft(GRIP, 20, 6, 0.001), loft(CHEEK, 20, 6, 0.001)],
        WOOD,
        'wood',
        carve=(0.0022, 1300),
        paint=grain,
        crease=80,
    )
    solid(
        body,
        [
            loft(
                [(-0.446, -0.036, 0, 0.0205, 0.052, 0.064, 4), (-0.412, -0.032, 0, 0.0226, 0.061, 0.072, 4)],
                16,
                1,
                0.001,
            )
        ],
        DARK,
        'plain',
        0.002,
        '#4A4E52',
    )
    solid(
        body,
        [sleeve(f, f + 0.016, 0.0016) for f in (0.380, 0.398, 0.416)] + [sleeve(-0.350, -0.272, 0.0012)],
        LEATHER,
        'plain',
        0.001,
        '#7A5A40',
    )
    solid(
        body,
        [
            tube([(-0.075, 0.0140), (-0.070, 0.0185), (0.165, 0.0185), (0.175, 0.0165), (0.205, 0.0155)], 16, AXIS),
            tube([(0.18, 0.0140), (0.30, 0.0118), (0.52, 0.0105), (0.76, 0.0098)], 14, AXIS),
        ],
        STEEL,
    )
    solid(
        body,
        [box(-0.05, 0.165, AXIS + 0.012, RAIL, -0.0095, 0.0095)]
        + [box(f, f + 0.006, RAIL - 0.002, RAIL + 0.003, -0.0098, 0.0098) for f in np.arange(-0.045, 0.16, 0.018)],
        STEEL,
        bevel=0.0010,
    )
    solid(
        body,
        [
            tube(
                [
                    (0.750, 0.0118),
                    (0.757, 0.0145),
                    (0.775, 0.0145),
                    (0.778, 0.0115),
                    (0.786, 0.0115),
                    (0.789, 0.0145),
                    (0.802, 0.0145),
                    (0.805, 0.0115),
                    (0.813, 0.0115),
                    (0.816, 0.0145),
                    (0.838, 0.0145),
                    (0.842, 0.0125),
                ],
                12,
                AXIS,
            )
        ],
        DARK,
    )
    solid(body, [tube([(0.8415, 0.006), (0.843, 0.006)], 8, AXIS)], '#050505', 'plain')
    solid(body, [fine(GUARD, 6)], DARK)
    solid(body, [box(0.020, 0.095, AXIS + 0.004, AXIS + 0.016, -0.0192, -0.0150)], '#0C0E10', 'plain')
    solid(
        body,
        [peg((f, 0.010, 0.0285), (f, -0.038, 0.0275), 0.0052, 7) for f in (-0.338, -0.325, -0.312, -0.299, -0.286)],
        BRASS,
    )
    solid(body, [box(-0.346, -0.278, -0.022, -0.004, 0.0200, 0.0345)], LEATHER, 'plain', 0.001, '#7A5A40')
    solid(body, [box(0.500, 0.512, AXIS - 0.002, AXIS + 0.022, -0.0022, 0.0022)], DARK, bevel=0.0008)

    bolt = solid(
        Surface(),
        [
            tube([(-0.105, 0.0100), (-0.100, 0.0125), (-0.078, 0.0125), (-0.076, 0.0100), (0.09, 0.0100)], 12, AXIS),
            peg((-0.052, AXIS, -0.010), (-0.060, AXIS - 0.020, -0.052), 0.0048, 8),
        ],
        BRIGHT,
    )
    solid(bolt, [knob(-0.062, AXIS - 0.026, -0.062, 0.0125)], DARK)
    magazine = solid(Surface(), [box(0.085, 0.155, -0.044, 0.012, -0.0135, 0.0135, 0.006)], DARK, bevel=0.002)
    solid(magazine, [box(0.083, 0.158, -0.049, -0.042, -0.015, 0.015, 0.006)], BRASS, bevel=0.001, edge='#E8C880')
    trigger = solid(Surface(), [fine(TRIGGER, 6)], BRIGHT)

    left, right, bolting = hands.left(), hands.right(), hands.bolting()
    at = lambda name: P(MARKS[name][0], MARKS[name][2], MARKS[name][1])
    parts = dict(
        bolt=(bolt, P(0, 0, AXIS)),
        magazine=(magazine, P(0.12, 0, 0)),
        trigger=(trigger, P(0.006, 0, 0.002)),
        hand_left=(left, at('support_hand')),
        hand_right=(right, at('grip')),
        hand_bolt=(bolting, P(-0.062, -0.062, AXIS - 0.026)),
    )
    every = [body, bolt, magazine, trigger, left, right, bolting]
    for s in every:
        s.open_up(0.06, [x for x in every if x is not s and x not in (left, right, bolting)], floor=0.1)
    model.node('rifle', surface=body)
    for name, (surface, at) in parts.items():
        model.node(name, at, 'rifle', surface, hidden=name == 'hand_bolt')
    for name, (f, u, s) in MARKS.items():
        model.node(name, P(f, s, u), 'rifle')
