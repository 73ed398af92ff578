"""Those who lie on the beach as still shapes, for whoever sees them from some way off."""
import sys

import numpy as np

from clips import life
from figures import CITIZENS, figure, from_afar
from glb import Glb
from shapes import turn
from skeleton import BIND_PLACE, BIND_TURN, NAMES, solve

OUTPUT = 'meshes'
LOOKS = 'beach_a', 'beach_b', 'beach_c', 'beach_d'


def posed(shape, pose):
    turned, placed = solve({**pose.local, 'Root': turn(y=pose.yaw)}, pose.hips, pose.root)
    moves = [turned[name] @ BIND_TURN[name].T for name in NAMES]
    shifts = [placed[name] - move @ BIND_PLACE[name] for name, move in zip(NAMES, moves)]
    shape.points = [
        sum(share * (moves[bone] @ np.asarray(point) + shifts[bone]) for bone, share in weights.items())
        / sum(weights.values())
        for point, weights in zip(shape.points, shape.weights)
    ]
    shape.weights = []
    return shape


def main(folder):
    glb, pose = Glb(), life.CLIPS['lie']['pose'](0)
    for name in LOOKS:
        shape = posed(from_afar(figure(CITIZENS[name]), 0.11), pose)
        glb.node(name, shape=shape)
        print(f'{name}: {shape.triangles()} triangles')
    glb.save(f'{folder}/sunbathers.glb')


if __name__ == '__main__':
    main(sys.argv[1])
