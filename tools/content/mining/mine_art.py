"""The mine's meshes, icons and sounds."""

import sys
import zlib
from pathlib import Path

import numpy as np

import sounds
from glb import Glb
from goods import UNIT, bar, circle, fill, icon, polygon, rect, rimmed, solid, union, without
from mining.mine_tables import MINERALS, MINERS, PIECES, open_corners, open_sides
from shapes import Shape, beam, blob, box, lathe, turn
from sheet import save_sprite
from sounds import fall, noise, times, tone

OUTPUT = 'mining/art'
HEIGHT = 6  # metres from floor to ceiling


def boulders(half, color, seed):
    """A square block of rock with rough faces."""
    rng = np.random.default_rng(seed)
    rock = box((2 * half - 0.3, HEIGHT, 2 * half - 0.3), color=f'{color}*0.6')
    for yaw in range(0, 360, 90):
        face = Shape()
        for x in np.arange(-half + 1, half, 2.0):
            for y in (0.7, 2.3, 3.9, 5.4):
                at = (x + rng.uniform(-0.2, 0.2), y + rng.uniform(-0.3, 0.3), half - 0.3)
                shade = f'{color}*{rng.uniform(0.7, 1.15):.2f}'
                face.add(blob((1.25, 1.25, 0.45), at, shade, int(rng.integers(999)), 0.2, False))
        rock.add(face, rotate=turn(0, yaw))
    return rock


def charge():
    """On each face of the ore."""
    face = box((0.9, 0.55, 0.06), (0, 1.75, 4.2), 'amber')
    for x in (-0.12, 0, 0.12):
        face.add(beam((x, 1.1, 4.25), (x, 1.65, 4.25), 0.06, color='red'))
    face.add(box((0.42, 0.08, 0.16), (0, 1.33, 4.25), 'ink'))
    face.add(box((0.09, 0.26, 0.02), (0, 1.98, 4.24), 'ink'))
    return face.add(box((0.09, 0.08, 0.02), (0, 1.83, 4.24), 'ink'))


def ore_block():
    """Rock with glinting veins."""
    rock, face = boulders(4, 'steel', 3), Shape()
    for i, (x, y) in enumerate([(-2.4, 1.2), (-1.6, 3.1), (-1.2, 2.6), (1.5, 0.9), (2.2, 2.7), (0.7, 3.7), (2.7, 2.2)]):
        vein = blob((0.22, 0.15, 0.2), (x, y, 4.1), 'amber', i, 0.3, False)
        face.add(vein)
    for yaw in range(0, 360, 90):
        rock.add(face, rotate=turn(0, yaw))
    return rock


def floor():
    rng = np.random.default_rng(5)
    ground = box((16, 0.4, 16), (0, -0.4, 0), 'bark*1.15')
    for i in range(70):
        at, size = (rng.uniform(-7.7, 7.7), 0, rng.uniform(-7.7, 7.7)), rng.uniform(0.06, 0.2)
        ground.add(blob((size, size * 0.4, size), at, 'wood*0.8' if i % 2 else 'slate*1.3', i, 0.25, False))
    return ground


def ceiling():
    """Brighter than the walls, since no light falls on it from above."""
    rng = np.random.default_rng(9)
    roof = box((16, 0.4, 16), (0, HEIGHT, 0), 'steel')
    for x in np.arange(-7, 8, 2.0):
        for z in np.arange(-7, 8, 2.0):
            at = (x + rng.uniform(-0.3, 0.3), HEIGHT + 0.22, z + rng.uniform(-0.3, 0.3))
            shade = f'steel*{rng.uniform(1.3, 1.9):.2f}'
            roof.add(blob((1.3, 0.55, 1.3), at, shade, int(rng.integers(999)), 0.2, False))
    roof.add(beam((0, HEIGHT, 0), (0, 4.7, 0), 0.02, color='ink'))
    roof.add(lathe([(0.36, 4.5), (0.08, 4.75)], 8, 'ink'))
    roof.add(lathe([(0.1, 4.25), (0.2, 4.5)], 8, 'white', material='LampWhite'))
    return roof


def lamp():
    shape = box((0.16, 0.28, 0.16), color='white', material='LampWhite').add(box((0.22, 0.05, 0.22), color='ink'))
    return shape.add(box((0.22, 0.07, 0.22), (0, 0.25, 0), 'ink', taper=(0.4, 0.4)))


def timber():
    """Props and a lintel across a passage, with a lamp on each post."""
    frame = box((7.8, 0.4, 0.4), (0, 4.8, 0), 'wood')
    for side in (-1, 1):
        frame.add(box((0.4, 4.8, 0.4), (side * 3.6, 0, 0), 'wood'))
        frame.add(beam((side * 3.6, 3.7, 0), (side * 2.5, 4.85, 0), 0.13, 4, 'wood*0.8'))
        frame.add(lamp(), (side * 3.3, 2.7, 0))
    return frame


def desk():
    table = box((1.8, 0.08, 0.8), (0, 0.85, 0), 'wood')
    for x in (-0.75, 0.75):
        table.add(box((0.12, 0.85, 0.7), (x, 0, 0), 'bark')).add(box((0.1, 0.3, 0.06), (x, 0.9, -0.37), 'bark'))
    table.add(box((1.7, 1.1, 0.06), (0, 1.15, -0.38), 'bark'))
    table.add(box((1.5, 0.9, 0.02), (0, 1.25, -0.34), 'cream'))
    for x, y, width, height in ((0, 1.66, 1.1, 0.1), (-0.2, 1.35, 0.1, 0.7), (0.35, 1.66, 0.1, 0.36)):
        table.add(box((width, height, 0.02), (x, y, -0.33), 'brick'))
    table.add(box((0.4, 0.05, 0.3), (-0.4, 0.93, 0.1), 'red'))
    return table.add(lamp(), (0.6, 0.93, 0))


def lift(height):
    cage = box((1.9, 0.04, 1.9), color='steel')
    cage.add(box((2, 0.12, 2), (0, 2.7, 0), 'amber'))
    for x, z in ((1, 1), (1, -1), (-1, -1)):  # open towards the room
        cage.add(box((0.09, 2.7, 0.09), (x * 0.92, 0, z * 0.92), 'amber'))
    cage.add(beam((0, 2.8, 0), (0, height, 0), 0.04, color='ink'))
    return cage


def headframe():
    """The winding tower over the shaft, with spoil heaps beside it."""
    tower = lift(11)
    for x in (-1, 1):
        for z in (-1, 1):
            tower.add(beam((x * 2.6, 0, z * 2.6), (x * 0.9, 10, z * 0.9), 0.16, 4, 'brick'))
        for y in (4, 7):
            reach = 2.6 - 0.17 * y
            tower.add(beam((x * reach, y, -reach), (x * reach, y, reach), 0.1, 4, 'brick'))
            tower.add(beam((-reach, y, x * reach), (reach, y, x * reach), 0.1, 4, 'brick'))
    tower.add(box((0.6, 0.16, 0.3), (0, 6.85, 1.55), 'white', material='LampWhite'))
    tower.add(box((2.6, 0.25, 2.6), (0, 10, 0), 'slate'))
    tower.add(beam((-0.12, 11.6, 0), (0.12, 11.6, 0), 1.35, 16, 'ink'))
    return tower


def pick():
    tool = beam((0, 0, -0.25), (0, 0, 0.65), 0.02, color='wood')
    for side in (-1, 1):
        tool.add(beam((0, 0, 0.63), (side * 0.3, 0, 0.55), 0.04, 4, 'steel', end=0.006))
    return tool


def helmet(color):
    hat = lathe([(0.165, 0), (0.128, 0.015), (0.122, 0.07), (0.085, 0.125), (0.02, 0.145)], 12, color, crease=60)
    hat.add(box((0.05, 0.045, 0.04), (0, 0.04, 0.125), 'white', material='LampWhite'))
    return Shape().add(hat, scale=(1.06, 1.1, 1.2))


def nugget(color, is_crystal):
    if not is_crystal:
        return blob((0.5, 0.4, 0.45), color=color, seed=7, rough=0.3, fine=False)
    cluster = Shape()
    for angles in ((0, 0, 0), (60, 0, 20), (-30, 0, 70)):
        cluster.add(
            lathe([(0.01, -0.65), (0.22, -0.35), (0.22, 0.35), (0.01, 0.65)], 6, color, crease=0), rotate=turn(*angles)
        )
    return cluster


def meshes(folder):
    shapes = {
        'Floor': floor(),
        'Ceiling': ceiling(),
        'Pillar': boulders(2, 'bark', 1),
        'Ore': ore_block(),
        'Charge': charge(),
        'Timber': timber(),
        'Desk': desk(),
        'Lift': lift(HEIGHT),
        'Headframe': headframe(),
        'Mound': lathe([(1.35, 0), (1, 0.45), (0.55, 0.8), (0.05, 0.95)], 9, 'slate*1.4', crease=0),
        'Pick': pick(),
    }
    shapes |= {f'Helmet{miner.name}': helmet(miner.color) for miner in MINERS}
    shapes |= {mineral.name: nugget(mineral.color, mineral.is_crystal) for mineral in MINERALS}
    glb = Glb()
    for name, shape in shapes.items():
        glb.node(name, shape=shape)
    glb.save(str(folder / 'mine.glb'))


def pictures():
    lump = polygon((-22, -12), (-17, 10), (-2, 21), (17, 14), (24, -6), (10, -19), (-10, -20))
    gem = polygon((-24, 7), (-13, 20), (13, 20), (24, 7), (0, -23))
    glint = polygon((-12, 6), (-6, 14), (2, 14), (-4, 6))
    for mineral in MINERALS:
        shape = gem if mineral.is_crystal else lump
        yield mineral.name, rimmed(shape, fill(glint, 'white'), solid(shape, mineral.color, 6))
    head, hat = circle(0, -6, 17), union(without(circle(0, 5, 20), rect(0, -16, 30, 20)), rect(0, 4, 25, 2.5, 2))
    face = union(circle(-6, -5, 2), circle(6, -5, 2), bar(-5, -14, 5, -14, 1.2))
    for miner in MINERS:
        layers = fill(circle(0, 14, 5), 'white'), solid(hat, miner.color), fill(face, 'ink'), solid(head, miner.skin)
        yield f'Miner{miner.name}', rimmed(union(head, hat), *layers)
    sticks = union(*(rect(x, -5, 5, 18, 2) for x in (-11, 0, 11)))
    fuse = bar(0, 12, 8, 24, 2)
    yield 'Charge', rimmed(
        union(sticks, fuse), fill(rect(0, -5, 16, 3), 'ink'), solid(sticks, 'red'), fill(fuse, 'amber')
    )
    for name, sides, corners in PIECES:
        ways = [rect(0, 0, 15, 15, 2)]
        ways += [rect(x * 24, z * 24, 15 + 5 * abs(x), 15 + 5 * abs(z)) for x, z in open_sides(sides)]
        ways += [rect(x * 24, z * 24, 20, 20) for x, z in open_corners(corners)]
        yield f'Tile{name}', fill(union(*ways), 'wood')
    plate = rect(0, 0, 31, 31, 8)
    yield 'Plate', fill(plate, 'slate')
    yield 'PlateSelected', icon(fill(plate + 2.5, 'slate*1.25'), fill(plate, 'amber'))


def icons():
    for name, pixels in pictures():
        border = {'m_Border': [12 * UNIT] * 4} if name.startswith('Plate') else {}
        save_sprite(f'{OUTPUT}/{name}', pixels, UNIT, **border)


def clink(pitch):
    def make(rng):
        t = times(0.45)
        ring = sum(tone(t, pitch * ratio) * fall(t, 0.35 / ratio) for ratio in (1, 1.51, 2.37))
        return 0.3 * ring + noise(len(t), rng, 200, 3000, -2) * fall(t, 0.15)

    return make


def notes(*pitches, seconds=0.12):
    t = times(seconds * 1.5)
    return lambda rng: np.concatenate([(tone(t, p) + 0.3 * tone(t, 2 * p)) * fall(t, seconds * 2) for p in pitches])


def blast(rng):
    t = times(2.2)
    return 1.5 * tone(t, 90, 32, 0.2) * fall(t, 1.2) + noise(len(t), rng, 40, 2500, -4) * fall(t, 2)


def siren(rng):
    t = times(0.95)
    return (tone(t, 320, 720, 0.25) + 0.4 * tone(t, 640, 1440, 0.25)) * np.sin(np.pi * t / 0.95)


SOUNDS = {
    **{f'pick_{i}': clink(pitch) for i, pitch in enumerate((1480, 1720, 1310), 1)},
    **{f'count_{i}': notes(1100 - 110 * i, seconds=0.2) for i in range(1, 6)},
    'explosion': blast,
    'Blast': siren,
    'Fire': notes(392, 294),
    'Assign': notes(523, 659),
    'Hire': notes(392, 523, 659),
    'UpgradeDeposit': notes(330, 415, 494, 659),
    'UpgradeMiner': notes(523, 659, 784, 1047),
}


def main(folder):
    folder.mkdir(parents=True, exist_ok=True)
    meshes(folder)
    icons()
    for name, make in SOUNDS.items():
        rng = np.random.default_rng(zlib.crc32(name.encode()))
        sounds.write(str(folder / f'{name}.ogg'), sounds.finished(make(rng), rng, -6))


if __name__ == '__main__':
    main(Path(sys.argv[1]))
