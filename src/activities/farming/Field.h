#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/Payload.h"
#include "engine/scene/Component.h"
#include "foundation/records/FarmingTypes.h"
#include "foundation/records/FieldState.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class Renderer;
class Texture;
}

namespace App {

class CopyTextures;
class CropTrailer;
class FarmingAnimalEnclosure;
class FarmingFieldSaveEntity;
class FieldPixelCounterManager;
class FieldsManager;
class FieldTrigger;
class GrownPlantSettingsItem;
class PaintableTexture;
class PlantsManager;
class VehicleComponents;

struct FarmingAssignableTexture {
    ENGINE_RECORD(FarmingAssignableTexture)
    FarmingAssignableTextureType Type = FarmingAssignableTextureType::Empty;
    engine::Held<engine::Texture> Texture;
};

/// One plot of the farm: a state machine from grass over a crop or a pen back to grass.
class Field final : public engine::Component {
    ENGINE_TYPE(Field)
public:
    static constexpr const char *FORCE_DISPLACEMENT_SLOT = "_ForceDisplacement",
                                *GROUND_TO_GRASS_SLOT = "_GroundToGrass", *SEEDS_TEXTURE_SLOT = "_SeedsTex",
                                *HARVESTED_WHEAT_SLOT = "_HillsMap", *PLOUGH_SLOT = "_PloughMap",
                                *WETNESS_SLOT = "_WetnessMask";
    static constexpr const char *SMALL_TRAILER_ID = "trailer.SmallTrailer", *TRACTOR_VEHICLE_ID = "car.Tractor_600x",
                                *LAWN_TRACTOR_VEHICLE_ID = "car.LawnTractor",
                                *HARVESTER_VEHICLE_ID = "car.Harvester_L500";
    using Renderers = engine::List<engine::Ref<engine::Renderer>>;

    void Initialize(const engine::Ref<App::FieldsManager>& manager);
    /// Until this has run the plot only stores its state: it has no look, timers or transitions.
    void InitializeFarmlands();
    void Deinitialize();
    void OnActivation();

    FieldState State() const { return m_State; }
    float CurrentStateProgress() const; ///< percent of what its state waits for; painted work may exceed 100
    bool HasActivePlantCluster() const;
    bool HasCustomMeshCrop() const;
    bool FarmlandsInitialized() const { return m_FarmlandsInitialized; }
    int FieldSize() const { return m_FieldSize; } ///< multiplies rewards, seeds and the price of food
    engine::Ref<FarmingAnimalEnclosure> Enclosure() const;
    engine::Vector3 CenterPosition() const;
    bool IsWithinTrigger(const engine::Ref<engine::Sceneling>& object) const;
    bool IsWithinTrigger(const Renderers& renderers) const;

    void SwitchFieldState(FieldState fieldState, bool saveSettings, bool forceSwitch);
    void SaveSettings();
    void SeedsBought(const std::string& settingsID);
    /// An id that is no crop clears the crop.
    void AssignSettings(std::string settingsID);
    void ClearSettings() { AssignSettings({}); }
    void HarvestDone(bool addReward);
    /// Makes `trailer` the one that the last harvest is unloaded into.
    void AssignHarvestTrailer(const engine::Ref<CropTrailer>& trailer);
    /// Sells the pen with all that is in it.
    void DestroyEnclosure();
    void RefreshRenderers();
    void DEBUG_PloughMap(engine::Color color);
    void DEBUG_WetnessMap(engine::Color color);

    int UniqueID = 0; ///< 0..49, the key of its saved record
    engine::Ref<engine::Renderer> MainFieldRenderer, HarvestedWheatRenderer;
    engine::Ref<engine::Sceneling> TeleportPoint;
    engine::Ref<App::PlantsManager> PlantsManager;
    engine::Ref<GrownPlantSettingsItem> UsedSettings; ///< nothing without a crop
    std::shared_ptr<FarmingFieldSaveEntity> SaveEntity;

private:
    void OnFrame(float) override;
    void ApplyLook();
    void EnterState();
    void SetGroundValue(const char* name, float value);
    void StartResetTimer();
    void FinishWork(FieldState during, void (App::FieldsManager::*pay)(const Field&));
    void OnCropHarvested(const engine::Payload&, const engine::Payload&);
    /// The cloud can be switched on in the middle of a game, and its merge rewrites the record.
    void OnCloudDataLoaded(const engine::Payload&, const engine::Payload&);
    void OnNewEnclosureCreated(const engine::Payload&, const engine::Payload& field);
    void DespawnIdleFarmVehicles() const;
    void BringCropTrailer(const engine::Ref<VehicleComponents>& tractor);
    void OnTrailerFilled(const engine::Ref<CropTrailer>&);

    int m_FieldSize = 100;
    float ProgressChangedCheckFrequency = 0.25f; ///< seconds
    engine::List<FarmingAssignableTexture> AssignableTextures;
    engine::Held<engine::Texture> emptySeedsTexture;
    engine::List<engine::Ref<CopyTextures>> FieldTextureCopiers;
    Renderers fieldRenderers; ///< the ground; hidden in a pen

    FieldState m_State = FieldState::Grassy;
    engine::Ref<App::FieldsManager> m_Manager;
    engine::Ref<FieldPixelCounterManager> PixelManager;
    engine::Ref<PaintableTexture> ploughMap, wetnessMap, harvestedWheatMap; ///< each may be missing
    engine::List<engine::Ref<FieldTrigger>> fieldTriggers;
    engine::Ref<GrownPlantSettingsItem> m_HarvestedCrop; ///< in the harvester; outlasts `UsedSettings`
    DurationTimer startGrowingTimer, progressChangedCheckTimer, resetingFieldTimer;
    float lastProgress = 0;
    bool wasWheat = false; ///< the last crop was drawn with the grass
    bool m_FarmlandsInitialized = false;
};

}
