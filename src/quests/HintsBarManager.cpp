#include "quests/HintsBarManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::HintsBarManager) {}

namespace App {

void HintsBarManager::ClearHints(TargetHintBar, bool) { engine::NotBuiltYet(); }

}
