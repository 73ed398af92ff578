"""The free spots before doors, where nobody climbs who looks for the way in."""

import fx
from world.sites import DOOR_STEP, SITES

OUTPUT = 'world'
FIRST_CLIMB = 'house_town'  # the first lesson: whoever runs at its door is right
HEIGHT, DEPTH = 3, 1.2  # metres; the depth is that before the wall
WIDTHS = {'town': 1.2, 'hangar': 7}  # metres, as wide as the doors: a shoulder reaches as far as the frame
OTHER_WIDTH = 2.4


def spot(site):
    size, center = [WIDTHS.get(site.building, OTHER_WIDTH), HEIGHT, DEPTH], [0, HEIGHT / 2, DEPTH / 2 - DOOR_STEP]
    return {'BoxCollider': {'m_Size': size, 'm_Center': center, 'm_IsTrigger': True}}


def main():
    spots = [
        fx.node(name, spot(site), at=site.door, rotation=(0, site.yaw, 0), tag='notClimb', layer='IgnoreRaycast')
        for name, site in SITES.items()
        if site.building and name != FIRST_CLIMB
    ]
    fx.save('world/Doors', __doc__, fx.effect(*spots))


if __name__ == '__main__':
    main()
