/*
 * Describes RagdollInteractor to the engine with no fields; standUpBlocked is not in the
 * description.
 */
#include "agents/RagdollInteractor.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::RagdollInteractor) {}

void App::RagdollInteractor::SetStandUpTimer(float) { engine::NotBuiltYet(); }
