"""The templates and catalogue records of helicopters, airplanes and the glider."""
import math

import fx
from aircraft_models import BLUR_STEPS, MAIN_ROTOR, TAIL_ROTOR, WHEELS
from blasts.thrown_meshes import save_clips
from driver_collider import DRIVER_COLLIDER, driver
from firearms import shots
from firearms.kit import damage
from lighting import contact_shadow
from vehicle_prices import vehicle_prices

OUTPUT = 'vehicles/air'

FOLDER = 'Assets/vehicles/air/'
BLUR = FOLDER + 'blur.material'
BLUR_PICTURES = [f'{FOLDER}blur_{step}.png' for step in range(BLUR_STEPS)]
BURNED = 'Assets/vehicles/materials/burned.material'
FIRE = 'Assets/vehicles/effects/fire_{}.blueprint.json'
SMOOTH = {'friction': 0.25}
# Boxes as (centre, size)
HELICOPTER_HULL = [((0, 1.15, 0.45), (2, 2.3, 3.5)), ((0, 1.9, -3.4), (0.5, 0.7, 4.2))]
AIRPLANE_HULL = [((0, 1.45, -0.4), (1.3, 1.5, 7.2)), ((0, 1.1, 0), (9, 0.3, 1.8))]
POLICE_WEAPONS = {  # id: the turret weapon that lends its icon and name, text, damage
    'PoliceHelicopterGun': ('TurretBarrels', 60053, damage(8, 8, ai=8)),
    'PoliceHelicopterRockets': ('TurretPod', 60054, damage(30, 120, 'Explosion', ai=30)),
}

mesh = fx.pieces(f'{OUTPUT}/aircraft.glb')
save = fx.saver(OUTPUT)


def hull(boxes):
    names = ['BoxCollider', 'BoxCollider 2']
    return {
        name: {'m_Center': centre, 'm_Size': size, 'm_Surface': SMOOTH} for name, (centre, size) in zip(names, boxes)
    }


def blur(name, radius, components=None, **placing):
    look = {'MeshRenderer': {'m_Materials': [BLUR], 'm_CastsShadows': False}, **(components or {})}
    return mesh('Blur', name, components=look, scale=[radius] * 3, **placing)


def burned(piece):
    """The blast, and the charred hull that burns on."""
    model = mesh(piece, 'charred', components={'MeshRenderer': {'m_Materials': [BURNED, BURNED, BURNED]}})
    blast = fx.node('blast', None, fx.blast(7), fx.sound('blasts/explosion_3', 200), at=(0, 1.2, 0))
    return [model, blast, fx.node('wreckFire', base=FIRE.format('large'), at=(0, 1.8, 0))]


def seat(at, handle, middle, reach):
    """He steps out to the handle, but boards from any side: within `reach` of the hull's middle."""
    x, y, z = handle
    trigger = {'SphereCollider': {'m_Center': [-x, 0.9 - y, middle - z], 'm_Radius': reach, 'm_IsTrigger': True}}
    return [
        fx.node('seat', None, driver(-at[1], 0.6), at=at),
        fx.node('handle', trigger, at=handle, tag='HandleTrigger', layer='IgnoreRaycast'),
    ]


def hub(kind, id, **more):
    fields = {
        'type': kind,
        'vehicleID': id,
        'sitPoint': '#seat',
        'handleTrigger': '#handle',
        'cameraTarget': '#camera',
    } | DRIVER_COLLIDER
    manager = {f'{kind.lower()}Manager': f'#/{kind}Manager'}
    return {'VehicleComponents': fields | manager | more, 'VehicleHitZoneManager': {}, 'VehicleHitZone': {}}


# ---- weapons

GUN = {
    'Missile': shots.template('projectiles/ray_shot'),
    'Muzzle': 'Assets/weapons/effects/turret_flash.blueprint.json',
    'SoundGun': [shots.clip('mounted_gun')],
    'FireRate': 0.04,
    'Spread': 1.2,
}
ROCKETS = {
    'Missile': 'Assets/weapons/effects/turret_missile.blueprint.json',
    'Muzzle': 'Assets/weapons/effects/turret_fire.blueprint.json',
    'SoundGun': [shots.clip('Rpg')],
    'FireRate': 0.5,
    'Spread': 0.5,
}


def mount(name, model, fields, at, weapon=None, button=None, kind='Helicopter'):
    """A weapon on a pivot: the player's when it has a button, else the AI's."""
    launcher = {'m_WeaponSettingsID': f'Weapon.{weapon or model}', 'MissileOuter': [f'#{name}Muzzle']}
    launcher |= {
        'InfinityAmmo': True,
        'AmmoReserve': 0,
        'isAutomat': True,
        'MuzzleLifeTime': 0.3,
        'ShowHUD': False,
    } | fields
    parts = shots.part(model, name=f'{name}Model', size=0.7), fx.node(
        f'{name}Muzzle', at=(0, 0, 2.2 if fields['Missile'] != GUN['Missile'] else 0.8)
    )
    gun = fx.node(f'{name}Launcher', {'WeaponLauncher': launcher, 'AudioSource': fx.source(None, 160)}, *parts)
    components = {'WeaponController': {'TargetTag': ['Enemy', 'Car'] if button else ['Player']}}
    if button:
        components['PlayerGunHandle'] = {
            'buttonName': button,
            'VehicleType': kind,
            'limitFixAngle': True,
            'maxFixAngle': 70,
        }
    return fx.node(name, components, gun, at=at)


GUN_PLACE = (0, 0.38, 1.9)
POD_PLACES = {'leftPod': (-1.5, 0.9, -0.1), 'rightPod': (1.5, 0.9, -0.1)}


# ---- helicopters


def rotors(has_blades):
    """The blades are shown at rest; a helicopter that never rests has only the discs."""
    made = []
    for name, at, radius, tilt, rate in (
        ('Main', MAIN_ROTOR, 4.2, None, 800),
        ('Tail', TAIL_ROTOR, 0.8, (0, 0, 90), 1500),
    ):
        spin = {'RotateObject': {'axis': [0, 1, 0], 'rate': rate}}
        if has_blades:
            disc = blur(f'blur{name}', radius, active=False)
            made.append(mesh(f'{name}Rotor', f'rotor{name}', disc, components=spin, at=at, rotation=tilt))
        else:
            made.append(blur(f'blur{name}', radius, spin, at=at, rotation=tilt))
    return made


def helicopter_body(health):
    body = {'m_Mass': 1200, 'm_Drag': 2.2, 'm_UsesGravity': False, 'm_IsKinematic': True, 'm_Frozen': 'Rotation'}
    body |= {'m_HasCenterOfMass': True, 'm_CenterOfMass': [0, 1.1, 0], 'm_HasInertia': True, 'm_Inertia': [3000] * 3}
    crash = {'HelicopterCrashAnimation': {'rotorFireGO': '#rotorFire', 'rigidbodyAngularDrag': 0.4}}
    shadow = contact_shadow('vehicle', m_Size=[3.4, 9])
    return {'Body': body, 'Health': {'maxHealth': health}} | hull(HELICOPTER_HULL) | crash | shadow


def rotor_fire():
    return fx.node('rotorFire', base=FIRE.format('large'), at=(0, 2.4, -0.5), active=False)


def player_helicopter():
    manager = {'minY': 25, 'raisingSpeed': 2.5, 'landDistance': 30, 'landForce': 1200 * 29, 'areaCollider': '#area'}
    manager |= {'propelerBlur': '#blurMain', 'propelerRotator': '#rotorMain/RotateObject'}
    manager |= {'propelerBlur2': '#blurTail', 'propelerRotator2': '#rotorTail/RotateObject'}
    components = helicopter_body(1500) | hub('Helicopter', 'Vehicle.Helicopter')
    components |= {
        'HelicopterManager': manager,
        'HelicopterController': {'mainColliders': ['#']},
        'HelicopterControls': {'maxForce': 60, 'maxTorque': 0.25},  # turns as fast as the view on foot
        'AudioSource': fx.source('aircraft/rotor_loop', 160, loops=True),
        'App::PlayerControlDeactivator': {},
        'RandomVehicleDestroyer': {},
        'PlayerExplosion': {'notBurnedGO': '#tilt', 'notBurnedGOs': ['#rotorFire'], 'burnedGO': '#wreck'},
        'WreckDestroyer': {},
    }
    guns = [mount('gun', 'TurretBarrels', GUN, GUN_PLACE, button='HeliMinigun')]
    guns += [mount(name, 'TurretPod', ROCKETS, at, button='HeliRockets') for name, at in POD_PLACES.items()]
    pilot, handle = seat((0, 0.95, 0.6), (-2, 0.05, 1), 0, 4)
    model = fx.node('model', None, mesh('Helicopter', 'hull'), rotors(True), guns, at=(0, -1.4, 0))
    tilt = fx.node(
        'tilt', {'TiltController': {'maxVerticalAngle': 25, 'verticalAngleOffset': 12}}, model, at=(0, 1.4, 0)
    )
    pivot = {'CameraPositionRotator': {'maxVerticalAngle': 25, 'verticalAngleOffset': 6}}
    camera = fx.node('cameraPivot', pivot, fx.node('camera', at=(0, 2.4, -11)), at=(0, 2, 0))
    # It meets the floor of the airspace, which lies below the sea bed, just before the skids would touch the sea.
    area = fx.node(
        'area',
        {'SphereCollider': {'m_Radius': 0.5, 'm_Surface': {'friction': 0}}},
        at=(0, -17, 0),
        layer='Hel',
        active=False,
    )
    wreck = fx.node('wreck', None, burned('Helicopter'), active=False)
    parts = pilot, handle, tilt, camera, area, wreck, rotor_fire()
    return save('helicopter', '', *parts, components=components, tag='Vehicle', layer='Impact')


def police_helicopters():
    flight = {
        'SplineFollower': {'m_Speed': 13, 'm_Clamping': 'Loop', 'm_MovesInPhysicsStep': True},
        'AudioSource': fx.source('aircraft/rotor_loop', 220, loops=True, plays=True),
    }
    model = mesh('PoliceHelicopter', 'hull', rotors(False), rotation=(7, 0, 0))
    save(
        'patrol_helicopter', 'It only follows its route.', model, components=flight | {'Body': {'m_IsKinematic': True}}
    )

    components = helicopter_body(600) | flight
    components |= {
        'HelicopterAI': {
            'midlleWeaponController': '#gun/WeaponController',
            'leftWeaponController': '#leftPod/WeaponController',
            'rightWeaponController': '#rightPod/WeaponController',
        },
        'HelicopterAIConfig': {'maxAimDistance': 150},
        'AIHelicopterHitZoneManager': {'m_IgnoreDecalEffect': True},
        'HitZone': {},
        'EnemyExplosion': {'burnedObject': '#wreck'},
    }
    guns = [mount('gun', 'TurretBarrels', GUN | {'FireRate': 0.06, 'Spread': 2}, GUN_PLACE, 'PoliceHelicopterGun')]
    guns += [
        mount(name, 'TurretPod', ROCKETS | {'Spread': 5}, at, 'PoliceHelicopterRockets')
        for name, at in POD_PLACES.items()
    ]
    falling = {'Body': {'m_Mass': 1200}, 'WreckDestroyer': {}} | hull(HELICOPTER_HULL)
    wreck = fx.node('wreck', falling, burned('Helicopter'), active=False, layer='Impact')
    save(
        'attack_helicopter',
        'It hunts a wanted player.',
        model,
        guns,
        wreck,
        rotor_fire(),
        components=components,
        tag='Enemy',
        layer='Impact',
    )


# ---- airplanes

AIRPLANE_MASS = 1000
AIRPLANE_BOX = {'center': [0, 1.6, 0], 'extents': [4.8, 1.4, 4.5]}
FLIGHT = {  # lifts off at about 30 m/s, cruises at 43
    'm_MaxEnginePower': 9,
    'm_Lift': 0.022,
    'm_ZeroLiftSpeed': 80,
    'm_RollEffect': 0.55,
    'm_PitchEffect': 0.3,
    'm_YawEffect': 0.14,
    'm_BankedTurnEffect': 0.22,
    'm_AerodynamicEffect': 0.07,
    'm_AutoTurnPitch': 0.6,
    'm_AutoRollLevel': 0.5,
    'm_AutoPitchLevel': 0.4,
    'm_ThrottleChangeSpeed': 0.6,
    'm_DragIncreaseFactor': 0.003,
    'm_CenterOfMass': '#centre',
    'minCrashSpeed': 15,
    'maxCrashDamage': 1.5,
    'airplaneBounds': AIRPLANE_BOX,
    'groundRotationSpeed': 35,
}


def airplane_audio(engine):
    sources = [
        fx.node('engine', {'AudioSource': fx.source(f'aircraft/{engine}_loop', 250, loops=True)}),
        fx.node('wind', {'AudioSource': fx.source('flight_loop', 60, loops=True, volume=0.6)}),
        fx.node('crash', {'AudioSource': fx.source('crash_1', 100)}),
    ]
    fields = {f'm_{name.title()}Audio': f'#{name}/AudioSource' for name in ('engine', 'wind', 'crash')}
    return {'AirplaneAudio': fields | {'m_EngineMaxThrottlePitch': 1.5, 'm_WindBasePitch': 0.6}}, sources


def exhaust():
    # A cone that moves with the engine; flames left in the air would look like leaves on the runway.
    flame = fx.fire(
        0.55,
        rate=120,
        name='exhaust',
        Source='Cone',
        Radius=0.16,
        Angle=2,
        Speed=[9, 12],
        Lifetime=[0.12, 0.2],
        Wind=[0, 0, 0],
        Turbulence=0,
        IsLocal=True,
        SizeOverLife=fx.SHRINK,
        Look=fx.look('Ball', additive=True, brightness=1.4),
    )
    flame['components']['AirplaneJetEffect'] = {'minColour': [0.3, 0.4, 1, 0.3]}
    return flame | {'position': [0, 1.35, -4.4], 'rotation': [0, 180, 0]}


def landing_gear():
    load = AIRPLANE_MASS / len(WHEELS)
    wheel = {'m_Radius': 0.3, 'm_Travel': 0.24, 'm_Mass': 15, 'm_SpinDamping': 2}
    wheel['m_Suspension'] = {'spring': round(load * 130), 'damper': round(load * 14), 'target': 0.5}
    return [fx.node('wheel', {'Wheel': wheel, 'AirplaneWheel': {}}, at=(x, 0.42, z), layer='Impact') for x, z in WHEELS]


def airplane(name, id, piece, engine, seat_z, *layers, flight=None, **more):
    wreck = {'Body': {'m_Mass': AIRPLANE_MASS}, 'WreckDestroyer': {}} | hull(AIRPLANE_HULL)
    wreck = save(f'{name}_wreck', '', burned(piece), components=wreck, layer='Impact')
    audio, sources = airplane_audio(engine)
    body = {'m_Mass': AIRPLANE_MASS, 'm_Drag': 0.08, 'm_AngularDrag': 0.1, 'm_Detection': 'Continuous'}
    components = {'Body': body | {'m_HasInertia': True, 'm_Inertia': [4000] * 3}} | hull(AIRPLANE_HULL)
    components |= hub('Airplane', id) | audio | more | contact_shadow('vehicle', m_Size=[4, 9])
    components |= {
        'Health': {'maxHealth': 800},
        'VehicleBlueprintId': {'tid': id},
        'AirplaneController': FLIGHT | (flight or {}),
        'AirplaneManager': {},
        'PlayerAirplaneController': {},
        'VehicleExplosion': {
            'burnedVehicleBlueprint': wreck,
            'engineFire1_reference': FIRE.format('small'),
            'engineFire2_reference': FIRE.format('large'),
            'fire1_position': '#engineBay',
            'fire2_position': '#engineBay',
        },
    }
    points = [
        fx.node('centre', at=(0, 0.8, 0.2)),
        fx.node('engineBay', at=(0, 1.8, -1.5)),
        fx.node('camera', at=(0, 4.4, -9.5), rotation=(7, 0, 0)),
    ]
    parts = mesh(piece, 'hull'), seat((0, 1.1, seat_z), (-2, 0.05, 2.4), 0.8, 4.2), landing_gear(), sources, points
    return save(name, '', *parts, *layers, components=components, tag='Vehicle', layer='Impact')


def propeller_plane():
    at, facing = (0, 1.32, 3.12), (90, 0, 0)
    animator = {'m_PropellorModel': '#propeller', 'm_PropellorBlur': '#disc', 'm_PropellorBlurTextures': BLUR_PICTURES}
    animator |= {'m_RotateAxis': [0, 1, 0], 'm_MaxRpm': 40}
    parts = mesh('Propeller', 'propeller', at=at, rotation=facing), blur('disc', 1, at=at, rotation=facing)
    return airplane(
        'propeller_plane',
        'Vehicle.PropellerPlane',
        'PropellerPlane',
        'propeller',
        0.1,
        *parts,
        AirplanePropellerAnimator=animator,
    )


def jet():
    gun = mount('gun', 'TurretBarrels', GUN, (0, 0.84, 2.5), button='AirplanePrimaryAttack', kind='Airplane')
    flight = {'m_MaxEnginePower': 14, 'm_Lift': 0.018, 'm_ZeroLiftSpeed': 85, 'm_RollEffect': 0.7}
    return airplane('jet', 'Vehicle.Jet', 'Jet', 'turbine', 0.8, exhaust(), gun, flight=flight)


def parked_jet():
    id = 'Vehicle.ParkedJet'
    components = {'VehicleComponents': {'vehicleID': id}, 'VehicleBlueprintId': {'tid': id}}
    components |= {'AirplaneCrimeReporter': {}}
    return save('parked_jet', 'Taking it is theft.', base=f'{FOLDER}jet.blueprint.json', components=components)


def commuter():
    audio, sources = airplane_audio('turbine')
    components = {'Body': {'m_IsKinematic': True}, 'SplineFollower': {'m_Speed': 42, 'm_Orients': False}}
    model = mesh('Commuter', 'hull', exhaust(), scale=[1.6] * 3)
    return save(
        'commuter', 'Air traffic.', model, sources, components=components | {'AirplaneAIController': {}} | audio
    )


# ---- the glider


def glider_animator():
    """The board bobs at rest, dips its nose at speed and rears when it brakes."""
    poses = {'MountOn': (0, 0), 'Idle': (0, 1.5), 'Forward': (6, 0.8), 'Stop': (-9, 0.8), 'MountOff': (0, 0)}

    def keys(pitch, sway):
        halves = [math.radians(pitch + sway * math.sin(i * math.pi / 4)) / 2 for i in range(9)]
        return [(math.sin(half), 0, 0, math.cos(half)) for half in halves]

    clips = {name: (2, {'board': ('rotation', keys(*pose))}) for name, pose in poses.items()}
    save_clips(f'{fx.CONTENT}/vehicles/air/glider_clips.glb', clips)
    states = {
        name: {'name': f'Glider-{name}', 'motion': {'clip': f'{FOLDER}glider_clips.glb#{name}'}} for name in poses
    }
    for name in ('Forward', 'Stop', 'MountOn', 'MountOff'):
        states[name]['transitions'] = [{'to': 'Glider-Idle', 'seconds': 0.3, 'when': ['State == 2']}]
    layer = {'name': 'Base Layer', 'machine': {'states': list(states.values())}}
    controller = {'type': 'AnimatorController', 'parameters': [{'name': 'State', 'kind': 'Integer'}], 'layers': [layer]}
    return fx.write('animators/glider.json', '', controller)


def glider():
    view = {'distance': 4.5, 'height': 1.9, 'angle': 10, 'vehicleMinPitch': -50, 'vehicleMaxPitch': 60}
    components = hub('Glider', 'Vehicle.Glider', cameraViewSetting=view) | {
        'Body': {'m_Mass': 90, 'm_Drag': 1.6, 'm_UsesGravity': False, 'm_Frozen': 'Rotation'},
        'BoxCollider': {'m_Size': [1.3, 0.26, 1.4], 'm_Surface': SMOOTH},
        'GliderHealth': {},
        'GliderManager': {'m_LandHitPoint': '#landing', 'm_LandDistance': 0.85},
        'GliderControls': {'m_MaxForce': 32, 'm_ReverseForce': 14},
        'PlayerGliderController': {},
        'GliderAnimatorHandler': {},
        'RandomVehicleDestroyer': {},
        'AudioSource': fx.source('aircraft/turbine_loop', 30, loops=True, volume=0.35),
    }
    model = fx.node('model', {'Animator': {'m_Controller': glider_animator()}}, mesh('Glider', 'board'))
    # The ground is measured from above it: a bought glider begins in the ground, and would never find it from its keel.
    points = fx.node('landing', at=(0, 0.5, 0)), fx.node('camera', at=(0, 1.9, 0))
    parts = model, seat((0, 0.15, 0), (-1.2, -0.2, 0), 0, 2.4), *points
    return save('glider', '', *parts, components=components, tag='Glider', layer='Impact')


def record(id, kind, text, template, price, **more):
    looks = {
        'deformableBlueprint': template,
        'blueprintReference': template,
    }
    return {'id': f'Vehicle.{id}', 'type': kind, 'nameLocalizeID': text, 'prices': vehicle_prices(price)} | looks | more


def police_weapons():
    for name, (model, text, hurts) in POLICE_WEAPONS.items():
        icon = f'Assets/weapons/icons/{model}.asset'
        named = {'id': f'Weapon.{name}', 'm_NameID': text, 'm_Icon': icon, 'm_AssetReferenceSprite': icon}
        yield named | {'m_WeaponDamage': hurts, 'm_Range': 300, 'm_AmmoSettings': {'m_IsInfinite': True}}


def main():
    values = {'_Color': [1, 1, 1, 1], '_MainTex': BLUR_PICTURES[-1]}
    fx.write('vehicles/air/blur.material', '', {'shader': 'World', 'blend': 'Alpha', 'values': values})
    police_helicopters()
    sold = {'bounds': AIRPLANE_BOX, 'image': 'Assets/goods/Air.asset', 'repairPrice': 500, 'respawnPrice': 200}
    catalogue = {
        'helicopters': [record('Helicopter', 'Helicopter', 69000, player_helicopter(), 40000, isOversize=True)],
        'airplanes': [
            record('PropellerPlane', 'Airplane', 69001, propeller_plane(), 30000, **sold),
            record('Jet', 'Airplane', 69002, jet(), 90000, **sold),
            record('ParkedJet', 'Airplane', 69002, parked_jet(), 0, **sold),
        ],
        'airplanesAI': [record('Commuter', 'Airplane', 69002, commuter(), 0, isAIVehicle=True, **sold)],
        'gliders': [record('Glider', 'Glider', 69003, glider(), 15000)],
    }
    fx.write('Settings/VehicleSettings.asset.d/aircraft.json', '', catalogue)
    fx.write('Settings/WeaponSettings.asset.d/aircraft.json', '', {'items': list(police_weapons())})


if __name__ == '__main__':
    main()
