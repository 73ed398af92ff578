/*
 * Switches off a vehicle's controllers, sounds and player control when it goes under water, and
 * back on when it comes out. The base class handles the water itself and calls the hooks here, and
 * each override runs the base version first. While the vehicle is submerged, every fixed step also
 * slows it and repeats the switching off.
 */
#include "world/vehicles/VehicleUnderwater.h"
#include "engine/core/Describe.h"
#include "engine/physics/Wheel.h"
#include "world/vehicles/VehicleAnimatorController.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/audio/RealisticEngineSound.h"
#include "world/vehicles/bikes/BikeController.h"
#include "world/vehicles/bikes/MotorbikeParts.h"
#include "world/vehicles/cars/CarAudio.h"
#include "world/vehicles/cars/CarController.h"
#include "world/water/Water.h"

ENGINE_DESCRIBE(App::VehicleUnderwater) { ENGINE_FIELD(rigidbodyXZdrag); }

namespace App {

using engine::Ref;

void VehicleUnderwater::OnInitialize() {
    CustomWaterUpforce::OnInitialize();
    vehicle = FindComponent<VehicleComponents>();
    carController = FindComponent<CarController>();
    motorbikeController = FindComponent<BikeController>();
    motorbikeAnimator = FindComponent<MotorbikeAnimator>();
    vehicleAnimatorController = FindComponent<VehicleAnimatorController>();
    carAudio = FindComponent<CarAudio>();
    playerControl = FindComponent<IPlayerVehicleController>();
    motorSounds = FindInChildren<RealisticEngineSound>(true);
}

void VehicleUnderwater::SetEngineRunning(bool isRunning) {
    for (const auto& part : {vehicleAnimatorController, motorbikeController, motorbikeAnimator,
                             Ref<Component>(carController), Ref<Component>(carAudio)})
        if (part) part->SetEnabled(isRunning);
    if (motorSounds) motorSounds->Sceneling()->SetActive(isRunning);
    // Stopping leaves the driver null, which turns player control off. On restart it comes back
    // only if the current driver is the player, so an AI driver or an empty seat does not hand the
    // vehicle to him.
    const auto driver = isRunning && vehicle ? vehicle->GetCurrentDriver() : nullptr;
    if (playerControl) playerControl->SetControlEnabled(driver && driver->IsPlayer());
}

void VehicleUnderwater::OnUnderwaterOn() {
    CustomWaterUpforce::OnUnderwaterOn();
    SetEngineRunning(false);
    if (!carController) return;
    // Drive and brake torque are both cleared, so that neither stays set from before the
    // controller was switched off.
    for (const auto& wheel : carController->WheelColliders()) {
        wheel->SetMotorTorque(0);
        wheel->SetBrakeTorque(0);
    }
}

void VehicleUnderwater::OnUnderwaterOff() {
    CustomWaterUpforce::OnUnderwaterOff();
    SetEngineRunning(true);
    // A pooled vehicle leaves the water when it is activated again, without a driver.
    if (carAudio && vehicle && !vehicle->driver) carAudio->SetEnabled(false);
}

void VehicleUnderwater::OnFixedUpdate(float step) {
    CustomWaterUpforce::OnFixedUpdate(step);
    if (!IsUnderWater()) return;
    // Dividing slows without ever reversing the motion, however long the step: with a drag of 4
    // and a step of 0.02 seconds the velocity is divided by 1.08.
    Rigidbody()->SetVelocity(Rigidbody()->Velocity() / (1 + rigidbodyXZdrag * step));
    SetEngineRunning(false); // a change of mode may have switched something on again
}

bool VehicleUnderwater::IsUnderwater_Internal() const {
    // The vehicle counts as submerged once the middle of its bounds is at or below the surface: a
    // hull 2 metres high with its bottom at 9 does so when the water stands at 10. The water is
    // dereferenced only after the partial test has passed.
    return IsPartialyUnderWater() && Collider()->WorldBounds().Center().y <= ActiveWater()->WaterSurfaceYpos();
}

}
