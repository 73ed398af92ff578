"""Cars: a body with doors, bonnet, boot, wheels and steering wheel as nodes of their own."""
import math
import sys

import numpy as np

from glb import Glb
from shapes import Shape, beam, box, lathe, sheet, turn

AXLES, TRACK, RADIUS, ARCH = (1.32, -1.30), 0.76, 0.33, 0.40
HINGES = {'Front': (0.80, -0.22), 'Rear': (-0.24, -1.06)}  # where the doors begin and end
WIDTH = [(0.20, 0.80), (0.30, 0.860), (0.58, 0.885), (0.80, 0.870), (0.93, 0.825), (1.40, 0.590)]
TAPER = [(-2.14, 0.86), (-1.95, 0.94), (-1.5, 1.0), (1.3, 1.0), (1.85, 0.94), (2.08, 0.85)]
BELT = [(-2.14, 0.90), (-1.6, 0.95), (0.82, 0.92), (1.7, 0.83), (2.08, 0.74)]  # upper edge of the flanks
CREASES = (0.30, 0.58, 0.80)


def flank(z, y):
    """Half the car's width at a height, and how it narrows to both ends."""
    return float(np.interp(y, *zip(*WIDTH)) * np.interp(z, *zip(*TAPER)))


def belt(z):
    return float(np.interp(z, *zip(*BELT)))


def underside(z):
    return max([0.22] + [RADIUS + math.sqrt(max(0, ARCH**2 - (z - a) ** 2)) for a in AXLES if abs(z - a) < ARCH])


def side_panel(start, end, s, paint, thick=0.05):
    """The flank between two places along the car, cut out around the wheels."""
    arches = [a + ARCH * math.cos(math.radians(d)) for a in AXLES for d in range(0, 181, 30)]
    ends = [z for z, _ in TAPER] + [(start + end) / 2]
    zs = sorted({round(z, 4) for z in [start, end, *arches, *ends] if min(start, end) <= z <= max(start, end)})
    rows = []
    for z in zs:
        low, high = underside(z), belt(z)
        rows.append([(s * flank(z, y), y, z) for y in [low] + [min(max(c, low), high) for c in CREASES] + [high]])
    return sheet(rows, paint, (s, 0, 0), thick=thick, inner='slate')


def pane(corners, s, material='Glass', color='sky'):
    """A side window from (z, y) corners."""
    pane = Shape(color, material, 0)
    for x in (0.015, 0.03):
        pane.points += [np.array((s * (flank(0, y) - x), y, z)) for z, y in corners]
    n = len(corners)
    pane.face(range(n)) if s < 0 else pane.face(range(n - 1, -1, -1))
    pane.face(range(2 * n - 1, n - 1, -1)) if s < 0 else pane.face(range(n, 2 * n))
    return pane


def wheel(s):
    tyre = lathe(
        [(0.30, -0.10), (RADIUS, -0.08), (RADIUS, 0.08), (0.30, 0.105), (0.225, 0.095)],
        16,
        material='Rubber',
        caps=(True, False),
    )
    tyre.add(
        lathe([(0.225, 0.04), (0.225, 0.095)], 16, 'slate', caps=(False, False)).add(
            lathe([(0.225, 0.03), (0.225, 0.04)], 16, 'ink', caps=(False, True))
        )
    )
    for i in range(5):
        tyre.add(box((0.07, 0.03, 0.20), (0, 0.045, 0.115), 'steel', (1, 1)), rotate=turn(y=72 * i))
    tyre.add(lathe([(0.07, 0.04), (0.06, 0.095)], 10, 'steel'))
    return Shape().add(tyre, rotate=turn(z=-90 * s))


def body(paint, trim='ink'):
    b = Shape()
    for s in (1, -1):
        b.add(side_panel(HINGES['Front'][0] + 0.01, 2.08, s, paint))
        b.add(side_panel(-2.14, HINGES['Rear'][1] - 0.01, s, paint))
        # the wings' upper edge, sill, wheel housings
        for zs in ((0.82, 1.3, 1.7, 1.85, 2.08), (-1.66, -1.95, -2.14)):
            b.add(
                sheet(
                    [
                        [(s * flank(z, belt(z)), belt(z), z), (s * flank(z, belt(z)) * 0.88, belt(z) + 0.022, z)]
                        for z in zs
                    ],
                    paint,
                    (0, 1, 0),
                )
            )
        b.add(box((0.10, 0.10, 1.74), (s * 0.80, 0.17, 0.01), trim, (0.9, 1)))
        for a in AXLES:
            ring = [
                (a + ARCH * math.cos(math.radians(d)), RADIUS + ARCH * math.sin(math.radians(d)))
                for d in range(0, 181, 30)
            ]
            b.add(
                sheet(
                    [[(s * (flank(z, y) - 0.01), y, z), (s * 0.50, y, z)] for z, y in ring],
                    'ink',
                    (0, -1, 0),
                    crease=60,
                )
            )
            wall = Shape('ink', crease=0)
            wall.points = [np.array((s * 0.50, y, z)) for z, y in ring]
            wall.face(range(7) if s > 0 else range(6, -1, -1))
            b.add(wall)
        # pillars and roof rail
        post = lambda a, c, w: b.add(beam((s * a[0], *a[1:]), (s * c[0], *c[1:]), w, 4, paint, crease=0))
        post((0.775, 0.90, 0.86), (0.575, 1.39, 0.12), 0.030)
        post((0.805, 0.90, -0.23), (0.585, 1.39, -0.23), 0.032)
        c_post = [
            [(s * (flank(0, y) - 0.005), y, z) for z, y in ((-1.0, 1.385), (-0.76, 1.385))],
            [(s * (flank(0, y) - 0.005), y, z) for z, y in ((-1.69, 0.93), (-1.06, 0.92))],
        ]
        b.add(sheet(c_post, paint, (s, 0, 0), thick=0.04))
        b.add(beam((s * 0.58, 1.385, 0.14), (s * 0.58, 1.385, -0.97), 0.027, 4, paint, crease=0))
        # lamps, mirror
        b.add(
            sheet(
                [[(s * x, y, z) for x, z in ((0.47, 2.165), (0.62, 2.145), (0.745, 2.09))] for y in (0.58, 0.70)],
                'white',
                (0, 0, 1),
                'LampWhite',
                thick=0.03,
            )
        )
        b.add(
            sheet(
                [[(s * x, y, z) for x, z in ((0.47, -2.205), (0.62, -2.195), (0.755, -2.15))] for y in (0.64, 0.78)],
                'red',
                (0, 0, -1),
                'LampRed',
                thick=0.03,
            )
        )
        b.add(box((0.16, 0.11, 0.06), (s * 0.93, 0.95, 0.72), paint, bevel=0.015)).add(
            beam((s * 0.80, 0.95, 0.72), (s * 0.88, 0.98, 0.72), 0.015, 4, trim)
        )
        b.add(beam((s * 0.45, 0.185, -2.0), (s * 0.45, 0.185, -2.2), 0.035, 8, 'steel')) if s > 0 else None
    # nose and tail
    across = (-1, -0.72, 0, 0.72, 1)

    def end(z, bow, heights, color, way, crown=0):
        top = heights[-1][0]
        return sheet(
            [
                [
                    (
                        x * flank(z, y) * (1 if abs(x) == 1 else 0.98),
                        y + (y == top) * crown * (1 if abs(x) < 1 else 0) * (1 - 0.45 * x * x),
                        z + way * (out + bow * (1 - x * x * (0.6 if abs(x) < 1 else 1))),
                    )
                    for x in across
                ]
                for y, out in heights
            ],
            color,
            (0, 0, way),
        )

    b.add(end(2.08, 0.07, [(0.46, 0.0), (0.56, 0.0), (0.74, -0.01)], paint, 1, 0.052)).add(
        end(2.08, 0.09, [(0.20, -0.02), (0.26, 0.03), (0.44, 0.03), (0.47, 0.0)], trim, 1)
    )
    b.add(end(-2.14, 0.05, [(0.46, 0.0), (0.62, 0.01), (0.90, -0.02)], paint, -1, 0.042)).add(
        end(-2.14, 0.07, [(0.20, -0.02), (0.26, 0.03), (0.46, 0.03), (0.49, 0.0)], trim, -1)
    )
    b.add(box((0.74, 0.10, 0.02), (0, 0.585, 2.145), 'ink')).add(
        box((0.40, 0.10, 0.02), (0, 0.50, -2.20), 'cream')
    ).add(box((0.40, 0.10, 0.02), (0, 0.31, 2.195), 'cream'))
    # roof and windows
    roof = [
        [(x * w, y + 0.035 * (1 - x * x), z) for x in (-1, -0.55, 0.55, 1)]
        for z, y, w in ((0.145, 1.385, 0.57), (-0.05, 1.42, 0.585), (-0.65, 1.425, 0.585), (-1.0, 1.385, 0.57))
    ]
    b.add(sheet(roof, paint, (0, 1, 0), thick=0.03, inner='chalk'))
    for low, high, way in (
        ((0.925, 0.90, 0.78, 0.05), (1.40, 0.125, 0.57, 0.03), 1),
        ((0.955, -1.66, 0.77, -0.04), (1.395, -0.985, 0.575, -0.02), -1),
    ):
        b.add(
            sheet(
                [[(x * w, y, z + bow * (1 - x * x)) for x in (-1, -0.5, 0.5, 1)] for y, z, w, bow in (low, high)],
                'sky',
                (0, 0.4, way),
                'Glass',
            )
        )
    # inside: floor, walls to engine and boot, dashboard, seats
    b.add(box((1.58, 0.04, 1.84), (0, 0.20, -0.05), 'slate')).add(box((1.0, 0.04, 4.1), (0, 0.21, 0), 'ink'))
    b.add(box((1.56, 0.66, 0.04), (0, 0.22, 0.90), 'ink')).add(box((1.50, 0.70, 0.04), (0, 0.22, -1.60), 'slate'))
    b.add(box((1.54, 0.16, 0.34), (0, 0.74, 0.72), 'slate', (1, 0.7))).add(
        box((1.50, 0.02, 0.16), (0, 0.905, 0.86), 'ink')
    ).add(box((1.46, 0.02, 0.20), (0, 0.93, -1.56), 'slate'))
    b.add(box((0.70, 0.34, 0.62), (0, 0.30, 1.40), 'steel', (0.8, 0.9))).add(
        box((0.3, 0.08, 0.5), (0, 0.64, 1.40), 'coral')
    )
    for x in (0.37, -0.37):
        b.add(box((0.50, 0.20, 0.50), (x, 0.24, -0.02), 'cream', (0.94, 0.96), bevel=0.03))
        back = box((0.48, 0.62, 0.12), color='cream', taper=(0.82, 0.7), bevel=0.03).add(
            box((0.24, 0.15, 0.08), (0, 0.64, 0), 'cream', bevel=0.02)
        )
        b.add(back, at=(x, 0.40, -0.27), rotate=turn(x=-16))
    b.add(box((1.30, 0.20, 0.50), (0, 0.24, -1.00), 'cream', (0.97, 0.96), bevel=0.03)).add(
        box((1.30, 0.55, 0.12), color='cream', taper=(0.92, 0.7), bevel=0.03), at=(0, 0.40, -1.27), rotate=turn(x=-18)
    )
    return b


def door(end, s, paint):
    front, back = HINGES[end]
    d = side_panel(back + 0.004, front - 0.004, s, paint)
    glass = (
        [(0.82, 0.93), (0.16, 1.36), (-0.20, 1.365), (-0.20, 0.93)]
        if end == 'Front'
        else [(-0.265, 0.93), (-0.265, 1.365), (-0.77, 1.36), (-1.05, 0.93)]
    )
    d.add(pane(glass, s))
    handle = back + 0.14
    d.add(box((0.03, 0.03, 0.15), (s * (flank(0, 0.78) + 0.008), 0.765, handle), 'steel'))
    d.add(box((0.05, 0.05, 0.40), (s * (flank(0, 0.7) - 0.075), 0.66, (front + back) / 2), 'ink'))
    return d


def lid(zs, edge, paint, at):
    rows = [
        [(x * flank(z, belt(z)) * 0.875, belt(z) + 0.022 + edge * (1 - x * x), z) for x in (-1, -0.6, 0, 0.6, 1)]
        for z in zs
    ]
    return Shape().add(sheet(rows, paint, (0, 1, 0), thick=0.03, inner='slate'), at=-np.array(at))


def steering_wheel():
    s, n = Shape('ink', crease=60), 16
    for r, y in ((0.175, 0), (0.19, 0.012), (0.175, 0.024), (0.16, 0.012)):
        s.points += [
            np.array((r * math.sin(2 * math.pi * i / n), y, r * math.cos(2 * math.pi * i / n))) for i in range(n)
        ]
    for ring in range(4):
        for i in range(n):
            a, b, up = ring * n + i, ring * n + (i + 1) % n, (ring + 1) % 4 * n - ring * n
            s.face((a, b, b + up, a + up))
    s.add(lathe([(0.05, -0.02), (0.045, 0.02)], 8, 'slate'))
    for d in (0, 120, 240):
        s.add(box((0.025, 0.012, 0.13), (0, 0.004, 0.10), 'slate'), rotate=turn(y=d + 180))
    return Shape().add(s, rotate=turn(x=-62))


def write(name, folder, paint, doors=None, extras=None):
    glb = Glb()
    car = glb.node('Car')
    shell = body(paint)
    if extras:
        extras(shell)
    total = 0

    def part(node, shape, at=(0, 0, 0)):
        nonlocal total
        total += shape.triangles()
        glb.node(node, car, shape, at)

    part('Body', shell)
    hinge, trunk = (0, 0.93, 0.90), (0, 0.96, -1.66)
    part('Bonnet', lid((0.90, 1.3, 1.7, 1.85, 2.09), 0.03, paint, hinge), hinge)
    part('Boot', lid((-1.68, -1.95, -2.13), 0.02, paint, trunk), trunk)
    for side, s in (('Left', 1), ('Right', -1)):
        for end in ('Front', 'Rear'):
            at = np.array((s * 0.85, 0.55, HINGES[end][0]))
            part(f'Door{end}{side}', Shape().add(door(end, s, doors or paint), at=-at), at)
        for end, axle in zip(('Front', 'Rear'), AXLES):
            part(f'Wheel{end}{side}', wheel(s), (s * TRACK, RADIUS, axle))
    part('SteeringWheel', steering_wheel(), (0.37, 0.82, 0.40))
    # Figures sit with their root on the cushion.
    for spot, at in {
        'SeatDriver': (0.37, 0.425, -0.05),
        'SeatPassenger': (-0.37, 0.425, -0.05),
        'SeatRearLeft': (0.37, 0.425, -1.02),
        'SeatRearRight': (-0.37, 0.425, -1.02),
        'Exhaust': (0.45, 0.185, -2.21),
        'LampFrontLeft': (0.61, 0.64, 2.17),
        'LampFrontRight': (-0.61, 0.64, 2.17),
        'LampRearLeft': (0.62, 0.71, -2.21),
        'LampRearRight': (-0.62, 0.71, -2.21),
    }.items():
        glb.node(spot, car, at=at)
    glb.save(f'{folder}/{name}.glb')
    print(f'{name}: {total} triangles')


def taxi(shell):
    shell.add(box((0.52, 0.15, 0.20), (0, 1.455, -0.25), 'amber', (0.9, 0.6), 'LampAmber'))
    for s in (1, -1):  # a row of squares along the wings
        for i, z in enumerate(np.arange(1.0, 1.75, 0.12)):
            shell.add(
                box((0.012, 0.055, 0.115), (s * (flank(z, 0.79) + 0.002), 0.755 + 0.055 * (i % 2) - 0.03, z), 'ink')
            )


def police(shell):
    shell.add(box((1.0, 0.04, 0.16), (0, 1.45, -0.25), 'ink'))
    shell.add(box((0.44, 0.09, 0.17), (0.26, 1.485, -0.25), taper=(0.94, 0.7), material='LampBlue'))
    shell.add(box((0.44, 0.09, 0.17), (-0.26, 1.485, -0.25), taper=(0.94, 0.7), material='LampRed'))
    for x in (0.35, -0.35):  # push bar
        shell.add(box((0.05, 0.40, 0.05), (x, 0.28, 2.24), 'ink'))
    shell.add(box((0.80, 0.05, 0.05), (0, 0.52, 2.24), 'ink'))


def far(paint, roof=None, sign=None):
    """One simple shape for where nobody sees more."""
    s = Shape(paint, crease=30)
    zs = [z for z, _ in TAPER]
    ring = lambda z: [
        (k * flank(z, y), y, z)
        for k, y in ((-1, 0.25), (-1, 0.58), (-0.95, belt(z)), (0.95, belt(z)), (1, 0.58), (1, 0.25))
    ]
    s.points = [np.array(p) for z in zs for p in ring(z)]
    for i in range(len(zs) - 1):
        for j in range(5):
            a = i * 6 + j
            s.face((a, a + 6, a + 7, a + 1))
    s.face(range(6), 'red*0.8')
    s.face(range(len(s.points) - 1, len(s.points) - 7, -1), paint)
    cabin = Shape('slate*0.7', crease=0)
    cabin.points = [
        np.array((x * w, y, z))
        for y, w, front, back in ((0.9, 0.80, 0.84, -1.64), (1.41, 0.57, 0.12, -0.98))
        for x, z in ((-1, front), (1, front), (1, back), (-1, back))
    ]
    for i in range(4):
        cabin.face((i, (i + 1) % 4, (i + 1) % 4 + 4, i + 4))
    cabin.face((4, 5, 6, 7), roof or paint)
    s.add(cabin)
    for a in AXLES:
        for x in (-1, 1):
            s.add(lathe([(RADIUS, -0.1), (RADIUS, 0.1)], 8, 'ink'), at=(x * TRACK, RADIUS, a), rotate=turn(z=90))
    return s.add(box((0.6, 0.12, 0.2), (0, 1.42, -0.25), sign)) if sign else s


def main(folder):
    write('car', folder, 'coral')
    write('car_b', folder, 'teal')
    write('car_c', folder, 'chalk')
    write('taxi', folder, 'amber', extras=taxi)
    write('police', folder, 'navy', 'white', police)
    glb = Glb()
    for name, shape in dict(
        car=far('coral'),
        car_b=far('teal'),
        car_c=far('chalk'),
        taxi=far('amber', sign='cream'),
        police=far('navy', 'white', 'red'),
    ).items():
        glb.node(name, shape=shape)
        print(f'{name} from afar: {shape.triangles()} triangles')
    glb.save(f'{folder}/cars_far.glb')


OUTPUT = 'meshes'

if __name__ == '__main__':
    main(sys.argv[1])
