"""Leaps, falls, flight and glides. The game moves the body; feet hang where the air leaves them."""
from acts import AIR, act, both, fly, mirrored, waves
from clips.ground import BALL, spun
from poses import curve
from clip_writer import write_family

OUTPUT = 'clips'


def drift(strength=1.0):
    """Limbs that trail behind a body in the air."""

    def change(wave, t, v):
        for side, shift in (('Left', 0), ('Right', 0.4)):
            v[side + 'Arm'] += (
                4 * strength * wave(1, shift),
                3 * strength * wave(1, shift + 0.2),
                0,
                4 * strength * wave(1, shift + 0.3),
                0,
            )
            v[side + 'Foot'] += (0, 0.012 * strength * wave(1, shift + 0.1), 0.02 * strength * wave(1, shift + 0.35))
        v['bend'] += 1.2 * strength * wave(1, 0.15)
        v['nod'] += strength * wave(1, 0.3)

    return change


def flail(wave, t, v):
    """A long fall: arms and legs look for a hold."""
    for side, shift, s in (('Left', 0, 1), ('Right', 0.5, -1)):
        v[side + 'Arm'] += (34 * wave(1, shift), 16 * wave(1, shift + 0.25), 0, 16 * wave(1, shift + 0.4), 0)
        v[side + 'Foot'] += (0, 0.09 * wave(1, shift + 0.15), 0.16 * wave(1, shift + 0.4))
        v[side + 'Sole'] += (14 * wave(1, shift + 0.5), 0, 0)
    v['bend'] += 5 * wave(1, 0.1)
    v['twist'] += 9 * wave(1, 0.2)
    v['roll'] += 4 * wave(1, 0.4)


# Off one leg: the free knee leads, the other leg still reaches for the ground it left.
LEAP = dict(
    hips=(0, 1.0, 0),
    lean=8,
    bend=-2,
    nod=-6,
    twist=8,
    LeftFoot=(0.12, 0.36, 0.22),
    LeftSole=(-28, 6, 0),
    RightFoot=(-0.11, 0.10, -0.40),
    RightSole=(-68, 6, 10),
    LeftArm=(-38, 24, 0, 48, 0),
    RightArm=(72, 20, 0, 66, 0),
    **both(Fist=0.7)
)
HIGH = dict(
    hips=(0, 1.0, 0),
    lean=-2,
    bend=-12,
    nod=-16,
    LeftFoot=(0.09, 0.10, -0.12),
    LeftSole=(-66, 4, 8),
    RightFoot=(-0.10, 0.30, 0.02),
    RightSole=(-40, 4, 0),
    LeftArm=(-14, 24, 0, 20, 0),
    RightArm=(164, 10, 0, 14, 0),
    LeftFist=0.8,
    RightFist=1,
)
CREST = dict(
    hips=(0, 1.0, 0),
    lean=5,
    bend=8,
    nod=-4,
    LeftFoot=(0.13, 0.26, 0.12),
    LeftSole=(-26, 8, 0),
    RightFoot=(-0.12, 0.20, -0.14),
    RightSole=(-46, 8, 0),
    LeftArm=(22, 44, 0, 42, 0),
    RightArm=(18, 50, 0, 46, 0),
    **both(Fist=0.3)
)
SKYDIVE = dict(
    hips=(0, 1.0, 0),
    lean=58,
    bend=-16,
    nod=-34,
    **both(Foot=(0.24, 0.62, -0.60), Sole=(-112, 14, 0), Arm=(34, 88, 0, 62, 0), Fist=0.1)
)

# Up with both arms, small about the middle, open again in time to see the ground.
FLIP = spun(
    act(
        1.1,
        (
            0.00,
            dict(
                hips=(0, 1.0, 0),
                lean=6,
                bend=-8,
                nod=-12,
                LeftFoot=(0.10, 0.06, -0.10),
                RightFoot=(-0.10, 0.10, -0.02),
                **both(Sole=(-64, 6, 0), Arm=(150, 18, 0, 20, 0))
            ),
        ),
        (
            0.14,
            dict(
                hips=(0, 1.0, 0),
                lean=14,
                bend=10,
                nod=6,
                LeftFoot=(0.10, 0.14, -0.06),
                RightFoot=(-0.10, 0.18, 0.0),
                **both(Arm=(168, 12, 0, 16, 0))
            ),
        ),
        (0.36, BALL | dict(hips=(0, 1.0, 0), **both(Foot=(0.11, 0.52, 0.30), Sole=(-30, 6, 0)))),
        (0.66, BALL | dict(hips=(0, 1.0, 0), **both(Foot=(0.11, 0.52, 0.30), Sole=(-30, 6, 0)))),
        (
            0.86,
            dict(
                hips=(0, 1.0, 0),
                lean=12,
                bend=14,
                nod=-12,
                **both(Foot=(0.13, 0.20, 0.10), Sole=(-24, 8, 0), Arm=(36, 54, 0, 32, 0), Fist=0.2)
            ),
        ),
        (1.10, AIR),
    ),
    lambda t: curve(t * 1.1, (0.06, 0), (0.3, 70), (0.5, 200), (0.7, 315), (0.88, 360)),
    lambda t: 1.06,
)

UPRIGHT = dict(
    lean=6,
    bend=4,
    nod=-6,
    LeftFoot=(0.09, 0.02, -0.02),
    LeftSole=(-48, 6, 0),
    RightFoot=(-0.08, 0.14, -0.16),
    RightSole=(-58, 6, 0),
)
PRONE = dict(
    hips=(0, 0.96, 0),
    lean=74,
    bend=-12,
    nod=-34,
    **both(Foot=(0.12, 0.59, -1.008), Sole=(-150, 4, 0), Arm=(12, 84, 0, 8, 0), Fist=0.05)
)
ASIDE = dict(
    hips=(0, 1.0, 0),
    lean=14,
    roll=-20,
    tilt=-8,
    bend=2,
    nod=-8,
    LeftFoot=(-0.14, 0.06, -0.14),
    LeftSole=(-52, 4, 0),
    RightFoot=(-0.32, 0.20, -0.22),
    RightSole=(-58, 4, 0),
    LeftArm=(20, 62, 0, 14, 0),
    RightArm=(-10, 22, 0, 30, 0),
    LeftFist=0.2,
    RightFist=0.5,
)

BANK = PRONE | dict(
    roll=-24,
    tilt=-10,
    LeftArm=(-30, 40, 0, 20, 0),
    RightArm=(-8, 64, 0, 24, 0),
    LeftFoot=(-0.02, 0.66, -0.96),
    RightFoot=(-0.24, 0.66, -0.98),
)

CLIPS = {
    'leap': waves(1, LEAP, drift()),
    'leap_right': waves(1, mirrored(LEAP), drift()),
    'leap_high': waves(1, HIGH, drift()),
    'crest': waves(1, CREST, drift(1.5)),
    'plunge': waves(0.9, dict(AIR) | dict(lean=16, bend=10, **both(Arm=(40, 78, 0, 40, 0))), flail),
    'front_flip': FLIP | dict(curves={'JumpHeight': [1, 1.05, 1.3, 1.45, 1.5, 1.5, 1.45, 1.3, 1.1, 1, 1]}),
    'fly_up': waves(
        1.6,
        dict(
            hips=(0, 1.0, 0),
            lean=4,
            bend=-10,
            nod=-26,
            LeftFoot=(0.06, 0.06, -0.14),
            RightFoot=(-0.07, 0.12, -0.10),
            **both(Sole=(-72, 2, 0)),
            LeftArm=(-12, 12, 0, 14, 0),
            RightArm=(174, 4, 0, 4, 0),
            **both(Fist=1)
        ),
        drift(0.6),
    ),
    'fly_down': waves(
        1.6,
        dict(
            hips=(0, 1.0, 0),
            lean=-6,
            bend=10,
            nod=18,
            LeftFoot=(0.09, 0.10, 0.06),
            RightFoot=(-0.10, 0.26, 0.02),
            LeftSole=(-40, 4, 0),
            RightSole=(-50, 4, 0),
            **both(Arm=(4, 66, 0, 26, 0), Fist=0.15)
        ),
        drift(),
    ),
    'fly_slow': waves(
        2,
        dict(
            hips=(0, 1.0, 0),
            lean=42,
            bend=-4,
            nod=-26,
            LeftFoot=(0.08, 0.32, -0.66),
            RightFoot=(-0.09, 0.40, -0.60),
            **both(Sole=(-104, 4, 0)),
            LeftArm=(-16, 26, 0, 18, 0),
            RightArm=(-22, 30, 0, 22, 0),
            **both(Fist=0.8)
        ),
        drift(),
    ),
    'fly_back': waves(
        2,
        dict(
            hips=(0, 1.0, 0),
            lean=-20,
            bend=12,
            nod=10,
            LeftFoot=(0.10, 0.10, 0.26),
            RightFoot=(-0.10, 0.20, 0.30),
            **both(Sole=(-34, 6, 0), Arm=(44, 40, 0, 30, 0), Fist=0.2)
        ),
        drift(),
    ),
    'fly_left': waves(2, ASIDE, drift()),
    'fly_right': waves(2, mirrored(ASIDE), drift()),
    'glide_slow': waves(1.4, SKYDIVE, drift(1.2)),
    'glide_left': waves(2, BANK, fly),
    'glide_right': waves(2, mirrored(BANK), fly),
}


if __name__ == '__main__':
    write_family(__file__, CLIPS)
