"""Streets, squares and the park as pieces that fit together: a carriageway of 7 m at height 0 between pavements that stand
0.08 m higher. The middles of two streets lie 60 m apart; a street piece runs along z from one crossing's piece to the next."""
import math
import random

import numpy as np

from shapes import Shape, prism, turn

GAP = 60  # metres from one street to the next one
HALF, KERB, HIGH = 3.5, 0.2, 0.08
EDGE = 9.6  # from a street's middle to the fronts of its houses
LONG = GAP - 2 * EDGE  # of a street piece, and of the ground between four streets
BEND = 1.8  # how round the corners of pavements are
LANE = HALF / 2  # from a street's middle to that of a lane; people drive on the right
CROSSING = (LONG / 2 - 3.5, LONG / 2 - 0.5)  # where people cross, from the middle of a street piece
POND = (-24.0, 0.0)  # in the park
PITS = (-10.2, 0.0, 10.2)  # of trees along a street piece
PIT = 5.3  # from the street's middle


def spread(first, last, step):
    n = max(1, round((last - first) / step))
    return [first + (last - first) * i / n for i in range(n + 1)]


def tiles(xs, zs, color, y=0.0):
    """A flat floor cut into cells; color(x, z) paints each by its middle, so markings are part of the surface."""
    s = Shape(crease=0)
    s.points = [np.array((x, y, z), float) for z in zs for x in xs]
    for i in range(len(zs) - 1):
        for j in range(len(xs) - 1):
            a = i * len(xs) + j
            s.face((a, a + len(xs), a + len(xs) + 1, a + 1), color((xs[j] + xs[j + 1]) / 2, (zs[i] + zs[i + 1]) / 2))
    return s


def kerb(s, line):
    """Stones along a line of (x, z) with the carriageway on its left, seen from above in this file's space."""
    line = np.asarray(line, float)
    way = np.diff(line, axis=0)
    normals = np.stack([way[:, 1], -way[:, 0]], 1) / np.linalg.norm(way, axis=1)[:, None]
    joints = np.concatenate(
        [
            normals[:1],
            (normals[1:] + normals[:-1]) / (1 + (normals[1:] * normals[:-1]).sum(1, keepdims=True)),
            normals[-1:],
        ]
    )
    inner, base, n = line + joints * KERB, len(s.points), len(line)
    s.points += [np.array((x, y, z)) for points, y in ((line, 0), (line, HIGH), (inner, HIGH)) for x, z in points]
    for i in range(n - 1):
        for row, color in ((0, 'kerb*0.8'), (1, 'kerb')):
            a = base + row * n + i
            s.face((a, a + 1, a + n + 1, a + n), color)
    return s


def patch(s, points, color, y=0.0):
    """Something flat on the ground, high enough not to flicker; (x, z) as in a cell of `tiles`."""
    first = len(s.points)
    s.points += [np.array((x, y + 0.012, z), float) for x, z in points]
    s.face(tuple(range(first, len(s.points))), color)


def slab(s, x, z, width, depth, color, y=0.0):
    w, d = width / 2, depth / 2
    patch(s, ((x - w, z - d), (x - w, z + d), (x + w, z + d), (x + w, z - d)), color, y)


def manhole(s, x, z):
    for radius, up, color in (0.42, 0, 'asphalt*0.6'), (0.34, 0.004, 'asphalt*0.85'):
        angles = [-math.pi * (i + 0.5) / 5 for i in range(10)]
        patch(s, [(x + radius * math.cos(a), z + radius * math.sin(a)) for a in angles], color, up)
    for right in -0.12, 0.12:
        slab(s, x + right, z, 0.05, 0.22, 'asphalt*0.5', 0.008)


def drain(s, x, z):
    """At the kerb."""
    slab(s, x, z, 0.34, 0.62, 'ink')
    for i in range(4):
        slab(s, x, z + 0.15 * (i - 1.5), 0.34, 0.07, 'steel*0.5', 0.004)


def crack(s, x, z, color, dice, y=0.0, steps=5):
    """Wanders on along z."""
    for _ in range(steps):
        aside, on = dice.uniform(-0.35, 0.35), dice.uniform(0.3, 0.7)
        patch(s, ((x - 0.02, z), (x + aside - 0.02, z + on), (x + aside + 0.02, z + on), (x + 0.02, z)), color, y)
        x, z = x + aside, z + on


def leaves(s, x, z, reach, count, dice, y=HIGH):
    """Fallen ones."""
    for i in range(count):
        a, away, turned = dice.uniform(0, 7), reach * math.sqrt(dice.uniform(0.25, 1)), dice.uniform(0, 7)
        corners = [(0.11 * math.cos(turned - t), 0.06 * math.sin(turned - t)) for t in (0, 2, 4)]
        color = ('leaf*0.75', 'amber*0.6', 'moss')[i % 3]
        patch(s, [(x + away * math.cos(a) + dx, z + away * math.sin(a) + dz) for dx, dz in corners], color, y)


def slabs(x, z):
    return 'pavement*1.04' if (math.floor(x / 3) + math.floor(z / 5.1)) % 2 else 'pavement*1.1'


def Street():
    end = LONG / 2
    a, b = CROSSING
    dashes = [2.5 * i for i in range(-6, 7)]
    s = tiles(
        [-HALF, -0.08, 0.08, HALF],
        [-a + 1.1, *dashes[1:-1], a - 1.1],
        lambda x, z: 'white' if abs(x) < 0.08 and round(z / 2.5 - 0.5) % 2 else 'asphalt',
    )
    for side in (-1, 1):

        def color(x, z):
            if a < abs(z) < b:
                return 'white' if round((x + HALF) / 0.5 - 0.5) % 2 else 'asphalt'
            return 'white' if a - 1.1 < abs(z) < a - 0.7 and x * z < 0 else 'asphalt'

        s.add(
            tiles([-HALF + 0.5 * i for i in range(15)], sorted(side * z for z in (a - 1.1, a - 0.7, a, b, end)), color)
        )
    zs = sorted({-end, end, *(z + d for z in PITS for d in (-0.6, 0.6)), -5.1, 5.1, -15.3, 15.3})
    walk = tiles(
        [HALF + KERB, PIT - 0.6, PIT + 0.6, EDGE],
        zs,
        lambda x, z: 'bark*1.2' if abs(x - PIT) < 0.6 and any(abs(z - p) < 0.6 for p in PITS) else slabs(x, z),
        HIGH,
    )
    kerb(walk, [(HALF, -end), (HALF, 0), (HALF, end)])
    s.add(walk).add(walk, scale=(-1, 1, 1))
    return s.add(street_wear(end))


def street_wear(end):
    """What years leave on a street."""
    s, dice = Shape(crease=0), random.Random(5)
    for x, z, width, depth in (1.6, -5.4, 1.5, 3.4), (-2.3, 7.2, 1.1, 1.9), (-1.2, -11.8, 2.0, 0.9):
        slab(s, x, z, width, depth, 'asphalt*0.86')
    manhole(s, LANE, 3.1)
    manhole(s, -LANE, -7.7)
    for x, z in (0.7, 8.4), (-2.7, -4.6), (2.6, -13.2):
        crack(s, x, z, 'asphalt*0.68', dice)
    for side in (-1, 1):
        drain(s, side * (HALF - 0.2), side * 12.4)
        for z in PITS:
            leaves(s, side * PIT, z, 1.9, 9, dice)
        # Covers of pipes and cables, worn stones
        slab(s, side * 7.4, side * 5.2, 0.8, 0.6, 'pavement*0.8', HIGH)
        slab(s, side * 7.4, side * 5.2, 0.68, 0.48, 'pavement*0.94', HIGH + 0.004)
        slab(s, side * 4.4, side * -3.3, 0.34, 0.34, 'steel*0.6', HIGH)
        for _ in range(5):
            x, z = side * dice.uniform(6.2, 9), dice.uniform(-end + 2, end - 3)
            crack(s, x, z, 'pavement*0.84', dice, HIGH, 3)
    return s


def junction(*open_ways):
    """Where streets meet. Ways: 0 along +z, 1 along +x, 2 along -z, 3 along -x."""
    s = tiles(spread(-EDGE, EDGE, 6.4), spread(-EDGE, EDGE, 6.4), lambda x, z: 'asphalt')
    for way in range(4):
        part = Shape(crease=0)
        left, right = (
            way in open_ways,
            (way + 1) % 4 in open_ways,
        )  # of the corner between +z and +x, before it is turned
        if left and right:
            r, n = BEND, 6
            middle = HALF + r
            bend = [
                (middle - r * math.sin(a), middle - r * math.cos(a))
                for a in (math.pi / 2 * i / n for i in range(n + 1))
            ]
            line = [(EDGE, HALF), *bend, (HALF, EDGE)]
        elif left or right:
            line = [(HALF, HALF), (HALF, EDGE)] if left else [(EDGE, HALF), (HALF, HALF)]
        else:
            line = []
        if line:
            kerb(part, line)
        if left and right:
            inner = [tuple(p[[0, 2]]) for p in part.points[2 * len(line) :]]
            base = len(part.points)
            part.points += [np.array((x, HIGH, z)) for x, z in [(EDGE, EDGE), *inner]]
            for i in range(len(inner) - 1):
                part.face((base, base + i + 1, base + i + 2), 'pavement*1.07')
        else:
            x0, z0 = HALF + KERB * left, HALF + KERB * right
            part.add(tiles([x0, EDGE], [z0, EDGE], lambda x, z: 'pavement*1.07', HIGH))
        if not left:  # the pavement goes on past a way that is closed
            part.add(tiles([-HALF, HALF], [HALF + KERB, EDGE], lambda x, z: 'pavement*1.07', HIGH))
            kerb(part, [(HALF, HALF), (-HALF, HALF)])
        c, d = ((1, 0), (0, 1), (-1, 0), (0, -1))[way]  # a quarter turn takes +z to +x
        s.add(part, rotate=[[c, 0, d], [0, 1, 0], [-d, 0, c]])
    dice = random.Random(8)
    manhole(s, 0.9, -1.1)
    slab(s, -1.8, 1.5, 1.9, 2.3, 'asphalt*0.87')
    for x, z in (2, 0.8), (-0.6, -3.2), (-3, -1.4):
        crack(s, x, z, 'asphalt*0.68', dice)
    return s


def Crossroads():
    return junction(0, 1, 2, 3)


def Tee():
    """Open on all sides but -z."""
    return junction(0, 1, 3)


def Bend():
    """Open along +z and +x."""
    return junction(0, 1)


def Court():
    """Between houses: a lawn with paths to the alleys."""

    def color(x, z):
        x, z = abs(x), abs(z)
        if max(x, z) > 9:
            return 'pavement*0.98' if max(x, z) > 11 else 'kerb'
        return 'pavement*1.08' if min(x, z) < 1 else 'leaf*0.68'

    lines = [-LONG / 2, -11, -9, -5, -1, 1, 5, 9, 11, LONG / 2]
    return tiles(lines, lines, color, HIGH)


def Square():
    """A paved square with rings of light stone."""
    lines = [-LONG / 2, -18, -16.8, -13.4, -12.2, 0, 12.2, 13.4, 16.8, 18, LONG / 2]
    return tiles(
        lines,
        lines,
        lambda x, z: ('sand*0.5', 'pavement*0.75', 'chalk*0.4', 'pavement*0.75', 'chalk*0.4')[
            sum(max(abs(x), abs(z)) > r for r in (12.2, 13.4, 16.8, 18))
        ],
        HIGH,
    )


def Park():
    """Two blocks of lawns between paths, with a pond that one can swim in."""
    width, depth = LONG + GAP, LONG
    px, pz = POND
    hole = (px - 20, px + 20, -14.5, 14.5)
    xs = [-width / 2, -47.5, hole[0], hole[1], 9, 12, 24, 27, 39, 42, 47.5, width / 2]
    zs = [-depth / 2, -17.5, hole[2], -9.5, -1.5, 1.5, 9.5, hole[3], 17.5, depth / 2]

    def color(x, z):
        if abs(x) > 47.5 or abs(z) > 17.5:
            return 'pavement*1.07'
        if x > hole[1] and (abs(z) < 1.5 or 24 < x < 27) or x < hole[0] and abs(z) < 1.5:
            return 'sand*0.95'
        return 'leaf*0.68' if (round(x) + round(z)) % 2 else 'leaf*0.72'

    s = tiles(xs, zs, color, HIGH)
    inside = {
        n
        for n, (f, *_) in enumerate(s.faces)
        if hole[0] < np.mean([s.points[i][0] for i in f]) < hole[1]
        and hole[2] < np.mean([s.points[i][2] for i in f]) < hole[3]
    }
    s.faces = [f for n, f in enumerate(s.faces) if n not in inside]
    # The pond: rings from its middle outwards, the last one as far as the hole's rim, with the path coming in from both sides
    corner, gate = math.atan2(14.5, 20), math.atan2(1.5, 20)
    turns = [
        a % (2 * math.pi)
        for a in (corner, gate, -gate, -corner, math.pi - corner, math.pi - gate, math.pi + gate, math.pi + corner)
    ]
    turns = sorted(
        turns
        + [
            a
            for a in np.linspace(0, 2 * math.pi, 28, endpoint=False)
            if all(abs((a - t + 1) % (2 * math.pi) - 1) > 0.09 for t in turns)
        ]
    )
    rings = (
        (0.45, -2.2, 'sand*0.5'),
        (0.8, -1.5, 'sand*0.6'),
        (0.97, -0.1, 'sand*0.75'),
        (1.0, HIGH + 0.12, 'kerb*0.9'),
        (1.06, HIGH + 0.12, 'kerb'),
        (1.06, HIGH, 'kerb*0.8'),
        (1.28, HIGH, 'sand*0.95'),
        (None, HIGH, 'leaf*0.7'),
    )
    pond, n = Shape(crease=0), len(turns)
    pond.points.append(np.array((px, -2.3, pz)))
    for scale, y, _ in rings:
        for a in turns:
            wave = 1 + 0.07 * math.sin(3 * a + 1) + 0.05 * math.sin(2 * a)
            x, z = (11.5 * scale * wave * math.cos(a), 7.6 * scale * wave * math.sin(a)) if scale else (0, 0)
            if not scale:
                reach = min(20 / max(abs(math.cos(a)), 1e-9), 14.5 / max(abs(math.sin(a)), 1e-9))
                x, z = reach * math.cos(a), reach * math.sin(a)
            if scale == 1.28 and abs(math.sin(a)) < math.sin(gate) + 0.01:  # the path keeps its width
                z = math.copysign(1.5, z)
            pond.points.append(np.array((px + x, y, pz + z)))
    for i in range(n):
        j = (i + 1) % n
        pond.face((0, 1 + j, 1 + i), 'sand*0.45')
        for ring in range(1, len(rings)):
            a = 1 + (ring - 1) * n
            is_gate = ring == len(rings) - 1 and (i == n - 1 or abs(turns[i] + turns[j] - 2 * math.pi) < 0.01)
            pond.face((a + i, a + j, a + n + j, a + n + i), 'sand*0.95' if is_gate else rings[ring][2])
    return s.add(pond)


def Block():
    """What carries feet and wheels on a block: one flat body with round corners."""
    reach, r = GAP / 2 - HALF, BEND
    outline = [
        (x * (reach - r) + r * math.cos(a), z * (reach - r) + r * math.sin(a))
        for n, (x, z) in enumerate(((1, 1), (-1, 1), (-1, -1), (1, -1)))
        for a in (math.pi / 2 * (n + i / 3) for i in range(4))
    ]
    return Shape().add(prism(outline, 2), at=(0, HIGH - 1, 0), rotate=turn(x=90))


ROADS = [Street, Crossroads, Tee, Bend, Court, Square, Park, Block]


def Pavement():
    """A paved square without a road, at the pavements' height."""
    grid = [-5, -2.5, 0, 2.5, 5]
    return tiles(
        grid,
        grid,
        lambda x, z: 'pavement' if (int((x + 5) // 2.5) + int((z + 5) // 2.5)) % 2 else 'pavement*1.08',
        HIGH,
    )


def Lawn():
    grid = [-5, -1.5, 2, 5]
    return tiles(grid, grid, lambda x, z: 'leaf*0.66' if (int(x + 9) + int(z + 9)) % 2 else 'leaf*0.7', HIGH)
