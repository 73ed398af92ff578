"""What stands on the mainland's pavements and takes part in the game: lamps, benches and bus stops."""
import math
import sys

from shapely.geometry import LineString, Point

from lighting import STREET_LAMP
from world import sites, streets, terrain
from world.district import write_objects
from world.sites import GROUND

OUTPUT = 'world'
LAMP_STEP = 27  # metres; lamps change sides


def placed(base, x, z, yaw, **more):
    return {'base': base, 'position': [round(x, 1), GROUND, round(z, 1)], 'rotation': [0, round(yaw) % 360, 0], **more}


def lamps():
    rail = LineString([point[::2] for point in sites.RAIL_LOOP])
    doors = [Point(site.door[::2]) for site in sites.SITES.values()]
    for stretch in streets.stretches():
        for i, along in enumerate(stretch.spaced(LAMP_STEP, 15) if stretch.profile.pavement else ()):
            side = 1 if i % 2 else -1
            x, z, yaw = stretch.pose(along, side * (stretch.profile.half + 0.7))
            if rail.distance(Point(x, z)) < 5 or min(door.distance(Point(x, z)) for door in doors) < 8:
                continue
            name, reach = f'{round(x)}_{round(z)}', math.radians(yaw - 90 * side)
            # Carving hundreds of thin posts out of the navigation mesh would only slow the start down.
            components = {'StreetLamp': {'m_LightBaked': f'#light_{name}/VoxelLight'}, 'NavObstacle': None}
            lamp = placed('Assets/vehicles/street/lamp.blueprint.json', x, z, yaw - 90 * side, components=components)
            yield f'lamp_{name}', lamp
            yield f'light_{name}', {
                'position': [round(x + 1.2 * math.sin(reach), 1), GROUND + 4.9, round(z + 1.2 * math.cos(reach), 1)],
                'rotation': [90, 0, 0],
                'components': {'VoxelLight': STREET_LAMP},
            }


def stops():
    """A shelter beside each bus stop, a bench beside each taxi stand."""
    for use, x, z, yaw in streets.kerbside_slots():
        x, _, z = sites.site('', x, z, 0, 0, yaw).at(right=3.3, ahead=-7)
        if use in ('bus', 'taxi') and terrain.docks().distance(Point(x, z)) > 3:
            base = 'Assets/meshes/props.glb#BusStop' if use == 'bus' else 'Assets/templates/rest/bench.blueprint.json'
            yield f'{use}_{round(x)}_{round(z)}', placed(base, x, z, yaw + 270)


if __name__ == '__main__':
    write_objects(f'{sys.argv[1]}/StreetFurniture.blueprint.json', 'street_furniture', dict([*lamps(), *stops()]))
