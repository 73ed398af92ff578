"""The kit that clothes are made of. Every shape is modelled on the hero in his bind pose."""
import math

import numpy as np

from figures import HEAD_AT, HEAD_DROP, HEAD_SIZE, HERO, body, cap, hair, head_point, hem
from shapes import Shape, beam, box, drape, lathe, sheet, turn

BARE = 'lip'  # marks the faces of the body that a garment leaves out


def keep_faces(shape, test):
    shape.faces = [face for face in shape.faces if test(face[1])]
    return shape


def over_body(lift, trunk, leg=lambda r, i: None, arm=lambda r, i: None, look=HERO):
    """A copy of the body, `lift` metres above it, wherever the three functions of ring and column name a colour."""
    cover = {name: (lambda r, c, of=of: of(r, c) or BARE) for name, of in dict(trunk=trunk, leg=leg, arm=arm).items()}
    shape = body({**look, **cover})
    points, normals = np.array(shape.points), np.zeros((len(shape.points), 3))
    for face, *_ in shape.faces:
        p = points[list(face)]
        normals[list(face)] += sum(np.cross(p[i] - p[0], p[i + 1] - p[0]) for i in range(1, len(face) - 1))
    shape.points = list(points + lift * normals / np.maximum(np.linalg.norm(normals, axis=1, keepdims=True), 1e-9))
    return shape


def worn(shape):
    """Without the bare faces and their points."""
    keep_faces(shape, lambda colour: colour != BARE)
    used = sorted({index for face, *_ in shape.faces for index in face})
    renumbered = {old: new for new, old in enumerate(used)}
    shape.points, shape.weights = [shape.points[i] for i in used], [shape.weights[i] for i in used]
    shape.faces = [(tuple(renumbered[i] for i in face), *rest) for face, *rest in shape.faces]
    return shape


def shirt(colour, sleeves=4, stripe=None, front=None, tie=None, low=0.92):
    """`sleeves` counts rings of the arm; `front` is the colour of what shows in an open jacket."""
    ring = lambda r: stripe if stripe and r % 2 else colour
    covers = lambda r, c: 2 <= r < 11 and (sleeves or r < 9 or not 2 <= c <= 5)  # a tank top leaves the shoulders free
    trunk = lambda r, c: (ring(r) if r > 3 else colour) if covers(r, c) else None  # the hem hides half of ring 3
    cloth = over_body(0.016, trunk, arm=lambda r, i: ring(r) if r < sleeves else None)
    trunk = Shape().add(cloth)
    hem(cloth, colour, 1.07, low, 0.034)
    if front:
        cloth.add(
            drape(trunk, [(0, 1.3), (-0.062, 1.45), (-0.02, 1.09), (0.02, 1.09), (0.062, 1.45)], 0.006, front, finer=3)
        )
    if tie:
        cloth.add(
            drape(
                trunk,
                [(0, 1.25), (-0.012, 1.44), (-0.02, 1.18), (0, 1.14), (0.02, 1.18), (0.012, 1.44)],
                0.010,
                tie,
                finer=3,
            )
        )
    made = worn(cloth)
    if not sleeves:  # one looks into the arm holes
        made.faces += [(face[::-1], f'{colour}*0.6', *rest) for face, _, *rest in made.faces]
    return made


def trousers(colour, legs=7, seam=None):
    """Long ones are tucked into the boots."""
    leg = lambda r, i: None if r >= legs else seam if seam and i == 3 else colour
    return worn(over_body(0.009, lambda r, c: colour if r < 2 else None, leg))


def arm_bands():
    """White, to be tinted; under any sleeve that reaches them."""
    return worn(over_body(0.008, lambda r, c: None, arm=lambda r, i: 'white' if r == 3 else None))


def scarf(colour, stripe):
    """The loop around the neck, and its end, which lies on his back or chest."""

    def end(*depths):
        made = Shape()
        for i, z in enumerate(depths):
            made.add(box((0.085, 0.062, 0.018), (0.045, 1.44 - 0.06 * i, z), stripe if i % 2 else colour))
        return made

    loop = lathe([(0.07, 0), (0.105, 0.015), (0.1, 0.06), (0.065, 0.075)], 10, colour, (0, 1.455, -0.005))
    return {
        'Loop': loop,
        'Back': end(-0.122, -0.135, -0.139, -0.134, -0.124),
        'Front': end(0.12, 0.14, 0.149, 0.15, 0.143),
    }


# ---- Head. These are modelled on the life-size head, then enlarged like it.


def enlarged(shape):
    shape.points = [(np.asarray(p) - HEAD_AT) * HEAD_SIZE + HEAD_AT + HEAD_DROP for p in shape.points]
    return shape


def band(low, top, lift, colour, spread=180):
    """Around the head, `spread` degrees to either side of the face."""
    made = Shape()
    for start in np.linspace(-spread, spread, 5)[:-1]:
        angles = np.linspace(start, start + spread / 2, 5)
        outwards = turn(y=angles[2]) @ (0, 0, 1)
        made.add(
            sheet(
                [[head_point(d, y, lift) for d in angles] for y in np.linspace(low, top, 3)],
                colour,
                outwards,
                thick=0.006,
                crease=60,
            )
        )
    return made


def dome(colour, edge=1.725):
    return hair(dict(hair=colour, hairline=[(0, edge), (90, edge - 0.01), (180, edge - 0.035)], volume=0.057))


def hat(profile, colour, ribbon=None):
    """A lathed hat whose band sits on the brow."""
    made = lathe(profile, 16, colour)
    if ribbon:
        made.add(lathe([(0.108, 0.012), (0.108, 0.045)], 16, ribbon))
    return enlarged(Shape().add(made, (0, 1.74, 0), turn(x=-6), (1, 1, 1.18)))


def top_hat():
    return hat([(0.155, 0), (0.155, 0.01), (0.104, 0.012), (0.112, 0.2)], 'ink', 'red')


def cowboy_hat():
    return hat(
        [(0.1, 0), (0.2, 0.006), (0.215, 0.035), (0.19, 0.018), (0.104, 0.014), (0.092, 0.12), (0.04, 0.105)],
        'wood',
        'bark',
    )


def wizard_hat():
    return hat([(0.19, 0), (0.19, 0.01), (0.104, 0.014), (0.085, 0.11), (0.004, 0.33)], 'violet', 'amber')


def crown():
    made = lathe([(0.1, 0), (0.108, 0.05)], 16, 'amber').add(
        lathe([(0.098, 0.04), (0.085, 0.1), (0.02, 0.125)], 12, 'red')
    )
    for angle in range(0, 360, 45):
        made.add(box((0.06, 0.07, 0.012), (0, 0.05, 0.1), 'amber', taper=(0.1, 1)), rotate=turn(y=angle))
    return enlarged(Shape().add(made, (0, 1.745, 0), turn(x=-6), (1, 1, 1.18)))


def beanie():
    return enlarged(
        dome('teal', 1.74)
        .add(band(1.715, 1.745, 0.034, 'cream'))
        .add(lathe([(0.01, 0), (0.03, 0.02), (0.03, 0.04), (0.01, 0.06)], 8, 'cream', (0, 1.84, 0)))
    )


def horned_helmet():
    made = dome('steel', 1.74).add(band(1.715, 1.745, 0.034, 'wood'))
    for side in (-1, 1):
        made.add(beam((side * 0.09, 1.77, 0), (side * 0.17, 1.81, 0), 0.03, color='cream', end=0.02))
        made.add(beam((side * 0.165, 1.8, 0), (side * 0.185, 1.92, 0.02), 0.021, color='cream', end=0.003))
    return enlarged(made)


def baseball_cap(colour):
    made = cap(colour, colour + '*0.7')
    return made.add(enlarged(dome(colour, 1.74)))


def glasses(rim, lens, sides):
    made = band(1.668, 1.676, 0.012, rim, 95)
    for side in (-1, 1):
        glass = lathe([(0.029, 0), (0.029, 0.008)], sides, rim).add(lathe([(0.023, 0.008), (0.023, 0.01)], sides, lens))
        made.add(glass, (side * 0.036, 1.666, 0.101), turn(y=side * 12) @ turn(x=90))
    return enlarged(made)


def visor():
    return enlarged(band(1.648, 1.69, 0.018, 'ink', 100).add(band(1.661, 1.677, 0.022, 'coral', 65)))


def bandana():
    return enlarged(
        band(1.565, 1.642, 0.022, 'red').add(
            box((0.09, 0.07, 0.012), (0, 0, 0), 'red', taper=(0.05, 1)), (0, 1.57, 0.105), turn(z=180)
        )
    )


def gas_mask():
    made = band(1.565, 1.642, 0.02, 'moss', 100).add(beam((0, 1.605, 0.1), (0, 1.59, 0.16), 0.034, 10, 'slate'))
    for side in (-1, 1):
        made.add(beam((side * 0.055, 1.595, 0.08), (side * 0.09, 1.58, 0.115), 0.028, 10, 'steel'))
    return enlarged(made)


def clown_nose():
    ball = lathe(
        [(0.008, -0.024), (0.02, -0.015), (0.025, 0), (0.02, 0.015), (0.008, 0.024)],
        10,
        'red',
        (0, 1.636, 0.118),
        crease=80,
    )
    return enlarged(ball.add(band(1.585, 1.618, 0.005, 'white', 35)).add(band(1.597, 1.606, 0.008, 'red', 26)))


def beak():
    return enlarged(
        band(1.575, 1.645, 0.012, 'chalk', 80).add(
            beam((0, 1.622, 0.085), (0, 1.575, 0.24), 0.04, 6, 'chalk', end=0.004)
        )
    )


# ---- Back


def strap(colour, top, *ways, width=0.036):
    """Over the shoulder at x = `top`, then along each way: its two ends, and 1 for the chest or -1 for the back."""
    trunk = over_body(0.024, lambda r, c: colour)
    made = box((width, 0.02, 0.17), (top, 1.478, -0.015), colour, bevel=0.008)
    for (x0, y0), (x1, y1), side in ways:
        corners = [(x0 - width / 2, y0), (x1 - width / 2, y1), (x1 + width / 2, y1), (x0 + width / 2, y0)]
        made.add(drape(trunk, [((x0 + x1) / 2, (y0 + y1) / 2), *corners], 0.003, colour, front=side, finer=2))
    made.weights = []
    return made


def shoulder_straps(colour):
    made = Shape()
    for side in (-1, 1):
        x = side * 0.1
        made.add(
            strap(colour, x, ((x, 1.46), (x, 1.14), 1), ((x, 1.15), (side * 0.125, 1.06), 1), ((x, 1.46), (x, 1.3), -1))
        )
    return made


def rucksack(colour):
    made = box((0.27, 0.34, 0.13), (0, 1.08, -0.19), colour, bevel=0.03).add(
        box((0.19, 0.14, 0.05), (0, 1.11, -0.27), colour + '*0.7', bevel=0.015)
    )
    made.add(box((0.2, 0.3, 0.06), (0, 1.08, -0.115), colour + '*0.7', bevel=0.015))  # the padding on his back
    return made.add(beam((-0.17, 1.46, -0.18), (0.17, 1.46, -0.18), 0.05, 8, 'sand')).add(shoulder_straps('bark'))


def rockets():
    made = box((0.2, 0.26, 0.09), (0, 1.13, -0.13), 'slate', bevel=0.015)
    for x in (-0.08, 0.08):
        made.add(lathe([(0.06, 0), (0.035, 0.06), (0.065, 0.08), (0.065, 0.36)], 10, 'chalk', (x, 1.03, -0.22)))
        made.add(lathe([(0.065, 0), (0.045, 0.07), (0.004, 0.13)], 10, 'red', (x, 1.39, -0.22)))
    return made.add(shoulder_straps('slate'))


def guitar():
    made = Shape()
    for y, radius in ((-0.16, 0.15), (0.02, 0.115)):
        made.add(lathe([(radius, 0), (radius, 0.07)], 14, 'terracotta'), (0, y, 0), turn(x=-90))
    made.add(lathe([(0.04, 0.07), (0.04, 0.074)], 10, 'ink'), (0, -0.04, 0), turn(x=-90))
    made.add(box((0.045, 0.42, 0.025), (0, 0.03, -0.075), 'bark')).add(
        box((0.07, 0.1, 0.025), (0, 0.45, -0.075), 'ink')
    )
    across = strap('bark', 0.1, ((0.1, 1.46), (-0.11, 1.08), 1), ((0.1, 1.46), (0.06, 1.3), -1))
    return Shape().add(made, (0, 1.2, -0.118), turn(z=28) @ turn(x=4)).add(across)


def wings():
    """Long feathers fanned out from each shoulder, and short ones over their roots."""
    made = Shape()
    for side in (-1, 1):
        for row, (count, share) in enumerate(((10, 1), (7, 0.55))):
            for i in range(count):
                part = i / (count - 1)
                length = share * (0.66 - 0.4 * part**2) * (0.85 + 0.15 * math.sin(math.pi * part))
                feather = box((0.09, length, 0.012), (0, 0, 0), ('white', 'chalk')[(i + row) % 2], taper=(1.6, 1))
                made.add(
                    feather,
                    (side * (0.05 + 0.03 * (1 - part)), 1.36 - 0.12 * part, -0.135 - 0.003 * i - 0.014 * row),
                    turn(y=side * 20) @ turn(z=-side * (34 + 106 * part)),
                )
        made.add(box((0.1, 0.2, 0.03), (side * 0.06, 1.2, -0.125), 'chalk', bevel=0.012))
    return made
