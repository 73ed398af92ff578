"""The humanoid skeleton every figure shares: bones by role name, joint frames aligned with the world in the T-pose."""
import numpy as np

from glb import FLOAT
from shapes import turn

FINGERS = {
    'Thumb': ((0.025, -0.012, 0.032), (0.038, 0.032, 0.026)),
    'Index': ((0.092, 0.0, 0.030), (0.040, 0.026, 0.020)),
    'Middle': ((0.095, 0.002, 0.009), (0.044, 0.029, 0.021)),
    'Ring': ((0.092, 0.0, -0.012), (0.040, 0.027, 0.020)),
    'Little': ((0.085, -0.004, -0.031), (0.032, 0.021, 0.018)),
}
THUMB_AXIS = np.array([0.72, -0.25, 0.65]) / np.linalg.norm([0.72, -0.25, 0.65])

JOINTS = {}  # name: (parent, place in the T-pose); parents come first


def _joint(name, parent, *at):
    JOINTS[name] = (parent, np.array(at, float))


_joint('Root', None, 0, 0, 0)
_joint('Hips', 'Root', 0, 0.96, 0)
_joint('Spine', 'Hips', 0, 1.06, 0)
_joint('Chest', 'Spine', 0, 1.18, 0)
_joint('UpperChest', 'Chest', 0, 1.30, 0)
_joint('Neck', 'UpperChest', 0, 1.475, -0.015)
_joint('Head', 'Neck', 0, 1.56, 0)
_joint('Jaw', 'Head', 0, 1.595, 0.02)
for _side, _s in (('Left', 1), ('Right', -1)):
    _joint(_side + 'Eye', 'Head', _s * 0.036, 1.664, 0.08)
    _joint(_side + 'UpperLeg', 'Hips', _s * 0.095, 0.92, 0)
    _joint(_side + 'LowerLeg', _side + 'UpperLeg', _s * 0.095, 0.50, 0)
    _joint(_side + 'Foot', _side + 'LowerLeg', _s * 0.095, 0.085, 0)
    _joint(_side + 'Toes', _side + 'Foot', _s * 0.095, 0.025, 0.135)
    _joint(_side + 'Shoulder', 'UpperChest', _s * 0.03, 1.405, 0)
    _joint(_side + 'UpperArm', _side + 'Shoulder', _s * 0.180, 1.395, 0)
    _joint(_side + 'LowerArm', _side + 'UpperArm', _s * 0.460, 1.395, 0)
    _joint(_side + 'Hand', _side + 'LowerArm', _s * 0.710, 1.395, 0)
    for _finger, (_start, _lengths) in FINGERS.items():
        _at, _parent = np.array([0.710, 1.395, 0]) + _start, _side + 'Hand'
        for _part, _length in zip(('Proximal', 'Intermediate', 'Distal'), _lengths):
            _joint(_side + _finger + _part, _parent, _s * _at[0], *_at[1:])
            _parent = _side + _finger + _part
            _at = _at + _length * (THUMB_AXIS if _finger == 'Thumb' else np.array([1, 0, 0]))

NAMES = list(JOINTS)
INDEX = {n: i for i, n in enumerate(NAMES)}
PLACE = {n: p for n, (_, p) in JOINTS.items()}
OFFSET = {n: p - PLACE[parent] if parent else p for n, (parent, p) in JOINTS.items()}

# Meshes are modelled with the arms half lowered: shoulders then look right both hanging and raised.
BIND = {'LeftUpperArm': turn(z=-50), 'RightUpperArm': turn(z=50)}


def solve(rotations, hips=None, root=None):
    """World rotation and place of every joint from local rotations; hips is the hips' place inside Root."""
    turned, placed = {}, {}
    for name, (parent, _) in JOINTS.items():
        local = rotations.get(name, np.eye(3))
        offset = OFFSET[name]
        if name == 'Hips' and hips is not None:
            offset = np.asarray(hips)
        if parent is None:
            turned[name], placed[name] = local, np.asarray(root if root is not None else offset, float)
        else:
            turned[name] = turned[parent] @ local
            placed[name] = placed[parent] + turned[parent] @ offset
    return turned, placed


BIND_TURN, BIND_PLACE = solve(BIND)


def add_skin(glb):
    """Adds the joint nodes and the skin; returns (skin, {bone: node})."""
    nodes = {}
    for name, (parent, _) in JOINTS.items():
        nodes[name] = glb.node(name, nodes.get(parent), at=OFFSET[name])
    inverse = []
    for name in NAMES:
        m = np.eye(4)
        m[:3, :3] = BIND_TURN[name].T
        m[:3, 3] = -BIND_TURN[name].T @ BIND_PLACE[name]
        inverse.append(m.T.reshape(16))  # columns first
    skin = glb._list(
        'skins',
        {
            'name': 'Humanoid',
            'joints': [nodes[n] for n in NAMES],
            'skeleton': nodes['Root'],
            'inverseBindMatrices': glb.accessor(np.array(inverse), FLOAT),
        },
    )
    return skin, nodes
