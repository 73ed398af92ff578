#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace App {

/// Which device the player holds, and the hints on the screen that depend on it.
class InputHelperManager final : public engine::Component {
    ENGINE_TYPE(InputHelperManager)
public:
    static bool IsGamepad();
    static bool IsKeyboard();
    static bool WasMouseClick();

    engine::Event<>& ControllerChanged() { return m_ControllerChanged; }
    void RefreshElements();

private:
    void OnFrame(float) override;

    engine::Event<> m_ControllerChanged;
    int m_LastDevice = 0;
};

}
