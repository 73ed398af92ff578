"""Street props, houses and road pieces: one named node each, standing on the ground."""
import json
import sys

from glb import Glb
from shapes import Shape, beam, box, lathe

PROPS = {}      # name: (maker, kilograms; 0 stands fixed)


def prop(mass=0):
    def keep(make):
        PROPS[make.__name__] = (make, mass)
        return make
    return keep


@prop(60)
def Bench():
    s = box((1.8, 0.05, 0.45), (0, 0.42, 0), 'wood').add(box((1.8, 0.4, 0.05), (0, 0.5, -0.22), 'wood'))
    for x in (-0.7, 0.7):
        s.add(box((0.06, 0.42, 0.4), (x, 0, 0), 'slate'))
    return s


@prop()
def StreetLamp():
    s = lathe([(0.14, 0), (0.1, 0.5), (0.06, 0.6), (0.05, 4.6)], 8, 'slate')
    return s.add(beam((0, 4.5, 0), (0, 4.9, 1.2), 0.04, color='slate')).add(box((0.25, 0.1, 0.5), (0, 4.82, 1.3), material='LampWhite'))


@prop(12)
def Bin():
    return lathe([(0.2, 0), (0.26, 0.8), (0.28, 0.8), (0.28, 0.9)], 10, 'moss')


@prop(15)
def Crate():
    return box((0.8, 0.8, 0.8), color='wood', bevel=0.03)


@prop(20)
def Barrel():
    return lathe([(0.27, 0), (0.3, 0.3), (0.3, 0.6), (0.27, 0.9)], 12, 'teal')


@prop()
def TreeRound():
    return lathe([(0.18, 0), (0.12, 1.8)], 6, 'bark').add(lathe([(0.5, 1.6), (1.3, 2.4), (1.2, 3.4), (0.4, 4.2)], 8, 'leaf', crease=0))


@prop()
def HouseRow():
    s = box((10, 9, 10), color='cream').add(box((10.4, 0.4, 10.4), (0, 9, 0), 'terracotta'))
    for y in (3.6, 6.4):
        for x in (-3, 0, 3):
            s.add(box((1.4, 1.6, 0.1), (x, y, 5), material='Window'))
    return s


@prop()
def RoadStraight():
    s = box((10, 0.1, 10), (0, -0.1, 0), 'asphalt')
    for side in (-1, 1):
        s.add(box((1.8, 0.15, 10), (side * 4.1, 0, 0), 'pavement'))
    return s.add(box((0.15, 0.01, 3), (0, 0, 0), 'white'))


def main(folder):
    glb, facts = Glb(), {}
    for n, (name, (make, mass)) in enumerate(PROPS.items()):
        shape = make()
        low, top = shape.bounds()
        glb.node(name, shape=shape)
        facts[name] = {'centre': [round(float(x), 3) for x in (low + top) / 2], 'size': [round(float(x), 3) for x in top - low], 'mass': mass}
    glb.save(f'{folder}/props.glb')
    with open(f'{folder}/props.json', 'w') as f:
        f.write('{\n' + ',\n'.join(f'  "{k}": {json.dumps(v)}' for k, v in facts.items()) + '\n}\n')
    print(f'props: {len(PROPS)}')


if __name__ == '__main__':
    main(sys.argv[1])
