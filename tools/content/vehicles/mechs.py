"""The templates of the mechs, and their shield and shock wave."""
import fx
from heavy_kit import *
from heavy_models import MECH_CABIN, MECH_JETS
from lighting import contact_shadow

OUTPUT = 'vehicles/heavy'

MASS = 3000
COLLIDERS = {'CapsuleCollider': capsule(1.05, 3.4, 1), 'BoxCollider': box_collider((0, 3.3, 0), (1.9, 1.5, 1.9))}
LEFT_ARM, RIGHT_ARM = (-1.55, 0.5, 0), (1.55, 0.5, 0)
POWERS = 'Assets/powers/templates/{}.blueprint.json'
JETPACK = {'LaunchForce': MASS * 11, 'UpForce': MASS * 9, 'DownForce': MASS * 9, 'MoveForce': MASS * 1.6}
JETPACK |= {
    'launchSound': clip('powers/fire_burst'),
    'activationSound': clip('guns/power_up'),
    'deactivationSound': clip('guns/power_down'),
}
ROLLER = {'m_MaxForwardSpeed': 18, 'm_ActivationDuration': 0.6, 'm_DeactivationDuration': 0.6}
ROLLER |= {'activationSound': clip('trucks/hydraulics_down'), 'deactivationSound': clip('trucks/hydraulics_up')}


def controller():
    clips = 'Assets/vehicles/heavy/JetMech.glb#'
    states = [
        state(
            'Walk',
            blend('speed', clips, idle=0, walk=1, run=2),
            to('Fly', 'jetpack'),
            to('Roll', 'roller', seconds=0.5),
            flow=0.15,
        ),
        state('Fly', clips + 'fly', to('Land', 'land', seconds=0.08), to('Walk', '!jetpack')),
        state('Land', clips + 'land', to('Walk', exitTime=0.8)),
        state('Roll', clips + 'roll', to('Walk', '!roller', seconds=0.5)),
    ]
    return animator('mech', {'Float': 'speed turn', 'Bool': 'land jetpack roller'}, states)


def jet_guns():
    gun = launcher('gun', 'TurretBarrels', GUN, 1.6, 'TurretBarrels', 1.4)
    return player_guns(gun, launcher('shell', 'TankCannon', CANNON, 2.4, 'TurretHorn', 1.3))


def roller_guns():
    gun = launcher('scatter', 'MechScatter', SCATTER, 1.6, 'TurretBarrels', 1.4)
    return player_guns(gun, launcher('grenades', 'MechGrenades', GRENADES, 2.4, 'TurretHorn', 1.3))


def player_guns(*primary):
    secondary = launcher('rockets', 'TurretPod', ROCKETS, 2.4, 'TurretPod', 1.4), launcher(
        'frost', 'TurretFreezer', FROST, 2.4, 'TurretFreezer', 1.4
    )
    return [
        weapon_list('rightArm', RIGHT_ARM, *primary, button='MechPrimaryAttack', swivel=60),
        weapon_list('leftArm', LEFT_ARM, *secondary, button='MechSecondaryAttack', swivel=60),
    ]


def army_guns():
    gun = launcher('gun', 'ArmyGun', ARMY_GUN, 1.6, 'TurretBarrels', 1.4)
    rockets = launcher('rockets', 'ArmyRockets', ARMY_ROCKETS, 2.4, 'TurretPod', 1.4)
    return [
        weapon_list('rightArm', RIGHT_ARM, gun),
        weapon_list('leftArm', LEFT_ARM, rockets),
        fx.node('eye', at=(0, 1.7, 0)),
    ]


def mech(name, guns, own, health=3500, speed=6.5, swivel=180):
    jets = [jet(at, 0.4) for at in MECH_JETS] if 'MechJetpack' in own else []
    rotator = {'MechCabinRotator': {'horizontalSpeed': 9, 'maxAngle': swivel, 'localVirtualTarget': '#aim'}}
    rotator['AudioSource'] = fx.source('vehicles/whine_loop', 30, loops=True, volume=0.12)
    cabin = mesh(f'{name}Cabin', 'cabin', guns, jets, components=rotator, at=MECH_CABIN)
    sounds = {
        field: f'#{field.lower()}/AudioSource' for field in ('Engine', 'FootSteps', 'LegMoves', 'Roller', 'Effects')
    }
    sounds |= {
        'FootStepClips': fx.clips('heavy/stomp_1', 'heavy/stomp_2'),
        'LegsMoveClips': fx.clips('heavy/servo_1', 'heavy/servo_2'),
    }
    players = sources(
        engine='heavy/reactor_loop', footsteps=None, legmoves=None, roller='heavy/tracks_loop', effects=None
    )
    falling = fx.node(
        'falling', None, fx.sparks(0, 7, 'electric', 0.07, rate=90, up=True), fx.glow(2.5, 'electric'), active=False
    )
    walk = {'MaxForwardSpeed': speed, 'WalkSoundInterval': 0.6, 'RunSoundInteval': 0.35, 'FallingEffect': '#falling'}
    walk |= {'ShockWaveSettingsID': 'Ability.MechShockWave', 'ShieldSettingsID': 'Ability.MechShield'}
    walk |= {'BoxCast': {'extents': [0.35, 0.05, 0.35]}}
    body = {'m_Mass': MASS, 'm_Frozen': 'Rotation', 'm_IsWalker': True, 'm_IsKinematic': 'NavAgent' in own}
    components = own | {'Body': body, 'Animator': {'m_Controller': controller(), 'm_HasRootMotion': False}} | COLLIDERS
    components |= hub('Mech', name, health, 11.5, 4.9) | {
        'MechManager': {},
        'MechController': walk,
        'DistantTankDestroyer': {},
    }
    components |= contact_shadow('figure', m_Size=[4.4, 3.6])
    components |= explosion(wreck('mech', COLLIDERS, charred('MechWreck', 'hull')))
    parts = (
        cabin,
        fx.node('aim'),
        fx.node('sounds', {'MechSounds': sounds}, players),
        falling,
        cabin_points(2, 3.4, 4.2),
    )
    return vehicle(f'heavy/{name}', components, *parts, base=f'Assets/vehicles/heavy/{name}.glb')


def abilities():
    look = fx.glow_material('vehicles/heavy/shield', 'electric', alpha=0.07, rim=0.9)
    dome = {'Effect': {'position': [0, 2.1, 0]}, 'sphere': {'components': {'MeshRenderer': {'m_Materials': [look]}}}}
    shield = save(
        'heavy/shield',
        base=POWERS.format('AbsorbShield'),
        changes=dome,
        components={'AbilityAbsorbShield': {'Radius': 2.7}},
    )
    records = [
        {'id': 'Ability.MechShield', 'icon': 'Assets/abilities/icons/AbsorbShield.asset', 'blueprintRef': shield},
        {
            'id': 'Ability.MechShockWave',
            'icon': 'Assets/abilities/icons/ShockWave.asset',
            'blueprintRef': POWERS.format('ShockWave'),
            'duration': 1,
        },
    ]
    fx.write('Settings/AbilitySettings.asset.d/mechs.json', '', {'items': records})


def main():
    abilities()
    pilot, big = {'PlayerMechController': {}}, {'subCategory': 'Heavy', 'isOversize': True, 'spawnRadiusAddition': -2}
    ai = {
        'MechAIController': {'raycastPosition': '#eye', 'weaponRange': 24},
        'MechJetpack': JETPACK,
        'DestroySceneling': {},
    }
    ai |= {'NavAgent': {'m_Radius': 1.2, 'm_Height': 4, 'm_Priority': 10}}
    mechs = [
        record('JetMech', 'Mech', mech('JetMech', jet_guns(), pilot | {'MechJetpack': JETPACK}), 180000, **big),
        record('RollerMech', 'Mech', mech('RollerMech', roller_guns(), pilot | {'MechRoller': ROLLER}), 150000, **big),
    ]
    army = mech('ArmyMech', army_guns(), ai, 2000, 5.5, 90)
    catalogue(
        'mechs',
        mechs=mechs,
        mechsAI=[record('ArmyMech', 'Mech', army, like='JetMech', isAIVehicle=True, isAirborneSpawn=True, **big)],
    )


if __name__ == '__main__':
    main()
