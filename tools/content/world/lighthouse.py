"""The beams of the lighthouse, which sweep over the sea at night."""
import math
import sys

import numpy as np

import fx
from glb import Glb
from shapes import Shape
from shore import HIGH, ISLAND
from world.sites import TOWN_ORIGIN

OUTPUT = 'world'
LAMP = 20.4  # metres above the lighthouse's foot
# Distance from the lamp, radius and opacity
RINGS = ((1, 0.5, 0.55), (25, 1.6, 0.4), (70, 3.6, 0.18), (140, 6.8, 0))
SIDES = 10


def beams():
    shape = Shape(crease=60)
    for way in -1, 1:
        first = len(shape.points)
        for z, radius, _ in RINGS:
            for i in range(SIDES):
                a = 2 * math.pi * i / SIDES
                shape.points.append(np.array((radius * math.cos(a), radius * math.sin(a) - 0.02 * z, way * z)))
        for ring, ((*_, near), (*_, far)) in enumerate(zip(RINGS, RINGS[1:])):
            for i in range(SIDES):
                a, b = first + ring * SIDES + i, first + ring * SIDES + (i + 1) % SIDES
                corners, alphas = (a, b, b + SIDES, a + SIDES), (near, near, far, far)
                colors = tuple((1, 0.86, 0.6, alpha) for alpha in alphas)
                shape.face(corners, colors)
                shape.face(corners[::-1], colors[::-1])
    return shape


def main(folder):
    glb = Glb()
    glb.node('Beams', shape=beams())
    glb.save(f'{folder}/lighthouse.glb')
    material = fx.glow_material(
        'world/LighthouseBeam', 'white', alpha=0.5, additive=1, brightness=1, rim=0, noise=0, _VertexColor=1, _Near=14
    )
    lamp = fx.node('beams', {'MeshRenderer': {'m_Materials': [material], 'm_CastsShadows': False}})
    lamp['base'] = 'Assets/world/lighthouse.glb#Beams'
    x, y, z = TOWN_ORIGIN
    at = (x + ISLAND[0], y + HIGH + LAMP, z + ISLAND[1])
    root = fx.node('lamp', {'RotatingBeacon': {'m_Beams': '#beams'}}, lamp, at=at)
    fx.save('world/Lighthouse', __doc__, {'children': fx.children(root)})


if __name__ == '__main__':
    main(sys.argv[1])
