"""The texture that breaks up the ground's colours: red for slabs, green for lawns and soil, blue for asphalt, alpha for
the concrete of yards. Grey changes nothing. Ground.shader lays it over the world by position, so the ground's meshes need
no texture coordinates."""
import math
import random
import sys

from PIL import Image, ImageChops, ImageDraw

import fx

OUTPUT = 'world'
SIZE, METRES = 512, 48  # of the whole texture, which repeats
NEUTRAL = 128


def wrapped(draw, corners, tone):
    """A polygon in metres, also where it reaches over the texture's edge."""
    for dx in -METRES, 0, METRES:
        for dy in -METRES, 0, METRES:
            draw.polygon([((x + dx) * SIZE / METRES, (y + dy) * SIZE / METRES) for x, y in corners], fill=tone)


def slabs(chance, length=2.4, width=1.6, joint=METRES / SIZE):
    image = Image.new('L', (SIZE, SIZE), 60)
    draw = ImageDraw.Draw(image)
    for row in range(round(METRES / width)):
        for column in range(round(METRES / length)):
            x, y = (column + row % 2 / 2) * length, row * width
            ends = (x + joint, x + length - joint / 2), (y + joint, y + width - joint / 2)
            corners = [(ends[0][i], ends[1][j]) for i, j in ((0, 0), (1, 0), (1, 1), (0, 1))]
            wrapped(draw, corners, NEUTRAL + chance.randint(-55, 55))
    return image


def facets(chance, cell=6):
    """Triangles like those of the trees' leaves."""
    count = METRES // cell
    offsets = [[(chance.uniform(-0.3, 0.3), chance.uniform(-0.3, 0.3)) for _ in range(count)] for _ in range(count)]

    def corner(i, j):
        dx, dy = offsets[i % count][j % count]
        return (i + dx) * cell, (j + dy) * cell

    image = Image.new('L', (SIZE, SIZE), NEUTRAL)
    draw = ImageDraw.Draw(image)
    for i in range(count):
        for j in range(count):
            a, b, c, d = corner(i, j), corner(i + 1, j), corner(i + 1, j + 1), corner(i, j + 1)
            for triangle in ((a, b, c), (a, c, d)) if chance.random() < 0.5 else ((a, b, d), (b, c, d)):
                wrapped(draw, triangle, NEUTRAL + chance.randint(-90, 90))
    return image


def patches(chance):
    """Repairs of different age."""
    image = Image.new('L', (SIZE, SIZE), NEUTRAL)
    draw = ImageDraw.Draw(image)
    for _ in range(26):
        x, y = chance.uniform(0, METRES), chance.uniform(0, METRES)
        w, h = chance.choice(((3.5, chance.uniform(2, 9)), (chance.uniform(2, 9), 3.5), (1.6, 1.6)))
        wrapped(draw, [(x, y), (x + w, y), (x + w, y + h), (x, y + h)], NEUTRAL + chance.randint(-110, 70))
    return ImageChops.offset(image, SIZE // 3)


def stain(draw, chance, x, y, radius, depth):
    """Oil that has crept outwards: rings of five to nine corners, darker towards the middle."""
    turn, corners = chance.uniform(0, 6), chance.randint(5, 9)
    reach = [chance.uniform(0.7, 1.15) for _ in range(corners)]
    for part, tone in (1, 0.35), (0.66, 0.7), (0.3, 1):
        angles = [(turn + 2 * math.pi * i / corners, part * radius * r) for i, r in enumerate(reach)]
        wrapped(
            draw, [(x + r * math.cos(a), y + 0.75 * r * math.sin(a)) for a, r in angles], round(NEUTRAL - depth * tone)
        )


def tracks(draw, chance, x, y, heading, length):
    """Two tyres that braked in a bend."""
    bend, step = chance.uniform(-0.05, 0.05), 1.2
    for i in range(round(length / step)):
        fade = math.sin(math.pi * (i + 0.5) / (length / step))
        ahead = math.cos(heading), math.sin(heading)
        for side in -0.9, 0.9:
            sx, sy = x - ahead[1] * side, y + ahead[0] * side
            near = [(sx - ahead[1] * w, sy + ahead[0] * w) for w in (-0.13, 0.13)]
            far = [(px + ahead[0] * step, py + ahead[1] * step) for px, py in reversed(near)]
            wrapped(draw, near + far, round(NEUTRAL - 20 - 34 * fade))
        x, y, heading = x + ahead[0] * step, y + ahead[1] * step, heading + bend


def yards(chance, slab=6, joint=0.2):
    """Cast in large fields, with what lorries have left on them."""
    image = Image.new('L', (SIZE, SIZE), 46)
    draw = ImageDraw.Draw(image)
    count = METRES // slab
    for i in range(count):
        for j in range(count):
            x, y, tone = i * slab, j * slab, NEUTRAL + chance.randint(-14, 18)
            if chance.random() < 0.08:
                tone += 34  # cast anew
            low, high = joint / 2, slab - joint / 2
            wrapped(draw, [(x + a, y + b) for a, b in ((low, low), (high, low), (high, high), (low, high))], tone)
            if chance.random() < 0.2:  # a crack from edge to edge
                points = [(x + low + (high - low) * k / 4, y + chance.uniform(0.3, 0.7) * slab) for k in range(5)]
                for a, b in zip(points, points[1:]):
                    wrapped(draw, [a, b, (b[0], b[1] + 0.12), (a[0], a[1] + 0.12)], 70)
    for _ in range(9):
        tracks(
            draw,
            chance,
            chance.uniform(0, METRES),
            chance.uniform(0, METRES),
            chance.uniform(0, 6.3),
            chance.uniform(9, 20),
        )
    for _ in range(16):
        stain(
            draw,
            chance,
            chance.uniform(0, METRES),
            chance.uniform(0, METRES),
            chance.uniform(0.5, 1.9),
            chance.uniform(30, 62),
        )
    return image


def main(folder):
    chance = random.Random(5)
    layers = [slabs(chance), facets(chance), patches(chance), yards(chance)]
    Image.merge('RGBA', layers).save(f'{folder}/ground_pattern.png', optimize=True)
    pattern = {'texture': 'Assets/world/ground_pattern.png', 'repeats': True}
    fx.write('world/Ground.material', '', {'shader': 'Ground', 'values': {'_Pattern': pattern, '_PatternSize': METRES}})


if __name__ == '__main__':
    main(sys.argv[1])
