"""The upper body with something large in its hands."""
from acts import STAND, act, both, waves
from stances import HELD, breathe, strike, upper
from clip_writer import write_family

OUTPUT = 'clips'

OVERHEAD = dict(
    LeftFoot=(0.14, 0, 0.06),
    RightFoot=(-0.14, 0, -0.06),
    bend=-4,
    nod=-4,
    **both(Reach=(0.24, 1.93, 0.04, 1), Palm=(90, 0, 78), Elbow=(1, 0, 0.3), Fist=0.1, Shoulder=(0, 14))
)

CLIPS = {
    'hold_over': upper(waves(2.4, OVERHEAD, breathe)),
    'throw_over': upper(
        act(
            0.8,
            (0, OVERHEAD),
            (
                0.22,
                dict(
                    hips=(0, 0.86, -0.10),
                    lean=-10,
                    bend=-16,
                    **both(Reach=(0.24, 1.74, -0.22, 1)),
                    LeftFoot=(0.14, 0, 0.20)
                ),
            ),
            (
                0.38,
                dict(
                    hips=(0, 0.90, 0.10),
                    lean=18,
                    bend=14,
                    nod=-20,
                    **both(Reach=(0.22, 1.64, 0.62, 1), Shoulder=(20, 8)),
                    RightSole=(-36, 10, 32)
                ),
            ),
            (
                0.50,
                dict(
                    hips=(0, 0.88, 0.12), lean=26, bend=20, **both(Reach=(0.24, 1.16, 0.66, 0), Arm=(64, 12, 0, 14, 0))
                ),
            ),
            (0.80, STAND | dict(LeftFoot=(0.14, 0, 0.20))),
        )
    ),
    'hold_front': upper(
        waves(
            2.4,
            HELD
            | dict(
                turn=0,
                twist=0,
                look=0,
                lean=-3,
                bend=-2,
                **both(Reach=(0.17, 1.12, 0.42, 1), Palm=(0, -80, 30), Elbow=(0.8, -1, -0.2), Fist=0.5)
            ),
            breathe,
        )
    ),
    'hold_right': upper(
        waves(
            2.4,
            HELD
            | dict(
                lean=-4,
                tilt=4,
                RightArm=(84, 26, 0, 22, 0),
                RightFist=0.9,
                RightShoulder=(10, 6),
                LeftArm=(4, 26, 0, 34, 0),
            ),
            breathe,
        )
    ),
    'pick_up': act(
        1.1,
        (
            0.34,
            dict(
                hips=(0, 0.62, -0.10),
                lean=46,
                bend=30,
                nod=-6,
                LeftFoot=(0.14, 0, 0.14),
                RightFoot=(-0.14, 0, -0.16),
                RightSole=(-36, 14, 30),
                RightReach=(-0.14, 0.18, 0.42, 1),
                RightPalm=(0, -80, 0),
                RightElbow=(0.6, 0.3, -1),
                LeftArm=(20, 26, 0, 50, 0),
                RightFist=0.1,
            ),
        ),
        (0.46, dict(hips=(0, 0.61, -0.10), RightFist=0.85)),
        (
            0.80,
            dict(
                hips=(0, 0.90, 0),
                lean=8,
                bend=6,
                nod=10,
                RightReach=(-0.16, 1.06, 0.34, 0.6),
                LeftFoot=(0.14, 0, 0.14),
                RightFoot=(-0.14, 0, -0.16),
            ),
        ),
        (1.10, STAND | dict(RightReach=(-0.2, 0.9, 0.2, 0), RightFist=0.85)),
    ),
    'swing_held': upper(
        strike(
            0.7,
            dict(
                hips=(0, 0.88, -0.04),
                turn=-44,
                twist=-36,
                look=66,
                RightArm=(64, 74, 0, 88, 0),
                LeftArm=(64, 4, 0, 76, 0),
            ),
            dict(
                hips=(0, 0.86, 0.08),
                turn=14,
                twist=20,
                look=-24,
                lean=12,
                RightArm=(82, 20, 0, 14, 0),
                LeftArm=(40, 30, 0, 70, 0),
                RightSole=(-30, 20, 26),
            ),
            dict(turn=38, twist=44, look=-60, RightArm=(74, -34, 0, 30, 0), LeftArm=(6, 44, 0, 60, 0)),
        )
    ),
}


if __name__ == '__main__':
    write_family(__file__, CLIPS)
