"""The plan of the world as plain data: districts, named sites, the rail loop and the air routes.

Everything is in scene coordinates: x is east, z is north, yaw 0 faces north and 90 east. Generators take their places from here:

    from world import sites
    shop = sites.SITES['weapon_shop']
    marker = {'position': shop.door, 'rotation': [0, shop.yaw, 0]}
    crate = sites.SITES['military_yard'].at(right=10, ahead=-5)

Every site is level and reserved. On a site with a `building`, the world's generators put up that building with its sign, and
`door` is the free spot in front of it. Any other site is bare ground that its owner fills.
"""
import math
from typing import NamedTuple

NORTH, EAST, SOUTH, WEST = 0, 90, 180, 270
TOWN_ORIGIN = (300, 20, 300)  # of the old town's own coordinates (city.py)
ROAD, GROUND, SEA, SEA_BED = 20.0, 20.08, 17.6, 5.2  # heights; a worm hole opens across a kerb of up to 0.1
BORDERS = (-100, -130, 1460, 1560)  # west, south, east, north: walls out at sea
CEILING = 520
FORECOURT = 6  # metres of free pavement between a lot's front edge and its building
DOOR_STEP = 1.5  # from a facade to the spot in front of its door


class Site(NamedTuple):
    district: str
    centre: tuple  # x, y, z on the ground
    size: tuple  # metres across the entrance, and from front to back
    yaw: float  # the way the entrance faces
    building: str = ''  # style of the building on it; 'town' is a house of the old town, which fills its site

    def at(self, right=0.0, ahead=0.0, up=0.0):
        """A position relative to the centre; ahead is towards the entrance."""
        sin, cos = math.sin(math.radians(self.yaw)), math.cos(math.radians(self.yaw))
        x, y, z = self.centre
        return (round(x + ahead * sin + right * cos, 2), round(y + up, 2), round(z + ahead * cos - right * sin, 2))

    @property
    def door(self):
        """The spot in front of the building's door, or the middle of an open site's front edge."""
        front = self.size[1] / 2
        if not self.building:
            return self.at(ahead=front)
        return self.at(ahead=front + DOOR_STEP - (0 if self.building == 'town' else FORECOURT))


def site(district, x, z, width, depth, yaw, building='', y=GROUND):
    return Site(district, (x, y, z), (width, depth), yaw, building)


# West, south, east, north
DISTRICTS = {
    'town': (166, 226, 434, 434),
    'housing': (110, 484, 436, 880),
    'downtown': (484, 530, 1000, 880),
    'industry': (484, 140, 1000, 530),
    'airfield': (1000, 170, 1260, 760),
    'military': (1070, 760, 1260, 900),
    'woods': (110, 880, 600, 1390),
    'farmland': (600, 880, 880, 1330),
    'desert': (880, 900, 1290, 1330),
}

TOWER_HEIGHT = 168  # of the tallest tower, above the ground
SUMMIT = 110.0  # height of the highest hill's top

SITES = {
    # The old town: what a new player needs
    'weapon_shop': site('town', 314.6, 285.4, 10, 10, NORTH, 'town'),
    'clothes_shop': site('town', 285.4, 285.4, 10, 10, NORTH, 'town'),
    'skate_shop': site('town', 285.4, 374.6, 10, 10, SOUTH, 'town'),
    'loot_shop': site('town', 314.6, 374.6, 10, 10, SOUTH, 'town'),
    'dog_shop': site('town', 405.4, 285.4, 10, 10, NORTH, 'town'),
    'fast_food_town': site('town', 374.6, 374.6, 10, 10, SOUTH, 'town'),
    'house_town': site('town', 330, 254.6, 10, 10, SOUTH, 'town'),
    'cash_machine_town': site('town', 346, 313, 2, 2, SOUTH),
    'quest_giver_town': site('town', 316, 314, 3, 3, SOUTH),
    'quest_giver_park': site('town', 291.5, 335, 2, 2, EAST),
    'drone_station_town': site('town', 344, 346, 4, 4, NORTH),
    # Just over the east bridge
    'vehicle_shop': site('industry', 572, 327, 36, 30, SOUTH, 'showroom'),
    'vehicle_shop_yard': site('industry', 614, 327, 40, 30, SOUTH),  # bought vehicles appear here
    'garage_harbour': site('industry', 566, 276, 20, 24, NORTH),
    'fast_food_harbour': site('industry', 620, 277, 22, 22, NORTH, 'diner'),
    'landfill': site('industry', 925, 340, 60, 50, SOUTH),
    'skate_park': site('industry', 595, 487, 80, 56, NORTH),
    'drone_station_harbour': site('industry', 740, 166, 6, 6, SOUTH),
    'ship_shop': site('industry', 650, 165, 18, 24, NORTH, 'shop'),
    'quest_giver_harbour': site('industry', 690, 150, 3, 3, NORTH),
    'cash_machine_harbour': site('industry', 600, 285, 2, 2, NORTH),
    # Downtown
    'hospital': site('downtown', 595, 562, 60, 40, SOUTH, 'hospital'),
    'police_station': site('downtown', 705, 559, 44, 34, SOUTH, 'police'),
    'bank': site('downtown', 684, 669, 36, 34, SOUTH, 'bank'),
    'stock_exchange': site('downtown', 728, 669, 36, 34, SOUTH, 'exchange'),
    'casino': site('downtown', 815, 565, 56, 46, SOUTH, 'casino'),
    'dance_club': site('downtown', 905, 557, 30, 30, SOUTH, 'club'),
    'salon': site('downtown', 572, 664, 20, 24, SOUTH, 'shop'),
    'fast_food_downtown': site('downtown', 620, 663, 22, 22, SOUTH, 'diner'),
    'garage_downtown': site('downtown', 946, 554, 20, 24, SOUTH),
    'house_downtown': site('downtown', 595, 779, 30, 34, SOUTH, 'apartments'),
    'tower': site('downtown', 815, 700, 44, 50, SOUTH, 'tower'),
    'plaza': site('downtown', 705, 805, 84, 84, SOUTH),
    'cash_machine_downtown': site('downtown', 706, 655, 2, 2, SOUTH),
    'quest_giver_downtown': site('downtown', 800, 660, 3, 3, SOUTH),
    'drone_station_downtown': site('downtown', 842, 660, 6, 6, SOUTH),
    'wingsuit_start_tower': site('downtown', 815, 697, 12, 12, WEST, y=GROUND + TOWER_HEIGHT),
    # Housing, over the north bridge
    'house_suburb': site('housing', 322, 580, 20, 22, WEST),
    'house_villa': site('housing', 275, 800, 28, 28, EAST),
    'garage_suburb': site('housing', 277, 580, 20, 24, EAST),
    'cash_machine_suburb': site('housing', 312, 560, 2, 2, WEST),
    'quest_giver_suburb': site('housing', 312, 620, 3, 3, WEST),
    # The airfield
    'runway': site('airfield', 1200, 470, 30, 500, NORTH),
    'apron': site('airfield', 1160, 330, 200, 50, EAST),  # stands for airplanes, open to the runway
    'terminal': site('airfield', 1090, 530, 60, 36, WEST, 'terminal'),
    'aircraft_shop': site('airfield', 1087, 460, 26, 30, WEST, 'hangar'),
    'helipad_1': site('airfield', 1100, 400, 20, 20, WEST),
    'helipad_2': site('airfield', 1100, 365, 20, 20, WEST),
    'air_track_start': site('airfield', 1150, 600, 30, 30, NORTH),
    'quest_giver_airfield': site('airfield', 1074, 490, 3, 3, WEST),
    'military_yard': site('military', 1140, 830, 100, 130, WEST),
    # The desert
    'prison': site('desert', 1115, 960, 70, 84, WEST, 'prison'),
    'boss_arena': site('desert', 995, 1010, 100, 100, EAST),
    'gift_rocket': site('desert', 1100, 1060, 24, 24, WEST),
    'quest_giver_desert': site('desert', 1072, 1020, 3, 3, WEST),
    # The farm
    'farmhouse': site('farmland', 674, 945, 22, 24, WEST, 'house'),
    'farm_market': site('farmland', 670, 975, 14, 14, WEST),
    'silo': site('farmland', 672, 1000, 16, 16, WEST),
    'quest_giver_farm': site('farmland', 662, 961, 3, 3, WEST),
    **{f'field_{i + 1}': site('farmland', 715 + 32 * (i % 4), 950 + 32 * (i // 4), 24, 24, WEST) for i in range(8)},
    **{f'enclosure_{i + 1}': site('farmland', 715 + 32 * i, 1022, 24, 20, SOUTH) for i in range(4)},
    # The woods
    'mine_entrance': site('woods', 350, 1000, 40, 36, SOUTH),
    'quest_giver_woods': site('woods', 322, 984, 3, 3, SOUTH),
    'wingsuit_start_summit': site('woods', 300, 1200, 16, 16, SOUTH, y=SUMMIT),
}

# Where animals roam, on open and roughly level ground: centre and radius
ANIMAL_RANGES = {
    'woods': ((215, GROUND, 945), 35),
    'meadow': ((770, GROUND, 1090), 40),
    'desert': ((960, GROUND, 1105), 28),
}
DESERT = ((1080, GROUND, 1120), 215)  # centre and radius of the sand


def named(prefix):
    """All sites of one kind, such as named('cash_machine') or named('field')."""
    return {name: place for name, place in SITES.items() if name.startswith(prefix)}


def rounded_loop(west, south, east, north, radius, y, steps=8):
    """A closed polyline around a rectangle, clockwise seen from above, starting northwards on its west side."""
    corners = (
        (west + radius, north - radius, 270),
        (east - radius, north - radius, 0),
        (east - radius, south + radius, 90),
        (west + radius, south + radius, 180),
    )
    points = []
    for x, z, start in corners:
        for step in range(steps + 1):
            angle = math.radians(start + 90 * step / steps)
            points.append((round(x + radius * math.sin(angle), 2), y, round(z + radius * math.cos(angle), 2)))
    return points[-1:] + points[:-1]


# The railway is one closed track on a viaduct, so it never meets the traffic. The world builds deck, rails and platforms.
RAIL_TOP = 27.2  # height of the top of the rails; the deck lies 0.2 m lower
RAIL_GAUGE = 1.5
RAIL_DECK_WIDTH = 7
RAIL_LOOP = rounded_loop(505, 442, 1020, 900, 70, RAIL_TOP)
# Centre on the track, platform width and length, direction of travel. The platform lies to the left of the train, from 1.9 m
# beside the track's middle, level with the rails; a ramp leads down from its front end.
STATIONS = {
    'central': site('downtown', 505, 600, 6, 70, NORTH, y=RAIL_TOP),
    'airport': site('airfield', 1020, 660, 6, 70, SOUTH, y=RAIL_TOP),
}

# The harbour's quay runs along z = QUAY; the water is 12 m deep right up to it and to the piers.
QUAY = 140
PIERS = {f'pier_{i + 1}': site('industry', x, QUAY - 35, 12, 70, SOUTH) for i, x in enumerate((600, 700, 800))}
# On the water, bow towards the open sea
BERTHS = {
    'berth_1': site('industry', 611, 110, 8, 24, SOUTH, y=SEA),
    'berth_2': site('industry', 689, 110, 8, 24, SOUTH, y=SEA),
    'berth_3': site('industry', 711, 110, 8, 24, SOUTH, y=SEA),
    'berth_large': site('industry', 818, 100, 20, 70, SOUTH, y=SEA),
    'berth_town': site('town', 440, 255, 8, 20, SOUTH, y=SEA),
}
# Closed polylines above all roofs and hills on their way
AIR_ROUTES = {
    'holding': rounded_loop(950, 100, 1380, 950, 190, 170, 3),
    'grand_tour': rounded_loop(150, 150, 1200, 1250, 300, 240, 3),
}
