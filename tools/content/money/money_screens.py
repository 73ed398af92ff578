"""The screens of cash machines, hacking, card games, lockpicking, garages, houses, stocks and businesses."""
import fx
from money_kit import *

OUTPUT = 'money/screens'
(
    CASH_MACHINE,
    DEPOSIT,
    WITHDRAW,
    HACKING,
    INVESTMENTS,
    TERMINAL,
    CREDIT_CARD,
    STOCK_EXCHANGE,
    BUSINESSES,
    PICK_SYMBOLS,
    TAP_DIGITS,
    DUMPSTER,
    NUMBER_GAME,
    PICK,
    LEAVE,
    EASY,
    MEDIUM,
    HARD,
    MORE_LOCKPICKS,
    WATCH_ADVERT,
    GARAGE,
    PARK,
    TAKE_OUT,
    BUY,
    SELL,
    KEEP_LONGER,
    HOUSE_FOR_SALE,
    MY_SHARES,
    DAY,
    CHANGE,
    EARNINGS,
    UPGRADE,
    CAMPAIGNS,
    NOTHING_BOUGHT,
    FOOD_TRUCK,
) = range(78002, 78037)
STOCK, QUANTITY, NET_COSTS, VALUE, GAIN, TOTAL, UNIT_PRICE = 4059, 4061, 4062, 4063, 4064, 4070, 4071
SALE_PRICE, UNIT_COST, BANK_DEPOSIT, COLLECT, SEARCH_LEGEND, ABOUT_HOUSE = 4074, 4076, 4101, 4165, 78159, 78065
MENU_SOUNDS = {'failedSound': sound('refused')}
STOCK_SOUNDS = {**MENU_SOUNDS, 'cashSound': CASH, 'rewardSound': sound('accepted')}
GAIN_COLOURS = 'Assets/money/screens/GainColours.asset'


# ---- cash machines


def choices(*entries, width=220):
    """Large tiles side by side, each of key, caption and picture."""
    tiles = {}
    for i, (key, text, icon) in enumerate(entries):
        at = ((i + 0.5 - len(entries) / 2) * (width + 16), -36)
        tiles[key] = button(
            place((width, 220), at), text, size=22, children={f'{key}Icon': image(place((96, 96), (0, 44)), icon)}
        )
        tiles[key]['changes']['label']['components']['RectTransform'] = {
            'm_SizeDelta': [-24, -164],
            'm_AnchoredPosition': [0, -36],
        }
    return tiles


def choice_menu(view, title, entries, controller=None):
    tiles = choices(*entries, width=260)
    return menu(view, (680, 380), title, tiles, refs('Button', *tiles), controller)


def cash_machine():
    tiles = choices(
        ('buttonDeposit', DEPOSIT, 'goods/Money'),
        ('buttonWithdraw', WITHDRAW, 'goods/Card'),
        ('buttonInvestmentTypesOffer', INVESTMENTS, picture('Chart')),
        ('buttonHackingTypeOffer', HACKING, picture('Symbol7')),
    )
    for key, amount in ('buttonDeposit', 'textToDeposit'), ('buttonWithdraw', 'textToWithdraw'):
        tiles[key]['children'][amount] = centred(place((200, 34), (0, -78)), color=AMBER, bold=True)
    fields = refs('Button', *tiles) | refs('Text', 'textToDeposit', 'textToWithdraw')
    return menu('ATMOfferView', (1020, 380), CASH_MACHINE, tiles, fields)


def clock(minutes, seconds, hundredths, at):
    digits = {
        key: centred(place((60, 50), (70 * i - 70, 0)), '00', 40, bold=True)
        for i, key in enumerate((minutes, seconds, hundredths))
    }
    marks = {f'colon{i}': centred(place((14, 50), (70 * i - 35, 2)), ':', 34, color=QUIET) for i in range(2)}
    return node(place((220, 50), at, 'top'), digits | marks)


def terminal():
    symbol = node(
        place((110, 110)),
        {'frame': node(base='ui/Selection'), 'symbol': image(place((76, 76)))},
        Image={'m_Sprite': sprite('ui/Button'), 'm_Color': SLATE},
        Button={'m_SelectionMark': '#frame', 'm_Colors': {'disabled': WHITE}},
        HackingItemControl={'button': '#/Button', 'image': '#symbol/Image', 'imageBG': '#/Image'},
    )
    children = {
        'clock': clock('textMinutes', 'textSeconds', 'textMiliseconds', (0, -118)),
        **{f'lamp{i}': image(place((30, 30), (300 * i - 150, -118), 'top'), 'gui/icons/Disc') for i in range(2)},
        'progressIndicator': block(place((620, 8), (0, -156), 'top'), GREEN),
        'imagePuzzleBG': card(
            place((620, 116), (0, -232), 'top'), {'puzzleList': grid(place((582, 110)), (110, 110), 8, 5)}, DARK
        ),
        'help': centred(place((700, 34), (0, -314), 'top'), PICK_SYMBOLS, 22, color=QUIET),
        'solutionsList': grid(place((584, 232), (0, 150), 'bottom'), (137, 110), 12, 4),
    }
    fields = {
        'itemBlueprint': part('HackingItem', symbol),
        'blinkIndicators': ['#lamp0/Image', '#lamp1/Image'],
        **objects('puzzleList', 'solutionsList'),
        **refs('Image', 'progressIndicator', 'imagePuzzleBG'),
        **refs('Text', 'textMinutes', 'textSeconds', 'textMiliseconds'),
    }
    controller = {
        'graphics': [sprite(picture(f'Symbol{i}')) for i in range(8)],
        'normalIndication': {'Value': 1, 'Color': GREEN},
        'warningIndication': {'Value': 0.5, 'Color': AMBER},
        'criticalIndication': {'Value': 0.25, 'Color': RED},
        'successSound': sound('accepted'),
    }
    return menu('HackingScreenView', (760, 610), TERMINAL, children, fields, controller)


def credit_card():
    def digit(size):
        return centred(place(), '0', size, bold=True)

    pin = card(place((64, 76)), {'digit': digit(48)}, DARK, LayoutElement={'m_Preferred': [64, 76]},
               PinNumber={'pinText': '#digit/Text', 'm_Colors': [QUIET, GREEN, AMBER]})  # fmt: skip
    bubble = image(
        place((100, 100)),
        'gui/icons/Disc',
        SLATE,
        {'digit': digit(54)},
        hit=True,
        QvNumberControler={'numberText': '#digit/Text'},
    )
    countdown = clock('minutesText', 'secondText', 'miliSecondText', (0, -118))
    for key, x, pivot in ('leftIndicator', -120, 'right'), ('rightIndicator', 120, 'left'):
        countdown['children'][key] = block(place((320, 8), (x, 0), pivot=pivot), AMBER)
    countdown['components']['QvNumbersIndicator'] = refs('Text', 'minutesText', 'secondText', 'miliSecondText') | refs(
        'RectTransform', 'leftIndicator', 'rightIndicator'
    )
    cursor = image(
        place((56, 56), anchor='bottom-left', pivot='bottom-left'),
        'ui/Ring',
        AMBER,
        GamepadJoystickTarget={'speed': 700},
    )
    game = {
        'm_PINPanel': '#pin/RectTransform',
        'm_PanelNumbers': '#numbers/RectTransform',
        'm_Number': part('PinBubble', bubble),
        'm_PinNumber': part('PinDigit', pin),
        'm_CorrectClip': sound('accepted'),
        'm_WrongClip': sound('refused'),
        'm_ShufleClip': sound('shuffle'),
        'm_LoseClip': sound('refused'),
    }
    children = {
        'countdown': countdown,
        'pin': node(
            place((800, 76), (0, -190), 'top'), HorizontalLayoutGroup={'m_Alignment': 'MiddleCenter', 'm_Spacing': 10}
        ),
        'help': centred(place((800, 34), (0, -250), 'top'), TAP_DIGITS, 22, color=QUIET),
        'field': card(
            place((900, 350), (0, 200), 'bottom'), {'numbers': node(place((790, 240))), 'cursor': cursor}, DARK
        ),
    }
    controller = {'m_QvNumbersController': '#/QvATMNumbersController', 'm_gamepadJoystickTarget': '#cursor'}
    return menu(
        'HackingCreditCardView', (960, 650), CREDIT_CARD, children, None, controller, QvATMNumbersController=game
    )


# ---- cards and locks


def card_game(kind, title, card_class, help_line):
    sides = {'back': image(place((66, 66))), 'face': image(place((66, 66)))}
    control = {
        'm_Button': '#/Button',
        'm_ImageBackground': '#/Image',
        'm_ImageHidden': '#back/Image',
        'm_ImageExposed': '#face/Image',
    }
    tile = button(
        place((88, 88)),
        size=34,
        children=sides,
        **{card_class: control | ({'m_Text': '#label/Text'} if help_line else {})},
    )
    children = {
        'm_TextAttempts': label(place((280, 36), (-140, -108), 'top'), color=QUIET),
        'm_TextMoney': label(place((280, 36), (140, -108), 'top'), '', 24, 'MiddleRight', AMBER, bold=True),
        'cards': grid(place((472, 472), (0, 262), 'bottom'), (88, 88), 8, 5),
        'm_TextHelp'
        if help_line
        else 'legend': centred(place((580, 36), (0, -146), 'top'), '' if help_line else SEARCH_LEGEND, 22),
    }
    texts = [key for key in children if key.startswith('m_Text')]
    fields = {
        'm_GridLayoutGroup': '#cards/GridLayoutGroup',
        'm_BlueprintCardControl': part(card_class, tile),
        **refs('Text', *texts),
    }
    return menu(
        f'Searching{kind}GameView',
        (640, 670),
        title,
        children,
        fields,
        **{f'Searching{kind}GameManager': {}},
    )


def numbers_hud():
    leave = button(place((200, 76), (-130, 60), 'bottom-right'), LEAVE)
    return screen(
        {'exitButton': leave}, NumbersMiniGameView=refs('Button', 'exitButton'), NumbersMiniGameViewController={}
    )


GIVE_UP = 78064


def lockpicking():
    pulse = {'speed': 6, 'fromValue': [1] * 3, 'toValue': [1.5] * 3, 'defaultValue': [1] * 3}
    count = {
        'pickIcon': image(place((56, 56), (-36, 0)), picture('Lockpick')),
        'count': centred(place((70, 60), (34, 0)), '3', 44, bold=True, UIScaleEffect=pulse),
    }
    grades = {'diff_easy': (EASY, GREEN), 'diff_medium': (MEDIUM, AMBER), 'diff_hard': (HARD, RED)}
    watch = keyed('offer', place((280, 76), (150, 76), 'bottom'), WATCH_ADVERT, 'AltGUI', True)
    watch['components']['RewardedAdsOfferControl'] = {
        'button': '#m_offerButton/Button',
        'textRewardedButtonText': '#m_offerButton#label/Text',
        'InputAxis': 'AltGUI',
    }
    offer = {
        'm_leaveOfferButton': keyed('offerLeave', place((280, 76), (-150, 76), 'bottom'), LEAVE, 'AltGUI2'),
        'm_offerButton': watch,
    }
    children = {
        'stock': card(place((170, 76), (115, -68), 'top-left'), count),
        'grade': card(
            place((240, 76), (0, -68), 'top'),
            {
                key: centred(place((240, 60)), text, 28, color=colour, bold=True)
                for key, (text, colour) in grades.items()
            },
        ),
        'm_leaveButton': keyed('leave', place((300, 76), (185, 76), 'bottom-left'), GIVE_UP, 'No'),
        'm_unlockButton': keyed('unlock', place((280, 110), (-180, 95), 'bottom-right'), PICK, 'Yes', True),
        'popup': block(
            place(),
            VEIL,
            panel((760, 260), MORE_LOCKPICKS, offer),
            hit=True,
            active=False,
            PanelAnimator={},
            NoIAPOffersView={'rewardedAdsOfferControl': '#m_offerButton/RewardedAdsOfferControl'},
        ),
    }
    view = {
        **refs('Button', 'm_leaveButton', 'm_unlockButton', 'm_leaveOfferButton'),
        **objects(*grades),
        'm_lockpickingCountText': '#count/Text',
        'm_lockpickingCountBoomEffect': '#count/UIScaleEffect',
        'm_PopupManager': '#/LockpickingPopupManager',
    }
    popup = {'AddLockpicksDialog': '#popup/PanelAnimator', 'm_Offer': '#popup/NoIAPOffersView'}
    return screen(children, LockpickingView=view, LockpickingPopupManager=popup)


# ---- garages and houses


def garage_list():
    marks = {
        'imageSelected': image(place((34, 34), (-32, 2), 'right'), 'ui/Check', GREEN),
        'imageDisabled': image(place((30, 30), (-32, 2), 'right'), 'gui/icons/Lock', QUIET),
        'lostState': label(place((120, 40), (-124, 2), 'right'), '', 20, 'MiddleRight', RED),
        'picture': image(place((46, 46), (36, 2), 'left'), 'map/icons/sprites/Car'),
    }
    kinds = {
        'Car': 'Car',
        'Bike': 'Bike',
        'Bicycle': 'Bike',
        'Tank': 'Tank',
        'Helicopter': 'Helicopter',
        'Airplane': 'Airplane',
        'Mech': 'Mech',
        'Transformer': 'Mech',
        'Mount': 'Mount',
        'Animal': 'Animal',
        'Drone': 'Drone',
        'Glider': 'Glider',
    }
    pictures = [{'Type': kind, 'Sprite': sprite(f'map/icons/sprites/{icon}')} for kind, icon in kinds.items()]
    control = {
        'button': '#/Button',
        'textName': '#label/Text',
        'textTimeOut': '#lostState/Text',
        'colorPremium': AMBER,
        'expandedHeight': THUMB_HIGH + 16,
        'picture': '#picture/Image',
        'pictures': pictures,
        **objects('imageSelected', 'imageDisabled', 'lostState'),
    }
    vehicle = row(THUMB_HIGH, marks, GaragedVehicleItemControl=control)
    # clear of the picture
    vehicle['changes']['label']['components']['RectTransform'] = {
        'm_AnchoredPosition': [26, 1.5],
        'm_SizeDelta': [-76, -9],
    }
    margin = {'VerticalLayoutGroup': {'m_Padding': [6, 6, 6, 6]}}  # for the frame of the focus
    children = {
        'money': wallet(),
        'categories': scroll_list(place((280, 350), (-330, 24)), margin, AutoScrollToSelectedButton={}),
        # A stolen one has a taller row
        'vehicles': scroll_list(
            place((640, 350), (150, 24)),
            {'VerticalLayoutGroup': {**margin['VerticalLayoutGroup'], 'm_ControlsHeight': False}},
            AutoScrollToSelectedButton={},
        ),
        'buttonBuy': button(
            place((200, 76), (140, 60), 'bottom-left'),
            BUY,
            children={'textPrice': centred(place((200, 28), (0, 55)), size=22)},
        ),
        'buttonRent': heard_once(
            button(
                place((260, 76), (390, 60), 'bottom-left'),
                size=22,
                children={'rentCaption': centred(place((260, 28), (0, 55)), KEEP_LONGER, 20, color=QUIET)},
            )
        ),
        'buttonSpawn': heard_once(button(place((280, 76), (-180, 60), 'bottom-right'), TAKE_OUT, True, 22)),
    }
    category = {'m_Text': '#label/Text', 'm_imageBG': '#/Image', 'm_SelectedColor': fx.rgba('amber*0.45')}
    fields = {
        **refs('Button', 'buttonBuy', 'buttonRent', 'buttonSpawn'),
        'textPrice': '#textPrice/Text',
        'textRent': '#buttonRent#label/Text',
        'listRect': '#vehicles#content',
        'categoryList': '#categories#content',
        'autoScrollItems': '#vehicles/AutoScrollToSelectedButton',
        'listItemBlueprint': part('GaragedVehicle', heard_once(vehicle)),
        'categoryItemBlueprint': part(
            'Tab', heard_once(row(THUMB_HIGH, {}, SelectableItemControl=category, SelectableButton={}))
        ),
    }
    return menu(
        'GarageWithdrawView',
        (1020, 610),
        GARAGE,
        children,
        fields,
        {'m_StolenVehicleBonusTimeAdInGameID': 'Ad.KeepVehicle'},
    )


def offer(view, title='', about=''):
    """Without texts it shows the name and description of what is offered."""
    children = {
        'about': centred(place((600, 90), (0, 44)), about, color=QUIET),
        'textPrice': centred(place((400, 56), (0, -44)), size=44, color=AMBER, bold=True),
        'buttonBuy': keyed('buy', place((280, 76), (0, 70), 'bottom'), BUY, 'Yes', True),
    }
    fields = (
        refs('Button', 'buttonBuy')
        | refs('Text', 'textPrice')
        | ({} if title else refs('Text', textName='title', textDescription='about'))
    )
    made = menu(view, (700, 410), title, children, fields)
    return with_his_money(made)  # the title needs the panel's corner


def food_truck():
    lock = card(place(), {'lockText': centred(place(inset=(14, 6)), size=20)}, [0.07, 0.08, 0.12, 0.94])
    level = tab(
        THUMB_HIGH,
        {'lock': lock},
        FastFoodDeliveryUpgradeControll={'_lockParent': '#lock', '_lockInfo': '#lockText/Text'},
    )
    cells = {
        'icon': image(place((52, 52), (40, 0), 'left'), 'goods/Meal'),
        'food': label(place((320, 50), (240, 0), 'left')),
        'price': label(place((110, 50), (-120, 0), 'right'), '', 24, 'MiddleRight', AMBER, bold=True),
        'locked': image(place((30, 30), (-32, 0), 'right'), 'gui/icons/Lock', QUIET),
        'unlocked': image(place((30, 30), (-32, 0), 'right'), 'ui/Check', GREEN),
    }
    entry = {
        '_icon': '#icon/Image',
        '_name': '#food/Text',
        '_price': '#price/Text',
        '_lockedParent': '#locked',
        '_unlockedParent': '#unlocked',
    }
    food = card(
        place((600, 68)),
        cells,
        CARD,
        LayoutElement={'m_Preferred': [200, 68]},
        FastFoodDeliveryUpgradeEntryControll=entry,
    )
    progress = block(place(), GREEN)
    progress['components']['Image'] |= {
        'm_Kind': 'Filled',
        'm_FillMethod': 'Horizontal',
        'm_FillOrigin': 'Left',
    }
    children = {
        'money': wallet(),
        'textName': centred(place((600, 36), (0, -102), 'top'), color=QUIET),
        'levels': scroll_list(place((280, 340), (-330, -4))),
        'foods': scroll_list(place((640, 340), (150, -4))),
        'textLevelCurrent': centred(place((50, 50), (64, 62), 'bottom-left'), size=32, bold=True),
        'track': card(place((340, 16), (270, 62), 'bottom-left'), {'imageProgress': progress}, DARK),
        'textLevelNext': centred(place((50, 50), (476, 62), 'bottom-left'), size=32, color=QUIET),
        'buttonUpgrade': keyed('upgrade', place((260, 76), (-170, 62), 'bottom-right'), UPGRADE, 'AltGUI', True),
    }
    children['buttonUpgrade']['children']['textUpgradeCost'] = label(
        place((170, 50), (-100, 0), 'left'), '', 28, 'MiddleRight', bold=True
    )
    fields = {
        **refs('Text', 'textName', 'textLevelCurrent', 'textLevelNext', 'textUpgradeCost'),
        **refs('Button', 'buttonUpgrade'),
        **refs('Image', 'imageProgress'),
        '_upgradeControllerBlueprint': part('FoodLevel', level),
        '_upgradeEntryBlueprint': part('Food', food),
        '_upgradesParent': '#levels#content',
        '_upgradeEntriesParent': '#foods#content',
    }
    return menu('FastFoodDeliveryUpgradesView', (1020, 610), FOOD_TRUCK, children, fields)


# ---- stocks


def table(name, header_class, row_class, columns, size, at):
    """`columns`: the row's field and the heading's text; the first is the name, the others are numbers."""
    width = (size[0] - 282) / (len(columns) - 1)

    def cells(is_header):
        return {
            f'{field}Cell': label(
                place((width - 4, 46), (232 + (i - 0.5) * width, 0), 'left')
                if i
                else place((220, 46), (126, 0), 'left'),
                text if is_header else '',
                18 if is_header else 22,
                'MiddleRight' if i else 'MiddleLeft',
                QUIET if is_header else WHITE,
                ColumnControl={},
            )
            for i, (field, text) in enumerate(columns.items())
        }

    header = card(place((400, 48)), cells(True), LayoutElement={'m_Preferred': [200, 48]}, **{header_class: {}})
    holder = {'colorTypes': GAIN_COLOURS, **{field: f'#{field}Cell/Text' for field in columns}}
    glow = {
        'speed': 4,
        'defaultValue': 1,
        'fromValue': 1,
        'toValue': 1.4,
        'isActiveCountRepeat': True,
        'countRepeat': 1,
    }
    view = {
        'rowTypeColors': sprite('gui/RowTypeColors'),
        'headerRowViewHolderBlueprint': part(f'{name}Header', header),
        'dataRowViewHolderBlueprint': part(
            f'{name}Row',
            row(
                THUMB_HIGH,
                cells(False),
                UISelectableColorMultiplierEffect=glow,
                SelectableButton={},
                **{row_class: holder},
            ),
        ),
        'autoScroll': '#rows/AutoScrollToSelectedButton',
    }
    return scroll_list(
        place(size, at),
        {
            'DataRowsLayoutGroupControl': {},
            'VerticalLayoutGroup': {'m_Padding': [5, 5, 5, 5]},
        },  # for the frame of the focus
        RowsContainerView=view,
        AutoScrollToSelectedButton={},
    )


def reduce_time_button(rect):
    """Says by how much an advert shortens the wait."""
    children = {
        'reduceKey': key_cap('AltGUI2', (44, 2), 'left'),
        'reduceIcon': image(place((36, 36), (72, 2), 'left'), 'goods/Advert'),
        'reduceTitle': centred(place((232, 26), (44, 13)), size=20, bold=True),
        'reduceValue': centred(place((232, 26), (44, -12)), size=18, color=AMBER),
    }
    control = {
        **refs('Text', m_ReduceTitleText='reduceTitle', m_ReduceValueText='reduceValue'),
        **refs('Button', m_Button='buttonReduceTime'),
        **refs('Image', m_ImageAdWatch='reduceIcon'),
    }
    return button(rect, children=children, ReuseRewardAdsButton=control)


def with_his_money(screen):
    """In the corner of the screen, where the shared one lies below the veil."""
    screen['children']['money'] = wallet((24, -24))
    return screen


def below_his_money(screen):
    screen['children']['panel']['components']['RectTransform']['m_AnchoredPosition'] = [0, -22]
    return with_his_money(screen)


def market():
    columns = {'name': STOCK, 'currentPrice': UNIT_PRICE, 'growthPrice': CHANGE, 'quantity': QUANTITY}
    totals = {
        key: centred(place((330, 34), (340 * i - 340, -108), 'top'), size=22)
        for i, key in enumerate(('textDeposit', 'textValue', 'textGain'))
    }
    pulse = {'speed': 1, 'fromValue': [1] * 3, 'toValue': [1.05] * 3, 'defaultValue': [1] * 3}
    children = {
        'dayCaption': label(place((90, 40), (70, -50), 'top-left'), DAY, 22, 'MiddleRight', QUIET),
        'textDay': label(place((100, 40), (176, -50), 'top-left'), '', 26, bold=True),
        **totals,
        'rows': table(
            'Market', 'StockMarketHeaderRowHolder', 'StockMarketViewDataRowHolder', columns, (1020, 402), (0, -20)
        ),
        'textCountdown': label(place((380, 64), (232, 56), 'bottom-left'), '', 22, color=QUIET),
        'buttonReduceTime': reduce_time_button(place((330, 76), (46, 56), 'bottom')),
        'buttonOwned': keyed(
            'owned', place((280, 76), (-190, 56), 'bottom-right'), MY_SHARES, 'AltGUI', True, UIScaleEffect=pulse
        ),
    }
    fields = {
        **refs('Text', 'textDay', 'textCountdown', *totals),
        **refs('Button', 'buttonOwned'),
        **refs('ReuseRewardAdsButton', 'buttonReduceTime'),
        'rows': '#rows/RowsContainerView',
        'transactionEffect': '#buttonOwned/UIScaleEffect',
    }
    controller = {
        **STOCK_SOUNDS,
        'm_AdInGameSettingsItem': 'Ad.MarketDay',
        'm_ReuseDurationSettings': {'m_Duration': 6},
    }
    return below_his_money(
        menu('StockExchangeMarketScreenView', (1100, 630), STOCK_EXCHANGE, children, fields, controller)
    )


def holdings():
    columns = {
        'name': STOCK,
        'quantity': QUANTITY,
        'netCostsPerUnit': UNIT_COST,
        'netCosts': NET_COSTS,
        'marketPrice': VALUE,
        'gainLoss': GAIN,
    }
    rows = table(
        'Holdings', 'StockTransactionHeaderRowHolder', 'StockTransactionDataRowHolder', columns, (1020, 490), (0, -36)
    )
    return below_his_money(
        menu(
            'StockExchangeOwnedTransactionsScreenView',
            (1100, 630),
            MY_SHARES,
            {'rows': rows},
            {'rows': '#rows/RowsContainerView'},
            STOCK_SOUNDS,
        )
    )


def trade(view, verb, lines, controller, extra=None, **fields):
    """`lines`: fields and their captions, listed below the quantity."""
    children = {
        'quantityCaption': label(place((240, 56), (-190, -130), 'top'), QUANTITY, color=QUIET),
        'textMax': label(place((200, 56), (10, -130), 'top'), '', 22, 'MiddleRight', QUIET),
        'quantity': node(
            place((180, 76), (220, -130), 'top'),
            base='ui/InputField',
            changes={'hint': {'components': {'Text': {'m_Text': '0'}}}},
            InputField={'m_Accepts': 'Digits', 'm_Limit': 4, **NO_FOCUS},
            JoystickNumericValueControl={},
        ),
        'quantityKey': node(
            place(), {'quantityStick': key_cap('Joystick', (348, -130), 'top')}, ControllerElement=GAMEPAD
        ),
        'buttonConfirm': keyed('confirm', place((290, 76), (165, 64), 'bottom'), verb, 'Yes', True),
        **(extra or {}),
    }
    for i, (field, text) in enumerate(lines.items()):
        children[f'{field}Caption'] = label(place((380, 44), (-120, -194 - 46 * i), 'top'), text, color=QUIET)
        children[field] = label(place((220, 44), (200, -194 - 46 * i), 'top'), '', 26, 'MiddleRight', bold=True)
    fields |= refs('Text', *lines, textName='title') | refs('Text', 'textMax') | refs('Button', 'buttonConfirm')
    fields |= {'quantityValue': '#quantity/InputField', 'stick': '#quantity/JoystickNumericValueControl'}
    return with_his_money(menu(view, (720, 530), '', children, fields, STOCK_SOUNDS | controller))


def buy_shares():
    extra = {
        'textSlots': label(place((620, 44), (0, -350), 'top'), '', 22),
        'buttonReward': keyed('slot', place((290, 76), (-165, 64), 'bottom'), WATCH_ADVERT, 'AltGUI'),
    }
    lines = {'textPrice': UNIT_PRICE, 'textTotal': TOTAL, 'textDeposit': BANK_DEPOSIT}
    fields = refs('Text', 'textSlots') | refs('Button', 'buttonReward')
    return trade(
        'StockExchangeBuyScreenView', BUY, lines, {'m_AdInGameSettingsItemID': 'Ad.StockSlot'}, extra, **fields
    )


def sell_shares():
    lines = {
        'textPrice': UNIT_PRICE,
        'textNetCostPerUnit': UNIT_COST,
        'textNetCosts': NET_COSTS,
        'textTotal': SALE_PRICE,
        'textGain': GAIN,
    }
    return trade('StockExchangeSellScreenView', SELL, lines, {'colorTypes': GAIN_COLOURS})


# ---- businesses


def campaign_slot(kind, at):
    key = f'slot{kind}'
    children = {
        f'{key}Inside': card(place(inset=(4, 4)), color=SLATE),
        f'{key}Icon': image(place((64, 64))),
        f'{key}Empty': image(place((36, 36)), 'ui/Plus', QUIET),
    }
    control = {
        'm_MarketingType': kind,
        'm_ImageIcon': f'#{key}Icon/Image',
        'm_Frame': f'#{key}/Image',
        'm_TextEmpty': f'#{key}Empty',
    }
    return {key: card(place((80, 80), at), children, hit=True, Button=NO_FOCUS, MarketingSlotControl=control)}


def businesses():
    cells = {
        'level': centred(place((40, 50), (-100, 2), 'right'), size=26, color=AMBER, bold=True),
        'upgrade': icon_button('upgrade', place((76, 76), (-40, 1), 'right'), 'ui/Plus', primary=True, Button=NO_FOCUS),
    }
    control = {'m_TextLevel': '#level/Text', 'm_ButtonUpgrade': '#upgrade/Button'}
    business = tab(84, cells, InvestmentItemControl=control, Button=NO_FOCUS)  # the screen marks the chosen one
    slots = {}
    for i, kind in enumerate(('NewsPaper', 'Radio', 'Billboard', 'TV')):
        slots |= campaign_slot(kind, (440, 111 - 87 * i))
    children = {
        'money': wallet(),
        'list': scroll_list(place((380, 400), (-320, 4))),
        'm_ImageInvestment': image(place((96, 96), (-60, 156))),
        'm_TextName': label(place((350, 40), (180, 184)), '', 30, bold=True),
        'm_TextDescription': label(place((350, 60), (180, 132)), '', 20, 'UpperLeft', QUIET),
        'm_TextAttributesDescription': label(place((460, 280), (124, -54)), '', 22, 'UpperLeft'),
        'campaigns': centred(place((150, 34), (440, 176)), CAMPAIGNS, 20, color=QUIET),
        **slots,
        'm_ButtonInfo': keyed('info', place((260, 76), (170, 60), 'bottom-left'), EARNINGS, 'AltGUI2'),
        'm_TextEarnings': label(place((300, 60), (-470, 60), 'bottom-right'), '', 36, 'MiddleRight', AMBER, bold=True),
        'm_ButtonClaim': keyed('claim', place((260, 76), (-170, 60), 'bottom-right'), COLLECT, 'AltGUI', True),
    }
    fields = {
        **refs('Text', *[key for key in children if key.startswith('m_Text')]),
        **refs('Button', 'm_ButtonInfo', 'm_ButtonClaim'),
        **refs('Image', 'm_ImageInvestment'),
        'm_MarketingSlots': [f'#{key}/MarketingSlotControl' for key in slots],
    }
    controller = {'m_Blueprint': part('Business', business), 'm_List': '#list#content', 'm_CollectSound': CASH}
    return menu('InvestmentsView', (1100, 620), BUSINESSES, children, fields, controller)


def earnings():
    def line(children, **components):
        return node(place((400, 36)), children, LayoutElement={'m_Preferred': [200, 36]}, **components)

    columns = {
        f'TextColumn_{i + 1}': label(place((280, 36), (290 * i - 290, 0)), '', 22, 'MiddleRight' if i else 'MiddleLeft')
        for i in range(3)
    }
    children = {
        'list': scroll_list(place((900, 440), (0, -36))),
        'm_TextNoInvestments': centred(place((800, 60)), NOTHING_BOUGHT, color=QUIET),
    }
    fields = {
        'm_RowBlueprint': part('EarningsRow', line(columns, InvestmentEarningRowControl=refs('Text', *columns))),
        'm_TitleBlueprint': part('EarningsTitle', line({'text': label(place(), '', 26, bold=True)})),
        'm_List': '#list#content',
        **objects('m_TextNoInvestments'),
    }
    return menu('InvestmentEarningsInfoView', (980, 580), EARNINGS, children, fields)


def campaigns():
    price = {'button': '#buy/Button', 'currencyQuantityText': '#buy#label/Text', 'currencyImage': '#currency/Image'}
    cells = {
        'm_Image': image(place((110, 110), (80, 0), 'left')),
        'm_Title': label(place((420, 40), (370, 68), 'left'), '', 28, bold=True),
        'm_Description': label(place((420, 136), (370, -24), 'left'), '', 20, 'UpperLeft', QUIET),
        'buy': button(
            place((200, 76), (-120, 0), 'right'),
            primary=True,
            children={'currency': image(place((36, 36), (30, 2), 'left'))},
            ButtonWithCurrencyInfo=price,
        ),
    }
    control = {
        **refs('Image', 'm_Image'),
        **refs('Text', 'm_Title', 'm_Description'),
        'm_BuyButtonWithCurrencyInfo': '#buy/ButtonWithCurrencyInfo',
    }
    campaign = card(
        place((800, 200)), cells, CARD, LayoutElement={'m_Preferred': [200, 200]}, MarketingItemControl=control
    )
    fields = {'m_Blueprint': part('Campaign', campaign), 'm_List': '#list#content'}
    return menu(
        'MarketingSelectionView',
        (920, 380),
        CAMPAIGNS,
        {'money': wallet(), 'list': scroll_list(place((850, 240), (0, -36)))},
        fields,
    )


def screens():
    hacks = [
        ('m_ButtonTerminalHacking', TERMINAL, picture('Symbol7')),
        ('m_ButtonCreditCardHacking', CREDIT_CARD, 'goods/Card'),
    ]
    markets = [
        ('m_ButtonStockExchange', STOCK_EXCHANGE, picture('Chart')),
        ('m_ButtonBussinessInvestment', BUSINESSES, 'goods/Hotel'),
    ]
    garage = [('buttonDeposit', PARK, picture('House')), ('buttonWithdraw', TAKE_OUT, 'goods/Car')]
    return {
        'CashMachine': cash_machine(),
        'HackingTypes': choice_menu('ATMHackingTypeOfferView', HACKING, hacks, MENU_SOUNDS),
        'InvestmentTypes': choice_menu('InvestmentTypesOfferView', INVESTMENTS, markets, MENU_SOUNDS),
        'Terminal': terminal(),
        'CreditCard': credit_card(),
        'TreasureGame': card_game('Treasure', DUMPSTER, 'CardTreasureControl', False),
        'NumberGame': card_game('Number', NUMBER_GAME, 'CardNumberControl', True),
        'NumbersHud': numbers_hud(),
        'Lockpicking': lockpicking(),
        'GarageOffer': choice_menu('GarageOfferView', GARAGE, garage),
        'GarageList': garage_list(),
        'HouseOffer': offer('HouseShopView', HOUSE_FOR_SALE, ABOUT_HOUSE),
        'RoomOffer': offer('HouseRoomShopView'),
        'FurnitureOffer': offer('FurnitureShopView'),
        'FoodTruck': food_truck(),
        'Market': market(),
        'Holdings': holdings(),
        'BuyShares': buy_shares(),
        'SellShares': sell_shares(),
        'Businesses': businesses(),
        'Earnings': earnings(),
        'Campaigns': campaigns(),
    }


def main():
    colours = {'type': 'ColorTypes', 'neutralColor': WHITE, 'positiveColor': GREEN, 'negativeColor': RED}
    fx.write('money/screens/GainColours.asset', '', colours)
    children = {f'money{name}': {'base': part(name, root)} for name, root in screens().items()}
    fx.write('frame/GameGUI.blueprint.json.d/money.json', '', {'changes': {'screens': {'children': children}}})


if __name__ == '__main__':
    main()
