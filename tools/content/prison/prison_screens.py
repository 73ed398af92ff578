"""The fight club's interface: the city's, with the club's screens and popups and without the pause screen."""
import fx
from gui.widgets import *

OUTPUT = 'prison/screens'
(
    TITLE,
    TOURNAMENT,
    QUICK_FIGHT,
    PLACE_BET,
    EXIT,
    FIGHT,
    BACK,
    SKIP,
    TAKE_ADVERT,
    SECOND_CHANCE,
    GIVE_UP,
    OK,
    RULES,
) = range(83000, 83013)
NO_ADVERT, TAKE = 4159, 4165
CITY_ITEMS = ('miniMap', 'crimeMeterSnippet')  # of the HUD
STAKES = (100, 500, 1000)
BLUE, RED = [0.25, 0.4, 0.72, 1], [0.72, 0.25, 0.24, 1]
ROW = 60  # height of a first-round pairing and its gap


def centred(rect, text='', size=24, **more):
    return label(rect, text, size, 'MiddleCenter', **more)


def keyed(key, rect, text, action, primary=False):
    """A button that shows the key which also presses it."""
    cap = key_cap(action, (70, 2), 'left')
    cap['components']['CaptionBesideKey'] = {}
    return button(rect, text, primary, 22, children={f'{key}Key': cap}, Button=NO_FOCUS)


def buttons(*ids):
    return {name: f'#{name}/Button' for name in ids}


def club_screen(name, children, fields, color=None, controller=None):
    components = {f'PrisonFight{name}View': fields, f'PrisonFight{name}ViewController': controller or {}}
    return screen(children, color, PanelAnimator={}, **components)


def footer(back, forward):
    """The lower left corner belongs to the hints."""
    return {
        back: keyed(back, place((250, 76), (-420, 46), 'bottom-right'), BACK, 'No'),
        forward: keyed(forward, place((250, 76), (-155, 46), 'bottom-right'), FIGHT, 'Yes', True),
    }


def main_menu():
    entries = {'quickFightButton': QUICK_FIGHT, 'tournamenntButton': TOURNAMENT, 'placeBetButton': PLACE_BET}
    rank = {
        'rankImage': image(place((56, 56), (46, 0), 'left'), 'gui/icons/Star', AMBER),
        'rankText': label(place((200, 30), (36, 15)), size=22, bold=True),
        'wins': label(place((200, 30), (36, -15)), size=20, color=QUIET),
    }
    snippet = {
        'rankSprites': [sprite('gui/icons/Star')] * 10,
        'rankImage': '#rankImage/Image',
        'rankText': '#rankText/Text',
        'wins': '#wins/Text',
    }
    column = {
        'title': centred(place((300, 60), (0, 215)), TITLE, 38, bold=True),
        'rank': card(place((300, 80), (0, 135)), rank, CARD, FightingRankSnippet=snippet),
        **{
            key: button(place((300, 76), (0, 48 - 82 * i)), text, i == 0)
            for i, (key, text) in enumerate(entries.items())
        },
        'exitButton': keyed('exit', place((300, 76), (0, -214)), EXIT, 'No'),
    }
    children = {'column': card(place((350, 540), (200, 0), 'left'), column, VEIL)}
    return club_screen('MainMenu', children, buttons(*entries, 'exitButton') | {'IsDefaultPanel': True})


def fighter_frame(side, color):
    hand = -1 if side == 'Left' else 1
    lens = {
        'm_FieldOfView': 22,
        'm_Far': 12,
        'm_Background': 'Color',
        'm_BackgroundColor': fx.darker(color, 0.45),
        'm_HasShadows': False,
    }
    children = {
        'picture': node(place((76, 152), (hand * 190, 0)), RawImage={}),
        'name': label(place((360, 30), (-hand * 42, 75)), size=23, bold=True),
        # The text ends with an empty line, for which the card needs no room.
        'stats': label(place((360, 178), (-hand * 42, -30)), size=21, align='UpperLeft'),
        'camera': {
            'active': False,
            'components': {'Camera': lens},
            'children': fx.children(fx.light('white', 1.5, 6, name='spotlight', at=(0.6, 1.2, 3.2))),
        },
    }
    frame = {
        'fighterRenderImage': '#picture/RawImage',
        'fighterNameText': '#name/Text',
        'fighterStatsText': '#stats/Text',
        'renderCamera': '#camera/Camera',
    }
    root = card(
        place((480, 200)), children, color, PrisonFightFighterSubView=frame, LayoutElement={'m_Preferred': [480, 200]}
    )
    return fx.save(f'prison/screens/{side}Fighter', '', root)


def pre_fight():
    amounts = [-stake for stake in STAKES] + list(STAKES)
    backing = {f'backing{x}': card(place((500, 84), (x, 0)), color=CARD) for x in (-339, 321)}
    tabs = {}
    for i, amount in enumerate(amounts):
        stake = {
            **NO_FOCUS,
            'on': {'Clicked': [{'call': '#/PrisonFightPreFightViewController.SetBettedAmount', 'argument': amount}]},
        }
        x = (-339 if amount < 0 else 321) + 164 * (i % len(STAKES) - 1)
        tabs[f'bet{i}'] = button(
            place((156, 76), (x, 0)),
            f'₡{abs(amount):,}',
            size=22,
            Button=stake,
            Image={'m_Color': BLUE if amount < 0 else RED},
        )
    pays = centred(place((140, 60), (-9, 0)), 'x2', 44, color=AMBER, bold=True, shadow=2)
    tab_list = {
        'NonActiveTabSprite': sprite('ui/Ring'),
        'ActiveTabSprite': sprite('ui/Button'),
        'Tabs': [{'tabButton': f'#{name}/Button'} for name in tabs],
    }
    sides = {
        'left': node(place((500, 456), (-330, 40)), base='ui/List'),
        'right': node(place((500, 456), (330, 40)), base='ui/List'),
        'versus': centred(place((140, 80), (-9, 40)), 'VS', 60, color=AMBER, bold=True, shadow=2),
        'bets': node(place((1160, 76), (0, -233)), backing | tabs | {'pays': pays}, TabsParent=tab_list),
    }
    children = {
        'sides': node(place(), sides, AspectRatioScaler=no_wider(1178)),
        **footer('backButton', 'fightButton'),
    }
    fields = {
        **buttons('backButton', 'fightButton'),
        'LeftFightersParent': '#left#content',
        'RightFightersParent': '#right#content',
        'scrollbars': ['#left#bar/Scrollbar', '#right#bar/Scrollbar'],
        'leftSubViewBlueprint': fighter_frame('Left', BLUE),
        'rightSubViewBlueprint': fighter_frame('Right', RED),
        'bettingTabs': '#bets/TabsParent',
        'betButtons': [f'#{name}/Button' for name in tabs],
        'm_betHintDefinition': {
            'InputActionName': 'AltGUI_RB',
            'UseCustomLocalizationID': True,
            'CustomLocalizationID': 23451,
            'VisibleWithKeyboard': False,
        },
    }
    # The button on the next screen shows the key already.
    hint = {'InputActionName': 'Yes', 'VisibleWithKeyboard': False, 'VisibleWithGamepad': False}
    return club_screen('PreFight', children, fields, controller={'skipEntranceHint': hint})


def pairing_template():
    children = {
        'glow': card(place(inset=(-4, -4)), color=AMBER, SinusAlpha={}),
        'back': card(place(), color=CARD),
    }
    for letter, y in ('A', 13), ('B', -13):
        children[f'name{letter}'] = label(place((190, 26), (0, y)), size=19)
        children[f'cross{letter}'] = image(place((200, 3), (0, y)), None, [0.92, 0.33, 0.28, 1], keep_aspect=False)
    item = {
        'Fighter1Name': '#nameA/Text',
        'Fighter2Name': '#nameB/Text',
        'GlowingEffect': '#glow',
        'CrossA': '#crossA',
        'CrossB': '#crossB',
    }
    fx.save('prison/screens/Pairing', '', node(place((220, 54)), children, BaseLeaderboardItem=item))
    return 'prison/screens/Pairing'


def tournament():
    pairing, columns = pairing_template(), {}
    for level in range(4):
        step, items = ROW << level, {}
        for i in range(8 >> level):
            y = 4 * ROW - step * (i + 0.5)
            items[f'pairing{level}_{i}'] = node(place((220, 54), (0, y)), base=pairing)
            if level:
                for key, size, at in ('across', (30, 2), (-125, y)), ('joint', (2, step / 2), (-140, y)):
                    items[f'{key}{level}_{i}'] = image(place(size, at), None, QUIET, keep_aspect=False)
            if level < 3:
                items[f'onward{level}_{i}'] = image(place((30, 2), (125, y)), None, QUIET, keep_aspect=False)
        columns[f'round{level}'] = node(
            place((220, 8 * ROW), (280 * (level - 1.5), 0)), items, LeaderboardColumn={}, PanelAnimator={}
        )
    children = {
        'bracket': card(
            place((1120, 8 * ROW + 24), (0, 13)), columns, [0.09, 0.1, 0.14, 0.92], TournamentLeaderboard={}
        ),
        'title': centred(place((400, 56), (340, 222)), TOURNAMENT, 38, bold=True),
        'prize': centred(place((200, 40), (340, 178)), size=28, color=AMBER, bold=True),
        **footer('exitButton', 'startButton'),
    }
    fields = buttons('exitButton', 'startButton') | {'m_PrizeText': '#prize/Text'}
    return club_screen('Tournament', children, fields)


def entrance():
    skip = keyed('skip', place((250, 76), (-155, 46), 'bottom-right'), SKIP, 'Yes')
    return club_screen('Entrance', {'skipButton': skip}, buttons('skipButton'))


def answer(key, text, action, x):
    return keyed(key, place((330, 76), (x, 76), 'bottom'), text, action, action == 'Yes')


def message(text=''):
    return centred(place((640, 120), (0, 16)), text, 28)


def no_advert():
    return centred(place((330, 30), (175, 128), 'bottom'), NO_ADVERT, 20, color=QUIET)


def ad_continue():
    children = {
        'message': message(SECOND_CHANCE),
        'buttonClose': answer('buttonClose', GIVE_UP, 'No', -175),
        'buttonWatchAd': answer('buttonWatchAd', TAKE_ADVERT, 'Yes', 175),
        'unavailable': no_advert(),
    }
    fields = buttons('buttonClose', 'buttonWatchAd') | {'textAdsUnavailable': '#unavailable/Text'}
    return club_screen('AdContinue', panel((780, 400), TOURNAMENT, children), fields, VEIL)


def popup(view, title, children, fields, size=(780, 400)):
    return screen(panel(size, title, children), VEIL, PanelAnimator={}, **{view: buttons('closeButton') | fields})


def difficulty_popup():
    children, fields = {'closeButton': keyed('close', place((430, 76), (0, 66), 'bottom'), BACK, 'No')}, {}
    for i, grade in enumerate(('easy', 'moderate', 'hard')):
        children[grade] = button(place((430, 76), (0, 104 - 82 * i)))
        fields |= {f'{grade}Button': f'#{grade}/Button', f'{grade}ButtonText': f'#{grade}#label/Text'}
    return popup('PrisonFightDifficultyPopupView', QUICK_FIGHT, children, fields, (560, 470))


def fee_popup():
    children = {
        'message': message(RULES),
        'closeButton': answer('close', BACK, 'No', -175),
        'enterButton': answer('enter', '', 'Yes', 175),
    }
    children['prize'] = centred(place((640, 60), (0, -36)), size=44, color=AMBER, bold=True)
    fields = buttons('enterButton') | {'enterButtonText': '#enterButton#label/Text', 'm_PrizeText': '#prize/Text'}
    return popup('PrisonFightTournamentFeePopup', TOURNAMENT, children, fields)


def message_popup(view, title, field):
    return popup(
        view, title, {'message': message(), 'closeButton': answer('close', OK, 'Yes', 0)}, {field: '#message/Text'}
    )


def win_popup():
    watch = answer('watch', '', 'Yes', 175)
    watch['children']['watchIcon'] = image(place((44, 44), (-34, 2), 'right'), 'goods/Advert')
    children = {
        'amount': centred(place((640, 130), (0, 16)), size=44, color=AMBER, bold=True),
        'buttonClose': answer('close', TAKE, 'No', -175),
        'offer': node(place(), {'buttonWatchAd': watch, 'unavailable': no_advert()}),
    }
    fields = buttons('buttonClose', 'buttonWatchAd') | {
        'text': '#title/Text',
        'textReward': '#amount/Text',
        'textWatchAd': '#buttonWatchAd#label/Text',
        'textAdsUnavailable': '#unavailable/Text',
        'adsControl': '#offer',
    }
    reward = node(place(), panel((780, 400), '', children), DoubledRewardView=fields, DoubledRewardViewController={})
    host = {
        'doubledRewardView': '#reward/DoubledRewardView',
        'doubledRewardViewController': '#reward/DoubledRewardViewController',
        'm_Coins': '#coins/GuiParticles',
    }
    coins = node(place((0, 0), (0, 190)), base='ui/CoinBurst')  # from behind the card, which stays readable
    return screen({'coins': coins, 'reward': reward}, VEIL, PanelAnimator={}, PrisonFightWinPlayerPopupView=host)


def saved(parts):
    return {
        name: {'base': fx.save(f'prison/screens/{name[0].upper()}{name[1:]}', '', root)} for name, root in parts.items()
    }


def main():
    screens = saved(
        {
            'mainMenu': main_menu(),
            'preFight': pre_fight(),
            'tournament': tournament(),
            'entrance': entrance(),
            'adContinue': ad_continue(),
        }
    )
    popups = saved(
        {
            'quickFightDifficultyPopup': difficulty_popup(),
            'tournamentEnterPopup': fee_popup(),
            'winMoneyPopup': win_popup(),
            'lostPopup': message_popup('PrisonFightLostPopupView', TITLE, 'messageText'),
            'tournamentContinuePopup': message_popup('PrisonFightTournamentContinuePopup', TOURNAMENT, 'message'),
        }
    )
    club = {f'club{name[0].upper()}{name[1:]}': each for name, each in screens.items()}
    club['clubPopups'] = node(
        place(), popups, PrisonFightPopupManager={name: f'#{name}/PanelAnimator' for name in popups}
    )
    root = {
        'base': template('frame/GameGUI'),
        'components': {
            'ViewsManager': {'defaultViewType': 'PrisonFightMainMenu'},
            'SharedGui': {name: {'uiTransform': None} for name in CITY_ITEMS},
        },
        'changes': {
            **dict.fromkeys(('pause', *CITY_ITEMS)),
            'scoreSnippet': node(
                place((212, 44), (0, -28), 'top', 'center'), TopCentreItem={}, TopCornerItem=None, CornerItem=None
            ),
            # Beside the result, with room above for all that a victory brings
            'shared_news#rows': {'components': {'RectTransform': place((0, 0), (-20, -400), 'top-right')}},
            'screens': {'children': club},
        },
    }
    fx.save('prison/screens/GUI', '', root)


if __name__ == '__main__':
    main()
