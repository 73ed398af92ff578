#include "activities/farming/AnimalSaveEntity.h"
#include "engine/core/NotBuiltYet.h"

namespace App {

void AnimalSaveEntity::Save() { engine::NotBuiltYet(); }
float AnimalSaveEntity::GetSecondsToNextLevel(const BreedAnimalSettingsItem&) const { return engine::NotBuiltYet(); }

}
