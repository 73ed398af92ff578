"""Voices of men and women, sung by formulas: a buzz of harmonics, shaped by the mouth's resonances as they move."""
import sys

import numpy as np

from sounds import RATE, SOUNDS, fall, main, noise, room, sound, tone

SOUNDS.clear()  # those of the other file have their own turn

# Resonances of a man's mouth in hertz; a woman's lie higher
MOUTH = {
    'a': (760, 1180, 2500, 3500),
    'ae': (690, 1650, 2450, 3500),
    'e': (520, 1850, 2500, 3500),
    'i': (290, 2250, 3000, 3600),
    'o': (540, 880, 2450, 3400),
    'u': (320, 800, 2300, 3400),
    'uh': (620, 1150, 2400, 3400),
    'm': (260, 1100, 2200, 3300),
}
WIDTH = np.array([90, 110, 170, 250])
GAIN = np.array([1.0, 0.7, 0.42, 0.25])


def along(points, t):
    """A curve through (part of the time, value)."""
    at, value = zip(*points)
    x = np.interp(t, at, value)
    soft = max(3, int(0.012 * RATE)) | 1
    return np.convolve(np.pad(x, soft // 2, 'edge'), np.hanning(soft) / np.hanning(soft).sum(), 'valid')


def voice(rng, seconds, pitch, mouth, loud, size=1.0, rough=0.0, breath=0.05, shake=0.012):
    """pitch in hertz, mouth as vowels and loud 0..1, each along the sound; size 1 is a man's throat; rough tears it."""
    n = int(seconds * RATE)
    t = np.linspace(0, 1, n)
    wander = np.interp(
        np.arange(n), np.arange(0, n + 600, 600), rng.standard_normal(n // 600 + 2)[: len(np.arange(0, n + 600, 600))]
    )
    f0 = along(pitch, t) * (1 + shake * np.sin(2 * np.pi * 5.6 * seconds * t) + 0.008 * wander)
    at = [p for p, _ in mouth]
    formants = [along([(p, MOUTH[v][i] * size) for p, v in zip(at, (v for _, v in mouth))], t) for i in range(4)]
    closed = along([(p, 0.35 if v == 'm' else 1.0) for p, v in mouth], t)
    strength = along(loud, t)

    def through(f):
        """How much of a frequency gets out of the mouth at each moment."""
        return sum(g / (((f - c) / (w * size)) ** 2 + 1) ** 0.65 for c, w, g in zip(formants, WIDTH, GAIN)) * np.where(
            f < 700, 1, closed
        )

    phase = 2 * np.pi * np.cumsum(f0) / RATE
    x = np.zeros(n)
    bright = 0.55 + 0.35 * strength  # who is loud has more of the high ones
    for k in range(1, int(8500 / f0.min()) + 1):
        f = k * f0
        x += np.sin(k * phase + 0.4 * k * k) * through(f) / k ** (1.75 - bright) * np.clip((9500 - f) / 1500, 0, 1)
    if rough:  # every other wave is weaker, and the throat rattles
        x *= 1 - rough * (0.5 + 0.5 * np.sin(phase / 2)) * (0.7 + 0.3 * noise(n, rng, 30, 140))
    air = sum(noise(n, rng, c.mean() * 0.75, c.mean() * 1.35) * g for c, g in zip(formants[1:], (0.9, 0.7, 0.6)))
    x = x / np.abs(x).max() + (breath + 0.1 * rough) * air * (0.6 + 0.4 * np.sin(phase))
    x = x * strength
    return room(np.pad(np.tanh(1.25 * x), (0, int(0.2 * RATE))), rng, 0.25, 0.07, 300, 4000)


# name: seconds, pitch, mouth, loudness, roughness, breath
CRIES = {
    'effort_1': (
        0.3,
        [(0, 230), (0.3, 330), (1, 250)],
        [(0, 'a'), (1, 'ae')],
        [(0, 0), (0.05, 1), (0.5, 0.8), (1, 0)],
        0.2,
        0.12,
    ),  # ha!
    'effort_2': (
        0.26,
        [(0, 190), (0.4, 280), (1, 240)],
        [(0, 'u'), (0.5, 'uh'), (1, 'uh')],
        [(0, 0), (0.08, 1), (0.6, 0.7), (1, 0)],
        0.15,
        0.14,
    ),  # hup!
    'windup': (
        0.42,
        [(0, 105), (0.5, 130), (1, 185)],
        [(0, 'm'), (0.4, 'uh'), (1, 'a')],
        [(0, 0), (0.3, 0.5), (0.85, 1), (1, 0)],
        0.5,
        0.16,
    ),  # hrrr: he draws back
    'grunt_1': (
        0.2,
        [(0, 170), (0.25, 195), (1, 130)],
        [(0, 'uh'), (1, 'uh')],
        [(0, 0), (0.08, 1), (0.4, 0.5), (1, 0)],
        0.35,
        0.3,
    ),  # uh
    'grunt_2': (
        0.24,
        [(0, 195), (0.2, 235), (1, 150)],
        [(0, 'ae'), (0.6, 'uh'), (1, 'm')],
        [(0, 0), (0.07, 1), (0.45, 0.55), (1, 0)],
        0.3,
        0.18,
    ),  # agh
    'grunt_3': (
        0.26,
        [(0, 150), (0.3, 165), (1, 200)],
        [(0, 'm'), (0.35, 'e'), (1, 'm')],
        [(0, 0), (0.12, 0.8), (0.4, 1), (1, 0)],
        0.5,
        0.14,
    ),  # nngh
    'winded': (
        0.55,
        [(0, 220), (0.12, 240), (0.4, 140), (1, 95)],
        [(0, 'u'), (0.15, 'o'), (0.5, 'uh'), (1, 'u')],
        [(0, 0), (0.04, 1), (0.3, 0.55), (0.6, 0.25), (1, 0)],
        0.45,
        0.6,
    ),  # oof: the air leaves him
    'pant': (
        0.55,
        [(0, 120), (0.3, 135), (1, 90)],
        [(0, 'uh'), (0.3, 'a'), (1, 'uh')],
        [(0, 0), (0.2, 0.8), (0.45, 1), (1, 0)],
        0.6,
        1.6,
    ),  # hahh: he is out of breath
    'pain_1': (
        0.5,
        [(0, 210), (0.15, 290), (1, 165)],
        [(0, 'a'), (0.45, 'a'), (0.9, 'u')],
        [(0, 0), (0.06, 1), (0.5, 0.8), (1, 0)],
        0.25,
        0.06,
    ),  # ow
    'pain_2': (
        0.36,
        [(0, 190), (0.2, 215), (1, 125)],
        [(0, 'uh'), (1, 'uh')],
        [(0, 0), (0.05, 1), (0.4, 0.6), (1, 0)],
        0.4,
        0.14,
    ),  # ugh
    'pain_3': (
        0.75,
        [(0, 230), (0.25, 320), (0.6, 285), (1, 180)],
        [(0, 'ae'), (0.5, 'a'), (1, 'uh')],
        [(0, 0), (0.07, 1), (0.6, 0.85), (1, 0)],
        0.35,
        0.08,
    ),  # aargh
    'scared_1': (
        0.42,
        [(0, 290), (0.3, 400), (1, 330)],
        [(0, 'a'), (1, 'ae')],
        [(0, 0), (0.07, 1), (0.6, 0.8), (1, 0)],
        0.1,
        0.08,
    ),  # ah!
    'scared_2': (
        0.5,
        [(0, 250), (0.2, 330), (0.5, 390), (1, 300)],
        [(0, 'u'), (0.25, 'o'), (0.6, 'a'), (1, 'a')],
        [(0, 0), (0.1, 0.8), (0.5, 1), (1, 0)],
        0.1,
        0.08,
    ),  # woah!
    'fear_1': (
        1.35,
        [(0, 300), (0.1, 430), (0.5, 455), (0.85, 400), (1, 290)],
        [(0, 'a'), (0.6, 'ae'), (1, 'a')],
        [(0, 0), (0.05, 1), (0.75, 0.85), (1, 0)],
        0.16,
        0.07,
    ),  # aaaah!
    'fear_2': (
        1.15,
        [(0, 270), (0.15, 380), (0.4, 350), (0.6, 410), (1, 260)],
        [(0, 'uh'), (0.3, 'a'), (1, 'a')],
        [(0, 0), (0.06, 1), (0.4, 0.75), (0.6, 1), (1, 0)],
        0.12,
        0.08,
    ),
    'hey': (
        0.42,
        [(0, 170), (0.35, 235), (1, 175)],
        [(0, 'e'), (0.5, 'e'), (1, 'i')],
        [(0, 0), (0.12, 0.9), (0.55, 1), (1, 0)],
        0,
        0.12,
    ),
    'hm': (
        0.46,
        [(0, 125), (0.3, 118), (1, 185)],
        [(0, 'm'), (1, 'm')],
        [(0, 0), (0.15, 0.8), (0.7, 0.8), (1, 0)],
        0,
        0.01,
    ),
    'oh': (
        0.5,
        [(0, 235), (0.2, 260), (1, 150)],
        [(0, 'o'), (0.5, 'o'), (1, 'u')],
        [(0, 0), (0.07, 1), (0.5, 0.7), (1, 0)],
        0,
        0.07,
    ),
    'wow': (
        0.7,
        [(0, 150), (0.35, 255), (1, 135)],
        [(0, 'u'), (0.3, 'a'), (0.55, 'a'), (1, 'u')],
        [(0, 0), (0.15, 0.8), (0.45, 1), (1, 0)],
        0,
        0.06,
    ),
    'cough_1': (
        0.62,
        [(0, 175), (0.3, 130), (0.5, 165), (1, 115)],
        [(0, 'uh'), (0.3, 'o'), (0.5, 'uh'), (1, 'u')],
        [(0, 0), (0.04, 1), (0.3, 0.15), (0.44, 0), (0.5, 0.9), (0.75, 0.2), (1, 0)],
        0.9,
        0.75,
    ),  # uh-huh
    'cough_2': (
        0.95,
        [(0, 190), (0.25, 140), (0.33, 180), (0.6, 135), (0.68, 160), (1, 105)],
        [(0, 'uh'), (0.33, 'a'), (0.6, 'uh'), (1, 'u')],
        [
            (0, 0),
            (0.03, 0.8),
            (0.2, 0.1),
            (0.3, 0),
            (0.34, 1),
            (0.52, 0.15),
            (0.62, 0),
            (0.66, 0.7),
            (0.85, 0.2),
            (1, 0),
        ],
        0.9,
        0.8,
    ),
    'retch': (
        0.9,
        [(0, 120), (0.4, 165), (0.6, 140), (1, 95)],
        [(0, 'u'), (0.3, 'ae'), (0.65, 'o'), (1, 'u')],
        [(0, 0), (0.15, 0.5), (0.4, 1), (0.7, 0.7), (1, 0)],
        1.0,
        0.35,
    ),  # bleurgh
}
BLOWS = ('grunt', 'winded')  # whoever is hit


def thud(length):
    """Only a hard blow takes somebody's breath away, and one hears that too."""
    t = np.arange(length) / RATE
    return 1.4 * tone(t, 190, 62, 0.025) * fall(t, 0.22)


for _who, _high, _size in (('man', 1.0, 1.0), ('woman', 1.72, 1.17), ('thug', 0.74, 0.9)):
    for _name, (_long, _pitch, _mouth, _loud, _rough, _breath) in CRIES.items():
        if _who == 'woman' and _name.startswith('effort'):
            continue  # the hero's
        if _who == 'thug' and not _name.startswith((*BLOWS, 'windup', 'pant')):
            continue

        def cry(
            rng,
            long=_long,
            pitch=_pitch,
            mouth=_mouth,
            loud=_loud,
            rough=_rough,
            breath=_breath,
            high=_high,
            size=_size,
            is_hard=_name == 'winded',
        ):
            cried = voice(
                rng,
                long,
                [(at, f * high) for at, f in pitch],
                mouth,
                loud,
                size,
                rough * (1 if size == 1 else 0.6),
                breath,
            )
            return cried + thud(len(cried)) if is_hard else cried

        # Heard with every blow, and so no louder than it
        sound(
            f'{_who}_{_name}',
            loud=-28 if _name == 'pant' else -24 if _name.startswith((*BLOWS, 'effort', 'windup')) else -19,
        )(cry)


def radio_line(rng, syllables, beeps=0, size=1.0):
    """Somebody at the police says something through a narrow, tired loudspeaker; what exactly, nobody can tell."""
    t, at, pitch, mouth, loud = 0.0, [], [], [], []
    for i in range(syllables):
        long = rng.uniform(0.11, 0.19) * (1.5 if i == syllables - 1 else 1)
        f = 128 * size**3 * (1.12 - 0.25 * i / syllables) * rng.uniform(0.92, 1.12)
        vowel = rng.choice(['a', 'ae', 'e', 'i', 'o', 'u', 'uh'])
        for part, level in ((0, 0.08), (0.25, 1), (0.7, 0.85), (0.97, 0.1)):
            at.append(t + part * long)
            pitch.append(f)
            mouth.append('m' if part == 0 and rng.random() < 0.3 else vowel)
            loud.append(level)
        t += long + (rng.uniform(0.12, 0.2) if i % 4 == 3 else 0.02)
    at = [a / t for a in at]
    said = voice(rng, t, list(zip(at, pitch)), list(zip(at, mouth)), list(zip(at, loud)), size, 0.1, 0.16)
    start = 0.12 + 0.17 * beeps + (0.08 if beeps else 0)
    x = np.zeros(int((start + 0.3) * RATE) + len(said))
    for i in range(beeps):
        n = int(0.11 * RATE)
        x[int((0.1 + 0.17 * i) * RATE) :][:n] += (
            0.5 * np.sin(2 * np.pi * 1050 * np.arange(n) / RATE) * np.hanning(n) ** 0.3
        )
    x[int(start * RATE) :][: len(said)] += said / np.abs(said).max()
    f = np.fft.rfftfreq(len(x), 1 / RATE) + 1e-9
    x = np.fft.irfft(np.fft.rfft(x) / (1 + (420 / f) ** 6) / (1 + (f / 2900) ** 8), len(x))
    x = np.tanh(3.5 * x / np.abs(x).max()) + 0.05 * noise(len(x), rng, 500, 3200)
    squelch = int(0.13 * RATE)  # he lets go of the button
    x[-squelch:] = 0.45 * noise(squelch, rng, 600, 3400) * np.linspace(1, 0.2, squelch)
    return x


for _stars in range(1, 5):
    sound(f'police_star_{_stars}', loud=-20)(lambda rng, stars=_stars: radio_line(rng, 5 + stars, stars))
for _line in range(1, 7):
    sound(f'police_talk_{_line}', loud=-22)(
        lambda rng, line=_line: radio_line(rng, 6 + line, 0, 1.17 if line % 2 else 1.0)
    )

OUTPUT = 'sounds/voices'

if __name__ == '__main__':
    main(sys.argv[1])
