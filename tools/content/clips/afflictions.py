"""What weapons and powers do to a victim."""
import math

from acts import act, both, waves
from stances import breathe
from clip_writer import write_family

OUTPUT = 'clips'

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


CLIPS = {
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
}


if __name__ == '__main__':
    write_family(__file__, CLIPS)
