"""White symbols for the HUD and the menus."""
import sys
from pathlib import Path

import numpy as np

from controls import arc, save_icons, white
from goods import SIZE, bar, circle, fill, icon, polygon, rect, rgb, star, union, without
from sheet import png, save_sprite

OUTPUT = 'gui/icons'


def outlined(*shapes):
    """Readable over any scene."""
    shape = union(*shapes)
    return icon(fill(shape, 'white'), fill(shape - 3, 'ink'))


def ring(radius, thickness):
    return np.abs(circle(0, 0, radius)) - thickness


def buttons():
    yield 'Pause', white(rect(-9, 0, 5, 17, 2), rect(9, 0, 5, 17, 2))
    yield 'Play', white(polygon((-12, -18), (-12, 18), (19, 0)))
    yield 'Stop', white(rect(0, 0, 15, 15, 3))
    mark = bar(0, 8, 0, -1, 2.6), circle(0, -8.5, 2.8)
    yield 'Lock', white(
        without(rect(0, -9, 17, 14, 4), circle(0, -6, 3.5), bar(0, -6, 0, -15, 1.8)),
        arc(0, 9, 10, 3, 0, 180),
        bar(-10, 9, -10, 3, 3),
        bar(10, 9, 10, 3, 3),
    )
    yield 'Scope', white(ring(23, 2.4), bar(-23, 0, 23, 0, 1), bar(0, -23, 0, 23, 1), ring(8, 1.2))
    yield 'Reload', white(arc(0, 0, 17, 3.4, 70, 350), polygon((-1, 27), (3, 5), (18, 17)))
    yield 'NextWeapon', white(
        rect(-7, 17, 20, 6, 2),
        polygon((-26, 14), (-12, 14), (-15, -10), (-27, -10)),
        bar(-4, -14, 12, -14, 3.4),
        polygon((10, -3), (10, -25), (28, -14)),
    )
    yield 'Rocket', white(  # it sticks to something
        rect(-5, 0, 12, 8, 1),
        polygon((10, -8), (22, 0), (10, 8)),
        polygon((-4, 8), (-13, 19), (-21, 19), (-17, 8)),
        polygon((-4, -8), (-13, -19), (-21, -19), (-17, -8)),
        polygon((-20, 5), (-30, 0), (-20, -5)),
        rect(26, 0, 3.6, 27, 2),
    )
    yield 'Launch', white(without(star(0, 0, 28, 13, 8), circle(0, 0, 6)))
    yield 'Paw', white(circle(0, -9, 12), circle(-18, 4, 5.5), circle(-7, 15, 6), circle(7, 15, 6), circle(18, 4, 5.5))
    yield 'Help', white(arc(0, 10, 11, 3.6, 290, 175), bar(3.7, -0.3, 0, -7, 3.6), circle(0, -20, 4.4))
    yield 'Star', outlined(star(0, -2, 26, 12))
    ribbons = polygon((-17, 29), (-5, 29), (4, 6), (-7, 4)), polygon((17, 29), (5, 29), (-4, 6), (7, 4))
    yield 'Medal', white(*ribbons, without(circle(0, -9, 18), star(0, -9, 10.5, 4.8)))
    yield 'Disc', white(circle(0, 0, 31))
    ticks = [bar(dx * 7, dy * 7, dx * 16, dy * 16, 1.5) for dx, dy in ((0, 1), (1, 0), (0, -1), (-1, 0))]
    sight = fill(union(ring(29.4, 1.3), ring(10.5, 1.5), circle(0, 0, 2), *ticks), 'white')
    yield 'AimOff', icon(sight, fill(circle(0, 0, 31), 'ink') * [1, 1, 1, 0.55])
    yield 'AimOn', icon(sight, fill(circle(0, 0, 31), 'amber*0.8'))
    yield 'Band', white(ring(23.5, 7.5))
    yield 'Circle', white(ring(29.5, 1.2))


def marks():
    yield 'Empty', white(circle(0, 0, -10))
    yield 'Dot', icon(fill(circle(0, 0, 17), 'white'), fill(circle(0, 0, 27), 'ink'))
    yield 'TickAcross', icon(fill(rect(0, 0, 26, 5), 'white'), fill(rect(0, 0, 31, 10), 'ink'))
    yield 'TickUp', icon(fill(rect(0, 0, 5, 26), 'white'), fill(rect(0, 0, 10, 31), 'ink'))
    yield 'ArcLeft', outlined(arc(26, 0, 36, 2.6, 135, 225))
    yield 'ArcRight', outlined(arc(-26, 0, 36, 2.6, 315, 45))
    yield 'HitArc', white(arc(0, -60, 60, 2.2, 63, 117), polygon((-6, 1), (0, 11), (6, 1)))
    yield 'Bullet', white(rect(0, -9, 9, 20, 1), circle(0, 12, 9), polygon((-8, 16), (0, 30), (8, 16)))


def equipment():
    def arrow(cx, cy, direction=1):
        return union(
            polygon((cx - 8, cy), (cx + 8, cy), (cx, cy + 11 * direction)), bar(cx, cy, cx, cy - 8 * direction, 2.6)
        )

    drops = [
        union(circle(dx, dy, 3.4), polygon((dx - 3.2, dy + 1), (dx + 3.2, dy + 1), (dx, dy + 8)))
        for dx, dy in ((8, 16), (20, 8), (14, -4), (26, -8))
    ]
    yield 'Water', white(polygon((-28, -16), (-16, -26), (4, -2), (-6, 7)), bar(-4, 8, 5, -3, 2.4), *drops)
    crate = without(rect(0, -12, 20, 12, 2), bar(-7, -18, -7, -6, 1.6), bar(7, -18, 7, -6, 1.6))
    yield 'Lift', white(crate, arrow(0, 14))
    fork = union(bar(-20, 20, -20, -16, 3.2), bar(-20, -16, 6, -16, 3.2))
    yield 'ForkUp', white(fork, arrow(12, 8))
    yield 'ForkDown', white(fork, arrow(12, 8, -1))
    wheels = union(circle(-14, -20, 6), circle(14, -20, 6))
    yield 'Dump', white(wheels, bar(-24, -11, 24, -11, 2), polygon((-22, 6), (18, 26), (24, 14), (-14, -6)))
    yield 'DumpEnd', white(wheels, bar(-24, -11, 24, -11, 2), rect(0, 3, 24, 9, 2))
    eye = np.abs(circle(-8, 0, 11)) - 3
    yield 'Hitch', white(eye, bar(-28, 0, -19, 0, 3.2), circle(-8, 0, 4.5), bar(-8, 0, 28, 0, 3.2))
    yield 'Unhitch', white(eye, bar(-28, 0, -19, 0, 3.2), circle(15, 0, 5.5), bar(15, 0, 29, 0, 3.2))
    yield 'Wheelie', white(
        np.abs(circle(-12, -14, 9)) - 2.4,
        np.abs(circle(16, 12, 9)) - 2.4,
        bar(-12, -14, 2, 8, 2.4),
        bar(2, 8, 16, 12, 2.4),
    )
    yield 'Hop', white(
        np.abs(circle(-15, 4, 9)) - 2.4,
        np.abs(circle(15, 4, 9)) - 2.4,
        bar(-15, 4, -5, 17, 2.2),
        bar(-5, 17, 10, 17, 2.2),
        bar(10, 17, 15, 4, 2.2),
        bar(-22, -21, 22, -21, 2.4),
        bar(0, -6, 0, -14, 2),
    )
    turned = union(arc(0, -8, 17, 3.2, 20, 140), polygon((-24, 8), (-4, 4), (-18, -9)))
    yield 'TurnLeft', white(turned)
    yield 'TurnRight', white(turned[:, ::-1])
    grains = [circle(dx, dy, 2.6) for dx, dy in ((0, -10), (-6, -18), (6, -18), (-12, -26), (0, -26), (12, -26))]
    yield 'Unload', white(polygon((-22, 24), (22, 24), (5, 2), (-5, 2)), rect(0, -1, 5, 4), *grains)


def wheels():
    """Discs and rings that fill half a screen, where the others would be blurred."""
    fine = 8  # pixels a unit
    x = (np.arange(SIZE * fine) + 0.5) / fine - SIZE / 2
    radius = np.hypot(*np.meshgrid(x, x))
    for name, distance in {'WheelDisc': radius - 31, 'WheelBand': np.abs(radius - 23.5) - 7.5}.items():
        alpha = np.clip(0.5 - distance * fine, 0, 1)
        pixels = np.dstack([np.broadcast_to(c, alpha.shape) for c in rgb('white')] + [alpha])
        save_sprite(f'{OUTPUT}/{name}', pixels, fine)


def write_cursor(out):
    """The mouse pointer, 32 pixels wide, with its tip in the upper left corner."""
    arrow = polygon((-27, 27), (-27, -19), (-16, -9), (-8, -27), (1, -23), (-7, -6), (7, -6))
    pixels = icon(fill(arrow, 'amber'), fill(arrow - 2, 'ink'))
    block = len(pixels) // 32
    png(out / 'cursor.png', np.round(pixels.reshape(32, block, 32, block, 4).mean((1, 3)) * 255).astype(np.uint8))


if __name__ == '__main__':
    write_cursor(Path(sys.argv[1]))
    save_icons(OUTPUT, [*buttons(), *marks(), *equipment()])
    wheels()
