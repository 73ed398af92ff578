"""The ridden animals and the saddled horse, built with the four-legged animal kit."""
import math
import sys
from dataclasses import replace

import numpy as np

from animals.moves import TROT, gait, plant, tail, trot_speed, wave
from animals.quadruped import LEGS, Species, horns, on_head, patches
from animals.rig import Rig, tube
from animals.species import SPECIES, build
from glb import FLOAT
from poses import FPS
from shapes import Shape, beam, box, lathe, turn

OUTPUT = 'vehicles/beasts'

WOLF_JETS = [(x, 1.55, -0.2) for x in (-0.72, 0.72)]
HORSE = SPECIES['horse']
# The horse's gaits: the clip they are made from, m/s, degrees per second in a full turn
GAITS = {
    'back': ('walk', -HORSE.walk, 70),
    'stand': ('idle', 0, 110),
    'walk': ('walk', HORSE.walk, 100),
    'trot': ('trot', trot_speed(HORSE), 90),
    'run': ('run', HORSE.run, 75),
}
TURNS = {'left': -1, 'ahead': 0, 'right': 1}


def teeth(rig, s):
    tip = 1.15 + s.head[1] / s.head[0]
    for side in (1, -1):
        for z in np.linspace(1.1, tip - 0.1, 5):
            root = on_head(rig, s, side * s.head[2] * 0.68, -s.head[2] * 0.5, z)
            rig.add(beam(root, root - (0, 0.2, 0), 0.05, 4, 'white', end=0.005), 'Head')


def tiny_arms(rig, s):
    """In place of the forelegs, whose bones stay and move nothing."""
    index = {name: n for n, name in enumerate(rig.parents)}
    forelegs = {index[bone] for (_, is_front), bones in LEGS.items() if is_front for bone in bones}
    rig.shape.faces = [face for face in rig.shape.faces if not forelegs & rig.shape.weights[face[0][0]].keys()]
    for side in (1, -1):
        shoulder = rig.places['Chest'] + (side * s.girth * 0.6, -s.girth * 0.5, s.girth * 0.3)
        elbow, hand = shoulder + (side * 0.1, -0.4, 0.1), shoulder + (side * 0.05, -0.4, 0.55)
        rig.add(
            beam(shoulder, elbow, 0.13, 5, s.coat, end=0.09).add(beam(elbow, hand, 0.09, 5, s.coat, end=0.04)), 'Chest'
        )


def frill(rig, s):
    radius = s.head[0] * 1.75
    plate = lathe([(radius, 0), (radius, 0.1, 'coral*0.8'), (radius * 0.75, 0.14), (0.1, 0.2)], 10, s.coat, crease=0)
    for n in range(9):
        way = np.array((math.sin((n - 4) * 0.55), 0, -math.cos((n - 4) * 0.55)))
        plate.add(beam(way * radius * 0.9, way * (radius + 0.22), 0.09, 4, 'cream', end=0.01))
    rig.add(Shape().add(plate, on_head(rig, s, 0, 0.85, -0.55), turn(x=62)), 'Head')


def jet_harness(rig, s):
    pack = box((1.3, 0.22, 0.8), (0, s.height + s.girth * 0.72, -0.05), 'red', (0.6, 0.8), bevel=0.05)
    for at in WOLF_JETS:
        pack.add(
            lathe([(0.22, 0, 'ink'), (0.14, 0.18), (0.24, 0.26), (0.24, 0.75, 'red'), (0.08, 0.98)], 8, 'steel', at)
        )
    rig.add(pack, 'Spine')


def saddle(rig, s):
    x, y, z = rig.places['Saddle']
    tack = box((0.4, 0.1, 0.55), (0, y - 0.06, z), 'bark*0.6', bevel=0.03).add(
        box((0.3, 0.1, 0.08), (0, y + 0.02, z - 0.26), 'bark*0.6')
    )
    tack.add(beam((0, y, z + 0.26), (0, y + 0.14, z + 0.29), 0.04, 6, 'bark*0.6'))
    for side in (1, -1):
        tack.add(box((0.03, 0.36, 0.62), (0, -0.36, 0), 'red'), (side * 0.17, y - 0.01, z), turn(z=side * 25))
        tack.add(beam((side * 0.3, y - 0.2, z + 0.05), (side * 0.33, y - 0.54, z + 0.08), 0.015, 4, 'ink'))
        tack.add(box((0.12, 0.03, 0.1), (side * 0.33, y - 0.56, z + 0.08), 'steel'))
        neck = (rig.places['Neck'] + rig.places['Head']) / 2 + (side * s.girth * s.neck[2], 0.06, 0)
        rein = (
            (on_head(rig, s, side * 0.6, -0.2, 1.4), 'Head'),
            (neck, 'Neck'),
            ((side * 0.05, y + 0.24, z + 0.38), 'Spine'),  # the rider's hand
            ((0, y + 0.14, z + 0.29), 'Spine'),
        )
        rig.add(tube([(at, 0.012, 0.012, {bone: 1}) for at, bone in rein], 'ink', sides=4))
    rig.add(tack, 'Spine')


# fmt: off
BEASTS = {
    'TRex': Species(2.5, 1.3, 0.85, 'leaf*0.6', 'sand*0.8', width=0.78, waist=1, leg=0.32, neck=(1.15, 38, 0.66), head=(0.56, 0.62, 0.74, 4),
                    ears=(0.02, 10, None), tail=(3.3, -2, 0.5, None), walk=3, run=10, attack='sweep',
                    extras=(patches('moss*0.5', (0, 1, 0.3, 0.7), (0, 1, -0.5, 0.7)), teeth, tiny_arms)),
    'Triceratops': Species(1.55, 1.8, 0.88, 'teal*0.8', 'sand*0.8', muzzle='sand*0.7', hoof='cream', width=0.95, waist=1.05, leg=0.3,
                           neck=(0.8, 4, 0.62), head=(0.48, 0.32, 0.55, 18), ears=(0.02, 10, None), tail=(2, -18, 0.42, None), walk=2.2, run=9,
                           attack='butt', extras=(frill, horns('cream', 0.22, [(0.45, 0.7, 0.4), (0.6, 1.6, 1.4), (0.6, 2.3, 2.6)],
                                                               [(0.01, 0.3, 1.45), (0.01, 1.1, 1.8)]))),
    'JetWolf': replace(SPECIES['wolf'], height=1.7, length=1.65, girth=0.52, neck=(0.68, 25, 0.85), head=(0.32, 0.35, 0.46, 8),
                       ears=(0.33, 16, 'red'), tail=(1.3, -30, 0.17, 'slate*1.4'), walk=2.8, run=13,
                       extras=(*SPECIES['wolf'].extras, jet_harness)),
}
# fmt: on


def add_moving_attacks(rig):
    """Flight, and the bite laid over the run and over the flight."""
    stretched = {key: (0.45, 0.7 if key[1] else -0.8, 50) for key in LEGS}
    rig.clip('fly', 2, lambda t: plant(rig, tail(lambda n: 8 * wave(t, 2, 0.15 * n), 20), stretched), loop=True)
    bite = rig.clips['attack'][0]
    for name in ('run', 'fly'):
        below = rig.clips[name][0][:-1]
        head = lambda pose: {bone: pose[bone] for bone in ('Neck', 'Head', 'Jaw')}
        rig.clips[f'{name}_attack'] = ([below[n % len(below)] | head(pose) for n, pose in enumerate(bite)], False)


class RootMotionRig(Rig):
    """A pose's 'travel' is the position of its Root."""

    def _write_clip(self, glb, nodes, name, poses):
        super()._write_clip(glb, nodes, name, poses)
        clip = glb.json['animations'][-1]
        times = glb.accessor(np.arange(len(poses)) / FPS, FLOAT, bounds=True)
        keys = glb.accessor(np.round([pose.get('travel', (0, 0, 0)) for pose in poses], 5) + 0.0, FLOAT)
        clip['channels'].append(
            {'sampler': len(clip['samplers']), 'target': {'node': nodes['Root'], 'path': 'translation'}}
        )
        clip['samplers'].append({'input': times, 'output': keys})


def travelling(poses, speed, yaw_rate):
    """The poses on an arc; a positive rate turns towards the file's +x, which is the game's left."""
    made, position = [], np.zeros(3)
    for n, pose in enumerate(poses):
        neck = np.add(pose.get('Neck', (0, 0, 0)), (0, yaw_rate * 0.16, 0))
        made.append(pose | {'travel': position, 'Root': (0, yaw_rate * n / FPS, 0), 'Neck': neck})
        position = position + turn(y=yaw_rate * (n + 0.5) / FPS) @ (0, 0, speed / FPS)
    return made


def horse():
    rig = RootMotionRig()
    vars(rig).update(vars(build(replace(HORSE, extras=(*HORSE.extras, saddle)))))
    in_place, rig.clips = rig.clips, {'die': rig.clips['die']}
    for gait, (source, speed, yaw_rate) in GAITS.items():
        for way, sign in TURNS.items():
            poses = in_place['walk' if sign and not speed else source][0]
            if gait == 'stand' and not sign:  # as short as a stride, or blending with it would slow the first steps
                poses = [poses[0]] * len(in_place['walk'][0])
            rig.clips[f'{gait}_{way}'] = (travelling(poses[:: -1 if speed < 0 else 1], speed, -sign * yaw_rate), True)
    return rig


def beasts():
    rigs = {name: build(species) for name, species in BEASTS.items()}
    # On two legs a gallop would be a hop.
    gait(rigs['TRex'], BEASTS['TRex'], 'run', BEASTS['TRex'].run, TROT, 0.95, 0.26, 0.3)
    add_moving_attacks(rigs['JetWolf'])
    return rigs | {'Horse': horse()}


if __name__ == '__main__':
    for name, beast in beasts().items():
        beast.save(f'{sys.argv[1]}/{name}')
