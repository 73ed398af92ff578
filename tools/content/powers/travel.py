"""Ways to get somewhere else: teleport, worm hole, hook and portals."""
import fx
from power_parts import COLUMN_GLOW, blast, clip, clips, hidden, noise, power, save, shape, solid_glow, spin

OUTPUT = 'abilities/spells'


def teleport():
    hole = save(
        'powers/templates/TeleportEffect',
        'Where the hero vanishes, and where he appears.',
        shape(
            'Runes', fx.emissive_material('powers/materials/rift', 'plasma'), 3, at=(0, 0.05, 0), components=spin(180)
        ),
        shape(
            'Column',
            fx.glow_material(
                'powers/materials/rift_column', 'void', alpha=0.14, noise=0.9, flow=(0, -5, 0), **COLUMN_GLOW
            ),
            (1.6, 3.2, 1.6),
        ),
        fx.vortex(1.6, 'plasma', 90, up=True, at=(0, 1, 0)),
        fx.flash(4, 'plasma', 0.25, at=(0, 1, 0)),
        fx.shock_ring(4, 'plasma'),
        components=fx.gameplay_effect(1.4) | {'FallThroughHoleTrigger': {}},
    )
    power(
        'powers/templates/Teleport',
        'AbilityTeleport',
        {'effectBlueprint': hole, 'ActivationSound': clip('teleport')},
        blast(70, Radius=4, Damage=40),
        reach=60,
    )


def worm_hole():
    # The hole is scaled to a thousandth in height.
    mouth = {'BoxCollider': {'m_Size': [0.7, 1000, 0.7], 'm_IsTrigger': True}, 'AbilityWormHoleDetection': {}}
    sparks = fx.node(
        'sparks', None, fx.motes(0.6, 'violet', rate=25, size=0.1, Source='Circle', up=True), scale=[1, 1000 / 3, 1]
    )
    hole = hidden(
        'hole',
        shape('WormHole'),
        sparks,
        noise('void_loop', loops=True),
        components=mouth,
        layer='IgnoreRaycast',
        scale=[3, 0.001, 3],
    )
    power(
        'abilities/spells/WormHole',
        'AbilityWormHole',
        {
            'ActivationSound': clip('portal_close'),
            'hole': '#hole',
            'holeDetection': '#hole/AbilityWormHoleDetection',
            'maxDistanceToTarget': 100,
        },
        hole,
    )


def hook():
    rope = {'m_Width': 0.16, 'm_Color': fx.rgba('amber'), 'm_Points': [[0, 0, 0]] * 40, 'm_IsEnabled': False}
    wave = ['Loop', [0, 0], [0.25, 1], [0.5, 0], [0.75, -1], [1, 0], 'Loop']
    arch = [[0, 0], [0.5, 1], [1, 0]]
    effect = {
        'lineRenderer': '#rope/Line',
        'm_BlowScaleEffect': '#marker',
        'maxStrength': 1.5,
        'curve': wave,
        'magnitudeOverTime': [[0, 0.7], [1.5, 0.22]],
        'magnitudeOverDistance': arch,
        'gravityOverDistance': arch,
        'gravityOverTime': [[0, 1], [1, -0.3]],
    }
    controller = {
        'pathLineRenderer': '#flight/Line',
        'hitSound': clips('hook_hit'),
        'bodyWallCrashSound': clips('body_impact_1', 'body_impact_2'),
        'smallCrashSound': clips('vehicle_impact_1'),
        'mediumCrashSound': clips('vehicle_impact_2'),
    }
    marker = hidden(
        'marker',
        shape('HookHead', size=2.2, components=spin(200, (0, 0, 1)), rotation=(90, 0, 0), at=(0, 0.5, 0)),
        fx.shock_ring(1.3, 'amber', 0.6, rate=2.5, Facing='Camera', IsLocal=True),
        fx.glow(1, 'amber'),
    )
    power(
        'abilities/spells/Hook',
        'AbilityHook',
        {'ActivationSound': clip('whoosh')},
        fx.node('rope', {'Line': rope}),
        fx.line(0.12, 'amber', name='flight'),
        marker,
        components={'HookController': controller, 'HookEffect': effect},
    )


PORTAL_SIZE = 4.2  # metres across
PORTAL_LIFT = 0.55  # of the ring over the portal's origin, which stands 1.2 m above the hero's feet
PORTAL_LAYER = 14  # "Ray": the view cameras leave it out, so no portal is drawn into its own texture
VIOLET_GLOW = 'Assets/abilities/spells/glow_violet.material'  # written by gravity.py, for the black hole


def portal_half(n, color, glow):
    """Portal 1 looks out of its surface and portal 2 into it, so the same pose in both frames is front and back."""
    other, inwards = (3 - n, 180 if n == 1 else 0)
    surface = fx.write(
        f'abilities/spells/portal_{n}.material', '', {'shader': 'Portal', 'values': {'_Color': fx.rgba(color)}}
    )
    size = (PORTAL_SIZE, PORTAL_SIZE, 1)
    look = fx.node(
        f'look{n}',
        None,
        shape('PortalRing', glow, PORTAL_SIZE, f'ring{n}', layer='Ray'),
        shape(
            'PortalDisc',
            surface,
            size,
            f'surface{n}',
            components={'PortalMesh': {'view': f'#portal{n}/PortalView'}},
            layer='Ray',
        ),
        fx.motes(
            PORTAL_SIZE / 2,
            color,
            rate=50,
            size=0.3,
            name=f'rim{n}',
            Source='Circle',
            Thickness=0,
            Orbit=120,
            IsLocal=True,
            Wind=[0, 0, 0],
            Speed=0,
            layer='Ray',
        ),
        at=(0, PORTAL_LIFT, 0),
        active=False,
    )
    transition = {
        'portalController': '#pair/PortalController',
        'entryPlane': f'#plane{n}',
        'planeSize': [PORTAL_SIZE * 0.85, PORTAL_SIZE],
        'exit': f'#transit{other}/PortalTransition',
        'audioSource': f'#transit{n}/AudioSource',
        'clipOpen': clip('portal_open'),
        'clipClose': clip('portal_close'),
        'clipTransition': clip('portal_pass'),
        'on': {
            'OnPortalOpen': [{'call': f'#look{n}.SetActive', 'argument': True}],
            'OnPortalClose': [{'call': f'#look{n}.SetActive', 'argument': False}],
        },
    }
    volume = {'m_IsTrigger': True, 'm_Size': [PORTAL_SIZE, PORTAL_SIZE, 1.8], 'm_Center': [0, 0, 0.7]}
    transit = fx.node(
        f'transit{n}',
        {'PortalTransition': transition, 'BoxCollider': volume, 'AudioSource': fx.source(reach=60)},
        at=(0, 0.35, -0.6),
        layer='IgnoreRaycast',
    )
    camera = {'m_IsEnabled': False, 'm_Order': -10, 'm_Far': 300, 'm_CullingMask': 0x7FFFFFFF & ~(1 << PORTAL_LAYER)}
    components = {
        'PortalView': {
            'portalViewCamera': f'#camera{n}/Camera',
            'portalViewResolution': 'High',
            'portalRoot1': f'#portal{n}',
            'portalRoot2': f'#portal{other}',
        },
        'PortalMirror': {
            'outTransform': f'#transit{n}',
            'portalIndex': n,
            'portalController': '#pair/PortalController',
        },
    }
    gateway = hidden(
        'gateway',
        shape('PortalDisc', surface, size, 'veil'),
        shape('Spiral', glow, PORTAL_SIZE * 0.95, components=spin(150), rotation=(90, 0, 0), at=(0, 0, 0.02)),
        at=(0, PORTAL_LIFT, 0),
    )
    return fx.node(
        f'portal{n}',
        components,
        look,
        fx.node(f'plane{n}', None, transit, rotation=(0, inwards, 0)),
        hidden(f'camera{other}', components={'Camera': camera}),
        gateway if n == 1 else None,
    )


def portals():
    controller = {
        'layerMask': ['Default', 'Climbable', 'Ground', 'NotClimb'],
        'portal1': '#portal1',
        'portal2': '#portal2',
        'gatewayEffect': '#gateway',
        'meshes': ['#surface1/MeshRenderer', '#surface2/MeshRenderer'],
        'portalRenderer1': '#surface1/MeshRenderer',
        'portalRenderer2': '#surface2/MeshRenderer',
        'portalTransitTransform1': '#transit1',
        'portalTransitTransform2': '#transit2',
    }
    pair = fx.node(
        'pair',
        {'PortalController': controller},
        portal_half(1, 'acid', solid_glow('acid')),
        portal_half(2, 'violet', VIOLET_GLOW),
    )
    power(
        'abilities/spells/Portal',
        'AbilityPortal',
        {'ActivationSound': clip('cast'), 'portalController': '#pair/PortalController'},
        pair,
    )


if __name__ == '__main__':
    teleport()
    worm_hole()
    hook()
    portals()
