#pragma once
#include "world/characters/Agent.h"

namespace engine {
class Payload;
}

namespace App {

class IAIEntityBT;

/// The base of senses that an agent creates in code.
class Sensor : public engine::Object, public IAgentComponent {
public:
    AgentComponentInitOrder InitOrder() const final { return AgentComponentInitOrder::LowPriority; }
    bool IsSupported(const engine::Ref<Agent>&) final { return true; }
    void Initialize(const engine::Ref<Agent>& owner) final { OnInitialized(m_Owner = owner); }
    void Deinitialize() final { OnDeinitialized(); }
    void Spawned() final { OnSpawned(); }
    void Despawned() final { OnDespawned(); }
    void Respawned() final {}
    void Died(const engine::Ref<engine::Sceneling>&, DamageTypes) final {}
    void Resurrected() final {}

protected:
    virtual void OnInitialized(const engine::Ref<Agent>&) {}
    virtual void OnSpawned() {}
    virtual void OnDespawned() {}
    virtual void OnDeinitialized() {}

    engine::Ref<Agent> m_Owner;
};

/// Turns shots, impacts and explosions into fear, or into hostility for police and for those who fight already.
class EarsSensor final : public Sensor {
public:
    static constexpr float BaseHearingRange = 30; ///< metres

    float HearingRange = BaseHearingRange; ///< reset at every spawn

private:
    void OnInitialized(const engine::Ref<Agent>& owner) override;
    void OnSpawned() override;
    void OnDespawned() override;
    void OnNoise(const engine::Payload& sender, const engine::Payload& data);

    engine::Ref<IAIEntityBT> m_AIEntity;
};

}
