"""The skatepark's ramps, and where bicycles, motorbikes and boards stand in the city and on the proving ground."""
import math
import sys
from pathlib import Path

import fx
from glb import Glb
from rides.ride_models import side_profile
from shapes import Shape, beam
from world import sites

OUTPUT = 'vehicles/rides'

MESHES = 'Assets/vehicles/rides/ramps.glb'
PIPE_RADIUS, PIPE_WIDTH, PIPE_ARC, PIPE_STEPS = 3.2, 12, 84, 14  # metres, metres, degrees, segments
CATEGORIES = {
    'CityBicycle': 'Bicycle',
    'MountainBike': 'Bicycle',
    'Scooter': 'Motorbike',
    'Motorbike': 'Motorbike',
    'Skateboard': 'Skateboard',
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


def ramps(folder):
    lip, height = pipe_curve()[-1]
    glb = Glb()
    glb.node('QuarterPipe', shape=ramp(pipe_curve(), PIPE_WIDTH, 1.6, 'sand'))
    glb.node('Coping', shape=beam((-PIPE_WIDTH / 2, height, lip), (PIPE_WIDTH / 2, height, lip), 0.05, 6, 'coral'))
    glb.node('Kicker', shape=ramp([(0, 0), (1, 0.12), (2, 0.38), (3, 0.8)], 4, 0.4, 'teal'))
    glb.save(folder / 'ramps.glb')
    data = {'type': 'RampData', 'vertNormal': [0, 0, -1], 'copingPosition': [0, height, lip], 'minVertY': 1.8}
    return fx.write('vehicles/rides/QuarterPipe.asset', '', data)


def placed_ramp(piece, name, at, yaw, data=None):
    components = {'MeshCollider': {'m_Mesh': f'{MESHES}#{piece}'}} | ({'VertRamp': {'rampData': data}} if data else {})
    if data:  # nobody is to spawn on the deck
        components['NavGround'] = {'m_IsBlocked': True}
    coping = [fx.node(f'{name}Coping', base=f'{MESHES}#Coping')] if data else []
    placing = {'at': at, 'rotation': (0, yaw, 0), 'layer': 'Ground'} | ({'tag': 'VertRamp'} if data else {})
    return fx.node(name, components, coping, base=f'{MESHES}#{piece}', **placing)


def skatepark(data):
    """Two quarter pipes face each other along z, with kickers beside them."""
    parts = [
        placed_ramp('QuarterPipe', 'northPipe', (0, 0, 12), 0, data),
        placed_ramp('QuarterPipe', 'southPipe', (0, 0, -12), 180, data),
        placed_ramp('Kicker', 'eastKicker', (14, 0, -2), 0),
        placed_ramp('Kicker', 'westKicker', (-14, 0, 2), 180),
    ]
    return fx.save('vehicles/rides/skatepark', '', fx.effect(parts, components={'SkateparkGrid': {'columnSize': 2}}))


def spot(name, id, at, yaw):
    table = {'Records': [{'m_Category': CATEGORIES[id], 'm_Vehicle': f'Vehicle.{id}', 'm_Probability': 1}]}
    point = {'m_SpawnTable': table, 'bounds': {'center': [0, 0.8, 0], 'size': [0.5, 1, 1.6]}}
    return fx.node(name, {'VehicleSpawnPoint': point}, at=at, rotation=(0, yaw, 0))


def city_spots():
    park = sites.SITES['skate_park']
    spots = [
        spot(f'park{id}', id, park.at(-6 + 3 * i, 23), park.yaw + 180)
        for i, id in enumerate(('Skateboard', 'MountainBike', 'Unicycle'))
    ]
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
    ):
        place = sites.SITES[site]
        beside = place._replace(centre=place.door).at(right=3.5, up=0.03)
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
