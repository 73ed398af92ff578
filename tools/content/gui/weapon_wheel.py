"""The weapon wheel. Its categories list what the catalogues hold."""
import math
import sys
from pathlib import Path

from shop import catalogues
from widgets import *

OUTPUT = 'gui/hud'
CATEGORIES = list(catalogues.WEAPON_CLASSES)
TYPICAL = {'Pistol', 'MP5', 'Qk47', 'Shotgun', 'Rpg', 'Grenade'}  # stand for their categories
UNARMED = 'Weapon.Unarmed'
PLACES = len(CATEGORIES) + 1  # with bare hands and suits
RADIUS, ENTRY = 220, 128  # of the circle, and the size of one of them
CONFIRM_TEXT, CHOOSE_TEXT, LIST_TEXT = 68000, 92516, 92517


def price(record):
    return next(
        (
            each['quantity']
            for each in record.get('m_Prices', {}).get('m_Prices', [])
            if each['currencyType'] == 'GameMoney'
        ),
        math.inf,
    )


def lock(at):
    """On what he does not have."""
    return image(place((30, 30), at), 'gui/icons/Lock', [0.75, 0.78, 0.85, 0.9], active=False)


def entry(key, index, icon, component, settings):
    """The first one stands at the bottom and the others follow counter-clockwise, as the stick picks them."""
    angle = 2 * math.pi * index / PLACES
    corner = [round(RADIUS * side - ENTRY / 2) for side in (math.sin(angle), -math.cos(angle))]
    picture = node(
        place((round(ENTRY * 0.68),) * 2), Image={'m_Sprite': icon, 'm_KeepsAspect': True, 'm_IsHitTarget': False}
    )
    control = {'m_Button': f'#{key}/Button', 'm_Image': f'#{key}Icon/Image', 'm_Lock': f'#{key}Lock', **settings}
    return image(
        place((ENTRY, ENTRY), corner, pivot='bottom-left'),
        'gui/icons/Disc',
        hit=True,
        children={f'{key}Icon': picture, f'{key}Lock': lock((round(ENTRY * 0.2), round(ENTRY * -0.2)))},
        Button={'m_Navigation': 'None'},
        **{component: control},
    )


def list_entry(component):
    children = {'icon': image(place((84, 84))), 'lock': lock((26, -24))}
    return card(
        place((220, 92)),
        children,
        color=[1, 1, 1, 1],
        hit=True,
        Button={'m_Navigation': 'None'},
        **{component: {'m_Button': '#/Button', 'm_Image': '#icon/Image', 'm_Lock': '#lock'}},
    )


def category_entry(key, index, category, icon, ids):
    data = {'m_WeaponCategory': category, 'm_Icon': icon, 'm_EquipmentIDs': ids}
    return entry(key, index, icon, 'WeaponCategoryItemControl', {'m_WeaponCategoryDataItem': data})


def wheel(weapons, exoskeletons):
    # Picking a category chooses the first one that he has, but never the first entry of the whole list
    suits = [each['id'] for each in exoskeletons]
    unarmed = [*suits[:1], UNARMED, *suits[1:]]
    entries = {'unarmed': category_entry('unarmed', 0, 'Unknown', sprite('goods/Fist'), unarmed)}
    for index, category in enumerate(CATEGORIES, 1):
        members = sorted(
            (each for each in weapons if each.get('m_WeaponCategory') == category and each['id'] != UNARMED), key=price
        )
        typical = [each for each in members if each.get('m_GunType') in TYPICAL] or members
        ids = [each['id'] for each in members]
        key = category.lower()
        entries[key] = category_entry(key, index, category, typical[0]['m_Icon'], ids)

    description = node(
        place((250, 250)),
        {
            'descriptionIcon': image(place((130, 130), (0, 44))),
            'descriptionName': label(place((230, 44), (0, -42)), size=26, align='MiddleCenter', bold=True),
            'descriptionAmmo': label(place((200, 32), (0, -78)), size=22, align='MiddleCenter', color=AMBER),
        },
    )
    weapon_list = node(
        place((312, 540), (472, -24)),
        base='ui/Panel',
        children={
            'listTitle': label(place((270, 48), (0, -42), 'top'), size=30, align='MiddleCenter', bold=True),
            'list': node(
                place((250, 360), (0, 6)),
                base='ui/List',
                ScrollView={'m_IsElastic': False},
                AutoScrollToSelectedButton={'Y_offset': -200},
            ),
            'confirm': button(
                place((288, 76), (0, 52), 'bottom'),
                CONFIRM_TEXT,
                primary=True,
                size=24,
                Button={'m_Navigation': 'None'},
                children={'confirmKey': key_cap('Yes', (66, 1), 'left')},
            ),
        },
    )
    control = {
        'm_NormalColor': SLATE,
        # Near the colour of what is chosen, which is also seen under the cursor
        'm_HighlightedColor': [0.78, 0.6, 0.32, 1],
        'm_DisabledColor': [0.36, 0.38, 0.43, 0.6],
        'm_SelectedWeaponColor': AMBER,
        'm_SelectedGrenadeColor': [0.25, 0.5, 0.55, 1],
        'm_SelectedDescriptionControl': '#description',
        'm_Icon': '#descriptionIcon/Image',
        'm_TextDescription': '#descriptionName/Text',
        'm_TextAmmo': '#descriptionAmmo/Text',
        'm_SecondaryControl': '#weaponList',
        'm_SecondaryTitleText': '#listTitle/Text',
        'm_List': '#list#content',
        'm_AutoScroll': '#list/AutoScrollToSelectedButton',
        'm_SelectWeapon': '#confirm/Button',
        'm_BlueprintWeapon': template('gui/hud/WeaponEntry'),
        'm_BlueprintExoskeleton': template('gui/hud/ExoskeletonEntry'),
        'm_Base': '#ring',
        'm_pistolCategory': '#pistols/WeaponCategoryItemControl',
        'm_HoverClip': 'Assets/sounds/ui_click.ogg',
        'm_ClickClip': 'Assets/sounds/ui_open.ogg',
    }
    ring = image(
        place((610, 610)), 'gui/icons/WheelDisc', [0.1, 0.11, 0.16, 0.9], {**entries, 'description': description}
    )
    children = {
        # The cursor appears in the middle of the screen, where no category is
        'choice': node(
            place(),
            {'wheel': node(place((610, 610)), {'ring': ring}), 'weaponList': weapon_list},
            AspectRatioScaler=no_wider(1256),
        ),
        'close': icon_button(
            'close', place((76, 76), (-54, -54), 'top-right'), 'ui/Cross', Button={'m_Navigation': 'None'}
        ),
    }
    view = {
        'm_ButtonClose': '#close/Button',
        'm_WeaponSelectionControl': '#/WeaponSelectionControl',
        'UseHintBar': True,
        'HintBarDefinitions': [
            named_hint('Joystick', CHOOSE_TEXT),
            named_hint('RightJoystick', LIST_TEXT),
            *hints('Yes', 'No'),
        ],
    }
    controller = {
        'switchGrenadesHint': {'InputActionName': 'SwitchGrenade', 'AutoDissapearIn': 8, 'VisibleWithGamepad': False}
    }
    return screen(
        children,
        [0.05, 0.06, 0.09, 0.45],
        WeaponSelectionControl=control,
        WeaponSelectionView=view,
        WeaponSelectionViewController=controller,
    )


def main(out):
    root = wheel(*(catalogues.load(f'{kind}Settings')['items'] for kind in ('Weapon', 'Exoskeleton')))
    save(out / 'WeaponWheel.blueprint.json', 'The weapon wheel.', root)
    save(out / 'WeaponEntry.blueprint.json', 'A weapon in the list of the wheel.', list_entry('WeaponItemControl'))
    save(
        out / 'ExoskeletonEntry.blueprint.json',
        'An exoskeleton in the list of the wheel.',
        list_entry('ExoskeletonItemControl'),
    )


if __name__ == '__main__':
    main(Path(sys.argv[1]))
