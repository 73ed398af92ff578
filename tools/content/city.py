"""Lays out the city: streets, houses, park, shore and all that stands there. Writes content/city/*.blueprint.json.

x is east, z is north, the main crossing lies at 0, 0 and the carriageway at height 0. Scenes decide where the whole of it
stands. Mesh files look the other way: what they have at +x lies to the west here."""
import json
import math
import random
import sys
from pathlib import Path

from houses import CANOPIES, HOUSES, STAGES, STEPS
from lighting import SHOP_WINDOW, STREET_LAMP, shadow_box
from roads import BEND, CROSSING, EDGE, GAP, HALF, HIGH, LANE, LONG, PIT, PITS, POND
from shore import (
    BEAMS,
    BRIDGE,
    DECK,
    DEEP,
    ISLAND,
    LAND,
    PYLONS,
    SEA,
    SPANS,
    WALK,
    WALL,
    bulbs,
    cable,
    height,
    joints,
    sea_wall,
)
from world.sites import SITES, TOWN_ORIGIN

PROPS = json.loads((Path(__file__).parent / '../../content/meshes/props.json').read_text())
LAND_FILE = 'Assets/meshes/land.glb'
NORTH, EAST, SOUTH, WEST = 0, 90, 180, 270
WAY = {NORTH: (0, 1), EAST: (1, 0), SOUTH: (0, -1), WEST: (-1, 0)}

NORTHWARD = (-120, -60, 0, 60, 120)  # middles of the streets that run north
EASTWARD = (-60, 0, 60, 120)  # and of those that run east
# Houses from west to east as one sees them from above, or from north to south. The letters of a block: its north side, its
# east and west side between the corners, its south side. Four stand wall to wall; three, or one between the corners, leave
# alleys of some 5.5 m that one can jump over.
HOUSE = dict(
    R='HouseRow',
    B='HouseBlue',
    P='HousePlum',
    G='HouseGable',
    S='ShopCorner',
    C='Cafe',
    A='Apartments',
    T='ApartmentsTall',
    O='Office',
    Q='OfficeTall',
)
LIT_SIDES = 'SOQ'  # these have shop windows on their sides too, and the café only in front
BLOCKS = {
    (-90, 90): ('GRBG', 'R', 'GB', 'SPC'),
    (-30, 90): ('RAB', 'PR', 'G', 'CAPS'),
    (30, 90): ('ATO', 'O', 'PA', 'SQTO'),
    (90, 90): ('BRPG', 'G', 'A', 'SRC'),
    (90, 30): ('OAS', 'BG', 'T', 'PAS'),
    (-90, -30): ('SRPA', 'B', 'GR', 'CGR'),
    (-30, -30): ('PAS', 'O', 'R', 'CBRS'),
    (30, -30): ('SOT', 'A', 'QP', 'SAC'),
    (90, -30): ('ARPS', 'GR', 'B', 'GCB'),
}
PARK, SQUARE = (-60, 30), (30, 30)  # the park covers two blocks
OUTLOOK = (35, -65)  # without trees and lamps: there a new player sees the street for the first time
# Before these, whatever stands or falls is in the way of customers and their cars.
COUNTERS = [
    (SITES[name].door[0] - TOWN_ORIGIN[0], SITES[name].door[2] - TOWN_ORIGIN[2])
    for name in ('weapon_shop', 'skate_shop', 'clothes_shop')
]
SOIL = {'tag': 'Grass'}  # shots throw up earth
# What the hero can use, and what breaks: both stand below the director of the scene.
REST, BREAKABLE = 'Assets/templates/rest/', 'Assets/templates/breakable/'
KNOCKED_DOWN = 'Assets/vehicles/street/'
SEEN_THROUGH = {'TreePalm': 'Tree', 'TreePine': 'Tree', 'BusStop': 'Canopy'}
KINDS = {
    **{
        piece: f'{REST}{name}.blueprint.json'
        for piece, name in dict(
            Bench='bench', Lounger='lounger', CafeTable='cafe_table', Swing='swing', ChangingHut='changing_hut'
        ).items()
    },
    **{
        piece: f'{BREAKABLE}{name}.blueprint.json'
        for piece, name in dict(Crate='crate', Barrel='barrel', Fence='fence', Bush='bush', TreePine='pine').items()
    },
    **{
        piece: f'{KNOCKED_DOWN}{name}.blueprint.json'
        for piece, name in dict(
            StreetLamp='lamp',
            TrafficLight='traffic_light',
            RoadSign='road_sign',
            Hydrant='hydrant',
            Mailbox='mailbox',
            Barrier='barrier',
            TreeRound='tree',
        ).items()
    },
    **{
        piece: f'Assets/city/{piece}.blueprint.json'
        for piece in ('Planter', 'Hedge', 'TreePalm', 'BusStop', 'PhoneBooth', 'SandCastle')
    },
}


class Template:
    """Objects with ids made of what and where they are: what is added later changes no other id."""

    def __init__(self, comment, **more):
        self.comment, self.more, self.objects = comment, more, {}

    def put(self, piece, x, z, yaw=0, y=0.0, base=None, **more):
        name = f'{piece[0].lower()}{piece[1:]}_{round(x)}_{round(z)}'
        while name in self.objects:
            name += '_b'
        base = base or KINDS.get(piece, f'Assets/meshes/props.glb#{piece}')
        entry = {'base': base, 'position': [round(x, 2), round(y, 2), round(z, 2)]}
        if yaw % 360:
            entry['rotation'] = [0, round(yaw % 360, 1), 0]
        if PROPS.get(piece, {'mass': 0})['mass'] and not base.startswith(
            (BREAKABLE, KNOCKED_DOWN)
        ):  # people walk round what can be moved, wherever it lies
            more['components'] = {
                'NavObstacle': {'m_Center': PROPS[piece]['centre'], 'm_Size': PROPS[piece]['size'], 'm_Carves': True},
                **more.get('components', {}),
            }
        if piece == 'BusStop':  # its roof is wide enough to stand on
            more['components'] = {'NavGround': {'m_IsBlocked': True}, **more.get('components', {})}
        self.objects[name] = {**entry, **more}
        return name

    def solid(self, name, low, high, layer='Ground', area=None, **more):
        """A box from corner to corner that only collides."""
        components = {'BoxCollider': {'m_Size': [round(b - a, 3) for a, b in zip(low, high)]}}
        if area:
            components['NavGround'] = {'m_Area': area}
        self.objects[name] = {
            'layer': layer,
            'position': [round((a + b) / 2, 3) for a, b in zip(low, high)],
            'components': components,
            **more,
        }

    def save(self, path):
        def write(value, depth):
            if not isinstance(value, dict) or not value:
                return json.dumps(value)
            pad = '    ' * depth
            return (
                '{\n'
                + ',\n'.join(f'{pad}    {json.dumps(k)}: {write(v, depth + 1)}' for k, v in value.items())
                + f'\n{pad}}}'
            )

        for entry in self.more, *self.objects.values(), *self.more.get('children', {}).values():
            if entry.get('layer') == 'Ground':
                entry['components'] = {**entry.get('components', {}), 'WeatherSurface': {}}
        content = {**self.more, 'children': self.objects} if self.objects else self.more
        with open(path, 'w') as f:
            f.write(f'// {self.comment} Made by tools/content/city.py.\n{write(content, 0)}\n')


def ahead(x, z, yaw, along, right=0.0):
    """A place so far along a direction and to the right of it."""
    (dx, dz), (rx, rz) = WAY[yaw], WAY[(yaw + 90) % 360]
    return x + dx * along + rx * right, z + dz * along + rz * right


def streets():
    """The middles of all street pieces between two crossings, with their direction."""
    for x in NORTHWARD:
        for z in EASTWARD[:-1]:
            if (x, z + GAP / 2) != PARK:
                yield x, z + GAP / 2, NORTH
    for z in EASTWARD:
        for x in NORTHWARD[:-1]:
            yield x + GAP / 2, z, EAST


def crossings():
    """Where streets meet, with the directions in which one goes on."""
    ends = {}
    for x, z, yaw in streets():
        for way in (yaw, yaw + 180):
            ends.setdefault(ahead(x, z, way, GAP / 2), []).append((way + 180) % 360)
    ends[0, EASTWARD[0]].append(SOUTH)  # over the bridge
    ends[0, EASTWARD[-1]].append(NORTH)  # and over those to the mainland
    ends[NORTHWARD[-1], 0].append(EAST)
    return {place: sorted(ways) for place, ways in ends.items()}


def lane(*corners):
    """The middle of the right lane along a closed way over the crossings at these corners, for those who drive."""
    way = []
    for before, at, after in zip(corners[-1:] + corners[:-1], corners, corners[1:] + corners[:1]):
        come, go = ([(b > a) - (b < a) for a, b in zip(*pair)] for pair in ((before, at), (at, after)))
        is_right = come[1] * go[0] - come[0] * go[1] > 0
        radius = HALF + BEND - LANE if is_right else HALF + BEND + LANE
        # The bend's middle lies beside the crossing, on the side to which one turns.
        middle = [p - c * (HALF + BEND) + g * (HALF + BEND) for p, c, g in zip(at, come, go)]
        for a in (0, math.pi / 4, math.pi / 2):
            way.append(
                [round(m - g * radius * math.cos(a) + c * radius * math.sin(a), 2) for m, c, g in zip(middle, come, go)]
            )
    return way


# --- Pieces that stand in many places


def box(low, high):
    return {
        'm_Center': [round((a + b) / 2, 3) for a, b in zip(low, high)],
        'm_Size': [round(b - a, 3) for a, b in zip(low, high)],
    }


def boxes(*corners, kind='BoxCollider', **more):
    return {f'{kind} {i + 1}' if i else kind: box(*c) | more for i, c in enumerate(corners)}


def corners(solid):
    """Of a solid that is given as its place on the ground and its size."""
    (x, y, z), (w, h, d) = solid
    return (-x - w / 2, y, z - d / 2), (-x + w / 2, y + h, z + d / 2)


def pieces():
    flat = {'MeshRenderer': {'m_CastsShadows': False}}
    road = {**flat, 'NavGround': {'m_Area': 'Road'}}
    a, end, under = CROSSING[0], LONG / 2, -0.5
    yield 'Street', Template(
        'From one crossing to the next, northwards. People walk over its ends.',
        base=f'{LAND_FILE}#Street',
        layer='Ground',
        components={**road, **boxes(((-HALF, under, -a), (HALF, 0, a)))},
        children={
            'crossings': {
                'layer': 'Ground',
                'components': {
                    'NavGround': {'m_Area': 'Crossing'},
                    **boxes(((-HALF, under, a), (HALF, 0, end)), ((-HALF, under, -end), (HALF, 0, -a))),
                },
            }
        },
    )
    wide = HALF + 0.5  # round corners leave no hole
    arms = {
        NORTH: ((-wide, under, wide), (wide, 0, EDGE)),
        SOUTH: ((-wide, under, -EDGE), (wide, 0, -wide)),
        EAST: ((wide, under, -wide), (EDGE, 0, wide)),
        WEST: ((-EDGE, under, -wide), (-wide, 0, wide)),
    }
    for name, ways in ('Crossroads', (NORTH, EAST, SOUTH, WEST)), ('Tee', (NORTH, EAST, WEST)), ('Bend', (NORTH, WEST)):
        closed = {way: -HALF if way not in ways else -wide for way in arms}
        middle = ((closed[WEST], under, closed[SOUTH]), (-closed[EAST], 0, -closed[NORTH]))
        yield name, Template(
            f'Open to {len(ways)} sides.',
            base=f'{LAND_FILE}#{name}',
            layer='Ground',
            components={**road, **boxes(middle, *(arms[way] for way in ways))},
        )

    def from_afar(name, size, height):
        levels = [
            {'height': height, 'renderers': ['#/MeshRenderer']},
            {'height': 0.001, 'renderers': ['#far/MeshRenderer']},
        ]
        return {'LodGroup': {'m_Size': size, 'm_Levels': levels}}, {
            'far': {'base': f'Assets/meshes/props_far.glb#{name}'}
        }

    group, far = from_afar('TreeRound', 5, 0.13)
    felled = {'DormantProp': {'m_Falling': f'{KNOCKED_DOWN}tree.blueprint.json'}, 'GivesWay': {'m_Kind': 'Tree'}}
    for piece, falls, comment in (
        ('Planter', 'planter', 'Flowers before a shop.'),
        ('Hedge', 'hedge', 'It hides no wall.'),
        ('Pallet', 'pallet', 'Goods in a yard.'),
        ('Bale', 'bale', 'It lies in a field.'),
        ('TreePalm', 'palm', 'It stands on the beach.'),
        ('TreePine', 'pine', 'It stands in the woods.'),
        ('Bush', 'shrub', 'It grows in a meadow.'),
        ('BusStop', 'bus_stop', 'A shelter beside the street.'),
        ('PhoneBooth', 'phone_booth', 'Nobody has called for years.'),
        ('CafeTable', 'table', 'For show: nobody is served here.'),
        ('SandCastle', 'sand_castle', 'Somebody spent the whole morning on it.'),
    ):
        yield piece, Template(
            comment,
            base=f'Assets/meshes/props.glb#{piece}',
            components={
                'DormantProp': {'m_Falling': f'{KNOCKED_DOWN}{falls}.blueprint.json'},
                **({'GivesWay': {'m_Kind': SEEN_THROUGH[piece]}} if piece in SEEN_THROUGH else {}),
            },
        )
    yield 'TreeRound', Template(
        'A tree along the streets.', base='Assets/meshes/props.glb#TreeRound', components=group | felled, children=far
    )
    for make, (walls, *things) in HOUSES.items():
        name = make.__name__
        solids = [corners(solid) for solid in (walls, *things)]
        more = (
            {'MeshCollider': {'m_Mesh': f'{LAND_FILE}#HouseGableRoof', 'm_IsConvex': True}}
            if name == 'HouseGable'
            else {}
        )
        if name == 'Tower':  # so wide that people would find a floor between its walls
            more = {'NavObstacle': {**box((-9.5, 0, -9.5), (9.5, 3, 9.5)), 'm_Carves': True}}
        occluders = boxes(*solids[: len(STAGES) if name == 'Tower' else 1], kind='Occluder')
        group, children = from_afar(name, 10, 0.17)
        if make in CANOPIES:
            children['canopy'] = {
                'base': f'Assets/meshes/props.glb#{name}Canopy',
                'components': {'GivesWay': {'m_Kind': 'Canopy'}},
            }
            group['LodGroup']['m_Levels'][0]['renderers'].append('#canopy/MeshRenderer')
        if name == 'HouseGable':  # whoever has climbed over the eaves walks on: a smaller roof, just above the tiles
            slopes = {'layer': 'NotClimb', 'position': [0, 9.45 * 0.2 + 0.03, 0], 'scale': [0.8] * 3}
            children['slopes'] = {**slopes, 'components': more}
        if make in STEPS:
            children['steps'] = {'layer': 'Ground', 'components': boxes(*map(corners, STEPS[make]))}
        yield name, Template(
            'One of the city\'s houses.',
            base=f'Assets/meshes/props.glb#{name}',
            layer='Climbable',
            components={**boxes(*solids), **shadow_box(*solids[0]), **occluders, **more, **group},
            children=children,
        )


# --- The city itself


def ground():
    t = Template('Streets, pavements, park, quays and what carries them.')
    flat = {'MeshRenderer': {'m_CastsShadows': False}}
    for x, z, yaw in streets():
        t.put('Street', x, z, yaw, base='Assets/city/Street.blueprint.json')
    for (x, z), ways in crossings().items():
        name, first = {4: ('Crossroads', NORTH), 3: ('Tee', SOUTH), 2: ('Bend', NORTH)}[len(ways)]
        if len(ways) == 3:
            yaw = next(way for way in WAY if way not in ways) - first
        else:
            yaw = next(way for way in WAY if {way, (way + 270) % 360} <= set(ways)) if len(ways) == 2 else 0
        t.put(name, x, z, yaw, base=f'Assets/city/{name}.blueprint.json')
    for x, z in (*BLOCKS, SQUARE):
        t.put(
            'Square' if (x, z) == SQUARE else 'Court',
            x,
            z,
            base=f'{LAND_FILE}#' + ('Square' if (x, z) == SQUARE else 'Court'),
            layer='Ground',
            components={**flat, 'MeshCollider': {'m_Mesh': f'{LAND_FILE}#Block', 'm_IsConvex': True}},
            **({} if (x, z) == SQUARE else SOIL),
        )
        if (x, z) != SQUARE:  # between the houses nobody strolls
            inner = LONG / 2 - 0.2
            t.solid(
                f'behind_{x}_{z}',
                (x - inner, HIGH - 0.5, z - inner),
                (x + inner, HIGH + 0.01, z + inner),
                area='Court',
                **SOIL,
            )
    px, pz = PARK
    t.put(
        'Park',
        px,
        pz,
        base=f'{LAND_FILE}#Park',
        layer='Ground',
        components={**flat, 'MeshCollider': {'m_Mesh': f'{LAND_FILE}#Park'}},
        **SOIL,
    )
    out, side = GAP - HALF, GAP / 2 - HALF  # of the pavements around it
    inner, deep = out - EDGE + HALF, side - EDGE + HALF
    for name, low, high in (
        ('north', (-out, deep), (out, side)),
        ('south', (-out, -side), (out, -deep)),
        ('east', (inner, -deep), (out, deep)),
        ('west', (-out, -deep), (-inner, deep)),
    ):
        t.solid(f'park_{name}', (px + low[0], -2, pz + low[1]), (px + high[0], HIGH, pz + high[1]))

    # Quays around the outermost streets
    west, east, south, north = LAND
    rim = 0.6  # of the walls that one can climb out of the water
    first, last = EASTWARD[0] - HALF, EASTWARD[-1] + HALF
    t.solid('quay_west', (west + rim, -3, south + rim), (NORTHWARD[0] - HALF, HIGH, north - rim))
    for name, z0, z1 in ('quay_east', south + rim, -HALF), ('quay_east_2', HALF, north - rim):
        t.solid(name, (NORTHWARD[-1] + HALF, -3, z0), (east - rim, HIGH, z1))
    for name, x0, x1 in ('quay_north', NORTHWARD[0] - HALF, -HALF), ('quay_north_2', HALF, NORTHWARD[-1] + HALF):
        t.solid(name, (x0, -3, last), (x1, HIGH, north - rim))
    t.solid('abutment_east', (NORTHWARD[-1] + EDGE, -3, -HALF), (east, -0.05, HALF), 'Climbable')
    t.solid('abutment_north', (-HALF, -3, EASTWARD[-1] + EDGE), (HALF, -0.05, north), 'Climbable')
    for name, x0, x1 in ('quay_southwest', NORTHWARD[0] - HALF, -HALF), ('quay_southeast', HALF, NORTHWARD[-1] + HALF):
        t.solid(name, (x0, -3, BRIDGE[0]), (x1, HIGH, first))
    for name, x0, x1 in ('walk_southwest', NORTHWARD[0] - HALF, -DECK), ('walk_southeast', DECK, NORTHWARD[-1] + HALF):
        t.solid(name, (x0, -3, south + rim), (x1, HIGH, BRIDGE[0]))
    t.solid('base', (west + rim, DEEP - 2, south + rim), (east - rim, -3, north - rim))
    # Between that and the streets nobody should be: whoever gets there is brought back.
    x, z, wide, long = PARK[0] - POND[0], PARK[1] + POND[1], 14, 10
    for name, low, high in (
        ('west', (west, south), (x - wide, north)),
        ('east', (x + wide, south), (east, north)),
        ('south', (x - wide, south), (x + wide, z - long)),
        ('north', (x - wide, z + long), (x + wide, north)),
    ):
        t.solid(f'under_{name}', (low[0], -0.7, low[1]), (high[0], -0.6, high[1]), 'Underground')
    for name, low, high in (
        ('west', (west, south), (west + rim, north)),
        ('east', (east - rim, south), (east, -HALF)),
        ('east_2', (east - rim, HALF), (east, north)),
        ('north', (west, north - rim), (-HALF, north)),
        ('north_2', (HALF, north - rim), (east, north)),
        ('southwest', (west, south), (-DECK, south + rim)),
        ('southeast', (DECK, south), (east, south + rim)),
    ):
        t.solid(f'wall_{name}', (low[0], DEEP - 2, low[1]), (high[0], HIGH, high[1]), 'Climbable')

    def quay(x, z, yaw, length):
        scale = [1, 1, round(length / GAP, 4)]
        t.put('Quay', x, z, yaw, base=f'{LAND_FILE}#Quay', layer='Ground', components=flat, scale=scale)
        beams('QuayBeams', x, z, yaw, scale=scale)

    def beams(piece, x, z, yaw, **more):
        components = {**flat, **boxes(*map(corners, BEAMS[piece]), m_Sight='Ignored')}
        t.put(piece, x, z, yaw, base=f'{LAND_FILE}#{piece}', layer='Climbable', components=components, **more)

    x0, x1, z0, z1 = NORTHWARD[0] - EDGE, NORTHWARD[-1] + EDGE, EASTWARD[0] - EDGE, EASTWARD[-1] + EDGE
    for i in range(4):
        quay(x0, z0 + (z1 - z0) * (i + 0.5) / 4, 0, (z1 - z0) / 4)
    for start, end in (z0, -DECK), (DECK, z1 / 2), (z1 / 2, z1):
        quay(x1, (start + end) / 2, 180, end - start)
    for side in (-1, 1):
        for i in range(2):
            for z, yaw in (z0, 270), (z1, 90):
                quay(side * (DECK + (x1 - DECK) * (i + 0.5) / 2), z, yaw, (x1 - DECK) / 2)
    for x, z, yaw in (x0, z1, 0), (x1, z1, 90), (x1, z0, 180), (x0, z0, 270):
        middle = x + math.copysign(WALK / 2, x), z + (WALK / 2 if z > 0 else -WALK / 2)
        t.put('QuayCorner', *middle, yaw, base=f'{LAND_FILE}#QuayCorner', layer='Ground', components=flat)
        beams('QuayCornerBeams', *middle, yaw)
    return t


def shore():
    t = Template('The beach and the bed of the sea, the water, the bridge and the island.')
    flat = {'MeshRenderer': {'m_CastsShadows': False}}
    for name in 'SeaBed', 'Island':
        t.objects[name[0].lower() + name[1:]] = {
            'base': f'{LAND_FILE}#{name}',
            'layer': 'Ground',
            'components': {**flat, 'MeshCollider': {'m_Mesh': f'{LAND_FILE}#{name}'}},
            **SOIL,
        }
        t.objects[f'under{name}'] = {  # who is below that is brought back
            'position': [0, -0.6, 0],
            'layer': 'Underground',
            'components': {'MeshCollider': {'m_Mesh': f'{LAND_FILE}#{name}'}},
        }
    t.objects['seaBed']['components']['NavGround'] = {'m_Area': 'Beach'}
    t.objects['lessonGround'] = {  # just below the sand: where the first lessons are held, nobody strolls
        'position': [15, -1.36, -87.5],
        'rotation': [-5, 0, 0],
        'layer': 'Ground',
        'components': {'BoxCollider': {'m_Size': [24, 0.1, 23]}, 'NavGround': {'m_Area': 'Court'}},
    }
    t.objects['horizon'] = {'base': f'{LAND_FILE}#Horizon', 'position': [0, SEA, 0], 'components': flat}
    t.objects['surface'] = {
        'base': 'Assets/world/sea.glb#Sea',
        'position': [0, SEA, 0],
        'layer': 'WaterSurface',
        'tag': 'Water',
        'components': {
            'MeshRenderer': {'m_CastsShadows': False, 'm_Materials': ['Assets/city/Sea.material']},
            'BoxCollider': {'m_Center': [380, -0.1, 415], 'm_Size': [1600, 0.2, 1730]},  # stops shots, and nothing else
        },
    }
    for name, low, high in ('sea', (-420, DEEP - 1, -450), (1180, SEA, 1280)), (
        'pond',
        (PARK[0] - POND[0] - 13.5, -2.5, PARK[1] + POND[1] - 9.5),
        (PARK[0] - POND[0] + 13.5, -0.12, PARK[1] + POND[1] + 9.5),
    ):
        t.solid(name, low, high, 'Water', tag='Water')
        t.objects[name]['components']['BoxCollider']['m_IsTrigger'] = True
        t.objects[name]['components'] |= {
            'Water': {'waterUpForce': 14},  # lifts a person in a few seconds
            'WaterBody': {},
            'WaterSplashesDetector': {
                'WaterSplashEffect': 'Assets/templates/effects/splash.blueprint.json',
                'MaxScale': [2.2, 2.2, 2.2],
            },
        }
    for i, (x, z) in enumerate(((13.6, 4.5), (11, 7), (7, 9.6))):  # people walk round it
        t.objects[f'pondShape_{i}'] = {
            'position': [PARK[0] - POND[0], -1, PARK[1] + POND[1]],
            'components': {'NavObstacle': {'m_Size': [2 * x, 4, 2 * z], 'm_Carves': True}},
        }
    t.objects['pondSurface'] = {
        'base': f'{LAND_FILE}#PondSurface',
        'position': [PARK[0] - POND[0], -0.12, PARK[1] + POND[1]],
        'layer': 'WaterSurface',
        'tag': 'Water',
        'components': {
            'MeshRenderer': {'m_CastsShadows': False, 'm_Materials': ['Assets/city/Sea.material']},
            'BoxCollider': {'m_Center': [0, -0.1, 0], 'm_Size': [27, 0.2, 19]},
        },
    }

    # The bridge: one body for each of its pieces, with the road, both pavements and both rails
    for part in 'Bridge', 'BridgePylons', 'BridgeGirders':
        t.objects[part[0].lower() + part[1:]] = {'base': f'{LAND_FILE}#{part}'}
    ends = joints()
    for i, ((z0, y0), (z1, y1)) in enumerate(zip(ends, ends[1:])):
        long, rise = math.hypot(z1 - z0, y1 - y0) / 2 + 0.02, math.degrees(math.atan2(y1 - y0, abs(z1 - z0)))
        at = {
            'layer': 'Ground',
            'position': [0, round((y0 + y1) / 2, 3), round((z0 + z1) / 2, 3)],
            'rotation': [round(-rise, 3), 180, 0],
        }
        t.objects[f'deck_{i}'] = {
            **at,
            'components': {'NavGround': {'m_Area': 'Road'}, **boxes(((-HALF, -0.9, -long), (HALF, 0, long)))},
        }
        strips = [
            ((min(a, b), -0.9, -long), (max(a, b), high, long))
            for a, b, high in (
                (HALF, DECK, HIGH),
                (-HALF, -DECK, HIGH),
                (DECK - 0.3, DECK, 1.2),
                (0.3 - DECK, -DECK, 1.2),
            )
        ]
        t.objects[f'walks_{i}'] = {**at, 'components': boxes(*strips[:2])}
        railings = boxes(*strips[2:], m_Sight='Ignored')
        is_low = max(y0, y1) < 2.5  # over the beaches he climbs it; a vehicle called above the sea needs its room
        t.objects[f'railings_{i}'] = {**at, **({'layer': 'Climbable'} if is_low else {}), 'components': railings}
    for i in PYLONS:
        z, y = ends[i]
        for x in (-1, 1):
            t.solid(
                f'pylon_{i}_{x}',
                (x * (DECK + 0.75) - 0.7, DEEP - 1, z - 1),
                (x * (DECK + 0.75) + 0.7, y + 31, z + 1),
                'Climbable',
            )
        t.solid(f'crossbeam_{i}', (-DECK, y + 24, z - 0.75), (DECK, y + 25.4, z + 0.75), 'Climbable')
    for i in 0, SPANS:
        z, y = ends[i]
        for x in (-1, 1):
            t.solid(
                f'anchor_{i}_{x}',
                (x * (DECK + 0.625) - 0.75, y - 1.4, z - 1.1),
                (x * (DECK + 0.625) + 0.75, y + 2, z + 1.1),
                'Climbable',
            )
    heights = cable()
    for i in 0, SPANS - 1:  # where a walker reaches the cables
        (z0, _), (z1, _) = ends[i], ends[i + 1]
        long, rise = math.hypot(z1 - z0, heights[i + 1] - heights[i]) / 2, heights[i + 1] - heights[i]
        for x in (-1, 1):
            t.objects[f'cable_{i}_{x}'] = {
                'layer': 'Ground',
                'position': [x * (DECK + 0.4), round((heights[i] + heights[i + 1]) / 2, 3), round((z0 + z1) / 2, 3)],
                'rotation': [round(-math.degrees(math.atan2(rise, abs(z1 - z0))), 3), 180, 0],
                'components': {'BoxCollider': {'m_Size': [0.3, 0.3, round(2 * long, 3)]}},
            }
    for i in 2, 12:
        z, y = ends[i]
        t.solid(f'pier_{i}', (-3.5, DEEP - 1, z - 0.8), (3.5, y - 0.9, z + 0.8), 'Climbable')

    x, z = ISLAND
    t.objects['roundabout'] = {
        'base': f'{LAND_FILE}#Roundabout',
        'layer': 'Ground',
        'position': [x, 0, z],
        'components': {**flat, 'MeshCollider': {'m_Mesh': f'{LAND_FILE}#Roundabout'}, 'NavGround': {'m_Area': 'Road'}},
    }
    straights = [ends for stretch in sea_wall() for ends in zip(stretch, stretch[1:])]
    t.objects['seaWall'] = {
        'base': f'{LAND_FILE}#SeaWall',
        'position': [x, 0, z],
        'components': {'NavGround': {'m_IsBlocked': True}},
        'children': {
            f'straight_{i}': {
                'layer': 'Climbable',
                'position': [round(-x0, 3), HIGH, round(z0, 3)],
                'rotation': [0, round(math.degrees(math.atan2(x0 - x1, z1 - z0)), 3), 0],
                'components': boxes(((-WALL[0], 0, 0), (0, WALL[1], math.dist((x0, z0), (x1, z1)))), m_Sight='Ignored'),
            }
            for i, ((x0, z0), (x1, z1)) in enumerate(straights)
        },
    }
    t.objects['lighthouse'] = {
        'base': f'{LAND_FILE}#Lighthouse',
        'layer': 'Climbable',
        'position': [x, HIGH, z],
        'components': {
            **boxes(
                ((-2, 0, -2), (2, 19.3, 2)), *(((-x, 0, -z), (x, 0.8, z)) for x, z in ((2.9, 1), (2.2, 2.2), (1, 2.9)))
            ),
            'CapsuleCollider': {'m_Center': [0, 20.6, 0], 'm_Radius': 0.95, 'm_Height': 4.5},  # the lantern
        },
    }
    return t


def houses():
    t = Template('Houses and shops.', components={'NavGround': {'m_IsBlocked': True}})
    line = LONG / 2 - 5

    def put(letter, x, z, yaw, side=None):
        """`side` is the other way in which a house at a corner looks on to a street."""
        name = HOUSE[letter]
        t.put(name, x, z, yaw, HIGH, f'Assets/city/{name}.blueprint.json')
        ways = {yaw} if letter in 'C' + LIT_SIDES else set()
        if letter in LIT_SIDES and side is not None:
            ways.add(side)
        for way in sorted(ways):  # what the window sheds on the pavement in the evening
            at = ahead(x, z, way, PROPS[name]['size'][2 if way == yaw else 0] / 2 + 0.2)
            t.objects[f'window_{round(at[0])}_{round(at[1])}'] = {
                'position': [round(at[0], 2), round(HIGH + 3.3, 2), round(at[1], 2)],
                'rotation': [62, way, 0],
                'components': {'VoxelLight': SHOP_WINDOW},
            }

    for (x, z), (north, east, west, south) in BLOCKS.items():
        for row, yaw in (north, NORTH), (south, SOUTH):
            for i, letter in enumerate(row):
                side = {0: WEST, len(row) - 1: EAST}.get(i)
                put(letter, x + line * (2 * i / (len(row) - 1) - 1), z + (line if yaw == NORTH else -line), yaw, side)
        for row, yaw in (east, EAST), (west, WEST):
            for i, letter in enumerate(row):
                put(letter, x + (line if yaw == EAST else -line), z - 5.15 * (2 * i - len(row) + 1), yaw)
    t.put('Tower', *SQUARE, SOUTH, HIGH, 'Assets/city/Tower.blueprint.json')
    return t


def lamps():
    """Places of the street lamps with the direction in which they reach out."""
    for x, z, yaw in streets():
        for side in (-1, 1):
            place = ahead(x, z, yaw, side * 5.1, side * 4.25)
            if math.dist(place, OUTLOOK) > 8:
                yield *place, yaw - 90 * side
    for (x, z), ways in crossings().items():
        for side in (-1, 1):
            if SOUTH in ways and z == EASTWARD[0]:  # they flank the way onto the bridge
                yield x + side * 12, z - 6, NORTH
            else:
                yield x + side * 6.1, z - side * 6.1, -45 if side > 0 else 135
    px, pz = PARK
    for x in (-48.7, -34, -17, 0, 46):
        yield px + x, pz - 2.6, NORTH
    for x, z, yaw in (-15, -11, 45), (15, -15, -45), (15, 8, 270), (-15, 15, 135):
        yield SQUARE[0] + x, SQUARE[1] + z, yaw


# Where a newcomer first fights and first uses a power, on the beach: how far his blows and the widest power reach
LESSONS = {(20, -91): 16, (10, -99): 20}


def furniture():
    """Everything along the pavements."""
    t = Template('Trees, lamps and the rest of what stands along the streets.')
    dice = random.Random(4)
    for x, z, yaw in lamps():
        t.put('StreetLamp', x, z, yaw, HIGH)

    def beside(piece, street, at, out, turn=0.0, **more):
        """Beside a street piece, its front towards the road; `out` is the distance from the middle."""
        x, z, yaw = street
        t.put(piece, *ahead(x, z, yaw, at, out), yaw + (270 if out > 0 else 90) + turn, HIGH, **more)

    for n, street in enumerate(streets()):
        for side in (-1, 1):
            for at in PITS:
                size, turn = round(dice.uniform(0.85, 1.15), 2), dice.uniform(0, 360)
                place = ahead(*street, at, side * PIT)
                has_room = math.dist(place, OUTLOOK) > 8 and all(math.dist(place, counter) > 7 for counter in COUNTERS)
                size = size if has_room else max(round(size * 0.55, 2), 0.6)  # lower, people would walk over it
                beside('TreeRound' if has_room else 'Bush', street, at, side * PIT, turn, scale=[size, size, size])
            at = dice.choice((-7.4, -2.6, 2.6, 7.4))
            beside('Bench', street, at, side * 5.4, 180)
            beside('Bin', street, at + 1.5, side * 5.4)
            if (n + side) % 2 == 0:
                beside(
                    ('Hydrant', 'Mailbox', 'Hydrant', 'RoadSign')[n // 2 % 4],
                    street,
                    dice.choice((-12.6, 12.6)),
                    side * 4.3,
                )
            if (n + side) % 7 == 3:
                beside('BusStop', street, 13.2 * side, side * 6.4)
    for (x, z), ways in crossings().items():
        if len(ways) > 2 and abs(x) < 120 and z < 120:
            for way in ways:
                if (z, way) != (EASTWARD[0], SOUTH):
                    t.put('TrafficLight', *ahead(x, z, way, 14, -4.3), way, HIGH)

    # The park
    px, pz = PARK
    fountain = px - 25.5, pz
    t.put('Fountain', *fountain, y=HIGH)
    t.put(
        'fountainWater',
        *fountain,
        y=HIGH + 1.4,
        base='Assets/templates/effects/fountain.blueprint.json',
        components={
            'Particles': {
                'm_Rate': 220,
                'm_Speed': [3.0, 4.0],
                'm_Lifetime': [0.7, 0.95],
                'm_Size': [0.03, 0.08],
                'm_Angle': 13,
                'm_Collides': False,
            }
        },
    )
    for x in (-44, -34, -14, -7, 46):
        t.put('Bench', px + x, pz + 2.4, SOUTH, HIGH)
    for _ in range(400):
        x, z = px + dice.uniform(-46, 46), pz + dice.uniform(-16.5, 16.5)
        is_free = (
            abs(z - pz) > 4.5 and not (abs(x - px + POND[0]) < 17.5 and abs(z - pz) < 13) and abs(x - px + 25.5) > 3.4
        )
        if is_free and all(math.dist((x, z), (o['position'][0], o['position'][2])) > 4.6 for o in t.objects.values()):
            piece = dice.choice(('TreeRound', 'TreeRound', 'TreePine', 'Bush', 'Bush'))
            size = round(dice.uniform(0.85, 1.3), 2)
            t.put(piece, x, z, dice.uniform(0, 360), HIGH, scale=[size, size, size])

    play = px - 11, pz + 10.5  # trees make room for the playground
    t.objects = {
        name: o
        for name, o in t.objects.items()
        if math.dist(play, (o['position'][0], o['position'][2])) > 4.6 or not name.startswith(('tree', 'bush'))
    }
    t.put(
        'Swing',
        *play,
        SOUTH,
        HIGH,
        components={'NavObstacle': {'m_Center': [0, 1, 0], 'm_Size': [4.2, 2, 2.4], 'm_Carves': True}},
    )
    for x in range(-46, 47, 4):  # hedges, with gaps where paths come in
        for side in (-1, 1):
            if abs(x + 25.5) > 4:
                t.put('Hedge', px + x, pz + side * 17.0, 0, HIGH, tag='Foliage', layer='Climbable')

    for side in (-1, 1):  # fences at both ends
        for z in range(-16, 17, 2):
            if abs(z) > 2:
                t.put('Fence', px + side * 47.7, pz + z, 90, HIGH)

    # Tables and flowers before cafés and shops. At a counter, the key that sits down at a table buys.
    line = LONG / 2 - 5

    def is_free(at):
        return all(math.dist(at, counter) > 5 for counter in COUNTERS)

    for (x, z), (north, _, _, south) in BLOCKS.items():
        for row, yaw in (north, NORTH), (south, SOUTH):
            for i, letter in enumerate(row):
                middle = x + line * (2 * i / (len(row) - 1) - 1), z + (line if yaw == NORTH else -line)
                for right in {'C': (-3.4, 3.2), 'S': (3.9,)}.get(letter, ()):
                    at = ahead(*middle, yaw, 6.6, right)
                    if is_free(at):
                        t.put('CafeTable', *at, yaw + 90 * (letter == 'S'), HIGH)
                for right in {'O': (-3.2, 3.2), 'Q': (-3.2, 3.2), 'A': (-3.3, 3.3), 'T': (-3.3, 3.3), 'S': (-3.2,)}.get(
                    letter, ()
                ):
                    at = ahead(*middle, yaw, 5.9, right)
                    if is_free(at) and math.dist(at, (27, -51)) > 1:  # newcomers run up the wall behind it
                        t.put('Planter', *at, yaw, HIGH, layer='Climbable')

    # The beach and what lies below the water
    guests = []
    for x in (*range(-84, -14, 17), *range(18, 90, 17)):
        yaw = dice.uniform(0, 360)
        if x not in (18, 35):  # Marla and the hero talk there, and the first flight ends before him
            t.put('TreePalm', x, LAND[2] - 2.6, yaw, height(x, LAND[2] - 2.6))
        for dx, dz in (5, 9), (9.5, 10), (6, 15):
            at = x + dx + dice.uniform(-1, 1), LAND[2] - dz - dice.uniform(-1, 1)
            if dice.random() < 0.75 and abs(at[0]) > DECK + 3:
                lounger = t.put('Lounger', *at, 180 + dice.uniform(-25, 25), height(*at) + 0.02)
                if round(sum(at)) % 8 < 5 and not is_lesson(at):
                    t.objects[lounger]['changes'] = {'place': sunbather(lounger, at, guests)}
    beach_guests(t, guests)
    t.put('ChangingHut', 43.5, LAND[2] - 3.4, SOUTH, height(43.5, LAND[2] - 3.4) - 0.04)
    for x in (-62, 44):
        t.put('Lifeguard', x, LAND[2] - 19, 180, height(x, LAND[2] - 19))
    for piece, count, shallow, deep in ('Rock', 70, 0.3, 13), ('Kelp', 90, 4.5, 12.6):
        while count:
            x, z = dice.uniform(-120, 120), dice.uniform(-290, -96)
            y = height(x, z)
            if SEA - deep < y < SEA - shallow and abs(x) > 8:
                size = round(min(dice.uniform(0.7, 2.0), (SEA - y) / 3.6 if piece == 'Kelp' else 2), 2)
                t.put(piece, x, z, dice.uniform(0, 360), y - 0.1, scale=[size, size, size])
                count -= 1

    # Courts between the houses
    for x, z in BLOCKS:
        for dx, dz in (-5, 5), (5, -5), (5.5, 5):
            t.put(dice.choice(('TreeRound', 'TreePine', 'Bush')), x + dx, z + dz, dice.uniform(0, 360), HIGH)
        for _ in range(2):
            t.put(
                dice.choice(('Crate', 'Barrel')),
                x + dice.uniform(-8, 8),
                z + dice.choice((-10, 10)),
                dice.uniform(0, 90),
                HIGH,
            )

    # The island
    for dx, dz, piece in (
        (-20, 4, 'TreePine'),
        (-23, -3, 'TreePine'),
        (-16, -14, 'TreeRound'),
        (20, 6, 'TreeRound'),
        (19, -13, 'TreePine'),
        (26, -6, 'TreePine'),
        (29, -1, 'TreePine'),
        (5, -21, 'Bush'),
        (-6, -20, 'Bush'),
    ):
        x, z = ISLAND[0] + dx, ISLAND[1] + dz
        t.put(piece, x, z, dice.uniform(0, 360), height(x, z) - 0.1)
    return t


def is_lesson(at):
    return any(math.dist(at, place) < reach for place, reach in LESSONS.items())


def sunbather(key, at, guests):
    """Who lies on a lounger or a towel. He looks like none of the `guests` near by."""
    n = max(
        range(4), key=lambda look: min((math.dist(at, place) for place, other in guests if other == look), default=99)
    )
    guests.append((at, n))
    place = {
        'm_PersonID': f"Beach.{('Max', 'Mia', 'Otto', 'Olga')[n]}",
        'm_BehaviorID': 'AIBehaviour.Street',
        'm_Acts': ['Sunbathe'],
        'm_Shape': f'#shape_{key}',
        'm_IsSeat': True,
    }
    shape = {f'shape_{key}': {'base': f'Assets/meshes/sunbathers.glb#beach_{"abcd"[n]}'}}
    return {'components': {'StreetScene': {'m_IsForFineDays': True}, 'ScenePlace': place}, 'children': shape}


def beach_guests(t, guests):
    """On towels, between the loungers and the water."""
    dice, taken = random.Random(11), [(x, LAND[2] - 19) for x in (-62, 44)]
    taken += [o['position'][::2] for name, o in t.objects.items() if name.startswith('lounger')]
    for n in range(110):
        x, z = dice.uniform(-98, 98), LAND[2] - dice.uniform(6, 20)
        if abs(x) < DECK + 4 or min(math.dist((x, z), other) for other in taken) < 4.2:
            continue
        taken.append((x, z))
        piece = 'SandCastle' if n % 6 == 0 else ('TowelTeal', 'TowelCoral', 'TowelBlue')[n % 3]
        name = t.put(piece, x, z, dice.uniform(0, 360), height(x, z) + 0.05)
        if piece != 'SandCastle' and n % 5 < 4 and not is_lesson((x, z)):
            guest = sunbather(name, (x, z), guests) | {'position': [0, 0.03, 0]}
            t.objects[name]['children'] = {f'place_{name}': guest}


def part(comment=None, kind=None, **more):
    """The furniture whose templates stand in that folder, or all the rest."""
    t = furniture()
    t.objects = {
        name: o
        for name, o in t.objects.items()
        if next((k for k in (REST, BREAKABLE, KNOCKED_DOWN) if o['base'].startswith(k)), None) == kind
    }
    t.comment, t.more = comment or t.comment, more
    return t


def rest_places():
    return part(
        'Benches, tables, loungers and whatever else the hero can use.',
        REST,
        components={'PublicRestPlaces': {'FurnitureSettingsID': 'Furniture.Bench'}},
    )


def breakables():
    return part('What breaks and burns: crates, fences, bushes and pines.', BREAKABLE)


def street_props():
    t = part('What vehicles knock down: lamps, signs, hydrants and trees.', KNOCKED_DOWN)
    for z in (-1.1, 1.1):  # across the path at the east end of the park
        t.put('Barrier', PARK[0] + 44, PARK[1] + z + 4, 90, HIGH)
    for x, z, _ in lamps():
        place = f'{round(x)}_{round(z)}'
        t.objects[f'streetLamp_{place}']['components'] = {
            'StreetLamp': {'m_LightBaked': f'#lights#lamp_{place}/VoxelLight'}
        }
    t.objects['lights'] = {'base': 'Assets/city/Lights.blueprint.json'}
    return t


def still_props():
    t = part('Lamps and trees as mere scenery, for the menu.', KNOCKED_DOWN)
    pieces = {base: piece for piece, base in KINDS.items()}
    for o in t.objects.values():
        o.pop('components', None)
        piece = pieces[o['base']]
        o['base'] = (
            'Assets/city/TreeRound.blueprint.json' if piece == 'TreeRound' else f'Assets/meshes/props.glb#{piece}'
        )
    return t


def lights():
    t = Template('What the lamps shed at night.')
    for x, z, yaw in lamps():
        a = math.radians(yaw)
        t.objects[f'lamp_{round(x)}_{round(z)}'] = {
            'position': [round(x + 1.2 * math.sin(a), 2), HIGH + 4.9, round(z + 1.2 * math.cos(a), 2)],
            'rotation': [90, 0, 0],
            'components': {'VoxelLight': STREET_LAMP},
        }
    for x, y, z in bulbs(2):  # on the suspension bridge
        t.objects[f'bulb_{round(x)}_{round(z)}'] = {
            'position': [round(x, 2), round(y + 0.3, 2), round(z, 2)],
            'components': {'VoxelLight': STREET_LAMP | {'m_type': 'Point', 'm_range': 12, 'm_strenght': 2}},
        }
    return t


def free_places(count):
    """Places on the pavements where nothing stands, each with a direction along the street."""
    dice, things, found = random.Random(11), [o['position'] for o in furniture().objects.values()], []
    ways = list(streets())
    while len(found) < count:
        x, z, yaw = ways[len(found) % len(ways)]
        px, pz = ahead(x, z, yaw, dice.uniform(-18, 18), dice.choice((-1, 1)) * dice.uniform(6.6, 8))
        if (
            all(math.dist((px, pz), (o[0], o[2])) > 1.6 for o in things)
            and all(math.dist((px, pz), counter) > 5.5 for counter in COUNTERS)
            and all(math.dist((px, pz), f[:2]) > 3 for f in found)
        ):
            found.append((round(px, 1), round(pz, 1), (yaw + dice.choice((0, 180))) % 360))
    return found


def places():
    t = Template('Where people appear.')
    for name, tag, x, z, yaw in (
        ('start', 'PlayerInitPosition', 8, -54.5, 186),
        ('hospital', 'HospitalSpawnPosition', 295, 241.2, 180),
        ('police', 'PoliceSpawnPosition', 405, 241.2, 180),
    ):
        t.objects[name] = {'tag': tag, 'position': [x, HIGH, z], 'rotation': [0, yaw, 0]}
    t.objects['people'] = {
        'children': {
            f'person_{i}': {'position': [x, HIGH, z], 'rotation': [0, yaw, 0]}
            for i, (x, z, yaw) in enumerate(free_places(160)[:100])
        }
    }
    return t


def strollers():
    t = Template('People on the pavements, where no game puts them there.')
    for i, (x, z, yaw) in enumerate(sorted(free_places(160)[100:], key=lambda p: math.dist(p[:2], (10, 0)))[:20]):
        kind = 'citizen_' + 'abcdef'[i % 6]
        t.put(
            kind,
            x,
            z,
            yaw,
            HIGH + 0.01,
            f'Assets/templates/{kind}.blueprint.json',
            components={
                'DemoStroller': {'m_Reach': 30},
                'NavAgent': {'m_Radius': 0.35, 'm_Areas': 129},
                'RelocateAgent': {},
            },
        )
    return t


def life():
    t = Template('Cars that go round behind the main menu, which has no traffic.')
    driver = {
        'name': 'Driver',
        'base': 'Assets/templates/citizen_e.blueprint.json',
        'position': [-0.37, 0.425, -0.05],
        'components': dict.fromkeys(('DemoWalker', 'AudioSource', 'Ragdoll', 'CapsuleCollider', 'Body')),
    }
    for kind, corners in (
        ('taxi', ((60, -60), (60, 0), (120, 0), (120, -60))),
        ('car_b', ((60, 60), (60, 120), (120, 120), (120, 60))),
        ('car', ((-60, 0), (-60, -60), (-120, -60), (-120, 0))),
    ):
        way = lane(*corners)
        (x, z), (x1, z1) = way[2], way[3]
        t.put(
            kind,
            x,
            z,
            math.degrees(math.atan2(x1 - x, z1 - z)),
            0.03,
            f'Assets/templates/{kind}.blueprint.json',
            components={'DemoTraffic': {'m_Way': [[x, 0, z] for x, z in way]}},
            children={f'driver_{kind}': driver},
        )
    return t


def main(folder):
    for name, template in pieces():
        template.save(f'{folder}/{name}.blueprint.json')
    for name, make in dict(
        Ground=ground,
        Shore=shore,
        Houses=houses,
        Furniture=part,
        RestPlaces=rest_places,
        Breakables=breakables,
        StreetProps=street_props,
        StillProps=still_props,
        Lights=lights,
        Life=life,
        Strollers=strollers,
        Places=places,
    ).items():
        template = make()
        template.save(f'{folder}/{name}.blueprint.json')
        print(f'{name}: {len(template.objects)} objects')


OUTPUT = 'city'

if __name__ == '__main__':
    main(sys.argv[1])
