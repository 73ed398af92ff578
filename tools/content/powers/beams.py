"""Beams: they run while their button is held."""
import fx
from power_parts import BEAM_REACH, FROST, ICE_CRYSTAL, KINEMATIC, WORLD, clip, power

OUTPUT = 'powers'

LENGTH = BEAM_REACH + BEAM_REACH**2  # metres


def ray(kind, fields=None, *layers, width=0.5):
    """The trigger that deals a beam's damage. Its own body keeps it from counting as a part of the hero."""
    box = {'m_IsTrigger': True, 'm_Size': [width, width, LENGTH], 'm_Center': [0, 0, LENGTH / 2]}
    return fx.node(
        'ray', {kind: fields or {}, 'BoxCollider': box, 'Body': KINEMATIC}, *layers, layer='IgnoreRaycast', active=False
    )


def beam(name, ray, *looks, loop, sound='cast', grows=True):
    """`grows`: its skill has attributes for damage, range and cost."""
    modifiers = {
        'damageModifier': f'{name}Damage',
        'rangeModifier': f'{name}Range',
        'energyModifier': f'{name}EnergyCost',
    }
    fields = {'controlledObject': '#looks', **(modifiers if grows else {}), 'ActivationSound': clip(sound)}
    looks = fx.node('looks', None, *looks, active=False)
    power(f'powers/templates/{name}', 'AbilityBeam', fields, ray, looks, loop=loop, reach=60)


def along(layer, speed=22, **more):
    """Particles that stream down a beam."""
    return layer(
        **{
            **dict(
                Source='Cone',
                Angle=2,
                Radius=0.12,
                Speed=speed,
                Lifetime=0.5,
                Wind=[0, 0, 0],
                Collides=True,
                CollidesWith=WORLD,
                LostOnHit=1,
            ),
            **more,
        }
    )


def beams():
    beam(
        'LaserBeam',
        ray('LaserBeam'),
        fx.beam(0.4, 'laser', overlay='Assets/templates/overlays/embers.blueprint.json'),
        loop='laser_loop',
    )

    bolt = {
        'm_Width': 0.22,
        'm_Color': fx.rgba('electric'),
        'm_Look': fx.look('beam', False, 2.5),
        'm_Layers': WORLD,
        'm_Strands': 4,
        'm_Jitter': 0.3,
        'm_Step': 0.6,
        'm_Impact': '#impact',
    }
    impact = fx.node(
        'impact',
        None,
        fx.sparks(color='electric', rate=70, speed=7),
        fx.glow(2, 'electric', name='impactGlow'),
        fx.arcs(3.4, name='impactArcs'),
        fx.light('electric'),
        active=False,
    )
    beam(
        'LightningBeam',
        ray('LaserBeam', width=1.2),
        fx.node('bolt', {'LightningBeam': bolt}),
        impact,
        fx.glow(0.8, 'electric'),
        fx.arcs(1.1),
        loop='electric_loop',
        sound='zap',
    )

    frost_hit = [
        fx.smoke(0.9, 'steam', rate=14, seconds=0.8, alpha=0.5),
        fx.debris(color='ice', shape='Shard', speed=4, rate=16),
    ]
    beam(
        'FrostBeam',
        ray('FrostBeam', {'frostEffect': ICE_CRYSTAL}, width=0.8),
        fx.beam(0.45, 'ice', overlay=FROST, hit=frost_hit),
        along(fx.motes, color='white', shape='flake', size=0.35, rate=70, Angle=4),
        loop='frost_loop',
        sound='ice_crack',
    )

    rings = fx.particles(
        'rings',
        color='plasma',
        rate=14,
        Size=0.9,
        Facing='Object',
        Look=fx.look('ring', brightness=2),
        Source='Cone',
        Angle=0,
        Radius=0,
        Speed=16,
        Lifetime=0.6,
        IsLocal=True,
        ColorOverLife=fx.FADE_OUT,
    )
    beam(
        'PlasmaBeam',
        ray('LaserBeam', width=1),
        fx.beam(0.8, 'plasma', overlay='Assets/templates/overlays/energy.blueprint.json'),
        rings,
        loop='plasma_loop',
        sound='charge',
    )

    drain = fx.particles(
        'drain',
        color='blood',
        other='heal',
        rate=60,
        Source='Cone',
        Angle=3,
        Radius=0.4,
        Lifetime=0.6,
        Size=[0.25, 0.45],
        Turbulence=1.5,
        Look=fx.look('glow', brightness=2),
        SizeOverLife=fx.SWELL_AND_GO,
        active=False,
    )
    draining = fx.shock_ring(1.5, 'heal', 0.6, rate=3, Facing='Camera', SizeOverLife=[[0, 1], [1, 0.1]])
    beam(
        'LifeDrain',
        ray('LifeDrainBeam', {'m_DrainParticles': '#drain'}, drain, width=0.8),
        fx.beam(0.3, '#7a1440', hit=[fx.vortex(1.8, 'blood', 80, 0.35), fx.glow(2.2, 'blood'), draining]),
        loop='drain_loop',
        sound='curse',
        grows=False,
    )


def laser_eyes():
    eyes = [fx.beam(0.09, 'laser', name=name, at=(x, 0, 0)) for name, x in (('left', -0.036), ('right', 0.036))]
    trigger = {**ray('LaserBeam', {'Damage': 4, 'Range': LENGTH}, width=0.4), 'active': True}
    laser = fx.node(
        'laser',
        {'AudioSource': fx.source('powers/laser_loop', loops=True)},
        trigger,
        *eyes,
        at=(0, 0.1, 0.1),
        active=False,
    )
    hero = {
        'base': 'Assets/templates/hero.blueprint.json',
        'components': {
            'LaserEyesController': {'laser': '#laser'},
            'PlayerController': {'laserEyesController': '#/LaserEyesController'},
        },
        'changes': {'Head': {'children': fx.children(laser)}},
    }
    address = fx.save('powers/templates/LaserEyesHero', 'A hero whose attack button fires lasers from his eyes.', hero)
    fx.write(
        'Settings/HeroSettings.asset.d/powers.json',
        '',
        {'items': [{'id': 'Hero.LaserEyes', 'blueprint': address, 'sex': 'Male'}]},
    )


if __name__ == '__main__':
    beams()
    laser_eyes()
