#pragma once
#include "engine/scene/Blueprint.h"
#include "world/abilities/Ability.h"

namespace App {

class QvSharkController;
class VehicleComponents;

/// Throws a fish at the person or rider under the crosshair and sends a shark after it.
class AbilityShark final : public Ability {
    ENGINE_TYPE(AbilityShark)
public:
    bool CanActivate() override;
    float GetEnergyConsumationModifier() override;
    void StoreTarget(const engine::Ref<engine::Sceneling>& targetObject,
                     const engine::Ref<VehicleComponents>& targetVehicle);

private:
    void OnInitialized() override;
    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float deltaTime) override;
    void OnDeactivated() override;
    void OnObjectDestroyed() override;
    void DeactivateShotPath();

    engine::Held<engine::Blueprint> sharkBlueprint; ///< its root carries the `QvSharkController`
    engine::Held<engine::Blueprint> fishShotBlueprint;
    engine::Vector3 shotHeightCorrector{0, 1, 0}; ///< metres above the hero and the target

    engine::LifeRef<engine::Sceneling> target;
    engine::Ref<VehicleComponents> vehicle; ///< nothing for a person on foot
    engine::Ref<QvSharkController> sharkcontroller;
    engine::Ref<engine::Sceneling> fishShotSceneling;
    bool bRenderShotPath = false; ///< the fish is flying
    DurationTimer pathTimer;
};

}
