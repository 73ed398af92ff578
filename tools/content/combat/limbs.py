"""Limbs that come off like those of a rag doll, in the frames of the bones they replace, and what flies out."""
import sys

import fx
from confetti import confetti, wool
from glb import Glb
from shapes import Shape, beam, blob, box, lathe

OUTPUT = 'combat/limbs'

SKIN, CLOTH, WOOL, MOUTH = 'wood*1.45', 'slate', 'white', 'red*0.7'


def stump(at, direction, radius):
    """Cotton wool looks out of the seam."""
    point = lambda way: [a + way * d for a, d in zip(at, direction)]
    tuft = lambda way, share, seed: blob([2 * radius * share] * 3, point(way), WOOL, seed, 0.25, fine=False)
    return Shape().add(tuft(0.01, 0.95, 1)).add(tuft(0.045, 0.6, 2))


def arm(side):
    """`side` is 1 for the left one: in a glTF file it stretches along +x."""
    shape = (
        Shape()
        .add(beam((0, 0, 0), (side * 0.25, 0, 0), 0.045, 8, SKIN, end=0.03))
        .add(stump((0, 0, 0), (-side, 0, 0), 0.045))
    )
    shape.add(box((0.10, 0.032, 0.08), (side * 0.29, -0.016, 0), SKIN, bevel=0.01))
    for z in (-0.03, -0.01, 0.01, 0.03):
        shape.add(beam((side * 0.335, 0, z), (side * 0.405, -0.025, z * 1.3), 0.009, 5, SKIN))
    return shape.add(beam((side * 0.27, 0, 0.035), (side * 0.33, -0.015, 0.08), 0.011, 5, SKIN))


def leg():
    shape = (
        Shape().add(beam((0, 0, 0), (0, -0.42, 0), 0.06, 8, CLOTH, end=0.044)).add(stump((0, 0, 0), (0, 1, 0), 0.06))
    )
    return shape.add(box((0.095, 0.085, 0.25), (0, -0.50, 0.06), 'ink', taper=(0.9, 0.7), bevel=0.015))


def head():
    profile = [
        (0.05, 0),
        (0.055, 0.03),
        (0.085, 0.06),
        (0.098, 0.11),
        (0.098, 0.16, 'bark'),
        (0.075, 0.215, 'bark'),
        (0, 0.235),
    ]
    shape = lathe(profile, 10, SKIN, crease=70).add(stump((0, 0, 0), (0, -1, 0), 0.05))
    for x in (-0.036, 0.036):
        shape.add(box((0.028, 0.008, 0.012), (x, 0.118, 0.088), 'ink'))
    return shape.add(box((0.024, 0.04, 0.03), (0, 0.075, 0.098), SKIN, taper=(0.5, 0.3))).add(
        blob((0.02, 0.01, 0.008), (0, 0.05, 0.074), MOUTH, fine=False)
    )


# The shape, and the box that collides: its centre and size, in the engine's frame
PIECES = {
    'LeftArm': (arm(1), (-0.19, 0, 0), (0.4, 0.07, 0.09)),
    'RightArm': (arm(-1), (0.19, 0, 0), (0.4, 0.07, 0.09)),
    'Leg': (leg(), (0, -0.24, 0.01), (0.11, 0.48, 0.13)),
    'Head': (head(), (0, 0.115, 0), (0.17, 0.21, 0.17)),
}


def main(folder):
    glb = Glb()
    for name, (shape, centre, size) in PIECES.items():
        glb.node(name, shape=shape)
        components = {
            'Body': {'m_Mass': 3, 'm_AngularDrag': 1, 'm_Detection': 'Continuous'},
            'BoxCollider': {'m_Center': centre, 'm_Size': size},
            'SphereCollider': {'m_Center': centre, 'm_Radius': 0.16, 'm_IsTrigger': True},  # feels the ground
        }
        look = fx.node('look', base=f'Assets/{OUTPUT}/limbs.glb#{name}')
        fx.save(
            f'{OUTPUT}/{name}',
            'A limb that has come off.',
            fx.effect(look, components=components, layer='IgnoreRaycast'),
        )
    glb.save(f'{folder}/limbs.glb')
    trickle = confetti(speed=1.2, size=0.035, rate=12, Loops=False, Duration=2.5)
    fx.save(
        f'{OUTPUT}/spray',
        'Stuffing from a seam.',
        fx.effect(confetti(36, 3.2), wool(8, 2.4, 0.16), trickle, components={'ParticleLOD': {}}),
    )


if __name__ == '__main__':
    main(sys.argv[1])
