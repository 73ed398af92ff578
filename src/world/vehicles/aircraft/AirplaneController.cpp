/*
 * Flies an airplane as a simplified physics body. Input enters through Move once a physics step,
 * which turns it into throttle, drag, a corrected velocity and finally forces and torques; later
 * stages read the forward speed, bank and alignment that earlier ones stored. Spawning places the
 * airplane and remembers the pose to which a ground respawn returns. The physics callbacks use the
 * forward speed from the last Move to tell whether it is stuck and how hard it has crashed.
 * Initialize must come before flight and before Respawn, since it finds the body and the health
 * they use.
 */
#include "world/vehicles/aircraft/AirplaneController.h"
#include "engine/core/Describe.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Wheel.h"
#include "foundation/app/Layers.h"
#include "foundation/app/VehicleBlueprintsDataform.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/population/SpawnPoint.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/aircraft/AirplaneParts.h"
#include "world/vehicles/drivers/AircraftDrivers.h"

ENGINE_DESCRIBE(App::AirplaneController::Box) {
    ENGINE_FIELD(center);
    ENGINE_FIELD(extents);
}
ENGINE_DESCRIBE(App::AirplaneController) {
    ENGINE_FIELD(m_MaxEnginePower);
    ENGINE_FIELD(m_Lift);
    ENGINE_FIELD(m_ZeroLiftSpeed);
    ENGINE_FIELD(m_RollEffect);
    ENGINE_FIELD(m_PitchEffect);
    ENGINE_FIELD(m_YawEffect);
    ENGINE_FIELD(m_BankedTurnEffect);
    ENGINE_FIELD(m_AerodynamicEffect);
    ENGINE_FIELD(m_AutoTurnPitch);
    ENGINE_FIELD(m_AutoRollLevel);
    ENGINE_FIELD(m_AutoPitchLevel);
    ENGINE_FIELD(m_AirBrakesEffect);
    ENGINE_FIELD(m_ThrottleChangeSpeed);
    ENGINE_FIELD(m_DragIncreaseFactor);
    ENGINE_FIELD(m_CenterOfMass);
    ENGINE_FIELD(minCrashSpeed);
    ENGINE_FIELD(maxCrashDamage);
    ENGINE_FIELD(airplaneBounds);
    ENGINE_FIELD(groundRotationSpeed);
    type.Operation("BrakeWheels", &AirplaneController::BrakeWheels);
    type.Operation("SetThrottle", &AirplaneController::SetThrottle);
}

namespace App {

using engine::Clamp, engine::Quaternion, engine::Ref, engine::Vector3;

static engine::Filter SolidGround() { return {.layers = LayerMasks::Of({Layers::Ground}), .hitsTriggers = false}; }

// --- Spawning

void AirplaneController::Initialize(bool enableDistanceDestroy) {
    // The first call decides enableDistanceDestroy: OnFirstFrame passes true, but that changes
    // nothing if an earlier call has already passed false.
    if (std::exchange(m_IsInitialized, true)) return;
    EnableDistanceDestroy = enableDistanceDestroy;
    RememberSpawnPose();
    m_Health = FindComponent<Health>();
    m_Rigidbody = FindComponent<engine::Body>();
    m_Audio = FindComponent<AirplaneAudio>();
    Sceneling()->FindAllInChildren(m_AeroplaneWheels, true);
    // Power, lift and torques are multiplied by this mass, so airplanes of different weight with
    // equal settings accelerate alike. It is read once, so a later change of the body's mass would
    // not reach them.
    m_Mass = m_Rigidbody->Mass();
    // Both drags must be read before the first Move, which overwrites them on the body; ResetDrag
    // restores these values.
    m_OriginalDrag = m_Rigidbody->Drag();
    m_OriginalAngularDrag = m_Rigidbody->AngularDrag();
    if (m_CenterOfMass) m_Rigidbody->SetCenterOfMass(m_CenterOfMass->LocalPosition());
}

void AirplaneController::RememberSpawnPose() {
    m_SpawnPosition = Position();
    m_SpawnRotation = Sceneling()->Rotation();
}

void AirplaneController::Spawn(const Ref<SpawnPoint>& spawnPoint, bool isSpawnInAir, float alt) {
    IsSpawnInAir = isSpawnInAir;
    if (!isSpawnInAir) return SetGroundSpawnPosition(spawnPoint);
    PlaceInAir(alt);
    // PlaceInAir itself leaves the remembered pose alone, so an air respawn keeps the old one and
    // only a fresh spawn stores a new one.
    RememberSpawnPose();
}

void AirplaneController::SetGroundSpawnPosition(const Ref<SpawnPoint>& spawnPoint) {
    Sceneling()->SetPose(spawnPoint->Position(), spawnPoint->Sceneling()->Rotation());
    RememberSpawnPose();
}

void AirplaneController::PlaceInAir(float alt) {
    const auto player = gameplayDirector->Player();
    const auto pilot = player->Component::Sceneling();
    SetActive(true); // it may have been hidden for its distance
    Sceneling()->SetPose({pilot->Position().x, alt, pilot->Position().z},
                         Quaternion::Euler(0, pilot->EulerAngles().y, 0));
    // An airplane that respawns in flight still has its driver, so the player is seated only when
    // the seat is empty.
    if (!vehicle->driver) player->GetDriver<AirplaneDriver>()->RunDirectlySitting(vehicle, false);
    SetThrottle();
}

void AirplaneController::Respawn(bool isRepair, bool isRespawnInAir, float alt, const Ref<SpawnPoint>&) {
    IsSpawnInAir = isRespawnInAir;
    m_Rigidbody->SetVelocity({});
    m_Rigidbody->SetAngularVelocity({});
    ResetDrag();
    if (isRespawnInAir) {
        PlaceInAir(alt);
    } else {
        m_Throttle = m_EnginePower = 0;
        Sceneling()->SetPose(m_SpawnPosition, m_SpawnRotation);
    }
    if (isRepair) m_Health->HealToMaximum();
    IsStucked = false;
}

void AirplaneController::SetIsActive(bool isActive) {
    m_IsActive = isActive;
    if (isActive) {
        m_StuckCheckTimer.Run(IS_STUCKED_CHECK_INTERVAL);
        m_CrashDamageTimer.Run(CRASH_DAMAGE_INTERVAL);
    } else {
        m_StuckCheckTimer.Stop();
        m_CrashDamageTimer.Stop();
        m_Throttle = m_EnginePower = 0;
    }
}

void AirplaneController::SetThrottle() {
    m_Throttle = 0.7f;
    RollAngle = PitchAngle = RollInput = PitchInput = 0;
}

void AirplaneController::BrakeWheels(bool isBraking) {
    for (const auto& wheel : m_AeroplaneWheels) wheel->WheelCollider->SetBrakeTorque(isBraking ? 1 : 0);
}

void AirplaneController::Kill() { m_Health->Kill({}, DamageTypes::None, 0); }

Ref<VehicleBlueprintId> AirplaneController::GetID() {
    if (!m_ID) m_ID = FindComponent<VehicleBlueprintId>();
    return m_ID;
}

// --- Flight

void AirplaneController::Move(float rollInput, float pitchInput, float yawInput, float throttleInput, bool airBrakes) {
    const float step = engine::Time::Delta();
    RollInput = Clamp(rollInput, -1, 1);
    PitchInput = Clamp(pitchInput, -1, 1);
    YawInput = Clamp(yawInput, -1, 1);
    ThrottleInput = Clamp(throttleInput, -1, 1);
    AirBrakes = airBrakes;

    // The order matters: AutoLevel needs fresh angles, the drag and the alignment need the forward
    // speed, and ApplyForces needs the engine power and the alignment factor.
    CalculateAngles();
    AutoLevel();
    m_ForwardSpeed = std::max(0.0f, (m_Rigidbody->Rotation().Inverse() * m_Rigidbody->Velocity()).z);
    // The lever moves the throttle rather than setting it: at 0.3 a second, a full push takes
    // about 3.3 seconds from 0 to 1, and a centred lever holds the value.
    m_Throttle = engine::Clamp01(m_Throttle + ThrottleInput * step * m_ThrottleChangeSpeed);
    m_EnginePower = MaxEnginePower() * m_Throttle;
    CalculateDrag();
    ApplyAerodynamicEffect(step);
    ApplyForces();
    Taxi(yawInput, throttleInput, step);
}

void AirplaneController::CalculateAngles() {
    const Quaternion rotation = m_Rigidbody->Rotation();
    const Vector3 flatForward = (rotation * Vector3::Forward).Flat();
    // With the nose straight up or down there is no heading to measure against, so the previous
    // angles stay.
    if (flatForward.LengthSquared() <= 0) return;
    // Level directions seen in the airplane's own axes give signed angles: with the nose 10
    // degrees up, the level heading lies below it and PitchAngle is -10 degrees in radians. A
    // lowered right wing makes RollAngle positive.
    const Vector3 forward = rotation.Inverse() * flatForward.Unit();
    const Vector3 right = rotation.Inverse() * Cross(Vector3::Up, flatForward.Unit());
    PitchAngle = std::atan2(forward.y, forward.z);
    RollAngle = std::atan2(right.y, right.x);
}

void AirplaneController::AutoLevel() {
    m_BankedTurnAmount = std::sin(RollAngle);
    if (RollInput == 0) RollInput = -RollAngle * m_AutoRollLevel;
    // The second term raises the nose in a bank to either side, because the sine is squared: at 30
    // degrees it is 0.25 * 0.5 = 0.125.
    if (PitchInput == 0)
        PitchInput =
            -PitchAngle * m_AutoPitchLevel - std::abs(m_BankedTurnAmount * m_BankedTurnAmount * m_AutoTurnPitch);
}

void AirplaneController::ResetDrag() {
    m_Rigidbody->SetDrag(m_OriginalDrag);
    m_Rigidbody->SetAngularDrag(m_OriginalAngularDrag);
}

void AirplaneController::CalculateDrag() {
    const float speed = m_Rigidbody->Velocity().Length();
    if (speed < MIN_VELOCITY) return ResetDrag();
    m_Rigidbody->SetDrag((speed * m_DragIncreaseFactor + m_OriginalDrag) * (AirBrakes ? m_AirBrakesEffect : 1));
    m_Rigidbody->SetAngularDrag(m_ForwardSpeed * m_OriginalAngularDrag);
}

void AirplaneController::ApplyAerodynamicEffect(float step) {
    Vector3 velocity = m_Rigidbody->Velocity();
    if (velocity.Length() < MIN_VELOCITY) return;
    const Quaternion rotation = m_Rigidbody->Rotation();
    const Vector3 nose = rotation * Vector3::Forward;
    const float alignment = Dot(nose, velocity.Unit());
    m_AeroFactor = alignment * alignment;
    // Turns sideways speed into flight along the nose. At 50 metres per second, well aligned and
    // with a step of 0.02 seconds, the blend is 50 * 1 * 0.02 * 0.02 = 0.02 a step.
    velocity =
        engine::Lerp(velocity, nose * m_ForwardSpeed, m_ForwardSpeed * m_AeroFactor * m_AerodynamicEffect * step);
    m_Rigidbody->SetVelocity(velocity);
    const Quaternion alongVelocity = Quaternion::Look(velocity, rotation * Vector3::Up);
    m_Rigidbody->MoveTo(m_Rigidbody->Position(), Slerp(rotation, alongVelocity, m_AerodynamicEffect * step));
}

void AirplaneController::ApplyForces() {
    const Quaternion rotation = m_Rigidbody->Rotation();
    const Vector3 liftDirection = Cross(m_Rigidbody->Velocity(), rotation * Vector3::Right).Unit();
    // Lift grows with the square of speed but fades linearly: by default 150 metres per second
    // gives 150 * 150 * 0.002 * 0.5 = 22.5 per unit of mass, and 300 gives none. A limit of 0
    // means no lift and avoids dividing by zero.
    const float fade = m_ZeroLiftSpeed == 0 ? 0 : engine::Clamp01(1 - m_ForwardSpeed / m_ZeroLiftSpeed);
    const float lift = m_ForwardSpeed * m_ForwardSpeed * Lift() * fade * m_AeroFactor;
    m_Rigidbody->AddForce(rotation * Vector3::Forward * m_EnginePower + liftDirection * lift);

    const Vector3 torque{PitchInput * PitchEffect(), YawInput * YawEffect() + m_BankedTurnAmount * BankedTurnEffect(),
                         -RollInput * RollEffect()};
    // Without forward speed there is no torque, which is why Taxi turns the airplane on the ground
    // by moving the body directly.
    m_Rigidbody->AddLocalTorque(torque * (m_ForwardSpeed * m_AeroFactor));
}

void AirplaneController::Taxi(float yawInput, float throttleInput, float step) {
    constexpr float Reach = 8;        // metres
    constexpr float ReverseSpeed = 1; // metres per second
    if (yawInput == 0 && throttleInput >= 0) return;
    const Vector3 up = m_Rigidbody->Rotation() * Vector3::Up;
    // The wheel test has no direction, so the cast along the airplane's own belly must find ground
    // as well before it may be turned or pushed back.
    if (!CheckGroundDistance(Reach, -up) || !IsOnWheels()) return;
    const Quaternion rotation =
        m_Rigidbody->Rotation() * Quaternion::AngleAxis(groundRotationSpeed * yawInput * step, up);
    const float back = throttleInput < 0 ? ReverseSpeed * step : 0;
    m_Rigidbody->MoveTo(m_Rigidbody->Position() - rotation * Vector3::Forward * back, rotation);
}

// --- The ground

bool AirplaneController::CheckGroundDistance(float distance, Vector3 direction) const {
    return bool(engine::Physics::CastSphere(Position(), 0.1f, direction, distance, SolidGround()));
}

bool AirplaneController::IsOnWheels() const {
    // all_of is true for an empty list, so an airplane without wheels needs the first test to
    // count as off its wheels.
    return !m_AeroplaneWheels.IsEmpty() &&
           std::ranges::all_of(m_AeroplaneWheels, [](const auto& wheel) { return wheel->IsGrounded(); });
}

void AirplaneController::OnPhysicsStep(float) {
    if (!m_IsActive) return;
    if (m_ForwardSpeed > 1) {
        IsStucked = false;
    } else if (m_StuckCheckTimer.Done()) {
        // Stuck means slow, not on all wheels and overlapping the ground, as when lying on its
        // side. The extents are half sizes, hence the doubling.
        IsStucked = !IsOnWheels() && !engine::Physics::IsBoxFree(Position(), airplaneBounds.extents * 2,
                                                                 Sceneling()->Rotation(), SolidGround());
        m_StuckCheckTimer.Run(IS_STUCKED_CHECK_INTERVAL);
    }
}

void AirplaneController::OnContactEnter(const engine::Contact& contact) {
    if (!m_IsActive || m_ForwardSpeed <= minCrashSpeed || !m_CrashDamageTimer.Done()) return;
    m_CrashDamageTimer.Run(CRASH_DAMAGE_INTERVAL);
    if (WhoIs::Compare(contact.collider, WhoIs::Masks().AllRagdollableHumans()) ||
        WhoIs::Compare(contact.collider, WhoIs::Masks().AllStreetVehicles()))
        return;
    const auto isOnWheel = [this](const engine::ContactPoint& point) {
        return std::ranges::any_of(m_AeroplaneWheels, [&](const auto& wheel) { return wheel->Collider == point.own; });
    };
    // Touching down on wheels alone is a landing and does no damage; one point on another collider
    // makes it a crash.
    if (std::ranges::all_of(contact.points, isOnWheel)) return;
    // For 1000 hit points at 50 metres per second this is 0.5 * 1000 * 0.25 = 125. The share is
    // not capped at maxCrashDamage: 150 metres per second takes 37.5 percent.
    m_Health->ApplyDamage(m_ForwardSpeed / 100 * m_Health->MaxHealth() * maxCrashDamage, DamageTypes::None, {}, {}, 0);
    m_Audio->PlayCrashSound();
}

}
