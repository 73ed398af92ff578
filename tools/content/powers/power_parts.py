"""Pieces that the templates of the powers share."""
import itertools
import math

import fx

BODIES = ['Impact', 'Enemy']
WORLD = ['Default', 'Impact', 'Enemy', 'Climbable', 'Ground', 'NotClimb']
SOLID = WORLD + ['NPC']
FROST = 'Assets/templates/overlays/frost.blueprint.json'
ICE_CRYSTAL = 'Assets/powers/templates/IceCrystal.blueprint.json'  # written by ice.py
COLUMN_GLOW = {'rim': -1.6, '_VertexColor': 1}  # fades towards its outline and its upper end
BEAM_REACH = 6  # a beam's length is this and its square, which the range attributes raise


def clip(name):
    return f'Assets/sounds/powers/{name}.ogg'


def clips(*names):
    return [clip(name) for name in names]


IMPACTS = {
    'HumanImpacts': clips('body_impact_1', 'body_impact_2'),
    'VehicleImpacts': clips('vehicle_impact_1', 'vehicle_impact_2'),
}
LIFT_SOUNDS = IMPACTS | {'Throws': clips('throw')}
GRAVITY = {'targetMask': BODIES, 'sounds': IMPACTS}
KINEMATIC = {'m_IsKinematic': True, 'm_UsesGravity': False, 'm_IsInterpolated': False}
# Only who stands at the centre dies at once
MERCIFUL = {'killRadius': 2.5, 'impactRadius': 9, 'humanDamageMultiplier': 0.4}
STRIKE = {'Jx_Zfx4_ReplaceModelOnCollision': {}}  # marks the part that a timed strike shows


def with_unique_ids(node, taken):
    """An id stands once in a file, at whatever depth: later ones are numbered."""
    children = {}
    for key, child in node.get('children', {}).items():
        free = next(name for n in itertools.count(1) for name in [key if n == 1 else f'{key}_{n}'] if name not in taken)
        taken.add(free)
        children[free] = with_unique_ids(child, taken)
    return node | {'children': children} if children else node


def save(path, comment, *layers, components=None, **more):
    return fx.save(path, comment, with_unique_ids(fx.effect(*layers, components=components, **more), set()))


def power(path, kind, fields, *layers, components=None, loop=None, reach=90):
    """The template of a power: its component, its voice, which may hum a loop, and its children."""
    voice = fx.source(loop and clip(loop), reach, loops=bool(loop))
    return save(path, '', *layers, components={kind: fields, 'AudioSource': voice, **(components or {})})


def wave(path, kind, sound, fields, *layers, components=None):
    """The template of a power that strikes all bodies in an area at once."""
    return power(path, kind, {'ActivationSound': clip(sound)} | GRAVITY | fields, *layers, components=components)


def hidden(name, *layers, components=None, **placing):
    return fx.node(name, components, *layers, active=False, **placing)


def shape(mesh, material=None, size=1, name=None, **more):
    return fx.model(f'Assets/meshes/powers.glb#{mesh}', material, size, name or mesh[0].lower() + mesh[1:], **more)


def figure(file, name=None, **more):
    """An animated mesh of creatures.py; it plays its first clip whenever it is shown."""
    return fx.node(name or file, more.pop('components', None), base=f'Assets/meshes/summons/{file}.glb', **more)


def noise(name, **more):
    return fx.sound(clip(name), 120, name=name, **more)


def spin(degrees, axis=(0, 1, 0)):
    return {'RotateObject': {'axis': list(axis), 'rate': degrees}}


def grow(speed=6):
    return {'Jx_FX_ScaleUp': {'ScaleSpeed': speed}}


def solid_glow(color, brightness=2):
    return fx.emissive_material(f'abilities/spells/glow_{color}', color, brightness)


def rune_circle(color, size):
    runes = fx.emissive_material(f'abilities/spells/runes_{color}', color, 1.6)
    return shape('Runes', runes, size, components=spin(25), at=(0, 0.06, 0))


def trigger(radius):
    """A sensor that code moves."""
    return {
        'Body': {'m_IsKinematic': True, 'm_IsInterpolated': False},
        'SphereCollider': {'m_Radius': radius, 'm_IsTrigger': True},
        'Trigger': {},
    }


def rubble(radius, color='slate*1.5'):
    """Dust, stones, a ring and a shake: something heavy has hit the ground."""
    return [
        fx.dust_ring(radius),
        fx.debris(24, radius * 1.6, color, 0.07 * radius, up=True, at=(0, 0.4, 0), Radius=radius * 0.25),
        fx.shock_ring(radius * 1.3, 'cream', 0.5),
        fx.shake(1.4, 0.8, 70),
        noise('rock_impact'),
    ]


def splash(size):
    return [
        fx.spray(90, size * 3, size=0.3, seconds=1.2, up=True, Angle=50, Radius=size * 0.3),
        fx.smoke(size * 0.6, 'steam', 10, 1.0, 0.6),
        fx.shock_ring(size * 1.8, 'water', 0.6),
        noise('water_crash'),
    ]


def falling(mesh, size, start, velocity, impact, wake=(), pitch=0, is_heavy=False):
    """The model whose first collision is a power's strike. `pitch` is that of the effect above it."""
    components = {
        'Body': {'m_Mass': 200, 'm_UsesGravity': is_heavy, 'm_Frozen': ['Rotation'], 'm_Detection': 'Continuous'},
        'SphereCollider': {'m_Radius': 0.3},
        'LaunchOnShow': {'m_Velocity': list(velocity)},
        'Jx_Zfx4_ReplaceModelOnCollision': {'PhysicsObjects': '#pieces'},
    }
    pieces = hidden('pieces', *impact, at=(0, -0.25 * size, 0))
    model = shape(mesh, size=size, name='faller', components=components, at=start, layer='IgnoreRaycast')
    return model | {
        'children': fx.children(fx.node('upright', None, pieces, *wake, rotation=(-pitch, 0, 0), scale=[1 / size] * 3))
    }


def blast(force, name='blast', **fields):
    """An explosion that spreads from the power."""
    spreading = {'Force': force, 'Speed': 18, 'IsAllowedDetectFragmentablePart': True, **fields}
    return fx.node(name, {'ProgressiveExplosion': spreading})


def ring_point(degrees, radius):
    return (radius * math.sin(math.radians(degrees)), -0.1, radius * math.cos(math.radians(degrees)))
