/*
 * Describes PortalTransition to the engine, with no fields listed.
 */
#include "abilities/effects/PortalTransition.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::PortalTransition) {}
