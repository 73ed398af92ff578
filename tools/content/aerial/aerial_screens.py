"""The screens of the aerial scene: the choice of the game, and each game's menu, HUD and result."""
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).parent.parent / 'money'))

import fx
from money_kit import *

OUTPUT = 'aerial'
SELECT, START, BACK, SPEED, ACROBATICS, FLARE, DIFFICULTY, RINGS, TIME, TOTAL = range(78121, 78131)
LEAVE, TAKE, FINISHED, REWARD = 78016, 4165, 11407, 4034
STEER = 92008


def chooser(name, previous, next, accept, leave, accept_text, leave_text=LEAVE, children=None, is_aside=False):
    """A name between two arrows along the lower edge, and the buttons to go on and back. Aside, it leaves the middle free."""
    x, card_width, arrow, width = (-380, 300, 196, 220) if is_aside else (0, 520, 310, 280)
    key_x, key_y = (arrow, 234) if is_aside else (arrow + 62, 176)
    return {
        f'{name}Card': card(
            place((card_width, 76), (x, 176), 'bottom'),
            {name: centred(place(inset=(16, 6)), size=34, bold=True)},
            VEIL,  # some names are green, as the valley is
        ),
        previous: icon_button(previous, place((76, 76), (x - arrow, 176), 'bottom'), 'ui/Back', Button=NO_FOCUS),
        next: icon_button(next, place((76, 76), (x + arrow, 176), 'bottom'), 'ui/Next', Button=NO_FOCUS),
        f'{previous}Key': key_cap('AltGUI_LB', (x - key_x + 15, key_y), 'bottom'),
        f'{next}Key': key_cap('AltGUI_RB', (x + key_x + 15, key_y), 'bottom'),
        leave: keyed(leave, place((width, 76), (x - width / 2 - 10, 76), 'bottom'), leave_text, 'No'),
        accept: keyed(accept, place((width, 76), (x + width / 2 + 10, 76), 'bottom'), accept_text, 'Yes', True),
        **(children or {}),
    }


def record():
    text = centred(place(inset=(12, 6)), size=24, color=GREEN, bold=True)
    return {'finishedFrame': card(place((620, 84), (0, 272), 'bottom'), {'trackFinishedText': text})}


def view(name, children, fields, controller=None, color=None):
    return screen(children, color, **{name: fields, f'{name}Controller': controller or {}})


def games():
    buttons = 'previousMinigameButton', 'nextMinigameButton', 'selectMinigameButton', 'exitButton'
    icon = {'minigameIcon': image(place((150, 150), (0, 306), 'bottom'))}
    fields = refs('Button', *buttons) | refs('Text', 'minigameNameText') | refs('Image', *icon)
    return view('AerialMinigameSelectionView', chooser('minigameNameText', *buttons, SELECT, children=icon), fields)


def car_courses():
    buttons = 'previousButton', 'nextButton', 'startButton', 'exitButton'
    fields = refs('Button', *buttons) | refs('Text', 'trackNameText', 'trackFinishedText') | objects('finishedFrame')
    return view('AirTracksSelectionView', chooser('trackNameText', *buttons, START, children=record()), fields)


def run_hud(**children):
    """The figures stand in the corner: above the middle, where one flies to, they would hide the next ring."""
    clock = {'timeText': centred(place(), size=38, bold=True)}
    leave = icon_button('exit', place((76, 76), (-56, -56), 'top-right'), 'ui/Cross', Button=NO_FOCUS)
    leave['children']['exitKey'] = key_cap('Pause', (15, -56))
    return {
        'clock': card(place((150, 60), (16, -84), 'top-left', 'top-left'), clock),
        'exitButton': leave,
        **children,
    }


def car_hud():
    again = icon_button('again', place((76, 76), (-144, -56), 'top-right'), 'gui/icons/Reload', Button=NO_FOCUS)
    again['children']['againKey'] = key_cap('AirTracksRespawn', (15, -56))
    fields = refs('Button', 'exitButton', 'respawnButton') | refs('Text', 'timeText')
    return view('AirTracksMiniGameView', run_hud(respawnButton=again), fields)


def wingsuit_courses():
    star = image(place((30, 30)), 'gui/icons/Star', LayoutElement={'m_Preferred': [30, 30]})
    row = {'starBlueprint': fx.save('aerial/screens/Star', '', star), 'disabledColor': [0.3, 0.33, 0.4, 1]}
    ranks = {'speedStars': SPEED, 'acrobaticsStars': ACROBATICS, 'flareStars': FLARE, 'difficultyStars': DIFFICULTY}
    rows = {}
    for i, (key, text) in enumerate(ranks.items()):
        rows[f'{key}Caption'] = label(place((180, 36), (-90, 63 - 42 * i)), text, 22)
        rows[key] = node(
            place((170, 30), (96, 63 - 42 * i)),
            HorizontalLayoutGroup={'m_Spacing': 4},
            StatControl=row | {'starGroup': f'#{key}'},
        )
    course = 'previousTrackButton', 'nextTrackButton', 'selectCourseButton', 'exitButton'
    suit = 'previousWingsuitButton', 'nextWingsuitButton', 'startButton', 'backButton'
    stats = {'ranks': card(place((400, 190), (-230, 60), 'right'), rows, VEIL)}
    choice = node(
        place((0, 0), anchor='bottom'),
        chooser('wingsuitNameText', *suit, START, BACK, is_aside=True),
        AspectRatioScaler=no_wider(1228),
    )
    children = {
        'coursePanel': node(place(), chooser('trackNameText', *course, SELECT, children=record())),
        'wingsuitPanel': node(place(), {'wingsuitChoice': choice, **stats}),
    }
    fields = refs('Button', *course, *suit) | refs('Text', 'trackNameText', 'trackFinishedText', 'wingsuitNameText')
    fields |= refs('StatControl', *ranks) | objects(*children, 'finishedFrame')
    return view('WingsuitSelectionView', children, fields)


def wingsuit_hud():
    rings = card(
        place((150, 46), (16, -152), 'top-left', 'top-left'),
        {'checkpointsCollectedText': centred(place(), size=28, color=AMBER, bold=True)},
    )
    children = run_hud(rings=rings, blackOutPanel=block(place(), [0, 0, 0, 0]))
    fields = (
        refs('Button', 'exitButton')
        | refs('Text', 'timeText', 'checkpointsCollectedText')
        | refs('Image', 'blackOutPanel')
        | {'UseHintBar': True, 'HintBarDefinitions': [named_hint('Joystick', STEER), *hints('Pause')]}
    )
    return view('WingsuitGameView', children, fields)


def wingsuit_result():
    lines = {'checkpointsText': RINGS, 'timeText': TIME, 'totalText': TOTAL, 'rewardTextValue': REWARD}
    advert = {'rewadAdImage': image(place((44, 44), (-34, 2), 'right'), 'goods/Advert')}
    size = {'LayoutElement': {'m_Preferred': [280, 76]}}
    buttons = {
        'okButton': button(place((280, 76)), TAKE, True, **size),
        'rewardAdsButton': button(place((280, 76)), size=22, children=advert, **size),
    }
    row = {'m_Spacing': 12, 'm_Alignment': 'MiddleCenter', **OWN_SIZES}
    children = {'buttons': node(place((660, 76), (0, 70), 'bottom'), buttons, HorizontalLayoutGroup=row)}
    fields = (
        refs('Button', *buttons)
        | refs('Text', *lines)
        | refs('Image', *advert)
        | {'rewardAdText': '#rewardAdsButton#label/Text'}
    )
    for i, (key, text) in enumerate(lines.items()):
        children[f'{key}Caption'] = label(place((280, 44), (-140, -124 - 48 * i), 'top'), text, color=QUIET)
        children[key] = label(place((280, 44), (140, -124 - 48 * i), 'top'), '', 28, 'MiddleRight', bold=True)
    children['coins'] = node(place((0, 0), (140, -268), 'top'), base='ui/CoinBurst')
    fields['m_Coins'] = '#coins/GuiParticles'
    controller = {'rewardSound': CASH, 'm_AdInGameSettingsItemID': 'Ad.DoubleReward'}
    return view('WingsuitResultView', panel((700, 450), FINISHED, children), fields, controller, VEIL)


def main():
    screens = {
        'Games': games(),
        'CarCourses': car_courses(),
        'CarHud': car_hud(),
        'WingsuitCourses': wingsuit_courses(),
        'WingsuitHud': wingsuit_hud(),
        'WingsuitResult': wingsuit_result(),
    }
    children = {
        f'aerial{name}': {'base': fx.save(f'aerial/screens/{name}', '', root)} for name, root in screens.items()
    }

    # The pause key gives up the run. Before it, a sign beside the cars leads back.
    changes = {'screens': {'children': children}, 'pause': None, 'game#pause': None, 'miniMap': None}
    fx.save(
        'aerial/GUI',
        '',
        {
            'base': template('frame/GameGUI'),
            'components': {
                'ViewsManager': {'defaultViewType': 'AerialMinigamesSelection'},
                'SharedGui': {'miniMap': {'uiTransform': None}},
            },
            'changes': changes,
        },
    )


if __name__ == '__main__':
    main()
