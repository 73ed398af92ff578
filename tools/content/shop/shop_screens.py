"""The shop screens with their rows, tabs and skin."""
import math
import sys
from pathlib import Path

from PIL import Image, ImageDraw
from palette import HERO_COLOURS
from shop_kit import *

OUTPUT = 'gui/shop'
SHOP, PREVIOUS, NEXT, FAVOURITE, PREMIUM, EXCHANGE, SWAP, CHOOSE = (
    42024,
    42004,
    42005,
    76040,
    76041,
    76042,
    76043,
    76044,
)
VEHICLES = 51042
ROW = (236, 470)
VEHICLE_ANGLE = (14, 128, -16)  # three quarters from the front, and a little from above
# Fill and rim
PLATES = {
    'Plate': ('#343a4a', None),
    'PlateSelected': ('#434b60', '#f4ae3d'),
    'PlateDone': ('#35574a', None),
    'Tab': ('#262b38', None),
    'TabSelected': ('#4a5263', '#f4ae3d'),
    'InnerTabSelected': ('#2f8c8c', None),  # within the selected category
    'Buy': ('#f4ae3d', None),
    'BuySelected': ('#ffc765', '#ffffff'),
    'BuyOff': ('#12141b', None),  # its price is red
}


def draw_skin(out):
    cell, zoom = 64, 4
    names = [*PLATES, 'StarOn', 'StarOff']
    sheet = Image.new('RGBA', (cell * len(names) * zoom, cell * zoom))
    pen = ImageDraw.Draw(sheet)
    for index, name in enumerate(names):
        left, middle = index * cell * zoom, cell * zoom / 2
        asset = {
            'type': 'Sprite',
            'm_Texture': 'Assets/gui/shop/skin.png',
            'm_Part': [index * cell + 2, 2, cell - 4, cell - 4],
            'm_PixelsPerUnit': 2,
        }
        if name in PLATES:
            fill, rim = PLATES[name]
            pen.rounded_rectangle(
                [left + 2 * zoom, 2 * zoom, left + (cell - 2) * zoom - 1, (cell - 2) * zoom - 1],
                22 * zoom,
                fill,
                rim,
                6 * zoom,
            )
            asset['m_Border'] = [26] * 4
        else:
            radii = [(0.9 if k % 2 == 0 else 0.42) * middle for k in range(10)]
            points = [
                (left + middle + r * math.sin(k * math.pi / 5), middle - r * math.cos(k * math.pi / 5))
                for k, r in enumerate(radii)
            ]
            pen.polygon(points, '#f4ae3d' if name == 'StarOn' else '#6b7488')
        save_part(out / f'{name}.asset', asset)
    sheet.resize((cell * len(names), cell), Image.LANCZOS).save(out / 'skin.png')


def base_row():
    """The looks that all rows with a button share."""
    price = label(stretch(10, 10, 10, 10), '', 26, 'MiddleCenter', INK, bold=True)
    button_parts = {'price': price, 'currency': image(place((34, 34), (34, 0), 'left'), active=False)}
    count = label(place(), '', 20, 'MiddleCenter', bold=True)
    frame = {
        'title': label(place((ROW[0] - 16, 64), (0, -46), 'top'), '', 22, 'MiddleCenter', bold=True),
        'picture': image(place((176, 176), (0, 44))),
        'stage': model_stage(place((204, 180), (0, 44)), VEHICLE_ANGLE),
        'note': label(place((ROW[0] - 16, 92), (0, 141), 'bottom'), '', 19, 'MiddleCenter', QUIET),
        'count': card(
            place((52, 34), (-38, -100), 'top-right'),
            {'countText': count},
            CountControl={'m_TextCount': '#countText/Text'},
            active=False,
        ),
        'ButtonPrice': plate(place((ROW[0] - 28, 76), (0, 52), 'bottom'), 'Buy', button_parts, Button=NO_NAVIGATION),
    }
    return node(place(ROW), {'frame': plate(place(), 'Plate', frame, Button=NO_NAVIGATION)})


def row(component, children=None, **fields):
    shared = {
        'm_Frame': '#frame',
        'm_TextTopDescription': '#title/Text',
        'm_TextButtonText': '#price/Text',
        'm_Image': '#picture/Image',
        'm_ButtonBody': '#frame/Button',
        'm_ButtonBuy': '#ButtonPrice/Button',
        'm_ImagePrice': '#currency/Image',
        'm_ImageBodyButton': '#frame/Image',
        'm_ImageBuyButton': '#ButtonPrice/Image',
        'm_CountControl': '#count/CountControl',
        'm_SelectedBodyButtonImageSprite': skin('PlateSelected'),
        'm_NotSelectedBodyButtonImageSprite': skin('Plate'),
        'm_SelectedBuyButtonImageSprite': skin('BuySelected'),
        'm_NotSelectedBuyButtonImageSprite': skin('Buy'),
        'm_OffBuyButtonImageSprite': skin('BuyOff'),
        # Room for two lines on the button, which some languages need
        'm_OffsetMin': [10, 4],
        'm_OffsetMax': [-10, -4],
    }
    changes = {'frame': {'children': children}} if children else None
    return node(base='gui/shop/Row', changes=changes, **{component: {**shared, **fields}})


def vehicle_row(component, **fields):
    star = image(place((76, 76), (0, 130), 'bottom'), 'gui/shop/StarOff', hit=True, Button=NO_NAVIGATION)
    favourites = {
        'm_ButtonFavourites': '#star/Button',
        'm_ImageFavourites': '#star/Image',
        'm_SpriteIsInFavourites': skin('StarOn'),
        'm_SpriteIsNotInFavourites': skin('StarOff'),
    }
    return row(component, {'star': star}, m_SpawnPosition='#anchor', **favourites, **fields)


def reward_row(component, **fields):
    children = {
        'reward': label(
            place((ROW[0] - 20, 64), (0, -46), 'top'), '', 26, 'MiddleCenter', AMBER, bold=True, RichText={}
        )
    }
    if component != 'LuckyGameShopItemControl':
        children['symbol'] = image(place((52, 52), (0, 126), 'bottom'), 'goods/Advert', active=False)
        fields['m_ImageSymbol'] = '#symbol/Image'
    return row(component, children, m_RichTextDescription='#reward/RichText', **fields)


def booster_row():
    control = {'m_TextDuration': '#duration/Text', 'm_TextDescription': '#note/Text'}
    duration = label(
        place((200, 28), (0, 212), 'bottom'), '', 20, 'MiddleCenter', AMBER, BoosterDescriptionControl=control
    )
    made = row(
        'BoosterShopItemControl',
        {'duration': duration},
        m_BoosterDescriptionControl='#duration/BoosterDescriptionControl',
    )
    smaller = {'RectTransform': {'m_SizeDelta': [150, 150], 'm_AnchoredPosition': [0, 68]}}
    return {**made, 'changes': {**made['changes'], 'picture': {'components': smaller}}}


def achievement_row():
    stars = {}
    for i in range(3):
        spot = stretch(2, 0, 2, 0, (i / 3, 0), ((i + 1) / 3, 1))
        stars |= {f'socket{i}': image(spot, 'gui/shop/StarOff'), f'star{i}': image(spot, 'gui/shop/StarOn')}
    rank = node(stretch(low=(0, 1)), {'stars': node(place((120, 45)), stars, MatchParentControl={})})
    bar = image(place((100, 12), (0, 0), 'left', 'left'), color=AMBER, keep_aspect=False)
    rewards = {
        'coin': image(place((26, 26), (-300, 20), 'right'), 'goods/Money'),
        'money': label(place((110, 30), (-280, 20), 'right', 'left'), '', 20, color=AMBER),
        'badge': image(place((26, 26), (-300, -20), 'right'), 'goods/Experience'),
        'experience': label(place((110, 30), (-280, -20), 'right', 'left'), '', 20),
    }
    frame = {
        'rank': node(stretch(22, 27, -150, 27, high=(0, 1)), {'rankTop': rank}),
        'title': label(stretch(170, 52, 330, 10), '', 24, bold=True),
        'description': label(stretch(170, 10, 330, 50), '', 19, color=QUIET),
        'open': node(place(), rewards),
        'done': image(place((44, 44), (-260, 0), 'right'), 'ui/Check'),
        'track': image(place((100, 12), (-84, -18), 'right'), None, SHADE, {'bar': bar}, keep_aspect=False),
        'progress': label(place((140, 30), (-84, 14), 'right'), '', 20, 'MiddleCenter'),
    }
    control = {
        'm_Frame': '#frame',
        'm_Backgorud': '#frame/Image',
        'm_TextTitle': '#title/Text',
        'm_TextDescription': '#description/Text',
        'm_MoneyRewardText': '#money/Text',
        'm_ExperienceRewardText': '#experience/Text',
        'm_ProgressText': '#progress/Text',
        'm_ProgressBar': '#bar/RectTransform',
        'm_Stars': [f'#star{i}' for i in range(3)],
        'm_CompletedGroup': '#done',
        'm_NotCompletedGroup': '#open',
        'm_ImageCompleted': skin('PlateDone'),
        'm_ImageNotCompleted': skin('Plate'),
    }
    return node(place((900, 100)), {'frame': plate(place(), 'Plate', frame)}, AchievmentShopItemControl=control)


def rows():
    anchor, note = {'m_SpawnPosition': '#anchor'}, {'m_BottomDescription': '#note/Text'}
    mark = image(place((48, 48), (0, -100), 'top'), 'ui/Down', AMBER, active=False)
    return {
        'Row': base_row(),
        'CommonRow': row('CommonShopItemControl', **anchor),
        'WeaponRow': row('WeaponShopItemControl', **note),
        'BoosterRow': booster_row(),
        'ConsumableRow': row('ConsumablesShopItemControl', **anchor),
        'ExoskeletonRow': row('ExoskeletonShopItemControl', **anchor),
        'LootBoxRow': row('LootBoxShopItemControl'),
        'VehicleRow': vehicle_row('VehicleShopItemControl'),
        'AirplaneRow': vehicle_row('AirplaneModelShopItemControl'),
        'ShipRow': vehicle_row('ShipModelShopItemControl'),
        'TrailerRow': row('TrailerShopItemControl', {'mark': mark}, tutorialMark='#mark', **anchor),
        'CropRow': row('FarmingCropShopItemControl', **anchor, **note),
        'AnimalRow': row('FarmingAnimalShopItemControl', **anchor),
        'AdsRewardRow': reward_row('AdsRewardShopItemControl'),
        'TimeRewardRow': reward_row('TimeRewardShopItemControl', m_CashEffect=part('Cash')),
        'AdsLuckyGameRow': reward_row('AdsLuckyGameShopItemControl'),
        'LuckyGameRow': reward_row('LuckyGameShopItemControl'),
        'AchievementRow': achievement_row(),
    }


def buttons():
    looks = {'m_SelectedSprite': skin('TabSelected'), 'm_NotSelectedSprite': skin('Tab')}
    inner = {'m_SelectedSprite': skin('InnerTabSelected'), 'm_NotSelectedSprite': skin('Tab')}
    last = {
        'm_LastSelectedSprite': skin('InnerTabSelected'),
        'm_LastNotSelectedSprite': skin('Tab'),
        'm_LastWidth': 180,
    }

    def made(size, more=None, **component):
        text = label(place(inset=(3, 6)), '', 20, 'MiddleCenter', bold=True)
        return heard_once(plate(place(size), 'Tab', {**(more or {}), 'name': text}, Button=NO_NAVIGATION, **component))

    icon = {'icon': image(place((38, 38)), LayoutElement={'m_Min': [38, 38], 'm_Preferred': [38, 38]})}
    as_wide = {'m_Padding': [16, 3, 16, 3], 'm_Alignment': 'MiddleCenter', 'm_ExpandsWidth': True}
    tab = {**inner, **last, 'm_SubcategoryImage': '#icon/Image'}
    coins = {
        f'coin{i}': image(
            place((56, 56), (140 * math.sin(i * 2.4), 90 * math.cos(i * 1.7))),
            'goods/Money',
            RotateObject={'axis': [0, 0, 1], 'rate': 90},
        )
        for i in range(9)
    }
    return {
        'Category': made((220, 76), ShopCategoryControl=looks),
        'Tab': made(
            (180, THUMB_HIGH),
            icon,
            ShopSubCategoryControl=tab,
            VerticalLayoutGroup=as_wide,
            LayoutElement={'m_Min': [180, THUMB_HIGH]},
        ),
        'Page': made((52, 52), ShopPageItemControl=looks),
        'Light': node(Light={'m_Kind': 'Sun'}, ShopLight={'m_Light': '#/Light'}),
        'Cash': node(place((1, 1)), coins, MoneyGameplayEffect={'deactivationTime': 1.2}),
    }


def shop_frame():
    """The layout of every screen with categories."""
    body = stretch(264, 56, 24, 176)
    tabs = scroller('tabs', stretch(264, -172, 24, 96, low=(0, 1)), True, 280, 8)
    tabs['tabs']['children']['tabsList']['components']['HorizontalLayoutGroup']['m_ControlsWidth'] = True
    children = {
        'back': back_button(),
        'backKey': key_cap('No', (-100, -48), 'top-right'),
        'heading': label(place((200, 56), (-154, -48), 'top-right', 'right'), SHOP, 38, 'MiddleRight', bold=True),
        **wallet(),
        **scroller('categories', stretch(24, 20, -244, 96, high=(0, 1)), False, -300, 6),
        **tabs,
        **scroller('across', body, True, 366, 12, BatchScrollViewChecker={'m_ScrollRect': '#across/ScrollView'}),
        **scroller('down', body, False, -200, 8, False, BatchScrollViewChecker={'m_ScrollRect': '#down/ScrollView'}),
        **scroller('pages', stretch(-300, 2, 24, -54, (1, 0), (1, 0)), True, 0, 6, False),
        **key_hints(('Yes', BUY), ('Joystick', CHOOSE), ('AltGUI_LB', PREVIOUS), ('AltGUI_RB', NEXT)),
        'favouritesHint': node(
            place((0, 0), (0, 0), 'bottom-left'), key_hints(('AltGUI', FAVOURITE), first=4), active=False
        ),
        'centre': node(place((1, 1))),
    }
    return screen(children, BACKDROP)


def shop_screen(view, manager, **fields):
    references = {
        'm_BlueprintCategoryControl': part('Category'),
        'm_BlueprintSubCategoryControl': part('Tab'),
        'm_BlueprintStandardShopItemControl': part('CommonRow'),
        'm_BlueprintPageItemControl': part('Page'),
        'm_BlueprintLight': part('Light'),
        'm_CenterPoint': '#centre',
        'm_CategoryList': '#categoriesList',
        'm_SubCategoryList': '#tabsList',
        'm_HorizontalItemsList': '#acrossList',
        'm_VerticalItemsList': '#downList',
        'm_VerticalPagesList': '#pagesList',
        'm_FavouritesHint': '#favouritesHint',
        'm_HorizontalItemsScrollRect': '#across/ScrollView',
        'm_VerticalItemsScrollRect': '#down/ScrollView',
        'm_SubCategoryScrollRect': '#tabs/ScrollView',
        'm_CategoryScrollrect': '#categories/ScrollView',
        'm_VerticalPagesScrollrect': '#pages/ScrollView',
    }
    components = {
        view: {'m_ButtonExit': '#back/Button'},
        f'{view}Controller': {},
        manager: {**references, **fields},
    }
    return node(base='gui/shop/Frame', active=False, **components)


def arrows():
    y = -250  # where the thumbs are
    return {
        'left': icon_button(
            'left', place((84, 84), (90, y), 'left'), 'ui/Back', Button=NO_NAVIGATION, ShopLeftButton={}
        ),
        'right': icon_button(
            'right', place((84, 84), (-90, y), 'right'), 'ui/Next', Button=NO_NAVIGATION, ShopRightButton={}
        ),
        **split_key_cap('leftKey', 'DPadLeft', 'Joystick', (105, y - 62), 'left'),
        **split_key_cap('rightKey', 'DPadRight', 'Joystick', (-75, y - 62), 'right'),
    }


def halves():
    """The goods themselves: whoever touches those on one side goes on to that side."""
    spots = {'left': stretch(0, 150, 0, 90, high=(0.43, 1)), 'right': stretch(0, 150, 0, 90, low=(0.57, 0))}
    return {
        f'{side}Half': image(
            spot,
            None,
            [0, 0, 0, 0],
            hit=True,
            keep_aspect=False,
            Button=NO_NAVIGATION,
            **{f'Shop{side.title()}Button': {}},
        )
        for side, spot in spots.items()
    }


def counter(name_plate, is_bound):
    """The controls of a carousel; `is_bound` gives its buttons their keys."""
    yes, no = (
        {'BindAbstractMessageButton': {'InputActionName': action}} if is_bound else {} for action in ('Yes', 'No')
    )
    buy = button(
        place((220, 76), (-130, 0), 'right'),
        '' if is_bound else BUY,
        True,
        children={'key': key_cap('Yes', (-14, 0), 'left')},
        Button=NO_NAVIGATION,
        BuyShopItemButton={},
        **yes,
    )
    return {
        **{key: heard_once(arrow) for key, arrow in (halves() | arrows()).items()},
        'back': back_button(ShowMainViewButton={}, **no),
        'plate': card(
            place((860 if is_bound else 520, 96), (0, 56), 'bottom'),
            {**name_plate, 'buy': buy},
            [0.04, 0.05, 0.07, 0.94],  # a price that he can't pay is red
        ),
        'backKey': key_cap('No', (-100, -48), 'top-right'),
    }


def gun_shop():
    name_plate = {
        'name': label(place((480, 48), (28, 20), 'left', 'left'), '', 30, bold=True),
        'price': label(place((160, 40), (28, -22), 'left', 'left'), '', 28, color=AMBER, bold=True),
        'currency': image(place((30, 30), (203, -22), 'left')),  # not for money, which has its symbol
    }
    view = {
        'nameLabel': '#name/Text',
        'priceLabel': '#price/Text',
        'buyLabel': '#buy#label/Text',
        'imageCurrency': '#currency/Image',
        'buyButton': '#buy/Button',
    }
    return screen(
        counter(name_plate, True), GunShopView=view, GunShopViewController={'buyTextID': BUY, 'ownedTextID': OWNED}
    )


def skate_shop():
    name_plate = {'price': label(place((200, 44), (28, 0), 'left', 'left'), '', 36, color=AMBER, bold=True)}
    view = {
        'priceLabel': '#price/Text',
        'moveLeftButton': '#left/ShopLeftButton',
        'moveRightButton': '#right/ShopRightButton',
        'buyButton': '#buy/BuyShopItemButton',
        'exitButton': '#back/ShowMainViewButton',
    }
    return screen(counter(name_plate, False), SkateShopView=view, SkateShopViewController={})


def group_tile():
    children = {
        'mark': image(place(), 'gui/shop/TabSelected', keep_aspect=False),
        'picture': image(place((38, 38), (30, 0), 'left')),
        'name': label(stretch(54, 6, 8, 6), '', 19, bold=True),
    }
    control = {
        'm_imageBG': '#/Image',
        'm_SelectedColor': [1, 1, 1, 1],
        'm_ImagePicture': '#picture/Image',
        'm_ImageSelected': '#mark/Image',
    }
    return plate(place((270, 76)), 'Tab', children, SelectableCategoryItemControl=control)


def showroom_entry():
    children = {
        'mark': image(place(), 'gui/shop/PlateSelected', keep_aspect=False),
        'picture': image(place((150, 150))),
        'stage': model_stage(place((200, 120)), VEHICLE_ANGLE),
        'loading': label(place((180, 30)), '', 18, 'MiddleCenter', QUIET),
    }
    control = {
        'm_SpawnPosition': '#anchor',
        'm_TextLoading': '#loading/Text',
        'm_Image': '#picture/Image',
        'm_ImageSelected': '#mark/Image',
    }
    return plate(place((220, 156)), 'Plate', children, VehicleBatchableItemControl=control)


def vehicle_shop():
    checker = {'m_ScrollRect': '#vehicles/ScrollView', 'm_AutoScroll': '#vehicles/AutoScrollToSelectedButton'}
    price = {
        'price': label(place(), '', 32, 'MiddleCenter', AMBER, bold=True),
        'currency': image(place((32, 32), (26, 0), 'left'), active=False),
    }
    controls = {
        'back': back_button(),
        'backKey': key_cap('No', (-100, -48), 'top-right'),
        **scroller('groups', stretch(24, 20, -294, 140, high=(0, 1)), False, -300, 6),
        **list_keys(294, 244),
        **scroller(
            'vehicles',
            stretch(-244, 70, 24, 96, low=(1, 0)),
            False,
            -250,
            8,
            BatchableSettingsItemScrollViewChecker=checker,
        ),
        'pages': node(
            place((220, 52), (-134, 38), 'bottom-right'),
            HorizontalLayoutGroup={'m_Spacing': 4, 'm_ControlsWidth': False, 'm_ControlsHeight': False},
        ),
        # It leaves room for the key, and is dark enough for a price in red.
        'tag': card(place((208, 76), (-132, 64), 'bottom'), price, [0.07, 0.08, 0.12, 0.92]),
        'action': button(
            place((240, 76), (170, 64), 'bottom'),
            '',
            True,
            children={'key': key_cap('Yes', (-8, 0), 'left')},
            Button=NO_NAVIGATION,
        ),
        'premium': card(
            place((220, 48), (0, -48), 'top'),
            {'premiumText': label(place(inset=(12, 4)), PREMIUM, 28, 'MiddleCenter', AMBER, bold=True)},
            HINT_BACKING,
        ),
    }
    children = {
        'orbit': node(
            stretch(300, 110, 250),
            Image={'m_Color': [1, 1, 1, 0]},
            ScreenPad={'axesName': 'ScreenPad'},
            PlatformElement=MOBILE,
        ),
        'controls': node(place(), controls),
        'loading': label(place((300, 40)), LOADING, 28, 'MiddleCenter', shadow=0.7),
    }
    view = {
        'buttonAction': '#action/Button',
        'buttonBack': '#back/Button',
        'textPrice': '#price/Text',
        'imagePrice': '#currency/Image',
        'categoryList': '#groupsList',
        'categoryControlBlueprint': part('GroupTile'),
        'categoryAutoScroll': '#groups/AutoScrollToSelectedButton',
        'vehicleBatchableItemControlBlueprint': part('ShowroomEntry'),
        'batchableSettingsItemScrollViewChecker': '#vehiclesList/BatchableSettingsItemScrollViewChecker',
        'loadingControl': '#loading',
        'labelPremium': '#premium',
        'controlsPanel': '#controls',
        'm_BlueprintPageItemControl': part('Page'),
        'm_HorizontalPagesList': '#pages',
    }
    return screen(children, VehicleShopView=view, VehicleShopViewController={'buyTextID': BUY, 'spawnTextID': SPAWN})


def exchange():
    def step(key, x, icon):
        made = icon_button(
            key, place((76, 76), (x, 0)), icon, ButtonWithStateIndicator={'m_SelectionMark': f'#{key}#frame'}
        )
        made['components']['Button'] = None
        return made

    picker = {
        'min': button(place((96, 76), (-270, 0)), '0'),
        'minus': step('minus', -172, 'ui/Minus'),
        'quantity': label(place((250, 64)), '', 40, 'MiddleCenter', AMBER, bold=True),
        'plus': step('plus', 172, 'ui/Plus'),
        'max': button(place((96, 76), (270, 0)), 76045, size=22),
    }
    control = {
        'minButton': '#min/Button',
        'minusButton': '#minus/ButtonWithStateIndicator',
        'quantityText': '#quantity/Text',
        'plusButton': '#plus/ButtonWithStateIndicator',
        'maxButton': '#max/Button',
        'clickSound': 'Assets/sounds/ui_click.ogg',
        'maxStepDuration': 0.4,
        'stepRepeat': 2,
    }
    children = {
        'cancel': icon_button(
            'cancel', place((76, 76), (52, -50), 'top-left'), 'ui/Back', BindButton={'InputActionName': 'No'}
        ),
        'direction': label(place((640, 40), (0, 108)), '', 26, 'MiddleCenter'),
        'rate': label(place((640, 32), (0, 70)), '', 22, 'MiddleCenter', QUIET),
        'picker': heard_once(
            node(place((640, 76)), picker, QuantityControl=control, AudioSource={'m_PlaysByItself': False})
        ),
        'cost': label(place((640, 40), (0, -60)), '', 26, 'MiddleCenter'),
        'switch': button(place((260, 76), (-150, 70), 'bottom'), SWAP),
        'buy': button(place((260, 76), (150, 70), 'bottom'), EXCHANGE, True),
    }
    view = {
        'quantityControl': '#picker/QuantityControl',
        'buyButton': '#buy/Button',
        'cancelButton': '#cancel/Button',
        'switchButton': '#switch/Button',
        'exchangeText': '#direction/Text',
        'exchangeRateText': '#rate/Text',
        'costsText': '#cost/Text',
    }
    made = panel((740, 480), EXCHANGE, children)
    made['panel']['components']['RectTransform'] = place((740, 480), (0, -50))  # what was paid and got rises above it
    return screen(made, CurrencyExchangeScreenView=view, CurrencyExchangeScreenViewController={})


def character_selector():
    colours = {
        f'colour{i}': button(
            place((76, 76), (-90, 130 - 86 * i), 'right'),
            Image={'m_Color': colour},
            Button=NO_NAVIGATION,  # the screen marks the one that is worn
            PlayerColorButton={'colorIndex': i},
        )
        for i, colour in enumerate(HERO_COLOURS)
    }
    children = {
        'back': back_button(ShowMainViewButton={}),
        **arrows(),
        **colours,
        'choose': button(
            place((220, 76), (236, 64), 'bottom'),
            CHOOSE,
            True,
            Button=NO_NAVIGATION,
            SelectCharacterButton={},
            children={'chooseKey': key_cap('Yes', (-8, 0), 'left')},
        ),
        'backKey': key_cap('No', (-100, -48), 'top-right'),
    }
    view = {
        'buttonNext': '#right/ShopRightButton',
        'buttonPrev': '#left/ShopLeftButton',
        'selectCharacterButton': '#choose/SelectCharacterButton',
        'backToMenuButton': '#back/ShowMainViewButton',
    }
    return screen(children, CharacterSelectorView=view, CharacterSelectorViewController={})


def advert_offer():
    control = {'button': '#watch/Button', 'textRewardedButtonText': '#watch#label/Text', 'InputAxis': 'AltGUI'}
    children = {
        'close': icon_button('close', place((76, 76), (-52, -50), 'top-right'), 'ui/Cross'),
        'picture': image(place((110, 110), (0, 14)), 'goods/Advert'),
        'watch': button(place((340, 76), (0, 66), 'bottom'), '', True, RewardedAdsOfferControl=control),
    }
    view = {'closeButton': '#close/Button', 'rewardedAdsOfferControl': '#watch/RewardedAdsOfferControl'}
    return screen(panel((620, 340), 76046, children), VEIL, NoIAPOffersView=view, NoIAPOffersController={})


def write_shortcuts(gui):
    """The main menu's way into the showroom, and the boosters beside the money card."""
    showroom = button(
        place((240, 76), (-160, 242), 'bottom-right'), VEHICLES, EnterVehicleShopButton={}, SaveButtonSelectionState={}
    )
    boosters = card(
        place((72, 72), (0, -38), 'bottom-left', 'top-left'),
        {'boosterIcon': image(place((40, 40)), 'goods/BoosterEnergy')},
        hit=True,
        Button=THUMB_CARD,
        ShopShortcutButton={'m_CategoryID': 'Category.Boosters'},
        PlatformElement=MOBILE,
        TopCornerItem={},
    )
    holder = node(place(), {'boosterButton': boosters}, BoosterSystemScenelingActivatorManager={})
    for name, children in {'menus/MainMenu': {'showroom': showroom}, 'hud/Money': {'boosters': holder}}.items():
        (gui / f'{name}.blueprint.json.d').mkdir(exist_ok=True)
        save_part(gui / f'{name}.blueprint.json.d/shop.json', {'children': children})


def main(out):
    draw_skin(out)
    screens = {
        'Shop': shop_screen('ShopView', 'ShopManager'),
        'CityShop': shop_screen('CityShopView', 'CityShopManager'),
        'TrailerShop': shop_screen(
            'TrailerShopView', 'FarmingShopManager', NeedsActiveField=False, EnabledCategoryIDs=['Category.Trailers']
        ),
        'GunShop': gun_shop(),
        'SkateShop': skate_shop(),
        'VehicleShop': vehicle_shop(),
        'CurrencyExchange': exchange(),
        'CharacterSelector': character_selector(),
        'AdvertOffer': advert_offer(),
    }
    pieces = {
        'Frame': shop_frame(),
        'GroupTile': group_tile(),
        'ShowroomEntry': showroom_entry(),
        **rows(),
        **buttons(),
    }
    for name, root in {**pieces, **screens}.items():
        save_part(out / f'{name}.blueprint.json', root)
    children = {name[0].lower() + name[1:]: node(base=f'gui/shop/{name}') for name in screens}
    save_part(
        out.parent.parent / 'frame/GameGUI.blueprint.json.d/shop.json', {'changes': {'screens': {'children': children}}}
    )
    in_menu = {key: children[key] for key in ('shop', 'vehicleShop', 'characterSelector', 'advertOffer')}
    save_part(
        out.parent.parent / 'frame/MenuGUI.blueprint.json.d/shop.json', {'changes': {'screens': {'children': in_menu}}}
    )
    write_shortcuts(out.parent)


if __name__ == '__main__':
    main(Path(sys.argv[1]))
