"""The slot machine's scene: lobby, bet panel, bonus games, and the way in from the city."""
import fx
from casino.casino_frame import EXCHANGE
from slot_games import GAMES, LEVEL_REWARD, info, machine
from slot_kit import *
from slot_popups import *
from world import sites

OUTPUT = 'slots'
SCENE_ID, SCENE_NAME, TITLE = 'SceneSettings.Slots', 'SuitsSlotCasinoMiniGame', 16100
DAILY_GIFTS = [150, 160, 180, 200, 220, 250, 400]
SCENE = ref('controller', 'QvSuitsSlotController')


def carousel(at):
    size = (380, 96)
    pages = {}
    for i, (symbol, caption) in enumerate((('Seven', 82003), ('Bonus', 82008), ('FreeSpins', 16147))):
        parts = {
            f'slide{i}Symbol': image(place((64, 64), (-136, 4)), picture(symbol)),
            f'slide{i}Text': label(place((260, 70), (44, 4)), caption, 22),
        }
        pages[f'slide{i}'] = node(place(size), parts)
    dots = {f'dot{i}': image(place((9, 9), (18 * (i - 1), 10), 'bottom'), 'ui/Dot') for i in range(len(pages))}
    fields = {
        'sliderTransforms': [f'#{name}/RectTransform' for name in pages],
        'navs': [f'#{name}/Image' for name in dots],
        'emptyNav': sprite(picture('KeyOff')),
        'fullNav': sprite(picture('Glow')),
    }
    return own(card(place(size, at), pages | dots, INK, RectMask={}), GuiSlider=fields)


def volume_row(at):
    row = ref('volume', 'VolumeController')
    parts = {
        'volumeCaption': text((160, 24), (0, 34), SOUND, 18, color=QUIET),
        'quieter': push_icon('quieter', place((76, 76), (-144, 0)), 'ui/Minus', f'{row}.VolumeMinusButton_Click'),
        **volume_steps('volumeTrack', -8, -90, 20, CARD),
        **volume_steps('volumeStep', -8, -90, 20),
        'louder': push_icon('louder', place((76, 76), (144, 0)), 'ui/Plus', f'{row}.VolumePlusButton_Click'),
    }
    return own(
        card(place((380, 96), at), parts, INK),
        ProgressBarSlider={'full': [f'#volumeStep{i}/Image' for i in range(10)]},
        VolumeController={'barSlider': ref('volume', 'ProgressBarSlider')},
    )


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
        place((300, 76), (0, -235)), PRIZE_WHEEL, ref('daily', 'DailySpinController') + '.OpenSpinGame'
    )
    children['countDown'] = own(
        text((300, 36), (0, -291), color=QUIET), DailySpinCountDown={'countDownText': '#countDown/Text'}
    )
    fonts = {'normalFont': sprite('ui/Bold'), 'buttonText': '#dailySpin#label/Text'}
    own(children['dailySpin'], MenuButtonTransition=fonts)
    children |= {'carousel': carousel((-378, -235)), 'volume': volume_row((378, -235))}
    return own(node(place(), children), LobbyMenuController={}, LobbyController={'showInterstitial': True})


def stepper(key, value, x):
    """A caption over a number between two buttons."""
    return {
        f'{key}Caption': text((190, 26), (x, 99), font=18, anchor='bottom', color=QUIET),
        value: text((48, 44), (x, 46), font=26, anchor='bottom', bold=True),
        **{
            f'{key}{way}': push_icon(
                f'{key}{way}', place((76, 76), (x + side, 46), 'bottom'), f'ui/{way}', f'{SCENE}.{key}{way}Click'
            )
            for way, side in (('Minus', -62), ('Plus', 62))
        },
    }


def bet_panel():
    menu = {
        'toLobby': push(place((130, 76), (82, -42), 'top-left'), '', f'{SCENE}.LoadLobby', size=22),
        'info': push(place((76, 76), (192, -42), 'top-left'), '?', f'{SCENE}.ShowGameInfo'),
        **stepper('Lines', 'TextLinesCount', -510),
        **stepper('LineBet', 'TextLineBetSum', -305),
        **stepper('AutoSpin', 'TextAutoSpinsCount', -100),
        'maxBet': push(place((142, 76), (190, 46), 'bottom'), '', f'{SCENE}.MaxBetClick', size=20),
    }
    caption = {'autoCaption': text((90, 36), (0, 1), 16112, 20, bold=True)}
    auto, auto_fields = key('auto', place((110, 76), (60, 46), 'bottom'), caption, canFixed=True)
    auto_fields['on'] = {'clickEvent': [{'call': f'{SCENE}.AutoSpinClick'}]}
    spin = button(
        place((210, 96), (510, 62), 'bottom'), '', True, 34, {'holdHint': text((190, 24), (0, -24), font=15, color=INK)}
    )
    spin['changes']['label']['components']['RectTransform'] = {'m_AnchoredPosition': [0, 12]}
    return node(
        place(),
        {
            'pad': own(image(place(), None, [0, 0, 0, 0], hit=True, keep_aspect=False), TouchPad={}),
            'deck': card(place((1260, 112), (0, 62), 'bottom'), color=INK),
            'gameName': text((250, 50), (36, -38), font=32, anchor='top', color=AMBER, bold=True),
            'menu': own(node(place(), menu), SlotMenuController={}),
            'ButtonAutoSpin': own(auto, SceneButton=auto_fields),
            'totalCaption': text((140, 26), (326, 99), font=18, anchor='bottom', color=QUIET),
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
    fill = {'m_Color': AMBER, 'm_Kind': 'Filled', 'm_FillAmount': 0, 'm_IsHitTarget': False}
    level = {
        'levelCaption': label(place((120, 28), (-22, 10)), '', 20),
        'levelNumber': label(place((60, 28), (52, 10)), '', 22, 'MiddleRight', bold=True),
        'levelTrack': image(place((164, 8), (0, -11)), None, INK, keep_aspect=False),
        'levelFill': node(place((164, 8), (0, -11)), Image=fill),
        'levelEnd': own(
            node(place((164, 8), (0, -11)), {'levelSpark': image(place((20, 20), anchor='right'), picture('Glow'))}),
            ProgressSlider={'offset': 0, 'pointer': '#levelSpark', 'progressImage': '#levelFill/Image'},
        ),
    }
    fields = {
        'LevelNumberText': '#levelNumber/Text',
        'progressSlider': ref('levelEnd', 'ProgressSlider'),
        'LevelUpCongratulationBlueprint': level_up(),
    }
    icon = {'menuIcon': image(place((30, 30), (0, 1.5)), picture('Menu'))}
    badge = opener('level', place((196, 76), (336, -42), 'top-left'), '', level_info(), children=level)
    return {
        'level': own(badge, LevelGUIController=fields),
        'mainMenu': opener('mainMenu', place((76, 76), (480, -42), 'top-left'), '', main_menu(), children=icon),
    }


def backdrop():
    """The camera draws it, so that it ends the view of the empty world."""
    layers = {
        'felt': image(place(), None, FELT, keep_aspect=False),
        'halo': image(place(inset=(-160, -160)), picture('Halo'), [*CABINET[:3], 0.9], keep_aspect=False),
    }
    return own(
        node(place(), layers, Canvas={'m_Mode': 'Camera', 'm_Order': -2, 'm_Distance': 1}, CanvasScaler={}),
        CanvasSetCam={},
    )


def canvas():
    def wheel_holder(blueprint):
        fields = {'fortuneWheelBlueprint': blueprint, 'autoClose': True, 'autoCloseTime': 2.5}
        return own(node(place()), FortuneWheelInstantiator=fields)

    table = {'lobby': lobby(), 'betPanel': bet_panel(), 'gameSlot': node(place((0, 0))), **top_bar()}
    children = {
        'table': node(place(), table, CanvasGroup={}, SafeArea={}),
        'bonusWheel': wheel_holder(wheel('Wheel', 0.8)),
        'popups': own(node(place()), SlotGuiController={'MessageWindowBlueprint': message_box()}),
        'dailyWheel': wheel_holder(wheel('DailyWheel', 0)),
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
            place((230, 76), (-210, -42), 'top-right'), children=chips, CurrencyExchangeMoneyControl=control
        ),
        'exit': icon_button('exit', place((76, 76), (-50, -42), 'top-right'), 'ui/Cross'),
        'exitKey': node(  # on a keyboard the same key pauses
            place(), {'key': key_cap('No', (-34, -98), 'top-right')}, ControllerElement={'controllers': ['Gamepad']}
        ),
    }
    view = {'exitButton': '#exit/Button', 'currencyExchangeMoneyControl': '#chips/CurrencyExchangeMoneyControl'}
    screens = {
        'slots': own(
            screen(buttons, SafeArea={}), SuitsSlotCasinoMiniGameView=view, SuitsSlotCasinoMiniGameViewController={}
        ),
        'currencyExchange': node(base='gui/shop/CurrencyExchange'),
        'pause': node(
            base='gui/menus/Pause',
            changes=dict.fromkeys(('shop', 'buttonProgressTracker', 'options'), {'active': False}),
        ),
        'music': node(base='gui/menus/Music'),
        'playersGuide': node(base='gui/menus/PlayersGuide'),
    }
    shared = {
        'news': node(base='gui/News', changes=NEWS_ABOVE),
        'pauseButton': touch_button('Pause', 'gui/icons/Pause', (-374, -42), 76, 'top-right', 0.4),
    }
    root = node(
        base='gui/Frame',
        changes={'screens': {'children': screens}, 'shared': {'children': shared}},
        ViewsManager={'defaultViewType': 'SuitsSlotGame'},
        SharedGui={'pauseButton': {'m_platformElement': '#pauseButton/PlatformElement'}},
    )
    return part('SlotsGUI', root)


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
        'music': 'Assets/sounds/music/Lucky Cherries.ogg',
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
        'm_Everything': '#canvas/CanvasGroup',
        'm_BelowOverlays': '#table/CanvasGroup',
        'm_LobbyButton': '#game0/Button',
        'm_SpinButton': '#ButtonSpin/Button',
    }
    views = {'lobbyCanvas': '#lobby', 'slotMenuCanvas': '#betPanel', 'gameSlot': '#gameSlot'}
    gifts = [{'coins': coins, 'icon': sprite(CHIP), 'iconOld': sprite('ui/Check')} for coins in DAILY_GIFTS]
    return {
        'sounds': own({}, SlotSoundController=sounds),
        'player': own(
            {}, SlotPlayer={'saveData': True, 'defCoinsCount': 0, 'levelUpReward': LEVEL_REWARD, 'minWin': 1000}
        ),
        'SuitsSlotLocalization': own(
            {}, SuitsSlotLocalization={field: f'#{name}/Text' for field, name in labels.items()}
        ),
        'controller': named('SuitsSlotController', own(node(SuitsSlotManager=views), QvSuitsSlotController=controller)),
        'events': own(
            {}, SlotEvents={'chestsBlueprint': chests(), 'Instantiator': ref('bonusWheel', 'FortuneWheelInstantiator')}
        ),
        'daily': own(
            {},
            DailySpinController={
                'screenBlueprint': wheel_screen(),
                'fwInstantiator': ref('dailyWheel', 'FortuneWheelInstantiator'),
            },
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


def write_developer_tools():
    """Console commands for payout figures, and a scene in which the wheel can be spun at will to tune it."""
    commands = [
        {'name': 'Slot tables', 'operation': 'LogSlotTables'},
        {'name': 'Slot payout', 'operation': 'LogSlotPayout'},
    ]
    fx.write(
        'devtools/Console.blueprint.json.d/slots.json',
        '',
        own(node(ConsoleCommands={'m_Commands': commands}), SlotTuningCommands={}),
    )
    stage = {
        'wheel': own(node(base='slots/Wheel'), WheelStarter={}),
        'toGame': push(
            place((186, 76), (110, -42), 'top-left'), MENU, ref('canvas', 'SlotMenuController') + '.Lobby_Click'
        ),
        'popups': own(node(place()), SlotGuiController={}),
    }
    objects = {
        'camera': node(tag='MainCamera', Camera={}, AudioListener={}),
        'loader': own({}, SceneLoader={'LoadGroupBlueprint': loading()}),
        'canvas': own(node(place(), stage, Canvas={}, CanvasScaler={}), SlotMenuController={}),
    }
    fx.write('scenes/SlotWheelTuning.scene.json', '', {'objects': objects})


def main():
    config = {'miniGameConfig': {'currencyType': 'SuitsSlotMoney', 'sceneType': 'SuitsSlotMiniGame'}}
    director = node(
        children={'camera': node(base='frame/GameCamera'), 'hints': node(base='input/Hints')},
        GameplayDirector={},
        InputLockerManager={},
        CurrencyMoneyGameProvider={},
        AchievementsManager={},
        SuitsSlotExitManager={},
    )
    children = {
        'director': director,
        'gui': {'base': frame()},
        **services(),
        'backdrop': backdrop(),
        'canvas': canvas(),
    }
    objects = {
        'input': node(base='input/Input'),
        'slotAds': own({}, AdsControl={}, DontDestroyObj={}),
        'scene': node(children=children, MiniGameScene={}, MiniGameService=config, CurrencyExchangeManager=EXCHANGE),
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
    write_developer_tools()


if __name__ == '__main__':
    main()
