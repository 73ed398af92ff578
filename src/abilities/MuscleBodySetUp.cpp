#include "abilities/MuscleBodySetUp.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::MuscleBodySetUp) {
    type.Field("meshRendererGO", &MuscleBodySetUp::meshRendererGO);
    type.Field("avatar", &MuscleBodySetUp::avatar);
}

void App::MuscleBodySetUp::ApplyFireEffect() { engine::NotBuiltYet(); }
void App::MuscleBodySetUp::ApplyAcidEffect() { engine::NotBuiltYet(); }
