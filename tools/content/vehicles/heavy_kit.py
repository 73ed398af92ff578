"""What the templates of tanks, mechs, robots, ridden animals and drones share."""
import fx
from driver_collider import DRIVER_COLLIDER, driver
from firearms import shots
from vehicle_prices import vehicle_prices

MESHES = 'Assets/vehicles/heavy/heavy.glb#'
BURNED = 'Assets/vehicles/materials/burned.material'
FIRE = 'Assets/vehicles/effects/fire_{}.blueprint.json'
EFFECTS = 'Assets/weapons/effects/{}.blueprint.json'
SMOOTH = {'friction': 0.2}
TEXTS = {
    'Tank': 71000,
    'AcidTank': 71001,
    'WaterCannon': 71002,
    'JetMech': 71003,
    'RollerMech': 71004,
    'MorphCar': 71005,
    'Robot': 71006,
    'TRex': 71007,
    'Triceratops': 71008,
    'JetWolf': 71009,
    'Horse': 71010,
    'CameraDrone': 71011,
    'CargoDrone': 71012,
    'DroneStation': 71013,
    'Cannon': 71014,
    'TakePhoto': 71015,
    'PickUp': 71016,
    'Release': 71017,
    'MorphCopter': 71018,
}

GUN = {
    'Missile': shots.template('projectiles/ray_shot'),
    'Muzzle': EFFECTS.format('turret_flash'),
    'SoundGun': [shots.clip('mounted_gun')],
    'FireRate': 0.06,
    'Spread': 1,
}
ROCKETS = {
    'Missile': EFFECTS.format('turret_missile'),
    'Muzzle': 'Assets/vehicles/heavy/rocket_muzzle.blueprint.json',
    'MuzzleLifeTime': 1.6,
    'SoundGun': [shots.clip('Rpg')],
    'FireRate': 0.7,
    'Spread': 0.5,
    'IgnoreTag': ['HandleTrigger'],  # or the blast takes where one boards for the vehicle itself
}
FROST = ROCKETS | {'Missile': EFFECTS.format('turret_frost'), 'Muzzle': EFFECTS.format('turret_ice')}
FROST |= {'SoundGun': [shots.clip('SnowGun')], 'MuzzleLifeTime': 0.3}
CANNON = ROCKETS | {'Missile': 'Assets/vehicles/heavy/shell.blueprint.json', 'FireRate': 1.4, 'Spread': 0}
CANNON |= {'SoundGun': [shots.clip('heavy/cannon')], 'Muzzle': 'Assets/vehicles/heavy/cannon_muzzle.blueprint.json'}
ARMY_CANNON = CANNON | {'Missile': 'Assets/vehicles/heavy/army_shell.blueprint.json', 'FireRate': 4, 'Spread': 3}
ARMY_ROCKETS = ROCKETS | {'Missile': 'Assets/vehicles/heavy/army_rocket.blueprint.json', 'FireRate': 3.5, 'Spread': 4}
ARMY_GUN = GUN | {'Spread': 3, 'semiAutoShotCount': 7, 'semiAutoTimePause': 1.2}
SCATTER = GUN | {'NumBullet': 8, 'impactParticlesDensity': 2, 'Spread': 6, 'FireRate': 0.3}
SCATTER |= {'SoundGun': [shots.clip('D46Shotgun')]}
GRENADES = CANNON | {'Missile': shots.template('projectiles/shell'), 'RigidbodyProjectile': True, 'ForceShoot': 1800}
GRENADES |= {'SoundGun': [shots.clip('GrenadeLauncher')], 'FireRate': 0.4}


def clip(name):
    return fx.clips(name)[0]


def icon(name):
    return f'Assets/vehicles/heavy/icons/{name}.asset'


mesh = fx.pieces('vehicles/heavy/heavy.glb')


def charred(piece, name, **more):
    return mesh(piece, name, **more | {'components': more.get('components', {}) | burned_look()})


def burned_look():
    return {'MeshRenderer': {'m_Materials': [BURNED] * 4}}


def save(path, *layers, comment='', **more):
    return fx.save(f'vehicles/{path}', comment, fx.effect(*layers, **more))


def vehicle(path, components, *layers, tag='Vehicle', **more):
    return save(path, *layers, components=components, tag=tag, layer='Impact', **more)


def box_collider(centre, size):
    return {'m_Center': centre, 'm_Size': size, 'm_Surface': SMOOTH}


def capsule(radius, length, axis, height=None):
    """It touches the ground; the large round end steps over kerbs."""
    centre = [0, height or (length / 2 if axis == 1 else radius), 0]
    return {'m_Center': centre, 'm_Radius': radius, 'm_Height': length, 'm_Axis': axis, 'm_Surface': SMOOTH}


def handle(at, reach, name='handle', centre=(0, 0.9, 0)):
    """Where the rider stands afterwards. Its trigger may lie elsewhere: around the whole vehicle."""
    trigger = {'SphereCollider': {'m_Center': centre, 'm_Radius': reach, 'm_IsTrigger': True}}
    return fx.node(name, trigger, at=at, tag='HandleTrigger', layer='IgnoreRaycast')


def cabin_points(side, reach, height):
    """Seat, handle and camera target of a vehicle that hides its pilot and is entered from any side."""
    return [
        fx.node('seat', None, driver(-height * 0.6, side - 0.8), at=(0, height * 0.6, 0)),
        handle((-side, 0.1, 0), reach, centre=(side, 0.9, 0)),
        fx.node('cameraPivot', None, fx.node('camera'), at=(0, height, 0)),
    ]


def hub(kind, name, health, distance, height):
    """The hub of a vehicle with a manager, and what lets it be hit."""
    view = {'distance': distance, 'height': height, 'vehicleMinPitch': -25, 'vehicleMaxPitch': 45}
    fields = {'type': kind, 'vehicleID': f'Vehicle.{name}', 'cameraViewSetting': view}
    fields |= {'sitPoint': '#seat', 'handleTrigger': '#handle', 'cameraTarget': '#camera'} | DRIVER_COLLIDER
    fields |= {f'{kind.lower()}Manager': f'#/{kind}Manager'}
    return {
        'VehicleComponents': fields,
        'Health': {'maxHealth': health},
        'VehicleHitZoneManager': {},
        'VehicleHitZone': {},
    }


def explosion(wreck, fire_at='#seat', **more):
    fires = {'engineFire1_reference': FIRE.format('small'), 'engineFire2_reference': FIRE.format('large')}
    places = {'fire1_position': fire_at, 'fire2_position': fire_at}
    return {'VehicleExplosion': {'burnedVehicleBlueprint': wreck} | fires | places | more}


def wreck(name, colliders, *layers, **components):
    blast = fx.node('blast', None, fx.blast(7), fx.sound('blasts/explosion_3', 200), at=(0, 1.4, 0))
    fire = fx.node('wreckFire', base=FIRE.format('large'), at=(0, 1.4, 0))
    components = {'Body': {'m_Mass': 3000}, 'WreckDestroyer': {}} | colliders | components
    return save(f'heavy/{name}_wreck', *layers, blast, fire, fx.embers(3.5), components=components, layer='Impact')


def launcher(name, weapon, fields, length, model=None, size=1):
    """One weapon of a list; `model` is a piece of the gun meshes."""
    own = {'m_WeaponSettingsID': f'Weapon.{weapon}', 'MissileOuter': [f'#{name}Muzzle'], 'InfinityAmmo': True}
    own |= {'AmmoReserve': 0}  # else it reloads after the first shots, which ends their muzzle flash at once
    own |= {'isAutomat': True, 'MuzzleLifeTime': 0.3, 'ShowHUD': False} | fields
    look = shots.part(model, name=f'{name}Model', size=size) if model else None
    components = {'WeaponLauncher': own, 'AudioSource': fx.source(None, 160)}
    return fx.node(name, components, look, fx.node(f'{name}Muzzle', at=(0, 0, length)))


def weapon_list(name, at, *launchers, button=None, kind='Mech', swivel=None, is_players=False, **components):
    """The player's when it has a button, else the AI's. `swivel` limits its turn, in degrees."""
    targets = ['Enemy', 'Car'] if button or is_players else ['Player']
    components = {'WeaponController': {'TargetTag': targets, 'HandleWeaponActivation': True}} | components
    if button:
        limit = {'limitFixAngle': True, 'maxFixAngle': swivel} if swivel else {}
        components['PlayerGunHandle'] = {'buttonName': button, 'VehicleType': kind} | limit
    return fx.node(name, components, *launchers, at=at)


def sources(**clips):
    """Audio sources by name; those with a clip loop it."""
    return [
        fx.node(name, {'AudioSource': fx.source(sound, 120, loops=bool(sound), volume=0.45 if sound else 1)})
        for name, sound in clips.items()
    ]


def jet(at, size):
    side = 'left' if at[0] < 0 else 'right'
    flame = fx.fire(size, rate=110, name=f'{side}Flame', Source='Cone', Speed=9, Lifetime=0.2, Angle=4, Gravity=0)
    parts = {'JetControl': {}, 'AudioSource': fx.source('blasts/rocket_loop', 70, loops=True, volume=0.5)}
    return fx.node(
        f'{side}Jet',
        parts,
        flame,
        fx.glow(size * 2, 'fire', name=f'{side}Glow'),
        at=at,
        rotation=(90, 0, 0),
        active=False,
    )


def animator(name, parameters, states):
    """Writes a controller with one layer; `parameters` maps kinds to names."""
    listed = [{'name': each, 'kind': kind} for kind, names in parameters.items() for each in names.split()]
    layer = {'name': 'Base Layer', 'machine': {'states': states}}
    return fx.write(
        f'animators/{name}.json', '', {'type': 'AnimatorController', 'parameters': listed, 'layers': [layer]}
    )


def state(name, motion, *transitions, **more):
    made = {'name': name, 'motion': {'clip': motion} if isinstance(motion, str) else motion} | more
    return made | ({'transitions': list(transitions)} if transitions else {})


def to(target, *when, seconds=0.2, **more):
    return {'to': target, 'seconds': seconds} | ({'when': list(when)} if when else {}) | more


def blend(parameter, clips, **places):
    return {'parameter': parameter, 'children': [{'clip': clips + name, 'x': x} for name, x in places.items()]}


def record(name, kind, template, price=0, like=None, **more):
    """A catalogue record; without a price it is not for sale. `like` lends its name and icon."""
    made = {'id': f'Vehicle.{name}', 'type': kind, 'nameLocalizeID': TEXTS[like or name]}
    made |= {'deformableBlueprint': template, 'blueprintReference': template, 'spriteReferece': icon(like or name)}
    return made | ({'prices': vehicle_prices(price)} if price else {}) | more


def catalogue(name, **lists):
    fx.write(f'Settings/VehicleSettings.asset.d/{name}.json', '', lists)


# The forms of the transformable vehicle, by the word that the effect classes use for them
FORMS = {
    'Car': 'MorphCar',
    'Transformer': 'Robot',
    'Animal': 'JetWolf',
    'Helicopter': 'MorphCopter',
    'Tank': 'MorphTank',
}
NO_TRANSITION = ({'Car', 'Helicopter'}, {'Tank', 'Transformer'}, {'Tank', 'Animal'}, {'Tank', 'Helicopter'})


def transitions():
    return [(a, b) for a in FORMS for b in FORMS if a != b and {a, b} not in NO_TRANSITION]


def transformable(form, is_transformable=True):
    targets = [
        {'m_VehicleID': f'Vehicle.{FORMS[b]}', 'm_TransitionEffect': f'Assets/vehicles/morph/{a}To{b}.blueprint.json'}
        for a, b in transitions()
        if a == form
    ]
    fields = {'m_IsTransformable': is_transformable, 'm_TransformationSound': {'m_AudioClip': clip('heavy/transform')}}
    kind = 'TransformableObject' if form == 'Tank' else f'{form}TransformableObject'
    return {kind: fields | {'m_TransformableObjectData': {'m_AvailableSettings': targets}}}


def walker_sounds(idle, steps, enter, leave):
    fields = {name: f'#{name.lower()}/AudioSource' for name in ('Engine', 'FootSteps', 'Effects', 'Idle')}
    fields |= {
        'FootStepClips': fx.clips(*steps),
        'EnterVehicleAudioClip': clip(enter),
        'ExitVehicleAudioClip': clip(leave),
    }
    return fx.node(
        'sounds', {'TransformerSounds': fields}, sources(engine=None, footsteps=None, effects=None, idle=idle)
    )
