"""The dancing scene: the club, its songs, its dancers, and the door to it in the city."""
import math
import sys
from pathlib import Path

import numpy as np

import fx
from glb import Glb
from loot import goals
from shapes import Shape, blob, box, lathe, turn
from world import sites
from world.meshes import WorldGlb, new_shape
from world.signs import sign

OUTPUT = 'dancing'
TITLE, FIRST_STATUS_TEXT, CHALLENGE_TEXT = 1070, 84000, 84016
SCENE_ID = 'SceneSettings.Dancing'
FLOOR = (300, 20, 300)
ROOM, HEIGHT = 22, 7  # metres
LAMPS = ['LampBlue', 'LampRed', 'LampAmber', 'LampGreen']
# Name, price, speed factor, seconds between symbols, breakdance
SONGS = [
    ('Harbour Lights', 0, 1.3, 0.75, False),
    ('Night Shift', 250, 1.35, 0.75, False),
    ('Green Wave', 600, 1.5, 0.55, False),
    ('Rooftops', 1200, 1.7, 0.45, True),
]
# In the order of RhytmType. No rhythm may have fewer dances than the first: stage dancers draw from its count.
DANCES = {
    'VerySlow': ['dancing.glb#dance_sway', 'dancing.glb#dance_arms_up'],
    'Slow': ['life.glb#dance_groove', 'life.glb#dance_whirl', 'dancing.glb#dance_arms_up'],
    'Mid': ['life.glb#dance_pump', 'dancing.glb#dance_twist', 'life.glb#dance_groove'],
    'Fast': ['dancing.glb#dance_running_man', 'dancing.glb#dance_jumps', 'dancing.glb#dance_twist'],
    'Breakdance': ['dancing.glb#dance_toprock', 'dancing.glb#dance_squat_kicks', 'dancing.glb#dance_running_man'],
}
# What the hero's own components go on setting and reading while he dances
HERO_PARAMETERS = (
    'Forward Turn StrafeX StrafeY OnGround Crouch JumpLeg Kick Climb Glide PullRope PullToRope Gun LoopGunFire IsGunIdle '
    'LieDown SitDown EatSitting Choke MagicShield UseTentaclesLegs'
).split()
SOUNDS = {
    'acceptSoundEffect': 'dancing/sounds/accept',
    'failSoundEffect': 'dancing/sounds/fail',
    'purchaseSoundEffect': 'sounds/coin',
    'winSound': 'dancing/sounds/win',
    'comboUpSound': 'dancing/sounds/combo',
    'starsSound': 'dancing/sounds/star',
    'gameOverSound': 'dancing/sounds/game_over',
    'areYouReadySound': 'dancing/sounds/ready',
}
CROWD = [
    ('b', -2.6, 2.6, 1),
    ('c', 2.6, 2.6, 2),
    ('d', -4.6, 4.2, 2),
    ('f', 4.6, 4.2, 1),
    ('g', -6, 0.5, 0),
    ('h', 6, 0.5, 3),
]
CAMERA_POINTS = [(0, 1.4, -4.4), (-2.4, 0.7, -3.2), (2.6, 2.2, -3.4), (-1.6, 2.8, -3.8), (1.6, 1, -3)]


def on_floor(x, y, z):
    return (FLOOR[0] + x, FLOOR[1] + y, FLOOR[2] + z)


def hall():
    """The dance floor is at the origin; the booth stands towards +z."""
    shape, half = new_shape(), ROOM / 2
    shape.add(box((ROOM, 0.2, ROOM), (0, -0.23, 0), 'ink'))
    shape.add(box((ROOM, 0.2, ROOM), (0, HEIGHT, 0), 'ink'))
    for x in range(-4, 5):
        for z in range(-3, 5):
            look = {'material': LAMPS[(x + 2 * z) // 2 % 4]} if (x + z) % 2 else {}
            shape.add(box((0.94, 0.03, 0.94), (x, -0.03, z), 'white' if look else 'indigo*0.5', **look))
    for yaw in range(0, 360, 90):
        wall = box((ROOM, HEIGHT + 0.1, 0.3), (0, -0.1, half), 'indigo*0.3')  # the floor's top lies a little below zero
        for i in range(-5, 6):
            wall.add(
                box((0.12, 3.2 + math.sin(i * 2.1), 0.1), (i * 2, 0.4, half - 0.2), 'white', material=LAMPS[i % 2])
            )
        shape.add(wall, rotate=turn(y=yaw))
    shape.add(sign('DANCE CLUB', 'violet', 9, 0.9), (-1, 3.2, half - 1.5), turn(y=180))
    shape.add(box((8, 0.5, 3), (0, 0, 7.5), 'plum*0.6'))
    shape.add(box((3, 1, 0.8), (0, 0.5, 6.6), 'ink'))
    shape.add(box((2.6, 0.2, 0.04), (0, 0.9, 6.18), 'white', material='LampBlue'))
    for x in (-3.2, 3.2):
        shape.add(box((1.2, 2.4, 0.9), (x, 0.5, 7), 'ink'))
        for y, radius in ((1.2, 0.45), (2.25, 0.3)):
            shape.add(lathe([(radius, 0), (radius, 0.05), (0.08, 0.02)], 14, 'slate'), (x, y, 6.55), turn(x=-90))
    shape.add(blob((1, 1, 1), (0, 4.6, 2.5), 'steel', rough=0))
    shape.add(box((0.04, 2, 0.04), (0, 5, 2.5), 'steel'))
    return shape


def lights():
    """What the mirror ball, at the origin, throws on the floor below it: cones of light and their spots."""
    shape, sides, down = Shape(crease=60), 12, 5.05
    for i in range(8):
        yaw, reach, radius = i * math.pi / 4, (2.6, 4.6, 3.4, 5.8)[i % 4], 0.42
        color, way = fx.rgba(('violet', 'teal', 'amber', 'coral')[i % 4])[:3], (math.sin(yaw), math.cos(yaw))
        across, first = (way[1], -way[0]), len(shape.points)
        for distance, height, size in ((0.4, -0.4, 0.04), (reach, -down, radius)):
            for side in range(sides):
                a = 2 * math.pi * side / sides
                out, along = size * math.cos(a), distance + size * 1.3 * math.sin(a)
                shape.points.append(
                    np.array([way[0] * along + across[0] * out, height, way[1] * along + across[1] * out])
                )
        shape.points.append(np.array([way[0] * reach, -down, way[1] * reach]))
        for side in range(sides):
            a, b = first + side, first + (side + 1) % sides
            cone, alphas = (a, b, b + sides, a + sides), (0.3, 0.3, 0.04, 0.04)
            colors = tuple((*color, alpha) for alpha in alphas)
            shape.face(cone, colors)
            shape.face(cone[::-1], colors[::-1])
            shape.face((b + sides, a + sides, first + 2 * sides), ((*color, 0.4),) * 3)
    return shape


def write_animator():
    def state(name, clip):
        return {
            'name': name,
            'motion': {'clip': f'Assets/clips/{clip}'},
            'behaviours': [{'type': 'DancingDefaultBehavior'}],
        }

    def integer(name, value=0):
        return {'name': name, 'kind': 'Integer', 'value': value}

    parameters = [integer('CurrentRhytm', -1), integer('CurrentDanceID'), *({'name': name} for name in HERO_PARAMETERS)]
    # The idle state has the name of the one that the hero asks for when he spawns.
    states = [state('Grounded', DANCES['VerySlow'][0])]
    transitions = [{'to': 'Grounded', 'when': ['CurrentRhytm < 0'], 'seconds': 0.4}]
    for rhythm, (name, clips) in enumerate(DANCES.items()):
        parameters.append(integer(f'{name}RhytmAnimCount', len(clips)))
        for i, clip in enumerate(clips):
            states.append(state(f'{name}{i}', clip))
            transitions.append(
                {'to': f'{name}{i}', 'when': [f'CurrentRhytm == {rhythm}', f'CurrentDanceID == {i}'], 'seconds': 0.35}
            )
    machine = {'initial': 'Grounded', 'transitions': transitions, 'states': states}
    controller = {
        'type': 'AnimatorController',
        'parameters': parameters,
        'layers': [{'name': 'Base Layer', 'machine': machine}],
    }
    return fx.write('animators/dancing.json', '', controller)


def song(content, name, price, speed, gap, is_breakdance):
    """A free song has no file name, and is never locked."""
    clip = f'sounds/music/{name}.ogg'
    return {
        'MusicName': name,
        'FileName': f'{name}.ogg' if price else '',
        'Locked': bool(price),
        'Price': price,
        'DifficultyMultiplier': speed,
        'MinDelayBetweenSymbols': gap,
        'RhytmSensibility': 70,
        'Breakdance': is_breakdance,
        'SizeFile': round((content / clip).stat().st_size / 1e6, 1),
        'mainAudioClip': f'Assets/{clip}',
        'hiddenAudioClip': f'Assets/{clip}',
    }


def source(name, clip=None, **fields):
    return fx.node(
        name,
        {'AudioSource': {'m_PlaysByItself': False, **({'m_Clip': f'Assets/{clip}.ogg'} if clip else {}), **fields}},
    )


def screen_part(name):
    return f'Assets/dancing/screens/{name}.blueprint.json'


def director(content, animator):
    symbols = [screen_part(suit) for suit in ('Spades', 'Hearts', 'Diamonds', 'Clubs')]
    game = {
        **{field: f'#{field}/AudioSource' for field in [*SOUNDS, 'mainAudioSource', 'hiddenAudioSource']},
        'playerDancingAnimationController': animator,
        'symbolBlueprints': symbols,
        'dropboxMusicManager': '#songs/DropboxMusicManager',
        'announcerEffects': [{'effectSound': '#announce/AudioSource'}] * 3,
        'genericDanceMusic': 'Assets/sounds/music_loop.ogg',
        'OneStar_SymbolsPercentageCount': 15,  # whoever reaches the end of a song has it
        'TwoStar_SymbolsPercentageCount': 32,  # nine of ten
        'ThreeStar_SymbolsPercentageCount': 75,  # a perfect first song reaches 95
        'OneStar_Money': 80,
        'TwoStar_Money': 130,
        'ThreeStar_Money': 200,
        # With a lead of 2.62 s a symbol is in its ring within 0.1 s of the audible beat, at speed factors 1 to 1.8.
        'mainMusicStartDelay': 2.6,
        'hiddenMusicStartDelay': 0.02,
    }
    colors = {'notDownloaded': 'steel', 'locked': 'concrete', 'finished': 'amber', 'normal': 'white'}
    statuses = [
        'downloadingSongTextID',
        'downloadingSongTextPercentageID',
        'successfullDownloadTextID',
        'failedDownloadTextID',
        'alreadyDownloadSongTextID',
    ]
    songs = {
        'DropboxMusicManager': {
            **{f'{state}SongTextColor': fx.rgba(color) for state, color in colors.items()},
            'songs': [song(content, *row) for row in SONGS],
        },
        'DropboxFileExplorer': {
            **{field: FIRST_STATUS_TEXT + i for i, field in enumerate(statuses)},
            'FileRowBlueprint': screen_part('SongRow'),
            'LoadingRowBlueprint': screen_part('LoadingRow'),
        },
    }
    analyser = {
        'm_Source': '#hiddenAudioSource/AudioSource',
        'm_CameraPivot': '#start',
        'on': {'Beat': '#game/DancingManager.CreateRandomSymbol'},
    }
    volumes = {'MusicPlayer': '#mainAudioSource/AudioSource', 'NotesPlayer': '#hiddenAudioSource/AudioSource'}
    view = {'position': on_floor(-1.7, 1.8, -5), 'rotation': [6, 0, 0], 'components': {'Camera': {'m_FieldOfView': 50}}}
    managers = [
        'GameplayDirector',
        'InputLockerManager',
        'OwnedItemsManager',
        'CollectServices',
        'AchievementsManager',
        'ProgressTrackerManager',
        'DancingUITransitionsManager',
        'HeroSceneProvider',
    ]
    return fx.node(
        'director',
        {
            **{name: {} for name in managers},
            'MiniGamePlayerSpawner': {'spawnOnInit': True},
            'DancingCameraManager': {'cameraPoints': [f'#view{i}' for i in range(len(CAMERA_POINTS))]},
        },
        fx.node('start', {'PlayerAgentSpawnPoint': {}}, at=FLOOR, rotation=(0, 180, 0)),
        fx.node('aim', {'VirtualTarget': {}}, tag='VirtualTarget'),
        fx.node('hints', base='Assets/input/Hints.blueprint.json'),
        fx.node(
            'camera',
            {'AudioVolumeManager': None, 'DancingAudioVolumeManager': volumes},
            base='Assets/frame/GameCamera.blueprint.json',
            changes={'camera': view},
        ),
        fx.node('game', {'DancingManager': game, 'RhythmAnalyser': analyser, 'DancingGamePlayerDecorator': {}}),
        fx.node('songs', songs),
        fx.node(
            'cache',
            {
                'CacheManager': {
                    'types': [{'blueprint': symbol, 'cacheSize': 8, 'isCanvas': True} for symbol in symbols]
                }
            },
        ),
        # Silent until the player's setting arrives
        source('mainAudioSource', 'sounds/music_loop', m_PlaysByItself=True, m_Loops=True, m_Volume=0),
        source('hiddenAudioSource', m_IsMuted=True),
        source('announce', 'dancing/sounds/announce'),
        [source(field, clip) for field, clip in SOUNDS.items()],
        [fx.node(f'view{i}', at=on_floor(*point)) for i, point in enumerate(CAMERA_POINTS)],
    )


def dancer(animator, figure, x, z, rhythm, y=0):
    components = {'Animator': {'m_Controller': animator}, 'BackgroundDancer': {'rhytmType': rhythm}}
    return fx.node(
        'dancer',
        components,
        base=f'Assets/meshes/citizen_{figure}.glb',
        at=on_floor(x, y, z),
        rotation=(0, 180 + 8 * x, 0),
    )


def write_door(scene, **placing):
    teleport = {
        'm_SceneID': SCENE_ID,
        'm_PlaceID': 'DanceClub',
        'titleID': TITLE,
        'icon': 'Assets/map/icons/sprites/Dance.asset',
        'm_EffectBlueprint': 'Assets/templates/effects/teleport_marker.blueprint.json',
        'm_EffectDistance': 40,
    }
    door = fx.node(
        'danceClub',
        {'TeleportToMinigameInteractiveObject': teleport, 'MapIcon': {'m_icon': 'Assets/map/icons/Dance.asset'}},
        **placing,
    )
    changes = {'director': {'children': fx.children(door)}}
    fx.write(f'scenes/{scene}.scene.json.d/dancing.json', '', {'objects': {'scene': {'changes': changes}}})


def main(out):
    glb = WorldGlb()
    glb.node('Hall', shape=hall())
    glb.save(out / 'club.glb')
    beams = Glb()
    beams.node('Lights', shape=lights())
    beams.save(out / 'lights.glb')
    animator = write_animator()
    glow = fx.glow_material(
        'dancing/Lights', 'white', alpha=1, additive=1, brightness=1, rim=0, noise=0, _VertexColor=1
    )
    objects = fx.children(
        fx.node(
            'scene',
            {'MiniGameScene': {}},
            director(out.parent, animator),
            fx.node('gui', base=screen_part('DancingGUI')),
        ),
        fx.node('input', base='Assets/input/Input.blueprint.json'),
        fx.node('sun', base='Assets/city/Sky.blueprint.json', rotation=(62, 20, 0)),
        fx.node(
            'hall',
            {
                'MeshRenderer': {'m_CastsShadows': False},
                'BoxCollider': {'m_Center': [0, -0.5, 0], 'm_Size': [ROOM, 1, ROOM]},
            },
            base='Assets/dancing/club.glb#Hall',
            at=FLOOR,
            layer='Ground',
        ),
        fx.node(
            'lights',
            {
                'MeshRenderer': {'m_Materials': [glow], 'm_CastsShadows': False},
                'RotateObject': {'axis': [0, 1, 0], 'rate': 20},
            },
            base='Assets/dancing/lights.glb#Lights',
            at=on_floor(0, 5.1, 2.5),
        ),
        [dancer(animator, *row) for row in CROWD],
        dancer(animator, 'k', 0, 7.5, 2, 0.5),
        [fx.light(color, 1.5, 10, at=on_floor(x, 3, -1)) for color, x in (('violet', -4), ('teal', 4))],
    )
    address = fx.write('scenes/DancingMiniGameScene.scene.json', '', {'objects': objects})
    record = {
        'id': SCENE_ID,
        'sceneReference': address,
        'sceneName': 'DancingMiniGameScene',
        'sceneType': 'DancingMiniGame',
        'nameID': TITLE,
    }
    fx.write('Settings/SceneSettings.asset.d/dancing.json', '', {'items': [record]})
    challenge = goals.challenge('FinishDancingSongs', TITLE, CHALLENGE_TEXT, 2)
    fx.write('Settings/ChallengeSettings.asset.d/dancing.json', '', {'items': [challenge]})
    fx.write(
        'Settings/AchievementSettings.asset.d/dancing.json',
        '',
        {'Achievements': [goals.achievement('dancing', TITLE, goals.FEW)]},
    )
    club = sites.SITES['dance_club']
    write_door('SmallCity (Simple)', at=club.door, rotation=(0, club.yaw, 0))
    write_door('ProvingGround', at=(250, 20, 335))


if __name__ == '__main__':
    main(Path(sys.argv[1]))
