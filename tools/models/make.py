"""Builds models: the script "make" beside this file runs it in Blender."""
import importlib, os, sys
sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from kit import *
import body, bullets, ground, hero, moves, organs, rifle, rifle_moves, scopes
from glb import Model

MODELS = 'PackRunner Ridgeback CrestedGrazer Shieldhorn Rifle2 Scope1 Scope2 Scope3 Bullet Cartridge Hero Clothes Ground'
ANIMALS = dict(PackRunner='pack_runner', Ridgeback='ridgeback', CrestedGrazer='crested_grazer', Shieldhorn='shieldhorn')


def animal(name):
    spec = body.scaled(importlib.import_module(ANIMALS[name]).SPEC)
    rig, surface, points, weights = body.skin_of(spec)
    model = Model(name)
    for n in rig.names:
        model.node(n, rig.at[n], rig.up[n], bone=True)
    model.node('Skin', surface=surface, skinned=True)
    organs.add(model, spec, rig, spec['scale'])
    for clip, what in moves.all_clips(moves.Puppet(rig, spec, points, weights)).items():
        model.clip(clip, **what)
    print(name, surface.count(), 'triangles', len(rig.names), 'bones')
    return model


def thing(build):
    """A model from a function that adds its nodes."""
    def make(name):
        model = Model(name)
        build(model)
        print(name, sum(n['surface'].count() for n in model.nodes if n['surface']), 'triangles')
        return model
    return make


def weapon(model):
    rifle.build(model)
    rifle_moves.add(model)


MAKERS = dict({name: animal for name in ANIMALS}, Rifle2=thing(weapon), Bullet=thing(bullets.bullet), Cartridge=thing(bullets.case), Ground=thing(ground.build), Hero=thing(hero.body), Clothes=thing(hero.wardrobe),
              **{name: thing(lambda model, name=name: scopes.build(model, name)) for name in scopes.SCOPES})

if __name__ == '__main__':
    folder, *names = sys.argv[sys.argv.index('--') + 1:]
    os.makedirs(folder, exist_ok=True)
    for name in names:
        reset()
        size = MAKERS[name](name).write(os.path.join(folder, name + '.glb'))
        print(f'{name}.glb {size / 1024:.0f} KB')
