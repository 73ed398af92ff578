#pragma once
#include "activities/farming/Field.h"
#include "engine/assets/Assets.h"
#include "engine/math/Shapes.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace engine {
class Material;
}

namespace App {

class Animal;
class FarmingMinigameSaveEntity;
class SiloDisposePoint;
class VehicleSpawner;

/// Marks the box collider of its object as an outline.
class FarmZoneTrigger : public engine::Component {
    ENGINE_TYPE(FarmZoneTrigger)
public:
    engine::Bounds WorldBounds() const;
};
class FarmlandsTrigger final : public FarmZoneTrigger {
    ENGINE_TYPE(FarmlandsTrigger)
};
class FieldTrigger final : public FarmZoneTrigger {
    ENGINE_TYPE(FieldTrigger)
};
class EnclosureTrigger final : public FarmZoneTrigger {
    ENGINE_TYPE(EnclosureTrigger)
public:
    engine::Ref<FarmingAnimalEnclosure> Enclosure() const;
};

/// Runs the fields and pens below it: finds the one the player is on, pays for farm work and saves the farm.
class FieldsManager final : public GameplayManager {
    ENGINE_TYPE(FieldsManager)
public:
    static constexpr float SaveFrequency = 12; ///< seconds

    bool PlayerIsInFarmlands() const { return m_PlayerIsInFarmlands; }
    /// Where the player, his vehicle or its trailer is; nothing elsewhere.
    const engine::Ref<Field>& ActiveField() const { return activeField; }
    engine::Ref<FarmingAnimalEnclosure> ActiveEnclosure() const;
    engine::Ref<Field> GetFieldInstanceByID(int id) const;
    int GetTotalSeedsCount(const std::string& settingsID, const engine::Ref<Field>& field) const;
    void ClearAllNotifications();

    void SkipNextState(const engine::Ref<Field>& field);
    void TeleportPlayerOnField(const engine::Ref<Field>& field);
    void SaveFarming();

    void GrassCutDone(const Field& sender);
    void PloughDone(const Field& sender);
    void SeedingDone(const Field& sender);
    void WateringDone(const Field& sender);
    void ClusterTaken(const Field& sender);
    /// Scaled by the field's size.
    void AddReward(const FarmingReward& reward, const Field& sender);
    void AddReward(int money, int experience);

    void ShowTutorial(const char* tutorialID);
    engine::Ref<VehicleSpawner> Spawner() const;
    engine::List<engine::Ref<VehicleComponents>> SpawnedVehicles() const;
    void DespawnTrailers();

    engine::List<engine::Ref<Field>> Fields;
    int TrailMapSize = 256;                                               ///< texels
    float PressGrassFrequency = 0.1f;                                     ///< seconds between two imprints of a vehicle
    engine::Held<engine::Material> FieldMaterial, HarvestedWheatMaterial; ///< loaded at the first visit
    engine::Ref<Field> FieldForShop; ///< that the farm shop sells for, in place of the active one
    engine::Ref<Animal> SelectedAnimal;
    bool HasNewNotification = false;
    engine::Ref<VehicleComponents> LastUsedHarvester;
    engine::Ref<Field> LastHarvestedField;   ///< whose crop is still in the harvester; else nothing
    engine::Ref<CropTrailer> HarvestTrailer; ///< that was last brought for a harvest

private:
    using Data = const engine::Payload&;

    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnObjectDestroyed() override;
    void OnFrame(float) override;
    void Detect();
    engine::Ref<Field> FindFieldOfPlayer() const;
    engine::Runlet LoadFarmlands();
    bool ActiveFieldIs(FieldState state) const { return activeField && activeField->State() == state; }
    void OnNewNotification(Data, Data) { HasNewNotification = true; }
    void OnVehicleEnter(Data, Data);
    void OnTrailerConnect(Data, Data trailer);
    void OnShopItemBought(Data, Data item);
    static auto Subscriptions();

    engine::AssetLink<engine::Material> FieldMaterialReference, HarvestedWheatMaterialReference;
    engine::Ref<Field> activeField;
    bool m_PlayerIsInFarmlands = false, firstTimeEnteringFarmlands = false;
    DurationTimer updateTimer, saveTimer;
    engine::List<engine::Ref<FarmlandsTrigger>> farmlandsTriggers;
    engine::List<engine::Ref<SiloDisposePoint>> disposePoints;
};

}
