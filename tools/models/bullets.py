"""What leaves the rifle: the bullet that the camera follows, and the case that flies off. Their tips point forward."""
from turned import *

BRASS, COPPER, LEAD, PRIMER = '#B98A34', '#A5562F', '#4A4A4D', '#C9B37A'


def bullet(model):
    s = Surface()
    r = .0039
    nose = [(.0005 + .0165 * (t := i / 9), r * (1 - t ** 2.3 * .93)) for i in range(10)]
    solid(s, [tube([(-.0155, r * .78), (-.0110, r), (-.0062, r), (-.0058, r * .955), (-.0050, r * .955), (-.0046, r)] + nose, 28)], COPPER, crease=30)
    solid(s, [tube([(.0160, r * .20), (.0182, r * .10), (.0188, .0001)], 14)], LEAD, crease=50)
    for i in range(6):                                                    # what the barrel cut into it
        a, turned = TAU * i / 6, .35
        cut = [(f, math.sin(a + turned * f / .01) * r * .975, math.cos(a + turned * f / .01) * r * .975, r * .045) for f in np.linspace(-.0105, .0015, 5)]
        solid(s, [pipe(cut, 5, 2)], '#6E3419', 'metal')
    s.open_up(.01, floor=.3)
    model.node('bullet', surface=s)


def case(model):
    s = Surface()
    solid(s, [tube([(-.0300, .0054), (-.0295, .0060), (-.0285, .0060), (-.0282, .0052), (-.0272, .0052), (-.0266, .0059), (.0130, .0057), (.0185, .0043),
                    (.0262, .0042), (.0262, .0038), (.0200, .0037)], 20)], BRASS, crease=35)
    solid(s, [tube([(-.0302, .0022), (-.0300, .0024)], 12)], PRIMER, crease=35)
    s.open_up(.01, floor=.3)
    model.node('case', surface=s)
