"""Builds models: the script "make" beside this file runs it in Blender."""
import importlib, os, subprocess, sys
from concurrent.futures import ThreadPoolExecutor

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from kit import *
import body, bullets, crates, diver, fighter, ground, hero, husk, moves, moving, organs, rifle, rifle_moves, scopes
import stand
import arena, camp, canyon, harbour, islands, outpost, reef, temple, valley  # places
from glb import Model
from pack import pack

ANIMALS = dict(
    PackRunner='pack_runner', Ridgeback='ridgeback', CrestedGrazer='crested_grazer', Shieldhorn='shieldhorn',
    Longneck='longneck', Wader='wader', Clubtail='clubtail', Sailback='sailback',
    Tusker='tusker', Longtooth='longtooth', Thornback='thornback', Tyrant='tyrant', Longjaw='longjaw',
)
LEADERS = {name + 'Boss': ANIMALS[name] for name in ('Tusker', 'Longtooth', 'Thornback', 'Tyrant')}


def drawn(name, beast):
    """The skin on its bones, and what else follows from the numbers."""
    beast = body.scaled(beast)
    rig, surface, points, weights = body.skin_of(beast)
    model = Model(name)
    for n in rig.names:
        model.node(n, rig.at[n], rig.up[n], bone=True)
    model.node('Skin', surface=surface, skinned=True)
    if 'hide' in beast:  # a material of its own
        surface.m = [beast['hide']] * len(surface.m)
    print(name, surface.count(), 'triangles', len(rig.names), 'bones')
    return model, beast, rig, surface, points, weights


def animal(name):
    model, beast, rig, surface, points, weights = drawn(name, importlib.import_module(ANIMALS[name]).BEAST)
    if 'leader' in beast:
        for mark, shape in beast['leader'](beast, rig, surface, points, weights).items():
            model.node(mark, surface=shape, skinned=True)
    organs.add(model, beast, rig, beast['scale'])
    puppet = beast.get('puppet', moves.Puppet)(rig, beast, points, weights)
    for clip, what in beast.get('clips', moves.all_clips)(puppet).items():
        model.clip(clip, **what)
    return model


def leader(name):
    """A skin alone: the leader's template lays it over the bones and clips of its kind."""
    kind = importlib.import_module(LEADERS[name])
    model, beast, *_ = drawn(name, dict(kind.BEAST, **kind.BOSS))
    f, u = beast['eyes']['at']
    model.node('focus_head', P(f, 0, u) * beast['scale'], 'head')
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
    what = rifle.build(model, model.name)
    rifle_moves.add(model, what.get('action', 'bolt'), what.get('well', rifle_moves.WELL))


MAKERS = dict(
    {name: animal for name in ANIMALS},
    **{name: leader for name in LEADERS},
    Bullet=thing(bullets.bullet),
    CrystalBullet=thing(bullets.crystal),
    Camp=thing(camp.build),
    **{'Camp' + name: thing(camp.ground(name)) for name in camp.GROUNDS},
    Cartridge=thing(bullets.case),
    Cloud=thing(islands.cloud),
    **{'Crate' + name: thing(crates.crate) for name in crates.LOOKS},
    CrateLight=thing(crates.beam),
    Flag=thing(moving.flag),
    Ground=thing(ground.build),
    Gull=thing(moving.gull),
    Map1Harbor=thing(harbour.build),
    Rev2Edid=thing(valley.build),
    Gondola=thing(valley.gondola),
    Rev2EdidPvP=thing(arena.build),
    Map3Desert=thing(canyon.build),
    Vulture=thing(moving.vulture),
    Weed=thing(canyon.weed),
    PumpWheel=thing(canyon.pump_wheel),
    StationSign=thing(canyon.sign),
    Map4Temple=thing(temple.build),
    MountainBird=thing(moving.mountain_bird),
    PrayerFlags=thing(moving.prayer_flags),
    Map5Base=thing(outpost.build),
    Radar=thing(outpost.radar),
    SearchLight=thing(outpost.search_light),
    Smoke=thing(outpost.smoke),
    MapUnderwater=thing(reef.build),
    Fish=thing(reef.fish),
    Manta=thing(reef.manta),
    Kelp=thing(reef.kelp),
    **{'Island' + name: thing(islands.build(name)) for name in islands.ISLANDS},
    Hero=thing(hero.body),
    FarSea=thing(islands.far_sea),
    Fighter=thing(fighter.build),
    Diver=thing(diver.build),
    Husk=thing(husk.build),
    **{name: thing(husk.form) for name in husk.FORMS if name != 'Husk'},
    Stand=thing(stand.build),
    Clothes=thing(hero.wardrobe),
    **{name: thing(weapon) for name in rifle.RIFLES},
    **{name: thing(lambda model, name=name: scopes.build(model, name)) for name in scopes.SCOPES},
)


def build(folder, name):
    reset()
    path = os.path.join(folder, name + '.glb')
    MAKERS[name](name).write(path)
    print(f'{name}.glb {pack(path) / 1024:.0f} KB')


def build_apart(folder, name):
    """In a Blender of its own, so that several work at a time."""
    blender = [bpy.app.binary_path, '-b', '--factory-startup', '-t', '1', '--python-exit-code', '3']
    run = subprocess.run([*blender, '--python', __file__, '--', folder, name], capture_output=True, text=True)
    said = [x for x in run.stdout.splitlines() if x and not x.startswith(('Blender', 'Read prefs'))]
    print('\n'.join(said + run.stderr.splitlines()[-12:]))
    return run.returncode == 0


if __name__ == '__main__':
    folder, *names = sys.argv[sys.argv.index('--') + 1 :]
    os.makedirs(folder, exist_ok=True)
    if len(names) == 1:
        build(folder, names[0])
    else:
        with ThreadPoolExecutor(os.cpu_count() // 2 or 1) as pool:
            good = list(pool.map(lambda name: build_apart(folder, name), names or MAKERS))
        sys.exit(not all(good))
