/*
 * Describes the hair and customer requirement types to the engine. The enum entries hold a name, a
 * number and the id of a text; the names and numbers are written by hand and must match the enums.
 */
#include "foundation/records/HairDefinition.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::HairLengthType) {
    type.values = {{"Short", 0, 11000}, {"Medium", 1, 11001}, {"Long", 2, 11002}};
}
ENGINE_DESCRIBE_ENUM(App::HairType) { type.values = {{"Curly", 0, 11005}, {"Straight", 1, 11006}}; }
// The text ids do not rise with the numbers: MediumExpensive is 1 with 11009, Expensive is 2 with
// 11008. An id therefore cannot be computed from the value.
ENGINE_DESCRIBE_ENUM(App::HairCutPriceType) {
    type.values = {
        {"Cheap", 0, 11007}, {"MediumExpensive", 1, 11009}, {"Expensive", 2, 11008}, {"VeryExpensive", 3, 11010}};
}
// Here too the ids run against the numbers.
ENGINE_DESCRIBE_ENUM(App::HairCutLookType) { type.values = {{"Nice", 0, 11004}, {"Marvelous", 1, 11003}}; }
ENGINE_DESCRIBE(App::HairDefinition) {
    ENGINE_FIELD(hairLengthType);
    ENGINE_FIELD(hairType);
    ENGINE_FIELD(hairCutPriceType);
    ENGINE_FIELD(hairCutLookType);
}
ENGINE_DESCRIBE(App::RequirementByStar) {
    ENGINE_FIELD(star);
    ENGINE_FIELD(count);
    ENGINE_FIELD(isAdd);
}
ENGINE_DESCRIBE(App::CustomerRequirementSettings) {
    ENGINE_FIELD(activatedItemsCount);
    ENGINE_FIELD(requirementPerStars);
}
