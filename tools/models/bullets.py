"""What leaves the rifle: the bullet that the camera follows, and the case that flies off. Their tips point forward."""
from turned import *

BRASS, COPPER, LEAD, PRIMER = '#B98A34', '#A5562F', '#4A4A4D', '#C9B37A'


def bullet(model):
    s = Surface()
    r = 0.0039
    nose = [(0.0005 + 0.0165 * (t := i / 9), r * (1 - t**2.3 * 0.93)) for i in range(10)]
    solid(
        s,
        [
            tube(
                [
                    (-0.0155, r * 0.78),
                    (-0.0110, r),
                    (-0.0062, r),
                    (-0.0058, r * 0.955),
                    (-0.0050, r * 0.955),
                    (-0.0046, r),
                ]
                + nose,
                28,
            )
        ],
        COPPER,
        crease=30,
    )
    solid(s, [tube([(0.0160, r * 0.20), (0.0182, r * 0.10), (0.0188, 0.0001)], 14)], LEAD, crease=50)
    for i in range(6):  # what the barrel cut into it
        a, turned = TAU * i / 6, 0.35
        cut = [
            (f, math.sin(a + turned * f / 0.01) * r * 0.975, math.cos(a + turned * f / 0.01) * r * 0.975, r * 0.045)
            for f in np.linspace(-0.0105, 0.0015, 5)
        ]
        solid(s, [pipe(cut, 5, 2)], '#6E3419', 'metal')
    s.open_up(0.01, floor=0.3)
    model.node('bullet', surface=s)


def case(model):
    s = Surface()
    solid(
        s,
        [
            tube(
                [
                    (-0.0300, 0.0054),
                    (-0.0295, 0.0060),
                    (-0.0285, 0.0060),
                    (-0.0282, 0.0052),
                    (-0.0272, 0.0052),
                    (-0.0266, 0.0059),
                    (0.0130, 0.0057),
                    (0.0185, 0.0043),
                    (0.0262, 0.0042),
                    (0.0262, 0.0038),
                    (0.0200, 0.0037),
                ],
                20,
            )
        ],
        BRASS,
        crease=35,
    )
    solid(s, [tube([(-0.0302, 0.0022), (-0.0300, 0.0024)], 12)], PRIMER, crease=35)
    s.open_up(0.01, floor=0.3)
    model.node('case', surface=s)
