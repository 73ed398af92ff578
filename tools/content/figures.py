"""People: the hero and the citizens, on one skeleton. One closed skin for trunk, legs and arms; head, hands and feet join it under collars, cuffs and shoes."""
import math
import sys

import numpy as np

from acts import ACTS
from clip_writer import add_clips, write_notes
from clips import gaits
from glb import Glb
from shapes import Shape, blob, drape, orient
from skeleton import BIND_PLACE, BIND_TURN, FINGERS, INDEX, add_skin

# Half of a trunk ring, from the front over the left side to the back, in degrees; the arm grows from columns 2 to 6.
COLUMNS = (0, 24, 46, 67, 90, 113, 134, 156, 180)

# height: half width, depth in front, depth behind, middle's z
TRUNK = [
    (0.885, 0.152, 0.098, 0.112, 0),
    (0.93, 0.157, 0.098, 0.112, 0),
    (0.975, 0.148, 0.095, 0.100, 0),
    (1.03, 0.131, 0.090, 0.088, 0),
    (1.09, 0.124, 0.089, 0.083, 0),
    (1.16, 0.138, 0.098, 0.090, 0),
    (1.235, 0.160, 0.113, 0.102, 0),
    (1.305, 0.176, 0.121, 0.110, 0),
    (1.375, 0.180, 0.112, 0.112, 0),
    (1.435, 0.152, 0.078, 0.098, -0.004),
    (1.468, 0.102, 0.058, 0.078, -0.010),
    (1.492, 0.064, 0.050, 0.062, -0.014),
    (1.53, 0.054, 0.050, 0.054, -0.010),
    (1.60, 0.052, 0.050, 0.050, 0.0),
]
ARM_ROWS = (7, 9)

# height: half width, depth in front, depth behind
LEG = [
    (0.815, 0.079, 0.098, 0.108),
    (0.74, 0.080, 0.095, 0.097),
    (0.65, 0.074, 0.086, 0.081),
    (0.57, 0.064, 0.073, 0.062),
    (0.52, 0.057, 0.066, 0.052),
    (0.48, 0.054, 0.061, 0.052),
    (0.43, 0.054, 0.052, 0.062),
    (0.36, 0.057, 0.047, 0.074),
    (0.28, 0.051, 0.043, 0.064),
    (0.19, 0.041, 0.040, 0.046),
    (0.11, 0.037, 0.042, 0.040),
    (0.06, 0.038, 0.045, 0.042),
]

# way along the arm from the shoulder joint: radius up and down, radius front and back, how much further in the top reaches, its flatness
ARM = [
    (0.022, 0.044, 0.064, 0.036, 0.66),
    (0.054, 0.052, 0.066, 0.028, 0.90),
    (0.09, 0.054, 0.063, 0.010, 1),
    (0.14, 0.050, 0.057, 0, 1),
    (0.20, 0.044, 0.049, 0, 1),
    (0.25, 0.041, 0.044, 0, 1),
    (0.28, 0.040, 0.041, 0, 1),
    (0.33, 0.043, 0.045, 0, 1),
    (0.39, 0.041, 0.042, 0, 1),
    (0.45, 0.034, 0.035, 0, 1),
    (0.50, 0.028, 0.031, 0, 1),
    (0.54, 0.025, 0.031, 0, 1),
]

# place on the left side, radius, push: chest, shoulder blades, seat, small of the back, breastbone
MUSCLES = [
    ((0.078, 1.335, 0.115), 0.065, (0.004, -0.004, 0.016)),
    ((0.085, 1.36, -0.11), 0.07, (0, 0, -0.010)),
    ((0.075, 0.90, -0.105), 0.075, (0, 0, -0.020)),
    ((0, 1.20, -0.10), 0.05, (0, 0, 0.012)),
    ((0, 1.34, 0.12), 0.035, (0, 0, -0.008)),
]

# height: half width, front, back
HEAD = [
    (1.552, 0.020, 0.070, 0.030),
    (1.558, 0.038, 0.087, 0.005),
    (1.578, 0.054, 0.094, -0.030),
    (1.605, 0.065, 0.096, -0.062),
    (1.635, 0.073, 0.097, -0.084),
    (1.67, 0.079, 0.098, -0.097),
    (1.705, 0.081, 0.099, -0.102),
    (1.74, 0.078, 0.093, -0.100),
    (1.768, 0.067, 0.076, -0.087),
    (1.789, 0.046, 0.048, -0.060),
    (1.80, 0.018, 0.010, -0.026),
]
HEAD_AT, HEAD_SIZE, HEAD_DROP = (
    np.array([0, 1.70, 0]),
    1.09,
    np.array([0, -0.012, 0]),
)  # a little larger than life reads better from afar


def power(x, n):
    return math.copysign(abs(x) ** (2 / n), x)


def ring_point(degrees, y, a, front, back, z=0.0, n=2.4):
    s, c = math.sin(math.radians(degrees)), math.cos(math.radians(degrees))
    return np.array([a * power(s, n), y, z + (front if c > 0 else back) * power(c, n)])


def blend(x, *stops):
    """Bone weights that pass from one bone to the next around given places: blend(x, 'A', (from, to), 'B', ...)."""
    names, gaps = stops[::2], stops[1::2]
    weights, rest = {}, 1.0
    for name, (start, end) in zip(names, gaps):
        over = min(max((x - start) / (end - start), 0), 1)
        over = over * over * (3 - 2 * over)
        weights[name] = weights.get(name, 0) + rest * (1 - over)
        rest *= over
    weights[names[-1]] = weights.get(names[-1], 0) + rest
    return {INDEX[k]: w for k, w in weights.items() if w > 0.004}


def trunk_weights(p):
    return blend(
        p[1],
        'Hips',
        (0.97, 1.07),
        'Spine',
        (1.09, 1.20),
        'Chest',
        (1.22, 1.32),
        'UpperChest',
        (1.46, 1.50),
        'Neck',
        (1.53, 1.58),
        'Head',
    )


def mix(a, b, k):
    return {i: a.get(i, 0) * (1 - k) + b.get(i, 0) * k for i in {*a, *b}}


def body(look):
    """Trunk, legs and arms as one skin."""
    s = Shape(crease=50)
    full = [*COLUMNS, *(360 - d for d in COLUMNS[-2:0:-1])]
    across = len(full)
    slim, loose = look.get('slim', 0), look.get('loose', 0)  # metres off the sides, metres that cloth adds
    for y, a, f, b, z in TRUNK:
        cloth = loose * float(np.interp(y, (0.9, 1.0, 1.40, 1.47), (0.5, 1.2, 0.6, 0)))
        narrow = slim * float(np.interp(y, (0.93, 1.05, 1.16, 1.30), (0, 1, 1, 0)))
        for d in full:
            s.points.append(ring_point(d, y, a - narrow + cloth, f + cloth, b + cloth, z))
            s.weights.append(trunk_weights(s.points[-1]))
            if y < 0.97:  # the groin gives way to a raised thigh
                x = s.points[-1][0]
                thigh = {INDEX['LeftUpperLeg' if x > 0 else 'RightUpperLeg']: 1.0}
                s.weights[-1] = mix(
                    s.weights[-1],
                    thigh,
                    float(np.interp(y, (0.885, 0.93, 0.97), (0.45, 0.14, 0))) * min(1, abs(x) / 0.07),
                )
    for r in range(len(TRUNK) - 1):
        for i in range(across):
            column = min(i, across - 1 - i)  # 0 next to the front's middle, 7 next to the back's
            if ARM_ROWS[0] <= r < ARM_ROWS[1] and 2 <= column <= 5:
                continue
            j = (i + 1) % across
            s.face(
                (r * across + i, r * across + across + i, r * across + across + j, r * across + j),
                look['trunk'](r, column),
            )

    base = len(s.points)  # between the legs
    for y, z in ((0.862, 0.062), (0.846, 0.0), (0.862, -0.068)):
        s.points.append(np.array([0, y, z]))
        s.weights.append({INDEX['Hips']: 1.0})
    for side, sign in (('Left', 1), ('Right', -1)):
        grow_leg(s, [(i * sign) % across for i in range(9)] + [base + 2, base + 1, base], side, sign, look)
        low, high = ARM_ROWS
        cells = (
            [(low, c) for c in range(2, 7)]
            + [(r, 6) for r in range(low + 1, high)]
            + [(high, c) for c in range(6, 1, -1)]
            + [(r, 2) for r in range(high - 1, low, -1)]
        )
        loop = [r * across + (c * sign) % across for r, c in cells]
        grow_arm(s, loop, side, sign, look)
        for i, (r, c) in zip(loop, cells):  # the trunk's edge follows the shoulder a little
            s.weights[i] = mix(
                s.weights[i], {INDEX[side + 'Shoulder']: 0.7, INDEX[side + 'UpperArm']: 0.3}, 0.45 if r > low else 0.25
            )
    orient(s)
    for i, p in enumerate(s.points):
        left = math.copysign(1, p[0])
        s.points[i] = p + sum(
            np.array((x * left, y, z)) * math.exp(-((np.linalg.norm((abs(p[0]), *p[1:]) - np.array(at)) / radius) ** 2))
            for at, radius, (x, y, z) in MUSCLES
        ) * look.get('build', 1)
    return s


def grow(s, loop, points, weights, color):
    """Adds a ring of points and joins it to the ring before."""
    ring = list(range(len(s.points), len(s.points) + len(points)))
    s.points += points
    s.weights += weights
    for i in range(len(ring)):
        j = (i + 1) % len(ring)
        s.face((loop[i], ring[i], ring[j], loop[j]), color(i))
    return ring


def grow_leg(s, loop, side, sign, look):
    for r, (y, a, f, b) in enumerate(LEG):
        cloth = look.get('trousers', 0) * float(np.interp(y, (0.05, 0.5, 0.85), (1.6, 1, 0.3)))
        points = [
            ring_point(d, y, a + cloth * 0.9, f + cloth, b + cloth, n=2.1)
            for d in (0, 28, 54, 75, 95, 115, 136, 158, 180, 222, 270, 318)
        ]
        weights = blend(
            -y,
            'Hips',
            (-0.90, -0.76),
            side + 'UpperLeg',
            (-0.55, -0.45),
            side + 'LowerLeg',
            (-0.11, -0.07),
            side + 'Foot',
        )
        loop = grow(
            s, loop, [(p + (0.095, 0, 0)) * (sign, 1, 1) for p in points], [weights] * 12, lambda i: look['leg'](r, i)
        )
    s.face(loop, look['leg'](len(LEG), 0))


def grow_arm(s, loop, side, sign, look):
    start, frame = BIND_PLACE[side + 'UpperArm'], BIND_TURN[side + 'UpperArm']
    along, up, front = frame @ (sign, 0, 0), frame @ (0, 1, 0), np.array([0, 0, 1.0])
    angles = np.unwrap([math.atan2((s.points[i] - start) @ up, (s.points[i] - start) @ front) for i in loop])
    way = math.copysign(
        2 * math.pi / 12, angles[-1] - angles[0]
    )  # the rings are even, and turned to fit the trunk's opening
    angles = np.mean(angles - way * np.arange(12)) + way * np.arange(12)
    slim, loose = look.get('slim', 0), min(look.get('loose', 0), 0.018)  # a wide waist leaves the arms as they are
    for r, (x, tall, deep, slant, top) in enumerate(ARM):
        cloth = loose * float(np.interp(x, (0, 0.1, 0.47, 0.52), (0.2, 1, 1.3, 0))) - slim * float(
            np.interp(x, (0.05, 0.2), (0, 0.35))
        )
        points = []
        for a in angles:
            height = (tall + cloth) * math.sin(a) * (top if math.sin(a) > 0 else 1)
            points.append(
                start + along * (x - slant * math.sin(a)) + up * height + front * (deep + cloth) * math.cos(a)
            )
        weights = blend(
            x,
            side + 'Shoulder',
            (-0.05, 0.07),
            side + 'UpperArm',
            (0.235, 0.325),
            side + 'LowerArm',
            (0.51, 0.55),
            side + 'Hand',
        )
        loop = grow(s, loop, points, [weights] * 12, lambda i: look['arm'](r, i))
    s.face(loop, look['arm'](len(ARM), 0))


def tube(path, sides, bones, color, s, crease=50, n=2.0):
    """A tube along (centre, half width, half height, x axis, y axis) stations; bones gives each station's weights."""
    first = len(s.points)
    for (at, w, h, x, y), weights in zip(path, bones):
        for i in range(sides):
            a = 2 * math.pi * (i + 0.5) / sides
            s.points.append(
                np.asarray(at) + np.asarray(x) * w * power(math.cos(a), n) + np.asarray(y) * h * power(math.sin(a), n)
            )
            s.weights.append(weights)
    for r in range(len(path) - 1):
        for i in range(sides):
            a, b = first + r * sides + i, first + r * sides + (i + 1) % sides
            s.face((a, a + sides, b + sides, b), color(r) if callable(color) else color)
    last = color(len(path)) if callable(color) else color
    s.face(range(first, first + sides), color(0) if callable(color) else color)
    s.face(range(len(s.points) - sides, len(s.points)), last)
    return s


def hand(side, color):
    s = Shape(crease=60)
    sign = 1 if side == 'Left' else -1
    frame, wrist = BIND_TURN[side + 'Hand'], BIND_PLACE[side + 'Hand']
    along, up, front = frame @ (sign, 0, 0), frame @ (0, 1, 0), frame @ (0, 0, 1)
    palm = [
        (-0.02, 0.026, 0.022, 0),
        (0.02, 0.034, 0.021, 0.002),
        (0.055, 0.042, 0.019, 0.002),
        (0.088, 0.042, 0.015, -0.001),
        (0.100, 0.038, 0.010, -0.001),
    ]
    tube(
        [(wrist + along * x + front * z, w, h, front, up) for x, w, h, z in palm],
        8,
        [{INDEX[side + 'Hand']: 1.0}] * 5,
        color,
        s,
        n=2.6,
    )
    for finger, (_, lengths) in FINGERS.items():
        bones = [side + finger + part for part in ('Proximal', 'Intermediate', 'Distal')]
        joints = [BIND_PLACE[b] for b in bones]
        way = (joints[2] - joints[1]) / np.linalg.norm(joints[2] - joints[1])
        tip = joints[2] + way * lengths[2]
        x = np.cross(up, way) / np.linalg.norm(np.cross(up, way))
        y = np.cross(way, x)
        w = {'Thumb': 0.0142, 'Little': 0.0108}.get(finger, 0.0124)
        i = [INDEX[b] for b in bones]
        hand_bone = INDEX[side + 'Hand']
        path = [
            (joints[0] - way * 0.012, w * 1.05, w * 1.05, x, y),
            (joints[0] + way * 0.006, w * 1.05, w * 1.05, x, y),
            (joints[1], w, w, x, y),
            (joints[2], w * 0.95, w * 0.95, x, y),
            (tip - way * 0.004, w * 0.85, w * 0.8, x, y),
            (tip + way * 0.003, w * 0.4, w * 0.4, x, y),
        ]
        weights = [
            {hand_bone: 1.0},
            {hand_bone: 0.5, i[0]: 0.5},
            {i[0]: 0.5, i[1]: 0.5},
            {i[1]: 0.5, i[2]: 0.5},
            {i[2]: 1.0},
            {i[2]: 1.0},
        ]
        tube(path, 5, weights, color, s)
    return orient(s)


def shoe(side, color, sole):
    """A chunky shoe from heel to toe; the sole is the lowest band."""
    s = Shape(crease=40)
    sign = 1 if side == 'Left' else -1
    x = sign * 0.095
    stations = [
        (-0.078, 0.026, 0.055),
        (-0.066, 0.038, 0.088),
        (-0.03, 0.044, 0.118),
        (0.03, 0.046, 0.112),
        (0.07, 0.048, 0.085),
        (0.115, 0.052, 0.066),
        (0.16, 0.050, 0.056),
        (0.192, 0.043, 0.048),
        (0.210, 0.029, 0.040),
        (0.216, 0.012, 0.032),
    ]
    outline = [
        (1, 0),
        (1.04, 0.018),
        (1, 0.024),
        (0.93, 0.55),
        (0.55, 0.93),
        (0, 1),
        (-0.55, 0.93),
        (-0.93, 0.55),
        (-1, 0.024),
        (-1.04, 0.018),
        (-1, 0),
    ]
    for z, w, h in stations:
        inner = sign * 0.006 * max(0, (z - 0.02) / 0.19)  # toes point a little inwards, like feet do
        toes = min(max((z - 0.105) / 0.05, 0), 1)
        for u, v in outline:
            y = v if v < 0.1 else 0.024 + (h - 0.024) * v
            s.points.append(np.array([x - inner + u * w, y, z]))
            s.weights.append(
                {INDEX[side + 'Foot']: 1 - toes, INDEX[side + 'Toes']: toes}
                if 0 < toes < 1
                else {INDEX[side + ('Toes' if toes else 'Foot')]: 1.0}
            )
    n = len(outline)
    for r in range(len(stations) - 1):
        for i in range(n):
            a, b = r * n + i, r * n + (i + 1) % n
            s.face((a, a + n, b + n, b), sole if i in (0, 1, 8, 9, 10) else color)
    s.face(range(n), color)
    s.face(range(len(s.points) - n, len(s.points)), sole)
    return orient(s)


def head_profile(y):
    for (y0, *a), (y1, *b) in zip(HEAD, HEAD[1:]):
        if y <= y1:
            k = min(max((y - y0) / (y1 - y0), 0), 1)
            return [u + (v - u) * k for u, v in zip(a, b)]
    return HEAD[-1][1:]


def head_point(degrees, y, lift=0.0):
    a, front, back = head_profile(y)
    middle = (front + back) / 2
    return ring_point(degrees, y, a + lift, front - middle + lift, middle - back + lift, middle, n=2.25)


def rigid(shape, bone):
    shape.weights = [{INDEX[bone]: 1.0}] * len(shape.points)
    return shape


def head(look):
    s = Shape(look['skin'], crease=70)
    sides = 18
    for y, *_ in HEAD:
        for i in range(sides):
            s.points.append(head_point(360 * i / sides, y))
    for r in range(len(HEAD) - 1):
        for i in range(sides):
            a, b = r * sides + i, r * sides + (i + 1) % sides
            s.face((a, a + sides, b + sides, b))
    s.face(range(sides))
    s.face(range(len(s.points) - sides, len(s.points)))
    s.weights = [blend(-p[1] - max(0, 0.03 - p[2]), 'Head', (-1.605, -1.575), 'Jaw') for p in s.points]
    orient(s)
    smooth_head = s

    parts = Shape().add(smooth_head)

    def oval(x, y, w, h, lift, color, count=10, tilt=0.0):
        points = [(x, y)] + [
            (x + w * math.cos(a) - tilt * h * math.sin(a), y + h * math.sin(a) + tilt * w * math.cos(a))
            for a in np.arange(count) * 2 * math.pi / count
        ]
        return drape(smooth_head, points, lift, color)

    if look.get('mask'):
        edge = [
            (0.0, 1.682),
            (0.030, 1.692),
            (0.058, 1.690),
            (0.073, 1.684),
            (0.0735, 1.668),
            (0.062, 1.651),
            (0.040, 1.644),
            (0.020, 1.650),
            (0.008, 1.660),
            (0, 1.664),
        ]
        for sign in (1, -1):
            points = [(0.038 * sign, 1.668)] + [(x * sign, y) for x, y in edge][::-sign]
            parts.add(drape(smooth_head, points, 0.0025, look['mask'], finer=2))
    for side, sign in (('Left', 1), ('Right', -1)):
        white = [
            (0.035, 1.666),
            (0.0195, 1.6635),
            (0.0255, 1.6735),
            (0.0355, 1.6765),
            (0.046, 1.674),
            (0.0515, 1.667),
            (0.044, 1.6575),
            (0.034, 1.655),
            (0.025, 1.6575),
        ]
        parts.add(drape(smooth_head, [(x * sign, y) for x, y in white], 0.004, 'white'))
        parts.add(rigid(oval(sign * 0.0345, 1.6662, 0.0085, 0.0104, 0.0052, look.get('eyes', 'ink'), 10), side + 'Eye'))
        parts.add(rigid(oval(sign * 0.0345 + 0.003, 1.6705, 0.0022, 0.0027, 0.0060, 'white', 5), side + 'Eye'))
        brow = [(0.036, 1.6945), (0.015, 1.6915), (0.032, 1.6995), (0.050, 1.698), (0.058, 1.691), (0.036, 1.693)]
        parts.add(drape(smooth_head, [(x * sign, y) for x, y in [brow[0]] + brow[1:][::-sign]], 0.0045, look['hair']))
        ear = Shape(look['skin'], crease=70)  # a thick leaf
        outline = [(-0.002, -0.027), (0.007, -0.024), (0.018, 0.004), (0.013, 0.021), (0.0, 0.024), (-0.007, 0.0)]
        for out, shrink in ((-0.006, 0.9), (0.006, 1), (0.008, 0.6)):
            ear.points += [
                np.array([sign * (0.0775 + out), 1.662 + v * shrink, -0.006 - u * shrink - 0.004 * (1 - shrink)])
                for u, v in outline
            ]
        for r in range(2):
            for i in range(6):
                a, b = r * 6 + i, r * 6 + (i + 1) % 6
                ear.face((a, a + 6, b + 6, b))
        ear.face(range(12, 18))
        ear.face(range(6))
        if look['hairline'][3][1] > 1.60:  # long hair covers them
            parts.add(rigid(orient(ear), 'Head'))
    nose = Shape(look['skin'], crease=80)
    z = lambda x, y: drape(smooth_head, [(x, y), (x, y), (x, y)], 0, 'ink').points[0][2]
    nose.points = [
        np.array(p)
        for p in (
            (0, 1.668, z(0, 1.668) - 0.002),
            (0.0125, 1.631, z(0.0125, 1.631) - 0.002),
            (0, 1.634, z(0, 1.634) + 0.019),
            (-0.0125, 1.631, z(0.0125, 1.631) - 0.002),
            (0, 1.624, z(0, 1.624) - 0.002),
        )
    ]
    for f in ((0, 1, 2), (0, 2, 3), (1, 4, 2), (4, 3, 2)):
        nose.face(f)
    parts.add(rigid(nose, 'Head'))
    smile = [
        (0, 1.6035),
        (-0.019, 1.6075),
        (-0.010, 1.6025),
        (0, 1.6010),
        (0.010, 1.6025),
        (0.019, 1.6075),
        (0.010, 1.6055),
        (0, 1.6045),
        (-0.010, 1.6055),
    ]
    parts.add(drape(smooth_head, smile, 0.0016, 'lip'))
    parts.add(hair(look))
    parts.points = [(p - HEAD_AT) * HEAD_SIZE + HEAD_AT + HEAD_DROP for p in parts.points]
    return parts


def hair(look):
    """A cap over the skull whose lower edge follows the hair line, with a swept tuft."""
    s = Shape(look['hair'], crease=40)
    sides, rows = 20, 7
    line, low_end = look['hairline'], 1.56
    for r in range(rows + 1):
        for i in range(sides):
            d = 360 * i / sides
            side = abs((d + 180) % 360 - 180)  # 0 in front, 180 behind
            low = float(np.interp(side, *zip(*line)))
            if r == rows:
                s.points.append(head_point(d, low, -0.004))  # the edge turns in to the skin
                if low < low_end:  # long hair hangs free behind the neck
                    s.points[-1] = s.points[-sides] * (0.9, 1, 1) + (0, 0.004, 0.012)
                continue
            k = r / (rows - 1)
            y = 1.797 + (low - 1.797) * k**1.6
            thick = look.get('volume', 0.016) * (1 - 0.6 * k)
            p = head_point(d, max(y, 1.60), thick)
            if y < 1.60:
                p[1] = y
            p[1] += thick * (1 - k) ** 0.7
            for at, radius, push in look.get('tufts', ()):
                p = p + np.array(push) * math.exp(-((np.linalg.norm(p - at) / radius) ** 2))
            s.points.append(p)
    for r in range(rows):
        for i in range(sides):
            a, b = r * sides + i, r * sides + (i + 1) % sides
            s.face((a, a + sides, b + sides, b))
    s.face(range(sides))
    orient(s)
    if look.get('bun'):
        s.add(blob((0.046, 0.042, 0.042), (0, 1.775, -0.125), look['hair'], rough=0))
    return rigid(s, 'Head')


def figure(look):
    s = body(look)
    skin = Shape().add(s)
    for side, sign in (('Left', 1), ('Right', -1)):
        skin.add(hand(side, look['hands']))
        skin.add(shoe(side, look['shoes'], look['sole']))
    skin.add(head(look))
    look.get('extras', lambda skin, s: None)(skin, s)
    return skin


def hero_extras(skin, trunk):
    # the emblem: a broad V whose arms run to the shoulders
    for sign in (1, -1):
        for part in (
            [(0.04, 1.285), (0, 1.215), (0.075, 1.325), (0.045, 1.34), (0, 1.275)],
            [(0.085, 1.36), (0.075, 1.325), (0.135, 1.385), (0.10, 1.40), (0.045, 1.34)],
        ):
            skin.add(drape(trunk, [(x * sign, y) for x, y in part], 0.004, 'amber', finer=2))
    y, x, z = (0, 1, 0), (1, 0, 0), np.array((0, 0, 1))
    hips = {INDEX['Hips']: 1.0}
    cuffs = Shape(crease=40)
    tube(
        [
            ((0, y, -0.006), w, d, x, z)
            for y, w, d in ((0.955, 0.150, 0.106), (0.957, 0.163, 0.119), (0.995, 0.157, 0.113), (0.997, 0.14, 0.095))
        ],
        16,
        [hips] * 4,
        'amber',
        cuffs,
        n=2.4,
    )
    tube(
        [((0, 0.976, 0.100), 0.028, 0.024, x, y), ((0, 0.976, 0.115), 0.024, 0.020, x, y)],
        6,
        [hips] * 2,
        'cream',
        cuffs,
    )
    for side, sign in (('Left', 1), ('Right', -1)):
        lower = {INDEX[side + 'LowerLeg']: 1.0}
        tube(
            [
                ((sign * 0.095, y, -0.010), w, d, x, z)
                for y, w, d in (
                    (0.345, 0.045, 0.052),
                    (0.35, 0.062, 0.073),
                    (0.428, 0.072, 0.079),
                    (0.431, 0.052, 0.056),
                )
            ],
            12,
            [lower] * 4,
            'amber',
            cuffs,
        )
        start, frame = BIND_PLACE[side + 'UpperArm'], BIND_TURN[side + 'UpperArm']
        along, up = frame @ (sign, 0, 0), frame @ (0, 1, 0)
        arm = {INDEX[side + 'LowerArm']: 1.0}
        tube(
            [
                (start + along * d, r, r, up, z)
                for d, r in ((0.41, 0.032), (0.405, 0.047), (0.335, 0.062), (0.332, 0.042))
            ],
            12,
            [arm] * 4,
            'amber',
            cuffs,
        )
    skin.add(orient(cuffs))


HERO = dict(
    skin='skin_a',
    hair='hair_a',
    mask='indigo',
    hands='amber',
    shoes='amber',
    sole='ink',
    hairline=[(0, 1.742), (60, 1.735), (80, 1.69), (100, 1.675), (130, 1.63), (180, 1.60)],
    volume=0.015,
    tufts=[((0.03, 1.80, 0.08), 0.045, (0.010, 0.024, 0.018)), ((-0.045, 1.79, 0.07), 0.035, (0.0, 0.010, 0.008))],
    trunk=lambda r, c: 'skin_a' if r >= 12 else 'amber' if r == 11 else 'navy' if r < 7 and 3 <= c <= 4 else 'indigo',
    leg=lambda r, i: 'amber' if r >= 7 else 'navy' if 3 <= i <= 4 else 'indigo',
    arm=lambda r, i: 'indigo' if r < 8 else 'amber',
    extras=hero_extras,
)


def hem(s, color, top, low, flare, sides=16, slim=0.0):
    """The lower edge of a jacket or shirt around the hips. It comes out of the waist, which is `slim` metres narrower."""
    x, z, hips = (1, 0, 0), np.array((0, 0, 1)), {INDEX['Hips']: 1.0}
    spine = mix(hips, {INDEX['Spine']: 1.0}, 0.5)
    h = Shape(crease=40)
    wide = 0.2 * max(0, 0.86 - low)  # a skirt leaves room for the thighs
    stations = [
        (top, 0, 0.132 - flare - slim, 0.102 - flare - slim),
        (max((top + low) / 2, 0.99), -0.008, 0.152, 0.110),
        (low, -0.008, 0.166 + wide, 0.121 + wide),
        (low + 0.002, -0.008, 0.14 - flare + wide, 0.095 - flare + wide),
    ]
    tube(
        [((0, y, back), w + flare, d + flare, x, z) for y, back, w, d in stations],
        sides,
        [spine, hips, hips, hips],
        color,
        h,
        n=2.4,
    )
    for i, p in enumerate(h.points):  # the edge gives way to the thighs
        if p[1] < low + 0.01:
            share = 0.5 + (12 if p[2] > 0 else -6) * wide  # they lift a skirt in front; behind it hangs
            thigh = {INDEX['LeftUpperLeg' if p[0] > 0 else 'RightUpperLeg']: 1.0}
            h.weights[i] = mix(hips, thigh, share * min(1, abs(p[0]) / 0.09))
    return s.add(orient(h))


def jacket_extras(skin, trunk, color):
    hem(skin, color, 1.05, 0.895, 0.018)
    shirt = [(0, 1.2), (-0.034, 1.045), (0.034, 1.045), (0.042, 1.2), (0.060, 1.44), (-0.060, 1.44), (-0.042, 1.2)]
    skin.add(drape(trunk, shirt, 0.004, 'chalk', finer=2))
    x, z, chest = (1, 0, 0), np.array((0, 0.25, 1)), {INDEX['UpperChest']: 1.0}
    collar = Shape(crease=40)  # a hood that lies on the shoulders
    tube(
        [
            ((0, y, back), w, d, x, z)
            for y, back, w, d in (
                (1.435, -0.035, 0.115, 0.085),
                (1.475, -0.045, 0.125, 0.095),
                (1.515, -0.045, 0.105, 0.080),
                (1.50, -0.03, 0.075, 0.055),
            )
        ],
        12,
        [chest] * 4,
        color + '*0.8',
        collar,
    )
    skin.add(orient(collar))


def dress_extras(skin, trunk, color):
    hem(skin, color, 1.065, 0.875, 0.012)
    x, z, spine = (1, 0, 0), np.array((0, 0, 1)), {INDEX['Spine']: 0.7, INDEX['Hips']: 0.3}
    belt = Shape(crease=40)
    tube(
        [
            ((0, y, -0.002), w, d, x, z)
            for y, w, d in ((1.055, 0.115, 0.085), (1.057, 0.128, 0.100), (1.085, 0.127, 0.100), (1.087, 0.115, 0.085))
        ],
        14,
        [spine] * 4,
        'cream',
        belt,
        n=2.4,
    )
    skin.add(orient(belt))


def in_jacket(skin, hair, jacket, trousers, shoes):
    return dict(
        skin=skin,
        hair=hair,
        hands=skin,
        shoes=shoes,
        sole='kerb',
        loose=0.012,
        trousers=0.012,
        build=0.3,
        hairline=[(0, 1.748), (60, 1.74), (80, 1.70), (100, 1.685), (130, 1.65), (180, 1.625)],
        volume=0.011,
        trunk=lambda r, c: skin if r >= 11 else trousers if r < 2 else jacket,
        leg=lambda r, i: trousers,
        arm=lambda r, i: jacket if r < 10 else skin,
        extras=lambda shape, trunk: jacket_extras(shape, trunk, jacket),
    )


def in_blouse(skin, hair, blouse, trousers, shoes):
    return dict(
        skin=skin,
        hair=hair,
        hands=skin,
        shoes=shoes,
        sole='wood',
        slim=0.014,
        loose=0.004,
        trousers=0.004,
        build=0.6,
        hairline=[(0, 1.745), (45, 1.735), (70, 1.66), (90, 1.56), (120, 1.50), (180, 1.47)],
        volume=0.020,
        tufts=[((0.05, 1.79, 0.07), 0.05, (0.006, 0.008, 0.012))],
        trunk=lambda r, c: skin if r >= 10 else trousers if r < 2 else blouse,
        leg=lambda r, i: trousers if r < 10 else skin,
        arm=lambda r, i: blouse if r < 5 else skin,
        extras=lambda shape, trunk: dress_extras(shape, trunk, blouse),
    )


# Ways to wear one's hair: (degrees from the front, height of its edge), how thick it is, and where it is swept up
CURLS = dict(hairline=[(0, 1.748), (60, 1.742), (80, 1.70), (100, 1.69), (130, 1.65), (180, 1.61)], volume=0.036)
QUIFF = dict(
    hairline=[(0, 1.75), (60, 1.745), (80, 1.705), (100, 1.69), (130, 1.655), (180, 1.63)],
    volume=0.010,
    tufts=[((0, 1.80, 0.08), 0.05, (0, 0.022, 0.016))],
)
THIN = dict(hairline=[(0, 1.789), (60, 1.785), (85, 1.72), (105, 1.69), (130, 1.65), (180, 1.625)], volume=0.012)
BOB = dict(hairline=[(0, 1.742), (40, 1.735), (65, 1.66), (85, 1.59), (120, 1.575), (180, 1.565)], volume=0.026)
BUN = dict(
    hairline=[(0, 1.752), (55, 1.745), (80, 1.71), (100, 1.69), (130, 1.66), (180, 1.63)],
    volume=0.012,
    bun=True,
)


def cap(color, peak):
    """Sits on any hair, with a peak over the eyes."""
    c = hair(
        dict(hair=color, hairline=[(0, 1.728), (60, 1.728), (90, 1.722), (130, 1.712), (180, 1.705)], volume=0.034)
    )
    s, arc = Shape(peak, crease=40), range(-60, 61, 15)
    for lift, out, drop in ((0.010, 0, 0.004), (0.012, 0.062, -0.012), (0.010, 0.060, -0.018), (0.008, 0, -0.006)):
        for d in arc:
            s.points.append(head_point(d, 1.735, lift) + np.array((0, drop, out * math.cos(math.radians(d * 1.35)))))
    n = len(arc)
    for r in range(4):
        for i in range(n - 1):
            a, b = r * n + i, (r + 1) % 4 * n + i
            s.face((a, a + 1, b + 1, b))
    c.add(rigid(orient(s), 'Head'))
    c.points = [(p - HEAD_AT) * HEAD_SIZE + HEAD_AT + HEAD_DROP for p in c.points]
    return c


def shirt_extras(skin, trunk, look, color, low=0.90, flare=0.012):
    hem(skin, color, 1.05, low, flare, slim=look.get('slim', 0))
    if look.get('tie'):
        skin.add(
            drape(
                trunk,
                [(0, 1.30), (-0.045, 1.455), (-0.014, 1.13), (0.014, 1.13), (0.045, 1.455)],
                0.010,
                'white',
                finer=2,
            )
        )
        skin.add(
            drape(
                trunk,
                [(0, 1.25), (-0.012, 1.44), (-0.020, 1.16), (0, 1.12), (0.020, 1.16), (0.012, 1.44)],
                0.020,
                look['tie'],
                finer=2,
            )
        )
    if look.get('badge'):
        skin.add(
            drape(
                trunk,
                [(0.085, 1.335), (0.066, 1.352), (0.070, 1.318), (0.085, 1.306), (0.100, 1.318), (0.104, 1.352)],
                0.006,
                'amber',
            )
        )
    if look.get('belt'):
        hips, belt = {INDEX['Hips']: 1.0}, Shape(crease=40)
        stations = [
            (y, w + flare, d + flare)
            for y, w, d in ((0.968, 0.150, 0.106), (0.970, 0.167, 0.122), (1.010, 0.160, 0.118), (1.012, 0.14, 0.1))
        ]
        tube(
            [((0, y, -0.008), w, d, (1, 0, 0), np.array((0, 0, 1))) for y, w, d in stations],
            16,
            [hips] * 4,
            look['belt'],
            belt,
            n=2.4,
        )
        skin.add(orient(belt))
    if look.get('cap'):
        skin.add(cap(*look['cap']))


def in_shirt(skin, style, hair, shirt, trousers, shoes, sleeves=4, legs=12, stout=0.0, low=0.90, **more):
    """`sleeves` and `legs` count the rings that cloth covers; `stout` is metres around the waist."""
    look = dict(
        skin=skin,
        hair=hair,
        hands=skin,
        shoes=shoes,
        sole='kerb',
        loose=0.008 + stout,
        trousers=0.010 + stout * 0.4,
        build=0.4,
        **style,
        trunk=lambda r, c: skin if r >= 11 else trousers if r < 2 else shirt,
        leg=lambda r, i: trousers if r < legs else skin,
        arm=lambda r, i: shirt if r < sleeves else skin,
    )
    look.update(more)
    if look.get('cap'):  # which presses the hair flat
        look.update(volume=min(look.get('volume', 1), 0.018), tufts=())
    look['extras'] = lambda shape, trunk: shirt_extras(shape, trunk, look, more.get('hem', shirt), low, 0.012 + stout)
    return look


def at_the_beach(skin, style, hair, color, top=None, legs=1, **more):
    """Barefoot, in trunks or a swimsuit."""
    return in_shirt(
        skin, style, hair, top or skin, color, skin, sleeves=0, legs=legs, hem=color, low=0.885, sole=skin, **more
    )


def in_stripes(skin, style, hair, **more):
    """As those in the prison are dressed."""
    stripes = 'white', 'ink'
    look = in_shirt(skin, style, hair, 'white', 'white', 'ink', sleeves=10, **more)
    return look | dict(
        trunk=lambda r, c: skin if r >= 11 else stripes[r % 2],
        leg=lambda r, i: stripes[r % 2],
        arm=lambda r, i: stripes[r % 2] if r < 10 else skin,
    )


CITIZENS = {
    'citizen_a': in_jacket('skin_b', 'hair_b', 'teal', 'sand*0.8', 'white'),
    'citizen_b': in_blouse('skin_c', 'hair_c', 'coral', 'navy', 'cream'),
    'citizen_c': in_jacket('skin_a', 'hair_a', 'slate', 'navy', 'cream'),
    'citizen_d': in_blouse('skin_b', 'hair_b', 'amber', 'plum', 'white'),
    'citizen_e': in_jacket('skin_c', 'hair_c', 'brick', 'ink', 'white'),
    'citizen_f': in_blouse('skin_a', 'hair_a', 'sky', 'chalk*0.8', 'wood'),
    'citizen_g': in_shirt('skin_d', CURLS, 'hair_b', 'amber', 'navy', 'white', legs=4),
    'citizen_h': in_shirt(
        'skin_c',
        BUN,
        'hair_d',
        'coral',
        'coral',
        'cream',
        sleeves=3,
        legs=2,
        low=0.72,
        slim=0.012,
        build=0.6,
        belt='cream',
    ),
    'citizen_i': in_shirt('skin_a', THIN, 'hair_e', 'slate', 'slate', 'ink', sleeves=10, stout=0.030, tie='red'),
    'citizen_j': in_shirt('skin_d', BOB, 'hair_b', 'mint', 'blue*0.6', 'white', sleeves=5, slim=0.012, build=0.6),
    'citizen_k': in_shirt(
        'skin_b', QUIFF, 'hair_a', 'plum', 'steel*0.7', 'white', sleeves=10, cap=('brick', 'brick*0.7')
    ),
    'citizen_l': in_shirt(
        'skin_a', BUN, 'hair_e', 'moss', 'sand*0.7', 'wood', sleeves=10, stout=0.016, low=0.80, build=0.5
    ),
    'citizen_m': in_jacket('skin_d', 'hair_b', 'amber', 'navy', 'white') | CURLS,
    'citizen_n': in_blouse('skin_a', 'hair_e', 'mint', 'slate', 'white'),
    'citizen_o': in_shirt('skin_b', THIN, 'hair_c', 'sky', 'sand*0.7', 'wood', sleeves=10, belt='wood', stout=0.020),
    'citizen_p': in_shirt(
        'skin_c', BOB, 'hair_a', 'violet', 'violet', 'white', sleeves=3, legs=2, low=0.74, slim=0.012, build=0.6
    ),
    'citizen_q': in_jacket('skin_a', 'hair_d', 'moss', 'wood', 'ink') | QUIFF,
    'citizen_r': in_blouse('skin_d', 'hair_b', 'brick', 'sand*0.8', 'ink'),
    'citizen_s': in_shirt('skin_c', QUIFF, 'hair_a', 'white', 'teal*0.6', 'coral', legs=5, slim=0.006),
    'citizen_t': in_shirt(
        'skin_b', BUN, 'hair_c', 'cream', 'navy', 'red', sleeves=6, slim=0.012, build=0.6, belt='red'
    ),
    'citizen_u': in_shirt('skin_d', THIN, 'hair_e', 'navy', 'navy', 'ink', sleeves=10, stout=0.016, tie='amber'),
    'citizen_v': in_shirt(
        'skin_b', CURLS, 'hair_d', 'leaf*0.8', 'ink', 'cream', sleeves=4, slim=0.010, build=0.6, belt='cream'
    ),
    'citizen_w': in_shirt(
        'skin_c', CURLS, 'hair_b', 'chalk', 'plum*0.7', 'sand', sleeves=10, cap=('blue', 'blue*0.7'), stout=0.010
    ),
    'citizen_x': in_shirt('skin_d', BOB, 'hair_e', 'red*0.8', 'slate', 'white', sleeves=10, stout=0.012, build=0.5),
    # Who gives quests looks like nobody else.
    'marla': in_blouse('skin_b', 'hair_d', 'red', 'white', 'amber')
    | dict(volume=0.026, leg=lambda r, i: 'white' if r < 6 else 'skin_b'),
    'theo': in_shirt('skin_d', CURLS, 'hair_b', 'amber', 'ink', 'ink', tie='ink', cap=('amber', 'ink'), stout=0.012),
    'boris': in_shirt(
        'skin_b', QUIFF, 'hair_a', 'ink', 'ink', 'red', sleeves=10, stout=0.030, belt='amber', cap=('ink', 'red')
    ),
    'ida': in_blouse('skin_c', 'hair_c', 'white', 'navy', 'red')
    | dict(
        volume=0.024,
        hairline=[(0, 1.745), (40, 1.738), (65, 1.66), (85, 1.52), (115, 1.44), (180, 1.40)],
        leg=lambda r, i: 'navy' if r < 5 else 'skin_c',
    ),
    'ann': in_blouse('skin_c', 'hair_c', 'mint', 'plum', 'amber') | dict(volume=0.026),
    'ranger': in_shirt(
        'skin_a', THIN, 'hair_e', 'moss', 'sand*0.7', 'wood', badge=True, belt='wood', cap=('moss', 'wood')
    ),
    'beach_a': at_the_beach('skin_b', QUIFF, 'hair_b', 'coral', legs=3),
    'beach_b': at_the_beach('skin_c', BUN, 'hair_d', 'teal', top='teal', slim=0.014, build=0.7),
    'beach_c': at_the_beach('skin_a', THIN, 'hair_e', 'sky', legs=3, stout=0.028, cap=('white', 'white')),
    'beach_d': at_the_beach('skin_d', BOB, 'hair_b', 'amber', top='amber', slim=0.012, build=0.7),
    'gangster_a': in_shirt(
        'skin_b', THIN, 'hair_b', 'ink', 'slate', 'white', sleeves=0, cap=('red', 'red*0.7'), belt='amber'
    ),
    'gangster_b': in_jacket('skin_d', 'hair_b', 'ink', 'plum*0.6', 'red'),
    'prisoner_a': in_stripes('skin_b', THIN, 'hair_b', cap=('white', 'ink'), stout=0.020),
    'prisoner_b': in_stripes('skin_a', QUIFF, 'hair_d'),
    'guard': in_shirt(
        'skin_a', QUIFF, 'hair_a', 'slate*0.6', 'ink', 'ink', sleeves=10, stout=0.014, tie='ink', badge=True
    ),
    'rescuer': in_shirt(
        'skin_c', QUIFF, 'hair_a', 'white', 'red', 'ink', badge=True, belt='white', cap=('red', 'white')
    ),
    'police_a': in_shirt(
        'skin_c', QUIFF, 'hair_c', 'blue*0.6', 'ink', 'ink', tie='ink', badge=True, belt='ink', cap=('navy', 'ink')
    ),
    'police_b': in_shirt(
        'skin_d',
        BOB,
        'hair_b',
        'blue*0.6',
        'ink',
        'ink',
        slim=0.010,
        build=0.6,
        badge=True,
        belt='ink',
        cap=('navy', 'ink'),
    ),
    'police_c': in_shirt(
        'skin_a',
        THIN,
        'hair_e',
        'blue*0.6',
        'ink',
        'ink',
        sleeves=10,
        stout=0.040,
        tie='amber',
        badge=True,
        belt='ink',
        cap=('navy', 'amber'),
    ),
    'police_d': in_shirt(
        'skin_b', CURLS, 'hair_d', 'sky*0.7', 'ink', 'ink', slim=0.008, badge=True, belt='ink', cap=('navy', 'ink')
    ),
}


def from_afar(shape, cell=0.08):
    """The same figure with far fewer points: those that lie together become one."""
    groups = {}
    for i, (p, weights) in enumerate(zip(shape.points, shape.weights)):
        groups.setdefault((*np.round(np.asarray(p) / cell).astype(int), max(weights, key=weights.get)), []).append(i)
    simple, group_of = Shape(crease=60), {}
    for n, members in enumerate(groups.values()):
        simple.points.append(np.mean([shape.points[i] for i in members], axis=0))
        simple.weights.append(shape.weights[members[0]])
        group_of.update(dict.fromkeys(members, n))
    seen = set()
    for indices, color, material, _ in shape.faces:
        face = [group_of[i] for i in indices]
        face = [a for a, b in zip(face, face[1:] + face[:1]) if a != b]
        if len(set(face)) < 3 or len(set(face)) < len(face) or frozenset(face) in seen:
            continue
        seen.add(frozenset(face))
        simple.face(face, color, material)
    return simple


def write(name, shape, folder, clips=False):
    glb = Glb()
    skin, nodes = add_skin(glb)
    glb.node('Body', shape=shape, skin=skin)
    if clips:
        write_notes(f'{folder}/{name}.clips.json', add_clips(glb, nodes, gaits.CLIPS | ACTS))
    glb.save(f'{folder}/{name}.glb')
    print(f'{name}: {shape.triangles()} triangles')


def main(folder):
    write('hero', figure(HERO), folder, clips=True)
    for name, look in CITIZENS.items():  # they move by the hero's clips
        shape = figure(look)
        write(name, shape, folder)
        write(f'{name}_far', from_afar(shape), folder)


OUTPUT = 'meshes'

if __name__ == '__main__':
    main(sys.argv[1])
