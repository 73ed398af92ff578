"""What the slot scene's games, popups and lobby share."""
import fx
from gui.widgets import *

FELT, CABINET, REEL, INK = [0.13, 0.07, 0.2, 1], [0.3, 0.1, 0.22, 1], [0.96, 0.94, 0.88, 1], [0.08, 0.06, 0.12, 1]
CHIP = 'goods/SuitsSlotMoney'


def own(made, **components):
    """Adds components of the slot machine's namespace to an object."""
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


def popup(name, size, children, closes=None, **components):
    """A window over a veil. `closes` is the operation of its close button."""
    if closes:
        children = {
            **children,
            'close': push_icon('close', place((56, 56), (-44, -42), 'top-right'), 'ui/Cross', closes),
        }
    root = node(
        place(), {'panel': node(place(size), children, base='ui/Panel')}, Image={'m_Color': [0.03, 0.02, 0.06, 0.55]}
    )
    grow = {'inAnim': {'type': 'Scale', 'time': 0.25, 'ease': 'OutBack'}}
    fader = {'guiPanel': '#panel/RectTransform', 'winOptions': grow}
    return part(f'popups/{name}', own(root, GuiFader_v2=fader, SuitSlotPopUpLocalization={}, **components))


def heading(name, width=480):
    """Its text comes from the object's name."""
    return named(name, text((width, 56), (0, -48), font=36, anchor='top', color=AMBER, bold=True))
