"""Contact sheets of rigs, to judge by eye: rig_sheet.py OUT.png [clip:share ...] draws every species in those poses."""
import sys

import numpy as np
from PIL import Image, ImageDraw

from palette import linear
from shapes import turn

SIZE = 190  # pixels of one picture


def draw(rig, pose, yaw=-60):
    turned, placed = rig.solve(pose)
    names, rest = list(rig.parents), np.array(rig.shape.points)
    bend = lambda point, name: placed[name] + turned[name] @ (point - rig.places[name])
    points = [sum(w * bend(p, names[j]) for j, w in weights.items()) for p, weights in zip(rest, rig.shape.weights)]
    seen = np.array(points) @ (turn(x=10) @ turn(y=yaw)).T
    scale = SIZE * 0.72 / np.ptp(rest, 0).max()
    picture = Image.new('RGB', (SIZE, SIZE), (190, 208, 218))
    pen = ImageDraw.Draw(picture)
    pen.line([(0, SIZE * 0.88), (SIZE, SIZE * 0.88)], (120, 130, 140))
    for face, color, *_ in sorted(rig.shape.faces, key=lambda face: seen[list(face[0]), 2].mean()):
        p = seen[list(face)]
        normal = np.cross(p[1] - p[0], p[2] - p[0])
        if normal[2] > 0:
            light = 0.65 + 0.35 * normal @ (-0.3, 0.8, 0.5) / np.linalg.norm(normal)
            fill = tuple(int(255 * (c * light) ** (1 / 2.2)) for c in linear(color)[:3])
            pen.polygon([(SIZE / 2 + x * scale, SIZE * 0.88 - y * scale) for x, y, _ in p], fill)
    return picture


def sheet(path, rigs, moments):
    """One column a rig, one row a moment such as 'run:0.25'."""
    result = Image.new('RGB', (SIZE * len(rigs), SIZE * len(moments)))
    for column, rig in enumerate(rigs):
        for row, (clip, share) in enumerate(moment.split(':') for moment in moments):
            if clip in rig.clips:
                poses = rig.clips[clip][0]
                result.paste(draw(rig, poses[round(float(share) * (len(poses) - 1))]), (column * SIZE, row * SIZE))
    result.save(path)


if __name__ == '__main__':
    from animals.species import SPECIES, build

    sheet(sys.argv[1], [build(kind) for kind in SPECIES.values()], sys.argv[2:] or ['idle:0'])
