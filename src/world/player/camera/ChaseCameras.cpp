#include "world/player/camera/ChaseCameras.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"

ENGINE_DESCRIBE(App::ChaseCamera) {
    ENGINE_FIELD(smooth);
    type.Order(engine::Hook::LateFrame, 200);
}
ENGINE_DESCRIBE(App::AirplaneCamera) {}
ENGINE_DESCRIBE(App::HelicopterCamera) {}
ENGINE_DESCRIBE(App::DroneCameraModeCamera) {}

namespace App {

using engine::Vector3;

void ChaseCamera::Chase(const engine::Ref<engine::Sceneling>& target, float deltaTime) {
    if (!isActive || !target || deltaTime <= 0) return;
    const Vector3 position = target->Position(), forward = target->Forward();
    if (!std::exchange(m_HasTarget, true)) {
        m_Position = position;
        m_Forward = forward;
    }
    // It covers a fixed fraction of the way in each physics step. Between two frames the target is interpolated: so
    // the picture is as steady as the vehicle, whatever the frame rate.
    const float left = 1 - engine::Clamp01(engine::Time::PhysicsDelta() * smooth);
    const float steps = deltaTime / engine::Time::PhysicsDelta();
    const float kept = std::pow(left, steps), drift = left > 0 ? (1 - kept) / (steps * -std::log(left)) : 0;
    const auto follow = [&](Vector3 at, Vector3& before, Vector3 now) {
        const Vector3 moved = now - std::exchange(before, now);
        return now + (at - now + moved) * kept - moved * drift;
    };
    Sceneling()->SetPosition(follow(Sceneling()->Position(), m_Position, position));
    Sceneling()->SetForward(follow(Sceneling()->Forward(), m_Forward, forward));
}

void DroneCameraModeCamera::OnActivate() {
    ChaseCamera::OnActivate();
    _onTargetPosition = false;
}

void DroneCameraModeCamera::OnLateFrame(float deltaTime) {
    if (isActive && Target && !std::exchange(_onTargetPosition, true))
        Sceneling()->SetPose(Target->Position(), Target->Rotation());
    Chase(Target, deltaTime);
}

}
