"""What the farm's generators share."""
import sys
from pathlib import Path

from world.meshes import WorldGlb

for folder in 'gui', 'money', 'shop', 'vehicles':  # their modules import each other by name
    sys.path.append(str(Path(__file__).parent.parent / folder))

ARROW = 'Assets/farming/places/Arrow.blueprint.json'


class Meshes(dict):
    """Collects the shapes of one mesh file, in the game's coordinates."""

    def __init__(self, folder):
        self.folder = folder

    def add(self, name, shape):
        self[name] = shape
        return f'Assets/farming/{self.folder}/meshes.glb#{name}'

    def save(self, out):
        glb = WorldGlb()
        for name, shape in self.items():
            glb.node(name, shape=shape)
        glb.save(f'{out}/meshes.glb')


def picture(name):
    return f'Assets/farming/pictures/{name}.asset'


def material(name):
    return f'Assets/farming/places/{name}.material'


def trigger(size, centre=(0, 0, 0)):
    return {'BoxCollider': {'m_Center': list(centre), 'm_Size': list(size), 'm_IsTrigger': True}}


def mask(slot, size, resolution=64, **more):
    return {'m_Slot': slot, 'm_Size': list(size), 'm_Resolution': resolution, **more}
