"""The loops of rotors, propellers and turbines."""
import sys

import numpy as np

import sounds
from loops import T, hum
from sounds import noise, sound

OUTPUT = 'sounds/aircraft'

sounds.SOUNDS.clear()


@sound('rotor_loop', loud=-26, loop=True)
def rotor(rng):
    beat = T * 13 % 1
    beats = np.exp(-7 * beat) * np.minimum(beat / 0.06, 1)  # a harder blade would click
    return (
        beats * (noise(len(T), rng, 60, 900) + 0.8 * hum(52, 3))
        + 0.1 * noise(len(T), rng, 500, 4000)
        + 0.02 * hum(2100, 1)
    )


@sound('propeller_loop', loud=-27, loop=True)
def propeller(rng):
    return hum(62, 12) + 0.35 * noise(len(T), rng, 150, 2500) * (1 + np.sin(2 * np.pi * 62 * T))


@sound('turbine_loop', -9, loop=True)
def turbine(rng):
    return noise(len(T), rng, 60, 3500, -3) + 0.08 * hum(1150, 2)


if __name__ == '__main__':
    sounds.main(sys.argv[1])
