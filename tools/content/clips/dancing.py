"""The moves of the dance club, from a sway to floor work. All loop on the spot."""
import math

from acts import both, waves
from clip_writer import write_family
from clips.life import WIDE

OUTPUT = 'clips'
SIDES = (('Left', 0, 1), ('Right', 0.5, -1))  # name, phase, sign of x


def sway(wave, t, v):
    v['hips'] += (0.06 * wave(1), 0.015 * wave(2, 0.1), 0)
    v['roll'] += 6 * wave(1)
    v['tilt'] += -9 * wave(1, 0.05)
    v['nod'] += 6 * wave(2, 0.2)
    for side, shift, _ in SIDES:
        v[side + 'Arm'] += (12 * wave(1, shift), 0, 0, 10 * wave(2), 0)


def arms_up(wave, t, v):
    sway(wave, t, v)
    for side, shift, _ in SIDES:
        v[side + 'Arm'] += (0, 22 * wave(1, shift), 0, 0, 20 * wave(1, shift + 0.1))


def twist(wave, t, v):
    v['hips'] += (0, -0.09 + 0.08 * wave(1), 0)
    v['turn'] += 26 * wave(3)
    v['twist'] += -44 * wave(3)
    for side, shift, sign in SIDES:
        v[side + 'Sole'] += (0, 20 * sign * wave(3), 0)
        v[side + 'Arm'] += (24 * wave(3, shift), 0, 0, 0, 0)


def running_man(wave, t, v):
    v['hips'] += (0, 0.03 * wave(2, 0.1), 0)
    v['twist'] += 14 * wave(1)
    for side, shift, _ in SIDES:
        v[side + 'Foot'] += (0, 0.3 * max(0, wave(1, shift)), 0.2 * wave(1, shift + 0.15))
        v[side + 'Arm'] += (-48 * wave(1, shift), 0, 0, 0, 0)


def jumps(wave, t, v):
    lift, spread = abs(wave(1)), -math.cos(2 * math.pi * t)
    v['hips'] += (0, 0.2 * lift - 0.09, 0)
    for side, _, sign in SIDES:
        v[side + 'Foot'] += (0.1 * sign * (1 + spread), 0.13 * lift**2, 0)
        v[side + 'Arm'] += (0, 62 * spread, 0, 0, 0)


def squat_kicks(wave, t, v):
    v['hips'] += (0, -0.42 + 0.05 * wave(2), -0.08)
    for side, shift, _ in SIDES:
        kick = max(0, wave(1, shift))
        v[side + 'Foot'] += (0, 0.25 * kick, 0.55 * kick)
        v[side + 'Sole'] += (50 * kick, 0, 0)


def toprock(wave, t, v):
    v['hips'] += (0.08 * wave(1), -0.08 + 0.04 * wave(2), 0)
    v['turn'] += 32 * wave(1)
    v['bend'] += 10 + 8 * wave(2)
    for side, shift, sign in SIDES:
        step = max(0, wave(1, shift))
        v[side + 'Foot'] += (-0.26 * sign * step, 0.14 * step, 0.34 * step)
        v[side + 'Arm'] += (0, 34 * wave(2, 0.1), 0, -40 * wave(2, 0.1), 0)


CLIPS = {
    'dance_sway': waves(2.0, WIDE | both(Arm=(10, 18, 0, 60, 0)), sway),
    'dance_arms_up': waves(1.8, WIDE | both(Arm=(160, 18, 0, 24, 0)), arms_up),
    'dance_twist': waves(1.8, WIDE | both(Arm=(16, 34, 0, 88, 0)), twist),
    'dance_running_man': waves(0.8, WIDE | both(Arm=(14, 14, 0, 90, 0), Fist=1), running_man),
    'dance_jumps': waves(0.9, WIDE | both(Arm=(0, 86, 0, 20, 0)), jumps),
    'dance_squat_kicks': waves(1.0, WIDE | both(Arm=(70, 40, 0, 40, 0), Fist=1), squat_kicks),
    'dance_toprock': waves(1.1, WIDE | both(Arm=(26, 44, 0, 70, 0), Fist=1), toprock),
}


if __name__ == '__main__':
    write_family(__file__, CLIPS)
