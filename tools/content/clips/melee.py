"""Swings of melee weapons, held in one hand, in both, or one in each."""
import math

import numpy as np

from acts import REST, act, both, waves
from clip_writer import write_family
from grips import GRIP_CENTRE, across, carried, changed, heading, place_hand, unit
from poses import curve, smooth
from stances import bounce

OUTPUT = 'clips'

GRIP_TILT = 40  # degrees by which the weapon templates lean a blade from the thumb's side toward the fingers
LUNGE, LEAP = 1, 4.1  # metres that a swing carries him forward with a step, and to the farthest whom he reaches
LEAP_TIME = 0.3  # seconds that a leap takes longer
LANDS = 0.24  # share of a leap by which he has arrived: before the blade is ahead
STANCE = dict(
    hips=(0, 0.90, 0),
    lean=4,
    bend=6,
    turn=-8,
    twist=0,
    look=8,
    nod=-6,
    LeftFoot=(0.14, 0, 0.14),
    RightFoot=(-0.15, 0, -0.14),
    RightSole=(0, 26, 0),
    LeftArm=(24, 18, 0, 70, 0),
    **both(Fist=0.95),
)

# A key of the right hand: the share of the length, the middle of the grip, the blade's azimuth and elevation, how far
# the torso is turned to the left, and how far the knees are bent. The blade lingers ahead, so that slow frames hit too.
REST_KEY = ((-0.22, 1.08, 0.34), (4, 48), 0, 0)
SWINGS = {
    'slash': [
        (0.26, (-0.50, 1.36, 0.02), (-115, 28), -48, 0.02),
        (0.40, (-0.22, 1.26, 0.56), (-24, 6), -6, 0.05),
        (0.56, (0.06, 1.22, 0.60), (22, 0), 26, 0.06),
        (0.72, (0.28, 1.14, 0.34), (98, -4), 52, 0.04),
    ],
    'backhand': [
        (0.26, (0.20, 1.34, 0.26), (112, 26), 48, 0.02),
        (0.40, (0.0, 1.28, 0.58), (24, 6), 14, 0.05),
        (0.56, (-0.26, 1.24, 0.54), (-22, 2), -16, 0.06),
        (0.72, (-0.52, 1.20, 0.14), (-92, 0), -46, 0.04),
    ],
    'overhead': [
        (0.28, (-0.16, 1.78, 0.02), (0, 138), -14, 0),
        (0.42, (-0.08, 1.52, 0.50), (0, 26), 4, 0.03),
        (0.58, (-0.04, 1.16, 0.60), (0, -6), 12, 0.10),
        (0.74, (-0.04, 0.88, 0.48), (4, -34), 14, 0.14),
    ],
    'rising': [
        (0.26, (-0.44, 0.88, 0.02), (-110, -28), -42, 0.12),
        (0.41, (-0.20, 1.04, 0.52), (-20, -6), -4, 0.08),
        (0.57, (0.02, 1.36, 0.58), (18, 22), 24, 0.02),
        (0.73, (0.18, 1.62, 0.30), (70, 66), 42, 0),
    ],
    'thrust': [
        (0.26, (-0.30, 1.16, -0.02), (2, 8), -38, 0.04),
        (0.42, (-0.06, 1.24, 0.66), (2, 0), 26, 0.08),
        (0.60, (-0.05, 1.24, 0.68), (2, 0), 28, 0.08),
        (0.78, (-0.20, 1.14, 0.34), (4, 16), 0, 0.03),
    ],
    'ground': [
        (0.28, (-0.14, 1.74, 0.04), (0, 132), -12, 0),
        (0.42, (-0.08, 1.06, 0.62), (0, 16), 4, 0.20),
        (0.52, (-0.04, 0.30, 0.68), (0, -8), 10, 0.42),
        (0.70, (-0.04, 0.28, 0.66), (0, -8), 10, 0.42),
    ],
}
# Where the elbow points, for the left arm. An arm that reaches along it would flip over, so it is lifted where the hand rises.
ELBOW, LIFTED_ELBOW = np.array((0.3, -1, -0.6)), np.array((1, -0.7, -0.4))
ACROSS = np.array((0.7, -0.2, 1.2))  # added for a left arm that reaches across the belly
THROW = [
    (0.30, (-0.34, 1.58, -0.26), (2, 8), -52, 0.03),
    (0.48, (-0.14, 1.58, 0.50), (2, 4), 24, 0.04),
    (0.66, (0.0, 1.14, 0.52), (8, -24), 38, 0.08),
]


def grip(pose, side, centre, blade, elbow):
    """Closes a hand round a handle at `centre` whose blade points along `blade`."""
    shoulder = np.array([0.18 if side == 'Left' else -0.18, pose.hips[1] + 0.42, 0])
    edge = across(unit(centre - shoulder) + (0, -0.55, 0.25), blade)
    sin, cos = math.sin(math.radians(GRIP_TILT)), math.cos(math.radians(GRIP_TILT))
    fingers, thumb = blade * sin + edge * cos, blade * cos - edge * sin
    place_hand(pose, side, centre - fingers * GRIP_CENTRE[0], fingers, thumb, elbow)


def hold(pose, hands, centre, angles, elbow=ELBOW):
    """`hands`: 'one', 'two' on the same handle, or 'dual' with the left mirroring the right."""
    blade = heading(*angles)
    if hands == 'two':
        centre = centre * (0.6, 1, 0.9)
        grip(pose, 'Left', centre - blade * 0.11, blade, elbow + ACROSS)
    if hands == 'dual':
        centre = centre + (-0.08, 0, 0)
        grip(pose, 'Left', centre * (-1, 1, 1) + (0, -0.07, 0), blade * (-1, 1, 1), elbow)
    grip(pose, 'Right', centre, blade, elbow)


def swing(keys, hands, length, lunge=LUNGE):
    lifted = LIFTED_ELBOW if keys[0][1][1] > 1.5 else ELBOW
    elbows = (0, ELBOW), (keys[0][0], lifted), (keys[-1][0], lifted), (1, ELBOW)
    keys = [(0, *REST_KEY), *keys, (1, *REST_KEY)]
    twisting = 0.15 if hands == 'dual' else 1
    body = []
    for share, _, _, yaw, crouch in keys:
        z, yaw = lunge * smooth((share - 0.1) / 0.4), yaw * twisting
        pose = dict(
            root=(0, z), hips=(0, 0.90 - crouch, z), lean=4 + 110 * crouch, bend=6 + 60 * crouch, nod=-6 - 60 * crouch
        )
        pose |= dict(turn=-8 + yaw * 0.45, twist=yaw * 0.55, look=8 - yaw * 0.8)
        pose |= dict(
            LeftFoot=(0.14, 0, 0.14 + lunge * (share > 0.35)), RightFoot=(-0.15, 0, -0.14 + lunge * (share > 0.5))
        )
        body.append((share * length, STANCE | pose))

    def hands_at(p, t):
        centre, angles = (curve(t, *((key[0], key[n]) for key in keys)) for n in (1, 2))
        hold(p, hands, centre, angles, curve(t, *elbows))

    return changed(act(length, *body), hands_at)


def idle(hands):
    def hands_at(p, t):
        hold(p, hands, np.array(REST_KEY[0]) + (0, 0.012 * math.sin(4 * math.pi * t), 0), REST_KEY[1])

    return changed(waves(2, REST | STANCE, bounce), hands_at)


def by_step(name):
    """The clips of a swing by the metres that they carry him. The animator blends them by the way to whom he strikes."""
    return {step: f'melee.glb#{name}{suffix}' for step, suffix in ((0, '_near'), (LUNGE, ''), (LEAP, '_far'))}


LENGTHS = {'one': 0.67, 'two': 0.83, 'dual': 0.63}  # seconds of a swing
CLIPS = {'throw': swing(THROW, 'one', 0.8, 0.2)}
for hands, length in LENGTHS.items():
    CLIPS[f'{hands}_idle'] = idle(hands)
    for name, keys in SWINGS.items():
        seconds = length + 0.15 * (name == 'ground')
        CLIPS |= {
            f'{hands}_{name}_near': swing(keys, hands, seconds, 0),
            f'{hands}_{name}': swing(keys, hands, seconds),
            f'{hands}_{name}_far': carried(swing(keys, hands, seconds + LEAP_TIME, 0), LEAP, LANDS, hop=0.15),
        }
# The default katanas cut while a clip with this in its name plays.
KATANA_MOVES = ('slash', 'overhead', 'thrust')
CLIPS |= {
    f'DoubleKatana_{name}{reach}': CLIPS[f'dual_{name}{reach}']
    for name in KATANA_MOVES
    for reach in ('_near', '', '_far')
}

if __name__ == '__main__':
    write_family(__file__, CLIPS)
