"""The hair salon's room, chairs, levels and rewards, its scene, and its door in the city."""
import sys
from pathlib import Path

import fx
from hair_customers import CUSTOMERS, salon_type
from mirrors import mirror
from shapes import blob, box, lathe, turn
from world import sites
from world.meshes import WorldGlb, new_shape

OUTPUT = 'hairsalon'
SCENE_ID, NAME, LEAVE = 'SceneSettings.HairSalon', 85000, 78016
ORIGIN = (300, 20, 300)
WIDTH, DEPTH, HEIGHT = 13, 14, 4.6
WALL = 3  # thick enough for the camera, which steps into it behind who stands with his back to it
BARBER_XS, BARBER_Z, WAITING_ZS = (-3.5, 0, 3.5), 3.6, (-1.6, -0.2)
MARKER = 'Assets/templates/effects/teleport_marker.blueprint.json'
# Money, experience, customers at once, seconds between them
LEVELS = [
    (60, 240, 1, (4,)),
    (100, 360, 2, (6, 10)),
    (150, 540, 3, (6, 12)),
    (200, 720, 4, (8, 14)),
    (250, 900, 5, (7, 12)),
]
OFFER = [(5, 1, False), (4, 1, True), (3, 2, True), (2, 2, True)]  # stars, how many, may top the offer up


def mesh(name):
    return f'Assets/hairsalon/room.glb#{name}'


def solid(size, at, layer='Default'):
    """Stands on `at`, like `box`."""
    return fx.node(
        'solid', {'BoxCollider': {'m_Center': [0, size[1] / 2, 0], 'm_Size': list(size)}}, at=at, layer=layer
    )


def room():
    shape, x, z = new_shape(), WIDTH / 2, DEPTH / 2
    outside = WIDTH + 2 * WALL, DEPTH + 2 * WALL
    solids = [solid((outside[0], 1, outside[1]), (0, -1, 0), 'Ground')]

    def add_solid(size, at, colour):
        shape.add(box(size, at, colour))
        solids.append(solid(size, at))

    for i in range(WIDTH):
        for j in range(DEPTH):
            shape.add(box((1, 0.1, 1), (i + 0.5 - x, -0.1, j + 0.5 - z), 'chalk' if (i + j) % 2 else 'steel'))
    for side in -1, 1:
        for size, at in ((outside[0], HEIGHT, WALL), (0, 0, side * (z + WALL / 2))), (
            (WALL, HEIGHT, DEPTH),
            (side * (x + WALL / 2), 0, 0),
        ):
            add_solid(size, at, 'mint')
            shape.add(box((size[0] + 0.06, 1, size[2] + 0.06), at, 'plum'))
        # What it sees along them from within, far enough away for its clip plane
        shape.add(box((50, 12, 0.2), (0, 0, side * 25), 'mint')).add(box((0.2, 12, 50), (side * 25, 0, 0), 'mint'))
        shape.add(box((3.2, 2, 0.1), (side * 3.8, 1.1, -z), 'white'))
        shape.add(box((3, 1.8, 0.14), (side * 3.8, 1.2, -z), 'sky'))
        shape.add(box((0.08, 1.8, 0.18), (side * 3.8, 1.2, -z), 'white'))
        shape.add(lathe([(0.22, 0), (0.3, 0.5)], 8, 'terracotta', (side * (x - 0.7), 0, z - 0.7)))
        shape.add(blob((0.5, 0.7, 0.5), (side * (x - 0.7), 1.1, z - 0.7)))
    shape.add(box((50, 0.1, 50), (0, -0.25, 0), 'steel'))
    add_solid((outside[0], 0.3, outside[1]), (0, HEIGHT, 0), 'white')
    shape.add(box((1.7, 2.6, 0.12), (0, 0, -z), 'bark'))
    shape.add(box((1.2, 1.5, 0.16), (0, 0.9, -z), 'sky'))
    add_solid((0.8, 1.05, 2.6), (x - 1.6, 0, -3), 'wood')
    shape.add(till(), (x - 1.6, 1.05, -2.5))
    for at in BARBER_XS:
        add_solid((2.2, 0.9, 0.6), (at, 0, z - 0.3), 'white')
        shape.add(box((1.7, 1.7, 0.08), (at, 1.1, z), 'amber'))
        shape.add(mirror((1.5, 1.5), (at, 1.2, z - 0.05), 'Room', 'mint'))
        for k, colour in enumerate(('coral', 'teal', 'violet')):
            shape.add(lathe([(0.05, 0), (0.05, 0.16), (0.02, 0.24)], 6, colour, (at + 0.55 + 0.16 * k, 0.9, z - 0.4)))
        for lamp_z in -3, 3:
            shape.add(box((1.4, 0.06, 0.5), (at, HEIGHT - 0.06, lamp_z), 'white', material='LampWhite'))
    furnish(shape, add_solid)
    return shape, solids


def till():
    """With a display on both sides."""
    shape = box((0.4, 0.16, 0.45), color='slate', bevel=0.03).add(box((0.42, 0.09, 0.38), (0, 0.04, 0), 'white'))
    shape.add(box((0.3, 0.16, 0.4), (0, 0.16, 0), 'coral', taper=(0.5, 1)))
    return shape.add(box((0.29, 0.1, 0.3), (0, 0.19, 0), 'ink', taper=(0.68, 1)))


def poster(hair, backing):
    """A framed head with a hairdo; faces +z."""
    shape = box((1.1, 1.4, 0.05), color='white').add(box((0.96, 1.26, 0.02), (0, 0.07, 0.03), backing))
    shape.add(blob((0.35, 0.31, 0.03), (0, 0.88, 0.05), hair)).add(
        blob((0.22, 0.28, 0.05), (0, 0.63, 0.07), 'skin_b', rough=0)
    )
    return shape.add(box((0.7, 0.28, 0.03), (0, 0.07, 0.05), 'ink', taper=(0.5, 1)))


def furnish(shape, add_solid):
    """Along the walls, clear of the customers' way from the door to the chairs."""
    x, z = WIDTH / 2, DEPTH / 2
    for side in -1, 1:
        for i, (hair, backing) in enumerate((('hair_a', 'coral'), ('violet', 'cream'), ('amber', 'teal'))[::side]):
            shape.add(poster(hair, backing), (side * (x - 0.03), 1.9, 1.8 * i - 2.2), turn(y=-90 * side))
        for stripe in range(8):  # barber's poles
            colour = ('red', 'white', 'blue', 'white')[stripe % 4]
            shape.add(lathe([(0.11, 0), (0.11, 0.16)], 10, colour, (side * 1.75, 1.3 + 0.16 * stripe, z - 0.15)))
    for at in BARBER_XS:
        shape.add(box((2.2, 0.012, 2.6), (at, 0, BARBER_Z), 'plum*0.7'))
        shape.add(box((1.7, 0.07, 0.14), (at, 2.85, z - 0.05), 'white', material='LampWhite'))
        for towel in range(3):
            shape.add(
                box((0.36, 0.05, 0.26), (at - 0.7, 0.9 + 0.055 * towel, z - 0.35), 'coral' if towel % 2 else 'cream')
            )

    # On the right: wash basins and a seat. Nothing high: the camera looks past it at the last barber chair
    for at in 1.4, 3:
        add_solid((0.7, 0.85, 1), (x - 0.4, 0, at), 'wood')
        shape.add(lathe([(0.16, 0), (0.32, 0.18), (0.27, 0.18, 'sky'), (0.1, 0.1)], 12, 'white', (x - 0.45, 0.85, at)))
        shape.add(box((0.24, 0.04, 0.04), (x - 0.25, 1.2, at), 'steel')).add(
            box((0.04, 0.37, 0.04), (x - 0.13, 0.85, at), 'steel')
        )
    add_solid((0.4, 0.3, 0.4), (x - 0.6, 0, 4.8), 'slate')
    shape.add(chair_shape('violet'), (x - 0.6, 0, 4.8), turn(y=270))

    # On the left: goods for sale, and the waiting corner
    add_solid((0.3, 2, 2.6), (0.15 - x, 0, 3.6), 'wood')
    for shelf in range(3):
        shape.add(box((0.3, 0.04, 2.6), (0.4 - x, 0.6 + 0.45 * shelf, 3.6), 'white'))
        for i in range(9):
            colour = ('coral', 'teal', 'amber', 'violet')[(i // 3 + shelf) % 4]
            shape.add(
                lathe(
                    [(0.06, 0), (0.06, 0.2), (0.025, 0.28)], 6, colour, (0.42 - x, 0.64 + 0.45 * shelf, 2.5 + 0.27 * i)
                )
            )
    shape.add(box((2.6, 0.012, 4.4), (1.5 - x, 0, -1.4), 'teal*0.7'))
    add_solid((0.7, 0.42, 0.9), (0.7 - x, 0, -2.9), 'wood')
    for i, colour in enumerate(('red', 'sky')):
        shape.add(box((0.3, 0.02, 0.22), (0.65 + 0.1 * i - x, 0.42 + 0.02 * i, -3.05 + 0.25 * i), colour))


def chair_shape(colour):
    """Faces +z."""
    shape = lathe([(0.32, 0), (0.3, 0.05), (0.06, 0.08), (0.06, 0.32)], 12, 'steel')
    shape.add(box((0.56, 0.13, 0.54), (0, 0.31, 0), colour, bevel=0.04))
    shape.add(box((0.56, 0.56, 0.11), (0, 0.4, -0.3), colour, bevel=0.04))
    for side in -1, 1:
        shape.add(box((0.08, 0.3, 0.46), (side * 0.32, 0.36, -0.04), 'ink', bevel=0.02))
    return shape


def chair(kind, number, at, yaw, direction):
    key = f'{kind.lower()}{number}'
    places = {'stayTransform': (0, 0, 1), 'sitTransform': (0, 0, 0.27), 'cameraPosition': (0, 1.17, 0.95)}
    places |= {'barberActionPosition': (0.55, 0.02, -0.9)} if kind == 'Barber' else {}
    fields = {'id': number, 'sittingDirection': list(direction)} | {field: f'#{key}_{field}' for field in places}
    points = [fx.node(f'{key}_{field}', at=point) for field, point in places.items()]
    solid = {'m_Center': [0, 0.5, 0], 'm_Size': [0.7, 1, 0.6], 'm_Sight': 'Fades'}
    components = {salon_type(f'{kind}Chair'): fields, 'BoxCollider': solid}
    return fx.node(key, components, points, base=mesh(f'{kind}Chair'), at=at, rotation=(0, yaw, 0))


def levels():
    offer = {'requirementPerStars': [{'star': star, 'count': count, 'isAdd': add} for star, count, add in OFFER]}
    return [
        {
            'levelID': i + 1,
            'requiredCosts': money,
            'requiredExperience': experience,
            'numberOfCustomersSuddenlyInSaloon': at_once,
            'customersSpawnSettings': [{'spawnAfterStartLevel': delay} for delay in delays],
            'customerRequirementSettings': offer,
        }
        for i, (money, experience, at_once, delays) in enumerate(LEVELS)
    ]


def rewards(amounts, **more):
    """From one star to five, at every level."""
    rows = [{'starsCount': i + 1, 'reward': amount, **more} for i, amount in enumerate(amounts)]
    return {'settings': [{'levelID': 1, 'perStarSettings': rows}]}


def own(*names):
    """Fields named like the components of the salon's root that they point at."""
    return {name[0].lower() + name[1:]: f'#salon/{salon_type(name)}' for name in names}


def voices():
    fields = {}
    for voice in 'man', 'woman':
        path = f'Assets/hairsalon/customers/{voice.title()}'
        fields[f'{voice}BarberOnCustomerCuttedSounds'] = f'{path}Results.asset'
        fields[f'{voice}BarberOnCustomerStartCuttingSounds'] = f'{path}Greeting.asset'
    return fields


def salon():
    barbers = [chair('Barber', i, (x, 0, BARBER_Z), 180, (0, 0, -1)) for i, x in enumerate(BARBER_XS)]
    waiting = [chair('Waiting', i, (0.7 - WIDTH / 2, 0, z), 90, (1, 0, 0)) for i, z in enumerate(WAITING_ZS)]
    door = f'#door/{salon_type("CustomerSpawnPoint")}'
    parts = {
        'SaloonManager': own(
            'BarberChairManager', 'WaitingChairManager', 'SpawnManager', 'LevelManager', 'HairCutResultManager'
        )
        | {'m_TeleportToCityInteractiveObject': '#wayOut/ReturnToCityInteractiveObject'},
        'BarberChairManager': {'chairs': [f'#{each["name"]}/{salon_type("BarberChair")}' for each in barbers]},
        'WaitingChairManager': {'chairs': [f'#{each["name"]}/{salon_type("WaitingChair")}' for each in waiting]},
        'SpawnManager': own('CustomerSpawnZone')
        | {'spawnBlueprints': [f'Assets/hairsalon/customers/{name}.blueprint.json' for name in CUSTOMERS]},
        'CustomerSpawnZone': {'spawnPoints': [door], 'leavePoint': door},
        'LevelManager': own('LevelProvider', 'CustomerRequirementProvider')
        | {'levelUpClip': 'Assets/quests/props/completed.ogg'},
        'LevelProvider': {'levels': levels()},
        'CustomerRequirementProvider': {},
        'HairCutResultManager': own(
            'PrivateBonusProvider', 'PriceProvider', 'ExperienceProvider', 'LevelCompletedRewardProvider'
        ),
        'PriceProvider': rewards((0, 30, 60, 85, 100), isPercentFromPrice=True),
        'ExperienceProvider': rewards((300,) * 5, isPercentFromPrice=True),  # what the hero learns from the price
        'PrivateBonusProvider': rewards((5, 15, 40, 75, 110)),
        'LevelCompletedRewardProvider': rewards((10, 25, 50, 75, 100), isPercentFromPrice=True, totalReward=700),
        'BarberSoundsManager': voices(),
        'HairDresserGamePlayerDecorator': {},
    }
    way_out = {
        'titleID': LEAVE,
        'icon': 'Assets/ui/Back.asset',
        'interactionDistance': 1.5,
        'm_EffectBlueprint': MARKER,
    }
    return fx.node(
        'salon',
        {salon_type(name): fields for name, fields in parts.items()} | {'AudioSource': {'m_PlaysByItself': False}},
        barbers,
        waiting,
        fx.node('door', {salon_type('CustomerSpawnPoint'): {}}, at=(-0.4, 0, 0.7 - DEPTH / 2)),
        fx.node('wayOut', {'ReturnToCityInteractiveObject': way_out}, at=(0.6, 0, 0.9 - DEPTH / 2)),
        [
            fx.node('start', {'PlayerAgentSpawnPoint': {'m_Type': kind}}, at=(1.6, 0.02, -1.5))
            for kind in ('Main', 'Hospital', 'Police')
        ],
        at=ORIGIN,
    )


def write_scene(solids):
    left_out = 'CityGameplayDirector', 'CityPlayerSpawner', 'HumanSpawner', 'CrimePolicePursuitManager'
    director = dict.fromkeys((*left_out, 'StartUpCheckerService')) | {
        'GameplayDirector': {},
        'MiniGamePlayerSpawner': {'spawnOnInit': True},
        'HeroSceneProvider': {},
    }
    root = fx.node(
        'scene',
        {'CityGameScene': None, 'HairdressingSaloneScene': {}},
        fx.node('gui', base='Assets/hairsalon/screens/GUI.blueprint.json'),
        base='Assets/frame/GameScene.blueprint.json',
        changes={'director': {'components': director, 'children': fx.children(salon())}},
    )
    floor = {'m_Center': [300, 21, 300], 'm_Size': [WIDTH, 3, DEPTH], 'm_Layers': ['Default', 'Ground']}
    objects = fx.children(
        root,
        fx.node('input', base='Assets/input/Input.blueprint.json'),
        fx.node('sun', base='Assets/city/Sky.blueprint.json', rotation=(50, 20, 0)),
        fx.node('room', {'MeshRenderer': {'m_CastsShadows': False}}, solids, base=mesh('Room'), at=ORIGIN),
        fx.node('ways', {'NavSurface': floor}),
    )
    return fx.write('scenes/HairdressingSaloon.scene.json', '', {'objects': objects})


def write_city_door():
    teleport = {
        'm_SceneID': SCENE_ID,
        'titleID': NAME,
        'icon': 'Assets/hairsalon/pictures/Scissors.asset',
        'm_EffectBlueprint': MARKER,
    }
    components = {
        'TeleportToMinigameInteractiveObject': teleport,
        'MapIcon': {'m_icon': 'Assets/map/icons/Salon.asset'},
    }
    site = sites.SITES['salon']
    door = fx.node('hairSalon', components, at=site.door, rotation=(0, site.yaw, 0))
    changes = {'director': {'children': fx.children(door)}}
    fx.write('scenes/SmallCity (Simple).scene.json.d/hairsalon.json', '', {'objects': {'scene': {'changes': changes}}})


def main(out):
    glb, (shape, solids) = WorldGlb(), room()
    for name, each in ('Room', shape), ('BarberChair', chair_shape('red')), ('WaitingChair', chair_shape('teal')):
        glb.node(name, shape=each)
    glb.save(out / 'room.glb')
    record = {
        'id': SCENE_ID,
        'sceneReference': write_scene(solids),
        'sceneName': 'HairdressingSaloon',
        'sceneType': 'HairDressingMiniGame',
        'nameID': NAME,
    }
    fx.write('Settings/SceneSettings.asset.d/hairsalon.json', '', {'items': [record]})
    write_city_door()


if __name__ == '__main__':
    main(Path(sys.argv[1]))
