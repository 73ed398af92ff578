/*
 * Defines out of line the absolute and the fractional attribute queries that the header declares.
 */
#include "player/progression/AttributesManager.h"
#include "engine/core/NotBuiltYet.h"

namespace App {

float AttributesManager::GetAttributeValue(AttributeType) const { return engine::NotBuiltYet(); }
float AttributesManager::GetAttributeValuePercentual(AttributeType) const { return engine::NotBuiltYet(); }

}
