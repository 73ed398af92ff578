"""Markers and props of quests, and the jingle of a completed one."""
import sys
from pathlib import Path

import numpy as np

import fx
import sounds
from glb import Glb
from shapes import box, lathe, turn

OUTPUT = 'quests/props'
POST = 43007  # text
MESHES = 'Assets/quests/props/props.glb'


def arrow():
    """It points down at its origin."""
    return lathe([(0.02, 0.3), (0.4, 0.8), (0.16, 0.8), (0.16, 1.3)], 4, 'white')


def diamond():
    return lathe([(0.01, 0), (0.13, 0.18), (0.01, 0.36)], 4, 'white')


def target():
    shape = box((0.1, 1.1, 0.1), color='wood').add(box((0.7, 0.08, 0.5), color='bark'))
    for i, (radius, color) in enumerate(((0.55, 'white'), (0.42, 'red'), (0.28, 'white'), (0.14, 'red'))):
        depth = 0.06 + 0.02 * i
        shape.add(lathe([(radius, -depth), (radius, depth)], 16, color), at=(0, 1.5, 0), rotate=turn(x=90))
    return shape


def floating_marker(name, mesh, color):
    material = fx.emissive_material(f'quests/props/{name}', color, 1.3)
    spin = {'RotateObject': {'axis': [0, 1, 0], 'rate': 120}}
    root = fx.effect(fx.model(f'{MESHES}#{mesh}', material, components=spin), components=fx.gameplay_effect())
    return fx.save(f'quests/props/{name}', 'Floats over what a quest is about.', root)


def place_marker():
    material = fx.glow_material('quests/props/PlaceMarker', 'amber', alpha=0.75, additive=0.15, rim=0, noise=0, _Near=9)
    parts = [
        fx.model(f'Assets/vehicles/jobs/jobs.glb#{part}', material, size, part.lower())
        for part, size in (('Ring', 0.5), ('Column', 0.5))
    ]
    return fx.save(
        'quests/props/PlaceMarker', 'Shows from afar where to go.', fx.effect(*parts, components=fx.gameplay_effect())
    )


def jingle():
    samples = np.zeros(len(sounds.times(1.6)))
    for i, frequency in enumerate((523.3, 659.3, 784, 1046.5)):
        sounds.mix(samples, sounds.bell(sounds.times(1.1), frequency, 0.3, 0.15), 0.13 * i)
    return samples / np.abs(samples).max() * 0.6


def main(out):
    glb = Glb()
    for name, shape in {'Arrow': arrow(), 'Diamond': diamond(), 'Target': target()}.items():
        glb.node(name, shape=shape)
    glb.save(str(out / 'props.glb'))
    sounds.write(str(out / 'completed.ogg'), jingle())

    hit = {
        'BoxCollider': {'m_Center': [0, 1.5, 0], 'm_Size': [1.1, 1.1, 0.25]},
        'HitZone': {},
        'DummyHitZoneObject': {},
    }
    fx.save(
        'quests/props/Target',
        'Something to shoot at.',
        {'base': f'{MESHES}#Target', 'layer': 'Impact', 'components': hit},
    )
    fx.save(
        'quests/props/TargetBurst',
        'What is left of a target.',
        fx.effect(
            fx.debris(9, 5, 'red', 0.22, 'Shard'),
            fx.debris(9, 5, 'white', 0.22, 'Shard'),
            fx.debris(4, 3, 'wood', 0.3, 'Plank', at=(0, -0.8, 0)),
            fx.sound('Assets/combat/sounds/crush_1.ogg'),
            components=fx.gameplay_effect(2.5),
        ),
    )
    fx.save(
        'quests/props/Mailbox',
        'Takes a letter.',
        {'base': 'Assets/meshes/props.glb#Mailbox', 'components': {'InteractiveObject': {'titleID': POST}}},
    )
    fx.save(
        'quests/props/Crate',
        'Only stands there.',
        {'base': 'Assets/meshes/props.glb#Crate', 'components': {'Body': None}},
    )
    markers = {
        'objectiveEffectBlueprint': place_marker(),
        'arrowEffectBlueprint': floating_marker('VehicleArrow', 'Arrow', 'amber'),
        'npcMarkEffectBlueprint': floating_marker('PersonMark', 'Diamond', 'heal'),
        'enemyMarkEffectBlueprint': floating_marker('EnemyMark', 'Diamond', 'laser'),
    }
    managers = {
        'EffectsManager': markers,
        'QuestManager': {'completedSound': 'Assets/quests/props/completed.ogg'},
        'TutorialManager': {},
    }
    fx.write(
        'frame/GameScene.blueprint.json.d/quests.json',
        'Quests and tutorials.',
        {'children': {'director': {'components': managers}}},
    )


if __name__ == '__main__':
    main(Path(sys.argv[1]))
