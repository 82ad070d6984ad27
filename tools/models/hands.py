"""The shooter's gloved hands round the first rifle, with sleeves that leave the picture. Places are (forward, up, side)."""
from turned import *

GLOVE, PALM, CUFF, CLOTH, SEAM = '#2F251D', '#4C3827', '#1D1815', '#3E432F', '#272B20'


def hand(fingers, palm, wrist, sleeve):
    shape = [pipe(f, 8, 3) for f in fingers]
    for at, size in palm:
        shape.append(ball(P(at[0], at[2], at[1]), 1, (size[2], size[0], size[1])))
    shape.append(pipe(wrist, 10, 3))

    def paint(p, rgb):                                            # worn knuckles
        return mixed(rgb, col(PALM), .55 * smooth(-.2, .8, wobble(p, .035, 8)))

    out = solid(Surface(), shape, GLOVE, 'plain', carve=(.0028, 900), paint=paint, crease=85)
    a, b = np.array(wrist[-2]), np.array(wrist[-1])
    solid(out, [pipe([(*(a + (b - a) * t)[:3], r) for t, r in ((.25, .031), (.30, .035), (.75, .036), (.82, .032))], 12, 1)], CUFF, 'plain', crease=50)

    def folds(p, rgb):
        return mixed(rgb, col(SEAM), .6 * smooth(.1, .9, wobble(p * (1, 1.6, 1), .06, 3)))
    rows = curve(sleeve, 4)
    rows[:, 3] *= 1 + .06 * np.cos(np.arange(len(rows)) * 2.2)      # cloth lies in folds
    solid(out, [pipe([tuple(r) for r in rows], 12, 1)], CLOTH, 'plain', paint=folds, crease=70)
    return out


def left():
    fingers = [[(f, -.014, .012, .0105), (f + .001, -.020, -.018, .0105), (f + .002, -.001, -.0365, .0100), (f + .001, .022, -.0375, .0092), (f, .037, -.0295, .0080)]
               for f in (.336, .314, .292, .271)]
    fingers.append([(.258, -.012, .018, .0130), (.284, .000, .0355, .0118), (.312, .013, .0385, .0105), (.336, .021, .0365, .0088)])
    return hand(fingers, [((.300, -.020, .000), (.046, .015, .030))], [(.290, -.022, .008, .026), (.250, -.045, .032, .027), (.205, -.072, .058, .029)],
                [(.222, -.062, .048, .037), (.12, -.125, .105, .046), (-.02, -.21, .175, .056), (-.16, -.29, .24, .064)])


def right():
    fingers = [[(f - .028, u - .004, -.022, .0105), (f + .006, u + .004, -.0305, .0102), (f + .0295, u + .010, -.012, .0098), (f + .0285, u + .010, .013, .0092), (f + .008, u + .005, .0275, .0080)]
               for f, u in ((-.089, -.020), (-.103, -.043), (-.113, -.066))]
    fingers.append([(-.100, .000, -.024, .0110), (-.050, .002, -.0285, .0100), (-.010, -.008, -.020, .0092), (.010, -.015, -.004, .0080)])
    fingers.append([(-.134, .000, -.014, .0135), (-.122, .045, -.006, .0120), (-.098, .0535, .010, .0108), (-.072, .040, .0270, .0090)])
    return hand(fingers, [((-.126, -.035, -.010), (.020, .040, .024)), ((-.098, -.042, .000), (.019, .036, .0165))], [(-.130, -.032, -.008, .027), (-.175, -.052, -.020, .027), (-.225, -.074, -.036, .029)],
                [(-.205, -.066, -.030, .038), (-.32, -.115, -.065, .047), (-.47, -.175, -.115, .057), (-.62, -.24, -.16, .064)])
