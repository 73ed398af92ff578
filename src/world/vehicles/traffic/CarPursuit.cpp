#include "world/vehicles/traffic/CarPursuit.h"
#include "engine/physics/Body.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/traffic/AIVehicleModesHandler.h"
#include "world/water/WaterManager.h"

namespace App {

CarPursuit::State CarPursuit::Approach(bool isClose, float distance, float speed, float targetSpeed) {
    constexpr float Behind = 7, Braking = 8; // metres; metres a second squared
    const bool isMoving = targetSpeed > STOPPED_CAR_VELOCITY_MAGNITUDE;
    // Pushed, a car that stands would roll away, and be chased on. Below an aircraft it would circle.
    const bool isBehind = !(isClose && isMoving) && distance < Behind + (isMoving ? 0 : speed * speed / (2 * Braking));
    return m_State = (m_Target == Target::Driver ? isBehind : isClose) ? State::PullsUp : State::Drives;
}

CarPursuit::State CarPursuit::Judge(const VehicleComponents& car, float distance, bool isTargetStanding,
                                    bool isTargetSeen) {
    constexpr float Standing = 2, SwimmersDistance = 52; // metres per second, metres
    const bool stands = car.Rigidbody()->Velocity().Length() < Standing;
    // It brakes early for whoever isn't driving, and may come to a stop some way off, at the shore behind others.
    const bool hasPulledUp = stands && m_State == State::PullsUp && m_Target != Target::Driver &&
                             car.AIVehicleModesHandler->mode == AIVehicleMode::Navmesh;
    const float reach = !hasPulledUp                  ? DISTANCE_TO_STOP
                        : m_Target == Target::Swimmer ? SwimmersDistance
                                                      : LettingOutDistance;
    const bool wouldDrown = WaterManager::IsInsideWater(car.Position());
    if (distance < reach && isTargetStanding && !wouldDrown)
        m_State = stands ? State::LetsOut : State::PullsUp;
    else
        m_State = isTargetSeen ? State::Drives : State::GivesUp;
    return m_State;
}

}
