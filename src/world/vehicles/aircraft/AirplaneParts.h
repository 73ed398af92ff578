#pragma once
#include "world/vehicles/VehicleManagerBase.h"

namespace engine {
class AudioSource;
class Body;
class Wheel;
}

namespace App {

class AirplaneController;
class IAirplaneController;

/// Switches the airplane on for its pilot.
class AirplaneManager final : public VehicleManagerBase {
    ENGINE_TYPE(AirplaneManager)
public:
    void Activate(const engine::Ref<engine::Sceneling>& owner);
    void Deactivate();
    bool IsActive() const override { return bool(Owner); }

    engine::Ref<engine::Sceneling> Owner; ///< the pilot

private:
    void OnInitialize() override;

    engine::Ref<AirplaneController> controller;
};

class AirplaneWheel final : public engine::Component {
    ENGINE_TYPE(AirplaneWheel)
public:
    /// Ground lies within a metre of it.
    bool IsGrounded() const;

    engine::Ref<engine::Collider> Collider;
    engine::Ref<engine::Wheel> WheelCollider;

private:
    void OnObjectCreated() override;
};

/// Engine, wind and crash sounds.
class AirplaneAudio final : public engine::Component {
    ENGINE_TYPE(AirplaneAudio)
public:
    void PlayCrashSound();

private:
    void OnObjectCreated() override;
    void OnFrame(float) override;

    engine::Ref<engine::AudioSource> m_EngineAudio, m_WindAudio, m_CrashAudio;
    float m_EngineMinThrottlePitch = 0.4f, m_EngineMaxThrottlePitch = 2;
    float m_EngineFwdSpeedMultiplier = 0.002f; ///< pitch per metre per second
    float m_WindBasePitch = 0.2f;
    float m_WindSpeedPitchFactor = 0.004f; ///< pitch per metre per second
    float m_WindMaxSpeedVolume = 100;      ///< metres per second at which the wind is loudest

    engine::Ref<IAirplaneController> m_Controller;
    engine::Ref<engine::Body> m_Rigidbody;
    float m_EngineInitialVolume = 0, m_WindInitialVolume = 0;
    bool m_IsRunning = false;
};

}
