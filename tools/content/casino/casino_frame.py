"""What the scenes of the casino's tables share."""
import fx
from gui.widgets import *

CHIP_SOUND, WIN_SOUND = 'Assets/Resources/Roulette/chip.ogg', 'Assets/Resources/Roulette/win.ogg'
WIDENS = {'GetResolutionCamera': {}}  # on screens narrower than 18:9, to keep the whole table in view

# The screen offers as many chips as one purchase may have: enough for an evening, not all that somebody owns.
EXCHANGE = {
    'currencyExchangeManagerSettings': 'Assets/Settings/CurrencyExchangeManagerSettings.asset',
    'maxQuantity': 500,
}
CANVAS_UNITS = 100  # of a table's canvas in one unit of the world


def refs(component, *ids):
    return {name: f'#{name}/{component}' if component else f'#{name}' for name in ids}


def calls(target, event='Clicked', **argument):
    return {'on': {event: [{'call': target, **argument}]}}


def centred(size, at, text='', font=24, anchor='center', **more):
    return label(place(size, at, anchor), text, font, 'MiddleCenter', **more)


def named(name, made):
    return {**made, 'name': name}


def croupier(at, scale):
    """Stands behind a table; the large cards of a table need a large one."""
    gestures = {'Animator': {'m_Controller': 'Assets/casino/guest.json'}, 'RandomAnim': {'animParams': [0, 1, 2, 3]}}
    return fx.node(
        'croupier', gestures, base='Assets/meshes/citizen_d.glb', at=at, rotation=(0, 180, 0), scale=[scale] * 3
    )


def flat_sound(clip=None, **more):
    return {
        'AudioSource': {'m_PlaysByItself': False, 'm_SpatialBlend': 0, **({'m_Clip': clip} if clip else {}), **more}
    }


def solid(name, size, at=None, centre=(0, 0, 0), components=None, is_trigger=False, **more):
    hull = {'m_Size': list(size), 'm_Center': list(centre), 'm_IsTrigger': is_trigger}
    return fx.node(name, {'BoxCollider': hull, **(components or {})}, at=at, **more)


def camera(name, at, pitch, components=None, active=True, **lens):
    lens = {'m_Near': 1, 'm_Far': 120, 'm_FieldOfView': 40, 'm_HasShadows': False, **lens}
    return fx.node(
        name, {'Camera': lens, **(components or {})}, at=at, rotation=(pitch, 0, 0), tag='MainCamera', active=active
    )


def overlay_canvas(children, name='overlayCanvas'):
    safe = {f'{name}Safe': node(place(), children, SafeArea={})}
    return named(name, node(place((1280, 720)), safe, Canvas={'m_Order': -1}, CanvasScaler={}, CanvasGroup={}))


def world_canvas(children, units=CANVAS_UNITS, **components):
    """Lies on the felt; its y runs along the world's z."""
    made = node(place((10, 10), (0, 0.06)), children, Canvas={'m_Mode': 'World'}, **components)
    return {**made, 'name': 'worldCanvas', 'rotation': [90, 0, 0], 'scale': [1 / units] * 3}


def action_button(key, rect, text, action, primary=False, size=24, **button_fields):
    """A button of a table, with the key that also presses it shown above it. The gamepad has a cursor, not a focus."""
    cap = {f'{key}Key': key_cap(action, (15, 18), 'top')}
    return button(
        rect, text, primary, size, cap, Button=NO_FOCUS | button_fields, BindButton={'InputActionName': action}
    )


def save_gui(name, gui, first_screen):
    components = {**gui.get('components', {}), 'ViewsManager': {'defaultViewType': first_screen}}
    return fx.save(f'casino/{name}GUI', '', {**gui, 'components': components})


def chip_balance():
    control = {
        'icon': '#chipIcon/Image',
        'currencyValue': '#chipCount/Text',
        'currencyExchangeButton': '#exchange/Button',
    }
    more = {'Button': NO_FOCUS, 'BindButton': {'InputActionName': 'Plus'}}
    parts = {
        'chipIcon': image(place((44, 44), (32, 0), 'left'), 'goods/Money'),
        'chipCount': centred((130, 44), (-4, 0), '0', 26, bold=True),
        'exchange': icon_button('exchange', place((76, 76), (-42, 0), 'right'), 'ui/Plus', **more),
        'exchangeKey': key_cap('Plus', (38, 0), 'right'),
    }
    return card(place((276, 80), (158, -52), 'top-left'), parts, CurrencyExchangeMoneyControl=control)


def table_gui(view, children, fields, has_chips, news):
    cursor = image(
        place((48, 48), anchor='bottom-left', pivot='bottom-left'),
        'ui/Ring',
        WHITE,
        {
            'cursorEdge': image(place((18, 18)), 'ui/Dot', [0, 0, 0, 1]),
            'cursorDot': image(place((11, 11)), 'ui/Dot', AMBER),
            'cursorMoves': key_cap('Joystick', (-4, 0), 'left'),
            'cursorPresses': key_cap('Yes', (34, 0), 'right'),
        },
        GamepadJoystickTarget={'speed': 560},
    )
    parts = {
        'exitButton': icon_button('exit', place((76, 76), (-52, -52), 'top-right'), 'ui/Cross', Button=NO_FOCUS),
        'exitKey': node(
            place(), {'key': key_cap('No', (-38, -106), 'top-right')}, ControllerElement={'controllers': ['Gamepad']}
        ),
        **children,
        'cursorArea': node(place(), {'cursor': cursor}, ControllerElement={'controllers': ['Gamepad']}),
    }
    fields = {'exitButton': '#exitButton/Button', **fields}
    shared = {
        'news': node(base='gui/News', changes=news),
        'pauseButton': touch_button('Pause', 'gui/icons/Pause', (-144, -52), 76, 'top-right', 0.5),
    }
    if has_chips:
        shared['balance'] = chip_balance()  # stays beside the exchange
        fields['currencyExchangeMoneyControl'] = '#balance/CurrencyExchangeMoneyControl'
    screens = {
        'table': screen(parts, **{view: fields, f'{view}Controller': {}}),
        'currencyExchange': node(base='gui/shop/CurrencyExchange'),
        'pause': node(
            base='gui/menus/Pause',
            changes=dict.fromkeys(('shop', 'buttonProgressTracker', 'options'), {'active': False}),
        ),
        'musicSelection': node(base='gui/menus/Music'),
        'playersGuide': node(base='gui/menus/PlayersGuide'),
    }
    return node(
        base='gui/Frame',
        changes={'screens': {'children': screens}, 'shared': {'children': shared}},
        SharedGui={'pauseButton': {'m_platformElement': '#pauseButton/PlatformElement'}},
    )


def table_scene(
    game, currency, managers, objects, screen_children=None, screen_fields=None, variant='', news=NEWS_ABOVE
):
    """Writes the scene of a game and answers its record for the scene settings.

    A table without a currency shows no chips. A scene's kind follows from its file's name, so a variant lies in a folder.
    """
    name, kind = f'{game}CasinoMiniGame', f'{game}MiniGame'
    director = {
        'GameplayDirector': {},
        'InputLockerManager': {},
        'OwnedItemsManager': {},
        'CollectServices': {},
        'AchievementsManager': {},
        **managers,
    }
    if currency:
        director |= {
            'CurrencyExchangeManager': EXCHANGE,
            'MiniGameService': {'miniGameConfig': {'currencyType': currency, 'sceneType': kind}},
            'CurrencyMoneyGameProvider': {},
        }
    ears = fx.node(
        'ears', {'AudioListener': {}, 'AudioVolumeManager': {}, 'CameraSounds': {}}, fx.node('Sounds', flat_sound())
    )
    gui = table_gui(f'{name}View', screen_children or {}, screen_fields or {}, bool(currency), news)
    root = fx.effect(
        fx.node('loader', base=template('frame/SceneLoadManager')),
        # In the scene's file: the key hints on the table's own canvases need it from the start.
        fx.node('gui', base=save_gui(variant + game, gui, f'{game}Game')),
        fx.node('director', director, fx.node('hints', base=template('input/Hints')), ears),
        components={'MiniGameScene': {}},
    )
    shared = {
        'scene': root,
        'input': node(base='input/Input'),
        'sun': {'base': template('city/Sky'), 'rotation': [65, 20, 0]},
    }
    return scene_record(f'SceneSettings.{variant}{game}', name, kind, shared | objects, variant.lower())


def scene_record(id, name, kind, objects, folder=''):
    address = fx.write(Path('scenes', folder, f'{name}.scene.json').as_posix(), '', {'objects': objects})
    return {'id': id, 'sceneReference': address, 'sceneName': name, 'sceneType': kind, 'nameID': 81000}


def objects_of(*layers, names=None):
    """By id; `names` gives those objects their names that the code looks up."""
    made = fx.children(*layers)
    return made | {id: named(name, made[id]) for id, name in (names or {}).items()}
