"""What makes a prison bearable: washing, flags, pictures on the walls, and bars to lean on. All face +z."""
import math

from shapes import Shape, beam, blob, box, lathe, prism, turn

CLOTHES = 'white', 'coral', 'sky', 'amber', 'white', 'mint', 'violet', 'cream'


def plain():
    return Shape(crease=0)


def hanging(a, b, sag, count):
    """Places along a line that hangs through, each with the way to the next."""
    points = [
        tuple(
            p + (q - p) * i / count - (sag * 4 * i / count * (1 - i / count) if k == 1 else 0)
            for k, (p, q) in enumerate(zip(a, b))
        )
        for i in range(count + 1)
    ]
    return list(zip(points, points[1:]))


def washing(dice, length=9.0, height=2.2, posts=True):
    """A line along x full of striped shirts, trousers and sheets."""
    shape, ends = plain(), ((-length / 2, height, 0), (length / 2, height, 0))
    if posts:
        for x, y, z in ends:
            shape.add(box((0.12, y + 0.1, 0.12), (x, 0, z), 'wood')).add(box((0.1, 0.1, 0.9), (x, y, z), 'wood'))
    steps = hanging(*ends, 0.25, round(length / 0.95))
    for i, (a, b) in enumerate(steps):
        shape.add(beam(a, b, 0.012, 3, 'ink', crease=0))
        if i in (0, len(steps) - 1) or dice.random() < 0.12:
            continue
        x, y = (a[0] + b[0]) / 2, (a[1] + b[1]) / 2
        kind = dice.random()
        if kind < 0.45:  # a shirt in stripes
            for n in range(4):
                shape.add(box((0.5, 0.16, 0.04), (x, y - 0.16 * (n + 1), 0), 'ink' if n % 2 else 'white'))
            shape.add(box((0.84, 0.16, 0.035), (x, y - 0.17, 0), 'white'))
        elif kind < 0.7:
            shape.add(box((0.44, 0.2, 0.04), (x, y - 0.2, 0), 'ink'))
            for side in -0.12, 0.12:
                shape.add(box((0.18, 0.6, 0.04), (x + side, y - 0.8, 0), 'ink'))
        else:
            shape.add(box((0.8, dice.uniform(0.7, 1.1), 0.03), (x, y - 1.1, 0), dice.choice(CLOTHES)))
    return shape


def bunting(a, b, sag, colors=('coral', 'amber', 'white', 'teal', 'violet')):
    """Small flags between two places."""
    shape = plain()
    for i, (p, q) in enumerate(hanging(a, b, sag, max(4, round(math.dist(a, b) / 0.9)))):
        shape.add(beam(p, q, 0.015, 3, 'ink', crease=0))
        middle, way = [(u + v) / 2 for u, v in zip(p, q)], math.degrees(math.atan2(q[0] - p[0], q[2] - p[2]))
        flag = prism([(-0.26, 0), (0, -0.6), (0.26, 0)], 0.02, colors[i % len(colors)])
        shape.add(flag, middle, turn(y=way + 90))
    return shape


def window(dice, width=1.3, height=1.2):
    """Its bars are in the way of whoever waves, of flowers, or of a shirt that dries."""
    shape = box((width + 0.3, height + 0.3, 0.1), (0, -0.15, 0), 'white').add(
        box((width, height, 0.14), color='navy*0.7')
    )
    kind = dice.randrange(5)
    if kind == 0:  # somebody looks out
        skin = dice.choice(('skin_a', 'skin_b', 'skin_c', 'skin_d'))
        shape.add(box((0.36, 0.4, 0.1), (0, 0.35, 0.08), skin)).add(box((0.4, 0.14, 0.12), (0, 0.7, 0.08), 'hair_b'))
        shape.add(box((0.7, 0.35, 0.08), (0, 0, 0.07), 'white'))
        shape.add(beam((width * 0.3, 0.1, 0.1), (width * 0.3 + 0.15, 0.5, 0.55), 0.06, 4, skin, crease=0))
    elif kind == 1:
        shape.add(box((width + 0.2, 0.25, 0.35), (0, -0.3, 0.15), 'terracotta'))
        for i in range(5):
            shape.add(
                blob((0.14,) * 3, ((i - 2) * width / 5, 0.03, 0.17), ('coral', 'amber', 'violet')[i % 3], i, fine=False)
            )
    elif kind == 2:
        for n in range(4):
            shape.add(box((0.6, 0.18, 0.04), (0, -0.2 - 0.18 * n, 0.2), 'ink' if n % 2 else 'white'))
    for i in range(4):
        shape.add(box((0.05, height, 0.05), ((i - 1.5) * width / 4, 0, 0.12), 'steel'))
    return shape


def picnic_table(color='amber'):
    shape = box((2.4, 0.08, 0.9), (0, 0.74, 0), color)
    for z in -0.85, 0.85:
        shape.add(box((2.4, 0.08, 0.35), (0, 0.44, z), color + '*0.85'))
    for x in -0.85, 0.85:
        shape.add(box((0.1, 0.44, 2.0), (x, 0, 0), 'bark')).add(box((0.1, 0.74, 0.3), (x, 0, 0), 'bark'))
    return shape


def parasol(color):
    shape = beam((0, 0, 0), (0, 2.7, 0), 0.04, 5, 'white', crease=0)
    canopy = lathe([(1.7, 2.25), (0.05, 2.85)], 8, color, crease=0, caps=(True, False))
    canopy.faces = [(f, 'white' if n % 2 and n < 8 else color, *rest) for n, (f, _, *rest) in enumerate(canopy.faces)]
    return shape.add(canopy)


def basket():
    """A board and a ring, on a post."""
    shape = box((0.2, 3.2, 0.2), (0, 0, -0.5), 'navy').add(box((1.8, 1.1, 0.08), (0, 2.8, 0), 'white'))
    shape.add(box((0.6, 0.45, 0.02), (0, 2.95, 0.05), 'coral')).add(box((0.12, 0.12, 0.5), (0, 3.0, -0.25), 'navy'))
    for i in range(8):
        a, b = math.tau * i / 8, math.tau * (i + 1) / 8
        ends = [(0.25 * math.sin(t), 3.0, 0.32 + 0.25 * math.cos(t)) for t in (a, b)]
        shape.add(beam(*ends, 0.025, 3, 'coral', crease=0))
    return shape


def bed_of_vegetables(dice, length=7.0):
    shape = box((2.2, 0.35, length), color='wood').add(box((2.0, 0.06, length - 0.2), (0, 0.33, 0), 'bark'))
    kinds = 'leaf', 'moss*1.2', 'coral', 'amber', 'acid*0.8'
    for x in -0.6, 0, 0.6:
        color = dice.choice(kinds)
        for i in range(int(length / 0.7)):
            shape.add(blob((0.2, 0.22, 0.2), (x, 0.5, 0.5 + 0.7 * i - length / 2), color, i, fine=False))
    return shape


def seaside(width, height):
    """What they would rather look at: a wall painted with a beach, a palm, a ship and the sun."""
    shape = box((width, height, 0.06), color='sky').add(box((width, height * 0.42, 0.08), color='teal'))
    shape.add(
        prism(
            [
                (-width / 2, 0),
                (width / 2, 0),
                (width / 2, height * 0.12),
                (0, height * 0.24),
                (-width / 2, height * 0.16),
            ],
            0.12,
            'sand',
        )
    )
    shape.add(
        lathe([(height * 0.17, 0), (height * 0.17, 0.06)], 12, 'amber', crease=0),
        (width * 0.3, height * 0.72, 0.02),
        turn(x=90),
    )
    for i, (x, y) in enumerate(((-0.1, 0.82), (0.02, 0.88), (0.14, 0.6))):
        shape.add(box((width * 0.13, height * 0.07, 0.1 + 0.02 * i), (x * width, y * height, 0), 'white'))
    hull = [(-1.6, 0), (1.3, 0), (1.9, 0.7), (-1.9, 0.7)]
    ship = prism(hull, 0.12, 'coral').add(prism([(0, 0.8), (1.4, 0.8), (0, 2.6)], 0.12, 'white'))
    shape.add(ship.add(box((0.1, 2, 0.12), (-0.1, 0.7, 0), 'bark')), (width * 0.08, height * 0.36, 0.02))
    for a, b in ((0, 0.9), (0.9, 1.9), (1.9, 3.1)):
        shape.add(
            beam(
                (0.12 * a * a - width * 0.36, a + 0.4, 0.07),
                (0.12 * b * b - width * 0.36, b + 0.4, 0.07),
                0.13,
                4,
                'bark',
                crease=0,
            )
        )
    top = (0.12 * 9.6 - width * 0.36, 3.5)
    for angle in (-25, 20, 70, 115, 160, 205):
        a = math.radians(angle)
        tip = top[0] + 1.5 * math.cos(a), top[1] + 1.1 * math.sin(a) - 0.25
        side = 0.22 * math.sin(a), -0.22 * math.cos(a)
        leaf = [(top[0] + side[0], top[1] + side[1]), tip, (top[0] - side[0], top[1] - side[1])]
        shape.add(prism(leaf[::-1], 0.14, 'leaf'))
    return shape
