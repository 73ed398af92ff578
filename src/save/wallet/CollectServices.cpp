/*
 * Describes CollectServices to the engine with no fields.
 */
#include "save/wallet/CollectServices.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::CollectServices) {}
