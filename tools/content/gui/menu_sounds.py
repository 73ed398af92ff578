"""What menus sound like beside their clicks: the focus steps on, a key closes them, and a skill is learned."""

import sys

import numpy as np

from sounds import RATE, SOUNDS, bell, knock, main, mix, noise, room, sound, times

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


@sound('learned', loud=-21)
def learned(rng):
    """A breath that swells, and four bells that climb to a chord."""
    out = np.zeros(int(1.5 * RATE))
    t = times(0.3)
    mix(out, noise(len(t), rng, 1500, 7000) * (t / 0.3) ** 2 * np.minimum((0.3 - t) / 0.03, 1), 0, 0.16)
    for at, f, gain in (
        (0.08, 523.3, 0.6),
        (0.16, 784.0, 0.7),
        (0.24, 1046.5, 0.8),
        (0.32, 1568.0, 1.0),
        (0.32, 1318.5, 0.5),
    ):
        t = times(1.1)
        mix(out, bell(t, f, 0.95, 0.25) * np.minimum((1.1 - t) / 0.1, 1), at, gain)
    return room(out, rng, 0.6, 0.14)


@sound('misfortune', loud=-23)
def misfortune(rng):
    """A muted trombone that pities him, not too much."""
    out = np.zeros(int(2.1 * RATE))
    for at, seconds, f in ((0, 0.3, 293.7), (0.32, 0.3, 277.2), (0.64, 0.3, 261.6), (0.96, 1.0, 246.9)):
        t = times(seconds)
        wobble = 0.03 * np.sin(2 * np.pi * 6 * t) * (seconds > 0.5)
        phase = 2 * np.pi * np.cumsum(f * (1 - 0.03 * t / seconds + wobble)) / RATE
        mute = 700 + 900 * np.sin(np.pi * np.minimum(t / 0.25, 1)) * (0.6 + 0.4 * np.cos(2 * np.pi * 6 * t))
        blown = sum(np.sin(k * phase) * np.exp(-(((k * f - mute) / 600) ** 2)) for k in range(1, 12))
        mix(out, blown * np.minimum(t / 0.03, 1) * np.clip((seconds - t) / 0.08, 0, 1), at)
    return out


if __name__ == '__main__':
    main(sys.argv[1])
