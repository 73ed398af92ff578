/*
 * Tells the engine's type descriptions which fields and enum values the input definitions have,
 * then implements lookups by name on the loaded assets. An InputActionsDefinition holds the modes,
 * the actions and the gamepad layouts; an action's input groups name controls that a
 * GamepadDefinition lists by name and kind. The descriptions repeat the header by hand, apart from
 * the conditions, so a field or enum value added there needs its entry here as well. The lookups
 * are plain searches that change nothing and return a pointer into the asset's own data, or null.
 */
#include "foundation/input/InputActionsDefinition.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::InputCondition){
// Turns each entry of the shared condition list into a name and number pair, so that X(InVehicle,
// 11) pushes {"InVehicle", 11}. The header builds the enum from the same list, which keeps the two
// in step.
#define APP_VALUE(name, number) type.values.push_back({#name, number});
    APP_INPUT_CONDITIONS(APP_VALUE)
#undef APP_VALUE
} ENGINE_DESCRIBE(App::SavedInputCondition) {
    ENGINE_FIELD(ConditionType);
}
// Names just the field that this class adds; ConditionType is described with the base class above.
ENGINE_DESCRIBE(App::ByPanelTypeCondition) { ENGINE_FIELD(PanelTypes); }
ENGINE_DESCRIBE(App::BySceneTypeCondition) { ENGINE_FIELD(SceneTypes); }

// These numbers are typed by hand and have to equal the enumerators' positions in the header: Any
// is 0, Positive 1, Negative 2. Reordering the enum without changing this line would give names
// the wrong meaning.
ENGINE_DESCRIBE_ENUM(App::AxisPolarity) { type.values = {{"Any", 0}, {"Positive", 1}, {"Negative", 2}}; }
ENGINE_DESCRIBE_ENUM(App::InputCombination) { type.values = {{"Button", 0}, {"Axis", 1}}; }
ENGINE_DESCRIBE_ENUM(App::InputMappingKind) {
    type.values = {{"Button", 0}, {"Axis", 1}, {"Axes2", 2}, {"ButtonAndAxis", 3}};
}
// A separate enum from InputMappingKind, though the first three numbers agree; a single gamepad
// control has no ButtonAndAxis.
ENGINE_DESCRIBE_ENUM(App::GamepadInputMappingKind) { type.values = {{"Button", 0}, {"Axis", 1}, {"Axes2", 2}}; }

ENGINE_DESCRIBE(App::CombinedButtonDefinition) {
    ENGINE_FIELD(axis);
    ENGINE_FIELD(keyCode);
}
ENGINE_DESCRIBE(App::CombinedAxisDefinition) {
    ENGINE_FIELD(axis);
    ENGINE_FIELD(invert);
    ENGINE_FIELD(useCustomPressThreshold);
    ENGINE_FIELD(pressThreshold);
}
// Both alternatives are described whatever combination says, so the one that isn't chosen can
// carry values that have no effect.
ENGINE_DESCRIBE(App::InputCombinationDefinition) {
    ENGINE_FIELD(combination);
    ENGINE_FIELD(combinedButton);
    ENGINE_FIELD(combinedAxis);
}
ENGINE_DESCRIBE(App::InputDefinition) {
    ENGINE_FIELD(conditions);
    ENGINE_FIELD(combinations);
    ENGINE_FIELD(icon);
}
// The conditions, combinations and icon come from InputDefinition, described above, and aren't
// repeated in the three kinds of input derived from it.
ENGINE_DESCRIBE(App::ButtonInputDefinition) {
    ENGINE_FIELD(axis);
    ENGINE_FIELD(keyCode);
    ENGINE_FIELD(invert);
    ENGINE_FIELD(bypassConditions);
}
ENGINE_DESCRIBE(App::AxisInputDefinition) {
    ENGINE_FIELD(isDigital);
    ENGINE_FIELD(axis);
    ENGINE_FIELD(invert);
    ENGINE_FIELD(useCustomPressThreshold);
    ENGINE_FIELD(pressThreshold);
    ENGINE_FIELD(polarity);
}
ENGINE_DESCRIBE(App::Axes2InputDefinition) {
    ENGINE_FIELD(isDigital);
    ENGINE_FIELD(axis);
    ENGINE_FIELD(horizontalAxis);
    ENGINE_FIELD(verticalAxis);
    ENGINE_FIELD(invertHorizontal);
    ENGINE_FIELD(invertVertical);
}
ENGINE_DESCRIBE(App::Axes2ModificationDefinition) {
    ENGINE_FIELD(simulateScreenPad);
    ENGINE_FIELD(minMultiplier);
    ENGINE_FIELD(maxMultiplier);
}
ENGINE_DESCRIBE(App::InputGroupDefinition) {
    ENGINE_FIELD(gamepadName);
    ENGINE_FIELD(buttons);
    ENGINE_FIELD(axisList);
    ENGINE_FIELD(axes2List);
}
ENGINE_DESCRIBE(App::InputActionDefinition) {
    ENGINE_FIELD(actionName);
    ENGINE_FIELD(kind);
    ENGINE_FIELD(keyboardGroup);
    ENGINE_FIELD(gamepadGroups);
    ENGINE_FIELD(touchScreenGroup);
    ENGINE_FIELD(gamepadsAxes2Modification);
    ENGINE_FIELD(virtualAxisSpeed);
    ENGINE_FIELD(snapAxis);
    ENGINE_FIELD(reportsMovement);
    ENGINE_FIELD(snapHorizontalAxis);
    ENGINE_FIELD(snapVerticalAxis);
    ENGINE_FIELD(localizedNameID);
    ENGINE_FIELD(localizedDescriptionID);
    ENGINE_FIELD(doublePressInfo);
    ENGINE_FIELD(conditions);
}
ENGINE_DESCRIBE(App::InputModeDefinition) {
    ENGINE_FIELD(modeName);
    ENGINE_FIELD(platformGroup);
    ENGINE_FIELD(gamepadName);
    ENGINE_FIELD(cursorLockable);
    ENGINE_FIELD(isDevel);
}
// The three mappings are listed side by side, and kind decides which one counts.
ENGINE_DESCRIBE(App::GamepadInputDefinition) {
    ENGINE_FIELD(controlName);
    ENGINE_FIELD(kind);
    ENGINE_FIELD(button);
    ENGINE_FIELD(axis);
    ENGINE_FIELD(axes2);
    ENGINE_FIELD(icon);
    ENGINE_FIELD(iconInvert);
}
ENGINE_DESCRIBE(App::GamepadDefinition) {
    ENGINE_FIELD(gamepadName);
    ENGINE_FIELD(inputs);
}
ENGINE_DESCRIBE(App::InputActionsDefinition) {
    ENGINE_FIELD(defaultDevelModeName);
    ENGINE_FIELD(defaultDevelGamepadName);
    ENGINE_FIELD(defaultDevelPlatformGroup);
    ENGINE_FIELD(modes);
    ENGINE_FIELD(actions);
    ENGINE_FIELD(gamepads);
}

namespace App {

// Gives the type alone. The derived conditions don't override it, so their panel or scene lists
// don't show in the text.
std::string SavedInputCondition::ToString() const { return engine::EnumText(ConditionType); }

// Name and kind have to match together, because one control may be listed several times: a stick
// entered once as Button and once as Axes2 gives a different entry for each kind. The result
// points into inputs, so it must not be kept across changes to that list.
const GamepadInputDefinition* GamepadDefinition::TryGetInput(std::string_view controlName,
                                                             GamepadInputMappingKind kind) const {
    return inputs.Find(
        [&](const GamepadInputDefinition& input) { return input.controlName == controlName && input.kind == kind; });
}

const InputModeDefinition* InputActionsDefinition::TryGetMode(std::string_view modeName) const {
    return modes.Find([&](const InputModeDefinition& mode) { return mode.modeName == modeName; });
}

const GamepadDefinition* InputActionsDefinition::TryGetGamepadByName(std::string_view gamepadName) const {
    // The list holds handles to separate assets, so the search yields a pointer to a handle. Each
    // handle tested is dereferenced, which means that the list must not contain empty ones.
    const auto* found = gamepads.Find([&](const auto& gamepad) { return gamepad->gamepadName == gamepadName; });
    // Unwraps the handle, so callers get the layout itself and see null when no name matched.
    return found ? found->Get() : nullptr;
}

// The comparison is exact, including upper and lower case.
const InputActionDefinition* InputActionsDefinition::TryGetAction(std::string_view actionName) const {
    return actions.Find([&](const InputActionDefinition& action) { return action.actionName == actionName; });
}

}
