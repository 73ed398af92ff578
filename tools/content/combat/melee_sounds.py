"""Swings, hits and engines of fists and melee weapons."""
import sys

import numpy as np

import sounds
from sounds import RATE, fall, noise, sound, times, tone

OUTPUT = 'combat/sounds'

sounds.SOUNDS.clear()


def variants(name, make, *parameters, loud=-22):
    """Registers name_1, name_2, ...: one for each set of parameters; `loud` as a small speaker plays it."""
    for number, arguments in enumerate(parameters, 1):
        sound(f'{name}_{number}', loud=loud)(lambda rng, arguments=arguments: make(rng, *arguments))


def swish(rng, pitch, loudest, ring=0):
    """Air that a weapon parts; it swells until `loudest` seconds. A blade adds a `ring` of that frequency."""
    t = times(loudest + 0.25)
    swell = np.exp(-(((t - loudest) / 0.07) ** 2))
    rising = np.clip(t / loudest, 0, 1)
    air = noise(len(t), rng, pitch * 0.4, pitch) * (1 - rising * 0.6) + noise(len(t), rng, pitch, pitch * 2.5) * rising
    return air * swell + 0.12 * bool(ring) * tone(t, ring) * np.exp(-(((t - loudest - 0.05) / 0.1) ** 2))


def thud(rng, pitch, seconds, crack):
    t = times(seconds + 0.05)
    return tone(t, pitch * 2.2, pitch, 0.02) * fall(t, seconds) + crack * noise(len(t), rng, 500, 4000) * fall(t, 0.06)


def wet(rng, pitch, seconds):
    """A cut or a squelch: noise that bubbles."""
    t = times(seconds + 0.05)
    bubbling = 0.55 + 0.45 * np.sign(noise(len(t), rng, 25, 90))
    return noise(len(t), rng, pitch * 0.4, pitch * 2) * bubbling * fall(t, seconds * 1.4, 0.008) + 0.6 * tone(
        t, 190, 80, 0.03
    ) * fall(t, 0.14)


def squeak(rng, pitch, seconds):
    """A toy that is pressed, and draws breath again."""
    t = times(2.4 * seconds)
    glide = np.interp(
        t, np.array([0, 0.3, 0.9, 1.1, 1.5, 2.4]) * seconds, np.array([1, 1.8, 1.5, 1.1, 1.4, 0.9]) * pitch
    )
    loud = np.interp(t, np.array([0, 0.1, 0.8, 1.0, 1.2, 2.3]) * seconds, [0, 1, 0.7, 0, 0.45, 0])
    reed = np.tanh(3 * np.sin(2 * np.pi * np.cumsum(glide) / RATE))
    return (reed + 0.25 * noise(len(t), rng, 2000, 7000)) * loud


def clang(rng, pitch):
    t = times(0.6)
    partials = sum(
        tone(t, pitch * ratio) * fall(t, 0.55 / (1 + n * 0.4)) / (1 + n * 0.5)
        for n, ratio in enumerate((1, 1.59, 2.32, 3.41, 4.87))
    )
    return partials + 1.5 * noise(len(t), rng, 800, 7000) * fall(t, 0.05)


def slap(rng, pitch):
    t = times(0.35)
    return noise(len(t), rng, 900, 6000) * fall(t, 0.09) + 0.5 * np.sin(
        2 * np.pi * pitch * t + 6 * np.sin(2 * np.pi * 22 * t)
    ) * fall(t, 0.3)


def hiss(rng, pitch):
    t = times(0.4)
    return noise(len(t), rng, 3000, 9000) * fall(t, 0.35, 0.03) * 0.5 + tone(t, pitch * 0.4, pitch, 0.05) * fall(
        t, 0.16
    )


def gag(rng, pitch):
    t = times(0.9)
    gasps = np.clip(np.sin(2 * np.pi * 3.2 * t), 0, 1) ** 2
    return (noise(len(t), rng, 300, 1800) + 0.5 * ((t * pitch) % 1 - 0.5)) * gasps * (1 - t / 0.95)


def two_stroke(rng, seconds, turns, chain):
    """`turns`: (second, revolutions per second) points."""
    t = times(seconds)
    phase = np.cumsum(np.interp(t, *zip(*turns))) / RATE
    firing = np.exp(-5 * (phase % 1))
    return firing - firing.mean() + noise(len(t), rng, 400, 5000) * (firing * 0.5 + chain)


variants('swish_light', swish, (1900, 0.09), (2400, 0.08), loud=-25)
variants('swish_blade', swish, (2600, 0.28, 3100), (2100, 0.30, 2600), loud=-24)
variants('swish_heavy', swish, (520, 0.36), (680, 0.38))
variants('swish_whip', swish, (1300, 0.06, 900), (1600, 0.05, 1200), loud=-24)
variants('punch', thud, (85, 0.16, 0.7), (110, 0.13, 0.9), (70, 0.2, 0.5), (135, 0.1, 1.2), loud=-21)
variants('bonk', thud, (210, 0.2, 0.8), (260, 0.17, 0.7), loud=-21)
variants('crush', thud, (48, 0.45, 1.2), (58, 0.38, 1.0), loud=-19)
variants('slice', wet, (2400, 0.2), (1700, 0.26), loud=-21)
variants('squeak', squeak, (900, 0.16), (1150, 0.13), loud=-24)
variants('clang', clang, (740,), (980,), loud=-21)
variants('dent', clang, (150,), (205,), loud=-19)
variants('slap', slap, (240,), (310,))
variants('inject', hiss, (1200,), (1500,), loud=-23)
variants('gag', gag, (105,), (140,), loud=-25)
variants('draw', swish, (4200, 0.12, 4400), loud=-26)
sound('chainsaw_idle', loud=-28, loop=True)(lambda rng: two_stroke(rng, 3, [(0, 42), (3, 42)], 0.03))
sound('chainsaw_work', -5)(lambda rng: two_stroke(rng, 1, [(0, 45), (0.18, 165), (0.5, 135), (0.7, 170), (1, 45)], 0.2))

if __name__ == '__main__':
    sounds.main(sys.argv[1])
