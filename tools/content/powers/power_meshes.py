"""Static meshes of the super powers: powers.glb, one node each.

The plain shapes (Sphere, Disc, Ring, Column, Funnel, Cone) are white and one metre across, to be scaled and given a material.
"""
import math
import sys

import numpy as np

from glb import Glb
from shapes import Shape, beam, blob, box, close, lathe, orient, prism, turn

OUTPUT = 'meshes'

FORWARD = turn(x=90)  # stands a lathe's axis along +z
FADING = tuple((1, 1, 1, alpha) for alpha in (1, 0, 0, 1))  # a band of a lathe, towards its upper edge


def ball(radius, at=(0, 0, 0), color="white", material="World", sides=10, rings=6):
    angles = np.linspace(0, math.pi, rings + 1)
    profile = [(max(radius * math.sin(a), 1e-4), -radius * math.cos(a)) for a in angles]
    return lathe(profile, sides, color, at, material, crease=80)


def torus(radius, thickness, color="white", material="World", sides=24):
    """Lies flat around the y axis."""
    around = np.linspace(0, 2 * math.pi, 7)
    profile = [(radius + thickness * math.cos(a), thickness * math.sin(a)) for a in around]
    return lathe(profile, sides, color, material=material, crease=70, caps=(False, False))


def horn(base, tip, radius, color="cream", material="World", sides=5):
    return beam(base, tip, radius, sides, color, material, crease=0, end=radius * 0.04)


def hull(sections, color, belly=None, sides=8, material="World", crease=50):
    """A body along z. Sections are (z, half width, half height, y); the lower faces take the belly colour."""
    s = Shape(color, material, crease)
    for z, width, height, y in sections:
        for i in range(sides):
            a = 2 * math.pi * (i + 0.5) / sides
            s.points.append(np.array([width * math.sin(a), y + height * math.cos(a), z]))
    close(s, sides, len(sections))
    for n in range(sides * (len(sections) - 1) if belly else 0):
        if math.cos(2 * math.pi * (n % sides + 1) / sides) < -0.3:
            s.faces[n] = (s.faces[n][0], belly, *s.faces[n][2:])
    return orient(s)


def blade(outline, thickness, color, material="World"):
    """A flat fin in the y-z plane; the outline is (z, y) and convex."""
    return orient(Shape().add(prism(outline, thickness, color, material), rotate=turn(y=-90)))


def ring_of(shape, count, radius, lean=0, phase=0):
    s = Shape()
    for n in range(count):
        around = turn(y=phase + n * 360 / count)
        s.add(shape(n) if callable(shape) else shape, at=around @ (0, 0, radius), rotate=around @ turn(x=lean))
    return s


def ribbon(points, widths, color, material="World"):
    """A flat strip facing up, through points of (x, y, z)."""
    s, points = Shape(color, material, 0), np.asarray(points, float)
    for n, (point, width) in enumerate(zip(points, widths)):
        along = points[min(n + 1, len(points) - 1)] - points[max(n - 1, 0)]
        side = np.cross((0, 1, 0), along)
        side *= width / 2 / np.linalg.norm(side)
        s.points += [point - side, point + side]
    for n in range(0, len(s.points) - 2, 2):
        s.face((n, n + 2, n + 3, n + 1))
    return s


def cracks(count, length, width, color, material="World", height=0.04, seed=1):
    """Jagged lines that run outwards from the origin."""
    rng, s = np.random.default_rng(seed), Shape()
    for n in range(count):
        reach = np.linspace(0.05, length * rng.uniform(0.65, 1), 7)
        line = [(rng.uniform(-0.12, 0.12) * r, height, r) for r in reach]
        s.add(
            ribbon(line, np.linspace(width, 0.02, 7), color, material),
            rotate=turn(y=(n + rng.random() * 0.6) * 360 / count),
        )
    return s


def spiral(arms, inner, outer, width, color, material="World", height=0.0, wind=200):
    steps, s = np.linspace(0, 1, 14), Shape()
    for n in range(arms):
        line = [turn(y=n * 360 / arms + wind * t) @ (0, height, inner + (outer - inner) * t) for t in steps]
        s.add(ribbon(line, 0.002 + width * np.sin(math.pi * steps**1.4), color, material))
    return s


def rock(seed, color="slate*1.6"):
    return blob((0.55, 0.45, 0.5), color=color, seed=seed, rough=0.2, fine=False)


def crystal(height, radius, color="white", material="Ice", root=0):
    """`root`: how deep it reaches below its foot."""
    return lathe(
        [(radius * 0.8, -root), (radius, height * 0.45), (0.004, height)], 5, color, material=material, crease=0
    )


def spiked(radius, spike, count=14):
    s = Shape()
    for n in range(count):
        up = math.degrees(math.acos(1 - 2 * (n + 0.5) / count))
        way = turn(y=n * 137.5) @ turn(x=up)
        s.add(spike, at=way @ (0, radius, 0), rotate=way)
    return s


def Funnel():
    return lathe(
        [(0.06 + 0.44 * t**1.8, t) for t in np.linspace(0, 1, 9)], 16, "white", crease=80, caps=(False, False)
    )


def Gusts():
    """Bands of wind that wind up the outside of a funnel, seen from both sides."""
    s = Shape(crease=60)
    for n, (low, high) in enumerate(((0, 0.55), (0.08, 0.9), (0.03, 0.35), (0.3, 1), (0.18, 0.7))):
        first, steps = len(s.points), 36
        for part in np.linspace(0, 1, steps + 1):
            t, half = low + (high - low) * part, 0.02 * math.sin(math.pi * part) ** 0.6 + 1e-4
            around = turn(y=n * 137 + t * 1100)
            s.points += [around @ (0, y, 0.09 + 0.42 * max(y, 0) ** 1.6) for y in (t - half, t + half)]
        back = len(s.points) - first
        s.points += s.points[first:]
        for a in range(first, first + 2 * steps, 2):
            s.face((a, a + 2, a + 3, a + 1), ("white", "concrete", "chalk")[n % 3])
            s.face(tuple(back + i for i in (a + 1, a + 3, a + 2, a)), "steel")
    return s


def Mine():
    s = lathe([(0.45, 0, "slate"), (0.45, 0.1, "steel"), (0.3, 0.2)], 10, "steel")
    return s.add(crystal(0.6, 0.14), at=(0, 0.15, 0)).add(ring_of(crystal(0.35, 0.07), 6, 0.3, 35), at=(0, 0.1, 0))


def Crater():
    """Four metres across."""
    s = lathe([(1.5, 0.03), (0.01, 0.035)], 11, "ink", crease=0, caps=(False, False))
    s.add(ring_of(lambda n: blob((0.55, 0.3, 0.4), color="slate*1.5", seed=n, rough=0.25, fine=False), 11, 1.6, -25))
    return s.add(cracks(9, 4, 0.35, "ink"))


def HellRing():
    """One metre across."""
    s = torus(0.5, 0.035, "ink").add(torus(0.45, 0.015, material="GlowFire"), at=(0, 0.02, 0))
    return s.add(ring_of(lambda n: horn((0, 0, 0), (0, 0.16 + 0.12 * (n % 2), 0), 0.045, "ink"), 12, 0.52, 12))


def Runes():
    """A summoning circle, one metre across."""
    s = Shape()
    for radius, width in ((0.5, 0.02), (0.42, 0.008)):
        s.add(lathe([(radius, 0), (radius - width, 0)], 32, "white", crease=0, caps=(False, False)))
    corners = [turn(y=n * 60) @ (0, 0, 0.42) for n in range(6)]
    for n in range(6):
        s.add(ribbon([corners[n], corners[(n + 2) % 6]], (0.01, 0.01), "white"))
    return s.add(ring_of(ribbon([(0, 0, -0.02), (0, 0, 0), (0, 0, 0.02)], (0.002, 0.03, 0.002), "white"), 18, 0.452))


def TentacleSegment():
    profile = [(0.045, 0, "slate"), (0.07, 0.05, "steel"), (0.07, 0.15, "slate"), (0.045, 0.2, "ink"), (0.04, 0.27)]
    return Shape().add(lathe(profile, 8, "steel"), rotate=FORWARD)


def TentacleClaw():
    finger = beam((0, 0.08, 0), (0, 0.2, 0.1), 0.028, 5, "steel").add(
        horn((0, 0.2, 0.1), (0, 0.4, 0.02), 0.03, "concrete")
    )
    s = lathe([(0.05, 0), (0.09, 0.05), (0.09, 0.12)], 8, "slate").add(ring_of(finger, 3, 0.06))
    return Shape().add(s.add(ball(0.05, (0, 0.13, 0), material="GlowFire")), rotate=FORWARD)


def Backpack():
    """Its origin touches the wearer's back."""
    s = box((0.3, 0.38, 0.12), (0, -0.19, -0.06), "slate", bevel=0.025).add(
        ball(0.06, (0, 0, -0.12), material="GlowFire")
    )
    for x in (-0.11, 0.11):
        for y in (-0.12, 0.12):
            s.add(beam((x, y, -0.08), (x * 1.2, y, -0.17), 0.05, 8, "steel"))
    return s


def RobotArm():
    s = ball(0.12, color="slate").add(beam((0, 0, 0), (0, 0, 1), 0.05, 8, "steel"))
    return s.add(box((0.2, 0.62, 0.2), (0, 0.12, 0), "amber", (0.8, 0.8), bevel=0.03), rotate=FORWARD)


def RobotFist():
    s = ball(0.11, color="slate").add(box((0.34, 0.24, 0.28), (0, -0.12, 0.2), "amber", bevel=0.04))
    for x in (-0.125, -0.042, 0.042, 0.125):
        s.add(box((0.075, 0.25, 0.13), (x, -0.135, 0.38), "steel", bevel=0.02))
    return s.add(box((0.2, 0.08, 0.1), (0.06, -0.2, 0.28), "steel", bevel=0.02))


def Meteor():
    """Dark crust over a glowing core, one metre across."""
    s = ball(0.44, material="GlowFire")
    for n in range(20):
        way = turn(y=n * 137.5) @ turn(x=math.degrees(math.acos(1 - (n + 0.5) / 10)))
        s.add(
            blob((0.19, 0.12, 0.19), color="bark*0.45", seed=n, rough=0.2, fine=False),
            at=way @ (0, 0.41, 0),
            rotate=way,
        )
    return s


def Skull():
    s = Shape().add(ball(0.3, color="cream"), at=(0, 0.08, 0), scale=(1, 0.95, 1.1))
    s.add(box((0.3, 0.2, 0.26), (0, -0.22, 0.14), "cream", (1.45, 1.2), bevel=0.03))
    s.add(box((0.28, 0.07, 0.28), (0, -0.38, 0.12), "cream*0.85", bevel=0.02))
    s.add(prism([(-0.04, -0.1), (0.04, -0.1), (0, 0)], 0.04, "ink"), at=(0, 0, 0.305))
    for side in (-1, 1):
        s.add(ball(0.095, (side * 0.12, 0.05, 0.235), "ink")).add(
            ball(0.05, (side * 0.125, 0.05, 0.3), material="GlowFire")
        )
        s.add(horn((side * 0.2, 0.24, 0), (side * 0.42, 0.52, 0.1), 0.08, "bark"))
    for x in np.linspace(-0.1, 0.1, 5):
        s.add(box((0.038, 0.06, 0.03), (x, -0.275, 0.255), "white"))
    return s


def Axe():
    """Held at its origin; the handle runs along y and the edges along z."""
    s = beam((0, -0.25, 0), (0, 0.62, 0), 0.028, 6, "wood").add(beam((0, -0.18, 0), (0, 0.1, 0), 0.034, 6, "ink"))
    s.add(box((0.08, 0.2, 0.1), (0, 0.38, 0), "slate", bevel=0.015))
    for side in (1, -1):
        s.add(
            blade(
                [(side * z, y) for z, y in ((0.03, 0.42), (0.28, 0.27), (0.34, 0.48), (0.28, 0.69), (0.03, 0.54))],
                0.035,
                "concrete",
            )
        )
        for ends in ((0.27, 0.24), (0.69, 0.72)):
            edge = [(side * z, y) for z, y in ((0.28, ends[0]), (0.31, ends[1]), (0.39, 0.48), (0.33, 0.48))]
            s.add(blade(edge, 0.02, "white", "GlowIce"))
    return s


def Puppet():
    s = Shape().add(ball(0.07, color="sand"), scale=(1, 1.4, 0.7)).add(ball(0.07, (0, 0.15, 0), "sand"))
    for side in (-1, 1):
        s.add(beam((side * 0.04, 0.05, 0), (side * 0.15, 0.07, 0), 0.025, 6, "sand"))
        s.add(beam((side * 0.03, -0.06, 0), (side * 0.06, -0.19, 0), 0.028, 6, "sand"))
        for face in (-1, 1):
            s.add(ball(0.018, (side * 0.03, 0.16, face * 0.058), "ink", sides=6, rings=4))
    return s.add(Shape().add(ball(0.028, color="red"), at=(0.01, 0.03, 0), scale=(1, 1, 2.1)))


def Fish():
    s = hull(
        [(-0.3, 0.01, 0.03, 0), (-0.1, 0.06, 0.12, 0), (0.12, 0.07, 0.14, 0), (0.3, 0.01, 0.03, 0)], "coral", "cream"
    )
    s.add(blade([(-0.25, 0), (-0.48, 0.16), (-0.48, -0.16)], 0.02, "amber")).add(
        blade([(0.1, 0.1), (-0.1, 0.24), (-0.15, 0.08)], 0.02, "amber")
    )
    return s.add(Shape().add(ball(0.022, color="ink"), at=(0, 0.03, 0.19), scale=(2.8, 1, 1)))


def SerpentHead():
    s = hull([(-0.6, 0.3, 0.3, 0), (-0.1, 0.5, 0.36, 0.08), (0.45, 0.36, 0.2, 0.2), (0.9, 0.14, 0.08, 0.3)], "blue*1.5")
    s.add(hull([(-0.2, 0.35, 0.14, -0.15), (0.7, 0.12, 0.05, -0.4)], "blue*1.5"))
    for side in (-1, 1):
        s.add(horn((side * 0.14, 0.22, 0.7), (side * 0.14, -0.12, 0.76), 0.05, "white"))
        s.add(horn((side * 0.3, 0.25, -0.1), (side * 0.6, 0.7, -0.9), 0.14, "sky"))
        s.add(ball(0.1, (side * 0.32, 0.32, 0.3), material="GlowIce"))
    return s


def HookHead():
    prong = beam((0, 0.3, 0), (0, 0.24, 0.16), 0.025, 5, "steel").add(
        horn((0, 0.24, 0.16), (0, 0.04, 0.2), 0.028, "concrete")
    )
    return Shape().add(beam((0, -0.1, 0), (0, 0.32, 0), 0.035, 6, "slate").add(ring_of(prong, 3, 0)), rotate=FORWARD)


def Cloud():
    """About one metre across."""
    s = blob((0.3, 0.12, 0.3), color="slate*0.8", seed=3)
    return s.add(
        ring_of(lambda n: blob((0.2, 0.08 + 0.02 * (n % 3), 0.2), color=("slate", "slate*0.6")[n % 2], seed=n), 7, 0.3)
    )


def WormHole():
    """One metre across: a black pit with a rim and spiral arms. It is scaled flat, so its layers lie far apart."""
    s = lathe([(0.5, 30), (0.001, 30)], 28, "ink*0.05", material="Void", crease=0, caps=(False, False))
    s.add(lathe([(0.55, 45), (0.485, 45)], 28, material="GlowMagic", crease=0, caps=(False, False)))
    return s.add(spiral(5, 0.05, 0.66, 0.035, "white", "GlowMagic", 60))


MESHES = {
    "Sphere": lambda: ball(0.5, sides=20, rings=12),
    "Disc": lambda: lathe([(0.5, 0), (1e-4, 0)], 32, "white", crease=0, caps=(False, False)),
    "Ring": lambda: torus(0.5, 0.02, sides=32),
    "Column": lambda: lathe([(0.5, 0), (0.5, 0.4, FADING), (0.5, 1)], 20, "white", crease=80, caps=(False, False)),
    "Cone": lambda: lathe([(0.5, 0), (0.001, 1)], 16, "white", crease=60),
    "Cube": lambda: box((1, 1, 1), (0, -0.5, 0), "white", bevel=0.06),
    "Spike": lambda: crystal(1, 0.2, "slate*1.6", "World"),
    "IceSpike": lambda: crystal(1, 0.16, root=1.8),
    "IceBall": lambda: blob((0.36,) * 3, color="white", rough=0.06).add(spiked(0.3, crystal(0.32, 0.09))),
    "Rock1": lambda: rock(1),
    "Rock2": lambda: rock(2, "slate*2.2"),
    "Rock3": lambda: rock(3, "bark"),
    "Boulder": lambda: blob((0.52, 0.48, 0.5), color="sand*0.55", seed=5, rough=0.13),
    "LavaCracks": lambda: cracks(11, 0.5, 0.05, "white", "GlowFire", 0.008, 4),
    "Spiral": lambda: spiral(4, 0.16, 0.5, 0.05, "white", wind=260),
    "PortalRing": lambda: Shape().add(torus(0.5, 0.028, sides=32), rotate=FORWARD),
    "PortalDisc": lambda: Shape().add(MESHES["Disc"](), rotate=FORWARD),
    "Pin": lambda: horn((0, 0, -0.08), (0, 0, 0.26), 0.012, "concrete").add(
        ball(0.028, (0, 0, -0.09), material="GlowMagic")
    ),
    "SerpentBody": lambda: hull(
        [
            (z, r, r, 0)
            for z in np.linspace(0, 1, 33)
            for r in [0.02 + 0.48 * math.sin(math.pi * z**1.7) ** 0.6 if 0 < z < 1 else 0.02]
        ],
        "white",
    ),
} | {
    make.__name__: make
    for make in (Funnel, Mine, Crater, HellRing, Runes, TentacleSegment, TentacleClaw, Backpack, RobotArm, RobotFist)
    + (Gusts, Meteor, Skull, Axe, Puppet, Fish, SerpentHead, HookHead, Cloud, WormHole)
}


def main(folder):
    glb = Glb()
    for name, make in MESHES.items():
        glb.node(name, shape=make())
    glb.save(f"{folder}/powers.glb")


if __name__ == "__main__":
    main(sys.argv[1])
