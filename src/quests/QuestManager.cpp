/*
 * Registers QuestManager without fields and defines the lookups for the current quest, its
 * objective and its vehicles; each calls engine::NotBuiltYet().
 */
#include "quests/QuestManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::QuestManager) {}

namespace App {

engine::Ref<GameplayObjective> Quest::CurrentObjective() const { return engine::NotBuiltYet(); }
bool Quest::ContainsVehicleComponents(const engine::Ref<VehicleComponents>&) const { return engine::NotBuiltYet(); }
engine::Ref<Quest> QuestManager::CurrentQuest() const { return engine::NotBuiltYet(); }

}
