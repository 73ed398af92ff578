/*
 * Feeds the animator with walking, turning and mining, then turns the animation's own displacement
 * into body velocity. Move stores the turn and forward amounts at each steering step, and
 * OnRootMotion uses them in the frames between.
 */
#include "activities/mining/miners/MinerControl.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "world/characters/Agent.h"

ENGINE_DESCRIBE(App::MinerControl) {
    ENGINE_FIELD(movingTurnSpeed);
    ENGINE_FIELD(stationaryTurnSpeed);
    ENGINE_FIELD(moveSpeedMultiplier);
    ENGINE_FIELD(animSpeedMultiplier);
    type.Operation("RightFootSplash", &MinerControl::RightFootSplash);
    type.Operation("LeftFootSplash", &MinerControl::LeftFootSplash);
}

namespace App {

namespace MinerParameters {
// These must match the parameter names in the animator.
const engine::Name MinerType("MinerType"), Walk("Walk"), Forward("Forward"), Turn("Turn"), Mine("Mine");
}

void MinerControl::SetMinerType(int id) { owner->Animator()->SetInteger(MinerParameters::MinerType, minerTypeId = id); }
void MinerControl::SetWalk(bool isWalking) { owner->Animator()->SetBool(MinerParameters::Walk, isWalking); }

// The type is set again ahead of the trigger. Forward and Turn drop to 0 without damping, so no
// walking motion lingers in the stroke.
void MinerControl::Mine() {
    const auto& animator = owner->Animator();
    SetMinerType(minerTypeId);
    animator->SetTrigger(MinerParameters::Mine);
    animator->SetFloat(MinerParameters::Forward, 0);
    animator->SetFloat(MinerParameters::Turn, 0);
}

void MinerControl::Move(engine::Vector3 move, float deltaTime) {
    constexpr float DampTime = 0.1f;
    const auto& animator = owner->Animator();
    // Only vectors longer than 1 are shortened, so a slower speed such as 0.75 survives.
    const engine::Vector3 local = Sceneling()->DirectionToLocal(move.Length() > 1 ? move.Unit() : move).Flat();
    // Straight ahead gives 0 and directly to the right gives pi / 2; a zero vector gives 0.
    turnAmount = std::atan2(local.x, local.z);
    forwardAmount = local.z;
    SetWalk(local.Length() > 0.01f);
    animator->SetFloat(MinerParameters::Forward, forwardAmount, DampTime, deltaTime);
    animator->SetFloat(MinerParameters::Turn, turnAmount, DampTime, deltaTime);
    animator->SetSpeed(local.Length() > 0 ? animSpeedMultiplier : 1);
}

// Displacement over time gives speed: 0.02 metres in 0.02 seconds is 1 metre per second. The body
// keeps its vertical velocity, so falling still works.
void MinerControl::OnRootMotion() {
    const float deltaTime = engine::Time::Delta();
    if (!isInitialized || deltaTime <= 0 || owner->Rigidbody()->IsKinematic()) return;
    const engine::Vector3 velocity = owner->Animator()->DeltaPosition() * moveSpeedMultiplier / deltaTime;
    owner->Rigidbody()->SetVelocity({velocity.x, owner->Rigidbody()->Velocity().y, velocity.z});
    if (!ApplyRotationForAI) return;
    // Turning is slowest when standing or facing away from the target. With the defaults, a
    // forward amount of 0.5 gives 36 + 324 * 0.5 = 198, which is then scaled by the angle still to
    // turn.
    const float turnSpeed = std::lerp(stationaryTurnSpeed, movingTurnSpeed, engine::Clamp01(forwardAmount));
    Sceneling()->Rotate({0, turnAmount * turnSpeed * deltaTime, 0});
}

}
