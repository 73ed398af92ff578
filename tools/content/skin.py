"""The canvas's default look: one sheet of white shapes, which widgets colour, and a sprite file for each.

Shapes are drawn from distances, three pixels for each canvas unit, so they stay crisp on a tablet.
"""
import json
import sys
from pathlib import Path

import numpy as np

from sheet import box, line, over, png, room

UNIT = 3  # pixels in one canvas unit


def grid(width, height):
    """Places of all pixels in canvas units from the middle, y up."""
    x = (np.arange(width * UNIT) + 0.5) / UNIT - width / 2
    y = height / 2 - (np.arange(height * UNIT) + 0.5) / UNIT
    return np.meshgrid(x, y)


def cover(distance):
    return np.clip(0.5 - distance * UNIT, 0, 1)


def layer(shade, alpha):
    """Straight colours: one shade for red, green and blue."""
    shade = np.broadcast_to(shade, alpha.shape)
    return np.dstack([shade, shade, shade, alpha])


def shadow(x, y, half, radius, drop, blur, strength):
    """Soft, a little lower than what throws it."""
    distance = box(x, y + drop, half, half, radius)
    return layer(0.0, strength * np.clip(0.5 - distance / blur / 2, 0, 1) ** 1.6)


SPRITES = {}


def sprite(name, pixels, border=0, overhang=0):
    """Border and overhang in canvas units; border counts from the picture's edge."""
    SPRITES[name] = dict(pixels=pixels, border=border, overhang=overhang)


def panel(radius, margin, lip, light):
    size = radius * 2 + margin * 2 + 4
    x, y = grid(size, size)
    half = size / 2 - margin
    body = box(x, y, half, half, radius)
    shade = np.full(x.shape, 0.95)
    if light:  # the upper edge catches light
        shade += 0.05 * (1 - cover(box(x, y + 1.2, half, half, radius)))
    if lip:  # the lower edge has thickness
        shade -= 0.21 * (1 - cover(box(x, y - lip, half, half, radius)))
    drawn = layer(shade, cover(body))
    if margin:
        drawn = over(drawn, shadow(x, y, half, radius, margin * 0.3, margin * 0.75, 0.42))
    return drawn, radius + margin + 1, margin


def make():
    sprite('Panel', *panel(16, 14, 0, True))
    sprite('Card', *panel(10, 0, 0, True))
    sprite('Button', *panel(12, 5, 3.2, True))

    x, y = grid(28, 28)
    sprite('Round', layer(1.0, cover(box(x, y, 14, 14, 12))), 13)
    sprite('Ring', layer(1.0, cover(np.abs(box(x, y, 12.8, 12.8, 12)) - 1.2)), 13)
    x, y = grid(30, 30)
    ring = np.abs(box(x, y, 12.4, 12.4, 12))  # with dark edges it shows on light and on dark ground
    sprite('Focus', over(layer(1.0, cover(ring - 1.4)), layer(0.0, 0.55 * cover(ring - 2.4))), 14)
    x, y = grid(14, 14)
    sprite('Track', layer(1.0, cover(box(x, y, 7, 7, 6.5))), 6.6)

    x, y = grid(40, 40)
    knob = over(
        layer(1 - 0.22 * (1 - cover(np.hypot(x, y - 2.2) - 14)), cover(np.hypot(x, y) - 14)),
        shadow(x, y, 14, 14, 2, 4, 0.4),
    )
    sprite('Knob', knob, 0, 6)
    x, y = grid(32, 32)
    sprite('Dot', layer(1.0, cover(np.hypot(x, y) - 15.5)))
    thick = 2.4
    sprite('Check', layer(1.0, cover(np.minimum(line(x, y, -9, 0, -3, -7), line(x, y, -3, -7, 10, 8)) - thick)))
    sprite('Cross', layer(1.0, cover(np.minimum(line(x, y, -8, -8, 8, 8), line(x, y, -8, 8, 8, -8)) - thick)))
    sprite('Down', layer(1.0, cover(np.minimum(line(x, y, -8, 4, 0, -4), line(x, y, 0, -4, 8, 4)) - thick)))
    sprite('Back', layer(1.0, cover(np.minimum(line(x, y, 4, 9, -5, 0), line(x, y, -5, 0, 4, -9)) - thick)))
    sprite('Next', layer(1.0, cover(np.minimum(line(x, y, -4, 9, 5, 0), line(x, y, 5, 0, -4, -9)) - thick)))
    sprite('Plus', layer(1.0, cover(np.minimum(line(x, y, -9, 0, 9, 0), line(x, y, 0, -9, 0, 9)) - thick)))
    sprite('Minus', layer(1.0, cover(line(x, y, -9, 0, 9, 0) - thick)))


def main(out):
    make()
    sheet = np.zeros((512, 768, 4))
    x = y = row = 0
    places = {}
    for name, s in sorted(SPRITES.items(), key=lambda item: -item[1]['pixels'].shape[0]):
        height, width = s['pixels'].shape[:2]
        if x + width > sheet.shape[1]:
            x, y, row = 0, y + row, 0
        assert y + height <= sheet.shape[0], 'the sheet is full'
        top = sheet.shape[0] - y - height  # rows count from below
        sheet[top : top + height, x : x + width] = s['pixels']
        places[name] = (x, y, width, height)
        x, row = x + room(width), max(row, room(height))
    png(out / 'skin.png', np.round(sheet * 255).astype(np.uint8))
    for name, s in SPRITES.items():
        text = {
            'type': 'Sprite',
            'm_Texture': 'Assets/ui/skin.png',
            'm_Part': list(places[name]),
            'm_PixelsPerUnit': UNIT,
        }
        if s['border']:
            text['m_Border'] = [round(s['border'] * UNIT)] * 4
        if s['overhang']:
            text['m_Overhang'] = [round(s['overhang'] * UNIT)] * 4
        lines = ',\n'.join(f'    {json.dumps(key)}: {json.dumps(value)}' for key, value in text.items())
        (out / f'{name}.asset').write_text('{\n' + lines + '\n}\n')


OUTPUT = 'ui'

if __name__ == '__main__':
    main(Path(sys.argv[1]))
