"""What the scenes of the casino's tables share."""
import fx
from gui.widgets import *

CHIP_SOUND, WIN_SOUND = 'Assets/Resources/Roulette/chip.ogg', 'Assets/Resources/Roulette/win.ogg'
CANVAS_UNITS = 100  # of a table's canvas in one unit of the world


def refs(component, *ids):
    return {name: f'#{name}/{component}' if component else f'#{name}' for name in ids}


def calls(target, event='Clicked', **argument):
    return {'on': {event: [{'call': target, **argument}]}}


def centred(size, at, text='', font=24, anchor='center', **more):
    return label(place(size, at, anchor), text, font, 'MiddleCenter', **more)


def named(name, made):
    return {**made, 'name': name}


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
    return named(name, node(place((1280, 720)), children, Canvas={'m_Order': -1}, CanvasScaler={}))


def world_canvas(children, units=CANVAS_UNITS):
    """Lies on the felt; its y runs along the world's z."""
    made = node(place((10, 10), (0, 0.06)), children, Canvas={'m_Mode': 'World'})
    return {**made, 'name': 'worldCanvas', 'rotation': [90, 0, 0], 'scale': [1 / units] * 3}


def gui_provider(name, gui):
    gui = {**gui, 'components': {'ViewsManager': {'defaultViewType': f'{name}Game'}}}
    address = fx.save(f'casino/{name}GUI', '', gui)
    return fx.node(
        'gui', {'GameGUISceneProvider': {'gameGUITypes': [{'GameTitle': 'Vandrel', 'GUIBlueprint': address}]}}
    )


def table_gui(view, children, fields, components):
    control = {
        'icon': '#chipIcon/Image',
        'currencyValue': '#chipCount/Text',
        'currencyExchangeButton': '#exchange/Button',
    }
    balance = {
        'chipIcon': image(place((44, 44), (32, 0), 'left'), 'goods/Money'),
        'chipCount': centred((130, 44), (0, 0), '0', 26, bold=True),
        'exchange': icon_button('exchange', place((52, 52), (-32, 0), 'right'), 'ui/Plus'),
    }
    parts = {
        'balance': card(place((250, 62), (145, -44), 'top-left'), balance, CurrencyExchangeMoneyControl=control),
        'exitButton': icon_button('exit', place((62, 62), (-50, -44), 'top-right'), 'ui/Cross'),
    }
    fields = {
        'exitButton': '#exitButton/Button',
        'currencyExchangeMoneyControl': '#balance/CurrencyExchangeMoneyControl',
        **fields,
    }
    screens = {
        'table': screen(parts | children, **{view: fields, f'{view}Controller': {}}, **components),
        'currencyExchange': node(base='gui/shop/CurrencyExchange'),
    }
    return node(
        base='gui/Frame',
        changes={'screens': {'children': screens}, 'shared': {'children': {'news': node(base='gui/News')}}},
    )


def table_scene(game, currency, managers, objects, screen_children=None, screen_fields=None, **screen_components):
    """Writes the scene of a game and answers its record for the scene settings."""
    name, kind = f'{game}CasinoMiniGame', f'{game}MiniGame'
    director = {
        'GameplayDirector': {},
        'InputLockerManager': {},
        'OwnedItemsManager': {},
        'CollectServices': {},
        'AchievementsManager': {},
        'CurrencyExchangeManager': {
            'currencyExchangeManagerSettings': 'Assets/Settings/CurrencyExchangeManagerSettings.asset'
        },
        'MiniGameService': {'miniGameConfig': {'currencyType': currency, 'sceneType': kind}},
        'CurrencyMoneyGameProvider': {},
        **managers,
    }
    ears = fx.node('ears', {'AudioListener': {}, 'CameraSounds': {}}, fx.node('Sounds', flat_sound()))
    root = fx.effect(
        fx.node('loader', base=template('frame/SceneLoadManager')),
        gui_provider(game, table_gui(f'{name}View', screen_children or {}, screen_fields or {}, screen_components)),
        fx.node('director', director, fx.node('hints', base=template('input/Hints')), ears),
        components={'MiniGameScene': {}},
    )
    shared = {
        'scene': root,
        'input': node(base='input/Input'),
        'sun': {'base': template('city/Sky'), 'rotation': [65, 20, 0]},
    }
    return scene_record(f'SceneSettings.{game}', name, kind, shared | objects)


def scene_record(id, name, kind, objects):
    address = fx.write(f'scenes/{name}.scene.json', '', {'objects': objects})
    return {'id': id, 'sceneReference': address, 'sceneName': name, 'sceneType': kind, 'nameID': 81000}


def objects_of(*layers, names=None):
    """By id; `names` gives those objects their names that the code looks up."""
    made = fx.children(*layers)
    return made | {id: named(name, made[id]) for id, name in (names or {}).items()}
