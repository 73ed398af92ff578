/*
 * Keeps different sorts of owned things in separate managers and gathers them in
 * OwnedItemsManager. A template holds what the id lists share, and its subclasses choose their
 * section of the save and give the calls their names. Credit cards and promo codes build on
 * another base and merely say where their items lie and how to save them. Initialize must run
 * before the other calls, because it sets the references they use. All the saving shown here goes
 * through the same OwnedItemsSaveEntityManager.
 */
#pragma once
#include "activities/casino/wheel/LuckyGameSaveItemsManager.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/gameplay/GameplayObject.h"

namespace App {

class GarageManager;
class IVendorProduct;

/// What the managers of owned items share: adding saves at once, removing leaves that to the caller.
template <class TSaveData>
class OwnedIDsManager : public engine::Object {
public:
    // The director must not be null. The hook runs last, so that an override may use all three
    // members, as VehicleItemsManager does with the director and the player's save.
    void Initialize(const engine::Ref<GameplayDirector>& gameplayDirector) {
        m_GameplayDirector = gameplayDirector;
        m_PlayerSaveEntity = &gameplayDirector->Saves()->playerSave;
        // Refers to the section inside the entity, not to a copy, so a change made through it is
        // what Save writes.
        m_SaveData = &GetSaveData(m_PlayerSaveEntity->OwnedItemsSaveEntityManager.Entity().OwnedItemsSaveData());
        Initialize_Internal();
    }
    // Public for callers that remove ids: several removals can share one call.
    void Save() { m_PlayerSaveEntity->OwnedItemsSaveEntityManager.Save(); }

protected:
    virtual void Initialize_Internal() {}
    // Picks the section of the save. It is called from Initialize and not from a constructor,
    // where the subclass's override could not be reached yet.
    virtual TSaveData& GetSaveData(OwnedItemsSaveData& owned) const = 0;
    // Saves once per id, so ten ids added one after another mean ten saves.
    void AddAndSave(const std::string& id) {
        m_SaveData->Add(id);
        Save();
    }

    engine::Ref<GameplayDirector> m_GameplayDirector;
    engine::Ref<PlayerSaveEntity> m_PlayerSaveEntity;
    engine::Ref<TSaveData> m_SaveData;
};

class VehicleItemsManager final : public OwnedIDsManager<VehiclesSaveData> {
public:
    void AddSharedVehicleID(const std::string& vehicleID) { AddAndSave(vehicleID); }
    // Changes the loaded data alone. Call Save afterwards, or the removal is not written by this
    // manager.
    bool RemoveSharedVehicleID(const std::string& vehicleID) { return m_SaveData->Remove(vehicleID); }
    // This is the list itself, so copy it before a loop that adds or removes ids.
    const engine::List<std::string>& GetSharedVehicleIDs() const { return m_SaveData->SharedVehicleIDs(); }
    bool ContainsSharedVehicleID(const std::string& vehicleID) const {
        return GetSharedVehicleIDs().Contains(vehicleID);
    }
    /// Stolen ones included.
    bool ContainsGaragesVehicleID(const std::string& vehicleID) const;
    // Wider than OwnsVehicle in one way, as stolen vehicles in garages count, and narrower in
    // another, as the separate lists of airplanes and ships are not searched. The shared ids come
    // first, which spares the walk through the garages on a hit.
    bool ContainsInSharedOrGarageVehicleID(const std::string& vehicleID) const {
        return ContainsSharedVehicleID(vehicleID) || ContainsGaragesVehicleID(vehicleID);
    }

private:
    void Initialize_Internal() override;
    VehiclesSaveData& GetSaveData(OwnedItemsSaveData& owned) const override { return owned.VehiclesSaveData(); }

    engine::List<engine::Ref<GarageManager>> m_GarageManagers; ///< of the scene
    // Filled during Initialize. A garage that appears later is not searched until Initialize runs
    // again.
    engine::List<int> m_GarageIDs;
};

class ExoskeletonItemsManager final : public OwnedIDsManager<ExoskeletonSaveData> {
public:
    void AddID(const std::string& id) { AddAndSave(id); }
    bool RemoveID(const std::string& id) { return m_SaveData->Remove(id); }
    const engine::List<std::string>& GetIDs() const { return m_SaveData->IDs(); }
    bool ContainsID(const std::string& id) const { return GetIDs().Contains(id); }

private:
    ExoskeletonSaveData& GetSaveData(OwnedItemsSaveData& owned) const override { return owned.ExoskeletonSaveData(); }
};

// One list serves several users: the street gifts store their plain ids here and FirstDelivery its
// prefixed ones, so a new user needs ids that cannot clash with theirs.
class OneTimeDonationItemsManager final : public OwnedIDsManager<OneTimeDonationItemsSaveData> {
public:
    void Add(const std::string& id) { AddAndSave(id); }
    bool Remove(const std::string& id) { return m_SaveData->Remove(id); }
    bool Contains(const std::string& id) const { return m_SaveData->IDs().Contains(id); }

private:
    OneTimeDonationItemsSaveData& GetSaveData(OwnedItemsSaveData& owned) const override {
        return owned.OneTimeDonationItemsSaveData();
    }
};

class CreditCardItemsManager final : public DataItemsManagerBase<CreditCardSaveDataItem, CreditCardSaveDataItems> {
    // Fetches the section anew at each call, where OwnedIDsManager keeps a reference from
    // Initialize.
    CreditCardSaveDataItems& GetSaveDataItems() override {
        return m_PlayerSaveEntity->OwnedItemsSaveEntityManager.Entity().OwnedItemsSaveData().CreditCardItems();
    }
    void Save_Internal() override { m_PlayerSaveEntity->OwnedItemsSaveEntityManager.Save(); }
};

// Works like CreditCardItemsManager on another section of the same entity.
class PromoCodeItemsManager final : public DataItemsManagerBase<PromoCodeSaveDataItem, PromoCodeSaveDataItems> {
    PromoCodeSaveDataItems& GetSaveDataItems() override {
        return m_PlayerSaveEntity->OwnedItemsSaveEntityManager.Entity().OwnedItemsSaveData().PromoCodeSaveDataItems();
    }
    void Save_Internal() override { m_PlayerSaveEntity->OwnedItemsSaveEntityManager.Save(); }
};

/// What the player owns, for the game scene.
class OwnedItemsManager final : public GameplayManager {
    ENGINE_TYPE(OwnedItemsManager)
public:
    // The members bear the names of their classes, hence the App:: before the types. They are
    // ready for use after OnInitialize.
    App::VehicleItemsManager VehicleItemsManager;
    App::CreditCardItemsManager CreditCardItemsManager;
    App::OneTimeDonationItemsManager OneTimeDonationItemsManager;
    App::PromoCodeItemsManager PromoCodeItemsManager;
    App::ExoskeletonItemsManager ExoskeletonItemsManager;
    App::LuckyGameSaveItemsManager LuckyGameSaveItemsManager;

    /// Whether the player already has what one buys only once: a vehicle, a weapon, an exoskeleton. False for
    /// everything that is counted instead, such as boosters and boxes.
    bool Owns(const engine::Ref<IVendorProduct>& product) const;
    /// A vehicle of any kind. One that he stole for his garage is not his.
    bool OwnsVehicle(const std::string& id) const;

private:
    void OnInitialize() override;
    // Set by the first OnInitialize, so that later calls leave the managers alone.
    bool m_IsInitialized = false;
};

/// A gift in the street, once per player. After it is taken, the next scene start removes it.
class OneTimeDonationItem final : public GameplayObject {
    ENGINE_TYPE(OneTimeDonationItem)
private:
    void OnInitialize() override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;
    void CheckItem();
    void SaveItem();

    // The key in the donation list and in the older preferences. Two gifts with the same id count
    // as one: taking either removes both at the next start.
    std::string m_ID;
    engine::Ref<OwnedItemsManager> m_OwnedItemsManager;
};

}
