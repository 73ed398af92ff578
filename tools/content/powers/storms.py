"""Wind and lightning: tornado, shock wave and thunderstorms."""
import math

import fx
from power_parts import KINEMATIC, LIFT_SOUNDS, SOLID, blast, clip, grow, hidden, noise, power, save, shape, spin
from whirls import lifted

OUTPUT = 'abilities/spells'

SENSOR = {'SphereCollider': {'m_IsTrigger': True}, 'Body': {'m_IsKinematic': True, 'm_IsInterpolated': False}}


def bolt(n, length, **placing):
    beam = {
        'm_MaxLength': length,
        'm_Layers': SOLID,
        'm_Width': length / 65,
        'm_Jitter': 0.5,
        'm_Step': length / 13,
        'm_Rate': 14,
        'm_Color': fx.rgba('electric'),
        'm_Look': fx.look('beam', False, 3),
        'm_Impact': f'#strike{n}',
    }
    return fx.node(
        f'bolt{n}',
        {'LightningBeam': beam},
        fx.node(
            f'strike{n}',
            None,
            fx.sparks(color='electric', rate=25, name=f'sparks{n}'),
            fx.glow(1.6, 'electric', name=f'glow{n}'),
            fx.arcs(2, rate=8, name=f'crackle{n}'),
        ),
        **placing,
    )


def tornado():
    wind = [
        shape(
            'Funnel',
            fx.glow_material(
                f'powers/materials/tornado_{n}',
                color,
                alpha=alpha,
                additive=0,
                brightness=1,
                noise=0.9,
                scale=0.5,
                flow=(3, -4, 0),
                _Near=12,
            ),
            size,
            components=spin(speed),
        )
        for n, (color, alpha, size, speed) in enumerate(
            (('#3a404d', 1, (8, 14, 8), 400), ('#77808f', 0.6, (11, 13, 11), 250))
        )
    ]
    swirl = dict(up=True, Source='Circle', Speed=0, Orbit=260, IsLocal=True, Drag=0)
    forces = {'rotateForceRatio': 17, 'humanTornadoLift': 57, 'vehicleTornadoLift': 56}
    funnel = fx.effect(
        wind,
        shape('Gusts', None, (11, 13, 11), components=spin(-520) | {'DisableShadowsOnAwake': {}}),
        shape('Cloud', None, 14, at=(0, 13, 0), components=spin(-70)),
        fx.smoke(2, '#b4bfca', rate=26, seconds=1.1, alpha=0.45, Radius=2.6, Wind=[0, 0.25, 0], name='skirt', **swirl),
        fx.debris(0, 0, 'bark', 0.4, seconds=3, rate=20, Radius=3, Gravity=0, Wind=[0, 4, 0], Collides=False, **swirl),
        fx.sound('powers/wind_loop', 180, True),
        layer='IgnoreRaycast',
        components={
            'Tornado': forces,
            'Storm': {},
            'Body': KINEMATIC,
            'CapsuleCollider': {'m_IsTrigger': True, 'm_Height': 36, 'm_Center': [0, 6, 0]},
        },
    )
    fields = {
        'sounds': LIFT_SOUNDS,
        'tornadoTemplate': fx.save('powers/templates/TornadoFunnel', 'Captures what comes near.', funnel),
        'maxDistance': 18,
        **lifted('Tornado'),
    }
    power('powers/templates/Tornado', 'AbilityTornado', fields | {'ActivationSound': clip('whoosh')}, reach=60)


def shock_wave():
    front = dict(
        Source='Point',
        Speed=0,
        Size=17,
        Lifetime=0.5,
        SizeOverLife=[[0, 0.05, 2.4, 2.4], [1, 1, 0.1, 0.1]],
        ColorOverLife=fx.FADE_OUT,
    )
    pressure = fx.glow_material(
        'powers/materials/pressure', '#5f9dff', alpha=0.55, additive=0.2, rim=0.8, noise=0.5, scale=0.8
    )
    wave = save(
        'powers/templates/ShockWaveEffect',
        'Rings of pressure that race outwards.',
        [fx.shock_ring(9, 'electric', 0.5, Delay=0.09 * n, at=(0, 0.2 + 0.6 * n, 0)) for n in range(3)],
        fx.particles('front', 1, Shape=fx.mesh('Sphere'), materials=[pressure], at=(0, 1, 0), **front),
        fx.dust_ring(9, 'steam', 30),
        fx.arcs(4.5, rate=0, count=4, Lifetime=0.35, at=(0, 1.1, 0)),
        fx.sparks(60, 16, 'electric', 0.08, Source='Circle', Gravity=0, up=True, at=(0, 1, 0)),
        components=fx.gameplay_effect(1.5),
    )
    power(
        'powers/templates/ShockWave',
        'AbilityShockWave',
        {'effectBlueprint': wave, 'ActivationSound': clip('shockwave')},
        blast(170, Radius=9, Damage=45),
        fx.shake(0.6),
        reach=60,
    )


def storm():
    bolts = [
        bolt(n, 10, at=(r * math.sin(n * 2.4), 6, r * math.cos(n * 2.4)), rotation=(78, n * 137, 0))
        for n, r in enumerate((0.5, 2, 3, 3.6, 4.2))
    ]
    cloud = shape('Cloud', size=14, components=grow() | spin(12), at=(0, 6.6, 0))
    rain = fx.spray(
        rate=150, speed=12, size=0.035, seconds=0.45, Angle=2, Radius=5.5, rotation=(90, 0, 0), at=(0, 6, 0)
    )
    effect = save(
        'abilities/spells/StormCloud',
        '',
        cloud,
        rain,
        fx.node('bolts', spin(70), *bolts),
        fx.light('electric', 5, 16, at=(0, 4, 0)),
        noise('thunder'),
        noise('electric_loop', loops=True),
    )
    power(
        'abilities/spells/Storm', 'AbilityStorm', {'ActivationSound': clip('zap'), 'effect': effect}, components=SENSOR
    )


def lightning_storm():
    arcs = [bolt(n, 4.5, at=(0, 1.9, 0), rotation=(20, n * 60, 0)) for n in range(6)]
    effect = hidden(
        'effect',
        fx.node('arcs', spin(160), *arcs),
        fx.glow(2.5, 'electric', at=(0, 1.7, 0)),
        noise('electric_loop', loops=True),
    )
    power(
        'abilities/spells/LightningStorm',
        'LightningStormAbility',
        # It strikes each of them for one physics step: it fells, and leaves the rest to the fists
        {'ActivationSound': clip('thunder'), 'effect': '#effect'},
        effect,
        components=SENSOR,
    )


if __name__ == '__main__':
    tornado()
    shock_wave()
    storm()
    lightning_storm()
