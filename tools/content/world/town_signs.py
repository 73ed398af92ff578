"""Signs over the shops of the old town, and what lies in the pet shop's windows."""
import sys

from shapes import beam, blob, box, lathe
from world.district import NEON, District
from world.signs import on_wall, sign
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

# To the right of its middle, and width
PET_WINDOWS = (2.35, 3.6), (-2.9, 2.5)
SHELF = 0.42  # metres that their lower shelves stand out from the wall


def puppy(color):
    """It sits and looks out."""
    shape = blob((0.15, 0.2, 0.13), (0, 0.2, 0), color, 3, 0.05).add(blob((0.13, 0.12, 0.12), (0, 0.46, 0.05), color))
    shape.add(blob((0.06, 0.05, 0.07), (0, 0.42, 0.17), 'cream')).add(blob((0.025,) * 3, (0, 0.44, 0.235), 'ink'))
    for side in -1, 1:
        shape.add(blob((0.04, 0.1, 0.05), (side * 0.13, 0.43, 0.03), 'bark'))
        shape.add(blob((0.018,) * 3, (side * 0.05, 0.5, 0.15), 'ink')).add(
            blob((0.045, 0.04, 0.08), (side * 0.07, 0.04, 0.12), 'cream')
        )
    return shape


def pet_shelves(width):
    """Face +z, with the middle of the lower one at the origin."""
    shape = box((width, 0.08, 0.4), (0, 0, 0.2), 'wood')
    shape.add(box((width, 0.05, 0.24), (0, 1.15, 0.12), 'wood'))
    for i, color in enumerate(('sand', 'bark*1.4', 'chalk')[: round(width / 1.1)]):
        x = (i + 0.5) * width / round(width / 1.1) - width / 2
        basket = lathe([(0.22, 0), (0.3, 0.05), (0.3, 0.17), (0.24, 0.15)], 10, 'terracotta', crease=0)
        shape.add(basket, (x, 0.08, 0.22), scale=(1, 1, 0.6)).add(puppy(color), (x, 0.13, 0.2))
    for x in range(round(width * 2)):
        at = (x + 0.5) / 2 - width / 2
        if x % 3 == 0:
            shape.add(beam((at - 0.1, 1.27, 0.12), (at + 0.1, 1.27, 0.12), 0.03, 5, 'white'))
            for end in -0.11, 0.11:
                for up in -0.03, 0.04:
                    shape.add(blob((0.045,) * 3, (at + end, 1.27 + up, 0.12), 'white', fine=False))
        elif x % 3 == 1:
            shape.add(lathe([(0.14, 0), (0.1, 0.1), (0.07, 0.08)], 8, 'blue', (at, 1.2, 0.12), crease=0))
        else:
            shape.add(blob((0.09,) * 3, (at, 1.29, 0.12), 'coral'))
    return shape


def pet_window(width):
    return box((width, 2.2, 0.05), color='mint').add(pet_shelves(width))


def burger_window(width):
    """Flat enough to walk by."""
    shape = box((width, 2.2, 0.05), color='cream').add(box((width, 0.5, 0.1), color='red'))
    shape.add(box((width, 0.06, 0.14), (0, 0.5, 0), 'wood'))
    count = round(width / 0.9)
    for i in range(count):
        at = ((i + 0.5) * width / count - width / 2, 0.56, 0.05)
        if i % 3 == 1:
            shape.add(lathe([(0.15, 0), (0.2, 0.5)], 10, 'red'), at, scale=(1, 1, 0.3))
            shape.add(beam((at[0], 1, at[2]), (at[0] + 0.08, 1.4, at[2]), 0.02, 5, 'white'))
            continue
        for color, low, profile in (
            ('amber*0.8', 0, [(0.3, 0), (0.33, 0.05), (0.31, 0.12)]),
            ('bark', 0.12, [(0.35, 0), (0.35, 0.1)]),
            ('acid*0.7', 0.22, [(0.38, 0), (0.36, 0.05)]),
            ('amber*0.8', 0.27, [(0.33, 0), (0.32, 0.1), (0.22, 0.22), (0.05, 0.27)]),
        ):
            shape.add(lathe(profile, 12, color, (0, low, 0)), at, scale=(1, 1, 0.3))
    return shape


if __name__ == '__main__':
    district = District('town_signs', (0, 0, 0, 0))
    for name, (text, color) in SIGNS.items():
        board = sign(text, color, 8.5, 0.65, NEON.get(color, 'amber'))
        district.decorate(on_wall(board), SITES[name], ahead=4.9, up=3.85)
    for right, width in PET_WINDOWS:
        district.decorate(pet_window(width), SITES['dog_shop'], right, 4.8, 0.55)
        district.decorate(burger_window(width), SITES['fast_food_town'], right, 4.8, 0.55)
        glass = {'m_Center': [0, 1.4, 0], 'm_Size': [width, 2.8, SHELF]}  # or one would stand among the puppies
        district.objects[f'petWindow_{width}'] = {
            'layer': 'Climbable',
            'position': SITES['dog_shop'].at(right, 4.8 + SHELF / 2),
            'rotation': [0, SITES['dog_shop'].yaw, 0],
            'components': {'BoxCollider': glass, 'NavGround': {'m_IsBlocked': True}},
        }
    district.save(sys.argv[1])
