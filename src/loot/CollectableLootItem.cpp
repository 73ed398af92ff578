#include "loot/CollectableLootItem.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::CollectableLootItem) { type.Field("lootScale", &CollectableLootItem::lootScale); }

namespace App {

void CollectableLootItem::SetLootSettings_Internal() { engine::NotBuiltYet(); }
void CollectableLootItem::ActivateLoot_Internal() { engine::NotBuiltYet(); }

}
