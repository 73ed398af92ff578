"""The hero with wings: their meshes, clips and animator, and his template."""
import math
import sys
from pathlib import Path

import fx
from blasts.thrown_meshes import save_clips
from glb import Glb
from shapes import beam, orient, prism

OUTPUT = 'vehicles/air'

FOLDER = 'Assets/vehicles/air/'
WINGS = (('left', -1), ('right', 1))
BEAT = 0.7  # seconds
FEATHERS = 7
OPEN = (0.8, 0.8, 1)  # scales: in flight he must still see where he flies
CLOSED = (0.2, 0.85, 1)  # a folded fan is no wider than his arms


def wing(side):
    """It reaches out along x from the shoulder blade; mesh files are mirrored."""
    shape = beam((0, 0, 0), (-side * 0.75, 0.35, 0), 0.05, 5, 'white')
    for i in range(FEATHERS):
        share = i / (FEATHERS - 1)
        x, y, angle, length = 0.08 + 0.67 * share, 0.35 * share, math.radians(-88 + 95 * share), 0.6 + 0.35 * share
        along, across = (math.cos(angle), math.sin(angle)), (-math.sin(angle), math.cos(angle))
        outline = [(0, 0.05), (0.7, 0.11), (1, 0), (0.7, -0.11), (0, -0.05)]
        points = [
            (-side * (x + along[0] * t * length + across[0] * w), y + along[1] * t * length + across[1] * w)
            for t, w in outline
        ]
        shape.add(orient(prism(points, 0.02, 'white' if i % 2 else 'chalk')), at=(0, 0, -0.006 * i))
    return shape


def swept_back(degrees, side):
    return [
        (0, math.sin(math.radians(angle * side) / 2), 0, math.cos(math.radians(angle * side) / 2)) for angle in degrees
    ]


def animator(folder):
    clips = {
        'Folded': (3, [18, 24, 18], CLOSED),
        'Beating': (BEAT, [10, 45, 60, 15, -25, 10], OPEN),
        'Spread': (2, [4, 10, 4], OPEN),
    }
    tracks = {
        clip: (
            seconds,
            {f'{name}Wing': ('rotation', swept_back(keys, -side), 'scale', [scale] * 2) for name, side in WINGS},
        )
        for clip, (seconds, keys, scale) in clips.items()
    }
    save_clips(folder / 'wing_clips.glb', tracks)
    settings = {clip: {'loop': True} for clip in clips}
    settings['Beating']['events'] = [{'name': 'OnSound', 'time': BEAT / 2}]
    fx.write('vehicles/air/wing_clips.clips.json', '', settings)
    rules = [('Spread', ['Glide']), ('Spread', ['Fly', 'FwdGlide']), ('Beating', ['Fly']), ('Folded', ['!Fly'])]
    machine = {
        'states': [{'name': clip, 'motion': {'clip': f'{FOLDER}wing_clips.glb#{clip}'}} for clip in clips],
        'transitions': [{'to': to, 'when': when, 'seconds': 0.25} for to, when in rules],
    }
    parameters = [{'name': name} for name in ('FlyX', 'FlyY', 'FlyZ', 'FlyUpDown', 'GlideY')]
    parameters += [{'name': name, 'kind': 'Bool'} for name in ('UseCar', 'Glide', 'Fly', 'OnGround', 'FwdGlide')]
    parameters.append({'name': 'RandomState', 'kind': 'Integer'})
    layers = [{'name': 'Base Layer', 'machine': machine}]
    return fx.write(
        'animators/wings.json', '', {'type': 'AnimatorController', 'parameters': parameters, 'layers': layers}
    )


def main(folder):
    glb = Glb()
    for name, side in WINGS:
        glb.node(f'{name.title()}Wing', shape=wing(side))
    glb.save(folder / 'wings.glb')
    pair = [
        fx.node(f'{name}Wing', base=f'{FOLDER}wings.glb#{name.title()}Wing', at=(side * 0.07, 0, 0))
        for name, side in WINGS
    ]
    parts = {
        'Animator': {'m_Controller': animator(folder)},
        'AudioSource': fx.source('punch_whoosh', 30, volume=0.4),
        'WingsAudio': {},
    }
    beat = {'animationDuration': BEAT, 'animationStartForce': BEAT * 0.3, 'animationEndForce': BEAT, 'moveForce': 1700}
    beats = {f'{way}WingsAnimationSettings': beat for way in ('up', 'left', 'right', 'front', 'back')}
    beats['idleWingsAnimationSettings'] = beat | {'animationStartForce': BEAT / 2, 'moveForce': 150}
    hero = {
        'base': 'Assets/templates/hero.blueprint.json',
        'components': {
            'FlyController': {
                'flyStyle': 'Wings',
                'horizontalForce': 3000,
                'upForce': 3600,
                'downForce': 3600,
                'drag': 3,
            },
            'WingsController': beats,
            'WingsAnimationHandler': {'wingsAnimator': '#wings/Animator'},
        },
        'changes': {'UpperChest': {'children': fx.children(fx.node('wings', parts, pair, at=(0, 0.05, -0.14)))}},
    }
    record = {'id': 'Hero.Winged', 'blueprint': fx.save('templates/winged_hero', '', hero), 'sex': 'Male'}
    fx.write('Settings/HeroSettings.asset.d/winged.json', '', {'items': [record]})


if __name__ == '__main__':
    main(Path(sys.argv[1]))
