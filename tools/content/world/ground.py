"""The mainland's ground with its roads, coast, hills and sea bed: ground.glb and Ground.blueprint.json."""
import math
import random
import sys
from collections import defaultdict

import numpy as np
from shapely.affinity import rotate, scale
from shapely.geometry import LineString, Point, Polygon, box
from shapely.ops import unary_union
from shapely.prepared import prep

import shore
from json_text import write_json
from world import sites, streets, terrain
from world.meshes import WorldGlb, add_face, add_floor, add_wall, new_shape, polygons, polylines, shortened, triangles
from world.sites import BORDERS, GROUND, ROAD, SEA, SITES
from world.terrain import BED, OLD_BED, footprint

OUTPUT = 'world'
FILE = 'Assets/world/ground.glb'
TILE = 480  # metres along one drawn mesh, of which only what is in view is drawn
PLAIN_CELL, WILD_CELL = 60, 12
SAND_WIDTH = 15  # of beaches above the waterline
PAINT_LIFT = 0.02  # of markings above the asphalt
UNDERSIDE = 0.5  # metres below the land: whoever gets under it is brought back
CORNERS = (-1, -1), (1, -1), (1, 1), (-1, 1)
UNDERLAP = 0.4  # metres that hills reach below the plain beside them
# Each becomes one collider: the navigation area, or None where nobody walks
AREAS = {
    'road': 'Road',
    'desert_road': 'DesertRoad',
    'crossing': 'Crossing',
    'pavement': 'Walkable',
    'yard': 'Court',
    'soil': 'Court',
    'dunes': 'Desert',
    'wild': None,
    'wall': None,
}
SOFT = 'leaf', 'moss', 'sand', 'bark', 'amber', 'terracotta'  # colours of yards that are soil
# Open sites that are not paved
SITE_FLOORS = {
    'field': 'bark*1.25',
    'enclosure': 'sand*0.5',
    'farm': 'sand*0.62',
    'silo': 'sand*0.62',
    'mine': 'concrete*0.5',
    'landfill': 'bark*1.5',
    'boss_arena': 'terracotta*0.85',
    'runway': 'asphalt*0.9',
    'apron': 'concrete*0.62',
    'helipad': 'concrete*0.62',
    'military': 'concrete*0.55',
    'plaza': 'sand*0.75',
    'skate_park': 'concrete*0.9',
    'house_suburb': 'leaf*0.62',
    'house_villa': 'leaf*0.62',
}
# From the gate beside the runway to the back of the terminal
AIRSIDE_WALK = box(1112, 446, 1184, 454).union(box(1112, 446, 1120, 560))
# From the ends of the railway stations' ramps to the next pavements
STATION_WALKS = box(1023.9, 541, 1027.9, 625).union(box(497.1, 635, 501.1, 739))
# Where people stroll in the country: around these sites, and in the yards that join them
STROLLED = 'plaza', 'farmhouse', 'silo', 'mine_entrance', 'military_yard'
YARDS = (
    ((655, 930, 690, 1012), 'sand*0.62'),
    ((1064.5, 915, 1077, 1005), 'sand*0.72'),  # before the prison's gate
)
# Crops between the farm and the coast: west, south, east, north
CROPS = (
    ((835, 925, 880, 1040), 'amber*0.4'),
    ((668, 1050, 722, 1120), 'leaf*0.9'),
    ((818, 1050, 878, 1135), 'sand*0.6'),
    ((730, 1136, 812, 1172), 'amber*0.4'),
    ((585, 1035, 635, 1150), 'amber*0.4'),
    ((700, 1232, 800, 1275), 'leaf*0.95'),
)


def sand():
    (x, _, z), radius = sites.DESERT
    angles = np.linspace(0, 2 * math.pi, 40, endpoint=False)
    reach = [radius * (1 + 0.05 * math.sin(5 * a) + 0.03 * math.sin(11 * a)) for a in angles]
    patch = Polygon([(x + r * math.sin(a), z + r * math.cos(a)) for a, r in zip(angles, reach)])
    return patch.union(box(x, z - 160, 1400, 1400)).union(box(900, z, 1400, 1400))


def desert_road(asphalt):
    """With sand on both sides."""
    wider = streets.COUNTRY.half + 0.5
    beside = sand().difference(unary_union([asphalt, *(box(*bounds).buffer(5) for bounds, _ in YARDS)]))
    return unary_union(polygons(asphalt.intersection(beside.buffer(wider, join_style=2).buffer(-wider, join_style=2))))


def yard_wear():
    """Stains, cracks with weeds and drains on what is paved beside the streets, and would be bare."""
    paved, step = ('concrete', 'pavement*0.95', 'pavement*1.15', 'sand*0.65'), 9
    covered, dice = [], random.Random(4)
    for polygon, color, _ in surfaces():
        free = polygon.difference(unary_union(covered)).buffer(-1.5) if color.startswith(paved) else Polygon()
        covered.append(polygon)
        inside = prep(free)
        for x, z, _ in cells(free.bounds, step) if not free.is_empty else ():
            x, z = x + dice.uniform(0, step), z + dice.uniform(0, step)
            if not inside.contains(Point(x, z)):
                continue
            kind = dice.choice(('stain', 'crack', 'crack', 'drain'))
            if kind == 'stain':
                spot = scale(Point(x, z).buffer(dice.uniform(0.5, 1.6), 2), dice.uniform(0.5, 1))
                yield rotate(spot, dice.uniform(0, 180)), shaded(color, 0.8), GROUND
            elif kind == 'drain':
                yield box(x - 0.4, z - 0.4, x + 0.4, z + 0.4), shaded(color, 0.6), GROUND
            else:
                yield from (part for part in overgrown_crack(x, z, color, dice) if inside.contains(part[0]))


def overgrown_crack(x, z, color, dice):
    heading, points = dice.uniform(0, 7), [(x, z)]
    for _ in range(4):
        heading += dice.uniform(-0.8, 0.8)
        x, z = x + 1.4 * math.sin(heading), z + 1.4 * math.cos(heading)
        points.append((x, z))
        if dice.random() < 0.5:
            yield Point(x, z).buffer(dice.uniform(0.1, 0.25), 1), 'moss*0.9', GROUND
    yield LineString(points).buffer(0.045, 1, cap_style=2, join_style=2), shaded(color, 0.66), GROUND


def site_floors():
    """Where somebody only stands, the ground stays as it is."""
    for name, site in SITES.items():
        if site.district != 'town' and site.centre[1] == GROUND and max(site.size) > 3:
            color = next((c for prefix, c in SITE_FLOORS.items() if name.startswith(prefix)), 'pavement*1.15')
            area = 'dunes' if name == 'boss_arena' else 'pavement' if name in STROLLED else 'yard'
            yield footprint(site), color, area


def surfaces():
    """Polygon, colour and area of everything level; an earlier one covers the later ones."""
    asphalt = streets.asphalt()
    zebras = [s.strip(*ends, -9, 9) for s in streets.stretches() for ends in streets.zebra_ends(s)]
    yield unary_union(zebras).intersection(asphalt), 'asphalt', 'crossing'
    yield desert_road(asphalt), 'asphalt', 'desert_road'
    yield asphalt, 'asphalt', 'road'
    yield asphalt.buffer(0.25, join_style=2).intersection(streets.corridor()), 'kerb', 'pavement'
    yield streets.corridor(), 'pavement*1.07', 'pavement'
    plain = terrain.plain()
    # Closed by a gang: nobody strolls there, and no patrol hears the shots beside it
    gang_pier = footprint(sites.PIERS['pier_2'])
    level = [
        (terrain.docks().buffer(0.6, join_style=2).intersection(gang_pier), 'chalk*0.86', 'yard'),
        (gang_pier, 'concrete*0.56', 'yard'),
        (terrain.docks().buffer(0.6, join_style=2), 'chalk*0.86', 'pavement'),
        (box(484, 60, 866, sites.QUAY + 6), 'concrete*0.62', 'pavement'),
        (terrain.docks().buffer(6, join_style=2), 'sand*0.65', 'pavement'),
        (STATION_WALKS, 'pavement*1.07', 'pavement'),
        *site_floors(),
        (AIRSIDE_WALK, 'pavement*1.07', 'pavement'),
        (box(1066, 230, 1156, 620).union(box(1136, 585, 1186, 615)), 'concrete*0.7', 'yard'),
        (box(1064, 822, 1080, 838), 'asphalt*1.3', 'yard'),
        (box(484, sites.QUAY, 860, 190), 'concrete*0.62', 'pavement'),
        (box(540, 200, 980, 530).difference(ring_corners()), 'concrete*0.52', 'yard'),
        (box(540, 530, 980, 860).difference(ring_corners()), 'pavement*0.95', 'yard'),
        *((box(*bounds), color, 'pavement') for bounds, color in YARDS),
        *((box(*bounds), color, 'yard') for bounds, color in CROPS),
        (sand(), 'sand*0.88', 'dunes'),
        (woods(), 'moss*0.95', 'yard'),
        (plain, 'leaf*0.66', 'yard'),
    ]
    for polygon, color, area in level:
        yield polygon.intersection(plain), color, area


def ring_corners():
    """What lies outside the highway's bends."""
    ring = [point for s in streets.stretches() if s.profile is streets.HIGHWAY for point in s.line.coords]
    return box(*BORDERS).difference(Polygon(ring))


def woods():
    return Polygon(
        terrain.smoothed(((40, 860), (420, 890), (560, 915), (575, 1150), (720, 1300), (600, 1500), (0, 1500)))
    )


def cells(bounds, size):
    west, south, east, north = bounds
    for x in range(math.floor(west / size) * size, math.ceil(east), size):
        for z in range(math.floor(south / size) * size, math.ceil(north), size):
            yield x, z, box(x, z, x + size, z + size)


def shaded(color, factor):
    name, _, own = color.partition('*')
    return f'{name}*{float(own or 1) * factor:.3f}'


def wild_color(corners, is_beach):
    x, y, z = corners.mean(0)
    normal = np.cross(corners[1] - corners[0], corners[2] - corners[0])
    slope = 1 - abs(normal[1]) / max(np.linalg.norm(normal), 1e-9)
    if is_beach or y < SEA + 1:
        return shore.ground_color(x, 0, y - ROAD, 1) if y < SEA + 0.35 else 'sand'
    if terrain.is_desert(x, z):
        return ('terracotta*0.8', 'terracotta*0.62')[int(y / 7) % 2] if slope > 0.15 else 'sand*0.85'
    # The two triangles of a cell differ, or the rock would end in squares.
    other_half = x % WILD_CELL > WILD_CELL / 2
    if y > 75 + 6 * other_half + 9 * terrain.ripple(x, z, 20) or slope > 0.27 and y > 70:
        return 'steel*0.8' if slope > 0.12 else 'steel*0.95'
    if y < GROUND + 0.1 and (z < 880 or x > 880):
        return 'leaf*0.66'
    return shaded('moss', 0.95 + 0.1 * round(terrain.ripple(x, z, 16)))


class Ground:
    def __init__(self):
        self.tiles, self.colliders = (defaultdict(new_shape) for _ in range(2))

    def add(self, shape, area, x, z):
        self.tiles[x // TILE, z // TILE].add(shape)
        if area:
            self.colliders[area].add(shape)

    def add_plain(self):
        layers = [(prep(polygon), polygon, color, area) for polygon, color, area in surfaces()]
        for x, z, free in cells(terrain.plain().union(streets.corridor()).bounds, PLAIN_CELL):
            for prepared, polygon, color, area in layers:
                if free.is_empty or not prepared.intersects(free):
                    continue
                if color.startswith(('leaf', 'moss', 'sand*0.88', 'concrete*0.52')):
                    color = shaded(color, 1 + 0.04 * round(1.4 * terrain.ripple(x, z, 37)))
                y = ROAD if area in ('road', 'desert_road', 'crossing') else GROUND
                kind = 'soil' if area == 'yard' and color.startswith(SOFT) else area
                self.add(add_floor(new_shape(), free.intersection(polygon), y, color), kind, x, z)
                free = unary_union(polygons(free.difference(polygon)))

    def add_walls(self):
        """Kerbs, and the quay walls down to the bed."""
        asphalt, plain = streets.asphalt(), terrain.plain()
        kerbs = asphalt.boundary.difference(box(165, 225, 429.7, 429.7))
        quays = plain.boundary.intersection(terrain.docks().buffer(20 + WILD_CELL, join_style=2))
        longest = 6  # of a wall's solid pieces: climbers are pushed through much longer triangles
        for x, z, tile in cells(BORDERS, TILE):
            kerb, quay, solid = new_shape(), new_shape(), new_shape()
            for line in polylines(kerbs.intersection(tile)):
                add_wall(kerb, line, ROAD, GROUND, 'kerb*0.8', lambda *at: not asphalt.contains(Point(at)))
            for line in polylines(quays.intersection(tile)):
                for low, high, color in (SEA + 0.5, ROAD - 0.01, 'concrete*0.8'), (BED - 1, SEA + 0.5, 'moss*0.5'):
                    add_wall(quay, line, low, high, color, lambda *at: plain.contains(Point(at)))
            for line in polylines(quays.intersection(tile).difference(asphalt)):
                add_wall(quay, line, ROAD - 0.01, GROUND, 'chalk*0.8', lambda *at: plain.contains(Point(at)))
            for line in polylines(quays.intersection(tile)):
                for low, high in (BED - 1, SEA + 0.5), (SEA + 0.5, GROUND):
                    add_wall(solid, shortened(line, longest), low, high, 'moss', lambda *at: plain.contains(Point(at)))
            self.add(kerb, 'pavement', x, z)
            self.add(quay, None, x, z)
            self.colliders['wall'].add(solid)

    def add_wild(self):
        plain, covered = terrain.plain(), []
        hidden = plain.buffer(-UNDERLAP, join_style=2)
        over, inside, reach = prep(plain), prep(hidden), prep(terrain.land().buffer(62))

        def height(x, z):
            """It reaches below the plain, or the sky would show through the seam."""
            wild = terrain.wild_height(x, z)
            return min(wild, GROUND - 0.03) if over.contains(Point(x, z)) else wild

        green = terrain.land().buffer(-SAND_WIDTH, 3).simplify(0.5)
        for x, z, cell in cells(BORDERS, WILD_CELL):
            if not reach.intersects(cell) or inside.contains(cell):
                continue
            shape = new_shape()
            wild = cell.difference(hidden) if inside.intersects(cell) else cell
            for part, is_beach in (wild.intersection(green), False), (wild.difference(green), True):
                for triangle in triangles(part):
                    corners = np.array([(px, height(px, pz), pz) for px, pz in triangle])
                    add_face(shape, corners, wild_color(corners, is_beach), facing=(0, 1, 0))
            if shape.points and shape.bounds()[1][1] > BED + 0.01:
                self.add(shape, 'wild', x, z)
                covered.append(cell)
        bed = box(*BORDERS).buffer(200, join_style=2).difference(unary_union([*covered, plain, OLD_BED]))
        for x, z, tile in cells(bed.bounds, TILE):
            floor = add_floor(new_shape(), bed.intersection(tile).simplify(0.01), BED, 'sand*0.36')
            self.tiles['bed'].add(floor)
            self.colliders['wild'].add(floor)

    def add_markings(self):
        markings = [(*marking, ROAD) for marking in streets.markings()]
        markings += [(area, color, GROUND if is_high else ROAD) for area, color, is_high in streets.wear()]
        markings += [(area, color, y - 0.01) for area, color, y in yard_wear()]  # below the paint
        for make in runway_markings, taxi_markings, plaza_floor, skate_park_floor, military_floor:
            markings += make()
        for polygon, color, y in markings:
            middle = polygon.centroid
            add_floor(self.tiles[int(middle.x // TILE), int(middle.y // TILE)], polygon, y + PAINT_LIFT, color)


def ring(centre, inner, outer):
    return centre.buffer(outer, 12).difference(centre.buffer(inner, 12))


def plaza_floor():
    """Lawns between the paths, and a star around the monument."""
    x, _, z = SITES['plaza'].centre
    middle, paths = Point(x, z), box(x - 7, z - 50, x + 7, z + 50).union(box(x - 50, z - 7, x + 50, z + 7))
    for bed in polygons(ring(middle, 26, 36).difference(paths)):
        yield bed, 'leaf*0.62', GROUND
        yield bed.buffer(0.4, join_style=2).difference(bed), 'kerb', GROUND
    yield ring(middle, 15, 16), 'terracotta*0.75', GROUND
    for i in range(16):
        angle, half = i * math.pi / 8, 0.2
        ray = [(r * math.sin(angle + a), r * math.cos(angle + a)) for r, a in ((7, -half), (15, 0), (7, half))]
        yield Polygon([(x + dx, z + dz) for dx, dz in ray]), ('terracotta*0.75', 'chalk*0.8')[i % 2], GROUND


def skate_park_floor():
    """Broad bands of colour that wind between the ramps."""
    site, free = SITES['skate_park'], footprint(SITES['skate_park']).buffer(-1.2, join_style=2)
    yield free.difference(free.buffer(-0.25, join_style=2)), 'white*0.85', GROUND
    free, painted = free.buffer(-0.25, join_style=2), Polygon()
    for color, shift, width in ('coral*0.8', 0, 2.6), ('amber*0.8', 4.2, 1.2), ('teal*0.95', -5.2, 2.2):
        way = [(u, shift + 11 * math.sin(u / 11)) for u in range(-44, 45, 2)]
        band = LineString([site.at(u, v)[::2] for u, v in way]).buffer(width, 4).intersection(free)
        for part in polygons(band.difference(painted)):
            yield part, color, GROUND
        painted = painted.union(band)


def military_floor():
    """Bays for what stands in the yard, and a landing circle at its end."""
    site = SITES['military_yard']

    def stripe(right, ahead, width, length):
        return Polygon([site.at(right + u * width / 2, ahead + v * length / 2)[::2] for u, v in CORNERS])

    for side in -1, 1:
        for right in range(19, 47, 9):
            yield stripe(side * right, 25, 0.25, 13), 'amber*0.8', GROUND
        yield stripe(side * 30, 18.4, 32, 0.25), 'amber*0.8', GROUND
    pad = Point(site.at(0, -48)[::2])
    yield ring(pad, 8.2, 9), 'white*0.85', GROUND
    for right, ahead, width, length in (-2.4, -48, 1, 8), (2.4, -48, 1, 8), (0, -48, 3.8, 1):
        yield stripe(right, ahead, width, length), 'white*0.85', GROUND


def runway_markings():
    runway = SITES['runway']
    x, _, z = runway.centre
    half, end = runway.size[0] / 2, runway.size[1] / 2
    for along in range(-200, 200, 30):
        yield box(x - 0.4, z + along, x + 0.4, z + along + 16), 'white', GROUND
    for side in -1, 1:
        for along in range(-250, 250, 100):
            edge = x + side * (half - 1)
            yield box(edge - 0.2, z + along, edge + 0.2, z + along + 100), 'white', GROUND
        for stripe in range(-10, 11, 4):
            yield box(x + stripe - 1, z + side * (end - 26), x + stripe + 1, z + side * (end - 6)), 'white', GROUND


def taxi_markings():
    """Yellow lines lead airplanes out of the hangars and past the helipads, white ones keep them off the grass."""
    line, yellow = 1128, 'amber*0.95'

    def way(points, width=0.45):
        return LineString(points).buffer(width / 2, cap_style=2, join_style=1)

    def bend(z, x=1122, reach=10):
        """From a hangar's door at `x` round to the line, north and south."""
        for side in -1, 1:
            curve = [
                (x + (line - x) * math.sin(a), z + side * reach * (1 - math.cos(a)))
                for a in np.linspace(0, math.pi / 2, 7)
            ]
            yield way(curve)

    painted = [way([(line, 236), (line, 440)]), way([(1110, 400), (line, 400)]), way([(1110, 365), (line, 365)])]
    painted += [part for z in (255, 325) for part in bend(z)]
    painted = unary_union(painted)
    yield from ((part, yellow, GROUND) for part in polygons(painted))
    for x in 1134.2, 1134.9:
        yield box(x - 0.15, 232, x + 0.15, 444), 'white*0.9', GROUND
    for z in range(240, 440, 40):  # holding points: two lines, and two broken ones
        for i, across in enumerate((0, 0.8)):
            yield box(line + 0.6, z + across, line + 5.6, z + across + 0.3), yellow, GROUND
    for z in 255, 325:  # keep the doors clear
        frame = box(1122.6, z - 13.5, 1126, z + 13.5)
        bars = [frame.difference(frame.buffer(-0.2, join_style=2))]
        for along in range(-13, 12, 3):
            bar = [(1122.8, z + along), (1122.8, z + along + 0.5), (1125.8, z + along + 2.9), (1125.8, z + along + 2.4)]
            bars.append(Polygon(bar))
        yield from ((part, 'red*0.9', GROUND) for part in polygons(unary_union(bars).difference(painted)))


def borders():
    """Walls out at sea for all that swims or drives; airplanes pass them."""
    west, south, east, north = BORDERS
    x, z, width, depth, y = (west + east) / 2, (south + north) / 2, east - west, north - south, sites.CEILING / 2
    walls = {
        'west': (west, z, 4, depth),
        'east': (east, z, 4, depth),
        'south': (x, south, width, 4),
        'north': (x, north, width, 4),
    }
    return {
        f'end_{name}': {
            'layer': 'AreaBorder',
            'position': [wx, y, wz],
            'components': {'BoxCollider': {'m_Size': [sx, sites.CEILING, sz]}},
        }
        for name, (wx, wz, sx, sz) in walls.items()
    }


def main(folder):
    ground, glb, objects = Ground(), WorldGlb(), borders()
    for step in ground.add_plain, ground.add_walls, ground.add_wild, ground.add_markings:
        step()

    def drawn(name, shape):
        glb.node(name, shape=shape.as_ground())
        return {'base': f'{FILE}#{name}', 'layer': 'Ground', 'components': {'MeshRenderer': {'m_CastsShadows': False}}}

    for key, shape in ground.tiles.items():
        name = key if key == 'bed' else 'tile_%d_%d' % key
        if shape.faces:
            objects[name] = drawn(name, shape)
    for area, shape in ground.colliders.items():
        glb.collision_node(area, shape)
        navigation = {'m_Area': AREAS[area]} if AREAS[area] else {'m_IsLeftOut': True}
        objects[area] = {
            'layer': 'Climbable' if area == 'wall' else 'Ground',
            'components': {'MeshCollider': {'m_Mesh': f'{FILE}#{area}'}, 'NavGround': navigation, 'WeatherSurface': {}},
            **({'tag': 'Grass'} if area in ('soil', 'dunes', 'wild') else {}),  # shots throw up earth
        }
    glb.collision_node('underside', add_floor(new_shape(), terrain.plain(), GROUND, 'slate'))
    for name in 'underside', 'wild':
        objects[f'under_{name}'] = {
            'layer': 'Underground',
            'position': [0, -UNDERSIDE, 0],
            'components': {'MeshCollider': {'m_Mesh': f'{FILE}#{name}'}},
        }
    glb.save(f'{folder}/ground.glb')
    write_json(f'{folder}/Ground.blueprint.json', 'Generated by tools/content/world/ground.py.', {'children': objects})
    print('ground:', sum(shape.triangles() for shape in ground.tiles.values()), 'triangles')


if __name__ == '__main__':
    main(sys.argv[1])
