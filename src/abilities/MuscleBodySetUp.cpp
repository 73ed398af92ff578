/*
 * Describes MuscleBodySetUp to the engine with two fields, the visible object and the skeleton.
 */
#include "abilities/MuscleBodySetUp.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::MuscleBodySetUp) {
    ENGINE_FIELD(meshRendererGO);
    ENGINE_FIELD(avatar);
}

void App::MuscleBodySetUp::ApplyFireEffect() { engine::NotBuiltYet(); }
void App::MuscleBodySetUp::ApplyAcidEffect() { engine::NotBuiltYet(); }
