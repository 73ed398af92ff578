"""The skatepark's ramps, and where bicycles, motorbikes and boards stand in the city and on the proving ground."""
import math
import sys
from pathlib import Path

import numpy as np

import fx
from glb import Glb
from rides.ride_models import side_profile
from shapes import Shape, beam, box, close, orient, turn
from world import sites

OUTPUT = 'vehicles/rides'

MESHES = 'Assets/vehicles/rides/ramps.glb'
PIPE_RADIUS, PIPE_WIDTH, PIPE_ARC, PIPE_STEPS = 3.2, 12, 84, 14  # metres, metres, degrees, segments
BOWL_FLOOR, BOWL_WEDGE = 2.5, 30  # metres from the bowl's middle to its curve; degrees of each corner piece
LOOP_RADIUS, LOOP_WIDTH, LOOP_PITCH = 2.4, 3.6, 4.2  # metres; the pitch is how far it leads aside in its one turn
LOOP_SKEW = math.degrees(math.atan2(LOOP_PITCH, 2 * math.pi * LOOP_RADIUS))  # of the straight way through it
CLEAR_OF_TABLES = 1.4  # metres from a door of the old town towards the street
# Metres to the right of a door, where others have 3.5: there are a cash machine, and the first steps of a new player.
# Where he comes out of another scene or is let go, nothing is to appear before his eyes
RIGHT_OF_DOOR = {'stock_exchange': -3.5, 'house_town': -6, 'dance_club': 7, 'loot_shop': 7, 'police_station': 7}
CATEGORIES = {
    'CityBicycle': 'Bicycle',
    'MountainBike': 'Bicycle',
    'Scooter': 'Motorbike',
    'Motorbike': 'Motorbike',
    'PoliceMotorbike': 'PoliceMotorbike',
    'Skateboard': 'Skateboard',
    'ProSkateboard': 'Skateboard',
    'Gyroboard': 'Gyroboard',
    'Unicycle': 'Unicycle',
}


def pipe_curve():
    angles = [math.radians(PIPE_ARC * step / PIPE_STEPS) for step in range(PIPE_STEPS + 1)]
    return [(PIPE_RADIUS * math.sin(angle), PIPE_RADIUS * (1 - math.cos(angle))) for angle in angles]


def ramp(curve, width, deck, color):
    """It rises along +z through the points (z, y), and ends in a level deck."""
    lip, height = curve[-1]
    shape = Shape()
    for a, b in zip(curve, curve[1:] + [(lip + deck, height)]):
        shape.add(side_profile([(a[0], -0.05), (b[0], -0.05), b, a], width, color))
    return shape


def bowl_corner():
    """A wedge of the quarter pipe, with its point in the bowl's middle."""
    shape = ramp([(BOWL_FLOOR + z, y) for z, y in pipe_curve()], 2, 1.2, 'mint')
    spread = math.tan(math.radians(BOWL_WEDGE / 2))
    shape.points = [np.array((x * z * spread, y, z)) for x, y, z in shape.points]
    return shape


def loop():
    """One turn of a helix about x; mesh files are mirrored."""
    steps, thickness = 48, 0.12
    shape = Shape('coral', crease=30)
    for step in range(steps + 1):
        angle, middle = 2 * math.pi * step / steps, -LOOP_PITCH * (step / steps - 0.5)
        for side, depth in ((-1, 0), (1, 0), (1, thickness), (-1, thickness)):
            radius = LOOP_RADIUS + depth
            place = (middle + side * LOOP_WIDTH / 2, LOOP_RADIUS - radius * math.cos(angle), radius * math.sin(angle))
            shape.points.append(np.array(place))
    close(shape, 4, steps + 1)
    return orient(shape)


def loop_markings():
    """Dashes on the ground show the way in and out."""
    shape = Shape()
    for side in (-1, 1):
        for distance in range(3, 16, 2):
            dash = box((0.3, 0.04, 1.1), (0, 0, side * distance), 'white')
            shape.add(dash, at=(-side * LOOP_PITCH / 2, 0, 0), rotate=turn(y=-LOOP_SKEW))
    return shape


def ramp_data(name, lip, height, min_vert, **more):
    data = {'type': 'RampData', 'vertNormal': [0, 0, -1], 'copingPosition': [0, height, lip], 'minVertY': min_vert}
    return fx.write(f'vehicles/rides/{name}.asset', '', data | more)


def mural(width, height, z):
    """Slanted stripes on the back of a quarter pipe, between plain ends."""
    shape, colors, stripe = Shape(), ('coral', 'amber', 'teal', 'cream'), 1.1
    for i in range(round((width - height - 1) / stripe)):
        left = (1 - width) / 2 + i * stripe
        corners = (
            (left, 0.15),
            (left + stripe, 0.15),
            (left + stripe + height, height - 0.1),
            (left + height, height - 0.1),
        )
        base = len(shape.points)
        shape.points += [np.array((x, y, z)) for x, y in corners]
        shape.face(range(base, base + 4), colors[i % 4])
    return shape


def ramps(folder):
    """Answers the data of the pieces that have some."""
    lip, height = pipe_curve()[-1]
    glb = Glb()
    glb.node('QuarterPipe', shape=ramp(pipe_curve(), PIPE_WIDTH, 1.6, 'sand'))
    trim = beam((-PIPE_WIDTH / 2, height, lip), (PIPE_WIDTH / 2, height, lip), 0.05, 6, 'coral')
    glb.node('QuarterPipeTrim', shape=trim.add(mural(PIPE_WIDTH, height, lip + 1.62)))
    glb.node('Kicker', shape=ramp([(0, 0), (1, 0.12), (2, 0.38), (3, 0.8)], 4, 0.4, 'teal'))
    rim = BOWL_FLOOR + lip
    half = rim * math.tan(math.radians(BOWL_WEDGE / 2))
    glb.node('BowlCorner', shape=bowl_corner())
    glb.node('BowlCornerTrim', shape=beam((-half, height, rim), (half, height, rim), 0.05, 6, 'coral'))
    glb.node('Loop', shape=loop())
    glb.node('LoopTrim', shape=loop_markings())
    glb.save(folder / 'ramps.glb')
    beyond = 4 * LOOP_RADIUS  # the board turns as fast in the loop as on a ramp, but never reaches a lip
    return {
        'QuarterPipe': ramp_data('QuarterPipe', lip, height, 1.8),
        'BowlCorner': ramp_data('BowlCorner', rim, height, 1.8, isCorner=True),
        'Loop': ramp_data('Loop', LOOP_RADIUS, beyond, beyond),
    }


def placed_ramp(piece, name, at, yaw, data=None):
    components = {'MeshCollider': {'m_Mesh': f'{MESHES}#{piece}'}} | ({'VertRamp': {'rampData': data}} if data else {})
    if data:  # nobody is to spawn on the deck
        components['NavGround'] = {'m_IsBlocked': True}
    trim = [fx.node(f'{name}Trim', base=f'{MESHES}#{piece}Trim')] if data else []
    tag = {'tag': 'LoopRamp' if piece == 'Loop' else 'VertRamp'} if data else {}
    placing = {'at': at, 'rotation': (0, yaw, 0), 'layer': 'Ground'} | tag
    return fx.node(name, components, trim, base=f'{MESHES}#{piece}', **placing)


def skatepark(data):
    """Two quarter pipes face each other along z, with kickers beside them, a loop to the west and half a bowl to the east."""
    parts = [
        placed_ramp('QuarterPipe', 'northPipe', (0, 0, 12), 0, data['QuarterPipe']),
        placed_ramp('QuarterPipe', 'southPipe', (0, 0, -12), 180, data['QuarterPipe']),
        placed_ramp('Loop', 'loop', (-26, 0, 0), -LOOP_SKEW, data['Loop']),
        placed_ramp('Kicker', 'eastKicker', (14, 0, -2), 0),
        placed_ramp('Kicker', 'westKicker', (-14, 0, 2), 180),
    ]
    for yaw in range(BOWL_WEDGE // 2 - 90, 90, BOWL_WEDGE):
        parts.append(placed_ramp('BowlCorner', f'bowl{yaw % 360}', (27, 0, 8), yaw, data['BowlCorner']))
    return fx.save('vehicles/rides/skatepark', '', fx.effect(parts, components={'SkateparkGrid': {'columnSize': 2}}))


def spot(name, id, at, yaw):
    table = {'Records': [{'m_Category': CATEGORIES[id], 'm_Vehicle': f'Vehicle.{id}', 'm_Probability': 1}]}
    point = {'m_SpawnTable': table, 'bounds': {'center': [0, 0.8, 0], 'size': [0.5, 1, 1.6]}}
    return fx.node(name, {'VehicleSpawnPoint': point}, at=at, rotation=(0, yaw, 0))


def city_spots():
    park = sites.SITES['skate_park']
    # To both sides of the ramp behind the gate: straight ahead one would roll against its back
    beside_ramp = {'MountainBike': -12.8, 'Skateboard': -7, 'ProSkateboard': 9.5, 'Unicycle': 12.8}
    spots = [spot(f'park{id}', id, park.at(x, 23), park.yaw + 180) for id, x in beside_ramp.items()]
    for site, id in (
        ('skate_shop', 'Skateboard'),
        ('fast_food_town', 'Scooter'),
        ('house_town', 'CityBicycle'),
        ('dog_shop', 'Unicycle'),
        ('loot_shop', 'Gyroboard'),
        ('weapon_shop', 'Motorbike'),
        ('house_suburb', 'MountainBike'),
        ('stock_exchange', 'Gyroboard'),
        ('dance_club', 'Motorbike'),
        ('police_station', 'PoliceMotorbike'),
    ):
        place = sites.SITES[site]
        beside = place._replace(centre=place.door).at(
            right=RIGHT_OF_DOOR.get(site, 3.5),
            ahead=CLEAR_OF_TABLES if place.building == 'town' else 0,
            up=0.03,
        )
        spots.append(spot(f'{site}_{id}', id, beside, place.yaw + 90))
    return spots


def below_director(*nodes):
    return {'objects': {'scene': {'changes': {'director': {'children': fx.children(*nodes)}}}}}


def main(folder):
    park = skatepark(ramps(folder))
    in_town = [fx.node('rides', None, city_spots(), at=[-origin for origin in sites.TOWN_ORIGIN])]
    fx.write('city/Parking.blueprint.json.d/rides.json', '', {'children': fx.children(in_town)})
    fx.write(
        'scenes/SmallCity (Simple).scene.json.d/skatepark.json',
        '',
        below_director(fx.node('skatepark', base=park, at=sites.SITES['skate_park'].centre)),
    )
    row = [spot(f'ride{id}', id, (-180 + 3 * i, 0.02, 185), 180) for i, id in enumerate(CATEGORIES)]
    parking = {'changes': {'parking': {'children': fx.children(row)}}}
    fx.write(
        'scenes/ProvingGround.scene.json.d/rides.json',
        'In the north-west corner.',
        below_director(fx.node('skatepark', base=park, at=(150, 20, 470)), parking | {'name': 'airspace'}),
    )


if __name__ == '__main__':
    main(Path(sys.argv[1]))
