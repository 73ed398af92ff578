/*
 * Runs a ship from its set-up to its sinking. Initialize collects the parts and ends in sleep,
 * with engines, sounds and particles off; Wake and Sleep then switch between the two states. Move
 * takes the helm's input, measures the hull's motion and, while the ship is awake, passes the
 * input to engines, rudders and thrusters before it rights the hull. Paddle and boat animation are
 * served separately, and death in water leaves a splash.
 */
#include "world/vehicles/boats/ShipController.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Buoyancy.h"
#include "engine/physics/Collider.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/damage/Health.h"
#include "world/population/SmartPooler.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/boats/ShipParts.h"
#include "world/water/Water.h"
#include "world/water/WaterManager.h"

ENGINE_DESCRIBE_ENUM(App::ShipType) {
    type.values = {{"Motorized", 0}, {"PaddleBoat", 1}, {"Kayak", 2}, {"HoverCraft", 3}};
}
ENGINE_DESCRIBE(App::ShipController) {
    ENGINE_FIELD(ReferenceWaterObject);
    ENGINE_FIELD(engines);
    ENGINE_FIELD(rudders);
    ENGINE_FIELD(thrusters);
    ENGINE_FIELD(dropAnchorWhenInactive);
    ENGINE_FIELD(weighAnchorWhenActive);
    ENGINE_FIELD(stabilizeRoll);
    ENGINE_FIELD(stabilizePitch);
    ENGINE_FIELD(maxStabilizationTorqueAngle);
    ENGINE_FIELD(rollStabilizationMaxTorque);
    ENGINE_FIELD(pitchStabilizationMaxTorque);
    ENGINE_FIELD(EngineParticles);
    ENGINE_FIELD(ShipType);
    ENGINE_FIELD(paddleTransform);
    ENGINE_FIELD(paddleHandPosition);
    ENGINE_FIELD(paddleHandRotation);
    ENGINE_FIELD(paddleUseRightHand);
    ENGINE_FIELD(EnableDistanceDestroy);
    ENGINE_FIELD(LargeShip);
    ENGINE_FIELD(OffshoreDistanceAddition);
    ENGINE_FIELD(SPAWN_Y_OFFSET);
    ENGINE_FIELD(waterSplashEffect);
    ENGINE_FIELD(waterSplashScale);
    ENGINE_FIELD(movementIsForcePaused);
}

namespace App {

using engine::Ref, engine::Vector3;

void ShipController::Initialize(const Ref<VehicleComponents>& hub) {
    Vehicle = hub;
    health = FindComponent<Health>();
    health->OnDie().Add(this, &ShipController::OnDie);
    BoatAnimator = FindInChildren<engine::Animator>();
    Sceneling()->FindAllInChildren(audioSources);
    Sceneling()->FindAllInChildren(m_waterObjects);
    // Notes each emitter's full rate and turns it off; Move later sets a share of that rate.
    // Emitters with a WaterSurfaceParticles are left alone.
    for (const auto& particles : EngineParticles)
        if (!particles->FindComponent<WaterSurfaceParticles>())
            particleSystems.emplace_back(particles, std::exchange(particles->m_Rate, 0.0f));
    // Remembered so that ResetPaddle can take the paddle out of the driver's hand again.
    if (paddleTransform) {
        paddleOrigParent = paddleTransform->Parent();
        paddleOrigPosition = paddleTransform->LocalPosition();
        paddleOrigRotation = paddleTransform->LocalRotation();
    }
    InitializeEngines();
}

void ShipController::Deinitialize() {
    if (health) health->OnDie().Remove(this, &ShipController::OnDie);
}

void ShipController::InitializeEngines() {
    // An assigned reference wins; otherwise the first water object found in the children serves.
    if (!ReferenceWaterObject && !m_waterObjects.IsEmpty()) ReferenceWaterObject = m_waterObjects[0];
    if (!ReferenceWaterObject) engine::Log::Warning("ShipController has no child WaterObjects.");
    for (Engine& unit : engines) unit.Bind();
    if (!FindComponent<App::Anchor>())
        engine::Log::Warning("Object {0} is missing the required Anchor component.", Sceneling()->Name());
    // Added if absent, as Sleep and Wake use the anchor without asking.
    Anchor = Sceneling()->FindOrAdd<App::Anchor>();
    onShipInitialized.Raise();
    Anchor->Weigh(); // or it would pull a respawned ship back to its old place
    // Sleep returns at once for a ship that is not awake, so the flag is raised first to make it
    // run in full.
    isAwake = true;
    Sleep();
}

void ShipController::Sleep() {
    // A second call changes nothing, so onSleep is raised once per change of state.
    if (!std::exchange(isAwake, false)) return;
    onSleep.Raise();
    for (Engine& unit : engines) {
        unit.isOn = false;
        unit.StopAll();
    }
    if (dropAnchorWhenInactive) Anchor->Drop();
    for (const auto& source : audioSources)
        if (source) source->SetEnabled(false);
    for (const auto& [particles, rate] : particleSystems) particles->m_Rate = 0;
}

void ShipController::Wake() {
    // The counterpart of Sleep, except for the particles: their rates stay at zero until Move sets
    // them.
    if (std::exchange(isAwake, true)) return;
    onWake.Raise();
    for (Engine& unit : engines) unit.isOn = true;
    if (weighAnchorWhenActive) Anchor->Weigh();
    for (const auto& source : audioSources)
        if (source) source->SetEnabled(true);
}

// Replaces whatever water the hull's objects were in, so that they all count on this one source.
void ShipController::SetUsedWater(const Ref<engine::WaterSource>& source) {
    for (const auto& hull : m_waterObjects) {
        hull->ClearSources();
        hull->EnterSource(source);
    }
}

void ShipController::Move(float steering, float accel, float, float) {
    if (movementIsForcePaused) return;
    // Fully submerged is not afloat: neither a sunken nor a beached ship obeys the helm. A
    // hovercraft is spared this test, but not the paralysis.
    const bool isAfloat = IsPartialyUnderWater() && !IsUnderWater();
    if ((!isAfloat && ShipType != ShipType::HoverCraft) || paralyzeTimer.InProgress()) steering = accel = 0;
    InputAccel = accel;
    // Only throttle ahead makes spray: 0.5 gives half of the noted rate, reverse gives none.
    for (const auto& [particles, rate] : particleSystems) particles->m_Rate = std::max(accel, 0.0f) * rate;

    engine::Body& hull = *Rigidbody();
    Velocity = hull.Velocity();
    AngularVelocity = hull.AngularVelocity();
    // Swaps in the new local velocity and keeps the old one for the difference: from 3 to 3.1
    // metres per second in 0.02 seconds is an acceleration of 5.
    const Vector3 previous = std::exchange(LocalVelocity, hull.Rotation().Inverse() * Velocity);
    LocalAcceleration = (LocalVelocity - previous) / engine::Time::PhysicsDelta();
    // The readings above stay current for a sleeping ship; only the forces below are withheld.
    if (!isAwake) return;
    for (Engine& unit : engines) {
        unit.Submerged = IsPartialyUnderWater();
        unit.Update(hull, accel, LocalForwardVelocity());
    }
    for (Rudder& rudder : rudders) rudder.Update(steering);
    for (Thruster& thruster : thrusters) thruster.Update(hull, accel);
    Stabilize(hull);
}

// Pushes against pitch and roll in the hull's own axes and leaves the turn about its upright axis
// to the rudders and engines.
void ShipController::Stabilize(engine::Body& hull) const {
    // How far an own axis points above the horizon, -1..1
    const auto tilt = [&](Vector3 axis) {
        // Rounding can bring the component slightly past 1, where asin has no result, hence the
        // clamp.
        const float degrees = std::asin(engine::Clamp((hull.Rotation() * axis).y, -1, 1)) * engine::ToDegrees;
        // The arcsine alone cannot tell a tilt of 60 degrees from one of 120. With the hull upside
        // down the angle is counted on from 180, so a ship lying level on its back gets full
        // torque instead of none.
        const float angle = (hull.Rotation() * Vector3::Up).y >= 0 ? degrees : std::copysign(180.0f, degrees) - degrees;
        // Torque grows evenly up to the maximum angle: at a limit of 20 degrees, a tilt of 10
        // gives half. The lower bound avoids a division by zero.
        return engine::Clamp(angle / std::max(maxStabilizationTorqueAngle, 1e-3f), -1, 1);
    };
    hull.AddLocalTorque({stabilizePitch ? tilt(Vector3::Forward) * pitchStabilizationMaxTorque : 0, 0,
                         stabilizeRoll ? -tilt(Vector3::Right) * rollStabilizationMaxTorque : 0});
}

void ShipController::EquipPaddle(const engine::Animator& driver) {
    if (!paddleTransform) return;
    // The new parent comes first, because the position and angles that follow are relative to the
    // hand.
    paddleTransform->SetParent(
        driver.Bone(paddleUseRightHand ? engine::HumanBone::RightHand : engine::HumanBone::LeftHand));
    paddleTransform->SetLocalPosition(paddleHandPosition);
    paddleTransform->SetLocalEulerAngles(paddleHandRotation);
}

void ShipController::ResetPaddle() {
    if (!paddleTransform) return;
    paddleTransform->SetParent(paddleOrigParent);
    // Relative to the old parent, so it has to follow SetParent. The scale becomes one, whatever
    // it was before.
    paddleTransform->SetLocalPose(paddleOrigPosition, paddleOrigRotation, Vector3::One);
}

void ShipController::SyncBoatAnimation(float normalizedTime) {
    if (BoatAnimator) BoatAnimator->SetFloat("AnimationProgress", normalizedTime);
}

// Puts the splash above the middle of the hull, at the height of the water's surface. A ship that
// dies out of the water, has no effect assigned or is blocked at that point leaves none.
void ShipController::OnDie(const Ref<Health>&, const Ref<engine::Sceneling>&, DamageTypes, float) {
    // Asked afresh: the states are stale while nobody is at the helm.
    const auto water = WaterManager::GetIntersectingWater(Collider());
    if (!water || !waterSplashEffect) return;
    Vector3 point = Collider()->WorldBounds().Center();
    point.y = water->WaterSurfaceYpos();
    if (WaterManager::IsUnderwaterBlocked(point)) return;
    ServiceLocator::Get<SmartPooler>()->Pop(waterSplashEffect, point)->SetLocalScale(Vector3::One * waterSplashScale);
}

}
