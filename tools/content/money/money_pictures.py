"""Pictures and sounds of the money activities: hacking symbols, card faces, the lockpick."""
import sys
from pathlib import Path

import numpy as np

import sounds
from goods import bar, circle, fill, polygon, rect, rimmed, save_icons, solid, star, union, without
from sounds import bell, fall, noise, times, tone

OUTPUT = 'money/pictures'


def plain(shape, colour, *marks):
    return rimmed(shape, *marks, solid(shape, colour))


def symbols():
    """Eight that differ in outline and in colour."""
    return [
        (without(circle(0, 0, 24), circle(0, 0, 12)), 'sky'),
        (polygon((0, 25), (26, -21), (-26, -21)), 'amber'),
        (rect(0, 0, 21, 21, 3), 'coral'),
        (star(0, -2, 28, 12), 'cream'),
        (union(rect(0, 0, 25, 8, 2), rect(0, 0, 8, 25, 2)), 'acid'),
        (polygon((0, 28), (21, 0), (0, -28), (-21, 0)), 'violet'),
        (without(circle(0, 0, 25), circle(13, 7, 20)), 'mint'),
        (polygon((8, 28), (-18, -4), (-2, -4), (-8, -28), (18, 6), (2, 6)), 'white'),
    ]


def pictures():
    for number, (shape, colour) in enumerate(symbols()):
        yield f'Symbol{number}', plain(shape, colour)
    bag = union(circle(0, -7, 20), polygon((-9, 25), (9, 25), (0, 6)))
    yield 'Bag', plain(bag, 'moss', fill(rect(0, 14, 6, 2, 1), 'amber'))
    ribs = [bar(x, -h, x, h, 1.8) for x, h in ((-8, 8), (0, 10), (8, 8))]
    head, tail = polygon((15, 11), (29, 0), (15, -11)), polygon((-17, 0), (-28, 10), (-28, -10))
    yield 'Bones', plain(union(bar(-20, 0, 18, 0, 2), head, tail, *ribs), 'concrete')
    holes = union(circle(-8, 3, 5.5), circle(8, 3, 5.5), rect(-4, -20, 1, 5), rect(4, -20, 1, 5))
    yield 'Poison', plain(union(circle(0, 6, 21), rect(0, -15, 12, 10, 3)), 'acid', fill(holes, 'ink'))
    pips = union(*[circle(11 * i, 11 * j, 4) for i, j in ((-1, 1), (1, 1), (0, 0), (-1, -1), (1, -1))])
    yield 'Dice', plain(rect(0, 0, 22, 22, 6), 'white', fill(pips, 'ink'))
    shackle, body = without(circle(0, 9, 16), circle(0, 9, 10)), rect(0, -9, 21, 16, 4)
    keyhole = union(circle(0, -5, 4), rect(0, -12, 1.8, 6))
    yield 'Padlock', rimmed(union(shackle, body), fill(keyhole, 'ink'), solid(body, 'amber'), fill(shackle, 'steel'))
    grip, wire = bar(-22, -22, -6, -6, 5), union(bar(-6, -6, 18, 18, 2), bar(18, 18, 16, 26, 2))
    yield 'Lockpick', rimmed(union(grip, wire), solid(grip, 'coral'), fill(wire, 'concrete'))
    walls, roof = rect(0, -10, 19, 15, 1), polygon((-28, 3), (0, 26), (28, 3))
    yield 'House', rimmed(
        union(walls, roof), fill(rect(0, -16, 5, 9, 1), 'bark'), solid(roof, 'brick'), solid(walls, 'cream')
    )
    columns = union(*[rect(x, h - 24, 6, h, 1.5) for x, h in ((-17, 9), (0, 15), (17, 24))])
    yield 'Chart', plain(columns, 'leaf')


def sound_effects():
    rng = np.random.default_rng(7)
    short, long = times(0.25), times(1)
    click = noise(len(short), rng, 1500, 7000) * fall(short, 0.05)
    return {
        'pin_set': click + 0.5 * bell(short, 1800, 0.15),
        'pick_snaps': click + 0.7 * noise(len(short), rng, 2500, 5000) * fall(short, 0.2),
        'lock_opens': tone(long, 260, 120) * fall(long, 0.3) + 0.5 * bell(long, 1320, 0.9),
        'accepted': tone(short, 1320) * fall(short, 0.25),
        'refused': np.sign(tone(short, 150)) * fall(short, 0.5) * np.minimum(1, (0.25 - short) * 50),
        'shuffle': tone(long, 900) * (np.sin(2 * np.pi * 10 * long) > 0.4) * fall(long, 3),
        'door_loop': noise(len(long), rng, 60, 500) * (1 + 0.4 * np.sin(2 * np.pi * 12 * long)),
        'pick_scrapes': noise(len(short), rng, 3000, 6000) * fall(short, 0.08),
    }


def main(out):
    out.parent.mkdir(exist_ok=True)
    save_icons(OUTPUT, pictures())
    folder = out.parent / 'sounds'
    folder.mkdir(exist_ok=True)
    for name, samples in sound_effects().items():
        sounds.write(str(folder / f'{name}.ogg'), samples / np.abs(samples).max() * 0.4)


if __name__ == '__main__':
    main(Path(sys.argv[1]))
