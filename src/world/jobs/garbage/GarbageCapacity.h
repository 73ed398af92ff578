#pragma once
#include "engine/scene/Component.h"

namespace App {

/// How full the player's garbage truck is, eased for the HUD's bar. One for each scene.
class GarbageCapacity final : public engine::Component {
    ENGINE_TYPE(GarbageCapacity)
public:
    /// Created at its first use.
    static engine::Ref<GarbageCapacity> Instance();

    /// Eases the bar to so many containers.
    void SetValue(int value, float delay, bool isUp);
    /// Empties the bar from full within so many seconds.
    void Dump(float delay);
    void StopDump();
    void ResetSlider();
    void Activate() { IsActive = true; }
    void Deactivate() { IsActive = false; }

    float Progress = 0;    ///< 0..1
    bool IsActive = false; ///< the player drives a garbage truck

private:
    void OnObjectCreated() override { instance = this; }
    void OnFrame(float deltaTime) override;

    float nextValue = 0;      ///< 0..1
    double startFillTime = 0; ///< game time
    float dumpingDelay = 0;   ///< seconds
    bool up = false, canDoAction = false, inDump = false;

    static inline engine::Ref<GarbageCapacity> instance; ///< tests false once its scene is gone
};

}
