#pragma once
#include "world/characters/AgentComponent.h"
#include "world/jobs/fastfood/FastFoodDeliveryService.h"

namespace App {

/// The hero's food businesses. Every change of one is saved at once.
class FastFoodDeliveryManager final : public AgentComponent {
    ENGINE_TYPE(FastFoodDeliveryManager)
public:
    /// Empty, and logged, for a kind without settings.
    engine::Ref<FastFoodDeliveryService> GetService(FastFoodDeliveryType type);

private:
    void OnInitialize(const engine::Ref<Agent>&) override;
    void OnDeinitialize() override { _services.clear(); }
    void Save(const FastFoodDeliveryService& service);

    std::map<FastFoodDeliveryType, FastFoodDeliveryService> _services;
};

}
