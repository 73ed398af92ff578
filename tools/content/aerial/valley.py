"""The wingsuit's valley: a river from the launch to the lake, huts beside it, a cable car across, and goats that look up.

The hero glides towards +z, `CLEARANCE` above the valley's floor. Things are larger than life: he passes them quickly."""
import math
from functools import cache

import numpy as np

from shapes import beam, blob, box, lathe, prism, turn
from world.meshes import add_face, new_shape

LAUNCH = (0, 420, 0)  # the hero jumps towards +z
SLOPE = 0.25  # metres that a cruising wingsuit sinks for each metre ahead
CLEARANCE, LOWEST = 75, 40  # metres
FINE, COARSE, INNER = 25, 50, 300  # cells of the ground, and how far to each side they are fine
LAKE = 1420  # z of its middle
SNOW, ROCK = 215, 150  # metres above the floor
TINTS = 'leaf', 'leaf*1.1', 'leaf*0.9', 'moss*1.2'
# x and z of stone needles with a goat on each, beside the courses and a little below them
NEEDLES = ((-84, 165), (92, 250), (-90, 400), (-82, 560), (96, 640), (-94, 760), (-86, 930), (90, 1050))
CABLE, MAST = 620, 14  # z of the cable car, and the height of its masts
BALLOONS = ((-150, 20, 330), (165, 35, 480), (-175, 10, 720), (150, 45, 900), (-140, 60, 1120))  # y above the course


def flight_height(z):
    return LAUNCH[1] - 22 - SLOPE * z


def floor(z):
    return max(flight_height(max(z, 0)) - CLEARANCE, LOWEST)


def river(z):
    """Its middle, and half its width, which grows into the lake."""
    lake = max(0, 1 - ((z - LAKE) / 300) ** 2)
    return 46 * math.sin(z / 118) * (1 - lake), 8 + 2 * math.sin(z / 37) + 130 * math.sqrt(lake)


def smooth(x):
    x = min(max(x, 0.0), 1.0)
    return x * x * (3 - 2 * x)


def rolling(x, z):
    """The ground without the grid: level beside the river, then hills, then walls with peaks."""
    middle, half = river(z)
    away = abs(x - middle) - half
    walls = 260 * math.tanh(max(abs(x) - 110 - max(half - 12, 0), 0) / 300)
    peaks = (
        190
        * smooth((abs(x) - 330) / 260)
        * (0.5 + 0.5 * math.sin(x / 83 + z / 97))
        * (0.6 + 0.4 * math.cos(z / 61 - x / 140))
    )
    hills = math.sin(x / 97 + z / 211) * math.cos(z / 131 - x / 173) + 0.5 * math.sin(x / 41) * math.sin(z / 53)
    return floor(z) + walls + peaks + hills * (6 + walls * 0.22) * smooth((away - 45) / 50)


@cache
def corner(x, z):
    """A corner of the ground. Where fine cells meet coarse ones it lies on their edge."""
    if abs(x) == INNER and z % COARSE:
        return (corner(x, z - FINE) + corner(x, z + FINE)) / 2
    return rolling(x, z)


def ground_height(x, z):
    cell = FINE if abs(x) < INNER else COARSE
    x0, z0 = math.floor(x / cell) * cell, math.floor(z / cell) * cell
    u, v = (x - x0) / cell, (z - z0) / cell
    a, c = corner(x0, z0), corner(x0 + cell, z0 + cell)
    if u > v:
        b = corner(x0 + cell, z0)
        return a + (b - a) * u + (c - b) * v
    d = corner(x0, z0 + cell)
    return a + (c - d) * u + (d - a) * v


def color_of(face):
    """Meadows in patches, rock, and snow on top."""
    x, _, z = np.mean(face, axis=0)
    heights = [point[1] - floor(point[2]) for point in face]
    size = max(abs(face[0][0] - face[2][0]), abs(face[0][2] - face[2][2]))
    patch = math.sin(x / 31 + math.sin(z / 45)) + math.sin(z / 27 - x / 90)
    if min(heights) > SNOW + 30 * patch:
        return 'white' if patch < 0.8 else 'white*0.93'
    if min(heights) > ROCK + 20 * patch or max(heights) - min(heights) > size * 0.75:
        return 'steel*1.15' if patch > 0.3 else 'steel'
    if max(heights) > 60:
        return 'moss*1.1' if patch > 0 else 'moss'
    return 'amber*0.95' if patch > 1.75 else TINTS[int((patch + 2) * 1.4) % 4]


def needle(x, z):
    """A column of rock with grass on its top."""
    top, base = flight_height(z) - 17, ground_height(x, z)
    high = top - base
    rock = lathe(
        [(17, -14), (11, high * 0.35), (8, high * 0.7), (9.5, high - 4, 'leaf'), (7, high)], 7, 'steel*1.1', crease=0
    )
    rock.faces[-1] = (rock.faces[-1][0], 'leaf*1.1', *rock.faces[-1][2:])
    return rock


def valley():
    """What the hero must not touch."""
    shape = new_shape()
    for cell, columns in (
        (FINE, range(-INNER, INNER, FINE)),
        (COARSE, [x for x in range(-1100, 1100, COARSE) if not -INNER <= x < INNER]),
    ):
        for x in columns:
            for z in range(-500, 2100, cell):
                a, b, c, d = [
                    (px, corner(px, pz), pz) for px, pz in ((x, z), (x + cell, z), (x + cell, z + cell), (x, z + cell))
                ]
                for face in (a, b, c), (a, c, d):
                    add_face(shape, face, color_of(face), facing=(0, 1, 0))
    for x, z in NEEDLES:
        shape.add(needle(x, z), (x, ground_height(x, z), z))
    return shape


def strip(shape, more, up, color, material='World'):
    """A band along the river, so much wider to each side."""
    rows = []
    for z in range(-480, 1716, 12):
        middle, half = river(z)
        rows.append([(middle + side * (half + more), floor(z) + up, z) for side in (-1, 1)])
    for near, far in zip(rows, rows[1:]):
        add_face(shape, [near[0], near[1], far[1], far[0]], color, material, facing=(0, 1, 0))


def water():
    shape = new_shape()
    strip(shape, 0, 1.1, (1, 1, 1, 0.35), 'Sea')
    return shape


def hut(dice):
    """12 m long: logs on stone, under a steep roof, with flowers on its balcony."""
    roof = dice.choice(('red', 'brick', 'bark*1.2', 'terracotta'))
    shape = box((9, 2.5, 12), color='concrete').add(
        box((9, 4, 12), (0, 2.5, 0), dice.choice(('wood', 'wood*1.2', 'cream')))
    )
    shape.add(prism([(-4.5, 6.5), (4.5, 6.5), (0, 11)], 12, 'wood*0.9'))
    for side in -1, 1:
        slope = prism([(0, 11.6), (0, 10.9), (side * 6.2, 5.1), (side * 6.2, 5.8)][::-side], 14.5, roof)
        shape.add(slope)
    for z in -6.1, 6.1:
        for x in -2.3, 2.3:
            shape.add(box((1.6, 1.8, 0.2), (x, 3.6, z), 'amber'))
        shape.add(box((7.6, 0.8, 0.9), (0, 2.4, z * 1.06), dice.choice(('coral', 'white', 'violet'))))
    return shape.add(box((1.3, 4, 1.3), (2.2, 8, -3), 'concrete*0.8'))


def church():
    shape = box((11, 9, 18), (0, 0, -5), 'white').add(prism([(-6, 9), (6, 9), (0, 16)], 19, 'slate'), (0, 0, -5))
    shape.add(box((6.5, 22, 6.5), (0, 0, 6), 'white')).add(
        lathe([(5.2, 22), (0.1, 40)], 4, 'coral', (0, 0, 6), crease=0)
    )
    for y in 5, 15:
        shape.add(box((1.8, 3.4, 6.9), (0, y, 6), 'navy'))
    return shape.add(lathe([(1.7, -3.4), (1.7, 3.4)], 8, 'amber', (0, 19.5, 6), crease=0), (0, 0, 0))


def cow():
    """From above, and from afar."""
    shape = box((1.3, 1.3, 3), (0, 1, 0), 'white').add(box((1.34, 0.9, 1.1), (0, 1.45, -0.2), 'bark'))
    return shape.add(box((0.8, 0.8, 1.1), (0, 1.7, 1.9), 'bark')).add(box((1.1, 1, 0.3), (0, 0, 1.1), 'white'))


def boat(color):
    hull = prism([(-2, -5), (2, -5), (2, 2), (0, 6), (-2, 2)], 1.4, 'white')
    shape = new_shape().add(hull, (0, 0.6, 0), turn(x=90))
    return shape.add(beam((0, 0, 0), (0, 12, 0), 0.15, 4, 'bark', crease=0)).add(
        prism([(0.2, 2), (6, 2), (0.2, 11.5)], 0.15, color), (0, 0, 0), turn(y=70)
    )


def village(dice):
    """Huts in two hamlets and here and there, paths, bridges, cows and hay."""
    shape = new_shape()
    strip(shape, 5, 0.6, 'sand')  # the banks
    taken = []

    def place(thing, z, side, away, yaw=0.0, room=15.0, scale=1.0):
        middle, half = river(z)
        x = middle + side * (half + away)
        if any(math.dist((x, z), other) < room for other in taken):
            return False
        taken.append((x, z))
        shape.add(thing, (x, ground_height(x, z) - 0.3, z), turn(y=yaw), scale)
        return True

    for z, side in ((372, 1), (846, -1)):
        place(church(), z, side, 26, 180 + side * 30)
    for middle, count in ((385, 16), (850, 14), (140, 4), (600, 4), (1060, 6)):
        for _ in range(count):
            z, side = middle + dice.uniform(-75, 75), dice.choice((-1, 1))
            place(hut(dice), z, side, dice.uniform(17, 46), dice.choice((-20, 0, 15, 70, 90, 110)), 19)
    for z in 345, 430, 815, 890, 1080:  # bridges
        middle, half = river(z)
        bridge = box((2 * half + 16, 0.8, 6), color='wood')
        for side in -1, 1:
            bridge.add(box((2 * half + 16, 1.6, 0.5), (0, 0.6, side * 2.9), 'white'))
        shape.add(bridge, (middle, floor(z) + 2.2, z))
    for _ in range(70):
        thing = cow() if dice.random() < 0.65 else lathe([(1.6, 0), (1.5, 1.8), (0, 3.4)], 6, 'amber', crease=0)
        place(thing, dice.uniform(60, 1130), dice.choice((-1, 1)), dice.uniform(14, 50), dice.uniform(0, 360), 8, 1.3)
    for x, z, color in ((-60, 1300, 'coral'), (45, 1260, 'amber'), (20, 1420, 'white'), (-85, 1460, 'teal')):
        shape.add(boat(color), (x, floor(z) + 1, z), turn(y=x))
    return shape


def goat(dice, wings=None):
    """Its head is thrown back. `wings` is the colour of its wingsuit."""
    coat = dice.choice(('white', 'white', 'chalk', 'wood', 'slate'))
    shape = box((0.5, 0.55, 1.1), (0, 0.6, 0), coat, (0.8, 0.95))
    for x in -0.17, 0.17:
        for z in -0.42, 0.42:
            shape.add(box((0.12, 0.62, 0.12), (x, 0, z), coat + '*0.85'))
    head = box((0.26, 0.5, 0.28), (0, 0, 0), coat).add(box((0.24, 0.26, 0.5), (0, 0.42, 0.1), coat))
    head.add(box((0.08, 0.22, 0.06), (0, 0.2, 0.3), 'white')).add(box((0.18, 0.12, 0.03), (0, 0.48, 0.35), 'ink'))
    for side in -1, 1:
        head.add(beam((side * 0.08, 0.66, -0.02), (side * 0.16, 0.9, -0.28), 0.05, 4, 'bark', crease=0, end=0.015))
        head.add(box((0.22, 0.05, 0.1), (side * 0.2, 0.56, -0.08), coat + '*0.85'))
        head.add(box((0.03, 0.08, 0.08), (side * 0.13, 0.55, 0.12), 'ink'))
    shape.add(head, (0, 1.0, 0.5), turn(x=-38))
    if wings:
        for side in -1, 1:
            cloth = prism([(0.2, -0.55), (1.25, -0.3), (1.35, 0.35), (0.2, 0.5)], 0.06, wings)
            shape.add(cloth, (0, 1.05, 0), turn(x=90, y=0), (side, 1, 1))
        shape.add(box((0.3, 0.12, 0.07), (0, 1.56, 0.66), 'ink'), (0, 0, 0))
    return shape


def goats(dice):
    shape = new_shape()
    for i, (x, z) in enumerate(NEEDLES):
        top = flight_height(z) - 17
        shape.add(goat(dice, 'amber' if i % 4 == 3 else None), (x, top, z), turn(y=-90 if x > 0 else 90), 4.2)
    for x, z, yaw in (3.6, -11, -40), (-3.6, -12.4, 20):  # they are next
        shape.add(goat(dice, 'coral'), (x, LAUNCH[1], z), turn(y=yaw), 1.2)
    for _ in range(40):
        z, side = dice.uniform(80, 1150), dice.choice((-1, 1))
        x = side * dice.uniform(150, 235)
        shape.add(goat(dice), (x, ground_height(x, z) - 0.2, z), turn(y=-90 * side + dice.uniform(-40, 40)), 3.2)
    return shape


def woods(dice):
    """Pines on the slopes, with a few larches that have turned."""
    shape, count = new_shape(), 0
    while count < 640:
        x, z = dice.uniform(-330, 330), dice.uniform(-60, 1700)
        middle, half = river(z)
        high = ground_height(x, z)
        if abs(x - middle) < half + 52 or high - floor(z) > ROCK or min(math.dist((x, z), n) for n in NEEDLES) < 16:
            continue
        if math.sin(x / 47) + math.cos(z / 59 + x / 80) < -0.35:  # clearings
            continue
        count += 1
        size = dice.uniform(0.75, 1.3)
        color = 'amber*0.85' if dice.random() < 0.07 else dice.choice(('moss*0.75', 'moss*0.62', 'moss*0.85'))
        tree = lathe([(5, 1), (1.6, 11, color), (3.6, 10.5, color), (0.1, 22)], 5, color, crease=0, caps=(False, False))
        shape.add(tree, (x, high - 2, z), turn(y=dice.uniform(0, 72)), size)
    return shape


def tower():
    """Its top is where the hero jumps; it gets wider towards the ground, 120 m below."""
    shape, bands = box((10, 0.4, 12), (0, -0.4, -8), 'wood'), 12
    for i in range(bands):
        low, high = (8.4 + 0.5 * (bands - i - up) for up in (0, 1))
        band = box(
            (low, 10, low), (0, -10.4 - 10 * (bands - 1 - i), -9), 'white' if i % 2 else 'coral', (high / low,) * 2
        )
        shape.add(band)
    for x in -4.8, 4.8:
        shape.add(beam((x, 0, -13.8), (x, 5, -13.8), 0.07, 4, 'slate', crease=0))
        shape.add(
            prism([(0, 3.6), (0, 4.9), (-math.copysign(2.2, x), 4.25)][:: int(math.copysign(1, x))], 0.05, 'amber'),
            (x, 0, -13.8),
        )
    return shape


def cable_ends():
    return [(x, ground_height(x, CABLE) + MAST, CABLE) for x in (-195, 195)]


def cable(share):
    """A point of the rope, which hangs through."""
    a, b = (np.array(end) for end in cable_ends())
    return a + (b - a) * share - (0, 26 * 4 * share * (1 - share), 0)


def cable_car():
    """Both stations and both ropes."""
    shape = new_shape()
    for (x, y, z), side in zip(cable_ends(), (-1, 1)):
        house = box((16, 9, 20), (side * 9, -MAST - 3, 0), 'concrete').add(
            prism([(-10, 0), (10, 0), (0, 6)], 18, 'red'), (side * 9, 6 - MAST, 0), turn(y=90)
        )
        for across in -5, 5:
            house.add(beam((side * -1, -MAST - 3, across), (0, 1, across), 0.8, 4, 'slate', crease=0))
        shape.add(house.add(box((1.4, 1.4, 13), (0, 0.4, 0), 'slate')), (x, y, z))
    points = [cable(i / 16) for i in range(17)]
    for a, b in zip(points, points[1:]):
        for across in -5, 5:
            shape.add(beam(a + (0, 0, across), b + (0, 0, across), 0.22, 3, 'ink', crease=0))
    return shape


def cabin():
    """It hangs below its origin."""
    shape = box((6, 5, 5), (0, -9, 0), 'red').add(box((6.2, 2, 5.2), (0, -7, 0), 'sky*0.6'))
    shape.add(box((6.6, 0.5, 5.6), (0, -4.1, 0), 'white')).add(beam((0, -4, 0), (0, 0, 0), 0.25, 4, 'slate', crease=0))
    return shape.add(box((6.2, 0.7, 5.2), (0, -8.9, 0), 'white'))


def balloons():
    shape = new_shape()
    for i, (x, up, z) in enumerate(BALLOONS):
        colors = [('coral', 'white'), ('teal', 'amber'), ('amber', 'red'), ('violet', 'cream'), ('blue', 'white')][i]
        profile = [(1.4, 0), (5, 4.5), (8.2, 10), (9, 15), (7.6, 19.6), (4, 22.6), (0.3, 23.6)]
        balloon = lathe(profile, 12, colors[0], (0, 8, 0), crease=0)
        balloon.faces = [
            (f, colors[n % 12 // 2 % 2] if n < 72 else colors[0], *rest)
            for n, (f, _, *rest) in enumerate(balloon.faces)
        ]
        balloon.add(box((2.6, 2, 2.6), (0, 2, 0), 'wood'))
        for side in (-1.1, -1.1), (1.1, -1.1), (-1.1, 1.1), (1.1, 1.1):
            balloon.add(beam((side[0], 4, side[1]), (side[0] * 1.2, 8.3, side[1] * 1.2), 0.08, 3, 'bark', crease=0))
        shape.add(balloon, (x, flight_height(z) + up, z))
    return shape
