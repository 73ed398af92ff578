"""The sounds of impacts, explosions, special shots and thrown weapons."""

import os
import sys
import zlib

import numpy as np

from sounds import RATE, fall, finished, mix, noise, room, times, tone, write

OUTPUT = 'sounds/blasts'


def burst(rng, seconds, low, high, decay, thump=None):
    """Filtered noise that dies away, over a falling tone (from, to, gain) if given."""
    t = times(seconds)
    x = noise(len(t), rng, low, high, -1.5) * fall(t, decay, 0.001)
    if thump:
        x = x + thump[2] * tone(t, thump[0], thump[1], decay / 6) * fall(t, decay)
    return np.tanh(2 * x)


def ticks(rng, seconds, count, low, high, decay, bunching=1.0):
    """Small clicks scattered over the time; the higher `bunching`, the more of them come early."""
    x = np.zeros(len(times(seconds)))
    for _ in range(count):
        mix(x, burst(rng, decay, low, high, decay), (seconds - decay) * rng.random() ** bunching, rng.random())
    return x


def ring(rng, seconds, *frequencies):
    t = times(seconds)
    return sum(
        np.sin(2 * np.pi * f * (1 + 0.08 * rng.random()) * t) * fall(t, seconds / (1 + n * 0.5))
        for n, f in enumerate(frequencies)
    )


def voice(frequency, harmonics=8):
    """A buzzing tone whose frequency is given for each sample."""
    phase = 2 * np.pi * np.cumsum(frequency) / RATE
    return sum(np.sin(n * phase) / n for n in range(1, harmonics + 1))


def explosion(rng):
    """A crack, the boom, and a rumble that rolls on between the houses; small speakers play the first and the last."""
    t = times(2.4)
    crack = noise(len(t), rng, 500, 5000, -1) * (fall(t, 0.3, 0.0005) + 0.35 * fall(t, 1.1, 0.01))
    boom = tone(t, 120, 34, 0.16) * fall(t, 1.1, 0.001)
    rolling = 0.6 + 0.4 * noise(len(t), rng, 4, 14)
    rumble = noise(len(t), rng, 60, 1400, -3.5) * rolling * fall(t, 2.6, 0.03)
    x = 1.5 * crack + 0.8 * boom + 1.5 * rumble + 0.15 * ticks(rng, 2.4, 34, 700, 4000, 0.05, 2)
    return room(np.tanh(1.8 * x), rng, 1.2, 0.25, 200, 3000)


def glass(rng):
    x = burst(rng, 0.7, 2000, 9000, 0.12)
    for _ in range(16):
        mix(x, ring(rng, 0.15, 2500 + 4000 * rng.random()), 0.5 * rng.random() ** 2, 0.3 * rng.random())
    return x


def whoosh(rng, seconds=0.35, base=400):
    t = times(seconds)
    return sum(
        noise(len(t), rng, base * k, base * k * 2) * np.exp(-(((t / seconds - at) / 0.15) ** 2))
        for k, at in ((1, 0.35), (2.2, 0.5))
    )


def chorus(rng, seconds):
    t = times(seconds)
    notes = [f * detune for f in (262, 330, 392, 523, 659) for detune in (0.996, 1.004)]
    x = sum(voice(f * (1 + 0.006 * np.sin(2 * np.pi * (5 + rng.random()) * t)), 4) for f in notes)
    return room(x * np.sin(np.pi * t / seconds) ** 0.8, rng, 0.6, 0.4)


def croak(rng):
    t = times(0.4)
    return voice(150 + 260 * t, 14) * (np.sin(2 * np.pi * 42 * t) > 0.1) * np.abs(np.sin(2 * np.pi * t / 0.4))


def zap(rng):
    t = times(1.2)
    return np.tanh(3 * voice(70 + 50 * noise(len(t), rng, 5, 40), 20)) * fall(t, 2) * 0.5 + ticks(
        rng, 1.2, 60, 2000, 9000, 0.03, 2
    )


def pump(rng):
    t = times(1)
    return (noise(len(t), rng, 700, 3000) + 0.3 * voice(300 + 400 * (t % 0.5), 3)) * np.sin(2 * np.pi * t) ** 4


def beep(rng):
    t = times(0.09)
    return np.sin(2 * np.pi * 2100 * t) * np.hanning(len(t))


EXPLOSION = -14  # on a small speaker: the loudest of all
SOUNDS = {  # name: (maker, peak in dB); numbered ones are variants
    **{f"explosion_{n}": (explosion, None) for n in (1, 2, 3)},
    **{
        f"concrete_{n}": (
            lambda r: burst(r, 0.3, 500, 5000, 0.08, (300, 120, 0.4)) + 0.3 * ticks(r, 0.3, 6, 1500, 6000, 0.02),
            -5,
        )
        for n in (1, 2)
    },
    **{
        f"metal_{n}": (lambda r: burst(r, 0.4, 1500, 8000, 0.04) + 0.5 * ring(r, 0.4, 900, 2300, 3700), -5)
        for n in (1, 2)
    },
    **{f"flesh_{n}": (lambda r: burst(r, 0.25, 120, 1100, 0.13, (190, 70, 0.8)), -4) for n in (1, 2)},
    **{f"glass_{n}": (glass, -4) for n in (1, 2, 3)},
    "foliage": (lambda r: ticks(r, 0.35, 25, 1500, 7000, 0.05, 1.5), -9),
    "dirt": (lambda r: burst(r, 0.3, 100, 1300, 0.16), -6),
    "hiss": (lambda r: burst(r, 1.6, 2000, 9000, 3), -8),
    "freeze": (lambda r: ticks(r, 1.2, 70, 2500, 10000, 0.04, 2) + 0.4 * burst(r, 1.2, 60, 700, 0.7), -3),
    "pop": (lambda r: burst(r, 0.18, 400, 6000, 0.05, (700, 180, 1)), -3),
    "squelch": (
        lambda r: burst(r, 0.6, 80, 900, 0.3, (160, 45, 1)) + 0.6 * ticks(r, 0.6, 14, 300, 2200, 0.07, 1.5),
        -2,
    ),
    "ignite": (lambda r: whoosh(r, 1.1, 120), -3),
    "whoosh": (whoosh, -7),
    "click": (lambda r: 0.5 * ring(r, 0.15, 2600, 4100) + ticks(r, 0.15, 2, 1500, 7000, 0.02), -8),
    "clunk": (lambda r: burst(r, 0.2, 200, 2500, 0.06) + 0.5 * ring(r, 0.2, 430, 1150), -7),
    "snap": (lambda r: burst(r, 0.5, 400, 7000, 0.07, (400, 90, 1)) + 0.6 * ring(r, 0.5, 620, 1480, 2900), -2),
    "beep": (beep, -9),
    "beep_loop": (lambda r: np.pad(beep(r), (RATE // 50, RATE // 5)), -5),
    "chorus_short": (lambda r: chorus(r, 1.6), -5),
    "chorus_long": (lambda r: chorus(r, 3.5), -5),
    "croak": (croak, -5),
    "zap": (zap, -3),
    "pump_loop": (pump, -8),
    "fire_loop": (lambda r: 0.5 * noise(2 * RATE, r, 50, 600) + 0.5 * ticks(r, 2, 45, 900, 6000, 0.02), -7),
    "rocket_loop": (lambda r: noise(RATE, r, 120, 3500, -2), -6),
    "water_loop": (lambda r: noise(2 * RATE, r, 500, 8000, -1), -9),
}


def main(folder):
    for name, (make, peak) in SOUNDS.items():
        rng = np.random.default_rng(zlib.crc32(name.encode()))
        x = make(rng)
        if peak is None:
            x = finished(x, rng, loud=EXPLOSION)
        else:
            x = finished(x, rng, peak, loop=name.endswith("_loop"))
        if not name.endswith("_loop"):
            tail = len(x) // 6
            x[-tail:] *= np.linspace(1, 0, tail)
        write(os.path.join(folder, name + ".ogg"), x)


if __name__ == "__main__":
    main(sys.argv[1])
