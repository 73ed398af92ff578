"""Large flat-shaded meshes built in scene coordinates, and compact glTF files of them."""
import math

import mapbox_earcut
import numpy as np

from glb import FLOAT, U8, U16, U32, Glb
from palette import MATERIALS, ground, linear
from shapes import Shape

VERTEX_DATA, INDEX_DATA = 34962, 34963


def polygons(geometry):
    """The polygons in any result of a geometric operation, without slivers."""
    if geometry.geom_type == 'Polygon':
        return [geometry] if geometry.area > 1e-3 else []
    return [polygon for part in getattr(geometry, 'geoms', ()) for polygon in polygons(part)]


def polylines(geometry):
    if geometry.geom_type in ('LineString', 'LinearRing'):
        return [list(geometry.coords)] if geometry.length > 1e-3 else []
    return [line for part in getattr(geometry, 'geoms', ()) for line in polylines(part)]


def shortened(line, longest):
    """The same line, with a corner at least every `longest` metres."""
    corners = [line[0]]
    for start, end in zip(line, line[1:]):
        count = math.ceil(math.dist(start, end) / longest)
        corners += [tuple(a + (b - a) * i / count for a, b in zip(start, end)) for i in range(1, count + 1)]
    return corners


def add_face(shape, points, color, material='World', facing=None):
    """A convex face; `facing` turns it so that it is seen from that side."""
    points = [np.asarray(point, float) for point in points]
    if facing is not None:
        normal = sum(np.cross(a - points[0], b - points[0]) for a, b in zip(points[1:], points[2:]))
        points = points if normal @ facing >= 0 else points[::-1]
    first = len(shape.points)
    shape.points += points
    shape.face(range(first, len(shape.points)), color, material)
    return shape


def triangles(geometry):
    """Triples of (x, z) that cover the polygons."""
    for polygon in polygons(geometry):
        rings = [ring.coords[:-1] for ring in (polygon.exterior, *polygon.interiors)]
        points = [point for ring in rings for point in ring]
        ends = np.cumsum([len(ring) for ring in rings]).astype(np.uint32)
        for corners in mapbox_earcut.triangulate_float64(np.array(points), ends).reshape(-1, 3):
            yield [points[i] for i in corners]


def add_floor(shape, geometry, y, color):
    for corners in triangles(geometry):
        add_face(shape, [(x, y, z) for x, z in corners], color, facing=(0, 1, 0))
    return shape


def add_wall(shape, line, low, high, color, is_inside):
    """Upright faces along a line, seen from the side where `is_inside(x, z)` is false."""
    for (x0, z0), (x1, z1) in zip(line, line[1:]):
        side = np.array((z1 - z0, 0, x0 - x1)) / max(np.hypot(x1 - x0, z1 - z0), 1e-9)
        side *= -1 if is_inside((x0 + x1) / 2 + side[0] * 0.02, (z0 + z1) / 2 + side[2] * 0.02) else 1
        add_face(shape, [(x0, low, z0), (x1, low, z1), (x1, high, z1), (x0, high, z0)], color, facing=side)


def new_shape():
    return Shape(crease=0)


class WorldGlb(Glb):
    """Takes shapes in the game's own coordinates. Stores no normals, which the loader derives, and colours as bytes."""

    is_collision = False

    def collision_node(self, name, shape):
        """Positions only."""
        self.is_collision = True
        self.node(name, shape=shape)
        self.is_collision = False

    def mesh(self, name, shape):
        parts = {}  # by material: the number of each vertex, and the indices
        points = np.round(np.asarray(shape.points, float) * (-1, 1, 1), 3) + 0.0
        for face, color, material, _ in shape.faces:
            corners = points[list(face[::-1])]
            normal = np.cross(corners[1:-1] - corners[0], corners[2:] - corners[0]).sum(0)
            if np.linalg.norm(normal) < 1e-6:
                continue
            if material == 'Ground':
                rgba = ground(color)
            elif material in ('World', 'Sea', 'Neon'):
                rgba = linear(color) if isinstance(color, str) else color
            else:
                rgba = MATERIALS[material]['color']
            look = (*(round(c * 255) for c in rgba), *np.round(normal / np.linalg.norm(normal), 2))
            vertices, indices = parts.setdefault('World' if self.is_collision else material, ({}, []))
            ids = [vertices.setdefault((*p, *(() if self.is_collision else look)), len(vertices)) for p in corners]
            indices += [i for a, b in zip(ids[1:], ids[2:]) for i in (ids[0], a, b)]
        primitives = [self.primitive(material, np.array(list(v)), i) for material, (v, i) in sorted(parts.items())]
        return self._list('meshes', {'name': name, 'primitives': primitives})

    def primitive(self, material, vertices, indices):
        attributes = {'POSITION': self.accessor(vertices[:, :3], FLOAT, VERTEX_DATA, bounds=True)}
        if vertices.shape[1] > 3:
            attributes['COLOR_0'] = self.accessor(vertices[:, 3:7], U8, VERTEX_DATA)
            self.json['accessors'][-1]['normalized'] = True
        index_type = U32 if len(vertices) > 65535 else U16
        return {
            'attributes': attributes,
            'indices': self.accessor(indices, index_type, INDEX_DATA),
            'material': self.material(material),
        }
