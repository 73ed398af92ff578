"""The places of the vehicle jobs, their markers, and the clown car's cannon."""

import sys

import fx
from glb import Glb
from shapes import Shape, blob, lathe, turn
from world import streets

OUTPUT = 'vehicles/jobs'
FOLDER = 'vehicles/jobs/'
MESHES = f'Assets/{FOLDER}jobs.glb#'

# x and z from the middle crossing, and the yaw of traffic in that lane. Customers wait on its right. All are in the old
# town: with two minutes nobody wants to cross the river.
TOWN_STOPS = [
    (32, -62.4, 90),
    (-88, -57.6, 270),
    (92, -2.4, 90),
    (-32, 2.4, 270),
    (-92, 57.6, 90),
    (28, 62.4, 270),
    (62.4, 28, 0),
    (-62.4, -28, 180),
    (2.4, 92, 0),
    (88, 62.4, 270),
]
TOWN_HOSPITAL = streets.in_town(600, 534.6, 270)  # at the kerb in front of the hospital
TOWN_CRIMES = [(-26, -54.5, 180), (65.5, -24, 270), (-54.5, 34, 270), (34, 54.5, 0), (-94, 5.5, 180)]
TOWN_VAN = (326, 34)  # in the showroom's yard, over the east bridge
CRIMINALS = ['Gangster.Tim', 'Gangster.Vince', 'Gangster.Carbonara', 'Gangster.Accountant', 'Gangster.Bruno']
FIELD_STOPS = [(-50, -50, 0), (50, 30, 180)]


def stop(name, place, kind, color):
    x, z, yaw = place
    parts = {'waiterSpawnPosition': f'#{name}_customer', 'spotObject': f'#{name}_marker'}
    return fx.node(
        name,
        {kind: parts},
        fx.node(name + '_customer', at=(3.4, 0.13, 0), rotation=(0, 270, 0)),
        fx.node(
            name + '_marker',
            base=f'Assets/{FOLDER}marker_{color}.blueprint.json',
            active=False,
            at=(1.3, 0, 0),  # round the customer, who keeps clear of the kerb, and the lane beside him
        ),
        at=(x, 0, z),
        rotation=(0, yaw, 0),
    )


def crime(index, place):
    x, z, yaw = place
    objective = {
        'shortDescriptionID': 67001 + index % 2,
        'enemyID': CRIMINALS[index % len(CRIMINALS)],
        'disableDefaultEffect': True,
        'isAgressive': True,
        'isWalking': index % 3 == 2,
    }
    marker = fx.node(f'crime{index}_marker', base=f'Assets/{FOLDER}marker_red.blueprint.json')
    return fx.node(f'crime{index}', {'ObjectiveKillTarget': objective}, marker, at=(x, 0.13, z), rotation=(0, yaw, 0))


def smugglers_van(x, z):
    objective = {'shortDescriptionID': 67010, 'vehicleToSpawnID': 'Vehicle.Van', 'disableDefaultEffect': True}
    marker = fx.node('van_marker', base=f'Assets/{FOLDER}marker_red.blueprint.json')
    return fx.node('van', {'ObjectiveDestroyVehicle': objective}, marker, at=(x, 0.13, z))


def places(name, stops, hospital, crimes, van):
    fares = [stop(f'fare{i}', place, 'TaxiSpot', 'amber') for i, place in enumerate(stops)]
    orders = [stop(f'order{i}', place, 'FastFoodDeliverySpot', 'green') for i, place in enumerate(stops)]
    root = fx.effect(
        fx.node(
            'fares',
            {'TaxiSpots': {'hospitalSpot': '#ward/TaxiSpot'}},
            *fares,
        ),
        stop('ward', hospital, 'TaxiSpot', 'amber'),  # no fare: nobody waits there
        fx.node('orders', {'FastFoodDeliverySpots': {}}, *orders),
        fx.node(
            'crimes', {'CrimeObjectives': {}}, *(crime(i, place) for i, place in enumerate(crimes)), smugglers_van(*van)
        ),
    )
    fx.save(FOLDER + name, 'Where customers wait and criminals lurk. Place it below the director.', root)


def main(folder):
    glb = Glb()
    glb.node('Ring', shape=lathe([(2.6, 0.03), (2.6, 0.7)], 32, 'white', caps=(False, False)))
    glb.node('Column', shape=lathe([(0.1, 3), (0.8, 6), (0.8, 70)], 10, 'white', caps=(False, False)))
    glb.node('Turret', shape=lathe([(0.42, 0, 'red'), (0.42, 0.12, 'white'), (0.3, 0.22, 'blue'), (0.2, 0.36)], 14))
    barrel = [
        (0.2, -0.5, 'red'),
        (0.32, -0.35, 'white'),
        (0.32, -0.05, 'red'),
        (0.3, 0.25, 'white'),
        (0.28, 0.55, 'red'),
        (0.28, 0.8, 'amber'),
        (0.38, 1, 'ink'),
        (0.3, 1, 'ink'),
        (0.22, 0.7, 'ink'),
        (0, 0.7),
    ]
    glb.node(
        'Barrel',
        shape=Shape()
        .add(lathe(barrel, 14), rotate=turn(x=90))
        .add(blob((0.1, 0.1, 0.1), (0, 0, -0.55), 'amber', rough=0)),
    )
    glb.save(f'{folder}/jobs.glb')

    for name, color in (('amber', (1, 0.72, 0.15)), ('green', (0.3, 0.9, 0.4)), ('red', (1, 0.2, 0.15))):
        glow = fx.glow_material(f'{FOLDER}marker_{name}', color, alpha=0.55, additive=0.3, noise=0.2)
        beacon = fx.write(
            f'{FOLDER}beacon_{name}.material', '', {'shader': 'Beacon', 'values': {'_Color': fx.rgba(color, 0.6)}}
        )
        marker = fx.effect(
            fx.model(MESHES + 'Ring', glow, name='ring'), fx.model(MESHES + 'Column', beacon, name='column')
        )
        fx.save(f'{FOLDER}marker_{name}', 'Shows from afar where to drive.', marker)
    places('TownJobs', TOWN_STOPS, TOWN_HOSPITAL, TOWN_CRIMES, TOWN_VAN)
    places('ProvingGroundJobs', FIELD_STOPS, (0, -50, 90), [(-40, 30, 90)], (-40, 18))
    confetti = fx.sparks(60, 9, (1, 0.4, 0.7), 0.09, 1.2)
    confetti['components']['Particles']['m_PlaysByItself'] = False
    fx.save(FOLDER + 'confetti', "From the clown car's cannon.", fx.effect(components=confetti['components']))


if __name__ == '__main__':
    main(sys.argv[1])
