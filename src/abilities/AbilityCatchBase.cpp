/*
 * Describes both types of the catch power to the engine, with empty field lists.
 */
#include "abilities/AbilityCatchBase.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::AbilityCatchBase) {}
ENGINE_DESCRIBE(App::ThrowFightController) {}

engine::Ref<engine::Sceneling> App::ThrowFightController::ObjectInHands() const { return engine::NotBuiltYet(); }
