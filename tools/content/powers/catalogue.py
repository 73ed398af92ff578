"""All powers: their records, the skills that teach them and what a new profile knows."""
import os

import fx
from cast_layers import POSES
from json_text import write_json
from power_parts import BEAM_REACH

OUTPUT = 'Settings'

VEHICLES = (
    'Car Bike Bicycle Gyroboard Skateboard Unicycle Helicopter Tank Mech Airplane Glider Mount Transformer Animal Drone Ship'
).split()
HANDS_BUSY = VEHICLES + ['Climb', 'Rope', 'Swim']
OFF_THE_GROUND = HANDS_BUSY + ['Fly', 'Glide']

# What levels 1 to 3 give, in per cent. Each further point has to be felt at once.
STRONGER, WIDER, CHEAPER, LONGER, TIRELESS = (10, 50, 120), (5, 30, 60), (10, 35, 50), (10, 40, 80), (10, 25, 50)
# The grand powers begin as toys and end as storms. Those that only get cheaper wait for energy and not
# for a cooldown: at last they follow one after the other.
MIGHTIER, VASTER, OFTENER = (10, 100, 400), (10, 60, 140), (10, 35, 75)
ABSOLUTE = (
    'CatchAndThrowPower CatchAndFightMaxHits CatchAndFightDistance WormHoleTimeAction TentaclesEscapeRadius'.split()
)

CARRIED = {'useParent': True}
ON_FOOT = {'restrictedRunningModes': OFF_THE_GROUND}
PASSIVE = {'isPassive': True, 'disableWeaponWhileUsing': False, 'restrictedRunningModes': VEHICLES}
STOPPED = {'isManualDeactivation': True}  # by a second press
CATCHING = STOPPED | CARRIED | {'useAttackButton': True, 'restrictedRunningModes': OFF_THE_GROUND + ['Grenade']}


def aimed(reach):
    return {'useTargetPosition': True, 'maxRange': reach}


def needs(energy):
    """With less it doesn't start, and the button says so."""
    return {'minEnergyRequired': energy}


POSE = {None: 0, 'shield': 1, 'ground_punch': 2, 'slam': 22} | {clip: value for value, clip in POSES.items()}
HELD = needs(5) | {'isButtonPress': True, 'consumeEnergyWhenActive': True}
BEAM = HELD | {'maxRange': BEAM_REACH}

# name: (text id of its skill, whose description has the next one, or None for no skill; pose of cast_layers.py, energy, duration
# and cooldown in seconds, more of the record, attributes of the skill). Each family has a generator of its templates.
POWERS = {
    # beams
    'LaserBeam': (63000, None, 16, None, 0, {'baseDamage': 3} | BEAM, {'LaserBeamDamage': STRONGER, 'LaserBeamEnergyCost': CHEAPER, 'LaserBeamRange': LONGER}),
    'LightningBeam': (63006, None, 16, None, 0, {'baseDamage': 2.4} | BEAM, {'LightningBeamDamage': STRONGER, 'LightningBeamEnergyCost': CHEAPER, 'LightningBeamRange': LONGER}),
    'FrostBeam': (63008, None, 14, None, 0, {'baseDamage': 1} | BEAM, {'FrostBeamDamage': STRONGER, 'FrostBeamEnergyCost': CHEAPER, 'FrostBeamRange': LONGER}),
    'PlasmaBeam': (63010, None, 28, None, 0, {'baseDamage': 6} | BEAM, {'PlasmaBeamDamage': STRONGER, 'PlasmaBeamEnergyCost': CHEAPER, 'PlasmaBeamRange': LONGER}),
    'LifeDrain': (63012, None, 16, None, 0, {'baseDamage': 1.4} | BEAM, {'MaxEnergy': TIRELESS}),
    # ice
    'FrostBomb': (63014, 'call_down', 30, 3.5, 3, {'baseDamage': 85, 'radius': 5} | aimed(6) | needs(30), {'FrostBombDamage': STRONGER, 'FrostBombEnergyCost': CHEAPER}),
    'IceArrows': (63016, 'point', 25, 3.2, 2, {'baseDamage': 65, 'radius': 4.5} | aimed(6) | needs(25), {'IceArrowsDamage': STRONGER, 'IceArrowsEnergyCost': CHEAPER}),
    'FreezingMine': (63018, 'toss', 80, 4.6, 0.3, {'radius': 4} | aimed(6), {'FreezingMineEnergyCost': OFTENER}),
    'FrostRoad': (None, None, 0, None, None, PASSIVE | CARRIED, None),
    'FrozenSpikes': (None, None, 0, 2.5, 20, {'baseDamage': 80, 'radius': 5} | PASSIVE, None),
    # earth
    'GroundHit': (64000, 'ground_punch', 30, 2.5, 5, {'baseDamage': 60, 'radius': 8} | aimed(10) | CARRIED | ON_FOOT, {'GroundHitDamagePower': STRONGER, 'GroundHitRadius': WIDER}),
    'GroundSlam': (63022, 'slam', 20, 1, 2, {'castTime': 0.6} | ON_FOOT | needs(20), {'MaxEnergy': TIRELESS}),
    'Earthquake': (64002, 'stomp', 35, 4.5, 6, {'baseDamage': 45, 'radius': 6} | aimed(8) | ON_FOOT, {'EarthquakeDamagePower': MIGHTIER, 'EarthquakeRadius': VASTER}),
    'GroundBurst': (64004, 'raise', 35, 4.2, 6, {'baseDamage': 40} | aimed(8.5) | ON_FOOT, {'GroundBurstRadius': VASTER}),
    'GreatLeap': (64006, None, 30, 1.6, 6, {'baseDamage': 50, 'radius': 6} | CARRIED | ON_FOOT, {'GreatLeapDamagePower': MIGHTIER, 'GreatLeapRadius': VASTER}),
    'Golem': (64010, 'raise', 40, 5.2, 8, aimed(6), {'GolemRange': MIGHTIER}),
    'StoneFall': (64014, 'call_down', 75, 4, 0.3, {'baseDamage': 40} | aimed(8), {'StoneFallEnergyCost': OFTENER}),
    'FallingRock': (64026, 'call_down', 70, 3.8, 0.3, aimed(8), {'BlackHoleProjectileEnergyCost': OFTENER}),
    # fire
    'HellGate': (63020, 'raise', 45, 7.6, 4, {'baseDamage': 60} | aimed(12) | CARRIED | needs(45), {'HellGateDamagePower': MIGHTIER}),
    'Dragon': (64008, 'summon', 90, 7.2, 1, {'baseDamage': 100} | aimed(6), {'DragonDamage': STRONGER, 'MaxEnergy': TIRELESS}),
    'Meteor': (64012, 'call_down', 90, 5.5, 1, {'baseDamage': 60} | aimed(10), {'MaxEnergy': TIRELESS}),
    'MeteorAI': (None, None, 0, 5.5, 4, {'baseDamage': 65, 'icon': 'Assets/abilities/icons/Meteor.asset'}, None),
    'SkullDash': (64016, 'sweep', 20, 2, 1.5, {'baseDamage': 70} | aimed(60), {'SkullDashDamagePower': STRONGER, 'SkullDashEnergyCost': CHEAPER}),
    # water
    'WaterBending': (64018, 'water_form', 25, 3.5, 3, {'baseDamage': 150}, {'WaterBendingDamagePower': STRONGER, 'WaterBendingEnergyCost': CHEAPER}),
    'WaterSnake': (64020, 'whirl', 25, 3.2, 3, {'baseDamage': 35} | aimed(12), {'WaterSnakeDamagePower': STRONGER, 'WaterSnakeEnergyCost': CHEAPER}),
    'Shark': (64040, 'toss', 55, 3, 0.3, {}, {'SharkEnergyCost': OFTENER}),
    # storms
    'Tornado': (63004, 'vortex', 50, 8, None, {'baseDamage': 90, 'radius': 6, 'castTime': 0.9} | aimed(7) | CARRIED | needs(50), {'TornadoDamage': MIGHTIER, 'TornadoEnergyCost': CHEAPER}),
    'Storm': (64038, 'storm', 40, 7, 0, {'baseDamage': 1800, 'radius': 6, 'castTime': 0.8} | aimed(7), {'StormDamage': MIGHTIER, 'StormEnergyCost': CHEAPER}),
    # By itself, in the middle of a fight: seldom, as it leaves nobody on his feet to be hit
    'LightningStorm': (None, 'storm', 0, 1, 180, {'isPassive': True, 'radius': 2.5, 'castTime': 1, 'isMovementBlocked': True} | CARRIED | ON_FOOT, None),
    'ShockWave': (63024, 'burst', 25, 1, 3, {'castTime': 0.6} | CARRIED | needs(25), {'MaxEnergy': TIRELESS}),
    # gravity
    'LiftObjects': (63002, 'summon', 45, 6, 0.5, {'radius': 18} | STOPPED | CARRIED | needs(20), {'AntigravitationAOEEnergyCost': CHEAPER}),
    'ThrowObject': (63032, 'grip', 20, 8, 1, {'radius': 25, 'maxRange': 35} | STOPPED | CARRIED | needs(20), {'AntigravitationEnergyCost': CHEAPER}),
    'CatchAndThrow': (63034, None, 15, None, 0.5, CATCHING | aimed(50) | needs(15), {'CatchAndThrowPower': (2.5, 3.5, 5), 'CatchAndThrowEnergyCost': CHEAPER}),
    'CatchAndFight': (63036, None, 10, None, 1.1, CATCHING | {'consumeEnergyOnAttackButton': True} | needs(10), {'CatchAndFightMaxHits': (3, 5, 8), 'CatchAndFightDamagePower': (40, 70, 100), 'CatchAndFightDistance': (6, 8, 10)}),
    'ThrowingAxe': (64028, 'axe_throw', 8, 0, 0.2, CARRIED | ON_FOOT, {'ThrowingAxeDamage': (50, 70, 100)}),
    'BlackHole': (64022, 'vortex', 90, 3, 0.3, aimed(6), {'BlackHoleEnergyCost': OFTENER, 'AbilityRadiusModifier': VASTER}),
    'AcidSphere': (64024, 'push', 75, 5, 0.3, aimed(0), {'AcidSphereEnergyCost': OFTENER}),
    # travel
    'Teleport': (63026, 'vanish', 20, 1.2, 1.5, {'castTime': 0.5} | aimed(45) | ON_FOOT | needs(20), {'MaxEnergy': TIRELESS}),
    'WormHole': (64030, 'point', 90, 0, 45, aimed(10) | ON_FOOT, {'WormHoleTimeAction': (10, 20, 45)}),
    'Hook': (64042, 'point', 8, 0.4, 0.1, {}, {'HookEnergyCost': CHEAPER, 'EnergyRegeneration': TIRELESS}),
    'Portal': (64044, 'point', 10, 0.4, 0.1, {}, {'PortalEnergyCost': CHEAPER, 'EnergyRegeneration': TIRELESS}),
    # magic
    'Shield': (63028, 'shield', 9, None, 2, {'consumeEnergyWhenActive': True} | STOPPED | CARRIED | needs(20), {'ShieldBarrierEnergyCost': CHEAPER}),
    'AbsorbShield': (None, None, 0, 10, 10, {'disableWeaponWhileUsing': False} | CARRIED, None),
    'Healing': (63030, 'heal', 20, None, 0.3, HELD | CARRIED, {'HealingPower': STRONGER, 'HealingEnergyCost': CHEAPER}),
    'ToxicFart': (64032, 'fart', 15, 5, 3, ON_FOOT, {'ToxicFartDistance': WIDER}),
    'RemoteAttack': (64034, 'grip', 20, 1.8, 0, {'baseDamage': 60, 'radius': 20} | CARRIED, {'VoodooHitDamagePower': STRONGER}),
    'Voodoo': (64036, 'voodoo', 30, 2.9, 0, {'baseDamage': 30, 'radius': 22, 'castTime': 2.7} | CARRIED, {'VoodooHitDamagePower': STRONGER, 'VoodooHitDamageDistance': WIDER}),
    'TurnToStone': (None, None, 0, 1, 8, {'baseDamage': 140, 'radius': 10}, None),
    # exoskeletons
    'TentaclesEscape': (64046, None, 0, 10, 0, {'id': 'Ability.Tentacles.Escape', 'disableWeaponWhileUsing': False, 'restrictedRunningModes': []} | CARRIED, {'TentaclesEscapeRadius': (4, 5.5, 7)}),
}  # fmt: skip
# They stand at the end of the skills screen, in this order
GRAND = (
    'Teleport Shark GroundBurst Dragon GreatLeap Earthquake WaterSnake FreezingMine Golem ToxicFart Meteor StoneFall '
    'BlackHole LifeDrain HellGate Voodoo Storm Portal FallingRock RemoteAttack WormHole AcidSphere PlasmaBeam'
).split()
FIRST = 'Tornado'
KNOWN = 'LaserBeam', 'LiftObjects'  # to a new profile


def templates():
    """Their addresses by name. They stand in two folders."""
    folders = 'powers/templates', 'abilities/spells'
    files = [f'{folder}/{file.name}' for folder in folders for file in os.scandir(f'{fx.CONTENT}/{folder}')]
    return {
        os.path.basename(file).split('.')[0]: f'Assets/{file}' for file in files if file.endswith('.blueprint.json')
    }


def record(name, template, pose, energy, duration, cooldown, more):
    timing = {'duration': duration, 'reuseTime': cooldown}
    return {
        'id': f'Ability.{name}',
        'icon': f'Assets/abilities/icons/{name}.asset',
        'blueprintRef': template,
        'animationParameter': POSE[pose],
        'energyCost': energy,
        **{key: seconds for key, seconds in timing.items() if seconds is not None},
        'disableWeaponWhileUsing': True,
        'restrictedRunningModes': HANDS_BUSY,
    } | more


def skill(name, ability, text, attributes):
    levels = [
        {
            'Data': [
                {'Attribute': key, 'Value': values[n], 'IsPercentual': key not in ABSOLUTE}
                for key, values in attributes.items()
            ]
        }
        for n in range(3)
    ]
    return {
        'id': f'Skill.{name}',
        'icon': ability['icon'],
        'nameID': text,
        'descriptionID': text + 1,
        'isAbility': True,
        'abilityID': ability['id'],
        'levels': levels,
    }


if __name__ == '__main__':
    found = templates()
    records = {name: record(name, found[name], *row[1:-1]) for name, row in POWERS.items()}
    taught = sorted((row[0], name) for name, row in POWERS.items() if row[0])
    # Newcomers open the list for their first power, and a hasty press learns the one on top
    taught.sort(key=lambda row: -2 if row[1] == FIRST else GRAND.index(row[1]) if row[1] in GRAND else -1)
    skills = [skill(name, records[name], text, POWERS[name][-1]) for text, name in taught]
    learnable = [{'skillID': f'Skill.{name}', **({'level': 1} if name in KNOWN else {})} for _, name in taught]
    for file, value in (
        ('AbilitySettings', {'items': list(records.values())}),
        ('SkillSettings', {'items': skills}),
        ('Vandrel', {'skills': {'skills': learnable}}),
    ):
        path = f'{fx.CONTENT}/Settings/{file}.asset.d/powers.json'
        write_json(path, 'Generated by tools/content/powers/catalogue.py.', value)
