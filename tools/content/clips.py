"""The humanoid's clips, written as functions of time. Feet are planted by construction: legs follow their ankles."""
import math

import numpy as np

from shapes import turn
from skeleton import JOINTS, NAMES, OFFSET, PLACE, solve

FPS = 30
THIGH, SHIN = 0.42, 0.415
ANKLE = 0.085                                     # height of the ankle over the sole
HEEL, BALL = np.array([0, 0, -0.055]), np.array([0, 0, 0.135])     # on the ground, seen from below the ankle


def smooth(x):
    x = min(max(x, 0.0), 1.0)
    return x * x * (3 - 2 * x)


def curve(t, *keys):
    """Smooth curve through (time, value) keys, flat outside; monotone pieces don't overshoot."""
    if t <= keys[0][0]:
        return np.asarray(keys[0][1], float)
    if t >= keys[-1][0]:
        return np.asarray(keys[-1][1], float)
    times = [k[0] for k in keys]
    values = [np.asarray(k[1], float) for k in keys]
    slopes = [(b - a) / (v - u) for a, b, u, v in zip(values, values[1:], times, times[1:])]
    def tangent(i):
        if i in (0, len(keys) - 1):
            return np.zeros_like(values[0])
        a, b = slopes[i - 1], slopes[i]
        return np.where(a * b > 0, 2 * a * b / np.where(a + b == 0, 1, a + b), 0.0)
    i = max(n for n in range(len(keys) - 1) if times[n] <= t)
    h = times[i + 1] - times[i]
    x = (t - times[i]) / h
    return ((2 * x**3 - 3 * x**2 + 1) * values[i] + (x**3 - 2 * x**2 + x) * h * tangent(i)
            + (3 * x**2 - 2 * x**3) * values[i + 1] + (x**3 - x**2) * h * tangent(i + 1))


def mirror(m):
    return np.diag([-1, 1, 1]) @ m @ np.diag([-1, 1, 1])


class Pose:
    """Local rotations; the body's place is that of the hips inside Root."""

    def __init__(self):
        self.local, self.hips = {}, PLACE['Hips'].copy()
        self.root, self.yaw = np.zeros(3), 0.0

    def set(self, name, x=0, y=0, z=0):
        """Degrees; on the right side y and z are mirrored, so both sides read alike."""
        self.local[name] = turn(x, -y, -z) if name.startswith('Right') else turn(x, y, z)

    def arm(self, side, swing=0, out=8, twist=0, elbow=15, wrist=0, fist=0.25):
        """A hanging arm: swing forwards, out to the side, elbow bend; fist 0..1."""
        upper, lower = turn(x=-swing) @ turn(z=-90 + out) @ turn(x=twist), turn(y=-elbow)
        hand = turn(z=-wrist)
        fix = (lambda m: m) if side == 'Left' else mirror
        self.local[side + 'UpperArm'], self.local[side + 'LowerArm'], self.local[side + 'Hand'] = fix(upper), fix(lower), fix(hand)
        self.fist(side, fist)

    def fist(self, side, amount):
        for n, finger in enumerate(('Index', 'Middle', 'Ring', 'Little')):
            for part, most in (('Proximal', 80), ('Intermediate', 95), ('Distal', 60)):
                self.set(side + finger + part, z=-most * min(1, amount * (1 + 0.08 * n)))
        self.set(side + 'ThumbProximal', y=10 * amount, z=-25 * amount)
        self.set(side + 'ThumbIntermediate', y=35 * amount)
        self.set(side + 'ThumbDistal', y=45 * amount)

    def leg(self, side, ankle, pitch=0, yaw=0, toes=0, knee=(0, 0, 1)):
        """Two-bone reach from the hip to the ankle (inside Root); pitch > 0 lifts the toes."""
        turned, placed = solve({k: v for k, v in self.local.items() if k == 'Hips'}, self.hips)
        hip = placed[side + 'UpperLeg']
        s = 1 if side == 'Left' else -1
        knee = turn(y=s * yaw) @ np.asarray(knee, float)
        reach = np.asarray(ankle, float) - hip
        length = np.linalg.norm(reach)
        self.overreach = max(getattr(self, 'overreach', -1), length - (THIGH + SHIN))
        length = min(length, (THIGH + SHIN) * 0.9995)
        down = reach / np.linalg.norm(reach)
        pole = knee - down * (knee @ down)
        pole /= np.linalg.norm(pole)
        cosine = (THIGH**2 + length**2 - SHIN**2) / (2 * THIGH * length)
        bend = math.acos(min(1, cosine))
        thigh = down * math.cos(bend) + pole * math.sin(bend)
        shin = down * length - thigh * THIGH
        frames = []
        for bone in (thigh, shin / np.linalg.norm(shin)):
            front = pole - bone * (pole @ bone)
            front /= np.linalg.norm(front)
            frames.append(np.stack([np.cross(-bone, front), -bone, front], 1))
        foot = turn(y=s * yaw) @ turn(x=-pitch)
        self.local[side + 'UpperLeg'] = turned['Hips'].T @ frames[0]
        self.local[side + 'LowerLeg'] = frames[0].T @ frames[1]
        self.local[side + 'Foot'] = frames[1].T @ foot
        self.local[side + 'Toes'] = turn(x=-toes)


def gait(phase, g):
    """Ankle place (height, forward) and foot pitch of one leg in the moving body's frame; phase 0 is the touch-down."""
    span = g['speed'] * g['time']
    duty = g['duty']

    def planted(p):
        pitch = float(curve(p / duty, *g['roll']))
        pivot = HEEL if pitch > 0 else BALL
        at = pivot + turn(x=-pitch) @ (np.array([0, ANKLE, 0]) - pivot)
        return np.array([at[1], at[2] + g['reach'] - span * p, pitch])

    if phase < duty:
        return planted(phase)
    e = 1e-4
    a, b = planted(duty), planted(0)
    da, db = (planted(duty) - planted(duty - e)) / e, (planted(e) - planted(0)) / e
    h = 1 - duty
    x = (phase - duty) / h
    at = ((2 * x**3 - 3 * x**2 + 1) * a + (x**3 - 2 * x**2 + x) * h * da * g.get('follow', 1)
          + (3 * x**2 - 2 * x**3) * b + (x**3 - x**2) * h * db * g.get('lead', 1))
    at += np.array([float(curve(x, *g['lift'])), 0, float(curve(x, *g['tip']))])
    return at


def stride(t, g):
    """One moment of a walk or run; t in 0..1 of the cycle, which starts as the left foot touches down."""
    p = Pose()
    wave = lambda shift, n=1: math.cos(2 * math.pi * n * (t - shift))
    p.hips = np.array([g['sway'] * wave(0.28), g['height'] + g['bob'] * wave(g['top'], 2), g.get('ahead', 0)])
    yaw, roll = g['yaw'] * wave(0.0), g['drop'] * wave(0.2)
    p.local['Hips'] = turn(x=g['lean'] * 0.4, y=-yaw, z=roll)
    for side, shift in (('Left', 0), ('Right', 0.5)):
        s = 1 if side == 'Left' else -1
        y, z, pitch = gait((t + shift) % 1, g)
        p.leg(side, (s * g['width'], y, z), pitch, yaw=g.get('splay', 4), toes=-min(0, pitch) * 0.85 if (t + shift) % 1 < g['duty'] else 0)
        swing = -s * wave(0.02) * g['swing']
        p.arm(side, swing + g['arm'], g['out'], elbow=g['elbow'] + g['pump'] * (-s * wave(0.08)), fist=g['fist'])
    twist = g['twist'] * wave(0.02)
    for bone, share in (('Spine', 0.3), ('Chest', 0.35), ('UpperChest', 0.35)):
        p.set(bone, x=g['lean'] * 0.2, y=(yaw + twist) * share, z=-roll * 0.4)
    p.set('Neck', x=-g['lean'] * 0.5, y=-twist * 0.5)
    p.set('Head', x=-g['lean'] * 0.4, y=-twist * 0.5)
    p.root = np.array([0, 0, g['speed'] * g['time'] * t])
    return p


WALK = dict(speed=1.5, time=32 / 30, duty=0.61, reach=0.36, roll=[(0, 20), (0.14, 0), (0.55, 0), (0.8, -22), (1, -52)],
            lift=[(0, 0), (0.35, 0.06), (0.7, 0.02), (1, 0)], tip=[(0, 0), (0.6, 8), (1, 0)],
            height=0.935, bob=0.016, top=0.3, sway=0.022, yaw=5, drop=3, lean=3, width=0.075,
            swing=24, arm=2, out=9, elbow=20, pump=10, twist=5, fist=0.3)
RUN = dict(speed=4.2, time=22 / 30, duty=0.36, reach=0.42, roll=[(0, 6), (0.15, 0), (0.45, 0), (1, -50)],
           lift=[(0, 0), (0.4, 0.3), (0.8, 0.1), (1, 0)], tip=[(0, 0), (0.35, -25), (1, 0)],
           height=0.91, bob=-0.035, top=0.18, sway=0.012, yaw=8, drop=3, lean=10, width=0.06, follow=0.5, lead=0.5,
           swing=42, arm=0, out=12, elbow=88, pump=12, twist=10, fist=0.6)


def idle(t):
    p = Pose()
    breath = math.sin(2 * math.pi * t * 2)
    p.hips += (0.012 * math.sin(2 * math.pi * t), -0.018 - 0.003 * breath, 0)
    for side, s in (('Left', 1), ('Right', -1)):
        p.leg(side, (s * 0.12, ANKLE, 0.02 * s), yaw=10)
        p.arm(side, 2 + breath, 11, elbow=16 + breath, fist=0.3)
    p.set('Chest', x=-1.2 * breath)
    p.set('Head', x=0.8 * breath)
    return p


CLIPS = {
    'idle': dict(frames=120, loop=True, pose=idle),
    'walk': dict(frames=32, loop=True, pose=lambda t: stride(t, WALK), events=[('footstep_left', 0), ('footstep_right', 0.5)]),
    'run': dict(frames=22, loop=True, pose=lambda t: stride(t, RUN), events=[('footstep_left', 0), ('footstep_right', 0.5)]),
}


def quaternion(m):
    """(x, y, z, w) of a rotation matrix."""
    w = math.sqrt(max(0, 1 + m[0, 0] + m[1, 1] + m[2, 2])) / 2
    x = math.copysign(math.sqrt(max(0, 1 + m[0, 0] - m[1, 1] - m[2, 2])) / 2, m[2, 1] - m[1, 2])
    y = math.copysign(math.sqrt(max(0, 1 - m[0, 0] + m[1, 1] - m[2, 2])) / 2, m[0, 2] - m[2, 0])
    z = math.copysign(math.sqrt(max(0, 1 - m[0, 0] - m[1, 1] + m[2, 2])) / 2, m[1, 0] - m[0, 1])
    q = np.array([x, y, z, w])
    return q / np.linalg.norm(q)


def add_clips(glb, nodes):
    """Adds every clip to the file and returns what the game wants to know about them."""
    from glb import FLOAT
    facts = {}
    for name, clip in CLIPS.items():
        frames = clip['frames']
        poses = [clip['pose'](n / frames) for n in range(frames + 1)]
        times = glb.accessor(np.arange(frames + 1) / FPS, FLOAT, bounds=True)
        still = glb.accessor(np.zeros(1), FLOAT, bounds=True)
        channels, samplers = [], []

        def track(bone, path, keys):
            keys = np.round(np.array(keys), 5) + 0.0
            constant = np.ptp(keys, 0).max() < 2e-5
            samplers.append({'input': still if constant else times, 'output': glb.accessor(keys[:1] if constant else keys, FLOAT),
                             'interpolation': 'LINEAR'})
            channels.append({'sampler': len(samplers) - 1, 'target': {'node': nodes[bone], 'path': path}})

        track('Root', 'translation', [p.root for p in poses])
        track('Hips', 'translation', [p.hips for p in poses])
        for bone in NAMES:
            keys = [quaternion(turn(y=p.yaw) if bone == 'Root' else p.local.get(bone, np.eye(3))) for p in poses]
            for a, b in zip(keys, keys[1:]):
                if a @ b < 0:
                    b *= -1
            track(bone, 'rotation', keys)
        glb._list('animations', {'name': name, 'channels': channels, 'samplers': samplers})
        length = frames / FPS
        facts[name] = {'length': round(length, 4), 'loop': clip['loop'],
                       'rootSpeed': round(float(np.linalg.norm(poses[-1].root - poses[0].root)) / length, 4),
                       'events': [{'name': e, 'time': round(at * length, 4)} for e, at in clip.get('events', ())]}
    return facts
