"""Where aircraft stand and fly: the city's airfield, helipads and police routes, and the same on the proving ground."""
import math

import fx
from aircraft_templates import AIRPLANE_BOX, FOLDER, mesh
from vehicles.spawners import spawner
from world import sites

OUTPUT = 'vehicles/air'

ORIGIN = (300, 20, 300)  # of both scenes
TOWN_PAD, TOWN_GLIDER = (46.5, 0.06, 30), (14, 0.6, 30)  # beside the tower
GLIDERS = {'plaza': (-30, 20), 'wingsuit_start_summit': (5, -4)}  # site: offset to the right and ahead
RUNWAY_X = -130
ROOM_TO_TURN = 15  # metres between the warning and the walls, through which airplanes fly
SECONDS_TO_TURN = 20
ATTACK_RANGE = 190  # metres from the middle of a route


def template(name):
    return f'{FOLDER}{name}.blueprint.json'


def spline(name, points, closed=False, **placing):
    """A point is x, y, z, and for airplanes also a share of the top speed and a pitch."""
    nodes = []
    for x, y, z, *flight in points:
        components = {'SplinePoint': {}}
        if flight:
            components['AirplaneSpeedMetadata'] = {'m_Speed': flight[0]}
            components['AirplaneRotationMetadata'] = {'m_Rotation': [flight[1], 0, 0]}
        nodes.append(fx.node('point', components, at=(x, y, z)))
    for index, point in enumerate(nodes):
        point['name'] = f'{name}{index}'
    return fx.node(f'{name}Spline', {'Spline': {'m_IsClosed': closed}}, nodes, **placing)


def circuit(west, south, east, north, y, cut=18):
    corners = [
        *((west, south + cut), (west, north - cut), (west + cut, north), (east - cut, north)),
        *((east, north - cut), (east, south + cut), (east - cut, south), (west + cut, south)),
    ]
    return [(x, y, z) for x, z in corners]


def rosette(x, z, reach=110, y=25):
    """Three times straight across the middle: whoever is there has the helicopter coming towards him."""
    turns = (math.pi * i / 24 for i in range(24))
    return [
        (
            x + reach * math.cos(3 * turn) * math.cos(turn + 0.5),
            y,
            z + reach * math.cos(3 * turn) * math.sin(turn + 0.5),
        )
        for turn in turns
    ]


def avenues(x, z, width, depth, y=25):
    """Low along the streets that cross there, twice each way, and back through the next ones."""
    places = [(0, -1), (0, 1), (1, 1), (1, 0), (-1, 0), (-1, 1), (0, 1), (0, -1), (-1, -1), (-1, 0), (1, 0), (1, -1)]
    corners = [(x + width * right, z + depth * ahead) for right, ahead in places]
    points = []
    for before, corner, after in zip(corners[-1:] + corners, corners, corners[1:] + corners[:1]):
        for other, metres in (before, 25), (before, 10), (after, 10), (after, 25):  # a corner is cut by 10 m
            share = metres / math.dist(corner, other)
            points.append([a + (b - a) * share for a, b in zip(corner, other)])
    return [(right, y, ahead) for right, ahead in points]


# Over the old town, housing, industry, downtown and its roofs, the airfield, and the farm
POLICE_ROUTES = (
    avenues(0, 0, 120, 60),
    rosette(-15, 395),
    rosette(350, 60),
    rosette(570, 60),
    avenues(350, 340, 110, 110),
    avenues(570, 450, 110, 110),
    rosette(570, 450, y=195),
    rosette(830, 200),
    rosette(565, 740),
)


def police(routes, patrol_at):
    attack = [spline(f'attack{"ABCDEFGHI"[i]}', points, True) for i, points in enumerate(routes)]
    patrol = spline('patrol', circuit(-40, -40, 40, 40, 0), True, at=patrol_at)
    return [
        fx.node(
            'attackRoutes',
            {
                'HelicopterAIManager': {
                    'm_HelicopterBlueprintRef': template('attack_helicopter'),
                    'm_RangeSqr': ATTACK_RANGE**2,
                }
            },
            attack,
        ),
        fx.node(
            'patrolRoutes', {'AIHelicopterManager': {'m_HelicopterBlueprintRef': template('patrol_helicopter')}}, patrol
        ),
    ]


def zone():
    floor = {'BoxCollider': {'m_Size': [4000, 20, 4000]}}
    floor = fx.node('floor', floor, at=(0, -29, 0), layer='Hel', tag='HeliGroundCollider')
    return fx.node('zone', {'HelicopterZone': {'m_GroundCollider': '#floor/BoxCollider'}}, floor)


def spot(name, category, at, size):
    table = {'Records': [{'m_Category': category, 'm_Vehicle': f'Vehicle.{name}', 'm_Probability': 1}]}
    point = {'m_SpawnTable': table, 'bounds': {'center': [0, 0.9, 0], 'size': [size, 1.4, size]}}
    return fx.node(name.lower(), {'VehicleSpawnPoint': point}, at=at)


def route(name, kind, points, *layers, **fields):
    return fx.node(name, {kind: fields}, spline(name, points, kind == 'LoopAirTraffic'), *layers)


def traffic(centre, extents, *routes):
    manager = {'airplanes': ['Vehicle.Commuter'], 'activationBounds': {'center': centre, 'extents': extents}}
    return fx.node('traffic', {'AirTrafficManager': manager}, *routes)


def flyby():
    return route('flyby', 'FlybyAirTraffic', [(-700, 130, -300), (0, 125, -30), (700, 130, 100)])


def local(position, up=0.0):
    return position[0] - ORIGIN[0], position[1] - ORIGIN[1] + up, position[2] - ORIGIN[2]


def city():
    west, south, east, north = sites.BORDERS
    middle, extents = [(west + east) / 2, 260, (south + north) / 2], [(east - west) / 2, 260, (north - south) / 2]
    runway, apron = sites.SITES['runway'], sites.SITES['apron']
    loops = [
        route(name, 'LoopAirTraffic', [local(point) for point in points], duration=90)
        for name, points in sites.AIR_ROUTES.items()
    ]
    flights = runway_routes(*local(runway.centre), gate_x=-30)
    # Whoever gives full throttle at once takes off: from beside the shop over the sea, from the runway's southern end
    # over the land
    take_off, facing = {'rotation': (0, runway.yaw, 0)}, {'rotation': (0, apron.yaw, 0)}
    stands = [
        fx.node('stand', {'SpawnPoint': {}}, at=local(sites.SITES['aircraft_shop'].at(-28, -17), 0.05), **facing),
        fx.node('stand', {'SpawnPoint': {}}, at=local(runway.at(-7, -230), 0.05), **take_off),
    ]
    docked = fx.node('docked', base=template('propeller_plane'), at=local(apron.at(35), 0.05), **facing)
    altitude = {'spawnInAirSettings': [{'sceneID': 'SceneSettings.City', 'alt': 300}]}
    jet = {'CustomAirplaneSpawnPoint': {'vehicleID': 'Vehicle.ParkedJet', 'bounds': AIRPLANE_BOX}}
    inside = {
        'center': [middle[0], 250, middle[2]],  # from the sea bed up, since an airplane may stand on a beach
        'extents': [extents[0] - ROOM_TO_TURN, 250, extents[2] - ROOM_TO_TURN],
    }
    borders = {'SceneBorders': {'borders': inside}}
    pads = [TOWN_PAD, *(local(pad.centre) for pad in sites.named('helipad').values())]
    landed = [(x, y + 0.04, z) for x, y, z in pads[:2]]
    gliders = [TOWN_GLIDER, *(local(sites.SITES[name].at(*where), 0.5) for name, where in GLIDERS.items())]
    return fx.effect(
        zone(),
        police(POLICE_ROUTES, (0, 50, -200)),
        traffic(local(middle), extents, *flights, *loops, flyby()),
        fx.node('hangar', {'AirplaneSpawner': altitude}, stands, docked),
        fx.node('jetStand', jet, at=local(runway.at(7, -230), 0.05), **take_off),
        fx.node('borders', borders | {'AirplaneBordersChecker': {'timeLimit': SECONDS_TO_TURN}}),
        *(mesh('Helipad', f'helipad{i}', at=pad) for i, pad in enumerate(pads)),
        spawner('helicopters', 'Helicopter', 'Helicopter', landed),
        spawner('gliders', 'Glider', 'Glider', gliders),
    )


def runway_routes(x, y, z, gate_x=25):
    """Taking off and landing northwards on a runway with this middle."""

    def clear_runway(name):
        return fx.node(
            name, {'BoundsValidator': {'bounds': {'center': [0, 3, 0], 'extents': [9, 3, 175]}}}, at=(x, y, z)
        )

    def placed(points):
        return [(x, y + height, z + along, *flight) for height, along, *flight in points]

    # Two points close together where the wheels leave or touch the ground: a longer curve would sink into it
    take_off = [(0, -20, 0.05, 0), (0, 10, 0.4, 0), (0, 82, 0.76, -2.7), (0, 90, 0.8, -3), (14, 200, 1, -10)]
    take_off.append((130, 800, 1, -8))
    landing = [(90, -800, 1, 3), (12, -260, 0.8, 0), (0, -140, 0.6, -4), (0, -132, 0.56, -3.5), (0, -80, 0.3, 0)]
    landing.append((0, -20, 0.04, 0))
    gate = fx.node('gate', {'SpawnPoint': {}}, at=(x + gate_x, y, z - 20))
    return [
        route('takeOff', 'TakeOffAirTraffic', placed(take_off), clear_runway('takeOffRoom'), gate),
        route('landing', 'LandingAirTraffic', placed(landing), clear_runway('landingRoom')),
    ]


def airfield():
    x = RUNWAY_X
    routes = [
        *runway_routes(x, 0, 0),
        route('holding', 'LoopAirTraffic', circuit(-600, -250, -350, 250, 90, 100), duration=40),
        flyby(),
    ]
    stands = [fx.node('stand', {'SpawnPoint': {}}, at=(x + 20, 0.05, z)) for z in (-170, -150)]
    docked = fx.node('docked', base=template('propeller_plane'), at=(x + 20, 0.05, -130))
    altitude = {'spawnInAirSettings': [{'sceneID': 'SceneSettings.ProvingGround', 'alt': 200}]}
    jet = {'CustomAirplaneSpawnPoint': {'vehicleID': 'Vehicle.ParkedJet', 'bounds': AIRPLANE_BOX}}
    borders = {'SceneBorders': {'borders': {'center': [300, 250, 300], 'extents': [600, 300, 600]}}}
    exhibits = [
        spot('Helicopter', 'Helicopters', (-95, 0.05, -30), 4),
        spot('Glider', 'Glider', (-95, 0.5, -15), 2),
    ]
    return fx.effect(
        zone(),
        police([rosette(0, -30, 60)], (0, 50, 160)),
        traffic([x, 50, 0], [50, 100, 200], *routes),
        fx.node('hangar', {'AirplaneSpawner': altitude}, stands, docked),
        fx.node('jetStand', jet, at=(x + 36, 0.05, -130)),
        fx.node('borders', borders | {'AirplaneBordersChecker': {}}),
        fx.node('parking', {'EmptyVehicleSpawner': {'m_SpawnDistance': 70}}, exhibits),
        mesh('Runway', 'runway', at=(x, 0, 0)),
        mesh('Helipad', 'helipad', at=(-95, 0, -30)),
    )


def main():
    for scene, name, root in (
        ('SmallCity (Simple)', 'city_airspace', city()),
        ('ProvingGround', 'airfield', airfield()),
    ):
        placed = {'base': fx.save(f'vehicles/air/{name}', '', root), 'position': ORIGIN}
        director = {'director': {'children': {'airspace': placed}}}
        fx.write(f'scenes/{scene}.scene.json.d/aircraft.json', '', {'objects': {'scene': {'changes': director}}})


if __name__ == '__main__':
    main()
