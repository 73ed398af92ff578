"""People: the hero and the citizens, on one skeleton."""
import json
import sys

import numpy as np

from clips import add_clips
from glb import Glb
from shapes import Shape, beam, box
from skeleton import BIND_PLACE, BIND_TURN, INDEX, add_skin


def blocky():
    s = Shape()

    def bone(name, shape):
        shape.weights = [{INDEX[name]: 1.0}] * len(shape.points)
        s.add(shape)

    def limb(name, end, radius, color):
        bone(name, beam(BIND_PLACE[name], BIND_PLACE[end], radius, 8, color))

    bone('Hips', box((0.3, 0.14, 0.2), (0, 0.88, 0), 'navy', bevel=0.03))
    bone('Chest', box((0.26, 0.2, 0.18), (0, 1.02, 0), 'indigo', (1.2, 1.1), bevel=0.03))
    bone('UpperChest', box((0.32, 0.24, 0.21), (0, 1.22, 0), 'indigo', (1.1, 0.8), bevel=0.03))
    limb('Neck', 'Head', 0.05, 'skin_a')
    bone('Head', box((0.17, 0.25, 0.2), (0, 1.55, 0.01), 'skin_a', bevel=0.04))
    for side in ('Left', 'Right'):
        limb(side + 'UpperLeg', side + 'LowerLeg', 0.08, 'navy')
        limb(side + 'LowerLeg', side + 'Foot', 0.06, 'amber')
        foot = BIND_PLACE[side + 'Foot']
        bone(side + 'Foot', box((0.09, 0.09, 0.26), (foot[0], 0, 0.06), 'amber', bevel=0.02))
        limb(side + 'UpperArm', side + 'LowerArm', 0.055, 'indigo')
        limb(side + 'LowerArm', side + 'Hand', 0.045, 'amber')
        limb(side + 'Hand', side + 'MiddleIntermediate', 0.04, 'amber')
    return s


def write(name, shape, folder):
    glb = Glb()
    skin, nodes = add_skin(glb)
    glb.node('Body', shape=shape, skin=skin)
    facts = add_clips(glb, nodes)
    glb.save(f'{folder}/{name}.glb')
    with open(f'{folder}/{name}.clips.json', 'w') as f:
        json.dump(facts, f, indent=1)
        f.write('\n')
    print(f'{name}: {shape.triangles()} triangles, {len(facts)} clips')


def main(folder):
    write('hero', blocky(), folder)


if __name__ == '__main__':
    main(sys.argv[1])
