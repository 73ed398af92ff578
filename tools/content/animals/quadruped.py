"""The body of a four-legged animal, from a few proportions. Bones have the names of their human equivalents."""
from dataclasses import dataclass

import numpy as np

from animals.rig import Rig, tube
from shapes import Shape, beam, blob, turn

SIDES = (('Left', 1), ('Right', -1))
# (side, is a foreleg): upper, lower and foot bone
LEGS = {
    (side, front): [name + part for part in parts]
    for name, side in SIDES
    for front, parts in ((True, ('UpperArm', 'LowerArm', 'Hand')), (False, ('UpperLeg', 'LowerLeg', 'Foot')))
}


@dataclass
class Species:
    """Lengths are metres, angles degrees."""

    height: float  # of the spine
    length: float  # from hips to shoulders
    girth: float  # half the depth of the chest
    coat: str
    belly: str = None
    face: str = None
    muzzle: str = None
    socks: str = None  # colour of the lower legs
    hoof: str = None  # paws have none
    width: float = 0.8  # of the body, as a share of its depth
    waist: float = 0.8  # depth of the belly, as a share of the chest's
    leg: float = 0.3  # thickness, as a share of the girth
    neck: tuple = (0.2, 40, 0.6)  # length, rise, thickness as a share of the girth
    head: tuple = (0.1, 0.12, 0.5, 10)  # radius, snout length, snout thickness as a share of the radius, droop
    ears: tuple = (0.1, 15, None)  # length, lean outwards (over 90 they hang), colour
    tail: tuple = (0.3, 20, 0.03, None)  # length, rise, radius, colour
    walk: float = 1.4  # m/s of the clips
    run: float = 7.0
    attack: str = 'bite'  # or 'butt', 'maul' or 'sweep', which shows from behind
    extras: tuple = ()  # functions of (rig, species) that add horns, manes and so on


def ahead(rise):
    return turn(x=-rise) @ (0, 0, 1)


def add_torso(rig, s):
    half, r, w = s.length / 2, s.girth, s.girth * s.width
    for name, parent, z in (('Hips', 'Root', -half), ('Spine', 'Hips', 0), ('Chest', 'Spine', half)):
        rig.joint(name, parent, (0, s.height, z))
    rig.joint('Saddle', 'Spine', (0, s.height + r * 0.85, half * 0.2))
    rings = [  # z, size, bone weights; the back stays level while the belly rises
        (-half - r * 0.75, 0.45, {'Hips': 1}),
        (-half - r * 0.35, 0.82, {'Hips': 1}),
        (-half + r * 0.3, 0.92, {'Hips': 1}),
        (-half * 0.25, s.waist, {'Hips': 0.3, 'Spine': 0.7}),
        (half * 0.45, 1.02, {'Spine': 0.7, 'Chest': 0.3}),
        (half + r * 0.15, 1.0, {'Chest': 1}),
        (half + r * 0.7, 0.6, {'Chest': 1}),
        (half + r * 0.92, 0.25, {'Chest': 1}),
    ]
    sections = [((0, s.height + r * (0.85 - max(k, 0.72)), z), w * k, r * k, bones) for z, k, bones in rings]
    rig.add(tube(sections, s.coat, s.belly, 10))


def add_legs(rig, s):
    h, thick = s.height, s.girth * s.leg
    for (side, front), (upper, lower, foot) in LEGS.items():
        x, z = side * s.girth * s.width * 0.62, s.length / 2 * (1 if front else -1)
        top = np.array((x, h - s.girth * 0.2, z))
        knee = np.array((x, h * 0.56, z + h * (-0.07 if front else 0.1)))
        ankle = np.array((x, h * 0.25, z + h * (0 if front else -0.08)))
        sole = np.array((x, 0, ankle[2]))
        rig.joint(upper, 'Chest' if front else 'Hips', top)
        rig.joint(lower, upper, knee)
        rig.joint(foot, lower, ankle)
        haunch = s.girth * (0.52 if front else 0.72)
        thigh = [
            (top + (-x * 0.15, s.girth * 0.45, 0), thick * 0.7, haunch * 0.6, {upper: 1}),
            ((top * 3 + knee) / 4, max(thick * 1.25, haunch * 0.58), haunch, {upper: 1}),
            (knee, thick * 1.05, thick * 1.35, {upper: 0.5, lower: 0.5}),
            # Straight above the next: the end of the thigh lies in one plane with the beginning of the shank.
            (ankle + (0, h * 0.04, 0), thick * 0.82, thick * 0.9, {lower: 0.7, foot: 0.3}),
            (ankle, thick * 0.78, thick * 0.85, {lower: 0.5, foot: 0.5}),
        ]
        rig.add(tube(thigh, s.coat, sides=6, crease=70))
        shank = [thigh[-1], (sole + (0, h * 0.05, 0), thick * 0.7, thick * 0.72, {foot: 1})]
        rig.add(tube(shank, s.socks or s.coat, sides=6, crease=70))
        toe = 0.15 if s.hoof else 0.5
        paw = [
            (sole + (0, y, thick * toe * k), thick * 0.95 * k, thick * (0.9 + toe) * k, {foot: 1})
            for y, k in ((h * 0.075, 0.75), (h * 0.03, 1), (0, 1))
        ]
        rig.add(tube(paw, s.hoof or s.socks or s.coat, sides=6))
    rig.sole = (-0.75 * thick, (0.78 + 1.87 * toe) * thick)  # heel and toe, from below the ankle


def on_head(rig, s, x, y, z):
    """A point beside the skull, in head radii."""
    return rig.places['Head'] + turn(x=s.head[3]) @ (np.array((x, y, z)) * s.head[0])


def add_head(rig, s):
    length, rise, share = s.neck
    radius, snout, slim, _ = s.head
    base = rig.places['Chest'] + (0, s.girth * 0.15, s.girth * 0.25)
    end = base + ahead(rise) * length
    rig.joint('Neck', 'Chest', base)
    rig.joint('Head', 'Neck', end)
    thick = s.girth * share
    neck = [
        (base - ahead(rise) * thick * 0.5, thick * 0.9, thick * 1.2, {'Chest': 1}),
        ((base * 3 + end * 2) / 5, thick * 0.82, thick * 1.05, {'Neck': 1}),
        (end, radius * 0.8, radius * 0.9, {'Neck': 0.4, 'Head': 0.6}),
    ]
    rig.add(tube(neck, s.coat, s.belly))
    at = lambda x, y, z: on_head(rig, s, x, y, z)
    ring = lambda y, z, w, d: (at(0, y, z), radius * w, radius * d, {})
    tip = 1.15 + snout / radius
    skull = [ring(0.1, -0.75, 0.5, 0.5), ring(0.1, -0.25, 0.95, 0.95), ring(0.1, 0.5, 0.98, 0.98)]
    rig.add(tube(skull + [ring(-0.08, 1.15, slim * 1.15, slim * 1.1)], s.face or s.coat), 'Head')
    muzzle = s.muzzle or s.face or s.coat
    rig.add(tube([ring(0, 1.0, slim * 1.1, slim * 0.95), ring(-0.05, tip, slim * 0.9, slim * 0.68)], muzzle), 'Head')
    rig.joint('Jaw', 'Head', at(0, -slim * 0.8, 0.5))
    rig.joint('Mouth', 'Head', at(0, -slim * 0.7, tip))
    jaw = [ring(-slim * 0.85, 0.5, slim, slim * 0.45), ring(-slim * 0.8, tip - 0.12, slim * 0.68, slim * 0.25)]
    rig.add(tube(jaw, muzzle), 'Jaw')
    if not s.hoof:
        rig.add(blob([radius * 0.24] * 3, at(0, slim * 0.35, tip), 'ink', rough=0, fine=False), 'Head')
    ear, lean, ear_color = s.ears
    out = 1 + max(slim - 0.5, 0) * 0.5  # a broad snout would cover the eyes
    eye_color = 'chalk' if (s.face or s.coat).startswith('ink') else 'ink*0.4'
    for _, side in SIDES:
        eye = at(side * 0.6 * out, 0.45 * out, 0.72)
        rig.add(blob([radius * 0.14] * 3, eye, eye_color, rough=0, fine=False), 'Head')
        if s.hoof:
            rig.add(blob([radius * 0.12] * 3, at(side * slim * 0.42, 0.05, tip), 'ink', rough=0, fine=False), 'Head')
        else:
            fang = at(side * slim * 0.55, -slim * 0.5, tip - 0.25)
            rig.add(beam(fang, fang - (0, radius * 0.28, 0), radius * 0.07, 4, 'white', end=0.001), 'Head')
        leaf = [((0, ear * y, 0), radius * w, radius * 0.16, {}) for y, w in ((-0.15, 0.25), (0.35, 0.4), (1, 0.08))]
        root = at(side * (0.88 if lean > 60 else 0.55), 0.72, -0.1)
        rig.add(Shape().add(tube(leaf, ear_color or s.coat, sides=4), root, turn(z=-side * lean)), 'Head')


def add_tail(rig, s):
    length, rise, radius, color = s.tail
    point, parent, sections = rig.places['Hips'] + (0, s.girth * 0.45, -s.girth * 0.6), 'Hips', []
    for n, size in enumerate((0.7, 1, 0.9)):
        rig.joint(f'Tail{n}', parent, point)
        sections.append((point, radius * size, radius * size, {parent: 0.5, f'Tail{n}': 0.5}))
        point, parent = point - ahead(-rise * (0.6 + 0.35 * n)) * length / 3, f'Tail{n}'
    rig.add(tube(sections + [(point, radius * 0.25, radius * 0.25, {parent: 1})], color or s.coat, sides=6, crease=70))


def body(species):
    rig = Rig()
    for part in (add_torso, add_legs, add_head, add_tail, *species.extras):
        part(rig, species)
    return rig


# ---- extras


def horns(color, radius, *branches):
    """Each branch is a row of points in head radii, mirrored to the other side."""

    def add(rig, s):
        for side in (1, -1):
            for branch in branches:
                points = [on_head(rig, s, side * x, y, z) for x, y, z in branch]
                sizes = np.linspace(radius, radius * 0.15, len(points)) * s.head[0]
                for a, b, start, end in zip(points, points[1:], sizes, sizes[1:]):
                    rig.add(beam(a, b, start, 5, color, end=end), 'Head')

    return add


def mane(color):
    def add(rig, s):
        base, end, up = rig.places['Neck'], rig.places['Head'], ahead(s.neck[1] + 90)
        thick, radius = s.girth * s.neck[2], s.head[0]
        crest = [
            (base + up * thick * 1.05, radius * 0.2, radius * 0.3, {'Chest': 1}),
            ((base * 3 + end * 2) / 5 + up * thick, radius * 0.35, radius * 0.75, {'Neck': 1}),
            (end + up * radius * 0.85, radius * 0.3, radius * 0.65, {'Neck': 0.4, 'Head': 0.6}),
            (on_head(rig, s, 0, 1.05, 0.5), radius * 0.2, radius * 0.15, {'Head': 1}),
        ]
        rig.add(tube(crest, color, sides=6))

    return add


def patches(color, *places):
    """Colours the coat around points of (x in girths, y in girths over the spine, z in body lengths, radius in girths)."""

    def add(rig, s):
        points = np.array(rig.shape.points)
        for n, (face, old, *rest) in enumerate(rig.shape.faces):
            middle = points[list(face)].mean(0)
            for x, y, z, radius in places if old == s.coat else ():
                if np.linalg.norm(middle - (x * s.girth, s.height + y * s.girth, z * s.length)) < radius * s.girth:
                    rig.shape.faces[n] = (face, color, *rest)

    return add


def lumps(color, *places):
    """Wool, humps and udders: (bone, y in girths, z in girths, size in girths)."""

    def add(rig, s):
        for n, (bone, y, z, size) in enumerate(places):
            at = rig.places[bone] + np.array((0, y, z)) * s.girth
            rig.add(blob(np.array((s.width, 1, 1)) * size * s.girth, at, color, n, 0.08), bone)

    return add


def collar(color):
    def add(rig, s):
        base, end = rig.places['Neck'], rig.places['Head']
        thick, radius = s.girth * s.neck[2], s.head[0]
        # As slim as the neck is there
        size = lambda k, low, high: 1.08 * np.interp(k, (0.4, 1), (thick * low, radius * high))
        band = [(base + (end - base) * k, size(k, 0.82, 0.8), size(k, 1.05, 0.9), {}) for k in (0.42, 0.6)]
        rig.add(tube(band, color), 'Neck')

    return add
