/*
 * Describes the marker's fields to the engine and, after the base zone's own teardown, tags the
 * object as an interaction.
 */
#include "world/interaction/ActivityContexts.h"

#include "engine/core/Describe.h"
#include "foundation/app/Tags.h"

ENGINE_DESCRIBE(App::ActionInteractiveZoneBase) {
    ENGINE_FIELD(color);
    ENGINE_FIELD(radius);
}

void App::ActionInteractiveZoneBase::OnDeinitialized() {
    InteractiveShoppingZone::OnDeinitialized();
    Sceneling()->SetTag(Tags::Interaction);
}
