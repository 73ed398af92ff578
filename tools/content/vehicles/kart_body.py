"""An open kart: a floor between four bare wheels, with a nose, side pods and the engine behind two seats."""
import numpy as np

from car import steering_wheel
from car_body import CarBody, Piece, gridded_box, wheel
from shapes import Shape, beam, box, lathe, turn


class KartBody(CarBody):
    def pod(self, side):
        """Fills the space between the wheels of one side, rounded above."""
        m = self.m
        inner, outer = m.half - 0.24, m.half
        section = [
            (inner, 0.3),
            (inner, 0.42),
            (inner + 0.08, 0.46),
            (outer - 0.05, 0.42),
            (outer, 0.34),
            (outer, 0.18),
        ]
        rows = [
            [(side * x, m.sill + (y - m.sill) * share, z) for x, y in section]
            for z, share in ((-0.42, 0.75), (-0.32, 1), (-0.05, 1), (0.2, 0.95), (0.42, 0.7), (0.47, 0.35))
        ]
        shape = self.painted(rows, (side * 0.6, 0.8, 0), crease=40)
        ends = [rows[0], rows[-1]]
        for row, way in zip(ends, (-1, 1)):
            low = [(x, m.sill, z) for x, _, z in row]
            shape.add(self.painted([low, row], (0, 0, way)))
        return shape.add(box((0.03, 0.07, 0.5), (side * (outer - 0.005), 0.22, -0.02), 'white'))

    def nose(self):
        m = self.m
        widths = (
            (0.5, 0.28, 0.52),
            (0.75, 0.3, 0.46),
            (1.0, 0.42, 0.34),
            (m.nose, 0.5, 0.24),
            (m.nose + 0.06, 0.46, 0.16),
        )
        rows = []
        for z, half, top in widths:
            rows.append([(x * half, top - 0.05 * abs(x) ** 3, z) for x in np.linspace(-1, 1, 7)])
        shape = self.painted(rows, (0, 1, 0.3), crease=40)
        for side in (1, -1):
            shape.add(
                self.painted(
                    [[row[-1 if side > 0 else 0], (side * half, m.sill, z)] for row, (z, half, _) in zip(rows, widths)],
                    (side, 0, 0),
                )
            )
        # The plate with the number in front of the steering wheel
        plate = box((0.42, 0.26, 0.03), color='white').add(box((0.07, 0.18, 0.02), (0, 0.04, 0.02), 'ink'))
        plate.add(box((0.14, 0.035, 0.02), (0, 0.03, 0.02), 'ink')).add(
            box((0.08, 0.035, 0.02), (-0.04, 0.185, 0.02), 'ink')
        )
        return shape.add(plate, at=(0, 0.46, 0.66), rotate=turn(x=-35))

    def bumpers(self):
        m = self.m
        shape = Shape()
        for z, way, half in ((m.nose + 0.1, 1, 0.62), (m.tail - 0.06, -1, 0.74)):
            corners = [(-half, z - way * 0.22), (-half + 0.1, z), (half - 0.1, z), (half, z - way * 0.22)]
            for y in (0.2, 0.32) if way < 0 else (0.2,):
                for (ax, az), (bx, bz) in zip(corners, corners[1:]):
                    shape.add(beam((ax, y, az), (bx, y, bz), 0.03, 6, 'steel'))
        return shape

    def engine(self):
        m = self.m
        shape = box((0.44, 0.24, 0.34), (-0.3, 0.2, -0.66), 'slate', bevel=0.03)
        for fin in range(5):
            shape.add(box((0.26, 0.025, 0.26), (-0.3, 0.45 + fin * 0.045, -0.66), 'steel'))
        shape.add(beam((-0.3, 0.36, -0.84), (0.34, 0.36, -0.92), 0.06, 8, 'concrete'))
        shape.add(box((0.36, 0.24, 0.28), (0.3, 0.2, -0.66), 'red', bevel=0.05))  # the tank
        shape.add(lathe([(0.05, 0), (0.05, 0.05)], 8, 'ink', (0.3, 0.44, -0.66)))
        return shape.add(
            beam((-self.track, m.radius, m.axles[1]), (self.track, m.radius, m.axles[1]), 0.03, 6, 'steel')
        )

    def shell(self):
        m = self.m
        x, y, z = m.seat
        shape = gridded_box(0.5, m.sill, m.sill + 0.05, m.tail + 0.05, m.nose - 0.1, 'ink')
        shape.add(beam((-self.track, m.radius, m.axles[0]), (self.track, m.radius, m.axles[0]), 0.025, 6, 'steel'))
        for side in (1, -1):
            shape.add(self.pod(side)).add(self.chair(0.44), at=(side * x, y + 0.02, z))
        shape.add(self.nose()).add(self.bumpers()).add(self.engine())
        shape.add(beam((x, 0.2, z + 0.85), (x, y + 0.38, z + 0.47), 0.02, 6, 'steel'))
        shape.add(steering_wheel(), at=(x, y + 0.395, z + 0.45))
        return shape.add(self.lamps(m.nose, 1, 0.24, 'LampWhite', (0.16, 0.07), 0.02)).add(self.rear_lamps('LampTail'))

    def rear_lamps(self, material, out=0.0):
        shape = Shape()
        for side in (1, -1):
            shape.add(
                box(
                    (0.16 + 2 * out, 0.08 + 2 * out, 0.05),
                    (side * 0.5, 0.36 - out, self.m.tail - 0.09 - out),
                    material=material,
                )
            )
        return shape

    def far(self):
        m = self.m
        shape = box(
            (m.half * 1.5, 0.3, m.nose - m.tail),
            (0, m.sill, (m.nose + m.tail) / 2),
            self.color,
            (0.9, 0.8),
            self.material,
        )
        for side in (1, -1):
            for axle in m.axles:
                tyre = lathe([(m.radius, -0.09), (m.radius, 0.09)], 8, 'ink')
                shape.add(tyre, at=(side * self.track, m.radius, axle), rotate=turn(z=90))
        return shape.add(self.lamps(m.nose, 1, 0.24, 'LampWhite', (0.16, 0.07))).add(self.rear_lamps('LampTail'))

    def pieces(self):
        return {
            'Body': Piece(self.shell()),
            'Far': Piece(self.far()),
            'BrakeLights': Piece(self.rear_lamps('LampBrake', 0.008)),
            'LeftWheel': Piece(wheel(self.m.radius, 1)),
            'RightWheel': Piece(wheel(self.m.radius, -1)),
        }
