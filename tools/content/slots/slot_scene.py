"""The slot machine's scene: lobby, bet panel, bonus games, and the way in from the city."""
import math

import fx
from slot_games import GAMES, info, machine
from slot_kit import *
from world import sites

OUTPUT = 'slots'
SCENE_ID, SCENE_NAME, TITLE = 'SceneSettings.Slots', 'SuitsSlotCasinoMiniGame', 16100
WHEEL_PRIZES = [50, 200, 20, 100, 30, 500, 40, 150]
DAILY_GIFTS = [100, 150, 200, 300, 400, 600, 1000]
SCENE = ref('controller', 'QvSuitsSlotController')


def message_box():
    return popup(
        'Message',
        (560, 160),
        {'message': text((500, 110), (0, 0), font=28)},
        WarningMessController={'message': '#message/Text'},
    )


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
            push(place((260, 68), (0, 62), 'bottom'), '', f'{box}.Yes_Click', primary=True), 'TextCollect'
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
    return popup(
        'LevelInfo', (580, 230), children, ref('', 'LevelXP_PU') + '.CloseWindow', LevelXP_PU={'XPValue': '#value/Text'}
    )


def settings():
    menu = ref('', 'SettingsMenuController')
    switch = {'iconOnOff': '#switchIcon/Image', 'iconSpriteOn': sprite('ui/Check'), 'iconSpriteOff': sprite('ui/Cross')}
    children = {
        'title': text((300, 56), (0, -48), 68111, 36, 'top', color=AMBER, bold=True),
        'switch': own(
            icon_button('switch', place((64, 64), (-230, -30)), 'ui/Check'), GUIMusicSoundButtonBehavior=switch
        ),
        'less': push_icon('less', place((64, 64), (-140, -30)), 'ui/Minus', f'{menu}.SoundMinusButton_Click'),
        **{
            f'step{i}': image(place((20, 14 + 4 * i), (-80 + 28 * i, -30)), None, AMBER, keep_aspect=False)
            for i in range(10)
        },
        'more': push_icon('more', place((64, 64), (230, -30)), 'ui/Plus', f'{menu}.SoundPlusButton_Click'),
    }
    return popup(
        'Settings',
        (600, 240),
        children,
        f'{menu}.CloseWindow',
        SettingsMenuController={'volume': [f'#step{i}/Image' for i in range(10)]},
    )


def chests():
    children = {'title': text((480, 56), (0, -48), 82004, 36, 'top', color=AMBER, bold=True)}
    for i in range(3):
        x = (i - 1) * 210
        fields = {
            'chestLight': f'#light{i}/Image',
            'openedChest': sprite(picture('ChestOpen')),
            'coinsText': f'#coins{i}/Text',
            'coinsFountain': ref(f'burst{i}', 'CoinProcAnim'),
        }
        children |= {
            f'light{i}': image(place((240, 240), (x, -10)), picture('Glow'), active=False),
            f'chest{i}': own(
                image(place((170, 170), (x, -10)), picture('Chest'), hit=True, Button={}), ChestBehavior=fields
            ),
            f'coins{i}': text((180, 50), (x, -135), font=36, bold=True, active=False),
            f'burst{i}': fountain((x, 0)),
        }
    children['blocker'] = image(place(), None, [0, 0, 0, 0], hit=True, keep_aspect=False)
    fields = {
        'chests': [ref(f'chest{i}', 'ChestBehavior') for i in range(3)],
        'touchBlocker': '#blocker',
        'minCoinsInChest': 1,
        'maxCoinsInChest': 5,
    }
    return popup('Chests', (740, 380), children, ref('', 'ChestMiniGamePU') + '.CloseWindow', ChestMiniGamePU=fields)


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
    }
    line = part('GiftDay', own(card(place((114, 160)), day, CARD), DailyRewardLine=fields))
    children = {
        'title': text((600, 56), (0, -48), 82005, 36, 'top', color=AMBER, bold=True),
        'week': node(
            place((846, 160), (0, 10)), GridLayoutGroup={'m_CellSize': [114, 160], 'm_Spacing': [8, 8], 'm_Columns': 7}
        ),
        'collect': captioned(
            push(place((260, 68), (0, 62), 'bottom'), '', ref('', 'DailyRewardPopUp') + '.Apply_Click', primary=True),
            'TextCOLLECT',
        ),
    }
    return popup(
        'DailyGift', (920, 390), children, DailyRewardPopUp={'dailyRewardLineBlueprint': line, 'rewardsParent': '#week'}
    )


def wheel():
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
    children = {
        'veil': image(
            place((4000, 4000)),
            None,
            [0.03, 0.02, 0.06, 0.8],
            hit=True,
            keep_aspect=False,
            Button={'m_Transition': 'None', 'm_Navigation': 'None'},
        ),
        'disc': image(place((520, 520)), picture('Wheel'), children=sectors),
        'light': image(place((520, 520)), picture('Sector'), [1, 1, 1, 0]),
        'lamps': lamps('lamp', [around(250, 7.5 + 15 * i) for i in range(24)]),
        'pointer': image(place((64, 64), (0, 262)), picture('Pointer')),
        'arrow': own(
            image(place((56, 56), (0, 72)), picture('Pointer'), [1, 1, 1, 0]), ArrowBeviour={'ease': 'InOutSine'}
        ),
        'timer': text((300, 50), (0, -296), font=36, bold=True),
        'spin': push(place((130, 76)), 16110, ref('', 'WheelController') + '.StartSpin', primary=True),
    }
    fields = {
        'Reel': '#disc',
        'm_Pointer': '#pointer',
        'lampsController': ref('lamps', 'LampsController'),
        'spinButton': '#spin/Button',
        'backGroundButton': '#veil/Button',
        'arrowBeviour': ref('arrow', 'ArrowBeviour'),
        'sectorLight': '#light/Image',
        'timerText': '#timer/Text',
        'mainRotTime': 4,
        'mainRotEase': 'OutCubic',
        'spinSpeedMultiplier': 3,
        'pointerHit': sound('peg'),
    }
    return part('Wheel', own(node(place((0, 0)), children), WheelController=fields))


def lobby():
    children = {'headline': text((700, 70), (0, 228), font=52, color=AMBER, bold=True)}
    for i, game in enumerate(GAMES):
        cells = {
            f'game{i}Cell{reel}_{row}': card(
                place((26, 26), ((reel - (len(game.rows) - 1) / 2) * 30, (row - (rows - 1) / 2) * 30 - 20)), color=REEL
            )
            for reel, rows in enumerate(game.rows)
            for row in range(rows)
        }
        lock = {
            f'game{i}Level': text((170, 36), (0, 18), 16103, color=AMBER),
            f'game{i}Needs': text((170, 44), (0, -18), str(game.level), 36, bold=True),
        }
        face = {
            f'game{i}Emblem': image(place((96, 96), (0, 100)), picture(game.emblem)),
            **cells,
            f'game{i}Name': text((190, 40), (0, -118), game.name, 28, bold=True),
        }
        tile = push(place((216, 330), ((i - 2) * 230, 0)), '', f'{SCENE}.LoadSlotSuitsGame', i, children=face)
        children[f'game{i}'] = own(tile, LockButton={'level': game.level, 'm_Lock': f'#game{i}Lock'})
        children[f'game{i}Lock'] = card(place((190, 130), ((i - 2) * 230, -20)), lock, INK)
    children['dailySpin'] = push(
        place((300, 72), (0, -230)), 82006, ref('daily', 'DailySpinController') + '.OpenSpinGame', primary=True
    )
    children['countDown'] = own(
        text((300, 36), (0, -286), color=QUIET), DailySpinCountDown={'countDownText': '#countDown/Text'}
    )
    return own(node(place(), children), LobbyMenuController={})


def stepper(key, value, x):
    """A caption over a number between two buttons."""
    return {
        f'{key}Caption': text((190, 26), (x, 92), font=18, anchor='bottom', color=QUIET),
        value: text((76, 44), (x, 48), font=26, anchor='bottom', bold=True),
        **{
            f'{key}{way}': push_icon(
                f'{key}{way}', place((58, 58), (x + side, 48), 'bottom'), f'ui/{way}', f'{SCENE}.{key}{way}Click'
            )
            for way, side in (('Minus', -66), ('Plus', 66))
        },
    }


def bet_panel():
    menu = {
        'toLobby': push(place((130, 56), (82, -42), 'top-left'), '', f'{SCENE}.LoadLobby', size=22),
        'info': push(place((56, 56), (182, -42), 'top-left'), '?', f'{SCENE}.ShowGameInfo'),
        **stepper('Lines', 'TextLinesCount', -510),
        **stepper('LineBet', 'TextLineBetSum', -305),
        **stepper('AutoSpin', 'TextAutoSpinsCount', -100),
        'auto': push(place((110, 58), (60, 48), 'bottom'), 16112, f'{SCENE}.AutoSpinClick', size=20),
        'maxBet': push(place((130, 58), (184, 48), 'bottom'), '', f'{SCENE}.MaxBetClick', size=20),
    }
    spin = button(
        place((210, 96), (510, 62), 'bottom'), '', True, 34, {'holdHint': text((190, 24), (0, -24), font=15, color=INK)}
    )
    spin['changes']['label']['components']['RectTransform'] = {'m_AnchoredPosition': [0, 12]}
    return node(
        place(),
        {
            'pad': own(image(place(), None, [0, 0, 0, 0], hit=True, keep_aspect=False), TouchPad={}),
            'deck': card(place((1260, 112), (0, 62), 'bottom'), color=INK),
            'gameName': text((260, 50), (0, -38), font=32, anchor='top', color=AMBER, bold=True),
            'menu': own(node(place(), menu), SlotMenuController={}),
            'totalCaption': text((140, 26), (326, 92), font=18, anchor='bottom', color=QUIET),
            'TextTotalBetSum': text((140, 44), (326, 48), font=30, anchor='bottom', color=AMBER, bold=True),
            'TextInfo': text((560, 36), (0, 137), font=28, anchor='bottom', bold=True),
            'balanceCaption': text((200, 26), (-520, 182), font=18, anchor='bottom', color=QUIET),
            'balance': own(
                text((200, 40), (-520, 148), font=32, anchor='bottom', bold=True),
                BalanceGUIController={'balanceAmountText': '#balance/Text'},
            ),
            'FreeText': text((200, 26), (510, 182), font=20, anchor='bottom', color=AMBER),
            'TextFreeSpinCount': text((200, 40), (510, 148), font=36, anchor='bottom', color=AMBER, bold=True),
            'ButtonSpin': own(spin, SpinButtonBehavior={'autoText': '#holdHint/Text'}),
        },
        active=False,
    )


def top_bar():
    def opens(key, window):
        return ref(key, 'ShowGuiPopUp') + '.ShowPopUp', window

    fill = {'m_Color': AMBER, 'm_Kind': 'Filled', 'm_FillAmount': 0, 'm_IsHitTarget': False}
    level = {
        'levelCaption': label(place((120, 28), (-22, 10)), '', 20),
        'levelNumber': label(place((60, 28), (52, 10)), '', 22, 'MiddleRight', bold=True),
        'levelTrack': image(place((164, 8), (0, -11)), None, INK, keep_aspect=False),
        'levelFill': node(place((164, 8), (0, -11)), Image=fill),
    }
    fields = {
        'LevelNumberText': '#levelNumber/Text',
        'progressSlider': '#levelFill/Image',
        'LevelUpCongratulationBlueprint': level_up(),
    }
    return {
        'level': own(
            push(place((196, 56), (316, -42), 'top-left'), '', *opens('level', level_info()), children=level),
            ShowGuiPopUp={},
            LevelGUIController=fields,
        ),
        'settings': own(
            push(place((120, 56), (-396, -42), 'top-right'), 68111, *opens('settings', settings()), size=20),
            ShowGuiPopUp={},
        ),
    }


def canvas():
    prize_wheel = wheel()

    def wheel_holder():
        return own(
            node(place()),
            FortuneWheelInstantiator={'fortuneWheelBlueprint': prize_wheel, 'autoClose': True, 'autoCloseTime': 2.5},
        )

    table = {'lobby': lobby(), 'betPanel': bet_panel(), 'gameSlot': node(place((0, 0))), **top_bar()}
    children = {
        'felt': image(place(), None, FELT, keep_aspect=False),
        'table': node(place(), table, CanvasGroup={}, SafeArea={}),
        'bonusWheel': wheel_holder(),
        'dailyWheel': wheel_holder(),
        'popups': own(node(place()), SlotGuiController={'MessageWindowBlueprint': message_box()}),
    }
    return node(place(), children, Canvas={'m_Order': -1}, CanvasScaler={}, CanvasGroup={})


def frame():
    chips = {
        'chipsIcon': image(place((36, 36), (-84, 1)), CHIP),
        'chipsValue': text((120, 36), (0, 1), bold=True),
        'chipsPlus': image(place((26, 26), (84, 1)), 'ui/Plus'),
    }
    control = {
        'icon': '#chipsIcon/Image',
        'currencyValue': '#chipsValue/Text',
        'currencyExchangeButton': '#chips/Button',
    }
    buttons = {
        'chips': button(
            place((230, 56), (-210, -42), 'top-right'), children=chips, CurrencyExchangeMoneyControl=control
        ),
        'exit': icon_button('exit', place((64, 56), (-50, -42), 'top-right'), 'ui/Cross'),
    }
    view = {'exitButton': '#exit/Button', 'currencyExchangeMoneyControl': '#chips/CurrencyExchangeMoneyControl'}
    screens = {
        'slots': own(
            screen(buttons, SafeArea={}), SuitsSlotCasinoMiniGameView=view, SuitsSlotCasinoMiniGameViewController={}
        ),
        'currencyExchange': node(base='gui/shop/CurrencyExchange'),
    }
    changes = {'screens': {'children': screens}, 'shared': {'children': {'news': node(base='gui/News')}}}
    return part('SlotsGUI', node(base='gui/Frame', changes=changes, ViewsManager={'defaultViewType': 'SuitsSlotGame'}))


def services():
    clips = {
        'winCoins': 'win',
        'slotRotation': 'reels_loop',
        'slotLoose': 'lose',
        'winFreeSpin': 'free_spins',
        'bonusGame': 'bonus',
    }
    sounds = {field: sound(name) for field, name in clips.items()}
    sounds |= {
        'music': 'Assets/sounds/music/Night Shift.ogg',
        'buttonClick': 'Assets/sounds/ui_click.ogg',
        'openWindow': 'Assets/sounds/ui_open.ogg',
    }
    labels = {
        'GameNameText': 'gameName',
        'GameNameHeadlineText': 'headline',
        'LobbyText': 'toLobby#label',
        'BalanceText': 'balanceCaption',
        'LevelText': 'levelCaption',
        'LinesText': 'LinesCaption',
        'LineBetText': 'LineBetCaption',
        'AutoSpinsText': 'AutoSpinCaption',
        'TotalBetText': 'totalCaption',
        'MaxBetText': 'maxBet#label',
        'SpinText': 'ButtonSpin#label',
        'HoldToAutospinText': 'holdHint',
    }
    controller = {
        'suitsSlotManager': '#controller/SuitsSlotManager',
        'suitsSlotGames': [machine(game) for game in GAMES],
        'suitsSlotGamesInfo': [info(game) for game in GAMES],
        'gameSlot': '#gameSlot',
        'm_Casino': '#director/SuitsSlotExitManager',
        'm_Everything': '#canvas/CanvasGroup',
        'm_BelowOverlays': '#table/CanvasGroup',
        'm_LobbyButton': '#game0/Button',
        'm_SpinButton': '#ButtonSpin/Button',
    }
    views = {'lobbyCanvas': '#lobby', 'slotMenuCanvas': '#betPanel', 'gameSlot': '#gameSlot'}
    gifts = [{'coins': coins, 'icon': sprite(CHIP), 'iconOld': sprite('ui/Check')} for coins in DAILY_GIFTS]
    return {
        'sounds': own({}, SlotSoundController=sounds),
        'player': own({}, SlotPlayer={'saveData': True, 'defCoinsCount': 0, 'levelUpReward': 50, 'minWin': 1000}),
        'SuitsSlotLocalization': own(
            {}, SuitsSlotLocalization={field: f'#{name}/Text' for field, name in labels.items()}
        ),
        'controller': named('SuitsSlotController', own(node(SuitsSlotManager=views), QvSuitsSlotController=controller)),
        'events': own(
            {}, SlotEvents={'chestsBlueprint': chests(), 'Instantiator': ref('bonusWheel', 'FortuneWheelInstantiator')}
        ),
        'daily': own(
            {},
            DailySpinController={'fwInstantiator': ref('dailyWheel', 'FortuneWheelInstantiator')},
            DailyRewardController={'rewards': gifts, 'startFromZeroDayReward': True},
            DailyRewardGUIController={'dailyRewardPUBlueprint': daily_gift()},
        ),
    }


def write_entrance():
    casino = sites.SITES['casino']
    x, y, z = (
        round(door + side - centre, 2) for door, side, centre in zip(casino.door, casino.at(right=5), casino.centre)
    )
    teleport = {
        'm_SceneID': SCENE_ID,
        'titleID': TITLE,
        'icon': sprite(picture('Seven')),
        'm_EffectBlueprint': template('templates/effects/teleport_marker'),
        'm_EffectDistance': 30,
    }
    door = fx.node(
        'slotsEntrance', {'TeleportToMinigameInteractiveObject': teleport}, at=(x, y, z), rotation=(0, casino.yaw, 0)
    )
    changes = {'director': {'children': fx.children(door)}}
    fx.write('scenes/SmallCity (Simple).scene.json.d/slots.json', '', {'objects': {'scene': {'changes': changes}}})


def main():
    config = {'miniGameConfig': {'currencyType': 'SuitsSlotMoney', 'sceneType': 'SuitsSlotMiniGame'}}
    exchange = {'currencyExchangeManagerSettings': 'Assets/Settings/CurrencyExchangeManagerSettings.asset'}
    director = node(
        children={'camera': node(base='frame/GameCamera'), 'hints': node(base='input/Hints')},
        GameplayDirector={},
        InputLockerManager={},
        CurrencyMoneyGameProvider={},
        SuitsSlotExitManager={},
    )
    children = {'director': director, 'gui': {'base': frame()}, **services(), 'canvas': canvas()}
    objects = {
        'input': node(base='input/Input'),
        'scene': node(children=children, MiniGameScene={}, MiniGameService=config, CurrencyExchangeManager=exchange),
    }
    scene = fx.write(f'scenes/{SCENE_NAME}.scene.json', '', {'objects': objects})
    record = {
        'id': SCENE_ID,
        'sceneReference': scene,
        'sceneName': SCENE_NAME,
        'sceneType': 'SuitsSlotMiniGame',
        'nameID': TITLE,
    }
    fx.write('Settings/SceneSettings.asset.d/slots.json', '', {'items': [record]})
    write_entrance()


if __name__ == '__main__':
    main()
