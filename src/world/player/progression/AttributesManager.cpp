/*
 * Adds up the entries of registered modifiers for each attribute type. Registering, unregistering
 * and refreshing only mark the attributes concerned, and the next update recalculates just those.
 * Entries are held as plain pointers, so a modifier has to be unregistered before its entries go
 * away.
 */
#include "world/player/progression/AttributesManager.h"
#include "world/characters/Agent.h"

namespace App {

void Attribute::Recalculate() {
    Value = ValuePercentual = 0;
    // Percentages are added, not multiplied: entries of 10 and 15 percent give 0.25.
    for (const AttributeData* entry : data)
        if (entry->IsPercentual)
            ValuePercentual += entry->Value / 100;
        else
            Value += entry->Value;
}

void AttributesManager::OnInitialize() {
// The list of changed attributes later points into this map, so its values must stay in place
// while one is waiting.
#define APP_VALUE(name, number) attributes.Add(AttributeType::name, {AttributeType::name});
    APP_ATTRIBUTE_TYPES(APP_VALUE)
#undef APP_VALUE
}

template <class F>
void AttributesManager::ForEachEntry(const IAttributeModifier* modifier, F change) {
    if (!modifier) return;
    // The list is shared by all calls, so the callback must not start another ForEachEntry.
    attributesData.Clear();
    modifier->GetModifiers(attributesData);
    for (const AttributeData* entry : attributesData) change(attributes.Get(entry->Attribute), entry);
}

void AttributesManager::Register(const IAttributeModifier* modifier) {
    ForEachEntry(modifier, [this](Attribute& attribute, const AttributeData* entry) {
        if (attribute.data.AddUnique(entry)) OnAttributeChanged(attribute);
    });
}

// Entries are matched by address, so the modifier has to hand out the same pointers as when it was
// registered.
void AttributesManager::Unregister(const IAttributeModifier* modifier) {
    ForEachEntry(modifier, [this](Attribute& attribute, const AttributeData* entry) {
        attribute.data.Remove(entry);
        OnAttributeChanged(attribute);
    });
}

void AttributesManager::Refresh(const IAttributeModifier* modifier) {
    ForEachEntry(modifier, [this](Attribute& attribute, const AttributeData*) { OnAttributeChanged(attribute); });
}

void AttributesManager::RecalculateChanged() {
    if (dirtyAttributes.IsEmpty()) return;
    // The first recalculation that finds a change ends recalculating on read. From then on a
    // change shows after the next update.
    isDoneRecalculated = true;
    while (!dirtyAttributes.IsEmpty()) dirtyAttributes.TakeLast()->Recalculate();
}

float AttributesManager::GetValue(AttributeType type, bool isPercentual) {
    float value, valuePercentual;
    GetValues(type, value, valuePercentual);
    return isPercentual ? valuePercentual : value;
}

void AttributesManager::GetValues(AttributeType type, float& value, float& valuePercentual) {
    if (!isDoneRecalculated) RecalculateChanged();
    const Attribute* attribute = attributes.Find(type);
    value = attribute ? attribute->Value : 0;
    valuePercentual = attribute ? attribute->ValuePercentual : 0;
}

}
