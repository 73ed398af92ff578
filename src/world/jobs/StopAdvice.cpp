/*
 * Turns the time a vehicle has stood, and its distance from the stop, into a text id.
 */
#include "world/jobs/StopAdvice.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

int StopAdvice::Update(const VehicleComponents& vehicle, engine::Vector3 stop, int waitText, float deltaTime) {
    constexpr int CloserText = 5026;
    constexpr float Moment = 0.5f, ATrafficLight = 2, Near = 25; // seconds, seconds, metres
    // A single frame without OpenableVelocity restarts the count.
    m_StoodFor = vehicle.OpenableVelocity() ? m_StoodFor + deltaTime : 0;
    if (vehicle.HasStoppedAt(stop)) return m_StoodFor > Moment ? waitText : 0;
    return m_StoodFor > ATrafficLight && Distance(vehicle.Position(), stop) < Near ? CloserText : 0;
}

}
