#pragma once

namespace App {

class VehicleComponents;

/// How far a police car is in its pursuit of the player, and every distance and speed that decides it.
/// `CrimePolicePursuitManager`, `CarNavmeshController` and `PoliceCarAI` carry it out.
class CarPursuit {
public:
    enum class State : int32_t {
        Drives,  ///< after him
        PullsUp, ///< brakes near him
        LetsOut, ///< stands, and its officer gets out
        GivesUp  ///< goes back to the streets
    };
    enum class Target : int32_t {
        OnFoot,
        Swimmer,
        OverWater, ///< in a boat or in the air
        Driver
    };

    static constexpr float STOPPED_CAR_VELOCITY_MAGNITUDE = 3;   ///< metres per second
    static constexpr float TARGET_VEHICLE_MAGNITUDE_TO_STOP = 2; ///< metres in a second; slower, a driver stands
    static constexpr float LettingOutDistance = 25;              ///< metres from somebody ashore

    static bool IsStanding(float movedInSecond, bool isDriver) {
        return movedInSecond < (isDriver ? TARGET_VEHICLE_MAGNITUDE_TO_STOP : TARGET_WALK_MAGNITUDE_TO_STOP);
    }
    static bool CanSee(float distance) { return distance < DISTANCE_TO_NAVMESH_CARVE; }
    /// Whether its officer goes on after him on foot although he may still be driving.
    static bool HasCaughtUp(int stars, bool isTracked) { return stars >= 3 && isTracked; }

    bool IsLettingOut() const { return m_State == State::LetsOut; }
    void SetTarget(Target target) { m_Target = target; }
    float CloseDistance() const {
        // It comes as fast for a swimmer, and has to stop before the sea.
        return m_Target == Target::Driver || m_Target == Target::Swimmer ? DISTANCE_FOLLOWED_CAR_IS_CLOSE
                                                                         : DISTANCE_FOLLOWED_PLAYER_IS_CLOSE;
    }
    /// In each physics step on the way to him; `distance` is to the ground below him.
    State Approach(bool isClose, float distance, float speed, float targetSpeed);
    /// Once a second.
    State Judge(const VehicleComponents& car, float distance, bool isTargetStanding, bool isTargetSeen);

private:
    static constexpr float DISTANCE_TO_NAVMESH_CARVE = 80, DISTANCE_TO_STOP = 10;                       ///< metres
    static constexpr float DISTANCE_FOLLOWED_CAR_IS_CLOSE = 30, DISTANCE_FOLLOWED_PLAYER_IS_CLOSE = 22; ///< metres
    static constexpr float TARGET_WALK_MAGNITUDE_TO_STOP = 4; ///< metres in a second

    State m_State = State::Drives;
    Target m_Target = Target::OnFoot;
};

}
