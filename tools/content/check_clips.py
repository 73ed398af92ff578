"""Measures what a viewer would notice: sliding or sinking feet, seams, jerks, legs that cannot reach."""
import sys

import numpy as np

from clip_writer import all_clips
from poses import ANKLE, BALL, FPS, HEEL
from skeleton import solve
from shapes import turn

CLIPS = all_clips()


def sole(p):
    """World places of heel and ball of both feet."""
    turned, placed = solve({**p.local, 'Root': turn(y=p.yaw)}, p.hips, p.root)
    return np.array(
        [
            placed[s + 'Foot'] + turned[s + 'Foot'] @ (at - (0, ANKLE, 0))
            for s in ('Left', 'Right')
            for at in (HEEL, BALL)
        ]
    )


def main(names):
    for name, clip in CLIPS.items():
        if names and name not in names:
            continue
        frames = clip['frames']
        poses = [clip['pose'](n / frames) for n in range(frames + 1)]
        soles = np.array([sole(p) for p in poses])
        slide = 0
        for n in range(frames):
            for i in range(4):
                if max(soles[n, i, 1], soles[n + 1, i, 1]) < 0.002:
                    slide = max(slide, np.linalg.norm((soles[n + 1, i] - soles[n, i])[[0, 2]]) * FPS)
        seam = 0
        if clip['loop']:
            a, b = poses[0], poses[-1]
            seam = max(max(np.abs(a.local[k] - b.local[k]).max() for k in a.local), np.abs(a.hips - b.hips).max())
        jerk = []  # the sharpest change of any bone's turning speed, degrees per frame
        around = poses[:-1] + poses[:2] if clip['loop'] else poses
        for k in poses[0].local:
            steps = [
                np.degrees(np.arccos(np.clip((np.trace(a.local[k].T @ b.local[k]) - 1) / 2, -1, 1)))
                for a, b in zip(around, around[1:])
                if k in a.local and k in b.local
            ]
            jerk.append((max(steps, default=0), k))
        print(
            f"{name:13} {frames:4} frames  slide {slide:5.3f} m/s  sink {min(0, soles[:, :, 1].min()):6.3f} m  seam {seam:.5f}  overreach {max(getattr(p, 'overreach', -1) for p in poses):6.3f} m  fastest {max(jerk)[0]:.0f} deg/frame {max(jerk)[1]}"
        )


if __name__ == "__main__":
    main(sys.argv[1:])
