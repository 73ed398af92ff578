#include "activities/farming/Field.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::Field) {}
ENGINE_DESCRIBE(App::FieldsManager) {}

namespace App {

FieldState Field::State() const { return engine::NotBuiltYet(); }
float Field::CurrentStateProgress() const { return engine::NotBuiltYet(); }
bool Field::HasActivePlantCluster() const { return engine::NotBuiltYet(); }
int Field::FieldSize() const { return engine::NotBuiltYet(); }
engine::Ref<FarmingAnimalEnclosure> Field::Enclosure() const { return engine::NotBuiltYet(); }
void Field::SeedsBought(const std::string&) { engine::NotBuiltYet(); }
void Field::SwitchFieldState(FieldState, bool, bool) { engine::NotBuiltYet(); }
void FarmingAnimalEnclosure::CreateNewAnimal(const engine::Ref<BreedAnimalSettingsItem>&) { engine::NotBuiltYet(); }
int FieldsManager::GetTotalSeedsCount(const std::string&, const engine::Ref<Field>&) const {
    return engine::NotBuiltYet();
}
bool FieldsManager::HasNewNotification() const { return engine::NotBuiltYet(); }
bool FieldsManager::PlayerIsInFarmlands() const { return engine::NotBuiltYet(); }

}
