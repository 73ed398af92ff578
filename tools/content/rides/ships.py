"""Boats and ships: meshes, templates, catalogue records and berths."""
import json
import re
import sys
from pathlib import Path

import numpy as np

import fx
from blasts.thrown_meshes import save_clips
from car import steering_wheel
from clips.boating import HALF_GRIP, PEDAL_CRANK, PEDAL_RADIUS
from driver_collider import DRIVER_COLLIDER, driver
from glb import Glb
from grips import GRIP_CENTRE
from rides.ride_models import SIDES, joined, save_portraits, side_profile
from rides.ride_templates import EFFECT, OFF, pitches, record
from shapes import Shape, beam, box, close, orient, turn
from world import sites

OUTPUT = 'vehicles/ships'

MESHES = 'Assets/vehicles/ships/ships.glb'
OPEN_WATER = (650, 50)  # x and z in the scene
POND_LIFT = 3000  # metres
MUSCLE_POWERED = ('Kayak', 'PaddleBoat')
FAN = 1.38  # height of the hovercraft's, which fits below the bridges
PADDLE_BOAT_SEAT = (0, 0.72, -0.25)
TEXTS = {'Speedboat': 72008, 'Kayak': 72009, 'Hovercraft': 72010, 'Tugboat': 72011, 'PaddleBoat': 92000}
# What drives them, and how loud that is at rest
MOTORS = {
    'Speedboat': ('rides/boat_loop', 0.4),
    'Hovercraft': ('rides/fan_loop', 0.4),
    'Tugboat': ('heavy/diesel_loop', 0.5),
    'PaddleBoat': ('rides/paddle_wheel_loop', 0),
    'Kayak': ('rides/paddle_loop', 0),
}
PRICES = {'Speedboat': 9000, 'Kayak': 400, 'Hovercraft': 14000, 'Tugboat': 45000, 'PaddleBoat': 650}


def hull(size, color, deck='sand', stern=0.85):
    """The keel lies at height 0; the bow points to +z."""
    width, height, length = size
    shape = Shape(color, crease=25)
    sections = ((-0.5, stern, 0.1), (-0.2, 1, 0), (0.15, 1, 0), (0.36, 0.66, 0.15), (0.5, 0.04, 0.7))
    for z, fullness, rise in sections:
        half, keel = width / 2 * fullness, height * rise
        bilge = keel + (height - keel) * 0.3
        for x, y in ((-half, height), (half, height), (half * 0.8, bilge), (0, keel), (-half * 0.8, bilge)):
            shape.points.append(np.array((x, y, z * length)))
    close(shape, 5, len(sections))
    shape = joined(orient(shape), box((width * stern * 0.85, 0.03, length * 0.66), (0, height, -length * 0.15), deck))
    for side in SIDES:
        rail = [(side * width / 2 * fullness, height, z * length) for z, fullness, _ in sections]
        for a, b in zip(rail, rail[1:]):
            shape.add(beam(a, b, height * 0.07, 5, 'chalk'))
    return shape


def helm(deck, z, color):
    """A console and wheel for somebody who stands at z. It fits below the bridges."""
    shape = box((0.9, 0.95, 0.5), (0, deck, z + 0.78), color, taper=(0.9, 0.7), bevel=0.04)
    shape.add(box((0.9, 0.2, 0.04), (0, deck + 0.95, z + 0.92), 'sky', taper=(0.9, 1)))
    shape.add(beam((0, deck + 0.92, z + 0.63), (0, deck + 1.0, z + 0.48), 0.03, 6, 'ink'))
    return shape.add(steering_wheel(), (0, deck + 1.0, z + 0.48))


def speedboat(size):
    shape = hull(size, 'red').add(helm(size[1], -0.3, 'white'))
    shape.add(side_profile([(0.8, size[1]), (2.2, size[1]), (0.8, size[1] + 0.3)], 1.3, 'white'))
    return shape.add(box((1.5, 0.4, 0.55), (0, size[1], -1.9), 'cream', bevel=0.08))


def outboard():
    return joined(
        box((0.42, 0.5, 0.6), (0, 0.8, -0.2), 'ink', bevel=0.1), box((0.12, 1, 0.25), (0, -0.2, -0.2), 'slate')
    )


def kayak(size):
    return hull(size, 'amber', 'amber', 0.08).add(box((0.46, 0.1, 1.3), (0, size[1], 0.3), 'ink', bevel=0.02))


def paddle():
    shape = beam((-1.1, 0, 0), (1.1, 0, 0), 0.018, 6, 'ink')
    for side in SIDES:
        shape.add(box((0.42, 0.17, 0.02), (side * 1.0, -0.085, 0), 'coral'))
    return shape


def paddle_boat(size):
    """Two floats under a deck, with room for the wheel between their sterns."""
    width, height, length = size
    _, seat, z = PADDLE_BOAT_SEAT
    shape = box((width - 0.3, 0.08, length * 0.55), (0, height, 0.1), 'sand', bevel=0.02)
    for side in SIDES:
        shape.add(hull((0.55, height, length), 'sky', 'white', 0.6), at=(side * (width - 0.55) / 2, 0, 0))
        shape.add(box((0.05, seat + 0.1 - height, 0.4), (side * 0.34, height, z + 0.05), 'white', bevel=0.02))
    shape.add(box((0.6, seat - height, 0.45), (0, height, z), 'coral', bevel=0.04))
    shape.add(box((0.6, 0.5, 0.08), (0, 0, 0), 'coral', bevel=0.03), at=(0, seat, z - 0.2), rotate=turn(x=-14))
    return shape.add(box((0.06, seat + PEDAL_CRANK[0] - height, 0.1), (0, height, z + PEDAL_CRANK[1] + 0.08), 'white'))


def paddle_wheel():
    shape = beam((-0.5, 0, 0), (0.5, 0, 0), 0.04, 6, 'steel')
    for angle in range(0, 360, 60):
        shape.add(box((0.6, 0.22, 0.025), (0, 0.2, 0), 'amber'), rotate=turn(x=angle))
        for side in SIDES:
            shape.add(beam((side * 0.28, 0, 0), (side * 0.28, 0.4, 0), 0.018, 4, 'white'), rotate=turn(x=angle))
    return shape


def pedal_crank():
    shape = beam((-0.06, 0, 0), (0.06, 0, 0), 0.02, 6, 'steel')
    for side in SIDES:
        end = (side * 0.06, side * PEDAL_RADIUS, 0)
        shape.add(beam((side * 0.06, 0, 0), end, 0.014, 4, 'steel'))
        shape.add(beam(end, np.add(end, (side * 0.14, 0, 0)), 0.025, 6, 'ink'))
    return shape


def propeller(radius):
    """It turns about z."""
    shape = beam((0, 0, -0.05), (0, 0, 0.05), radius * 0.18, 8, 'steel')
    for angle in range(0, 360, 120):
        shape.add(box((radius * 0.22, radius, 0.02), (0, 0, 0), 'chalk', taper=(1.5, 1)), rotate=turn(y=20, z=angle))
    return shape


def pedal_drive(folder):
    """The crank and the wheel follow the rider's clip."""
    keys = ('rotation', pitches(range(0, 361, 45)))
    save_clips(folder / 'paddle_boat_clips.glb', {'Turn': (1, {'wheel': keys, 'crank': keys})})
    fx.write('vehicles/ships/paddle_boat_clips.clips.json', '', {'Turn': {'loop': True}})
    motion = {'clip': 'Assets/vehicles/ships/paddle_boat_clips.glb#Turn'}
    machine = {'states': [{'name': 'Turn', 'motion': motion, 'timeParameter': 'AnimationProgress'}]}
    controller = {'type': 'AnimatorController', 'parameters': [{'name': 'AnimationProgress'}]}
    controller['layers'] = [{'name': 'Base Layer', 'machine': machine}]
    crank = (0, PADDLE_BOAT_SEAT[1] + PEDAL_CRANK[0], PADDLE_BOAT_SEAT[2] + PEDAL_CRANK[1] + 0.08)
    return fx.node(
        'drive',
        {'Animator': {'m_Controller': fx.write('animators/paddle_boat.json', '', controller)}},
        fx.node('wheel', base=f'{MESHES}#PaddleWheel', at=(0, 0.45, -1.2)),
        fx.node('crank', base=f'{MESHES}#PedalCrank', at=crank),
    )


def hovercraft(size):
    width, height, length = size
    shape = box((width, height * 0.8, length), (0, 0, 0), 'ink', bevel=0.22)
    shape.add(box((width - 0.4, height * 0.3, length - 0.4), (0, height * 0.7, 0), 'amber', bevel=0.05))
    shape.add(beam((0, FAN, -1.7), (0, FAN, -1.3), 0.68, 14, 'amber'))
    shape.add(beam((0, FAN, -1.72), (0, FAN, -1.28), 0.57, 14, 'slate'))
    return shape.add(helm(height, 0.2, 'white'))


def tugboat(size):
    deck = size[1]
    shape = hull(size, 'navy', 'wood').add(helm(deck, 3, 'white'))
    shape.add(box((3, 2.2, 4), (0, deck, -0.8), 'white', bevel=0.1)).add(
        box((3.4, 0.15, 4.4), (0, deck + 2.2, -0.8), 'red')
    )
    shape.add(box((3.05, 0.6, 3.2), (0, deck + 1.25, -0.8), 'navy')).add(
        box((2.4, 0.6, 4.05), (0, deck + 1.25, -0.8), 'navy')
    )
    shape.add(beam((0, deck + 2.2, -1.6), (0, deck + 3.8, -1.8), 0.5, 10, 'amber'))
    for side in SIDES:
        for z in (-4.5, -2, 0.5):
            shape.add(beam((side * 2.3, deck - 0.5, z), (side * 2.7, deck - 0.5, z), 0.45, 8, 'ink'))
    return shape


def boat(name, kind, size, mass, draft, seat, acceleration, top_speed, extras=(), steering=20, depth=0, **controller):
    """Its collider and its floating volume are the box `size` above the keel. The greater the `depth` in metres at which it is
    heavy and pushed, the higher its bow rises, and the more it leans into turns."""
    width, height, length = size
    stern = -length / 2
    engine = {'maxThrust': mass * acceleration, 'maxSpeed': top_speed, 'spinUpTime': 0.5, 'startDuration': 0.4}
    engine |= {
        'thrustPosition': (0, draft * 0.6 - 5 * depth, stern),
        'rudderTransform': '#rudder',
        'reverseThrustCoefficient': 0.6,
    }
    engine |= {'applyThrustWhenAboveWater': kind == 'HoverCraft'}
    engine |= {'propellerTransform': '#fan', 'propellerRpmRatio': 0.04} if kind == 'HoverCraft' else {}
    motor, idling = MOTORS[name]
    engine |= {'runningSource': '#/AudioSource', 'pitch': 0.9, 'volume': idling, 'volumeRange': 1 - idling}
    engine |= {'pitch': 4 / 3, 'pitchRange': 0} if name == 'Kayak' else {}  # in time with his arms
    controller |= {
        'ShipType': kind,
        'engines': [engine],
        'rudders': [{'rudderTransform': '#rudder', 'maxAngle': steering, 'rotationSpeed': 70}],
        'stabilizeRoll': True,
        'stabilizePitch': True,
        'maxStabilizationTorqueAngle': 60,
        'rollStabilizationMaxTorque': mass * 6,
        'pitchStabilizationMaxTorque': mass * 70,
        'EngineParticles': [] if kind in MUSCLE_POWERED else ['#spray/Particles'],
        'waterSplashEffect': 'Assets/templates/effects/splash.blueprint.json',
        'waterSplashScale': width,
    }
    inertia = [mass * length**2 / 12, mass * length**2 / 12, mass * width**2 / 6]
    view = {'distance': 5 + length, 'height': seat[1] + 2 + width * 0.4}  # over its wake
    hub = {
        'type': 'Ship',
        'vehicleID': f'Vehicle.{name}',
        'sitPoint': '#seat',
        'handleTrigger': '#handle',
        'cameraTarget': '#seat',
    } | DRIVER_COLLIDER
    hub |= {
        'shipManager': '#/ShipManager',
        'playerShipControl': '#/PlayerShipControl',
        'vehicleModesHandler': '#/VehicleModesHandler',
    }
    shape = {
        'm_Center': (0, height / 2, 0),
        'm_Size': size,
        'm_Surface': {'friction': 0.02 if kind == 'HoverCraft' else 0.6},
    }
    fires = {'engineFire1_reference': EFFECT.format('fire_small'), 'engineFire2_reference': EFFECT.format('fire_large')}
    components = {
        'Body': {
            'm_Mass': mass,
            'm_Drag': 0.05,
            'm_AngularDrag': 1,
            'm_HasCenterOfMass': True,
            'm_CenterOfMass': (0, draft * 0.5 - depth, 0),
            'm_HasInertia': True,
            'm_Inertia': inertia,
        },
        'BoxCollider': shape,
        'WaterObject': {'m_Size': size, 'm_Draft': draft, 'm_Drag': (2.5, 5, 0.2)},
        'VehicleComponents': hub | {'cameraViewSetting': view},
        'Health': {'maxHealth': 200 + round(mass**0.5 * 10)},
        'VehicleHitZoneManager': {},
        'VehicleHitZone': {},
        'AudioSource': fx.source(motor, 12 * view['distance'], loops=True),
        'Anchor': {'forceCoefficient': mass / 200, 'dragForce': mass * 3, 'zeroForceRadius': 1, 'dropOnStart': False},
        'ShipController': OFF | controller,
        'ShipManager': {'m_Crash': '#crash'},
        'PlayerShipControl': OFF,
        'VehicleModesHandler': {},
        'VehicleExplosion': fires | {'fire1_position': '#seat', 'fire2_position': '#seat', 'forceDynamicWreck': True},
        'FireManager': {},
        'DestroySceneling': {},
    }
    reach = {'SphereCollider': {'m_Radius': 3 + width / 2, 'm_IsTrigger': True}}

    def foam(name, size, seconds, at, yaw=0, speed=0, alpha=0.8):
        """Flat on the water. White at once: what fades in would be seen only behind the camera."""
        return fx.smoke(
            size,
            'white',
            per_metre=2.4,
            alpha=alpha,
            seconds=seconds,
            name=name,
            at=at,
            rotation=(0, yaw, 0),
            components={'WaterSurfaceParticles': {'offset': 0.06}},
            Facing='Ground',
            Source='Box',
            Box=[width * 0.3, 0, 0.3],
            Speed=speed,
            Drag=0.4,
            Wind=[0, 0, 0],
            SizeOverLife=[[0, 0.75], [0.3, 1.1], [1, 1.7]],
            ColorOverLife=[[0, 1], [0.5, 0.7], [1, 0]],
            Most=180,
        )

    is_rowed = kind in MUSCLE_POWERED
    wake = [foam('wake', width * 0.8, 4, (0, 0, stern), alpha=0.35 if is_rowed else 0.8)]
    for side in () if is_rowed else (-1, 1):
        bow = side * width * 0.42
        wake.append(foam('bowWave', 0.9 + width * 0.3, 2.4, (bow, 0, -stern * 0.4), side * 90, [1, 2.2]))
        drops = {'at': (bow, draft, -stern * 0.62), 'rotation': (-35, side * 75, 0), 'Size': [0.05, 0.12]}
        wake.append(fx.spray(per_metre=5, name='bowSpray', seconds=0.4, **drops))
    if not is_rowed:  # low and short: what flies far would fly into the camera
        wake.append(fx.spray(per_metre=6, name='spray', speed=2, size=0.05, seconds=0.35, at=(0, draft, stern)))
    aside = 0.95 if kind == 'HoverCraft' else 0  # else its fan would hide him
    deck = aside, height + 0.1, seat[2] - 0.3
    splash = fx.spray(30, name='drops', at=(0, draft, -stern))
    parts = [
        fx.node('hull', base=f'{MESHES}#{name}'),
        fx.node('crash', None, fx.sound('crash_1', 60), fx.shake(0.5, 0.4), splash, active=False),
        fx.node('seat', None, driver(), at=seat),
        fx.node('handle', reach, at=deck, tag='HandleTrigger', layer='IgnoreRaycast'),
        fx.node(
            'rudder',
            None,
            [fx.node('outboard', base=f'{MESHES}#Outboard')] if name == 'Speedboat' else [],
            at=(0, 0, stern),
        ),
        *wake,
        *extras,
    ]
    return fx.save(
        f'vehicles/ships/{name.lower()}', '', fx.effect(parts, components=components, tag='Vehicle', layer='Impact')
    )


def mooring():
    """Two piles with a pennant, which are seen from the quay while it hides the boat."""
    shape = Shape()
    for z in (-2.6, 2.6):
        shape.add(beam((0, -3, z), (0, 4.4, z), 0.17, 8, 'wood')).add(beam((0, 4.4, z), (0, 4.55, z), 0.2, 8, 'white'))
        shape.add(beam((0, 3.5, z), (0, 3.8, z), 0.19, 8, 'coral'))
    shape.add(beam((0, 4.4, 2.6), (0, 6.4, 2.6), 0.04, 6, 'white'))
    return shape.add(box((0.04, 0.7, 1.3), (0, 5.65, 1.95), 'coral', taper=(1, 1)))


def moored(site, quay, *boats):
    """Boats in a row, whose piles stand `quay` metres to their right."""
    place = sites.BERTHS[site]
    at = np.subtract(place.at(right=quay), sites.TOWN_ORIGIN).tolist()
    boxes = {
        f'BoxCollider{end}': {'m_Center': [0, 1, z], 'm_Size': [0.34, 7, 0.34], 'm_Sight': 'Ignored'}
        for end, z in (('', -2.6), (' 2', 2.6))
    }
    piles = fx.node(f'{site}_piles', boxes, base=f'{MESHES}#Mooring', at=at, rotation=(0, place.yaw, 0))
    return [piles, *(berth(site, *boat) for boat in boats)]


def berth(site, id, ahead=0):
    place = sites.BERTHS[site]
    table = {'Records': [{'m_Category': 'Ships', 'm_Vehicle': f'Vehicle.{id}', 'm_Probability': 1}]}
    point = {'m_SpawnTable': table, 'bounds': {'center': [0, 1, 0], 'size': [1, 1, 3]}}
    at = np.subtract(place.at(ahead=ahead), sites.TOWN_ORIGIN).tolist()
    return fx.node(f'{site}_{id}', {'VehicleSpawnPoint': point}, at=at, rotation=(0, place.yaw, 0))


def harbour_water():
    """Ships bought by phone appear at the position of the nearest water. The sea's lies off the harbour, and the pond's
    so high that it never is the nearest; their boxes stay in place."""
    text = (Path(fx.CONTENT) / 'city/Shore.blueprint.json').read_text()
    waters = json.loads(re.sub(r'(?m)^//.*', '', text))['children']
    middle = waters['sea']['position']
    origin = [OPEN_WATER[0] - sites.TOWN_ORIGIN[0], middle[1], OPEN_WATER[1] - sites.TOWN_ORIGIN[2]]
    offset = np.subtract(middle, origin).tolist()
    components = {
        'BoxCollider': {'m_Center': offset},
        'Water': {'mapCenter': '#seaMiddle', 'useDirectionFromMap': True},
    }
    sea = {'position': origin, 'components': components, 'children': {'seaMiddle': {'position': offset}}}
    x, y, z = waters['pond']['position']
    pond = {
        'position': [x, y + POND_LIFT, z],
        'components': {'BoxCollider': {'m_Center': [0, -POND_LIFT, 0]}, 'Water': {'canSpawnLargeShip': False}},
    }
    return {'children': {'sea': sea, 'pond': pond}}


def main(folder):
    sizes = {'Speedboat': (2.1, 0.9, 5.6), 'Kayak': (0.8, 0.4, 4), 'Hovercraft': (2.4, 0.7, 4), 'Tugboat': (5, 2.4, 14)}
    sizes['PaddleBoat'] = (1.8, 0.5, 3)
    glb = Glb()
    hulls = {
        name: model(sizes[name]) for name, model in zip(sizes, (speedboat, kayak, hovercraft, tugboat, paddle_boat))
    }
    for name, shape in hulls.items():
        glb.node(name, shape=shape)
    save_portraits('vehicles/ships/icons', hulls)
    glb.node('Outboard', shape=outboard())
    glb.node('Paddle', shape=paddle())
    glb.node('PaddleWheel', shape=paddle_wheel())
    glb.node('PedalCrank', shape=pedal_crank())
    glb.node('Propeller', shape=propeller(0.54))
    glb.node('Mooring', shape=mooring())
    glb.save(folder / 'ships.glb')

    grip = {'paddleTransform': '#paddle', 'paddleHandRotation': (0, 90, 0)}
    grip['paddleHandPosition'] = (-GRIP_CENTRE[0], -GRIP_CENTRE[1], HALF_GRIP)
    oar = fx.node('paddle', base=f'{MESHES}#Paddle', at=(0, 0.46, 0.8))
    cabin = fx.node(
        'cabin', {'BoxCollider': {'m_Size': (3, 2.2, 4)}, 'VehicleHitZone': {}}, at=(0, 3.5, -0.8), layer='Impact'
    )
    fan = fx.node('fan', base=f'{MESHES}#Propeller', at=(0, FAN, -1.78))
    screw = fx.node('screw', base=f'{MESHES}#Propeller', at=(0, 0.5, -7.1))
    # A single screw walks the stern a little to one side.
    walk = {'name': 'Screw', 'thrusterPosition': 'SternThruster', 'position': (0, 0.5, -7), 'maxThrust': 500}
    walk['propellerTransform'] = '#screw'
    pedals = [pedal_drive(folder)]
    templates = {
        'PaddleBoat': boat(
            'PaddleBoat', 'PaddleBoat', sizes['PaddleBoat'], 180, 0.2, PADDLE_BOAT_SEAT, 2.2, 5, pedals, 40
        ),
        'Speedboat': boat('Speedboat', 'Motorized', sizes['Speedboat'], 900, 0.3, (0, 0.93, -0.3), 8, 26, depth=0.75),
        'Kayak': boat('Kayak', 'Kayak', sizes['Kayak'], 110, 0.16, (0, 0.3, -0.1), 2.6, 6, [oar], 40, **grip),
        'Hovercraft': boat(
            'Hovercraft', 'HoverCraft', sizes['Hovercraft'], 600, 0.15, (0, 0.7, 0.2), 6, 20, [fan], depth=0.3
        ),
        'Tugboat': boat(
            'Tugboat',
            'Motorized',
            sizes['Tugboat'],
            30000,
            1,
            (0, 2.43, 3),
            4,
            14,
            [cabin, screw],
            55,
            thrusters=[walk],
            LargeShip=True,
            OffshoreDistanceAddition=4,
        ),
    }
    ships = [
        record(
            name,
            'Ship',
            TEXTS[name],
            templates[name],
            price,
            image='Assets/goods/Wheel.asset',
            largeShip=name == 'Tugboat',
            respawnPrice=price // 50,
        )
        for name, price in PRICES.items()
    ]
    fx.write('Settings/VehicleSettings.asset.d/ships.json', '', {'ships': ships})
    spawner = {'ShipSpawner': {'blockingLayers': ['Default', 'Ground', 'Climbable', 'NotClimb', 'Impact']}}
    fx.write('frame/GameScene.blueprint.json.d/ships.json', '', {'children': {'director': {'components': spawner}}})
    fx.write('city/Shore.blueprint.json.d/ships.json', '', harbour_water())
    boats = (
        moored('berth_town', 2.5, ['Speedboat'], ['PaddleBoat', -8]),
        moored('berth_1', 2.5, ['Speedboat']),
        moored('berth_2', -2.5, ['Kayak'], ['PaddleBoat', -8]),
        moored('berth_3', 2.5, ['Hovercraft']),
        berth('berth_large', 'Tugboat'),
    )
    fx.write(
        'city/Parking.blueprint.json.d/ships.json',
        '',
        {'children': fx.children(*boats)},
    )


if __name__ == '__main__':
    main(Path(sys.argv[1]))
