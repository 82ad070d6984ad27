"""What a fighter of the arena has beside the hunter's body: cap and scarf that take his own colour, and his fall."""
from tailor import *
from glb import Surface
from moves import ease, turn
import hero, hero_moves

PALE = '#EDEAE2'  # the game tints it


def colours(rig):
    """Over the cap and the scarf that the hunter wears in his first clothes."""
    tailor, out = Tailor(rig), Surface()
    cap = [(r[0], max(r[1], 1.724) + 0.014 * smooth(1.7, 1.83, r[1]), r[2], *(x + 0.017 for x in r[3:6]), r[6])
           for r in HEAD if r[1] > 1.70]
    ribs = lambda q, n, rgb: rgb * (1 - 0.22 * (np.sin(np.arctan2(q[:, 2], q[:, 0]) * 20) > 0.1))[:, None]
    tailor.soft(out, [loft(cap, 22, 4, 0.001)], PALE, 520, ribs, 0.006, bone='head')
    rim = [(0.0, up, 0, 0.096, 0.110, 0.118, 2.1) for up in (1.764, 1.726)]
    tailor.hard(out, [loft(rim, 22, 1, 0.001)], PALE, 'head', 0.004)
    ring = [(0.002, 1.592, 0, 0.069, 0.069, 0.073, 2), (0, 1.55, 0, 0.090, 0.090, 0.086, 2),
            (-0.006, 1.506, 0, 0.095, 0.097, 0.091, 2)]
    tip = [(0.076, 1.556, 0, 0.068, 0.018, 0.022, 2.2), (0.100, 1.500, 0, 0.048, 0.017, 0.022, 2.2),
           (0.118, 1.425, 0, 0.012, 0.010, 0.012, 2)]
    folds = lambda q, n, rgb: rgb * (1 - 0.3 * smooth(0.1, 0.8, wobble(q * (1, 3, 1), 0.07, 2)))[:, None]
    tailor.soft(out, [loft(ring, 18, 3, 0.001), loft(tip, 12, 3, 0.001)], PALE, 480, folds, 0.006, bone='neck')
    out.open_up(0.35, [], floor=0.12)
    return out


def fall(h, t):
    """The bullet throws his shoulders back, his knees give way, and he comes to lie on
    his back, the rifle on his chest."""
    hero_moves.aim(h, hero_moves.UP / (hero_moves.UP - hero_moves.DOWN))
    held, place = h.rifle
    struck, drop, lie = ease(0, 0.12, t) * ease(0.5, 0.2, t), ease(0.06, 0.62, t), ease(0.34, 0.94, t) ** 1.3
    h.set('root')
    h.set('hips', turn(84 * lie - 8 * drop * (1 - lie), -38 + 30 * lie, 10 * lie),
          P(-0.46 * lie - 0.06 * struck, 0, -0.035 - 0.42 * drop - 0.39 * lie))
    for n in ('spine1', 'spine2', 'spine3'):
        h.set(n, turn(9 * struck - 9 * drop * (1 - lie), 6.5 * (1 - lie)))
    h.set('neck', turn(16 * struck - 8 * drop + 10 * lie, -4))
    h.set('head', turn(14 * struck - 14 * drop + 12 * lie, 14 * lie, 6))
    for side, sign in (('left', 1), ('right', -1)):
        h.set(f'shoulder_{side}', turn(0, 4 * sign))
        slides = (0.30 if side == 'left' else 0.62) * lie
        foot = h.rig.at[f'foot_{side}'] + P(0.16 * sign + slides, (0.10 + 0.07 * lie) * sign, 0)
        knee = P(1 - 0.5 * lie, (0.25 + 0.5 * lie) * sign, 1.2 * lie)
        h.reach([f'{b}_{side}' for b in ('thigh', 'shin', 'foot')], foot, knee,
                turn(24 * lie, (22 if side == 'left' else -38) * (1 - 0.4 * lie)))
        h.set(f'toes_{side}')
    chest, at = h.pose['spine3']
    part = ease(0.05, 0.6, t)
    lies = at + chest @ P(0.235, -0.045, -0.165)
    h.hold(place.lerp(lies, part), held.slerp(chest @ turn(33, 47, 8), part))


def build(model):
    rig = hero.bones(model)
    model.node('Colours', surface=colours(rig), skinned=True)
    model.node('rifle', P(0.3, 0, 1.3))
    model.clip('Fall', **hero_moves.film(model, rig, 1.1, fall, False))
