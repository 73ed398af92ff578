"""What stands about in yards: stores, building material, and the army's playthings. All stand on the ground and face +z."""
import math

from shapes import Shape, beam, blob, box, lathe, prism, turn
from world.district import inset, plot
from world.signs import add_letters, lettering


def arch(width, height, depth, color, steps=8):
    """Half a drum that lies on the ground."""
    points = [
        (width / 2 * math.cos(math.pi * i / steps), height * math.sin(math.pi * i / steps)) for i in range(steps + 1)
    ]
    return prism(points, depth, color)


def arched_hangar(width=14, height=6.5, depth=22):
    hall = arch(width, height, depth, 'moss*0.95').add(
        arch(width + 0.5, height + 0.25, 0.8, 'moss*0.7'), (0, 0, depth / 2)
    )
    for z in range(-8, 9, 4):  # ribs
        hall.add(arch(width + 0.3, height + 0.15, 0.35, 'moss*0.75'), (0, 0, z))
    hall.add(box((width * 0.62, height * 0.7, 0.3), (0, 0, depth / 2 + 0.35), 'slate'))
    for x in -0.155, 0.155:
        hall.add(box((width * 0.28, height * 0.64, 0.2), (x * width, 0, depth / 2 + 0.5), 'steel*0.8'))
    return hall


def tent(width=6, depth=8):
    outline = [(-width / 2, 0), (width / 2, 0), (width / 2, 1.6), (0, 3.2), (-width / 2, 1.6)]
    shape = prism(outline, depth, 'moss*1.05')
    return shape.add(prism([(-0.9, 0), (0.9, 0), (0, 2.5)], 0.1, 'ink'), (0, 0, depth / 2 + 0.04))


def dish(height=7):
    """A radar on a lattice tower."""
    shape = box((3.2, 0.5, 3.2), color='concrete*0.8')
    for x, z in (-1, -1), (-1, 1), (1, -1), (1, 1):
        shape.add(beam((x * 1.3, 0.4, z * 1.3), (x * 0.6, height, z * 0.6), 0.13, 4, 'slate', crease=0))
    for y in range(2, height, 2):
        reach = 1.3 - 0.7 * y / height
        shape.add(box((2 * reach, 0.14, 2 * reach), (0, y, 0), 'slate'))
    bowl = lathe(
        [(0.3, -0.5), (2.2, 0.1), (3.2, 1.1), (2.9, 1.1), (0.3, 0.1)], 12, 'white', crease=0, caps=(True, False)
    )
    bowl.add(beam((0, 0, 0), (0, 2.4, 0), 0.1, 4, 'steel', crease=0)).add(box((0.4, 0.4, 0.4), (0, 2.3, 0), 'red'))
    return shape.add(box((1.6, 1, 1.6), (0, height, 0), 'moss*0.8')).add(bowl, (0, height + 1.8, 0.3), turn(x=55))


def launcher():
    """Two rockets on a ramp, with nobody near the button."""
    shape = box((3.4, 1.1, 7), (0, 0.5, 0), 'moss*0.8', bevel=0.12)
    for x in -1.7, 1.7:
        for z in -2.4, 0, 2.4:
            wheel = lathe([(0.62, -0.25), (0.62, 0.25)], 9, 'ink', crease=0)
            shape.add(wheel, (x, 0.62, z), turn(z=90))
    body = [(0.5, 0), (0.55, 0.3, 'white'), (0.55, 4.6), (0.55, 5.0, 'red'), (0.3, 6.1, 'red'), (0, 6.6)]
    for x in -0.85, 0.85:
        rocket = lathe(body, 9, 'slate', crease=0)
        for angle in 0, 90, 180, 270:
            rocket.add(prism([(0.5, 0), (1.1, -0.2), (0.5, 1.3)], 0.08, 'red'), (0, 0, 0), turn(y=angle))
        shape.add(rocket, (x, 1.9, -2.6), turn(x=52))
    return shape.add(beam((0, 1.4, 0.4), (0, 3.9, 0.8), 0.25, 5, 'slate', crease=0))


def airliner(color, name):
    """30 m long, on its wheels, with its nose towards +z."""
    radius, axis = 1.9, 3.7
    hull = [(0.25, -15.2), (1.2, -10.5), (radius, -5.5), (radius, 10.5), (1.55, 12.9), (0.85, 14.4), (0.1, 15)]
    shape = Shape().add(lathe(hull, 12, 'white', crease=50), (0, axis, 0), turn(x=90))
    shape.add(box((2.5, 0.75, 0.2), (0, axis + 0.3, 13.15), 'ink', taper=(0.75, 1)))
    fin = [(-15, 0.8), (-10.2, 1.2), (-13.4, 6.2), (-15.4, 6.2)]
    shape.add(prism(fin, 0.35, color), (0, axis, 0), turn(y=-90))
    for side in -1, 1:
        wing = [(0.8, 4.2), (14, -3.6), (14, -5.3), (0.8, -2)]
        flat = prism([(side * x, -z) for x, z in (wing if side > 0 else wing[::-1])], 0.35, 'steel*1.2')
        shape.add(flat, (0, axis - 1, 0), turn(x=90))
        tail = [(0.3, -11.6), (5, -14.2), (5, -15.3), (0.3, -14.4)]
        flat = prism([(side * x, -z) for x, z in (tail if side > 0 else tail[::-1])], 0.25, 'steel*1.2')
        shape.add(flat, (0, axis + 0.9, 0), turn(x=90))
        engine = lathe([(0.5, -1.9), (0.95, -0.6), (1, 1.5), (0.8, 1.6), (0.75, 1.2)], 10, color, crease=40)
        shape.add(engine, (side * 4.9, axis - 1.9, 2.2), turn(x=90))
        for z in range(-6, 11):  # windows
            shape.add(box((0.08, 0.5, 0.34), (side * radius * 0.985, axis + 0.35, z), 'navy'))
        outline, width = lettering(name)
        letters, unit = Shape(crease=0), 0.16
        add_letters(letters, outline, lambda x, y: ((width / 2 - x) * unit, y * unit), color, 'World')  # noqa: B023
        shape.add(letters, (side * (radius * 0.88), axis + 0.85, 4), turn(y=90 * side))
        shape.add(beam((side * 2.4, 0.5, -1), (side * 2, axis - 1, -1), 0.14, 5, 'slate', crease=0))
        for z in -1.5, -0.5:
            shape.add(lathe([(0.5, -0.2), (0.5, 0.2)], 9, 'ink', crease=0), (side * 2.4, 0.5, z), turn(z=90))
    shape.add(beam((0, 0.4, 11), (0, axis - 1, 11), 0.13, 5, 'slate', crease=0))
    return shape.add(lathe([(0.4, -0.3), (0.4, 0.3)], 9, 'ink', crease=0), (0, 0.4, 11), turn(z=90))


def stairs_car():
    """Its top step is at the height of an airliner's door."""
    shape = box((2, 0.9, 4.6), (0, 0.4, 0), 'amber', bevel=0.1).add(box((1.9, 0.9, 1.2), (0, 1.2, 1.5), 'ink'))
    for i in range(9):
        shape.add(box((1.5, 0.12, 0.55), (0, 1.2 + 0.24 * i, 1.9 - 0.5 * i), 'steel'))
    for side in -1, 1:
        shape.add(beam((side * 0.75, 2.1, 2), (side * 0.75, 4.2, -2.3), 0.05, 4, 'white', crease=0))
        for z in -1.4, 1.4:
            shape.add(lathe([(0.45, -0.15), (0.45, 0.15)], 9, 'ink', crease=0), (side * 0.95, 0.45, z), turn(z=90))
    return shape


def luggage_train(dice, carts=3):
    """A tug and its carts; one suitcase has fallen off."""
    shape = box((1.3, 0.8, 2.2), (0, 0.3, 0), 'coral', bevel=0.08).add(box((1, 0.5, 0.3), (0, 1.1, -0.5), 'ink'))
    cases = 'coral', 'teal', 'amber', 'violet', 'blue', 'leaf', 'brick'
    for i in range(carts):
        z = -2.9 * (i + 1)
        shape.add(box((1.5, 0.12, 2.3), (0, 0.45, z), 'slate')).add(box((0.08, 0.08, 0.8), (0, 0.45, z + 1.5), 'ink'))
        for x in -0.38, 0.38:
            for dz in -0.7, 0, 0.7:
                size = (dice.uniform(0.5, 0.7), dice.uniform(0.4, 0.95), dice.uniform(0.45, 0.62))
                shape.add(box(size, (x, 0.57, z + dz), dice.choice(cases), bevel=0.04))
    for z in (0.6, -0.6, *(-2.9 * (i + 1) + dz for i in range(carts) for dz in (-0.7, 0.7))):
        for side in -1, 1:
            shape.add(lathe([(0.28, -0.08), (0.28, 0.08)], 8, 'ink', crease=0), (side * 0.68, 0.28, z), turn(z=90))
    return shape.add(box((0.7, 0.3, 0.5), (1.9, 0, -4.4), 'amber', bevel=0.04), (0, 0, 0), turn(y=12))


def balloon():
    """Moored, with its basket a little above the ground."""
    profile = [(0.9, 0), (2.6, 2.2), (4.4, 5), (5, 7.6), (4.3, 10), (2.4, 11.7), (0.2, 12.3)]
    shape = lathe(profile, 16, 'white', at=(0, 5, 0), crease=60)
    colors = 'coral', 'amber', 'white', 'teal'
    shape.faces = [(f, colors[i % 16 // 2 % 4 if i < 96 else 0], *rest) for i, (f, _, *rest) in enumerate(shape.faces)]
    shape.add(box((1.5, 1.1, 1.5), (0, 1.2, 0), 'wood'))
    for x in -0.7, 0.7:
        for z in -0.7, 0.7:
            shape.add(beam((x, 2.3, z), (x * 1.2, 5.1, z * 1.2), 0.03, 4, 'bark', crease=0))
            shape.add(beam((x, 1.3, z), (x * 4, 0, z * 4), 0.03, 4, 'bark', crease=0))
    return shape


def gate(text, color, width=9, height=5):
    """An arch to walk through, with a name on both sides."""
    shape = box((width + 1.2, 1.5, 0.6), (0, height, 0), color)
    for side in -1, 1:
        shape.add(box((0.7, height, 0.6), (side * width / 2, 0, 0), 'white'))
        outline, wide = lettering(text)
        unit = min(0.13, (width - 0.6) / wide)
        letters = Shape(crease=0)
        add_letters(letters, outline, lambda x, y: ((wide / 2 - x) * unit, y * unit), 'cream', 'Neon')  # noqa: B023
        shape.add(letters, (0, height + 0.35, side * 0.17), turn(y=0 if side > 0 else 180))
    return shape


def target():
    shape = box((0.14, 1.2, 0.14), color='wood')
    back, front = 0, 0.08
    for radius, color in (0.75, 'white'), (0.5, 'red'), (0.25, 'white'), (0.1, 'red'):
        shape.add(lathe([(radius, back), (radius, front)], 12, color, crease=0), (0, 1.7, 0), turn(x=90))
        back, front = 0.04, front + 0.03  # its back is plain
    return shape


def hurdle(width=5, height=1.1):
    shape = beam((-width / 2, height, 0), (width / 2, height, 0), 0.17, 6, 'wood', crease=0)
    for x in -width / 2 + 0.3, width / 2 - 0.3:
        shape.add(box((0.25, height, 0.25), (x, 0, 0), 'bark'))
    return shape


def tyres(count=5):
    """A stack, one of them on its side against it."""
    shape = box((0, 0, 0))
    for i in range(count):
        shape.add(
            lathe([(0.42, 0), (0.5, 0.06), (0.5, 0.2), (0.42, 0.26)], 9, 'ink' if i % 2 else 'slate*0.6', crease=0),
            (0, i * 0.27, 0),
        )
    return shape


def pallets(dice):
    """The size and the turn of each: they are props, which vehicles knock over."""
    return [(dice.choice((0.8, 1, 1.2)), dice.choice((0, 90, 180, 270))) for _ in range(dice.choice((1, 2, 2)))]


def pipes(dice):
    """A pile of three, two or one."""
    shape, radius = box((0, 0, 0)), dice.uniform(0.3, 0.45)
    color = dice.choice(('concrete*0.9', 'terracotta', 'steel'))
    for row, count in enumerate((3, 2, 1)):
        for i in range(count):
            x, y = (i - (count - 1) / 2) * 2 * radius, radius * (1 + 1.73 * row)
            shape.add(beam((x, y, -2.6), (x, y, 2.6), radius, 8, color, crease=0))
            for end in -2.61, 2.61:
                shape.add(beam((x, y, end - 0.01), (x, y, end + 0.01), radius * 0.75, 8, 'ink', crease=0))
    return shape


def cable_drum(dice):
    drum = lathe(
        [(1, 0), (1, 0.15), (0.6, 0.15, dice.choice(('ink', 'coral*0.8', 'teal'))), (0.6, 1.05), (1, 1.05), (1, 1.2)],
        10,
        'wood',
        crease=0,
    )
    return box((0, 0, 0)).add(drum, (-0.6, 1, 0), turn(z=-90))


def gravel(dice):
    size = dice.uniform(1.6, 2.6)
    return blob(
        (size, size * 0.55, size),
        color=dice.choice(('sand*0.75', 'concrete*0.7', 'bark*1.3')),
        seed=round(size * 100),
        rough=0.2,
    )


BAYS = 'teal*0.6', 'terracotta*0.6', 'amber*0.5', 'blue*0.55', 'moss*0.8'  # what a store stands on
STORES = pallets, pallets, pipes, cable_drum, gravel


def scatter(d, bounds, spacing, things=STORES, room=4.0):
    """Stores in the free places of a yard, with ways for people and vehicles between them."""
    for i, (x, z) in enumerate(d.scattered(spacing, bounds, room)):
        store = d.dice.choice(things)(d.dice)
        place = plot(x, z, 1, 1, d.dice.choice((0, 90, 180, 270)))
        if not d.claim(inset(place, size=(6.4, 6.8)), 0.5):
            continue
        if isinstance(store, list):
            for n, (size, turned) in enumerate(store):
                d.prop('Pallet', *place.at(1.8 * n)[::2], place.yaw + turned, size)
        else:
            d.solid(store, place)
        d.paint(place, (6.4, 6.8), color='white*0.8')
        d.paint(inset(place, up=0.01), (6, 6.4), color=BAYS[i % len(BAYS)])
