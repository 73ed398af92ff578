"""The upper body with a gun, while the legs walk on."""
from acts import act, both, waves
from stances import HELD, breathe, upper
from clip_writer import write_family

OUTPUT = 'clips'

AIM = HELD | dict(
    turn=24,
    twist=10,
    look=-34,
    lean=3,
    LeftFoot=(0.13, 0, 0.16),
    RightFoot=(-0.14, 0, -0.12),
    RightSole=(0, 26, 0),
    RightFist=0.85,
    LeftFist=0.7,
    RightReach=(-0.03, 1.36, 0.58, 1),
    RightPalm=(0, -90, 90),
    LeftReach=(0.035, 1.335, 0.56, 1),
    LeftPalm=(0, -80, 70),
    **both(Elbow=(0.7, -1, 0))
)

LOW = AIM | dict(
    turn=12,
    twist=4,
    look=-14,
    RightReach=(-0.10, 1.02, 0.36, 1),
    RightPalm=(0, -60, 90),
    LeftReach=(-0.03, 1.00, 0.36, 1),
    LeftPalm=(0, -50, 60),
)

CLIPS = {
    'gun_idle': upper(waves(3, LOW, breathe)),
    'gun_aim': upper(waves(3, AIM, breathe)),
    'shoot': upper(
        act(
            0.28,
            (0, AIM),
            (
                0.05,
                dict(
                    bend=-3,
                    RightReach=(-0.03, 1.405, 0.53, 1),
                    LeftReach=(0.035, 1.38, 0.51, 1),
                    RightPalm=(0, -90, 104),
                    LeftPalm=(0, -80, 84),
                    nod=-5,
                    **both(Shoulder=(-6, 3))
                ),
            ),
            (0.28, AIM | both(Shoulder=(0, 0))),
        )
    ),
    'reload': upper(
        act(
            1.5,
            (0, AIM),
            (
                0.22,
                dict(
                    look=-20,
                    nod=16,
                    RightReach=(-0.08, 1.24, 0.36, 1),
                    RightPalm=(20, -70, 120),
                    LeftReach=(0.0, 1.18, 0.36, 1),
                ),
            ),
            (0.50, dict(LeftReach=(0.20, 0.94, 0.10, 1), LeftPalm=(0, -20, 0), LeftFist=0.9, tilt=3)),
            (0.86, dict(LeftReach=(-0.03, 1.14, 0.35, 1), LeftPalm=(0, -70, 70), tilt=0)),
            (0.94, dict(RightReach=(-0.08, 1.27, 0.36, 1), LeftReach=(-0.03, 1.20, 0.35, 1))),
            (1.14, dict(nod=4, RightReach=(-0.05, 1.28, 0.40, 1))),
            (1.50, AIM),
        )
    ),
}


if __name__ == '__main__':
    write_family(__file__, CLIPS)
