"""The instruments of the band. Each makes one note: INSTRUMENTS[name](note number, seconds held)."""

import functools
import zlib

import numpy as np

RATE = 32000  # enough for what small speakers play, and for small files
SIZE = 8192  # samples of a drawn wave


def times(seconds):
    return np.arange(int(seconds * RATE)) / RATE


def hertz(note):
    return 440 * 2 ** ((note - 69) / 12)


def held(t, seconds, attack, release):
    """Rises in `attack`, and dies away in `release` once the key is let go."""
    return np.minimum(t / attack, 1) * np.clip((seconds + release - t) / release, 0, 1) ** 1.5


@functools.cache
def drawn(kind, partials):
    """One turn of a wave of so many partials; none of them folds back at the note it is made for."""
    k = np.arange(1, partials + 1)
    strengths = {
        'saw': 1 / k,
        'square': (k % 2) / k,
        'soft': 1 / k**2,
        'reed': np.where(k % 2, 1.0, 0.45) / k**0.8 * np.exp(-k / 9),
        'organ': np.select([k == 1, k == 2, k == 3, k == 4, k == 6, k == 8], [1, 0.8, 0.6, 0.35, 0.25, 0.2], 0),
    }[kind]
    spectrum = np.zeros(SIZE // 2 + 1, complex)
    spectrum[1 : partials + 1] = -1j * strengths
    wave = np.fft.irfft(spectrum)
    return (wave / np.abs(wave).max()).astype(np.float32)


def play(kind, turns, frequency, brightest=7000):
    partials = int(max(1, min(brightest / frequency, 60)))
    return drawn(kind, partials)[(turns * SIZE).astype(np.int64) % SIZE]


def vibrato(t, frequency, depth=0.006, rate=5.2, after=0.25):
    """Turns of the wave; the pitch begins to sway when a note is held."""
    sway = depth * np.clip((t - after) / 0.3, 0, 1) * np.sin(2 * np.pi * rate * t)
    return frequency * (t + np.cumsum(sway) / RATE)


def opened(t, frequency, kind, dull, bright, opening):
    """A filter that closes: from the bright wave to the dull one."""
    turns = frequency * t
    return play(kind, turns, frequency, dull) * (1 - opening) + play(kind, turns, frequency, bright) * opening


# ---- keys and strings that are struck or plucked


def electric_piano(note, seconds):
    t, f = times(seconds + 0.5), hertz(note)
    turn = 2 * np.pi * f * t
    ring = np.sin(turn + 1.3 * np.exp(-t / 0.3) * np.sin(turn) + 0.3 * np.exp(-t / 0.04) * np.sin(14 * turn))
    return ring * np.exp(-t / 1.4) * held(t, seconds, 0.003, 0.4)


def struck(strengths, lasting, damping, spread=0.0004, attack=0.002, release=0.25):
    """Strings: the higher a partial, the sooner it is gone."""

    @functools.cache
    def ring(note):
        f, lasts = hertz(note), lasting * (60 / note) ** 2
        t = times(min(lasts * 5, 3.5))
        out = np.zeros(len(t), np.float32)
        for k, strength in enumerate(strengths, 1):
            partial, gone = f * k * np.sqrt(1 + spread * k * k), int(5 * lasts / k**damping * RATE)
            if partial < 9000 and strength > 0.01:
                u = t[:gone]
                out[:gone] += strength * np.sin(2 * np.pi * partial * u + k) * np.exp(-u * k**damping / lasts)
        return out * np.minimum(t / attack, 1)

    def make(note, seconds):
        x = ring(note)[: int((seconds + release) * RATE)]
        return x * np.clip((seconds + release - np.arange(len(x)) / RATE) / release, 0, 1)

    return make


def plucked(at, count=16, softness=1.0):
    """What a string sings when it is plucked at this part of its length."""
    return [abs(np.sin(np.pi * k * at)) / k**softness for k in range(1, count + 1)]


piano = struck([1, 0.55, 0.4, 0.25, 0.2, 0.12, 0.1, 0.06, 0.05, 0.03], 1.5, 0.7)
nylon = struck(plucked(0.22, 12, 1.3), 0.9, 0.8, 0.0001, 0.003)
clean_guitar = struck(plucked(0.13, 18, 0.9), 1.3, 0.6, 0.0001, 0.0015)
muted_guitar = struck(plucked(0.16, 16, 0.8), 0.11, 0.4, 0.0001, 0.0015, 0.06)
plain_bass = struck(
    [1, 0.8, 0.6, 0.5, 0.4, 0.35, 0.3, 0.25, 0.22, 0.2, 0.17, 0.14, 0.12, 0.1], 1.1, 0.6, 0.0001, 0.004, 0.07
)


def finger_bass(note, seconds):
    return np.tanh(1.2 * plain_bass(note, seconds))


def bars(ratios, lasting, shake=0.0):
    """Wood or metal that is hit: marimba, vibraphone, bells."""

    @functools.cache
    def ring(note):
        t, f = times(lasting * 2.2), hertz(note)
        out = sum(g * np.sin(2 * np.pi * f * r * t) * np.exp(-t / (lasting * long)) for r, g, long in ratios)
        return out * np.minimum(t / 0.002, 1) * (1 - shake * (0.5 + 0.5 * np.sin(2 * np.pi * 5 * t))) * (1 - t / t[-1])

    return lambda note, seconds: ring(note)


marimba = bars([(1, 1, 0.3), (2, 0.2, 0.2), (3.93, 0.3, 0.08), (9.5, 0.08, 0.03)], 0.9)
vibraphone = bars([(1, 1, 1), (3.98, 0.25, 0.25), (9.9, 0.07, 0.08)], 1.2, 0.35)
bells = bars([(1, 0.8, 1), (2.76, 0.45, 0.5), (5.4, 0.25, 0.25), (8.9, 0.1, 0.1)], 1.3)
steel_drum = bars([(1, 1, 0.5), (2, 0.7, 0.35), (3.01, 0.3, 0.2), (4.2, 0.15, 0.08)], 0.8)


# ---- what is held


def chorus_of(kind, brightest, attack, release, detune=(-0.005, 0, 0.0055)):
    """Several players, never quite in tune."""

    def make(note, seconds):
        t, f = times(seconds + release), hertz(note)
        out = sum(play(kind, f * (1 + off) * t + 0.31 * i, f, brightest) for i, off in enumerate(detune))
        return out / len(detune) * held(t, seconds, attack, release)

    return make


pad = chorus_of('saw', 1500, 0.35, 0.9)
warm_pad = chorus_of('soft', 1800, 0.5, 1.0)
strings = chorus_of('saw', 3400, 0.14, 0.45, (-0.004, 0.0015, 0.006))
bright_saws = chorus_of('saw', 6500, 0.006, 0.18, (-0.007, -0.002, 0.003, 0.008))


def organ(note, seconds):
    t, f = times(seconds + 0.06), hertz(note)
    return play('organ', vibrato(t, f, 0.004, 6.4, 0), f) * held(t, seconds, 0.006, 0.05)


def synth_bass(kind, dull, bright, closing, dirt=1.5):
    def make(note, seconds):
        t, f = times(seconds + 0.04), hertz(note)
        x = opened(t, f, kind, dull, bright, np.exp(-t / closing)) + 0.5 * np.sin(2 * np.pi * f * t)
        return np.tanh(dirt * x) / np.tanh(dirt) * held(t, seconds, 0.004, 0.035)

    return make


def deep_bass(note, seconds):
    """A long sine that is driven hard enough to be heard on small speakers."""
    t, f = times(seconds + 0.1), hertz(note)
    x = np.sin(2 * np.pi * (f * t + 0.9 * f * 0.02 * (1 - np.exp(-t / 0.02))))
    return (
        (np.tanh(2.6 * x + 0.5 * x**2) + 0.25 * np.sin(9 * x) * np.exp(-t / 0.3))
        * held(t, seconds, 0.004, 0.08)
        * np.exp(-t / 2.5)
    )


def lead(kind, dull, bright, attack=0.012, depth=0.006):
    """One voice that sings: the pitch sways, the tone opens with each note."""

    def make(note, seconds):
        t, f = times(seconds + 0.12), hertz(note)
        turns = vibrato(t, f, depth)
        opening = 0.35 + 0.65 * np.exp(-t / 0.25)
        x = play(kind, turns, f, dull) * (1 - opening) + play(kind, turns, f, bright) * opening
        return x * held(t, seconds, attack, 0.1)

    return make


def flute(note, seconds):
    t, f = times(seconds + 0.1), hertz(note)
    turns = 2 * np.pi * vibrato(t, f, 0.007)
    breath = np.random.default_rng(note).standard_normal(len(t)) * np.exp(-t / 0.06) * 0.05
    return (np.sin(turns) + 0.28 * np.sin(2 * turns) + 0.1 * np.sin(3 * turns) + breath) * held(t, seconds, 0.035, 0.08)


def brass(note, seconds):
    t, f = times(seconds + 0.1), hertz(note)
    opening = np.minimum(t / 0.07, 1) * np.exp(-t / 1.2)
    return opened(t, f, 'saw', 900, 4500, opening) * held(t, seconds, 0.02, 0.08)


INSTRUMENTS = {
    'electric piano': electric_piano,
    'piano': piano,
    'nylon': nylon,
    'guitar': clean_guitar,
    'muted guitar': muted_guitar,
    'marimba': marimba,
    'vibraphone': vibraphone,
    'bells': bells,
    'steel drum': steel_drum,
    'organ': organ,
    'pad': pad,
    'warm pad': warm_pad,
    'strings': strings,
    'saws': bright_saws,
    'saw lead': lead('saw', 1800, 5500),
    'square lead': lead('square', 2200, 6000),
    'reed': lead('reed', 2500, 5000, 0.03, 0.009),
    'soft lead': lead('soft', 1500, 4500, 0.02, 0.008),
    'flute': flute,
    'brass': brass,
    'finger bass': finger_bass,
    'saw bass': synth_bass('saw', 700, 3000, 0.12),
    'round bass': synth_bass('saw', 350, 1500, 0.2),
    'acid bass': synth_bass('saw', 700, 4200, 0.07, 2.5),
    'square bass': synth_bass('square', 700, 2400, 0.15),
    'deep bass': deep_bass,
}


# ---- drums


def hiss(n, rng, low, high):
    """Noise between two frequencies."""
    f = np.fft.rfftfreq(n, 1 / RATE) + 1e-9
    shape = 1 / (1 + (low / f) ** 4) / (1 + (f / high) ** 4)
    x = np.fft.irfft(shape * np.exp(2j * np.pi * rng.random(len(f))), n)
    return x / np.abs(x).max()


def fall(t, seconds):
    return np.exp(-6.9 * t / seconds)


def drop(t, start, end, glide):
    return np.sin(2 * np.pi * (end * t + (start - end) * glide * (1 - np.exp(-t / glide))))


def kick(t, rng, start=190, end=52, lasts=0.3, click=0.7):
    x = drop(t, start, end, 0.025) * fall(t, lasts) + click * hiss(len(t), rng, 900, 5000) * fall(t, 0.035)
    return np.tanh(1.8 * x)


def snare(t, rng, pitch=195, rattle=0.2, body=0.7):
    return body * drop(t, pitch * 1.5, pitch, 0.012) * fall(t, 0.14) + hiss(len(t), rng, 1100, 8500) * fall(t, rattle)


def clap(t, rng):
    hands = sum(
        (t >= at) * fall(np.maximum(t - at, 0), lasts) for at, lasts in ((0, 0.02), (0.011, 0.02), (0.023, 0.2))
    )
    return hiss(len(t), rng, 900, 5500) * hands


def metal(t, rng, lasts, low=6500):
    ring = sum(np.sign(np.sin(2 * np.pi * f * t + f)) for f in (3110, 4230, 5170, 6290, 7350)) / 5
    f = np.fft.rfftfreq(len(t), 1 / RATE) + 1e-9
    ring = np.fft.irfft(np.fft.rfft(ring) / (1 + (low / f) ** 6), len(t))
    return (0.6 * ring + hiss(len(t), rng, low, 14000)) * fall(t, lasts)


def shell(pitch, lasts=0.25, skin=0.2):
    return lambda t, r: drop(t, pitch * 1.4, pitch, 0.03) * fall(t, lasts) + skin * hiss(len(t), r, 800, 4000) * fall(
        t, 0.03
    )


DRUMS = {  # name: (seconds, maker)
    'kick': (0.4, kick),
    'soft kick': (0.35, lambda t, r: kick(t, r, 150, 55, 0.24, 0.35)),
    'hard kick': (0.4, lambda t, r: np.tanh(2.5 * kick(t, r, 260, 50, 0.32, 0.8))),
    'long kick': (0.7, lambda t, r: kick(t, r, 170, 44, 0.65, 0.6)),
    'snare': (0.35, snare),
    'big snare': (0.5, lambda t, r: np.tanh(1.6 * snare(t, r, 175, 0.38, 0.9))),
    'brush': (0.3, lambda t, r: 0.7 * hiss(len(t), r, 1500, 6000) * np.minimum(t / 0.02, 1) * fall(t, 0.22)),
    'clap': (0.3, clap),
    'rim': (
        0.1,
        lambda t, r: drop(t, 1900, 1650, 0.01) * fall(t, 0.04) + 0.5 * drop(t, 520, 480, 0.01) * fall(t, 0.06),
    ),
    'hat': (0.09, lambda t, r: metal(t, r, 0.06)),
    'open hat': (0.35, lambda t, r: metal(t, r, 0.32)),
    'ride': (0.7, lambda t, r: 0.6 * metal(t, r, 0.7, 4500) + 0.2 * np.sin(2 * np.pi * 3350 * t) * fall(t, 0.5)),
    'crash': (2.2, lambda t, r: metal(t, r, 2.2, 3500)),
    'shaker': (0.12, lambda t, r: hiss(len(t), r, 5000, 11000) * np.sin(np.pi * np.minimum(t / 0.1, 1)) ** 2),
    'tambourine': (0.2, lambda t, r: hiss(len(t), r, 6500, 12000) * (fall(t, 0.05) + 0.4 * fall(t, 0.2))),
    'cowbell': (0.25, lambda t, r: (drop(t, 562, 562, 1) + 0.7 * drop(t, 845, 845, 1)) * fall(t, 0.2)),
    'low conga': (0.3, shell(175)),
    'conga': (0.25, shell(255, 0.2)),
    'slap': (0.15, shell(330, 0.08, 0.8)),
    'low tom': (0.5, shell(95, 0.45)),
    'tom': (0.45, shell(145, 0.38)),
    'high tom': (0.4, shell(205, 0.32)),
}


@functools.cache
def drum(name):
    seconds, make = DRUMS[name]
    t = times(seconds)
    x = make(t, np.random.default_rng(zlib.crc32(name.encode()))) * np.clip((seconds - t) / 0.02, 0, 1)
    return (x / np.abs(x).max()).astype(np.float32)


@functools.cache
def tone(instrument, note, seconds):
    """A note at its usual loudness, whether it swells or dies away."""
    x = INSTRUMENTS[instrument](note, seconds)
    block = RATE // 10
    power = (x[: len(x) // block * block].reshape(-1, block) ** 2).mean(axis=1) if len(x) > block else (x**2).mean()
    return (x / np.sqrt(power.max()) * 0.25).astype(np.float32)
