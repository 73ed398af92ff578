"""Sounds of the super powers, synthesised from a few building blocks."""
import os
import sys
import zlib

import numpy as np

from sounds import RATE, fall, finished, noise, times, tone, write

OUTPUT = 'sounds/powers'

TAU = 2 * np.pi


def swell(t, top, width):
    return np.exp(-(((t - top) / width) ** 2))


def sweep(t, rng, low, high):
    """Wind whose band moves from one frequency to another."""
    bands = zip(np.geomspace(low, high, 5), np.linspace(0.25, 0.7, 5) * t[-1])
    return sum(noise(len(t), rng, f, f * 2) * swell(t, at, t[-1] * 0.14) for f, at in bands)


def boom(t, rng, pitch=110, bright=1500):
    return tone(t, pitch, pitch * 0.35, 0.08) * fall(t, t[-1] * 0.7) + 1.3 * noise(len(t), rng, 40, bright, -3) * fall(
        t, t[-1]
    )


def scatter(t, rng, count, low, high, length=0.05, pitched=False, rise=1.0):
    """Many short grains, thinning out: gravel, shards, bubbles."""
    out = np.zeros(len(t))
    for _ in range(count):
        start, f = int(len(t) * 0.85 * rng.random() ** 1.6), rng.uniform(low, high)
        u = times(length)[: len(t) - start]
        grain = tone(u, f, f * rise, 0.02) if pitched else noise(len(u), rng, f, f * 2.5)
        out[start : start + len(u)] += grain * fall(u, length, 0.001) * rng.uniform(0.2, 0.7)
    return out


def buzz(t, pitch, harmonics=9):
    """A sawtooth; the pitch may be an array."""
    phase = TAU * np.cumsum(np.broadcast_to(pitch, t.shape)) / RATE
    return sum(np.sin(n * phase) / n for n in range(1, harmonics + 1)) * 0.5


def refusal(t):
    """Two short notes, the second lower. High enough for a phone's speaker."""
    second = t > 0.15
    since = t - np.where(second, 0.15, 0)
    length = np.where(second, 0.2, 0.12)
    note = np.minimum(since / 0.006, 1) * np.clip((length - since) / 0.03, 0, 1)
    return buzz(t, np.where(second, 247, 330), 7) * note


def roar(t, rng, pitch):
    shape = np.sin(np.pi * (t / t[-1]) ** 0.6)
    rasp = 1 + 0.8 * noise(len(t), rng, 15, 60)
    return (
        (
            buzz(t, pitch * (0.7 + 0.5 * shape) * (1 + 0.1 * noise(len(t), rng, 10, 50)), 24)
            + noise(len(t), rng, 300, 2200)
        )
        * rasp
        * shape
    )


def chime(t, *pitches):
    """Notes that follow each other."""
    starts = np.linspace(0, t[-1] * 0.35, len(pitches))
    return 0.4 * sum(
        tone(u, f) * fall(u, t[-1] * 0.65, 0.01) for f, at in zip(pitches, starts) for u in [np.maximum(t - at, 0)]
    )


def drone(t, pitches, beat, depth=0.3):
    """Loops when the pitches and the beat fit its length."""
    return sum(np.sin(TAU * f * t) for f in pitches) / len(pitches) * (1 - depth + depth * np.sin(TAU * beat * t))


def crackle(t, rng, low, high):
    return noise(len(t), rng, low, high) * np.abs(noise(len(t), rng, 8, 70)) ** 2 * 3


def glide(t, start, end):
    return np.sin(TAU * np.cumsum(np.geomspace(start, end, len(t))) / RATE) * np.sin(np.pi * t / t[-1])


def thump(t, rng):
    return boom(t, rng, rng.uniform(130, 190), 1400)


def clang(t, rng):
    return boom(t, rng, 150, 3500) + scatter(t, rng, 9, 300, 1500, 0.3, True)


def heave(t, rng):
    """A car leaves the ground: sheet metal groans, and what is loose in it rattles."""
    strain = np.sin(np.pi * t / t[-1]) ** 0.5
    pitch = rng.uniform(80, 100) * (1 + 0.6 * t / t[-1]) * (1 + 0.1 * noise(len(t), rng, 6, 40))
    return buzz(t, pitch, 24) * strain + 0.8 * scatter(t, rng, 16, 500, 1900, 0.16, True) + 0.4 * clang(t, rng)


# name: (seconds, maker); a name that ends in _loop has no fade at its end
SOUNDS = {
    "cast": (0.8, lambda t, r: sweep(t, r, 300, 2500) + chime(t, 440, 660, 880)),
    "whoosh": (0.6, lambda t, r: sweep(t, r, 200, 1400)),
    "throw": (0.45, lambda t, r: sweep(t, r, 1200, 250)),
    "denied": (0.36, lambda t, r: refusal(t)),
    "body_impact_1": (0.35, thump),
    "body_impact_2": (0.3, thump),
    "vehicle_impact_1": (0.8, clang),
    "vehicle_impact_2": (0.7, clang),
    "heave_1": (1.0, heave),
    "heave_2": (0.9, heave),
    "rock_impact": (1.6, lambda t, r: boom(t, r, 100, 1800) + scatter(t, r, 50, 400, 2200)),
    "rumble": (
        3.0,
        lambda t, r: (noise(len(t), r, 30, 220) * 2 + scatter(t, r, 60, 150, 900, 0.1)) * np.sin(np.pi * t / 3) ** 0.5,
    ),
    "ice_crack": (0.6, lambda t, r: scatter(t, r, 30, 1800, 5000, 0.03) + scatter(t, r, 10, 2500, 6000, 0.2, True)),
    "ice_burst": (1.4, lambda t, r: 0.7 * boom(t, r, 170, 4000) + scatter(t, r, 60, 2000, 7000, 0.25, True) * 0.5),
    "frost_loop": (2, lambda t, r: noise(len(t), r, 2000, 7000) + 0.3 * scatter(t, r, 30, 3000, 6000, 0.15, True)),
    "fire_burst": (1.5, lambda t, r: boom(t, r, 80, 900) + crackle(t, r, 900, 4000) * fall(t, 1.5, 0.1)),
    "fire_loop": (2, lambda t, r: noise(len(t), r, 60, 600) + 0.4 * crackle(t, r, 1200, 5000)),
    "zap": (0.5, lambda t, r: (buzz(t, np.geomspace(900, 110, len(t))) + crackle(t, r, 2000, 8000)) * fall(t, 0.6)),
    "thunder": (
        2.6,
        lambda t, r: boom(t, r, 70, 500)
        + crackle(t, r, 80, 900) * fall(t, 3)
        + noise(len(t), r, 1000, 6000) * fall(t, 0.3),
    ),
    "electric_loop": (2, lambda t, r: 0.4 * buzz(t, 100, 20) + crackle(t, r, 1500, 7000)),
    "laser_loop": (1, lambda t, r: drone(t, (440, 443, 1320), 18) + 0.3 * buzz(t, 110)),
    "plasma_loop": (1, lambda t, r: drone(t, (90, 182, 271), 9, 0.45) + 0.3 * noise(len(t), r, 300, 1500)),
    "drain_loop": (2, lambda t, r: drone(t, (147, 208, 311, 313), 3, 0.4) + 0.2 * noise(len(t), r, 500, 900)),
    "wind_loop": (
        3,
        lambda t, r: noise(len(t), r, 80, 500) + noise(len(t), r, 600, 1100) * (0.5 + 0.4 * np.sin(TAU * t)),
    ),
    "heal_loop": (2, lambda t, r: drone(t, (523, 659, 784, 1047), 2)),
    "hover_loop": (2, lambda t, r: drone(t, (70, 105, 141), 4)),
    "void_loop": (2, lambda t, r: drone(t, (48, 73, 98), 1.5, 0.4) + 0.6 * noise(len(t), r, 60, 350)),
    "acid_loop": (2, lambda t, r: 0.3 * noise(len(t), r, 3000, 8000) + scatter(t, r, 60, 200, 700, 0.08, True, 2)),
    "water_loop": (2, lambda t, r: 0.5 * noise(len(t), r, 300, 1800) + scatter(t, r, 70, 400, 1200, 0.06, True, 1.7)),
    "shield": (1.0, lambda t, r: glide(t, 120, 480) + chime(t, 720, 960)),
    "teleport": (0.6, lambda t, r: glide(t, 200, 2600) + 0.6 * sweep(t, r, 500, 4000)),
    "shockwave": (1.2, lambda t, r: boom(t, r, 140, 700) + 0.6 * sweep(t, r, 1500, 150)),
    "portal_open": (0.9, lambda t, r: glide(t, 90, 520) + sweep(t, r, 200, 2000)),
    "portal_close": (0.6, lambda t, r: glide(t, 520, 70) + sweep(t, r, 2000, 200)),
    "portal_pass": (0.4, lambda t, r: glide(t, 300, 900) * np.sin(TAU * 22 * t) + sweep(t, r, 600, 1800)),
    "hook_hit": (
        0.4,
        lambda t, r: (tone(t, 1240) + tone(t, 1870) + 2 * noise(len(t), r, 800, 5000) * fall(t, 0.08)) * fall(t, 0.35),
    ),
    "servo": (0.45, lambda t, r: buzz(t, np.linspace(240, 420, len(t))) * np.sin(np.pi * t / 0.45) ** 0.4),
    "tentacle_whip": (0.4, lambda t, r: sweep(t, r, 500, 3500) + 0.5 * scatter(t, r, 12, 1500, 3000, 0.03, True)),
    "charge": (
        1.8,
        lambda t, r: (buzz(t, np.geomspace(50, 220, len(t))) + noise(len(t), r, 200, 1500)) * (t / 1.8) ** 1.5,
    ),
    "leap": (1.0, lambda t, r: boom(t, r, 120, 600) * 0.7 + sweep(t, r, 200, 2500)),
    "dragon_roar": (2.2, lambda t, r: roar(t, r, 150)),
    "golem_roar": (1.8, lambda t, r: roar(t, r, 52) + scatter(t, r, 50, 150, 900, 0.1)),
    "shark_roar": (0.8, lambda t, r: roar(t, r, 85)),
    "bite": (0.45, lambda t, r: thump(t, r) + 1.5 * scatter(t, r, 22, 700, 2500, 0.025)),
    "meteor_fall": (1.5, lambda t, r: 0.4 * glide(t, 1500, 350) + noise(len(t), r, 80, 900) * t),
    "stones_fall": (1.4, lambda t, r: sweep(t, r, 1500, 300) + scatter(t, r, 25, 300, 1200)),
    "skull_scream": (1.0, lambda t, r: roar(t, r, 420) * 0.7 + sweep(t, r, 300, 900)),
    "water_rush": (1.1, lambda t, r: sweep(t, r, 300, 1600) + scatter(t, r, 30, 400, 1200, 0.06, True, 1.7)),
    "water_crash": (1.4, lambda t, r: boom(t, r, 120, 4500) + scatter(t, r, 50, 400, 1500, 0.06, True, 1.7)),
    "acid_splash": (
        0.9,
        lambda t, r: noise(len(t), r, 2500, 8000) * fall(t, 1.2) + scatter(t, r, 25, 200, 700, 0.08, True, 2),
    ),
    "void_open": (1.3, lambda t, r: glide(t, 400, 40) + sweep(t, r, 2500, 80)),
    "absorb": (0.45, lambda t, r: glide(t, 700, 60)),
    "axe_throw": (0.9, lambda t, r: noise(len(t), r, 300, 1500) * np.sin(TAU * 4.5 * t) ** 4 * fall(t, 2)),
    "axe_return_low": (0.9, lambda t, r: sweep(t, r, 250, 1500) + chime(t, 330, 495)),
    "axe_return_high": (0.9, lambda t, r: sweep(t, r, 400, 2200) + chime(t, 660, 990)),
    "fart": (
        1.1,
        lambda t, r: buzz(t, np.geomspace(95, 48, len(t)) * (1 + 0.35 * noise(len(t), r, 4, 30)), 30)
        * np.sin(np.pi * (t / 1.1) ** 0.4),
    ),
    "curse": (1.2, lambda t, r: chime(t, 466, 440, 311, 220) + 0.4 * sweep(t, r, 1500, 400)),
    "grip": (0.9, lambda t, r: drone(t, (62, 93, 131), 14) * np.sin(np.pi * t / 0.9) + 0.4 * sweep(t, r, 200, 900)),
    "petrify": (1.2, lambda t, r: scatter(t, r, 90, 300, 1800, 0.04) + 0.6 * glide(t, 300, 60)),
}


# Loudness on a small speaker. An activation plays its sound twice at once, and is then as loud as a gun.
ONCE, LOOPS = -23, -28
LEVELS = {"denied": -21, "body_impact_1": -26, "body_impact_2": -26, "servo": -29, "hook_hit": -25}


def main(folder):
    os.makedirs(folder, exist_ok=True)
    for name, (seconds, make) in SOUNDS.items():
        rng, loops = np.random.default_rng(zlib.crc32(name.encode())), name.endswith("_loop")
        samples = make(times(seconds), rng)
        samples = np.tanh(1.5 * samples / np.abs(samples).max())
        if not loops:
            samples[-1500:] *= np.linspace(1, 0, 1500)
        loud = LOOPS if loops else LEVELS.get(name, ONCE)
        write(os.path.join(folder, name + ".ogg"), finished(samples, rng, loud=loud, loop=loops))


if __name__ == "__main__":
    main(sys.argv[1])
