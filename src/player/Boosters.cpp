#include "player/Boosters.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::BoosterAttributesManager) {}

namespace App {

std::string BoosterTextProvider::GetActivatedText(const std::shared_ptr<IBoosterData>&) { return engine::NotBuiltYet(); }

}
