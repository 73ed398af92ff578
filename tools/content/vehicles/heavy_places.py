"""Where tanks, mechs, ridden animals and drone stations are found, in the city and on the proving ground."""
import fx
from heavy_kit import icon
from vehicles.spawners import spawner
from world import sites

OUTPUT = 'vehicles/heavy'

STATION = 'Assets/vehicles/drones/station.blueprint.json'
EXHIBITS = {
    'Tank': ('Tank', 'AcidTank', 'WaterCannon'),
    'Mech': ('JetMech', 'RollerMech'),
    'Transformer': ('MorphCar', 'Robot'),
    'Animal': ('TRex', 'Triceratops', 'JetWolf'),
    'Mount': ('Horse',),
}
ICONS = {
    'Tank': 'Tank',
    'Mech': 'JetMech',
    'Transformer': 'Robot',
    'Animal': 'TRex',
    'Mount': 'Horse',
    'Drone': 'CameraDrone',
}
LIFT = 0.1  # metres above the ground at which a vehicle appears


def city():
    yard, farm = sites.SITES['military_yard'], sites.SITES['farmhouse']
    # Two in the bays, and one along the far wall: whoever comes out of the prison is too near to the bays for them to fill
    stands = lambda side, ahead: [yard.at(*at, LIFT) for at in ((16 * side, 25), (28 * side, 25), (-46, ahead))]
    wilds = [(x + radius * 0.9, y + LIFT, z) for (x, y, z), radius in sites.ANIMAL_RANGES.values()]
    specials = [f'Vehicle.{name}' for name in (*EXHIBITS['Animal'], 'MorphCar')]
    stations = [
        fx.node(name, base=STATION, at=site.centre, rotation=(0, site.yaw, 0))
        for name, site in sites.named('drone_station').items()
    ]
    return [
        spawner('tanks', 'Tank', 'Tank', stands(-1, -42), yard.yaw),
        spawner('mechs', 'Mech', 'Mech', stands(1, -52), yard.yaw),
        spawner('horses', 'Mount', 'Mount', [farm.at(right, 9, LIFT) for right in (-7, 7)], farm.yaw),
        spawner('specials', 'SpecialVehicle', 'Animal', wilds, m_VehicleIDs=specials),
        *stations,
    ]


def exhibits():
    spots = []
    for category, names in EXHIBITS.items():
        for name in names:
            table = {'Records': [{'m_Category': category, 'm_Vehicle': f'Vehicle.{name}', 'm_Probability': 1}]}
            point = {'m_SpawnTable': table, 'bounds': {'center': [0, 0.9, 0], 'size': [3, 1.4, 5]}}
            spots.append(fx.node(f'spot{name}', {'VehicleSpawnPoint': point}, at=(9 * len(spots) - 45, LIFT, -192)))
    return spots


def kind_icons(kind):
    own = [
        {'VehicleID': f'Vehicle.{name}', 'Icon': icon(name)} for name in EXHIBITS.get(kind, ()) if name != 'MorphCar'
    ]
    return {'Type': kind, 'Icon': icon(ICONS[kind]), 'VehicleIdIcons': own}


def in_scene(scene, parts):
    director = {'director': {'children': {'heavy': fx.effect(parts)}}}
    fx.write(f'scenes/{scene}.scene.json.d/heavy.json', '', {'objects': {'scene': {'changes': director}}})


def main():
    in_scene('SmallCity (Simple)', city())
    sign = {
        'WorldText': {'m_Text': 'Tanks, mechs and mounts', 'm_Size': 0.4, 'm_FacesCamera': True},
        'FindTank': {},
    }
    parcel = fx.node('parcel', base='Assets/vehicles/drones/parcel.blueprint.json', at=(396, 20.25, 130))
    in_scene(
        'ProvingGround',
        [fx.node('droneStation', base=STATION, at=(390, 20, 130)), parcel, fx.node('sign', sign, at=(300, 27, 120))],
    )
    parking = {'children': {'parking': {'children': fx.children(exhibits())}}}
    fx.write('vehicles/air/airfield.blueprint.json.d/heavy.json', 'Exhibits to the south.', parking)
    fx.write('Settings/GameSettings.asset.d/heavy.json', '', {'VehicleIcons': [kind_icons(kind) for kind in ICONS]})
    drivers = {f'{kind}Driver': {'isPlayer': True} for kind in ICONS}
    fx.write('templates/hero.blueprint.json.d/heavy.json', 'The hero drives them.', {'components': drivers})


if __name__ == '__main__':
    main()
