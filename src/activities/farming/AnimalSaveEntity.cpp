/*
 * Keeps the stored state of farm animals and their products, and turns the real time that has
 * passed into hunger, levels and goods. UpdateAnimal drives it: hunger and level come first and
 * yield the fed time, from which Produce credits the field's inventory at each product's rate.
 * Products live in numbered slots under their animal's key, so loading, saving, deleting and
 * merging an animal take its products along. After a refill the field's own food time must be set
 * before OnFoodRefill is called for the animals.
 */
#include "activities/farming/AnimalSaveEntity.h"
#include "activities/farming/saves/FarmTime.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "engine/core/DateTime.h"
#include "engine/core/Log.h"
#include "foundation/records/FarmingTypes.h"
#include "foundation/save/activities/ActivitySaveEntity.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "world/ai/machines/animals/AnimalEmotion.h"

namespace App {

using engine::DateTime;

AnimalProductSaveEntity::AnimalProductSaveEntity(std::string_view parentKey, std::string_view key,
                                                 std::function<void()> savedAction)
    : ActivitySaveEntity(parentKey, key, std::move(savedAction)) {
    // CumulatedIngame and CumulatedInactivity are not kept, so both are -1 in a freshly loaded
    // object; Produce recognises its first run by the latter.
    Keep("GoodsID", &AnimalProductSaveEntity::GoodsID);
    Keep("CumulatedLifetimeTotal", &AnimalProductSaveEntity::CumulatedLifetimeTotal);
    Keep("SavedRate", &AnimalProductSaveEntity::SavedRate);
}

void AnimalProductSaveEntity::RegenerateEntityKey(std::string_view parentKey, std::string key) {
    GenerateEntityKey(parentKey, key);
    SettingsID = std::move(key);
}

void AnimalProductSaveEntity::Initialize(std::string goodsID, float cumulatedIngame, float cumulatedLifetimeTotal,
                                         int savedRate) {
    GoodsID = std::move(goodsID);
    CumulatedIngame = cumulatedIngame;
    CumulatedLifetimeTotal = cumulatedLifetimeTotal;
    SavedRate = savedRate;
}

void AnimalProductSaveEntity::Dump() {
    engine::Log::Info("Entity Key: {0} SettingsID {1}, GoodsID: {2}, CumulatedTotal: {3}, SavedRate: {4}, "
                      "CumulatedLifetimeTotal: {5}",
                      EntityKey, SettingsID, GoodsID, CumulatedIngame, SavedRate, CumulatedLifetimeTotal);
}

void AnimalProductSaveEntity::MergeCloudData_Internal(AnimalProductSaveEntity& cloudData) {
    ActivitySaveEntity::MergeCloudData_Internal(cloudData);
    // The counter is never stored, so a copy that was only loaded has none to give.
    if (cloudData.CumulatedIngame >= 0)
        CumulatedIngame = MergeHelper::MergeValue(CumulatedIngame, cloudData.CumulatedIngame, CloudInfoData);
}

AnimalSaveEntity::AnimalSaveEntity(std::string_view parentKey, std::string_view key, std::function<void()> savedAction)
    : ActivitySaveEntity(parentKey, key, std::move(savedAction)) {
    Keep("animalSettingsID", &AnimalSaveEntity::AnimalSettingsID);
    Keep("level", &AnimalSaveEntity::level, 1);
    Keep("blueprintVariationId", &AnimalSaveEntity::blueprintVariationId);
    Keep("hungerStarted", &AnimalSaveEntity::gotFedIn);
    Keep("hungryIn", &AnimalSaveEntity::hungryIn);
    Keep("lastHungerRefresh", &AnimalSaveEntity::LastHungerRefresh);
    Keep("diesIn", &AnimalSaveEntity::DiesIn);
    Keep("randomValueOffset", &AnimalSaveEntity::randomValueOffset);
}

void AnimalSaveEntity::RegenerateEntityKey(std::string_view parentKey, std::string key) {
    GenerateEntityKey(parentKey, key);
    SettingsID = std::move(key);
}

void AnimalSaveEntity::Initialize(std::string animalID, int blueprintId, std::string fedSince, std::string hungryAt,
                                  float offset, std::string diesIn, Products products) {
    AnimalSettingsID = std::move(animalID);
    blueprintVariationId = blueprintId;
    gotFedIn = std::move(fedSince);
    hungryIn = std::move(hungryAt);
    randomValueOffset = offset;
    DiesIn = std::move(diesIn);
    animalProducts = std::move(products);
    LastHungerRefresh = FarmTime::InMinutes(0);
}

void AnimalSaveEntity::UpdateAnimal(const BreedAnimalSettingsItem& breed, FarmingFieldSaveEntity& field) {
    // In whole seconds, as it is stored: the fraction would be credited again at the next update.
    const DateTime now = FarmTime::Read(FarmTime::InMinutes(0));
    // Has to run before Produce: it decides isHungry and the level, on which the goods and their
    // rates depend.
    const float fed = UpdateHungerAndLevel(breed, field, now);
    const float sinceRefresh = FarmTime::Seconds(FarmTime::Read(LastHungerRefresh), now);
    // The smaller span counts, and a clock set back gives zero instead of negative goods. With
    // 7200 s fed and 1800 s since the last refresh, 0.5 hours are credited.
    Produce(breed, field, std::max(std::min(fed, sinceRefresh), 0.0f) / 3600);
    LastHungerRefresh = FarmTime::Write(now);
}

float AnimalSaveEntity::UpdateHungerAndLevel(const BreedAnimalSettingsItem& breed, FarmingFieldSaveEntity& field,
                                             DateTime now) {
    constexpr float PlentyOfFood = 0.2f;
    // Above the maximum neither hunger nor level is worked out; infinity leaves the time since the
    // last refresh to decide the production.
    if (level > breed.MaxLevel()) return std::numeric_limits<float>::infinity();
    const DateTime hungry = FarmTime::Read(hungryIn);
    isHungry = now > hungry;
    // Keeps its old value once the animal is fed, so it means something only while isHungry is
    // set.
    if (isHungry) hungerTime = FarmTime::Seconds(hungry, now);
    currentEmotion = isHungry                              ? AnimalEmotion::Sad
                     : field.GetFoodLevel() < PlentyOfFood ? AnimalEmotion::Happy
                                                           : AnimalEmotion::VeryHappy;
    hungerPercentage = FarmTime::Elapsed(FarmTime::Read(field.EnclosureFoodRunsOutIn), hungry, now);

    // Fed time ends when hunger begins. The full span is remembered here because the loop takes
    // the levels' shares out of fedSeconds, while production needs all of it.
    const float firstFed = fedSeconds = FarmTime::Seconds(FarmTime::Read(gotFedIn), std::min(hungry, now));
    while (true) {
        // At least one second, since a need of zero would make the division below 0/0 for an
        // animal without any fed time.
        const auto needed = float(std::max(breed.GetNeededSecondsToNextLevel(level), 1));
        nextLevelPercentage = std::clamp(fedSeconds / needed, 0.0f, 1.0f);
        if (fedSeconds <= needed) break;
        // Moves the start of the fed time on by the level's share, so the rest carries over and
        // one update can give several levels: 350 s fed with needs of 100 and 200 gives two levels
        // and leaves 50 s.
        gotFedIn = FarmTime::Write(FarmTime::Read(gotFedIn).AddSeconds(needed));
        fedSeconds -= needed;
        if (ReachedMaxLevel(breed)) break;
        AddLevel();
    }
    return firstFed;
}

void AnimalSaveEntity::Produce(const BreedAnimalSettingsItem& breed, FarmingFieldSaveEntity& field, float hours) {
    const auto credit = [&](AnimalProductSaveEntity& product) {
        const float quantity = hours * float(product.SavedRate);
        product.CumulatedLifetimeTotal += quantity;
        field.AddToInventory(product.GoodsID, quantity);
        return quantity;
    };
    bool wasClosed = false;
    for (const auto& product : animalProducts) {
        // -1 marks products that have had no update since they were loaded or made. They are paid
        // for the whole span at the stored SavedRate, even if the animal is hungry by now, because
        // the check for hunger comes later.
        if (product->CumulatedInactivity != -1) continue;
        product->CumulatedInactivity = credit(*product);
        wasClosed = true;
    }
    // The span has just been credited, so the loop below only brings SavedRate up to date and adds
    // nothing.
    if (wasClosed) hours = 0;
    if (isHungry) return;
    for (const auto& product : animalProducts) {
        const AnimalGoodsPresetData* preset = nullptr;
        for (const AnimalGoodsPresetData& each : breed.Goods().Goods())
            if (each.GoodsID() == product->GoodsID) preset = &each;
        if (!preset) continue;
        product->SavedRate = preset->GetIncrementedValue(level, randomValueOffset);
        product->CumulatedIngame += credit(*product);
    }
}

void AnimalSaveEntity::OnFoodRefill(const FarmingFieldSaveEntity& field, const BreedAnimalSettingsItem& breed) {
    // Reads the field's new EnclosureFoodRunsOutIn. With food lasting until 12:00 and a
    // BaseFedTime of 30, hunger starts at 12:30.
    hungryIn = FarmTime::Write(FarmTime::Read(field.EnclosureFoodRunsOutIn).AddMinutes(breed.BaseFedTime()));
}

bool AnimalSaveEntity::DiesOfOldAge() const { return !DiesIn.empty() && DateTime::Now() > FarmTime::Read(DiesIn); }

bool AnimalSaveEntity::ReachedMaxLevel(const BreedAnimalSettingsItem& breed) const { return level >= breed.MaxLevel(); }

float AnimalSaveEntity::GetSecondsToNextLevel(const BreedAnimalSettingsItem& breed) const {
    return float(breed.GetNeededSecondsToNextLevel(level)) - fedSeconds;
}

void AnimalSaveEntity::Dump() {
    engine::Log::Info("Entity Key: {0} SettingsID {1}, Level: {2}, AnimalSettingsID: {3}, BlueprintVariationID: {4}, "
                      "HungryIn {5}, GotFedIn: {6}, RandomValueOffset: {7}, LastHungerRefresh: {8}",
                      EntityKey, SettingsID, level, AnimalSettingsID, blueprintVariationId, hungryIn, gotFedIn,
                      randomValueOffset, LastHungerRefresh);
}

void AnimalSaveEntity::LoadData() {
    constexpr int ProductSlots = 4;
    ActivitySaveEntity::LoadData();
    level = std::max(level, 1);
    animalProducts.Clear();
    // A slot without goods is skipped, so the list has no gaps. Products in slots from 4 on would
    // not be read back.
    for (int i = 0; i < ProductSlots; ++i) {
        const auto product =
            std::make_shared<AnimalProductSaveEntity>(SettingsID, SettingsID + "_" + std::to_string(i));
        product->Load();
        if (!product->GoodsID.empty()) animalProducts.Add(product);
    }
}

void AnimalSaveEntity::SaveData() {
    ActivitySaveEntity::SaveData();
    int slot = 0;
    for (const auto& product : animalProducts) {
        // Numbers the slots afresh from 0 under the animal's present SettingsID, where LoadData
        // looks for them: the products of F_2 go to F_2_0, F_2_1 and so on.
        product->RegenerateEntityKey(SettingsID, SettingsID + "_" + std::to_string(slot++));
        product->Save();
    }
}

void AnimalSaveEntity::DeleteData() {
    ActivitySaveEntity::DeleteData();
    for (const auto& product : animalProducts) product->Delete(); // or the slot's next animal would inherit them
}

void AnimalSaveEntity::MergeCloudData_Internal(AnimalSaveEntity& cloudData) {
    // The merge may replace DiesIn, so the local time of death is put back afterwards.
    const std::string localDeath = DiesIn;
    ActivitySaveEntity::MergeCloudData_Internal(cloudData);
    DiesIn = localDeath;
    // Products are paired by slot key, not by GoodsID.
    MergeCloudData<AnimalProductSaveEntity>(animalProducts, cloudData.animalProducts,
                                            [](const auto& a, const auto& b) { return a.SettingsID == b.SettingsID; });
}

FarmingAnimalGoodsSaveEntity::FarmingAnimalGoodsSaveEntity(std::string_view parentKey, std::string_view key,
                                                           const std::string& goodsID)
    : ActivitySaveEntity(parentKey, key) {
    Keep("farmingGoodSettingsIDKey", &FarmingAnimalGoodsSaveEntity::FarmingGoodSettingsID, goodsID);
    Keep("countIDKey", &FarmingAnimalGoodsSaveEntity::Count);
}

void FarmingAnimalGoodsSaveEntity::Dump() {
    engine::Log::Info("EntityKey: {0} SettingsID {1}  farmingGoodSettingsID: {2}  Count: {3}", EntityKey, SettingsID,
                      FarmingGoodSettingsID, Count);
}

void FarmingAnimalGoodsSaveEntity::AddCount(int amount) {
    Count += amount;
    // Written at once, so a caller needs no save of its own.
    Save();
}

}
