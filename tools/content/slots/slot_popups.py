"""The slot scene's windows and its prize wheel."""
import math

from slot_kit import *

WHEEL_PRIZES = [50, 200, 20, 100, 30, 500, 40, 150]
CHEST_HUNDREDS = 1, 5  # the least and the most in a chest
RATE_LINK, SUPPORT_LINK = 'market://details?id=games.vandrel.city', 'mailto:support@vandrel.example'
SILENT = {'m_PlaysByItself': False, 'm_SpatialBlend': 0}
MENU, LOADING, SOUND, MUSIC, OFF, LEVEL, PRIZE_WHEEL = 40002, 4160, 68111, 68112, 68107, 16103, 82006
ON, ABOUT, RATE = 90002, 90003, 90004


def message_box():
    box = ref('', 'WarningMessController')
    children = {
        'caption': title(''),
        'message': text((520, 76), (0, 4), font=26),
        'no': captioned(push(place((200, 76), (-110, 54), 'bottom'), '', f'{box}.No_Click'), 'TextNo'),
        'yes': captioned(push(place((200, 76), (110, 54), 'bottom'), '', f'{box}.Yes_Click', primary=True), 'TextOk'),
        'cancel': push_icon('cancel', place((76, 76), (-44, -42), 'top-right'), 'ui/Cross', f'{box}.Cancel_Click'),
    }
    fields = {'caption': '#caption/Text', 'message': '#message/Text'}
    fields |= {f'{answer}Button': f'#{answer}/Button' for answer in ('yes', 'no', 'cancel')}
    return popup('Message', (600, 270), children, options=grows('CenterY'), WarningMessController=fields)


def captioned(made, name):
    made['changes']['label']['name'] = name
    return made


def level_up():
    box = ref('', 'WarningMessController')
    children = {
        'title': heading('TextLEVELUPCaption'),
        'level': text((200, 80), (0, 56), font=64, bold=True),
        'rewardCaption': named('TextLevelUpReward', label(place((200, 40), (-130, -16)), '', 26, 'MiddleRight')),
        'chip': image(place((44, 44), (0, -16)), CHIP),
        'reward': label(place((160, 40), (110, -16)), '', 30, color=AMBER, bold=True),
        'yes': captioned(
            push(place((260, 76), (0, 62), 'bottom'), '', f'{box}.Yes_Click', primary=True), 'TextCollect'
        ),
    }
    fields = {
        'caption': '#reward/Text',
        'message': '#level/Text',
        'yesButton': '#yes/Button',
        'openClip': sound('free_spins'),
    }
    return popup('LevelUp', (540, 360), children, WarningMessController=fields)


def level_info():
    children = {
        'title': heading('TextXPRequiredToLevelUp', 400),
        'value': text((300, 70), (0, -30), font=52, bold=True),
    }
    return popup('LevelInfo', (580, 230), children, True, grows('Top'), LevelXP_PU={'XPValue': '#value/Text'})


def switch(name, kind, caption, x):
    looks = {
        f'{name}Icon': image(place((30, 30), (-44, 1)), 'ui/Check'),
        f'{name}State': text((90, 36), (20, 1), font=22, bold=True),
    }
    face, pictures = key(name, place((150, 76), (x + 62, -76)), looks)
    face['components']['Image']['m_IsHitTarget'] = True
    fields = {
        'soundOrMusic': kind,
        'iconOnOff': f'#{name}Icon/Image',
        'textOnOff': f'#{name}State/Text',
        'buttonSpriteOn': pictures['pressedSprite'],
        'buttonSpriteOff': pictures['normalSprite'],
        'iconSpriteOn': sprite('ui/Check'),
        'iconSpriteOff': sprite('ui/Cross'),
        'textOn': ON,
        'textOff': OFF,
    }
    return {
        f'{name}Caption': label(place((110, 40), (x - 78, -76)), caption, 22, 'MiddleRight'),
        name: own(face, GUIMusicSoundButtonBehavior=fields, ButtonClickSound={}),
    }


def volume_steps(key, y, left, spacing, color=AMBER):
    """Ten bars of rising height."""
    return {
        f'{key}{i}': image(
            place((spacing * 0.7, 12 + 3.5 * i), (left + spacing * i, y)), None, color, keep_aspect=False
        )
        for i in range(10)
    }


def settings():
    menu = ref('', 'SettingsMenuController')
    children = {
        'title': title(SOUND, 300),
        'less': push_icon('less', place((76, 76), (-200, 16)), 'ui/Minus', f'{menu}.SoundMinusButton_Click'),
        **volume_steps('track', 16, -126, 28, CARD),
        **volume_steps('step', 16, -126, 28),
        'more': push_icon('more', place((76, 76), (200, 16)), 'ui/Plus', f'{menu}.SoundPlusButton_Click'),
        **switch('soundSwitch', 'Sound', SOUND, -150),
        **switch('musicSwitch', 'Music', MUSIC, 130),
    }
    volume = [f'#step{i}/Image' for i in range(10)]
    return popup('Settings', (640, 300), children, True, SettingsMenuController={'volume': volume})


def about():
    rate = push(place((220, 76)), RATE, ref('rate', 'RateUsButton') + '.Click', PlatformElement=MOBILE)
    support = push(place((220, 76)), '', ref('support', 'SupportButton') + '.Click')
    links = {
        'support': own(captioned(support, 'TextSUPPORT'), SupportButton={'SUPPORT_URL': SUPPORT_LINK}),
        'rate': own(rate, RateUsButton={'ANDROID_RATE_URL': RATE_LINK}),
    }
    row = {'m_Spacing': 16, 'm_Alignment': 'MiddleCenter', 'm_ControlsWidth': False, 'm_ExpandsWidth': False}
    children = {
        'title': title(16100, 400),
        'by': named('TextDEVELOPEDBY', text((400, 32), (0, 72), font=22, color=QUIET)),
        'studio': text((400, 44), (0, 36), 'Vandrel', 34, bold=True),
        'help': named('TextNeedHelpQuestion', text((400, 32), (0, -40), font=22, color=QUIET)),
        'links': node(place((500, 76), (0, 70), 'bottom'), links, HorizontalLayoutGroup=row),
    }
    return popup('About', (580, 360), children, True, AboutPopUp={})


def opener(name, rect, caption, window, **more):
    """A button that opens a window."""
    return own(push(rect, caption, ref(name, 'ShowGuiPopUp') + '.ShowPopUp', window, **more), ShowGuiPopUp={})


def main_menu():
    entries = {'settings': (SOUND, settings()), 'levelInfo': (LEVEL, level_info()), 'about': (ABOUT, about())}
    children = {'title': title(MENU, 180)}
    for i, (name, (caption, window)) in enumerate(entries.items()):
        children[name] = opener(name, place((300, 76), (0, 50 - 84 * i)), caption, window)
    return popup(
        'MainMenu', (360, 380), children, True, slides('RightMiddleOut', 'RightMiddleIn'), MainMenuController={}
    )


def loading():
    fill = node(place((440, 14), (0, -30)), Image={'m_Color': AMBER, 'm_Kind': 'Filled', 'm_FillAmount': 0})
    children = {
        'caption': text((440, 44), (0, 20), LOADING, 30, bold=True),
        'track': image(place((440, 14), (0, -30)), None, CARD, keep_aspect=False),
        'fill': own(fill, SimpleSlider={'fillImage': '#fill/Image'}),
    }
    return popup('Loading', (520, 160), children, options={}, dim=0.95, base=None, PopUpsController={})


def wheel_screen():
    """Behind the daily wheel, whose background takes every tap."""
    children = {
        'title': text((300, 90), (-440, 230), PRIZE_WHEEL, 40, color=AMBER, bold=True),
        'cross': card(place((76, 76), (440, 230)), {'crossIcon': image(place((32, 32)), 'ui/Cross')}, SLATE),
    }
    return popup('WheelScreen', (1280, 720), children, options={}, dim=0.85, base=None, ScreenPU={})


def chests():
    children = {'title': title(82004)}
    for i in range(3):
        x = (i - 1) * 210
        fields = {
            'chestLight': f'#light{i}/Image',
            'closedChest': sprite(picture('Chest')),
            'move': True,
            'coinsFountainPosition': f'#light{i}',
            'openedChest': sprite(picture('ChestOpen')),
            'coinsText': f'#coins{i}/Text',
            'coinsFountain': ref('burst', 'CoinProcAnim'),
        }
        frame, button_fields = selectable(f'chest{i}')
        children |= {
            f'light{i}': image(place((240, 240), (x, -10)), picture('Glow'), active=False),
            f'chest{i}': own(
                image(place((170, 170), (x, 5)), picture('Chest'), children=frame, hit=True, Button=button_fields),
                ChestBehavior=fields,
            ),
            f'coins{i}': text((180, 50), (x, -135), font=36, bold=True, active=False),
        }
    children['burst'] = fountain((0, 0))
    children['blocker'] = image(place(), None, [0, 0, 0, 0], hit=True, keep_aspect=False)
    fields = {
        'chests': [ref(f'chest{i}', 'ChestBehavior') for i in range(3)],
        'touchBlocker': '#blocker',
        'm_CloseButton': '#close',
        'minCoinsInChest': CHEST_HUNDREDS[0],
        'maxCoinsInChest': CHEST_HUNDREDS[1],
    }
    children['close'] = cross('ChestMiniGamePU') | {'active': False}  # until a chest is open
    return popup('Chests', (740, 380), children, ChestMiniGamePU=fields)


def daily_gift():
    day = {
        'glow': image(place((124, 124)), picture('Glow')),
        'day': text((104, 30), (0, 58), font=20, bold=True),
        'icon': image(place((60, 60))),
        'coins': text((104, 30), (0, -56), color=AMBER, bold=True),
    }
    fields = {
        'coinsText': '#coins/Text',
        'dayText': '#day/Text',
        'rewardImage': '#icon/Image',
        'glowImage': '#glow/Image',
        'plateImage': '#/Image',
        'highLightFont': sprite('ui/Bold'),
        'highLightCoinsFont': sprite('ui/Bold'),
    }
    for end in ('First', '', 'Last'):
        fields[f'activePlate{end}Sprite'] = sprite(picture(f'Plate{end}On'))
        fields[f'notActivePlate{end}Sprite'] = sprite(picture(f'Plate{end}Off'))
    line = part('GiftDay', own(image(place((114, 160)), children=day, keep_aspect=False), DailyRewardLine=fields))
    children = {
        'title': title(82005, 600),
        'week': node(
            place((846, 160), (0, 10)),
            GridLayoutGroup={
                'm_CellSize': [114, 160],
                'm_Spacing': [3, 3],
                'm_Columns': 7,
                'm_Alignment': 'MiddleCenter',
            },
        ),
        'collect': captioned(
            push(place((260, 76), (0, 62), 'bottom'), '', ref('', 'DailyRewardPopUp') + '.Apply_Click', primary=True),
            'TextCOLLECT',
        ),
    }
    return popup(
        'DailyGift', (920, 390), children, DailyRewardPopUp={'dailyRewardLineBlueprint': line, 'rewardsParent': '#week'}
    )


def wheel(name, dim):
    """`dim` is the opacity of its own backdrop."""

    def around(radius, degrees):
        return [round(radius * f(math.radians(degrees)), 1) for f in (math.sin, math.cos)]

    sectors = {}
    for i, coins in enumerate(WHEEL_PRIZES):
        angle = 360 * i / len(WHEEL_PRIZES)
        fields = {
            'coins': coins,
            'bigWin': coins == max(WHEEL_PRIZES),
            'textMesh': f'#sector{i}/Text',
            'hitSound': sound('win'),
        }
        sectors[f'sector{i}'] = own(
            text((120, 50), around(175, angle), font=40, bold=True, rotation=-angle), Sector=fields
        )
    start = ref('', 'WheelController') + '.StartSpin'
    children = {
        'veil': image(
            place((4000, 4000)),
            None,
            [0.03, 0.02, 0.06, dim],
            hit=True,
            keep_aspect=False,
            Button={'m_Transition': 'None', 'm_Navigation': 'None'},
        ),
        'disc': image(place((520, 520)), picture('Wheel'), children=sectors),
        'light': image(place((520, 520)), picture('Sector'), [1, 1, 1, 0]),
        'lamps': lamps('lamp', [around(250, 7.5 + 15 * i) for i in range(24)]),
        'hub': image(place((170, 170)), 'gui/icons/Disc', INK),
        'pointer': own(
            image(place((64, 64), (0, 262)), picture('Pointer'), AudioSource=SILENT),
            PointerBehavior={'pointerHit': sound('peg')},
        ),
        'arrow': own(
            image(place((56, 56), (0, 62)), picture('Pointer'), [1, 1, 1, 0]), ArrowBeviour={'ease': 'InOutSine'}
        ),
        'timer': text((300, 50), (0, -296), font=36, bold=True),
        'spin': own(
            button(place((124, 76)), 16110, True),
            SpinButton={'on': {'clickEvent': [{'call': start}]}},
            ButtonClickSound={},
        ),
    }
    own(children['veil'], SpinButton={})
    fields = {
        'Reel': '#disc',
        'pointerAnimator': ref('pointer', 'PointerBehavior'),
        'lampsController': ref('lamps', 'LampsController'),
        'spinButton': ref('spin', 'SpinButton'),
        'backGroundButton': ref('veil', 'SpinButton'),
        'arrowBeviour': ref('arrow', 'ArrowBeviour'),
        'sectorLight': '#light/Image',
        'timerText': '#timer/Text',
        'mainRotTime': 4,
        'mainRotEase': 'OutCubic',
        'spinSpeedMultiplier': 3,
    }
    return part(name, own(node(place((0, 0)), children, AudioSource=SILENT), WheelController=fields))
