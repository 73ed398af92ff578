"""Stances and helpers that several clip families share."""
import numpy as np

from acts import GUARD, act, both

READY = GUARD | dict(
    hips=(0, 0.90, 0),
    lean=6,
    bend=10,
    nod=-8,
    turn=-18,
    twist=-8,
    look=22,
    LeftFoot=(0.13, 0, 0.16),
    LeftSole=(0, 4, 0),
    RightFoot=(-0.14, 0, -0.16),
    RightSole=(-12, 34, 11),
)


def bounce(wave, t, v):
    v['hips'] += (0.018 * wave(1, 0.1), 0.012 * wave(2), 0.01 * wave(1, 0.3))
    v['roll'] += 1.5 * wave(1, 0.1)
    v['twist'] += 3 * wave(1, 0.2)
    for side, shift in (('Left', 0), ('Right', 0.12)):
        v[side + 'Arm'] += (3 * wave(2, 0.1 + shift), 2 * wave(1, shift), 0, 4 * wave(2, 0.2 + shift), 0)


def from_ready(length, *keys, **more):
    """A blow out of the stance and back into it."""
    return act(length, (0, READY), *keys, (length, READY | both(Reach=(0.2, 1.2, 0.3, 0))), **more)


HELD = dict(
    hips=(0, 0.925, 0),
    lean=2,
    turn=12,
    twist=6,
    look=-18,
    LeftFoot=(0.13, 0, 0.12),
    RightFoot=(-0.14, 0, -0.10),
    RightSole=(0, 24, 0),
)


def breathe(wave, t, v):
    v['bend'] += 0.8 * wave(2)
    v['hips'] += (0.003 * wave(1, 0.2), 0.002 * wave(2, 0.1), 0)


CLUB = HELD | dict(
    hips=(0, 0.90, 0), bend=8, turn=-10, RightArm=(34, 24, 0, 92, 0), LeftArm=(24, 16, 0, 60, 0), **both(Fist=0.95)
)


def strike(length, back, hit, after, **more):
    """A swing of what the hands hold: drawn back, through, and on with its own weight."""
    return act(
        length, (0, CLUB), (length * 0.26, back), (length * 0.42, hit), (length * 0.58, after), (length, CLUB), **more
    )


def upper(clip):
    """For the upper body alone: the spine turns where the hips did, as these follow the legs then."""

    def pose(t):
        p = clip['pose'](t)
        hips = p.local['Hips']
        for bone in ('Spine', 'LeftUpperLeg', 'RightUpperLeg'):
            p.local[bone] = hips @ p.local[bone]
        p.local['Hips'] = np.eye(3)
        return p

    return dict(clip, pose=pose)
