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


def crystal(model):
    """A splinter of violet stone in a shoe of copper: it goes deeper than lead."""
    s, r = Surface(), 0.0039
    solid(s, [tube([(-0.0155, r * 0.78), (-0.0110, r), (-0.0052, r), (-0.0040, r * 0.86)], 24)], COPPER, 'metal',
          crease=30)
    for f in (-0.0095, -0.0078):
        solid(s, [tube([(f, r * 1.03), (f + 0.0007, r * 1.03)], 24)], '#6E3419', 'metal', crease=30)
    # six faces, no two of a size
    rows = [(-0.0050, 0.82), (0.0025, 1.02), (0.0095, 0.80), (0.0185, 0.05)]
    ring = lambda f, w, turned: [
        P(f + 0.0007 * math.sin(3 * i + f * 900), math.cos(TAU * i / 6 + turned) * r * w,
          math.sin(TAU * i / 6 + turned) * r * w)
        for i in range(6)
    ]
    points = [p for k, (f, w) in enumerate(rows) for p in ring(f, w, 0.25 * k)]
    faces = [t for k in range(3) for i in range(6) for t in (
        (6 * k + i, 6 * k + 6 + i, 6 * k + (i + 1) % 6), (6 * k + (i + 1) % 6, 6 * k + 6 + i, 6 * k + 6 + (i + 1) % 6)
    )]
    if (points[6] - points[0]).cross(points[1] - points[0]).dot(points[0] + points[1]) > 0:
        faces = [f[::-1] for f in faces]
    tones = np.array([col(('#6A2FC4', '#8E55CF', '#4C1F94', '#B07CF0')[(5 * i + i // 7) % 4])
                      for i in range(len(faces))])
    s.part((points, faces), (0, 0, 0), cut=np.repeat(tones[:, None], 3, 1), material='lacquer')
    s.open_up(0.01, floor=0.5)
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
