"""Pictures for playing: what stands on the buttons of a touch screen, and the buttons of mouse and gamepad in hints.

Drawn like the pictures of goods. Those of the touch screen are white: the image's
colour tints them. Those of a gamepad are called like its controls.
"""
import numpy as np

from goods import SIZE, UNIT, bar, circle, fill, icon, polygon, rect, rimmed, solid, union, without, x, y
from sheet import save_sprite


def chevron(cx, cy, across, up, thick):
    return union(
        bar(cx - across, cy - up / 2, cx, cy + up / 2, thick), bar(cx, cy + up / 2, cx + across, cy - up / 2, thick)
    )


def arc(cx, cy, r, thick, start, end):
    """From one angle to another, in degrees from the right, against the clock; its ends are round."""
    angle = np.degrees(np.arctan2(y - cy, x - cx)) % 360
    inside = (angle - start) % 360 <= (end - start) % 360
    ring = np.abs(np.hypot(x - cx, y - cy) - r)
    ends = [np.hypot(x - cx - r * np.cos(a), y - cy - r * np.sin(a)) for a in np.radians([start, end])]
    return np.where(inside, ring, np.minimum(*ends)) - thick


def white(*shapes):
    return fill(union(*shapes), 'white')


def touch():
    # The face of a button lets the street show through. Its edge shows on dark ground, too.
    face = circle(0, 0, 31)
    yield 'Face', icon(
        fill(np.abs(face + 1.6) - 1.3, 'white'),
        np.dstack([fill(face, 'ink')[..., :3], fill(face, 'ink')[..., 3] * 0.62]),
    )
    base = circle(0, 0, 31)
    marks = union(
        *[
            polygon(
                (np.cos(a) * 27.5, np.sin(a) * 27.5),
                (np.cos(a + 0.13) * 22.5, np.sin(a + 0.13) * 22.5),
                (np.cos(a - 0.13) * 22.5, np.sin(a - 0.13) * 22.5),
            )
            for a in np.arange(4) * np.pi / 2
        ]
    )
    yield 'StickBase', icon(
        fill(marks, 'white'),
        fill(np.abs(base + 1) - 0.7, 'white'),
        np.dstack([fill(base, 'ink')[..., :3], fill(base, 'ink')[..., 3] * 0.4]),
    )
    thumb = circle(0, 0, 30)
    yield 'StickThumb', icon(
        fill(circle(0, 0, 19), 'chalk'), fill(circle(0, 0, 20.5), 'steel'), solid(thumb, 'white', 3)
    )

    pointer = union(rect(0, 11, 6, 12, 2), polygon((-18, 2), (18, 2), (0, -19)) - 2)
    yield 'Pointer', rimmed(pointer, solid(pointer, 'amber*1.12'))
    yield 'Jump', white(chevron(0, 13, 15, 15, 4), bar(0, 17, 0, -10, 4), bar(-16, -22, 16, -22, 3.2))
    shoe = union(rect(-9, 4, 8, 12, 3), polygon((-17, 4), (1, 8), (12, -1), (25, -6), (25, -11), (-17, -11)))
    yield 'Sprint', white(
        without(shoe, bar(2, 4, 7, 8, 1.1), bar(7, 0, 12, 4, 1.1)),
        rect(4, -15.5, 21, 2.4, 1.5),
        bar(-28, 8, -21, 8, 1.8),
        bar(-30, 0, -21, 0, 1.8),
        bar(-27, -8, -21, -8, 1.8),
    )
    knuckles = union(*[rect(-13.5 + 9 * i, 7, 4.6, 9, 4) for i in range(4)])
    fist = union(rect(0, -5, 18, 13, 6), knuckles)
    yield 'Attack', white(
        without(
            fist,
            *[bar(-9 + 9 * i, 3, -9 + 9 * i, 20, 1) for i in range(3)],
            without(bar(-9, -4, 9, -4, 6), bar(-9, -3.4, 9, -3.4, 4.4)),
        )
    )
    hook = union(arc(6, -10, 9, 3, 170, 20), bar(-3, -9, -3, 8, 3), polygon((11, -8), (21, -8), (16, 3)))
    yield 'Rope', white(hook, np.abs(circle(-3, 13, 4.4)) - 2, bar(-6, 17, -20, 25, 2.2))
    wing = union(
        *[bar(4, 2 - 6 * i, 27 - 5 * i, 16 - 9 * i, 3.4) for i in range(3)],
        polygon((2, -13), (2, 5), (22, 12), (12, -8)),
    )
    yield 'Fly', white(wing, wing[:, ::-1])
    yield 'FlyUp', white(chevron(0, 10, 17, 15, 4), chevron(0, -9, 17, 15, 4))
    yield 'FlyDown', white(chevron(0, -10, 17, -15, 4), chevron(0, 9, 17, -15, 4))


LETTERS = {
    'A': lambda: [bar(-7, -9, 0, 10, 2.2), bar(0, 10, 7, -9, 2.2), bar(-4.5, -3.5, 4.5, -3.5, 2)],
    'B': lambda: [
        bar(-5, -9, -5, 9, 2.2),
        arc(0, 4.6, 4.6, 2.2, 270, 90),
        arc(0, -4.6, 4.6, 2.2, 270, 90),
        *[bar(-5, h, 0, h, 2.2) for h in (9.2, 0, -9.2)],
    ],
    'X': lambda: [bar(-7, -9, 7, 9, 2.2), bar(-7, 9, 7, -9, 2.2)],
    'Y': lambda: [bar(-7, 9, 0, 0, 2.2), bar(7, 9, 0, 0, 2.2), bar(0, 0, 0, -9, 2.2)],
    'L': lambda: [bar(-4.5, 9, -4.5, -9, 2.2), bar(-4.5, -9, 5.5, -9, 2.2)],
    'R': lambda: [
        bar(-5, -9, -5, 9, 2.2),
        arc(0, 4.6, 4.6, 2.2, 270, 90),
        bar(-5, 9.2, 0, 9.2, 2.2),
        bar(-5, 0, 0, 0, 2.2),
        bar(0, 0, 6, -9, 2.2),
    ],
    'T': lambda: [bar(-6, 9, 6, 9, 2.2), bar(0, 9, 0, -9, 2.2)],
}


def letter(name, cx=0.0, size=1.0):
    """Moved by sampling the place that it comes from."""
    drawn = union(*LETTERS[name]())
    column = np.clip(((x - cx) / size + SIZE / 2) * UNIT, 0, SIZE * UNIT - 1).astype(int)
    row = np.clip((SIZE / 2 - y / size) * UNIT, 0, SIZE * UNIT - 1).astype(int)
    return drawn[row, column] * size


def cap(shape, *on, color='slate'):
    return icon(*on, solid(shape, color, 2.5), fill(shape - 2, 'ink'))


def hints():
    yield 'Cap', cap(rect(0, 0, 29, 29, 10))  # stretched to the name of the key
    for sign, color in (('A', 'leaf*0.8'), ('B', 'coral*0.9'), ('X', 'sky*0.7'), ('Y', 'amber*0.85')):
        yield 'Pad' + sign, cap(circle(0, 0, 29), white(letter(sign, 0, 1.6)), color=color)
    for name in ('LB', 'RB', 'LT', 'RT'):
        shape = rect(0, 0, 28, 18, 7) if name[1] == 'B' else union(rect(0, -3, 28, 18, 7), rect(0, 8, 20, 16, 12))
        yield 'Pad' + name, cap(shape, white(letter(name[0], -9), letter(name[1], 9)))
    for name, side in (('PadLeftStick', 'L'), ('PadRightStick', 'R')):
        yield name, cap(circle(0, 0, 27), white(letter(side, 0, 1.1)), fill(np.abs(circle(0, 0, 20)) - 1.2, 'steel'))
        yield name + 'Button', cap(
            circle(0, 0, 27),
            white(letter(side, 0, 0.9)),
            fill(np.abs(circle(0, 0, 17)) - 1.2, 'steel'),
            white(*[arc(0, 0, 23.5, 1.5, a - 22, a + 22) for a in (0, 90, 180, 270)]),
        )
    yield 'PadBack', cap(
        rect(0, 0, 24, 16, 14), white(np.abs(rect(-3.5, 3, 7, 4.6, 1)) - 1.2, np.abs(rect(3.5, -3, 7, 4.6, 1)) - 1.2)
    )
    yield 'PadStart', cap(rect(0, 0, 24, 16, 14), white(*[bar(-8, h, 8, h, 1.7) for h in (6, 0, -6)]))
    cross = union(rect(0, 0, 9.5, 27, 3), rect(0, 0, 27, 9.5, 3))
    yield 'PadDPad', cap(cross)
    for name, dx, dy in (('Up', 0, 1), ('Down', 0, -1), ('Left', -1, 0), ('Right', 1, 0)):
        arm = rect(dx * 17, dy * 17, 9, 9, 2.5)  # lit whole: a cap is only some twenty pixels wide
        yield 'PadDPad' + name, cap(cross, fill(arm, 'amber'))

    mouse = rect(0, 0, 18, 26, 17)
    split = union(bar(0, 26, 0, 5, 0.9), bar(-18, 5, 18, 5, 0.9))
    keys = np.maximum(mouse + 2.2, 6.4 - y)
    for name, pressed in (
        ('Left', np.maximum(keys, x + 1.4)),
        ('Right', np.maximum(keys, 1.4 - x)),
        ('Middle', rect(0, 14, 4, 7, 3.6)),
        ('Move', None),
    ):
        wheel = fill(rect(0, 14, 2.6, 5.4, 2.4), 'ink')
        arrows = white(
            *[
                polygon((dx * 31, dy * 31), (dx * 24 + dy * 5, dy * 24 + dx * 5), (dx * 24 - dy * 5, dy * 24 - dx * 5))
                for dx, dy in ((1, 0), (-1, 0))
            ]
        )
        yield 'Mouse' + name, cap(
            mouse,
            *([fill(pressed, 'amber')] if pressed is not None else [arrows]),
            wheel,
            fill(np.maximum(split, mouse), 'ink'),
        )
    turning = union(polygon((-8, 14), (8, 14), (0, 23)), polygon((-8, 9), (8, 9), (0, 0)))
    yield 'MouseWheel', cap(mouse, fill(turning, 'amber'), fill(np.maximum(bar(-18, -5, 18, -5, 0.9), mouse), 'ink'))


def save_icons(folder, icons):
    for name, pixels in icons:
        if name == 'Cap':
            save_sprite(f'{folder}/{name}', pixels, 5, m_Border=[45] * 4)
        else:
            save_sprite(f'{folder}/{name}', pixels, UNIT)


OUTPUT = 'controls'

if __name__ == '__main__':
    save_icons(OUTPUT, [*touch(), *hints()])
