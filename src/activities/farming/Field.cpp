#include "activities/farming/Field.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::Field) {}
ENGINE_DESCRIBE(App::FieldsManager) {}

namespace App {

FieldState Field::State() const { return engine::NotBuiltYet(); }
float Field::CurrentStateProgress() const { return engine::NotBuiltYet(); }
bool Field::HasActivePlantCluster() const { return engine::NotBuiltYet(); }
bool FieldsManager::HasNewNotification() const { return engine::NotBuiltYet(); }
bool FieldsManager::PlayerIsInFarmlands() const { return engine::NotBuiltYet(); }

}
