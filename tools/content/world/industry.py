"""Industry and the harbour: warehouses, tanks and chimneys, containers and cranes."""
import math
import sys

from shapes import beam, blob, box, lathe
from world import street_furniture, streets, terrain, yard_things
from world.district import District, Look, inset, plot
from world.meshes import add_face, polylines
from world.signs import on_wall, sign
from world.sites import EAST, NORTH, PIERS, QUAY, SITES, SOUTH

OUTPUT = 'world/districts'
SHEDS = ('shed_blue', 'shed_rust', 'shed_grey', 'shed_grey')
CONTAINERS = ('coral', 'blue', 'amber', 'teal', 'brick', 'chalk', 'leaf')
# x, z, width, depth, floors
WAREHOUSES = (
    *((600, 238, 52, 34, 1), (700, 240, 64, 44, 1), (812, 240, 76, 44, 2), (915, 255, 56, 48, 1)),
    *(
        (595, 392, 70, 56, 1),
        (700, 345, 64, 52, 2),
        (700, 405, 64, 40, 1),
        (812, 338, 72, 40, 1),
        (925, 403, 70, 42, 1),
    ),
    *((700, 488, 64, 48, 1), (925, 492, 64, 40, 2)),
)
# On the fronts of warehouses, by their places
NOTICES = {
    (700, 240): ('DAYS WITHOUT CRAB: 0', 'navy'),
    (600, 238): ('COURIER WANTED, AGAIN', 'red'),
    (812, 240): ('GENUINE COPIES', 'teal'),
    (700, 345): ('UNSINKABLE BOATS, USED', 'plum'),
    (925, 403): ('WE BUY HALF BUSES', 'blue'),
    (700, 488): ('ROBOTS, MOSTLY FRIENDLY', 'teal'),
}
OFFICES = ((765, 500, 30, 24, 4), (828, 500, 44, 24, 3))
TANKS = ((770, 400), (796, 400), (822, 400), (846, 380), (770, 374))
CHIMNEYS = ((754, 330), (754, 348), (846, 414))
CRANES = (635, 752, 838)  # x, along the quay


def warehouse(d, place, floors):
    d.building(place, Look(((d.dice.choice(SHEDS), floors),), 'roof_metal', 3))
    for right in -0.3, 0, 0.3:
        d.door(inset(place, right=right * place.size[0]), 5, 4.2, 'steel*0.7')
        for side in -1, 1:  # a loading bay
            d.paint(place, (0.2, 6), right * place.size[0] + side * 2.8, place.size[1] / 2 + 3, 'amber*0.9')
    for side in -1, 1:
        d.lamp(inset(place, size=place.size[::-1])._replace(yaw=place.yaw + 90 * side), 0, place.size[0] / 2, 7, 20)


def crane(d, x):
    frame = box((12, 1.6, 1.6), (0, 20, -4), 'amber').add(box((12, 1.6, 1.6), (0, 20, 4), 'amber'))
    for right in -5.4, 5.4:
        for ahead in -4, 4:
            frame.add(box((1.1, 20, 1.1), (right, 0, ahead), 'amber'))
        frame.add(beam((right, 6, -4), (right, 19, 4), 0.3, 4, 'amber*0.8', crease=0))
    frame.add(box((2.6, 1.6, 48), (0, 21.6, 10), 'amber')).add(box((5, 3.5, 6), (0, 23.2, -9), 'chalk'))
    frame.add(box((1, 10, 1), (0, 23, 0), 'coral'))
    for end in (0, 23.2, 32), (0, 26, -10):
        frame.add(beam((0, 33, 0), end, 0.15, 4, 'ink', crease=0))
    frame.add(beam((0, 21.6, 24), (0, 13, 24), 0.08, 4, 'ink', crease=0)).add(
        box((2.4, 0.5, 6), (0, 12.5, 24), 'coral')
    )
    place = plot(x, QUAY + 12, 14, 11)
    d.claim(place)
    d.solid(frame, place)
    for ahead in -4, 14:
        d.lamp(place, ahead=ahead, up=19.5 if ahead < 0 else 21.2, reach=36, tilt=0)


def quay_beams(d):
    """Along deep water: they stop cars, and have gaps for people."""
    edge = terrain.plain().buffer(-0.25, join_style=2).boundary
    quays = edge.intersection(terrain.docks().buffer(1, join_style=2)).difference(streets.corridor()).simplify(0.01)
    for line in polylines(quays):
        for start, end in zip(line, line[1:]):
            length, yaw = math.dist(start, end), math.degrees(math.atan2(end[0] - start[0], end[1] - start[1]))
            count = round(length / 7)
            color = 'amber*0.85' if max(start[1], end[1]) < QUAY + 1 else 'chalk*0.8'  # the harbour's are painted
            for i in range(count):
                x, z = (a + (b - a) * (i + 0.5) / count for a, b in zip(start, end))
                width, height, long = 0.4, 0.8, length / count - 1.1
                shape = box((width, height, long), color=color)
                d.block(shape, plot(x, z, width, long, yaw), height, sight='Ignored')


def containers(d, x, z, yaw):
    place = plot(x, z, 5, 12, yaw)
    if not d.claim(place, 0.2):
        return
    stack, layers = box((0, 0, 0)), d.dice.choice((1, 1, 2, 2, 3))
    for layer in range(layers):
        floor = layer * 2.6
        for side in -1.25, 1.25:
            color = d.dice.choice(CONTAINERS)
            stack.add(box((2.42, 2.56, 12), (side, floor, 0), color + '*0.8'))
            for x in side - 0.55, side + 0.55:  # doors at both ends
                stack.add(box((1.02, 2.3, 12.06), (x, floor + 0.13, 0), color + '*0.7'))
            for z in range(-5, 6):  # ribs
                corners = [
                    (1.985 * side, floor + y, z + along) for y, along in ((0.2, 0), (0.2, 0.5), (2.4, 0.5), (2.4, 0))
                ]
                add_face(stack, corners, color + '*0.62', facing=(side, 0, 0))
    d.block(stack, place, layers * 2.6)


def main(folder):
    d = District('industry')
    d.cleared = street_furniture.lit()
    d.rooftop(d.site_building('vehicle_shop', Look((('shop_chalk', 1), ('glass_sky', 1))), 'MOTORS', 'blue', 4.6))
    d.rooftop(d.site_building('fast_food_harbour', Look((('shop_red', 1), ('cream', 1))), 'BURGERS', 'red'))
    d.site_building('ship_shop', Look((('shop_chalk', 1), ('sky', 1)), 'roof_slate', 3), 'BOATS', 'teal')
    for x, z, width, depth, floors in WAREHOUSES:
        place = plot(x, z, width, depth, NORTH if z < 300 or z > 450 else SOUTH)
        assert d.claim(place), (x, z)
        warehouse(d, place, floors)
        if (x, z) in NOTICES:
            text, color = NOTICES[x, z]
            d.decorate(on_wall(sign(text, color, 0.6 * width, 1.5)), place, ahead=depth / 2 + 0.1, up=4.9)
    for x, z, width, depth, floors in OFFICES:
        place = plot(x, z, width, depth, NORTH)
        assert d.claim(place), (x, z)
        d.rooftop(d.building(place, Look((('shop_dark', 1), ('brick', floors)))))
    for x, z in TANKS:
        d.claim(plot(x, z, 20, 20))
        d.round_tower(x, z, [(10, 0), (10, 8, 'coral'), (10, 9.5), (10, 12), (0, 14)], 'chalk')
    for x, z in CHIMNEYS:
        d.claim(plot(x, z, 6, 6))
        d.round_tower(x, z, [(3, 0), (2.2, 36, 'white'), (2.1, 41, 'red'), (2, 46, 'white'), (1.9, 51)], 'brick')
    bollard = lathe([(0.18, 0), (0.18, 0.4), (0.28, 0.55)], 5, 'ink', crease=0, caps=(False, True))
    for pier in PIERS.values():
        for ahead in range(-28, 35, 12):
            for side in -1, 1:
                d.decorate(bollard, pier, side * (pier.size[0] / 2 - 0.5), ahead)
    quay_beams(d)
    for x, z in (520, 160), (565, 160), (694, 160), (793, 487), (614, 344), (925, 366):
        d.floodlight(plot(x, z, 0, 0, SOUTH))
    for x in CRANES:
        crane(d, x)
    for x in (*range(500, 585, 14), *range(716, 860, 14)):
        for z in 165, 176:
            if d.dice.random() < 0.7:
                containers(d, x, z, EAST)
    for right, size in (-22, 6), (-10, 4.5), (6, 6.5), (21, 5):
        heap = blob((size, size * 0.5, size), color='bark*1.3', seed=right, rough=0.25)
        d.solid(heap, SITES['landfill'], right, -18)
    d.solid(yard_things.gate('SKATE PARK', 'teal', 15), SITES['skate_park'], -1.5, 26, sight='Ignored')
    for x in range(562, 632, 11):  # an avenue before the skate park
        for z in 434, 452:
            d.tree(x, z)
        d.prop('Planter', x + 5.5, 452, 0, 1.4)
    yard_things.scatter(d, (586, 154, 870, 186), 15)
    yard_things.scatter(d, (556, 216, 970, 284), 17)
    yard_things.scatter(d, (556, 316, 970, 510), 17)
    d.line_streets(60)
    for bounds in (486, 190, 530, 530), (870, 140, 1000, 196):
        for x, z in d.scattered(22, bounds):
            d.tree(x, z)
    d.save(folder)


if __name__ == '__main__':
    main(sys.argv[1])
