"""The surface of the sea, the river and the lake, which share one level."""
import sys

import numpy as np
from shapely.geometry import Point, box
from shapely.prepared import prep

import shore
from glb import Glb
from world import sites, terrain
from world.sites import SEA
from world.terrain import BED, OLD_BED

OUTPUT = 'world'
SEA_CELL = 24  # metres


class SeaSurface:
    """In the old town's coordinates. Alpha tells the depth: 0 none, 1 as deep as the bed."""

    def primitives(self):
        ox, oy, oz = sites.TOWN_ORIGIN
        town_xs, town_zs = shore.grid()
        xs = [-3000, -900, *(x + ox for x in town_xs[2:-2]), 4400, 2200]
        zs = [-3000, -900, *(z + oz for z in town_zs[:-2]), 4400, 2300]
        xs = sorted({*xs, *(x for x in range(0, 1400, SEA_CELL) if not 125 < x < 475)})
        zs = sorted({*zs, *range(480, 1500, SEA_CELL)})
        quays = terrain.docks().buffer(SEA_CELL)  # the cells at their walls have a surface, too
        dry = prep(terrain.land().buffer(-3).difference(quays).union(box(166, 226, 434, 434)))

        def depth(x, z):
            bed = BED if terrain.docks().distance(Point(x, z)) < SEA_CELL and z < 920 else terrain.wild_height(x, z)
            if OLD_BED.contains(Point(x, z)):
                bed = max(bed, shore.height(x - ox, z - oz) + oy)
            return min(1, max(0, (SEA - bed) / (SEA - sites.SEA_BED)))

        vertices, indices = {}, []
        for z0, z1 in zip(zs, zs[1:]):
            for x0, x1 in zip(xs, xs[1:]):
                if not dry.contains(box(x0, z0, x1, z1)):
                    corners = ((x0, z0), (x1, z0), (x1, z1), (x0, z0), (x1, z1), (x0, z1))
                    indices += [vertices.setdefault(corner, len(vertices)) for corner in corners]
        yield 'Sea', dict(
            position=np.array([(ox - x, 0, z - oz) for x, z in vertices], float),
            normal=np.tile((0.0, 1.0, 0.0), (len(vertices), 1)),
            color=np.array([(1, 1, 1, depth(x, z)) for x, z in vertices]),
            indices=np.array(indices),
        )


if __name__ == '__main__':
    glb = Glb()
    glb.node('Sea', shape=SeaSurface())
    glb.save(f'{sys.argv[1]}/sea.glb')
