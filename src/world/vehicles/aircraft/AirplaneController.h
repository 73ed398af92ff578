#pragma once
#include "engine/core/Event.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/vehicles/VehicleComponent.h"
#include "world/vehicles/aircraft/IAirplaneController.h"

namespace engine {
class Body;
}

namespace App {

class AirplaneAudio;
class AirplaneWheel;
class Health;
class SpawnPoint;
class VehicleBlueprintId;

/// The flight model of the airplanes that the hero flies. All coefficients are per unit of mass.
class AirplaneController final : public VehicleComponent, public IAirplaneController {
    ENGINE_TYPE(AirplaneController)
public:
    static constexpr float MIN_VELOCITY = 0.1f;              ///< metres per second
    static constexpr float CRASH_DAMAGE_INTERVAL = 1;        ///< seconds
    static constexpr float IS_STUCKED_CHECK_INTERVAL = 0.5f; ///< seconds
    static constexpr float ResetAltitude = 300;              ///< metres

    struct Box {
        ENGINE_RECORD(Box)
        engine::Vector3 center, extents; ///< extents are half its size
    };

    using VehicleComponent::Initialize;
    using VehicleComponent::Spawn;
    /// Acts once.
    void Initialize(bool enableDistanceDestroy);
    /// In the air it appears above the player, who is seated in it.
    void Spawn(const engine::Ref<SpawnPoint>& spawnPoint, bool isSpawnInAir, float alt);
    void SetGroundSpawnPosition(const engine::Ref<SpawnPoint>& spawnPoint);
    /// On the ground it returns to the remembered spawn pose.
    void Respawn(bool isRepair, bool isRespawnInAir, float alt, const engine::Ref<SpawnPoint>&);
    /// Once a physics step; inputs are -1..1.
    void Move(float rollInput, float pitchInput, float yawInput, float throttleInput, bool airBrakes);
    void SetIsActive(bool isActive);
    void Kill();
    void BrakeWheels(bool isBraking);
    /// Cruising power, with the stick centred.
    void SetThrottle();

    bool IsActive() const override { return m_IsActive; }
    float EnginePower() const override { return m_EnginePower; }
    float MaxEnginePower() const override { return m_MaxEnginePower * m_Mass; }
    float ForwardSpeed() const override { return m_ForwardSpeed; }
    float Throttle() const override { return m_Throttle; }
    float Lift() const { return m_Lift * m_Mass; }
    float RollEffect() const { return m_RollEffect * m_Mass; }
    float PitchEffect() const { return m_PitchEffect * m_Mass; }
    float YawEffect() const { return m_YawEffect * m_Mass; }
    float BankedTurnEffect() const { return m_BankedTurnEffect * m_Mass; }
    bool IsOnWheels() const;
    /// Whether ground lies within this distance in that direction.
    bool CheckGroundDistance(float distance, engine::Vector3 direction) const;
    const Box& Bounds() const { return airplaneBounds; }
    const engine::Ref<VehicleComponents>& Vehicle() const { return vehicle; }
    engine::Ref<VehicleBlueprintId> GetID();
    engine::Ref<VehicleBlueprintId> ID() { return GetID(); }
    engine::Event<const engine::Ref<AirplaneController>&>& Destroyed() { return destroyed; }

    bool AirBrakes = false;
    float RollAngle = 0, PitchAngle = 0;                                  ///< radians
    float RollInput = 0, PitchInput = 0, YawInput = 0, ThrottleInput = 0; ///< -1..1
    bool IsStucked = false;
    bool EnableDistanceDestroy = false; ///< its spawner removes it far from the player
    bool IsSpawnInAir = false;

private:
    void OnFirstFrame() override { Initialize(true); }
    void OnPhysicsStep(float) override;
    void OnContactEnter(const engine::Contact& contact) override;
    void OnObjectDestroyed() override { destroyed.Raise(this); }

    void CalculateAngles();
    void AutoLevel();
    void CalculateDrag();
    void ResetDrag();
    void ApplyAerodynamicEffect(float step);
    void ApplyForces();
    void Taxi(float yawInput, float throttleInput, float step);
    void PlaceInAir(float alt);
    void RememberSpawnPose();

    float m_MaxEnginePower = 40;
    float m_Lift = 0.002f;
    float m_ZeroLiftSpeed = 300; ///< metres per second at which lift has faded
    float m_RollEffect = 1, m_PitchEffect = 1, m_YawEffect = 0.2f, m_BankedTurnEffect = 0.5f;
    float m_AerodynamicEffect = 0.02f;                     ///< how fast velocity and nose line up
    float m_AutoTurnPitch = 0.5f;                          ///< nose-up input in a bank
    float m_AutoRollLevel = 0.2f, m_AutoPitchLevel = 0.2f; ///< input per radian while the stick is released
    float m_AirBrakesEffect = 3;                           ///< factor on drag
    float m_ThrottleChangeSpeed = 0.3f;                    ///< a second
    float m_DragIncreaseFactor = 0.001f;                   ///< per metre per second
    engine::Ref<engine::Sceneling> m_CenterOfMass;         ///< may be missing
    float minCrashSpeed = 20;                              ///< metres per second
    float maxCrashDamage = 0.25f;                          ///< share of all hit points at 100 metres per second
    Box airplaneBounds;
    float groundRotationSpeed = 5; ///< degrees per second

    float m_Throttle = 0, m_ForwardSpeed = 0, m_EnginePower = 0;
    float m_OriginalDrag = 0, m_OriginalAngularDrag = 0;
    float m_AeroFactor = 0;       ///< 0..1, how well nose and velocity line up
    float m_BankedTurnAmount = 0; ///< sine of the roll angle
    float m_Mass = 0;
    bool m_IsActive = false, m_IsInitialized = false;
    engine::Ref<engine::Body> m_Rigidbody;
    engine::Ref<Health> m_Health;
    engine::Ref<AirplaneAudio> m_Audio;
    DurationTimer m_StuckCheckTimer{TimeType::Fixed}, m_CrashDamageTimer;
    engine::List<engine::Ref<AirplaneWheel>> m_AeroplaneWheels;
    engine::Vector3 m_SpawnPosition;
    engine::Quaternion m_SpawnRotation;
    engine::Ref<VehicleBlueprintId> m_ID;
    engine::Event<const engine::Ref<AirplaneController>&> destroyed;
};

}
