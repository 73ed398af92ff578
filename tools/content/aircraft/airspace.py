"""Where aircraft stand and fly: the city's helipad and police routes, and the airfield of the proving ground."""
import fx
from aircraft_templates import AIRPLANE_BOX, FOLDER, mesh

OUTPUT = 'vehicles/air'

ORIGIN = (300, 20, 300)  # of both scenes
HELIPAD, CITY_GLIDER = (46.5, 0.14, 30), (14, 0.6, 30)  # beside the tower
RUNWAY_X = -130
# West, south, east, north and height of the police routes: they follow the streets, above the roofs
POLICE_ROUTES = ((-120, -60, 0, 60, 40), (0, -60, 120, 60, 44), (-60, 60, 60, 120, 48))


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


def police(routes, patrol_at):
    attack = [spline(f'attack{"ABC"[i]}', circuit(*route), True) for i, route in enumerate(routes)]
    patrol = spline('patrol', circuit(-40, -40, 40, 40, 0), True, at=patrol_at)
    return [
        fx.node(
            'attackRoutes', {'HelicopterAIManager': {'m_HelicopterBlueprintRef': template('attack_helicopter')}}, attack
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


def spots(helicopter, glider):
    return [spot('Helicopter', 'Helicopters', helicopter, 4), spot('Glider', 'Glider', glider, 2)]


def route(name, kind, points, *layers, **fields):
    return fx.node(name, {kind: fields}, spline(name, points, kind == 'LoopAirTraffic'), *layers)


def traffic(centre, extents, *routes):
    manager = {'airplanes': ['Vehicle.Commuter'], 'activationBounds': {'center': centre, 'extents': extents}}
    return fx.node('traffic', {'AirTrafficManager': manager}, *routes)


def flyby():
    return route('flyby', 'FlybyAirTraffic', [(-700, 130, -300), (0, 125, -30), (700, 130, 100)])


def city():
    sky = traffic([0, 150, -50], [260, 200, 320], flyby())
    return fx.effect(zone(), police(POLICE_ROUTES, (0, 50, -200)), sky, mesh('Helipad', 'helipad', at=(46.5, 0.1, 30)))


def airfield():
    x = RUNWAY_X

    def clear_runway(name):
        return fx.node(
            name, {'BoundsValidator': {'bounds': {'center': [0, 3, 0], 'extents': [9, 3, 175]}}}, at=(x, 0, 0)
        )

    take_off = [
        (x, 0, -20, 0.05, 0),
        (x, 0, 10, 0.4, 0),
        (x, 0, 90, 0.8, -3),
        (x, 14, 200, 1, -10),
        (x, 130, 800, 1, -8),
    ]
    landing = [
        (x, 90, -800, 1, 3),
        (x, 12, -260, 0.8, 0),
        (x, 0, -140, 0.6, -4),
        (x, 0, -80, 0.3, 0),
        (x, 0, -20, 0.04, 0),
    ]
    gate = fx.node('gate', {'SpawnPoint': {}}, at=(x + 25, 0, -20))
    routes = [
        route('takeOff', 'TakeOffAirTraffic', take_off, clear_runway('takeOffRoom'), gate),
        route('landing', 'LandingAirTraffic', landing, clear_runway('landingRoom')),
        route('holding', 'LoopAirTraffic', circuit(-600, -250, -350, 250, 90, 100), duration=40),
        flyby(),
    ]
    stands = [fx.node('stand', {'SpawnPoint': {}}, at=(x + 20, 0.05, z)) for z in (-170, -150)]
    docked = fx.node('docked', base=template('propeller_plane'), at=(x + 20, 0.05, -130))
    altitude = {'spawnInAirSettings': [{'sceneID': 'SceneSettings.ProvingGround', 'alt': 200}]}
    jet = {'CustomAirplaneSpawnPoint': {'vehicleID': 'Vehicle.Jet', 'bounds': AIRPLANE_BOX}}
    borders = {'SceneBorders': {'borders': {'center': [300, 250, 300], 'extents': [600, 300, 600]}}}
    return fx.effect(
        zone(),
        police([(-15, -90, 15, 30, 24)], (0, 50, 160)),
        traffic([x, 50, 0], [50, 100, 200], *routes),
        fx.node('hangar', {'AirplaneSpawner': altitude}, stands, docked),
        fx.node('jetStand', jet, at=(x + 36, 0.05, -130)),
        fx.node('borders', borders | {'AirplaneBordersChecker': {}}),
        fx.node('parking', {'EmptyVehicleSpawner': {'m_SpawnDistance': 70}}, spots((-95, 0.05, -30), (-95, 0.5, -15))),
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
    fx.write('city/Parking.blueprint.json.d/aircraft.json', '', fx.effect(spots(HELIPAD, CITY_GLIDER)))


if __name__ == '__main__':
    main()
