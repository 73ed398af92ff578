"""The hydraulics of the garbage truck, rubbish that slides out of a container, and the firetruck's jet."""

import sys

import numpy as np

import sounds
from sounds import fall, mix, noise, sound, times, tone

OUTPUT = 'sounds/trucks'

sounds.SOUNDS.clear()


def hydraulics(rng, start, end):
    t = times(4)
    pump = sum(tone(t, k * start, k * end, 1.5) / k for k in (1, 2, 3, 5))
    return (pump + 0.5 * noise(len(t), rng, 900, 4000)) * np.minimum(1, np.minimum(t, t[-1] - t) / 0.25)


sound('hydraulics_up', -12)(lambda rng: hydraulics(rng, 150, 215))
sound('hydraulics_down', -14)(lambda rng: hydraulics(rng, 190, 135))


@sound('rubbish', -7)
def rubbish(rng):
    t, knock = times(2.4), times(0.2)
    x = 0.3 * noise(len(t), rng, 300, 3500) * np.sin(np.pi * t / t[-1])
    for at in rng.uniform(0.1, 2, 26):
        mix(
            x,
            (tone(knock, rng.uniform(90, 900)) + noise(len(knock), rng, 200, 2500)) * fall(knock, 0.1),
            at,
            rng.uniform(0.2, 1),
        )
    return x


@sound('water_jet_loop', -12, loop=True)
def water_jet(rng):
    return noise(len(times(2)), rng, 500, 7000) + 0.6 * noise(len(times(2)), rng, 90, 400)


if __name__ == '__main__':
    sounds.main(sys.argv[1])
