/*
 * Declares a trigger volume that removes what touches it; the director supplies the spawner
 * through which people leave.
 */
#pragma once
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayObject.h"

namespace App {

class Agent;
class HumanSpawner;

/// A kill zone: the player dies, everything else despawns.
class DeadTrigger final : public GameplayObject {
    ENGINE_TYPE(DeadTrigger)
public:
    void DespawnAgent(const engine::Ref<Agent>& agent);
    // For callers that hold just some part of a body: the agent is looked for upwards, and nothing
    // happens without one.
    void DespawnAgent(const engine::Ref<engine::Sceneling>& object) {
        if (object) DespawnAgent(object->FindInParents<Agent>());
    }

private:
    void OnInitialize() override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;

    bool destroy = false; ///< vehicles and loose parts too
    engine::LayerMask ignoreLayerMask = LayerMasks::Of({Layers::Ray});
    engine::Ref<HumanSpawner> humanSpawner;
};

}
