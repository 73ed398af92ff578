#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/player/progression/AttributesManager.h"
#include "world/player/progression/Booster.h"

namespace App {

/// The boosters that run, one of each type, and what they add to the hero's attributes.
class BoosterAttributesManager final : public SimpleAgentComponent<PlayerAgent> {
public:
    using Item = std::shared_ptr<Booster>;

    engine::List<Item> ActiveBoosters;

    /// From now on it runs, if it did not.
    void Register(const Item& booster);
    void Unregister(const Item& booster);
    /// A percentage is answered as a fraction. While none runs, what improves experience and skill points counts all
    /// the same.
    float GetValue(AttributeType type, bool isPercentual);
    void GetValues(AttributeType type, float& value, float& valuePercentual) {
        m_AttributesManager.GetValues(type, value, valuePercentual);
    }

    void AddBooster(const Item& booster) { m_BuyedBoosters.Add(booster); }
    void Clear();
    /// Lets the next one of each type run.
    void TryAutoEquipActiveBooster();
    /// Of each type the one that runs, else the one bought first.
    engine::List<Item> GetUniqueBoosters() const;

    bool IsActiveBooster(std::string_view id) const { return bool(Find(id)); }
    Item GetActiveBooster(const engine::Ref<BoosterSettingItem>& setting) const;
    bool HasAnyBooster() const;
    bool IsActivateBoosters() const { return !ActiveBoosters.IsEmpty(); }

private:
    void OnInitialize() override;
    void OnUpdate(float deltaTime) override;
    void CheckExpiredBoosters();
    Item Find(std::string_view id) const;

    static constexpr float m_CheckInterval = 5; ///< seconds
    AttributesManager m_AttributesManager;
    engine::List<Item> m_BuyedBoosters;
    DurationTimer m_CheckExpiredBoostersTimer;
};

}
