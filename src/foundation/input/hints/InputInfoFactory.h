/*
 * Declares a component without state of its own that turns input definitions into entries for
 * hints. Callers own the lists, and can go on changing an entry through the reference they get
 * back. Keyboard operations take the action's binding alone; gamepad ones also take the definition
 * of the gamepad, the source of their icons.
 */
#pragma once
#include "engine/scene/Component.h"
#include "foundation/input/hints/InputActionInfo.h"

namespace App {

// Used only by reference here, so declaring the names is enough; the source file includes the full
// definitions because it reads their fields.
struct Axes2InputDefinition;
struct AxisInputDefinition;
struct ButtonInputDefinition;
struct CombinedAxisDefinition;
struct CombinedButtonDefinition;
struct GamepadInputDefinition;
struct InputActionDefinition;

/// Gathers what hints show while an action is built. Each operation adds one entry to the list and returns it.
class InputInfoFactory final : public engine::Component {
    ENGINE_TYPE(InputInfoFactory)
public:
    using Items = engine::List<InputItemInfo>;
    using Combination = engine::List<InputCombinationInfo>;

    std::shared_ptr<InputActionInfo> CreateAction(const InputActionDefinition& action) const;

    // There is no check for duplicates or for a missing icon: the same button added twice gives
    // two entries.
    InputItemInfo& TryAddKeyboardButton(const ButtonInputDefinition& button, Items& items) const;
    InputItemInfo& TryAddKeyboardAxis(const AxisInputDefinition& axis, Items& items) const;
    InputItemInfo& TryAddKeyboardAxes2(const Axes2InputDefinition& axes, Items& items) const;
    InputItemInfo& TryAddGamepadButton(const ButtonInputDefinition& button, const GamepadInputDefinition& input,
                                       Items& items) const;
    InputItemInfo& TryAddGamepadAxis(const AxisInputDefinition& axis, const GamepadInputDefinition& input,
                                     Items& items) const;
    InputItemInfo& TryAddGamepadAxes2(const Axes2InputDefinition& axes, const GamepadInputDefinition& input,
                                      Items& items) const;

    // The combination operations fill a list of another type, so the parts of a combination cannot
    // end up among the plain items.
    InputCombinationInfo& TryAddKeyboardCombinationButton(const CombinedButtonDefinition& button,
                                                          Combination& items) const;
    InputCombinationInfo& TryAddKeyboardCombinationAxis(const CombinedAxisDefinition& axis, Combination& items) const;
    InputCombinationInfo& TryAddGamepadCombinationButton(const CombinedButtonDefinition& button,
                                                         const GamepadInputDefinition& input, Combination& items) const;
    InputCombinationInfo& TryAddGamepadCombinationAxis(const CombinedAxisDefinition& axis,
                                                       const GamepadInputDefinition& input, Combination& items) const;
};

}
