"""The radial menu of quick actions."""
import sys
from pathlib import Path

from widgets import *

OUTPUT = 'gui/hud'
SIZE = 520
GAP = 3  # degrees between two slices
CHOOSE_TEXT, RELEASE_TEXT = 92516, 92518
BAND = sprite('gui/icons/WheelBand')
HOVER, CLICK = 'Assets/sounds/ui_click.ogg', 'Assets/sounds/ui_open.ogg'
ICON_AT = -194  # from the middle; slices start at the left
BACKDROP = [0.05, 0.06, 0.09, 0.35]
# message, icon, text of the header, text of the details
ITEMS = {
    'skills': ('gui.show.skills', 'goods/Experience', 42053, 68140),
    'nextWeapon': ('inputSignal.next.weapon.clicked', 'goods/Pistol', 42031, 68141),
    'shop': ('inputSignal.purchase.screen.open.clicked', 'goods/Shop', 42024, 76005),
    'showroom': ('inputSignal.enter.vehicle.shop.clicked', 'goods/Car', 51042, 93502),
    'loot': ('inputSignal.enter.lootScene', 'goods/BoxRare', 42052, 93503),
    'guide': ('game.show.players.guide', 'gui/icons/Help', 68127, 68142),
}


# The mouse needs no word.
POINTING = {
    'UseHintBar': True,
    'HintBarDefinitions': [
        named_hint('Joystick', CHOOSE_TEXT, VisibleWithKeyboard=False),
        named_hint('HotMenu', RELEASE_TEXT, VisibleWithKeyboard=False),
    ],
}


def icon_holder(key, icon, header=''):
    name = {f'{key}Name': label(place((140, 44), (0, -42)), header, 20, 'MiddleCenter', bold=True)}
    # The middle of the picture and its name together
    picture = {**place((60, 60), (ICON_AT, 0)), 'm_Pivot': [0.5, 0.25]}
    return node(place((0, 0)), {f'{key}Icon': image(picture, icon, children=name)})


def item(key, message, icon, header, details):
    slice_ = {
        'm_Sprite': BAND,
        'm_Kind': 'Filled',
        'm_FillMethod': 'Radial',
        'm_FillOrigin': 'Left',
        'm_IsHitTarget': False,
    }
    behaviour = {'clickMessageID': message, 'headerLocalizedID': header, 'detailsLocalizedID': details}
    return node(
        place((SIZE, SIZE)),
        {f'{key}Holder': icon_holder(key, icon, header)},
        Image=slice_,
        Button={'m_Navigation': 'None'},
        AudioSource={'m_PlaysByItself': False, 'm_Clip': HOVER},
        PieMenuItem=behaviour,
    )


def pie_menu(items, rotation=0):
    info = {
        'header': label(place((226, 44), (0, 38)), size=30, align='MiddleCenter', bold=True),
        'details': label(place((220, 100), (0, -36)), size=20, align='UpperCenter'),
    }
    canvas = {
        'background': image(place((SIZE + 36, SIZE + 36)), 'gui/icons/WheelDisc'),
        'items': node(place((0, 0)), items),
        'hidden': node(place((0, 0)), active=False),
        'info': node(place((0, 0)), info),
    }
    elements = {
        'pieMenuCanvas': '#canvas',
        'menuItemsDir': '#items',
        'hiddenMenuItemsDir': '#hidden',
        'infoPanel': '#info',
        'background': '#background/Image',
        'header': '#header/Text',
        'details': '#details/Text',
        'mouseClickAudioSource': '#menu/AudioSource',
        'animator': 'Spin',
    }
    settings = {
        'PieMenuGeneralSettings': {'menuItemSpacing': GAP, 'rotation': (rotation - GAP // 2) % 360},
        'MenuItemIconsSettings': {'offsetFromCenter': ICON_AT},
        'PieMenuShapeSettings': {},
        'MenuItemColorSettings': {
            'normalColor': SLATE,
            'selectedColor': [0.62, 0.36, 0.04, 1],  # white words stand on it
            'disabledColor': SHADE,
        },
        'PieMenuBackgroundSettings': {'backgroundEnabled': True, 'backgroundColor': [0.1, 0.11, 0.16, 0.9]},
        'PieMenuInfoPanelSettings': {'infoPanelEnabled': True, 'detailsColor': QUIET},
        'PieMenuAudioSettings': {},
        'PieMenuAnimationsSettings': {},
        'PieMenuSelectionSettings': {'selectionConstrained': True},
        'PieMenuPositionSettings': {},
        'PieMenuCloseFunctionalitySettings': {},
        'PieMenuPreviewModeSettings': {},
        'PieMenuInputSettings': {},
    }
    return node(
        place((0, 0)),
        {'canvas': node(place((0, 0)), canvas)},
        AudioSource={'m_PlaysByItself': False, 'm_Clip': CLICK},
        PieMenuSharedLifecycleHandler={'pieMenuShared': template('gui/hud/PieMenuShared')},
        PieMenu={'Elements': elements, 'm_HighlightColor': [0.1, 0.42, 0.36, 1]},
        **settings,
    )


def shared():
    handlers = {
        'menuItem': '#item',
        'IconsSettingsHandler': {'iconDir': '#icon'},
        'ShapeSettingsHandler': {'shapes': [BAND]},
        'AudioSettingsHandler': {'mouseHoverClips': [HOVER], 'mouseClickClips': [CLICK]},
        'AnimationsSettingsHandler': {
            'animatorOverrideControllers': [{'name': 'Spin'}, {'name': 'Grow', 'turn': 0}],
        },
    }
    templates = {
        'item': item('new', '', *ITEMS['guide'][1:]),
        'icon': icon_holder('plain', 'gui/icons/Help'),
    }
    return node(children={'templates': node(place((0, 0)), templates, active=False)}, PieMenuShared=handlers)


def main(out):
    save(out / 'PieMenuShared.blueprint.json', 'What radial menus share.', shared())
    menu = pie_menu({key: item(key, *values) for key, values in ITEMS.items()})
    save(
        out / 'HotMenu.blueprint.json',
        'The quick menu.',
        screen(
            {'menu': menu},
            BACKDROP,
            HotMenuView={'m_PieMenu': '#menu/PieMenu', **POINTING},
            HotMenuViewController={},
        ),
    )


if __name__ == '__main__':
    main(Path(sys.argv[1]))
