"""Posing the humanoid: hanging arms, legs that reach their ankles, and smooth curves between keys."""
import math

import numpy as np

from shapes import turn
from skeleton import PLACE, solve

FPS = 30
ANKLE = 0.085  # height of the ankle over the sole


HEEL, BALL = np.array([0, 0, -0.055]), np.array([0, 0, 0.135])  # where the sole rolls, on the ground below the ankle


def rolled(side, pitch, yaw=0):
    """The ankle over a foot's place on the ground, when the foot rolls over its heel or ball."""
    pivot = HEEL if pitch > 0 else BALL
    at = pivot + turn(x=-min(max(pitch, -70), 60)) @ (np.array([0, ANKLE, 0]) - pivot)
    return turn(y=yaw if side == 'Left' else -yaw) @ at


def smooth(x):
    x = min(max(x, 0.0), 1.0)
    return x * x * (3 - 2 * x)


def curve(t, *keys):
    """Smooth curve through (time, value) keys, flat outside, that never overshoots a key."""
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
    return (
        (2 * x**3 - 3 * x**2 + 1) * values[i]
        + (x**3 - 2 * x**2 + x) * h * tangent(i)
        + (3 * x**2 - 2 * x**3) * values[i + 1]
        + (x**3 - x**2) * h * tangent(i + 1)
    )


def mirror(m):
    return np.diag([-1, 1, 1]) @ m @ np.diag([-1, 1, 1])


def between(a, b, k):
    """The rotation a share k of the way from a to b."""
    d = a.T @ b
    angle = math.acos(min(1, max(-1, (np.trace(d) - 1) / 2)))
    if angle < 1e-6 or k == 0:
        return a
    axis = np.array([d[2, 1] - d[1, 2], d[0, 2] - d[2, 0], d[1, 0] - d[0, 1]])
    axis /= np.linalg.norm(axis)
    x = np.array([[0, -axis[2], axis[1]], [axis[2], 0, -axis[0]], [-axis[1], axis[0], 0]])
    return a @ (np.eye(3) + math.sin(angle * k) * x + (1 - math.cos(angle * k)) * x @ x)


def bend(start, end, pole, upper, lower):
    """Directions of the two bones of a limb that reaches from start to end and bends towards the pole, and the axis of
    the joint between them: the pole's side of a bone is axis x bone, however far the limb is folded."""
    reach = np.asarray(end, float) - start
    length = min(np.linalg.norm(reach), (upper + lower) * 0.9995)
    way = reach / np.linalg.norm(reach)
    pole = pole - way * (pole @ way)
    pole /= np.linalg.norm(pole)
    angle = math.acos(min(1, max(-1, (upper**2 + length**2 - lower**2) / (2 * upper * length))))
    first = way * math.cos(angle) + pole * math.sin(angle)
    second = way * length - first * upper
    return first, second / np.linalg.norm(second), np.cross(way, pole)


class Pose:
    """Local rotations and the hips' place inside Root; root and yaw are the travelled way."""

    def __init__(self):
        self.local, self.hips = {}, PLACE['Hips'].copy()
        self.root, self.yaw = np.zeros(3), 0.0
        self.overreach = -1.0  # metres that the furthest leg falls short

    def set(self, name, x=0, y=0, z=0):
        """Degrees; on the right side y and z are mirrored, so both sides read alike."""
        self.local[name] = turn(x, -y, -z) if name.startswith('Right') else turn(x, y, z)

    def arm(self, side, swing=0, out=8, twist=0, elbow=15, wrist=0, fist=0.25):
        """A hanging arm: swing forwards, out to the side, twist the elbow outwards, bend it; fist 0..1."""
        upper, lower = turn(x=-swing) @ turn(z=-90 + out) @ turn(x=twist), turn(y=-elbow)
        for bone, m in (('UpperArm', upper), ('LowerArm', lower), ('Hand', turn(z=-wrist))):
            self.local[side + bone] = m if side == 'Left' else mirror(m)
        self.fist(side, fist)

    def fist(self, side, amount):
        for n, finger in enumerate(('Index', 'Middle', 'Ring', 'Little')):
            for part, most in (('Proximal', 80), ('Intermediate', 95), ('Distal', 60)):
                self.set(side + finger + part, z=-most * min(1, amount * (1 + 0.08 * n)))
        self.set(side + 'ThumbProximal', y=30 * amount, z=-38 * amount)  # folds over the fingers
        self.set(side + 'ThumbIntermediate', y=55 * amount, z=12 * amount)
        self.set(side + 'ThumbDistal', y=40 * amount)

    def reach(self, side, hand, palm, pole, share=1.0):
        """Moves the hand to a place inside Root; palm is its rotation there, given for the left hand."""
        turned, placed = solve(self.local | {'Root': np.eye(3)}, self.hips, np.zeros(3))
        s = 1 if side == 'Left' else -1
        upper, lower, axis = bend(placed[side + 'UpperArm'], hand, np.asarray(pole, float) * (s, 1, 1), 0.28, 0.25)
        frames = []
        for bone in (upper, lower):
            x = bone * s
            z = np.cross(bone, axis)
            frames.append(np.stack([x, np.cross(z, x), z], 1))
        palm = palm if side == 'Left' else mirror(palm)
        goal = {
            'UpperArm': turned[side + 'Shoulder'].T @ frames[0],
            'LowerArm': frames[0].T @ frames[1],
            'Hand': frames[1].T @ palm,
        }
        for bone, m in goal.items():
            self.local[side + bone] = between(self.local[side + bone], m, share)

    def leg(self, side, ankle, pitch=0, yaw=0, toes=0):
        """Reaches from the hip to the ankle's place inside Root; pitch > 0 lifts the toes, yaw turns them out."""
        turned, placed = solve({'Hips': self.local.get('Hips', np.eye(3))}, self.hips)
        hip, s = placed[side + 'UpperLeg'], 1 if side == 'Left' else -1
        self.overreach = max(self.overreach, np.linalg.norm(ankle - hip) - 0.835)
        thigh, shin, axis = bend(
            hip, ankle, np.cross(ankle - hip, turned['Hips'] @ turn(y=s * yaw) @ (1, 0, 0)), 0.42, 0.415
        )
        frames = []
        for bone in (thigh, shin):
            front = np.cross(axis, bone)
            frames.append(np.stack([np.cross(-bone, front), -bone, front], 1))
        self.local[side + 'UpperLeg'] = turned['Hips'].T @ frames[0]
        self.local[side + 'LowerLeg'] = frames[0].T @ frames[1]
        self.local[side + 'Foot'] = frames[1].T @ turn(y=s * yaw) @ turn(x=-pitch)
        self.local[side + 'Toes'] = turn(x=-toes)
