"""The city's advertising: hoardings, a kiosk, cubes and a balloon, with the posters they show while no advert comes."""
import math
import sys
from pathlib import Path

HERE = Path(__file__).parent
sys.path += [str(HERE.parent / folder) for folder in ('gui', 'shop')]

import catalogues
import numpy as np
from PIL import Image, ImageDraw

import fx
import widgets as gui
from glb import FLOAT, Glb
from lighting import STREET_LAMP
from loot.christmas import WINTERS, event_id
from shapes import Shape, beam, box, lathe
from world.signs import CAP_HEIGHT, lettering
from world.sites import EAST, GROUND, NORTH, SITES, SOUTH, WEST

OUTPUT = 'services/billboards'
FOLDER = 'services/billboards'
SIZE = (256, 128)  # pixels of a poster
# What the showroom has for those who save, and its colours. The models' pictures come from the preview creator.
DREAMS = {
    'MonsterTruck': ('#f4ae3d', '#f8c25e'),
    'Helicopter': ('#2a8f9c', '#3aa3ae'),
    'JetWolf': ('#c83e3a', '#d95a4c'),
    'TRex': ('#6a4c93', '#7d60a6'),
    'JetMech': ('#f0704f', '#f68a66'),
    'CarC': ('#6fa34d', '#82b45f'),
}
BOARD, BOARD_HEIGHT = (8, 4), 7  # metres; to its middle
CULLED_BELOW = 0.035  # of the screen's height
STORE = 'market://details?id='
OTHER_GAMES = 92552
SISTER_GAMES = {'OSKIRO': ('com.example.oskiro', 'Flight'), 'PELMAR': ('com.example.pelmar', 'Sailing')}


def sailing(pen):
    pen.rectangle((0, 0, 256, 128), '#ffd9a0')
    pen.ellipse((30, 16, 94, 80), '#f0704f')
    pen.rectangle((0, 84, 256, 128), '#2a8f9c')
    pen.polygon([(186, 14), (186, 86), (132, 86)], '#fffaf0')
    pen.polygon([(192, 30), (192, 86), (222, 86)], '#f4ae3d')
    pen.polygon([(126, 92), (228, 92), (212, 108), (142, 108)], '#26344f')


def burger(pen):
    pen.rectangle((0, 0, 256, 128), '#c83e3a')
    pen.pieslice((40, 18, 160, 98), 180, 360, '#f4ae3d')
    for top, colour in ((60, '#6fa34d'), (69, '#5a3a2a'), (86, '#f4ae3d')):
        pen.rounded_rectangle((36, top, 164, top + (8 if top == 60 else 16)), 6, colour)
    pen.polygon([(182, 40), (228, 40), (220, 104), (190, 104)], '#fffaf0')
    pen.line((208, 40, 216, 14), '#26344f', 4)


def cards(pen):
    pen.rectangle((0, 0, 256, 128), '#1f5a45')
    for x, colour in ((40, '#c83e3a'), (100, '#26344f'), (160, '#c83e3a')):
        pen.rounded_rectangle((x, 20, x + 56, 108), 7, '#fffaf0')
        pen.polygon([(x + 28, 40), (x + 45, 64), (x + 28, 88), (x + 11, 64)], colour)


def flight(pen):
    pen.rectangle((0, 0, 256, 128), '#5b9bd5')
    for x, y in ((14, 86), (44, 96), (176, 98), (206, 88)):
        pen.ellipse((x, y, x + 56, y + 26), '#dcebf7')
    pen.rounded_rectangle((58, 50, 206, 68), 9, '#fffaf0')
    pen.polygon([(148, 58), (122, 58), (96, 96), (112, 96)], '#26344f')
    pen.polygon([(60, 52), (84, 52), (62, 24), (50, 24)], '#c83e3a')


def badge(pen):
    radii = [30 if k % 2 else 21 for k in range(20)]
    points = [(32 + r * math.sin(k * math.pi / 10), 32 + r * math.cos(k * math.pi / 10)) for k, r in enumerate(radii)]
    pen.polygon(points, '#ffe14d')
    pen.polygon([(25, 20), (25, 44), (45, 32)], '#26344f')


POSTERS = {'Sailing': sailing, 'Burger': burger, 'Cards': cards, 'Flight': flight}


def price(vehicle):
    """What the showroom asks for it, and whether that is money."""
    groups = [group for group in catalogues.load('VehicleSettings').values() if isinstance(group, list)]
    records = (record for group in groups for record in group)
    prices = next(record['prices']['m_Prices'] for record in records if record['id'] == f'Vehicle.{vehicle}')
    asked = {p['currencyType']: p['quantity'] for p in prices if p['m_ShopType'] == 'Mobile'}
    return asked.get('GameMoney') or asked['Jx_Coin'], 'GameMoney' in asked


def dream(vehicle, colour, ray):
    """It comes out of the rays of a rising sun, with its price."""
    fine, width, height = 2, 512, 256
    ink, gold = '#26344f', '#ffe14d'
    picture = Image.new('RGB', (width * fine, height * fine), colour)
    pen = ImageDraw.Draw(picture)
    x, y = 170 * fine, 150 * fine
    for k in range(0, 24, 2):
        angles = k * math.pi / 12, (k + 1) * math.pi / 12
        pen.polygon([(x, y), *((x + 1200 * math.cos(a), y + 1200 * math.sin(a)) for a in angles)], ray)

    amount, is_money = price(vehicle)
    outline, length = lettering(f'{"C" if is_money else "  "}{amount:,}')
    unit = min(200 / length, 6) * fine
    left, base = width * fine - length * unit - 22 * fine, (height - 34) * fine

    def at(point):
        return left + point[0] * unit, base - point[1] * unit

    label = (left - 20 * fine, base - (CAP_HEIGHT + 2.6) * unit, width * fine + 20, base + 2.6 * unit)
    pen.rounded_rectangle(label, 14 * fine, ink)
    for letter in outline.geoms:
        pen.polygon([at(point) for point in letter.exterior.coords], gold)
        for hole in letter.interiors:
            pen.polygon([at(point) for point in hole.coords], ink)
    if is_money:  # the C gets the strokes of the currency's sign
        for right in 0.7, 2.1:
            pen.line([at((right, -1)), at((right + 1.4, CAP_HEIGHT + 1))], gold, round(0.7 * unit))
    else:
        pen.polygon([at(point) for point in ((0, 6.4), (4, 6.4), (5.4, 4.6), (2, -0.6), (-1.4, 4.6))], '#4f8fe0')
        pen.polygon([at(point) for point in ((-1.4, 4.6), (0, 6.4), (4, 6.4), (5.4, 4.6))], '#a9d8f7')

    picture = picture.resize((width, height), Image.LANCZOS)
    model = Image.open(HERE / f'posters/{vehicle}.png')
    picture.paste(model, (max(8, 170 - model.width // 2), (height - model.height) // 2), model)
    return picture


def paint(path, draw, size=SIZE):
    picture = Image.new('RGBA', size)
    draw(ImageDraw.Draw(picture))
    picture.save(path)


def add_sheets(glb, name, turns):
    """Square metres with texture coordinates, each facing outwards from `depth` before the origin."""
    sheet = Shape('white', crease=0)
    corners = [(-0.5, -0.5), (0.5, -0.5), (0.5, 0.5), (-0.5, 0.5)]
    for angle, depth in turns:
        sin, cos = math.sin(math.radians(angle)), math.cos(math.radians(angle))
        square = Shape('white', crease=0)
        square.points = [np.array((x * cos + depth * sin, y, depth * cos - x * sin)) for x, y in corners]
        square.face(range(4))
        sheet.add(square)
    glb.node(name, shape=sheet)
    uv = np.array([[0, 0], [1, 0], [1, 1], [0, 1]] * len(turns))
    glb.json['meshes'][-1]['primitives'][0]['attributes']['TEXCOORD_0'] = glb.accessor(uv, FLOAT, 34962)


def backing():
    """A frame of one metre, which is stretched to the board. Streets behind it see planks on two uprights."""
    frame = box((1, 1, 0.3), (0, -0.5, -0.18), 'ink')
    for i in range(6):
        frame.add(box((0.95, 0.148, 0.06), (0, -0.47 + 0.157 * i, -0.34), f'wood*{(1, 0.86, 0.94)[i % 3]}'))
    for x in -0.3, 0.3:
        frame.add(box((0.03, 0.96, 0.12), (x, -0.48, -0.42), 'steel'))
    return frame


def write_meshes(out):
    glb = Glb()
    add_sheets(glb, 'Sheet', [(0, 0)])
    add_sheets(glb, 'Cube', [(angle, 0.5) for angle in (0, 90, 180, 270)])
    post = lathe([(0.5, 0), (0.5, 0.2), (0.28, 0.3), (0.28, BOARD_HEIGHT)], 8, 'slate', (0, 0, -0.45))
    for x in -2, 2:
        post.add(box((0.08, 0.08, 1.7), (x, 9.2, 0.55), 'slate'))
        post.add(box((1.2, 0.12, 0.25), (x, 9.08, 1.4), 'white', material='LampWhite'))
    kiosk = box((2.3, 1.3, 0.2), (0, 1.05, -0.11), 'ink', bevel=0.03).add(
        box((0.5, 1.05, 0.16), (0, 0, -0.11), 'slate')
    )
    balloon = lathe([(0.3, 0), (1.7, 1.2), (2.3, 2.8), (1.8, 4.3), (0, 5)], 12, 'red', (0, 2.6, 0))
    for x in -2.4, 2.4:
        balloon.add(beam((x, 1.25, 0), (0, 2.7, 0), 0.03, 4, 'ink'))
    shapes = {
        'Post': post,
        'Backing': backing(),
        'Kiosk': kiosk,
        'Plinth': lathe([(0.6, 0), (0.6, 0.15), (0.12, 0.25), (0.12, 2.4), (1.3, 2.5)], 8, 'slate'),
        'Balloon': balloon,
    }
    for name, shape in shapes.items():
        glb.node(name, shape=shape)
    glb.save(out / 'billboards.glb')


def piece(name):
    return f'Assets/{FOLDER}/billboards.glb#{name}'


def surface(key, poster, components=None, mesh='Sheet', **placing):
    look = {'m_Materials': [f'Assets/{FOLDER}/{poster}.material'], 'm_CastsShadows': False}
    return fx.node(key, {'MeshRenderer': look, **(components or {})}, base=piece(mesh), **placing)


def tappable(**components):
    """The components of a surface that taps reach; put it on the layer InGameAds."""
    return {'BoxCollider': {'m_Size': [1, 1, 0.05]}, **components}


def culled(size, *parts):
    renderers = [f'#{part}/MeshRenderer' for part in parts]
    return {'LodGroup': {'m_Size': size, 'm_Levels': [{'height': CULLED_BELOW, 'renderers': renderers}]}}


def pole(radius, height, z=0):
    return {
        'CapsuleCollider': {
            'm_Center': [0, height / 2, z],
            'm_Radius': radius,
            'm_Height': height,
            'm_Sight': 'Fades',
        },
        'NavObstacle': {'m_Center': [0, 1, z], 'm_Size': [2 * radius, 2, 2 * radius], 'm_Carves': True},
    }


CANOPY = {'GivesWay': {'m_Kind': 'Canopy'}}  # each part of a board: it hides whoever stands behind it


def on_board(**more):
    return dict(at=(0, BOARD_HEIGHT, 0), scale=[*BOARD, 1], **more)


def stand():
    light = {'VoxelLight': STREET_LAMP | {'m_range': 9, 'm_HasBulb': False}}
    lamps = fx.node('lamps', light, at=(0, 9, 2.5), rotation=(40, 180, 0))
    return fx.node('post', pole(0.3, BOARD_HEIGHT, -0.45), lamps, base=piece('Post'))


def hoarding():
    """Shows an advert, or else something that the showroom sells, which changes while nobody looks."""
    posters = [surface(f'poster{name}', name, at=(0, 0, 0.01), active=False) for name in DREAMS]
    rotation = {'BillboardAdOffsetTexture': {'scenelings': [f'#poster{name}' for name in DREAMS]}}
    fit = {
        'ostrelAdPlacement': '#advert',
        'screenObject': '#backing',
        'fallBackLOD1': '#posters',
        'disablingLOD': True,
        'Shrink2FitBanner': True,
        'screenObjectOffset': 0.4,
    }
    parts = ['post', 'backing', 'advert', 'posters', *(f'poster{name}' for name in DREAMS)]
    return fx.effect(
        stand(),
        fx.node('backing', CANOPY, base=piece('Backing'), **on_board()),
        surface('advert', 'Sailing', tappable(AdvertPlacement={}) | CANOPY, **on_board(layer='InGameAds')),
        fx.node('posters', rotation | CANOPY, posters, base=piece('Sheet'), **on_board()),
        components={'DResizeOstrel': fit, **culled(9, *parts)},
    )


def promotion():
    """For another game of ours: its poster with a badge, and a tap leads to its store page."""
    app, poster = SISTER_GAMES['OSKIRO']
    layer = {'name': 'badge', 'tex': f'Assets/{FOLDER}/Badge.png', 'dx': 186, 'dy': 4, 'saveOriginalSize': True}
    face = tappable(
        OpenAppButton={'appID': app, 'm_StoreLink': STORE}, RenderTextureCombiner={'_multexProperties': [layer]}
    )
    return fx.effect(
        stand(),
        fx.node(
            'backing', CANOPY, base=piece('Backing'), at=(0, BOARD_HEIGHT, 0), scale=[BOARD[0] + 0.4, BOARD[1] + 0.4, 1]
        ),
        surface('face', poster, face | CANOPY, **on_board(layer='InGameAds')),
        components=culled(9, 'post', 'backing', 'face'),
    )


def kiosk():
    """Its screen lights up for whoever walks by."""
    near = {
        'SphereCollider': {'m_Radius': 12, 'm_IsTrigger': True},
        'QuimmetTriggerScript': {'quimmetPlacementVideo': '#screen'},
    }
    return fx.effect(
        fx.node('stand', pole(0.3, 2.3), base=piece('Kiosk')),
        surface(
            'screen',
            'Burger',
            tappable(AdvertPlacement={}) | CANOPY,
            at=(0, 1.7, 0),
            scale=[2.1, 1.1, 1],
            layer='InGameAds',
        ),
        fx.node('near', near, layer='IgnoreRaycast'),
        components=culled(3, 'stand'),
    )


def cubes():
    """Turning cubes on the plaza, for devices with the memory. The Christmas tree takes the place of the last."""
    plaza, plinths, turning = SITES['plaza'], [], []
    for i, (right, poster) in enumerate(((-21, 'Cards'), (21, 'Burger'))):
        advert = {'AdvertPlacement': {}, 'RotateObject': {'axis': [0, 1, 0], 'rate': 20}}
        proxy = {
            'MeshRenderer': {'m_IsEnabled': False},
            'KelvangVisibleCube': {'m_IsEnabled': False, 'Kelvangobj': f'#cube{i}', 'destroy': True},
            **culled(4, f'plinth{i}', f'cube{i}'),
        }
        cube = surface(f'cube{i}', poster, advert, 'Cube', at=(0, 3.1, 0), scale=[1.8, 1.2, 1.8], active=False)
        replaced = {'GameEventDestroyer': {'m_EventIDs': [event_id(winter) for winter in WINTERS]}} if right > 0 else {}
        plinths.append(fx.node(f'plinth{i}', proxy | replaced, cube, base=piece('Plinth'), at=plaza.at(right)))
        turning.append(fx.node(f'pole{i}', pole(0.15, 2.5) | replaced, at=plaza.at(right)))
    permit = {'KelvangMemOptimal': {}, 'KelvangMemPermit': {'KelvangManager': '#poles'}}
    return fx.node('cubes', permit, plinths, fx.node('poles', None, turning, active=False))


def balloon():
    """It waits over the road ahead of whoever drives out of the old town."""
    places = {'east': ((440, 300), (520, 34, 300)), 'north': ((300, 440), (300, 34, 520))}
    gates = []
    for name, ((x, z), ahead) in places.items():
        gate = {
            'BoxCollider': {'m_Size': [14, 6, 14], 'm_IsTrigger': True},
            'checkCarPos': {'pos': f'#{name}Ahead', 'changepositionbanner': '#balloon/ChangePositionbanner'},
        }
        gates += [fx.node(f'{name}Gate', gate, at=(x, GROUND + 2, z), layer='IgnoreRaycast')]
        gates += [fx.node(f'{name}Ahead', at=ahead)]
    banner = surface('banner', 'Cards', {'AdvertPlacement': {}}, scale=[5, 2.5, 1])
    when_seen = {'associatedObject': '#banner'}  # no advert is fetched before the balloon has been in view
    parts = {'ChangePositionbanner': {}, 'PlakorActiveMeshes': when_seen, **culled(8, 'balloon', 'banner')}
    return [fx.node('balloon', parts, banner, base=piece('Balloon'), at=places['east'][1]), *gates]


def placed(key, template, at, yaw):
    return fx.node(key, base=template, at=at, rotation=(0, yaw, 0))


def write_city():
    board, screen, own = (fx.save(f'{FOLDER}/{f.__name__.title()}', '', f()) for f in (hoarding, kiosk, promotion))
    yard, park, apron = SITES['vehicle_shop_yard'], SITES['skate_park'], SITES['helipad_2']
    channel = fx.effect(
        placed('roof', board, (313, GROUND + 6.7, 252), SOUTH),  # over the street where the hero starts
        placed('park', board, (282, GROUND, 320), EAST),  # beside the square of his first quests
        placed('yard', board, yard.at(-15, -13), SOUTH),
        placed('skatePark', board, park.at(30, -27), NORTH),
        placed('airfield', board, apron.at(-16, 0), WEST),
    )
    placement = fx.effect(
        placed('kiosk', screen, SITES['plaza'].at(8, 38), SOUTH),
        placed('promotion', own, SITES['plaza'].at(0, -38), SOUTH),
        cubes(),
        balloon(),
    )
    creator = {
        'QuimmetBlueprint': fx.save(f'{FOLDER}/Placements', '', placement),
        'OstrelBlueprint': fx.save(f'{FOLDER}/Channels', '', channel),
    }
    fx.save('Resources/CityAdverts', '', {'components': {'CreateNativeAds': creator}})
    loader = {'BannersAdsSceneBlueprintLoader': {'resourceBlueprintName': 'CityAdverts', 'parent': '#adverts'}}
    fx.write(
        'scenes/SmallCity (Simple).scene.json.d/adverts.json',
        '',
        {'objects': {'scene': {'changes': {'director': {'children': {'adverts': {'components': loader}}}}}}},
    )


def write_interface():
    """Taps on billboards, room for the banner, the icon of audio adverts, and the menu's card of other games."""
    icon = gui.card(gui.place((44, 44)), {'note': gui.image(gui.place((32, 32)), 'goods/Radio')})
    fx.save('services/AudioAdvertIcon', '', icon)
    spot = gui.node(gui.place((44, 44), (344, -262), 'top-left'), AudioAdUnit={})
    taps = {'QuimmetCustomInteraction': {'screenPad': '#shared_look/Image'}}
    fx.write(
        'frame/GameGUI.blueprint.json.d/adverts.json',
        '',
        {
            'components': {'SorvaniLinkManager': {}, 'OstrelCam': {}},
            'changes': {
                'shared': {'components': {'BannerUI': {}}, 'children': {'audioAdvert': spot}},
                'screens': {'components': {'BannerUI': {}}},
            },
            'children': {'advertTaps': {'tag': 'gui', 'components': taps}},
        },
    )
    fx.write('gui/menus/Pause.blueprint.json.d/adverts.json', '', {'components': {'OstrelPauseState': {}}})

    panels = {}
    for title, (_, poster) in SISTER_GAMES.items():
        name = gui.label(gui.place((220, 40), (0, 24), 'bottom'), title, 28, 'MiddleCenter', bold=True, shadow=0.9)
        click = {'m_Navigation': 'None', 'on': {'Clicked': '#otherGames/Poutac.Odkliknuto'}}
        panels[f'game{poster}'] = gui.image(
            gui.place(), f'{FOLDER}/{poster}', None, {f'title{poster}': name}, True, Button=click, active=False
        )
    rotation = {'poutac': [f'#{key}' for key in panels], 'ID_hry': [app for app, _ in SISTER_GAMES.values()]}
    panels['gamesCaption'] = gui.label(
        gui.place((270, 32), (0, -18), 'top'), OTHER_GAMES, 20, 'MiddleCenter', bold=True, shadow=0.9
    )
    card = gui.node(gui.place((240, 120), (-160, 351), 'bottom-right'), panels, Poutac=rotation)
    holder = gui.node(gui.place(), {'otherGames': card}, PlatformElement=gui.MOBILE)
    fx.write('gui/menus/MainMenu.blueprint.json.d/other_games.json', '', {'children': {'promotion': holder}})


def main(out):
    write_meshes(out)
    paint(out / 'Badge.png', badge, (64, 64))
    for name, draw in POSTERS.items():
        paint(out / f'{name}.png', draw)
    for name, colours in DREAMS.items():
        dream(name, *colours).save(out / f'{name}.png', optimize=True)
    for name in *POSTERS, *DREAMS:
        texture = f'Assets/{FOLDER}/{name}.png'
        fx.write(f'{FOLDER}/{name}.material', '', {'shader': 'World', 'values': {'_MainTex': texture}})
    for _, poster in SISTER_GAMES.values():
        fx.write(f'{FOLDER}/{poster}.asset', '', {'type': 'Sprite', 'm_Texture': f'Assets/{FOLDER}/{poster}.png'})
    write_city()
    write_interface()


if __name__ == '__main__':
    main(Path(sys.argv[1]))
