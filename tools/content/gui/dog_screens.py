"""The dog shop with its equip and rename dialogs, the revive screen, their buttons, and the markers over animals."""
import math
import sys
from pathlib import Path

from glb import Glb
from rewards import purse
from shapes import Shape, prism, turn
from widgets import *
from world.town_signs import pet_shelves

OUTPUT = 'gui/dogs'
METRE = 330  # units of the canvas, as the dogs are shown

BUY, LEVEL, DAMAGE, HEALTH, EXPERIENCE, CLOSE, BACK = (
    105,
    4039,
    64110,
    64115,
    11014,
    4179,
    40012,
)
PET_SHOP, RENAME, REVIVE, DEAD, AT_LEVEL, NO_ADVERT = 73030, *range(73032, 73037)
TAKE_ALONG, LEAVE_HERE, FREE_PLACE = 73038, 73039, 73040
RED = [1, 0.42, 0.36, 1]


def keyed(key, rect, text, action, **more):
    cap = key_cap(action, (76 if action == 'Yes' else 52, 1), 'left')
    return button(rect, text, children={f'{key}Key': cap}, Button=NO_FOCUS, **more)


def links(kind, *names):
    return {name: f'#{name}/{kind}' for name in names}


def line(y, x=28, width=364, height=40):
    return place((width, height), (x, y), 'top-left', 'top-left')


def stats():
    rows = {}
    for y, key, title in [(-130, 'textLevel', LEVEL), (-172, 'textHP', HEALTH), (-214, 'textDamage', DAMAGE)]:
        rows[f'{key}Title'] = label(line(y, width=130), title, 22, color=QUIET)
        rows[key] = label(line(y, 164, 80), size=26, bold=True)
        if title != LEVEL:
            rows[f'{key}Base'] = label(line(y, 240, 160), size=18, color=QUIET)
    rows['textXPLabel'] = label(line(-256, width=130), EXPERIENCE, 20, color=QUIET)
    no_knob = {'knob': {'active': False}}  # nothing to push
    bar = node(line(0, 150, 214), base='ui/Slider', changes=no_knob, Slider={'m_IsInteractable': False})
    rows['textXPLabel']['children'] = {'sliderXP': bar}
    texts = links('Text', 'textLevel', 'textHP', 'textHPBase', 'textDamage', 'textDamageBase', 'textXPLabel')
    return node(place(), rows, DogStatsControl={**texts, 'sliderXP': '#sliderXP/Slider'})


def corner():
    """Of the shop, in which the dog stands. Wall and floor are flat, as what is far wider than the dog would spoil its
    depth; the rug is a mesh, as a stretched picture would have ragged edges."""
    feet = 200, -130
    shelf = {'base': 'Assets/gui/dogs/shop.glb#Shelf', 'layer': 'UI', 'position': [0, 0, -320], 'scale': [METRE] * 3}

    def flat(size, at, color):
        return image(place(size, at), None, [*color, 1], keep_aspect=False)

    return {
        'wall': flat((5000, 1000), (0, 410), (0.62, 0.81, 0.7)),
        'floor': flat((5000, 1000), (0, -590), (0.43, 0.3, 0.24)),
        'skirting': flat((5000, 10), (0, -88), (0.85, 0.79, 0.66)),
        'corner': node(place((0, 0), feet), {'shelf': shelf}),
    }


def shop():
    action = keyed('action', line(-392, height=76), '', 'Yes', primary=True)
    action['changes']['label']['components']['RectTransform'] = {'m_SizeDelta': [-168, -11]}  # clear of its key
    rename = keyed('rename', line(-68, 202, 190, 76), RENAME, 'AltGUI', size=20)
    rename['children']['renameKey'] = key_cap('AltGUI', (182, 56), 'left')  # above the text
    revive = {'buttonRevive': keyed('revive', place(), REVIVE, 'AltGUI2', size=22)}
    sheet = {
        'textBreed': label(line(-20, height=52), size=38, bold=True),
        'textName': label(line(-80, width=170), size=26, color=AMBER),
        'textPrice': label(line(-80), size=30, color=AMBER, bold=True),
        'buttonRename': rename,
        'stats': stats(),
        'textDead': label(line(-310, width=90), DEAD, 24, color=RED, bold=True),
        'textReviveTime': label(line(-310, 120, 80), size=24),
        'reviveControl': node(line(-296, 202, 190, 76), revive),
        'textReviveError': label(line(-344, width=170, height=48), NO_ADVERT, 18, color=RED),
        'buttonAction': action,
    }

    def arrow(key, x, icon, action):
        made = icon_button(key, place((80, 76), (x, 70), 'bottom'), icon, Button=NO_FOCUS)
        made['children'][f'{key}Key'] = key_cap(action, (15, 56))
        return made

    # The shared purse is behind it
    money = node({'m_AnchoredPosition': [24, -24]}, base='gui/hud/Money')
    backdrop = image(place(), None, [0, 0, 0, 0], {**corner(), 'purse': money}, keep_aspect=False)
    children = {
        'bg': backdrop,
        'title': label(
            place((500, 60), (-40, -50), 'top-right', 'right'), PET_SHOP, 40, 'MiddleRight', bold=True, shadow=0.5
        ),
        'stand': node(place((0, 0), (200, -130)), {'petPlace': {'position': [0, 0, -320], 'rotation': [0, 48, 0]}}),
        'sheet': card(place((420, 480), (40, -16), 'left', 'left'), sheet, VEIL),
        'buttonPrev': arrow('prev', 110, 'ui/Back', 'AltGUI_LB'),
        'buttonNext': arrow('next', 290, 'ui/Next', 'AltGUI_RB'),
        'buttonBack': keyed('back', place((220, 76), (40, 50), 'bottom-left', 'left'), BACK, 'No'),
    }
    view = {
        **links('Button', 'buttonAction', 'buttonBack', 'buttonPrev', 'buttonNext', 'buttonRevive', 'buttonRename'),
        **links('Text', 'textBreed', 'textName', 'textPrice', 'textReviveError', 'textDead', 'textReviveTime'),
        'reviveControl': '#reviveControl',
        'bg': '#bg',
    }
    controller = {
        'buyTextID': BUY,
        'equipTextID': TAKE_ALONG,
        'unequipTextID': LEAVE_HERE,
        'reviveTextID': REVIVE,
        'atLevelTextID': AT_LEVEL,
        'petShopPosition': '#petPlace',
        'sunAngle': 60,
    }
    return heard_once(screen(children, DogShopView=view, DogShopViewController=controller))


def leave(text):
    return keyed('leave', place((240, 76), (0, 56), 'bottom'), text, 'No')


def equip():
    body = {'back': leave(BACK)}
    for n in range(3):
        number = label(place((40, 40), (44, 1), 'left'), str(n + 1), 28, color=AMBER, bold=True)
        holder = {'name': 'TextDescription', **label(place((320, 40), (20, 1)), size=26)}
        parts = {f'number{n}': number, f'holder{n}': holder}
        body[f'slot{n}'] = button(place((440, 76), (0, -136 - 84 * n), 'top'), children=parts, DogEquipButton={})
    return screen(
        panel((540, 470), TAKE_ALONG, body),
        VEIL,
        DogEquipView={'buttonBack': '#back/Button'},
        DogEquipViewController={'emptyTextID': FREE_PLACE},
    )


def rename():
    body = {
        'field': node(place((492, 76), (0, 6)), base='ui/InputField'),
        'close': leave(CLOSE),
    }
    view = {'closeButton': '#close/Button', 'inputField': '#field/InputField'}
    return screen(panel((540, 300), RENAME, body), VEIL, DogRenameView=view, DogRenameViewController={})


def revive():
    body = {'close': leave(CLOSE)}
    for n in range(4):  # the last is for all of them
        parts = {
            f'name{n}': label(place((260, 40), (-70, 1)), size=26),
            f'fee{n}': label(place((140, 40), (130, 1)), size=26, align='MiddleRight', color=AMBER, bold=True),
        }
        control = {'m_Button': f'#entry{n}/Button', 'm_TextName': f'#name{n}/Text', 'm_TextPrice': f'#fee{n}/Text'}
        body[f'entry{n}'] = button(
            place((460, 76), (0, -136 - 84 * n), 'top'), children=parts, DogReviveControl=control
        )
    return screen(
        {**purse(), **panel((560, 550), REVIVE, body)},
        VEIL,
        DogReviveView={'buttonClose': '#close/Button'},
        DogReviveViewController={},
    )


def marker(kind, children=None, beside_bar=None, **fields):
    """A name and a health bar that float over a creature; some of its children fade with the bar."""
    fill = image(place((86, 6), (2, 0), 'left', 'left'), color=[0.45, 0.85, 0.4, 1], keep_aspect=False)
    bar = image(
        place((90, 10), (0, 8)), None, SHADE, {'fill': fill, **(beside_bar or {})}, keep_aspect=False, CanvasGroup={}
    )
    bar['components']['ProgressBar'] = {'innerBar': '#fill/RectTransform'}
    name = label(place((220, 26), (0, 34)), size=18, align='MiddleCenter', bold=True, shadow=0.8)
    fields |= {'textName': '#title/Text', 'progressBar': '#bar/ProgressBar', 'healthCanvasGroup': '#bar/CanvasGroup'}
    return node(place((0, 0)), {'title': name, 'bar': bar, **(children or {})}, CanvasGroup={}, **{kind: fields})


def dog_marker():
    level = label(place((30, 22), (-64, -1)), size=18, align='MiddleRight', color=AMBER, bold=True, shadow=0.8)
    wait = label(place((90, 22), (0, 8)), size=18, align='MiddleCenter', color=RED, bold=True, shadow=0.8)
    fields = {'textLevel': '#level/Text', 'textReviveTime': '#wait/Text', 'reviveInfo': '#wait'}
    return marker('DogHUDRadarItem', {'wait': wait}, {'level': level}, **fields)


def hud_buttons():
    there, moves = on_touch('dogReviveButton', place((300, 72), (-418, 470), 'bottom-right'))
    help_up = keyed('dogRevive', place((240, 60), (310, -146)), REVIVE, 'Interact', size=22)  # beside the hero
    help_up['components'] |= {
        'DogReviveButton': {},
        'BindAbstractMessageButton': {'InputActionName': 'Interact'},
        'PlatformElement': {},
        **moves,
    }
    buttons = {
        'dogAttackButton': touch_button('DogAttack', 'gui/icons/Paw', (-530, 176), 76),
        'dogReviveButton': help_up,
    }
    return {
        'components': {'GameView': {name: {'m_element': f'#{name}/PlatformElement'} for name in buttons}},
        'children': within_reach('dogThumb', {**buttons, **there}),
    }


def shelf_and_rug():
    shape = Shape().add(pet_shelves(3.6), (0, 0.1, 0.85), turn(y=180), (0.82, 0.52, 0.6))
    for width, height, up, z, color in (2.2, 0.33, -0.03, 0.9, 'cream'), (1.27, 0.16, -0.01, 0.88, 'cream*0.7'):
        angles = [2 * math.pi * i / 64 for i in range(64)]
        oval = prism([(width / 2 * math.cos(a), height / 2 * math.sin(a)) for a in angles], 0.01, color)
        shape.add(oval, (0, up, z))
    return shape


def main(out):
    glb = Glb()
    glb.node('Shelf', shape=shelf_and_rug())
    glb.save(str(out / 'shop.glb'))
    parts = {'DogShop': shop(), 'DogEquip': equip(), 'DogRename': rename(), 'DogRevive': revive()}
    for name, part in {**parts, 'DogMarker': dog_marker(), 'AnimalMarker': marker('AnimalHUDRadarItem')}.items():
        save(out / f'{name}.blueprint.json', '', part)

    def screens(*names):
        return {'changes': {'screens': {'children': {f'd{name[1:]}': node(base=f'gui/dogs/{name}') for name in names}}}}

    paw = icon_button('paw', place((80, 80), (396, 60), 'left', 'left'), 'gui/icons/Paw', DogShopButton={})
    for path, value in {
        'frame/GameGUI': screens(*parts),
        'frame/MenuGUI': screens('DogShop', 'DogEquip', 'DogRename'),
        'gui/hud/OnFoot': hud_buttons(),
        'gui/menus/MainMenu': {'children': {'dogShopButton': paw}},
    }.items():
        file = out.parent.parent / f'{path}.blueprint.json.d/dogs.json'
        file.parent.mkdir(exist_ok=True)
        save(file, '', value)


if __name__ == '__main__':
    main(Path(sys.argv[1]))
