#pragma once
#include "world/weapons/launchers/RocketLauncher.h"
#include "world/weapons/launchers/TargetInfo.h"

namespace App {

class HelicopterAI;
class VehicleComponents;

/// A rocket launcher that marks the best four targets in front of it and sends a homing rocket to each.
class M202 final : public RocketLauncher {
    ENGINE_TYPE(M202)
public:
    /// Searches anew.
    void StoreTargets();
    void ClearTargets();
    int GetTargetCount() const;

private:
    void OnInitialize() override;
    void OnUpdate(float deltaTime) override;
    void OnShoot(const engine::Ref<engine::Sceneling>& outer) override;
    void ConsumeAmmo() override { RemoveAmmo(std::exchange(ammoToConsume, 0)); }
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnObjectDestroyed() override;

    void CollectCandidates();
    void LoadVehicles();
    void AddTargetPriority(const engine::Ref<engine::Sceneling>& transform, TargetPriority priority);
    TargetInfo& GetOrCreateEmpty();
    bool CanLockOn(const engine::Ref<engine::Sceneling>& candidate) const;
    void UpdateMarker(int index);
    void DeactiveMarker(int index) { markers[index]->SetActive(false); }

    engine::List<engine::Ref<engine::Sceneling>> markers; ///< one for each rocket of the salvo
    engine::Held<engine::AudioClip> aimSound;

    std::array<engine::Ref<engine::Sceneling>, SalvoSize> transformTargets;
    float lastTargetCheck = 0;        ///< seconds until the next search
    engine::List<TargetInfo> targets; ///< records are reused
    engine::List<engine::Ref<VehicleComponents>> spawnedVehicles;
    engine::List<engine::Ref<HelicopterAI>> spawnedHelicopters;
    bool existsTrainManager = false;
    int ammoToConsume = 0; ///< rockets of the last salvo
};

}
