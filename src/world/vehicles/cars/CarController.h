#pragma once
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/population/IResetable.h"
#include "world/vehicles/IVehicleController.h"

namespace engine {
class Body;
class NavObstacle;
class Wheel;
}

namespace App {

class VehicleComponents;
class VehicleUnderwater;
class WheelDeformation;
class WheelEffects;

enum class CarDriveType : int32_t { FrontWheelDrive, RearWheelDrive, FourWheelDrive };
enum class SpeedType : int32_t { MPH, KPH };

/// Car physics: turns steering, throttle and brakes into angles and torques on the wheels. The wheel lists are indexed
/// alike: 0 and 1 are the front wheels, 2 and 3 the rear wheels.
class CarController final : public engine::Component,
                            public ISoundableCar,
                            public IHandbrakeVehicle,
                            public IVehicleController,
                            public IVehicleAnimator,
                            public IParalyzable,
                            public IResetable {
    ENGINE_TYPE(CarController)
public:
    static constexpr float wheelMeshRotationSpeedConstant = 50;

    void Move(float steering, float accel, float footbrake, float handbrake) override;
    /// Applies the tuning. Runs before the first frame; call it again after changing the tuning.
    void Start();
    /// Turns the velocity after the heading, which keeps the car from sliding wide.
    void SteerHelper() override;
    void UpdateOldRotation() override;
    bool MoveEachFrame() const override { return false; }
    void SetMotion(float torque, int gear);

    /// Locks all wheels at once and ignores the inputs for so many seconds.
    void Paralyse(float duration);
    /// Only ignores the inputs.
    void Paralyze(float duration) override { paralyzeTimer.Run(duration); }
    void ResetStates() override;

    float CurrentSpeed() const;                   ///< miles per hour, whatever the speed type
    float MaxSpeed() const { return m_MaxSpeed; } ///< in the unit of the speed type
    void SetNewSpeed(float speed) { m_MaxSpeed = speed; }
    void ResetMaxSpeed() { m_MaxSpeed = m_Topspeed; }
    float MaxSteer() const { return m_MaximumSteerAngle; }
    float CurrentSteerAngle() const { return m_SteerAngle; }
    bool CustomSteerAngle() const override { return m_CustomSteerAngle; }
    void SetCustomSteerAngle(bool isCustom) override { m_CustomSteerAngle = isCustom; }
    bool OptimizedForAI() const { return m_OptimizedForAI; }
    /// Leaves the steer helper, the downforce and the cap at the authored top speed out of `Move`.
    void SetOptimizedForAI(bool isOptimized) override { m_OptimizedForAI = isOptimized; }

    float Revs() const { return m_Revs; } ///< 0..1
    /// Of a car that stands: nobody moves it on until they have settled.
    void ResetRevs() { m_GearNum = 0, m_GearFactor = m_Revs = 0; }
    float AccelInput() const { return m_AccelInput; }
    float BrakeInput() const { return m_BrakeInput; } ///< 0..1
    float HandbreakInput() const override { return m_HandbreakInput; }
    float GetRevs() const override { return m_Revs; }
    float GetAccelerationInput() const override { return m_AccelInput; }

    void Animate(float deltaTime) override;
    bool Animated() const override { return animated; }
    void SetAnimated(bool isAnimated) override;

    const engine::List<engine::Ref<engine::Wheel>>& WheelColliders() const { return m_WheelColliders; }
    const engine::List<engine::Ref<engine::Sceneling>>& Wheels() const { return m_WheelMeshes; }
    const engine::List<engine::Ref<App::WheelEffects>>& WheelEffects() const { return m_WheelEffects; }
    const engine::Ref<VehicleComponents>& Vehicle() const { return m_vehicle; }

    bool movementIsForcePaused = false; ///< `Move` and `Animate` do nothing
    bool Skidding = false;

    // Tuning
    CarDriveType m_CarDriveType = CarDriveType::FourWheelDrive;
    engine::Vector3 m_CentreOfMassOffset; ///< metres from the car's origin
    float m_MaximumSteerAngle = 0;        ///< degrees
    float m_SteerHelper = 0;              ///< 0..1
    float m_TractionControl = 0;          ///< 0..1
    float m_FullTorqueOverAllWheels = 0;  ///< newton metres
    float m_Downforce = 100;              ///< newtons per metre a second
    SpeedType m_SpeedType = SpeedType::MPH;
    float m_Topspeed = 200; ///< in the unit of the speed type
    int NoOfGears = 5;      ///< only for the sound
    float m_RevRangeBoundary = 1;
    float m_SlipLimit = 0;   ///< forward slip from which the traction control cuts the torque
    float m_BrakeTorque = 0; ///< a tenth of the foot brake's newton metres on each wheel

private:
    void OnObjectCreated() override;
    void OnFirstFrame() override { Start(); }
    void ApplyDrive(float accel, float footbrake, float handbrake);
    void CapSpeed();
    void UpdateGearbox();
    void AddDownforce();
    void TractionControl();
    bool IsDriven(int wheel) const;
    bool IsFlat(int wheel) const;

    engine::List<engine::Ref<engine::Wheel>> m_WheelColliders;
    engine::List<engine::Ref<engine::Sceneling>> m_WheelMeshes;      ///< one for each collider
    engine::List<engine::Ref<WheelDeformation>> m_WheelDeformations; ///< may be shorter or have gaps
    engine::List<engine::Ref<App::WheelEffects>> m_WheelEffects;
    int m_numOfSteeringWheels = 2;
    bool m_syncWheelsPosition_ColAndRend = true; ///< the visible wheels follow the suspension

    engine::Ref<engine::Body> m_Rigidbody;
    engine::Ref<VehicleComponents> m_vehicle;
    engine::Ref<VehicleUnderwater> vehicleUnderwater;   ///< may be missing
    engine::Ref<engine::NavObstacle> m_navmeshObstacle; ///< may be missing
    engine::List<engine::Vector3> initialWheelPositions;
    engine::List<engine::Quaternion> initialWheelRotations;
    engine::List<float> m_WheelSpins; ///< degrees that each visible wheel has turned
    DurationTimer paralyzeTimer;
    float m_ReverseTorque = 0;                                      ///< newton metres on each driven wheel
    float m_MaxHandbrakeTorque = std::numeric_limits<float>::max(); ///< locks the wheel
    float m_CurrentTorque = 0;                                      ///< newton metres that the traction control leaves
    float m_MaxSpeed = 0;
    float m_SteerAngle = 0;  ///< degrees
    float m_OldRotation = 0; ///< yaw in degrees at the last steer-helper step
    int m_GearNum = 0;
    float m_GearFactor = 0; ///< 0..1 within the gear
    float m_Revs = 0;
    float m_AccelInput = 0;
    float m_BrakeInput = 0;
    float m_HandbreakInput = 0;
    bool m_OptimizedForAI = false;
    bool m_CustomSteerAngle = false;
    bool animated = true;
};

}
