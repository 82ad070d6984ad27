"""How the hero stands with his rifle. The node 'rifle' carries it, and the hands follow it."""
from kit import *
from glb import FPS
from moves import NO_TURN, ease, turn
import rifle

UP, DOWN = 24.5, -28.5  # degrees: where the aim clip begins and ends
PALM = P(0, -0.845, -0.534)  # where the left one looks, beside his body


class Figure:
    """Like an animal's puppet, with two arms that reach for the rifle."""

    def __init__(self, rig):
        self.rig, self.pose = rig, {}

    def carried(self, n):
        up, at = self.rig.up[n], self.rig.at
        if not up:
            return NO_TURN.copy(), at[n].copy()
        q, start = self.pose[up]
        return q, start + q @ (at[n] - at[up])

    def set(self, n, q=NO_TURN, move=Vector(), absolute=None):
        turned, at = self.carried(n)
        self.pose[n] = absolute if absolute is not None else turned @ q, at + move

    def reach(self, bones, target, pole, last):
        """Two bones so that the second ends at the target; 'last' is the turn of hand or foot."""
        a, b, c = bones
        at = self.rig.at
        start = self.carried(a)[1]
        one, two = (at[b] - at[a]).length, (at[c] - at[b]).length
        way = target - start
        far = min(way.length, (one + two) * 0.995)
        way.normalize()
        x = (one**2 - two**2 + far**2) / (2 * far)
        out = (Vector(pole) - way * Vector(pole).dot(way)).normalized()
        joint = start + way * x + out * math.sqrt(max(0, one * one - x * x))
        for n, p, q, end in ((a, start, joint, at[b]), (b, joint, start + way * far, at[c])):
            rest, now = (end - at[n]).normalized(), (q - p).normalized()
            self.pose[n] = rest.rotation_difference(now), p
        self.set(c, absolute=last)

    def stand(self, wide=0.10, ahead=0.16, low=0.03):
        """Left foot forward, knees soft."""
        for side, sign in (('left', 1), ('right', -1)):
            at = self.rig.at
            foot = at[f'foot_{side}'] + P(ahead * sign, wide * sign, 0)
            out = turn(0, 22 * sign if side == 'left' else 38 * sign)
            self.reach([f'{b}_{side}' for b in ('thigh', 'shin', 'foot')], foot, P(1, 0.25 * sign, 0), out)
            self.set(f'toes_1{side}' if f'toes_1{side}' in self.rig.names else f'toes_{side}')

    def hold(self, place, q):
        """The rifle somewhere, and both hands on it."""
        self.rifle = q, place
        at = lambda name: place + q @ P(rifle.MARKS[name][0], rifle.MARKS[name][2], rifle.MARKS[name][1])
        for side, mark, back, pole, fingers in (
            ('right', 'grip', (-0.055, 0.010, -0.012), P(-0.25, -0.9, -0.75), P(0.8, 0.25, -0.35)),
            ('left', 'support_hand', (-0.060, -0.028, 0.023), P(-0.1, 0.45, -1), P(0.55, -0.78, 0.3)),
        ):
            f, u, s = back
            wrist = at(mark) + q @ P(f, s, u)
            n = f'hand_{side}'
            rest = (self.rig.end[n] - self.rig.at[n]).normalized()
            to = (q @ fingers).normalized()
            held = rest.rotation_difference(to)
            if side == 'left':  # below the stock, which lies in its palm
                up = q @ P(0, 0, 1)
                held = (held @ PALM).rotation_difference(up - to * up.dot(to)) @ held
            self.reach([f'{b}_{side}' for b in ('arm', 'forearm', 'hand')], wrist, pole, held)


def film(model, rig, seconds, pose, loop):
    frames = round(seconds * FPS)
    names = rig.names + ['rifle']
    turns, places = {n: [] for n in names}, {n: [] for n in names}
    for f in range(frames + 1):
        h = Figure(rig)
        pose(h, f / frames)
        for n in names:
            if n == 'rifle':
                q, at = h.rifle
            else:
                if n not in h.pose:
                    h.set(n)
                q, at = h.pose[n]
                if rig.up[n]:
                    back, start = h.pose[rig.up[n]]
                    q, at = back.inverted() @ q, back.inverted() @ (at - start)
            if turns[n] and turns[n][-1].dot(q) < 0:
                q = -q
            turns[n].append(q.copy())
            places[n].append(Vector(at))
    return dict(tracks={n: (turns[n], places[n]) for n in names}, loop=loop, exact=names)


def aim(h, t, breath=0.0):
    """The stock at the shoulder, the cheek on it. t: 0 looks up, 1 down, evenly."""
    pitch = UP + (DOWN - UP) * t
    h.set('root')
    h.set('hips', turn(0, -38), Vector((0, 0, -0.035)))
    lean = pitch / 3 * 0.72 - 3
    for n in ('spine1', 'spine2', 'spine3'):
        h.set(n, turn(0, 6.5))
        q, at = h.pose[n]
        h.pose[n] = turn(lean) @ q, at  # bends towards what he aims at, not along his own chest
    h.set('shoulder_left', turn(0, -32))
    h.set('shoulder_right', turn(0, 8))
    h.set('neck', absolute=turn(pitch * 0.8 - 8, -6, 8))
    h.set('head', absolute=turn(pitch - 2, -2, 14))
    h.stand()
    q = turn(pitch)
    eye = h.pose['head'][1] + turn(pitch, 0, 14) @ P(0.085, -0.032, 0.098)
    line = P(-0.26, 0, 0.125)  # behind the scope, with the butt at his shoulder, in the rifle's own space
    h.hold(eye - q @ line + Vector((0, 0, 0.004 * breath)), q)


def carry(h, t):
    """Across the chest, looking around."""
    b, slow = math.sin(TAU * 2 * t), math.sin(TAU * t)
    h.set('root')
    h.set('hips', turn(0, -8 + 1.5 * slow), Vector((0.010 * slow, 0, -0.022 + 0.002 * b)))
    for n in ('spine1', 'spine2', 'spine3'):
        h.set(n, turn(0.5 * b - 1, 2.5))
    h.set('shoulder_left', turn(0, 0, 0.8 * b))
    h.set('shoulder_right', turn(0, 0, -0.8 * b))
    look = 20 * (ease(0.08, 0.2, t) * ease(0.46, 0.36, t) - ease(0.55, 0.68, t) * ease(0.95, 0.84, t))
    h.set('neck', turn(0, look * 0.35))
    h.set('head', turn(-2 + 0.6 * b, look * 0.65))
    h.stand(0.05, 0.05)
    h.hold(h.pose['spine3'][1] + P(0.235, -0.045, -0.165 + 0.003 * b), turn(33, 47, 8))


def sit(h, t):
    """On a log, his hands towards the fire."""
    b, slow = math.sin(TAU * 2 * t), math.sin(TAU * t)
    h.set('root')
    h.set('hips', turn(-4), Vector((0, 0, -0.53)))
    for n in ('spine1', 'spine2', 'spine3'):
        h.set(n, turn(-7 + 0.5 * b, 1.2 * slow))
    look = 34 * ease(0.1, 0.2, t) * ease(0.5, 0.4, t)
    h.set('neck', turn(8, look * 0.4))
    h.set('head', turn(6 + 0.6 * b, look * 0.6))
    for side, sign in (('left', 1), ('right', -1)):
        foot = P(0.42 + 0.05 * sign, 0.17 * sign, h.rig.at[f'foot_{side}'].z)
        h.reach([f'{b}_{side}' for b in ('thigh', 'shin', 'foot')], foot, P(0.3, 0.25 * sign, 1), turn(0, 16 * sign))
        h.set(f'shoulder_{side}', turn(0, 14 * -sign))
        hand = f'hand_{side}'
        rest = (h.rig.end[hand] - h.rig.at[hand]).normalized()
        wrist = P(0.47 + 0.01 * slow * sign, 0.13 * sign, 0.66 + 0.006 * b)
        to = P(0.9, -0.15 * sign, 0.35).normalized()
        held = rest.rotation_difference(to)
        h.reach([f'{b}_{side}' for b in ('arm', 'forearm', 'hand')], wrist, P(0, 0.8 * sign, -0.7), held)
    h.rifle = NO_TURN, P(0.3, 0, 1.3)


def slump(h, t):
    """On a crate, his forearms on his knees and his hands hanging between them."""
    b, slow = math.sin(TAU * 2 * t), math.sin(TAU * t)
    h.set('root')
    h.set('hips', turn(-12), Vector((0, 0, -0.44)))
    for n in ('spine1', 'spine2', 'spine3'):
        h.set(n, turn(-10 + 0.4 * b))
    look = 22 * ease(0.1, 0.25, t) * ease(0.6, 0.45, t)
    h.set('neck', turn(12, look * 0.4))
    h.set('head', turn(14 + 0.5 * b + 2 * slow, look * 0.6))
    for side, sign in (('left', 1), ('right', -1)):
        foot = P(0.41 + 0.04 * sign, 0.19 * sign, h.rig.at[f'foot_{side}'].z)
        h.reach([f'{b}_{side}' for b in ('thigh', 'shin', 'foot')], foot, P(0.3, 0.25 * sign, 1), turn(0, 16 * sign))
        h.set(f'shoulder_{side}', turn(0, 14 * -sign))
        hand = f'hand_{side}'
        rest = (h.rig.end[hand] - h.rig.at[hand]).normalized()
        hangs = rest.rotation_difference(P(0.5, -0.25 * sign, -0.85).normalized())
        wrist = P(0.50 + 0.02 * sign, 0.08 * sign, 0.62)
        h.reach([f'{b}_{side}' for b in ('arm', 'forearm', 'hand')], wrist, P(-0.5, 0.4 * sign, -0.75), hangs)
    h.rifle = NO_TURN, P(0.3, 0, 1.3)


def add(model, rig):
    model.node('rifle', P(0.3, 0, 1.3))
    model.clip('anim_All_2', **film(model, rig, 1, aim, False))
    model.clip('Carry', **film(model, rig, 5, carry, True))
    model.clip('Sit', **film(model, rig, 8, sit, True))
    model.clip('Slump', **film(model, rig, 8, slump, True))
    model.clip('Aim', **film(model, rig, 4, lambda h, t: aim(h, UP / (UP - DOWN), math.sin(TAU * t)), True))
