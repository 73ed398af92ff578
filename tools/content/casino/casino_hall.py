"""The casino: its door in the city, its hall, and the scenes of its tables."""
import math

import casino_blackjack
import casino_horses
import casino_roulette
import casino_wheel
from casino_frame import *
from casino_models import FELT, bowl, card as card_shape, chip, flat, mesh, rotor, write_meshes, write_sounds
from shapes import blob, box, lathe, turn
from world import sites
from world.meshes import new_shape
from world.signs import sign

OUTPUT = 'casino'
HALL_ID = 'SceneSettings.Minigame_Casino'
ORIGIN, WIDTH, DEPTH, HEIGHT, WALL = (300, 20, 300), 26, 18, 7, 3.5
MARKER = {'m_EffectBlueprint': 'Assets/templates/effects/teleport_marker.blueprint.json', 'm_EffectDistance': 25}
# Sign, scene, text of the prompt, icon, place (x, z), and the yaw at which the table faces its players
GAMES = [
    ('ROULETTE', 'SceneSettings.Roulette', 81005, 'RouletteMoney', (-9, 5.5), 180),
    ('BLACKJACK', 'SceneSettings.BlackJack', 11100, 'BlackJackMoney', (-3, 5.5), 180),
    ('HORSES', 'SceneSettings.HorsesRace', 81006, 'HorseRaceMoney', (3, 5.5), 180),
    ('SLOTS', 'SceneSettings.Slots', 81008, 'SuitsSlotMoney', (9, 5.5), 180),
    ('SINGLE ZERO', 'SceneSettings.EuropeanRoulette', 90500, 'RouletteMoney', (-9.5, -1), 90),
    ('PRACTICE', 'SceneSettings.PracticeBlackJack', 90501, 'BlackJackMoney', (9.5, -1), 270),
]
# Size and place of what stands high on a table, seen from the players
TALL = {'HORSES': ((2.6, 1.3, 0.1), (0, 0.98, 0.6)), 'SLOTS': ((1.5, 1.7, 0.8), (0, 0.88, 0))}
# Figure, x, z, yaw, and the texts of who has a word for the hero: a croupier behind each table that needs one, then the guests
PEOPLE = [
    ('k', -9, 7, 180),
    ('d', -3, 7, 180),
    ('f', -11, -1, 90),
    ('b', 11, -1, 270),
    ('c', -6.6, 5.4, 270, 81009),
    ('g', 5.4, 5.2, 290, 81009),
    ('h', 8.2, -5.9, 130),
    ('e', 9.3, -6.1, 230, 81010, 81011),
]
IDLES = ('explain', 'nod_yes', 'say_no', 'cheer')
LUCK_SKILL, LUCK_TEXT = 'Skill.Luck', 90502
# More money behind locks, and more of each win. The latter small: blackjack already returns 100.7 % to the best play.
LUCK_PERCENTS = (10, 0.25), (20, 0.5), (30, 0.75)


def teleport(name, at, yaw, title, icon, scene=None, reach=2.5, **components):
    fields = {
        **MARKER,
        'm_PlaceID': name,
        'titleID': title,
        'icon': sprite(icon if '/' in icon else f'goods/{icon}'),
        'interactionDistance': reach,
    }
    kind = (
        {'TeleportToMinigameInteractiveObject': {**fields, 'm_SceneID': scene}}
        if scene
        else {'ReturnToCityInteractiveObject': fields}
    )
    return fx.node(name, kind | components, at=at, rotation=(0, yaw, 0))


def showpiece(caption):
    """What stands on a table."""
    if caption in ('ROULETTE', 'SINGLE ZERO'):
        return new_shape().add(bowl().add(rotor('American')), scale=0.3)
    if caption in ('BLACKJACK', 'PRACTICE'):
        return (
            new_shape()
            .add(card_shape('A', 'Spades'), (-0.25, 0.01, 0), scale=0.6)
            .add(card_shape('K', 'Hearts'), (0.25, 0.01, 0), scale=0.6)
        )
    return race_screen() if caption == 'HORSES' else slot_machine()


def race_screen():
    """Shows three horses on their way to the finish."""
    screen = box((2.6, 1.3, 0.1), (0, 0.1, 0.6), 'ink').add(box((2.4, 1.1, 0.02), (0, 0.2, 0.54), 'leaf'))
    for lane, (x, color) in enumerate(((-0.1, 'ink'), (0.35, 'white'), (0.1, 'bark'))):
        y = 0.3 + 0.33 * lane
        screen.add(box((2.4, 0.26, 0.02), (0, y, 0.53), 'sand'))
        for size, at in (
            ((0.3, 0.08), (0, 0.1)),
            ((0.06, 0.14), (0.15, 0.14)),
            ((0.12, 0.05), (0.2, 0.24)),
            ((0.03, 0.12), (-0.12, 0)),
            ((0.03, 0.12), (0.1, 0)),
        ):
            screen.add(box((*size, 0.02), (x + at[0], y + at[1], 0.515), color))
    for i in range(10):
        screen.add(box((0.06, 0.11, 0.02), (0.95 + i % 2 * 0.06, 0.2 + 0.11 * i, 0.51), 'white'))
        screen.add(box((0.06, 0.11, 0.02), (1.01 - i % 2 * 0.06, 0.2 + 0.11 * i, 0.51), 'ink'))
    return screen


def slot_machine():
    shape = box((1.5, 1.5, 0.8), color='red', bevel=0.08).add(box((1.5, 0.22, 0.6), (0, 1.5, 0), 'amber', bevel=0.05))
    shape.add(box((1.3, 0.6, 0.04), (0, 0.62, -0.4), 'ink')).add(box((0.9, 0.1, 0.3), (0, 0.15, -0.5), 'amber'))
    for x in (-0.4, 0, 0.4):
        shape.add(box((0.34, 0.5, 0.04), (x, 0.67, -0.42), 'white'))
        shape.add(box((0.2, 0.05, 0.02), (x, 1.02, -0.45), 'red'))
        shape.add(box((0.05, 0.25, 0.02), color='red'), (x + 0.03, 0.79, -0.45), turn(z=-18))
        shape.add(blob((0.09, 0.09, 0.09), (x, 1.61, -0.3), 'white', rough=0))
    shape.add(lathe([(0.03, 0.5), (0.03, 1.2)], 6, 'steel', (0.88, 0, 0)))
    return shape.add(box((0.16, 0.08, 0.08), (0.8, 0.5, 0), 'steel')).add(
        blob((0.09, 0.09, 0.09), (0.88, 1.25, 0), 'amber', rough=0)
    )


def gaming_table(caption):
    """With its stools and its sign on the wall behind it. The players stand towards -z."""
    shape = box((3.4, 0.85, 1.9), color='bark', bevel=0.08).add(box((3.1, 0.03, 1.6), (0, 0.85, 0), FELT))
    shape.add(showpiece(caption), (0, 0.88, 0)).add(box((5, 0.012, 5.4), (0, 0, -0.5), 'navy*0.45'))
    for i, color in enumerate(('red', 'blue', 'leaf')):
        shape.add(chip(0.09, 0.06 + 0.05 * i, color), (1.3 - 0.2 * i, 0.88, -0.55))
    for x in (-1.3, 1.3):
        shape.add(
            lathe([(0.22, 0), (0.04, 0.05), (0.04, 0.58, 'red'), (0.22, 0.6), (0.22, 0.7)], 10, 'amber', (x, 0, -1.4))
        )
    shape.add(box((0.03, HEIGHT - 4.6, 0.03), (0, 4.6, 0), 'ink'))
    shape.add(lathe([(0.7, 4.3), (0.15, 4.65)], 12, 'moss')).add(
        lathe([(0.6, 4.27), (0.6, 4.3)], 12, 'white', material='LampWhite')
    )
    return shape.add(sign(caption, 'navy', 5, 0.55), (0, 3, 2.9), turn(y=180))


def furnishings(shape, block, solids):
    """Carpet, panelling, pillars, plants and the bar."""
    column = mesh('Pillar', lathe([(0.5, 0), (0.5, 0.3), (0.34, 0.4), (0.34, HEIGHT)], 10, 'cream'))
    pillar = {'BoxCollider': {'m_Size': [0.9, HEIGHT, 0.9], 'm_Center': [0, HEIGHT / 2, 0], 'm_Sight': 'Fades'}}
    for x in range(-12, 13, 2):
        for z in range(-8, 9, 2):
            diamond = [(x + dx * 0.55, z + dz * 0.55) for dx, dz in ((0, 1), (1, 0), (0, -1), (-1, 0))]
            flat(shape, diamond, 0.005, 'amber*0.35' if (x + z) % 4 else 'red*0.1')
    for hand in (-1, 1):
        for size, at in ((WIDTH, 1.1), (0, hand * DEPTH / 2)), ((1.1, DEPTH), (hand * WIDTH / 2, 0)):
            shape.add(box((size[0], 1.2, size[1]), (at[0], 0, at[1]), 'bark*0.7'))
            shape.add(box((size[0], 0.12, size[1]), (at[0], 5, at[1]), 'amber', material='LampAmber'))
        for x in (-12.2, -6, 0, 6, 12.2):
            if x or hand > 0:
                solids.append(fx.node('pillar', pillar, base=column, at=(x, 0, hand * 8.4), layer='NotClimb'))
        # Beside the pillars: the camera of who stands at the exit keeps clear of them
        block((0.7, 0.7, 0.7), (hand * 5, 0, -7.9), 'amber*0.7')
        shape.add(blob((0.45, 0.7, 0.45), (hand * 5, 1.3, -7.9)))
    block((5, 1.1, 0.8), (8.8, 0, -7), 'wood')
    shape.add(box((5.2, 0.08, 1), (8.8, 1.1, -7), 'bark')).add(box((5, 0.06, 0.06), (8.8, 0.2, -6.5), 'amber'))
    for i in range(4):
        shape.add(box((1.05, 0.75, 0.06), (7 + 1.2 * i, 0.25, -6.6), 'bark*1.3'))
    for shelf in (1.5, 2.2):
        shape.add(box((4.6, 0.06, 0.3), (9, shelf, -8.35), 'white', material='LampBlue'))
        for i in range(11):
            color = ('leaf', 'amber', 'coral', 'sky')[i % 4]
            shape.add(lathe([(0.07, 0), (0.07, 0.25), (0.02, 0.42)], 6, color, (7 + 0.4 * i, shelf + 0.06, -8.35)))
    block((4, 0.45, 0.9), (-9, 0, -7.9), 'red*0.7')
    shape.add(box((4, 1.1, 0.25), (-9, 0, -8.3), 'red*0.6', bevel=0.08))


def people():
    """They listen, and after each round of that make one gesture."""
    back = [{'to': 'Default', 'exitTime': 0.95}]
    listening = {
        'name': 'Default',
        'motion': {'clip': 'Assets/clips/life.glb#listen'},
        'behaviours': [{'type': 'AnimationBehaviour'}],
        'transitions': [{'to': clip, 'when': [f'RandomIdle == {i}'], 'exitTime': 0.95} for i, clip in enumerate(IDLES)],
    }
    gestures = [
        {'name': clip, 'motion': {'clip': f'Assets/clips/life.glb#{clip}'}, 'transitions': back} for clip in IDLES
    ]
    controller = {
        'type': 'AnimatorController',
        'parameters': [{'name': 'RandomIdle', 'kind': 'Integer'}],
        'layers': [{'name': 'Base Layer', 'machine': {'initial': 'Default', 'states': [listening, *gestures]}}],
    }
    components = {
        'Animator': {'m_Controller': fx.write('casino/guest.json', '', controller)},
        'RandomAnim': {'animParams': list(range(len(IDLES)))},
        'CapsuleCollider': {'m_Radius': 0.3, 'm_Height': 1.8, 'm_Center': [0, 0.9, 0], 'm_Sight': 'Ignored'},
        'GivesWay': {},
    }
    return [
        fx.node(
            'guest',
            components | ({'Greeter': {'m_Count': 0, 'm_More': says}} if says else {}),
            base=f'Assets/meshes/citizen_{figure}.glb',
            at=(x, 0, z),
            rotation=(0, yaw, 0),
            layer='NotClimb',
        )
        for figure, x, z, yaw, *says in PEOPLE
    ]


def write_skill():
    levels = [
        {
            'Data': [
                {'Attribute': attribute, 'Value': value, 'IsPercentual': True}
                for attribute, value in zip(('LockpickingReward', 'GamblingWinReward'), percents)
            ]
        }
        for percents in LUCK_PERCENTS
    ]
    skill = {
        'id': LUCK_SKILL,
        'icon': sprite('goods/RouletteMoney'),
        'nameID': LUCK_TEXT,
        'descriptionID': LUCK_TEXT + 1,
        'levels': levels,
    }
    fx.write('Settings/SkillSettings.asset.d/casino.json', '', {'items': [skill]})
    fx.write('Settings/Vandrel.asset.d/casino.json', '', {'skills': {'skills': [{'skillID': LUCK_SKILL}]}})


def hall():
    shape, solids, teleports = new_shape(), [], []
    x0, y0, z0 = ORIGIN

    def block(size, at, color, layer='NotClimb'):
        shape.add(box(size, at, color))
        solids.append(solid('solid', size, at, (0, size[1] / 2, 0), layer=layer))

    # The camera steps into thick walls, and sees all of who stands with his back to one
    beyond = WALL - 1
    block((WIDTH + 2 * beyond, 1, DEPTH + 2 * beyond), (0, -1, 0), 'red*0.2', 'Ground')
    block((WIDTH + 2 * beyond, 1, DEPTH + 2 * beyond), (0, HEIGHT, 0), 'plum')
    for hand in (-1, 1):
        block((WIDTH + 2 * beyond, HEIGHT, WALL), (0, 0, hand * (DEPTH + beyond) / 2), 'plum')
        block((WALL, HEIGHT, DEPTH + 2 * beyond), (hand * (WIDTH + beyond) / 2, 0, 0), 'plum')
        # What it sees along them from within, far enough away for its clip plane
        shape.add(box((60, 14, 0.2), (0, 0, hand * 30), 'plum')).add(box((0.2, 14, 60), (hand * 30, 0, 0), 'plum'))
    shape.add(box((60, 0.1, 60), (0, -1.1, 0), 'red*0.2'))
    furnishings(shape, block, solids)
    shape.add(box((3, 3, 1.2), (0, 0, -DEPTH / 2), 'bark')).add(sign('EXIT', 'moss', 3, 0.4), (0, 3.2, 0.6 - DEPTH / 2))
    for side in (-1, 1):
        for size, x, y, color in (
            ((1.34, 2.8, 0.1), 0.7, 0, 'wood'),
            ((0.9, 1.3, 0.14), 0.7, 1.2, 'navy*0.6'),
            ((0.07, 0.5, 0.24), 0.14, 1, 'amber'),
        ):
            shape.add(box(size, (side * x, y, 0.6 - DEPTH / 2), color))
    for caption, y in ('CHANGE YOUR CHIPS', 3.6), ('BEFORE YOU GO', 3.15):
        shape.add(sign(caption, 'navy', 3, 0.25), (-3.8, y, 0.6 - DEPTH / 2))
    for caption, scene, title, icon, (x, z), yaw in GAMES:
        ahead = (math.sin(math.radians(yaw)), math.cos(math.radians(yaw)))
        shape.add(gaming_table(caption), (x, 0, z), turn(y=yaw + 180))
        solids.append(
            solid('solid', (3.4, 0.85, 1.9), (x, 0, z), (0, 0.425, 0), layer='NotClimb', rotation=(0, yaw, 0))
        )
        if caption in TALL:  # or the camera would stand in it
            size, at = TALL[caption]
            center = (at[0], at[1] + size[1] / 2, at[2])
            solids.append(solid('solid', size, (x, 0, z), center, layer='NotClimb', rotation=(0, yaw + 180, 0)))
        solids.append(fx.light('flash', 3, 10, at=(x + 2.5 * ahead[0], 4, z + 2.5 * ahead[1])))
        seat = (round(x0 + x + 2.1 * ahead[0], 2), y0, round(z0 + z + 2.1 * ahead[1], 2))
        # Who leaves the table still looks at it: with his back to it, the camera would stand in what is on it
        teleports.append(teleport(caption.title(), seat, yaw + 180, title, icon, scene))
    teleports.append(teleport('Exit', (x0, y0, z0 - 7.3), 0, 81007, 'ui/Back'))
    keys = {'UseHintBar': True, 'HintBarDefinitions': hints('Joystick', 'Sprint', 'Pause')}
    hud = screen({}, CasinoGameView=keys, CasinoGameViewController={})
    gui = node(base='frame/GameGUI', changes={'screens': {'children': {'casino': hud}}})
    by_title = {'GameTitle': 'Vandrel', 'GUIBlueprint': save_gui('Casino', gui, 'CasinoGame')}
    start = fx.node('start', {'PlayerAgentSpawnPoint': {'m_Type': 'Main'}}, at=(x0, y0 + 0.01, z0 - 3))
    managers = {
        'CityPlayerSpawner': None,
        'StartUpCheckerService': None,
        'MiniGamePlayerSpawner': {},
        'CasinoManager': {},
        'MiniGameService': {'miniGameConfig': {'sceneType': 'CasinoMiniGame'}},
    }
    root = fx.effect(
        fx.node('gui', {'GameGUISceneProvider': {'gameGUITypes': [by_title]}}),
        components={'CityGameScene': None, 'MiniGameScene': {}},
        base=template('frame/GameScene'),
        changes={'director': {'components': managers, 'children': fx.children(start, teleports)}},
    )
    room = fx.node('hall', None, solids, people(), base=mesh('Hall', shape), at=ORIGIN)
    return scene_record(
        HALL_ID,
        'Casino',
        'CasinoMiniGame',
        {'scene': root, 'input': node(base='input/Input'), 'sun': node(base='city/Sky'), **fx.children(room)},
    )


def main(out):
    records = [
        hall(),
        *map(casino_roulette.write, ('American', 'European')),
        *map(casino_blackjack.write, ('Qv', casino_blackjack.PRACTICE)),
        casino_horses.write(),
    ]
    fx.write('Settings/SceneSettings.asset.d/casino.json', '', {'items': records})
    site = sites.SITES['casino']
    door = teleport(
        'casinoDoor',
        site.door,
        site.yaw,
        81000,
        'RouletteMoney',
        HALL_ID,
        reach=4,
        MapIcon={'m_icon': sprite('map/icons/Casino')},
    )
    fx.write(
        'scenes/SmallCity (Simple).scene.json.d/casino.json',
        '',
        {'objects': {'scene': {'changes': {'director': {'children': fx.children(door)}}}}},
    )
    fx.write('layers.json.d/casino.json', '', {'tags': ['betObject', 'betChip', 'payPos']})
    casino_wheel.write()
    write_skill()
    write_meshes(out)
    write_sounds()


if __name__ == '__main__':
    main(Path(sys.argv[1]))
