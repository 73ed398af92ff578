"""The north: woods on the hills, the farm, and the desert with its prison."""
import sys

from shapely.geometry import LineString, Point
from shapely.geometry import box as rectangle

from shapes import Shape, beam, blob, box, lathe, turn
from world import ground, prison_things, streets, terrain, waters, yard_things
from world.district import District, Look, inset, plot
from world.signs import on_wall, sign
from world.sites import DISTRICTS, FORECOURT, SITES, SOUTH

OUTPUT = 'world/districts'
TREE_LINE = 74


def cactus():
    shape = lathe([(0.35, -0.3), (0.4, 3.4), (0, 3.9)], 5, 'moss*1.1', crease=0, caps=(False, False))
    for side, y in (-1, 1.3), (1, 1.9):
        shape.add(beam((0, y, 0), (side * 0.95, y + 0.2, 0), 0.22, 4, 'moss*1.1', crease=0))
        shape.add(lathe([(0.25, y), (0.25, y + 1.2), (0, y + 1.5)], 4, 'moss*1.1', (side * 0.95, 0, 0), crease=0))
    return shape


def pastimes(d, yard):
    """Games, a garden and the washing; on the walls stands what they would rather see."""
    width, depth = yard.size
    back, things = 0.6 - depth / 2, prison_things

    def put(thing, right, ahead, yaw=0, is_solid=True):
        shape = Shape(crease=0).add(thing, (0, 0, 0), turn(y=yaw))
        (d.solid if is_solid else d.decorate)(shape, yard, right, ahead)

    for size, right, ahead, turned in (
        ((width - 1.2, 0), 0, back, 0),
        ((depth - 1.2, 0), 0.6 - width / 2, 0, 90),
        ((depth - 1.2, 0), width / 2 - 0.6, 0, -90),
    ):
        put(
            box((size[0], 1.1, 0.08), color='teal*0.9').add(box((size[0], 0.16, 0.1), (0, 1.1, 0), 'coral')),
            right,
            ahead,
            turned,
            False,
        )
    put(things.seaside(17, 4.4), -19, back, 0, False)
    for side in -1, 1:  # a running track, and lawns
        d.paint(yard, (width - 9, 2.6), 0, side * (depth / 2 - 5.8), 'terracotta*0.75')
        d.paint(yard, (2.6, depth - 14.2), side * (width / 2 - 5.8), 0, 'terracotta*0.75')
    d.paint(yard, (15, 13), 24.6 - 0.5, 8, 'leaf*0.75')
    d.paint(yard, (26, 6.5), 4, 19.5, 'leaf*0.75')
    d.paint(yard, (16, 12), 18, back + 13, 'leaf*0.75')
    for right, ahead in (-10, 19.5), (18.5, 20.5), (11.5, back + 12), (25, back + 17), (14, 3):
        x, _, z = yard.at(right, ahead)
        d.tree(x, z, sizes=(0.9, 1.2))
    # A court between two baskets
    court = 18, 11
    d.paint(yard, (court[0] + 1, court[1] + 1), -17, 4, 'white*0.9')
    d.paint(inset(yard, up=0.01), court, -17, 4, 'blue*0.75')
    d.paint(inset(yard, up=0.02), (0.2, court[1]), -17, 4)
    circle = lathe([(2, 0.04), (2, 0.045)], 14, 'coral*0.9', crease=0)
    put(circle, -17, 4, 0, False)
    for side in -1, 1:
        put(things.basket(), -17 + side * 9.4, 4, -90 * side)
        d.paint(inset(yard, up=0.02), (4, 4.4), -17 + side * 7, 4, 'coral*0.8')
    for i in range(3):
        put(things.washing(d.dice, 11), 18, back + 9.5 + 3 * i)
        put(things.bed_of_vegetables(d.dice, 8), 21 + 3.6 * i, 8)
    for i, color in enumerate(('coral', 'teal', 'amber')):
        put(things.picnic_table(), -4 + 8 * i, 20, 12 * i - 10)
        put(things.parasol(color), -4 + 8 * i, 20, 0, False)
    for a, b in (((-30, 5.8, back), (-4, 7, 25)), ((30, 5.8, back), (4, 7, 25)), ((-4, 7, 25), (4, 7, 25))):
        put(things.bunting(a, b, 2), 0, 0, 0, False)


def prison(d):
    """The cell block stands at the front of the site, with the walled yard behind it."""
    site = SITES['prison']
    width, depth = site.size
    d.site_building('prison', Look((('cells', 3),), 'roof_dark'), 'PRISON', 'ink', 4.2, depth=18)
    front = inset(site, size=(width, 18), ahead=depth / 2 - FORECOURT)
    d.decorate(on_wall(sign('NO VACANCY', 'red*0.8', 9, 0.7, 'amber')), front, ahead=0.1, up=7.6)
    for right in (-27, -14, 14, 27):
        d.decorate(prison_things.washing(d.dice, 8, 0, posts=False), front, right, 0.5, 8.4 if abs(right) > 20 else 5)
    for right in -9, 9:
        x, _, z = front.at(right, 0.6)
        d.prop('Planter', x, z, site.yaw)
        d.decorate(prison_things.parasol('coral' if right > 0 else 'teal'), front, 1.7 * right, 3)
    yard = inset(site, size=(width - 1, depth - 25), ahead=-12)
    d.enclose(yard, 6, 1, 'cream*0.9', width - 3)
    pastimes(d, yard)
    d.floodlight(plot(*yard.at(ahead=yard.size[1] / 2 - 1)[::2], 0, 0, site.yaw + 180))
    for side in -1, 1:
        x, _, z = yard.at(side * yard.size[0] / 2, -yard.size[1] / 2)
        d.round_tower(x, z, [(2.2, 0), (2.2, 9), (3.2, 10, 'navy'), (3.2, 12, 'slate'), (0, 14)], 'concrete*0.8')
        d.lamp(plot(x, z, 0, 0, site.yaw - 35 * side), 0, 3, 9.6, 45, 60)


def farm(d):
    d.site_building('farmhouse', Look((('cream', 2),), 'roof_red', 4.5), color='red')
    for name in 'farm_market', 'silo':  # the yard's lamps
        x, _, z = SITES[name].at(-9, 6)
        d.solid(box((0.25, 6, 0.25), color='bark'), plot(x, z, 1, 1, SITES[name].yaw), sight='Ignored')
        d.lamp(plot(x, z, 1, 1, SITES[name].yaw), up=6, reach=24, tilt=10)
    for place in plot(760, 919, 26, 12, SOUTH), plot(615, 930, 14, 24, 90):
        if d.claim(place):
            d.building(place, Look((('shed_rust', 1),), 'roof_slate', 4))
            d.door(place, 5, 4.5, 'white')
    for bounds, color in ground.CROPS:
        for x, z in d.scattered(24, bounds) if color.startswith(('amber', 'sand')) else ():
            d.prop('Bale', x, z, d.dice.uniform(0, 180))
        d.claimed.append(rectangle(*bounds))


def power_line(d, way, right):
    """Poles beside a country road, with three sagging wires."""
    last = None
    for along in way.spaced(36, 18):
        x, z, yaw = way.pose(along, right)
        if not d.is_free(Point(x, z).buffer(0.8, 2)):
            last = None
            continue
        place = plot(x, z, 1, 1, yaw, terrain.height(x, z))
        pole = beam((0, -0.5, 0), (0, 9, 0), 0.17, 6, 'bark', crease=0).add(box((2.6, 0.16, 0.16), (0, 8.2, 0), 'bark'))
        tips = [place.at(side, up=8.5) for side in (-1.2, 0.45, 1.2)]
        for side in -1.2, 0.45, 1.2:
            pole.add(box((0.1, 0.2, 0.1), (side, 8.36, 0), 'chalk'))
        d.solid(pole, place, sight='Ignored')
        for start, end in zip(last or (), tips):
            points = [[a + (b - a) * i / 4 for a, b in zip(start, end)] for i in range(5)]
            for i, point in enumerate(points):
                point[1] -= 0.25 * i * (4 - i)
            for a, b in zip(points, points[1:]):
                d.decor.add(beam(a, b, 0.03, 3, 'ink', crease=0))
        last = tips


def main(folder):
    d = District('countryside', (60, 880, 1330, 1420), ('housing', 'airfield', 'industry', 'downtown'))
    woods, sand = ground.woods(), ground.sand()
    prison(d)
    farm(d)
    d.cleared = LineString(waters.STREAM).buffer(4.5)
    summit = Point(SITES['wingsuit_start_summit'].centre[::2])
    d.solid(yard_things.gate('WINGSUIT', 'violet'), SITES['wingsuit_start_summit'], 0, 6, sight='Ignored')
    d.solid(yard_things.balloon(), SITES['wingsuit_start_summit'], -9, 1)
    for x, z in d.scattered(15.5, (70, 880, 720, 1420)):
        is_clearing = terrain.ripple(x, z, 45) < -0.3 or summit.distance(Point(x, z)) < 30
        if woods.contains(Point(x, z)) and terrain.height(x, z) < TREE_LINE and not is_clearing:
            d.tree(x, z, 'TreePine' if d.dice.random() < 0.8 else 'TreeRound', (1.5, 2.4))
    for x, z in d.scattered(42, DISTRICTS['farmland']):
        if not woods.contains(Point(x, z)) and not sand.contains(Point(x, z)):
            d.tree(x, z, sizes=(1.3, 2))
    for x, z in d.scattered(34, DISTRICTS['desert'], 4):
        if sand.contains(Point(x, z)):
            size = d.dice.uniform(1, 3)
            rock = blob((size, size * 0.7, size), color='terracotta*0.7', seed=x, rough=0.2, fine=False)
            place = plot(x, z, 1, 1, d.dice.uniform(0, 360), terrain.height(x, z) - 0.2)
            d.solid(cactus() if d.dice.random() < 0.6 else rock, place)
    for stretch in streets.stretches():
        if stretch.profile is streets.COUNTRY:
            power_line(d, stretch, 8.4)
    for x, z in d.scattered(23, DISTRICTS['farmland'], 1):
        if not sand.contains(Point(x, z)):
            d.prop('Bush', x, z, d.dice.uniform(0, 360), round(d.dice.uniform(1.2, 2), 1))
    d.save(folder)


if __name__ == '__main__':
    main(sys.argv[1])
