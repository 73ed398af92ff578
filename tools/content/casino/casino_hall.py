"""The casino: its door in the city, its hall, and the scenes of its tables."""
import casino_blackjack
import casino_horses
import casino_roulette
import casino_wheel
from casino_frame import *
from casino_models import FELT, bowl, card as card_shape, chip, mesh, rotor, write_meshes, write_sounds
from shapes import box, turn
from world import sites
from world.meshes import new_shape
from world.signs import sign

OUTPUT = 'casino'
HALL_ID = 'SceneSettings.Minigame_Casino'
ORIGIN, WIDTH, DEPTH, HEIGHT = (300, 20, 300), 26, 18, 7
MARKER = {'m_EffectBlueprint': 'Assets/templates/effects/teleport_marker.blueprint.json', 'm_EffectDistance': 25}
# Sign, scene, text of the prompt, icon
GAMES = [
    ('ROULETTE', 'SceneSettings.Roulette', 81005, 'RouletteMoney'),
    ('BLACKJACK', 'SceneSettings.BlackJack', 11100, 'BlackJackMoney'),
    ('HORSES', 'SceneSettings.HorsesRace', 81006, 'HorseRaceMoney'),
    ('SLOTS', 'SceneSettings.Slots', 81008, 'SuitsSlotMoney'),
]


def teleport(name, at, yaw, title, icon, scene=None, **components):
    fields = {**MARKER, 'm_PlaceID': name, 'titleID': title, 'icon': sprite(f'goods/{icon}'), 'interactionDistance': 2}
    kind = (
        {'TeleportToMinigameInteractiveObject': {**fields, 'm_SceneID': scene}}
        if scene
        else {'ReturnToCityInteractiveObject': fields}
    )
    return fx.node(name, kind | components, at=at, rotation=(0, yaw, 0))


def showpiece(caption):
    """What stands on a table."""
    if caption == 'ROULETTE':
        return new_shape().add(bowl().add(rotor()), scale=0.3)
    if caption == 'BLACKJACK':
        return (
            new_shape()
            .add(card_shape('A', 'Spades'), (-0.25, 0.01, 0), scale=0.6)
            .add(card_shape('K', 'Hearts'), (0.25, 0.01, 0), scale=0.6)
        )
    if caption == 'HORSES':
        return box((2.6, 1.3, 0.1), (0, 0.1, 0.6), 'ink').add(
            box((2.4, 1.1, 0.02), (0, 0.2, 0.54), 'leaf', material='LampGreen')
        )
    return box((1.6, 1.3, 0.8), color='red', bevel=0.08).add(
        box((1.2, 0.5, 0.02), (0, 0.55, -0.41), 'white', material='LampWhite')
    )


def hall():
    shape, solids, teleports = new_shape(), [], []
    x0, y0, z0 = ORIGIN

    def block(size, at, color, layer='NotClimb'):
        shape.add(box(size, at, color))
        solids.append(solid('solid', size, at, (0, size[1] / 2, 0), layer=layer))

    block((WIDTH, 1, DEPTH), (0, -1, 0), 'red*0.2', 'Ground')
    block((WIDTH, 1, DEPTH), (0, HEIGHT, 0), 'plum')
    for hand in (-1, 1):
        block((WIDTH, HEIGHT, 1), (0, 0, hand * DEPTH / 2), 'plum')
        block((1, HEIGHT, DEPTH), (hand * WIDTH / 2, 0, 0), 'plum')
        shape.add(box((WIDTH, 0.12, 1.1), (0, 5, hand * DEPTH / 2), 'amber', material='LampAmber'))
    shape.add(box((3, 3, 1.1), (0, 0, -DEPTH / 2), 'bark')).add(sign('EXIT', 'moss', 3, 0.4), (0, 3.2, 0.6 - DEPTH / 2))
    for i, (caption, scene, title, icon) in enumerate(GAMES):
        x = (i + 0.5 - len(GAMES) / 2) * 6
        block((3.4, 0.85, 1.9), (x, 0, 5.5), 'bark')
        shape.add(box((3.1, 0.03, 1.6), (x, 0.85, 5.5), FELT)).add(showpiece(caption), (x, 0.88, 5.5))
        shape.add(chip(0.12, 0.15, 'red'), (x + 1.2, 0.88, 5)).add(
            sign(caption, 'navy', 5, 0.55), (x, 3, DEPTH / 2 - 0.6), turn(y=180)
        )
        solids.append(fx.light('flash', 3, 10, at=(x, 4, 3)))
        teleports.append(teleport(caption.title(), (x0 + x, y0, z0 + 3.4), 180, title, icon, scene))
    teleports.append(teleport('Exit', (x0, y0, z0 - 7.3), 0, 81007, 'Money'))
    hud = screen({}, CasinoGameView={}, CasinoGameViewController={})
    gui = node(base='frame/GameGUI', changes={'screens': {'children': {'casino': hud}}})
    start = fx.node('start', {'PlayerAgentSpawnPoint': {'m_Type': 'Main'}}, at=(x0, y0 + 0.01, z0 - 3))
    managers = {
        'CityPlayerSpawner': None,
        'MiniGamePlayerSpawner': {},
        'CasinoManager': {},
        'MiniGameService': {'miniGameConfig': {'sceneType': 'CasinoMiniGame'}},
    }
    root = fx.effect(
        gui_provider('Casino', gui),
        components={'CityGameScene': None, 'MiniGameScene': {}},
        base=template('frame/GameScene'),
        changes={'director': {'components': managers, 'children': fx.children(start, teleports)}},
    )
    room = fx.node('hall', None, solids, base=mesh('Hall', shape), at=ORIGIN)
    return scene_record(
        HALL_ID,
        'Casino',
        'CasinoMiniGame',
        {'scene': root, 'input': node(base='input/Input'), 'sun': node(base='city/Sky'), **fx.children(room)},
    )


def main(out):
    records = [hall(), casino_roulette.write(), casino_blackjack.write(), casino_horses.write()]
    fx.write('Settings/SceneSettings.asset.d/casino.json', '', {'items': records})
    site = sites.SITES['casino']
    door = teleport(
        'casinoDoor',
        site.door,
        site.yaw,
        81000,
        'RouletteMoney',
        HALL_ID,
        MapIcon={'m_icon': sprite('map/icons/Casino')},
    )
    fx.write(
        'scenes/SmallCity (Simple).scene.json.d/casino.json',
        '',
        {'objects': {'scene': {'changes': {'director': {'children': fx.children(door)}}}}},
    )
    fx.write('layers.json.d/casino.json', '', {'tags': ['betObject', 'betChip', 'payPos']})
    casino_wheel.write()
    write_meshes(out)
    write_sounds()


if __name__ == '__main__':
    main(Path(sys.argv[1]))
