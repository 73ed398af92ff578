/*
 * Describes attributes to the engine and adds up the entries of one attribute.
 */
#include "player/progression/AttributeData.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::AttributeType) {
// Turns each listed type into a name and number pair.
#define APP_VALUE(name, number) {#name, number},
    type.values = {APP_ATTRIBUTE_TYPES(APP_VALUE)};
#undef APP_VALUE
}
ENGINE_DESCRIBE(App::AttributeData) {
    ENGINE_FIELD(Attribute);
    ENGINE_FIELD(Value);
    ENGINE_FIELD(IsPercentual);
}

namespace App {

float SumOf(const engine::List<const AttributeData*>& entries, AttributeType attribute) {
    float sum = 0;
    for (const AttributeData* entry : entries)
        if (entry->Attribute == attribute) sum += entry->IsPercentual ? entry->Value / 100 : entry->Value;
    return sum;
}

}
