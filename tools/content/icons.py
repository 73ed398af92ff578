"""The game's icon in every size that a phone asks for: a V over the evening city."""
import sys
from pathlib import Path

import numpy as np

from palette import HEX
from sheet import png

SIZES = 1024, 192, 180, 167, 152, 144, 120, 96, 87, 80, 76, 72, 60, 58, 48, 40, 36, 29, 20
HOUSES = (
    (0, 0.13, 0.30),
    (0.13, 0.27, 0.22),
    (0.27, 0.38, 0.36),
    (0.38, 0.52, 0.18),
    (0.52, 0.66, 0.27),
    (0.66, 0.78, 0.20),
    (0.78, 0.90, 0.34),
    (0.90, 1, 0.24),
)


def colour(name):
    return np.array([int(HEX[name][i : i + 2], 16) / 255 for i in (1, 3, 5)])


def draw(size):
    fine = 4 if size < 512 else 2  # so many points a pixel, each way
    count = size * fine
    x, y = np.meshgrid((np.arange(count) + 0.5) / count, 1 - (np.arange(count) + 0.5) / count)
    stops = [0, 0.25, 0.55, 1]
    sky = [colour(name) for name in ('amber', 'coral', 'plum', 'navy')]
    picture = np.stack([np.interp(y, stops, [c[i] for c in sky]) for i in range(3)], axis=2)

    picture[np.hypot(x - 0.5, y - 0.36) < 0.27] = colour('cream')
    for left, right, height in HOUSES:
        picture[(x >= left) & (x < right) & (y < height)] = colour('ink')
        if size >= 72:  # smaller ones would only be speckled by lit windows
            across, down = (x - left) / (right - left) * 3, (height - y) / 0.05
            lit = (np.floor(across) * 5 + np.floor(down) * 3 + round(height * 100)) % 4 == 0
            pane = (abs(across % 1 - 0.5) < 0.22) & (abs(down % 1 - 0.5) < 0.26)
            picture[(x >= left) & (x < right) & (down > 1) & lit & pane] = colour('amber')

    along = np.clip((0.84 - y) / 0.62, 0, 1)  # the strokes of the V, wider at the top
    stroke = abs(abs(x - 0.5) - 0.27 * (1 - along)) < 0.085 - 0.02 * along
    picture[stroke & (y < 0.84) & (y > 0.22)] = colour('white')
    return picture.reshape(size, fine, size, fine, 3).mean(axis=(1, 3))


def main(out):
    for size in SIZES:
        pixels = np.ones((size, size, 4))
        pixels[:, :, :3] = draw(size)
        png(out / f'icon_{size}.png', np.round(pixels * 255).astype(np.uint8))


OUTPUT = 'icons'

if __name__ == '__main__':
    main(Path(sys.argv[1]))
