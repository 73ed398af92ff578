#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"

namespace engine {
class Body;
}

namespace App {

/// Who climbs, swims, flies or hangs on a rope has no weight. One may begin before the other ends: the last that began
/// rules, and after them all the body is as it was.
class GravitySuspension final : public engine::Component {
    ENGINE_TYPE(GravitySuspension)
public:
    /// Drag as the body's own, which stays without one.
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
    bool m_UsesGravity = true; ///< without claims, as the drag
    float m_Drag = 0;
};

}
