"""Lays out the city's middle: streets, houses and what stands along them. Writes content/city/*.blueprint.json.

The plan is a grid of 10 m pieces with the middle crossing at 0, 0; x is east, z is north, the carriageway lies at height 0.
Scenes decide where the whole of it stands."""
import json
import math
import random
import sys
from pathlib import Path

PROPS = json.loads((Path(__file__).parent / '../../content/meshes/props.json').read_text())
HIGH = 0.12                     # of pavements above the carriageway
STREETS = (-50, 0, 50)          # middles of the streets that run north and, the same, east
BLOCK = 40                      # metres from one street's piece to the next one's
FRONT = 4.6                     # from the street's piece to the houses
NORTH, EAST, SOUTH, WEST = 0, 90, 180, 270
WAY = {NORTH: (0, 1), EAST: (1, 0), SOUTH: (0, -1), WEST: (-1, 0)}

# Houses from west to east as one sees them from above, each row from north to south: R brick row, G gable, S shop, C café,
# A apartments, O office. The letters of a block: its north side, its east and west side between the corners, its south side.
BLOCKS = {
    (-25, 25): ('SRA', 'G', 'C', 'OGS'),
    (25, 25): ('OAS', 'R', 'R', 'SCO'),
    (-25, -25): ('SCA', 'R', 'G', 'ARS'),
}
PARK = (25, -25)
# Around the outermost streets, clockwise from the north-west corner
AROUND = {NORTH: 'RGSARCORGAS', EAST: 'ASRGCOARSGR', SOUTH: 'GRSAROCGRAS', WEST: 'SRGACORSGRA'}
HOUSES = dict(R='HouseRow', G='HouseGable', S='ShopCorner', C='Cafe', A='Apartments', O='Office')


class Template:
    """Objects with ids made of what and where they are: what is added later changes no other id."""
    def __init__(self, comment):
        self.comment, self.objects = comment, {}

    def put(self, piece, x, z, yaw=0, y=0.0, base=None, **more):
        name = f'{piece[0].lower()}{piece[1:]}_{round(x)}_{round(z)}'
        while name in self.objects:
            name += '_b'
        entry = {'base': base or f'Assets/meshes/props.glb#{piece}', 'position': [round(x, 2), round(y, 2), round(z, 2)]}
        if yaw % 360:
            entry['rotation'] = [0, round(yaw % 360, 1), 0]
        if piece in HOUSES.values():
            levels = [{'height': 0.17, 'renderers': [f'#{name}/MeshRenderer']}, {'height': 0.001, 'renderers': [f'#{name}_far/MeshRenderer']}]
            more = {'components': {'LodGroup': {'m_Size': 10, 'm_Levels': levels}}, 'children': {f'{name}_far': {'base': f'Assets/meshes/houses_far.glb#{piece}'}}}
        facts = PROPS.get(piece, {'mass': 0})
        if facts['mass']:            # people walk round what can be moved, wherever it lies
            more['components'] = {'NavObstacle': {'m_Center': facts['centre'], 'm_Size': facts['size'], 'm_Carves': True}}
        self.objects[name] = {**entry, **more}

    def save(self, path):
        def write(value, depth):
            if not isinstance(value, dict) or not value:
                return json.dumps(value)
            pad = '    ' * depth
            return '{\n' + ',\n'.join(f'{pad}    {json.dumps(k)}: {write(v, depth + 1)}' for k, v in value.items()) + f'\n{pad}}}'
        with open(path, 'w') as f:
            f.write(f'// {self.comment} Made by tools/content/city.py.\n{write({"children": self.objects}, 0)}\n')


def ahead(x, z, yaw, along, right=0.0):
    """A place so far along a direction and to the right of it."""
    (dx, dz), (rx, rz) = WAY[yaw], WAY[(yaw + 90) % 360]
    return x + dx * along + rx * right, z + dz * along + rz * right


def ground():
    t = Template('Streets, pavements and lawns.')
    flat = {'MeshRenderer': {'m_CastsShadows': False}}
    road = {**flat, 'NavGround': {'m_Area': 'Road'}}
    ring = STREETS[0], STREETS[-1]
    for x in STREETS:
        for z in STREETS:
            open_ways = [yaw for yaw, (dx, dz) in WAY.items() if ring[0] <= x + dx <= ring[1] and ring[0] <= z + dz <= ring[1]]
            # Corners open to south and west, tees to the west, as long as they are not turned.
            piece, first = {4: ('RoadCrossing', NORTH), 3: ('RoadTee', WEST), 2: ('RoadCorner', SOUTH)}[len(open_ways)]
            yaw = next(y for y in WAY if {(first + y + a) % 360 for a in {4: WAY, 3: (-90, 0, 90), 2: (0, 90)}[len(open_ways)]} == set(open_ways))
            t.put(piece, x, z, yaw, components=road)
    for street in STREETS:
        for at in range(ring[0] + 10, ring[1], 10):
            if at in STREETS:
                continue
            for x, z, yaw in ((street, at, NORTH), (at, street, EAST)):
                # People cross beside the junctions; elsewhere the road is none of theirs.
                if abs(at) == 10:
                    t.put('RoadZebra', x, z, yaw, components=flat)
                else:
                    t.put('RoadStraight', x, z, yaw, components=road)

    # One flat collider carries each block: wheels and feet find no seams.
    def floor(name, x, z, width, depth):
        t.objects[name] = {'position': [x, 0, z], 'components': {'BoxCollider': {'m_Center': [0, HIGH - 1, 0], 'm_Size': [width, 2, depth]}}}

    def cover(x, z, piece='Pavement', **more):
        t.put(piece, x, z, components={**flat, 'MeshCollider': None}, **more)

    half = BLOCK // 2
    for bx, bz in [*BLOCKS, PARK]:
        floor(f'floor_{bx}_{bz}', bx, bz, BLOCK, BLOCK)
        if (bx, bz) != PARK:         # nobody gets lost in the gaps between its houses
            inside = BLOCK - 2 * FRONT - 2.4
            t.objects[f'core_{bx}_{bz}'] = {'position': [bx, 4, bz], 'components': {'BoxCollider': {'m_Size': [inside, 8, inside]}}}
        for x in range(bx - half + 5, bx + half, 10):
            for z in range(bz - half + 5, bz + half, 10):
                # Nobody sees the court between the houses.
                if (bx, bz) != PARK and not (abs(x - bx) < 10 and abs(z - bz) < 10):
                    cover(x, z)
    # The park: four lawns between two paths, and a pavement around them
    px, pz = PARK
    for x, width in (-17.5, 5), (-9, 12), (0, 6), (9, 12), (17.5, 5):
        for z, depth in (-17.5, 5), (-9, 12), (0, 6), (9, 12), (17.5, 5):
            cover(px + x, pz + z, 'Lawn' if width == depth == 12 else 'Pavement', scale=[width / 10, 1, depth / 10])
    edge = ring[1] + 10
    for at in range(-edge, edge + 1, 10):
        for x, z in {(at, edge), (at, -edge), (edge, at), (-edge, at)}:
            if f'pavement_{x}_{z}' not in t.objects:
                cover(x, z)
    for yaw, (dx, dz) in WAY.items():
        floor(f'floor_{yaw}', dx * (edge + 5), dz * (edge + 5), 20 if dx else 2 * edge + 30, 20 if dz else 2 * edge + 30)
        # Nobody slips out between two houses.
        wall = edge - 5 + FRONT + 1.2
        t.objects[f'end_{yaw}'] = {'position': [dx * wall, 25, dz * wall], 'components': {'BoxCollider': {'m_Size': [1 if dx else 2 * wall, 50, 1 if dz else 2 * wall]}}}
    return t


def houses():
    t = Template('Houses and shops.')
    step = 10.4
    depth = FRONT + 5
    for (x, z), (north, east, west, south) in BLOCKS.items():
        far = BLOCK / 2 - depth
        for i in range(3):
            t.put(HOUSES[north[i]], x + (i - 1) * step, z + far, NORTH)
            t.put(HOUSES[south[i]], x + (i - 1) * step, z - far, SOUTH)
        t.put(HOUSES[east], x + far, z, EAST)
        t.put(HOUSES[west], x - far, z, WEST)
    line = STREETS[-1] + 5 + depth
    for side, row in AROUND.items():
        for i, letter in enumerate(row):
            x, z = ahead(0, 0, side, line, (i - (len(row) - 1) / 2) * step)
            t.put(HOUSES[letter], x, z, side + 180)
    return t


def furniture():
    """Everything along the pavements. `out` is the distance from the street's middle."""
    t = Template('Trees, lamps, benches and the rest of what stands along the streets.')
    dice = random.Random(4)

    def beside(piece, street, yaw, at, out, turn=0.0, y=HIGH, **more):
        """Beside the street through `street` (x for northward ones, z for eastward ones), its front towards the road."""
        x, z = (street + out, at) if yaw == NORTH else (at, street + out)
        face = (WEST if out > 0 else EAST) if yaw == NORTH else (SOUTH if out > 0 else NORTH)
        t.put(piece, x, z, face + turn, y, **more)

    for street in STREETS:
        for yaw in (NORTH, EAST):
            for side in (-1, 1):
                for middle in (-25, 25):
                    for at in (-16, 0, 16):
                        beside('StreetLamp', street, yaw, middle + at, side * 4.2)
                    for at in (-8, 8):
                        beside('TreeRound', street, yaw, middle + at, side * 5.3, dice.uniform(0, 360))
                    at = dice.choice((-12, -4, 4, 12))
                    beside('Bench', street, yaw, middle + at, side * 5.6, 180)
                    beside('Bin', street, yaw, middle + at + 1.6, side * 5.4)
                    spot = dice.choice((-6, 2, 6, 11))
                    beside(dice.choice(('Hydrant', 'Mailbox', 'RoadSign', 'Hydrant')), street, yaw, middle + spot, side * 4.3)
    for x in (-1, 1):
        for z in (-1, 1):
            t.put('TrafficLight', x * 4.4, z * 5.6, SOUTH if z > 0 else NORTH, HIGH)

    # The park
    px, pz = PARK
    t.put('Fountain', px, pz, y=HIGH)
    t.put('fountainWater', px, pz, y=HIGH + 1.4, base='Assets/templates/effects/fountain.blueprint.json',
          components={'Particles': {'m_Rate': 220, 'm_Speed': [3.0, 4.0], 'm_Lifetime': [0.7, 0.95], 'm_Size': [0.03, 0.08], 'm_Angle': 13, 'm_Collides': False}})
    for yaw in WAY:
        t.put('Bench', *ahead(px, pz, yaw, 6.5, 2.4), yaw - 90, HIGH)
        t.put('StreetLamp', *ahead(px, pz, yaw, 4.2, 3.6), yaw - 90, HIGH)
        t.put('Bin', *ahead(px, pz, yaw, 8.2, 2.6), y=HIGH)
    for x in (-1, 1):
        for z in (-1, 1):
            for piece, dx, dz in ('TreeRound', 6, 7), ('TreePine', 12, 11), ('TreeRound', 13, 5), ('Bush', 10, 8.5), ('Bush', 4.6, 12.5):
                t.put(piece, px + x * (dx + dice.uniform(-1, 1)), pz + z * (dz + dice.uniform(-1, 1)), dice.uniform(0, 360), HIGH)

    # Between the last house of one side and the first of the next one
    corner = STREETS[-1] + 5 + FRONT - 1.6
    for x in (-1, 1):
        for z in (-1, 1):
            t.put('TreePine', x * (corner + 2.6), z * (corner + 2.6), dice.uniform(0, 360), HIGH)
            for at in (0, 2):
                t.put('Fence', x * (corner - at), z * corner, 0, HIGH)
                t.put('Fence', x * corner, z * (corner - at), 90, HIGH)

    # Cars at the kerbs of the two streets through the middle, which leave the outer ones to those that drive
    kinds = ['car_c', 'car_b', 'car', 'police', 'car_b', 'taxi', 'car', 'car_c']
    for yaw, side, at in ((NORTH, 1, 21), (NORTH, 1, 27.5), (NORTH, -1, 34), (NORTH, -1, -22), (NORTH, 1, -33), (EAST, 1, 24), (EAST, -1, -20), (EAST, -1, -31)):
        kind = kinds.pop(0)
        x, z = ahead(0, 0, yaw, at, 2.45 * side)
        t.put(kind, x, z, yaw + (0 if side > 0 else 180) + dice.uniform(-1.5, 1.5), 0.03, f'Assets/templates/{kind}.blueprint.json')
    return t


def life():
    """Who walks and drives about."""
    t = Template('People on the pavements, and cars that go round.')
    dice = random.Random(7)
    for i, (x, z) in enumerate([(-8, 20), (8, 32), (-30, 8), (-18, -8), (31, 8), (8, -18), (18, -25), (32, -25), (25, -15), (-8, -35), (-43, 20), (43, 30), (20, 43), (-25, -43), (-58, 5), (12, 58)]):
        kind = 'citizen_' + 'abcdef'[i % 6]
        t.put(kind, x, z, dice.uniform(0, 360), HIGH + 0.01, f'Assets/templates/{kind}.blueprint.json',
              components={'DemoStroller': {'m_Reach': 30}, 'NavAgent': {'m_Radius': 0.35, 'm_Areas': 1}})
    # On the right side of the road, one way round and the other
    driver = {'name': 'Driver', 'base': 'Assets/templates/citizen_e.blueprint.json', 'position': [-0.37, 0.425, -0.05],
              'components': dict.fromkeys(('DemoWalker', 'AudioSource', 'Ragdoll', 'CapsuleCollider', 'Body'))}
    for kind, lane, way, first in ('taxi', 6.75, 1, 0), ('car_b', 3.25, -1, 5):
        bends = []
        for x, z in ((1, -1), (1, 1), (-1, 1), (-1, -1))[::way]:
            bend = [(x * (45 + lane * math.sin(a)), z * (45 + lane * math.cos(a))) for a in (0, math.pi / 4, math.pi / 2)]
            bends += bend[::way * -x * z]
        x, z = bends[first]
        after = bends[(first + 1) % len(bends)]
        yaw = math.degrees(math.atan2(after[0] - x, after[1] - z))
        t.put(kind, x, z, yaw, 0.03, f'Assets/templates/{kind}.blueprint.json', components={'DemoTraffic': {'m_Way': [[round(x, 2), 0, round(z, 2)] for x, z in bends]}},
              children={f'driver_{kind}': driver})
    return t


def main(folder):
    for name, make in dict(Ground=ground, Houses=houses, Furniture=furniture, Life=life).items():
        template = make()
        template.save(f'{folder}/{name}.blueprint.json')
        print(f'{name}: {len(template.objects)} objects')


if __name__ == '__main__':
    main(sys.argv[1])
