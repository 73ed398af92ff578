/*
 * Declares a collector for each kind of item and the manager that holds them. A collector derives
 * from CollectServiceBase, with the item interface it handles as the template argument, and puts
 * its own work into Collect_Internal. The manager keeps them in one list behind ICollectService,
 * so the collector for an item is picked at run time, and code that knows which one it wants can
 * fetch it by type. What a collector needs, such as the player save, the director or the owned
 * items, comes in through its constructor.
 */
#pragma once
#include "activities/loot/CollectService.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/save/wallet/ICollectServices.h"
#include "world/player/progression/BoosterSaveEntityManager.h"

namespace App {

class OwnedItemsManager;

class CurrencyCollectService final : public CollectServiceBase<ICollectableCurrency> {
public:
    using CollectServiceBase::Collect, CollectServiceBase::CollectServiceBase;
    // Takes a bare sum without an item around it, which is how CurrencyProgressReward pays. The
    // using-declaration above keeps the Collect of the base class visible; without it this
    // overload would hide that one.
    void Collect(const RewardBaseData& reward, bool isShowCollectMessage);

private:
    // The unnamed flag is the isSaveEntity of the sibling services. It is dropped here, so true
    // and false give the same result.
    void Collect_Internal(const engine::Ref<ICollectableCurrency>& item, bool, bool isShowCollectMessage) override {
        Collect(item->RewardBaseData(), isShowCollectMessage);
    }
};

/// The weapon, or ammunition for one that the player has.
class WeaponCollectService final : public CollectServiceBase<ICollectableWeapon> {
public:
    WeaponCollectService(const engine::Ref<GameplayDirector>& director,
                         const engine::Ref<App::PlayerSaveEntity>& player)
        : CollectServiceBase(player), m_Director(director) {}

private:
    void Collect_Internal(const engine::Ref<ICollectableWeapon>& item, bool isSaveEntity,
                          bool isShowCollectMessage) override;
    engine::Ref<GameplayDirector> m_Director;
};

// The using-declaration stands in the private part, but inherited constructors keep the access
// they have in the base class, so this does not make them private.
class AirplaneCollectService final : public CollectServiceBase<ICollectableAirplane> {
    using CollectServiceBase::CollectServiceBase;
    void Collect_Internal(const engine::Ref<ICollectableAirplane>& item, bool isSaveEntity,
                          bool isShowCollectMessage) override;
};

class ShipCollectService final : public CollectServiceBase<ICollectableShip> {
    using CollectServiceBase::CollectServiceBase;
    void Collect_Internal(const engine::Ref<ICollectableShip>& item, bool isSaveEntity,
                          bool isShowCollectMessage) override;
};

class LootBoxCollectService final : public CollectServiceBase<ICollectableLootBox> {
public:
    using CollectServiceBase::Collect, CollectServiceBase::CollectServiceBase;
    // Skips the base class and calls Collect_Internal directly, with the message switched off.
    void Collect(const engine::Ref<ICollectableLootBox>& item, bool isSaveEntity) {
        Collect_Internal(item, isSaveEntity, false);
    }

private:
    void Collect_Internal(const engine::Ref<ICollectableLootBox>& item, bool isSaveEntity,
                          bool isShowCollectMessage) override;
};

class ConsumableItemCollectService final : public CollectServiceBase<ICollectableConsumableItem> {
public:
    static constexpr float HEAL_BOX_HEAL_AMOUNT = 150;
    ConsumableItemCollectService(const engine::Ref<GameplayDirector>& director,
                                 const engine::Ref<App::PlayerSaveEntity>& player)
        : CollectServiceBase(player), m_Director(director) {}

private:
    void Collect_Internal(const engine::Ref<ICollectableConsumableItem>& item, bool isSaveEntity,
                          bool isShowCollectMessage) override;
    engine::Ref<GameplayDirector> m_Director;
};

class BoosterCollectService final : public CollectServiceBase<ICollectableBooster> {
public:
    explicit BoosterCollectService(const engine::Ref<App::PlayerSaveEntity>& player)
        : CollectServiceBase(player), m_Boosters(player) {}

private:
    void Collect_Internal(const engine::Ref<ICollectableBooster>& item, bool isSaveEntity,
                          bool isShowCollectMessage) override;
    // Held by value and built from the same player save that the base gets, so it lives exactly as
    // long as the service.
    BoosterSaveEntityManager m_Boosters;
};

class IAPShopCurrencyCollectService final : public CollectServiceBase<ICollectableShopCurrency> {
    using CollectServiceBase::CollectServiceBase;
    void Collect_Internal(const engine::Ref<ICollectableShopCurrency>& item, bool isSaveEntity,
                          bool isShowCollectMessage) override;
};

/// For what the manager of owned items keeps.
template <class T>
class OwnedItemCollectService : public CollectServiceBase<T> {
public:
    // The base is written with its <T> because a template does not search a dependent base for its
    // short name; the plain services above can leave it out.
    OwnedItemCollectService(const engine::Ref<App::PlayerSaveEntity>& player,
                            const engine::Ref<OwnedItemsManager>& owned)
        : CollectServiceBase<T>(player), m_OwnedItemsManager(owned) {}

protected:
    // Protected, so that the services declared by the macro below can use it in their
    // Collect_Internal.
    engine::Ref<OwnedItemsManager> m_OwnedItemsManager;
};

// Declares the whole class but only the head of Collect_Internal, so each new use also needs a
// definition of that method in a source file. VehicleCollectService, for example, becomes a final
// class on top of OwnedItemCollectService<ICollectableVehicleID>.
#define APP_OWNED_ITEM_SERVICE(Service, Item)                                                                        \
    class Service final : public OwnedItemCollectService<Item> {                                                     \
        using OwnedItemCollectService::OwnedItemCollectService;                                                      \
        void Collect_Internal(const engine::Ref<Item>& item, bool isSaveEntity, bool isShowCollectMessage) override; \
    };
APP_OWNED_ITEM_SERVICE(CreditCardCollectService, ICollectableCreditCard)
APP_OWNED_ITEM_SERVICE(VehicleCollectService, ICollectableVehicleID)
APP_OWNED_ITEM_SERVICE(ExoskeletonCollectService, ICollectableExoskeletonID)
APP_OWNED_ITEM_SERVICE(LuckyGameCollectService, ICollectableLuckyGameTicket)
#undef APP_OWNED_ITEM_SERVICE

/// Passes each item that the player gets to the service for its kind.
class CollectServices final : public GameplayManager, public ICollectServices {
    ENGINE_TYPE(CollectServices)
public:
    /// False when nobody takes it.
    bool Collect(const engine::Ref<ICollectableItem>& collectItem, bool isSaveEntity,
                 bool isShowCollectMessage) override;
    // Returns the first service in the list that casts to T, or an empty Ref if none does. The
    // cast looks at the real type of each object, so T can be a concrete service such as
    // CurrencyCollectService.
    template <class T>
    engine::Ref<T> GetCollectService() const {
        for (const auto& service : m_CollectServices)
            if (T* found = dynamic_cast<T*>(service.get())) return found;
        return {};
    }
    // Within this class the plain name OwnedItemsManager means this method, so the type has to be
    // written with App:: in front.
    const engine::Ref<App::OwnedItemsManager>& OwnedItemsManager() const { return m_OwnedItemsManager; }

private:
    void OnInitialize() override;

    engine::Ref<PlayerSaveEntity> m_PlayerSaveEntity;
    engine::Ref<App::OwnedItemsManager> m_OwnedItemsManager;
    // Order matters for an item with more than one interface: a CollectableLootItemAirplane is
    // both an ICollectableAirplane and an ICollectableVehicleID, and two of the services are made
    // for those.
    engine::List<std::shared_ptr<ICollectService>> m_CollectServices; ///< the first that can takes an item
};

}
