"""Fires, smoke, sparks, glass and spike strips: the effect templates of cars."""
import sys
from pathlib import Path

import numpy as np

import fx
from glb import Glb
from shapes import Shape, box, lathe, prism

OUTPUT = 'vehicles/effects'

MESH = 'Assets/vehicles/effects/pieces.glb'
# A unit pane, broken around this point
CRACK = (0.06, -0.04)
RIM = [(-0.5, -0.5), (0.1, -0.5), (0.5, -0.4), (0.5, 0.5), (-0.15, 0.5), (-0.5, 0.3)]


def save(name, comment, root):
    fx.save(f'{OUTPUT}/{name}', comment, root)


def write_meshes(folder):
    glb = Glb()
    pane = glb.node('Shards')
    for n, corner in enumerate(RIM):
        outline = np.array([CRACK, corner, RIM[(n + 1) % len(RIM)]])
        middle = outline.mean(0)
        glb.node(f'Shard{n}', pane, prism((outline - middle) * 0.6, 0.02, 'sky', 'Glass'), (*middle, 0))
    strip = box((1.85, 0.04, 0.36), color='amber')
    for n in range(18):
        strip.add(
            lathe([(0.035, 0.04), (0.002, 0.17)], 4, 'concrete', (-0.85 + n * 0.1, 0, 0.1 if n % 2 else -0.1), crease=0)
        )
    glb.node('Spikes', shape=Shape().add(strip))
    glb.save(folder / 'pieces.glb')


def driving_effects(*kinds):
    """What the hero sees and hears of his driving."""
    folders = {'crash': 'street', 'scrape': 'street', 'landing': 'effects', 'dust': 'effects'}
    shown = {f'm_{kind.title()}Effect': f'Assets/vehicles/{folders[kind]}/{kind}.blueprint.json' for kind in kinds}
    return {'PlayerDrivingEffects': shown}


def flasher(color, x, delay):
    return fx.particles(
        color,
        1,
        color,
        at=(x, 0.04, 0),
        Duration=0.5,
        Loops=True,
        Delay=delay,
        Source='Point',
        Speed=0,
        Size=1.3,
        Lifetime=0.22,
        IsLocal=True,
        Look=fx.look('glow', True, 2.5),
    )


def main(folder):
    write_meshes(folder)
    # Who drives sees it from behind, over the roof of a van: the smoke rises, and is dark before the end.
    save(
        'fire_small',
        'An engine that burns.',
        fx.effect(
            fx.fire(0.95, rate=40),
            fx.smoke(1.2, 'slate', rate=10, seconds=2.4, alpha=0.65, at=(0, 0.6, 0), Wind=[0.1, 2.2, 0]),
            fx.sound('powers/fire_loop', 20, True, 0.35),
        ),
    )
    save(
        'fire_large',
        'An engine in flames.',
        fx.effect(
            fx.fire(1.5, rate=56),
            fx.smoke(1.7, 'ink', rate=14, seconds=2.6, alpha=0.75, at=(0, 1, 0), Wind=[0.1, 2.6, 0]),
            fx.sound('powers/fire_loop', 30, True, 0.6),
        ),
    )

    # Thick and white at once: at speed, what swells slowly would be seen only behind the camera.
    smoke = fx.smoke(
        0.75,
        'chalk',
        rate=10,
        per_metre=1.3,
        seconds=1,
        alpha=0.6,
        SizeOverLife=[[0, 0.5], [0.2, 1], [1, 1.9]],
        ColorOverLife=[[0, 0.6], [0.08, 1], [0.5, 0.7], [1, 0]],
        PlaysByItself=False,
    )
    save('tyre_smoke', 'Of a sliding tyre.', {'components': smoke['components']})
    dust = fx.smoke(
        1.3,
        'dust',
        rate=1,
        seconds=1.5,
        alpha=0.55,
        SizeOverLife=[[0, 0.6], [0.2, 1.1], [1, 2]],
        ColorOverLife=[[0, 0.7], [0.08, 1], [0.5, 0.6], [1, 0]],
        PlaysByItself=False,
    )
    save('dust', 'Of a tyre that rolls beside the road.', {'components': dust['components']})
    landing = fx.effect(
        fx.dust_ring(1.9, count=20, Radius=1.5), fx.sound('vehicles/landing', 40), components=fx.gameplay_effect(2)
    )
    save('landing', 'A vehicle comes down on its wheels.', landing)
    mark = {
        'm_Width': 0.22,
        'm_Time': 12,
        'm_Distance': 0.4,
        'm_Color': [0.05, 0.05, 0.06, 0.55],
        'm_IsFlat': True,
        'm_SortingOrder': -1,
    }
    save(
        'skid_mark',
        'Lies on the road behind a sliding tyre.',
        fx.effect(fx.node('mark', {'Trail': mark}, at=(0, 0.025, 0))),
    )

    burst = {'ExplosionAudio': '#sound/AudioSource', 'ExplosionParticles': ['#smoke/Particles', '#debris/Particles']}
    layers = [fx.smoke(0.6, 'concrete', 8, 0.8), fx.debris(8, 4, 'ink', 0.08), fx.sound('vehicles/tyre_burst')]
    save(
        'tyre_burst',
        'A tyre bursts.',
        fx.effect(layers, components=fx.pooled(2) | {'WheelDeformationParticles': burst}),
    )
    scrape = fx.node('scrape', {'AudioSource': fx.source('vehicles/rim_loop', 30, True, volume=0.5)})
    sparks = fx.sparks(speed=4, rate=90, seconds=0.35, rotation=(-20, 180, 0))
    save(
        'rim_sparks',
        'A rim scrapes over the road.',
        fx.effect(sparks, scrape, components={'WheelDeformationParticles': {'SparksParticles': ['#sparks/Particles']}}),
    )

    shards = {f'Shard{n}': {'layer': 'Bullet'} for n in range(len(RIM))}  # they pass through each other, and so rest
    components = {
        'FragmentableObject': {'totalMass': 3, 'explosionUpwardsMod': 1},
        'ShatterLODOnExplode': {'shards': [f'#{name}' for name in shards]},
        'AudioSource': fx.source('vehicles/glass_break', 40, plays=True),
    }
    save(
        'glass_shards',
        'A unit pane in pieces.',
        {'base': f'{MESH}#Shards', 'components': components, 'changes': shards},
    )

    siren = {'AudioSource': fx.source('vehicles/siren_police', 120, True, True, 0.5), 'SireneController': {}}
    save(
        'siren',
        'Sounds and flashes while it is active.',
        fx.effect(
            flasher('#2a5cff', -0.28, 0) | {'name': 'blue'},
            flasher('#ff2a1a', 0.28, 0.25) | {'name': 'red'},
            components=siren,
        ),
    )
    reach = fx.motes(0.35, 'leaf', rate=14, PlaysByItself=False)
    save('coupling', 'Shows that a trailer is within reach of the hitch.', {'components': reach['components']})

    save('spike_part', 'One length of a spike strip.', {'base': f'{MESH}#Spikes'})
    trigger = {
        'BoxCollider': {'m_Center': [0, 0.2, 0], 'm_Size': [3.2, 0.6, 0.6], 'm_IsTrigger': True},
        'DestroyWheelsTrigger': {},
        'MapIcon': {'m_icon': 'Assets/map/icons/Spikes.asset'},
    }
    save('spike_trigger', 'Its trap stretches it across the road.', {'layer': 'IgnoreRaycast', 'components': trigger})


if __name__ == '__main__':
    main(Path(sys.argv[1]))
