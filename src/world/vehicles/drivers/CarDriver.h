#pragma once
#include "world/vehicles/drivers/AbstractVehicleDriver.h"
#include "world/vehicles/transforming/TransformableObject.h"

namespace App {

class RadioPlayer;

/// Enters and leaves cars, as the driver or as a passenger. The animator's state decides what happens in a frame; this
/// class moves the character and the door to match.
class CarDriver final : public AbstractVehicleDriver,
                        public IUpdatableAgentComponent,
                        public ITransformableObjectInitializer {
    ENGINE_TYPE(CarDriver)
public:
    /// Enters through the handle that the character was sent to.
    void RunPassenger(bool stayInCar);
    /// A blocked door makes the driver slide over to the passenger side instead.
    bool CanStop() const override;
    void Stop() override;
    engine::List<HintDefinition>& GetControlHints() const override;
    bool CanUpdate() const override { return true; }
    void Update(float deltaTime) override;

    // Events of the door clips
    void OnOpenDoor();
    void OnCloseDoor();

    // Transformable cars
    using AgentComponent::Initialize;
    VehicleType DriverType() const override { return VehicleType::Car; }
    engine::Ref<App::TransformableObject> TransformableObject() const override { return m_TransformableObject; }
    void Initialize(const engine::Ref<engine::Sceneling>& ownerObject,
                    const engine::Ref<VehicleComponents>& vehicle) override;
    void Activate(const engine::Ref<engine::Sceneling>& ownerObject, const engine::Ref<VehicleComponents>& vehicle,
                  const TransformableSettings& source) override;
    void SetTransformableDriver(bool isVehicled, bool isMorphTransforming,
                                const engine::Ref<VehicleComponents>& vehicle);

    bool StayInCar = false; ///< an AI passenger does not flee when the car is damaged

private:
    using Object = engine::Ref<engine::Sceneling>;

    VehicleType GetVehicleType() const override { return VehicleType::Car; }
    App::CharacterMode CharacterMode_Internal() const override { return App::CharacterMode::Car; }
    const AnimatorState* GetSittingState() const override;
    const AnimatorState* GetThrowOutDriverState() const override;
    bool GetUseVehicleParameter() const override;
    void SetUseVehicleParameter(bool useVehicle) override;
    void OnInitialize(const engine::Ref<Agent>& agent) override;
    void OnRespawned() override;
    void OnDespawned() override;
    void ClearBeforeRun() override;
    void OnResetStates() override;
    void OnDriverColliderChanged(bool isEnabled) override;
    void RunDirectlySitting_Internal(const engine::Ref<VehicleComponents>& vehicle) override;
    void LoadThrowOutAnimations() override;
    void SetVehicled(bool vehicled, engine::Ref<VehicleComponents> vehicle, bool fixRotation,
                     bool isMorphTransforming) override;
    void ExitedFromVehicle() override;

    // One for each animator state; `time` is the state's normalized time
    void UpdateApproach(float deltaTime);
    void UpdateOpenDoor(float time, float deltaTime);
    void UpdateThrowOut(float time);
    void UpdateGetIn(float time, float deltaTime);
    void UpdateChangeSeatsEnter(float time, float deltaTime);
    void UpdateChangeSeatsLeave(float time, float deltaTime);
    void UpdateSitting();
    void UpdateExit(float time, float deltaTime);
    void StepOutOfSeat();
    bool IsInWall() const;
    void BreakDoorGlass();
    float DoorGlassBottom() const;

    Object Door() const;
    Object Seat() const;
    Object ExitHandle() const;
    float OpenDoorYaw(bool isExit) const;
    void TurnDoor(float yaw, float maxDegrees) const;
    /// True when the character has arrived.
    bool StepTowards(engine::Vector3 position, engine::Quaternion rotation, float maxMetres, float maxDegrees);
    void SendLeaveOnce();
    void CheckDoor();
    void CheckDriverScale();
    void TryActivateRadio(bool isOn);
    void DressOff();
    void DressOn();
    void TryReEnableIgnoredCollisions(bool isForced);
    void OnPlayTransformEffect(const std::string& vehicleID);
    void OnPlayEffectEnd();

    float m_GettingInCarRotationSpeed = 250; ///< degrees per second
    float m_GettingInCarMoveSpeed = 3;       ///< metres per second
    float m_ChangeSeatsSpeed = 5;            ///< metres per second when leaving, blend rate per second when entering

    AnimatorEventBugFix m_DoorEvents{3};
    engine::Vector3 m_OwnScale = engine::Vector3::One; ///< AI characters differ in size
    bool exitMessageTriggered = false;
    engine::CallHandle m_CameraCollisionCall; ///< turns the camera's collision with cars on again
    engine::Ref<RadioPlayer> radioPlayer;
    engine::Ref<App::TransformableObject> m_TransformableObject;
    bool m_IsUseAsTransformableObject = false;                      ///< the car is changing form around the character
    engine::List<Object> m_DressOffClothes;                         ///< hidden for the ride
    engine::List<engine::Ref<engine::Collider>> m_IgnoredColliders; ///< an AI character walks out of these
    float m_CheckIgnoredCollidersTimer = 0;                         ///< seconds
};

}
