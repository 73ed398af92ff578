#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"

namespace engine {

class Body;
class Wheel;

/// Drives a car with the keyboard: W and S for throttle, brake and reverse, A and D to steer, space for the handbrake.
/// The visible wheels below its object are named WheelFrontLeft and so on; it hangs the wheels that carry the car
/// beside them.
class DemoCar final : public Component {
    ENGINE_TYPE(DemoCar)
public:
    bool IsPlayer() const { return m_IsPlayer; }
    /// Throttle and steering -1..1; a throttle against the way brakes. Keys count only while it is the player's.
    void Drive(float throttle, float steer, bool isHandbrakeOn);
    float Speed() const; ///< metres per second, negative backwards
    const List<Ref<Wheel>>& Wheels() const { return m_Wheels; }

private:
    void OnObjectCreated() override;
    void OnPhysicsStep(float step) override;
    void OnFrame(float delta) override;
    void SetLevels(const Ref<engine::Sceneling>& look, const Ref<engine::Sceneling>& far);

    bool m_IsPlayer = false;
    float m_Power = 135;         ///< kilowatt
    float m_Pull = 7200;         ///< newton at most, from standstill
    float m_Brake = 11000;       ///< newton
    float m_AirDrag = 0.6f;      ///< newton at 1 m/s, by the square of the speed
    float m_Downforce = 1.2f;    ///< the same, downwards
    float m_SteerAngle = 34;     ///< degrees at walking pace
    float m_SteerSpeed = 160;    ///< degrees per second
    float m_WheelRadius = 0.33f; ///< metres

    Ref<Body> m_Body;
    List<Ref<Wheel>> m_Wheels;            ///< front left, front right, rear left, rear right
    List<Ref<engine::Sceneling>> m_Shown; ///< the visible ones
    float m_Throttle = 0, m_Steer = 0;
    bool m_IsHandbrakeOn = false;
};

}
