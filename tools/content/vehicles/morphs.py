"""The car that turns into a robot, a wolf, a helicopter or a tank, and the effects between its forms. The wolf is in beasts.py."""
import sys

import fx
from blasts.thrown_meshes import save_clips
from car_audio import motor
from heavy_kit import *
from lighting import contact_shadow

OUTPUT = 'vehicles/morph'
CAR_PRICE = 250000

COLLIDERS = {'CapsuleCollider': capsule(0.95, 4, 1)}
# Seconds, and the size of the whirling plates over that time
ANIMATIONS = {'fold': (0.7, (1.25, 1.1, 0.8, 0.55, 0.45)), 'unfold': (0.45, (0.45, 0.55, 0.9, 1.2, 1.3))}


def robot():
    clips = 'Assets/vehicles/heavy/Robot.glb#'
    gaits = lambda prefix: blend('Forward', clips + prefix, idle=0, walk=0.75, run=1)
    tree = {'parameter': 'WalkTree', 'children': [gaits(''), gaits('aim_') | {'x': 1}]}
    parameters = {'Float': 'Forward WalkTree StrafeX StrafeY IdleSubBlend', 'Bool': 'UseTransformer Attack Dead'}
    controller = animator('robot', parameters, [state('Walk', tree, flow=0.12)])
    lists = {
        'MechPrimaryAttack': ('rightGun', 1, launcher('gun', 'TurretBarrels', GUN, 1.3, 'TurretBarrels')),
        'MechSecondaryAttack': (
            'leftGun',
            -1,
            launcher('rockets', 'TurretPod', ROCKETS, 2.4, 'TurretPod'),
            launcher('frost', 'TurretFreezer', FROST, 2.4, 'TurretFreezer'),
        ),
    }
    guns = [
        weapon_list(name, (side * 0.95, 1.42, 0), *weapons, is_players=True, TransformerWeaponIKHand={})
        for name, side, *weapons in lists.values()
    ]
    guns.append(fx.node('shoulders', {'GunIKMappingPoint': {'m_GunTypes': ['Unknown']}}, at=(0, 1.42, 0)))
    mapping = [
        {
            'm_ButtonName': button,
            'm_WeaponController': f'#{name}/WeaponController',
            'm_WeaponLocationType': 'RightHand' if side > 0 else 'LeftHand',
        }
        for button, (name, side, *_) in lists.items()
    ]
    components = {
        'Body': {'m_Mass': 2000, 'm_Frozen': 'Rotation', 'm_IsWalker': True},
        'Animator': {'m_Controller': controller, 'm_HasRootMotion': False},
    }
    components |= COLLIDERS | hub('Transformer', 'Robot', 3000, 11.5, 4.7) | transformable('Transformer')
    components |= {
        'TransformerAnimatorHandler': {},
        'TransformerManager': {'m_WeaponButtonMappingInfos': mapping},
        'TransformerController': {'MaxForwardSpeed': 9, 'RotationSpeed': 9, 'RunSoundInteval': 0.3},
        'PlayerTransformerController': {},
        'GunIKMappingController': {'m_GunIKMappingPoints': ['#shoulders/GunIKMappingPoint']},
        'DestroySceneling': {},
    }
    components |= contact_shadow('figure', m_Size=[4, 3.4])
    components |= explosion(wreck('robot', COLLIDERS, charred('RobotWreck', 'hull')))
    sounds = walker_sounds('heavy/reactor_loop', ('heavy/stomp_1', 'heavy/stomp_2'), 'guns/power_up', 'guns/power_down')
    shoulders = {'Chest': {'children': fx.children(guns)}}
    return vehicle('morph/Robot', components, sounds, cabin_points(1.9, 3.2, 4), base=clips[:-1], changes=shoulders)


def car():
    paint = {'RandomCarPaint': {'m_Paints': ['Assets/vehicles/materials/red.material']}}
    components = {'VehicleComponents': {'vehicleID': 'Vehicle.MorphCar'}} | paint | transformable('Car')
    return save('morph/MorphCar', components=components, base='Assets/vehicles/sports.blueprint.json')


def helicopter():
    components = {'VehicleComponents': {'vehicleID': 'Vehicle.MorphCopter'}, 'DestroySceneling': {}} | transformable(
        'Helicopter'
    )
    return save('morph/MorphCopter', components=components, base='Assets/vehicles/air/helicopter.blueprint.json')


def tank():
    components = {'VehicleComponents': {'vehicleID': 'Vehicle.MorphTank'}, 'DestroySceneling': {}} | transformable(
        'Tank'
    )
    return save('morph/MorphTank', components=components, base='Assets/vehicles/heavy/Tank.blueprint.json')


def animation(name, *layers):
    clips = 'Assets/vehicles/morph/clips.glb#'
    states = [
        state('Play', clips + name, to('Done', exitTime=1, seconds=0), behaviours=[{'type': 'AnimationBehaviour'}]),
        {'name': 'Done'},
    ]
    plates = mesh('Panels', 'plates', components={'RotateObject': {'axis': [0.3, 1, 0], 'rate': 700}})
    shell = fx.node('shell', None, plates, fx.glow(4, 'electric'), at=(0, 1.7, 0))
    sparks = fx.node('burst', None, fx.flash(5, 'electric', 0.25), fx.sparks(40, 9, 'electric', 0.07), at=(0, 1.7, 0))
    components = {'Animator': {'m_Controller': animator(f'morph_{name}', {}, states), 'm_HasRootMotion': False}}
    return save(f'morph/{name}', shell, sparks, *layers, components=components)


def in_a_garage(price):
    """Garages keep the car as its robot, or as the tank that it was parked as. No shop sells these."""
    return {'m_Prices': [each | {'m_ShopType': 'Default'} for each in vehicle_prices(price)['m_Prices'][::2]]}


def main(folder):
    sizes = {
        name: (seconds, {'shell': ('scale', [(k, k, k) for k in keys])}) for name, (seconds, keys) in ANIMATIONS.items()
    }
    save_clips(f'{folder}/clips.glb', sizes)
    fields = {
        'm_FirstAnimation': animation('fold'),
        'm_SecondAnimation': animation('unfold', fx.shock_ring(5, 'electric', at=(0, 0.2, 0))),
    }
    for source, target in transitions():
        falls = {'Body': {'m_UsesGravity': False, 'm_Drag': 3}} if source == 'Helicopter' else {}
        kind = 'TransitionEffectBase' if 'Tank' in (source, target) else f'{source}To{target}Effect'
        save(f'morph/{source}To{target}', components={kind: fields} | falls)
    catalogue(
        'morphs',
        transformers=[
            record(
                'MorphCar',
                'Car',
                car(),
                CAR_PRICE,
                spriteReferece='Assets/vehicles/icons/morph.asset',
                motorSoundsID=motor('sport'),
            ),
            record('MorphTank', 'Tank', tank(), like='Tank', isOversize=True, prices=in_a_garage(CAR_PRICE)),
            record('Robot', 'Transformer', robot(), isOversize=True, prices=in_a_garage(CAR_PRICE)),
            record('MorphCopter', 'Helicopter', helicopter(), isOversize=True, spriteReferece='Assets/goods/Air.asset'),
        ],
    )
    managers = {
        'TransformableObjectsSpawner': {},
        'TransformableObjectSpawnManager': {'TransformersSpawner': '#director/TransformableObjectsSpawner'},
    }
    fx.write('frame/GameScene.blueprint.json.d/morphs.json', '', {'children': {'director': {'components': managers}}})


if __name__ == '__main__':
    main(sys.argv[1])
