"""A skinned mesh with a skeleton and clips of its own, written as one glTF file.

Joints are given in model space and their frames are aligned with the world. A pose is a dict of joint: (x, y, z)
degrees, with the optional entry 'shift': the offset of the first joint below Root.
"""
import numpy as np

from clip_writer import quaternion, write_notes
from glb import FLOAT, Glb
from poses import FPS
from shapes import Shape, close, orient, turn


def tube(sections, color, belly=None, sides=8, crease=50):
    """A limb or body in the y-z plane. Sections are (centre, half width, half depth, {joint: weight})."""
    shape = Shape(color, crease=crease)
    centres = np.array([section[0] for section in sections], float)
    for n, (centre, width, depth, weights) in enumerate(sections):
        along = centres[min(n + 1, len(centres) - 1)] - centres[max(n - 1, 0)]
        across = np.cross(along / np.linalg.norm(along), (1, 0, 0))
        for i in range(sides):
            angle = 2 * np.pi * (i + 0.5) / sides
            shape.points.append(centres[n] + (width * np.sin(angle), 0, 0) + across * depth * np.cos(angle))
            shape.weights.append(weights)
    close(shape, sides, len(sections))
    for n in range(sides * (len(sections) - 1) if belly else 0):
        if np.cos(2 * np.pi * (n % sides + 1) / sides) < -0.3:
            shape.faces[n] = (shape.faces[n][0], belly, *shape.faces[n][2:])
    return orient(shape)


class Rig:
    def __init__(self):
        self.parents, self.places = {'Root': None}, {'Root': np.zeros(3)}
        self.shape, self.clips, self.events = Shape(), {}, {}

    def joint(self, name, parent, at):
        self.parents[name], self.places[name] = parent, np.array(at, float)

    def add(self, shape, joint=None):
        """Adds a shape in model space: rigidly bound to a joint, or with the weights that `tube` gave it."""
        index = {name: n for n, name in enumerate(self.parents)}
        weights = [{joint: 1}] * len(shape.points) if joint else shape.weights
        part = Shape().add(shape)
        part.weights = [{index[name]: weight for name, weight in each.items()} for each in weights]
        self.shape.add(part)

    def clip(self, name, seconds, pose, loop=False):
        """`pose` maps the share of the clip, 0 to 1, to a pose."""
        frames = max(2, round(seconds * FPS))
        self.clips[name] = ([pose(n / frames) for n in range(frames + 1)], loop)

    def event(self, clip, operation, *shares):
        seconds = (len(self.clips[clip][0]) - 1) / FPS
        self.events.setdefault(clip, []).extend({'name': operation, 'time': round(at * seconds, 3)} for at in shares)

    def offset(self, name):
        return self.places[name] - self.places[self.parents[name] or name]

    def solve(self, pose):
        """Model-space rotation and position of every joint."""
        turned, placed = {None: np.eye(3)}, {None: np.zeros(3)}
        for name, parent in self.parents.items():
            shift = pose.get('shift', 0) if parent == 'Root' else 0
            turned[name] = turned[parent] @ turn(*pose.get(name, (0, 0, 0)))
            placed[name] = placed[parent] + turned[parent] @ (self.offset(name) + shift)
        return turned, placed

    def save(self, stem):
        glb, nodes = Glb(), {}
        for name, parent in self.parents.items():
            nodes[name] = glb.node(name, nodes.get(parent), at=self.offset(name))
        inverse = np.tile(np.eye(4), (len(nodes), 1, 1))
        inverse[:, 3, :3] = -np.array(list(self.places.values()))
        skin = {
            'joints': list(nodes.values()),
            'skeleton': nodes['Root'],
            'inverseBindMatrices': glb.accessor(inverse.reshape(-1, 16), FLOAT),
        }
        glb.node('Body', shape=self.shape, skin=glb._list('skins', skin))
        for name, (poses, _) in self.clips.items():
            self._write_clip(glb, nodes, name, poses)
        glb.save(f'{stem}.glb')
        notes = {name: {'loop': loop} for name, (_, loop) in self.clips.items()}
        for name, events in self.events.items():
            notes[name]['events'] = events
        write_notes(f'{stem}.clips.json', notes)

    def _write_clip(self, glb, nodes, name, poses):
        times = glb.accessor(np.arange(len(poses)) / FPS, FLOAT, bounds=True)
        still = glb.accessor(np.zeros(1), FLOAT, bounds=True)
        channels, samplers = [], []

        def track(joint, path, keys):
            keys = np.round(np.array(keys), 5) + 0.0
            constant = np.ptp(keys, 0).max() < 2e-5
            output = glb.accessor(keys[:1] if constant else keys, FLOAT)
            samplers.append({'input': still if constant else times, 'output': output})
            channels.append({'sampler': len(samplers) - 1, 'target': {'node': nodes[joint], 'path': path}})

        for joint, parent in self.parents.items():
            if parent == 'Root':
                track(joint, 'translation', [self.offset(joint) + pose.get('shift', 0) for pose in poses])
            keys = [quaternion(turn(*pose.get(joint, (0, 0, 0)))) for pose in poses]
            for a, b in zip(keys, keys[1:]):
                b *= -1 if a @ b < 0 else 1
            track(joint, 'rotation', keys)
        glb._list('animations', {'name': name, 'channels': channels, 'samplers': samplers})
