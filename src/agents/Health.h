#pragma once
#include "agents/DamageTypes.h"
#include "engine/scene/Component.h"

namespace App {

class Health final : public engine::Component {
    ENGINE_TYPE(Health)
public:
    bool Dead() const;
    float GetCurrentHealth() const;        ///< 0..1
    void Heal(float amount);
    void HealToMaximum();
    void Kill(const engine::Ref<engine::Sceneling>& killer, DamageTypes type, float crimeMultiplier);
};

}
