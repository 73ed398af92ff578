#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/damage/MaterialOverride.h"
#include "world/player/camera/ThirdPersonCamera.h"

namespace App {

/// Ropes, posts and gate of one side of the ring: translucent while the hero's camera looks in over them.
class RingSide final : public engine::Component {
    ENGINE_TYPE(RingSide)
    static constexpr float Before = 0.4f; ///< metres before the ropes, where the eye would cut them open

    void OnLateFrame(float) override {
        const auto director = ServiceLocator::Get<GameplayDirector>(false);
        const auto camera = director ? director->Camera() : nullptr;
        const auto rig = camera ? camera->Sceneling()->FindInParents<ThirdPersonCamera>() : nullptr;
        const bool isInTheWay =
            rig && rig->IsEnabled() &&
            Dot(camera->Sceneling()->Position() - Sceneling()->Position(), m_Outwards) > m_Distance - Before;
        if (isInTheWay == m_Look.IsActive()) return;
        if (isInTheWay)
            m_Look.Apply(Sceneling(), m_Material);
        else
            m_Look.Restore();
    }
    void OnObjectDisabled() override { m_Look.Restore(); }

    engine::Vector3 m_Outwards;                ///< out of the ring
    float m_Distance = 0;                      ///< metres from this object to the ropes
    engine::Held<engine::Material> m_Material; ///< translucent, with vertex colours
    MaterialOverride m_Look;
};

}

ENGINE_DESCRIBE(App::RingSide) {
    ENGINE_FIELD(m_Outwards);
    ENGINE_FIELD(m_Distance);
    ENGINE_FIELD(m_Material);
    type.Order(engine::Hook::LateFrame, 1000); // after the cameras have moved
}
