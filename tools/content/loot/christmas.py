"""The Christmas event: a tree on the plaza that hands out gifts, and its finale."""
import math
import sys
from pathlib import Path

import fx
from glb import Glb
from shapes import blob, box, lathe
from world.sites import SITES

OUTPUT = 'events'
GIFT_PLACES = 6
WINTERS = range(2026, 2036)  # each has an event of its own: who has met one never meets it again
TIERS = [(3.4, 1.2, 4.2), (2.7, 3.2, 6.2), (2.0, 5.2, 8.0), (1.3, 7.0, 9.8)]  # radius, bottom, tip


def event_id(winter, name='Event.Christmas'):
    return name if winter == WINTERS[0] else f'{name}{winter}'


def tree():
    s = lathe([(0.5, 0), (0.4, 1.6)], 8, 'bark')
    for n, (radius, bottom, tip) in enumerate(TIERS):
        s.add(lathe([(radius * 0.6, bottom + 0.15), (radius, bottom), (0, tip)], 10, 'moss', crease=0))
        count = 10 - n
        for i in range(count):
            angle = (i + n / 2) * math.tau / count
            at = (radius * 0.9 * math.sin(angle), bottom + 0.2, radius * 0.9 * math.cos(angle))
            s.add(blob((0.28, 0.28, 0.28), at, ('red', 'amber', 'sky', 'white')[(i + n) % 4], rough=0))
    return s.add(lathe([(0, 9.5), (0.5, 10.1), (0, 10.9)], 4, 'amber*1.3', crease=0))


def gift_stand():
    s = box((0.8, 0.4, 0.8), color='red', bevel=0.02)
    return s.add(box((0.84, 0.42, 0.16), color='cream')).add(box((0.16, 0.43, 0.84), color='cream'))


def event():
    stand = {
        'components': {
            'ChristmansGiftSupport': {'lootItemPosition': '#prize', 'effectSettings': 'Assets/loot/Effects.asset'}
        },
        'children': {'stand': {'base': 'Assets/events/christmas.glb#Gift'}, 'prize': {'position': [0, 1, 0]}},
    }
    angles = [(i + 0.5) * math.tau / GIFT_PLACES for i in range(GIFT_PLACES)]
    places = {
        f'gift{i}': {
            'position': [4.8 * math.sin(angle), 0, 4.8 * math.cos(angle)],
            'components': {'LootSpawnPosition': {}},
        }
        for i, angle in enumerate(angles)
    }
    generator = {
        'm_LootBoxID': 'LootBox.Christmas',
        'm_SpawnPositions': [f'#{place}/LootSpawnPosition' for place in places],
        'm_LootSpawnerBase': '#/LootSpawnerBase',
        'm_FireWorks': '#fireworks',
        'm_ChristmasTreeRocket': '#tree/ChristmasTreeRocket',
        'm_DeactiveOnFireWorks': ['#zone'],
    }
    explosion = fx.save(
        'events/TreeBurst', '', fx.effect(fx.flash(30, 'holy', 0.5), fx.sparks(200, 30, 'holy', 0.4, 2.5))
    )
    zone = {'titleID': 77067, 'icon': 'Assets/goods/BoxLegendary.asset', 'interactionDistance': 4.5}
    site = SITES['plaza']
    return {
        'position': list(site.at(21, 0)),
        'components': {
            'ChristmasGiftGenerator': generator,
            'LootSpawnerBase': {'supportBlueprint': fx.save('events/GiftStand', '', stand)},
        },
        'children': {
            'tree': {
                'base': 'Assets/events/christmas.glb#Tree',
                'components': {
                    'MeshCollider': {
                        'm_Mesh': 'Assets/events/christmas.glb#Tree',
                        'm_IsConvex': True,
                        'm_Sight': 'Fades',
                    },
                    'ChristmasTreeRocket': {'m_Explosion': explosion, 'fx_fire': '#exhaust'},
                },
                'children': {'exhaust': {**fx.effect(fx.fire(2.5)), 'active': False}},
            },
            'zone': {
                'position': [0, 1, 0],
                'components': {
                    'ChristmasTreeTriggerZone': zone,
                    'MapIcon': {'m_icon': 'Assets/map/icons/Gift.asset'},
                },
            },
            'fireworks': {'base': 'Assets/templates/effects/fireworks.blueprint.json', 'active': False},
            **places,
        },
    }


def main(out):
    glb = Glb()
    glb.node('Tree', shape=tree())
    glb.node('Gift', shape=gift_stand())
    glb.save(str(out / 'christmas.glb'))
    scene = {'m_SceneID': 'SceneSettings.City', 'm_AssetReferences': [fx.save('events/Christmas', '', event())]}
    record = {
        'm_ValidatorName': 'GameEventShowGunValidator',  # takes the snow gun back
        'm_IsActiveRepeat': True,
        'm_IsTerminateOnCompletedRepeat': True,
        'm_MaxRepeat': 7,
        'm_IsActiveDelay': True,
        'm_ActionDelay': {'m_Duration': 1, 'm_DurationType': 'Days'},
        'm_SceneBlueprintSettings': [scene],
    }
    records = [
        {
            'id': event_id(winter),
            'm_Start': f'{winter}-12-01 00:00:00',
            'm_StartAction': f'{winter}-12-24 00:00:00',
            'm_End': f'{winter + 1}-01-06 23:59:59',
            **record,
        }
        for winter in WINTERS
    ]
    gifts = [('Notes', 40), ('Coins', 20), ('Armor', 20), ('IronHeart', 10), ('ThickSkin', 10)]
    table = {
        'id': 'LootTable.Christmas',
        'lootTableItems': [{'lootItemID': f'Loot.{n}', 'probability': p} for n, p in gifts],
    }
    loot_box = {
        'id': 'LootBox.Christmas',
        'lootTableID': table['id'],
        'rarity': 'Rare',
        'lootCount': 3,
        'titleID': 77067,
        'boxByUse': 'Christmas',
    }
    for catalogue, items in (
        ('GameEventSettings', records),
        ('LootTablesSettings', [table]),
        ('LootBoxSettings', [loot_box]),
    ):
        fx.write(f'Settings/{catalogue}.asset.d/christmas.json', '', {'items': items})


if __name__ == '__main__':
    main(Path(sys.argv[1]))
