"""Engines, doors, sirens and the other sounds of cars and street props."""
import sys

import numpy as np

import sounds
from sounds import RATE, fall, mix, noise, sound, times, tone

OUTPUT = 'sounds/vehicles'

sounds.SOUNDS.clear()


def resonant(x, *peaks):
    """Pipes and sheet metal that ring along: (hertz, width, gain) of each. On a circle."""
    f = np.fft.rfftfreq(len(x), 1 / RATE)
    body = 1 + sum(gain * np.exp(-(((f - at) / width) ** 2)) for at, width, gain in peaks)
    return np.fft.irfft(np.fft.rfft(x) * body * (f > 25) / (1 + (f / 4500) ** 4), len(x))


def engine(rng, firings, unevenness, load, pipe=1.0):
    """Two seconds of `firings` a second. Loaded engines rasp, coasting ones burble; a longer `pipe` rings deeper."""
    n = 2 * RATE
    x, rasps = np.zeros((2, n))
    pulse = times(min(2.5 / firings, 0.06))
    pattern = 1 + unevenness * rng.standard_normal(8)
    for k in range(round(2 * firings)):
        strength = pattern[k % 8] * (1 + 0.06 * rng.standard_normal())
        mix(x, np.sin(2 * np.pi * firings * 1.5 * pulse) * fall(pulse, 2.2 / firings, 0.001), k / firings, strength)
        rasp = noise(len(pulse), rng, 300, 1200 + 2600 * load) * fall(pulse, 1.3 / firings, 0.0008)
        mix(rasps, rasp, k / firings, strength * (1 if load > 0.5 else 0.6 + 0.8 * rng.random()))
    x = np.tanh((2 + 4 * load) * (x - x.mean()) / np.abs(x).max())
    x = x + (0.5 + 0.5 * load) * rasps / np.abs(rasps).max()
    x = resonant(x, (420 / pipe, 130, 5), (900 / pipe, 220, 4 + 2 * load), (1900 / pipe, 400, 2 + 4 * load))
    return np.tanh(1.6 * x / np.abs(x).max())


# Each band of revolutions has recordings of its own: firings a second, over those of the idling engine
BANDS = {'idle': 1.0, 'low': 1.5, 'med': 2.25, 'high': 3.25}
# name: firings a second when idling, unevenness, length of the pipe
FAMILIES = {'car': (38, 0.08, 1), 'sport': (48, 0.2, 0.8), 'truck': (26, 0.16, 1.5)}
for _family, (_idling, _unevenness, _pipe) in FAMILIES.items():
    for _band, _faster in BANDS.items():
        for _load, _strength, _loud in (('on', 1.0, -20), ('off', 0.25, -22)):
            if _band == 'idle' and _load == 'on':
                continue
            _shape = (round(2 * _idling * _faster) / 2, _unevenness, _strength, _pipe)
            _name = f'engine_{_family}_idle' if _band == 'idle' else f'engine_{_family}_{_band}_{_load}'
            sound(_name, loud=_loud, loop=True)(lambda rng, shape=_shape: engine(rng, *shape))


@sound('limiter_loop', loud=-22, loop=True)
def limiter(rng):
    return engine(rng, 123, 0.1, 1) * (0.55 + 0.45 * np.sin(2 * np.pi * 6 * times(2)))


@sound('whine_loop', -10, loop=True)
def whine(rng):
    t = times(1)
    return tone(t, 620) + 0.5 * tone(t, 1240) + 0.25 * tone(t, 1861) + 0.15 * noise(len(t), rng, 500, 2500)


@sound('turbo_loop', -10, loop=True)
def turbo(rng):
    t = times(1)
    return 0.4 * tone(t, 2600) + noise(len(t), rng, 1800, 6000)


@sound('tyres_loop', loud=-24, loop=True)
def tyres(rng):
    """Asphalt is a rustle of its grains over the drone of the profile."""
    n = 3 * RATE
    drone = resonant(noise(n, rng, 60, 700, -2), (190, 45, 2.5), (310, 70, 1.5))
    return drone / np.abs(drone).max() + 0.35 * noise(n, rng, 500, 3200, -3)


@sound('landing', loud=-17)
def landing(rng):
    """Springs and tyres take a car's weight, and what is loose in it rattles."""
    t = times(0.7)
    x = tone(t, 105, 44, 0.05) * fall(t, 0.4) + 0.6 * noise(len(t), rng, 120, 1100, -1) * fall(t, 0.18)
    for at in 0.05 + 0.3 * rng.random(8) ** 2:
        u = np.maximum(t - at, 0)
        x = x + (u > 0) * 0.14 * noise(len(t), rng, 700, 3200) * fall(u, 0.06, 0.001)
    return np.tanh(1.5 * x)


def blow_off(rng, seconds):
    t = times(seconds)
    return noise(len(t), rng, 1500, 7000) * fall(t, seconds, 0.01) * (1 + 0.5 * np.sin(2 * np.pi * 24 * t))


def pops(rng):
    x, t = np.zeros(RATE), times(0.07)
    for at in rng.random(12):
        mix(x, (tone(t, 190, 70, 0.02) + noise(len(t), rng, 200, 2500)) * fall(t, 0.07), at, 0.4 + rng.random())
    return x


def clunk(rng, low, seconds, rattle=0.6):
    t = times(seconds)
    return tone(t, low * 2, low, 0.02) * fall(t, seconds) + rattle * noise(len(t), rng, 400, 4000) * fall(
        t, seconds / 3
    )


sound('blow_off_short', -8)(lambda rng: blow_off(rng, 0.3))
sound('blow_off_long', -8)(lambda rng: blow_off(rng, 0.7))
sound('pops_1', -6, loop=True)(pops)
sound('pops_2', -6, loop=True)(pops)
sound('shift_1', loud=-28)(lambda rng: clunk(rng, 110, 0.16))
sound('shift_2', loud=-28)(lambda rng: clunk(rng, 140, 0.14))
sound('door_close', loud=-23)(lambda rng: clunk(rng, 62, 0.35, 0.45))


@sound('door_open', loud=-25)
def door_open(rng):
    x = np.zeros(len(times(0.35)))
    mix(x, clunk(rng, 420, 0.06, 1.5), 0, 0.6)
    mix(x, clunk(rng, 130, 0.2), 0.08)
    return x


@sound('tyre_burst', -2)
def tyre_burst(rng):
    t = times(1.1)
    bang = (tone(t, 200, 60, 0.03) + 1.4 * noise(len(t), rng, 150, 5000)) * fall(t, 0.2)
    return bang + 0.3 * noise(len(t), rng, 2000, 8000) * fall(t, 1.1, 0.05)


@sound('rim_loop', -9, loop=True)
def rim(rng):
    t = times(1)
    return (noise(len(t), rng, 900, 5000) + 0.3 * tone(t, 1730) + 0.2 * tone(t, 2470)) * (
        1 + 0.4 * np.sin(2 * np.pi * 9 * t)
    )


def ringing(rng, lowest, octaves, count, seconds, spread):
    """Struck pieces, one after the other over `spread` seconds."""
    t = times(seconds + spread)
    x = noise(len(t), rng, lowest / 2, 8000) * fall(t, 0.12)
    for _ in range(count):
        u = np.maximum(t - spread * rng.random() ** 2, 0)
        x = x + 0.25 * np.sin(2 * np.pi * lowest * 2 ** (octaves * rng.random()) * u) * fall(
            u, seconds * (0.3 + 0.7 * rng.random())
        )
    return x


sound('glass_break', loud=-20)(lambda rng: ringing(rng, 2200, 1.6, 40, 0.18, 0.6))
sound('metal_break', -3)(lambda rng: ringing(rng, 160, 3.2, 14, 0.8, 0.05))
sound('wood_break', -3)(lambda rng: ringing(rng, 140, 2.5, 24, 0.09, 0.25))


def siren(frequencies):
    """Follows a curve of frequencies, stretched to whole cycles so that it loops."""
    phase = np.cumsum(frequencies) / RATE
    phase *= round(phase[-1]) / phase[-1]
    return sum(np.sin(2 * np.pi * k * phase) / k**1.3 for k in (1, 2, 3, 5))


sound('siren_police', loud=-14, loop=True)(lambda rng: siren(1000 - 330 * np.cos(2 * np.pi * times(1.2) / 0.4)))
sound('siren_ambulance', loud=-14, loop=True)(lambda rng: siren(np.where(times(1.2) < 0.6, 660, 880)))
sound('siren_firetruck', loud=-14, loop=True)(lambda rng: siren(720 - 290 * np.cos(2 * np.pi * times(3.6) / 3.6)))

if __name__ == '__main__':
    sounds.main(sys.argv[1])
