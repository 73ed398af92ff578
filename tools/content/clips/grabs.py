"""Grabs: pairs of clips for an attacker and a victim who stand face to face, APART metres from each other."""
from acts import GUARD, STAND, act, both
from clip_writer import write_family
from stances import READY

OUTPUT = 'clips'

APART = 0.75
SQUARE = READY | dict(turn=0, twist=0, look=0)
LET_GO = READY | both(Reach=(0.2, 1.2, 0.3, 0))


def strikes(*seconds):
    return [('OnStrike', at, index) for index, at in enumerate(seconds)]


def holding(x, y, z):
    return both(Reach=(x, y, z, 1), Palm=(0, -90, -70), Fist=0.6)


# Pulls the head down, knees it twice, and shoves him away.
KNEE_UP = dict(hips=(0, 0.95, 0.06), lean=-8, bend=22, RightFoot=(-0.10, 0.62, 0.16), RightSole=(-60, 0, 0)) | holding(
    0.11, 1.14, 0.42
)
KNEE_DOWN = dict(
    hips=(0, 0.90, -0.04), lean=10, bend=12, RightFoot=READY['RightFoot'], RightSole=READY['RightSole']
) | holding(0.11, 1.28, 0.44)
CLINCH = act(
    1.9,
    (0, READY),
    (0.22, SQUARE | holding(0.11, 1.52, 0.56)),
    (0.42, KNEE_DOWN),
    (0.58, KNEE_UP),
    (0.80, KNEE_DOWN),
    (0.98, KNEE_UP),
    (1.20, KNEE_DOWN),
    (1.38, dict(hips=(0, 0.88, 0.12), lean=18, bend=6) | holding(0.15, 1.36, 0.76)),
    (1.9, LET_GO),
    events=strikes(0.58, 0.98, 1.36),
)
BOWED = dict(hips=(0, 0.90, -0.10), lean=26, bend=30, nod=10, **both(Arm=(46, 30, 0, 60, 0)))
KNEED = dict(hips=(0, 0.94, -0.20), lean=38, bend=38, nod=-16, **both(Arm=(26, 44, 0, 30, 0)))
CLINCHED = act(
    1.9,
    (0.22, dict(nod=-10, **both(Arm=(40, 24, 0, 80, 0)))),
    (0.42, BOWED),
    (0.60, KNEED),
    (0.80, BOWED),
    (1.0, KNEED),
    (1.20, BOWED),
    (1.45, dict(hips=(0, 0.92, -0.22), lean=-14, bend=-14, nod=-20, **both(Arm=(70, 40, 0, 20, 0)))),
    (1.9, STAND),
)

# Takes him by the collar, butts him, and sends him reeling with an uppercut.
HEADBUTT = act(
    1.7,
    (0, READY),
    (0.2, SQUARE | holding(0.12, 1.36, 0.58)),
    (0.42, dict(hips=(0, 0.92, -0.04), lean=-8, bend=-14, nod=-22) | holding(0.12, 1.36, 0.46)),
    (0.55, dict(hips=(0, 0.90, 0.12), lean=18, bend=16, nod=18) | holding(0.14, 1.32, 0.52)),
    (
        0.92,
        GUARD
        | dict(
            hips=(-0.03, 0.76, 0.04),
            lean=18,
            bend=10,
            turn=-30,
            twist=-18,
            look=38,
            nod=-14,
            RightArm=(4, 16, 0, 92, 0),
            **both(Reach=(0.2, 1.2, 0.3, 0)),
        ),
    ),
    (
        1.08,
        dict(
            hips=(0, 0.98, 0.18),
            lean=-4,
            bend=-10,
            turn=22,
            twist=26,
            look=-36,
            nod=-26,
            RightArm=(132, 8, 0, 78, 0),
            RightSole=(-46, 4, 40),
        ),
    ),
    (1.22, dict(hips=(0, 0.98, 0.18), RightArm=(150, 8, 0, 66, 0))),
    (1.7, LET_GO),
    events=strikes(0.55, 1.05),
)
BUTTED = act(
    1.7,
    (0.2, dict(hips=(0, 0.95, 0.04), **both(Arm=(30, 30, 0, 70, 0)))),
    (0.50, dict(hips=(0, 0.95, 0.10), lean=8, bend=4, nod=-4)),
    (0.62, dict(hips=(0, 0.93, 0.02), lean=-6, bend=-18, nod=-38, **both(Arm=(10, 46, 0, 30, 0)))),
    (1.0, dict(hips=(0, 0.89, 0.02), lean=10, bend=18, nod=16, **both(Arm=(10, 14, 0, 20, 0)))),
    (1.14, dict(hips=(0, 1.02, -0.04), lean=-10, bend=-20, nod=-42, **both(Arm=(-16, 40, 0, 20, 0)))),
    (1.7, STAND),
)

# Lifts him by the throat with one hand, and hurls him away.
SLAM = act(
    2.2,
    (0, READY),
    (
        0.24,
        SQUARE
        | dict(turn=16, twist=12, look=-26, RightReach=(-0.02, 1.46, 0.62, 1), RightPalm=(0, -90, -90), RightFist=0.5),
    ),
    (0.42, dict(hips=(0, 0.84, 0.04), RightReach=(-0.02, 1.44, 0.60, 1))),
    (
        0.85,
        dict(
            hips=(0, 0.94, 0.08),
            lean=-4,
            bend=-10,
            nod=-26,
            RightReach=(-0.03, 1.82, 0.42, 1),
            LeftArm=(-10, 34, 0, 50, 0),
        ),
    ),
    (
        1.25,
        dict(
            hips=(0, 0.95, 0.08),
            lean=-6,
            bend=-12,
            nod=-28,
            RightReach=(-0.03, 1.85, 0.40, 1),
            LeftFoot=READY['LeftFoot'],
        ),
    ),
    (
        1.48,
        dict(
            hips=(0, 0.62, 0.14),
            lean=44,
            bend=26,
            nod=-20,
            RightReach=(-0.04, 0.52, 0.86, 1),
            LeftFoot=(0.15, 0, 0.40),
            RightSole=(-50, 14, 44),
        ),
    ),
    (1.70, dict(hips=(0, 0.62, 0.14), lean=42, RightReach=(-0.04, 0.50, 0.84, 1), LeftFoot=(0.15, 0, 0.40))),
    (2.2, LET_GO),
    events=strikes(0.85, 1.36),
)
CLUTCHING = both(Palm=(-60, 20, 120), Elbow=(1, -0.6, 0.2), Fist=0.6, Sole=(-40, 6, 0))
SLAMMED = act(
    2.2,
    (0.24, dict(nod=-16, **both(Arm=(40, 30, 0, 70, 0)))),
    (0.42, dict(hips=(0, 0.95, 0.02), **both(Reach=(0.07, 1.40, 0.22, 1), Foot=(0.115, 0, 0)))),
    (
        0.85,
        CLUTCHING
        | dict(
            hips=(0, 1.32, 0.18),
            nod=-22,
            LeftFoot=(0.12, 0.50, 0.30),
            RightFoot=(-0.12, 0.36, 0.02),
            **both(Reach=(0.07, 1.74, 0.38, 1)),
        ),
    ),
    (1.05, dict(LeftFoot=(0.12, 0.38, 0.02), RightFoot=(-0.12, 0.54, 0.32))),
    (
        1.25,
        dict(
            hips=(0, 1.35, 0.20),
            lean=0,
            LeftFoot=(0.12, 0.54, 0.30),
            RightFoot=(-0.12, 0.42, 0.08),
            **both(Reach=(0.07, 1.77, 0.40, 1)),
        ),
    ),
    (
        1.45,
        dict(
            hips=(0, 0.80, -0.10),
            lean=-70,
            **both(Foot=(0.13, 0.62, 0.56), Reach=(0.3, 1.2, -0.2, 0), Arm=(60, 50, 0, 20, 0)),
        ),
    ),
    (2.2, dict(lean=-80)),
)

# Claps both his ears, lets him sway, and flicks him on the forehead.
CYMBALS = act(
    1.5,
    (0, READY),
    (0.24, SQUARE | dict(hips=(0, 0.93, -0.06), lean=-6, bend=-8, **both(Reach=(0.62, 1.58, 0.26, 1), Fist=0))),
    (0.40, dict(hips=(0, 0.90, 0.10), lean=10, bend=6, **both(Reach=(0.13, 1.60, 0.70, 1), Palm=(0, -90, 0), Fist=0))),
    (0.50, dict(hips=(0, 0.90, 0.11), lean=11, **both(Reach=(0.12, 1.60, 0.71, 1)))),
    (
        0.82,
        dict(
            hips=(0, 0.90, -0.02),
            lean=0,
            RightReach=(-0.14, 1.44, 0.30, 1),
            RightFist=0.9,
            LeftReach=(0.26, 1.02, 0.16, 1),
            LeftFist=0.9,
        ),
    ),
    (
        0.98,
        dict(
            hips=(0, 0.90, 0.10), lean=8, turn=16, twist=12, look=-28, RightReach=(-0.02, 1.64, 0.72, 1), RightFist=0.2
        ),
    ),
    (1.10, dict(RightReach=(-0.02, 1.66, 0.76, 1))),
    (1.5, LET_GO),
    events=strikes(0.40, 0.98),
)
DEAFENED = act(
    1.5,
    (0.24, dict(nod=-10, **both(Arm=(30, 20, 0, 60, 0)))),
    (0.40, dict(hips=(0, 0.95, 0), nod=0)),
    (0.50, dict(hips=(0, 0.86, 0), bend=8, nod=10, **both(Arm=(60, 50, 0, 30, 0)))),
    (0.64, dict(roll=-5, tilt=-16, **both(Reach=(0.15, 1.50, 0.10, 1)))),
    (0.80, dict(roll=5, tilt=16)),
    (0.96, dict(hips=(0, 0.92, 0), roll=-2, tilt=-6, bend=0, nod=0)),
    (
        1.08,
        dict(
            hips=(0, 0.93, -0.12),
            lean=-16,
            bend=-16,
            nod=-36,
            roll=0,
            tilt=0,
            **both(Reach=(0.3, 1.2, 0.3, 0), Arm=(60, 60, 0, 20, 0)),
        ),
    ),
    (1.5, STAND),
)

# Treads on his foot, and knocks on his head while he holds it.
STAMP = act(
    1.6,
    (0, READY),
    (0.2, SQUARE | holding(0.12, 1.36, 0.58)),
    (
        0.38,
        dict(hips=(0.05, 0.95, 0.02), lean=2, RightFoot=(-0.12, 0.44, 0.36), RightSole=(-6, 0, 0))
        | holding(0.12, 1.38, 0.54),
    ),
    (0.50, dict(hips=(0.0, 0.87, 0.12), lean=12, nod=10, RightFoot=(-0.12, 0.05, 0.56))),
    (0.62, dict(hips=(0.0, 0.87, 0.12))),
    (
        0.86,
        dict(
            hips=(0, 0.96, 0),
            lean=-6,
            bend=-8,
            nod=0,
            RightFoot=READY['RightFoot'],
            RightSole=READY['RightSole'],
            **both(Reach=(0.2, 1.2, 0.3, 0)),
            RightArm=(170, 10, 0, 90, 0),
            RightFist=1,
        ),
    ),
    (
        1.0,
        dict(hips=(0, 0.88, -0.04), lean=8, bend=8, nod=0, RightReach=(-0.03, 1.50, 0.52, 1), RightPalm=(0, -90, 0)),
    ),
    (1.12, dict(hips=(0, 0.87, -0.04), RightReach=(-0.03, 1.44, 0.52, 1))),
    (1.6, LET_GO),
    events=strikes(0.50, 1.0),
)
STAMPED = act(
    1.6,
    (0.2, dict(hips=(0, 0.95, 0.04), LeftFoot=(0.115, 0, 0.02), **both(Arm=(30, 30, 0, 70, 0)))),
    (0.48, dict(hips=(0, 0.95, 0.02), nod=14)),
    (
        0.58,
        dict(
            hips=(0, 0.95, -0.04),
            lean=-8,
            bend=-10,
            nod=-34,
            LeftFoot=(0.115, 0, 0.02),
            LeftSole=(0, 0, 0),
            **both(Arm=(40, 70, 0, 40, 0)),
        ),
    ),
    (
        0.84,
        dict(
            hips=(-0.06, 0.94, -0.10),
            lean=14,
            bend=24,
            nod=0,
            LeftFoot=(0.10, 0.44, 0.18),
            LeftSole=(-20, 0, 0),
            **both(Reach=(0.06, 0.66, 0.26, 1)),
        ),
    ),
    (0.98, dict(hips=(-0.06, 0.95, -0.10))),
    (
        1.10,
        dict(
            hips=(0, 0.80, -0.08),
            lean=16,
            bend=34,
            nod=30,
            LeftFoot=(0.115, 0, 0),
            LeftSole=(0, 0, 0),
            **both(Reach=(0.3, 0.9, 0.2, 0), Arm=(10, 40, 0, 20, 0)),
        ),
    ),
    (1.6, STAND),
)

CLIPS = {
    'Cymbals': CYMBALS,
    'CymbalsVictim': DEAFENED,
    'Stamp': STAMP,
    'StampVictim': STAMPED,
    'Clinch': CLINCH,
    'ClinchVictim': CLINCHED,
    'Headbutt': HEADBUTT,
    'HeadbuttVictim': BUTTED,
    'Slam': SLAM,
    'SlamVictim': SLAMMED,
}

if __name__ == '__main__':
    write_family(__file__, CLIPS)
