"""The roulette table. A cell of the cloth is one unit wide; the number 1 lies at the origin."""
import math

from casino_frame import *
from casino_models import (
    CHIPS,
    RED_NUMBERS,
    bowl,
    chip,
    flat,
    fret_angles,
    lettering,
    material,
    mesh,
    number_color,
    reminder,
    rectangle,
    rotor,
    table,
)
from shapes import lathe
from world.meshes import new_shape

WHEEL = (-4.4, 0.02, 1)
SPIN, UNDO, CLEAR = 81001, 81002, 11109


def cells(kind):
    """Caption, colour, x, z, width, depth and numbers of each printed area."""
    numbers = range(1, 37)
    for n in numbers:
        yield str(n), number_color(str(n)), (n - 1) // 3, (n - 1) % 3, 1, 1, [n]
    if kind == 'American':
        yield '0', number_color('0'), -1, 0.25, 1, 1.5, [0]
        yield '00', number_color('0'), -1, 1.75, 1, 1.5, [-1]
    else:
        yield '0', number_color('0'), -1, 1, 1, 3, [0]
    for i, caption in enumerate(('1ST 12', '2ND 12', '3RD 12')):
        yield caption, 'moss', 4 * i + 1.5, -1, 4, 1, list(range(12 * i + 1, 12 * i + 13))
        yield 'X3', 'moss', 12, i, 1, 1, list(range(i + 1, 37, 3))
    halves = [
        ('1 TO 18', 'moss', lambda n: n <= 18),
        ('EVEN', 'moss', lambda n: n % 2 == 0),
        ('RED', 'red', lambda n: n in RED_NUMBERS),
        ('BLACK', 'ink', lambda n: n not in RED_NUMBERS),
        ('ODD', 'moss', lambda n: n % 2),
        ('19 TO 36', 'moss', lambda n: n > 18),
    ]
    for i, (caption, color, wins) in enumerate(halves):
        yield caption, color, 2 * i + 0.5, -2, 2, 1, list(filter(wins, numbers))


def cloth(kind):
    printed, layers = new_shape().add(table(21, 8.5), (3, 0, 0)), []
    tile = mesh('Tile', flat(new_shape(), rectangle(0, 0, 1, 1), 0.012, 'white'))
    hover, marker = material('hover', [1, 1, 1, 0.35], blend='Alpha'), material(
        'marker', [1, 0.8, 0.1, 0.6], blend='Alpha'
    )

    def space(name, x, z, width=0.3, depth=0.3, numbers=(1,), height=0.08):
        lit = [f'#space{n}/MeshRenderer' for n in numbers if len(numbers) > 1 and n > 0]
        parts = {
            'BetSpace': {'winningNumbers': list(numbers), 'betSpaceRender': lit},
            'MeshRenderer': {'m_Mesh': tile, 'm_Materials': [hover]},
        }
        layers.append(solid(name, (1, height, 1), (x, 0, z), components=parts, scale=[width, 1, depth]))
        return f'#{name}/BetSpace'

    for caption, color, x, z, width, depth, numbers in cells(kind):
        flat(printed, rectangle(x, z, width + 0.04, depth + 0.04), 0.003, 'cream')
        flat(printed, rectangle(x, z, width - 0.04, depth - 0.04), 0.006, color)
        lettering(printed, caption, (x, 0.009, z), 0.42 if len(caption) < 3 else 0.3 if len(caption) < 7 else 0.26)
        space(f'space{caption}' if len(numbers) == 1 else 'outside', x, z, width, depth, numbers, 0.04)
        if len(numbers) == 1:
            look = {'m_Mesh': tile, 'm_Materials': [marker], 'm_IsEnabled': False}
            layers.append(fx.node(f'high{caption}', {'MeshRenderer': look}, at=(x, 0.004, z), scale=[width, 1, depth]))
    for line, caption in enumerate(('NUMBER X36', 'DOZEN X3', 'OUTSIDE X2')):
        lettering(printed, caption, (WHEEL[0], 0.009, -2.1 - 0.42 * line), 0.28, 'sand')
    reminder(printed, (8.6, 0.009, 3), 0.22, 'CHANGE YOUR CHIPS BEFORE YOU GO')
    space('basket', -0.5, -0.5, numbers=[0, -1, 1, 2, 3] if kind == 'American' else [0, 1, 2, 3])
    for column in range(12):
        n = 3 * column + 1
        space('street', column, -0.5, numbers=range(n, n + 3))
        if column < 11:
            space('line', column + 0.5, -0.5, numbers=range(n, n + 6))
        if column == 0:  # the groups cover the lines from the second column on
            for row in (0, 1):
                space('split', 0, row + 0.5, numbers=[n + row, n + row + 1])
                space('corner', 0.5, row + 0.5, numbers=[n + row + step for step in (0, 1, 3, 4)])
        if column < 11:
            spots = [(0.5, 2), (0.5, 1), (0.5, 0), (1, 1.5), (1, 0.5), (1.5, 1.5), (1.5, 0.5)][
                : 7 if column < 10 else 5
            ]
            group = [space(f'group{n}_{i}', column + x, z) for i, (x, z) in enumerate(spots)]
            layers.append(fx.node('group', {'SplitBetGroup': {'spaces': group, 'number': n}}))
    return fx.node('cloth', None, layers, base=mesh(f'{kind}Cloth', printed))


def around(name, degrees, radius, y, size, pitch=0):
    at = (radius * math.sin(math.radians(degrees)), y, radius * math.cos(math.radians(degrees)))
    return solid(name, size, at, rotation=(pitch, degrees, 0))


def wheel(kind):
    detector = solid('', (0.04, 0.1, 0.34), centre=(0, 0.05, 1.3), is_trigger=True, components={'ResultDetector': {}})
    del detector['name']
    checker = fx.save('casino/resultchecker', '', detector)  # the European wheel loads it by this name
    fields = {'ball': '#ball/Ball', **({'resultChecker': checker} if kind == 'American' else {})}
    frets = [around('fret', angle, 1.3, 0, (0.03, 0.12, 0.4)) for angle in fret_angles(kind)]
    turning = fx.node(
        'rotor',
        {f'{kind}Wheel': fields, 'Body': {'m_IsKinematic': True}},
        frets,
        solid('floor', (3, 0.4, 3), (0, -0.2, 0)),
        base=mesh(f'{kind}Rotor', rotor(kind)),
    )
    sides = [side * 360 / 48 for side in range(48)]
    walls = [around('wall', angle, 2.5, 0.5, (0.4, 1.4, 0.6)) for angle in sides]
    slopes = [around('slope', angle, 1.89, 0.12, (0.32, 0.2, 0.86), -15) for angle in sides]
    starts = [
        fx.node(f'start{i}', at=(2.08 * x, 0, 2.08 * z), rotation=(0, 90 * i, 0))
        for i, (x, z) in enumerate(((0, 1), (1, 0), (0, -1), (-1, 0)))
    ]
    pearl = lathe(
        [(0.07 * math.sin(a * math.pi / 6) + 0.001, -0.07 * math.cos(a * math.pi / 6)) for a in range(7)], 10, 'white'
    )
    ball = {
        'Ball': {},
        'SphereCollider': {'m_Radius': 0.07},
        'Body': {'m_Mass': 0.035, 'm_Drag': 0.3, 'm_AngularDrag': 0.3, 'm_IsKinematic': True, 'm_MaxAngularSpeed': 200},
    }
    return fx.node(
        'wheel',
        None,
        turning,
        walls,
        slopes,
        solid('lid', (6, 0.4, 6), (0, 0.95, 0)),
        fx.node('hub', {'SphereCollider': {'m_Radius': 1.6}}, at=(0, -1.1, 0)),
        fx.node(
            'RandomPositions',
            {'BallRandomPositioner': {'startPositions': [f'#start{i}' for i in range(4)]}},
            starts,
            at=(0, 0.38, 0),
        ),
        fx.node('ball', ball, base=mesh('Ball', pearl), at=(0, 0.38, 2.08)),
        base=mesh('Bowl', bowl()),
        at=WHEEL,
    )


def cameras(name, height, **more):
    cloth_view = camera(f'{name}Cloth', (2.85, height, -height * 0.18 - 0.4), 80, WIDENS, m_FieldOfView=35)
    return fx.node(
        name, None, cloth_view, camera(f'{name}Wheel', (WHEEL[0], 7.4, WHEEL[2] - 2.7), 70, active=False), **more
    )


def screen_parts():
    # Each result is in one of the two rows, and the other has a gap there.
    history = node(place((320, 50), (60, 0)), GridLayoutGroup={'m_CellSize': [62, 46], 'm_Columns': 5})
    row = lambda name, color: fx.save(
        f'casino/{name}', '', centred((62, 46), (0, 0), '', 36, color=color, bold=True, shadow=1)
    )
    bets = '#history/App::RouletteGame::BetHistoryManager'
    buttons = {
        'undoButton': action_button(
            'undo', place((150, 76), (-450, 50), 'bottom-right'), UNDO, 'AltGUI_LB', **calls(f'{bets}.Undo')
        ),
        'clearButton': action_button(
            'clear', place((150, 76), (-290, 50), 'bottom-right'), CLEAR, 'AltGUI2', **calls(f'{bets}.ClearBets')
        ),
        'spinButton': action_button('spin', place((180, 76), (-115, 50), 'bottom-right'), SPIN, 'AltGUI', True),
    }
    sequence = {
        **refs('', 'blackHistoryGrid', 'redHistoryGrid', 'winPanel', 'buttons'),
        **refs('Text', 'winText', 'resultText'),
        'm_Results': '#results',
        'm_Coins': '#coins/GuiParticles',
        'historyLength': 5,
        'textBlackHistoryBlueprint': row('BlackHistory', WHITE),
        'textRedHistoryBlueprint': row('RedHistory', fx.rgba('coral')),
    }
    return {
        'buttons': node(place(), buttons),
        'results': card(
            place((450, 76), (245, 50), 'bottom-left'),
            {
                'resultText': centred((110, 70), (-165, 0), '', 56, bold=True, shadow=1),
                'blackHistoryGrid': history,
                'redHistoryGrid': history,
            },
            active=False,
        ),
        'winPanel': card(
            place((300, 70), (0, -55), 'top'),
            {
                'coins': node(place((0, 0)), base='ui/CoinBurst'),
                'winText': centred((280, 60), (0, 0), '', 44, color=AMBER, bold=True),
            },
            active=False,
        ),
        'toolTip': node(
            place((0, 0)),
            {'tip': card(place((64, 32), (0, 42)), {'toolTipText': centred((60, 30), (0, 0), '', 20)})},
            active=False,
        ),
        'history': node(
            place((0, 0)),
            **{'App::RouletteGame::BetHistoryManager': refs('Button', 'spinButton', 'undoButton', 'clearButton')},
        ),
        'WinSequence': node(
            place((0, 0)),
            WinSequence=sequence,
            ToolTipManager={'toolTip': '#toolTip', 'toolTipText': '#toolTipText/Text'},
        ),
    }


def write(kind):
    small = [
        fx.save(f'casino/{name}', '', {'base': mesh(f'small_{name}', chip(0.26, 0.06, color, value))})
        for name, value, color in CHIPS
    ]
    stack = fx.save('casino/ChipStack', '', {'components': {'App::RouletteGame::ChipStack': {'chipBlueprints': small}}})
    choice = [
        solid(
            name,
            (1, 0.2, 1),
            (2.5 + 1.2 * i, 0, -3.3),
            components={'App::RouletteGame::Chip': {'value': value}},
            base=mesh(f'large_{name}', chip(0.45, 0.08, color, value)),
        )
        for i, (name, value, color) in enumerate(CHIPS)
    ]
    helpers = {
        'App::RouletteGame::AudioManager': {},
        'App::RouletteGame::DebugManager': {},
        'BalanceManager': {},
        'App::RouletteGame::CameraManager': refs('', 'desktopCameras', 'mobileCameras'),
        **flat_sound(),
    }
    objects = objects_of(
        cloth(kind),
        wheel(kind),
        choice,
        cameras('desktopCameras', 16.4),
        cameras('mobileCameras', 16, active=False),
        fx.node('helpers', helpers),
        fx.node('winningPosition', at=(5, 0, -6)),
    )
    fields = {'resultText': '#resultText/Text', 'spinButton': '#spinButton/Button', 'buttons': '#buttons'}
    return table_scene(
        'Roulette',
        'RouletteMoney',
        {'RouletteManager': {'chipStackBlueprint': stack}},
        objects,
        screen_parts(),
        fields,
        '' if kind == 'American' else kind,
    )
