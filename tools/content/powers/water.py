"""Water: bent, as a snake, and with a shark in it."""
import fx
from confetti import PAPER, scraps
from power_parts import clip, clips, grow, hidden, power, save, shape, spin, splash, trigger, wave

OUTPUT = 'abilities/spells'


def water_bending(liquid):
    drops = fx.spray(rate=50, speed=2, size=0.16, Source='Sphere', Radius=1.1)
    spill = fx.spray(80, 11, size=0.35, seconds=0.9, Angle=30, rotation=(-14, 0, 0), at=(0, 0.3, 0))
    fields = {
        'preparationClip': clip('water_loop'),
        'throwClip': clip('water_rush'),
        '_WaterBallParticleSystem': '#spray/Particles',
        '_SpeedCurve': [[0, 0], [0.35, 0.03], [0.65, 0.14], [1, 1]],
        '_Speed': 2,
        'SplashBlueprint': save('abilities/spells/WaterSplash', 'Where a water ball lands.', *splash(4)),
        'SpillBlueprint': save('abilities/spells/WaterSpill', 'Water that runs on.', spill),
    }
    swirl = shape(
        'Ring',
        fx.glow_material('abilities/spells/foam', 'white', alpha=0.8, additive=0),
        3.1,
        components=spin(300, (0.6, 0.3, 0.8)),
    )
    ball = save(
        'abilities/spells/WaterBall',
        '',
        shape('Sphere', liquid, 2.5, components=grow()),
        swirl,
        drops,
        fx.trail(1.6, 'water', 0.25),
        components={**trigger(1.5), 'WaterBall': fields, 'AudioSource': fx.source(reach=40)},
        layer='IgnoreRaycast',
    )
    gentle = {'killRadius': 1.5, 'humanDamageMultiplier': 0.4}  # it is water
    wave('abilities/spells/WaterBending', 'AbilityWaterBending', 'water_rush', {'effectBlueprint': ball} | gentle)


def water_snake():
    body = fx.particles(
        'body',
        color='#2f8fe0',
        other='#58b6f2',
        per_metre=7,
        Source='Point',
        Speed=0,
        Size=[1.0, 1.15],
        Lifetime=0.5,
        SizeOverLife=[[0, 0.8], [0.3, 1], [1, 0.1]],
        Shape=fx.mesh('Sphere'),
    )
    puddle = fx.node(
        'puddle',
        None,
        # Over soon: the snake may have a long way to go, and the puddle waits for it.
        fx.shock_ring(3.5, 'water', 0.9),
        fx.spray(90, speed=4, size=0.14, up=True, Radius=1),
    )
    path = {
        'trigger': '#/Trigger',
        'puddle': '#puddle',
        'splash': '#splash',
        'head': '#serpentHead',
        'groundParticles': ['#pool'],
        'speed': 28,
        'xCurve': [[0, -1.5], [0.18, 0.3], [0.36, 2], [0.54, 1], [0.7, -0.6]],
        'yCurve': [[0, 0], [0.3, 1.4], [0.55, 3.2], [0.7, 3.4]],
        'zCurve': [[0, 0.6], [0.18, 1.7], [0.36, 0], [0.54, -2], [0.7, -2.4]],
    }
    snake = save(
        'abilities/spells/WaterSerpent',
        'The snake of the water-snake power.',
        shape('SerpentHead', size=1.7),
        body,
        fx.spray(per_metre=3, speed=2, size=0.14),
        puddle,
        hidden('splash', *splash(3)),
        hidden('pool', fx.decal(6, 'splat', (0.2, 0.45, 0.7, 0.6))),
        components={**trigger(1.6), 'WaterBendingPath': path},
        layer='IgnoreRaycast',
    )
    wave(
        'abilities/spells/WaterSnake',
        'AbilityWaterSnake',
        'water_rush',
        {'effectBlueprint': snake, 'vehicleDamageMultiplier': 5},
    )


def coiled_snake(liquid):
    bent = fx.node(
        'body',
        {
            'MeshRenderer': {'m_Materials': [liquid]},
            'SplineBender': {'m_Source': 'Assets/meshes/powers.glb#SerpentBody'},
        },
        at=(0, 0.6, 0),  # its curve runs at ground level and dips below it
    )
    coiled = {
        '_ContortAlong': '#body/SplineBender',
        '_PuddleParticle': '#puddle/Particles',
        '_SplashParticle': '#splash/Particles',
        '_AnimSpeed': 25,
    }
    fountains = [
        fx.spray(name=name, rate=80, speed=speed, size=0.2, up=True) for name, speed in (('puddle', 3), ('splash', 8))
    ]
    save(
        'abilities/spells/WaterSerpentCoiled',
        'A snake that slides along a random coil; no power uses it.',
        bent,
        *fountains,
        components={'WaterSnake': coiled},
    )


def shark(liquid):
    attacks = [f'Attack{n}' for n in (1, 2, 3)]
    circle = {
        'name': 'Circle',
        'motion': {'clip': 'Assets/meshes/summons/shark.glb#Circle'},
        'transitions': [{'to': name, 'when': [f'AttackType == {name[-1]}'], 'seconds': 0.15} for name in attacks],
    }
    machine = {
        'initial': 'Circle',
        'states': [
            circle,
            *[{'name': name, 'motion': {'clip': f'Assets/meshes/summons/shark.glb#{name}'}} for name in attacks],
        ],
    }
    controller = {
        'type': 'AnimatorController',
        'parameters': [{'name': 'AttackType', 'kind': 'Integer'}],
        'layers': [{'name': 'Base Layer', 'machine': machine}],
    }
    fields = {
        'bloodParticles': save('abilities/spells/SharkBlood', '', scraps('paper', PAPER[0], 50, 5, 0.12)),
        'waterJetParticles': '#jet/Particles',
        'waterBackGroundParticles': '#wash/Particles',
        'sharkAttackSound': clips('shark_roar'),
        'splashWaterSound': clips('water_crash'),
        'chramstSound': clips('bite'),
    }
    components = {
        'ClipPlayer': None,
        'Animator': {'m_Controller': fx.write('animators/shark.json', '', controller), 'm_HasRootMotion': False},
        'QvSharkController': fields,
    }
    jets = [
        fx.spray(90, speed, size=0.22, seconds=1.1, name=name, up=True, Angle=angle, Radius=1.2, PlaysByItself=False)
        for name, speed, angle in (('jet', 9, 20), ('wash', 6, 55))
    ]
    pool = shape('Disc', liquid, 7, at=(0, 0.06, 0))
    ripples = fx.shock_ring(3.4, 'white', 1.2, rate=1.5)
    model = save(
        'abilities/spells/SharkModel',
        '',
        pool,
        ripples,
        *jets,
        components=components,
        base='Assets/meshes/summons/shark.glb',
        changes={'Body': {'components': {'SeeThrough': {'m_Material': 'Assets/effects/occluder_person.material'}}}},
    )
    fish = save('abilities/spells/SharkBait', '', shape('Fish', size=1.5), fx.trail(0.3, 'water'))
    power(
        'abilities/spells/Shark',
        'AbilityShark',
        {'ActivationSound': clip('throw'), 'sharkBlueprint': model, 'fishShotBlueprint': fish},
    )


if __name__ == '__main__':
    water = fx.glow_material(
        'abilities/spells/water', '#3aa0e8', alpha=0.85, additive=0, brightness=1.1, rim=0.25, noise=0.45, scale=1.6
    )
    water_bending(water)
    water_snake()
    coiled_snake(water)
    shark(water)
