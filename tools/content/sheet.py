"""What drawn pictures share: distances, layers of colour, and the files."""
import struct
import zlib
from pathlib import Path

import numpy as np

import fx

STEP = 8  # pictures begin at multiples of this, so that halved copies of a sheet keep them apart


def box(x, y, half_width, half_height, radius):
    """Distance to a rectangle with round corners, negative inside."""
    dx, dy = np.abs(x) - (half_width - radius), np.abs(y) - (half_height - radius)
    return np.hypot(np.maximum(dx, 0), np.maximum(dy, 0)) + np.minimum(np.maximum(dx, dy), 0) - radius


def line(x, y, ax, ay, bx, by):
    t = np.clip(((x - ax) * (bx - ax) + (y - ay) * (by - ay)) / ((bx - ax) ** 2 + (by - ay) ** 2), 0, 1)
    return np.hypot(x - ax - t * (bx - ax), y - ay - t * (by - ay))


def over(top, below):
    a, b = top[..., 3:], below[..., 3:]
    alpha = a + b * (1 - a)
    return np.dstack([(top[..., :3] * a + below[..., :3] * b * (1 - a)) / np.maximum(alpha, 1e-6), alpha])


def png(path, pixels):
    height, width = pixels.shape[:2]
    rows = np.concatenate([np.zeros((height, 1), np.uint8), pixels.reshape(height, width * 4)], axis=1).tobytes()

    def chunk(kind, data):
        return struct.pack('>I', len(data)) + kind + data + struct.pack('>I', zlib.crc32(kind + data))

    path.write_bytes(
        b'\x89PNG\r\n\x1a\n'
        + chunk(b'IHDR', struct.pack('>IIBBBBB', width, height, 8, 6, 0, 0, 0))
        + chunk(b'IDAT', zlib.compress(rows, 9))
        + chunk(b'IEND', b'')
    )


def save_sprite(address, pixels, units, **fields):
    """Writes a picture of values 0..1 and its sprite, such as "goods/Money"; `units` is pixels a canvas unit.

    The game packs sprites into one texture itself, so every icon is a file of its own and none moves for another."""
    path = Path(fx.CONTENT, address + '.png')
    path.parent.mkdir(parents=True, exist_ok=True)
    png(path, np.round(np.clip(pixels, 0, 1) * 255).astype(np.uint8))
    sprite = {'type': 'Sprite', 'm_Texture': f'Assets/{address}.png', 'm_PixelsPerUnit': units}
    return fx.write(address + '.asset', '', sprite | fields)


def room(pixels):
    return (pixels // STEP + 2) * STEP
