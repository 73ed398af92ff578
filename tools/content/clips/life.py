"""What people do all day: sit, rest, talk, dance, work, worry. Seats are 0.45 m high and begin where Root stands."""
import math

from acts import STAND, act, both, idle, waves
from clips.ground import on_ground
from shapes import turn
from clip_writer import write_family
from grips import changed, place_hand

OUTPUT = 'clips'

# On a bench: Root stays on the ground before it, the hips go back onto the seat.
SEATED = dict(
    hips=(0, 0.555, -0.24),
    lean=-8,
    bend=10,
    nod=2,
    LeftFoot=(0.13, 0, 0.16),
    RightFoot=(-0.15, 0, 0.10),
    **both(Sole=(0, 8, 0), Reach=(0.14, 0.60, 0.05, 1), Palm=(0, -76, 0), Elbow=(1, -0.4, -0.5), Fist=0.2)
)


def rest(wave, t, v):
    v['bend'] += -1.2 * wave(2)
    v['nod'] += 1.5 * wave(2, 0.1)
    v['look'] += 7 * wave(1, 0.2)
    v['tilt'] += 1.2 * wave(1)


def pulse(t, start, end):
    """0 outside, 1 in the middle half."""
    x = (t - start) / (end - start)
    return 0 if x <= 0 or x >= 1 else min(1, 4 * min(x, 1 - x)) ** 2 * (3 - 2 * min(1, 4 * min(x, 1 - x)))


def seated(seconds, change):
    """Sitting, with something to do in between."""

    def both_of(wave, t, v):
        rest(wave, t, v)
        change(pulse(t, 0.12, 0.88), wave, v)

    return waves(seconds, SEATED, both_of)


def to(v, name, value, share):
    v[name] = v[name] * (1 - share) + share * (v[name] * 0 + value)


def check_time(k, wave, v):
    to(v, 'LeftReach', (0.02, 1.02, 0.20, 1), k)
    to(v, 'LeftPalm', (20, -170, 0), k)
    v['nod'] += 26 * k
    v['look'] += 10 * k


def look_left(k, wave, v):
    v['look'] += 62 * k
    v['twist'] += 16 * k


def scratch(k, wave, v):
    to(v, 'RightReach', (-0.21, 1.27 + 0.02 * wave(12), -0.11, 1), k)
    to(v, 'RightPalm', (154, 34, 134), k)
    v['nod'] += 12 * k
    v['tilt'] += 6 * k


def yawn(k, wave, v):
    for side in ('Left', 'Right'):
        to(v, side + 'Reach', (v[side + 'Reach'][0], 0.9, 0.1, 0), k)
        to(v, side + 'Arm', (120, 58, 0, 74, 0), k)
    v['bend'] += -22 * k
    v['nod'] += -14 * k


def eat(wave, t, v):
    rest(wave, t, v)
    bite = pulse(t, 0.1, 0.6)
    to(v, 'RightReach', (-0.06 - 0.03 * bite, 0.93 + 0.17 * bite, 0.14 - 0.21 * bite, 1), 1)
    to(v, 'RightPalm', (-48 * bite, -130 - 79 * bite, -42 * bite), 1)
    to(v, 'RightElbow', (0.7, -1, 0), 1)
    v['RightFist'] += 0.3
    v['nod'] += 8 - 6 * bite + 1.5 * wave(9)


LYING = dict(
    hips=(0, 0.115, 0),
    lean=-90,
    bend=2,
    nod=6,
    look=8,
    LeftFoot=(0.12, 0, 0.83),
    RightFoot=(-0.14, 0, 0.82),
    **both(Sole=(62, 18, 0)),
    LeftArm=(-14, 13, 0, 16, 0),
    RightArm=(-13, 10, 0, 14, 0)
)
CURLED = dict(
    hips=(0, 0.15, 0),
    lean=-90,
    bend=30,
    nod=20,
    LeftFoot=(0.08, 0.16, 0.50),
    RightFoot=(-0.08, 0.06, 0.62),
    **both(Sole=(40, 4, 0), Fist=0.4),
    LeftArm=(62, -40, 0, 70, 0),
    RightArm=(62, -4, 0, 112, 0)
)
FLOOR = dict(
    hips=(0, 0.125, -0.10),
    lean=-14,
    bend=34,
    nod=-2,
    LeftFoot=(0.20, 0, 0.34),
    RightFoot=(-0.22, 0, 0.30),
    **both(Sole=(0, 20, 0), Reach=(0.18, 0.46, 0.22, 1), Palm=(0, -70, 0), Elbow=(1, -0.3, -0.6))
)
KNEELING = dict(
    hips=(0, 0.52, -0.14),
    lean=24,
    bend=20,
    nod=6,
    LeftFoot=(0.15, 0, 0.20),
    RightFoot=(-0.13, 0, -0.56),
    RightSole=(-88, 5, 85),
)


def onto_side(clip):
    """Somebody on their back rolls over."""

    def pose(t):
        p = clip['pose'](t)
        p.local['Hips'] = turn(z=84) @ p.local['Hips']
        return p

    return on_ground(dict(clip, pose=pose))


def asleep(wave, t, v):
    v['bend'] += 2.5 * wave(1)


def press(wave, t, v):
    """Both hands on a chest, twice a second."""
    down = max(0.0, wave(8)) ** 0.7
    for side in ('Left', 'Right'):
        v[side + 'Reach'][1] -= 0.055 * down
    v['hips'] += (0, -0.025 * down, 0.01 * down)
    v['bend'] += 4 * down


def note(wave, t, v):
    idle(wave, t, v)
    v['look'] += 5 * wave(1)
    v['nod'] += -14 * pulse(t, 0.55, 0.85)


def write(p, t):
    """A pad in the left hand, a pen in the right."""
    wave = lambda n: math.sin(2 * math.pi * n * t)
    place_hand(p, 'Left', (0.12, 1.10, 0.27), (-0.55, 0.1, 0.83), (0.83, 0, 0.55))
    pen = 0.02 * wave(7), 1.235 + 0.006 * wave(9), 0.31 + 0.01 * wave(7)
    place_hand(p, 'Right', pen, (0.75, -0.2, 0.63), (0.63, 0, -0.75))


def search(wave, t, v):
    """Close over the ground: something lies there."""
    v['look'] += 26 * wave(1)
    v['twist'] += 8 * wave(1, 0.05)
    v['bend'] += 3 * wave(2)
    v['RightReach'] += (0.10 * wave(1, 0.1), 0.02 * wave(2), 0.05 * wave(1, 0.3), 0)


def fiddle(wave, t, v):
    for side, shift in (('Left', 0), ('Right', 0.3)):
        v[side + 'Reach'] += (0.006 * wave(7, shift), 0.008 * wave(5, shift), 0.006 * wave(9, shift), 0)
    v['look'] += 5 * wave(2)
    v['tilt'] += 3 * wave(1)


def nods(wave, t, v):
    idle(wave, t, v)
    v['nod'] += 11 * pulse(t, 0.05, 0.8) * wave(4)
    v['RightArm'] += (18 * pulse(t, 0, 0.9), 0, 0, 40 * pulse(t, 0, 0.9), 0)


def denies(wave, t, v):
    idle(wave, t, v)
    k = pulse(t, 0.05, 0.9)
    v['look'] += 20 * k * wave(4)
    for side in ('Left', 'Right'):
        v[side + 'Arm'] += (26 * k, (10 + 8 * wave(4)) * k, 0, 44 * k, 30 * k)


def explains(wave, t, v):
    """Both hands shape what the words tell."""
    idle(wave, t, v)
    for side, shift in (('Left', 0), ('Right', 0.12)):
        v[side + 'Arm'] += (
            30 + 12 * wave(2, shift),
            6 + 9 * wave(3, shift),
            0,
            58 + 16 * wave(2, shift + 0.2),
            16 * wave(3, shift),
        )
    v['nod'] += 4 * wave(3, 0.2)
    v['bend'] += 3 + 2 * wave(2, 0.1)
    v['twist'] += 6 * wave(1, 0.2)


def listens(wave, t, v):
    """Arms folded, weight on one leg."""
    idle(wave, t, v)
    v['hips'] += (0.035, 0, 0)
    v['nod'] += 5 * max(0, wave(3)) + 2


def jubilates(wave, t, v):
    """Hops with both fists up."""
    up = max(0.0, wave(2))
    v['hips'] += (0, 0.10 * up - 0.07 * max(0.0, -wave(2)), 0)
    for side, s in (('Left', 1), ('Right', -1)):
        v[side + 'Arm'] += (14 * wave(2, 0.05), 8 * wave(1, 0.25 * s), 0, -34 * up, 0)
        v[side + 'Foot'][1] += 0.09 * up**1.3
        v[side + 'Sole'] += (-46 * up**0.5, 0, 26 * up)
    v['bend'] += -8 * up + 3
    v['nod'] += -10 * up


def groove(wave, t, v):
    """From hip to hip, the arms a beat behind."""
    v['hips'] += (0.075 * wave(1), 0.03 * wave(2, 0.12), 0)
    v['roll'] += 9 * wave(1, 0.02)
    v['tilt'] += -13 * wave(1, 0.05)
    v['twist'] += 14 * wave(1, 0.15)
    v['nod'] += 6 * wave(2, 0.2)
    for side, shift, s in (('Left', 0, 1), ('Right', 0.5, -1)):
        v[side + 'Arm'] += (24 * wave(1, shift + 0.1), 8 * wave(2), 0, 22 * wave(1, shift + 0.2), 0)
        off = max(0.0, -s * wave(1, 0.0))
        v[side + 'Sole'] += (-30 * off, 0, 24 * off)


def pump(wave, t, v):
    """One arm to the sky, knees to the beat."""
    beat = abs(math.sin(2 * math.pi * t))
    v['hips'] += (0.03 * wave(1), -0.05 * beat, 0)
    v['RightArm'] += (16 * wave(2, 0.2), 0, 0, -46 * wave(2, 0.15), 0)
    v['LeftArm'] += (14 * wave(2), 10 * wave(1), 0, 10 * wave(2), 0)
    v['twist'] += 16 * wave(1, 0.1)
    v['roll'] += 5 * wave(1)
    v['nod'] += 9 * wave(2, 0.25)


def whirls(wave, t, v):
    """Arms wide, rolling from shoulder to shoulder."""
    for side, shift, s in (('Left', 0, 1), ('Right', 0.5, -1)):
        v[side + 'Arm'] += (
            16 * wave(1, shift),
            22 * wave(1, shift),
            0,
            26 * wave(1, shift + 0.2),
            18 * wave(1, shift + 0.35),
        )
        v[side + 'Shoulder'] += (0, 10 * wave(1, shift))
    v['hips'] += (0.05 * wave(1, 0.25), 0.015 * wave(2), 0.03 * wave(1))
    v['roll'] += 6 * wave(1, 0.25)
    v['tilt'] += 10 * wave(1, 0.5)
    v['look'] += 18 * wave(1, 0.1)


WIDE = dict(
    hips=(0, 0.91, 0), bend=4, LeftFoot=(0.17, 0, 0.02), RightFoot=(-0.17, 0, -0.02), **both(Sole=(0, 14, 0), Fist=0.4)
)
TABLE = dict(
    hips=(0, 0.90, 0.0),
    lean=16,
    bend=16,
    nod=16,
    LeftFoot=(0.14, 0, 0.08),
    RightFoot=(-0.14, 0, -0.08),
    **both(Elbow=(1, -0.7, -0.4), Fist=0.4)
)

CLIPS = {
    'sit_down': act(
        0.95,
        (0.26, dict(hips=(0, 0.90, -0.04), lean=22, bend=10, nod=4, look=12, **both(Arm=(-10, 14, 0, 24, 0)))),
        (
            0.62,
            dict(
                hips=(0, 0.60, -0.21),
                lean=34,
                bend=18,
                nod=-16,
                look=0,
                LeftFoot=(0.13, 0, 0.10),
                RightFoot=(-0.13, 0, 0.06),
                **both(Reach=(0.15, 0.66, 0.12, 0.7))
            ),
        ),
        (0.95, SEATED),
    ),
    'sit_bench': waves(6, SEATED, rest),
    'sit_time': seated(5, check_time),
    'sit_look_left': seated(4.5, look_left),
    'sit_look_right': seated(4.5, lambda k, wave, v: look_left(-k, wave, v)),
    'sit_scratch': seated(4, scratch),
    'sit_yawn': seated(4.5, yawn),
    'sit_eat': waves(4, SEATED, eat),
    'sit_up': act(
        0.9,
        (0, SEATED),
        (0.30, dict(hips=(0, 0.58, -0.16), lean=42, bend=22, nod=-22, **both(Reach=(0.16, 0.66, 0.18, 1)))),
        (
            0.60,
            dict(
                hips=(0, 0.88, 0.03),
                lean=14,
                bend=8,
                nod=-8,
                **both(Reach=(0.2, 0.8, 0.2, 0)),
                LeftFoot=(0.13, 0, 0.16),
                RightFoot=(-0.15, 0, 0.10)
            ),
        ),
        (0.90, STAND | dict(LeftFoot=(0.115, 0, 0.02))),
    ),
    'lie': waves(5, LYING, asleep),
    'sleep': onto_side(waves(5, CURLED, asleep)),
    'sit_ground': waves(5, FLOOR, rest),
    'rescue': waves(
        4,
        KNEELING
        | dict(
            lean=38,
            bend=18,
            nod=12,
            **both(Reach=(0.02, 0.30, 0.44, 1), Palm=(0, -88, 0), Elbow=(1, 0.2, -0.4), Fist=0.2)
        ),
        press,
    ),
    'search': waves(
        4,
        KNEELING
        | dict(
            lean=34,
            bend=24,
            nod=-4,
            RightReach=(-0.12, 0.16, 0.48, 1),
            RightElbow=(1, 0.4, -0.5),
            LeftReach=(0.16, 0.52, 0.22, 1),
        ),
        search,
    ),
    'take_notes': changed(waves(5, dict(nod=24, LeftFist=0.1, RightFist=0.7), note), write),
    'pick_lock': waves(
        3,
        KNEELING
        | dict(
            lean=10,
            bend=16,
            nod=6,
            **both(Reach=(0.05, 0.92, 0.38, 1), Palm=(0, -88, 40), Elbow=(1, -0.8, -0.3), Fist=0.6)
        ),
        fiddle,
    ),
    'harvest': waves(
        2.4,
        TABLE
        | dict(hips=(0, 0.76, -0.08), lean=40, bend=26, nod=0, **both(Reach=(0.12, 0.42, 0.46, 1), Palm=(0, -80, 0))),
        lambda wave, t, v: (fiddle(wave, t, v), search(wave, t, v)),
    ),
    'refill': waves(
        2.4,
        TABLE | dict(LeftReach=(0.10, 0.98, 0.38, 1), RightReach=(-0.10, 1.12, 0.34, 1), **both(Palm=(0, -80, 60))),
        fiddle,
    ),
    'explain': waves(4.5, {}, explains),
    'listen': waves(
        5,
        dict(
            **both(Elbow=(1, -1, -0.2), Fist=0.4),
            LeftReach=(-0.10, 1.15, 0.20, 1),
            LeftPalm=(0, 176, 0),
            RightReach=(0.09, 1.11, 0.25, 1),
            RightPalm=(0, 176, 0)
        ),
        listens,
    ),
    'nod_yes': waves(2.4, {}, nods),
    'say_no': waves(2.6, {}, denies),
    'cheer': waves(1.4, WIDE | dict(nod=-14, **both(Arm=(158, 26, 0, 54, 0), Fist=1)), jubilates),
    'dance_groove': waves(1.2, WIDE | both(Arm=(30, 26, 0, 84, 0)), groove),
    'dance_pump': waves(1.0, WIDE | dict(RightArm=(142, 20, 0, 60, 0), LeftArm=(20, 34, 0, 70, 0), RightFist=1), pump),
    'dance_whirl': waves(1.6, WIDE | both(Arm=(18, 84, 0, 30, 0)), whirls),
}


if __name__ == '__main__':
    write_family(__file__, CLIPS)
