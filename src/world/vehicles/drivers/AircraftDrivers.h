#pragma once
#include "world/vehicles/drivers/AbstractVehicleDriver.h"

namespace App {

/// Takes the seat in one step, without an animation, and hands the aircraft to the manager of its kind.
class AircraftDriver : public AbstractVehicleDriver {
    ENGINE_TYPE(AircraftDriver)
protected:
    /// Nobody is pulled out of an aircraft.
    const AnimatorState* GetThrowOutDriverState() const override { return nullptr; }
    void RunDirectlySitting_Internal(const engine::Ref<VehicleComponents>&) override { TakeSeat(); }
    void OnFrame(float) override;
    void TakeSeat();
    /// "vehicle.enter" or "vehicle.leave", for the player only.
    void Announce(bool isEntering);

    /// The pilot sits.
    virtual void HandOver() = 0;
    /// Once a frame while he sits.
    virtual void WatchManager() {}
};

class AirplaneDriver final : public AircraftDriver {
    ENGINE_TYPE(AirplaneDriver)
public:
    bool Runnable(bool useTargetTrigger, bool checkOpenableVelocity) const override;
    bool Running() const override;
    void Stop() override;
    engine::List<HintDefinition>& GetControlHints() const override;

private:
    VehicleType GetVehicleType() const override { return VehicleType::Airplane; }
    App::CharacterMode CharacterMode_Internal() const override { return App::CharacterMode::Airplane; }
    const AnimatorState* GetSittingState() const override;
    bool GetUseVehicleParameter() const override;
    void SetUseVehicleParameter(bool useVehicle) override;
    void SetVehicled(bool vehicled, engine::Ref<VehicleComponents> vehicle, bool fixRotation, bool) override;
    void ExitedFromVehicle() override;
    void HandOver() override;
    void WatchManager() override;
};

class HelicopterDriver final : public AircraftDriver {
    ENGINE_TYPE(HelicopterDriver)
public:
    bool CanLand() const;
    /// Lands, where that is possible; the pilot gets out when the helicopter is down.
    void Stop() override;
    /// A transformable vehicle becomes a helicopter, or stops being one.
    void SetTransformableDriver(bool isVehicled, bool isMorphTransforming,
                                const engine::Ref<VehicleComponents>& vehicle);
    engine::List<HintDefinition>& GetControlHints() const override;

private:
    VehicleType GetVehicleType() const override { return VehicleType::Helicopter; }
    App::CharacterMode CharacterMode_Internal() const override { return App::CharacterMode::Helicopter; }
    const AnimatorState* GetSittingState() const override;
    bool GetUseVehicleParameter() const override;
    void SetUseVehicleParameter(bool useVehicle) override;
    void SetVehicled(bool vehicled, engine::Ref<VehicleComponents> vehicle, bool fixRotation,
                     bool isMorphTransforming) override;
    void ExitedFromVehicle() override;
    void HandOver() override;
    void WatchManager() override;
};

class GliderDriver final : public AircraftDriver {
    ENGINE_TYPE(GliderDriver)
public:
    void Stop() override;

private:
    VehicleType GetVehicleType() const override { return VehicleType::Glider; }
    App::CharacterMode CharacterMode_Internal() const override { return App::CharacterMode::Glider; }
    const AnimatorState* GetSittingState() const override;
    bool SittingIn() const override;
    bool GetUseVehicleParameter() const override;
    void SetUseVehicleParameter(bool useVehicle) override;
    void ExitedFromVehicle() override;
    void HandOver() override;
};

}
