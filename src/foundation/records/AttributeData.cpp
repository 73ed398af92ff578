#include "foundation/records/AttributeData.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::AttributeType) {
#define APP_VALUE(name, number) {#name, number},
    type.values = {APP_ATTRIBUTE_TYPES(APP_VALUE)};
#undef APP_VALUE
    // Attributes are shown under their skill's name, so the end of their own says enough.
    constexpr std::pair<std::string_view, int> TextsByEnding[] = {{"Damage", 64110},
                                                                  {"DamagePower", 64110},
                                                                  {"Power", 64111},
                                                                  {"EnergyCost", 64112},
                                                                  {"Range", 64113},
                                                                  {"Radius", 64113},
                                                                  {"RadiusModifier", 64113},
                                                                  {"Distance", 64113},
                                                                  {"Duration", 64114},
                                                                  {"TimeAction", 64114},
                                                                  {"MaxHealth", 64115},
                                                                  {"MaxEnergy", 64116},
                                                                  {"EnergyRegeneration", 64117},
                                                                  {"Resist", 64118},
                                                                  {"Resists", 64118},
                                                                  {"MaxHits", 64119}};
    for (auto& value : type.values)
        for (const auto& [ending, textId] : TextsByEnding)
            if (!value.textId && std::string_view(value.name).ends_with(ending)) value.textId = textId;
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
