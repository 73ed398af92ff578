"""Earth: blows that break the ground, and rocks."""
import fx
from power_parts import (
    GRAVITY,
    MERCIFUL,
    STRIKE,
    blast,
    clip,
    falling,
    figure,
    hidden,
    noise,
    power,
    ring_point,
    rubble,
    rune_circle,
    save,
    shape,
    wave,
)

OUTPUT = 'abilities/spells'


def flag_animator(name, flag, clip_address):
    states = [
        {'name': 'Still', 'transitions': [{'to': flag, 'when': [flag], 'seconds': 0}]},
        {'name': flag, 'motion': {'clip': clip_address}},
    ]
    controller = {
        'type': 'AnimatorController',
        'parameters': [{'name': flag, 'kind': 'Bool'}],
        'layers': [{'name': 'Base Layer', 'machine': {'states': states}}],
    }
    return fx.write(f'animators/{name}.json', '', controller)


def ground_hit():
    charge = fx.vortex(1.6, 'amber', 60, 0.16, up=True, at=(0, 1.3, 0), Loops=False, Duration=1.3)
    effect = save(
        'abilities/spells/GroundHitEffect',
        'Pavement that shatters under a fist.',
        figure('shatter'),
        fx.flash(7),
        *rubble(6),
    )
    wave('abilities/spells/GroundHit', 'AbilityGroundHit', 'charge', {'effectBlueprint': effect}, charge)


def ground_slam():
    slabs = [
        shape(
            'Spike', None, (2.2, 0.8 + 0.3 * (n % 3), 1.4), rotation=(38, angle, 0), at=ring_point(angle, 3.2 + n % 2)
        )
        for n, angle in enumerate(range(0, 360, 20))
    ]
    slam = save(
        'powers/templates/GroundSlamEffect',
        'Cracks and dust around a fist that hit the ground.',
        fx.dust_ring(6),
        fx.shock_ring(6, 'amber'),
        fx.debris(22, 9, 'slate', 0.35, up=True, Radius=1.5),
        shape('Crater', size=0.9, components={'DisableShadowsOnAwake': {}}),
        fx.sprouting('slabs', 1.4, 3.1, slabs),
        fx.flash(3, 'amber', at=(0, 0.3, 0)),
        components=fx.gameplay_effect(2.5),
    )
    power(
        'powers/templates/GroundSlam',
        'AbilityGroundSlam',
        {'effectBlueprint': slam, 'ActivationSound': clip('rock_impact')},
        blast(90, Radius=6, Damage=70, VerticalOffset=-3),
        fx.shake(1.1),
        reach=60,
    )


def earthquake():
    animator = {
        'ClipPlayer': None,
        'Animator': {
            'm_Controller': flag_animator('earthquake', 'Earthquake', 'Assets/meshes/summons/fissure.glb#Earthquake')
        },
    }
    dust = hidden(
        'quakeDust',
        fx.smoke(2.5, 'dust', 14, 2, 0.5, Radius=5),
        fx.debris(20, 9, 'bark', 0.35, up=True, Radius=4, at=(0, 0.5, 0)),
        fx.shake(1.8, 2.2, 80),
        noise('rumble'),
    )
    starter = {'AbilityEarthquakeEffect': {'earthquakeFX': '#quakeDust', 'earthquakeAnim': '#fissure'}}
    effect = save(
        'abilities/spells/EarthquakeEffect',
        'Glowing rifts and heaving blocks of earth.',
        figure('fissure', components=animator),
        dust,
        components=starter,
    )
    wave(
        'abilities/spells/Earthquake',
        'AbilityEarthquake',
        'rumble',
        {'effectBlueprint': effect, 'power': 'EarthquakeDamagePower', 'radius': 'EarthquakeRadius'},
    )


def ground_burst():
    # Near the edge of a roof it falls into the street, and only then comes the strike
    rocks = [figure('spikes'), *rubble(7, 'terracotta*0.7')]
    seed = falling('Rock3', 0.5, (0, 2.2, 0), (0, -6, 0), rocks, is_heavy=True)
    wave(
        'abilities/spells/GroundBurst',
        'AbilityGroundBurst',
        'cast',
        {'effectBlueprint': '#effect'} | MERCIFUL | {'impactRadius': 6},
        hidden('effect', seed),
    )


def great_leap():
    cube = figure(
        'slam_cube',
        changes={
            'Cube': {
                'components': {
                    'MeshRenderer': {
                        'm_Materials': [fx.glow_material('abilities/spells/leap_cube', 'white', alpha=1, noise=0.1)]
                    }
                }
            }
        },
    )
    slam = {
        'cubeChargeFX': '#charge',
        'groundSlamFX': '#slam',
        'groundShatterAnim': '#shatter',
        'slamCubeAnim': '#slam_cube',
        'cameraShake': '#shake',
        'slamLight': '#light/Light',
        'groundSlamAudio': '#/AudioSource',
        'fadeStart': 8,
    }
    effect = save(
        'abilities/spells/GreatLeapEffect',
        'The landing of a great leap.',
        cube,
        figure('shatter', scale=[1.3, 1, 1.3], active=False),
        hidden('charge', fx.motes(1.5, 'ice', 24, 0.4, at=(0, 2, 0))),
        hidden(
            'slam',
            fx.flash(10, 'ice'),
            fx.shock_ring(11, 'ice', 0.7),
            fx.dust_ring(8),
            fx.debris(26, 12, 'slate*1.5', 0.45, up=True, at=(0, 0.4, 0), Radius=2),
        ),
        fx.shake(2, 0.9) | {'active': False},
        fx.light('ice', 0, 16, at=(0, 2, 0)),
        components={'GreatLeapEffect': slam, 'AudioSource': fx.source(clip('shockwave'), 120)},
    )
    watcher = hidden(
        'watcher',
        components={
            'GreatLeapController': {},
            'AudioSource': {'m_Clip': clip('stones_fall'), 'm_PlaysByItself': False, 'm_Volume': 0.5},
        },
    )
    fields = {
        'effectBlueprint': effect,
        'leapController': '#watcher/GreatLeapController',
        'power': 'GreatLeapDamagePower',
        'radius': 'GreatLeapRadius',
    }
    wake = fx.trail(0.9, 'ice', 0.5, at=(0, 0.8, 0))
    wake['components']['Trail']['m_ColorAlong'] = [[0, 0], [0.15, 1], [1, 0]]  # no edge across his hips
    wave(
        'abilities/spells/GreatLeap',
        'AbilityGreatLeap',
        'leap',
        fields,
        watcher,
        fx.dust_ring(3),
        wake,
    )


def golem():
    rising = fx.debris(
        name='rising',
        rate=30,
        speed=6,
        color='bark',
        size=0.3,
        up=True,
        Radius=1.5,
        Loops=False,
        Duration=0.9,
        at=(0, 0.4, 4.5),
    )
    golem = figure('golem', rotation=(0, 180, 0), at=(0, 0, 5))  # not before the hero
    strike = hidden('strike', figure('shatter'), *rubble(8), components=STRIKE)
    fields = {
        'effectBlueprint': '#effect',
        'replaceModelOnCollision': '#strike/Jx_Zfx4_ReplaceModelOnCollision',
        'impactRadius': 9,
    }
    wave(
        'abilities/spells/Golem',
        'AbilityGolem',
        'golem_roar',
        fields,
        hidden('effect', golem, rising, rune_circle('amber', 17), strike),
    )


def stone_fall():
    rain = fx.debris(
        name='rain',
        rate=38,
        speed=17,
        color='steel',
        size=1.0,
        shape='Assets/meshes/powers.glb#Boulder',
        seconds=2.2,
        Angle=3,
        Radius=5,
        Gravity=0.15,
        Speed=[15, 19],
        Bounce=0.15,
        Loops=False,
        Duration=1.6,
        rotation=(0, 180, 0),
        at=(0, 1, 15),
    )
    stone = falling(
        'Rock2',
        2,
        (0, 0, 15),
        (0, 0, -17),
        [*rubble(7), fx.smoke(3, 'dust', rate=12, Radius=5, Loops=False, Duration=1.5), shape('Crater')],
        pitch=-80,
    )
    wave(
        'abilities/spells/StoneFall',
        'AbilityStoneFall',
        'stones_fall',
        {'effectBlueprint': '#effect', 'tiltAngleSpawnZone': -80} | MERCIFUL,
        hidden('effect', stone, rain),
    )


def falling_rock():
    pieces = [
        *rubble(7, 'sand*0.55'),
        fx.debris(8, 6, 'sand*0.7', 1.3, 'Assets/meshes/powers.glb#Boulder', 2.6, name='halves', up=True, at=(0, 1, 0)),
        shape('Crater', size=1.5),
    ]
    wake = [
        fx.smoke(2.6, 'dust*0.8', per_metre=2, alpha=0.7, Radius=1.2),
        fx.debris(0, 2, 'sand*0.6', 0.5, per_metre=2, name='grit', Source='Sphere', Radius=2),
        fx.trail(3.2, fx.rgba('cream', 0.5), 0.5),
    ]
    rock = falling('Boulder', 4.2, (0, 0, 0), (0, 0, -13), pieces, wake, pitch=-80)
    power(
        'abilities/spells/FallingRock',
        'AbilitySpawnRock',
        {'ActivationSound': clip('stones_fall')}
        | GRAVITY
        | {'effectBlueprint': '#effect', 'heightOnGroudOfEffect': 16, 'tiltAngleSpawnZone': -80}
        | MERCIFUL,
        hidden('effect', rock),
    )


if __name__ == '__main__':
    ground_hit()
    ground_slam()
    earthquake()
    ground_burst()
    great_leap()
    golem()
    stone_fall()
    falling_rock()
