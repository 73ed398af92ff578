#pragma once
#include "foundation/app/gameplay/GameplayObject.h"

namespace engine {
class Camera;
}

namespace App {

class InputActions;
class MiniMap;

/// Moves the camera of the large map by finger or stick.
class MoveMap final : public GameplayObject {
    ENGINE_TYPE(MoveMap)
public:
    const engine::Ref<engine::Camera>& MapCamera() const { return m_MapCamera; }
    void SetMapCamera(const engine::Ref<engine::Camera>& camera) { m_MapCamera = camera; }
    float GetHeight() const { return Sceneling()->Scale().z * 5; }

protected:
    void OnInitialize() override;
    void OnFrame(float) override;

private:
    void Pan(engine::Vector2 axes, float factor);

    float StickSensitivity = 1.5f; ///< heights of the screen in a second
    engine::Ref<engine::Camera> m_MapCamera;
    engine::Ref<InputActions> input;
    engine::Ref<MiniMap> miniMap;
};

}
