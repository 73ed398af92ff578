"""Steps in all directions, turns on the spot, braking, landing and rolling."""
import math

import numpy as np

from acts import AIR, STAND, act, both
from poses import ANKLE, FPS, HEEL, Pose, curve, mirror, rolled, smooth
from shapes import turn
from skeleton import solve
from clip_writer import write_family

OUTPUT = 'clips'


def swapped(p):
    """The pose as a mirror shows it."""
    m = Pose()
    for bone, turned in p.local.items():
        other = bone.replace('Left', '*').replace('Right', 'Left').replace('*', 'Right')
        m.local[other] = mirror(turned)
    m.hips, m.root, m.yaw, m.overreach = p.hips * (-1, 1, 1), p.root * (-1, 1, 1), -p.yaw, p.overreach
    return m


def other_way(clip):
    """Mirrored, yet with the left foot first: cycles that are mixed must keep step."""

    def pose(t):
        p, start = swapped(clip['pose']((t + 0.5) % 1)), swapped(clip['pose'](0.5))
        if t >= 0.5:
            end = swapped(clip['pose'](1))
            p.root, p.yaw = end.root + turn(y=end.yaw) @ p.root, end.yaw + p.yaw
        p.root, p.yaw = turn(y=-start.yaw) @ (p.root - start.root), p.yaw - start.yaw
        return p

    return dict(clip, pose=pose)


def spun(clip, degrees, height):
    """Somersaults about a point over Root; degrees(t) forwards."""

    def pose(t):
        p = clip['pose'](t)
        m, centre = turn(x=float(degrees(t))), np.array([0, float(height(t)), 0])
        p.hips = centre + m @ (p.hips - centre)
        p.local['Hips'] = m @ p.local['Hips']
        return p

    return dict(clip, pose=pose)


# What a body rests on: a point on a bone and how much flesh is around it.
FLESH = {
    'Head': ((0, 0.09, 0.01), 0.115),
    'UpperChest': ((0, 0.03, -0.01), 0.125),
    'Chest': ((0, 0, 0), 0.12),
    'Hips': ((0, -0.02, -0.01), 0.13),
}
for _side in ('Left', 'Right'):
    FLESH |= {
        _side + 'UpperArm': ((0, 0, 0), 0.06),
        _side + 'LowerArm': ((0, 0, 0), 0.045),
        _side + 'Hand': ((0, 0, 0), 0.035),
        _side + 'LowerLeg': ((0, 0, 0), 0.06),
        _side + 'UpperLeg': ((0, 0, 0), 0.09),
        _side + 'Foot': (HEEL - (0, ANKLE, 0), 0),
        _side + 'Toes': ((0, 0, 0.04), 0.02),
    }


def on_ground(clip):
    """Raises or lowers the body until it touches the ground."""

    def pose(t):
        p = clip['pose'](t)
        turned, placed = solve({k: m for k, m in p.local.items() if k != 'Root'}, p.hips, np.zeros(3))
        p.hips = p.hips - (
            0,
            min((placed[bone] + turned[bone] @ at)[1] - flesh for bone, (at, flesh) in FLESH.items()),
            0,
        )
        return p

    return dict(clip, pose=pose)


def step_round(t, rate, seconds):
    """Quick small steps on the spot, to the left."""
    p, sweep, duty = Pose(), rate * seconds, 0.55
    wave = lambda shift, n=1: math.sin(2 * math.pi * (n * t - shift))
    p.hips = np.array([0.012 * wave(0.1), 0.925 + 0.012 * wave(0.1, 2), -0.01])
    p.local['Hips'] = turn(x=4, y=6 * wave(0.3, 2), z=2 * wave(0.1))
    for side, shift, s in (('Left', 0, 1), ('Right', 0.5, -1)):
        phase = (t + shift) % 1
        way = 0.5 * duty * sweep
        if phase < duty:
            angle, high, pitch = way - sweep * phase, 0, 0
        else:
            x = (phase - duty) / (1 - duty)
            angle, high, pitch = way * (2 * smooth(x) - 1), 0.055 * math.sin(math.pi * x), -14 * math.sin(math.pi * x)
        place = turn(y=angle) @ (s * 0.12, 0, 0.01)
        yaw = s * angle + 8
        p.leg(side, place + (0, high, 0) + rolled(side, pitch, yaw), pitch, yaw, 0)
        p.arm(side, 6 + 9 * s * wave(0.2), 17, 0, 36, 0, 0.4)
    for bone, share in (('Spine', 3), ('Chest', 4), ('UpperChest', 5)):
        p.local[bone] = turn(x=1.5, y=share)
    p.local['Neck'], p.local['Head'] = turn(y=9), turn(x=-3, y=12)  # the eyes go first
    p.yaw = sweep * t
    return p


TURN_SECONDS, TURN_RATE = 16 / FPS, 240  # degrees a second
SPIN = dict(
    frames=16,
    loop=True,
    pose=lambda t: step_round(t, TURN_RATE, TURN_SECONDS),
    events=[('footstep_left', 0), ('footstep_right', 0.5)],
)

# A stop, as the weight of the body takes it: the way itself has ended already.
STOP = act(
    0.55,
    (
        0.00,
        dict(
            hips=(0, 0.86, -0.10),
            lean=-10,
            bend=10,
            nod=4,
            twist=-6,
            LeftFoot=(0.12, 0, 0.24),
            LeftSole=(16, 8, 0),
            RightFoot=(-0.13, 0, -0.20),
            RightSole=(-10, 20, 8),
            LeftArm=(26, 20, 0, 62, 0),
            RightArm=(-16, 30, 0, 48, 0),
        ),
    ),
    (
        0.10,
        dict(
            hips=(0, 0.845, -0.07),
            lean=-4,
            bend=15,
            nod=2,
            LeftFoot=(0.12, 0, 0.24),
            LeftSole=(0, 8, 0),
            RightFoot=(-0.13, 0, -0.20),
            RightSole=(-6, 20, 5),
        ),
    ),
    (
        0.26,
        dict(
            hips=(0, 0.92, 0.04),
            lean=6,
            bend=6,
            nod=-8,
            twist=0,
            LeftFoot=(0.12, 0, 0.22),
            LeftArm=(4, 16, 0, 34, 0),
            RightArm=(12, 18, 0, 36, 0),
        ),
    ),
    (
        0.44,
        dict(
            hips=(0, 0.95, 0.005),
            lean=-1,
            bend=2,
            LeftFoot=(0.115, 0, 0.02),
            LeftSole=(0, 10, 0),
            RightFoot=(-0.13, 0, -0.20),
            RightSole=(-4, 14, 4),
        ),
    ),
    (0.55, STAND),
)

# The first strides, for the upper body alone.
START = act(
    0.45,
    (
        0.00,
        dict(
            lean=10,
            bend=10,
            nod=-10,
            twist=14,
            LeftArm=(-34, 14, 0, 60, 0),
            RightArm=(46, 16, 0, 92, 0),
            **both(Fist=0.7)
        ),
    ),
    (0.14, dict(bend=26, nod=-24, twist=-16, LeftArm=(58, 16, 0, 96, 0), RightArm=(-52, 14, 0, 70, 0))),
    (0.32, dict(bend=16, nod=-15, twist=14, LeftArm=(-48, 14, 0, 80, 0), RightArm=(40, 16, 0, 92, 0))),
    (0.45, dict(bend=8, nod=-8, twist=-4, LeftArm=(20, 14, 0, 90, 0), RightArm=(-10, 14, 0, 88, 0))),
)

SOFT = act(
    0.4,
    (0.00, AIR | both(Foot=(0.13, 0.0, 0.0), Sole=(-14, 10, 8)) | dict(hips=(0, 0.94, 0.0))),
    (
        0.10,
        dict(
            hips=(0, 0.80, -0.04),
            lean=20,
            bend=12,
            nod=-16,
            LeftFoot=(0.13, 0, 0.0),
            RightFoot=(-0.13, 0, 0.0),
            LeftArm=(0, 30, 0, 36, 0),
            RightArm=(-6, 34, 0, 34, 0),
            **both(Sole=(0, 10, 0))
        ),
    ),
    (
        0.28,
        dict(
            hips=(0, 0.95, 0.0),
            lean=-1,
            bend=1,
            nod=-1,
            LeftFoot=(0.13, 0, 0.0),
            RightFoot=(-0.13, 0, 0.0),
            **both(Arm=(6, 13, 0, 22, 0))
        ),
    ),
    (0.40, STAND | both(Foot=(0.13, 0, 0.0))),
)

BALL = dict(lean=30, bend=74, nod=42, **both(Arm=(70, 14, 0, 100, 0), Fist=0.4))


def tucked(y, z, knees=0.34):
    """Feet drawn up before the body, wherever the hips are."""
    return dict(hips=(0, y, z), **both(Foot=(0.11, y - 0.52, z + knees), Sole=(-20, 6, 0)))


# Over one shoulder: from a dive onto the hands to the first step of a run.
ROLL = on_ground(
    spun(
        act(
            0.9,
            (
                0.00,
                dict(
                    root=(0, 0),
                    hips=(0, 0.86, 0.0),
                    lean=34,
                    bend=20,
                    nod=-20,
                    LeftFoot=(0.12, 0, 0.10),
                    RightFoot=(-0.12, 0.0, -0.28),
                    RightSole=(-40, 8, 30),
                    **both(Arm=(84, 16, 0, 30, 0))
                ),
            ),
            (0.16, dict(root=(0, 0.55), **BALL) | tucked(0.56, 0.55, 0.2)),
            (0.34, dict(root=(0, 1.25), **BALL) | tucked(0.42, 1.25)),
            (0.54, dict(root=(0, 2.00), **BALL) | tucked(0.44, 2.00)),
            (
                0.70,
                dict(
                    root=(0, 2.50),
                    hips=(0, 0.56, 2.46),
                    lean=34,
                    bend=34,
                    nod=-20,
                    LeftFoot=(0.12, 0, 2.62),
                    LeftSole=(0, 8, 0),
                    RightFoot=(-0.12, 0, 2.28),
                    RightSole=(-40, 8, 30),
                    **both(Arm=(30, 20, 0, 60, 0))
                ),
            ),
            (
                0.90,
                dict(
                    root=(0, 3.00),
                    hips=(0, 0.90, 3.02),
                    lean=10,
                    bend=5,
                    nod=-8,
                    LeftFoot=(0.10, 0, 2.78),
                    LeftSole=(-30, 8, 20),
                    RightFoot=(-0.10, 0.0, 3.20),
                    RightSole=(8, 6, 0),
                    LeftArm=(34, 14, 0, 80, 0),
                    RightArm=(-30, 14, 0, 70, 0),
                ),
            ),
        ),
        lambda t: curve(t * 0.9, (0.04, 0), (0.16, 70), (0.34, 180), (0.54, 300), (0.70, 360)),
        lambda t: curve(t * 0.9, (0, 0.6), (0.16, 0.44), (0.34, 0.36), (0.54, 0.40), (0.7, 0.56)),
    )
)

CLIPS = {
    'spin_left': SPIN,
    'spin_right': other_way(SPIN),
    'run_stop': STOP,
    'run_start': START,
    'land_soft': SOFT,
    'roll': ROLL | dict(events=[('footstep_right', 0.96)]),
}


if __name__ == '__main__':
    write_family(__file__, CLIPS)
