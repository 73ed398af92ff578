"""Meshes, materials and sounds of the casino."""
import math
from pathlib import Path

import numpy as np

import fx
import sounds
from shapes import box, lathe, turn
from sounds import bell, fall, noise, times
from world import signs
from world.meshes import WorldGlb, add_face, new_shape, triangles

# Name, value, colour
CHIPS = [
    ('bluechip', 1, 'blue'),
    ('greenchip', 5, 'leaf'),
    ('orangechip', 10, 'amber'),
    ('redchip', 25, 'red'),
    ('blueskychip', 50, 'sky'),
    ('pinkchip', 100, 'violet'),
]
RED_NUMBERS = {1, 3, 5, 7, 9, 12, 14, 16, 18, 19, 21, 23, 25, 27, 30, 32, 34, 36}
AMERICAN = '14 2 0 28 9 26 30 11 7 20 32 17 5 22 34 15 3 24 36 13 1 00 27 10 25 29 12 8 19 31 18 6 21 33 16 4 23 35'
EUROPEAN = '0 32 15 19 4 21 2 25 17 34 6 27 13 36 11 30 8 23 10 5 24 16 33 1 20 14 31 9 22 18 29 7 28 12 35 3 26'
# By kind of wheel: the pockets' numbers, and the angles in degrees at which the wheel's code puts their detectors
POCKETS = {
    'American': [(number, (i - 0.4) * 360 / 38) for i, number in enumerate(AMERICAN.split())],
    'European': [(number, i * 360 // 37) for i, number in enumerate(EUROPEAN.split())],
}
SUITS = ['Hearts', 'Diamonds', 'Spades', 'Clubs']
RANKS = dict(
    zip(
        'ace two three four five six seven eight nine ten jack queen king'.split(), 'A 2 3 4 5 6 7 8 9 10 J Q K'.split()
    )
)
UP, FELT = (0, 1, 0), 'moss*0.6'
MESHES = {}


def mesh(name, shape):
    MESHES[name] = shape
    return f'Assets/casino/casino.glb#{name}'


def card_mesh(name, shape):
    glb = WorldGlb()
    glb.node(name, shape=shape)
    path = Path(fx.CONTENT) / f'Resources/Cards/{name}.glb'
    path.parent.mkdir(exist_ok=True)
    glb.save(path)
    return f'Assets/Resources/Cards/{name}.glb'


def flat(shape, outline, y, color, facing=UP):
    return add_face(shape, [(x, y, z) for x, z in outline], color, facing=facing)


def rectangle(x, z, width, depth):
    return [(x + i * width / 2, z + j * depth / 2) for i, j in ((-1, -1), (1, -1), (1, 1), (-1, 1))]


def disc(x, z, radius, sides=14):
    return [(x + radius * math.sin(a), z + radius * math.cos(a)) for a in np.linspace(0, 2 * math.pi, sides, False)]


def lettering(shape, text, at, height, color='white'):
    """Lies flat around `at`, and reads along +x."""
    outline, width = signs.lettering(text)
    unit = height / (signs.CAP_HEIGHT + signs.STROKE)
    for corners in triangles(outline):
        place = [(at[0] + (x - width / 2) * unit, at[2] + (y - signs.CAP_HEIGHT / 2) * unit) for x, y in corners]
        flat(shape, place, at[1], color)
    return shape


def reminder(shape, at, height, *lines):
    """Chips are good at one kind of table alone."""
    for i, line in enumerate(lines):
        lettering(shape, line, (at[0], at[1], at[2] - 1.5 * height * i), height, 'sand')
    return shape


def chip(radius, height, color='white', value=None):
    """A white one takes its colour from its material."""
    shape = lathe([(radius, 0), (radius, height)], 16, f'{color}*0.7')
    for angle in range(0, 360, 60):
        shape.add(
            box((radius * 0.35, height * 1.08, radius * 0.22), (0, 0, radius * 0.88), 'white'), rotate=turn(y=angle)
        )
    flat(shape, disc(0, 0, radius * 0.68), height * 1.06, 'white')
    return lettering(shape, str(value), (0, height * 1.2, 0), radius * 0.52, 'ink') if value else shape


def material(name, color, folder='casino', **more):
    return fx.write(f'{folder}/{name}.material', '', {'shader': 'World', 'values': {'_Color': color}, **more})


def chip_materials():
    return {name: material(name, fx.rgba(color)) for name, _, color in CHIPS}


def table(width, depth):
    """Felt at height 0 with a wooden rail, over a dark floor."""
    shape = box((width, 0.2, depth), (0, -0.2, 0), FELT)
    shape.add(box((width * 1.05, 0.2, depth + width * 0.05), (0, -0.25, 0), 'bark'))
    return shape.add(box((width * 4, 0.1, width * 4), (0, -1, 0), 'plum*0.25'))


def card(rank, suit):
    shape, color = new_shape(), 'red' if suit in SUITS[:2] else 'ink'
    flat(shape, rectangle(0, 0, 0.72, 1), 0.002, 'slate')
    flat(shape, rectangle(0, 0, 0.7, 0.98), 0.004, 'white')
    flat(shape, rectangle(0, 0, 0.72, 1), -0.002, 'white', (0, -1, 0))
    flat(shape, rectangle(0, 0, 0.62, 0.9), -0.004, 'navy', (0, -1, 0))
    lettering(shape, rank, (-0.18, 0.006, 0.34), 0.18, color)
    stem = [(0, 0), (0.4, -1), (-0.4, -1)]
    pip = {
        'Hearts': [disc(-0.45, 0.4, 0.52), disc(0.45, 0.4, 0.52), [(-0.88, 0.1), (0, 0.4), (0.88, 0.1), (0, -1)]],
        'Diamonds': [[(0, 1), (0.75, 0), (0, -1), (-0.75, 0)]],
        'Spades': [
            disc(-0.45, -0.2, 0.47),
            disc(0.45, -0.2, 0.47),
            [(-0.82, 0.08), (0, -0.3), (0.82, 0.08), (0, 1)],
            stem,
        ],
        'Clubs': [disc(-0.48, -0.15, 0.45), disc(0.48, -0.15, 0.45), disc(0, 0.52, 0.45), disc(0, 0, 0.3), stem],
    }[suit]
    for x, z, size in ((-0.18, 0.1, 0.1), (0.08, -0.22, 0.2)):
        for outline in pip:
            flat(shape, [(x + size * u, z + size * v) for u, v in outline], 0.006, color)
    return shape


def number_color(text):
    return 'leaf*0.7' if int(text) == 0 else 'red' if int(text) in RED_NUMBERS else 'ink'


def fret_angles(kind):
    angles = [angle for _, angle in POCKETS[kind]]
    return [(a + b) / 2 for a, b in zip(angles, angles[1:] + [angles[0] + 360])]


def rotor(kind):
    shape = lathe([(1.18, 0), (0.95, 0.19), (0.5, 0.42), (0.12, 0.5), (0.08, 0.8), (0.16, 0.86)], 24, 'wood')
    shape.add(lathe([(1.47, 0.1), (1.47, 0)], 36, 'bark', caps=(False, False)))  # the pockets' outer wall
    for (number, angle), fret in zip(POCKETS[kind], fret_angles(kind)):
        pocket = flat(
            new_shape(), [(-0.09, 1.1), (0.09, 1.1), (0.12, 1.46), (-0.12, 1.46)], 0.002, number_color(number)
        )
        flat(pocket, [(-0.12, 1.46), (0.12, 1.46), (0.143, 1.73), (-0.143, 1.73)], 0.1, number_color(number))
        lettering(pocket, number, (0, 0.105, 1.6), 0.12)
        shape.add(pocket, rotate=turn(y=angle))
        shape.add(box((0.025, 0.09, 0.32), (0, 0, 1.3), 'amber'), rotate=turn(y=fret))
    return shape


def bowl():
    profile = [(2.45, 0), (2.45, 0.5), (2.2, 0.5), (2.2, 0.3, 'wood'), (1.72, 0.09)]
    return lathe(profile, 48, 'bark', caps=(False, False))


def write_sounds():
    rng, short, long = np.random.default_rng(3), times(0.2), times(1.2)
    click = noise(len(short), rng, 2000, 7000) * fall(short, 0.04) + 0.4 * bell(short, 2600, 0.06)
    rolling = times(8)
    clips = {
        'Resources/Roulette/chip': click,
        'Resources/Roulette/press_but': bell(short, 700, 0.1),
        'Resources/Roulette/collect': np.tile(click[: len(click) // 3], 6),
        'Resources/Roulette/wheel_sound': noise(len(rolling), rng, 300, 2500) * (1.4 + np.sin(9 * rolling)),
        'Resources/Roulette/win': np.concatenate(
            [bell(short, f, 0.2) for f in (523, 659, 784)] + [bell(long, 1047, 1)]
        ),
        'casino/card': noise(len(short), rng, 1200, 6000) * fall(short, 0.15, 0.04),
        'casino/hooves': np.tile(noise(len(short), rng, 80, 700) * fall(short, 0.08), 5),
        'casino/knocks': np.concatenate([sounds.knock(short, rng, 300, 0.12), sounds.knock(long, rng, 260, 0.16)]),
    }
    for name, samples in clips.items():
        path = Path(fx.CONTENT) / f'{name}.ogg'
        path.parent.mkdir(exist_ok=True)
        sounds.write(str(path), samples / np.abs(samples).max() * 0.4)


def write_meshes(out):
    glb = WorldGlb()
    for name, shape in MESHES.items():
        glb.node(name, shape=shape)
    glb.save(out / 'casino.glb')
