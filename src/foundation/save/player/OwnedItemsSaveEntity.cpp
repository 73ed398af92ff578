/*
 * Implements the record of things the player owns, from vehicles to redeemed codes. The methods of
 * OwnedItemsSaveData are generated from the list APP_OWNED_ITEMS: APP_OWNED is defined for one
 * purpose, the list is expanded, and the macro is removed again before its next meaning. The
 * entity adds the two ways to take in a cloud copy, one joining both sides and one letting the
 * cloud win.
 */
#include "foundation/save/player/OwnedItemsSaveEntity.h"

ENGINE_DESCRIBE(App::VehiclesSaveData) {
    ENGINE_FIELD(sharedVehicleIDs);
    ENGINE_FIELD(favouritesVehicleIDs);
}
ENGINE_DESCRIBE(App::CreditCardSaveDataItem) { ENGINE_FIELD(m_ID); }
ENGINE_DESCRIBE(App::CreditCardSaveDataItems) { ENGINE_FIELD(m_Items); }
ENGINE_DESCRIBE(App::PromoCodeSaveDataItem) { ENGINE_FIELD(m_ID); }
ENGINE_DESCRIBE(App::PromoCodeSaveDataItems) { ENGINE_FIELD(m_Items); }
ENGINE_DESCRIBE(App::OneTimeDonationItemsSaveData) { ENGINE_FIELD(m_IDs); }
ENGINE_DESCRIBE(App::ExoskeletonSaveData) { ENGINE_FIELD(m_IDs); }
ENGINE_DESCRIBE(App::OwnedItemsSaveData) {
// The text made from the field name is the name it is stored under, so renaming a field in the
// list also changes the stored name.
#define APP_OWNED(Type, Property, field) type.Field(#field, &OwnedItemsSaveData::field);
    APP_OWNED_ITEMS(APP_OWNED)
#undef APP_OWNED
}

namespace App {

#define APP_OWNED(Type, Property, field) field.Initialize();
void OwnedItemsSaveData::Initialize() { APP_OWNED_ITEMS(APP_OWNED) }
#undef APP_OWNED
#define APP_OWNED(Type, Property, field) || field.IsChanged()
// Each entry expands to a term that starts with ||, so the leading false is needed to make the
// expression valid. It stops at the first changed part.
bool OwnedItemsSaveData::IsChanged() const { return false APP_OWNED_ITEMS(APP_OWNED); }
#undef APP_OWNED
#define APP_OWNED(Type, Property, field) field.DiscardNotifyChanged();
void OwnedItemsSaveData::DiscardNotifyChanged_Internal() { APP_OWNED_ITEMS(APP_OWNED) }
#undef APP_OWNED
#define APP_OWNED(Type, Property, field) field.ResetData();
void OwnedItemsSaveData::OnResetData() { APP_OWNED_ITEMS(APP_OWNED) }
#undef APP_OWNED

void OwnedItemsSaveEntity::OnCreateMockData() {
    // Two cards without an id are enough, since only their number matters.
    for (int i = 0; i < 2; ++i) m_Data.CreditCardItems().Add(std::make_shared<CreditCardSaveDataItem>());
    m_Data.VehiclesSaveData().ReplaceShared({"Vehicle_1", "Vehicle_2"});
}

// Redeemed codes and favourites stay the device's own.

void OwnedItemsSaveEntity::OnCloudResolveType_Merge(OwnedItemsSaveEntity& cloudData) {
    App::OwnedItemsSaveData& cloud = cloudData.m_Data;
    m_Data.CreditCardItems().ReplaceByLonger(cloud.CreditCardItems().Items());
    // Goes through Add one id at a time, so ids already present are skipped and only new ones
    // notify. Local A, B with cloud B, C gives A, B, C.
    for (const std::string& id : cloud.VehiclesSaveData().SharedVehicleIDs()) m_Data.VehiclesSaveData().Add(id);
    m_Data.OneTimeDonationItemsSaveData().AddMissing(cloud.OneTimeDonationItemsSaveData().IDs());
    m_Data.ExoskeletonSaveData().AddMissing(cloud.ExoskeletonSaveData().IDs());
    // These items are objects, not plain ids, so the ID accessor is passed along to compare them
    // by.
    m_Data.LuckyGameSaveDataItems().AddMissing(cloud.LuckyGameSaveDataItems().Items(), &LuckyGameSaveDataItem::ID);
}

// Lists are replaced, not joined: what only this device has is lost, and an empty cloud list
// empties the local one.
void OwnedItemsSaveEntity::OnCloudResolveType_PreferCloud(OwnedItemsSaveEntity& cloudData) {
    App::OwnedItemsSaveData& cloud = cloudData.m_Data;
    m_Data.CreditCardItems().Replace(cloud.CreditCardItems().Items());
    m_Data.VehiclesSaveData().ReplaceShared(cloud.VehiclesSaveData().SharedVehicleIDs());
    m_Data.OneTimeDonationItemsSaveData().Replace(cloud.OneTimeDonationItemsSaveData().IDs());
    m_Data.ExoskeletonSaveData().Replace(cloud.ExoskeletonSaveData().IDs());
    m_Data.LuckyGameSaveDataItems().Replace(cloud.LuckyGameSaveDataItems().Items());
}

}
