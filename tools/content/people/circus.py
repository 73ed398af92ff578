"""The clown car's tunes and noises."""

import sys

import numpy as np

from sounds import RATE, SOUNDS, fall, main, mix, noise, room, sound, times, tone

SOUNDS.clear()
OUTPUT = 'sounds/circus'


def pipe(semitones, seconds):
    t = times(seconds)
    phase = 2 * np.pi * 262 * 2 ** (semitones / 12) * t + 0.25 * np.sin(2 * np.pi * 6.5 * t)
    return sum(np.sin(k * phase) / k for k in (1, 2, 3, 5)) * np.clip(np.minimum(t, seconds - t) / 0.015, 0, 1)


def tune(rng, melody, roots):
    """Four melody notes to a bar, over an oom-pah on the bar's root."""
    beat = 0.17
    x = np.zeros(int((len(melody) * beat + 0.6) * RATE))
    for i, note in enumerate(melody):
        root = roots[i // 4]
        mix(x, pipe(note + 12, beat * 0.85), i * beat)
        for low in (root - 12 - 5 * (i % 4 == 2),) if i % 2 == 0 else (root + 4, root + 7):
            mix(x, pipe(low, beat * 0.6), i * beat, 0.45)
    return room(x, rng)


sound('tune_1', -9)(
    lambda rng: tune(
        rng,
        [0, 4, 7, 4, 9, 8, 9, 5, 7, 6, 7, 4, 2, 5, 11, 7, 0, 4, 7, 12, 9, 12, 9, 5, 7, 11, 14, 11, 12, 7, 4, 0],
        [0, 5, 0, -5] + [0, 5, -5, 0],
    )
)
sound('tune_2', -9)(
    lambda rng: tune(
        rng,
        [7, 7, 9, 7, 4, 3, 4, 7, 5, 2, -1, 2, 4, 0, 4, 7, 9, 9, 12, 9, 7, 6, 7, 4, 2, 7, 5, 2, 0, 4, 0, 12],
        [0, 0, -5, 0] + [5, 0, -5, 0],
    )
)


@sound('honk', -6)
def honk(rng):
    x = np.zeros(int(0.55 * RATE))
    for at, pitch in ((0, 6), (0.24, 1)):
        mix(x, np.tanh(4 * pipe(pitch, 0.19)), at)
    return x


@sound('whistle', -9)
def whistle(rng):
    t = times(0.7)
    return tone(t, 500, 1900, 0.5) * np.sin(np.pi * t / 0.7) ** 0.4


@sound('gulp', -5)
def gulp(rng):
    t = times(0.35)
    return tone(t, 110, 620, 0.2) * fall(t, 0.12, 0.02)


@sound('pop', -3)
def pop(rng):
    t = times(0.7)
    return room((tone(t, 420, 60, 0.04) + 0.4 * noise(len(t), rng, 200, 3000)) * fall(t, 0.1), rng)


if __name__ == '__main__':
    main(sys.argv[1])
