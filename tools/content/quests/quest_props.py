"""Markers and props of quests, and the jingle of a completed one."""
import json
import re
import sys
from pathlib import Path

import numpy as np

import fx
import sounds
from glb import Glb
from shapes import Shape, beam, box, lathe, prism, turn
from world import meshes, signs

OUTPUT = 'quests/props'
LIGHT_HEIGHT = 8.5
CONTENT = Path(__file__).parents[3] / 'content'
MESHES = 'Assets/quests/props/props.glb'


def arrow():
    """It points down at its origin."""
    return lathe([(0.02, 0.3), (0.4, 0.8), (0.16, 0.8), (0.16, 1.3)], 4, 'white')


def diamond():
    return lathe([(0.01, 0), (0.13, 0.18), (0.01, 0.36)], 4, 'white')


def chevrons():
    """Three of them that point to +z, thick enough to be read from behind."""
    shape = Shape()
    for i in range(3):
        x = 2 * (i - 1)
        outline = [(x - 1, -1.1), (x - 0.1, -1.1), (x + 0.9, 0), (x - 0.1, 1.1), (x - 1, 1.1), (x, 0)]
        shape.add(prism(outline, 0.45, 'white'), rotate=turn(y=-90))
    return shape


def target():
    """It stands in a bathing ring, and its origin is the water's surface."""
    shape = box((0.1, 1.1, 0.1), color='wood').add(box((1.3, 0.1, 0.5), (0, 0.2, 0), color='bark'))
    ring = [(0.88, -0.12), (1, 0.05), (0.88, 0.22), (0.6, 0.22), (0.48, 0.05), (0.6, -0.12), (0.88, -0.12)]
    shape.add(lathe(ring, 16, 'coral', crease=60, caps=(False, False)))
    for i, (radius, color) in enumerate(((0.55, 'white'), (0.42, 'red'), (0.28, 'white'), (0.14, 'red'))):
        depth = 0.06 + 0.02 * i
        shape.add(lathe([(radius, -depth), (radius, depth)], 16, color), at=(0, 1.5, 0), rotate=turn(x=90))
    return shape


def light_cone():
    return lathe([(6.45, 0.05), (0.15, LIGHT_HEIGHT)], 32, 'white', crease=60, caps=(False, False))


def gull():
    """It looks to +z and stands on its origin."""
    shape = lathe([(0.02, -0.3), (0.07, -0.2), (0.105, -0.02), (0.085, 0.13), (0.045, 0.22)], 8, 'white', crease=60)
    made = Shape().add(shape, rotate=turn(x=80), at=(0, 0.2, 0))
    made.add(lathe([(0.05, 0), (0.066, 0.05), (0.05, 0.1), (0.015, 0.12)], 8, 'white', crease=60), at=(0, 0.24, 0.18))
    made.add(beam((0, 0.3, 0.23), (0, 0.28, 0.33), 0.018, 4, 'amber', end=0.006))
    made.add(box((0.13, 0.015, 0.14), (0, 0.19, -0.32), 'white', taper=(0.6, 1)))
    for side in (1, -1):
        made.add(box((0.012, 0.016, 0.016), (side * 0.058, 0.315, 0.205), 'ink'))
        made.add(beam((side * 0.045, 0, 0.02), (side * 0.04, 0.13, 0), 0.009, 4, 'amber'))
        made.add(box((0.05, 0.01, 0.07), (side * 0.045, 0.005, 0.04), 'amber'))
    return made


def gull_wing(side):
    """From its shoulder at the origin to that side."""
    shape = Shape()
    for start, end, near, far, color in (
        (0, 0.42, 0.2, 0.17, 'steel'),
        (0.42, 0.72, 0.17, 0.09, 'steel'),
        (0.72, 0.9, 0.09, 0.02, 'ink'),
    ):
        back = 0.25 * max(start - 0.3, 0), 0.25 * max(end - 0.3, 0)
        outline = [
            (start, -near / 2 - back[0]),
            (end, -far / 2 - back[1]),
            (end, far / 2 - back[1]),
            (start, near / 2 - back[0]),
        ]
        part = prism(outline, 0.018, color)
        shape.add(part, rotate=turn(x=90), scale=(side, 1, 1))
    return shape


def lunch_box():
    shape = box((0.34, 0.2, 0.17), (0, 0, 0), 'red', bevel=0.02)
    shape.add(box((0.35, 0.03, 0.18), (0, 0.15, 0), 'white'))
    for side in (1, -1):
        shape.add(beam((side * 0.07, 0.2, 0), (side * 0.05, 0.26, 0), 0.012, 5, 'white'))
    shape.add(beam((-0.05, 0.26, 0), (0.05, 0.26, 0), 0.012, 5, 'white'))
    return shape


def egg():
    """Half of a boiled one."""
    white = [(0.02, 0), (0.05, 0.02), (0.062, 0.05), (0.06, 0.07)]
    return lathe(white, 12, 'cream').add(lathe([(0.034, 0.066), (0.026, 0.08)], 10, 'amber'))


def table():
    """High enough for somebody below."""
    shape = box((1.5, 0.05, 1.1), (0, 1.08, 0), 'cream')
    for side in (-1, 1):
        shape.add(box((1.5, 0.16, 0.02), (0, 0.94, side * 0.55), 'red'))
        shape.add(box((0.02, 0.16, 1.1), (side * 0.75, 0.94, 0), 'red'))
        for end in (-1, 1):
            shape.add(box((0.06, 1.08, 0.06), (side * 0.68, 0, end * 0.48), 'wood'))
    return shape


def floating_marker(name, mesh, color):
    # One right before the camera would hide the fight
    material = fx.glow_material(f'quests/props/{name}', color, alpha=1, additive=0, rim=0, noise=0, _Near=5)
    spin = {'RotateObject': {'axis': [0, 1, 0], 'rate': 120}}
    root = fx.effect(fx.model(f'{MESHES}#{mesh}', material, components=spin), components=fx.gameplay_effect())
    return fx.save(f'quests/props/{name}', 'Floats over what a quest is about.', root)


def place_marker():
    """Shows from afar where to go, and in one template what lies there."""

    def light(name, color):
        path = f'quests/props/{name}'
        material = fx.glow_material(path, color, alpha=0.75, additive=0.8, rim=0, noise=0, _Near=9)
        return [
            fx.model(f'Assets/vehicles/jobs/jobs.glb#{part}', material, 0.5, part.lower())
            for part in ('Ring', 'Column')
        ]

    parts = light('PlaceMarker', 'amber')
    column = parts[1]
    narrow = fx.model(
        'Assets/vehicles/jobs/jobs.glb#Ring', 'Assets/quests/props/PlaceMarker.material', (0.26, 0.5, 0.26), 'ring'
    )
    fx.save(
        'quests/props/CounterMarker',
        'No wider than the room before one cabinet of a shop.',
        fx.effect(narrow, column, components=fx.gameplay_effect()),
    )
    lunch = fx.node('lunch', base=f'{MESHES}#Lunch', scale=[1.5] * 3)
    fx.save('quests/props/LunchMarker', 'A lunch to fetch.', fx.effect(*parts, lunch, components=fx.gameplay_effect()))
    return fx.save(
        'quests/props/PlaceMarker', 'Shows from afar where to go.', fx.effect(*parts, components=fx.gameplay_effect())
    )


def signal(text, front, height=2.2):
    """Thick letters that are read from +z, with the middle of their lower edge at the origin."""
    outline, width = signs.lettering(text)
    unit = height / signs.CAP_HEIGHT
    shape = Shape()
    for grown, depth, color in (0.8, 0, 'ink'), (0, 0.08, front):
        for corners in meshes.triangles(outline.buffer(grown, join_style=2)):
            face = [((x - width / 2) * unit, y * unit, depth) for x, y in corners]
            meshes.add_face(shape, face, color, facing=(0, 0, 1))
    return shape


def tyre_wall(side):
    """Faces whoever comes towards it; its arrows lead him to his right (1) or left (-1)."""
    shape = box((4, 0.95, 0.08), (0, 1.02, -0.3), 'white').add(box((4, 1, 0.06), (0, 0, -0.3), 'slate'))
    for i in range(5):
        rounds = [(0.24, 0), (0.38, 0.08), (0.38, 0.94), (0.24, 1.02)]
        shape.add(lathe(rounds, 8, 'white' if i % 2 else 'red'), at=(0.8 * (i - 2), 0, 0.1))
    for i in range(3):
        x = 1.2 * (i - 1)
        arrow = [(x - 0.45, -0.36), (x - 0.05, -0.36), (x + 0.4, 0), (x - 0.05, 0.36), (x - 0.45, 0.36), (x, 0)]
        shape.add(prism(arrow, 0.06, 'red'), at=(0, 1.5, -0.24), scale=(side, 1, 1))
    return shape


def save_tyre_walls():
    size = {'m_Center': [0, 0.95, 0], 'm_Size': [4, 1.9, 0.8]}
    for name, side in ('TyresRight', 1), ('TyresLeft', -1):
        solid = {'BoxCollider': size, 'NavObstacle': size | {'m_Carves': True}}
        fx.save(
            f'quests/props/{name}',
            'Keeps racers out of the water.',
            {'base': f'{MESHES}#{name}', 'layer': 'Climbable', 'components': solid},
        )


SIGNALS = {'Three': ('3', 'red'), 'Two': ('2', 'coral'), 'One': ('1', 'amber')}


def start_signals():
    for name, (text, _) in SIGNALS.items():
        shown = fx.model(f'{MESHES}#{name}', fx.EMISSIVE)
        heard = fx.sound('Assets/quests/props/count.ogg', 60)
        fx.save(
            f'quests/props/{name}',
            f'{text}: the start of a race.',
            fx.effect(shown, heard, components=fx.gameplay_effect(0.7)),
        )


def beep(pitch, seconds):
    t = sounds.times(seconds + 0.1)
    tone = sum(np.sin(2 * np.pi * k * pitch * t) / k**1.6 for k in (1, 2, 3))
    return tone * np.clip(t / 0.005, 0, 1) * np.clip((seconds - t) / 0.05, 0, 1) * 0.2


def route_markers():
    """As wide as the street, for whoever takes the corner at speed; and which way it goes on there."""
    material = 'Assets/quests/props/PlaceMarker.material'
    ring = fx.model('Assets/vehicles/jobs/jobs.glb#Ring', material, (1.6, 0.5, 1.6), 'ring')
    column = fx.model('Assets/vehicles/jobs/jobs.glb#Column', material, 0.5, 'column')
    fx.save(
        'quests/props/RouteMarker',
        'Shows drivers where to go.',
        fx.effect(ring, column, components=fx.gameplay_effect()),
    )
    pale = fx.glow_material('quests/props/NextMarker', 'amber', alpha=0.3, additive=0.15, rim=0, noise=0, _Near=9)
    ring = fx.model('Assets/vehicles/jobs/jobs.glb#Ring', pale, (1.6, 0.5, 1.6), 'ring')
    column = fx.model('Assets/vehicles/jobs/jobs.glb#Column', pale, 0.5, 'column')
    fx.save('quests/props/NextMarker', 'The gate after it.', fx.effect(ring, column))
    ghost = fx.glow_material(
        'quests/props/Rival', 'sky', alpha=0.72, additive=0.15, brightness=1, rim=0.75, noise=0, _Near=4
    )
    paint = {'MeshRenderer': {'m_Materials': [ghost] * 3, 'm_CastsShadows': False}}  # its paint, too
    car = fx.model('Assets/vehicles/meshes/coupe.glb#Far', components=paint)
    engine = fx.sound('Assets/sounds/vehicles/engine_sport_med_on.ogg', 35, True, 0.45)
    fx.save('quests/props/Rival', 'Somebody\'s best lap.', fx.effect(car, engine, components=fx.gameplay_effect()))
    arrow = fx.model(f'{MESHES}#Chevrons', 'Assets/quests/props/VehicleArrow.material')
    fx.save('quests/props/RouteTurn', 'Where the route goes on.', fx.effect(arrow))
    fx.save(
        'quests/props/SandFountain',
        'Something large sinks into the sand.',
        fx.effect(fx.dust_ring(6, 'sand'), fx.debris(30, 12, 'sand*0.7', 0.5, up=True)),
    )


def filmed_place():
    """A camera drone, and the pool of light below it."""
    glass = fx.glow_material('quests/props/FilmedPlace', 'amber', alpha=0.3, additive=0.3, rim=0, noise=0, _Near=6)
    rim = fx.glow_material('quests/props/FilmedRim', 'amber', alpha=0.9, additive=0.2, rim=0, noise=0)
    rotors = [
        fx.node(
            f'rotor{i}',
            {'RotateObject': {'axis': [0, 1, 0], 'rate': 1900}},
            base='Assets/vehicles/heavy/heavy.glb#Rotor',
            at=(x, 0.1, z),
        )
        for i, (x, z) in enumerate(((-0.42, -0.42), (-0.42, 0.42), (0.42, -0.42), (0.42, 0.42)))
    ]
    drone = fx.node(
        'drone',
        None,
        *rotors,
        base='Assets/vehicles/heavy/heavy.glb#CameraDrone',
        at=(0, LIGHT_HEIGHT, 0),
        scale=[1.6] * 3,
    )
    return fx.save(
        'quests/props/FilmedPlace',
        'A drone films whoever stands in its light.',
        fx.effect(
            fx.model('Assets/vehicles/jobs/jobs.glb#Ring', rim, (2.5, 1, 2.5), 'rim'),
            fx.model(f'{MESHES}#Light', glass, name='light'),
            drone,
            components=fx.gameplay_effect(),
        ),
    )


def save_gulls():
    wings = {
        side: {'base': f'{MESHES}#GullWing{side}', 'position': [x, 0.26, 0.06]}
        for side, x in (('Left', -0.06), ('Right', 0.06))
    }
    flies = {'BirdWings': {'m_Left': '#Left', 'm_Right': '#Right'}}
    fx.save('quests/props/Gull', 'A seagull.', {'base': f'{MESHES}#Gull', 'components': flies, 'children': wings})
    laugh = {'components': {'AudioSource': fx.source('Assets/quests/props/gull.ogg', 45, False, True, 0.7)}}
    lunch = {'lunch': {'base': f'{MESHES}#Lunch', 'position': [0, -0.2, 0.05]}, 'laugh': laugh}
    flying = {'BirdWings': {'m_Spread': 1}}
    thief = {
        'base': 'Assets/quests/props/Gull.blueprint.json',
        'components': flying,
        'children': lunch,
        'scale': [1.3] * 3,
    }
    fx.save('quests/props/GullWithLunch', 'It flies off with somebody\'s lunch.', thief)


def parked(name, body):
    """A car that only stands there, also while its driver is somewhere else: the parts that one sees, without physics."""
    text = (CONTENT / f'vehicles/{body}.blueprint.json').read_text()
    car = json.loads(re.sub(r'^//.*', '', text))

    def seen(part):
        kept = {key: part[key] for key in ('base', 'position', 'rotation') if key in part}
        children = {
            name: seen(child)
            for name, child in part.get('children', {}).items()
            if '.glb#' in child.get('base', '') and name not in ('Far', 'BrakeLights')
        }
        return {**kept, **({'children': children} if children else {})}

    fx.save(f'quests/props/{name}', 'For pictures.', {'children': seen(car)['children']})


def gift(name, mesh, handle, size=1):
    """Hangs from somebody's hand by its handle, which is so high above its origin. The hand's x points down along the
    fingers, and its z to the thumb."""
    thing = fx.node('thing', base=mesh, rotation=(0, 90, 0), scale=[size] * 3)
    hang = fx.node('hang', None, thing, at=(0.08 + handle * size, 0, 0), rotation=(0, 0, 90))
    fx.save(f'quests/props/{name}', 'Somebody gets it.', fx.effect(hang, components={'HandProp': {}, 'Gift': {}}))


def jingle():
    samples = np.zeros(len(sounds.times(1.6)))
    for i, frequency in enumerate((523.3, 659.3, 784, 1046.5)):
        sounds.mix(samples, sounds.bell(sounds.times(1.1), frequency, 0.3, 0.15), 0.13 * i)
    return samples / np.abs(samples).max() * 0.35


def sparkle():
    """Two small bells for each new star: the last one is reached."""
    samples = np.zeros(len(sounds.times(0.7)))
    for i, frequency in enumerate((1046.5, 1568)):
        sounds.mix(samples, sounds.bell(sounds.times(0.55), frequency, 0.22, 0.2), 0.07 * i)
    return sounds.finished(samples, np.random.default_rng(1), loud=-25)


def cry():
    """A gull that laughs at somebody."""
    samples = np.zeros(len(sounds.times(1.7)))
    for i, pitch in enumerate((1180, 1250, 1220, 1150)):
        t = sounds.times(0.34)
        bend = np.cumsum(pitch * (1 + 0.35 * np.sin(np.pi * np.minimum(t / 0.22, 1)) - 0.3 * t / 0.34)) / sounds.RATE
        call = sum(np.sin(2 * np.pi * k * bend) / k**1.2 for k in (1, 2, 3)) * np.sin(np.pi * t / 0.34) ** 0.8
        sounds.mix(samples, call, 0.34 * i, 1 - 0.15 * i)
    return samples / np.abs(samples).max() * 0.2


def main(out):
    glb = Glb()
    shapes = {
        'Arrow': arrow(),
        'Diamond': diamond(),
        'Chevrons': chevrons(),
        'Target': target(),
        'Lunch': lunch_box(),
        'Egg': egg(),
        'Table': table(),
        'Gull': gull(),
        'Light': light_cone(),
    }
    shapes |= {'TyresRight': tyre_wall(1), 'TyresLeft': tyre_wall(-1)}
    shapes |= {name: signal(*look) for name, look in SIGNALS.items()}
    for name, shape in {**shapes, 'GullWingLeft': gull_wing(-1), 'GullWingRight': gull_wing(1)}.items():
        glb.node(name, shape=shape)
    glb.save(str(out / 'props.glb'))
    sounds.write(str(out / 'completed.ogg'), jingle())
    sounds.write(str(out / 'star.ogg'), sparkle())
    sounds.write(str(out / 'gull.ogg'), cry())
    sounds.write(str(out / 'count.ogg'), beep(440, 0.35))
    sounds.write(str(out / 'go.ogg'), beep(880, 0.9))

    save_gulls()
    parked('ParkedCoupe', 'coupe')
    parked('ParkedVan', 'used_van')
    gift('LunchGift', f'{MESHES}#Lunch', 0.26)
    gift('ParcelGift', 'Assets/vehicles/heavy/heavy.glb#Parcel', 0.27, 0.6)
    filmed_place()
    hit = {
        'BoxCollider': {'m_Center': [0, 1.5, 0], 'm_Size': [1.1, 1.1, 0.25]},
        'HitZone': {},
        'DummyHitZoneObject': {},
    }
    fx.save(
        'quests/props/Target',
        'Something to shoot at.',
        {'base': f'{MESHES}#Target', 'layer': 'Impact', 'components': hit},
    )
    fx.save(
        'quests/props/TargetBurst',
        'What is left of a target.',
        fx.effect(
            fx.debris(9, 5, 'red', 0.22, 'Shard'),
            fx.debris(9, 5, 'white', 0.22, 'Shard'),
            fx.debris(4, 3, 'wood', 0.3, 'Plank', at=(0, -0.8, 0)),
            fx.sound('Assets/combat/sounds/crush_1.ogg'),
            components=fx.gameplay_effect(2.5),
        ),
    )
    fx.save(
        'quests/props/Crate',
        'Only stands there.',
        {'base': 'Assets/meshes/props.glb#Crate', 'components': {'Body': None}},
    )
    markers = {
        'objectiveEffectBlueprint': place_marker(),
        'arrowEffectBlueprint': floating_marker('VehicleArrow', 'Arrow', 'amber'),
        'npcMarkEffectBlueprint': floating_marker('PersonMark', 'Diamond', 'heal'),
        'enemyMarkEffectBlueprint': floating_marker('EnemyMark', 'Diamond', 'laser'),
    }
    route_markers()
    start_signals()
    save_tyre_walls()
    managers = {
        'EffectsManager': markers,
        'QuestManager': {'completedSound': 'Assets/quests/props/completed.ogg'},
        'TutorialManager': {},
    }
    fx.write(
        'frame/GameScene.blueprint.json.d/quests.json',
        'Quests and tutorials.',
        {'children': {'director': {'components': managers}}},
    )


if __name__ == '__main__':
    main(Path(sys.argv[1]))
