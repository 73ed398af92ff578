"""Clips written as key poses: a fall, a punch, getting up. Every key holds only what changes."""
import math

import numpy as np

from poses import FPS, Pose, curve, rolled
from shapes import turn

# All numbers of a pose. Places are metres in the world, angles degrees; `out`, `yaw` and `twist` of limbs are mirrored on the right.
REST = dict(
    root=(0, 0),
    facing=0,  # where Root stands (x, z) and looks
    hips=(0, 0.956, 0),
    lean=0,
    turn=0,
    roll=0,  # turned as seen from Root
    bend=2,
    twist=0,
    tilt=0,  # the spine, forwards, left, right side up
    nod=-2,
    look=0,
    LeftFoot=(0.115, 0, 0.02),
    LeftSole=(0, 10, 0),  # side, height over the ground, forwards; pitch, yaw, toes
    RightFoot=(-0.115, 0, -0.02),
    RightSole=(0, 10, 0),
    LeftArm=(2, 11, 0, 17, 0),
    RightArm=(2, 11, 0, 17, 0),  # swing, out, twist, elbow, wrist
    LeftFist=0.3,
    RightFist=0.3,
    LeftShoulder=(0, 0),
    RightShoulder=(0, 0),  # forwards, up
    LeftReach=(0.2, 0.9, 0.2, 0),
    RightReach=(-0.2, 0.9, 0.2, 0),  # hand's place in the world and how much it counts
    LeftPalm=(0, -80, 0),
    RightPalm=(0, -80, 0),
    LeftElbow=(0.8, 0, -1),
    RightElbow=(0.8, 0, -1),
)
LATE = {
    'nod': 0.03,
    'look': 0.02,
    'LeftArm': 0.03,
    'RightArm': 0.03,
    'LeftFist': 0.04,
    'RightFist': 0.04,
}  # seconds behind the body


def pose_at(seconds, tracks):
    v = {name: curve(seconds - LATE.get(name, 0) * (len(keys) > 2), *keys) for name, keys in tracks.items()}
    p = Pose()
    p.root, p.yaw = np.array([v['root'][0], 0, v['root'][1]]), float(v['facing'])
    inward = turn(y=-p.yaw)
    p.hips = inward @ (v['hips'] - p.root)
    p.local['Hips'] = turn(y=v['turn']) @ turn(z=v['roll']) @ turn(x=v['lean'])
    for bone in ('Spine', 'Chest', 'UpperChest'):
        p.local[bone] = turn(x=v['bend'] / 3, y=v['twist'] / 3, z=v['tilt'] / 3)
    p.local['Neck'], p.local['Head'] = turn(x=v['nod'] * 0.4, y=v['look'] * 0.4), turn(
        x=v['nod'] * 0.6, y=v['look'] * 0.6
    )
    for side in ('Left', 'Right'):
        pitch, yaw, toes = v[side + 'Sole']
        yaw -= p.yaw * (1 if side == 'Left' else -1)
        p.leg(side, inward @ (v[side + 'Foot'] - p.root) + rolled(side, pitch, yaw), pitch, yaw, toes)
        forwards, up = v[side + 'Shoulder']
        p.set(side + 'Shoulder', y=-forwards, z=up)
        p.arm(side, *v[side + 'Arm'], v[side + 'Fist'])
        *hand, share = v[side + 'Reach']
        if share > 0:
            p.reach(side, inward @ (hand - p.root), turn(*v[side + 'Palm']), v[side + 'Elbow'], share)
    return p


def act(length, *keys, loop=False, events=()):
    """keys: (seconds, {name: value}); a name that a key leaves out passes smoothly from its last key to its next.
    events: (operation, seconds) or (operation, seconds, argument)."""
    tracks = {name: [] for name in REST}
    for seconds, changes in keys:
        assert not changes.keys() - REST.keys(), changes.keys() - REST.keys()
        for name, value in changes.items():
            tracks[name].append((seconds, value))
    for name, track in tracks.items():
        if not track or track[0][0] > 0:
            track.insert(0, (0, REST[name]))
        if name.endswith('Foot'):  # a foot that changes its place on the ground is lifted on the way
            for (t0, a), (t1, b) in list(zip(track, track[1:])):
                way = math.dist(a, b)
                if a[1] == b[1] == 0 and way > 0.03:
                    track.append(((t0 + t1) / 2, ((a[0] + b[0]) / 2, min(0.07, way / 4), (a[2] + b[2]) / 2)))
            track.sort(key=lambda key: key[0])
    frames = round(length * FPS)
    return dict(
        frames=frames,
        loop=loop,
        pose=lambda t: pose_at(t * frames / FPS, tracks),
        events=[(name, at / length, *argument) for name, at, *argument in events],
    )


def both(**values):
    """The same value for left and right; feet and hands are mirrored."""
    return {
        side + name: ((value[0] * s, *value[1:]) if name in ('Foot', 'Reach') else value)
        for name, value in values.items()
        for side, s in (('Left', 1), ('Right', -1))
    }


def mirrored(values):
    swapped = {}
    for name, value in values.items():
        if name in ('turn', 'roll', 'twist', 'tilt', 'look', 'facing'):
            value = -value
        elif name in ('root', 'hips') or name.endswith(('Foot', 'Reach')):
            value = (-value[0], *value[1:])
        swapped[name.replace('Left', '*').replace('Right', 'Left').replace('*', 'Right')] = value
    return swapped


def waves(length, base, change, speed=0, rise=0):
    """A loop made of slow waves over a base pose; change(wave, t, values) adds them."""
    frames = round(length * FPS)

    def pose(t):
        v = {k: np.array(x, float) for k, x in (REST | base).items()}
        change(lambda n=1, shift=0.0: math.sin(2 * math.pi * (n * t - shift)), t, v)
        p = pose_at(0, {k: [(0, x)] for k, x in v.items()})
        p.root[1:] = rise * length * t, speed * length * t
        return p

    return dict(frames=frames, loop=True, pose=pose)


def idle(wave, t, v):
    v['hips'] += (0.012 * wave(), 0.002 * wave(2), 0)
    v['roll'] += 0.8 * wave()
    v['tilt'] += -1.0 * wave(shift=0.03)
    v['bend'] += -1.6 * wave(2)
    v['nod'] += 1.2 * wave(2, 0.08)
    v['look'] += 4 * wave(1, 0.2)
    for side, s in (('Left', 1), ('Right', -1)):
        v[side + 'Shoulder'] += (0, 1.2 * wave(2, 0.04))
        v[side + 'Arm'] += (1.2 * wave(1, 0.1 * s), 0.8 * wave(2, 0.1), 0, 2.0 * wave(2, 0.15), 0)


AIR = dict(
    hips=(0, 1.0, 0),
    lean=6,
    bend=6,
    nod=-8,
    LeftFoot=(0.13, 0.16, 0.10),
    LeftSole=(-25, 8, 0),
    RightFoot=(-0.12, 0.06, -0.26),
    RightSole=(-45, 8, 0),
    LeftArm=(10, 52, 0, 35, 0),
    RightArm=(-8, 58, 0, 40, 0),
    LeftFist=0.2,
    RightFist=0.2,
)


def fall(wave, t, v):
    v['LeftArm'] += (12 * wave(1), 9 * wave(1, 0.2), 0, 8 * wave(2), 0)
    v['RightArm'] += (12 * wave(1, 0.45), 9 * wave(1, 0.6), 0, 8 * wave(2, 0.3), 0)
    v['LeftFoot'] += (0, 0.03 * wave(1, 0.3), 0.05 * wave(1))
    v['RightFoot'] += (0, 0.03 * wave(1, 0.8), 0.05 * wave(1, 0.5))
    v['bend'] += 2 * wave(1, 0.1)
    v['roll'] += 2 * wave(1, 0.4)


def drive(wave, t, v):
    v['hips'] += (0, 0.002 * wave(3), 0)
    v['roll'] += 0.6 * wave(2)
    v['look'] += 5 * wave()
    v['bend'] += 0.8 * wave(1, 0.2)


# Root lies on the seat's cushion; the car's seat nodes do too.
SEAT = dict(
    hips=(0, 0.105, -0.02),
    lean=-22,
    bend=14,
    nod=6,
    **both(
        Foot=(0.13, -0.345, 0.66),
        Sole=(28, 6, 0),
        Reach=(0.165, 0.40, 0.40, 1),
        Palm=(0, -62, 62),
        Elbow=(0.5, -1, 0),
        Fist=0.75,
    )
)


def crawl(wave, t, v):
    """Front crawl: one arm pulls under water while the other comes forward over it."""
    for side, shift, s in (('Left', 0, 1), ('Right', 0.5, -1)):
        x = (t + shift) % 1
        swing = curve(x, (0, 172), (0.12, 165), (0.45, 50), (0.55, 0), (0.62, -28), (0.8, -100), (1, -188))
        elbow = curve(x, (0, 6), (0.15, 20), (0.35, 70), (0.55, 20), (0.72, 80), (0.86, 65), (1, 6))
        out = curve(x, (0, 4), (0.3, 22), (0.55, 8), (0.72, 38), (0.88, 30), (1, 4))
        v[side + 'Arm'] = np.array([swing, out, 0, elbow, 0])
        v[side + 'Shoulder'] = np.array([0, 10 * math.cos(2 * math.pi * x)])
        kick = math.sin(2 * math.pi * (3 * t + shift))
        v[side + 'Foot'] = np.array([s * 0.09, 0.69 + 0.12 * kick, -0.992 - 0.015 * kick * kick])
        v[side + 'Sole'] = np.array([-150 + 12 * kick, 0, 0])
    v['twist'] += 20 * wave(1, 0.02)
    v['look'] += -8 * wave()


def hover(wave, t, v):
    v['hips'] += (0.01 * wave(1, 0.1), 0.035 * wave(), 0)
    v['lean'] += 1.5 * wave(1, 0.3)
    for side, shift in (('Left', 0), ('Right', 0.15)):
        v[side + 'Arm'] += (4 * wave(1, shift), 5 * wave(1, 0.25 + shift), 0, 4 * wave(1, 0.4), 0)
        v[side + 'Foot'] += (0, 0.02 * wave(1, 0.2 + shift), 0.03 * wave(1, 0.35 + shift))


def fly(wave, t, v):
    """Head first, a fist ahead."""
    v['roll'] += 2.5 * wave()
    v['bend'] += 1.5 * wave(2, 0.1)
    v['RightArm'] += (0, 2 * wave(2), 0, 3 * wave(2, 0.2), 0)
    v['LeftFoot'] += (0, 0.02 * wave(2), 0)
    v['RightFoot'] += (0, 0.02 * wave(2, 0.3), 0)


def climb(wave, t, v):
    """Up a wall 0.45 m ahead: opposite hand and foot hold while the others reach on. Root travels upwards."""
    step = 0.66  # metres a cycle
    for side, shift, s in (('Left', 0, 1), ('Right', 0.5, -1)):
        hand, foot = (t + shift) % 1, (t + shift + 0.5) % 1
        for x, name, high, out in ((hand, 'Reach', 1.46, 0.24), (foot, 'Foot', 0.24, 0.19)):
            up = (
                curve(x, (0, 0.5), (0.6, -0.1), (1, 0.5)) if x >= 0.6 else 0.5 - x
            )  # holds still in the world, then reaches on
            off = 0.07 * math.sin(math.pi * (x - 0.6) / 0.4) if x > 0.6 else 0
            place = (s * out, high + step * up, (0.43 if name == 'Reach' else 0.24) - off)
            v[side + name] = np.array([*place, 1]) if name == 'Reach' else np.array(place)
    v['hips'] += (0.03 * wave(1, 0.15), 0.015 * wave(2), 0)
    v['roll'] += 5 * wave(1, 0.1)
    v['tilt'] += -6 * wave(1, 0.1)


def talk(wave, t, v):
    idle(wave, t, v)
    v['RightArm'] += (24 + 9 * wave(3), 6 + 5 * wave(2, 0.2), 0, 62 + 16 * wave(3, 0.15), 12 * wave(3, 0.3))
    v['LeftArm'] += (12 + 6 * wave(2, 0.4), 4, 0, 40 + 14 * wave(2, 0.55), 8 * wave(2, 0.6))
    v['nod'] += 3 * wave(4, 0.1)
    v['look'] += 5 * wave(2)


def cower(wave, t, v):
    v['hips'] += (0.004 * wave(9), 0.006 * wave(2), 0)
    v['bend'] += 1.5 * wave(2, 0.1)
    for side in ('Left', 'Right'):
        v[side + 'Arm'] += (1.5 * wave(9), 0, 0, 2 * wave(9, 0.2), 0)


def aim(wave, t, v):
    v['bend'] += 0.8 * wave(2)
    v['hips'] += (0, 0.002 * wave(2, 0.1), 0)


GUARD = dict(LeftArm=(42, 16, 0, 118, 0), RightArm=(36, 14, 0, 122, 0), LeftFist=1, RightFist=1)
STAND = {k: REST[k] for k in REST if k not in ('root', 'facing') and not k.endswith('Reach')}


def standing(z):
    """Rest, with Root having travelled z metres."""
    return STAND | dict(root=(0, z), hips=(0, 0.956, z), LeftFoot=(0.115, 0, z + 0.02), RightFoot=(-0.115, 0, z - 0.02))


PUNCH = [
    (0.00, dict(LeftElbow=(0.3, -1, 0))),
    (
        0.10,
        GUARD
        | dict(
            hips=(0, 0.915, 0.03),
            lean=5,
            turn=6,
            twist=10,
            look=-14,
            LeftShoulder=(-8, 0),
            LeftFoot=(0.12, 0.05, 0.14),
            LeftSole=(6, 6, 0),
        ),
    ),
    (
        0.19,
        dict(
            root=(0, 0.14),
            hips=(0.01, 0.885, 0.20),
            lean=9,
            turn=-20,
            twist=-30,
            look=46,
            nod=-8,
            LeftFoot=(0.12, 0, 0.34),
            LeftSole=(0, 6, 0),
            RightFoot=(-0.125, 0, -0.02),
            RightSole=(-24, 24, 22),
            LeftReach=(0.03, 1.37, 1.0, 1),
            LeftPalm=(0, -90, 0),
            LeftShoulder=(22, 4),
        ),
    ),
    (
        0.26,
        dict(hips=(0.01, 0.885, 0.215), turn=-21, twist=-31, LeftReach=(0.03, 1.365, 1.02, 1), LeftShoulder=(22, 4)),
    ),
    (
        0.38,
        GUARD
        | dict(
            root=(0, 0.24),
            hips=(0, 0.91, 0.23),
            lean=5,
            turn=-6,
            twist=-6,
            look=10,
            LeftReach=(0.12, 1.30, 0.60, 0),
            RightFoot=(-0.12, 0.03, 0.12),
            RightSole=(-10, 12, 5),
        ),
    ),
    (0.60, standing(0.25)),
]

ACTS = {
    'idle': waves(4, {}, idle),
    'fall': waves(1, AIR, fall),
    'swim': waves(1.5, dict(hips=(0, 0.96, 0), lean=84, bend=-10, nod=-30, **both(Fist=0.05)), crawl, speed=1.3),
    'sit': waves(4, SEAT, drive),
    'hover': waves(
        2.4,
        dict(
            lean=6,
            bend=4,
            nod=-6,
            LeftFoot=(0.09, 0.02, -0.02),
            LeftSole=(-48, 6, 0),
            RightFoot=(-0.08, 0.14, -0.16),
            RightSole=(-58, 6, 0),
            LeftArm=(6, 34, 0, 28, 0),
            RightArm=(2, 36, 0, 30, 0),
        ),
        hover,
    ),
    'fly': waves(
        1.6,
        dict(
            hips=(0, 0.96, 0),
            lean=80,
            bend=-8,
            nod=-38,
            LeftFoot=(0.06, 0.67, -1.024),
            RightFoot=(-0.07, 0.67, -0.985),
            **both(Sole=(-155, 0, 0)),
            LeftArm=(172, 4, 0, 6, 0),
            RightArm=(-8, 14, 0, 18, 0),
            **both(Fist=1)
        ),
        fly,
    ),
    'glide': waves(
        2,
        dict(
            hips=(0, 0.96, 0),
            lean=74,
            bend=-12,
            nod=-34,
            **both(Foot=(0.2, 0.74, -0.9), Sole=(-140, 10, 0), Arm=(-24, 50, 0, 22, 0), Fist=0.05)
        ),
        fly,
    ),
    'climb': waves(
        0.66,
        dict(
            hips=(0, 0.93, 0.11),
            lean=2,
            bend=-2,
            nod=-22,
            **both(Sole=(-14, 52, 0), Palm=(-90, 0, 90), Elbow=(1, -0.8, -0.4), Fist=0.3)
        ),
        climb,
        rise=1,
    ),
    'talk': waves(5, {}, talk),
    'cower': waves(
        3,
        dict(
            hips=(0, 0.60, -0.06),
            lean=34,
            bend=38,
            nod=24,
            **both(Foot=(0.13, 0, 0), Sole=(0, 12, 0), Arm=(78, 22, 30, 128, 0), Fist=0.3)
        ),
        cower,
    ),
    # A weapon held out in the right hand, steadied by the left.
    'aim': waves(
        3,
        dict(
            hips=(0, 0.925, 0),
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
        ),
        aim,
    ),
    # Leaves the ground at 0.2 s; the game lifts the body from there.
    'jump': act(
        0.5,
        (
            0.12,
            dict(
                hips=(0, 0.80, -0.03),
                lean=26,
                bend=16,
                nod=-18,
                LeftFoot=(0.115, 0, 0.02),
                RightFoot=(-0.115, 0, -0.02),
                **both(Arm=(-48, 16, 0, 25, 0), Sole=(0, 10, 0))
            ),
        ),
        (
            0.20,
            dict(
                hips=(0, 0.99, 0.03),
                lean=4,
                bend=-4,
                nod=-6,
                LeftFoot=(0.115, 0, 0.02),
                RightFoot=(-0.115, 0, -0.02),
                **both(Arm=(30, 24, 0, 45, 0), Sole=(-58, 8, 50))
            ),
        ),
        (
            0.32,
            dict(
                hips=(0, 1.04, 0),
                lean=4,
                bend=-6,
                LeftFoot=(0.12, 0.26, 0.13),
                LeftSole=(-25, 8, 0),
                RightFoot=(-0.115, 0.07, -0.24),
                RightSole=(-60, 8, 10),
                LeftArm=(-30, 26, 0, 42, 0),
                RightArm=(58, 18, 0, 62, 0),
                **both(Fist=0.8)
            ),
        ),
        (0.50, AIR),
    ),
    'land': act(
        0.7,
        (0.0, AIR | both(Foot=(0.14, 0.02, 0.0), Sole=(-12, 12, 0)) | dict(hips=(0, 0.93, -0.01))),
        (0.05, both(Foot=(0.14, 0, 0.0), Sole=(0, 12, 0))),
        (
            0.15,
            dict(
                hips=(0, 0.62, -0.07),
                lean=38,
                bend=22,
                nod=-30,
                LeftArm=(-5, 42, 0, 45, 0),
                RightArm=(-12, 46, 0, 40, 0),
            ),
        ),
        (0.24, dict(hips=(0, 0.64, -0.06), lean=36, bend=24)),
        (0.55, dict(hips=(0, 0.95, 0.0), lean=-1, bend=0, nod=0, **both(Arm=(6, 14, 0, 22, 0)))),
        (0.70, STAND),
        events=[('footstep_left', 0.05), ('footstep_right', 0.05)],
    ),
    'punch_left': act(0.6, *PUNCH, events=[('hit', 0.19)]),
    'punch_right': act(0.6, *((t, mirrored(v)) for t, v in PUNCH), events=[('hit', 0.19)]),
    'hit_front': act(
        0.65,
        (
            0.07,
            dict(
                hips=(0, 0.935, -0.07),
                lean=-9,
                bend=-12,
                twist=10,
                nod=-20,
                LeftArm=(14, 30, 0, 38, 0),
                RightArm=(-4, 38, 0, 30, 0),
            ),
        ),
        (
            0.20,
            dict(
                root=(0, -0.14),
                hips=(0, 0.90, -0.17),
                lean=-6,
                bend=16,
                twist=14,
                nod=14,
                LeftArm=(30, 20, 0, 72, 0),
                RightArm=(4, 34, 0, 48, 0),
                RightFoot=(-0.13, 0, -0.32),
                RightSole=(0, 16, 0),
                LeftFoot=(0.115, 0, 0.02),
            ),
        ),
        (
            0.34,
            dict(
                root=(0, -0.22),
                hips=(0, 0.905, -0.19),
                lean=4,
                bend=12,
                twist=6,
                nod=2,
                LeftFoot=(0.115, 0.03, -0.10),
                RightFoot=(-0.13, 0, -0.32),
            ),
        ),
        (0.48, both(Arm=(6, 13, 0, 28, 0))),
        (0.65, standing(-0.28) | dict(RightFoot=(-0.13, 0, -0.32))),
    ),
    'hit_back': act(
        0.65,
        (
            0.07,
            dict(
                hips=(0, 0.935, 0.07),
                lean=8,
                bend=-22,
                twist=-8,
                nod=-24,
                LeftArm=(-30, 30, 0, 35, 0),
                RightArm=(-24, 34, 0, 40, 0),
            ),
        ),
        (
            0.20,
            dict(
                root=(0, 0.14),
                hips=(0, 0.88, 0.20),
                lean=22,
                bend=14,
                twist=-8,
                nod=-12,
                LeftArm=(20, 34, 0, 55, 0),
                RightArm=(14, 38, 0, 60, 0),
                LeftFoot=(0.13, 0, 0.36),
                LeftSole=(0, 10, 0),
                RightFoot=(-0.115, 0, -0.02),
                RightSole=(-15, 10, 14),
            ),
        ),
        (
            0.34,
            dict(
                root=(0, 0.24),
                hips=(0, 0.905, 0.27),
                lean=10,
                bend=8,
                twist=0,
                nod=-4,
                RightFoot=(-0.12, 0.04, 0.16),
                RightSole=(-8, 10, 0),
                LeftFoot=(0.13, 0, 0.36),
            ),
        ),
        (0.48, both(Arm=(6, 13, 0, 28, 0))),
        (0.65, standing(0.34) | dict(LeftFoot=(0.13, 0, 0.36))),
    ),
    'get_up_front': act(
        1.9,
        (
            0.00,
            dict(
                hips=(0, 0.125, 0),
                lean=90,
                bend=-4,
                nod=-12,
                look=30,
                **both(
                    Foot=(0.13, -0.05, -1.02),
                    Sole=(-150, 5, 0),
                    Reach=(0.27, 0.035, 0.40, 1),
                    Palm=(0, -80, 0),
                    Elbow=(1, 0.7, -0.5),
                )
            ),
        ),
        (
            0.35,
            dict(
                hips=(0, 0.22, -0.03),
                lean=78,
                bend=-26,
                nod=-14,
                look=0,
                **both(Foot=(0.13, -0.05, -1.0), Sole=(-135, 5, 0))
            ),
        ),
        (0.55, dict(hips=(0, 0.38, -0.12))),
        (
            0.75,
            dict(
                hips=(0, 0.52, -0.20),
                lean=76,
                bend=8,
                nod=-20,
                **both(Foot=(0.12, 0, -0.76), Sole=(-85, 5, 85), Reach=(0.25, 0.035, 0.38, 1))
            ),
        ),
        (0.92, dict(LeftFoot=(0.15, 0.07, -0.34), LeftSole=(-50, 8, 20))),
        (
            1.08,
            dict(
                hips=(0, 0.56, -0.14),
                lean=58,
                bend=22,
                LeftFoot=(0.13, 0, 0.08),
                LeftSole=(0, 8, 0),
                RightFoot=(-0.12, 0, -0.60),
                RightSole=(-66, 5, 55),
                **both(Reach=(0.22, 0.05, 0.36, 1))
            ),
        ),
        (
            1.38,
            dict(
                hips=(0, 0.74, -0.01),
                lean=40,
                bend=18,
                nod=-22,
                RightFoot=(-0.12, 0.05, -0.20),
                RightSole=(-30, 8, 10),
                LeftFoot=(0.13, 0, 0.08),
                **both(Reach=(0.25, 0.45, 0.40, 0), Arm=(24, 18, 0, 35, 0))
            ),
        ),
        (1.60, dict(hips=(0, 0.92, 0.02), lean=10, bend=8, nod=-8, RightFoot=(-0.115, 0, -0.02), RightSole=(0, 10, 0))),
        (1.90, STAND | dict(LeftFoot=(0.13, 0, 0.08))),
    ),
    'get_up_back': act(
        1.9,
        (
            0.00,
            dict(
                hips=(0, 0.115, 0),
                lean=-90,
                bend=2,
                nod=4,
                look=10,
                **both(
                    Foot=(0.13, 0, 0.80),
                    Sole=(62, 18, 0),
                    Arm=(4, 26, 0, 14, 0),
                    Reach=(0.30, 0.035, -0.25, 0),
                    Palm=(0, 10, 0),
                    Elbow=(0.6, 0.2, -1),
                )
            ),
        ),
        (
            0.40,
            dict(
                hips=(0, 0.11, 0),
                lean=-42,
                bend=34,
                nod=16,
                look=0,
                **both(Foot=(0.13, 0, 0.62), Sole=(10, 12, 0), Reach=(0.30, 0.035, -0.25, 1))
            ),
        ),
        (
            0.72,
            dict(
                root=(0, 0),
                hips=(0, 0.14, 0.04),
                lean=-8,
                bend=36,
                nod=4,
                **both(Foot=(0.13, 0, 0.42), Sole=(0, 12, 0), Reach=(0.29, 0.035, -0.20, 1))
            ),
        ),
        (
            1.08,
            dict(
                root=(0, 0.20),
                hips=(0, 0.40, 0.27),
                lean=40,
                bend=26,
                nod=-24,
                **both(Reach=(0.28, 0.25, 0.10, 0), Arm=(50, 20, 0, 30, 0))
            ),
        ),
        (1.38, dict(root=(0, 0.36), hips=(0, 0.76, 0.38), lean=30, bend=12, nod=-16, **both(Arm=(20, 18, 0, 30, 0)))),
        (1.90, standing(0.42) | both(Foot=(0.13, 0, 0.42))),
    ),
}

TURN = [
    (0.10, dict(look=26, hips=(0.0, 0.945, 0), facing=6, LeftFoot=(0.115, 0, 0.02))),
    (
        0.36,
        dict(
            facing=52,
            twist=4,
            hips=(0.015, 0.935, -0.03),
            LeftFoot=(0.03, 0, -0.115),
            LeftSole=(0, 100, 0),
            RightFoot=(-0.115, 0, -0.02),
            RightSole=(-8, -18, 8),
        ),
    ),
    (0.24, dict(LeftFoot=(0.09, 0.05, -0.05), LeftSole=(-8, 60, 0))),
    (0.54, dict(RightFoot=(-0.07, 0.05, 0.06), RightSole=(-10, -55, 0))),
    (0.68, dict(facing=88, look=4, twist=0, hips=(0, 0.945, 0), RightFoot=(-0.02, 0, 0.115), RightSole=(0, -80, 0))),
    (0.80, dict(facing=90, look=0, hips=(0, 0.956, 0), LeftFoot=(0.03, 0, -0.115))),
]
TURN.sort(key=lambda k: k[0])
ACTS['turn_left'] = act(0.8, *TURN, events=[('footstep_left', 0.36), ('footstep_right', 0.68)])
ACTS['turn_right'] = act(
    0.8, *((t, mirrored(v)) for t, v in TURN), events=[('footstep_right', 0.36), ('footstep_left', 0.68)]
)
