"""The meshes of bicycles, motorbikes and boards. Moving pieces have their origin at their pivot."""
import math
import sys
from pathlib import Path

import numpy as np

from PIL import Image, ImageDraw

from firearms.kit import save_icons
from glb import FLOAT, Glb
from shapes import Shape, beam, box, lathe, orient, prism, turn

OUTPUT = 'vehicles/rides'

SIDES = (1, -1)
CYCLE_WHEEL, CYCLE_AXLE = 0.34, 0.55  # radius; distance of each axle from the middle
CYCLE_SEAT, CYCLE_GRIP = (0, 0.9, -0.22), (0.24, 1.12, 0.36)
CRANK, CRANK_RADIUS = (0, 0.32, -0.08), 0.15
MOTOR_AXLE, MOTOR_SEAT, MOTOR_GRIP = 0.72, (0, 0.76, -0.2), (0.33, 1.08, 0.36)
MOTOR_WHEEL, SCOOTER_WHEEL = 0.33, 0.26
UNICYCLE_WHEEL, UNICYCLE_SEAT = 0.3, (0, 0.86, 0)
GYRO_WHEEL, GYRO_GRIP = 0.2, (0.2, 1.22, 0.36)
BEACON = (0, 1.2, -0.92)
DECK = 0.13  # height of a skateboard's top


def joined(*shapes, pivot=(0, 0, 0)):
    whole = Shape()
    for shape in shapes:
        whole.add(shape, at=np.negative(pivot))
    return whole


def tubes(points, radius, color):
    return joined(*(beam(a, b, radius, 6, color) for a, b in zip(points, points[1:])))


def mirrored(point, side):
    return (point[0] * side, *point[1:])


def side_profile(outline, width, color):
    """Extrudes an outline of (z, y) across the vehicle."""
    return Shape().add(orient(prism(outline, width, color)), rotate=turn(y=-90))


def wheel(radius, width, depth, spokes, spoke_radius, rim='steel'):
    half, inner = width / 2, radius - depth
    profile = [(inner, -half), (radius - depth * 0.3, -half), (radius, -half / 2), (radius, half / 2)]
    profile += [(radius - depth * 0.3, half), (inner, half, rim), (inner - 0.02, 0, rim), (inner, -half)]
    shape = Shape().add(lathe(profile, 18, 'ink', caps=(False, False)), rotate=turn(z=90))
    shape.add(beam((-half - 0.02, 0, 0), (half + 0.02, 0, 0), max(0.03, spoke_radius * 2.5), 8, rim))
    for angle in np.linspace(0, 2 * math.pi, spokes, endpoint=False):
        shape.add(beam((0, 0, 0), (0, inner * math.cos(angle), inner * math.sin(angle)), spoke_radius, 4, rim))
    return shape


def saddle(at):
    return box((0.18, 0.06, 0.27), np.add(at, (0, -0.05, -0.04)), 'ink', taper=(0.8, 0.9), bevel=0.02)


def handlebar(grip, stem, radius):
    ends = [mirrored(grip, side) for side in SIDES]
    shape = tubes([ends[0], stem, ends[1]], radius, 'steel')
    for side, end in zip(SIDES, ends):
        shape.add(beam(np.add(end, (-0.06 * side, 0, 0)), np.add(end, (0.07 * side, 0, 0)), radius * 1.5, 6, 'ink'))
    return shape


def pedal(at=(0, 0, 0)):
    return box((0.1, 0.025, 0.07), at, 'ink')


def crank(has_pedals):
    shape = beam((-0.09, 0, 0), (0.09, 0, 0), 0.022, 6, 'steel')
    for side in SIDES:
        shape.add(beam((0.09 * side, 0, 0), (0.09 * side, -CRANK_RADIUS * side, 0), 0.014, 4, 'steel'))
        if has_pedals:
            shape.add(pedal((0.14 * side, -CRANK_RADIUS * side, 0)))
    return shape


def bicycle_frame(color, is_city):
    head, post, rear = (0, 0.88, 0.42), (0, 0.76, -0.22), (0, CYCLE_WHEEL, -CYCLE_AXLE)
    shape = tubes([(0, 0.88, -0.25), CRANK, (0, 0.76, 0.45), head, (0, 0.5, -0.14) if is_city else post], 0.026, color)
    shape.add(saddle(CYCLE_SEAT)).add(beam((-0.06, *CRANK[1:]), (-0.05, *CRANK[1:]), 0.1, 12, 'slate'))
    if not is_city:
        return shape
    for side in SIDES:
        shape.add(tubes([post, (0.06 * side, *rear[1:]), CRANK], 0.015, color))
        shape.add(beam((0.06 * side, *rear[1:]), (0.06 * side, 0.73, -0.72), 0.01, 4, 'steel'))
    return shape.add(box((0.15, 0.02, 0.42), (0, 0.73, -0.55), 'steel'))


def swing_arm():
    """It carries the mountain bike's rear wheel and turns about the crank."""
    top = (0, 0.6, -0.2)
    arms = (tubes([top, (0.06 * side, CYCLE_WHEEL, -CYCLE_AXLE), CRANK, top], 0.018, 'slate') for side in SIDES)
    return joined(*arms, pivot=CRANK)


def coil():
    """A shock absorber along y, modelled at a third of its length: the suspension scales it from 3 down to 2."""
    shape = beam((0, 0, 0), (0, 0.1, 0), 0.012, 6, 'steel')
    for turn_index in range(5):
        y = 0.015 + 0.016 * turn_index
        shape.add(beam((0, y, 0), (0, y + 0.006, 0), 0.035, 8, 'red'))
    return shape


def bicycle_steering(is_city):
    crown, stem = (0, 0.73, 0.46), (0, 1.08, 0.39)
    shape = handlebar(CYCLE_GRIP, stem, 0.015).add(beam(crown, stem, 0.018, 6, 'steel'))
    for side in SIDES:
        shape.add(tubes([crown, (0.055 * side, 0.7, 0.47), (0.055 * side, CYCLE_WHEEL, CYCLE_AXLE)], 0.018, 'slate'))
    if is_city:
        shape.add(box((0.28, 0.22, 0.2), (0, 0.8, 0.56), 'wood', taper=(1.2, 1.2)))
        shape.add(box((0.3, 0.01, 0.2), (0, 1.015, 0.56), 'bark*0.5'))  # its inside
    return joined(shape, pivot=(0, 0, CYCLE_AXLE))


def motor_steering(radius, color):
    stem = (0, 1.02, 0.44)
    shape = handlebar(MOTOR_GRIP, stem, 0.018)
    for side in SIDES:
        shape.add(beam((0.1 * side, radius, MOTOR_AXLE), (0.1 * side, 1.0, 0.46), 0.028, 6, 'steel'))
    shape.add(box((0.17, 0.04, 0.42), (0, radius * 2 + 0.03, MOTOR_AXLE + 0.02), color, taper=(0.7, 0.7)))
    shape.add(beam((0, 0.95, 0.5), (0, 0.95, 0.64), 0.1, 10, color))
    shape.add(beam((0, 0.95, 0.64), (0, 0.95, 0.655), 0.085, 10, 'white', 'LampWhite'))
    return joined(shape, pivot=(0, 0, MOTOR_AXLE))


def motorbike(color):
    shape = side_profile([(-0.05, 0.66), (0.46, 0.7), (0.46, 0.95), (0.2, 0.98), (-0.05, 0.8)], 0.3, color)
    shape.add(side_profile([(-0.05, 0.58), (-0.05, 0.72), (-0.55, 0.74), (-0.95, 0.88), (-0.9, 0.74)], 0.25, color))
    shape.add(box((0.26, 0.07, 0.55), (0, 0.7, -0.3), 'ink', bevel=0.025))
    shape.add(box((0.28, 0.3, 0.56), (0, 0.22, 0.04), 'slate', bevel=0.05))
    for fin in range(4):
        shape.add(box((0.3, 0.025, 0.3), (0, 0.52 + fin * 0.045, 0.14), 'steel'))
    for side in SIDES:
        shape.add(beam((0.12 * side, 0.36, -0.15), (0.12 * side, MOTOR_WHEEL, -MOTOR_AXLE), 0.035, 4, 'ink'))
        shape.add(
            tubes([(0.1 * side, 0.55, 0.34), (0.15 * side, 0.22, 0.3), (0.19 * side, 0.24, -0.4)], 0.025, 'steel')
        )
        shape.add(beam((0.19 * side, 0.24, -0.4), (0.2 * side, 0.42, -0.92), 0.055, 8, 'concrete'))
    return shape.add(box((0.16, 0.07, 0.04), (0, 0.78, -0.95), material='LampRed'))


def police_kit():
    """Windscreen, panniers and a beacon on its mast."""
    shape = side_profile([(0.5, 0.98), (0.56, 0.98), (0.44, 1.32), (0.42, 1.32)], 0.36, 'sky')
    for side in SIDES:
        shape.add(box((0.18, 0.3, 0.42), (0.25 * side, 0.46, -0.72), 'white', bevel=0.04))
        shape.add(box((0.19, 0.08, 0.43), (0.25 * side, 0.58, -0.72), 'navy'))
    shape.add(box((0.31, 0.08, 0.36), (0, 0.78, 0.24), 'navy'))
    shape.add(beam((0, 0.85, -0.9), BEACON, 0.012, 4, 'steel'))
    return shape.add(beam(BEACON, np.add(BEACON, (0, 0.1, 0)), 0.05, 8, 'blue'))


def scooter():
    rear = [(0.02, 0.22), (-0.04, 0.68), (-0.7, 0.7), (-1.02, 0.5), (-0.98, 0.36), (-0.45, 0.22)]
    shape = side_profile(rear, 0.3, 'mint').add(box((0.3, 0.1, 0.66), (0, 0.67, -0.38), 'bark', bevel=0.04))
    shape.add(box((0.48, 0.06, 0.8), (0, 0.19, 0.04), 'slate', bevel=0.02))
    shape.add(
        side_profile([(0.36, 0.2), (0.44, 0.2), (0.56, 0.6), (0.48, 0.92), (0.42, 0.92), (0.45, 0.55)], 0.46, 'mint')
    )
    shape.add(box((0.42, 0.26, 0.5), (0, 0.32, -0.7), 'mint*0.9', taper=(0.8, 0.7), bevel=0.06))
    return shape.add(box((0.16, 0.08, 0.04), (0, 0.52, -1.01), material='LampRed'))


def unicycle():
    crown = (0, UNICYCLE_WHEEL * 2 + 0.05, 0)
    shape = saddle(UNICYCLE_SEAT).add(beam(crown, (0, 0.82, 0), 0.02, 6, 'steel'))
    for side in SIDES:
        shape.add(tubes([crown, (0.06 * side, crown[1] - 0.03, 0), (0.06 * side, UNICYCLE_WHEEL, 0)], 0.018, 'coral'))
    return shape


def gyroboard():
    stem = (0, GYRO_GRIP[1], GYRO_GRIP[2] + 0.02)
    shape = box((0.58, 0.12, 0.4), (0, 0.1, 0), 'white', bevel=0.04).add(box((0.5, 0.015, 0.3), (0, 0.22, 0), 'slate'))
    shape.add(beam((0, 0.16, 0.19), stem, 0.03, 8, 'teal')).add(handlebar(GYRO_GRIP, stem, 0.016))
    for side in SIDES:
        shape.add(box((0.14, 0.04, 0.3), (0.35 * side, 0.41, 0), 'teal', taper=(0.8, 0.6)))
    return shape


def skateboard():
    top = [(0.47, DECK + 0.05), (0.33, DECK), (-0.33, DECK), (-0.47, DECK + 0.05)]
    shape = Shape()
    for a, b in zip(top, top[1:]):
        shape.add(side_profile([a, b, (b[0], b[1] - 0.022), (a[0], a[1] - 0.022)], 0.25, 'amber'))
    for z in (-0.27, 0.27):
        shape.add(box((0.16, 0.07, 0.04), (0, 0.04, z), 'steel', taper=(0.4, 1)))
        for side in SIDES:
            shape.add(beam((0.08 * side, 0.04, z), (0.13 * side, 0.04, z), 0.04, 8, 'coral'))
    return shape


def deck_designs():
    """A sheet of two, side by side: stripes and a chequerboard."""
    picture = Image.new('RGB', (128, 192), '#232733')
    draw = ImageDraw.Draw(picture)
    for x, color in ((18, '#f4ae3d'), (28, '#e8624f'), (38, '#f4ae3d')):
        draw.rectangle((x, 0, x + 7, 192), color)
    for row in range(12):
        for column in range(row % 2, 4, 2):
            draw.rectangle((64 + column * 16, row * 16, 79 + column * 16, row * 16 + 15), '#9fcfb0')
    return picture


def add_grip_tape(glb):
    """Its texture coordinates cover the first design of the sheet."""
    half_width, half_length = 0.105, 0.32
    s = Shape('white', crease=0)
    corners = ((-1, -1), (-1, 1), (1, 1), (1, -1))
    s.points = [np.array((x * half_width, DECK + 0.004, z * half_length)) for x, z in corners]
    s.face((0, 1, 2, 3), 'white')
    glb.node('GripTape', shape=s)
    positions = next(s.primitives())[1]['position']
    uv = np.ascontiguousarray((0.25, 0.5) + positions[:, [0, 2]] / (half_width * 4.1, half_length * 2), np.float32)
    glb.json['meshes'][-1]['primitives'][0]['attributes']['TEXCOORD_0'] = glb.accessor(uv, FLOAT, 34962)


def two_wheeler(pieces, name, wheels, radius, axle):
    whole = Shape().add(pieces[f'{name}Frame' if f'{name}Frame' in pieces else name])
    whole.add(pieces[f'{name}Steering'], (0, 0, axle))
    for z in (axle, -axle):
        whole.add(pieces[f'{wheels}Wheel'], (0, radius, z))
    return whole


def save_portraits(folder, vehicles):
    """Their icons. The painter tilts guns upwards, and vehicles stand level."""
    save_icons(folder, {name: Shape().add(shape, rotate=turn(x=20)) for name, shape in vehicles.items()})


def main(folder):
    pieces = {
        'MountainFrame': bicycle_frame('amber', False),
        'MountainSteering': bicycle_steering(False),
        'MountainWheel': wheel(CYCLE_WHEEL, 0.07, 0.06, 10, 0.005),
        'CityFrame': bicycle_frame('blue', True),
        'CitySteering': bicycle_steering(True),
        'CityWheel': wheel(CYCLE_WHEEL, 0.045, 0.04, 12, 0.004),
        'Crank': crank(False),
        'CrankWithPedals': crank(True),
        'Pedal': pedal(),
        'SwingArm': swing_arm(),
        'Coil': coil(),
        'PoliceMotorbike': motorbike('white').add(police_kit()),
        'PoliceMotorbikeSteering': motor_steering(MOTOR_WHEEL, 'navy'),
        'Motorbike': motorbike('red'),
        'MotorbikeSteering': motor_steering(MOTOR_WHEEL, 'red'),
        'MotorbikeWheel': wheel(MOTOR_WHEEL, 0.15, 0.11, 5, 0.02),
        'Scooter': scooter(),
        'ScooterSteering': motor_steering(SCOOTER_WHEEL, 'mint'),
        'ScooterWheel': wheel(SCOOTER_WHEEL, 0.13, 0.11, 6, 0.03, 'chalk'),
        'Unicycle': unicycle(),
        'UnicycleWheel': wheel(UNICYCLE_WHEEL, 0.06, 0.05, 10, 0.005).add(crank(True)),
        'Gyroboard': gyroboard(),
        'GyroboardWheel': wheel(GYRO_WHEEL, 0.1, 0.07, 5, 0.02, 'chalk'),
        'Skateboard': skateboard(),
    }
    glb = Glb()
    for name, shape in pieces.items():
        glb.node(name, shape=shape)
    gyro = Shape().add(pieces['Gyroboard'])
    for side in (-1, 1):
        gyro.add(pieces['GyroboardWheel'], (0.35 * side, GYRO_WHEEL, 0))
    unicycle_whole = Shape().add(pieces['Unicycle']).add(pieces['UnicycleWheel'], (0, UNICYCLE_WHEEL, 0))
    save_icons(
        'vehicles/rides/icons',
        {
            'Gyroboard': Shape().add(gyro, rotate=turn(y=60)),
            'Unicycle': Shape().add(unicycle_whole, rotate=turn(x=24)),
        },
    )
    two_wheelers = {
        'CityBicycle': two_wheeler(pieces, 'City', 'City', CYCLE_WHEEL, CYCLE_AXLE).add(
            pieces['CrankWithPedals'], CRANK
        ),
        'MountainBike': two_wheeler(pieces, 'Mountain', 'Mountain', CYCLE_WHEEL, CYCLE_AXLE)
        .add(pieces['SwingArm'], CRANK)
        .add(pieces['CrankWithPedals'], CRANK),
        'Scooter': two_wheeler(pieces, 'Scooter', 'Scooter', SCOOTER_WHEEL, MOTOR_AXLE),
        'Motorbike': two_wheeler(pieces, 'Motorbike', 'Motorbike', MOTOR_WHEEL, MOTOR_AXLE),
        'PoliceMotorbike': two_wheeler(pieces, 'PoliceMotorbike', 'Motorbike', MOTOR_WHEEL, MOTOR_AXLE),
    }
    save_portraits('vehicles/rides/icons', two_wheelers | {'Skateboard': pieces['Skateboard']})
    add_grip_tape(glb)
    glb.save(folder / 'rides.glb')
    deck_designs().save(folder / 'deck_designs.png')


if __name__ == '__main__':
    main(Path(sys.argv[1]))
