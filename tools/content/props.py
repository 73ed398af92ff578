"""Street props, houses and road pieces: one named node each, standing on the ground with its front to +z."""
import functools
import json
import math
import sys

import numpy as np

from glb import Glb
import houses
from houses import CANOPIES, HOUSES
from roads import Lawn, Pavement
from shapes import Shape, beam, blob, box, lathe, prism, turn

SIGNAL_HEIGHT = 2.57  # of a traffic light's lowest lamp

PROPS = {}  # name: (maker, facts); mass in kilograms, 0 stands fixed


def prop(mass=0, sight='Fades', **facts):
    """sight: what it does to a camera's view, see docs/cameras.md; facts: box = (centre, size) where the shape's own box
    would be in the way, mesh = collide with the triangles."""

    def keep(make):
        PROPS[make.__name__] = (make, dict(mass=mass, sight=sight, **facts))
        return make

    return keep


@prop(60)
def Bench():
    s = Shape()
    for z, y in ((0.16, 0.44), (0.03, 0.45), (-0.10, 0.44)):
        s.add(box((1.8, 0.045, 0.11), (0, y, z), 'wood'))
    for y, z in ((0.58, -0.205), (0.73, -0.24), (0.88, -0.275)):
        s.add(box((1.8, 0.11, 0.04), (0, y - 0.055, z), 'wood'))
    for x in (-0.72, 0.72):
        s.add(box((0.07, 0.44, 0.07), (x, 0, 0.16), 'ink')).add(box((0.07, 0.05, 0.36), (x, 0.40, 0.03), 'ink'))
        s.add(beam((x, 0, -0.13), (x, 0.92, -0.31), 0.045, 4, 'ink', crease=0))
        s.add(box((0.08, 0.05, 0.34), (x, 0.64, 0.02), 'ink')).add(box((0.06, 0.2, 0.06), (x, 0.44, 0.16), 'ink'))
    return s


@prop(box=((0, 2.5, 0), (0.3, 5, 0.3)))
def StreetLamp():
    s = lathe([(0.17, 0), (0.17, 0.12), (0.11, 0.2), (0.10, 0.9), (0.065, 1.0), (0.05, 4.6)], 8, 'slate')
    path = [(0, 4.55, 0), (0, 4.95, 0.15), (0, 5.15, 0.5), (0, 5.18, 1.0)]
    for a, b in zip(path, path[1:]):
        s.add(beam(a, b, 0.045, 6, 'slate'))
    s.add(box((0.26, 0.10, 0.62), (0, 5.13, 1.2), 'slate', (0.7, 0.8)))
    return s.add(box((0.20, 0.04, 0.48), (0, 5.09, 1.2), material='LampWhite'))


@prop(14)
def Bin():
    s = lathe([(0.21, 0), (0.25, 0.05), (0.27, 0.78), (0.29, 0.78), (0.29, 0.84)], 12, 'moss')
    s.add(lathe([(0.26, 0.84), (0.26, 0.98)], 12, 'ink')).add(
        lathe([(0.31, 0.98), (0.28, 1.06), (0.10, 1.12)], 12, 'moss')
    )
    return s.add(lathe([(0.272, 0.5), (0.274, 0.6)], 12, 'cream', caps=(False, False)))


@prop(90)
def Hydrant():
    s = lathe(
        [
            (0.19, 0),
            (0.19, 0.06),
            (0.13, 0.07),
            (0.12, 0.55),
            (0.16, 0.56),
            (0.16, 0.62),
            (0.12, 0.72),
            (0.05, 0.78),
            (0.04, 0.84),
        ],
        8,
        'red',
    )
    s.add(beam((-0.22, 0.42, 0), (0.22, 0.42, 0), 0.06, 6, 'cream')).add(
        beam((0, 0.40, 0), (0, 0.40, 0.20), 0.075, 6, 'cream')
    )
    return s


@prop(box=((0, 1.7, 0), (0.3, 3.4, 0.3)))
def TrafficLight():
    s = lathe([(0.15, 0), (0.15, 0.1), (0.07, 0.2), (0.06, 3.3)], 8, 'slate')
    s.add(box((0.34, 0.98, 0.26), (0, 2.42, 0.18), 'ink', bevel=0.04))
    for n, color in enumerate(('moss*0.12', 'amber*0.1', 'red*0.1')):
        y = SIGNAL_HEIGHT + 0.28 * n
        s.add(beam((0, y, 0.30), (0, y, 0.33), 0.095, 8, color, crease=0))
        s.add(box((0.24, 0.03, 0.13), (0, y + 0.105, 0.37), 'ink'))
    s.add(box((0.22, 0.36, 0.16), (0.18, 1.35, 0), 'ink', bevel=0.03)).add(
        box((0.10, 0.10, 0.02), (0.18, 1.45, 0.08), 'amber')
    )
    return s


def signals():
    """The lit lamps of a traffic light, from below."""
    for n, name in enumerate(('Green', 'Amber', 'Red')):
        y = SIGNAL_HEIGHT + 0.28 * n
        yield f'Signal{name}', beam((0, y, 0.30), (0, y, 0.335), 0.1, 8, crease=0, material=f'Lamp{name}')


@prop(25)
def RoadSign():
    s = lathe([(0.035, 0), (0.035, 2.55)], 6, 'steel').add(lathe([(0.12, 0), (0.12, 0.05)], 8, 'slate'))
    for n, (r, color) in enumerate(((0.36, 'white'), (0.33, 'red'))):
        s.add(
            prism([(r * math.cos(math.pi * i / 8), r * math.sin(math.pi * i / 8)) for i in range(16)], 0.02, color),
            at=(0, 2.2, 0.05 + 0.02 * n),
        )
    return s.add(box((0.46, 0.12, 0.02), (0, 2.14, 0.09), 'white'))


@prop(box=((0, 1.5, 0), (0.5, 3, 0.5)))
def TreeRound():
    if houses.IS_FAR:
        s = lathe([(0.2, 0), (0.13, 2.4)], 4, 'bark', crease=0, caps=(False, False))
        s.add(blob((1.45, 1.25, 1.4), (0, 3.75, 0), 'leaf', 1, fine=False)).add(
            blob((1.05, 0.9, 1.05), (0.85, 3.05, 0.35), 'leaf*0.85', 2, fine=False)
        )
        return s.add(blob((1, 0.9, 1), (-0.8, 3.1, -0.35), 'leaf*0.9', 3, fine=False))
    s = lathe([(0.24, 0), (0.16, 0.35), (0.12, 2.9)], 7, 'bark', crease=0)
    s.add(beam((0, 1.7, 0), (0.65, 2.7, 0.2), 0.08, 5, 'bark', end=0.05)).add(
        beam((0, 1.5, 0), (-0.6, 2.6, -0.3), 0.08, 5, 'bark', end=0.05)
    )
    s.add(blob((1.35, 1.15, 1.3), (0, 3.7, 0), 'leaf', 1)).add(
        blob((0.95, 0.8, 0.95), (0.85, 3.0, 0.35), 'leaf*0.85', 2)
    )
    return s.add(blob((0.9, 0.8, 0.9), (-0.8, 3.05, -0.35), 'leaf*0.9', 3)).add(
        blob((0.8, 0.7, 0.8), (0.1, 4.55, -0.2), 'leaf*1.12', 4)
    )


@prop(box=((0, 1.5, 0), (0.4, 3, 0.4)))
def TreePine():
    s = lathe([(0.2, 0), (0.14, 1.3)], 7, 'bark', crease=0)
    for n, (r, y, h, color) in enumerate(
        (
            (1.45, 0.9, 1.9, 'moss*0.85'),
            (1.2, 1.9, 1.8, 'moss'),
            (0.9, 2.9, 1.6, 'moss*1.1'),
            (0.6, 3.8, 1.6, 'moss*1.25'),
        )
    ):
        s.add(lathe([(r * 0.55, y + 0.18), (r, y), (0.02, y + h)], 9, color, crease=0, phase=0.3 * n))
    return s


@prop(box=((0, 0.4, 0), (1.2, 0.8, 0.9)))
def Bush():
    s = (
        blob((0.62, 0.55, 0.55), (0, 0.38, 0), 'leaf*0.9', 5)
        .add(blob((0.45, 0.42, 0.45), (0.45, 0.28, 0.1), 'leaf', 6))
        .add(blob((0.42, 0.38, 0.42), (-0.45, 0.26, -0.05), 'leaf*0.8', 7))
    )
    s.points = [np.array((p[0], max(0, p[1]), p[2])) for p in s.points]
    return s


@prop(45)
def Mailbox():
    s = box((0.5, 0.72, 0.46), (0, 0.28, 0), 'blue', bevel=0.03)
    top = prism(
        [(0.23 * math.cos(math.radians(a)), 0.20 * math.sin(math.radians(a))) for a in range(0, 181, 30)],
        0.5,
        'blue',
        crease=40,
    )
    s.add(top, at=(0, 0.99, 0), rotate=turn(y=90)).add(box((0.36, 0.05, 0.03), (0, 0.92, 0.235), 'ink')).add(
        box((0.26, 0.2, 0.02), (0, 0.6, 0.235), 'white')
    )
    for x in (-0.2, 0.2):
        for z in (-0.18, 0.18):
            s.add(box((0.06, 0.3, 0.06), (x, 0, z), 'navy'))
    return s


@prop(18)
def Crate():
    s = box((0.74, 0.74, 0.74), (0, 0.03, 0), 'wood*0.8')
    for x in (-1, 1):
        for z in (-1, 1):
            s.add(box((0.09, 0.80, 0.09), (x * 0.355, 0, z * 0.355), 'wood'))
        for y in (0, 0.71):
            s.add(box((0.62, 0.09, 0.09), (0, y, x * 0.355), 'wood')).add(
                box((0.09, 0.09, 0.62), (x * 0.355, y, 0), 'wood')
            )
    return s


@prop(22)
def Barrel():
    return lathe(
        [
            (0.28, 0),
            (0.30, 0.02),
            (0.30, 0.28),
            (0.315, 0.30),
            (0.30, 0.32),
            (0.30, 0.58),
            (0.315, 0.60),
            (0.30, 0.62),
            (0.30, 0.88),
            (0.28, 0.90),
            (0.27, 0.87),
        ],
        12,
        'teal',
    )


@prop(3)
def Cone():
    return box((0.40, 0.04, 0.40), color='ink').add(
        lathe(
            [
                (0.155, 0.04),
                (0.115, 0.24, 'white'),
                (0.085, 0.40),
                (0.065, 0.50, 'white'),
                (0.045, 0.60),
                (0.025, 0.70),
            ],
            10,
            'coral',
        )
    )


@prop(sight='Ignored')
def Fence():
    """Two metres; sections join end to end along x."""
    s = Shape()
    for x in (-0.98, 0.0):
        s.add(box((0.07, 1.10, 0.07), (x, 0, 0), 'ink')).add(lathe([(0.05, 1.10), (0.02, 1.18)], 4, 'ink'))
    for y in (0.15, 0.92):
        s.add(box((2.0, 0.05, 0.035), (0, y, 0), 'ink'))
    for i in range(12):
        s.add(box((0.025, 0.88, 0.025), (-0.82 + 0.149 * i, 0.10, 0), 'ink')) if abs(-0.82 + 0.149 * i) > 0.06 else None
    return s


@prop(mesh=True)
def PhoneBooth():
    s = (
        box((1.0, 0.10, 1.0), color='ink')
        .add(box((1.04, 0.22, 1.04), (0, 2.28, 0), 'teal', (0.94, 0.94)))
        .add(box((0.92, 0.10, 0.92), (0, 2.50, 0), 'teal', (0.7, 0.7)))
    )
    for x in (-0.45, 0.45):
        for z in (-0.45, 0.45):
            s.add(box((0.09, 2.18, 0.09), (x, 0.10, z), 'teal'))
        s.add(box((0.03, 1.45, 0.82), (x, 0.72, 0), 'sky', material='Glass')).add(
            box((0.06, 0.62, 0.82), (x, 0.10, 0), 'teal')
        )
    s.add(box((0.82, 2.18, 0.06), (0, 0.10, -0.45), 'teal')).add(
        box((0.34, 0.56, 0.14), (0, 1.12, -0.35), 'ink', bevel=0.02)
    )
    s.add(box((0.07, 0.34, 0.07), (-0.10, 1.24, -0.26), 'slate')).add(
        box((0.14, 0.16, 0.02), (0.07, 1.40, -0.275), 'cream')
    )
    return s.add(box((0.70, 0.13, 0.02), (0, 2.33, 0.525), 'cream', material='LampWhite'))


@prop(mesh=True, sight='Ignored')  # one sees through its glass, which holds whoever stands in it
def BusStop():
    s = box((3.6, 0.10, 1.5), (0, 2.42, -0.05), 'blue', (0.98, 0.95))
    for x in (-1.6, 1.6):
        s.add(box((0.08, 2.42, 0.08), (x, 0, -0.6), 'slate')).add(box((0.08, 2.42, 0.08), (x, 0, 0.35), 'slate'))
        s.add(box((0.03, 1.9, 0.87), (x, 0.35, -0.125), 'sky', material='Glass'))
    s.add(box((3.12, 1.9, 0.03), (0, 0.35, -0.6), 'sky', material='Glass')).add(
        box((3.12, 0.06, 0.06), (0, 0.28, -0.6), 'slate')
    )
    s.add(box((2.2, 0.06, 0.36), (-0.3, 0.46, -0.32), 'wood'))
    for x in (-1.2, 0.6):
        s.add(box((0.06, 0.46, 0.3), (x, 0, -0.32), 'slate'))
    s.add(box((0.06, 2.6, 0.06), (2.1, 0, 0.3), 'slate')).add(box((0.06, 0.50, 0.50), (2.1, 2.6, 0.3), 'blue')).add(
        box((0.08, 0.22, 0.34), (2.1, 2.74, 0.3), 'white')
    )
    return s


@prop(box=((0, 0.3, 0), (3.2, 0.6, 3.2)))
def Fountain():
    """A round basin with a bowl in its middle; the water that rises is an effect of its own."""
    s = lathe(
        [(1.72, 0), (1.72, 0.12), (1.6, 0.16), (1.6, 0.5), (1.68, 0.54), (1.68, 0.62), (1.36, 0.62), (1.36, 0.4)],
        16,
        'chalk',
    )
    s.add(lathe([(1.4, 0.44), (0, 0.44)], 16, 'sky'))
    s.add(
        lathe(
            [
                (0.34, 0.4),
                (0.2, 0.55),
                (0.16, 1.05),
                (0.3, 1.15),
                (0.72, 1.38),
                (0.72, 1.46),
                (0.62, 1.46),
                (0.5, 1.36),
            ],
            12,
            'chalk*0.96',
        )
    )
    return s.add(lathe([(0.6, 1.39), (0, 1.39)], 12, 'sky'))


@prop(box=((0, 2.5, 0), (0.4, 5, 0.4)))
def TreePalm():
    s = Shape()
    path = [(0, -0.2, 0), (0.12, 1.6, 0.05), (0.42, 3.3, 0.1), (0.9, 4.9, 0.15)]
    for n, (a, b) in enumerate(zip(path, path[1:])):
        s.add(beam(a, b, 0.19 - 0.03 * n, 7, 'wood*0.85' if n % 2 else 'wood*0.95', end=0.15 - 0.03 * n, crease=0))
    top = np.array(path[-1])
    for n in range(8):
        a, leaf = 2 * math.pi * n / 8 + 0.3, Shape('leaf' if n % 2 else 'leaf*0.86', crease=0)
        way, side = np.array((math.sin(a), 0, math.cos(a))), np.array((math.cos(a), 0, -math.sin(a)))
        for along, up, wide in ((0, 0, 0.08), (0.9, 0.42, 0.34), (1.9, 0.2, 0.3), (2.7, -0.55, 0.05)):
            ridge = top + way * along + np.array((0, up, 0))
            leaf.points += [
                ridge - side * wide - np.array((0, 0.16 * wide, 0)),
                ridge + np.array((0, 0.1 * wide, 0)),
                ridge + side * wide - np.array((0, 0.16 * wide, 0)),
            ]
        for i in range(3):
            for k in range(2):
                f = [3 * i + k, 3 * i + k + 3, 3 * i + k + 4, 3 * i + k + 1]
                leaf.face(f)
                leaf.face(f[::-1], 'moss')
        s.add(leaf)
    return s.add(blob((0.2, 0.2, 0.2), top - (0, 0.1, 0), 'bark', 3))


@prop(box=((0, 0.4, 0), (1.0, 0.8, 1.0)))
def CafeTable():
    """A table under a parasol between two chairs, laid for both."""
    s = lathe([(0.24, 0), (0.22, 0.04), (0.03, 0.06), (0.03, 2.65)], 8, 'steel').add(
        lathe([(0.42, 0.72), (0.42, 0.76)], 10, 'white')
    )
    s.add(lathe([(1.35, 2.25), (1.3, 2.32, 'coral'), (0.05, 2.8)], 8, 'white', crease=0))
    for side in (-1, 1):
        x = side * 0.78
        s.add(lathe([(0.07, 0), (0.12, 0.02), (0, 0.015)], 8, 'sky', at=(side * 0.25, 0.76, 0)))
        s.add(
            lathe(
                [(0.07, 0), (0.08, 0.03, 'moss'), (0.08, 0.045, 'amber'), (0, 0.09)],
                7,
                'bark',
                at=(side * 0.25, 0.775, 0),
            )
        )
        s.add(lathe([(0.03, 0), (0.04, 0.1), (0, 0.08)], 6, 'coral', at=(side * 0.24, 0.76, side * 0.2)))
        s.add(box((0.42, 0.05, 0.42), (x, 0.43, 0), 'teal')).add(
            box((0.05, 0.45, 0.42), (x + side * 0.2, 0.48, 0), 'teal')
        )
        for dx in (-0.17, 0.17):
            for z in (-0.17, 0.17):
                s.add(box((0.035, 0.43, 0.035), (x + dx, 0, z), 'slate'))
    return s


@prop(box=((0, 0.35, 0), (1.6, 0.7, 0.6)))
def Planter():
    s = box((1.6, 0.45, 0.6), color='concrete*0.95', taper=(1.04, 1.1)).add(box((1.5, 0.03, 0.5), (0, 0.44, 0), 'bark'))
    for n, (x, color) in enumerate(((-0.5, 'leaf'), (-0.05, 'leaf*0.85'), (0.45, 'leaf*1.05'))):
        s.add(blob((0.34, 0.26, 0.28), (x, 0.56, 0), color, n + 2, fine=False))
    for n in range(6):
        s.add(
            lathe(
                [(0.0, 0.0), (0.07, 0.05), (0.0, 0.09)],
                5,
                ('coral', 'amber', 'white')[n % 3],
                at=(-0.62 + 0.25 * n, (0.73, 0.73, 0.74, 0.67, 0.73, 0.69)[n], 0.1 * (-1) ** n),
                crease=0,
            )
        )
    return s


@prop(box=((0, 0.65, 0), (1.4, 1.3, 1.2)))
def Pallet():
    """Goods in a yard."""
    s = box((1.4, 0.16, 1.2), color='wood').add(box((1.25, 1.15, 1.05), (0, 0.16, 0), 'sand*0.7', bevel=0.05))
    return s.add(box((1.3, 0.12, 1.1), (0, 0.8, 0), 'slate')).add(box((0.5, 0.3, 1.07), (0.2, 0.3, 0), 'chalk*0.8'))


@prop(box=((0, 0.75, 0), (1.5, 1.5, 1.2)))
def Bale():
    """Hay, rolled up."""
    return Shape().add(lathe([(0.8, -0.6), (0.8, 0.6)], 8, 'amber*0.8', crease=0), (0, 0.75, 0), turn(x=90))


@prop(box=((0, 0.45, 0), (4, 0.9, 0.8)))
def Hedge():
    """Four metres; they stand end to end along x."""
    s = Shape()
    for n in range(4):
        s.add(box((1.0, 0.9 + 0.04 * (n % 2), 0.8), (n - 1.5, 0, 0), ('moss', 'moss*1.1')[n % 2], (1, 0.86)))
    return s


@prop(box=((0, 0.2, 0.1), (0.7, 0.4, 1.9)))
def Lounger():
    """A parasol with a place to lie in the sun."""
    s = box((0.62, 0.06, 1.25), (0, 0.3, 0.35), 'white')
    s.add(Shape().add(box((0.62, 0.06, 0.7), (0, 0, 0), 'white'), at=(0, 0.33, -0.6), rotate=turn(x=6)))
    s.add(box((0.5, 0.025, 1.15), (0, 0.36, 0.35), 'teal'))
    for x in (-0.26, 0.26):
        for z in (-0.2, 0.9):
            s.add(box((0.05, 0.3, 0.05), (x, 0, z), 'wood'))
    s.add(lathe([(0.03, 0), (0.03, 2.5)], 6, 'white', at=(0.75, 0, -0.2)))
    for n in range(8):
        a, b = (2 * math.pi * (n + i) / 8 for i in (0, 1))
        part = Shape(('coral', 'white')[n % 2], crease=0)
        part.points = [
            np.array((0.75, 2.6, -0.2)),
            *(np.array((0.75 + 1.35 * math.sin(t), 2.15, -0.2 + 1.35 * math.cos(t))) for t in (a, b)),
        ]
        part.face((0, 1, 2))
        part.face((2, 1, 0), ('coral*0.8', 'chalk')[n % 2])
        s.add(part)
    return s


def towel(color, stripe):
    """With what belongs to it."""
    s = Shape()
    for n in range(7):
        s.add(box((0.95, 0.09, 0.28), (0, -0.07, 0.28 * (n - 3)), stripe if n % 2 else color))
    s.add(box((0.42, 0.3, 0.2), (0.85, 0, -0.5), stripe, (0.8, 0.6), bevel=0.04))
    s.add(lathe([(0.05, 0), (0.05, 0.2), (0.025, 0.24), (0.025, 0.28)], 7, 'sky', at=(0.75, 0, -0.1)))
    return s.add(blob((0.17, 0.17, 0.17), (-0.95, 0.16, 0.6), color, 1, 0))


for _name, *_colors in ('TowelTeal', 'teal', 'white'), ('TowelCoral', 'coral', 'cream'), ('TowelBlue', 'blue', 'amber'):
    # Who drives over the towel drives over the bag, too.
    _facts = dict(mass=0, sight='Ignored', box=((0, -0.03, 0), (0.95, 0.1, 1.96)))
    PROPS[_name] = (functools.partial(towel, *_colors), _facts)


@prop()
def SandCastle():
    s = box((1.1, 0.2, 1.1), color='sand*0.8', taper=(0.9, 0.9)).add(box((0.5, 0.55, 0.5), color='sand*0.85'))
    for x in -0.42, 0.42:
        for z in -0.42, 0.42:
            s.add(lathe([(0.17, 0), (0.13, 0.45), (0.17, 0.47), (0.17, 0.55)], 8, 'sand*0.85', at=(x, 0, z)))
    s.add(lathe([(0.01, 0), (0.01, 0.5)], 4, 'white', at=(0, 0.5, 0))).add(
        box((0.2, 0.13, 0.01), (0.1, 0.85, 0), 'red')
    )
    return s.add(lathe([(0.1, 0), (0.14, 0.24)], 9, 'amber', at=(0.95, 0, 0.3)))


@prop(box=((0, 1.9, 0), (2.2, 0.2, 2.2)))
def Lifeguard():
    """A hut on stilts above the beach."""
    s = box((2.4, 0.12, 2.4), (0, 1.8, 0), 'wood')
    for x in (-1, 1):
        for z in (-1, 1):
            s.add(beam((x * 1.15, -0.3, z * 1.15), (x * 0.95, 1.8, z * 0.95), 0.07, 4, 'white', crease=0))
    s.add(box((1.7, 1.9, 1.4), (0, 1.92, -0.4), 'coral')).add(box((1.1, 0.7, 0.04), (0, 2.75, 0.31), material='Window'))
    s.add(box((2.3, 0.12, 2.3), (0, 3.82, -0.2), 'white', (0.96, 0.96))).add(
        box((1.5, 0.3, 0.05), (0, 2.2, 0.32), 'white')
    )
    for x in (-0.35, 0.35):
        s.add(beam((x, 0, 2.2), (x, 1.85, 1.15), 0.04, 4, 'white', crease=0))
    for i in range(5):
        s.add(box((0.7, 0.04, 0.12), (0, 0.3 + 0.33 * i, 2.03 - 0.19 * i), 'white'))
    return s


@prop(box=((0, 0.4, 0), (1.7, 1.1, 1.4)), sight='Blocks')
def Rock():
    return blob((1.0, 0.75, 0.85), (0, 0.25, 0), 'steel*0.8', 11, 0.2).add(
        blob((0.55, 0.4, 0.5), (0.85, 0.05, 0.3), 'steel*0.7', 12, 0.2)
    )


@prop()
def Kelp():
    """Grows on the bed of the sea, up to three metres high."""
    s = Shape(crease=0)
    for n in range(7):
        a, h, r = 2.4 * n, 1.6 + 0.25 * (n * 3 % 7), 0.12 * n
        x, z, leaf = r * math.sin(a), r * math.cos(a), Shape(('moss*0.8', 'leaf*0.7', 'teal*0.7')[n % 3], crease=0)
        for i in range(4):
            bend, wide = 0.3 * math.sin(a + 1.7 * i), (0.1, 0.16, 0.12, 0.01)[i]
            leaf.points += [
                np.array((x + bend - wide * math.cos(a), h * i / 3 - 0.1, z + wide * math.sin(a))),
                np.array((x + bend + wide * math.cos(a), h * i / 3 - 0.1, z - wide * math.sin(a))),
            ]
        for i in range(3):
            f = (2 * i, 2 * i + 1, 2 * i + 3, 2 * i + 2)
            leaf.face(f)
            leaf.face(f[::-1])
        s.add(leaf)
    return s


@prop(box=((0, 1.15, 0), (4.2, 2.3, 1.7)))
def Swing():
    """The frame; its seats hang from the bar, 2.3 m up."""
    s = beam((-1.75, 2.3, 0), (1.75, 2.3, 0), 0.05, 6, 'coral')
    for x in (-1, 1):
        for z in (-0.8, 0.8):
            s.add(beam((x * 2.05, 0, z), (x * 1.7, 2.34, 0), 0.05, 6, 'coral'))
        s.add(beam((x * 1.89, 1.05, -0.44), (x * 1.89, 1.05, 0.44), 0.035, 6, 'white'))
    return s


@prop(box=((0, -1.83, 0), (0.52, 0.06, 0.24)))
def SwingSeat():
    """Hangs from its origin."""
    s = box((0.52, 0.035, 0.24), (0, -1.85, 0), 'teal')
    for x in (-0.24, 0.24):
        s.add(beam((x, -1.84, 0), (x, 0, 0), 0.012, 4, 'steel', crease=0))
    return s


@prop(box=((0, 1.2, 0), (1.7, 2.4, 1.5)), sight='Blocks')
def ChangingHut():
    """On the beach, with a curtain for a door."""
    s = box((1.9, 0.14, 1.7), (0, 0, 0), 'wood')
    for n in range(10):  # boards all round, white and teal
        x, color = -0.765 + 0.17 * n, ('white', 'teal')[n % 2]
        s.add(box((0.17, 2.0, 0.06), (x, 0.14, -0.72), color))
        if abs(x) > 0.4:
            s.add(box((0.17, 2.0, 0.06), (x, 0.14, 0.72), color))
    for side in (-1, 1):
        for n in range(8):
            s.add(box((0.06, 2.0, 0.1725), (side * 0.82, 0.14, -0.604 + 0.1725 * n), ('teal', 'white')[n % 2]))
    for n in range(6):  # the curtain hangs in folds
        s.add(
            box((0.135, 1.72, 0.05), (-0.34 + 0.136 * n, 0.24, 0.66 + 0.035 * (n % 2)), ('coral', 'coral*0.88')[n % 2])
        )
    s.add(beam((-0.46, 2.0, 0.72), (0.46, 2.0, 0.72), 0.025, 6, 'ink')).add(
        box((0.86, 0.12, 0.08), (0, 2.02, 0.72), 'white')
    )
    s.add(prism([(-0.86, 2.14), (0.86, 2.14), (0, 2.72)], 1.5, 'white'))
    for side in (-1, 1):
        s.add(
            Shape().add(box((1.2, 0.06, 1.8), (0, 0, 0), 'coral'), at=(side * 0.46, 2.46, 0), rotate=turn(z=-side * 34))
        )
    return s


for _make, ((_, (_width, _height, _depth)), *_) in HOUSES.items():
    PROPS[_make.__name__] = (_make, dict(mass=0, box=((0, _height / 2, 0), (_width, _height, _depth))))
for _make in Pavement, Lawn:
    PROPS[_make.__name__] = (_make, dict(mass=0, mesh=True))


def main(folder):
    glb, lines, total = Glb(), [], 0
    for name, (make, facts) in PROPS.items():
        shape = make().as_house() if make in HOUSES else make()
        total += shape.triangles()
        low, top = shape.bounds()
        centre, size = facts.pop('box', ((low + top) / 2, top - low))
        glb.node(name, shape=shape)
        entry = {'centre': [round(float(x), 3) for x in centre], 'size': [round(float(x), 3) for x in size], **facts}
        lines.append(f'  "{name}": {json.dumps(entry)}')
        print(
            f'{name:14}{shape.triangles():5} triangles  {top[0] - low[0]:.2f} x {top[1] - low[1]:.2f} x {top[2] - low[2]:.2f} m'
        )
    for make, canopy in CANOPIES.items():
        glb.node(make.__name__ + 'Canopy', shape=canopy())
    for name, lamp in signals():
        glb.node(name, shape=lamp)
    glb.save(f'{folder}/props.glb')
    with open(f'{folder}/props.json', 'w') as f:
        f.write('{\n' + ',\n'.join(lines) + '\n}\n')
    print(f'props: {len(PROPS)} with {total} triangles')

    houses.IS_FAR, glb = True, Glb()
    for make in (*HOUSES, TreeRound):
        shape = make()
        if make in CANOPIES:
            shape.add(CANOPIES[make]())
        glb.node(make.__name__, shape=shape)
        print(f'{make.__name__} from afar: {shape.triangles()} triangles')
    glb.save(f'{folder}/props_far.glb')


OUTPUT = 'meshes'

if __name__ == '__main__':
    main(sys.argv[1])
