#pragma once
#include "engine/scene/Component.h"

namespace engine {

/// Follows an object from behind. Dragging beside the canvas, with a finger or a mouse button, turns it.
class DemoCamera final : public Component {
    ENGINE_TYPE(DemoCamera)
public:
    const Ref<engine::Sceneling>& Target() const { return m_Target; }
    /// Metres behind the target and above its feet; how quickly it swings behind one that moves, 0 for not at all.
    void Follow(const Ref<engine::Sceneling>& target, float distance = 4, float height = 1.3f, float swing = 0);

private:
    void OnFirstFrame() override;
    void OnLateFrame(float delta) override;
    Vector3 Middle() const;
    void Turn(float delta);

    Ref<engine::Sceneling> m_Target;
    float m_Distance = 4;  ///< metres
    float m_Height = 1.3f; ///< metres above the target that it looks at
    float m_Swing = 0;     ///< how quickly it swings behind a target that moves; 0 stays where the mouse left it
    float m_Yaw = 0, m_Pitch = 12;
    Vector3 m_At;     ///< where it looks, trailing behind the target
    float m_Away = 0; ///< metres behind it, less than it should be while something is in the way
    Vector2 m_Grip;   ///< where the finger was that turns it, pixels
    bool m_IsHeld = false;
    float m_SinceTurn = 10; ///< seconds since the player chose where to look
};

}
