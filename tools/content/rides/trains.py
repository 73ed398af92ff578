"""The trains: meshes, car bases, models, catalogue records, and the city's track with its stops."""
import math
import sys
from pathlib import Path

import numpy as np
from PIL import Image, ImageDraw

import fx
from glb import FLOAT, Glb
from rides.ride_models import SIDES, side_profile, wheel
from rides.ride_places import below_director
from rides.ride_templates import EFFECT, record
from shapes import Shape, box
from world import sites

OUTPUT = 'vehicles/trains'

MESHES = 'Assets/vehicles/trains/trains.glb'
LENGTH, HALF, HEIGHT, FLOOR = 13, 1.7, 3.1, 0.1  # metres; the floor is level with the platforms
CABIN, DOOR = 10, 2  # lengths of the passengers' room and of the doorway in its left side
BOGIE = 5.7
BURNED = 'Assets/vehicles/materials/burned.material'
# Boxes as (centre, size), in the game's axes
WALL = (CABIN - DOOR) / 2
ROOM = [
    ((0, FLOOR - 0.15, 0), (HALF * 2 + 0.3, 0.3, CABIN)),
    ((0, HEIGHT - 0.1, 0), (HALF * 2, 0.2, CABIN)),
    ((HALF - 0.1, HEIGHT / 2, 0), (0.2, HEIGHT, CABIN)),
    *(((0.1 - HALF, HEIGHT / 2, side * (DOOR + WALL) / 2), (0.2, HEIGHT, WALL)) for side in SIDES),
    *(((0, HEIGHT / 2, side * (LENGTH + CABIN) / 4), (HALF * 2, HEIGHT, (LENGTH - CABIN) / 2)) for side in SIDES),
]


def side_wall(shape, x, start, end):
    """Open windows between pillars."""
    middle, length = (start + end) / 2, end - start
    shape.add(box((0.1, 0.8, length), (x, 0.1, middle), 'chalk')).add(
        box((0.12, 0.25, length), (x, 0.9, middle), 'coral')
    )
    shape.add(box((0.1, 0.6, length), (x, 2.3, middle), 'chalk'))
    pillars = round(length / 2)
    for i in range(pillars + 1):
        shape.add(box((0.1, 1.15, 0.24), (x, 1.15, start + 0.12 + (length - 0.24) * i / pillars), 'slate'))


def carriage(has_cab):
    """Mesh files are mirrored: the doorway is at +x here."""
    shape = box((HALF * 2, 0.12, CABIN), (0, FLOOR - 0.12, 0), 'slate')
    back, front = -LENGTH / 2, CABIN / 2 + 0.7 if has_cab else LENGTH / 2
    # As high and as long as what carries people on it
    shape.add(box((HALF * 2, 0.2, front - back), (0, HEIGHT - 0.2, (front + back) / 2), 'steel', taper=(0.9, 1)))
    shape.add(box((0.4, 0.05, CABIN - 1), (0, HEIGHT - 0.25, 0), 'white', material='LampWhite'))
    side_wall(shape, 0.05 - HALF, -CABIN / 2, CABIN / 2)
    side_wall(shape, HALF - 0.05, DOOR / 2, CABIN / 2)
    side_wall(shape, HALF - 0.05, -CABIN / 2, -DOOR / 2)
    near, far = CABIN / 2, LENGTH / 2
    for side in SIDES:
        is_cab = has_cab and side > 0
        outline = (
            [(near, 0.55), (far + 0.4, 0.55), (far + 0.5, 1.4), (near + 0.7, 2.9), (near, 2.9)]
            if is_cab
            else [(near, 0.55), (far, 0.55), (far, 2.9), (near, 2.9)]
        )
        shape.add(side_profile([(z * side, y) for z, y in outline], HALF * 2, 'coral' if is_cab else 'chalk'))
        shape.add(box((HALF * 2, 0.5, 0.12), (0, FLOOR, side * (near + 0.06)), 'coral'))  # closes the room's end
        shape.add(box((2, 0.5, 1.3), (0, 0.1, side * BOGIE), 'ink'))
        if not is_cab:
            shape.add(box((1.6, 2.1, 0.55), (0, 0.6, side * (far + 0.25)), 'ink'))
    if has_cab:
        shape.add(
            side_profile(
                [(far + 0.26, 1.72), (near + 0.91, 2.72), (near + 0.7, 2.6), (far, 1.7)], HALF * 2 - 0.5, 'navy'
            )
        )
        for side in SIDES:
            shape.add(box((0.4, 0.22, 0.1), (side * 1.1, 0.95, far + 0.45), 'white', material='LampWhite'))
    return shape


def door_leaf():
    """Its window is open, like the others."""
    shape = box((0.06, 1.1, DOOR / 2), (0, 0.1, 0), 'teal').add(box((0.06, 0.6, DOOR / 2), (0, 2.3, 0), 'teal'))
    for side in SIDES:
        shape.add(box((0.06, 1.1, 0.1), (0, 1.2, side * (DOOR / 4 - 0.05)), 'teal'))
    return shape


def add_poster_quad(glb):
    """One metre by one and a half, with texture coordinates; in the game it faces -x."""
    s = Shape('white', crease=0)
    s.points = [np.array((0.0, y, z)) for y, z in ((-0.75, 0.5), (-0.75, -0.5), (0.75, -0.5), (0.75, 0.5))]
    s.face((0, 1, 2, 3), 'white')
    glb.node('Poster', shape=s)
    positions = next(s.primitives())[1]['position']
    uv = np.ascontiguousarray(0.5 + positions[:, [2, 1]] / (-1, 1.5), np.float32)
    glb.json['meshes'][-1]['primitives'][0]['attributes']['TEXCOORD_0'] = glb.accessor(uv, FLOAT, 34962)


def seaside_picture():
    """What a poster shows until an advert arrives."""
    picture = Image.new('RGB', (128, 192), '#ffd9a0')
    draw = ImageDraw.Draw(picture)
    draw.ellipse((14, 24, 70, 80), '#f0704f')
    draw.rectangle((0, 128, 128, 192), '#2a8f9c')
    draw.polygon([(84, 66), (84, 132), (46, 132)], '#fffaf0')
    draw.polygon([(42, 138), (106, 138), (94, 152), (54, 152)], '#26344f')
    return picture


def poster():
    look = {'shader': 'World', 'values': {'_MainTex': 'Assets/vehicles/trains/poster.png'}}
    material = fx.write('vehicles/trains/poster.material', '', look)
    components = {'MeshRenderer': {'m_Materials': [material], 'm_CastsShadows': False}, 'AdvertPlacement': {}}
    return fx.save('vehicles/trains/poster', '', fx.effect(components=components, base=f'{MESHES}#Poster'))


def block(name, centre, size, **more):
    return fx.node(
        name, {'BoxCollider': {'m_Center': centre, 'm_Size': size}, 'VehicleHitZone': {}}, layer='NotClimb', **more
    )


def wreck(piece):
    charred = fx.node(
        'charred', {'MeshRenderer': {'m_Materials': [BURNED, BURNED]}}, base=f'{MESHES}#{piece}', at=(0, -1, 0)
    )
    blast = fx.node('blast', None, fx.blast(8), fx.sound('blasts/explosion_3', 200))
    components = {
        'Body': {'m_Mass': 12000},
        'BoxCollider': {'m_Center': (0, 0.6, 0), 'm_Size': (HALF * 2, HEIGHT, LENGTH)},
        'WreckDestroyer': {},
    }
    return fx.save(
        f'vehicles/trains/{piece.lower()}_wreck', '', fx.effect(charred, blast, components=components, layer='Impact')
    )


def model(piece):
    is_locomotive = piece == 'Locomotive'
    wheels = [
        fx.node(f'wheel{i}', base=f'{MESHES}#Wheel', at=(x * 1.05, 0.32, z * BOGIE))
        for i, (x, z) in enumerate((x, z) for x in SIDES for z in SIDES)
    ]
    doors = []
    for i, side in enumerate(SIDES):
        leaf = block(
            f'door{i}', (0, 1.5, 0), (0.15, 3, DOOR / 2), base=f'{MESHES}#Door', at=(-HALF - 0.03, 0, side * DOOR / 4)
        )
        leaf['components']['WagonDoor'] = {'m_Slide': (0, 0, side * DOOR / 2)}
        doors.append(leaf)
    aboard = {
        'BoxCollider': {'m_Center': (0, 1.5, 0), 'm_Size': (HALF * 2 - 0.8, 2.8, CABIN), 'm_IsTrigger': True},
        'MovingPlatformGeneric': {},
    }
    on_top = {
        'BoxCollider': {'m_Center': (0, HEIGHT + 1, 0), 'm_Size': (HALF * 2, 1.9, LENGTH), 'm_IsTrigger': True},
        'MovingPlatformGeneric': {},
    }
    seat = {'AIActivityContainer': None, 'PublicRestPlaceInteractiveObject': None}
    seat['PublicTrainRestPlaceInteractiveObject'] = {
        'icon': 'Assets/goods/Bench.asset',
        'titleID': 43008,
        'interactionDistance': 1.6,
    }
    benches = [
        fx.node(
            f'bench{i}',
            seat,
            base='Assets/templates/rest/bench.blueprint.json',
            at=(HALF - 0.6, FLOOR, z),
            rotation=(0, -90, 0),
            changes={
                'right': {'components': {'AIActivityPoint': None}},
                # In the middle of the room, away from its walls: the passenger looks around
                'camera': {'position': [2.4 * side, 1.6, 1.5], 'rotation': [14, 180 + 56 * side, 0]},
            },
        )
        for i, (z, side) in enumerate(((-3, 1), (3, -1)))
    ]
    fires = [
        fx.node(f'{size}Fire', base=EFFECT.format(f'fire_{size}'), at=(0, HEIGHT, 0), active=False)
        for size in ('small', 'large')
    ]
    references = {'BurnedVehicleBlueprint': wreck(piece), 'EngineFire1': '#smallFire', 'EngineFire2': '#largeFire'}
    references['AnimatedWheels'] = [f'#{one["name"]}' for one in wheels]
    components = {
        'BoxCollider': {'m_Center': (0, HEIGHT / 2, 0), 'm_Size': (HALF * 2, HEIGHT, LENGTH)},
        'VehicleHitZone': {},
        'AudioSource': fx.source('rides/train_loop', 90, loops=True, plays=True, volume=0),
        'Locomotive' if is_locomotive else 'TrainWagon': {'m_RollingSound': '#/AudioSource'},
        'TrainDoorsController': {},
        'TrainReferences': references,
    }
    lamp = {'m_rendering': 'DayNight', 'm_color': [1, 0.86, 0.66, 1], 'm_range': 8, 'm_strenght': 2, 'm_HasBulb': False}
    parts = [
        fx.node('light', {'VoxelLight': lamp}, at=(0, 2.4, 0)),
        fx.node('shell', base=f'{MESHES}#{piece}'),
        *wheels,
        *doors,
        *benches,
        *fires,
        fx.node('platform', aboard, layer='IgnoreRaycast'),
        fx.node('roof', on_top, layer='IgnoreRaycast'),
    ]
    parts += [block(f'room{i}', *shape) for i, shape in enumerate(ROOM)]
    if is_locomotive:
        components['TrainStationController'] = {}
        references |= {'CharFollowBumperPoint': '#nose', 'VehicleFollowBumperPoint': '#nose'}
        parts.append(fx.node('nose', at=(0, 1.3, LENGTH / 2 + 1)))
    else:
        adverts = {'CreateNativeAds': {'OstrelBlueprint': poster()}}
        parts.append(fx.node('adverts', adverts, at=(-HALF - 0.02, 1.8, (CABIN + LENGTH) / 4)))
    return fx.save(f'vehicles/trains/{piece.lower()}', '', fx.effect(parts, components=components, layer='NotClimb'))


def bumper(name, layers, **fields):
    components = {
        'BoxCollider': {'m_Size': (HALF * 2, 2.4, 2), 'm_IsTrigger': True},
        'AudioSource': fx.source('crash_1', 60),
        'TrainBumper': {'collisionLayers': layers, 'throwVehicleForce': 1.5, 'throwCharacterForce': 1.3} | fields,
    }
    return fx.node(name, components, layer='IgnoreRaycast')


def car_base(kind):
    follower = {'SplineFollower': {'m_Clamping': 'Loop', 'm_FacesTravel': False}}
    is_locomotive = kind == 'Locomotive'
    car = {
        'Waggon': '#/SplineFollower',
        'FrontAxis': '#frontAxle/SplineFollower',
        'BackAxis': '#backAxle/SplineFollower',
    }
    components = follower | {
        'Body': {'m_IsKinematic': True, 'm_IsInterpolated': False, 'm_Mass': 30000},
        'VehicleComponents': {'type': kind},
        'Health': {'maxHealth': 4000},
        'VehicleHitZoneManager': {},
        'VehicleExplosion': {},
        'SplinoTrainCarManager': car
        | {'Health': '#/Health', 'IsLocomotive': is_locomotive, 'FurnitureSettingsID': 'Furniture.Bench'},
    }
    parts = [fx.node('Body'), fx.node('frontAxle', follower), fx.node('backAxle', follower)]
    if is_locomotive:
        parts += [
            bumper('characterBumper', ['Player', 'Enemy'], characterBumper=True),
            bumper('vehicleBumper', ['Impact']),
        ]
    return fx.save(
        f'vehicles/trains/{kind.lower()}_base', '', fx.effect(parts, components=components, layer='NotClimb')
    )


def track():
    """Long straights get points at even steps, or the curves' handles would bend them."""
    points = []
    for a, b in zip(sites.RAIL_LOOP, sites.RAIL_LOOP[1:] + sites.RAIL_LOOP[:1]):
        steps = max(1, round(math.dist(a, b) / 14))
        points += [[p + (q - p) * step / steps for p, q in zip(a, b)] for step in range(steps)]
    nodes = [fx.node(f'point{i}', {'SplinePoint': {'m_HandleDistance': 0.33}}, at=at) for i, at in enumerate(points)]
    return fx.node('track', {'Spline': {'m_IsClosed': True}}, nodes)


def railway():
    manager = {
        'MaxSpeed': 18,
        'AccelerationSpeed': 0.2,
        'BrakeSpeed': 0.45,
        'AxisDistance': BOGIE * 2,
        'CarSize': LENGTH,
    }
    manager |= {'LOD1Distance_Wagon': 150, 'LOD2Distance_Wagon': 500}
    manager['m_MapMarker'] = '#marker'
    marker = fx.node('marker', {'MapIcon': {'m_icon': 'Assets/map/icons/Train.asset'}}, active=False)
    kinds = [{'Type': 'Normal', 'Propability': 1}]
    spawner = {
        'BaseTrainBlueprint': fx.save(
            'vehicles/trains/train_base', '', fx.effect(marker, components={'SplinoTrainManager': manager})
        ),
        'LocomotiveBaseBlueprint': car_base('Locomotive'),
        'WagoonBaseBlueprint': car_base('Wagoon'),
        'SpawnPoints': [{'TrackSpline': '#track/Spline', 'SplinePosition': 60, 'Propabilities': kinds}],
    }
    stops = [fx.node(name, {'TrainStation': {}}, at=site.at(ahead=24)) for name, site in sites.STATIONS.items()]
    return fx.save('vehicles/trains/railway', '', fx.effect(track(), stops, components={'RandomTrainSpawner': spawner}))


def main(folder):
    glb = Glb()
    for name, shape in (
        ('Locomotive', carriage(True)),
        ('Carriage', carriage(False)),
        ('Door', door_leaf()),
        ('Wheel', wheel(0.32, 0.1, 0.06, 6, 0.04)),
    ):
        glb.node(name, shape=shape)
    add_poster_quad(glb)
    glb.save(folder / 'trains.glb')
    seaside_picture().save(folder / 'poster.png')
    consist = {'minWagoonCount': 2, 'maxWagoonCount': 4, 'usedWagoonTypes': ['Normal']}
    catalogue = {
        'locomotives': [
            record('Locomotive', 'Locomotive', 72012, model('Locomotive'), 0, size=LENGTH, isAIVehicle=True, **consist)
        ],
        'wagoons': [record('Carriage', 'Wagoon', 72013, model('Carriage'), 0, size=LENGTH, isAIVehicle=True)],
    }
    fx.write('Settings/VehicleSettings.asset.d/trains.json', '', catalogue)
    fx.write(
        'scenes/SmallCity (Simple).scene.json.d/railway.json', '', below_director(fx.node('railway', base=railway()))
    )


if __name__ == '__main__':
    main(Path(sys.argv[1]))
