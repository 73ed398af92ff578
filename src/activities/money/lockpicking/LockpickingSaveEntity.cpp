/*
 * Restores which locks of the city are cracked, using each lock's decimal ID as its save key.
 */
#include "activities/money/lockpicking/LockpickingSaveEntity.h"

#include "activities/money/lockpicking/LockpickingTrigger.h"
#include "foundation/save/SaveEntities.h"

namespace App {
namespace {

const JoinedSave<LockpickingMinigameSaveEntity>::Maker s_Locks([](const SavePlace& place) {
    return std::make_unique<LockpickingMinigameSaveEntity>(place.parentKey, place.name, place.onSaved);
});

}

void LockpickingMinigameSaveEntity::LoadLockpicks(const engine::List<engine::Ref<LockpickingTrigger>>& triggers,
                                                  SaveEntities& saveEntities) {
    engine::List<std::string> keys;
    for (const auto& trigger : triggers) keys.Add(std::to_string(trigger->lockId));
    // Has to come before `Lock`, which dereferences the child it finds. The keys must be formed as
    // `Lock` forms them.
    LoadChildren(keys, saveEntities, SlotType::Lockpicking);
    for (const auto& trigger : triggers) {
        trigger->isCracked = Lock(trigger->lockId).cracked;
        // Locks that aren't cracked keep the active state they have.
        if (trigger->isCracked) trigger->SetActive(false);
    }
}

}
