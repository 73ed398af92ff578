/*
 * Describes to the engine the state in which the editing tool was left, and fills its modes from
 * the definitions on first use.
 */
#include "foundation/input/hints/InputWindowData.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::InputFilterKind) {
    // The numbers must match the order of the enum in the header, from Any at 0 to GamepadName at
    // 5.
    type.values = {{"Any", 0},     {"Keyboard", 1},   {"Touchscreen", 2},
                   {"Gamepad", 3}, {"ActionName", 4}, {"GamepadName", 5}};
}
ENGINE_DESCRIBE(App::InputActionMeta) { ENGINE_FIELD(fold); }
ENGINE_DESCRIBE(App::InputWindowData) {
    ENGINE_FIELD(actionsScroll);
    ENGINE_FIELD(gamepadsScroll);
    ENGINE_FIELD(playmodeScroll);
    ENGINE_FIELD(selectedView);
    ENGINE_FIELD(actionFolds);
    ENGINE_FIELD(gamepadFolds);
    ENGINE_FIELD(actionFilterText);
    ENGINE_FIELD(actionFilterKind);
    ENGINE_FIELD(modeName);
    ENGINE_FIELD(useCustomMode);
    ENGINE_FIELD(customMode);
    ENGINE_FIELD(initialized);
}

namespace App {

void InputWindowData::TryInitialize(const InputActionsDefinition& definitions) {
    // The flag is a described field like the rest; once true, it keeps later calls from
    // overwriting the chosen mode.
    if (std::exchange(initialized, true)) return;
    modeName = definitions.defaultDevelModeName;
    customMode = {};
    customMode.gamepadName = definitions.defaultDevelGamepadName;
    customMode.platformGroup = definitions.defaultDevelPlatformGroup;
    customMode.isDevel = true;
}

}
