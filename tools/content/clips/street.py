"""What one sees on a pavement: music, a broom, window shopping, exercises, arguments. All are played in place."""
import math

import numpy as np

from acts import STAND, act, both, crawl, idle, waves
from clip_writer import write_family
from clips.life import pulse, to
from grips import GRIP_CENTRE, across, changed, heading, place_hand

OUTPUT = 'clips'


def shown(clip, change):
    """The clip with hands that hold something; change(pose, wave, t) places them."""
    return changed(clip, lambda p, t: change(p, lambda n=1, shift=0.0: math.sin(2 * math.pi * (n * t - shift)), t))


def strum(wave, t, v):
    idle(wave, t, v)
    v['hips'] += (0.03 * wave(1), -0.012 * abs(wave(2)), 0)
    v['nod'] += 8 + 6 * wave(4)
    v['look'] += 14 * wave(1, 0.2)
    v['tilt'] += 3 * wave(1, 0.1)
    v['RightSole'] += (14 * max(0.0, wave(4)), 0, 0)  # keeps the beat
    v['RightReach'][1] += 0.055 * wave(8)
    v['RightReach'][0] += 0.015 * wave(8, 0.1)
    v['LeftReach'] += (0.03 * round(wave(1)), 0.012 * round(wave(1)), 0, 0)


def grasp(p, side, point, stick, fingers):
    """Closes a hand around this point of a stick, which leads away from the thumb."""
    fingers = across(fingers, stick)
    palm = np.cross(stick, fingers) * (1 if side == 'Right' else -1)
    place_hand(p, side, point - fingers * GRIP_CENTRE[0] + palm * GRIP_CENTRE[1], fingers, -stick)


def sweep(p, wave, t):
    """A long stick across the body; its lower end swings to and fro."""
    stick = heading(-16 + 16 * wave(1), -64)
    high = np.array((-0.06 + 0.05 * wave(1), 1.12, 0.22))
    grasp(p, 'Left', high, stick, (-0.9, -0.1, 0.3))
    grasp(p, 'Right', high + 0.25 * stick, stick, (0.8, -0.1, 0.5))


def film(p, wave, t):
    high = 1.54 + 0.02 * wave(1)
    place_hand(p, 'Right', (-0.09, high, 0.37), (1, 0.1, 0), (0, 1, -0.1))
    place_hand(p, 'Left', (0.11, high - 0.04, 0.39), (-0.9, 0.35, 0.1), (0.2, 0.9, -0.2))


def dab(wave, t, v):
    idle(wave, t, v)
    k = pulse(t, 0.02, 0.7)
    to(v, 'RightReach', (-0.12 + 0.09 * wave(3), 1.30 + 0.07 * wave(5), 0.47, 1), k)
    to(v, 'RightPalm', (0, -60, 60), k)
    v['look'] += 22 * pulse(t, 0.66, 1.0)
    v['tilt'] += 5 * pulse(t, 0.66, 1.0)


def scatter(wave, t, v):
    """A handful of crumbs, twice."""
    idle(wave, t, v)
    v['nod'] += 22
    v['bend'] += 8
    throw = max(0.0, wave(2)) ** 2
    v['RightArm'] += (18 + 42 * throw, 10 + 14 * throw, 0, 56 - 34 * throw, 0)
    v['LeftArm'] += (26, 2, 0, 74, 0)


def browse(wave, t, v):
    """Leans to the glass, a hand at the chin, and compares."""
    idle(wave, t, v)
    near = pulse(t, 0.05, 0.55)
    v['lean'] += 9 * near
    v['bend'] += 10 * near
    v['look'] += 24 * wave(1, 0.1) * (1 - 0.4 * near)
    think = pulse(t, 0.3, 0.98)
    to(v, 'RightReach', (-0.03, 1.37, 0.18, 1), think)
    to(v, 'RightPalm', (-90, -180, -90), think)  # turns the short way
    to(v, 'LeftReach', (-0.10, 1.13, 0.20, 1), think)
    to(v, 'LeftPalm', (0, -176, 0), think)


def await_green(wave, t, v):
    """Looks left, looks right, and at the time."""
    idle(wave, t, v)
    v['hips'] += (0.03 * wave(1), 0, 0)
    v['look'] += 60 * pulse(t, 0.02, 0.25) - 60 * pulse(t, 0.28, 0.52)
    v['twist'] += 10 * pulse(t, 0.02, 0.25) - 10 * pulse(t, 0.28, 0.52)
    k = pulse(t, 0.6, 0.92)
    to(v, 'LeftReach', (0.03, 1.22, 0.26, 1), k)
    to(v, 'LeftPalm', (20, -170, 0), k)
    v['nod'] += 26 * k
    v['RightSole'] += (16 * max(0.0, wave(6)) * pulse(t, 0.5, 1), 0, 0)


def quarrel(wave, t, v):
    """Arms thrown up, then a finger that counts every word."""
    idle(wave, t, v)
    up, jab = pulse(t, 0.0, 0.42), pulse(t, 0.46, 0.98)
    v['lean'] += 7 * jab
    v['nod'] += 5 * wave(5) - 4
    v['look'] += 10 * wave(2) * up
    for side, shift in (('Left', 0), ('Right', 0.1)):
        v[side + 'Arm'] += (38 * up, (36 + 8 * wave(4, shift)) * up, 0, (84 + 14 * wave(4, shift)) * up, 0)
    v['RightArm'] += ((54 + 12 * wave(6)) * jab, 4 * jab, 0, (44 - 26 * wave(6)) * jab, 0)
    v['RightFist'] = max(float(v['RightFist']), 0.75 * jab)
    to(v, 'LeftArm', (-14, 40, 0, 84, 0), jab)


def clap(wave, t, v):
    idle(wave, t, v)
    v['hips'] += (0.03 * wave(1), 0, 0)
    v['tilt'] += -3 * wave(1)
    v['nod'] += 4 * wave(2)
    gap = 0.055 + 0.075 * max(0.0, wave(4))
    for side, s in (('Left', 1), ('Right', -1)):
        v[side + 'Reach'][0] = s * gap


def hail(wave, t, v):
    """An open hand, high above the head."""
    idle(wave, t, v)
    v['RightReach'] = v['RightReach'] * 0 + (-0.34 + 0.15 * wave(4), 1.86 - 0.04 * abs(wave(4)), 0.16, 1)
    v['tilt'] += 3 * wave(4, 0.1)
    v['hips'] += (0.015 * wave(4, 0.1), 0.01 * abs(wave(4)), 0)


def wipe(wave, t, v):
    """Circles on a pane, from the top down."""
    idle(wave, t, v)
    v['RightReach'] = v['RightReach'] * 0 + (
        -0.12 + 0.17 * wave(4),
        1.46 + 0.16 * wave(1) + 0.1 * wave(4, 0.25),
        0.46,
        1,
    )
    v['twist'] += 6 * wave(4)
    v['nod'] += -8 - 6 * wave(1)


def cast_line(p, wave, t):
    """A rod over the water; now and then he lifts its tip."""
    tug = pulse(t, 0.55, 0.75)
    rod = heading(4 * wave(1), 28 + 22 * tug)
    place_hand(p, 'Right', (-0.12, 1.02 + 0.05 * tug, 0.25), (0.9, -0.2, 0.3), rod)
    place_hand(p, 'Left', (0.08, 1.06 + 0.06 * tug, 0.36), (-0.9, -0.1, 0.3), rod)


def jog_on_spot(wave, t, v):
    for side, s in (('Left', 1), ('Right', -1)):
        up = max(0.0, s * wave(1))
        v[side + 'Foot'] += (0, 0.30 * up, 0.06 * up)
        v[side + 'Sole'] += (-30 * up, 0, 10 * up)
        v[side + 'Arm'] += (-34 * s * wave(1), 2, 0, 78, 0)
    v['hips'] += (0, 0.03 * abs(wave(1)), 0)
    v['nod'] += 2 * wave(2)


CALM = dict(nod=0, **both(Fist=0))
SKY = dict(hips=(0, 0.956, 0), bend=-6, nod=-18, **both(Arm=(172, 8, 0, 4, 0), Fist=0))
WARRIOR = dict(
    hips=(0, 0.70, 0.02),
    turn=0,
    look=0,
    nod=0,
    bend=0,
    LeftFoot=(0.12, 0, 0.48),
    LeftSole=(0, 4, 0),
    RightFoot=(-0.14, 0, -0.56),
    RightSole=(-18, 50, 8),
    **both(Arm=(0, 88, 0, 2, 0), Fist=0)
)
TREE = dict(
    hips=(0.07, 0.956, 0),
    bend=0,
    nod=0,
    LeftFoot=(0.06, 0, 0.02),
    RightFoot=(-0.05, 0.48, 0.05),
    RightSole=(-60, 76, 0),
    **both(Arm=(170, 14, 0, 22, 0), Fist=0)
)
FOLD = dict(hips=(0, 0.93, -0.10), lean=78, bend=34, nod=20, **both(Arm=(118, 4, 0, 6, 0), Fist=0))

# A living statue: a new pose every few seconds, and between them nothing moves.
STATUES = (
    dict(RightArm=(150, 18, 0, 10, 0), LeftArm=(-20, 38, 0, 92, 0), nod=-14, look=20, RightFist=0.1, LeftFist=1),
    dict(
        bend=26,
        lean=12,
        nod=-10,
        RightArm=(60, 10, 0, 96, 0),
        LeftArm=(-24, 40, 0, 30, 0),
        look=-10,
        hips=(0, 0.93, -0.05),
    ),
    dict(RightArm=(88, 4, 0, 3, 0), LeftArm=(30, 50, 0, 110, 0), look=0, nod=0, RightFist=0.7, LeftFist=0.2),
)


def statue():
    keys = []
    for n, pose in enumerate((*STATUES, STATUES[0])):
        full = STAND | pose
        keys.append((n * 5.0, full))
        if n < len(STATUES):
            keys.append((n * 5.0 + 4.6, full))
    return act(15, *keys, loop=True)


HOLD = both(Fist=0.85)


def conduct(wave, t, v):
    idle(wave, t, v)
    v['nod'] += 6 * wave(4)
    for side, s, shift in (('Left', 1, 0.1), ('Right', -1, 0)):
        v[side + 'Reach'] = (s * (0.34 + 0.12 * wave(2, shift)), 1.36 + 0.17 * wave(4, shift), 0.32, 1)


CLIPS = {
    'guitar': waves(
        4,
        dict(
            LeftReach=(0.38, 1.11, 0.225, 1),
            LeftPalm=(80, 0, 100),
            LeftElbow=(0.8, -1, 0.1),
            LeftFist=0.6,
            RightReach=(-0.07, 1.04, 0.24, 1),
            RightPalm=(0, -150, 20),
            RightElbow=(1, -0.2, -0.2),
            RightFist=0.5,
            LeftFoot=(0.14, 0, 0.06),
            RightFoot=(-0.14, 0, 0.02),
        ),
        strum,
    ),
    'sweep': shown(
        waves(
            2.2,
            HOLD | dict(bend=12, nod=16, LeftFoot=(0.13, 0, 0.08), RightFoot=(-0.13, 0, -0.08)),
            lambda wave, t, v: (idle(wave, t, v), to(v, 'twist', 0, 1), v.update(twist=v['twist'] - 16 * wave(1))),
        ),
        sweep,
    ),
    'film': shown(
        waves(
            6,
            both(Fist=0.3) | dict(nod=2),
            lambda wave, t, v: (idle(wave, t, v), v.update(twist=v['twist'] + 20 * wave(1))),
        ),
        film,
    ),
    'paint': waves(7, dict(LeftReach=(0.14, 1.05, 0.24, 1), LeftPalm=(0, -60, 90), RightFist=0.8), dab),
    'scatter': waves(4, {}, scatter),
    'browse': waves(8, both(Elbow=(0.8, -1, 0.5)), browse),
    'await': waves(9, {}, await_green),
    'quarrel': waves(5, {}, quarrel),
    'clap': waves(
        2,
        dict(LeftReach=(0.06, 1.20, 0.30, 1), RightReach=(-0.06, 1.18, 0.30, 1), **both(Palm=(0, -88, 90), Fist=0)),
        clap,
    ),
    'hail': waves(2.4, dict(RightPalm=(-90, 0, 90), RightFist=0, nod=-4), hail),
    'wipe': waves(4, dict(RightPalm=(-90, 0, 90), RightFist=0, nod=-8), wipe),
    'angle': shown(waves(8, HOLD | dict(nod=8, LeftFoot=(0.13, 0, 0.1), RightFoot=(-0.13, 0, -0.06)), idle), cast_line),
    'jog': waves(0.7, dict(hips=(0, 0.93, 0), lean=5, **both(Fist=0.7)), jog_on_spot),
    'yoga': act(
        24,
        (0, STAND | CALM),
        (2, SKY),
        (4, SKY),
        (6, FOLD),
        (8, FOLD),
        (10.5, WARRIOR),
        (14, WARRIOR | dict(hips=(0, 0.66, 0.05))),
        (16.5, STAND | SKY),
        (18.5, TREE),
        (22, TREE | dict(hips=(0.075, 0.956, 0))),
        (24, STAND | CALM),
        loop=True,
    ),
    'statue': statue(),
    'conduct': waves(2.4, both(Palm=(0, -70, 20), Fist=0.5), conduct),
    'dry_swim': waves(1.5, dict(hips=(0, 0.96, 0), lean=84, bend=-10, nod=-30, **both(Fist=0.05)), crawl),
}

if __name__ == '__main__':
    write_family(__file__, CLIPS)
