"""What tells one model of the car kit from another. Each function takes a CarBody and returns a shape."""
import numpy as np

from car_body import gridded_box, steps, wheel
from shapes import Shape, beam, blob, box, drape, lathe, prism, turn


def on_both_sides(make):
    return Shape().add(make(1)).add(make(-1))


def decal(car, side, size, y, z, color, material='World'):
    """A thin plate of (length, height) on the flank, centred on z and standing on y."""
    x = max(car.flank(z, y), car.flank(z, y + size[1]))
    return box((0.05, size[1], size[0]), (side * (x - 0.015), y, z), color, material=material)


def stripe(car, y, height, color):
    m = car.m
    zs = steps(m.tail + 0.5, m.door[1] - 0.05, 0.5)
    shape = Shape()
    for back, front in zip(zs, zs[1:]):
        if max(car.underside(back), car.underside(front)) > y:
            continue
        shape.add(on_both_sides(lambda side: decal(car, side, (front - back, height), y, (back + front) / 2, color)))
    return shape


def roof_box(car):
    m = car.m
    z = (m.roof_front + m.roof_back) / 2
    shape = box((0.8, 0.26, 1.5), (0, m.roof + 0.05, z), 'slate', (0.8, 0.85), bevel=0.06)
    for offset in (-0.45, 0.45):
        shape.add(box((m.half * m.roof_share * 1.7, 0.07, 0.05), (0, m.roof - 0.02, z + offset), 'ink'))
    return shape


def spare_wheel(car):
    return Shape().add(wheel(0.34, 1), at=(0, car.m.belt - 0.18, car.m.tail - 0.1), rotate=turn(y=90))


def crates(car):
    floor = car.m.belt - 0.19
    shape = box((0.6, 0.5, 0.6), (0.25, floor, car.m.deck - 0.5), 'wood', bevel=0.03)
    return shape.add(lathe([(0.24, 0), (0.27, 0.3), (0.24, 0.6)], 8, 'blue', (-0.35, floor, car.m.deck - 1.1)))


def spoiler(car):
    m = car.m
    shape = on_both_sides(lambda side: box((0.04, 0.22, 0.14), (side * 0.52, m.belt - 0.02, m.tail + 0.18), 'ink'))
    return shape.add(box((m.half * 1.7, 0.035, 0.3), (0, m.belt + 0.2, m.tail + 0.14), 'ink'))


def bonnet_scoop(car):
    return box((0.4, 0.26, 0.5), (0, car.m.belt - 0.14, car.m.cowl + 0.6), 'steel', (0.85, 0.8), bevel=0.02)


def taxi_sign(car):
    shape = box((0.52, 0.15, 0.2), (0, car.m.roof - 0.005, -0.3), 'cream', (0.9, 0.6), 'LampWhite')
    for n, z in enumerate(np.arange(-0.85, -0.3, 0.11)):
        shape.add(on_both_sides(lambda side: decal(car, side, (0.11, 0.06), 0.66 + 0.06 * (n % 2), z, 'ink')))
    return shape


def light_bar_place(model):
    return 0, model.roof + 0.06, model.roof_front - 0.42


def light_bar(car):
    _, y, z = light_bar_place(car.m)
    shape = box((1.04, 0.07, 0.18), (0, y - 0.08, z), 'ink')
    for x, material in ((0.26, 'LampBlue'), (-0.26, 'LampRed')):
        shape.add(box((0.46, 0.1, 0.19), (x, y - 0.01, z), taper=(0.94, 0.7), material=material))
    return shape


def push_bar(car):
    z = car.m.nose + 0.13
    return on_both_sides(lambda side: box((0.05, 0.42, 0.05), (side * 0.35, 0.3, z), 'ink')).add(
        box((0.8, 0.05, 0.05), (0, 0.56, z), 'ink')
    )


def ambulance_livery(car):
    m = car.m
    shape = stripe(car, m.belt - 0.3, 0.16, 'red')
    middle = (m.belt + m.glass_top) / 2
    for length, height in ((0.5, 0.16), (0.16, 0.5)):
        x = car.flank(-1.1, m.belt) - 0.02
        shape.add(
            on_both_sides(lambda side: box((0.06, height, length), (side * x, middle - height / 2, -1.1), 'teal'))
        )
        shape.add(box((length, height, 0.08), (0, middle - height / 2, m.deck + 0.01), 'teal'))
    return shape


def food_stall(car):
    """Hatches below striped awnings on both sides."""
    m = car.m
    shape = stripe(car, m.belt - 0.3, 0.16, m.door_paint)
    x = car.flank(-1.1, m.belt)
    shape.add(on_both_sides(lambda side: decal(car, side, (1.6, 0.46), m.belt + 0.06, -1.1, 'ink', 'Window')))
    for n in range(6):
        awning = box((0.3, 0.04, 0.29), color=m.door_paint if n % 2 else 'white')
        for side in (1, -1):
            shape.add(awning, at=(side * (x - 0.02), m.glass_top - 0.02, -1.82 + n * 0.29), rotate=turn(z=-28 * side))
    return shape


def on_the_roof(car, sign, z=-0.9, **placed):
    return Shape().add(sign, at=(0, car.m.roof - 0.02, z), **placed)


def hot_dog_sign(car):
    def roll(radius, half, color):
        ends = [(radius * 0.5, -half), (radius * 0.9, -half + 0.08), (radius, -half + 0.2)]
        return lathe(ends + [(r, -y) for r, y in ends[::-1]], 10, color)

    sign = Shape()
    for side in (1, -1):
        sign.add(roll(0.25, 0.85, 'wood*1.35'), at=(side * 0.24, 0.3, 0), rotate=turn(x=90))
    sign.add(roll(0.2, 1.05, 'brick'), at=(0, 0.48, 0), rotate=turn(x=90))
    wave = [(0.09 * (-1) ** n, 0.68, -0.8 + n * 0.2) for n in range(9)]
    for a, b in zip(wave, wave[1:]):
        sign.add(beam(a, b, 0.045, 5, 'amber'))
    return on_the_roof(car, sign)


def candy_sign(car):
    """Two lollipops, with a wrapped sweet between them."""
    sign = Shape()
    for z, colors in ((0.75, ('coral', 'white')), (-0.75, ('violet', 'white'))):
        sign.add(beam((0, 0, z), (0, 0.6, z), 0.045, 6, 'white'))
        for n in range(4):  # rings that get smaller and stand out further
            radius, half = 0.42 - n * 0.1, 0.07 + n * 0.012
            sign.add(lathe([(radius, -half), (radius, half)], 14, colors[n % 2]), at=(0, 0.85, z), rotate=turn(z=90))
    sweet = [(0.24, -0.42), (0.06, -0.24), (0.2, -0.16), (0.24, 0), (0.2, 0.16), (0.06, 0.24), (0.24, 0.42)]
    return on_the_roof(car, sign.add(lathe(sweet, 10, 'amber'), at=(0, 0.28, 0), rotate=turn(x=90)))


def burger_sign(car):
    burger = [
        (0.55, 0, 'sand'),
        (0.6, 0.13, 'bark'),
        (0.66, 0.14, 'bark'),
        (0.66, 0.26, 'amber'),
        (0.7, 0.29, 'leaf'),
        (0.62, 0.36, 'terracotta'),
        (0.53, 0.57, 'terracotta'),
        (0.24, 0.7),
    ]
    return on_the_roof(car, lathe(burger, 12, 'terracotta'))


def pizza_sign(car):
    """A slice on end, whose crust is its upper edge."""
    sign = Shape()
    outline = [(0, 0.05), (0.62, 1.05), (0.3, 1.16), (0, 1.2), (-0.3, 1.16), (-0.62, 1.05)]
    sign.add(prism(outline, 0.12, 'amber'))
    for a, b in zip(outline[1:], outline[2:]):
        sign.add(beam((*a, 0), (*b, 0), 0.11, 6, 'wood*1.2'))
    for x, y, color in (
        (0, 0.45, 'red'),
        (0.2, 0.82, 'red'),
        (-0.22, 0.78, 'red'),
        (0.02, 0.98, 'moss'),
        (0.06, 0.66, 'moss'),
    ):
        size = 0.1 if color == 'red' else 0.05
        sign.add(lathe([(size, -0.08), (size, 0.08)], 8, color), at=(x, y, 0), rotate=turn(x=90))
    return on_the_roof(car, sign, rotate=turn(y=90))


def noodle_sign(car):
    """A paper box with two sticks in it."""
    sign = box((0.6, 0.72, 0.6), color='white', taper=(1.35, 1.35))
    for way in (0, 90, 180, 270):
        sign.add(box((0.34, 0.3, 0.02), (0, 0.2, 0.36), 'red'), rotate=turn(y=way))
    sign.add(blob((0.37, 0.16, 0.37), (0, 0.74, 0), 'amber', 3))
    for x, lean in ((0.08, 22), (-0.1, 34)):
        sign.add(beam((x, 0.6, 0), (x + 0.5 * lean / 30, 1.4, 0.1), 0.035, 5, 'wood'))
    return on_the_roof(car, sign)


def cargo_box(car):
    m = car.m
    shape = gridded_box(m.half + 0.02, car.bed_height, 3.05, m.tail, m.deck - 0.12, 'chalk')
    band = box(
        (m.half * 2 + 0.08, 0.3, m.deck - m.tail - 0.6),
        (0, 1.8, (m.deck + m.tail) / 2),
        car.color,
        material=car.material,
    )
    return shape.add(band).add(box((0.04, 1.8, 0.04), (0, car.bed_height + 0.05, m.tail - 0.01), 'steel'))


def fire_lockers(car):
    m = car.m
    shape = gridded_box(m.half, car.bed_height, 2.2, m.tail, m.deck - 0.08, 'red')
    for z in (-0.2, -1.4, -2.6):
        shape.add(box((m.half * 2 + 0.04, 0.7, 1.0), (0, 1.35, z), 'concrete'))
    shape.add(box((m.half * 2 + 0.03, 0.1, m.deck - m.tail - 0.1), (0, 1.17, (m.deck + m.tail) / 2 - 0.04), 'white'))
    shape.add(box((1.5, 0.8, 0.04), (0, 1.3, m.tail - 0.01), 'concrete'))
    shape.add(box((m.half * 2, 0.1, 0.03), (0, 1.17, m.tail - 0.01), 'white'))
    for x in (0.66, 1.0):  # a ladder along one edge leaves the middle to the water cannon
        shape.add(beam((x, 2.28, m.tail), (x, 2.28, m.deck - 0.2), 0.035, 4, 'concrete'))
    for z in steps(m.tail + 0.15, m.deck - 0.35, 0.35):
        shape.add(beam((0.66, 2.28, z), (1.0, 2.28, z), 0.022, 4, 'concrete'))
    return shape


def bus_fittings(car):
    m = car.m
    shape = stripe(car, m.belt - 0.2, 0.1, 'white')
    shape.add(box((1.4, 0.22, 0.12), (0, m.glass_top + 0.06, m.roof_front - 0.03), material='LampAmber'))
    shape.add(box((1.3, 0.18, 2.2), (0, m.roof - 0.01, -0.8), 'concrete', (0.9, 0.9)))
    shape.add(box((m.half * 1.2, 0.4, m.door[1] - m.tail - 0.1), (0, m.sill, (m.door[1] + m.tail) / 2), 'slate*0.7'))
    for z in steps(m.seat[2] - 2, m.tail + 0.6, 1.05):
        shape.add(on_both_sides(lambda side: Shape().add(car.chair(0.8), at=(side * 0.66, m.seat[1] + 0.25, z))))
    return shape


def clown_face(car):
    m = car.m
    shape = blob((0.2, 0.2, 0.2), (0, m.nose_top - 0.04, m.nose + 0.06), 'red', rough=0)
    for n, (y, z) in enumerate(((0.5, -0.48), (0.8, -0.6), (0.82, -1.38), (0.84, 1.42))):
        dot = lathe([(0.08, 0), (0.08, 0.05)], 10, ('red', 'blue', 'leaf', 'plum')[n])
        for side in (1, -1):
            shape.add(dot, at=(side * (car.flank(z, y) - 0.035), y - 0.02, z), rotate=turn(z=-90 * side))
    for side in (1, -1):
        for z in (-0.25, -0.6, -0.9):
            shape.add(blob((0.17, 0.15, 0.2), (side * 0.58, m.roof - 0.03, z), 'coral', seed=z, fine=False))
    return shape


def limousine_fittings(car):
    """Benches, a bar and curtains in the long cabin; chrome along the flanks and flags on the wings."""
    m = car.m
    shape = stripe(car, m.sill + 0.13, 0.05, 'concrete').add(stripe(car, m.belt - 0.14, 0.025, 'concrete'))
    x, y, _ = m.seat
    inner = (car.track - m.radius * 0.4) * 2
    shape.add(car.rear_bench(), at=(0, y, m.roof_back + 0.35))
    shape.add(box((0.42, 0.3, 1.5), (x + 0.12, m.sill + 0.03, -1.7), 'cream*0.7'))  # a bench along one side
    shape.add(box((0.32, 0.62, 1.1), (-x - 0.2, m.sill + 0.03, -1.75), 'wood', bevel=0.03))
    for n, color in enumerate(('leaf', 'amber', 'sky', 'coral')):
        bottle = [(0.035, 0), (0.035, 0.14), (0.014, 0.19), (0.014, 0.25)]
        shape.add(lathe(bottle, 6, color, (-x - 0.2, m.sill + 0.65, -2.1 + n * 0.22)))
    shape.add(box((inner, m.glass_top - m.sill - 0.08, 0.04), (0, m.sill, m.door[1] - 0.25), 'slate', (0.82, 1)))
    for side in (1, -1):
        foot = np.array((side * (car.flank(m.nose - 0.35, m.nose_top) - 0.12), car.top(m.nose - 0.35), m.nose - 0.35))
        shape.add(beam(foot, foot + (0, 0.34, 0), 0.012, 4, 'concrete'))
        shape.add(box((0.015, 0.13, 0.2), foot + (0, 0.2, -0.11), 'coral'))
    aerial = (0, m.belt + 0.02, m.deck - 0.2)
    shape.add(beam(aerial, np.add(aerial, (0, 0.16, 0)), 0.02, 4, 'ink'))
    for side in (1, -1):  # a boomerang aerial on the boot
        shape.add(beam(np.add(aerial, (0, 0.16, 0.06)), np.add(aerial, (side * 0.3, 0.2, -0.12)), 0.03, 4, 'ink'))
    return shape


def rust(car):
    """Holes and blisters along the lower edges, away from the doors, which swing."""
    m = car.m
    shape, random = Shape(), np.random.default_rng(7)
    to_front, back = turn(y=-90), turn(y=90)
    for side in (1, -1):
        for start, end in ((m.tail + 0.12, m.door[1] - 0.05), (m.door[0] + 0.05, m.nose - 0.15)):
            panel = Shape().add(car.side_panel(start - 0.05, end + 0.05, side), rotate=to_front)
            for z in np.arange(start + 0.08, end, 0.34):
                z += random.uniform(-0.08, 0.08)
                size = random.uniform(0.1, 0.24)
                low = car.underside(z)
                for scale, color, lift in ((1, 'terracotta*0.62', 0.006), (0.55, 'bark*0.6', 0.01)):
                    middle = (-z, low + size * 0.45)
                    outline = [middle]
                    for corner in range(9):
                        angle, reach = corner * np.pi * 2 / 9, size * scale * random.uniform(0.6, 1.1)
                        along = np.clip(z + reach * np.cos(angle), start, end)
                        floor = car.underside(along) + 0.015
                        high = np.clip(middle[1] + reach * 0.9 * np.sin(angle), floor, car.top(along) - 0.03)
                        outline.append((-along, high))
                    outline[0] = (-np.clip(z, start, end), max(outline[0][1], low + 0.02))
                    shape.add(drape(panel, outline, lift, color, front=side), rotate=back)
    return shape


def monster_rig(car):
    """A tube frame on long springs, a blower through the bonnet, and a roll bar with lamps behind the cab."""
    m = car.m
    shape = Shape()
    rail = m.sill - 0.1
    for side in (1, -1):
        shape.add(beam((side * 0.42, rail, m.nose - 0.25), (side * 0.42, rail, m.tail + 0.25), 0.06, 6, 'coral'))
        for axle in m.axles:
            inwards = -np.sign(axle)
            shape.add(
                beam((side * 0.5, m.radius - 0.05, axle), (side * 0.36, rail, axle + inwards * 1.1), 0.04, 5, 'steel')
            )
            for z in (axle - 0.2, axle + 0.2):
                foot, head = np.array((side * 0.72, m.radius, z)), np.array((side * 0.5, m.sill + 0.32, z))
                shape.add(beam(foot, head, 0.035, 5, 'steel'))
                for share in (0.15, 0.3, 0.45, 0.6, 0.75):
                    ring = foot + (head - foot) * share
                    shape.add(beam(ring, ring + (head - foot) * 0.08, 0.085, 7, 'amber'))
        shape.add(
            beam(
                (side * 0.82, m.belt - 0.2, m.deck - 0.2), (side * 0.66, m.roof + 0.12, m.deck - 0.2), 0.045, 6, 'steel'
            )
        )
        shape.add(
            beam(
                (side * 0.66, m.roof + 0.12, m.deck - 0.2), (side * 0.82, m.belt - 0.2, m.tail + 0.4), 0.045, 6, 'steel'
            )
        )
        shape.add(
            beam(
                (side * 0.7, m.belt - 0.2, m.deck - 0.42), (side * 0.7, m.roof + 0.3, m.deck - 0.5), 0.07, 8, 'concrete'
            )
        )
    for axle in m.axles:
        shape.add(beam((-car.track, m.radius, axle), (car.track, m.radius, axle), 0.085, 7, 'slate'))
        shape.add(blob((0.26, 0.25, 0.26), (0, m.radius, axle), 'coral', rough=0, fine=False))
    shape.add(beam((-0.68, m.roof + 0.12, m.deck - 0.2), (0.68, m.roof + 0.12, m.deck - 0.2), 0.045, 6, 'steel'))
    for x in (-0.45, -0.15, 0.15, 0.45):
        shape.add(
            lathe([(0.07, 0, 'ink'), (0.12, 0.1)], 8, 'ink'), at=(x, m.roof + 0.25, m.deck - 0.24), rotate=turn(x=90)
        )
        shape.add(
            lathe([(0.11, 0), (0.1, 0.02)], 8, material='LampWhite'),
            at=(x, m.roof + 0.25, m.deck - 0.14),
            rotate=turn(x=90),
        )
    z = m.cowl + 0.75
    shape.add(box((0.42, 0.3, 0.6), (0, m.belt - 0.12, z), 'steel', (0.9, 0.9), bevel=0.02))
    shape.add(box((0.56, 0.14, 0.4), (0, m.belt + 0.17, z + 0.03), 'coral', (0.9, 0.8), bevel=0.03))
    return shape.add(box((0.46, 0.08, 0.04), (0, m.belt + 0.195, z + 0.22), 'ink'))


def holiday_luggage(car):
    """What did not fit into the boot, tied to the roof."""
    m = car.m
    middle = (m.roof_front + m.roof_back) / 2
    shape = Shape()
    for z in (middle - 0.4, middle + 0.35):
        shape.add(box((m.half * m.roof_share * 1.75, 0.06, 0.05), (0, m.roof - 0.02, z), 'ink'))
    shape.add(box((0.95, 0.15, 1.25), (0, m.roof + 0.04, middle - 0.02), 'cream', bevel=0.05))  # a mattress
    shape.add(box((0.7, 0.24, 0.46), (0.08, m.roof + 0.19, middle - 0.28), 'wood*0.8', bevel=0.03))
    shape.add(box((0.46, 0.19, 0.36), (-0.12, m.roof + 0.19, middle + 0.26), 'teal', bevel=0.03))
    for z in (middle - 0.28, middle + 0.26):
        shape.add(box((0.98, 0.02, 0.04), (0, m.roof + (0.43 if z < middle else 0.38), z), 'red'))
    return shape.add(beam((0.45, 0.24, m.tail + 0.2), (0.5, 0.13, m.tail - 0.16), 0.035, 6, 'terracotta*0.6'))


def beacons(car):
    m = car.m
    shape = Shape()
    for side in (1, -1):
        lamp = [(0.1, 0, 'ink'), (0.09, 0.05), (0.085, 0.17), (0.05, 0.2)]
        shape.add(lathe(lamp, 8, 'amber', (side * 0.62, m.roof - 0.02, 1.5), 'World'))
        shape.add(lathe([(0.095, 0), (0.09, 0.12)], 8, at=(side * 0.62, m.roof + 0.04, 1.5), material='LampAmber'))
    for n in range(8):  # warning stripes along the bumper
        shape.add(
            box((0.25, 0.14, 0.02), (-0.88 + n * 0.25, m.sill + 0.08, m.nose + 0.11), 'ink' if n % 2 else 'white')
        )
    return shape


def tipper_bed(car):
    """An open skip full of rubble, with ribs and a shield over the cab."""
    m = car.m
    floor, top, front, back = car.bed_height + 0.08, 2.25, m.deck - 0.2, m.tail - 0.1
    half, length, middle = m.half + 0.02, front - back, (front + back) / 2
    shape = box((half * 1.7, 0.1, length), (0, floor - 0.08, middle), 'slate')
    for side in (1, -1):
        shape.add(box((0.07, top - floor, length), (side * (half - 0.03), floor, middle), car.color))
        for z in np.linspace(back + 0.1, front - 0.1, 6):
            shape.add(box((0.08, top - floor, 0.1), (side * (half + 0.03), floor, z), car.color + '*0.8'))
        shape.add(box((0.14, 0.1, length), (side * half, top - 0.05, middle), car.color + '*0.8'))
    for z in (front, back):
        shape.add(box((half * 2, top - floor, 0.07), (0, floor, z), car.color))
    shape.add(box((half * 1.9, 0.07, 1.15), (0, m.roof + 0.28, front + 0.5), car.color))
    shape.add(box((half * 1.9, m.roof + 0.3 - floor, 0.07), (0, floor, front + 0.02), car.color))
    shape.add(box((half * 1.9, 0.3, length - 0.1), (0, top - 0.55, middle), 'bark*0.8'))
    for n, (x, z, size) in enumerate(((0.2, 0.1, 0.75), (-0.45, -0.6, 0.6), (0.45, -0.85, 0.55), (-0.4, 0.75, 0.6))):
        color = ('bark', 'bark*0.85', 'slate', 'wood*0.8')[n]
        shape.add(blob((size, size * 0.55, size), (x, top - 0.08, middle + z), color, n + 1, fine=False))
    return shape


def mixer_drum(car):
    """A leaning drum with a spiral band, its hopper and the chute behind."""
    m = car.m
    profile = [
        (0.45, 0, 'white'),
        (0.9, 0.35, 'terracotta'),
        (1.08, 0.95, 'white'),
        (1.1, 1.45, 'terracotta'),
        (0.95, 2.0, 'white'),
        (0.62, 2.75, 'terracotta'),
        (0.5, 3.05),
    ]
    drum = lathe(profile, 14, 'white', crease=50)
    shape = Shape().add(drum, at=(0, car.bed_height + 0.86, m.deck - 0.28), rotate=turn(x=-76))
    for z, height in ((m.deck - 0.3, 0.75), (m.tail + 0.45, 1.35)):
        for side in (1, -1):
            shape.add(
                beam((side * 0.55, car.bed_height, z), (side * 0.4, car.bed_height + height, z), 0.06, 4, 'slate')
            )
        shape.add(box((1, 0.12, 0.14), (0, car.bed_height + height - 0.1, z), 'slate'))
    shape.add(
        lathe([(0.22, 0), (0.5, 0.4), (0.5, 0.5), (0.42, 0.5, 'ink'), (0.1, 0.3)], 8, 'slate', (0, 2.45, m.tail + 0.28))
    )
    shape.add(beam((0, 2.47, m.tail + 0.2), (0, 1.95, m.tail - 0.1), 0.17, 6, 'steel'))
    shape.add(beam((0, 2.0, m.tail - 0.1), (0.3, 1.15, m.tail - 0.6), 0.15, 6, 'steel'))
    return shape


# The top of what stands behind a truck's cab, for its collider
LOAD_HEIGHTS = {'cargo_box': 3.05, 'fire_lockers': 2.2, 'tipper_bed': 2.25, 'mixer_drum': 2.9}
