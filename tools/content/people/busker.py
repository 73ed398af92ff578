"""What the street musicians play: plucked strings over four chords, without an end."""
import sys

import numpy as np

from sounds import RATE, SOUNDS, main, mix, room, sound

SOUNDS.clear()
OUTPUT = 'sounds/street'
BEAT = 0.29  # seconds
CHORDS = ((-8, -1, 4, 8, 11), (-12, -5, 0, 4, 7), (-10, -3, 2, 5, 9), (-5, 2, 7, 11, 14))  # semitones from middle C
PICKED = (0, 2, 3, 4, 1, 3, 2, 4)
MELODY = {0: 16, 3: 14, 6: 11, 8: 12, 13: 16, 16: 17, 19: 16, 22: 14, 24: 14, 27: 11, 30: 7}  # by eighths


def string(semitones, seconds, rng, damping=0.996):
    """A burst of noise that goes round a string and loses its edge."""
    period = int(RATE / (261.6 * 2 ** (semitones / 12)))
    ring = np.convolve(rng.uniform(-1, 1, period), np.ones(5) / 5, 'same')
    out = np.empty((int(seconds * RATE) // period + 1, period))
    for lap in out:
        lap[:] = ring
        ring = damping * 0.5 * (ring + np.roll(ring, 1))
    out = out.ravel()[: int(seconds * RATE)]
    return out * np.minimum((len(out) - np.arange(len(out))) / (0.05 * RATE), 1)


@sound('guitar_loop', -6, loop=True)
def guitar_loop(rng):
    x = np.zeros(int(64 * BEAT * RATE))
    for bar in range(8):
        chord = CHORDS[bar % 4]
        for i, note in enumerate(PICKED):
            at = (bar * 8 + i) * BEAT
            mix(x, string(chord[note], 1.6, rng), at + rng.uniform(0, 0.012), 0.8 if i == 0 else 0.5)
    for eighth, note in MELODY.items():
        mix(x, string(note, 2.2, rng), (32 + eighth) * BEAT, 0.9)
    return room(x, rng, 0.4, 0.1)


if __name__ == '__main__':
    main(sys.argv[1])
