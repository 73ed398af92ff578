"""Templates and settings of the three bosses, and their arenas."""
import math

import fx
from bosses.bodies import ROAR_SECONDS, TAIL_BONES
from bosses.moveset import animator, any_of, beyond, charge, cooldown, hit, magic, negated, power, rule, tails, within
from confetti import PAPER, scraps
from firearms.kit import damage
from lighting import STREET_LAMP, contact_shadow
from world import sites

OUTPUT = 'bosses'

ZONE = 'IgnoreRaycast'  # the layer of triggers
AT_THE_ARENA = within(60)
HOME_GROUND = 0b1100111101  # the areas where a boss walks: not into town, nor from the desert to the farm


def blow(name, force, direction=(0, 0.7, 1)):
    """Settings that a hit copies onto the boss's blow point."""
    fields = {
        'Force': force,
        'HitDirection': direction,
        'IsAllowedDetectVegetation': True,
        'IsAllowedDetectFragmentablePart': True,
    }
    return fx.save(f'bosses/blows/{name}', '', fx.effect(components={'BossAreaDamage': fields}))


# Far enough that he is up again before it is there
SWIPE, SLAM, RAM, SNAP = blow('swipe', 10), blow('slam', 10, (0, 1, 0.8)), blow('ram', 10), blow('snap', 0.5)


def sphere(name, radius, components, **placing):
    return fx.node(
        name, {'SphereCollider': {'m_Radius': radius, 'm_IsTrigger': True}, **components}, layer=ZONE, **placing
    )


def weapon(name, at, projectile, sound, *layers):
    fields = {
        'm_WeaponSettingsID': f'Weapon.{name}',
        'm_ProjectileBlueprintRef': projectile,
        'm_AttackSound': fx.clips(sound)[0],
    }
    return fx.node('weapon', {'ProjectileWeapon': fields, 'AudioSource': fx.source(reach=90)}, *layers, at=at)


def projectile(name, color, **impact):
    ball = fx.model('Ball', fx.emissive_material(f'bosses/{name}', color), 0.7)
    moving = {'MovingProjectile': {'m_ignoreOwner': True, **impact}}
    layers = ball, fx.trail(0.8, color, 0.3), fx.glow(2.2, color)
    return fx.save(
        f'bosses/{name}',
        '',
        fx.effect(*layers, components=moving | {'StepSmoother': {}}, layer='Bullet', tag='Bullet', active=False),
    )


def weapon_records():
    for name, hurts, speed in (
        ('BossFireball', damage(160, 500, 'Explosion', ai=30, blast=(2, 100)), 14),
        ('BossSpit', damage(80, 900, 'Acid', ai=15), 22),
    ):
        ammo = {'m_IsInfinite': True}
        yield {
            'id': f'Weapon.{name}',
            'm_WeaponDamage': hurts,
            'm_Range': 120,
            'm_AttackSpeed': 0.1,
            'm_ProjectileSpeed': speed,
            'm_AmmoSettings': ammo,
        }


def ability_records():
    dome = {
        'base': 'Assets/powers/templates/AbsorbShield.blueprint.json',
        'components': {'AbilityAbsorbShield': {'Radius': 4.2}},
    }
    # It rises into place, so that there is a second to step back.
    hole = {
        'BoxCollider': {'m_Size': [1.6, 1.6, 1], 'm_IsTrigger': True},
        'FallThroughHoleTrigger': {'GroundRaycastMask': ['Ground'], 'Shaft': '#dry'},
    }
    opening = fx.node(
        'opening',
        {'TentacleEffect': {'m_Length': 4.5, 'm_GrowSpeed': 4}},
        fx.node('hole', hole, at=(0, 0, 4), layer=ZONE),
        at=(0, -4, 0),
        up=True,
    )
    # Whoever falls in sees a dark shaft, and not the arena from below; above him the daylight grows small. He dies just
    # above its floor.
    deadly = {'BoxCollider': {'m_Size': [60, 4, 60], 'm_IsTrigger': True}, 'DeadTrigger': {}}
    # The sea's water reaches below the land: whoever fell in would swim there.
    dry = {'BoxCollider': {'m_Size': [60, 16, 60], 'm_IsTrigger': True}, 'WaterBlocker': {}}
    dark = {'shader': 'Dissolve', 'values': {'_Color': [0, 0, 0, 1], '_EdgeColor': [0, 0, 0], '_Cutoff': 0}}
    shaft = fx.write('bosses/shaft.material', '', dark)
    pit = fx.effect(
        fx.model('Ball', shaft, 90, name='shaft', at=(0, -47.5, 0)),
        fx.model(
            'Assets/meshes/powers.glb#Disc',
            fx.emissive_material('bosses/daylight', 'sky', 1),
            3,
            name='daylight',
            at=(0, -4.5, 0),
            rotation=(180, 0, 0),
        ),
        fx.model(
            'Assets/meshes/powers.glb#Disc', fx.emissive_material('bosses/pit', 'black', 0.1), 3.2, at=(0, 0.08, 0)
        ),
        fx.model('Assets/meshes/powers.glb#Crater', size=1.1, name='rim'),
        fx.dust_ring(5, 'sand'),
        fx.debris(18, 9, 'sand*0.7', 0.5, up=True),
        fx.motes(1.2, 'acid', rate=12, Source='Circle', up=True),
        opening,
        fx.node('deadly', deadly, at=(0, -12, 0), layer=ZONE),
        fx.node('dry', dry, at=(0, -8, 0), tag='UnderwaterBlocker', layer='Water', active=False),
        fx.node('floor', {'BoxCollider': {'m_Size': [60, 1, 60]}}, at=(0, -16, 0), layer='NotClimb'),
        components=fx.gameplay_effect(7),
        layer=ZONE,
    )
    burrow = {
        'effectBlueprint': fx.save('bosses/pit', 'Whoever steps in falls out of the world.', pit),
        'ActivationSound': fx.clips('powers/rumble')[0],
    }
    blast = lambda force, hurts: {'blast': {'components': {'ProgressiveExplosion': {'Force': force, 'Damage': hurts}}}}
    tunnel = {
        'base': 'Assets/powers/templates/Teleport.blueprint.json',
        'components': {'AbilityTeleport': burrow},
        'changes': blast(28, 90),
    }
    wave = {'base': 'Assets/powers/templates/ShockWave.blueprint.json', 'changes': blast(60, 130)}
    return [
        {
            'id': 'Ability.BossShield',
            'blueprintRef': fx.save('bosses/shield', '', dome),
            'duration': 5,
            'reuseTime': 3,
            'useParent': True,
        },
        {
            'id': 'Ability.BossShockWave',
            'blueprintRef': fx.save('bosses/shock_wave', '', wave),
            'duration': 1,
            'castTime': 0.6,
            'reuseTime': 3,
        },
        {
            'id': 'Ability.BossBurrow',
            'blueprintRef': fx.save('bosses/burrow', '', tunnel),
            'duration': 1.5,
            'castTime': 0.5,
            'reuseTime': 3,
        },
    ]


def warning(attack, sound, seconds=1, place='Boss', size=None, shapes=(), alphas=(), **placing):
    """Announces an attack by a sound, and a red mark on the ground that fills up until the blow falls."""
    record = {'Attack': attack, 'Sound': fx.clips(f'powers/{sound}')[0], 'Seconds': seconds}
    if not size:
        return None, record
    filling, rim = (
        fx.node(
            attack + part,
            {
                'Decal': {
                    'm_Size': [*size, 1],
                    'm_Color': [1, 0.16, 0.08, alpha],
                    'm_IsProjected': False,
                    'm_Look': fx.look(shape),
                }
            },
            rotation=(90, 0, 0),
            **placing,
        )
        for part, shape, alpha in zip(('Fill', 'Rim'), shapes, alphas)
    )
    mark = fx.node(attack + 'Mark', None, fx.node(attack + 'Filling', None, filling), rim, active=False)
    return mark, record | {'Mark': f'#{attack}Mark', 'Place': place}


def ring(attack, sound, seconds, radius, place='Boss'):
    """For what strikes all around. One under its target stays with him until the launch."""
    return warning(attack, sound, seconds, place, (2 * radius, 2 * radius), ('Disc', 'ring'), (0.45, 0.9))


def lane(attack, sound, seconds, width, length):
    """For what comes straight at its target. It turns with him until the launch: then he steps aside."""
    size, middle = (width, length), (0, 0, length / 2)
    return warning(attack, sound, seconds, 'Way', size, ('Full', 'Full'), (0.35, 0.2), at=middle)


def shield():
    """For a while it lets nothing through to whoever keeps firing."""
    return power(
        'Shield',
        'Ability.BossShield',
        'Self',
        [cooldown(12)],
        forced=[rule('BeingAttacked')],
        wait=0,
        wind_up=0.6,
    )


def remains(name):
    """It bursts. What the crab has eaten rains down."""
    color, chips = {'crab': ('sand', 'sand*0.7'), 'golem': ('slate', 'slate'), 'bull': ('ember', 'ink')}[name]
    rain = dict(Gravity=0.8, Radius=2, Angle=25, seconds=4, SizeOverLife=[[0, 1], [0.9, 1], [1, 0]], up=True)
    thing = lambda name, shape, count, speed, size=1, **more: fx.debris(
        count, speed, 'white', size, f'Assets/{shape}', name=name, **rain, **more
    )
    eaten = (
        thing('bus', 'vehicles/meshes/bus.glb#Body', 1, 11),
        thing('signs', 'meshes/props.glb#RoadSign', 0, 12, rate=2.5, Loops=False, Duration=2),
        thing('lunch', 'quests/props/props.glb#Lunch', 1, 9, 1.8),
    )
    effect = fx.effect(
        fx.spray(rate=170, speed=13, color=color, size=0.5, seconds=2, name='fountain', up=True, Angle=14, Radius=1.4, Loops=False, Duration=2.2),
        fx.dust_ring(12, 'sand', 40),
        fx.debris(40, 13, chips, 0.5, up=True),
        *(eaten if name == 'crab' else ()),
        fx.shake(1.4, 1.6, 90),
        fx.sound('powers/rock_impact', 140),
        components=fx.pooled(7),
    )  # fmt: skip
    return fx.save(f'bosses/{name}_remains', '', effect)


def boss(
    name,
    color,
    controller,
    size,
    reach,
    warnings,
    *layers,
    components=None,
    charge_layers=(),
    changes=None,
):
    """`size` is the body's width, height and length; `reach` how far ahead its blows land, and their radius.

    They also meet whoever stands as far aside as it strikes without turning first: 37 degrees, at its attack range.
    """
    own = lambda cry: [f'Assets/bosses/sounds/{name}_{cry}.ogg']
    sounds = {
        'Roars': own('roar'),
        'Attacks': own('attack'),
        'Deaths': own('death'),
        'Steps': ['Assets/bosses/sounds/step.ogg'],
        'Charges': ['Assets/bosses/sounds/step.ogg'],
        'Magics': fx.clips('powers/whoosh'),
        'Castings': fx.clips('powers/charge'),
        'EatingSounds': fx.clips('powers/bite'),
        'SpittingSounds': fx.clips('powers/acid_splash'),
    }
    impact = fx.effect(
        fx.dust_ring(reach[1] * 1.3, at=(0, -1.5, 0)),
        fx.debris(10, 6, 'slate', 0.25, up=True, at=(0, -1.5, 0)),
        fx.shake(0.7, 0.4),
        fx.sound('powers/rock_impact'),
        components=fx.pooled(2),
    )
    ai = {
        'impactEffect': fx.save(f'bosses/{name}_impact', '', impact),
        'areaDamagePoint': '#blow/BossAreaDamage',
        'chargeAreaDamagePoint': '#ram/BossAreaDamage',
        'castingEffectsParent': '#casting',
        'chargeEffectsParent': '#charging',
        'selfAbilityPosition': '#',
    }
    if any(layer['name'] == 'weapon' for layer in layers):
        ai['weapon'] = '#weapon/ProjectileWeapon'
    width, height, length = size
    shared = {
        'Boss': {'targetPosition': '#heart', 'raycastStart': '#eyes', 'sounds': sounds, 'm_Remains': remains(name)},
        'BossAIController': ai,
        'BossAbilityManager': {},
        'BossWarnings': {'Warnings': [record for _, record in warnings]},
        'Animator': {'m_Controller': controller, 'm_HasRootMotion': False},
        'AudioSource': fx.source(reach=140),
        'BoxCollider': {'m_Center': [0, height / 2, 0], 'm_Size': size, 'm_Surface': {'friction': 0.05}},
        'Body': {'m_Mass': 6000, 'm_Frozen': ['Rotation'], 'm_IsWalker': True, 'm_IsKinematic': True},
        'NavAgent': {
            'm_Radius': width / 2,
            'm_Height': height,
            'm_Acceleration': 14,
            'm_AngularSpeed': 200,
            'm_Priority': 0,
            'm_Areas': HOME_GROUND,
        },
        'Health': {},
        'HitZone': {},
        'AgentHitZoneManager': {},
        'GivesWay': {},
        **contact_shadow('figure', m_Size=[1.6 * width, 1.6 * length]),
    }
    quiet = dict(PlaysByItself=False)
    wind_up = fx.vortex(3.5, color, 110, 0.5, up=True, at=(0, height * 0.6, 0), **quiet), fx.shock_ring(
        5, color, 0.6, rate=3, **quiet
    )
    children = [
        fx.node('heart', at=(0, height * 0.6, 0)),
        fx.node('eyes', at=(0, 1.5, 0)),
        fx.node('blow', {'BossAreaDamage': {}}, at=(0, 0.7, reach[0]), scale=[reach[1]] * 3),
        fx.node('ram', {'BossAreaDamage': {}}, at=(0, 0.2, length / 2 + 0.3), scale=[2.2] * 3),
        fx.node('casting', None, *wind_up),
        fx.node('charging', None, *charge_layers),
        [mark for mark, _ in warnings if mark],
        sphere('fear', 30, {'FearZone': {}}),
        sphere('victims', 7, {'NearbyVictimsDetector': {}}),
        sphere(
            'wrecker',
            max(width, length) / 2 + 0.6,
            {'DestroyBreakablesTrigger': {'burnVegetation': color == 'fire'}},
            at=(0, 1, 0),
        ),
    ]
    root = fx.effect(
        *children,
        *layers,
        components=shared | (components or {}),
        base=f'Assets/bosses/meshes/{name}.glb',
        tag='Boss',
        layer='Enemy',
    )
    return fx.save(f'bosses/{name}', '', root | ({'changes': changes} if changes else {}))


def tail(number, side):
    fields = {'MouthPosition': '#mouth', 'AnimatorLayerIndex': number + 1}
    return fx.node(
        f'tail{number}',
        {'BossTailController': fields},
        base='Assets/bosses/tail.blueprint.json',
        at=(side * 0.9, 2.6, -1.3),
        rotation=(0, 0, -side * 16),
    )


def tail_template():
    tip = f'Tail{TAIL_BONES - 1}'
    chain = {
        'm_Root': '#mesh#Tail0',
        'm_Tip': f'#mesh#{tip}',
        'm_Target': '#IkTarget',
        'm_Stiffness': 50,
        'm_Damping': 6,
    }
    mesh = fx.node(
        'mesh',
        {'Animator': None, 'BoneChain': chain},
        base='Assets/bosses/meshes/crab_tail.glb',
        changes={tip: {'children': {'grip': {}}}},
    )
    grab = {
        'IkTarget': '#IkTarget',
        'SnappedBonePosition': '#grip',
        'ReachZone': '#/BoxCollider',
        'SnapAudio': fx.clips('powers/tentacle_whip')[0],
        'MoveToMouthDuration': 0.9,
        'EatingDuration': 0.9,
        'DamageAmount': 80,
        'HealAmount': 25,
        'SpitOutForce': 35,
        'VehicleThrowForce': 1.2,
    }
    components = {
        'BossTailController': grab,
        'ClipPlayer': {'m_StartsByItself': False},
        'BoxCollider': {'m_Center': [0, -1, 2.5], 'm_Size': [8, 7, 8], 'm_IsTrigger': True},
        'AudioSource': fx.source(reach=80),
    }
    changes = {'IkTarget': {'scale': [1.8] * 3, 'components': {'BossAreaDamage': {}}}}
    fx.save(
        'bosses/tail',
        '',
        fx.effect(
            mesh, components=components, base='Assets/bosses/meshes/tail_target.glb', layer=ZONE, changes=changes
        ),
    )


def crab():
    spray = [{'type': 'BossAcidCannonBehaviour'}]
    specials = [
        tails(
            'Grab',
            [rule('TailsSpecialAttack'), cooldown(30)],
            forced=[within(6)],
            wait=3.5,
            SnapHitType=hit(5, 9, SNAP),
        ),
        magic(
            'AcidSpray',
            'AcidCannon',
            [rule('Raycast'), within(26), cooldown(36)],
            forced=[beyond(7)],
            priority=1,
            wait=3.5,
            CastCount=4,
            FireRate=0.4,
            PredictTargetPosition=False,
            wind_up=1.3,
            also=spray,
        ),
        power(
            'Burrow',
            'Ability.BossBurrow',
            'ClosestNavmeshPoint',
            [rule('Navmeshable'), rule('OnlyPlayer'), beyond(7), AT_THE_ARENA, cooldown(12)],
            forced=[beyond(20, 'NavmeshDistance')],
            priority=1,
            wait=3,
            Spread=4,
        ),
        # For whoever keeps out of reach: in the air, in armour, behind a wall of cars
        magic(
            'Spit',
            'Projectiles',
            [
                rule('Raycast'),
                any_of(beyond(14), negated(rule('Navmeshable')), rule('TargetInMilitaryVehicle')),
                within(80),
                cooldown(6),
            ],
            forced=[any_of(beyond(27), negated(rule('Navmeshable')), rule('TargetInMilitaryVehicle'))],
            priority=1,
            wait=2.5,
            CastCount=3,
            FireRate=0.4,
            PredictTargetPosition=False,
            wind_up=0.8,
        ),
        magic('Threat', 'TailAttack', [rule('BeingAttacked'), beyond(10), cooldown(20)], wait=0, wind_up=0.6),
    ]
    controller = animator('crab', 2.2 / 3, [hit(40, 50, SLAM), hit(30, 40, SWIPE)], specials, tail_count=2)
    jet = fx.spray(
        rate=160,
        speed=27,
        color='acid',
        size=0.3,
        seconds=1,
        name='jet',
        Angle=5,
        Gravity=0.3,
        PlaysByItself=False,
        rotation=(-8, 0, 0),
    )
    cannon = {
        'waterFlowParticles': '#jet/Particles',
        'MaxDistance': 26,
        'layerMask': ['Player', 'Enemy', 'Impact', 'Ground'],
        'owner': '#',
    }
    spit = projectile('spit', 'acid', m_CustomImpactEffect='Assets/templates/impacts/acid.blueprint.json')
    tail_template()
    warnings = (
        ring('Grab', 'tentacle_whip', 1.2, 7.5),
        lane('AcidSpray', 'acid_splash', 1.7, 3, 17),
        ring('Burrow', 'rumble', 1.8, 5, 'Target'),
    )
    # Where the tails rise: a thrown car would slide over the flat shell and on.
    stems = {'BoxCollider': {'m_Center': [0, 4.8, -3.4], 'm_Size': [3.6, 3.6, 1]}, 'HitZone': {}}
    return boss(
        'crab', 'acid', controller, [4.2, 3.1, 4], (4, 3.8), warnings,
        fx.node('stems', stems, layer='Enemy'),
        fx.node('mouth', None, scraps('blood', PAPER[0], 40, 4, 0.12, PlaysByItself=False), at=(0, 2, 3)),
        weapon('BossSpit', (0, 2, 2.8), spit, 'powers/acid_splash', fx.node('cannon', {'BossAcidCannon': cannon}, jet)),
        tail(0, 1), tail(1, -1),
        components={'BossTailsManager': {'eatingBloodParticles': '#blood/Particles'}},
    )  # fmt: skip


def golem():
    out_of_reach = any_of(
        rule('PlayerClimbing'), negated(rule('Navmeshable')), rule('TargetInMilitaryVehicle'), beyond(20)
    )
    specials = [
        shield(),
        power(
            'Meteors',
            'Ability.MeteorAI',
            'Target',
            [beyond(12), AT_THE_ARENA, cooldown(9)],
            3,
            forced=[out_of_reach],
            priority=1,
            wait=3.5,
            wind_up=1.3,
            Spread=13,  # a blast reaches 7 metres, so that some miss him
        ),
        # So long that whoever lies is up again: stone would kill him at once.
        power('Petrify', 'Ability.TurnToStone', 'Self', [within(9), cooldown(15)], wait=2, wind_up=3.4),
        power(
            'ShockWave',
            'Ability.BossShockWave',
            'Self',
            [rule('AbilityActive'), within(8), cooldown(14)],
            wait=3.5,
            wind_up=1.2,
        ),
    ]
    controller = animator('golem', 0.45, [hit(110, 140, SLAM), hit(90, 115, SWIPE)], specials)
    warnings = (
        ring('Petrify', 'curse', 3.7, 10),
        ring('ShockWave', 'charge', 1.5, 9),
        warning('Meteors', 'thunder'),
        warning('Shield', 'shield'),
    )
    return boss('golem', 'violet', controller, [3.2, 5.4, 2.2], (3, 2.7), warnings, components={'GolemBoss': {}})


def bull():
    dash = dict(ChargeHitType=hit(120, 150, RAM), ChargeHitFrequency=0.05, wait=5)
    specials = [
        charge(
            'Stampede',
            [rule('Raycast'), rule('Navmeshable'), beyond(10), cooldown(11)],
            forced=[within(32, 'NavmeshDistance')],
            MaxChargeTime=1.9,
            ChargeVelocityForce=15,
            ChargeYvelocity=1.5,
            **dash,
        ),
        charge(
            'Pounce',
            [beyond(6), within(18), cooldown(13)],
            'jump',
            wind_up=0.7,
            MaxChargeTime=1.25,
            ChargeVelocityForce=11,
            ChargeYvelocity=6,
            **dash,
        ),
        magic(
            'Fireballs',
            'Projectiles',
            [rule('Raycast'), beyond(7), AT_THE_ARENA, cooldown(10)],
            forced=[any_of(beyond(25), rule('PlayerClimbing'))],
            priority=1,
            wait=3,
            CastCount=2,
            FireRate=0.4,
            PredictTargetPosition=False,  # whoever runs gets away
        ),
    ]
    controller = animator('bull', 2.5 / 4, [hit(38, 50, SWIPE), hit(46, 60, SLAM)], specials)
    wake = fx.fire(2.2, rate=90, at=(0, 0.6, 0), PlaysByItself=False), fx.trail(2.4, 'fire', 0.5, at=(0, 2.6, 0))
    mane = {'Chest': {'children': fx.children(fx.fire(1.3, name='mane', rate=25, at=(0, 1.3, -0.3)))}}
    fireball = projectile(
        'fireball', 'fire', m_ExplosionBlueprintRef='Assets/templates/explosions/small.blueprint.json'
    )
    mouth = weapon('BossFireball', (0, 2.2, 3.4), fireball, 'powers/fire_burst')
    warnings = (
        lane('Stampede', 'rumble', 1.3, 5, 30),
        ring('Pounce', 'leap', 1, 3.5, 'Target'),
        ring('Fireballs', 'fire_burst', 1.2, 3, 'Target'),
    )
    return boss('bull', 'fire', controller, [2, 3.4, 4.6], (2.8, 3), warnings, mouth, charge_layers=wake, changes=mane)


# id: template, colour, health, walking and running speed, attack range, money
BOSSES = {  # the texts are his name and his challenge
    'karcinomorph': ((73020, 73023), crab, 'acid', 6000, 2.2, 3, 6, 600),
    'golem': ((73021, 73024), golem, 'violet', 6000, 1.8, 4.8, 4.2, 850),
    'cinderbull': ((73022, 73025), bull, 'fire', 6500, 2.5, 4, 4.6, 700),
}


def boss_records():
    for name, ((text, _), template, _, health, walk, run, reach, _) in BOSSES.items():
        address = template()
        yield {
            'id': name,
            'nameID': text,
            'blueprint': address,
            'blueprintReference': address,
            'health': health,
            'walkSpeed': walk,
            'runSpeed': run,
            'attackRange': reach,
            'expPerKill': 1500,
            'tankDamageReductionPercentage': 8,  # a fight takes its time, whatever he fires from
            'specialAttackCheck_FrequencyMin': 5,  # it rests before the next
            'specialAttackCheck_FrequencyMax': 7,
        }


def altars(place):
    """`place` gives the position of each by its number. The skull hangs outside the ring, where one has the boss before him."""
    outside = 1.3
    for number, (name, ((_, challenge), _, color, *_, money)) in enumerate(BOSSES.items()):
        zone = {
            'BossID': name,
            'MoneyReward': money,
            'ExperienceReward': money * 3 // 4,
            'icon': 'Assets/map/icons/sprites/Boss.asset',
            'titleID': challenge,
        }
        skull = fx.model(
            'Assets/meshes/powers.glb#Skull',
            size=0.7,
            name=f'{name}Skull',
            at=(0, 1.6, -outside),
            components={'RotateObject': {'axis': [0, 1, 0], 'rate': 60}},
        )
        offer = fx.node(
            f'{name}Zone',
            {'SpawnBossTriggerZone': zone},
            skull,
            fx.glow(2.4, color, name=f'{name}Glow', at=(0, 1.6, -outside)),
            at=(0, 0, outside),
        )
        solid = {'BoxCollider': {'m_Center': [0, 0.6, 0], 'm_Size': [1, 1.2, 1], 'm_Sight': 'Fades'}}
        yield fx.node(f'{name}Altar', solid, offer, base='Assets/bosses/meshes/arena.glb#Altar', at=place(number))


def spawn_point(**placing):
    shot = {
        'pointA': '#shotStart',
        'pointB': '#shotEnd',
        'LookAtTarget': '#shotTarget',
        'animationCurve': [[0, 0], [1, 1]],
        'Duration': ROAR_SECONDS - 0.2,
        'PlayOnEnable': False,
        'on': {'OnAnimationFinished': [{'call': '#spawn/BossSpawnPoint.EndSpawning'}]},
    }
    quiet = dict(PlaysByItself=False)
    return fx.node(
        'spawn', {'BossSpawnPoint': {'BossPreviewAnimation': '#spawn/CameraSimpleLerp'}, 'CameraSimpleLerp': shot},
        fx.node('shotStart', at=(9, 1, 11)), fx.node('shotEnd', at=(-5, 3, 15)), fx.node('shotTarget', at=(0, 3, 0)),
        fx.dust_ring(8, **quiet), fx.debris(24, 11, 'slate', 0.4, up=True, **quiet), fx.shock_ring(9, 'ember', 1, rate=2, **quiet),
        **placing,
    )  # fmt: skip


def supplies():
    """What others have left behind, inside the stones."""
    for kind, item, places in (
        ('healbox', 'CollectableHealBoxItem', ((-34, 12), (34, -8), (-6, -35))),
        ('ammunition', 'CollectableGunLoad', ((-35, -6), (-20, -29), (20, -29), (35, 10))),
    ):
        for number, (x, z) in enumerate(places):
            stays = {item: {'autoDestroyTime': 0}}
            yield fx.node(f'{kind}{number + 1}', stays, base=fx.template(f'pickups/{kind}'), at=(x, 0.13, z))


def add_to_scene(scene, template, position, yaw=0):
    arena = {'base': template, 'position': position, 'rotation': [0, yaw, 0]}
    fragment = {'objects': {'scene': {'changes': {'director': {'children': {'bossArena': arena}}}}}}
    fx.write(f'scenes/{scene}.scene.json.d/bosses.json', '', fragment)


def arenas():
    ring = []
    for n in range(1, 16):  # the gap is the entrance
        angle = math.radians(n * 22.5)
        solid = {'BoxCollider': {'m_Center': [0, 3.9, 0], 'm_Size': [2.2, 7.8, 1.6]}}
        at = (42 * math.sin(angle), 0, 42 * math.cos(angle))
        ring.append(
            fx.node(
                f'menhir{n}',
                solid,
                base='Assets/bosses/meshes/arena.glb#Menhir',
                layer='Climbable',
                at=at,
                rotation=(0, n * 22.5 + 180, 0),
            )
        )
        if n % 2:
            ring.append(
                fx.node(
                    f'lamp{n}',
                    {'VoxelLight': STREET_LAMP | {'m_range': 60, 'm_angle': 1, 'm_strenght': 1.2, 'm_HasBulb': False}},
                    at=(at[0] * 0.97, 8.4, at[2] * 0.97),
                    rotation=(24, n * 22.5 + 180, 0),
                )
            )
    icon = {'MapIcon': {'m_icon': 'Assets/map/icons/Boss.asset'}}
    arena = fx.effect(
        spawn_point(), list(altars(lambda n: (7 * (n - 1), 0, 26))), ring, list(supplies()), components=icon
    )
    site = sites.SITES['boss_arena']
    add_to_scene('SmallCity (Simple)', fx.save('bosses/arena', '', arena), site.centre, site.yaw)
    exhibit = fx.effect(spawn_point(), list(altars(lambda n: (6 * (n - 1), 0, -16))))
    add_to_scene('ProvingGround', fx.save('bosses/exhibit', '', exhibit), (284, 20, 270))


if __name__ == '__main__':
    fx.write('Settings/BossSettings.asset.d/bosses.json', '', {'items': list(boss_records())})
    fx.write('Settings/WeaponSettings.asset.d/bosses.json', '', {'items': list(weapon_records())})
    fx.write('Settings/AbilitySettings.asset.d/bosses.json', '', {'items': ability_records()})
    arenas()
