/*
 * Stores the farm's progress: a record for each plot with its crop, state and time windows, and
 * beside it the animals and stock of a pen. Loading the farm reads the plot records, pulls back
 * windows that start in the future, fills the pens and then puts each plot of the scene into its
 * saved state. Times are kept as texts and compared with the clock whenever someone asks, so
 * windows also run while the game is closed. The animal and stock lists are filled from the store
 * by ReadPen, which has to run before worth, saving or merging can take them into account. A cloud
 * merge first gives both sides the same herd and then merges animal by animal.
 */
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "activities/farming/AnimalSaveEntity.h"
#include "activities/farming/FarmingAnimalEnclosure.h"
#include "activities/farming/Field.h"
#include "activities/farming/saves/FarmTime.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/core/DateTime.h"
#include "engine/core/List.h"
#include "engine/core/Log.h"
#include "engine/core/Ref.h"
#include "engine/core/Text.h"
#include "foundation/records/FieldState.h"
#include "foundation/save/JoinedSave.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/activities/ActivitySaveEntity.h"
#include "foundation/save/cloud/CloudInfoSaveEntity.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/FarmingSettings.h"

namespace App {

static const JoinedSave<FarmingMinigameSaveEntity>::Maker s_Farm([](const SavePlace& place) {
    return std::make_unique<FarmingMinigameSaveEntity>(place.parentKey, place.name, place.onSaved);
});

// An empty or unreadable end reads as the earliest time, so the window counts as over: 0 seconds
// left. With both texts empty the share is 1.
static float AskWindow(const std::string& start, const std::string& end, bool getPercentage) {
    const auto now = engine::DateTime::Now();
    return getPercentage ? FarmTime::Elapsed(FarmTime::Read(start), FarmTime::Read(end), now)
                         : std::max(FarmTime::Seconds(now, FarmTime::Read(end)), 0.0f);
}

/// Moves a window that has yet to begin to now, with those that follow it: the clock was set back since.
static void BeginByNow(std::initializer_list<std::string*> times) {
    // The current time goes through the text format as well, so both sides are in whole seconds.
    // If the first time is 12:00 and the clock says 10:00, the list moves back two hours and an
    // end at 15:00 becomes 13:00. An empty first text reads as the earliest time, which gives a
    // negative difference and changes nothing.
    const auto ahead = FarmTime::Read(**times.begin()) - FarmTime::Read(FarmTime::InMinutes(0));
    if (ahead.ticks <= 0) return;
    for (std::string* time : times) *time = FarmTime::Write(FarmTime::Read(*time) - ahead);
}

// The unit changes at 60 whole minutes: 3599 seconds give "59m : 59s" and 3661 give "01h : 01m",
// with the odd second dropped. Negative input shows as zero.
std::string FarmTime::Countdown(float seconds) {
    const int whole = int(std::max(seconds, 0.0f)), minutes = whole / 60;
    return minutes >= 60 ? engine::FormatFixed("{0:00}h : {1:00}m", minutes / 60, minutes % 60)
                         : engine::FormatFixed("{0:00}m : {1:00}s", minutes, whole % 60);
}

FarmingNotificationSaveEntity::FarmingNotificationSaveEntity(std::string_view parentKey, std::string_view key)
    : ActivitySaveEntity(parentKey, key) {
    // Message has no key of its own, because Initialize derives it from these four values.
    Keep("typeID", &FarmingNotificationSaveEntity::Type);
    Keep("animalID", &FarmingNotificationSaveEntity::AnimalID);
    Keep("plantID", &FarmingNotificationSaveEntity::FieldPlantSettingsID);
    Keep("animalLevelID", &FarmingNotificationSaveEntity::AnimalLevel);
}

void FarmingNotificationSaveEntity::Initialize(FarmingNotificationType type, std::string plantID, std::string animalID,
                                               int animalLevel) {
    Type = int(type);
    FieldPlantSettingsID = std::move(plantID);
    AnimalID = std::move(animalID);
    AnimalLevel = animalLevel;
    // Must come last, since the text is built from the fields set above.
    GenerateMessage();
}

void FarmingNotificationSaveEntity::Clear() {
    // Type 0 is what NotificationsCount skips. The entry itself stays in its list.
    Type = AnimalLevel = 0;
    AnimalID = FieldPlantSettingsID = Message = "";
}

void FarmingNotificationSaveEntity::GenerateMessage() {
    constexpr int EnclosureRunsOutFoodID = 20620, AnimalDiedOfHungerID = 20621, AnimalDiedOldAgeID = 20622,
                  FieldReadyID = 20630, FieldDeadSoonID = 20631, FieldDeadID = 20632;
    constexpr int TextIDs[] = {EnclosureRunsOutFoodID, AnimalDiedOfHungerID, AnimalDiedOldAgeID,
                               FieldReadyID,           FieldDeadSoonID,      FieldDeadID}; // by type, from 1
    // Keeps the table index in range: types 1 to 6 map to entries 0 to 5, so type 4 takes
    // FieldReadyID. A new type needs its entry at the matching place in the table.
    if (Type < 1 || Type > int(std::size(TextIDs))) {
        Message = engine::Format("Error - notification type {0} not defined.", Type ? std::to_string(Type) : "Unknown");
        return;
    }
    Message = Feedback::Text(TextIDs[Type - 1]);
    // Only the two deaths go on to name the animal; the other types are finished with the plain
    // text.
    if (Type != int(FarmingNotificationType::AnimalDiedHunger) &&
        Type != int(FarmingNotificationType::AnimaldiedOldAge))
        return;
    // A breed that the settings don't know is shown by its raw ID.
    const auto breed = SettingsManager::FarmingAnimalsSettings()->Find(AnimalID);
    Message =
        engine::Format("Lvl. {0} {1} {2}", AnimalLevel, breed ? Feedback::Text(breed->NameID()) : AnimalID, Message);
}

EnclosureInventoryItemSaveEntity::EnclosureInventoryItemSaveEntity(std::string_view parentKey, std::string_view key)
    : ActivitySaveEntity(parentKey, key) {
    Keep("GoodsID", &EnclosureInventoryItemSaveEntity::GoodsID);
    Keep("Quantity", &EnclosureInventoryItemSaveEntity::Quantity);
}

void EnclosureInventoryItemSaveEntity::Initialize(std::string goodsID, float quantity) {
    GoodsID = std::move(goodsID);
    Quantity = quantity;
}

FarmingFieldSaveEntity::FarmingFieldSaveEntity(std::string_view parentKey, std::string_view key,
                                               std::function<void()> savedAction)
    : ActivitySaveEntity(parentKey, key, std::move(savedAction)) {
    using Own = FarmingFieldSaveEntity;
    // The quoted names are the keys in the store, so changing one cuts existing saves off from
    // that value. SecondsToFoodDepletion is left out because GetFoodLevel works it out again.
    Keep("farmingPlantSettingsIDKey", &Own::FarmingPlantSettingsID);
    Keep("state", &Own::fieldState);
    Keep("progress", &Own::fieldProgress);
    Keep("enclosureFoodRefilledIn", &Own::EnclosureFoodRefilledIn);
    Keep("enclosureFoodRunsOutIn", &Own::EnclosureFoodRunsOutIn);
    Keep("growingStartedIn", &Own::GrowingStartedIn);
    Keep("growingEndsIn", &Own::GrowingEndsIn);
    Keep("deadStartedIn", &Own::DeadStartedIn);
    Keep("deadEndsIn", &Own::DeadEndsIn);
    Keep("resetStartedIn", &Own::ResetStartedIn);
    Keep("resetEndsIn", &Own::ResetEndsIn);
}

std::string FarmingFieldSaveEntity::GetName() const {
    constexpr int CropFieldTextID = 20300, EmptyTextID = 20312, EnclosureTextID = 20313, ResettingTextID = 20558;
    // Relies on the order of FieldState: whatever comes up to and including Cutted is named as an
    // empty plot.
    if (State() <= FieldState::Cutted) return Feedback::Text(EmptyTextID) + " " + SettingsID;
    if (State() == FieldState::Enclosure) return Feedback::Text(EnclosureTextID) + " " + SettingsID;
    const auto crop = SettingsManager::FarmingPlantsSettings()->Find(FarmingPlantSettingsID);
    // The missing crop is tested here too, which protects the use of crop->nameID below.
    if (!crop || State() == FieldState::Resetting) return Feedback::Text(ResettingTextID);
    return engine::Format(Feedback::Text(CropFieldTextID), Feedback::Text(crop->nameID), SettingsID);
}

// For a window of 60 minutes that began 45 minutes ago, the share is 0.75 and the plain answer is
// 900 seconds.
float FarmingFieldSaveEntity::GetRemainingTimeToGrow(bool getPercentage) const {
    return AskWindow(GrowingStartedIn, GrowingEndsIn, getPercentage);
}

float FarmingFieldSaveEntity::GetRemainingTimeToDead(bool getPercentage) const {
    return AskWindow(DeadStartedIn, DeadEndsIn, getPercentage);
}

float FarmingFieldSaveEntity::GetRemainingTimeToReset(bool getPercentage) const {
    return AskWindow(ResetStartedIn, ResetEndsIn, getPercentage);
}

int FarmingFieldSaveEntity::NotificationsCount() const {
    return int(std::ranges::count_if(notifications, [](const auto& each) { return each->Type != 0; }));
}

void FarmingFieldSaveEntity::AddNotification(FarmingNotificationType type, std::string plantID, std::string animalID,
                                             int animalLevel) {
    // The key number is the count before adding, so the first notification of field 3 gets "3_0".
    notifications.Add(std::make_shared<FarmingNotificationSaveEntity>(
        SettingsID, SettingsID + "_" + std::to_string(notifications.Count())));
    // Has to happen before the rotation, while the new entry is still the last one.
    notifications.Last()->Initialize(type, std::move(plantID), std::move(animalID), animalLevel);
    // Brings the new entry to the front and keeps the order of the others: b, a, c becomes c, b,
    // a.
    std::rotate(notifications.begin(), notifications.end() - 1, notifications.end());
}

void FarmingFieldSaveEntity::ClearNotifications() {
    for (const auto& each : notifications) each->Clear();
}

float FarmingFieldSaveEntity::GetFoodLevel() {
    // SecondsToFoodDepletion keeps its previous value on this path.
    if (State() != FieldState::Enclosure) return 0;
    if (!HasFoodLevel())
        engine::Log::Error(
            "EnclosureFood datetime strings contains empty string! Field state=Enclosure _ field id: {0}", SettingsID);
    SecondsToFoodDepletion = AskWindow(EnclosureFoodRefilledIn, EnclosureFoodRunsOutIn, false);
    // Turns the elapsed share into what is left: food for 100 minutes, refilled 25 minutes ago,
    // gives 0.75 and 4500 seconds to depletion.
    return 1 - AskWindow(EnclosureFoodRefilledIn, EnclosureFoodRunsOutIn, true);
}

// Shows the seconds stored by the latest GetFoodLevel call, so call that first for a current text.
std::string FarmingFieldSaveEntity::FoodLastsTime() const { return FarmTime::Countdown(SecondsToFoodDepletion); }

void FarmingFieldSaveEntity::OnFoodRefill(int lastsMinutes) {
    EnclosureFoodRefilledIn = FarmTime::InMinutes(0);
    EnclosureFoodRunsOutIn = FarmTime::InMinutes(lastsMinutes);
    // Saved at once, because the farm's own save passes over a pen without animals.
    Save();
}

void FarmingFieldSaveEntity::ReadPen() {
    // Opened before anything loads, because a merge also calls this on the cloud's record, whose
    // pen must come from the cloud's store.
    const PrefStoreExt::Scope scope(Store());
    products.Clear();
    for (const auto& goods : SettingsManager::FarmingAnimalsGoodsSettings()->Items()) {
        if (!goods.CanBeSold()) continue;
        const auto item = std::make_shared<EnclosureInventoryItemSaveEntity>(SettingsID, SettingsID + goods.ID());
        item->Load();
        // A kind of goods with no stored record starts at zero under its ID, so AddToInventory can
        // find it.
        if (item->GoodsID.empty()) item->Initialize(goods.ID(), 0);
        products.Add(item);
    }
    animals.Clear();
    for (int i = 0; i < FarmingAnimalEnclosure::ENCLOSURE_MAX_ANIMAL_COUNT; ++i) {
        const auto animal = std::make_shared<AnimalSaveEntity>(SettingsID, SettingsID + "_" + std::to_string(i));
        animal->Load();
        // Drops empty slots and unknown breeds. LoadAnimals and EnclosureWorth use the breed's
        // settings without a check and depend on this.
        if (SettingsManager::FarmingAnimalsSettings()->Find(animal->AnimalSettingsID)) animals.Add(animal);
    }
}

void FarmingFieldSaveEntity::LoadAnimals() {
    ReadPen();
    bool hasGap = false;
    int slot = 0;
    for (const auto& animal : animals) {
        // Compares each animal's slot with its place in the list. With slots 0, 2 and 3 in use,
        // the second animal has "_2" where "_1" is expected, which marks a gap.
        hasGap |= animal->SettingsID != SettingsID + "_" + std::to_string(slot++);
        for (const auto& product : animal->animalProducts) product->CumulatedIngame = 0;
        // Done before UpdateAnimal, so that it does not meet a feeding time in the future.
        BeginByNow({&animal->gotFedIn});
        animal->UpdateAnimal(*SettingsManager::FarmingAnimalsSettings()->Find(animal->AnimalSettingsID), *this);
    }
    if (!hasGap) return;
    RenumberAnimals(); // a new animal takes the slot after the last, which must be free
    Save();
}

void FarmingFieldSaveEntity::RenumberAnimals() {
    // All old records go before any animal gets a new key, so a delete cannot hit a slot that was
    // just handed to another animal. Both callers then save, which stores the herd under its new
    // keys.
    for (const auto& animal : animals) {
        AnimalSaveEntity stored(SettingsID, animal->SettingsID); // deleting an entity also resets its values
        stored.Load();
        stored.Delete();
    }
    int slot = 0;
    for (const auto& animal : animals)
        animal->RegenerateEntityKey(SettingsID, SettingsID + "_" + std::to_string(slot++));
}

void FarmingFieldSaveEntity::RemoveAnimal(const AnimalSaveEntity* animal) {
    const auto* found = animals.Find([&](const auto& each) { return each.get() == animal; });
    if (!found) return;
    // A copy of the shared pointer, since found points into the list that is about to change.
    const auto removed = *found;
    // RenumberAnimals clears only the records of animals still in the list, so this one has to be
    // deleted here.
    removed->Delete();
    animals.Remove(removed);
    RenumberAnimals();
    Save();
}

void FarmingFieldSaveEntity::RemoveAllAnimals() {
    for (const auto& animal : animals) animal->Delete();
    animals.Clear();
    Save();
}

// Goods without an entry, such as those that can't be sold, are ignored. Nothing is saved here;
// the farm's save picks the change up.
void FarmingFieldSaveEntity::AddToInventory(std::string_view goodsID, float quantity) {
    for (const auto& item : products)
        if (item->GoodsID == goodsID) item->Quantity += quantity;
}

int FarmingFieldSaveEntity::EnclosureWorth() const {
    float worth = 0;
    for (const auto& animal : animals)
        worth += float(SettingsManager::FarmingAnimalsSettings()
                           ->Find(animal->AnimalSettingsID)
                           ->GetSellPrice(animal->blueprintVariationId, animal->level, animal->randomValueOffset));
    for (const auto& item : products)
        worth += SettingsManager::FarmingAnimalsGoodsSettings()->Find(item->GoodsID)->GetTotalSellPrice(item->Quantity);
    // Rounds down once, after adding: 2.5 and 3.6 give 6, not 5.
    return int(worth);
}

void FarmingFieldSaveEntity::Dump() {
    ActivitySaveEntity::Dump();
    for (const auto& animal : animals) animal->Dump();
    for (const auto& item : products) item->Dump();
}

void FarmingFieldSaveEntity::SaveData() {
    ActivitySaveEntity::SaveData();
    // Animals and stock have records under their own keys, so each is saved separately.
    for (const auto& animal : animals) animal->Save();
    for (const auto& item : products) item->Save();
}

void FarmingFieldSaveEntity::DeleteData() {
    ActivitySaveEntity::DeleteData();
    for (const auto& animal : animals) animal->Delete();
    for (const auto& item : products) item->Delete();
}

void FarmingFieldSaveEntity::MergeCloudData_Internal(FarmingFieldSaveEntity& cloudData) {
    if (!MergeHelper::IsCloudPreferred(CloudInfoData)) return;
    const auto isSame = [](const auto& a, const auto& b) { return a.SettingsID == b.SettingsID; };
    ActivitySaveEntity::MergeCloudData_Internal(cloudData);
    // Stock is the test because a loaded pen may well have no animals, while it has an entry for
    // each kind of goods that can be sold.
    if (products.IsEmpty()) ReadPen(); // a waiting merge runs before the animals are loaded
    cloudData.ReadPen();
    // Must precede the merges below, which pair records by SettingsID.
    MatchAnimals(cloudData);
    MergeCloudData<AnimalSaveEntity>(animals, cloudData.animals, isSame);
    MergeCloudData<EnclosureInventoryItemSaveEntity>(products, cloudData.products, isSame);
    Save(); // the root's save leaves out everything but pens
}

void FarmingFieldSaveEntity::MatchAnimals(const FarmingFieldSaveEntity& cloudData) {
    // Empties animals so that it can be rebuilt in the cloud's order; whatever is left in
    // unmatched has no counterpart there.
    auto unmatched = std::exchange(animals, {});
    for (const auto& cloud : cloudData.animals) {
        const auto* same = unmatched.Find([&](const auto& own) {
            // The slot and breed alone could fit a different animal that took the slot later, so
            // the time of death must agree too.
            return own->SettingsID == cloud->SettingsID && own->AnimalSettingsID == cloud->AnimalSettingsID &&
                   own->DiesIn == cloud->DiesIn;
        });
        if (same) {
            // Adds first and removes second, because same points into unmatched and is no longer
            // valid after the removal.
            unmatched.Remove(animals.Add(*same));
            continue;
        }
        // Gives the blank animal zeroed products under the cloud's product IDs.
        AnimalSaveEntity::Products goods;
        for (const auto& product : cloud->animalProducts)
            goods.Add(std::make_shared<AnimalProductSaveEntity>(cloud->SettingsID, product->SettingsID))
                ->Initialize(product->GoodsID, 0, 0, 0);
        animals.Add(std::make_shared<AnimalSaveEntity>(SettingsID, cloud->SettingsID))
            ->Initialize(cloud->AnimalSettingsID, 0, {}, {}, 0, cloud->DiesIn, std::move(goods));
    }
    // Runs before the caller's Save(), so a new animal in the same slot is written after the old
    // record is gone.
    for (const auto& animal : unmatched) animal->Delete();
}

void FarmingMinigameSaveEntity::LoadFieldsSettings(const engine::List<engine::Ref<Field>>& fieldInstances,
                                                   SaveEntities& saveEntities) {
    engine::List<std::string> keys;
    for (int i = 0; i < MAX_FIELD_INSTANCES; ++i) keys.Add(std::to_string(i));
    // Lets the farm be loaded again without doubling its fields.
    m_Children.Clear();
    LoadChildren(keys, saveEntities, SlotType::Farming);
    for (const auto& field : fieldInstances) {
        const Child record = FindChild(std::to_string(field->UniqueID));
        if (!record) continue;
        field->SaveEntity = record;
        // Growing and dying shift together by how far the growing start lies ahead, which keeps
        // their distance. The reset window has its own start and so gets its own call.
        BeginByNow({&record->GrowingStartedIn, &record->GrowingEndsIn, &record->DeadStartedIn, &record->DeadEndsIn});
        BeginByNow({&record->ResetStartedIn, &record->ResetEndsIn});
        record->LoadAnimals();
        field->AssignSettings(record->FarmingPlantSettingsID);
        field->SwitchFieldState(record->State(), false, false);
    }
}

void FarmingMinigameSaveEntity::SaveData() {
    for (const Child& field : m_Children)
        if (field->State() == FieldState::Enclosure && !field->animals.IsEmpty()) field->Save();
}

void FarmingMinigameSaveEntity::DeleteData() {
    // The prefixes below end in a mark so that "1_" does not also take keys such as "10_3" or
    // others that merely begin with the digit.
    ActivityListSaveEntity::DeleteData();
    // Animals, their products and the stock are stored beside the farm, under the numbers of their fields.
    for (int i = 0; i < MAX_FIELD_INSTANCES; ++i)
        for (const char* end : {">", "_"}) Store().DeletePrefix(std::to_string(i) + end);
}

void FarmingMinigameSaveEntity::OnCloudResolveType_PreferCloud(FarmingMinigameSaveEntity& cloudData) {
    for (const Child& field : m_Children) {
        // A plot that the cloud never used is grass there, and becomes grass here.
        const auto cloud = [&] {
            // The scope lasts just for the construction, which ties the temporary record to the
            // cloud's store and leaves later work on the local one.
            const PrefStoreExt::Scope scope(cloudData.Store());
            return std::make_unique<FarmingFieldSaveEntity>(cloudData.EntityKey, field->SettingsID);
        }();
        cloud->Load();
        // Skipped only when neither side has a record. If just the local one exists, the blank
        // cloud record is still merged.
        if (cloud->IsStored() || field->IsStored()) field->MergeCloudData(cloud.get(), CloudInfoData);
        // The old messages tell of the plot as it was before the cloud's version.
        field->notifications.Clear();
    }
}

}
