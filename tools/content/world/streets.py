"""The mainland's roads, in scene coordinates. One plan gives the lanes, the asphalt, the pavements and the markings."""
import math
import random
from functools import cache
from itertools import pairwise
from typing import NamedTuple

from shapely.geometry import LineString, Point, Polygon
from shapely.ops import substring, unary_union

from world.sites import TOWN_ORIGIN

STOP_LINE = 13  # metres from a crossing's middle
ZEBRA = (9, 12)
KERB_RADIUS = 4
LONG = 136  # metres between crossings from which a street is divided, so that pursuers may appear halfway


class Profile(NamedTuple):
    half: float  # metres from the middle to the kerb
    pavement: float  # metres from the middle to the pavement's outer edge; 0 without pavements
    lanes: int = 1  # each way
    parking: float = 0  # metres from the middle to a parked car; 0 without a parking lane


HIGHWAY = Profile(7.2, 11.9, lanes=2)
AVENUE = Profile(6.2, 11.9, parking=4.9)
LANE = Profile(6.0, 9.0, parking=4.8)
BRIDGE = Profile(3.5, 5.3)
COUNTRY = Profile(4.0, 0)
HIGHWAY_LANES = {'roadType': 'TwoPositiveTwoNegative', 'centerOffset': 1.9, 'spacingBetweenLines': 3.4}


def north(x, *zs):
    return [(x, z) for z in zs]


def east(z, *xs):
    return [(x, z) for x in xs]


# A point (x, z) is a crossing, a point (x, z, radius) a rounded corner. Lanes cut corners wider than 60 m.
ROADS = {
    'Ring Highway': (
        HIGHWAY,
        [
            *north(540, 530, 300),
            (540, 200, 45),
            *east(200, 650, 870),
            (980, 200, 60),
            *north(980, 300, 530, 750),
            (980, 860, 60),
            *east(860, 870, 760, 650, 540, 400, 300),
            (170, 860, 60),
            *north(170, 750, 640),
            (170, 530, 60),
            *east(530, 300, 540),
        ],
    ),
    'East Bridge': (BRIDGE, east(300, 420, 540)),
    'North Bridge': (BRIDGE, north(300, 420, 530)),
    'Dock Road': (AVENUE, east(300, 540, 650, 870, 980)),
    'Central Avenue': (AVENUE, east(530, 540, 650, 760, 870, 980, 1060)),
    'Bank Street': (AVENUE, east(640, 540, 650, 760, 870)),
    'Grand Avenue': (AVENUE, east(750, 170, 300, 400, 540, 650, 760, 870, 980, 1060)),
    'River Street': (AVENUE, north(540, 530, 640, 750, 860)),
    'Harbour Avenue': (AVENUE, north(650, 200, 300, 530, 640, 750, 860)),
    'Plaza Street': (AVENUE, north(760, 530, 640, 750, 860)),
    'Foundry Avenue': (AVENUE, north(870, 200, 300, 530, 640, 750, 860)),
    'Airport Road': (LANE, [(980, 300), (1060, 300, 35), *north(1060, 530, 750)]),
    'Maple Street': (LANE, north(300, 530, 640, 750, 860)),
    'Willow Crescent': (
        LANE,
        [(170, 640), (205, 640, 28), (235, 662, 28), (265, 640, 28), (300, 640), (400, 640, 45), *north(400, 750, 860)],
    ),
    'Forest Road': (COUNTRY, [(300, 860), (300, 970, 30), (400, 970, 30), (400, 860)]),
    'Country Road': (
        COUNTRY,
        [(1060, 750), (1060, 1160, 55), (900, 1160, 55), (790, 1210, 55), (650, 1150, 55), (650, 860)],
    ),
}
TOWN_CROSSINGS = {(420, 300): 'E2', (300, 420): 'C4'}  # where the bridges start
TOWN_EDGE = 9.6  # from these to the end of the town's own asphalt


class Stretch(NamedTuple):
    """A road between two crossings."""

    road: str
    profile: Profile
    line: LineString

    def pose(self, along, right=0.0):
        """x, z and yaw at a distance along the road and to the right of its middle."""
        a, b = (self.line.interpolate(min(max(along + step, 0), self.line.length)) for step in (-0.5, 0.5))
        yaw, at = math.atan2(b.x - a.x, b.y - a.y), self.line.interpolate(along)
        return at.x + right * math.cos(yaw), at.y - right * math.sin(yaw), math.degrees(yaw) % 360

    def strip(self, start, end, left, right):
        """The polygon between two distances along the road and two across it."""
        piece = substring(self.line, start, end)
        middle = (left + right) / 2
        if abs(middle) > 1e-6:
            piece = piece.parallel_offset(abs(middle), 'right' if middle > 0 else 'left', join_style=2)
        return piece.buffer(abs(right - left) / 2, cap_style=2, join_style=2)

    def spaced(self, step, margin):
        """Evenly spread distances along the road, about `step` apart and `margin` clear of both crossings."""
        room = self.line.length - 2 * margin
        count = max(1, round(room / step))
        return [margin + room * i / count for i in range(count + 1)] if room > 0 else []


def arc(before, corner, after):
    """Points of a rounded corner."""
    x, z, radius = corner
    start = math.atan2(x - before[0], z - before[1])
    turn = (math.atan2(after[0] - x, after[1] - z) - start + math.pi) % (2 * math.pi) - math.pi
    reach, side = radius * math.tan(abs(turn) / 2), math.copysign(radius, turn)
    cx = x - reach * math.sin(start) + side * math.cos(start)
    cz = z - reach * math.cos(start) - side * math.sin(start)
    steps = max(3, round(abs(turn) * radius / 6))
    angles = (start + turn * i / steps for i in range(steps + 1))
    return [(cx - side * math.cos(angle), cz + side * math.sin(angle)) for angle in angles]


@cache
def stretches():
    found = []
    for name, (profile, points) in ROADS.items():
        line = [points[0]]
        for i, point in enumerate(points[1:], 1):
            if len(point) == 3:
                line += arc(points[i - 1], point, points[i + 1])
                continue
            whole = LineString([*line, point])
            start = TOWN_EDGE if line[0] in TOWN_CROSSINGS else 0
            found.append(Stretch(name, profile, substring(whole, start, whole.length)))
            line = [point]
    return found


def crossings():
    return sorted({p for _, points in ROADS.values() for p in points if len(p) == 2} - set(TOWN_CROSSINGS))


def outline(width_of):
    return unary_union(
        [s.line.buffer(width_of(s.profile), cap_style=2, join_style=2) for s in stretches() if width_of(s.profile)]
    )


@cache
def asphalt():
    """With round kerbs at the crossings."""
    plain = outline(lambda profile: profile.half)
    rounded = plain.buffer(KERB_RADIUS, 3).buffer(-KERB_RADIUS, 3)
    middles = unary_union([Point(at).buffer(STOP_LINE + 2, 2) for at in crossings()])
    return plain.union(rounded.intersection(middles)).simplify(0.03)


@cache
def corridor():
    """Asphalt and pavements together."""
    return outline(lambda profile: profile.pavement).union(asphalt())


def zebra_ends(stretch):
    """The ranges along a road where people cross it."""
    if not stretch.profile.pavement:
        return []
    near, far = ZEBRA
    length = stretch.line.length
    return [(length - far, length - near)] + ([] if stretch.profile is BRIDGE else [(near, far)])


def arrows(stretch):
    """Before the crossings, in the lanes that lead there."""
    for lane in (1.9, 5.3) if stretch.profile.lanes == 2 else (1.8,):
        for way in -1, 1:
            tail = stretch.line.length - 24 if way > 0 else 24
            if stretch.line.length > 60:
                yield stretch.strip(*sorted((tail, tail + 2.2 * way)), way * lane - 0.1, way * lane + 0.1)
                tip = ((2.2, -0.45), (2.2, 0.45), (3.8, 0))
                yield Polygon([stretch.pose(tail + way * along, way * lane + right)[:2] for along, right in tip])


def markings():
    """Polygons with their colours."""
    for s in stretches():
        start, end, half = STOP_LINE + 1, s.line.length - STOP_LINE - 1, s.profile.half
        if s.profile is COUNTRY:
            for x in 0.3 - half, half - 0.3:
                yield s.strip(start, end, x - 0.07, x + 0.07), 'white*0.8'
        if s.profile.pavement and s.profile is not BRIDGE:
            yield from ((arrow, 'white') for arrow in arrows(s))
            for along in range(30, int(end) - 10, 46):  # manholes
                yield Point(s.pose(along, 1.1)[:2]).buffer(0.42, 2), 'asphalt*0.55'
        dashed = (-3.6, 3.6) if s.profile.lanes == 2 else (0,)
        for along in range(start + 1, int(end) - 3, 8):
            for x in dashed:
                yield s.strip(along, along + 3, x - 0.08, x + 0.08), 'white'
        if s.profile.lanes == 2:
            for x in -0.15, 0.15:
                yield s.strip(start, end, x - 0.06, x + 0.06), 'amber'
        if s.profile.parking:
            for x in -3.6, 3.6:
                yield s.strip(start + 4, end - 4, x - 0.05, x + 0.05), 'chalk*0.55'
        for near, far in zebra_ends(s):
            for stripe in range(-int(half - 0.6), int(half - 0.6) + 1):
                yield s.strip(near, far, stripe - 0.25, stripe + 0.25), 'white'
            is_start = near < s.line.length / 2
            at = STOP_LINE - 0.4 if is_start else s.line.length - STOP_LINE
            yield s.strip(at, at + 0.4, *((-half, 0) if is_start else (0, half))), 'white'


def wear():
    """What years leave on streets and pavements: polygons with their colours, and whether they lie on a pavement."""
    dice = random.Random(12)

    def crack(stretch, along, right, steps):
        points = [stretch.pose(along, right)[:2]]
        for _ in range(steps):
            along += dice.uniform(0.4, 1)
            points.append(stretch.pose(along, right + dice.uniform(-0.35, 0.35))[:2])
        return LineString(points).buffer(0.025, 1, cap_style=2, join_style=2)

    for s in stretches():
        if not s.profile.pavement or s.profile is BRIDGE:
            continue
        half, wide = s.profile.half, s.profile.pavement - s.profile.half
        for along in range(36, int(s.line.length) - 36, 23):
            side = dice.choice((-1, 1))
            size = dice.uniform(1.2, 4)
            yield s.strip(along, along + size, -2.9, -dice.uniform(1, 1.9)), 'asphalt*0.86', False
            yield crack(s, along + 5, 2.4, 5), 'asphalt*0.68', False
            near, far = sorted((side * (half - 0.42), side * (half - 0.08)))
            yield s.strip(along + 8, along + 8.6, near, far), 'ink', False
            near, far = sorted(side * (half + wide * share) for share in (0.5, 0.7))
            yield s.strip(along + 11, along + 11.6, near, far), 'steel*0.7', True
            for _ in range(2):
                right = -side * (half + wide * dice.uniform(0.35, 0.8))
                yield crack(s, along + dice.uniform(0, 20), right, 3), 'pavement*0.82', True


def add_lanes(description):
    """Adds the mainland to the old town's road description (docs/traffic.md), whose coordinates are the town's."""

    def position(x, z):
        return [x - TOWN_ORIGIN[0], 0, z - TOWN_ORIGIN[2]]

    def waypoint(point):
        if len(point) == 3:
            return {'corner': position(*point[:2]), 'radius': point[2]}
        return TOWN_CROSSINGS.get(point, '%d_%d' % point)

    for at in crossings():
        description['crossings'][waypoint(at)] = {'at': position(*at), 'radius': STOP_LINE}
    for name, (profile, points) in ROADS.items():
        way = [waypoint(points[0])]
        for before, point in pairwise(points):
            # Not on highways, where fewer cars would come towards him.
            if profile.lanes == 1 and len(before) == len(point) == 2 and math.dist(before, point) > LONG:
                way.append(position((before[0] + point[0]) / 2, (before[1] + point[1]) / 2))
            way.append(waypoint(point))
        description['roads'][name] = {'points': way}
        if profile.lanes == 2:
            description['roads'][name]['lanes'] = HIGHWAY_LANES
    return description


def in_town(x, z, yaw):
    """A pose in the coordinates of the old town, where the templates for traffic stand."""
    return round(x - TOWN_ORIGIN[0], 2), round(z - TOWN_ORIGIN[2], 2), round(yaw, 1)


def in_pairs(slots):
    """Of three places next to each other, two cars close together: people come into a street only away from vehicles."""
    apart = 6.5  # metres from middle to middle
    for first in range(0, len(slots), 3):
        group = slots[first : first + 3]
        middle = sum(group) / len(group)
        yield from (middle - apart / 2, middle + apart / 2) if len(group) > 1 else (middle,)


def kerbside_slots():
    """Every place in a parking lane, as (use, x, z, yaw): 'car', 'container', 'taxi' or 'bus'."""
    with_parking = [s for s in stretches() if s.profile.parking]
    for number, s in enumerate(with_parking):
        backwards = s._replace(line=LineString(s.line.coords[::-1]))
        for side, way in enumerate((s, backwards)):
            slots = way.spaced(21, 24)
            use = ('container', 'car', 'taxi', 'car', 'bus', 'car', 'car')[(2 * number + side) % 7]
            cars = slots if use == 'car' else slots[:-3]  # the approach to a stop or container stays free
            for along in in_pairs(cars):
                yield 'car', *way.pose(along, way.profile.parking)
            if use != 'car' and slots:
                yield use, *way.pose(slots[-1], way.profile.parking - (0.6 if use == 'taxi' else 0))
