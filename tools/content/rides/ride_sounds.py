"""The sounds of bicycles, boards, motorbikes, boats and trains."""
import sys

import numpy as np

import sounds
from loops import T, hum, pulses
from sounds import fall, noise, sound, times

OUTPUT = 'sounds/rides'

sounds.SOUNDS.clear()


@sound('chain_loop', loud=-29, loop=True)
def chain(rng):
    return pulses(22, 9) * noise(len(T), rng, 1800, 7000) + 0.25 * noise(len(T), rng, 100, 900)


@sound('roll_loop', loud=-21, loop=True)
def roll(rng):
    return noise(len(T), rng, 90, 1600, -2) * (1 + 1.5 * pulses(2, 25) + 1.5 * pulses(2, 25, 0.2))


@sound('clack', -6)
def clack(rng):
    t = times(0.2)
    return fall(t, 0.03) * (noise(len(t), rng, 300, 4000) + np.sin(2 * np.pi * 330 * t))


@sound('motorbike_loop', loud=-28, loop=True)
def motorbike(rng):
    return hum(46, 14) * (0.5 + pulses(23, 3)) + 0.5 * pulses(46, 4) * noise(len(T), rng, 200, 2500)


@sound('motorbike_idle_loop', loud=-34, loop=True)
def motorbike_idle(rng):
    return hum(32, 14) * (0.4 + pulses(16, 4)) + 0.4 * pulses(16, 6) * noise(len(T), rng, 200, 1800)


@sound('gyro_loop', loud=-26, loop=True)
def gyro(rng):
    """Two small electric motors, not quite in tune, and hard rubber."""
    return hum(330, 4) + 0.6 * hum(334, 3) + 0.5 * noise(len(T), rng, 150, 1500, -2)


@sound('nitro_loop', -10, loop=True)
def nitro(rng):
    return noise(len(T), rng, 250, 6000, -1)


@sound('boat_loop', loud=-24, loop=True)
def boat(rng):
    return hum(54, 9) * (0.6 + pulses(18, 3)) + 0.6 * noise(len(T), rng, 150, 1800)


@sound('fan_loop', loud=-26, loop=True)
def fan(rng):
    """Blades that chop the air, and the air that hisses out below the skirt."""
    return hum(72, 10) * (0.5 + pulses(36, 3)) + noise(len(T), rng, 200, 3000, -1) * (0.6 + pulses(36, 2))


@sound('paddle_wheel_loop', loud=-26, loop=True)
def paddle_wheel(rng):
    """One blade after the other slaps the water, which runs off it."""
    slaps = pulses(4, 12) + 0.7 * pulses(4, 9, 0.45)
    return slaps * noise(len(T), rng, 300, 2600, -2) + 0.3 * pulses(4, 4, 0.7) * noise(len(T), rng, 1500, 5000)


@sound('paddle_loop', loud=-28, loop=True)
def paddle(rng):
    """A stroke each second: the blade dips in, and drips on its way back."""
    dip, drips = pulses(1, 7), pulses(1, 4, 0.5)
    return dip * noise(len(T), rng, 300, 2600, -2) + 0.2 * drips * noise(len(T), rng, 1500, 5000)


@sound('train_loop', loud=-27, loop=True)
def train(rng):
    joints = pulses(1, 30) + pulses(1, 30, 0.14)
    return noise(len(T), rng, 40, 700, -2) * (1 + 3 * joints) + 0.15 * hum(110, 4)


if __name__ == '__main__':
    sounds.main(sys.argv[1])
