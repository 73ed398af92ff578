"""The catalogues of challenges and achievements."""
import math
import sys
from pathlib import Path

from json_text import write_json

OUTPUT = 'Settings'
DEFEAT_WITH, USE_ON_PEOPLE, USE, BUY, DESTROY_CARS_WITH = range(77020, 77025)
THROW, PUT_DOWN, TIE = range(77025, 77028)
DESTROY_WITH_POWER, DEFEAT_WITH_POWER = 95211, 95213
USE_POWER, USE_POWER_ON_PEOPLE = 95214, 95215

# Deed, text of its name (the weapon's, where there is one), text of its description, target for one day. What a new
# player can do within his first hour comes daily, and with what he gets or can afford in his first days also weekly; the
# rest gives him a month.
FIRST_HOUR = [
    ('UnlockLocks', 77051, 95200, 2),
    ('FinishTracksInAirTracks', 95201, 95202, 1),
    ('BuyGrenade', 50032, BUY, 2),
    ('BuyMolotov', 62000, BUY, 2),
    ('BuyShuriken', 62005, BUY, 3),
    ('ThrowShuriken', 62005, THROW, 10),
    ('UseBearTraps', 62004, PUT_DOWN, 3),
]
# Powers by the text of their name. They are counted for people and for things.
POWERS = {
    'Dragon': 64008,
    'Golem': 64010,
    'GroundBurst': 64004,
    'LargeMeteor': 64012,
    'StoneFall': 64014,
    'WormHole': 64030,
    'ThrowingAxe': 64028,
    'AcidSphere': 64024,
    'WaterBending': 64018,
    'WaterSnake': 64020,
    'GroundHit': 64000,
    'SkullDash': 64016,
    'Earthquake': 64002,
    'GreatLeap': 64006,
    'HellGate': 63020,
    'Voodoo': 64036,
}
FIRST_DAYS = [
    ('ThrowThings', 51074, 51075, 10),
    ('GasPeopleWithRiotGun', 60035, USE_ON_PEOPLE, 5),
    ('AttachBalloonsWithBalloonGun', 60023, TIE, 10),
    ('ImpalePeopleWithSpear', 62007, USE_ON_PEOPLE, 3),
    ('VaccinatePeople', 61006, USE_ON_PEOPLE, 5),
    ('InfectPeopleWithLeprosy', 61005, USE_ON_PEOPLE, 3),
    ('KillPeopleWithChainsaw', 61004, DEFEAT_WITH, 5),
    ('ChopOffLimbs', 95209, 95210, 5),
    ('SetupProximityMines', 62003, PUT_DOWN, 2),
    ('BuyProxyMine', 62003, BUY, 1),
    ('BuyGravityGrenade', 62002, BUY, 1),
    ('BuyStickyRocket', 62006, BUY, 1),
    ('BuyBikes', 51072, 51073, 0.05),
]
LATER = [
    ('KillPeopleWithClaws', 61012, DEFEAT_WITH, 5),
    ('KillPeopleWithHeadCracker', 60041, DEFEAT_WITH, 5),
    ('KillPeopleWithBeeGun', 60043, DEFEAT_WITH, 5),
    ('KillPeopleWithParasiteGun', 60036, DEFEAT_WITH, 5),
    ('KillPeopleWithPigGun', 60045, DEFEAT_WITH, 5),
    ('KillPeopleWithFrogGun', 60037, DEFEAT_WITH, 5),
    ('KillPeopleWithInflateBeam', 60050, DEFEAT_WITH, 5),
    ('KillPeopleWithKittyGun', 60044, DEFEAT_WITH, 5),
    ('DestroyCarsWithKittyGun', 60044, DESTROY_CARS_WITH, 2),
    ('DestroyCarsWithFrogGun', 60037, DESTROY_CARS_WITH, 2),
    ('KillPeopleDanceWithTechnoGun', 60052, USE_ON_PEOPLE, 5),
    ('ImpalePeopleWithCrossbow', 60044, USE_ON_PEOPLE, 3),  # only harpoons pin people
    ('ThrowPeopleWithGravityGun', 60039, USE_ON_PEOPLE, 5),
    ('ThrowObjectsWithGravityGun', 60039, USE, 5),
    ('HooverThingsWithVacuumGun', 60051, USE, 10),
    ('BuySportsCars', 76010, 51071, 0.05),
    ('BuyAtmInvestmentsShops', 51076, 51077, 0.05),
    ('OrderAtmInvestmentsAdvertisements', 95205, 95206, 1),
    ('HealHpWithHealingAbility', 63030, 95207, 150),
    ('SmashThingsWithTreeOrPole', 63036, 95208, 10),
    ('StickThingsWithItemSticker', 64042, 95212, 3),
    ('TeleportAnythingWithRiftAbility', 64044, USE_POWER, 3),
    ('MakePeopleVomitFromToxicFart', 64032, USE_POWER_ON_PEOPLE, 5),
    ('KillPeopleWithSharkAbility', 64040, DEFEAT_WITH_POWER, 3),
    *((f'KillPeopleWith{power}Ability', name, DEFEAT_WITH_POWER, 5) for power, name in POWERS.items()),
    *(
        (f'DestroyThingsWith{power}Ability', name, DESTROY_WITH_POWER, 2)
        for power, name in POWERS.items()
        if power != 'SkullDash'  # it only throws them
    ),
]
# Category, how many days' targets it asks for, points of the track
CATEGORIES = [('Daily', 1, 40), ('Weekly', 4, 80), ('Monthly', 12, 160)]

# Id, text of its title, targets of the three stars. The first star of most comes within the first hours, whatever he does then.
COUNTS, FEW, ONCE, EACH = (10, 50, 250), (3, 10, 50), (1, 10, 30), (1, 2, 3)
SUMS = (1000, 10000, 100000)
BOTH = (1, 2, 2)  # where the world has only two
ACHIEVEMENTS = [
    ('steal_cars', 51110, (3, 10, 30)),
    ('quests', 51112, (3, 12, 30)),
    ('work', 51114, SUMS),
    ('kill_people', 77030, (25, 250, 2500)),
    ('beat_people', 77031, COUNTS),
    ('kung_fu', 77032, (25, 250, 1000)),
    ('kill_people_fire', 77033, COUNTS),
    ('kill_people_acid', 77034, FEW),
    ('sticky_rockets', 77035, FEW),
    ('helicopters', 77036, ONCE),
    ('glass_break', 77037, (25, 100, 500)),
    ('steal_money', 77038, (15, 50, 250)),
    ('earn_money', 77039, (3000, 50000, 1000000)),
    ('spending_money', 77040, (3000, 50000, 1000000)),
    ('taxidriver', 77041, (4, 30, 150)),  # two for a whole ride
    ('ambulance', 77042, (4, 30, 150)),
    ('fireman', 77043, FEW),
    ('policeman', 77044, FEW),
    ('junkyard', 77045, (1, 5, 20)),
    ('cannon_clown', 77046, FEW),
    ('buyGuns', 77047, (4, 15, 25)),
    ('lootboxes', 77048, ONCE),
    ('planes', 77049, BOTH),
    ('hack_atms', 77050, FEW),
    ('lockpick_locks', 77051, FEW),
    ('barber', 85013, COUNTS),
    ('buyHouses', 77200, BOTH),
    ('invest', 77201, SUMS),
    ('buyMasks', 77202, EACH),
    ('buyHats', 77203, EACH),
    ('buyGlasses', 77204, EACH),
    ('skate_skins', 77205, EACH),
    ('steal_skateboards', 77206, ONCE),
    ('steal_bicycles', 77207, ONCE),
    ('steal_motorbikes', 77208, ONCE),
    ('casino_money', 77209, SUMS),
    ('mechs', 77210, ONCE),
    ('garage_cars', 77211, ONCE),
    ('lockpick_money', 77212, (1000, 10000, 50000)),
]
# Achievements that count what the save already owns
BUY_TYPES = {'planes': 'BuyPlanes', 'buyMasks': 'BuyMasks', 'buyHats': 'BuyHats', 'buyGlasses': 'BuyGlasses'}
DESCRIPTIONS = {
    'steal_cars': 51111,
    'quests': 51113,
    'work': 51115,
    'kill_people': 77100,
    'beat_people': 77101,
    'kung_fu': 77102,
    'kill_people_fire': 77103,
    'kill_people_acid': 77104,
    'sticky_rockets': 77105,
    'helicopters': 77106,
    'glass_break': 77107,
    'steal_money': 77108,
    'earn_money': 77109,
    'spending_money': 77110,
    'taxidriver': 77111,
    'ambulance': 77112,
    'fireman': 77113,
    'policeman': 77114,
    'junkyard': 77115,
    'cannon_clown': 77116,
    'buyGuns': 77117,
    'lootboxes': 77118,
    'planes': 77119,
    'hack_atms': 77120,
    'lockpick_locks': 95200,
    'barber': 77121,
    'buyHouses': 77122,
    'invest': 77123,
    'buyMasks': 77124,
    'buyHats': 77124,
    'buyGlasses': 77124,
    'skate_skins': 77125,
    'steal_skateboards': 77126,
    'steal_bicycles': 77126,
    'steal_motorbikes': 77126,
    'casino_money': 77127,
    'dancing': 84016,
    'mechs': 77128,
    'garage_cars': 77129,
    'lockpick_money': 77130,
}
STARS = ('OneStarReward', 'TwoStarReward', 'ThreeStarReward')
MONEY, EXPERIENCE = (200, 1000, 5000), (200, 1000, 4000)
# Goals that are reached by buying pay less than what they ask for costs.
CHEAP, MONEY_OF_CHEAP = ('buyMasks', 'buyHats', 'buyGlasses', 'skate_skins'), (100, 200, 400)


def challenge(deed, name, description, target, categories=CATEGORIES):
    return {
        'id': deed,
        'challengeType': deed,
        'challengeName': name,
        'challengeDescription': description,
        'activeDurations': [category for category, _, _ in categories],
        'challengeSpecifics': [
            {'challengeDuration': category, 'targetValue': math.ceil(target * days), 'rewardAmount': points}
            for category, days, points in categories
        ],
    }


def achievement(name, title, targets):
    record = {'id': name, 'TitleID': title, 'DescriptionID': DESCRIPTIONS[name]}
    prizes = MONEY_OF_CHEAP if name in CHEAP else MONEY
    for star, (field, money, experience, target) in enumerate(zip(STARS, prizes, EXPERIENCE, targets), 1):
        store = {'AchievementStoreID': f'{name}.{star}'}
        record[field] = {
            'TargetValue': target,
            'MoneyReward': money,
            'ExperienceReward': experience,
            'AchievementStoreData': store,
        }
    return {**record, 'IsBuyAchievement': True, 'BuyType': BUY_TYPES[name]} if name in BUY_TYPES else record


def main(out):
    note = 'Generated by tools/content/loot/goals.py. Add your own in a fragment.'
    groups = FIRST_HOUR, FIRST_DAYS, LATER
    challenges = [challenge(*row, CATEGORIES[i:]) for i, group in enumerate(groups) for row in group]
    write_json(out / 'ChallengeSettings.asset', note, {'type': 'ChallengeSettings', 'items': challenges})
    achievements = [achievement(*row) for row in ACHIEVEMENTS]
    write_json(out / 'AchievementSettings.asset', note, {'type': 'AchievementSettings', 'Achievements': achievements})


if __name__ == '__main__':
    main(Path(sys.argv[1]))
