/*
 * Describes the types of the input configuration to the engine, field by field, and finds modes,
 * gamepads, controls and actions in it by name. InputActionsDefinition is the root: its lists hold
 * the modes, actions and gamepads, an action holds groups per device, and a group holds the single
 * inputs with their conditions. The lookups walk these lists from the start and return pointers
 * into them, or null when nothing fits.
 */
#include "input/InputActionsDefinition.h"
#include "engine/core/Describe.h"

// Names and numbers come from one list macro, so a condition added there appears here by itself.
ENGINE_DESCRIBE_ENUM(App::InputCondition) {
// #name makes the text out of the enumerator, so text and identifier cannot drift apart.
#define APP_VALUE(name, number) type.values.push_back({#name, number});
    APP_INPUT_CONDITIONS(APP_VALUE)
#undef APP_VALUE
}
ENGINE_DESCRIBE(App::SavedInputCondition) { type.Field("ConditionType", &SavedInputCondition::ConditionType); }
// Describes only the list; ConditionType is described once, with SavedInputCondition.
ENGINE_DESCRIBE(App::ByPanelTypeCondition) { type.Field("PanelTypes", &ByPanelTypeCondition::PanelTypes); }
ENGINE_DESCRIBE(App::BySceneTypeCondition) { type.Field("SceneTypes", &BySceneTypeCondition::SceneTypes); }

// Unlike the conditions, these values are written out by hand, so a new enumerator must be added
// here with its number.
ENGINE_DESCRIBE_ENUM(App::AxisPolarity) { type.values = {{"Any", 0}, {"Positive", 1}, {"Negative", 2}}; }
ENGINE_DESCRIBE_ENUM(App::InputCombination) { type.values = {{"Button", 0}, {"Axis", 1}}; }
ENGINE_DESCRIBE_ENUM(App::InputMappingKind) { type.values = {{"Button", 0}, {"Axis", 1}, {"Axes2", 2}, {"ButtonAndAxis", 3}}; }
// The numbers 0 to 2 mean the same as in InputMappingKind; only ButtonAndAxis, 3, has no
// counterpart for a gamepad.
ENGINE_DESCRIBE_ENUM(App::GamepadInputMappingKind) { type.values = {{"Button", 0}, {"Axis", 1}, {"Axes2", 2}}; }

ENGINE_DESCRIBE(App::CombinedButtonDefinition) {
    type.Field("axis", &CombinedButtonDefinition::axis);
    type.Field("keyCode", &CombinedButtonDefinition::keyCode);
}
// The threshold and the flag that switches it on are separate fields, so a value can stay stored
// while the flag is off.
ENGINE_DESCRIBE(App::CombinedAxisDefinition) {
    type.Field("axis", &CombinedAxisDefinition::axis);
    type.Field("invert", &CombinedAxisDefinition::invert);
    type.Field("useCustomPressThreshold", &CombinedAxisDefinition::useCustomPressThreshold);
    type.Field("pressThreshold", &CombinedAxisDefinition::pressThreshold);
}
// Button and axis are both described, whichever of the two the combination selects.
ENGINE_DESCRIBE(App::InputCombinationDefinition) {
    type.Field("combination", &InputCombinationDefinition::combination);
    type.Field("combinedButton", &InputCombinationDefinition::combinedButton);
    type.Field("combinedAxis", &InputCombinationDefinition::combinedAxis);
}
// Conditions, combinations and icon are described here and not repeated in the button, axis and
// two-axes descriptions below.
ENGINE_DESCRIBE(App::InputDefinition) {
    type.Field("conditions", &InputDefinition::conditions);
    type.Field("combinations", &InputDefinition::combinations);
    type.Field("icon", &InputDefinition::icon);
}
ENGINE_DESCRIBE(App::ButtonInputDefinition) {
    type.Field("axis", &ButtonInputDefinition::axis);
    type.Field("keyCode", &ButtonInputDefinition::keyCode);
    type.Field("invert", &ButtonInputDefinition::invert);
    type.Field("bypassConditions", &ButtonInputDefinition::bypassConditions);
}
ENGINE_DESCRIBE(App::AxisInputDefinition) {
    type.Field("isDigital", &AxisInputDefinition::isDigital);
    type.Field("axis", &AxisInputDefinition::axis);
    type.Field("invert", &AxisInputDefinition::invert);
    type.Field("useCustomPressThreshold", &AxisInputDefinition::useCustomPressThreshold);
    type.Field("pressThreshold", &AxisInputDefinition::pressThreshold);
    type.Field("polarity", &AxisInputDefinition::polarity);
}
// A pair can be given as one axis or as a horizontal and a vertical one; each direction has its
// own inversion.
ENGINE_DESCRIBE(App::Axes2InputDefinition) {
    type.Field("isDigital", &Axes2InputDefinition::isDigital);
    type.Field("axis", &Axes2InputDefinition::axis);
    type.Field("horizontalAxis", &Axes2InputDefinition::horizontalAxis);
    type.Field("verticalAxis", &Axes2InputDefinition::verticalAxis);
    type.Field("invertHorizontal", &Axes2InputDefinition::invertHorizontal);
    type.Field("invertVertical", &Axes2InputDefinition::invertVertical);
}
ENGINE_DESCRIBE(App::Axes2ModificationDefinition) {
    type.Field("simulateScreenPad", &Axes2ModificationDefinition::simulateScreenPad);
    type.Field("minMultiplier", &Axes2ModificationDefinition::minMultiplier);
    type.Field("maxMultiplier", &Axes2ModificationDefinition::maxMultiplier);
}
// One list for each sort of input, next to the name of the gamepad that the group is for.
ENGINE_DESCRIBE(App::InputGroupDefinition) {
    type.Field("gamepadName", &InputGroupDefinition::gamepadName);
    type.Field("buttons", &InputGroupDefinition::buttons);
    type.Field("axisList", &InputGroupDefinition::axisList);
    type.Field("axes2List", &InputGroupDefinition::axes2List);
}
// Keyboard and touch screen have one group each, while gamepads have a list, as each group names
// its own gamepad. actionName is the key for TryGetAction.
ENGINE_DESCRIBE(App::InputActionDefinition) {
    type.Field("actionName", &InputActionDefinition::actionName);
    type.Field("kind", &InputActionDefinition::kind);
    type.Field("keyboardGroup", &InputActionDefinition::keyboardGroup);
    type.Field("gamepadGroups", &InputActionDefinition::gamepadGroups);
    type.Field("touchScreenGroup", &InputActionDefinition::touchScreenGroup);
    type.Field("gamepadsAxes2Modification", &InputActionDefinition::gamepadsAxes2Modification);
    type.Field("virtualAxisSpeed", &InputActionDefinition::virtualAxisSpeed);
    type.Field("snapAxis", &InputActionDefinition::snapAxis);
    type.Field("snapHorizontalAxis", &InputActionDefinition::snapHorizontalAxis);
    type.Field("snapVerticalAxis", &InputActionDefinition::snapVerticalAxis);
    type.Field("localizedNameID", &InputActionDefinition::localizedNameID);
    type.Field("localizedDescriptionID", &InputActionDefinition::localizedDescriptionID);
    type.Field("doublePressInfo", &InputActionDefinition::doublePressInfo);
    type.Field("conditions", &InputActionDefinition::conditions);
}
// modeName is the key for TryGetMode; gamepadName refers to a gamepad by name and not by pointer.
ENGINE_DESCRIBE(App::InputModeDefinition) {
    type.Field("modeName", &InputModeDefinition::modeName);
    type.Field("platformGroup", &InputModeDefinition::platformGroup);
    type.Field("gamepadName", &InputModeDefinition::gamepadName);
    type.Field("cursorLockable", &InputModeDefinition::cursorLockable);
    type.Field("isDevel", &InputModeDefinition::isDevel);
}
// controlName and kind together form the key for TryGetInput. Button, axis and axes2 are all
// described, whatever the kind.
ENGINE_DESCRIBE(App::GamepadInputDefinition) {
    type.Field("controlName", &GamepadInputDefinition::controlName);
    type.Field("kind", &GamepadInputDefinition::kind);
    type.Field("button", &GamepadInputDefinition::button);
    type.Field("axis", &GamepadInputDefinition::axis);
    type.Field("axes2", &GamepadInputDefinition::axes2);
    type.Field("icon", &GamepadInputDefinition::icon);
    type.Field("iconInvert", &GamepadInputDefinition::iconInvert);
}
ENGINE_DESCRIBE(App::GamepadDefinition) {
    type.Field("gamepadName", &GamepadDefinition::gamepadName);
    type.Field("inputs", &GamepadDefinition::inputs);
}
// The three lists at the end are the ones that the lookups below search.
ENGINE_DESCRIBE(App::InputActionsDefinition) {
    type.Field("defaultDevelModeName", &InputActionsDefinition::defaultDevelModeName);
    type.Field("defaultDevelGamepadName", &InputActionsDefinition::defaultDevelGamepadName);
    type.Field("defaultDevelPlatformGroup", &InputActionsDefinition::defaultDevelPlatformGroup);
    type.Field("modes", &InputActionsDefinition::modes);
    type.Field("actions", &InputActionsDefinition::actions);
    type.Field("gamepads", &InputActionsDefinition::gamepads);
}

namespace App {

// Gives the condition type alone; panel or scene lists do not show in the text.
std::string SavedInputCondition::ToString() const { return engine::EnumText(ConditionType); }

// The name alone is not enough, since one control may be listed both as Button, 0, and as Axes2,
// 2. The result points into inputs, so it must not be kept across a change of that list.
const GamepadInputDefinition* GamepadDefinition::TryGetInput(std::string_view controlName, GamepadInputMappingKind kind) const {
    return inputs.Find([&](const GamepadInputDefinition& input) { return input.controlName == controlName && input.kind == kind; });
}

// The mode belongs to this definition; callers only borrow it and have to expect null for an
// unknown name.
const InputModeDefinition* InputActionsDefinition::TryGetMode(std::string_view modeName) const {
    return modes.Find([&](const InputModeDefinition& mode) { return mode.modeName == modeName; });
}

const GamepadDefinition* InputActionsDefinition::TryGetGamepadByName(std::string_view gamepadName) const {
    // The list holds handles to gamepads, and the search follows each one it passes, so none of
    // them may be empty.
    const auto* found = gamepads.Find([&](const auto& gamepad) { return gamepad->gamepadName == gamepadName; });
    // Find gives a pointer to the handle, hence the test before the gamepad is taken out of it.
    return found ? found->Get() : nullptr;
}

// As with modes, an unknown name gives null, and the pointer is good only while the list stays
// unchanged.
const InputActionDefinition* InputActionsDefinition::TryGetAction(std::string_view actionName) const {
    return actions.Find([&](const InputActionDefinition& action) { return action.actionName == actionName; });
}

}
