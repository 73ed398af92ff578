/*
 * Builds the records that hints display by copying parts of the input definitions. CreateAction
 * makes the record of an action, while the TryAdd operations append to lists that the caller
 * passes in. The factory keeps nothing between calls, so the lists alone decide which action an
 * entry belongs to.
 */
#include "foundation/input/hints/InputInfoFactory.h"
#include "engine/core/Describe.h"
#include "foundation/input/InputActionsDefinition.h"

ENGINE_DESCRIBE(App::InputInfoFactory) {}

namespace App {

// Copies only the texts and the double-press data; keys, axes and icons are not touched here. The
// caller shares ownership of the result.
std::shared_ptr<InputActionInfo> InputInfoFactory::CreateAction(const InputActionDefinition& action) const {
    const auto info = std::make_shared<InputActionInfo>();
    info->localizedNameID = action.localizedNameID;
    info->localizedDescriptionID = action.localizedDescriptionID;
    info->doublePressInfo = action.doublePressInfo;
    return info;
}

InputItemInfo& InputInfoFactory::TryAddKeyboardButton(const ButtonInputDefinition& button, Items& items) const {
    // Fields left out of the braces keep the defaults of InputItemInfo, so axis, iconInvert and
    // isInverted stay as declared there.
    return items.Add({.icon = button.icon, .key = button.keyCode});
}
InputItemInfo& InputInfoFactory::TryAddKeyboardAxis(const AxisInputDefinition& axis, Items& items) const {
    return items.Add({.icon = axis.icon, .axis = axis.axis, .isInverted = axis.invert});
}
InputItemInfo& InputInfoFactory::TryAddKeyboardAxes2(const Axes2InputDefinition& axes, Items& items) const {
    return items.Add({.icon = axes.icon, .axis = axes.axis});
}
InputItemInfo& InputInfoFactory::TryAddGamepadButton(const ButtonInputDefinition& button,
                                                     const GamepadInputDefinition& input, Items& items) const {
    // The icon comes from the gamepad's definition and the key from the action's button, so the
    // same button can show another icon on another gamepad.
    return items.Add({.icon = input.icon, .iconInvert = input.iconInvert, .key = button.keyCode});
}
InputItemInfo& InputInfoFactory::TryAddGamepadAxis(const AxisInputDefinition& axis, const GamepadInputDefinition& input,
                                                   Items& items) const {
    // With only a normal icon defined, both icon fields get that one, so the inverted direction
    // still has a picture. The axis name comes from the gamepad's definition, the inversion from
    // the action's.
    return items.Add({.icon = input.icon,
                      .iconInvert = input.iconInvert ? input.iconInvert : input.icon, // a trigger has one direction
                      .axis = input.axis.axis,
                      .isInverted = axis.invert});
}
InputItemInfo& InputInfoFactory::TryAddGamepadAxes2(const Axes2InputDefinition&, const GamepadInputDefinition& input,
                                                    Items& items) const {
    // The icons and the axis name both come from the gamepad; the action's own axes have no say,
    // hence the unnamed parameter.
    return items.Add({.icon = input.icon, .iconInvert = input.iconInvert, .axis = input.axes2.axis});
}

InputCombinationInfo& InputInfoFactory::TryAddGamepadCombinationButton(const CombinedButtonDefinition&,
                                                                       const GamepadInputDefinition& input,
                                                                       Combination& items) const {
    return items.Add({.icon = input.icon, .iconInvert = input.iconInvert, .axis = input.axes2.axis});
}
// Of these hints tell only that there is one.
InputCombinationInfo& InputInfoFactory::TryAddKeyboardCombinationButton(const CombinedButtonDefinition&,
                                                                        Combination& items) const {
    return items.Add({});
}
InputCombinationInfo& InputInfoFactory::TryAddKeyboardCombinationAxis(const CombinedAxisDefinition&,
                                                                      Combination& items) const {
    return items.Add({});
}
InputCombinationInfo& InputInfoFactory::TryAddGamepadCombinationAxis(const CombinedAxisDefinition&,
                                                                     const GamepadInputDefinition&,
                                                                     Combination& items) const {
    return items.Add({});
}

}
