"""The texture that breaks up the ground's colours: red for slabs, green for lawns, sand and soil, blue for asphalt, alpha for
the concrete of yards. Grey changes nothing. Ground.shader lays it over the world by position, so the ground's meshes need
no texture coordinates."""
import math
import random
import sys

import numpy as np
from PIL import Image, ImageDraw

import fx

OUTPUT = 'world'
SIZE = 512
FINE = 4  # drawn so many times as large, for smooth edges
METRES = SLABS, LAWN, ROAD, YARD = 9.6, 12, 16, 48  # after which each repeats
NEUTRAL = 128


class Layer:
    """Polygons in metres, also where they reach over the texture's edge."""

    def __init__(self, metres, tone=NEUTRAL):
        self.metres = metres
        self.image = Image.new('L', (SIZE * FINE, SIZE * FINE), tone)
        self.draw = ImageDraw.Draw(self.image)

    def polygon(self, corners, tone):
        scale = SIZE * FINE / self.metres
        for dx in -self.metres, 0, self.metres:
            for dy in -self.metres, 0, self.metres:
                points = [((x + dx) * scale, (y + dy) * scale) for x, y in corners]
                if all(min(p[i] for p in points) < SIZE * FINE and max(p[i] for p in points) > 0 for i in (0, 1)):
                    self.draw.polygon(points, fill=round(tone))

    def rectangle(self, x, y, width, depth, tone):
        self.polygon([(x, y), (x + width, y), (x + width, y + depth), (x, y + depth)], tone)

    def line(self, points, width, tone):
        for (ax, ay), (bx, by) in zip(points, points[1:]):
            reach = width / 2 / max(math.hypot(bx - ax, by - ay), 1e-6)
            dx, dy = (ay - by) * reach, (bx - ax) * reach
            self.polygon([(ax + dx, ay + dy), (bx + dx, by + dy), (bx - dx, by - dy), (ax - dx, ay - dy)], tone)

    def finished(self, grain=0):
        """As bright as grey on average, so that nothing changes where the pattern ends in the distance."""
        tones = np.asarray(self.image.resize((SIZE, SIZE), Image.BOX), float)
        tones = tones + np.random.default_rng(5).normal(0, grain, tones.shape)
        return Image.fromarray((tones + NEUTRAL - tones.mean()).round().clip(0, 255).astype(np.uint8))


def slabs(chance, length=1.2, width=0.8, joint=0.035):
    """Of a pavement: a few halved, cracked or laid anew, with chewing gum on them."""
    layer = Layer(SLABS, 48)
    for row in range(round(SLABS / width)):
        for column in range(round(SLABS / length)):
            x, y = (column + row % 2 / 2) * length, row * width
            parts = 2 if chance.random() < 0.08 else 1
            for part in range(parts):
                tone = NEUTRAL + chance.randint(-17, 17) + (24 if chance.random() < 0.04 else 0)
                layer.rectangle(x + part * length / parts, y, length / parts - joint, width - joint, tone)
            if chance.random() < 0.06:
                points = [(x + length * (0.2 + 0.15 * i), y + width * i / 4) for i in range(5)]
                layer.line([(px + chance.uniform(-0.08, 0.08), py) for px, py in points], 0.025, 66)
    for _ in range(46):
        stain(layer, chance, *(chance.uniform(0, SLABS) for _ in 'xy'), chance.uniform(0.02, 0.05), 34)
    for _ in range(5):
        stain(layer, chance, *(chance.uniform(0, SLABS) for _ in 'xy'), chance.uniform(0.2, 0.5), 20)
    return layer.finished(2)


def lawn(chance, cell=3):
    """Triangles like those of the trees' leaves, and tufts, which are dents in the sand."""
    layer = Layer(LAWN)
    count = LAWN // cell
    offsets = [[(chance.uniform(-0.3, 0.3), chance.uniform(-0.3, 0.3)) for _ in range(count)] for _ in range(count)]

    def corner(i, j):
        dx, dy = offsets[i % count][j % count]
        return (i + dx) * cell, (j + dy) * cell

    for i in range(count):
        for j in range(count):
            a, b, c, d = corner(i, j), corner(i + 1, j), corner(i + 1, j + 1), corner(i, j + 1)
            for triangle in ((a, b, c), (a, c, d)) if chance.random() < 0.5 else ((a, b, d), (b, c, d)):
                layer.polygon(triangle, NEUTRAL + chance.randint(-38, 38))
    for _ in range(520):
        x, y, tone = chance.uniform(0, LAWN), chance.uniform(0, LAWN), NEUTRAL + chance.choice((-110, -80, 80))
        for _ in range(chance.randint(1, 3)):
            turn, reach = chance.uniform(0, math.tau), chance.uniform(0.14, 0.36)
            across = 0.045 * math.cos(turn), -0.045 * math.sin(turn)
            tip = x + reach * math.sin(turn), y + reach * math.cos(turn)
            layer.polygon([(x - across[0], y - across[1]), (x + across[0], y + across[1]), tip], tone)
            x, y = x + chance.uniform(-0.2, 0.2), y + chance.uniform(-0.2, 0.2)
    return layer.finished()


def road(chance):
    """Repairs of different age, tarred cracks and grit."""
    layer = Layer(ROAD)
    for _ in range(5):
        width, depth = chance.choice(((3.5, chance.uniform(2, 7)), (chance.uniform(2, 7), 1.2), (1.6, 1.6)))
        x, y, tone = chance.uniform(0, ROAD), chance.uniform(0, ROAD), NEUTRAL + chance.randint(-60, 34)
        layer.rectangle(x - 0.06, y - 0.06, width + 0.12, depth + 0.12, 40)
        layer.rectangle(x, y, width, depth, tone)
    for _ in range(6):
        x, y, heading = chance.uniform(0, ROAD), chance.uniform(0, ROAD), chance.uniform(0, math.tau)
        points = [(x, y)]
        for _ in range(chance.randint(4, 9)):
            heading += chance.uniform(-0.8, 0.8)
            x, y = x + 0.6 * math.cos(heading), y + 0.6 * math.sin(heading)
            points.append((x, y))
        layer.line(points, 0.07, 24)
    for _ in range(8):
        stain(layer, chance, *(chance.uniform(0, ROAD) for _ in 'xy'), chance.uniform(0.15, 0.5), 60)
    return layer.finished(13)


def stain(layer, chance, x, y, radius, depth):
    """Oil that has crept outwards: rings of five to nine corners, darker towards the middle."""
    turn, corners = chance.uniform(0, 6), chance.randint(5, 9)
    reach = [chance.uniform(0.7, 1.15) for _ in range(corners)]
    for part, tone in (1, 0.35), (0.66, 0.7), (0.3, 1):
        angles = [(turn + 2 * math.pi * i / corners, part * radius * r) for i, r in enumerate(reach)]
        layer.polygon([(x + r * math.cos(a), y + 0.75 * r * math.sin(a)) for a, r in angles], NEUTRAL - depth * tone)


def tracks(layer, chance, x, y, heading, length):
    """Two tyres that braked in a bend."""
    bend, step = chance.uniform(-0.05, 0.05), 1.2
    for i in range(round(length / step)):
        fade = math.sin(math.pi * (i + 0.5) / (length / step))
        ahead = math.cos(heading), math.sin(heading)
        for side in -0.9, 0.9:
            sx, sy = x - ahead[1] * side, y + ahead[0] * side
            near = [(sx - ahead[1] * w, sy + ahead[0] * w) for w in (-0.13, 0.13)]
            far = [(px + ahead[0] * step, py + ahead[1] * step) for px, py in reversed(near)]
            layer.polygon(near + far, NEUTRAL - 20 - 34 * fade)
        x, y, heading = x + ahead[0] * step, y + ahead[1] * step, heading + bend


def yards(chance, slab=6, joint=0.2):
    """Cast in large fields, with what lorries have left on them."""
    layer = Layer(YARD, 46)
    count = YARD // slab
    for i in range(count):
        for j in range(count):
            x, y, tone = i * slab, j * slab, NEUTRAL + chance.randint(-14, 18)
            if chance.random() < 0.08:
                tone += 34  # cast anew
            low, high = joint / 2, slab - joint / 2
            layer.rectangle(x + low, y + low, high - low, high - low, tone)
            if chance.random() < 0.2:  # a crack from edge to edge
                points = [(x + low + (high - low) * k / 4, y + chance.uniform(0.3, 0.7) * slab) for k in range(5)]
                layer.line(points, 0.12, 70)
    for _ in range(9):
        tracks(layer, chance, *(chance.uniform(0, YARD) for _ in 'xy'), chance.uniform(0, 6.3), chance.uniform(9, 20))
    for _ in range(16):
        place = chance.uniform(0, YARD), chance.uniform(0, YARD)
        stain(layer, chance, *place, chance.uniform(0.5, 1.9), chance.uniform(30, 62))
    return layer.finished()


def main(folder):
    chance = random.Random(5)
    layers = [make(chance) for make in (slabs, lawn, road, yards)]
    Image.merge('RGBA', layers).save(f'{folder}/ground_pattern.png', optimize=True)
    pattern = {'texture': 'Assets/world/ground_pattern.png', 'repeats': True}
    values = {'_Pattern': pattern, '_PatternSizes': METRES}
    fx.write('world/Ground.material', '', {'shader': 'Ground', 'values': values})


if __name__ == '__main__':
    main(sys.argv[1])
