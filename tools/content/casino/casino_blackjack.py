"""The blackjack table."""
from casino_frame import *
from casino_models import (
    CHIPS,
    FELT,
    RANKS,
    SUITS,
    card as card_shape,
    chip,
    chip_materials,
    disc,
    flat,
    lettering,
    mesh,
    table,
)
from shapes import box

SHOE, DEALER, STANDARD, SPLIT = (3.4, 0.25, 1.7), (-0.4, 1.45), (-0.4, -0.25), (2.1, -0.25)
CARD_SOUND = 'Assets/casino/card.ogg'


def on_felt(x, z):
    return (x * CANVAS_UNITS, z * CANVAS_UNITS)


def hand(key, component, at, labels):
    """Adds its labels to `labels`."""
    x, z = at
    labels[f'{key}Panel'] = card(
        place((52, 42), on_felt(x - 0.7, z)), {f'{key}Score': centred((50, 40), (0, 0), '', 30, bold=True)}
    )
    fields = {
        'cardBlueprint': '#shoeCard',
        'cardContainer': '#game/QvCardContainer',
        'startCard': f'#{key}Start',
        'scoreOutput': f'#{key}Score',
        'scorePanel': f'#{key}Panel',
        'cardXShift': -0.34,
        'cardZShift': 0,
        'm_CardLift': 0.008,
    }
    if component == 'QvPlayerHand':
        labels[f'{key}Banner'] = card(
            place((190, 38), on_felt(x + 0.2, z + 0.74)),
            {f'{key}Outcome': centred((180, 36), (0, 0), '', 26, color=AMBER, bold=True)},
        )
        labels[f'{key}Arrow'] = image(place((36, 36), on_felt(x - 0.7, z + 0.42)), 'ui/Down', AMBER)
        fields |= {'splitArrow': f'#{key}Arrow', 'outcomeText': f'#{key}Outcome', 'outcomePanel': f'#{key}Banner'}
    return fx.node(key, {component: fields}, fx.node(f'{key}Start', at=(x, 0.02, z)))


def controls():
    def action(x, call, primary=False):
        return button(place((170, 60), (x, 48), 'bottom'), '', primary, 24, Button=calls(call))

    game = '#game/QvBlackjackGame'
    answers = {
        f'{answer}Button': button(place((170, 56), (x, -36)), Button=calls(f'{game}.Insurance{answer}'))
        for answer, x in (('Yes', -95), ('No', 95))
    }
    return {
        'splitButton': action(0, f'{game}.Split'),
        'doubleDownButton': action(180, f'{game}.DoubleDown'),
        'standButton': action(360, f'{game}.Stand'),
        'clearButton': action(360, '#stacks/QvChipManager.ClearBet'),
        'dealButton': action(540, f'{game}.Deal', True),
        'gameOverPanel': card(
            place((380, 62), (0, -44), 'top'),
            {'gameOverText': centred((360, 56), (0, 0), '', 34, color=AMBER, bold=True)},
        ),
        'insurancePanel': card(
            place((400, 160), (-400, 40)), {'question': centred((380, 56), (0, 36)), **answers}, color=CARD
        ),
    }


def write():
    felt = table(9.4, 5).add(box((0.95, 0.2, 1.2), (SHOE[0], 0, SHOE[2]), 'bark'))
    lettering(felt, 'BLACKJACK', (-2.7, 0.004, 1.5), 0.3, 'sand')
    lettering(felt, '3 TO 2', (-2.7, 0.004, 1.05), 0.2, 'sand')
    faces = [
        {'Suit': suit, 'Ranks': [mesh(name + suit.lower(), card_shape(rank, suit)) for name, rank in RANKS.items()]}
        for suit in SUITS
    ]
    labels, stacks, starters, plain = {}, {}, [], mesh('StackChip', chip(0.22, 0.028))
    hands = [
        hand('Dealer', 'QvDealer', DEALER, labels),
        hand('standard', 'QvPlayerHand', STANDARD, labels),
        hand('split', 'QvPlayerHand', SPLIT, labels),
    ]
    player = {'player': '#Player/QvPlayer'}
    for is_split, (x, _), text in ((False, STANDARD, 'QvTotalBetText'), (True, SPLIT, 'QvSplitBetText')):
        flat(flat(felt, disc(x, -1.25, 0.34, 24), 0.002, 'sand'), disc(x, -1.25, 0.31, 24), 0.004, FELT)
        labels[text] = centred((90, 40), on_felt(x - 0.8, -1.25), '', 30, bold=True, **{text: player})
        for is_doubled in (False, True):
            number = len(stacks) + 1
            starters.append(fx.node(f'starter{number}', base=plain, at=(x + 0.6 * is_doubled, 0.01, -1.25)))
            stacks['QvChipStack' + (f' {number}' if number > 1 else '')] = {
                **player,
                'starterChip': f'#starter{number}',
                'IsDoubleDownStack': is_doubled,
                'isSplitBetStack': is_split,
            }
    manager = {'chipManager': '#stacks/QvChipManager'}
    materials = [{'name': name, 'material': address} for name, address in chip_materials().items()]
    stacks['QvChipManager'] = {**player, 'stacks': [f'#stacks/{key}' for key in stacks], 'chipMaterials': materials}
    toggles = dict(zip(('blueChip', 'greenChip', 'orangeChip', 'redChip', 'blueSkyChip', 'pinkChip'), CHIPS))
    choice = [
        solid(
            key,
            (1, 0.2, 1),
            (-3.7 + 0.68 * (i % 3), 0, -1.15 - 0.68 * (i // 3)),
            components={'QvChipOnClick': {**manager, 'chipValue': value}, **flat_sound(CHIP_SOUND)},
            base=mesh(f'large_{name}', chip(0.45, 0.08, color, value)),
            scale=[0.65] * 3,
        )
        for i, (key, (name, value, color)) in enumerate(toggles.items())
    ]
    states = {
        **player,
        **refs('Button', 'dealButton', 'doubleDownButton', 'splitButton', 'standButton'),
        **refs('', 'clearButton', 'gameOverPanel', 'gameOverText', 'insurancePanel'),
        'chipToggle': '#UIStates/QvChipToggle',
    }
    seat = {
        **manager,
        'uiStates': '#UIStates/QvUIStates',
        'standardHand': '#standard/QvPlayerHand',
        'splitHand': '#split/QvPlayerHand',
    }
    reset = {**manager, **refs('', 'chipTray', 'playerChips', 'discardPile'), 'DELAY': 0.3}
    objects = objects_of(
        fx.node('felt', base=mesh('BlackjackFelt', felt)),
        camera('camera', (0, 7.2, -2.6), 72),
        hands,
        choice,
        fx.node(
            'shoeCard', {'Card': {}, **flat_sound(CARD_SOUND)}, base=faces[0]['Ranks'][0], at=SHOE, rotation=(0, 0, 180)
        ),
        fx.node('Player', {'QvPlayer': seat, **flat_sound(WIN_SOUND)}),
        fx.node('UIStates', {'QvUIStates': states, 'QvChipToggle': refs('QvChipOnClick', *toggles)}),
        fx.node('stacks', stacks, starters),
        fx.node('reset', {'QvTableResetManager': reset, **flat_sound(CARD_SOUND)}),
        fx.node('game', {'QvBlackjackGame': manager, 'CardDeck': {}, 'QvCardContainer': {'Containers': faces}}),
        fx.node('chipTray', at=(0, 0.1, 3)),
        fx.node('playerChips', at=(-3, 0.1, -3)),
        fx.node('discardPile', at=(-4, 0.1, 2.5)),
        world_canvas(labels),
        overlay_canvas(controls()),
    )
    return table_scene(
        'BlackJack', 'BlackJackMoney', {'BlackJackManager': refs('', 'worldCanvas', 'overlayCanvas')}, objects
    )
