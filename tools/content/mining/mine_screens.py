"""The mine's HUD, map, menus and tutorial pages."""

import fx
from gui.widgets import *
from mining.mine_tables import art
from quests.tutorial import view as tutorial_view

OUTPUT = 'mining/screens'
GREEN, DARK = [0.55, 0.85, 0.45, 1], [0.17, 0.19, 0.25, 1]
PLATES = {'defaultButtonSprite': art('Plate.asset'), 'selectedButtonSprite': art('PlateSelected.asset')}
PANEL = (1120, 600)
DEPOSITS, MINERS, HIRE, SELL, ASSIGN, UPGRADE, FIRE, LEVEL, POWER, SPEED, CONTRACT, HIRE_COST = range(79020, 79032)
ALL, IDLE, ASSIGNED, NO_DEPOSITS, NO_MINERS, MAX_LEVEL, COOLDOWN, AMOUNT, STORAGE, SELECT, ORE, CENTRE = range(
    79032, 79044
)
MANAGER, REMAINING, REGENERATING, HELP = 79012, 11205, 11233, 23432


def part(name, root):
    return fx.save(f'{OUTPUT}/{name}', '', root)


def refs(component, *ids):
    return {name: f'#{name}/{component}' for name in ids}


def texts(*ids):
    return refs('Text', *ids)


def hint(action, text, keyboard=True):
    custom = {'UseCustomLocalizationID': True, 'CustomLocalizationID': text}
    return {'InputActionName': action, **custom, 'VisibleWithKeyboard': keyboard}


def left(x, y, width, text='', size=20, **more):
    """A label whose left edge is `x` from its parent's."""
    return label(place((width, 30), (x, y), 'left', 'left'), text, size, **more)


def right(x, y, width, text='', size=20, **more):
    return label(place((width, 30), (-x, y), 'right', 'right'), text, size, 'MiddleRight', **more)


def plate(rect, text='', **more):
    return button(
        rect, text, size=20, Image={'m_Sprite': PLATES['defaultButtonSprite'], 'm_Color': [1, 1, 1, 1]}, **more
    )


def action(key, at, text, input_action=None, primary=False, width=220):
    """A button along the panel's lower edge."""
    cap = (
        {f'{key}Key': key_cap(input_action, (64 if input_action == 'Yes' else 40, 2), 'left')} if input_action else None
    )
    made = button(place((width, THUMB_HIGH), (at, 48), 'bottom'), text, primary, 22, children=cap)
    if cap:
        made['changes']['label']['components']['RectTransform'] = {
            'm_SizeDelta': [-70, -15],
            'm_AnchoredPosition': [18, 1.5],
        }
    return {key: made}


def assign_button(at):
    """Code tints it white or grey."""
    made = action('assignButton', at, ASSIGN)
    made['assignButton']['changes']['label']['components']['Text']['m_Color'] = DARK
    return made


def row(name, children, fields, is_tinted=False):
    """A tinted row shows its tint as a rim around a dark card."""
    fields = {**texts('nameText'), **refs('Image', 'iconImage'), **fields, **({} if is_tinted else PLATES)}
    content = {'card': card(place(inset=(3, 3)), color=DARK)} if is_tinted else {}
    content |= {'iconImage': image(place((52, 52), (38, 0), 'left')), **children}
    make = button if is_tinted else plate
    return part(
        name, make(place((400, 84)), children=content, LayoutElement={'m_Preferred': [200, 84]}, **{name: fields})
    )


def level(x, y=0):
    return {
        'levelCaption': right(x + 24, y, 70, LEVEL, 16, color=QUIET),
        'levelText': right(x, y, 22, color=AMBER, bold=True),
    }


def plain_row(name, has_level=True):
    children = {
        'nameText': left(76, 0, 160 if has_level else 240, size=22, bold=True),
        **(level(14) if has_level else {}),
    }
    return row(name, children, texts('levelText') if has_level else {})


def row_button(key, **more):
    return {key: icon_button(key, place((76, 76), (-38, 0), 'right'), 'ui/Plus', **more)}


def deposit_row():
    labels = {
        'remainingAmountTitleText': left(76, -15, 106, size=16, color=QUIET),
        'remainingAmountText': left(184, -15, 70, size=18),
        'activeMinersTitleText': right(140, -15, 122, MINERS, 16, color=QUIET),
        'activeMinersText': right(88, -15, 180, size=18),
    }
    children = {
        'nameText': left(76, 14, 230, size=22, bold=True),
        **level(88, 14),
        **labels,
        **row_button('upgradeButton'),
    }
    fields = {**texts('levelText', *labels), **refs('Button', 'upgradeButton')}
    fields |= {'selectHint': hint('Yes', SELECT), 'upgradeHint': hint('DPadUp', UPGRADE, False)}
    return row('DepositControlItem', children, fields, True)


def miner_row():
    price = label(place((110, 24), (0, -9)), '', 18, 'MiddleCenter', color=AMBER, bold=True)
    caption = label(place((110, 22), (0, 12)), HIRE, 16, 'MiddleCenter')
    children = {
        'nameText': left(76, 14, 160, size=22, bold=True),
        **level(144, 14),
        'remainingContractTimeText': left(76, -15, 250, size=17, color=QUIET),
        **row_button('upgradeButton'),
        'hireButton': button(
            place((124, 76), (-70, 0), 'right'), children={'caption': caption, 'rehireCostAmount': price}
        ),
    }
    fields = texts('levelText', 'remainingContractTimeText', 'rehireCostAmount') | refs(
        'Button', 'upgradeButton', 'hireButton'
    )
    fields |= {'assignHint': hint('Yes', ASSIGN), 'hireHint': hint('DPadUp', HIRE, False)}
    return row('MinerControlItem', children, fields | {'upgradeHint': hint('DPadUp', UPGRADE, False)}, True)


def scroll_list(size, at, focus_chooses=False):
    """Where the confirm key pays or sells, moving onto a row must be enough to choose it."""
    room_for_focus = {'content': {'components': {'VerticalLayoutGroup': {'m_Padding': [6, 6, 6, 6]}}}}
    follow = {'Y_offset': -42, 'ClickButtonOnSelect': focus_chooses}
    return node(place(size, at), base='ui/List', changes=room_for_focus, AutoScrollToSelectedButton=follow)


def menu(view, title, children, fields, controller=None, **components):
    close = icon_button('closeButton', place((76, 76), (-48, -46), 'top-right'), 'ui/Cross')
    money = node({'m_AnchoredPosition': [12, -14]}, base='gui/hud/Money')  # the shared one lies below the veil
    close['components']['Button'] = {'m_Navigation': 'None'}  # with the focus there, the confirm key would close
    parts = {view: {**refs('Button', 'closeButton'), **fields}, f'{view}Controller': controller or {}}
    made = panel(PANEL, title, {'closeButton': close, 'money': money, **children})
    made['panel']['components']['AspectRatioScaler'] = no_wider(PANEL[0])
    return part(view, screen(made, VEIL, **parts, **components))


def empty_message(x, text):
    return label(place((440, 120), (x, 0)), text, 22, 'MiddleCenter', color=QUIET)


def miner_list():
    """The right half of the manager and deposit screens: its children, the view's fields, and the filter."""
    filters = {'showAssignedButton': ASSIGNED, 'showAllButton': ALL, 'showIdleButton': IDLE}  # as the keys step
    names = {'gamepad_assignedText': ASSIGNED, 'gamepad_filterAllText': ALL, 'gamepad_filterIdleText': IDLE}
    children = {
        key: plate(place((width, THUMB_HIGH), (x, 138)), text, Button={'m_Navigation': 'None'})
        for (key, text), x, width in zip(filters.items(), (154, 311, 426), (196, 106, 112))
    }
    children |= {
        'previousKey': key_cap('AltGUI_LB', (50, 138)),
        'nextKey': key_cap('AltGUI_RB', (514, 138)),
        'filterName': node(
            place(),
            {
                key: label(place((200, 30), (290, 200)), text, 20, 'MiddleCenter', color=AMBER, bold=True)
                for key, text in names.items()
            },
            ControllerElement=GAMEPAD,
        ),
        'miners': scroll_list((520, 304), (272, -57)),
        'minersEmptyMessage': empty_message(272, NO_MINERS),
        **assign_button(420),
    }
    fields = {
        **refs('Button', 'assignButton', 'hireButton'),
        'minerControlBlueprint': miner_row(),
        'minerList': '#miners#content',
        'minersEmptyMessage': '#minersEmptyMessage',
    }
    return children, fields, {**refs('Button', *filters), **texts(*names), **PLATES}


def heading(x, text, **children):
    return card(place((520, 42), (x, 200)), {f'heading{text}': left(16, 0, 300, text, 24, bold=True), **children})


def manager():
    children, fields, filters = miner_list()
    children = {
        'depositsCategoryBg': heading(-272, DEPOSITS),
        'minersCategoryBg': heading(272, MINERS, minerCountText=right(16, 0, 120)),
        'deposits': scroll_list((520, 372), (-272, -22)),
        'depositsEmptyMessage': empty_message(-272, NO_DEPOSITS),
        **children,
        **action('sellButton', -420, SELL),
        **action('hireButton', 124, HIRE, primary=True),
    }
    fields |= {
        **refs('Button', 'sellButton'),
        **refs('Image', 'depositsCategoryBg', 'minersCategoryBg'),
        **texts('minerCountText'),
        'depositControlBlueprint': deposit_row(),
        'depositList': '#deposits#content',
        'depositsEmptyMessage': '#depositsEmptyMessage',
        'categorySelectedColor': [0.55, 0.38, 0.14, 1],
        'categoryDefaultColor': CARD,
        'sellHint': hint('AltGUI2', SELL),
        'hireHint': hint('AltGUI2', HIRE),
    }
    return menu('BoringManagerView', MANAGER, children, fields, MinerFilterButtons=filters)


def stat(key, text, x, y, gain=None, width=420):
    """A caption with its value, and below them what the next level adds."""
    children = {f'{key}Caption': left(14, 0, 170, text, color=QUIET), key: right(14, 11 if gain else 0, 240, bold=True)}
    if gain:
        children[gain] = right(8, -14, 240, size=17, color=GREEN)
    return {f'{key}Line': card(place((width, 62), (x, y)), children, CARD)}


def deposit():
    children, fields, filters = miner_list()
    labels = {
        'mineralNameText': label(place((480, 40), (-272, 80)), '', 30, 'MiddleCenter', bold=True),
        'levelText': label(place((480, 30), (-272, 44)), '', 22, 'MiddleCenter', color=AMBER),
        'regenerationMessageText': label(place((480, 30), (-272, -16)), REGENERATING, 24, 'MiddleCenter', color=QUIET),
        'cooldownTimeText': label(place((480, 40), (-272, -56)), '', 30, 'MiddleCenter', bold=True),
    }
    advert = {
        'advertIcon': image(place((40, 40), (36, 1), 'left'), 'goods/Advert'),
        'watchAdText': label(place((220, 44), (24, 1)), '', 22, 'MiddleCenter', bold=True),
    }
    children = {
        'mineralIcon': image(place((110, 110), (-272, 156))),
        **labels,
        **stat('remainingOreText', REMAINING, -272, -22),
        **stat('activeMinersText', MINERS, -272, -94),
        'watchAdButton': button(place((320, 76), (-272, -130)), children=advert),
        'minersHeading': heading(272, MINERS),
        **children,
        **action('upgradeButton', -420, UPGRADE, 'AltGUI'),
        **action('hireButton', 124, HIRE, 'AltGUI2', True),
    }
    fields |= texts(*labels, 'remainingOreText', 'activeMinersText', 'watchAdText')
    fields |= refs('Image', 'mineralIcon') | refs('Button', 'upgradeButton', 'watchAdButton')
    controller = {'m_ReduceTimeAdInGameID': 'Ad.DepositCooldown'}
    return menu('BoringDepositView', 11202, children, fields, controller, MinerFilterButtons=filters)


def camera_picture(rect, camera, switches=False, **more):
    return node(rect, RawImage={}, CameraPicture={'cameraName': camera, 'switchesCamera': switches}, **more)


def details(view, title, camera, stats, price, buttons, fields, has_count=True):
    """A list at the left, a camera's picture in the middle, and the selected item's values at the right."""
    children = {
        'list': scroll_list((396, 420), (-337, 0), True),
        'picture': camera_picture(place((250, 420), (-7, 0)), camera),
    }
    for i, (key, text, gain) in enumerate(stats):
        children |= stat(key, text, 332, 179 - 70 * i, gain, 400)
    children |= {
        'coin': image(place((40, 40), (230, -184)), 'goods/Money'),
        price: label(place((220, 44), (370, -184)), '', 32, color=AMBER, bold=True),
        **buttons,
    }
    ids = [name for key, _, gain in stats for name in (key, gain) if name] + [price]
    if has_count:
        children['minerCountText'] = label(place((200, 30), (-360, 48), 'bottom'), '', 24, 'MiddleCenter')
        ids.append('minerCountText')
    if 'upgradeButton' in buttons:
        children['maxLevelText'] = label(
            place((300, 40), (332, 48), 'bottom'), MAX_LEVEL, 26, 'MiddleCenter', color=AMBER
        )
        ids.append('maxLevelText')
    return menu(view, title, children, texts(*ids) | refs('Button', *buttons) | fields)


def detail_screens():
    upgrade = action('upgradeButton', 332, UPGRADE, 'Yes', True, 300)
    deposit_stats = [
        ('startingAmountText', AMOUNT, 'startingAmountDifferenceText'),
        ('cooldownText', COOLDOWN, 'cooldownDifferenceText'),
    ]
    rows = {'upgradeControlBlueprint': plain_row('DepositUpgradeControlItem'), 'depositList': '#list#content'}
    yield details(
        'BoringDepositUpgradeView', DEPOSITS, 'depositCamera', deposit_stats, 'upgradeCostText', upgrade, rows, False
    )

    hire_stats = [('levelText', LEVEL), ('powerText', POWER), ('speedText', SPEED), ('contractTime', CONTRACT)]
    rows = {'hireControlBlueprint': plain_row('HireControlItem', False), 'minerList': '#list#content'}
    hire = action('hireButton', 332, HIRE, 'Yes', True, 300)
    yield details('BoringHireView', HIRE, 'minerCamera', [(*s, None) for s in hire_stats], 'hireCostText', hire, rows)

    miner_stats = [
        ('powerText', POWER, 'powerDifferenceText'),
        ('speedText', SPEED, 'speedDifferenceText'),
        ('contractTime', CONTRACT, 'contractDifferenceTime'),
        ('hireCostText', HIRE_COST, 'hireDifferenceCostText'),
    ]
    rows = {'upgradeControlBlueprint': plain_row('MinerUpgradeControlItem'), 'minerList': '#list#content'}
    buttons = upgrade | action('fireButton', -30, FIRE, 'AltGUI2')
    yield details('BoringMinerUpgradeView', MINERS, 'minerCamera', miner_stats, 'upgradeCostText', buttons, rows)


def storage():
    labels = {
        'sellPriceText': left(76, -15, 200, size=18, color=AMBER),
        'storageAmountText': right(18, 0, 160, size=26, bold=True),
    }
    item = row('StorageControlItem', {'nameText': left(76, 14, 240, size=22, bold=True), **labels}, texts(*labels))
    steps = {'minusTenButton': '-10', 'minusOneButton': '-1', 'plusOneButton': '+1', 'plusTenButton': '+10'}
    children = {
        'list': scroll_list((520, 490), (-272, -30), True),
        'quantityCaption': label(place((400, 30), (272, 170)), AMOUNT, 24, 'MiddleCenter', color=QUIET),
        'mineralQuantity': label(place((400, 70), (272, 110)), '', 56, 'MiddleCenter', bold=True),
        'quantityKey': node(place(), {'quantityStick': key_cap('Joystick', (460, 110))}, ControllerElement=GAMEPAD),
        **{
            key: button(place((104, 76), (107 + 110 * i, 20)), text, Button={'m_Navigation': 'None'})
            for i, (key, text) in enumerate(steps.items())
        },
        'totalSaleValue': label(place((400, 60), (272, -100)), '', 44, 'MiddleCenter', color=AMBER, bold=True),
        **action('sellButton', 272, SELL, 'Yes', True, 300),
    }
    children['sellButton']['components']['Button'] = {'m_Navigation': 'None'}
    children['coins'] = node(place((0, 0), (272, -100)), base='ui/CoinBurst')
    fields = refs('Button', 'sellButton', *steps) | texts('mineralQuantity', 'totalSaleValue')
    fields |= {'storageControlBlueprint': item, 'storageList': '#list#content', 'sellHint': hint('Yes', SELL)}
    fields['m_Coins'] = '#coins/GuiParticles'
    return menu('BoringStorageView', STORAGE, children, fields)


def map_icon(name, picture, metres, order, component=None):
    """`metres` is its size in the mine; the map is four times as large, on a layer scaled by 500."""
    look = {'m_Picture': picture, 'm_Fill': 'Sliced', 'm_Size': [metres * 4 / 500] * 2, 'm_SortingOrder': order}
    parts = {'WorldSprite': look, **({component: {}} if component else {})}
    return part(f'map/{name}', {'layer': 'Minimap', 'rotation': [90, 0, 0], 'components': parts})


def minimap():
    fields = {
        'miniMapPicture': '#minePicture/CameraPicture',
        'playerIconBlueprint': map_icon('Player', sprite('map/icons/sprites/Hero'), 5, 5),
        'managerIconBlueprint': map_icon('Manager', sprite('map/icons/sprites/Business'), 4, 3),
        'exitIconBlueprint': map_icon('Exit', sprite('map/icons/sprites/Teleport'), 4, 3),
        'miniMapInstanceBlueprint': map_icon('Tile', art('TileCross.asset'), 16.1, 0, 'MiniMapInstance'),
        'oreIconInstanceBlueprint': map_icon('Ore', art('Charge.asset'), 4.5, 1, 'OreIconInstance'),
        'depositIconInstanceBlueprint': map_icon('Deposit', art('Gold.asset'), 5, 2, 'DepositIconInstance'),
        'minerIconInstanceBlueprint': map_icon('Miner', art('MinerHand.asset'), 2.8, 4, 'MinerIconInstance'),
    }
    # Its camera looks the other way round.
    picture = camera_picture(place(inset=(4, 4)), 'miniMapCamera', True, rotation=180)
    children = {'minePicture': picture, 'mineMapKey': key_cap('Map', (38, 20), 'bottom-right')}
    return card(
        place((184, 184), (108, 372), 'bottom-left'),
        children,
        hit=True,
        EasyButton={'axisName': 'Map'},
        BoringMiniMap=fields,
    )


def hud():
    help_button = icon_button(
        'help', place((76, 76), (-52, -200), 'top-right'), 'gui/icons/Help', Button={'m_Navigation': 'None'}
    )
    controls = {
        'help': help_button,
        'pause': touch_button('Pause', 'gui/icons/Pause', (-52, -52), 72, 'top-right', 0.5),
        'jump': touch_button('Jump', 'controls/Jump', (-110, 100)),
        'sprint': touch_button('Sprint', 'controls/Sprint', (-226, 78), 80),
    }
    children = {'safe': node(place(), controls, SafeArea={})}
    keys = {'UseHintBar': True, 'HintBarDefinitions': hints('Joystick', 'Sprint', 'Jump', 'Pause')}
    view = {'m_ButtonTutorial': '#help/Button', **keys}
    return part('Hud', screen(children, BoringGameView=view, BoringGameController={}))


def map_screen():
    def switch(text, component):
        made = toggle(place((220, 76)), text)
        made['components'] |= {'Toggle': {'m_IsOn': True}, component: {'toggleSound': 'Assets/sounds/ui_click.ogg'}}
        return made

    centre = button(
        place((220, 76)), CENTRE, size=22, Button=None, CenterOnPlayerButton={'m_SelectionMark': '#centre#frame'}
    )
    ribbon = {
        'ore': switch(ORE, 'OreIconToggle'),
        'miners': switch(MINERS, 'MinerIconToggle'),
        'deposits': switch(DEPOSITS, 'DepositIconToggle'),
        'centre': centre,
    }
    close = {'m_Navigation': 'None', 'on': {'Clicked': '#/BoringMapViewController.OnCloseMap'}}
    controls = {
        'back': icon_button('back', place((76, 76), (52, -50), 'top-left'), 'ui/Back', Button=close),
        'settings': icon_button(
            'settings', place((76, 76), (-52, -50), 'top-right'), 'gui/icons/Pause', Button={'m_Navigation': 'None'}
        ),
        'zoomIn': touch_button('Plus', 'ui/Plus', (-52, 42), 72, 'right', 0.5),
        'zoomOut': touch_button('Minus', 'ui/Minus', (-52, -42), 72, 'right', 0.5),
        'previousKey': key_cap('AltGUI_LB', (-480, 50), 'bottom'),
        'nextKey': key_cap('AltGUI_RB', (510, 50), 'bottom'),
        'ribbon': node(
            place((930, 76), (0, 50), 'bottom'),
            ribbon,
            HorizontalLayoutGroup={'m_Spacing': 8, 'm_Alignment': 'MiddleCenter'},
        ),
    }
    children = {
        'map': camera_picture(place(), 'mapCamera', True, ScreenPad={'axesName': 'ScreenPad'}),
        'safe': node(place(), controls, SafeArea={}),
    }
    view = {'m_Map': '#map/RawImage', 'm_HorizontalLayoutGroup': '#ribbon', 'm_SettingsButton': '#settings/Button'}
    pinch = {'sensitivity': 0.003}
    return part('Map', screen(children, BoringMapView=view, BoringMapViewController={}, MapPinchToZoomHandler=pinch))


def tutorial_pages():
    def dialog(name, text, picture):
        return tutorial_view(f'boring.{name}', text, 'TextDialog', smallDialog=True, imageRef=art(picture), **again)

    def tip(name, text):
        box = {'position': [0, -30, 0], 'width': 640, 'height': 0}
        return tutorial_view(f'boring.{name}', text, 'PersistentText', persistentTextTranformsettings=box, **again)

    again = {'repeatable': True, 'ignoreLastTutorialID': True}
    pages = [
        dialog('WELCOME_BORING', 79050, 'Charge.asset'),
        dialog('HIRE_MINER', 79051, 'MinerHand.asset'),
        dialog('SELL_MINERAL', 79052, 'Gold.asset'),
        tip('HIRE_MINER5', 79053),
        tip('SELL_MINERAL3', 79054),
    ]
    fx.write('Settings/TutorialViewsSettings.asset.d/mine.json', '', {'items': pages})


def main():
    screens = [hud(), map_screen(), manager(), deposit(), *detail_screens(), storage()]
    flash = {'excavationFlashImage': '#blastFlash/Image'}
    shared = {
        'mineMiniMap': minimap(),
        'blastFlash': image(place(), None, [1, 1, 1, 0], keep_aspect=False, ExcavationFlash=flash),
    }
    gui = {
        'base': 'Assets/frame/GameGUI.blueprint.json',
        'components': {'ViewsManager': {'defaultViewType': 'BoringGame'}},
        'changes': {
            'map': None,
            'shared': {'children': shared},
            'screens': {'children': {f'mine{i}': {'base': address} for i, address in enumerate(screens)}},
        },
    }
    part('MineGUI', gui)
    tutorial_pages()


if __name__ == '__main__':
    main()
