#pragma once
#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "engine/scene/Component.h"

namespace App {

class VoxelLight;

/// Makes a light flash once when it is told to.
class ExcavationFlashLight : public engine::Component {
    ENGINE_TYPE(ExcavationFlashLight)
public:
    void TriggerFlash();

protected:
    bool isActive = false;

private:
    void OnObjectCreated() final;
    void OnFrame(float deltaTime) final;

    engine::Curve strengthOverTime{{{0, 0}, {0.1f, 1}, {1, 0}}}; ///< over 0..1 of the duration, like the next
    engine::Gradient colorOverTime;
    float duration = 0.5f;              ///< seconds
    engine::Ref<VoxelLight> voxelLight; ///< the one beside it unless set
    float timer = 0;
};

/// The same whenever its object is shown.
class ExplosionFlashLight final : public ExcavationFlashLight {
    ENGINE_TYPE(ExplosionFlashLight)
private:
    void OnObjectEnabled() override { TriggerFlash(); }
    void OnObjectDisabled() override { isActive = false; }
};

}
