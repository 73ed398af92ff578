/*
 * Drives a car on four simulated wheels. Creation hangs a hub with a Wheel for each visible wheel;
 * each physics step turns throttle, steering and handbrake into torques, steering angles and
 * forces on the body; each frame copies the simulated poses to the visible wheels. Drive only
 * stores the controls, which hold until its next call. Both wheel lists share one order with the
 * front pair first, and the code tells front from rear by the index alone.
 */
#include "frontend/samples/DemoCar.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/physics/Body.h"
#include "engine/physics/Wheel.h"
#include "engine/render/LodGroup.h"

ENGINE_DESCRIBE(engine::DemoCar) {
    ENGINE_FIELD(m_IsPlayer);
    ENGINE_FIELD(m_Power);
    ENGINE_FIELD(m_Pull);
    ENGINE_FIELD(m_Brake);
    ENGINE_FIELD(m_AirDrag);
    ENGINE_FIELD(m_Downforce);
    ENGINE_FIELD(m_SteerAngle);
    ENGINE_FIELD(m_SteerSpeed);
    ENGINE_FIELD(m_WheelRadius);
}

namespace engine {
namespace {

constexpr float WheelBase = 2.6f, SpringTravel = 0.2f; ///< metres
constexpr float SlipWhileTurning = 7;                  ///< degrees that tyres may slip before they let go
constexpr float MostGrip = 9;                          ///< metres per second squared in a bend

}

void DemoCar::OnObjectCreated() {
    m_Body = FindComponent<Body>();
    m_Body->SetMaxAngularSpeed(20);
    if (const Ref<engine::Sceneling> look = Sceneling()->FindChild("look"), far = Sceneling()->FindChild("far");
        look && far)
        SetLevels(look, far);
    for (const char* name : {"WheelFrontLeft", "WheelFrontRight", "WheelRearLeft", "WheelRearRight"}) {
        const Ref<engine::Sceneling> shown = Sceneling()->FindDeep(name);
        const Ref<engine::Sceneling> hub = engine::Sceneling::Create(std::string(name) + "Hub", Sceneling());
        // With 0.2 m of travel the hub sits 0.1 m above the modelled wheel, which puts the
        // modelled place in the middle of the travel.
        hub->SetLocalPosition(shown->LocalPosition() + Vector3::Up * (SpringTravel / 2));
        const Ref<Wheel> wheel = hub->AddComponent<Wheel>();
        // Counted before this wheel is added, so 0 and 1 are the front ones. The order of the
        // names above decides this.
        const bool isFront = m_Wheels.Count() < 2;
        wheel->SetRadius(m_WheelRadius);
        wheel->SetTravel(SpringTravel);
        wheel->SetSuspension({38000, 3600, 0.5f});
        wheel->SetForwardFriction({0.15f, 1.3f, 0.6f, 1.0f, 1});
        // The tail holds a little better, so the car pushes wide before it spins.
        wheel->SetSidewaysFriction(isFront ? FrictionCurve{0.17f, 1.2f, 0.5f, 1.0f, 1}
                                           : FrictionCurve{0.14f, 1.3f, 0.5f, 1.05f, 1});
        m_Wheels.Add(wheel);
        m_Shown.Add(shown);
    }
}

/// Close by its many parts, from 25 metres on one simple shape.
void DemoCar::SetLevels(const Ref<engine::Sceneling>& look, const Ref<engine::Sceneling>& far) {
    LodLevel near{0.16f}, simple{0.01f};
    look->FindAllInChildren(near.renderers);
    far->FindAllInChildren(simple.renderers);
    const Ref<LodGroup> group = Sceneling()->FindOrAdd<LodGroup>();
    group->SetSize(4.4f);
    group->SetLevels({near, simple});
}

// Only the part along the car's nose counts, so a car that slides purely sideways has a speed of
// zero.
float DemoCar::Speed() const { return Dot(m_Body->Velocity(), Sceneling()->Forward()); }

void DemoCar::Drive(float throttle, float steer, bool isHandbrakeOn) {
    m_Throttle = Clamp(throttle, -1, 1);
    m_Steer = Clamp(steer, -1, 1);
    m_IsHandbrakeOn = isHandbrakeOn;
}

void DemoCar::OnPhysicsStep(float step) {
    // The keys overwrite in each step whatever other code gave to Drive.
    if (m_IsPlayer) {
        const auto axis = [](KeyCode more, KeyCode less) {
            return float(Input::IsHeld(more)) - float(Input::IsHeld(less));
        };
        Drive(axis(KeyCode::W, KeyCode::S), axis(KeyCode::D, KeyCode::A), Input::IsHeld(KeyCode::Space));
    }
    const float speed = Speed(), pace = std::abs(speed);

    // As far as the tyres can follow at this speed, and a little more to slide with.
    const float bend = std::atan(WheelBase * MostGrip / std::max(pace * pace, 1.0f)) * ToDegrees;
    // At 10 m/s the bend is about 13 degrees, so 20 are allowed; at 30 m/s about 1.5, so 8.5. Near
    // standstill m_SteerAngle is the limit.
    const float most = std::min(m_SteerAngle, bend + SlipWhileTurning);
    // Goes on from the wheel's present angle at a limited rate: at 160 degrees per second, 34
    // degrees take about 0.2 seconds.
    const float steer = MoveTowards(m_Wheels[0]->SteerAngle(), m_Steer * most, m_SteerSpeed * step);

    // Throttle against the motion brakes down to 0.5 m/s; below that the same key drives the car
    // the other way.
    const bool isBraking = m_Throttle * speed < 0 && pace > 0.5f;
    const bool isParked = m_Throttle == 0 && pace < 0.5f;
    // Force is power divided by speed, capped by m_Pull. With 135 kW and 7200 N the cap holds up
    // to 18.75 m/s, and at 30 m/s 4500 N remain. Reverse gets half, and the floor of 1 m/s avoids
    // a division by zero.
    const float pull =
        isBraking ? 0
                  : m_Throttle * std::min(m_Pull, m_Power * 1000 / std::max(pace, 1.0f)) * (m_Throttle < 0 ? 0.5f : 1);
    for (int i = 0; i < m_Wheels.Count(); ++i) {
        Wheel& wheel = *m_Wheels[i];
        const bool isFront = i < 2;
        const float slip = std::abs(wheel.GroundContact().forwardSlip);
        // Full torque up to a slip of 0.15, half at 0.225, none from 0.3.
        const float held = m_IsHandbrakeOn ? 1 : Clamp01((0.3f - slip) / 0.15f); // neither spins nor locks on its own
        // The shares, 0.2 for each front wheel and 0.3 for each rear one, add up to 1, so the four
        // together give the whole pull. The radius turns force into torque.
        wheel.SetMotorTorque(m_IsHandbrakeOn && !isFront ? 0 : pull * (isFront ? 0.2f : 0.3f) * m_WheelRadius * held);
        // Braking leans on the front instead, again with shares that add up to 1. Without throttle
        // a small constant torque slows the rolling car.
        const float brake = isBraking         ? m_Brake * (isFront ? 0.3f : 0.2f) * m_WheelRadius * held
                            : m_Throttle == 0 ? 30.0f
                                              : 0.0f;
        // The largest float locks the wheel: all four when parked, so that the car does not creep,
        // and just the rear pair with the handbrake.
        wheel.SetBrakeTorque(isParked || (m_IsHandbrakeOn && !isFront) ? std::numeric_limits<float>::max() : brake);
        if (isFront) wheel.SetSteerAngle(steer);
    }
    if (pace < 1) return; // a force would keep it awake
    // Velocity times pace grows with the square of the speed: at 30 m/s, 0.6 gives 540 N of drag
    // and 1.2 gives 1080 N of downforce.
    m_Body->AddForce(m_Body->Velocity() * -(m_AirDrag * pace) - Sceneling()->Up() * (m_Downforce * pace * pace));
}

void DemoCar::OnFrame(float) {
    for (int i = 0; i < m_Wheels.Count(); ++i) {
        Vector3 position;
        Quaternion rotation;
        m_Wheels[i]->WorldPose(position, rotation);
        m_Shown[i]->SetPose(position, rotation);
    }
}

}
