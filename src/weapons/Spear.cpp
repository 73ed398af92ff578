/*
 * Describes Spear without fields and answers IsStingedEnemy through engine::NotBuiltYet.
 */
#include "weapons/Spear.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::Spear) {}

bool App::Spear::IsStingedEnemy() const { return engine::NotBuiltYet(); }
