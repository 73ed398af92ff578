"""The meshes of tanks, mechs, the robot and drones; the skeletons and clips of those that walk; all their icons."""
import math
import sys

import numpy as np

from animals.moves import pitch_of, wave
from animals.rig import Rig
from beast_models import beasts
from firearms.kit import save_icons
from glb import Glb
from shapes import Shape, beam, blob, box, lathe, orient, prism, turn

OUTPUT = 'vehicles/heavy'

ROAD_WHEELS = (-1.8, -0.9, 0, 0.9, 1.8)  # z
TRACK, WHEEL_RADIUS = 1.35, 0.42
TOWER, CANNON, BARREL = (0, 1.65, -0.2), (0, 0.42, 1.15), 3.1  # on the hull; on the tower; metres
TANK_PAINTS = {'Tank': 'moss*0.8', 'AcidTank': 'plum', 'ArmyTank': 'sand*0.6'}
MECH_PAINTS = {'JetMech': 'blue', 'RollerMech': 'amber*0.9', 'ArmyMech': 'sand*0.6'}
MECH_CABIN, MECH_JETS = (0, 2.55, 0), [(x, 0.2, -1.25) for x in (-0.5, 0.5)]
ROTORS = [(x, 0.1, z) for x in (-0.42, 0.42) for z in (-0.42, 0.42)]
DRONE_PAINTS = {'CameraDrone': 'white', 'CargoDrone': 'amber'}
LEGS = {side: [name + part for part in ('UpperLeg', 'LowerLeg', 'Foot')] for name, side in (('Left', 1), ('Right', -1))}


def mirrored(shape):
    return Shape().add(shape).add(shape, scale=(-1, 1, 1))


def slab(outline, width, color, x=0):
    """Extrudes a side view of (z, y) points across the vehicle."""
    return orient(Shape().add(prism(outline, width, color), (x, 0, 0), turn(y=-90)))


def strut(a, b, size, color):
    return beam(a, b, size, 4, color, crease=0)


def axle(at, radius, width, color, sides=10):
    return beam(np.subtract(at, (width / 2, 0, 0)), np.add(at, (width / 2, 0, 0)), radius, sides, color)


# ---- tanks


def track():
    loop = [(-1.95, 0.02), (1.95, 0.02), (2.85, 0.6), (2.8, 1.05), (-2.7, 1.05), (-2.8, 0.6)]
    s = Shape()
    for a, b in zip(loop, loop[1:] + loop[:1]):
        count = max(1, round(math.dist(a, b) / 0.3))
        pitch = -math.degrees(math.atan2(b[1] - a[1], b[0] - a[0]))
        for n in range(count):
            z, y = np.add(a, np.subtract(b, a) * (n + 0.5) / count)
            link = box((0.62, 0.09, math.dist(a, b) / count), (0, -0.02, 0), 'ink*1.5' if n % 2 else 'ink*2.4')
            s.add(link, (TRACK, y, z), turn(x=pitch))
    return s


def tank_hull(paint):
    s = slab([(-2.5, 0.5), (2.3, 0.5), (2.95, 1.1), (1.7, 1.65), (-2.7, 1.65), (-2.8, 1.1)], 2.1, paint)
    side = slab([(-2.9, 1.05), (-2.6, 0.85), (2.6, 0.85), (3, 1.1), (2.2, 1.45), (-2.8, 1.45)], 0.74, paint, TRACK)
    side.add(track()).add(box((0.26, 0.16, 0.1), (1.35, 1.22, 2.66), material='LampWhite'))
    side.add(box((0.2, 0.12, 0.06), (1.35, 1.2, -2.88), material='LampRed'))
    side.add(box((0.5, 0.25, 1.3), (1.38, 1.45, -1.7), 'slate', bevel=0.04))
    side.add(axle((0.55, 1.45, -2.95), 0.28, 0.85, 'slate'))
    for n in range(4):
        s.add(box((1.5, 0.04, 0.12), (0, 1.65, -2.5 + 0.2 * n), 'ink'))
    return s.add(mirrored(side))


def tank_tower(paint):
    s = box((2.2, 0.85, 2.7), (0, 0.04, -0.1), paint, (0.74, 0.78), bevel=0.1).add(
        lathe([(0.95, -0.05), (0.95, 0.1)], 10, 'ink')
    )
    s.add(lathe([(0.36, 0), (0.36, 0.14), (0.2, 0.22)], 8, 'slate', (0.35, 0.88, -0.5)))
    s.add(box((1.5, 0.4, 0.5), (0, 0.3, -1.5), 'slate', bevel=0.05))
    s.add(box((0.12, 0.25, 0.2), (-0.45, 0.83, 0.3), 'slate'))  # holds the gun
    s.add(mirrored(box((0.06, 0.2, 1), (1.0, 0.25, -0.1), 'chalk')))
    return s.add(beam((-0.6, 0.85, -1), (-0.65, 2.1, -1.2), 0.015, 4, 'ink'))


def tank_cannon():
    s = box((0.7, 0.55, 0.6), (0, -0.28, 0), 'slate', bevel=0.08)
    for start, end, radius, color in (
        (0, BARREL, 0.1, 'slate'),
        (1.2, 1.8, 0.15, 'steel*0.6'),
        (BARREL - 0.35, BARREL, 0.16, 'ink*1.5'),
    ):
        s.add(beam((0, 0, start), (0, 0, end), radius, 8, color))
    return s


def road_wheel():
    s = axle((0, 0, 0), WHEEL_RADIUS - 0.07, 0.48, 'ink*1.3', 12).add(axle((0, 0, 0), 0.26, 0.52, 'steel*0.6', 8))
    return s.add(box((0.55, 0.09, 0.46), (0, -0.045, 0), 'slate'))


def acid_tanks():
    drum = beam((0.45, 1.1, -1.5), (0.45, 1.1, -0.6), 0.28, 8, material='LampGreen')
    return mirrored(drum.add(beam((0.45, 1.1, -1.15), (0.45, 1.1, -0.95), 0.31, 8, 'ink')))


def riot_hull():
    s = slab(
        [(-2.6, 0.55), (2.2, 0.55), (2.75, 1.15), (2.6, 1.5), (1.75, 1.6), (1.3, 2.3), (-2.45, 2.3), (-2.7, 1.3)],
        2.1,
        'navy',
    )
    s.add(slab([(1.73, 1.68), (1.77, 1.68), (1.39, 2.22), (1.35, 2.22)], 1.8, 'sky*0.5'))
    s.add(box((2.5, 0.7, 0.14), (0, 0.4, 2.85), 'steel', bevel=0.04))
    side = box((0.04, 0.25, 4.6), (1.06, 1.3, -0.15), 'white').add(
        box((0.04, 0.4, 0.9), (1.06, 1.75, 0.7), material='Window')
    )
    side.add(box((0.3, 0.14, 0.24), (0.8, 2.3, 1), material='LampBlue')).add(
        box((0.3, 0.16, 0.1), (0.75, 1.25, 2.68), material='LampWhite')
    )
    for z in (-1.6, 1.6):
        side.add(box((0.4, 0.1, 1.4), (1.2, 1.2, z), 'ink*1.5'))
    door = [(-2.5, 0.85), (-2.5, 2.05), (-2.54, 2.05), (-2.73, 1.3), (-2.67, 0.85)]  # along the hull's bulge
    side.add(slab(door, 0.96, 'navy*1.8', 0.5))
    side.add(box((0.2, 0.14, 0.06), (0.9, 0.66, -2.68), material='LampRed'))
    return s.add(mirrored(side))


# ---- two-legged walkers


def add_legs(rig, hip, knee, ankle, paint, size):
    rig.joint('Hips', 'Root', (0, hip[1], hip[2]))
    for side, (upper, lower, foot) in LEGS.items():
        a, b, c = (np.multiply(point, (side, 1, 1)) for point in (hip, knee, ankle))
        rig.joint(upper, 'Hips', a)
        rig.joint(lower, upper, b)
        rig.joint(foot, lower, c)
        rig.add(strut(a, b, size * 1.15, paint).add(axle(a, size * 1.1, size * 2, 'slate')), upper)
        rig.add(strut(b, c, size * 0.85, 'steel*0.7').add(axle(b, size * 0.9, size * 2, 'ink*1.6')), lower)
        rig.add(strut(b + (c - b) * 0.35, b + (c - b) * 0.85, size * 1.1, paint), lower)
        sole = box(
            (size * 2.3, c[1] * 0.85, size * 4.2), (c[0], 0, c[2] + size * 0.6), 'slate', (0.8, 0.55), bevel=0.04
        )
        rig.add(sole.add(axle(c, size * 0.65, size * 1.8, 'ink*1.6')), foot)


def stand(rig, drop, feet=None, **more):
    """Two-bone IK with the hips lowered; `feet` maps sides to (lift, forward)."""
    pose = {'shift': (0, -drop, 0)} | more
    for side, (upper, lower, foot) in LEGS.items():
        lift, forward = (feet or {}).get(side, (0, 0))
        reach = (rig.places[foot] + (0, lift + drop, forward) - rig.places[upper]) * (0, 1, 1)
        thigh, shin = rig.offset(lower), rig.offset(foot)
        a, b = np.linalg.norm(thigh), np.linalg.norm(shin)
        distance = min(np.linalg.norm(reach), (a + b) * 0.999)
        angle = lambda near, far: math.degrees(
            math.acos((near**2 + distance**2 - far**2) / (2 * near * distance))
        )
        bend = 1 if thigh[2] < 0 else -1
        first = pitch_of(reach) + bend * angle(a, b) - pitch_of(thigh)
        second = pitch_of(reach) - bend * angle(b, a) - pitch_of(shin)
        pose |= {upper: (first, 0, 0), lower: (second - first, 0, 0), foot: (-second, 0, 0)}
    return pose


def add_gait(rig, name, speed, seconds, duty, drop, upper_body=lambda t: {}):
    """A foot is on the ground for the share `duty` of the cycle."""
    stride = speed * seconds * duty

    def foot(t):
        if t < duty:
            return 0, stride * (0.5 - t / duty)
        swing = (t - duty) / (1 - duty)
        return stride * 0.25 * math.sin(math.pi * swing), -stride / 2 * math.cos(math.pi * swing)

    def pose(t):
        return stand(rig, drop * (1 + 0.3 * wave(t, 2)), {1: foot(t), -1: foot((t + 0.5) % 1)}, **upper_body(t))

    rig.clip(name, seconds, pose, loop=True)


def mech_legs(paint):
    rig = Rig()
    add_legs(rig, (0.8, 2.2, 0), (0.8, 1.35, -0.7), (0.8, 0.35, 0), paint, 0.27)
    rig.add(
        box((1.2, 0.55, 0.9), (0, 1.95, 0), 'slate', bevel=0.08).add(lathe([(0.4, 2.4), (0.4, 2.9)], 8, 'ink*1.6')),
        'Hips',
    )
    for side, (*_, foot) in LEGS.items():
        for z in (-0.42, 0.72):
            rig.add(axle((side * 0.8, 0.17, z), 0.17, 0.4, 'ink'), foot)
    rig.clip('idle', 2, lambda t: stand(rig, 0.02 + 0.015 * wave(t)), loop=True)
    add_gait(rig, 'walk', 1.7, 1.2, 0.6, 0.08)
    add_gait(rig, 'run', 6.5, 0.7, 0.42, 0.14)
    rig.clip('fly', 2, lambda t: stand(rig, 0, {s: (0.45, -0.55 + 0.12 * s * wave(t)) for s in LEGS}), loop=True)
    rig.clip('land', 0.5, lambda t: stand(rig, 0.25 * math.sin(math.pi * t)))
    rig.clip('roll', 1, lambda t: stand(rig, 0.2 + 0.01 * wave(t, 3), {1: (0, 0.95), -1: (0, -0.75)}), loop=True)
    return rig


def mech_cabin(paint, has_jets):
    s = slab([(-0.95, 0), (0.7, 0), (1.35, 0.45), (1.3, 0.7), (0.55, 1.45), (-0.85, 1.5), (-1.05, 1.1)], 1.7, paint)
    s.add(slab([(1.26, 0.77), (1.3, 0.8), (0.66, 1.41), (0.6, 1.39)], 1.3, 'sky*0.7'))
    side = box((0.04, 0.45, 0.8), (0.86, 0.8, 0.2), material='Window').add(axle((1.15, 0.5, -0.2), 0.3, 0.8, 'slate'))
    side.add(box((0.7, 0.3, 1.1), (1.15, 0.95, -0.25), paint, (0.7, 0.8), bevel=0.05))
    side.add(box((0.24, 0.12, 0.08), (0.55, 0.48, 1.34), material='LampWhite'))
    s.add(mirrored(side)).add(box((1.3, 0.9, 0.4), (0, 0.3, -1.1), 'slate', bevel=0.06))
    for at in MECH_JETS if has_jets else ():
        s.add(lathe([(0.28, 0, 'ink'), (0.18, 0.25), (0.3, 0.35), (0.3, 1.2, 'coral'), (0.1, 1.45)], 8, 'steel', at))
    return s


def robot():
    paint, rig = 'red', Rig()
    add_legs(rig, (0.42, 2.1, 0), (0.42, 1.25, 0.2), (0.42, 0.32, 0), paint, 0.26)
    rig.add(box((0.7, 0.55, 0.55), (0, 1.9, 0), 'slate', bevel=0.06), 'Hips')
    rig.joint('Chest', 'Hips', (0, 2.4, 0))
    chest = box((0.9, 1.15, 0.7), (0, 2.4, 0), paint, (1.8, 1.5), bevel=0.06).add(
        box((0.7, 0.35, 0.1), (0, 2.85, 0.47), 'ink')
    )
    half = box((0.34, 0.16, 0.08), (0.5, 3.22, 0.5), material='LampWhite').add(
        axle((0.45, 3, -0.62), 0.36, 0.28, 'ink*1.3')
    )
    half.add(axle((0.45, 3, -0.62), 0.2, 0.3, 'steel')).add(box((0.1, 0.9, 0.08), (0.14, 2.6, -0.56), 'white'))
    half.add(box((0.2, 0.45, 0.3), (0.95, 3.4, 0), 'slate'))  # holds a gun
    rig.add(chest.add(mirrored(half)), 'Chest')
    rig.joint('Head', 'Chest', (0, 3.55, 0))
    head = box((0.5, 0.55, 0.52), (0, 3.55, 0.03), 'steel', (0.85, 0.85), bevel=0.05)
    head.add(box((0.38, 0.1, 0.06), (0, 3.83, 0.26), material='GlowIce')).add(
        box((0.08, 0.2, 0.5), (0, 4.05, 0), paint)
    )
    rig.add(head, 'Head')
    for name, side in (('Left', 1), ('Right', -1)):
        shoulder, elbow, wrist = (np.array((side * x, y, 0)) for x, y in ((1.05, 3.25), (1.15, 2.6), (1.15, 1.9)))
        rig.joint(f'{name}UpperArm', 'Chest', shoulder)
        rig.joint(f'{name}LowerArm', f'{name}UpperArm', elbow)
        rig.joint(f'{name}Hand', f'{name}LowerArm', wrist)
        pad = box((0.6, 0.5, 0.7), shoulder - (0, 0.2, 0), paint, bevel=0.1)
        rig.add(pad.add(strut(shoulder, elbow, 0.2, 'steel*0.7')), f'{name}UpperArm')
        rig.add(strut(elbow, wrist, 0.3, paint).add(axle(elbow, 0.2, 0.45, 'ink*1.6')), f'{name}LowerArm')
        rig.add(box((0.36, 0.34, 0.38), wrist - (0, 0.34, 0), 'slate', bevel=0.06), f'{name}Hand')
        rig.add(axle((side * 0.78, 0.8, 0.05), 0.34, 0.2, 'ink*1.3'), f'{name}LowerLeg')

    def arms(swing, elbow, raised=0, lean=0):
        pose = {'Chest': (lean, swing * 0.15, 0)}
        for name, side in (('Left', 1), ('Right', -1)):
            pose |= {f'{name}UpperArm': (side * swing - raised, 0, 0), f'{name}LowerArm': (-elbow, 0, 0)}
        return pose

    for prefix, raised, share in (('', 0, 1), ('aim_', 45, 0.15)):
        idle = lambda t: stand(rig, 0.04 + 0.015 * wave(t), **arms(0, 15 + raised * 0.6, raised))
        rig.clip(f'{prefix}idle', 2, idle, loop=True)
        add_gait(rig, f'{prefix}walk', 2.5, 1, 0.55, 0.12, lambda t: arms(20 * share * wave(t, 1, -0.25), 30, raised))
        add_gait(
            rig, f'{prefix}run', 9, 0.6, 0.34, 0.24, lambda t: arms(40 * share * wave(t, 1, -0.25), 65, raised, 10)
        )
    return rig


def panels():
    """Plates around a ball, which whirl during a transformation."""
    s = Shape()
    for n in range(34):
        plate = box((0.85, 0.62, 0.1), (0, -0.3, 1.7), ('red', 'steel', 'slate')[n % 3], bevel=0.03)
        s.add(plate, rotate=turn(x=math.degrees(math.asin((n + 0.5) / 17 - 1)), y=n * 137.5))
    return s


# ---- drones


def drone(paint, is_cargo):
    s = box((0.3, 0.14, 0.46), (0, -0.04, 0), paint, (0.75, 0.8), bevel=0.04)
    for x, y, z in ROTORS:
        s.add(strut((x * 0.2, 0.02, z * 0.3), (x, 0.03, z), 0.03, 'slate')).add(
            lathe([(0.05, 0), (0.05, y)], 6, paint, (x, 0, z))
        )
        s.add(box((0.06, 0.03, 0.06), (x, -0.03, z), material='LampGreen' if z > 0 else 'LampRed'))
    skid = strut((0.18, -0.2, -0.2), (0.18, -0.2, 0.2), 0.015, 'ink').add(
        strut((0.1, 0, 0), (0.18, -0.2, 0), 0.015, 'ink')
    )
    s.add(mirrored(skid)).add(blob([0.07] * 3, (0, -0.1, 0.17), 'ink', rough=0))
    s.add(beam((0, -0.1, 0.2), (0, -0.1, 0.26), 0.04, 8, 'sky'))
    return s.add(axle((0, -0.1, -0.03), 0.07, 0.16, 'steel')) if is_cargo else s


def rotor():
    return box((0.5, 0.012, 0.05), color='ink*1.6').add(box((0.05, 0.012, 0.5), color='ink*1.6'))


def station():
    s = (
        lathe([(1.3, 0), (1.3, 0.05)], 12, 'slate')
        .add(lathe([(1, 0), (1, 0.07)], 12, 'amber'))
        .add(lathe([(0.85, 0), (0.85, 0.09)], 12, 'slate'))
    )
    s.add(box((0.7, 1.5, 0.4), (0, 0, -1.6), 'teal', bevel=0.05)).add(
        box((0.54, 0.4, 0.04), (0, 0.98, -1.39), material='GlowIce')
    )
    s.add(beam((0, 1.5, -1.6), (0, 2.3, -1.6), 0.04, 6, 'steel'))
    return s.add(with_rotors(drone('white', False)), (0, 2.4, -1.6))


def with_rotors(shape):
    for at in ROTORS:
        shape.add(rotor(), at, turn(y=30))
    return shape


def parcel():
    s = box((0.55, 0.5, 0.55), (0, -0.25, 0), 'wood*1.4', bevel=0.02).add(
        box((0.1, 0.52, 0.57), (0, -0.26, 0), 'cream')
    )
    return s.add(box((0.57, 0.52, 0.1), (0, -0.26, 0), 'cream')).add(strut((0, 0.25, 0), (0, 0.36, 0), 0.03, 'steel'))


def unskinned(rig):
    shape = Shape().add(rig.shape)
    shape.weights = []
    return shape


def main(folder):
    pieces = {
        'TankCannon': tank_cannon(),
        'RoadWheel': road_wheel(),
        'AcidTanks': acid_tanks(),
        'RiotHull': riot_hull(),
    }
    pieces |= {'Panels': panels(), 'Rotor': rotor(), 'Station': station(), 'Parcel': parcel()}
    icons = {'WaterCannon': riot_hull()}
    for z in (-1.6, 1.6):
        icons['WaterCannon'].add(axle((0, 0.55, z), 0.55, 2.6, 'ink'))
    for name, paint in TANK_PAINTS.items():
        pieces |= {f'{name}Hull': tank_hull(paint), f'{name}Tower': tank_tower(paint)}
        icons[name] = tank_hull(paint).add(tank_tower(paint), TOWER).add(tank_cannon(), np.add(TOWER, CANNON))
    for name, paint in MECH_PAINTS.items():
        legs = mech_legs(paint)
        legs.save(f'{folder}/{name}')
        pieces[f'{name}Cabin'] = mech_cabin(paint, name != 'RollerMech')
        icons[name] = unskinned(legs).add(pieces[f'{name}Cabin'], MECH_CABIN)
    rig = robot()
    rig.save(f'{folder}/Robot')
    pieces |= {'MechWreck': icons['JetMech'], 'RobotWreck': unskinned(rig)}
    icons['Robot'] = Shape().add(unskinned(rig), rotate=turn(y=-55))
    for name, paint in DRONE_PAINTS.items():
        pieces[name] = drone(paint, name == 'CargoDrone')
        icons[name] = Shape().add(with_rotors(Shape().add(pieces[name])), rotate=turn(z=25))
    icons |= {name: unskinned(beast) for name, beast in beasts().items()}

    glb = Glb()
    for name, shape in pieces.items():
        glb.node(name, shape=shape)
    glb.save(f'{folder}/heavy.glb')
    level = turn(x=20)  # the icon painter tilts guns upwards
    save_icons('vehicles/heavy/icons', {name: Shape().add(shape, rotate=level) for name, shape in icons.items()})


if __name__ == '__main__':
    main(sys.argv[1])
