#pragma once
#include "foundation/input/InputActionsDefinition.h"

namespace App {

enum class InputFilterKind : int32_t { Any, Keyboard, Touchscreen, Gamepad, ActionName, GamepadName };

/// Whether the tool that edits the input definitions shows an action's details.
struct InputActionMeta {
    ENGINE_RECORD(InputActionMeta)
    bool fold = true;
};

/// How that tool was left. The game itself never reads it.
class InputWindowData final : public engine::Asset {
    ENGINE_TYPE(InputWindowData)
public:
    /// Once: the mode to try things in comes from the definitions.
    void TryInitialize(const InputActionsDefinition& definitions);

    engine::Vector2 actionsScroll, gamepadsScroll, playmodeScroll;
    int selectedView = 0;
    engine::List<bool> actionFolds, gamepadFolds;
    std::string actionFilterText;
    InputFilterKind actionFilterKind = InputFilterKind::Any;
    std::string modeName;
    bool useCustomMode = false;
    InputModeDefinition customMode;
    bool initialized = false;
};

struct InputWindowDataProvider {
    static constexpr const char* Folder = "Assets/input";
    static constexpr const char* Path = "Assets/input/InputWindowData.asset";
    /// What the tool loaded; nothing without it.
    static engine::Ref<InputWindowData> Get() { return s_Data; }
    static void Set(const engine::Held<InputWindowData>& data) { s_Data = data; }

private:
    static inline engine::Held<InputWindowData> s_Data;
};

}
