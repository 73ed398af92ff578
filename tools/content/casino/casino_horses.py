"""The horse race: the track runs along +x behind the betting table."""
from casino_frame import *
from casino_models import CHIPS, FELT, chip, chip_materials, flat, material, mesh, rectangle, reminder
from shapes import box

LINES = range(1, 7)
NAMES = ['Ultimus', 'Biscuit', 'Fiorella', 'Tradittore', 'Hetrugo', 'Gibson']
START, FINISH, UNITS = -28, 28, 16  # x of the two lines; canvas units in one of the world
TRIS_SPOT = (12, -4)
SLANT = 1.16
BETS, RACE = '#bets/QvHorsesRaceBetController', '#director/QvHorsesRaceGame'


def lane(line):
    return 19.4 - 2.65 * line


def on_felt(x, z):
    return (x * UNITS, z * UNITS)


def upright(labels):
    """The table is seen at a slant, so what lies on it has to be higher than wide to look right."""
    return {key: {**made, 'scale': [1, SLANT, 1]} for key, made in labels.items()}


def number(key, line, x, z, size, color):
    digit = {'m_Text': str(line), 'm_Size': size, 'm_Color': fx.rgba(color), 'm_Font': sprite('ui/Bold')}
    return fx.node(key, {'WorldText': digit}, at=(x, 0.08, z), rotation=(90, 0, 0), scale=[1, SLANT, 1])


def saddle_cloth(line):
    """Its number on the side that the race is seen from, on gold once money is on it."""
    digit = {'m_Text': str(line), 'm_Size': 0.85, 'm_Color': fx.rgba('ink'), 'm_Font': sprite('ui/Bold')}
    gold = mesh('BackedCloth', box((0.06, 1.15, 1.3), color='amber'))
    return [
        fx.node(f'cloth{line}', base=mesh('SaddleCloth', box((0.06, 0.85, 0.85), color='white')), at=(0.62, 1.6, 0)),
        fx.node(f'digit{line}', {'WorldText': digit}, at=(0.72, 2.03, 0), rotation=(0, -90, 0)),
        fx.node(f'backed{line}', base=gold, at=(0.65, 1.45, 0), active=False),
    ]


def runners():
    def runner(line):
        model = f'Assets/animals/meshes/{("horse", "horse_black", "horse_white")[line % 3]}.glb'
        clips = {'m_Clips': [f'{model}#{clip}' for clip in ('idle', 'look', 'graze', 'run')]}
        body = fx.node(f'model{line}', {'Animator': None, 'ClipPlayer': clips}, base=model, scale=[1.7] * 3)
        horse = {
            'lineCode': line,
            'idleAnim': ['idle', 'look', 'graze'],
            'm_GallopAnim': 'run',
            'm_Backed': f'#backed{line}',
        }
        parts = {
            'QvHorseController': horse,
            'Body': {'m_IsKinematic': True},
            'BoxCollider': {'m_Size': [1, 2, 4], 'm_Center': [0, 1.5, 0]},
            **flat_sound('Assets/casino/hooves.ogg', m_Loops=True, m_Volume=0.3),
        }
        return fx.node(
            f'line{line}', parts, [body, *saddle_cloth(line)], at=(START - 2, 0, lane(line)), rotation=(0, 90, 0)
        )

    return fx.save('casino/Runners', '', fx.effect([runner(line) for line in LINES]))


def chip_template():
    """Bets are made at the scale (2.5, 4, 0.18), which the children undo."""
    undo = [1 / 2.5, 1 / 4, 1 / 0.18]
    looks = dict(
        zip(('blueMat', 'greenMat', 'orangeMat', 'redMat', 'skyBlueMat', 'pinkMat'), chip_materials().values())
    )
    data = {
        **looks,
        'doubleMat': material('payout', [1, 0.85, 0.3, 1]),
        'meshRend': '#model/MeshRenderer',
        'resultCanvas': '#valueCanvas',
    }
    value = fx.node(
        'ResultValue',
        {'WorldText': {'m_Size': 1.3, 'm_Color': fx.rgba('ink'), 'm_Font': sprite('ui/Bold')}},
        at=(0, 0.7, 0),
        rotation=(90, 0, 0),
    )
    root = fx.effect(
        fx.node('model', base=mesh('RaceChip', chip(1.3, 0.4)), scale=undo),
        fx.node('valueCanvas', None, fx.node('Canvas', None, value), scale=undo, active=False),
        components={'BBChipData': data, 'BoxCollider': {'m_Size': [4.8 * undo[0], 0.6 * undo[1], 3.6 * undo[2]]}},
        tag='betChip',
    )
    return fx.save('casino/RaceChip', '', root)


def grandstand(ground):
    """A fence, and rows of spectators behind it."""
    ground.add(box((200, 0.15, 0.15), (0, 1.3, 19), 'white'))
    for x in range(-100, 101, 4):
        ground.add(box((0.2, 1.3, 0.2), (x, 0, 19), 'white'))
    colors = 'red', 'sky', 'amber', 'leaf', 'violet', 'cream', 'coral'
    for row in range(4):
        ground.add(box((90, 1.6 * (row + 1), 2.6), (0, 0, 24 + 2.6 * row), ('plum', 'bark')[row % 2]))
        for seat in range(36):
            x, y, z = -42 + 2.4 * seat + row % 2 * 1.2, 1.6 * (row + 1), 24 + 2.6 * row
            ground.add(box((1.1, 1.2, 0.8), (x, y, z), colors[(seat * 3 + row * 5) % 7], (0.8, 0.8)))
            ground.add(box((0.6, 0.7, 0.6), (x, y + 1.2, z), ('sand', 'wood')[(seat + row) % 3 == 0], bevel=0.1))


def race_camera():
    """Beside the track, during a race."""
    fields = {'horsesController': '#horses/QvHorsesController', 'bets': '#betting/CanvasGroup'}
    return camera('raceCamera', (START, 9.5, -8.5), 24, {'HorsesRaceCamera': fields}, False, m_FieldOfView=42)


def statistics():
    """The name of each horse in its lane, and how often it has won."""
    made, ink = {}, fx.rgba('ink')
    for line in LINES:
        x, y = on_felt(START + 52, lane(line))
        name = named('TextName', label(place((190, 36), (-677, 0)), '', 28, color=ink, bold=True))
        made[f'wins{line}'] = label(place((130, 36), (x - 90, y)), '', 28, 'MiddleRight', ink)
        made[f'TextWon_line_{line}'] = label(
            place((50, 36), (x + 8, y)), '0', 28, color=ink, children={f'name{line}': name}
        )
    return upright(made)


def course(labels):
    ground = (
        box((200, 1, 60), (0, -1, 30), 'leaf*0.7')
        .add(box((200, 1, 60), (0, -1, -30), FELT))
        .add(box((200, 0.6, 0.8), (0, 0, 0.6), 'bark'))
    )
    grandstand(ground)
    reminder(ground, (TRIS_SPOT[0], 0.01, -10), 0.65, 'CHANGE', 'YOUR CHIPS', 'BEFORE', 'YOU GO')
    tile, layers, names = mesh('RaceSpot', box((4.8, 0.05, 3.6), color='moss*1.3')), [], {}

    def spot(key, code, pay_code, x, z):
        layers.append(solid(key, (4.8, 0.1, 3.6), (x, 0, z), base=tile, tag='betObject'))
        layers.append(fx.node(f'{key}Pay', at=(x + 1.6, 0.45, z), tag='payPos'))
        names.update({key: code, f'{key}Pay': pay_code})
        flat(ground, rectangle(x, z, 5, 3.8), 0.01, 'moss*0.3')

    for line in LINES:
        flat(ground, rectangle(0, lane(line), 200, 2.5), 0.01, 'sand*0.45')
        layers.append(number(f'lane{line}', line, START + 2, lane(line), 2.2, 'ink'))
        for square in range(6):
            flat(
                ground,
                rectangle(FINISH + square % 2 * 0.9, lane(line) + (square // 2 - 1) * 0.88, 0.9, 0.88),
                0.03,
                'white' if (square // 2 + square + line) % 2 else 'ink',
            )
        labels[f'indicator{line}'] = card(
            place((40, 40), on_felt(FINISH + 4, lane(line))),
            {f'text{line}': named('text', centred((40, 40), (0, 0), '', 32, color=[0, 0, 0, 1]))},
        )
        for rank in (1, 2, 3):
            x, z = -27 + 5.2 * line, -4.1 * rank
            spot(f'spot{line}_{rank}', f'{line}_{rank}', f'{rank}_{line}', x, z)
            layers.append(number(f'number{line}_{rank}', line, x, z, 2, 'ink'))
    labels['HorsesStatsRoot'] = node(place((10, 10)), statistics())
    spot('trisSpot', 'TRIS_BET', 'TRIS_PAY', *TRIS_SPOT)
    for rank in (1, 2, 3):
        labels |= upright({f'X{rank}PayText': centred((150, 50), on_felt(-29.5, -4.1 * rank), '', 25)})
    labels |= upright({'TrisBetLabelText': centred((180, 30), on_felt(TRIS_SPOT[0], -1.1), '', 25)})
    labels |= upright({'XTrisPayText': centred((90, 50), on_felt(TRIS_SPOT[0], -7.5), '', 25)})
    return fx.node('course', base=mesh('Course', ground)), objects_of(layers, names=names)


def relay(target, operation):
    fields = {'toSendSceneling': f'#{target}', 'functionToCall': operation}
    return {'Button': NO_FOCUS, 'BBUIButtonMessageForMultiplayer': fields}


def fold_button():
    """Folds the results away from the first lane."""
    fold = {
        'imageHideContainer': '#foldIcon/Image',
        'spriteHide': sprite('ui/Minus'),
        'spriteView': sprite('ui/Down'),
        'containerToHide': '#results',
    }
    return icon_button(
        'fold',
        place((76, 76), (262, -42), 'top'),  # between the results and the pause button
        'ui/Minus',
        BBDrawContainerControl=fold,
        **relay('foldButton', 'gotHideShowContailnerButton'),
    )


def zoom_button():
    """After it, a finger drags the view."""
    return icon_button(
        'zoom',
        place((76, 76), (-52, -144), 'top-right'),
        'gui/icons/Scope',
        PlatformElement=MOBILE,
        **relay('camera', 'gotZoomButton'),
    )


def table_camera():
    sizes = [
        {'screenRatio': ratio, 'cameraSizeDefault': size, 'cameraSizeZoomed': size * 0.6}
        | {'useZoom': True, 'useCameraFollowTouch': True}
        for ratio, size in (('16:9', 20), ('3:2', 23.7), ('4:3', 26.7))
    ]
    follow = {'BBCameraFollowMouse': {'_BBPlatformSettings': sizes, 'speed': 2.5}}
    at = (0, 43, -22.3)
    return [
        camera('camera', at, 60, follow, m_IsOrthographic=True, m_OrthographicSize=20),
        fx.node('cameraPivotController', at=at),
    ]


def controls():
    parts, results = {'ButtonRouletteZoom': zoom_button()}, {}
    for i, (_, value, color) in enumerate(CHIPS):
        pressed = [
            {'call': f'{BETS}.setSelectedMoneyToBet', 'argument': value},
            {'call': f'{BETS}.setSelectedChipObject', 'argument': f'#value{value}'},
        ]
        face = image(
            place((58, 58)),
            'ui/Dot',
            fx.rgba(color),
            {f'value{value}Text': centred((50, 40), (0, 0), str(value), 22, bold=True, shadow=1)},
        )
        parts[f'value{value}'] = image(
            place((70, 70), (50 + 74 * i, 46), 'bottom-left'),
            'ui/Dot',
            None,
            {f'value{value}Face': face},
            hit=True,
            Button={'on': {'Clicked': pressed}, **NO_FOCUS},
        )
    whole_list = {'list': node({'m_SizeDelta': [0, 490]})}  # the gamepad's cursor cannot scroll it
    for i in range(3):
        choice = {
            'm_Options': [f'{line} {name}' for line, name in zip(LINES, NAMES)] + ['-'],
            'm_Value': 6,
            **NO_FOCUS,
            **calls(f'{BETS}.TrisDropDownValueChange', 'Changed', argument=i),
        }
        parts[f'Tris_{i + 1}Dropdown'] = node(
            place((190, 70), (400, -56 - 72 * i)), base='ui/Dropdown', changes=whole_list, Dropdown=choice
        )
        results[f'rank{i}'] = centred((30, 28), (-180, 32 - 32 * i), f'{i + 1}.', 20, color=AMBER, bold=True)
        results[f'trisResult{i}'] = centred((26, 28), (-151, 32 - 32 * i), '?', 20, bold=True)
        results[f'result{i}'] = label(place((110, 28), (-78, 32 - 32 * i)), '?', 20)
    for i, (caption, value) in enumerate(
        (
            ('MoneyWonLabelText', 'MoneyWonText'),
            ('MoneyLostLabelText', 'MoneyNetText'),
            ('MoneyNetLabelText', 'MoneyTotalText'),
        )
    ):
        results[caption] = label(place((126, 28), (50, 32 - 32 * i)), '', 20, color=QUIET)
        results[value] = label(place((80, 28), (150, 32 - 32 * i)), '0', 20, 'MiddleRight')
    for i, (caption, name) in enumerate(((81003, 'TextMyCash'), (81004, 'TextCurrentMoneyBet'))):
        parts[f'{name}Caption'] = label(place((110, 28), (-45, 60 - 30 * i), 'bottom'), caption, 20, color=QUIET)
        parts[name] = label(place((130, 28), (50, 60 - 30 * i), 'bottom'), '', 20, 'MiddleRight')
    parts['NewRaceButton'] = action_button(
        'newRace', place((190, 70), (-330, 46), 'bottom-right'), '', 'AltGUI2', **calls(f'{RACE}.NewRace')
    )
    parts['StartRaceButton'] = action_button(
        'startRace', place((190, 70), (-125, 46), 'bottom-right'), '', 'AltGUI', True, **calls(f'{RACE}.StartRace')
    )
    return {
        'results': card(place((400, 108), (0, -56), 'top'), results, VEIL, TopCentreItem={}),
        'coins': node(place((0, 0)), base='ui/CoinBurst'),
        'foldButton': fold_button(),
        'betting': node(place(), parts, CanvasGroup={}),
    }


def write():
    labels = {}
    ground, spots = course(labels)
    race = {
        'betController': BETS,
        'horsesController': '#horses/QvHorsesController',
        'raceResult': [f'#result{i}/Text' for i in range(3)],
        'raceTrisResult': [f'#trisResult{i}/Text' for i in range(3)],
        'resultIndicatorList': [f'#indicator{line}' for line in LINES],
        'WinTexts': [f'#wins{line}/Text' for line in LINES],
        'clipChipHandle': CHIP_SOUND,
        'raceView': '#raceCamera',
        'm_Coins': '#coins/GuiParticles',
        'clipTap': 'Assets/sounds/ui_click.ogg',
        'StartRaceText': '#StartRaceButton#label/Text',
        'RestartText': '#NewRaceButton#label/Text',
        **refs('', 'HorsesStatsRoot', 'CASINOPOS_CHIPS_CONTAINER'),
        **refs(
            'Text',
            'MoneyLostLabelText',
            'MoneyWonLabelText',
            'MoneyNetLabelText',
            'TrisBetLabelText',
            'X1PayText',
            'X2PayText',
            'X3PayText',
            'XTrisPayText',
        ),
    }
    bets = {
        'horsesraceGame': RACE,
        'betButtons': [f'#value{value}' for _, value, _ in CHIPS],
        'clipChipHandle': CHIP_SOUND,
        'betPositionChip': chip_template(),
    }
    objects = objects_of(
        ground,
        table_camera(),
        race_camera(),
        fx.node('bets', {'QvHorsesRaceBetController': bets}) | {'children': spots},
        fx.node('horses', {'QvHorsesController': {'horsesraceGame': RACE, 'horsesBlueprint': runners()}}),
        solid(
            'finish',
            (2, 4, 18),
            (FINISH + 1.5, 2, lane(3.5)),
            is_trigger=True,
            layer='IgnoreRaycast',
            components={'QvHorseFinishTrigger': {'horsesController': '#horses/QvHorsesController'}},
        ),
        fx.node('CASINOPOS_CHIPS_CONTAINER', at=(TRIS_SPOT[0], 0, -12.3)),
        world_canvas(labels, UNITS, BBSetFont={'_font': sprite('ui/Bold')}),
        overlay_canvas(controls()),
    )
    return table_scene(
        'HorsesRace',
        'HorseRaceMoney',
        {'HorsesRaceManager': refs('', 'worldCanvas', 'overlayCanvas'), 'QvHorsesRaceGame': race},
        objects,
        # Between the results and the middle, where the exchange opens
        news=NEWS_ABOVE | {'rows': {'components': {'RectTransform': place((0, 0), (0, -150), 'top')}}},
    )
