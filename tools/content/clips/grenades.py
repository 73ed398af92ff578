"""The upper body with a grenade."""
from acts import act, waves
from stances import HELD, breathe, upper
from clip_writer import write_family

OUTPUT = 'clips'


CLIPS = {
    'grenade_idle': upper(
        waves(
            2.4,
            HELD | dict(RightArm=(46, 22, 0, 108, 0), LeftArm=(26, 14, 0, 46, 0), RightFist=0.7, LeftFist=0.3),
            breathe,
        )
    ),
    'grenade_throw': upper(
        act(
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
            events=[('OnThrowGrenade', 0.37)],
        )
    ),
}


if __name__ == '__main__':
    write_family(__file__, CLIPS)
