"""Punches and kicks."""
from acts import REST, STAND, act, both, standing, waves
from grips import carried
from stances import READY, bounce, breathe, from_ready
from clip_writer import FPS, write_family

OUTPUT = 'clips'


def blow(length, *keys, lands_at):
    return from_ready(length, *keys, events=[('OnStrike', lands_at, 0)]) | dict(keys=keys, lands_at=lands_at)


JAB = blow(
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
    lands_at=0.12,
)

CROSS = blow(
    0.5,
    (0.08, dict(turn=-28, twist=-14, hips=(0, 0.89, -0.03), RightShoulder=(-10, 0))),
    (
        0.19,
        dict(
            hips=(0, 0.87, 0.08),
            turn=26,
            twist=32,
            look=-46,
            lean=10,
            RightShoulder=(24, 4),
            RightReach=(-0.03, 1.42, 0.80, 1),
            RightPalm=(0, -90, 0),
            RightSole=(-34, 4, 30),
        ),
    ),
    (0.25, dict(hips=(0, 0.87, 0.09), turn=27, twist=33, RightReach=(-0.03, 1.42, 0.82, 1))),
    (
        0.39,
        dict(hips=(0, 0.895, 0.03), turn=-6, twist=0, look=10, RightShoulder=(0, 0), RightReach=(-0.14, 1.34, 0.44, 0)),
    ),
    lands_at=0.2,
)

HOOK = blow(
    0.55,
    (
        0.10,
        dict(
            turn=4,
            twist=22,
            look=-18,
            hips=(0.02, 0.86, -0.01),
            LeftArm=(50, 44, 0, 100, 0),
            LeftReach=(0.34, 1.30, 0.40, 0),
        ),
    ),
    (
        0.22,
        dict(
            turn=-28,
            twist=-24,
            look=42,
            hips=(-0.02, 0.88, 0.06),
            lean=6,
            LeftShoulder=(22, 6),
            LeftArm=(88, 40, 0, 40, 0),
            LeftReach=(0.08, 1.42, 0.80, 1),
            LeftPalm=(0, -130, 0),
            LeftElbow=(1, 0, -0.4),
            LeftSole=(-26, -20, 22),
        ),
    ),
    (0.29, dict(turn=-33, twist=-32, look=54, LeftArm=(92, 14, 0, 50, 0), LeftReach=(-0.04, 1.42, 0.76, 1))),
    (0.44, dict(turn=-24, twist=-14, look=30, LeftShoulder=(0, 0), LeftReach=(0.10, 1.36, 0.42, 0))),
    lands_at=0.22,
)

UPPERCUT = blow(
    0.65,
    (
        0.15,
        dict(
            hips=(-0.03, 0.76, 0.02),
            lean=18,
            turn=-30,
            twist=-18,
            look=38,
            nod=-14,
            tilt=8,
            RightArm=(4, 16, 0, 92, 0),
            RightReach=(-0.12, 1.0, 0.4, 0),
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
            RightShoulder=(20, 14),
            RightArm=(94, 4, 0, 46, 0),
            RightReach=(-0.02, 1.44, 0.74, 1),
            RightPalm=(90, -30, 90),
            RightSole=(-46, 4, 40),
            LeftSole=(-14, 4, 12),
        ),
    ),
    (0.34, dict(hips=(0, 0.98, 0.15), bend=-12, RightArm=(128, 6, 0, 40, 0), RightReach=(-0.02, 1.78, 0.6, 1))),
    (
        0.50,
        dict(
            hips=(0, 0.91, 0.04),
            lean=4,
            bend=6,
            turn=-8,
            twist=0,
            look=10,
            nod=-8,
            RightShoulder=(0, 0),
            RightReach=(-0.1, 1.4, 0.4, 0),
        ),
    ),
    lands_at=0.26,
)

KICK = blow(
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
            hips=(0.05, 0.91, 0.02),
            turn=20,
            twist=-14,
            look=-8,
            lean=-24,
            bend=20,
            nod=12,
            RightFoot=(-0.05, 1.02, 0.79),
            RightSole=(70, 0, 0),
            LeftArm=(20, 34, 0, 90, 0),
            RightArm=(-8, 40, 0, 60, 0),
        ),
    ),
    (0.31, dict(RightFoot=(-0.05, 1.04, 0.81), lean=-25)),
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
    lands_at=0.26,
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

ROUNDHOUSE = blow(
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
    lands_at=0.31,
)

# The hero's first one takes as long as a leap
LEAPING_JAB = blow(0.5, *((seconds + 0.08, pose) for seconds, pose in JAB['keys']), lands_at=0.2)

BLOWS = {
    'jab': JAB,
    'cross': CROSS,
    'hook': HOOK,
    'uppercut': UPPERCUT,
    'kick': KICK,
    'roundhouse': ROUNDHOUSE,
    'shove': SHOVE,
}
# Drawn back for all to see. Whoever is about to strike is known by it.
DRAWN = {
    'jab': dict(hips=(0, 0.88, -0.08), turn=16, twist=20, look=-26, lean=2, LeftArm=(-34, 40, 0, 108, 0)),
    'cross': dict(hips=(0, 0.86, -0.10), turn=-44, twist=-30, look=66, lean=2, RightArm=(-36, 44, 0, 100, 0)),
    'hook': dict(hips=(0.02, 0.86, -0.04), turn=24, twist=34, look=-44, LeftArm=(24, 96, 0, 44, 0)),
    'kick': dict(
        hips=(0.06, 0.95, -0.02),
        lean=-12,
        bend=2,
        RightFoot=(-0.16, 0.46, 0.16),
        RightSole=(-30, 20, 0),
        LeftArm=(30, 74, 0, 50, 0),
        RightArm=(30, 74, 0, 50, 0),
    ),
}
WIND_UP, SLOW = 0.8, 1.8  # seconds until such a blow lands, and in all
SPENT = READY | dict(hips=(0, 0.86, -0.02), lean=14, bend=22, nod=-18, **both(Arm=(26, 16, 0, 84, 0)))


def slow(drawn, keys, lands_at):
    """He draws back, strikes, and has to catch his breath."""
    late = WIND_UP - lands_at
    (first, hit), *others = [(seconds + late, pose) for seconds, pose in keys]
    reaches = [(name, place) for _, pose in reversed(keys) for name, place in pose.items() if name.endswith('Reach')]
    drawn = {name: (*place[:3], 0) for name, place in reaches} | drawn  # not before he strikes
    hit = {name: READY.get(name, REST[name]) for name in drawn} | hit
    end = (others or [(first, hit)])[-1][0]
    return from_ready(
        SLOW,
        (0.15, drawn),
        (max(late, 0.2), drawn),
        (first, hit),
        *others,
        (end + 0.16, READY | both(Reach=(0.2, 1.2, 0.3, 0))),
        (end + 0.34, SPENT),
        events=[('OnStrike', WIND_UP, 0)],
    )


SLOW_BLOWS = {name: slow(drawn, BLOWS[name]['keys'], BLOWS[name]['lands_at']) for name, drawn in DRAWN.items()} | {
    'shove': slow(
        dict(hips=(0, 0.88, -0.12), lean=-10, bend=0, nod=6, **both(Arm=(-18, 64, 0, 122, 0), Fist=0.1)),
        [
            (
                0.12,
                dict(
                    hips=(0, 0.86, 0.14),
                    lean=20,
                    bend=8,
                    nod=-22,
                    **both(Reach=(0.15, 1.34, 0.80, 1), Palm=(-70, 0, 90), Elbow=(1, -0.8, -0.5), Shoulder=(18, 2)),
                ),
            ),
            (0.22, dict(hips=(0, 0.86, 0.15), lean=21, **both(Reach=(0.15, 1.34, 0.81, 1)))),
            (0.40, dict(**both(Reach=(0.22, 1.0, 0.36, 0), Shoulder=(0, 0)))),
        ],
        0.12,
    ),
    # Both fists from behind his head
    'hammer': slow(
        dict(
            hips=(0, 0.93, -0.08), lean=-16, bend=-14, turn=0, twist=0, look=0, nod=10, **both(Arm=(176, 10, 0, 96, 0))
        ),
        [
            (
                0.12,
                dict(
                    hips=(0, 0.84, 0.14),
                    lean=26,
                    bend=24,
                    nod=-30,
                    **both(Reach=(0.05, 1.34, 0.78, 1), Palm=(0, -90, 0), Shoulder=(18, 4)),
                ),
            ),
            (0.22, dict(hips=(0, 0.82, 0.15), lean=30, **both(Reach=(0.05, 1.04, 0.72, 1)))),
            (0.40, dict(**both(Reach=(0.14, 1.1, 0.5, 0), Shoulder=(0, 0)))),
        ],
        0.12,
    ),
    # A roundhouse to the head, with the whole arm
    'haymaker': slow(
        dict(
            hips=(-0.05, 0.74, -0.12),
            lean=14,
            turn=-56,
            twist=-38,
            look=84,
            nod=-10,
            RightShoulder=(-16, 6),
            RightArm=(-38, 46, 0, 88, 0),
            LeftArm=(60, 20, 0, 60, 0),
        ),
        [
            (
                0.14,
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
            (0.24, dict(hips=(0, 0.92, 0.17), turn=34, twist=38, look=-54, RightArm=(116, 0, 0, 60, 0))),
        ],
        0.13,
    ),
    # His belly goes first
    'bump': slow(
        dict(
            hips=(0, 0.88, -0.20), lean=24, bend=20, turn=0, twist=0, look=0, nod=-30, **both(Arm=(-30, 50, 0, 40, 0))
        ),
        [
            (
                0.12,
                dict(
                    hips=(0, 0.95, 0.34),
                    lean=-24,
                    bend=-16,
                    nod=26,
                    LeftFoot=(0.14, 0, 0.40),
                    **both(Arm=(10, 80, 0, 40, 0)),
                ),
            ),
            (0.24, dict(hips=(0, 0.94, 0.32))),
        ],
        0.12,
    ),
}
LONGEST_COMBO = 3
# Metres forward that a blow carries him, and at most the hero's first and next: enough to reach who walks away from him
STEP_IN, LEAP_IN, FOLLOW_UP = 0.35, 1.15, 0.5
# Seconds before a blow lands by which he has arrived: his body follows his clip a frame or two later
ARRIVAL = 0.05
HOP = 0.05  # metres by which his feet leave the ground in a leap, instead of sliding
# Metres to his left by which the hero's first blow shows the player whom he hits. As many go to the right, or the two would
# turn about each other, and the opponent come before him.
ASIDE = {'jab': 0.2, 'hook': 0.2, 'cross': -0.2, 'kick': -0.2}
SHOUTS = {'uppercut': 0, 'roundhouse': 1, 'kick': 1}  # of the blows that end a combo
STOP = 4  # frames in which one sees which blow it is


def strike_share(clip):
    return clip['events'][0][1]


def in_combo(clip, index, forward, aside=0, shout=None, hop=0):
    """A blow that steps `forward` and `aside`, stands still for an instant when it lands, and deals the hit of this index
    of its move. With a `shout` one hears it coming."""
    lands, stop = strike_share(clip), STOP / clip['frames']
    stepping = carried(clip, forward, lands - ARRIVAL * FPS / clip['frames'], aside, hop)

    def pose(t):
        after = max(t - lands - stop, 0) * (1 - lands) / (1 - lands - stop)
        return stepping['pose'](min(t, lands) + after)

    cry = [] if shout is None else [('OnSoundStart', 0.02, shout)]
    return dict(stepping, pose=pose, events=[*cry, ('OnSwing', lands * 0.4), ('OnStrike', lands, index)])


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
    # Each on the spot, and with its longest step; the animator blends them by the way to the opponent
    **{
        f'{name}_0{reach}': in_combo(clip, 0, step, ASIDE.get(name, 0), SHOUTS.get(name), HOP if step else 0)
        for name, clip in (BLOWS | {'jab': LEAPING_JAB}).items()
        if name != 'shove'
        for reach, step in (('', 0), ('_far', LEAP_IN))
    },
    **{
        f'{name}_{index}{reach}': in_combo(clip, index, step, shout=SHOUTS.get(name))
        for name, clip in BLOWS.items()
        if name != 'shove'
        for index in range(1, LONGEST_COMBO)
        for reach, step in (('', 0), ('_far', FOLLOW_UP))
    },
    **{
        f'slow_{name}_{index}': in_combo(clip, index, STEP_IN, shout=0)
        for name, clip in SLOW_BLOWS.items()
        for index in range(2)
    },
}

if __name__ == '__main__':
    write_family(__file__, CLIPS)
