"""Swimming. The surface lies 1.5 m above Root."""
import math

import numpy as np

from acts import ACTS, both, waves
from clips.ground import spun
from poses import curve
from clip_writer import write_family

OUTPUT = 'clips'

SURFACE = 0.46  # metres that a swimmer on the surface lies higher than one in the air


def raised(clip, height):
    def pose(t):
        p = clip['pose'](t)
        p.hips = p.hips + (0, height, 0)
        return p

    return dict(clip, pose=pose)


def tread(wave, t, v):
    """Upright: hands scull flat through the water, legs stir it."""
    v['hips'] += (0.012 * wave(1, 0.2), 0.022 * wave(2, 0.05), 0)
    for side, shift, s in (('Left', 0, 1), ('Right', 0.5, -1)):
        v[side + 'Arm'] += (16 * wave(1, shift), 14 * wave(1, 0.25), 10 * wave(1, shift), 14 * wave(1, shift + 0.3), 0)
        v[side + 'Foot'] = np.array(
            [s * (0.20 + 0.08 * wave(1, shift + 0.25)), 0.13 + 0.05 * wave(1, shift), 0.06 + 0.17 * wave(1, shift)]
        )
        v[side + 'Sole'] += (12 * wave(1, shift + 0.2), 0, 0)
    v['twist'] += 5 * wave(1, 0.1)


def flutter(v, t, depth, beats=3):
    """Legs stretched behind a body that lies in the water."""
    for side, shift, s in (('Left', 0, 1), ('Right', 0.5, -1)):
        kick = math.sin(2 * math.pi * (beats * t + shift))
        v[side + 'Foot'] = np.array([s * 0.085, 0.69 + depth * kick, -0.992 - 0.015 * kick * kick])
        v[side + 'Sole'] = np.array([-150 + 12 * kick, 0, 0])


def pull(wave, t, v):
    """Both arms sweep wide from ahead to the thighs, then steal forward under the chest, while the body glides."""
    for side in ('Left', 'Right'):
        v[side + 'Arm'] = np.array(
            [
                curve(t, (0, 172), (0.12, 168), (0.30, 120), (0.46, 40), (0.56, 8), (0.70, 30), (0.84, 128), (1, 172)),
                curve(t, (0, 4), (0.12, 12), (0.28, 62), (0.46, 46), (0.56, 12), (0.70, 6), (0.84, 6), (1, 4)),
                0,
                curve(t, (0, 6), (0.14, 10), (0.34, 46), (0.50, 28), (0.58, 14), (0.74, 118), (0.88, 70), (1, 6)),
                0,
            ]
        )
        v[side + 'Fist'] = np.array(0.05)
    v['hips'] += (0, 0.03 * wave(1, 0.1), 0.05 * wave(1, 0.35))
    v['bend'] += 7 * wave(1, 0.55)
    v['nod'] += -7 * wave(1, 0.5)
    flutter(v, t, 0.10)


def rise(wave, t, v):
    """Upwards: both arms press down along the body."""
    for side, shift in (('Left', 0), ('Right', 0.06)):
        x = (t + shift) % 1
        v[side + 'Arm'] = np.array(
            [
                curve(x, (0, 165), (0.15, 160), (0.5, 20), (0.62, 6), (0.8, 60), (1, 165)),
                curve(x, (0, 10), (0.3, 62), (0.55, 14), (0.8, 8), (1, 10)),
                0,
                curve(x, (0, 8), (0.5, 10), (0.62, 24), (0.82, 110), (1, 8)),
                0,
            ]
        )
    for side, shift, s in (('Left', 0, 1), ('Right', 0.5, -1)):
        kick = math.sin(2 * math.pi * (3 * t + shift))
        v[side + 'Foot'] += (0, 0.03 * kick * kick, 0.13 * kick)
        v[side + 'Sole'] += (8 * kick, 0, 0)
    v['hips'] += (0, 0.04 * wave(1, 0.15), 0)


UPRIGHT = dict(
    hips=(0, 0.96, 0),
    lean=8,
    bend=6,
    nod=-8,
    **both(Foot=(0.20, 0.13, 0.06), Sole=(-30, 10, 0), Arm=(34, 52, 0, 40, 0), Fist=0.05)
)
PRONE = dict(hips=(0, 0.96, 0), lean=84, bend=-8, nod=-30, **both(Fist=0.05))

CLIPS = {
    'swim': raised(ACTS['swim'], SURFACE)
    | dict(
        events=[('LeftHandSplash', 0), ('RightFootSplash', 0.25), ('RightHandSplash', 0.5), ('LeftFootSplash', 0.75)]
    ),
    'tread': waves(1.6, UPRIGHT | dict(lean=4, bend=2, nod=-4), tread),
    'swim_back': waves(
        1.6,
        UPRIGHT
        | dict(
            hips=(0, 0.98, 0),
            lean=-34,
            bend=16,
            nod=16,
            **both(Foot=(0.16, 0.22, 0.52), Sole=(0, 8, 0), Arm=(20, 50, 0, 30, 0))
        ),
        tread,
    ),
    'dive_idle': waves(
        2.6, UPRIGHT | dict(lean=20, bend=4, nod=-16, **both(Foot=(0.16, 0.22, -0.24), Sole=(-64, 8, 0))), tread
    ),
    'dive_swim': waves(1.7, PRONE, pull, speed=1.8),
    'dive_up': waves(
        1.3,
        dict(hips=(0, 1.0, 0), lean=2, bend=-4, nod=-24, **both(Foot=(0.08, 0.10, -0.03), Sole=(-72, 2, 0), Fist=0.05)),
        rise,
    ),
    'dive_down': spun(waves(1.5, PRONE, pull), lambda t: 52, lambda t: 1.0),  # head first into the deep
}


if __name__ == '__main__':
    write_family(__file__, CLIPS)
