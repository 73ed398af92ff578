"""The suburb north of the old town: detached houses with gardens along its streets."""
import sys

from shapes import box
from world import street_furniture
from world.district import District, Look, plot

OUTPUT = 'world/districts'
WALLS = ('cream', 'sand', 'mint', 'sky', 'chalk', 'terracotta', 'brick')
DOORS = ('red', 'teal', 'navy', 'amber', 'wood')
FRONT_GARDEN = 6  # metres from the pavement


def house(d, place):
    dice = d.dice
    look = Look(
        ((dice.choice(WALLS), dice.choice((1, 2, 2))),), dice.choice(('roof_red', 'roof_red', 'roof_slate')), 3.2
    )
    roof = d.building(place, look)
    width, depth = place.size
    d.decorate(box((width + 0.8, 0.2, depth + 0.8), color='white'), roof, up=-0.18)
    d.solid(box((0.8, 3, 0.8), color='brick*0.8'), roof, width * 0.2, -depth * 0.15, 0.8)
    d.door(place, 1.3, 2.5, dice.choice(DOORS))
    d.decorate(box((1.8, 0.03, FRONT_GARDEN), color='kerb'), place, ahead=(depth + FRONT_GARDEN) / 2)
    for side in -1, 1:
        x, _, z = place.at(side * 4.4, depth / 2 + FRONT_GARDEN - 1.2)
        d.prop('Hedge', x, z, place.yaw, 1.3)


def main(folder):
    d = District('housing')
    d.cleared = street_furniture.lit()
    for stretch in d.own_stretches():
        if stretch.profile.pavement < 9:
            continue
        for along in stretch.spaced(23, 27):
            for side in -1, 1:
                width, depth = d.dice.choice(((9.6, 9.6), (16, 9.6), (16, 9.6)))
                x, z, yaw = stretch.pose(along, side * (stretch.profile.pavement + FRONT_GARDEN + depth / 2))
                place = plot(round(x, 1), round(z, 1), width, depth, round(yaw - 90 * side) % 360)
                if d.claim(place, FRONT_GARDEN - 2):
                    house(d, place)
    for x, z in d.scattered(21):
        d.tree(x, z, d.dice.choice(('TreeRound', 'TreeRound', 'TreePine')))
    d.line_streets(46)
    d.save(folder)


if __name__ == '__main__':
    main(sys.argv[1])
