"""Downtown: towers that rise towards its middle, the public buildings and the plaza."""
import math
import random
import sys
from itertools import cycle

from people.scene_places import SCENES
from shapes import box, lathe, prism, turn
from world import street_furniture, yard_things
from world.district import District, Look, inset, plot
from world.signs import blade, sign
from world.sites import EAST, GROUND, NORTH, SITES, SOUTH, TOWER_HEIGHT, WEST
from world.streets import AVENUE, kerbside_slots

OUTPUT = 'world/districts'
BLOCK, LOT = 110, 29  # metres from street to street, and between the middles of a block's nine lots
NORTHEAST_YARD = (945, 809)
COURTYARD = (925, 695)  # the block that is one building around a yard
SHOPS = ('shop_dark', 'shop_red', 'shop_green', 'shop_chalk')
FLATS = ('brick', 'cream', 'sand', 'terracotta', 'chalk', 'plum')
NIGHTLIFE = (
    'BAR',
    'JAZZ',
    'HOTEL',
    'RAMEN',
    'CINEMA',
    'ARCADE',
    'PIZZA',
    'DINER',
    'KARAOKE',
    'BOOKS',
    'TATTOO',
    'SUSHI',
)
TUBES = ('coral', 'amber', 'mint', 'sky', 'violet', 'acid')
SHOP_HEIGHT = 4.5
TREE_STEP = 22
WAITING = ((803, 679),)  # where somebody has work for the hero
OFFICES = ('glass_blue', 'glass_teal', 'glass_sky', 'glass_dark', 'office_sand', 'office_white')


def portico(d, name, text, color):
    """Columns under a gable before a site's building."""
    site = SITES[name]
    width, front = site.size[0] * 0.7, site.size[1] / 2 - 4.4
    porch = box((width, 1, 3.2), (0, 8, 0), 'white')
    porch.add(prism([(-width / 2, 9), (width / 2, 9), (0, 12.5)], 3, 'chalk'))
    for x in -0.46, -0.32, -0.18, 0.18, 0.32, 0.46:
        porch.add(lathe([(0.6, 0), (0.5, 8)], 8, 'white', (x * width, 0, 0.6), crease=0, caps=(False, False)))
    d.solid(porch, site, ahead=front)
    d.decorate(sign(text, color, width - 2, 0.95, 'amber'), site, ahead=front + 1.7, up=7.75)  # before the columns


def public_buildings(d):
    roof = d.site_building('hospital', Look((('shop_chalk', 1), ('office_white', 6))), 'HOSPITAL', 'red', 4.6)
    for size in (9, 0.1, 3), (3, 0.12, 9):
        d.decorate(box(size, color='red'), roof)
    for size in (6, 2, 0.4), (2, 6, 0.44):
        d.decorate(box(size, (0, -size[1] / 2, 0), 'red'), roof, ahead=roof.size[1] / 2, up=-5)
    d.rooftop(d.site_building('police_station', Look((('shop_dark', 1), ('sky', 4))), 'POLICE', 'navy', 4.6))
    for name, text, color in ('bank', 'BANK', 'moss*0.6'), ('stock_exchange', 'EXCHANGE', 'indigo'):
        d.site_building(name, Look((('stone', 2), ('chalk', 3)), 'roof_slate', 3), color=color)
        portico(d, name, text, color)
    roof = d.site_building('casino', Look((('shop_red', 1), ('glass_gold', 3)), 'roof_dark'), 'CASINO', 'red', 5)
    for up, color in (-0.5, 'amber'), (-3.5, 'coral'), (-7, 'amber'):
        light_lines(d, roof, color, up, 0.25)
    roof = d.building(inset(roof, size=(34, 22), ahead=-5), Look((('glass_gold', 9),), 'roof_dark'))
    d.solid(lathe([(9, 0), (8, 4), (5, 7.5), (0.4, 9), (0.1, 15)], 12, 'amber', crease=0), roof)
    roof = d.site_building('dance_club', Look((('shop_dark', 1), ('plum', 2)), 'roof_dark'), 'DANCE CLUB', 'violet')
    for up, color in (-0.5, 'violet'), (-3, 'mint'), (-6, 'coral'):
        light_lines(d, roof, color, up, 0.2)
    d.rooftop(roof)
    d.site_building('salon', Look((('shop_chalk', 1), ('mint', 3))), 'HAIR SALON', 'plum')
    d.rooftop(d.site_building('fast_food_downtown', Look((('shop_red', 1), ('cream', 1))), 'BURGERS', 'red'))
    d.rooftop(d.site_building('house_downtown', Look((('shop_chalk', 1), ('terracotta', 11))), 'RESIDENCE', 'teal'))


def tower(d):
    """The tallest building; the wingsuit starts from its roof."""
    roof = d.site_building('tower', Look((('glass_sky', 22),)), 'SKY TOWER', 'blue')
    roof = d.building(inset(roof, 5), Look((('glass_blue', 16),)))
    roof = d.building(inset(roof, 5), Look((('glass_sky', 10),)))
    assert math.isclose(roof.centre[1], GROUND + TOWER_HEIGHT)
    d.solid(lathe([(0.9, 0), (0.3, 16), (0.05, 30)], 6, 'coral', crease=0), roof, -10, -10)
    for up in 15, 30:
        d.beacon(roof, -10, -10, up)
    light_lines(d, roof, 'violet', -0.3, 0.25)
    start = SITES['wingsuit_start_tower']
    d.solid(yard_things.gate('WINGSUIT', 'violet'), start, 0, 4.5, sight='Ignored')
    d.solid(box((2.4, 0.3, 9), color='coral'), start, 0, 11.5)  # a springboard over the edge
    d.solid(yard_things.balloon(), start, 5.5, -5.5)
    for side in -1, 1:
        d.paint(start, (0.3, 20), side * 9.5, 0, 'amber')


def plaza(d):
    site = SITES['plaza']
    d.solid(lathe([(6, 0), (6, 0.5), (1.6, 0.5), (1.3, 3), (0.8, 17), (0, 19)], 8, 'chalk', crease=0), site)
    for i in range(16):
        angle = i * math.pi / 8
        x, _, z = site.at(30 * math.sin(angle), 30 * math.cos(angle))
        if i % 4:
            d.tree(x, z, sizes=(1.4, 1.7))
        x, _, z = site.at(12 * math.sin(angle), 12 * math.cos(angle))
        if i % 2:
            d.prop('Planter', x, z, site.yaw + math.degrees(angle), 1.5)


def grove(d, x, z, step):
    """Four trees with planters between them."""
    for right, ahead in (-1, -1), (-1, 0), (-1, 1), (0, 1), (1, 1), (1, 0), (1, -1):
        piece = 'TreeRound' if right and ahead else 'Planter'
        d.prop(piece, x + step * right, z + step * ahead, 90 * right + 37 * ahead, 1.4)


def courtyard(d, x, z):
    half, dice = 1.5 * LOT - 1, d.dice
    if d.claim(plot(x, z, 2 * half - 2, 2 * half - 2)):
        corners = [(x + dx * half, GROUND, z + dz * half) for dx, dz in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
        looks = [Look((('shop_chalk', 1), (dice.choice(FLATS), floors)), 'roof_red', 3) for floors in (5, 6, 5, 4)]
        depth = 15
        d.path(corners, depth, looks, closed=True)
        size = [2 * (half - depth), 3, 2 * (half - depth)]  # without a way out, what appears there would be locked in
        obstacle = {'m_Center': [0, 1.5, 0], 'm_Size': size, 'm_Carves': True}
        d.objects['courtyard'] = {'position': [x, GROUND, z], 'components': {'NavObstacle': obstacle}}
        grove(d, x, z, 14)
        grove(d, x, z, 7)
        for right, ahead in (-10.5, 3.5), (10.5, -3.5), (-3.5, -11), (3.5, -11):
            d.prop('CafeTable', x + right, z + ahead, 10 * right)


def light_lines(d, place, color, up, thick=0.12, sides=(0, 90, 180, 270)):
    """Neon tubes around a building, at a height above its place."""
    width, depth = place.size
    for yaw in sides:
        length, out = (depth, width) if yaw % 180 else (width, depth)
        # Flat, or it would cover the hands of who climbs there
        tube = box((length + 0.2, thick, 0.06), (0, up, out / 2 + 0.07), color, material='Neon')
        d.decorate(box((0, 0, 0)).add(tube, rotate=turn(y=yaw)), place)


def business(place):
    """What the neon sign of a lot says, if it has one."""
    dice = random.Random(f'business {place.centre}')
    return dice.choice(NIGHTLIFE) if dice.random() < 0.7 else None


def neon(d, place, roof, floors):
    """A line of light over the shops, a sign on many a front, and crowns on the towers."""
    dice = random.Random(f'{place.centre}')
    color, other = dice.sample(TUBES, 2)
    width, depth = place.size
    light_lines(d, place, color, SHOP_HEIGHT, sides=(0, 90, 270))
    side = dice.choice((-1, 1))
    if business(place):
        board = blade(business(place), 'ink', other)
        d.decorate(board, place, side * (width / 2 - 1), depth / 2, SHOP_HEIGHT + 0.6)
        d.neon_light(place, other, side * (width / 2 - 1.5))
    if floors > 16:
        light_lines(d, roof, color, -1, 0.8)
        d.beacon(roof, up=3)


def lot(d, x, z, yaw):
    dice = d.dice
    places = (
        inset(plot(x, z, width, depth, yaw), ahead=(27 - depth) / 2) for width, depth in ((27, 27), (20, 22), (16, 16))
    )
    place = next((place for place in places if d.claim(place, 0.5)), None)
    if not place:
        return
    centrality = max(0, 1 - math.dist((x, z), SITES['tower'].centre[::2]) / 260)
    floors = round((4 + 34 * centrality**1.4) * dice.uniform(0.55, 1.2)) + 1
    shop, roof_kind = dice.choice(SHOPS), dice.choice(('roof_grey', 'roof_dark'))
    if business(place) in (None, 'BOOKS'):
        shop += '_goods'
    facade = dice.choice(FLATS if floors < 11 else OFFICES)
    lower = floors if floors < 17 else round(floors * 0.65)
    roof = d.building(place, Look(((shop, 1), (facade, lower)), roof_kind))
    d.window_lights(place)
    if lower < floors:
        roof = d.building(inset(roof, 3.5), Look(((facade, floors - lower),), roof_kind))
    neon(d, place, roof, floors)
    d.rooftop(roof)
    piece = dice.choice(('Planter', 'Planter', 'CafeTable', 'PhoneBooth'))
    for right in (0.4,) if piece == 'PhoneBooth' else (-0.3, 0.3):
        x, _, z = place.at(right * place.size[0], place.size[1] / 2 + 1.2)
        if min(math.dist((x, z), scene) for _, *scene, _ in SCENES) > 2:
            d.prop(piece, x, z, yaw)
    d.door(place, 2, 2.8, dice.choice(('wood', 'ink', 'amber')))


def kerbs(d):
    """Something between two trees of the avenues."""
    pieces = cycle(('Planter', 'PhoneBooth', 'Planter', 'CafeTable'))
    taken = [site.door[::2] for site in SITES.values()]
    taken += [(x, z) for _, x, z, _ in SCENES]
    stops = [(x, z) for use, x, z, _ in kerbside_slots() if use in ('bus', 'taxi')]
    lamps = [o['position'][::2] for _, o in street_furniture.lamps()]
    for stretch in d.own_stretches():
        if stretch.profile is not AVENUE:
            continue
        trees = stretch.spaced(TREE_STEP, 21)
        for before, after in zip(trees, trees[1:]):
            for side in -1, 1:
                piece = next(pieces)
                for share in (0.35, 0.65) if piece != 'PhoneBooth' else (0.5,):
                    along = before + share * (after - before)
                    x, z, yaw = stretch.pose(along, side * (stretch.profile.half + 1.4))
                    is_clear = min(math.dist((x, z), place) for place in taken) > 6
                    is_clear &= min(math.dist((x, z), stop) for stop in stops) > 12
                    if is_clear and min(math.dist((x, z), lamp) for lamp in lamps) > 1.6:
                        d.prop(piece, x, z, yaw + 90 * side)


def gaps(d):
    """Green where no lot was large enough for a house."""
    for x, z in d.scattered(12, (540, 540, 990, 860), 4):
        if min(math.dist((x, z), place) for place in (*WAITING, *((x, z) for _, x, z, _ in SCENES))) > 9:
            d.tree(x, z, d.dice.choice(('TreeRound', 'TreeRound', 'TreePine', 'Planter')))


def main(folder):
    d = District('downtown')
    d.cleared = street_furniture.lit()
    public_buildings(d)
    tower(d)
    plaza(d)
    for x in range(595, 980, BLOCK):
        for z in range(585, 860, BLOCK):
            if (x, z) == COURTYARD:
                courtyard(d, x, z)
            for dx, dz, yaw in (
                *((dx, -1, SOUTH) for dx in (-1, 0, 1)),
                *((dx, 1, NORTH) for dx in (-1, 0, 1)),
                *((-1, 0, WEST), (1, 0, EAST)),
            ):
                lot(d, x + dx * LOT, z + dz * LOT, yaw)
    x, _, z = SITES['drone_station_downtown'].centre
    grove(d, x, z + 5, 8.5)
    grove(d, *NORTHEAST_YARD, 14)
    d.line_streets(TREE_STEP)
    kerbs(d)
    for x, z in d.scattered(17, (484, 530, 530, 880)):
        d.tree(x, z)
    gaps(d)
    d.save(folder)


if __name__ == '__main__':
    main(sys.argv[1])
