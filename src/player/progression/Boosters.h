#pragma once
#include "player/progression/AttributesManager.h"

namespace App {

/// A booster that the player owns.
class IBoosterData {
public:
    virtual ~IBoosterData() = default;
};

struct Booster {
    std::shared_ptr<IBoosterData> Data;
};

/// What running boosters add to the hero's attributes.
class BoosterAttributesManager final : public SimpleAgentComponent<PlayerAgent> {
public:
    float GetValue(AttributeType type, bool isPercentual);
    engine::List<std::shared_ptr<Booster>> ActiveBoosters;
};

struct BoosterTextProvider {
    static std::string GetActivatedText(const std::shared_ptr<IBoosterData>& data);
};

}
