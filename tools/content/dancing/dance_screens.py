"""The interface of the dancing scene: song list, lanes, popups."""
import fx
from gui.widgets import *
from money.money_kit import block, centred, keyed, objects, refs

OUTPUT = 'dancing'
TITLE, PLAY, BACK, CONTINUE, DOWNLOAD, YES, NO = 1070, 40001, 40012, 40010, 30015, 30025, 30026
BUY_FOR, READY, WON, FAILED, RECORD, DELETE_QUESTION, HOW_TO, OFFLINE, FIRST_ANNOUNCEMENT = range(84005, 84014)
PINK = [1, 0.45, 0.75, 1]
# From left to right, as the shortcut keys 1 to 4: colour, message button, input action
LANES = {
    'Clubs': ('acid', 'TriangleButton', 'DanceMinigame_Symbol3'),
    'Hearts': ('coral', 'SquareButton', 'DanceMinigame_Symbol2'),
    'Diamonds': ('amber', 'CrossButton', 'DanceMinigame_Symbol4'),
    'Spades': ('sky', 'CircleButton', 'DanceMinigame_Symbol1'),
}
LANE_WIDTH, LANE_START, LANE_END, RING = 100, -340, 250, 191
HIT_LINE = RING - 99  # where its edge reaches the ring
BOOM = {'boomScaleCurve': [[0, 1], [0.2, 1.35], [1, 1]]}


def sparks(color, at=(0, 0), shape='gui/icons/Star', **fields):
    return node(place((0, 0), at), GuiParticles={'m_Sprite': sprite(shape), 'm_Color': fx.rgba(color), **fields})


def flames(color, at=(0, 0), rate=20):
    return sparks(color, at, 'gui/icons/Disc', m_Rate=rate, m_Speed=70, m_Rise=110, m_Size=30, m_Seconds=0.6)


def write_symbol(suit):
    children = {
        'picture': image(place((76, 76)), f'dancing/pictures/{suit}'),
        'burst': sparks(LANES[suit][0], m_Size=34),
    }
    mover = {
        'symbol': suit,
        'symbolImage': '#picture/Image',
        'successParticles': '#burst/GuiParticles',
        'targetScale': [1.25] * 3,
    }
    fx.save(f'dancing/screens/{suit}', '', node(place((76, 76)), children, SymbolMover=mover))


def write_rows():
    stars = {f'star{i}': image(place((26, 26), (-88 + 30 * i, 0), 'right'), 'gui/icons/Star', AMBER) for i in range(3)}
    children = {
        'highlight': card(place(inset=(2, 3)), color=[0.62, 0.25, 0.58, 1], active=False),
        'songText': label(place((290, 50), (165, 0), 'left'), size=26, bold=True),
        **stars,
        'lockImage': image(place((30, 30), (-30, 0), 'right'), 'gui/icons/Lock', QUIET),
        'downloadImage': image(place((30, 30), (-30, 0), 'right'), 'ui/Down', QUIET),
    }
    height = {'m_Preferred': [200, THUMB_HIGH]}
    fields = {
        **refs('Text', 'songText'),
        **objects('lockImage', 'downloadImage'),
        'stars': [f'#{star}' for star in stars],
    }
    row = image(
        place((400, THUMB_HIGH)),
        'ui/Button',
        SLATE,
        children,
        hit=True,
        keep_aspect=False,
        LayoutElement=height,
        ListViewButton={'m_Highlight': '#highlight'},
        DancingSongGridRow=fields,
    )
    fx.save('dancing/screens/SongRow', '', row)
    fx.save('dancing/screens/LoadingRow', '', centred(place((400, THUMB_HIGH)), '...', LayoutElement=height))


def song_menu():
    def action(key, text, message):
        return keyed(key, place((270, 76), (95, 64), 'bottom'), text, 'Yes', True, Button=NO_FOCUS, **{message: {}})

    body = {
        'scrollRect': node(place((470, 290), (0, 70)), base='ui/List', AutoScrollToSelectedButton={}),
        'selectedSongText': centred(place((460, 44), (0, -110)), size=32, bold=True, color=AMBER),
        'highScoreText': centred(place((460, 32), (0, -148))),
        'songSizeText': centred(place((460, 26), (0, -178)), size=18, color=QUIET),
        'playSongButton': action('play', PLAY, 'PlaySongButton'),
        'buySongButton': action('buy', BUY_FOR, 'BuySongButton'),
        'downloadSongButton': action('download', DOWNLOAD, 'DownloadSongButton'),
        'exitButton': keyed(
            'exit', place((180, 76), (-142, 64), 'bottom'), BACK, 'No', Button=NO_FOCUS, ExitDancingSceneButton={}
        ),
        'refreshButton': icon_button(
            'refresh',
            place((76, 76), (-52, -50), 'top-right'),
            'gui/icons/Reload',
            Button=NO_FOCUS,
            RefreshSongListButton={},
        ),
        'deleteCacheButton': icon_button(
            'delete', place((76, 76), (52, -50), 'top-left'), 'ui/Cross', Button=NO_FOCUS, DeleteCachedSongsButton={}
        ),
        'noInternetSection': centred(place((460, 26), (0, 226)), OFFLINE, 18, active=False),
    }
    children = panel((530, 620), TITLE, body)
    children['panel']['components']['RectTransform'] = place((530, 620), (300, 0), 'left')
    view = {
        **refs('Text', 'selectedSongText', 'highScoreText', 'songSizeText'),
        **{
            key: f'#{key}/{key[0].upper()}{key[1:]}'
            for key in ('playSongButton', 'buySongButton', 'downloadSongButton')
        },
        **refs('ExitDancingSceneButton', 'exitButton'),
        **refs('DeleteCachedSongsButton', 'deleteCacheButton'),
        **refs('ScrollView', 'scrollRect'),
        **objects('noInternetSection'),
        'autoScroll': '#scrollRect/AutoScrollToSelectedButton',
        'buySongButtonText': '#buySongButton#label/LocalizedText',
    }
    return screen(children, PanelAnimator={}, DancingSongSelectionView=view, DancingSongSelectionViewController={})


def lanes():
    children = {
        'zone': block(place((4 * LANE_WIDTH, LANE_END - HIT_LINE), (0, (HIT_LINE + LANE_END) / 2)), [1, 1, 1, 0.16]),
        'SymbolAcceptancePoint': block(place((4 * LANE_WIDTH, 4), (0, HIT_LINE)), WHITE),
        'failSparks': sparks('red', (0, RING), 'ui/Cross', m_Speed=330, m_Size=34),
    }
    for i, (suit, (color, message, action)) in enumerate(LANES.items()):
        x = (i - 1.5) * LANE_WIDTH
        target = {
            f'ring{suit}': image(place((94, 94), (0, RING)), 'controls/StickBase', fx.rgba(color)),
            f'ghost{suit}': image(place((52, 52), (0, RING)), f'dancing/pictures/{suit}', [1, 1, 1, 0.45]),
            f'key{suit}': key_cap(action, (15, LANE_END + 36)),
            f'press{suit}': sparks(color, (0, RING), 'controls/StickBase', m_Speed=0, m_Size=130, m_Seconds=0.25),
        }
        # The whole lane is the suit's button.
        children[f'lane{suit}'] = block(
            place((LANE_WIDTH - 4, 720), (x, 0)),
            fx.rgba(color, 0.1),
            target,
            hit=True,
            Button=NO_FOCUS,
            **{message: {}},
        )
        children[f'{suit}SpawningPoint'] = node(place((0, 0), (x, LANE_START)))
        children[f'{suit}EndingPoint'] = node(place((0, 0), (x, LANE_END)))
    return block(place((4 * LANE_WIDTH, 720), (-240, 0), 'right'), SHADE, children)


def banner(key, text, y, color):
    words = centred(place((560, 90)), text, 60, bold=True, color=color, shadow=0.8, TextBoomEffect=BOOM)
    return node(place((560, 90), (-200, y)), {f'{key}Text': words}, active=False, PanelAnimator={})


def dance():
    signs = {
        f'sign{level}': centred(
            place((90, 60)),
            f'x{level + 1}',
            44,
            bold=True,
            color=AMBER if level else QUIET,
            active=level == 0,
            PanelAnimator={},
        )
        for level in range(4)
    }
    score = {
        'scoreFire': flames('coral', (-50, 22), 35),
        **{f'fire{level}': flames('plum' if level < 3 else 'coral', (104, 22), 10 * level) for level in (1, 2, 3)},
        'scoreText': centred(place((170, 70), (-50, 22)), '0', 56, bold=True, shadow=0.8, TextBoomEffect=BOOM),
        'signs': node(place((90, 60), (104, 22)), signs, TextBoomEffect=BOOM),
        'comboProgressBar': node(
            place((270, 18), (0, -40)),
            base='ui/Progress',
            changes={'fill': {'components': {'Image': {'m_FillAmount': 0}}}},
            ProgressBar={'useFillAmount': True, 'innerBar': '#comboProgressBar#fill/RectTransform'},
        ),
        'comboSparks': sparks('amber', (104, 22), m_Burst=18),
    }
    children = {
        'lanes': lanes(),
        'score': card(place((310, 136), (265, -92), 'top-left'), score),
        'leave': icon_button(
            'leave', place((76, 76), (56, -56), 'top-left'), 'ui/Cross', Button=NO_FOCUS, LeaveDancingButton={}
        ),
        'prepare': banner('prepare', READY, -230, WHITE),
        **{
            f'announce{i}': banner(f'announce{i}', FIRST_ANNOUNCEMENT + i, -230, color)
            for i, color in enumerate((WHITE, AMBER, PINK))
        },
    }
    children['leave']['children']['leaveKey'] = key_cap('Pause', (15, -56))
    children['prepare']['children']['howTo'] = card(place((560, 44), (0, -64)), {'howToText': centred(place(), HOW_TO)})
    view = {
        **objects('SymbolAcceptancePoint', *[f'{suit}{end}Point' for suit in LANES for end in ('Spawning', 'Ending')]),
        **refs('Text', 'scoreText'),
        **refs('ProgressBar', 'comboProgressBar'),
        **refs('TextBoomEffect', scoreBoomEffect='scoreText', comboTextBoom='signs'),
        'comboSigns': [f'#{sign}/PanelAnimator' for sign in signs],
        'comboFires': [f'#fire{level}/GuiParticles' for level in (1, 2, 3)],
        'scoreOnFireParticles': ['#scoreFire/GuiParticles'],
        'failParticles': ['#failSparks/GuiParticles'],
        'comboAddParticle': '#comboSparks/GuiParticles',
        'prepareForDanceText': '#prepare/PanelAnimator',
        'announcerEffects': [
            {'effectObject': f'#announce{i}/PanelAnimator', 'boomEffect': f'#announce{i}Text/TextBoomEffect'}
            for i in range(3)
        ],
    }
    controller = {f'{suit}Particles': [f'#press{suit}/GuiParticles'] for suit in LANES}
    return screen(children, PanelAnimator={}, DancingView=view, DancingViewController=controller)


def popups():
    def popup(key, title, children, **components):
        heading = centred(place((500, 90), (0, 110)), title, 38, bold=True)
        body = node(place((580, 360)), {f'{key}Title': heading, **children}, base='ui/Panel')
        return screen({f'{key}Panel': body}, VEIL, PanelAnimator={}, **components)

    def answer(key, message, text=CONTINUE, x=0, action='Yes'):
        return {
            key: keyed(
                key, place((250, 76), (x, -112)), text, action, action == 'Yes', Button=NO_FOCUS, **{message: {}}
            )
        }

    stars = {}
    for i in range(3):
        rect = place((96, 96), (120 * (i - 1), 34))
        stars[f'slot{i}'] = image(rect, 'gui/icons/Star', SHADE)
        stars[f'star{i}'] = image(rect, 'gui/icons/Star', AMBER, {f'starSparks{i}': sparks('amber')}, active=False)
    dialogs = {
        'songSuccessDialog': popup(
            'won',
            WON,
            stars
            | {'reward': centred(place((500, 44), (0, -46)), size=32, bold=True, color=AMBER)}
            | answer('wonButton', 'ExitDancingButton'),
            starFxController={'starFX': [f'#star{i}' for i in range(3)]},
        ),
        'songFailedDialog': popup(
            'failed',
            FAILED,
            {'broken': image(place((96, 96), (0, 10)), 'ui/Cross', PINK)} | answer('failedButton', 'ExitDancingButton'),
        ),
        'newHighScoreDialog': popup(
            'record',
            RECORD,
            {'highScoreText': centred(place((400, 90), (0, 10)), size=72, bold=True, color=AMBER)}
            | answer('recordButton', 'BackToMusicMenuButton'),
        ),
        'songDownloadingDialog': popup(
            'downloading',
            DOWNLOAD,
            {'fileStatusText': centred(place((500, 90), (0, 10)))}
            | answer('cancelSongDownloadButton', 'BackToMusicMenuButton'),
        ),
        'deleteCacheDialog': popup(
            'delete',
            DELETE_QUESTION,
            answer('keep', 'BackToMusicMenuButton', NO, -132, 'No')
            | answer('delete', 'DeleteCachedSongsConfirmationButton', YES, 132),
        ),
    }
    manager = {
        **refs('PanelAnimator', *dialogs),
        **refs('Text', 'highScoreText', 'fileStatusText'),
        'm_RewardText': '#reward/Text',
        **objects('cancelSongDownloadButton'),
    }
    return node(place(), dialogs, DancingPopupManager=manager)


def main():
    for suit in LANES:
        write_symbol(suit)
    write_rows()
    enter = screen(
        {'title': centred(place((800, 110), (0, 110), 'bottom'), TITLE, 72, bold=True, color=PINK, shadow=0.8)},
        DancingMiniGameEnterView={},
    )
    own = {'Enter': enter, 'SongMenu': song_menu(), 'Dance': dance()}
    screens = {name: {'base': fx.save(f'dancing/screens/{name}', '', root)} for name, root in own.items()}
    screens['shop'] = {'base': template('gui/shop/Shop')}
    money = node(
        place((180, 40), (-24, -32), 'top-right', 'top-right'),
        base='gui/hud/Money',
        changes={'shopIcon': {'active': False}, 'shopButton': {'active': False}},
    )
    gui = {
        'base': template('gui/Frame'),
        'components': {
            'ViewsManager': {'defaultViewType': 'DancingMiniGameEnterView'},
            'SharedGui': {'scoreSnippet': {'uiTransform': '#money'}},
        },
        'changes': {
            'screens': {'children': screens},
            'shared': {
                'children': {
                    'money': money,
                    'news': node(base='gui/News', changes=NEWS_ABOVE),
                }
            },
        },
        'children': {'popups': {'base': fx.save('dancing/screens/Popups', '', popups())}},
    }
    fx.save('dancing/screens/DancingGUI', '', gui)


if __name__ == '__main__':
    main()
