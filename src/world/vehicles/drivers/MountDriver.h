#pragma once
#include "engine/animation/AnimatorController.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"

namespace App {

/// On the rider's seated locomotion state.
class SittingOnMountStateMachineBehaviour final : public engine::StateBehaviour {
    ENGINE_TYPE(SittingOnMountStateMachineBehaviour)
public:
    void OnStateEnter(engine::Animator&, const engine::StateInfo&, int) override;
    void OnStateExit(engine::Animator&, const engine::StateInfo&, int) override;

    std::function<void()> Enter, Exit;
};

/// Rides a horse. The animator climbs on and off; the driver keeps the rider at the saddle, and he keeps his weapons.
class MountDriver final : public AbstractVehicleDriver {
    ENGINE_TYPE(MountDriver)
public:
    void Stop() override;
    engine::List<HintDefinition>& GetControlHints() const override;
    void SetVertical(float value);
    void SetHorizontal(float value);
    /// His hands hold no gun.
    bool KeepHandles() const;
    void HandleSittingState(bool isSitting);
    /// From the seat to the rider's root while he climbs on or off.
    static engine::Vector3 GetMountingOffset() { return {0, -0.9f, 0}; }

private:
    VehicleType GetVehicleType() const override { return VehicleType::Mount; }
    App::CharacterMode CharacterMode_Internal() const override { return App::CharacterMode::Mount; }
    const AnimatorState* GetSittingState() const override;
    const AnimatorState* GetThrowOutDriverState() const override { return nullptr; }
    bool GetUseVehicleParameter() const override;
    void SetUseVehicleParameter(bool useVehicle) override;
    void EnteringToVehicle() override;
    void ExitedFromVehicle() override;
    void RunDirectlySitting_Internal(const engine::Ref<VehicleComponents>&) override { AnnounceOnce(); }
    void OnFrame(float deltaTime) override;
    void OnLateFrame(float deltaTime) override;
    void OnInverseKinematics(int) override;
    void AnnounceOnce();

    bool enterMessageTriggered = false;
    engine::Vector3 dismountPosition;
    bool handleIK = false; ///< feet and hands are pinned to stirrups and reins
};

}
