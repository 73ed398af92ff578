"""Climbing and the rope. The wall stands as far ahead of Root as his capsule is wide; on the rope the game turns the body, head first."""
import math

import numpy as np

from acts import AIR, STAND, act, both, waves
from clips.air import drift
from clips.ground import BALL
from clip_writer import write_family
from poses import curve

OUTPUT = 'clips'
WALL = 0.3  # metres ahead of Root
HAND, FOOT, HIPS = WALL - 0.06, WALL - 0.22, WALL - 0.38

GRIP = both(Palm=(-90, 0, 90), Elbow=(1, -0.8, -0.4), Fist=0.3)
HOLD = dict(
    hips=(0, 0.91, HIPS),
    lean=2,
    bend=-2,
    nod=-14,
    LeftReach=(0.24, 1.62, HAND, 1),
    RightReach=(-0.26, 1.40, HAND, 1),
    LeftFoot=(0.18, 0.10, FOOT),
    RightFoot=(-0.20, 0.32, FOOT),
    **both(Sole=(-14, 50, 0)),
    **GRIP
)


def hang(wave, t, v):
    v['hips'] += (0.012 * wave(1, 0.1), 0.012 * wave(2), -0.008 * wave(2, 0.2))
    v['roll'] += 1.5 * wave(1, 0.1)
    v['bend'] += 1.5 * wave(2, 0.1)
    v['look'] += 26 * wave(1, 0.15)
    v['nod'] += 6 * wave(2, 0.3)


def bound(wave, t, v):
    """Up the wall in leaps: a hand pulls and the opposite foot pushes him past them, while the others fly ahead."""
    for side, shift, s in (('Left', 0, 1), ('Right', 0.5, -1)):
        hand, foot = (t + shift) % 1, (t + shift + 0.5) % 1
        for x, name, high, low, out, depth in (
            (hand, 'Reach', 1.98, 1.10, 0.24, HAND),
            (foot, 'Foot', 0.80, -0.08, 0.17, FOOT),
        ):
            holds = x < HELD  # still in the world, while he passes
            up = high + (low - high) * x / HELD if holds else curve(x, (HELD, low), (1, high))
            off = 0 if holds else 0.14 * math.sin(math.pi * (x - HELD) / (1 - HELD))
            v[side + name] = np.array([s * out, up, depth - off] + ([1] if name == 'Reach' else []))
    v['hips'] += (0.05 * wave(1, 0.12), 0.03 * wave(2, 0.1), 0.02 * wave(2))
    v['roll'] += 9 * wave(1, 0.1)
    v['tilt'] += -10 * wave(1, 0.1)
    v['twist'] += 8 * wave(1, 0.1)
    v['look'] += -5 * wave(1, 0.1)


def haul(wave, t, v):
    """Hand over hand against a weight."""
    for side, shift, s in (('Left', 0, 1), ('Right', 0.5, -1)):
        x = (t + shift) % 1
        near = 0.5 - 0.5 * math.cos(2 * math.pi * x)
        v[side + 'Reach'] = v[side + 'Reach'] * 0 + (
            s * 0.05,
            1.16 + 0.05 * math.sin(2 * math.pi * x),
            0.58 - 0.32 * near,
            1,
        )
    v['hips'] += (0, -0.012 * wave(2), -0.03 * wave(2, 0.1))
    v['twist'] += 14 * wave(1, 0.25)
    v['bend'] += 3 * wave(2, 0.2)


LEAP = 1.8  # metres a cycle of two leaps
HELD = 0.88 / LEAP  # share of the cycle for which a hand or a foot holds
CLIPS = {
    'climb_idle': waves(4, HOLD, hang),
    'climb_bound': waves(
        LEAP,
        dict(
            hips=(0, 0.93, HIPS),
            lean=4,
            bend=-2,
            nod=-24,
            **both(Sole=(-24, 40, 0), Palm=(-90, 0, 90), Elbow=(1, -0.8, -0.4), Fist=0.25)
        ),
        bound,
        rise=1,
    )
    | dict(events=[('OnClimbStep', 0.02), ('OnClimbStep', 0.52)]),
    # Over the edge: the game turns the body up from the wall, the hands press it onto its feet.
    'climb_over': act(
        0.75,
        (0.00, HOLD | dict(**both(Reach=(0.25, 1.46, HAND, 1)))),
        (
            0.16,
            dict(
                hips=(0, 0.86, 0.02),
                lean=30,
                bend=22,
                nod=-30,
                LeftFoot=(0.15, 0.30, 0.22),
                LeftSole=(-20, 12, 0),
                RightFoot=(-0.15, 0.14, -0.16),
                RightSole=(-50, 12, 0),
                **both(Reach=(0.26, 0.92, 0.46, 1))
            ),
        ),
        (
            0.34,
            dict(
                hips=(0, 0.62, 0.0),
                lean=48,
                bend=26,
                nod=-34,
                LeftFoot=(0.14, 0, 0.16),
                LeftSole=(0, 8, 0),
                RightFoot=(-0.14, 0, -0.22),
                RightSole=(-44, 10, 34),
                **both(Reach=(0.24, 0.20, 0.46, 1), Palm=(0, -80, 0), Elbow=(1, 0.3, -0.6))
            ),
        ),
        (
            0.52,
            dict(
                hips=(0, 0.82, 0.03),
                lean=24,
                bend=12,
                nod=-18,
                LeftFoot=(0.14, 0, 0.16),
                LeftSole=(0, 8, 0),
                **both(Reach=(0.26, 0.62, 0.36, 0), Arm=(24, 18, 0, 40, 0), Palm=(0, -80, 0))
            ),
        ),
        (0.75, STAND | dict(LeftFoot=(0.14, 0, 0.16), **both(Palm=(0, -80, 0)))),
        events=[('footstep_left', 0.34), ('footstep_right', 0.7)],
    ),
    'climb_let_go': act(
        0.5,
        (0.00, HOLD),
        (
            0.12,
            dict(
                hips=(0, 0.94, HIPS - 0.12),
                lean=-14,
                bend=10,
                nod=2,
                LeftFoot=(0.16, 0.14, FOOT - 0.04),
                RightFoot=(-0.14, 0.30, FOOT - 0.08),
                **both(Reach=(0.3, 1.5, HAND - 0.12, 0), Arm=(110, 30, 0, 50, 0))
            ),
        ),
        (0.50, AIR),
    ),
    # The game turns the body over backwards.
    'climb_flip': act(
        0.9,
        (0.00, HOLD),
        (
            0.16,
            BALL | dict(hips=(0, 1.0, 0), **both(Foot=(0.11, 0.50, FOOT), Sole=(-30, 6, 0), Reach=(0.3, 1.4, HAND, 0))),
        ),
        (0.56, BALL | dict(hips=(0, 1.0, 0), **both(Foot=(0.11, 0.50, 0.30)))),
        (0.90, AIR),
    ),
    'climb_jump': act(
        0.7,
        (0.00, HOLD),
        (
            0.08,
            dict(
                hips=(0, 0.80, HIPS - 0.08),
                lean=10,
                bend=16,
                nod=-20,
                **both(Foot=(0.14, 0.34, FOOT), Sole=(-8, 10, 0), Reach=(0.24, 1.4, HAND, 1))
            ),
        ),
        (
            0.24,
            dict(
                hips=(0, 0.98, HIPS - 0.14),
                lean=-20,
                bend=-14,
                nod=-8,
                **both(
                    Foot=(0.13, 0.30, FOOT),
                    Sole=(-40, 8, 0),
                    Reach=(0.5, 1.5, 0.1, 0),
                    Arm=(60, 70, 0, 24, 0),
                    Fist=0.2,
                )
            ),
        ),
        (0.70, AIR),
    ),
    'rope_zip': waves(
        0.8,
        dict(
            hips=(0, 1.0, 0),
            lean=-4,
            bend=-8,
            nod=-26,
            twist=-10,
            LeftFoot=(0.06, 0.10, -0.16),
            RightFoot=(-0.07, 0.24, -0.12),
            **both(Sole=(-74, 2, 0), Elbow=(1, -0.4, 0), Fist=0.95),
            RightReach=(-0.04, 2.02, 0.06, 1),
            RightPalm=(0, 0, 90),
            LeftReach=(0.0, 1.74, 0.12, 1),
            LeftPalm=(0, 0, 90)
        ),
        drift(1.6),
    ),
    'rope_pull': waves(
        0.9,
        dict(
            hips=(0, 0.80, -0.20),
            lean=-8,
            bend=14,
            nod=-4,
            LeftFoot=(0.13, 0, 0.22),
            LeftSole=(0, 6, 0),
            RightFoot=(-0.15, 0, -0.16),
            RightSole=(0, 32, 0),
            **both(Reach=(0.05, 1.1, 0.5, 1), Palm=(0, -90, 80), Elbow=(1, -0.7, -0.2), Fist=0.95)
        ),
        haul,
    ),
}


if __name__ == '__main__':
    write_family(__file__, CLIPS)
