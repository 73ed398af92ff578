/*
 * Counts a vehicle towards an achievement once, with a component on the vehicle itself as the
 * memory.
 */
#include "vehicles/drivers/TakenVehicle.h"
#include "app/messaging/MessageID.h"
#include "app/messaging/ServiceLocator.h"
#include "engine/core/Describe.h"
#include "vehicles/drivers/AbstractVehicleDriver.h"

ENGINE_DESCRIBE(App::TakenVehicle) {}

namespace App {

void TakenVehicle::Count(AbstractVehicleDriver& hero, const engine::Ref<engine::Sceneling>& vehicle,
                         const char* achievement) {
    // Finds the marker of an earlier ride or adds a new one, whose m_Taken is still empty.
    const auto memory = vehicle->FindOrAdd<TakenVehicle>();
    if (memory->m_Taken) return;
    // Set before the message goes out, so a Count for the same vehicle made while it is being
    // handled returns early.
    memory->m_Taken = vehicle;
    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, &hero, achievement, 1);
}

}
