"""What menus sound like when nobody clicks: the focus steps on, and a key closes them."""

import sys

import numpy as np

from sounds import RATE, SOUNDS, knock, main, mix, noise, sound, times

SOUNDS.clear()
OUTPUT = 'gui/sounds'


@sound('step', loud=-31)
def step(rng):
    """Under the click of a button: it is heard at each step through a list."""
    return knock(times(0.07), rng, 1240, 0.035)


@sound('close', loud=-28)
def close(rng):
    """The two bars of an opened menu, downwards."""
    out = np.zeros(int(0.32 * RATE))
    t = times(0.12)
    mix(out, noise(len(t), rng, 1400, 4200) * np.exp(-(((t - 0.04) / 0.025) ** 2)), 0, 0.3)
    for at, pitch in ((0.02, 1174.7), (0.085, 784.0)):
        t = times(0.2)
        mix(out, knock(t, rng, pitch, 0.12) * np.minimum((0.2 - t) / 0.05, 1), at, 0.8)
    return out


if __name__ == '__main__':
    main(sys.argv[1])
