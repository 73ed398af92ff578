"""Shields, healing and curses."""
import fx
from power_parts import BODIES, COLUMN_GLOW, clip, hidden, power, save, shape, spin

OUTPUT = 'abilities/spells'

SCREAM = {'audioSourceScream': '#scream/AudioSource'}
VOICE = fx.node('scream', {'AudioSource': {'m_PlaysByItself': False, 'm_Volume': 0.6}})


def voices(*names):
    return fx.clips(*[f'voices/{name}' for name in names])


def shield():
    bubble = fx.glow_material('powers/materials/shield', '#4fc3ff', alpha=0.3, rim=0.95, noise=0.3)
    rings = [
        shape(
            'Ring',
            fx.emissive_material('powers/materials/shield_ring', '#8fe0ff'),
            2.65,
            at=(0, 1, 0),
            rotation=(tilt, 0, 0),
            components=spin(140),
        )
        for tilt in (25, -25)
    ]
    power(
        'powers/templates/Shield',
        'AbilityShieldBarrier',
        {'ActivationSound': clip('shield')},
        shape('Sphere', bubble, 2.6, at=(0, 1, 0)),
        rings,
        reach=60,
    )


def absorb_shield():
    dome = fx.node(
        'Effect',
        None,
        shape('Sphere', fx.glow_material('powers/materials/absorb_shield', 'amber', alpha=0.3, rim=0.95), 2),
        at=(0, 1, 0),
    )
    power(
        'powers/templates/AbsorbShield',
        'AbilityAbsorbShield',
        {'Radius': 3, 'ActivationSound': clip('shield')},
        dome,
        reach=60,
    )


def healing():
    aura = fx.node(
        'aura',
        None,
        shape(
            'Runes', fx.emissive_material('powers/materials/heal', 'heal'), 2.6, at=(0, 0.05, 0), components=spin(50)
        ),
        shape(
            'Column',
            fx.glow_material(
                'powers/materials/heal_column', 'heal', alpha=0.07, noise=0.8, flow=(0, -1.5, 0), **COLUMN_GLOW
            ),
            (1.7, 2.3, 1.7),
        ),
        fx.motes(0.8, 'heal', size=0.3, rate=35, at=(0, 0.8, 0), Wind=[0, 1.2, 0]),
        fx.light('heal', 2, 5, at=(0, 1, 0)),
        active=False,
    )
    power(
        'powers/templates/Healing',
        'AbilitySpellContinous',
        {
            'effectBlueprint': '#aura',
            'audioLoop': clip('heal_loop'),
            'baseHealingPower': 40,
            'ActivationSound': clip('cast'),
        },
        aura,
        reach=60,
    )


def toxic_fart():
    reach = 6  # whoever stands in what is green chokes
    cloud = hidden(
        'cloud',
        fx.smoke(1.9, 'toxic', rate=16, alpha=0.5, Source='Circle', Radius=reach - 3, up=True, at=(0, 0.5, 0)),
        fx.shock_ring(reach, 'toxic', 0.8),
    )
    puff = hidden(
        'puff',
        fx.smoke(
            0.6,
            'toxic*0.8',
            rate=50,
            seconds=0.9,
            Source='Cone',
            Angle=18,
            Speed=[3, 6],
            Loops=False,
            Duration=0.9,
            rotation=(10, 180, 0),
        ),
    )
    stream = fx.spray(rate=70, speed=2.2, color='toxic', size=0.06, Angle=9, rotation=(25, 0, 0), at=(0, -0.03, 0.12))
    vomit = [
        hidden(f'vomit{n}', stream | {'name': f'stream{n}'}, components={'AbilityToxicFartVomit': {'ability': '#'}})
        for n in range(5)
    ]
    fields = {
        'particleEffectFart': '#puff',
        'particleEffectGround': '#cloud',
        'particleEffectVomit': [f"#{each['name']}" for each in vomit],
        'layerMaskAll': BODIES,
        'radius': reach,
        'commentMale': voices('man_oh', 'man_hey'),
        'commentFemale': voices('woman_oh', 'woman_hey'),
        'painMale': voices('man_pain_1', 'man_pain_2'),
        'painFemale': voices('woman_pain_1', 'woman_pain_2'),
    }
    power(
        'abilities/spells/ToxicFart',
        'AbilityToxicFart',
        {'ActivationSound': clip('fart')} | fields,
        cloud,
        puff,
        *vomit,
    )


def remote_attack():
    rings = [
        fx.shock_ring(1.6, 'laser', 0.9, Facing='Ground', at=(0, y, 0), SizeOverLife=[[0, 1], [1, 0.15]])
        for y in (-0.4, 0.15, 0.7)
    ]
    crush = save(
        'abilities/spells/RemoteHit',
        'An unseen fist closes.',
        *rings,
        fx.flash(4, 'laser', 0.4),
        fx.sparks(30, 6, 'laser', 0.08, Source='Sphere'),
    )
    aura = fx.vortex(0.7, 'laser', 60, 0.1, at=(0.25, 1.45, 0.65))
    power(
        'abilities/spells/RemoteAttack',
        'AbilityRemoteAttack',
        {'ActivationSound': clip('grip')} | SCREAM | {'effectEnemyHitBlueprint': crush, 'applyDamageInTimes': [0.9]},
        VOICE,
        aura,
    )


def voodoo():
    pin = fx.particles(
        'pin',
        1,
        Source='Point',
        Speed=0,
        Size=9,
        Lifetime=0.7,
        Shape='Assets/meshes/powers.glb#Pin',
        SizeOverLife=[[0, 0.3], [0.15, 1], [0.8, 1], [1, 0]],
        at=(0, 0.5, 0),
    )
    stab = save(
        'abilities/spells/VoodooHit',
        'A giant pin strikes the victim.',
        pin,
        fx.flash(3.5, 'plasma', 0.3),
        fx.motes(0.9, 'plasma', 24, 0.3),
    )
    prick = save(
        'abilities/spells/VoodooPrick',
        'On the doll.',
        fx.flash(1.2, 'plasma', 0.25),
        fx.sparks(14, 2, 'plasma', 0.03, Source='Sphere'),
    )
    doll = hidden('puppet', shape('Puppet', size=1.9, name='doll'), fx.glow(1.2, 'plasma'))
    fields = {
        'effectEnemyHitBlueprint': stab,
        'effectPuppetHit': prick,
        'puppet': '#puppet',
        'knife': '#knife',
        'applyDamageInTimes': [0.8, 1.6, 2.4],
        'disableHeroAnimationTime': 2.7,
    }
    power(
        'abilities/spells/Voodoo',
        'AbilityVoodoo',
        {'ActivationSound': clip('curse')} | SCREAM | fields,
        VOICE,
        doll,
        hidden('knife', shape('Pin', size=1.6)),
    )


def hero():
    slots = {
        'LeftHand': ('WeaponSlot', (-0.1, -0.04, 0.12), (90, 0, 0)),
        'RightHand': ('Voodoo', (0.08, -0.03, 0), (0, 180, 0)),
    }
    changes = {
        bone: {'children': fx.children(fx.node(name, at=at, rotation=rotation))}
        for bone, (name, at, rotation) in slots.items()
    }
    hero = {
        'components': {
            'AbilityManager': {'builtInAbilities': ['Ability.LightningStorm']},
            'Transient': {'rigidBody': True},
        },
        'changes': changes,
    }
    fx.write(
        'templates/hero.blueprint.json.d/storm_and_voodoo.json',
        'Hand slots of the voodoo doll, portal passage and the fighting storm.',
        hero,
    )


def turn_to_stone():
    gaze = [
        fx.shock_ring(10, 'concrete', 0.9),
        fx.dust_ring(8, 'concrete'),
        fx.motes(6, 'concrete', 60, 0.25, 'shard', at=(0, 1, 0)),
    ]
    power(
        'abilities/spells/TurnToStone',
        'AbilityTurnToStone',
        {
            'ActivationSound': clip('petrify'),
            'effectBlueprint': save('abilities/spells/StoneWave', '', *gaze, components=fx.gameplay_effect(2)),
        },
    )

    manager = {
        'TurnToStoneManager': {'turnToStoneBluepprintEffect': 'Assets/powers/templates/StoneEffect.blueprint.json'}
    }
    fx.write('frame/GameScene.blueprint.json.d/stone.json', '', {'children': {'director': {'components': manager}}})


def stone_status():
    solid = fx.write(
        'powers/materials/stone.material',
        '',
        {'shader': 'Dissolve', 'values': {'_Color': fx.rgba('#8c8a85'), '_VertexColor': 0, '_Cutoff': 0}},
    )
    petrify = {
        'frozenWaitTime': 3,
        'stoneMaterial': solid,
        'transparentMat': fx.glow_material('powers/materials/nothing', 'black', alpha=0, rim=0),
        'freezeFX': '#freeze',
        'shatterFX': '#shatter',
    }
    layers = [
        fx.node('freeze', None, fx.smoke(0.5, 'dust', 14), active=False),
        fx.node(
            'shatter',
            None,
            fx.debris(40, 2.5, '#8c8a85', 0.22),
            fx.smoke(0.7, 'dust', 12, name='cloud'),
            fx.sound('powers/stones_fall'),
            active=False,
        ),
    ]
    fx.save(
        'powers/templates/StoneEffect',
        'Hangs under a body that can be turned to stone.',
        fx.effect(*layers, components={'TurnableToStone': petrify, 'AudioSource': fx.source('powers/petrify')}),
    )


if __name__ == '__main__':
    shield()
    absorb_shield()
    healing()
    toxic_fart()
    remote_attack()
    voodoo()
    hero()
    turn_to_stone()
    stone_status()
