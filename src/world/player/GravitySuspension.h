#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"

namespace engine {
class Body;
}

namespace App {

/// Disables gravity for climbing, swimming, flying and ropes. These modes may overlap: the latest one
/// wins, and after the last one the body's own values return.
class GravitySuspension final : public engine::Component {
    ENGINE_TYPE(GravitySuspension)
public:
    /// Without `drag` the body keeps its own.
    static void Begin(const engine::Component& mode, std::optional<float> drag = {});
    static void End(const engine::Component& mode);

private:
    struct Claim {
        const engine::Component* mode; ///< only compared
        std::optional<float> drag;
    };
    void Apply();

    engine::List<Claim> m_Claims;
    engine::Ref<engine::Body> m_Rigidbody;
    bool m_UsesGravity = true; ///< the body's own, as the drag
    float m_Drag = 0;
};

}
