/*
 * Describes the zone's colour and radius, and sets its interaction tag after the base class has
 * deinitialized.
 */
#include "activities/money/ActivityContexts.h"

#include "app/Tags.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ActionInteractiveZoneBase) {
    ENGINE_FIELD(color);
    ENGINE_FIELD(radius);
}

void App::ActionInteractiveZoneBase::OnDeinitialized() {
    InteractiveShoppingZone::OnDeinitialized();
    Sceneling()->SetTag(Tags::Interaction);
}
