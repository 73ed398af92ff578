"""Signs over the shops of the old town."""
import sys

from world.district import NEON, District
from world.signs import sign
from world.sites import SITES

OUTPUT = 'world/districts'
SIGNS = {
    'weapon_shop': ('GUNS & AMMO', 'red'),
    'clothes_shop': ('FASHION', 'plum'),
    'skate_shop': ('SKATE SHOP', 'teal'),
    'loot_shop': ('LUCKY BOXES', 'indigo'),
    'dog_shop': ('PET SHOP', 'moss'),
    'fast_food_town': ('BURGERS', 'red'),
}

if __name__ == '__main__':
    district = District('town_signs', (0, 0, 0, 0))
    for name, (text, color) in SIGNS.items():
        board = sign(text, color, 8.5, 0.65, NEON.get(color, 'amber'))
        district.decorate(board, SITES[name], ahead=5.1, up=3.85)
    district.save(sys.argv[1])
