"""The farm's tutorial. Code opens the first page of each chain; the others follow as their predecessor closes."""
import fx
from quests.tutorial import AT_LEFT, FOR_THUMBS, rect, view

OUTPUT = 'Settings/TutorialViewsSettings.asset.d'
BRIEF, LONG = 0.12, 3  # minutes
LEFT_FARM, LEFT_PLOT, SCREEN_CHANGED = 'farming.farmlandsLeave', 'farming.activeFieldChanged', 'gui.viewChanged'
# What an arrow points at: position type, its offset from there, and its turn (0 points down)
BUY_BUTTON = ('SnapToBuyFarmingButton', 130, 0, -90)
FIELDS_BUTTON = ('SnapToFieldsButton', -130, 0, 90)
PEN_BUTTON = ('SnapToEnclosureButton', 130, 0, -90)
TRAILER_BUTTON = ('SnapToTrailerShop', -146, 0, 90)
UNLOAD_BUTTON = ('SnapToFillTrailerButton', -146, 0, 90)
# Where the HUD of no device has anything else, clear of the guide's button on a phone, and at the top of a shop
BESIDE_HIM = {**AT_LEFT, **FOR_THUMBS, 'persistentTextTranformsettings': rect(190, -262, 400, 0)}
IN_SHOP = {'persistentTextTranformsettings': rect(0, -44, 440, 0)}


def page(name, text, kind, then=None, **more):
    return view(f'farming.{name}', text, kind, **({'nextTutorialID': f'farming.{then}'} if then else {}), **more)


def dialog(name, text, picture, then=None, **more):
    """Stops the game. Pages that open while a shop is closing must be dialogs: a tip would stay with the shop."""
    image = f'Assets/farming/pictures/{picture}.asset'
    return page(name, text, 'TextDialog', then, smallDialog=True, imageRef=image, **more)


def tip(name, text, then=None, minutes=LONG, at=None, until=(), place=BESIDE_HIM, **more):
    if at:
        target, x, y, turn = at
        more |= {'arrowPositionType': target, 'arrowTransformSettings': rect(x, y, 72, 72, turn)}
    return page(
        name,
        text,
        'PersistentTextWithArrow' if at else 'PersistentText',
        then,
        maxLifetime=minutes,
        closeOnMessageIDs=[LEFT_FARM, *until],
        **place,
        **more,
    )


def buy_machine(name, text, vehicle, then=None):
    """Its successor waits until the player gets into a vehicle."""
    more = {'markVehicleToBuy': vehicle, 'immediatelySwitchToNext': False}
    return tip(name, text, then, 0.5, until=[SCREEN_CHANGED], **more)


def implement(first, in_shop, work, trailer, texts):
    """From the shop's button through the shop to the field."""
    return [
        tip(first, texts[0], in_shop, at=TRAILER_BUTTON, markVehicleToBuy=trailer),
        tip(in_shop, texts[1], work, BRIEF, until=[SCREEN_CHANGED], place=IN_SHOP),
        tip(work, texts[2], minutes=2 * BRIEF),
    ]


def pages():
    again = {'repeatable': True, 'ignoreLastTutorialID': True}  # the menus' help buttons show them too
    return [
        tip('WELCOME_FARMING', 80050, 'BUY_LAWN_TRACTOR', BRIEF),
        tip('REACHED_EMPTY_PLACE', 80051, 'BUY_LAWN_TRACTOR', BRIEF),
        buy_machine('BUY_LAWN_TRACTOR', 91020, 'car.LawnTractor', 'CUT_GRASS'),
        tip('CUT_GRASS', 91021, minutes=2 * BRIEF),
        tip('MAKE_PURCHASE', 91022, at=BUY_BUTTON, until=[LEFT_PLOT]),
        dialog('WELCOME_SHOP', 91023, 'Mown', 'SHOP_CROPS'),
        dialog('SHOP_CROPS', 91024, 'Wheat', 'SHOP_ANIMALS', **again),
        dialog('SHOP_ANIMALS', 91025, 'Cow', **again),
        dialog('CREATED_FIELD', 91026, 'Wheat', 'BUY_TRACTOR'),
        buy_machine('BUY_TRACTOR', 91027, 'car.Tractor_600x', 'BUY_PLOUGH'),
        tip('BUY_PLOUGH', 91028, at=TRAILER_BUTTON, markVehicleToBuy='trailer.Plough'),
        dialog('PLOUGH_FIELD', 91029, 'Place'),
        *implement('CREATE_PLANTER', 'BUY_PLANTER', 'SEED_FIELD', 'trailer.Planter', (91030, 91031, 80053)),
        *implement('CREATE_SPRAYER', 'BUY_SPRAYER', 'SPRAY_FIELD', 'trailer.Sprayer', (91032, 91031, 80053)),
        tip('WAIT_GROW', 80054, 'FIELDS_LIST', BRIEF),
        tip('FIELDS_LIST', 91033, minutes=2 * BRIEF, at=FIELDS_BUTTON, until=[SCREEN_CHANGED]),
        buy_machine('CREATE_HARVESTER', 91034, 'car.Harvester_L500'),
        tip('READY_FOR_HARVEST_CR', 91035, minutes=0.5, until=['farming.cropHarvested']),
        tip('RELEASE_GRAIN', 91036, 'CONTROL_RELEASE', BRIEF),
        tip('CONTROL_RELEASE', 80055, at=UNLOAD_BUTTON),
        tip('TRAILER_FULL', 91037, until=['farming.unMarkSilos']),
        tip('DEAD_FIELD', 91038, minutes=2 * BRIEF, until=[LEFT_PLOT]),
        dialog('ENCLOSURE1', 80056, 'Cow', 'ENCLOSURE2'),
        tip('ENCLOSURE2', 91039, minutes=0.5, at=PEN_BUTTON, until=[LEFT_PLOT, SCREEN_CHANGED]),
    ]


if __name__ == '__main__':
    fx.write(f'{OUTPUT}/farming.json', '', {'items': pages()})
