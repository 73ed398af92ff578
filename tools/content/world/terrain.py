"""The shape of the mainland: a level plain for roads and sites, and around it hills, beaches and the sea bed."""
import math
from functools import cache

import numpy as np
from shapely.geometry import LineString, Point, Polygon, box
from shapely.ops import unary_union
from shapely.prepared import prep

from world import sites
from world.sites import GROUND, QUAY, SEA, SUMMIT

BED = 4.3  # height of the open sea's bed, just below the lowest dip around the old town
OLD_BED = box(75, -25, 525, 525)  # the old town brings its own sea bed
BEACH = 26  # metres from the waterline up to the plain
# Height by the distance inland from the waterline
SHORE_PROFILE = ((-60, -38, -18, -7, 0, 14, BEACH - 2), (BED, 8.5, 14, 16.5, SEA, 19.4, GROUND))
COAST = (
    *((450, 100), (700, 95), (880, 100), (960, 135), (1060, 165), (1150, 130), (1260, 145), (1295, 260), (1262, 420)),
    *((1305, 600), (1270, 740), (1315, 900), (1305, 1080), (1325, 1240), (1200, 1345), (1010, 1350), (870, 1275)),
    *((740, 1325), (620, 1400), (430, 1430), (260, 1425), (110, 1350), (70, 1200), (75, 1040), (130, 920), (85, 780)),
    *((120, 640), (85, 520), (110, 440), (250, 440), (440, 440), (450, 400), (450, 200)),
)
RIVER_BANKS = (442, 476)  # x, through the city
RIVER_COURSE = ((459, 928), (462, 965), (480, 1005), (505, 1040))  # north of the city, up to the lake
LAKE = (512, 1062, 46)
# x, z, radius, height
HILLS = (
    (300, 1200, 180, SUMMIT - GROUND + 6),
    (525, 1280, 110, 46),
    (175, 1075, 70, 22),
    (655, 1290, 62, 15),
    (590, 985, 42, 8),
)
MESAS = ((1195, 1205, 80, 40), (1010, 1260, 58, 24), (1235, 1020, 42, 17))


def smoothed(points, rounds=3):
    """A closed outline with its corners cut."""
    points = np.asarray(points, float)
    for _ in range(rounds):
        following = np.roll(points, -1, 0)
        points = np.stack([0.75 * points + 0.25 * following, 0.25 * points + 0.75 * following], 1).reshape(-1, 2)
    return points


def smoothstep(t):
    t = min(1.0, max(0.0, t))
    return t * t * (3 - 2 * t)


def ripple(x, z, size):
    """Smooth noise, about -1..1."""
    x, z = x / size, z / size
    return 0.6 * math.sin(x + 1.7 * math.sin(0.8 * z + 1)) * math.cos(z + 0.6) + 0.4 * math.sin(1.9 * x - 1.3 * z + 2)


@cache
def docks():
    """Deep water between walls: the harbour, the channels around the old town and the river in the city."""
    water = unary_union(
        [
            box(380, 30, 860, QUAY),
            box(380, 30, 484, 484),
            box(20, 360, 484, 484),
            box(RIVER_BANKS[0], 480, RIVER_BANKS[1], 920),
        ]
    )
    return water.difference(unary_union([footprint(pier) for pier in sites.PIERS.values()]))


def footprint(site, margin=0.0):
    width, depth = site.size[0] / 2 + margin, site.size[1] / 2 + margin
    return Polygon([site.at(x * width, z * depth)[::2] for x, z in ((-1, -1), (1, -1), (1, 1), (-1, 1))])


@cache
def land():
    inland_water = LineString(RIVER_COURSE).buffer(14, 3).union(Point(LAKE[:2]).buffer(LAKE[2], 5))
    return Polygon(smoothed(COAST)).difference(inland_water)


@cache
def plain():
    """All that lies at the height GROUND."""
    hills = unary_union([Point(x, z).buffer(radius + 1, 6) for x, z, radius, _ in HILLS + MESAS])
    piers = [footprint(pier) for pier in sites.PIERS.values()]
    level = unary_union([land().buffer(-BEACH, 3).simplify(0.5).difference(hills).difference(docks()), *piers])
    return max(getattr(level, 'geoms', [level]), key=lambda polygon: polygon.area)


@cache
def _shore():
    return prep(land()), land().boundary


def inland(x, z):
    """Metres from the waterline; negative in the water."""
    inside, waterline = _shore()
    return waterline.distance(Point(x, z)) * (1 if inside.contains(Point(x, z)) else -1)


def hill_height(x, z):
    height = 0
    for hills, is_mesa in (HILLS, False), (MESAS, True):
        for hx, hz, radius, top in hills:
            way = math.hypot(x - hx, z - hz) / radius
            if way < 1:
                way += 0.45 * way * (1 - way) * ripple(x, z, radius / 4)
                height += top * (smoothstep((1 - way) * 2.2) if is_mesa else math.cos(way * math.pi / 2) ** 2)
    return height


@cache
def wild_height(x, z):
    """Of the ground outside the plain."""
    distance = inland(x, z)
    height = np.interp(distance, *SHORE_PROFILE) + hill_height(x, z) * smoothstep(distance / 50)
    return float(min(height, SUMMIT, BED + 0.9 * docks().distance(Point(x, z))))


@cache
def _plain():
    return prep(plain())


def height(x, z):
    return GROUND if _plain().intersects(Point(x, z)) else wild_height(x, z)


def is_desert(x, z):
    (cx, _, cz), radius = sites.DESERT
    return math.hypot(x - cx, z - cz) < radius + 60 and x > 880
