"""Icons of the super powers: a pictogram on a round badge whose colour tells the element.

To add one, add a line to `icons`: the badge colour and (shape, colour) layers from the bottom up, within 24 units of the centre.
"""
import math

import numpy as np

from goods import UNIT, bar, circle, fill, icon, polygon, rect, solid, star, union, x, y
from sheet import save_sprite

OUTPUT = 'abilities/icons'

EARTH, FIRE, ICE, WATER, STORM, MAGIC, POISON, TECH = (
    "wood",
    "red",
    "sky*0.85",
    "blue",
    "navy*1.25",
    "violet*0.75",
    "moss",
    "teal",
)


def ellipse(cx, cy, a, b):
    return (np.hypot((x - cx) / a, (y - cy) / b) - 1) * min(a, b)


def outline(shape, width):
    return np.abs(shape) - width


def stroke(points, thick, end=None):
    widths = np.linspace(thick, thick if end is None else end, len(points))
    return union(*[bar(*a, *b, w) for a, b, w in zip(points, points[1:], widths)])


def polar(degrees, r, cx=0, cy=0):
    return cx + r * math.sin(math.radians(degrees)), cy + r * math.cos(math.radians(degrees))


def arc(cx, cy, r, start, end, thick):
    return stroke([polar(a, r, cx, cy) for a in np.linspace(start, end, 10)], thick)


def swirl(turns, radius, thick, squash=1.0, cy=0):
    points = [polar(360 * turns * t, radius * (0.08 + 0.92 * t)) for t in np.linspace(0, 1, 36)]
    return stroke([(px, cy + py * squash) for px, py in points], thick * 0.6, thick)


def placed(points, cx, cy, size):
    return [(cx + px * size, cy + py * size) for px, py in points]


def bolt(cx, cy, size):
    return polygon(
        *placed([(0.35, 1), (-0.55, -0.12), (-0.05, -0.12), (-0.35, -1), (0.55, 0.2), (0.05, 0.2)], cx, cy, size)
    )


def flame(cx, cy, size):
    tongues = placed(
        [(-0.6, -0.3), (-0.55, 0.45), (-0.25, 0.15), (0.05, 1), (0.3, 0.3), (0.55, 0.55), (0.6, -0.3)], cx, cy, size
    )
    return union(circle(cx, cy - 0.35 * size, 0.6 * size), polygon(*tongues))


def flake(cx, cy, r, thick=1.4):
    arms = [bar(cx, cy, *polar(a, r, cx, cy), thick) for a in range(0, 360, 60)]
    forks = [
        bar(*polar(a, r * 0.55, cx, cy), *polar(a + d, r * 0.88, cx, cy), thick * 0.75)
        for a in range(0, 360, 60)
        for d in (-20, 20)
    ]
    return union(*arms, *forks)


def arrow(ax, ay, bx, by, thick=2.0):
    way = math.degrees(math.atan2(bx - ax, by - ay))
    head = polygon(
        polar(way, thick * 1.5, bx, by), polar(way + 135, thick * 3.6, bx, by), polar(way - 135, thick * 3.6, bx, by)
    )
    return union(bar(ax, ay, *polar(way, -thick * 1.5, bx, by), thick), head)


def person(cx, cy, size, arms=0.35):
    limbs = [((0, 0.4), (0, -0.2))] + [
        limb for s in (-1, 1) for limb in (((0, 0.35), (s * 0.55, arms)), ((0, -0.2), (s * 0.35, -0.9)))
    ]
    return union(
        circle(cx, cy + 0.75 * size, 0.22 * size), *[stroke(placed(limb, cx, cy, size), 0.12 * size) for limb in limbs]
    )


def fist(cx, cy, size, down=False):
    way = -1 if down else 1
    knuckles = [circle(cx + k * size, cy + way * 0.5 * size, 0.24 * size) for k in (-0.6, -0.2, 0.2, 0.6)]
    return union(
        rect(cx, cy, 0.8 * size, 0.55 * size, 0.25 * size),
        rect(cx, cy - way * 0.8 * size, 0.5 * size, 0.5 * size),
        *knuckles,
    )


def hand(cx, cy, size):
    fingers = [
        bar(cx, cy, *polar(a, size * r, cx, cy), size * 0.12)
        for a, r in ((-80, 0.75), (-30, 0.95), (-5, 1), (20, 0.95), (45, 0.8))
    ]
    return union(circle(cx, cy - 0.05 * size, 0.4 * size), *fingers)


def boulder(cx, cy, r):
    return polygon(
        *[polar(a, r * k, cx, cy) for a, k in ((10, 1), (65, 0.95), (120, 1.05), (185, 0.9), (235, 1.05), (300, 0.95))]
    )


def car(cx, cy, size):
    return union(
        rect(cx, cy, size, 0.28 * size, 1.5),
        rect(cx - 0.1 * size, cy + 0.4 * size, 0.55 * size, 0.3 * size, 2),
        *[circle(cx + k * size, cy - 0.3 * size, 0.22 * size) for k in (-0.55, 0.55)],
    )


def cloud(cx, cy, size):
    return union(
        *[
            circle(*at, r * size)
            for at, r in zip(
                placed([(-0.6, 0), (-0.15, 0.3), (0.35, 0.2), (0.68, -0.03), (0, 0)], cx, cy, size),
                (0.35, 0.42, 0.38, 0.3, 0.35),
            )
        ]
    )


def teeth(places, base):
    return union(
        *[
            polygon((cx - height * 0.22, base), (cx * 1.3, base + height), (cx + height * 0.22, base))
            for cx, height in places
        ]
    )


def claw(points):
    (ax, ay), (bx, by) = points[-2:]
    way = math.degrees(math.atan2(bx - ax, by - ay))
    return union(stroke(points, 2.4, 1.8), *[bar(bx, by, *polar(way + d, 5.5, bx, by), 1.1) for d in (-40, 40)])


def mirrored(points):
    return [(-px, py) for px, py in points]


def icons():
    ground, ray = rect(0, -17, 16, 2, 2), bar(-16, -14, 10, 9, 3)
    crest = polygon((-16, 15), (0, 20), (16, 15), (14, -6), (0, -21), (-14, -6))
    wavy = [(-17 + 30 * t, -13 + 24 * t + 5 * math.sin(t * 12)) for t in np.linspace(0, 1, 20)]
    arms = [[(2, 2), (10, 3), (16, 8), (14, 14)], [(2, -1), (10, -3), (15, -8), (14, -14)]]
    legs = [[(2, 8), (13, 11), (18, 2), (17, -9)], [(1, 6), (7, 2), (9, -7), (8, -16)]]
    return {
        "GroundHit": (EARTH, (star(0, -10, 17, 7, 8), "amber"), (fist(0, 3, 12, True), "cream")),
        "Earthquake": (
            EARTH,
            (rect(0, -8, 17, 9), "amber"),
            (polygon((-22, 4), (-3, 9), (-7, 0), (0, -6), (-5, -19), (-16, -16)), "sand"),
            (polygon((22, 0), (5, 3), (1, -1), (7, -7), (1, -20), (15, -17)), "sand"),
            (union(bar(-9, 14, -12, 19, 1.3), bar(1, 12, 1, 20, 1.3), bar(10, 9, 14, 15, 1.3)), "white"),
        ),
        "GroundBurst": (
            EARTH,
            (teeth([(-12, 18), (12, 18)], -15), "sand*0.85"),
            (teeth([(-5, 27), (5, 34)], -15), "cream"),
            (ground, "bark"),
        ),
        "GreatLeap": (
            EARTH,
            (ground, "sand"),
            (union(arc(2, -14, 17, -90, -35, 1.5), arrow(14, 2, 14, -11, 1.6)), "amber"),
            (person(0, 9, 13, 0.85), "white"),
        ),
        "Dragon": (
            FIRE,
            (flame(-15, -11, 8), "amber"),
            (
                polygon(
                    (-19, 5),
                    (-7, 9),
                    (0, 14),
                    (15, 21),
                    (9, 11),
                    (21, 10),
                    (14, 3),
                    (19, -4),
                    (15, -18),
                    (4, -20),
                    (3, -8),
                    (-10, -9),
                    (-2, -2),
                    (-18, 0),
                ),
                "cream",
            ),
            (ellipse(0, 7, 3, 1.8), "red"),
        ),
        "Golem": (
            EARTH,
            (
                union(
                    boulder(-15, -8, 7),
                    boulder(15, -8, 7),
                    boulder(-13, 3, 6),
                    boulder(13, 3, 6),
                    rect(-5, -15, 4, 6, 2),
                    rect(5, -15, 4, 6, 2),
                ),
                "steel",
            ),
            (boulder(0, -1, 11), "concrete"),
            (rect(0, 13, 7, 6, 2), "concrete"),
            (union(circle(-3, 13, 1.6), circle(3, 13, 1.6), circle(0, -1, 2.6)), "amber"),
        ),
        "Meteor": (
            FIRE,
            (polygon((-15, 2), (4, 20), (3, 13), (18, 18), (13, 4), (21, 5), (2, -15)), "amber"),
            (circle(-6, -6, 12), "bark"),
            (union(circle(-10, -4, 2.6), circle(-2, -9, 2), circle(-3, 0, 1.4)), "coral"),
        ),
        "StoneFall": (
            EARTH,
            (union(bar(-9, 2, -4, 17, 1), bar(9, 10, 12, 19, 1), bar(8, -6, 17, 12, 1)), "white"),
            (union(boulder(-11, -4, 8), boulder(6, -12, 8), boulder(5, 7, 6)), "concrete"),
        ),
        "SkullDash": (
            FIRE,
            (flame(0, 3, 22), "amber"),
            (union(circle(0, -1, 12), rect(0, -13, 7, 5, 2)), "white"),
            (
                union(
                    circle(-5, -2, 2.6),
                    circle(5, -2, 2.6),
                    rect(-2.5, -16, 0.1, 2),
                    rect(2.5, -16, 0.1, 2),
                    circle(0, -8, 0.6),
                ),
                "ink",
            ),
        ),
        "WaterBending": (
            WATER,
            (union(arc(0, 0, 20, 100, 250, 1.8), circle(15, 13, 3), circle(-17, 9, 2.2)), "white"),
            (circle(0, 2, 14), "sky*1.15"),
            (arc(0, 2, 9, -80, -10, 1.2), "white"),
        ),
        "WaterSnake": (
            WATER,
            (
                union(
                    stroke(
                        [(-3 + 11 * math.sin(t * 7.5 - 1.5), -19 + 30 * t) for t in np.linspace(0, 1, 20)], 1.5, 4.2
                    ),
                    polygon((-8, 13), (2, 20), (17, 18), (7, 13), (15, 7), (-2, 8)),
                ),
                "sky*1.2",
            ),
            (circle(3, 16, 0.7), "white"),
        ),
        "BlackHole": (
            MAGIC,
            (ellipse(0, 0, 24, 7), "amber"),
            (circle(0, 0, 14), "cream"),
            (circle(0, 0, 11), "ink*0.3"),
            (np.maximum(outline(ellipse(0, 0, 21, 5), 1), y), "amber"),
        ),
        "AcidSphere": (
            POISON,
            (union(circle(0, 3, 17), bar(-7, -10, -7, -19, 2), bar(5, -10, 5, -21, 2)), "acid"),
            (person(0, 3, 10, 0.7), "moss*0.7"),
            (arc(0, 3, 13, -75, -35, 0.7), "white"),
        ),
        "FallingRock": (
            EARTH,
            (union(bar(3, 9, 11, 19, 1.3), bar(9, 3, 18, 14, 1.3), bar(12, -4, 20, 5, 1.3)), "white"),
            (boulder(-4, -5, 16), "sand"),
            (stroke([(-8, 8), (-4, -1), (-9, -7), (-4, -16)], 0.2), "ink"),
        ),
        "ThrowingAxe": (
            TECH,
            (arc(0, 0, 21, 130, 290, 1.2), "white"),
            (bar(-11, -15, 9, 15, 2), "wood*1.3"),
            (polygon((2, 9), (7, 14), (21, 7), (19, -2), (11, -8)), "white"),
            (polygon((2, 9), (5, 13), (-2, 21), (-8, 13)), "concrete"),
        ),
        "WormHole": (
            MAGIC,
            (ellipse(0, -8, 22, 11), "ink*0.4"),
            (swirl(2, 19, 1.3, 0.48, -8), "violet*1.4"),
            (arrow(0, 20, 0, 2, 2.4), "white"),
        ),
        "ToxicFart": (
            POISON,
            (union(cloud(3, 2, 19), circle(-13, -11, 4), circle(-7, -18, 2.5)), "acid"),
            (
                union(
                    *[bar(cx - 2, 5 + d, cx + 2, 5 - d, 0.2) for cx in (-3, 9) for d in (-2, 2)],
                    arc(3, -6, 5, -50, 50, 0.2),
                ),
                "ink",
            ),
        ),
        "RemoteAttack": (
            MAGIC,
            (union(arc(-8, -6, 20, 15, 85, 1.3), arc(-8, -6, 27, 22, 78, 1.3)), "coral"),
            (hand(-6, -8, 16), "white"),
        ),
        "Voodoo": (
            MAGIC,
            (
                union(
                    circle(-3, 11, 8),
                    bar(-3, 2, -3, -6, 6),
                    bar(-16, 0, 10, 0, 3),
                    bar(-5, -6, -10, -17, 3),
                    bar(-1, -6, 4, -17, 3),
                ),
                "sand",
            ),
            (union(circle(-6, 12, 0.8), circle(0, 12, 0.8)), "ink"),
            (bar(-1, -3, 15, 10, 0.7), "white"),
            (union(circle(16, 11, 3.2), circle(-2, -3, 2)), "red"),
        ),
        "TurnToStone": (
            EARTH,
            (rect(0, -17, 13, 3.5, 1), "steel"),
            (person(0, 3, 19, 0.75) - 0.8, "concrete"),
            (stroke([(-3, 9), (1, 5), (-1, 1), (2, -3)], 0.1), "ink"),
        ),
        "Storm": (STORM, (union(bolt(-8, -8, 11), bolt(8, -9, 12)), "amber"), (cloud(0, 7, 20), "chalk")),
        "LightningStorm": (
            STORM,
            (union(bolt(-15, 5, 11), bolt(15, 5, 11), bolt(0, 16, 8)), "amber"),
            (fist(0, -5, 10), "white"),
        ),
        "Shark": (
            WATER,
            (polygon((0, 22), (10, 12), (15, -3), (16, -14), (-16, -14), (-15, -3), (-10, 12)), "chalk"),
            (np.maximum(ellipse(0, -8, 10, 14), -9 - y), "red*0.7"),
            (
                union(
                    *[
                        polygon((cx - 2, top), (cx, top - 5), (cx + 2, top))
                        for cx, top in ((-6, 2), (-2, 5), (2, 5), (6, 2))
                    ]
                ),
                "white",
            ),
            (union(circle(-7, 10, 0.7), circle(7, 10, 0.7)), "ink"),
            (stroke([(px, -15 + 1.6 * math.sin(px * 0.6)) for px in range(-17, 18, 2)], 2.6), "sky*1.15"),
        ),
        "Hook": (
            TECH,
            (stroke([(0, 12), (-7, 19), (-15, 15)], 1.2), "amber"),
            (
                union(
                    bar(0, 11, 0, -17, 2.2),
                    arc(0, -3, 15, 100, 260, 2.2),
                    arrow(14, -7, 16, 2, 1.6),
                    arrow(-14, -7, -16, 2, 1.6),
                    outline(circle(0, 13, 3), 1.2),
                ),
                "chalk",
            ),
        ),
        "Portal": (
            STORM,
            (outline(ellipse(-11, 0, 7, 16), 2), "acid"),
            (outline(ellipse(11, 0, 7, 16), 2), "violet*1.3"),
            (arrow(-11, 0, 11, 0, 1.8), "white"),
        ),
        "CatchAndThrow": (
            TECH,
            (car(-2, 12, 13), "amber"),
            (person(-2, -9, 12, 1.0), "white"),
            (arrow(10, -3, 20, 3, 1.4), "white"),
        ),
        "CatchAndFight": (
            TECH,
            (arc(-8, -12, 29, -10, 80, 1.3), "white"),
            (stroke([(-12, -15), (-4, -6), (3, 2), (9, 8)], 1.8, 7), "amber"),
            (circle(-10, -13, 5), "cream"),
        ),
        "LaserBeam": (
            FIRE,
            (polygon((-10, -7), (13, 23), (23, 13), (-7, -10)), "amber"),
            (polygon((-9, -8), (16, 20), (20, 16), (-8, -9)), "white"),
            (hand(-12, -11, 13), "cream"),
        ),
        "LightningBeam": (
            STORM,
            (bolt(0, 0, 23), "amber"),
            (union(bar(-16, 8, -12, 11, 1), bar(13, -10, 17, -7, 1)), "white"),
        ),
        "FrostBeam": (ICE, (stroke([(-17, -15), (-9, -8), (0, 0)], 1.5, 6), "blue"), (flake(7, 6, 14), "white")),
        "PlasmaBeam": (
            MAGIC,
            (union(ray - 1, circle(10, 9, 9)), "violet*1.4"),
            (union(stroke(wavy, 0.7), circle(10, 9, 4)), "white"),
        ),
        "LifeDrain": (
            MAGIC,
            (union(circle(0, 10, 7.5), circle(12, 10, 7.5), polygon((-6, 6), (6, -8), (18, 6))), "coral"),
            (arrow(1, 1, -14, -14, 2.2), "acid"),
        ),
        "FrostBomb": (
            ICE,
            (union(bar(7, 9, 13, 15, 2.5), star(15, 16, 6, 2.5)), "white"),
            (circle(-2, -3, 16), "blue"),
            (flake(-2, -3, 11, 1.1), "white"),
        ),
        "IceArrows": (ICE, (union(arrow(-9, 16, -13, -7), arrow(4, 19, -1, -18), arrow(16, 12, 12, -11)), "white")),
        "FreezingMine": (
            ICE,
            (np.maximum(ellipse(0, -16, 18, 12), -16 - y), "slate*1.3"),
            (circle(0, -10, 2), "coral"),
            (flake(0, 9, 12), "white"),
        ),
        "FrostRoad": (
            ICE,
            (polygon((-19, -15), (13, -19), (6, -3), (17, 13), (10, 15), (-8, 0)), "white"),
            (flake(-10, 12, 9, 1), "blue*1.2"),
        ),
        "FrozenSpikes": (ICE, (star(0, 0, 24, 9, 8), "white"), (star(0, 0, 12, 5, 8), "blue*1.2")),
        "HellGate": (
            FIRE,
            (ellipse(0, -11, 19, 8), "ink*0.5"),
            (teeth([(-16, 19), (16, 19)], -11), "cream"),
            (flame(0, 5, 18), "amber"),
            (flame(0, -2, 7), "white"),
        ),
        "GroundSlam": (EARTH, (outline(ellipse(0, -12, 18, 6.5), 1.6), "amber"), (arrow(0, 18, 0, -8, 4), "white")),
        "ShockWave": (
            STORM,
            (union(*[arc(0, 0, r, a - 48, a + 48, 1.7) for r in (14, 21) for a in (90, 270)]), "sky*1.2"),
            (star(0, 0, 10, 5, 8), "white"),
        ),
        "Teleport": (
            MAGIC,
            (person(-11, -5, 12, 0), "violet*1.3"),
            (person(10, 1, 15, 0), "white"),
            (union(star(-7, 16, 6, 2, 4), star(1, -17, 4, 1.5, 4)), "amber"),
        ),
        "Shield": (TECH, (crest, "chalk"), (crest + 5, "sky")),
        "AbsorbShield": (
            TECH,
            (np.maximum(outline(circle(0, -6, 20), 2), -12 - y), "sky*1.2"),
            (polygon(*[polar(a, 11, 0, -4) for a in range(0, 360, 60)]), "amber"),
        ),
        "Healing": (
            POISON,
            (union(rect(0, 0, 17, 6, 2), rect(0, 0, 6, 17, 2)), "white"),
            (union(star(14, 14, 6, 2, 4), star(-14, -13, 5, 2, 4)), "acid"),
        ),
        "LiftObjects": (
            MAGIC,
            (car(0, 9, 15), "amber"),
            (union(*[arrow(cx, -17, cx, -6, 1.5) for cx in (-11, 0, 11)]), "white"),
        ),
        "ThrowObject": (
            MAGIC,
            (union(bar(-19, -5, -8, 2, 1.3), bar(-15, -14, -5, -6, 1.3), bar(-6, -19, 3, -11, 1.3)), "white"),
            (polygon(*[polar(a, 14, 6, 6) for a in range(20, 380, 90)]), "amber"),
        ),
        "Tornado": (
            STORM,
            (
                union(
                    *[
                        bar(cx - half, cy, cx + half, cy, 2.3)
                        for cx, cy, half in (
                            (0, 15, 15),
                            (2, 8, 12),
                            (0, 1, 9),
                            (-3, -6, 6),
                            (-2, -13, 3),
                            (2, -19, 0.8),
                        )
                    ]
                ),
                "chalk",
            ),
        ),
        "Tentacles": (
            TECH,
            (union(*[claw(p) for arm in arms for p in (arm, mirrored(arm))]), "chalk"),
            (circle(0, 0, 5), "amber"),
        ),
        "RobotHands": (
            TECH,
            (union(rect(-11, -12, 3, 6), rect(11, -8, 3, 9)), "steel"),
            (union(fist(-11, 2, 10), fist(11, 8, 10)), "amber"),
        ),
        "TentaclesEscape": (
            FIRE,
            (union(*[claw(p) for leg in legs for p in (leg, mirrored(leg))]), "chalk"),
            (person(0, 11, 11, 0.7), "amber"),
        ),
    }


def draw(badge, *layers):
    drawn = [
        fill(circle(0, 0, 31.5), "ink"),
        fill(circle(0, 0, 29.5), badge + "*1.2"),
        fill(circle(0, 0, 27.5), badge + "*0.8"),
    ]
    for shape, colour in layers:
        drawn += [fill(shape - 1.1, "ink"), solid(shape, colour, 0.7)]
    return icon(*reversed(drawn))


def main():
    for name, recipe in icons().items():
        save_sprite(f"{OUTPUT}/{name}", draw(*recipe), UNIT)


if __name__ == "__main__":
    main()
