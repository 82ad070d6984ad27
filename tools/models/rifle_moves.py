"""What the first rifle and its hands do. Times follow the sounds: RifleReload, whose bolt begins at 1.45 s.

At rest the barrel lies along the view, as for aiming; held low, the whole rifle turns about the shoulder.
"""
from kit import *
from moves import Quaternion, ease, ring, turn
from glb import FPS

SHOULDER = P(-0.452, 0, -0.03)
HELD = turn(4.6, 4.6, -3.0)  # the muzzle points to where the eye looks
KNOB = P(0.032, -0.052, 0.072)  # from the grip to the bolt's handle
BREECH = 0.062


class Hold:
    """One moment: turns and places of the moving nodes against the rifle at rest."""

    def __init__(self, model):
        self.model = model
        self.at = {n['name']: Vector(n['at']) for n in model.nodes}
        self.turns, self.moves = {}, {}
        self.is_bolting = False

    def rifle(self, q, move=(0, 0, 0)):
        """Turned about the shoulder; 'move' is forward, up, side."""
        f, u, s = move
        self.turns['rifle'], self.moves['rifle'] = q, SHOULDER - q @ SHOULDER + P(f, s, u)

    def part(self, name, move=(0, 0, 0), q=Quaternion()):
        f, u, s = move
        self.turns[name], self.moves[name] = q, P(f, s, u)


def clip(model, seconds, pose, loop=False, calls=()):
    names = ('rifle', 'bolt', 'magazine', 'trigger', 'hand_left', 'hand_right', 'hand_bolt')
    frames = round(seconds * FPS)
    turns, places, bolting = {n: [] for n in names}, {n: [] for n in names}, []
    for f in range(frames + 1):
        h = Hold(model)
        pose(h, f / FPS)
        bolting.append(h.is_bolting)
        for n in names:
            turns[n].append(h.turns.get(n, Quaternion()))
            places[n].append(h.at[n] + h.moves.get(n, Vector()))
    hidden = dict(hand_right=bolting, hand_bolt=[not x for x in bolting])
    return dict(tracks={n: (turns[n], places[n]) for n in names}, loop=loop, calls=calls, exact=names, hidden=hidden)


def breathe(h, t, deep=1.0, held=1.0):
    """4 s a breath; 'held' 0 lies along the view."""
    b, slow = math.sin(TAU * t / 4), math.sin(TAU * t / 4 + 1.1)
    h.rifle(
        Quaternion().slerp(HELD, held) @ turn(0.28 * b * deep, 0.16 * slow * deep, 0.22 * b * deep),
        (0, 0.0018 * b * deep, 0.0012 * slow * deep),
    )


def work_bolt(h, t):
    """The bolt from its first touch on: up, back, forward, down; the right hand goes along."""
    up = ease(0, 0.07, t) * ease(0.66, 0.58, t)
    back = ease(0.07, 0.20, t) * ease(0.52, 0.38, t)
    q = turn(0, 0, -62 * up)
    h.part('bolt', (-0.088 * back, 0, 0), q)
    handle = q @ Vector((-0.062, 0, -0.026)) - Vector((-0.062, 0, -0.026))
    return handle + P(-0.088 * back, 0, 0), up, back


def reach_bolt(h, share, handle=Vector()):
    """The right hand leaves the grip; where it arrives, a hand that holds the bolt takes its place."""
    h.turns['hand_right'] = Quaternion().slerp(turn(24, -16, 22), share)
    h.moves['hand_right'] = (KNOB + handle) * share
    h.moves['hand_bolt'] = handle
    h.is_bolting = share > 0.85


def idle(h, t):
    breathe(h, t)


def zoomed(h, t):
    breathe(h, t, 0.35, 0)


def zoom_in(h, t):
    on = ease(0, 0.40, t)
    h.rifle(
        HELD.slerp(Quaternion(), on) @ turn(-1.2 * math.sin(math.pi * on), 0, 1.5 * math.sin(math.pi * on)),
        (0, -0.004 * math.sin(math.pi * on), 0),
    )


def zoom_out(h, t):
    zoom_in(h, 0.45 - t)


def shoot(h, t):
    kick = math.exp(-t * 13) * math.sin(min(t * 46, math.pi / 2))
    late = ring(t, 0.05, 13, 8)
    h.rifle(
        HELD @ turn(6.5 * kick + 2.2 * late, 0.9 * late - 1.2 * kick, 2.4 * kick),
        (-0.050 * kick - 0.010 * late, 0.010 * kick, 0),
    )
    h.part('trigger', (0, 0, 0), turn(-14 * ease(0.10, 0.0, t)))
    reach_bolt(h, ease(0.26, 0.50, t))


def bolt(h, t):
    handle, up, back = work_bolt(h, t)
    show = ease(0, 0.12, t) * ease(0.85, 0.6, t)
    knock = ring(t, 0.5, 20, 9)
    h.rifle(
        HELD @ turn(1.6 * back + 2 * show, -1.5 * back - 2 * show, -4.5 * up - 9 * show + 1.2 * knock),
        (-0.004 * back + 0.004 * knock, 0.020 * show, 0.012 * show),
    )
    reach_bolt(h, ease(0.92, 0.68, t), handle)


def reload(h, t):
    lean = ease(0, 0.25, t) * ease(1.45, 1.15, t)
    out, new = ease(0.10, 0.34, t), ease(0.86, 1.12, t)
    gone = out * (1 - new)
    h.part('magazine', (-0.02 * gone, -0.30 * gone, 0.10 * gone), turn(0, 0, -14 * gone))
    at_well = ease(0, 0.10, t) * ease(1.40, 1.18, t)
    h.turns['hand_left'] = Quaternion().slerp(turn(-6, -10, 10), at_well)
    h.moves['hand_left'] = P(-0.180 * at_well, 0.004 * at_well, -0.052 * at_well) + P(
        -0.02 * gone, 0.10 * gone, -0.30 * gone
    )
    handle, up, back = work_bolt(h, t - 1.45)
    reach_bolt(h, ease(1.24, 1.45, t) * ease(2.40, 2.14, t), handle)
    tap = ring(t, 1.12, 22, 10)
    h.rifle(
        HELD @ turn(5 * lean + 1.6 * back + 1.5 * tap, -3 * lean, -15 * lean - 4.5 * up),
        (0, 0.012 * lean + 0.006 * tap, 0.006 * lean),
    )


def draw(h, t):
    down = 1 - ease(0, 0.55, t)
    h.rifle(HELD @ turn(-38 * down + 1.6 * ring(t, 0.45, 14, 8), 14 * down, 16 * down), (-0.05 * down, -0.16 * down, 0))


def add(model):
    for name, (seconds, pose, loop, calls) in dict(
        Idle=(4, idle, True, ()),
        Zoomed=(4, zoomed, True, ()),
        ZoomIn=(0.45, zoom_in, False, ()),
        ZoomOut=(0.45, zoom_out, False, [(0.44, 'ReceiverZoomOutComplete')]),
        Shoot=(0.5, shoot, False, ()),
        Bolt=(0.95, bolt, False, [(0.9, 'ReceiverReadyToShoot')]),
        Reload=(
            2.5,
            reload,
            False,
            [(0.35, 'ReceiverQTEReloadActive'), (1.13, 'ReceiverReloaded'), (1.2, 'ReceiverQTEReloadDisable')],
        ),
        Draw=(0.8, draw, False, ()),
    ).items():
        model.clip(name, **clip(model, seconds, pose, loop, calls))
