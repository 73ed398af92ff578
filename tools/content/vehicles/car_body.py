"""Builds the meshes of one car from its measures. Panels are fine grids, so that dents have vertices to move."""
import math
from dataclasses import dataclass

import numpy as np

from car import steering_wheel
from palette import MATERIALS, linear
from shapes import Shape, beam, box, lathe, sheet, turn

GRID = 0.3  # metres between the vertices of a panel
SIDES = (('Left', 1), ('Right', -1))

MATERIALS['Paint'] = dict(color=(1, 1, 1, 1), roughness=0.4)  # the game tints it
# Dark, so that one sees when somebody brakes
MATERIALS['LampTail'] = dict(color=linear('red*0.45'), glow=(0.12, 0.01, 0.01), roughness=0.4)
MATERIALS['LampBrake'] = dict(color=linear('coral'), glow=(1, 0.08, 0.04), roughness=0.4)


def steps(start, end, step=GRID, also=()):
    """From start to end in even steps, with those of `also` that lie between."""
    count = max(1, round(abs(end - start) / step))
    fixed = [x for x in also if min(start, end) < x < max(start, end)]
    even = [x for x in np.linspace(start, end, count + 1) if x in (start, end) or all(abs(x - f) > 0.06 for f in fixed)]
    return sorted({round(float(x), 4) for x in even + fixed}, reverse=start > end)


def gridded_box(half, bottom, top, back, front, color, material='World', step=0.45):
    """A box around the car's axis whose faces can dent."""
    xs, ys, zs = steps(-half, half, step), steps(bottom, top, step), steps(back, front, step)
    shape = Shape()
    for side in (1, -1):
        shape.add(sheet([[(side * half, y, z) for y in ys] for z in zs], color, (side, 0, 0), material))
    for z, way in ((front, 1), (back, -1)):
        shape.add(sheet([[(x, y, z) for x in xs] for y in ys], color, (0, 0, way), material))
    shape.add(sheet([[(x, top, z) for x in xs] for z in zs], color, (0, 1, 0), material))
    return shape.add(sheet([[(x, bottom, z) for x in (-half, half)] for z in (back, front)], 'ink', (0, -1, 0)))


def wheel(radius, side, has_lugs=False):
    """Its axle lies along x; all of it has vertex colours, for the tyre material."""
    rim, width = radius * 0.66, radius * 0.32
    profile = [
        (radius * 0.9, -width),
        (radius, -width * 0.75),
        (radius, width * 0.75),
        (radius * 0.9, width),
        (rim, width * 0.9),
    ]
    shape = lathe(profile, 14, 'ink', caps=(True, False))
    shape.add(lathe([(rim, width * 0.35), (rim, width * 0.4)], 14, 'slate*0.6', caps=(False, True)))
    shape.add(lathe([(rim, width * 0.4), (rim * 0.94, width * 0.9)], 14, 'steel', caps=(False, False)))
    for spoke in range(5):
        shape.add(
            box((rim * 0.3, width * 0.4, rim), (0, width * 0.4, rim * 0.5), 'concrete'), rotate=turn(y=72 * spoke)
        )
    shape.add(lathe([(rim * 0.3, width * 0.4), (rim * 0.26, width * 0.95)], 8, 'steel'))
    if has_lugs:
        lug = box((radius * 0.16, width * 0.85, radius * 0.1), color='slate*0.55', taper=(0.8, 0.8))
        for n in range(28):  # in two rows, one shifted against the other
            low = -width * (0.95 if n % 2 else -0.1)
            place = turn(y=360 / 28 * n)
            shape.add(lug, at=place @ np.array((0, low, radius * 0.985)), rotate=place)
    return Shape().add(shape, rotate=turn(z=-90 * side))


@dataclass
class Piece:
    """A node of the mesh file: its shape lies around its pivot."""

    shape: Shape
    pivot: tuple = (0, 0, 0)
    pitch: float = 0  # degrees

    @staticmethod
    def hinged(shape, pivot, pitch=0):
        moved = Shape().add(shape, at=-np.array(pivot, float))
        return Piece(Shape().add(moved, rotate=turn(x=-pitch)), tuple(pivot), pitch)


class CarBody:
    def __init__(self, model):
        self.m = model
        self.color, self.material = (model.paint, 'World') if model.paint else ('white', 'Paint')
        self.arch = model.radius * 1.2
        self.track = model.track or model.half - model.radius * 0.36

    # ---- the outline

    def flank(self, z, y):
        """Half the width at a place."""
        m = self.m
        heights = (m.sill, m.sill + 0.1, (m.sill + m.belt) / 2, m.belt - 0.12, m.belt, m.glass_top)
        profile = np.interp(y, heights, (0.92, 0.975, 1, 0.985, 0.94, m.roof_share))
        rear = 1 if m.rear == 'chassis' else max(m.corner, 0.88)
        along = (m.tail, m.tail + 0.2, m.tail + 0.6, m.nose - 0.7, m.nose - 0.22, m.nose)
        taper = np.interp(z, along, (rear, (1 + rear) / 2 + 0.01, 1, 1, (1 + m.corner) / 2 + 0.01, m.corner))
        return float(m.half * profile * min(taper, 1))

    def top(self, z):
        """The upper edge of the flanks."""
        m = self.m
        shoulder = m.cowl + (m.nose - m.cowl) * 0.7
        edge = np.interp(z, (m.cowl, shoulder, m.nose), (m.belt, m.belt - (m.belt - m.nose_top) * 0.5, m.nose_top))
        return float(max(edge, self.underside(z) + 0.05))

    def underside(self, z):
        arches = [
            self.m.radius + math.sqrt(self.arch**2 - (z - a) ** 2)
            for a in self.m.axles
            if abs(z - a) < self.arch - 1e-3
        ]
        return max([self.m.sill] + arches)

    def painted(self, rows, outwards, color=None, **more):
        return sheet(rows, color or self.color, outwards, 'World' if color else self.material, **more)

    def lined(self, rows, outwards, color=None):
        """Paint outside and trim inside."""
        inner = np.asarray(rows, float) - np.array(outwards) * 0.035
        return self.painted(rows, outwards, color).add(sheet(inner[:, [0, -1]], 'slate', -np.array(outwards)))

    def side_panel(self, back, front, side, color=None):
        m = self.m
        arches = [a + self.arch * math.cos(math.radians(d)) for a in m.axles for d in range(0, 181, 30)]
        rows = []
        for z in steps(back, front, also=arches + [m.tail + 0.2, m.nose - 0.22]):
            low, high = self.underside(z), self.top(z)
            creases = (m.sill + 0.1, (m.sill + m.belt) / 2, m.belt - 0.12)
            rows.append(
                [(side * self.flank(z, y), y, z) for y in [low] + [min(max(c, low), high) for c in creases] + [high]]
            )
        return self.lined(rows, (side, 0, 0), color)

    def end_panel(self, z, way, bottom, top):
        across = np.linspace(-1, 1, 7)
        rows = [
            [(x * self.flank(z, y), y, z + way * 0.05 * (1 - x**4)) for x in across] for y in steps(bottom, top, 0.22)
        ]
        cap = [rows[-1], [(x, y, z - way * 0.02) for x, y, _ in rows[-1]]]
        return self.lined(rows, (0, 0, way)).add(self.painted(cap, (0, 1, 0)))

    def lid(self, back, front):
        across = np.linspace(-1, 1, 6)
        rows = []
        for z in steps(back, front, 0.25):
            crown = 0.04 * min(1, (self.m.nose - z) / 0.3, (z - self.m.tail) / 0.3)
            rows.append(
                [(x * self.flank(z, self.top(z)), self.top(z) + 0.003 + crown * (1 - x * x), z) for x in across]
            )
        return self.lined(rows, (0, 1, 0))

    # ---- the cabin

    def post(self, side, low_z, high_z, width=0.035):
        m = self.m
        low = (side * (self.flank(low_z, m.belt) - 0.02), m.belt - 0.02, low_z)
        high = (side * (self.flank(high_z, m.glass_top) - 0.02), m.glass_top + 0.01, high_z)
        return beam(low, high, width * m.half / 0.885, 4, self.color, self.material, crease=0)

    def side_rows(self, side, low, high, inset=0.0):
        """The upper flank between a (back, front) pair at the belt and one at the roof."""
        m = self.m
        columns = np.linspace(0, 1, max(2, round((low[1] - low[0]) / 0.45) + 1))
        rows = []
        for share in (0, 0.5, 1):
            y = m.belt + (m.glass_top - m.belt) * share
            back, front = (a + (b - a) * share for a, b in zip(low, high))
            rows.append([(side * (self.flank(z, y) - inset), y, z) for z in back + (front - back) * columns])
        return rows

    @staticmethod
    def pane(rows, outwards):
        return sheet(rows, 'sky', outwards, 'Glass').add(sheet(rows, 'sky', -np.array(outwards), 'Glass'))

    def screen(self, low_z, high_z, way):
        m = self.m
        rows = []
        for share in (0, 0.5, 1):
            y, z = m.belt + (m.glass_top - m.belt) * share, low_z + (high_z - low_z) * share
            rows.append([(x * (self.flank(z, y) - 0.03), y, z) for x in (-1, -0.35, 0.35, 1)])
        pitch = math.degrees(math.atan2(high_z - low_z, m.glass_top - m.belt))
        return rows, (0, 0.3, way), rows[1][0][1:], pitch

    def screen_piece(self, low_z, high_z, way):
        rows, outwards, (y, z), pitch = self.screen(low_z, high_z, way)
        return Piece.hinged(self.pane(rows, outwards), (0, y, z), pitch)

    def roof(self):
        m = self.m
        rise = m.roof - m.glass_top
        bevel = min(0.16, rise * 1.6)
        section = ((-1, 0), (-0.97, 0.65), (-0.8, 0.95), (-0.3, 1), (0.3, 1), (0.8, 0.95), (0.97, 0.65), (1, 0))
        zs = [m.roof_back - 0.03] + steps(m.roof_back + bevel / 2, m.roof_front - bevel, 0.4) + [m.roof_front + 0.03]
        rows = [
            [(x * self.flank(z, m.glass_top), m.glass_top + rise * y * (0 < n < len(zs) - 1), z) for x, y in section]
            for n, z in enumerate(zs)
        ]
        lining = [[(x, m.glass_top - 0.002, z) for x, _, z in (row[0], row[-1])] for row in (rows[0], rows[-1])]
        return self.painted(rows, (0, 1, 0), crease=50).add(sheet(lining, 'concrete', (0, -1, 0)))

    def interior(self):
        m = self.m
        x, y, z = m.seat
        inner = (self.track - m.radius * 0.4) * 2
        shape = box((inner, 0.05, m.nose - m.shell_end - 0.1), (0, m.sill, (m.nose + m.shell_end) / 2), 'ink')
        shape.add(
            box(
                (m.half * 1.82, max(0.03, y - 0.23 - m.sill), m.door[0] - m.door[1] + 0.2),
                (0, m.sill, sum(m.door) / 2),
                'slate*0.7',
            )
        )
        back, front = max(m.axles[1] + self.arch, m.shell_end), m.axles[0] - self.arch
        shape.add(box((m.half * 1.82, 0.03, front - back), (0, m.sill - 0.004, (front + back) / 2), 'ink'))
        dash = min(m.cowl - 0.15, z + 0.8)
        shape.add(
            box((m.half * 1.74, 0.2, m.cowl - dash + 0.17), (0, m.belt - 0.2, (m.cowl + dash - 0.17) / 2), 'slate')
        )
        shape.add(box((inner, m.belt - m.sill - 0.1, 0.04), (0, m.sill, min(m.cowl, z + 1.05)), 'ink'))
        if m.nose - m.cowl > 0.7:  # what shows when the bonnet is gone
            shape.add(
                box(
                    (0.7, m.nose_top - m.sill - 0.14, (m.nose - m.cowl) * 0.5),
                    (0, m.sill + 0.05, (m.nose + m.cowl) / 2),
                    'steel*0.6',
                    (0.8, 0.9),
                )
            )
        for side in (x, -x):
            shape.add(self.chair(0.48), at=(side, y, z))
        if m.rear in ('boot', 'hatch') and m.roof_back < z - 0.9:
            shape.add(self.rear_bench(), at=(0, y, z - 0.92))
        return shape.add(steering_wheel(), at=(x, y + 0.395, z + 0.45))

    @staticmethod
    def chair(width):
        """Its back ends below the shoulders, so that one sees who drives from behind."""
        back = box((width, 0.34, 0.11), color='cream*0.7', taper=(0.9, 0.7))
        return box((width, 0.16, 0.5), (0, -0.16, 0.03), 'cream*0.7').add(
            back, at=(0, -0.02, -0.24), rotate=turn(x=-17)
        )

    def rear_bench(self):
        """As wide as the wheel housings let it be."""
        return self.chair((self.track - self.m.radius * 0.75) * 2 - 0.02)

    # ---- the pieces

    def lamps(self, z, way, y, material, size=(0.3, 0.11), out=0.0):
        shape = Shape()
        half = self.m.half * 0.8 if self.m.rear == 'chassis' and way < 0 else self.flank(z, y)
        for side in (1, -1):
            shape.add(
                box((*size, 0.08), (side * (half - size[0] / 2 - 0.05), y, z + way * (0.015 + out)), material=material)
            )
        return shape

    def rear_lamps(self, material, out=0.0):
        m = self.m
        y = m.sill + 0.22 if m.rear == 'chassis' else m.belt - 0.25
        return self.lamps(m.tail, -1, y - out, material, (0.3 + 2 * out, 0.13 + 2 * out), out)

    def shell(self):
        m = self.m
        shape = Shape()
        for _, side in SIDES:
            shape.add(self.side_panel(m.door[0] + 0.008, m.nose, side))
            shape.add(self.side_panel(m.shell_end, m.door[1] - 0.008, side))
            shape.add(self.wheel_housings(side))
            shape.add(self.post(side, m.cowl, m.roof_front)).add(self.post(side, m.door[1], m.door[1]))
            if m.rear != 'bed':  # between walls it only closes the corner
                shape.add(self.post(side, m.deck, m.roof_back, 0.03 if m.rear in ('panel', 'chassis') else 0.06))
            if m.rear in ('panel', 'chassis', 'bed'):
                shape.add(self.lined(self.side_rows(side, (m.deck, m.door[1]), (m.roof_back, m.door[1])), (side, 0, 0)))
            else:
                for z in steps(m.door[1], m.roof_back, 1.05)[1:-1]:
                    shape.add(self.post(side, z, z))
            if m.cowl - m.door[0] > 0.2:  # a quarter light ahead of the door
                top = min(m.door[0], m.roof_front)
                shape.add(self.post(side, m.door[0], top, 0.022))
                shape.add(self.pane(self.side_rows(side, (m.door[0], m.cowl), (top, m.roof_front), 0.02), (side, 0, 0)))
            mirror = (side * (m.half + 0.05), m.belt + 0.02, min(m.cowl, m.door[0]) + 0.06)
            shape.add(box((0.2, 0.3 if m.is_heavy else 0.11, 0.06), mirror, self.color, material=self.material))
        shape.add(self.end_panel(m.nose, 1, m.sill + 0.05, m.nose_top)).add(
            self.end_panel(m.shell_end, -1, m.sill + 0.05, m.belt)
        )
        if m.rear in ('panel', 'chassis'):
            rows, outwards, *_ = self.screen(m.deck, m.roof_back, -1)
            shape.add(self.lined(rows, outwards))
        if m.nose - m.cowl < 0.3:
            shape.add(self.lid(m.cowl, m.nose))
        if m.rear == 'bed':
            shape.add(
                box((m.half * 1.84, 0.05, m.deck - m.tail), (0, m.belt - 0.24, (m.deck + m.tail) / 2), 'slate*0.7')
            )
            shape.add(box((m.half * 1.84, 0.5, 0.05), (0, m.belt - 0.5, m.deck), self.color, material=self.material))
        if m.rear == 'chassis':
            shape.add(self.chassis())
        lamp_y = max(m.nose_top - 0.17, m.sill + 0.24) if not m.is_heavy else m.sill + 0.36
        shape.add(self.lamps(m.nose, 1, lamp_y, 'LampWhite')).add(self.rear_lamps('LampTail'))
        grille = (self.flank(m.nose, lamp_y) * 2 - 0.8, max(0.1, m.nose_top - lamp_y - 0.1), 0.03)
        shape.add(box(grille, (0, lamp_y, m.nose + 0.048), 'ink'))
        return shape.add(self.roof()).add(self.interior())

    def wheel_housings(self, side):
        m = self.m
        shape = Shape()
        for axle in (a for a in m.axles if a > m.shell_end):
            arc = [
                (axle + self.arch * math.cos(a), max(m.sill, m.radius + self.arch * math.sin(a)))
                for a in np.radians(range(0, 181, 30))
            ]
            ring = [(arc[0][0], m.sill)] + arc + [(arc[-1][0], m.sill)]
            inner = side * (self.track - m.radius * 0.75)
            shape.add(
                sheet(
                    [[(side * (self.flank(z, y) - 0.01), y, z), (inner, y, z)] for z, y in ring],
                    'ink',
                    (0, -1, 0),
                    thick=0.01,
                )
            )
            shape.add(sheet([[(inner, m.sill, z), (inner, y, z)] for z, y in arc], 'ink', (side, 0, 0)))
        return shape

    @property
    def bed_height(self):
        """The top of a truck's frame."""
        return self.m.radius * 2 + 0.16

    def chassis(self):
        m = self.m
        shape = gridded_box(m.half * 0.5, m.sill + 0.15, self.bed_height, m.tail, m.deck, 'ink')
        shape.add(box((m.half * 1.7, 0.2, 0.1), (0, m.sill + 0.18, m.tail + 0.03), 'slate'))
        for _, side in SIDES:
            shape.add(box((0.42, 0.05, self.arch * 2), (side * self.track, self.bed_height - 0.06, m.axles[1]), 'ink'))
            shape.add(
                beam(
                    (side * 0.82, m.sill + 0.3, m.deck - 0.2),
                    (side * 0.82, m.sill + 0.3, m.deck - 1.2),
                    0.25,
                    8,
                    'steel',
                )
            )
        return shape

    def bumper(self, z, way):
        m = self.m
        half = m.half * 0.85 if m.rear == 'chassis' and way < 0 else self.flank(z, m.sill + 0.2)
        height = 0.3 if m.is_heavy and way > 0 else 0.2
        plan = (
            [(-half - 0.05, -0.2)]
            + [(x * (half + 0.01), 0.03 + 0.07 * (1 - x**4)) for x in np.linspace(-1, 1, 7)]
            + [(half + 0.05, -0.2)]
        )
        section = ((0, -0.03), (0.04, 0), (height - 0.03, 0), (height, -0.04))
        rows = [[(x, m.sill + y, z + way * (out + inset)) for x, out in plan] for y, inset in section]
        shape = sheet(rows, 'slate*0.6', (0, 0, way), thick=0.05).add(
            box((0.4, 0.1, 0.02), (0, m.sill + 0.05, z + way * 0.1), 'cream')
        )
        return Piece.hinged(shape, (0, m.sill + height / 2, z))

    def door(self, side):
        m = self.m
        hinge, edge = m.door
        pivot = (side * m.half * 0.97, (m.sill + m.belt) / 2, hinge)
        shape = self.side_panel(edge, hinge, side, m.door_paint)
        shape.add(
            box(
                (0.03, 0.035, 0.16),
                (side * (self.flank(edge, m.belt - 0.15) + 0.005), m.belt - 0.17, edge + 0.15),
                'steel',
            )
        )
        front = hinge if m.cowl - hinge > 0.2 else m.cowl - 0.03
        rows = self.side_rows(side, (edge + 0.03, front), (edge + 0.03, min(hinge, m.roof_front)), 0.02)
        return Piece.hinged(shape, pivot), self.side_glass(rows, side)

    def side_glass(self, rows, side):
        shape = self.pane(rows, (side, 0, 0))
        return Piece.hinged(shape, sum(shape.bounds()) / 2)

    def far(self):
        """One simple shape for a distance."""
        m = self.m
        zs = sorted({m.shell_end, m.shell_end + 0.3, m.cowl, m.nose - 0.22, m.nose})
        rows = [
            [
                (k * self.flank(z, y), y, z)
                for k, y in (
                    (-1, m.sill),
                    (-1, m.sill + 0.3),
                    (-1, self.top(z)),
                    (1, self.top(z)),
                    (1, m.sill + 0.3),
                    (1, m.sill),
                )
            ]
            for z in zs
        ]
        shape = self.painted(rows, (0, 1, 0))
        for row, way in ((rows[0], -1), (rows[-1], 1)):
            shape.add(self.painted([row[:3], row[:2:-1]], (0, 0, way)))
        is_solid = m.rear == 'panel'
        for _, side in SIDES:
            for low, high, solid in (
                ((m.door[1], m.cowl), (m.door[1], m.roof_front), False),
                ((m.deck, m.door[1]), (m.roof_back, m.door[1]), is_solid),
            ):
                corners = np.array(self.side_rows(side, low, high))[[0, -1]][:, [0, -1]]
                shape.add(self.painted(corners, (side, 0, 0), None if solid else 'slate*0.7'))
            for axle in m.axles:
                shape.add(
                    lathe([(m.radius, -0.13), (m.radius, 0.13)], 8, 'ink'),
                    at=(side * (self.track + 0.01), m.radius, axle),
                    rotate=turn(z=90),
                )
        for low, high, way in ((m.cowl, m.roof_front, 1), (m.deck, m.roof_back, -1)):
            rows, outwards, *_ = self.screen(low, high, way)
            shape.add(
                self.painted(
                    np.array(rows)[[0, -1]][:, [0, -1]], outwards, None if is_solid and way < 0 else 'slate*0.7'
                )
            )
        roof = (self.flank(0, m.glass_top) * 2, m.roof - m.glass_top, m.roof_front - m.roof_back)
        shape.add(box(roof, (0, m.glass_top, (m.roof_front + m.roof_back) / 2), self.color, (0.9, 0.95), self.material))
        shape.add(self.lamps(m.nose, 1, m.nose_top - 0.17, 'LampWhite')).add(self.rear_lamps('LampTail'))
        return shape.add(self.chassis()) if m.rear == 'chassis' else shape

    def pieces(self):
        m = self.m
        pieces = {
            'Body': Piece(self.shell()),
            'Far': Piece(self.far()),
            'FrontBumper': self.bumper(m.nose, 1),
            'RearBumper': self.bumper(m.tail, -1),
            'Windshield': self.screen_piece(m.cowl, m.roof_front, 1),
            'BrakeLights': Piece(self.rear_lamps('LampBrake', 0.008)),
        }
        if m.nose - m.cowl >= 0.3:
            pieces['Bonnet'] = Piece.hinged(self.lid(m.cowl, m.nose), (0, m.belt, m.cowl))
        if m.rear == 'boot':
            pieces['Boot'] = Piece.hinged(self.lid(m.tail, m.deck), (0, m.belt, m.deck))
        if m.rear not in ('panel', 'chassis'):
            pieces['RearWindow'] = self.screen_piece(m.deck, m.roof_back, -1)
        for name, side in SIDES:
            pieces[f'{name}Door'], pieces[f'{name}DoorGlass'] = self.door(side)
            pieces[f'{name}Wheel'] = Piece(wheel(m.radius, side, has_lugs=m.track > m.half))
            if m.rear in ('boot', 'hatch'):
                rows = self.side_rows(side, (m.deck, m.door[1] - 0.03), (m.roof_back, m.door[1] - 0.03), 0.02)
                pieces[f'{name}SideGlass'] = self.side_glass(rows, side)
        return pieces
