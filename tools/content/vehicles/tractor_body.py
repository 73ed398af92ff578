"""A tractor: a slim bonnet, large rear wheels below wings, and an open seat, with a roof where the model is high."""
import math

import numpy as np

from car import steering_wheel
from car_body import SIDES, CarBody, Piece, gridded_box, wheel
from shapes import Shape, beam, box, lathe, sheet, turn

HEADROOM = 1.2  # metres between a seat and a roof; lower models have none


class TractorBody(CarBody):
    @property
    def inside(self):
        """From the middle to the inner side of a rear wheel."""
        return self.track - self.m.radius * 0.36

    def bonnet(self):
        m = self.m
        half, low = self.inside * 0.72, m.sill + 0.1
        shape = gridded_box(half, low, m.nose_top, m.cowl, m.nose - 0.04, self.color, self.material, 0.3)
        shape.add(
            box(
                (half * 2, m.belt - m.nose_top, m.nose - m.cowl - 0.04),
                (0, m.nose_top, (m.nose + m.cowl) / 2 - 0.02),
                self.color,
                (0.78, 0.97),
                self.material,
            )
        )
        shape.add(box((half * 1.5, m.nose_top - low - 0.2, 0.05), (0, low + 0.08, m.nose - 0.05), 'ink'))
        for side in (1, -1):
            for n in range(3):  # slots in the engine's sides
                shape.add(box((0.02, 0.05, 0.4), (side * (half + 0.005), low + 0.1 + n * 0.1, m.nose - 0.5), 'ink'))
        pipe = np.array((half * 0.55, m.belt - 0.05, m.nose - (m.nose - m.cowl) * 0.45))
        size = m.radius / 0.69
        shape.add(beam(pipe, pipe + (0, 0.85 * size, 0), 0.045 * size, 7, 'steel'))
        return shape.add(beam(pipe + (0, 0.25 * size, 0), pipe + (0, 0.6 * size, 0), 0.08 * size, 8, 'slate'))

    def wing(self, side):
        """Over a rear wheel, down to the platform."""
        m = self.m
        reach, axle = m.radius * 1.12, m.axles[1]
        arc = [(axle + reach * math.cos(a), m.radius + reach * math.sin(a)) for a in np.radians(range(20, 166, 18))]
        inner, outer = side * self.inside * 0.98, side * (m.half + 0.02)
        shape = self.lined([[(outer, y, z), (inner, y, z)] for z, y in arc], (0, 1, 0))
        low = m.sill + 0.05
        panel = [[(inner, low, z), (inner, y, z)] for z, y in arc]
        return shape.add(self.painted(panel, (-side, 0, 0))).add(sheet(panel, 'slate', (side, 0, 0)))

    def roof_frame(self):
        m = self.m
        shape = box(
            (m.half * 1.5, 0.1, 1.5), (0, m.roof - 0.1, m.seat[2] + 0.15), self.color, (0.92, 0.92), self.material
        )
        for side in (1, -1):
            for z, foot in ((m.seat[2] - 0.5, m.sill + 0.3), (m.seat[2] + 0.8, m.sill + 0.05)):
                x = self.inside * 0.92
                shape.add(beam((side * x, foot, z), (side * x, m.roof - 0.05, z), 0.035, 5, 'ink'))
            shape.add(
                box((0.16, 0.1, 0.06), (side * m.half * 0.5, m.roof - 0.2, m.seat[2] + 0.86), material='LampWhite')
            )
        return shape

    def shell(self):
        m = self.m
        x, y, z = m.seat
        shape = gridded_box(self.inside * 0.97, m.sill, m.sill + 0.08, m.tail + 0.1, m.cowl + 0.1, 'slate')
        shape.add(gridded_box(0.2, m.front_radius, m.sill + 0.15, m.cowl - 0.1, m.nose - 0.1, 'ink'))
        for axle, radius in zip(m.axles, (m.front_radius, m.radius)):
            shape.add(beam((-self.track, radius, axle), (self.track, radius, axle), 0.06, 6, 'ink'))
        shape.add(box((0.4, max(0.05, y - 0.2 - m.sill), 0.4), (x, m.sill + 0.05, z), 'ink')).add(
            self.chair(0.48), at=m.seat
        )
        shape.add(beam((x, m.sill + 0.1, z + 0.75), (x, y + 0.38, z + 0.47), 0.03, 6, 'ink'))
        shape.add(steering_wheel(), at=(x, y + 0.395, z + 0.45))
        for _, side in SIDES:
            shape.add(self.wing(side))
        if m.roof - y > HEADROOM:
            shape.add(self.roof_frame())
        return shape.add(self.bonnet()).add(self.head_lamps()).add(self.rear_lamps('LampTail'))

    def head_lamps(self):
        m = self.m
        shape = Shape()
        for side in (1, -1):
            lamp = lathe([(0.09, 0), (0.08, 0.03)], 8, material='LampWhite')
            shape.add(lamp, at=(side * self.inside * 0.45, m.nose_top - 0.1, m.nose - 0.03), rotate=turn(x=90))
        return shape

    def rear_lamps(self, material, out=0.0):
        m = self.m
        shape = Shape()
        place = m.radius * 2 - 0.12 - out, m.axles[1] - m.radius * 0.78 - 0.03 - out
        for side in (1, -1):
            size = (0.14 + 2 * out, 0.08 + 2 * out, 0.05)
            shape.add(box(size, (side * self.track, *place), material=material))
        return shape

    def far(self):
        m = self.m
        half = self.inside * 0.72
        size = half * 2, m.belt - m.sill - 0.1, m.nose - m.cowl
        shape = box(size, (0, m.sill + 0.1, (m.nose + m.cowl) / 2), self.color, (0.9, 0.97), self.material)
        shape.add(
            box(
                (m.half * 2, 0.1, m.radius * 1.6), (0, m.radius * 2.05, m.axles[1]), self.color, (1, 0.6), self.material
            )
        )
        shape.add(box((self.inside * 1.9, 0.1, m.cowl - m.tail), (0, m.sill, (m.cowl + m.tail) / 2), 'slate'))
        shape.add(self.chair(0.48), at=m.seat)
        if m.roof - m.seat[1] > HEADROOM:
            shape.add(self.roof_frame())
        for _, side in SIDES:
            for axle, radius in zip(m.axles, (m.front_radius, m.radius)):
                tyre = lathe([(radius, -radius * 0.3), (radius, radius * 0.3)], 10, 'ink')
                shape.add(tyre, at=(side * self.track, radius, axle), rotate=turn(z=90))
        return shape.add(self.head_lamps()).add(self.rear_lamps('LampTail'))

    def pieces(self):
        m = self.m
        pieces = {
            'Body': Piece(self.shell()),
            'Far': Piece(self.far()),
            'BrakeLights': Piece(self.rear_lamps('LampBrake', 0.008)),
        }
        for name, side in SIDES:
            pieces[f'{name}Wheel'] = Piece(wheel(m.radius, side, has_lugs=True))
            pieces[f'{name}FrontWheel'] = Piece(wheel(m.front_radius, side))
        return pieces
