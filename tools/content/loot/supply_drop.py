"""The winter's supply drop: a platform in the desert that is restocked once a day."""
import fx
from loot.christmas import WINTERS, event_id
from world.sites import SITES

OUTPUT = 'events'
SUPPLIES = ['Loot.Armor', 'Loot.Grenade', 'Loot.Coins']


def event():
    places = {
        f'place{i}': {'position': [2.2 * (i - 1), 0, 0], 'components': {'LootSpawnPosition': {}}}
        for i in range(len(SUPPLIES))
    }
    generator = {
        'm_LootItemIDs': SUPPLIES,
        'm_SpawnPositions': [f'#{place}/LootSpawnPosition' for place in places],
        'm_LootSpawnerBase': '#/LootSpawnerBase',
        'm_SpawnDelay': 2,
    }
    restocking = {
        'messageID': 'gameEvents.generator.Check',
        'titleID': 77002,
        'icon': 'Assets/goods/BoxCommon.asset',
        'interactionDistance': 4.5,
    }
    return {
        'position': list(SITES['gift_rocket'].centre),
        'components': {
            'GameEventLootItemsGeneratorBase': generator,
            'LootSpawnerBase': {'supportBlueprint': 'Assets/loot/Stand.blueprint.json'},
            'MessageInteractiveObject': restocking,
            'MapIcon': {'m_icon': 'Assets/map/icons/Gift.asset'},
        },
        'children': places,
    }


def main():
    record = {
        'm_IsActiveRepeat': True,
        'm_IsTerminateOnCompletedRepeat': True,
        'm_MaxRepeat': 53,  # days, all of them
        'm_IsActiveDelay': True,
        'm_ActionDelay': {'m_Duration': 1, 'm_DurationType': 'Days'},
        'm_SceneBlueprintSettings': [
            {'m_SceneID': 'SceneSettings.City', 'm_AssetReferences': [fx.save('events/SupplyDrop', '', event())]}
        ],
    }
    records = [
        {
            'id': event_id(winter, 'Event.SupplyDrop'),
            'm_Start': f'{winter + 1}-01-07 00:00:00',
            'm_StartAction': f'{winter + 1}-01-07 00:00:00',
            'm_End': f'{winter + 1}-02-28 23:59:59',
            **record,
        }
        for winter in WINTERS
    ]
    fx.write('Settings/GameEventSettings.asset.d/supply_drop.json', '', {'items': records})


if __name__ == '__main__':
    main()
