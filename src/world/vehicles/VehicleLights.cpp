/*
 * Turns a vehicle's lights on at night while it is occupied, or regardless of occupants when
 * `ignoreVehicleMode` is set. A timer spaces out the checks.
 */
#include "world/vehicles/VehicleLights.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/gameplay/DayNightProvider.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"

ENGINE_DESCRIBE(App::VehicleLights) {
    ENGINE_FIELD(lights);
    ENGINE_FIELD(ignoreVehicleMode);
}

namespace App {

bool VehicleLights::IsVehicleEmpty() const {
    return m_vehicleModes ? m_vehicleModes->Mode() == VehicleMode::Empty : !vehicle->driver;
}

void VehicleLights::OnInitialize() {
    m_dayNightProvirder = ServiceLocator::Get<DayNightProvider>();
    // `OnUpdate` uses the provider unchecked once the timer is done, so the timer is started only
    // when there is one.
    if (m_dayNightProvirder) m_checkTimer.Run(0);
    m_vehicleModes = vehicle->VehicleModesHandler;
    // Puts the lights and the flag in step, since later checks switch only on a difference.
    Switch(false);
}

void VehicleLights::OnUpdate(float) {
    if (!m_checkTimer.Done()) return;
    const bool isWanted = m_dayNightProvirder->IsNight() && (ignoreVehicleMode || !IsVehicleEmpty());
    if (isWanted != m_areLightsOn) Switch(isWanted);
    m_checkTimer.Run(TIME_CHECK_INTERVAL);
}

/// An explosion disables every part, and no later check would put the wreck's lights out.
void VehicleLights::OnObjectDisabled() {
    if (!IsEnabled()) Switch(false);
}

void VehicleLights::Switch(bool isOn) {
    m_areLightsOn = isOn;
    for (const auto& light : lights) light->SetActive(isOn);
}

}
