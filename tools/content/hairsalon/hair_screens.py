"""The hair salon's four screens, and the interface that adds them to the city's."""
import fx
from gui.widgets import *
from hair_customers import salon_type

OUTPUT = 'hairsalon/screens'
SCISSORS = 'hairsalon/pictures/Scissors'
HAIRCUT, CURRENT, COMPLETED, DOUBLE, GUIDE, OK = 85001, 85002, 85003, 85004, 85005, 42000
GUIDE_PAGES = [(85000, 85010, SCISSORS), (85011, 85012, 'gui/icons/Star')]


def refs(component, *ids):
    return {name: f'#{name}/{component}' for name in ids}


def pair(view, view_fields, controller, controller_fields):
    return {salon_type(view): view_fields, salon_type(controller): controller_fields}


def keyed(rect, text, key, action, primary=False, children=None, **more):
    cap = key_cap(action, (-8, 0), 'left')
    more = {'Button': NO_FOCUS, **more}
    return button(rect, text, primary, 24, children={f'{key}Key': cap, **(children or {})}, **more)


def goal(key, caption, value, y):
    bar = node(
        place((340, 14), (0, y - 26), 'top'),
        base='ui/Progress',
        ProgressBar={'useFillAmount': True, 'innerBar': f'#{key}#fill/RectTransform'},
    )
    return {
        caption: label(place((170, 30), (-85, y), 'top'), size=22, bold=True),
        value: label(place((170, 30), (85, y), 'top'), size=22, align='MiddleRight', color=AMBER),
        key: bar,
    }


def hud():
    texts = 'textLevelCaptionText', 'textLevelProgressValue', 'textCostsCaptionText', 'textCostsProgressValue'
    goals = goal('progressBarlevel', *texts[:2], -26) | goal('progressBarCosts', *texts[2:], -84)
    guide = 'hairDresserPlayerGuideButton'
    children = {
        'goals': card(place((380, 134), (0, -84), 'top'), goals, TopCentreItem={}),
        guide: keyed(place((170, 76), (-110, -150), 'top-right'), GUIDE, guide, 'AltGUI2'),
    }
    view = (
        {'UseHintBar': True, 'HintBarDefinitions': hints('Joystick', 'Sprint', 'Pause')}
        | refs('Text', *texts)
        | refs('ProgressBar', 'progressBarlevel', 'progressBarCosts')
        | refs('Button', guide)
    )
    pages = [{'TitleID': title, 'DescriptionID': text, 'ImageRef': sprite(icon)} for title, text, icon in GUIDE_PAGES]
    return screen(
        children, **pair('HairDresseingGameView', view, 'HairDresseingGameViewController', {'guidePages': pages})
    )


def chooser():
    def arrow(key, x, icon, message, action):
        made = icon_button(key, place((92, 92), (x, 0)), icon, Button=NO_FOCUS, **{message: {}})
        made['children'][f'{key}Key'] = key_cap(action, (15, -64))
        return heard_once(made)

    buy_place = place((300, 76), (0, 64), 'bottom')
    children = {
        'wish': node(
            place((760, 96), (0, 196), 'bottom'),  # below the faces
            base='gui/quests/Monolog',
            MonologTextControl={'isHideAfterTyping': False, 'symbolsPerSecond': 60},
        ),
        'left': arrow('left', -300, 'ui/Back', 'ShopLeftButton', 'AltGUI_LB'),
        'right': arrow('right', 300, 'ui/Next', 'ShopRightButton', 'AltGUI_RB'),
        'kind': card(
            place((180, 38), (0, 124), 'bottom'),
            {'clothesKindLabel': label(place(inset=(8, 2)), '', 24, 'MiddleCenter', bold=True)},
            HINT_BACKING,
        ),
        'buy': keyed(buy_place, '', 'buy', 'Yes', True, BuyShopItemButton={}),
        'worn': card(
            buy_place, {'wornText': label(place(), CURRENT, 24, 'MiddleCenter', AMBER, bold=True)}, HINT_BACKING
        ),
    }
    view = {
        'UseHintBar': True,
        'HintBarDefinitions': hints('Pause'),
        'equipedLabel': '#worn',
        'buyButton': '#buy',
        'buyButtonLabel': '#buy#label/Text',
        'monologTextControl': '#wish/MonologTextControl',
        'moveLeftButton': '#left/ShopLeftButton',
        'moveRightButton': '#right/ShopRightButton',
        **refs('Text', 'clothesKindLabel'),
    }
    return screen(children, **pair('HairDressingShopScreenView', view, 'HairDressingsShopViewController', {}))


def result(title, rows, view_type, controller_type, **controller):
    star = image(place((60, 60)), 'gui/icons/Star', AMBER, active=False)
    stars = node(
        place((320, 60), (0, -122), 'top'),
        {'star': star},
        GridLayoutGroup={'m_CellSize': [60, 60], 'm_Spacing': [0, 0], 'm_Columns': 5},
        StarsControl={'starBlueprint': '#star/Image', 'starWidth': 60, 'starHeigth': 60, 'calculatedAddWidth': 0},
    )
    lines = {}
    for i, row in enumerate(rows):
        y = -190 - 44 * i
        lines[f'{row}TextCaption'] = label(place((310, 40), (-95, y), 'top'), size=26, color=QUIET)
        colour = {'color': QUIET} if i else {}  # only the first goes into his pocket
        lines[f'{row}TextValue'] = label(place((180, 40), (160, y), 'top'), '', 28, 'MiddleRight', bold=True, **colour)
    advert = {
        'rewardAdImage': image(place((36, 36), (30, 2), 'left'), 'goods/Advert'),
        'double': label(place((440, 30), (0, 56)), DOUBLE, 18, 'MiddleCenter', QUIET),
    }
    buttons = {
        'rewardAdsButton': keyed(place((250, 76), (-150, 60), 'bottom'), '', 'advert', 'AltGUI2', children=advert),
        'okButton': keyed(place((200, 76), (210, 60), 'bottom'), OK, 'ok', 'Yes', True),
    }
    view = refs('Text', *lines) | refs('Button', *buttons) | refs('Image', 'rewardAdImage')
    view |= {'starsControl': '#stars/StarsControl', 'rewardCaptionAdText': '#rewardAdsButton#label/Text'}
    if len(rows) == 1:  # nothing writes the button's caption here
        buttons['rewardAdsButton']['changes']['label']['components']['Text']['m_Text'] = 'x2'
    body = panel((700, 312 + 44 * len(rows)), title, {'stars': stars, **lines, **buttons})
    return screen(body, VEIL, **pair(view_type, view, controller_type, controller))


def main():
    screens = {
        'Hud': hud(),
        'Chooser': chooser(),
        'Result': result(
            HAIRCUT,
            ('privateBonus', 'reward', 'experience'),
            'HairDressingResultView',
            'HairDressingResultViewController',
            m_AdInGameSettingsItemID='Ad.Haircut',
            rewardSound='Assets/sounds/coin.ogg',
        ),
        'Completed': result(
            COMPLETED,
            ('reward',),
            'HairDressingCompletedGameResultView',
            'HairDressingCompletedGameResultController',
            m_AdInGameSettingsItemID='Ad.SalonCompleted',
        ),
    }
    added = {f'salon{name}': {'base': fx.save(f'{OUTPUT}/{name}', '', root)} for name, root in screens.items()}
    changes, first = {'screens': {'children': added}, 'scoreSnippet#shopIcon': {'active': False}}, {
        'defaultViewType': 'HairDresseingGame'
    }
    fx.save(f'{OUTPUT}/GUI', '', node(base='frame/GameGUI', changes=changes, ViewsManager=first))
    adverts = [{'id': 'Ad.Haircut'}, {'id': 'Ad.SalonCompleted'}]
    fx.write('Settings/AdsInGameSettings.asset.d/hairsalon.json', '', {'m_RewardedAds': adverts})


if __name__ == '__main__':
    main()
