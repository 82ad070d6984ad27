"""The hunter under water: suit, mask, air and fins over the hero's bones, and how he floats."""
from tailor import *
from glb import Surface
from heads import BOX, FACES, eyes, face_of, moulded_head, neck, skin_tones
from mould import *
from moves import NO_TURN, turn
import hands, hero, hero_moves

SUIT, PANEL, RUBBER, STEEL, AIR = '#2C3A44', '#B4562A', '#171B1E', '#9AA3A6', '#D8A03A'


def hood(out):
    """Close round head and neck, open from brow to chin. Returns it for what lies on it."""
    opening = lambda q: -mass(q, (0.085, 1.664, 0), (0.085, 0.084, 0.058))
    shape = lambda q: -melted(-(melted(face_of(q), neck(q), 0.012) - 0.008), -opening(q), 0.003)
    p, t, n = moulded(shape, *BOX, 0.0045, 900)
    on = smooth(1.50, 1.60, p[:, 2] - 0.35 * p[:, 1])
    out.add(p, t, col(SUIT), n, {'head': on, 'neck': 1 - on})
    return tree(p, t)


def suit(out, t):
    def stripes(q, n, rgb):
        f, u, s = q.T
        side = smooth(0.030, 0.020, np.abs(f + 0.005)) * (u < 0.94) * (u > 0.20) * (n[:, 0] * np.sign(s) > 0.5)
        return mixed(rgb, col(PANEL), 0.95 * side)

    leg = loft([*wider(SHANK, -0.002), (-0.026, 0.120, 0.121, 0.040, 0.044, 0.046, 2.1)], 16, 3, 0.001)
    seat = [(-0.005, 0.985, 0, 0.170, 0.112, 0.116, 2.5), (-0.004, 0.915, 0, 0.168, 0.104, 0.112, 2.4),
            (-0.002, 0.86, 0, 0.12, 0.07, 0.08, 2.2)]
    sleeve = loft(wider(SLEEVE, -0.004), 14, 3, 0.001)
    limbs = [sleeve, mirrored(sleeve), leg, mirrored(leg)]
    t.soft(out, [loft(wider(TORSO, -0.002), 24, 4, 0.001), loft(seat, 22, 3, 0.001), *limbs], SUIT, 1900, stripes)
    under = t.last[0]
    # Over it a warm vest with short arms, whose colour is seen from afar.
    collar = [(0.000, 1.548, 0, 0.069, 0.066, 0.070, 2), (-0.004, 1.515, 0, 0.076, 0.074, 0.076, 2),
              (-0.008, 1.470, 0, 0.096, 0.080, 0.085, 2)]
    short = loft(wider(SLEEVE[:4], 0.004), 14, 3, 0.001)
    vest = [loft(wider(TORSO[:4], 0.004), 24, 4, 0.001), loft(collar, 18, 3, 0.001), short, mirrored(short)]
    t.soft(out, vest, PANEL, 760, smooth_by=3)
    t.jackets += [under, t.last[0]]
    for side, bone in ((1, 'hand_left'), (-1, 'hand_right')):
        fingers, wrist = hands.at_rest(side)
        hands.gloved(out, fingers, (), wrist, 170, 5, 4, RUBBER, SUIT, True, bone=bone)


OUTLINE = [(-1, 0.50), (-0.75, 0.95), (0, 1.05), (0.75, 0.95), (1, 0.50), (1, -0.40), (0.64, -0.92), (0.34, -1.30),
           (-0.34, -1.30), (-0.64, -0.92), (-1, -0.40)]  # of the mask: round both eyes and below the nose


def mask(out, t, hood):
    """Glass before eyes and nose, and what he breathes through."""
    row = lambda f, wide, high: [P(f - 5 * (wide * x) ** 2, wide * x, 1.700 + high * y) for x, y in OUTLINE]
    rows = [row(0.094, 0.074, 0.036), row(0.128, 0.071, 0.034), row(0.134, 0.066, 0.030), row(0.134, 0.058, 0.024),
            row(0.124, 0.058, 0.024)]
    n = len(OUTLINE)
    for i, tone in enumerate((RUBBER, AIR, AIR, RUBBER)):
        ring = [(k, n + k, n + (k + 1) % n, (k + 1) % n) for k in range(n)]
        out.part((rows[i] + rows[i + 1], ring), col(tone), weights='head')
    out.part((row(0.130, 0.060, 0.026), [tuple(reversed(range(n)))]), col('#BFE6E6'), weights='head', material='glass')
    around = np.linspace(0.72, TAU - 0.72, 14)
    behind = [(0.1 * math.cos(a), 1.710 - 0.010 * math.cos(a), 0.1 * math.sin(a)) for a in around]
    t.hard(out, [t.band(behind, 0.022, [hood], lambda f, u, s: (0, u, 0), 0.004)], RUBBER, 'head', 0)
    t.hard(out, [tube([(0.092, 0.020), (0.104, 0.029), (0.126, 0.029), (0.132, 0.022)], 14, 1.622)], RUBBER, 'head', 0,
           crease=50)
    t.hard(out, [tube([(0.131, 0.018), (0.135, 0.016)], 14, 1.622)], STEEL, 'head', 0, 'metal')


def hose(out, path, r=0.009, seg=7):
    """From his mouth to the tank: one end turns with his head."""
    shape = pipe([(*p, r) for p in path], seg, 4)
    on = np.repeat(smooth(0.70, 0.10, np.linspace(0, 1, len(shape[0]) // seg)), seg)
    out.part(shape, col(RUBBER), True, weights={'head': on, 'spine3': 1 - on})


def gear(out, t):
    """The tank with its straps, and the belt with its lead."""
    row = lambda u, r: (-0.222, u, 0, r, r, r, 2)
    t.hard(out, [loft([row(1.500, 0.030), row(1.490, 0.056), row(1.455, 0.084), row(1.40, 0.090), row(0.98, 0.090),
                       row(0.965, 0.080)], 18, 1, 0.001)], AIR, 'spine2', 0, 'metal', crease=50)
    t.hard(out, [peg((-0.222, 1.495, 0), (-0.222, 1.555, 0), 0.020), peg((-0.222, 1.535, -0.055), (-0.222, 1.535, 0.05),
                                                                       0.014)], STEEL, 'spine2', 0.002, 'metal')
    t.hard(out, [loft([row(u + 0.018, 0.0925), row(u - 0.018, 0.0925)], 18, 1, 0.001) for u in (1.34, 1.08)], RUBBER,
           'spine2', 0, crease=50)
    t.hard(out, [box(-0.150, -0.108, 1.04, 1.42, -0.085, 0.085)], RUBBER, 'spine2', 0.010)
    inside = lambda f, u, s: (-0.005, min(u, 1.40), 0.8 * s)
    strap = [(-0.115, 1.12, 0.110), (-0.04, 1.12, 0.165), (0.05, 1.14, 0.165), (0.11, 1.21, 0.130), (0.12, 1.30, 0.118),
             (0.11, 1.39, 0.112), (0.05, 1.47, 0.104), (-0.03, 1.50, 0.094), (-0.115, 1.43, 0.080)]
    t.hard(out, [t.band(strap, 0.038, t.jackets, inside)], RUBBER, 'spine2', 0, both=True)
    across = [(0.11, 1.27, s) for s in (-0.122, -0.05, 0.05, 0.122)]
    t.hard(out, [t.band(across, 0.028, t.jackets, lambda f, u, s: (0, u, 0.6 * s))], RUBBER, 'spine2', 0)
    t.hard(out, [box(0.118, 0.136, 1.252, 1.288, -0.024, 0.024)], STEEL, 'spine2', 0.003, 'metal')
    belt = [(0, u, 0, 0.176, 0.122, 0.120, 2.5) for u in (1.030, 0.985)]
    t.hard(out, [loft(belt, 24, 1, 0.001)], RUBBER, 'hips', 0.003)
    t.hard(out, [box(0.096, 0.134, 0.980, 1.035, 0.050, 0.105)], '#6E767A', 'hips', 0.006, 'metal', both=True)
    t.hard(out, [box(0.116, 0.130, 0.988, 1.027, -0.024, 0.024)], STEEL, 'hips', 0.003, 'metal')
    hose(out, [(0.114, 1.618, -0.026), (0.104, 1.592, -0.072), (0.050, 1.548, -0.118), (-0.060, 1.538, -0.132),
               (-0.170, 1.552, -0.098), (-0.222, 1.535, -0.050)])


def fins(out, t):
    shoe = loft(wider(FOOT, 0.004), 14, 3, 0.001)
    t.soft(out, [shoe, mirrored(shoe)], RUBBER, 420, voxel=0.0075)
    pocket = [(-0.010, 0.046, 0.125, 0.050, 0.052, 0.044, 2.5), (0.080, 0.036, 0.131, 0.056, 0.042, 0.034, 2.6),
              (0.180, 0.022, 0.138, 0.062, 0.016, 0.016, 2.8)]
    t.hard(out, [loft(pocket, 12, 2, 0.001)], PANEL, 'foot_left', 0, both=True, crease=50)
    blade = [(0.150, 0.022, 0.137, 0.060, 0.010, 0.010, 3), (0.300, 0.018, 0.145, 0.082, 0.005, 0.005, 3),
             (0.500, 0.014, 0.156, 0.106, 0.003, 0.003, 3), (0.580, 0.012, 0.160, 0.098, 0.002, 0.002, 3)]
    t.hard(out, [loft(blade, 10, 2, 0.001)], PANEL, 'toes_left', 0, both=True, crease=50)
    ribs = [pipe([(0.120, 0.030, 0.137 + s * 0.052, 0.010), (0.300, 0.020, 0.145 + s * 0.078, 0.008),
                  (0.540, 0.013, 0.158 + s * 0.100, 0.004)], 6, 2) for s in (1, -1)]
    t.hard(out, ribs, RUBBER, 'toes_left', 0, both=True, crease=80)


def floats(h, t):
    """He hangs over the sand and looks to his left: his fins keep him there, and his hands lie on the water."""
    slow, kicks = lambda late=0: math.sin(TAU * (t - late)), lambda late=0: math.sin(TAU * 2 * t - late)
    h.set('root')
    h.set('hips', turn(-30 + 2 * slow(0.1), 0, 4 * slow(0.25)), P(-0.15, 0, 0.36 + 0.045 * slow()))
    for n in ('spine1', 'spine2', 'spine3'):
        h.set(n, turn(3 + 0.8 * slow(0.2), 1.5 * kicks()))
    h.set('neck', turn(8, 10))
    h.set('head', turn(12 - 2 * slow(0.2), 16))
    for side, sign in (('left', 1), ('right', -1)):
        h.set(f'thigh_{side}', turn(16 + 17 * kicks() * sign, 0, -5 * sign))
        h.set(f'shin_{side}', turn(-42 + 14 * kicks(0.9) * sign))
        h.set(f'foot_{side}', turn(-34 + 8 * kicks(1.4) * sign))
        h.set(f'toes_{side}', turn(-4 - 12 * kicks(2.2) * sign))
        h.set(f'shoulder_{side}', turn(0, 0, 2 * slow() * sign))
        hand, sweep = f'hand_{side}', kicks(-0.6)
        rest = (h.rig.end[hand] - h.rig.at[hand]).normalized()
        wrist = h.pose['spine3'][1] + P(0.17 + 0.04 * sweep, (0.53 + 0.04 * sweep) * sign, -0.20 - 0.03 * slow())
        to = P(0.5, (0.85 + 0.15 * sweep) * sign, -0.15).normalized()
        h.reach([f'{b}_{side}' for b in ('arm', 'forearm', 'hand')], wrist, P(-0.6, 0.2 * sign, -1),
                rest.rotation_difference(to))
    h.rifle = NO_TURN, P(0.3, 0, 1.3)


def build(model):
    rig = hero.bones(model)
    t, head, out = Tailor(rig), Surface(), Surface()
    moulded_head(head, t, lambda q: melted(face_of(q), neck(q), 0.012), lambda q: skin_tones(q, FACES[0]))
    eyes(head, FACES[0])
    mask(out, t, hood(out))
    suit(out, t)
    gear(out, t)
    fins(out, t)
    for part, others in ((head, [out]), (out, [head])):
        part.open_up(0.35, others, floor=0.12)
    model.node('Body', surface=Surface.of([head, out]), skinned=True)
    model.node('rifle', P(0.3, 0, 1.3))
    model.clip('Float', **hero_moves.film(model, rig, 6, floats, True))
