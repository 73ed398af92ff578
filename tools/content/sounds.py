"""Every sound of the game, synthesised. Loops are made on a circle: what rings past their end goes on at their start."""
import math
import os
import sys
import zlib

import numpy as np

from loudness import loudness, through_phone
from ogg import RATE, read, write

SOUNDS = {}  # name: (maker, the arguments of `finished`)


def sound(name, peak=-3.0, loop=False, loud=None):
    def keep(make):
        SOUNDS[name] = (make, {'peak': peak, 'loud': loud, 'loop': loop})
        return make

    return keep


def times(seconds):
    return np.arange(int(round(seconds * RATE))) / RATE


def noise(n, rng, low=20, high=20000, slope=0.0):
    """Noise between two frequencies, soft at both; slope in dB per octave. It loops without a seam."""
    f = np.fft.rfftfreq(n, 1 / RATE) + 1e-9
    shape = 1 / (1 + (low / f) ** 4) / (1 + (f / high) ** 4) * (f / 1000) ** (slope / 6.02)
    shape[0] = 0
    x = np.fft.irfft(shape * np.exp(2j * np.pi * rng.random(len(f))), n)
    return x / np.abs(x).max()


def fall(t, seconds, rise=0.002):
    """An envelope that rises at once and dies away; 60 dB down after `seconds`."""
    return np.minimum(t / rise, 1) * np.exp(-6.9 * t / seconds)


def tone(t, start, end=None, glide=0.05):
    """A sine that glides from one frequency to another."""
    end = start if end is None else end
    return np.sin(2 * np.pi * (end * t + (start - end) * glide * (1 - np.exp(-t / glide))))


def mix(into, part, at, gain=1.0):
    """Adds a part at a time in seconds; on a circle, so tails come round."""
    index = (int(at * RATE) + np.arange(len(part))) % len(into)
    np.add.at(into, index, part * gain)


def room(x, rng, seconds=0.5, wet=0.15, low=200, high=5000):
    """Reverberation on a circle; pad one-shots first."""
    t = times(seconds)
    echo = noise(len(t), rng, low, high) * np.exp(-6.9 * t / seconds) * np.minimum(t / 0.008, 1)
    echo = np.fft.rfft(np.pad(echo, (0, max(0, len(x) - len(echo))))[: len(x)])
    wet_x = np.fft.irfft(np.fft.rfft(x) * echo, len(x))
    return x + wet * wet_x * np.abs(x).max() / max(np.abs(wet_x).max(), 1e-9)


def band(x, low, high):
    """What lies between two frequencies, on a circle."""
    f = np.fft.rfftfreq(len(x), 1 / RATE) + 1e-9
    return np.fft.irfft(np.fft.rfft(x) / np.sqrt((1 + (low / f) ** 6) * (1 + (f / high) ** 6)), len(x))


def carry(x, rng, gap=9.0):
    """Phones play nothing below 500 Hz: adds overtones and grain of the deep part, until the small speaker is at most so
    many dB quieter than a large one."""
    wanted = loudness(x, RATE) - gap
    heard = through_phone(x, RATE)
    if x.ndim > 1 or loudness(heard, RATE) >= wanted:
        return x
    deep = band(x, 20, 500)
    deep /= np.abs(deep).max()
    swing = np.maximum(band(np.abs(deep), 0.01, 150), 0)
    added = band(swing * (np.sin(14 * deep) + 1.6 * noise(len(x), rng, 500, 3000, -3)), 450, 4000)
    least, most = 0.0, 100 * np.abs(x).max() / np.abs(added).max()
    for _ in range(18):
        gain = (least + most) / 2
        least, most = (gain, most) if loudness(through_phone(x + gain * added, RATE), RATE) < wanted else (least, gain)
    return x + least * added


def finished(x, rng, peak=None, loud=None, loop=False):
    """A clip as it is stored: heard on small speakers too, at its peak or its loudness there in dB, and silent at its end."""
    x = carry(x, rng)
    if loud is None:
        x = x * 10 ** (peak / 20) / np.abs(x).max()
    else:
        x = x * 10 ** ((loud - loudness(through_phone(x, RATE), RATE)) / 20)
        x = 0.89 * np.tanh(x / 0.89)  # rare peaks are rounded
    if not loop:
        x[:40] *= np.linspace(0, 1, 40)[(...,) + (None,) * (x.ndim - 1)]
        n = min(len(x) // 4, int(0.01 * RATE))
        x[-n:] *= np.linspace(1, 0, n)[(...,) + (None,) * (x.ndim - 1)]
    return x


# ---- the hero


def footstep(rng, thump=0.45, grit=(350, 3900), lasts=0.08, rise=0.001):
    """The heel, then the ball of the foot."""
    t, out = times(0.26), 0
    for at, weight in ((0.0, 1.0), (0.055 + 0.02 * rng.random(), 0.55)):
        u = np.maximum(t - at, 0) * (t >= at)
        thud = tone(u, 150 + 40 * rng.random(), 75, 0.015) * fall(u, 0.11)
        crunch = noise(len(t), rng, grit[0], grit[1] * (1 + 0.25 * rng.random()), -1.5) * fall(u, lasts, rise)
        out = out + (t >= at) * weight * (thump * thud + 0.9 * crunch)
    return np.tanh(2.2 * out / np.abs(out).max())


def footstep_on_metal(rng):
    """A roof or a bonnet that gives way and rings."""
    t, pitch = times(0.34), rng.uniform(190, 240)
    ring = sum(np.sin(2 * np.pi * pitch * k * t + k) * fall(t, 0.3 / k**0.5) / k for k in (1, 2.76, 4.1, 5.4, 8.9))
    return np.pad(footstep(rng, 0.3), (0, len(t) - len(times(0.26)))) + 0.7 * ring * np.minimum(t / 0.002, 1)


for _n in (1, 2, 3, 4):
    sound(f'footstep_{_n}', loud=-24)(footstep)
for _n in (1, 2, 3):
    sound(f'footstep_soft_{_n}', loud=-26)(lambda rng: footstep(rng, 0.7, (500, 2400), 0.15, 0.012))
    sound(f'footstep_metal_{_n}', loud=-23)(footstep_on_metal)


@sound('punch_whoosh', loud=-23)
def punch_whoosh(rng):
    t = times(0.32)
    x = 0
    for low, high, top in (
        (250, 700, 0.10),
        (600, 1500, 0.14),
        (1300, 2800, 0.165),
    ):  # the sweep is three bands that follow each other
        x = x + noise(len(t), rng, low, high) * np.exp(-(((t - top) / 0.045) ** 2))
    return x * np.minimum((0.32 - t) / 0.05, 1)


@sound('punch_hit', loud=-19)
def punch_hit(rng):
    t = times(0.34)
    x = (
        0.4 * tone(t, 260, 90, 0.03) * fall(t, 0.18)
        + 1.1 * noise(len(t), rng, 350, 2200) * fall(t, 0.10, 0.001)
        + 0.4 * noise(len(t), rng, 1500, 5000) * fall(t, 0.03, 0.0007)
    )
    return np.tanh(1.6 * x)


@sound('land', loud=-20)
def land(rng):
    t = times(0.6)
    x = 0.7 * tone(t, 150, 55, 0.03) * fall(t, 0.28) + 0.9 * noise(len(t), rng, 180, 2200, -1) * fall(t, 0.17)
    for _ in range(14):  # grit that settles
        u = t - 0.03 - 0.25 * rng.random() ** 2
        x = x + (u > 0) * 0.16 * rng.random() * noise(len(t), rng, 1200, 5000) * fall(np.maximum(u, 0), 0.03, 0.001)
    return np.tanh(1.4 * x)


@sound('rope', loud=-20)
def rope(rng):
    """A line that shoots out, and the snap with which it holds."""
    t = times(0.42)
    out = sum(
        noise(len(t), rng, f, f * 1.9) * np.exp(-(((t - at) / 0.05) ** 2))
        for f, at in ((700, 0.05), (1500, 0.10), (2900, 0.15))
    )
    u = np.maximum(t - 0.2, 0)
    snap = tone(u, 620, 210, 0.02) * fall(u, 0.12, 0.001) + 0.7 * noise(len(t), rng, 900, 4500) * fall(u, 0.04, 0.0007)
    return np.tanh(1.3 * (0.7 * out + (t > 0.2) * snap)) * np.minimum((0.42 - t) / 0.05, 1)


def splash(rng):
    t = times(0.55)
    x = noise(len(t), rng, 500, 3800, -2) * fall(t, 0.30, 0.012)
    for _ in range(16):  # drops that fall back, each a rising blip
        u = t - 0.05 - 0.32 * rng.random()
        f = 500 + 900 * rng.random()
        x = x + (u > 0) * 0.15 * rng.random() * tone(np.maximum(u, 0), f, f * 1.7, 0.02) * fall(
            np.maximum(u, 0), 0.05, 0.002
        )
    return np.tanh(1.3 * x) * np.minimum((0.55 - t) / 0.08, 1)


for _n in (1, 2, 3):
    sound(f'splash_{_n}', loud=-23)(splash)


@sound('flight_loop', -9, loop=True)
def flight_loop(rng):
    """Air that rushes past; the game bends the pitch."""
    n = 3 * RATE
    gust = 1 + 0.35 * noise(n, rng, 0.5, 3)
    return gust * (noise(n, rng, 140, 900, -3) + 0.35 * noise(n, rng, 900, 2600, -3))


# ---- cars


@sound('engine_loop', -6, loop=True)
def engine_loop(rng):
    """Four cylinders at 1500 turns a minute; the game bends the pitch."""
    cycles, turn = 32, 12.5  # one cycle is two turns of the crank
    n = int(RATE * cycles / turn)
    phase = np.arange(n) / n * cycles
    x = np.zeros(n)
    uneven = 1 + 0.10 * rng.standard_normal((cycles, 4)) + np.array([0.10, -0.05, 0.04, -0.08])
    pulse = np.arange(int(n / cycles / 2)) / (n / cycles / 2)
    for c in range(cycles):
        for k in range(4):  # each firing is a soft thump with the exhaust's ring
            shape = np.sin(np.pi * pulse) ** 2 * np.exp(-5 * pulse) + 0.10 * np.sin(2 * np.pi * pulse * 3.1) * np.exp(
                -4 * pulse
            ) * np.minimum(pulse * 20, 1) * (1 - pulse)
            mix(x, shape, (c + k / 4 + 0.01 * rng.standard_normal()) * n / cycles / RATE % (n / RATE), uneven[c, k])
    x -= x.mean()
    hiss = noise(n, rng, 250, 2600, -2) * (0.6 + 0.4 * np.cos(2 * np.pi * phase * 4))
    spectrum, f = np.fft.rfft(x), np.fft.rfftfreq(n, 1 / RATE)
    body = (f / 100) ** 0.8 * (
        1
        + 1.5 * np.exp(-(((f - 160) / 60) ** 2))
        + 2.5 * np.exp(-(((f - 380) / 110) ** 2))
        + 3.0 * np.exp(-(((f - 820) / 220) ** 2))
    )
    x = np.fft.irfft(spectrum * body / (1 + (f / 1400) ** 4) * (f > 30), n)
    return np.tanh(1.8 * x / np.abs(x).max()) + 0.16 * hiss


@sound('horn', loud=-19)
def horn(rng):
    t = times(0.85)
    x = 0
    for base in (392.0, 493.9):
        for k in range(1, 14):
            x = x + np.sin(2 * np.pi * base * k * t + 0.3 * k) / k**0.9 * math.exp(-(((k * base - 1100) / 1500) ** 2))
    return x * np.minimum(t / 0.025, 1) * np.clip((0.85 - t) / 0.12, 0, 1) ** 1.5


@sound('tyre_squeal_loop', loud=-22, loop=True)
def tyre_squeal(rng):
    n = 2 * RATE
    t = np.arange(n) / n
    wobble = sum(rng.standard_normal() * np.sin(2 * np.pi * (k * t + rng.random())) / k for k in range(2, 24)) * 16
    x = 0
    for cycles, gain in ((1480, 1.0), (1964, 0.45), (2960, 0.30), (4436, 0.10)):  # whole cycles in the loop
        x = x + gain * np.sin(2 * np.pi * cycles * t + wobble * cycles / 1480)
    rough = 1 + 0.5 * noise(n, rng, 25, 90)
    return x * rough + 0.9 * noise(n, rng, 500, 1400, -2)


def crash(rng, size):
    t = times(1.1 + 0.5 * size)
    x = 0.8 * tone(t, 140, 50, 0.05) * fall(t, 0.35) + 1.4 * noise(len(t), rng, 200, 3200, -1) * fall(
        t, 0.30 + 0.2 * size
    )
    for _ in range(26):  # bent sheet metal
        f = 180 * 2 ** (4.0 * rng.random())
        u = np.maximum(t - 0.05 * rng.random(), 0)
        x = x + 0.26 * (900 / (f + 700)) * np.sin(2 * np.pi * f * u + 2 * np.sin(2 * np.pi * f * 0.37 * u)) * fall(
            u, 0.12 + 0.5 * rng.random() * size, 0.001
        )
    for _ in range(int(26 * size)):  # glass that falls
        u = t - 0.12 - 0.8 * rng.random() ** 1.4 * size
        x = x + (u > 0) * 0.05 * np.sin(2 * np.pi * (2400 + 3200 * rng.random()) * t) * fall(
            np.maximum(u, 0), 0.07, 0.001
        )
    return np.tanh(1.3 * x) * np.minimum((t[-1] - t) / 0.1, 1)


sound('crash_1', -2)(lambda rng: crash(rng, 0.55))
sound('crash_2', -1.5)(lambda rng: crash(rng, 1.0))
sound('crash_3', -2)(lambda rng: crash(rng, 0.5))
sound('crash_4', -2)(lambda rng: crash(rng, 0.65))


# ---- the interface


def bell(t, f, seconds, shine=0.3):
    return (
        fall(t, seconds, 0.003) * np.sin(2 * np.pi * f * t)
        + shine * fall(t, seconds * 0.45, 0.002) * np.sin(2 * np.pi * f * 2.76 * t)
        + 0.5 * shine * fall(t, seconds * 0.2, 0.001) * np.sin(2 * np.pi * f * 5.4 * t)
    )


def knock(t, rng, pitch, lasts=0.05):
    """Wood on wood, small and dry."""
    body = tone(t, pitch * 1.25, pitch, 0.004) + 0.5 * np.sin(2 * np.pi * pitch * 2.7 * t) * fall(t, lasts / 2)
    return body * fall(t, lasts, 0.0008) + 0.35 * noise(len(t), rng, 1800, 7000) * fall(t, 0.008, 0.0004)


@sound('ui_click', loud=-26)
def ui_click(rng):
    t = times(0.12)
    return knock(t, rng, 960) + 0.35 * bell(t, 1920, 0.09, 0.2)


@sound('shutter', loud=-24)
def shutter(rng):
    """Of a camera: it opens and closes."""
    out = np.zeros(int(0.16 * RATE))
    for at, pitch in ((0, 1500.0), (0.065, 1150.0)):
        t = times(0.08)
        mix(out, knock(t, rng, pitch, 0.03) + 0.5 * noise(len(t), rng, 2500, 9000) * fall(t, 0.03, 0.001), at, 0.8)
    return out


@sound('ui_open', loud=-26)
def ui_open(rng):
    """A page is turned, and two wooden bars answer."""
    out = np.zeros(int(0.4 * RATE))
    t = times(0.2)
    page = sum(
        noise(len(t), rng, f, f * 2) * np.exp(-(((t - at) / 0.03) ** 2)) for f, at in ((1200, 0.05), (2600, 0.1))
    )
    mix(out, page, 0, 0.45)
    for at, f in ((0.06, 784.0), (0.125, 1174.7)):
        t = times(0.25)
        mix(out, knock(t, rng, f, 0.16) * np.minimum((0.25 - t) / 0.05, 1), at, 0.8)
    return out


@sound('coin', loud=-22)
def coin(rng):
    out = np.zeros(int(0.75 * RATE))
    for at, f, gain in ((0, 1396.9, 0.7), (0.05, 1864.7, 0.5), (0.10, 2349.3, 1.0)):
        t = times(0.6)
        mix(out, bell(t, f, 0.5, 0.22) * np.minimum((0.6 - t) / 0.1, 1), at, gain)
    return out


@sound('job_done', loud=-21)
def job_done(rng):
    """The till rings, its drawer opens, and coins drop into it."""
    out = np.zeros(int(1.3 * RATE))
    for at, f in ((0, 1046.5), (0.11, 1318.5), (0.22, 2093.0)):
        t = times(0.9)
        mix(out, bell(t, f, 0.6, 0.25) * np.minimum((0.9 - t) / 0.1, 1), at, 0.8)
    mix(out, knock(times(0.2), rng, 420, 0.14), 0.3, 0.9)
    for at in (0.42, 0.49, 0.57, 0.68):
        mix(
            out,
            bell(times(0.3), rng.uniform(2600, 3900), 0.16, 0.5) * np.minimum((0.3 - times(0.3)) / 0.05, 1),
            at,
            0.4,
        )
    return out


def brass(f, seconds):
    """Three horns, a little apart, that open as they are blown."""
    t = times(seconds)
    open_up = np.minimum(t / 0.05, 1) * (0.75 + 0.25 * np.exp(-5 * t))
    x = 0
    for detune in (-0.004, 0, 0.003):
        for k in range(1, 15):
            x = x + np.sin(2 * np.pi * f * (1 + detune) * k * t + k * detune * 300) * open_up**k / k
    return x * np.minimum(t / 0.012, 1) * np.clip((seconds - t) / 0.07, 0, 1)


@sound('finish', loud=-19)
def finish(rng):
    """A fanfare for who crosses a line in the air, with a cymbal on its last chord."""
    out = np.zeros(int(2.6 * RATE))
    for at, seconds, chord in (
        (0, 0.13, (392.0, 523.3)),
        (0.15, 0.13, (392.0, 523.3)),
        (0.3, 0.13, (392.0, 523.3)),
        (0.45, 0.36, (523.3, 659.3)),
        (0.85, 0.2, (440.0, 587.3)),
        (1.07, 1.0, (523.3, 659.3, 784.0)),
    ):
        for f in chord:
            mix(out, brass(f, seconds), at, 1 / len(chord))
    t = times(1.3)
    mix(out, noise(len(t), rng, 3000, 9000) * fall(t, 1.2) * np.minimum((1.3 - t) / 0.1, 1), 1.07, 0.45)
    return out


# ---- what is picked up


@sound('pickup_heal', -7)
def pickup_heal(rng):
    out = np.zeros(int(0.9 * RATE))
    for at, f, gain in ((0, 440.0, 0.8), (0.09, 554.4, 0.8), (0.18, 659.3, 0.9), (0.27, 880.0, 1.0)):
        t = times(0.6)
        mix(
            out,
            (np.sin(2 * np.pi * f * t) + 0.3 * np.sin(4 * np.pi * f * t) * np.exp(-t / 0.1))
            * fall(t, 0.55, 0.012)
            * np.minimum((0.6 - t) / 0.1, 1),
            at,
            gain,
        )
    return room(out, rng, 0.5, 0.12)


@sound('pickup_armor', -5)
def pickup_armor(rng):
    """Cloth, a strap, a buckle."""
    out, t = np.zeros(int(0.75 * RATE)), times(0.3)
    mix(out, noise(len(t), rng, 500, 3500, -2) * np.exp(-(((t - 0.13) / 0.06) ** 2)), 0, 0.7)
    for i in range(26):  # the strap's hooks
        u = times(0.012)
        mix(out, noise(len(u), rng, 1200, 6000) * fall(u, 0.01, 0.0006), 0.26 + 0.006 * i + 0.002 * rng.random(), 0.22)
    t = times(0.22)
    mix(
        out,
        tone(t, 190, 90, 0.02) * fall(t, 0.16)
        + 0.25 * np.sin(2 * np.pi * 1850 * t) * fall(t, 0.07, 0.001)
        + 0.5 * noise(len(t), rng, 600, 3000) * fall(t, 0.04, 0.001),
        0.47,
        1.0,
    )
    return out


@sound('pickup_gun', -5)
def pickup_gun(rng):
    """A magazine goes in, the slide goes back and forth."""
    out = np.zeros(int(0.65 * RATE))
    for at, f, gain in ((0.0, 900, 0.7), (0.17, 1400, 0.6), (0.31, 750, 1.0)):
        t = times(0.2)
        click = 0.7 * noise(len(t), rng, 900, 5000) * fall(t, 0.035, 0.0006) + 0.5 * tone(t, 260, 130, 0.01) * fall(
            t, 0.08
        )
        for r in (1, 1.57, 2.31):
            click = click + 0.22 * np.sin(2 * np.pi * f * r * t) * fall(t, 0.09, 0.0008)
        mix(out, click, at, gain)
    t = times(0.12)
    mix(out, noise(len(t), rng, 1500, 5000, -2) * np.sin(np.pi * t / 0.12) ** 2, 0.2, 0.3)
    return out


# ---- the city and the music


@sound('city_loop', -9, loop=True)
def city_loop(rng):
    """Thirty seconds of streets a block away: stereo."""
    n = 30 * RATE
    t = np.arange(n) / n
    rumble = noise(n, rng, 50, 400, -3)
    sides = []
    for side in (0, 1):
        air = noise(n, rng, 300, 3000, -5)
        sway = 1 + 0.25 * np.sin(2 * np.pi * (2 * t + 0.3 * side)) + 0.15 * np.sin(2 * np.pi * (5 * t + 0.7 * side))
        sides.append(0.20 * rumble + 0.16 * noise(n, rng, 60, 500, -3) + 0.24 * air * sway)
    for _ in range(9):  # cars that pass
        at, long, pan = 30 * rng.random(), 3.5 + 2.5 * rng.random(), rng.random()
        u = times(long * 2) / long - 1
        swell = np.exp(-((u * 2.2) ** 2)) * (1 - u**2)
        car = noise(len(u), rng, 150, 1800, -3) * swell
        across = np.clip(pan + (u if pan < 0.5 else -u) * 0.4, 0, 1)
        mix(sides[0], car * np.cos(across * np.pi / 2), at, 0.6)
        mix(sides[1], car * np.sin(across * np.pi / 2), at, 0.6)
    for _ in range(7):  # sparrows
        at, pan, f = 30 * rng.random(), rng.random(), 2900 + 1200 * rng.random()
        for k in range(rng.integers(2, 6)):
            u = times(0.07)
            chirp = np.sin(2 * np.pi * (f * u + 5000 * u**2 * (1 if k % 2 else -1))) * np.sin(np.pi * u / 0.07) ** 2
            for s, g in ((0, 1 - pan), (1, pan)):
                mix(sides[s], chirp, at + k * 0.13, 0.022 * (0.3 + g))
    far = np.zeros(n)  # two horns far away
    for at, f, long in ((8.3, 370, 0.35), (8.8, 370, 0.5), (21.7, 440, 0.4)):
        u = times(long)
        mix(
            far,
            sum(np.sin(2 * np.pi * f * r * k * u) / k**1.5 for r in (1, 1.26) for k in (1, 2, 3))
            * np.sin(np.pi * u / long) ** 0.4,
            at,
            0.012,
        )
    far = room(far, rng, 1.8, 1.5, 200, 1500)
    return np.stack([side + far for side in sides], 1)


def stereo(n, rng, low, high, slope):
    """The same kind of noise on both sides, partly the same."""
    both = noise(n, rng, low, high, slope)
    return [0.6 * both + 0.6 * noise(n, rng, low, high, slope) for _ in (0, 1)]


@sound('park_loop', -9, loop=True)
def park_loop(rng):
    """Wind in the leaves and birds that answer each other."""
    n = 24 * RATE
    t = np.arange(n) / n
    sides = []
    for side, leaves in enumerate(stereo(n, rng, 700, 5000, -3)):
        sway = 0.55 + 0.25 * np.sin(2 * np.pi * (3 * t + 0.2 * side)) + 0.2 * np.sin(2 * np.pi * (7 * t + 0.6 * side))
        sides.append(0.13 * leaves * sway**1.5)
    for _ in range(9):  # each bird has a phrase and repeats it
        at, pan, f, gain = 24 * rng.random(), rng.random(), 2300 + 2300 * rng.random(), 0.05 + 0.13 * rng.random()
        phrase = [
            (
                0.05 + 0.09 * rng.random(),
                0.8 + 0.45 * rng.random(),
                rng.uniform(-0.25, 0.25),
                0.04 + 0.07 * rng.random(),
            )
            for _ in range(rng.integers(2, 6))
        ]
        for again in range(rng.integers(1, 4)):
            when = at + 0.9 * again
            for long, high, bend, gap in phrase:
                u = times(long)
                chirp = np.sin(2 * np.pi * f * high * (u + bend * u**2 / long / 2)) * np.sin(np.pi * u / long) ** 1.5
                for s, g in ((0, 1 - pan), (1, pan)):
                    mix(sides[s], chirp, when, gain * (0.25 + g))
                when += long + gap
    return np.stack([room(side, rng, 0.9, 0.25, 800, 6000) for side in sides], 1)


@sound('beach_loop', -7, loop=True)
def beach_loop(rng):
    """Waves roll in, break and run back over the sand; gulls."""
    n = 28 * RATE
    sides = [0.05 * side for side in stereo(n, rng, 150, 2500, -3)]
    at = 0.0
    for long in (6.4, 7.6, 6.8, 7.2):
        u = times(long * 1.25)
        swell = np.clip(u / (0.42 * long), 0, 1) ** 2.2 * np.exp(-np.maximum(u - 0.42 * long, 0) / (0.16 * long))
        back = np.exp(-(((u - 0.72 * long) / (0.15 * long)) ** 2))
        end = np.minimum((u[-1] - u) / 0.8, 1)
        for s, (deep, foam) in enumerate(zip(stereo(len(u), rng, 70, 900, -3), stereo(len(u), rng, 900, 7000, -2))):
            mix(
                sides[s],
                (0.6 * deep * swell + 0.42 * foam * swell**2 + 0.2 * foam * back) * end,
                at + 0.25 * s,
                0.8 + 0.3 * rng.random(),
            )
        at += long
    for when, f, pan in (
        (4.5, 1150, 0.2),
        (5.2, 1100, 0.25),
        (17.0, 1250, 0.8),
        (17.55, 1250, 0.75),
        (18.1, 1180, 0.7),
    ):
        u = times(0.42)
        bend = np.cumsum(f * (1 + 0.35 * np.sin(np.pi * np.minimum(u / 0.3, 1)) - 0.25 * u / 0.42)) / RATE
        gull = sum(np.sin(2 * np.pi * k * bend) / k**1.2 for k in (1, 2, 3)) * np.sin(np.pi * u / 0.42) ** 0.8
        for s, g in ((0, 1 - pan), (1, pan)):
            mix(sides[s], gull, when, 0.022 * (0.3 + g))
    return np.stack(sides, 1)


@sound('underwater_loop', -8, loop=True)
def underwater_loop(rng):
    """A deep hum that moves, and bubbles on their way up."""
    n = 16 * RATE
    t = np.arange(n) / n
    sides = []
    for side, deep in enumerate(stereo(n, rng, 40, 260, -4)):
        sides.append(
            0.5 * deep * (0.75 + 0.25 * np.sin(2 * np.pi * (3 * t + 0.3 * side))) + 0.05 * noise(n, rng, 300, 900, -4)
        )
    for _ in range(12):
        at, pan = 16 * rng.random(), rng.random()
        for i in range(rng.integers(3, 10)):
            u, f = times(0.07), 330 + 500 * rng.random()
            bubble = np.sin(2 * np.pi * (f * u + f * 3.5 * u**2)) * fall(u, 0.06, 0.004)
            for s, g in ((0, 1 - pan), (1, pan)):
                mix(sides[s], bubble, at + 0.06 * i + 0.03 * rng.random(), 0.05 * (0.3 + g))
    return np.stack([room(side, rng, 1.2, 0.2, 60, 900) for side in sides], 1)


@sound('music_loop', -3, loop=True)
def music_loop(rng):
    """Sixteen easy bars for walking through the city."""
    beat = 60 / 96
    n = int(round(64 * beat * RATE))
    note = lambda k: 440 * 2 ** ((k - 69) / 12)
    left, right, dry = np.zeros(n), np.zeros(n), np.zeros(n)

    def both(part, at, gain, pan=0.5):
        mix(left, part, at, gain * math.cos(pan * math.pi / 2))
        mix(right, part, at, gain * math.sin(pan * math.pi / 2))

    def keys(k, long):  # a soft electric piano
        t = times(long + 0.5)
        f = note(k)
        ring = np.sin(
            2 * np.pi * f * t
            + 1.1 * np.exp(-t / 0.25) * np.sin(2 * np.pi * f * t)
            + 0.25 * np.exp(-t / 0.04) * np.sin(2 * np.pi * 7 * f * t)
        )
        return (
            (ring + 0.25 * np.sin(4 * np.pi * f * t) * np.exp(-t / 0.6))
            * np.minimum(t / 0.004, 1)
            * np.exp(-t / 1.3)
            * np.clip((long + 0.5 - t) / 0.5, 0, 1) ** 2
        )

    def pluck(k, long=0.9):  # marimba for the tune
        t = times(long)
        f = note(k)
        return (
            (
                np.sin(2 * np.pi * f * t) * np.exp(-t / 0.28)
                + 0.30 * np.sin(4 * np.pi * f * t) * np.exp(-t / 0.16)
                + 0.30 * np.sin(2 * np.pi * 3.93 * f * t) * np.exp(-t / 0.07)
            )
            * np.minimum(t / 0.003, 1)
            * np.clip((long - t) / 0.1, 0, 1)
        )

    def bass(k, long):
        t = times(long)
        f = note(k)
        return (
            (
                np.sin(2 * np.pi * f * t)
                + 0.8 * np.sin(4 * np.pi * f * t) * np.exp(-t / 0.5)
                + 0.45 * np.sin(6 * np.pi * f * t) * np.exp(-t / 0.25)
                + 0.2 * np.sin(8 * np.pi * f * t) * np.exp(-t / 0.15)
            )
            * np.minimum(t / 0.008, 1)
            * np.clip((long - t) / 0.06, 0, 1)
            * np.exp(-t / 1.2)
        )

    chords = {
        'D': (38, (66, 69, 73, 76)),
        'Bm': (35, (66, 69, 71, 74)),
        'G': (31, (66, 69, 71, 74)),
        'A': (33, (64, 67, 71, 73)),
        'Em': (40, (64, 67, 71, 74)),
        'F#m': (30, (64, 66, 69, 73)),
    }
    bars = ['D', 'Bm', 'G', 'A', 'D', 'F#m', 'G', 'A', 'G', 'F#m', 'Em', 'A', 'D', 'Bm', 'G', 'A']
    for bar, name in enumerate(bars):
        start = bar * 4 * beat
        root, voices = chords[name]
        for at, long, gain in ((0, 1.4, 1.0), (1.5, 0.4, 0.7), (2.5, 1.2, 0.85)):
            for i, k in enumerate(voices):
                both(
                    keys(k - 12 if k > 72 else k, long * beat),
                    start + at * beat + 0.006 * i,
                    0.11 * gain,
                    0.35 + 0.1 * i,
                )
        for at, k, long in (
            (0, root, 1.3),
            (1.5, root, 0.45),
            (2, root + 7, 0.8),
            (3, root + 12, 0.4),
            (3.5, root + 7, 0.4),
        ):
            mix(dry, bass(k, long * beat), start + at * beat, 0.19)
        t = times(0.3)
        for at in (0, 2.5) if bar % 2 else (0, 2):
            mix(
                dry,
                tone(t, 170, 55, 0.02) * fall(t, 0.22) + 0.1 * noise(len(t), rng, 800, 3000) * fall(t, 0.015, 0.001),
                start + at * beat,
                0.34,
            )
        for at in (1, 3):  # rim and brush
            both(noise(len(t), rng, 700, 4500, -2) * fall(t, 0.16), start + at * beat, 0.22, 0.45)
            both(tone(t, 420, 330, 0.01) * fall(t, 0.07), start + at * beat, 0.12, 0.45)
        for eighth in range(8):
            u = times(0.08)
            swing = 0.06 * beat if eighth % 2 else 0
            both(
                noise(len(u), rng, 5500, 11000) * fall(u, 0.05 if eighth % 2 else 0.035),
                start + eighth * beat / 2 + swing,
                0.09 if eighth % 2 else 0.14,
                0.65,
            )
    tune = [
        (0, 78, 1),
        (1, 76, 0.5),
        (1.5, 74, 1),
        (3, 69, 0.5),
        (3.5, 71, 0.5),
        (4, 74, 1.5),
        (6, 71, 1),
        (8, 74, 0.5),
        (8.5, 76, 0.5),
        (9, 78, 1),
        (10.5, 76, 1),
        (12, 73, 1),
        (13, 76, 1),
        (14.5, 69, 1),
        (16, 78, 1),
        (17, 81, 0.5),
        (17.5, 78, 1),
        (19, 76, 0.5),
        (19.5, 74, 0.5),
        (20, 73, 1.5),
        (22, 69, 1),
        (24, 71, 0.5),
        (24.5, 74, 0.5),
        (25, 76, 1),
        (26.5, 78, 1),
        (28, 76, 1.5),
        (30, 73, 1),
        (33, 83, 0.5),
        (33.5, 81, 0.5),
        (34, 78, 1),
        (37, 81, 0.5),
        (37.5, 78, 0.5),
        (38, 76, 1),
        (41, 79, 0.5),
        (41.5, 78, 0.5),
        (42, 74, 1),
        (44, 73, 0.5),
        (44.5, 74, 0.5),
        (45, 76, 1.5),
        (48, 78, 1),
        (49, 76, 0.5),
        (49.5, 74, 1),
        (51, 69, 0.5),
        (51.5, 71, 0.5),
        (52, 74, 1.5),
        (54, 78, 1),
        (56, 79, 0.5),
        (56.5, 78, 0.5),
        (57, 74, 1),
        (58.5, 71, 1),
        (60, 73, 0.5),
        (60.5, 74, 0.5),
        (61, 69, 1.5),
    ]
    for at, k, long in tune:
        both(pluck(k), at * beat + 0.004 * rng.random(), 0.24, 0.55)
        both(pluck(k), (at + 0.75) * beat, 0.05, 0.2)  # a quiet echo
    left, right = room(left, rng, 1.4, 0.16, 300, 4500), room(right, rng, 1.4, 0.16, 300, 4500)
    return np.tanh(0.9 * np.stack([left + dry, right + dry], 1))


def main(folder):
    for name, (make, finish) in SOUNDS.items():
        rng = np.random.Generator(np.random.PCG64(zlib.crc32(name.encode())))
        x, loop = finished(make(rng), rng, **finish), finish['loop']
        path = os.path.join(folder, name + '.ogg')
        write(path, x)
        y = read(path)
        step = np.abs(np.diff(y, axis=0))
        seam = np.abs(y[0] - y[-1]).max() / max(np.quantile(step, 0.999), 1e-6) if loop else np.abs(y[[0, -1]]).max()
        print(
            f'{name:17}{len(y) / RATE:6.2f} s  peak {20 * math.log10(np.abs(y).max()):6.1f} dB  loud {loudness(y, RATE):6.1f} dB'
            f'  on a phone {loudness(through_phone(y, RATE), RATE):6.1f} dB'
            f"  {'seam/usual step' if loop else 'first, last'} {seam:.3f}  {os.path.getsize(path) // 1024} kB"
            + ('' if len(y) == len(x) else f'  LENGTH {len(x)} -> {len(y)}')
        )


OUTPUT = 'sounds'

if __name__ == '__main__':
    main(sys.argv[1])
