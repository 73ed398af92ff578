"""The hair salon's icon."""
from goods import bar, circle, fill, rimmed, save_icons, solid, union, without

OUTPUT = 'hairsalon/pictures'


def pictures():
    blades = union(*[bar(-8 * side, -11, 13 * side, 26, 3) for side in (-1, 1)])
    rings = union(*[without(circle(12 * side, -18, 10), circle(12 * side, -18, 5.5)) for side in (-1, 1)])
    yield 'Scissors', rimmed(union(blades, rings), solid(rings, 'coral'), fill(blades, 'white'))


if __name__ == '__main__':
    save_icons(OUTPUT, pictures())
