"""The fight club: the yard with its ring, the fighters, their settings, and the way in from the city."""
import itertools
import random
import sys
from pathlib import Path

import fx
from loot import goals
from shapes import beam, box, lathe, prism, turn
from world import sites
from world.meshes import WorldGlb, new_shape
from world.prison_things import bunting, seaside, washing, window
from world.signs import sign

OUTPUT = 'prison/arena'
SCENE_ID, TITLE, CHALLENGE_TEXT = 'SceneSettings.PrisonFightClub', 83000, 83013
VOICE, HIT_TEXTS, CHARGE_TEXTS = 'Shouts.Prisoner', [70790, 70791, 70792], [70793, 70794, 70795]
DOUBLE_PRIZE_AD = 'Ad.DoubleFightPrize'  # of its own, for it doubles won bets too
# The walk-in ends at x = -9 and x = 2, so the ring lies around the middle of those. Metres.
MIDDLE, LENGTH, WIDTH, GATE, YARD = -3.5, 16, 12, 4.6, (44, 34)
ROPES = 'AreaBorder'  # the layer: they hold back fighters, but not the camera, which looks through them
FENCE = 3.4  # metres: nobody is knocked out over the ropes
SLOTS = (0, 1.4, -1.4)  # z of a side's fighters
SIDES = {'Left': (-1, 'blue'), 'Right': (1, 'red')}
LOOKS = ('gangster_a', 'gangster_b', 'beach_a', 'beach_c')
GUESTS = 'prisoner_a', 'prisoner_b', 'prisoner_b', 'guard'
MODULE_DRIVEN = LOOKS[2:]  # these have AI modules in place of the behaviour tree
OWN_BLOWS = {'gangster_a': 'Hammer', 'gangster_b': 'Haymaker', 'beach_a': 'SlowHook', 'beach_c': 'Bump'}
ENTRANCES = ('life.glb#cheer', 'casts.glb#raise', 'casts.glb#point')
# Of one strength in each list, for bets pay double on either side
TEAMS = {
    'easy': ['Easy Easy'],
    'moderate': ['Moderate Moderate'],
    'hard': ['Hard Hard'],
    'pro': ['Pro Pro', 'Hard Legendary'],
}
# Fee, and the money and experience for a win
PRIZES = {
    'QuickFight_Easy': (50, 330, 900),
    'QuickFight_Moderate': (100, 470, 1200),
    'QuickFight_Hard': (200, 700, 1680),
    'Tournament': (400, 2400, 7200),
}
UNUSED_IN_THE_RING = 'AbilitiesEnabled', 'AimEnabled', 'StickRocketEnabled'  # buttons of the HUD
# None that his looks could deny
NICKNAMES = 'Polite Lefty Sleepy Slick Hungry Rusty Sly Ticklish Lucky Grim Quiet Homesick'.split()
NAMES = 'Abe Boris Cal Dex Eddie Finn Hugo Igor Jonas Kurt Luis Moe Nils Omar Pavel Rex'.split()


def sound(name):
    return f'Assets/prison/sounds/{name}.ogg'


def mesh(name):
    return f'Assets/prison/arena/arena.glb#{name}'


def collider(size, **more):
    return {'BoxCollider': {'m_Center': [0, size[1] / 2, 0], 'm_Size': list(size), **more}}


def trigger(name, size, at, components, **more):
    return fx.node(name, collider(size, m_IsTrigger=True) | components, at=at, layer='IgnoreRaycast', **more)


def speaker(clip=None):
    return {'AudioSource': {'m_PlaysByItself': False, **({'m_Clip': clip} if clip else {})}}


# ---- the yard


def yard():
    """The mesh around the ring's middle, its colliders, and the ring's sides: the shape, the way out and the distance of each."""
    shape, solids, sides = new_shape(), [], {}

    def solid(size, at, color=None, **more):
        if color:
            shape.add(box(size, at, color))
        solids.append(fx.node('solid', collider(size), at=at, **more))

    shape.add(box((YARD[0], 0.2, YARD[1]), (0, -0.22, 0), 'asphalt'))
    shape.add(box((LENGTH, 0.1, WIDTH), (0, -0.1, 0), 'sand'))
    shape.add(lathe([(2.4, 0), (2.4, 0.01)], 32, 'brick'))
    shape.add(lathe([(2.1, 0), (2.1, 0.02)], 32, 'sand'))
    corner = [LENGTH / 2, WIDTH / 2]
    for side_name, (hand, color) in SIDES.items():
        x, z = hand * corner[0], hand * corner[1]
        solid((YARD[0], 7, 0.8), (0, 0, hand * YARD[1] / 2), 'cream*0.9')
        solid((0.8, 7, YARD[1]), (hand * YARD[0] / 2, 0, 0), 'cream*0.85')
        solid((LENGTH, FENCE, 0.3), (0, 0, z), layer=ROPES)
        short, long = new_shape(), new_shape()
        sides[f'Gate{side_name}'] = short, (hand, 0, 0), corner[0]
        sides[f'Ropes{side_name}'] = long, (0, 0, hand), corner[1]
        ropes = [((-corner[0], z), (corner[0], z), long)]
        shape.add(box((7, 0.02, GATE), (x + hand * 3.5, -0.02, 0), f'{color}*0.8'))
        short.add(box((0.3, 0.4, GATE + 0.4), (x, 3, 0), color))
        shape.add(box((0.2, 3.4, GATE), (hand * (YARD[0] / 2 - 0.4), 0, 0), 'ink'))
        for side in -1, 1:
            ropes.append(((x, side * GATE / 2), (x, side * corner[1]), short))
            solid((0.3, FENCE, corner[1] - GATE / 2), (x, 0, side * (corner[1] + GATE / 2) / 2), layer=ROPES)
            short.add(box((0.3, 3, 0.3), (x, 0, side * GATE / 2), color))
            shape.add(box((0.35, 1.5, 0.35), (x, 0, side * corner[1]), color))
            tower = [(2, 0), (2, 9), (3, 10, 'navy'), (3, 12, 'slate'), (0, 14)]
            shape.add(lathe(tower, 8, 'concrete*0.8', (hand * YARD[0] / 2, 0, side * YARD[1] / 2), crease=0))
        for (a, b, part), y in itertools.product(ropes, (0.45, 0.85, 1.25)):
            part.add(beam((a[0], y, a[1]), (b[0], y, b[1]), 0.03, 5, 'chalk'))
    for step in range(3):
        solid((20, 0.6 * (step + 1), 1.6), (0, 0, 9 + 1.6 * step), ('wood', 'wood*1.25', 'wood')[step])
    decorate(shape)
    shape.add(sign('THE RING', 'red', 10, 1.1, 'amber'), (0, 3.65, YARD[1] / 2 - 0.7), turn(y=180))
    floor = fx.node('floor', collider((YARD[0], 2, YARD[1])), at=(0, -2, 0), layer='Ground')
    return shape, [floor, *solids], sides


def decorate(shape):
    """Cells with a view of the ring, the corners' colours, washing, flags and a wall that somebody has painted."""
    dice, (width, depth) = random.Random(9), (YARD[0] / 2, YARD[1] / 2)
    for yaw, away, length in (0, depth, YARD[0]), (180, depth, YARD[0]), (90, width, YARD[1]), (270, width, YARD[1]):
        wall = new_shape().add(box((length, 1.3, 0.06), (0, 0, 0), 'teal*0.85'))
        wall.add(box((length, 0.18, 0.08), (0, 1.3, 0), 'amber')).add(
            box((length, 0.5, 0.9), (0, 7, -0.4), 'coral*0.85')
        )
        for right in range(-18, 19, 4) if length == YARD[0] else (-12, -8, 8, 12):
            for y in 2.4, 4.9:
                if yaw % 180 or abs(right) > 7 or (not yaw and y < 3):  # the ring's name and the picture hang there
                    wall.add(window(dice), (right, y, 0))
        # 0.43 metres inside the wall's middle, looking inwards
        shape.add(wall, turn(y=yaw) @ (0, 0, away - 0.43), turn(y=yaw + 180))
    shape.add(seaside(13, 3.6), (0, 2.2, 0.55 - depth))
    for hand, color in SIDES.values():  # a banner over each gate
        banner = box((3.2, 3, 0.06), color=color).add(box((3.5, 0.14, 0.12), (0, 2.95, 0), 'wood'))
        banner.add(prism([(-1.6, 0), (0, -0.8), (1.6, 0)], 0.06, color)).add(box((0.9, 0.8, 0.1), (0, 1.2, 0), 'cream'))
        for finger in range(4):
            banner.add(box((0.2, 0.3, 0.14), (0.33 - 0.22 * finger, 1.85, 0), 'cream'))
        shape.add(banner, (hand * (width - 0.6), 3.7, 0), turn(y=-90 * hand))
        shape.add(washing(dice, 9, 0, posts=False), (hand * 13, 4.5, depth - 1.1))
        for end in -1, 1:
            shape.add(bunting((hand * width * 0.94, 9, end * depth * 0.94), (0, 7.4, end * 3), 1.6))
    shape.add(bunting((0, 7.4, -3), (0, 7.4, 3), 0.3))


def ring_side(outwards, distance=0):
    """Translucent while the camera looks in over it."""
    material = 'Assets/effects/occluder.material'
    return {'RingSide': {'m_Outwards': list(outwards), 'm_Distance': distance, 'm_Material': material}}


def gate():
    shape = new_shape()
    for bar in range(-7, 8):
        shape.add(box((0.04, 1.2, 0.04), (0, 0, bar * 0.3), 'slate'))
    for y in 0.1, 1.15:
        shape.add(box((0.08, 0.1, GATE - 0.3), (0, y, 0), 'slate'))
    return shape


def crowd():
    machine = {
        'states': [
            {
                'name': 'Cheer',
                'motion': {'clip': 'Assets/clips/life.glb#cheer'},
                'transitions': [{'to': 'Cheer', 'exitTime': 0.9, 'canRepeat': True}],
            }
        ]
    }
    controller = {'type': 'AnimatorController', 'layers': [{'name': 'Base Layer', 'machine': machine}]}
    animator = {'Animator': {'m_Controller': fx.write('prison/arena/spectator.json', '', controller)}}
    dice, people = random.Random(5), []
    for step, seat in itertools.product(range(3), range(8)):
        body = {
            'Body': {'components': {'SkinnedRenderer': {'m_Mesh': f'Assets/meshes/{dice.choice(GUESTS)}_far.glb#Body'}}}
        }
        at = (MIDDLE + 2.3 * (seat - 3.5) + dice.uniform(-0.8, 0.8), 0.6 * (step + 1), 9 + 1.6 * step)
        people.append(
            fx.node('spectator', animator, base='Assets/meshes/hero.glb', changes=body, at=at, rotation=(0, 180, 0))
        )
    noise = {
        'AudioClips': [sound(f'crowd_{i}') for i in (1, 2, 3)],
        'SourceA': '#crowdA/AudioSource',
        'SourceB': '#crowdB/AudioSource',
    }
    sources = [fx.node(f'crowd{letter}', speaker()) for letter in 'AB']
    return [
        fx.node('crowd', {'RandomizeCheerAnimations': {}}, people),
        fx.node('noise', {'RandomAudioBlender': noise}, sources),
    ]


def music():
    """The club stops the city's. Silent until the player's setting arrives."""
    loop = {'m_Clip': 'Assets/sounds/music/Knuckle Business.ogg', 'm_Loops': True, 'm_SpatialBlend': 0, 'm_Volume': 0}
    return fx.node('music', {'AudioSource': loop, 'MusicVolumeAudioSource': {}})


def announcer():
    lists = {
        'fightCountingClips': 'ready fight',
        'successClips': 'success_1 success_2',
        'failClips': 'fail_1 fail_2',
        'endFightSuccessClips': 'won',
        'endFightFailClips': 'lost',
        'playerEnteringClips': 'player_1 player_2',
        'enemyEnteringClips': 'enemy_1 enemy_2',
        'npcEnteringClips': 'player_1 player_2 enemy_1 enemy_2',
    }
    return fx.node(
        'announcer',
        speaker() | {'Announcer': {key: [sound(name) for name in names.split()] for key, names in lists.items()}},
    )


# ---- fighters


def fighter(look):
    blows = 'SlowOneTwo', OWN_BLOWS[look], 'SlowJab', 'SlowShove'
    components = {
        'PrisonFighterAgent': {},
        'EnemyWeaponsComponent': None,
        'PrisonFightEnemyWeaponsComponent': {},
        'DestroySceneling': None,
        'BehaviourTreeOwner': {'m_Tree': 'Assets/ai/trees/PrisonFighter.tree.json'},
        'FighterParticles': {'Particles': '#team/Particles'},
        'AdvancedFightController': {'movementTids': [move for blow in blows for move in ('Jab', blow)]},
    }
    changes = {
        'Body': {'components': {'SkinnedRenderer': {'m_Mesh': f'Assets/meshes/{look}.glb#Body'}}},
        'reach': {'components': {'AttackZone': {'targetTags': ['Player', 'Enemy']}}},
        'shouts': {'components': {'AIShouts': {'UsedId': VOICE}}},
    }
    team = fx.particles(  # one steady disc in the colour of his corner
        'team',
        rate=12,
        Source='Point',
        Speed=0,
        Size=0.24,
        Lifetime=0.25,
        Look=fx.look('Disc', False, 1.1),
        at=(0, 2, 0),
        active=False,
    )
    modules = None
    if look in MODULE_DRIVEN:
        components |= {'BehaviourTreeOwner': None, 'CharacterControl': {}, 'NavAgent': {'m_AngularSpeed': 360}}
        modules = fx.node(
            'ai', {'NavmeshWalker': {}, 'BlockRotationManager': {}, 'FighterFightAIModule': {'m_IsEnabled': False}}
        )
    root = fx.effect(
        team, modules, components=components, base='Assets/templates/person.blueprint.json', changes=changes
    )
    return fx.save(f'prison/arena/fighter_{look}', '', root)


def write_entrances():
    """Entrance n is played once from the grounded state when FightClubEntranceID is n."""
    leave = [{'to': 'Grounded', 'when': ['FightClubEntranceID < 1']}, {'to': 'Grounded', 'exitTime': 0.95}]
    numbered = list(enumerate(ENTRANCES, 1))
    states = [
        {
            'name': f'FightClubEntrance{n}',
            'motion': {'clip': f'Assets/clips/{clip}'},
            'transitions': leave,
            'behaviours': [{'type': 'FightEntranceBehavior'}],
        }
        for n, clip in numbered
    ]
    enter = [{'to': f'FightClubEntrance{n}', 'when': [f'FightClubEntranceID == {n}']} for n, _ in numbered]
    fragment = {
        'parameters': [{'name': 'FightClubEntranceCount', 'value': len(ENTRANCES) + 1}],
        'layers': [
            {'name': 'Base Layer', 'machine': {'states': [{'name': 'Grounded', 'transitions': enter}, *states]}}
        ],
    }
    fx.write('animators/human.json.d/prison.json', '', fragment)


# ---- the scene


def side_of_ring(side, hand):
    """Its objects, and the manager's fields for them."""
    facing, gate_x = (0, -90 * hand, 0), MIDDLE + hand * LENGTH / 2
    layers = []
    for slot, z in enumerate(SLOTS):
        layers.append(fx.node(f'start{side}{slot}', at=(gate_x + hand * 5.5, 0, z), rotation=facing))
        layers.append(
            trigger(
                f'stand{side}{slot}',
                (0.2, 1, 0.2),
                (MIDDLE + hand * 4.6, 0, z),
                {'EntranceTargetPoint': {}},
                rotation=facing,
            )
        )
    shots = {
        'walk': [(gate_x + hand * 2, 1.5, -3.6), (gate_x + hand * 0.6, 1.7, -3.2)],
        'ring': [(MIDDLE + hand * 0.6, 1.5, -2), (MIDDLE + hand * 0.8, 1.4, 1.5)],
    }
    for shot, (start, end) in shots.items():
        name = f'{shot}{side}'
        camera = {
            'PlayOnEnable': False,
            'Duration': 12,
            'dynamicZooming': True,
            'minFov': 40,
            'pointA': f'#{name}A',
            'pointB': f'#{name}B',
            'animationCurve': [[0, 0], [1, 1]],
        }
        layers.append(
            fx.node(name, {'CameraSimpleLerp': camera}, fx.node(f'{name}A', at=start), fx.node(f'{name}B', at=end))
        )
    switch = {'TargetInitiatorTags': ['Player', 'Enemy'], 'NextCamera': f'#ring{side}/CameraSimpleLerp'}
    layers.append(
        trigger(f'switch{side}', (0.2, 2, GATE), (gate_x, 0, 0), {'CameraSwitchTrigger': switch}, active=False)
    )
    sounds = {'openSound': sound('gate_opens'), 'closeSound': sound('gate_closes')}
    door = (
        {'SlidingDoor': {**sounds, 'm_Travel': [0, -FENCE, 0], 'm_Seconds': 0.8}} | ring_side((hand, 0, 0)) | speaker()
    )
    # Fighters walk in through it, so it is no obstacle to their ways
    fence = fx.node(f'fence{side}', collider((0.3, FENCE, GATE)) | {'NavGround': {'m_IsLeftOut': True}}, layer=ROPES)
    layers.append(fx.node(f'gate{side}', door, fence, base=mesh('Gate'), at=(gate_x, 0, 0)))
    slots = range(len(SLOTS))
    return layers, {
        f'{side}SideInitPositions': [f'#start{side}{slot}' for slot in slots],
        f'{side}SideTargetPositons': [f'#stand{side}{slot}/EntranceTargetPoint' for slot in slots],
        f'{side}SideEntranceCameras': [f'#{shot}{side}/CameraSimpleLerp' for shot in shots],
        f'{side}Door': f'#gate{side}/SlidingDoor',
    }


def menu_camera():
    points = [fx.node('vantage', at=(MIDDLE, 2.6, -5.2))] + [
        fx.node(f'vantage{side}', at=(MIDDLE + hand * 2, 2.4, -5.2)) for side, (hand, _) in SIDES.items()
    ]
    camera = {
        'PlayOnEnable': False,
        'Loop': True,
        'fightersCentroid': '#centroid',
        'centerPoint': '#vantage',
        'cornerPoints': [f'#vantage{side}' for side in SIDES],
    }
    return [
        fx.node('menuCamera', {'PrisonMainMenuCamera': camera}, points),
        fx.node('middle', at=(MIDDLE, 1, 0)),
        fx.node('centroid', {'CentroidBetweenFighters': {'pivot': '#middle'}}, at=(MIDDLE, 1, 0)),
    ]


def bounds():
    """Whoever leaves the ring during a fight is put back."""
    back, far = {'TeleportTrigger': {'TeleportPosition': '#comeBack'}}, 30
    layers = [fx.node('comeBack', at=(MIDDLE, 0.05, 0)), trigger('above', (60, far, 60), (MIDDLE, 14, 0), back)]
    for hand in -1, 1:
        layers.append(trigger('beyond', (far, 14, 60), (MIDDLE + hand * (LENGTH + far + 3) / 2, 0, 0), back))
        layers.append(trigger('beyond', (60, 14, far), (MIDDLE, 0, hand * (WIDTH + far + 3) / 2), back))
    return fx.node('bounds', None, layers, active=False)


def write_scene(solids, fighters):
    manager = {
        'CameraSwitchTriggers': [f'#switch{side}/CameraSwitchTrigger' for side in SIDES],
        'MenuFighterA': '#sparringLeft/PrisonFighterAgent',
        'MenuFighterB': '#sparringRight/PrisonFighterAgent',
        'MenuCameraAnimation': '#menuCamera/PrisonMainMenuCamera',
        'Centroid': '#centroid/CentroidBetweenFighters',
        'NoMoneySound': '#refused/AudioSource',
        'PurchaseSound': '#paid/AudioSource',
        'FightersSettingsID': 'Prison.Fighter',
        'TeleportTriggers': '#bounds',
        'm_DoubleRewardAdInGameID': DOUBLE_PRIZE_AD,
    }
    layers = [
        fx.node('refused', speaker(sound('fail_1'))),
        fx.node('paid', speaker('Assets/sounds/coin.ogg')),
        announcer(),
        music(),
        bounds(),
        *menu_camera(),
        *crowd(),
    ]
    for (side, (hand, _)), template in zip(SIDES.items(), fighters):
        objects, fields = side_of_ring(side, hand)
        manager |= fields
        layers += [
            *objects,
            fx.node(
                f'sparring{side}',
                base=template,
                at=(MIDDLE + hand * 2, 0, 0),
                rotation=(0, -90 * hand, 0),
                active=False,
            ),
        ]
    layers.append(fx.node('arrival', {'PlayerAgentSpawnPoint': {'m_Type': 'Main'}}, at=(MIDDLE - 14, 0, 0)))
    managers = {'PrisonFightManager': manager, 'PrisonFightAdSkipManager': {}, 'PrisonFightUITransitionsManager': {}}
    # The club has no pause screen: the pause action asks whether to leave the fight.
    leave = {'OverridePauseButtonAction': [{'call': '#/PrisonFightManager.ShowPauseFightMenu'}]}
    managers['MinigameGameViewSettings'] = dict.fromkeys(UNUSED_IN_THE_RING, False) | {'on': leave}
    club = fx.save('prison/arena/Club', '', fx.effect(*layers, components=managers))

    city_only = (
        'CityGameplayDirector CityPlayerSpawner PlayerRespawner CrimeManager CrimePolicePursuitManager HumanSpawner '
        'VehicleSpawner AIPursuitPoliceSpawner AITankSpawner AIMechSpawner ShipSpawner BossManager FarmingAnimalsSpawner '
        'QuestManager TutorialManager StartUpCheckerService'
    )
    director = dict.fromkeys(city_only.split()) | {
        'GameplayDirector': {},
        'MiniGamePlayerSpawner': {'spawnOnInit': True},
    }
    scene = {
        'base': 'Assets/frame/GameScene.blueprint.json',
        'components': {'CityGameScene': None, 'MiniGameScene': {}},
        'changes': {'abyss': None, 'director': {'components': director, 'children': {'club': {'base': club}}}},
        'children': {'gui': {'base': 'Assets/prison/screens/GUI.blueprint.json'}},
    }
    ways = {'m_Center': [MIDDLE, 1, 0], 'm_Size': [YARD[0], 6, WIDTH + 1], 'm_Layers': ['Default', 'Ground', ROPES]}
    objects = {
        'input': {'base': 'Assets/input/Input.blueprint.json'},
        'scene': scene,
        'sun': {'base': 'Assets/city/Sky.blueprint.json', 'rotation': [50, 25, 0]},
        'yard': fx.effect(solids, base=mesh('Yard'), at=(MIDDLE, 0, 0)),
        'ways': {'components': {'NavSurface': ways}},
    }
    return fx.write('scenes/PrisonFightClubMiniGame.scene.json', '', {'objects': objects})


def write_settings(scene, fighters):
    fights = {
        f'{grade}DifficultyFights': [
            {'id': f'Fight.{grade.title()}{i}', 'fightedEnemies': team.split()} for i, team in enumerate(teams, 1)
        ]
        for grade, teams in TEAMS.items()
    }
    prizes = {
        f'{fight}{field}': amount
        for fight, amounts in PRIZES.items()
        for field, amount in zip(('EnterFee', 'WinMoney', 'WinExp'), amounts)
    }
    fx.write(
        'Settings/PrisonFightSettings.asset',
        'Fees, prizes and the teams of each difficulty.',
        {'type': 'PrisonFightSettings', 'enemiesBlueprintRefs': fighters, **prizes, **fights},
    )
    shouts = {'id': VOICE, 'actorType': 'Male', 'gotAttackedTexts': HIT_TEXTS, 'chargeTexts': CHARGE_TEXTS}
    for field, noise in ('gotAttacked', 'protest'), ('gotAttackedGunshots', 'alarm'), ('charge', 'charge'):
        shouts[f'{field}SoundsReferences'] = [f'Assets/sounds/talk/man_{noise}_{i}.ogg' for i in (1, 2)]
    fx.write('Settings/AIShoutsSettings.asset.d/prison.json', '', {'items': [shouts]})
    advert = {'id': DOUBLE_PRIZE_AD, 'm_Data': {'m_AdsRestrictionType': 'DayLimitRestrictions', 'm_DailyLimitCount': 2}}
    fx.write('Settings/AdsInGameSettings.asset.d/prison.json', '', {'m_RewardedAds': [advert]})
    enemy = {'id': 'Prison.Fighter', 'blueprint': fighters[0], 'sex': 'Male', 'type': 'Civil', 'temperament': 'Brave'}
    fx.write('Settings/EnemySettings.asset.d/prison.json', '', {'items': [enemy]})
    record = {
        'id': SCENE_ID,
        'sceneReference': scene,
        'sceneName': 'PrisonFightClubMiniGame',
        'sceneType': 'PrisonFightClub',
        'nameID': TITLE,
        'sceneAdSettings': {'m_IsAllowedInterestitialAd': True},
    }
    fx.write('Settings/SceneSettings.asset.d/prison.json', '', {'items': [record]})
    challenge = goals.challenge('FinishFightingPitFights', TITLE, CHALLENGE_TEXT, 2)
    fx.write('Settings/ChallengeSettings.asset.d/prison.json', '', {'items': [challenge]})
    names = ''.join(f'{nickname} {name}\n' for nickname, name in itertools.product(NICKNAMES, NAMES))
    Path(fx.CONTENT, 'Resources/Texts/RandomNames.txt').write_text(names)


def write_door():
    site = sites.SITES['prison']
    teleport = {
        'm_SceneID': SCENE_ID,
        'titleID': TITLE,
        'icon': 'Assets/map/icons/sprites/Prison.asset',
        'm_EffectBlueprint': 'Assets/templates/effects/teleport_marker.blueprint.json',
        'm_EffectDistance': 60,
    }
    components = {
        'TeleportToMinigameInteractiveObject': teleport,
        'MapIcon': {'m_icon': 'Assets/map/icons/Prison.asset'},
    }
    door = fx.children(fx.node('fightClubDoor', components, at=site.door, rotation=(0, site.yaw, 0)))
    fx.write(
        'scenes/SmallCity (Simple).scene.json.d/prison.json',
        '',
        {'objects': {'scene': {'changes': {'director': {'children': door}}}}},
    )


def main(out):
    shape, solids, sides = yard()
    glb = WorldGlb()
    glb.node('Yard', shape=shape)
    glb.node('Gate', shape=gate())
    for name, (side, outwards, distance) in sides.items():
        glb.node(name, shape=side)
        solids.append(fx.node(name, ring_side(outwards, distance), base=mesh(name)))
    glb.save(out / 'arena.glb')
    fighters = [fighter(look) for look in LOOKS]
    write_entrances()
    write_settings(write_scene(solids, fighters), fighters)
    write_door()


if __name__ == '__main__':
    main(Path(sys.argv[1]))
