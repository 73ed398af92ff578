#pragma once
#include "engine/core/Map.h"
#include "foundation/records/AttributeData.h"
#include "world/characters/AgentComponent.h"

namespace App {

struct Attribute {
    AttributeType Type{};
    float Value = 0;           ///< sum of the absolute entries
    float ValuePercentual = 0; ///< sum of the others, as a fraction
    engine::List<const AttributeData*> data;

    void Recalculate();
};

/// The sums of an agent's attributes. They are updated once per tick, and before the first tick at every
/// read.
class AttributesManager final : public SimpleAgentComponent<Agent> {
public:
    void Register(const IAttributeModifier* modifier);
    void Unregister(const IAttributeModifier* modifier);
    /// For a modifier that changed the values of its entries.
    void Refresh(const IAttributeModifier* modifier);
    /// A percentage is answered as a fraction.
    float GetValue(AttributeType type, bool isPercentual);
    void GetValues(AttributeType type, float& value, float& valuePercentual);
    const Attribute* GetAttribute(AttributeType type) const { return attributes.Find(type); }
    const engine::Map<AttributeType, Attribute>& Attributes() const { return attributes; }

protected:
    AgentComponentInitOrder OnGetInitOrder() const override { return AgentComponentInitOrder::CriticalPriority; }
    void OnInitialize() override;
    void OnUpdate(float) override { RecalculateChanged(); }

private:
    template <class F>
    void ForEachEntry(const IAttributeModifier* modifier, F change);
    void OnAttributeChanged(Attribute& attribute) { dirtyAttributes.AddUnique(&attribute); }
    void RecalculateChanged();

    engine::Map<AttributeType, Attribute> attributes;
    engine::List<Attribute*> dirtyAttributes;
    engine::List<const AttributeData*> attributesData; ///< used anew by every call
    bool isDoneRecalculated = false;
};

}
