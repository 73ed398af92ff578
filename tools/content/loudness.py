"""How loud a sound is, in dB below full scale: over the full range, and through a phone's small speaker."""

import numpy as np

EAR = 0.2  # seconds over which an ear adds up what it hears
PHONE = 500, 12000  # hertz that a phone's speaker plays


def through_phone(samples, rate):
    n = len(samples)
    size = 1 << (n + rate // 10).bit_length()  # padded, so that the end does not ring into the start
    f = np.fft.rfftfreq(size, 1 / rate) + 1e-9
    low, high = PHONE
    shape = 1 / np.sqrt((1 + (low / f) ** 6) * (1 + (f / high) ** 8))
    return np.fft.irfft(np.fft.rfft(samples, size, axis=0).T * shape, size).T[:n]


def decibels(value):
    return 20 * np.log10(np.maximum(value, 1e-6))


def curve(samples, rate, step=0.05):
    """The loudness at each step of time."""
    power = samples**2 if samples.ndim == 1 else (samples**2).mean(axis=1)
    window, hop = int(EAR * rate), int(step * rate)
    total = np.concatenate([[0], np.cumsum(np.pad(power, (0, window)))])
    starts = np.arange(0, max(len(power) - window // 2, 1), hop)
    return decibels(np.sqrt((total[starts + window] - total[starts]) / window))


def loudness(samples, rate):
    """At its loudest moment."""
    return float(curve(samples, rate).max())
