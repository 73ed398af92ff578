"""The quests of the city, and who gives them."""
import math
import sys
from pathlib import Path

from fx import source
from quests.quest_kit import *
from world.sites import EAST, NORTH, PIERS, SITES, SOUTH, WEST, Site

sys.path.append(str(Path(__file__).parent.parent / 'shop'))
from storefronts import before_cabinet

PLAZA = SITES['plaza']
POST = 43007  # text: what he can do at a letterbox
# Between two trees, with its nose to the road: the driver's door faces whoever has talked to him
THEOS_CAR = pavement(294.6, 332.3), 80
RACE_CAR = road(298.2, 336), SOUTH  # in its lane, far enough from the corner to be seen
ROSALINDA = picture((292.4, GROUND + 1.5, 340.6), (293.6, GROUND + 1.1, 335))  # with Theo before her
HIDEOUT = SITES['police_station'].at(0, -3, 17)  # on its roof
DOCK = PIERS['pier_2'].at  # its land end is 35 m behind its middle
# Between the houses of a block nobody strolls, and no power that was meant for the street goes astray
RICOS_YARD = Site('town', pavement(390, 390), (20, 20), SOUTH).at


def errands():
    # Over the roofs: the lunch is up there, whoever ordered it lies on the beach, and the letterbox is up again
    roofs = [(345.4, GROUND + height, z) for z, height in ((285.4, 25.2), (270, 16.2))]
    boxes = numbered('box', [spot(at) for at in roofs])
    guests = numbered('guests', [gulls(f'gull{i}_', at) for i, at in enumerate(roofs)])
    choice = spot(SetRandomTransformObjectiveDecorator={'_objectiveTransformID': 'meeting', '_transforms': refs(boxes)})
    # Off over the street and the promenade to the sea, where there is no wall to end a flight, and fast enough for a chase. It
    # tires above the sand: one may also walk up to it in the end.
    descent = (
        (357, 29, 276),
        (359, 27, 262),
        (354, 24, 244),
        (340, 21, 222),
        (316, 18, 200),
        (298, 14, 204),
        (310, 10, 222),
    )
    circle = (342, 218), (333, 217), (330, 223), (337, 228), (347, 226)
    rounds = [(x, height - i / 3, z) for height in (7, 5.3, 3.6) for i, (x, z) in enumerate(circle)]
    way = [(x, GROUND + height, z) for x, height, z in (*descent, *rounds, (342, 1, 219))]
    escape = [(x, GROUND + 40, z) for x, z in ((350, 270), (330, 250), (300, 225), (330, 190), (370, 220))]
    # The letterbox itself always stands there
    mailbox = spot(
        (330, GROUND + 16.2, 252),
        SOUTH,
        InteractiveObject={'titleID': POST, 'icon': 'Assets/map/icons/sprites/Gift.asset'},
    )
    return [
        step(
            'DeliverTo',
            PARCEL_TO_YARD,
            pavement(399.8, 334.5),  # before a wall of the yard, so that whoever talks to him has him in the picture
            WEST,
            marks=1,
            agentID='Civil.Addressee',
            walkAwayOnFinish=True,
            m_ThanksTextID=70350,
            m_Gift=template('quests/props/ParcelGift'),
        ),
        step(
            'GoTo',
            FETCH_FOOD,
            None,
            0,
            {'choice': choice, **boxes, **guests},
            marks=0,
            customEffect=template('quests/props/LunchMarker'),
            objectiveTransformID='meeting',
            minDistance=4,  # also from the stair box beside it
        ),
        step(
            'GoTo',
            CATCH_GULL,
            children=thief('snatcher', *way, speed=12),
            marks=0,
            _goToTransform='#snatcher',
            minDistance=3.5,
        ),
        step(
            'DeliverFoodTo',
            DELIVER_FOOD,
            pavement(326, 222),
            SOUTH,
            thief('hungry', *escape, speed=9, closed=True, bird='Gull'),
            marks=1,
            agentID='Beach.LunchGuest',
            m_ThanksTextID=70351,
            m_Gift=template('quests/props/LunchGift'),
        ),
        step(
            'UseInteractiveObject',
            POST_LETTER,
            mailbox['position'],
            0,
            {'mailbox': mailbox},
            marks='here',
            targetInteractiveObject='#mailbox/InteractiveObject',
        ),
        # Otto never brought it
        *keep('SlappingSword', KEEP_PARCEL, (327.3, GROUND + 16.8, 252)),
    ]


def target_practice():
    # Afloat, and shot at from the water's edge: nobody walks into the line of fire
    range_x, shore_z, sea_z = 355, 204, 189
    places = [(range_x + 4.2 * (i - 1.5), sites.SEA, sea_z - 2 * (i % 2)) for i in range(4)]
    targets = numbered('target', [spot(at, NORTH, SpawnPoint={}) for at in places])
    # Marla watches from beside the line of fire, also of who shoots from farther up the beach
    onlooker = {'onlooker': spot(beach(range_x - 8.5, shore_z + 1), SOUTH, GiversPlace={'m_IsForNow': True})}
    # The counter gives no rounds to whoever owns the pistol already, and it may be empty
    rounds = spot(
        beach(range_x - 1.5, shore_z - 2),  # in sight of whoever faces the targets
        base='templates/pickups/ammunition',
        CollectableGunLoad={'m_GunType': 'Browning', 'autoDestroyTime': 0},
    )
    return [
        step(
            'Buy',
            BUY_PISTOL,
            before_cabinet('Pistols'),
            marks='here',
            m_ItemID='Weapon.Browning',
            customEffect=template('quests/props/CounterMarker'),
        ),
        step('EquipWeapon', DRAW_PISTOL, weaponSettingsId='Weapon.Browning', tutorialSettings=teaches('tutorial.guns')),
        go_to(beach(range_x, shore_z), TO_BEACH),
        step('Crime'),
        step(
            'ShootObject',
            SHOOT_TARGETS,
            (range_x, sites.SEA, sea_z),
            children={
                **targets,
                **onlooker,
                'rounds': rounds,
                'word': spot(GiverRemarkObjectiveDecorator={'m_Giver': 'Marla', 'm_TextID': 70356}),
            },
            marks=2.2,
            m_Blueprints=[template('quests/props/Target')],
            m_HitEffect=template('quests/props/TargetBurst'),
            m_Amount=4,
        ),
        step('Crime'),
    ]


def patrol(who, *beat):
    """A gangster who walks to and fro, and attacks the hero as soon as he sees him."""
    x, _, z = beat[0]
    # He sets out for the first of them, which is not where he stands
    stops = numbered(f'stop{x:.0f}_{z:.0f}_', [spot(at, SOUTH, PatrolPoint={}) for at in (*beat[1:], beat[0])])
    guard = {'enemyID': f'Gangster.{who}', 'isAgressive': True, 'agressionRange': 25}
    return spot(beat[0], SOUTH, stops, EnemySpawnPoint=guard)


def protection_racket():
    rico = RICOS_YARD(ahead=-6.5)
    rounds = [  # from round the corners of the alleys
        ('Henchman', RICOS_YARD(7, 10.5), RICOS_YARD(7, 3.5)),
        ('Henchman', RICOS_YARD(-11, 5.5), RICOS_YARD(-7, 0.5)),
    ]
    guards = numbered('guard', [patrol(*each) for each in rounds])
    cash = numbered(
        'cash', [spot(pavement(x, 390), base='templates/pickups/loot') for x in (391, 392.6)]
    )  # seen at one glance
    street = {
        **picture(RICOS_YARD(2.7, -0.5, 1.8), RICOS_YARD(0.3, -6.5, 1)),
        'rico': figure('gangster_a', rico, SOUTH, 'street.glb#await'),
    }
    return [
        dialogue(70363, 'woman_line_2', children=street),
        step(
            'TalkTo',
            TALK,
            rico,
            SOUTH,
            marks=1,
            agentID='Gangster.Extortionist',
            rememberNpc=True,
        ),
        dialogue(70301, 'man_charge_1', children=close_up(rico, SOUTH, name='threat'), dialogHeaderTextID=70206),
        step('Crime'),  # whoever has chased him into the yard takes no part
        step('EquipWeapon', weaponSettingsId='Weapon.Unarmed', autoEquip=True),  # shots would bring the police
        step(
            'KillTarget',
            DEFEAT_RICO,
            rico,
            0,
            guards,
            marks=1,
            useNpcFromData=True,
            isAgressive=True,
            tutorialSettings=teaches('tutorial.gang'),
        ),
        step('Crime'),  # whoever saw it lets him count the money
        step('Collect', COLLECT, children=cash, marks=1.4),
        *keep('Revolver', KEEP_REVOLVER, (389.3, GROUND + 0.6, 390)),
    ]


def fair_fare():
    door = spot(pavement(367.5, 385))
    return [
        take_vehicle(
            'Taxi',
            *THEOS_CAR,
            children={'word': spot(GiverRemarkObjectiveDecorator={'m_Giver': 'Theo', 'm_TextID': 70354})},
        ),
        TALK_HERE,  # he introduces her, so she has to be there
        step(
            'PickupPassenger',
            PICK_UP,
            road(298, 275),
            EAST,
            {'waiting': spot(pavement(288.3, 277.7), EAST)},  # in the alley
            ring='wide',
            marks=1,
            timeLimit=120,
            enemyID='Civil.Passenger',
            passengerPosition='#waiting',
            m_ThanksTextID=70352,
        ),
        step(
            'DropOffPassenger',
            DROP_OFF,
            road(362, 385),
            0,
            {'door': door},
            ring='wide',
            marks='here',
            timeLimit=85,
            passengerGoTo='#door',
            despawnPassenger=True,
            m_ThanksTextID=70353,
        ),
        step('VehicleLeave', GET_OUT, m_IsDespawnVehicle=False),
        *keep('CrazyVaccine', KEEP_SYRINGE, (365, GROUND + 0.6, 382)),
    ]


def night_shift():
    return [
        take_vehicle('Taxi', *THEOS_CAR, enableJobs=True),
        step(
            'EarnMoney', EARN, earnAmount=500, tutorialSettings=teaches('quests.job'), more=until_used('JobActivation')
        ),
        step('AddBankDeposit', addedMoney=300),
    ]


def tyre_walls(x, z, comes, goes):
    """Along the quay behind a corner, as far as a car may skid that comes and goes by these yaws. Nothing fits between
    them and the lamps."""
    place = Site('', (x, GROUND, z), (0, 0), comes).at
    side = 1 if (goes - comes) % 360 == 90 else -1
    base = 'quests/props/TyresRight' if side > 0 else 'quests/props/TyresLeft'
    return {f'tyres{x}_{z}_{i}': spot(place(side * 4.1 * (i - 1), 6.9), comes + 180, base=base) for i in range(7)}


def street_race():
    # Over the bridge, round the lighthouse and back, then by a different way home
    bridge, end = (300, ROAD + 6, 151), (300, 73)
    lighthouse = (300, 240), bridge, end, (291.5, 60), (300, 47.5), (309.5, 58), end, bridge, (300, 240)
    west = (240, 240), (180, 240), (180, 300), (180, 360), (240, 360), (240, 420), (300, 420), (300, 360)
    east = (360, 240), (420, 240), (420, 300), (420, 360), (360, 360), (360, 420), (300, 420), (300, 360)
    start = road(298.2, 333)
    routes = {
        'clockwise': spot(children=waypoints('a', start, *lighthouse, *west)),
        'harbourSide': spot(children=waypoints('b', start, *lighthouse, *east)),
    }
    draw = {'draw': spot(SetRandomIntValueObjectiveDecorator={'_valueID': 'route', '_maxValue': len(routes) - 1})}
    rules = {
        'routes': spot(children=routes, WaypointsProviderObjectiveDecorator={'_indexValueID': 'route'}),
        'rival': spot(  # beside him; Boris says that he was so fast
            road(301.4, 333),
            SOUTH,
            RivalObjectiveDecorator={
                'm_Course': '#routes/WaypointsProviderObjectiveDecorator',
                'm_Blueprint': template('quests/props/Rival'),
            },
        ),
        **tyre_walls(180, 240, WEST, NORTH),
        **tyre_walls(240, 420, NORTH, EAST),
        **tyre_walls(420, 240, EAST, NORTH),
        **tyre_walls(360, 420, NORTH, WEST),
        'go': spot(AudioSource=source('Assets/quests/props/go.ogg', 60, plays=True)),
    }
    pedals = ['VehicleVertical', 'DPadJoystick']
    sign = Site('', RACE_CAR[0], (0, 0), SOUTH).at(0, 10, 4.7)  # over the road before his bonnet
    countdown = [
        step(
            'WaitForSeconds',
            at=sign,
            timeLimit=0.8,
            hideTimeLimit=True,
            customEffect=template(f'quests/props/{number}'),
            **({'tutorialSettings': {'LockInputActions': pedals}} if number == 'Three' else {}),
        )
        for number in ('Three', 'Two', 'One')
    ]
    return [
        step('Crime'),  # a race is no flight, and whoever chases him has gone when he sits in the car
        take_vehicle('Coupe', *RACE_CAR, children=draw),
        step('Crime'),  # he may have run somebody over on the way
        *countdown,
        step(
            'DriveTo',
            RACE,
            children=rules,
            marks=0,
            timeLimit=110,
            reachDistance=13,  # the whole crossing, and the corner that a fast car cuts
            ring='wide',
            waypointsProvider='#routes/WaypointsProviderObjectiveDecorator',
            tutorialSettings={'UnlockInputActions': pedals},
        ),
        step('LeaveCurrentVehicle', GET_OUT),
        *keep('M92', KEEP_PISTOLS, (294, GROUND + 0.6, 341)),  # beside the start
    ]


# What comes next waits until the car's door is closed, and until he is free if the police have taken him out
OUT_OF_CAR = (
    step('LeaveCurrentVehicle', GET_OUT),
    step('WaitForSeconds', timeLimit=1, hideTimeLimit=True),
)
AROUND_THE_CORNER = pavement(863.5, 284)  # of the landfill, beside the street


def tail_the_van():
    starts = numbered('start', [spot(road(742, 196), EAST), spot(road(748, 196), EAST)])
    choice = {
        'draw': spot(SetRandomIntValueObjectiveDecorator={'_valueID': 'start', '_maxValue': len(starts) - 1}),
        'pick': spot(
            SetTransformObjectiveDecorator={
                '_indexValueID': 'start',
                '_objectiveTransformID': 'van',
                '_transforms': refs(starts),
            }
        ),
    }
    rounds = (921, 913), (929, 937)  # before the van
    guards = numbered('guard', [patrol('Vince', *(pavement(x, 317) for x in xs)) for xs in rounds])
    # Shown while Boris calls; meanwhile the van that he has followed may drive off
    unloading = {
        **picture((928.6, GROUND + 1.6, 311.8), (925.2, GROUND + 0.6, 317)),
        'load': spot(SITES['landfill'].at(0, 18), EAST, base='quests/props/ParkedVan'),
        'boss': figure('gangster_a', pavement(924, 317), SOUTH, 'street.glb#quarrel'),
        'cold': figure('gangster_b', pavement(926.4, 317), SOUTH, 'street.glb#wipe'),
    }
    radio = spot(RadioTalkObjectiveDecorator={'m_FirstTextID': 70322, 'm_Count': 3, 'm_Interval': 10})  # Otto's
    waiting = {
        **picture((757, ROAD + 2, 189.5), (746, ROAD + 0.9, 196), 'first'),
        'sight': spot(road(746, 196), EAST, base='quests/props/ParkedVan'),
    }
    return [
        dialogue(70367, 'man_line_2', children=waiting),
        take_vehicle('Suv', pavement(696, 185), 20),  # he comes to the driver's door
        step('Crime'),
        step(
            'FollowVehicle',
            FOLLOW_VAN,
            children={**choice, **starts, 'radio': radio},
            marks=3.2,
            timeLimit=40,
            vehicleToSpawnID='Vehicle.UsedVan',
            spawnpointTransformID='van',
            successDistance=90,
            autoFailDistance=160,
        ),
        go_to(AROUND_THE_CORNER, STOP_UNSEEN, 8, ring='wide'),
        *OUT_OF_CAR,
        dialogue(70321, 'man_line_4', children=unloading),  # by telephone
        step(
            'DestroyVehicle',
            DESTROY_VAN,
            SITES['landfill'].at(0, 18),
            EAST,
            guards,
            ring=True,
            marks=3.2,
            vehicleToSpawnID='Vehicle.UsedVan',
        ),
        *keep('BalloonGun', KEEP_LOAD, SITES['landfill'].at(8, 16, 0.6)),  # some of the load has flown out of the van
    ]


BESIDE_BORIS = SITES['quest_giver_harbour'].at(2, 2.5, 0.6)


def repossession():
    cars = {
        'Vehicle.Hatchback': spot(pavement(684, 184), 150, SpawnPoint={}),
        'Vehicle.Pickup': spot(pavement(664, 184), 150, SpawnPoint={}),
    }
    places = numbered('car', cars.values())
    points = [{'VehicleID': vehicle, 'SpawnPoint': f'#{name}/SpawnPoint'} for vehicle, name in zip(cars, places)]
    zone = {'BoxCollider': {'m_Center': [0, 1.5, 0], 'm_Size': [12, 3, 16], 'm_IsTrigger': True}}
    # Boris has sold the two cars three times
    buyers = (
        ('Civil.Gus', 'citizen_g', 701),
        ('Gangster.Rico', 'gangster_a', 703.2),
        ('Civil.Emil', 'citizen_e', 705.4),
    )
    clips = ('street.glb#quarrel', 'life.glb#explain', 'street.glb#quarrel')
    complaint = {
        **picture((703.2, GROUND + 1.6, 164.4), (703.2, GROUND + 0.9, 168)),  # clear of the pipes behind it
        **{look: figure(look, pavement(x, 168), SOUTH, clip) for (_, look, x), clip in zip(buyers, clips)},
    }
    angry = numbered('buyer', [spot(pavement(x, 168), SOUTH, QuestNPC={'m_EnemyID': who}) for who, _, x in buyers])
    return [
        step('SpawnEmptyVehicles', children=places, m_SpawnPoints=points),
        step(
            'DeliverVehicle',
            DELIVER_CARS,
            pavement(706, 150),
            ring='wide',
            marks='here',
            more=zone,
            deliveryData=[{'VehicleType': 'Car', 'Amount': 2}],
            timeLimit=120,
        ),
        dialogue(70318, 'man_line_1', 'man_line_4', 'man_line_2', children=complaint, dialogHeaderTextID=70319),
        step('NPCAttack', REFUND, pavement(703, 168), 0, angry, marks=1, npc=refs(angry)),
        step('AutoDestroyNPC', npc=refs(angry)),
        step('Crime'),
        *keep('SledgeHammer', KEEP_HAMMER, BESIDE_BORIS),
    ]


def valet():
    # Shown while Boris calls
    report = {
        **picture((701.8, GROUND + 1.6, 181.8), (704.3, GROUND + 0.6, 184.8)),
        'owner': figure('citizen_i', pavement(703.7, 184.7), 95, 'street.glb#quarrel'),
        'officer': figure('police_a', pavement(705, 184.6), 275, 'life.glb#take_notes')
        | {'changes': {'LeftHand': {'children': {'notepad': {'base': 'Assets/meshes/street_things.glb#Notepad'}}}}},
    }
    return [
        take_vehicle('Coupe', pavement(696, 185), WEST),
        dialogue(70320, 'man_line_2', children=report),  # by telephone
        step('Crime', numberOfStars=2),
        step(
            'Garage',
            PARK,
            SITES['garage_harbour'].at(ahead=5),  # its door
            marks='here',
            timeLimit=120,
        ),
    ]


def gang_at_roadblock():
    """They chat so far behind their barriers that they can miss what happens to them. No power reaches them all."""
    thugs = (
        (-3.2, 17, 'Gangster.Rico'),
        (2.6, 19, 'Gangster.Rico'),
        (-2, 25, 'Gangster.Vince'),
        (1.5, 30, 'Gangster.Sid'),
    )
    return numbered(
        'thug',
        [spot(DOCK(x, z), NORTH, QuestNPC={'m_EnemyID': who}) for x, z, who in thugs],
    )


def roadblock():
    """A gang has closed the pier beside the giver, from one edge to the other, and far enough out for no patrol on the quay
    to join the fight."""
    row = numbered('barrier', [spot(DOCK(2.35 * (i - 2), -4), SpawnPoint={}) for i in range(5)])
    flanks = numbered('fence', [spot(DOCK(x, -1.5), base='vehicles/street/barrier') for x in (-2.6, 2.6)])
    crates = numbered('crate', [spot(DOCK(x, 1.5), base='quests/props/Crate') for x in (-4.6, 4.4)])
    barriers = {
        **row,
        'clutter': spot(active=False, children=crates),
        'flanks': spot(children=flanks, ObjectiveDestroyTargetContainer={}),
    }
    gang = gang_at_roadblock()
    shown = numbered('shown', [spot(DOCK(2.35 * (i - 2), -4), base='vehicles/street/barrier') for i in range(5)])
    closed = {**picture(DOCK(-5, -14, 2.6), DOCK(0, 1, 0.8)), **shown}
    # Neither fists nor bullets break a barrier, but his laser does. One pickup may end in the sea.
    pickups = numbered('pickup', [spot(DOCK(x, z), SOUTH, SpawnPoint={}) for x, z in ((1, -37), (-9, -44))])
    return [
        dialogue(70369, 'man_line_1', children=closed),
        step('SetActive', active=True, objectsOnScene=['#clutter']),
        step(
            'SpawnEmptyVehicles',
            children=pickups,
            m_SpawnPoints=[{'VehicleID': 'Vehicle.Pickup', 'SpawnPoint': f'#{name}/SpawnPoint'} for name in pickups],
        ),
        step('Crime'),  # nobody whom he has fled from stands in his way
        step(
            'DestroyBreakableItems',
            BREAK_BARRIERS,
            children=barriers,
            marks=1.6,
            itemBlueprints=[template('vehicles/street/barrier')],
            itemsContainer='#flanks/ObjectiveDestroyTargetContainer',
            amount=len(row) + len(flanks),
            navigateToNearest=True,
        ),
        step('Crime'),  # the barriers were nobody's, so nobody comes for them
        step('NPCAttack', DEFEAT_GANG, DOCK(0, 14), marks=1, npc=refs(gang)),
        step('AutoDestroyNPC', npc=refs(gang)),
        step('Crime'),  # nobody misses the gang either
        *keep('Qk47', KEEP_RIFLE, BESIDE_BORIS),
    ]


def around_plaza(angle, away=15.5):  # between the planters and the tables
    return PLAZA.at(away * math.sin(math.radians(angle)), away * math.cos(math.radians(angle)))


BACK = 125  # degrees; the first take ends at about 80


def film_route(turn):
    """Round the plaza: from its near side, and back from a little ahead of where that take ends."""
    start = 0 if turn > 0 else BACK
    return spot(
        children=numbered(
            f'bend{start}_', [spot(around_plaza(start + turn * i), SplinePoint={}) for i in range(0, 360, 30)]
        ),
        Spline={'m_IsClosed': True},
    )


def decoy():
    """The paper's drone films him on the plaza: he runs along in its light, while more and more police try to stop him.
    Then he is where nobody looks for him."""
    officer = {'enemyID': 'Police.Officer', 'isAgressive': True, 'agressionRange': 45}
    # Who aims at them walks 1.3 m/s
    takes = (0, 1, 1.8, STAY_IN_LIGHT, 'round'), (BACK, -1, 1.9, STAY_AGAIN, 'back')
    steps = []
    for number, (start, turn, speed, goal, route) in enumerate(takes):
        patrol = numbered(
            f'officer{number}_',
            [  # in the way
                spot(around_plaza(start + turn * angle, 14 + 3 * (i % 2)), EnemySpawnPoint=officer)
                for i, angle in enumerate((60, 100))
            ],
        )
        light = {'m_Spline': f'#{route}/Spline', 'm_Speed': speed, 'm_Clamping': 'Loop', 'm_Orients': False}
        light['m_BeginsAnew'] = True
        steps += [
            step('Crime', numberOfStars=1 + number),
            step(
                'Wait',
                goal,
                around_plaza(start),
                0,
                {**patrol, **(from_above('cut', CUT) if number else {})},
                marks='here',
                more={'SplineFollower': light},
                customEffect=template('quests/props/FilmedPlace'),
                timeLimit=12,
                maxDistance=16,  # who has to fight his way there may lag behind
                failDistance=45,
            ),
        ]
    return [
        go_to(around_plaza(0), SHOW_UP, 4),
        *steps,
        step('Crime', numberOfStars=1),  # so that he gets away from those who are left
        go_to(HIDEOUT, HIDE, 6, children=from_above('done', DONE_FILMING)),
        step('Crime'),  # nobody looks up there
        *keep('RiotGun', KEEP_STORED, SITES['police_station'].at(4, -3, 17.6)),
    ]


def from_above(name, text):
    """Ida speaks through her drone."""
    speaker = {f'{name}Drone': spot(PLAZA.at(up=4))}
    return {
        f'{name}Word': spot(
            children=speaker, GiverRemarkObjectiveDecorator={'m_Giver': f'{name}Drone', 'm_TextID': text}
        )
    }


# After a last look at what it was for
DRONE_FLIES_HOME = (
    step('WaitForSeconds', timeLimit=1.5, hideTimeLimit=True),
    step('VehicleLeave', m_DespawnDelay=0.3),
)


SUSPECT = PLAZA.at(29, 25, 0.3), EAST


def queue_for_coupe(name):
    """Boris sits in the stolen car, and the next thieves wait for their turn."""
    place = Site('', SUSPECT[0], (0, 0), SUSPECT[1]).at
    people = (('gangster_a', -0.1, 1.5, 'life.glb#pick_lock'), ('gangster_b', -0.3, 3, 'street.glb#await'))
    queue = {
        f'{name}Thief{i}': figure(look, place(right, ahead, -0.3), SUSPECT[1] - 90, clip)
        for i, (look, ahead, right, clip) in enumerate((*people, ('citizen_g', -0.2, 4.3, 'life.glb#listen')))
    }
    return {f'{name}Boris': figure('boris', place(-0.38, -0.16, -0.04), SUSPECT[1], 'driving.glb#drive'), **queue}


def front_page():
    """The photo, as it was printed."""
    place = Site('', SUSPECT[0], (0, 0), SUSPECT[1]).at
    coupe = spot(place(up=-0.3), SUSPECT[1], base='quests/props/ParkedCoupe')
    return ending(place(4.6, 4.2, 1.6), place(1, 0.3, -0.35), coupe=coupe, **queue_for_coupe('printed'))


def eye_in_the_sky():
    station = SITES['drone_station_downtown']
    launch = {
        'pad': spot((696, GROUND + 6, 764), -51),  # a level camera sees from there what they do
        'pilot': spot(station.at(2, 0), station.yaw),  # whoever lands too early can take off again
        'launch': spot(
            EnterToDroneDecorator={
                'droneVehicleID': 'Vehicle.CameraDrone',
                '_spawnpoint': '#pad',
                '_exitpoint': '#pilot',
            }
        ),
    }
    parked = {'ObjectiveVehicleID': 'suspect', 'VehicleToSpawnID': 'Vehicle.Coupe', 'Spawnpoint': '#parked'}
    rules = {
        'parked': spot(*SUSPECT),
        'suspect': spot(SpawnVehicleObjectiveDecorator={'_vehiclesData': [parked]}),
    }
    return [
        go_to(station.at(-6, 2), TO_DRONE, 2),
        *OUT_OF_CAR,
        go_to(station.at(-6, 2), TO_DRONE, 12),  # he may have been arrested meanwhile, or worse
        step('Crime'),  # whoever flies a drone does not see who comes for him
        step('UseDrone', FLY_DRONE, station.centre, 0, launch, droneVehicleID='Vehicle.CameraDrone'),
        step(
            'TakePhotoOfVehicle',
            TAKE_PHOTO,
            children=rules,
            marks=2.6,
            ObjectiveVehicleID='suspect',
            _clearObjectiveVehicle=True,
        ),
        *DRONE_FLIES_HOME,
        *keep('M98', KEEP_LENS, station.at(4.6, -2, 0.6)),  # where he looks
    ]


def air_mail():
    station = SITES['drone_station_downtown']
    places = {
        'from': {'pavement': spot(station.at(0, 9, 0.25))},  # before the drone, and clear of the trees
        # Roofs that the drone sees past the tower beside its station
        'to': numbered('roof', [spot(SITES[site].at(up=21)) for site in ('stock_exchange', 'bank')]),
    }
    draw = {
        key: spot(SetRandomTransformObjectiveDecorator={'_objectiveTransformID': key, '_transforms': refs(choices)})
        for key, choices in places.items()
    }
    return [
        step('Crime'),
        step(
            'UseDrone',
            FLY_DRONE,
            station.centre,
            0,
            draw,
            marks='here',
            droneVehicleID='Vehicle.CargoDrone',
        ),
        step(
            'DeliverDronePackage',
            children={**places['from'], **places['to']},
            ring=True,
            marks=1.5,
            timeLimit=150,
            _packageBlueprint=template('vehicles/drones/parcel'),
            _fromObjectiveTransformID='from',
            _toObjectiveTransformID='to',
            _pickUpPackageDescriptionID=LIFT_PARCEL,
            _deliverPackageDescriptionID=DELIVER_PARCEL,
        ),
        *DRONE_FLIES_HOME,
        *keep('ToxicGun', KEEP_FIND, station.at(0, 5, 0.6)),
    ]


def eaten(name, arena):
    """Half a bus and two road signs."""

    def thing(model, at, pitch=0, yaw=0, **components):
        return {**spot(at, **components), 'base': f'Assets/{model}', 'rotation': [pitch, yaw, 0]}

    hull = {'m_Center': [0, 1.5, 1.5], 'm_Size': [2.4, 2.4, 5.6]}
    return numbered(
        name,
        [
            thing('vehicles/meshes/bus.glb#Body', arena.at(5.5, 14, -0.6), -34, 300, BoxCollider=hull),
            thing('meshes/props.glb#RoadSign', arena.at(-1.6, 10.4, 0.1), 86, 250),
            thing('meshes/props.glb#RoadSign', arena.at(-2.6, 9.2, 0.1), 86, 200),
        ],
    )


def lunch_box(at, yaw):
    return {**spot(at, yaw), 'base': 'Assets/quests/props/props.glb#Lunch'}


def monster():
    arena = SITES['boss_arena']
    # It sleeps in the sand until he is there
    asleep = {
        **spot(
            arena.at(up=-1.3),
            arena.yaw + 20,
            ClipPlayer={'m_Clips': ['Assets/bosses/meshes/crab.glb#idle'], 'm_Speed': 0.4},
        ),
        'base': 'Assets/bosses/meshes/crab.glb',
    }
    # Beside it one sees how large it is
    starter = {
        **spot(arena.at(-4.9, 3, 0)),
        'base': 'Assets/vehicles/meshes/taxi.glb#Body',
        'rotation': [-24, arena.yaw + 110, 12],
    }
    # It sinks into the sand and leaves what it has eaten
    fountain = spot(arena.at(ahead=9.5), base='quests/props/SandFountain')
    return [
        # Between the altars that wake it, so that he is there before he can use one
        go_to(arena.at(ahead=26), TO_ARENA, 14, children={'asleep': asleep, 'starter': starter}),
        step('KillBoss', DEFEAT_BOSS, arena.centre, marks=4, BossID='karcinomorph'),
        *keep(
            'KittyGun',
            LOOK_INSIDE,
            arena.at(0.9, 10, 0.6),
            {**eaten('eaten', arena), 'lunch': lunch_box(arena.at(ahead=9), 60), 'fountain': fountain},
        ),
        # Still there while he looks at it, and as long as he does
        step(
            'WaitForSeconds',
            children={
                'meal': spot(children=eaten('found', arena), StaysToTheEndObjectiveDecorator={}),
            },
            timeLimit=1.5,
            hideTimeLimit=True,
        ),
    ]


def leftovers():
    """The ranger has taken the lunch box along."""
    site = SITES['quest_giver_desert']
    crate = prop('props.glb#Crate', site.at(-1.45, -0.6), site.yaw + 20)
    lunch = lunch_box(site.at(-1.45, -0.6, 0.77), site.yaw + 20)
    return last_words('Ranger', site.centre, site.yaw, crate=crate, brought=lunch)


def lunch_is_served():
    """He brings her what the crab had, and it ends as it began."""
    site = SITES['quest_giver_town']
    flight = ((0, 0.6, 1.7), (2.6, -0.7, 2.3), (8, -3, 3.6), (17, -8, 7), (34, -17, 15))
    theft = {
        **picture(site.at(-1.2, 3, 1.5), site.at(0.4, 0, 1.5), 'theft'),
        **thief('robber', *(site.at(*place) for place in flight), speed=2.6),
    }
    return [
        go_to(site.at(ahead=1.3), TO_MARLA, 4.5),
        TALK_HERE,
        dialogue(70326, 'woman_line_2', 'man_line_6', 'woman_line_3', children=theft, dialogHeaderTextID=70211),
    ]


def lunch_box_returns():
    """Meanwhile a gull has seen something."""
    site = SITES['quest_giver_town']
    way = [site.at(*place) for place in ((6, -3, 4.2), (9, -1, 4.6), (12, -5, 4.9), (8, -7, 4.4))]
    return {
        **close_up(site.centre, site.yaw, -1),
        **thief('watcher', *way, speed=3, closed=True, bird='Gull'),
    }


def with_wife():
    """Theo had an evening off."""
    site = SITES['quest_giver_park']
    wife = figure('citizen_b', site.at(-0.8, -0.15), site.yaw + 12, 'life.glb#listen')
    return last_words('Theo', site.centre, site.yaw, wife=wife)


def with_pigeon():
    """It has found a place to land on Ida. Nothing impresses her."""
    site = SITES['quest_giver_downtown']
    return last_words(
        'Ida', site.centre, site.yaw, bird=prop('street_things.glb#Pigeon', site.at(up=1.79), site.yaw + 35)
    )


def prop(name, at, yaw=0, size=1):
    return {**spot(at, yaw), 'base': f'Assets/meshes/{name}', 'scale': [size] * 3}


def under_table():
    site = SITES['quest_giver_town']
    table = {**spot(site.centre, site.yaw), 'base': 'Assets/quests/props/props.glb#Table'}
    return last_words('Marla', site.centre, site.yaw, -1, clip='cower', table=table)


def behind_crate():
    """Boris has seen the gang."""
    site = SITES['quest_giver_harbour']
    crate = prop('props.glb#Crate', site.at(0.95, 0.85), site.yaw + 20)
    return last_words('Boris', site.centre, site.yaw, clip='cower', crate=crate)


def with_thief():
    """It has not had enough."""
    site = SITES['quest_giver_town']
    way = [site.at(*place) for place in ((2.5, -3, 2.5), (0.5, -4.5, 2.7), (-2, -3.5, 2.4), (0.3, -2.4, 2.2))]
    return last_words('Marla', site.centre, site.yaw, -1, **thief('regular', *way, speed=2.2, closed=True))


def giver(name, text, look, site, **more):
    return Giver(name, text, look, SITES[site].centre, SITES[site].yaw, **more)


GIVERS = [
    giver(
        'Marla',
        70201,
        'marla',
        'quest_giver_town',
        line=(
            Quest(
                'Errands',
                70400,
                500,
                errands(),
                throughout={'aid': first_aid(SITES['quest_giver_town'].at(-2, 2))},
                lost=70391,
            ),
            Quest(
                'ProtectionRacket',
                70404,
                800,
                protection_racket(),
                throughout={'aid': first_aid(RICOS_YARD(-3.5, -6.5))},
                ending=under_table(),
                lost=70391,
            ),
        ),
        singles=(Quest('TargetPractice', 70402, 350, target_practice()),),
    ),
    giver(
        'Theo',
        70202,
        'theo',
        'quest_giver_park',
        singles=(
            Quest('FairFare', 70406, 600, fair_fare(), while_talking=ROSALINDA, lost=70365),
            Quest('NightShift', 70408, 300, night_shift(), repeatable=True, ending=with_wife(), won=70335, lost=70364),
            Quest('StreetRace', 70410, 450, street_race(), repeatable=True, won=70366, lost=70388),
        ),
    ),
    giver(
        'Boris',
        70203,
        'boris',
        'quest_giver_harbour',
        singles=(
            Quest(
                'TailTheVan',
                70412,
                800,
                tail_the_van(),
                throughout={'aid': first_aid(pavement(903, 313))},  # on his way from the car
                lost=70389,
            ),
            Quest(
                'Repossession',
                70414,
                800,
                repossession(),
                throughout={'aid': first_aid(pavement(706.5, 163))},
                lost=70368,
            ),
            Quest(
                'Roadblock',
                70416,
                900,
                roadblock(),
                throughout={**gang_at_roadblock(), 'aid': first_aid(DOCK(-4.6, -10))},
                ending=behind_crate(),
            ),
            Quest('Valet', 70426, 500, valet(), lost=70373),
        ),
    ),
    giver(
        'Ida',
        70204,
        'ida',
        'quest_giver_downtown',
        unlocked_by='FairFare',
        singles=(
            Quest(
                'Decoy', 70418, 1000, decoy(), throughout={'round': film_route(1), 'back': film_route(-1)}, lost=70390
            ),
            Quest('EyeInTheSky', 70420, 900, eye_in_the_sky(), throughout=queue_for_coupe('seen'), ending=front_page()),
            Quest('AirMail', 70422, 300, air_mail(), repeatable=True, ending=with_pigeon(), won=70346, lost=70392),
        ),
    ),
    giver(
        'Ranger',
        70205,
        'ranger',
        'quest_giver_desert',
        map_icon='Lunch',  # Marla has spoken of it
        line=(
            Quest('Monster', 70424, 2000, monster(), ending=leftovers()),
            Quest(
                'LunchIsServed',
                70428,
                1200,
                lunch_is_served(),
                while_talking=lunch_box_returns(),
                ending=with_thief(),
                told_by='Marla',
            ),
        ),
    ),
]
