#pragma once
#include "world/vehicles/drivers/AbstractVehicleDriver.h"

namespace App {

class VehicleManagerBase;

/// Drives a vehicle that hides its pilot. He is seated in the first frame, without an animation, and is put out at the
/// handle once the vehicle's manager is no longer active.
class CabinDriver : public AbstractVehicleDriver {
    ENGINE_TYPE(CabinDriver)
public:
    bool Runnable(bool useTargetTrigger, bool checkOpenableVelocity) const override;
    bool Running() const override;
    /// Not during a transformation.
    bool CanStop() const override;
    void Stop() override;
    /// Takes the seat and hands the vehicle to the character.
    void ActivateDriver(bool isEnterInTransform = false);
    /// A transformable vehicle becomes one of this kind, or stops being one.
    void SetTransformableDriver(bool isVehicled, bool isMorphTransforming,
                                const engine::Ref<VehicleComponents>& vehicle);

protected:
    virtual engine::Ref<VehicleManagerBase> Manager() const = 0;
    virtual void ActivateManager(bool isEnterInTransform) = 0;
    /// Does nothing to a manager that is inactive.
    virtual void DeactivateManager(bool isExitInTransform) = 0;

    const AnimatorState* GetSittingState() const override;
    /// Nobody is pulled out of these.
    const AnimatorState* GetThrowOutDriverState() const override { return nullptr; }
    bool GetUseVehicleParameter() const override;
    void SetUseVehicleParameter(bool useVehicle) override;
    void SendForPlayer(engine::Name messageID);

private:
    void OnFrame(float) override;
    bool SittingIn() const override { return running && !moveTowardVehicleHandle; }
    void RunDirectlySitting_Internal(const engine::Ref<VehicleComponents>&) override { ActivateDriver(); }
    void SetVehicled(bool vehicled, engine::Ref<VehicleComponents> vehicle, bool fixRotation,
                     bool isMorphTransforming) override;
    /// The form that he sits in is hidden while its transition effect plays.
    bool IsMorphing() const;
};

class TankDriver final : public CabinDriver {
    ENGINE_TYPE(TankDriver)
public:
    bool HasMinigun() const;
    bool HasRockets() const;
    engine::List<HintDefinition>& GetControlHints() const override;

private:
    VehicleType GetVehicleType() const override { return VehicleType::Tank; }
    App::CharacterMode CharacterMode_Internal() const override { return App::CharacterMode::Tank; }
    engine::Ref<VehicleManagerBase> Manager() const override;
    void ActivateManager(bool) override;
    void DeactivateManager(bool) override;
};

class MechDriver final : public CabinDriver {
    ENGINE_TYPE(MechDriver)
public:
    engine::List<HintDefinition>& GetControlHints() const override;

private:
    VehicleType GetVehicleType() const override { return VehicleType::Mech; }
    App::CharacterMode CharacterMode_Internal() const override { return App::CharacterMode::Mech; }
    engine::Ref<VehicleManagerBase> Manager() const override;
    void ActivateManager(bool) override;
    void DeactivateManager(bool) override;
};

class TransformerDriver final : public CabinDriver {
    ENGINE_TYPE(TransformerDriver)
public:
    engine::List<HintDefinition>& GetControlHints() const override;

private:
    VehicleType GetVehicleType() const override { return VehicleType::Transformer; }
    App::CharacterMode CharacterMode_Internal() const override { return App::CharacterMode::Transformer; }
    engine::Ref<VehicleManagerBase> Manager() const override;
    void ActivateManager(bool isEnterInTransform) override;
    void DeactivateManager(bool isExitInTransform) override;
};

class AnimalDriver final : public CabinDriver {
    ENGINE_TYPE(AnimalDriver)
public:
    engine::List<HintDefinition>& GetControlHints() const override;

private:
    VehicleType GetVehicleType() const override { return VehicleType::Animal; }
    App::CharacterMode CharacterMode_Internal() const override { return App::CharacterMode::Animal; }
    bool GetUseVehicleParameter() const override;
    void SetUseVehicleParameter(bool useVehicle) override;
    engine::Ref<VehicleManagerBase> Manager() const override;
    void ActivateManager(bool isEnterInTransform) override;
    void DeactivateManager(bool isExitInTransform) override;
};

}
