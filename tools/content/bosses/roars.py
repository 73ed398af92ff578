"""Voices and steps of the bosses."""
import sys

from animals.calls import call
from sounds import SOUNDS, fall, main, noise, sound, times, tone

OUTPUT = 'bosses/sounds'

# name: pitch in hertz, throat, vowels, vibrato
THROATS = {
    'golem': (48, 0.4, ('u', 'o', 'uh'), 0.02),
    'crab': (310, 1.3, ('i', 'ae', 'e'), 0.2),
    'bull': (85, 0.5, ('m', 'a', 'o'), 0.03),
}
# ending: factor on the pitch, seconds
CRIES = {'roar': (1, 1.9), 'attack': (1.25, 0.55), 'death': (0.75, 2.4)}


def step(rng):
    t = times(0.45)
    return tone(t, 85, 38, 0.05) * fall(t, 0.4) + 0.5 * noise(len(t), rng, 60, 900, -3) * fall(t, 0.2)


if __name__ == '__main__':
    SOUNDS.clear()
    sound('step', loud=-20)(step)
    for name, (pitch, throat, vowels, vibrato) in THROATS.items():
        for cry, (higher, seconds) in CRIES.items():
            sound(f'{name}_{cry}')(call(pitch * higher, throat, seconds, vowels, 0.8, vibrato))
    main(sys.argv[1])
