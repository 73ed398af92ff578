#pragma once
#include "engine/core/Payload.h"
#include "engine/scene/Component.h"

namespace App {

/// The target of the third-person camera. It moves smoothly between targets.
class CameraAnchor final : public engine::Component {
    ENGINE_TYPE(CameraAnchor)
public:
    void Set(const engine::Ref<engine::Sceneling>& target, engine::Vector3 offset);
    void TeleportToTarget();
    const engine::Ref<engine::Sceneling>& Target() const { return m_Target; }
    engine::Vector3 Offset() const { return m_Offset; } ///< metres, in world axes

private:
    void OnObjectCreated() override;
    void OnPhysicsStep(float) override { Place(); }
    void OnFrame(float deltaTime) override;
    void OnLateFrame(float) override { Place(); }
    void Place();
    void OnRespawned(const engine::Payload& sender, const engine::Payload& data);

    engine::Ref<engine::Sceneling> m_Target;
    engine::Vector3 m_Offset;
    float transitionSpeed = 0.8f;   ///< metres a second
    engine::Vector3 remainDistance; ///< still to go
    bool respawned = true;          ///< jump to the next target
};

}
