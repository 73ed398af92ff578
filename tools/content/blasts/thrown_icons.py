"""The shop pictures of thrown weapons, drawn like the other goods."""

import numpy as np
from goods import bar, circle, fill, polygon, rect, rimmed, save_icons, solid, star, union, without, y

OUTPUT = 'goods/thrown'


def icons():
    body, neck = rect(-2, -11, 10, 16, 4), rect(-2, 9, 4, 9, 1)
    flame = union(circle(3, 20, 6), polygon((-2, 23), (11, 29), (8, 17)))
    yield "Molotov", rimmed(
        union(body, neck, flame),
        fill(circle(2, 19, 3), "cream"),
        fill(flame, "amber"),
        fill(rect(-2, -10, 10, 6), "cream"),
        solid(union(body, neck), "moss"),
    )

    can, cap = rect(0, -5, 14, 20, 5), rect(0, 19, 6, 5, 1)
    bolt = polygon((4, 11), (-8, -7), (-1, -7), (-4, -20), (8, -2), (1, -2))
    yield "ElectricGrenade", rimmed(union(can, cap), fill(bolt, "sky*1.2"), solid(can, "navy*1.3"), fill(cap, "steel"))

    ball = circle(0, 0, 22)
    yield "GravityGrenade", rimmed(
        ball,
        fill(circle(0, 0, 7), "ink"),
        fill(circle(0, 0, 11), "violet*1.4"),
        fill(np.maximum(ball, rect(0, 0, 30, 2.5)), "violet*1.4"),
        solid(ball, "indigo"),
    )

    disc, dome, lamp = rect(0, -9, 26, 8, 4), polygon((-21, -2), (21, -2), (12, 7), (-12, 7)), circle(0, 9, 6)
    yield "ProximityMine", rimmed(
        union(disc, dome, lamp),
        fill(rect(0, -6, 25.5, 2), "amber"),
        solid(disc, "slate*1.3"),
        fill(dome, "moss"),
        fill(lamp, "red"),
    )

    jaws = np.maximum(without(circle(0, 6, 25), circle(0, 6, 20)), y - 14)
    teeth = union(
        *[
            polygon((s * x, t + 4), (s * (x - 11), t + 3), (s * (x - 1), t - 4))
            for s in (1, -1)
            for x, t in ((22, 10), (22, 1), (18, -7))
        ]
    )
    plate = rect(0, -20, 16, 3.5, 2)
    yield "BearTrap", rimmed(
        union(jaws, teeth, plate), solid(plate, "terracotta"), fill(jaws, "steel"), fill(teeth, "chalk")
    )

    blades = without(star(0, 0, 28, 10, 4), circle(0, 0, 4))
    yield "Shuriken", rimmed(blades, solid(blades, "steel*1.25"))

    hull, nose = bar(-9, -9, 10, 10, 7.5), polygon((6, 17), (24, 24), (17, 6))
    fins, fire = polygon((-24, -5), (-6, 2), (2, -6), (-5, -24), (-10, -10)), bar(-22, -22, -13, -13, 3.5)
    yield "StickyRocket", rimmed(
        union(hull, nose, fins, fire), fill(nose, "red"), solid(hull, "white"), fill(fins, "red"), fill(fire, "amber")
    )

    shaft, blade, band = bar(-25, -25, 10, 10, 2.2), polygon((8, 8), (11, 20), (27, 27), (20, 11)), bar(4, 4, 7, 7, 3.2)
    yield "Spear", rimmed(union(shaft, blade, band), fill(band, "red"), solid(blade, "steel*1.25"), fill(shaft, "wood"))


if __name__ == "__main__":
    save_icons(OUTPUT, icons())
