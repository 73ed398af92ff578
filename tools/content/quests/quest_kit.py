"""The kit that quests are written with: a quest is a list of steps, each an object with one objective."""
import math
from typing import NamedTuple

import shore
from lighting import contact_shadow
from world import sites
from world.sites import SOUTH

GROUND, ROAD = sites.GROUND, sites.ROAD
# Text ids of the objectives' lines on the HUD
(
    AFTER_GULL,
    TALK,
    DELIVER_PARCEL,
    DELIVER_FOOD,
    POST_LETTER,
    BUY_PISTOL,
    DRAW_PISTOL,
    SHOOT_TARGETS,
    DEFEAT_TARGET,
    COLLECT,
    GET_IN,
    PICK_UP,
    DROP_OFF,
    GET_OUT,
    EARN,
    FOLLOW_ROUTE,
    FOLLOW_VAN,
    DESTROY_VAN,
    DELIVER_CARS,
    BREAK_BARRIERS,
    DEFEAT_GANG,
    STAY_IN_LIGHT,
    FLY_DRONE,
    TAKE_PHOTO,
    LIFT_PARCEL,
    DEFEAT_BOSS,
    CLIMB,
    GLIDE,
    OPEN_MAP,
    UPGRADE_SKILL,
    USE_POWER,
    PARK,
    FETCH_FOOD,
    HIDE,
    REFUND,
    LOOK_INSIDE,
    DEFEAT_RICO,
    SHOW_UP,
    MEET_MARLA,
    STAY_AGAIN,
    CATCH_STAR,
    TO_MARLA,
    RACE,
    PARCEL_TO_YARD,
    CATCH_GULL,
    KEEP_PARCEL,
    KEEP_SYRINGE,
    KEEP_PISTOLS,
    KEEP_HAMMER,
    KEEP_LENS,
    KEEP_FIND,
    TO_BEACH,
    STOP_UNSEEN,
    TO_DRONE,
    TO_ARENA,
    KEEP_REVOLVER,
    KEEP_LOAD,
    KEEP_RIFLE,
    KEEP_STORED,
) = range(70100, 70159)
CUT, DONE_FILMING = 70045, 70046  # what is said on the way
LEAVING = ('LootScene',)  # leads to another scene, and a quest that is left begins anew


class Quest(NamedTuple):
    id: str
    text: int  # of its name; the next id is its description
    reward: int
    steps: list
    repeatable: bool = False
    hidden: bool = False
    tutorial_on_finish: str = ''
    while_talking: dict = {}  # objects that are there during the opening dialogue
    throughout: dict = {}  # objects that are there as long as it runs
    ending: dict = {}  # what its result shows, if it is not the giver who speaks
    told_by: str = ''  # another giver, if that one speaks in the dialogues
    won: int = 0  # what the giver says beside the result, instead of his `NEWS`
    lost: int = 0  # the same after a failure: why it was one


class Giver(NamedTuple):
    id: str
    text: int  # of the name
    look: str  # a mesh of content/meshes
    position: tuple
    yaw: float
    line: tuple = ()  # quests that are offered one after another
    singles: tuple = ()
    unlocked_by: str = ''
    tutorial_only: bool = False
    map_icon: str = 'QuestGiver'


def template(name):
    return f'Assets/{name}.blueprint.json'


def pavement(x, z):
    return (x, GROUND, z)


def beach(x, z):
    """On the old town's sand, which slopes down to the sea."""
    left, up, near = sites.TOWN_ORIGIN
    return (x, round(up + shore.height(x - left, z - near), 2), z)


def road(x, z):
    return (x, ROAD, z)


def spot(at=None, yaw=0, children=None, base=None, active=True, **components):
    """An object. Positions are in the scene, however deep it lies; `build` makes them relative."""
    made = {'base': template(base)} if base else {}
    if not active:
        made['active'] = False
    if at:
        made['position'] = at
    if yaw:
        made['rotation'] = [0, yaw % 360, 0]
    if components:
        made['components'] = components
    if children:
        made['children'] = children
    return made


def first_aid(at):
    x, y, z = at
    return spot((x, y + 0.2, z), base='templates/pickups/healbox', CollectableHealBoxItem={'autoDestroyTime': 0})


def numbered(name, objects):
    return {f'{name}{i}': one for i, one in enumerate(objects)}


def refs(objects):
    return [f'#{name}' for name in objects]


def step(kind, text=0, at=None, yaw=0, children=None, ring=False, marks=None, says=None, more=None, **fields):
    """`kind` is an objective class without its prefix, and `fields` are its own.

    `ring` stands the common marker at its target; 'wide' is the one for drivers, which spans the street. `marks` is the
    height of its quest marks, for objectives that mark their targets themselves; 'here' marks its own place. `says` is a
    text id and a voice for each page of dialogue. `more` are further components of its object.
    """
    if text:
        fields['shortDescriptionID'] = text
    if ring == 'wide':
        fields['customEffect'] = template('quests/props/RouteMarker')
    if ring is not True:
        fields['disableDefaultEffect'] = True
    if marks is not None:
        fields['questMarkSettings'] = {'showQuestMarks': True, 'questMarksYOffset': 2 if marks == 'here' else marks}
    if says:
        fields['longDescriptionID'], *voices = says
        fields['m_AudioDataItems'] = [{'m_AudioAssetReference': f'Assets/sounds/talk/{voice}.ogg'} for voice in voices]
    made = spot(at, yaw, children, active=False, **{f'Objective{kind}': fields}, **(more or {}))
    return kind, made, marks == 'here'


def dialogue(text, *voices, **fields):
    return step('Text', says=(text, *voices), m_FinishAfterDialogClosed=True, **fields)


def keep(weapon, text, at, among=None):
    """He takes the weapon that lies there, and has it in his hands."""
    weapon = f'Weapon.{weapon}'
    gun = spot(at, WeaponPickupSpawnPoint={'m_WeaponID': weapon})
    # The objective asks for something else to collect. It would end with that, for a gun appears a little later.
    other = spot(at, base='templates/pickups/money', active=False)
    return (
        step('Collect', text, at, children={**(among or {}), 'other': other, 'gun': gun}, marks=1.4),
        step('EquipWeapon', weaponSettingsId=weapon, autoEquip=True),
    )


TALK_HERE = 'the opening dialogue'  # among the steps; otherwise it comes first


def go_to(at, text, within=3, ring=True, **fields):
    return step('GoTo', text, at, ring=ring, marks=0, minDistance=within, **fields)


def take_vehicle(vehicle, at, yaw, **fields):
    fields = {'vehicleToSpawnID': f'Vehicle.{vehicle}', 'isCheckSpawnMinRadius': True, **fields}
    return step('UseVehicle', GET_IN, at, yaw, marks=2.6, **fields)


def checkpoint_in_car(at, yaw, **fields):
    return step('Checkpoint', 0, at, yaw, m_IsSpawnVehicleOnQuestPosition=True, m_IsSpawnPlayerInCar=True, **fields)


def leg(from_, to, step=12):
    """A dot on the maps for each few metres of the way."""
    count = round(math.dist(from_, to) / step)
    dots = [tuple(a + (b - a) * i / count for a, b in zip(from_, to)) for i in range(1, count)]
    return [spot(at, MapIcon={'m_icon': 'Assets/map/icons/Guide.asset'}) for at in dots]


def waypoints(name, start, *points):
    """A route from `start`. What stands below a waypoint shows while that is the next: its icon and the way there on the
    maps, an arrow where the route bends, and a pale gate at the one after it."""
    bend, up = 30, 5.2  # degrees, metres
    route = [point if len(point) == 3 else road(*point) for point in (start, *points)]
    made = []
    for i, at in enumerate(route[1:], 1):
        signs = numbered(f'{name}{i}dot', leg(route[i - 1], at))
        if i + 1 < len(route):
            come, go = (
                math.degrees(math.atan2(b[0] - a[0], b[2] - a[2])) for a, b in (route[i - 1 : i + 1], route[i : i + 2])
            )
            signs[f'{name}{i}next'] = spot(route[i + 1], base='quests/props/NextMarker')
            if abs((go - come + 180) % 360 - 180) > bend:
                signs[f'{name}{i}turn'] = spot((at[0], at[1] + up, at[2]), go, base='quests/props/RouteTurn')
        icon = {'m_icon': 'Assets/map/icons/Target.asset'}
        made.append(spot(at, 0, signs, active=False, ObjectiveWaypoint={}, MapIcon=icon))
    return numbered(name, made)


def gulls(name, at):
    """Two of them share what lies there, until the hero comes close."""
    x, y, z = at
    birds = [spot((x + right, y, z + ahead), base='quests/props/Gull') for right, ahead in ((1.2, 1), (-1, -1.4))]
    return spot(at, children=numbered(name, birds), BirdFlock={'m_Flutter': 0})


def follow(name, path, speed, closed):
    """The way through those points, and the component of who takes it, also while a dialogue stops the game."""
    turns = numbered(f'{name}Turn', [spot(at, SplinePoint={}) for at in path])
    moves = {'m_Spline': f'#{name}Way/Spline', 'm_Speed': speed, 'm_IsUnscaled': True, 'm_BeginsAnew': True}
    if closed:
        moves['m_Clamping'] = 'Loop'
    return {f'{name}Way': spot(children=turns, Spline={'m_IsClosed': closed})}, {'SplineFollower': moves}


def thief(name, *path, speed=0, closed=False, bird='GullWithLunch'):
    """A seagull with a lunch box that sits at the first point, or flies through all of them."""
    if not speed:
        return {name: spot(path[0], SOUTH, base=f'quests/props/{bird}')}
    way, follows = follow(name, path, speed, closed)
    return {**way, name: spot(path[0], base=f'quests/props/{bird}', BirdWings={'m_IsUnscaled': True}, **follows)}


# At night the faces would be dark.
FACE_LIGHT = {
    'm_type': 'Point',
    'm_rendering': 'DayNight',
    'm_color': [1, 0.86, 0.7, 1],
    'm_range': 5,
    'm_strenght': 2.4,
    'm_HasBulb': False,
}


def picture(eye, target, name='picture'):
    """A child of a dialogue that shows this view meanwhile."""
    at, seen = f'{name}Eye', f'{name}Target'
    view = {'pointA': f'#{at}', 'pointB': f'#{at}', 'LookAtTarget': f'#{seen}', 'animationCurve': [[0, 0]]}
    return {
        name: spot(
            children={at: spot(eye, VoxelLight=FACE_LIGHT), seen: spot(target)},
            CameraSimpleLerp={**view, 'Loop': True},
            EmptyStage={'m_HidesHero': True},
        )
    }


def close_up(at, yaw, side=1, name='speaker'):
    """A child of a dialogue that shows somebody there, from his right or from his left (-1). Each of a quest has its own
    name."""
    place = sites.Site('', at, (0, 0), yaw).at
    return picture(place(0.9 * side, 1.9, 1.5), place(0.25 * side, 0, 1.15), name)


def ending(eye, target, speaker='', clip='', **figures):
    """What a quest's result shows: a view, the giver who speaks there, or plays one of his clips, and figures."""
    view = picture(eye, target, 'ending')['ending']
    view['components']['QuestEnding'] = {
        'm_Eye': '#endingEye',
        **({'m_Speaker': speaker} if speaker else {}),
        **({'m_Clip': clip} if clip else {}),
    }
    view['children'].update(figures)
    return {'ending': {**view, 'active': False}}


def last_words(giver, at, yaw, side=1, clip='', **figures):
    """What most results show: the giver speaks at his place. Whoever plays a clip is down on the ground."""
    place = sites.Site('', at, (0, 0), yaw).at
    # His words need the room above his head
    eye, target = ((1.5, 3.6, 1.2), (0, 0, 0.6)) if clip else ((1.2, 2.1, 1.5), (-0.6, 0, 1.12))
    return ending(place(eye[0] * side, *eye[1:]), place(*target), giver, clip, **figures)


def figure(look, at, yaw, clip):
    """Somebody who only plays a clip there, also while a dialogue stops the game."""
    player = {'m_Clips': [f'Assets/clips/{clip}'], 'm_IsUnscaled': True}
    return {**spot(at, yaw, ClipPlayer=player, **contact_shadow('figure')), 'base': f'Assets/meshes/{look}.glb'}


def teaches(tutorial, **more):
    """The tutorial settings of a step that shows a tutorial at once, or on touch screens its twin."""
    ids = {'MobileTutorialID': f'{tutorial}Touch', 'PC_SwitchTutorialID': tutorial}
    return {'TutorialShowType': 'Immediate', **ids, **more}


ACTION_USED = 'tutorials.inputActionUsed'


def until_used(action):
    """The step's tip goes once the action is used: who flies needs no word on climbing."""
    return {'SendMessageOnInput': {'action': action, 'messageID': ACTION_USED}}


def localized(made, origin=(0, 0, 0), yaw=0):
    """The object with its pose, and those of its children, relative to their parents."""
    position = made.get('position', origin)
    own_yaw = made['rotation'][1] if 'rotation' in made else (0 if 'position' in made else yaw)
    result = dict(made)
    if 'position' in made:
        offset = [p - o for p, o in zip(position, origin)]
        result['position'] = sites.Site('', (0, 0, 0), (0, 0), -yaw).at(offset[0], offset[2], offset[1])
    if own_yaw != yaw or 'rotation' in made:
        result['rotation'] = [made.get('rotation', [0])[0], (own_yaw - yaw) % 360, 0]
    if 'children' in made:
        result['children'] = {name: localized(child, position, own_yaw) for name, child in made['children'].items()}
    return result


def build(quest, opening):
    """The template of a quest. `opening` is the step with its dialogue, or none."""
    if quest.while_talking:
        opening[1]['children'] = quest.while_talking
    at = quest.steps.index(TALK_HERE) if TALK_HERE in quest.steps else 0
    steps = [*quest.steps[:at], opening, *quest.steps[at:]]
    children = {**quest.throughout, **quest.ending}
    children['ending']['components']['QuestEnding'] |= {
        key: text for key, text in (('m_WonTextID', quest.won), ('m_LostTextID', quest.lost)) if text
    }
    steps = [one for one in steps if one and one != TALK_HERE]
    if not quest.hidden:  # that one comes unasked, and again
        kind, first, _ = steps[0]
        settings = first['components'][f'Objective{kind}'].setdefault('tutorialSettings', {})
        settings['LockInputActions'] = [*settings.get('LockInputActions', ()), *LEAVING]
    for number, (kind, made, marks_itself) in enumerate(steps, 1):
        name = f'{number:02}_{kind}'
        if marks_itself:
            made['components'][f'Objective{kind}']['questMarkSettings']['customQuestMarksPositions'] = [f'#{name}']
        children[name] = made
    fields = {
        'questID': quest.id,
        **({'tutorialOnFinish': quest.tutorial_on_finish} if quest.tutorial_on_finish else {}),
        **({'m_Teller': quest.told_by} if quest.told_by else {}),
    }
    return localized(spot(children=children, active=False, Quest=fields))
