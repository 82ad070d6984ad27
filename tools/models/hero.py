"""The hero: his bones, his first clothes as one mesh, and his wardrobe, named as the game's tables name it.

He stands with his arms held off, so that cloth and bones can be told apart. Places are (forward, up, side).
"""
from clothes import MAKE, Tailor
from kit import *
from body import Rig
from glb import Surface
import hero_moves

BODY, HEAD = 2, 3  # hit tags

CHAINS = [
    ('root', None, [(0, 0, 0), (0.2, 0, 0)]),
    ('hips', 'root', [(0, 0.97, 0), (0, 1.05, 0)]),
    ('spine', 'hips', [(0, 1.06, 0), (-0.005, 1.20, 0), (-0.008, 1.34, 0), (-0.01, 1.48, 0)]),
    ('neck', 'spine3', [(-0.008, 1.495, 0), (0.008, 1.60, 0)]),
    ('head', 'neck', [(0.008, 1.60, 0), (0.01, 1.82, 0)]),
    ('thigh*', 'hips', [(0, 0.93, 0.095), (0.016, 0.505, 0.112)]),
    ('shin*', 'thigh*', [(0.016, 0.505, 0.112), (-0.028, 0.095, 0.122)]),
    ('foot*', 'shin*', [(-0.028, 0.095, 0.122), (0.085, 0.030, 0.132)]),
    ('toes*', 'foot*', [(0.085, 0.030, 0.132), (0.165, 0.022, 0.138)]),
    ('shoulder*', 'spine3', [(-0.008, 1.45, 0.03), (-0.012, 1.44, 0.165)]),
    ('arm*', 'shoulder*', [(-0.012, 1.44, 0.180), (-0.014, 1.215, 0.345)]),
    ('forearm*', 'arm*', [(-0.014, 1.215, 0.345), (0.020, 1.010, 0.485)]),
    ('hand*', 'forearm*', [(0.020, 1.010, 0.485), (0.045, 0.915, 0.545)]),
]


def dressed(rig, count=5):
    """Clothes: {part: [so many surfaces]}. What is worn together darkens its corners together."""
    tailor = Tailor(rig)
    worn = {part: [MAKE[part](tailor, i) for i in range(5 if part == 'jacket' else count)] for part in MAKE}
    for part in MAKE:
        for surface in worn[part][:count]:
            surface.open_up(0.35, [worn[other][0] for other in MAKE if other != part], floor=0.12)
    return worn


def body(model):
    """The hero in his first clothes, as one mesh, with his clips. Shots tell his head from the rest."""
    rig = bones(model)
    worn = []
    for part, (first, *_) in dressed(rig, 1).items():
        tag = HEAD if part in ('face', 'helmet', 'mask') else BODY
        inChest = [(part == 'face') & (p[..., 2].mean(1) < 1.48) for p in first.p]  # the lower end of his neck
        first.t = [np.where(inside, BODY, tag) for inside in inChest]
        worn.append(first)
    model.node('Body', surface=Surface.of(worn), skinned=True)
    hero_moves.add(model, rig)


def wardrobe(model):
    """Every piece of clothing as a mesh of its own on the same bones."""
    for part, clothes in dressed(bones(model)).items():
        for i, surface in enumerate(clothes):
            model.node(f'{part}_{i}', surface=surface, skinned=True)


def bones(model):
    rig = Rig(CHAINS)
    for n in rig.names:
        model.node(n, rig.at[n], rig.up[n], bone=True)
    return rig
