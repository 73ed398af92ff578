/*
 * Runs the player's boosters and keeps their attributes in a manager separate from the hero's
 * other ones. AddBooster collects candidates, and TryAutoEquipActiveBooster picks one of each type
 * and registers it, which activates it in the save if needed. While any is active, expired ones
 * are sorted out at intervals, and the player's booster manager then reloads.
 */
#include "world/player/progression/BoosterAttributesManager.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/catalogues/BoosterSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/progression/BoosterSaveEntityManager.h"
#include "world/player/progression/BoostersManager.h"

namespace App {

void BoosterAttributesManager::OnInitialize() {
    // The inner manager is a plain member, so this class has to pass on both the initialization
    // and the updates.
    m_AttributesManager.Initialize(owner);
    m_CheckExpiredBoostersTimer.Run(1);
}

void BoosterAttributesManager::OnUpdate(float deltaTime) {
    if (IsActivateBoosters() && m_CheckExpiredBoostersTimer.Done()) {
        CheckExpiredBoosters();
        m_CheckExpiredBoostersTimer.Run(m_CheckInterval);
    }
    // Comes after the check, so that an expired booster leaves the sums in the same update.
    m_AttributesManager.Update(deltaTime);
}

void BoosterAttributesManager::CheckExpiredBoosters() {
    const int running = ActiveBoosters.Count();
    // Runs backwards because Unregister shortens the list. The copied pointer keeps the booster
    // alive while it is taken out of both lists.
    for (int i = running; i-- > 0;)
        if (const Item booster = ActiveBoosters[i]; BoosterSaveEntityManager::IsExpired(*booster->Data))
            Unregister(booster);
    // Reloading waits until the loop is over and happens once, however many have expired.
    if (ActiveBoosters.Count() != running) owner->BoosterManager()->ReloadBoosters(true);
}

void BoosterAttributesManager::Register(const Item& booster) {
    // A booster that was activated earlier, for example in a previous session, keeps its saved
    // state.
    if (!booster->Data->IsActivated()) BoosterSaveEntityManager(owner->Saves()).Activate(*booster->Data, true);
    ActiveBoosters.Add(booster);
    m_AttributesManager.Register(booster.get());
}

void BoosterAttributesManager::Unregister(const Item& booster) {
    // Goes first, while the booster surely exists: the inner manager holds pointers to its
    // entries, and the lists may hold the last references.
    m_AttributesManager.Unregister(booster.get());
    ActiveBoosters.Remove(booster);
    m_BuyedBoosters.Remove(booster);
}

float BoosterAttributesManager::GetValue(AttributeType type, bool isPercentual) {
    if ((type == AttributeType::ExperienceBonus || type == AttributeType::SkillPointBonus) && !IsActivateBoosters() &&
        HasAnyBooster())
        return BoosterManagerHelper::FindAttributeValue(*owner->GameplayDirector()->GameConfig(), *owner->Saves(),
                                                        type);
    return m_AttributesManager.GetValue(type, isPercentual);
}

// Each round passes a copy, since a reference to the list's last element would not survive its
// removal.
void BoosterAttributesManager::Clear() {
    while (!ActiveBoosters.IsEmpty()) Unregister(Item(ActiveBoosters.Last()));
    m_BuyedBoosters.Clear();
}

engine::List<BoosterAttributesManager::Item> BoosterAttributesManager::GetUniqueBoosters() const {
    const auto rank = [](const Item& booster) {
        // False sorts before true, so a running booster wins, and among equals the earlier
        // purchase. One that runs and was bought at 200 beats an idle one from 100.
        return std::pair(!booster->Data->IsActivated(), booster->Data->BuyedTimeStamp());
    };
    std::map<BoosterType, Item> chosen;
    for (const Item& booster : m_BuyedBoosters) {
        // A type that is met for the first time gets an empty pointer here, which the next line
        // replaces.
        Item& best = chosen[booster->Settings->BoosterType()];
        if (!best || rank(booster) < rank(best)) best = booster;
    }
    engine::List<Item> boosters;
    for (const auto& [type, booster] : chosen) boosters.Add(booster);
    return boosters;
}

void BoosterAttributesManager::TryAutoEquipActiveBooster() {
    // Register does not look for doubles, so the active list should be empty before this call.
    for (const Item& booster : GetUniqueBoosters()) Register(booster);
}

BoosterAttributesManager::Item BoosterAttributesManager::Find(std::string_view id) const {
    const Item* found = ActiveBoosters.Find([&](const Item& booster) { return booster->Data->BoosterID() == id; });
    return found ? *found : nullptr;
}

BoosterAttributesManager::Item
BoosterAttributesManager::GetActiveBooster(const engine::Ref<BoosterSettingItem>& setting) const {
    return Find(setting->BoosterID());
}

bool BoosterAttributesManager::HasAnyBooster() const {
    // Asks the save and not the lists here, so it also counts boosters that were never added to
    // this manager.
    return !owner->Saves()->BoostersSaveEntityManager.Entity().BoostersSaveData().Boosters().IsEmpty();
}

}
