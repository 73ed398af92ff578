#pragma once
#include "foundation/records/DogSlot.h"
#include "world/characters/AgentComponent.h"
#include "world/dogs/IDogReviveContext.h"

namespace engine {
class Payload;
}

namespace App {

enum class AdsShowResultType : int32_t;
class DogSaveEntitiesManager;
class DogSaveEntity;
class DogSettingsItem;
class DogSpot;
class IAdvertisementProvider;
class InputActions;

/// The hero's companions: buys and equips them, keeps them near him, sends them to attack and revives them. In the
/// main menu it only shows the first of them.
class DogManager final : public UpdatablePlayerAgentComponent, public IDogReviveContext {
    ENGINE_TYPE(DogManager)
public:
    using DogSlot = App::DogSlot;
    using DogRef = engine::Ref<Dog>;

    static constexpr float PRESENCE_CHECK_TIMER_INTERVAL = 3, REVIVE_CHECK_TIMER_INTERVAL = 0.2f; ///< seconds
    static constexpr float OUT_OF_NAVMESH_DESPAWN_DISTANCE_SQR = 2500, OUT_OF_RANGE_TELEPORT_DISTANCE_SQR = 10000,
                           REVIVE_DISTANCE_SQR = 400; ///< square metres

    const engine::List<DogRef>& Dogs() const override { return dogs; }
    const engine::List<engine::Ref<DogSpot>>& Spots() const { return spots; }
    bool IsActive() const { return isActive; }
    /// Some dog is spawned and alive.
    bool IsAnyDogReady() const;
    /// A dead dog is under the crosshair.
    bool CanRevive() const { return m_CanRevive; }
    bool CanManualRevive() const;

    bool Buy(const DogRef& dog);
    /// Changes only the records: the dogs in the world follow with `ReloadEquipedDogs`.
    void Equip(const DogRef& dog, DogSlot slot);
    void Unequip(const DogRef& dog) { Equip(dog, DogSlot::None); }
    void ReloadEquipedDogs();
    engine::Ref<DogSaveEntity> GetDogSave(const DogRef& dog) const;
    static bool IsRequiredDogSpawn(const DogSaveEntity& record);
    DogRef FindSpawnedDog(const DogSaveEntity& record) const;

    /// The dog arrives inactive and belongs to the caller; nothing on failure. A requester that is gone gets none.
    void CreateDogFromSettingsAsync(const engine::Ref<DogSettingsItem>& settings, bool isShop,
                                    engine::Object* requester, std::function<void(const DogRef&)> onCreated);
    /// A shop dog for every record.
    void LoadAllDogs(engine::List<DogRef>& into);
    void ShowPetPreview();
    void ReleasePetPreview();

    void Revive(const DogRef& dog) override;
    void RespawnAlive() override;
    bool CanReviveWithAds() const;
    bool IsAdReviveAvailable() const override { return CanReviveWithAds(); }
    void ReviveWithAd(const DogRef& dog) override;

    bool isActive = false; ///< the hero may have dogs in this scene
    engine::List<DogRef> dogs;

private:
    void OnInitialize(const engine::Ref<Agent>& agent) override;
    void OnDeinitialize() override;
    void OnSpawned() override;
    void OnDespawned() override;
    void OnUpdate(float deltaTime) override;

    DogSaveEntitiesManager& Records() const;
    void TryAssignDefaultDog();
    void LoadEquippedDogs();
    void SendLoadEquippedDogs(bool requirePlayerSpawned);
    void CreateAndAddDog(DogSaveEntity& record, engine::List<DogRef>& into, bool isShop);
    engine::Ref<DogSpot> GetDogSpot(DogSlot slot) const;
    void CheckPresence();
    DogRef GetReviveTarget() const;
    void ActivateLevelUpEffect(const DogRef& dog);

    void OnPlayerRespawned(const engine::Payload&, const engine::Payload&);
    void OnPlayerMedkitUsed(const engine::Payload&, const engine::Payload& amount);
    void OnDogLevelUp(const engine::Payload& dog, const engine::Payload&);
    void OnReviveButtonPressed(const engine::Payload&, const engine::Payload&);
    void OnAdvertResult(AdsShowResultType result);

    bool disableDogSpawn = false;
    bool m_CanRevive = false;
    engine::Ref<InputActions> input;
    engine::Ref<IAdvertisementProvider> advertisementProvider; ///< may be missing
    engine::List<engine::Ref<DogSpot>> spots;
    DogRef dogToRevive;                                                         ///< waits for an advert's result
    float reviveCheckTimer = 1, presenceCheckTimer = 0, deadDogTargetTimer = 0; ///< seconds left
    bool m_IsRiding = false; ///< seated in a vehicle, and not out of it again
    bool isEquipped = false;
    bool isPreviewMode = false;
    engine::Ref<engine::Sceneling> previewPosition, petPreview;
    std::string petPreviewID;
};

}
