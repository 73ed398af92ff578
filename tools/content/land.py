"""The city's ground, shore and bridge: one named node each in land.glb. city.py lays them out."""
import sys

from glb import Glb
from houses import HouseGableRoof
from roads import ROADS
from shore import SHORE, PondSurface


def main(folder):
    glb, total = Glb(), 0
    for make in (*ROADS, *SHORE, HouseGableRoof):
        shape = make()
        total += shape.triangles()
        glb.node(make.__name__, shape=shape.as_ground())
        print(f'{make.__name__:14}{shape.triangles():5} triangles')
    glb.node('PondSurface', shape=PondSurface())
    glb.save(f'{folder}/land.glb')
    print(f'land: {total} triangles')


OUTPUT = 'meshes'

if __name__ == '__main__':
    main(sys.argv[1])
