#pragma once
#include "engine/input/KeyCode.h"
#include "engine/scene/Component.h"

namespace App {

/// Pushes its body once.
class ForceOnStart final : public engine::Component {
    ENGINE_TYPE(ForceOnStart)
private:
    void OnFirstFrame() override;

    engine::Vector3 force, relativeForce; ///< newtons, in the world and in its own axes
};

/// For authors: a key switches an object on and off.
class ScenelingByButton final : public engine::Component {
    ENGINE_TYPE(ScenelingByButton)
private:
    void OnFrame(float) override;

    engine::KeyCode key{};
    engine::Ref<engine::Sceneling> target;
};

}
