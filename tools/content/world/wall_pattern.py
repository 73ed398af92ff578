"""The texture that breaks up the plaster of houses. Red: here and there a few bricks show, and rain has left its mark.
Green, laid more closely: the grain of the plaster, seen only from near. Grey changes nothing. Wall.shader lays it along the walls, so that the houses need no texture coordinates."""
import random
import sys

import numpy as np
from PIL import Image, ImageChops, ImageDraw, ImageFilter

import fx

OUTPUT = 'city'
SIZE, METRES = 512, 13  # of the whole texture, which repeats
NEUTRAL = 128
BRICK, ROW, JOINT = 0.65, 0.25, 0.04


def bricks(chance, groups=30):
    """Groups of a few rows, the middle one the longest."""
    image = Image.new('L', (SIZE, SIZE), NEUTRAL)
    draw = ImageDraw.Draw(image)
    columns, rows = round(METRES / BRICK), round(METRES / ROW)
    for _ in range(groups):
        column, row, height = chance.randrange(columns), chance.randrange(rows), chance.randint(2, 4)
        tone = chance.choice((-1, -1, 1)) * chance.randint(30, 48)
        for up in range(height):
            start, length = chance.choice((0, 0, 1)), chance.randint(1, 3) if up in (0, height - 1) else chance.randint(
                2, 4
            )
            for along in range(start, start + length):
                x = ((column + along) % columns + (row + up) % 2 / 2) * METRES / columns
                y = (row + up) % rows * METRES / rows
                shade = NEUTRAL + tone + chance.randint(-12, 12)
                for wrap in 0, -METRES:
                    corners = x + wrap, y, x + wrap + BRICK - JOINT, y + ROW - JOINT
                    draw.rectangle([round(c * SIZE / METRES) for c in corners], fill=shade)
    return image


def stains(chance):
    image = Image.new('L', (SIZE, SIZE), NEUTRAL)
    draw = ImageDraw.Draw(image)
    for _ in range(14):
        left, top, width, height = (chance.randint(*span) for span in ((60, 310), (60, 310), (40, 130), (70, 140)))
        draw.ellipse([left, top, left + width, top + height], fill=NEUTRAL + chance.randint(-34, 26))
    return image.filter(ImageFilter.GaussianBlur(22))


def noise(dice, wide, high, steep):
    """Cloudy, -1..1, and without a seam where it repeats; `wide` and `high` are the periods of its largest clouds."""
    x, y = np.meshgrid(*[np.fft.fftfreq(SIZE) * SIZE] * 2)
    strength = np.hypot(x / wide, y / high)
    strength = np.where(strength < 1, 0, np.maximum(strength, 1) ** -steep)
    clouds = np.fft.ifft2(np.fft.fft2(dice.standard_normal((SIZE, SIZE))) * strength).real
    return np.clip(clouds / clouds.std() / 2.5, -1, 1)


def plaster():
    """Patches of the trowel, streaks of rain and grains of sand."""
    dice = np.random.default_rng(5)
    made = 0.5 * noise(dice, 4, 4, 1.7) + 0.2 * noise(dice, 14, 1.5, 1.6) + 0.25 * noise(dice, 50, 50, 1)
    return Image.fromarray((NEUTRAL + 100 * made).clip(0, 255).astype(np.uint8))


def main(folder):
    chance = random.Random(11)
    picture = ImageChops.add(bricks(chance), stains(chance), 1, -NEUTRAL)
    Image.merge('RGB', [picture, plaster(), picture]).save(f'{folder}/wall_pattern.png', optimize=True)
    pattern = {'texture': 'Assets/city/wall_pattern.png', 'repeats': True}
    fx.write('city/Wall.material', '', {'shader': 'Wall', 'values': {'_Pattern': pattern, '_PatternSize': METRES}})


if __name__ == '__main__':
    main(sys.argv[1])
