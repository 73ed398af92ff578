"""The progress tracker with its five sub-views, the rating prompt and the achievements' status dialog."""
import sys
from itertools import cycle
from pathlib import Path

from rewards import GREEN, centred, keyed_button
from widgets import *

OUTPUT = 'gui/progress'
COLLECT, COMPLETED = 11885, 11884
AROUND_YOU, TOP, RATE, LATER, NEVER = range(77011, 77016)
TAB_ON = [0.78, 0.5, 0.12, 1]
WIDTH, HEIGHT = 824, 560  # of a sub-view
ROAD_LENGTH = 9700  # of the reward road with its 36 milestones
UNFOCUSED = {'m_Navigation': 'None'}  # the sticks are bound to tabs and rows directly


def own(name):
    return template(f'gui/progress/{name}')


def bar(rect):
    return node(rect, base='ui/Progress')


def ring(key, at, anchor='center'):
    look = {'m_Sprite': sprite('gui/icons/Band'), 'm_Kind': 'Filled', 'm_FillMethod': 'Radial', 'm_FillOrigin': 'Top'}
    fill = node(place(), Image={**look, 'm_Color': AMBER, 'm_IsHitTarget': False})
    return image(
        place((44, 44), at, anchor),
        'gui/icons/Band',
        SLATE,
        {f'{key}Fill': fill},
        CircularFill={'fillImage': f'#{key}Fill/Image'},
    )


def amount(key, icon, at, anchor='center', tint=None):
    """An icon with a number beside it, as one group."""
    children = {
        f'{key}Icon': image(place((30, 30), (15, 0), 'left'), icon, tint),
        key: label(place((106, 32), (36, 0), 'left', 'left'), size=22, bold=True),
    }
    return node(place((110, 32), at, anchor), children)


def tab(size):
    control = {
        'nameText': '#label/Text',
        'selectedSprite': sprite('ui/Button'),
        'notSelectedSprite': sprite('ui/Button'),
        'selectedColor': TAB_ON,
        'notSelectedColor': SLATE,
    }
    made = button(place(size), size=20, Button={**UNFOCUSED, 'm_SelectionMark': None}, CategoryControlItem=control)
    made['changes']['label']['components']['RectTransform'] = {'m_SizeDelta': [-6, -11]}  # narrow margins
    return made


def tab_row(children=None):
    """With the keys that step through it at its ends."""
    tabs = node(place((514, 76)), children, HorizontalLayoutGroup={'m_Spacing': 8})
    keys = {'previousKey': key_cap('AltGUI_LB', (30, 0), 'left'), 'nextKey': key_cap('AltGUI_RB', (0, 0), 'right')}
    return node(place((588, 76), (0, 0), 'top-left', 'top-left'), {'tabs': tabs, **keys})


def column(**components):
    return node(place((WIDTH, HEIGHT - 88), (0, -44)), base='ui/List', **components)


def strip(height, y, spacing, backdrops=None):
    """A row that scrolls sideways."""
    content = node(
        place((0, height - 20), (0, 0), 'left', 'left'),
        HorizontalLayoutGroup={'m_Spacing': spacing, 'm_Alignment': 'MiddleLeft'},
        SizeFitter={'m_Width': 'Preferred', 'm_Height': 'None'},
    )
    children = {
        'window': node(place((WIDTH, height - 20), (0, 10)), {**(backdrops or {}), 'content': content}, RectMask={}),
        'bar': node(
            place((WIDTH, 10), (0, 5), 'bottom'), base='ui/Scrollbar', Scrollbar={'m_Direction': 'LeftToRight'}
        ),
    }
    scroll = {
        'm_Viewport': '#window',
        'm_Content': '#content',
        'm_HorizontalBar': '#bar',
        'm_IsHorizontal': True,
        'm_IsVertical': False,
    }
    return node(place((WIDTH, height), (0, y)), children, Image={'m_Color': [1, 1, 1, 0]}, ScrollView=scroll)


def sub_view(name, children, **fields):
    return node(place(), children, active=False, **{name: fields, f'{name}Controller': {}})


def reward_marks():
    return {
        'lock': image(place((30, 30), (-22, -24), 'top-right'), 'gui/icons/Lock', QUIET),
        'claimed': image(place((36, 36), (-22, -24), 'top-right'), 'ui/Check', GREEN),
    }


MARK_FIELDS = {'claimIndicatorImage': '#lock/Image', 'claimedMark': '#claimed', 'rewardIcon': '#icon/Image'}


def day_tile():
    children = {
        'day': label(place((130, 40), (16, -26), 'top-left', 'left'), bold=True),
        'icon': image(place((120, 120), (0, 36))),
        'reward': centred(place((198, 60), (0, -66)), size=24),
        'experience': amount('xp', 'goods/Experience', (16, 34), 'bottom'),
        **reward_marks(),
    }
    fields = {'backgroundImage': '#/Image', 'dayText': '#day/Text', 'rewardText': '#reward/Text', 'xpText': '#xp/Text'}
    return card(place((206, 320)), children, SLATE, DailyRewardsControlItem={**fields, **MARK_FIELDS})


def daily_rewards():
    claim = keyed_button('claim', place((320, 76), (0, 44), 'bottom'), COLLECT, 'Yes', primary=True)
    claim['components']['Button'] = UNFOCUSED
    wallet = amount('money', 'goods/Money', (0, 44), 'bottom-left')
    wallet['components']['RectTransform']['m_Pivot'] = [0, 0.5]
    wallet['children']['money']['components']['ShopMoneyText'] = {}
    children = {
        'status': centred(place((WIDTH, 50), (0, -30), 'top'), size=28),
        'days': strip(370, 16, 12),
        'wallet': wallet,
        'claim': claim,
    }
    return sub_view(
        'DailyRewardsView',
        children,
        claimDailyRewardButton='#claim/Button',
        claimButtonText='#claim#label/Text',
        timeRemainingText='#status/Text',
        dailyRewardsBlueprint=own('DayTile'),
        dailyRewardsList='#content',
        listScrollbar='#bar/Scrollbar',
    )


def words(rect, title, text):
    """Two labels that stand amid their place together, however many lines the lower one has."""
    return node(rect, {**title, **text}, VerticalLayoutGroup={'m_Alignment': 'MiddleLeft'})


def challenge_row():
    name = {'name': label(place((440, 34)), size=26, bold=True)}
    description = {'description': label(place((440, LINE)), size=20, color=QUIET)}
    children = {
        'frame': node(base='ui/Selection'),
        'words': words(place((440, 100), (20, 18), 'left', 'left'), name, description),
        'bar': bar(place((380, 16), (20, -52), 'left', 'left')),
        'count': label(place((110, 30), (414, -52), 'left', 'left'), size=20),
        'points': amount('reward', 'gui/icons/Medal', (526, 0), 'left', AMBER),
        'expiry': label(place((150, 70), (-76, 0), 'right', 'right'), size=20, align='MiddleRight'),
        'cooldown': ring('cooldown', (-42, 0), 'right'),
        'action': button(place((200, 76), (-120, 0), 'right'), size=22, Button=UNFOCUSED),
    }
    control = {
        'controlButton': '#action/Button',
        'controlItemSettings': 'Assets/Settings/ChallengeControlItemSettings.asset',
        'backgroundImage': '#/Image',
        'progressSlider': '#bar#fill/Image',
        'challengeName': '#name/Text',
        'challengeDescription': '#description/Text',
        'expiryText': '#expiry/Text',
        'progressText': '#count/Text',
        'rewardAmount': '#reward/Text',
        'claimAbandonButtonText': '#action#label/Text',
        'expiryProgressCircularFill': '#cooldown/CircularFill',
    }
    focus = {**UNFOCUSED, 'm_Transition': 'None', 'm_SelectionMark': '#frame'}
    return card(place((WIDTH, 144)), children, CARD, Selectable=focus, ChallengeControlItem=control)


def time_left(width, width_on_touch):
    """Phones show no key beside the tabs, and larger letters."""

    def room(width):
        return place((width, 60), (-52, -30), 'top-right', 'right')

    room_on_touch, moves = on_touch('expiry', room(width_on_touch))
    return {
        'expiry': label(room(width), size=22, align='MiddleRight', **moves),
        **room_on_touch,
        'ring': ring('ring', (-24, -28), 'top-right'),
    }


def challenges():
    rows = node(place((WIDTH, HEIGHT - 80), (0, -50)), VerticalLayoutGroup={'m_Spacing': 14})
    return sub_view(
        'ChallengesView',
        {'tabRow': tab_row(), **time_left(184, 218), 'rows': rows},
        expiryText='#expiry/Text',
        expiryFill='#ring/CircularFill',
        categoryBlueprint=own('SmallTab'),
        challengeBlueprint=own('ChallengeRow'),
        categoryList='#tabs',
        challengeList='#rows',
    )


def road(width, children=None, **components):
    fill = node(place(), Image={'m_Kind': 'Filled', 'm_Color': [0.36, 0.74, 0.7, 1], 'm_IsHitTarget': False})
    track = image(
        place((width, 22), (0, 30), 'bottom'), color=[0.09, 0.1, 0.14, 1], children={'fill': fill}, keep_aspect=False
    )
    return node(place((width, 340)), {'track': track, **(children or {})}, **components)


def milestone():
    face = {
        'icon': image(place((110, 110), (0, 26))),
        'name': centred(place((222, 64), (0, -76)), size=24),
        **reward_marks(),
    }
    children = {
        'pin': image(place((6, 60), (0, 50), 'bottom'), color=QUIET, keep_aspect=False),
        'tile': card(place((230, 240), (0, -130), 'top'), face, SLATE, hit=True, Button=UNFOCUSED),
    }
    fields = {'controlButton': '#tile/Button', 'rewardBackgroundImage': '#tile/Image', 'rewardNameText': '#name/Text'}
    return road(236, children, MilestoneControlItem={'progressFill': '#fill/Image', **fields, **MARK_FIELDS})


def road_backdrops():
    """A skyline and stars behind the road; the view moves both with it."""
    heights = (90, 150, 120, 190, 70, 140, 170, 100, 210, 130, 80, 160)
    towers = {
        f'tower{i}': image(
            place((96, height), (110 * i, 60), 'bottom-left', 'bottom-left'), color=[*CARD[:3], 0.45], keep_aspect=False
        )
        for i, height in zip(range(ROAD_LENGTH // 110), cycle(heights))
    }
    sparks = {
        f'spark{i}': image(
            place((14, 14), (97 * i + 20, -16 - 53 * i % 110), 'top-left'), 'gui/icons/Star', [*AMBER[:3], 0.35]
        )
        for i in range(ROAD_LENGTH // 97)
    }
    return {
        key: node(place((0, 380), (0, 0), 'left', 'left'), parts)
        for key, parts in (('skyline', towers), ('sparks', sparks))
    }


def challenge_track():
    children = {
        'points': amount('count', 'gui/icons/Medal', (60, -28), 'top-left', AMBER),
        'total': bar(place((264, 20), (160, -28), 'top-left', 'left')),
        **time_left(340, 376),
        'road': strip(400, -40, 0, road_backdrops()),
    }
    return sub_view(
        'ChallengeTrackView',
        children,
        progressSlider='#total#fill/Image',
        progressText='#count/Text',
        expiryText='#expiry/Text',
        expiryProgressCircularFill='#ring/CircularFill',
        startTrackControlBlueprint=own('Road'),
        middleTrackControlBlueprint=own('Road'),
        milestoneTrackControlBlueprint=own('Milestone'),
        endTrackControlBlueprint=own('Milestone'),
        trackControlList='#content',
        background='#skyline',
        particles='#sparks',
        scrollBar='#bar/Scrollbar',
    )


def achievement_row():
    stars = {}
    for i in range(3):
        lit = {f'star{i}': image(place(), 'gui/icons/Star', AMBER)}
        stars[f'slot{i}'] = image(place((34, 34), (28 + 35 * i, 0), 'left'), 'gui/icons/Star', UNLIT, lit)
    fill = image(place((50, 14), (0, 0), 'left', 'left'), color=[0.36, 0.74, 0.7, 1], keep_aspect=False)
    underway = {
        'track': image(place((100, 14), (-240, -16), 'right'), color=SHADE, children={'fill': fill}, keep_aspect=False),
        'count': centred(place((130, LINE), (-240, 12), 'right'), size=20),
        'pay': amount('money', 'goods/Money', (-110, 18), 'right'),
        'experience': amount('xp', 'goods/Experience', (-110, -18), 'right'),
    }
    title = {'title': label(place((366, 34)), size=26, bold=True)}
    description = {'description': label(place((366, LINE)), size=18, color=QUIET)}
    children = {
        **stars,
        'words': words(place((366, 120), (130, 0), 'left', 'left'), title, description),
        'underway': node(place(), underway),
        'done': centred(place((300, 40), (-190, 0), 'right'), COMPLETED, color=GREEN, bold=True),
    }
    control = {
        'backgroundImage': '#/Image',
        'titleText': '#title/Text',
        'descriptionText': '#description/Text',
        'moneyRewardText': '#money/Text',
        'experienceRewardText': '#xp/Text',
        'progressText': '#count/Text',
        'progressBar': '#fill/RectTransform',
        'stars': [f'#star{i}' for i in range(3)],
        'completedGroup': '#done',
        'notCompletedGroup': '#underway',
        'completedImage': sprite('ui/Button'),
        'notCompletedImage': sprite('ui/Card'),
    }
    return card(place((WIDTH, 126)), children, CARD, AchievementControlItem=control)


def achievements():
    return sub_view(
        'AchievementsView',
        {'tabRow': tab_row(), 'list': column(changes={'bar': {'components': {'AutomaticScrollToTop': {}}}})},
        categoryBlueprint=own('SmallTab'),
        achievementBlueprint=own('AchievementRow'),
        categoryList='#tabs',
        achievementList='#list#content',
        scrollAchievements='#list#bar/Scrollbar',
    )


def score_row():
    children = {
        'rank': centred(place((80, 50), (50, 0), 'left'), color=AMBER, bold=True),
        'avatar': image(place((44, 44), (122, 0), 'left'), 'map/icons/sprites/Hero'),
        'player': label(place((460, 50), (160, 0), 'left', 'left')),
        'score': label(place((160, 50), (-30, 0), 'right', 'right'), align='MiddleRight', bold=True),
    }
    control = {
        'm_SpriteLocalPlayerBackgroud': sprite('ui/Button'),
        'm_ImageBackgroud': '#/Image',
        'm_TextPlayerRank': '#rank/Text',
        'm_ImagePlayer': '#avatar/Image',
        'm_TextPlayerName': '#player/Text',
        'm_TextPlayerScore': '#score/Text',
    }
    return card(place((WIDTH, 60)), children, CARD, LeaderboardsItemControl=control)


def connection():
    children = {
        'light': image(place((24, 24), (-16, 0), 'right'), 'ui/Check', QUIET, active=False),
        'ping': label(
            place((120, 30), (-36, 0), 'right', 'right'), size=18, align='MiddleRight', color=QUIET, active=False
        ),
    }
    fields = {
        'statusImage': '#light/Image',
        'speedText': '#ping/Text',
        'onlineImage': sprite('ui/Check'),
        'offlineImage': sprite('ui/Cross'),
    }
    return node(place((160, 56), (0, 0), 'top-right', 'top-right'), children, InternetConnectionIndicator=fields)


def leaderboards():
    looks = {'selected': sprite('ui/Button'), 'disabled': sprite('ui/Ring')}
    tabs = {
        key: button(
            place((253, 76)), text, size=20, Button={**UNFOCUSED, 'm_Sprites': looks}, Image={'m_Color': TAB_ON}
        )
        for key, text in (('around', AROUND_YOU), ('top', TOP))
    }
    children = {
        'tabRow': tab_row(tabs),
        'connection': connection(),
        'list': column(BatchableUniversalDataItemScrollViewChecker={}),
        'report': centred(place((700, 140)), color=QUIET),
    }
    return sub_view(
        'LeaderboardsView',
        children,
        m_ButtonPlayerCentered='#around/Button',
        m_ButtonTop='#top/Button',
        m_ScrollViewChecker='#list/BatchableUniversalDataItemScrollViewChecker',
        m_LeaderboardsItemControl=own('ScoreRow'),
        m_ReportState='#report',
        m_ReportMessage='#report/Text',
    )


def tracker(sub_views):
    hosted = {name: node(base=f'gui/progress/{name}') for name in sub_views}
    stars = {'m_Sprite': sprite('gui/icons/Star'), 'm_Color': AMBER, 'm_Burst': 36, 'm_Size': 44, 'm_Speed': 620}
    fanfare = {'m_PlaysByItself': False, 'm_SpatialBlend': 0, 'm_Clip': 'Assets/quests/props/completed.ogg'}
    hosted['stars'] = node(
        place((0, 0)), GuiParticles={**stars, 'm_Seconds': 1.1, 'm_IsUnscaled': True}, AudioSource=fanfare
    )
    children = {
        'back': icon_button('back', place((76, 76), (58, -56), 'top-left'), 'ui/Back', Button=UNFOCUSED),
        'backKey': key_cap('No', (148, -56), 'top-left'),
        'tabs': node(place((228, 420), (19, -110), 'top-left', 'top-left'), VerticalLayoutGroup={'m_Spacing': 10}),
        'subViews': node(place((WIDTH, HEIGHT), (124, 0)), hosted, SubViewManager={'defaultViewType': 'DailyRewards'}),
    }
    return screen(
        # Above it is room for the notes of what he collects
        {'panel': node(place((1110, 620), (0, -26)), children, base='ui/Panel')},
        VEIL,
        ProgressTrackerView={'closeButton': '#back/Button'},
        ProgressTrackerViewController={'progressCategoryBlueprint': own('Tab'), 'progressCategoryList': '#tabs'},
    )


def dialog(view, buttons):
    children = {'text': centred(place((640, 170), (0, 50)), size=26), **buttons}
    fields = {'m_Text': '#text/Text', **{key: f'#{key}/Button' for key in buttons}}
    body = {'panel': node(place((720, 340)), children, base='ui/Panel')}
    return screen(body, VEIL, **{view: fields, f'{view}Controller': {}})


def rating():
    def answer(key, x, text, action, primary=False):
        return {key: keyed_button(key, place((300, 76), (x, 76), 'bottom'), text, action, primary)}

    later, never = answer('m_ButtonLater', -165, LATER, 'No'), answer('m_ButtonNo', -165, NEVER, 'AltGUI')
    return dialog('RateAppPromptView', {**later, **never, **answer('m_ButtonYes', 165, RATE, 'Yes', True)})


def main(out):
    sub_views = {
        'DailyRewards': daily_rewards(),
        'Challenges': challenges(),
        'ChallengeTrack': challenge_track(),
        'Achievements': achievements(),
        'Leaderboards': leaderboards(),
    }
    parts = {
        **sub_views,
        'ProgressTracker': tracker(sub_views),
        'Tab': heard_once(tab((228, 76))),
        'SmallTab': tab((166, 76)),
        'DayTile': day_tile(),
        'ChallengeRow': challenge_row(),
        'Road': road(30, ChallengeTrackControlItem={'progressFill': '#fill/Image'}),
        'Milestone': milestone(),
        'AchievementRow': achievement_row(),
        'ScoreRow': score_row(),
        'Rating': rating(),
        'AchievementsLoading': dialog(
            'AchievementsLoadingView',
            {
                'm_ButtonYes': button(
                    place((240, 76), (0, 76), 'bottom'), Button=UNFOCUSED, BindButton={'InputActionName': 'Yes'}
                )
            },
        ),
    }
    for name, root in parts.items():
        save(out / f'{name}.blueprint.json', '', root)

    def screens(*names):
        return {
            'screens': {'children': {name[0].lower() + name[1:]: node(base=f'gui/progress/{name}') for name in names}}
        }

    content = out.parent.parent
    save(content / 'frame/GameGUI.blueprint.json.d/progress.json', '', {'changes': screens('ProgressTracker')})
    save(
        content / 'gui/Frame.blueprint.json.d/services.json', '', {'children': screens('Rating', 'AchievementsLoading')}
    )


if __name__ == '__main__':
    main(Path(sys.argv[1]))
