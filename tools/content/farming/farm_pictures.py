"""Icons of crops, animals, their goods and their moods."""
from goods import bar, circle, fill, polygon, rect, rimmed, save_icons, solid, union, without

OUTPUT = 'farming/pictures'


def plain(shape, colour, *marks):
    return rimmed(shape, *marks, solid(shape, colour))


def eyes(height=4):
    return fill(union(circle(-7, height, 2.4), circle(7, height, 2.4)), 'ink')


def head(colour, muzzle, ears):
    return plain(union(circle(0, 0, 19), ears), colour, eyes(6), fill(rect(0, -9, 10, 6, 6), muzzle))


def mood(colour, corners, middle):
    mouth = union(bar(-10, corners, -4, middle, 1.6), bar(-4, middle, 4, middle, 1.6), bar(4, middle, 10, corners, 1.6))
    return plain(circle(0, 0, 23), colour, eyes(7), fill(mouth, 'ink'))


def blades(height):
    return union(*(bar(x, -20, x * 1.4, height - abs(x) / 2, 2.8) for x in (-14, -7, 0, 7, 14)))


def icons():
    ear = union(bar(0, -25, 0, 20, 2), *(bar(0, y, side * 10, y + 8, 3.6) for y in (-12, -1, 10) for side in (-1, 1)))
    yield 'Wheat', plain(ear, 'amber')
    yield 'Pumpkin', plain(
        union(rect(0, -4, 23, 17, 15), bar(0, 10, 3, 21, 3)), 'terracotta', fill(bar(0, 13, 3, 21, 3), 'moss')
    )
    yield 'Cabbage', plain(
        union(circle(0, 2, 18), circle(-12, -8, 12), circle(12, -8, 12)), 'leaf', fill(circle(0, 3, 12), 'mint')
    )
    yield 'Grass', plain(blades(20), 'leaf')
    yield 'Mown', plain(blades(-2), 'leaf')
    yield 'Dead', plain(blades(10), 'bark')
    yield 'Cow', head('white', 'skin_a', union(bar(-12, 12, -20, 22, 3), bar(12, 12, 20, 22, 3)))
    yield 'Pig', head('skin_c', 'coral', union(circle(-14, 15, 7), circle(14, 15, 7)))
    yield 'Sheep', head('cream', 'slate', union(*(circle(x, y, 9) for x, y in ((-15, 8), (-6, 16), (6, 16), (15, 8)))))
    yield 'Milk', plain(union(rect(0, -7, 12, 17, 4), rect(0, 14, 6, 10, 2)), 'white', fill(rect(0, -6, 12, 6), 'sky'))
    yield 'Wool', plain(
        circle(0, 0, 21), 'cream', fill(union(*(bar(-14, y, 14, y + 8, 1) for y in (-13, -4, 5))), 'sand')
    )
    yield 'Truffle', plain(union(circle(-6, -2, 16), circle(8, 2, 15)), 'bark')
    yield 'VeryHappy', mood('leaf', -4, -13)
    yield 'Happy', mood('amber', -8, -10)
    yield 'Sad', mood('coral', -13, -6)
    yield 'Alert', plain(circle(0, 0, 22), 'coral', fill(union(bar(0, 13, 0, -1, 3), circle(0, -12, 3.5)), 'white'))
    yield 'Place', plain(without(union(circle(0, 8, 15), polygon((-13, 0), (0, -24), (13, 0))), circle(0, 8, 5)), 'sky')


if __name__ == '__main__':
    save_icons(OUTPUT, icons())
