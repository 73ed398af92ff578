"""Writes binary glTF byte for byte the same for the same input."""
import json
import struct

import numpy as np

from palette import MATERIALS

FLOAT, U8, U16, U32 = 5126, 5121, 5123, 5125
TYPES = {1: 'SCALAR', 2: 'VEC2', 3: 'VEC3', 4: 'VEC4', 16: 'MAT4'}


class Glb:
    def __init__(self):
        self.json = {'asset': {'version': '2.0'}, 'scene': 0, 'scenes': [{'nodes': []}], 'nodes': []}
        self.blob = bytearray()
        self.materials = {}

    def _list(self, key, value):
        items = self.json.setdefault(key, [])
        items.append(value)
        return len(items) - 1

    def accessor(self, data, kind, target=None, bounds=False):
        data = np.ascontiguousarray(data, {FLOAT: '<f4', U8: 'u1', U16: '<u2', U32: '<u4'}[kind])
        self.blob.extend(b'\0' * (-len(self.blob) % 4))
        view = {'buffer': 0, 'byteOffset': len(self.blob), 'byteLength': data.nbytes}
        if target:
            view['target'] = target
        self.blob.extend(data.tobytes())
        width = 1 if data.ndim == 1 else data.shape[1]
        entry = {
            'bufferView': self._list('bufferViews', view),
            'componentType': kind,
            'count': len(data),
            'type': TYPES[width],
        }
        if bounds:
            flat = data.reshape(len(data), -1)
            entry['min'], entry['max'] = flat.min(0).astype(float).tolist(), flat.max(0).astype(float).tolist()
        return self._list('accessors', entry)

    def material(self, name):
        if name not in self.materials:
            m = MATERIALS[name]
            entry = {
                'name': name,
                'pbrMetallicRoughness': {
                    'baseColorFactor': [1.0, 1.0, 1.0, float(m['color'][3])],
                    'metallicFactor': 0.0,
                    'roughnessFactor': m['roughness'],
                },
            }
            if 'glow' in m:
                entry['emissiveFactor'] = list(m['glow'])
            if m.get('blend'):
                entry['alphaMode'] = 'BLEND'
            if 'file' in m:  # the engine takes that material instead
                entry['extras'] = {'material': m['file']}
            self.materials[name] = self._list('materials', entry)
        return self.materials[name]

    def mesh(self, name, shape):
        primitives = []
        for material, part in shape.primitives():
            attributes = {
                'POSITION': self.accessor(part['position'], FLOAT, 34962, bounds=True),
                'NORMAL': self.accessor(part['normal'], FLOAT, 34962),
                'COLOR_0': self.accessor(part['color'], FLOAT, 34962),
            }
            if 'joints' in part:
                attributes['JOINTS_0'] = self.accessor(part['joints'], U8, 34962)
                attributes['WEIGHTS_0'] = self.accessor(part['weights'], FLOAT, 34962)
            wide = U32 if len(part['position']) > 65535 else U16
            primitives.append(
                {
                    'attributes': attributes,
                    'indices': self.accessor(part['indices'], wide, 34963),
                    'material': self.material(material),
                }
            )
        return self._list('meshes', {'name': name, 'primitives': primitives})

    def node(self, name, parent=None, shape=None, at=(0, 0, 0), **extra):
        entry = {'name': name, **extra}
        if any(at):
            entry['translation'] = [round(float(x), 6) for x in at]
        if shape is not None:
            entry['mesh'] = self.mesh(name, shape)
        index = self._list('nodes', entry)
        holder = (
            self.json['scenes'][0]['nodes'] if parent is None else self.json['nodes'][parent].setdefault('children', [])
        )
        holder.append(index)
        return index

    def save(self, path):
        self.blob.extend(b'\0' * (-len(self.blob) % 4))
        self.json['buffers'] = [{'byteLength': len(self.blob)}]
        text = json.dumps(self.json, separators=(',', ':')).encode()
        text += b' ' * (-len(text) % 4)
        with open(path, 'wb') as f:
            f.write(struct.pack('<4sII', b'glTF', 2, 28 + len(text) + len(self.blob)))
            f.write(struct.pack('<I4s', len(text), b'JSON') + text)
            f.write(struct.pack('<I4s', len(self.blob), b'BIN\0') + self.blob)
