"""The Husk: was a poacher, still is, in a way. The hero's body in worn out clothes, with the clips of an animal."""
from kit import *
from clothes import MAKE, Tailor
from body import Rig
from coat import lock
from families import HUNTER
from glb import Surface
from heads import growth, moulded_head, near, skull
from heads import hair as scalp
from mould import *
from moves import NO_TURN, Puppet, ease, gait, held, keys, mirror, ring, stride, turn
from turned import pipe
import hands, hero, organs

NECK = [(-0.008, 1.495, 0), (-0.002, 1.545, 0), (0.008, 1.60, 0)]
TOES = [(0.085, 0.030, 0.132), (0.13, 0.026, 0.135), (0.165, 0.022, 0.138)]
CHAINS = [(n, 'neck2' if n == 'head' else up, {'neck': NECK, 'toes*': TOES}.get(n, at)) for n, up, at in hero.CHAINS]
CHAINS += [('jaw', 'head', [(0.02, 1.63, 0), (0.08, 1.60, 0)])]  # the animals' moves ask for one

PALE, EYES = '#8A9580', '#FFB030'
THROAT, CAVE = (0.080, 1.612, 0), (0.045, 0.026, 0.0200)  # where his mouth stands open, and how far
# Nobody is left of what they were, but one still tells it by the clothes: which pieces, and their faded colour.
FORMS = dict(
    Husk=(dict(jacket=0, trousers=0, boots=0), '#6B7068'),  # a poacher
    Husk2=(dict(jacket=1, trousers=1, boots=1, helmet=0), '#7A5B45'),  # a guide
    Husk3=(dict(jacket=2, trousers=1, boots=2), '#4E6472'),  # a diver's mate
    Husk4=(dict(jacket=3, trousers=2, boots=1, helmet=2, mask=3), '#5A5F45'),  # a guard
    Husk5=(dict(jacket=1, trousers=2, boots=0, backpack=1), '#77403A'),  # a climber
)
GO = dict(HUNTER['gaits']['walk'], duty=0.66, lift=0.15, track=0.95, centre=0, low=-0.13, bob=0.05, nod=3, tilt=-6,
          yaw=11)
GO.update(roll=7, sway=0.11, head=2, neck=4, hold=0.45, jaw=0, arm=13)
BEAST = dict(
    multiplier=0.055,
    look=46,
    legs=[dict(HUNTER['legs'][0], lean=(66, 60, 38, 8, 70), walk=(0, 0.43))],  # lame on one leg
    gaits=dict(
        walk=dict(GO, stride=1.15),
        trot=dict(GO, stride=1.75, duty=0.5, lift=0.28, tilt=-11, low=-0.16, bob=0.06, arm=18),
        run=dict(GO, stride=2.6, duty=0.36, lift=0.44, tilt=-16, bob=0.08, low=-0.18, sway=0.06, arm=26),
    ),
)


class Walker(Puppet):
    """It has set askew: stooped, bent to the right, the head on that shoulder and never still. Its arms hang loose,
    the left one raised towards whoever it wants."""

    stoop, long = 27, 1.0  # degrees; a stride

    def along(self, stem, q):
        bent = lambda i, u: q(i, u) @ turn(-self.stoop / 3, 0, (4, 5, 5)[i])
        super().along(stem, bent if stem == 'spine' else q)

    def steady(self, q=NO_TURN, hold=0.85, bend=NO_TURN):
        t = TAU * self.travel / self.long
        lolls = turn(4 * math.sin(2 * t + 1), 10 * math.sin(t + 0.7), 17 + 9 * math.sin(t + 1.1))
        super().steady(q @ lolls, hold, bend)

    def arms(self, swing, spread=0, raised=0.0, drop=0.0):
        for side, sign in (('left', 1), ('right', -1)):
            self.set(f'shoulder_{side}', turn(0, 0, -7 * sign * (1 - raised)))
            hangs, loose = self.stoop * (1 - raised), self.stoop / Walker.stoop
            upper = math.radians((26 if sign > 0 else 2) * (1 - raised) + 82 * raised + swing(sign) + hangs)
            bent = (40 if sign > 0 else 16) * (1 - raised) + 6 * raised + 0.7 * swing(sign) * loose
            lower = upper + math.radians(bent)
            for bone, a, out in ((f'arm_{side}', upper, 0.22), (f'forearm_{side}', lower, 0.02)):
                rest = (self.rig.end[bone] - self.rig.at[bone]).normalized()
                side_way = sign * (out + math.radians(spread)) + (drop if sign < 0 else 0)
                wanted = P(math.sin(a), side_way, -math.cos(a)).normalized()
                chest = self.pose['spine3'][0]
                self.set(bone, absolute=chest @ rest.rotation_difference(wanted))
            self.set(f'hand_{side}', turn(-30 + 26 * raised + 0.8 * swing(sign) * loose))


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
            p.set(n, turn(4 - 18 * nod, 3 * s, 5))
        p.set('head', turn(5 + 3 * math.sin(TAU * 2 * t) - 10 * nod, 4 * s, 9))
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
        p.stoop = Walker.stoop * ease(0.6, 0.1, s)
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
        p.tight, p.long = 0, g['stride']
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
MOULD, BONE, KELP, BARK, HAIR = '#D9B98A', '#CFC6A8', '#566A30', '#4A3B2E', '#23241F'


def is_torn_off(at, arm, leg):
    """Where the sleeve of one arm and one trouser leg are gone, and the gloves: corners (left, backward, up)."""
    side, up = at[..., 0], at[..., 2]
    jag = 0.03 * np.sin(at[..., 1] * 90 + side * 40)
    hands = np.abs(side) + 0.4 * (1.04 - up) > 0.475
    lower = np.where(up > 0.9, side * SIDE[arm] + jag > 0.35, (side * SIDE[leg] > 0) & (up + jag < 0.55))
    return hands & (up > 0.8) | lower


def starved(at, arm, leg):
    """Corners of his clothes and limbs, moved: a thin waist, and bones where no cloth is left."""
    at = at.copy()
    waist = np.exp(-(((at[..., 2] - 1.13) / 0.10) ** 2)) * smooth(0.27, 0.21, np.abs(at[..., 0]))
    at[..., :2] *= 1 - 0.16 * waist[..., None]
    bare = is_torn_off(at, arm, leg)
    for side in SIDE.values():
        for joints, much in ((((-0.014, 0.345, 1.215), (0.020, 0.485, 1.010), (0.045, 0.545, 0.915)), 0.40),
                             (((0.016, 0.112, 0.560), (-0.028, 0.122, 0.095)), 0.42)):
            bones = [np.array(P(f, s * side, u)) for f, s, u in joints]
            far, core = np.full(at.shape[:-1], np.inf), at.copy()
            for a, b in zip(bones, bones[1:]):
                along = np.clip((at - a) @ (b - a) / ((b - a) @ (b - a)), 0, 1)
                place = a + along[..., None] * (b - a)
                gone = np.linalg.norm(at - place, axis=-1)
                core, far = np.where((gone < far)[..., None], place, core), np.minimum(far, gone)
            up = at[..., 2]
            share = much * bare * (far < 0.1) * np.where(up < 0.7, up > 0.27, smooth(0.90, 1.03, up))
            at += (core - at) * share[..., None]
    return at


def cloth(out, rng, rings, tone, follow, sides, seg, tail=0.0, holes=0.45):
    """Cloth that hangs in folds and ends in rags, 'tail' longer behind. 'rings' lead down: (forward, up, half depth,
    half width). 'follow' tells what each place (forward, up, side) hangs on."""
    angles = np.linspace(*sides, seg)
    torn = 1 - holes * rng.uniform(0, 1, seg) * (np.arange(seg) % 2) - 0.15 * rng.uniform(0, 1, seg)
    places, tones = [], []
    for inside in (0, 1):
        for k, row in enumerate(np.array(rings, float)):
            last = k == len(rings) - 1
            for a, t in zip(angles, torn):
                f, u, deep, wide = np.array(rings[k - 1]) + (row - rings[k - 1]) * t if last else row
                fold = 1 + 0.07 * k * math.sin(5 * a + 1) - 0.05 * inside * (k > 0)
                places.append(P(f + deep * fold * math.cos(a), wide * fold * math.sin(a),
                                u - last * t * tail * (1 - math.cos(a)) / 2))
                tones.append(col(tone) * (0.72 - 0.15 * k + 0.16 * math.sin(5 * a + 1)) * (1 - 0.45 * inside))
    faces, n = [], len(rings) * seg
    for k in range(len(rings) - 1):
        for i in range(seg - 1):
            a, b = k * seg + i, k * seg + i + 1
            faces += [(a, a + seg, b + seg), (a, b + seg, b)]
            faces += [(n + b + seg, n + a + seg, n + a), (n + b, n + b + seg, n + a)]
    out.part((places, faces), np.clip(tones, 0, 1), True,
             weights=follow(np.array([(-v.y, v.z, v.x) for v in places])))


def on_legs(q):
    """What hangs from his belt swings with his legs."""
    legs = 0.65 * smooth(0.97, 0.70, q[:, 1])
    left = smooth(-0.07, 0.07, q[:, 2])
    return {'hips': 1 - legs, 'thigh_left': legs * left, 'thigh_right': legs * (1 - left)}


def on_shoulders(q):
    arms = 0.6 * smooth(0.13, 0.24, np.abs(q[:, 2]))
    return {'spine3': 1 - arms, 'arm_left': arms * (q[:, 2] > 0), 'arm_right': arms * (q[:, 2] <= 0)}


def tatters(out, rng, form, hem, tone):
    """The coat's tails, what is left of a cape, and rags where sleeve and trouser leg were torn off."""
    cloth(out, rng, [(0, hem + 0.03, 0.128, 0.184), (-0.01, hem - 0.08, 0.150, 0.200),
                     (-0.03, hem - 0.23, 0.180, 0.225)], tone, on_legs, (0.35, TAU - 0.45), 22,
          0.30 if form in ('Husk', 'Husk4') else 0.05)
    if form in ('Husk', 'Husk3'):
        cloth(out, rng, [(-0.012, 1.520, 0.088, 0.092), (-0.020, 1.460, 0.135, 0.232), (-0.040, 1.36, 0.150, 0.285),
                         (-0.060, 1.16, 0.165, 0.305)], tone, on_shoulders, (0.75, TAU - 0.75), 19, 0.12)


def hair(out, rng, skin):
    """Wet locks in layers, from the crown to the shoulders. They hide one side of his face."""
    for up, count, long, hang in ((1.818, 6, 0.075, 0.1), (1.797, 12, 0.090, 0.4), (1.774, 17, 0.13, 0.9),
                                  (1.735, 14, 0.20, 1), (1.690, 11, 0.20, 1)):
        for a in (np.arange(count) + rng.uniform(-0.2, 0.2, count)) * TAU / count:
            side, ahead = math.sin(a), math.cos(a)
            falls = 0.25 < side < 0.80 and 1.76 < up < 1.78 and ahead > 0  # over his left eye
            if ahead > 0.25 and up < 1.76 or ahead > -0.1 and up < 1.70:
                continue
            far = 0.165 if falls else 0.045 if ahead > 0.25 and up < 1.78 else long
            at, n = skin.find_nearest(P(-0.007 + 0.12 * ahead, 0.12 * side, up + 0.01))[:2]
            down = Vector((rng.uniform(-0.10, 0.10), -0.05 * ahead, -1))
            way = (down - n * down.dot(n)).normalized().lerp(down, hang) + n * 0.08
            verts, faces, norms = lock(at + n * 0.007, way, n, far * rng.uniform(0.75, 1.25), 0.050, 0.16)
            tones = mixed(col(HAIR), col('#5A6650'), [0, 0, 0.15, 0.5]) * rng.uniform(0.7, 1.3)
            out.add(verts, faces, tones, [tuple(v) for v in norms], 'head')


def is_open(at, side):
    """Where his coat is torn over the ribs."""
    wide, high = (at[..., 0] * side - 0.075) / 0.085, (at[..., 2] - 1.225) / 0.075
    return (np.hypot(wide, high) < 1) & (at[..., 1] < 0)


def ribs(out, coat, side):
    for k in range(4):
        path = []
        for t in np.linspace(0, 1, 5):
            s, u = side * (0.012 + 0.125 * t), 1.282 - 0.037 * k - 0.034 * t * t
            at, n = coat.ray_cast(P(0.5, s, u), Vector((0, 1, 0)))[:2]
            path.append((-at.y + 0.003, u, s, 0.0085 - 0.003 * t))
        out.part(pipe(path, 6, 1), col(BONE) * (0.95 - 0.08 * k), True, weights='spine2')


def claws(out):
    """His nails have gone on growing."""
    for side, sign in SIDE.items():
        for path in hands.at_rest(sign)[0]:
            last, end = (P(*(np.array(row)[[0, 2, 1]])) for row in path[-2:])
            on = (end - last).normalized()
            out.part(cone(end, end + on * 0.052, 0.0080, 5), col('#3A3A30'), weights=f'hand_{side}')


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


def kelp(rng, tailor):
    """Weed from the sea floor: a strand with leaves, wound round chest and neck, and more on his arms."""
    inside = lambda f, u, s: (-0.005, min(u, 1.40), 0.5 * s)
    wound = [(0.115, 1.07, -0.110), (0.125, 1.18, -0.050), (0.125, 1.30, 0.020), (0.115, 1.40, 0.075),
             (0.05, 1.47, 0.105), (-0.03, 1.49, 0.095), (-0.11, 1.44, 0.020), (-0.05, 1.49, -0.090),
             (0.04, 1.47, -0.110), (0.11, 1.38, -0.090), (0.12, 1.24, -0.095)]
    out = [(tailor.band(wound, 0.020, tailor.jackets[:1], inside, 0.034), 'spine2')]
    for i, (f, u, s) in enumerate(curve(wound, 2)):
        core = P(*(inside(f, u, s)[k] for k in (0, 2, 1)))
        way = (P(f, s, u) - core).normalized()
        at = tailor.jackets[0].ray_cast(core, way)[0] + way * 0.036
        leaf = Vector((0.5 * (-1) ** i, 0, -1)) + way * 0.25
        out.append((blade(at, leaf, way.cross(leaf), rng.uniform(0.09, 0.17), 0.050, 0.06),
                    'spine2' if u < 1.35 else 'spine3'))
    for side, sign in SIDE.items():
        for k in np.linspace(0.1, 0.9, 5):  # down the arm, which will hang
            at = P(-0.012 + rng.uniform(-0.05, 0.05), sign * (0.20 + 0.25 * k), 1.47 - 0.36 * k)
            out.append((blade(at, P(0, 0.6 * sign, -0.8), P(1, 0, 0), rng.uniform(0.16, 0.30), 0.055, 0.05),
                        f'arm_{side}'))
    return out


def axe():
    """Of a climber: it is still in his back."""
    head, foot = P(-0.13, 0.06, 1.40), P(-0.42, -0.24, 1.62)
    return [(cone(foot, head, 0.022, 6), 'spine3'),
            (cone(head + P(0.02, 0, 0), head + P(-0.06, 0.20, 0.10), 0.028, 4), 'spine3')]


def grown_on(form, tailor):
    """What sets each form's outline apart: (colour, shapes with their bones)."""
    rng = np.random.RandomState(len(form) * 7 + ord(form[-1]))
    if form == 'Husk':
        spots = [(-0.02, 0.20, 1.50, 0.085, 'spine3'), (-0.05, 0.26, 1.45, 0.065, 'arm_left'),
                 (-0.13, 0.10, 1.42, 0.10, 'spine3'), (-0.14, 0.02, 1.30, 0.08, 'spine2'),
                 (-0.05, 0.055, 1.79, 0.045, 'head')]
        return [(MOULD, shelves(rng, spots))]
    if form == 'Husk2':
        return [(BARK, branches(rng))]
    if form == 'Husk3':
        return [(KELP, kelp(rng, tailor))]
    if form == 'Husk5':
        return [(BONE, axe())]
    return [(MOULD, shelves(rng, [(-0.11, -0.10, 1.40, 0.11, 'spine3'), (-0.13, -0.04, 1.27, 0.09, 'spine2'),
                                  (-0.04, -0.22, 1.50, 0.08, 'spine3')]))]


def dead(q):
    """His head: hollow cheeks, a hole for a nose, and a jaw that hangs."""
    d = melted(skull(q, 1), limb(q, (0.084, 1.711, 0), (0.096, 1.686, 0), 0.0070, 0.0050), 0.008)
    d = melted(d, limb(q, (0.0, 1.628, 0.054), (0.060, 1.562, 0.016), 0.0105, 0.0110), 0.010)
    d = melted(d, mass(q, (0.066, 1.562, 0), (0.019, 0.017, 0.021)), 0.010)
    d = melted(d, mass(q, (-0.012, 1.690, 0.0795), (0.0165, 0.0260, 0.0090), 0.30), 0.005)
    d = carved(d, mass(q, (0.0930, 1.6670, 0.0035), (0.0120, 0.0105, 0.0062)), 0.003)
    return carved(d, mass(q, THROAT, CAVE), 0.005)


def stringy(q):
    """His neck."""
    d = limb(q, (-0.012, 1.650, 0), (-0.012, 1.440, 0), 0.036, 0.050)
    d = melted(d, limb(q, (-0.010, 1.650, 0.048), (0.040, 1.485, 0.012), 0.0090, 0.0085), 0.006)
    return melted(d, limb(q, (0.026, 1.590, 0), (0.030, 1.480, 0), 0.0130, 0.0120), 0.008)


def dead_head(tailor):
    out = Surface()

    def paint(q):
        q = np.stack([q[:, 0], q[:, 1], np.abs(q[:, 2])], 1)
        rgb = mixed(np.tile(col(PALE), (len(q), 1)), col('#4C6A54'), 0.8 * smooth(0.1, 0.8, wobble(q, 0.05, 3)))
        bruise = near(q, (0.076, 1.697, 0.0315), (0.045, 0.030, 0.036))
        bruise = np.maximum(bruise, near(q, (0.05, 1.648, 0.06), (0.05, 0.034, 0.03)))
        rgb = mixed(rgb, col('#3A2C38'), 0.85 * bruise)
        rgb = mixed(rgb, col('#0E0909'), near(q, (0.072, 1.697, 0.0315), (0.032, 0.020, 0.026)))
        rgb = mixed(rgb, col('#0E0909'), near(q, (0.0930, 1.6670, 0.0035), (0.018, 0.013, 0.010)))
        return mixed(rgb, col('#1A0B0C'), smooth(0.006, -0.001, mass(q, THROAT, CAVE)) * (q[:, 0] > 0))

    moulded_head(out, tailor, lambda q: melted(dead(q), stringy(q), 0.012), paint)
    skin = tailor.last[0]
    for s in (1, -1):
        out.part(ball(P(0.0700, s * 0.0315, 1.6965), 0.0098), col(EYES) * 2.2, True, weights='head')
    for sides, up, down in ((np.linspace(-0.017, 0.017, 6), 1.6375, -1), (np.linspace(-0.013, 0.013, 4), 1.5865, 1)):
        for k, s in enumerate(sides):
            root = P((0.0870 if down < 0 else 0.0790) - 28 * s * s, s, up)
            tip = root + P(-0.002, 0, down * (0.0125, 0.0080, 0.0105)[k % 3])
            out.part(cone(root, tip, 0.0034, 4), col(BONE) * 0.9, weights='head')
    return out, skin


def skin_of(rig, form='Husk'):
    """What is left of his clothes, and of him."""
    tailor = Tailor(rig, 0.62)
    pieces, tone = FORMS[form]
    arm, leg = ('left', 'right')[len(form) % 2], ('right', 'left')[ord(form[-1]) % 2]
    face, skin = dead_head(tailor)
    worn = [face, *(MAKE[part](tailor, i) for part, i in pieces.items())]
    side = -SIDE[arm] if form in ('Husk', 'Husk2', 'Husk5') else 0
    for surface in worn[1:]:
        surface.p = [starved(at, arm, leg) for at in surface.p]
    for k, surface in enumerate(worn):
        surface.open_up(0.35, [x for x in worn if x is not surface], floor=0.12)
        if k == 0:
            continue
        for i, colour in enumerate(surface.c):
            grey, at = colour.mean(-1, keepdims=True), surface.p[i]
            c = colour * 0.38 + col(tone) * (1, 0.62, 0.45, 0.8, 0.8)[k - 1] * (0.42 + 2.1 * grey) * 0.62
            c = c * (1 - 0.35 * smooth(0.1, 0.7, wobble(at.reshape(-1, 3), 0.13, 9)).reshape(at.shape[:2]))[..., None]
            if k in (1, 2):  # jacket and trousers
                veins = 1 - 0.45 * smooth(0.5, 0.9, wobble(at.reshape(-1, 3), 0.05, 4)).reshape(at.shape[:2])
                c = np.where(is_torn_off(at.mean(1), arm, leg)[:, None, None], col(PALE) * 0.62 * veins[..., None], c)
            if k == 1 and side:
                c = np.where(is_open(at.mean(1), side)[:, None, None], col('#1E1110'), c)
            surface.c[i] = c
    rng, rags = np.random.RandomState(ord(form[-1])), Surface()
    tatters(rags, rng, form, (0.95, 0.87, 0.95, 0.92)[pieces['jacket']], tone)
    if 'helmet' not in pieces:
        growth(rags, tailor, scalp, 0.004, HAIR, 260)
        hair(rags, rng, skin)
    claws(rags)
    if side:
        ribs(rags, tailor.jackets[0], side)
    for tint, shapes in grown_on(form, tailor):
        for n, (shape, bone) in enumerate(shapes):
            rags.part(shape, col(tint) * (0.62, 0.8, 0.5)[n % 3], weights=bone)
    body = Surface.of([*worn, rags.open_up(0.15, worn, floor=0.35, rays=24)])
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
