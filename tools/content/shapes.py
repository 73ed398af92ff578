"""Low-poly shapes: points, faces with a colour and a material, and the few ways to make them."""
import math

import numpy as np

from palette import MATERIALS, ground, linear


def turn(x=0, y=0, z=0):
    """Rotation matrix from degrees, applied about x, then y, then z."""
    a, b, c = np.radians([x, y, z])
    rx = np.array([[1, 0, 0], [0, math.cos(a), -math.sin(a)], [0, math.sin(a), math.cos(a)]])
    ry = np.array([[math.cos(b), 0, math.sin(b)], [0, 1, 0], [-math.sin(b), 0, math.cos(b)]])
    rz = np.array([[math.cos(c), -math.sin(c), 0], [math.sin(c), math.cos(c), 0], [0, 0, 1]])
    return rz @ ry @ rx


PAINTED = 'World', 'Wall'  # in the colours of the palette


def corner_color(color, material):
    if isinstance(color, tuple):
        return color
    if material == 'Ground':
        return ground(color)
    return linear(color) if material in PAINTED else (*MATERIALS[material]['color'][:3], 1.0)


class Shape:
    """crease: degrees; edges sharper than this stay hard. 0 shades every face flat."""

    def __init__(self, color='chalk', material='World', crease=35):
        self.points, self.faces = [], []  # faces: (indices, colour, material, crease)
        self.weights = []  # per point {bone: weight}, only on skinned shapes
        self.color, self.material, self.crease = color, material, crease

    def face(self, indices, color=None, material=None):
        """color: of the palette, or a tuple of one linear RGBA for each corner."""
        self.faces.append((tuple(indices), color or self.color, material or self.material, self.crease))

    def add(self, other, at=(0, 0, 0), rotate=None, scale=1):
        base = len(self.points)
        p = np.asarray(other.points, float).reshape(-1, 3) * scale
        if rotate is not None:
            p = p @ np.asarray(rotate).T
        self.points += list(p + np.asarray(at, float))
        flip = np.prod(np.broadcast_to(scale, 3)) < 0
        for f, color, *rest in other.faces:
            if flip:
                f, color = f[::-1], color[::-1] if isinstance(color, tuple) else color
            self.faces.append((tuple(base + i for i in f), color, *rest))
        self.weights += other.weights
        return self

    def as_ground(self):
        """Its painted faces get the ground's patterns."""
        self.faces = [(f, color, 'Ground' if m == 'World' else m, *rest) for f, color, m, *rest in self.faces]
        return self

    def as_house(self):
        """Its painted walls get bricks and stains."""
        self.faces = [(f, color, 'Wall' if m == 'World' else m, *rest) for f, color, m, *rest in self.faces]
        return self

    def triangles(self):
        return sum(len(f[0]) - 2 for f in self.faces)

    def bounds(self):
        p = np.asarray(self.points)
        return p.min(0), p.max(0)

    def primitives(self):
        """Triangles by material with normals smoothed up to each face's crease angle."""
        points = np.round(np.asarray(self.points, float), 5) + 0.0
        keys = [tuple(p) for p in points]
        normals, around = [], {}
        for n, (f, *_, crease) in enumerate(self.faces):
            p = points[list(f)]
            normal = sum(
                np.cross(p[i] - p[0], p[i + 1] - p[0]) for i in range(1, len(f) - 1)
            )  # length is twice the area
            normals.append(normal)
            if crease:
                for i in f:
                    around.setdefault(keys[i], []).append(n)
        unit = [n / max(np.linalg.norm(n), 1e-12) for n in normals]
        parts = {}
        for n, (f, color, material, crease) in enumerate(self.faces):
            if np.linalg.norm(normals[n]) < 1e-9:
                continue
            part = parts.setdefault(
                material, dict(seen={}, position=[], normal=[], color=[], joints=[], weights=[], indices=[])
            )
            corners, limit = [], math.cos(math.radians(crease))
            for i, tint in zip(f, color if isinstance(color, tuple) else [color] * len(f)):
                normal = unit[n]
                if crease:
                    normal = sum(normals[m] for m in around[keys[i]] if unit[m] @ unit[n] >= limit - 1e-6)
                    normal = normal / np.linalg.norm(normal)
                w = tuple(sorted(self.weights[i].items(), key=lambda x: (-x[1], x[0]))[:4]) if self.weights else ()
                key = (keys[i], tuple(np.round(normal, 3) + 0.0), tint, w)
                if key not in part['seen']:
                    part['seen'][key] = len(part['position'])
                    part['position'].append(keys[i])
                    part['normal'].append(normal)
                    part['color'].append(corner_color(tint, material))
                    if self.weights:
                        total = sum(x for _, x in w)
                        part['joints'].append([b for b, _ in w] + [0] * (4 - len(w)))
                        part['weights'].append([x / total for _, x in w] + [0] * (4 - len(w)))
                corners.append(part['seen'][key])
            k = first_corner(points[list(f)], unit[n])
            corners = corners[k:] + corners[:k]
            for i in range(1, len(f) - 1):
                part['indices'] += [corners[0], corners[i], corners[i + 1]]
        for material in sorted(parts, key=lambda m: (m not in PAINTED, m)):
            yield material, {k: np.array(v) for k, v in parts[material].items() if k != 'seen' and len(v)}


def first_corner(face, normal):
    """The first corner of a face that sees all others: triangles from there fill no notch."""
    for k in range(len(face)):
        reach = np.roll(face, -k, 0)
        reach = reach[1:] - reach[0]
        if (np.cross(reach[:-1], reach[1:]) @ normal > -1e-6).all():
            return k
    return 0


def box(size, at=(0, 0, 0), color='chalk', taper=(1, 1), material='World', bevel=0):
    """A box standing on `at`; taper scales its top in x and z; bevel cuts the edges."""
    w, h, d = np.asarray(size, float) / (2, 1, 2)
    s = Shape(color, material, 0)
    if not bevel:
        for y, (tx, tz) in ((0, (1, 1)), (h, taper)):
            s.points += [np.array(at) + (x * w * tx, y, z * d * tz) for x, z in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
        for f in ((0, 1, 2, 3), (7, 6, 5, 4), (4, 5, 1, 0), (5, 6, 2, 1), (6, 7, 3, 2), (7, 4, 0, 3)):
            s.face(f)
        return s
    b = bevel
    for y, inset in ((0, b), (b, 0), (h - b, 0), (h, b)):
        x, z = w * (1 + (taper[0] - 1) * y / h) - inset, d * (1 + (taper[1] - 1) * y / h) - inset
        s.points += [
            np.array(at) + (px, y, pz)
            for px, pz in (
                (b - x, -z),
                (x - b, -z),
                (x, b - z),
                (x, z - b),
                (x - b, z),
                (b - x, z),
                (-x, z - b),
                (-x, b - z),
            )
        ]
    close(s, 8, 4)
    return s


def close(s, sides, rings, start=0, caps=(True, True)):
    """Faces between rings of points that run clockwise seen from above the first axis."""
    for r in range(rings - 1):
        for i in range(sides):
            a, b = start + r * sides + i, start + r * sides + (i + 1) % sides
            s.face((a, a + sides, b + sides, b))
    if caps[0]:
        s.face([start + i for i in range(sides)])
    if caps[1]:
        s.face([start + (rings - 1) * sides + i for i in range(sides)][::-1])


def lathe(profile, sides=8, color='chalk', at=(0, 0, 0), material='World', crease=35, caps=(True, True), phase=0.5):
    """profile: (radius, height) from the bottom up, or (radius, height, colour of the band above)."""
    s = Shape(color, material, crease)
    for r, y, *_ in profile:
        for i in range(sides):
            a = -2 * math.pi * (i + phase) / sides
            s.points.append(np.array(at, float) + (r * math.sin(a), y, r * math.cos(a)))
    close(s, sides, len(profile), caps=caps)
    bands = [p[2] if len(p) > 2 else None for p in profile]
    for r, band in enumerate(bands[:-1]):
        if band:
            for i in range(sides):
                f = s.faces[r * sides + i]
                s.faces[r * sides + i] = (f[0], band, *f[2:])
    return s


def beam(a, b, radius, sides=6, color='chalk', material='World', crease=35, end=None):
    """A rod from a to b."""
    a, b = np.asarray(a, float), np.asarray(b, float)
    up = (b - a) / np.linalg.norm(b - a)
    side = np.cross(up, (0, 0, 1) if abs(up[2]) < 0.9 else (1, 0, 0))
    side /= np.linalg.norm(side)
    rod = lathe([(radius, 0), (end or radius, np.linalg.norm(b - a))], sides, color, material=material, crease=crease)
    return Shape().add(rod, at=a, rotate=np.stack([side, up, np.cross(side, up)], 1))


def prism(outline, depth, color='chalk', material='World', crease=0):
    """Extrudes an outline of (x, y), anticlockwise seen from +z, to both sides of z = 0."""
    s, n = Shape(color, material, crease), len(outline)
    for z in (depth / 2, -depth / 2):
        s.points += [np.array((x, y, z), float) for x, y in outline]
    s.face(range(n))
    s.face(range(2 * n - 1, n - 1, -1))
    for i in range(n):
        j = (i + 1) % n
        s.face((i, i + n, j + n, j))
    return s


def orient(shape):
    """Turns the faces of each connected piece the same way round, outwards."""
    edges = {}
    for n, (f, *_) in enumerate(shape.faces):
        for a, b in zip(f, f[1:] + f[:1]):
            edges.setdefault((min(a, b), max(a, b)), []).append((n, a < b))
    flipped, p = {}, np.asarray(shape.points, float)
    for start in range(len(shape.faces)):
        if start in flipped:
            continue
        flipped[start], piece, todo = False, [], [start]
        while todo:
            n = todo.pop()
            piece.append(n)
            f = shape.faces[n][0]
            for a, b in zip(f, f[1:] + f[:1]):
                for m, way in edges[min(a, b), max(a, b)]:
                    if m not in flipped:
                        flipped[m] = flipped[n] ^ (way == (a < b))
                        todo.append(m)
        middle = p[[i for n in piece for i in shape.faces[n][0]]].mean(0)
        volume = 0
        for n in piece:
            f = p[list(shape.faces[n][0])] - middle
            volume += sum(f[0] @ np.cross(f[i], f[i + 1]) for i in range(1, len(f) - 1)) * (-1 if flipped[n] else 1)
        for n in piece:
            if flipped[n] ^ (volume < 0):
                f, *rest = shape.faces[n]
                shape.faces[n] = (f[::-1], *rest)
    return shape


def drape(onto, outline, lift, color, material='World', front=1, finer=0, crease=60):
    """Lays a flat patch of (x, y) points, the first being its middle, on a shape from the front (or back, -1)."""
    s = Shape(color, material, crease)
    p = np.asarray(onto.points, float)
    triangles = np.array([(f[0], f[i], f[i + 1]) for f, *_ in onto.faces for i in range(1, len(f) - 1)])
    a, b, c = (p[triangles[:, i]] for i in range(3))
    normal = np.cross(b - a, c - a)
    keep = normal[:, 2] * front > 1e-9
    a, b, c, normal, triangles = a[keep], b[keep], c[keep], normal[keep], triangles[keep]
    seen = {}

    def point(x, y):
        key = (round(x, 6), round(y, 6))
        if key not in seen:
            share = (
                np.stack(
                    [
                        (m[:, 0] - x) * (n[:, 1] - y) - (m[:, 1] - y) * (n[:, 0] - x)
                        for m, n in ((b, c), (c, a), (a, b))
                    ],
                    1,
                )
                / normal[:, 2:]
            )
            inside = np.flatnonzero((share > -1e-6).all(1))
            z = (share[inside] * np.stack([a[inside, 2], b[inside, 2], c[inside, 2]], 1)).sum(1)
            n = np.argmax(z * front)
            hit = inside[n]
            seen[key] = len(s.points)
            s.points.append(np.array([x, y, z[n]]) + normal[hit] / np.linalg.norm(normal[hit]) * lift)
            if onto.weights:
                mix = {}
                for k, i in zip(share[hit], triangles[hit]):
                    for bone, w in onto.weights[i].items():
                        mix[bone] = mix.get(bone, 0) + max(0, k) * w
                s.weights.append(mix)
        return seen[key]

    patches = [(outline[0], outline[i], outline[i % (len(outline) - 1) + 1]) for i in range(1, len(outline))]
    for _ in range(finer):
        patches = [
            t
            for q, r, u in ((np.array(q), np.array(r), np.array(u)) for q, r, u in patches)
            for t in (
                (q, (q + r) / 2, (q + u) / 2),
                ((q + r) / 2, r, (r + u) / 2),
                ((q + u) / 2, (r + u) / 2, u),
                ((q + r) / 2, (r + u) / 2, (q + u) / 2),
            )
        ]
    for t in patches:
        f = [point(*map(float, q)) for q in t]
        turned = (t[1][0] - t[0][0]) * (t[2][1] - t[0][1]) - (t[1][1] - t[0][1]) * (t[2][0] - t[0][0])
        s.face(f if turned * front > 0 else f[::-1])
    return s


def sheet(rows, color, outwards, material='World', crease=30, thick=0.0, inner=None):
    """A surface over a grid of points that looks outwards; thick gives it a back in the inner colour, and edges."""
    s = Shape(color, material, crease)
    rows, outwards = np.asarray(rows, float), np.asarray(outwards, float)
    r, c = rows.shape[:2]
    s.points = list(rows.reshape(-1, 3))
    normal = sum(
        np.cross(rows[i + 1, j + 1] - rows[i, j], rows[i + 1, j] - rows[i, j + 1])
        for i in range(r - 1)
        for j in range(c - 1)
    )
    if thick:
        s.points += [p - outwards * thick for p in s.points]
    n, flip = r * c, normal @ outwards < 0

    def face(f, color=None):
        s.face(f[::-1] if flip else f, color)

    for i in range(r - 1):
        for j in range(c - 1):
            a = i * c + j
            face((a, a + 1, a + c + 1, a + c))
            if thick:
                face((a + c + n, a + c + 1 + n, a + 1 + n, a + n), inner)
    if thick:
        rim = [*range(c), *range(2 * c - 1, n, c), *range(n - 2, n - c - 1, -1), *range(n - 2 * c, 0, -c)]
        for a, b in zip(rim, rim[1:] + rim[:1]):
            face((a, a + n, b + n, b))
    return s


def blob(size, at=(0, 0, 0), color='leaf', seed=1, rough=0.12, fine=True):
    """A lumpy faceted ball, for leaves and stones: of 80 triangles, or of 20 for small or distant ones."""
    g = (1 + 5**0.5) / 2
    points = [
        np.array(p) / np.linalg.norm(p)
        for p in (
            (-1, g, 0),
            (1, g, 0),
            (-1, -g, 0),
            (1, -g, 0),
            (0, -1, g),
            (0, 1, g),
            (0, -1, -g),
            (0, 1, -g),
            (g, 0, -1),
            (g, 0, 1),
            (-g, 0, -1),
            (-g, 0, 1),
        )
    ]
    faces = [
        (0, 11, 5),
        (0, 5, 1),
        (0, 1, 7),
        (0, 7, 10),
        (0, 10, 11),
        (1, 5, 9),
        (5, 11, 4),
        (11, 10, 2),
        (10, 7, 6),
        (7, 1, 8),
        (3, 9, 4),
        (3, 4, 2),
        (3, 2, 6),
        (3, 6, 8),
        (3, 8, 9),
        (4, 9, 5),
        (2, 4, 11),
        (6, 2, 10),
        (8, 6, 7),
        (9, 8, 1),
    ]
    middle, split = {}, []

    def half(a, b):
        key = (min(a, b), max(a, b))
        if key not in middle:
            middle[key] = len(points)
            points.append((points[a] + points[b]) / np.linalg.norm(points[a] + points[b]))
        return middle[key]

    for a, b, c in faces:
        if not fine:
            split.append((a, b, c))
            continue
        ab, bc, ca = half(a, b), half(b, c), half(c, a)
        split += [(a, ab, ca), (ab, b, bc), (ca, bc, c), (ab, bc, ca)]
    s = Shape(color, crease=0)
    for n, p in enumerate(points):
        s.points.append(np.array(at, float) + p * np.asarray(size) * (1 + rough * math.sin(12.9 * n + 78.2 * seed)))
    for f in split:
        s.face(f)
    return s
