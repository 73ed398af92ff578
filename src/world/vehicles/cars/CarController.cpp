/*
 * Turns steering, throttle and brake inputs into angles and torques on the wheels, then corrects
 * the body's velocity and prepares the next call. `OnObjectCreated` must run before `Start`, which
 * uses the body it finds and makes the first call to `Move`. The torque that `TractionControl`
 * leaves in `m_CurrentTorque` is what `ApplyDrive` hands out one call later. Gears and revs follow
 * from the speed and do not act back on the drive. `Animate` stands apart: it reads the wheels and
 * the body to pose the visible meshes.
 */
#include "world/vehicles/cars/CarController.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavObstacle.h"
#include "engine/physics/Wheel.h"
#include "world/characters/damage/Health.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleUnderwater.h"
#include "world/vehicles/damage/WheelDeformation.h"
#include "world/vehicles/effects/WheelEffects.h"

ENGINE_DESCRIBE_ENUM(App::CarDriveType) {
    type.values = {{"FrontWheelDrive", 0}, {"RearWheelDrive", 1}, {"FourWheelDrive", 2}};
}
ENGINE_DESCRIBE_ENUM(App::SpeedType) { type.values = {{"MPH", 0}, {"KPH", 1}}; }
ENGINE_DESCRIBE(App::CarController) {
    ENGINE_FIELD(m_CarDriveType);
    ENGINE_FIELD(m_WheelColliders);
    ENGINE_FIELD(m_WheelMeshes);
    ENGINE_FIELD(m_WheelDeformations);
    ENGINE_FIELD(m_WheelEffects);
    ENGINE_FIELD(m_CentreOfMassOffset);
    ENGINE_FIELD(m_MaximumSteerAngle);
    ENGINE_FIELD(m_SteerHelper);
    ENGINE_FIELD(m_TractionControl);
    ENGINE_FIELD(m_FullTorqueOverAllWheels);
    ENGINE_FIELD(m_Downforce);
    ENGINE_FIELD(m_SpeedType);
    ENGINE_FIELD(m_Topspeed);
    ENGINE_FIELD(NoOfGears);
    ENGINE_FIELD(m_RevRangeBoundary);
    ENGINE_FIELD(m_SlipLimit);
    ENGINE_FIELD(m_BrakeTorque);
    ENGINE_FIELD(m_numOfSteeringWheels);
    ENGINE_FIELD(m_syncWheelsPosition_ColAndRend);
}

namespace App {

using engine::Clamp, engine::Quaternion, engine::Vector3;

constexpr float MphPerMetrePerSecond = 2.23693633f;
constexpr float KphPerMetrePerSecond = 3.6f;
constexpr float ParkingSpeed = 1.5f; ///< metres per second below which a car without input holds still
constexpr float FlatTyreTorque = 40; ///< newton metres
constexpr float ObstacleSpeed = 8;   ///< km/h below which people walk around it

void CarController::OnObjectCreated() {
    m_Rigidbody = FindComponent<engine::Body>();
    m_vehicle = FindComponent<VehicleComponents>();
    vehicleUnderwater = FindComponent<VehicleUnderwater>();
    m_navmeshObstacle = FindComponent<engine::NavObstacle>();
    m_MaxSpeed = m_Topspeed;
    m_ReverseTorque = m_FullTorqueOverAllWheels / 5;
    // Keeps the rest poses before `Animate` can change them: it builds its rotations on them, and
    // `SetAnimated` puts them back.
    for (const auto& mesh : m_WheelMeshes) {
        initialWheelPositions.Add(mesh->LocalPosition());
        initialWheelRotations.Add(mesh->LocalRotation());
        m_WheelSpins.Add(0);
    }
}

void CarController::Start() {
    m_Rigidbody->SetCenterOfMass(m_CentreOfMassOffset);
    m_MaxSpeed = m_Topspeed;
    // A full torque of 2000 with traction control at 0.25 starts at 1500; `TractionControl` raises
    // it while the wheels grip.
    m_CurrentTorque = m_FullTorqueOverAllWheels * (1 - m_TractionControl);
    Move(0, 0, 0, 0);
}

float CarController::CurrentSpeed() const { return m_Rigidbody->Velocity().Length() * MphPerMetrePerSecond; }

// Neither value is clamped. The next `Move` drives with this torque, and `UpdateGearbox` shifts
// from this gear by at most one a call.
void CarController::SetMotion(float torque, int gear) {
    m_CurrentTorque = torque;
    m_GearNum = gear;
}

// Writes to the wheels itself, because `Move` acts only when it is next called. From then on
// `Move` holds the rear wheels by the handbrake while the timer runs.
void CarController::Paralyse(float duration) {
    for (const auto& wheel : m_WheelColliders) {
        wheel->SetBrakeTorque(m_MaxHandbrakeTorque);
        wheel->SetMotorTorque(0);
    }
    paralyzeTimer.Run(duration);
}

void CarController::ResetStates() {
    paralyzeTimer.Stop();
    m_MaxSpeed = m_Topspeed;
}

// --- Driving

void CarController::Move(float steering, float accel, float footbrake, float handbrake) {
    // Returns before any write, so the wheels keep the torques and angles of the last call.
    if (movementIsForcePaused || (m_vehicle && m_vehicle->health && m_vehicle->health->Dead())) return;
    if (paralyzeTimer.InProgress()) {
        steering = accel = footbrake = 0;
        handbrake = 1;
    } else if (accel == 0 && footbrake == 0 && handbrake == 0 &&
               std::abs(Dot(m_Rigidbody->Velocity(), Sceneling()->Forward())) < ParkingSpeed) {
        handbrake = 1;
    }
    m_AccelInput = accel;
    // The foot brake comes in as -1..0 and is kept as 0..1: -0.4 becomes 0.4, and a positive input
    // counts as none.
    m_BrakeInput = -Clamp(footbrake, -1, 0);
    m_HandbreakInput = engine::Clamp01(handbrake);
    // A custom angle is taken as degrees and not clamped. Otherwise an input of 0.5 with a maximum
    // of 30 gives 15 degrees.
    m_SteerAngle = m_CustomSteerAngle ? steering : Clamp(steering, -1, 1) * m_MaximumSteerAngle;
    for (int i = 0; i < m_numOfSteeringWheels; ++i) m_WheelColliders[i]->SetSteerAngle(m_SteerAngle);

    if (!m_OptimizedForAI) SteerHelper();
    ApplyDrive(m_AccelInput, m_BrakeInput, m_HandbreakInput);
    // A cap that was lowered on purpose holds for the AI too.
    if (!m_OptimizedForAI || m_MaxSpeed < m_Topspeed) CapSpeed();
    UpdateGearbox();
    if (!m_OptimizedForAI) AddDownforce();
    TractionControl();
    if (m_navmeshObstacle)
        m_navmeshObstacle->SetEnabled(m_Rigidbody->Velocity().Length() * KphPerMetrePerSecond < ObstacleSpeed);
}

bool CarController::IsDriven(int wheel) const {
    if (m_CarDriveType == CarDriveType::FrontWheelDrive) return wheel < 2;
    if (m_CarDriveType == CarDriveType::RearWheelDrive) return wheel == 2 || wheel == 3;
    return true;
}

bool CarController::IsFlat(int wheel) const {
    return wheel < m_WheelDeformations.Count() && m_WheelDeformations[wheel] &&
           m_WheelDeformations[wheel]->IsDeformated();
}

void CarController::ApplyDrive(float accel, float footbrake, float handbrake) {
    const int drivenCount = m_CarDriveType == CarDriveType::FourWheelDrive ? m_WheelColliders.Count() : 2;
    // Forward torque is shared among the driven wheels, reverse torque is not. With 2000 on four
    // wheels, full throttle gives 500 each and full reverse -400 each, a fifth of 2000.
    const float thrust =
        footbrake > 0 ? 0 : accel * (accel > 0 ? m_CurrentTorque / float(drivenCount) : m_ReverseTorque);
    for (int i = 0; i < m_WheelColliders.Count(); ++i) {
        engine::Wheel& wheel = *m_WheelColliders[i];
        // A flat wheel pulls weakly forward and not at all in reverse.
        if (IsDriven(i)) wheel.SetMotorTorque(IsFlat(i) ? Clamp(thrust, 0, FlatTyreTorque) : thrust);
        // Written once: easing a brake wakes the body.
        const bool isHeld = handbrake > 0 && (i == 2 || i == 3);
        // On a held rear wheel the handbrake replaces the foot brake. Elsewhere an `m_BrakeTorque`
        // of 300 at half pedal gives 300 * 10 * 0.5 = 1500.
        wheel.SetBrakeTorque(isHeld ? handbrake * m_MaxHandbrakeTorque : m_BrakeTorque * 10 * footbrake);
    }
}

void CarController::UpdateOldRotation() { m_OldRotation = m_Rigidbody->Rotation().EulerAngles().y; }

// Needs ground under every wheel, or under wheels 0 and 2 alone for a car optimized for AI.
void CarController::SteerHelper() {
    for (int i = 0; i < m_WheelColliders.Count(); ++i)
        if ((!m_OptimizedForAI || i == 0 || i == 2) && !m_WheelColliders[i]->IsGrounded()) return;
    const float before = m_OldRotation;
    UpdateOldRotation();
    // A turn from 359 to 1 counts as 2 degrees, and an `m_SteerHelper` of 0.5 then turns the
    // velocity by 1. A jump of 10 degrees or more is dropped, but its yaw is already stored for
    // the next step.
    const float turned = engine::DeltaAngle(before, m_OldRotation);
    if (turned == 0 || std::abs(turned) >= 10) return;
    m_Rigidbody->SetVelocity(Quaternion::AngleAxis(turned * m_SteerHelper, Vector3::Up) * m_Rigidbody->Velocity());
}

void CarController::CapSpeed() {
    // A cap of 200 is about 89.4 metres per second in MPH and 55.6 in KPH.
    const float limit = m_MaxSpeed / (m_SpeedType == SpeedType::MPH ? MphPerMetrePerSecond : KphPerMetrePerSecond);
    const Vector3 velocity = m_Rigidbody->Velocity();
    if (velocity.Length() > limit) m_Rigidbody->SetVelocity(velocity.Unit() * limit);
}

void CarController::UpdateGearbox() {
    const float share = m_MaxSpeed > 0 ? CurrentSpeed() / m_MaxSpeed : 0;
    const float gears = float(std::max(NoOfGears, 1));
    // Each gear covers an equal share of the top speed. With 5 gears, gear 1 spans 0.2 to 0.4, so
    // a share of 0.3 eases the factor toward 0.5. With `m_RevRangeBoundary` at 1 its revs run from
    // 0.36 to 1, and a factor of 0.5 gives 0.68.
    const float from = float(m_GearNum) / gears;
    const float to = float(m_GearNum + 1) / gears;
    m_GearFactor = engine::Lerp(m_GearFactor, engine::InverseLerp(from, to, share), engine::Time::PhysicsDelta() * 5);
    const float lowRevs = m_RevRangeBoundary * (1 - (1 - from) * (1 - from));
    const float highRevs = (1 - from) * m_RevRangeBoundary + from;
    m_Revs = engine::LerpUnclamped(lowRevs, highRevs, m_GearFactor);

    if (m_GearNum > 0 && share < from)
        --m_GearNum;
    else if (share > to && m_GearNum < NoOfGears - 1)
        ++m_GearNum;
}

void CarController::AddDownforce() {
    if (m_Rigidbody->IsAsleep() || (vehicleUnderwater && vehicleUnderwater->IsUnderWater())) return;
    m_Rigidbody->AddForce(Sceneling()->Up() * (-m_Downforce * m_Rigidbody->Velocity().Length()));
}

void CarController::TractionControl() {
    // With `m_TractionControl` at 0.5 and 0.02 seconds this is 2.5. It counts once for each driven
    // wheel, so four gripping wheels win back up to 10 a call.
    const float step = m_TractionControl * engine::Time::PhysicsDelta() * 250;
    for (int i = 0; i < m_WheelColliders.Count(); ++i) {
        if (!IsDriven(i)) continue;
        const bool isSpinning = m_WheelColliders[i]->GroundContact().forwardSlip >= m_SlipLimit;
        // Below 0 the torque is raised again even if the wheel still spins.
        if (isSpinning && m_CurrentTorque >= 0)
            m_CurrentTorque -= step;
        else
            m_CurrentTorque = std::min(m_CurrentTorque + step, m_FullTorqueOverAllWheels);
    }
}

// --- The visible wheels

void CarController::Animate(float deltaTime) {
    if (!animated || movementIsForcePaused) return;
    const float spin =
        Dot(m_Rigidbody->Velocity(), Sceneling()->Forward()) * wheelMeshRotationSpeedConstant * deltaTime;
    for (int i = 0; i < m_WheelColliders.Count(); ++i) {
        const engine::Wheel& wheel = *m_WheelColliders[i];
        engine::Sceneling& mesh = *m_WheelMeshes[i];
        if (m_syncWheelsPosition_ColAndRend) {
            Vector3 position;
            Quaternion rotation;
            wheel.WorldPose(position, rotation);
            mesh.SetPosition(position);
        }
        // At 10 metres per second and 0.02 seconds `spin` is 10, which turns a wheel of radius 0.4
        // and scale 1 by 25 degrees.
        const float angle = IsFlat(i) ? 0 : spin / (wheel.Radius() * wheel.Sceneling()->Scale().y);
        // A zero radius gives infinity or NaN, which would stay in the sum for good.
        if (std::isfinite(angle)) m_WheelSpins[i] = std::fmod(m_WheelSpins[i] + angle, 360.0f);
        // Read from right to left: the spin about the wheel's own axis, the rest rotation, then
        // the steering.
        mesh.SetLocalRotation(Quaternion::AngleAxis(wheel.SteerAngle(), Vector3::Up) * initialWheelRotations[i] *
                              Quaternion::AngleAxis(m_WheelSpins[i], Vector3::Right));
    }
}

void CarController::SetAnimated(bool isAnimated) {
    // Only a change from on to off restores the rest poses. The spins are kept and go on from
    // there later.
    if (!std::exchange(animated, isAnimated) || isAnimated) return;
    for (int i = 0; i < m_WheelMeshes.Count(); ++i) {
        m_WheelMeshes[i]->SetLocalPosition(initialWheelPositions[i]);
        m_WheelMeshes[i]->SetLocalRotation(initialWheelRotations[i]);
    }
}

}
