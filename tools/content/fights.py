"""Fists, feet, weapons, and what they do to people."""
import math

import numpy as np

from acts import GUARD, STAND, act, both, standing, waves

READY = GUARD | dict(
    hips=(0, 0.90, 0),
    lean=6,
    bend=10,
    nod=-8,
    turn=-18,
    twist=-8,
    look=22,
    LeftFoot=(0.13, 0, 0.16),
    LeftSole=(0, 4, 0),
    RightFoot=(-0.14, 0, -0.16),
    RightSole=(-12, 34, 11),
)


def bounce(wave, t, v):
    v['hips'] += (0.018 * wave(1, 0.1), 0.012 * wave(2), 0.01 * wave(1, 0.3))
    v['roll'] += 1.5 * wave(1, 0.1)
    v['twist'] += 3 * wave(1, 0.2)
    for side, shift in (('Left', 0), ('Right', 0.12)):
        v[side + 'Arm'] += (3 * wave(2, 0.1 + shift), 2 * wave(1, shift), 0, 4 * wave(2, 0.2 + shift), 0)


def from_ready(length, *keys, **more):
    """A blow out of the stance and back into it."""
    return act(length, (0, READY), *keys, (length, READY | both(Reach=(0.2, 1.2, 0.3, 0))), **more)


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
    events=[('hit', 0.12)],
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
    events=[('hit', 0.2)],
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
    events=[('hit', 0.22)],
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
    events=[('hit', 0.26)],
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
    events=[('hit', 0.26)],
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
            RightSole=(0, 20, 0)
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
            RightSole=(-30, 18, 26)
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
            RightFoot=(-0.13, 0, -0.22)
        ),
    ),
    (0.80, STAND),
    events=[('hit', 0.26)],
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
            **both(Arm=(14, 34, 0, 30, 0))
        ),
    ),
    (1.10, standing(-1.05) | dict(LeftFoot=(0.13, 0, -1.02))),
)
# Knocked silly: still on the feet, but only just.
DAZED = dict(
    hips=(0, 0.92, 0),
    lean=6,
    bend=22,
    nod=20,
    LeftFoot=(0.16, 0, 0.06),
    RightFoot=(-0.16, 0, -0.08),
    **both(Arm=(6, 12, 0, 14, 0), Fist=0.15)
)


def sway(wave, t, v):
    v['hips'] += (0.06 * wave(1), 0.012 * wave(2, 0.1), 0.045 * wave(1, 0.25))
    v['roll'] += 4 * wave(1, 0.05)
    v['tilt'] += -9 * wave(1, 0.12)
    v['bend'] += 6 * wave(1, 0.3)
    v['look'] += 16 * wave(1, 0.22)
    v['nod'] += 8 * wave(1, 0.4)
    for side, s in (('Left', 1), ('Right', -1)):
        v[side + 'Arm'] += (12 * wave(1, 0.35), 6 * s * wave(1, 0.15), 0, 8 * wave(1, 0.45), 0)


# On hands and knees.
FOURS = dict(
    hips=(0, 0.52, -0.28),
    lean=76,
    bend=6,
    nod=-30,
    **both(
        Foot=(0.13, -0.012, -0.80),
        Sole=(-88, 5, 40),
        Reach=(0.19, 0.05, 0.30, 1),
        Palm=(0, -80, 0),
        Elbow=(1, 0.7, -0.5),
    )
)


def creep(wave, t, v):
    """Diagonal pairs: a hand and the knee across from it."""
    step = 0.34
    for side, shift, s in (('Left', 0, 1), ('Right', 0.5, -1)):
        for name, x, home, high in (
            ('Reach', (t + shift) % 1, 0.30, 0.06),
            ('Foot', (t + shift + 0.5) % 1, -0.80, 0.02),
        ):
            on = x / 0.62 if x < 0.62 else (1 - x) / 0.38
            lift = math.sin(math.pi * (x - 0.62) / 0.38) * high if x > 0.62 else 0
            v[side + name][1] += lift
            v[side + name][2] = home + step * 0.62 * (0.5 - on)
    v['hips'] += (0.02 * wave(1, 0.2), 0.01 * wave(2), 0)
    v['twist'] += 6 * wave(1, 0.1)
    v['roll'] += 4 * wave(1, 0.15)


def choke(wave, t, v):
    v['hips'] += (0.008 * wave(5), 0.01 * wave(2), 0.01 * wave(3))
    v['bend'] += 6 * wave(2, 0.1)
    v['twist'] += 5 * wave(1)
    v['nod'] += 6 * wave(4, 0.2)
    v['roll'] += 2 * wave(3)


def swat(wave, t, v):
    """Wild strokes against something small."""
    for side, shift, s in (('Left', 0, 1), ('Right', 0.3, -1)):
        v[side + 'Arm'] += (46 * wave(3, shift), 24 * wave(2, shift), 0, 36 * wave(4, shift), 0)
    v['hips'] += (0.04 * wave(2), 0.02 * wave(4), 0.03 * wave(2, 0.2))
    v['twist'] += 22 * wave(2, 0.1)
    v['look'] += 24 * wave(2, 0.3)
    v['bend'] += 12 * wave(2, 0.2)


HELD = dict(
    hips=(0, 0.925, 0),
    lean=2,
    turn=12,
    twist=6,
    look=-18,
    LeftFoot=(0.13, 0, 0.12),
    RightFoot=(-0.14, 0, -0.10),
    RightSole=(0, 24, 0),
)


def breathe(wave, t, v):
    v['bend'] += 0.8 * wave(2)
    v['hips'] += (0.003 * wave(1, 0.2), 0.002 * wave(2, 0.1), 0)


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
CLUB = HELD | dict(
    hips=(0, 0.90, 0), bend=8, turn=-10, RightArm=(34, 24, 0, 92, 0), LeftArm=(24, 16, 0, 60, 0), **both(Fist=0.95)
)
OVERHEAD = dict(
    LeftFoot=(0.14, 0, 0.06),
    RightFoot=(-0.14, 0, -0.06),
    bend=-4,
    nod=-4,
    **both(Reach=(0.24, 1.93, 0.04, 1), Palm=(90, 0, 78), Elbow=(1, 0, 0.3), Fist=0.1, Shoulder=(0, 14))
)


def strike(length, back, hit, after, **more):
    """A swing of what the hands hold: drawn back, through, and on with its own weight."""
    return act(
        length,
        (0, CLUB),
        (length * 0.26, back),
        (length * 0.42, hit),
        (length * 0.58, after),
        (length, CLUB),
        events=[('hit', length * 0.40)],
        **more
    )


def upper(clip):
    """For the upper body alone: the spine turns where the hips did, as these follow the legs then."""

    def pose(t):
        p = clip['pose'](t)
        hips = p.local['Hips']
        for bone in ('Spine', 'LeftUpperLeg', 'RightUpperLeg'):
            p.local[bone] = hips @ p.local[bone]
        p.local['Hips'] = np.eye(3)
        return p

    return dict(clip, pose=pose)


FIGHTS = {
    'fight_idle': waves(1.3, READY, bounce),
    'jab': JAB,
    'cross': CROSS,
    'hook': HOOK,
    'uppercut': UPPERCUT,
    'kick': KICK,
    'shove': SHOVE,
    'block': waves(1.6, SHIELDED, breathe),
    'stumble_back': STUMBLE,
    'dazed': waves(2.4, DAZED, sway),
    'crawl_idle': waves(
        2.2, FOURS, lambda wave, t, v: (breathe(wave, t, v), v.__setitem__('nod', v['nod'] + 10 * wave(1)))
    ),
    'crawl': waves(1.3, FOURS, creep, speed=0.34 / 1.3),
    'crawl_hit': act(
        0.7,
        (0, FOURS),
        (0.10, dict(hips=(0.03, 0.42, -0.30), roll=12, bend=16, nod=16, look=20)),
        (0.30, dict(hips=(0.02, 0.44, -0.29), roll=6)),
        (0.70, FOURS | dict(roll=0, look=0)),
    ),
    'choke': waves(
        1.8,
        dict(
            hips=(0, 0.90, 0),
            lean=8,
            bend=16,
            nod=-18,
            LeftFoot=(0.14, 0, 0.06),
            RightFoot=(-0.14, 0, -0.06),
            **both(Reach=(0.06, 1.34, 0.25, 1), Palm=(-60, 20, 120), Elbow=(1, -0.6, 0.2), Fist=0.35)
        ),
        choke,
    ),
    'bees': waves(
        1.6,
        dict(
            hips=(0, 0.88, 0),
            lean=10,
            bend=16,
            nod=4,
            LeftFoot=(0.15, 0, 0.04),
            RightFoot=(-0.15, 0, -0.06),
            **both(Arm=(100, 36, 0, 84, 0), Fist=0.1)
        ),
        swat,
    ),
    # What the upper body shows while the legs walk on.
    'gun_idle': waves(3, LOW, breathe),
    'shoot': act(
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
    ),
    'reload': act(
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
        events=[('reload', 0.9)],
    ),
    'laser': waves(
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
    ),
    'grenade_idle': waves(
        2.4, HELD | dict(RightArm=(46, 22, 0, 108, 0), LeftArm=(26, 14, 0, 46, 0), RightFist=0.7, LeftFist=0.3), breathe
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
        events=[('throw', 0.37)],
    ),
    # Weapons for the hands, and things as large as cars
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
    'hold_over': waves(2.4, OVERHEAD, breathe),
    'throw_over': act(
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
            dict(hips=(0, 0.88, 0.12), lean=26, bend=20, **both(Reach=(0.24, 1.16, 0.66, 0), Arm=(64, 12, 0, 14, 0))),
        ),
        (0.80, STAND | dict(LeftFoot=(0.14, 0, 0.20))),
        events=[('throw', 0.38)],
    ),
    'hold_front': waves(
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
    ),
    'hold_right': waves(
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
        events=[('take', 0.46)],
    ),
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
        events=[('hit', 0.3)],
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
        events=[('cast', 0.42)],
    ),
}
FIGHTS |= {
    name: upper(FIGHTS[name])
    for name in (
        'gun_idle',
        'shoot',
        'reload',
        'laser',
        'grenade_idle',
        'hold_over',
        'throw_over',
        'hold_front',
        'hold_right',
    )
}
FIGHTS |= {
    'gun_aim': upper(waves(3, AIM, breathe)),
    'grenade_throw': upper(FIGHTS['throw']),
    'swing_held': upper(FIGHTS['club_side']),
}
