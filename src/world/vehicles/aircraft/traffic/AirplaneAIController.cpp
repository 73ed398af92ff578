/*
 * Moves an airplane along its route with a spline follower and sets its pitch and speed from
 * values stored at the control points. Initialize finds the follower and has to come before Run,
 * which enables it; OnFrame then steers until the end of the path is reported. The follower's
 * speed is rewritten on each running frame, so the authored one is kept in maxSpeed.
 */
#include "world/vehicles/aircraft/traffic/AirplaneAIController.h"
#include "engine/core/Describe.h"
#include "engine/splines/SplineFollower.h"
#include "world/vehicles/aircraft/traffic/AirTraffic.h"

namespace App {

using engine::Ref, engine::Vector3;

class AirplaneRotationMetadata final : public engine::SplineMetadata {
    ENGINE_TYPE(AirplaneRotationMetadata)
public:
    Vector3 MetaDataValue() const { return m_Rotation; }
    Vector3 Interpolate(const Ref<AirplaneRotationMetadata>& next, float fraction) const {
        // Plain interpolation, not the shorter way round: pitches of 350 and 10 give 180 halfway,
        // while -10 and 10 give 0. Without a next point the own value holds.
        return next ? engine::Lerp(m_Rotation, next->m_Rotation, fraction) : m_Rotation;
    }

private:
    Vector3 m_Rotation; ///< degrees; only the pitch is used
};

class AirplaneSpeedMetadata final : public engine::SplineMetadata {
    ENGINE_TYPE(AirplaneSpeedMetadata)
public:
    float MetaDataValue() const { return m_Speed; }
    float Interpolate(const Ref<AirplaneSpeedMetadata>& next, float fraction) const {
        return next ? engine::Lerp(m_Speed, next->m_Speed, fraction) : m_Speed;
    }

private:
    float m_Speed = 0; ///< share of the top speed; 0 means all of it
};

void AirplaneAIController::Initialize(Callback onDespawn) {
    follower = FindComponent<engine::SplineFollower>();
    follower->SetEnabled(false);
    maxSpeed = follower->Speed();
    despawn = std::move(onDespawn);
}

void AirplaneAIController::Run(const Ref<AirTraffic>& route, Callback onPathFinished) {
    path = route;
    pathFinished = std::move(onPathFinished);
    isRunning = true;
    follower->SetEnabled(true);
    follower->SetSpline(route->Spline);
    follower->SetClamping(route->IsLoop() ? engine::SplineClamping::Loop : engine::SplineClamping::Clamp);
    Sceneling()->SetRotation(route->Spline->Points()[0]->Sceneling()->Rotation());
}

// isRunning stays as it is, but ForwardSpeed and with it Throttle read 0 while the follower is
// disabled.
void AirplaneAIController::Pause(bool isPaused) { follower->SetEnabled(!isPaused); }

void AirplaneAIController::Clean() {
    path = {};
    pathFinished = {};
    isRunning = false;
}

void AirplaneAIController::Despawn() {
    // Drops the route first, so that pathFinished is not called for an airplane that is being
    // removed.
    Clean();
    despawn(this);
}

// Without a route this is true; on a loop it stays false however far the airplane flies.
bool AirplaneAIController::IsFinished() const { return !path || (!path->IsLoop() && follower->Fraction() >= 1); }

float AirplaneAIController::ForwardSpeed() const { return follower && follower->IsEnabled() ? follower->Speed() : 0; }

void AirplaneAIController::OnFrame(float) {
    if (!isRunning) return;
    if (IsFinished()) {
        pathFinished(this);
        // Comes after the call, since it empties pathFinished.
        Clean();
    }
    const auto& spline = follower->Spline();
    const float fraction = follower->Fraction();
    const Vector3 along = spline->LocalOrientationAt(follower->Distance()).EulerAngles();
    Sceneling()->SetEulerAngles({spline->InterpolateMetadata<AirplaneRotationMetadata>(fraction).x, along.y, along.z});
    const float share = spline->InterpolateMetadata<AirplaneSpeedMetadata>(fraction);
    // With a top speed of 80, a share of 0.5 gives 40 and a share of 0 gives 80.
    follower->SetSpeed(share > 0 ? share * maxSpeed : maxSpeed);
}

}

ENGINE_DESCRIBE(App::AirplaneAIController) {}
ENGINE_DESCRIBE(App::AirplaneRotationMetadata) { ENGINE_FIELD(m_Rotation); }
ENGINE_DESCRIBE(App::AirplaneSpeedMetadata) { ENGINE_FIELD(m_Speed); }
