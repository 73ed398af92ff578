"""The suit symbols and the sound effects of the dancing game."""
import sys
from pathlib import Path

import numpy as np

import sounds
from goods import circle, polygon, rimmed, save_icons, solid, union
from sounds import bell, fall, mix, times, tone

OUTPUT = 'dancing/pictures'
# By effect: the notes of an arpeggio, in semitones above A
JINGLES = {
    'accept': [19],
    'star': [12],
    'combo': [3, 7, 10, 15],
    'announce': [10, 15, 22],
    'win': [3, 7, 10, 15, 10, 15, 19, 22],
    'game_over': [-2, -3, -4, -9],
    'ready': [3, 3, 3, 15],
}


def pictures():
    stem = polygon((0, -2), (9, -26), (-9, -26))
    suits = {
        'Spades': (
            union(circle(-11, -5, 12), circle(11, -5, 12), polygon((0, 27), (20, 3), (0, -6), (-20, 3)), stem),
            'sky',
        ),
        'Hearts': (
            union(circle(-12, 10, 14), circle(12, 10, 14), polygon((0, 10), (22, 0), (0, -25), (-22, 0))),
            'coral',
        ),
        'Diamonds': (polygon((0, 28), (22, 0), (0, -28), (-22, 0)), 'amber'),
        'Clubs': (union(circle(0, 14, 12), circle(-13, -4, 12), circle(13, -4, 12), circle(0, 2, 7), stem), 'acid'),
    }
    for name, (shape, colour) in suits.items():
        yield name, rimmed(shape, solid(shape, colour))


def jingle(notes, step=0.1):
    samples = np.zeros(int((len(notes) * step + 0.5) * sounds.RATE))
    for i, note in enumerate(notes):
        mix(samples, bell(times(0.45), 440 * 2 ** (note / 12), 0.4), i * step)
    return samples


def main(out):
    save_icons(OUTPUT, pictures())
    folder = out.parent / 'sounds'
    folder.mkdir(exist_ok=True)
    effects = {name: jingle(notes) for name, notes in JINGLES.items()}
    effects['fail'] = np.sign(tone(times(0.3), 170, 90)) * fall(times(0.3), 0.25)
    for name, samples in effects.items():
        sounds.write(str(folder / f'{name}.ogg'), samples / np.abs(samples).max() * 0.3)


if __name__ == '__main__':
    main(Path(sys.argv[1]))
