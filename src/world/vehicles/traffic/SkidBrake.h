#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/ai/AbstractAIScript.h"

namespace App {

class SkidEffectControl;

/// Forced braking with the skid effect on. All controllers but the one that follows the road obey it.
class SkidBrake final : public AbstractAIScript {
    ENGINE_TYPE(SkidBrake)
public:
    /// Seconds from now; replaces a running one.
    void ForceBrake(float duration);
    bool IsBreaking() const { return forceBrakeTimer.InProgress(); }

private:
    void OnObjectCreated() override;
    void OnFrame(float) override;
    void OnObjectDisabled() override;
    void SetEffect(bool isOn) const;

    engine::Ref<SkidEffectControl> skidEffectControl; ///< may be missing
    DurationTimer forceBrakeTimer;
};

}
