#include "activities/money/lockpicking/LockpickingSaveEntity.h"

#include "foundation/save/SaveEntities.h"

namespace App {
namespace {

const JoinedSave<LockpickingMinigameSaveEntity>::Maker s_Locks([](const SavePlace& place) {
    return std::make_unique<LockpickingMinigameSaveEntity>(place.parentKey, place.name, place.onSaved);
});

}
}
