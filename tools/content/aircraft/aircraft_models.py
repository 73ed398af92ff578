"""The meshes of helicopters, airplanes and the glider, and the pictures of blurred rotors."""
import math
import sys
from pathlib import Path

import numpy as np
from PIL import Image

from glb import FLOAT, Glb
from rides.ride_models import save_portraits
from shapes import Shape, beam, box, close, lathe, orient, turn

OUTPUT = 'vehicles/air'

SIDES = 12  # of a fuselage
MAIN_ROTOR, TAIL_ROTOR = (0, 2.85, 0), (0.22, 2.05, -5.2)  # hubs
BLUR_STEPS = 4


def fuselage(sections, paint):
    """Sections are (z, half width, bottom, top). `paint(section, height)` gives colour and material; height is -1..1."""
    s = Shape(crease=50)
    for z, half, low, high in sections:
        for i in range(SIDES):
            angle = 2 * math.pi * i / SIDES
            x, y = (math.copysign(abs(v) ** 0.7, v) for v in (math.sin(angle), math.cos(angle)))
            s.points.append(np.array((half * x, (low + high) / 2 + (high - low) / 2 * y, z)))
    close(s, SIDES, len(sections))
    for n, (face, *_, crease) in enumerate(s.faces):
        is_band = n < SIDES * (len(sections) - 1)
        section = n // SIDES if is_band else 0 if n == len(s.faces) - 2 else len(sections) - 2
        s.faces[n] = (
            face,
            *paint(section, math.cos(2 * math.pi * (n % SIDES + 0.5) / SIDES) if is_band else -1),
            crease,
        )
    orient(s)
    for section in range(len(sections) - 1):
        band = s.faces[section * SIDES : (section + 1) * SIDES]
        if any(material == 'Glass' for _, _, material, _ in band):  # the walls that one sees through the other side
            s.faces += [(face[::-1], 'slate', 'World', crease) for face, color, _, crease in band if color != 'sky']
    return s


def surface(root, tip, chords, color, thick=0.14):
    """A wing or a fin between two points of its leading edge."""
    s = Shape(color, crease=0)
    span = np.subtract(tip, root)
    normal = np.array((1.0, 0, 0) if abs(span[1]) > abs(span[0]) else (0, 1.0, 0))
    for lead, chord, size in ((root, chords[0], thick), (tip, chords[1], thick * 0.55)):
        for along, lift in ((0, 0), (0.3, 0.5), (1, 0), (0.3, -0.5)):
            s.points.append(np.add(lead, (0, 0, -chord * along)) + normal * lift * size)
    close(s, 4, 2)
    return orient(s)


def both_sides(shape):
    return Shape().add(shape).add(shape, scale=(-1, 1, 1))


def wing(root, tip, chords, color, accent):
    """Both halves, with coloured tips."""
    joint, chord = np.add(root, np.subtract(tip, root) * 0.85), chords[0] + (chords[1] - chords[0]) * 0.85
    return both_sides(
        surface(root, joint, (chords[0], chord), color, 0.22).add(surface(joint, tip, (chord, chords[1]), accent, 0.12))
    )


def livery(main, stripe, glazed, glass='Glass'):
    def paint(section, height):
        if section in glazed and height > 0:
            return 'sky', glass
        return stripe if -0.5 < height < 0 else main, 'World'

    return paint


def seat(y, z):
    return box((0.6, 0.15, 0.6), (0, y - 0.15, z), 'slate').add(box((0.6, 0.75, 0.12), (0, y, z - 0.36), 'slate'))


def gear(wheels, belly):
    s = Shape()
    for x, z in wheels:
        s.add(beam((x - 0.09, 0.3, z), (x + 0.09, 0.3, z), 0.3, 10, 'ink'))
        s.add(beam((x, 0.3, z), (x * 0.4, belly, z), 0.05, 5, 'steel'))
    return s


def helicopter(main, stripe, glass):
    sections = [
        (2.35, 0.25, 0.85, 1.2),
        (1.9, 0.7, 0.55, 1.75),
        (1.1, 0.92, 0.42, 2.2),
        (0.1, 0.95, 0.42, 2.28),
        (-1.1, 0.85, 0.55, 2.25),
        (-2, 0.32, 1.4, 2.1),
        (-5.3, 0.12, 1.85, 2.15),
    ]
    s = fuselage(sections, livery(main, stripe, (0, 1, 2), glass)).add(seat(0.95, 0.6))
    s.add(box((1.5, 0.08, 2), (0, 0.62, 0.8), 'ink')).add(box((1.5, 1.4, 0.06), (0, 0.65, 0.1), 'slate'))
    s.add(box((0.9, 0.4, 1.9), (0, 2.15, -0.55), stripe, (0.7, 0.8), bevel=0.08))
    s.add(beam((0, 2.4, 0), MAIN_ROTOR, 0.1, 6, 'steel'))
    s.add(box((0.26, 0.42, 0.62), (0, 0.26, 1.8), 'ink', (0.8, 0.8)))  # holds the gun
    s.add(surface((0, 2.05, -4.7), (0, 3.1, -5.35), (0.8, 0.45), stripe))
    s.add(surface((0, 1.95, -4.9), (0, 1.35, -5.3), (0.5, 0.3), stripe))
    half = surface((0, 1.95, -3.7), (0.95, 1.95, -3.85), (0.55, 0.35), main)
    half.add(beam((1, 0.06, -1.2), (1, 0.06, 1.6), 0.06, 6, 'ink')).add(
        beam((1, 0.06, 1.6), (1, 0.25, 2), 0.06, 6, 'ink')
    )
    for z in (-0.6, 1.1):
        half.add(beam((1, 0.06, z), (0.6, 0.6, z), 0.05, 5, 'ink'))
    half.add(surface((0.8, 1.15, 0.1), (1.45, 1.05, 0), (0.7, 0.5), 'slate'))
    return s.add(both_sides(half)).add(box((0.12, 0.12, 0.12), (0, 3.05, -5.6), material='LampRed'))


def rotor(radius, blades, width):
    """It turns about y."""
    s = lathe([(width * 0.8, -0.06), (width * 0.6, 0.1)], 8, 'steel')
    blade = box((width, 0.04, radius * 0.88), (0, 0, radius * 0.44), 'ink')
    blade.add(box((width, 0.04, radius * 0.12), (0, 0, radius * 0.94), 'amber'))
    for i in range(blades):
        s.add(blade, rotate=turn(y=360 * (i + 0.5) / blades))
    return s


def propeller_plane():
    sections = [
        (3, 0.3, 1.05, 1.6),
        (2.4, 0.52, 0.8, 1.78),
        (1.4, 0.62, 0.7, 1.85),
        (0.7, 0.65, 0.68, 2.3),
        (-0.4, 0.62, 0.7, 2.3),
        (-1.5, 0.45, 0.9, 1.9),
        (-4.3, 0.1, 1.45, 1.75),
    ]
    s = fuselage(sections, livery('white', 'red', (2, 3))).add(seat(1.1, 0.1))
    s.add(box((1, 0.06, 1.9), (0, 0.85, 0.45), 'ink'))
    s.add(wing((0.4, 0.9, 1.2), (4.8, 1.25, 0.95), (1.8, 1.1), 'white', 'red'))
    s.add(wing((0, 1.62, -3.3), (1.7, 1.62, -3.7), (1, 0.6), 'white', 'red'))
    s.add(surface((0, 1.7, -3.1), (0, 3, -3.95), (1.3, 0.6), 'red'))
    return s.add(gear(WHEELS, 0.9)).add(beam((0, 1.32, 3), (0, 1.32, 3.4), 0.2, 8, 'red', end=0.03))


def jet(main, stripe, glass):
    sections = [
        (4.8, 0.04, 1.25, 1.33),
        (3.2, 0.45, 0.9, 1.65),
        (2.2, 0.58, 0.75, 1.85),
        (1.3, 0.64, 0.7, 2.3),
        (0.3, 0.66, 0.7, 2.3),
        (-1, 0.72, 0.72, 1.95),
        (-4, 0.45, 0.95, 1.75),
    ]
    s = fuselage(sections, livery(main, stripe, (2, 3), glass)).add(seat(1.1, 0.8))
    s.add(box((1, 0.06, 1.9), (0, 0.88, 1.2), 'ink'))
    s.add(wing((0.5, 1.1, 0.9), (4.4, 1.15, -1.5), (3.2, 0.9), main, stripe))
    s.add(wing((0.3, 1.4, -2.8), (2, 1.4, -3.8), (1.3, 0.6), main, stripe))
    s.add(surface((0, 1.75, -2.1), (0, 3.3, -3.7), (1.9, 0.7), stripe))
    s.add(both_sides(beam((0.75, 1.15, 0.6), (0.6, 1.25, -2.6), 0.32, 8, 'slate', end=0.22)))
    return s.add(gear(WHEELS, 1)).add(beam((0, 1.35, -3.9), (0, 1.35, -4.4), 0.4, 10, 'ink', end=0.3))


WHEELS = ((0, 2.2), (1.4, -0.5), (-1.4, -0.5))  # x, z


def glider():
    """A flying wing to stand on; its deck is at 0.15."""
    s = fuselage(
        [(1, 0.05, 0, 0.06), (0.5, 0.32, -0.1, 0.15), (-0.5, 0.36, -0.1, 0.15), (-0.8, 0.2, -0.04, 0.12)],
        lambda *_: ('slate', 'World'),
    )
    s.add(wing((0.25, 0.05, 0.55), (1.25, 0.16, -0.3), (1.15, 0.35), 'teal', 'amber'))
    s.add(both_sides(beam((0.5, -0.08, 0.1), (0.5, -0.08, -0.7), 0.12, 8, 'steel')))
    return s.add(both_sides(beam((0.5, -0.08, -0.7), (0.5, -0.08, -0.76), 0.09, 8, material='GlowIce')))


def helipad():
    s = lathe([(5, 0), (5, 0.04)], 24, 'amber', crease=0).add(lathe([(4.7, 0), (4.7, 0.06)], 24, 'asphalt', crease=0))
    return s.add(both_sides(box((0.5, 0.08, 3.6), (1.1, 0, 0), 'white'))).add(box((1.7, 0.08, 0.5), color='white'))


def runway(length=360, width=20):
    s = box((width, 0.03, length), color='asphalt')
    for z in range(-length // 2 + 30, length // 2 - 20, 20):
        s.add(box((0.6, 0.06, 9), (0, 0, z), 'white'))
    for x in range(-8, 9, 2):
        for end in (-1, 1):
            s.add(box((1, 0.06, 10), (x, 0, end * (length / 2 - 8)), 'white'))
    return s


def add_blur_quad(glb):
    """A square of two metres across y, with texture coordinates, seen from both sides."""
    s = Shape('white', crease=0)
    s.points = [np.array((x, 0.0, z)) for x, z in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
    s.face((0, 1, 2, 3), 'white')
    s.face((3, 2, 1, 0), 'white')
    glb.node('Blur', shape=s)
    positions = next(s.primitives())[1]['position']
    uv = glb.accessor(positions[:, [0, 2]] * 0.5 + 0.5, FLOAT, 34962)
    glb.json['meshes'][-1]['primitives'][0]['attributes']['TEXCOORD_0'] = uv


def blur_picture(smear, size=128):
    """Blades that fade into a disc as `smear` goes from 0 to 1."""
    x, y = np.meshgrid(*[np.linspace(-1, 1, size)] * 2)
    radius = np.hypot(x, y)
    blades = (0.5 + 0.5 * np.cos(4 * np.arctan2(y, x))) ** (12 - 10 * smear)
    alpha = (0.16 * smear + blades * (0.9 - 0.55 * smear)) * np.clip((1 - radius) * 40, 0, 1)
    color = np.where((radius > 0.88)[..., None], (244, 174, 61), (35, 39, 51))
    return Image.fromarray(np.dstack([color, alpha * 255]).astype(np.uint8), 'RGBA')


def main(folder):
    glb = Glb()
    models = {
        'Helicopter': helicopter('amber', 'slate', 'Glass'),
        'PoliceHelicopter': helicopter('navy', 'white', 'Window'),
        'MainRotor': rotor(4.2, 4, 0.26),
        'TailRotor': rotor(0.8, 2, 0.13),
        'Propeller': rotor(1, 2, 0.17),
        'PropellerPlane': propeller_plane(),
        'Jet': jet('steel', 'navy', 'Glass'),
        'Commuter': jet('white', 'blue', 'Window'),
        'Glider': glider(),
        'Helipad': helipad(),
        'Runway': runway(),
    }
    for name, shape in models.items():
        glb.node(name, shape=shape)
    icons = {name: models[name] for name in ('Helicopter', 'PropellerPlane', 'Jet', 'Glider')}
    icons['Helicopter'] = Shape().add(models['Helicopter']).add(models['MainRotor'], MAIN_ROTOR)
    save_portraits('vehicles/air/icons', icons)
    add_blur_quad(glb)
    glb.save(folder / 'aircraft.glb')
    for step in range(BLUR_STEPS):
        blur_picture(step / (BLUR_STEPS - 1)).save(folder / f'blur_{step}.png')


if __name__ == '__main__':
    main(Path(sys.argv[1]))
