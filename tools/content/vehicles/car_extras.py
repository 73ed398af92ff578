"""What tells one model of the car kit from another. Each function takes a CarBody and returns a shape."""
import numpy as np

from car_body import gridded_box, steps, wheel
from shapes import Shape, beam, blob, box, lathe, turn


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
    m = car.m
    shape = stripe(car, m.belt - 0.3, 0.16, 'coral')
    x = car.flank(-1.1, m.belt)
    shape.add(on_both_sides(lambda side: decal(car, side, (1.6, 0.46), m.belt + 0.06, -1.1, 'ink', 'Window')))
    for n in range(6):
        awning = box((0.3, 0.04, 0.29), color='coral' if n % 2 else 'white')
        for side in (1, -1):
            shape.add(awning, at=(side * (x - 0.02), m.glass_top - 0.02, -1.82 + n * 0.29), rotate=turn(z=-28 * side))
    burger = [
        (0.42, 0, 'sand'),
        (0.46, 0.1, 'bark'),
        (0.5, 0.11, 'bark'),
        (0.5, 0.2, 'amber'),
        (0.53, 0.22, 'leaf'),
        (0.47, 0.28, 'terracotta'),
        (0.4, 0.44, 'terracotta'),
        (0.18, 0.54),
    ]
    return shape.add(lathe(burger, 10, 'terracotta', (0, m.roof, -0.9)))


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


# The top of what stands behind a truck's cab, for its collider
LOAD_HEIGHTS = {'cargo_box': 3.05, 'fire_lockers': 2.2}
