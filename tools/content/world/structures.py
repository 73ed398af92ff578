"""What carries roads and rails: the bridges, the railway's viaduct and its stations."""
import math
import sys

import numpy as np
from shapely.geometry import LineString
from shapely.ops import unary_union

from json_text import write_json
from lighting import STREET_LAMP
from shapes import box, turn
from world import sites, streets, terrain
from world.meshes import WorldGlb, add_face, new_shape, polygons
from world.signs import sign
from world.sites import GROUND, RAIL_TOP, ROAD

OUTPUT = 'world'
FILE = 'Assets/world/structures.glb'
DECK_TOP, DECK_BOTTOM = RAIL_TOP - 0.2, RAIL_TOP - 1.3
PILLAR_STEP = 26
PLATFORM_GAP = 1.9  # from the track's middle
RAMP_LENGTH, RAMP_WIDTH = 42, 4
TOWN_QUAY = 434  # the town's own walls reach so far north and east


def sweep(points, profile):
    """A profile of (right, height, colour up to the next point), left to right, along a closed polyline of (x, z)."""
    shape, points = new_shape(), np.asarray(points, float)
    ways = np.roll(points, -1, 0) - points
    ways /= np.linalg.norm(ways, axis=1)[:, None]
    before = np.roll(ways, 1, 0)
    mitres = (ways + before) / (1 + (ways * before).sum(1, keepdims=True))
    rings = [[(x + r * dz, y, z - r * dx) for r, y, _ in profile] for (x, z), (dx, dz) in zip(points, mitres)]
    for ring, following in zip(rings, rings[1:] + rings[:1]):
        for i in range(len(profile) - 1):
            add_face(shape, (ring[i], following[i], following[i + 1], ring[i + 1]), profile[i][2])
    return shape


def track_points(step=40):
    """The loop with its straights divided, which keeps collision triangles small."""
    loop, points = [point[::2] for point in sites.RAIL_LOOP], []
    for a, b in zip(loop, loop[1:] + loop[:1]):
        points += list(np.linspace(a, b, math.ceil(math.dist(a, b) / step), endpoint=False))
    return points


def viaduct():
    half = sites.RAIL_DECK_WIDTH / 2
    profile = [
        (-half, DECK_TOP, 'concrete*0.8'),
        (-1.4, DECK_TOP, 'bark*1.1'),
        (1.4, DECK_TOP, 'concrete*0.8'),
        (half, DECK_TOP, 'teal*0.8'),
        (half, DECK_TOP - 0.5, 'concrete*0.7'),
        (1.5, DECK_BOTTOM, 'concrete*0.6'),
        (-1.5, DECK_BOTTOM, 'concrete*0.7'),
        (-half, DECK_TOP - 0.5, 'teal*0.8'),
        (-half, DECK_TOP, None),
    ]
    shape = sweep(track_points(), profile)
    loop = LineString([*track_points(), track_points()[0]])
    taken = unary_union([streets.corridor(), *map(terrain.footprint, sites.SITES.values())]).buffer(1.5)
    for along in np.arange(0, loop.length - PILLAR_STEP / 2, PILLAR_STEP):
        at, ahead = loop.interpolate(along), loop.interpolate(along + 1)
        if not taken.contains(at):
            pillar = box((1.5, DECK_BOTTOM - GROUND + 3, 1.2), (0, GROUND - 3, 0), 'concrete*0.85', (1.9, 1))
            yaw = math.degrees(math.atan2(ahead.x - at.x, ahead.y - at.y))
            shape.add(pillar, at=(at.x, 0, at.y), rotate=turn(y=yaw))
    return shape


def rails():
    shape = new_shape()
    for x in -sites.RAIL_GAUGE / 2, sites.RAIL_GAUGE / 2:
        profile = [(x - 0.07, DECK_TOP, 'slate'), (x - 0.05, RAIL_TOP, 'steel*1.5'), (x + 0.05, RAIL_TOP, 'slate')]
        shape.add(sweep(track_points(1000), [*profile, (x + 0.07, DECK_TOP, None)]))
    return shape


def station(name, site):
    """The platform with its ramp, and what stands on it. Built around the track's middle, with the train along +z."""
    width, length = site.size
    x, rise = -PLATFORM_GAP - width / 2, RAIL_TOP - GROUND
    floor = box((width - 0.5, 0.6, length), (x - 0.25, -0.6, 0), 'pavement*1.2')
    floor.add(box((0.5, 0.6, length), (-PLATFORM_GAP - 0.25, -0.6, 0), 'amber'))
    ramp_x, slope = -PLATFORM_GAP - width + RAMP_WIDTH / 2, math.degrees(math.atan2(rise, RAMP_LENGTH))
    span, top = math.hypot(rise, RAMP_LENGTH), (ramp_x, 0, length / 2)
    floor.add(box((RAMP_WIDTH, 0.5, span + 1), (0, -0.5, span / 2 + 0.5), 'pavement*1.1'), top, turn(x=slope))

    fittings = box((0.15, 1.1, length), (x - width / 2, 0, 0), 'teal')
    for side in -1, 1:
        fittings.add(box((0.15, 1.5, span), (side * RAMP_WIDTH / 2, -0.5, span / 2), 'teal'), top, turn(x=slope))
    fittings.add(box((width - 1, 0.25, length * 0.6), (x - 0.7, 3.6, 0), 'coral'))
    for z in np.linspace(-length * 0.27, length * 0.27, 5):
        fittings.add(box((0.25, 3.6, 0.25), (x - width / 2 + 0.3, 0, z), 'slate'))
    for z in np.linspace(-length * 0.45, length * 0.45, 4):
        fittings.add(box((1, rise - 0.6, 1), (x - 1, -rise, z), 'concrete*0.85'))
    fittings.add(sign(f'{name.upper()} STATION', 'navy', 14, 0.8), (x + width / 2 - 1.4, 3.85, 0), turn(y=90))
    return [new_shape().add(shape, site.centre, turn(y=site.yaw)) for shape in (floor, fittings)]


def bridges():
    """Girders, piers and parapets wherever a road crosses the water."""
    shape = new_shape()
    for deck in polygons(streets.corridor().intersection(terrain.docks())):
        west, south, east, north = deck.bounds
        runs_east = east - west > north - south
        if min(east - west, north - south) < 2 * streets.BRIDGE.pavement + 1:
            west, south = (TOWN_QUAY, south) if runs_east else (west, TOWN_QUAY)
        width, length = (north - south, east - west) if runs_east else (east - west, north - south)
        under = ROAD - 0.4  # thin, so that whoever sits in a boat keeps his head
        bridge = box((width, 0.35, length), (0, under, 0), 'concrete*0.7')
        for side in -1, 1:
            x = side * (width / 2 - 0.1)
            bridge.add(box((0.4, 1.0, length), (x, under, 0), 'brick'))
            bridge.add(box((0.16, 0.12, length), (x, GROUND + 0.95, 0), 'chalk'))
            for z in np.linspace(-length / 2, length / 2, 9):
                bridge.add(box((0.5, 1.25, 0.5), (x, ROAD, z), 'chalk*0.9'))
            bridge.add(box((width - 1, under - terrain.BED, 1.4), (0, terrain.BED, side * length / 4), 'brick*0.7'))
        if TOWN_QUAY in (west, south):  # the town's wall leaves a gap for its street
            bridge.add(box((width, under - terrain.BED, 0.6), (0, terrain.BED, 0.2 - length / 2), 'concrete*0.8'))
        shape.add(bridge, ((west + east) / 2, 0, (south + north) / 2), turn(y=90 * runs_east))
    return shape


def main(folder):
    glb, objects = WorldGlb(), {}

    def put(name, shape, layer=None, navigation=None):
        glb.node(name, shape=shape)
        objects[name] = {'base': f'{FILE}#{name}'}
        if layer:
            collider = {'MeshCollider': {'m_Mesh': f'{FILE}#{name}'}, 'NavGround': navigation or {'m_IsBlocked': True}}
            objects[name] |= {'layer': layer, 'components': collider}

    put('viaduct', viaduct(), 'Climbable')
    put('rails', rails())
    put('bridges', bridges(), 'Climbable')
    for name, site in sites.STATIONS.items():
        floor, fittings = station(name, site)
        put(f'{name}Platform', floor, 'Ground', {'m_Area': 'Walkable'})
        put(f'{name}Station', fittings, 'Climbable')
        tubes = new_shape()
        for along in -18, -6, 6, 18:  # below the roof
            at = site.at(-PLATFORM_GAP - 3.2, along, 3.5)
            tubes.add(box((0.2, 0.1, 3), color='cream', material='Neon'), at, turn(y=site.yaw))
            objects[f'{name}Lamp{along}'] = {
                'position': at,
                'rotation': [90, 0, 0],
                'components': {'VoxelLight': STREET_LAMP | {'m_range': 14, 'm_strenght': 3}},
            }
        put(f'{name}Tubes', tubes)
    glb.save(f'{folder}/structures.glb')
    note = 'Generated by tools/content/world/structures.py.'
    write_json(f'{folder}/Structures.blueprint.json', note, {'children': objects})


if __name__ == '__main__':
    main(sys.argv[1])
