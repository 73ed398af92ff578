/*
 * Describes the salon's hair enums and its definition and requirement records to the engine,
 * pairing names with values or members.
 */
#include "activities/side/salon/HairDefinition.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::HairLengthType) { type.values = {{"Short", 0, 11000}, {"Medium", 1, 11001}, {"Long", 2, 11002}}; }
ENGINE_DESCRIBE_ENUM(App::HairType) { type.values = {{"Curly", 0, 11005}, {"Straight", 1, 11006}}; }
// The third numbers don't follow the order of the values: value 1 has 11009 and value 2 has 11008.
// They can't be worked out by adding the value to a base.
ENGINE_DESCRIBE_ENUM(App::HairCutPriceType) {
    type.values = {{"Cheap", 0, 11007}, {"MediumExpensive", 1, 11009}, {"Expensive", 2, 11008}, {"VeryExpensive", 3, 11010}};
}
// Here too the third number falls as the value rises, from 11004 to 11003.
ENGINE_DESCRIBE_ENUM(App::HairCutLookType) { type.values = {{"Nice", 0, 11004}, {"Marvelous", 1, 11003}}; }
ENGINE_DESCRIBE(App::HairDefinition) {
    type.Field("hairLengthType", &HairDefinition::hairLengthType);
    type.Field("hairType", &HairDefinition::hairType);
    type.Field("hairCutPriceType", &HairDefinition::hairCutPriceType);
    type.Field("hairCutLookType", &HairDefinition::hairCutLookType);
}
ENGINE_DESCRIBE(App::RequirementByStar) {
    type.Field("star", &RequirementByStar::star);
    type.Field("count", &RequirementByStar::count);
    type.Field("isAdd", &RequirementByStar::isAdd);
}
ENGINE_DESCRIBE(App::CustomerRequirementSettings) {
    type.Field("activatedItemsCount", &CustomerRequirementSettings::activatedItemsCount);
    type.Field("requirementPerStars", &CustomerRequirementSettings::requirementPerStars);
}
