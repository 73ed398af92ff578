"""The sounds of tanks, mechs, the robot, ridden animals and drones."""
import sys

import numpy as np

import sounds
from loops import T, hum, pulses
from sounds import fall, mix, noise, sound, times, tone

OUTPUT = 'sounds/heavy'

sounds.SOUNDS.clear()


def clank(t, pitch):
    return sum(np.sin(2 * np.pi * pitch * k * t) for k in (1, 1.59, 2.31)) * fall(t, 0.06)


@sound('diesel_loop', loud=-26, loop=True)
def diesel(rng):
    return pulses(17, 4) * (hum(34, 7) + 0.7 * noise(len(T), rng, 50, 600))


@sound('tracks_loop', loud=-24, loop=True)
def tracks(rng):
    return diesel(rng) + 0.35 * pulses(7, 12) * noise(len(T), rng, 900, 4500) + 0.3 * noise(len(T), rng, 40, 300)


@sound('reactor_loop', loud=-30, loop=True)
def reactor(rng):
    return hum(55, 4) + 0.3 * hum(111, 2) + 0.1 * noise(len(T), rng, 200, 1500)


@sound('drone_loop', -12, loop=True)
def drone(rng):
    return sum(hum(frequency, 6) for frequency in (210, 214.5, 221)) + 0.5 * noise(len(T), rng, 1000, 6000)


@sound('breath_loop', -20, loop=True)
def breath(rng):
    return np.sin(np.pi * T / 2) ** 4 * noise(len(T), rng, 80, 700)


@sound('cannon', loud=-16)
def cannon(rng):
    t = times(1.4)
    return 1.5 * tone(t, 140, 38, 0.08) * fall(t, 0.25) + noise(len(t), rng, 40, 5000, -4) * fall(t, 0.2)


@sound('transform', -4)
def transform(rng):
    t = times(1.3)
    made = 0.3 * tone(t, 180, 900, 0.6) * np.sin(np.pi * t / 1.3)
    for n in range(9):
        mix(made, clank(times(0.2), rng.uniform(300, 900)), 0.05 + 0.125 * n, 0.4)
    return made


@sound('snort', -8)
def snort(rng):
    t = times(0.5)
    return noise(len(t), rng, 150, 1800) * (1 + np.sin(2 * np.pi * 32 * t)) * fall(t, 0.14, 0.03)


@sound('neigh', -5)
def neigh(rng):
    t = times(1.2)
    phase = 2 * np.pi * np.cumsum(950 - 450 * t + 110 * np.sin(2 * np.pi * 11 * t)) * t[1]
    return sum(np.sin(k * phase) / k for k in (1, 2, 3)) * fall(t, 0.4, 0.06)


def add_steps(number, pitch):
    t = times(0.45)
    thud = lambda rng: tone(t, 110 * pitch, 42, 0.04) * fall(t, 0.09) + 0.25 * noise(len(t), rng, 60, 700) * fall(
        t, 0.05
    )
    sound(f'thud_{number}', loud=-26)(thud)
    sound(f'stomp_{number}', loud=-23)(lambda rng: thud(rng) + 0.14 * clank(t, 310 * pitch))
    sound(f'servo_{number}', -20)(lambda rng: tone(t, 420 * pitch, 760 * pitch, 0.2) * np.sin(np.pi * t / 0.45) ** 2)
    sound(f'hoof_{number}', -2)(
        lambda rng: (tone(t, 750 * pitch, 420, 0.01) + 0.4 * noise(len(t), rng, 300, 2500)) * fall(t, 0.018)
    )


add_steps(1, 1)
add_steps(2, 1.15)

if __name__ == '__main__':
    sounds.main(sys.argv[1])
