/*
 * Describes PromoCodeManager to the engine without fields and defines TryReceivePromo, whose body
 * calls engine::NotBuiltYet.
 */
#include "services/PromoCodeManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::PromoCodeManager) {}

void App::PromoCodeManager::TryReceivePromo(const std::string&, const Answer&, const Answer&) { engine::NotBuiltYet(); }
