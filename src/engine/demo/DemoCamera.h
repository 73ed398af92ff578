#pragma once
#include "engine/scene/Component.h"

namespace engine {

/// Follows an object from behind and looks where the mouse or the right stick turns it.
class DemoCamera final : public Component {
    ENGINE_TYPE(DemoCamera)
public:
    const Ref<engine::Sceneling>& Target() const { return m_Target; }
    void SetTarget(const Ref<engine::Sceneling>& target) { m_Target = target; }

private:
    void OnFirstFrame() override;
    void OnLateFrame(float delta) override;
    Vector3 Middle() const;

    Ref<engine::Sceneling> m_Target;
    float m_Distance = 4;         ///< metres
    float m_Height = 1.3f;        ///< metres above the target that it looks at
    float m_Swing = 0;            ///< how quickly it swings behind a target that drives; 0 stays where the mouse left it
    float m_Yaw = 0, m_Pitch = 12;
    Vector3 m_At;                 ///< where it looks, trailing behind the target
};

}
