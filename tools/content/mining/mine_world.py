"""The mine's scene, templates and settings, and its entrance in the city."""

import math
import re
from pathlib import Path

import fx
from gui import widgets
from lighting import STREET_LAMP
from mining.mine_tables import CORNERS, MINERALS, MINERS, PIECES, art, open_corners, open_sides
from world import sites

OUTPUT = 'mining/world'
HEIGHT = 6
TEST_DEPOSIT = 1000  # an id that no dug deposit reaches
PROBE_LAYER = 'TrafficNode'  # touches nothing, and there is no traffic down here
MAP_HEIGHT, MAP_SCALE = 300, 500
SEEN_THROUGH = {'GivesWay': {'m_Kind': 'Canopy'}}
MAP_MASK = 1 << 9
LEVELS = 5
TELEPORT_MARKER = {
    'm_EffectBlueprint': 'Assets/templates/effects/teleport_marker.blueprint.json',
    'm_EffectDistance': 30,
}


def save(name, root):
    return fx.save(f'{OUTPUT}/{name}', '', root)


def model(name, mesh, components=None, *children, **more):
    """The rock around the mine casts no shadows: the scene's one directional light stands in for its many lamps."""
    parts = {'MeshRenderer': {'m_CastsShadows': False}, **(components or {})}
    return fx.node(name, parts, *children, base=art(f'mine.glb#{mesh}'), **more)


def block(width, height=HEIGHT, bottom=0, depth=None, **more):
    size = [width, height, depth or width]
    return {'BoxCollider': {'m_Center': [0, bottom + height / 2, 0], 'm_Size': size, **more}}


def rock(width):
    """The camera sees through it, wherever the hero turns his back on it."""
    return block(width, m_Sight='Ignored') | SEEN_THROUGH


def lamp(name, at, reach=10):
    light = {'m_color': [1, 0.78, 0.5, 1], 'm_range': reach, 'm_strenght': 1.6}
    return fx.node(name, {'VoxelLight': light}, at=at)


def tunnel(name, sides, corners):
    """A room with the nearer half of each neighbour. Its closed sides are ore cells, which bring their own rock."""
    parts = [
        model('floor', 'Floor', block(16, 1, -1), layer='Ground'),
        model('ceiling', 'Ceiling', block(16, 1, HEIGHT), layer='NotClimb'),
        lamp('lamp', (0, 4, 0)),
    ]
    for x, z in CORNERS:
        if (x, z) not in open_corners(corners):
            # A little short of its square, so that an ore pillar in the same place covers it
            parts.append(model('pillar', 'Pillar', rock(4), at=(x * 6.15, 0, z * 6.15), layer='NotClimb'))
    for x, z in open_sides(sides):
        parts.append(model('timber', 'Timber', SEEN_THROUGH, at=(x * 4.6, 0, z * 4.6), rotation=(0, 90 * abs(x), 0)))
    return {
        'tunnelAssetType': name,
        'cardinalFlags': sides,
        'ordinalFlags': corners,
        'tunnelBlueprint': save(f'tunnels/{name}', fx.effect(*parts)),
        'miniMapSprite': art(f'Tile{name}.asset'),
    }


def fuse(yaw):
    """It burns on the sticks of one charge."""
    x, z = 4.27 * math.sin(math.radians(yaw)), 4.27 * math.cos(math.radians(yaw))
    return fx.node(
        f'fuse{yaw}',
        None,
        fx.sparks(0, 2.2, seconds=0.45, rate=70) | {'name': f'sparks{yaw}'},
        fx.smoke(0.35, 'smoke', 0, 1.6, 0.5, rate=7) | {'name': f'smoke{yaw}'},
        at=(round(x, 2), 1.68, round(z, 2)),
        rotation=(0, yaw, 0),
    )


def cell():
    blasting = {'icon': art('Charge.asset'), 'titleID': 79010, 'interactionDistance': 5.8}
    # The diagonal probes reach 9 m of the 11.3 m to the next cell's centre.
    probe = {'m_Radius': 2.6, 'm_IsTrigger': True}
    blasting['m_Fuses'] = '#fuses'
    parts = {'SphereCollider': probe, 'App::Cell': {'rock': '#rock'}, 'OreCellInteractiveObject': blasting}
    charges = (model('charge', 'Charge', SEEN_THROUGH, rotation=(0, yaw, 0)) for yaw in range(0, 360, 90))
    fuses = [fuse(yaw) for yaw in range(0, 360, 90)]
    burning = fx.node(
        'fuses', None, *fuses, fx.sound('guns/FireExtinguisher_loop', 25, loops=True, volume=0.5), active=False
    )
    ore = model('rock', 'Ore', rock(8.6), *charges, burning, layer='NotClimb')  # its boulders stick out
    return save('Cell', fx.effect(ore, components=parts, layer=PROBE_LAYER))


def deposit():
    text = {
        'RectTransform': {'m_SizeDelta': [160, 50]},
        'Text': {'m_Font': 'Assets/ui/Bold.asset', 'm_FontSize': 36, 'm_Alignment': 'MiddleCenter', 'm_Shadow': 0.7},
        'MinedAmountText': {'randomXScale': 40},
    }
    ring = [(0.75 * math.sin(i * 1.05), 0.5, 0.75 * math.cos(i * 1.05)) for i in range(6)]
    slots = [fx.node('slot', at=at) for at in [(0, 1, 0), *ring]]
    canvas = {'RectTransform': {'m_SizeDelta': [200, 100]}, 'Canvas': {'m_Mode': 'World'}}
    fields = {
        'icon': art('Gold.asset'),
        'titleID': 11202,
        'interactionDistance': 2.9,
        'gravelMound': '#mound',
        'minerals': '#minerals',
        'textEffectCanvas': '#canvas',
        'minedAmountTextBlueprint': save('MinedAmount', {'components': text}),
    }
    parts = {
        'CapsuleCollider': {'m_Center': [0, 0.8, 0], 'm_Radius': 0.9, 'm_Height': 3},
        'AudioSource': {'m_PlaysByItself': False, 'm_SpatialBlend': 1, 'm_MinDistance': 4, 'm_MaxDistance': 40},
        'Deposit': fields,
    }
    sign = fx.node('sign', None, fx.node('canvas', canvas, scale=[0.012] * 3), at=(0, 1.8, 0))
    children = model('mound', 'Mound'), fx.node('minerals', None, *slots), sign, lamp('lamp', (0, 3, 0), 7)
    return save('Deposit', fx.effect(*children, components=parts, layer='NotClimb'))


def effects():
    def pooled(name, *layers, components=None):
        for layer in layers:
            layer['components'].get('Particles', {})['m_PlaysByItself'] = False
        return save(name, fx.effect(*layers, components=components or {'BoringEffect': {}}))

    others = [layer for layer in layer_names() if layer != 'Player']
    blast = {
        'ExcavationEffect': {'explosionMask': others, 'explosionRadius': 3, 'throwForce': 0.45},
        'AudioSource': {'m_Clip': art('explosion.ogg'), 'm_PlaysByItself': False},
        'VoxelLight': {'m_color': fx.rgba('fire'), 'm_strenght': 0, 'm_range': 16},
        'ExcavationFlashLight': {'strengthOverTime': [[0, 0], [0.1, 6], [1, 0]], 'colorOverTime': [[0, 1, 0.7, 0.3]]},
    }
    chips = fx.debris(5, 3, 'slate', 0.09, up=True, at=(0, 0.9, 0))
    return {
        'excavationEffectBlueprint': pooled(
            'Excavation', fx.smoke(3, 'dust', 16, 2.5), fx.fireball(4), fx.debris(24, 8, 'slate', 0.4), components=blast
        ),
        'miningEffectBlueprint': pooled('Mining', chips, fx.sparks(8, 4, up=True, at=(0, 0.9, 0))),
        'collapseEffectBlueprint': pooled('Collapse', fx.dust_ring(2.5), fx.debris(14, 4, 'slate', 0.2, up=True)),
        'reviveEffectBlueprint': pooled('Revive', fx.motes(1.2, 'holy', 30, at=(0, 0.9, 0))),
    }


def layer_names():
    text = (Path(fx.CONTENT) / 'layers.json').read_text()
    return re.findall(r'"(\w+)": \d+,', text)


def mineral_type(index, mineral):
    fields = {
        'type': 'MineralType',
        'mineralId': index,
        'mineralName': mineral.text,
        'iconRef': art(f'{mineral.name}.asset'),
        'newAmountMinimum': mineral.amounts[0],
        'newAmountMaximum': mineral.amounts[1],
        'saleValueFactor': mineral.price,
        'chanceWeight': mineral.weight,
        'blueprintRefs': [
            save(mineral.name, {'base': art(f'mine.glb#{mineral.name}'), 'components': {'MineralInstance': {}}})
        ],
        'blueprintScale': 0.7,
    }
    return fx.write(f'{OUTPUT}/{mineral.name}.asset', '', fields)


def miner_animator():
    def clip(name, **more):
        return {'clip': f'Assets/meshes/hero.glb#{name}', **more}

    swing = {'to': 'Swing', 'seconds': 0.2, 'when': ['Mine']}
    walk = {'to': 'Walk', 'seconds': 0.2, 'when': ['Walk']}
    gaits = {'parameter': 'Forward', 'children': [clip('idle'), clip('walk', x=0.5), clip('run', x=2)]}
    states = [
        {'name': 'Stand', 'motion': clip('idle'), 'transitions': [swing, walk]},
        {'name': 'Walk', 'motion': gaits, 'transitions': [{'to': 'Stand', 'seconds': 0.15, 'when': ['!Walk']}]},
        {
            'name': 'Swing',
            'motion': {'clip': 'Assets/clips/pick.glb#strike'},
            'transitions': [walk, {'to': 'Stand', 'seconds': 0.25, 'exitTime': 0.9}],
        },
    ]
    kinds = {'MinerType': 'Integer', 'Walk': 'Bool', 'Mine': 'Trigger'}
    parameters = [{'name': name, 'kind': kind} for name, kind in kinds.items()] + [
        {'name': 'Forward'},
        {'name': 'Turn'},
    ]
    layers = [{'name': 'Base Layer', 'machine': {'states': states}}]
    return fx.write(
        f'{OUTPUT}/miner.json', '', {'type': 'AnimatorController', 'parameters': parameters, 'layers': layers}
    )


def miner_type(index, miner, animator):
    navigation = {
        'm_AgentType': 1,
        'm_Radius': 0.35,
        'm_MovesObject': False,
        'm_StoppingDistance': 0.25,
        'm_Avoidance': 'None',  # it would block a crew around its deposit; their bodies slide past each other
        'm_AngularSpeed': 400,
        'm_Brakes': False,
    }
    helmet = model('helmet', f'Helmet{miner.name}', at=(0, 0.135, 0.005))
    pick = model('pick', 'Pick', at=(0.085, -0.03, 0), rotation=(0, 40, 0))
    body = {
        'base': 'Assets/meshes/hero.glb',
        'layer': 'NPC',
        'components': {
            'Animator': {'m_Controller': animator},
            'GivesWay': {},
            'CapsuleCollider': {
                'm_Center': [0, 0.9, 0],
                'm_Radius': 0.22,
                'm_Height': 1.8,
                'm_Surface': {'friction': 0},
            },
            'Body': {'m_Mass': 75, 'm_Frozen': ['Rotation'], 'm_IsWalker': True},
            'NavAgent': navigation,
            'MinerAgent': {},
            'MinerControl': {},
        },
        'changes': {
            'Body': {'components': {'SkinnedRenderer': {'m_Mesh': f'Assets/meshes/{miner.body}.glb#Body'}}},
            'Head': {'children': fx.children(helmet)},
            'RightHand': {'children': fx.children(pick)},
        },
        'children': {'walker': {'components': {'MinerWalker': {}}}},
    }
    levels = [
        {
            'upgradeCost': miner.hire_cost * 2 * (level + 1),
            'hireCost': miner.hire_cost,
            'contract': {'seconds': miner.minutes * 30 * (2 + level)},
            'power': miner.power + level,
            'speed': miner.speed + level,
        }
        for level in range(LEVELS)
    ]
    fields = {
        'type': 'MinerType',
        'id': index,
        'boringMinerUpgrades': levels,
        'minerBlueprintRef': save(f'Miner{miner.name}', body),
        'minerIconRef': art(f'Miner{miner.name}.asset'),
    }
    return fx.write(f'{OUTPUT}/Miner{miner.name}.asset', '', fields)


def settings():
    animator = miner_animator()
    upgrades = [
        {
            'upgradeCost': 5000 * 2**level,
            'cooldownTime': {'seconds': 3600 * (20 - 2 * level)},
            'startingAmountFactor': 1 + level / 2,
        }
        for level in range(LEVELS)
    ]
    fields = {
        'type': 'BoringGameSettings',
        'baseTunnelBlastCost': 6000,
        'cellMask': [layer for layer in layer_names() if layer != PROBE_LAYER],
        'excavationEffectHeight': 1.8,
        'mapCameraStartingZoom': 140,
        'miningClipsRef': [art(f'pick_{i}.ogg') for i in (1, 2, 3)],
        'countdownClipsRef': [art(f'count_{i}.ogg') for i in range(1, 6)],
        'minerTypes': [miner_type(i, miner, animator) for i, miner in enumerate(MINERS)],
        'minerals': [mineral_type(i, mineral) for i, mineral in enumerate(MINERALS)],
        'depositUpgrades': upgrades,
    }
    fx.write('Settings/BoringGameSettings.asset', 'The miners, minerals and deposit levels of the mine.', fields)
    record = {
        'id': 'SceneSettings.Mine',
        'sceneReference': 'Assets/scenes/BoringMinigame.scene.json',
        'sceneName': 'BoringMinigame',
        'sceneType': 'BoringGame',
        'nameID': 79011,
    }
    fx.write('Settings/SceneSettings.asset.d/mine.json', '', {'items': [record]})
    fx.write('scenes.json.d/mine.json', '', {'scenes': [record['sceneReference']]})
    reward = {'m_AdsRewardType': 'Time', 'm_RewardTime': {'m_Duration': 4, 'm_DurationType': 'Hours'}}
    limit = {'m_AdsRestrictionType': 'DayLimitRestrictions', 'm_DailyLimitCount': 6}
    advert = {'id': 'Ad.DepositCooldown', 'm_Data': reward | limit}
    fx.write('Settings/AdsInGameSettings.asset.d/mine.json', '', {'m_RewardedAds': [advert]})


def picture_camera(name, components=None, camera=None, **placing):
    plain = {'m_Background': 'Color', 'm_BackgroundColor': [0.09, 0.1, 0.14, 1], 'm_HasShadows': False, 'm_Order': -1}
    lens = camera or {'m_IsOrthographic': True, 'm_OrthographicSize': 60, 'm_CullingMask': MAP_MASK, 'm_Far': 40}
    return fx.node(name, {'Camera': plain | lens, **(components or {})}, **placing)


def start_room():
    """The first room holds the manager's desk and the lift, in two of its corners."""
    kinds = 'Blast Fire Assign Hire UpgradeDeposit UpgradeMiner'.split()
    manager = {
        'BoringGameManager': {'minerSpawnPosition': '#minerSpawn'},
        'BoringSounds': {'boringClips': [{'clipType': kind, 'clips': [art(f'{kind}.ogg')]} for kind in kinds]},
    }
    use = {'icon': art('MinerHand.asset'), 'titleID': 79012, 'interactionDistance': 1.9}
    desk = model(
        'desk',
        'Desk',
        {**block(1.8, depth=0.8, m_Sight='Fades'), 'BoringManagerInteractiveObject': use},
        layer='NotClimb',
    )
    leave = {**TELEPORT_MARKER, 'icon': 'Assets/map/icons/sprites/Teleport.asset', 'titleID': 79013}
    lift = {
        'BoxCollider': {'m_Center': [0, 1, 0], 'm_Size': [1.6, 2, 1.6], 'm_IsTrigger': True},
        'MinerDespawner': {},
        'ReturnToCityInteractiveObject': {**leave, 'interactionDistance': 2.6},
    }
    fall = {
        'BoxCollider': {'m_Size': [2000, 10, 2000], 'm_IsTrigger': True},
        'RespawnTrigger': {'respawnPoint': '#start'},
    }
    start = {'PlayerAgentSpawnPoint': {'m_Type': 'House'}}
    return [
        fx.node('manager', manager, desk, at=(2.8, 0, 2.8), rotation=(0, 225, 0)),
        model('lift', 'Lift', lift, at=(-2.7, 0, -2.7), layer='IgnoreRaycast'),
        fx.node('minerSpawn', at=(-2.4, 0.02, -2.4)),
        fx.node('start', start, at=(0.8, 0.02, -0.3), rotation=(0, 15, 0)),
        *(
            fx.node(kind.lower(), {'PlayerAgentSpawnPoint': {'m_Type': kind}}, at=(0, 0.02, 0))
            for kind in ('Hospital', 'Police')
        ),
        fx.node('fall', fall, at=(0, -10, 0), layer='IgnoreRaycast'),
    ]


def workshop_tools():
    """Buttons that play the four effects, and one that adds a miner to a test deposit in the first room."""
    kinds = 'excavation', 'mining', 'collapse', 'revive'

    def panel_button(index, text, **more):
        return widgets.button(widgets.place((200, 52), (-120, -180 - 58 * index), 'top-right'), text, size=22, **more)

    buttons = {f'{kind}TestButton': panel_button(i, kind.title()) for i, kind in enumerate(kinds)}
    tester = {'effectSpawnPoint': '#effectSpot', **effects(), **{key: f'#{key}/Button' for key in buttons}}
    add_miner = {'on': {'Clicked': '#testDeposit/MoveMinersToDepositTest.CreateNewMiner'}}
    buttons['addMiner'] = panel_button(len(kinds), 'Add a miner', Button=add_miner)
    crew = {
        'minerType': f'Assets/{OUTPUT}/MinerHand.asset',
        'mineralType': f'Assets/{OUTPUT}/Gold.asset',
        'depositId': TEST_DEPOSIT,
        'minerDepositId': TEST_DEPOSIT,
        'depositSpawnPosition': [0, 1],
        'maxDistance': 0.3,
    }
    return {
        'testPanel': widgets.node(None, buttons, RectTransform={}, Canvas={'m_Order': 50}, CanvasScaler={}),
        **fx.children(
            fx.node('effectSpot', {'EffectsTester': tester}, at=(-1.5, 0, 2)),
            fx.node('testDeposit', {'MoveMinersToDepositTest': crew}),
        ),
    }


def scene():
    pieces = {'type': 'TunnelAssets', 'tunnelAssets': [tunnel(*piece) for piece in PIECES]}
    navigation = {'NavSurface': {'m_AgentType': 1, 'm_Layers': ['Ground', 'NotClimb']}, 'NavBuilder': {}}
    deposits = {'depositFullMessage': 79014, 'depositBlueprint': deposit(), **effects()}
    preview = {'MinerPreviewCamera': {'blueprintOffSetPosition': [0, -0.95, 4], 'blueprintOffSetRotation': [0, 160, 0]}}
    down = {'at': (0, MAP_HEIGHT + 20, 0), 'rotation': (90, 0, 0)}
    parts = fx.children(
        start_room(),
        fx.node('cells', {'CellManager': {'cellBlueprint': cell()}}),
        fx.node('tunnels', {'TunnelManager': {'tunnelAssets': fx.write(f'{OUTPUT}/Tunnels.asset', '', pieces)}}),
        fx.node('deposits', {'DepositManager': deposits}),
        fx.node('minerWays', navigation),
        fx.node('shake', {'App::CameraShake': {'baseShakeAmount': 3, 'baseShakeDuration': 1}}),
        fx.node('mineMap', {'BoringMoveMap': {}}, at=(0, MAP_HEIGHT, 0), scale=[MAP_SCALE] * 3),
        picture_camera('miniMapCamera', active=False, **down),
        picture_camera('mapCamera', active=False, **down),
        picture_camera('depositCamera', {'DepositUpgradeCamera': {}}, **down),
        picture_camera('minerCamera', preview, {'m_FieldOfView': 30, 'm_Far': 10}, at=(0, 100, 0)),
    )
    rock = {'m_Background': 'Color', 'm_BackgroundColor': [0.09, 0.08, 0.09, 1]}  # in place of a sky, behind the walls
    rig = {'components': {'BoringCamera': {'m_InputSource': '#scene#camera/VistorInputSource'}, 'Camera': rock}}
    root = {
        'base': 'Assets/frame/GameScene.blueprint.json',
        'components': {
            'CityGameScene': None,
            'BoringGameScene': {'guiBlueprint': 'Assets/mining/screens/MineGUI.blueprint.json'},
        },
        'changes': {
            'director': {'components': {'StartUpCheckerService': None}, 'children': parts},
            'camera#camera': rig,
        },
    }
    light = {
        'type': 'EnviromentSettings',
        'sunGradient': [[0, 0.75, 0.62, 0.45]],
        'skyGradient': [[0, 0.05, 0.05, 0.07]],
        'ambientGradient': [[0, 0.6, 0.57, 0.62]],
    }
    baked = {'sun': '#sun/Light', 'enviromentSettings': fx.write(f'{OUTPUT}/Lamplight.asset', '', light)}
    objects = {
        'scene': root,
        'input': {'base': 'Assets/input/Input.blueprint.json'},
        'sun': {'rotation': [55, 25, 0], 'components': {'Light': {'m_Kind': 'Sun'}, 'DirectionalLightBaked': baked}},
    }
    fx.write('scenes/BoringMinigame.scene.json', 'The mine: ./play --scene SceneSettings.Mine', {'objects': objects})
    parts |= workshop_tools()
    fx.write('scenes/MineWorkshop.scene.json', 'For developers: the mine with its test tools.', {'objects': objects})
    address = 'Assets/scenes/MineWorkshop.scene.json'
    record = {'sceneReference': address, 'sceneName': 'MineWorkshop', 'sceneType': 'BoringGame', 'nameID': 79011}
    fx.write('scenes.json.d/mine_workshop.json', '', {'scenes': [address]})
    workshop = {'items': [{'id': 'SceneSettings.MineWorkshop', **record}]}
    fx.write('Settings/SceneSettings.asset.d/mine_workshop.json', '', workshop)


def entrance():
    site = sites.SITES['mine_entrance']
    teleport = {**TELEPORT_MARKER, 'm_SceneID': 'SceneSettings.Mine', 'icon': art('MinerHand.asset'), 'titleID': 79055}
    parts = {'TeleportToMinigameInteractiveObject': teleport, 'MapIcon': {'m_icon': 'Assets/map/icons/Mine.asset'}}
    mound = art('mine.glb#Mound')
    heaps = [
        fx.node(
            'heap',
            {'MeshCollider': {'m_Mesh': mound, 'm_IsConvex': True}},
            base=mound,
            at=(x, 0, z),
            scale=[size, size * 0.65, size],  # he can walk up
            layer='NotClimb',
        )
        for x, z, size in ((-9, -2, 3.5), (8, -4, 4), (-4, -10, 5))
    ]
    tower = fx.node('tower', base=art('mine.glb#Headframe'))
    light = fx.node(
        'light', {'VoxelLight': STREET_LAMP | {'m_range': 22, 'm_strenght': 3}}, at=(0, 6.8, 1.7), rotation=(65, 0, 0)
    )
    shaft = fx.node('mineEntrance', parts, tower, light, heaps, at=site.at(ahead=8), rotation=(0, site.yaw, 0))
    changes = {'director': {'children': fx.children(shaft)}}
    fx.write('scenes/SmallCity (Simple).scene.json.d/mine.json', '', {'objects': {'scene': {'changes': changes}}})


if __name__ == '__main__':
    settings()
    scene()
    entrance()
