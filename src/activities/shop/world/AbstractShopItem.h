#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "foundation/save/CurrencyType.h"

namespace App {

class GameplayDirector;
class ShopSounds;
class SkateShoppingZone;

/// One of the goods of a walk-in shop. It is bought and upgraded directly on the player's save.
class AbstractShopItem : public engine::Component {
    ENGINE_TYPE(AbstractShopItem)
public:
    using ShopItemEventHandler = engine::Event<const engine::Ref<AbstractShopItem>&>;

    void Initialize(const engine::Ref<GameplayDirector>& director);
    void SpawnItem() { OnSpawnItem(); }
    void DespawnItem() { OnDespawnItem(); }
    /// For an item that is not owned, or that a quest hands out.
    void Buy();
    void Upgrade();
    void Select();

    int Price() const { return IsQuestItem() ? 0 : GetFinalPrice(); }
    CurrencyType Currency() const { return GetCurrency(); }
    std::string ItemLabel() const { return GetItemLabel(); }
    bool IsQuestItem() const { return GetIsQuestItem(); }
    virtual bool IsUpgradable() const;
    virtual int GetUpgradePrice() const;
    virtual bool IsBought() const = 0;
    virtual bool IsSelected() const { return false; }
    virtual bool IsLocked() const { return false; }
    virtual int GetUpgradeLevel() const { return 0; }

    ShopItemEventHandler OnSelect, OnBuy, OnUpgrade;
    bool Focused = false; ///< by the carousel

protected:
    virtual void OnSpawnItem() {}
    virtual void OnDespawnItem() {}
    virtual bool GetIsQuestItem() const { return false; }
    // These return whether they succeeded.
    virtual bool SelectItem() { return false; }
    virtual bool BuyItem() = 0;
    virtual bool UpgradeItem() = 0;
    virtual void OnInitialize() {}
    virtual int GetFinalPrice() const { return IsQuestItem() ? 0 : price; }
    virtual CurrencyType GetCurrency() const { return CurrencyType::GameMoney; }
    virtual std::string GetItemLabel() const { return itemLabel; }
    virtual void OnQuestItemObtained() {}

    std::string itemName;               ///< shown by loot-box stands
    std::string itemLabel;              ///< for an item without a text
    int minLevel = 0;                   ///< a note for authors
    engine::List<int> upgradePrices;    ///< one for each upgrade level
    int price = 0;                      ///< also the experience that a purchase earns
    engine::Ref<ShopSounds> shopSounds; ///< may be missing
    engine::Ref<GameplayDirector> gameplayDirector;

private:
    /// Plays the sound of a purchase, or tells that the money was short.
    bool Report(bool isPaid);
};

/// Every purchase puts a new skate in front of the shop.
class SkateShopItem final : public AbstractShopItem {
    ENGINE_TYPE(SkateShopItem)
public:
    using AbstractShopItem::Initialize;
    void Initialize(const engine::Ref<SkateShoppingZone>& owner) { zone = owner; }
    const std::string& ID() const { return tid; }
    bool IsBought() const override { return false; }

private:
    bool SelectItem() override { return true; }
    bool BuyItem() override;
    bool UpgradeItem() override { return true; }
    int GetFinalPrice() const override;

    std::string tid; ///< of the vehicle
    engine::Ref<SkateShoppingZone> zone;
};

}
