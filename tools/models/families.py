"""What all hunters on two legs, and all prey on four, have in common: how they stand, go, run and fall.

Strides are given in heights of the hips, other lengths for hips that stand 2 m high.
"""

# 'lean' is how far a foot leans back, from landing to landing; 'walk', 'trot' and 'run' are the beats of left and right.
HUNTER = dict(
    legs=[dict(bones=('thigh', 'shin', 'foot'), knee=1, walk=(0, .5), trot=(0, .5), run=(0, .5), lean=(40, 26, -12, -62, 8))],
    look=38, gape=38, nose_down=(58, 0),
    gaits=dict(
        walk=dict(stride=1.28, duty=.62, lift=.34, track=.62, centre=-.10, low=-.07, bob=.045, dip=.10, nod=1.2, tilt=0,
                  yaw=5, roll=3, sway=.07, head=0, neck=0, hold=.9, jaw=1, wag=4.5, arm=5),
        trot=dict(stride=1.90, duty=.48, lift=.38, track=.5, centre=-.11, low=-.11, bob=.06, dip=.14, nod=1.8, tilt=-2,
                  yaw=6, roll=3, sway=.055, head=2, neck=-7, hold=.85, jaw=-1, wag=4.8, arm=7),
        run=dict(stride=2.55, duty=.36, lift=.40, track=.4, centre=-.12, low=-.16, bob=.07, dip=.18, nod=2.5, tilt=-5,
                 yaw=7, roll=3, sway=.04, head=4, neck=-14, hold=.8, jaw=-6, wag=5, arm=10)),
    fall=dict(roll=84, low=dict(thigh=(-8, 4)), high=dict(thigh=(22, 6)), front=dict(thigh=(38, 24))),
)

PREY = dict(
    legs=[dict(bones=('thigh', 'shin', 'foot'), knee=1, walk=(0, .5), trot=(0, .31), run=(0, .13), lean=(22, 12, -18, -45, 5)),
          dict(bones=('arm', 'forearm', 'hand'), knee=-1, walk=(.78, .28), trot=(.65, .97), run=(.52, .66), lean=(14, 6, -26, -70, -5))],
    look=30, gape=24, nose_down=(88, 1),
    gaits=dict(
        walk=dict(stride=.90, duty=.66, lift=.17, track=.85, centre=0, low=-.09, bob=.025, dip=.10, nod=.8, tilt=0,
                  yaw=3, roll=2.5, sway=.05, head=0, neck=0, hold=.8, jaw=1, wag=5, arm=0),
        trot=dict(stride=1.40, duty=.50, lift=.24, track=.82, centre=0, low=-.12, bob=.05, dip=.25, beats=1, rock=2.5, nod=0, tilt=0,
                  yaw=2.5, roll=2, sway=.035, head=0, neck=3, hold=.75, jaw=0, wag=4, arm=0),
        run=dict(stride=1.85, duty=.36, lift=.30, track=.8, centre=0, low=-.12, bob=.09, dip=.30, beats=1, rock=5, nod=0, tilt=0,
                 yaw=1, roll=1, sway=.02, head=0, neck=6, hold=.7, jaw=-3, wag=3, arm=0)),
    fall=dict(roll=82, low=dict(thigh=(-6, 4), arm=(6, 4)), high=dict(thigh=(14, 4), arm=(-10, 4)), front=dict(thigh=(34, 20), arm=(-30, 16))),
)
