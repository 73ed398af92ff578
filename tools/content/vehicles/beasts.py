"""The templates of the ridden animals and the horse."""
import fx
from animals.moves import ATTACK_HIT, trot_speed
from beast_models import BEASTS, GAITS, HORSE, TURNS, WOLF_JETS
from heavy_kit import *
from lighting import contact_shadow

OUTPUT = 'vehicles/beasts'

MASS = 2000
THUDS = 'heavy/thud_1', 'heavy/thud_2'


def model(name):
    return f'Assets/vehicles/beasts/{name}.glb'


def attack_state(name, motion, back):
    notify = {'type': 'AnimationBehaviour', 'm_NotifyTime': ATTACK_HIT, 'm_ID': name}
    return state(name, motion, to(back, exitTime=0.85, seconds=0.15), behaviours=[notify])


def controller(name, can_fly):
    clips, s = model(name) + '#', BEASTS[name]
    gaits = blend('Speed', clips, idle=0, walk=s.walk, trot=trot_speed(s), run=s.run)
    ways_out, more = [to('StandAttack', 'Attack', seconds=0.08)], []
    if can_fly:
        # An attack that was asked for always plays, also when it takes off or lands meanwhile.
        ways_out += [to('RunAttack', 'RunAttack', seconds=0.08), to('Fly', 'IsFly')]
        in_air = to('FlyAttack', 'Attack', seconds=0.08), to('RunAttack', 'RunAttack'), to('Move', '!IsFly')
        more = [
            attack_state('RunAttack', clips + 'run_attack', 'Move'),
            attack_state('FlyAttack', clips + 'fly_attack', 'Fly'),
            state('Fly', clips + 'fly', *in_air),
        ]
    states = [state('Move', gaits, *ways_out, flow=0.15), attack_state('StandAttack', clips + 'attack', 'Move'), *more]
    return animator(name.lower(), {'Float': 'Speed', 'Bool': 'Attack RunAttack UseAnimal IsFly'}, states)


def sweep(name, ahead, radius, voice):
    fields = {'m_Radius': radius, 'm_Origin': f'#{name}', 'm_LayerMask': ['Impact', 'Enemy', 'Default']}
    fields |= {'m_HumanMassForceMultiplicator': 7, 'm_VehicleMassForceMultiplicator': 5}
    fields |= {'m_HumanImpactAudioClip': clip(voice), 'm_VehicleImpactAudioClip': clip('powers/vehicle_impact_1')}
    return fx.node(name, {'ThrowAwayAttack': fields, 'AudioSource': fx.source(None, 70)}, at=(0, 1.1, ahead))


def carcass(name, colliders, voice):
    dying = animator(f'{name.lower()}_dead', {}, [state('Die', model(name) + '#die')])
    components = {
        'Animator': {'m_Controller': dying},
        'GivesWay': {},
        'Body': {'m_Mass': MASS, 'm_Frozen': 'Rotation'},
        'WreckDestroyer': {},
        'AudioSource': fx.source(voice, 90, plays=True),
    }
    return save(f'beasts/{name}_dead', components=components | colliders, base=model(name), layer='Impact')


def animal(name, kind, voice, size, step_interval, *layers, own=None, bite=1.6, **fields):
    """`size` is the radius and length of its collider, and its height; `bite` is half the reach of its attack."""
    s, (radius, length, height) = BEASTS[name], size
    colliders = {'CapsuleCollider': capsule(radius, length, 2)}
    walk = {'MaxForwardSpeed': s.run, 'RunSoundInteval': step_interval, 'BoxCast': {'extents': [0.3, 0.05, 0.3]}}
    walk |= {'m_ThrowAwayAttack': '#bite/ThrowAwayAttack', 'm_AttackAudioClip': clip(voice)} | fields
    body = {'m_Mass': MASS, 'm_Frozen': 'Rotation', 'm_IsWalker': True}
    components = {'Body': body, 'AudioSource': fx.source(None, 90)} | colliders
    components |= {'BoxCollider': box_collider((0, s.height, 0.3), (s.girth * 1.6, s.girth * 1.8, length))}
    components |= {'Animator': {'m_Controller': controller(name, 'CanFly' in fields), 'm_HasRootMotion': False}}
    components |= hub('Animal', name, 2500, height * 2 + 4, height + 0.5) | (own or {})
    components['VehicleComponents']['driverKickable'] = False
    components |= {f'{kind}Controller': walk, f"{kind.removesuffix('Animal')}AnimatorHandler": {}}
    components |= {'AnimalManager': {}, 'PlayerAnimalController': {}, 'DestroySceneling': {}}
    components |= contact_shadow('figure', m_Size=[2 * radius + 2, length + 2])
    components |= {'VehicleExplosion': {'burnedVehicleBlueprint': carcass(name, colliders, voice)}}
    parts = walker_sounds('heavy/breath_loop', THUDS, voice, 'heavy/snort'), cabin_points(
        radius + 1, length / 2 + 0.9, height
    )
    return vehicle(
        f'beasts/{name}', components, sweep('bite', length / 2, bite, 'powers/bite'), *parts, *layers, base=model(name)
    )


def jet_wolf():
    flight = {
        'm_LaunchForce': MASS * 10,
        'm_UpForce': MASS * 8,
        'm_DownForce': MASS * 4.6,
        'm_LaunchSound': clip('powers/fire_burst'),
    }
    flight |= {'activationSound': clip('guns/power_up'), 'deactivationSound': clip('guns/power_down')}
    rockets = weapon_list('pod', (0, 2.45, 0.1), launcher('rockets', 'TurretPod', ROCKETS, 4, 'TurretPod', 0.8)) | {
        'rotation': [14, 0, 0]
    }
    rockets['components']['WeaponController']['TargetTag'] = ['Enemy', 'Car']
    return animal(
        'JetWolf',
        'SimpleAnimal',
        'powers/shark_roar',
        (0.8, 3, 2.6),
        0.22,
        [jet(at, 0.32) for at in WOLF_JETS],
        rockets,
        sweep('snap', 1.2, 2, 'powers/bite'),
        own={'AnimalFlyTechnology': flight} | transformable('Animal', False),
        CanFly=True,
        m_FlyWeapon='#pod/WeaponController',
        m_SecondAttack='#snap/ThrowAwayAttack',
    )


# ---- the horse


def horse_controller():
    clips = model('Horse') + '#'
    gaits = [blend('Horizontal', f'{clips}{gait}_', **TURNS) | {'x': n - 1} for n, gait in enumerate(GAITS)]
    states = [
        state('Locomotion', {'parameter': 'Vertical', 'children': gaits}, to('Death', 'State == 1')),
        state('Death', clips + 'die', to('Locomotion', 'State == 0', seconds=0)),
    ]
    return animator('mount', {'Float': 'Vertical Horizontal', 'Integer': 'State'}, states)


def horse_ragdoll():
    parts = [
        {'bone': 'Hips', 'center': [0, 0, 0.5], 'axis': 2, 'radius': 0.33, 'height': 1.6, 'mass': 220},
        {'bone': 'Neck', 'center': [0, 0.5, 0.45], 'radius': 0.18, 'height': 0.7, 'mass': 35},
    ]
    for side in ('Left', 'Right'):
        for limb in ('Arm', 'Leg'):
            parts.append(
                {'bone': f'{side}Upper{limb}', 'center': [0, -0.3, 0], 'radius': 0.1, 'height': 0.4, 'mass': 25}
            )
            parts.append(
                {'bone': f'{side}Lower{limb}', 'center': [0, -0.36, 0], 'radius': 0.07, 'height': 0.6, 'mass': 15}
            )
    return {'m_Parts': parts}


def horse():
    sides = (('left', -1), ('right', 1))
    reins = [
        fx.node(f'{name}Rein', at=(side * 0.1, 0, 0), rotation=(0, -side * 20, -side * 60)) for name, side in sides
    ]
    holds = {
        'handlesPositionInStay': (0, 0.32, 0.34),
        'handlesPositionInSprint': (0, 0.26, 0.48),
        'handlesPositionDismounted': (0, 0.1, 0.36),
    }
    tack = [
        fx.node('seat', None, driver(-0.8, 0.4), at=(0, 0.03, 0)),
        fx.node('handles', None, reins),
        *(fx.node(name, at=at) for name, at in holds.items()),
    ]
    tack += [fx.node(f'{name}Stirrup', at=(side * 0.34, -0.48, 0.04)) for name, side in sides]
    changes = {'Saddle': {'children': fx.children(tack)}}
    for bone in ('LeftHand', 'RightHand', 'LeftFoot', 'RightFoot'):
        hoof = {
            'SphereCollider': {'m_Radius': 0.06, 'm_IsTrigger': True},
            'HorseStepTrigger': {'audioController': '#/HorseAudioController'},
        }
        changes[bone] = {
            'children': fx.children(
                fx.node(f'hoof{bone}', hoof, at=(0, -HORSE.height * 0.24, 0), layer='IgnoreRaycast')
            )
        }

    components = hub('Mount', 'Horse', 500, 6.4, 2.6)
    fields = components['VehicleComponents']
    del fields['mountManager']
    fields |= {f'{name}Handle': f'#{name}Rein' for name, _ in sides} | {
        f'{name}Pedal': f'#{name}Stirrup' for name, _ in sides
    }
    pace = {'acceleration': 1.6, 'decceleration': 3.2, 'rotationSpeed': 5, 'verticalMultiplier': len(GAITS) - 2}
    voice = {
        'audioSource': '#/AudioSource',
        'footsteps': fx.clips('heavy/hoof_1', 'heavy/hoof_2'),
        'footstepsMinimalInterval': 0.09,
    }
    components |= {
        'Body': {'m_Mass': 450, 'm_Frozen': ['RotationX', 'RotationZ'], 'm_IsWalker': True},
        'CapsuleCollider': capsule(0.45, 1.7, 2) | {'m_Surface': {'friction': 0.02}},
        'BoxCollider': box_collider((0, 1.2, 0.1), (0.6, 0.7, 1.8)),
        'Animator': {'m_Controller': horse_controller()},
        'AnimalRagdoll': horse_ragdoll(),
        'MountAnimatorHandler': {},
        'MountController': pace
        | {name: f'#{name}' for name in (*holds, 'handles')}
        | {'animalRagdoll': '#/AnimalRagdoll'},
        'PlayerMountController': {},
        'AudioSource': fx.source(None, 90),
        'HorseAudioController': voice | {'hits': fx.clips('heavy/snort'), 'deaths': fx.clips('heavy/neigh')},
        'RandomVehicleDestroyer': {},
    } | contact_shadow('figure', m_Size=[1.6, 3])
    parts = handle((-0.9, 0.05, 0.1), 1.6, centre=(0.9, 0.9, 0)), fx.node('camera', at=(0, 2.2, 0))
    return vehicle('beasts/Horse', components, *parts, tag='Mount', base=model('Horse'), changes=changes)


def main():
    big = {'isOversize': True}
    animals = [
        record(
            'TRex', 'Animal', animal('TRex', 'TRex', 'powers/dragon_roar', (1, 3.6, 3.9), 0.35, bite=2.2), 160000, **big
        ),
        record(
            'Triceratops',
            'Animal',
            animal('Triceratops', 'Triceratops', 'powers/golem_roar', (0.95, 4, 2.9), 0.25),
            110000,
            **big,
        ),
        record('JetWolf', 'Animal', jet_wolf(), 140000, **big),
    ]
    catalogue('beasts', animals=animals, mounts=[record('Horse', 'Mount', horse(), 6000, spawnRadiusAddition=-3.5)])


if __name__ == '__main__':
    main()
