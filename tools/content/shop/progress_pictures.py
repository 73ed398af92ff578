"""Pictures of the general skills and the boosters."""
import numpy as np

from goods import bar, circle, fill, polygon, rect, rimmed, save_icons, solid, star, union, without, y

OUTPUT = 'goods/progress'


def badge(colour, *layers):
    """The layers on a round ground, from the top one down."""
    ground = circle(0, 0, 26)
    return rimmed(ground, *layers, solid(ground, colour))


def shield(cx, cy, size):
    side = [(0.85 * (1 - t**2.4), 0.3 - 1.3 * t) for t in np.linspace(0, 1, 9)]
    outline = [(0, 1), (0.85, 0.8), *side, *[(-across, up) for across, up in side[-2::-1]], (-0.85, 0.8)]
    return polygon(*[(cx + across * size, cy + up * size) for across, up in outline])


def bolt(cx, cy, size):
    corners = ((0.2, 1.1), (-0.65, -0.15), (-0.1, -0.15), (-0.25, -1.1), (0.65, 0.2), (0.1, 0.2))
    return polygon(*[(cx + across * size, cy + up * size) for across, up in corners])


def flame(cx, cy, size):
    tongues = ((-0.6, -0.3), (-0.55, 0.5), (-0.2, 0.2), (0.08, 1.05), (0.3, 0.25), (0.6, 0.55), (0.6, -0.3))
    return union(
        circle(cx, cy - size * 0.35, size * 0.62),
        polygon(*[(cx + across * size, cy + up * size) for across, up in tongues]),
    )


def drop(cx, cy, size):
    return union(
        circle(cx, cy - size * 0.3, size * 0.6),
        polygon((cx - size * 0.54, cy - size * 0.05), (cx, cy + size), (cx + size * 0.54, cy - size * 0.05)),
    )


def flake(cx, cy, size):
    arms = [np.pi / 3 * n for n in range(3)]
    way = [(np.sin(a) * size, np.cos(a) * size) for a in arms]
    tips = [
        bar(
            cx + s * u * 0.62,
            cy + s * v * 0.62,
            cx + s * u * 0.62 + np.sin(a + t) * size * 0.34 * s,
            cy + s * v * 0.62 + np.cos(a + t) * size * 0.34 * s,
            1,
        )
        for (u, v), a in zip(way, arms)
        for s in (1, -1)
        for t in (0.9, -0.9)
    ]
    return union(*[bar(cx - u, cy - v, cx + u, cy + v, 1.3) for u, v in way], *tips)


def skills():
    knuckles = union(*[rect(-10.5 + 7 * i, 6, 3.6, 7, 3) for i in range(4)])
    fist = union(rect(0, -4, 14, 10, 5), knuckles)
    burst = star(0, 0, 24, 15, 9)
    yield 'Brawler', badge(
        'red',
        fill(union(*[bar(-7 + 7 * i, 1, -7 + 7 * i, 11, 0.7) for i in range(3)]), 'skin_a*0.6'),
        solid(fist, 'skin_a'),
        fill(burst, 'amber*1.1'),
    )
    coil = union(*[without(circle(-5, -7 + 3.2 * i, 11), circle(-5, -7 + 3.2 * i, 8.2)) for i in range(3)])
    hook = union(bar(3, 0, 14, 12, 1.8), *[bar(14, 12, *tip, 1.8) for tip in ((7, 19), (19, 18), (20, 6))])
    yield 'LongRope', badge('teal', fill(hook, 'white'), solid(coil, 'sand'))
    bricks = [rect(-16 + 14 * i + 7 * (row % 2), -14 + 9.5 * row, 6, 3.8, 1) for row in range(4) for i in range(4)]
    hold = union(rect(0, 4, 8, 7, 4), *[bar(-6 + 4 * i, 8, -6 + 4 * i, 15 - abs(i - 1.5) * 1.4, 1.9) for i in range(4)])
    yield 'Climber', badge(
        'brick*0.7',
        solid(union(hold, bar(0, 0, 0, -17, 5)), 'amber'),
        fill(np.maximum(union(*bricks), circle(0, 0, 23)), 'brick*1.15'),
    )
    screen, key = rect(0, 4, 17, 12, 2.5), rect(0, -14, 19, 3.2, 1.5)
    code = union(bar(-11, 9, -6, 5, 1.4), bar(-6, 5, -11, 1, 1.4), bar(-3, 0, 4, 0, 1.4))
    yield 'Hacker', badge('ink*1.8', fill(code, 'acid'), fill(screen + 2.5, 'ink'), solid(union(screen, key), 'steel'))
    tag = polygon((-17, 4), (-4, 17), (17, 13), (15, -8), (2, -17))
    percent = union(
        without(circle(-3, 5, 4.2), circle(-3, 5, 1.7)),
        without(circle(4, -5, 4.2), circle(4, -5, 1.7)),
        bar(-4, -8, 6, 8, 1.2),
    )
    yield 'Haggler', badge('moss', fill(circle(10.5, 8.5, 2.6), 'moss*0.6'), fill(percent, 'red'), solid(tag, 'cream'))
    columns = union(*[rect(-12 + 8 * i, -15 + h, 2.9, h, 0.8) for i, h in enumerate((4, 7, 10, 14))])
    trend = union(
        bar(-15, -1, -4, 6, 1.6), bar(-4, 6, 3, 3, 1.6), bar(3, 3, 13, 16, 1.6), polygon((17, 20), (7, 16), (15, 9))
    )
    yield 'Investor', badge('navy', fill(trend, 'leaf*1.4'), solid(columns, 'amber'))
    case, grip = rect(0, -3, 18, 12, 3), without(rect(0, 11, 7, 5, 2), rect(0, 10, 4, 3, 1))
    yield 'Professional', badge(
        'sky*0.8',
        fill(rect(0, -3, 3, 3, 1), 'amber'),
        fill(rect(0, -3, 18, 1), 'bark*0.7'),
        solid(case, 'wood'),
        fill(grip, 'bark'),
    )
    wings = union(
        *[bar(side * 5, 2 - 3.4 * i, side * (21 - 4.5 * i), 7 - 5 * i, 2.1) for side in (-1, 1) for i in range(3)]
    )
    yield 'Pilot', badge(
        'indigo', fill(star(0, 0, 5.5, 2.6), 'red'), solid(circle(0, 0, 8), 'white'), solid(wings, 'amber', 1.5)
    )
    guard = shield(0, -1, 19)
    yield 'Insulation', badge(
        'plum',
        fill(bolt(-6, 4, 7), 'amber*1.15'),
        fill(flame(6.5, 5, 6.5), 'coral'),
        fill(drop(0, -9, 6), 'acid'),
        fill(guard + 2.5, 'navy'),
        solid(guard, 'steel*1.2'),
    )
    glass = union(polygon((-11, 15), (11, 15), (0, 0)), polygon((-11, -15), (11, -15), (0, 0)))
    sand = union(polygon((-6, 8), (6, 8), (0, 0)), polygon((-9, -14), (9, -14), (0, -6)), bar(0, 0, 0, -9, 0.8))
    ends = union(rect(0, 16.5, 13.5, 2.3, 1), rect(0, -16.5, 13.5, 2.3, 1))
    yield 'Concentration', badge('violet*0.8', fill(sand, 'amber'), fill(glass, 'white'), solid(ends, 'wood'))


def boosters():
    bottle, cork = union(rect(0, -6, 15, 16, 8), rect(0, 13, 5, 8, 1)), rect(0, 22, 6.5, 3.5, 1.5)
    for name, colour, mark, tint in (
        ('SharpMind', 'blue', star(0, -7, 9.5, 4.4), 'amber*1.15'),
        (
            'WhiteHeat',
            'violet',
            union(
                circle(0, -7, 4),
                *[
                    bar(np.sin(a) * 7, np.cos(a) * 7 - 7, np.sin(a) * 10, np.cos(a) * 10 - 7, 1.2)
                    for a in np.arange(8) * np.pi / 4
                ]
            ),
            'white',
        ),
        ('DeepFrost', 'sky', flake(0, -7, 9.5), 'white'),
        ('Thunderhead', 'indigo', bolt(0, -7, 9), 'amber*1.15'),
        ('AcidProof', 'moss*0.8', drop(0, -8, 9.5), 'acid'),
        ('Fireproof', 'brick*0.8', flame(0, -7, 9.5), 'amber'),
        ('MirrorSkin', 'slate', union(bar(-8, -12, 6, 0, 1.6), bar(-2, -15, 9, -6, 1.2)), 'white'),
        (
            'PaddedRibs',
            'terracotta',
            union(*[bar(-8, h, 8, h, 1.5) for h in (-1, -6, -11, -16)], bar(0, 1, 0, -17, 1.5)),
            'cream',
        ),
    ):
        yield name, rimmed(
            union(bottle, cork),
            fill(mark, tint),
            fill(np.maximum(bottle + 2.5, y - 5), colour),
            fill(bottle, 'mint*1.15'),
            fill(cork, 'wood'),
        )


if __name__ == '__main__':
    save_icons(OUTPUT, [*skills(), *boosters()])
