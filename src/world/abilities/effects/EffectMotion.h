#pragma once
#include "engine/math/Math.h"
#include "engine/scene/Component.h"

namespace App {

/// Puts a falling model back to its start and launches its body, each time its effect is shown.
class LaunchOnShow final : public engine::Component {
    ENGINE_TYPE(LaunchOnShow)
private:
    void OnObjectCreated() override { m_Start = Sceneling()->LocalPosition(); }
    void OnObjectEnabled() override;
    void OnObjectDisabled() override { Sceneling()->SetLocalPosition(m_Start); }

    engine::Vector3 m_Velocity; ///< metres a second, in its parent's axes
    engine::Vector3 m_Start;
};

}
