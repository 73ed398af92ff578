"""Animators, templates and settings of the animals."""
import numpy as np

import fx
from animals.moves import ATTACK_HIT, trot_speed
from animals.quadruped import LEGS, body
from animals.species import SPECIES
from confetti import confetti
from lighting import contact_shadow
from world import sites

OUTPUT = 'animals'

LOWEST_SWING = 1.2  # metres: where every hand weapon passes
BITE_EFFECT = 'Assets/animals/bite.blueprint.json'
# PlayerAnimatorHandler reads these at its start
HANDLER_BLENDS = 'WalkTree StrafeX StrafeY IdleSubBlend InvestigateBlend GlideX GlideY SkaterDirection'.split()

# id: meshes, voice, health and bite at level 1, behaviours
BREEDS = {
    'Cow': (73000, ['cow'], 'cow', 300, 25, ['Coward', 'FleeAfterHit']),
    'Pig': (73001, ['pig'], 'pig', 120, 15, ['Coward']),
    'Sheep': (73002, ['sheep'], 'sheep', 100, 10, ['Coward']),
    'Horse': (73003, ['horse', 'horse_white', 'horse_black'], 'horse', 300, 40, ['FleeAfterHit', 'Defensive']),
    'Deer': (73004, ['deer'], 'deer', 140, 20, ['Coward']),
    'Boar': (73005, ['boar'], 'pig', 200, 20, ['Defensive']),
    'Wolf': (73006, ['wolf'], 'wolf', 160, 12, ['DefendGroup']),
    'Bear': (73007, ['bear'], 'bear', 600, 45, ['Aggressive']),
}
HERDS = {
    'woods': ['Deer', 'Deer', 'Boar', 'Bear'],
    'meadow': ['Horse', 'Horse', 'Sheep', 'Sheep', 'Cow'],
    'desert': ['Wolf', 'Wolf', 'Wolf'],
}


def mesh(name):
    return f'Assets/animals/meshes/{name}.glb'


def voice(name):
    clips = lambda *moods: [f'Assets/animals/sounds/{name}_{mood}.ogg' for mood in moods]
    return {'Attacks': clips('attack'), 'Barks': clips(1, 2), 'Deaths': clips('pain')}


def animator(name, is_companion):
    s = SPECIES[name]
    clip = lambda which, **more: {'clip': f'{mesh(name)}#{which}', **more}
    state = lambda state, motion, *ways, **more: {'name': state, 'motion': motion, 'transitions': list(ways), **more}
    back = lambda **when: {'to': 'Grounded', 'seconds': 0.2, **when}
    # Grazers graze twice as often as they do anything else.
    idles = ['idle'] if is_companion else ['idle', 'graze', 'graze', 'look'] if s.hoof else ['idle', 'look', 'graze']
    standing = {'parameter': 'IdleID', 'children': [clip(idle, x=n) for n, idle in enumerate(idles)]}
    gaits = [clip('walk', x=s.walk / s.run), clip('trot', x=trot_speed(s) / s.run), clip('run', x=1)]
    bite = {'type': 'DogAttackBehaviour' if is_companion else 'AnimalAttackBehaviour', 'attackTime': ATTACK_HIT}
    ways = [{'to': 'Attack', 'when': ['Attack'], 'seconds': 0.08}]
    states = [
        state('Attack', clip('attack'), back(exitTime=0.8), behaviours=[bite]),
        state('Dead', clip('die'), back(when=['!IsDead'], seconds=0.5)),
    ]
    parameters = [{'name': 'Speed'}, {'name': 'IdleID'}, *[{'name': n, 'kind': 'Bool'} for n in ('Attack', 'IsDead')]]
    if not is_companion:
        ways.append({'to': 'Choke', 'when': ['Choke > 0']})
        choke = [{'type': 'AnimalChokeBehaviour'}]
        states.append(state('Choke', clip('choke'), back(when=['!Choking'], exitTime=0.5), behaviours=choke))
        states += [state(rise, clip('hit'), back(exitTime=0.9)) for rise in ('StandUpFromBack', 'StandUpFromBelly')]
        parameters += [
            {'name': 'MaxIdleID', 'kind': 'Integer', 'value': len(idles)},
            {'name': 'Choke', 'kind': 'Integer'},
            {'name': 'Choking', 'kind': 'Bool'},
            {'name': 'OnGround', 'kind': 'Bool', 'value': 1},  # it never jumps
            *[{'name': blend} for blend in HANDLER_BLENDS],
        ]
    grounded = state('Grounded', {'parameter': 'Speed', 'children': [standing, *gaits]}, *ways, flow=0.2)
    machine = {'transitions': [{'to': 'Dead', 'when': ['IsDead'], 'seconds': 0.1}], 'states': [grounded, *states]}
    controller = {
        'type': 'AnimatorController',
        'parameters': parameters,
        'layers': [{'name': 'Base Layer', 'machine': machine}],
    }
    return fx.write(f'animals/animators/{name}{"_companion" * is_companion}.json', '', controller)


def mass_of(s):
    return round(1800 * s.girth**2 * (s.length + s.girth))


def nose_distance(rig):
    return float(rig.places['Mouth'][2])


def shared_components(name, is_companion):
    s = SPECIES[name]
    top, length = s.height + s.girth, s.length + s.girth * 2.5
    hit_top = top if is_companion else max(top, LOWEST_SWING)
    return {
        'Animator': {'m_Controller': animator(name, is_companion), 'm_HasRootMotion': False},
        'GivesWay': {},
        'AudioSource': fx.source(reach=45),
        'BoxCollider': {
            'm_Center': [0, hit_top / 2, s.girth * 0.4],
            'm_Size': [s.girth * s.width * 2.2, hit_top, length],
        },
        'Body': {
            'm_Mass': mass_of(s),
            'm_Frozen': ['Rotation'],
            'm_IsWalker': True,
            'm_IsKinematic': True,
            'm_UsesGravity': False,
        },
        'NavAgent': {
            'm_IsEnabled': False,
            'm_Radius': max(0.3, s.girth * 1.6),
            'm_Height': top,
            'm_Acceleration': 18,
            'm_AngularSpeed': 420,
            'm_StoppingDistance': 0.3,
            'm_Brakes': False,  # or it trails a runner just out of reach
        },
        'Health': {},
        'HitZone': {},
        **contact_shadow('figure', m_Size=[s.girth * s.width * 2 + 0.7, length + 0.4]),
    }


def ragdoll(rig, s):
    """Hips, chest, head and four stiff legs."""
    mass, r = mass_of(s), s.girth

    def part(share, collider, parent=None, twist=25, swing=15):
        components = {'Body': {'m_Mass': mass * share, 'm_AngularDrag': 1, 'm_IsKinematic': True}, **collider}
        if parent:
            limits = {'m_LowTwist': -twist, 'm_HighTwist': twist, 'm_Swing': swing, 'm_OtherSwing': swing}
            components['CharacterJoint'] = {'m_ConnectedBody': f'#{parent}/Body', **limits}
        return {'tag': 'RagdollPart', 'components': components | {'BodyPartHitZone': {}}}

    def capsule(centre, radius, height, axis):
        return {'CapsuleCollider': {'m_Center': list(centre), 'm_Radius': radius, 'm_Height': height, 'm_Axis': axis}}

    half = lambda z: capsule((0, -r * 0.1, z), r * s.width, s.length / 2 + r * 1.3, 2)
    head = {
        'SphereCollider': {'m_Center': list(np.add(rig.offset('Head'), (0, 0, s.head[0] / 2))), 'm_Radius': s.head[0]}
    }
    parts = {
        'Hips': part(0.33, half(s.length / 6)),
        'Chest': part(0.33, half(-s.length / 6), 'Hips', 12, 12),
        'Neck': part(0.1, head, 'Chest', 35, 30),
    }
    for upper, *_ in LEGS.values():
        length = float(rig.places[upper][1])
        parts[upper] = part(0.06, capsule((0, -length / 2, 0), r * s.leg, length, 1), rig.parents[upper], 80, 60)
    return parts


def animal_template(name, call):
    s = SPECIES[name]
    rig = body(s)
    parts = ragdoll(rig, s)
    bones = [*parts, 'Spine', 'Head', 'LeftFoot', 'RightFoot']
    components = {
        'Animal': {
            'sounds': voice(call),
            'hudPosition': '#marker',
            'hudRadarBlueprint': 'Assets/gui/dogs/AnimalMarker.blueprint.json',
        },
        **shared_components(name, False),
        'AnimalAIController': {'impactEffect': BITE_EFFECT},
        'FarmingEnclosureNavmeshController': {'WanderingRadius': 7, 'MaxFleeDistance': 25},
        'AgentHitZoneManager': {},
        'PlayerAnimatorHandler': {},
        'AnimalRagdollHelper': {
            'animalPelvis': '#Hips',
            'hipsRigidbody': '#Hips/Body',
            'animalHead': '#Head',
            'animalNeck': '#Neck',
            'animalLeftFoot': '#LeftFoot',
            'animalRightFoot': '#RightFoot',
            'Bones': [{'humanBoneEquivalent': bone, 'Transform': f'#{bone}'} for bone in bones],
        },
        'RagdollInteractor': {},
        'KillAgentInWater': {},
        'HumanFireManager': {'mesh': '#Body', 'audioSource': '#/AudioSource'},
    }
    alert = fx.node('alert', {'SphereCollider': {'m_Radius': 15, 'm_IsTrigger': True}, 'AnimalAlertTrigger': {}})
    marker = fx.node('marker', at=(0, float(rig.shape.bounds()[1][1]) + 0.3, 0))
    root = fx.effect(alert, marker, components=components, base=mesh(name), tag='Animal', layer='Enemy', changes=parts)
    return fx.save(f'animals/{name}', '', root)


def stats(s, health, bite, scales):
    return {
        'minHealth': health,
        'maxHealth': health * 4,
        'minDamage': bite,
        'maxDamage': bite * 3,
        'walkSpeed': s.walk,
        'runSpeed': s.run,
        'minScale': scales[0],
        'maxScale': scales[1],
        'attackRange': nose_distance(body(s)) + 0.75,
    }


def breed_records():
    for breed, (text, meshes, call, health, bite, behaviours) in BREEDS.items():
        variants = [animal_template(name, call) for name in meshes]
        yield {
            'id': f'Animal.{breed}',
            'nameID': text,
            'blueprint': variants[0],
            'blueprintVariants': variants,
            **stats(SPECIES[meshes[0]], health, bite, (0.9, 1.15)),
            'possibleBehaviors': behaviours,
            'scaredTime': 6,
            'barkMinTime': 10,
            'barkMaxTime': 30,
        }


def herds():
    for name, (centre, radius) in sites.ANIMAL_RANGES.items():
        herd = {'m_Breeds': [f'Animal.{breed}' for breed in HERDS[name]], 'm_Radius': radius / 3, 'm_WakeDistance': 110}
        yield fx.node(f'{name}Herd', {'AnimalHerd': herd}, at=centre)


def add_to_city(name, *objects):
    fragment = {'objects': {'scene': {'changes': {'director': {'children': fx.children(*objects)}}}}}
    fx.write(f'scenes/SmallCity (Simple).scene.json.d/{name}.json', '', fragment)


if __name__ == '__main__':
    fx.save(
        'animals/bite',
        '',
        fx.effect(*confetti(15, at=(0, -0.3, 0)), fx.sound('powers/bite', 25, volume=0.5), components=fx.pooled(1)),
    )
    fx.write('Settings/FarmingAnimalsSettings.asset.d/animals.json', '', {'items': list(breed_records())})
    add_to_city('animals', *herds())
