"""What the screens of the money activities share."""
import fx
from gui.widgets import *

GREEN, RED, DARK = [0.55, 0.85, 0.45, 1], [0.92, 0.33, 0.28, 1], [0.09, 0.1, 0.14, 1]
CASH = 'Assets/sounds/coin.ogg'


def sound(name):
    return f'Assets/money/sounds/{name}.ogg'


def picture(name):
    return f'money/pictures/{name}'


def part(name, root):
    """Writes a row or a card that a screen instantiates."""
    return fx.save(f'money/screens/{name}', '', root)


def centred(rect, text='', size=24, **more):
    return label(rect, text, size, 'MiddleCenter', **more)


def block(rect, color, children=None, **more):
    return image(rect, None, color, children, keep_aspect=False, **more)


def keyed(key, rect, text, action, primary=False, **more):
    """A button that shows the key which also presses it."""
    cap = key_cap(action, (70 if action in ('Yes', 'No') else 44, 2), 'left')
    cap['components']['CaptionBesideKey'] = {}
    return button(rect, text, primary, 22, children={f'{key}Key': cap}, **{'Button': NO_FOCUS, **more})


def refs(component, *ids, **renamed):
    """Fields that point at a component of the objects with these ids."""
    return {field: f'#{name}/{component}' for field, name in {**{name: name for name in ids}, **renamed}.items()}


def objects(*ids):
    return {name: f'#{name}' for name in ids}


def menu(view, size, title, children, fields=None, controller=None, **components):
    """A panel with a close button, its view and its controller."""
    close = icon_button('buttonClose', place((76, 76), (-54, -52), 'top-right'), 'ui/Cross', Button=NO_FOCUS)
    parts = {view: {'buttonClose': '#buttonClose/Button', **(fields or {})}, f'{view}Controller': controller or {}}
    corner = {'buttonClose': close, 'buttonCloseKey': key_cap('No', (-102, -52), 'top-right')}
    body = panel(size, title, {**corner, **children})
    body['panel']['children']['title']['components']['RectTransform']['m_SizeDelta'][0] = (
        size[0] - 300
    )  # beside the key
    return screen(body, VEIL, **parts, **components)


def wallet(at=(12, -14)):
    """The player's money, in the corner of a panel: the shared one lies below the veil."""
    return node({'m_AnchoredPosition': list(at)}, base='gui/hud/Money')


def scroll_list(rect, content=None, **components):
    return node(rect, base='ui/List', changes={'content': {'components': content}} if content else None, **components)


def row(height, children, **components):
    """A line of a list that can be pressed."""
    made = button(place((400, height)), children=children, LayoutElement={'m_Preferred': [200, height]}, **components)
    made['changes']['label']['components']['Text'] |= {
        'm_Alignment': 'MiddleLeft',
        'm_FontSize': 22,
        'm_SmallestSize': 14,
    }
    return made


def tab(height=60, children=None, **components):
    mark = card(place((6, height - 18), (7, 2), 'left'), color=AMBER)
    control = {'m_Button': '#/Button', 'm_Caption': '#label/Text', 'm_Mark': '#mark'}
    made = row(height, {'mark': mark, **(children or {})}, TabControl=control, **components)
    # clear of the mark
    made['changes']['label']['components']['RectTransform'] = {'m_AnchoredPosition': [6, 1.5], 'm_SizeDelta': [-28, -9]}
    return made


def grid(rect, cell, spacing, columns):
    return node(rect, GridLayoutGroup={'m_CellSize': list(cell), 'm_Spacing': [spacing] * 2, 'm_Columns': columns})
