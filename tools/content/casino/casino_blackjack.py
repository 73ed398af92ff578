"""The blackjack table."""
from casino_frame import *
from casino_models import (
    CHIPS,
    FELT,
    RANKS,
    SUITS,
    card as card_shape,
    card_mesh,
    chip,
    chip_materials,
    disc,
    flat,
    lettering,
    material,
    mesh,
    new_shape,
    reminder,
    table,
)
from shapes import box

SHOE, DEALER, STANDARD, SPLIT = (3.7, 0.25, 1.5), (-0.4, 1.4), (-0.95, -0.55), (2.65, -0.55)
CARD_HEIGHT = 1.6  # its height
CARD_SOUND, KNOCKS = 'Assets/casino/card.ogg', 'Assets/casino/knocks.ogg'
PRACTICE = 'App::BlackJackMiniGame::'  # the practice table's classes; those of the casino's begin with Qv


def on_felt(x, z):
    return (x * CANVAS_UNITS, z * CANVAS_UNITS)


def hand(key, component, at, labels):
    """Adds its labels to `labels`."""
    x, z = at
    labels[f'{key}Panel'] = card(
        place((58, 46), on_felt(x - 0.95, z + 0.55)), {f'{key}Score': centred((56, 44), (0, 0), '', 36, bold=True)}
    )
    fields = {
        'cardBlueprint': '#shoeCard',
        'cardContainer': '#game/QvCardContainer',
        'startCard': f'#{key}Start',
        'scoreOutput': f'#{key}Score',
        'scorePanel': f'#{key}Panel',
        'cardXShift': -0.45,  # four cards lie clear of the second hand's stake
        'cardZShift': 0,
        'm_CardLift': 0.008,
    }
    if component.endswith('PlayerHand'):
        labels[f'{key}Banner'] = card(
            place((190, 38), on_felt(x + 0.25, z + 0.98)),
            {f'{key}Outcome': centred((180, 36), (0, 0), '', 26, color=AMBER, bold=True)},
            **flat_sound(KNOCKS, m_PlaysByItself=True),
        )
        labels[f'{key}Arrow'] = image(place((36, 36), on_felt(x - 0.95, z + 0.95)), 'ui/Down', AMBER)
        fields |= {'splitArrow': f'#{key}Arrow', 'outcomeText': f'#{key}Outcome', 'outcomePanel': f'#{key}Banner'}
    return fx.node(key, {component: fields}, fx.node(f'{key}Start', at=(x, 0.02, z)))


def controls(prefix):
    def action(key, x, call, shortcut, primary=False):
        return {
            key: action_button(
                key, place((170, 76), (x - 640, 48), 'bottom-right'), '', shortcut, primary, **calls(call)
            )
        }

    game = f'#game/{prefix}BlackjackGame'
    answers = {
        f'{answer}Button': action_button(
            f'insurance{answer}', place((170, 76), (x, -46)), '', shortcut, **calls(f'{game}.Insurance{answer}')
        )
        for answer, x, shortcut in (('Yes', -95, 'AltGUI_RB'), ('No', 95, 'AltGUI'))
    }
    credit = card(place((250, 62), (145, -44), 'top-left'), {'creditsText': centred((230, 44), (0, 0), bold=True)})
    return {
        **({'credit': credit} if prefix == PRACTICE else {}),
        **action('splitButton', 0, f'{game}.Split', 'AltGUI_LB'),
        **action('doubleDownButton', 180, f'{game}.DoubleDown', 'AltGUI_RB'),
        **action('standButton', 360, f'{game}.Stand', 'AltGUI2'),
        **action('clearButton', 360, f'#stacks/{prefix}ChipManager.ClearBet', 'AltGUI2'),
        **action('dealButton', 540, f'{game}.Deal', 'AltGUI', True),
        'gameOverPanel': card(
            place((380, 62), (0, -44), 'top'),
            {'gameOverText': centred((360, 56), (0, 0), '', 34, color=AMBER, bold=True)},
            TopCentreItem={},
        ),
        'insurancePanel': card(
            place((400, 200), (-400, 65)),
            {
                'question': centred((380, 50), (0, 58)),
                **answers,
            },
            color=CARD,
        ),
    }


def write(prefix='Qv'):
    felt = table(9.4, 5).add(box((1.35, 0.2, 1.85), (SHOE[0], 0, SHOE[2]), 'bark'))
    lettering(felt, 'BLACKJACK', (-3.1, 0.004, 1.5), 0.36, 'sand')
    lettering(felt, 'PAYS 3 TO 2', (-3.1, 0.004, 0.95), 0.24, 'sand')
    if prefix != PRACTICE:
        reminder(felt, (3.75, 0.004, 0.3), 0.13, 'CHANGE YOUR CHIPS', 'BEFORE YOU GO')
    faces = [
        {
            'Suit': suit,
            'Ranks': [
                card_mesh(name + suit.lower(), new_shape().add(card_shape(rank, suit), scale=CARD_HEIGHT))
                for name, rank in RANKS.items()
            ],
        }
        for suit in SUITS
    ]
    labels, stacks, starters, plain = {}, {}, [], mesh('StackChip', chip(0.22, 0.028))
    hands = [
        hand('Dealer', f'{prefix}Dealer', DEALER, labels),
        hand('standard', f'{prefix}PlayerHand', STANDARD, labels),
        hand('split', f'{prefix}PlayerHand', SPLIT, labels),
    ]
    player = {'player': f'#Player/{prefix}Player'}
    for is_split, (x, _), text in ((False, STANDARD, f'{prefix}TotalBetText'), (True, SPLIT, f'{prefix}SplitBetText')):
        x -= 1.05
        flat(flat(felt, disc(x, -1, 0.34, 24), 0.002, 'sand'), disc(x, -1, 0.31, 24), 0.004, FELT)
        labels[text] = centred((90, 40), on_felt(x, -0.48), '', 32, bold=True, **{text: player})
        for is_doubled in (False, True):
            number = len(stacks) + 1
            starters.append(fx.node(f'starter{number}', base=plain, at=(x, 0.01, -1 - 0.6 * is_doubled)))
            stacks[f'{prefix}ChipStack' + (f' {number}' if number > 1 else '')] = {
                **player,
                'starterChip': f'#starter{number}',
                'IsDoubleDownStack': is_doubled,
                'isSplitBetStack': is_split,
            }
    manager = {'chipManager': f'#stacks/{prefix}ChipManager'}
    materials = [{'name': name, 'material': address} for name, address in chip_materials().items()]
    stacks[f'{prefix}ChipManager'] = {
        **player,
        'stacks': [f'#stacks/{key}' for key in stacks],
        'chipMaterials': materials,
    }
    toggles = dict(zip(('blueChip', 'greenChip', 'orangeChip', 'redChip', 'blueSkyChip', 'pinkChip'), CHIPS))
    choice = [
        solid(
            key,
            (1, 0.2, 1),
            (-4.2 + 0.72 * (i % 3), 0, -1.05 - 0.72 * (i // 3)),
            components={f'{prefix}ChipOnClick': {**manager, 'chipValue': value}, **flat_sound(CHIP_SOUND)},
            base=mesh(f'large_{name}', chip(0.45, 0.08, color, value)),
            scale=[0.72] * 3,
        )
        for i, (key, (name, value, color)) in enumerate(toggles.items())
    ]
    states = {
        **player,
        **refs('Button', 'dealButton', 'doubleDownButton', 'splitButton', 'standButton'),
        **refs('', 'clearButton', 'gameOverPanel', 'gameOverText', 'insurancePanel'),
        'chipToggle': f'#UIStates/{prefix}ChipToggle',
    }
    if prefix == PRACTICE:
        states['creditsText'] = '#creditsText/Text'
        for name, _, color in CHIPS:  # it loads them by name
            material(name, fx.rgba(color), 'Resources/Chips/Materials')
    seat = {
        **manager,
        'uiStates': f'#UIStates/{prefix}UIStates',
        'standardHand': f'#standard/{prefix}PlayerHand',
        'splitHand': f'#split/{prefix}PlayerHand',
    }
    reset = {**manager, **refs('', 'chipTray', 'playerChips', 'discardPile'), 'DELAY': 0.3}
    objects = objects_of(
        fx.node('felt', base=mesh('PracticeFelt' if prefix == PRACTICE else 'BlackjackFelt', felt)),
        camera('camera', (0, 7.6, -4.1), 57.5, WIDENS, m_FieldOfView=36.5),
        croupier((2.1, -2.6, 3.2), 2.2),
        hands,
        choice,
        fx.node(
            'shoeCard', {'Card': {}, **flat_sound(CARD_SOUND)}, base=faces[0]['Ranks'][0], at=SHOE, rotation=(0, 0, 180)
        ),
        fx.node('Player', {f'{prefix}Player': seat, **flat_sound(WIN_SOUND)}),
        fx.node(
            'UIStates', {f'{prefix}UIStates': states, f'{prefix}ChipToggle': refs(f'{prefix}ChipOnClick', *toggles)}
        ),
        fx.node('stacks', stacks, starters),
        fx.node('reset', {f'{prefix}TableResetManager': reset, **flat_sound(CARD_SOUND)}),
        fx.node(
            'game',
            {
                f'{prefix}BlackjackGame': {**manager, 'END_GAME_PAUSE': 4.5},
                'CardDeck': {},
                'QvCardContainer': {'Containers': faces},
            },
        ),
        fx.node('chipTray', at=(0, 0.1, 3)),
        fx.node('playerChips', at=(-3, 0.1, -3)),
        fx.node('discardPile', at=(-4, 0.1, 2.5)),
        world_canvas(labels),
        overlay_canvas(controls(prefix)),
    )
    managers = {'BlackJackManager': refs('', 'worldCanvas', 'overlayCanvas')}
    if prefix == PRACTICE:
        return table_scene('BlackJack', None, managers | {f'{prefix}Translations': {}}, objects, variant='Practice')
    return table_scene('BlackJack', 'BlackJackMoney', managers, objects)
