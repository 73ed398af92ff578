"""Casting poses of the super powers. The animator picks one by `MagicShield`: the numbers are in powers/cast_layers.py."""
from acts import STAND, act, both
from clip_writer import write_family

OUTPUT = "clips"

WIDE = dict(LeftFoot=(0.22, 0, 0.06), RightFoot=(-0.22, 0, -0.06))
LUNGE = dict(LeftFoot=(0.14, 0, 0.3), RightFoot=(-0.16, 0, -0.26), RightSole=(0, 30, 0))
KNEEL = dict(
    hips=(0, 0.44, -0.06),
    lean=44,
    bend=34,
    nod=-26,
    LeftFoot=(0.17, 0, 0.2),
    RightFoot=(-0.15, 0, -0.34),
    RightSole=(-62, 10, 52),
    RightArm=(72, 8, 0, 6, 0),
    LeftArm=(-46, 52, 0, 30, 0),
    **both(Fist=1),
)
CURLED = WIDE | dict(hips=(0, 0.76, -0.04), lean=20, bend=24, nod=10, **both(Arm=(50, -8, 0, 125, 0), Fist=1))
SKYWARD = WIDE | dict(hips=(0, 0.93, 0.03), lean=-8, bend=-16, nod=-26, **both(Arm=(165, 28, 0, 10, 0), Fist=0))
RAISED_FIST = dict(
    hips=(0, 0.96, 0),
    lean=-10,
    bend=-14,
    nod=-10,
    RightArm=(170, 18, 0, 40, 0),
    LeftArm=(20, 40, 0, 40, 0),
    **both(Fist=1),
)


def cast(*keys, events=()):
    """Ends on its last key; the animator blends back from there."""
    return act(keys[-1][0], *keys, events=events)


CLIPS = {
    "shield": cast(
        (0.2, CURLED),
        (0.45, WIDE | dict(hips=(0, 0.88, 0), lean=0, bend=-4, nod=-4, **both(Arm=(20, 84, 0, 14, -70), Fist=0))),
        (0.8, {}),
    ),
    "ground_punch": cast(
        (0.5, CURLED),
        (1.2, WIDE | RAISED_FIST),
        (1.62, WIDE | RAISED_FIST | dict(bend=-24, twist=-20, RightArm=(190, 18, 0, 60, 0))),
        (1.8, KNEEL | dict(twist=10)),
        (2.3, KNEEL),
        (2.8, STAND),
        events=[("TurnOffMagicShield", 2.4)],  # however long the power lasts
    ),
    "push": cast(
        (
            0.22,
            LUNGE | dict(hips=(0, 0.87, -0.08), bend=10, twist=-24, look=22, **both(Arm=(30, 30, 0, 120, 0), Fist=0.5)),
        ),
        (
            0.4,
            LUNGE
            | dict(
                hips=(0, 0.85, 0.12),
                lean=14,
                bend=2,
                twist=0,
                look=0,
                nod=-12,
                **both(Arm=(100, 10, 0, 6, -60), Fist=0),
            ),
        ),
        (0.8, {}),
    ),
    "water_throw": cast(
        (0, SKYWARD),
        (0.65, SKYWARD | LUNGE | dict(hips=(0, 0.9, -0.1), bend=-28, **both(Arm=(185, 14, 0, 40, 0)))),
        (0.92, LUNGE | dict(hips=(0, 0.82, 0.16), lean=24, bend=14, nod=-24, **both(Arm=(105, 8, 0, 6, -20)))),
        (1.3, {}),
        (1.7, STAND),
    ),
    "water_form": cast(
        (0.2, WIDE | dict(hips=(0, 0.78, 0), lean=16, **both(Arm=(10, 62, 0, 20, 0), Fist=0))), (0.5, SKYWARD)
    ),
    "summon": cast((0.25, CURLED), (0.6, SKYWARD | both(Arm=(160, 42, 0, 6, 0))), (1.0, {})),
    "point": cast(
        (0.15, dict(twist=-20, RightArm=(50, 20, 0, 120, 0))),
        (
            0.32,
            dict(
                hips=(0, 0.91, 0.04),
                turn=18,
                twist=22,
                look=-38,
                RightArm=(94, 38, 0, 2, 0),
                RightFist=0.2,
                LeftArm=(-20, 24, 0, 50, 0),
                RightFoot=(-0.12, 0, 0.22),
            ),
        ),
        (0.7, {}),
    ),
    "sweep": cast(
        (0.3, LUNGE | dict(hips=(0, 0.84, 0), twist=48, look=-40, bend=14, RightArm=(82, -34, 0, 90, 0), RightFist=1)),
        (
            0.52,
            LUNGE
            | dict(
                hips=(0, 0.83, 0.08),
                twist=-34,
                look=30,
                bend=2,
                RightArm=(70, 74, 0, 4, -20),
                RightFist=0,
                LeftArm=(-30, 40, 0, 30, 0),
            ),
        ),
        (0.9, {}),
        (1.3, STAND),
    ),
    "raise": cast(
        (0.35, WIDE | dict(hips=(0, 0.6, -0.1), lean=38, bend=20, nod=-30, **both(Arm=(55, 24, 0, 10, 0), Fist=0.5))),
        (0.9, WIDE | dict(hips=(0, 0.9, 0.02), lean=-6, bend=-12, nod=-14, **both(Arm=(105, 34, 0, 70, 0), Fist=0.55))),
        (1.2, {}),
    ),
    "stomp": cast(
        (
            0.4,
            dict(hips=(0.08, 0.93, 0), lean=-6, RightFoot=(-0.24, 0.55, 0.3), **both(Arm=(60, 70, 0, 70, 0), Fist=1)),
        ),
        (
            0.56,
            dict(
                hips=(0, 0.66, 0.04),
                lean=24,
                bend=16,
                nod=-24,
                RightFoot=(-0.36, 0, 0.24),
                **both(Arm=(10, 42, 0, 40, 0)),
            ),
        ),
        (1.0, {}),
    ),
    "call_down": cast(
        (0.35, LUNGE | RAISED_FIST | dict(nod=-34, RightFist=0)),
        (0.6, LUNGE | RAISED_FIST | dict(nod=-30)),
        (
            0.82,
            LUNGE
            | dict(
                hips=(0, 0.78, 0.1),
                lean=26,
                bend=14,
                nod=-26,
                twist=20,
                RightArm=(76, 14, 0, 8, 0),
                LeftArm=(-40, 36, 0, 30, 0),
            ),
        ),
        (1.1, {}),
    ),
    "vortex": cast(
        (
            0.25,
            WIDE | dict(hips=(0, 0.85, 0), LeftArm=(120, 6, 0, 50, 0), RightArm=(40, 6, 0, 50, 0), **both(Fist=0.4)),
        ),
        (0.55, dict(LeftArm=(45, 6, 0, 50, 0), RightArm=(120, 6, 0, 50, 0), tilt=12)),
        (0.85, WIDE | dict(hips=(0, 0.8, 0), bend=-10, tilt=0, **both(Arm=(70, 68, 0, 30, -40), Fist=0.5))),
        (1.1, {}),
    ),
    "voodoo": cast(
        (0.25, dict(nod=14, twist=-10, LeftArm=(85, 34, 0, 55, 0), LeftFist=0.8, RightFist=1)),
        *[
            key
            for t in (0.8, 1.6, 2.4)
            for key in (
                (t - 0.25, dict(RightArm=(140, 50, 0, 70, 0), bend=-4)),
                (t, dict(RightArm=(100, -28, 0, 55, 0), bend=10)),
            )
        ],
        (2.7, {}),
    ),
    "grip": cast(
        (
            0.3,
            LUNGE
            | dict(
                hips=(0, 0.88, 0),
                twist=18,
                look=-18,
                RightArm=(96, 22, 0, 12, -30),
                RightFist=0.1,
                LeftArm=(-20, 26, 0, 40, 0),
            ),
        ),
        (0.7, dict(RightArm=(118, 22, 0, 30, -10), RightFist=0.5, bend=-8)),
        (0.9, dict(RightArm=(100, 22, 0, 85, 10), RightFist=1, bend=10)),
        (1.2, {}),
    ),
    "storm": cast(
        (0.25, CURLED),
        (0.5, WIDE | dict(hips=(0, 0.92, 0.05), lean=-10, bend=-24, nod=-34, **both(Arm=(0, 118, 0, 14, 0), Fist=0.4))),
        (1.0, {}),
        events=[("OnStormAnimationReady", 0.5)],
    ),
    "fart": cast(
        (
            0.25,
            WIDE
            | dict(hips=(0, 0.72, -0.2), lean=44, bend=-10, nod=-30, look=45, **both(Arm=(30, 24, 0, 60, 0), Fist=1)),
        ),
        (0.5, dict(roll=9)),
        (0.8, WIDE | dict(hips=(0, 0.72, -0.24), roll=-6)),
    ),
    "heal": cast((0.4, dict(nod=22, bend=8, **both(Arm=(34, -6, 0, 122, 0), Fist=0))), (0.8, {})),
    "whirl": cast(
        *[
            (
                0.2 + 0.17 * n,
                WIDE
                | dict(hips=(0, 0.89, 0), twist=twist, RightArm=(swing, out, 0, 24, 0), LeftArm=(10, 46, 0, 20, 0)),
            )
            for n, (swing, out, twist) in enumerate(
                ((140, 0, 20), (160, 44, 0), (195, 10, -20), (165, -16, 0), (135, 6, 20), (100, 20, 10))
            )
        ]
    ),
    "toss": cast(
        (
            0.2,
            LUNGE
            | dict(hips=(0, 0.88, -0.08), twist=-36, look=32, RightArm=(160, 40, 0, 90, 0), LeftArm=(70, 20, 0, 20, 0)),
        ),
        (
            0.4,
            LUNGE
            | dict(
                hips=(0, 0.85, 0.12),
                lean=18,
                twist=30,
                look=-26,
                RightArm=(92, 14, 0, 8, 0),
                RightFist=0,
                LeftArm=(-30, 24, 0, 50, 0),
            ),
        ),
        (0.7, {}),
    ),
    "axe_throw": cast(
        (
            0.42,
            LUNGE
            | dict(
                hips=(0, 0.88, -0.1),
                twist=-44,
                look=38,
                bend=-10,
                RightArm=(170, 40, 0, 80, 0),
                RightFist=1,
                LeftArm=(80, 20, 0, 14, 0),
            ),
        ),
        (
            0.62,
            LUNGE
            | dict(
                hips=(0, 0.84, 0.14),
                lean=20,
                bend=10,
                twist=30,
                look=-26,
                RightArm=(104, 14, 0, 8, 0),
                LeftArm=(-30, 24, 0, 50, 0),
            ),
        ),
        (0.9, dict(RightFist=0)),
    ),
    "burst": cast(
        (0.12, CURLED),
        (0.26, WIDE | dict(hips=(0, 0.86, 0.04), lean=-8, bend=-18, nod=-14, **both(Arm=(-24, 74, 0, 6, -40), Fist=0))),
        (0.7, {}),
    ),
    "vanish": cast((0.3, CURLED | dict(hips=(0, 0.52, -0.08), lean=34)), (0.6, {})),
    "slam": cast((0.12, RAISED_FIST), (0.26, KNEEL), (0.7, {})),
    "leap": cast(
        (
            0.2,
            dict(
                hips=(0, 1, 0),
                bend=-10,
                nod=-24,
                RightArm=(176, 8, 0, 6, 0),
                LeftArm=(-20, 20, 0, 70, 0),
                LeftFoot=(0.12, 0.45, 0.12),
                LeftSole=(-40, 6, 0),
                RightFoot=(-0.1, 0.1, -0.1),
                RightSole=(-55, 6, 0),
                **both(Fist=1),
            ),
        ),
        (1.2, {}),
        (1.9, dict(lean=10, bend=10, nod=16, **both(Arm=(170, 16, 0, 60, 0)), RightFoot=(-0.14, 0.35, -0.25))),
    ),
    "leap_landing": act(0.9, (0, KNEEL), (0.45, KNEEL), (0.9, STAND)),
}


if __name__ == '__main__':
    write_family(__file__, CLIPS)
