"""The models of thrown weapons, each about its middle, and the clips of things with moving parts."""

import math
import sys

import fx
import numpy as np
from glb import FLOAT, Glb
from shapes import Shape, beam, blob, box, lathe, prism, turn
from blasts.shot_meshes import along_z, with_fins

OUTPUT = 'meshes'

JAW_RADIUS = 0.24


def with_fuse(shape, top):
    shape.add(lathe([(0.016, top), (0.016, top + 0.028)], 6, "steel"))
    shape.add(beam((0.008, top + 0.028, 0), (0.05, top - 0.005, 0), 0.006, 4, "steel"))
    shape.add(beam((0.05, top - 0.005, 0), (0.058, -0.02, 0), 0.006, 4, "steel"))
    return shape.add(along_z([(0.016, -0.002, "amber"), (0.016, 0.002)]), at=(-0.028, top + 0.014, 0))


def grenade():
    ribs = [(0.02, -0.062), (0.042, -0.04), (0.046, -0.022, "moss*0.6"), (0.05, -0.016), (0.05, 0.008, "moss*0.6")]
    return with_fuse(lathe(ribs + [(0.048, 0.014), (0.04, 0.04), (0.02, 0.055)], 8, "moss", crease=0), 0.055)


def electric_grenade():
    s = lathe([(0.036, -0.06), (0.042, -0.05), (0.042, 0.045), (0.03, 0.055)], 8, "navy")
    for y in (-0.035, -0.005, 0.025):
        s.add(lathe([(0.046, y), (0.046, y + 0.012)], 8, "sky", material="GlowIce"))
    return with_fuse(s, 0.055)


def gravity_grenade():
    s = blob((0.062,) * 3, color="indigo", rough=0)
    for rotation in (turn(), turn(x=90)):
        s.add(lathe([(0.067, -0.007), (0.067, 0.007)], 12, "violet", material="GlowMagic"), rotate=rotation)
    return s


def bottle():
    glass = [(0.04, -0.1), (0.043, -0.06, "cream"), (0.043, 0), (0.043, 0.03), (0.016, 0.08), (0.016, 0.14)]
    return lathe(glass, 8, "moss*0.8").add(beam((0, 0.13, 0), (0.025, 0.2, 0), 0.012, 5, "chalk", end=0.022))


def mine():
    disc = [
        (0.15, -0.035, "slate"),
        (0.16, -0.01, "amber"),
        (0.16, 0.005, "moss"),
        (0.12, 0.03, "slate"),
        (0.06, 0.03, "steel"),
        (0.05, 0.05),
    ]
    s = lathe(disc, 12).add(lathe([(0.025, 0.05), (0.018, 0.07)], 8, "red", material="GlowFire"))
    for n in range(4):
        s.add(box((0.05, 0.05, 0.05), (0, -0.035, 0.155), "slate"), rotate=turn(y=45 + 90 * n))
    return s


def trap_plate():
    s = box((0.05, 0.02, JAW_RADIUS * 2 + 0.2), (0, -0.03, 0), "slate").add(
        lathe([(0.09, -0.01), (0.08, 0.005)], 10, "terracotta")
    )
    for end in (1, -1):
        s.add(beam((0, -0.02, end * (JAW_RADIUS + 0.1)), (0, 0.03, end * JAW_RADIUS), 0.018, 4, "steel"))
    return s


def trap_jaw():
    """Half a ring that lies open towards +x, hinged on the z axis."""
    arc = [np.array([math.sin(a), 0, math.cos(a)]) * JAW_RADIUS for a in np.linspace(0, math.pi, 9)]
    s = Shape()
    for a, b in zip(arc, arc[1:]):
        s.add(beam(a, b, 0.014, 4, "steel"))
        s.add(beam((a + b) / 2, (a + b) / 2 + (0, 0.07, 0), 0.026, 4, "chalk", end=0.001))
    return s


def star():
    outline = [
        (math.cos(a) * r, math.sin(a) * r)
        for n, a in enumerate(np.arange(8) * math.pi / 4)
        for r in [0.03 if n % 2 else 0.1]
    ]
    s = along_z([(0.018, -0.006, "ink"), (0.018, 0.006)])
    for n in range(0, 8, 2):
        s.add(prism([(0, 0), outline[n - 1], outline[n], outline[n + 1]], 0.007, "steel*1.2"))
    return Shape().add(s, rotate=turn(y=60))


def sticky_rocket():
    """Its nose is stuck in the origin, its nozzle points along +z."""
    body = [
        (0.06, -0.02, "ink"),
        (0.02, 0.02, "red"),
        (0.05, 0.08, "white"),
        (0.05, 0.17, "red"),
        (0.05, 0.27, "slate"),
        (0.03, 0.29, "ink"),
        (0.045, 0.33),
    ]
    return along_z(body).add(with_fins(Shape(), 0, 0.11, 0.11, "amber"), at=(0, 0, 0.29), rotate=turn(y=180))


def spear():
    """Held at the origin, point towards +z."""
    shaft = [
        (0.02, -0.8, "steel"),
        (0.02, -0.74, "wood"),
        (0.018, -0.12, "bark"),
        (0.022, 0.12, "wood"),
        (0.018, 1.1, "red"),
        (0.028, 1.14, "steel"),
        (0.018, 1.22),
    ]
    blade = prism([(0, 0), (0.06, 0.1), (0, 0.36), (-0.06, 0.1)], 0.014, "steel*1.25")
    return along_z(shaft, 6).add(blade, at=(0, 0, 1.18), rotate=turn(x=90))


MESHES = {
    "Grenade": grenade,
    "ElectricGrenade": electric_grenade,
    "GravityGrenade": gravity_grenade,
    "Molotov": bottle,
    "ProximityMine": mine,
    "TrapPlate": trap_plate,
    "TrapJaw": trap_jaw,
    "Shuriken": star,
    "StickyRocket": sticky_rocket,
    "Spear": spear,
}


def about(axis, *degrees):
    halves = np.radians(degrees) / 2
    return [[*(np.eye(3)["xyz".index(axis)] * math.sin(half)), math.cos(half)] for half in halves]


def save_clips(path, clips):
    """Clips by name: (seconds, {object: (property, keys at even intervals, ...)}). All move the same children of a root."""
    glb = Glb()
    nodes = {part: glb.node(part) for part in next(iter(clips.values()))[1]}
    for name, (seconds, tracks) in clips.items():
        channels, samplers = [], []
        for part, track in tracks.items():
            for field, keys in zip(track[::2], track[1::2]):
                times = glb.accessor(np.linspace(0, seconds, len(keys)), FLOAT, bounds=True)
                channels.append({"sampler": len(samplers), "target": {"node": nodes[part], "path": field}})
                samplers.append({"input": times, "output": glb.accessor(np.array(keys), FLOAT)})
        glb._list("animations", {"name": name, "channels": channels, "samplers": samplers})
    glb.save(path)


def two_states(name, parameter, kind, enter, leave, clips):
    """A controller that goes from its first clip to the second and back."""
    save_clips(f"{fx.CONTENT}/clips/{name}.glb", clips)
    first, second = clips
    states = [
        {
            "name": state,
            "motion": {"clip": f"Assets/clips/{name}.glb#{state}"},
            "transitions": [{"to": to, "seconds": 0.04, **when}],
        }
        for state, to, when in ((first, second, enter), (second, first, leave))
    ]
    fx.write(
        f"animators/{name}.json",
        "",
        {
            "type": "AnimatorController",
            "parameters": [{"name": parameter, "kind": kind}],
            "layers": [{"name": "Base Layer", "machine": {"states": states}}],
        },
    )


def animators():
    def jaws(*degrees):
        return {
            "leftJaw": ("rotation", about("z", *degrees)),
            "rightJaw": ("rotation", about("z", *[-d for d in degrees])),
        }

    two_states(
        "bear_trap",
        "Activated",
        "Bool",
        {"when": ["Activated"]},
        {"when": ["!Activated"]},
        {"open": (0.1, jaws(0, 0)), "shut": (0.2, jaws(0, -80, -66, -74))},
    )
    hop = {
        "sit": (0.1, {"hind": ("rotation", about("x", 0, 0))}),
        "jump": (0.7, {"hind": ("rotation", about("x", 0, 130, 140, 70, 0))}),
    }
    two_states("frog", "Jump", "Trigger", {"when": ["Jump"]}, {"exitTime": 1}, hop)
    spread = {
        "dry": (0.1, {"pool": ("scale", [[0.01] * 3] * 2)}),
        "wet": (0.5, {"pool": ("scale", [[s] * 3 for s in (0.1, 0.8, 1)])}),
    }
    two_states("puddle", "PuddleOn", "Bool", {"when": ["PuddleOn"]}, {"when": ["!PuddleOn"]}, spread)


if __name__ == "__main__":
    models = Glb()
    for mesh, make in MESHES.items():
        models.node(mesh, shape=make())
    models.save(f"{sys.argv[1]}/thrown.glb")
    animators()
