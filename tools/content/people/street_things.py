"""What people on the pavements hold, stand at and leave on the ground, and the birds that they feed."""
import math
import sys

import numpy as np

from glb import Glb
from shapes import Shape, beam, lathe, prism, turn
from shapes import box as standing_box
from skeleton import PLACE

OUTPUT = 'meshes'
GRIP = (-0.085, -0.03)  # in a right hand: fingers to -x, thumb to +z, the palm above it


def box(size, at, *args, **more):
    """A box around `at`."""
    return standing_box(size, (at[0], at[1] - size[1] / 2, at[2]), *args, **more)


def oval(width, height, x=0.0, y=0.0, sides=12):
    return [
        (x + width / 2 * math.cos(2 * math.pi * i / sides), y + height / 2 * math.sin(2 * math.pi * i / sides))
        for i in range(sides)
    ]


def Guitar():
    """Before the belly, its neck up to the left hand. In the figure's frame, on the chest."""
    s = Shape()
    s.add(prism(oval(0.36, 0.30), 0.09, 'terracotta', crease=30))
    s.add(prism(oval(0.27, 0.24, 0.17), 0.088, 'terracotta', crease=30))
    s.add(prism(oval(0.10, 0.10, 0.09), 0.094, 'ink'))
    s.add(box((0.40, 0.045, 0.03), (0.44, 0, 0.03), 'bark'))
    s.add(box((0.11, 0.065, 0.022), (0.68, 0, 0.025), 'wood'))
    s.add(box((0.02, 0.09, 0.012), (-0.09, 0, 0.05), 'ink'))
    body = Shape().add(s, at=(-0.10, 1.05, 0.235), rotate=turn(z=18) @ turn(y=8))
    return body, PLACE['UpperChest']


def Broom():
    s = beam((*GRIP, -0.86), (*GRIP, 0.62), 0.013, 6, 'wood')
    s.add(box((0.34, 0.07, 0.05), (*GRIP, -0.86), 'wood', bevel=0.008))
    return s.add(box((0.33, 0.06, 0.11), (*GRIP, -0.93), 'amber*0.8', taper=(1.08, 1.3))), np.zeros(3)


def FishingRod():
    s = beam((*GRIP, -0.28), (*GRIP, 0.18), 0.016, 6, 'bark')
    s.add(beam((*GRIP, 0.18), (GRIP[0], GRIP[1], 2.5), 0.009, 5, 'slate', end=0.003))
    return s.add(lathe([(0.03, -0.02), (0.03, 0.02)], 8, 'steel', at=(GRIP[0], GRIP[1] - 0.04, 0.1))), np.zeros(3)


def umbrella(color, other):
    """Its handle stands upright in a fist before the chest."""

    def make():
        s = beam((*GRIP, -0.1), (*GRIP, 0.92), 0.010, 5, 'ink')
        for rows, shade in (([(0.56, 0), (0.40, 0.13)], color), ([(0.40, 0.13), (0.02, 0.22)], other)):
            for inwards in (0, 0.012):  # seen from below too
                canopy = lathe([(r, y - inwards) for r, y in rows], 8, shade, caps=(False, False), crease=20)
                if inwards:
                    canopy.faces = [(tuple(reversed(f[0])), *f[1:]) for f in canopy.faces]
                s.add(canopy, at=(*GRIP, 0.72), rotate=turn(x=90))
        return s, np.zeros(3)

    return make


UMBRELLAS = {
    'UmbrellaRed': umbrella('red', 'white'),
    'UmbrellaYellow': umbrella('amber', 'amber'),
    'UmbrellaBlue': umbrella('navy', 'sky'),
}


def Brush():
    s = beam((*GRIP, -0.05), (*GRIP, 0.17), 0.006, 5, 'wood')
    return s.add(beam((*GRIP, 0.17), (*GRIP, 0.215), 0.010, 5, 'coral', end=0.003)), np.zeros(3)


def Cloth():
    return box((0.15, 0.02, 0.13), (-0.09, -0.05, 0), 'sky', bevel=0.006), np.zeros(3)


def Notepad():
    """Lies in a left hand: fingers to +x, the palm above it."""
    s = box((0.13, 0.012, 0.19), (0.09, -0.045, 0), 'ink*1.5')
    return s.add(box((0.115, 0.002, 0.17), (0.09, -0.052, 0), 'white')), np.zeros(3)


def Easel():
    """Its picture faces -z, where the painter stands."""
    s = Shape()
    for a, b in (
        ((-0.34, 0, -0.10), (-0.04, 1.75, 0.06)),
        ((0.34, 0, -0.10), (0.04, 1.75, 0.06)),
        ((0, 0, 0.5), (0, 1.6, 0.06)),
    ):
        s.add(beam(a, b, 0.018, 5, 'wood'))
    s.add(box((0.72, 0.03, 0.07), (0, 0.88, -0.07), 'wood'))
    picture = box((0.74, 0.56, 0.025), (0, 0, 0), 'white')
    picture.add(box((0.68, 0.26, 0.004), (0, 0.12, -0.013), 'sky'))
    picture.add(box((0.68, 0.17, 0.004), (0, -0.10, -0.013), 'teal'))
    picture.add(box((0.68, 0.07, 0.004), (0, -0.22, -0.013), 'sand'))
    picture.add(prism(oval(0.10, 0.10, 0.18, 0.15), 0.034, 'amber'))
    picture.add(box((0.10, 0.15, 0.005), (-0.18, 0.03, -0.015), 'coral'))
    return s.add(picture, at=(0, 1.18, -0.045), rotate=turn(x=-6)), np.zeros(3)


def HatWithCoins():
    s = lathe(
        [(0.19, 0), (0.19, 0.012), (0.11, 0.016), (0.105, 0.11), (0.09, 0.11), (0.085, 0.04)], 12, 'ink', crease=40
    )
    for x, z in ((0, 0), (0.04, 0.02), (-0.03, 0.03), (0.01, -0.04), (0.26, 0.05), (-0.22, 0.14)):
        high = 0.05 if math.hypot(x, z) < 0.1 else 0
        s.add(lathe([(0.018, 0), (0.018, 0.006)], 8, 'amber', at=(x, high, z)))
    return s, np.zeros(3)


def Pedestal():
    s = box((0.74, 0.07, 0.74), (0, 0.035, 0), 'slate', bevel=0.01)
    return s.add(box((0.60, 0.24, 0.60), (0, 0.19, 0), 'chalk', bevel=0.01)).add(
        box((0.68, 0.05, 0.68), (0, 0.325, 0), 'amber', bevel=0.01)
    ), np.zeros(3)


def Bucket():
    s = lathe([(0.11, 0), (0.15, 0.27), (0.135, 0.27), (0.12, 0.19)], 10, 'blue', crease=40)
    return s.add(lathe([(0.122, 0.185), (0.122, 0.19)], 10, 'sky')), np.zeros(3)


def MusicBox():
    s = box((0.62, 0.30, 0.20), (0, 0.16, 0), 'coral', bevel=0.02)
    for x in (-0.19, 0.19):
        s.add(
            lathe([(0.11, 0), (0.11, 0.015), (0.05, 0.02)], 12, 'ink', crease=40), at=(x, 0.15, 0.10), rotate=turn(x=90)
        )
    s.add(box((0.12, 0.06, 0.01), (0, 0.22, 0.105), 'sky'))
    return s.add(beam((-0.2, 0.38, 0), (0.2, 0.38, 0), 0.014, 5, 'slate')).add(
        beam((-0.2, 0.30, 0), (-0.2, 0.38, 0), 0.012, 5, 'slate')
    ).add(beam((0.2, 0.30, 0), (0.2, 0.38, 0), 0.012, 5, 'slate')), np.zeros(3)


def Mat():
    return box((0.66, 0.012, 1.8), (0, 0.006, 0), 'violet*0.8'), np.zeros(3)


def Pigeon():
    """Its wings are folded; it looks to +z."""
    s = Shape()
    s.add(
        lathe([(0.012, -0.13), (0.045, -0.06), (0.062, 0.01), (0.045, 0.07), (0.02, 0.10)], 7, 'steel', crease=60),
        rotate=turn(x=72),
        at=(0, 0.10, 0),
    )
    s.add(
        lathe([(0.02, 0), (0.026, 0.025), (0.022, 0.05), (0.008, 0.062)], 6, 'teal*0.8', crease=60),
        at=(0, 0.145, 0.085),
    )
    s.add(beam((0, 0.175, 0.105), (0, 0.168, 0.135), 0.007, 4, 'amber', end=0.002))
    s.add(box((0.07, 0.008, 0.09), (0, 0.095, -0.15), 'slate', taper=(0.7, 1)))
    for side in (1, -1):
        wing = box((0.014, 0.05, 0.17), (0, 0, 0), 'slate', taper=(1, 0.7))
        s.add(wing, at=(side * 0.046, 0.115, -0.045), rotate=turn(y=side * 13) @ turn(z=side * 25))
        s.add(beam((side * 0.022, 0, 0.01), (side * 0.022, 0.06, 0), 0.005, 4, 'coral'))
    return s, np.zeros(3)


def main(folder):
    glb = Glb()
    in_hands = Guitar, Broom, FishingRod, Brush, Cloth, Notepad
    for make in *in_hands, Easel, HatWithCoins, Pedestal, Bucket, MusicBox, Mat, Pigeon:
        shape, home = make()
        shape.points = [p - home for p in shape.points]
        glb.node(make.__name__, shape=shape)
    for name, make in UMBRELLAS.items():
        glb.node(name, shape=make()[0])
    glb.save(f'{folder}/street_things.glb')


if __name__ == '__main__':
    main(sys.argv[1])
