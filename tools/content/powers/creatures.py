"""What the powers summon and what moves on its own: jointed rigid meshes with their clips, one glTF file each.

A clip is a function from seconds to {joint: dict(at=offset, turn=(x, y, z) degrees, scale=factor)}.
"""
import json
import math
import os
import sys

import numpy as np

from glb import FLOAT, Glb
from poses import FPS, curve
from power_meshes import ball, blade, cracks, crystal, horn, hull
from shapes import Shape, beam, blob, box, turn

OUTPUT = 'meshes'


def quaternion(degrees):
    """Roll, then pitch, then yaw."""
    (sx, sy, sz), (cx, cy, cz) = np.sin(np.radians(degrees) / 2), np.cos(np.radians(degrees) / 2)
    return (
        cy * sx * cz + sy * cx * sz,
        sy * cx * cz - cy * sx * sz,
        cy * cx * sz - sy * sx * cz,
        cy * cx * cz + sy * sx * sz,
    )


class Figure:
    def __init__(self, name):
        self.name, self.glb, self.notes = name, Glb(), {}
        self.nodes, self.rest = {None: self.glb.node(name)}, {}

    def joint(self, name, parent=None, shape=None, at=(0, 0, 0)):
        self.nodes[name] = self.glb.node(name, self.nodes[parent], shape, at)
        self.rest[name] = np.array(at, float)

    def clip(self, name, seconds, pose, loop=False, events=()):
        times = np.arange(round(seconds * FPS) + 1) / FPS
        poses, clock = [pose(t) for t in times], self.glb.accessor(times, FLOAT, bounds=True)
        channels, samplers = [], []
        for joint, parts in poses[0].items():
            for part in parts:
                values = [np.asarray(p[joint][part], float) for p in poses]
                path, keys = {
                    "at": lambda: ("translation", [self.rest[joint] + v for v in values]),
                    "turn": lambda: ("rotation", [quaternion(v) for v in values]),
                    "scale": lambda: ("scale", [np.broadcast_to(np.maximum(v, 1e-3), 3) for v in values]),
                }[part]()
                samplers.append({"input": clock, "output": self.glb.accessor(np.round(keys, 5) + 0.0, FLOAT)})
                channels.append({"sampler": len(samplers) - 1, "target": {"node": self.nodes[joint], "path": path}})
        self.glb._list("animations", {"name": name, "channels": channels, "samplers": samplers})
        if loop or events:
            self.notes[name] = {"loop": loop, "events": [{"name": event, "time": at} for at, event in events]}

    def save(self, folder):
        self.glb.save(f"{folder}/{self.name}.glb")
        if self.notes:
            with open(f"{folder}/{self.name}.clips.json", "w") as file:
                json.dump(self.notes, file, indent=1)


def membrane(points, color):
    s = Shape(color, crease=0)
    s.points = [np.array(p, float) for p in points]
    s.face(range(len(points)))
    s.face(range(len(points))[::-1])
    return s


def dragon():
    """Circles down to its origin, breathes on it at 4 s and leaves."""
    f, skin, belly = Figure("dragon"), "red*0.8", "amber"

    def ridge(s, *places):
        for z, y, size in places:
            s.add(
                blade([(z + size * 0.4, y - 0.1), (z - size * 0.5, y + size), (z - size * 0.4, y - 0.1)], 0.08, "ink")
            )
        return s

    body = hull(
        [(-1.7, 0.42, 0.42, 0), (-0.6, 0.75, 0.75, -0.08), (0.7, 0.85, 0.9, -0.1), (1.6, 0.45, 0.5, 0.15)], skin, belly
    )
    ridge(body, (1, 0.72, 0.5), (0.2, 0.72, 0.6), (-0.6, 0.62, 0.55), (-1.3, 0.48, 0.45))
    for side in (-1, 1):
        for z, size in ((0.9, 0.75), (-1.0, 1)):
            hip, knee, foot = (
                (side * 0.55, -0.3, z),
                (side * 0.85, -0.4 - 0.6 * size, z + 0.35),
                (side * 0.8, -0.5 - size, z - 0.3),
            )
            body.add(beam(hip, knee, 0.34 * size, 6, skin, end=0.2 * size)).add(
                beam(knee, foot, 0.19 * size, 6, skin, end=0.12)
            )
            for toe in (-0.15, 0, 0.15):
                body.add(horn(foot, np.add(foot, (toe, -0.3, 0.25)), 0.08))
    f.joint("Body", shape=body)
    neck = ridge(
        hull([(-0.2, 0.46, 0.5, 0), (0.7, 0.34, 0.38, 0.3), (1.5, 0.3, 0.32, 0.7)], skin, belly),
        (0.4, 0.6, 0.4),
        (1, 0.8, 0.35),
    )
    f.joint("Neck", "Body", neck, (0, 0.15, 1.5))
    head = hull(
        [(-0.25, 0.3, 0.3, 0), (0.25, 0.48, 0.38, 0.08), (0.75, 0.32, 0.22, 0.04), (1.45, 0.22, 0.14, 0)], skin, "ink"
    )
    jaw = hull([(0, 0.36, 0.14, 0), (1.2, 0.17, 0.08, 0)], belly)
    for side in (-1, 1):
        head.add(horn((side * 0.25, 0.3, 0.15), (side * 0.55, 0.85, -0.8), 0.14)).add(
            horn((side * 0.4, 0, 0.1), (side * 0.85, 0.1, -0.5), 0.1)
        )
        head.add(ball(0.1, (side * 0.33, 0.22, 0.55), material="GlowFire"))
        for z in (0.75, 1.0, 1.3):
            head.add(horn((side * 0.17, -0.08, z), (side * 0.17, -0.32, z), 0.05, "white"))
            jaw.add(horn((side * 0.13, 0.04, z - 0.2), (side * 0.13, 0.24, z - 0.2), 0.045, "white"))
    f.joint("Head", "Neck", head, (0, 0.75, 1.5))
    f.joint("Jaw", "Head", jaw, (0, -0.22, 0.1))
    f.joint("Mouth", "Head", at=(0, -0.2, 1.2))
    parent = "Body"
    for n, (a, b) in enumerate(((0.44, 0.3), (0.3, 0.18), (0.18, 0.06))):
        tail = ridge(hull([(-1.5, b, b, 0), (0.15, a, a, 0)], skin, belly), (-0.4, a, 0.35), (-1.1, b, 0.3))
        if n == 2:
            tail.add(membrane([(0, 0, -1.2), (0.45, 0, -1.5), (0, 0, -2.3), (-0.45, 0, -1.5)], "ink"))
        f.joint(f"Tail{n}", parent, tail, (0, 0, -1.6 if n == 0 else -1.45))
        parent = f"Tail{n}"
    for name, side in (("Left", 1), ("Right", -1)):
        inner = beam((0, 0, 0), (2.2, 0, 0.7), 0.2, 6, skin, end=0.12).add(
            membrane([(0, 0, 0), (2.2, 0, 0.7), (2.2, 0, -1.9), (1.1, 0, -1.5), (0, 0, -1.9)], "coral")
        )
        tips = [(3.3, 0, -0.3), (2.6, 0, -1.9), (1.3, 0, -2.7), (0, 0, -2.6)]
        outer = horn((0, 0, 0), (0.2, 0.1, 0.6), 0.1)
        for a, b in zip(tips, tips[1:]):
            outer.add(membrane([(0, 0, 0), a, np.add(a, b) * 0.41, b], "coral")).add(
                horn((0, 0, 0), np.multiply(a, 1.06), 0.11, skin)
            )
        f.joint(name + "Wing", "Body", Shape().add(inner, scale=(side, 1, 1)), (side * 0.55, 0.5, 0.7))
        f.joint(name + "WingTip", name + "Wing", Shape().add(outer, scale=(side, 1, 1)), (side * 2.2, 0, 0.7))

    def fly(t):
        angle = float(curve(t, (-1, -420), (1.5, -150), (3, 0), (5.2, 25), (8, 220)))
        radius = float(curve(t, (0, 13), (2, 8.5), (3, 7.5), (5.2, 7.5), (7, 16)))
        height = float(curve(t, (0, 11), (1.5, 5), (3, 4.2), (5.2, 4.4), (7, 16)))
        facing = float(curve(t, (2.2, 90), (3.1, 180), (5, 180), (5.8, 80)))
        breath = float(curve(t, (2.6, 0), (3.0, -0.5), (3.3, 1), (4.9, 1), (5.3, 0)))
        beat = lambda shift=0.0: math.sin(2 * math.pi * (1.25 * t - shift))
        pose = {
            "Body": dict(
                at=turn(y=angle) @ (0, height - 0.25 * beat(), radius),
                turn=(
                    -22 * max(breath, 0) - 25 * float(curve(t, (5.2, 0), (6, 1))),
                    angle + facing,
                    -(180 - facing) * 0.25,
                ),
                scale=curve(t, (0, 0), (0.4, 1), (6.4, 1), (7, 0)),
            ),
            "Neck": dict(turn=(35 * breath + 3 * beat(0.2), 0, 0)),
            "Head": dict(turn=(8 + 12 * breath, 0, 0)),
            "Jaw": dict(turn=(8 + 32 * abs(breath), 0, 0)),
        }
        for name, side in (("Left", 1), ("Right", -1)):
            pose[name + "Wing"] = dict(turn=(-15 * abs(breath), 0, side * (18 + 32 * beat())))
            pose[name + "WingTip"] = dict(turn=(0, 0, side * (-12 + 26 * beat(0.15))))
        return pose | {f"Tail{n}": dict(turn=(6 * beat(0.2 * n), 12 * math.sin(3 * t - n), 0)) for n in range(3)}

    f.clip("Attack", 7, fly)
    return f


def golem():
    """Rises out of the ground, brings both fists down at 2 s and sinks back."""
    f = Figure("golem")
    stone = lambda size, at, seed, color="steel*0.7": blob(size, at, color, seed, 0.12, fine=False)
    f.joint("Hips", shape=stone((0.95, 0.65, 0.75), (0, 0, 0), 1, "slate*1.5"), at=(0, 1.9, 0))
    chest = stone((1.6, 1.3, 1.1), (0, 1.3, 0), 2).add(ball(0.32, (0, 1.35, 0.85), material="GlowFire"))
    chest.add(stone((0.9, 0.3, 0.7), (0.2, 2.25, -0.3), 3, "moss"))
    for x in (-0.7, 0, 0.7):
        chest.add(horn((x, 1.8, -0.6), (x * 1.5, 3, -1.3), 0.35, "slate"))
    f.joint("Chest", "Hips", chest, (0, 0.3, 0))
    head = stone((0.6, 0.55, 0.6), (0, 0.25, 0.1), 4).add(box((1, 0.2, 0.4), (0, 0.42, 0.45), "slate", bevel=0.05))
    head.add(box((0.5, 0.08, 0.1), (0, -0.02, 0.56), material="GlowFire"))
    for x in (-0.22, 0.22):
        head.add(ball(0.12, (x, 0.3, 0.58), material="GlowFire"))
    f.joint("Head", "Chest", head, (0, 2.35, 0.4))
    for name, side in (("Left", 1), ("Right", -1)):
        arm = stone((0.8, 0.7, 0.8), (side * 0.1, 0.1, 0), 5).add(stone((0.5, 0.8, 0.5), (0, -0.9, 0), 6, "slate*1.5"))
        f.joint(
            name + "Arm",
            "Chest",
            arm.add(stone((0.55, 0.2, 0.55), (side * 0.15, 0.65, 0), 7, "moss")),
            (side * 1.75, 1.8, 0),
        )
        fist = stone((0.6, 0.8, 0.6), (0, -0.6, 0), 8).add(stone((0.8, 0.7, 0.8), (0, -1.55, 0), 9, "slate*1.5"))
        f.joint(name + "Fist", name + "Arm", fist.add(ball(0.36, material="GlowFire")), (0, -1.55, 0))
        leg = stone((0.55, 0.7, 0.55), (0, -0.4, 0), 10).add(stone((0.7, 0.6, 0.85), (0, -1.3, 0.1), 11, "slate*1.5"))
        f.joint(name + "Leg", "Hips", leg, (side * 0.8, -0.2, 0))

    def slam(t):
        arms = float(curve(t, (0.6, -10), (1.5, -175), (1.8, -190), (2.0, -75), (2.8, -72), (3.4, -15)))
        bend = float(curve(t, (0, 30), (0.9, 0), (1.75, -16), (2.0, 58), (2.8, 54), (3.4, 5)))
        sink = float(curve(t, (0, -5.8), (0.8, 0), (1.8, 0.15), (2.0, -0.5), (2.8, -0.45), (3.4, 0), (4, 0), (5, -6.2)))
        pose = {"Hips": dict(at=(0, sink, 0)), "Chest": dict(turn=(bend, 0, 0)), "Head": dict(turn=(-bend * 0.7, 0, 0))}
        for name, side in (("Left", 1), ("Right", -1)):
            pose[name + "Arm"] = dict(
                turn=(arms, 0, side * float(curve(t, (0.6, 15), (1.2, 35), (1.8, -8), (2.8, -8), (3.4, 15))))
            )
            pose[name + "Fist"] = dict(turn=(float(curve(t, (0.6, -15), (1.7, -50), (2, -5), (3.4, -25))), 0, 0))
        return pose

    f.clip("Slam", 5, slam)
    return f


def shark():
    """Circles under its origin with only the fin out, then takes what stands there in one of three ways."""
    f, skin = Figure("shark"), "blue*0.7"
    body = hull(
        [(-1.1, 0.5, 0.6, 0), (0, 0.8, 0.88, 0), (1.0, 0.75, 0.76, 0.02), (1.3, 0.68, 0.66, 0.05)], skin, "white", 10
    )
    body.add(hull([(1.0, 0.72, 0.46, 0.3), (1.9, 0.55, 0.34, 0.42), (2.65, 0.08, 0.08, 0.6)], skin, "white", 10))
    body.add(ball(0.56, (0, -0.08, 1.2), "red*0.5")).add(blade([(0.6, 0.7), (-0.45, 1.95), (-0.6, 0.6)], 0.12, skin))
    jaw = hull([(0, 0.62, 0.25, 0), (0.7, 0.5, 0.18, 0), (1.15, 0.18, 0.08, 0.02)], "red*0.5", "white", 10)
    for side in (-1, 1):
        body.add(ball(0.09, (side * 0.5, 0.56, 1.8), "ink*0.3"))
        body.add(
            blade([(0.45, 0), (-0.65, 1.4), (-0.35, 0)], 0.08, skin),
            at=(side * 0.6, -0.3, 0.3),
            rotate=turn(z=-side * 115),
        )
        for n in range(5):
            x = side * (0.5 - 0.018 * n * n - 0.025 * n)
            body.add(horn((x, 0.1 + 0.055 * n, 1.45 + 0.2 * n), (x, -0.2 + 0.055 * n, 1.45 + 0.2 * n), 0.09, "white"))
            jaw.add(horn((x * 0.9, 0.05, 0.35 + 0.18 * n), (x * 0.9, 0.38, 0.35 + 0.18 * n), 0.08, "white"))
    f.joint("Body", shape=body)
    f.joint("Jaw", "Body", jaw, (0, -0.42, 1.05))
    f.joint("CenterPoint", "Body", at=(0, -0.05, 2))
    tail = hull([(-1.7, 0.08, 0.14, 0.05), (0.15, 0.52, 0.62, 0)], skin, "white", 10)
    tail.add(blade([(-1.3, 0.05), (-2.4, 1.2), (-1.9, 0)], 0.1, skin)).add(
        blade([(-1.3, 0.05), (-1.9, 0), (-2.2, -0.8)], 0.1, skin)
    )
    f.joint("Tail", "Body", tail, (0, 0, -1.05))

    def pose(t, at, turned, jaw):
        return {
            "Body": dict(at=at, turn=turned),
            "Jaw": dict(turn=(jaw, 0, 0)),
            "Tail": dict(turn=(0, 22 * math.sin(4 * math.pi * t), 0)),
        }

    f.clip("Circle", 2, lambda t: pose(t, turn(y=180 * t) @ (0, -0.85, 2), (0, 180 * t + 90, 0), 0), loop=True)
    bite = lambda t: float(curve(t, (0, 10), (0.25, 55), (0.42, 55), (0.52, 4)))
    rise = lambda t, top: float(curve(t, (0, -3.2), (0.45, -0.9), (1.0, top), (1.3, top), (2.1, -4.5)))
    attacks = (
        lambda t: pose(t, (0, rise(t, 2.2), 0), (-88, 18 * math.sin(14 * t) * min(t, 1), 0), bite(t)),
        lambda t: pose(
            t, (0, rise(t, 2.8), 3.2 * (t - 0.5)), (float(curve(t, (0.4, -75), (1.15, 0), (1.9, 80))), 0, 0), bite(t)
        ),
        lambda t: pose(t, (0, rise(t, 3.2), 0), (-85, 400 * t, 0), bite(t)),
    )
    events = [(0.1, "PlaySharkAttackSound"), (0.15, "PlayWaterJetParticles"), (0.2, "PlaySplashWaterSound")]
    events += [(0.48, "SharkControllsPlayer"), (0.5, "PlayChramstSound"), (0.6, "PlayBloodParticles")]
    events += [(1.6, "PlayWaterBackgroundParticles"), (1.65, "PlaySplashWaterSound"), (2.15, "FinishAttack")]
    for n, attack in enumerate(attacks):
        f.clip(f"Attack{n + 1}", 2.2, attack, events=events)
    return f


def upheaval(name, clip, seconds, pieces, extra=None):
    """Pieces of (shape, heading, distance, height, lean) that break out of the ground as a wave passes, then sink."""
    f = Figure(name)
    f.joint("Cracks", shape=extra or cracks(3, 0.5, 0.1, "ink"))
    for n, (shape, heading, distance, *_) in enumerate(pieces):
        f.joint(f"Piece{n}", shape=shape, at=turn(y=heading) @ (0, 0, distance))

    def pose(t):
        grown = curve(t, (0, 0.02), (0.3, 1), (seconds - 0.5, 1), (seconds, 0))
        out = {"Cracks": dict(scale=(grown, 1, grown))}
        for n, (_, heading, distance, height, lean) in enumerate(pieces):
            start = distance / 22
            up = float(curve(t, (start, 0), (start + 0.12, 1.12), (start + 0.3, 1), (seconds - 0.9, 1), (seconds, 0)))
            out[f"Piece{n}"] = dict(at=(0, (up - 1) * (height + 0.2), 0), turn=(lean * up, heading, 0))
        return out

    f.clip(clip, seconds, pose)
    return f


def shatter():
    """Rings of tilted pavement around a blow."""
    rng, pieces = np.random.default_rng(2), []
    for distance, count, size in ((2.0, 8, 1.2), (3.6, 12, 1.5)):
        for n in range(count):
            slab = box(
                (size, 0.5, size * 0.8),
                (0, -0.35, 0),
                ("asphalt", "pavement", "slate*1.5")[n % 3],
                (0.85, 0.85),
                bevel=0.06,
            )
            pieces.append(
                (
                    slab,
                    (n + rng.random() * 0.4) * 360 / count,
                    distance + rng.uniform(-0.3, 0.3),
                    0.9,
                    -rng.uniform(22, 48),
                )
            )
    return upheaval("shatter", "Quake", 2.8, pieces, cracks(12, 7, 0.5, "ink"))


def fissure():
    """Glowing rifts between raised blocks of earth."""
    rng, pieces = np.random.default_rng(3), []
    for n in range(17):
        height = rng.uniform(0.4, 1.0)  # he stands among them, and is to be seen
        block = box((1.5, height + 0.6, 1.3), (0, -0.6, 0), ("bark", "wood*0.8")[n % 2], (0.85, 0.85), bevel=0.1)
        block.add(box((1.35, 0.18, 1.2), (0, height - 0.02, 0), "sand*0.6", bevel=0.05))
        pieces.append((block, n * 137.5, 1.6 + n * 0.34, height + 0.4, rng.uniform(-18, 22)))
    rifts = cracks(7, 9, 1.1, "ink", seed=5).add(cracks(7, 9, 0.45, "white", "GlowFire", 0.07, 5))
    return upheaval("fissure", "Earthquake", 3.6, pieces, rifts)


def spikes():
    """A crown of stone spikes."""
    rng, pieces = np.random.default_rng(4), []
    for n in range(30):
        distance = 0.4 + 5.6 * math.sqrt(n / 30)
        height = rng.uniform(0.8, 1.15) * (5.6 - 0.6 * distance)
        spike = Shape().add(
            crystal(height, height * 0.19, ("terracotta*0.7", "sand*0.6", "bark")[n % 3], "World"), at=(0, -0.3, 0)
        )
        pieces.append((spike, n * 137.5, distance, height, distance * 7))
    return upheaval("spikes", "Burst", 3.4, pieces, cracks(12, 10, 0.6, "ink"))


def slam_cube():
    f = Figure("slam_cube")
    f.joint("Cube", shape=box((1.6, 1.6, 1.6), (0, 0, 0), "white", bevel=0.1))
    drop = lambda t: dict(
        at=(0, float(curve(t, (0, 3.5), (0.1, 3.8), (0.25, 0))), 0),
        scale=curve(t, (0.25, (1, 1, 1)), (0.6, (3, 0.2, 3))),
    )
    f.clip("Slam", 0.6, lambda t: {"Cube": drop(t)})
    return f


def main(folder):
    os.makedirs(f"{folder}/summons", exist_ok=True)
    for make in (dragon, golem, shark, shatter, fissure, spikes, slam_cube):
        make().save(f"{folder}/summons")


if __name__ == "__main__":
    main(sys.argv[1])
