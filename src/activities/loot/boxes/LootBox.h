#pragma once
#include "activities/loot/boxes/LootSystemEffectProvider.h"
#include "activities/loot/boxes/RandomDropLootGenerator.h"
#include "activities/shop/world/AbstractShopItem.h"

namespace App {

class CameraManager;
class LootBoxSaveData;

/// The lid of a box.
class LootBoxModel final : public engine::Component {
    ENGINE_TYPE(LootBoxModel)
public:
    void PlayOpenAnimation() { StartRunlet(Open()); }
    /// Shut.
    void Restart();

private:
    engine::Runlet Open();

    engine::Ref<engine::Sceneling> m_Lid; ///< its origin is the hinge
    float m_OpenAngle = 115;              ///< degrees about x
    float m_ShakeDuration = 0.7f;         ///< seconds that the box rattles first
    float m_OpenDuration = 0.35f;         ///< seconds
};

enum class LootBoxActionType : uint8_t {
    Invisible = 0,
    Opening = 1,
    Spawning = 2,
    Spawned = 3,
    Opened = 4,
    Restart = 5,
    Default = 10
};

/// A box of the loot scene.
class LootBox final : public LootSystemEffectProvider {
    ENGINE_TYPE(LootBox)
public:
    void Initialize(const engine::Ref<GameplayDirector>& director);
    /// Starts the opening and draws what is inside.
    LootRows Open();
    void Spawn() { currentActionType = LootBoxActionType::Spawning; }
    /// Brings the camera to it.
    void Active(const engine::Ref<CameraManager>& cameraManager) const;
    /// Back at its place, shut and invisible.
    void Restart();
    /// Represents this owned box from now on.
    void ChangeSettings(std::shared_ptr<LootBoxSaveData> ownedBox);

    const std::string& LootBoxID() const { return lootBoxID; }
    engine::Ref<LootBoxSettingsItem> LootBoxSettings;
    std::shared_ptr<LootBoxSaveData> CurrentLootBoxSaveData;

private:
    void OnFrame(float) override;
    void OnObjectDisabled() override;
    engine::Runlet Act(LootBoxActionType action);

    std::string lootBoxID;
    engine::Ref<LootBoxModel> model; ///< may be missing
    App::RarityType rarityType{};
    engine::Ref<engine::Sceneling> cameraShopPosition;

    LootBoxActionType currentActionType = LootBoxActionType::Invisible;
    std::optional<RandomDropLootGenerator> lootGenerator; ///< from the initialisation on
    engine::Vector3 originalScale, startPosition;
    bool isRunletDone = true;
};

/// Sells the `LootBox` on its object, always for game money.
class LootBoxShopItem final : public AbstractShopItem {
    ENGINE_TYPE(LootBoxShopItem)
public:
    using AbstractShopItem::Initialize;
    /// Works out its name and price.
    void Initialize();
    const std::string& ItemName() const { return itemName; }
    bool IsBought() const override { return false; }
    bool IsSelected() const override { return true; }

private:
    bool SelectItem() override { return true; }
    bool BuyItem() override;
    bool UpgradeItem() override { return false; }
    engine::Ref<LootBoxSettingsItem> Settings() const;

    bool isUseLootBoxSettingsItem = true; ///< name and price come from the box's settings
    int titleID = 0;                      ///< text of the name otherwise
};

}
