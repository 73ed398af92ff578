#pragma once
#include "foundation/app/gameplay/GameplayObject.h"
#include "world/interaction/ShopContexts.h"
#include "world/interaction/Triggers.h"

namespace App {

enum class PanelType : int32_t;
class GunSliderControl;
class ILockable;
class InputActions;
class SkateShopItem;

/// A trigger in a walk-in shop in which the interact button opens the shop's screen, unless the shop is locked.
class ShoppingZoneBase : public GameplayObject, public IUpdatableComponent {
    ENGINE_TYPE(ShoppingZoneBase)
public:
    bool IsPlayerIn() const { return playerTrigger.IsTriggered(); }
    bool CanUpdate() const override { return Sceneling()->IsActive(); }
    void Update(float deltaTime) override;

protected:
    void OnInitialize() override;
    virtual void OnUpdate(float) {}
    virtual engine::Name GetEnteredMessageID() const = 0;
    virtual engine::Name GetShoppingMessageID() const = 0;

private:
    void OnTriggerStay(const engine::Ref<engine::Collider>& other) override;
    void OnPhysicsStep(float) override { playerTrigger.FixedUpdate(); }
    void OnObjectDisabled() override { playerTrigger.MarkTriggerExit(); }

    TriggerMonitor playerTrigger;
    engine::Ref<InputActions> m_input;
    engine::Ref<ILockable> m_LockableShop; ///< may be missing
};

/// Where the player stands to look at a carousel of goods.
class ShoppingZone : public ShoppingZoneBase, public IShoppingZoneContextData {
    ENGINE_TYPE(ShoppingZone)
public:
    engine::Ref<App::PlayerActionZone> PlayerActionZone() const override { return m_PlayerActionZone; }
    virtual PanelType GetPanelType() const;

    engine::Ref<GunSliderControl> sliderControl;

protected:
    engine::Name GetEnteredMessageID() const override;
    engine::Name GetShoppingMessageID() const override;

private:
    engine::Ref<App::PlayerActionZone> m_PlayerActionZone; ///< may be missing
};

/// Bought skates appear at its children.
class SkateShoppingZone final : public ShoppingZone {
    ENGINE_TYPE(SkateShoppingZone)
public:
    PanelType GetPanelType() const override;
    bool BuyItem(const engine::Ref<SkateShopItem>& item);

private:
    void OnInitialize() override;
    engine::Name GetShoppingMessageID() const override;
    /// The first free one, else any.
    engine::Ref<engine::Sceneling> GetSpawnPoint() const;

    engine::List<engine::Ref<engine::Sceneling>> spawnpoints;
};

}
