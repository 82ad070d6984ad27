"""The Husk: was a poacher, still is, in a way. The hero's body in worn out clothes, with the clips of an animal."""
from kit import *
from clothes import MAKE, Tailor
from body import Rig
from families import HUNTER
from glb import Surface
from moves import NO_TURN, Puppet, ease, gait, held, keys, mirror, ring, stride, turn
import hero, organs

NECK = [(-0.008, 1.495, 0), (-0.002, 1.545, 0), (0.008, 1.60, 0)]
TOES = [(0.085, 0.030, 0.132), (0.13, 0.026, 0.135), (0.165, 0.022, 0.138)]
CHAINS = [(n, 'neck2' if n == 'head' else up, {'neck': NECK, 'toes*': TOES}.get(n, at)) for n, up, at in hero.CHAINS]
CHAINS += [('jaw', 'head', [(0.02, 1.63, 0), (0.08, 1.60, 0)])]  # the animals' moves ask for one

PALE, DARK, EYES = '#8FA88C', '#2A2F2A', '#FFD27A'
# Nobody is left of what they were, but one still tells it by the clothes: which pieces, and their faded colour.
FORMS = dict(
    Husk=(dict(face=2, jacket=0, trousers=0, boots=0), '#6B7068'),  # a poacher
    Husk2=(dict(face=4, jacket=1, trousers=1, boots=1, helmet=0), '#7A5B45'),  # a guide
    Husk3=(dict(face=0, jacket=2, trousers=1, boots=2), '#4E6472'),  # a diver's mate
    Husk4=(dict(face=1, jacket=3, trousers=2, boots=1, helmet=2, mask=3), '#5A5F45'),  # a guard
    Husk5=(dict(face=3, jacket=1, trousers=2, boots=0, backpack=1), '#77403A'),  # a climber
)
GO = dict(HUNTER['gaits']['walk'], duty=0.66, lift=0.16, track=0.9, centre=0, low=-0.06, bob=0.03, nod=2, tilt=-7,
          yaw=7)
GO.update(roll=5, sway=0.09, head=-4, neck=6, hold=0.6, jaw=0, arm=7)
BEAST = dict(
    multiplier=0.055,
    look=46,
    legs=[dict(HUNTER['legs'][0], lean=(66, 60, 38, 8, 70))],
    gaits=dict(
        walk=dict(GO, stride=1.15),
        trot=dict(GO, stride=1.75, duty=0.5, lift=0.30, tilt=-12, bob=0.05, arm=12),
        run=dict(GO, stride=2.6, duty=0.36, lift=0.46, tilt=-17, bob=0.08, low=-0.10, sway=0.05, arm=18),
    ),
)


class Walker(Puppet):
    """It has set askew: bent to the right, the head on that shoulder. Its arms hang,
    the left one raised towards whoever it wants."""

    def along(self, stem, q):
        super().along(stem, (lambda i, u: q(i, u) @ turn(0, 0, (4, 5, 5)[i])) if stem == 'spine' else q)

    def steady(self, q=NO_TURN, hold=0.85, bend=NO_TURN):
        super().steady(q @ turn(0, 0, 17), hold, bend)

    def arms(self, swing, spread=0, raised=0.0, drop=0.0):
        for side, sign in (('left', 1), ('right', -1)):
            self.set(f'shoulder_{side}')
            upper = math.radians((34 if sign > 0 else 8) * (1 - raised) + 82 * raised + swing(sign))
            lower = upper + math.radians((34 if sign > 0 else 20) * (1 - raised) + 6 * raised)
            for bone, a, out in ((f'arm_{side}', upper, 0.20), (f'forearm_{side}', lower, 0.02)):
                rest = (self.rig.end[bone] - self.rig.at[bone]).normalized()
                side_way = sign * (out + math.radians(spread)) + (drop if sign < 0 else 0)
                wanted = P(math.sin(a), side_way, -math.cos(a)).normalized()
                chest = self.pose['spine3'][0]
                self.set(bone, absolute=chest @ rest.rotation_difference(wanted))
            self.set(f'hand_{side}', turn(-24 + 20 * raised))


def stand(p, t, lean=0.0, low=0.0):
    """It sways like something that has forgotten why it stands."""
    s, c = math.sin(TAU * t), math.cos(TAU * t)
    p.set('root')
    p.set('hips', turn(-4 - lean * 0.3, 2 * s, 2.5 * c), P(0.02 * s, 0.05 * c, -0.05 + low))
    p.along('spine', lambda i, u: turn(-3 - lean * 0.25, 2 * s * u, -1.2 * c))
    p.planted()
    return s


def idle(p, seconds=5, nod=0.0):
    def pose(t):
        s = stand(p, t, 16 * nod)
        for n in p.chain('neck'):
            p.set(n, turn(-7 - 14 * nod, 3 * s, 5))
        p.set('head', turn(-8 + 3 * math.sin(TAU * 2 * t) - 10 * nod, 4 * s, 9))
        p.arms(lambda sign: 3 * s * sign - 14 * nod)

    return p.clip(seconds, pose, True)


def look_around(p):
    def pose(t):
        stand(p, t, -6)
        yaw = p.beast['look'] * keys([(0, 0), (0.10, 0), (0.22, 1), (0.42, 0.95), (0.58, -0.9), (0.80, -1), (0.93, 0)],
                                    t)
        for n in p.chain('neck'):
            p.set(n, turn(4, yaw * 0.28, yaw * 0.10))
        p.set('head', turn(6, yaw * 0.4, yaw * 0.18))
        p.arms(lambda sign: 10 + 0.2 * yaw * sign)

    return p.clip(3.4, pose, True)


def hit(p):
    def pose(t):
        a = 2 * ring(t * 0.85, 0, 8, 5) * ease(1, 0.75, t)
        p.set('root')
        p.set('hips', turn(5 * a, 10 * a), P(-0.16 * a, 0.06 * a, -0.05 - 0.08 * abs(a)))
        p.along('spine', lambda i, u: turn(4 * a, 12 * a, -4 * a))
        p.steady(turn(6 * a, -14 * a, -8 * a), 0.3, turn(5 * a))
        p.planted()
        p.arms(lambda sign: 40 * a * (sign < 0) + 12 * a)

    return p.clip(0.85, pose)


def roar(p):
    def pose(t):
        out = ease(0.1, 0.3, t) * ease(0.98, 0.75, t)
        shake = out * math.sin(t * 80)
        stand(p, t, -26 * out)
        for n in p.chain('neck'):
            p.set(n, turn(12 * out - 6 * (1 - out), shake))
        p.set('head', turn(14 * out, 2 * shake))
        p.arms(lambda sign: 24 * out + 2 * shake, 30 * out)

    return p.clip(2.2, pose)


def grab(p, run):
    """A few running steps, then both hands."""
    seconds = 1.5
    speed = run['stride'] / run['seconds']

    def pose(t):
        s = t * seconds
        on = ease(0.45, 0.75, t)
        p.travel = speed * min(s, 0.9) + 0.25 * ease(0.9, 1.2, s)
        stride(p, run, min(s, 0.9) / run['seconds'] % 1)
        p.arms(lambda sign: 10 * math.sin(s * 20) * on * sign, 26 * on, on)  # his face stays free

    return p.clip(seconds, pose, False, [(0.68, 'qteattackevent')])


def die(p, way):
    """Knees give, then it drops like a coat: 'front' on its face, else on its left side."""
    front = way == 'front'

    def pose(t):
        s = t * 1.9
        buckle, fall = ease(0, 0.45, s), min(1, max(0, (s - 0.30) / 0.62)) ** 1.9
        bounce, limp = ring(s, 0.92, 14, 7), ease(0.5, 1.4, s)
        angle = math.radians(87 * fall)
        lying, hips = (0.15 if front else 0.19) + 0.03 * abs(bounce), p.rig.at['hips'].z
        high = hips * (1 - 0.30 * buckle * (1 - fall)) * math.cos(angle) + lying * math.sin(angle)
        out = 0.62 * math.sin(angle) - 0.10 * buckle * (1 - fall)
        p.set('root')
        forward, sideways = -87 * fall - 9 * buckle * (1 - fall) + 4 * bounce, -87 * fall - 4 * bounce
        tipped = turn(forward) if front else turn(0, 12 * fall, sideways)
        p.set('hips', tipped, P(out if front else 0, 0 if front else out, high - hips) / p.k)
        p.along('spine', lambda i, u: turn((-5 * buckle * (1 - fall) + 1.5 * bounce) if front else 2 * bounce, 0, 0))
        for n in p.chain('neck'):
            p.set(n, turn(6 * limp if front else 0, 14 * limp if front else 0, 0 if front else -13 * limp))
        p.set('head', turn(0, 22 * limp if front else 8 * limp, 0 if front else -12 * limp))
        loose = ease(0.1, 0.9, fall)
        for leg in p.legs:
            a, _, c = leg['bones']
            frame, hip = p.carried(a)
            bend = (6 if leg['sign'] > 0 else 22) * loose
            frame = frame @ turn(0 if front else bend, 0, 5 * leg['sign'] if front else 16 if leg['sign'] < 0 else 2)
            # On his face, a bent knee would be in the ground.
            far = 0.995 if front else 0.97 if leg['sign'] > 0 else 0.90
            straight = hip + frame @ ((p.rig.end[c] - p.rig.at[a]) * far)
            ball = p.rig.end[c].lerp(straight, loose)
            ball.z = max(ball.z, p.rig.end[c].z)
            p.leg(leg, ball, p.lean(leg) - 30 * loose, 10 * loose, NO_TURN.slerp(frame, loose))
        reaching = lambda sign: 116 if sign > 0 else -18  # one arm lies beyond his head, one beside him
        p.arms(lambda sign: (reaching(sign) if front else 30) * loose + 20 * bounce, 12 * loose, 0,
               0 if front else loose)

    return p.clip(1.9, pose, False, [(0.92 / 1.9, 'ShakeDeath')])


def clips(p):
    """As moves.all_clips gives them for animals."""
    out, gaits = {}, {}
    for name, speed in (('walk', 22), ('trot', 50), ('run', 100)):
        g = gaits[name] = dict(p.beast['gaits'][name], name=name)
        far = g['stride'] * p.rig.at['hips'].z
        g['seconds'] = round(far / (p.beast['multiplier'] * speed) * 30) / 30
        g['stride'] = p.beast['multiplier'] * speed * g['seconds']
        p.tight = 0
        out[name.capitalize()] = gait(p, g)
        print(f"  {name}: {g['stride'] / g['seconds']:.2f} m/s, {g['seconds']:.2f} s, legs stretched to {p.tight:.2f}")
    out.update(Idle=idle(p), Idle2=idle(p, 7, 1), LookAround=look_around(p), HitLeft=hit(p), Roar=roar(p))
    out['HitRight'] = mirror(out['HitLeft'])
    out['Attack'] = grab(p, gaits['run'])
    out['DieLeft'], out['DieFront'] = die(p, 'left'), die(p, 'front')
    out['DieRight'] = mirror(out['DieLeft'])
    for way in ('Left', 'Right', 'Front'):
        out['Lie' + way] = held(out['Die' + way])
    return out


SIDE = dict(left=1, right=-1)
MOULD, BONE, KELP, BARK, HAIR = '#D9B98A', '#CFC6A8', '#5E7A3E', '#4A3B2E', '#23241F'


def is_torn_off(at, arm, leg):
    """Where the sleeve of one arm and one trouser leg are gone, and the gloves: corners (left, backward, up)."""
    side, up = at[..., 0], at[..., 2]
    jag = 0.03 * np.sin(at[..., 1] * 90 + side * 40)
    hands = np.abs(side) + 0.4 * (1.04 - up) > 0.475
    lower = np.where(up > 0.9, side * SIDE[arm] + jag > 0.35, (side * SIDE[leg] > 0) & (up + jag < 0.55))
    return hands & (up > 0.8) | lower


def tatters(rng, arm, leg, hem, tails):
    """Strips that hang where cloth ended: the hem, the torn sleeve, the torn leg. (shape, bone) each."""
    out = []

    def strip(at, way, outward, long, bone):
        out.append((blade(at, way, Vector(outward).cross(Vector(way)), long, rng.uniform(0.035, 0.065), 0.06), bone))

    for a in np.arange(15) * TAU / 15 + rng.uniform(-0.15, 0.15, 15):
        outward = P(math.cos(a), math.sin(a), 0)
        at = P(0.128 * math.cos(a) - 0.004, 0.186 * math.sin(a), hem)
        long = rng.uniform(0.08, 0.17) + tails * max(0, -math.cos(a)) ** 0.5 * rng.uniform(0.7, 1)
        strip(at, P(0.05 * math.cos(a), 0.12 * math.sin(a), -1), outward, long, 'hips')
    for joint, way, wide, bone in (
        (P(-0.014, 0.335 * SIDE[arm], 1.225), P(0.034, 0.14 * SIDE[arm], -0.205), 0.058, f'arm_{arm}'),
        (P(0.012, 0.112 * SIDE[leg], 0.57), P(-0.03, 0.01 * SIDE[leg], -0.3), 0.070, f'thigh_{leg}'),
    ):
        along = way.normalized()
        across = along.orthogonal().normalized()
        for a in np.arange(7) * TAU / 7 + rng.uniform(-0.2, 0.2, 7):
            outward = across * math.cos(a) + along.cross(across) * math.sin(a)
            strip(joint + outward * wide, along + outward * 0.25, outward, rng.uniform(0.06, 0.16), bone)
    return out


def hair(rng):
    """What is left of it: thin strands to the shoulders, with gaps."""
    out = []
    for a in np.linspace(0.9, TAU - 0.9, 17):
        if rng.uniform() < 0.8:
            outward = P(math.cos(a), math.sin(a), 0)
            at = P((0.095 if abs(a - math.pi) > 1.6 else 0.105) * math.cos(a), 0.083 * math.sin(a), 1.762)
            long = rng.uniform(0.13, 0.30)
            out.append((blade(at, P(0, -0.01 * math.sin(a), -1), outward.cross(P(0, 0, 1)), long, 0.030,
                              0.1), 'head'))
    return out


def shelves(rng, spots):
    """Fungi that grow on it, one above the other: (forward, left, up, size, bone)."""
    return [(ball(P(f, s, u), size, (1.2, 1, 0.32), 1), bone) for f, s, u, size, bone in spots]


def branches(rng):
    """A dead shrub has taken root in its back."""
    out = []
    for side, high, lean in ((1, 0.52, 0.30), (-1, 0.36, 0.34), (1, 0.24, 0.05), (-1, 0.60, 0.10)):
        foot = P(-0.10, 0.05 * side, 1.36)
        tip = foot + P(-0.14, lean * side, high)
        out.append((cone(foot, tip, 0.020, 5), 'spine3'))
        for k in (0.4, 0.6, 0.78):
            at = foot.lerp(tip, k)
            out.append((cone(at, at + P(rng.uniform(-0.12, 0.05), rng.uniform(-0.16, 0.16), 0.13), 0.009, 4), 'spine3'))
    return out


def kelp(rng):
    """Weed from the sea floor, over neck and arms."""
    out = []
    for side, sign in SIDE.items():
        for k in np.linspace(0.05, 0.95, 7):  # down the arm, which will hang
            at = P(-0.012 + rng.uniform(-0.05, 0.05), sign * (0.20 + 0.25 * k), 1.47 - 0.36 * k)
            out.append((blade(at, P(0, 0.6 * sign, -0.8), P(1, 0, 0), rng.uniform(0.18, 0.42), 0.06, 0.05),
                        f'arm_{side}'))
    for a in np.arange(9) * TAU / 9:
        at = P(0.10 * math.cos(a), 0.13 * math.sin(a), 1.50)
        out.append((blade(at, P(0.5 * math.cos(a), 0.5 * math.sin(a), -1), P(-math.sin(a), math.cos(a), 0),
                          rng.uniform(0.15, 0.3), 0.07, 0.05), 'spine3'))
    return out


def axe():
    """Of a climber: it is still in his back."""
    head, foot = P(-0.13, 0.06, 1.40), P(-0.42, -0.24, 1.62)
    return [(cone(foot, head, 0.022, 6), 'spine3'),
            (cone(head + P(0.02, 0, 0), head + P(-0.06, 0.20, 0.10), 0.028, 4), 'spine3')]


def grown_on(form):
    """What sets each form's outline apart: (colour, shapes with their bones)."""
    rng = np.random.RandomState(len(form) * 7 + ord(form[-1]))
    if form == 'Husk':
        spots = [(-0.02, 0.20, 1.50, 0.085, 'spine3'), (-0.05, 0.26, 1.45, 0.065, 'arm_left'),
                 (-0.13, 0.10, 1.42, 0.10, 'spine3'), (-0.14, 0.02, 1.30, 0.08, 'spine2'),
                 (-0.05, 0.055, 1.79, 0.045, 'head')]
        return [(HAIR, hair(rng)), (MOULD, shelves(rng, spots))]
    if form == 'Husk2':
        return [(BARK, branches(rng))]
    if form == 'Husk3':
        return [(KELP, kelp(rng)), (HAIR, hair(rng))]
    if form == 'Husk5':
        return [(BONE, axe()), (HAIR, hair(rng))]
    return [(MOULD, shelves(rng, [(-0.11, -0.10, 1.40, 0.11, 'spine3'), (-0.13, -0.04, 1.27, 0.09, 'spine2'),
                                  (-0.04, -0.22, 1.50, 0.08, 'spine3')]))]


def gape():
    """His mouth hangs open, what teeth there are above and below."""
    wide, deep, high = 0.0205, 0.0140, 0.0235
    at = P(0.0775, 0, 1.6130)  # it covers his closed lips
    out = Surface().part(ball(at, 1, (wide, deep, high), 3), col('#120B0B'), True, weights='head')
    for up, sides in ((0.0135, (-0.0115, -0.0040, 0.0045, 0.0120)), (-0.0145, (-0.0085, 0.0005, 0.0095))):
        for side in sides:
            ahead = deep * math.sqrt(1 - (side / wide) ** 2 - (up / high) ** 2)
            out.part(ball(at + P(ahead - 0.001, side, up), 0.0030, (0.9, 0.6, 1.6), 1), col(BONE) * 0.8, True,
                     weights='head')
    return out.open_up(0.01)


def skin_of(rig, form='Husk'):
    """What is left of his clothes, and of him."""
    tailor = Tailor(rig, 0.62)
    pieces, cloth = FORMS[form]
    arm, leg = ('left', 'right')[len(form) % 2], ('right', 'left')[ord(form[-1]) % 2]
    worn = [MAKE[part](tailor, i) for part, i in pieces.items()]
    worn[0].drop_small(0.03)  # his own eyes
    for k, surface in enumerate(worn):
        surface.open_up(0.35, [x for x in worn if x is not surface], floor=0.12)
        tone, share = (col(PALE), 0.82) if k == 0 else (col(cloth) * (1, 1, 0.62, 0.45, 0.8, 0.8)[k], 0.62)
        for i, colour in enumerate(surface.c):
            grey, at = colour.mean(-1, keepdims=True), surface.p[i]
            c = colour * (1 - share) + tone * (0.42 + 2.1 * grey) * share
            if k == 0:  # sunken eyes and cheeks
                f, s, u = -at[..., 1], np.abs(at[..., 0]), at[..., 2]
                sunk = smooth(0.030, 0.010, np.hypot(u - 1.697, s - 0.031)) * (f > 0.04)
                sunk = np.maximum(sunk, 0.6 * smooth(0.026, 0.006, np.hypot(u - 1.650, s - 0.046)) * (f > 0.02))
                c = c + (col(DARK) - c) * (0.85 * sunk)[..., None]
            else:  # mud and worse
                c = c * (1 - 0.35 * smooth(0.1, 0.7,
                                           wobble(at.reshape(-1, 3), 0.13, 9)).reshape(at.shape[:2]))[..., None]
                if k in (1, 2):  # jacket and trousers
                    veins = 1 - 0.45 * smooth(0.5, 0.9, wobble(at.reshape(-1, 3), 0.05, 4)).reshape(at.shape[:2])
                    c = np.where(is_torn_off(at.mean(1), arm, leg)[:, None, None], col(PALE) * 0.62 * veins[..., None],
                                 c)
            surface.c[i] = c
    eyes = Surface()
    for side in (1, -1):
        eyes.part(ball(P(0.0845, side * 0.031, 1.698), 0.0085), col(EYES) * 1.4, True, weights='head')
    mouth = [] if 'mask' in pieces else [gape()]
    rags = Surface()
    hem = (0.95, 0.87, 0.95, 0.92)[pieces['jacket']]
    torn = tatters(np.random.RandomState(ord(form[-1])), arm, leg, hem, 0.42 if form in ('Husk', 'Husk4') else 0.12)
    for tone, shapes in [(cloth, torn), *grown_on(form)]:
        for n, (shape, bone) in enumerate(shapes):
            rags.part(shape, col(tone) * (0.62, 0.8, 0.5)[n % 3], weights=bone)
    body = Surface.of([*worn, eyes.open_up(0.01), *mouth, rags.open_up(0.15, worn, floor=0.35, rays=24)])
    p, _, _, w, _, _ = body.arrays(rig.names)
    head = w[..., [rig.names.index(n) for n in ('neck2', 'head')]].sum((1, 2)) / 3 > 0.5
    body.m = ['rags'] * len(p)
    body.t = [np.where(head, 3, 2)]
    return body, p.reshape(-1, 3), {n: w[..., i].ravel() for i, n in enumerate(rig.names) if w[..., i].any()}


def add_organs(model):
    places = dict(Brain=P(0.0, 0, 1.745), Heart=P(0.02, 0.03, 1.33), Lung=P(0.0, 0, 1.36))
    lung = [ball(places['Lung'] + P(0, s * 0.075, 0), 0.062, (0.85, 0.95, 1.75)) for s in (1, -1)]
    shapes = dict(Brain=organs.brain(places['Brain'], 0.050), Heart=organs.heart(places['Heart'], 0.042),
                  Lung=joined(*lung))
    for name, (bone, tag, tone) in organs.ORGANS.items():
        surface = Surface().part(shapes[name], col(tone), True, tag=tag, material='plain').open_up(0.04, floor=0.35)
        model.node(name, places[name], bone, surface)
        model.node('focus_' + name.lower(), places[name], bone)
    model.node('centre', P(0, 0, 1.15), 'spine2')
    model.node('focus_head', P(0.05, 0, 1.70), 'head')


def bones(model):
    rig = Rig(CHAINS)
    for n in rig.names:
        model.node(n, rig.at[n], rig.up[n], bone=True)
    return rig


def form(model):
    """A skin alone: its template lays it over the first one's bones and clips."""
    model.node('Skin', surface=skin_of(bones(model), model.name)[0], skinned=True)


def build(model):
    rig = bones(model)
    surface, points, weights = skin_of(rig)
    model.node('Skin', surface=surface, skinned=True)
    add_organs(model)
    for name, what in clips(Walker(rig, BEAST, points, weights)).items():
        model.clip(name, **what)
