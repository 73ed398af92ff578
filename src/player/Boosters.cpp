/*
 * Defines the booster queries out of line, which keeps the engine::NotBuiltYet include out of the
 * header.
 */
#include "player/Boosters.h"
#include "engine/core/NotBuiltYet.h"

namespace App {

float BoosterAttributesManager::GetAttributeValuePercentual(AttributeType) const { return engine::NotBuiltYet(); }
std::string BoosterTextProvider::GetActivatedText(const std::shared_ptr<IBoosterData>&) { return engine::NotBuiltYet(); }

}
