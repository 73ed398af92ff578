"""The meshes of shots and of what they leave. All fly along +z, with their origin near the tip."""

import sys

from glb import Glb
from shapes import Shape, beam, blob, box, lathe, prism, turn

OUTPUT = 'meshes'


def along_z(profile, sides=8):
    """A turned body; the profile is (radius, z, colour of the band that follows). The first colour is that of both ends."""
    return Shape().add(lathe(profile, sides, profile[0][2]), rotate=turn(x=90))


def with_fins(shape, z, length, reach, color, count=4):
    fin = Shape().add(
        prism([(0, 0), (reach, -length * 0.25), (reach, length * 0.3), (0, length)], 0.008, color), rotate=turn(x=90)
    )
    for n in range(count):
        shape.add(fin, at=(0, 0, z), rotate=turn(z=45 + n * 360 / count))
    return shape


def rocket():
    body = [
        (0.035, -0.6, "slate"),
        (0.035, -0.28, "moss"),
        (0.075, -0.2, "moss"),
        (0.075, -0.1, "amber"),
        (0.06, -0.06, "moss"),
        (0.008, 0.12),
    ]
    return with_fins(along_z(body), -0.58, 0.18, 0.12, "slate")


def missile():
    body = [(0.04, -0.7, "ink"), (0.055, -0.65, "white"), (0.055, -0.1, "red"), (0.04, 0.02, "red"), (0.005, 0.12)]
    return with_fins(along_z(body), -0.66, 0.2, 0.16, "red")


def arrow(length, shaft, feathers):
    body = [(0.011, -length, shaft), (0.011, -0.02, "steel"), (0.032, -0.02, "steel"), (0.002, 0.1)]
    return with_fins(along_z(body, 5), -length + 0.02, 0.16, 0.055, feathers, 3)


def can(color, band):
    return along_z(
        [(0.05, -0.12, "slate"), (0.055, -0.08, color), (0.055, 0, band), (0.055, 0.03, color), (0.025, 0.09)]
    )


def balloon():
    """Half of its full size; white, so that it can be tinted."""
    profile = [
        (0.02, -0.19),
        (0.008, -0.17),
        (0.07, -0.11),
        (0.125, -0.02),
        (0.135, 0.05),
        (0.105, 0.12),
        (0.05, 0.16),
        (0.002, 0.17),
    ]
    return lathe(profile, 12, "white", crease=70)


def frog_body():
    s = blob((0.14, 0.1, 0.18), (0, 0.13, 0), "leaf", rough=0.02).add(
        blob((0.115, 0.07, 0.1), (0, 0.19, 0.12), "leaf", rough=0.02)
    )
    s.add(blob((0.1, 0.06, 0.11), (0, 0.125, 0.1), "cream", rough=0))
    for side in (1, -1):
        s.add(blob((0.042,) * 3, (side * 0.065, 0.265, 0.13), "amber", rough=0, fine=False))
        s.add(blob((0.02,) * 3, (side * 0.07, 0.27, 0.165), "ink", rough=0, fine=False))
        s.add(beam((side * 0.09, 0.12, 0.1), (side * 0.12, 0, 0.16), 0.022, 5, "moss"))
    return s


def frog_legs():
    """About the hips."""
    s = Shape()
    for side in (1, -1):
        s.add(blob((0.05, 0.06, 0.11), (side * 0.15, -0.02, 0.03), "moss", rough=0, fine=False))
        s.add(box((0.07, 0.02, 0.16), (side * 0.18, -0.1, 0.07), "leaf"))
    return s


def pig():
    s = blob((0.15, 0.14, 0.21), color="skin_c", rough=0.02).add(along_z([(0.06, 0.18, "lip"), (0.06, 0.26, "lip")]))
    for side in (1, -1):
        s.add(beam((side * 0.07, 0.1, 0.1), (side * 0.11, 0.2, 0.13), 0.04, 4, "lip", end=0.005))
        s.add(blob((0.016,) * 3, (side * 0.065, 0.06, 0.18), "ink", fine=False))
        for z in (0.09, -0.1):
            s.add(beam((side * 0.07, -0.08, z), (side * 0.08, -0.19, z * 1.4), 0.03, 5, "skin_a"))
    return s


MESHES = {
    "Rocket": rocket,
    "Missile": missile,
    "Arrow": lambda: arrow(0.85, "wood", "red"),
    "Bolt": lambda: arrow(0.6, "ink", "amber"),
    "Canister": lambda: can("steel", "leaf"),
    "Shell": lambda: can("moss", "amber"),
    "Balloon": balloon,
    "FrogBody": frog_body,
    "FrogLegs": frog_legs,
    "Pig": pig,
    "Stump": lambda: blob((0.06, 0.045, 0.06), color="red*0.6", rough=0.25, fine=False).add(
        beam((0, 0, 0), (0, 0.08, -0.01), 0.014, 5, "cream")
    ),
}


def main(folder):
    glb = Glb()
    for name, make in MESHES.items():
        glb.node(name, shape=make())
    glb.save(f"{folder}/shots.glb")


if __name__ == "__main__":
    main(sys.argv[1])
