"""What all hunters on two legs, and all prey on four, have in common: how they stand, go, run and fall.

Strides are given in heights of the hips, other lengths for hips that stand 2 m high.
"""

# 'lean' is how far a foot leans back, from landing to landing; 'walk', 'trot' and 'run'
# are the beats of left and right.
HUNTER = dict(
    legs=[
        dict(
            bones=('thigh', 'shin', 'foot'), knee=1, walk=(0, 0.5), trot=(0, 0.5), run=(0, 0.5),
            lean=(40, 26, -12, -62, 8),
        )
    ],
    look=38,
    gape=38,
    nose_down=(58, 0),
    gaits=dict(
        walk=dict(
            stride=1.28, duty=0.62, lift=0.34, track=0.62, centre=-0.10, low=-0.07, bob=0.045, dip=0.10, nod=1.2,
            tilt=0, yaw=5, roll=3, sway=0.07, head=0, neck=0, hold=0.9, jaw=1, wag=4.5, arm=5,
        ),
        trot=dict(
            stride=1.90, duty=0.48, lift=0.38, track=0.5, centre=-0.11, low=-0.11, bob=0.06, dip=0.14, nod=1.8,
            tilt=-2, yaw=6, roll=3, sway=0.055, head=2, neck=-7, hold=0.85, jaw=-1, wag=4.8, arm=7,
        ),
        run=dict(
            stride=2.55, duty=0.36, lift=0.40, track=0.4, centre=-0.12, low=-0.16, bob=0.07, dip=0.18, nod=2.5,
            tilt=-5, yaw=7, roll=3, sway=0.04, head=4, neck=-14, hold=0.8, jaw=-6, wag=5, arm=10,
        ),
    ),
    fall=dict(roll=84, low=dict(thigh=(-8, 4)), high=dict(thigh=(22, 6)), front=dict(thigh=(38, 24))),
)

# Columns under a hill: at least two feet always stand, and nothing bounces.
HEAVY = dict(HUNTER['gaits']['walk'], track=0.84, centre=0, nod=0.6, yaw=2.5, roll=1.8, sway=0.05, hold=0.75, wag=3.5)
GIANT = dict(
    legs=[
        dict(
            bones=('thigh', 'shin', 'foot'), knee=1, walk=(0, 0.5), trot=(0, 0.5), run=(0, 0.5),
            lean=(22, 16, -8, -30, 12),
        ),
        dict(
            bones=('arm', 'forearm', 'hand'), knee=-1, walk=(0.78, 0.28), trot=(0.76, 0.26), run=(0.72, 0.22),
            lean=(14, 8, -16, -55, 0),
        ),
    ],
    look=40,
    gape=26,
    nose_down=(52, 1),
    gaits=dict(
        walk=dict(HEAVY, stride=0.70, duty=0.70, lift=0.20, low=-0.08, bob=0.012),
        trot=dict(HEAVY, stride=0.95, duty=0.62, lift=0.26, low=-0.11, bob=0.022, neck=-1),
        run=dict(HEAVY, stride=1.22, duty=0.54, lift=0.32, low=-0.16, bob=0.035, neck=-2),
    ),
    fall=dict(
        roll=80, low=dict(thigh=(-6, 3), arm=(6, 3)), high=dict(thigh=(12, 16), arm=(-10, 16)),
        front=dict(thigh=(30, 12), arm=(-26, 12)),
    ),
)

# Stilts: the foot is drawn up folded, and set down without a ring. Nothing to fight with but the bill.
LIGHT = dict(HUNTER['gaits']['trot'], track=0.4, centre=0, yaw=3, roll=2, sway=0.05, hold=0.9, wag=2, neck=-3)
WADER = dict(
    legs=[
        dict(
            bones=('thigh', 'shin', 'foot'), knee=1, walk=(0, 0.5), trot=(0, 0.5), run=(0, 0.5),
            lean=(26, 8, -24, -46, 10),
        )
    ],
    look=44,
    gape=16,
    nose_down=(70, 1),
    gaits=dict(
        walk=dict(LIGHT, stride=0.98, duty=0.62, lift=0.36, low=-0.05, bob=0.02, tilt=0, neck=0, jaw=1, arm=4),
        trot=dict(LIGHT, stride=1.70, duty=0.44, lift=0.34, low=-0.09, bob=0.05, tilt=-4, arm=14),
        run=dict(LIGHT, stride=2.60, duty=0.30, lift=0.32, low=-0.14, bob=0.08, tilt=-8, neck=-7, arm=26),
    ),
    fall=dict(roll=86, low=dict(thigh=(-14, 4)), high=dict(thigh=(30, 10)), front=dict(thigh=(46, 26))),
)

PREY = dict(
    legs=[
        dict(
            bones=('thigh', 'shin', 'foot'), knee=1, walk=(0, 0.5), trot=(0, 0.31), run=(0, 0.13),
            lean=(22, 12, -18, -45, 5),
        ),
        dict(
            bones=('arm', 'forearm', 'hand'), knee=-1, walk=(0.78, 0.28), trot=(0.65, 0.97), run=(0.52, 0.66),
            lean=(14, 6, -26, -70, -5),
        ),
    ],
    look=30,
    gape=24,
    nose_down=(88, 1),
    gaits=dict(
        walk=dict(
            stride=0.90, duty=0.66, lift=0.17, track=0.85, centre=0, low=-0.09, bob=0.025, dip=0.10, nod=0.8, tilt=0,
            yaw=3, roll=2.5, sway=0.05, head=0, neck=0, hold=0.8, jaw=1, wag=5, arm=0,
        ),
        trot=dict(
            stride=1.40, duty=0.50, lift=0.24, track=0.82, centre=0, low=-0.12, bob=0.05, dip=0.25, beats=1, rock=2.5,
            nod=0, tilt=0, yaw=2.5, roll=2, sway=0.035, head=0, neck=3, hold=0.75, jaw=0, wag=4, arm=0,
        ),
        run=dict(
            stride=1.85, duty=0.36, lift=0.30, track=0.8, centre=0, low=-0.12, bob=0.09, dip=0.30, beats=1, rock=5,
            nod=0, tilt=0, yaw=1, roll=1, sway=0.02, head=0, neck=6, hold=0.7, jaw=-3, wag=3, arm=0,
        ),
    ),
    fall=dict(
        roll=82, low=dict(thigh=(-6, 4), arm=(6, 4)), high=dict(thigh=(14, 30), arm=(-10, 28)),
        front=dict(thigh=(34, 20), arm=(-30, 16)),
    ),
)

# The largest on four columns never leap: they only walk faster, and one foot always carries them.
COLOSSUS = dict(
    legs=[
        dict(PREY['legs'][0], trot=(0, 0.5), run=(0, 0.5), lean=(14, 8, -8, -30, 2)),
        dict(PREY['legs'][1], trot=(0.77, 0.27), run=(0.75, 0.25), lean=(10, 4, -14, -44, -4)),
    ],
    look=30,
    gape=26,
    nose_down=(30, 1),
    gaits=dict(
        walk=dict(PREY['gaits']['walk'], stride=0.85, duty=0.68, lift=0.13, low=-0.14, bob=0.03, roll=3.5, sway=0.08),
        trot=dict(
            PREY['gaits']['walk'], stride=1.30, duty=0.48, lift=0.17, low=-0.19, bob=0.045, roll=4, sway=0.08, nod=1.2
        ),
        run=dict(
            PREY['gaits']['walk'], stride=1.50, duty=0.44, lift=0.19, low=-0.23, bob=0.06, roll=4, sway=0.07, nod=1.8
        ),
    ),
    fall=dict(
        roll=82, low=dict(thigh=(-22, 3), arm=(18, 3)), high=dict(thigh=(-8, 13), arm=(28, 11)),
        front=dict(thigh=(46, 14), arm=(-52, 10)),
    ),
    hurt=(0.55, 1.15, 0.10, 18),
    rest=dict(spine=-2.5, neck=-6, tail=9, trunk=17, knees=(0.05, 0.42), bow=8.5, drop=0.74, lean=16),
)

# Low cats: a still head between high shoulders; at full speed the back opens and closes like a bow.
STALKER = dict(
    legs=[
        dict(PREY['legs'][0], trot=(0, 0.31), run=(0, 0.13), lean=(34, 22, -14, -55, 10)),
        dict(PREY['legs'][1], trot=(0.64, 0.94), run=(0.50, 0.63), lean=(16, 6, -30, -80, -8)),
    ],
    look=32,
    gape=52,
    nose_down=(40, 0),
    gaits=dict(
        walk=dict(
            PREY['gaits']['walk'], stride=1.25, duty=0.64, lift=0.22, track=0.55, low=-0.20, bob=0.02, yaw=6, roll=2,
            hold=0.95, neck=-8, head=6, wag=7,
        ),
        trot=dict(
            PREY['gaits']['trot'], stride=2.00, duty=0.44, lift=0.28, track=0.55, low=-0.20, rock=1.5, hold=0.9,
            neck=-8, head=6, wag=6,
        ),
        run=dict(
            PREY['gaits']['run'], stride=3.30, duty=0.27, lift=0.42, track=0.55, low=-0.27, bob=0.15, rock=16, neck=2,
            wag=5, jaw=-8,
        ),
    ),
    fall=dict(
        roll=86, low=dict(thigh=(-32, 4), arm=(24, 4)), high=dict(thigh=(-6, 12), arm=(44, 9)),
        front=dict(thigh=(-62, 14), arm=(56, 12)),
    ),
    hurt=(1.35, 0.80, 0.16, 44),
    rest=dict(spine=-8, neck=10, tail=28, knees=(0, 0.14), bow=9, drop=0.9, lean=26),
)

# Hips far above the shoulders: the hind legs swing, the fore legs trip along.
BRISTLED = dict(
    PREY,
    look=40,
    nose_down=(16, 1),
    gaits=dict(
        walk=dict(PREY['gaits']['walk'], stride=0.78, lift=0.15, yaw=5, roll=4.5, sway=0.07, wag=8),
        trot=dict(PREY['gaits']['walk'], stride=1.10, duty=0.52, lift=0.20, yaw=5, roll=4, bob=0.05, low=-0.12, wag=7),
        run=dict(PREY['gaits']['trot'], stride=1.50, duty=0.42, lift=0.24, rock=3, yaw=4, roll=3, wag=6),
    ),
    fall=dict(
        roll=80, low=dict(thigh=(-30, 4), arm=(24, 4)), high=dict(thigh=(-10, 14), arm=(36, 12)),
        front=dict(thigh=(-44, 22), arm=(40, 20)),
    ),
    hurt=(0.9, 0.95, 0.14, 22),
    rest=dict(spine=3, neck=6, tail=-15, knees=(0, 0.30), bow=7.5, drop=0.66, lean=14, level=9),
)

# The largest on two legs: long, slow strides; the ground is told where it is.
OVERLORD = dict(
    HUNTER,
    look=34,
    gape=44,
    nose_down=(50, 0),
    gaits=dict(
        walk=dict(
            HUNTER['gaits']['walk'], stride=1.20, duty=0.66, lift=0.27, bob=0.075, dip=0.07, nod=1.8, roll=5,
            sway=0.11, yaw=6, wag=5.5, arm=3,
        ),
        trot=dict(
            HUNTER['gaits']['trot'], stride=1.72, duty=0.53, lift=0.32, bob=0.085, nod=2.4, roll=4.5, sway=0.09,
            neck=-4, arm=4,
        ),
        run=dict(
            HUNTER['gaits']['run'], stride=2.30, duty=0.42, lift=0.36, bob=0.10, nod=3.2, roll=4, sway=0.07, neck=-9,
            arm=6,
        ),
    ),
    fall=dict(HUNTER['fall'], roll=80),
    hurt=(0.7, 1.05, 0.12, 34),
    rest=dict(spine=4, neck=8, tail=18, knees=(0.05, 0.05), bow=0, drop=0.85, lean=18),
)

# Four flippers that beat like wings; 'late' is how far the hind pair follows, in radians.
SWIMMER = dict(
    legs=[],
    look=30,
    gape=42,
    gaits=dict(
        swim=dict(seconds=3.4, flap=24, twist=18, sweep=6, late=2.2, nod=1.6, bob=0.07, wag=3.0),
        rush=dict(seconds=1.5, flap=38, twist=26, sweep=10, late=1.6, nod=3.0, bob=0.12, wag=6.5),
    ),
)
