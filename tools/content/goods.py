"""Pictures of what shops sell and rewards give: a picture and a sprite file for each.

Drawn from distances like the canvas's skin, in the palette's colours: a flat shape, its light upper and its dark lower
part, and a dark rim that holds it together on any ground.
"""
import numpy as np

from palette import HEX
from sheet import box, line, over, save_sprite

SIZE, UNIT = 64, 3  # canvas units, pixels in each
RIM = 2.2

x = (np.arange(SIZE * UNIT) + 0.5) / UNIT - SIZE / 2
x, y = np.meshgrid(x, -x)


def rgb(name):
    name, *factors = name.split('*')
    return [
        min(1, int(HEX[name][i : i + 2], 16) / 255 * float(np.prod([float(f) for f in factors]))) for i in (1, 3, 5)
    ]


def fill(distance, colour):
    alpha = np.clip(0.5 - distance * UNIT, 0, 1)
    return np.dstack([np.broadcast_to(c, alpha.shape) for c in rgb(colour)] + [alpha])


def circle(cx, cy, r):
    return np.hypot(x - cx, y - cy) - r


def rect(cx, cy, half_width, half_height, radius=0.0):
    return box(x - cx, y - cy, half_width, half_height, radius)


def bar(ax, ay, bx, by, thick):
    return line(x, y, ax, ay, bx, by) - thick


def polygon(*corners):
    distance, inside = np.full(x.shape, np.inf), np.zeros(x.shape, bool)
    for (ax, ay), (bx, by) in zip(corners, corners[1:] + corners[:1]):
        distance = np.minimum(distance, line(x, y, ax, ay, bx, by))
        crosses = (ay > y) != (by > y)
        inside ^= crosses & (x < (bx - ax) * (y - ay) / (by - ay if by != ay else 1) + ax)
    return np.where(inside, -distance, distance)


def star(cx, cy, outer, inner, points=5):
    turn = [np.pi * i / points for i in range(points * 2)]
    return polygon(
        *[(cx + np.sin(t) * r, cy + np.cos(t) * r) for i, t in enumerate(turn) for r in [inner if i % 2 else outer]]
    )


def union(*shapes):
    return np.minimum.reduce(shapes)


def without(shape, *holes):
    return np.maximum(shape, -union(*holes))


def solid(shape, colour, lift=2.5):
    """Light from above leaves the lower edge dark."""
    lit = np.maximum(shape, np.roll(shape, -int(lift * UNIT), axis=0))
    return over(fill(lit, colour), fill(shape, colour + '*0.72'))


def icon(*layers):
    """From the top one down; the rim follows all of them."""
    drawn = layers[-1]
    for one in reversed(layers[:-1]):
        drawn = over(one, drawn)
    return drawn


def rimmed(outline, *layers):
    return icon(*layers, fill(outline - RIM, 'ink'))


def crate(colour, band, mark):
    body, lid = rect(0, -6, 22, 15, 4), rect(0, 12, 24, 7, 3.5)
    lock = circle(0, 4, 5)
    return rimmed(
        union(body, lid),
        fill(lock, mark),
        fill(lock - 1.8, 'ink'),
        solid(np.maximum(rect(-13, 0, 3, 30), union(body, lid)), band, 0),
        solid(np.maximum(rect(13, 0, 3, 30), union(body, lid)), band, 0),
        fill(lid, colour),
        fill(body, colour + '*0.8'),
    )


def make():
    coin, edge = circle(0, 1, 23), circle(0, 1, 17.5)
    yield 'Money', rimmed(
        coin,
        fill(without(circle(0, 1, 10), circle(0, 1, 5.6), polygon((0, 1), (30, 21), (30, -19))), 'amber*0.62'),
        fill(rect(0, 1, 1.6, 14, 1.6), 'amber*0.62'),
        fill(edge, 'amber*1.12'),
        solid(coin, 'amber'),
    )
    gem = polygon((-14, 17), (14, 17), (24, 5), (0, -22), (-24, 5))
    yield 'Jx_Coin', rimmed(
        gem,
        fill(polygon((-9, 5), (9, 5), (0, -20)), 'sky*1.25'),
        fill(np.maximum(gem, 5 - y), 'sky*1.12'),
        fill(gem, 'blue*1.2'),
    )
    for name, colour, spot in (
        ('RouletteMoney', 'red', 'white'),
        ('BlackJackMoney', 'ink*1.9', 'white'),
        ('HorseRaceMoney', 'moss', 'cream'),
        ('SuitsSlotMoney', 'indigo', 'amber'),
    ):
        notches = union(
            *[
                bar(np.cos(a) * 18, np.sin(a) * 18 + 1, np.cos(a) * 26, np.sin(a) * 26 + 1, 3)
                for a in np.arange(6) * np.pi / 3
            ]
        )
        yield name, rimmed(
            coin,
            fill(star(0, 1, 8, 3.6, 4), spot),
            fill(circle(0, 1, 12), colour + '*1.15'),
            fill(circle(0, 1, 14), spot),
            fill(np.maximum(notches, coin), spot),
            solid(coin, colour),
        )

    for name, colour, band, mark in (
        ('BoxCommon', 'wood', 'bark', 'chalk'),
        ('BoxRare', 'blue', 'navy', 'sky'),
        ('BoxEpic', 'plum*1.4', 'plum*0.9', 'coral'),
        ('BoxLegendary', 'amber', 'terracotta', 'red'),
    ):
        yield name, crate(colour, band, mark)

    case = rect(0, -3, 23, 17, 5)
    handle = without(rect(0, 14, 9, 7, 4), rect(0, 13, 5, 4, 2))
    yield 'Health', rimmed(
        union(case, handle),
        fill(union(rect(0, -3, 3.6, 10.5, 1), rect(0, -3, 10.5, 3.6, 1)), 'red'),
        solid(case, 'white'),
        fill(handle, 'steel'),
    )
    curve = [(20 * (1 - t**2.4), 6 - 30 * t) for t in np.linspace(0, 1, 12)]
    shield = polygon((0, 23), (20, 18), *curve, *[(-across, up) for across, up in reversed(curve[:-1])], (-20, 18))
    yield 'Armor', rimmed(
        shield, fill(np.maximum(shield + 5, -x), 'sky'), fill(shield + 5, 'sky*0.82'), solid(shield, 'steel')
    )
    yield 'Experience', rimmed(
        star(0, -1, 26, 12.5), fill(star(0, 0, 15, 7.4), 'amber*1.15'), solid(star(0, -1, 26, 12.5), 'amber')
    )

    bottle = union(rect(0, -6, 13, 15, 7), rect(0, 12, 5, 9, 1))
    cork = rect(0, 22, 6.5, 3.5, 1.5)
    for name, colour in (
        ('BoosterHealth', 'coral'),
        ('BoosterEnergy', 'leaf'),
        ('BoosterDamage', 'indigo*1.25'),
        ('BoosterShield', 'teal*1.1'),
    ):
        yield name, rimmed(
            union(bottle, cork),
            fill(bar(-6, -10, -6, -1, 1.8), 'white'),
            fill(np.maximum(bottle + 3, y - 3), colour),
            fill(bottle, 'mint*1.15'),
            fill(cork, 'wood'),
        )

    wheel = circle(0, 0, 24)
    angle = np.arctan2(y, x)
    wedges = np.where(np.floor(angle / (np.pi / 4)) % 2 == 0, wheel + 3, 9.0)
    pointer = polygon((-5, 29), (5, 29), (0, 17))
    yield 'Wheel', rimmed(
        union(wheel, pointer),
        fill(pointer, 'teal'),
        fill(circle(0, 0, 5), 'white'),
        fill(wedges, 'coral'),
        fill(wheel + 3, 'cream'),
        fill(wheel, 'amber'),
    )
    screen = rect(0, 1, 24, 16, 4)
    yield 'Advert', rimmed(
        union(screen, rect(0, -19, 10, 2.5, 1)),
        fill(polygon((-6, 10), (-6, -8), (10, 1)), 'white'),
        fill(screen + 3, 'blue'),
        solid(screen, 'slate'),
        fill(rect(0, -19, 10, 2.5, 1), 'slate'),
    )
    clock = circle(0, 0, 23)
    yield 'Time', rimmed(
        clock,
        fill(union(bar(0, 0, 0, 13, 1.8), bar(0, 0, 8, -5, 1.8)), 'ink'),
        fill(clock + 4, 'white'),
        solid(clock, 'teal'),
    )

    stall, roof = rect(0, -8, 19, 13, 1), polygon((-20, 20), (20, 20), (26, 5), (-26, 5))
    stripes = np.where(np.floor((x + 40) / 8) % 2 == 0, roof, 9.0)
    yield 'Shop', rimmed(
        union(stall, roof),
        fill(stripes, 'white'),
        fill(roof, 'red'),
        fill(rect(7, -11, 6, 10, 1), 'wood'),
        fill(rect(-8, -8, 6.5, 6, 1), 'sky'),
        solid(stall, 'cream'),
    )
    house = union(rect(0, -8, 17, 13, 1), rect(-10, 10, 3, 9, 0.5))
    gable = polygon((0, 24), (25, 3), (-25, 3))
    yield 'Hotel', rimmed(
        union(house, gable),
        fill(union(rect(-8, -6, 4, 4.5, 0.5), rect(8, -6, 4, 4.5, 0.5)), 'sky'),
        fill(rect(0, -15, 3.6, 6, 0.5), 'wood'),
        solid(gable, 'terracotta'),
        fill(house, 'cream'),
    )
    page = rect(0, 0, 21, 18, 2)
    yield 'NewsPaper', rimmed(
        page,
        fill(union(*[rect(9, h, 9, 1.1) for h in (3, -1, -5, -9, -13)], rect(0, 10, 18, 3)), 'slate'),
        fill(rect(-10, -5, 7, 9), 'sky'),
        solid(page, 'white'),
    )
    radio = rect(0, -5, 24, 15, 5)
    yield 'Radio', rimmed(
        union(radio, bar(12, 10, 20, 25, 1.4)),
        fill(circle(-10, -5, 5), 'slate'),
        fill(circle(-10, -5, 9), 'cream'),
        fill(union(rect(10, 1, 9, 3, 1), circle(6, -10, 2.5), circle(14, -10, 2.5)), 'cream'),
        solid(radio, 'coral'),
        fill(bar(12, 10, 20, 25, 1.4), 'steel'),
    )
    card = rect(0, 0, 24, 16, 4)
    yield 'Card', rimmed(
        card,
        fill(rect(-13, 0, 5, 4, 1), 'amber'),
        fill(union(rect(6, -9, 13, 1.4, 1), rect(-13, -9, 4, 1.4, 1)), 'white'),
        fill(np.maximum(rect(0, 9, 30, 2.6), card), 'navy'),
        solid(card, 'blue'),
    )

    slide, grip = rect(2, 9, 23, 6.5, 2), polygon((-19, 9), (-5, 9), (-9, -21), (-23, -21))
    guard = without(circle(2, -1, 7.5), circle(2, -1, 4.5))
    yield 'Pistol', rimmed(
        union(slide, grip, guard),
        fill(union(*[bar(l, 6, l, 12, 0.9) for l in (-16, -12.5, -9)]), 'ink'),
        solid(slide, 'steel'),
        fill(guard, 'slate'),
        solid(grip, 'bark'),
    )
    bat, knob = polygon((-18, -15), (-15, -18), (22, 9), (9, 22)), circle(-18, -18, 4.5)
    head = circle(14.5, 14.5, 9.5)
    yield 'Bat', rimmed(
        union(bat, knob, head),
        fill(np.maximum(union(bat, head) + 1, np.abs(x + y + 20) - 9), 'red'),
        fill(union(bat, head) + 5, 'wood*1.35'),
        solid(union(bat, head), 'wood*1.15'),
        fill(knob, 'bark'),
    )
    shell, lever = circle(0, -6, 17), union(bar(2, 17, 15, 14, 2.2), bar(15, 14, 19, 2, 2.2))
    pin = without(circle(-13, 14, 7), circle(-13, 14, 4))
    ribs = union(*[rect(0, h, 30, 0.9) for h in (1, -6, -13)], *[rect(across, 0, 0.9, 40) for across in (-7, 0, 7)])
    yield 'Grenade', rimmed(
        union(shell, lever, pin, rect(0, 14, 6, 5, 1)),
        fill(rect(0, 14, 6, 5, 1), 'steel'),
        fill(lever, 'steel*0.8'),
        fill(pin, 'amber'),
        fill(np.maximum(ribs, shell + 2), 'moss*0.7'),
        solid(shell, 'moss'),
    )
    knuckles = union(*[rect(-13.5 + 9 * i, 7, 4.6, 9, 4) for i in range(4)])
    fist = union(rect(0, -5, 18, 13, 6), knuckles)
    yield 'Fist', rimmed(
        fist,
        fill(union(*[bar(-9 + 9 * i, 1, -9 + 9 * i, 13, 0.8) for i in range(3)]), 'skin_a*0.6'),
        fill(without(bar(-10, -4, 8, -4, 5.5), bar(-10, -3, 8, -3, 4.6)), 'skin_a*0.6'),
        solid(fist, 'skin_a'),
    )
    body, cabin = rect(0, -5, 28, 8, 4), polygon((-17, 2), (-10, 15), (9, 15), (18, 2))
    panes = union(
        polygon((-12, 3), (-7.5, 12), (-1.5, 12), (-1.5, 3)), polygon((1.5, 3), (1.5, 12), (7.5, 12), (13, 3))
    )
    wheels = union(circle(-15, -13, 7), circle(15, -13, 7))
    yield 'Car', rimmed(
        union(body, cabin, wheels),
        fill(union(circle(-15, -13, 3), circle(15, -13, 3)), 'steel'),
        fill(wheels, 'ink*1.3'),
        fill(panes, 'sky'),
        solid(body, 'chalk'),  # it stands for cars of any colour
        fill(cabin, 'chalk*0.9'),
    )

    heart = union(
        circle(-10.5, 7, 12), circle(10.5, 7, 12), polygon((-20.3, 0), (20.3, 0), (0, -23)), rect(0, 2, 10, 5)
    )
    yield 'Tough', rimmed(heart, fill(bar(-15, 10, -12, 13, 2), 'white'), solid(heart, 'red'))
    shoe = union(rect(-13, 5, 9, 13, 3), polygon((-22, 4), (-2, 9), (10, -1), (24, -6), (24, -13), (-22, -13)))
    sole = rect(1, -15, 24, 3.5, 2)
    yield 'FastLegs', rimmed(
        union(shoe, sole),
        fill(union(bar(-2, 5, 3, 9, 1.2), bar(4, 1, 9, 5, 1.2)), 'white'),
        fill(np.maximum(shoe, np.abs(y - x * 0.5 - 1) - 2), 'white'),
        solid(shoe, 'teal'),
        fill(sole, 'chalk'),
    )
    bolt = polygon((4, 22), (-13, -3), (-2, -3), (-5, -22), (13, 4), (2, 4))
    yield 'Shock', rimmed(
        circle(0, 0, 25), fill(bolt, 'amber*1.1'), fill(bolt - 1.6, 'ink'), solid(circle(0, 0, 25), 'indigo*1.2')
    )
    # A finger that slides to both sides
    palm = union(
        rect(6, -17, 11, 9, 5),
        bar(-1, -10, -1, 13, 3.8),
        *[bar(knuckle, -12, knuckle, top, 3.2) for knuckle, top in ((6, -6), (12, -8), (16, -11))],
        bar(-2, -20, -10, -12, 3.2),
    )
    arrows = [polygon((side * 25 - 1, 13), (side * 13 - 1, 22), (side * 13 - 1, 4)) - 1 for side in (-1, 1)]
    yield 'Hand', rimmed(union(palm, *arrows), solid(palm, 'skin_a'), fill(union(*arrows), 'white'))
    speech = union(rect(0, 4, 24, 15, 8), polygon((-15, -6), (-15, -22), (1, -9)))
    dots = union(*[circle(side * 11, 4, 3.2) for side in (-1, 0, 1)])
    yield 'Talk', rimmed(speech, fill(dots, 'ink*1.3'), solid(speech, 'chalk'))

    seat, back = union(rect(0, -3, 25, 3, 1), rect(0, 9, 25, 3, 1), rect(0, 17, 25, 3, 1)), union(
        *[rect(side * 17, -1, 2.6, 21, 1) for side in (-1, 1)]
    )
    yield 'Bench', rimmed(union(seat, back), solid(seat, 'wood*1.25', 1.2), fill(back, 'slate'))
    lounger = union(bar(-25, 8, -8, -6, 2.6), bar(-8, -6, 24, -6, 2.6))
    sun = circle(13, 14, 7)
    yield 'Lounger', rimmed(
        union(lounger, sun, bar(-4, -8, -4, -18, 1.8), bar(19, -8, 19, -18, 1.8)),
        fill(sun, 'amber'),
        solid(lounger, 'teal'),
        fill(union(bar(-4, -8, -4, -18, 1.8), bar(19, -8, 19, -18, 1.8)), 'white'),
    )
    ropes, board = union(bar(-11, 24, -11, -10, 1.4), bar(11, 24, 11, -10, 1.4)), rect(0, -12, 18, 3.4, 1.5)
    yield 'Swing', rimmed(union(ropes, board), solid(board, 'coral'), fill(ropes, 'steel'))
    plate, cup = circle(-5, -2, 16), union(rect(19, -4, 4.5, 8, 2))
    yield 'Meal', rimmed(
        union(plate, cup),
        fill(union(circle(-9, 1, 5), circle(-1, 0, 4.6), circle(-5, -7, 4.4)), 'coral'),
        fill(circle(-5, -2, 11), 'chalk'),
        solid(plate, 'white'),
        solid(cup, 'teal'),
    )
    hook, arms = union(
        without(circle(0, 15, 6.5), circle(0, 15, 3.6), rect(-6, 10, 6, 5)), bar(0, 10, 0, 5, 1.5)
    ), without(polygon((0, 8), (27, -11), (-27, -11)), polygon((0, 2), (16, -7.4), (-16, -7.4)))
    yield 'Hanger', rimmed(union(hook, arms), fill(hook, 'steel'), solid(arms, 'wood*1.2'))
    bubbles = union(circle(-5, -6, 17), circle(14, 15, 9))
    yield 'Air', rimmed(
        bubbles, fill(union(bar(-14, -3, -9, 3, 2), circle(11, 18, 2)), 'white'), solid(bubbles, 'sky*1.15')
    )
    board, posts = rect(0, 7, 25, 14, 2), union(*[rect(side * 13, -15, 2.2, 9, 0.5) for side in (-1, 1)])
    yield 'Billboard', rimmed(
        union(board, posts),
        fill(star(-11, 7, 8, 4), 'white'),
        fill(union(*[rect(11, h, 9, 1.6, 1) for h in (12, 7, 2)]), 'white'),
        fill(board + 3, 'coral'),
        solid(board, 'slate'),
        fill(posts, 'steel'),
    )


def save_icons(folder, icons):
    """Pairs of name and pixels become a picture and a sprite each, below content/FOLDER."""
    for name, pixels in icons:
        save_sprite(f'{folder}/{name}', pixels, UNIT)


OUTPUT = 'goods'

if __name__ == '__main__':
    save_icons(OUTPUT, make())
