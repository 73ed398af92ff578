"""Clips as rows of moments, from the side and from the front, to judge by eye. Needs python3-pil.
clip_sheet.py OUT.png [frames=9] [size=170] [turn=90,25] [across=1] NAME...
Ticks on the ground are half metres; a wall stands where climbers have theirs."""
import sys

import numpy as np
from PIL import Image, ImageDraw

from clip_writer import all_clips
from figures import HERO, figure
from shapes import turn
from skeleton import BIND_PLACE, BIND_TURN, NAMES, solve

CLIPS = all_clips()

FINE = 2  # drawn this much larger, then averaged
METRES = 2.6  # that a picture is high


class Figure:
    """The hero's skin as a cloud of coloured points: quick to bend and quick to draw."""

    def __init__(self, size):
        ((_, part),) = figure(HERO).primitives()
        self.position, self.joints, self.weights = (np.array(part[k]) for k in ('position', 'joints', 'weights'))
        corners = np.array(part['indices']).reshape(-1, 3)
        p = self.position[corners]
        area = np.linalg.norm(np.cross(p[:, 1] - p[:, 0], p[:, 2] - p[:, 0]), axis=1) / 2
        count = np.ceil(area * (size * FINE / METRES) ** 2 * 2.5).astype(int) + 2
        self.face = np.repeat(np.arange(len(corners)), count)
        a, b = np.random.default_rng(1).random((2, len(self.face)))
        a, b = np.where(a + b > 1, 1 - a, a), np.where(a + b > 1, 1 - b, b)
        self.shares = np.stack([1 - a - b, a, b], 1)
        self.corners = corners
        self.color = (np.array(part['color'])[corners[:, 0], :3] ** (1 / 2.2))[self.face]

    def bend(self, pose):
        turned, placed = solve({**pose.local, 'Root': turn(y=pose.yaw)}, pose.hips, pose.root)
        moves = np.array([turned[n] @ BIND_TURN[n].T for n in NAMES])
        shifts = np.array([placed[n] - m @ BIND_PLACE[n] for n, m in zip(NAMES, moves)])
        m, s = moves[self.joints], shifts[self.joints]
        return (self.weights[..., None] * (np.einsum('vjab,vb->vja', m, self.position) + s)).sum(1)

    def draw(self, pose, yaw, size, wall):
        at = self.bend(pose)
        p = at[self.corners]
        normal = np.cross(p[:, 1] - p[:, 0], p[:, 2] - p[:, 0])
        normal /= np.maximum(np.linalg.norm(normal, axis=1), 1e-12)[:, None]
        view = turn(y=-yaw)
        light = 0.62 + 0.38 * np.clip(normal @ view.T @ np.array([-0.4, 0.8, 0.45]), -0.6, 1)
        points = (p[self.face] * self.shares[..., None]).sum(1)
        color = self.color * light[self.face, None]
        # The ground, and the wall
        root = np.array([pose.root[0], 0, pose.root[2]])
        grid = np.linspace(-1.2, 1.2, 500)
        marks = [np.stack([0 * grid + root[0] + side, 0 * grid, grid + root[2]], 1) for side in (-0.5, 0, 0.5)]
        for tick in np.arange(np.ceil((root[2] - 1.2) * 2), (root[2] + 1.2) * 2) / 2:
            marks.append(np.stack([root[0] + grid / 2, 0 * grid, 0 * grid + tick], 1))
        if wall:
            marks.append(np.stack([0 * grid + root[0], grid * 1.1 + 1.1, 0 * grid + root[2] + 0.3], 1))
        marks = np.concatenate(marks)
        points = np.concatenate([points, marks])
        color = np.concatenate([color, np.tile([[0.35, 0.4, 0.45]], (len(marks), 1))])
        seen = (points - root - (0, 1.0, 0)) @ view.T
        seen[:, 1] -= seen[:, 2] * 0.12  # from a little above
        scale = size * FINE / METRES
        x, y = (
            np.round(seen[:, 0] * scale + size * FINE / 2).astype(int),
            np.round(size * FINE / 2 - seen[:, 1] * scale).astype(int),
        )
        inside = (x >= 0) & (x < size * FINE) & (y >= 0) & (y < size * FINE)
        order = np.argsort(seen[inside, 2])
        picture = np.full((size * FINE, size * FINE, 3), (0.80, 0.85, 0.88))
        picture[y[inside][order], x[inside][order]] = color[inside][order]
        return picture.reshape(size, FINE, size, FINE, 3).mean((1, 3))


def main(out, *args):
    option = dict(a.split('=') for a in args if '=' in a)
    names = [a for a in args if '=' not in a] or list(CLIPS)
    frames, size = int(option.get('frames', 9)), int(option.get('size', 170))
    turns = [float(t) for t in option.get('turn', '90,25').split(',')]
    body = Figure(size)
    across = int(option.get('across', 1))
    blocks = []
    for name in names:
        clip = CLIPS[name]
        poses = [clip['pose'](n / (frames if clip['loop'] else max(1, frames - 1))) for n in range(frames)]
        rows = [np.concatenate([body.draw(p, yaw, size, name.startswith('climb')) for p in poses], 1) for yaw in turns]
        block = Image.fromarray((np.concatenate(rows) * 255).clip(0, 255).astype(np.uint8))
        ImageDraw.Draw(block).text((4, 3), f"{name}  {clip['frames'] / 30:.2f} s", fill=(20, 20, 30))
        blocks.append(block)
    wide, high = blocks[0].width + 6, blocks[0].height + 6
    sheet = Image.new('RGB', (wide * across, high * -(-len(blocks) // across)), (60, 66, 76))
    for n, block in enumerate(blocks):
        sheet.paste(block, (n % across * wide, n // across * high))
    sheet.save(out)


if __name__ == '__main__':
    main(*sys.argv[1:])
