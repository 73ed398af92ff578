#include "ai/TargetsManager.h"
#include "engine/core/NotBuiltYet.h"

namespace App {

void TargetsManager::ClearStaticCache() { engine::NotBuiltYet(); }

}
