"""Loot boxes, their prizes and the room in which they are opened."""
import sys
from pathlib import Path

import fx
from glb import Glb
from shapes import Shape, box, lathe

OUTPUT = 'loot'
# The colours of the body and of its bands, and that of its light and its texts
RARITIES = {
    'Common': ('wood', 'steel', '#e9e6dc'),
    'Rare': ('blue', 'chalk', '#7fb6ff'),
    'Epic': ('violet', 'amber', '#cf9bff'),
    'Legendary': ('amber', 'red', '#ffc24d'),
}
# On their stands: of the weapons by their own ids, and of the vehicles by those of the prizes
WEAPON_SCALES = {
    **dict.fromkeys(('Browning', 'Revolver', 'Grenade', 'Molotov', 'Knife'), 3.2),
    'Uzi': 1.6,
    **dict.fromkeys(('Bat', 'Sword', 'DoubleKatana', 'Crossbow', 'Shotgun', 'Qk47', 'Minigun', 'RocketLauncher'), 1.2),
}
VEHICLE_SCALES = {
    'Skateboard': 1.6,
    **dict.fromkeys(('Scooter', 'Motorbike'), 0.55),
    **dict.fromkeys(('EstateCar', 'Coupe', 'Roadster'), 0.3),
    **{'MonsterTruck': 0.22, 'PropellerPlane': 0.14},
}
REMEDIES = {'IronHeart': 'coral', 'ThickSkin': 'teal*1.1', 'QuickStudy': 'amber', 'SharpMind': 'blue'}
WIDTH, HEIGHT, DEPTH, SPACING = 1.1, 0.55, 0.7, 2.4
RATIOS = {
    'Ratio_4_3': 1.33,
    'Ratio_3_2': 1.5,
    'Ratio_16_10': 1.6,
    'Ratio_5_3': 1.66,
    'Ratio_128_75': 1.7,
    'Ratio_71_40': 1.775,
    'Ratio_16_9': 1.777,
    'Ratio_9_5': 1.8,
    'Ration_37_18': 2.055,
    'Ration_77_36': 2.12,
    'Ratio_195_90': 2.16,
    'Ratio_15_6': 2.4,
}


def piece(name):
    return f'Assets/loot/loot.glb#{name}'


def chest(color, band):
    s = box((WIDTH, HEIGHT, DEPTH), color=color, bevel=0.03)
    s.add(box((WIDTH - 0.14, 0.01, DEPTH - 0.14), (0, HEIGHT, 0), 'ink'))
    s.add(box((WIDTH + 0.05, 0.08, DEPTH + 0.05), color=band, bevel=0.015))
    for x in -0.34, 0.34:
        s.add(box((0.11, HEIGHT - 0.01, DEPTH + 0.04), (x, 0, 0), band, bevel=0.012))
    return s


def lid(color, band):
    """About its hinge, which is at the back."""
    s = box((WIDTH + 0.04, 0.28, DEPTH + 0.04), color=color, taper=(0.94, 0.6), bevel=0.03)
    for x in -0.34, 0.34:
        s.add(box((0.11, 0.32, DEPTH + 0.09), (x, -0.015, 0), band, taper=(1, 0.6), bevel=0.012))
    s.add(box((0.17, 0.22, 0.06), (0, -0.13, -DEPTH / 2 - 0.03), band, bevel=0.02))
    return Shape().add(s, at=(0, 0, -DEPTH / 2))


def room():
    s = box((60, 0.2, 40), (0, -0.2, -8), 'navy').add(box((60, 16, 0.4), (0, 0, 7), 'indigo*0.55'))
    s.add(box((13, 0.01, 8), (0, 0, 0), 'amber')).add(box((12.7, 0.02, 7.7), (0, 0, 0), 'plum'))
    column = lathe([(0.55, 0), (0.55, 0.3), (0.38, 0.45), (0.34, 12)], 10, 'indigo')
    column.add(lathe([(0.42, 0.45), (0.42, 0.62)], 10, 'amber'))
    for i in range(-5, 6):
        s.add(column, at=(i * 4 + 2, 0, 6))
    return s


def coins():
    """Three stacks of premium coins."""
    coin = lathe([(0.11, 0), (0.13, 0.01), (0.13, 0.035), (0.11, 0.045), (0.08, 0.04)], 14, 'blue*1.2')
    s = Shape()
    for x, z, count in (-0.14, 0.04, 5), (0.14, 0.08, 3), (0.02, -0.16, 2):
        for i in range(count):
            s.add(coin, at=(x + 0.008 * (i % 2), i * 0.05, z))
    return s


def flask(juice):
    """A remedy: its juice, clear glass above it and a cork."""
    s = lathe([(0, 0), (0.15, 0.01), (0.21, 0.07), (0.21, 0.24), (0.15, 0.31)], 16, juice)
    s.add(lathe([(0.15, 0.31), (0.075, 0.38), (0.075, 0.47), (0.1, 0.48), (0.1, 0.5)], 16, 'mint*1.15'))
    return s.add(lathe([(0.07, 0.5), (0.085, 0.56), (0, 0.57)], 10, 'wood'))


def meshes(out):
    glb = Glb()
    for rarity, (color, band, _) in RARITIES.items():
        glb.node(f'Box{rarity}', shape=chest(color, band))
        glb.node(f'Lid{rarity}', shape=lid(color, band))
    glb.node('Room', shape=room())
    glb.node('Coins', shape=coins())
    for name, juice in REMEDIES.items():
        glb.node(name, shape=flask(juice))
    glb.node('Stand', shape=lathe([(0.55, 0), (0.55, 0.06, 'amber'), (0.47, 0.12)], 16, 'indigo'))
    glb.save(str(out / 'loot.glb'))


def effects():
    """What boxes and the stands of prizes play, for each rarity."""

    def action(name, particle=None, clip=None, wait=0, height=0.5):
        effect = {'particleLocalPosition': [0, height, 0], 'delayAfter': wait}
        effect.update({'particle': particle} if particle else {})
        effect.update({'clip': f'Assets/sounds/{clip}.ogg'} if clip else {})
        return {'actionType': name, 'effects': [effect]}

    records = []
    for rank, (rarity, (_, _, color)) in enumerate(RARITIES.items()):

        def save(name, *layers):
            return fx.save(f'loot/effects/{name}{rarity}', '', fx.effect(*layers))

        pop = save(
            'Pop', fx.flash(1.6, color, 0.25), fx.sparks(10 + 8 * rank, 3, color, 0.03), fx.shock_ring(1.2, color)
        )
        charge = save('Charge', fx.motes(0.9, color, 14 + 6 * rank, 0.12))
        burst = save(
            'Burst', fx.flash(3, color, 0.35), fx.sparks(30 + 20 * rank, 6, color, 0.04, 1), fx.shock_ring(3, color)
        )
        halo = save(
            'Halo',
            fx.flash(1.4, color, 0.25),
            fx.sparks(8 + 8 * rank, 3, color, 0.03),
            fx.glow(0.5 + 0.15 * rank, color),
        )
        falling = {'SpawningMissile': {'targePosition': [0, 0, 0], 'speed': 22}}
        comet = fx.effect(fx.glow(0.7, color), fx.trail(0.2, color, 0.15, True), components=falling)
        actions = [
            action('spawning', pop, 'ui_open'),
            action('opening', charge, 'powers/whoosh', 0.6),
            action('opened', burst, 'pickup_gun', height=0.7),
            action('flyingmissile', fx.save(f'loot/effects/Comet{rarity}', '', comet), wait=0.25, height=5.5),
            action('spawnning', halo, 'pickup_armor', height=0.75),
            action('despawning', pop, 'coin', 0.4, 0.75),
        ]
        records.append({'rarity': rarity, 'actionEffects': actions})
    return fx.write('loot/Effects.asset', '', {'type': 'LootSystemEffectSetting', 'rarityEffects': records})


def prizes():
    """Weapons and vehicles are shown by their own models; the others get one here."""

    def prize(name, collectable, mesh, scale, **fields):
        model = {'base': mesh if '#' in mesh else f'Assets/meshes/pickups.glb#{mesh}', 'rotation': [-25, 0, 0]}
        components = {
            collectable: {'lootScale': [scale] * 3, **fields},
            'RotateObject': {'axis': [0, 1, 0], 'rate': 100},
        }
        return {
            'blueprintReference': fx.save(
                f'loot/prizes/{name}', '', {'components': components, 'children': {'model': model}}
            )
        }

    coins = {'currencyType': 'Jx_Coin'}
    items = {
        'Coins': prize('Coins', 'CollectableLootItemMoney', 'Money', 1.4),
        'Notes': prize('Notes', 'CollectableLootItemMoney', 'Money', 1.9),
        'Case': prize('Case', 'CollectableLootItemMoney', 'Money', 2.4),
        'Armor': prize('Armor', 'CollectableLootItemArmor', 'ArmorVest', 1.3),
        **{
            name: prize(name, 'CollectableLootItemBooster', piece(name), 1.5, boosterID=f'Booster.{name}')
            for name in REMEDIES
        },
        'Tokens': prize('Tokens', 'CollectableLootItemMoney', piece('Coins'), 1.3, rewardBaseData=coins),
        'Purse': prize('Purse', 'CollectableLootItemMoney', piece('Coins'), 2, rewardBaseData=coins),
        **{name: {'scale': [scale] * 3} for name, scale in VEHICLE_SCALES.items()},
        'FromRareTable': {'titleID': 77066},
        'FromEpicTable': {'titleID': 77068},
    }
    fx.write(
        'Settings/LootItemsSettings.asset.d/models.json',
        '',
        {'items': [{'id': f'Loot.{n}', **item} for n, item in items.items()]},
    )
    fx.write(
        'Settings/WeaponSettings.asset.d/weapon_loot.json',
        '',
        {
            'items': [
                {'id': f'Weapon.{name}', 'm_LootItemTransformSetting': {'scale': [scale] * 3}}
                for name, scale in WEAPON_SCALES.items()
            ]
        },
    )


def view_of(width, aspect, front=0.5):
    """Where a camera stands that sees so many metres across, at things so far before the middle."""
    distance = max(2.9, width / 2 / (0.577 * aspect) + front)
    return [0, 0.9 + distance * 0.25, -distance]


def camera_settings():
    def by_count(aspect, counts, each, front=0.5):
        return [{'lootCount': n, 'cameraPosition': view_of(n * each + 0.5, aspect, front)} for n in counts]

    records = [
        {
            'ratio': ratio,
            'cameraPositionByLootCount': by_count(aspect, range(1, 6), 1.7, 0.9),
            'cameraPositionByLootBoxCount': by_count(aspect, [len(RARITIES)], SPACING),
        }
        for ratio, aspect in RATIOS.items()
    ]
    return fx.write(
        'loot/Cameras.asset',
        '',
        {'type': 'RatioCameraSettingsProviderSettings', 'spawningCameraPositionSettings': records},
    )


def loot_box(index, rarity, effect_settings):
    x = (index - 1.5) * SPACING
    settings = {
        'lootBoxID': f'LootBox.{rarity}',
        'rarityType': rarity,
        'model': f'#model{rarity}/LootBoxModel',
        'cameraShopPosition': f'#view{rarity}',
        'effectSettings': effect_settings,
    }
    model = {
        'base': piece(f'Box{rarity}'),
        'components': {'LootBoxModel': {'m_Lid': f'#lid{rarity}', 'm_OpenAngle': 105}},
        'children': {f'lid{rarity}': {'base': piece(f'Lid{rarity}'), 'position': [0, HEIGHT, DEPTH / 2]}},
    }
    return {
        f'box{rarity}': {
            'position': [x, 0.02, 0],
            'components': {'LootBox': settings, 'LootBoxShopItem': {'isUseLootBoxSettingsItem': True}},
            'children': {f'model{rarity}': model},
        },
        f'view{rarity}': {'position': [x - 0.55, 1.25, -1.9], 'rotation': [24, 16, 0]},
    }


def places(key, provider, offsets):
    spots = {
        f'{key}{i}': {'position': [x * 1.7, 0.02, -0.8], 'components': {'LootSpawnPosition': {}}}
        for i, x in enumerate(offsets)
    }
    return {
        key: {
            'components': {provider: {'spawnPositions': [f'#{spot}/LootSpawnPosition' for spot in spots]}},
            'children': spots,
        }
    }


def scene(effect_settings, stand):
    boxes = {
        key: part for i, rarity in enumerate(RARITIES) for key, part in loot_box(i, rarity, effect_settings).items()
    }
    ratio = '#shop/RatioCameraSettingsProvider'
    shop = {
        'LootBoxShop': {},
        'LootShopManager': {
            'lootBoxes': [f'#box{rarity}/LootBox' for rarity in RARITIES],
            'openBoxManager': '#shop/OpenBoxManager',
            'cameraPositionByRatio': '#rowView',
            'ratioCameraSettingsProvider': ratio,
            'startDelay': 0.1,
            'spawnBoxDelays': [0.1, 0.1, 0.1, 0.1],
            'cameraWaitDelayOnReady': 0.5,
        },
        'OpenBoxManager': {
            'cameraSpawningPositionByRation': '#prizeView',
            'lootSpawner': '#shop/LootSpawnerBase',
            'ratioCameraSettingsProvider': ratio,
            'lootSpawnPositionManager': '#shop/LootSpawnPositionManager',
            'm_RelocateOpenedBoxDelay': 1.3,
            'beforeSpawnItemDelay': 0.1,
            'collectLootItemDelays': [0.3, 0.2, 0.2, 0.2],
        },
        'LootSpawnerBase': {'supportBlueprint': stand},
        'RatioCameraSettingsProvider': {'settings': camera_settings()},
        'LootSpawnPositionManager': {
            'oddSpawnPositionProvider': '#odd/OddSpawnPositionProvider',
            'evenSpawnPositionProvider': '#even/EvenSpawnPositionProvider',
            'openedBoxPosition': '#opened',
        },
    }
    parts = {
        **boxes,
        **places('odd', 'OddSpawnPositionProvider', (0, -1, 1, -2, 2)),
        **places('even', 'EvenSpawnPositionProvider', (-0.5, 0.5, -1.5, 1.5)),
        'opened': {'position': [0, 0.02, 0.9]},
        **{view: {'position': view_of(9, 1.33), 'rotation': [17, 0, 0]} for view in ('rowView', 'prizeView')},
    }
    director = {
        'components': {
            'LootGameManager': {},
            'InputLockerManager': {},
            'OwnedItemsManager': {},
            'CollectServices': {},
            'AchievementsManager': {},
        },
        'children': {
            'camera': {'base': 'Assets/frame/GameCamera.blueprint.json', 'components': {'LootSceneCameraAdjust': {}}},
            'hints': {'base': 'Assets/input/Hints.blueprint.json'},
            'shop': {'components': shop, 'children': parts},
        },
    }
    return {
        'scene': {
            'components': {'LootScene': {}},
            'children': {'director': director, 'gui': {'base': 'Assets/gui/loot/LootGUI.blueprint.json'}},
        },
        'input': {'base': 'Assets/input/Input.blueprint.json'},
        'sun': {'base': 'Assets/city/Sky.blueprint.json', 'rotation': [48, 25, 0]},
        'room': {'base': piece('Room')},
    }


def main(out):
    meshes(out)
    prizes()
    effect_settings = effects()
    stand = {
        'components': {'LootItemSupport': {'lootItemPosition': '#prize', 'effectSettings': effect_settings}},
        'children': {'stand': {'base': piece('Stand')}, 'prize': {'position': [0, 0.95, 0]}},
    }
    colors = [{'rarity': rarity, 'color': list(fx.rgba(color))} for rarity, (_, _, color) in RARITIES.items()]
    fx.write(
        'loot/RarityColors.asset',
        '',
        {'type': 'RarityTextColors', 'rarityColors': colors, 'defaultColor': [1, 1, 1, 1]},
    )
    fx.write('scenes/LootScene.scene.json', '', {'objects': scene(effect_settings, fx.save('loot/Stand', '', stand))})
    record = {
        'id': 'SceneSettings.Loot',
        'sceneReference': 'Assets/scenes/LootScene.scene.json',
        'sceneName': 'LootScene',
        'sceneType': 'LootScene',
        'nameID': 51045,
    }
    fx.write('Settings/SceneSettings.asset.d/loot.json', '', {'items': [record]})


if __name__ == '__main__':
    main(Path(sys.argv[1]))
