"""Hands that hold something. Places and directions are in the clips' frame: +x is the figure's left."""
import numpy as np

from poses import mirror, smooth

GRIP_CENTRE = (0.085, 0.03)  # metres from the wrist along the fingers, and from there into the palm


def unit(vector):
    vector = np.asarray(vector, float)
    return vector / np.linalg.norm(vector)


def across(vector, axis):
    """The unit part of `vector` that is perpendicular to the unit `axis`."""
    vector = np.asarray(vector, float)
    return unit(vector - axis * (vector @ axis))


def heading(azimuth, elevation):
    """Degrees to the left of ahead, and up."""
    a, e = np.radians([azimuth, elevation])
    return np.array([np.sin(a) * np.cos(e), np.sin(e), np.cos(a) * np.cos(e)])


def place_hand(pose, side, wrist, fingers, thumb, elbow=(0.7, -1, -0.3)):
    """Puts a wrist at a place inside Root, with the fingers' and the thumb's side of the hand in these directions."""
    fingers = unit(fingers)
    thumb = across(thumb, fingers)
    x = fingers if side == 'Left' else -fingers
    frame = np.stack([x, np.cross(thumb, x), thumb], 1)
    pose.reach(side, np.asarray(wrist, float), frame if side == 'Left' else mirror(frame), elbow)


def changed(clip, change):
    """The clip with `change(pose, share of its length)` applied to every frame."""

    def pose(t):
        p = clip['pose'](t)
        change(p, t)
        return p

    return dict(clip, pose=pose)


def carried(clip, forward, arrives, aside=0, hop=0):
    """The clip with so many metres on top of its own way, until this share of its length. A hop hides that feet slide."""

    def step_in(pose, t):
        share = smooth(t / arrives)
        pose.root[0] += aside * share
        pose.root[2] += forward * share
        pose.hips[1] += hop * 4 * share * (1 - share)

    return changed(clip, step_in)
