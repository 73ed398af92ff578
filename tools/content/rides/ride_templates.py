"""The templates and catalogue records of bicycles, motorbikes and boards."""
import math

import fx
from blasts.thrown_meshes import save_clips
from driver_collider import DRIVER_COLLIDER, driver
from lighting import contact_shadow
from rides.ride_models import *
from traffic.car_ai import common as traffic_ai, lookout
from vehicle_prices import vehicle_prices
from vehicles.car_audio import engine_layers, motor
from vehicles.car_effects import driving_effects

OUTPUT = 'vehicles/rides'

FOLDER = 'Assets/vehicles/rides/'
EFFECT = 'Assets/vehicles/effects/{}.blueprint.json'
TRAVEL = 0.14  # metres of suspension
RIDER_MASS = 80  # kg, with a street vehicle
OFF = {'m_IsEnabled': False}
SMOOTH = {'friction': 0.1}
HANDS = (('left', -1), ('right', 1))

mesh = fx.pieces(f'{OUTPUT}/rides.glb')


def save(name, tag, components, *layers):
    return fx.save(f'vehicles/rides/{name}', '', fx.effect(*layers, components=components, tag=tag, layer='Impact'))


def solid(centre, size, friction=0.1):
    return {'BoxCollider': {'m_Center': centre, 'm_Size': size, 'm_Surface': {'friction': friction}}}


def capsule(bottom, top, radius):
    shape = {'m_Center': [0, (bottom + top) / 2, 0], 'm_Radius': radius, 'm_Height': top - bottom}
    return {'CapsuleCollider': shape | {'m_Surface': SMOOTH}}


def handles(distance, reach, z=0):
    trigger = {'SphereCollider': {'m_Center': [0, 0.5, 0], 'm_Radius': reach, 'm_IsTrigger': True}}
    return [
        fx.node(f'{name}Trigger', trigger, at=(side * distance, 0.02, z), tag='HandleTrigger', layer='IgnoreRaycast')
        for name, side in HANDS
    ]


def grips(grip, axle=0):
    """The IK targets of the wrists, a little behind the bar."""
    at = (grip[0], grip[1] + 0.04, grip[2] - 0.07 - axle)
    return [fx.node(f'{name}Grip', at=mirrored(at, side), rotation=(0, -90 * side, 0)) for name, side in HANDS]


def pedal_targets():
    return [fx.node(f'{name}Pedal', at=(0.14 * side, CRANK_RADIUS * side, 0)) for name, side in HANDS]


def tyre(name, radius, z, load, grip=1.2, coasting=0.1, **placing):
    """A raycast wheel that carries `load` kg and loses the share `coasting` of its speed in a second."""
    mass = load * 0.1
    wheel = {
        'm_Radius': radius,
        'm_Travel': TRAVEL,
        'm_Mass': mass,
        'm_SpinDamping': coasting * load / (mass / 2),
        'm_Suspension': {'spring': round(load * 300), 'damper': round(load * 25), 'target': 0.5},
        'm_ForwardFriction': {'extremumSlip': 0.15, 'extremumValue': 1.3, 'asymptoteSlip': 0.6, 'asymptoteValue': 1.1},
        'm_SidewaysFriction': {'extremumSlip': 0.15, 'extremumValue': grip, 'asymptoteValue': grip * 0.95},
    }
    return fx.node(name, {'Wheel': wheel}, at=(0, radius + TRAVEL / 2, z), layer='Impact', **placing)


def hub(kind, id, distance, **more):
    fields = {
        'type': kind,
        'vehicleID': f'Vehicle.{id}',
        'sitPoint': '#seat',
        'cameraTarget': '#camera',
    } | DRIVER_COLLIDER
    fields |= {'handleTrigger': '#leftTrigger', 'rightHandleTrigger': '#rightTrigger', 'health': '#/Health'}
    fields |= {'doorReservator': '#/DoorReservator', 'cameraViewSetting': {'distance': distance, 'height': 1.8}}
    return {'VehicleComponents': fields | more, 'DoorReservator': {}, 'DestroySceneling': {}, 'VehicleHitZone': {}}


def camera():
    return fx.node('camera', at=(0, 1.5, 0))


# ---- street vehicles


def street_vehicle(name, kind, id, components, parts, hubs, resting, ridden, drag=0.05, **hub_fields):
    """`hubs` are the collider references that only the player needs; `resting` and `ridden` are the collider sets."""
    modes = {'wheelHubs': hubs, 'defaultColliders': '#resting', 'playerStateColliders': '#ridden'}
    modes |= {'playerStateMass': RIDER_MASS, 'playerStateDrag': drag, 'freeStateDrag': 0.3, 'freeStateAngularDrag': 1}
    modes |= {'playerStateAngularDrag': 1 if kind == 'Bicycle' else 12}
    shared = hub(kind, id, 4.6, streetVehicleModesHelper='#/StreetVehicleModesHelper', **hub_fields) | {
        'Body': {'m_Mass': 20, 'm_Drag': 2, 'm_AngularDrag': 3},
        'Health': {'maxHealth': 150},
        'StreetVehicleHitZoneManager': {},
        'StreetVehicleModesHelper': modes,
        'StreetVehicleCrasher': {'minImpulseMultiplier': 0.3},
        'NavAgent': OFF | {'m_Radius': 0.45, 'm_Speed': 4 if kind == 'Bicycle' else 3, 'm_AngularSpeed': 160},
        'NavObstacle': {'m_Center': [0, 0.4, 0], 'm_Size': [0.2, 0.8, 0.6]},
        **contact_shadow('vehicle', m_Size=[0.7, 2 if kind == 'Bicycle' else 1]),
    }
    for key, fields in components.items():
        shared[key] = shared.get(key, {}) | fields
    sets = [
        fx.node(set_name, colliders | {'VehicleHitZone': {}}, tag=f'{kind}Collider', layer='Impact', active=is_active)
        for set_name, colliders, is_active in (('resting', resting, True), ('ridden', ridden, False))
    ]
    return save(name, kind, shared, parts, sets, handles(0.55, 1.2), camera())


def bicycle(name, id, style, components, parts, hubs, **hub_fields):
    spin = {'RotateObject': OFF | {'axis': [1, 0, 0]}}
    is_jointed = style == 'Mountain'
    front = fx.node(
        'front',
        None,
        mesh(f'{style}Wheel', 'frontTyre', components=spin),
        at=(0, CYCLE_WHEEL, CYCLE_AXLE if is_jointed else 0),
    )
    steering = mesh(
        f'{style}Steering',
        'steering',
        grips(CYCLE_GRIP, CYCLE_AXLE),
        [] if is_jointed else front,
        at=(0, 0, CYCLE_AXLE),
    )
    rear = mesh(f'{style}Wheel', 'rearTyre', components=spin, at=(0, CYCLE_WHEEL, -CYCLE_AXLE))
    if is_jointed:
        rear['position'] = [a - b for a, b in zip(rear['position'], CRANK)]
        rear = mesh('SwingArm', 'swingArm', rear, at=CRANK)
    model = [
        mesh(f'{style}Frame', 'frame'),
        steering,
        rear,
        mesh('Crank' if is_jointed else 'CrankWithPedals', 'crank', pedal_targets(), components=spin, at=CRANK),
        fx.node('seat', None, driver(), at=CYCLE_SEAT),
    ] + ([front] if is_jointed else [])
    spinners = {'frontWheel': 'frontTyre', 'backWheel': 'rearTyre', 'pedals': 'crank'}
    animator = {field: f'#{part}/RotateObject' for field, part in spinners.items()}
    components |= {
        'BicycleAnimator': animator | {'wheelDiameter': CYCLE_WHEEL, 'pedalsRatio': 0.4, 'handles': '#steering'},
        'AIBicycleController': OFF,
        'Body': {
            'm_HasCenterOfMass': True,
            'm_CenterOfMass': [0, 0.3, 0],
            'm_HasInertia': True,
            'm_Inertia': [18, 14, 6],
        },
    }
    hub_fields |= {
        'aIBicycleController': '#/AIBicycleController',
        'leftHandle': '#leftGrip',
        'rightHandle': '#rightGrip',
    }
    hub_fields |= {'leftPedal': '#leftPedal', 'rightPedal': '#rightPedal'}
    resting, ridden = solid((0, 0.45, 0), (0.25, 0.9, 1.7), 0.8), solid((0, 1.05, 0), (0.45, 1.3, 2))
    return street_vehicle(name, 'Bicycle', id, components, model + parts, hubs, resting, ridden, **hub_fields)


def city_bicycle():
    control = {'backWheel': '#rearHub/Wheel', 'frontWheel': '#frontHub/Wheel', 'motorPower': 42, 'breakTorque': 120}
    hubs = [
        tyre(name, CYCLE_WHEEL, z, RIDER_MASS / 2, grip, active=False)
        for name, z, grip in (('frontHub', CYCLE_AXLE, 0.9), ('rearHub', -CYCLE_AXLE, 1.5))
    ]
    components = {'PlayerBicycleController': OFF | control | {'maxSteerAngle': 22}}
    return bicycle(
        'city_bicycle',
        'CityBicycle',
        'City',
        components,
        hubs,
        [control['frontWheel'], control['backWheel']],
        drag=0.25,
    )


def jointed_body(name, at, radius, friction, about, holder='#/Body'):
    joint = {
        'm_ConnectedBody': holder,
        'm_Along': [{'motion': 'Locked'}] * 3,
        'm_About': [{'motion': m} for m in about],
    }
    # A small sphere alone would be too light about its axes to hold a wheel.
    inertia = {'m_HasInertia': True, 'm_Inertia': [4, 4, 4]} if radius < CYCLE_WHEEL else {}
    components = {
        'Body': {'m_Mass': 15, 'm_Drag': 0.15, 'm_AngularDrag': 0.6} | inertia,
        'SphereCollider': {'m_Radius': radius, 'm_Surface': {'friction': friction}},
        'ConfigurableJoint': joint,
    }
    if holder != '#/Body':  # a joint that holds nothing, so that it does not collide with the frame either
        free = [{'motion': 'Free'}] * 3
        components['ConfigurableJoint 2'] = {'m_ConnectedBody': '#/Body', 'm_Along': free, 'm_About': free}
    return fx.node(name, components, at=at, tag='BicycleCollider', layer='Impact', active=False)


def mountain_bike():
    geometry = {'handles': '#steering', 'fWheelVisual': '#front', 'RWheel': '#rearTyre', 'crank': '#crank'}
    pedals = {f'{name[0]}PedalOffset': (0.14 * side, *CRANK[1:]) for name, side in HANDS}
    control = OFF | {
        'cycleGeometry': geometry | {'lPedal': '#leftTread', 'rPedal': '#rightTread'},
        'fPhysicsWheel': '#frontBody',
        'rPhysicsWheel': '#rearBody',
        'wheelFrictionSettings': {'fFriction': [5, 5], 'rFriction': [5, 5]},
        'accelerationCurve': [[-1, 330, 0, -330], [0, 0, -330, 330], [1, 330, 330, 0]],
        'steerAngle': [[0, 34], [5, 18], [10, 9], [16, 6]],
        'leanCurve': [[-1, -22], [1, 22]],
        'torque': 25,
        'topSpeed': 14,
        'relaxedSpeed': 0.65,
        'reversingSpeed': 2,
        'centerOfMassOffset': [0, 0.35, -0.05],
        'oscillationAmount': 4,
        'oscillationAffectSteerRatio': 0.1,
        'pedalAdjustments': pedals | {'crankRadius': CRANK_RADIUS, 'pedalingSpeed': 3},
        'wheelieToggle': True,
        'bunnyHopStrength': 4.5,
        'airTimeSettings': {
            'freestyle': True,
            'airTimeRotationSensitivity': 0.6,
            'heightThreshold': 3,
            'groundSnapSensitivity': 2,
        },
    }
    suspension = {'enable': True, 'fSuspension': '#frontBody', 'frontSpring': 12000, 'frontDamper': 600}
    suspension |= {'rSuspension': '#swingBody', 'rearSpring': 9000, 'rearDamper': 200, 'chain': '#swingArm'}
    suspension |= {'spring': '#coil', 'springInitLocalScale': (1, 3, 1)}
    components = solid((0, 0.7, 0), (0.1, 0.3, 0.5)) | {
        'BicycleController': control,
        'SuspensionManager': suspension | {'fWheelInitLocalPos': (0, CYCLE_WHEEL, CYCLE_AXLE)},
        'BicycleResetor': {},
    }
    sources = {
        'pedalling': fx.source('rides/chain_loop', 25, loops=True, plays=True, volume=0),
        'bodyHit': fx.source('rides/clack', 25),
        'tyreHitF': fx.source('land', 25),
        'tyreHitR': fx.source('land', 25),
    }
    sounds = {'BicycleSounds': {f'{name}AudioSource': f'#{name}/AudioSource' for name in sources}}
    parts = [
        jointed_body('frontBody', (0, CYCLE_WHEEL, CYCLE_AXLE), CYCLE_WHEEL, 0, ['Free'] * 3),
        jointed_body('swingBody', CRANK, 0.1, 0, ['Locked'] * 3),
        jointed_body(
            'rearBody', (0, CYCLE_WHEEL, -CYCLE_AXLE), CYCLE_WHEEL, 1.2, ['Free', 'Locked', 'Locked'], '#swingBody/Body'
        ),
        mesh('Coil', 'coil', at=(0, 0.78, 0.05), rotation=(-126, 0, 0), scale=(1, 3, 1)),
        fx.node(
            'sounds', sounds, [fx.node(name, {'AudioSource': source}) for name, source in sources.items()], active=False
        ),
    ]
    parts += [
        mesh('Pedal', f'{name}Tread', at=(0.14 * side, CRANK[1] + CRANK_RADIUS * side, CRANK[2]))
        for name, side in HANDS
    ]
    hubs = [f'#{part}Body/SphereCollider' for part in ('front', 'swing', 'rear')]
    return bicycle(
        'mountain_bike', 'MountainBike', 'Mountain', components, parts, hubs, bicycleController='#/BicycleController'
    )


def pitches(degrees):
    return [(math.sin(math.radians(angle) / 2), 0, 0, math.cos(math.radians(angle) / 2)) for angle in degrees]


def animator(name, part, clips, parameters, transitions):
    """Clips are (seconds, pitch keys) of one part. Each has a state of its name."""
    save_clips(
        f'{fx.CONTENT}/vehicles/rides/{name}_clips.glb',
        {clip: (seconds, {part: ('rotation', pitches(keys))}) for clip, (seconds, keys) in clips.items()},
    )
    fx.write(
        f'vehicles/rides/{name}_clips.clips.json', '', {clip: {'loop': True} for clip in clips if clip not in ONE_SHOTS}
    )
    states = [
        {'name': clip, 'motion': {'clip': f'{FOLDER}{name}_clips.glb#{clip}'}, 'transitions': transitions(clip)}
        for clip in clips
    ]
    layer = {'name': 'Base Layer', 'machine': {'states': states}}
    kinds = [{'name': parameter, 'kind': kind} for parameter, kind in parameters.items()]
    return fx.write(
        f'animators/{name}.json', '', {'type': 'AnimatorController', 'parameters': kinds, 'layers': [layer]}
    )


ONE_SHOTS = ('GetOn', 'Jump', 'Land')
SINGLE_HUB = ['#hub/Wheel']


def unicycle():
    turn = range(0, 361, 45)
    clips = {
        'Empty': (1, [0, 0]),
        'Idle': (1.6, [0, 14, 0, -14, 0]),
        'Forward': (0.6, turn),
        'Backward': (0.6, turn[::-1]),
    }

    def transitions(state):
        return [{'to': to, 'when': [f'State == {i}'], 'seconds': 0.1} for i, to in enumerate(clips) if to != state]

    controller = animator('unicycle', 'wheel', clips, {'State': 'Integer'}, transitions)
    model = fx.node(
        'model',
        {'Animator': {'m_Controller': controller}},
        mesh('UnicycleWheel', 'wheel', pedal_targets()),
        at=(0, UNICYCLE_WHEEL, 0),
    )
    parts = [mesh('Unicycle', 'frame'), model, fx.node('seat', None, driver(), at=UNICYCLE_SEAT)]
    parts.append(tyre('hub', UNICYCLE_WHEEL, 0, RIDER_MASS, 1.6, 0.3, active=False))
    components = {
        'PlayerUnicycleController': OFF | {'m_Wheel': '#hub/Wheel', 'm_MotorPower': 125, 'm_RotationSpeed': 110},
        'AIUnicycleController': OFF,
        'UnicycleAnimatorHandler': {},
    }
    fields = {'aIUnicycleController': '#/AIUnicycleController', 'leftPedal': '#leftPedal', 'rightPedal': '#rightPedal'}
    resting = solid((0, 0.44, 0), (0.2, 0.88, 0.5), 0.8)
    return street_vehicle(
        'unicycle',
        'Unicycle',
        'Unicycle',
        components,
        parts,
        SINGLE_HUB,
        resting,
        capsule(0.3, 1.7, 0.3),
        0.7,
        **fields,
    )


def gyroboard():
    wheels = [mesh('GyroboardWheel', f'{name}Wheel', at=(0.35 * side, GYRO_WHEEL, 0)) for name, side in HANDS]
    parts = [
        mesh('Gyroboard', 'frame'),
        *wheels,
        *grips(GYRO_GRIP),
        fx.node('seat', None, driver(0, high=1.8), at=(0, 0.235, -0.03)),
    ]
    parts.append(tyre('hub', GYRO_WHEEL, 0, RIDER_MASS, 1.6, 0.3, active=False))
    control = {'wheel': '#hub/Wheel', 'motorPower': 105, 'rotationSpeed': 100, 'wheels': ['#leftWheel', '#rightWheel']}
    components = {'PlayerGyroboardController': OFF | control, 'AIGyroboardController': OFF}
    fields = {
        'aiGyroboardController': '#/AIGyroboardController',
        'leftHandle': '#leftGrip',
        'rightHandle': '#rightGrip',
    }
    resting = solid((0, 0.2, 0), (0.7, 0.4, 0.45), 0.8)
    return street_vehicle(
        'gyroboard',
        'Gyroboard',
        'Gyroboard',
        components,
        parts,
        SINGLE_HUB,
        resting,
        capsule(0.25, 1.9, 0.35),
        0.55,
        **fields,
    )


def skateboard(name, id, design, top_speed):
    clips = {
        'Grounded': (1, [0, 0]),
        'GetOn': (0.4, [0, -6, 0]),
        'Jump': (0.45, [0, -28, -8, 4]),
        'Fall': (1, [4, 0, 4]),
        'Land': (0.2, [4, 0]),
    }
    land, rest = {'to': 'Land', 'when': ['!InAir'], 'seconds': 0.05}, {
        'to': 'Grounded',
        'exitTime': 0.9,
        'seconds': 0.05,
    }
    transitions = {
        'Grounded': [{'to': 'GetOn', 'when': ['Start'], 'seconds': 0.05}],
        'GetOn': [rest],
        'Jump': [land, {'to': 'Fall', 'exitTime': 0.9, 'seconds': 0.1}],
        'Fall': [land],
        'Land': [rest],
    }
    parameters = {'InAir': 'Bool', 'Start': 'Trigger', 'Push': 'Trigger', 'Direction': 'Float'}
    controller = animator('skateboard', 'board', clips, parameters, transitions.get)
    values = {'_MainTex': f'{FOLDER}deck_designs.png', '_MainTex_ST': [1, 1, design / 2, 0]}
    tape = {
        'MeshRenderer': {
            'm_Materials': [
                fx.write(f'vehicles/rides/{name}_deck.material', '', {'shader': 'World', 'values': values})
            ],
            'm_CastsShadows': False,
        },
    }
    board = mesh('Skateboard', 'board', mesh('GripTape', 'tape', components=tape))
    parts = [
        fx.node('model', {'Animator': OFF | {'m_Controller': controller}}, board),
        fx.node('deck', None, fx.node('seat', None, driver(0, high=1.8)), at=(0, DECK, 0)),
        tyre('hub', 0.2, 0, RIDER_MASS, 1.6, 0.08, active=False),
        fx.node('knocks', {'AudioSource': fx.source(None, 30)}),
    ]
    control = {'rootBone': '#board', 'wheel': '#hub/Wheel', 'motorPower': 70, 'brakeTorque': 170, 'maxSpeed': top_speed}
    control |= {
        'minRotationSpeed': 75,
        'jumpRotationSpeed': 300,
        'downForce': 200,
        'durationBeforeFall': 0.25,
        'maxJumpForce': 125,
    }
    control['rotationFix'] = {'minFixSpeed': 40, 'maxFixSpeed': 160, 'rampMinFixSpeed': 120, 'rampMaxFixSpeed': 400}
    clack = fx.clips('rides/clack')[0]
    components = {
        'PlayerSkateboardController': OFF | control,
        'AIGyroboardController': OFF,
        'AISkateboardController': {},
        'RampTracker': {'minVertY': 1},
        'SkateboardAnimatorHandler': {},
        'AudioSource': OFF | fx.source('rides/roll_loop', 30, loops=True, plays=True),
        'SkateboardAudio': OFF
        | {
            'jumpAudioSource': '#knocks/AudioSource',
            'jumpSound': clack,
            'landSound': clack,
            'crashSounds': fx.clips('rides/clack', 'vehicles/wood_break'),
        },
        'SkateboardStuckManager': OFF,
        'Body': {'m_HasCenterOfMass': True, 'm_CenterOfMass': [0, 0.08, 0]},
    }
    fields = {
        'aiGyroboardController': '#/AIGyroboardController',
        'skateboardAnimatorHandler': '#/SkateboardAnimatorHandler',
    }
    resting = solid((0, 0.08, 0), (0.26, 0.16, 0.9), 0.8)
    return street_vehicle(
        name,
        'Skateboard',
        id,
        components,
        parts,
        SINGLE_HUB,
        resting,
        capsule(0.3, 1.6, 0.25),
        **fields,
    )


# ---- motorbikes


def wreck(id, mass, radius):
    """The charred machine, on its side."""
    burned = {'MeshRenderer': {'m_Materials': ['Assets/vehicles/materials/burned.material'] * 4}}
    wheel = 'ScooterWheel' if id == 'Scooter' else 'MotorbikeWheel'
    parts = [
        mesh(piece, f'part{i}', components=burned, at=at)
        for i, (piece, at) in enumerate(
            (
                (id, (0, 0, 0)),
                (f'{id}Steering', (0, 0, MOTOR_AXLE)),
                (wheel, (0, radius, MOTOR_AXLE)),
                (wheel, (0, radius, -MOTOR_AXLE)),
            )
        )
    ]
    layers = [
        fx.node('lying', None, parts, at=(0.5, 0.22, 0), rotation=(0, 0, 84)),
        fx.node('blast', None, fx.blast(4), fx.sound('blasts/explosion_2', 150), at=(0, 0.5, 0)),
        fx.node('wreckFire', base=EFFECT.format('fire_small'), at=(0, 0.3, 0)),
    ]
    components = {'Body': {'m_Mass': mass}, 'WreckDestroyer': {}} | solid((0, 0.25, 0), (1, 0.5, 2), 0.6)
    return save(f'{id.lower()}_wreck', 'Untagged', components, layers)


def motor_vehicle(name, id, mass, radius, components, body, parts=(), drag=0.1, coasting=0.1, **hub_fields):
    shared = hub(
        'Bike',
        id,
        4.8,
        vehicleModesHandler='#/VehicleModesHandler',
        vehicleStuckManager='#AI/VehicleStuckManager',
        **hub_fields,
    )
    shared |= solid((0, 0.75, 0), (0.5, 0.85, 2)) | {
        'Body': {
            'm_Mass': mass,
            'm_Drag': drag,
            'm_AngularDrag': 2,
            'm_Frozen': 'RotationZ',
            'm_HasCenterOfMass': True,
            'm_CenterOfMass': [0, 0.25, 0],
        },
        'Health': {'maxHealth': 300},
        'VehicleHitZoneManager': {},
        'PlayerMotorbikeController': OFF,
        'MotorbikeModesHelper': {},
        'MotorbikeCrasher': {
            'commonCrashImpulse': mass * 10,
            'vehicleCrashImpulse': mass * 7,
            'm_CrashEffect': 'Assets/vehicles/street/motorbike_crash.blueprint.json',
        },
        'CarStopper': {},
        **driving_effects('landing', 'dust'),
        **contact_shadow('vehicle', m_Size=[0.9, 2.4]),
    }
    shared |= components | {
        'VehicleModesHandler': {},
        'VehicleAnimatorController': {'minimalDistance': 60},
        'VehicleUnderwater': {'curve': [[0, 1], [1, 0.2]], 'timeMultiplier': 0.2, 'forceMode': 'Velocity'},
        'NavObstacle': {'m_Center': [0, 0.5, 0], 'm_Size': [0.4, 1, 2]},
        'VehicleExplosion': {
            'engineFire1_reference': EFFECT.format('fire_small'),
            'engineFire2_reference': EFFECT.format('fire_small'),
            'fire1_position': '#seat',
            'fire2_position': '#seat',
            'burnedVehicleBlueprint': wreck(id, mass, radius),
        },
        'FireManager': {},
    }
    hubs = [
        tyre(name, radius, z, mass / 2, grip, coasting)
        for name, z, grip in (('frontHub', MOTOR_AXLE, 1.2), ('rearHub', -MOTOR_AXLE, 1.7))
    ]
    if name != 'scooter':  # whose steering angle has a limit of its own
        hubs[0]['components']['Wheel']['m_Softening'] = 0.003  # or one short press at 60 km/h leads into a wall
    for wheel in hubs:
        smoke = f'{wheel["name"]}Smoke'
        wheel['components']['WheelEffects'] = {
            'SkidTrailBlueprint': EFFECT.format('skid_mark'),
            'skidParticles': f'#{smoke}/Particles',
        }
        wheel['children'] = {smoke: {'base': EFFECT.format('tyre_smoke')}}
    return save(name, 'Vehicle', shared, body, list(parts), hubs, handles(0.7, 1.3, -0.2), camera(), rider_ai())


def rider_ai():
    ai = traffic_ai()['children']['AI']
    parts, front = ai['children'], 1.15
    parts['FrontAxle'] |= {'position': [0, 0, MOTOR_AXLE]}
    parts['Sensor'] |= {'position': [0, 0.85, front], 'scale': [0.9, 1.1, 0.5]}
    parts['backMiddle'] = {'position': [0, 0.6, -front], 'rotation': [0, 180, 0]}
    parts['frontMiddle'] = {'position': [0, 0.6, front]}
    for name, side in HANDS:
        for index in (0, 1):
            parts[f'front{name.title()}{index}'] = {
                'position': [side * 0.3, 0.6, front],
                'rotation': [0, side * 30 * index, 0],
            }
    return ai | {'name': 'AI'}


def backing_feet():
    """The feet's targets, which paddle along the ground while the rider backs up."""
    steps = [(0.1, -0.2), (0.1, -0.05), (0.1, 0.1), (0.18, -0.05)]  # height, distance ahead
    tracks = {}
    for (name, side), first in zip(HANDS, (0, 2)):
        keys = [(-0.38 * side, *steps[(first + i) % len(steps)]) for i in range(len(steps) + 1)]  # files are mirrored
        tracks[f'{name}Ground'] = ('translation', keys)
    save_clips(f'{fx.CONTENT}/vehicles/rides/backing_clips.glb', {'Paddle': (0.8, tracks)})
    fx.write('vehicles/rides/backing_clips.clips.json', '', {'Paddle': {'loop': True}})
    machine = {'states': [{'name': 'Paddle', 'motion': {'clip': f'{FOLDER}backing_clips.glb#Paddle'}}]}
    controller = {'type': 'AnimatorController', 'layers': [{'name': 'Base Layer', 'machine': machine}]}
    components = {
        'BackingIKPoints': {'LeftIKPoint': '#leftGround', 'RightIKPoint': '#rightGround'},
        'Animator': {'m_Controller': fx.write('animators/backing_feet.json', '', controller)},
    }
    return fx.node(
        'backing', components, [fx.node(f'{name}Ground', at=(0.38 * side, 0.1, -0.1)) for name, side in HANDS]
    )


def police_equipment():
    """Components and parts: it patrols like a police car, and has a layered engine sound."""
    components = {'PoliceCarAI': {'sirene': '#siren/SireneController'}, 'PoliceCarCrashDetection': {}}
    siren = fx.node(
        'siren', base='Assets/vehicles/effects/siren.blueprint.json', at=BEACON, active=False, scale=(0.2, 1, 1)
    )
    siren['components'] = {'SireneController': {'clips': fx.clips('vehicles/siren_police')}}
    sound = fx.node('engineSound', {'RealisticEngineSound': engine_layers('sport'), 'MSKToRES': {}})
    return components, [siren, sound, lookout('PoliceMotorbikeSight', 75) | {'name': 'lookout'}]


def motorbike(name, id):
    is_police = id == 'PoliceMotorbike'
    axles = [
        fx.node(f'{end}Axle', None, mesh('MotorbikeWheel', f'{end}Wheel'), at=(0, MOTOR_WHEEL, z))
        for end, z in (('front', 0), ('rear', -MOTOR_AXLE))
    ]
    steering = mesh(f'{id}Steering', 'steering', grips(MOTOR_GRIP, MOTOR_AXLE), axles[0], at=(0, 0, MOTOR_AXLE))
    pegs = [fx.node(f'{name}Peg', at=(0.22 * side, 0.38, -0.2)) for name, side in HANDS]
    flame = fx.fire(0.15, rate=1, name='flame', at=(0.2, 0.42, -0.95))
    flame['components']['Particles']['m_Rate'] = 0
    parts = (
        mesh(id, 'frame'),
        steering,
        axles[1],
        pegs,
        backing_feet(),
        flame,
        fx.node('seat', None, driver(), at=MOTOR_SEAT),
    )
    # It leans and rears about the place where the rear tyre touches the ground.
    body = fx.node('lean', None, fx.node('model', None, *parts, at=(0, 0, MOTOR_AXLE)), at=(0, 0, -MOTOR_AXLE))

    def engine(clip):
        return fx.source(None if is_police else clip, 70, loops=True, volume=0.5)

    sources = {
        'IdleEngine': engine('rides/motorbike_idle_loop'),
        'LowEngine': engine('rides/motorbike_loop'),
        'HighEngine': engine('rides/motorbike_loop'),
        'switchGear': fx.source('vehicles/shift_1', 60, volume=0.5),
    }
    sources['nitro'] = fx.source('rides/nitro_loop', 60, loops=True, volume=0)
    wheels = {
        'wheelFrontRenderer': '#frontWheel',
        'wheelBackRenderer': '#rearWheel',
        'AxleFront': '#frontAxle',
        'AxleBack': '#rearAxle',
    }
    wheels |= {'wheelFrontCollider': '#frontHub/Wheel', 'wheelBackCollider': '#rearHub/Wheel'}
    setting = {
        'MainBody': '#lean',
        'bikeSteer': '#steering',
        'springs': 45000,
        'dampers': 3800,
        'mass': 15,
        'shiftCentre': [0, 0.25, 0],
    }
    setting |= {
        'bikePower': 30,
        'shiftPower': 42,
        'brakePower': 700,
        'slipBrake': 1.5,
        'normalSlipMultiplier': 1.1,
    }
    setting |= {
        'maxSteerAngle': 20,
        'maxTurn': 4,
        'maxWheelie': 28,
        'LimitBackwardSpeed': 10,
        'LimitForwardSpeed': 170,
        'gears': [-5, 6.5, 4.8, 3.7, 2.9, 2.4],
        'shiftUpRPM': 3000,
        'shiftDownRPM': 1500,
    }
    setting |= {
        'forwardExtremumSlip': 0.15,
        'forwardAsymptoteValue': 0.7,
        'sidewaysExtremumSlip': 0.15,
        'sidewaysAsymptoteValue': 1.25,
    }
    setting |= {
        'stiffnessSidewaysMin': 1.15,
        'stiffnessSidewaysMax': 4.5,
        'hitGround': [{'brakeSound': fx.clips('tyre_squeal_loop')[0]}],
    }
    control = {
        'driftAudioSource': '#skid/AudioSource',
        'bikeWheels': {'wheels': wheels, 'setting': {'Radius': MOTOR_WHEEL, 'Distance': TRAVEL}},
        'bikeSounds': {name: f'#{name}/AudioSource' for name in sources},
        'bikeParticles': {'shiftParticle1': '#flame/Particles'},
        'bikeSetting': setting,
        'IKPoints': {
            'leftHand': '#leftGrip',
            'rightHand': '#rightGrip',
            'leftFoot': '#leftPeg',
            'rightFoot': '#rightPeg',
        },
    }
    sources['skid'] = fx.source(None, 50, loops=True, volume=0)
    speakers = [fx.node(name, {'AudioSource': source}) for name, source in sources.items()]
    equipment, fittings = police_equipment() if is_police else ({}, [])
    return motor_vehicle(
        name,
        id,
        300,
        MOTOR_WHEEL,
        {'BikeController': control, 'SkidEffectControl': {'isBike': True}} | equipment,
        body,
        speakers + fittings,
        drag=0.05,
        bikeController='#/BikeController',
        **({'policeCarAI': '#/PoliceCarAI'} if is_police else {}),
    )


def scooter():
    steering = mesh(
        'ScooterSteering',
        'steering',
        mesh('ScooterWheel', 'frontWheel', at=(0, SCOOTER_WHEEL, 0)),
        at=(0, 0, MOTOR_AXLE),
    )
    rear = mesh('ScooterWheel', 'rearWheel', at=(0, SCOOTER_WHEEL, -MOTOR_AXLE))
    body = fx.node(
        'lean', None, mesh('Scooter', 'frame'), steering, rear, fx.node('seat', None, driver(), at=(0, 0.74, -0.18))
    )
    control = {
        'backWheel': '#rearHub/Wheel',
        'frontWheel': '#frontHub/Wheel',
        'motorPower': 300,
        'reverseMotorPower': 110,
    }
    control |= {
        'breakTorque': 80,
        'minSteerAngle': 4,
        'startLimitSteerSpeed': 10,
        'maxSteerLimitSpeed': 45,
        'm_Topspeed': 90,
        'NoOfGears': 3,
    }
    looks = {
        'tiltObject': '#lean',
        'frontWheel': '#frontWheel',
        'backWheel': '#rearWheel',
        'handles': '#steering',
        'tiltCoeff': 50,
    }
    looks |= {'frontWheelCollider': '#frontHub/Wheel', 'backWheelCollider': '#rearHub/Wheel', 'maxTiltAngle': 24}
    engine = {
        'engineSoundStyle': 'Simple',
        'highAccelClip': fx.clips('rides/motorbike_loop')[0],
        'lowPitchMin': 1.3,
        'lowPitchMax': 3.2,
    }
    components = {
        'MotorbikeControl': control,
        'MotorbikeAnimator': looks,
        'AudioSource': fx.source(None, 60, loops=True),
        'CarAudio': engine | {'highPitchMultiplier': 1, 'maxRolloffDistance': 60},
    }
    return motor_vehicle('scooter', 'Scooter', 200, SCOOTER_WHEEL, components, body, coasting=0.16)


def record(id, kind, text, template, price, **more):
    looks = {'deformableBlueprint': template, 'blueprintReference': template}
    return {'id': f'Vehicle.{id}', 'type': kind, 'nameLocalizeID': text, 'prices': vehicle_prices(price)} | looks | more


def main():
    catalogue = {
        'bicycles': [
            record('CityBicycle', 'Bicycle', 72000, city_bicycle(), 250),
            record('MountainBike', 'Bicycle', 72001, mountain_bike(), 700),
        ],
        'motorbikes': [
            record('Scooter', 'Bike', 72002, scooter(), 1500),
            record('Motorbike', 'Bike', 72003, motorbike('motorbike', 'Motorbike'), 6500),
        ],
        'policeMotorbikes': [
            record(
                'PoliceMotorbike',
                'Bike',
                92001,
                motorbike('police_motorbike', 'PoliceMotorbike'),
                8000,
                motorSoundsID=motor('sport'),
            )
        ],
        'skateboards': [
            record('Skateboard', 'Skateboard', 72004, skateboard('skateboard', 'Skateboard', 0, 11), 120),
            record('ProSkateboard', 'Skateboard', 92002, skateboard('pro_skateboard', 'ProSkateboard', 1, 14), 450),
        ],
        'gyroboards': [record('Gyroboard', 'Gyroboard', 72005, gyroboard(), 900)],
        'unicycles': [record('Unicycle', 'Unicycle', 72006, unicycle(), 200)],
    }
    for ride in (ride for rides in catalogue.values() for ride in rides):
        ride['spawnRadiusAddition'] = -4.5  # to 6 metres: an ordered one also finds room ahead of him on a pavement
    fx.write('Settings/VehicleSettings.asset.d/rides.json', '', catalogue)


if __name__ == '__main__':
    main()
