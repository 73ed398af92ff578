/*
 * Runs one prize wheel from drawing its prizes to handing out the win. Spawn loads or draws the
 * prizes, validates and saves them, and lets the spawner fetch their pictures; its callback then
 * fills the sectors. Spin picks a sector at random and leaves the turning to the controller, whose
 * result comes back through OnWin. If the prize just won cannot be won again, a flag makes the
 * next Spin rebuild the wheel first and start turning once the sectors are filled.
 */
#include "activities/casino/wheel/LuckyWheelGameManager.h"

#include "activities/loot/CollectServices.h"
#include "activities/shop/OwnedItemsManager.h"
#include "activities/shop/VendorProductSettingsProvider.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/GunType.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/ConsumableSettings.h"
#include "foundation/settings/catalogues/ExoskeletonSettings.h"
#include "foundation/settings/catalogues/PremiumShopItemSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/time/DateTimeService.h"

ENGINE_DESCRIBE(App::LuckyWheelGameManager) {}

namespace App {

// The list must not be empty. The upper bound of Range is exclusive here, so the result is a valid
// index.
template <class T>
static const T& AnyOf(const engine::List<T>& items) {
    return items[size_t(engine::Random::Range(0, items.Count()))];
}

void LuckyWheelGameManager::Initialize(const engine::Ref<LuckyGameShopSettingsItem>& settings,
                                       std::function<void(bool)> onSpawned, std::function<void()> onSpinCompleted) {
    m_Settings = settings;
    m_OnSpawned = std::move(onSpawned);
    m_OnSpinCompleted = std::move(onSpinCompleted);
    m_IsRegenerateItemsAndSpin = false;
    m_GameplayDirector = ServiceLocator::Get<GameplayDirector>();
    m_Controller = FindComponent<LuckyWheelController>();
    m_Controller->OnWinResult = [this](const engine::Ref<WheelSector>& sector) { OnWin(sector); };
    m_Spawner.Initialize([this](const LuckyGameSpawner::Holders& holders) { StartRunlet(FillSectors(holders)); });
    m_Sectors.Clear();
    Sceneling()->FindAllInChildren(m_Sectors);
    Despawn();
}

// The runlets stop first, because FillSectors would otherwise go on filling sectors and reading
// m_Settings after they are cleared.
void LuckyWheelGameManager::Deinitialize() {
    StopAllRunlets();
    m_Controller->CancelSpin();
    m_Controller->OnWinResult = {};
    Despawn();
    m_Settings = {};
}

// The sectors hold copies of the spawner's holders, so both have to be emptied to let go of the
// pictures.
void LuckyWheelGameManager::Despawn() {
    for (const auto& sector : m_Sectors) sector->Deinitialize();
    m_Spawner.Deinitialize();
}

const LuckyWheelSaveData* LuckyWheelGameManager::LuckyWheelSaveData() const {
    return m_GameplayDirector->Saves()->luckyGameSaveEntity->FindLuckyWheelData(m_Settings->ID());
}

// Spin does not ask this itself, and the ticket is only taken in OnWin.
bool LuckyWheelGameManager::CanSpin() const {
    const auto tickets =
        m_GameplayDirector->GetManager<OwnedItemsManager>()->LuckyGameSaveItemsManager.FindItem(m_Settings->ID());
    return tickets && tickets->Count() > 0;
}

bool LuckyWheelGameManager::HasPrizes() const {
    return m_Sectors.Find([](const auto& sector) { return bool(sector->InstantedItemHolder().SettingsItem); });
}

void LuckyWheelGameManager::Spawn() {
    if (!m_Settings) return;
    m_IsSpawned = false;
    LoadItems();
    StartRunlet(m_Spawner.SpawnItems(m_Prizes));
}

// A new period starts when there is no record, when its list is empty or when its time has run
// out. Then the prizes are drawn afresh; otherwise the saved ones are kept and checked against
// what the player owns by now.
void LuckyWheelGameManager::LoadItems() {
    const auto* record = LuckyWheelSaveData();
    const bool isNewPeriod =
        !record || record->m_Items.IsEmpty() ||
        TimeLeft({record->m_SpawnTime}, {m_Settings->RegenerateDurationSettings().Ticks()}, DateTimeService::Now())
                .ticks == 0;
    // Copies the saved prizes, because SaveData replaces the record and the pointer is not valid
    // after that.
    m_Prizes = isNewPeriod ? Prizes() : record->m_Items;
    if (isNewPeriod) GenerateItems();
    ValidateItems(!isNewPeriod);
    SaveData(isNewPeriod);
}

LuckyWheelGameManager::Prizes LuckyWheelGameManager::ItemsOf(LuckyItemType type, bool onlyWinnable) const {
    Prizes items;
    const auto* group =
        m_Settings->LuckyGameData().RarityItems().Find([&](const auto& each) { return each.m_LuckyItemType == type; });
    if (!group) return items;
    for (const LuckyGameDataItem& item : group->m_Items)
        if (!onlyWinnable || CanUseItem(item.m_ItemID)) items.Add({item.m_ItemID, group->m_WinProbability});
    return items;
}

void LuckyWheelGameManager::GenerateItems() {
    using enum LuckyItemType;
    // The order decides who gets a place, as drawing stops when the wheel is full. With 8 places
    // and counts of 1, 1, 2, 3 and 4, the first four groups take 7, so just one Common prize fits.
    for (const LuckyItemType type : {Always, Legendary, Epic, Rare, Common})
        if (const auto* group = m_Settings->LuckyGameData().RarityItems().Find(
                [&](const auto& each) { return each.m_LuckyItemType == type; }))
            GenerateRandomRarityItems(ItemsOf(type, true), group->m_CountOnWheel, false);
}

// Draws up to count prizes, and fewer if the wheel fills up or the candidates run out. Without
// repeats, 3 candidates and a count of 5 give 3 prizes; with repeats a single candidate can fill
// the wheel.
void LuckyWheelGameManager::GenerateRandomRarityItems(Prizes candidates, int count, bool allowsRepeats) {
    for (; count > 0 && !candidates.IsEmpty() && m_Prizes.Count() < m_Settings->LuckyGameData().ItemCountOnWheel();
         --count) {
        const auto index = size_t(engine::Random::Range(0, candidates.Count()));
        m_Prizes.Add(candidates[index]);
        if (!allowsRepeats) candidates.RemoveAt(index);
    }
}

// Rebuilds the list, replacing saved prizes that have become useless, and then fills the free
// places with Common ones. For newly drawn prizes the catalogue stays empty, so all of them are
// kept.
void LuckyWheelGameManager::ValidateItems(bool isFromSave) {
    Prizes all;
    for (int type = 0; isFromSave && type <= int(LuckyItemType::Legendary); ++type)
        for (const auto& item : ItemsOf(LuckyItemType(type), false)) all.Add(item);
    for (const auto& prize : std::exchange(m_Prizes, {})) {
        const auto* entry = all.Find([&](const auto& item) { return item.m_ID == prize.m_ID; });
        // A saved prize that the settings no longer list has no entry, and it stays on the wheel.
        if (!entry || CanUseItem(prize.m_ID)) {
            m_Prizes.Add(prize);
            continue;
        }
        Prizes substitutes;
        for (const auto& item : all)
            if (item.m_Chance >= entry->m_Chance && CanUseItem(item.m_ID)) substitutes.Add(item);
        if (!substitutes.IsEmpty()) m_Prizes.Add(AnyOf(substitutes));
    }
    GenerateRandomRarityItems(ItemsOf(LuckyItemType::Common, true), m_Settings->LuckyGameData().ItemCountOnWheel(),
                              true);
}

// An id without a product is not usable. Apart from guns, a product is usable only while the
// player does not own it.
bool LuckyWheelGameManager::CanUseItem(const std::string& itemID) const {
    const auto product = VendorProductSettingsProvider::Instace().GetVendorProduct(itemID);
    if (const auto weapon = product.As<WeaponSettingsItem>(); weapon && !IsMelee(weapon->m_GunType))
        return true; // its ammunition is always welcome
    return product && !m_GameplayDirector->GetManager<OwnedItemsManager>()->Owns(product);
}

void LuckyWheelGameManager::SaveData(bool isNewPeriod) {
    // The App:: prefix is needed because the member function of the same name hides the type.
    App::LuckyWheelSaveData record{m_Settings->ID(), DateTimeService::Now().ticks, {}, 1};
    // Within a period the stored record is the base, so its draw time and bought spins survive. A
    // new period begins with the present time and a count of 1.
    if (!isNewPeriod) record = *LuckyWheelSaveData();
    record.m_Items = m_Prizes;
    LuckyGameSaveEntity& wheels = *m_GameplayDirector->Saves()->luckyGameSaveEntity;
    wheels.Add(std::move(record));
    wheels.Save();
}

// Deals the holders to the sectors in random order. It works on its own copy, as it pauses between
// sectors and the spawner's list may be cleared meanwhile. Surplus holders are left out, and
// sectors without one stay empty and cannot win.
engine::Runlet LuckyWheelGameManager::FillSectors(LuckyGameSpawner::Holders holders) {
    for (int i = 0; i < m_Sectors.Count() && !holders.IsEmpty(); ++i) {
        const auto index = size_t(engine::Random::Range(0, holders.Count()));
        m_Sectors[size_t(i)]->Initialize(holders[index], m_Settings->IsDisplayText());
        holders.RemoveAt(index);
        co_await engine::RealSeconds(0.05f);
    }
    m_IsSpawned = true;
    m_OnSpawned(m_IsRegenerateItemsAndSpin);
    // The listener above still sees the flag; it is cleared before Spin, which would otherwise
    // rebuild the wheel again instead of turning it.
    if (std::exchange(m_IsRegenerateItemsAndSpin, false)) Spin();
}

void LuckyWheelGameManager::Spin() {
    if (!m_IsRegenerateItemsAndSpin)
        return HasPrizes() ? m_Controller->StartSpin(GetRandowWinSector()) : m_OnSpinCompleted();
    // A rebuild is already under way, and FillSectors will start the spin when it is done.
    if (!m_IsSpawned) return;
    m_Controller->DeactiveWinItemPreview();
    Despawn();
    Spawn(); // replaces what cannot be won any more
}

engine::Ref<WheelSector> LuckyWheelGameManager::GetRandowWinSector() const {
    std::map<float, engine::List<engine::Ref<WheelSector>>> byThreshold;
    for (const auto& sector : m_Sectors)
        if (const auto& prize = sector->InstantedItemHolder(); prize.SettingsItem)
            byThreshold[prize.WinPropability].Add(sector);
    // Picks the lowest threshold that is not below the roll. With 0.05, 0.3 and 0.8, a roll of
    // 0.04 gives the first group and 0.2 the second, so a group's chance is the gap to the
    // threshold beneath it. The map must not be empty, which Spin ensures through HasPrizes.
    const auto chosen = byThreshold.lower_bound(engine::Random::Value());
    const int count = int(byThreshold.size());
    // For a roll above all thresholds, such as 0.9, one of the groups except the rarest is taken
    // with equal chance. A single group is taken as it is.
    const auto fallback = std::next(byThreshold.begin(), count >= 2 ? engine::Random::Range(1, count) : 0);
    return AnyOf((chosen != byThreshold.end() ? chosen : fallback)->second);
}

void LuckyWheelGameManager::OnWin(const engine::Ref<WheelSector>& sector) {
    const auto prize = sector->InstantedItemHolder().SettingsItem;
    const auto services = m_GameplayDirector->GetManager<CollectServices>();
    // Only a prize that can be collected costs a ticket.
    if (const auto collectable = prize.As<ICollectableItem>()) {
        services->Collect(collectable, true, true);
        m_GameplayDirector->GetManager<OwnedItemsManager>()->LuckyGameSaveItemsManager.RemoveID(m_Settings->ID());
        auto* experience = SettingsManager::ConsumableSettings()->Items().Find(
            [](const auto& item) { return item.m_ConsumableItemType == ConsumableItemType::Experience; });
        // Winning a wheel as the prize also brings the experience item, if the settings have one.
        if (experience && prize.Is<LuckyGameShopSettingsItem>()) services->Collect(engine::Ref(experience), true, true);
    }
    m_OnSpinCompleted();
    // Asked after collecting, so a prize that the player now owns counts as used up.
    m_IsRegenerateItemsAndSpin = !CanUseItem(prize->ID());
}

}
