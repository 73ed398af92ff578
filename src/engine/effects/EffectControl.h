#pragma once
#include "engine/core/Event.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Component.h"

namespace engine {

/// The settings that the parts of one effect share. Material fades follow its visible flag; beams read its length.
class EffectControl final : public Component {
    ENGINE_TYPE(EffectControl)
public:
    bool m_IsVisible = true;
    float m_MoveDistance = 20;     ///< metres: the length of a beam
    float m_ColliderRadius = 0.1f; ///< metres that hit effects stay in front of the surface
    LayerMask m_LayerMask{LayerMask::Everything};
    /// Raised by a beam whenever it touches another collider.
    Event<const RayHit&> Collided;
};

/// Grows along its object's forward axis when it is shown, and draws back when it is notified to end.
class TentacleEffect final : public Component {
    ENGINE_TYPE(TentacleEffect)
public:
    /// `speed` in metres per second.
    void End(float speed) { m_RetractSpeed = speed; }

private:
    void OnObjectCreated() override { m_FullScale = Sceneling()->LocalScale(); }
    void OnObjectEnabled() override;
    void OnFrame(float deltaTime) override;

    float m_Length = 5;     ///< metres when fully out
    float m_GrowSpeed = 15; ///< metres a second
    float m_RetractSpeed = 0;
    float m_Extent = 0; ///< metres
    Vector3 m_FullScale = Vector3::One;
};

}
