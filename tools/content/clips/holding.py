"""The upper body with something large in its hands."""
import math

from acts import STAND, act, both, waves
from stances import HELD, breathe, upper
from clip_writer import write_family

OUTPUT = 'clips'

EFFORT = 1  # among his shouts

OVERHEAD = dict(
    LeftFoot=(0.14, 0, 0.06),
    RightFoot=(-0.14, 0, -0.06),
    bend=-4,
    nod=-4,
    **both(Reach=(0.24, 1.93, 0.04, 1), Palm=(-90, 0, 82), Elbow=(1, 0, 0.3), Fist=0.1, Shoulder=(0, 14))
)


def club_at(hand, pitch):
    """Both fists on a pole: the right one at `hand`, the left one further along it."""
    x, y, z = hand
    return dict(
        RightReach=(x, y, z, 1),
        LeftReach=(
            x + 0.06,
            y + 0.2 * math.sin(math.radians(pitch + 30)),
            z + 0.2 * math.cos(math.radians(pitch + 30)),
            1,
        ),
        **both(Palm=(0, -80, pitch))
    )


CLUB = (
    HELD
    | dict(turn=0, twist=0, look=0, lean=-4, **both(Elbow=(0.8, -1, -0.2), Fist=0.7))
    | club_at((-0.2, 1.08, 0.32), 30)
)


def command(side, turn):
    """The arm jabs ahead, as an exoskeleton on that side does."""
    reach = {side + 'Arm': (86, 8, 0, 8, 0), side + 'Fist': 1}
    return act(
        0.55, (0, STAND), (0.16, dict(twist=26 * turn, look=-22 * turn, lean=8) | reach), (0.3, reach), (0.55, STAND)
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
    )
    | dict(events=[('OnSoundStart', 0.02, EFFORT), ('OnSwing', 0.08)]),
    'hold_club': upper(waves(2.4, CLUB, breathe)),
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
    'swing_club': upper(
        act(
            1.0,
            (0, CLUB),
            (0.2, dict(lean=-10, bend=-10, twist=-20) | club_at((-0.2, 1.5, 0.1), 85)),
            (0.48, dict(lean=20, bend=22, twist=12) | club_at((-0.05, 1.05, 0.5), -25)),
            (0.62, dict(lean=22, bend=24, twist=14) | club_at((-0.05, 1.0, 0.5), -28)),
            (1.0, CLUB),
        )
    ),
    'throw_right': upper(
        act(
            0.7,
            (0, HELD | dict(RightArm=(84, 26, 0, 22, 0), RightFist=0.9)),
            (0.13, dict(turn=-30, twist=-30, look=50, RightArm=(130, 60, 0, 80, 0))),
            (0.28, dict(turn=20, twist=24, look=-34, lean=12, RightArm=(100, 14, 0, 8, 0), RightFist=0.1)),
            (0.7, STAND),
        )
    ),
    'command_left': upper(command('Left', -1)),
    'command_right': upper(command('Right', 1)),
}


if __name__ == '__main__':
    write_family(__file__, CLIPS)
