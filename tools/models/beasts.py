"""How the animals of snow and ash move where they differ from all others, and how the heavy ones fall.

A fall has an order: the knees give, one pair after the other; the body tips; neck and head arrive after it, and the
tail last. On a side, 'pitch' bends along the ground. A family's 'rest' tells how spine, neck and tail come to lie, in
degrees a bone, when which knees give (fore, hind), and how deep the body drops first.
"""
from kit import *
from mathutils import Quaternion
from manners import last_breath
from moves import NO_TURN, Puppet, ease, held, keys, mirror, ring, still, turn


def clear(p, names):
    """Lifts what would go through the ground."""
    for n in names:
        q, at = p.pose[n]
        along = q @ (p.rig.end[n] - p.rig.at[n])
        room = at.z - p.thick[n]
        if -along.z > room:
            down, long = max(-0.7 * along.length, min(0.98 * along.length, room)), along.length
            flat = Vector((along.x, along.y, 0))
            flat = (flat if flat.length > 1e-3 else Vector((0, -1, 0))).normalized() * math.sqrt(
                long * long - down * down
            )
            p.retouch(n, along.rotation_difference(flat - Vector((0, 0, down))) @ q)


class Trunked(Puppet):
    """A trunk hangs, swings after the head, and curls as its owner wants: 'will' gives pitch and yaw for each bone."""

    def __init__(self, *known):
        super().__init__(*known)
        self.rope = self.chain('trunk')
        self.thick.update({n: self.thickness(n) for n in self.rope})

    def clip(self, seconds, pose, loop=False, calls=()):
        waves = max(1, round(seconds / (2.2 * self.heavy)))

        def whole(t):
            self.will, self.limp = lambda i, u: (0, 0), 0
            pose(t)
            head, pitch, yaw = self.pose['head'][0], 0, 0
            upright = Quaternion((head.w, 0, 0, head.z)).normalized()
            for i, n in enumerate(self.rope):
                more = self.will(i, (i + 1) / len(self.rope))
                pitch, yaw = pitch + more[0], yaw + more[1]
                swing = (1 - self.limp) * (i + 1)
                wave = turn(
                    swing * 0.9 * math.sin(TAU * 2 * waves * t - 0.5 * i),
                    swing * 1.7 * math.sin(TAU * waves * t - 0.6 * i),
                )
                hang = min(1, 0.30 + 0.22 * i) * (1 - self.limp)
                self.set(n, absolute=head.slerp(upright, hang) @ turn(pitch, yaw) @ wave)
            if self.limp:
                self.lay(self.rope, self.limp)
            else:
                clear(self, self.rope)

        return super().clip(seconds, whole, loop, calls)


def fall(p, front=False):
    """Dead before it lies: see above. On its left side, or on its chest."""
    d, r = p.beast['fall'], p.beast['rest']
    tail, neck = p.chain('tail'), p.chain('neck') + ['head']
    fore, hind = r.get('knees', (0.05, 0.25))
    landed = 1.22

    def pose(t):
        s = t * 2.9
        knees, hocks = ease(fore, fore + 0.5, s), ease(hind, hind + 0.5, s)
        tip = min(1, max(0, (s - 0.48) / (landed - 0.48))) ** 2.3  # speeds up like anything that falls
        shock, rock = ring(s, 0, 9, 5), ring(s, landed, 11, 5)
        limp, nod = ease(landed - 0.30, landed + 0.42, s), ring(s, landed + 0.42, 13, 6)
        lag, last = ease(landed - 0.20, landed + 0.85, s), ease(1.9, 2.8, s)  # the last breath leaves
        p.travel = (0.75 if front else 0.16) * p.k * ease(0, 1.25, s)
        roll = r.get('lean', 14) if front else d['roll']
        down = (knees + hocks) / 2

        def body(sink):
            p.set('root', move=P(p.travel / p.k, 0, 0))
            p.set(
                'hips',
                turn(
                    -r.get('bow', 13) * (knees - hocks) * (1 - tip) + 2 * shock + r.get('level', 0) * tip * front,
                    7 * shock + 4 * tip * (not front),
                    -roll * tip - 4 * rock - 1.5 * last,
                ),
                P(0, (0.10 if front else 0.55) * tip, -r.get('drop', 0.52) * down - sink / p.k),
            )
            twist = -7 * math.sin(math.pi * tip) * (not front)  # the shoulders go first
            p.along(
                'spine',
                lambda i, u: turn(
                    r['spine'] * lag * (not front) - 3 * (knees - hocks),
                    5 * shock + r['spine'] * 0.6 * lag * front,
                    twist - 2 * rock,
                ),
            )
            lie = r['neck'] * limp
            p.steady(
                turn(0.5 * lie * (not front) + 6 * nod, 0.5 * lie * front, 0),
                0.75 * (1 - ease(0.3, 1, tip)),
                turn(-9 * knees * (1 - limp) + 9 * shock + lie * 1.1 * (not front), 10 * shock + lie * 1.3 * front),
            )
            p.set('jaw', turn(-14 * knees * (1 - 0.5 * limp) + 5 * nod - 5 * last))
            curve = lambda i, u: r['tail'] * math.cos(2.6 * u) * lag
            p.along(
                'tail',
                lambda i, u: turn(
                    2.5 * down * (1 - tip) - 2 * tip * (1 - lag) + curve(i, u) * (not front),
                    -6 * shock + 8 * ring(s, landed + 0.25 + 0.05 * i, 8, 4) * u + curve(i, u) * front,
                ),
            )

        body(0)
        p.finish()
        low = p.heights(p.trunk).min()
        p.pose = {}
        body((low if low < 0 else low * ease(0.02, 0.9, tip)) + (0.015 * tip - 0.02 * abs(rock)) * p.k)
        for leg in p.legs:  # the legs let go: each comes to hang from the body as it lies, the upper ones later
            a, b, c = leg['bones']
            kind, late = a.split('_')[0], 0.0 if leg['sign'] > 0 or front else 0.16
            pitch, spread = d['front'][kind] if front else d['low' if leg['sign'] > 0 else 'high'][kind]
            loose = ease(0.62 + late, landed + 0.12 + late, s)
            spread += 7 * ring(s, landed + late, 10, 5)
            frame, hip = p.carried(a)
            q = frame @ turn(pitch, 0, -spread * leg['sign'])
            for n, bend in ((a, 0), (b, -0.35 * pitch), (c, 0.2 * pitch)):
                q = q @ turn(bend)
                hip = hip + q @ (p.rig.end[n] - p.rig.at[n])
            ball = p.rig.end[c]
            at = ball.lerp(hip, loose)
            at.z = max(at.z, ball.z * (1 + 0.4 * loose))
            p.leg(leg, at, p.lean(leg) + 24 * loose, 25 * loose, NO_TURN.slerp(frame, loose))
        p.arms(lambda sign: -22 * tip + 14 * rock)
        p.finish()
        p.lay(neck, limp)
        p.lay(tail, lag)
        p.limp = max(0.001, limp)
        p.will = lambda i, u: (r.get('trunk', 0) * lag, 0)

    return p.clip(2.9 * p.heavy, pose, False, [(landed / 2.9, 'ShakeDeath')])


def struck(p):
    """A blow from the right. 'hurt': how far it throws, how long it lasts, how deep legs give, how far jaws open."""
    much, long, deep, gape = p.beast['hurt']

    def pose(t):
        s, end = t * 0.9, ease(1, 0.72, t)
        wave = lambda late, swing=9, fade=4.6: much * ring(s, late, swing, fade) * 2 * end
        a = wave(0, 8, 5)
        p.set('root')
        p.set(
            'hips',
            turn(-4 * a, 6 * a, -6 * a),
            P(-0.09 * a, 0.13 * a, -deep * math.sin(math.pi * min(1, s / 0.7)) * end - 0.05 * abs(a)),
        )
        p.along('spine', lambda i, u: turn(4 * wave(0.02 * i), 9 * wave(0.02 * i), -3.5 * a))
        b = wave(0.07)
        p.steady(turn(11 * b, -14 * b, -11 * b), 0.35, turn(9 * b, -12 * b))
        p.set('jaw', turn(-2 - gape * ease(0, 0.12, t) * ease(0.8, 0.3, t)))
        p.along('tail', lambda i, u: turn(-4 * wave(0.06 + 0.03 * i), -9 * wave(0.06 + 0.03 * i)))
        p.planted()
        p.arms(lambda sign: 25 * b)
        p.will = lambda i, u: (9 * wave(0.08 + 0.04 * i), -13 * wave(0.08 + 0.04 * i))

    return p.clip(long * p.heavy, pose)


def fallen(p):
    """All that a shot does."""
    out = dict(HitLeft=struck(p), DieLeft=last_breath(fall(p), p), DieFront=last_breath(fall(p, True), p))
    out['HitRight'] = mirror(out['HitLeft'])
    out['DieRight'] = mirror(out['DieLeft'])
    return dict(out, **{'Lie' + way: held(out['Die' + way]) for way in ('Left', 'Right', 'Front')})


# The woolly giant.


def sway(p):
    """It never quite stands still: from one foot to the other, like a ship."""

    def pose(t):
        b = still(p, t, 1, 2.4)
        side = math.sin(TAU * t)
        p.along('spine', lambda i, u: turn(0.5 * b, 0, -0.9 * side))
        p.steady(
            turn(1.2 * b - 2, 5 * math.sin(TAU * t - 0.7), 2 * side),
            0.5,
            turn(-2 + 0.8 * b, 5 * math.sin(TAU * t - 0.5)),
        )
        p.along('tail', lambda i, u: turn(0, 7 * math.sin(TAU * 2 * t - 0.6 * i) * u))
        p.planted()
        p.will = lambda i, u: (1.5 * b, 3 * math.sin(TAU * t - 0.5 * i))

    return p.clip(4.6 * p.heavy, pose, True)


def feed(p):
    """The trunk gathers something from the ground and brings it up."""

    def pose(t):
        down = ease(0, 0.2, t) * ease(1, 0.8, t)
        b = still(p, t, 1, 0.8)
        up = ease(0.34, 0.46, t) * ease(0.66, 0.54, t)  # to the mouth
        grope = down * (1 - up) * math.sin(TAU * 3 * t)
        p.along('spine', lambda i, u: turn(0.4 * b - 1.2 * down))
        p.steady(turn(-7 * down + 9 * up, 6 * grope), 0.6, turn(-8 * down + 7 * up, 4 * grope))
        p.set('jaw', turn(-16 * up - 4 * abs(math.sin(TAU * 7 * t)) * ease(0.5, 0.6, t) * ease(0.95, 0.8, t)))
        p.along('tail', lambda i, u: turn(0, 5 * math.sin(TAU * 3 * t - 0.6 * i) * u))
        p.planted()
        p.will = lambda i, u: ((6 * down * (1 - up) - 34 * up) * (0.35 + u) + (10 * up if i == 0 else 0), 5 * grope)

    return p.clip(7 * p.heavy, pose, True)


def smell(p):
    """A shot: head up, and the trunk goes looking for who it was."""

    def pose(t):
        up = ease(0, 0.14, t) * ease(1, 0.86, t)
        b = still(p, t, 1.4, 0.5, 0.02)
        yaw = p.beast['look'] * keys(
            [(0, 0), (0.14, 0), (0.28, 1), (0.44, 0.9), (0.60, -0.9), (0.80, -0.8), (0.92, 0)], t
        )
        p.along('spine', lambda i, u: turn(0.8 * b + 1.6 * up, yaw * 0.05))
        p.steady(turn(9 * up + b, yaw * 0.6, -yaw * 0.10), 0.7, turn(11 * up + 0.8 * b, yaw * 0.5))
        p.set('jaw', turn(-6 * up))
        p.along('tail', lambda i, u: turn(-9 * up, 5 * math.sin(TAU * 3 * t - 0.5 * i)))
        p.planted()
        p.will = lambda i, u: (up * (30 if i < 3 else -20 + 6 * math.sin(TAU * 5 * t)), yaw * 0.12 * u)

    return p.clip(4.6 * p.heavy, pose, True)


def trumpet(p):
    """Trunk over the dome, tusks to the sky."""

    def pose(t):
        s = t * 2.6
        draw, out = ease(0, 0.16, t) * ease(0.32, 0.20, t), ease(0.20, 0.34, t) * ease(0.97, 0.76, t)
        shake = out * math.sin(s * 36) * 0.8
        p.set('root')
        p.set(
            'hips', turn(-5 * draw + 6 * out, 0.5 * shake), P(-0.12 * draw - 0.04 * out, 0, -0.12 * draw - 0.04 * out)
        )
        p.along('spine', lambda i, u: turn(-2 * draw + 2 * out, 0.3 * shake))
        for i, n in enumerate(p.chain('neck')):
            p.set(n, turn(-6 * draw + 7 * out, shake))
        p.set('head', turn(-9 * draw + 12 * out, shake * 1.2, 4 * out * math.sin(s * 2.5)))
        p.set('jaw', turn(-(p.beast['gape'] + 2 * math.sin(s * 45)) * out))
        p.along('tail', lambda i, u: turn(-12 * out, 3 * shake))
        p.planted()
        p.will = lambda i, u: (-14 * draw + (30 if i < 4 else -16) * out, 2 * shake)

    return p.clip(2.6 * p.heavy, pose)


def gore(p):
    """Head low, three tons forward, then the tusks come up."""

    def pose(t):
        back, on = ease(0, 0.26, t) * ease(0.46, 0.32, t), ease(0.32, 0.50, t) * ease(1, 0.70, t)
        lift = ease(0.46, 0.58, t) * ease(1, 0.72, t)
        p.set('root')
        p.set('hips', turn(-2 * back - 5 * on + 8 * lift), P(-0.34 * back + 0.50 * on, 0, -0.12 * back - 0.14 * on))
        p.along('spine', lambda i, u: turn(-3 * back + 2 * lift))
        for n in p.chain('neck'):
            p.set(n, turn(-5 * back - 3 * on + 10 * lift))
        p.set('head', turn(-9 * back - 5 * on + 22 * lift, 8 * lift, 8 * lift))
        p.set('jaw', turn(-14 * on))
        p.along('tail', lambda i, u: turn(-8 * on, 4 * back * u))
        p.planted()
        p.will = lambda i, u: (-24 * (back + on) * (0.3 + u) + 20 * lift, 0)

    return p.clip(1.5 * p.heavy, pose, False, [(0.44, 'qteattackevent')])


def colossus(p, _):
    return dict(Idle=sway(p), Idle2=feed(p), LookAround=smell(p), Roar=trumpet(p), Attack=gore(p), **fallen(p))


# The cat.


def crouch(p, t, deep=1.0):
    """Low between its shoulders; only breath and the tail's end move."""
    b = math.sin(TAU * 2 * t)
    p.set('root')
    p.set('hips', turn(-2 * deep + 0.3 * b, 0, 0), P(0.04, 0.02 * math.sin(TAU * t), -0.24 * deep + 0.01 * b))
    return b


def flick(p, t, much=1.0):
    p.along(
        'tail',
        lambda i, u: turn(4 * u, much * 16 * u * u * math.sin(TAU * 3 * t - 0.7 * i) + 5 * math.sin(TAU * t - 0.4 * i)),
    )


def wait(p):
    def pose(t):
        b = crouch(p, t)
        p.along('spine', lambda i, u: turn(0.6 * b - 0.5, 0, 0.8 * math.sin(TAU * t)))
        glance = (
            p.beast['look']
            * 0.5
            * keys([(0, 0), (0.1, 0), (0.16, 1), (0.46, 1), (0.52, -0.5), (0.84, -0.5), (0.9, 0)], t)
        )
        p.steady(turn(5 + b, glance), 0.9, turn(-9 + 0.6 * b, glance * 0.7))
        p.set('jaw', turn(-3 - 2 * b))
        flick(p, t)
        p.planted()

    return p.clip(4.4 * p.heavy, pose, True)


def stretch(p):
    """Claws out, chest down, hips up, and a yawn that explains the teeth."""

    def pose(t):
        far = ease(0.08, 0.30, t) * ease(0.94, 0.72, t)
        yawn = ease(0.34, 0.46, t) * ease(0.74, 0.62, t)
        b = math.sin(TAU * 2 * t)
        p.set('root')
        p.set('hips', turn(-2 - 17 * far), P(0.04 - 0.26 * far, 0, -0.24 + 0.22 * far + 0.01 * b))
        p.along('spine', lambda i, u: turn(2 * far + 0.6 * b))
        p.steady(turn(5 + 12 * yawn), 0.5, turn(-9 + 24 * far + 10 * yawn))
        p.set('jaw', turn(-3 - 62 * yawn))
        p.along('tail', lambda i, u: turn(13 * far * (1 - u * 0.5), 10 * u * math.sin(TAU * 2 * t - 0.5 * i)))
        p.planted()

    return p.clip(5.2 * p.heavy, pose, True)


def freeze(p):
    """A shot: it stops being there. Then the head finds you, in one move."""

    def pose(t):
        b = crouch(p, t, 1.25)
        yaw = p.beast['look'] * keys(
            [(0, 0), (0.07, 0), (0.12, 1), (0.42, 1), (0.48, -0.9), (0.82, -0.9), (0.88, 0)], t
        )
        p.along('spine', lambda i, u: turn(0.5 * b, yaw * 0.08))
        p.steady(turn(3, yaw * 0.9), 0.95, turn(4 + 0.5 * b, yaw * 0.7))
        p.set('jaw', turn(-7 - 2 * b))
        flick(p, t, 1.5)
        p.planted()

    return p.clip(3.6 * p.heavy, pose, True)


def snarl(p):
    def pose(t):
        s = t * 1.9
        draw, out = ease(0, 0.2, t) * ease(0.36, 0.24, t), ease(0.22, 0.34, t) * ease(0.97, 0.74, t)
        shake = out * math.sin(s * 46)
        p.set('root')
        p.set(
            'hips',
            turn(-2 - 4 * draw + 5 * out),
            P(0.04 - 0.12 * draw - 0.10 * out, 0, -0.24 - 0.10 * draw + 0.04 * out),
        )
        p.along('spine', lambda i, u: turn(-4 * draw + 3 * out, 0.5 * shake))
        for n in p.chain('neck'):
            p.set(n, turn(-4 - 4 * draw + 7 * out, 0.6 * shake))
        p.set('head', turn(5 - 4 * draw + 8 * out, shake, 5 * out * math.sin(s * 3)))
        p.set('jaw', turn(-3 - (p.beast['gape'] + 2 * math.sin(s * 50)) * out))
        flick(p, t, 1 + out)
        p.planted()

    return p.clip(1.9 * p.heavy, pose)


def stalker(p, _):
    return dict(Idle=wait(p), Idle2=stretch(p), LookAround=freeze(p), Roar=snarl(p), **fallen(p))


# The one with thorns.


def bristle(p, seconds, loud):
    """It stands high, lifts its tail and shakes, so that all thorns rattle. 'loud': a call, else a warning look."""

    def pose(t):
        up = ease(0, 0.16, t) * ease(1, 0.84, t)
        bursts = 1 if loud else max(0, math.sin(TAU * 3 * t))
        shake = up * bursts * math.sin(TAU * round(seconds * 7) * t)
        yaw = (
            p.beast['look']
            * (0.2 if loud else 1)
            * keys([(0, 0), (0.12, 0), (0.26, 1), (0.44, 0.9), (0.58, -0.9), (0.78, -0.9), (0.92, 0)], t)
        )
        p.set('root')
        p.set('hips', turn(-5 * up, 0, 3.2 * shake), P(-0.06 * up, 0, -0.03 + 0.05 * up))
        p.along('spine', lambda i, u: turn(-3 * up, yaw * 0.05, 1.6 * shake))
        p.steady(turn((10 if loud else 4) * up, yaw * 0.8), 0.75, turn((-6 if loud else 14) * up, yaw * 0.8))
        p.set('jaw', turn(-(p.beast['gape'] if loud else 3) * up))
        p.along(
            'tail',
            lambda i, u: turn(
                -(5 - 9 * u) * up,
                (12 if loud else 8) * up * math.sin(TAU * (4 if loud else 2) * t - 0.5 * i) * u + 2 * shake,
            ),
        )
        p.planted()

    return p.clip(seconds * p.heavy, pose, not loud)


def lash(p):
    """It swings about and lets the tail arrive."""

    def pose(t):
        back, on = ease(0, 0.30, t) * ease(0.52, 0.34, t), ease(0.34, 0.54, t) * ease(1, 0.66, t)
        turned = 20 * back - 26 * on
        p.set('root')
        p.set(
            'hips',
            turn(-3 * back, turned, 5 * on - 4 * back),
            P(-0.10 * back + 0.25 * on, 0.16 * back - 0.2 * on, -0.14 * (back + on)),
        )
        p.along('spine', lambda i, u: turn(0, -turned * 0.22))
        p.steady(turn(-6 * on, -turned * 0.3), 0.4, turn(-10 * on, -turned * 0.5))
        p.set('jaw', turn(-16 * on))
        p.along(
            'tail',
            lambda i, u: turn(
                -2 * (back + on), 9 * back - 15 * ease(0.36 + 0.02 * i, 0.60 + 0.02 * i, t) * ease(1, 0.68, t)
            ),
        )
        p.planted()

    return p.clip(1.5 * p.heavy, pose, False, [(0.46, 'qteattackevent')])


def bristled(p, _):
    return dict(LookAround=bristle(p, 4.4, False), Roar=bristle(p, 2.4, True), Attack=lash(p), **fallen(p))


# The largest.


def reign(p):
    """It looks over what belongs to it; the chest works like a bellows."""

    def pose(t):
        b = still(p, t, 2.2, 1.3)
        p.along('spine', lambda i, u: turn(1.0 * b, 0, -0.4 * math.sin(TAU * t)))
        slow = p.beast['look'] * 0.75 * math.sin(TAU * t - 0.9)
        p.steady(turn(1.5 * b - 2, slow * 0.8, -slow * 0.08), 0.7, turn(3 + 1.2 * b, slow * 0.9))
        p.set('jaw', turn(-4 - 4 * b))
        p.along(
            'tail', lambda i, u: turn(0.8 * math.sin(TAU * 2 * t - 0.5 * i), 4.5 * math.sin(TAU * t - 0.45 * i) * u)
        )
        p.planted()
        p.arms(lambda sign: 4 * b)

    return p.clip(5.2 * p.heavy, pose, True)


def turn_to(p):
    """A shot: it isn't startled. It rises, and turns its face to where that came from."""

    def pose(t):
        up = ease(0, 0.20, t) * ease(1, 0.82, t)
        b = still(p, t, 1.8, 0.6, 0.03 * up)
        yaw = p.beast['look'] * keys(
            [(0, 0), (0.10, 0), (0.32, 1.1), (0.50, 1.0), (0.70, -1), (0.84, -0.9), (0.96, -0.1)], t
        )
        p.along('spine', lambda i, u: turn(4.5 * up + b, yaw * 0.10))
        p.steady(turn(-7 * up + b, yaw * 0.5, -yaw * 0.14), 0.6, turn(9 * up, yaw * 0.5))
        p.set('jaw', turn(-9 * up - 3 * b))
        p.along('tail', lambda i, u: turn(-2.2 * up, -yaw * 0.12 - 3 * math.sin(TAU * t - 0.4 * i) * u))
        p.planted()
        p.arms(lambda sign: 8 * up + 4 * b)

    return p.clip(4.8 * p.heavy, pose, True)


def thunder(p):
    """From the ground to the sky, and it takes its time."""

    def pose(t):
        s = t * 3.2
        draw, out = ease(0, 0.20, t) * ease(0.40, 0.24, t), ease(0.24, 0.42, t) * ease(0.98, 0.80, t)
        rise = ease(0.26, 0.66, t) * ease(1, 0.80, t)
        shake = out * math.sin(s * 34)
        p.set('root')
        p.set(
            'hips',
            turn(-8 * draw - 5 * out + 11 * rise, 0, 0),
            P(-0.16 * draw + 0.16 * out, 0, -0.20 * draw - 0.16 * out + 0.10 * rise),
        )
        p.along('spine', lambda i, u: turn(-3 * draw - 2 * out + 5 * rise, 0.4 * shake))
        for i, n in enumerate(p.chain('neck')):
            p.set(n, turn(-9 * draw - 7 * out + 12 * rise, 0.5 * shake + 3 * out * math.sin(s * 2.2)))
        p.set('head', turn(-8 * draw + 6 * out + 4 * rise, 0.8 * shake, 5 * out * math.sin(s * 1.9)))
        p.set('jaw', turn(-(p.beast['gape'] + 2.5 * math.sin(s * 44)) * out))
        p.along(
            'tail',
            lambda i, u: turn(2.4 * draw + 2 * out - 2.5 * rise, (4 * math.sin(s * 2.4 - 0.5 * i) + shake) * out * u),
        )
        p.planted()
        p.arms(lambda sign: 22 * out - 10 * draw, 16 * out)

    return p.clip(3.2 * p.heavy, pose)


def maul(p):
    """It doesn't jump. It looks down at whoever stands there, closes its mouth over him, and shakes."""

    def pose(t):
        s = t * 1.9
        draw, on = ease(0, 0.24, t) * ease(0.42, 0.28, t), ease(0.28, 0.44, t) * ease(1, 0.74, t)
        wide, shut = ease(0.08, 0.30, t), ease(0.42, 0.47, t)
        worry = ease(0.48, 0.54, t) * ease(0.84, 0.70, t) * math.sin(s * 17)
        p.set('root')
        p.set('hips', turn(3 * draw - 13 * on, 2.5 * worry), P(-0.22 * draw + 0.42 * on, 0, -0.10 * draw - 0.26 * on))
        p.along('spine', lambda i, u: turn(1.5 * draw - 2 * on, 1.5 * worry))
        for i, n in enumerate(p.chain('neck')):
            p.set(n, turn((4 if i < 2 else -7) * draw - (5 if i < 2 else -3) * on, 4 * worry))
        p.set('head', turn(-14 * draw + 6 * on * (1 - shut) - 7 * shut * on, 7 * worry, 9 * worry))
        p.set('jaw', turn(-(p.beast['gape'] * wide * (1 - shut) + 5 * shut * ease(1, 0.8, t))))
        p.along('tail', lambda i, u: turn(-2 * draw + 2.2 * on, -3.5 * worry * u))
        p.planted()
        p.arms(lambda sign: 26 * on, 14 * on)

    return p.clip(1.9 * p.heavy, pose, False, [(0.42, 'qteattackevent')])


def overlord(p, _):
    return dict(Idle=reign(p), LookAround=turn_to(p), Roar=thunder(p), Attack=maul(p), **fallen(p))
