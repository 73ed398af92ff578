"""Cash machines, locks, garages and houses: their meshes, templates, settings and places in the world."""
import sys
from pathlib import Path

import fx
from palette import MATERIALS, linear
from lighting import STREET_LAMP
from shapes import beam, blob, box, lathe, prism, turn
from world import sites
from world.meshes import WorldGlb, add_face, new_shape
from world.signs import sign

OUTPUT = 'money'
CASH_MACHINE, BUSINESSES, BUY, HOUSE_FOR_SALE = 78002, 78010, 78025, 78028
FOR_SALE, SOLD, PICK_LOCK, SLEEP, SIT, EAT, WARDROBE = 78037, 78038, 78039, 78040, 43008, 78041, 78042
SHORTER_WAIT = 4150
MARKER = 'Assets/shops/Marker.blueprint.json'
WALL = 0.3  # metres
# Name, range of the first price, lowest and highest price
STOCKS = [
    ('Quayside Shipping', (150, 150), (150, 900)),
    ('Vandrel Motors', (220, 220), (220, 1600)),
    ('Sunfield Farms', (150, 150), (150, 700)),
    ('Skyloop Air', (280, 280), (280, 2000)),
    ('Deepvein Mining', (170, 170), (170, 1200)),
    ('Bluebolt Energy', (350, 350), (350, 2600)),
]
# Width of the green zone in metres, sweeps a second, seconds that the pointer rests after a press, money. Whoever wants
# the cheap car at the kerb is through its lock within a sweep or two.
LOCK_GRADES = {'Easy': (0.46, 0.7, 0.15, 150), 'Medium': (0.26, 0.75, 0.3, 400), 'Hard': (0.16, 0.85, 0.5, 900)}
# Site, offset to the right and ahead, difficulty
LOCKS = [
    ('cash_machine_town', 4, -0.5, 'Easy'),
    ('skate_park', 36, 24, 'Easy'),
    ('farm_market', -6, 6, 'Easy'),
    ('garage_harbour', 9, 8, 'Medium'),
    ('landfill', 27, 23, 'Medium'),
    ('mine_entrance', 17, 15, 'Medium'),
    ('helipad_2', 9, 9, 'Hard'),
    ('military_yard', 46, 60, 'Hard'),
]
SMALL_VEHICLES = ['Car', 'Bike', 'Bicycle', 'Gyroboard', 'Skateboard', 'Unicycle', 'Mount', 'Drone', 'Glider']

MESHES, HULLS = {}, {}


def mesh(name, shape):
    MESHES[name] = shape
    return f'Assets/money/money.glb#{name}'


def collider(size, at, **more):
    """Stands on `at`, like `box`."""
    return {'m_Center': [at[0], at[1] + size[1] / 2, at[2]], 'm_Size': list(size), **more}


def volume(name, size, at, **components):
    return fx.node(
        name, {'BoxCollider': collider(size, (0, 0, 0), m_IsTrigger=True), **components}, at=at, layer='IgnoreRaycast'
    )


def map_icon(name):
    return {'MapIcon': {'m_icon': f'Assets/map/icons/{name}.asset'}}


def usable(title, icon, distance=2, **more):
    return {'titleID': title, 'icon': f'Assets/{icon}.asset', 'interactionDistance': distance, **more}


def for_sale(icon='goods/Money'):
    return usable(BUY, icon, 1.5, effectBlueprint=MARKER, effectDistance=25)


def dry_floor(color):
    """The name of a material for floors below a roof."""
    name = f'Indoors {color}'
    MATERIALS[name] = dict(color=linear(color), roughness=0.85, file='Assets/money/Indoors.material')
    return name


class Building:
    """A mesh, and a collider for each solid box of it."""

    def __init__(self):
        self.shape, self.solids = new_shape(), []

    def add(self, size, at, color, **more):
        self.shape.add(box(size, at, color, **more))

    def solid(self, size, at, color, **more):
        self.add(size, at, color)
        self.block(size, at, **more)

    def block(self, size, at, **more):
        components = {'BoxCollider': collider(size, at, **more)}
        if at[1] + size[1] > 2:  # nobody is to spawn up there
            components['NavGround'] = {'m_IsBlocked': True}
        self.solids.append(fx.node('solid', components, layer='Climbable'))

    def slope(self, name, shape, at, rotate):
        """A convex piece that carries whoever walks on its slanted sides."""
        self.shape.add(shape, at, rotate)
        HULLS[name] = new_shape().add(shape, at, rotate)
        hull = {'m_Mesh': f'Assets/money/money.glb#{name}', 'm_IsConvex': True}
        components = {'MeshCollider': hull, 'NavGround': {'m_IsBlocked': True}}
        self.solids.append(fx.node('solid', components, layer='Climbable'))

    def gable(self, name, width, rise, depth, at, yaw, colors):
        """A roof whose ridge runs along `yaw`. The wall's colour shows in its triangles."""
        half, wall = width / 2, new_shape()
        outline = [(-half, 0), (half, 0), (0, rise)]
        self.slope(name, prism(outline, depth, colors[1]), at, turn(y=yaw))
        share = 1 - 0.6 / half
        for end in (-1, 1):
            corners = [(x * share, y * share + 0.04, end * (depth / 2 + 0.02)) for x, y in outline]
            add_face(wall, corners, colors[0], facing=(0, 0, end))
        self.shape.add(wall, at, turn(y=yaw))

    def hall(self, width, depth, height, door, color):
        """Walls and a flat roof around the origin, with an opening of (width, height) in the middle of the front."""
        side, front = (width - door[0]) / 2, (depth - WALL) / 2
        self.solid((width, height, WALL), (0, 0, -front), color)
        for hand in (-1, 1):
            self.solid((WALL, height, depth - 2 * WALL), (hand * (width - WALL) / 2, 0, 0), color)
            self.solid((side, height, WALL), (hand * (width - side) / 2, 0, front), color)
        self.solid((door[0], height - door[1], WALL), (0, door[1], front), color)
        self.solid((width + 0.6, 0.3, depth + 0.6), (0, height, 0), 'concrete')
        self.solids.append(
            fx.node('cover', {'BoxCollider': collider((width, 0.1, depth), (0, height + 0.1, 0))}, layer='Roof')
        )
        room = {'BoxCollider': collider((width - 1.2, height, depth - 1.2), (0, 0, 0), m_IsTrigger=True)}
        self.solids.append(fx.node('indoors', room, tag='notClimb', layer='IgnoreRaycast'))
        for x in (-width / 4, width / 4):
            for z in (-depth / 4, depth / 4):
                self.add((1.2, 0.06, 0.4), (x, height - 0.06, z), 'white', material='LampWhite')

    def window(self, at, yaw, width=2.2, is_blind=False, shutters=None):
        """In a wall whose outer face is at `at` and looks along `yaw`. From inside it shows the sky between curtains; a
        blind one is only seen from outside. `shutters` is their colour."""
        parts = [
            ((width, 1.3, 0.06), (0, 0, 0.01), 'sky', 'WindowLit'),
            ((width + 0.3, 0.1, 0.2), (0, -0.1, 0.05), 'white'),
        ]
        parts += [((0.1, 1.5, 0.1), (side * (width / 2 + 0.05), -0.1, 0.02), 'white') for side in (-1, 1)]
        parts += [((width + 0.2, 0.1, 0.1), (0, 1.3, 0.02), 'white'), ((0.06, 1.3, 0.1), (0, 0, 0.02), 'white')]
        if shutters:
            parts += [((0.5, 1.5, 0.08), (side * (width / 2 + 0.37), -0.1, 0.02), shutters) for side in (-1, 1)]
        if not is_blind:
            inside = -WALL - 0.02
            parts += [((width, 1.3, 0.04), (0, 0, inside), 'sky'), ((0.05, 1.3, 0.06), (0, 0, inside), 'white')]
            parts += [((width + 0.2, 0.08, 0.16), (0, -0.08, inside), 'white')]
            for side in (-1, 1):
                parts.append(((0.42, 1.75, 0.08), (side * (width / 2 + 0.1), -0.3, inside - 0.05), 'coral*0.9'))
            parts.append(((width + 1, 0.05, 0.05), (0, 1.45, inside - 0.06), 'bark'))
        for size, place, color, *material in parts:
            shape = box(size, place, color, **({'material': material[0]} if material else {}))
            self.shape.add(shape, at, turn(y=yaw))

    def node(self, name):
        return fx.node('building', None, self.solids, base=mesh(name, self.shape))


# ---- cash machines and locks


def cash_machine():
    shape = box((1, 1.9, 0.7), color='blue', bevel=0.04)
    shape.add(box((0.84, 0.9, 0.04), (0, 0.8, 0.35), 'ink'))
    shape.add(box((0.56, 0.38, 0.03), (0, 1.24, 0.38), 'white', material='LampGreen'))
    shape.add(box((0.84, 0.08, 0.26), (0, 0.92, 0.46), 'steel'))
    for key in range(9):
        shape.add(box((0.05, 0.02, 0.04), (0.07 * (key % 3) - 0.07, 1, 0.42 + 0.055 * (key // 3)), 'chalk'))
    shape.add(sign('ATM', 'navy', 1.05, 0.26), (0, 1.9, 0.15))
    hull = collider((1, 2.2, 0.7), (0, 0, 0))
    components = {
        'BoxCollider': hull | {'m_Sight': 'Fades'},
        'NavObstacle': hull | {'m_Carves': True},
        'ATMInteractiveObject': usable(CASH_MACHINE, 'goods/Card'),
    }
    return fx.save(
        'money/CashMachine',
        '',
        fx.effect(components=components | map_icon('CashMachine'), base=mesh('CashMachine', shape)),
    )


def strongbox():
    shape = box((1.1, 0.95, 0.8), color='slate', bevel=0.05)
    shape.add(box((0.9, 0.75, 0.04), (0, 0.1, 0.4), 'steel'))
    shape.add(box((0.2, 0.2, 0.1), (0, 0.45, 0.44), 'amber', bevel=0.02))
    hull = collider((1.1, 0.95, 0.8), (0, 0, 0))
    trigger = usable(PICK_LOCK, 'money/pictures/Padlock', 1.6, effectBlueprint=MARKER, effectDistance=30)
    lock = fx.node('lock', {'LockpickingTrigger': trigger}, at=(0, 0, 0.7))
    components = {'BoxCollider': hull | {'m_Sight': 'Fades'}, 'NavObstacle': hull | {'m_Carves': True}}
    return fx.save('money/Strongbox', '', fx.effect(lock, components=components, base=mesh('Strongbox', shape)))


def lock_at(template, number, grade, **placing):
    trigger = {'lockId': number, 'lockDifficulty': grade, 'moneyForLockpicking': LOCK_GRADES[grade][-1]}
    return fx.node(
        'strongbox', base=template, changes={'lock': {'components': {'LockpickingTrigger': trigger}}}, **placing
    )


def lockpicking_scene():
    """A lock on a plate, of a car, a motorbike or a safe, seen along +z, above the bar on which the pointer runs."""
    door = box((8, 4, 0.05), (0, -2, 0.3), 'navy*0.9')
    door.add(box((8, 0.05, 0.03), (0, 0.62, 0.27), 'navy*1.8')).add(box((8, 0.04, 0.03), (0, 0.58, 0.27), 'ink'))
    door.add(box((1.3, 0.86, 0.03), (0, -0.36, 0.27), 'concrete*0.7'))
    for x in (-0.54, 0.54):
        for y in (-0.24, 0.4):
            door.add(lathe([(0.04, 0), (0.04, 0.015), (0.03, 0.025)], 12, 'steel'), (x, y, 0.255), turn(x=-90))
            door.add(box((0.055, 0.009, 0.01), (x, y - 0.0045, 0.225), 'ink'))
    door.add(lathe([(0.34, 0), (0.34, 0.08), (0.27, 0.14)], 28, 'steel*0.8'), (0, 0, 0.26), turn(x=-90))
    door.add(box((0.78, 0.1, 0.02), (0, -0.41, 0.02), 'ink'))
    barrel = new_shape()
    barrel.add(lathe([(0.16, 0), (0.16, 0.04), (0.14, 0.05)], 20, 'amber'), rotate=turn(x=-90))
    barrel.add(box((0.035, 0.19, 0.02), (0, -0.095, -0.05), 'ink'))
    pick = beam((0, 0.04, -0.05), (0.2, 0.16, -0.2), 0.007, 6, 'concrete')
    pick.add(beam((0.2, 0.16, -0.2), (0.34, 0.245, -0.305), 0.02, 6, 'coral'))
    pieces = {'Barrel': barrel, 'Pick': pick, 'Pointer': box((0.014, 0.15, 0.02), color='white', material='LampWhite')}
    pieces['GreenZone'] = box((1, 0.08, 0.02), color='leaf', material='LampGreen')
    parts = {name: mesh(name, shape) for name, shape in pieces.items()}
    locks = []
    for grade, (width, speed, rest, _) in LOCK_GRADES.items():
        game = {
            'gPointer': f'#pointer{grade}',
            'gLock': f'#barrel{grade}',
            'lockPick': f'#pick{grade}',
            'triggerRenderer': f'#zone{grade}/MeshRenderer',
            'pointerRenderer': f'#pointer{grade}/MeshRenderer',
            'PointerSpeed': speed,
            'blockTime': rest,
            'm_Travel': 0.36,
            **{
                field: f'Assets/money/sounds/{name}.ogg'
                for field, name in (
                    ('hitSound', 'pin_set'),
                    ('pickSound', 'pick_scrapes'),
                    ('missSound', 'pick_snaps'),
                    ('openSound', 'lock_opens'),
                )
            },
        }
        locks.append(
            fx.node(
                f'lock{grade}',
                {'TrigGreen': game},
                fx.node(
                    f'barrel{grade}',
                    None,
                    fx.node(f'pick{grade}', base=parts['Pick']),
                    base=parts['Barrel'],
                    at=(0, 0.05, 0.02),
                ),
                fx.node(f'zone{grade}', base=parts['GreenZone'], at=(0, -0.4, 0.01), scale=[width, 1, 1]),
                fx.node(f'pointer{grade}', base=parts['Pointer'], at=(0, -0.435, 0)),
                active=False,
            )
        )
    manager = {
        'lockTypes': [{'lockDifficulty': grade, 'goReference': f'#lock{grade}'} for grade in LOCK_GRADES],
        'm_FreeLockpickingAdInGameID': 'Ad.Lockpicks',
    }
    components = {
        'LockpickingScene': {'cameraPosition': '#camera', 'manager': '#scene/LockpickingManager'},
        'LockpickingManager': manager,
    }
    layers = [
        fx.node('door', base=mesh('Padlock', door)),
        fx.node('camera', at=(0, 0.06, -1.35)),
        fx.light('white', 2, 6, at=(-0.6, 0.8, -1.4)),
    ]
    return fx.write(
        'scenes/Lockpicking.scene.json',
        'Loaded beside the city.',
        {'objects': {'scene': fx.effect(layers, locks, components=components)}},
    )


def door_light(up, front, **more):
    """Shines down on whoever stands before a door."""
    light = STREET_LAMP | {'m_range': 5 + 2 * up, 'm_strenght': 2.2, **more}
    return fx.node('doorLight', {'VoxelLight': light}, at=(0, up, front + 0.4), rotation=(65, 0, 0))


# ---- garages


def equip(building, x, z, color):
    """A stripe, tools and tyres along the back wall, out of the cars' way."""
    building.add((2 * x, 0.5, 0.04), (0, 1, z), color)
    building.add((2, 1, 0.05), (0, 1.7, z + 0.03), 'wood')
    for i, tool in enumerate(('red', 'steel', 'amber', 'sky', 'coral')):
        length = (0.7, 0.5, 0.6, 0.45, 0.65)[i]
        building.add((0.09, length, 0.05), (0.36 * i - 0.72, 2.55 - length, z + 0.06), tool)
    tread = [(0.33 if i % 2 else 0.27, 0.11 * i) for i in range(7)]
    building.shape.add(lathe([*tread, (0.17, 0.66), (0.17, 0.5)], 10, 'ink'), (x - 0.5, 0, z + 0.5))


def garage(name, width, depth, height, lanes, is_public=False):
    """Faces +z. The door sinks into the ground. A public one has a pad on its roof and an icon on the map."""
    building, opening, front = Building(), (width - 1.6, height - 1), depth / 2
    wall, trim = ('chalk', 'teal') if is_public else ('white', 'navy')
    building.hall(width, depth, height, opening, wall)
    for yaw, reach, half in (90, width / 2, front), (270, width / 2, front), (180, front, width / 2):
        parts = [((2 * half + 0.1, 0.35, 0.1), (0, 0), trim if is_public else 'steel')]
        for x in (-half / 2, half / 2):
            parts += [
                ((half / 2, 1.4, 0.1), (x, height / 2), trim),
                ((half / 2 - 0.2, 1.2, 0.14), (x, height / 2 + 0.1), 'sky*0.5'),
                ((0.08, 1.2, 0.18), (x, height / 2 + 0.1), trim),
            ]
        for size, at, color in parts:
            building.shape.add(box(size, (*at, reach), color), rotate=turn(y=yaw))
    floor = 0.035  # above the marks on the yard
    building.add((width, floor, depth), (0, 0, 0), 'asphalt', material=dry_floor('asphalt'))
    drive = 5 if is_public else 12.7
    building.add((width, floor, drive), (0, 0, front + drive / 2), 'asphalt')
    if is_public:
        building.shape.add(sign('GARAGE', trim, width - 2, 0.5), (0, height - 0.9, front + 0.1))
    else:
        building.gable(f'{name}Roof', width + 1, 1.6, depth + 1, (0, height + 0.3, 0), 0, (wall, trim))
        building.add((0.5, 0.14, 0.25), (0, height - 0.6, front + 0.12), 'white', material='LampWhite')
    xs = [(lane + 0.5 - lanes / 2) * opening[0] / lanes for lane in range(lanes)]
    for x in xs[1:]:
        building.add(
            (0.12, floor + 0.01, depth - 2), (x - opening[0] / lanes / 2, 0, 0), 'amber', material=dry_floor('amber')
        )
    equip(building, width / 2 - WALL, WALL - front, trim)
    door, slats = new_shape(), round(opening[1] / 0.5)
    for slat in range(slats):
        door.add(
            box(
                (opening[0], opening[1] / slats, 0.12),
                (0, slat * opening[1] / slats, 0),
                trim if slat % 2 else f'{trim}*0.8',
            )
        )
    door_parts = {
        'BoxCollider': collider((*opening, 0.12), (0, 0, 0)),
        'GarageDoors': {'speed': 3, 'openedPostionTransform': '#opened'},
        'AudioSource': fx.source(None, 30, loops=True) | {'m_Clip': 'Assets/money/sounds/door_loop.ogg'},
    }
    large = {'OversizeGarageSpawnPoint': {'types': [*SMALL_VEHICLES, 'Tank', 'Mech', 'Transformer', 'Animal']}}
    points = [
        fx.node('bay', {'GarageSpawnPoint': {'types': SMALL_VEHICLES}} if x else large, at=(x, 0.3, 0)) for x in xs
    ]
    if is_public:
        building.shape.add(lathe([(5, 0), (5, 0.03)], 24, 'slate', (0, height + 0.3, 0)))
        for size, x in ((0.5, 0.05, 4), -1.2), ((0.5, 0.05, 4), 1.2), ((2, 0.05, 0.5), 0):
            building.add(size, (x, height + 0.3, 0), 'amber')
        points.append(fx.node('pad', {'OversizeGarageSpawnPoint': {'types': ['Helicopter']}}, at=(0, height + 0.7, 0)))
        points.append(volume('roof', (width, 4, depth), (0, height + 0.4, 0), GarageExterior={}))
    root = fx.effect(
        building.node(name),
        fx.node('door', door_parts, base=mesh(f'{name}Door', door), at=(0, 0, front - WALL / 2)),
        fx.node('opened', at=(0, -opening[1] - 0.05, front - WALL / 2)),
        door_light(height - 0.6, front, m_HasBulb=not is_public),  # the sign shines
        volume('inside', (width - 1, height - 0.5, depth - 1), (0, 0, 0), GarageInterior={}),
        volume('forecourt', (width, 3, 6), (0, 0, front + 3), GarageControlZone={'doors': '#door/GarageDoors'}),
        points,
        components={'GarageManager': {}, **(map_icon('Garage') if is_public else {})},
    )
    return fx.save(f'money/{name}', '', root)


# ---- houses


def boxes(*parts):
    shape = new_shape()
    for size, at, color in parts:
        shape.add(box(size, at, color, bevel=min(0.03, min(size) / 4)))
    return shape


def rest_place(kind, title, icon, at, camera, **more):
    fields = usable(title, icon, 2.2, **more)
    layers = [
        fx.node('place', {'RestPosition': {'type': kind}}, at=at),
        fx.node('CameraPosition', at=camera[0], rotation=camera[1]),
    ]
    return {'RestPlaceInteractiveObject': fields}, layers


def furniture():
    """By name: text id (the description has the next one), kind, price, shape, the size of its collider, and its components and children. Each faces +z."""
    bed = boxes(((1.6, 0.22, 2.2), (0, 0, 0), 'bark'), ((1.5, 0.16, 2.1), (0, 0.22, 0), 'white'), ((1.54, 0.18, 1.3), (0, 0.23, 0.42), 'blue'),
                ((1.6, 0.95, 0.1), (0, 0, -1.1), 'bark'), ((0.9, 0.08, 0.36), (0, 0.38, -0.8), 'cream'))  # fmt: skip
    closet = boxes(((1.6, 2.2, 0.6), (0, 0, 0), 'wood'), *[((0.72, 2, 0.04), (x, 0.1, 0.3), 'sand') for x in (-0.38, 0.38)],
                   *[((0.04, 0.25, 0.05), (x, 1, 0.33), 'ink') for x in (-0.08, 0.08)])  # fmt: skip
    couch = boxes(((2, 0.44, 0.7), (0, 0, 0), 'coral'), ((2, 0.9, 0.2), (0, 0, -0.35), 'coral*0.8'),
                  *[((0.2, 0.62, 0.8), (x, 0, -0.05), 'coral*0.8') for x in (-1.05, 1.05)])  # fmt: skip
    table = boxes(((0.45, 0.44, 0.45), (0, 0, -0.75), 'bark'), ((0.45, 0.95, 0.06), (0, 0, -1), 'bark'), ((1.3, 0.06, 0.8), (0, 0.72, 0.2), 'wood'),
                  ((0.15, 0.72, 0.15), (0, 0, 0.2), 'bark'), ((0.3, 0.03, 0.3), (0, 0.78, 0), 'white'))  # fmt: skip
    counter = boxes(((2.6, 0.86, 0.65), (-0.4, 0, 0), 'mint'), ((2.64, 0.05, 0.7), (-0.4, 0.86, 0), 'slate'), ((0.76, 1.9, 0.7), (1.32, 0, 0), 'white'),
                    ((0.6, 0.02, 0.45), (-1, 0.91, 0), 'steel'), ((2.6, 0.6, 0.35), (-0.4, 1.5, -0.15), 'mint'))  # fmt: skip
    for x in (-1.37, -0.72, -0.08, 0.57):
        for y, z, tall, grip in (0.1, 0.33, 0.7, 0.7), (1.54, 0.03, 0.52, 1.6):
            counter.add(box((0.58, tall, 0.03), (x, y, z), 'mint*1.2'))
            counter.add(box((0.2, 0.03, 0.03), (x, grip, z + 0.03), 'slate'))
    for y, tall, grip in (0.08, 1.2, 0.85), (1.32, 0.55, 1.38):
        counter.add(box((0.7, tall, 0.03), (1.32, y, 0.35), 'white'))
        counter.add(box((0.03, 0.3, 0.03), (1.04, grip, 0.38), 'slate'))
    television = boxes(((1.8, 0.45, 0.45), (0, 0, 0), 'bark'), ((1.5, 0.88, 0.06), (0, 0.5, 0), 'ink'))
    television.add(box((1.4, 0.78, 0.02), (0, 0.55, 0.03), 'sky', material='GlowIce'))
    plant = lathe([(0.2, 0), (0.28, 0.45)], 8, 'terracotta')
    plant.add(blob((0.4, 0.5, 0.4), (0, 0.85, 0)))
    view = ((1.5, 1.5, 2.5), (12, 211, 0))
    return {
        'Bed': (
            78050,
            'Bed',
            0,
            bed,
            (1.6, 0.36, 2.2),
            *rest_place(
                'LieDown',
                SLEEP,
                'goods/Lounger',
                (0, 0.39, 0.08),
                ((1.9, 1.9, 2.1), (28, 222, 0)),
                canSaveSpawnPosition=True,
            ),
        ),
        'Closet': (
            78052,
            'Closet',
            1500,
            closet,
            (1.6, 2.2, 0.6),
            {'WardrobeInteractiveObject': usable(WARDROBE, 'goods/Hanger')},
            [],
        ),
        'Couch': (
            78054,
            'Couch',
            0,
            couch,
            (2.3, 0.44, 0.8),
            *rest_place('SitDown', SIT, 'goods/Bench', (0, 0, 0.4), view),
        ),
        'Table': (
            78056,
            'KitchenChair',
            0,
            table,
            (1.3, 0.78, 0.6),
            *rest_place('Eat', EAT, 'goods/Meal', (0, 0, -0.45), view),
        ),
        'Counter': (78058, 'Undefined', 0, counter, (3.4, 0.9, 0.7), {}, []),
        'Television': (78060, 'Undefined', 2500, television, (1.8, 1.3, 0.45), {}, []),
        'Plant': (78062, 'Undefined', 200, plant, (0.5, 1.2, 0.5), {}, []),
    }


def write_furniture():
    items, pages = [], []
    for name, (text, kind, price, shape, size, components, layers) in furniture().items():
        solid = collider(size, (0, 0, 0)) | {'m_Sight': 'Fades'}
        root = fx.effect(layers, components={'BoxCollider': solid, **components}, base=mesh(name, shape))
        template = fx.save(f'money/furniture/{name}', '', root)
        items.append(
            {
                'id': f'Furniture.{name}',
                'type': kind,
                'price': price,
                'nameID': text,
                'descriptionID': text + 1,
                'blueprintRef': template,
            }
        )
        if name in ('Closet', 'Table'):
            icon = next(iter(components.values()))['icon']
            pages.append({'FurtnitureType': kind, 'TitleID': text, 'DescriptionID': text + 1, 'ImageRef': icon})
    fx.write('Settings/FurnitureSettings.asset.d/houses.json', '', {'items': items, 'categoryData': pages})


def piece(item, x, z, yaw, *layers, is_premium=False):
    point = {'itemID': f'Furniture.{item}', **({'isPremium': True, 'spawnPointID': item} if is_premium else {})}
    spot = fx.node(f'buy{item}', at=(0, 0, 1.2)) if is_premium else None
    point |= {'shoppingZonePosition': f'#buy{item}'} if is_premium else {}
    return fx.node(f'place{item}', {'FurnitureSpawnPoint': point}, spot, *layers, at=(x, 0.03, z), rotation=(0, yaw, 0))


def room(kind, x, z, *pieces):
    return fx.node(
        f'room{kind}',
        {'HouseRoom': {'type': kind}},
        fx.node(f'buy{kind}', {'HouseRoomShoppingZone': for_sale()}, at=(x, 0, z)),
        *pieces,
    )


def sale_board(at):
    post = boxes(((0.1, 1.5, 0.1), (0, 0, -0.08), 'bark'), ((1.7, 0.8, 0.06), (0, 1.2, 0), 'white'))
    bands = {
        key: mesh(f'Band{key}', box((1.7, 0.16, 0.08), (0, 1.84, 0), color))
        for key, color in (('ForSale', 'red'), ('Sold', 'leaf'))
    }
    mark = {
        'text': '#boardText/WorldText',
        'forSaleTextID': FOR_SALE,
        'soldTextID': SOLD,
        'imageForSale': '#bandForSale',
        'imageSold': '#bandSold',
    }
    text = fx.node(
        'boardText',
        {'WorldText': {'m_Size': 0.26, 'm_Color': [0.1, 0.1, 0.14, 1]}},
        at=(0, 1.52, 0.05),
        rotation=(0, 180, 0),
    )
    layers = [fx.node(f'band{key}', base=band) for key, band in bands.items()]
    return fx.node('board', {'HouseForSaleMark': mark}, text, layers, base=mesh('Board', post), at=at)


def furnish(building, x, z):
    """What stands in a house from the first day on, besides the bed: enough to want more."""

    def lamp(at, height):
        building.add((0.26, 0.04, 0.26), at, 'bark')
        building.add((0.05, height, 0.05), at, 'bark')
        building.add((0.32, 0.26, 0.32), (at[0], at[1] + height, at[2]), 'cream', material='LampWhite')

    floor, bed = 0.03, 1.8 - x
    building.add((3.4, 0.015, 2.6), (bed, floor, 2.2 - z), 'blue*0.8')
    building.add((3, 0.02, 2.2), (bed, floor, 2.2 - z), 'cream')
    building.solid((0.5, 0.5, 0.42), (bed + 1.15, floor, 0.7 - z), 'bark')
    lamp((bed + 1.15, floor + 0.5, 0.7 - z), 0.25)
    for size, color in ((1.5, 0.9, 0.03), 'bark'), ((1.36, 0.76, 0.04), 'amber'), ((1.36, 0.34, 0.05), 'navy'):
        building.add(
            size,
            (bed, 1.6 + (0.9 - size[1]) / 2 * (color != 'navy') + 0.07 * (color == 'navy'), WALL + 0.03 - z),
            color,
        )
    sofa = x - 2.6
    building.add((2.9, 0.015, 2.6), (sofa, floor, 1.4), 'navy')
    building.add((2.5, 0.02, 2.2), (sofa, floor, 1.4), 'mint')
    lamp((x - 0.8, floor, z - 0.8), 1.5)
    shelf = (-1.3, floor, -1.2)  # at the wall between the rooms
    building.solid((0.36, 1.9, 1.4), shelf, 'bark')
    for row in range(4):
        building.add((0.02, 0.36, 1.28), (shelf[0] + 0.18, 0.12 + 0.45 * row, shelf[2]), 'wood')
        for book, color in enumerate(('red', 'navy', 'amber', 'leaf', 'cream', 'teal', 'coral')):
            if (book + row) % 4:
                size = (0.05, 0.24 + 0.03 * ((book * 3 + row) % 3), 0.11)
                building.add(size, (shelf[0] + 0.21, 0.12 + 0.45 * row, shelf[2] - 0.5 + 0.16 * book), color)


def supplies(x, z):
    """What lies ready at home whenever he comes back to the city."""
    for i, (kind, item) in enumerate(
        (('armor', 'CollectableArmorItem'), ('healbox', 'CollectableHealBoxItem'), ('ammunition', 'CollectableGunLoad'))
    ):
        stays = {item: {'autoDestroyTime': 0}}
        yield fx.node(f'{kind}AtHome', stays, base=fx.template(f'pickups/{kind}'), at=(x + 0.9 * i, 0.16, z))


def adorn(building, name, x, z, height, rise, colors):
    """What makes a home of a hall: a chimney, a base, a porch with lanterns, flowers, and dormers below a high roof."""
    building.solid((0.9, rise + 1.1, 0.9), (-x * 0.55, height + 0.3, -1.8), 'brick')
    building.add((1.1, 0.2, 1.1), (-x * 0.55, height + rise + 1.4, -1.8), 'slate')
    building.add((2 * x + 0.1, 0.35, 0.1), (0, 0, -z), 'steel')
    building.add((4.4, 0.04, 1.9), (0, 0, z + 0.85), 'concrete')  # up to the floor within
    building.add((3.9, 0.25, 1.5), (0, 2.85, z + 0.75), 'white')
    building.gable(f'{name}Porch', 4.5, 1.1, 1.8, (0, 3.1, z + 0.8), 0, colors)
    for side in (-1, 1):
        at = side * x * 0.6
        building.add((0.1, 0.35, 2 * z + 0.1), (side * x, 0, 0), 'steel')
        building.add((x - 0.95, 0.35, 0.1), (side * (x + 1.05) / 2, 0, z), 'steel')
        building.solid((0.24, 2.85, 0.24), (side * 1.75, 0, z + 1.3), 'white', m_Sight='Ignored')
        building.add((0.18, 0.32, 0.2), (side * 1.2, 1.75, z + 0.1), 'cream', material='LampWhite')
        building.add((3.2, 0.5, 0.7), (at, 0, z + 0.45), 'moss', bevel=0.12)
        for i, color in enumerate(('coral', 'amber', 'white', 'coral', 'amber')):
            flower = lathe([(0, 0), (0.14, 0.1), (0, 0.18)], 5, color, crease=0)
            building.shape.add(flower, (at + 0.6 * i - 1.2, 0.47, z + 0.4 + 0.2 * (i % 2)))
        if rise > 3:
            building.solid((1.9, 1.7, 3.2), (at, height + 0.9, z - 2.7), colors[0])
            building.window((at, height + 1.18, z - 1.1), 0, 1.2, is_blind=True)
            building.gable(f'{name}Dormer{side + 1}', 2.5, 0.75, 5, (at, height + 2.6, z - 3.3), 0, colors)


def house(name, width, depth, colors, buy_point, annex=None):
    """A bungalow that faces +z: bedroom on its left, living room and kitchen on its right."""
    height, (x, z), building = 3.6, (width / 2, depth / 2), Building()
    building.hall(width, depth, height, (1.6, 2.5), colors[0])
    building.add((width - 0.2, 0.03, depth - 0.2), (0, 0, 0), 'wood', material=dry_floor('wood'))
    path, rise = (11.7, 3.4) if annex else (9.7, 2.2)
    building.add((2, 0.02, path), (0, 0, z + path / 2), 'pavement')
    building.solid((0.2, height, depth / 2), (-1.6, 0, -depth / 4 + 0.1), 'cream')
    building.gable(f'{name}Roof', depth + 1.2, rise, width + 1, (0, height + 0.3, 0), 90, colors)
    for hand in (-1, 1):
        building.window((hand * x * 0.6, 1.1, z), 0, shutters=colors[1])
        building.window((hand * x, 1.1, z * 0.55), hand * 90, shutters=colors[1])
    building.window((1 - x * 0.5, 1.1, -z), 180, 1.4, shutters=colors[1])
    building.window((0.8, 1.1, -z), 180, 1.6, shutters=colors[1])
    building.window((x - 2.2, 1.1, -z), 180, is_blind=True, shutters=colors[1])  # behind the kitchen units
    adorn(building, name, x, z, height, rise, colors)
    building.add((0.5, 0.14, 0.25), (0, 2.7, z + 0.12), 'white', material='LampWhite')
    furnish(building, x, z)
    leaf = boxes(((1.6, 2.5, 0.08), (0.8, 0, 0), colors[1]), ((0.08, 0.08, 0.2), (1.4, 1.05, 0), 'amber'))
    for y, tall in (0.25, 0.75), (1.25, 1):
        leaf.add(box((1.1, tall, 0.1), (0.8, y, 0), f'{colors[1]}*1.5'))
    door = {
        'BoxCollider': collider((1.6, 2.5, 0.08), (0.8, 0, 0)),
        'HouseDoors': {'closedRotation': 0, 'openedRotation': 110},
    }
    cameras = [
        fx.node('bodyCamera', at=(0, 1.1, 2.8), rotation=(3, 180, 0)),
        fx.node('headCamera', at=(0, 1.65, 1), rotation=(0, 180, 0)),
    ]
    stand = fx.node(
        'stand',
        {'DressStand': {'wholeBodyCameraPosition': '#bodyCamera', 'headCameraPosition': '#headCamera'}},
        cameras,
        at=(0, 0, 1.2),
    )
    fields = {
        'houseID': f'House.{name}',
        'buyFurnitureBlueprint': buy_point,
        'playerSpawnPoint': '#wakeUp/SpawnPoint',
        'bounds': [{'center': [0, height / 2, 0], 'extents': [x, height / 2, z]}],
        **({'garageInfoTrigger': '#private/Trigger'} if annex else {}),
    }
    inside = {**collider((width, height, depth), (0, 0, 0)), 'm_IsTrigger': True}
    indoors = {'BoxCollider': inside, 'OBBShoppingZonesActivator': {}}  # rooms are not for sale through the wall
    rooms = [
        room(
            'LivingRoom',
            x / 2,
            z / 2,
            piece('Couch', x - 1, 1.4, 270),
            piece('Television', x - 4.6, 1.4, 90, is_premium=True),
        ),
        room('Kitchen', x / 2, -z / 2, piece('Counter', x - 2.2, -z + 0.7, 0), piece('Table', 0.8, -z + 2.2, 0)),
    ]
    root = fx.effect(
        building.node(name),
        fx.node('door', door, base=mesh(f'{name}Door', leaf), at=(-0.8, 0, z - WALL / 2)),
        fx.node(
            'offer',
            {'HouseShoppingZone': usable(HOUSE_FOR_SALE, 'money/pictures/House', effectBlueprint=MARKER)},
            at=(0, 0, z + 2),
        ),
        door_light(2.7, z),
        sale_board((-2.6, 0, z + 3.5)),
        volume('grounds', (width + 16, 10, depth + 16), (0, 0, 0), Trigger={}),
        fx.node('wakeUp', {'SpawnPoint': {}}, at=(-x + 3, 0.1, 0)),
        piece('Bed', -x + 1.8, -z + 1.6, 0),
        piece('Closet', -x + 0.7, 0.8, 90, stand, is_premium=True),
        piece('Plant', -2.2, z - 0.8, 180, is_premium=True),
        [*supplies(-x + 1.2, z - 0.9)],
        fx.node('rooms', indoors, rooms, layer='IgnoreRaycast'),
        annex and fx.node('annex', {'GarageManager': {'garageNum': 3}}, base=annex, at=(x + 4, 0, 0)),
        annex and volume('private', (6, 3, 4), (x + 4, 0, z + 2), Trigger={}),
        components={'House': fields, **map_icon('House')},
    )
    return fx.save(f'money/{name}', '', root)


def house_record(name, price):
    rooms = [
        {
            'Type': kind,
            'Price': price // share,
            'NameID': text,
            'DescriptionID': text + 1,
        }
        for text, kind, share in ((78070, 'LivingRoom', 10), (78072, 'Kitchen', 8))
    ]
    return {'id': f'House.{name}', 'price': price, 'rooms': rooms}


# ---- settings and scenes


def write_settings(machine_ids, scene):
    def card_face(kind, picture, clip=None):
        return {
            'm_ActionCardType': kind,
            'm_AssetReferenceSprite': f'Assets/{picture}.asset',
            **({'m_AssetReferenceAudioClip': f'Assets/{clip}.ogg'} if clip else {}),
        }

    def time(minutes):
        return {'m_Duration': minutes, 'm_DurationType': 'Minutes'}

    faces = [
        card_face('Default', 'money/pictures/Bag'),
        card_face('Empty', 'money/pictures/Bones', 'sounds/ui_click'),
        card_face('Win', 'goods/Money', 'sounds/coin'),
        card_face('Malicious', 'money/pictures/Poison', 'money/sounds/refused'),
        card_face('SearchingNumber', 'money/pictures/Dice', 'money/sounds/accepted'),
    ]
    numbers = {'m_GUIGameDataItems': faces[:3], 'm_TurnCardAttemptsCount': 4, 'm_StepReward': 50}
    treasure = {
        'id': 'Treasure.Dumpster',
        'm_GUIGameDataItems': faces,
        'm_WinCardsCount': 6,
        'm_AllowedAttemptsCount': 1,
        'm_StepReward': 50,
        'm_SearchingNumberGameSettings': numbers,
    }
    block = {'ResetDuration': {'m_ReuseSetting': time(60), 'm_RewardSetting': time(30)}}
    terminal = {
        'MinReward': 100,
        'RewardIncreasePerAttempt': 50,
        'MaxReward': 200,
        'MaxTime': 12,
        'TimeReductionPerAttempt': 1,
    }
    card = {'MinReward': 200, 'MaxReward': 600}
    hacking = {'m_HackingTerminalSettings': terminal | block, 'm_HackingCreditCardSettings': card | block}
    three_hours = {'m_Duration': 3, 'm_DurationType': 'Hours', 'm_DurationTextFormat': 'Hours'}
    sooner = {'m_AdsRewardType': 'Time', 'm_RewardTime': three_hours}
    says_so = {
        'm_AdItemOnStateSettingsItems': [{'m_State': 'Ready', 'm_TextID': SHORTER_WAIT, 'm_IsTextUpperCase': False}]
    }
    twice_a_day = {'m_AdsRestrictionType': 'DayLimitRestrictions', 'm_DailyLimitCount': 2}
    businesses = [{'m_InvestmentID': f'Investment.{name}'} for name in ('CornerShop', 'Hotel')]
    scene_record = {
        'id': 'SceneSettings.Lockpicking',
        'sceneReference': scene,
        'sceneName': 'Lockpicking',
        'sceneType': 'LockpickingMiniGame',
    }
    welcome = {'id': 'foodTruck.WELCOME_SHOP', 'viewType': 'TextDialog'}
    welcome |= {f'textLocalizeID{device}': 78155 for device in ('', '_PC', '_Gamepad')}
    for name, value in {
        'SearchingTreasureSettings': {'items': [treasure]},
        'RewardsSettings': {
            'm_ATMSettings': {'m_Items': [{'id': id, 'm_HackingItemSettings': hacking} for id in machine_ids]}
        },
        'AdsInGameSettings': {
            'm_RewardedAds': [
                {'id': 'Ad.Lockpicks'},
                {'id': 'Ad.StockSlot'},
                {'id': 'Ad.KeepVehicle', 'm_Data': sooner},
                {'id': 'Ad.MarketDay', 'm_Data': sooner | twice_a_day | says_so},
            ]
        },
        'HouseSettings': {'items': [house_record('Bungalow', 20000), house_record('Villa', 80000)]},
        'Vandrel': {'numberOfGarages': 4, 'investments': {'m_IsAvailable': True, 'm_Investments': businesses}},
        'TutorialViewsSettings': {'items': [welcome]},
        'SceneSettings': {'items': [scene_record]},
        'GameSettings': {
            'Effects': {
                'DumpsterToxicGasParticleAddress': fx.save(
                    'money/ToxicGas',
                    '',
                    fx.effect(fx.smoke(1.2, 'acid', 14, up=True), components=fx.gameplay_effect(3)),
                )
            }
        },
    }.items():
        fx.write(f'Settings/{name}.asset.d/money.json', '', value)
    stocks = [
        {
            'stockId': i + 1,
            'stockName': name,
            'minStartPrice': start[0],
            'maxStartPrice': start[1],
            'minPrice': limits[0],
            'maxPrice': limits[1],
        }
        for i, (name, start, limits) in enumerate(STOCKS)
    ]
    managers = {
        name: {}
        for name in ('ATMSaveDataManager', 'DumpsterSaveDataManager', 'InvestmentsSaveDataManager', 'LocksReferencer')
    }
    managers |= {
        'StockExchangeManager': {'defaultStockObjects': stocks},
        'LockpickingSceneManager': {'sceneID': scene_record['id']},
    }
    fx.write('frame/GameScene.blueprint.json.d/money.json', '', {'children': {'director': {'components': managers}}})
    fx.write(
        'templates/hero.blueprint.json.d/lockpicking.json',
        '',
        {'components': {'PlayerLockpicker': {'m_SearchSound': 'Assets/money/sounds/pin_set.ogg'}}},
    )
    search = {
        'Dumpster': {'m_DumpsterSettingsID': 'Dumpster.City'},
        'DumpsterInteractiveObject': usable(78013, 'money/pictures/Bag', 2.2),
    }
    fx.write(
        'garbage/ContainerSpot.blueprint.json.d/search.json', '', {'children': {'Dumpster': {'components': search}}}
    )


def write_scene(name, machines, houses, others):
    layers = [
        fx.node('cashMachines', {'ATMManager': {}}, machines),
        fx.node('housesForSale', {'HouseManager': {'housesContainers': ['#housesForSale']}}, houses),
    ]
    changes = {'director': {'children': fx.children(layers, others)}}
    fx.write(f'scenes/{name}.scene.json.d/money.json', '', {'objects': {'scene': {'changes': changes}}})


def on(site, right=0, ahead=0):
    site = sites.SITES[site]
    return {'at': site.at(right, ahead), 'rotation': (0, site.yaw, 0)}


def main(out):
    machine, safe = cash_machine(), strongbox()
    large = garage('Garage', 16, 15, 6, 3, is_public=True)
    buy_point = fx.save('money/furniture/ForSale', '', {'components': {'FurnitureShoppingZone': for_sale()}})
    bungalow = house('Bungalow', 14, 11, ('cream', 'brick'), buy_point)
    villa = house('Villa', 17, 13, ('white', 'navy'), buy_point, garage('HouseGarage', 6.4, 11, 5.2, 1))
    write_furniture()
    dry = {'shader': 'World', 'keywords': ['-WET_WEATHER']}
    fx.write('money/Indoors.material', 'Floors below a roof, which no rain wets.', dry)

    def machine_at(settings_id, **placing):
        return fx.node(
            'cashMachine', {'ATMInteractiveObject': {'m_ATMSettingsID': settings_id}}, base=machine, **placing
        )

    def business_door(**placing):
        return fx.node(
            'businesses',
            {'InvestmentInteractiveObject': usable(BUSINESSES, 'goods/Hotel', 3), **map_icon('Business')},
            **placing,
        )

    spots = {f'ATM.{name.split("_")[-1].title()}': on(name) for name in sites.named('cash_machine')}
    spots['ATM.Exchange'] = on('stock_exchange', 4, 11.6)
    write_settings(spots, lockpicking_scene())
    write_scene(
        'SmallCity (Simple)',
        [machine_at(settings_id, **spot) for settings_id, spot in spots.items()],
        [
            fx.node('bungalow', base=bungalow, **on('house_suburb', 0, -2)),
            fx.node('villa', base=villa, **on('house_villa', -3.5, -2)),
        ],
        [
            fx.node('garage', {'GarageManager': {'garageNum': i}}, base=large, **on(name, 0, -3))
            for i, name in enumerate(sites.named('garage'))
        ]
        + [lock_at(safe, i, grade, **on(site, right, ahead)) for i, (site, right, ahead, grade) in enumerate(LOCKS)]
        + [
            business_door(at=sites.SITES['bank'].door),
        ],
    )
    write_scene(
        'ProvingGround',
        [machine_at('ATM.City', at=(226, 20, 372))],
        [fx.node('villa', base=villa, at=(206, 20, 362))],
        [
            fx.node('garage', base=large, at=(184, 20, 362)),
            lock_at(safe, 100, 'Easy', at=(231, 20, 372)),
            business_door(at=(236, 20, 372)),
        ],
    )
    glb = WorldGlb()
    for name, shape in MESHES.items():
        glb.node(name, shape=shape)
    for name, shape in HULLS.items():
        glb.collision_node(name, shape)
    glb.save(out / 'money.glb')


if __name__ == '__main__':
    main(Path(sys.argv[1]))
