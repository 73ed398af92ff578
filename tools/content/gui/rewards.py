"""The reward dialogs and the placeholder advert."""
import sys
from pathlib import Path

from widgets import *

CLEAR_OF_CAP = {'m_SizeDelta': [-136, -11]}  # for the label of a wide button with a key cap
OUTPUT = 'gui/rewards'
ADVERT_COLOR = [0.1, 0.13, 0.2, 1]
TAKE, NO_ADVERT, FREE_MONEY, RECEIVED = 4165, 4159, 40032, 4034
(
    ADVERT,
    ADVERT_NOTE,
    GIFTS,
    CHOOSE,
    LOST_ITEMS,
    WEAPON,
    VEHICLE,
    COLLECTED,
    TRY_AGAIN,
) = range(77000, 77009)
GREEN = [0.55, 0.85, 0.45, 1]


def centred(rect, text='', size=24, **more):
    return label(rect, text, size, 'MiddleCenter', **more)


def keyed_button(key, rect, text, action, primary=False):
    """A button that shows the key which also presses it. It takes no focus, since Confirm would not follow that."""
    cap = {f'{key}Key': key_cap(action, (70 if action in ('Yes', 'No') else 46, 2), 'left')}
    return button(rect, text, primary, 24, children=cap, Button=NO_FOCUS)


def purse():
    """The player's money, where a screen covers the shared card: in the same place, and it opens the shop."""
    money = node({'m_AnchoredPosition': [24, -24]}, base='gui/hud/Money')
    return {'purse': node(place(), {'purseCard': money}, SafeArea={})}


def advert_offer():
    """The watch button, and what stands in its place when there is no advert."""
    watch = keyed_button('watch', place((300, 76)), '', 'Yes', primary=True)
    watch['changes']['label']['components']['RectTransform'] = {'m_SizeDelta': [-140, -9]}  # between key and picture
    watch['children']['watchIcon'] = image(place((44, 44), (-34, 2), 'right'), 'goods/Advert')
    note = centred(place((300, 30), (0, 52)), NO_ADVERT, 20, color=QUIET)
    return node(place((300, 76)), {'watch': watch, 'unavailable': note})


OFFER_FIELDS = {
    'buttonClose': '#close/Button',
    'buttonWatchAd': '#watch/Button',
    'text': '#title/Text',
    'textReward': '#amount/Text',
    'textWatchAd': '#watch#label/Text',
    'textAdsUnavailable': '#unavailable/Text',
    'adsControl': '#offer',
}


def reward_dialog(view, close_text, reward, **fields):
    children = {
        'reward': node(place((640, 130), (0, 16)), reward),
        'answers': node(
            place((640, 76), (0, 76), 'bottom'),
            {'close': keyed_button('close', place((300, 76)), close_text, 'No'), 'offer': advert_offer()},
            HorizontalLayoutGroup={
                'm_Spacing': 30,
                'm_Alignment': 'MiddleCenter',
                'm_ControlsWidth': False,
                'm_ControlsHeight': False,
            },
        ),
    }
    components = {view: {**OFFER_FIELDS, **fields}, f'{view}Controller': {}}
    return screen(panel((760, 400), '', children), VEIL, **components)


def result_dialog():
    reward = {
        'caption': centred(place((640, 40), (0, 44)), color=QUIET),
        'amount': centred(place((640, 76), (0, -16)), size=56, color=AMBER, bold=True),
        'coins': node(place((0, 0), (0, -16)), base='ui/CoinBurst'),
    }
    fields = {'textButtonClose': '#close#label/Text', 'textRewardLabel': '#caption/Text', 'rewardControl': '#reward'}
    fields['m_Coins'] = '#coins/GuiParticles'
    return reward_dialog('ResultWithRewardAdsView', '', reward, **fields)


def doubled_dialog():
    return reward_dialog('DoubledRewardView', TAKE, {'amount': centred(place(), size=44, color=AMBER, bold=True)})


def reward_tile(slot, text, icon):
    def state(size):
        return place(size, (0, 50), 'bottom')

    children = {
        f'icon{slot}': image(place((130, 130), (0, -85), 'top'), icon),
        f'name{slot}': centred(place((230, 60), (0, -25)), text, 22),
        f'lock{slot}': image(state((52, 52)), 'gui/icons/Lock', QUIET),
        f'missing{slot}': image(state((44, 44)), 'ui/Cross', QUIET),
        f'watch{slot}': button(state((210, 76)), primary=True, size=22),
        f'collected{slot}': centred(state((230, 64)), '' if slot else COLLECTED, color=GREEN, bold=True),
    }
    control = {
        'lockObject': f'#lock{slot}',
        'unavailableObject': f'#missing{slot}',
        'buttonWatchAd': f'#watch{slot}/Button',
        'textCollected': f'#collected{slot}/Text',
        'textWatchAd': f'#watch{slot}#label/Text',
        'm_AdInGameID': 'Ad.Respawn',
    }
    return card(place((250, 320), (270 * (slot - 1), -50)), children, CARD, RewardItemControl=control)


def reward_selection():
    tiles = [(LOST_ITEMS, 'goods/Money'), (WEAPON, 'goods/Pistol'), (VEHICLE, 'goods/Car')]
    children = {
        'back': icon_button('back', place((76, 76), (54, -52), 'top-left'), 'ui/Back'),
        'backKey': key_cap('No', (144, -50), 'top-left'),
        'header': centred(place((760, 40), (0, -110), 'top'), CHOOSE, color=QUIET),
        'unavailable': centred(place((400, 40), (-120, -110), 'top'), NO_ADVERT, color=QUIET),
        'refresh': keyed_button('refresh', place((240, 76), (220, -100), 'top'), TRY_AGAIN, 'AltGUI'),
        **{f'tile{slot}': reward_tile(slot, *tile) for slot, tile in enumerate(tiles)},
    }
    view = {
        'buttonCancel': '#back/Button',
        'buttonRefresh': '#refresh/Button',
        'textHeader': '#header/Text',
        'textUnavailable': '#unavailable/Text',
    }
    return screen(
        {**purse(), **panel((880, 500), GIFTS, children)},
        VEIL,
        RewardSelectionView=view,
        RewardSelectionViewController={},
    )


def respawn_additions():
    """The ways to the reward selection and to the shop, and what the reward brought."""
    children = {
        'receivedHeader': centred(place((900, 28), (0, -18)), RECEIVED, 20, color=QUIET),
        'received': centred(place((900, 76), (0, -70)), size=20, color=GREEN),
        'rewards': keyed_button('rewards', place((300, 76), (-320, 76), 'bottom'), GIFTS, 'AltGUI'),
        'shop': keyed_button('shop', place((300, 76), (0, 76), 'bottom'), FREE_MONEY, 'AltGUI2'),
        'doctor': image(place((76, 76), (0, 76), 'bottom'), 'goods/Health'),  # in its place without adverts
        'continue': {
            'components': {
                'RectTransform': {'m_SizeDelta': [300, 76], 'm_AnchoredPosition': [320, 76]},
                'Button': NO_FOCUS,
            },
            'changes': {'label': {'components': {'RectTransform': CLEAR_OF_CAP}}},
            'children': {'continueKey': key_cap('Yes', (70, 2), 'left')},
        },
        'lost': {
            'components': {
                'RectTransform': {'m_SizeDelta': [960, 104], 'm_AnchoredPosition': [0, -2]},
                'Text': {'m_Alignment': 'UpperCenter'},
            }
        },
    }
    view = {
        'buttonReward': '#rewards/Button',
        'textReceivedHeader': '#receivedHeader/Text',
        'textReceivedItems': '#received/Text',
        'buttonShop': '#shop/Button',
        'controlShop': '#shop',
        'imageLeft': '#doctor',
    }
    return {
        'components': {'RespawnView': view},
        'children': {
            'panel': {'components': {'RectTransform': {'m_SizeDelta': [1060, 470]}}, 'children': children},
            **purse(),
        },
    }


def advert_services():
    children = {
        'icon': image(place((200, 200), (0, 110)), 'goods/Advert'),
        'title': centred(place((900, 80), (0, -50)), ADVERT, 56, bold=True),
        'note': centred(place((900, 50), (0, -120)), ADVERT_NOTE, 28, color=QUIET),
    }
    backdrop = image(place(), color=ADVERT_COLOR, children=children, hit=True, keep_aspect=False)
    caption = {'bannerTitle': centred(place(), ADVERT, 24, bold=True)}
    strip = image(place((320, 50), (0, -25), 'top'), color=ADVERT_COLOR, children=caption, hit=True, keep_aspect=False)

    def overlay(order, **parts):
        return node({}, parts, active=False, RectTransform={}, Canvas={'m_Order': order}, CanvasScaler={'m_Match': 1})

    return node(
        None,
        {
            'placeholder': overlay(1100, backdrop=backdrop),
            'placeholderBanner': overlay(1099, strip=strip),
            'banner': node(BannerUIManager={}),
        },
        AdvertisimentManager={},
        AdvertisementProvider={},
        PlaceholderAdvert={'m_Screen': '#placeholder', 'm_Banner': '#placeholderBanner'},
    )


def main(out):
    parts = {
        'ResultWithRewardAds': result_dialog(),
        'DoubledReward': doubled_dialog(),
        'RewardSelection': reward_selection(),
    }
    for name, root in parts.items():
        save(out / f'{name}.blueprint.json', '', root)
    content = out.parent.parent
    screens = {name[0].lower() + name[1:]: node(base=f'gui/rewards/{name}') for name in parts}
    for path, comment, value in [
        ('frame/GameGUI.blueprint.json.d/rewards.json', '', {'changes': {'screens': {'children': screens}}}),
        ('gui/Respawn.blueprint.json.d/rewards.json', '', respawn_additions()),
        ('services/Adverts.blueprint.json', 'The advert services, kept across scenes.', advert_services()),
    ]:
        (content / path).parent.mkdir(exist_ok=True)
        save(content / path, comment, value)


if __name__ == '__main__':
    main(Path(sys.argv[1]))
