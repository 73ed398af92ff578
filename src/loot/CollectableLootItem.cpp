/*
 * Describes the loot scale to the engine and holds the base versions of the two loot hooks, both
 * of which call engine::NotBuiltYet.
 */
#include "loot/CollectableLootItem.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::CollectableLootItem) { ENGINE_FIELD(lootScale); }

namespace App {

void CollectableLootItem::SetLootSettings_Internal() { engine::NotBuiltYet(); }
void CollectableLootItem::ActivateLoot_Internal() { engine::NotBuiltYet(); }

}
