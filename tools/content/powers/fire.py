"""Fire: the hell gate, the dragon, the meteor and the skulls."""
import fx
from power_parts import (
    COLUMN_GLOW,
    KINEMATIC,
    MERCIFUL,
    SOLID,
    STRIKE,
    clip,
    falling,
    figure,
    hidden,
    noise,
    power,
    rune_circle,
    save,
    shape,
    spin,
    trigger,
    wave,
)

OUTPUT = 'abilities/spells'


def hell_gate():
    lava = fx.emissive_material('powers/materials/lava', '#ff5a14', 2.2)
    pentagram = fx.node(
        'pentagram',
        None,
        shape('HellRing', size=5.5, name='hellring'),
        shape('Disc', fx.emissive_material('powers/materials/pit', '#260606', 1), 5.2, at=(0, 0.03, 0)),
        shape('Runes', lava, 4.8, at=(0, 0.06, 0), components=spin(25)),
        fx.light('fire', 5, 12, at=(0, 1, 0)),
        active=False,
    )
    column = shape(
        'Column',
        fx.glow_material(
            'powers/materials/fire_column', 'fire', alpha=0.12, noise=0.9, flow=(0, -4, 0), scale=1, **COLUMN_GLOW
        ),
        (4.4, 6, 4.4),
        name='portal',
        active=False,
    )
    inner = shape('Spiral', lava, 4.6, name='inner', at=(0, 0.1, 0), components=spin(-200), active=False)
    gate = {
        'pentagramFX': '#pentagram',
        'portalFX': '#portal',
        'innerFX': '#inner',
        'sparkParticles': '#sparks/Particles',
        'smokeParticles': '#smoke/Particles',
        'fireParticles': '#fire/Particles',
        'portalAudio': '#roar/AudioSource',
        'trigger': '#mouth/Trigger',
        'm_TossSpeed': 5.5,
    }
    mouth = fx.node(
        'mouth',
        {'Trigger': {}, 'Body': KINEMATIC, 'SphereCollider': {'m_IsTrigger': True, 'm_Radius': 2.6}},
        layer='IgnoreRaycast',
    )
    layers = [
        pentagram,
        column,
        inner,
        mouth,
        fx.fire(2, rate=70, Source='Circle', Radius=2.2, Thickness=0.2, up=True),
        fx.sparks(rate=40, speed=7, seconds=1.2, Radius=2, up=True),
        fx.smoke(2, 'black', rate=5, alpha=0.5, Radius=1.5, at=(0, 2.5, 0)),
        fx.node('roar', {'AudioSource': fx.source('powers/fire_loop', loops=True)}),
    ]
    power(
        'powers/templates/HellGate',
        'AbilityHellGate',
        {'ActivationSound': clip('fire_burst')},
        fx.node('gate', {'HellGate': gate, 'AudioSource': fx.source()}, *layers, active=False),
        reach=60,
    )


def dragon():
    breath = fx.fireball(
        3,
        rate=70,
        name='breath',
        Source='Cone',
        Angle=9,
        Radius=0.1,
        Speed=[11, 16],
        Drag=1,
        Wind=[0, 0, 0],
        Lifetime=[0.45, 0.7],
        Loops=False,
        Delay=3.3,
        Duration=1.6,
    )
    dragon = figure('dragon', changes={'Mouth': {'children': fx.children(breath)}})
    flames = fx.fire(2, rate=120, Source='Circle', Radius=4.8, up=True, Loops=False, Duration=2)
    strike = hidden(
        'strike',
        flames,
        fx.fireball(5),
        fx.decal(9),
        fx.shock_ring(6, 'fire'),
        fx.light('fire', 9, 24, flash=2, at=(0, 2, 0)),
        fx.shake(1.2),
        noise('fire_burst'),
        components=STRIKE,
    )
    burning = save('abilities/spells/DragonFire', 'Follows a victim of the dragon.', fx.fire(1))
    wave(
        'abilities/spells/Dragon',
        'AbilityDragon',
        'dragon_roar',
        {'effectBlueprint': '#effect', 'fireBlueprint': burning, 'impactRadius': 5.5, 'killRadius': 2},
        hidden('effect', dragon, rune_circle('fire', 11), strike),
    )


def meteor():
    wake = [fx.fireball(5, per_metre=3, seconds=0.7, Speed=[0, 2]), fx.smoke(2.2, per_metre=0.7, seconds=1.5)]

    def rock(crater):
        impact = [*fx.blast(9), shape('Crater', size=crater), shape('LavaCracks', size=18), noise('rock_impact')]
        return falling('Meteor', 4, (4, 33, -3), (-2.7, -22, 2), impact, wake)  # steep, for narrow streets

    above = 3  # metres over the ground at which that of a boss is aimed
    mild = {'impactRadius': 6, 'killRadius': 0, 'upOffset': above}  # the hero may survive it
    danger = {'m_Size': [12, 12, 1], 'm_Color': [1, 0.16, 0.08, 0.9], 'm_IsProjected': False, 'm_Look': fx.look('ring')}
    mark = fx.node('danger', {'Decal': danger}, at=(0, 0.15 - above, 0), rotation=(90, 0, 0))
    for name, kind, fields, layers in (
        ('Meteor', 'AbilityLargeMeteor', MERCIFUL | {'maxRange': 1000}, (rock(2.2),)),
        ('MeteorAI', 'AbilityLargeMeteorAI', mild, (rock(0.9), mark)),  # the hero lies among its rocks
    ):
        wave(
            f'abilities/spells/{name}',
            kind,
            'meteor_fall',
            {'effectBlueprint': '#effect'} | fields,
            hidden('effect', *layers),
            components={'Explosion': {}},
        )


def skulls():
    burst = save(
        'abilities/spells/SkullBurst',
        'Where a skull hits.',
        fx.flash(6, 'fire'),
        fx.fireball(3.5),
        fx.sparks(30, 10),
        fx.light('fire', 5, 9),
        noise('fire_burst'),
        components={'SkullLifeTime': {'LifeTime': 1.3}},
    )
    launch = save(
        'abilities/spells/SkullLaunch',
        'Where the skulls start.',
        fx.shock_ring(2, 'fire', Facing='Object'),
        fx.sparks(24, 9),
        components={'SkullLifeTime': {'LifeTime': 1.1}},
    )
    flight = {'layerMask': SOLID, 'explosionBlueprint': burst, 'FXSpawn': launch, 'Normal': True, 'Speed': 16}
    skull = save(
        'abilities/spells/Skull',
        'A flaming skull.',
        shape('Skull', size=1.9, components=spin(420)),
        fx.fire(0.9, per_metre=9, rate=0, Wind=[0, 1, 0], Lifetime=[0.2, 0.35]),
        fx.glow(2.4, 'fire'),
        components={**trigger(0.45), 'SkullSpawner': flight},
        layer='IgnoreRaycast',
    )
    wave('abilities/spells/SkullDash', 'AbilitySkullDash', 'skull_scream', {'effectBlueprint': skull})


if __name__ == '__main__':
    hell_gate()
    dragon()
    meteor()
    skulls()
