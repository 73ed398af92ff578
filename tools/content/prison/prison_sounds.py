"""The fight club's announcer, crowd and gates."""
import sys
import zlib
from pathlib import Path

import numpy as np

from sounds import RATE, bell, fall, finished, mix, noise, room, times, write
from voices import voice

OUTPUT = 'prison/sounds'
# The announcer shouts without words: the vowels of each call, and how far his pitch rises along it
CALLS = {
    'ready': ('a u e i', 1.4),
    'player_1': ('i e o a e o', 1.3),
    'player_2': ('e a o u a', 1.4),
    'enemy_1': ('a i e a o', 0.85),
    'enemy_2': ('o e i o', 0.8),
    'success_1': ('o a', 1.5),
    'success_2': ('a e i', 1.4),
    'fail_1': ('u o', 0.7),
    'fail_2': ('a u', 0.65),
    'won': ('i a e i a', 1.6),
    'lost': ('i i o u', 0.6),
}


def call(rng, vowels, rise):
    vowels = vowels.split()
    out = np.zeros(int((0.2 * len(vowels) + 1.1) * RATE))
    for i, vowel in enumerate(vowels):
        pitch = 165 * rise ** (i / len(vowels))
        seconds = 0.55 if i == len(vowels) - 1 else 0.18
        loudness = [(0, 0.05), (0.2, 1), (0.75, 0.9), (1, 0)]
        said = voice(
            rng, seconds, [(0, pitch), (1, pitch * rise**0.3)], [(0, vowel), (1, vowel)], loudness, 0.95, 0.3
        )
        mix(out, said / np.abs(said).max(), 0.2 * i)
    return room(out, rng, 0.5, 0.3)


def crowd(rng):
    out = noise(8 * RATE, rng, 250, 1800, -2)
    out *= 0.5 / np.abs(out).max()
    for _ in range(36):
        pitch, vowel = rng.uniform(130, 260), rng.choice(['a', 'e', 'o'])
        loudness = [(0, 0), (0.3, 1), (1, 0)]
        cry = voice(
            rng, rng.uniform(0.5, 1.1), [(0, pitch), (1, pitch * 1.2)], [(0, 'e'), (1, vowel)], loudness, 1, 0.3
        )
        mix(out, cry / np.abs(cry).max(), rng.uniform(0, 8), rng.uniform(0.08, 0.2))
    return out


def gong(rng):
    out = np.zeros(int(1.6 * RATE))
    for at in 0, 0.25:
        mix(out, bell(times(1.3), 1180, 1.3, 0.8), at)
    return out


def gate(rng, low):
    t = times(0.7)
    return (
        noise(len(t), rng, low, 2600, -2) * (1 + 0.6 * np.sin(2 * np.pi * 26 * t)) * fall(t, 1.2, 0.05) * (1 - t / 0.7)
    )


def main(out):
    makers = {name: lambda rng, shape=shape: call(rng, *shape) for name, shape in CALLS.items()}
    makers |= {f'crowd_{i}': crowd for i in (1, 2, 3)}
    makers |= {'fight': gong, 'gate_opens': lambda rng: gate(rng, 300), 'gate_closes': lambda rng: gate(rng, 120)}
    for name, make in makers.items():
        rng = np.random.default_rng(zlib.crc32(name.encode()))
        is_crowd = name.startswith('crowd')
        write(str(out / f'{name}.ogg'), finished(make(rng), rng, loud=-27 if is_crowd else -20, loop=is_crowd))


if __name__ == '__main__':
    main(Path(sys.argv[1]))
