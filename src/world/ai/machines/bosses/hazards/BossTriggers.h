#pragma once
#include "foundation/app/WhoIs.h"
#include "world/characters/AgentComponent.h"

namespace App {

/// Smashes the props and plants that the boss runs into.
class DestroyBreakablesTrigger final : public BaseBehaviour {
    ENGINE_TYPE(DestroyBreakablesTrigger)
private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& collider) override;

    float hitForce = 20;
    bool burnVegetation = false;
};

/// Turns the boss on whoever comes close, once for each of them.
class NearbyVictimsDetector final : public BaseBehaviour {
    ENGINE_TYPE(NearbyVictimsDetector)
private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& collider) override;

    WhoIs::UsedTransforms m_Reported;
};

/// Around a boss: people flee, traffic stops and the police turn on it.
class FearZone final : public AgentComponent {
    ENGINE_TYPE(FearZone)
public:
    /// Clears the player's crimes, and every NPC's targets and fear.
    void CalmEveryone();

    bool ScareNPCs = true, StopCars = true, AggroPolice = true;

private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& collider) override;
    void Scare(const engine::Ref<engine::Sceneling>& human) const;
    void StopVehicle(const engine::Ref<engine::Sceneling>& object) const;
};

}
