#pragma once
#include "engine/math/Rotation.h"
#include "engine/scene/Component.h"

namespace engine {

/// For chase cameras and whatever else code moves in its physics step hook: shows the object between its places at the
/// last two steps, as bodies do by themselves. Moving it at any other time is a jump.
class StepSmoother final : public Builtin {
    ENGINE_TYPE(StepSmoother)
private:
    friend struct StepSmoothers;
    struct Place {
        Vector3 position;
        Quaternion rotation;
    };
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void Vanish() override { OnObjectDisabled(); }
    Place Here() const;
    void Show(const Place& place);
    void Jump();

    Place m_Before, m_Now, m_Shown; ///< against the parent
};

}
