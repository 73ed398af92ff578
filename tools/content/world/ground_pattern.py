"""The texture that breaks up the ground's colours: red for slabs, green for lawns and soil, blue for asphalt. Grey changes
nothing. Ground.shader lays it over the world by position, so the ground's meshes need no texture coordinates."""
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


def main(folder):
    chance = random.Random(5)
    layers = [slabs(chance), facets(chance), patches(chance)]
    Image.merge('RGB', layers).save(f'{folder}/ground_pattern.png', optimize=True)
    pattern = {'texture': 'Assets/world/ground_pattern.png', 'repeats': True}
    fx.write('world/Ground.material', '', {'shader': 'Ground', 'values': {'_Pattern': pattern, '_PatternSize': METRES}})


if __name__ == '__main__':
    main(sys.argv[1])
