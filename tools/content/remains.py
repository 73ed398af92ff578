"""What is left of people and things: a skeleton on the bones of a figure, the pieces of street furniture and plants, burnt stumps."""
import math
import random
import sys

import numpy as np

from glb import Glb
from shapes import Shape, beam, blob, box, lathe, prism, turn
from skeleton import BIND_PLACE, BIND_TURN, INDEX, PLACE, add_skin

BONE, JOINT, DARK = 'cream', 'cream*0.92', 'bark*0.6'


def limb(a, b, radius, sides=6):
    """A long bone with thick ends."""
    a, b = np.asarray(a, float), np.asarray(b, float)
    s = beam(a + (b - a) * 0.06, b - (b - a) * 0.06, radius, sides, BONE)
    for end in a, b:
        s.add(blob((radius * 1.75,) * 3, end, JOINT, 1, 0, fine=False))
    return s


def skeleton():
    """Modelled in the T-pose, each piece held by one bone alone."""
    whole = Shape()

    def hold(bone, piece):
        piece.points = [BIND_TURN[bone] @ (np.asarray(p, float) - PLACE[bone]) + BIND_PLACE[bone] for p in piece.points]
        piece.weights = [{INDEX[bone]: 1.0}] * len(piece.points)
        whole.add(piece)

    skull = blob((0.083, 0.092, 0.098), (0, 1.712, -0.008), BONE, 1, 0)
    skull.add(box((0.096, 0.075, 0.075), (0, 1.602, 0.045), BONE, (0.86, 0.9), bevel=0.012))
    for side in (1, -1):
        skull.add(blob((0.024, 0.026, 0.016), (side * 0.034, 1.682, 0.081), DARK, 1, 0, fine=False))
    skull.add(prism([(-0.012, -0.012), (0.012, -0.012), (0, 0.016)], 0.012, DARK), at=(0, 1.645, 0.081))
    hold('Head', skull)
    hold('Jaw', box((0.078, 0.026, 0.07), (0, 1.57, 0.046), BONE, (1.1, 1.05), bevel=0.008))

    for bone, low, top in (
        ('Spine', 1.03, 1.16),
        ('Chest', 1.18, 1.28),
        ('UpperChest', 1.30, 1.45),
        ('Neck', 1.475, 1.56),
    ):
        spine = Shape()
        for y in np.arange(low, top, 0.042):
            spine.add(box((0.05, 0.03, 0.05), (0, y, -0.045 if bone != 'Neck' else -0.02), JOINT, bevel=0.008))
        hold(bone, spine)
    for bone, heights in (('Chest', (1.20, 1.25)), ('UpperChest', (1.30, 1.35, 1.40))):
        ribs = Shape()
        for y in heights:
            wide = 0.105 + 0.035 * math.sin((1.46 - y) * 9)
            for side in (1, -1):
                way = [
                    (0.02, y + 0.02, -0.06),
                    (wide, y + 0.012, -0.045),
                    (wide * 1.06, y - 0.008, 0.02),
                    (wide * 0.7, y - 0.03, 0.078),
                    (0.018, y - 0.032, 0.092),
                ]
                way = [np.array((side * x, h, z)) for x, h, z in way]
                for a, b in zip(way, way[1:]):
                    ribs.add(beam(a, b, 0.0095, 5, BONE))
        if bone == 'UpperChest':
            ribs.add(box((0.034, 0.17, 0.016), (0, 1.265, 0.092), BONE))
        hold(bone, ribs)
    hips = blob((0.075, 0.05, 0.055), (0, 0.965, -0.035), BONE, 1, 0, fine=False)
    for side in (1, -1):
        hips.add(blob((0.062, 0.062, 0.05), (side * 0.082, 0.99, -0.012), BONE, 1, 0, fine=False))
    hold('Hips', hips)

    for name, s in (('Left', 1), ('Right', -1)):
        at = lambda bone: PLACE[name + bone]
        hold(
            name + 'Shoulder',
            beam((s * 0.02, 1.425, 0.06), (s * 0.165, 1.42, 0.0), 0.011, 5, BONE).add(
                box((0.08, 0.11, 0.014), (s * 0.105, 1.32, -0.085), BONE, (1.2, 1))
            ),
        )
        hold(name + 'UpperArm', limb(at('UpperArm'), at('LowerArm') - np.array((s * 0.012, 0, 0)), 0.0165))
        arm = limb(at('LowerArm') + np.array((s * 0.012, 0, 0.008)), at('Hand') + np.array((0, 0, 0.012)), 0.0105)
        hold(
            name + 'LowerArm',
            arm.add(
                limb(at('LowerArm') + np.array((s * 0.012, 0, -0.014)), at('Hand') + np.array((0, 0, -0.014)), 0.0095)
            ),
        )
        hand = box((0.07, 0.016, 0.066), at('Hand') + np.array((s * 0.045, -0.008, 0)), BONE, bevel=0.006)
        for z, length in ((0.028, 0.075), (0.01, 0.085), (-0.01, 0.078), (-0.028, 0.062)):
            start = at('Hand') + np.array((s * 0.08, 0, z))
            hand.add(beam(start, start + np.array((s * length, -0.012, 0)), 0.0075, 5, BONE))
        hold(
            name + 'Hand',
            hand.add(
                beam(
                    at('Hand') + np.array((s * 0.02, 0, 0.03)),
                    at('Hand') + np.array((s * 0.075, -0.02, 0.065)),
                    0.008,
                    5,
                    BONE,
                )
            ),
        )
        hold(name + 'UpperLeg', limb(at('UpperLeg'), at('LowerLeg') + np.array((0, 0.012, 0)), 0.021))
        leg = limb(at('LowerLeg') - np.array((0, 0.012, -0.006)), at('Foot'), 0.0165)
        hold(
            name + 'LowerLeg',
            leg.add(
                beam(
                    at('LowerLeg') + np.array((s * 0.026, -0.03, -0.014)),
                    at('Foot') + np.array((s * 0.026, 0.02, -0.01)),
                    0.008,
                    5,
                    BONE,
                )
            ),
        )
        foot = box((0.05, 0.04, 0.075), at('Foot') + np.array((0, -0.07, -0.03)), BONE, bevel=0.01)
        for x in (-0.024, -0.008, 0.008, 0.024):
            foot.add(
                beam(
                    at('Foot') + np.array((x * 0.6, -0.045, 0.0)),
                    at('Foot') + np.array((x, -0.07, 0.13)),
                    0.0085,
                    5,
                    BONE,
                )
            )
        hold(name + 'Foot', foot)
        toes = Shape()
        for x in (-0.024, -0.008, 0.008, 0.024):
            toes.add(
                beam(
                    at('Toes') + np.array((x, -0.01, 0.0)),
                    at('Toes') + np.array((x * 1.1, -0.014, 0.055)),
                    0.0075,
                    5,
                    BONE,
                )
            )
        hold(name + 'Toes', toes)
    return whole


def plank(size, at, color, seed):
    """A board that was torn at one end."""
    random.seed(seed)
    s = box(size, at, color)
    long = int(np.argmax(size))
    top = max(p[long] for p in s.points)
    s.points = [
        np.asarray(p, float) - (np.eye(3)[long] * random.uniform(0, 0.35) * size[long] if p[long] > top - 1e-4 else 0)
        for p in s.points
    ]
    return s


def crate():
    n = 0
    for x in (-1, 1):
        for z in (-1, 1):
            yield plank((0.09, 0.80, 0.09), (x * 0.355, 0, z * 0.355), 'wood', n)
            n += 1
        for y in (0.05, 0.29, 0.53):
            yield plank((0.62, 0.22, 0.03), (0, y, x * 0.36), 'wood*0.8', n)
            yield plank((0.03, 0.22, 0.62), (x * 0.36, y, 0), 'wood*0.8', n + 1)
            n += 2
    yield box((0.70, 0.04, 0.34), (0, 0.02, 0.17), 'wood*0.7')
    yield box((0.70, 0.04, 0.34), (0, 0.74, -0.17), 'wood*0.7')


def barrel():
    for i in range(8):
        angle = i * 45
        out = turn(y=angle) @ (0, 0, 0.285)
        yield Shape().add(
            box((0.235, 0.88, 0.028), color='teal' if i % 2 else 'teal*0.9'), at=out, rotate=turn(y=angle)
        )
    yield lathe([(0.27, 0.0), (0.27, 0.03)], 8, 'teal*0.8')


def fence():
    for x in (-0.98, 0.0):
        yield box((0.07, 1.10, 0.07), (x, 0, 0), 'ink').add(lathe([(0.05, 1.10), (0.02, 1.18)], 4, 'ink'), at=(x, 0, 0))
    for y in (0.15, 0.92):
        for x in (-0.5, 0.5):
            yield box((0.98, 0.05, 0.035), (x, y, 0), 'ink')
    for i in range(12):
        if abs(-0.82 + 0.149 * i) > 0.06:
            yield box((0.025, 0.88, 0.025), (-0.82 + 0.149 * i, 0.10, 0), 'ink')


def hedge():
    """Clumps of leaves, three for each metre."""
    for n in range(4):
        color = ('moss', 'moss*1.1')[n % 2]
        for i, (x, y) in enumerate(((-0.25, 0.25), (0.25, 0.25), (0, 0.65))):
            yield blob((0.36, 0.3, 0.4), (n - 1.5 + x, y, 0), color, 3 * n + i, 0.25, fine=False)


def bench():
    for n, (z, y) in enumerate(((0.16, 0.44), (0.03, 0.45), (-0.10, 0.44))):
        yield plank((1.8, 0.045, 0.11), (0, y, z), 'wood', n)
    for n, (y, z) in enumerate(((0.58, -0.205), (0.73, -0.24), (0.88, -0.275))):
        yield plank((1.8, 0.11, 0.04), (0, y - 0.055, z), 'wood', 3 + n)
    for x in (-0.72, 0.72):
        leg = box((0.07, 0.44, 0.07), (x, 0, 0.16), 'ink').add(box((0.07, 0.05, 0.36), (x, 0.40, 0.03), 'ink'))
        yield leg.add(beam((x, 0, -0.13), (x, 0.92, -0.31), 0.045, 4, 'ink', crease=0))


def parasol(rim, top, colors, at=(0, 0, 0)):
    """In four wedges."""
    for n in range(4):
        wedge = Shape(colors[n % len(colors)], crease=0)
        angles = [math.radians(90 * n + 45 * i) for i in range(3)]
        wedge.points = [
            (at[0], top, at[2]),
            *((at[0] + 1.3 * math.sin(a), rim, at[2] + 1.3 * math.cos(a)) for a in angles),
        ]
        for i in (1, 2):
            wedge.face((0, i, i + 1))
            wedge.face((0, i + 1, i))
        yield wedge


def cafe_table():
    yield lathe([(0.24, 0), (0.22, 0.04), (0.03, 0.06), (0.03, 0.72)], 8, 'steel')
    yield lathe([(0.42, 0.72), (0.42, 0.76)], 10, 'white')
    yield lathe([(0.03, 0.78), (0.03, 2.65)], 8, 'steel')
    yield from parasol(2.25, 2.8, ('coral',))
    for side in (-1, 1):
        x = side * 0.78
        yield lathe([(0.07, 0), (0.12, 0.02), (0, 0.015)], 8, 'sky', at=(side * 0.25, 0.78, 0))
        yield box((0.42, 0.05, 0.42), (x, 0.43, 0), 'teal')
        yield box((0.05, 0.45, 0.42), (x + side * 0.2, 0.48, 0), 'teal')


def lounger():
    yield box((0.62, 0.06, 1.25), (0, 0.3, 0.35), 'white')
    yield box((0.62, 0.06, 0.7), (0, 0.33, -0.6), 'white')
    yield box((0.5, 0.025, 1.15), (0, 0.37, 0.35), 'teal')
    yield lathe([(0.03, 0), (0.03, 2.5)], 6, 'white', at=(0.75, 0, -0.2))
    yield from parasol(2.15, 2.55, ('coral', 'white'), (0.75, 0, -0.2))


def sand_castle():
    for x in -0.42, 0.42:
        for z in -0.42, 0.42:
            yield lathe([(0.17, 0), (0.13, 0.3)], 8, 'sand*0.85', at=(x, 0, z))
            yield blob((0.17, 0.13, 0.16), (x, 0.42, z), 'sand*0.9', 3, 0.25, fine=False)
            yield blob((0.28, 0.12, 0.26), (x * 0.55, 0.12, z * 0.55), 'sand*0.8', 5, 0.25, fine=False)
    yield blob((0.25, 0.22, 0.25), (0, 0.4, 0), 'sand*0.85', 8, 0.2, fine=False)
    yield lathe([(0.01, 0), (0.01, 0.5)], 4, 'white', at=(0, 0.5, 0)).add(box((0.2, 0.13, 0.01), (0.1, 0.85, 0), 'red'))
    yield lathe([(0.1, 0), (0.14, 0.24)], 9, 'amber', at=(0.95, 0, 0.3))


def lamp():
    yield lathe([(0.17, 0), (0.17, 0.12), (0.11, 0.2), (0.10, 0.9), (0.065, 1.0), (0.06, 1.9)], 8, 'slate')
    yield lathe([(0.06, 1.9), (0.05, 3.3)], 8, 'slate')
    yield lathe([(0.05, 3.3), (0.05, 4.6)], 8, 'slate')
    arm, path = Shape(), [(0, 4.55, 0), (0, 4.95, 0.15), (0, 5.15, 0.5), (0, 5.18, 1.0)]
    for a, b in zip(path, path[1:]):
        arm.add(beam(a, b, 0.045, 6, 'slate'))
    yield arm
    yield box((0.26, 0.10, 0.62), (0, 5.13, 1.2), 'slate', (0.7, 0.8))
    yield box((0.20, 0.04, 0.48), (0, 5.09, 1.2), 'white')


def pine():
    yield lathe([(0.2, 0), (0.14, 1.3)], 7, 'bark', crease=0)
    for n, (r, y, h, color) in enumerate(
        (
            (1.45, 0.9, 1.9, 'moss*0.85'),
            (1.2, 1.9, 1.8, 'moss'),
            (0.9, 2.9, 1.6, 'moss*1.1'),
            (0.6, 3.8, 1.6, 'moss*1.25'),
        )
    ):
        for half in range(3):  # each crown in three wedges
            wedge, steps = Shape(color, crease=0), [half * 120 + i * 40 for i in range(4)]
            rim = [(r * math.sin(math.radians(a)), y, r * math.cos(math.radians(a))) for a in steps]
            wedge.points = [(0, y + h, 0), (0, y + 0.12, 0), *rim]
            for i in range(3):
                wedge.face((0, 2 + i, 3 + i))
                wedge.face((1, 3 + i, 2 + i))
            wedge.face((0, 1, 2))
            wedge.face((0, 5, 1))
            yield wedge


def stump(height, seed, branches):
    """A plant that has burnt down."""
    random.seed(seed)
    s = lathe([(height * 0.09, 0), (height * 0.055, height * 0.6), (0.015, height)], 6, 'ink*1.1', crease=0)
    for i in range(branches):
        angle, y = i * 360 / branches + random.uniform(-25, 25), height * random.uniform(0.25, 0.75)
        out = turn(y=angle) @ (0, height * 0.28, height * 0.3)
        s.add(beam((0, y, 0), out + np.array((0, y, 0)), height * 0.03, 4, 'ink*1.3', crease=0, end=0.008))
    return s.add(lathe([(height * 0.38, 0.0), (height * 0.26, 0.025), (0.02, 0.05)], 9, 'slate*0.55', crease=0))


def main(folder):
    glb = Glb()
    skin, _ = add_skin(glb)
    body = skeleton()
    glb.node('Body', shape=body, skin=skin)
    glb.save(f'{folder}/skeleton.glb')
    print(f'skeleton: {body.triangles()} triangles')

    glb = Glb()
    for name, make in (
        ('Crate', crate),
        ('Barrel', barrel),
        ('Fence', fence),
        ('Hedge', hedge),
        ('Bench', bench),
        ('CafeTable', cafe_table),
        ('Lounger', lounger),
        ('SandCastle', sand_castle),
        ('StreetLamp', lamp),
        ('TreePine', pine),
    ):
        holder, total = glb.node(name), 0
        for n, piece in enumerate(make()):
            low, top = piece.bounds()
            middle = (low + top) / 2
            piece.points = [np.asarray(p) - middle for p in piece.points]
            glb.node(f'{name}{n}', holder, piece, middle)
            total += piece.triangles()
        print(f'{name}: {n + 1} pieces, {total} triangles')
    for name, shape in ('TreeBurnt', stump(2.6, 1, 6)), ('BushBurnt', stump(0.7, 2, 7)):
        glb.node(name, shape=shape)
        print(f'{name}: {shape.triangles()} triangles')
    glb.save(f'{folder}/remains.glb')


OUTPUT = 'meshes'

if __name__ == '__main__':
    main(sys.argv[1])
