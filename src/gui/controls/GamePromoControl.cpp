/*
 * Describes the promo component with no fields and holds the bodies of its two methods.
 */
#include "gui/controls/GamePromoControl.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::GamePromoControl) {}

namespace App {

bool GamePromoControl::TryShow() { return engine::NotBuiltYet(); }
bool GamePromoControl::TryClose() { return engine::NotBuiltYet(); }

}
