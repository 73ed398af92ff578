"""Hair, beards and face paint, modelled on the hero's head. Hair covers his own."""
import numpy as np

from figures import HERO, hair, head, head_point
from shapes import Shape, beam, blob, box, drape, lathe, sheet, turn

# Face paint, as (x, y) on the left half of the face
STRIPES = [
    [(0.03, 1.652), (0.078, 1.64), (0.078, 1.626), (0.03, 1.638)],
    [(0.034, 1.628), (0.074, 1.612), (0.072, 1.6), (0.034, 1.614)],
]
BOLT = [(0.05, 1.655), (0.062, 1.655), (0.056, 1.632), (0.07, 1.632), (0.042, 1.59), (0.049, 1.62), (0.037, 1.62)]
TEAR = [(0.044, 1.65), (0.053, 1.628), (0.05, 1.614), (0.043, 1.61), (0.036, 1.614), (0.034, 1.628)]
LONG = [(0, 1.738), (45, 1.731), (70, 1.66), (90, 1.57), (120, 1.51), (180, 1.48)]


def crop(colour, volume=0.022, hairline=None):
    """The hero's own cut, a little fuller. It fits below every hat."""
    line = hairline or [(degrees, edge - 0.005) for degrees, edge in HERO['hairline']]
    return hair(dict(hair=colour, hairline=line, volume=volume, tufts=HERO['tufts']))


def afro(colour):
    return blob((0.162, 0.15, 0.155), (0, 1.765, -0.052), colour, 5, rough=0.07)


def mohawk(colour):
    made = Shape()
    for n, degrees in enumerate(np.linspace(60, -62, 13)):  # from the brow over the crown to the neck
        spike = box((0.036, 0.1, 0.05), color=colour, taper=(0.4, 0.45))
        around = turn(x=degrees)
        made.add(spike, np.array((0, 1.70, -0.005)) + around @ (0, 0.105, 0), around)
    return made


def tail(colour, ribbon):
    made = lathe([(0.022, 0), (0.026, 0.012), (0.022, 0.024)], 8, ribbon, (0, 1.735, -0.135))
    points = [(0, 1.75, -0.115), (0, 1.745, -0.17), (0, 1.67, -0.195), (0, 1.56, -0.19), (0, 1.47, -0.175)]
    for (a, b), radius, end in zip(zip(points, points[1:]), (0.024, 0.034, 0.036, 0.028), (0.034, 0.036, 0.028, 0.004)):
        made.add(beam(a, b, radius, 8, colour, end=end))
        made.add(blob((radius, radius, radius), a, colour, rough=0))
    return made


def topknot(colour, ribbon):
    made = lathe([(0.022, 0), (0.022, 0.03)], 8, ribbon)
    made.add(lathe([(0.02, 0.025), (0.046, 0.045), (0.05, 0.07), (0.03, 0.1)], 10, colour, crease=60))
    return Shape().add(made, (0, 1.805, -0.05), turn(x=-32))


def dreadlocks(colour, beads):
    made = Shape()
    for n, degrees in enumerate(range(78, 283, 17)):
        root = head_point(degrees, 1.70, 0.02)
        hip = head_point(degrees, 1.64, 0.04)
        end = np.array((hip[0] * 1.08, 1.49 + 0.03 * (n % 3), hip[2] * 1.08))
        made.add(beam(root, hip, 0.017, 6, colour)).add(beam(hip, end, 0.017, 6, colour, end=0.011))
        if n % 2:
            made.add(lathe([(0.016, 0), (0.016, 0.018)], 6, beads, end + (0, 0.01, 0)))
    return made


def growth(colour, edges, lift=0.012):
    """Hair on the skin; `edges` are (degrees from the front, lower edge, upper edge)."""
    degrees, low, high = zip(*edges)
    angles = np.linspace(-degrees[-1], degrees[-1], 15)
    rows = []
    for share, height in ((0, 0.001), (0.25, lift), (0.75, lift), (1, 0.001)):
        rows.append(
            [
                head_point(
                    a, np.interp(abs(a), degrees, low) * (1 - share) + np.interp(abs(a), degrees, high) * share, height
                )
                for a in angles
            ]
        )
    # Each half by itself: a sheet looks one way only.
    middle = len(angles) // 2
    made = Shape()
    for half, way in ((slice(0, middle + 1), -0.5), (slice(middle, None), 0.5)):
        made.add(sheet([row[half] for row in rows], colour, (way, 0, 1), crease=50))
    return made


def moustache(colour, droop=0.0):
    return growth(
        colour, [(0, 1.609, 1.621), (16, 1.608 - droop * 0.3, 1.62), (30, 1.607 - droop, 1.612 - droop)], 0.014
    )


def full_beard(colour):
    jaw = [(0, 1.553, 1.598), (22, 1.554, 1.601), (38, 1.555, 1.622), (62, 1.566, 1.638), (84, 1.6, 1.675)]
    return growth(colour, jaw, 0.018).add(moustache(colour, 0.008))


def goatee(colour):
    return growth(colour, [(0, 1.553, 1.594), (15, 1.557, 1.59), (22, 1.566, 1.58)], 0.018).add(moustache(colour))


def long_beard(colour):
    made = full_beard(colour)
    for x, drop, radius in ((0, 0.2, 0.05), (-0.036, 0.15, 0.042), (0.036, 0.15, 0.042)):
        made.add(beam((x, 1.59, 0.058), (x * 0.5, 1.58 - drop, 0.118), radius, 8, colour, end=0.006))
    return made


def painted(colour, *outlines):
    """Patches of (x, y) on the hero's face, in front view."""
    face, made = head(HERO), Shape()
    for outline in outlines:
        for side in (1, -1):
            corners = [(x * side, y) for x, y in outline]
            middle = tuple(np.mean(corners, axis=0))
            made.add(drape(face, [middle, *corners], 0.003, colour, finer=1))
    return made
