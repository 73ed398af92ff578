#pragma once
#include "engine/scene/Blueprint.h"
#include "world/abilities/gravity/GravityTarget.h"

namespace App {

class Agent;
class WeaponSettingsItem;

/// Carries a person up until it bursts and drops him.
class SoapBubble final : public engine::Component {
    ENGINE_TYPE(SoapBubble)
public:
    /// Nothing for bosses, the hero, and whoever is in a bubble already.
    static void Catch(const engine::Held<engine::Blueprint>& bubble, const engine::Ref<Agent>& victim,
                      const engine::Ref<engine::Sceneling>& attacker, const engine::Ref<WeaponSettingsItem>& weapon);
    static bool Holds(const engine::Ref<Agent>& person);

private:
    void OnPhysicsStep(float step) override;
    void OnLateFrame(float deltaTime) override;
    void OnObjectDisabled() override { m_Victim.reset(); } // falls by itself
    void Burst();

    engine::Held<engine::Blueprint> m_BurstEffect;
    GravityTargetPtr m_Victim;
    float m_Start = 0; ///< height of his hips
    float m_Age = 0;   ///< seconds
};

}
