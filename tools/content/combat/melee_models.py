"""Models of melee weapons. The origin is the middle of the grip, a blade runs along +y, and its edge faces +z."""
import math

from shapes import Shape, beam, blob, box, lathe, prism, turn

STEEL, EDGE, LEATHER = 'steel*1.25', 'white', 'bark*0.7'


def joined(*parts):
    shape = Shape()
    for part in parts:
        shape.add(part)
    return shape


def plate(outline, thickness, color, material='World', x=0):
    """A flat piece from an anticlockwise outline of (z, y)."""
    return Shape().add(prism(outline, thickness, color, material), at=(x, 0, 0), rotate=turn(y=-90))


def handle(below, above, color=LEATHER, cap='amber', radius=0.018):
    knob = radius * 1.5
    return lathe(
        [(knob * 0.6, -below - 0.03, cap), (knob, -below - 0.015, cap), (radius, -below), (radius, above)], 8, color
    )


def guard(width, height, color='amber'):
    return box((0.03, 0.022, width), (0, height, 0), color, bevel=0.006)


def blade(start, length, width, color=STEEL, edge=EDGE, glow='World'):
    """Straight and pointed, with a bright edge all round."""
    outline = lambda half, tip: [
        (-half, start),
        (half, start),
        (half, tip - half * 3),
        (0, tip),
        (-half, tip - half * 3),
    ]
    return joined(
        plate(outline(width / 2, start + length), 0.006, edge, glow),
        plate(outline(width * 0.28, start + length - width * 0.7), 0.009, color),
    )


def knife(color='ink'):
    back = [(-0.016, 0.07), (0.012, 0.07), (0.014, 0.24), (-0.016, 0.32)]
    return joined(
        handle(0.06, 0.06, color, 'steel'),
        guard(0.08, 0.055, 'steel'),
        plate(back, 0.012, STEEL),
        plate([(0, 0.07), (0.03, 0.07), (0.032, 0.25), (-0.016, 0.35)], 0.005, EDGE),
    )


def dagger():
    return joined(handle(0.06, 0.06, 'plum'), guard(0.11, 0.055), blade(0.07, 0.32, 0.05))


def bat():
    profile = [
        (0.028, -0.19),
        (0.028, -0.175, 'ink'),
        (0.016, -0.165, 'ink'),
        (0.017, 0.10),
        (0.028, 0.30),
        (0.039, 0.48, 'red'),
        (0.041, 0.54),
        (0.042, 0.68),
        (0.028, 0.71),
    ]
    return lathe(profile, 10, 'wood*1.35', crease=60)


def sword():
    return joined(handle(0.09, 0.07), guard(0.22, 0.07), blade(0.09, 0.86, 0.065))


def katana():
    bend = lambda y: -0.09 * (y - 0.09) ** 2
    steps = [0.09 + 0.2 * n for n in range(5)]
    parts = [handle(0.13, 0.07, 'red', 'ink', 0.016), lathe([(0.042, 0.07), (0.042, 0.082)], 10, 'amber')]
    for low, high in zip(steps, steps[1:]):
        point = 0.03 if high == steps[-1] else 0
        for back, front, thickness, color in ((-0.014, 0.008, 0.011, 'slate*1.5'), (0.008, 0.022, 0.005, EDGE)):
            parts.append(
                plate(
                    [
                        (bend(low) + back, low),
                        (bend(low) + front, low),
                        (bend(high) + front, high - point * (front + 0.014) * 50),
                        (bend(high) + back, high - point * (back + 0.014) * 50),
                    ],
                    thickness,
                    color,
                )
            )
    return joined(*parts)


def death_sword():
    horns = [beam((0, 0.12, 0), (0, 0.26, side * 0.19), 0.026, 5, 'chalk', end=0.003) for side in (-1, 1)]
    teeth = [plate([(-0.06, y), (-0.06, y + 0.09), (-0.105, y - 0.02)], 0.008, 'ink') for y in (0.36, 0.52, 0.68, 0.84)]
    return joined(
        handle(0.18, 0.09, 'ink', 'chalk', 0.02),
        blob((0.05, 0.06, 0.055), (0, 0.13, 0), 'chalk', rough=0.02),
        *horns,
        *teeth,
        blade(0.16, 1.12, 0.135, 'ink', 'plum*1.9', 'GlowMagic')
    )


def sledgehammer():
    head = box((0.13, 0.13, 0.30), (0, 0.68, 0), 'slate', bevel=0.02)
    faces = [box((0.115, 0.115, 0.02), (0, 0.6875, z), STEEL) for z in (-0.155, 0.155)]
    return joined(
        lathe([(0.024, -0.2, 'ink'), (0.02, 0.1, 'amber'), (0.019, 0.55, 'red'), (0.026, 0.83)], 8, 'amber'),
        head,
        *faces
    )


def devils_hammer():
    horns = [beam((0, 0.86, side * 0.12), (0, 1.06, side * 0.22), 0.04, 5, 'cream', end=0.004) for side in (-1, 1)]
    cracks = [box((0.215, 0.215, 0.03), (0, 0.6725, z), 'amber', material='GlowFire') for z in (-0.1, 0.1)]
    return joined(
        handle(0.2, 0.7, 'ink', 'red', 0.022),
        box((0.2, 0.2, 0.42), (0, 0.68, 0), 'red*0.6', bevel=0.035),
        *cracks,
        *horns
    )


def spine_hammer():
    parts = [
        handle(0.17, 0.66, 'cream*0.8', 'cream'),
        blob((0.1, 0.1, 0.115), (0, 0.75, 0.02), 'chalk', rough=0.02),
        box((0.11, 0.06, 0.09), (0, 0.63, 0.09), 'chalk', bevel=0.012),
    ]
    for y in (0.1 + 0.07 * n for n in range(8)):
        parts += [
            lathe([(0.026, y), (0.04, y + 0.022), (0.026, y + 0.045)], 6, 'chalk'),
            beam((0, y + 0.02, -0.02), (0, y, -0.085), 0.014, 4, 'chalk', end=0.003),
        ]
    return joined(*parts, *(blob((0.03, 0.03, 0.022), (x, 0.745, 0.112), 'ink', fine=False) for x in (-0.045, 0.045)))


def bar_outline(half, start, end):
    nose = [(half * math.cos(a), end + half * math.sin(a)) for a in (math.pi * n / 6 for n in range(7))]
    return [(-half, start), (half, start), *nose]


def chainsaw():
    hoop = [
        ((0, -0.17, 0), (0, 0.06, 0)),
        ((0, -0.17, 0), (0, -0.13, 0.11)),
        ((0, -0.13, 0.11), (0, 0.06, 0.13)),
        ((-0.09, 0.2, 0.04), (-0.09, 0.2, -0.11)),
        ((-0.09, 0.2, -0.11), (0.09, 0.2, -0.11)),
        ((0.09, 0.2, -0.11), (0.09, 0.2, 0.04)),
    ]
    engine = box((0.15, 0.25, 0.19), (0, 0.05, 0.055), 'terracotta*1.25', bevel=0.025), box(
        (0.165, 0.12, 0.11), (0, 0.1, 0.06), 'ink', bevel=0.012
    )
    return joined(
        *(beam(a, b, 0.015, 6, 'ink') for a, b in hoop),
        *engine,
        Shape().add(plate(bar_outline(0.042, 0.29, 0.8), 0.018, STEEL), at=(0, 0, 0.06))
    )


def chain():
    return Shape().add(plate(bar_outline(0.06, 0.29, 0.8), 0.01, 'white'), at=(0, 0, 0.06))


def claws():
    """Three blades that come out between the knuckles."""
    talon = [(-0.012, 0.02), (0.014, 0.02), (0.022, 0.26), (0.045, 0.42), (-0.004, 0.27)]
    blades = [Shape().add(plate(talon, 0.007, EDGE), at=(0, 0, z), rotate=turn(y=90)) for z in (-0.035, 0, 0.035)]
    return joined(box((0.06, 0.035, 0.115), (0, 0.01, 0), 'slate', bevel=0.008), *blades)


def syringe(liquid, material):
    barrel = lathe([(0.034, 0.07), (0.034, 0.11, liquid), (0.034, 0.27), (0.034, 0.29), (0.01, 0.32)], 10, 'chalk')
    glow = lathe([(0.036, 0.13), (0.036, 0.25)], 10, liquid, material=material)
    return joined(
        lathe([(0.04, -0.09), (0.04, -0.078), (0.012, -0.076), (0.012, 0.07)], 8, 'slate'),
        guard(0.13, 0.06, 'chalk'),
        barrel,
        glow,
        beam((0, 0.32, 0), (0, 0.5, 0), 0.005, 5, STEEL, end=0.0015),
    )


SLAPPER_LINK, SLAPPER_LINKS = 0.13, 5  # metres, and how many


def slapper_link():
    return lathe(
        [(0.016, -0.01), (0.026, 0.02), (0.026, SLAPPER_LINK - 0.02), (0.016, SLAPPER_LINK + 0.01)],
        8,
        'coral',
        crease=70,
    )


def slapper_hand():
    fingers = [
        beam((x, 0.16, 0), (x * 1.5, 0.33 - abs(x) * 0.6, 0.01), 0.025, 6, 'white', crease=70)
        for x in (-0.066, -0.022, 0.022, 0.066)
    ]
    return joined(
        box((0.19, 0.18, 0.055), (0, 0, 0), 'white', bevel=0.022),
        *fingers,
        beam((0.07, 0.05, 0), (0.17, 0.15, 0.01), 0.026, 6, 'white', crease=70)
    )


def slapper():
    """In one piece, for its icon."""
    shape = handle(0.08, 0.08, 'teal')
    for n in range(SLAPPER_LINKS):
        shape.add(slapper_link(), at=(0, 0.08 + n * SLAPPER_LINK, 0))
    return shape.add(slapper_hand(), at=(0, 0.08 + SLAPPER_LINKS * SLAPPER_LINK, 0), rotate=turn(y=90))


TENTACLE_LINK, TENTACLE_LINKS = 0.26, 9


def tentacle_link(index):
    low, high = (0.075 * (1 - n / (TENTACLE_LINKS + 0.4)) for n in (index, index + 1))
    body = lathe(
        [(low * 0.7, -0.04), (low, 0), (high, TENTACLE_LINK), (high * 0.6, TENTACLE_LINK + 0.03)],
        7,
        'plum*1.35',
        crease=70,
    )
    return joined(
        body, *(beam((0, y, high * 0.5), (0, y, low * 1.15), low * 0.42, 6, 'coral*1.1') for y in (0.06, 0.19))
    )


def tentacles():
    """Two curled ones, for their icon."""
    shape = Shape()
    for side in (-1, 1):
        y = z = 0
        for n in range(TENTACLE_LINKS):
            angle = side * (34 - 14 * n + 2.9 * n * n)
            shape.add(tentacle_link(n), at=(0, y * 0.6, z * 0.6), rotate=turn(x=angle), scale=(1.2, 0.6, 1.2))
            y, z = y + TENTACLE_LINK * math.cos(math.radians(angle)), z + TENTACLE_LINK * math.sin(math.radians(angle))
    return shape


def pair(shape):
    """Two that cross, for an icon."""
    low, high = shape.bounds()
    middle = (low[1] + high[1]) / 2
    both = Shape()
    for side in (-1, 1):
        both.add(Shape().add(shape, at=(side * 0.03, -middle, 0)), rotate=turn(x=side * 32))
    return both
