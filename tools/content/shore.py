"""Where the city ends: quays, the beach, the sea and its bed, the bridge and the island it leads to. Places are the city's own,
x east and z north of the middle crossing; everything is mirrored in x because files look the other way than the game."""
import math

import numpy as np

from roads import EDGE, GAP, HALF, HIGH, KERB, tiles
from shapes import Shape, beam, box, lathe

LAND = (-134.0, 134.0, -74.0, 134.0)  # west, east, south, north
SEA, DEEP = -2.4, -14.8  # heights of the surface and the bed
ISLAND, ROUND = (0.0, -242.0), 14.0  # its middle, and half the width of its roundabout
BRIDGE = (-60 - EDGE, ISLAND[1] + ROUND - 0.4)
DECK, SPANS, RISE = 5.3, 14, 6.0  # half the width, pieces, metres higher in the middle
PYLONS = (4, 10)  # joints between pieces on which they stand
WORLD_MIDDLE = 400  # metres north and east of the town's
WALK = 4.4  # width of the quays beyond the pavement
WALL = 0.53, 0.74  # thickness and height of the sea wall
# Places and sizes of what keeps cars out of the water, with gaps for people. Large cars climb over lower ones.
BEAMS = {
    'QuayBeams': [((WALK - 0.25, HIGH, 12 * i - 24), (0.4, 0.8, GAP / 5 - 1.2)) for i in range(5)],
    'QuayCornerBeams': [
        ((WALK / 2 - 0.25, HIGH, 0), (0.4, 0.8, WALK - 1.1)),
        ((0, HIGH, WALK / 2 - 0.25), (WALK - 1.1, 0.8, 0.4)),
    ],
}


def mirrored(shape):
    return Shape().add(shape, scale=(-1, 1, 1))


def quay(length):
    """A walk along the water and the wall below it; the water lies towards +x."""
    zs = [length * (i / 6 - 0.5) for i in range(7)]
    s = tiles(
        [0, WALK - 0.5, WALK],
        zs,
        lambda x, z: 'chalk*0.86'
        if x > WALK - 0.5
        else 'sand*0.62'
        if round(z / length * 6 - 0.5) % 2
        else 'sand*0.67',
        HIGH,
    )
    for low, high, color in (
        (-0.5, HIGH, 'chalk*0.8'),
        (SEA + 0.5, -0.5, 'concrete*0.8'),
        (DEEP - 1, SEA + 0.5, 'moss*0.5'),
    ):
        wall = Shape(color, crease=0)
        wall.points = [
            np.array((WALK, y, z))
            for y, z in ((low, -length / 2), (high, -length / 2), (high, length / 2), (low, length / 2))
        ]
        wall.face(range(4))
        s.add(wall)
    return s


def Quay():
    """With bollards for ships."""
    s = quay(GAP)
    for i in range(5):
        s.add(
            lathe(
                [(0.2, 0), (0.14, 0.1), (0.14, 0.4), (0.24, 0.5), (0.2, 0.62)],
                8,
                'ink',
                at=(WALK - 0.75, HIGH, 12 * i - 24),
            )
        )
    return s


def beams(name):
    s = Shape()
    for at, size in BEAMS[name]:
        s.add(box(size, at, 'chalk*0.8'))
    return s


def QuayBeams():
    return beams('QuayBeams')


def QuayCornerBeams():
    return beams('QuayCornerBeams')


def QuayCorner():
    """A square whose middle is its place; the water lies towards +x and +z."""
    s = Shape().add(quay(WALK), at=(-WALK / 2, 0, 0))
    wall = Shape().add(s)
    wall.faces = [f for f in wall.faces if all(s.points[i][0] > WALK / 2 - 1e-6 for i in f[0])]
    return s.add(wall, rotate=[[0, 0, -1], [0, 1, 0], [1, 0, 0]])


def deck(t):
    """Height of the bridge's road after a part of its way."""
    return RISE * (1 - math.cos(2 * math.pi * t)) / 2


def joints():
    return [(BRIDGE[0] + (BRIDGE[1] - BRIDGE[0]) * i / SPANS, deck(i / SPANS)) for i in range(SPANS + 1)]


def cable():
    """Heights of the bridge's cables at its joints."""
    ends, (first, last) = joints(), PYLONS
    top, heights = [y + 30 for _, y in ends], []
    for i, (_, y) in enumerate(ends):
        if i < first:
            heights.append(y + 1.2 + (top[first] - ends[0][1] - 1.2) * (i / first) ** 1.4)
        elif i > last:
            heights.append(y + 1.2 + (top[last] - ends[-1][1] - 1.2) * ((SPANS - i) / (SPANS - last)) ** 1.4)
        else:
            u = (i - (first + last) / 2) / ((last - first) / 2)
            heights.append(deck(0.5) + 3 + (top[first] - deck(0.5) - 3) * u * u)
    return heights


def bulbs(steps):
    """Places along both cables, so many on each piece."""
    heights, ends = cable(), joints()
    for i in range(SPANS):
        for step in range(steps):
            part = step / steps
            y, z = (a + (b - a) * part for a, b in ((heights[i], heights[i + 1]), (ends[i][0], ends[i + 1][0])))
            for side in -1, 1:
                yield side * (DECK + 0.4), y, z


def Bridge():
    """A suspension bridge from the city's main street to the island."""
    s, ends = Shape(crease=0), joints()
    # Across the deck: x, height above the road, colour of what follows
    profile = [
        (-DECK, -0.9, 'coral*0.75'),
        (-DECK, 0.25, 'coral'),
        (-DECK + 0.3, 0.25, 'coral*0.8'),
        (-DECK + 0.3, HIGH, 'pavement*1.08'),
        (-HALF - KERB, HIGH, 'kerb'),
        (-HALF, HIGH, 'kerb*0.8'),
        (-HALF, 0, 'asphalt'),
        (-0.08, 0, 'white'),
        (0.08, 0, 'asphalt'),
        (HALF, 0, 'kerb*0.8'),
        (HALF, HIGH, 'kerb'),
        (HALF + KERB, HIGH, 'pavement*1.08'),
        (DECK - 0.3, HIGH, 'coral*0.8'),
        (DECK - 0.3, 0.25, 'coral'),
        (DECK, 0.25, 'coral*0.75'),
        (DECK, -0.9, 'slate'),
    ]
    n = len(profile)
    s.points = [np.array((x, y + up, z)) for z, y in ends for x, up, _ in profile]
    for i in range(SPANS):
        for k in range(1, n):
            a, b = i * n + k, i * n + (k + 1) % n
            if k != n - 2:  # see BridgeGirders
                s.face((a, b, b + n, a + n), profile[k][2])
    middles = [(BRIDGE[0] + (BRIDGE[1] - BRIDGE[0]) * (i + 0.5) / SPANS) for i in range(SPANS)]
    for side in (-1, 1):
        x = side * (DECK - 0.15)
        for (z0, y0), (z1, y1) in zip(ends, ends[1:]):
            s.add(beam((x, y0 + 1.15, z0), (x, y1 + 1.15, z1), 0.06, 4, 'coral', crease=0))
            for k in range(4):
                z, y = z0 + (z1 - z0) * k / 4, y0 + (y1 - y0) * k / 4
                s.add(box((0.08, 0.95, 0.08), (x, y + 0.2, z), 'coral*0.85'))
        heights = cable()
        x = side * (DECK + 0.4)
        for i in range(SPANS):
            s.add(
                beam((x, heights[i], ends[i][0]), (x, heights[i + 1], ends[i + 1][0]), 0.16, 5, 'coral*0.9', crease=0)
            )
        for i in 0, SPANS:  # what holds the cables
            s.add(box((1.75, 3.4, 2.6), (x + side * 0.225, ends[i][1] - 1.4, ends[i][0]), 'concrete*0.95', (0.8, 0.7)))
        for i, (z, y) in enumerate(ends):
            if 0 < i < SPANS and i not in PYLONS:
                s.add(beam((x, y, z), (x, heights[i], z), 0.05, 4, 'coral*0.8', crease=0))
    for x, y, z in bulbs(4):
        s.add(box((0.3, 0.3, 0.3), (x, y + 0.12, z), material='Neon'))
    for p in PYLONS:
        z, y = ends[p]
        s.add(box((2 * DECK + 1, 1.4, 1.5), (0, y + 24, z), 'coral')).add(
            box((2 * DECK + 1, 1.2, 1.8), (0, y - 2.1, z), 'coral*0.8')
        )
    for p in (2, 12):
        z, y = ends[p]
        s.add(box((7, y - 0.9 - DEEP + 1, 1.6), (0, DEEP - 1, z), 'concrete*0.9'))
    return mirrored(s)


# From afar only meshes of few triangles are drawn with all of them. These two are what one knows the bridge by.
def BridgePylons():
    s = Shape(crease=0)
    for p in PYLONS:
        z, y = joints()[p]
        for side in (-1, 1):
            s.add(box((1.5, 32 - DEEP + y, 2.2), (side * (DECK + 0.75), DEEP - 1, z), 'coral', (0.75, 0.75)))
    return mirrored(s)


def BridgeGirders():
    s = Shape(crease=0)
    for z, y in joints():
        s.points += [np.array((x, y + up, z)) for x, up in ((-DECK, -0.9), (-DECK, 0.25), (DECK, 0.25), (DECK, -0.9))]
    for i in range(SPANS):
        for a in (4 * i, 4 * i + 2):
            s.face((a, a + 1, a + 5, a + 4), 'coral*0.75')
    return mirrored(s)


def Roundabout():
    """Where the bridge's road turns on the island; it comes in from +z."""
    s, n = Shape(crease=0), 32
    rings = (
        (4.6, HIGH, 'kerb'),
        (4.8, HIGH, 'kerb*0.8'),
        (4.8, 0, 'asphalt'),
        (11.2, 0, 'kerb*0.8'),
        (11.2, HIGH, 'kerb'),
        (11.4, HIGH, 'pavement*1.08'),
        (ROUND, HIGH, 'leaf*0.68'),
        (ROUND + 2.6, -0.62, None),  # a bank: on an edge a car would be left hanging
    )
    s.points = [np.array((0, HIGH, 0.0))]
    for r, y, _ in rings:
        s.points += [
            np.array((r * math.sin(2 * math.pi * (i + 0.5) / n), y, r * math.cos(2 * math.pi * (i + 0.5) / n)))
            for i in range(n)
        ]
    for i in range(n):
        j = (i + 1) % n
        s.face((0, 1 + i, 1 + j), 'leaf*0.7')
        open_way = min(i, n - 1 - i) < 2 or i == n - 1 or j == 0  # no kerb where the bridge's road comes in
        for ring in range(len(rings) - 1):
            a = 1 + ring * n
            s.face((a + i, a + n + i, a + n + j, a + j), rings[ring][2])
    # The road in between, laid over the ring's pavement
    road = tiles([-HALF, HALF], [10.6, ROUND + 0.6], lambda x, z: 'asphalt', HIGH + 0.03)
    # The pavements of the bridge go on to the ring's
    for x in (-DECK, HALF):
        s.add(tiles([x, x + DECK - HALF], [12.6, ROUND + 0.6], lambda x, z: 'pavement*1.08', HIGH + 0.015))
    return s.add(road)


def sea_wall():
    """Keeps cars on the roundabout, which lies a few metres from the water. It begins and ends at the bridge's blocks, and
    has gaps for people. Answers the corners between each two gaps: x and z from the roundabout's middle."""
    half = math.pi / 32  # along the edge of the pavement, which has as many corners
    gaps = [math.radians(a) for a in (45, 112.5, 180, 247.5, 315)]
    ends = [math.radians(24), *(gap + side * 0.75 / ROUND for gap in gaps for side in (-1, 1)), math.radians(336)]
    for first, last in zip(ends[::2], ends[1::2]):
        turns = [first, *(a for a in (half * (2 * i + 1) for i in range(32)) if first < a < last), last]
        radii = [ROUND * math.cos(half) / math.cos((a + half) % (2 * half) - half) for a in turns]
        yield [(r * math.sin(a), r * math.cos(a)) for a, r in zip(turns, radii)]


def SeaWall():
    s, color, cap = Shape(crease=0), 'concrete*0.95', 'chalk*0.95'
    thick, high = WALL
    profile = (
        (0.05 - thick, 0, color),
        (0.05 - thick, 0.62, cap),
        (-thick, 0.62, cap),
        (-thick, high, cap),
        (0, high, cap),
        (0, 0.62, cap),
        (-0.05, 0.62, color),
        (-0.05, 0, None),
    )
    for corners in sea_wall():
        base = len(s.points)
        for x, z in corners:
            r = math.hypot(x, z)
            s.points += [
                np.array((x * (1 + outwards / r), HIGH + y, z * (1 + outwards / r))) for outwards, y, _ in profile
            ]
        n = len(profile)
        for row in range(base, len(s.points) - n, n):
            for k in range(n - 1):
                s.face((row + k, row + k + 1, row + n + k + 1, row + n + k), profile[k][2])
        for row, turned in (base, 1), (len(s.points) - n, -1):
            s.face([row + k for k in (0, 1, 6, 7)][::turned], color)
            s.face([row + k for k in (2, 3, 4, 5)][::turned], cap)
    return s


def Lighthouse():
    s = lathe([(3.0, 0), (3.0, 0.8), (2.3, 1.0)], 16, 'concrete')
    bands = [(2.2 - 0.9 * i / 6, 1.0 + 3 * i, 'white' if i % 2 else 'coral') for i in range(7)]
    s.add(lathe(bands, 16, 'white', caps=(False, False)))
    s.add(lathe([(1.9, 18.7), (2.1, 19.0), (2.1, 19.3), (1.2, 19.3)], 16, 'slate'))
    s.add(lathe([(0.95, 19.3), (0.95, 21.4)], 12, material='LampWhite', crease=0)).add(
        lathe([(1.5, 21.4), (1.2, 21.9), (0.1, 23.2)], 12, 'coral')
    )
    for i in range(8):
        a = math.pi * i / 4
        s.add(
            beam((2 * math.sin(a), 19.3, 2 * math.cos(a)), (2 * math.sin(a), 20.3, 2 * math.cos(a)), 0.04, 4, 'slate')
        )
    return s.add(lathe([(2.03, 20.25), (2.03, 20.33)], 16, 'slate', caps=(False, False)))


def height(x, z):
    """Of the ground beyond the quays."""
    away = LAND[2] - z + max(0.0, abs(x) - 92) * 0.9
    beach = np.interp(away, (0, 9, 26, 42, 60, 84), (0.02, -0.55, -2.3, -5.5, -10, DEEP)) if z < LAND[2] + 0.1 else DEEP
    r = math.hypot((x - ISLAND[0]) / 1.3, z - ISLAND[1])
    island = np.interp(r, (0, 11, 15, 24, 31, 42, 60), (-0.4, -0.4, -0.3, -0.7, -2.3, -6.5, DEEP))
    hill = 5.5 * math.exp(-((x - 24) ** 2 + (z - ISLAND[1] + 6) ** 2) / 130) + 4 * math.exp(
        -((x + 25) ** 2 + (z - ISLAND[1] + 9) ** 2) / 90
    )
    hill *= min(1, max(0, (math.hypot(x - ISLAND[0], z - ISLAND[1]) - ROUND - 1) / 9))
    bump = 0.5 * math.sin(x * 0.13 + 1) * math.sin(z * 0.11) + 0.3 * math.sin(x * 0.31) * math.sin(z * 0.27 + 2)
    low = max(beach, island)
    return low + hill + bump * min(1, max(0.0, SEA - 0.4 - low) / 4) * (low > DEEP - 1)


def grid():
    """Lines in x and z, close together where land and water meet."""
    xs = [-230, -200, -170, -150, *np.linspace(-134, 134, 41), 150, 170, 200, 230]
    zs = [
        *np.linspace(-330, -290, 4)[:-1],
        *np.linspace(-290, -196, 19),
        *np.linspace(-182, -122, 6),
        *np.linspace(-114, -74, 10),
        -30,
        15,
        60,
        100,
        134,
        150,
        170,
        200,
        230,
    ]
    return [float(x) for x in xs], [float(z) for z in zs]


def is_land(x, z):
    return LAND[0] < x < LAND[1] and LAND[2] < z < LAND[3]


def ground_color(x, z, y, steep):
    if y > 0.5 and steep < 0.7 or y > 1.2:
        return 'leaf*0.62' if y < 3.4 else 'leaf*0.72'
    if z < -190 and y > -0.62:
        return 'leaf*0.66' if (round(x) + round(z)) % 2 else 'leaf*0.7'
    if y > SEA + 0.35:
        return 'sand' if (round(x * 3) + round(z)) % 3 else 'sand*1.05'
    return 'sand*0.82' if y > SEA - 0.4 else 'sand*0.68' if y > SEA - 3 else 'sand*0.5' if y > SEA - 8 else 'sand*0.36'


def ground(west, east, south, north):
    """A part of the bed with the beach and the island."""
    xs, zs = grid()
    xs, zs = [x for x in xs if west <= x <= east], [z for z in zs if south <= z <= north]
    s = tiles(xs, zs, lambda x, z: 'sand')
    s.points = [np.array((x, height(x, z), z)) for x, _, z in s.points]
    faces = []
    for f, _, *rest in s.faces:
        p = np.array([s.points[i] for i in f])
        x, y, z = p.mean(0)
        if not is_land(x, z):
            normal = np.cross(p[1] - p[0], p[2] - p[0])
            faces.append((f, ground_color(x, z, y, 1 - normal[1] / np.linalg.norm(normal)), *rest))
    s.faces = faces
    return mirrored(s)


def SeaBed():
    return ground(-230, 230, -182, 230)


def Island():
    return ground(-230, 230, -330, -182)


def Horizon():
    """Hills far out at sea."""
    s = Shape('moss*0.9', crease=0)
    for turn, away, wide, high in (
        (20, 900, 260, 95),
        (38, 1050, 330, 150),
        (75, 1000, 200, 60),
        (160, 1100, 300, 80),
        (205, 950, 240, 120),
        (222, 1080, 280, 90),
        (290, 1000, 330, 110),
        (318, 900, 180, 55),
    ):
        a = math.radians(turn)
        x, z, base = WORLD_MIDDLE + 1.45 * away * math.sin(a), WORLD_MIDDLE + 1.45 * away * math.cos(a), len(s.points)
        n = 12
        for ring, (part, up) in enumerate(((1, -6), (0.72, 0.32), (0.36, 0.74))):
            for i in range(n):
                b = 2 * math.pi * i / n
                rough = 1 + 0.22 * math.sin(i * 2.7 + turn + ring)
                s.points.append(
                    np.array(
                        (
                            x + wide * part * rough * math.cos(b) * (0.6 + 0.4 * abs(math.cos(a))),
                            up if ring == 0 else high * up * rough,
                            z + wide * part * rough * math.sin(b) * (0.6 + 0.4 * abs(math.sin(a))),
                        )
                    )
                )
        s.points.append(np.array((x, high, z)))
        for i in range(n):
            j = (i + 1) % n
            for ring in range(2):
                p = base + ring * n
                s.face((p + i, p + n + i, p + n + j, p + j), ('moss*0.8', 'moss*0.9')[ring])
            s.face((base + 2 * n + i, base + 3 * n, base + 2 * n + j), 'moss')
    return mirrored(s)


class PondSurface:
    """The park's pond from above, deep in its middle."""

    def primitives(self):
        n = 24
        ring = [(math.cos(2 * math.pi * i / n), math.sin(2 * math.pi * i / n)) for i in range(n)]
        position = [(0, 0, 0), *((x * 9, 0, z * 6) for x, z in ring), *((x * 13.2, 0, z * 8.8) for x, z in ring)]
        indices = [
            i
            for a in range(n)
            for b in [(a + 1) % n]
            for i in (0, 1 + b, 1 + a, 1 + a, 1 + b, 1 + n + b, 1 + a, 1 + n + b, 1 + n + a)
        ]
        yield 'Sea', dict(
            position=np.array(position, float),
            normal=np.tile((0.0, 1.0, 0.0), (len(position), 1)),
            color=np.array([(1, 1, 1, d) for d in (0.18, *[0.15] * n, *[0.04] * n)]),
            indices=np.array(indices),
        )


SHORE = [
    Quay,
    QuayBeams,
    QuayCorner,
    QuayCornerBeams,
    Bridge,
    BridgePylons,
    BridgeGirders,
    Roundabout,
    SeaWall,
    Lighthouse,
    SeaBed,
    Island,
    Horizon,
]
