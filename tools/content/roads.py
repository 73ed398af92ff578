"""Road pieces on a grid of 10 m: a carriageway of 7 m at height 0 between pavements of 1.5 m that stand 0.12 m higher. Straight pieces run along z."""
import math

import numpy as np

from shapes import Shape

HALF, KERB, HIGH = 3.5, 0.2, 0.12


def tiles(xs, zs, color, y=0.0):
    """A flat floor cut into cells; color(x, z) paints each by its middle, so markings are part of the surface."""
    s = Shape(crease=0)
    s.points = [np.array((x, y, z), float) for z in zs for x in xs]
    for i in range(len(zs) - 1):
        for j in range(len(xs) - 1):
            a = i * len(xs) + j
            s.face((a, a + len(xs), a + len(xs) + 1, a + 1), color((xs[j] + xs[j + 1]) / 2, (zs[i] + zs[i + 1]) / 2))
    return s


def pavement(side, s, zs=(-5, -2.5, 0, 2.5, 5)):
    """Slabs along one side and the kerb stone before them."""
    x0, x1 = HALF + KERB, 5
    strip = tiles([x0, x1], zs, lambda x, z: 'pavement' if int((z + 5) // 2.5) % 2 else 'pavement*1.08', HIGH)
    strip.add(tiles([HALF, x0], [zs[0], zs[-1]], lambda x, z: 'kerb', HIGH))
    face = Shape('kerb*0.8', crease=0)
    face.points = [np.array(p, float) for p in ((HALF, 0, zs[0]), (HALF, 0, zs[-1]), (HALF, HIGH, zs[-1]), (HALF, HIGH, zs[0]))]
    face.face(range(4))
    return s.add(strip.add(face), scale=(side, 1, 1))


def corner(x, z, s):
    """A quarter of a round pavement in a corner of the piece."""
    c = Shape(crease=0)
    steps = [math.radians(a) for a in range(0, 91, 15)]
    rings = ((1.5 - KERB, HIGH), (1.5, HIGH), (1.5, 0))
    c.points = [np.array((0, HIGH, 0.0))] + [np.array((r * math.cos(a), y, r * math.sin(a))) for r, y in rings for a in steps]
    n = len(steps)
    for i in range(n - 1):
        c.face((0, 2 + i, 1 + i), 'pavement')
        for ring, color in ((0, 'kerb'), (1, 'kerb*0.8')):
            a = 1 + ring * n + i
            c.face((a, a + 1, a + n + 1, a + n), color)
    return s.add(c, at=(x * 5, 0, z * 5), scale=(-x, 1, -z))


DASHES = (-5, -3.75, -1.25, 1.25, 3.75, 5)


def RoadStraight():
    s = tiles([-HALF, -0.08, 0.08, HALF], DASHES, lambda x, z: 'white' if abs(x) < 0.08 and 1.25 < abs(z) < 3.75 else 'asphalt')
    return pavement(-1, pavement(1, s))


def RoadZebra():
    """A straight piece with a crossing for people and stop lines."""
    zs = [-5, -3.1, -2.7, -1.5, 1.5, 2.7, 3.1, 5]

    def color(x, z):
        if abs(z) < 1.5:
            return 'white' if round((x + HALF) / 0.5 - 0.5) % 2 else 'asphalt'
        return 'white' if 2.7 < abs(z) < 3.1 and x * z > 0 else 'asphalt'

    return pavement(-1, pavement(1, tiles([-HALF + 0.5 * i for i in range(15)], zs, color)))


def RoadCrossing():
    s = tiles([-5, 5], [-5, 5], lambda x, z: 'asphalt')
    for x in (-1, 1):
        for z in (-1, 1):
            corner(x, z, s)
    return s


def RoadTee():
    """A side road joins from +x."""
    s = tiles([-HALF, -0.08, 0.08, 5], DASHES, lambda x, z: 'white' if abs(x) < 0.08 and abs(z) > 3.75 else 'asphalt')
    return corner(1, -1, corner(1, 1, pavement(-1, s)))


def RoadCorner():
    """Joins the sides -z and +x."""
    s = Shape(crease=0)
    steps = [math.radians(a) for a in range(0, 91, 9)]
    rings = [(1.5, 0, 'asphalt'), (4.92, 0, 'white'), (5.08, 0, 'asphalt'), (8.5, 0, 'kerb*0.8'), (8.5, HIGH, 'kerb'), (8.7, HIGH, 'pavement'), (None, HIGH, None)]
    for r, y, _ in rings:
        for a in steps:
            reach = r or 10 / max(math.cos(a), math.sin(a))
            s.points.append(np.array((5 - reach * math.cos(a), y, -5 + reach * math.sin(a))))
    n = len(steps)
    for ring, (_, _, color) in enumerate(rings[:-1]):
        for i in range(n - 1):
            a = ring * n + i
            s.face((a, a + n, a + n + 1, a + 1), 'asphalt' if color == 'white' and i % 5 in (0, 4) else color)
    return corner(1, -1, s)


def Pavement():
    """A paved square without a road, at the pavements' height."""
    grid = [-5, -2.5, 0, 2.5, 5]
    return tiles(grid, grid, lambda x, z: 'pavement' if (int((x + 5) // 2.5) + int((z + 5) // 2.5)) % 2 else 'pavement*1.08', HIGH)


def Lawn():
    grid = [-5, -1.5, 2, 5]
    return tiles(grid, grid, lambda x, z: 'leaf*0.66' if (int(x + 9) + int(z + 9)) % 2 else 'leaf*0.7', HIGH)


ROADS = [RoadStraight, RoadZebra, RoadCrossing, RoadTee, RoadCorner, Pavement, Lawn]
