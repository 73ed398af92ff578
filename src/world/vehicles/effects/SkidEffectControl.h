#pragma once
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class AudioSource;
class Body;
class Wheel;
}

namespace App {

class IHandbrakeVehicle;
class VehicleModesHandler;
class WheelEffects;

/// Shows smoke, marks and a squeal while an AI vehicle slides on its hand brake, and disables itself while nobody asks.
/// The player's vehicle shows them through `ShowSlip`, whenever its tyres slide.
class SkidEffectControl final : public engine::Component {
    ENGINE_TYPE(SkidEffectControl)
public:
    bool EffectEnabled() const { return checkTimer.Running(); }
    /// On checks at once and then twice a second; off ends a running effect.
    void SetEffectEnabled(bool isEnabled);
    bool EffectForced() const { return effectForced; }
    /// Shows the effect without checks.
    void SetEffectForced(bool isForced);
    void ShowSlip(bool isBraking);

private:
    void OnObjectCreated() override;
    void OnObjectDisabled() override { SetSkidding(false); }
    void OnFrame(float) override;
    bool IsSliding() const;
    void SetSkidding(bool isActive);

    engine::Ref<engine::AudioSource> audioSource; ///< the squeal
    bool isBike = false;
    engine::Ref<VehicleModesHandler> vehicleModesHandler;
    engine::Ref<engine::Body> _rigidbody;
    engine::Ref<IHandbrakeVehicle> handbrakeVehicle;
    engine::List<engine::Ref<engine::Wheel>> wheelColliders;
    engine::List<engine::Ref<WheelEffects>> wheelEffects;
    bool effectForced = false;
    bool skidActive = false;
    DurationTimer checkTimer, m_SlipTimer;
};

}
