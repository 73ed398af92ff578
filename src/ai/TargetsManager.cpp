/*
 * Holds the static and member calls of the target manager, which go to engine::NotBuiltYet.
 */
#include "ai/TargetsManager.h"
#include "engine/core/NotBuiltYet.h"

namespace App {

void TargetsManager::ClearStaticCache() { engine::NotBuiltYet(); }
void TargetsManager::IgnoreTargets(bool) { engine::NotBuiltYet(); }
void TargetsManager::SetAggression(const engine::Ref<engine::Sceneling>&, AggressionType, float) { engine::NotBuiltYet(); }

}
