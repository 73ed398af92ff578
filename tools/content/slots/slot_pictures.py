"""The slot machine's symbols, wheel parts and sounds."""
import sys
from pathlib import Path

import numpy as np

import sounds
from goods import UNIT, bar, circle, fill, icon, polygon, rect, rimmed, save_icons, solid, star, union, without, x, y
from sounds import bell, fall, mix, noise, times

OUTPUT = 'slots/pictures'
WHEEL_SECTORS = 8


def plain(shape, colour, *marks):
    return rimmed(shape, *marks, solid(shape, colour))


def wedge(number):
    """Sector 0 points up; the others follow clockwise."""
    step = 2 * np.pi / WHEEL_SECTORS
    off = np.abs((np.arctan2(x, y) - number * step + np.pi) % (2 * np.pi) - np.pi)
    return np.maximum((off - step / 2) * np.hypot(x, y), circle(0, 0, 29))


def symbols():
    stem = polygon((0, 0), (9, -26), (-9, -26))
    yield 'Club', plain(
        union(circle(0, 14, 12), circle(-13, -4, 12), circle(13, -4, 12), circle(0, 2, 6), stem), 'leaf'
    )
    yield 'Diamond', plain(polygon((0, 27), (21, 0), (0, -27), (-21, 0)), 'sky')
    yield 'Heart', plain(
        union(circle(-11.5, 10, 13), circle(11.5, 10, 13), polygon((-21.5, 1.5), (0, 8), (21.5, 1.5), (0, -24))),
        'coral',
    )
    yield 'Spade', plain(
        union(circle(-11, -5, 12), circle(11, -5, 12), polygon((-20, 3), (0, 27), (20, 3), (0, -4)), stem), 'indigo'
    )
    dome = union(
        circle(0, 8, 15),
        polygon((-15, 8), (15, 8), (20, -13), (-20, -13)),
        rect(0, -14, 24, 3.5, 3),
        circle(0, -20, 6),
        circle(0, 23, 3.5),
    )
    yield 'Bell', plain(dome, 'amber')
    crown = polygon((-22, -19), (-27, 15), (-12, 2), (0, 22), (12, 2), (27, 15), (22, -19))
    yield 'Crown', plain(crown, 'violet', fill(union(*[circle(at, -9, 3.5) for at in (-12, 0, 12)]), 'amber'))
    yield 'Seven', plain(polygon((-20, 25), (21, 25), (21, 15), (3, -26), (-12, -26), (6, 13), (-20, 13)), 'red')
    zigzag = [(-16, 13), (-8, -13), (0, 7), (8, -13), (16, 13)]
    yield 'Wild', plain(
        rect(0, 0, 26, 24, 6), 'plum', fill(union(*[bar(*a, *b, 3.4) for a, b in zip(zigzag, zigzag[1:])]), 'amber')
    )
    yield 'Scatter', plain(star(0, -2, 29, 13), 'amber', fill(star(0, -2, 13, 6), 'white'))
    spokes = union(*[wedge(i) for i in range(0, WHEEL_SECTORS, 2)])
    yield 'Bonus', plain(
        circle(0, 0, 26), 'white', fill(circle(0, 0, 5), 'amber'), fill(np.maximum(spokes, circle(0, 0, 23)), 'red')
    )
    arrow = union(without(circle(0, 0, 17), circle(0, 0, 10), rect(14, 4, 10, 8)), polygon((4, 10), (20, 19), (18, 2)))
    yield 'FreeSpins', plain(circle(0, 0, 26), 'teal', fill(arrow, 'white'))


def blurred(pixels):
    shifts = range(-4 * UNIT, 4 * UNIT + 1)
    alpha = pixels[..., 3:]
    smear = sum(np.roll(np.dstack([pixels[..., :3] * alpha, alpha]), shift, axis=0) for shift in shifts)
    return np.dstack([smear[..., :3] / np.maximum(smear[..., 3:], 1e-6), smear[..., 3:] / len(shifts)])


def pictures():
    for name, pixels in symbols():
        yield name, pixels
        yield f'{name}Blur', blurred(pixels)
    colours = ['red', 'navy', 'teal', 'plum']
    sectors = [fill(wedge(i) - 0.1, colours[i % len(colours)]) for i in range(WHEEL_SECTORS)]
    yield 'Wheel', icon(*sectors, fill(circle(0, 0, 29.6), 'amber'), fill(circle(0, 0, 31.8), 'ink'))
    yield 'Sector', fill(wedge(0), 'white') * [1, 1, 1, 0.4]
    yield 'Pointer', plain(polygon((-17, 24), (17, 24), (0, -26)), 'amber')
    glow = fill(circle(0, 0, 32), 'amber*1.25')
    glow[..., 3] = np.clip((30 - np.hypot(x, y)) / 16, 0, 1)
    yield 'Glow', glow
    yield 'KeyOff', plain(rect(0, 0, 29, 29, 10), 'slate')
    yield 'KeyOn', plain(rect(0, 0, 29, 29, 10), 'teal')
    shade = fill(rect(0, 0, 40, 40), 'ink')
    shade[..., 3] = 0.4 * (np.abs(y) / 32) ** 5
    yield 'DrumShade', shade
    halo = fill(rect(0, 0, 40, 40), 'white')
    halo[..., 3] = np.clip(1 - np.hypot(x, y) / 31, 0, 1) ** 1.5
    yield 'Halo', halo
    yield 'Rays', fill(star(0, 0, 31, 15, 12), 'amber*1.2')
    yield 'Menu', fill(union(*[rect(0, at, 26, 4.5, 4.5) for at in (-18, 0, 18)]), 'white')
    for name, shape in (('First', rect(8, 0, 39, 31, 8)), ('', rect(0, 0, 40, 31)), ('Last', rect(-8, 0, 39, 31, 8))):
        yield f'Plate{name}Off', fill(shape, 'slate*0.7')
        yield f'Plate{name}On', fill(shape, 'plum')
    body, lid = rect(0, -11, 24, 13, 3), rect(0, 9, 25, 9, 6)
    yield 'Chest', rimmed(
        union(body, lid), fill(rect(0, 0, 4, 6, 2), 'amber'), solid(lid, 'wood'), solid(body, 'wood*0.8')
    )
    lid, gold = rect(0, 14, 23, 13, 5), union(*[circle(at, 2, 8) for at in (-13, 0, 13)])
    yield 'ChestOpen', rimmed(union(body, lid), solid(body, 'wood*0.8'), solid(gold, 'amber'), fill(lid, 'bark'))


def jingle(notes, step):
    out = np.zeros(len(times(step * len(notes) + 0.6)))
    for i, note in enumerate(notes):
        mix(out, bell(times(0.55), 523.25 * 2 ** (note / 12), 0.5), i * step)
    return out


def sound_effects():
    rng, second, short = np.random.default_rng(7), times(1), times(0.06)
    return {
        'reels_loop': noise(len(second), rng, 300, 2500) * (0.15 + np.exp(-12 * (second * 14 % 1))),
        'peg': noise(len(short), rng, 1200, 5000) * fall(short, 0.04),
        'win': jingle([0, 4, 7, 12], 0.09),
        'lose': 0.4 * jingle([-10, -14], 0.12),
        'free_spins': jingle([7, 12, 7, 12, 16, 19], 0.1),
        'bonus': jingle([0, 4, 7, 12, 7, 12, 16, 24], 0.11),
    }


def main(out):
    out.parent.mkdir(exist_ok=True)
    save_icons(OUTPUT, pictures())
    folder = out.parent / 'sounds'
    folder.mkdir(exist_ok=True)
    for name, samples in sound_effects().items():
        sounds.write(str(folder / f'{name}.ogg'), samples / max(1, np.abs(samples).max()) * 0.3)


if __name__ == '__main__':
    main(Path(sys.argv[1]))
