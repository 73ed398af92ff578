"""Swings of melee weapons."""
from acts import act, both, waves
from stances import CLUB, HELD, bounce, strike
from clip_writer import write_family

OUTPUT = 'clips'


CLIPS = {
    'club_idle': waves(2, CLUB, bounce),
    'club_side': strike(
        0.7,
        dict(
            hips=(0, 0.88, -0.04), turn=-44, twist=-36, look=66, RightArm=(64, 74, 0, 88, 0), LeftArm=(64, 4, 0, 76, 0)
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
    ),
    'club_back': strike(
        0.75,
        dict(hips=(0, 0.88, 0), turn=30, twist=36, look=-56, RightArm=(78, -30, 0, 96, 0), LeftArm=(20, 34, 0, 60, 0)),
        dict(
            hips=(0, 0.86, 0.06),
            turn=-14,
            twist=-16,
            look=26,
            lean=8,
            RightArm=(84, 26, 0, 12, 0),
            LeftArm=(10, 40, 0, 60, 0),
        ),
        dict(turn=-40, twist=-36, look=62, RightArm=(72, 84, 0, 20, 0), LeftArm=(60, 10, 0, 50, 0)),
    ),
    'club_down': strike(
        0.85,
        dict(
            hips=(0, 0.95, -0.05),
            lean=-8,
            bend=-14,
            nod=10,
            **both(Reach=(0.05, 1.84, 0.02, 1), Palm=(0, -75, 100), Elbow=(1, 0, 0))
        ),
        dict(hips=(0, 0.72, 0.0), lean=42, bend=26, nod=-20, **both(Reach=(0.05, 0.62, 0.66, 1), Palm=(0, -80, 60))),
        dict(hips=(0, 0.70, 0.0), lean=44, **both(Reach=(0.05, 0.52, 0.60, 1))),
    ),
    'throw': act(
        0.75,
        (0, HELD | dict(RightArm=(46, 22, 0, 108, 0), LeftArm=(26, 14, 0, 46, 0), RightFist=0.7)),
        (
            0.22,
            dict(
                hips=(0, 0.90, -0.08),
                lean=-8,
                turn=-34,
                twist=-30,
                look=58,
                bend=-8,
                RightArm=(58, 98, 0, 96, 0),
                LeftArm=(82, 22, 0, 20, 0),
                LeftFoot=(0.13, 0, 0.20),
                RightShoulder=(-16, 6),
            ),
        ),
        (
            0.36,
            dict(
                hips=(0, 0.88, 0.10),
                lean=14,
                turn=18,
                twist=22,
                look=-30,
                bend=14,
                RightArm=(140, 26, 0, 34, 0),
                RightFist=0.1,
                LeftArm=(10, 30, 0, 50, 0),
                RightShoulder=(22, 8),
                RightSole=(-34, 16, 30),
            ),
        ),
        (
            0.48,
            dict(
                hips=(0, 0.87, 0.12),
                lean=22,
                turn=24,
                twist=30,
                bend=20,
                RightArm=(48, 2, 0, 16, 0),
                RightShoulder=(10, 0),
            ),
        ),
        (0.75, HELD | dict(LeftFoot=(0.13, 0, 0.20))),
    ),
}


if __name__ == '__main__':
    write_family(__file__, CLIPS)
