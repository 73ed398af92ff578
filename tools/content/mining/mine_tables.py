"""The mine's minerals, miners and tunnel pieces, shared by its generators."""

from typing import NamedTuple


class Mineral(NamedTuple):
    name: str
    text: int
    color: str
    is_crystal: bool
    amounts: tuple  # of a new deposit
    price: int  # of one unit
    weight: float


class Miner(NamedTuple):
    name: str
    body: str
    color: str  # of his helmet
    skin: str
    hire_cost: int
    minutes: int  # at the first level, as the next two
    power: int
    speed: int


# A deposit of diamonds is worth twice one of coal: the first tunnel is no lottery.
MINERALS = [
    Mineral('Coal', 79000, 'asphalt*0.6', False, (500, 680), 2, 10),
    Mineral('Copper', 79001, 'terracotta', False, (340, 470), 3, 25),
    Mineral('Silver', 79002, 'chalk', False, (270, 400), 4, 20),
    Mineral('Gold', 79003, 'amber', False, (225, 315), 6, 14),
    Mineral('Emerald', 79004, 'leaf*1.2', True, (180, 250), 9, 7),
    Mineral('Diamond', 79005, 'sky*1.2', True, (155, 205), 13, 4),
]
MINERS = [
    Miner('Hand', 'citizen_c', 'amber', 'skin_a', 500, 30, 2, 1),
    Miner('Hewer', 'citizen_e', 'coral', 'skin_c', 700, 60, 4, 3),
    Miner('Veteran', 'citizen_g', 'sky', 'skin_d', 900, 120, 7, 6),
]
# Closed sides (N 1, E 2, S 4, W 8) and corners (NE 1, SE 2, SW 4, NW 8). A corner only opens between two open sides,
# so these are all patterns up to rotation.
PIECES = [
    ('Entrance', 15, 15),
    ('DeadEnd', 14, 15),
    ('Straight', 10, 15),
    ('Corner', 12, 15),
    ('RoomCorner', 12, 14),
    ('Junction', 8, 15),
    ('GateWall', 8, 14),
    ('WallGate', 8, 13),
    ('RoomJunction', 8, 12),
    ('Cross', 0, 15),
    ('GatePivot', 0, 14),
    ('GateRoom', 0, 12),
    ('RoomDiOpp', 0, 10),
    ('RoomPivot', 0, 8),
    ('RoomCross', 0, 0),
]
SIDES = [(0, 1), (1, 0), (0, -1), (-1, 0)]
CORNERS = [(1, 1), (1, -1), (-1, -1), (-1, 1)]


def open_sides(closed):
    return [side for bit, side in enumerate(SIDES) if not closed >> bit & 1]


def open_corners(closed):
    return [corner for bit, corner in enumerate(CORNERS) if not closed >> bit & 1]


def art(name):
    return f'Assets/mining/art/{name}'
