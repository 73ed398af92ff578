"""Mirrors in shops, which show what a street or a room looks like from there."""
import fx
from palette import MATERIALS, linear
from shapes import box

OUTPUT = 'lighting'
# Metres to what stands opposite, its height, and 1 where a ceiling lies above it
PLACES = {'Street': (16, 9, 0), 'Room': (9, 4.4, 1)}


def mirror(size, at, place, opposite):
    """`opposite`: the colour of the walls that it faces."""
    name = f'Mirror {place}'
    MATERIALS[name] = dict(color=linear(opposite), roughness=0.1, file=f'Assets/{OUTPUT}/Mirror{place}.material')
    return box((*size, 0.02), at, opposite, material=name)


def main(folder):
    for place, (distance, height, ceiling) in PLACES.items():
        values = {'_Opposite': [distance, height, ceiling, 0]}
        fx.write(f'{OUTPUT}/Mirror{place}.material', '', {'shader': 'Mirror', 'values': values})


if __name__ == '__main__':
    main(None)
