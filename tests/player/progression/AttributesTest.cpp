/*
 * Checks how AttributesManager sums flat values and percentages from several modifiers, and when a
 * change becomes visible. What is registered right after Initialize counts at once; later changes,
 * also to the value of an entry, wait for the next Update.
 */
#include "world/characters/Agent.h"
#include "world/player/progression/AttributesManager.h"

using namespace App;

namespace {

struct Modifier final : IAttributeModifier {
    Modifier(std::initializer_list<AttributeData> items) : entries(items) {}
    void GetModifiers(engine::List<const AttributeData*>& modifiers) const override {
        // Pointers into entries are handed out, so the list must not grow or shrink while they are
        // in use.
        for (const AttributeData& entry : entries) modifiers.Add(&entry);
        modifiers.Add(&entries.First()); // handed out twice, it counts once
    }
    engine::List<AttributeData> entries;
};

}

TEST(Attributes, AddUpWhatIsRegistered) {
    AttributesManager attributes;
    EXPECT_EQ(attributes.GetValue(AttributeType::MaxEnergy, true), 0);
    attributes.Initialize({});
    const auto energy = [&] {
        float value, percentual;
        attributes.GetValues(AttributeType::MaxEnergy, value, percentual);
        EXPECT_EQ(value, attributes.GetValue(AttributeType::MaxEnergy, false));
        EXPECT_EQ(percentual, attributes.GetValue(AttributeType::MaxEnergy, true));
        return std::pair(value, percentual);
    };
    // The flag marks a percentage: 10 is read as 0.1 and kept apart from the flat 5.
    const Modifier skill = {
        {AttributeType::MaxEnergy, 10, true}, {AttributeType::MaxEnergy, 5, false}, {AttributeType::None, 1, false}};
    Modifier house = {{AttributeType::MaxEnergy, 15, true}};
    attributes.Register(nullptr);
    attributes.Register(&skill);
    EXPECT_EQ(energy(), std::pair(5.f, 0.1f)); // at once while the agent starts
    EXPECT_EQ(attributes.GetValue(AttributeType::None, false), 1);

    attributes.Register(&house);
    attributes.Register(&house);
    EXPECT_EQ(energy(), std::pair(5.f, 0.1f)); // later with the next tick
    attributes.Update(0.1f);
    // 0.1 and 0.15: registered twice, the house counts once.
    EXPECT_EQ(energy(), std::pair(5.f, 0.25f));

    house.entries.First().Value = 40;
    attributes.Refresh(&house);
    attributes.Unregister(&skill);
    attributes.Update(0.1f);
    // The skill's part is gone, flat 5 included, and 40 percent replace the 15.
    EXPECT_EQ(energy(), std::pair(0.f, 0.4f));
}
