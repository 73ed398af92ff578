"""The templates of the tanks, their wrecks and the weapons that heavy vehicles add to the catalogue."""
import cars
import fx
from car_audio import engine_sound, motor
from car_effects import driving_effects
from car_models import MODELS
from firearms import shots
from firearms.kit import damage
from heavy_kit import *
from heavy_models import BARREL, CANNON as CANNON_PLACE, ROAD_WHEELS, TOWER, TRACK, WHEEL_RADIUS
from lighting import contact_shadow
from traffic import firetruck

OUTPUT = 'vehicles/heavy'

MASS, TRAVEL = 9000, 0.24
HULL = {'BoxCollider': box_collider((0, 1.1, 0), (3.4, 1.1, 5.7))}
TOWER_BOX = box_collider((0, 0.45, -0.1), (2, 0.85, 2.5))
TOWER_CLASS = 'App::Vehicles::Tanks::TankTowerControl'
WEAPONS = {  # id: icon, text, damage, range
    'TankCannon': ('TurretPod', TEXTS['Cannon'], damage(400, 1100, 'Explosion'), 300),
    'MechScatter': ('TurretBarrels', 60009, damage(25, 40), 120),
    'MechGrenades': ('TurretPod', 60033, damage(200, 600, 'Explosion'), 120),
    'ArmyGun': ('TurretBarrels', 60053, damage(4, 12, ai=4), 36),
    'ArmyRockets': ('TurretPod', 60054, damage(35, 150, 'Explosion', ai=35), 36),
    'ArmyCannon': ('TurretPod', TEXTS['Cannon'], damage(50, 240, 'Explosion', ai=50), 36),
}


def track(side, name):
    load = MASS / (2 * len(ROAD_WHEELS))
    wheel = {'m_Radius': WHEEL_RADIUS, 'm_Travel': TRAVEL, 'm_Mass': 80, 'm_SpinDamping': 14}
    wheel['m_Suspension'] = {'spring': round(load * 130), 'damper': round(load * 14), 'target': 0.5}
    wheel['m_ForwardFriction'] = {'extremumSlip': 0.2, 'extremumValue': 1.2, 'asymptoteValue': 1}
    wheel['m_SidewaysFriction'] = {'extremumSlip': 0.2, 'extremumValue': 1.1, 'asymptoteSlip': 0.5, 'asymptoteValue': 1}
    x = side * TRACK

    def collider(key, y, z):
        return fx.node(key, {'Wheel': wheel}, at=(x, y + TRAVEL / 2, z), layer='Impact')

    def visible(y, z, hub=None):
        spin = {'isLeft': side < 0, 'tankController': '#/TankController'} | (
            {'wheelCollider': f'#{hub}/Wheel'} if hub else {}
        )
        return mesh('RoadWheel', 'wheel', components={'TankWheel': spin}, at=(x, y, z))

    hubs = [collider(f'{name}Hub{n}', WHEEL_RADIUS, z) for n, z in enumerate(ROAD_WHEELS)]
    wheels = [visible(WHEEL_RADIUS, z, f'{name}Hub{n}') for n, z in enumerate(ROAD_WHEELS)]
    idler = collider(f'{name}Idler', 0.75, 2.5)
    return [fx.node(f'{name}Track', None, hubs), idler, *wheels, visible(0.7, 2.45), visible(0.7, -2.42)]


def drive(top_speed):
    fields = {'maxMotorTorque': 4000, 'maxBrakeTorque': 4000, 'maxSpeed': top_speed}
    fields |= {'steerSpeed': 0.62, 'minimalSteerSpeed': 0.42, 'wheelRotationRatio': 38, 'asymetricSpeedDistance': 6}
    fields |= {'centerOfMass': '#centre', 'innertiaTensor': [MASS * 3, MASS * 3.6, MASS * 1.6]}
    fields |= {'referenceWheel': '#leftHub0/Wheel', 'm_MovementAudio': '#engine/AudioSource', 'm_OriginalPitch': 0.9}
    fields |= {'m_EngineIdling': clip('heavy/diesel_loop'), 'm_EngineDriving': clip('heavy/tracks_loop')}
    for name in ('left', 'right'):
        fields |= {f'{name}WheelCollidersParent': f'#{name}Track', f'{name}IdlerWheel': f'#{name}Idler/Wheel'}
    return fields


def diesel_smoke(name, at):
    """It comes while the tank moves."""
    fading = [[0, 0.8], [0.4, 0.6], [1, 0]]
    return fx.smoke(0.9, per_metre=0.8, seconds=1.2, alpha=0.5, name=name, at=at, Most=24, ColorOverLife=fading)


def tank_wreck():
    tower = charred(
        'TankTower', 'tower', components={'Body': {'m_Mass': 800}, 'BoxCollider': TOWER_BOX}, at=TOWER, layer='Impact'
    )
    tower['children'] = fx.children(charred('TankCannon', 'cannon', at=CANNON_PLACE))
    camera = fx.node('cameraPivot', None, fx.node('camera'), at=(0, 2.5, 0))
    return wreck(
        'tank',
        {'BoxCollider': box_collider((0, 0.8, 0), (3.4, 1.6, 5.7))},
        charred('TankHull', 'hull'),
        tower,
        camera,
        WreckHelper={'cameraTarget': '#camera', 'tankTower': '#tower'},
        TankTowerDestroyEffect={'towerRigidbody': '#tower/Body'},
    )


def crush_area(name, length, **placing):
    box = {'m_Center': [0, 0.5, 0], 'm_Size': [3.2, 0.9, length], 'm_IsTrigger': True}
    return fx.node(name, {'BoxCollider': box, 'TankCrushArea': {}}, **placing)


def tank(name, on_tower, on_cannon, own, health=5000, top_speed=50, body=None, turret=240):
    aim = {'horizontalSpeed': turret, 'verticalSpeed': 50, 'minCannonAngle': -30, 'maxCannonAngle': 10}
    aim |= {'cannonTransform': '#cannon', 'localVirtualTarget': '#aim'}
    cannon = mesh('TankCannon', 'cannon', on_cannon, at=CANNON_PLACE)
    tower = mesh(f'{name}Tower', 'tower', cannon, on_tower, components={TOWER_CLASS: aim}, at=TOWER)
    components = own | {'Body': {'m_Mass': MASS, 'm_AngularDrag': 7} | (body or {})} | HULL
    components |= {'BoxCollider 2': box_collider((0, 2.05, -0.3), (2, 0.8, 2.4))} | hub('Tank', name, health, 10, 3.9)
    components |= {'TankManager': {'HasMinigun': True, 'HasRockets': True}, 'TankController': drive(top_speed)}
    components |= driving_effects('crash', 'landing', 'dust') | contact_shadow('vehicle', m_Size=[4.4, 7])
    components |= explosion(tank_wreck(), '#engine', tankTower='#tower') | {'DistantTankDestroyer': {}}
    parts = [
        mesh(f'{name}Hull', 'hull'),
        tower,
        fx.node('aim'),
        fx.node('centre', at=(0, 0.5, 0)),
        fx.node(
            'engine', {'AudioSource': fx.source('heavy/diesel_loop', 120, loops=True, volume=0.8)}, at=(0, 1.7, -2.1)
        ),
        *(diesel_smoke(f'{name}Exhaust', (side * 0.9, 1.5, -2.9)) for name, side in (('left', -1), ('right', 1))),
        # The hull pushes cars along, but people step up to it: their area ends before it does.
        crush_area('crush', 4.9, layer='IgnoreRaycast'),
        crush_area('carCrush', 5.7, layer='CarCrush', tag='ImpactSquashArea'),
    ]
    return vehicle(
        f'heavy/{name}', components, parts, track(-1, 'left'), track(1, 'right'), cabin_points(2.6, 3.4, 2.6)
    )


def player_cannon():
    shell = launcher('shell', 'TankCannon', CANNON, BARREL + 0.6)
    return weapon_list('mainGun', None, shell, button='TankRockets', kind='Tank', swivel=8)


def battle_tank():
    gun = launcher('minigun', 'TurretBarrels', GUN, 0.9, 'TurretBarrels', 0.8)
    gun = weapon_list('roofGun', (0.45, 1.1, 0.3), gun, button='TankMinigun', kind='Tank', swivel=70)
    return tank('Tank', gun, player_cannon(), {'PlayerTankController': {}})


def acid_tank():
    reach, speed = 16, 20
    stream = dict(Speed=fx.span(speed, 0.15), Gravity=0.5, Angle=4, PlaysByItself=False, seconds=reach / speed)
    mist = fx.smoke(1, 'toxic', alpha=0.3, name='mist', rate=40, Source='Cone', Drag=0, **stream)
    drops = fx.spray(size=0.16, color='acid', name='acid', rate=320, **stream) | {'children': fx.children(mist)}
    fields = {'waterFlowObject': '#ray', 'waterFlowParticles': '#acid/Particles', 'MaxDistance': reach}
    fields |= {'layerMask': ['Default', 'Impact', 'Enemy', 'Climbable', 'Ground']}
    nozzle = shots.part('TurretFreezer', name='nozzle', size=0.6, at=(0, 0, -0.6))
    parts = [nozzle, drops, fx.node('ray', active=False)]
    lowered = (4, 0, 0)  # the jet only swings while it meets something, so it has to reach the ground behind a person
    sound = fx.source('trucks/water_jet_loop', 50, loops=True)
    sprayer = fx.node(
        'sprayer', {'AcidCannon': fields, 'AudioSource': sound}, parts, at=(0.3, -0.1, 1.0), rotation=lowered
    )
    return tank('AcidTank', mesh('AcidTanks', 'drums'), [player_cannon(), sprayer], {'PlayerTankController': {}})


def army_tank():
    gun = weapon_list(
        'roofGun',
        (0.45, 1.1, 0.3),
        launcher('minigun', 'ArmyGun', ARMY_GUN, 0.9, 'TurretBarrels', 0.8),
    )
    cannon = weapon_list('mainGun', None, launcher('shell', 'ArmyCannon', ARMY_CANNON, BARREL + 0.6))
    ai = {'TankAIController': {'raycastPosition': '#eye', 'weaponRange': 28}, 'DestroySceneling': {}}
    ai |= {'NavAgent': {'m_Radius': 2, 'm_Height': 2.5, 'm_Acceleration': 4, 'm_Priority': 10}}
    eye = fx.node('eye', at=(0.45, 1.3, 0.3))  # just above the roof gun, so that it sees what that can hit
    return tank('ArmyTank', [gun, eye], cannon, ai, 2500, 22, {'m_Frozen': 'Everything'}, 110)


def water_cannon():
    """A police truck on tyres: a car to drive, a tank to enter and to aim."""
    radius, handling = 0.55, type(MODELS[0].handling)(mass=5000, sound='truck')
    places = [(x, z) for z in (1.6, -1.6) for x in (-1.12, 1.12)]
    wheels = []
    for n, (x, z) in enumerate(places):
        wheels.append(mesh('RoadWheel', f'wheel{n}', at=(x, radius, z), scale=[0.9, 1.57, 1.57]))
        tyre = {'Wheel': cars.wheel_collider(radius, handling, z > 0)}
        wheels.append(fx.node(f'hub{n}', tyre, at=(x, radius + cars.TRAVEL / 2, z), layer='Impact'))
    car = {'m_SpeedType': 'KPH', 'm_Topspeed': 80, 'm_MaximumSteerAngle': 32, 'm_SteerHelper': handling.steer_helper}
    car |= {'m_WheelColliders': [f'#hub{n}/Wheel' for n in range(4)], 'm_WheelMeshes': [f'#wheel{n}' for n in range(4)]}
    car |= {'m_CentreOfMassOffset': [0, 0.5, 0], 'm_FullTorqueOverAllWheels': 15500, 'm_BrakeTorque': 700}
    car |= {'m_TractionControl': 0.25, 'm_SlipLimit': 0.3, 'm_CarDriveType': 'FourWheelDrive'}
    hull = {'BoxCollider': box_collider((0, 1.4, 0.1), (2.3, 1.8, 5.5))}
    components = (
        {'Body': {'m_Mass': handling.mass, 'm_AngularDrag': 0.5}} | hull | hub('Tank', 'WaterCannon', 3000, 10, 4.4)
    )
    components['VehicleComponents']['vehicleModesHandler'] = '#/VehicleModesHandler'
    components |= {'CarController': car, 'PlayerCarControl': {}, 'CarStopper': {}, 'VehicleModesHandler': {}}
    components |= {'VehicleAnimatorController': {'minimalDistance': 35}, 'PlayerTankTowerControl': {}}
    components |= {'TankManager': {'HasMinigun': True, 'HasTires': True}, 'DistantTankDestroyer': {}}
    components |= explosion(wreck('water_cannon', hull, charred('RiotHull', 'hull')))
    components |= contact_shadow('vehicle', m_Size=[3.6, 6.6])
    turret = firetruck.truck()['children']
    turret['Tower']['position'] = [0, 2.3, 0.2]
    turret = [
        part | {'name': name}
        for name, part in (turret | {'CameraTarget': {}, 'EngineSound': engine_sound(handling)}).items()
    ]
    return vehicle('heavy/WaterCannon', components, mesh('RiotHull', 'hull'), wheels, turret, cabin_points(2.1, 3, 2.6))


def muzzle(name, size):
    """Fire and smoke that leave a barrel, and a jolt for whoever sits behind it."""
    ahead = dict(Source='Cone', Radius=0.1 * size, Wind=None)
    layers = [
        fx.flash(2.6 * size, 'fire', 0.12),
        fx.fireball(1.1 * size, count=9, seconds=0.28, Angle=14, **ahead | {'Speed': [3 * size, 14 * size]}),
        fx.smoke(0.9 * size, 'steam', 12, 1.3, 0.7, Angle=22, **ahead | {'Speed': [1.5 * size, 9 * size]}),
        fx.sparks(10, 12 * size, size=0.05, seconds=0.3, Source='Cone'),
        fx.light('fire', 4, 9 * size, flash=0.15),
        fx.shake(0.5 * size, 0.3, 40),
    ]
    save(f'heavy/{name}_muzzle', *layers, components=fx.pooled(1.6))


def weapon_records():
    for name, (model, text, hurts, reach) in WEAPONS.items():
        picture = f'Assets/weapons/icons/{model}.asset'
        named = {'id': f'Weapon.{name}', 'm_NameID': text, 'm_Icon': picture, 'm_AssetReferenceSprite': picture}
        yield named | {'m_WeaponDamage': hurts, 'm_Range': reach, 'm_AmmoSettings': {'m_IsInfinite': True}}


def main():
    flight = {'MoverBullet': {'Speed': 80, 'Lifetime': 5}, 'Body': {'m_UsesGravity': False}}
    shell = save('heavy/shell', components=flight, base=shots.template('projectiles/shell'))
    for name, base in ('shell', shell), ('rocket', ROCKETS['Missile']):  # close to the hero it must not hit itself
        save(f'heavy/army_{name}', components={'Damage': {'ExplosionRadius': 1.2}}, base=base)
    muzzle('cannon', 1.7)
    muzzle('rocket', 0.9)
    big = {'subCategory': 'Heavy', 'isOversize': True, 'spawnRadiusAddition': 2}
    tanks = [
        record('Tank', 'Tank', battle_tank(), 120000, **big),
        record('AcidTank', 'Tank', acid_tank(), 140000, **big),
        record('WaterCannon', 'Tank', water_cannon(), 45000, motorSoundsID=motor('truck'), **big),
    ]
    catalogue(
        'tanks', tanks=tanks, tanksAI=[record('ArmyTank', 'Tank', army_tank(), like='Tank', isAIVehicle=True, **big)]
    )
    fx.write('Settings/WeaponSettings.asset.d/tanks.json', '', {'items': list(weapon_records())})


if __name__ == '__main__':
    main()
