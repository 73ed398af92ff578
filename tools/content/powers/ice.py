"""Ice: bombs, arrows, mines and spikes."""
import fx
from power_parts import FROST, ICE_CRYSTAL, WORLD, blast, clip, clips, power, ring_point, save, shape

OUTPUT = 'powers'


def ice_spikes(radius, count, height):
    """Crystals that stand out of the ground within a circle, leaning outwards."""
    return [
        shape(
            'IceSpike',
            None,
            height * (0.7 + 0.3 * (n % 3)),
            name='spike',
            rotation=(18 + 9 * (n % 4), n * 137.5, 0),
            at=ring_point(n * 137.5, radius * ((n + 1) / count) ** 0.5),
        )
        for n in range(count)
    ]


def frost_burst(radius):
    return [
        fx.flash(radius * 1.5, 'ice', 0.2),
        fx.shock_ring(radius, 'ice'),
        fx.dust_ring(radius, 'steam'),
        fx.debris(24, radius * 2, 'ice', 0.35, 'Shard', up=True),
        fx.motes(radius * 0.6, 'white', 40, 0.35, 'flake', 1.8, at=(0, 1, 0)),
        fx.decal(radius * 1.8, 'splat', fx.rgba('#d6f1ff', 0.85)),
    ]


def crystal_prison():
    seconds = 4
    root = {
        'base': 'Assets/templates/status/ice.blueprint.json',
        'components': {**fx.gameplay_effect(seconds + 0.3), 'IceCrystalAbilityEffect': {'duration': seconds}},
        'children': fx.children(
            fx.sound('powers/ice_crack'),
            fx.smoke(0.8, 'steam', 6, 1, 0.5, at=(0, 0.6, 0)),
            fx.debris(16, 5, 'ice', 0.3, 'Shard', 0.3, up=True, Delay=seconds - 0.05, at=(0, 1, 0)),
        ),
    }
    fx.save('powers/templates/IceCrystal', 'Holds somebody for a few seconds, and kills him when it bursts.', root)


def frost_bomb():
    ball = {
        'Body': {'m_Mass': 40, 'm_Detection': 'Continuous'},
        'SphereCollider': {'m_Radius': 0.6},
        'CollisionMonitor': {'layerMask': WORLD},
    }
    sphere = fx.node(
        'sphere',
        ball,
        shape('IceBall', size=1.7, name='iceball'),
        fx.trail(0.9, 'ice', 0.4),
        fx.motes(0.7, 'white', shape='flake', size=0.3, rate=30, name='flakes'),
        at=(0, 5, 0),
    )
    burst = fx.node(
        'burst',
        None,
        frost_burst(5),
        fx.sprouting('spikes', 2, 2.9, ice_spikes(2.6, 12, 1.8)),
        fx.sound('powers/ice_burst'),
        fx.shake(0.8),
        active=False,
    )
    power(
        'powers/templates/FrostBomb',
        'AbilityFrostBomb',
        {
            'sphere': '#sphere',
            'explosion': '#blast/ProgressiveExplosion',
            'm_BurstEffect': '#burst',
            'ActivationSound': clip('whoosh'),
        },
        sphere,
        burst,
        blast(70),
        reach=60,
    )


def ice_arrows():
    shattering = {
        '_particleDeadWithPos': [
            {'call': '#splinters.SetPosition'},
            {'call': '#splinters/Particles.Emit', 'argument': 2},
        ]
    }
    arrows = fx.particles(
        'arrows',
        color='#3f9fe8',
        other='#8fd6ff',
        rate=70,
        Loops=False,
        Duration=2,
        Source='Cone',
        Angle=4,
        Radius=2.5,
        Speed=13,
        Size=0.3,
        Lifetime=0.8,
        Facing='Along',
        Stretch=0.12,
        Look=fx.look('shard', False),
        Collides=True,
        CollidesWith=WORLD,
        LostOnHit=1,
        rotation=(90, 0, 0),
        components={'CollisionMonitor': {'layerMask': WORLD}, 'ParticleSystemActions': {'on': shattering}},
    )
    splinters = fx.debris(0, 4, 'ice', 0.22, 'Shard', 0.5, name='splinters', up=True, Collides=False)
    landing = {
        **blast(25),
        'position': [0, -5, 0],
        'active': False,
        'children': fx.children(
            ice_spikes(2.8, 22, 0.9),
            fx.smoke(1.4, 'steam', rate=8, alpha=0.4, Radius=2),
            fx.decal(7, 'splat', fx.rgba('#d6f1ff', 0.8)),
        ),
    }
    cloud = fx.smoke(
        2.6, '#b7d4e6', rate=14, seconds=1, Radius=2, Speed=0, Wind=[0, 0, 0], Loops=False, Duration=2, name='cloud'
    )
    power(
        'powers/templates/IceArrows',
        'AbilityIceArrows',
        {'hitSounds': clips('ice_crack'), 'ActivationSound': clip('whoosh')},
        arrows,
        splinters,
        cloud,
        landing,
        reach=60,
    )


def freezing_mine():
    mine = {
        'frozenEffect': ICE_CRYSTAL,
        'effectBlueprint': FROST,
        'explosion': '#blast/ProgressiveExplosion',
        'core': '#mine',
    }
    dome = shape('Sphere', fx.glow_material('powers/materials/frost_dome', 'ice', alpha=0.18, rim=0.9), (10, 4, 10))
    power(
        'powers/templates/FreezingMine',
        'AbilityFreezingMine',
        mine | {'ActivationSound': clip('ice_burst')},
        shape('Mine', size=1.6),
        dome,
        frost_burst(5),
        fx.glow(1.5, 'ice', at=(0, 0.8, 0)),
        {**blast(0, Damage=1, ExplodeOnActiation=True, IsAllowedDetectFragmentablePart=False), 'active': False},
        reach=60,
    )


def frost_road():
    standing = dict(Source='Circle', Radius=0.6, Thickness=0.2, Gravity=0, Spin=0, Collides=False)
    road = save(
        'powers/templates/FrostRoadTrail',
        'The ice that a running hero leaves behind.',
        fx.particles(
            'sheet',
            color=fx.rgba('#bfeaff', 0.75),
            other=fx.rgba('white', 0.75),
            per_metre=3,
            Source='Point',
            Speed=0,
            Size=[1.1, 1.5],
            Lifetime=2.5,
            Facing='Ground',
            Look=fx.look('splat', lit=0.6),
            ColorOverLife=fx.FADE_OUT,
            at=(0, -0.06, 0),
        ),
        fx.motes(
            0.5, 'white', shape='flake', size=0.24, per_metre=3, Look=fx.look('flake', brightness=1.1) | {'near': 3}
        ),
        fx.debris(0, 0, 'ice', 0.2, 'Shard', 2, per_metre=3, name='crystals', up=True, **standing),
        components=fx.gameplay_effect(0),
    )
    power('powers/templates/FrostRoad', 'AbilityFrostRoad', {'effectBlueprint': road}, reach=60)


def frozen_spikes():
    """Knee-high: they come in his last seconds, and must not hide who shoots at him."""
    power(
        'powers/templates/FrozenSpikes',
        'AbilityFrozenSpikes',
        {'ActivationSound': clip('ice_burst')},
        frost_burst(5),
        fx.sprouting('spikes', 2.5, 3.2, ice_spikes(4.2, 30, 0.7)[4:]),
        components=blast(90)['components'],
        reach=60,
    )


if __name__ == '__main__':
    crystal_prison()
    frost_bomb()
    ice_arrows()
    freezing_mine()
    frost_road()
    frozen_spikes()
