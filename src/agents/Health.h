#pragma once
#include "agents/DamageTypes.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace App {

class Health final : public engine::Component {
    ENGINE_TYPE(Health)
public:
    using DamageEvent = engine::Event<float, DamageTypes, const engine::Ref<engine::Sceneling>&, float>;
    using DieEvent = engine::Event<const engine::Ref<Health>&, const engine::Ref<engine::Sceneling>&, DamageTypes, float>;

    // The last who subscribed is told first.
    DamageEvent& OnDamage() { return onDamageListeners; }      ///< damage that was left, kind, aggressor, crime multiplier
    DieEvent& OnDie() { return onDieListeners; }               ///< this, killer, kind, crime multiplier
    void ResetHealth(float fraction);
    void Deinitialize();

    bool Dead() const;
    float GetCurrentHealth() const;        ///< 0..1
    void Heal(float amount);
    void HealToMaximum();
    void Kill(const engine::Ref<engine::Sceneling>& killer, DamageTypes type, float crimeMultiplier);

private:
    DamageEvent onDamageListeners;
    DieEvent onDieListeners;
};

}
