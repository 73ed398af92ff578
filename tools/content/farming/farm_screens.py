"""The farm's HUD panel, its lists, its shop, and the markers over animals and troughs."""
import farm_kit
import fx
import hot_menu
from dog_screens import marker
from money_kit import *
from quests.tutorial import view as tutorial_view
from shop_screens import shop_screen
from vehicle_screen import action

OUTPUT = 'farming/screens'
CROPS, ANIMALS, FIELDS, GOODS, MANAGE, HARVEST, CLEAR, FOOD, LASTS = 80001, 80002, *range(80030, 80037)
LEVEL, HUNGER, NEXT_LEVEL, PRICE, QUALITY, CAPACITY, PRODUCED, UNLOAD, GET_MOWER, GET_TRACTOR, GET_HARVESTER = range(
    80037, 80048
)
EMPTY, PEN, BUY, SELL = 20312, 20313, 78025, 78026
# Each text, and the moments at which it is shown once
TIPS = {
    80050: 'WELCOME_FARMING',
    80051: 'REACHED_EMPTY_PLACE CUT_GRASS',
    20308: 'MAKE_PURCHASE WELCOME_SHOP',
    80052: 'CREATED_FIELD BUY_PLOUGH CREATE_PLANTER CREATE_SPRAYER',
    80053: 'PLOUGH_FIELD SEED_FIELD SPRAY_FIELD',
    80054: 'WAIT_GROW',
    GET_HARVESTER: 'CREATE_HARVESTER',
    20630: 'READY_FOR_HARVEST_CR',
    80055: 'RELEASE_GRAIN',
    20752: 'TRAILER_FULL',
    20559: 'DEAD_FIELD',
    80056: 'ENCLOSURE1',
}


def part(name, root):
    return fx.save(f'{OUTPUT}/{name}', '', root)


def picture(name):
    return f'farming/pictures/{name}'


def list_row(name, columns, buttons=None, height=72, size=22, extra=None, **fields):
    """`columns`: left edge and width of each text. Without `buttons` the row itself can be pressed."""
    texts = {
        f'text{i}': label(place((width, height - 8), (left, 2), 'left', 'left'), '', size)
        for i, (left, width) in enumerate(columns)
    }
    children = {
        'icon': image(place((height - 22,) * 2, (height / 2, 2), 'left')),
        **texts,
        **(buttons or {}),
        **(extra or {}),
    }
    control = {'smallIcon': '#icon/Image', 'texts': [f'#{key}/Text' for key in texts], **fields}
    if buttons is None:
        return part(name, row(height, children, FarmRow=control | {'buttons': ['#/Button']}))
    control['buttons'] = [f'#{key}/Button' for key in buttons]
    return part(
        name, card(place((400, height)), children, CARD, LayoutElement={'m_Preferred': [200, height]}, FarmRow=control)
    )


def tabbed(view, title, captions, pages, children, fields, controller):
    part('Tab', tab(56))
    tabs = {
        f'tab{i}': node(place((330, 56), (340 * i - 340, -118), 'top'), base=f'{OUTPUT}/Tab') for i in range(len(pages))
    }
    pages = {f'page{i}': node(place((1020, 450), (0, 245), 'bottom'), page) for i, page in enumerate(pages)}
    fields |= {
        'tabs': [f'#{key}/TabControl' for key in tabs],
        'pages': [f'#{key}' for key in pages],
        'tabTextIDs': captions,
    }
    return menu(view, (1100, 640), title, tabs | pages | children, fields, controller)


def following_list(rect):
    return scroll_list(rect, AutoScrollToSelectedButton={})


def fields_list():
    icons = {
        'skip': ('goods/Advert', -184),
        'animals': (picture('Cow'), -184),
        'teleport': (picture('Place'), -114),
        'alert': (picture('Alert'), -44),
    }
    buttons = {key: icon_button(key, place((62, 58), (x, 2), 'right'), icon) for key, (icon, x) in icons.items()}
    bar = block(place((690, 5), (76, 10), 'bottom-left', 'left'), GREEN)
    bar['components']['Image']['m_Kind'] = 'Filled'
    news = {
        'notificationHeaderText': centred(place((600, 44), (0, -44), 'top'), size=28, bold=True),
        'news': scroll_list(place((640, 280), (0, 6))),
        'buttonCloseNotification': icon_button(
            'closeNews', place((120, 60), (0, 48), 'bottom'), 'ui/Check', primary=True
        ),
    }
    popup = {
        'notificationPopup': block(
            place(), VEIL, {'newsCard': card(place((700, 460)), news, DARK)}, hit=True, active=False
        )
    }
    fields = {
        'lists': [f'#list{i}#content' for i in range(3)],
        'notificationsList': '#news#content',
        **objects('notificationPopup'),
        **refs('Text', 'notificationHeaderText'),
        **refs('Button', 'buttonCloseNotification'),
    }
    pictures = {
        'grassIcon': 'Grass',
        'cuttedIcon': 'Mown',
        'deadFieldIcon': 'Dead',
        'resetingFieldIcon': 'Mown',
        'animalIcon': 'Cow',
    }
    controller = {
        'rowBlueprint': list_row(
            'PlotRow', ((76, 220), (300, 190), (495, 275)), buttons, extra={'bar': bar}, progress='#bar/Image'
        ),
        'row_notificationBlueprint': list_row('NewsRow', ((20, 580),), {}, 52),
        'skipWaitingAdInGameID': 'Ad.SkipFarmWait',
        **{field: sprite(picture(name)) for field, name in pictures.items()},
    }
    pages = [{f'list{i}': following_list(place())} for i in range(3)]
    return tabbed('FarmingFieldsListView', FIELDS, [EMPTY, CROPS, PEN], pages, popup, fields, controller)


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
    detail = {
        'animalImage': image(place((120, 120), (80, -110), 'top-left')),
        'animalEmotion': image(place((48, 48), (80, -205), 'top-left')),
        'animalName': label(place((560, 40), (0, -26), 'top'), '', 28, bold=True),
        **facts(about, 80, 62, 32, 400),
        'producedCaption': label(place((580, 26), (0, -258), 'top'), PRODUCED, 16, 'MiddleRight', QUIET),
        'production': scroll_list(place((590, 92), (0, 52), 'bottom')),
    }
    animals = {
        'animals': following_list(place((400, 370), (-310, 40))),
        'animalPanelContent': card(place((610, 370), (205, 40)), detail, DARK),
        'buttonBuyAnimal': keyed('buy', place((280, 64), (-370, 34), 'bottom'), BUY, 'AltGUI2', True),
        'buttonSell': keyed('sell', place((280, 64), (370, 34), 'bottom'), SELL, 'AltGUI'),
    }
    manage = {
        **facts(totals, 0, 60, 52, 560),
        'enclosureWorthText': centred(place((800, 44), (0, 140), 'bottom'), color=AMBER),
        'buttonSellEnclosure': button(place((300, 68), (0, 70), 'bottom'), SELL, True),
    }
    question = {
        'confirmDialogText': centred(place((560, 100), (0, 44)), size=26),
        'buttonCloseDialog': icon_button('refuse', place((180, 64), (-110, 56), 'bottom'), 'ui/Cross'),
        'buttonAcceptDialog': icon_button('accept', place((180, 64), (110, 56), 'bottom'), 'ui/Check', primary=True),
    }
    dialog = {
        'confirmDialog': block(
            place(), VEIL, {'question': card(place((620, 250)), question, DARK)}, hit=True, active=False
        )
    }
    fields = {
        **refs('Text', *about, *totals, 'animalName', 'enclosureWorthText', 'confirmDialogText'),
        **refs('Image', 'animalImage', 'animalEmotion'),
        **refs(
            'Button', 'buttonBuyAnimal', 'buttonSell', 'buttonSellEnclosure', 'buttonCloseDialog', 'buttonAcceptDialog'
        ),
        **objects('animalPanelContent', 'confirmDialog'),
        'animalsList': '#animals#content',
        'inventoryList': '#goods#content',
        'animalProduction': '#production#content',
    }
    mark = {'mark': block(place((5, 44), (6, 2), 'left'), AMBER)}
    controller = {
        'animalListItemBlueprint': list_row(
            'AnimalRow', ((64, 90), (156, 84), (244, 120)), None, 64, 18, mark, progress='#mark/Image'
        ),
        'productionItemBlueprint': list_row('ProductionRow', [(56 + 100 * i, 98) for i in range(5)], {}, 56, 16),
        'inventoryRowItemBlueprint': list_row(
            'GoodsRow',
            ((76, 260), (340, 220), (570, 200)),
            {'sell': button(place((170, 58), (-98, 2), 'right'), SELL, True)},
        ),
        **moods('Icon'),
        'positiveOffsetColor': GREEN,
        'negativeOffsetColor': RED,
        'm_SaleSound': CASH,
    }
    pages = [animals, {'goods': following_list(place())}, manage]
    return tabbed('FarmingEnclosureView', PEN, [ANIMALS, GOODS, MANAGE], pages, dialog, fields, controller)


def moods(ending):
    return {f'{name[0].lower()}{name[1:]}{ending}': sprite(picture(name)) for name in ('VeryHappy', 'Happy', 'Sad')}


def shop():
    made = shop_screen(
        'FarmingCropsShopView',
        'FarmingShopManager',
        NeedsActiveField=True,
        EnabledCategoryIDs=['Category.Crops', 'Category.Animals'],
    )
    made['components']['FarmingShopViewController'] = made['components'].pop('FarmingCropsShopViewController')
    return made


def quick_menu():
    items = {
        'farmShop': hot_menu.item('farmShop', 'farming.openFarmingShop', picture('Wheat'), CROPS, ANIMALS),
        'farmFields': hot_menu.item('farmFields', 'farming.openFieldsList', picture('Place'), FIELDS, MANAGE),
    }
    items |= {key: hot_menu.item(key, *values) for key, values in hot_menu.ITEMS.items()}
    view = {'m_PieMenu': '#menu/PieMenu', 'farmingShopButton': '#farmShop/PieMenuItem'}
    return screen(
        {'menu': hot_menu.pie_menu(items)}, hot_menu.BACKDROP, HotFarmingMenuView=view, HotMenuViewController={}
    )


def snippet():
    def hud_button(key, text, input_action, x):
        return keyed(key, place((210, 52), (x, -140), 'top'), text, input_action, Button={'m_Navigation': 'None'})

    texts = {
        'fieldName': centred(place((400, 30), (0, 26)), size=24, bold=True),
        'fieldStatus': centred(place((400, 26), (0, -2)), size=20),
        'fieldPercentageProgress': centred(place((400, 26), (0, -28)), size=20, color=AMBER, bold=True),
    }
    buttons = {
        'fieldsListIcon': hud_button('fields', FIELDS, 'FarmingFieldList', -108),
        'buyButton': hud_button('buy', BUY, 'FarmingShop', 108),
        'animalListIcon': hud_button('pen', ANIMALS, 'FarmingShop', 108),
        'harvestButton': hud_button('harvest', HARVEST, 'Interact', 108),
        'resetFieldButton': hud_button('reset', CLEAR, 'Interact', 108),
    }
    children = {
        'm_FieldPanel': card(place((426, 96), (0, -60), 'top'), texts),
        **buttons,
        'notificationsIndicator': image(place((26, 26), (-12, -120), 'top'), picture('Alert')),
    }
    hints = {'buyLawnTractorHint': GET_MOWER, 'buyTractorHint': GET_TRACTOR, 'harvesterHint': GET_HARVESTER}
    fields = {
        **objects('topSnippet', 'm_FieldPanel', 'notificationsIndicator'),
        **refs('Text', *texts),
        **refs('Button', *buttons),
        **{
            field: {'InputActionName': 'StartShopping', 'UseCustomLocalizationID': True, 'CustomLocalizationID': text}
            for field, text in hints.items()
        },
        'fieldShopHint': {'InputActionName': 'FarmingShop'},
        'enclosureHint': {
            'InputActionName': 'FarmingShop',
            'UseCustomLocalizationID': True,
            'CustomLocalizationID': ANIMALS,
        },
    }
    return node(
        place(),
        {'topSnippet': node(place((0, 0), (0, -50), 'top'), children, active=False)},
        FarmingFieldSnippet=fields,
    )


def harvester_buttons():
    captions = {'CombineRelease': UNLOAD, 'CombineTurnLeft': '<', 'CombineTurnRight': '>'}
    buttons = {name: action(name, text, i) for i, (name, text) in enumerate(captions.items())}
    return {
        'components': {'VehicleView': {'harvesterControl': '#harvester/CombineHarvesterControl'}},
        'children': {'harvester': node(place(), buttons, active=False, SafeArea={}, CombineHarvesterControl={})},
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


def tips():
    box = {'position': [0, -250, 0], 'width': 640, 'height': 0}
    more = {'persistentTextTranformsettings': box, 'maxLifetime': 6, 'ignoreLastTutorialID': True}
    items = [
        tutorial_view(f'farming.{name}', text, 'PersistentText', **more)
        for text, names in TIPS.items()
        for name in names.split()
    ]
    fx.write('Settings/TutorialViewsSettings.asset.d/farming.json', '', {'items': items})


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
    fx.write('gui/hud/Vehicle.blueprint.json.d/farming.json', '', harvester_buttons())
    fx.write('Settings/AdsInGameSettings.asset.d/farming.json', '', {'m_RewardedAds': [{'id': 'Ad.SkipFarmWait'}]})
    markers()
    tips()


if __name__ == '__main__':
    main()
