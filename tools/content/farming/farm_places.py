"""Plots, pens and the silo; crops, animal goods and the farm shop's catalogue."""
import math
import random
import sys

import numpy as np
from PIL import Image

import fx
from farm_kit import ARROW, Meshes, mask, material, picture, trigger
from palette import HEX
from shapes import beam, blob, box, lathe, turn
from storefronts import lettering, zone
from vehicles import spawners
from world import sites
from world.meshes import add_face, new_shape

OUTPUT = 'farming/places'
MESHES = Meshes('places')
CROPS_TAB, ANIMALS_TAB, REFILL, PER_HOUR, UNITS = 80001, 80002, 80003, 80004, 80005
MARKET, VEHICLES = 91017, 51042
# Name text, price of the seeds, minutes to grow, money for the harvest (all for each unit of size), colour of the fruit
CROPS = {
    'Wheat': (80010, 2, 8, 8, None),
    'Cabbage': (80011, 3, 12, 10, 'mint'),
    'Pumpkin': (80012, 5, 20, 14, 'amber'),
}
# Price, its goods with their name text, how many of them an hour, and the share more that each level adds
ANIMALS = {
    'Cow': (2100, 'Milk', 80013, 4, 0.5),
    'Sheep': (1250, 'Wool', 80014, 3, 0.4),
    'Pig': (1600, 'Truffle', 80015, 3, 0.5),
}


def nth(component, index):
    return f'{component} {index + 1}' if index else component


def quad(width, depth):
    corners = [(x * width / 2, 0, z * depth / 2) for x, z in ((-1, -1), (-1, 1), (1, 1), (1, -1))]
    return add_face(new_shape(), corners, 'white', facing=(0, 1, 0))


def stalks():
    """Grey; the shader colours them as grass or wheat."""
    shape, dice = new_shape(), random.Random(5)
    for i in range(12):
        x, z = (0.16 * math.sqrt(i) * wave(i * 2.4) for wave in (math.cos, math.sin))
        dx, dz = 0.07 * math.sin(i), 0.07 * math.cos(i)
        tip = (x + dice.uniform(-0.12, 0.12), dice.uniform(0.75, 1.1), z + dice.uniform(-0.12, 0.12))
        add_face(shape, [(x - dx, 0, z - dz), (x + dx, 0, z + dz), tip], ('white', 'white*0.8', 'white*0.65')[i % 3])
    return shape


def cover(out, name, colour, share):
    """Rows of specks that a crop leaves on the soil."""
    pixels = np.zeros((32, 32, 4), np.uint8)
    pixels[..., :3] = [int(HEX[colour][i : i + 2], 16) for i in (1, 3, 5)]
    pixels[..., 3] = (np.random.default_rng(1).random((32, 32)) < share) * (np.arange(32) % 16 < 8) * 255
    Image.fromarray(pixels).save(f'{out}/{name}.png')
    return f'Assets/{OUTPUT}/{name}.png'


def vegetables(name, size):
    """Rows of one crop over a plot, in patches for picking."""
    plant = blob((0.42, 0.32, 0.42), (0, 0.28, 0), CROPS[name][4], fine=False).add(
        blob((0.7, 0.1, 0.7), (0, 0.06, 0), 'moss', 2, fine=False)
    )
    rows = new_shape()
    for x in np.arange(1.5 - size[0] / 2, size[0] / 2, 3):
        for z in np.arange(1 - size[1] / 2, size[1] / 2, 2):
            rows.add(plant, (x, 0, z))
    key = f'{name}{size[0]}x{size[1]}'
    cluster = {
        'SubClusterBlueprint': f'Assets/{OUTPUT}/Patch.blueprint.json',
        'SubclustersRows': size[0] // 6,
        'SubclustersColumns': size[1] // 6,
    }
    components = {'PlantCluster': cluster, 'MeshRenderer': {'m_Materials': [material('Vegetables')]}}
    return fx.save(f'{OUTPUT}/{key}', '', fx.effect(components=components, base=MESHES.add(key, rows)))


def pen(size):
    """A fence with a gate to the south, and a trough."""
    half_x, half_z = size[0] / 2 + 0.4, size[1] / 2 + 0.4
    posts = [(2, -half_z), (half_x, -half_z), (half_x, half_z), (-half_x, half_z), (-half_x, -half_z), (-2, -half_z)]
    shape, solids = new_shape(), {}
    for i, (a, b) in enumerate(zip(posts, posts[1:])):
        for height in 0.5, 1:
            shape.add(beam((a[0], height, a[1]), (b[0], height, b[1]), 0.06, 4, 'white'))
        for x, z in np.linspace(a, b, round(math.dist(a, b) / 3) + 1):
            shape.add(box((0.16, 1.2, 0.16), (x, 0, z), 'wood'))
        solids[nth('BoxCollider', i)] = {
            'm_Center': [(a[0] + b[0]) / 2, 0.55, (a[1] + b[1]) / 2],
            'm_Size': [abs(a[0] - b[0]) + 0.15, 1.1, abs(a[1] - b[1]) + 0.15],
            'm_Sight': 'Ignored',
        }
    at = (4, 0, 1.2 - half_z)
    shape.add(box((2.4, 0.4, 0.8), at, 'wood', (1.08, 1.2)))
    filler = {'TroughFiller': {'TargetLocalPosition': [at[0], 0.38, at[2]], 'TargetScale': [1, 1, 1]}}
    food = MESHES.add('Food', box((2.3, 0.3, 0.75), color='amber', taper=(0.8, 0.4)))
    refill = {
        'titleID': REFILL,
        'icon': picture('Wheat'),
        'hudPosition': '#foodMarker',
        'hudRadarBlueprint': 'Assets/farming/screens/TroughMarker.blueprint.json',
    }
    point = {**trigger((3, 2, 2), (0, 1, 1)), 'RefillFoodTrigger': refill, 'AudioSource': fx.source('land', 20)}
    return fx.node(
        'pen',
        None,
        fx.node('fence', solids, base=MESHES.add(f'Pen{size[0]}x{size[1]}', shape)),
        fx.node('food', filler, base=food, at=(at[0], 0.3, at[2]), scale=[1, 0.1, 1]),
        fx.node('refill', point, fx.node('foodMarker', at=(0, 1.1, 0)), at=at, layer='IgnoreRaycast'),
        active=False,
    )


def headland(size):
    """A low bank around the soil. It mirrors the soil's masks, so furrows run out over it."""
    shape, turns = new_shape(), ((-1, -1), (-1, 1), (1, 1), (1, -1))

    def ring(beyond, height):
        return [(x * (size[0] / 2 + beyond), height, z * (size[1] / 2 + beyond)) for x, z in turns]

    rings = ring(0, 0.03), ring(0.4, 0.14), ring(0.9, 0)
    for inner, outer in zip(rings, rings[1:]):
        for i in range(4):
            add_face(shape, [inner[i - 1], inner[i], outer[i], outer[i - 1]], 'white', facing=(0, 1, 0))
    copier = {
        'Textures': ['_PloughMap', '_WetnessMask', '_SeedsTex'],
        'CopyY_scale': True,
        'CustomSource': '#soil/MeshRenderer',
    }
    components = {'MeshRenderer': {'m_CastsShadows': False, 'm_IsEnabled': False}, 'CopyTextures': copier}
    return fx.node('headland', components, base=MESHES.add('Headland{}x{}'.format(*size), shape))


def stakes(size):
    """Flags at the corners: an overgrown plot is hard to tell from the meadow."""
    shape = new_shape()
    for x in -1, 1:
        for z in -1, 1:
            at = (x * (size[0] / 2 + 0.6), 0, z * (size[1] / 2 + 0.6))
            shape.add(box((0.1, 1.7, 0.1), color='white'), at).add(
                box((0.5, 0.3, 0.04), (-x * 0.3, 1.35, 0), 'red'), at
            )
    return fx.node('stakes', base=MESHES.add('Stakes{}x{}'.format(*size), shape))


def plot_template(size, covers):
    def surface(name, height, masks):
        values = {'MeshRenderer': {'m_CastsShadows': False, 'm_IsEnabled': False}}
        values |= {nth('PaintableTexture', i): mask(slot, size, m_IsEnabled=False) for i, slot in enumerate(masks)}
        return fx.node(name, values, base=MESHES.add('Quad{}x{}'.format(*size), quad(*size)), at=(0, height, 0))

    details = {
        'bufferSize': 'Bytes_500_000',
        'generationSettings': {
            'pregenerate': True,
            'cellSize': 20,
            'spacing': 0.6,
            'maxNormalDiff': 0.7,
            'layerMask': ['Ground'],
        },
        'cullingSettings': {'RenderDistance': 70},
        'm_mesh': MESHES.add('Stalks', stalks()),
        'm_materialIndirect': material('Stalks'),
        'm_copyShader': 'Assets/shaders/DetailsCopy.compute',
        'detailInstanceData': [{'instanceData': 1}],
    }
    growth = {'cropTypes': [{'linearHeight': True}]}
    growers = [
        fx.node(
            name,
            {
                'PlantGrowController': {
                    'PairedSettings': crop_id(name),
                    'clustersBlueprintReference': vegetables(name, size),
                }
            },
            at=(0, 0.02, 0),  # 1 cm below the soil, from which the low leaves come up soon after the fruit
            active=False,
        )
        for name, crop in CROPS.items()
        if crop[4]
    ]
    plants = fx.node(
        'plants',
        {'PlantsManager': {'spoiledParticles': '#flies', 'detailsController': '#details/FieldDetailsController'}},
        fx.node(
            'details',
            {'DetailsInstancedRenderer': details, 'FieldDetailsController': growth},
            stakes(size),
            active=False,
        ),
        fx.node('flies', None, fx.motes(size[0] / 3, 'smoke', rate=20, size=0.12, at=(0, 1, 0)), active=False),
        growers,
    )
    field = {
        'FieldSize': round(size[0] * size[1] / 5.76),
        'MainFieldRenderer': '#soil/MeshRenderer',
        'HarvestedWheatRenderer': '#straw/MeshRenderer',
        'fieldRenderers': ['#soil/MeshRenderer', '#headland/MeshRenderer'],
        'FieldTextureCopiers': ['#headland/CopyTextures'],
        'TeleportPoint': '#arrival',
        **covers,
    }
    outline = {**trigger((size[0], 6, size[1]), (0, 2.7, 0)), 'FieldTrigger': {}, 'EnclosureTrigger': {}}
    root = fx.effect(
        surface('soil', 0.03, ('_PloughMap', '_WetnessMask')),
        surface('straw', 0.06, ('_HillsMap',)),
        headland(size),
        fx.node('outline', outline, layer='IgnoreRaycast'),
        fx.node('arrival', at=(0, 0.1, 1.5 - size[1] / 2)),
        plants,
        pen(size),
        components={
            'Field': field,
            'FieldPixelCounterManager': {},
            'FarmingAnimalEnclosure': {'EnclosureObjects': '#pen', 'refillTrigger': '#refill/RefillFoodTrigger'},
        },
    )
    return fx.save('{}/Plot{}x{}'.format(OUTPUT, *size), '', root)


def plot(number, centre, size, covers):
    """The details renderer scatters over discs in world coordinates, so each plot lists its own."""
    reach, bare = 2.6, 1.5  # a mower cuts what stands so far from the edge without leaving the plot
    xs, zs = (np.linspace(reach + bare - side / 2, side / 2 - reach - bare, round(side / 4)) for side in size)
    discs = [{'position': [centre[0] + x, centre[1], centre[2] + z], 'size': reach} for x in xs for z in zs]
    changes = {'details': {'components': {'DetailsInstancedRenderer': {'m_proceduralGenerationFields': discs}}}}
    return fx.node(
        f'plot{number}', {'Field': {'UniqueID': number}}, base=plot_template(size, covers), at=centre, changes=changes
    )


def silo(at, yaw):
    """A tower, and in front of it the grate on which a trailer is unloaded."""
    shape = lathe([(3, 0), (3, 11), (3.2, 11, 'red'), (0.3, 13.5)], 12, 'concrete', (0, 0, -4))
    shape.add(beam((0, 10, -1.2), (0, 5, 3.5), 0.3, 6, 'steel')).add(box((5, 0.04, 5), (0, 0, 3.5), 'amber')).add(
        box((4.4, 0.06, 4.4), (0, 0, 3.5), 'ink')
    )
    point = {
        **trigger((5, 2, 5), (0, 0.7, 0)),
        'SiloDisposePoint': {'BoundsCenterMinDistance': 2.5, 'ArrowSceneling': '#siloArrow'},
    }
    return fx.node(
        'silo',
        {'CapsuleCollider': {'m_Center': [0, 5, -4], 'm_Radius': 3, 'm_Height': 16}},
        fx.node(
            'grate',
            point,
            fx.node('siloArrow', base=ARROW, at=(0, 2.5, 0), scale=[2, 2, 2]),
            at=(0, 0, 3.5),
            layer='IgnoreRaycast',
        ),
        base=MESHES.add('Silo', shape),
        at=at,
        rotation=(0, yaw, 0),
    )


def tyre():
    return lathe([(0.2, 0), (0.34, 0), (0.38, 0.06), (0.38, 0.18), (0.34, 0.24), (0.2, 0.24)], 12, 'ink', crease=40)


def wheel():
    return tyre().add(lathe([(0.22, 0.2), (0.2, 0.26), (0.08, 0.26), (0.06, 0.3)], 12, 'amber', crease=30))


def fuel_can():
    shape = box((0.3, 0.42, 0.18), color='red', bevel=0.03).add(box((0.2, 0.05, 0.05), (-0.03, 0.46, 0), 'red*0.7'))
    return shape.add(lathe([(0.035, 0), (0.035, 0.08)], 8, 'ink'), (0.1, 0.42, 0))


def market_stall():
    """An open shed with wheels and fuel on its counter, since it sells vehicles. It faces +z."""
    width, depth = 8, 3.4
    shape = box((width, 2.7, 0.15), (0, 0, -depth / 2), 'wood').add(box((width, 0.9, 1), (0, 0, 1.1), 'bark'))
    for side in -1, 1:
        shape.add(box((0.18, 2.7, 0.18), (side * (width / 2 - 0.1), 0, depth / 2 - 0.1), 'wood'))
        for level in 0, 1:
            shape.add(box((1.2, 0.6, 0.8), (side * 2.8, level * 0.6, -1.1), 'amber*0.8', bevel=0.06))
    for x in -3, 0, 3:
        for i in range(3 if x else 2):
            shape.add(wheel() if i == 2 else tyre(), (x, 0.9 + i * 0.25, 1.1))
    for x in -1.7, -1.3, 1.3, 1.7:
        shape.add(fuel_can(), (x, 0.9, 1.15))
    for x in -1.1, 0, 1.1:
        shape.add(wheel(), (x, 1.7, -1.6), turn(x=90))
    return shape.add(box((4.4, 0.8, 0.1), (0, 3.05, 1.9), 'moss'))


def market_awning():
    shape, stripes, width, depth = new_shape(), 10, 8.6, 4.6
    for i in range(stripes):
        stripe = box((width / stripes, 0.06, depth), color='leaf' if i % 2 else 'cream')
        shape.add(stripe, ((i + 0.5 - stripes / 2) * width / stripes, -0.03, 0))
    return shape


def market(site):
    solid = {'m_Center': [0, 1.35, 0], 'm_Size': [8, 2.7, 3.4]}
    seen = {'m_Sight': 'Fades'}  # whoever stands before it has the camera behind it
    # Deliveries keep off what can be climbed. The counter is not: its customers would scale it.
    back = {'BoxCollider': {'m_Center': [0, 1.35, -1.7], 'm_Size': [8, 2.7, 0.2], **seen}}
    roof = {
        'BoxCollider': {'m_Size': [8.6, 0.06, 4.6], **seen},
        'NavGround': {'m_IsBlocked': True},
        'GivesWay': {'m_Kind': 'Canopy'},
    }
    awning = MESHES.add('MarketAwning', market_awning())
    stall = fx.node(
        'marketStall',
        {'BoxCollider': {**solid, **seen}, 'NavObstacle': {**solid, 'm_Carves': True}},
        fx.node('back', back, layer='Climbable'),
        fx.node('awning', roof, base=awning, at=(0, 2.88, 0.3), rotation=(8, 0, 0)),
        {'name': 'marketSign', **lettering(MARKET, [0, 3.45, 1.97], 0.5)},
        base=MESHES.add('Market', market_stall()),
        at=(0, 0, -2),
    )
    counter = fx.node(
        'marketCounter',
        {'VehicleShoppingZone': zone(VEHICLES, 'Car')},
        at=(0, 0, 1),
    )
    icon = {'MapIcon': {'m_icon': 'Assets/map/icons/Farm.asset'}}
    return fx.node('market', icon, stall, counter, at=site.centre, rotation=(0, site.yaw, 0))


def mower(plot):
    """On loan, beside that plot: mowing is what a farmer without money starts with."""
    spawner = {'m_VehicleIDs': ['car.LawnTractor'], 'points': ['#mowerSpot/SpecialVehicleSpawnPoint']}
    x, y, z = plot.centre
    spot = fx.node(
        'mowerSpot',
        spawners.point('SpecialVehicle', 'Farm'),
        at=(x - plot.size[0] / 2 - 4, y + 0.1, z),
        rotation=(0, 90, 0),
    )
    return fx.node('mower', {'CustomVehicleSpawner': spawner}, spot)


def place_farm(scene, bounds, *parts):
    west, south, east, north = bounds
    area = {
        **trigger((east - west, 60, north - south), ((west + east) / 2, 40, (south + north) / 2)),
        'FarmlandsTrigger': {},
    }
    manager = {'FieldMaterialReference': material('Soil'), 'HarvestedWheatMaterialReference': material('Straw')}
    farm = fx.effect(fx.node('farmlands', area, layer='IgnoreRaycast'), *parts, components={'FieldsManager': manager})
    fx.write(
        f'scenes/{scene}.scene.json.d/farming.json',
        '',
        {'objects': {'scene': {'changes': {'director': {'children': {'farm': farm}}}}}},
    )


def crop_id(name):
    return f'farmingPlant.{name.lower()}'


def goods_of(name, price):
    prices = [{'quantity': price}, {'quantity': price, 'm_ShopType': 'Mobile'}]
    return {'icon': picture(name), 'm_AssetReferenceSprite': picture(name), 'prices': {'m_Prices': prices}}


def shop_category(name, text, row, ids):
    items = [
        {'id': f'Shop.{each}', 'm_ItemID': each, 'm_Blueprint': f'Assets/gui/shop/{row}Row.blueprint.json'}
        for each in ids
    ]
    tabs = [{'id': f'SubCategory.{name}', 'm_NameID': text, 'm_Items': items}]
    return {'id': f'Category.{name}', 'm_NameID': text, 'm_PanelType': 'ShopView', 'm_SubCategorySettingsItems': tabs}


def settings():
    def write(name, items):
        fx.write(f'Settings/{name}.asset.d/farming.json', '', {'items': items})

    crops = [
        {
            'id': crop_id(name),
            'nameID': text,
            **goods_of(name, price),
            'meshType': 'CustomMesh' if fruit else 'GrassLike',
            'seedsOnMeter': 1,
            'seedsTexture': 'PloughedSeeds',
            'harvestedFieldTexture': 'Empty' if fruit else 'HarvestedWheat',
            'startGrowingDelay': 5,
            'startResetDelay': 10,
            'timeToGrow': minutes,
            'timeToDead': 2160,
            'harvestedFieldReward': {'Money': money, 'Experience': money * 3},
            'cropTrailerSoldReward': {'Money': money * 80, 'Experience': money * 240},
        }
        for name, (text, price, minutes, money, fruit) in CROPS.items()
    ]
    breeds = [
        {
            'id': f'Animal.{name}',
            **goods_of(name, price),
            'smallIcon': picture(name),
            'blueprintVariantsIcons': [picture(name)],
            'blueprintVariantsBaseSellPrice': [price // 2],
            'blueprintVariantsSellPriceLevelMult': [0.1],
            'goods': {'goods': [{'goodsID': f'Goods.{goods}', 'baseValue': rate, 'valueMultiplierByLevel': growth}]},
            'baseFoodConsumption': 0.2,
            'foodConsumptionAdditionByLevel': 0.03,
            'fedMinutesByLevelMultiplier': 10,
            'hungrySurvivalTime': 4320,
            'lifeExpectancy': 336,
        }
        for name, (price, goods, _, rate, growth) in ANIMALS.items()
    ]
    write('FarmingPlantSettings', crops)
    write('FarmingAnimalsSettings', breeds)
    write(
        'FarmingAnimalsGoodsSettings',
        [
            {
                'id': f'Goods.{name}',
                'nameID': text,
                'icon': picture(name),
                'unitsID': PER_HOUR,
                'unitsTotalID': UNITS,
                'itemPrice': 1,
            }
            for _, name, text, *_ in ANIMALS.values()
        ],
    )
    write(
        'FarmingShopItemsSettings',
        [
            shop_category('Crops', CROPS_TAB, 'Crop', [crop['id'] for crop in crops]),
            shop_category('Animals', ANIMALS_TAB, 'Animal', [breed['id'] for breed in breeds]),
        ],
    )


def main(out):
    for name in 'Soil', 'Straw', 'Stalks', 'Vegetables':
        fx.write(f'{OUTPUT}/{name}.material', '', {'shader': f'Farm{name}'})
    fx.save(
        f'{OUTPUT}/Arrow',
        '',
        fx.effect(base=MESHES.add('Arrow', lathe([(0, 0), (0.45, 0.6), (0.18, 0.6), (0.18, 1.2)], 6, 'acid'))),
    )
    patch = {'PlantSubCluster': {'PickingSounds': fx.clips('pickup_heal')}, 'AudioSource': fx.source(reach=20)}
    fx.save(f'{OUTPUT}/Patch', '', fx.effect(components=patch))
    empty = cover(out, 'Bare', 'bark', 0)
    kinds = {
        'Empty': empty,
        'PloughedSeeds': cover(out, 'Seeds', 'cream', 0.12),
        'HarvestedWheat': cover(out, 'Stubble', 'sand', 0.7),
    }
    covers = {
        'emptySeedsTexture': empty,
        'AssignableTextures': [{'Type': kind, 'Texture': address} for kind, address in kinds.items()],
    }

    names = [f'field_{i + 1}' for i in range(8)] + [f'enclosure_{i + 1}' for i in range(4)]
    plots = [plot(i + 1, sites.SITES[name].centre, sites.SITES[name].size, covers) for i, name in enumerate(names)]
    tower = sites.SITES['silo']
    buildings = silo(tower.centre, tower.yaw), market(sites.SITES['farm_market']), mower(sites.SITES['field_1'])
    place_farm('SmallCity (Simple)', (640, 925, 835, 1045), plots, *buildings)
    small = [plot(i + 1, (334 + 16 * i, 20, 352), (12, 12), covers) for i in range(2)]
    place_farm('ProvingGround', (324, 338, 360, 385), small, silo((350, 20, 380), 180))
    settings()
    MESHES.save(out)


if __name__ == '__main__':
    main(sys.argv[1])
