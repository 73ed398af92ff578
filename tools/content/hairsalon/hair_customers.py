"""The hair salon's customers: their bodies, haircuts, voices and templates."""
import itertools
import sys
from pathlib import Path

import numpy as np

import figures
import fx
from glb import Glb
from shapes import Shape, blob

OUTPUT = 'hairsalon/customers'
HEAD_JOINT = np.array([0, 1.56, 0])
# Degrees from the front, and the height of the hair's edge there
HAIRLINES = {
    'Short': [(0, 1.748), (60, 1.742), (80, 1.70), (100, 1.69), (130, 1.65), (180, 1.62)],
    'Medium': [(0, 1.745), (38, 1.738), (58, 1.66), (72, 1.57), (120, 1.56), (180, 1.56)],
    'Long': [(0, 1.745), (38, 1.738), (56, 1.6), (72, 1.5), (108, 1.46), (126, 1.38), (180, 1.32)],
}
PRICES = {'Cheap': 10, 'MediumExpensive': 30, 'Expensive': 60, 'VeryExpensive': 100}
# A nice haircut has a natural colour, a marvellous one is dyed; by price class
COLOURS = {'Nice': ('hair_a', 'hair_b', 'hair_d', 'hair_c'), 'Marvelous': ('teal', 'coral', 'violet', 'sky')}
# The citizen whose body it is, the voice, and the number of the haircut worn on arrival
CUSTOMERS = {
    'Ann': ('citizen_b', 'woman', 16),
    'Dora': ('citizen_j', 'woman', 8),
    'Carl': ('citizen_c', 'man', 0),
    'Gus': ('citizen_g', 'man', 4),
}


def salon_type(name):
    return f'App::HairDresser::{name}'


def haircuts():
    """Every shape and look in two price classes."""
    for n, (length, kind, look) in enumerate(itertools.product(HAIRLINES, ('Straight', 'Curly'), COLOURS)):
        first = (n // 2 + n) % 2
        for price_class in first, first + 2:
            yield length, kind, look, price_class


def hair_mesh(length, kind, colour):
    cap = figures.hair(dict(hair=colour, hairline=HAIRLINES[length], volume=0.026))
    shape = Shape(crease=40).add(cap)
    if kind == 'Curly':
        placed = []
        for seed, point in enumerate(cap.points[:-20]):
            if all(np.linalg.norm(point - other) > 0.036 for other in placed):
                placed.append(point)
                shape.add(blob((0.03,) * 3, point, colour if seed % 3 else f'{colour}*0.8', seed, fine=False))
    elif length == 'Long':
        for side in (-1, 1):  # falls beside the face
            shape.add(blob((0.027, 0.135, 0.045), (side * 0.077, 1.575, 0.005), colour, rough=0))
    head = figures.HEAD_AT
    shape.points = [(p - head) * figures.HEAD_SIZE + head + figures.HEAD_DROP - HEAD_JOINT for p in shape.points]
    shape.weights = []
    return shape


def bald_body(citizen):
    """The citizen with a stubble that every haircut covers."""
    look = figures.CITIZENS[citizen]
    return figures.figure(look | figures.THIN | {'volume': 0.002, 'tufts': ()})


def voice_sets(voice):
    def clips(*names):
        return [f'Assets/sounds/voices/{voice}_{name}.ogg' for name in names]

    def asset(name, kind, **fields):
        return fx.write(f'{OUTPUT}/{voice.title()}{name}.asset', '', {'type': salon_type(kind), **fields})

    reactions = [{'stars': i + 1, 'clips': clips(name)} for i, name in enumerate(('fear_1', 'oh', 'hm', 'wow', 'wow'))]
    return {
        'sounds': asset('Results', 'ResultSounds', clipsByStars=reactions),
        'waitingSounds': asset('Waiting', 'AudioClipItems', audioClips=clips('hm', 'hey')),
        'startCuttingSounds': asset('Greeting', 'AudioClipItems', audioClips=clips('hey')),
        'hateExitSounds': asset('Complaint', 'AudioClipItems', audioClips=clips('oh')),
    }


def animator():
    def clip(name):
        return {'clip': f'Assets/meshes/hero.glb#{name}'}

    standing = {
        'name': 'Standing',
        'motion': {'parameter': 'Forward', 'children': [clip('idle'), clip('walk') | {'x': 0.5}]},
        'transitions': [{'to': 'Sitting', 'when': ['SitDown'], 'seconds': 0.4}],
    }
    sitting = {
        'name': 'Sitting',
        'motion': {'clip': 'Assets/clips/life.glb#sit_bench'},
        'transitions': [{'to': 'Standing', 'when': ['!SitDown'], 'seconds': 0.4}],
    }
    controller = {
        'type': 'AnimatorController',
        'parameters': [{'name': 'Forward'}, {'name': 'SitDown', 'kind': 'Bool'}],
        'layers': [{'name': 'Base Layer', 'machine': {'initial': 'Standing', 'states': [standing, sitting]}}],
    }
    return fx.write('animators/salon_customer.json', '', controller)


def base_template(out):
    glb, items = Glb(), []
    for n, (length, kind, look, price_class) in enumerate(haircuts()):
        name, (class_name, price) = f'Hair{n}', list(PRICES.items())[price_class]
        glb.node(name, shape=hair_mesh(length, kind, COLOURS[look][price_class]))
        item = {
            'id': name,
            'price': price if n else 0,
            'level': 2 if n % 4 == 3 else 1,
            'order': n,
            'hairDefinition': {
                'hairLengthType': length,
                'hairType': kind,
                'hairCutPriceType': class_name,
                'hairCutLookType': look,
            },
        }
        mesh = f'Assets/{OUTPUT}/hair.glb#{name}'
        items.append(fx.node(f'hair{n}', {salon_type('HairDressingClothesItem'): item}, base=mesh, active=False))
    glb.save(out / 'hair.glb')
    components = {
        'Animator': {'m_Controller': animator()},
        'AudioSource': fx.source(None, 30),
        'NavAgent': {'m_Radius': 0.3, 'm_Speed': 1.4, 'm_StoppingDistance': 0.15},
        'CustomerNavMeshWalker': {},
        salon_type('CustomerAgent'): {},
        salon_type('HairDressingClothesManager'): {},
        salon_type('Customer'): {'titleID': 85001, 'icon': 'Assets/hairsalon/pictures/Scissors.asset'},
    }
    changes = {'Head': {'children': fx.children(items)}}
    root = fx.effect(components=components, base='Assets/meshes/hero.glb', changes=changes)
    return fx.save(f'{OUTPUT}/Customer', '', root)


def main(out):
    out.mkdir(parents=True, exist_ok=True)
    base, voices = base_template(out), {voice: voice_sets(voice) for voice in ('man', 'woman')}
    for name, (citizen, voice, worn) in CUSTOMERS.items():
        figures.write(name, bald_body(citizen), out)
        changes = {
            'Body': {'components': {'SkinnedRenderer': {'m_Mesh': f'Assets/{OUTPUT}/{name}.glb#Body'}}},
            f'hair{worn}': {'active': True},
        }
        root = fx.effect(components={salon_type('Customer'): voices[voice]}, base=base, changes=changes)
        fx.save(f'{OUTPUT}/{name}', '', root)


if __name__ == '__main__':
    main(Path(sys.argv[1]))
