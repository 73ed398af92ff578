/*
 * Defines the record of owned things that are known by id or just by number. Small classes each
 * hold one kind and announce their own changes. APP_OWNED_ITEMS lists them once, and
 * OwnedItemsSaveData expands that list into its accessors and fields here and into its methods in
 * the source file. A new kind therefore needs an entry in the list, plus its own lines in the
 * cloud hooks of OwnedItemsSaveEntity if it is to be taken from the cloud.
 */
#pragma once
#include "foundation/records/LuckyGameSaveDataItems.h"

namespace App {

// Keeps two independent lists: removing a shared vehicle does not remove it from the favourites,
// and a favourite need not be in the shared list.
class VehiclesSaveData final : public NotifyPropertyChangedBase {
    ENGINE_TYPE(VehiclesSaveData)
public:
    using IDs = engine::List<std::string>;
    const IDs& SharedVehicleIDs() const { return sharedVehicleIDs; } ///< those outside the garages
    const IDs& FavouritesVehicleIDs() const { return favouritesVehicleIDs; }
    void Initialize() {}
    void Add(const std::string& vehicleID) {
        // Notifies only when the id was new, so adding a known vehicle does not count as a change.
        if (sharedVehicleIDs.AddUnique(vehicleID)) OnNotifyPropertyChanged();
    }
    bool Remove(const std::string& vehicleID) { return Remove(sharedVehicleIDs, vehicleID); }
    void AddFavourites(const std::string& vehicleID) {
        if (favouritesVehicleIDs.AddUnique(vehicleID)) OnNotifyPropertyChanged();
    }
    bool RemoveFavourites(const std::string& vehicleID) { return Remove(favouritesVehicleIDs, vehicleID); }
    // Takes the list as it is, without the check for duplicates that Add makes, and notifies even
    // if the new list equals the old one.
    void ReplaceShared(const IDs& vehicleIDs) {
        sharedVehicleIDs = vehicleIDs;
        OnNotifyPropertyChanged();
    }

private:
    // Shared by both public removals. The result tells whether the id was in the list, and only
    // then is there a notification.
    bool Remove(IDs& ids, const std::string& vehicleID) {
        const bool wasThere = ids.Remove(vehicleID);
        if (wasThere) OnNotifyPropertyChanged();
        return wasThere;
    }
    IDs sharedVehicleIDs, favouritesVehicleIDs;
};

/// Cards are counted, not named.
class CreditCardSaveDataItem final : public NotifyPropertyChangedBase {
    ENGINE_TYPE(CreditCardSaveDataItem)
public:
    // Notifies on construction, so a new card announces a change although no setter is ever called
    // on it.
    CreditCardSaveDataItem() { OnNotifyPropertyChanged(); }
    const std::string& ID() const { return m_ID; }

private:
    std::string m_ID;
};
class CreditCardSaveDataItems final : public SaveDataItemsBase<CreditCardSaveDataItem> {
    ENGINE_TYPE(CreditCardSaveDataItems)
};

/// A code that was redeemed.
class PromoCodeSaveDataItem final : public NotifyPropertyChangedBase {
    ENGINE_TYPE(PromoCodeSaveDataItem)
public:
    PromoCodeSaveDataItem() { OnNotifyPropertyChanged(); }
    // Does not notify, as the constructor has already done so. Call it before the code is used,
    // since the id is empty until then.
    void Initialize(std::string id) { m_ID = std::move(id); }
    const std::string& ID() const { return m_ID; }

private:
    std::string m_ID;
};
class PromoCodeSaveDataItems final : public SaveDataItemsBase<PromoCodeSaveDataItem> {
    ENGINE_TYPE(PromoCodeSaveDataItems)
};

// Adds nothing to its base but a type of its own, which keeps these ids apart from those of the
// exoskeletons below.
class OneTimeDonationItemsSaveData final : public SimpleIDSaveDataBase<std::string> {
    ENGINE_TYPE(OneTimeDonationItemsSaveData)
};
class ExoskeletonSaveData final : public SimpleIDSaveDataBase<std::string> {
    ENGINE_TYPE(ExoskeletonSaveData)
};

/// X(class, property, stored name)
#define APP_OWNED_ITEMS(X)                                                                      \
    X(VehiclesSaveData, VehiclesSaveData, vehiclesSaveData)                                     \
    X(CreditCardSaveDataItems, CreditCardItems, creditCardDataItems)                            \
    X(OneTimeDonationItemsSaveData, OneTimeDonationItemsSaveData, oneTimeDonationItemsSaveData) \
    X(PromoCodeSaveDataItems, PromoCodeSaveDataItems, promoCodeSaveDataItems)                   \
    X(ExoskeletonSaveData, ExoskeletonSaveData, exoskeletonSaveData)                            \
    X(LuckyGameSaveDataItems, LuckyGameSaveDataItems, luckyGameSaveDataItems)

/// What the player owns by id only.
class OwnedItemsSaveData final : public NotifyPropertyChangedBase {
    ENGINE_TYPE(OwnedItemsSaveData)
public:
// App:: is needed because for several entries the accessor and the class share one name.
#define APP_OWNED(Type, Property, field) \
    App::Type& Property() { return field; }
    APP_OWNED_ITEMS(APP_OWNED)
#undef APP_OWNED
    void Initialize();
    // True as soon as one listed part has changed. The object has no flag of its own to set.
    bool IsChanged() const override;

private:
    void DiscardNotifyChanged_Internal() override;
    void OnResetData() override;

// The fields are declared in the order of the list, which is also the order in which they are
// initialized and reset.
#define APP_OWNED(Type, Property, field) App::Type field;
    APP_OWNED_ITEMS(APP_OWNED)
#undef APP_OWNED
};

class OwnedItemsSaveEntity final : public RecordSaveEntity<OwnedItemsSaveEntity, OwnedItemsSaveData> {
public:
    static constexpr const char* Key = "ownedItemsSaveEntity";
    OwnedItemsSaveEntity(std::string_view parentKey, bool isLoadOnRequest, std::function<void()> onSavedAction)
        : RecordSaveEntity(parentKey, isLoadOnRequest, std::move(onSavedAction)) {}
    App::OwnedItemsSaveData& OwnedItemsSaveData() { return m_Data; }

private:
    void OnCreateMockData() override;
    // Merging and preferring the cloud are separate hooks here, unlike the loot record, which
    // overrides OnCloudDataMerge and treats both alike.
    void OnCloudResolveType_Merge(OwnedItemsSaveEntity& cloudData) override;
    void OnCloudResolveType_PreferCloud(OwnedItemsSaveEntity& cloudData) override;
};

}
