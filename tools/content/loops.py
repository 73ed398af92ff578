"""What motors and rotors are made of: two seconds that loop, in which each whole hertz closes."""
import numpy as np

from sounds import times

T = times(2)


def hum(frequency, harmonics):
    return sum(np.sin(2 * np.pi * frequency * k * T) / k for k in range(1, harmonics + 1))


def pulses(rate, sharpness, shift=0):
    """Strikes that die away. Each rises within 3 ms from what is left of the last: a step would click."""
    at = (T * rate + shift) % 1
    risen = np.minimum(at / rate / 0.003, 1)
    return risen * np.exp(-sharpness * at) + (1 - risen) * np.exp(-sharpness)
