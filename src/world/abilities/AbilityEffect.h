#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/ragdoll/BodyHold.h"

namespace engine {
class Blueprint;
}

namespace App {

class EffectsManager;

/// What a power does to its target for a time.
class AbilityEffect : public engine::Component {
    ENGINE_TYPE(AbilityEffect)
public:
    using Deactivated = std::function<void(const engine::Ref<AbilityEffect>&)>;

    void Activate(const engine::Ref<engine::Sceneling>& owner, const engine::Ref<engine::Sceneling>& target,
                  Deactivated deactivatedCallback);
    void Deactivate();

    float duration = 0;                           ///< seconds; 0 has no end
    engine::Ref<engine::Sceneling> Target, Owner; ///< victim and attacker

protected:
    virtual void OnActivate() {}
    virtual void OnDeactivate() {}
    virtual void OnUpdate() {}

private:
    void OnFrame(float deltaTime) final;

    DurationTimer timer;
    Deactivated deactivated;
};

/// Freezes somebody, who dies when it ends.
class IceCrystalAbilityEffect final : public AbilityEffect {
    ENGINE_TYPE(IceCrystalAbilityEffect)
private:
    void OnActivate() override;
    void OnDeactivate() override;
    void OnObjectDisabled() override { m_Victim.Release(); }

    engine::Ref<engine::Sceneling> crystal;
    BodyHold m_Victim; ///< reports the body's return to its pool
};

/// Shows a pooled crystal at the target and activates its effect; nothing without a template that has one.
engine::Ref<AbilityEffect> FreezeInCrystal(const engine::Ref<EffectsManager>& effects,
                                           const engine::Held<engine::Blueprint>& blueprint,
                                           const engine::Ref<engine::Sceneling>& owner,
                                           const engine::Ref<engine::Sceneling>& target,
                                           AbilityEffect::Deactivated deactivatedCallback);

}
