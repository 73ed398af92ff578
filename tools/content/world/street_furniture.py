"""What stands on the mainland's pavements and takes part in the game: lamps, benches and bus stops."""
import math
import sys

from shapely.geometry import LineString, MultiPoint, Point

from lighting import STREET_LAMP
from world import sites, streets, terrain
from world.district import write_objects
from world.sites import GROUND

OUTPUT = 'world'
LAMP_STEP = 27  # metres; lamps change sides
# x, z and where the lamp reaches out
OTHER_LAMPS = (
    # The ways to the railway stations
    *((1029, 578, 270), (1029, 556, 270), (495.8, 682, 90), (495.8, 712, 90)),
    # Downtown, behind the first row of houses
    *((600, 808, 0), (604, 693, 0), (704, 699, 0), (706, 595, 0), (572, 590, 0), (615, 592, 0), (815, 729, 0)),
    *((915, 812, 90), (944, 803, 0), (938, 836, 180), (918, 592, 0), (925, 695, 0)),
    # The river's promenade
    *((437, z, 90) for z in (510, 575, 615, 655, 695, 780, 820)),
    *((x, 489, 180) for x in (150, 195, 240, 340, 385, 425)),
    # The harbour's piers
    *((x - 4.6, z, 90) for x in (600, 700, 800) for z in (84, 126)),
)


def placed(base, x, z, yaw, **more):
    return {'base': base, 'position': [round(x, 1), GROUND, round(z, 1)], 'rotation': [0, round(yaw) % 360, 0], **more}


def lamp(x, z, yaw):
    """Yields the lamp and its light, which it finds by name."""
    name, reach = f'{round(x)}_{round(z)}', math.radians(yaw)
    # Carving hundreds of thin posts out of the navigation mesh would only slow the start down.
    components = {'StreetLamp': {'m_LightBaked': f'#light_{name}/VoxelLight'}, 'NavObstacle': None}
    yield f'lamp_{name}', placed('Assets/vehicles/street/lamp.blueprint.json', x, z, yaw, components=components)
    yield f'light_{name}', {
        'position': [round(x + 1.2 * math.sin(reach), 1), GROUND + 4.9, round(z + 1.2 * math.cos(reach), 1)],
        'rotation': [90, 0, 0],
        'components': {'VoxelLight': STREET_LAMP},
    }


def lamps():
    for place in OTHER_LAMPS:
        yield from lamp(*place)
    rail = LineString([point[::2] for point in sites.RAIL_LOOP])
    doors = [Point(site.door[::2]) for site in sites.SITES.values()]
    for stretch in streets.stretches():
        for i, along in enumerate(stretch.spaced(LAMP_STEP, 15) if stretch.profile.pavement else ()):
            side = 1 if i % 2 else -1
            x, z, yaw = stretch.pose(along, side * (stretch.profile.half + 0.7))
            if rail.distance(Point(x, z)) < 5 or min(door.distance(Point(x, z)) for door in doors) < 8:
                continue
            yield from lamp(x, z, yaw - 90 * side)


def lit():
    """Around the lamps, where nothing may grow into them."""
    return MultiPoint([lamp['position'][::2] for _, lamp in lamps()]).buffer(2)


def light_above(name, x, z):
    light = STREET_LAMP | {'m_HasBulb': False, 'm_range': 30, 'm_strenght': 2.2}
    return name, {
        'position': [x, GROUND + 10, z],
        'rotation': [90, 0, 0],
        'components': {'VoxelLight': light},
    }


def crossing_lights():
    """Their corners' lamps leave the middle of a crossing dark; this fills it, without a bulb to be seen."""
    for x, z in streets.crossings():
        if any(s.profile.pavement and s.line.distance(Point(x, z)) < 1 for s in streets.stretches()):
            yield light_above(f'crossing_{round(x)}_{round(z)}', x, z)


def stops():
    """A shelter beside each bus stop, a bench beside each taxi stand."""
    for use, x, z, yaw in streets.kerbside_slots():
        x, _, z = sites.site('', x, z, 0, 0, yaw).at(right=3.3, ahead=-7)
        if use in ('bus', 'taxi') and terrain.docks().distance(Point(x, z)) > 3:
            base = (
                'Assets/city/BusStop.blueprint.json' if use == 'bus' else 'Assets/templates/rest/bench.blueprint.json'
            )
            yield f'{use}_{round(x)}_{round(z)}', placed(base, x, z, yaw + 270)


def squares():
    """Places to sit and lamps on the wide open sites."""
    plaza, park = sites.SITES['plaza'], sites.SITES['skate_park']

    def seat(kind, site, right, ahead, yaw):
        x, _, z = site.at(right, ahead)
        return f'{kind}_{round(x)}_{round(z)}', placed(
            f'Assets/templates/rest/{kind}.blueprint.json', x, z, site.yaw + yaw
        )

    def around(radius, angle):
        return radius * math.sin(math.radians(angle)), radius * math.cos(math.radians(angle))

    for angle in range(0, 360, 90):
        for aside in 30, 60:
            yield seat('bench', plaza, *around(24.6, angle + aside), angle + aside + 180)
        yield seat('cafe_table', plaza, *around(19.5, angle + 45), angle + 45)
        for radius in 25, 46:
            x, _, z = plaza.at(*around(radius, angle + 45))
            yield from lamp(x, z, plaza.yaw + angle + 225)
    for right in -17, -8, 8, 17:
        yield seat('bench', park, right, -25.5, 0)
    for right in -38, 38:
        for ahead in -18, 1, 20:
            x, _, z = park.at(right, ahead)
            yield from lamp(x, z, park.yaw - math.copysign(90, right))
    for right in -20, 0, 20:
        yield light_above(f'skate_{right}', *park.at(right)[::2])


if __name__ == '__main__':
    write_objects(
        f'{sys.argv[1]}/StreetFurniture.blueprint.json',
        'street_furniture',
        dict([*lamps(), *crossing_lights(), *stops(), *squares()]),
    )
