"""What people say in the street: chatter in no language, and shouts."""

import sys

from sounds import SOUNDS, main, sound
from voices import voice

SOUNDS.clear()
OUTPUT = 'sounds/talk'

# name: pitch in hertz, size of the throat
SPEAKERS = {'man': (118, 1.0), 'woman': (205, 1.17), 'officer': (100, 0.96), 'thug': (84, 0.9)}
VOWELS = ['a', 'ae', 'e', 'i', 'o', 'u', 'uh']


def phrase(rng, speaker, syllables, effort=0.0, asks=False):
    """The pitch sinks along the phrase and rises at the end of a question. `effort` 1 is a shout."""
    base, size = SPEAKERS[speaker]
    t, at, pitch, mouth, loud = 0.0, [], [], [], []
    for i in range(syllables):
        last = i == syllables - 1
        stressed = i % 3 == 0
        seconds = rng.uniform(0.11, 0.17) * (1.9 if last else 1.25 if stressed else 1)
        f = base * (1 + 0.75 * effort) * (1.1 - 0.22 * i / syllables) * (1.12 if stressed else 1)
        vowel = rng.choice(VOWELS[:3] if effort else VOWELS)
        hums = rng.random() < 0.4
        for part, level in ((0, 0.3 if hums else 0.03), (0.25, 1), (0.7, 0.85), (0.97, 0.08)):
            at.append(t + part * seconds)
            pitch.append(f * (1 + part * (0.4 if asks else -0.18) * last))
            mouth.append('m' if part == 0 and hums else vowel)
            loud.append(level * (1 if stressed else 0.7))
        t += seconds + (rng.uniform(0.15, 0.35) if rng.random() < 0.18 and not last and not effort else 0.02)
    at = [a / t for a in at]
    curves = (list(zip(at, values)) for values in (pitch, mouth, loud))
    return voice(rng, t, *curves, size, 0.05 + 0.25 * effort, 0.09, 0.003)


def add(name, loud, *arguments, **options):
    sound(name, loud=loud)(lambda rng: phrase(rng, *arguments, **options))


for _speaker in ('man', 'woman'):
    for _line, _syllables in enumerate((11, 15, 8, 18, 12, 16), 1):
        add(f'{_speaker}_line_{_line}', -23, _speaker, _syllables, asks=_line % 3 == 0)
for _speaker in SPEAKERS:
    for _line in (1, 2):
        add(f'{_speaker}_protest_{_line}', -21, _speaker, 2 + _line, 0.6, asks=_line == 2)
        add(f'{_speaker}_alarm_{_line}', -20, _speaker, 1 + _line, 1.3)
        add(f'{_speaker}_charge_{_line}', -21, _speaker, 3 + _line, 0.9)

if __name__ == '__main__':
    main(sys.argv[1])
