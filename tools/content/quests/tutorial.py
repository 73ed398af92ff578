"""The first-run tutorial and the quest after the first level-up: their steps, and what the tutorial view shows."""
from gui import lesson_targets
from quests.quest_kit import *
from world.sites import EAST, NORTH, SITES, SOUTH, WEST

START, LANDING = pavement(332.6, 232.5), pavement(324.5, 227.5)
AT_SQUARE = SITES['quest_giver_town']
GIANT_NAME, WATCH = 70207, 70448  # texts
ROOF = (327.6, GROUND + 15.4, 251.6)  # where he comes up, clear of the stair box and of the edge
PERCH = (331.5, GROUND + 18.85, 255.9)  # of the thief, on the stair box of that roof
# Beside the mouth of the bridge: clear of the lanes, and free from the beach
CAR, CAR_YAW = pavement(308.2, 234.7), 252
TOP, TOP_LEFT, BOTTOM_LEFT, BOTTOM_RIGHT = (0.5, 1), (0, 1), (0, 0), (1, 0)
FLYING = ['Fly', 'FlyButton']  # the hero takes off on either action
LEFT, CENTRED = 0x1001, 0x1002  # text alignment


ROBBED_AT, ROBBED_YAW = pavement(336, 233.5), 250
FIRST_GOAL = pavement(327.6, 246.5)
# She stands before the house to whose roof the thief flies, in no hurry: the game stands still while she speaks. It rises from
# her hands, past the camera and around her.
THEFT = {
    **thief(
        'theft',
        (335.5, GROUND + 1.3, 232.9),
        (334.7, GROUND + 1.8, 233),
        (335, GROUND + 2.2, 234.6),
        (337.2, GROUND + 2.5, 234.4),
        (336.6, GROUND + 2.9, 236.5),
        (334.5, GROUND + 3.6, 239.5),
        (337.5, GROUND + 5.4, 243),
        (334, GROUND + 9, 246),
        PERCH,
        speed=2.6,
    ),
    **picture((335.9, GROUND + 1.25, 230.3), (335.5, GROUND + 1.45, 233.3)),
}


def intro():
    path = numbered('point', [spot(at, SplinePoint={}) for at in ((330, 75, 130), (332, 42, 190), (332.6, 23.5, 226))])
    follower = {'m_Spline': '#flight/Spline', 'm_Speed': 16, 'm_Orients': False}
    warm = {'saturation': 1.13, 'contrast': 1.06, 'tint': [1.05, 1, 0.93]}
    look = {
        'ColorGrading': {'m_First': warm},
        'MobilePostProcessing': {'BloomAmount': 0.45, 'm_IsEnabled': False},
        'IntroCameraImageEffects': {},
    }
    camera = {
        **spot((330, 75, 130), Camera={'m_Far': 1500}, SplineFollower=follower, **look),
        'tag': 'MainCamera',
        'rotation': [16, 0, 0],
    }
    # The black screen hides the first moments, in which the city is still being filled.
    black = spot(base='gui/quests/IntroBlack')
    tune = {
        'introClip': 'Assets/sounds/music/First Light.ogg',
        'Black_Canvas': '#introBlack',
        'uiText': '#introBlack#dots/Text',
    }
    return step(
        'IntroCamera',
        children={'flight': spot(children=path, Spline={}), 'introCamera': camera, 'introBlack': black},
        more={'IntroMusicTrigger': tune, 'introLodBiasOverride': {}},
        m_SplineController='#introCamera/SplineFollower',
        m_TutorialCamera='#introCamera/Camera',
    )


# What the flight shows before the traffic has come: place, heading, model
FIRST_CARS = (
    ((302, 25, 165), NORTH, 'Taxi'),
    ((316, 20, 238), EAST, 'Coupe'),
    ((342, 20, 242), WEST, 'Hatchback'),
    ((378, 20, 242), WEST, 'Van'),
    ((358, 20, 285), SOUTH, 'Car'),
)


def first_traffic():
    lanes = numbered('lane', [spot(at, yaw) for at, yaw, _ in FIRST_CARS])
    cars = [
        {'VehicleToSpawnID': f'Vehicle.{car}', 'Spawnpoint': lane, 'AI': True}
        for (_, _, car), lane in zip(FIRST_CARS, refs(lanes))
    ]
    return {**lanes, 'cars': spot(SpawnVehicleObjectiveDecorator={'_vehiclesData': cars})}


def on_screen(name, text=0, other='', **more):
    """Waits for a screen, or for the other one. An alternative that is left out would be no screen at all, which the rewards report on
    closing."""
    screens = {'targetView': name, 'alternativeTargetView': other or name}
    return step('MessageIDCheck', text, messageID='gui.viewChanged', **screens, **more)


def first_steps():
    # The first screen has few buttons. The others come when the quest ends, before the fight.
    later = ['Rope', 'PrimaryAbility', 'SecondaryAbility', 'TertiaryAbility']
    locked = [*FLYING, 'Vehicle', *LEAVING, *later]
    move = teaches('tutorial.move', LockInputActions=locked)  # also when he tries again
    climb = teaches('tutorial.climb', UnlockInputActions=FLYING)
    return [
        step('PlayerActionLocker', m_IsLock=True, m_IsForAll=True),
        step('LockableObjectsLocker', m_IsLock=True, m_IsForAll=True, m_LockType='LockShowMessage'),
        step('InputLocker', m_IsLock=True),
        # The intro's black screen hides how the streets fill.
        step('SpawnerLocker', children=first_traffic()),
        intro(),
        step('InputLocker'),
        # Before the talk, as the screen after it names the keys
        step('InputLocker', m_IsLock=True, m_IsForAllInputActions=False, m_InputActions=locked),
        TALK_HERE,
        step('Checkpoint', 0, START, NORTH),
        go_to(FIRST_GOAL, AFTER_GULL, children=thief('perching', PERCH), tutorialSettings=move),
        go_to(ROOF, CLIMB, 2, children=thief('waiting', PERCH), tutorialSettings=climb, more=until_used('Fly')),
        step(
            'GoTo',
            GLIDE,
            LANDING,
            children={
                **thief(
                    'fleeing',
                    PERCH,
                    (332, GROUND + 18.6, 246),
                    (331, GROUND + 19, 236),
                    (323, GROUND + 10, 224),
                    (314, GROUND + 5, 219),
                    (322, GROUND + 7, 212),
                    (338, GROUND + 14, 226),
                    speed=7,
                    closed=True,
                ),
                'ahead': spot(WITNESS, WITNESS_YAW, GiversPlace={}),  # while he looks at the roof
            },
            ring=True,
            marks=0,
            minDistance=6,
            tutorialSettings=teaches('tutorial.glide'),
            more=until_used('Fly'),
        ),
        # Behind her lies what the thief has dropped
        go_to(
            BESIDE_MARLA,
            TO_MARLA,
            2.5,  # before she is near enough to be asked
            children={
                'spoils': gulls('hungry', GIANT),
                'dropped': SNACK,
                'word': spot(GiverRemarkObjectiveDecorator={'m_Giver': 'Coach', 'm_TextID': 70340}),
            },
        ),
    ]


def small(thing, at, yaw, size, **components):
    return {**spot(at, yaw, **components), 'base': f'Assets/{thing}', 'scale': [size] * 3}


GIANT = beach(320.2, 209)  # away from passers-by


def by_giant(x, z, up=None):
    """So many metres east and north of him: on the sand, or `up` above his feet."""
    at = beach(GIANT[0] + x, GIANT[2] + z)
    return at if up is None else (at[0], GIANT[1] + up, at[2])


DROPPED_AT = by_giant(1.1, -0.4)
SNACK = small('quests/props/props.glb#Lunch', DROPPED_AT, 30, 1)


def beside(place, yaw):
    return sites.Site('', place, (0, 0), yaw).at(0, 1.3)


# She stands where a glide from the roof ends, and the giant behind her by the sea: whoever comes to her has him before his eyes. During
# the fight she stands aside, and then she goes ahead.
TALKING = 5  # metres from the place before her: whoever has accepted stands within, on whichever side of her
WITNESS, WITNESS_YAW = by_giant(0, 5.6), NORTH
BESIDE_MARLA = beside(WITNESS, WITNESS_YAW)
ASIDE = beach(325.6, 213.7)
LENDER, LENDER_YAW = pavement(313, 229.6), 190  # her car stands behind her
SCENE_OF_THEFT = {
    'gulls': gulls('gull', GIANT),  # his place moves with the giant
    'egg': small('quests/props/props.glb#Egg', DROPPED_AT, 30, 2.5),  # all that he has left of it
    'witness': spot(WITNESS, WITNESS_YAW, GiversPlace={}),
    'aid': first_aid(by_giant(-4, 3)),  # who steps back from the giant finds it
}
# How the theft ends: the thief has been robbed, too
ROBBERY = ending(
    by_giant(3.3, 1.6, 1.5),
    by_giant(0.2, -0.1, 0.1),
    finder=figure('gangster_a', GIANT, EAST, 'life.glb#sit_ground'),
    found=SNACK,
    **thief('robbedThief', by_giant(1.2, 1), bird='Gull'),
)
# The giant stands far behind her, and feeds the gulls with what he has
NEAR_WITNESS = sites.Site('', WITNESS, (0, 0), WITNESS_YAW).at
ACCUSATION = {
    **picture(NEAR_WITNESS(-0.75, 2.25, 1.55), NEAR_WITNESS(-0.45, -2.45, 0.5)),
    'accused': figure('gangster_a', GIANT, EAST, 'street.glb#scatter'),
}


# It is true, but for the size
CONFESSION_VIEW = by_giant(2.4, 1.2, 1.3), by_giant(-0.4, -0.3, 0.35)
CRABS_WAY = by_giant(-3, -4), by_giant(-4.6, -0.8), by_giant(-6.2, -1.6), by_giant(-4.8, -4.8)  # to and fro behind him


def culprits(name):
    """The giant, and who has the lunch."""
    shadow = contact_shadow('figure', m_Size=(9, 7))
    clips = {'m_Clips': ['Assets/bosses/meshes/crab.glb#walk'], 'm_IsUnscaled': True}
    x, y, z = CRABS_WAY[0]
    sideways = {
        f'{name}Sideways': small('bosses/meshes/crab.glb', (x, y, z), 90, 0.24, ClipPlayer=clips, **shadow),
        f'{name}Loot': small('quests/props/props.glb#Lunch', (x, y + 0.75, z), 90, 1.5),
    }
    way, follows = follow(f'{name}Crab', CRABS_WAY, 0.8, closed=True)
    return {
        f'{name}Giant': figure('gangster_a', GIANT, EAST, 'life.glb#sit_ground'),
        **way,
        f'{name}Crab': spot(CRABS_WAY[0], children=sideways, **follows),
    }


def first_fight():
    return [
        go_to(BESIDE_MARLA, TO_MARLA, TALKING),
        TALK_HERE,
        step('Crime'),
        step('EquipWeapon', weaponSettingsId='Weapon.Unarmed', autoEquip=True),
        step(
            'KillTarget',
            DEFEAT_TARGET,
            GIANT,
            EAST,
            {
                'word': spot(GiverRemarkObjectiveDecorator={'m_Giver': 'Coach', 'm_TextID': 70355}),
                'aside': spot(ASIDE, WEST, GiversPlace={}),
            },
            marks=1,
            enemyID='Gangster.Giant',
            isAgressive=True,
            agressionRagne=6,
            tutorialSettings=teaches('tutorial.fight'),
        ),
        step('WaitForSeconds', timeLimit=0.8, hideTimeLimit=True),  # the last blow's flash would stand in the picture
        step('Crime'),  # a passer-by may have caught a blow
        dialogue(
            70341,
            'man_line_1',
            children={
                **picture(*CONFESSION_VIEW, 'confession'),
                **culprits('told'),
                'ahead': spot(LENDER, LENDER_YAW, GiversPlace={}),
            },
            dialogHeaderTextID=GIANT_NAME,
        ),
    ]


def beside_bridge():
    """Whoever misses its mouth on either side would end in the sea."""
    sides = ('Right', 308.8, 4.1), ('Left', 291.2, -4.1)
    return {
        f'tyres{side}{i}': spot(pavement(x + apart * i, 228.4), NORTH, base=f'quests/props/Tyres{side}')
        for side, x, apart in sides
        for i in range(7)
    }


def first_drive():
    # It waits until he stands beside the car.
    map_tip = teaches('tutorial.map', TutorialShowType='Delayed', ShowDelay=1.5)
    bridge = (300, ROAD + 6, 151)
    lighthouse = (300, 73), (291.5, 60), (300, 47.5), (309.5, 58), (300, 73)
    # First round the corner, and in the end there is room to stop before the junction
    legs = ((298.5, 231), bridge), lighthouse, (bridge, (301.7, ROAD + 1, 205))
    starts = CAR, bridge, lighthouse[-1]
    star = (312, GROUND + 15, 304)
    square = {'square': spot(AT_SQUARE.centre, AT_SQUARE.yaw, GiversPlace={})}  # she has taken the bus
    return [
        go_to(beside(LENDER, LENDER_YAW), TO_MARLA, TALKING),
        TALK_HERE,
        take_vehicle('Hatchback', CAR, CAR_YAW, children=square, tutorialSettings=teaches('tutorial.enter')),
        checkpoint_in_car(CAR, CAR_YAW),
        *(
            one
            for n, (start, leg) in enumerate(zip(starts, legs))
            for one in (
                step('Crime'),  # whoever learns to drive hits somebody
                step(
                    'DriveTo',
                    FOLLOW_ROUTE,
                    children={**waypoints(f'leg{n}point', start, *leg), **({} if n else beside_bridge())},
                    ring='wide',
                    marks=0,
                    timeLimit=90,  # whoever sinks his car is back at its place then
                    isRestartToCheckpointOnTimesUp=True,
                    reachDistance=8,
                    **({} if n else {'tutorialSettings': teaches('tutorial.drive')}),
                ),
            )
        ),
        step('Crime'),
        step('LeaveCurrentVehicle', GET_OUT, tutorialSettings=teaches('tutorial.leave')),
        step('Checkpoint', 0, CAR, CAR_YAW),  # whoever can drive goes on from here
        on_screen('Map', OPEN_MAP, tutorialSettings=map_tip),
        # A lesson belongs to the screen on which it begins.
        on_screen('Game', CATCH_STAR, 'Flying', at=star, marks='here'),
        go_to(star, CATCH_STAR, 7, tutorialSettings=teaches('tutorial.fly')),
        go_to(
            SITES['quest_giver_town'].at(ahead=1.3),
            MEET_MARLA,
            3,
            # The car stands in everybody's way, and from up here he does not see it go.
            dataManagement={'CleanVehicle': True, 'DespawnVehicle': True},
        ),
    ]


def raised(place, metres):
    return (place[0], place[1] + metres, place[2])


# Each power finds what it needs on the way there from the fight: free sand, then somebody to aim at, and the sea behind him
SHORE, AFLOAT = beach(314.5, 205.6), (311, sites.SEA, 188)
VOLUNTEERS_PLACE = beach(310.3, 202.8)  # nearer to the water nobody walks
VOLUNTEER = spot(VOLUNTEERS_PLACE, NORTH, EnemySpawnPoint={'enemyID': 'Gangster.Giant'})
TARGETS = {
    'pests': gulls('pest', AFLOAT),
    'aim': spot(AFLOAT, NORTH, base='quests/props/Target'),
    'aid': first_aid(SHORE),
}


def first_power():
    return [
        on_screen('Skills', UPGRADE_SKILL, tutorialSettings=teaches('tutorial.skills')),
        # Whichever he likes. When the screen closes somebody is there to try it on.
        step(
            'MessageIDCheck',
            UPGRADE_SKILL,
            messageID='player.skill.upgrade',
            tutorialSettings=teaches('tutorial.upgrade', MobileTutorialID='tutorial.upgrade'),
            children={'volunteer': VOLUNTEER},
        ),
        on_screen('Game', USE_POWER, 'Flying'),
        go_to(SHORE, USE_POWER, 4),  # from farther off no power reaches the volunteer
        step('Crime'),  # he may have tried it on the way
        step('EquipWeapon', weaponSettingsId='Weapon.Pistol', autoEquip=True),  # for its crosshair
        # Whichever he likes
        step(
            'UseAbility',
            USE_POWER,
            raised(VOLUNTEERS_PLACE, 0.4),  # the star is above his head
            marks='here',
            tutorialSettings=teaches('tutorial.power'),
        ),
        # Until the longest power is over. Meanwhile nobody offers him another quest for this one.
        step('LockableObjectsLocker', m_IsLock=True),
        step('WaitForSeconds', WATCH, timeLimit=10.5, hideTimeLimit=True),
        step('Crime'),  # a first storm spares nobody
        step('EquipWeapon', weaponSettingsId='Weapon.Unarmed', autoEquip=True),
        step('LockableObjectsLocker'),
    ]


OFFER = close_up(LENDER, LENDER_YAW, -1)
MARLAS_WORDS = last_words('Marla', AT_SQUARE.centre, AT_SQUARE.yaw, -1)
QUESTS = (
    Quest(
        'Tutorial.FirstSteps',
        70440,
        150,
        first_steps(),
        while_talking=THEFT,
        throughout={'robbed': spot(ROBBED_AT, ROBBED_YAW, GiversPlace={})},
        ending=ROBBERY,
    ),
    Quest(
        'Tutorial.FirstFight',
        70442,
        200,  # with the first it is enough for a level, and so for a first power
        first_fight(),
        while_talking=ACCUSATION,
        throughout=SCENE_OF_THEFT,
        ending=ending(*CONFESSION_VIEW, **culprits('seen')),
    ),
    Quest(
        'Tutorial.FirstDrive',
        70444,
        600,
        first_drive(),
        tutorial_on_finish='tutorial.givers',
        while_talking=OFFER,
        throughout={'lender': spot(LENDER, LENDER_YAW, GiversPlace={})},
        ending=last_words('Coach', AT_SQUARE.centre, AT_SQUARE.yaw, -1),
        won=70837,
        lost=70393,  # with the car
    ),
)
BEFORE_LENDER = beach(313, 221.5)
STARTS = {QUESTS[0].id: (START, NORTH), QUESTS[1].id: (LANDING, 200), QUESTS[2].id: (BEFORE_LENDER, NORTH)}
POWER_QUESTS = tuple(
    Quest(name, 70446, 100, first_power(), hidden=True, throughout=TARGETS, ending=MARLAS_WORDS)
    for name in ('Use_Ability', 'Use_Ability_Mobile')
)
# The first level-up may come during the tutorial, and its quest needs both.
ALLOWED = {'m_LimitedSkills': {'m_IsAllowedAllSkills': True}, 'm_LimitedAbilities': {'m_IsAllowedAllAbilities': True}}
COACH = Giver('Coach', 70201, 'marla', WITNESS, WITNESS_YAW, QUESTS, POWER_QUESTS, tutorial_only=True)


def rect(x, y, width, height, turn=0):
    return {'position': [x, y, 0], 'rotation': [0, 0, turn], 'width': width, 'height': height}


def anchors(prefix, anchor):
    return {f'{prefix}AnchorMin': anchor, f'{prefix}AnchorMax': anchor}


# The text of a lesson stands at the left, between the hero's bars and the minimap: before the middle it would hide him, his car or whom
# he fights, and at the top the stars and arrows that it speaks of. It grows upwards, so that its key has a place below it. On touch
# screens it is between the buttons below the money and the stick.
AT_LEFT = {
    **anchors('text', TOP_LEFT),
    'textAnchorPivot': BOTTOM_LEFT,
    'textAlignment': LEFT,
    'persistentTextTranformsettings': rect(16, -320, 340, 0),
}
FOR_THUMBS = {'textAnchorPivot': TOP_LEFT, 'persistentTextTranformsettings': rect(92, -262, 448, 0)}
AT_TOP = {**anchors('text', TOP), 'persistentTextTranformsettings': rect(0, -100, 434, 0)}


def view(name, text, kind, **more):
    texts = dict.fromkeys(('textLocalizeID', 'textLocalizeID_PC', 'textLocalizeID_Gamepad'), text)
    box = {'arrowTransformSettings': rect(0, 0, 72, 72), 'textAlignment': CENTRED, **AT_TOP}
    return {'id': name, 'viewType': kind, **texts, **box, **more}


MIDDLE = (0.5, 0.5)


def tip(name, text, action=None, thumb=None, anchor=MIDDLE, target=None, **more):
    """A line over the game, with the key of an action, or on touch screens an arrow at a point: down, or turned. A target is one of
    `lesson_targets.TARGETS`, which the point is beside."""
    fields = {
        'repeatable': True,
        'ignoreLastTutorialID': True,
        'maxLifetime': 60,  # minutes: the next step closes it
        'closeOnMessageIDs': ['quest.questDeactivated', ACTION_USED],
        **AT_LEFT,
    }
    if action:
        fields.update(
            inputHelperVisible=True,
            inputAction=action,
            inputHelperPosition=rect(16, -328, 300, 36),  # below the text
            helperAnchorPivot=TOP_LEFT,
            **anchors('helper', TOP_LEFT),
        )
    if target:
        fields.update(arrowPositionType='ITutorialTargets', targetsID=list(lesson_targets.TARGETS).index(target))
    if thumb:
        at, turn = thumb[:2], thumb[2:]
        fields.update(
            arrowTransformSettings=rect(*at, 72, 72, *turn), hideArrowOnPC_Switch=True, **anchors('arrow', anchor)
        )
    return view(name, text, 'PersistentTextWithArrow' if thumb else 'PersistentText', **{**fields, **more})


GET_IN, GET_OUT_OF_IT, CLIMB, FLY_OR_LAND = 92514, 92510, 92540, 70519


def named_key(text):
    return {'inputHelperCustomText_Keyboard': text, 'inputHelperCustomText_Gamepad': text}


def ring(x, y, size, anchor):
    """It marks what has no room for an arrow, or where one would seem to point the way."""
    return {'position': rect(x, y, size, size), 'anchorMin': anchor, 'anchorMax': anchor}


ABOVE, FROM_LEFT, FROM_RIGHT = (0, 90), (-90, 0, 90), (90, 0, -90)
AT_VEHICLE_BUTTON = {'arrowPositionType': 'SnapToEnterVehicleButton', 'scaleAnimationTarget': 'VehicleButton'}
VIEWS = [
    tip('tutorial.move', 70500, 'Joystick'),
    tip('tutorial.climb', 70501, 'Joystick', **named_key(CLIMB)),
    tip('tutorial.glide', 70502, 'Jump'),
    tip('tutorial.fight', 70503, 'Attack', ABOVE, target='attack'),
    tip('tutorial.gang', 70522, 'Attack', ABOVE, target='attack'),
    tip(
        'tutorial.enter',
        70504,
        'Vehicle',
        (66, 0, -90),  # from the edge of the screen: above are the grenades, on the left a power
        **named_key(GET_IN),
        **AT_VEHICLE_BUTTON,
    ),
    tip('tutorial.drive', 70505),  # the keys stand in the hint bar
    tip(
        'tutorial.leave',
        70506,
        'Vehicle',
        FROM_LEFT,  # the radio is above
        **named_key(GET_OUT_OF_IT),
        **AT_VEHICLE_BUTTON,
    ),
    tip(
        'tutorial.map',
        70521,
        'Map',
        textLocalizeID_PC=70508,
        textLocalizeID_Gamepad=70508,
        scaleAnimationTarget='Minimap',
    ),
    tip('tutorial.fly', 70516, 'Fly', FROM_LEFT, target='fly', **named_key(FLY_OR_LAND)),
    view(
        'tutorial.givers',
        70509,
        'TextDialog',
        smallDialog=True,
        imageRef='Assets/map/icons/sprites/QuestGiver.asset',
        nextTutorialID='tutorial.powers',
    ),
    tip(
        'tutorial.powers',
        70514,
        thumb=FROM_LEFT,  # it has neighbours on its other sides
        target='first power',
        maxLifetime=0.5,
        closeOnMessageIDs=['player.ability.activate', 'player.flying.started', 'quest.questActivated'],
        # Its predecessor leads here on touch screens, too. It is narrow, for whoever gave the quest still speaks before him.
        textAnchorPivot=TOP_LEFT,
        persistentTextTranformsettings=rect(92, -262, 330, 0),
    ),
    tip(
        'tutorial.guns',
        70517,
        'SwitchWeapon',
        (-223, -154, 180),  # below the name of the weapon
        (1, 1),
        closeOnMessageIDs=['gui.viewChanged', 'quest.questDeactivated'],
    ),
    tip(
        'tutorial.skills',
        70510,
        'ShowSkills',
        textLocalizeID_Gamepad=93504,  # a gamepad has no button for the skills
        maxLifetime=0.25,  # whoever goes on playing has read it, and the badge stays
        handCircleSettings=[ring(320, -52, 92, TOP_LEFT)],
    ),
    view(
        'tutorial.upgrade',
        70511,
        'PersistentText',
        repeatable=True,
        ignoreLastTutorialID=True,
        persistentTextTranformsettings=rect(250, -112, 440, 0),
        **anchors('text', (0.5, 0.5)),  # on the free part of the card, on any screen
        closeOnMessageIDs=['quest.questDeactivated'],
    ),
    # Its key stands at its picture, wherever he has put it
    tip(
        'tutorial.power',
        70512,
        thumb=FROM_RIGHT,  # others are on its left and above
        target='third power',
        textLocalizeID_PC=70520,
    ),
    tip(
        'quests.job',
        70513,
        'JobActivation',
        (-207, 0, 90),  # its button is on the left of the one to get out
        arrowPositionType='SnapToEnterVehicleButton',
        maxLifetime=0.25,
    ),
]


# The ring is around the stick; a hand shows where the other thumb turns the camera, and the text says so.
LOOK_HAND = {
    'textLocalizeID': 70518,
    'floatingImageVisible': True,
    'floatingImageRef': 'Assets/goods/Hand.asset',
    'floatingImagePositon': rect(-122, 320, 120, 120),  # above the button to attack
    **anchors('floatingImage', BOTTOM_RIGHT),
    'handCircleSettings': [ring(160, 150, 222, BOTTOM_LEFT)],
}
ON_TOUCH = {
    'tutorial.move': LOOK_HAND,
    'tutorial.skills': {'handCircleSettings': [ring(52, -52, 92, TOP_LEFT)]},
    'tutorial.map': {
        'handCircleSettings': [ring(100, -204, 176, TOP_LEFT)],
        'persistentTextTranformsettings': rect(92, -300, 448, 0),  # below the ring
    },
}
VIEWS += [
    {**one, **FOR_THUMBS, **ON_TOUCH.get(one['id'], {}), 'id': f'{one["id"]}Touch'}
    for one in VIEWS
    if one['persistentTextTranformsettings'] == AT_LEFT['persistentTextTranformsettings']
]
