/*
 * Describes the state of an input window to the engine, such as scroll positions, folds, filter
 * and chosen mode, and fills in the development defaults once.
 */
#include "input/hints/InputWindowData.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::InputFilterKind) {
    // Each name is paired with a fixed number; a new kind needs a number that is not taken.
    type.values = {{"Any", 0}, {"Keyboard", 1}, {"Touchscreen", 2}, {"Gamepad", 3}, {"ActionName", 4}, {"GamepadName", 5}};
}
ENGINE_DESCRIBE(App::InputActionMeta) { type.Field("fold", &InputActionMeta::fold); }
ENGINE_DESCRIBE(App::InputWindowData) {
    type.Field("actionsScroll", &InputWindowData::actionsScroll);
    type.Field("gamepadsScroll", &InputWindowData::gamepadsScroll);
    type.Field("playmodeScroll", &InputWindowData::playmodeScroll);
    type.Field("selectedView", &InputWindowData::selectedView);
    type.Field("actionFolds", &InputWindowData::actionFolds);
    type.Field("gamepadFolds", &InputWindowData::gamepadFolds);
    type.Field("actionFilterText", &InputWindowData::actionFilterText);
    type.Field("actionFilterKind", &InputWindowData::actionFilterKind);
    type.Field("modeName", &InputWindowData::modeName);
    type.Field("useCustomMode", &InputWindowData::useCustomMode);
    type.Field("customMode", &InputWindowData::customMode);
    type.Field("initialized", &InputWindowData::initialized);
}

namespace App {

void InputWindowData::TryInitialize(const InputActionsDefinition& definitions) {
    // The flag is set and its old value tested in one step. It is described with the other fields,
    // so a state that comes back with it set keeps its own choices instead of the defaults.
    if (std::exchange(initialized, true)) return;
    modeName = definitions.defaultDevelModeName;
    // Emptied first, so whatever is not set below has its default value.
    customMode = {};
    customMode.gamepadName = definitions.defaultDevelGamepadName;
    customMode.platformGroup = definitions.defaultDevelPlatformGroup;
    customMode.isDevel = true;
}

}
