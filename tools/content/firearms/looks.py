"""Meshes and icons of all guns, and the crosshair of mounted ones."""

import sys
from pathlib import Path

import numpy as np

from firearms import kit, models
from glb import Glb
from shapes import Shape, box, lathe
from sheet import png

OUTPUT = 'weapons'


def scope_view():
    """A mask with a round hole and a reticle, for 0.3 m in front of the camera."""
    hole = 0.1
    mask = lathe(
        [(hole, 0.001), (hole, 0), (1, 0), (1, 0.001), (hole, 0.001)], 48, "ink", caps=(False, False), crease=0
    )
    view = Shape().add(mask, rotate=kit.ALONG_Z)
    for length, width, start in ((2 * hole, 0.0005, -hole), (hole, 0.002, 0.04), (hole, 0.002, -0.04 - hole)):
        view.add(box((width, length, 0.0002), (0, start, 0), "ink")).add(
            box((length, width, 0.0002), (start + length / 2, -width / 2, 0), "ink")
        )
    return view


def save_crosshair(path, size=48):
    x, y = np.abs(np.mgrid[:size, :size] + 0.5 - size / 2)
    cross = (np.minimum(x, y) < 1.5) & (np.maximum(x, y) > 5) & (np.maximum(x, y) < 16)
    color = np.broadcast_to((255, 220, 120), (size, size, 3))
    png(path, np.dstack([color, cross * 255]).astype(np.uint8))


def main(folder):
    guns = {name: model.shape for name, model in models.guns().items()}
    parts = {name: model.shape for name, model in models.parts()}
    glb = Glb()
    for name, shape in {**guns, **parts, "ScopeView": scope_view()}.items():
        glb.node(name, shape=shape)
    glb.save(folder / "guns.glb")
    turrets = {
        name: Shape().add(parts["Turret"]).add(shape)
        for name, shape in parts.items()
        if name.startswith("Turret") and name != "Turret"
    }
    twins = Shape().add(guns["M92"], (-0.1, 0.09, -0.02)).add(guns["M92"])
    kit.save_icons(f"{OUTPUT}/icons", {**guns, **turrets, "M92": twins})
    save_crosshair(folder / "mark_cross.png")


if __name__ == "__main__":
    main(Path(sys.argv[1]))
