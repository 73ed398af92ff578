"""What the slot scene's games, popups and lobby share."""
import fx
from gui.widgets import *

FELT, CABINET, REEL, INK = [0.13, 0.07, 0.2, 1], [0.3, 0.1, 0.22, 1], [0.96, 0.94, 0.88, 1], [0.08, 0.06, 0.12, 1]
CHIP = 'goods/SuitsSlotMoney'


def own(made, **components):
    """Adds components of the slot machine's namespace to an object."""
    if 'ButtonClickSound' in components:
        heard_once(made)  # the machine has a volume of its own
    made.setdefault('components', {}).update({f'App::Slots::{name}': fields for name, fields in components.items()})
    return made


def named(name, made):
    return {'name': name, **made}


def picture(name):
    return f'slots/pictures/{name}'


def sound(name):
    return f'Assets/slots/sounds/{name}.ogg'


def part(name, root):
    return fx.save(f'slots/{name}', '', root)


def text(size, at, value='', font=24, anchor='center', **more):
    return label(place(size, at, anchor), value, font, 'MiddleCenter', **more)


def clicks(call, *argument):
    """The fields of a button that calls an operation."""
    return {'on': {'Clicked': [{'call': call, **({'argument': argument[0]} if argument else {})}]}}


def ref(name, component):
    return f'#{name}/App::Slots::{component}'


def push(rect, caption, call, *argument, **more):
    return own(button(rect, caption, Button=clicks(call, *argument), **more), ButtonClickSound={})


def push_icon(key, rect, icon, call):
    return own(icon_button(key, rect, icon, Button=clicks(call)), ButtonClickSound={})


def lamps(key, points, size=12, **fields):
    bulbs = {
        f'{key}{i}': image(place((size, size), [round(v, 1) for v in at]), 'ui/Dot', [0.5, 0.36, 0.2, 1])
        for i, at in enumerate(points)
    }
    return own(node(place((0, 0)), bulbs), LampsController={'lampOn': sprite(picture('Glow')), **fields})


def fountain(at):
    coin = part('Coin', image(place((40, 40)), CHIP))
    fields = {
        'coinBlueprint': [coin],
        'coinsCount': 14,
        'radius': 12,
        'maxDelay': 0.4,
        'lifeTime': 1.8,
        'gravity': 1100,
    }
    return own(node(place((0, 0), at)), CoinProcAnim={**fields, 'V01': [-220, 280, 0], 'V02': [220, 560, 0]})


def selectable(key):
    """The children and the button of something that is no kit button, but shows when keys have selected it."""
    return {f'{key}Frame': node(base='ui/Selection')}, {'m_SelectionMark': f'#{key}Frame'}


def key(name, rect, caption, **fields):
    """A button that the touch pad presses, and the fields of its component."""
    frame, button_fields = selectable(name)
    made = image(rect, picture('KeyOff'), children=frame | caption, keep_aspect=False, Button=button_fields)
    return made, {'normalSprite': sprite(picture('KeyOff')), 'pressedSprite': sprite(picture('KeyOn')), **fields}


def grows(scale_type='CenterXY'):
    return {'inAnim': 'Scale', 'inScaleAnim': {'time': 0.25, 'scaleType': scale_type}, 'inEase': 'OutBack'}


def slides(outside, stands='AsIs'):
    move = {'toPosition': outside, 'time': 0.25, 'useMask': True}
    options = {'inAnim': 'Move', 'outAnim': 'Move', 'inMoveAnim': move, 'outMoveAnim': move}
    return {**options, 'inEase': 'OutCubic', 'outEase': 'InCubic', 'instantiatePosition': stands}


def cross(component):
    return push_icon('close', place((76, 76), (-44, -42), 'top-right'), 'ui/Cross', ref('', component) + '.Dismiss')


def popup(name, size, children, has_close=False, options=None, dim=0.55, base='ui/Panel', **components):
    """A window over a veil. The first component is the popup's class."""
    if has_close:
        children = {**children, 'close': cross(next(iter(components)))}
    parts = {
        'veil': image(place(), None, [0.03, 0.02, 0.06, dim], hit=True, keep_aspect=False),
        'area': node(place(), {'panel': node(place(size), children, base=base)}),
    }
    fader = {
        'backGround': '#veil/RectTransform',
        'guiMask': '#area/RectTransform',
        'guiPanel': '#panel/RectTransform',
        'winOptions': grows() if options is None else options,
    }
    root = node(place(), parts, CanvasGroup={})
    return part(f'popups/{name}', own(root, GuiFader_v2=fader, SuitSlotPopUpLocalization={}, **components))


def title(text_id, width=480):
    return text((width, 56), (0, -48), text_id, 36, 'top', color=AMBER, bold=True)


def heading(name, width=480):
    """Its text comes from the object's name."""
    return named(name, text((width, 56), (0, -48), font=36, anchor='top', color=AMBER, bold=True))
