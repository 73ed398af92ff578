#pragma once
#include "engine/input/KeyCode.h"
#include "engine/scene/Component.h"

namespace engine {

/// Lets a key do what a click on the button or toggle of its object does.
class DemoKey final : public Component {
    ENGINE_TYPE(DemoKey)
private:
    void OnFrame(float delta) override;
    KeyCode m_Key = KeyCode::None;
};

}
