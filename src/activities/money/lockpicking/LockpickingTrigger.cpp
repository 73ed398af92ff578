/*
 * Starts a lockpicking attempt when the player acts on a lock, and copies the cracked state of the
 * locks between scene and save. LocksReferencer collects the triggers in LoadLocks, which must run
 * before SaveLocks, since that walks the collected list. PlayerLockpicker sets isCracked and then
 * calls SaveLocks.
 */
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
    SaveEntities& saves = *m_GameplayDirector->Saves();
    if (!lockpickTriggers.IsEmpty()) saves.lockpickingMinigameSave->LoadLockpicks(lockpickTriggers, saves);
}

// With resetAll, the flags are cleared in the triggers as well as in the save, but triggers that
// were switched off are not switched on again here.
void LocksReferencer::SaveLocks(bool resetAll) {
    auto& save = *m_GameplayDirector->Saves()->lockpickingMinigameSave;
    for (const auto& trigger : lockpickTriggers) {
        if (resetAll) trigger->isCracked = false; // or the next lock that he opens would empty it again
        // Entries are found by lockId, so two triggers with the same ID would overwrite each
        // other's state.
        save.Lock(trigger->lockId).cracked = trigger->isCracked;
    }
    save.Save();
}

}
