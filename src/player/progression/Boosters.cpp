/*
 * Defines the attribute query and the activated text of boosters; both bodies call
 * engine::NotBuiltYet().
 */
#include "player/progression/Boosters.h"
#include "engine/core/NotBuiltYet.h"

namespace App {

float BoosterAttributesManager::GetValue(AttributeType, bool) { return engine::NotBuiltYet(); }
std::string BoosterTextProvider::GetActivatedText(const std::shared_ptr<IBoosterData>&) { return engine::NotBuiltYet(); }

}
