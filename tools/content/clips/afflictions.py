"""What weapons and powers do to a victim."""
import math

from acts import STAND, act, both, waves
from clips import life
from grips import changed
from shapes import turn
from stances import breathe
from clip_writer import write_family

OUTPUT = 'clips'

PANTS = 6  # among his shouts

DAZED = dict(
    hips=(0, 0.92, 0),
    lean=6,
    bend=22,
    nod=20,
    LeftFoot=(0.16, 0, 0.06),
    RightFoot=(-0.16, 0, -0.08),
    **both(Arm=(6, 12, 0, 14, 0), Fist=0.15),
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


FOURS = dict(
    hips=(0, 0.52, -0.28),
    lean=76,
    bend=6,
    nod=-30,
    **both(
        Foot=(0.13, 0, -0.80),
        Sole=(-88, 5, 85),
        Reach=(0.19, 0.05, 0.30, 1),
        Palm=(0, -80, 0),
        Elbow=(1, 0.7, -0.5),
    ),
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


def trembling(clip, degrees):
    """The clip with a shaking chest and head."""

    def shake(pose, t):
        phase = t * clip['frames']
        pose.local['Chest'] = pose.local['Chest'] @ turn(
            x=degrees * math.sin(phase * 0.9), y=degrees * math.sin(phase * 0.37)
        )
        pose.local['Head'] = pose.local['Head'] @ turn(
            x=degrees * math.sin(phase * 1.3), y=2 * degrees * math.sin(phase * 0.5)
        )

    return changed(clip, shake)


def to_the_death(dance):
    """A loop danced for about nine seconds in one piece: its state kills at its end."""
    rounds = round(270 / dance['frames'])
    return dict(frames=dance['frames'] * rounds, loop=False, pose=lambda t: dance['pose'](t * rounds % 1))


def panic(wave, t, v):
    """Runs on the spot with his arms in the air."""
    for side, shift in (('Left', 0), ('Right', 0.5)):
        v[side + 'Foot'] += (0, 0.16 * max(0, wave(3, shift)), 0)
        v[side + 'Arm'] += (18 * wave(3, shift), 14 * wave(2, shift), 0, 20 * wave(3, shift + 0.2), 0)
    v['hips'] += (0.02 * wave(3), 0.015 * wave(6), 0)
    v['look'] += 40 * wave(1)


def retch(wave, t, v):
    heave = max(0, wave(2)) ** 2
    v['bend'] += 18 * heave
    v['nod'] += -16 * heave
    v['hips'] += (0, -0.03 * heave, -0.02 * heave)


# Of a beaten man only the upper half is shown, over any step. First his fists sink, then he holds his ribs.
TIRED = dict(
    lean=12, bend=20, nod=0, LeftArm=(30, 14, 0, 84, 0), RightArm=(22, 14, 0, 72, 0), LeftFist=0.8, RightFist=0.8
)
BEATEN = dict(
    lean=18,
    bend=32,
    tilt=-12,
    nod=14,
    look=-8,
    LeftReach=(-0.08, 1.05, 0.28, 1),
    LeftPalm=(0, 90, 0),
    LeftElbow=(1, -0.3, -0.3),
    LeftFist=0.2,
    RightArm=(16, 14, 0, 62, 0),
    RightFist=0.5,
)


def pant(wave, t, v):
    """Two heavy breaths; he sways, and his head hangs lower with each second one."""
    v['bend'] += -7 * wave(2)
    v['tilt'] += 6 * wave(1, 0.2)
    v['twist'] += 6 * wave(1, 0.1)
    v['nod'] += 9 * wave(2, 0.1) + 8 * wave(1, 0.3)
    v['look'] += 12 * wave(1, 0.4)
    v['LeftReach'][1] += 0.015 * wave(2)
    for side, shift in (('Left', 0.05), ('Right', 0.1)):
        v[side + 'Arm'] += (6 * wave(2, shift), 3 * wave(1), 0, 8 * wave(2, 0.1 + shift), 0)
        v[side + 'Shoulder'] += (0, 9 * wave(2, 0.03))


AT_THROAT = both(Arm=(51, -21, 19, 146, 50), Fist=0.35)
GASPING = dict(hips=(0, 0.90, 0), lean=8, bend=16, nod=-18) | AT_THROAT
ARCHED = dict(hips=(0, 0.93, 0.04), lean=-8, bend=-16, nod=-30) | AT_THROAT
DOUBLED = dict(hips=(0, 0.82, -0.10), lean=30, bend=30, nod=-8) | AT_THROAT
KNEELING = (
    dict(hips=(0, 0.52, -0.04), lean=8, bend=18, nod=-20, **both(Foot=(0.13, -0.002, -0.50), Sole=(-88, 5, 85)))
    | AT_THROAT
)
ON_FEET = both(Foot=(0.12, 0, 0), Sole=(0, 10, 0))
STARING = dict(bend=12, nod=26, **both(Arm=(34, 10, 0, 84, 0), Fist=0.1))
SCRATCHING = dict(bend=16, twist=14, nod=10, LeftArm=(40, 4, 60, 110, 0), RightArm=(52, 4, 50, 96, 0), **both(Fist=0.5))
HOLDING_HEAD = dict(
    hips=(0, 0.91, 0),
    bend=4,
    nod=-10,
    **both(Reach=(0.13, 1.53, 0.03, 1), Palm=(-180, 0, 98), Elbow=(1, -0.2, 0.5), Fist=0.15),
)
SICK = dict(hips=(0, 0.86, -0.10), lean=24, bend=22, nod=0, **both(Arm=(18, 10, 40, 84, 0), Foot=(0.15, 0, 0)))
# As the two ways to get up begin
ON_BACK = dict(
    hips=(0, 0.13, -0.6), lean=-90, bend=2, nod=4, **both(Foot=(0.13, 0, 0.2), Sole=(62, 18, 0), Arm=(4, 50, 0, 14, 0))
)
ON_BELLY = dict(
    hips=(0, 0.14, 0.5),
    lean=90,
    bend=-4,
    nod=-12,
    look=40,
    **both(Foot=(0.13, -0.05, -0.52), Sole=(-150, 5, 0), Arm=(-4, 36, 0, 4, 0)),
)

CLIPS = {
    **{f'last_{name}': to_the_death(life.CLIPS[f'dance_{name}']) for name in ('groove', 'pump', 'whirl')},
    'choke_kneel': trembling(
        act(
            4.5,
            (0.35, GASPING),
            (1.2, ARCHED),
            (2.0, DOUBLED | ON_FEET),
            (2.9, KNEELING),
            (4.5, KNEELING | dict(bend=30, nod=10)),
        ),
        4,
    ),
    'choke_arch': trembling(
        act(
            3.8,
            (0.3, GASPING),
            (1.0, DOUBLED),
            (1.9, ARCHED),
            (2.6, GASPING | dict(twist=20)),
            (3.8, ARCHED | dict(twist=-14)),
        ),
        5,
    ),
    'choke_cough': trembling(
        act(3.0, (0.3, GASPING), (0.9, DOUBLED), (1.5, GASPING), (2.1, DOUBLED), (3.0, DOUBLED)), 3
    ),
    'choke_recover': act(1.6, (0, DOUBLED), (0.6, GASPING | dict(look=20)), (1.6, STAND)),
    'hold_head': waves(1.2, HOLDING_HEAD, choke),
    'retch': waves(1.6, SICK, retch),
    'panic': waves(1.4, dict(hips=(0, 0.92, 0), nod=-10, **both(Arm=(130, 34, 0, 40, 0), Fist=0.1)), panic),
    'leper_stare': trembling(
        act(5, (0.5, STARING), (2, STARING | dict(look=24)), (3.5, STARING | dict(look=-24)), (5, STARING)), 3
    ),
    'leper_scratch': trembling(
        act(5, (0.4, SCRATCHING), (2, SCRATCHING | dict(twist=-16, bend=26)), (3.4, SCRATCHING), (5, STARING)), 6
    ),
    'leper_reel': trembling(
        act(
            5,
            (0.5, HOLDING_HEAD),
            (1.8, HOLDING_HEAD | dict(roll=3, twist=12)),
            (3.2, HOLDING_HEAD | dict(roll=-3, twist=-12)),
            (5, HOLDING_HEAD),
        ),
        3,
    ),
    'ko_back': act(
        1.8,
        (0.12, dict(hips=(0, 0.93, -0.08), lean=-12, bend=-14, nod=-26, **both(Arm=(40, 40, 0, 30, 0)))),
        (0.42, dict(hips=(0, 0.50, -0.46), lean=-34, bend=22, nod=14, **ON_FEET)),
        (0.66, ON_BACK),
        (1.8, ON_BACK | dict(look=24)),
    ),
    'ko_front': act(
        1.8,
        (0.14, dict(hips=(0, 0.90, -0.04), lean=10, bend=24, nod=20, **ON_FEET)),
        (0.50, KNEELING | dict(lean=26, nod=14) | both(Arm=(40, 30, 0, 50, 0))),
        (0.70, dict(hips=(0, 0.44, 0.22), lean=62)),
        (0.86, ON_BELLY),
        (1.8, ON_BELLY),
    ),
    'dazed': waves(2.4, DAZED, sway),
    'tired': waves(2, TIRED, pant),
    'beaten': waves(2, BEATEN, pant) | dict(events=[('OnSoundStart', at, PANTS) for at in (0.1, 0.6)]),
    'crawl_idle': waves(
        2.2, FOURS, lambda wave, t, v: (breathe(wave, t, v), v.__setitem__('nod', v['nod'] + 10 * wave(1)))
    ),
    'crawl': waves(1.3, FOURS, creep, speed=0.34 / 1.3),
    'crawl_hit': act(
        0.7,
        (0, FOURS),
        (0.10, dict(hips=(0.03, 0.47, -0.30), roll=12, bend=16, nod=16, look=20)),
        (0.30, dict(hips=(0.02, 0.48, -0.29), roll=6)),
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
            **AT_THROAT,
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
            **both(Arm=(100, 36, 0, 84, 0), Fist=0.1),
        ),
        swat,
    ),
}


if __name__ == '__main__':
    write_family(__file__, CLIPS)
