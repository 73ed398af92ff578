"""Cars: a body with doors, bonnet, boot, wheels and steering wheel as nodes of their own."""
import sys

from glb import Glb
from shapes import Shape, box, lathe, turn

AXLES, TRACK, RADIUS = (1.32, -1.28), 0.77, 0.32


def wheel():
    s = lathe([(0.24, -0.1), (RADIUS, -0.08), (RADIUS, 0.08), (0.24, 0.1)], 16, material='Rubber')
    s.add(lathe([(0.2, -0.105), (0.2, 0.105)], 8, 'steel'))
    return Shape().add(s, rotate=turn(z=90))


def write(name, paint, folder):
    glb = Glb()
    car = glb.node('Car')
    body = box((1.7, 0.5, 4.3), (0, 0.2, 0), paint, bevel=0.08)
    body.add(box((1.5, 0.5, 2.0), (0, 0.95, -0.3), paint, (0.8, 0.7)))
    glb.node('Body', car, body)
    glb.node('Bonnet', car, box((1.5, 0.15, 1.0), (0, 0, 0.5), paint), at=(0, 0.7, 0.9))
    glb.node('Boot', car, box((1.5, 0.15, 0.6), (0, 0, -0.3), paint), at=(0, 0.7, -1.5))
    for side, s in (('Left', 1), ('Right', -1)):
        for end, hinge, length in (('Front', 0.78, 0.98), ('Rear', -0.22, 0.8)):
            glb.node(f'Door{end}{side}', car, box((0.06, 0.6, length), (0, 0, -length / 2), paint), at=(s * 0.86, 0.3, hinge))
        for end, axle in zip(('Front', 'Rear'), AXLES):
            glb.node(f'Wheel{end}{side}', car, wheel(), at=(s * TRACK, RADIUS, axle))
    glb.node('SteeringWheel', car, lathe([(0.18, 0), (0.18, 0.03)], 12, 'ink'), at=(0.37, 0.85, 0.42))
    for seat, at in {'SeatDriver': (0.37, 0.5, -0.05), 'SeatPassenger': (-0.37, 0.5, -0.05), 'SeatRearLeft': (0.37, 0.5, -0.9),
                     'SeatRearRight': (-0.37, 0.5, -0.9), 'Exhaust': (0.5, 0.25, -2.15), 'LampFrontLeft': (0.62, 0.62, 2.12),
                     'LampFrontRight': (-0.62, 0.62, 2.12), 'LampRearLeft': (0.65, 0.7, -2.13), 'LampRearRight': (-0.65, 0.7, -2.13)}.items():
        glb.node(seat, car, at=at)
    glb.save(f'{folder}/{name}.glb')
    print(f'{name}: written')


if __name__ == '__main__':
    write('car', 'coral', sys.argv[1])
