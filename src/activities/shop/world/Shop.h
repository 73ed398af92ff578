#pragma once
#include "engine/scene/Component.h"
#include "foundation/app/gameplay/IGameplayManager.h"
#include "foundation/util/physics/OBBCalc.h"
#include "world/interaction/ILockable.h"

namespace App {

class AbstractShopItem;
class GameplayDirector;

/// A walk-in shop. Its goods are on display only while the player is inside its trigger box.
class Shop : public engine::Component, public IGameplayObject, public ILockable {
    ENGINE_TYPE(Shop)
public:
    static constexpr float DESPAWN_TIME = 3; ///< seconds that the goods stay after the player has left

    bool GetIsReadyForRun() override { return true; }
    void Initialize(const engine::Ref<GameplayDirectorBase>& director) override;
    void Deinitialize() override { isRunning = false; }
    void Run() override;

    App::LockableType LockableType() const override { return GetLockableType(); }
    App::LockType LockType() const override { return m_LockType; }
    void SetLockType(App::LockType lockType) override { m_LockType = lockType; }
    int LockMessageID() const override { return m_LockMessageID; }
    void SetLockMessageID(int messageID) override { m_LockMessageID = messageID; }
    void Lock(App::LockType lockType, int messageID) override;
    void Unlock() override;

protected:
    virtual App::LockableType GetLockableType() const { return App::LockableType::NotDefined; }
    virtual void OnLock();
    virtual void OnUnlock() { SetZoneActive(true); }
    virtual void OnInitialize();
    virtual void OnUpdate(float deltaTime);
    virtual void SetZoneActive(bool isActive);
    void InitializeItems();

    engine::Ref<GameplayDirector> gameplayDirector;

private:
    void OnFrame(float deltaTime) final { OnUpdate(deltaTime); }
    void ShowItems(bool isShown);
    bool AreItemsTooSmall() const;

    engine::Ref<engine::Sceneling> m_StandIns; ///< shown while the goods are not to be seen; may be missing
    engine::List<engine::Ref<AbstractShopItem>> items;
    OBBCalc trigger;
    bool isRunning = false, itemsSpawned = false;
    float despawnTimer = 0; ///< seconds since the player left
    App::LockType m_LockType = App::LockType::None;
    int m_LockMessageID = 0; ///< text; 0 for the usual one
};

class WeaponShop final : public Shop {
    ENGINE_TYPE(WeaponShop)
private:
    App::LockableType GetLockableType() const override { return App::LockableType::WeaponsShop; }
};

class SkateShop final : public Shop {
    ENGINE_TYPE(SkateShop)
private:
    App::LockableType GetLockableType() const override { return App::LockableType::SkatesShop; }
};

class ClothesShop final : public Shop {
    ENGINE_TYPE(ClothesShop)
private:
    App::LockableType GetLockableType() const override { return App::LockableType::ClothesShop; }
    void SetZoneActive(bool isActive) override;
};

/// Its goods are always on display; it locks the `AirplaneShoppingZone` beside it along with itself.
class AirplaneShop final : public Shop {
    ENGINE_TYPE(AirplaneShop)
private:
    App::LockableType GetLockableType() const override { return App::LockableType::AirplaneShop; }
    void OnInitialize() override { InitializeItems(); }
    void OnUpdate(float) override {}
    void OnLock() override;
    void OnUnlock() override;
};

/// Its goods are always on display.
class LootBoxShop final : public Shop {
    ENGINE_TYPE(LootBoxShop)
private:
    void OnInitialize() override { InitializeItems(); }
    void OnUpdate(float) override {}
};

}
