"""Poses of super powers."""
from acts import STAND, act, both, waves
from stances import HELD, breathe, upper
from clip_writer import write_family

OUTPUT = 'clips'


CLIPS = {
    'ground_hit': act(
        1.1,
        (
            0.16,
            dict(
                hips=(0, 0.98, 0),
                lean=-10,
                bend=-12,
                nod=6,
                RightArm=(166, 18, 0, 50, 0),
                LeftArm=(20, 40, 0, 40, 0),
                **both(Fist=1)
            ),
        ),
        (
            0.30,
            dict(
                hips=(0, 0.44, -0.06),
                lean=44,
                bend=34,
                nod=-26,
                LeftFoot=(0.17, 0, 0.20),
                RightFoot=(-0.15, 0, -0.34),
                RightSole=(-62, 10, 52),
                RightReach=(-0.10, 0.08, 0.40, 1),
                RightPalm=(0, -80, 0),
                RightElbow=(1, 0.6, -0.4),
                LeftArm=(-46, 52, 0, 30, 0),
            ),
        ),
        (
            0.66,
            dict(
                hips=(0, 0.45, -0.06),
                lean=43,
                LeftFoot=(0.17, 0, 0.20),
                RightFoot=(-0.15, 0, -0.34),
                RightReach=(-0.10, 0.08, 0.40, 1),
            ),
        ),
        (
            0.92,
            dict(
                hips=(0, 0.84, 0.0),
                lean=16,
                bend=10,
                nod=-12,
                RightReach=(-0.2, 0.7, 0.3, 0),
                **both(Arm=(10, 22, 0, 34, 0))
            ),
        ),
        (1.10, STAND | dict(LeftFoot=(0.17, 0, 0.20))),
    ),
    'cast': act(
        0.9,
        (
            0.26,
            dict(
                hips=(0, 0.88, -0.06),
                lean=-4,
                bend=12,
                twist=-24,
                look=22,
                **both(Arm=(40, 30, 0, 118, 0), Fist=0.5),
                LeftFoot=(0.14, 0, 0.14),
                RightFoot=(-0.14, 0, -0.14)
            ),
        ),
        (
            0.42,
            dict(
                hips=(0, 0.88, 0.10),
                lean=12,
                bend=2,
                twist=4,
                look=-4,
                nod=-12,
                **both(Arm=(88, 12, 0, 6, -50), Fist=0, Shoulder=(16, 4))
            ),
        ),
        (0.64, dict(hips=(0, 0.88, 0.09), lean=11, LeftFoot=(0.14, 0, 0.14), RightFoot=(-0.14, 0, -0.14))),
        (0.90, STAND | both(Shoulder=(0, 0))),
    ),
    'laser': upper(
        waves(
            2,
            HELD
            | dict(
                turn=16,
                twist=14,
                look=-30,
                RightReach=(-0.06, 1.42, 0.66, 1),
                RightPalm=(-90, 0, 78),
                RightElbow=(0.7, -1, 0),
                LeftFist=0.6,
                RightShoulder=(12, 3),
                RightFist=0,
            ),
            breathe,
        )
    ),
}


if __name__ == '__main__':
    write_family(__file__, CLIPS)
