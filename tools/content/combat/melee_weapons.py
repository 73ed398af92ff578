"""The melee catalogue: for each weapon its mesh, icon, template and settings record."""
import sys
from dataclasses import dataclass, field

import numpy as np
from PIL import Image, ImageDraw, ImageFilter

import fx
from clips.melee import GRIP_TILT, LENGTHS
from combat import melee_models as models
from combat.melee_states import SPEEDS, STYLES
from glb import Glb
from shapes import Shape, turn

OUTPUT = 'weapons/melee'

FIRST_TEXT = 61000
TARGET_LAYERS = ['Default', 'Impact', 'Player', 'Enemy', 'Dynamic', 'NPC']
ICON_SIZE = 128  # pixels
GLB = Glb()


@dataclass
class Weapon:
    gun_type: str
    component: str
    shape: Shape
    damage: tuple  # to people, and to vehicles, animals and bosses
    price: int
    reach: float  # metres from the grip to the end of what hits
    sounds: tuple  # the families of the swing, of a hit on somebody, and of a hit on something
    is_pair: bool = False
    tilt: float = GRIP_TILT
    slash: str = None  # the colour of a trail behind the tip
    fields: dict = field(default_factory=dict)
    icon: Shape = None


def sounds(family):
    return [f'Assets/combat/sounds/{family}_{n}.ogg' for n in (1, 2)]


def mesh(name, shape, **more):
    GLB.node(name, shape=shape)
    return look(name, **more)


def look(name, **more):
    return fx.node(name[0].lower() + name[1:] + 'Look', base=f'Assets/{OUTPUT}/melee.glb#{name}', **more)


def trigger(name, reach, radius=0.2):
    """Wider than the blade, which moves a long way between two physics steps."""
    shape = {'m_Center': [0, reach / 2, 0], 'm_Height': reach + radius * 2, 'm_Radius': radius, 'm_IsTrigger': True}
    body = {'m_IsKinematic': True, 'm_UsesGravity': False, 'm_IsInterpolated': False}
    return fx.node(name, {'Body': body, 'CapsuleCollider': shape, 'MeleeWeaponTrigger': {}}, layer='IgnoreRaycast')


def chain_of(name, links, length, link_look, last=(), hits_at=None, hits=None):
    """Objects that hang on one another along +y."""
    below = [fx.node(f'{name}Tip', None, *last, at=(0, length, 0))]
    for n in reversed(range(links)):
        own = [link_look(n) | {'name': f'{name}Look{n}'}] + ([hits] if n == hits_at else [])
        below = [fx.node(f'{name}{n}', None, *below, *own, at=(0, length if n else 0, 0))]
    return below[0]


# ---- The parts of a template. Each builder answers its objects, the names of its triggers, and more fields.


def held(weapon, *parts):
    """In the right hand. While he runs it leans back, out of the way."""
    tilts = {
        'idleGrip': weapon.tilt,
        'attackGrip': weapon.tilt,
        'runGrip': weapon.tilt if weapon.tilt != GRIP_TILT else -10,
    }
    objects = [fx.node(name, rotation=(tilt, 0, 0)) for name, tilt in tilts.items()]
    objects.append(fx.node('model', None, trigger('blade', weapon.reach), *parts, rotation=(weapon.tilt, 0, 0)))
    return (
        objects,
        ['blade'],
        {name: '#' + name for name in tilts} | {'weaponModelRightHand' if weapon.is_pair else 'weaponModel': '#model'},
    )


def plain(weapon):
    parts, fields = [mesh(weapon.gun_type, weapon.shape)], {}
    if weapon.slash:
        parts.append(
            fx.trail(
                weapon.reach * 0.5,
                fx.rgba(weapon.slash, 0.55),
                0.14,
                name='slash',
                at=(0, weapon.reach * 0.72, 0),
                active=False,
            )
        )
        sparks = fx.effect(
            fx.sparks(16, 5, weapon.slash, seconds=0.35, at=(0, 1, 0)), fx.flash(0.9, weapon.slash, at=(0, 1, 0))
        )
        fields = {
            'slashParticle': '#slash',
            'slashParticleVisibleTime': 0.2,
            'hitEffectBlueprint': fx.save(f'{OUTPUT}/{weapon.gun_type}Hit', '', sparks),
        }
    objects, triggers, more = held(weapon, *parts)
    if weapon.is_pair:
        left = fx.node(
            'leftModel',
            None,
            look(weapon.gun_type) | {'name': 'leftLook'},
            trigger('leftBlade', weapon.reach),
            rotation=(weapon.tilt, 0, 0),
        )
        objects.append(fx.node('offHand', {'OffHandWeapon': {}}, left))
        triggers.append('leftBlade')
    return objects, triggers, more | fields


def chainsaw(weapon):
    material = fx.write(f'{OUTPUT}/chain.material', '', {'shader': 'Chain', 'values': {'_MainTex_ST': [1, 1, 0, 0]}})
    GLB.node('Chain', shape=models.chain())
    teeth = fx.node(
        'chain', {'MeshRenderer': {'m_Mesh': f'Assets/{OUTPUT}/melee.glb#Chain', 'm_Materials': [material]}}
    )
    exhaust = fx.smoke(0.1, 'steam', seconds=0.6, alpha=0.35, rate=8, at=(0.08, 0.1, 0.06))
    objects, triggers, fields = held(weapon, mesh('Chainsaw', weapon.shape), teeth, exhaust)
    engine = lambda name: [f'Assets/combat/sounds/chainsaw_{name}.ogg']
    return (
        objects,
        triggers,
        fields | {'chainMaterial': material, 'idlingSounds': engine('idle'), 'swingSounds': engine('work')},
    )


def slapper(weapon):
    GLB.node('SlapperLink', shape=models.slapper_link())
    GLB.node('SlapperHand', shape=models.slapper_hand())
    hand = fx.node('hand', base=f'Assets/{OUTPUT}/melee.glb#SlapperHand')
    tail = chain_of('tail', models.SLAPPER_LINKS, models.SLAPPER_LINK, lambda n: look('SlapperLink'), [hand])
    tail |= {
        'position': [0, 0.08, 0],
        'components': {'BoneChain': {'m_Tip': '#tailTip', 'm_Stiffness': 160, 'm_Damping': 7, 'm_Gravity': 0.6}},
    }
    objects, triggers, fields = held(weapon, mesh('SlapperHandle', models.handle(0.08, 0.08, 'teal')), tail)
    preview = fx.emissive_material(f'{OUTPUT}/slapper_preview', 'white', 1)
    return (
        objects,
        triggers,
        fields
        | {'tailAnimator': '#tail0/BoneChain', 'tailRenderer': '#hand/MeshRenderer', 'tailPreviewMaterialRef': preview},
    )


def tentacles(weapon):
    """They grow from the small of the back. The weapon hangs on the hips with a quarter turn, which `back` undoes."""
    for n in range(models.TENTACLE_LINKS):
        GLB.node(f'TentacleLink{n}', shape=models.tentacle_link(n))
    parts, names = [], []
    for name, x, rest in (
        ('upperLeft', -1, (0.8, 1.45, 0.25)),
        ('upperRight', 1, (0.8, 1.45, 0.25)),
        ('lowerLeft', -1, (1.45, 0.7, -0.1)),
        ('lowerRight', 1, (1.45, 0.7, -0.1)),
    ):
        hits = trigger(name + 'Blade', 0.9, 0.4)
        arm = chain_of(
            name, models.TENTACLE_LINKS, models.TENTACLE_LINK, lambda n: look(f'TentacleLink{n}'), hits_at=4, hits=hits
        )
        bend = {'m_Tip': f'#{name}Tip', 'm_Target': f'#{name}Target', 'm_Weight': 1, 'm_Stiffness': 60, 'm_Damping': 6}
        arm |= {
            'position': [x * 0.07, 0.14, -0.12],
            'rotation': [-55, 0, -x * rest[0] * 32],
            'components': {'BoneChain': bend},
        }
        parts += [arm, fx.node(name + 'Target', at=(x * rest[0], *rest[1:]))]
        names.append(name)
    return (
        [fx.node('back', None, *parts, rotation=(0, 0, -90))],
        [name + 'Blade' for name in names],
        {'IKTargets': [f'#{name}Target' for name in names]},
    )


BUILDERS = {'Chainsaw': chainsaw, 'SlappingSword': slapper, 'Tentacle': tentacles}
BLADE, BLUNT, HEAVY = (
    ('swish_blade', 'slice', 'clang'),
    ('swish_heavy', 'bonk', 'dent'),
    ('swish_heavy', 'crush', 'dent'),
)
JAB = ('swish_light', 'inject', 'clang')


def catalogue():
    fit = vaccine_fit()
    dagger, katana, claws = models.dagger(), models.katana(), models.claws()
    burst = {'headExplosionBlueprint': 'Assets/templates/explosions/inflate_head.blueprint.json'}
    return [
        Weapon('Bat', 'BatWeapon', models.bat(), (36, 25), 250, 0.72, BLUNT),
        Weapon('Knife', 'Knife', models.knife(), (34, 20), 200, 0.4, BLADE),
        Weapon(
            'DoubleKnives', 'DoubleKnives', dagger, (42, 28), 600, 0.42, BLADE, is_pair=True, icon=models.pair(dagger)
        ),
        Weapon(
            'Sword',
            'SwordWeapon',
            models.sword(),
            (52, 35),
            1200,
            0.95,
            BLADE,
            slash='ice',
        ),
        Weapon(
            'Chainsaw',
            'ChainsawWeapon',
            models.chainsaw(),
            (115, 58),
            2800,
            0.86,
            BLADE,
            icon=models.joined(models.chainsaw(), models.chain()),
        ),
        Weapon('LeperJab', 'LepraJab', models.syringe('leaf', 'LampGreen'), (0, 0), 2800, 0.5, JAB),
        Weapon(
            'CrazyVaccine',
            'CrazyVaccine',
            models.syringe('plum*1.9', 'GlowMagic'),
            (0, 0),
            2400,
            0.5,
            JAB,
            fields={'crazyVaccineController': fit},
        ),
        Weapon(
            'DoubleKatana', 'DoubleKatana', katana, (72, 43), 4500, 0.9, BLADE, is_pair=True, icon=models.pair(katana)
        ),
        Weapon(
            'SlappingSword', 'SlappingWeapon', models.slapper(), (30, 45), 900, 1.0, ('swish_heavy', 'slap', 'slap')
        ),
        Weapon('SpineHammer', 'MeleeWeaponBase', models.spine_hammer(), (65, 43), 1800, 0.85, HEAVY),
        Weapon('Tentacle', 'Tentacle', models.tentacles(), (110, 55), 9000, 0, ('swish_whip', 'slap', 'dent')),
        Weapon(
            'SledgeHammer',
            'SledgeHammer',
            models.sledgehammer(),
            (80, 70),
            2400,
            0.85,
            HEAVY,
            fields=burst,
        ),
        Weapon(
            'WolwerineClaws',
            'WolwerineClaws',
            claws,
            (60, 38),
            4000,
            0.45,
            BLADE,
            is_pair=True,
            tilt=90,
            fields={'chanceToCut': 0.3, 'doImpactDeform': True},
            icon=Shape().add(claws, rotate=turn(x=-45) @ turn(y=60)),
        ),
        Weapon('DeathSword', 'DeathSword', models.death_sword(), (160, 80), 12000, 1.28, BLADE, slash='plasma'),
        Weapon(
            'DevilsHammer',
            'DevilsHammer',
            models.devils_hammer(),
            (150, 100),
            10000,
            0.9,
            HEAVY,
            slash='fire',
        ),
    ]


def vaccine_fit():
    vomit = fx.spray(0, 2.2, 'toxic', 0.05, 0.6, rate=70, Angle=10, name='vomit', active=False)
    controller = {'vomitEffect': '#vomit', 'audioChoke': sounds('gag'), 'damageDance': 10}
    return fx.save(
        f'{OUTPUT}/VaccineFit',
        'One fit of a vaccinated victim.',
        fx.effect(vomit, components={'CrazyVaccineController': controller}),
    )


def blade_fields(triggers, families):
    fields = {
        'targetMask': TARGET_LAYERS,
        'weaponCollider': [f'#{name}/MeleeWeaponTrigger' for name in triggers],
        'weaponMeshCollider': [f'#{name}/CapsuleCollider' for name in triggers],
    }
    return fields | {
        name: sounds(family) for name, family in zip(('swingSounds', 'humanHitSounds', 'nonHumanHitSounds'), families)
    }


def template(weapon):
    objects, triggers, own = BUILDERS.get(weapon.gun_type, plain)(weapon)
    _, base, extra = next(style for names, style in STYLES.items() if weapon.gun_type in names)
    fields = {'m_WeaponSettingsID': 'Weapon.' + weapon.gun_type, 'm_ArmSound': 'Assets/combat/sounds/draw_1.ogg'}
    fields |= {'animationCountBaseAttack': len(base), 'animationCountExtraAttack': len(extra)}
    fields |= blade_fields(triggers, weapon.sounds) | own | weapon.fields
    return fx.save(
        f'{OUTPUT}/{weapon.gun_type}',
        '',
        fx.effect(*objects, components={weapon.component: fields, 'AudioSource': fx.source(reach=35)}),
    )


def default_katanas():
    """What a hero of the fight type DoubleKatana carries in his right hand."""
    blade = lambda name: (
        look('DoubleKatana', rotation=(GRIP_TILT, 0, 0)) | {'name': name + 'Look'},
        trigger(name, 0.9) | {'rotation': [GRIP_TILT, 0, 0]},
    )
    fields = blade_fields(['blade', 'leftBlade'], BLADE) | {'weaponModelLeftHand': '#left'}
    root = fx.effect(
        *blade('blade'),
        fx.node('left', None, *blade('leftBlade')),
        components={'DoubleKatanaUnarmed': fields, 'AudioSource': fx.source(reach=35)},
    )
    fx.save(f'{OUTPUT}/DefaultKatanas', '', root)


def icon(weapon, folder):
    """Seen from the side, with a dark outline. Single weapons point to the upper right."""
    fine = ICON_SIZE * 4
    view = turn(z=0 if weapon.icon and weapon.gun_type != 'Chainsaw' or weapon.gun_type == 'Tentacle' else -45) @ turn(
        y=78
    )
    faces = []
    for _, part in (weapon.icon or weapon.shape).primitives():
        corners = np.reshape(part['indices'], (-1, 3))
        faces += zip((np.array(part['position']) @ view.T)[corners], np.array(part['color'])[corners[:, 0], :3])
    points = np.concatenate([corners for corners, _ in faces])[:, :2]
    middle, scale = (points.min(0) + points.max(0)) / 2, fine * 0.9 / np.ptp(points, 0).max()
    picture = Image.new('RGBA', (fine, fine))
    for corners, color in sorted(faces, key=lambda face: face[0][:, 2].min()):
        normal = np.cross(corners[1] - corners[0], corners[2] - corners[0])
        if normal[2] > 0:
            light = 0.8 + 0.3 * normal @ (-0.4, 0.7, 0.6) / np.linalg.norm(normal)
            fill = tuple(int(c) for c in np.clip(color ** (1 / 2.2) * light * 255, 0, 255))
            ImageDraw.Draw(picture).polygon(
                [tuple((corner[:2] - middle) * (scale, -scale) + fine / 2) for corner in corners], fill=fill
            )
    outlined = Image.new('RGBA', picture.size, (35, 39, 51))
    outlined.putalpha(picture.getchannel('A').filter(ImageFilter.MaxFilter(13)))
    outlined.alpha_composite(picture)
    outlined.resize((ICON_SIZE, ICON_SIZE), Image.LANCZOS).save(f'{folder}/{weapon.gun_type}.png')
    return fx.write(
        f'{OUTPUT}/{weapon.gun_type}.asset',
        '',
        {'type': 'Sprite', 'm_Texture': f'Assets/{OUTPUT}/{weapon.gun_type}.png', 'm_PixelsPerUnit': 2},
    )


def record(weapon, name_id, blueprint, sprite):
    damage = lambda amount: {'m_Damage': amount, 'm_AIDamageOverride': round(amount / 3), 'm_DamageType': 'Punch'}
    price = lambda shop, factor: {
        'currencyType': 'GameMoney',
        'quantity': round(weapon.price * factor),
        'm_ShopType': shop,
    }
    hands = next(style[0] for names, style in STYLES.items() if weapon.gun_type in names)
    return {
        'id': 'Weapon.' + weapon.gun_type,
        'm_WeaponCategory': 'Melee',
        'm_GunType': weapon.gun_type,
        'm_NameID': name_id,
        'm_Icon': sprite,
        'm_AssetReferenceSprite': sprite,
        'm_BlueprintRef': blueprint,
        'm_WeaponDamage': {'m_HumanDamage': damage(weapon.damage[0]), 'm_VehicleDamage': damage(weapon.damage[1])},
        'm_Range': 1.8,
        'm_AttackSpeed': round(LENGTHS[hands] / SPEEDS.get(weapon.gun_type, 1), 2),
        'm_AmmoSettings': {'m_IsInfinite': True},
        'm_Prices': {'m_Prices': [price('Default', 1), price('Mobile', 1.2)]},
        'm_RestrictedRunningModes': ['Car', 'Climb', 'Swim', 'Rope'],
    }


def main(folder):
    items = [
        record(weapon, FIRST_TEXT + n, template(weapon), icon(weapon, folder)) for n, weapon in enumerate(catalogue())
    ]
    default_katanas()
    GLB.save(f'{folder}/melee.glb')
    fx.write('Settings/WeaponSettings.asset.d/melee.json', '', {'items': items})


if __name__ == '__main__':
    main(sys.argv[1])
