"""What lifts, catches, throws and swallows."""
import fx
from power_parts import (
    GRAVITY,
    IMPACTS,
    LIFT_SOUNDS,
    clip,
    clips,
    grow,
    hidden,
    noise,
    power,
    save,
    shape,
    solid_glow,
    spin,
)
from whirls import lifted

OUTPUT = 'powers'


def lift_and_throw():
    violet = '#a98bff'
    runes = fx.emissive_material('powers/materials/gravity', violet, 1.6)
    field = fx.node(
        'field',
        None,
        shape('Runes', runes, 34, at=(0, 0.05, 0), components=spin(8)),
        shape(
            'Disc',
            fx.glow_material(
                'powers/materials/gravity_floor', violet, alpha=0.3, additive=0.2, rim=0, noise=0.5, scale=0.4
            ),
            34,
            at=(0, 0.03, 0),
        ),
        shape('Runes', runes, 4, name='innerRunes', at=(0, 0.06, 0), components=spin(-60)),
        fx.shock_ring(18, violet, 0.6),
        fx.shock_ring(17, violet, 2, name='rising', rate=1, Wind=[0, 3, 0], SizeOverLife=[[0, 1], [1, 1]]),
        fx.sound('powers/hover_loop', loops=True),
        fx.particles(
            'streaks',
            color=violet,
            other='white',
            rate=120,
            Source='Circle',
            Radius=17,
            Speed=0,
            Gravity=-0.5,
            Size=[0.05, 0.09],
            Lifetime=1.8,
            Facing='Along',
            Stretch=0.25,
            MostWidth=0.007,  # or those beside the camera would be balloons
            Look=fx.look('Disc', brightness=1.8),
            ColorOverLife=fx.FADE_IN_OUT,
            up=True,
        ),
        fx.debris(
            0,
            0,
            'slate',
            0.25,
            seconds=3,
            rate=14,
            Source='Circle',
            Radius=15,
            Gravity=-0.06,
            Collides=False,
            Spin=[-60, 60],
            up=True,
        ),
    )
    power(
        'powers/templates/LiftObjects',
        'AbilityLiftObjects',
        {
            'm_Effect': '#field',
            'sounds': LIFT_SOUNDS,
            'humanForceMultiplier': 0.9,
            'vehicleForceMultiplier': 1.2,
            'ActivationSound': clip('rumble'),
        },
        field,
        reach=60,
    )

    grasp = fx.node(
        'grasp',
        None,
        shape('Sphere', fx.glow_material('powers/materials/grasp', violet, alpha=0.6, rim=0.8), 2.8),
        [shape('Ring', runes, 3.2, rotation=(tilt, 0, 20), components=spin(220)) for tilt in (35, -35)],
        fx.arcs(3.5, violet),
        fx.vortex(2, violet, 70, 0.3),
        fx.sound('powers/hover_loop', loops=True),
        active=False,
    )
    power(
        'powers/templates/ThrowObject',
        'AbilityThrowObject',
        {
            'm_Effect': '#grasp',
            'sounds': LIFT_SOUNDS,
            'humanLiftForceMultiplier': 0.75,  # he hangs above the hero's head, in the picture
            'humanThrowForceMultiplier': 5,
            'ActivationSound': clip('grip'),
        },
        grasp,
        reach=60,
    )


def catching():
    dust = fx.node('dust', None, fx.smoke(1.2, 'dust', 10), fx.debris(12, 5, 'bark', up=True), active=False)
    smash = fx.effect(
        fx.dust_ring(6, Delay=0.3),
        fx.shock_ring(6, Delay=0.3),
        fx.debris(18, 9, 'slate', 0.3, up=True, Delay=0.3),
        fx.shake(0.8),
        components=fx.pooled(5),
    )
    controller = {
        'ThrowFightController': {
            'audioSource': '#/AudioSource',
            'attackSwings': clips('whoosh'),
            'attackHits': clips('rock_impact'),
            'attackHumanHits': IMPACTS['HumanImpacts'],
            'takeBody': clips('grip'),
            'takeUpToHead': clips('heave_1', 'heave_2'),
            'rippedOff': clips('stones_fall'),
            'sounds': LIFT_SOUNDS,
            'layerMaskAll': ['Default', 'Impact', 'Enemy', 'NotClimb', 'NPC'],
            'gripHeightToPlayer': [0, 0.7, 0],
            'defaultOverHeadToSpinePosition': [0, 0.95, 0],
            'defaultBothHandPosition': [0, 0, -0.35],
            'defaultBothHandRotation': [90, 0, 0],
            'forceUpMultiplierHuman': 1.5,
            'glass': fx.glow_material(
                'powers/materials/lifted', '#2f6fc0', alpha=0.75, additive=0, brightness=1, rim=0.4, noise=0
            ),
            'dissolveColor': [4, 1.4, 0.3, 1],
            'smokeParticles': '#dust',
            'hitParticlesBlueprint': fx.save(
                'powers/templates/ClubSmash', 'Where a swung pole or tree comes down.', smash
            ),
        }
    }
    power('powers/templates/CatchAndThrow', 'AbilityCatchAndThrowObject', {}, dust, components=controller, reach=60)

    power('powers/templates/CatchAndFight', 'AbilityCatchAndFight', {}, dust, components=controller, reach=60)


def throwing_axe():
    body = {
        'Body': {'m_Mass': 4, 'm_IsKinematic': True, 'm_AngularDrag': 3, 'm_Drag': 0.05},
        'BoxCollider': {'m_Center': [0, 0.1, 0], 'm_Size': [0.35, 0.7, 0.6]},
        'AbilityAxeDetection': {},
    }
    model = save(
        'abilities/spells/Axe',
        '',
        shape('Axe', size=1.35, at=(0, -0.15, 0)),
        fx.trail(0.9, 'ice', 0.45, at=(0, 0.4, 0)),
        fx.glow(1.6, 'ice', at=(0, 0.5, 0)),
        fx.arcs(1.7, 'ice', at=(0, 0.4, 0)),
        components=body,
        layer='IgnoreRaycast',
    )
    fields = {
        'axeBlueprint': model,
        'axePointTransform': '#axePoint',
        'sounds': IMPACTS,
        'm_RecallPose': 14,
        'axeThrowClips': clips('axe_throw'),
        'axeReturnMaleClips': clips('axe_return_low'),
        'axeReturnFemaleClips': clips('axe_return_high'),
    }
    power(
        'abilities/spells/ThrowingAxe',
        'AbilityThrowingAxe',
        {'ActivationSound': clip('whoosh')} | fields,
        fx.node('axePoint'),
    )


def black_hole():
    disc = fx.node(
        'accretion',
        None,
        shape('Spiral', solid_glow('amber'), 2, components=spin(-200)),
        shape('Spiral', solid_glow('violet'), 2.6, 'outerSpiral', components=spin(-130), at=(0, -0.02, 0)),
        rotation=(-24, 0, 14),
    )
    halo = shape(
        'Sphere',
        fx.glow_material(
            'abilities/spells/event_horizon', 'violet', alpha=1, additive=1, brightness=3, rim=1, noise=0.2
        ),
        1.14,
        'halo',
    )
    core = fx.node('core', grow(3), shape('Sphere', solid_glow('black', 0.05)), halo, disc, scale=[2] * 3)
    inwards = dict(Source='Sphere', Facing='Along', SizeOverLife=fx.SHRINK, ColorOverLife=fx.FADE_IN_OUT)
    dust = fx.particles(
        'dust',
        color='dust',
        other='white',
        rate=150,
        Radius=9,
        Thickness=0.5,
        Speed=[-13, -9],
        Lifetime=[0.65, 0.75],
        Size=[0.1, 0.24],
        Stretch=0.09,
        Look=fx.look('puff', lit=0.5),
        **inwards,
    )
    glints = fx.particles(
        'glints',
        color='violet',
        other='white',
        rate=60,
        Radius=8,
        Speed=[-13, -9],
        Lifetime=[0.6, 0.7],
        Size=[0.05, 0.1],
        Stretch=0.1,
        Look=fx.look('Disc', brightness=2.2),
        **inwards,
    )
    centre = fx.node(
        'centre',
        None,
        core,
        fx.vortex(9, 'violet', 90, 0.4, up=True),
        dust,
        glints,
        fx.light('violet', 4, 18),
        at=(0, 3.5, 0),
    )
    effect = hidden('effect', centre, components={'AudioSource': fx.source(clip('void_loop'), 180, loops=True)})
    fields = {
        'effectBlueprint': '#effect',
        'm_Sphere': '#core',
        'centerBlackHole': '#centre',
        'absorbClips': clips('absorb'),
        'liftRadius': 5.5,
        'absorbRadius': 5.5,
        'forceApplicationDuration': 8,
    }
    power(
        'abilities/spells/BlackHole',
        'AbilityBlackHole',
        {'ActivationSound': clip('void_open')} | GRAVITY | fields | lifted('BlackHole'),
        effect,
    )


def acid_sphere():
    skin = shape(
        'Sphere',
        fx.glow_material(
            'abilities/spells/acid',
            'acid',
            alpha=0.8,
            additive=0.1,
            brightness=1.2,
            rim=0.55,
            noise=0.5,
            flow=(0, -1, 0),
        ),
        2.4,
        at=(0, 0.4, 0),
    )
    drips = fx.spray(rate=14, speed=0.3, color='acid', size=0.12, seconds=0.9, Source='Sphere', Radius=1)
    bubble = hidden(
        'bubble', skin, drips, fx.motes(1, 'acid', shape='bubble', rate=14, size=0.3), noise('acid_loop', loops=True)
    )
    spatter = hidden('spatter', fx.spray(50, 7, 'acid', 0.18, 0.9, up=True), fx.decal(5, 'splat', fx.rgba('acid', 0.7)))
    fields = {
        'energyModifier': 'AcidSphereEnergyCost',
        'acidSphereBlueprint': '#bubble',
        'splashParticles': '#spatter',
        'postContainer': '#release/AbilityAcidSpherePostcontainer',
        'damage': 15,
    }
    power(
        'abilities/spells/AcidSphere',
        'AbilityAcidSphere',
        {'ActivationSound': clip('acid_splash')} | GRAVITY | fields,
        bubble,
        spatter,
        fx.node('release', {'AbilityAcidSpherePostcontainer': {}}),
    )


if __name__ == '__main__':
    lift_and_throw()
    catching()
    throwing_axe()
    black_hole()
    acid_sphere()
