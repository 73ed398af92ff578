"""The mower, the tractor and the harvester, from the car kit, and the implements that the tractor tows."""
import sys
from dataclasses import replace
from pathlib import Path

import fx
from farm_kit import ARROW, Meshes, mask, material, trigger

import cars
from car_models import SUV, TRUCK, Handling
from json_text import write_json
from firearms.kit import save_icons
from shapes import Shape, beam, box, lathe
from world.meshes import add_face, new_shape

OUTPUT = 'farming/vehicles'
MESHES = Meshes('vehicles')
SLOW = Handling(
    mass=2600, acceleration=4.7, top_speed=38, steer=42, centre_height=0.45, sound='truck', health=1200, hardness=0.3
)
TRACTOR = replace(
    SUV,
    name='tractor',
    id='car.Tractor_600x',
    text=80021,
    price=400,
    half=0.95,
    nose=2.1,
    tail=-1.5,
    axles=(1.45, -0.75),
    radius=0.69,
    front_radius=0.42,
    sill=0.62,
    nose_top=1.35,
    belt=1.5,
    glass_top=2.4,
    roof=2.55,
    roof_share=0.7,
    cowl=0.45,
    roof_front=0.4,
    roof_back=-1.1,
    door=(0.5, 0.2),
    seat=(0, 1.18, -0.55),
    is_open=True,
    paint='red',
    extras=(),
    variants=(),
    view=(9.5, 3.2),
    handling=SLOW,
)
MOWER = replace(
    TRACTOR,
    name='mower',
    id='car.LawnTractor',
    text=80020,
    price=300,
    half=0.6,
    nose=1.3,
    tail=-0.95,
    axles=(0.85, -0.5),
    radius=0.34,
    front_radius=0.23,
    sill=0.3,
    nose_top=0.72,
    belt=0.82,
    glass_top=1.2,
    roof=1.3,
    cowl=0.3,
    roof_front=0.1,
    roof_back=-0.8,
    door=(0.3, 0.15),
    seat=(0, 0.66, -0.4),
    paint='leaf',
    has_hitch=False,
    view=(),
    handling=replace(SLOW, mass=900, top_speed=28, centre_height=0, sound='car', hardness=0.3),
)
HARVESTER = replace(
    TRUCK,
    name='harvester',
    id='car.Harvester_L500',
    text=80022,
    price=1500,
    paint='amber',
    extras=(),
    view=(12, 4),  # to see the header
    handling=replace(SLOW, mass=5000, top_speed=28),
)
# Name text, price, the mask that it paints with which colour in which state of the field, and what it throws up
IMPLEMENTS = {
    'Plough': (80023, 50, '_PloughMap', [0, 1, 0, 1], 'Bought', 'dust'),
    'Planter': (80024, 50, '_PloughMap', [0, 0, 1, 1], 'Ploughed', 'dust'),
    'Sprayer': (80025, 50, '_WetnessMask', [1, 0, 0, 1], 'Planted', 'water'),
}
# Name text, price, width, length and height of the box in metres, and its paint
CROP_TRAILERS = {'SmallTrailer': (80026, 300, 1.44, 2.3, 0.6, 'moss'), 'BigTrailer': (91016, 600, 2.1, 3, 0.9, 'red')}


def painter(name, at, slot, colour, radius, particles, ray=None, **components):
    """Paints a sphere where the ray from `at` meets what is below."""
    ray = {'pointA': f'#{name}', 'pointB': f'#{name}End', **(ray or {})}
    components |= {
        'DabroBetweenRaycastFarming': ray,
        'PaintSphere': {'Radius': radius, 'm_Slot': slot, 'm_Color': colour},
    }
    return fx.node(name, components, fx.node(f'{name}End', at=(0, -4.5, 0)), particles, at=at)


def grain(name):
    return fx.spray(0, 1.5, 'fire', 0.12, rate=90, name=name, rotation=(90, 0, 0))


def cutter(ahead):
    return fx.node('cutter', {'VehicleDetailsCutter': {}}, at=(0, 0.2, ahead))


def mower_parts():
    deck = beam((-1.2, 0.42, 1.9), (1.2, 0.42, 1.9), 0.05, 6, 'ink')
    for x in -1.13, 0, 1.13:  # three housings on one bar
        deck.add(lathe([(0.58, 0.12), (0.58, 0.26), (0.5, 0.32), (0.16, 0.34), (0.14, 0.46)], 14, 'amber', (x, 0, 1.9)))
    for x in -0.3, 0.3:
        deck.add(beam((x, 0.36, 1.0), (x, 0.42, 1.9), 0.04, 5, 'ink'))
    return [cutter(1.6), fx.node('deck', base=MESHES.add('Deck', deck))], {}


def harvester_parts():
    body = box((2.3, 2, 3.8), (0, 0.95, -1.35), 'amber', (0.9, 0.92), bevel=0.12).add(
        box((1.7, 0.4, 1.9), (0, 2.95, -0.9), 'slate', (1.15, 1.15))
    )
    body.add(box((4.4, 0.7, 0.25), (0, 0.3, 3.3), 'slate')).add(box((4.4, 0.08, 1.3), (0, 0.25, 3.9), 'slate'))
    reel = Shape()
    for y, z in (0.42, 0), (-0.42, 0), (0, 0.42), (0, -0.42):
        reel.add(beam((-2.1, y, z), (2.1, y, z), 0.05, 4, 'red'))
        for x in -2.1, 0, 2.1:
            reel.add(beam((x, 0, 0), (x, y, z), 0.04, 4, 'red'))
    spout = painter(
        'spout',
        (0, -0.3, 3.6),
        '_HillsMap',
        [1, 1, 1, 1],
        1.5,
        grain('grain'),
        {'useOnlyOnField': False, 'checkDistance': False},
        TintworkTrailerFillerController={},
    )
    pipe = beam((0, 0, 0), (0, 0.2, 3.6), 0.16, 6, 'chalk').add(beam((0, 0.25, 3.6), (0, -0.3, 3.6), 0.18, 6, 'ink'))
    spots = [
        fx.node(
            f'spot{i}',
            {**trigger((2, 0.5, 5)), 'CollisionCheckTrigger': {'Yoffset': 3, 'raycastMask': ['Ground']}},
            at=at,
            layer='IgnoreRaycast',
        )
        for i, at in enumerate(((-4.7, 0.25, 3.9), (4.7, 0.25, 3.9), (0, 0.25, 14)))
    ]
    parts = [
        fx.node('tank', base=MESHES.add('Tank', body)),
        fx.node('reel', base=MESHES.add('Reel', reel), at=(0, 0.85, 4.1)),
        cutter(3.8),
        cutter(0),  # what stands below it where a lane begins or ends
        painter(
            'straw',
            (0, 1.2, -3.5),
            '_HillsMap',
            [1, 1, 1, 1],
            1.2,
            grain('chaff'),
            {'usableOnlyInStates': ['Grown']},
            TintworkWheatFallController={'rotators': ['#reel']},
        ),
        fx.node(
            'arm',
            {'HarvestDisposerController': {}},
            spout,
            base=MESHES.add('Pipe', pipe),
            at=(-1.05, 3.1, 0),
            rotation=(0, 180, 0),
        ),
        fx.node(
            'spots',
            {
                'CheckNearbyPositions': {
                    'collisionCheckTriggers': [f"#{spot['name']}/CollisionCheckTrigger" for spot in spots]
                }
            },
            spots,
        ),
    ]
    return parts, {'PlayerCombineHarvesterControl': {}}


def catalogued(name, root, vehicle_id, text, price, **more):
    address = f'Assets/{OUTPUT}/{name}.blueprint.json'
    write_json(
        Path(sys.argv[1]) / f'{name}.blueprint.json', 'Generated by tools/content/farming/farm_vehicles.py.', root
    )
    return cars.record(name, vehicle_id, text, price, deformableBlueprint=address, blueprintReference=address, **more)


def machine(model, parts, components, fittings=()):
    """Its icon shows the meshes named too."""
    car = cars.CarTemplate(model)
    look = Shape().add(car.pieces['Far'].shape)
    for name, at in fittings:
        look.add(MESHES[name], at=at)
    save_icons('vehicles/icons', {model.name: cars.portrait(model, look)})
    car.mesh = f'Assets/{OUTPUT}/{model.name}.glb'
    cars.write_mesh(Path(sys.argv[1]) / f'{model.name}.glb', car.pieces)
    root = car.build()
    root['children'] |= fx.children(parts)
    root['components'] |= components | {
        'GPUGrassTrail': {'m_Radius': 1.6, 'm_MaxDistance': 1.5, 'm_GrassLayer': ['Ground']}
    }
    sound = cars.motor(model.handling.sound)
    return catalogued(model.name, root, model.id, model.text, model.price, motorSoundsID=sound)


def towed(name, text, price, shape, parts, components=None):
    """On the chassis of the box trailer."""
    shape.add(box((1.4, 0.12, 2.3), (0, 0.42, -0.05), 'slate')).add(
        beam((0, 0.45, 1.1), (0, 0.45, 2.2), 0.06, 4, 'ink')
    )
    components = {'VehicleComponents': {'vehicleID': f'trailer.{name}'}, **(components or {})}
    root = fx.effect(
        fx.node('tool', base=MESHES.add(name, shape)),
        parts,
        components=components,
        base=cars.template('trailer'),
        changes={'Body': {'active': False}},
    )
    return catalogued(name, root, f'trailer.{name}', text, price, type='Trailer')


def implement(name):
    text, price, slot, colour, state, thrown = IMPLEMENTS[name]
    paint = {'Plough': 'blue', 'Planter': 'leaf', 'Sprayer': 'white'}[name]
    shape = box((4.4, 0.14, 0.2), (0, 0.5, -1.3), paint)
    for i in range(9):
        shape.add(box((0.08, 0.36, 0.45 if name == 'Plough' else 0.1), (i * 0.52 - 2.08, 0.16, -1.35), 'steel'))
    if name == 'Planter':
        shape.add(box((1.1, 0.8, 1.2), (0, 0.54, -0.2), paint, (1.5, 1.4)))
    elif name == 'Sprayer':
        shape.add(beam((0, 1.1, -1), (0, 1.1, 0.9), 0.58, 10, paint))
    cloud = fx.smoke(0.9, thrown, 0, 0.9, 0.5, rate=30, name='cloud', at=(0, -0.7, 0))
    tool = painter(
        'work', (0, 1, -1.3), slot, colour, 2.6, cloud, {'usableOnlyInStates': [state]}, TintworkParticlesController={}
    )
    return towed(name, text, price, shape, [tool])


def crop_trailer(name):
    text, price, width, length, height, paint = CROP_TRAILERS[name]
    floor, middle = 0.52, 1.1 - length / 2  # its front stays behind the drawbar
    shape = box((width, 0.06, length), (0, floor, middle), paint)
    for side in -1, 1:
        shape.add(box((0.06, height, length), (side * width / 2, floor, middle), paint))
        shape.add(box((width + 0.06, height, 0.06), (0, floor, middle + side * length / 2), paint))
    corners = [(x * (width / 2 - 0.02), 0, z * (length / 2 - 0.02)) for x, z in ((-1, -1), (-1, 1), (1, 1), (1, -1))]
    top = add_face(new_shape(), corners, 'white', facing=(0, 1, 0))
    load = {
        'MeshRenderer': {'m_Materials': [material('Straw')], 'm_CastsShadows': False},
        'PaintableTexture': mask('_HillsMap', (width, length), 16),
        'PixelCounter': {'Source': '#load/PaintableTexture'},
    }
    parts = [
        fx.node('load', load, base=MESHES.add(f'{name}Load', top), at=(0, floor + height - 0.07, middle)),
        fx.node('arrow', base=ARROW, at=(0, floor + height + 0.5, 0), active=False),
    ]
    return towed(name, text, price, shape, parts, {'CropTrailer': {'tutorialArrow': '#arrow'}})


def main(out):
    machines = [
        machine(MOWER, *mower_parts(), [('Deck', (0, 0, 0))]),
        machine(TRACTOR, [], {}),
        machine(HARVESTER, *harvester_parts(), [('Tank', (0, 0, 0)), ('Reel', (0, 0.85, 4.1))]),
    ]
    trailers = [*map(implement, IMPLEMENTS), *map(crop_trailer, CROP_TRAILERS)]
    fx.write('Settings/VehicleSettings.asset.d/farming.json', '', {'farmingVehicles': machines, 'trailers': trailers})
    MESHES.save(out)


if __name__ == '__main__':
    main(sys.argv[1])
