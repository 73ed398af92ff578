"""The slot games: reels, lines, pay tables tuned to one payout, and the pages that explain them."""
import colorsys
import itertools
import math
import random
from typing import NamedTuple

from slot_kit import *
from slot_popups import CHEST_HUNDREDS, WHEEL_PRIZES

# Entries on every strip
STRIP = {
    'Club': 6,
    'Diamond': 6,
    'Heart': 5,
    'Spade': 5,
    'Bell': 3,
    'Crown': 3,
    'Seven': 2,
    'Wild': 3,
    'Scatter': 1,
    'Bonus': 2,
    'FreeSpins': 2,
}
SYMBOLS = list(STRIP)
WORTH = {'Club': 1, 'Diamond': 1, 'Heart': 1.5, 'Spade': 1.5, 'Bell': 4, 'Crown': 5, 'Seven': 10}
RUN_WORTH = {2: 0.3, 3: 1, 4: 3, 5: 10}
SCATTER_WORTH = {3: 30, 4: 150, 5: 750}

# Shares of a one-chip bet. It is the best bet: scatters and jackpots ignore the lines played, bonuses the line bet.
LINE_PAYOUT = {3: 0.78, 5: 0.82}  # by the number of reels
SCATTER_PAYOUT, JACKPOT_PAYOUT, HIGHEST_PAYOUT = 0.04, 0.035, 0.98
# Growth is whole chips a spin at any bet. One percent of less than 100 is none, so only the rarest jackpot grows.
JACKPOTS, JACKPOT_GROWTH = {'Mini': 30, 'Maxi': 90, 'Mega': 1000}, 1
JACKPOT_AGE = 10_000  # spins of growth that the odds allow for
LEVEL_REWARD, LOSS_PROGRESS = 20, 0.05  # chips; percent of a level
GAP = 6
KEYS_HIGH = 4  # in a column of line buttons
TILES_AROUND = 22  # of a reel


class Game(NamedTuple):
    name: str
    rows: tuple  # of each reel
    lines: str  # the row on each reel, from the top; empty for every possible line
    style: str
    bonus: str
    win_tag: str
    level: int  # that unlocks it
    emblem: str

    @property
    def tile(self):
        return 100 if max(self.rows) <= 3 else 80

    @property
    def free_spins(self):
        return 5 if self.lines else 1  # where every line is played, three symbols win on many at once

    @property
    def win_progress(self):
        """Percent of a level for each winning line."""
        return 4 if self.lines else 1

    @property
    def window_y(self):
        return 62 if self.has_hold else 30  # its keys stand below

    @property
    def has_hold(self):
        """Such a game has no jackpots: held sevens would win them again and again."""
        return len(self.rows) == 3


LINES_4X5 = '11111 22222 00000 33333 01210 32123 12321 21012 00100 33233 11211 22122 01110 32223'
GAMES = [
    Game('3x3', (3, 3, 3), '111 000 222 012 210', 'Solid', 'ShowChestMiniGame', 'spritescale', 0, 'Bell'),
    Game('4x5', (4,) * 5, LINES_4X5, 'Gradient', 'ShowFortuneWheel', 'spriteblink', 0, 'Heart'),
    Game('1-2-3-2-1', (1, 2, 3, 2, 1), '', 'Dot', 'ShowFortuneWheel', 'spritejump', 0, 'Diamond'),
    Game('2-3-4-3-2', (2, 3, 4, 3, 2), '', 'Thin', 'ShowFortuneWheel', 'spritescale', 1, 'Spade'),
    Game('3x5', (3,) * 5, '', 'Thin', 'ShowFortuneWheel', 'spritescale', 2, 'Crown'),
]


def chance(*names):
    return sum(STRIP[name] for name in names) / sum(STRIP.values())


def pays(game):
    """By symbol and length of the run. Where three in a row are rare, two pay, too."""
    reels = len(game.rows)
    shortest = 2 if reels == 3 else 3
    table = {(name, run): WORTH[name] * RUN_WORTH[run] for name in WORTH for run in range(shortest, reels + 1)}

    def probability(name, run):
        follows = chance(name, 'Wild')
        return chance(name) * follows ** (run - 1) * (1 - follows if run < reels else 1)

    scale = LINE_PAYOUT[reels] / sum(worth * probability(*key) for key, worth in table.items())
    return {key: round(worth * scale) for key, worth in table.items()}


def strip(game, reel):
    """Both sevens fit into the window, at one stop only."""
    entries = [name for name in SYMBOLS if name != 'Seven' for _ in range(STRIP[name])]
    random.Random(f'{game.name}{reel}').shuffle(entries)
    for position in (0, max(game.rows[reel] - 1, 1)):
        entries.insert(position, 'Seven')
    return [SYMBOLS.index(name) for name in entries]


def window_odds(game, name, reels=None):
    """The chance of each number of such symbols in the window."""
    shares = {0: 1}
    for reel in range(len(game.rows)) if reels is None else reels:
        entries, before, shares = strip(game, reel), shares, {}
        for stop in range(len(entries)):
            shown = (entries * 2)[stop : stop + game.rows[reel]].count(SYMBOLS.index(name))
            for count, share in before.items():
                shares[count + shown] = shares.get(count + shown, 0) + share / len(entries)
    return shares


def scatter_pays(game):
    odds = window_odds(game, 'Scatter')
    table = {count: worth for count, worth in SCATTER_WORTH.items() if count in odds}
    scale = min(1, SCATTER_PAYOUT / sum(worth * odds[count] for count, worth in table.items()))
    return {count: round(worth * scale) for count, worth in table.items()}


def jackpots(game):
    """By name: the fewest sevens at which it stays within its share, and what it then pays for each spin."""
    odds, found, needed = window_odds(game, 'Seven'), {}, 0
    for name, start in () if game.has_hold else JACKPOTS.items():
        amount = start + JACKPOT_AGE * (start * JACKPOT_GROWTH // 100)
        payouts = {least: amount * sum(share for count, share in odds.items() if count >= least) for least in odds}
        needed = min(count for count, payout in payouts.items() if count > needed and payout <= JACKPOT_PAYOUT)
        found[name] = needed, payouts[needed]
    return found


def line_payout(game, held):
    """Chips that one line wins on average, bonus and level reward included. `held` has a symbol by reel."""

    def shows(reel, *names):
        return held[reel] in names if reel in held else chance(*names)

    reels, per_win = len(game.rows), LEVEL_REWARD * game.win_progress / 100
    bonus = (
        100 * sum(CHEST_HUNDREDS) / 2 if game.bonus == 'ShowChestMiniGame' else sum(WHEEL_PRIZES) / len(WHEEL_PRIZES)
    )
    total = (bonus + per_win) * math.prod(shows(reel, 'Bonus') for reel in range(3))
    for (name, run), pay in pays(game).items():
        ends = 1 - shows(run, name, 'Wild') if run < reels else 1
        total += (pay + per_win) * shows(0, name) * math.prod(shows(i, name, 'Wild') for i in range(1, run)) * ends
    return total


def best_payout(game, held_count=0):
    """Chips that a spin on one line wins on average, with the best symbols held on so many reels."""
    best, reels = 0, range(len(game.rows))
    for held in itertools.combinations(reels, held_count):
        choices = itertools.product(SYMBOLS, repeat=held_count)
        line = max(line_payout(game, dict(zip(held, names))) for names in choices)
        odds = window_odds(game, 'Scatter', [reel for reel in reels if reel not in held])
        scatters = sum(pay * odds.get(count - held_count, 0) for count, pay in scatter_pays(game).items())
        best = max(best, line + scatters)
    best += LEVEL_REWARD * LOSS_PROGRESS / 100 + sum(payout for _, payout in jackpots(game).values())
    return best / (1 - game.free_spins * chance('FreeSpins') ** 3)


def reel_x(game, reel):
    return (reel - (len(game.rows) - 1) / 2) * (game.tile + 34)


def drum_height(game, tiles):
    """How far above a reel's middle its surface is, so many tiles up."""
    pitch = 2 * math.pi / TILES_AROUND
    return round((game.tile + GAP) / 2 / math.tan(pitch / 2) * math.sin(tiles * pitch), 2)


def row_y(game, reel, row):
    return drum_height(game, (game.rows[reel] - 1) / 2 - row)


def window_height(game, rows):
    return 2 * drum_height(game, rows / 2) + 10


def lines(game):
    made, paths = {}, game.lines.split()
    per_side = math.ceil(len(paths) / 2)
    columns = math.ceil(per_side / KEYS_HIGH) or 1
    high = math.ceil(per_side / columns)
    for i, path in enumerate(paths):
        colour = [*(round(c, 2) for c in colorsys.hsv_to_rgb(i * 0.382 % 1, 0.75, 0.92)), 1]
        column, row = divmod(i % per_side, high)
        outwards = game.tile / 2 + 92 + (THUMB_HIGH + 4) * (columns - 1 - column)
        at = (
            (reel_x(game, 0) - outwards) * (1 if i < per_side else -1),
            ((high - 1) / 2 - row) * (THUMB_HIGH + 4),
        )
        caption = {
            f'number{i}': text((40, 32), (0, 4), str(i + 1), 20, bold=True),
            f'swatch{i}': image(place((24, 4), (0, -12)), None, colour, keep_aspect=False),
        }
        face, fields = key(f'lineButton{i}', place((THUMB_HIGH, THUMB_HIGH), at), caption)
        points = [[reel_x(game, reel), row_y(game, reel, int(row))] for reel, row in enumerate(path)]
        edge = points[-1][0] + game.tile / 2 + 30
        handles = [[-edge, points[0][1]], *points, [edge, points[-1][1]]]
        line = {
            'number': i + 1,
            'lineInfoColor': colour,
            'rayCasters': [ref(f'cell{reel}_{row}', 'RayCaster') for reel, row in enumerate(path)],
        }
        made[f'line{i}'] = own(
            node(place((0, 0)), {f'lineButton{i}': own(face, LineButtonBehavior=fields)}),
            LineBehavior=line,
            LineCreator={'handlesPositions': handles},
        )
    renderer = {
        'Solid': {'SolidLineRenderer': {'width': 5, 'addLineRenderer': True}},
        'Thin': {'SolidLineRenderer': {'width': 3}},
        'Dot': {'DotLineRenderer': {'width': 8, 'dotSprite': sprite('ui/Dot')}},
        'Gradient': {
            'GradientLineRenderer': {
                'width': 4,
                'dotTexture': sprite('ui/Dot'),
                'gradient': [[0, 1, 1, 1], [1, 0.7, 0.6, 0.6]],
            }
        },
    }[game.style]
    fields = {
        'createAllPossibleLines': not paths,
        'slotLineRendererBlueprint': part(f'{game.style}Line', own(node(place((0, 0))), **renderer)),
        'winTextBlueprint': part('WinText', text((200, 70), (0, 0), font=56, color=WHITE, bold=True, shadow=1)),
    }
    return own(node(place((0, 0), (0, game.window_y)), made), LinesController=fields)


def reel(game, number):
    rows = range(game.rows[number])
    cells = {
        f'cell{number}_{row}': own(node(place((0, 0), (0, row_y(game, number, row)))), RayCaster={}) for row in rows
    }
    fields = {
        'symbOrder': strip(game, number),
        'rayCasters': [ref(cell, 'RayCaster') for cell in cells],
        'addRotateTime': 0.25 * number,
        'spinSpeedMultiplier': 1,
        'randomStartPosition': True,
        'tileSizeY': game.tile,
        'gapY': GAP,
        'baseLink': len(rows) == 1,
    }
    return own(node(reel_rect(game, number), cells, RectMask={}), SlotGroupBehavior=fields)


def reel_rect(game, number):
    return place((game.tile + 26, window_height(game, game.rows[number])), (reel_x(game, number), game.window_y))


def hold_row(game):
    """Holding costs a little more than holding the best symbols is worth."""
    keys = {}
    for i in range(len(game.rows)):
        caption = {f'holdCaption{i}': text((96, 32), (0, 1), 82002, 20, bold=True)}
        face, fields = key(f'hold{i}', place((116, THUMB_HIGH), (reel_x(game, i), -164)), caption, canFixed=True)
        keys[f'hold{i}'] = own(face, SceneButton=fields)
    fields = {'holdButtons': [ref(name, 'SceneButton') for name in keys], 'm_MultiplierTexts': ['#holdCost/Text']}
    for held in (1, 2):
        fields[f'betMultiplier_{held}'] = math.ceil(best_payout(game, held) / HIGHEST_PAYOUT)
    cost = text((80, 40), (reel_x(game, len(game.rows)) - 30, -164), 'x1', color=AMBER, bold=True)
    return own(node(place((0, 0)), {**keys, 'holdCost': cost}), HoldFeature=fields)


def cabinet_lamps(game, width, height):
    count = int(width // 34)
    xs = [(i / (count - 1) - 0.5) * (width - 24) for i in range(count)]
    edge = height / 2 - 12
    ring = [(x, game.window_y + edge) for x in xs] + [(-x, game.window_y - edge) for x in xs]
    return lamps('lamp', ring)


def jackpot_display():
    plates = {}
    for i, name in enumerate(JACKPOTS):
        captions = {
            f'{name}Title': named(f'Text{name}JackpotCaption', text((200, 22), (0, 13), font=16, color=QUIET)),
            f'{name}Amount': text((200, 30), (0, -10), color=AMBER, bold=True),
        }
        captions = {f'{name}Light': card(place(inset=(2, 2)), color=CABINET, active=False), **captions}
        plates[name] = card(place((214, 54), ((i - 1) * 224, 251)), captions, INK)
    fields = {
        'jackPotTitle': [f'#{name}Title/Text' for name in JACKPOTS],
        'jackPotAmount': [f'#{name}Amount/Text' for name in JACKPOTS],
        'winRenderers': [f'#{name}Light/Image' for name in JACKPOTS],
        'lamps': [ref('lamps', 'LampsController')],
        'coinsFountains': [ref('leftCoins', 'CoinProcAnim'), ref('rightCoins', 'CoinProcAnim')],
    }
    extras = {'leftCoins': fountain((-420, 60)), 'rightCoins': fountain((420, 60))}
    return own(node(place((0, 0)), {**plates, **extras}), JackPotController=fields, SuitSlotPopUpLocalization={})


def win_popup(name, caption):
    children = {
        'title': heading(caption),
        'chip': image(place((72, 72), (0, 8)), CHIP),
        'amount': text((480, 70), (0, -72), font=56, bold=True),
    }
    return popup(
        name, (540, 260), children, dim=0, WarningMessController={'message': '#amount/Text', 'openClip': sound('bonus')}
    )


def controls(game):
    fields = {'saveData': True, 'defAutoSpins': 10, 'maxAutoSpins': 100}
    fields |= {f'{name.lower()}Start': start for name, start in JACKPOTS.items()}
    if game.has_hold:
        fields['hold'] = ref('hold', 'HoldFeature')
        return own(node(place((0, 0)), {'hold': hold_row(game)}), SlotControls=fields)
    fields['jackPotController'] = ref('jackpots', 'JackPotController')
    for name in JACKPOTS:
        effect = own(node(place((0, 0))), JackPotWin={'m_Type': name, 'coinsClip': 'Assets/sounds/coin.ogg'})
        fields[f'{name.lower()}JackPotWinBlueprint'] = part(f'{name}JackpotEffect', effect)
        fields[f'{name.lower()}JackPotWinPuBlueprint'] = win_popup(f'{name}Jackpot', f'Text{name}JackpotCaption')
    return own(node(place((0, 0))), SlotControls=fields)


def tile(game):
    """The wide games bend their symbols more than the drum alone does."""
    if len(game.rows) == 3:
        return part('Tile', own(image(place((100, 100))), SlotSymbol={}))
    return part('BentTile', own(image(place((100, 100))), IconSpriteDeformerMesh={'effect': 400}, SlotSymbol={}))


def sparkles():
    fields = {'m_Rate': 9, 'm_Size': 26, 'm_Speed': 90, 'm_Seconds': 0.8, 'm_IsEmitting': True}
    return part('WinSparkles', node(place((0, 0)), GuiParticles={'m_Sprite': sprite(picture('Scatter')), **fields}))


def wild_win():
    """Whatever the other symbols of a game do, the wild shines."""
    pulse = {
        'm_Target': '#rays/RectTransform',
        'm_Scale': 1.25,
        'm_Alpha': 0.4,
        'm_Duration': 0.35,
        'm_Ease': 'InOutSine',
    }
    layers = {'rays': image(place(inset=(-14, -14)), picture('Rays')), 'symbol': image(place())}
    fields = {'winTag': ' '.join(sorted({game.win_tag for game in GAMES})), 'SymbolSprite': '#symbol/Image'}
    root = node(place(), layers, PanelAnimator={'m_Motions': [[], [pulse], []]})
    return part('WinWild', own(root, WinSpriteSeqAnimBehavior=fields))


def rules(game):
    def run(name, length, **prize):
        return {'line': [SYMBOLS.index(name)] * length, **prize}

    def animation(kind, tag):
        return part(f'Win{kind}', own(image(place(), hit=False), **{f'Win{kind}Behavior': {'winTag': tag}}))

    assert best_payout(game) <= HIGHEST_PAYOUT, f'{game.name} pays back {best_payout(game):.1%} of a one-chip bet'
    return {
        'slotIcons': [
            {
                'name': name,
                'iconSprite': sprite(picture(name)),
                'iconBlur': sprite(picture(f'{name}Blur')),
                'useWildSubstitute': name in WORTH,
                **({'privateWinBehaviors': [wild_win()]} if name == 'Wild' else {}),
            }
            for name in SYMBOLS
        ],
        'payTable': [run(*key, pay=pay) for key, pay in pays(game).items()]
        + [run('Bonus', 3, LineEvent=[game.bonus]), run('FreeSpins', 3, freeSpins=game.free_spins)],
        'scatterPayTable': [{'scattersCount': count, 'pay': pay} for count, pay in scatter_pays(game).items()],
        'wild_id': SYMBOLS.index('Wild'),
        'scatter_id': SYMBOLS.index('Scatter'),
        'jp_symbol_id': SYMBOLS.index('Seven'),
        'useWild': True,
        'useScatter': True,
        **{f'use{name}JacPot': True for name in jackpots(game)},
        **{f'{name.lower()}JackPotCount': count for name, (count, _) in jackpots(game).items()},
        'jackPotIncType': 'Percent',
        'jackPotIncValue': JACKPOT_GROWTH,
        'useLineBetFreeSpinMultiplier': False,
        'useLineBetProgressMultiplier': False,
        'loseSpinLevelProgress': LOSS_PROGRESS,
        'winSpinLevelProgress': game.win_progress,
        'slotGroupsBeh': [ref(f'reel{i}', 'SlotGroupBehavior') for i in range(len(game.rows))],
        'tileBlueprint': tile(game),
        'slotTilesCount': TILES_AROUND,
        'particlesStars': sparkles(),
        'winSymbolBehaviors': [
            animation('SpriteScale', 'spritescale'),
            animation('SpriteBlink', 'spriteblink'),
            animation('Jump', 'spritejump'),
        ],
        'BigWinBlueprint': win_popup('BigWin', 'TextBIGWINCaption'),
        'topJumpTarget': '#jumpTop',
        'bottomJumpTarget': '#jumpBottom',
        'mainRotateTime': 1.5,
        'mainRotateType': 'OutSine',
        'inRotType': 'OutSine',
        'outRotType': 'InOutSine',
        'inRotAngle': 4,
        'outRotAngle': 3,
    }


def machine(game):
    reels = range(len(game.rows))
    width, height = -2 * reel_x(game, 0) + game.tile + 70, window_height(game, max(game.rows)) + 48
    children = {
        'rim': card(place((width + 8, height + 8), (0, game.window_y)), color=AMBER),
        'cabinet': card(place((width, height), (0, game.window_y)), color=CABINET),
        **{f'drum{i}': card(reel_rect(game, i), color=REEL) for i in reels},
        'lines': lines(game),
        **{f'reel{i}': reel(game, i) for i in reels},
        **{
            f'shade{i}': image(reel_rect(game, i), picture('DrumShade'), keep_aspect=False)
            for i in reels
            if game.rows[i] > 1
        },
        'controls': controls(game),
        'lamps': cabinet_lamps(game, width, height),
        **({} if game.has_hold else {'jackpots': jackpot_display()}),
        'jumpTop': node(place((0, 0), (0, 230))),
        'jumpBottom': node(place((0, 0), (0, -230))),
    }
    show = {'linesController': ref('lines', 'LinesController'), 'winTag': game.win_tag, 'lineWinShowTime': 3}
    return part(
        f'games/Game{game.name}',
        own(
            node(place((0, 0)), children),
            SlotController=rules(game),
            WinController=show,
            StartSound={'startClip': sound('win'), 'delay': 0.1},
        ),
    )


def pay_page(game, names, caption):
    page = {f'{caption}Title': heading(caption)}
    for i, name in enumerate(names):
        x = (i - (len(names) - 1) / 2) * 200
        rows = '\n'.join(f'{run} ×  {pay}' for (symbol, run), pay in pays(game).items() if symbol == name)
        page[f'{name}Icon'] = image(place((120, 120), (x, 70)), picture(name))
        page[f'{name}Pays'] = text((180, 130), (x, -70), rows, 28)
    return page


def line_picture():
    packed = {'m_Spacing': 2, 'm_Alignment': 'MiddleCenter'}
    packed |= dict.fromkeys(('m_ControlsWidth', 'm_ControlsHeight', 'm_ExpandsWidth', 'm_ExpandsHeight'), False)
    fields = {
        'imagePanel': part('PayLineCell', image(place((18, 18)))),
        'Line': part('PayLineRow', node(place((140, 18)), HorizontalLayoutGroup=packed)),
    }
    return part('PayLinePicture', own(node(place((140, 100)), VerticalLayoutGroup=packed), PayLineHelper=fields))


def info(game):
    scatters = '   '.join(f'{count} × {pay}' for count, pay in scatter_pays(game).items())
    bonus = {'3x3': 'TextMajorSymbol3x3Bonus', '4x5': 'TextMajorSymbol4x5Bonus'}.get(game.name, 'TextMajorSymbolBonus')
    specials = [
        ('Wild', 'TextMajorSymbolWild', ''),
        ('Scatter', 'TextMajorSymbolScatter', scatters),
        ('Bonus', bonus, ''),
        ('FreeSpins', 'TextMajorSymbolBonusFreeSpins', f'+{game.free_spins}'),
    ]
    if not game.has_hold:
        specials.append(('Seven', 82003, ' / '.join(str(count) for count, _ in jackpots(game).values())))
    first = {}
    if game.name != '4x5':
        first['rule'] = named(
            'Text3x5AllRule' if game.name == '3x5' else f'Text{game.name}Rule', text((720, 70), (0, 212), color=AMBER)
        )
    for i, (name, caption, numbers) in enumerate(specials):
        y = 135 - 72 * i
        first[f'{name}Mark'] = image(place((64, 64), (-380, y)), picture(name))
        rect = place((460, 64), (-100, y))
        first[f'{name}Rule'] = (
            label(rect, caption, 22) if isinstance(caption, int) else named(caption, label(rect, '', 22))
        )
        first[f'{name}Numbers'] = text((280, 40), (280, y), numbers, 22, color=AMBER)
    pages = [
        first,
        pay_page(game, SYMBOLS[:4], 'TextMinorSymbolsCaption'),
        pay_page(game, SYMBOLS[4:7], 'TextMajorSymbolsCaption'),
    ]
    fields = {}
    if game.lines:
        grid = node(
            place((760, 300), (0, 10)),
            GridLayoutGroup={'m_CellSize': [140, 100], 'm_Columns': 5, 'm_Alignment': 'MiddleCenter'},
        )
        pages.append({'linesTitle': heading('TextPayLinesCaption'), 'grid': grid})
        fields = {'createPayLinesAuto': True, 'payLinesGridParent': '#grid', 'payLineHelperBlueprint': line_picture()}
    tabs = {f'page{i}': node(place(), page) for i, page in enumerate(pages)}
    arrows = {
        name: push_icon(
            name, place((96, 76), (x, 48), 'bottom'), icon, ref('', 'PayTableController') + f'.{name}Tab_Click'
        )
        for name, x, icon in (('Next', 60, 'ui/Next'), ('Prev', -60, 'ui/Back'))
    }
    fields['tabs'] = [f'#{name}' for name in tabs]
    return popup(
        f'Info{game.name}',
        (920, 560),
        {**tabs, **arrows},
        has_close=True,
        options=slides('MiddleTopOut'),
        PayTableController=fields,
    )
