"""What people wear over their skin, each named node at home on one bone; and what the cold makes of them."""
import math
import sys

import numpy as np

from figures import TRUNK, ring_point
from glb import Glb
from shapes import Shape, box, lathe, sheet, turn
from skeleton import PLACE


def around(y, degrees, lift):
    """A point off the trunk, as far as cloth and muscles need."""
    heights, *sizes = zip(*((y, a, f, b, z) for y, a, f, b, z in TRUNK))
    a, f, b, z = (float(np.interp(y, heights, size)) for size in sizes)
    return ring_point(degrees, y, a + lift, f + lift, b + lift, z)


def Vest():
    s = Shape()
    for middle, way in ((0, 1), (180, -1)):
        for top, low, width, color in ((1.295, 1.13, 74, 'slate'), (1.435, 1.285, 40, 'slate*0.85')):
            rows = [
                [
                    around(y, middle + d * width / 74, 0.030 if color == 'slate' else 0.034)
                    for d in (-74, -50, -25, 0, 25, 50, 74)
                ]
                for y in np.linspace(low, top, 4)
            ]
            s.add(sheet(rows, color, (0, 0, way), thick=0.03, crease=40))
        rows = [[around(y, middle + d, 0.038) for d in (-74, -50, -25, 0, 25, 50, 74)] for y in (1.135, 1.165)]
        s.add(sheet(rows, 'ink', (0, 0, way), thick=0.03))
    for side in (1, -1):
        for y in (1.165, 1.245):  # straps under the arms
            rows = [[around(y + up, side * d, 0.024) for d in (70, 82, 98, 110)] for up in (-0.018, 0.018)]
            s.add(sheet(rows, 'ink', (side, 0, 0), thick=0.012))
        over = [(1.415, 0.118), (1.455, 0.085), (1.492, 0.03), (1.498, -0.02), (1.482, -0.075), (1.43, -0.125)]
        rows = [[(side * x, y - 0.22 * (x - 0.075), z) for x in (0.055, 0.115)] for y, z in over]
        s.add(sheet(rows, 'ink', (0, 1, 0), thick=0.014))
        s.add(box((0.05, 0.028, 0.012), (side * 0.083, 1.385, 0.128), 'amber'))
    for x in (-0.085, 0, 0.085):
        z = around(1.20, math.degrees(math.atan2(x, 0.13)), 0.034)[2]
        s.add(box((0.068, 0.085, 0.034), (x, 1.155, z + 0.008), 'slate*0.7', bevel=0.008)).add(
            box((0.07, 0.026, 0.038), (x, 1.216, z + 0.008), 'ink')
        )
    return s, PLACE['UpperChest']


def IceCrystal():
    """Big enough for a standing person, who is seen through it."""

    def shard(height, radius, sides=6, phase=0.5):
        return lathe(
            [(radius * 0.82, 0), (radius, height * 0.35), (radius * 0.92, height * 0.72), (0.02, height)],
            sides,
            'sky',
            material='Glass',
            crease=0,
            phase=phase,
        )

    s = shard(2.25, 0.58)
    for n, (height, radius, lean) in enumerate(
        ((1.15, 0.24, 24), (0.8, 0.2, 34), (1.3, 0.22, 18), (0.7, 0.18, 38), (0.95, 0.2, 28))
    ):
        angle = n * 72 + 20
        out = turn(y=angle) @ (0, 0, 0.42)
        s.add(shard(height, radius, 5), at=out, rotate=turn(y=angle) @ turn(x=lean))
    return s, np.zeros(3)


def Phone():
    """Lies in a right hand: fingers to -x, thumb to +z, the palm above it."""
    s = box((0.074, 0.011, 0.152), (-0.075, -0.043, 0.005), 'ink', bevel=0.003)
    return s.add(box((0.066, 0.001, 0.138), (-0.075, -0.044, 0.005), 'sky')).add(
        box((0.016, 0.002, 0.016), (-0.058, -0.032, 0.065), 'slate')
    ), np.zeros(3)


def main(folder):
    glb = Glb()
    for make in Vest, IceCrystal, Phone:
        shape, home = make()
        shape.points = [p - home for p in shape.points]
        glb.node(make.__name__, shape=shape)
        print(f'{make.__name__}: {shape.triangles()} triangles')
    glb.save(f'{folder}/gear.glb')


OUTPUT = 'meshes'

if __name__ == '__main__':
    main(sys.argv[1])
