#include "activities/money/lockpicking/LockpickingTrigger.h"

#include "activities/money/lockpicking/LockpickingSaveEntity.h"
#include "activities/money/lockpicking/PlayerLockpicker.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/save/SaveEntities.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE_ENUM(App::LockAppereance) { type.values = {{"Rusted", 2}}; }
ENGINE_DESCRIBE(App::LockpickingTrigger) {
    ENGINE_FIELD(lockAppereance);
    ENGINE_FIELD(lockDifficulty);
    ENGINE_FIELD(lockId);
    ENGINE_FIELD(moneyForLockpicking);
}
ENGINE_DESCRIBE(App::LocksReferencer) {}

namespace App {

void LockpickingTrigger::OnExecuteAction() {
    if (LockType() == App::LockType::LockShowMessage) return ShowLockMessage();
    GameplayDirector()->Player()->FindComponent<PlayerLockpicker>()->StartLockpicking(this);
}

void LocksReferencer::LoadLocks() {
    lockpickTriggers.Clear();
    m_GameplayDirector->GetGameplayObjects(lockpickTriggers);
    engine::List<std::string> ids;
    for (const auto& trigger : lockpickTriggers) ids.Add(std::to_string(trigger->lockId));
    if (ids.IsEmpty()) return;
    SaveEntities& saves = *m_GameplayDirector->Saves();
    saves.lockpickingMinigameSave->LoadChildren(ids, saves, SlotType::Lockpicking);
    for (const auto& trigger : lockpickTriggers) {
        trigger->isCracked = saves.lockpickingMinigameSave->Lock(trigger->lockId).cracked;
        if (trigger->isCracked) trigger->SetActive(false);
    }
}

void LocksReferencer::SaveLocks(bool resetAll) {
    auto& save = *m_GameplayDirector->Saves()->lockpickingMinigameSave;
    for (const auto& trigger : lockpickTriggers) save.Lock(trigger->lockId).cracked = !resetAll && trigger->isCracked;
    save.Save();
}

}
