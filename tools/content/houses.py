"""Houses and shops of the city: walls with real openings, so that nothing flickers far away. Fronts look to +z."""
import math
import random

import numpy as np

from roads import tiles
from shapes import Shape, beam, box, lathe, prism, turn


IS_FAR = False  # while houses are made that nobody sees from near


def is_lit(x, y, kind):
    """In the evening all shops are lit, of the other windows two in five."""
    return kind == 'shop' and y < 1.5 or math.sin(x * 12.9898 + y * 78.233) * 43758.5453 % 1 < 0.4


def room_corners(x0, x1, y0, y1, kind):
    """The colours of a pane's corners, from the lower left: Window.shader finds its room by them."""
    inner = 0.05, 0.5  # on the screen a quarter and three quarters
    left, right = inner if kind == 'shop' and y0 < 1.5 else (0, 1)
    low, high = inner if is_lit((x0 + x1) / 2, y0, kind) else (0, 1)
    corners = (left, low), (right, low), (right, high), (left, high)
    return tuple((x, y, (y1 - y0) / 8, (x1 - x0) / 8) for x, y in corners)


def far_wall(width, height, openings, color, bands):
    """The same wall in long strips, its windows painted on."""
    s = Shape(color, crease=0)
    holes = [(x - w / 2, x + w / 2, y, y + h, kind) for x, y, w, h, kind in openings if kind in ('window', 'shop')]
    ys = sorted({0, height, *(round(v, 4) for h in holes for v in h[2:4]), *(b for b, _ in bands)})
    for y0, y1 in zip(ys, ys[1:]):
        at = -width / 2
        row = sorted((h[0], h[1], h[4]) for h in holes if h[2] < (y0 + y1) / 2 < h[3])
        for x0, x1, glass in [part for a, b, kind in row for part in ((None, a, None), (a, b, kind))] + [
            (None, width / 2, None)
        ]:
            base, at, x0 = len(s.points), x1, at if x0 is None else x0
            s.points += [np.array((x, y, 0.0)) for x, y in ((x0, y0), (x1, y0), (x1, y1), (x0, y1))]
            if glass:
                s.face(range(base, base + 4), room_corners(x0, x1, y0, y1, glass), 'Room')
            else:
                s.face(range(base, base + 4), next((c for b, c in bands if (y0 + y1) / 2 < b), color))
    return s


def wall(width, height, openings, color, trim, bands=(), shutters=None):
    """A wall in the plane z = 0. openings: (middle, sill, width, height, kind); bands: (up to this height, colour);
    shutters: their colour."""
    if IS_FAR:
        return far_wall(width, height, openings, color, bands)
    s = Shape(color, crease=0)
    holes = [(x - w / 2, x + w / 2, y, y + h, kind) for x, y, w, h, kind in openings]
    xs = sorted({-width / 2, width / 2, *(round(v, 4) for h in holes for v in h[:2])})
    ys = sorted({0, height, *(round(v, 4) for h in holes for v in h[2:4]), *(b for b, _ in bands)})

    def quad(corners, color, material='World'):
        base = len(s.points)
        s.points += [np.array(p, float) for p in corners]
        s.face(range(base, base + 4), color, material)

    for x0, x1 in zip(xs, xs[1:]):
        for y0, y1 in zip(ys, ys[1:]):
            x, y = (x0 + x1) / 2, (y0 + y1) / 2
            if not any(h[0] < x < h[1] and h[2] < y < h[3] for h in holes):
                quad([(x0, y0, 0), (x1, y0, 0), (x1, y1, 0), (x0, y1, 0)], next((c for b, c in bands if y < b), color))
    for x0, x1, y0, y1, kind in holes:
        back = -0.18
        for a, b in (((x0, y0), (x1, y0)), ((x1, y0), (x1, y1)), ((x1, y1), (x0, y1)), ((x0, y1), (x0, y0))):
            quad([(*a, 0), (*b, 0), (*b, back), (*a, back)], trim)
        if kind in ('window', 'shop'):
            corners = room_corners(x0, x1, y0, y1, kind)
            quad([(x0, y0, back), (x1, y0, back), (x1, y1, back), (x0, y1, back)], corners, 'Room')
            if kind == 'window':
                s.add(box((x1 - x0 + 0.2, 0.09, 0.16), ((x0 + x1) / 2, y0 - 0.09, 0.06), trim))
                upright(s, (x0 + x1) / 2, y1 + 0.02, x1 - x0 + 0.3, 0.2, trim)
            if kind == 'window' and shutters:
                for x in x0 - 0.25, x1 + 0.25:
                    upright(s, x, y0, 0.44, y1 - y0, shutters)
                    for y in y0 + 0.1, (y0 + y1) / 2 + 0.05:
                        upright(s, x, y, 0.3, (y1 - y0) / 2 - 0.15, shutters + '*0.72', 0.06)
        else:  # a door with a light above, in the colour that kind names
            light = y1 - 0.45
            quad([(x0, y0, back), (x1, y0, back), (x1, light, back), (x0, light, back)], kind)
            quad([(x0, light, back), (x1, light, back), (x1, y1, back), (x0, y1, back)], None, 'Window')
            s.add(box((0.05, 0.22, 0.06), (x1 - 0.16, 1.0, back + 0.03), 'steel'))
    return s


def upright(s, x, y, width, height, color, ahead=0.035):
    """Something flat on a wall, by the middle of its lower edge."""
    base = len(s.points)
    corners = (-width, 0), (width, 0), (width, height), (-width, height)
    s.points += [np.array((x + dx / 2, y + dy, ahead)) for dx, dy in corners]
    s.face(range(base, base + 4), color)


def on_wall(make):
    """What only near walls have."""
    return lambda *places: Shape() if IS_FAR else make(*places)


@on_wall
def ivy(x, width, height):
    """Climbs a wall from its foot, thinning out upwards."""
    s, dice = Shape(crease=0), random.Random(round(7 * x + height))
    count = round(2.5 * height + 1.5 * width)
    for i in range(count):
        up = (i / count) ** 1.3
        reach = dice.uniform(0.5, 0.75) * (1.2 - 0.6 * up)
        middle = x + dice.uniform(-0.5, 0.5) * width * (1 - up), 0.3 + up * height
        base, corners, turned = len(s.points), 5, dice.uniform(0, 6)
        s.points.append(np.array((*middle, 0.16)))
        for k in range(corners):
            a, r = turned + math.tau * k / corners, reach * dice.uniform(0.75, 1.2)
            s.points.append(np.array((middle[0] + r * math.cos(a), max(middle[1] + r * math.sin(a), 0), 0.01)))
        for k in range(corners):
            s.face((base, base + 1 + k, base + 1 + (k + 1) % corners), ('moss*0.8', 'leaf*0.6', 'moss')[i % 3])
    return s


@on_wall
def coolers(*places):
    """Boxes of air conditioners by (x, y) of their lower edge's middle."""
    s = Shape()
    for x, y in places:
        s.add(box((0.85, 0.55, 0.3), (x, y, 0.15), 'chalk*0.85'))
        s.add(lathe([(0.2, 0), (0.2, 0.01)], 7, 'slate', crease=0), at=(x - 0.12, y + 0.28, 0.3), rotate=turn(x=90))
    return s


@on_wall
def pipe(x, height):
    """Takes the roof's rain down."""
    s = beam((x, 0.2, 0.09), (x, height, 0.09), 0.055, 4, 'steel*0.8')
    return s.add(box((0.3, 0.26, 0.24), (x, height - 0.26, 0.12), 'steel*0.7'))


@on_wall
def flowers(*places):
    """Boxes of flowers before windows, by (x, sill, width)."""
    s = Shape(crease=0)
    for x, y, width in places:
        s.add(box((width, 0.2, 0.24), (x, y, 0.16), 'wood*0.8')).add(
            box((width - 0.1, 0.1, 0.2), (x, y + 0.2, 0.16), 'leaf*0.7')
        )
        for i in range(4):
            at = x + width * (i - 1.5) / 4.4
            s.add(
                lathe(
                    [(0.1, 0), (0.02, 0.13)],
                    4,
                    ('coral', 'amber', 'white')[i % 3],
                    (at, y + 0.27, 0.18 + 0.05 * (i % 2)),
                )
            )
    return s


def around(s, width, depth, front, back, side):
    """Puts four walls around the middle."""
    s.add(front, at=(0, 0, depth / 2)).add(back, at=(0, 0, -depth / 2), rotate=turn(y=180))
    return s.add(side, at=(width / 2, 0, 0), rotate=turn(y=90)).add(side, at=(-width / 2, 0, 0), rotate=turn(y=-90))


def flat_roof(s, width, depth, height, trim, floor='concrete'):
    """A cornice around a flat roof, low enough to run over."""
    out = 0.2
    if not IS_FAR:
        ledge(s, width, depth, height - 0.72, 0.14, 0.1, trim)
    for z in (1, -1):
        s.add(box((width + 2 * out, 0.5, out + 0.2), (0, height - 0.4, z * (depth / 2 + out / 2 - 0.1)), trim))
    for x in (1, -1):
        s.add(box((out + 0.2, 0.5, depth - 0.4), (x * (width / 2 + out / 2 - 0.1), height - 0.4, 0), trim))
    xs, zs = ([-a / 2, 1 - a / 2, 0.8, a / 2 - 1, a / 2] for a in (width, depth))
    return s.add(
        tiles(
            xs,
            zs,
            lambda x, z: floor
            if abs(x) > width / 2 - 1 or abs(z) > depth / 2 - 1
            else floor + ('*0.84' if x * z > 0 else '*0.9'),
            height,
        )
    )


def ledge(s, width, depth, bottom, height, out, color):
    """A band around the walls. Nothing of it is inside them, where the camera looks out through a wall."""
    base, top = len(s.points), bottom + height
    for x, y in (0, bottom), (out, bottom), (out, top), (0, top):
        corners = (-1, -1), (1, -1), (1, 1), (-1, 1)
        s.points += [np.array((right * (width / 2 + x), y, ahead * (depth / 2 + x))) for right, ahead in corners]
    for low in range(base, base + 12, 4):
        for i in range(4):
            next_ = (i + 1) % 4
            s.face((low + 4 + i, low + 4 + next_, low + next_, low + i), color)


def row(count, span, y, w, h, kind='window'):
    return [(span * (i - (count - 1) / 2), y, w, h, kind) for i in range(count)]


def awning(width, depth, colors, at):
    """Striped cloth over a shop window."""
    s, n = Shape(crease=0), max(4, round(width / 0.55))
    for i in range(n):
        x0, x1 = (width * (k / n - 0.5) for k in (i, i + 1))
        base = len(s.points)
        s.points += [
            np.array(p, float)
            for p in (
                (x0, 0, 0),
                (x1, 0, 0),
                (x1, -0.55, depth),
                (x0, -0.55, depth),
                (x1, -0.80, depth),
                (x0, -0.80, depth),
            )
        ]
        color = colors[i % 2]
        for f in ((3, 2, 1, 0), (5, 4, 2, 3), (0, 1, 2, 3), (3, 2, 4, 5)):
            s.face([base + k for k in f], color)
    return Shape().add(s, at=at)


def step_boxes(x, z, width):
    """Two steps before a door: places on the ground and sizes."""
    return [((x, 0, z + 0.35), (width, 0.15, 0.7)), ((x, 0.15, z + 0.175), (width, 0.15, 0.35))]


def steps(s, x, z, width):
    for at, size in step_boxes(x, z, width):
        s.add(box(size, at, 'kerb'))
    return s


def HouseRow(floors=3, color='brick', trim='cream', door='navy'):
    """A narrow house with a stoop."""
    w, d, h = 9.6, 9.0, 0.9 + 3.1 * floors
    above = [4.3 + 3.1 * i for i in range(floors - 1)]
    upper = [o for y in above for o in row(3, 2.9, y, 1.25, 1.75)]
    bands = ((0.5, 'kerb'),)
    s = around(
        Shape(),
        w,
        d,
        wall(
            w,
            h,
            upper + [(-2.9, 1.2, 1.25, 1.75, 'window'), (0, 1.2, 1.25, 1.75, 'window'), (2.9, 0.3, 1.3, 2.6, door)],
            color,
            trim,
            bands,
        )
        .add(flowers(*((x, above[0] - 0.08, 1.3) for x in (-2.9, 2.9))))
        .add(pipe(-4.6, h)),
        wall(w, h, upper + [(-2.6, 0.1, 1.1, 2.5, 'slate'), (0.6, 1.2, 1.25, 1.4, 'window')], color, trim, bands).add(
            coolers((0, above[0] - 0.75), (2.9, above[-1] - 0.75))
        ),
        wall(d, h, [o for y in above for o in row(2, 4.2, y, 1.1, 1.6)], color, trim, bands).add(ivy(2.6, 3.2, 4.5)),
    )
    for y in above:
        s.add(box((w + 0.16, 0.18, 0.14), (0, y - 0.8, d / 2 + 0.03), trim))
    steps(flat_roof(s, w, d, h, trim), 2.9, d / 2, 1.9)
    return s.add(box((1.2, 1.5, 0.8), (-2.8, h, -2.5), color)).add(box((1.4, 0.15, 1.0), (-2.8, h + 1.5, -2.5), trim))


def HouseBlue():
    return HouseRow(4, 'sky*0.8', 'white', 'amber')


def HousePlum():
    return HouseRow(5, 'plum*1.25', 'sand', 'teal')


def HouseGable():
    """Two floors under a tiled roof."""
    w, d, h = 9.0, 8.4, 6.2
    bands = ((0.45, 'pavement'),)
    s = around(
        Shape(),
        w,
        d,
        wall(
            w,
            h,
            row(3, 2.7, 3.9, 1.2, 1.4)
            + [(-2.7, 1.1, 1.7, 1.5, 'window'), (0.0, 0.3, 1.2, 2.5, 'teal'), (2.7, 1.1, 1.7, 1.5, 'window')],
            'cream',
            'white',
            bands,
            'teal',
        ),
        wall(w, h, row(3, 2.7, 3.9, 1.2, 1.4) + row(2, 5.4, 1.1, 1.2, 1.4), 'cream', 'white', bands, 'teal'),
        wall(d, h, row(2, 3, 3.9, 1.1, 1.4), 'cream', 'white', bands, 'teal').add(ivy(-1.5, 4, 4)),
    )
    rise, out = 3.0, 0.55
    slope = rise / (d / 2)
    gable = prism([(-d / 2, 0), (d / 2, 0), (0, rise)], w, 'cream')
    s.add(gable, at=(0, h, 0), rotate=turn(y=90))
    edge, low = d / 2 + out, -out * slope
    for side in -1, 1:
        slab = [(side * edge, low), (0, rise), (0, rise + 0.25), (side * edge, low + 0.22)]
        s.add(prism(slab[::-side], w + 0.9, 'terracotta'), at=(0, h + 0.02, 0), rotate=turn(y=90))
    s.add(box((0.9, 2.4, 0.9), (2.7, h + 1.6, -1.5), 'brick')).add(box((1.1, 0.2, 1.1), (2.7, h + 4.0, -1.5), 'kerb'))
    return steps(s, 0, d / 2, 1.8)


def ShopCorner():
    """A shop with two floors above and windows on all sides."""
    w, d, h = 9.6, 9.6, 10.6
    upper = [o for y in (4.9, 7.9) for o in row(4, 2.2, y, 1.15, 1.8)]
    bands = ((0.4, 'ink'), (3.9, 'teal'))
    shop = [(-2.35, 0.55, 3.6, 2.3, 'shop'), (2.9, 0.55, 2.5, 2.3, 'shop')]
    s = around(
        Shape(),
        w,
        d,
        wall(w, h, upper + shop + [(0.6, 0.1, 1.2, 2.75, 'amber')], 'sand', 'white', bands),
        wall(w, h, upper + [(-3.1, 0.1, 1.2, 2.6, 'slate'), (1.6, 1.5, 2.4, 1.1, 'window')], 'sand', 'white', bands)
        .add(coolers((-0.9, 1.9), (3.3, 4.15), (-1.1, 7.15)))
        .add(pipe(4.6, h)),
        wall(d, h, upper + [(0, 0.55, 6.4, 2.3, 'shop')], 'sand', 'white', bands),
    )
    ledge(s, w, d, 3.9, 0.22, 0.12, 'white')
    flat_roof(s, w, d, h, 'white')
    s.add(lathe([(0.95, 0), (0.95, 1.6), (0, 2.3)], 10, 'wood', at=(-2.6, h + 0.9, -2.4), caps=(True, False)))
    for x, z in ((-3.2, -3.0), (-2.0, -3.0), (-3.2, -1.8), (-2.0, -1.8)):
        s.add(box((0.12, 0.9, 0.12), (x, h, z), 'slate'))
    return s


def Cafe():
    """Two floors, mint and coral, with a sign on the roof."""
    w, d, h = 9.6, 8.0, 7.0
    bands = ((0.4, 'pavement'),)
    s = around(
        Shape(),
        w,
        d,
        wall(
            w,
            h,
            row(3, 2.9, 4.4, 1.7, 1.5)
            + [(-2.2, 0.7, 4.0, 2.0, 'shop'), (1.25, 0.1, 1.2, 2.6, 'coral'), (3.3, 0.7, 2.0, 2.0, 'shop')],
            'mint',
            'white',
            bands,
        ).add(flowers(*((x, 4.32, 1.8) for x in (-2.9, 0, 2.9)))),
        wall(w, h, row(3, 2.9, 4.4, 1.2, 1.5) + [(0, 0.1, 1.1, 2.5, 'slate')], 'mint', 'white', bands, 'coral').add(
            coolers((-2.4, 1.8))
        ),
        wall(d, h, row(2, 3, 4.4, 1.2, 1.5), 'mint', 'white', bands, 'coral').add(ivy(-2, 3, 3)),
    )
    flat_roof(s, w, d, h, 'white')
    for x in (-1.4, 1.4):
        s.add(box((0.1, 1.4, 0.1), (x, h, d / 2 - 0.2), 'slate'))
    s.add(box((4.2, 1.3, 0.2), (0, h + 0.95, d / 2 - 0.1), 'coral')).add(
        box((3.8, 0.9, 0.06), (0, h + 1.15, d / 2 + 0.03), 'cream')
    )
    cup = lathe([(0.16, 0), (0.26, 0.42)], 8, 'coral').add(box((0.12, 0.2, 0.08), (0.30, 0.14, 0), 'coral'))
    return s.add(cup, at=(0, h + 1.35, d / 2 + 0.1), scale=(1.3, 1.2, 0.4)).add(
        box((1.3, 0.8, 1.3), (-2.8, h, -1.8), 'steel', bevel=0.06)
    )


def Apartments(floors=4, color='terracotta', base='plum', rail='teal'):
    """Flats with balconies above a ground floor."""
    w, d, h = 9.8, 9.4, 4.2 + 3.0 * floors
    above = [3.9 + 3.0 * i for i in range(floors)]
    upper = [
        o
        for y in above
        for o in (
            (-3.3, y + 0.6, 1.5, 1.5, 'window'),
            (3.3, y + 0.6, 1.5, 1.5, 'window'),
            (0, y + 0.1, 2.2, 2.2, 'shop'),
        )
    ]
    plain = [o for y in above for o in row(4, 2.3, y + 0.6, 1.1, 1.5)]
    ground = row(2, 6.9, 1.0, 1.1, 1.5)
    bands = ((3.4, base),)
    s = around(
        Shape(),
        w,
        d,
        wall(
            w,
            h,
            upper + [(0, 0.1, 2.0, 2.7, 'wood'), (-3.3, 1.0, 1.5, 1.5, 'window'), (3.3, 1.0, 1.5, 1.5, 'window')],
            color,
            'cream',
            bands,
        ),
        wall(w, h, plain + ground, color, 'cream', bands).add(coolers(*((-1.15, y - 0.1) for y in above[1::2]))),
        wall(d, h, plain + ground, color, 'cream', bands).add(coolers((3.45, above[1] - 0.1))).add(ivy(0, 2.6, 3)),
    )
    ledge(s, w, d, 3.4, 0.2, 0.1, 'cream')
    for y in above:
        s.add(box((3.0, 0.16, 1.2), (0, y - 0.06, d / 2 + 0.6), 'cream'))
        s.add(box((3.0, 0.75, 0.06), (0, y + 0.2, d / 2 + 1.15), rail))
        for x in (-1.47, 1.47):
            s.add(box((0.06, 0.75, 1.1), (x, y + 0.2, d / 2 + 0.6), rail))
    if not IS_FAR:  # washing over every other rail
        for i, y in enumerate(above[1::2]):
            for k, color in enumerate(('white', 'sky', 'amber', 'white')[i % 2 :][:3]):
                upright(s, 0.75 * (k - 1), y + 0.42 - 0.1 * (k % 2), 0.55, 0.55 + 0.1 * (k % 2), color, d / 2 + 1.2)
    flat_roof(s, w, d, h, 'cream')
    return s.add(box((3.0, 2.2, 2.6), (1.5, h, -1.5), 'sand')).add(box((3.3, 0.18, 2.9), (1.5, h + 2.2, -1.5), 'cream'))


def ApartmentsTall():
    return Apartments(7, 'cream', 'teal', 'coral')


def Office(floors=4, color='concrete', base='slate', accent='blue'):
    """Bands of glass above a lobby."""
    w, d, h = 9.8, 9.8, 4.6 + 3.2 * floors
    bands = [o for i in range(floors) for o in row(3, 3.1, 4.6 + 3.2 * i, 2.9, 1.9, 'shop')]
    lobby = [(-3.1, 0.2, 2.9, 3.2, 'shop'), (3.1, 0.2, 2.9, 3.2, 'shop')]
    foot = ((3.9, base),)
    side = wall(d, h, bands + lobby + [(0, 0.2, 2.9, 3.2, 'shop')], color, 'steel', foot)
    s = around(
        Shape(), w, d, wall(w, h, bands + lobby + [(0, 0.1, 2.2, 3.0, accent)], color, 'steel', foot), side, side
    )
    flat_roof(s, w, d, h, 'chalk')
    for x in (-2.4, 0.0):
        s.add(box((1.8, 0.45, 1.8), (x, h, -2.2), 'steel', bevel=0.08)).add(
            lathe([(0.6, 0), (0.6, 0.08)], 10, 'ink', at=(x, h + 0.45, -2.2))
        )
    return s.add(beam((3.4, h, -3.2), (3.4, h + 4.2, -3.2), 0.06, 5, 'slate')).add(
        beam((2.9, h + 3.2, -3.2), (3.9, h + 3.2, -3.2), 0.03, 4, 'slate')
    )


def OfficeTall():
    return Office(9, 'chalk', 'navy', 'teal')


STAGES = ((19, 0, 30), (15.5, 30, 58), (12, 58, 82), (9, 82, 100))  # of the tower: width, from, to


def Tower():
    """The landmark: four stages with a ledge on each, and a platform on top."""
    s = Shape()
    for stage, (w, low, high) in enumerate(STAGES):
        h, floors = high - low, round((high - low) / 4)
        first = 1 if stage == 0 else 0
        across = round(w / 3.2)
        panes = [
            o
            for i in range(first, floors)
            for o in row(across, w / across, i * h / floors + 0.9, w / across - 0.5, 2.4, 'window' if stage else 'shop')
        ]
        if not stage:
            panes += row(across, w / across, 0.3, w / across - 0.5, 3.6, 'shop')
        side = far_wall(w, h, panes, 'chalk' if stage % 2 == 0 else 'white', ((0.8, 'teal'),))
        s.add(around(Shape(), w, w, side, side, side), at=(0, low, 0))
        for x in (-1, 1):  # posts at the corners make it slender
            for z in (-1, 1):
                s.add(box((0.7, h, 0.7), (x * (w / 2 - 0.2), low, z * (w / 2 - 0.2)), 'teal'))
        flat_roof(s, w, w, high, 'teal' if stage < 3 else 'amber', 'concrete' if stage < 3 else 'chalk')
    x = z = -STAGES[-1][0] / 2 + 0.7  # the mast leaves the platform free
    s.add(beam((x, 100, z), (x, 118, z), 0.22, 6, 'white', end=0.06))
    for y, r in ((106, 0.6), (111, 0.45)):
        s.add(lathe([(r, 0), (r, 0.25)], 8, 'red', at=(x, y, z)))
    return s.add(lathe([(0.16, 0), (0.16, 0.3)], 6, material='LampRed', at=(x, 118, z)))


def HouseGableRoof():
    """What feet meet on a tiled roof. Flush with the gables, under which a climber would get caught."""
    return Shape().add(prism([(-4.75, -0.2), (4.75, -0.2), (0, 3.25)], 9.04), at=(0, 6.2, 0), rotate=turn(y=90))


def flat(width, height, depth, *things):
    """The walls and what stands on the roof or sticks out: boxes of a place on the ground and a size."""
    return [((0, 0, 0), (width, height + 0.04, depth)), *things]


def porch():
    """The roof over a gabled house's door."""
    s = box(*reversed(PORCH_ROOF), 'terracotta')
    for x in (-0.95, 0.95):
        s.add(beam((x, 0.15, 5.1), (x, 2.95, 5.1), 0.06, 6, 'white'))
    return s


# Climbers go round them: no deeper than a balcony
DOOR_ROOF = (0, 3.0, 5.3), (2.8, 0.16, 1.2)  # of flats
LOBBY_ROOF = (0, 3.4, 5.5), (4.0, 0.22, 1.2)  # of offices
PORCH_ROOF = (0, 2.95, 4.7), (2.2, 0.14, 1.1)
TOWER_ROOF = (0, 3.9, 10.1), (5, 0.3, 1.2)
# What hangs over the pavement: shapes of their own, which fade where they hide somebody
CANOPIES = {
    HouseGable: porch,
    ShopCorner: lambda: awning(9.0, 1.3, ('coral', 'white'), (0, 3.75, 4.82)),
    Cafe: lambda: awning(9.1, 1.5, ('white', 'coral'), (0, 3.6, 4.02)),
    Apartments: lambda: box(*reversed(DOOR_ROOF), 'cream'),
    ApartmentsTall: lambda: box(*reversed(DOOR_ROOF), 'cream'),
    Office: lambda: box(*reversed(LOBBY_ROOF), 'blue'),
    OfficeTall: lambda: box(*reversed(LOBBY_ROOF), 'teal'),
    Tower: lambda: box(*reversed(TOWER_ROOF), 'amber'),
}
# Steps before a door: boxes as in HOUSES below
STEPS = {
    **dict.fromkeys((HouseRow, HouseBlue, HousePlum), step_boxes(2.9, 4.5, 1.9)),
    HouseGable: step_boxes(0, 4.2, 1.8),
}


def balconies(floors):
    return [
        DOOR_ROOF,
        *[((0, 3.84 + 3 * i, 5.3), (3, 0.16, 1.2)) for i in range(floors)],
        ((1.5, 4.2 + 3 * floors, -1.5), (3.2, 2.4, 2.8)),
    ]


# What one can stand on and climb
HOUSES = {
    HouseRow: flat(9.6, 10.2, 9.0, ((-2.8, 10.2, -2.5), (1.3, 1.6, 0.9))),
    HouseBlue: flat(9.6, 13.3, 9.0, ((-2.8, 13.3, -2.5), (1.3, 1.6, 0.9))),
    HousePlum: flat(9.6, 16.4, 9.0, ((-2.8, 16.4, -2.5), (1.3, 1.6, 0.9))),
    HouseGable: flat(9.0, 6.2, 8.4, ((2.7, 7.8, -1.5), (1.0, 2.5, 1.0)), PORCH_ROOF),
    ShopCorner: flat(9.6, 10.6, 9.6, ((-2.6, 10.6, -2.4), (1.8, 2.6, 1.8))),
    Cafe: flat(9.6, 7.0, 8.0, ((-2.8, 7, -1.8), (1.3, 0.8, 1.3)), ((0, 7.9, 3.9), (4.2, 1.3, 0.2))),
    Apartments: flat(9.8, 16.2, 9.4, *balconies(4)),
    ApartmentsTall: flat(9.8, 25.2, 9.4, *balconies(7)),
    Office: flat(9.8, 17.4, 9.8, ((-1.2, 17.4, -2.2), (4.2, 0.5, 1.8)), LOBBY_ROOF),
    OfficeTall: flat(9.8, 33.4, 9.8, ((-1.2, 33.4, -2.2), (4.2, 0.5, 1.8)), LOBBY_ROOF),
    Tower: [*(((0, low, 0), (w, high - low + 0.04, w)) for w, low, high in STAGES), TOWER_ROOF],
}
