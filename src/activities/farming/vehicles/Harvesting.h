#pragma once
#include "engine/core/Event.h"
#include "engine/core/Payload.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/vehicles/VehicleComponent.h"

namespace App {

class GrownPlantSettingsItem;
class PixelCounter;
class TintworkTrailerFillerController;

struct FarmingVehiclesIDs {
    static constexpr const char *TRACTOR_PREFIX = "car.Tractor", *LAWN_TRACTOR = "car.LawnTractor",
                                *HARVESTER_PREFIX = "car.Harvester", *PLOUGH = "trailer.Plough",
                                *PLANTER = "trailer.Planter", *SPRAYER = "trailer.Sprayer",
                                *BIGTRAILER = "trailer.BigTrailer", *SMALLTRAILER = "trailer.SmallTrailer";
};

/// The load of a trailer: the harvester paints it full, a silo buys it.
class CropTrailer final : public UpdatableVehicleComponent {
    ENGINE_TYPE(CropTrailer)
public:
    static constexpr float ACCEPTABLE_PERCENT = 95;

    /// Percent; half of the map painted counts as 100.
    float Progress() const;
    /// Only a full one with a crop is bought.
    void SellTrailer();
    void ClearCrops();

    engine::Ref<GrownPlantSettingsItem> CropsSettings;
    engine::Event<const engine::Ref<CropTrailer>&> OnTrailerFilled; ///< emptied at each despawn
    engine::Ref<engine::Sceneling> tutorialArrow;

private:
    void OnInitialize() override;
    void OnSpawn() override { ClearCrops(); }
    void OnDespawn() override;
    void OnUpdate(float) override;
    void SetMapColor(engine::Color color);

    engine::Ref<PixelCounter> pixelCounter;
    DurationTimer checkTimer;
    bool filledUp = false;
};

/// Buys the load of a trailer that stands in the middle of its trigger.
class SiloDisposePoint final : public GameplayManager {
    ENGINE_TYPE(SiloDisposePoint)
private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnTriggerStay(const engine::Ref<engine::Collider>& other) override;
    void Mark(const engine::Payload&, const engine::Payload&) { ArrowSceneling->SetActive(true); }
    void Unmark(const engine::Payload&, const engine::Payload&) { ArrowSceneling->SetActive(false); }

    float BoundsCenterMinDistance = 1; ///< metres
    engine::Ref<engine::Sceneling> ArrowSceneling;
};

/// The harvester's unloading arm.
class HarvestDisposerController final : public UpdatableVehicleComponent {
    ENGINE_TYPE(HarvestDisposerController)
public:
    bool Unlocked = false; ///< there is a harvest to unload

private:
    void OnInitialize() override;
    void OnUpdate(float) override;
    void OnPhysicsStep(float step) override;
    bool IsDrivenByPlayer() const;

    float RotationYlimit_min = 180, RotationYlimit_max = 340; ///< local yaw, 0..360 degrees
    engine::Ref<TintworkTrailerFillerController> filler;
};

class PlayerCombineHarvesterControl final : public VehicleComponent {
    ENGINE_TYPE(PlayerCombineHarvesterControl)
public:
    engine::Ref<HarvestDisposerController> disposerController;

private:
    void OnInitialize() override;
};

}
