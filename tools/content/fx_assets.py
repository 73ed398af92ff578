"""The pictures, meshes and shared materials of the effect kit (fx.py)."""

import os
import struct
import zlib

import numpy as np

import fx
from glb import Glb
from shapes import Shape, blob, box, lathe

OUTPUT = 'effects'

SIZE = 128
X, Y = np.meshgrid(*[(np.arange(SIZE) + 0.5) / SIZE * 2 - 1] * 2)
Y = -Y
R, ANGLE = np.hypot(X, Y), np.arctan2(Y, X)


def edge(distance, width=0.03):
    """1 where a signed distance is negative."""
    return np.clip(0.5 - distance / width, 0, 1)


def lumps(seed, *frequencies):
    """A wavy function of the angle, about -1..1."""
    rng = np.random.default_rng(seed)
    return sum(np.sin(f * ANGLE + rng.random() * 6.3) for f in frequencies) / len(frequencies) ** 0.7


def discs(circles):
    return np.min([np.hypot(X - x, Y - y) - r for x, y, r in circles], 0)


def puff():
    lobes = [
        (0.5 * np.cos(a), 0.5 * np.sin(a), r) for a, r in zip(np.arange(6) * 1.05, (0.42, 0.33, 0.44, 0.3, 0.4, 0.34))
    ]
    distance = discs(lobes + [(0, 0, 0.78)])
    return 0.86 + 0.14 * edge(discs([(x * 0.8, y * 0.8 + 0.1, r * 0.8) for x, y, r in lobes[:4]]), 0.25), edge(
        distance + 0.14, 0.36
    )


def billow():
    """Rolling fire: bright knots, dark folds between them, and no outline."""
    rng = np.random.default_rng(6)
    folds = np.zeros(R.shape)
    for share, cells in ((0.55, 5), (0.3, 10), (0.15, 20)):
        knots = rng.random((cells * cells, 2)) * 2.4 - 1.2
        nearest = np.min([np.hypot(X - x, Y - y) for x, y in knots], 0)
        folds += share * np.clip(nearest * cells / 2.2, 0, 1)
    return 1 - 0.75 * folds, np.clip((1 - R - 0.5 * folds * R) / 0.4, 0, 1)


def flame():
    height = np.clip((Y + 0.4) / 1.35, 0, 1)
    tongue = np.abs(X - 0.12 * np.sin(height * 5) * height) - 0.54 * (1 - height**1.5)
    distance = np.where(Y < -0.4, np.hypot(X, Y + 0.4) - 0.54, tongue + (Y > 0.95))
    return 0.88 + 0.12 * edge(distance + 0.2, 0.1), edge(distance, 0.08)


def flare():
    def rays(x, y, reach):
        return np.clip(1 - (np.sqrt(np.abs(x)) + np.sqrt(np.abs(y))) / reach, 0, 1) * 3

    diagonal = rays((X + Y) * 0.707, (X - Y) * 0.707, 0.8)
    return 1, np.clip(np.maximum(rays(X, Y, 1), diagonal) + np.clip(1 - R / 0.8, 0, 1) ** 2.5 * 1.3, 0, 1)


def flake():
    folded = np.abs((ANGLE + np.pi / 6) % (np.pi / 3) - np.pi / 6)
    along, across = R * np.cos(folded), R * np.sin(folded)
    twigs = np.maximum(np.abs(along - 0.5 - across) - 0.08, across - 0.22)
    return 1, edge(np.maximum(np.minimum(across - 0.06, twigs), R - 0.92))


def crack():
    spokes = np.abs(np.sin(3.5 * ANGLE + 0.45 * np.abs((R * 5) % 2 - 1) + 0.5 * lumps(5, 2, 5))) * R
    return 1, np.maximum(edge(spokes - 0.16 * (1 - R), 0.05) * edge(R - 0.95), edge(R - 0.16))


def splat():
    rng = np.random.default_rng(4)
    drops = [
        (d * np.cos(a), d * np.sin(a), 0.24 - 0.22 * d)
        for a, d in zip(rng.random(11) * 6.3, 0.55 + rng.random(11) * 0.35)
    ]
    return 1, edge(np.minimum(R - 0.5 - 0.09 * lumps(2, 3, 5, 8), discs(drops)))


def lock():
    """The sight on a rocket's target: four thin arcs, with a notch that points inwards from each."""
    folded = np.abs((ANGLE + np.pi / 4) % (np.pi / 2) - np.pi / 4)
    arc = np.maximum(np.abs(R - 0.85) - 0.045, (folded - 0.52) * R)
    notch = np.maximum(np.abs(R * np.cos(folded) - 0.7) - 0.13, R * np.sin(folded) - 0.04)
    return 1, edge(np.minimum(arc, notch))


def arcs():
    """Four cells, each with jagged bolts that leave its middle."""
    rng = np.random.default_rng(7)
    distance = np.full(R.shape, 9.0)
    for middle in ((-0.5, -0.5), (0.5, -0.5), (-0.5, 0.5), (0.5, 0.5)):
        for heading in rng.random() * 6.3 + np.arange(3) * 2.1:
            a = np.array(middle)
            for step in range(5):
                bent = heading + (-1) ** step * rng.uniform(0.3, 0.9)
                way = 0.1 * np.array((np.cos(bent), np.sin(bent)))
                along = np.clip(((X - a[0]) * way[0] + (Y - a[1]) * way[1]) / (way @ way), 0, 1)
                off = np.hypot(X - a[0] - along * way[0], Y - a[1] - along * way[1])
                distance, a = np.minimum(distance, off + 0.003 * step), a + way
    return 1, edge(distance - 0.02, 0.025)


PICTURES = {  # name: (shade, opacity)
    "puff": puff,
    "billow": billow,
    "flame": flame,
    "glow": lambda: (1, np.clip(1 - R * R, 0, 1) ** 3),
    "flare": flare,
    "ring": lambda: (1, np.clip((R - 0.55) / 0.4, 0, 1) ** 3 * edge(R - 0.96)),
    "beam": lambda: (1, np.clip(1.25 * (1 - Y * Y) ** 2, 0, 1)),
    "shard": lambda: (0.85 + 0.15 * (X > 0), edge(np.maximum(np.abs(X) - (0.9 - Y) * 0.3, X * 0.5 - Y - 0.6))),
    "bubble": lambda: (1, np.maximum(edge(R - 0.92) * (0.12 + R**6), edge(discs([(-0.35, 0.4, 0.16)])))),
    "flake": flake,
    "leaf": lambda: (0.8 + 0.2 * (X > 0), edge(np.hypot(np.abs(X) + 0.7, Y) - 1.15)),
    "swirl": lambda: (1, np.clip(np.sin(3 * ANGLE + 9 * R) * 1.5 + 0.3, 0, 1) * np.clip((1 - R) * 2.5, 0, 1)),
    "scorch": lambda: (1, edge(R - 0.58 - 0.1 * lumps(1, 7, 12, 19), 0.45) * edge(R - 0.97)),
    "hole": lambda: (
        0.15 + 0.85 * (R > 0.33),
        np.maximum(edge(R - 0.35), 0.6 * edge(R - 0.65 - 0.16 * lumps(3, 5, 7, 11), 0.15)),
    ),
    "crack": crack,
    "splat": splat,
    "arcs": arcs,
    "lock": lock,
}


def write_png(path, shade, opacity):
    pixels = np.round(np.stack([np.broadcast_to(shade, R.shape), opacity], -1).clip(0, 1) * 255).astype("u1")

    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))

    header = struct.pack(">IIBBBBB", SIZE, SIZE, 8, 4, 0, 0, 0)
    rows = zlib.compress(b"".join(b"\0" + row.tobytes() for row in pixels), 9)
    with open(path, "wb") as out:
        out.write(b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", header) + chunk(b"IDAT", rows) + chunk(b"IEND", b""))


def shapes():
    arc = np.linspace(0, np.pi, 11)
    yield "Ball", blob((0.5, 0.5, 0.5), color="white", rough=0.08)
    yield "Chunk", blob((0.55, 0.38, 0.48), color="white", seed=3, rough=0.3, fine=False)
    yield "Shard", lathe([(0.01, -0.6), (0.22, -0.2), (0.01, 0.8)], 4, "white", crease=0)
    yield "Plank", Shape().add(box((0.25, 1, 0.07), (0, -0.5, 0), "white"))
    yield "Sphere", lathe([(max(0.001, 0.5 * np.sin(a)), -0.5 * np.cos(a)) for a in arc], 18, "white", crease=60)


def main():
    folder = os.path.join(fx.CONTENT, "effects")
    os.makedirs(folder, exist_ok=True)
    for name, draw in PICTURES.items():
        write_png(os.path.join(folder, name + ".png"), *draw())
    glb = Glb()
    for name, shape in shapes():
        glb.node(name, shape=shape)
    glb.save(os.path.join(folder, "shapes.glb"))
    fx.emissive_material("effects/emissive", (1, 1, 1), 1.9)
    fx.dissolve_material("effects/dissolve")
    bolts = {"_MainTex": fx.picture("arcs"), "_Brightness": 2.4}
    fx.write("effects/arcs.material", "", {"shader": "Particle", "values": bolts})
    fx.overlay(
        "templates/overlays/frost",
        "ice",
        alpha=0.85,
        additive=0.1,
        brightness=1.1,
        rim=0.15,
        noise=0.35,
        scale=4,
        flow=(0, 0, 0),
    )
    fx.overlay(
        "templates/overlays/energy",
        "electric",
        alpha=0.9,
        additive=0.6,
        brightness=2,
        rim=0.4,
        noise=0.8,
        scale=6,
        flow=(0, 3, 0),
    )
    fx.overlay(
        "templates/overlays/embers",
        "fire",
        alpha=0.9,
        additive=0.2,
        brightness=1.8,
        rim=0.1,
        noise=1,
        scale=7,
        flow=(0, 0.3, 0),
    )


if __name__ == "__main__":
    main()
