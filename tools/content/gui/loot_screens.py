"""The screens of the loot scene, and the button that leads there."""
import sys
from pathlib import Path

from rewards import TAKE, centred, keyed_button
from widgets import *

OUTPUT = 'gui/loot'
BUY, OPEN, PRICE, PRIZES, OWNED, CHANCES = range(77060, 77066)
COLORS = 'Assets/loot/RarityColors.asset'
NO_NAVIGATION = {'m_Navigation': 'None'}
BUBBLES = 5
NO_MONEY, BACK, TO_THE_CITY = 11115, 42001, 93500


def chance_row():
    children = {
        'name': label(place((244, 30), (0, 0), 'left', 'left'), size=19),
        'chance': label(place((70, 30), (0, 0), 'right', 'right'), size=19, align='MiddleRight'),
    }
    holder = {'rarityColors': COLORS, 'textName': '#name/Text', 'textChance': '#chance/Text'}
    return node(place((318, 30)), children, LootItemRowHolder=holder)


def shop():
    layout = {'m_Spacing': 2, 'm_ExpandsWidth': True, 'm_ControlsHeight': False}
    rows = node(place((318, 256), (0, -52), 'top', 'top'), DataRowsLayoutGroupControl={}, VerticalLayoutGroup=layout)
    grid = {
        'isUseRowTypeColors': False,
        'isHideOnStart': False,
        'dataRowViewHolderBlueprint': template('gui/loot/ChanceRow'),
    }
    chances = {'heading': centred(place((270, 36), (0, -28), 'top'), CHANCES, 22, bold=True), 'rows': rows}
    facts = {
        key: centred(place((200, 36), (x, 0)), size=21, **look)
        for key, x, look in (('count', -205, {}), ('price', 0, {'color': AMBER, 'bold': True}), ('owned', 205, {}))
    }

    def arrow(key, x, component, action):
        icon = 'ui/Back' if x < 0 else 'ui/Next'
        made = icon_button(key, place((84, 76), (x, 66), 'bottom'), icon, Button=NO_NAVIGATION, **{component: {}})
        return {key: made, f'{key}Key': key_cap(action, (x + 15 + (66 if x > 0 else -66), 68), 'bottom')}

    info = keyed_button('info', place((350, 76), (-199, -142), 'top-right'), PRIZES, 'AltGUI')
    info['components']['Button'] = {**NO_NAVIGATION, 'm_Sprites': {'disabled': sprite('ui/Card')}}
    # Whoever presses Confirm through the prizes has bought nothing.
    buy = keyed_button('buy', place((300, 76), (0, 66), 'bottom'), '', 'AltGUI2', primary=True)
    buy['components'].update(BuyShopItemButton={}, Button=NO_NAVIGATION)
    children = {
        'back': icon_button('back', place((76, 76), (-56, -54), 'top-right'), 'ui/Cross', Button=NO_NAVIGATION),
        'backKey': key_cap('No', (-100, -54), 'top-right'),
        'info': info,
        'name': centred(place((600, 64), (0, -168), 'top'), size=44, bold=True, shadow=0.6),
        'chances': card(
            place((350, 324), (-24, -184), 'top-right', 'top-right'), chances, VEIL, RowsContainerView=grid
        ),
        'facts': card(place((640, 48), (0, 140), 'bottom'), facts, VEIL),
        'buy': buy,
        **arrow('left', -210, 'ShopLeftButton', 'AltGUI_LB'),
        **arrow('right', 210, 'ShopRightButton', 'AltGUI_RB'),
    }
    view = {
        'exitButton': '#back/Button',
        'infoButton': '#info/Button',
        'moveButtonLeft': '#left/Button',
        'moveButtonRight': '#right/Button',
        'nameLabel': '#name/Text',
        'priceLabel': '#price/Text',
        'lootCount': '#count/Text',
        'boxCount': '#owned/Text',
        'buyLabel': '#buy#label/Text',
        'gridView': '#chances/RowsContainerView',
    }
    controller = {
        'buyTextID': BUY,
        'openTextID': OPEN,
        'priceTextID': PRICE,
        'lootCountTextID': PRIZES,
        'ownedBoxesTextID': OWNED,
        'rarityColors': COLORS,
    }
    return screen({'safe': node(place(), children, SafeArea={})}, LootShopView=view, LootSceneShopController=controller)


def confirm():
    def bubble(i):
        texts = {
            f'name{i}': centred(place((184, 34), (0, 32)), size=22, bold=True),
            f'amount{i}': centred(place((184, 60), (0, -18)), size=22),  # a booster's effect takes two lines,
        }
        control = {'positionY': 184, 'textName': f'#name{i}/Text', 'textAmount': f'#amount{i}/Text'}
        return card(place((200, 112), (0, 184), 'bottom'), texts, VEIL, active=False, ItemInfoControl=control)

    bubbles = {f'bubble{i}': bubble(i) for i in range(BUBBLES)}
    return screen(
        {
            **bubbles,
            # Not where the next box is bought.
            'take': keyed_button('take', place((300, 76), (-174, 66), 'bottom-right'), TAKE, 'Yes', primary=True),
        },
        LootConfirmView={'confirmButton': '#take/Button'},
        ItemInfoControlProvider={'itemInfoControls': [f'#{key}/ItemInfoControl' for key in bubbles]},
        LootSceneConfirmController={'rarityColors': COLORS, 'titleControlProvider': '#/ItemInfoControlProvider'},
    )


def no_money():
    leave = keyed_button('leave', place((340, 76), (150, 76), 'bottom'), TO_THE_CITY, 'Yes', primary=True)
    leave['components']['Button'] = NO_NAVIGATION
    leave['components']['LootsRoomOfferControl'] = {'button': '#leave/Button', 'InputAxis': 'Yes'}
    stay = keyed_button('stay', place((270, 76), (-185, 76), 'bottom'), BACK, 'No')
    stay['components']['Button'] = NO_NAVIGATION
    children = {'picture': image(place((96, 96), (0, 14)), 'goods/Money'), 'stay': stay, 'leave': leave}
    view = {'closeButton': '#stay/Button'}
    return screen(panel((720, 350), NO_MONEY, children), VEIL, NoIAPOffersView=view, NoIAPOffersController={})


def interface():
    screens = {
        'lootGame': screen(None, LootGameView={}, LootSceneGameViewController={}),
        'lootShop': node(base='gui/loot/LootShop'),
        'lootConfirm': node(base='gui/loot/LootConfirm'),
        'noMoney': node(base='gui/loot/NoMoney'),
    }
    no_shop = {
        'shopIcon': {'active': False},
        'shopButton': {'components': {'Image': None, 'CurrenyShopButton': None}},  # the card shows the button itself
    }
    money = node(place((180, 40), (24, -24), 'top-left', 'top-left'), base='gui/hud/Money', changes=no_shop)
    above_the_name = {**NEWS_ABOVE, 'rows': {'components': {'RectTransform': place((0, 0), (0, -124), 'top')}}}
    shared = {'money': money, 'news': node(base='gui/News', changes=above_the_name)}
    return node(
        base='gui/Frame',
        changes={'screens': {'children': screens}, 'shared': {'children': shared}},
        ViewsManager={'defaultViewType': 'LootGame'},
        SharedGui={'scoreSnippet': {'uiTransform': '#money'}},
    )


def enter_button():
    children = {
        'picture': image(
            place((46, 46)),
            'goods/BoxCommon',
            UIScaleEffect={'fromValue': [0.95] * 3, 'toValue': [1.08] * 3, 'speed': 0.3},
        ),
        'count': centred(
            place((30, 30), (16, -16)),
            size=22,
            bold=True,
            shadow=0.9,
            LootBoxCountIndicatorControl={'text': '#count/Text'},
        ),
        'key': node(place(), {'keyCap': key_cap('LootScene', (-32, 0))}, ControllerElement=KEYS),
    }
    enter = {
        'm_LootSceneID': 'SceneSettings.Loot',
        'image': '#picture/Image',
        'textures': 'Assets/gui/loot/BoxPictures.asset',
    }
    click = {**THUMB_CARD, 'on': {'Clicked': '#enter/LootSceneEnterButton.AskToEnter'}}
    hides = {'axisName': 'LootScene', 'inputControlName': 'LootSceneCard'}  # while a quest locks that
    body = card(
        place(), children, hit=True, Button=click, EasyAxisButton=hides, LootSceneEnterButton=enter, TopCornerItem={}
    )
    return node(place((56, 56), (-52, -266), 'top-right'), {'enter': body}, LootSystemScenelingActivatorManager={})


def main(out):
    parts = {
        'ChanceRow': chance_row(),
        'LootShop': shop(),
        'LootConfirm': confirm(),
        'NoMoney': no_money(),
        'LootGUI': interface(),
        'EnterButton': enter_button(),
    }
    for name, root in parts.items():
        save(out / f'{name}.blueprint.json', '', root)
    pictures = [{'rarityType': r, 'sprite': sprite(f'goods/Box{r}')} for r in ('Common', 'Rare', 'Epic', 'Legendary')]
    save(out / 'BoxPictures.asset', '', {'type': 'LootBoxTextures', 'lootBoxTextures': pictures})
    on_foot = out.parent / 'hud/OnFoot.blueprint.json.d'
    on_foot.mkdir(exist_ok=True)
    there, moves = on_touch('loot', place((72, 72), (408, -210), 'top-left'))
    buttons = {'loot': node(base='gui/loot/EnterButton', **moves), **there}
    save(on_foot / 'loot.json', '', {'children': {'safe': {'children': buttons}}})


if __name__ == '__main__':
    main(Path(sys.argv[1]))
