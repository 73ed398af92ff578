"""The kit from which a district's generator builds: generated buildings, fixed structures, trees and street furniture."""
import json
import math
import random
from collections import defaultdict
from functools import cache
from pathlib import Path
from typing import NamedTuple

import numpy as np
from shapely.geometry import LineString, Point
from shapely.geometry import box as rectangle
from shapely.ops import unary_union
from shapely.prepared import prep

from json_text import rounded
from lighting import SHOP_WINDOW, STREET_LAMP
from palette import linear
from shapes import box, lathe, turn
from world import facades, oddities, sites, streets, terrain
from world.meshes import WorldGlb, add_face, new_shape
from world.signs import on_wall, sign
from world.sites import FORECOURT, GROUND, Site
from world.terrain import footprint

CELL = 100  # metres along one group of trees and furniture that SimpleLOD swaps
NEAR_DISTANCE = 130  # from its middle
TRACT = 3  # cells along one tract, which is a single mesh from farther away
TRACT_DISTANCE = 300  # from its middle: all of its cells look the same by then
SIGN_DISTANCE = 250  # metres from a district's outermost sign at which none of them can be read
MACHINES = {'vent': 'concrete*0.9', 'tank': 'steel'}  # on flat roofs
# Scenery that vehicles knock down
OWN_TEMPLATES = 'TreeRound TreePine Bush Bale Planter Hedge Pallet BusStop PhoneBooth CafeTable'.split()
PROPS = 'Assets/meshes/props.glb#'
# The tubes around a sign, by the colour of its board
NEON = {'red': 'coral', 'navy': 'sky', 'blue': 'mint', 'plum': 'violet', 'violet': 'coral', 'teal': 'mint'}
# From afar: the radii and heights from its flat underside up, and its colour. A trunk carries crowns.
FAR_SHAPES = {
    'TreeRound': ([(1.3, 2.0), (2.1, 3.8), (0, 6.0)], 'leaf*0.75'),
    'TreePine': ([(1.7, 1.1), (0, 6.2)], 'moss*0.7'),
    'Bale': ([(0.8, 0), (0.8, 1.5), (0, 1.5)], 'amber*0.8'),
}


class Look(NamedTuple):
    """The levels of a building, as pairs of facade and floors, and its roof."""

    levels: tuple
    roof: str = 'roof_grey'
    ridge: float = 0

    @property
    def height(self):
        return sum(facades.FACADES[name].height * floors for name, floors in self.levels)

    def segment(self):
        sides = ('frontID', 'backID', 'leftID', 'rightID')
        levels = [{'floors': n, **dict.fromkeys(sides, facades.address(name))} for name, n in self.levels]
        return {'roofID': facades.address(self.roof), 'roofHeight': self.ridge, 'levels': levels}


def plot(x, z, width, depth, yaw=sites.SOUTH, y=GROUND):
    """A rectangle that is no named site."""
    return Site('', (x, y, z), (width, depth), yaw)


def inset(place, by=0.0, up=0.0, size=None, right=0.0, ahead=0.0):
    """A smaller rectangle on or above another."""
    return place._replace(centre=place.at(right, ahead, up), size=size or tuple(s - 2 * by for s in place.size))


@cache
def reserved():
    """Where no district may build: roads, sites, the railway and the ways to them."""
    rail = LineString([point[::2] for point in sites.RAIL_LOOP + sites.RAIL_LOOP[:1]]).buffer(5)
    stations = [footprint(inset(s, size=(14, 125), right=-4, ahead=25)) for s in sites.STATIONS.values()]
    places = [footprint(site, 1.5 if max(site.size) > 10 else 4) for site in sites.SITES.values()]
    ranges = [Point(x, z).buffer(radius) for (x, _, z), radius in sites.ANIMAL_RANGES.values()]
    quays = terrain.docks().buffer(6)
    odd = [Point(one.x, one.z).buffer(5) for one in oddities.ODDITIES.values() if one.y == GROUND]
    return prep(
        unary_union([streets.corridor(), streets.asphalt().buffer(3), rail, quays, *stations, *places, *ranges, *odd])
    )


def built(district):
    """Outlines of the buildings that another district's generator has written."""
    path = Path(__file__).parents[3] / f'content/world/districts/{district}.blueprint.json'
    _, content = path.read_text().split('\n', 1)  # without the comment
    for name, made in json.loads(content)['children'].items():
        if name.startswith('building'):
            for core in made['children'].values():
                (x, _, z), (_, yaw, _), box = core['position'], core['rotation'], core['components']['BoxCollider']
                right, _, ahead = box['m_Center']
                width, _, depth = box['m_Size']
                yield footprint(inset(plot(x, z, 0, 0, yaw), size=(width, depth), right=right, ahead=ahead))


def in_cell(x, y, z):
    """The cell in which a place lies, and where in it."""
    cell = int(x // CELL), int(z // CELL)
    return cell, np.round((x - (cell[0] + 0.5) * CELL, y - GROUND, z - (cell[1] + 0.5) * CELL), 2)


def footprints(points, depth, closed):
    """The corners below each segment of a path: front start, front end, inside start, inside end."""
    front = np.asarray(points, float)
    ways = np.roll(front, -1, axis=0) - front
    lefts = np.cross(ways / np.linalg.norm(ways, axis=1, keepdims=True), (0, 1, 0))
    before = np.roll(lefts, 1, axis=0)
    if not closed:
        before[0], lefts[-1] = lefts[0], before[-1]
    inside = front + (before + lefts) * depth / (1 + np.sum(before * lefts, axis=1, keepdims=True))
    for i in range(len(front) if closed else len(front) - 1):
        j = (i + 1) % len(front)
        yield np.array((front[i], front[j], inside[i], inside[j]))


class District:
    def __init__(self, name, bounds=None, neighbours=()):
        """Nothing is built where its neighbours, which are made first, have buildings."""
        self.name, self.file = name, f'Assets/world/districts/{name}.glb'
        self.bounds = bounds or sites.DISTRICTS[name]
        self.dice = random.Random(name)
        self.objects, self.claimed = {}, [house.buffer(3) for other in neighbours for house in built(other)]
        self.cleared = Point()  # props that fall into it are left out
        self.solids, self.decor = defaultdict(new_shape), new_shape()
        self.slopes = new_shape()  # of roofs: who has climbed up there walks on
        self.near, self.far = defaultdict(dict), defaultdict(new_shape)
        self.machines = {}  # those that it uses

    # --- Room

    def is_free(self, polygon):
        return not reserved().intersects(polygon) and not any(polygon.intersects(other) for other in self.claimed)

    def claim(self, place, margin=1.0):
        """Takes a rectangle on the plain, if nothing else is there."""
        outline = footprint(place)
        if not (self.is_free(outline) and terrain.plain().contains(outline)):
            return False
        self.claimed.append(footprint(place, margin))
        return True

    def scattered(self, spacing, bounds=None, room=2.0):
        """Free places on a jittered grid."""
        west, south, east, north = bounds or self.bounds
        for x in np.arange(west, east - spacing / 2, spacing):
            for z in np.arange(south, north - spacing / 2, spacing):
                px, pz = (round(float(c) + self.dice.uniform(0.1, 0.9) * spacing, 1) for c in (x, z))
                if terrain.inland(px, pz) > 17 and self.is_free(Point(px, pz).buffer(room, 1)):
                    yield px, pz

    def own_stretches(self):
        area = rectangle(*self.bounds)
        return [s for s in streets.stretches() if area.contains(s.line.interpolate(0.5, normalized=True))]

    # --- Buildings

    def path(self, points, depth, looks, closed=False):
        """A building along (x, y, z) points, extruded to their left, with one look for each segment."""
        segments = [look.segment() for look in looks] + ([] if closed else [{}])
        data = {'width': depth, 'frontPoints': points, 'segments': segments} | ({'closed': True} if closed else {})
        # A box inside each segment shows on the map, and keeps the navigation mesh and fast bodies out and hides what is behind.
        cores = {}
        name = 'building_%d_%d_%d' % tuple(points[0])
        height = min(look.height for look in looks)  # the boxes overlap at corners
        for i in range(len(looks)):
            (x0, y, z0), (x1, _, z1) = points[i], points[(i + 1) % len(points)]
            size = [depth - 0.3, height - 0.15, math.hypot(x1 - x0, z1 - z0) - 0.3]
            core = {'m_Center': [-depth / 2, size[1] / 2, 0], 'm_Size': size}
            cores[f'{name}_core{i}'] = {
                'layer': 'Climbable',
                'position': [(x0 + x1) / 2, y, (z0 + z1) / 2],
                'rotation': [0, math.degrees(math.atan2(x1 - x0, z1 - z0)), 0],
                'components': {'BoxCollider': core, 'Occluder': core},
            }
        for corners, look in zip(footprints(points, depth, closed), looks):
            if look.ridge:
                self.cover(corners, look)
        components = {'BuildingGeneratorPath': {'m_generationData': data}, 'NavGround': {'m_IsBlocked': True}}
        self.objects[name] = {'layer': 'Climbable', 'components': components, 'children': cores}

    def cover(self, corners, look):
        """The four slopes of a roof over front start, front end, inside start and inside end, just above its tiles."""
        p0, p1, p2, p3 = corners + (0, look.height + 0.01, 0)
        along = (p0 - p1) / np.linalg.norm(p0 - p1)
        shorten = along * min(np.linalg.norm(p0 - p1 + p2 - p3), np.linalg.norm(p2 - p0 + p3 - p1)) / 4
        start = (p0 + p2) / 2 + (0, look.ridge, 0) - shorten
        end = (p1 + p3) / 2 + (0, look.ridge, 0) + shorten
        for face in (p0, p1, end, start), (p3, p2, start, end), (p2, p0, start), (p1, p3, end):
            add_face(self.slopes, face, 'white', facing=(0, 1, 0))

    def building(self, place, look):
        """Fills a rectangle; answers its roof as another."""
        width, depth = place.size
        self.path([place.at(width / 2, depth / 2), place.at(-width / 2, depth / 2)], depth, [look])
        return inset(place, up=look.height)

    def rooftop(self, roof):
        """Machinery on a flat roof."""
        width, depth = roof.size
        for side, (name, color) in zip((-1, 1), MACHINES.items()):
            size = (self.dice.uniform(2.5, 5), self.dice.uniform(1.2, 3), self.dice.uniform(2.5, 4))
            at = roof.at(side * width * 0.22, self.dice.uniform(-0.25, 0.25) * depth)
            cell, position = in_cell(*at)
            self.machines[name] = color
            self.near[cell]['machine_%d_%d_%d' % at] = {
                'base': f'{self.file}#{name}',
                'layer': 'Climbable',
                'position': position,
                'rotation': [0, roof.yaw, 0],
                'scale': size,
                'components': {'BoxCollider': {'m_Center': [0, 0.5, 0], 'm_Size': [1, 1, 1], 'm_Sight': 'Fades'}},
            }
            self.far[cell].add(box(size, color=color), position, turn(y=roof.yaw))

    def site_building(self, name, look, text=None, color='navy', sign_height=3.4, depth=None):
        """The building of a named site, behind its forecourt, with a door and a sign. Answers its roof."""
        site = sites.SITES[name]
        width, depth = site.size[0], depth or site.size[1] - FORECOURT
        place = inset(site, size=(width, depth), ahead=(site.size[1] - depth) / 2 - FORECOURT)
        self.door(place, *((7, 3.2, 'steel*1.3') if site.building == 'hangar' else (2.4, 2.6, color)))
        if text:
            board = sign(text, color, width - 2, 0.6 + width / 40, NEON.get(color, 'amber'))
            self.decorate(on_wall(board), place, ahead=depth / 2 + 0.1, up=sign_height)
            self.neon_light(place, NEON.get(color, 'amber'))
        if look.levels[0][0].startswith('shop'):
            self.window_lights(place)
        return self.building(place, look)

    def door(self, place, width, height, color):
        door = box((width + 0.4, height + 0.2, 0.16), color='chalk').add(box((width, height, 0.24), color=color))
        if 2 < width < 4:  # two leaves, with panes and handles
            door.add(box((0.04, height, 0.26), color='ink'))
            for side in -1, 1:
                door.add(box((width / 2 - 0.4, height * 0.5, 0.28), (side * width / 4, height * 0.4, 0), 'sky*0.5'))
                door.add(box((0.06, 0.6, 0.4), (side * 0.12, height * 0.36, 0), 'steel*1.3'))
        elif width >= 4:  # a gate of slats
            for y in np.arange(0.7, height - 0.2, 0.7):
                corners = [(x * width / 2, y + up, 0.14) for x, up in ((-1, 0), (1, 0), (1, 0.07), (-1, 0.07))]
                add_face(door, corners, 'slate', facing=(0, 0, 1))
        self.decorate(door, place, ahead=place.size[1] / 2)
        if width > 2:  # a public one
            self.lamp(place, ahead=place.size[1] / 2 + 0.15, up=height + 0.4, reach=6 + 2 * height)

    def lamp(self, place, right=0.0, ahead=0.0, up=0.0, reach=14.0, tilt=25):
        """A lamp on a structure, which shines down at night, tilted by so many degrees towards the front."""
        size = 0.3 + reach / 50
        self.decorate(box((size, size / 3, 0.3), color='cream', material='Neon'), place, right, ahead, up)
        position = place.at(right, ahead + 0.5, up)
        self.objects['lamp_%d_%d_%d' % position] = {
            'position': position,
            'rotation': [90 - tilt, place.yaw, 0],
            'components': {'VoxelLight': STREET_LAMP | {'m_range': reach, 'm_strenght': 2.2}},
        }

    def floodlight(self, place, right=0.0, ahead=0.0):
        """A lamp on a mast, which lights a yard before it."""
        mast = inset(place, size=(0.3, 0.3), right=right, ahead=ahead - 0.2)
        self.block(box((0.3, 14, 0.3), color='steel'), mast, 14, 'Ignored')
        self.lamp(place, right, ahead, 14, 42, 45)

    def window_lights(self, place, step=11):
        """What the shops in a building's front shed on the pavement in the evening."""
        width, depth = place.size
        count = max(1, round(width / step))
        for i in range(count):
            position = place.at(width * ((i + 0.5) / count - 0.5), depth / 2 + 0.2, 3.3)
            self.objects['window_%d_%d_%d' % position] = {
                'position': position,
                'rotation': [62, place.yaw, 0],
                'components': {'VoxelLight': SHOP_WINDOW},
            }

    def neon_light(self, place, color, right=0.0):
        """What a neon sign on a building's front sheds on the pavement."""
        position = place.at(right, place.size[1] / 2 + 0.6, 4.2)
        light = SHOP_WINDOW | {'m_color': [round(c**0.5, 2) for c in linear(color)], 'm_range': 11, 'm_strenght': 2.6}
        self.objects['neon_%d_%d_%d' % position] = {
            'position': position,
            'rotation': [70, place.yaw, 0],
            'components': {'VoxelLight': light},
        }

    def beacon(self, place, right=0.0, ahead=0.0, up=0.0):
        """A red light that warns pilots."""
        position = place.at(right, ahead, up)
        light = STREET_LAMP | {'m_type': 'Point', 'm_color': [1, 0.2, 0.12], 'm_range': 8, 'm_strenght': 2}
        self.objects['beacon_%d_%d_%d' % position] = {'position': position, 'components': {'VoxelLight': light}}

    def paint(self, place, size, right=0.0, ahead=0.0, color='white*0.9'):
        """A rectangle on the ground."""
        corners = [(x * size[0] / 2, 0.02, z * size[1] / 2) for x, z in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
        self.decorate(add_face(new_shape(), corners, color, facing=(0, 1, 0)), place, right, ahead)

    def parking_bays(self, place, count, right=0.0, ahead=0.0):
        """A row of painted bays, open to the front."""
        for i in range(count + 1):
            self.paint(place, (0.14, 5), right + 2.8 * (i - count / 2), ahead)

    # --- Fixed meshes. A shape is placed relative to a rectangle, facing its way.

    def solid(self, shape, place, right=0.0, ahead=0.0, up=0.0, sight='Blocks'):
        """`Ignored` lets the camera pass: for what is thin. All are merged by that, so none of them can fade."""
        self.solids[sight].add(shape, place.at(right, ahead, up), turn(y=place.yaw))

    def decorate(self, shape, place, right=0.0, ahead=0.0, up=0.0):
        """Without collision."""
        self.decor.add(shape, place.at(right, ahead, up), turn(y=place.yaw))

    def block(self, shape, place, height, sight='Blocks'):
        """A shape that collides as the box over its rectangle, and so shows on the map if it is large."""
        self.decorate(shape, place)
        self.objects['block_%d_%d_%d' % place.centre] = {
            'layer': 'Climbable',
            'position': place.centre,
            'rotation': [0, place.yaw, 0],
            'components': {
                'BoxCollider': {
                    'm_Center': [0, height / 2, 0],
                    'm_Size': [place.size[0], height, place.size[1]],
                    'm_Sight': sight,
                },
                'NavGround': {'m_IsBlocked': True},
            },
        }

    def round_tower(self, x, z, profile, color):
        """A tank, chimney or mast, closed inside a little above the ground so that nobody spawns in it."""
        shape = lathe(profile, 12, color, crease=0, caps=(False, True))
        lid = lathe([(profile[0][0] - 0.1, 1), (0, 1)], 12, color, caps=(False, False))
        self.solid(shape.add(lid), plot(x, z, 0, 0))

    def enclose(self, place, height, thickness, color, gate):
        """A wall around a rectangle, open in the middle of its front."""
        width, depth = place.size
        wing = (width - gate) / 2
        for right, ahead, size in (
            (0, -depth / 2, (width, height, thickness)),
            (-width / 2, 0, (thickness, height, depth)),
            (width / 2, 0, (thickness, height, depth)),
            ((wing - width) / 2, depth / 2, (wing, height, thickness)),
            ((width - wing) / 2, depth / 2, (wing, height, thickness)),
        ):
            self.solid(box(size, color=color), place, right, ahead)

    # --- Props, which exist only near the camera

    def prop(self, piece, x, z, yaw=0.0, scale=1.0):
        y = terrain.height(x, z)
        if self.cleared.contains(Point(x, z)) or y < sites.SEA:
            return
        y -= 0 if y == GROUND else 0.5
        cell, position = in_cell(x, y, z)
        base = f'Assets/city/{piece}.blueprint.json' if piece in OWN_TEMPLATES else PROPS + piece
        entry = {'base': base, 'position': position, 'rotation': [0, round(yaw), 0]}
        if piece == 'Hedge':
            entry['tag'] = 'Foliage'
        self.near[cell][f'{piece}_{round(x)}_{round(z)}'] = entry | ({'scale': [scale] * 3} if scale != 1 else {})
        if piece in FAR_SHAPES:
            profile, color = FAR_SHAPES[piece]
            shape = lathe(profile, 4, color, crease=0, caps=(True, False))
            if profile[0][1]:
                shape.add(lathe([(0.22, 0), (0.18, profile[0][1])], 3, 'bark', crease=0, caps=(False, False)))
            self.far[cell].add(shape, position, turn(y=yaw), scale)

    def tree(self, x, z, piece='TreeRound', sizes=(1.0, 1.5)):
        self.prop(piece, x, z, self.dice.uniform(0, 360), round(self.dice.uniform(*sizes), 1))

    def line_streets(self, tree_step):
        """Trees on the pavements of the district's roads."""
        doors = [Point(site.door[::2]) for site in sites.SITES.values()]
        rail = LineString([point[::2] for point in sites.RAIL_LOOP])
        for stretch in self.own_stretches():
            if stretch.profile.pavement < 9:
                continue
            for along in stretch.spaced(tree_step, 21):
                for side in -1, 1:
                    x, z, yaw = stretch.pose(along, side * (stretch.profile.half + 1.6))
                    at = Point(x, z)
                    is_clear = min(at.distance(door) for door in doors) > 14 and rail.distance(at) > 7
                    if is_clear and terrain.docks().distance(at) > 4:
                        self.tree(x, z, sizes=(1.0, 1.25))
                        if not self.cleared.contains(at):
                            self.paint(plot(x, z, 0, 0, yaw), (1.2, 1.2), color='bark*1.2')

    # --- Files

    def save(self, folder):
        glb, file, objects = WorldGlb(), self.file, dict(self.objects)
        for name, color in self.machines.items():
            glb.node(name, shape=box((1, 1, 1), color=color))
        for sight, shape in self.solids.items():
            name = f'solids{sight}'
            glb.node(name, shape=shape)
            collider = {'m_Mesh': f'{file}#{name}', 'm_Sight': sight}
            components = {'MeshCollider': collider, 'NavGround': {'m_IsBlocked': True}}
            objects[name] = {'base': f'{file}#{name}', 'layer': 'Climbable', 'components': components}
        if self.slopes.faces:
            glb.node('slopes', shape=self.slopes)
            components = {'MeshCollider': {'m_Mesh': f'{file}#slopes'}, 'NavGround': {'m_IsBlocked': True}}
            objects['slopes'] = {'layer': 'NotClimb', 'components': components}
        if self.decor.faces:
            glb.node('decor', shape=self.decor)
            points = np.asarray(self.decor.points)
            low, high = points.min(axis=0), points.max(axis=0)
            middle, reach = (low + high) / 2, np.linalg.norm(high - low) / 2 + SIGN_DISTANCE
            flat = {'MeshRenderer': {'m_CastsShadows': False}}
            signs = {'base': f'{file}#decor', 'position': -middle, 'components': flat}
            objects['decor'] = swapped('decor', middle, round(reach), signs, None)
        tracts, woods = defaultdict(dict), defaultdict(new_shape)
        for (column, row), props in sorted(self.near.items()):
            name, block = f'cell_{column}_{row}', (column // TRACT, row // TRACT)
            # From the tract's middle
            offset = [(place % TRACT - (TRACT - 1) / 2) * CELL for place in (column, row)]
            at = np.array((offset[0], 0, offset[1]))
            far = self.far[column, row]
            tracts[block][name] = swapped(name, at, NEAR_DISTANCE, {'children': props}, far.faces and f'{file}#{name}')
            if far.faces:
                glb.node(name, shape=far)
                woods[block].add(far, at)
        for (column, row), cells in tracts.items():
            name, far = f'tract_{column}_{row}', woods[column, row]
            middle = [(column + 0.5) * TRACT * CELL, GROUND, (row + 0.5) * TRACT * CELL]
            objects[name] = swapped(name, middle, TRACT_DISTANCE, {'children': cells}, far.faces and f'{file}#{name}')
            if far.faces:
                glb.node(name, shape=far)
        glb.save(f'{folder}/{self.name}.glb')
        write_objects(f'{folder}/{self.name}.blueprint.json', self.name, objects)
        buildings = sum(name.startswith('building') for name in objects)
        print(f'{self.name}: {buildings} buildings, {sum(map(len, self.near.values()))} props')


def swapped(name, position, distance, near, far):
    """An object that shows one of its children near the camera, and the mesh `far`, if there is one, beyond."""
    versions, children = {'HighQuality': f'#{name}_near'}, {f'{name}_near': near}
    if far:
        versions['LowQuality'] = f'#{name}_far'
        children[f'{name}_far'] = {'base': far}
    return {
        'position': position,
        'components': {'SimpleLOD': {'lodDistance': distance, 'objects': versions}},
        'children': children,
    }


def write_objects(path, generator, objects):
    """A template with one child on each line."""
    lines = ',\n'.join(f'"{name}": {json.dumps(rounded(o), separators=(",", ":"))}' for name, o in objects.items())
    with open(path, 'w') as file:
        file.write(f'// Generated by tools/content/world/{generator}.py.\n{{"children": {{\n{lines}\n}}}}\n')
