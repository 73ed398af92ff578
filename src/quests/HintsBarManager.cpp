/*
 * Registers the hint bars with their enum and defines the calls that add, remove and clear hints,
 * singly or as lists. The bodies call engine::NotBuiltYet().
 */
#include "quests/HintsBarManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

// The numbers must match the declared order of TargetHintBar, with Top as 0 and Bottom as 1.
ENGINE_DESCRIBE_ENUM(App::TargetHintBar) { type.values = {{"Top", 0}, {"Bottom", 1}}; }
ENGINE_DESCRIBE(App::HintsBarManager) {}

namespace App {

bool HintsBarManager::IsReady() const { return engine::NotBuiltYet(); }
void HintsBarManager::AddHint(TargetHintBar, const HintDefinition&) { engine::NotBuiltYet(); }
void HintsBarManager::RemoveHint(TargetHintBar, const HintDefinition&) { engine::NotBuiltYet(); }
void HintsBarManager::AddHints(TargetHintBar, const engine::List<HintDefinition>&, float) { engine::NotBuiltYet(); }
void HintsBarManager::RemoveHints(TargetHintBar, const engine::List<HintDefinition>&) { engine::NotBuiltYet(); }
void HintsBarManager::ClearHints(TargetHintBar, bool) { engine::NotBuiltYet(); }

}
