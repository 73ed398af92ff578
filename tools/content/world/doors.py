"""The free spots before doors, where nobody climbs who looks for the way in."""

import fx
from world.sites import DOOR_STEP, SITES

OUTPUT = 'world'
FIRST_CLIMB = 'house_town'  # the first lesson: whoever runs at its door is right
WIDTH, HEIGHT, DEPTH = 1.2, 3, 1.2  # metres: a shoulder reaches as far as the frame; the depth is that before the wall


def main():
    spot = {'m_Size': [WIDTH, HEIGHT, DEPTH], 'm_Center': [0, HEIGHT / 2, DEPTH / 2 - DOOR_STEP], 'm_IsTrigger': True}
    spots = [
        fx.node(
            name, {'BoxCollider': spot}, at=site.door, rotation=(0, site.yaw, 0), tag='notClimb', layer='IgnoreRaycast'
        )
        for name, site in SITES.items()
        if site.building and name != FIRST_CLIMB
    ]
    fx.save('world/Doors', __doc__, fx.effect(*spots))


if __name__ == '__main__':
    main()
