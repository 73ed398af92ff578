/*
 * Supplies the entries that describe the keys and controls of an action. The keyboard and gamepad
 * builders, single and combined, all go through one helper, which calls engine::NotBuiltYet,
 * appends a default entry to the caller's list and returns a reference to it. CreateAction alone
 * touches no list and returns a new, shared action description.
 */
#include "input/hints/InputInfoFactory.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::InputInfoFactory) {}

namespace App {

// The result refers to what Add returned for the caller's list, so use it before that list changes
// or goes away.
static InputItemInfo& Unknown(engine::List<InputItemInfo>& items) {
    engine::NotBuiltYet();
    return items.Add({});
}

std::shared_ptr<InputActionInfo> InputInfoFactory::CreateAction(const InputActionDefinition&) const { return std::make_shared<InputActionInfo>(); }
InputItemInfo& InputInfoFactory::TryAddKeyboardButton(const ButtonInputDefinition&, Items& items) const { return Unknown(items); }
InputItemInfo& InputInfoFactory::TryAddKeyboardAxis(const AxisInputDefinition&, Items& items) const { return Unknown(items); }
InputItemInfo& InputInfoFactory::TryAddKeyboardAxes2(const Axes2InputDefinition&, Items& items) const { return Unknown(items); }
InputItemInfo& InputInfoFactory::TryAddGamepadButton(const ButtonInputDefinition&, const GamepadInputDefinition&, Items& items) const { return Unknown(items); }
InputItemInfo& InputInfoFactory::TryAddGamepadAxis(const AxisInputDefinition&, const GamepadInputDefinition&, Items& items) const { return Unknown(items); }
InputItemInfo& InputInfoFactory::TryAddGamepadAxes2(const Axes2InputDefinition&, const GamepadInputDefinition&, Items& items) const { return Unknown(items); }
// The combinations use the same helper, so Combination must bind to a list of InputItemInfo, and
// an InputItemInfo must be usable as an InputCombinationInfo.
InputCombinationInfo& InputInfoFactory::TryAddKeyboardCombinationButton(const CombinedButtonDefinition&, Combination& items) const { return Unknown(items); }
InputCombinationInfo& InputInfoFactory::TryAddKeyboardCombinationAxis(const CombinedAxisDefinition&, Combination& items) const { return Unknown(items); }
InputCombinationInfo& InputInfoFactory::TryAddGamepadCombinationButton(const CombinedButtonDefinition&, const GamepadInputDefinition&, Combination& items) const { return Unknown(items); }
InputCombinationInfo& InputInfoFactory::TryAddGamepadCombinationAxis(const CombinedAxisDefinition&, const GamepadInputDefinition&, Combination& items) const { return Unknown(items); }

}
