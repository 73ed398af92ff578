"""The airfield with its terminal, hangars and control tower, and the military yard north of it."""
import math
import sys

from shapes import box, lathe, turn
from world import yard_things
from world.district import District, Look, inset, plot
from world.signs import sign
from world.sites import EAST, SITES, WEST

OUTPUT = 'world/districts'
GATE = 8.5  # metres up to the beam of the military yard's gate: the eye behind a mech passes below


def watchtower(d, place, right, ahead):
    tower = box((3.6, 1.3, 3.6), (0, 7, 0), 'moss*0.8').add(box((4.4, 1, 4.4), (0, 10, 0), 'slate', (0.1, 0.1)))
    for x, z in (-1, -1), (-1, 1), (1, -1), (1, 1):
        tower.add(box((0.3, 10, 0.3), (x * 1.5, 0, z * 1.5), 'slate'))
    d.solid(tower, place, right, ahead)
    inwards = math.degrees(math.atan2(-right, -ahead))
    d.lamp(inset(place, right=right, ahead=ahead)._replace(yaw=place.yaw + inwards), 0, 2, 9.5, 45, 60)


def exercises(d, yard):
    """Halls behind the parked vehicles, tents and a rocket ramp by the gate, and at the back what keeps soldiers busy."""
    for side in -1, 1:
        d.solid(yard_things.arched_hangar(), yard, side * 33, -6)
        d.decorate(box((0.35, 11, 0.35), color='slate'), yard, side * 16, 8)
        d.lamp(yard, side * 16, 8, 11, 40, 20)
        d.paint(inset(yard, up=0.01), (5, 70), side * 10.5, 14, 'leaf*0.7')
        for ahead in range(-18, 50, 11):
            x, _, z = yard.at(side * 10.5, ahead)
            d.tree(x, z, sizes=(0.9, 1.1))
    for right in 22, 30, 38:
        d.solid(yard_things.tent(), yard, right, 49)
    d.solid(yard_things.dish(), yard, 43, -56)
    d.solid(box((0, 0, 0)).add(yard_things.launcher(), (0, 0, 0), turn(y=150)), yard, -34, 49)
    d.paint(yard, (26, 34), 30, -40, 'sand*0.7')
    for i, ahead in enumerate((-26, -31, -36)):
        d.solid(yard_things.hurdle(7, 0.7 + 0.25 * i), yard, 24, ahead, sight='Ignored')
    d.solid(box((7, 3.2, 0.4), color='wood'), yard, 24, -43)
    for i in range(8):
        d.solid(yard_things.tyres(2 + i % 4), yard, 34 + 2.2 * (i % 2), -26 - 3 * i)
    d.paint(yard, (26, 34), -30, -40, 'concrete*0.45')
    for i in range(5):
        right = -40 + 5 * i
        d.solid(yard_things.target(), yard, right, -54, sight='Ignored')
        d.solid(box((3.4, 1, 0.9), color=('sand*0.72', 'sand*0.62')[i % 2], bevel=0.25), yard, right, -27)
    d.solid(box((26, 3.4, 2.4), color='bark*1.3', taper=(0.95, 0.3)), yard, -30, -59)


def military_yard(d):
    """Walled in; the barracks stand outside, so that the yard itself stays free for vehicles."""
    yard = inset(SITES['military_yard'], -0.6)
    width, depth = yard.size
    d.enclose(yard, 3, 0.6, 'concrete*0.7', 18)
    for right in -1, 1:
        for ahead in -1, 1:
            watchtower(d, yard, right * (width / 2 + 2.5), ahead * (depth / 2 - 3))
        d.solid(box((0.8, GATE + 1.5, 0.8), color='slate'), yard, right * 9, depth / 2, sight='Ignored')
    d.paint(yard, (14, depth - 30), 0, 14.5, 'concrete*0.6')
    d.decorate(box((17.4, 1.5, 0.6), color='slate'), yard, ahead=depth / 2, up=GATE)
    d.decorate(sign('MILITARY ZONE', 'moss*0.6', 18, 1.2, 'amber'), yard, ahead=depth / 2 + 0.4, up=GATE + 0.15)
    for side in -1, 1:  # stores along the walls
        for i, piece in enumerate(('Crate', 'Crate', 'Barrel', 'Barrel', 'Barrel', 'Crate', 'Barrel')):
            x, _, z = yard.at(side * (width / 2 - 2.2 - 1.2 * (i % 2)), -6 - 1.4 * i)
            d.prop(piece, x, z, 35 * i)
        for i in range(4):  # sandbags
            wall = box((1.0, 1.1, 4.2), color=('sand*0.72', 'sand*0.62')[i % 2], bevel=0.25)
            d.solid(wall, yard, side * 12, -58 + 4.3 * i)
    exercises(d, yard)
    flag = box((0.18, 13, 0.18), color='chalk').add(box((0.05, 2, 3.4), (0, 10.8, 1.8), 'moss'))
    d.decorate(flag.add(box((0.07, 0.7, 3.4), (0, 11.45, 1.8), 'amber')), yard, 12, depth / 2 - 4)
    for right in -30, 0, 30:
        barracks = inset(yard, size=(24, 10), right=right, ahead=-depth / 2 - 9)
        if d.claim(barracks):
            d.building(barracks, Look((('khaki', 2),), 'roof_metal', 2))
            d.door(inset(barracks, right=1.5), 1.8, 2.3, 'slate')


def apron(d):
    """A taxi line with a branch to each stand, and floodlights along the back."""
    site = SITES['apron']
    length, depth = site.size
    d.paint(site, (length - 10, 0.4), ahead=depth / 2 - 8, color='amber')
    for right in range(-80, 81, 40):
        d.paint(site, (0.4, 30), right, depth / 2 - 23.2, 'amber')
        d.paint(site, (7, 0.4), right, depth / 2 - 38.4, 'amber')
        d.paint(site, (0.25, 32), right + 19.5, -7, 'red*0.9')
        d.floodlight(site, right + 19.5, -depth / 2 - 0.3)
    d.parking_bays(SITES['terminal'], 9, 46, 10)
    for right, color, name in (-80, 'violet', 'NIGHT MOTH'), (-40, 'coral', 'OTTO AIR'):
        d.solid(yard_things.airliner(color, name), site, right, -4)
        d.solid(yard_things.stairs_car(), site, right + 4.6, 5)
    d.solid(yard_things.luggage_train(d.dice, 4), site, -60, 2)


GATES = (476, 'coral', 'OTTO AIR'), (512, 'teal', 'SKY BUS'), (548, 'amber', 'OTTO AIR')


def gates(d):
    """Airliners behind the terminal with all that crawls around them, and the way to the games in the sky."""
    for z, color, name in GATES:
        stand = plot(1136, z, 30, 32, WEST)
        d.paint(stand, (0.35, 34), ahead=-2, color='amber')
        d.paint(stand, (7, 0.35), ahead=14.8, color='amber')
        d.solid(yard_things.airliner(color, name), stand)
        for side in -1, 1:
            d.paint(stand, (0.25, 30), side * 16.5, color='red*0.9')
        d.solid(yard_things.luggage_train(d.dice), stand, 7.5, 10)
        for right, ahead in (-14.6, -4.6), (14.6, -4.6):
            d.prop('Cone', *stand.at(right, ahead)[::2])
    stand = plot(1136, 512, 30, 32, WEST)
    d.solid(yard_things.stairs_car(), stand, -4.6, 9.2)
    for x, z in (1112, 494), (1112, 530), (1087, 382):
        d.floodlight(plot(x, z, 0, 0, EAST))
    games = SITES['air_track_start']
    d.lamp(games, 0, -12.8, 6.5, 36, 35)
    d.solid(yard_things.gate('SKY GAMES', 'violet'), games, 0, -13, sight='Ignored')
    d.solid(yard_things.balloon(), games, 12, 6)
    d.solid(yard_things.balloon(), games, -13, 9)


def main(folder):
    d = District('airfield', (1000, 170, 1260, 900))
    roof = d.site_building('terminal', Look((('shop_chalk', 1), ('glass_sky', 2))), 'AIRPORT', 'blue', 4.8)
    d.rooftop(roof)
    d.site_building('aircraft_shop', Look((('shed_blue', 1),), 'roof_metal', 3), 'AIRCRAFT', 'coral', 4.4)
    for z in 255, 325:
        hangar = plot(1104, z, 36, 34, EAST)
        if d.claim(hangar):
            d.building(hangar, Look((('shed_grey', 1),), 'roof_metal', 5))
            d.door(hangar, 26, 6.5, 'coral*0.8')
    # Each floor juts out no further than a climber gets round
    cab = [(3.2, 0), (2.9, 19.5, 'concrete'), (4.1, 19.8, 'concrete'), (4.1, 22.6), (5.2, 22.9, 'navy')]
    cab += [(5.4, 27.4, 'coral'), (5.9, 27.6, 'coral'), (0, 30)]
    d.round_tower(1122, 575, cab, 'white')
    sock = lathe([(0.6, 0, 'coral'), (0.45, 1.2, 'white'), (0.35, 2.4, 'coral'), (0.2, 3.6)], 6, crease=0)
    d.decorate(box((0.15, 7, 0.15), color='white').add(sock, (0, 6.5, 0), turn(x=100)), plot(1175, 470, 1, 1, WEST))
    runway = SITES['runway']
    for ahead in range(-250, 251, 25):
        for side in -1, 1:
            light = box((0.7, 0.4, 0.7), taper=(0.5, 0.5), material='LampGreen' if abs(ahead) == 250 else 'LampAmber')
            d.decorate(light, runway, side * (runway.size[0] / 2 + 0.6), ahead)
    apron(d)
    gates(d)
    yard_things.scatter(d, (1068, 232, 1086, 300), 11)
    military_yard(d)
    for x, z in d.scattered(25, (1000, 170, 1050, 900)):
        d.tree(x, z)
    d.save(folder)


if __name__ == '__main__':
    main(sys.argv[1])
