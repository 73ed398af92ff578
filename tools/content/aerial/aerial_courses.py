"""The aerial scene with its valley, and the scenes of its two games: wingsuit courses and car courses in the sky."""
import json
import math
import random
import sys
from pathlib import Path

import numpy as np

import fx
from aerial import valley
from aerial.valley import LAUNCH, SLOPE, flight_height
from glb import Glb
from shapes import beam, box, lathe, turn
from traffic.garbage import add_clip
from world import sites
from world.meshes import WorldGlb, add_face, new_shape

OUTPUT = 'aerial'
AERIAL_GAMES, WINGSUIT, AIR_TRACKS, FINISH = 78131, 78132, 78133, 78134
ROAD_WIDTH, TRACK_HEIGHT = 16, 700
# Name, colour, ranks, thrust, degrees of turn a second, lift
SUITS = [
    (78135, 'amber', (2, 3, 4, 1), 0.66, 50, 440),
    (78136, 'teal', (3, 5, 3, 3), 0.74, 80, 420),
    (78137, 'red', (5, 2, 2, 5), 0.95, 42, 380),
]
# Name, target seconds, reward, and the rings' offsets to the side; the last is the finish. Whoever glides straight ahead
# misses all of them: a ring is 13 m wide to each side, the finish 30 m. The time needs a dive.
FLIGHTS = [
    (78140, 30, 300, [18, 20, 30, 45, 35, 20, 35, 55]),
    (78141, 36, 600, [-18, -30, 18, 50, 25, -35, -20, 35, 20, -55]),
]
# Name, money and experience, the road's corners as (x, height, z), and what stands on the stretch that begins at a corner
DRIVES = [
    (
        78142,
        (300, 900),
        [(0, 0, -30), (0, 0, 70), (25, -8, 170), (25, -8, 260), (0, -14, 350), (0, -14, 470)],
        {1: 'gate', 2: 'jump', 3: 'pillar'},
    ),
    (
        78143,
        (400, 1200),
        [(0, 0, -30), (0, 0, 60), (0, 0, 150), (-25, 12, 240), (-25, -6, 330), (0, -6, 420), (0, -6, 540)],
        {1: 'ferry', 3: 'plunge', 4: 'sweeper'},
    ),
    (
        78144,
        (600, 1800),
        [(0, 0, -30), (0, 0, 60), (0, 22, 160), (20, 22, 260), (-5, 0, 350), (-5, 0, 470)],
        {1: 'hammers', 2: 'jump', 3: 'plunge', 4: 'gate'},
    ),
]
FERRY_LENGTH = 22
HAMMER_HEIGHT, SWING = 12, 5  # metres above the road; seconds there and back
MONSTER_TRUCK = 'Vehicle.MonsterTruck'
UNUSED_ON_THE_GRID = 'AbilitiesEnabled', 'AttackEnabled', 'AimEnabled', 'StickRocketEnabled'  # buttons of the HUD
LINEAR = [[0, 0], [1, 1]]
MESHES = {}


def mesh(name, shape):
    MESHES[name] = shape
    return f'Assets/aerial/aerial.glb#{name}'


def solid(name, shape, components=None, *layers, layer='Ground', **placing):
    address = mesh(name, shape)
    return fx.node(
        name, {'MeshCollider': {'m_Mesh': address}, **(components or {})}, *layers, base=address, layer=layer, **placing
    )


def volume(name, size, components, *layers, **placing):
    return fx.node(
        name,
        {'BoxCollider': {'m_Size': list(size), 'm_IsTrigger': True}, **components},
        *layers,
        layer='Impact',
        **placing,
    )


def hoop(radius, color, thickness):
    """Upright, facing +z."""
    shape, corners = new_shape(), [
        (radius * math.cos(a), radius * math.sin(a), 0) for a in np.linspace(0, math.tau, 21)
    ]
    for a, b in zip(corners, corners[1:]):
        shape.add(beam(a, b, thickness, 5, color, {'amber': 'LampAmber', 'leaf': 'LampGreen'}[color]))
    return shape


def burst(name, radius):
    return fx.motes(radius, 'holy', 40, radius / 6, name=name, PlaysByItself=False)


def write_scene(name, roots):
    return fx.write(f'scenes/{name}.scene.json', '', {'objects': fx.children(roots)})


# ---- the valley


def cable_cars():
    """They go round on both ropes."""
    over = [(*valley.cable(i / 6)[:2], valley.CABLE - 5) for i in range(7)]
    back = [(x, y, valley.CABLE + 5) for x, y, _ in reversed(over)]
    way = [fx.node('turn', {'SplinePoint': {}}, at=[float(c) for c in at]) for at in over + back]
    car, length = mesh('Cabin', valley.cabin()), 2 * math.dist(over[0], over[-1])
    goes = {'m_Spline': '#rope/Spline', 'm_Speed': 9, 'm_Orients': False, 'm_Clamping': 'Loop', 'm_BeginsAnew': False}
    return [
        fx.node('rope', {'Spline': {'m_IsClosed': True}}, way),
        *(fx.node('cabin', {'SplineFollower': goes | {'m_Distance': length * i / 4}}, base=car) for i in range(4)),
    ]


def scenery():
    """One mesh of each kind."""
    dice = random.Random(3)
    still = {'MeshRenderer': {'m_CastsShadows': False}}
    water = {'MeshRenderer': {'m_CastsShadows': False, 'm_Materials': ['Assets/world/Stream.material']}}
    return [
        fx.node('river', water, base=mesh('River', valley.water())),
        *(
            fx.node(name.lower(), still, base=mesh(name, shape))
            for name, shape in {
                'Pines': valley.woods(dice),
                'Village': valley.village(dice),
                'Goats': valley.goats(dice),
                'Cable': valley.cable_car(),
                'Balloons': valley.balloons(),
            }.items()
        ),
        *cable_cars(),
    ]


def aerial_scene():
    orbit = {
        'pivotPoint': '#pivot',
        'LookAtTarget': '#pivot',
        'distanceFromPivot': 260,
        'cameraHeight': 170,
        'rotationSpeed': 3,
        'Loop': True,
        'Duration': 120,
        'PlayOnEnable': False,
    }
    landscape = fx.node(
        'landscape',
        {
            'EnvironmentManager': {'wipeoutScenelings': ['#Valley'], 'terrain': '#Valley/MeshRenderer'},
            'CameraRotateAround': orbit,
        },
        solid('Valley', valley.valley(), {'MeshRenderer': {'m_CastsShadows': False}}),
        scenery(),
        solid('Tower', valley.tower(), at=LAUNCH),
        fx.node('pivot', at=(0, 330, 200)),
    )
    director = dict.fromkeys(
        (
            'CityGameplayDirector',
            'CityPlayerSpawner',
            'HumanSpawner',
            'CrimePolicePursuitManager',
            'StartUpCheckerService',
        )
    )
    director |= {
        'AerialMinigamesGameplayDirector': {'loadingScreenBlueprint': 'Assets/frame/LoadingScreen.blueprint.json'},
        'MiniGamePlayerSpawner': {},
        'CustomVehicleSpawner': {},
        'MinigameGameViewSettings': dict.fromkeys(UNUSED_ON_THE_GRID, False),
    }
    start = fx.node('start', {'PlayerAgentSpawnPoint': {'m_Type': 'Main'}}, at=(0, LAUNCH[1] + 0.05, -8))
    scene = fx.node(
        'scene',
        {'CityGameScene': None, 'MiniGameScene': {}},
        fx.node('gui', base='Assets/aerial/GUI.blueprint.json'),
        base='Assets/frame/GameScene.blueprint.json',
        changes={
            'director': {'components': director, 'children': fx.children(start)},
            'abyss': {'active': False},
            'camera#camera': {
                'position': [0, 0, 0],
                'components': {'AirTrackVehicleCamera': {'CollisionLayers': ['Ground']}},
            },
        },
    )
    others = [
        fx.node('input', base='Assets/input/Input.blueprint.json'),
        fx.node('sun', base='Assets/city/Sky.blueprint.json'),
    ]
    return write_scene('AerialMinigamesScene', [scene, landscape, *others])


# ---- wingsuit


def asset(name, kind, **fields):
    return fx.write(f'aerial/{name}.asset', '', {'type': kind, **fields})


def wingsuit(text, _, ranks, thrust, turn_rate, lift):
    """Made for a 75 kg hero with a drag of 0.3: he cruises at an angle of attack of 9 degrees."""
    return asset(
        f'Suit{text}',
        'WingsuitData',
        wingsuitName=text,
        **dict(zip(('speedRank', 'acrobaticsRank', 'flareRank', 'difficultyRank'), ranks)),
        speed=thrust,
        speedCurve=[[-90, 0.6], [-5, 1.15], [9, 1], [24, 0.7], [45, 0.7], [90, 0.9]],
        acrobatics=turn_rate,
        baseTurn=40,
        lift=lift,
        flare=400,
        flareCurve=[[-30, -1], [0, 0], [9, 0.3], [20, 0.6], [90, 0.4]],
        dragBase=60,
        dragMultiplier=100,
        dragCurve=[[-90, 1], [0, 0], [9, 0.1], [30, 0.6], [90, 0.3]],
    )


def moving_shot(key, at, duration, start, end, target_start, target_end, **more):
    points = {
        'pointA': start,
        'pointB': end,
        'targetStart': target_start,
        'targetFinish': target_end,
        'LookAtTarget': target_start,
    }
    shot = {field: f'#{key}{field}' for field in points} | {
        'animationCurve': LINEAR,
        'targetCurve': LINEAR,
        'Duration': duration,
        'PlayOnEnable': False,
        **more,
    }
    return fx.node(
        key,
        {'CameraMovingTargetLerp': shot},
        [fx.node(f'{key}{field}', at=point) for field, point in points.items()],
        at=at,
    )


def flight(text, seconds, reward, offsets, kit):
    # Where he is who steers to the sides only: he loses height before he glides, and a little in each bend
    centres = [(x, flight_height(z) - 10, z) for i, x in enumerate(offsets) for z in [130 + 115 * i]]
    layers = []
    for i, centre in enumerate(centres):
        is_finish = i == len(centres) - 1
        ring = {
            'isFinishLine': is_finish,
            'takeParticles': f'#taken{i}/Particles',
            'defaultParticleEffects': [f'#hoop{i}/MeshRenderer'],
        }
        components = {'SphereCollider': {'m_Radius': 30 if is_finish else 13, 'm_IsTrigger': True}, 'Checkpoint': ring}
        look = fx.node(
            f'hoop{i}', {'MeshRenderer': {'m_CastsShadows': False}}, base=kit['finish' if is_finish else 'ring']
        )
        layers.append(fx.node(f'ring{i}', components, look, burst(f'taken{i}', 10), at=centre))
    length = centres[-1][2]
    middle = length / 2 - 34  # so that it ends 60 m behind the finish
    tube = {
        'CapsuleCollider': {'m_Radius': 110, 'm_Height': length * 1.031 + 190, 'm_Axis': 2, 'm_IsTrigger': True},
        'OutOfBounds': {},
    }
    layers.append(
        fx.node(
            'tube',
            tube,
            at=(0, flight_height(middle), middle),
            rotation=(math.degrees(math.atan(SLOPE)), 0, 0),
            layer='IgnoreRaycast',
        )
    )
    x, y, z = centres[3]
    blades = fx.node('blades', {'Rotator': {'settings': kit['spin']}}, base=kit['blades'], at=(0, -18, 0))
    draught = fx.particles(
        '', rate=40, color='white', Source='Box', Size=0.5, Speed=0, Wind=[0, 25, 0], Lifetime=1.5, Radius=10
    )['components']
    layers.append(
        volume(
            'fan', (26, 40, 26), {'WindGenerator': {'settings': kit['wind']}, **draught}, blades, at=(x, y - 34, z + 55)
        )
    )
    if text == FLIGHTS[-1][0]:
        x, y, z = centres[5]
        mill = {'BoxCollider': {'m_Size': [44, 1.5, 1.5]}, 'Wipeout': {}, 'Rotator': {'settings': kit['sweep']}}
        layers.append(fx.node('mill', mill, base=kit['bar'], at=(x + 10, y + 14, z - 55)))
    first, last = np.array(centres[0]), np.array(centres[-1])
    layers.append(
        moving_shot(
            'preview',
            None,
            18,
            (first + (20, 25, -110)).tolist(),
            (last + (20, 25, -220)).tolist(),
            centres[1],
            centres[-1],
            Loop=True,
        )
    )
    layers.append(moving_shot('finishShot', centres[-1], 2, *[(0, 0, 0)] * 4))
    track = {
        'trackData': asset(
            f'Flight{text}', 'WingsuitTrackData', trackNameTextId=text, targetTime=seconds, moneyReward=reward
        ),
        'previewAnimation': '#preview/CameraMovingTargetLerp',
        'finishAnimation': '#finishShot/CameraMovingTargetLerp',
    }
    root = fx.effect(layers, components={'App::AerialMinigames::Wingsuit::TrackManager': track})
    return fx.node(f'flight{text}', base=fx.save(f'aerial/Flight{text}', '', root))


def wingsuit_scene():
    blades = box((24, 0.4, 3), color='chalk')
    blades.add(box((3, 0.4, 24), color='chalk'))
    kit = {
        'ring': mesh('Ring', hoop(12, 'amber', 0.7)),
        'finish': mesh('FinishRing', hoop(26, 'leaf', 1.4)),
        'blades': mesh('Blades', blades),
        'bar': mesh('MillBar', box((44, 1.5, 1.5), (0, -0.75, 0), 'red')),
        'spin': asset('FanSpin', 'RotatorSettings', angle=12),
        'sweep': asset(
            'MillSweep', 'RotatorSettings', axis=[0, 0, 1], angle=1.5, maxRotation=60, rotationType='PingPong'
        ),
        'wind': asset('Updraught', 'WindGeneratorSettings', windForceStrength=1400, windDirectionType='Up'),
    }
    wind = fx.save(
        'aerial/Wind',
        '',
        {'components': {'AudioSource': fx.source('flight_loop', loops=True, plays=True, volume=0.35)}},
    )
    cloth = fx.write('aerial/Cloth.material', 'The wings of a wingsuit.', {'shader': 'World'})
    settings = {'wingsuitsData': [wingsuit(*suit) for suit in SUITS], 'wingsuitAudio': wind, 'wingsuitBodyDrag': 0.3}
    fx.write('Settings/WingsuitGlobalSettings.asset.d/suits.json', '', settings)
    game = fx.node(
        'wingsuitGame',
        {'WingsuitGameManager': {'m_Cloth': cloth, 'm_SuitColors': [fx.rgba(suit[1]) for suit in SUITS]}},
        fx.node('launch', {'SpawnPoint': {}}, at=LAUNCH),
        [flight(*row, kit) for row in FLIGHTS],
    )
    return write_scene('WingsuitScene', game)


# ---- car courses


def ribbon(shape, a, b, color, rails=(-1, 1), ends=()):
    """A stretch of road; its ends lie across x, so stretches join without a gap. `ends`: 0 and 1, where they stand free
    and need a wall, or a car would get caught inside."""
    for left, right, top, tint in [(-1, 1, 0, color)] + [(side, side * 1.06, 1.4, 'amber') for side in rails]:
        xs = sorted((left * ROAD_WIDTH / 2, right * ROAD_WIDTH / 2))
        corners = {
            (i, j, k): np.add(end, (x, y, 0))
            for i, end in enumerate((a, b))
            for j, x in enumerate(xs)
            for k, y in enumerate((-1, top))
        }
        for axis, facing in enumerate(((0, 0, 1), (1, 0, 0), (0, 1, 0))):
            for side in (0, 1) if axis else ends:
                keys = [(*pair[:axis], side, *pair[axis:]) for pair in ((0, 0), (0, 1), (1, 1), (1, 0))]
                add_face(shape, [corners[key] for key in keys], tint, facing=np.multiply(facing, 2 * side - 1))


def stretch(road, a, b, feature, taken):
    """Adds its road to the mesh and answers what else stands on it."""

    def along(share, up=0.0, right=0.0):
        return (np.add(a, np.subtract(b, a) * share) + (right, up, 0)).tolist()

    inner = float(np.sign(b[0] - a[0]))  # 0 on a straight stretch

    def pave(start, end, free=()):
        for i, (near, far) in enumerate(zip(steps := np.linspace(start, end, 7), steps[1:])):
            # No rail leads round a bend: whoever does not steer drives off.
            rails = (inner,) if inner and 0 < i < 5 else (-1, 1)
            ends = [side for side in free if i == 5 * side]
            ribbon(road, along(near), along(far), 'blue' if i % 2 else 'indigo', rails, ends)

    kinematic = {'Body': {'m_IsKinematic': True}}
    if feature == 'jump':
        pave(0, 0.4), ribbon(road, along(0.4), along(0.52, 1.6), 'coral', ends=[1]), pave(0.6, 1, [0])
        return []
    if feature == 'ferry':
        pave(0, 0.3, [1]), pave(0.8, 1, [0])
        length, deck = b[2] - a[2], box((ROAD_WIDTH, 1, FERRY_LENGTH), (0, -1, 0), 'coral')
        ferry = {'MovingSpeed': 0.9, 'StartMovingOnCollision': True, 'movePoints': ['#dock', '#farDock']}
        half = FERRY_LENGTH / 2 / length
        docks = [fx.node('dock', at=along(0.3 + half)), fx.node('farDock', at=along(0.8 - half))]
        hull = {'BoxCollider': {'m_Center': [0, -0.5, 0], 'm_Size': [ROAD_WIDTH, 1, FERRY_LENGTH]}}
        return docks + [
            fx.node(
                'ferry',
                kinematic | hull | {'LerpPositionPlatform': ferry},
                base=mesh('Ferry', deck),
                at=along(0.3),
                layer='Ground',
            )
        ]
    pave(0, 1)
    if feature == 'plunge':
        return [volume('plunge', (30, 40, (b[2] - a[2]) * 0.6), {'LoopCameraTrigger': {}}, at=along(0.5))]
    if feature == 'sweeper':
        bar = kinematic | {
            'BoxCollider': {'m_Center': [0, 0.5, 0], 'm_Size': [7, 1, 1]},
            'RotateAroundAxis': {'speed': 1},
        }
        middle, sweeper = along(0.5, 0.2, -3), f'sweeper{taken}'
        cones = [cone(np.add(middle, (x, 0, z)).tolist(), sweeper) for x, z in ((3, 0), (-3, 0), (0, 3), (0, -3))]
        return [fx.node(sweeper, bar, base=mesh('Sweeper', box((7, 1, 1), color='red')), at=middle), *cones]
    if feature == 'hammers':
        return [hammer(along(0.45), 0.1), hammer(along(0.75), 0.1 + SWING / 2)]
    if feature == 'pillar':
        return [pillar(along(0.75, 0, ROAD_WIDTH / 2 + 1.5), taken)]
    if feature == 'gate':
        opener = volume(
            'opener',
            (30, 10, 2),
            {'StartAnimationTrigger': {'ResetAnimationOnRespawn': True, 'CheckpointID': taken}},
            at=(0, 3, -45),
        )
        return [
            fx.node(
                'gate',
                {'ClipPlayer': {'m_StartsByItself': False}},
                opener,
                base='Assets/aerial/gate.glb',
                at=along(0.7),
            )
        ]
    return []


def cone(at, sweeper):
    """Marks the reach of a sweeper, which passes through it; a car knocks it away."""
    components = {
        'BoxCollider': {'m_Center': [0, 0.45, 0], 'm_Size': [0.6, 0.9, 0.6]},
        'Body': {'m_Mass': 5},
        'MovingPlatform': {'ResetToInitTransformations': True, 'WheelsSpringFix': False},
        'DisableCollisionWith': {'Colliders': [f'#{sweeper}/BoxCollider']},
    }
    shape = lathe([(0.3, 0), (0.2, 0.35, 'white'), (0.14, 0.55, 'amber'), (0.04, 0.9)], 8, 'amber')
    return fx.node('cone', components, base=mesh('Cone', shape), at=at)


def moving_part(size, centre, *layers):
    hull = {'BoxCollider': {'m_Size': list(size), 'm_Center': list(centre)}, 'Body': {'m_IsKinematic': True}}
    return {'components': hull, **({'children': fx.children(*layers)} if layers else {})}


def hammer(at, delay):
    components = {'ClipPlayer': {'m_StartsByItself': False}, 'DelayedAnimationStart': {'delay': delay}}
    arm = moving_part((3, 2, 2), (0, 1.6 - HAMMER_HEIGHT, 0)) | {'layer': 'IgnoreRaycast'}  # the camera passes it
    return fx.node('hammer', components, base='Assets/aerial/hammer.glb', changes={'Arm': arm}, at=at)


def pillar(at, taken):
    """Topples onto the right lane as the car comes near. Its trigger must not topple with it."""
    start = {'StartAnimationTrigger': {'ResetAnimationOnRespawn': True, 'CheckpointID': taken}, 'UnparentObject': {}}
    column = moving_part((1.4, 6, 1.4), (0, 3, 0), volume('toppler', (60, 16, 2), start, at=(0, 3, -40)))
    components = {'ClipPlayer': {'m_StartsByItself': False}, 'AirTracksStartCameraShake': {}}
    return fx.node('pillar', components, base='Assets/aerial/pillar.glb', changes={'Column': column}, at=at)


def write_obstacles(out):
    def save(glb, name, clip, **notes):
        glb.save(out / f'{name}.glb')
        text = json.dumps({clip: notes})
        (out / f'{name}.clips.json').write_text(f'// Generated by tools/content/aerial/aerial_courses.py.\n{text}\n')

    glb, reach = Glb(), ROAD_WIDTH / 2 + 3
    frame = box((2 * reach, 0.6, 0.6), (0, HAMMER_HEIGHT, 1), 'slate').add(
        box((2 * reach, 0.6, 0.6), (0, -2, 1), 'slate')
    )
    for side in -1, 1:
        frame.add(box((0.6, HAMMER_HEIGHT + 2, 0.6), (side * reach, -2, 1), 'slate'))
    arm = box((0.3, HAMMER_HEIGHT - 2, 0.3), (0, 2.3 - HAMMER_HEIGHT, 0), 'chalk')
    arm.add(box((3, 2, 2), (0, 0.6 - HAMMER_HEIGHT, 0), 'red', bevel=0.2))
    swinging = glb.node('Arm', glb.node('Hammer', shape=frame), arm, (0, HAMMER_HEIGHT, 0))
    add_clip(glb, 'swing', (0, 0, 1), {swinging: [(0, -50), (SWING / 2, 50), (SWING, -50)]})
    save(glb, 'hammer', 'swing', loop=True)

    glb, column = Glb(), new_shape()
    for i in range(6):
        column.add(box((1.4, 1, 1.4), (0, i, 0), 'red' if i % 2 else 'white'))
    falling = glb.node('Column', glb.node('Pillar', shape=box((2.4, 1, 2.4), (0, -1, 0), 'slate')), column, (0, 0.7, 0))
    add_clip(glb, 'topple', (0, 0, 1), {falling: [(0, 0), (0.9, -90)]})
    save(glb, 'pillar', 'topple', events=[{'name': 'StartShake', 'time': 0.8}])


def write_gate(out):
    """A boom that lifts."""
    glb, boom = Glb(), new_shape()
    for i in range(8):
        boom.add(box((2, 0.5, 0.3), (2 * i + 1, 0, 0), 'red' if i % 2 else 'white'))
    root = glb.node('Gate', shape=box((0.8, 2, 0.8), (-ROAD_WIDTH / 2, 0, 0), 'slate'))
    add_clip(glb, 'lift', (0, 0, 1), {glb.node('Boom', root, boom, (-ROAD_WIDTH / 2, 1.5, 0)): [(0, 0), (1, 80)]})
    glb.save(out / 'gate.glb')


def drive(text, prize, corners, features, arch):
    road, layers = new_shape(), []
    for i, (a, b) in enumerate(zip(corners, corners[1:])):
        layers += stretch(road, a, b, features.get(i), i)
        at = np.add(a, np.subtract(b, a) * (0.08 if i else 0.3)) + (0, 1, 0)
        layers.append(
            fx.node(
                f'respawn{i}',
                {'RespawnPoint': {'RespawnParticles': f'#back{i}/Particles'}},
                burst(f'back{i}', 2),
                at=at.tolist(),  # looks straight ahead, also where the road turns: each bend wants to be steered
            )
        )
    end = corners[-1]
    road.add(box((ROAD_WIDTH, 4, 1), end, 'amber'))
    marks = [*corners[1:-1], (end[0], end[1], end[2] - 70)]
    for i, at in enumerate(marks):
        checkpoint = {'takeParticles': f'#taken{i}/Particles', 'defaultParticles': [f'#glow{i}/Particles']}
        checkpoint |= {'changeRespawnPoint': f'#respawn{i + 1}/RespawnPoint'} if i < len(marks) - 1 else {}
        looks = (
            fx.node(f'arch{i}', base=arch),
            burst(f'taken{i}', 6),
            fx.motes(7, 'holy', rate=12, size=0.6, name=f'glow{i}'),
        )
        layers.append(volume(f'checkpoint{i}', (ROAD_WIDTH + 4, 20, 4), {'CheckPoint': checkpoint}, *looks, at=at))
        passed = {'CheckpointPassTrigger': {'controlledCheckpoint': f'#checkpoint{i}/CheckPoint'}}
        layers.append(volume('passed', (90, 60, 4), passed, at=(at[0], at[1], at[2] + 14)))
    shot = {
        'pointA': '#shotStart',
        'pointB': '#shotEnd',
        'animationCurve': LINEAR,
        'Duration': 2.5,
        'PlayOnEnable': False,
    }
    shot['on'] = {'OnAnimationFinished': [{'call': '#finish/App::AirTracks::Finish.ShowFinishDialog'}]}
    sign = {
        'RectTransform': {'m_SizeDelta': [500, 90], 'm_AnchoredPosition': [0, 5]},
        'Canvas': {'m_Mode': 'World'},
        'LocalizedText': {'m_TextID': FINISH},
    }
    sign['Text'] = {
        'm_Font': 'Assets/ui/Bold.asset',
        'm_FontSize': 70,
        'm_Alignment': 'MiddleCenter',
        'm_IsHitTarget': False,
    }
    middle = np.mean(corners, axis=0).tolist()
    orbit = {
        'pivotPoint': '#pivot',
        'LookAtTarget': '#pivot',
        'distanceFromPivot': 150,
        'cameraHeight': 60,
        'Loop': True,
        'Duration': 72,
        'PlayOnEnable': False,
    }
    fence = [
        fx.node(
            'fence', {'BoxCollider': {'m_Size': [ROAD_WIDTH, 40, 1]}}, at=(0, 20, z), tag='notClimb', layer='NotClimb'
        )
        for z in (-29, 12)
    ]
    layers += [
        solid(f'Road{text}', road),
        fence,
        fx.node('grid', {'SpawnPoint': {}}, at=(0, 0.1, -8)),
        volume('startLine', (ROAD_WIDTH, 10, 2), {'StartTrigger': {}}, at=(0, 3, 8)),
        volume('fall', (600, 60, 1200), {'FallTrigger': {}}, at=(0, min(c[1] for c in corners) - 42, middle[2])),
        fx.node(
            'back',
            {
                'BackToSelectionTriggerZone': {
                    'titleID': 78016,
                    'icon': 'Assets/ui/Back.asset',
                    'effectBlueprint': 'Assets/templates/effects/teleport_marker.blueprint.json',
                }
            },
            at=(-0.6, 0, -4.6),  # within reach from the start, so that its prompt shows the way back
        ),
        fx.node('pivot', {'CameraRotateAround': orbit}, at=middle),
        fx.node(
            'finish',
            {
                'App::AirTracks::Finish': {
                    'cameraAnimation': '#finish/CameraSimpleLerp',
                    'finish3DText': '#finishText',
                },
                'CameraSimpleLerp': shot,
            },
            # From the driver's side, on the other the car would hide him, and at the pace of the car, which rolls on
            fx.node('shotStart', at=(-5.5, 2.4, -5)),
            fx.node('shotEnd', at=(-4, 1.8, 4)),
            fx.node('finishText', sign, at=(0, 6, 44), scale=[0.07] * 3, active=False),
            at=marks[-1],
        ),
    ]
    track = {
        'TrackNameTextID': text,
        'MoneyReward': prize[0],
        'ExperienceReward': prize[1],
        'IsMonsterTruckTrack': text == DRIVES[-1][0],
    }
    root = fx.effect(*layers, components={'App::AirTracks::TrackManager': track})
    return fx.node(f'drive{text}', base=fx.save(f'aerial/Drive{text}', '', root), at=(0, TRACK_HEIGHT, 0))


def air_tracks_scene():
    cars = {'Vehicle.CarC': 3, 'Vehicle.Coupe': -4, MONSTER_TRUCK: 3}
    points = [
        fx.node(f'car{i}', {'AirTrackVehicleSpawnPoint': {'VehicleSettingsID': id}}, at=(x, 0.3, 2))
        for i, (id, x) in enumerate(cars.items())
    ]
    grid = {
        'PlayerSpawnPoint': '#driver/SpawnPoint',
        'VehiclesSpawnPoints': [f'#car{i}/AirTrackVehicleSpawnPoint' for i in range(len(cars))],
    }
    arch = mesh('Arch', hoop(ROAD_WIDTH / 2 + 2, 'amber', 0.5))
    game = fx.node(
        'airTracksGame',
        {
            'AirTracksGameManager': {
                'MonsterTruckSettingsID': MONSTER_TRUCK,
                'm_DoubleRewardAdInGameID': 'Ad.DoubleReward',
                'm_SkipCheckpointAdInGameID': 'Ad.SkipCheckpoint',
            }
        },
        fx.node(
            'startingGrid', {'SpawnController': grid}, fx.node('driver', {'SpawnPoint': {}}, at=(0.6, 0, 1.5)), points
        ),
        [drive(*row, arch) for row in DRIVES],
    )
    anti_stuck = {'useWheelAntiStuck': False, 'raysNumber': 6}  # the courses switch it on
    hubs = {
        f'Hub{name}': {'components': {'WheelAntiStuck': anti_stuck | {'wheelModel': f'#Wheel{name}'}}}
        for name in ('FrontLeft', 'FrontRight')
    }
    fx.write('vehicles/monster.blueprint.json.d/courses.json', '', {'children': hubs})
    return write_scene('AirTracksScene', game)


def main(out):
    write_gate(out)
    write_obstacles(out)
    games = [
        {
            'nameId': WINGSUIT,
            'sceneAsset': wingsuit_scene(),
            'startingPanelType': 'WingsuitSelection',
            'icon': 'Assets/map/icons/sprites/Wingsuit.asset',
        },
        {
            'nameId': AIR_TRACKS,
            'sceneAsset': air_tracks_scene(),
            'startingPanelType': 'AirTracksSelection',
            'icon': 'Assets/map/icons/sprites/Race.asset',
        },
    ]
    record = {
        'id': 'SceneSettings.Aerial',
        'sceneReference': aerial_scene(),
        'sceneName': 'AerialMinigamesScene',
        'sceneType': 'AerialMinigames',
        'nameID': AERIAL_GAMES,
    }
    fx.write('Settings/AerialMinigamesSettings.asset.d/games.json', '', {'aerialMinigameTypes': games})
    fx.write('Settings/SceneSettings.asset.d/aerial.json', '', {'items': [record]})
    fx.write('Settings/AdsInGameSettings.asset.d/aerial.json', '', {'m_RewardedAds': [{'id': 'Ad.SkipCheckpoint'}]})
    teleport = {
        'm_SceneID': record['id'],
        'titleID': AERIAL_GAMES,
        'icon': games[0]['icon'],
        'interactionDistance': 5,
        'm_EffectBlueprint': 'Assets/templates/effects/teleport_marker.blueprint.json',
    }
    door = {'TeleportToMinigameInteractiveObject': teleport, 'MapIcon': {'m_icon': 'Assets/map/icons/Wingsuit.asset'}}
    doors = [
        fx.node('aerialGames', door, at=sites.SITES[name].centre)
        for name in ('air_track_start', *sites.named('wingsuit_start'))
    ]
    fx.write(
        'scenes/SmallCity (Simple).scene.json.d/aerial.json',
        '',
        {'objects': {'scene': {'changes': {'director': {'children': fx.children(doors)}}}}},
    )
    glb = WorldGlb()
    for name, shape in MESHES.items():
        glb.node(name, shape=shape)
    glb.save(out / 'aerial.glb')


if __name__ == '__main__':
    main(Path(sys.argv[1]))
