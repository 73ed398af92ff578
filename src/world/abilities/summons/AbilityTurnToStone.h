#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/app/Layers.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityInterfaces.h"

namespace App {

/// Prepares people and vehicles for petrification, and triggers it.
class TurnToStoneManager final : public engine::Component {
    ENGINE_TYPE(TurnToStoneManager)
public:
    /// `type` is that of `Agent` or of `VehicleComponents`; anything else is ignored.
    void InitializeTurnToStone(const engine::Type& type, const engine::Ref<engine::Sceneling>& sender);
    /// Leaves a target alone that was not prepared.
    void TurnToStone(const engine::Ref<engine::Sceneling>& target, float damage);

private:
    engine::Held<engine::Blueprint> turnToStoneBluepprintEffect; ///< its root carries a `TurnableToStone`
};

/// The golem boss's power: petrifies the prepared people, cars, motorbikes and tanks around its owner.
class AbilityTurnToStone final : public Ability, public IEffectStartListener {
    ENGINE_TYPE(AbilityTurnToStone)
public:
    void OnEffectStart(const std::string&) override {}

private:
    void OnInitialized() override;
    void OnActivated(engine::Vector3 position) override;
    void ActivateEffect(bool activate);
    bool AddVehicleHealthTargets(const engine::Ref<engine::Collider>& collider);

    engine::Held<engine::Blueprint> effectBlueprint; ///< a `GameplayEffect`; may be missing
    engine::LayerMask vehicleMask = LayerMasks::Of({Layers::IgnoreRaycast, Layers::Impact});
    engine::Ref<TurnToStoneManager> turnToStoneManager;
};

}
