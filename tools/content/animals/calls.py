"""Voices of animals: NAME_1 and NAME_2 are calls, NAME_attack a threat and NAME_pain a cry."""
import sys

import numpy as np

from sounds import RATE, SOUNDS, main, sound
from voices import voice

OUTPUT = 'animals/sounds'

SOUNDS.clear()

# name: pitch in hertz, throat (1 is a man's, smaller is larger), seconds, vowels, roughness, vibrato, repeats
CALLS = {
    'dog': (330, 1.0, 0.16, ('u', 'a', 'uh'), 0.55, 0.01, 2),
    'wolf': (390, 1.0, 1.7, ('u', 'o', 'u'), 0.05, 0.008, 1),
    'bear': (72, 0.55, 1.2, ('o', 'a', 'uh'), 0.8, 0.03, 1),
    'deer': (420, 1.1, 0.5, ('e', 'ae', 'uh'), 0.2, 0.02, 1),
    'horse': (620, 1.0, 1.1, ('i', 'ae', 'uh'), 0.35, 0.14, 1),
    'cow': (125, 0.7, 1.3, ('m', 'u', 'o'), 0.12, 0.008, 1),
    'pig': (115, 0.9, 0.18, ('o', 'uh', 'i'), 0.85, 0.03, 2),
    'sheep': (290, 1.1, 0.8, ('m', 'ae', 'e'), 0.3, 0.09, 1),
}
# ending: factors on pitch and length, added roughness
MOODS = {'1': (1, 1, 0), '2': (0.88, 0.8, 0.05), 'attack': (0.6, 0.9, 0.6), 'pain': (1.9, 0.7, 0.1)}


def call(pitch, throat, seconds, vowels, rough, vibrato, repeats=1):
    def make(rng):
        melody = [(0, pitch * 0.8), (0.25, pitch * 1.1), (1, pitch * 0.72)]
        loud = [(0, 0), (0.12, 1), (0.65, 0.8), (1, 0)]
        mouth = list(zip((0, 0.35, 1), vowels))
        parts = [
            voice(rng, seconds, melody, mouth, loud, throat, min(rough, 0.9), 0.08, vibrato) for _ in range(repeats)
        ]
        return np.concatenate([part[: int((seconds + 0.1) * RATE)] for part in parts[:-1]] + parts[-1:])

    return make


if __name__ == '__main__':
    for name, (pitch, throat, seconds, vowels, rough, vibrato, repeats) in CALLS.items():
        for mood, (higher, longer, rougher) in MOODS.items():
            length, count = (seconds * longer, repeats) if mood.isdigit() else (np.clip(seconds * longer, 0.4, 0.8), 1)
            sound(f'{name}_{mood}', loud=-18)(
                call(pitch * higher, throat, length, vowels, rough + rougher, vibrato, count)
            )
    main(sys.argv[1])
