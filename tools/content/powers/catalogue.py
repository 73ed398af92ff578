"""The hero's beam, ice, gravity, catch and utility powers: templates, ability records and the skills that teach them."""

import math

import fx
from fx import node
from json_text import write_json
from whirls import lifted

OUTPUT = 'powers'

SKILLS = {  # the text id of the name; the description has the next one
    'LaserBeam': 63000,
    'LiftObjects': 63002,
    'Tornado': 63004,
    'LightningBeam': 63006,
    'FrostBeam': 63008,
    'PlasmaBeam': 63010,
    'LifeDrain': 63012,
    'FrostBomb': 63014,
    'IceArrows': 63016,
    'FreezingMine': 63018,
    'HellGate': 63020,
    'GroundSlam': 63022,
    'ShockWave': 63024,
    'Teleport': 63026,
    'Shield': 63028,
    'Healing': 63030,
    'ThrowObject': 63032,
    'CatchAndThrow': 63034,
    'CatchAndFight': 63036,
}
STARTERS = list(SKILLS)[:3]  # what a new profile has, in the order of its buttons

# Values of the hero's "MagicShield" parameter
SHIELD, PUSH, SUMMON, POINT, RAISE, CALL_DOWN, VORTEX, CLAW, HEAL, TOSS, BURST, VANISH, SLAM = (
    1,
    3,
    6,
    7,
    9,
    11,
    12,
    14,
    17,
    19,
    20,
    21,
    22,
)

DRIVING = (
    'Car Bike Bicycle Gyroboard Skateboard Unicycle Helicopter Tank Mech Airplane Glider Mount Transformer Animal Drone Ship'
).split()
HANDS_BUSY = DRIVING + ['Climb', 'Rope', 'Swim']
OFF_THE_GROUND = HANDS_BUSY + ['Fly', 'Glide']
WORLD = ['Default', 'Impact', 'Enemy', 'Climbable', 'Ground', 'NotClimb']
FROST = 'Assets/templates/overlays/frost.blueprint.json'
KINEMATIC = {'m_IsKinematic': True, 'm_UsesGravity': False, 'm_IsInterpolated': False}

records, skills = [], {}


def clips(*names):
    return fx.clips(*(f'powers/{name}' for name in names))


IMPACTS = {
    'HumanImpacts': clips('body_impact_1', 'body_impact_2'),
    'VehicleImpacts': clips('vehicle_impact_1', 'vehicle_impact_2'),
    'Throws': clips('throw'),
}


def shape(mesh, material=None, size=1, **more):
    return fx.model(f'Assets/meshes/powers.glb#{mesh}', material, size, **{'name': mesh.lower(), **more})


def glass(name, color, **values):
    return fx.glow_material(f'powers/materials/{name}', color, **values)


def spin(degrees_a_second):
    return {'RotateObject': {'axis': [0, 1, 0], 'rate': degrees_a_second}}


def effect(name, comment, seconds, *layers, components=None):
    root = fx.effect(*layers, components={**fx.gameplay_effect(seconds), **(components or {})})
    return fx.save(f'powers/templates/{name}', comment, root)


def percent(attribute, *values):
    return [{'Attribute': attribute, 'Value': value, 'IsPercentual': True} for value in values]


def absolute(attribute, *values):
    return [{'Attribute': attribute, 'Value': value} for value in values]


def stronger(attribute):
    return percent(attribute, 0, 25, 60)


def cheaper(attribute):
    return percent(attribute, 0, 15, 35)


def power(name, kind, fields, *layers, sound=None, loop=None, components=None, levels=(), cost=0, pose=0, **record):
    """Writes the template of the class `kind` and notes its record. `levels` has one row for each attribute."""
    own = {**fields, **({'ActivationSound': clips(sound)[0]} if sound else {})}
    source = fx.source(f'powers/{loop}' if loop else None, loops=bool(loop))
    root = fx.effect(*layers, components={kind: own, 'AudioSource': source, **(components or {})})
    defaults = {'disableWeaponWhileUsing': True, 'restrictedRunningModes': HANDS_BUSY, 'minEnergyRequired': cost}
    records.append(
        {
            'id': f'Ability.{name}',
            'icon': f'Assets/abilities/icons/{name}.asset',
            'blueprintRef': fx.save(f'powers/templates/{name}', '', root),
            'energyCost': cost,
            'animationParameter': pose,
            **defaults,
            **record,
        }
    )
    skills[name] = [{'Data': list(level)} for level in zip(*levels)] or [{'Data': []}]


HELD = dict(isButtonPress=True, consumeEnergyWhenActive=True, minEnergyRequired=5, reuseTime=0.3)
AIMED = dict(useTargetPosition=True, maxRange=35)
PASSIVE = dict(isPassive=True, disableWeaponWhileUsing=False, restrictedRunningModes=DRIVING)


# ---- beams

BEAM_BASE = 6  # its length is this and its square, which the range attributes raise
BEAM_RANGE = BEAM_BASE + BEAM_BASE**2  # metres


def ray(kind, fields=None, *layers, width=0.5):
    """The trigger that deals a beam's damage. Its own body keeps it from counting as a part of the hero."""
    box = {'m_IsTrigger': True, 'm_Size': [width, width, BEAM_RANGE], 'm_Center': [0, 0, BEAM_RANGE / 2]}
    return node(
        'ray', {kind: fields or {}, 'BoxCollider': box, 'Body': KINEMATIC}, *layers, layer='IgnoreRaycast', active=False
    )


def beam(name, trigger, *looks, loop, sound='cast', damage, cost=16, attributes=None):
    fields, levels = {'controlledObject': '#looks'}, []
    if attributes:
        fields.update(
            {
                f'{what}Modifier': attributes + suffix
                for what, suffix in (('damage', 'Damage'), ('range', 'Range'), ('energy', 'EnergyCost'))
            }
        )
        levels = [
            stronger(attributes + 'Damage'),
            cheaper(attributes + 'EnergyCost'),
            percent(attributes + 'Range', 0, 25, 50),
        ]
    looks = node('looks', None, *looks, active=False)
    power(
        name,
        'AbilityBeam',
        fields,
        trigger,
        looks,
        sound=sound,
        loop=loop,
        levels=levels,
        cost=cost,
        baseDamage=damage,
        maxRange=BEAM_BASE,
        **HELD,
    )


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


def beams(crystal):
    beam(
        'LaserBeam',
        ray('LaserBeam'),
        fx.beam(0.4, 'laser', overlay='Assets/templates/overlays/embers.blueprint.json'),
        loop='laser_loop',
        damage=3,
        attributes='LaserBeam',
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
    impact = node(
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
        node('bolt', {'LightningBeam': bolt}),
        impact,
        fx.glow(0.8, 'electric'),
        fx.arcs(1.1),
        loop='electric_loop',
        sound='zap',
        damage=2.4,
        attributes='LightningBeam',
    )

    frost_hit = [
        fx.smoke(0.9, 'steam', rate=14, seconds=0.8, alpha=0.5),
        fx.debris(color='ice', shape='Shard', speed=4, rate=16),
    ]
    beam(
        'FrostBeam',
        ray('FrostBeam', {'frostEffect': crystal}, width=0.8),
        fx.beam(0.45, 'ice', overlay=FROST, hit=frost_hit),
        along(fx.motes, color='white', shape='flake', size=0.35, rate=70, Angle=4),
        loop='frost_loop',
        sound='ice_crack',
        damage=1,
        cost=14,
        attributes='FrostBeam',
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
        damage=6,
        cost=28,
        attributes='PlasmaBeam',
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
        damage=1.4,
    )


def laser_eyes():
    eyes = [fx.beam(0.09, 'laser', name=name, at=(x, 0, 0)) for name, x in (('left', -0.036), ('right', 0.036))]
    trigger = {**ray('LaserBeam', {'Damage': 4}, width=0.4), 'active': True}
    laser = node(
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


# ---- ice


def blast(force, name='blast', **fields):
    return node(
        name, {'ProgressiveExplosion': {'Force': force, 'Speed': 18, 'IsAllowedDetectFragmentablePart': True, **fields}}
    )


def ice_spikes(radius, count, height):
    """Crystals that stand out of the ground within a circle, leaning outwards."""
    return [
        shape(
            'IceSpike',
            None,
            height * (0.7 + 0.3 * (n % 3)),
            name='spike',
            rotation=(18 + 9 * (n % 4), n * 137.5, 0),
            at=ring_point(n * 137.5, radius * ((n + 1) / count) ** 0.5),
        )
        for n in range(count)
    ]


def ring_point(degrees, radius):
    return (radius * math.sin(math.radians(degrees)), -0.1, radius * math.cos(math.radians(degrees)))


def frost_burst(radius):
    return [
        fx.flash(radius * 1.5, 'ice', 0.2),
        fx.shock_ring(radius, 'ice'),
        fx.dust_ring(radius, 'steam'),
        fx.debris(24, radius * 2, 'ice', 0.35, 'Shard', up=True),
        fx.motes(radius * 0.6, 'white', 40, 0.35, 'flake', 1.8, at=(0, 1, 0)),
        fx.decal(radius * 1.8, 'splat', fx.rgba('#d6f1ff', 0.85)),
    ]


def crystal_prison():
    seconds = 4
    root = {
        'base': 'Assets/templates/status/ice.blueprint.json',
        'components': {**fx.gameplay_effect(seconds + 0.3), 'IceCrystalAbilityEffect': {'duration': seconds}},
        'children': fx.children(
            fx.sound('powers/ice_crack'),
            fx.smoke(0.8, 'steam', 6, 1, 0.5, at=(0, 0.6, 0)),
            fx.debris(16, 5, 'ice', 0.3, 'Shard', 0.3, up=True, Delay=seconds - 0.05, at=(0, 1, 0)),
        ),
    }
    return fx.save(
        'powers/templates/IceCrystal', 'Holds somebody for a few seconds, and kills him when it bursts.', root
    )


def ice(crystal):
    ball = {
        'Body': {'m_Mass': 40, 'm_Detection': 'Continuous'},
        'SphereCollider': {'m_Radius': 0.6},
        'CollisionMonitor': {'layerMask': WORLD},
    }
    sphere = node(
        'sphere',
        ball,
        shape('IceBall', size=1.7),
        fx.trail(0.9, 'ice', 0.4),
        fx.motes(0.7, 'white', shape='flake', size=0.3, rate=30, name='flakes'),
        at=(0, 5, 0),
    )
    burst = node(
        'burst',
        None,
        frost_burst(5),
        fx.sprouting('spikes', 2, 2.9, ice_spikes(2.6, 12, 1.8)),
        fx.sound('powers/ice_burst'),
        fx.shake(0.8),
        active=False,
    )
    power(
        'FrostBomb',
        'AbilityFrostBomb',
        {'sphere': '#sphere', 'explosion': '#blast/ProgressiveExplosion', 'm_BurstEffect': '#burst'},
        sphere,
        burst,
        blast(70),
        sound='whoosh',
        levels=[stronger('FrostBombDamage'), cheaper('FrostBombEnergyCost')],
        cost=30,
        pose=CALL_DOWN,
        baseDamage=150,
        radius=5,
        duration=3.5,
        reuseTime=3,
        **AIMED,
    )

    shattering = {
        '_particleDeadWithPos': [
            {'call': '#splinters.SetPosition'},
            {'call': '#splinters/Particles.Emit', 'argument': 2},
        ]
    }
    arrows = fx.particles(
        'arrows',
        color='#3f9fe8',
        other='#8fd6ff',
        rate=70,
        Loops=False,
        Duration=2,
        Source='Cone',
        Angle=4,
        Radius=2.5,
        Speed=13,
        Size=0.3,
        Lifetime=0.8,
        Facing='Along',
        Stretch=0.12,
        Look=fx.look('shard', False),
        Collides=True,
        CollidesWith=WORLD,
        LostOnHit=1,
        rotation=(90, 0, 0),
        components={'CollisionMonitor': {'layerMask': WORLD}, 'ParticleSystemActions': {'on': shattering}},
    )
    splinters = fx.debris(0, 4, 'ice', 0.22, 'Shard', 0.5, name='splinters', up=True, Collides=False)
    landing = {
        **blast(25),
        'position': [0, -5, 0],
        'active': False,
        'children': fx.children(
            ice_spikes(2.8, 22, 0.9),
            fx.smoke(1.4, 'steam', rate=8, alpha=0.4, Radius=2),
            fx.decal(7, 'splat', fx.rgba('#d6f1ff', 0.8)),
        ),
    }
    cloud = fx.smoke(
        2.6, '#b7d4e6', rate=14, seconds=1, Radius=2, Speed=0, Wind=[0, 0, 0], Loops=False, Duration=2, name='cloud'
    )
    power(
        'IceArrows',
        'AbilityIceArrows',
        {'hitSounds': clips('ice_crack')},
        arrows,
        splinters,
        cloud,
        landing,
        sound='whoosh',
        levels=[stronger('IceArrowsDamage'), cheaper('IceArrowsEnergyCost')],
        cost=25,
        pose=POINT,
        baseDamage=130,
        radius=4,
        duration=3.2,
        reuseTime=2,
        **AIMED,
    )

    mine = {
        'frozenEffect': crystal,
        'effectBlueprint': FROST,
        'explosion': '#blast/ProgressiveExplosion',
        'core': '#mine',
    }
    dome = shape('Sphere', glass('frost_dome', 'ice', alpha=0.18, rim=0.9), (10, 4, 10))
    power(
        'FreezingMine',
        'AbilityFreezingMine',
        mine,
        shape('Mine', size=1.6),
        dome,
        frost_burst(5),
        fx.glow(1.5, 'ice', at=(0, 0.8, 0)),
        {**blast(0, Damage=1, ExplodeOnActiation=True, IsAllowedDetectFragmentablePart=False), 'active': False},
        sound='ice_burst',
        levels=[cheaper('FreezingMineEnergyCost')],
        cost=35,
        pose=TOSS,
        radius=5,
        duration=5,
        reuseTime=4,
        **AIMED,
    )

    standing = dict(Source='Circle', Radius=0.6, Thickness=0.2, Gravity=0, Spin=0, Collides=False)
    road = effect(
        'FrostRoadTrail',
        'The ice that a sprinting hero leaves behind.',
        0,
        fx.particles(
            'sheet',
            color=fx.rgba('#bfeaff', 0.75),
            other=fx.rgba('white', 0.75),
            per_metre=3,
            Source='Point',
            Speed=0,
            Size=[1.1, 1.5],
            Lifetime=2.5,
            Facing='Ground',
            Look=fx.look('splat', lit=0.6),
            ColorOverLife=fx.FADE_OUT,
            at=(0, -0.06, 0),
        ),
        fx.motes(0.5, 'white', shape='flake', size=0.24, per_metre=3),
        fx.debris(0, 0, 'ice', 0.45, 'Shard', 2, per_metre=2, name='crystals', up=True, **standing),
    )
    power('FrostRoad', 'AbilityFrostRoad', {'effectBlueprint': road, 'minSpeed': 1.5}, useParent=True, **PASSIVE)

    power(
        'FrozenSpikes',
        'AbilityFrozenSpikes',
        {},
        frost_burst(5),
        fx.sprouting('spikes', 2.5, 3.2, ice_spikes(4.2, 30, 2.2)[4:]),
        sound='ice_burst',
        components=blast(90)['components'],
        baseDamage=120,
        radius=5,
        duration=2.5,
        reuseTime=20,
        **PASSIVE,
    )


# ---- fire, blasts and helps


def hell_gate():
    lava = fx.emissive_material('powers/materials/lava', '#ff5a14', 2.2)
    pentagram = node(
        'pentagram',
        None,
        shape('HellRing', size=5.5),
        shape('Disc', fx.emissive_material('powers/materials/pit', '#260606', 1), 5.2, at=(0, 0.03, 0)),
        shape('Runes', lava, 4.8, at=(0, 0.06, 0), components=spin(25)),
        fx.light('fire', 5, 12, at=(0, 1, 0)),
        active=False,
    )
    column = shape(
        'Column',
        glass('fire_column', 'fire', alpha=0.35, noise=0.9, flow=(0, -4, 0), scale=1),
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
    mouth = node(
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
        node('roar', {'AudioSource': fx.source('powers/fire_loop', loops=True)}),
    ]
    power(
        'HellGate',
        'AbilityHellGate',
        {},
        node('gate', {'HellGate': gate, 'AudioSource': fx.source()}, *layers, active=False),
        sound='fire_burst',
        levels=[stronger('HellGateDamagePower')],
        cost=45,
        pose=RAISE,
        baseDamage=80,
        duration=7.6,
        reuseTime=4,
        useParent=True,
    )


def blasts():
    slabs = [
        shape(
            'Spike', None, (2.2, 0.8 + 0.3 * (n % 3), 1.4), rotation=(38, angle, 0), at=ring_point(angle, 3.2 + n % 2)
        )
        for n, angle in enumerate(range(0, 360, 20))
    ]
    slam = effect(
        'GroundSlamEffect',
        'Cracks and dust around a fist that hit the ground.',
        2.5,
        fx.dust_ring(6),
        fx.shock_ring(6, 'amber'),
        fx.debris(22, 9, 'slate', 0.35, up=True, Radius=1.5),
        shape('Crater', size=0.9, components={'DisableShadowsOnAwake': {}}),
        fx.sprouting('slabs', 1.4, 3.1, slabs),
        fx.flash(3, 'amber', at=(0, 0.3, 0)),
    )
    power(
        'GroundSlam',
        'AbilityGroundSlam',
        {'effectBlueprint': slam},
        blast(90, Radius=6, Damage=110, VerticalOffset=-3),
        fx.shake(1.1),
        sound='rock_impact',
        cost=20,
        pose=SLAM,
        duration=1,
        castTime=0.6,
        reuseTime=2,
        isMovementBlocked=True,
        restrictedRunningModes=OFF_THE_GROUND,
    )

    front = dict(
        Source='Point',
        Speed=0,
        Size=17,
        Lifetime=0.5,
        SizeOverLife=[[0, 0.05, 2.4, 2.4], [1, 1, 0.1, 0.1]],
        ColorOverLife=fx.FADE_OUT,
    )
    pressure = glass('pressure', '#5f9dff', alpha=0.55, additive=0.2, rim=0.8, noise=0.5, scale=0.8)
    wave = effect(
        'ShockWaveEffect',
        'Rings of pressure that race outwards.',
        1.5,
        [fx.shock_ring(9, 'electric', 0.5, Delay=0.09 * n, at=(0, 0.2 + 0.6 * n, 0)) for n in range(3)],
        fx.particles('front', 1, Shape=fx.mesh('Sphere'), materials=[pressure], at=(0, 1, 0), **front),
        fx.dust_ring(9, 'steam', 30),
        fx.arcs(4.5, rate=0, count=4, Lifetime=0.35, at=(0, 1.1, 0)),
        fx.sparks(60, 16, 'electric', 0.08, Source='Circle', Gravity=0, up=True, at=(0, 1, 0)),
    )
    power(
        'ShockWave',
        'AbilityShockWave',
        {'effectBlueprint': wave},
        blast(170, Radius=9, Damage=45),
        fx.shake(0.6),
        sound='shockwave',
        cost=25,
        pose=BURST,
        duration=1,
        castTime=0.6,
        reuseTime=3,
        useParent=True,
    )

    hole = effect(
        'TeleportEffect',
        'Where the hero vanishes, and where he appears.',
        1.4,
        shape(
            'Runes', fx.emissive_material('powers/materials/rift', 'plasma'), 3, at=(0, 0.05, 0), components=spin(180)
        ),
        shape('Column', glass('rift_column', 'void', alpha=0.4, noise=0.9, flow=(0, -5, 0)), (1.6, 3.2, 1.6)),
        fx.vortex(1.6, 'plasma', 90, up=True, at=(0, 1, 0)),
        fx.flash(4, 'plasma', 0.25, at=(0, 1, 0)),
        fx.shock_ring(4, 'plasma'),
        components={'FallThroughHoleTrigger': {}},
    )
    power(
        'Teleport',
        'AbilityTeleport',
        {'effectBlueprint': hole},
        blast(70, Radius=4, Damage=40),
        sound='teleport',
        cost=20,
        pose=VANISH,
        duration=1.2,
        castTime=0.5,
        reuseTime=1.5,
        useTargetPosition=True,
        maxRange=45,
        restrictedRunningModes=OFF_THE_GROUND,
    )


def helps():
    bubble = glass('shield', '#4fc3ff', alpha=0.3, rim=0.95, noise=0.3)
    rings = [
        shape(
            'Ring',
            fx.emissive_material('powers/materials/shield_ring', '#8fe0ff'),
            2.65,
            at=(0, 1, 0),
            rotation=(tilt, 0, 0),
            components=spin(140),
        )
        for tilt in (25, -25)
    ]
    power(
        'Shield',
        'AbilityShieldBarrier',
        {},
        shape('Sphere', bubble, 2.6, at=(0, 1, 0)),
        rings,
        sound='shield',
        levels=[cheaper('ShieldBarrierEnergyCost')],
        cost=9,
        pose=SHIELD,
        minEnergyRequired=20,
        consumeEnergyWhenActive=True,
        isManualDeactivation=True,
        reuseTime=2,
        useParent=True,
    )

    dome = node('Effect', None, shape('Sphere', glass('absorb_shield', 'amber', alpha=0.3, rim=0.95), 2), at=(0, 1, 0))
    power(
        'AbsorbShield',
        'AbilityAbsorbShield',
        {'Radius': 3},
        dome,
        sound='shield',
        duration=10,
        reuseTime=10,
        useParent=True,
        disableWeaponWhileUsing=False,
    )

    aura = node(
        'aura',
        None,
        shape(
            'Runes', fx.emissive_material('powers/materials/heal', 'heal'), 2.6, at=(0, 0.05, 0), components=spin(50)
        ),
        shape('Column', glass('heal_column', 'heal', alpha=0.2, noise=0.8, flow=(0, -1.5, 0)), (1.7, 2.3, 1.7)),
        fx.motes(0.8, 'heal', size=0.3, rate=35, at=(0, 0.8, 0), Wind=[0, 1.2, 0]),
        fx.light('heal', 2, 5, at=(0, 1, 0)),
        active=False,
    )
    power(
        'Healing',
        'AbilitySpellContinous',
        {'effectBlueprint': '#aura', 'audioLoop': clips('heal_loop')[0], 'baseHealingPower': 40},
        aura,
        sound='cast',
        levels=[stronger('HealingPower'), cheaper('HealingEnergyCost')],
        cost=20,
        pose=HEAL,
        useParent=True,
        **HELD,
    )


# ---- gravity


def gravity():
    violet = '#a98bff'
    runes = fx.emissive_material('powers/materials/gravity', violet, 1.6)
    field = node(
        'field',
        None,
        shape('Runes', runes, 26, at=(0, 0.05, 0), components=spin(8)),
        shape(
            'Disc',
            glass('gravity_floor', violet, alpha=0.3, additive=0.2, rim=0, noise=0.5, scale=0.4),
            26,
            at=(0, 0.03, 0),
        ),
        shape('Runes', runes, 4, name='innerRunes', at=(0, 0.06, 0), components=spin(-60)),
        fx.shock_ring(14, violet, 0.6),
        fx.shock_ring(13, violet, 2, name='rising', rate=1, Wind=[0, 3, 0], SizeOverLife=[[0, 1], [1, 1]]),
        fx.sound('powers/hover_loop', loops=True),
        fx.particles(
            'streaks',
            color=violet,
            other='white',
            rate=90,
            Source='Circle',
            Radius=13,
            Speed=0,
            Gravity=-0.5,
            Size=[0.08, 0.16],
            Lifetime=1.8,
            Facing='Along',
            Stretch=0.25,
            Look=fx.look('Disc', brightness=1.8),
            ColorOverLife=fx.FADE_IN_OUT,
            up=True,
        ),
        fx.debris(
            0,
            0,
            'slate',
            0.25,
            seconds=3,
            rate=14,
            Source='Circle',
            Radius=11,
            Gravity=-0.06,
            Collides=False,
            Spin=[-60, 60],
            up=True,
        ),
    )
    power(
        'LiftObjects',
        'AbilityLiftObjects',
        {'m_Effect': '#field', 'sounds': IMPACTS, 'humanForceMultiplier': 0.9, 'vehicleForceMultiplier': 1.2},
        field,
        sound='rumble',
        levels=[cheaper('AntigravitationAOEEnergyCost')],
        cost=30,
        pose=SUMMON,
        radius=14,
        duration=6,
        reuseTime=3,
        isManualDeactivation=True,
        useParent=True,
    )

    grasp = node(
        'grasp',
        None,
        shape('Sphere', glass('grasp', violet, alpha=0.6, rim=0.8), 2.8),
        [shape('Ring', runes, 3.2, rotation=(tilt, 0, 20), components=spin(220)) for tilt in (35, -35)],
        fx.arcs(3.5, violet),
        fx.vortex(2, violet, 70, 0.3),
        fx.sound('powers/hover_loop', loops=True),
        active=False,
    )
    power(
        'ThrowObject',
        'AbilityThrowObject',
        {'m_Effect': '#grasp', 'sounds': IMPACTS, 'humanLiftForceMultiplier': 0.9},
        grasp,
        sound='grip',
        levels=[cheaper('AntigravitationEnergyCost')],
        cost=20,
        pose=CLAW,
        radius=25,
        maxRange=35,
        duration=8,
        reuseTime=1,
        isManualDeactivation=True,
        useParent=True,
    )

    wind = [
        shape(
            'Funnel',
            glass(
                f'tornado_{n}',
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
            (('#3a404d', 1, (12, 14, 12), 400), ('#77808f', 0.6, (16, 13, 16), 250))
        )
    ]
    swirl = dict(up=True, Source='Circle', Speed=0, Orbit=260, IsLocal=True, Drag=0)
    forces = {'rotateForceRatio': 17, 'humanTornadoLift': 57, 'vehicleTornadoLift': 56}
    funnel = fx.effect(
        wind,
        shape('Gusts', None, (15, 13, 15), components=spin(-520) | {'DisableShadowsOnAwake': {}}),
        shape('Cloud', None, 19, at=(0, 13, 0), components=spin(-70)),
        fx.smoke(3.6, 'dust*0.75', rate=22, seconds=1.4, alpha=0.75, Radius=3, Wind=[0, 0.6, 0], name='skirt', **swirl),
        fx.debris(0, 0, 'bark', 0.4, seconds=3, rate=20, Radius=4, Gravity=0, Wind=[0, 4, 0], Collides=False, **swirl),
        fx.sound('powers/wind_loop', 90, True),
        layer='IgnoreRaycast',
        components={
            'Tornado': forces,
            'Storm': {},
            'Body': KINEMATIC,
            'CapsuleCollider': {'m_IsTrigger': True, 'm_Height': 36, 'm_Center': [0, 6, 0]},
        },
    )
    fields = {
        'sounds': IMPACTS,
        'tornadoTemplate': fx.save('powers/templates/TornadoFunnel', 'Captures what comes near.', funnel),
        'maxDistance': 18,
        **lifted('Tornado'),
    }
    power(
        'Tornado',
        'AbilityTornado',
        fields,
        sound='whoosh',
        levels=[stronger('TornadoDamage'), cheaper('TornadoEnergyCost')],
        cost=50,
        pose=VORTEX,
        baseDamage=70,
        radius=8,
        duration=8,
        castTime=0.9,
        useParent=True,
        **AIMED,
    )


# ---- catching


def catching():
    dust = node('dust', None, fx.smoke(1.2, 'dust', 10), fx.debris(12, 5, 'bark', up=True), active=False)
    smash = fx.effect(
        fx.dust_ring(6, Delay=0.3),
        fx.shock_ring(6, Delay=0.3),
        fx.debris(18, 9, 'slate', 0.3, up=True, Delay=0.3),
        fx.shake(0.8),
        components=fx.pooled(5),
    )
    controller = {
        'ThrowFightController': {
            'audioSource': '#/AudioSource',
            'attackSwings': clips('whoosh'),
            'attackHits': clips('rock_impact'),
            'attackHumanHits': IMPACTS['HumanImpacts'],
            'takeBody': clips('grip'),
            'takeUpToHead': clips('vehicle_impact_1'),
            'rippedOff': clips('stones_fall'),
            'sounds': IMPACTS,
            'layerMaskAll': ['Default', 'Impact', 'Enemy', 'NotClimb', 'NPC'],
            'gripHeightToPlayer': [0, 0.7, 0],
            'defaultOverHeadToSpinePosition': [0, 0.95, 0],
            'defaultBothHandPosition': [0, 0, -0.35],
            'defaultBothHandRotation': [90, 0, 0],
            'glass': glass('lifted', '#2f6fc0', alpha=0.45, additive=0, brightness=1, rim=0.4, noise=0),
            'dissolveColor': [4, 1.4, 0.3, 1],
            'smokeParticles': '#dust',
            'hitParticlesBlueprint': fx.save(
                'powers/templates/ClubSmash', 'Where a swung pole or tree comes down.', smash
            ),
        }
    }
    common = dict(
        components=controller,
        useAttackButton=True,
        isManualDeactivation=True,
        restrictedRunningModes=OFF_THE_GROUND + ['Grenade'],
    )
    power(
        'CatchAndThrow',
        'AbilityCatchAndThrowObject',
        {},
        dust,
        cost=15,
        reuseTime=0.5,
        useTargetPosition=True,
        maxRange=50,
        levels=[absolute('CatchAndThrowPower', 2.5, 3.5, 5), cheaper('CatchAndThrowEnergyCost')],
        **common,
    )
    power(
        'CatchAndFight',
        'AbilityCatchAndFight',
        {},
        dust,
        cost=10,
        reuseTime=1.1,
        consumeEnergyOnAttackButton=True,
        levels=[
            absolute('CatchAndFightMaxHits', 3, 5, 8),
            percent('CatchAndFightDamagePower', 40, 70, 100),
            absolute('CatchAndFightDistance', 6, 8, 10),
        ],
        **common,
    )


def stone():
    solid = fx.write(
        'powers/materials/stone.material',
        '',
        {'shader': 'Dissolve', 'values': {'_Color': fx.rgba('#8c8a85'), '_VertexColor': 0, '_Cutoff': 0}},
    )
    petrify = {
        'frozenWaitTime': 3,
        'stoneMaterial': solid,
        'transparentMat': glass('nothing', 'black', alpha=0, rim=0),
        'freezeFX': '#freeze',
        'shatterFX': '#shatter',
    }
    layers = [
        node('freeze', None, fx.smoke(0.5, 'dust', 14), active=False),
        node(
            'shatter',
            None,
            fx.debris(40, 2.5, '#8c8a85', 0.22),
            fx.smoke(0.7, 'dust', 12, name='cloud'),
            fx.sound('powers/stones_fall'),
            active=False,
        ),
    ]
    fx.save(
        'powers/templates/StoneEffect',
        'Hangs under a body that can be turned to stone.',
        fx.effect(*layers, components={'TurnableToStone': petrify, 'AudioSource': fx.source('powers/petrify')}),
    )


def write_catalogues():
    icons = {record['id']: record['icon'] for record in records}
    items = [
        {
            'id': f'Skill.{name}',
            'icon': icons[f'Ability.{name}'],
            'nameID': text,
            'descriptionID': text + 1,
            'isAbility': True,
            'abilityID': f'Ability.{name}',
            'levels': skills[name],
        }
        for name, text in SKILLS.items()
    ]
    offered = [{'skillID': f'Skill.{name}', **({'level': 1} if name in STARTERS else {})} for name in SKILLS]
    for catalogue, value in (
        ('AbilitySettings', {'items': records}),
        ('SkillSettings', {'items': items}),
        ('Vandrel', {'skills': {'skills': offered}}),
    ):
        write_json(
            f'{fx.CONTENT}/Settings/{catalogue}.asset.d/powers.json',
            'Generated by tools/content/powers/catalogue.py.',
            value,
        )


if __name__ == '__main__':
    prison = crystal_prison()
    beams(prison)
    ice(prison)
    for family in (laser_eyes, hell_gate, blasts, helps, gravity, catching, stone, write_catalogues):
        family()
