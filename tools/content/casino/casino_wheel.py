"""The lucky wheels and the screen that shows them."""
import math

import numpy as np

from casino_frame import *
from sheet import png

RADIUS, LAMPS = 265, 24  # canvas units
COIN_BURST = {
    'm_Sprite': sprite('goods/Money'),
    'm_Burst': 28,
    'm_Size': 56,
    'm_Speed': 380,
    'm_Seconds': 1.1,
    'm_IsUnscaled': True,
}
WHEELS = {
    'm_LuckyGameForAdsItems': ('Premium.LuckyWheelForAdvert', 6),
    'm_LuckyGameForMoneyItems': ('Premium.LuckyWheel', 8),
}


def draw(name, count, colors):
    """A disc of `count` wedges, the first pointing up."""
    x, y = np.meshgrid(*[np.linspace(-1, 1, 768)] * 2)
    wedge = np.floor(np.arctan2(x, -y) / (2 * np.pi) * count + 0.5).astype(int) % count
    pixels = np.array(colors, float)[wedge % len(colors)]
    pixels[..., 3] *= np.clip((1 - np.hypot(x, y)) * 384, 0, 1)
    png(Path(fx.CONTENT) / f'casino/{name}.png', np.round(pixels * 255).astype(np.uint8))
    fx.write(
        f'casino/{name}.asset',
        '',
        {'type': 'Sprite', 'm_Texture': f'Assets/casino/{name}.png', 'm_Part': [0, 0, 768, 768]},
    )
    return f'casino/{name}'


def on_circle(radius, index, count):
    return (radius * math.sin(2 * math.pi * index / count), radius * math.cos(2 * math.pi * index / count))


def burst(name, count, picture):
    coins = {f'coin{i}': image(place((44, 44), on_circle(112, i, count)), picture) for i in range(count)}
    return fx.save(f'casino/{name}', '', node(place((0, 0)), coins))


def wheel(count, disc):
    size = (2 * RADIUS, 2 * RADIUS)
    sectors = {
        f'sector{i}': node(
            place((0, 0)),
            {
                f'prize{i}': image(place((84, 84), (0, 175))),
                f'title{i}': centred((178, 60), (0, 234), '', 17, bold=True, WheelTextSector={}),
            },
            rotation=-360 * i / count,
            WheelSector={'m_SpriteRenderer': f'#prize{i}/Image'},
        )
        for i in range(count)
    }
    lamps = {
        f'lamp{i}': image(place((16, 16), on_circle(RADIUS + 13, i, LAMPS)), 'ui/Dot', fx.rgba('bark'))
        for i in range(LAMPS)
    }
    light = image(
        place(size),
        draw(f'Wedge{count}', count, [[1, 1, 1, 0.35]] + [[1, 1, 1, 0]] * (count - 1)),
        WheelWinLightSector={},
    )
    parts = {
        'rim': image(place((size[0] + 52,) * 2), disc, AMBER),
        'Reel': image(place(size), draw(f'Reel{count}', count, [fx.rgba('navy'), fx.rgba('plum')]), None, sectors),
        'winSectorParent': node(place((0, 0))),
        'lamps': node(place((0, 0)), lamps, WheelLampsController={'lampOn': sprite('ui/Dot')}),
        'hub': image(place((70, 70)), disc, AMBER),
        'pointer': image(
            place((96, 96), (0, RADIUS + 70), pivot='top'),
            'ui/Down',
            fx.rgba('red'),
            WheelPointerBehaviour={'pointerHit': CHIP_SOUND},
            **flat_sound(),
        ),
        'coins': node(place((0, 0)), GuiParticles=COIN_BURST),
        'preview': image(
            place((170, 170)), disc, AMBER, {'won': image(place((120, 120)))}, active=False, UIScaleEffect={}
        ),
    }
    controller = {
        **refs('', 'Reel', 'winSectorParent'),
        'pointerAnimator': '#pointer/WheelPointerBehaviour',
        'lampsController': '#lamps/WheelLampsController',
        'winSectorBlueprint': fx.save(f'casino/WinLight{count}', '', light),
        'mainRotTime': 2,
        'mainRotEase': 'OutCubic',
        'spinSpeedMultiplier': 3,
        'm_WinItemPreviewGO': '#preview',
        'm_SpriteRendererWinItem': '#won/Image',
        'm_CoinProcAnim': '#coins/GuiParticles',
        'spinSound': 'Assets/Resources/Roulette/wheel_sound.ogg',
        'm_AudioClipCommonWin': 'Assets/sounds/coin.ogg',
        'm_AudioClipLegendaryWin': WIN_SOUND,
        'm_CommonWin': [burst('CommonWin', 6, 'goods/Experience')],
        'm_LegendaryWin': [burst('LegendaryWin', 16, 'goods/Experience')],
    }
    return fx.save(
        f'casino/Wheel{count}',
        '',
        node(
            place((0, 0)), parts, LuckyWheelController=controller, LuckyWheelGameManager={}, **flat_sound(m_Volume=0.5)
        ),
    )


def control():
    still = {'m_Navigation': 'None'}  # the confirm and back actions press them
    parts = {
        'spawnPoint': node(place((0, 0), (-170, -8))),
        'wheelClose': icon_button('wheelClose', place((76, 76), (-52, -50), 'top-right'), 'ui/Cross', Button=still),
        'wheelSpin': button(
            place((300, 76), (340, -190)),
            '',
            True,
            children={'priceIcon': image(place((40, 40), (46, 2), 'left'))},
            Button=still,
        ),
        'closeKey': key_cap('No', (-98, -50), 'top-right'),
        'spinKey': key_cap('Yes', (182, -190)),
        'countDown': centred((380, 70), (340, 190), '', 24),
        'rows': node(
            place((0, 0), (340, -100)),
            {'row': centred((380, 36), (0, 0), '', 28, bold=True)},
            HUDTextMesh={'textMesh': '#row/Text'},
        ),
    }
    fields = {
        'm_Window': '#window',
        'm_SpawnPoint': '#spawnPoint',
        'm_ButtonClose': '#wheelClose/Button',
        'm_ButtonSpin': '#wheelSpin/Button',
        'm_TextSpin': '#wheelSpin#label/Text',
        'm_ImagePrice': '#priceIcon/Image',
        'm_TextNewItemsCountDown': '#countDown/Text',
    }
    window = node(
        place((1280, 720)),
        {'veil': node(place(), parts, Image={'m_Color': [0.05, 0.06, 0.09, 1]})},
        active=False,
        Canvas={'m_Order': 5},
        CanvasScaler={},
    )
    return fx.save(
        'casino/LuckyWheel',
        '',
        node(
            None,
            {'window': window},
            LuckyGameWheelControl=fields,
            HUDController={'m_HUDTextMesh': '#rows/HUDTextMesh'},
        ),
    )


def write():
    disc = draw('Disc', 1, [[1, 1, 1, 1]])
    records = {
        key: [
            {'id': id, 'm_AssetReferenceBlueprint': wheel(count, disc), 'm_SpriteForLuckyWheel': sprite('goods/Wheel')}
        ]
        for key, (id, count) in WHEELS.items()
    }
    fx.write('Settings/PremiumShopItemSettings.asset.d/lucky_wheels.json', '', records)
    fx.write('frame/GameScene.blueprint.json.d/lucky_wheel.json', '', {'children': {'luckyWheel': {'base': control()}}})
