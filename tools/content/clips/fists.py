"""Punches and kicks."""
from acts import STAND, act, both, standing, waves
from grips import changed
from poses import smooth
from stances import READY, bounce, breathe, from_ready
from clip_writer import write_family

OUTPUT = 'clips'

JAB = from_ready(
    0.42,
    (
        0.11,
        dict(
            hips=(0, 0.89, 0.07),
            turn=-30,
            twist=-26,
            look=46,
            LeftShoulder=(20, 4),
            LeftReach=(0.02, 1.40, 0.80, 1),
            LeftPalm=(0, -90, 0),
        ),
    ),
    (0.17, dict(hips=(0, 0.89, 0.08), turn=-31, twist=-27, LeftReach=(0.02, 1.40, 0.82, 1))),
    (0.32, dict(hips=(0, 0.90, 0.01), twist=-10, LeftShoulder=(0, 0), LeftReach=(0.10, 1.36, 0.42, 0))),
    events=[('OnStrike', 0.12, 0)],
)

CROSS = from_ready(
    0.5,
    (0.08, dict(turn=-28, twist=-14, hips=(0, 0.89, -0.03), RightShoulder=(-10, 0))),
    (
        0.19,
        dict(
            hips=(0, 0.87, 0.12),
            turn=26,
            twist=32,
            look=-46,
            lean=10,
            RightShoulder=(24, 4),
            RightReach=(-0.03, 1.38, 0.92, 1),
            RightPalm=(0, -90, 0),
            RightSole=(-34, 4, 30),
        ),
    ),
    (0.25, dict(hips=(0, 0.87, 0.13), turn=27, twist=33, RightReach=(-0.03, 1.38, 0.94, 1))),
    (
        0.39,
        dict(hips=(0, 0.895, 0.03), turn=-6, twist=0, look=10, RightShoulder=(0, 0), RightReach=(-0.14, 1.34, 0.44, 0)),
    ),
    events=[('OnStrike', 0.2, 0)],
)

HOOK = from_ready(
    0.55,
    (0.10, dict(turn=4, twist=22, look=-18, hips=(0.02, 0.86, -0.01), LeftArm=(50, 44, 0, 100, 0))),
    (
        0.22,
        dict(
            turn=-28,
            twist=-24,
            look=42,
            hips=(-0.02, 0.88, 0.06),
            lean=6,
            LeftShoulder=(22, 6),
            LeftArm=(84, 58, 0, 86, 0),
            LeftSole=(-26, -20, 22),
        ),
    ),
    (0.29, dict(turn=-33, twist=-32, look=54, LeftArm=(90, 34, 0, 94, 0))),
    (0.44, dict(turn=-24, twist=-14, look=30, LeftShoulder=(0, 0))),
    events=[('OnStrike', 0.22, 0)],
)

UPPERCUT = from_ready(
    0.65,
    (
        0.15,
        dict(
            hips=(-0.03, 0.76, 0.02), lean=18, turn=-30, twist=-18, look=38, nod=-14, tilt=8, RightArm=(4, 16, 0, 92, 0)
        ),
    ),
    (
        0.27,
        dict(
            hips=(0, 0.97, 0.12),
            lean=-4,
            bend=-10,
            turn=22,
            twist=26,
            look=-36,
            nod=-26,
            tilt=0,
            RightShoulder=(12, 14),
            RightArm=(128, 8, 0, 82, 0),
            RightSole=(-46, 4, 40),
            LeftSole=(-14, 4, 12),
        ),
    ),
    (0.34, dict(hips=(0, 0.98, 0.13), bend=-12, RightArm=(146, 8, 0, 70, 0))),
    (0.50, dict(hips=(0, 0.91, 0.04), lean=4, bend=6, turn=-8, twist=0, look=10, nod=-8, RightShoulder=(0, 0))),
    events=[('OnStrike', 0.26, 0)],
)

KICK = from_ready(
    0.75,
    (
        0.14,
        dict(
            hips=(0.05, 0.92, 0.08),
            turn=-4,
            twist=0,
            look=4,
            lean=0,
            RightFoot=(-0.12, 0.30, 0.12),
            RightSole=(-50, 6, 0),
            LeftSole=(0, 20, 0),
        ),
    ),
    (
        0.25,
        dict(
            hips=(0.05, 0.91, 0.12),
            turn=20,
            twist=-14,
            look=-8,
            lean=-24,
            bend=20,
            nod=12,
            RightFoot=(-0.05, 0.98, 0.86),
            RightSole=(12, 0, 0),
            LeftArm=(20, 34, 0, 90, 0),
            RightArm=(-8, 40, 0, 60, 0),
        ),
    ),
    (0.31, dict(RightFoot=(-0.05, 1.00, 0.88), lean=-25)),
    (
        0.44,
        dict(
            hips=(0.03, 0.91, 0.06),
            turn=0,
            lean=-6,
            bend=12,
            nod=0,
            RightFoot=(-0.12, 0.34, 0.20),
            RightSole=(-40, 6, 0),
        ),
    ),
    events=[('OnStrike', 0.26, 0)],
)

SHOVE = act(
    0.8,
    (
        0.14,
        dict(
            hips=(0, 0.89, -0.05),
            lean=0,
            bend=6,
            **both(Reach=(0.17, 1.26, 0.30, 1), Palm=(-70, 0, 90), Elbow=(1, -0.8, -0.5), Shoulder=(-8, 0)),
            RightFoot=(-0.13, 0, -0.22),
            RightSole=(0, 20, 0),
        ),
    ),
    (
        0.26,
        dict(
            hips=(0, 0.86, 0.14),
            lean=20,
            bend=8,
            nod=-22,
            **both(Reach=(0.15, 1.34, 0.80, 1), Shoulder=(18, 2)),
            LeftFoot=(0.12, 0, 0.28),
            RightSole=(-30, 18, 26),
        ),
    ),
    (0.36, dict(hips=(0, 0.86, 0.15), lean=21, **both(Reach=(0.15, 1.34, 0.81, 1)))),
    (
        0.58,
        dict(
            hips=(0, 0.93, 0.05),
            lean=4,
            nod=-6,
            **both(Reach=(0.22, 1.0, 0.36, 0), Shoulder=(0, 0)),
            LeftFoot=(0.12, 0, 0.28),
            RightFoot=(-0.13, 0, -0.22),
        ),
    ),
    (0.80, STAND),
    events=[('OnStrike', 0.26, 0)],
)

SHIELDED = READY | dict(hips=(0, 0.86, -0.03), bend=20, nod=8, **both(Arm=(78, 2, 0, 130, 0), Fist=1, Shoulder=(10, 8)))

STUMBLE = act(
    1.1,
    (0.10, dict(hips=(0, 0.93, -0.10), lean=-14, bend=-6, nod=10, **both(Arm=(40, 40, 0, 30, 0), Fist=0.1))),
    (
        0.28,
        dict(
            root=(0, -0.34),
            hips=(0, 0.89, -0.40),
            lean=-10,
            bend=14,
            twist=12,
            LeftFoot=(0.13, 0, -0.42),
            LeftSole=(-10, 12, 8),
            RightFoot=(-0.115, 0, -0.02),
            LeftArm=(76, 50, 0, 24, 0),
            RightArm=(16, 70, 0, 30, 0),
        ),
    ),
    (
        0.52,
        dict(
            root=(0, -0.80),
            hips=(0, 0.87, -0.84),
            lean=-4,
            bend=20,
            twist=-12,
            nod=4,
            RightFoot=(-0.14, 0, -0.92),
            RightSole=(-12, 14, 10),
            LeftFoot=(0.13, 0, -0.42),
            LeftArm=(20, 64, 0, 28, 0),
            RightArm=(64, 46, 0, 26, 0),
        ),
    ),
    (
        0.76,
        dict(
            root=(0, -1.10),
            hips=(0, 0.90, -1.06),
            lean=10,
            bend=14,
            twist=0,
            nod=-8,
            LeftFoot=(0.13, 0, -1.02),
            LeftSole=(0, 10, 0),
            RightFoot=(-0.14, 0, -0.92),
            **both(Arm=(14, 34, 0, 30, 0)),
        ),
    ),
    (1.10, standing(-1.05) | dict(LeftFoot=(0.13, 0, -1.02))),
)

ROUNDHOUSE = from_ready(
    0.87,
    (
        0.16,
        dict(
            hips=(0.06, 0.91, 0.06),
            turn=6,
            twist=-10,
            look=4,
            roll=-8,
            RightFoot=(-0.38, 0.42, 0.02),
            RightSole=(-50, 0, 0),
            LeftSole=(0, 30, 0),
        ),
    ),
    (
        0.30,
        dict(
            hips=(0.10, 0.94, 0.14),
            turn=62,
            twist=-34,
            look=-30,
            roll=0,
            lean=-30,
            bend=14,
            tilt=-14,
            RightFoot=(-0.06, 1.24, 0.84),
            RightSole=(-40, -60, 0),
            LeftSole=(-14, 70, 12),
            RightArm=(-24, 40, 0, 30, 0),
        ),
    ),
    (0.38, dict(turn=74, RightFoot=(0.14, 1.18, 0.84))),
    (
        0.56,
        dict(
            hips=(0.04, 0.91, 0.06),
            turn=20,
            twist=-10,
            look=-8,
            lean=-4,
            tilt=0,
            RightFoot=(-0.08, 0.36, 0.22),
            RightSole=(-40, 0, 0),
            LeftSole=(0, 30, 0),
        ),
    ),
    events=[('OnStrike', 0.31, 0)],
)
# For whoever lies.
STOMP = from_ready(
    0.7,
    (
        0.17,
        dict(
            hips=(0.05, 0.93, 0.04),
            turn=0,
            twist=0,
            look=0,
            lean=-4,
            nod=-24,
            RightFoot=(-0.10, 0.50, 0.32),
            RightSole=(10, 4, 0),
            LeftSole=(0, 16, 0),
        ),
    ),
    (
        0.28,
        dict(hips=(0.03, 0.84, 0.18), lean=16, bend=14, nod=-30, RightFoot=(-0.07, 0.14, 0.66), RightSole=(0, 4, 0)),
    ),
    (0.35, dict(hips=(0.03, 0.83, 0.19), lean=18)),
    (0.50, dict(hips=(0.02, 0.90, 0.06), lean=4, nod=-10, RightFoot=(-0.12, 0.22, 0.16), RightSole=(-30, 4, 0))),
    events=[('OnStrike', 0.28, 0)],
)
# Out of a guard: he draws back so far that one sees it coming, and has the time to step away.
HAYMAKER = from_ready(
    1.45,
    (
        0.30,
        dict(
            hips=(-0.05, 0.74, -0.10),
            lean=14,
            turn=-46,
            twist=-34,
            look=74,
            nod=-10,
            RightShoulder=(-16, 6),
            RightArm=(-30, 40, 0, 84, 0),
            LeftReach=(0.10, 1.36, 0.46, 0),
        ),
    ),
    (0.84, dict(hips=(-0.05, 0.70, -0.15), turn=-56, twist=-38, look=84, RightArm=(-38, 46, 0, 88, 0))),
    (
        0.98,
        dict(
            hips=(0, 0.93, 0.16),
            lean=8,
            turn=28,
            twist=32,
            look=-46,
            nod=-12,
            RightShoulder=(26, 8),
            RightArm=(104, 10, 0, 50, 0),
            RightSole=(-44, 4, 36),
        ),
    ),
    (1.08, dict(hips=(0, 0.92, 0.17), turn=34, twist=38, look=-54, RightArm=(116, 0, 0, 60, 0))),
    (1.28, dict(hips=(0, 0.90, 0.04), lean=4, turn=-8, twist=0, look=10, nod=-4, RightShoulder=(0, 0))),
    events=[('OnStrike', 0.96, 0)],
)
BLOWS = {
    'jab': JAB,
    'cross': CROSS,
    'hook': HOOK,
    'uppercut': UPPERCUT,
    'kick': KICK,
    'roundhouse': ROUNDHOUSE,
    'shove': SHOVE,
    'stomp': STOMP,
    'haymaker': HAYMAKER,
}
LONGEST_COMBO = 3
STEP_IN = 0.14  # metres that a blow carries him forward


def strike_share(clip):
    return clip['events'][0][1]


def in_combo(clip, index):
    """A blow that steps in and deals the hit of this index of its move."""

    def step_in(pose, t):
        pose.root[2] += STEP_IN * smooth(t / strike_share(clip))

    return dict(
        changed(clip, step_in), events=[('OnSwing', strike_share(clip) * 0.4), ('OnStrike', strike_share(clip), index)]
    )


CLIPS = {
    'fight_idle': waves(1.3, READY, bounce),
    'block': waves(1.6, SHIELDED, breathe),
    'stumble_back': STUMBLE,
    # Of the simple fighter
    **{
        name: dict(clip, events=[('OnPunch', strike_share(clip))])
        for name, clip in BLOWS.items()
        if name != 'roundhouse'
    },
    'kick': dict(KICK, events=[('OnKick', strike_share(KICK)), ('OffKick', 0.7)]),
    **{f'{name}_{index}': in_combo(clip, index) for name, clip in BLOWS.items() for index in range(LONGEST_COMBO)},
}

if __name__ == '__main__':
    write_family(__file__, CLIPS)
