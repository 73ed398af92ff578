#pragma once
#include "foundation/app/BaseBehaviour.h"
#include "foundation/util/data/ObjectManager.h"

namespace engine {
class AudioSource;
}

namespace App {

class Agent;
class IAttackableObject;
class PlayerAnimatorHandler;
class VehicleComponents;
class WeaponSettingsItem;

/// A condition that a weapon puts on somebody or on a vehicle for a time. It hangs on its target, and ends with the
/// target's life.
class StatusEffect : public BaseBehaviour, public IManagedSceneling {
    ENGINE_TYPE(StatusEffect)
public:
    /// A duration of 0 has no end.
    void Activate(const engine::Ref<IAttackableObject>& target, const engine::Ref<engine::Sceneling>& attacker,
                  const engine::Ref<WeaponSettingsItem>& weaponSettings, float duration);
    void Deactivate() override;
    /// Restarts its original duration.
    void RestartTimer();
    void UpdateStatus(float deltaTime) override {
        if (m_IsActive) OnUpdate(deltaTime);
    }

    const std::string& AssetGUID() const override { return m_AssetGUID; }
    bool IsActive() const override { return m_IsActive; }
    void Initialize(const std::string& assetGUID, const engine::Ref<GameplayDirector>& director,
                    const ReturnToCache& returnToCache) override;
    void Deinitialize() override { OnDeinitialize(); }

    const engine::Ref<IAttackableObject>& Target() const { return m_Target; }
    const engine::Ref<Agent>& AgentTarget() const { return m_AgentTarget; } ///< one of these two
    const engine::Ref<VehicleComponents>& VehicleTarget() const { return m_VehicleTarget; }

    // Seconds since the scene was loaded; -1 while it is not active
    double StartTime = -1;
    double EndTime = -1; ///< -1 is never
    float LifeTime = -1; ///< -1 has no end

protected:
    virtual void OnInitialize() {}
    virtual void OnDeinitialize() {}
    virtual void OnActivate(const engine::Ref<IAttackableObject>&) {}
    virtual void OnDeactivate() {}
    virtual void OnUpdate(float) {}
    virtual void OnAgentTargetDespawned(const engine::Ref<Agent>&) { Deactivate(); }
    virtual void OnVehicleTargetDespawned(const engine::Ref<VehicleComponents>&) { Deactivate(); }

    engine::Ref<engine::Sceneling> m_Attacker;
    engine::Ref<WeaponSettingsItem> m_WeaponSettings;
    engine::Ref<engine::AudioSource> m_Audio; ///< may be missing
    engine::Ref<GameplayDirector> m_GameplayDirector;
    float m_Duration = 0;

private:
    engine::Ref<IAttackableObject> m_Target;
    engine::Ref<Agent> m_AgentTarget;
    engine::Ref<VehicleComponents> m_VehicleTarget;
    bool m_IsActive = false, m_IsEnding = false;
    std::string m_AssetGUID;
    ReturnToCache m_ReturnToCache;
};

/// One that animates its victim.
class NegativeStatusEffect : public StatusEffect {
    ENGINE_TYPE(NegativeStatusEffect)
protected:
    void OnActivate(const engine::Ref<IAttackableObject>& target) override;
    void OnDeactivate() override;

    engine::Ref<PlayerAnimatorHandler> m_AnimatorHandler; ///< only while it is active on somebody
};

}
