"""The clips of a four-legged animal. All play in place; walk, trot and run match its speeds."""
import math

import numpy as np

from animals.quadruped import LEGS
from poses import curve

ATTACK_SECONDS = 0.8
ATTACK_HIT = 0.32  # seconds into `attack`

# When each foot comes down, as a share of the cycle: (side, is a foreleg)
WALK = {(1, False): 0, (1, True): 0.25, (-1, False): 0.5, (-1, True): 0.75}
TROT = {(1, False): 0, (-1, True): 0, (-1, False): 0.5, (1, True): 0.5}
GALLOP = {(1, False): 0, (-1, False): 0.1, (1, True): 0.42, (-1, True): 0.54}


def wave(t, cycles=1, phase=0):
    return math.sin(2 * math.pi * (t * cycles - phase))


def pitch_of(vector):
    """Degrees about x, from straight down."""
    return math.degrees(math.atan2(-vector[2], -vector[1]))


def plant(rig, pose, feet=None):
    """Two-bone IK for every leg. `feet` maps legs to (lift, forward, pitch); None leaves a leg as the pose has it."""
    turned, placed = rig.solve(pose)
    for key, (upper, lower, foot) in LEGS.items():
        step = (feet or {}).get(key, (0, 0, 0))
        if step is None:
            continue
        lift, forward, pitch = step
        ankle, tilt = rig.places[foot], math.radians(pitch)
        heel, toe = rig.sole
        edge = toe if pitch > 0 else heel  # it rolls over this, which stays on the ground
        rise = lift + ankle[1] * math.cos(tilt) + edge * math.sin(tilt)
        goal = np.array((0, rise, ankle[2] + forward + ankle[1] * math.sin(tilt) + edge * (1 - math.cos(tilt))))
        reach = (goal - placed[upper]) * (0, 1, 1)
        thigh, shin = rig.offset(lower), rig.offset(foot)
        a, b = np.linalg.norm(thigh), np.linalg.norm(shin)
        distance = np.clip(np.linalg.norm(reach), abs(a - b) + 1e-3, (a + b) * 0.999)
        angle = lambda near, far: math.degrees(
            math.acos((near**2 + distance**2 - far**2) / (2 * near * distance))
        )
        bend = 1 if key[1] else -1  # elbows point back, knees forward
        first = pitch_of(reach) + bend * angle(a, b) - pitch_of(thigh)
        second = pitch_of(reach) - bend * angle(b, a) - pitch_of(shin)
        trunk = pitch_of(turned[rig.parents[upper]] @ (0, -1, 0))
        pose |= {upper: (first - trunk, 0, 0), lower: (second - first, 0, 0), foot: (pitch - second, 0, 0)}
    return pose


def tail(sway, lift=0):
    return {f'Tail{n}': (lift if n == 0 else 0, sway(n), 0) for n in range(3)}


def gait(rig, s, name, speed, phases, stance, lift, bound=0):
    """A foot stays down for `stance` and rises by `lift` spine heights; `bound` rocks and flexes the back."""
    stance *= s.height
    longest = 0.62 if phases is WALK else 0.45 if phases is TROT else 0.26  # share of the cycle on the ground
    seconds = round(max(stance / speed / longest, 0.36) * 30) / 30
    duty = stance / speed / seconds

    def step(t, front):
        if t < duty:
            return 0, stance * (0.5 - t / duty), 30 * max(0, t / duty - 0.5) * 2
        swing = (t - duty) / (1 - duty)
        pitch = float(curve(swing, (0, 30), (0.35, 75 if front and phases is not WALK else 45), (0.85, -12), (1, 0)))
        forward = float(curve(swing, (0, -0.5), (0.1, -0.55 - 0.2 * bound), (0.85, 0.55 + 0.2 * bound), (1, 0.5)))
        return lift * s.height * math.sin(math.pi * swing), stance * forward, pitch

    def pose(t):
        bob = bound * 0.05 * wave(t, 1, 0.6) + (1 - bound) * 0.012 * wave(t, 2)
        rock, flex = bound * 7 * wave(t, 1, 0.3), bound * 9 * wave(t, 1, 0.65)
        trunk = {
            'shift': (0, s.height * (bob - 0.04 - 0.05 * bound), 0),
            'Hips': (rock - flex / 2, 0, 0),
            'Spine': (flex, 0, 0),
            'Neck': (8 + bound * s.neck[1] * 0.3 - rock + 2 * wave(t, 2, 0.2), 0, 0),
            'Head': (-6 - bound * s.neck[1] * 0.3 - flex / 2, 0, 0),
            'Jaw': (10 * bound, 0, 0),
        }
        trunk |= tail(lambda n: 9 * wave(t, 1, 0.15 * n), -bound * s.tail[1] * 0.6)
        return plant(rig, trunk, {key: step((t - phase) % 1, key[1]) for key, phase in phases.items()})

    # In step with a trot: legs that moved at opposite times would hardly swing while the two are blended.
    late = 0.2 if phases is GALLOP else 0
    rig.clip(name, seconds, lambda t: pose((t - late) % 1), loop=True)


def add_idles(rig, s):
    wag = 2 if s.hoof or s.height > 2 else 6

    def standing(t, **more):
        breath = {'shift': (0, s.height * (0.006 * wave(t, 2) - 0.01), 0), 'Neck': (1.5 * wave(t, 2), 0, 0)}
        return plant(rig, breath | tail(lambda n: 14 * wave(t, wag, 0.12 * n)) | more)

    def look(t):
        yaw = float(curve(t, (0, 0), (0.15, 24), (0.4, 24), (0.6, -24), (0.85, -24), (1, 0)))
        return standing(t, Neck=(-6, yaw, 0), Head=(4, yaw, yaw * 0.2))

    def lowered(neck):
        return {'Spine': (7, 0, 0), 'Neck': (neck, 0, 0), 'Head': (55 - s.head[3] - neck, 0, 0)}

    mouth_height = lambda neck: abs(rig.solve(lowered(neck))[1]['Mouth'][1] - 0.04)
    down = min(range(0, s.neck[1] + 62, 2), key=mouth_height)
    graze = lambda t: standing(t, **lowered(down + 2 * wave(t, 2)), Jaw=(6 + 6 * wave(t, 6), 0, 0))
    for name, pose in (('idle', standing), ('look', look), ('graze', graze)):
        rig.clip(name, 3, pose, loop=True)


def reared(rig, s, t, angle):
    """Up on the hind legs, pawing the air."""
    share = angle / 50
    trunk = {
        'shift': (0, -0.1 * s.height * share, 0.1 * s.height * share),
        'Hips': (-angle, 0, 0),
        'Neck': (angle * 0.4, 0, 0),
        'Head': (angle * 0.2, 0, 0),
        'Jaw': (28 * share, 0, 0),
    }
    for side in (1, -1):
        upper, lower, foot = LEGS[side, True]
        paw = 18 * wave(t, 3, side * 0.25)
        trunk |= {upper: ((paw - 35) * share, 0, 0), lower: (-25 * share, 0, 0), foot: (75 * share, 0, 0)}
    return plant(rig, trunk, {(1, True): None, (-1, True): None})


def add_actions(rig, s):
    h, hit = s.height, ATTACK_HIT / ATTACK_SECONDS

    def attack(t):
        lunge = float(curve(t, (0, 0), (hit * 0.55, -0.5), (hit, 1), (0.6, 0.8), (1, 0)))
        if s.attack == 'maul':
            return reared(rig, s, t, float(curve(t, (0, 0), (hit * 0.65, 42), (hit * 1.15, 0))))
        if s.attack == 'sweep':
            side = float(curve(t, (0, 0), (hit * 0.6, -1), (hit * 1.2, 1), (0.7, 0.7), (1, 0)))
            jaw = float(curve(t, (0, 0), (hit * 0.6, 45), (hit, 45), (hit * 1.2, 0)))
            trunk = {
                'shift': (0, -0.1 * h * abs(lunge), 0.3 * h * lunge),
                'Neck': (18 * abs(lunge), 40 * side, 0),
                'Head': (-18 * abs(lunge) - jaw / 2, 30 * side, 0),
                'Jaw': (jaw, 0, 0),
            }
            return plant(rig, trunk | tail(lambda n: -16 * side))
        if s.attack == 'butt':
            neck, jaw = float(curve(t, (0, 0), (hit * 0.7, 25 + s.neck[1] * 0.6), (hit * 1.3, -12), (1, 0))), 0
        else:
            neck, jaw = 18 * abs(lunge), float(curve(t, (0, 0), (hit * 0.8, 42), (hit * 1.1, 0)))
        shake = 16 * wave(t, 5) * float(curve(t, (hit, 0), (0.55, 1), (0.9, 0)))
        trunk = {
            'shift': (0, -0.1 * h * abs(lunge), 0.3 * h * lunge),
            'Neck': (neck, shake / 2, 0),
            'Head': (neck * 0.4 if s.attack == 'butt' else -neck - jaw / 2, shake, 0),
            'Jaw': (jaw, 0, 0),
        }
        return plant(rig, trunk, {(side, True): (0, 0.3 * h * max(lunge, 0), 0) for side in (1, -1)})

    def jump(t):
        spread = float(curve(t, (0, 0), (0.3, 1), (0.7, 1), (1, 0.4)))
        feet = {key: (0.25 * h * spread, (0.45 if key[1] else -0.45) * h * spread, 50 * spread) for key in LEGS}
        return plant(rig, {'Hips': (float(curve(t, (0, 0), (0.25, -14), (1, 10))), 0, 0)}, feet)

    def flinch(t):
        k = float(curve(t, (0, 0), (0.25, 1), (1, 0)))
        return plant(rig, {'shift': (0, -0.12 * h * k, -0.1 * h * k), 'Neck': (-18 * k, 14 * k, 0)})

    def die(t):
        k = float(curve(t, (0, 0), (0.25, 0.12), (0.65, 1), (0.78, 0.93), (1, 1)))
        limp = {bone: (angle * k, 0, 0) for bones in LEGS.values() for bone, angle in zip(bones, (-18, 14, 25))}
        fall = {'shift': (0, (s.girth * s.width - h) * k, 0), 'Hips': (0, 0, 86 * k)}
        return limp | fall | {'Neck': (25 * k, 12 * k, 0), 'Jaw': (16 * k, 0, 0)}

    rig.clip('attack', ATTACK_SECONDS, attack)
    rig.clip('jump', 0.8, jump)
    rig.clip('hit', 0.4, flinch)
    rig.clip('die', 1, die)
    rig.clip('rear', 1.8, lambda t: reared(rig, s, t, float(curve(t, (0, 0), (0.3, 50), (0.7, 50), (1, 0)))))
    cough = lambda t: {'Neck': (30 + 12 * wave(t, 2), 14 * wave(t), 0), 'Jaw': (22 + 14 * wave(t, 2), 0, 0)}
    rig.clip('choke', 1, lambda t: plant(rig, cough(t) | {'shift': (0, -0.08 * h, 0)}), loop=True)


def trot_speed(s):
    return (s.walk * 2 + s.run) / 3


def add_clips(rig, s):
    add_idles(rig, s)
    gait(rig, s, 'walk', s.walk, WALK, 0.72, 0.1)
    gait(rig, s, 'trot', trot_speed(s), TROT, 0.8, 0.18, 0.15)
    gait(rig, s, 'run', s.run, GALLOP, 0.95, 0.26, 1)
    add_actions(rig, s)
    return rig
