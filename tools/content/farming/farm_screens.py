"""The farm's HUD panel, its lists, its shop, and the markers over animals and troughs."""
import farm_kit
import fx
import hot_menu
from dog_screens import marker
from mining.mine_tables import art
from money_kit import *
from shop_screens import shop_screen
from vehicle_screen import action

OUTPUT = 'farming/screens'
CROPS, ANIMALS, FIELDS, GOODS, MANAGE, HARVEST, CLEAR, FOOD, LASTS = 80001, 80002, *range(80030, 80037)
NONE_YET = 80057
LEVEL, HUNGER, NEXT_LEVEL, PRICE, QUALITY, CAPACITY = range(80037, 80043)
UNLOAD, GET_MOWER, GET_TRACTOR, GET_HARVESTER = range(80044, 80048)
EMPTY, PEN, BUY, SELL = 20312, 20313, 78025, 78026
RATE, IN_PLAY, AWAY, TOTAL, SKIP, GO_THERE, TRAILER_SHOP = *range(91003, 91008), 91011, 91012
SCROLL, PIPE_LEFT, PIPE_RIGHT = range(91013, 91016)
PANEL, PAGE = (1100, 608), (1020, 416)
STRIPES = {'rowdefColor1': [0.19, 0.22, 0.28, 1], 'rowdefColor2': [0.25, 0.28, 0.36, 1]}
TAB_SPRITES = {'selectedTabImage': art('PlateSelected.asset'), 'deSelectedTabImage': art('Plate.asset')}
# The farm's shops have no sub-tabs and no favourites.
NO_PAD = {'VisibleWithGamepad': False}  # a gamepad has no button for the showroom
UNUSED_SHOP_KEYS = {f'{kind}{i}': {'active': False} for kind in ('key', 'hint') for i in (1, 2, 3)}


def part(name, root):
    return fx.save(f'{OUTPUT}/{name}', '', root)


def picture(name):
    return f'farming/pictures/{name}'


def cell(left, width, size=22, **more):
    return label(place((width, 56), (left, 0), 'left', 'left'), '', size, **more)


def list_row(name, control, children, fields, height=84):
    """A striped line with an icon at its left."""
    icon = {'smallIcon': image(place((height - 22,) * 2, (height / 2, 0), 'left'))}
    layout = {'m_Preferred': [200, height]}
    return part(name, card(place((400, height)), icon | children, LayoutElement=layout, **{control: STRIPES | fields}))


def following_list(rect, **follow):
    room_for_focus = {'VerticalLayoutGroup': {'m_Padding': [4, 4, 4, 4]}}
    return scroll_list(rect, room_for_focus, AutoScrollToSelectedButton={'Y_offset': -126, **follow})


def tabbed(view, title, tabs, pages, popup, guide, fields, controller):
    """`tabs`: the captions by the view's field. `guide`: the tutorial page that the help button opens."""
    plate = {'m_Sprite': TAB_SPRITES['deSelectedTabImage'], 'm_Color': [1, 1, 1, 1]}
    body = {
        key: button(place((290, 76), (300 * i - 300, -126), 'top'), text, size=22, Image=plate, Button=NO_FOCUS)
        for i, (key, text) in enumerate(tabs.items())
    }
    body |= {key: node(place(PAGE, (0, 236), 'bottom'), page) for key, page in pages.items()}
    body |= {
        'previousKey': key_cap('AltGUI_LB', (-462, -122), 'top'),
        'nextKey': key_cap('AltGUI_RB', (492, -122), 'top'),
        'help': icon_button(
            'help',
            place((76, 76), (-136, -50), 'top-right'),
            'gui/icons/Help',
            Button=NO_FOCUS,
            BindButton={'InputActionName': 'BoringTutorial'},
            TutorialButton={'NextTutorialViewID': f'farming.{guide}', 'button': '#help/Button'},
        ),
        **split_key_cap('helpKey', 'BoringTutorial', 'AltGUI2', (-182, -48), 'top-right'),
    }
    children = {
        'money': node({'m_AnchoredPosition': [12, -14]}, base='gui/hud/Money'),
        'body': node(place(), body, CanvasGroup={}),
        **popup,
    }
    fields |= {'m_Body': '#body/CanvasGroup', **refs('Button', *tabs), **objects(*pages, *popup)}
    return menu(view, PANEL, title, children, fields, controller | TAB_SPRITES)


def modal(key, size, children):
    return {
        key: block(place(), VEIL, {f'{key}Card': node(place(size), children, base='ui/Panel')}, hit=True, active=False)
    }


def plot_row(name, control, texts, main_button=None, extra=None, **fields):
    """The name at the left; at the right the teleport and alert buttons, and one of its own before them."""
    buttons = {
        **(main_button or {}),
        'teleportButton': button(place((130, 76), (-149, 0), 'right'), GO_THERE, size=20),
        'alertButton': icon_button('alert', place((76, 76), (-42, 0), 'right'), picture('Alert')),
    }
    texts = {'fieldNameText': cell(76, 220, bold=True), **texts}
    fields |= refs('Text', *texts) | refs('Button', *buttons) | refs('Image', 'smallIcon')
    return list_row(name, control, texts | buttons | (extra or {}), fields)


def icons(**names):
    return {field: sprite(picture(name)) for field, name in names.items()}


def plot_rows():
    own = place((136, 76), (-286, 0), 'right')
    advert = {
        'adSkipImage': image(place((36, 36), (30, 2), 'left'), 'goods/Advert'),
        'adSkipText': centred(place((76, 40), (22, 2)), size=20, bold=True),
    }
    bar = node(
        place((570, 6), (76, 8), 'bottom-left', 'left'),
        base='ui/Progress',
        ProgressBar={'useFillAmount': True, 'innerBar': '#bar#fill/RectTransform'},
    )
    news = {'text': label(place(inset=(18, 4)), '', 22)}
    return {
        'row_emptyBlueprint': plot_row(
            'EmptyRow',
            'Row_EmptyItemControl',
            {'stateText': cell(300, 300)},
            **icons(grassIcon='Grass', cuttedIcon='Mown'),
        ),
        'row_fieldBlueprint': plot_row(
            'FieldRow',
            'Row_FieldItemControl',
            {'stateText': cell(300, 130), 'progressText': cell(434, 206, 20, color=QUIET)},
            {'skipStateButton': button(own, children=advert)},
            {'bar': bar},
            progressProgressBar='#bar/ProgressBar',
            skipWaitingAdInGameID='Ad.SkipFarmWait',
            skipTextID=SKIP,
            **refs('Text', 'adSkipText'),
            **refs('Image', 'adSkipImage'),
            **icons(deadFieldIcon='Dead', resetingFieldIcon='Mown'),
        ),
        'row_enclosureBlueprint': plot_row(
            'PenRow',
            'Row_EnclosureItemControl',
            {'capacityText': cell(250, 156, 20), 'foodText': cell(410, 230, 20, color=QUIET)},
            {'animalListButton': button(own, ANIMALS, size=20)},
            **icons(animalIcon='Cow'),
        ),
        'row_notificationBlueprint': part(
            'NewsRow',
            card(
                place((400, 52)),
                news,
                LayoutElement={'m_Preferred': [200, 52]},
                Row_NotificationItemControl=STRIPES | refs('Text', 'text'),
            ),
        ),
    }


def fields_list():
    news = {
        'notificationHeaderText': centred(place((600, 44), (0, -44), 'top'), size=28, bold=True),
        'notifications': scroll_list(place((640, 280), (0, 6))),
        'buttonCloseNotification': icon_button(
            'closeNews', place((120, 76), (0, 48), 'bottom'), 'ui/Check', primary=True
        ),
    }
    fields = refs('Text', 'notificationHeaderText') | refs('Button', 'buttonCloseNotification')
    for name in 'empty', 'fields', 'enclosures', 'notifications':
        fields |= {f'{name}List': f'#{name}#content', f'{name}ListScroll': f'#{name}#bar/Scrollbar'}
    pages = {f'{name}Content': {name: following_list(place())} for name in ('empty', 'fields', 'enclosures')}
    pages['nothing'] = {'nothingText': centred(place((600, 44)), NONE_YET, 24, color=QUIET)}
    tabs = {'tabButtonEmpty': EMPTY, 'tabButtonFields': CROPS, 'tabButtonEnclosures': PEN}
    popup = modal('notificationPopup', (700, 460), news)
    return tabbed('FarmingFieldsListView', FIELDS, tabs, pages, popup, 'SHOP_CROPS', fields, plot_rows())


def facts(lines, x, top, step, width):
    """Captions with their values to the right."""
    children = {}
    for i, (field, text) in enumerate(lines.items()):
        rect = place((width, step), (x, -top - step * i), 'top')
        children |= {
            f'{field}Caption': label(rect, text, 22, color=QUIET),
            field: label(rect, '', 22, 'MiddleRight', bold=True),
        }
    return children


def scrolling(rect, sections):
    """A list of fixed `sections`, each a height and its children."""
    made = {
        key: node(place((400, height)), children, LayoutElement={'m_Preferred': [200, height]})
        for key, (height, children) in sections.items()
    }
    return node(rect, base='ui/List', changes={'content': {'children': made}})


def enclosure_rows():
    animal = {
        'smallIcon': image(place((42, 42), (32, 1), 'left')),
        'animalName': label(place((170, 30), (58, 14), 'left', 'left'), '', 20, bold=True),
        'levelText': label(place((130, 30), (230, 14), 'left', 'left'), '', 18),
        'hungerText': label(place((300, 30), (58, -14), 'left', 'left'), '', 18),
    }
    control = STRIPES | refs('Text', *list(animal)[1:]) | refs('Image', 'smallIcon')
    figure = {
        'smallIcon': image(place((28, 28), (16, 0), 'left')),
        'nameText': cell(38, 110, 20),
        'valueText': label(place((150, 34), (0, 0), 'right', 'right'), '', 20, 'MiddleRight', bold=True),
    }
    figure_control = refs('Text', 'nameText', 'valueText') | refs('Image', 'smallIcon')
    stock = {'name': cell(76, 260, bold=True), 'quantity': cell(340, 220), 'value': cell(570, 200, color=AMBER)}
    sell = {'sellButton': button(place((170, 76), (-98, 0), 'right'), SELL, True)}
    stock_control = refs('Text', *stock) | refs('Button', *sell) | refs('Image', icon='smallIcon')
    return {
        'animalListItemBlueprint': part(
            'AnimalRow',
            row(THUMB_HIGH, animal, AnimalListItemControl=control | {'selectedColor': [0.36, 0.45, 0.58, 1]}),
        ),
        'productionItemBlueprint': part(
            'ProductionRow',
            node(
                place((300, 34)), figure, LayoutElement={'m_Preferred': [300, 34]}, ProductionItemControl=figure_control
            ),
        ),
        'inventoryRowItemBlueprint': list_row('GoodsRow', 'Row_InventoryItemControl', stock | sell, stock_control),
    }


def hint(input_action, text):
    return {'InputActionName': input_action, 'UseCustomLocalizationID': True, 'CustomLocalizationID': text}


def enclosure():
    about = {
        'animalLevel': LEVEL,
        'animalHunger': HUNGER,
        'animalNextLevel': NEXT_LEVEL,
        'animalConsumption': FOOD,
        'animalOffset': QUALITY,
        'animalPrice': PRICE,
    }
    totals = {
        'enclosureCapacityValueText': CAPACITY,
        'enclosureFoodValueText': FOOD,
        'enclosureFoodLastsValueText': LASTS,
    }
    figures = {
        'animalProduction': RATE,
        'animalProducedIngame': IN_PLAY,
        'animalProducedInactive': AWAY,
        'animalProducedTotal': TOTAL,
    }
    portrait = {
        'animalImage': image(place((110, 110), (66, -100), 'top-left')),
        'animalEmotion': image(place((48, 48), (66, -186), 'top-left')),
        'animalName': label(place((540, 40), (0, -20), 'top'), '', 28, bold=True),
        **facts(about, 74, 56, 30, 400),
    }
    sections = {'portrait': (226, portrait)}
    for key, text in figures.items():
        line = node(place((300, 34), (-12, 0), 'right', 'right'), HorizontalLayoutGroup={})
        sections[f'{key}Line'] = (
            30,
            {f'{key}Caption': label(place((240, 30), (12, 0), 'left', 'left'), text, 20, color=QUIET), key: line},
        )

    def action_button(key, x, text, input_action, primary=False, **more):
        return keyed(key, place((280, 76), (x, 30), 'bottom'), text, input_action, primary, **more)

    detail = {'detail': scrolling(place(inset=(10, 8)), sections)}
    animals = {
        'animals': following_list(place((400, 346), (-310, 35)), ClickButtonOnSelect=True),
        'animalPanelContent': card(place((610, 346), (205, 35)), detail, DARK),
        'buttonBuyAnimal': action_button('buy', -370, BUY, 'Yes', True),
        'buttonDebugLvlUp': action_button('levelUp', 0, NEXT_LEVEL, 'AltGUI2', active=False),
        'buttonSell': action_button('sell', 370, SELL, 'AltGUI'),
    }
    worth = {'enclosureWorthText': centred(place((800, 44)), size=28, color=AMBER, bold=True)}
    manage = {
        'totals': scrolling(
            place((1020, 330), (0, 35)), {'pen': (200, facts(totals, 0, 50, 52, 560)), 'worth': (70, worth)}
        ),
        'buttonSellEnclosure': action_button('sellPen', 0, SELL, 'Yes', True),
    }

    def answer(key, x, icon, input_action, primary=False):
        made = icon_button(key, place((200, 76), (x, 56), 'bottom'), icon, primary=primary, Button=NO_FOCUS)
        made['children'][f'{key}Key'] = key_cap(input_action, (66, 2), 'left')
        return made

    question = {
        'confirmDialogText': centred(place((560, 100), (0, 44)), size=26),
        'buttonCloseDialog': answer('refuse', -120, 'ui/Cross', 'No'),
        'buttonAcceptDialog': answer('accept', 120, 'ui/Check', 'Yes', True),
    }
    buttons = 'buttonBuyAnimal buttonSell buttonDebugLvlUp buttonSellEnclosure buttonCloseDialog buttonAcceptDialog'
    back = [{'InputActionName': 'No'}]
    scroll = {**hint('RightJoystick', SCROLL), 'VisibleWithKeyboard': False}
    fields = {
        **refs('Text', *about, *totals, 'animalName', 'enclosureWorthText', 'confirmDialogText'),
        **refs('Image', 'animalImage', 'animalEmotion'),
        **refs('Button', *buttons.split()),
        **objects('animalPanelContent', *figures),
        'animalsList': '#animals#content',
        'inventoryList': '#goods#content',
        'animalListScrollbar': '#animals#bar/Scrollbar',
        'animalDetailScrollbar': '#detail#bar/Scrollbar',
        'manageScrollbar': '#totals#bar/Scrollbar',
        'UseHintBar': True,
        'animalsHints': [hint('Yes', BUY), hint('AltGUI', SELL), scroll, *back],
        'inventoryHints': [hint('Yes', SELL), *back],
        'manageHints': [hint('Yes', SELL), *back],
    }
    controller = {
        **enclosure_rows(),
        **moods('Icon'),
        **refs('AutoScrollToSelectedButton', autoScrollAnimals='animals', autoScrollInventory='goods'),
        'positiveOffsetColor': GREEN,
        'negativeOffsetColor': RED,
        'm_SaleSound': CASH,
    }
    tabs = {'tabButtonAnimals': ANIMALS, 'tabbuttonGoods': GOODS, 'tabbuttonManage': MANAGE}
    pages = {'animalsContent': animals, 'goodsContent': {'goods': following_list(place())}, 'manageContent': manage}
    popup = modal('confirmDialog', (620, 250), question)
    return tabbed('FarmingEnclosureView', PEN, tabs, pages, popup, 'SHOP_ANIMALS', fields, controller)


def moods(ending):
    return {f'{name[0].lower()}{name[1:]}{ending}': sprite(picture(name)) for name in ('VeryHappy', 'Happy', 'Sad')}


def shop():
    made = shop_screen(
        'FarmingCropsShopView',
        'FarmingShopManager',
        NeedsActiveField=True,
        EnabledCategoryIDs=['Category.Crops', 'Category.Animals'],
    )
    made['changes'] = UNUSED_SHOP_KEYS
    made['components']['FarmingShopViewController'] = made['components'].pop('FarmingCropsShopViewController')
    return made


def quick_menu():
    """What belongs to the farm lies left and right, where two slices of the city's menu meet, so the others keep their
    places."""
    fields = 'farmFields', ('farming.openFieldsList', picture('Place'), FIELDS, MANAGE)
    seeds = 'farmShop', ('farming.openFarmingShop', picture('Wheat'), CROPS, ANIMALS)
    skills, *below, loot, guide = hot_menu.ITEMS.items()
    items = {key: hot_menu.item(key, *values) for key, values in (skills, seeds, *below, fields, loot, guide)}
    menu = hot_menu.pie_menu(items, rotation=-180 // len(items))
    view = {'m_PieMenu': '#menu/PieMenu', 'farmingShopButton': '#farmShop/PieMenuItem', **hot_menu.POINTING}
    return screen({'menu': menu}, hot_menu.BACKDROP, HotFarmingMenuView=view, HotMenuViewController={})


def snippet():
    def hud_button(key, text, input_action, x, snap=None):
        target = {'TutorialSnapTarget': {'m_Position': snap}} if snap else {}
        return keyed(key, place((192, 72), (x, 38), 'bottom'), text, input_action, **target)

    texts = {
        'fieldName': label(place((188, 30), (-87, 14)), size=24, bold=True),
        'fieldPercentageProgress': label(place((172, 30), (99, 14)), '', 20, 'MiddleRight', AMBER, bold=True),
        'fieldStatus': label(place((362, 30), (0, -14)), size=20),
    }
    buttons = {
        'fieldsListIcon': hud_button('fields', FIELDS, 'FarmingFieldList', -99, 'SnapToFieldsButton'),
        'buyButton': hud_button('buy', BUY, 'FarmingShop', 99, 'SnapToBuyFarmingButton'),
        'animalListIcon': hud_button('pen', ANIMALS, 'FarmingShop', 99, 'SnapToEnclosureButton'),
        'harvestButton': hud_button('harvest', HARVEST, 'Interact', 99),
        'resetFieldButton': hud_button('reset', CLEAR, 'Interact', 99),
    }
    del buttons['fieldsListIcon']['children']['fieldsKey']['components']['PlatformElement']  # the snippet shows it
    slide = {'m_Offset': [0, 40], 'm_Alpha': 0}
    motions = [[{**slide, 'm_Duration': 0.25}], [], [{**slide, 'm_Duration': 0.2, 'm_Ease': 'InCubic'}]]
    children = {
        'fieldPanel': card(
            place((390, 60), (0, 110), 'bottom'), texts, active=False, PanelAnimator={'m_Motions': motions}
        ),
        **buttons,
        'notificationsIndicator': image(place((26, 26), (-10, 68), 'bottom'), picture('Alert')),
    }
    fields = {
        **objects('topSnippet', 'notificationsIndicator'),
        'fieldsKey': '#fieldsKey',
        **refs('PanelAnimator', thisAnimation='fieldPanel'),
        **refs('Text', *texts),
        **refs('Button', *buttons),
        'buyLawnTractorHint': hint('VehicleShop', GET_MOWER) | NO_PAD,
        'buyTractorHint': hint('VehicleShop', GET_TRACTOR) | NO_PAD,
        'harvesterHint': hint('VehicleShop', GET_HARVESTER) | NO_PAD,
        'fieldShopHint': {'InputActionName': 'FarmingShop'},
        'enclosureHint': hint('FarmingShop', ANIMALS),
    }
    return node(
        place(),
        {'topSnippet': node(place((390, 76), anchor='top'), children, active=False, TopCentreItem={'m_Order': 20})},
        FarmingFieldSnippet=fields,
    )


def vehicle_controls():
    """What farm machines add to the vehicle screen: the trailer shop's button, and the harvester's controls."""
    pipe = {
        **action('unload', 'CombineRelease', UNLOAD, 'gui/icons/Unload', 0),
        **action('pipeLeft', 'CombineTurnLeft', PIPE_LEFT, 'gui/icons/TurnLeft', 2),
        **action('pipeRight', 'CombineTurnRight', PIPE_RIGHT, 'gui/icons/TurnRight', 1),
    }
    bar = node(
        place((270, 12), (0, -14)),
        base='ui/Progress',
        changes={'fill': {'components': {'Image': {'m_Color': AMBER}}}},
        ProgressBar={'useFillAmount': True, 'innerBar': '#harvestLoad#fill/RectTransform'},
    )
    gauge = {'harvesterName': centred(place((270, 26), (0, 10)), size=20, bold=True), 'harvestLoad': bar}
    pipe['harvesterGauge'] = card(place((300, 58), (0, 84), 'bottom'), gauge)
    controls = {'pipe': node(place(), pipe)}
    control = refs('Text', textName='harvesterName') | refs('ProgressBar', capacityBar='harvestLoad')
    control['m_PipeControls'] = '#pipe'
    view = {
        'harvesterControl': '#harvester/CombineHarvesterControl',
        'trailerShopbutton': {'m_element': '#trailerShop/PlatformElement'},
    }
    children = {
        'harvester': node(place(), controls, active=False, CombineHarvesterControl=control),
        **action('trailerShop', 'TrailerShop', TRAILER_SHOP, 'goods/Shop', 1),
    }
    return {
        'components': {'VehicleView': view},
        'children': {'farm': node(place(), within_reach('farm', children), SafeArea={})},
    }


def markers():
    def line(height, **more):
        return centred(place((240, 22), (0, height)), size=16, shadow=0.8, **more)

    info = {'hungerStatus': image(place((30, 30), (0, 102))), 'hungerText': line(74), 'nextLevelText': line(52)}
    fields = refs('Image', 'hungerStatus') | refs('Text', 'hungerText', 'nextLevelText') | moods('Sprite')
    part('BreedMarker', marker('BreedAnimalHUDRadarItem', {'breeding': node(place((0, 0)), info)}, **fields))
    trough = marker('EnclosureFoodHUDRadarItem', {'refillText': line(52)})
    trough['components']['EnclosureFoodHUDRadarItem'] = refs('Text', 'refillText', foodPercentageText='title') | refs(
        'ProgressBar', foodProgressBar='bar'
    )
    part('TroughMarker', trough)
    for breed in 'cow', 'pig', 'sheep':
        animal = {'hudRadarBlueprint': f'Assets/{OUTPUT}/BreedMarker.blueprint.json'}
        fx.write(f'animals/{breed}.blueprint.json.d/farming.json', '', {'components': {'Animal': animal}})


def main():
    screens = {'Fields': fields_list(), 'Enclosure': enclosure(), 'Shop': shop(), 'QuickMenu': quick_menu()}
    gui = {
        'components': {'SharedGui': {'farmingFieldSnippet': {'uiTransform': '#shared_farm'}}},
        'changes': {
            'shared': {'children': {'shared_farm': {'base': part('Snippet', snippet())}}},
            'screens': {'children': {f'farm{name}': {'base': part(name, root)} for name, root in screens.items()}},
        },
    }
    fx.write('frame/GameGUI.blueprint.json.d/farming.json', '', gui)
    fx.write('gui/hud/Vehicle.blueprint.json.d/farming.json', '', vehicle_controls())
    fx.write('Settings/AdsInGameSettings.asset.d/farming.json', '', {'m_RewardedAds': [{'id': 'Ad.SkipFarmWait'}]})
    fx.write('gui/shop/TrailerShop.blueprint.json.d/farming.json', '', {'changes': UNUSED_SHOP_KEYS})
    markers()


if __name__ == '__main__':
    main()
