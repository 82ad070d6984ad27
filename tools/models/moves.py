"""Clips made by code: every frame follows from the rest pose, foot targets and a few waves.

Turns are degrees in the animal's own axes: pitch lifts the nose, yaw turns to the left, roll lowers the right side.
Lengths are given for an animal whose hips stand 2 m high; times grow with the root of the size.
"""
from kit import *
from mathutils import Quaternion
from glb import FPS

NO_TURN = Quaternion()


def turn(pitch=0, yaw=0, roll=0):
    r = math.radians
    return Quaternion((0, 0, 1), r(yaw)) @ Quaternion((1, 0, 0), r(-pitch)) @ Quaternion((0, -1, 0), r(roll))


def keys(table, t):
    """A looping smooth curve through (time, value) pairs, time 0 to 1."""
    x = [a for a, _ in table]
    y = [b for _, b in table]
    x = [x[-2] - 1, x[-1] - 1] + x + [x[0] + 1, x[1] + 1]
    y = y[-2:] + y + y[:2]
    k = max(i for i in range(1, len(x) - 2) if x[i] <= t + 1e-9)
    h = x[k + 1] - x[k]
    u = (t - x[k]) / h
    m0 = (y[k + 1] - y[k - 1]) / (x[k + 1] - x[k - 1]) * h
    m1 = (y[k + 2] - y[k]) / (x[k + 2] - x[k]) * h
    return (
        (2 * u**3 - 3 * u**2 + 1) * y[k]
        + (u**3 - 2 * u**2 + u) * m0
        + (3 * u**2 - 2 * u**3) * y[k + 1]
        + (u**3 - u**2) * m1
    )


def ease(a, b, t):
    t = min(1, max(0, (t - a) / (b - a)))
    return t * t * (3 - 2 * t)


def ring(t, start, swing=9.0, fade=6.0):
    """A knock at 'start' that swings out."""
    t -= start
    return 0 if t < 0 else math.sin(t * swing) * math.exp(-t * fade)


class Puppet:
    """An animal's bones in one pose. 'pose' holds turn and place of each bone in the model's space."""

    def __init__(self, rig, beast, points, weights):
        self.rig, self.beast = rig, beast
        self.k = rig.at['hips'].z / 2
        self.heavy = math.sqrt(self.k)
        self.legs = [
            dict(leg, bones=[f'{b}_{s}' for b in leg['bones']], side=s, sign=1 if s == 'left' else -1)
            for leg in beast['legs']
            for s in ('left', 'right')
        ]
        self.points, self.weights = np.asarray(points), weights
        trunk = sum(w for b, w in weights.items() if b.startswith(('hips', 'spine')))
        self.trunk = np.nonzero(trunk > 0.6)[0]
        self.under = {n: [m for m in rig.below(n) if m != n] for n in rig.names}
        self.thick = {n: self.thickness(n) for n in rig.names if n.startswith(('neck', 'tail', 'head'))}
        self.thick.update(beast.get('lies', {}))  # what is wider than the skin
        self.tight = 0

    def thickness(self, bone):
        """Half the animal's width where this bone runs."""
        mine = self.weights.get(bone, np.zeros(1))
        some = np.nonzero(mine > 0.4 * mine.max())[0] if mine.any() else []
        return 0.8 * np.abs(self.points[some, 0]).max() if len(some) else 0.02

    def begin(self):
        self.pose, self.travel = {}, 0.0

    def carried(self, name):
        """Turn and place that the parent gives this bone."""
        up = self.rig.up[name]
        if not up:
            return NO_TURN.copy(), self.rig.at[name].copy()
        q, at = self.pose[up]
        return q, at + q @ (self.rig.at[name] - self.rig.at[up])

    def set(self, name, q=None, move=None, absolute=None):
        turned, at = self.carried(name)
        self.pose[name] = (
            absolute if absolute is not None else turned @ (q or NO_TURN)
        ), at + move * self.k if move else at

    def chain(self, stem):
        return [n for n in self.rig.names if n.rstrip('0123456789') == stem and n != stem]

    def along(self, stem, q):
        """q(i, t) for each bone of a chain; i counts from 0, t runs to 1."""
        names = self.chain(stem)
        for i, n in enumerate(names):
            self.set(n, q(i, (i + 1) / len(names)))

    def steady(self, q=NO_TURN, hold=0.85, bend=NO_TURN):
        """Neck and head: takes the body's turning and bobbing out again, so that the head holds still."""
        names, at = self.chain('neck'), self.rig.at
        off = self.carried(names[0])[1] - at[names[0]] - P(self.travel, 0, 0)
        reach = at['head'] - at[names[0]]
        axis = reach.cross(-off * hold) / reach.length_squared
        back = Quaternion(axis.normalized(), axis.length) if axis.length > 1e-6 else NO_TURN
        for i, n in enumerate(names):
            t = min(1, (i + 1) / 2) * hold
            self.set(n, absolute=self.carried(n)[0].slerp(back, t) @ NO_TURN.slerp(bend, (i + 1) / len(names)))
        self.set('head', absolute=self.carried('head')[0].slerp(bend @ q, min(1, 2 * hold)))

    def leg(self, leg, ball, lean, curl=0, frame=NO_TURN):
        """Hip, knee and ankle from where the ball of the foot stands and how far the foot leans back."""
        a, b, c = leg['bones']
        at, end = self.rig.at, self.rig.end
        hip = self.carried(a)[1]
        long = [(end[n] - at[n]).length for n in leg['bones']]
        ankle = ball + frame @ Vector((0, math.sin(math.radians(lean)), math.cos(math.radians(lean)))) * long[2]
        way = ankle - hip
        most = long[0] + long[1]
        self.tight = max(self.tight, way.length / most)
        far = (
            way.length if way.length < 0.96 * most else most * (1 - 0.04 * math.exp((0.96 - way.length / most) / 0.04))
        )  # never quite straight
        give = way.normalized() * (way.length - far)  # what is missing, the hip gives
        hip = hip + give
        x = (long[0] ** 2 - long[1] ** 2 + far**2) / (2 * far)
        pole = frame @ Vector((0.12 * leg['sign'], -leg['knee'], 0))
        out = (pole - way.normalized() * pole.dot(way.normalized())).normalized()
        knee = hip + way.normalized() * x + out * math.sqrt(max(0, long[0] ** 2 - x * x))
        for n, p, q in ((a, hip, knee), (b, knee, ankle), (c, ankle, ball)):
            was = frame @ (end[n] - at[n])
            self.pose[n] = was.rotation_difference(q - p) @ frame, p
        room = max(0, ball.z - end[c].z)  # toes may only hang as far as there is room below
        toes = [n for n in self.rig.names if self.rig.up[n] == c or self.rig.up.get(self.rig.up[n]) == c]
        length = (end[toes[-1]] - at[toes[0]]).length
        curl = min(curl, math.degrees(room / length)) if curl > 0 else curl
        for i, n in enumerate(toes):
            self.set(n, absolute=frame @ turn(-curl * (1 if i == 0 else 1.5)))

    def planted(self):
        for leg in self.legs:
            self.leg(leg, self.rig.end[leg['bones'][2]] + P(self.travel, 0, 0), self.lean(leg))

    def lean(self, leg):
        foot = leg['bones'][2]
        ball, ankle = self.rig.end[foot], self.rig.at[foot]
        return math.degrees(math.atan2(ankle.y - ball.y, ankle.z - ball.z))

    def arms(self, swing, spread=0):
        """Forelimbs that carry no weight."""
        for side, sign in (('left', 1), ('right', -1)):
            if not any(f'arm_{side}' in leg['bones'] for leg in self.legs):
                self.set(f'arm_{side}', turn(swing(sign), 0, -spread * sign))
                self.set(f'forearm_{side}', turn(swing(sign) * 0.8, 0, -spread * sign * 0.5))

    def heights(self, some):
        """How high these points of the skin lie in this pose."""
        z = np.zeros(len(some))
        for n, w in self.weights.items():
            q, at = self.pose[n]
            row = np.array((q.to_matrix())[2])
            z += w[some] * ((self.points[some] - np.array(self.rig.at[n])) @ row + at.z)
        return z

    def retouch(self, name, q):
        """Turns a bone that is already set; what hangs on it comes along."""
        was, at = self.pose[name]
        by = q @ was.inverted()
        self.pose[name] = q, at
        for n in self.under[name]:
            r, place = self.pose[n]
            self.pose[n] = by @ r, at + by @ (place - at)

    def lay(self, names, share):
        """Lets a row of bones sink until it lies on the ground."""
        for n in names:
            q, at = self.pose[n]
            along = q @ (self.rig.end[n] - self.rig.at[n])
            long = along.length
            down = max(-0.5 * long, min(0.5 * long, at.z - self.thick[n]))
            flat = Vector((along.x, along.y, 0))
            if flat.length > 1e-3:
                flat = flat.normalized() * math.sqrt(long * long - down * down)
                self.retouch(n, NO_TURN.slerp(along.rotation_difference(flat - Vector((0, 0, down))), share) @ q)

    def blend(self, other, share):
        """Mixes in another pose, made before."""
        self.finish()
        for n, (q, at) in other.items():
            mine, place = self.pose[n]
            self.pose[n] = mine.slerp(q, share), place.lerp(at, share)

    def finish(self):
        for n in self.rig.names:
            if n not in self.pose:
                self.set(n)

    def clip(self, seconds, pose, loop=False, calls=()):
        """Every bone on every frame; pose(t) gets 0 to 1. Returns the clip for Model.clip()."""
        frames = max(2, round(seconds * FPS))
        turns, places = {n: [] for n in self.rig.names}, {n: [] for n in self.rig.names}
        for f in range(frames + 1):
            self.begin()
            pose(f / frames)
            self.finish()
            for n in self.rig.names:
                q, at = self.pose[n]
                up, start = self.rig.up[n], Vector()
                if up:
                    back, start = self.pose[up]
                    q, at = back.inverted() @ q, back.inverted() @ (at - start)
                if turns[n] and turns[n][-1].dot(q) < 0:
                    q = -q  # or the blend between two keys goes the long way round
                turns[n].append(q.copy())
                places[n].append(at.copy())
        tracks = {n: (turns[n], places[n]) for n in self.rig.names}
        feet = {n for leg in self.legs for n in self.rig.line(leg['bones'][2])}
        return dict(tracks=tracks, exact=feet, loop=loop, calls=[(t * frames / FPS, *call) for t, *call in calls])


def mirror(clip):
    """The same clip to the other side."""
    other = lambda n: n.replace('_left', '_?').replace('_right', '_left').replace('_?', '_right')
    flip = lambda turns, places: (
        [Quaternion((q.w, q.x, -q.y, -q.z)) for q in turns],
        [Vector((-p.x, p.y, p.z)) for p in places],
    )
    return dict(
        clip,
        exact={other(n) for n in clip['exact']},
        tracks={other(n): flip(*track) for n, track in clip['tracks'].items()},
    )


def stride(p, g, t):
    """One moment of walk or run. A foot on the ground goes back exactly as fast as the root goes forward."""
    k, long = p.k, g['stride']
    s, c = math.sin(TAU * t), math.cos(TAU * t)
    beats = g.get('beats', 2)  # the body sinks after each landing; once a stride in a gallop
    dip = math.cos(beats * TAU * (t - g['dip']))
    rock = g.get('rock', 0) * math.cos(TAU * (t - g['dip'] - 0.2))
    p.set('root', move=P(p.travel / k, 0, 0))
    p.set(
        'hips',
        turn(g['tilt'] + g['nod'] * dip + rock, -g['yaw'] * c, g['roll'] * s),
        P(0, g['sway'] * s, g['low'] - g['bob'] * dip),
    )
    p.along(
        'spine',
        lambda i, u: turn(-(g['tilt'] + g['nod'] * dip + rock * 1.7) / 3, g['yaw'] * 1.3 * c / 3, -g['roll'] * s / 3),
    )
    p.steady(turn(g['head']), g['hold'], turn(g['neck'] + rock * 0.4))
    p.set('jaw', turn(g['jaw'] + dip))
    p.along(
        'tail',
        lambda i, u: turn(
            g['wag'] * 0.3 * math.cos(beats * TAU * (t - g['dip']) - 0.6 * i - 0.8) - g['tilt'] / 8,
            g['wag'] * math.cos(TAU * t - 0.5 * i - 0.5) * (0.35 + 0.65 * u),
        ),
    )
    for leg in p.legs:
        ph, d, home = (t + leg[g['name']][leg['side'] == 'right']) % 1, g['duty'], p.rig.end[leg['bones'][2]]
        reach, up = d * long / 2, 0
        if ph < d:
            f = reach - long * ph
        else:  # leaves and meets the ground at nearly its speed
            u, m = (ph - d) / (1 - d), -long * (1 - d) * 0.6
            f = (4 * u**3 - 6 * u * u + 1) * -reach + (2 * u**3 - 3 * u * u + u) * m
            up = g['lift'] * k * math.sin(math.pi * u**0.8)
        lean = keys(list(zip((0, d * 0.5, d, d + (1 - d) * 0.4, d + (1 - d) * 0.8), leg['lean'])), ph)
        curl = keys([(0, -3), (d * 0.12, 0), (d * 0.85, 0), (d + (1 - d) * 0.35, 50), (d + (1 - d) * 0.85, -3)], ph)
        p.leg(leg, Vector((home.x * g['track'], home.y - f + g['centre'] * k - p.travel, home.z + up)), lean, curl)
    p.arms(lambda sign: g['arm'] * (0.5 * sign * c + 0.4 * dip))


def gait(p, g):
    def pose(t):
        p.travel = g['stride'] * t
        stride(p, g, t)

    landings = sorted((-leg[g['name']][leg['side'] == 'right']) % 1 for leg in p.legs)
    beats = [t for i, t in enumerate(landings) if i == 0 or t - landings[i - 1] > 0.09]
    return p.clip(g['seconds'], pose, True, [(t, 'Step' if g['name'] == 'walk' else 'StepRun') for t in beats])


LOOK = [(0, 0), (0.06, 0), (0.16, 1), (0.38, 0.95), (0.52, -0.9), (0.76, -1), (0.90, 0)]


def still(p, t, breath=1.0, shift=1.0, low=0.0):
    """Breath, weight from leg to leg, a slow tail. The rest is up to the neck."""
    b, slow = math.sin(TAU * 2 * t) * breath, math.sin(TAU * t) * shift
    p.set('root')
    p.set('hips', turn(0.4 * b, 0, 0.8 * slow), P(0, 0.035 * slow, -0.03 + 0.012 * b + low))
    return b


def idle(p):
    def pose(t):
        b = still(p, t)
        p.along('spine', lambda i, u: turn(0.5 * b, 0, -0.25 * math.sin(TAU * t)))
        glance = (
            p.beast['look']
            * 0.28
            * keys([(0, 0), (0.1, 0), (0.2, 1), (0.45, 0.9), (0.55, -0.3), (0.8, -0.3), (0.92, 0)], t)
        )
        p.steady(turn(1.2 * b, glance), 0.8, turn(2 + 0.8 * b, glance * 0.8))
        p.set('jaw', turn(2 - 1.2 * b))
        p.along(
            'tail', lambda i, u: turn(0.5 * math.sin(TAU * 2 * t - 0.5 * i), 3.2 * math.sin(TAU * t - 0.45 * i) * u)
        )
        p.planted()
        p.arms(lambda sign: 3 * b)

    return p.clip(4 * p.heavy, pose, True)


def look_around(p):
    """Alarmed: tall, searching left and right in jumps."""

    def pose(t):
        b = still(p, t, 1.6, 0.6, 0.015)
        yaw = p.beast['look'] * keys(LOOK, t)
        p.along('spine', lambda i, u: turn(0.8 * b + 1.2, yaw * 0.06, 0))
        p.steady(turn(1.5 * b, yaw * 0.9, -yaw * 0.12), 0.8, turn(9 + 0.8 * b, yaw * 0.8))
        p.set('jaw', turn(1 - 5 * max(0, b)))
        p.along(
            'tail',
            lambda i, u: turn(
                1.2 + 0.5 * math.sin(TAU * 2 * t - 0.5 * i), (4.5 * math.sin(TAU * 2 * t - 0.5 * i) - yaw * 0.05) * u
            ),
        )
        p.planted()
        p.arms(lambda sign: 6 * b + 4)

    return p.clip(4.2 * p.heavy, pose, True)


def head_down(p, deep, chew):
    """The second idle: a grazer eats, a hunter reads the ground."""

    def pose(t):
        down = ease(0, 0.2, t) * ease(1, 0.8, t)
        b = still(p, t, 1, 0.8, -0.05 * down)
        names = p.chain('neck')
        p.along('spine', lambda i, u: turn(-deep * 0.10 * down * u, 0, 0))
        sweep = 13 * math.sin(TAU * 2 * t) * down
        for i, n in enumerate(names):
            p.set(n, turn(-deep * 0.62 * down / len(names) * (1.6 if i < 2 else 0.6), sweep / len(names)))
        bite = math.sin(TAU * 9 * t) * down
        p.set('head', turn(deep * 0.30 * down + 1.5 * bite * chew, sweep * 0.5))
        p.set('jaw', turn(-(3 + 4 * bite) * chew * down - 1 + b))
        p.along('tail', lambda i, u: turn(1.2 * down, 4.5 * math.sin(TAU * t - 0.45 * i) * u))
        p.planted()
        p.arms(lambda sign: 3 * b - 6 * down)

    return p.clip(6 * p.heavy, pose, True)


def hit(p):
    """A blow from the right: felt in the spine first, then in neck and tail; the legs take it."""
    long = 0.85 * p.heavy

    def pose(t):
        s, end = t * 0.85, ease(1, 0.75, t)
        a = ring(s, 0, 8, 5) * 2.2 * end
        p.set('root')
        p.set('hips', turn(-4 * a, 5 * a, -5 * a), P(-0.08 * a, 0.12 * a, -0.14 * abs(a)))
        p.along(
            'spine',
            lambda i, u: turn(4 * ring(s, 0.02 * i, 9, 5) * 2 * end, 8 * ring(s, 0.02 * i, 9, 5) * 2 * end, -3 * a),
        )
        b = ring(s, 0.06, 9, 4.5) * 2 * end
        p.steady(turn(10 * b, -12 * b, -10 * b), 0.35, turn(8 * b, -11 * b))
        p.set('jaw', turn(2 * ease(0, 0.1, t) * ease(1, 0.9, t) - 24 * max(0, ring(s, 0.03, 5, 3)) * 2 * end))
        p.along(
            'tail',
            lambda i, u: turn(
                3 * ring(s, 0.05 + 0.025 * i, 9, 4) * 2 * end, -7 * ring(s, 0.05 + 0.025 * i, 9, 4) * 2 * end
            ),
        )
        p.planted()
        p.arms(lambda sign: 25 * b)

    return p.clip(long, pose)


def roar(p):
    """Weight back, chest out, then everything into the voice."""

    def pose(t):
        s = t * 2.4
        draw, out = ease(0, 0.16, t) * ease(0.30, 0.20, t), ease(0.20, 0.32, t) * ease(0.96, 0.78, t)
        shake = out * math.sin(s * 38) * 0.8
        p.set('root')
        p.set('hips', turn(-3 * draw + 2.5 * out, 0, 0), P(-0.10 * draw + 0.10 * out, 0, -0.10 * draw - 0.07 * out))
        p.along('spine', lambda i, u: turn(2 * out - 2 * draw, 0.4 * shake))
        names, wide = p.chain('neck'), p.beast.get('voice', 1)
        for i, n in enumerate(names):
            p.set(n, turn((-5 * draw + (4.5 if i < 2 else -2) * out) * wide, shake + 2 * out * math.sin(s * 3.1)))
        p.set('head', turn(-6 * draw + 7 * out * wide, shake * 1.2, 3 * out * math.sin(s * 2.3)))
        p.set('jaw', turn(-(p.beast['gape'] + 2.5 * math.sin(s * 50)) * out))
        p.along('tail', lambda i, u: turn(2.2 * out - 1.2 * draw, (2.5 * math.sin(s * 3 - 0.5 * i) + shake) * out * u))
        p.planted()
        p.arms(lambda sign: 18 * out - 10 * draw, 14 * out)

    return p.clip(2.4 * p.heavy, pose)


def leap(p, run, strides, high):
    """The last metres to the shooter: running strides, a jump with open jaws, the bite."""
    ground = strides * run['seconds']
    air, after = 0.55 * p.heavy, 0.40 * p.heavy
    total, speed, jaws = ground + air + after, run['stride'] / run['seconds'], p.beast['gape']

    def pose(t):
        s = t * total
        p.travel = speed * min(s, ground + air)
        stride(p, dict(run, jaw=run['jaw'] - 12 * ease(0.3 * ground, ground + 0.01, s)), s / run['seconds'] % 1)
        p.finish()
        if s < ground:
            return
        running, p.pose = p.pose, {}
        u, land = min(1, (s - ground) / air), max(0, s - ground - air) / after
        rise, squash = 4 * u * (1 - u), math.sin(math.pi * min(1, land * 1.25)) * (1 - 0.5 * land)
        reach, snap = ease(0.1, 0.6, u) * (1 - 0.8 * ease(0, 1, land)), ease(0.82, 1, u)
        p.set('root', move=P(p.travel / p.k, 0, 0))
        p.set(
            'hips',
            turn(12 * rise * (1 - u) - 12 * ease(0.4, 1, u) * (1 - ease(0, 0.8, land))),
            P(0.10 * squash, 0, high * rise / p.k - 0.06 - 0.24 * squash),
        )
        p.along('spine', lambda i, _: turn(3 * rise - 2 * squash))
        p.steady(turn(5 * reach - 10 * snap * (1 - land)), 0.5, turn(-14 * reach + 8 * snap * (1 - land)))
        p.set('jaw', turn(-jaws * ease(0, 0.5, u) * (1 - snap) - 12 * (1 - ease(0, 0.4, u)) + 2 * snap))
        p.along('tail', lambda i, _: turn(-3 * rise + 3.5 * squash))
        for leg in p.legs:
            home, tuck = p.rig.end[leg['bones'][2]], math.sin(math.pi * u) ** 0.7 if u < 1 else 0
            f = (0.62 * tuck + 0.10 * leg['sign'] * (1 - u)) * p.k
            p.leg(
                leg,
                Vector((home.x * 0.85, home.y - p.travel - f, home.z + high * rise + 0.42 * tuck * p.k)),
                p.lean(leg) - 38 * tuck,
                30 * tuck,
            )
        p.arms(lambda sign: 45 * rise, 25 * rise)
        p.blend(running, 1 - ease(0, 0.22, u))

    return p.clip(total, pose, False, [((ground + 0.1 * air) / total, 'qteattackevent')])


def thrust(p):
    """Animals that don't hunt: back, head low, and forward with all their weight."""

    def pose(t):
        back, on = ease(0, 0.28, t) * ease(0.46, 0.32, t), ease(0.32, 0.48, t) * ease(1, 0.62, t)
        p.set('root')
        p.set('hips', turn(3 * back - 4 * on), P(-0.28 * back + 0.42 * on, 0, -0.10 * back - 0.12 * on))
        p.along('spine', lambda i, u: turn(-3 * back + 1 * on))
        for n in p.chain('neck'):
            p.set(n, turn(-9 * back + 6 * on))
        p.set('head', turn(-12 * back + 16 * on))
        p.set('jaw', turn(-8 * on))
        p.along('tail', lambda i, u: turn(-2 * back + 3 * on, 4 * back * u))
        p.planted()

    return p.clip(1.3 * p.heavy, pose, False, [(0.32, 'qteattackevent')])


def die(p, front=False):
    """Knees give; the body tips to its left (or falls on its chest), lands and rocks
    once; neck and tail arrive later."""
    long, d = 2.5 * p.heavy, p.beast['fall']
    tail, neck = p.chain('tail'), p.chain('neck') + ['head']

    def pose(t):
        s = t * 2.5
        buckle, fall = ease(0, 0.5, s), min(1, max(0, (s - 0.28) / 0.75)) ** 2.1  # speeds up like anything that falls
        rock, limp, shock = ring(s, 1.03, 12, 5.5), ease(0.45, 1.45, s), ring(s, 0, 9, 5)
        p.travel = (0.9 if front else 0.12) * p.k * ease(0, 1.15, s)

        def body(sink):
            p.set('root', move=P(p.travel / p.k, 0, 0))
            p.set(
                'hips',
                turn(
                    (-5 * buckle + 5 * fall if not front else -7 * buckle + 4 * fall) + 2 * shock,
                    6 * shock,
                    -(8 if front else d['roll']) * fall - 5 * rock,
                ),
                P(0, (0.08 if front else 0.55) * fall, -0.42 * buckle * (1 - fall) - sink / p.k),
            )
            p.along('spine', lambda i, u: turn(-2 * fall + 1.5 * ring(s, 1.5, 5, 3), 5 * shock - 2 * rock))
            p.steady(NO_TURN, 0.55 * (1 - fall), turn(-6 * buckle * (1 - limp) + 8 * shock, 9 * shock))
            p.set('jaw', turn(-12 * buckle * (1 - 0.6 * limp) + 5 * rock - 5 * ease(1.6, 2.4, s)))
            p.along(
                'tail', lambda i, u: turn(2 * (buckle - fall), -5 * shock + 7 * ring(s, 1.45 + 0.03 * i, 8, 5) * u * u)
            )

        body(0)
        p.finish()
        low = p.heights(p.trunk).min()
        p.pose = {}
        body(low * ease(0.02, 0.9, fall) + (0.015 * fall - 0.02 * abs(rock)) * p.k)
        loose = ease(0.05, 0.85, fall)
        for leg in p.legs:  # the legs let go: each comes to hang from the body as it lies
            a, b, c = leg['bones']
            kind = a.split('_')[0]
            pitch, spread = (
                d['front'][kind] if front else d['low' if leg['sign'] > 0 else 'high'][kind]
            )  # lying on its left side, the left ones are below
            frame, hip = p.carried(a)
            q = frame @ turn(pitch, 0, -spread * leg['sign'])
            for n, bend in ((a, 0), (b, -0.8 * pitch), (c, 0.5 * pitch)):
                q = q @ turn(bend)
                hip = hip + q @ (p.rig.end[n] - p.rig.at[n])
            ball = p.rig.end[c]
            at = ball.lerp(hip, loose)
            at.z = max(at.z, ball.z * (1 + 0.4 * loose))
            p.leg(leg, at, p.lean(leg) + 20 * loose, 25 * loose, NO_TURN.slerp(frame, loose))
        p.arms(lambda sign: -18 * fall + 12 * rock)
        p.finish()
        p.lay(neck, limp)
        p.lay(tail, limp)

    return p.clip(long, pose, False, [(1.05 / 2.5, 'ShakeDeath')])


def held(clip):
    """A second of a clip's last moment."""
    return dict(
        clip,
        tracks={n: ([turns[-1]] * FPS, [places[-1]] * FPS) for n, (turns, places) in clip['tracks'].items()},
        loop=True,
        calls=(),
    )


def all_clips(p):
    walk, trot, run = (dict(p.beast['gaits'][n], name=n) for n in ('walk', 'trot', 'run'))
    for g, speed in ((walk, 22), (trot, 50), (run, 100)):
        g['stride'] *= p.rig.at['hips'].z
        g['seconds'] = round(g['stride'] / (p.beast['multiplier'] * speed) * FPS) / FPS
        g['stride'] = p.beast['multiplier'] * speed * g['seconds']  # whole frames, and the right speed to the digit
    clips = {}
    for g in (walk, trot, run):  # the game blends them by speed
        p.tight = 0
        clips[g['name'].capitalize()] = gait(p, g)
        speed = g['stride'] / g['seconds']
        print(f"  {g['name']}: {speed:.2f} m/s, {g['seconds']:.2f} s, legs stretched to {p.tight:.2f}")
    clips['Idle'], clips['LookAround'] = idle(p), look_around(p)
    clips['Idle2'] = head_down(p, *p.beast['nose_down'])
    clips['HitLeft'] = hit(p)
    clips['HitRight'] = mirror(clips['HitLeft'])
    clips['Roar'] = roar(p)
    clips['Attack'] = leap(p, run, *p.beast['leap']) if 'leap' in p.beast else thrust(p)
    clips['DieLeft'] = die(p)
    clips['DieRight'] = mirror(clips['DieLeft'])
    clips['DieFront'] = die(p, True)
    for way in ('Left', 'Right', 'Front'):
        clips['Lie' + way] = held(clips['Die' + way])
    clips.update(p.beast['own'](p, clips) if 'own' in p.beast else {})  # manners.py
    return clips
