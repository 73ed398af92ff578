#pragma once
#include "engine/math/Rotation.h"
#include "engine/scene/Component.h"

namespace engine {

/// Interpolates an object that code moves in its physics step hook, such as a chase camera, as bodies are interpolated.
/// Moving it at any other time teleports it.
class StepSmoother final : public Builtin {
    ENGINE_TYPE(StepSmoother)
private:
    friend struct StepSmoothers;
    struct Pose {
        Vector3 position;
        Quaternion rotation;
    };
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnMarkedDestroyed() override { OnObjectDisabled(); }
    Pose Here() const;
    void Show(const Pose& pose);
    void Jump();

    Pose m_Before, m_Now, m_Shown; ///< against the parent
};

}
