/*
 * Describes CollectableItemsManager to the engine without fields and defines its pickup calls,
 * each of which ignores its arguments and only calls NotBuiltYet.
 */
#include "agents/CollectableItemsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::CollectableItemsManager) {}

namespace App {

void CollectableItemsManager::GetMoney(int, engine::Vector3) { engine::NotBuiltYet(); }
void CollectableItemsManager::GetCreditCard(engine::Vector3) { engine::NotBuiltYet(); }
void CollectableItemsManager::GetHealBox(engine::Vector3) { engine::NotBuiltYet(); }
void CollectableItemsManager::GetArmor(engine::Vector3) { engine::NotBuiltYet(); }

}
