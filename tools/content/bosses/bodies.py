"""Meshes and clips of the bosses.

Every boss has idle, walk, run, attack0, attack1, roar, cast (a wind-up that loops), magic and die. Both melee clips
last MELEE_SECONDS and strike at MELEE_HIT.
"""
import os
import sys

import numpy as np

from animals import moves
from animals.moves import plant, reared, wave
from animals.quadruped import Species, body, horns, lumps, on_head
from animals.rig import Rig, tube
from poses import curve
from shapes import beam, blob, box, turn

sys.path.append(os.path.join(os.path.dirname(__file__), "..", "powers"))  # its modules import each other by name
from creatures import Figure
from power_meshes import ball, horn

OUTPUT = 'bosses/meshes'

MELEE_SECONDS, MELEE_HIT = 1.6, 0.55  # the second is a share of the first
ROAR_SECONDS = 3
SIDES = (('Left', 1), ('Right', -1))
TAIL_BONES, TAIL_LENGTH = 9, 12
TAIL_WIND_UP = 0.9  # seconds


def keys(t, *points):
    return float(curve(t, *points))


def strike(t):
    """-1 wound up, 1 struck, 0 at rest."""
    return keys(t, (0, 0), (MELEE_HIT - 0.15, -1), (MELEE_HIT - 0.07, -1), (MELEE_HIT, 1), (0.72, 1), (1, 0))


def swell(t):
    return keys(t, (0, 0), (0.25, 1), (0.8, 1), (1, 0))


# ---- the golem: slow, heavy, and a caster


def golem():
    rig = Rig()
    stone = lambda size, at, seed, color='slate*1.7': blob(size, at, color, seed, 0.13, fine=False)
    rig.joint('Hips', 'Root', (0, 2.2, 0))
    rig.joint('Chest', 'Hips', (0, 2.6, 0))
    rig.joint('Head', 'Chest', (0, 4.7, 0.6))
    feet = {}  # by the bones that move them
    rig.add(stone((1.05, 0.7, 0.8), (0, 2.25, 0), 1, 'slate'), 'Hips')
    chest = stone((1.75, 1.4, 1.2), (0, 3.85, 0), 2).add(ball(0.42, (0, 3.9, 0.85), material='GlowMagic'))
    for x, y, length in ((-1.1, 4.5, 1.3), (-0.4, 4.7, 2.0), (0.45, 4.7, 1.7), (1.1, 4.4, 1.2), (0, 3.8, 1.3)):
        chest.add(horn((x, y, -0.55), (x * 1.5, y + length * 0.8, -0.7 - length * 0.6), 0.32, material='GlowMagic'))
    rig.add(chest, 'Chest')
    head = stone((0.62, 0.58, 0.62), (0, 5.0, 0.75), 4).add(box((1.1, 0.22, 0.45), (0, 5.15, 1.1), 'ink', bevel=0.05))
    head.add(box((0.55, 0.1, 0.1), (0, 4.7, 1.22), material='GlowMagic'))
    for name, side in SIDES:
        head.add(ball(0.13, (side * 0.23, 5.03, 1.25), material='GlowIce'))
        x = side * 1.95
        rig.joint(name + 'UpperArm', 'Chest', (x, 4.4, 0))
        rig.joint(name + 'LowerArm', name + 'UpperArm', (x, 2.85, 0))
        rig.joint(name + 'UpperLeg', 'Hips', (side * 0.85, 2.1, 0))
        rig.joint(name + 'LowerLeg', name + 'UpperLeg', (side * 0.85, 1.15, 0))
        shoulder = stone((0.9, 0.8, 0.9), (x * 1.04, 4.5, 0), 5).add(stone((0.55, 0.85, 0.55), (x, 3.5, 0), 6, 'slate'))
        rig.add(shoulder.add(stone((0.6, 0.2, 0.6), (x * 1.08, 5.1, 0), 7, 'moss')), name + 'UpperArm')
        fist = stone((0.65, 0.8, 0.65), (x, 2.25, 0), 8).add(stone((0.9, 0.8, 0.9), (x, 1.3, 0), 9, 'slate'))
        rig.add(fist.add(ball(0.4, (x, 2.85, 0), material='GlowMagic')), name + 'LowerArm')
        rig.add(stone((0.62, 0.75, 0.62), (side * 0.85, 1.6, 0), 10), name + 'UpperLeg')
        feet[name + 'LowerLeg'] = stone((0.72, 0.7, 0.95), (side * 0.85, 0.55, 0.15), 11, 'slate')
        rig.add(feet[name + 'LowerLeg'], name + 'LowerLeg')
    rig.add(head, 'Head')

    def pose(bend=6, twist=0, sink=0, arms=(0, 0), spread=10, elbows=-20, legs=(0, 0), knees=(0, 0), look=0):
        made = {'Chest': (bend, twist, 0), 'Head': (look - bend * 0.7, -twist * 0.6, 0)}
        for n, (name, side) in enumerate(SIDES):
            made[name + 'UpperArm'] = (arms[n], 0, side * spread)
            made[name + 'LowerArm'] = (elbows, 0, 0)
            made[name + 'UpperLeg'] = (legs[n] - sink * 75, 0, 0)
            made[name + 'LowerLeg'] = (knees[n] + sink * 130, 0, 0)
        turned, placed = rig.solve(made)
        heights = [(foot.points - rig.places[leg]) @ turned[leg][1] + placed[leg][1] for leg, foot in feet.items()]
        return made | {'shift': (0, -np.min(heights), 0)}

    def stride(t, reach):
        swing = reach * wave(t)
        knees = [max(0, reach * 1.6 * wave(t, 1, phase)) for phase in (0.25, 0.75)]
        legs = swing - knees[0], -swing - knees[1]  # the thigh lifts a foot without tipping it
        return pose(12, swing * 0.3, 0, (-swing, swing), legs=legs, knees=knees)

    def slam(t):
        k = strike(t)
        arms = keys(k, (-1, -185), (0, 0), (1, -75)) if t < MELEE_HIT - 0.07 or t > 0.72 else -130 + 55 * k
        return pose(6 + 44 * max(k, -0.45), 0, 0.45 * max(k, 0), (arms, arms), 10 - 18 * abs(k))

    def hook(t):
        k = strike(t)
        return pose(6 + 30 * max(k, 0), 50 * k, 0.3 * abs(k), (0, -70 * max(k, -0.6)), 10 + 25 * abs(k), -35)

    def roar(t):
        k = swell(t)
        return pose(6 - 24 * k, 4 * k * wave(t, 14), 0.2 * k, (-30 * k,) * 2, 10 + 60 * k, -20 - 60 * k, look=-35 * k)

    def die(t):
        k = keys(t, (0, 0), (0.45, 0.15), (0.8, 1), (0.88, 0.96), (1, 1))
        fall = pose(10, 0, 0, (-160 * k, -40 * k), 25, -10, knees=(25 * k, 10 * k))
        return fall | {'shift': (0, -1.3 * k, 1.2 * k), 'Hips': (80 * k, 0, 0)}

    rig.clip('idle', 3, lambda t: pose(6 + 2 * wave(t), sink=0.03 + 0.03 * wave(t)), loop=True)
    rig.clip('walk', 1.8, lambda t: stride(t, 22), loop=True)
    rig.clip('run', 1.2, lambda t: stride(t, 36), loop=True)
    rig.clip('attack0', MELEE_SECONDS, slam)
    rig.clip('attack1', MELEE_SECONDS, hook)
    rig.clip('roar', ROAR_SECONDS, roar)
    rig.clip('cast', 0.6, lambda t: pose(-14, 2 * wave(t, 3), 0, (-165, -165), 22 + 3 * wave(t), look=-30), loop=True)
    rig.clip('magic', 1, lambda t: pose(30 + wave(t), 0, 0.45, (-45, -45), 50), loop=True)
    rig.clip('die', 2, die)
    return rig


# ---- the crab: acid, burrows and two grabbing tails

SHELL, UNDERSIDE = 'coral*0.7', 'sand'


def crab():
    rig = Rig()
    rig.joint('Hips', 'Root', (0, 2, 0))
    rig.joint('Head', 'Hips', (0, 2, 1.7))
    rings = [(-2.1, 0.9, 0.35), (-1.4, 1.9, 0.75), (0, 2.35, 0.95), (1.2, 2.0, 0.8), (1.9, 1.1, 0.45)]
    shell = tube([((0, 2.1, z), w, d, {}) for z, w, d in rings], SHELL, UNDERSIDE, 10, crease=0)
    for n in range(11):
        around = turn(y=50 + n * 26)
        shell.add(horn(around @ (0, 2.35, 1.8), around @ (0, 3.0, 2.9), 0.26, 'plum'))
    for x, z in ((0, 0.6), (-0.8, -0.1), (0.8, -0.1), (0, -0.7)):
        shell.add(ball(0.42, (x, 2.85, z), material='LampGreen'))
    rig.add(shell, 'Hips')
    face = ball(0.55, (0, 1.85, 1.75), 'ink*0.4')
    for name, side in SIDES:
        for x, y in ((0.35, 3.3), (0.85, 2.95)):
            face.add(beam((side * x * 0.8, 2.3, 1.6), (side * x, y, 1.95), 0.1, 5, SHELL))
            face.add(ball(0.2, (side * x, y, 1.98), material='LampAmber'))
        rig.joint(name + 'Jaw', 'Head', (side * 0.55, 1.85, 1.9))
        jaw = beam((side * 0.55, 1.85, 1.8), (side * 0.65, 1.75, 2.5), 0.22, 5, 'plum')
        rig.add(jaw.add(horn((side * 0.65, 1.75, 2.45), (side * 0.05, 1.6, 2.95), 0.2)), name + 'Jaw')
        shoulder, elbow, wrist = np.array([(1.5, 1.9, 1.2), (2.7, 1.7, 2.1), (2.1, 1.6, 3.2)]) * (side, 1, 1)
        rig.joint(name + 'Arm', 'Hips', shoulder)
        rig.joint(name + 'Pincer', name + 'Arm', wrist + (0, 0.3, 0.6))
        arm = beam(shoulder, elbow, 0.34, 6, SHELL).add(beam(elbow, wrist, 0.36, 6, SHELL, end=0.45))
        arm.add(blob((0.65, 0.75, 0.85), wrist + (0, 0, 0.25), 'red', 3, 0.08, fine=False))
        rig.add(arm.add(horn(wrist + (0, -0.25, 0.6), wrist + (-side * 0.3, -0.05, 2.0), 0.42)), name + 'Arm')
        rig.add(horn(wrist + (0, 0.35, 0.5), wrist + (-side * 0.3, 0.2, 2.1), 0.38, 'red'), name + 'Pincer')
        for n, z in enumerate((0.5, -0.4, -1.2)):
            hip, knee, foot = np.array([(1.8, 1.8, z), (3.2, 2.7, z * 1.6 - 0.2), (3.9, 0, z * 2.3 - 0.3)]) * (
                side,
                1,
                1,
            )
            rig.joint(f'{name}Leg{n}', 'Hips', hip)
            leg = beam(hip, knee, 0.26, 6, SHELL, end=0.3).add(ball(0.34, knee, 'plum', sides=6, rings=4))
            rig.add(leg.add(horn(knee, foot, 0.32, SHELL, sides=6)), f'{name}Leg{n}')
    rig.add(face, 'Head')

    def pose(pitch=0, sink=0, claws=(0, 0), sweep=(0, 0), snap=10, jaws=0, step=None, curl=0):
        made = {'shift': (0, -sink, 0), 'Hips': (pitch, 0, 0), 'Head': (-jaws * 0.2, 0, 0)}
        for k, (name, side) in enumerate(SIDES):
            made[name + 'Arm'] = (claws[k] - pitch * 0.5, side * sweep[k], 0)
            made[name + 'Pincer'] = (-snap, 0, 0)
            made[name + 'Jaw'] = (0, side * jaws, 0)
            for n in range(3):
                swing, lift = step((n + k) / 2) if step else (0, 0)
                made[f'{name}Leg{n}'] = (-pitch, side * swing, side * (lift + sink * 26 + curl + pitch * 0.3 * (1 - n)))
        return made

    def scuttle(t, reach):
        step = lambda phase: (reach * wave(t, 1, phase), max(0, 16 * wave(t, 1, phase + 0.25)))
        return pose(sink=0.05 * wave(t, 2), claws=(4 * wave(t), -4 * wave(t)), step=step)

    def smash(t):
        k = strike(t)
        claw = 62 * min(k, 0.3)
        return pose(9 * k, 0.3 * max(k, 0), (claw, claw), (-14 * max(k, 0),) * 2, 35 * max(-k, 0), 20 * abs(k))

    def pinch(t):
        k = strike(t)
        return pose(0, 0.2 * abs(k), (0, 14 * k), (0, -48 * k), 45 * max(-k, 0))

    def roar(t):
        k = swell(t)
        return pose(-22 * k, -0.3 * k, (-45 * k,) * 2, (25 * k,) * 2, 25 + 25 * wave(t, 8), 40 * k)

    def die(t):
        k = keys(t, (0, 0), (0.3, -0.2), (0.65, 1), (0.75, 0.92), (1, 1))
        return pose(6 * k, 0.95 * k, (14 * k, 8 * k), (30 * k,) * 2, 30 * k, 35 * k, curl=22 * k)

    rig.clip('idle', 2.4, lambda t: pose(sink=0.06 * wave(t), snap=10 + 9 * wave(t, 2), jaws=8 * wave(t, 3)), loop=True)
    rig.clip('walk', 0.95, lambda t: scuttle(t, 14), loop=True)
    rig.clip('run', 0.75, lambda t: scuttle(t, 15), loop=True)
    rig.clip('attack0', MELEE_SECONDS, smash)
    rig.clip('attack1', MELEE_SECONDS, pinch)
    rig.clip('roar', ROAR_SECONDS, roar)
    rig.clip(
        'cast', 0.4, lambda t: pose(-18, 0.05 * wave(t, 2), (-30, -30), (30, 30), 25 + 20 * wave(t), 35), loop=True
    )
    rig.clip('magic', 0.4, lambda t: pose(4, 0.3, (0, 0), (35, 35), 30, 45 + 5 * wave(t, 2)), loop=True)
    rig.clip('gape', 1, lambda t: pose(jaws=45), loop=True)
    rig.clip('chew', 0.6, lambda t: pose(jaws=20 + 25 * wave(t, 3)))
    rig.clip('die', 2, die)
    return rig


def tail_points():
    """Up from the shell and curled forward, like a scorpion's."""
    points, step = [np.zeros(3)], TAIL_LENGTH / (TAIL_BONES - 1)
    for lean in np.linspace(-75, 150, TAIL_BONES - 1):
        points.append(points[-1] + turn(x=lean) @ (0, step, 0))
    return points


def crab_tail():
    rig, points, parent = Rig(), tail_points(), 'Root'
    for n, point in enumerate(points):
        rig.joint(f'Tail{n}', parent, point)
        parent = f'Tail{n}'
    for n, (start, end) in enumerate(zip(points, points[1:])):
        radius = 0.46 - 0.03 * n
        link = beam(start, end, radius * 0.7, 6, 'plum', crease=0, end=radius)
        rig.add(link.add(ball(radius * 1.08, end, SHELL, sides=6, rings=4)), f'Tail{n}')
    along = (points[-1] - points[-2]) / np.linalg.norm(points[-1] - points[-2])
    for out in ((1, 0, 0), (-1, 0, 0), np.cross(along, (1, 0, 0)), np.cross((1, 0, 0), along)):
        knuckle = points[-1] + along * 0.2 + np.multiply(out, 0.5)
        talon = beam(points[-1], knuckle, 0.14, 5, 'red').add(horn(knuckle, points[-1] + along, 0.15))
        rig.add(talon, f'Tail{TAIL_BONES - 2}')
    return rig


def tail_target():
    """The point that a tail reaches for: it rises behind the boss and whips forward."""
    figure, rest = Figure('tail_target'), tail_points()[-1]
    figure.joint('IkTarget', at=rest)
    path = [(0, (0, 1, 6)), (0.35, (0, 8.5, 1)), (0.7, (0, 8.5, -4)), (TAIL_WIND_UP, (0, 8, 4))]
    figure.clip('WindUp', TAIL_WIND_UP, lambda t: {'IkTarget': dict(at=curve(t, *path) - rest)})
    return figure


# ---- the bull: charges, leaps and fire


def embers(rig, s):
    for side in (1, -1):
        rig.add(ball(0.11, on_head(rig, s, side * 0.62, 0.45, 0.75), material='GlowFire'), 'Head')
    for bone, z, y, length in (
        ('Hips', -0.2, 0.6, 0.7),
        ('Spine', -0.4, 0.6, 0.9),
        ('Spine', 0.2, 0.8, 1.1),
        ('Chest', -0.3, 1.1, 1.2),
        ('Chest', 0.3, 1.0, 0.9),
    ):
        base = rig.places[bone] + (0, y, z)
        rig.add(horn(base, base + (0, length, -length * 0.45), 0.24, material='GlowFire'), bone)


BULL_HORNS = horns('cream', 0.36, [(0.5, 0.7, 0), (1.8, 0.9, 0.1), (2.3, 1.5, 1.1), (1.9, 2.0, 2.4)])
# fmt: off
BULL = Species(2.3, 2.2, 0.95, 'ink*1.3', 'red*0.45', muzzle='slate', socks='red*0.45', hoof='amber', width=0.9, waist=0.82, leg=0.27,
               neck=(1.05, 8, 0.78), head=(0.52, 0.36, 0.72, 25), ears=(0.4, 95, None), tail=(1.7, -40, 0.09, 'coral'),
               walk=2.5, run=7, attack='butt', extras=(lumps('ink*1.3', ('Chest', 0.55, -0.15, 0.8)), BULL_HORNS, embers))
# fmt: on


def bull():
    rig = moves.add_clips(body(BULL), BULL)
    for unused in ('look', 'graze', 'trot', 'attack', 'rear', 'hit', 'choke'):
        del rig.clips[unused]

    def gore(t):
        k = strike(t)
        trunk = {'shift': (0, -0.3 * abs(k), 0.6 * k), 'Neck': (-30 * max(k, -1.3) * (1 if k < 0 else 0.7), 14 * k, 0)}
        return plant(rig, trunk | {'Head': (-18 * k, 0, 20 * k)})

    def paw(t):
        scrape = (0.25 * max(0, wave(t)), 0.5 * wave(t, 1, 0.25), 30)
        return plant(rig, {'shift': (0, -0.25, -0.2), 'Neck': (28, 0, 0), 'Head': (12, 0, 0)}, {(1, True): scrape})

    stomp = lambda t: keys(t, (0, 0), (MELEE_HIT - 0.15, 48), (MELEE_HIT, 0))
    spit = lambda t: {'shift': (0, -0.2, 0), 'Neck': (-8 + 6 * wave(t), 0, 0), 'Head': (-22, 0, 0), 'Jaw': (35, 0, 0)}
    rig.clip('attack0', MELEE_SECONDS, gore)
    rig.clip('attack1', MELEE_SECONDS, lambda t: reared(rig, BULL, t, stomp(t)))
    rig.clip('roar', ROAR_SECONDS, lambda t: reared(rig, BULL, t, 50 * swell(t)))
    rig.clip('cast', 0.5, paw, loop=True)
    rig.clip('magic', 0.4, lambda t: plant(rig, spit(t)), loop=True)
    moves.gait(rig, BULL, 'run', 4, moves.TROT, 0.8, 0.18, 0.15)
    moves.gait(rig, BULL, 'charge', 20, moves.GALLOP, 1, 0.26, 1)
    rig.event('charge', 'PlayChargeSound', 0.1)
    return rig


def standing_stones():
    """The arena: a menhir, and the altar at which a fight is started."""
    figure = Figure('arena')
    menhir = box((2.6, 8, 1.8), (0, -0.2, 0), 'terracotta*0.7', (0.7, 0.75), bevel=0.25)
    figure.joint('Menhir', shape=menhir.add(box((0.3, 3, 0.1), (0, 2.5, 0.78), material='GlowFire')))
    altar = box((1.6, 0.3, 1.6), color='slate', bevel=0.06).add(
        box((1, 0.9, 1), (0, 0.3, 0), 'slate*1.7', (0.8, 0.8), bevel=0.06)
    )
    figure.joint('Altar', shape=altar)
    return figure


if __name__ == '__main__':
    for make in (golem, crab, bull):
        made = make()
        for gait in ('walk', 'run'):
            made.event(gait, 'PlayStepSound', 0.25, 0.75)
        made.save(f'{sys.argv[1]}/{make.__name__}')
    crab_tail().save(f'{sys.argv[1]}/crab_tail')
    for figure in (tail_target(), standing_stones()):
        figure.save(sys.argv[1])
