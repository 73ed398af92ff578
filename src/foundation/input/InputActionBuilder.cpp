/*
 * Turns what content says about an action into sources for that action and into the hint data that
 * goes with them. Each Build method looks up the definition by the action's name, hands over the
 * services, then adds keyboard, touch screen and gamepad sources in that order. Conditions on the
 * mode are settled here and can keep a source out of the build; the others travel with the source.
 * Combinations are stored as indexes of the cacher, and gamepad controls are first translated
 * through the definition of the active gamepad.
 */
#include "foundation/input/InputActionBuilder.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/Axes2Action.h"
#include "foundation/input/ButtonAndAxisAction.h"
#include "foundation/input/InputCacher.h"
#include "foundation/input/InputConditionsSolver.h"
#include "foundation/input/InputContainer.h"
#include "foundation/input/InputLockerManager.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/InputsUpdater.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/input/hints/InputInfoFactory.h"
#include "foundation/input/touch/TouchInputProvider.h"

ENGINE_DESCRIBE(App::InputContainer) { ENGINE_FIELD(actions); }
ENGINE_DESCRIBE(App::InputActionDefinitionProvider) {}
ENGINE_DESCRIBE(App::CombinationsFactory) {}
ENGINE_DESCRIBE(App::InputActionBuilder) {}

namespace App {

using Kind = GamepadInputMappingKind;

void InputActionDefinitionProvider::OnInit() { m_actionsDefinition = ServiceLocator::Get<InputContainer>()->actions; }
void CombinationsFactory::OnInit() { m_inputCacher = ServiceLocator::Get<InputCacher>(); }

/// The press threshold: the action's own, else the gamepad's.
template <class T>
static float Threshold(const T& own, const AxisInputDefinition& layout = {}) {
    // The flags decide, not the values, so a custom threshold of 0 or below is kept. With 0.3 on
    // the action and 0.6 on the gamepad the result is 0.3; without the action's flag it is 0.6,
    // and with neither flag 0.5.
    return own.useCustomPressThreshold      ? own.pressThreshold
           : layout.useCustomPressThreshold ? layout.pressThreshold
                                            : 0.5f;
}

engine::List<CombinationItem>
CombinationsFactory::CreateKeyboardCombinations(const engine::List<InputCombinationDefinition>& definitions) {
    Init();
    engine::List<CombinationItem> items;
    for (const InputCombinationDefinition& definition : definitions) {
        const CombinedAxisDefinition& axis = definition.combinedAxis;
        // A button item names only its index and leaves the kind to the default of
        // CombinationItem; an axis item states its kind and puts -1 where the button index would
        // be.
        if (definition.combination == InputCombination::Button)
            items.Add({.buttonIndex = m_inputCacher->GetButtonIndex(definition.combinedButton.keyCode)});
        else
            items.Add({InputCombination::Axis,
                       -1,
                       m_inputCacher->GetAxisIndex(axis.axis),
                       {.invert = axis.invert, .pressThreshold = Threshold(axis)}});
    }
    return items;
}

engine::List<CombinationItem>
CombinationsFactory::CreateGamepadCombinations(const engine::List<InputCombinationDefinition>& definitions,
                                               const GamepadDefinition& gamepad) {
    Init();
    engine::List<CombinationItem> items;
    // A control that the gamepad lacks adds no item and so is not asked for: of two definitions
    // with one known control, only that one has to be held. With none known the list is empty,
    // which CombinationsPressed takes as held.
    for (const InputCombinationDefinition& definition : definitions) {
        const CombinedAxisDefinition& axis = definition.combinedAxis;
        if (definition.combination == InputCombination::Button) {
            if (const auto* input = gamepad.TryGetInput(definition.combinedButton.axis, Kind::Button))
                items.Add({.buttonIndex = m_inputCacher->GetButtonIndex(input->button.keyCode)});
        } else if (const auto* input = gamepad.TryGetInput(axis.axis, Kind::Axis)) {
            // Two inversions cancel out: if both the definition and the gamepad's layout invert,
            // the result is false; if just one does, it is true. The threshold is looked for in
            // the definition first, then in the layout.
            items.Add({InputCombination::Axis,
                       -1,
                       m_inputCacher->GetAxisIndex(input->axis.axis),
                       {.invert = axis.invert != input->axis.invert, .pressThreshold = Threshold(axis, input->axis)}});
        }
    }
    return items;
}

void InputActionBuilder::OnInit() {
    const auto modeProvider = ServiceLocator::Get<InputModeProvider>();
    // The locker is asked for with false because a scene may have none; InputAction::IsLocked
    // copes with null.
    m_services = {ServiceLocator::Get<InputsUpdater>(), ServiceLocator::Get<InputCacher>(),
                  ServiceLocator::Get<InputConditionsSolver>(), ServiceLocator::Get<InputLockerManager>(false),
                  ServiceLocator::Get<InputHelperManager>()};
    m_actionDefinitionProvider = ServiceLocator::Get<InputActionDefinitionProvider>();
    m_touchInputProvider = ServiceLocator::Get<TouchInputProvider>();
    m_itemInfoFactory = ServiceLocator::Get<InputInfoFactory>();
    m_combinationsFactory = ServiceLocator::Get<CombinationsFactory>();
    // The mode is copied once, so sources built later still follow the mode that was active at
    // this point.
    m_mode = modeProvider->Get();
    // Null when the mode names no gamepad or the lookup finds none. GamepadGroup then returns
    // null, and the Build methods stop after keyboard and touch screen.
    m_gamepadDefinition =
        m_mode.gamepadName.empty() ? nullptr : m_actionDefinitionProvider->TryGetGamepadDefinition(m_mode.gamepadName);
}

// Only the cursor and devel conditions are decided from the mode; other kinds pass here, and
// ConditionsOf hands the list on for the time of play. All have to hold, and a definition without
// conditions passes. One that fails leaves no source and no hint.
bool InputActionBuilder::MatchConditions(const InputDefinition& definition) const {
    return std::ranges::all_of(definition.conditions, [&](const auto& condition) {
        const InputCondition type = condition->ConditionType;
        if (type == InputCondition::CursorLockable || type == InputCondition::CursorNotLockable)
            return CursorLockableSolver(m_mode, type == InputCondition::CursorNotLockable).Solve({});
        if (type == InputCondition::IsDevel || type == InputCondition::IsNotDevel)
            return IsDevelSolver(m_mode, type == InputCondition::IsNotDevel).Solve({});
        return true;
    });
}

// An unknown action is emptied, which matters if an earlier build gave it sources. The callers
// return before PreInit, so one that was never set up keeps a null updater and IsAvailable stays
// false.
const InputActionDefinition* InputActionBuilder::DefinitionOf(InputAction& action) {
    Init();
    const InputActionDefinition* definition = m_actionDefinitionProvider->TryGet(action.GetName());
    if (!definition) {
        engine::Log::Error("Input action definition '{0}' not found.", action.GetName());
        action.Clear();
    }
    return definition;
}

// Sets the action's own conditions, apart from those of each source. The info is shared with the
// action, so entries that the callers add to it later show up in what GetInfo returns.
std::shared_ptr<InputActionInfo> InputActionBuilder::Describe(InputAction& action,
                                                              const InputActionDefinition& definition) const {
    action.SetActionConditions(InputConditionsSolver::TryCreateRuntimeConditions(definition.conditions));
    const std::shared_ptr<InputActionInfo> info = m_itemInfoFactory->CreateAction(definition);
    action.SetInfo(info);
    return info;
}

// Content may hold groups for several gamepads; the one whose name equals that of the active
// definition counts. A group returned from here also proves that m_gamepadDefinition is not null,
// which the gamepad code of the callers relies on.
const InputGroupDefinition* InputActionBuilder::GamepadGroup(const InputActionDefinition& definition) const {
    if (!m_gamepadDefinition) return nullptr;
    return definition.gamepadGroups.Find(
        [&](const InputGroupDefinition& group) { return group.gamepadName == m_gamepadDefinition->gamepadName; });
}

void InputActionBuilder::AddInfo(const engine::List<InputCombinationDefinition>& combinations,
                                 InputItemInfo& to) const {
    for (const InputCombinationDefinition& definition : combinations)
        if (definition.combination == InputCombination::Button)
            m_itemInfoFactory->TryAddKeyboardCombinationButton(definition.combinedButton, to.combinationItems);
        else
            m_itemInfoFactory->TryAddKeyboardCombinationAxis(definition.combinedAxis, to.combinationItems);
}

// Call it only after GamepadGroup found a group, because m_gamepadDefinition is used without a
// check.
void InputActionBuilder::AddGamepadInfo(const engine::List<InputCombinationDefinition>& combinations,
                                        InputItemInfo& to) const {
    for (const InputCombinationDefinition& definition : combinations) {
        const GamepadInputDefinition* input =
            m_gamepadDefinition->TryGetInput(definition.combinedButton.axis, Kind::Button);
        if (!input) continue;
        if (definition.combination == InputCombination::Button)
            m_itemInfoFactory->TryAddGamepadCombinationButton(definition.combinedButton, *input, to.combinationItems);
        else
            m_itemInfoFactory->TryAddGamepadCombinationAxis(definition.combinedAxis, *input, to.combinationItems);
    }
}

static InputConditions ConditionsOf(const InputDefinition& input) {
    return InputConditionsSolver::TryCreateRuntimeConditions(input.conditions);
}

// Serves the actions for buttons, single axes and both, so T has to offer all four Add methods
// used here. Call it after PreInit, as the Build methods do.
template <class T>
void InputActionBuilder::AddSources(T& action, const InputActionDefinition& definition) {
    const std::shared_ptr<InputActionInfo> info = Describe(action, definition);

    for (const ButtonInputDefinition& button : definition.keyboardGroup.buttons) {
        if (!MatchConditions(button)) continue;
        action.AddKeyboardButton(button.keyCode, ButtonModulation{button.invert}, ConditionsOf(button),
                                 m_combinationsFactory->CreateKeyboardCombinations(button.combinations));
        // The main hint is added first and returned by reference, so that the combination lands in
        // the same entry.
        AddInfo(button.combinations, m_itemInfoFactory->TryAddKeyboardButton(button, info->keyboardMapping));
    }
    for (const AxisInputDefinition& axis : definition.keyboardGroup.axisList) {
        if (!MatchConditions(axis)) continue;
        action.AddKeyboardAxis(axis.axis, AxisModulation{axis.isDigital, axis.invert, Threshold(axis), axis.polarity},
                               ConditionsOf(axis),
                               m_combinationsFactory->CreateKeyboardCombinations(axis.combinations));
        AddInfo(axis.combinations, m_itemInfoFactory->TryAddKeyboardAxis(axis, info->keyboardMapping));
    }
    // Screen controls get neither combinations nor hints. The control itself comes from the touch
    // provider, and a button also carries bypassConditions.
    for (const ButtonInputDefinition& button : definition.touchScreenGroup.buttons)
        if (MatchConditions(button))
            action.AddTouchscreenButton(m_touchInputProvider->GetButton(button.axis), ButtonModulation{button.invert},
                                        ConditionsOf(button), button.bypassConditions);
    for (const AxisInputDefinition& axis : definition.touchScreenGroup.axisList)
        if (MatchConditions(axis))
            action.AddTouchscreenAxis(m_touchInputProvider->GetAxis(axis.axis),
                                      AxisModulation{false, axis.invert, Threshold(axis), axis.polarity},
                                      ConditionsOf(axis));

    const InputGroupDefinition* group = GamepadGroup(definition);
    if (!group) return;
    engine::List<InputItemInfo>& mapping = info->gamepadMappings[group->gamepadName];
    for (const ButtonInputDefinition& button : group->buttons) {
        const GamepadInputDefinition* input = m_gamepadDefinition->TryGetInput(button.axis, Kind::Button);
        if (!input || !MatchConditions(button)) continue;
        // The control has been translated to a key code of the gamepad, so from here on it goes
        // the same way as a key.
        action.AddKeyboardButton(
            input->button.keyCode, ButtonModulation{button.invert}, ConditionsOf(button),
            m_combinationsFactory->CreateGamepadCombinations(button.combinations, *m_gamepadDefinition));
        AddGamepadInfo(button.combinations, m_itemInfoFactory->TryAddGamepadButton(button, *input, mapping));
    }
    for (const AxisInputDefinition& axis : group->axisList) {
        const GamepadInputDefinition* input = m_gamepadDefinition->TryGetInput(axis.axis, Kind::Axis);
        if (!input || !MatchConditions(axis)) continue;
        // Whether the axis is digital comes from the gamepad's layout and polarity from the
        // action, while inversion combines both: a layout that inverts and an action that does not
        // give true.
        action.AddKeyboardAxis(
            input->axis.axis,
            AxisModulation{input->axis.isDigital, axis.invert != input->axis.invert, Threshold(axis, input->axis),
                           axis.polarity},
            ConditionsOf(axis),
            m_combinationsFactory->CreateGamepadCombinations(axis.combinations, *m_gamepadDefinition));
        AddGamepadInfo(axis.combinations, m_itemInfoFactory->TryAddGamepadAxis(axis, *input, mapping));
    }
}

void InputActionBuilder::BuildButton(ButtonAction& action) {
    const InputActionDefinition* definition = DefinitionOf(action);
    if (!definition) return;
    action.PreInit(m_services);
    AddSources(action, *definition);
}

void InputActionBuilder::BuildAxis(AxisAction& action) {
    const InputActionDefinition* definition = DefinitionOf(action);
    if (!definition) return;
    action.PreInit(m_services, definition->virtualAxisSpeed, definition->snapAxis);
    AddSources(action, *definition);
}

void InputActionBuilder::BuildButtonAndAxis(ButtonAndAxisAction& action) {
    const InputActionDefinition* definition = DefinitionOf(action);
    if (!definition) return;
    action.PreInit(m_services, definition->virtualAxisSpeed, definition->snapAxis);
    AddSources(action, *definition);
}

// Does not use AddSources, as its sources come from the axes2 lists and are added through methods
// of their own. The order is the same: keyboard, touch screen, gamepad.
void InputActionBuilder::BuildAxes2(Axes2Action& action) {
    const InputActionDefinition* definition = DefinitionOf(action);
    if (!definition) return;
    action.PreInit(m_services, definition->virtualAxisSpeed, definition->snapHorizontalAxis,
                   definition->snapVerticalAxis);
    action.SetReportsMovement(definition->reportsMovement);
    const std::shared_ptr<InputActionInfo> info = Describe(action, *definition);

    for (const Axes2InputDefinition& axes : definition->keyboardGroup.axes2List) {
        if (!MatchConditions(axes)) continue;
        action.AddKeyboardAxes2(axes.horizontalAxis, axes.verticalAxis,
                                {.invertHorizontal = axes.invertHorizontal,
                                 .invertVertical = axes.invertVertical,
                                 .minAxes2Multiplier = 1,
                                 .maxAxes2Multiplier = 1,
                                 .isDigital = axes.isDigital},
                                ConditionsOf(axes),
                                m_combinationsFactory->CreateKeyboardCombinations(axes.combinations),
                                ControllerType::KeyboardMouse);
        AddInfo(axes.combinations, m_itemInfoFactory->TryAddKeyboardAxes2(axes, info->keyboardMapping));
    }
    for (const Axes2InputDefinition& axes : definition->touchScreenGroup.axes2List)
        if (MatchConditions(axes))
            action.AddTouchscreenAxes2(m_touchInputProvider->GetAxes2(axes.axis), {}, ConditionsOf(axes),
                                       ControllerType::None);

    const InputGroupDefinition* group = GamepadGroup(*definition);
    if (!group) return;
    const Axes2ModificationDefinition& swipe = definition->gamepadsAxes2Modification;
    engine::List<InputItemInfo>& mapping = info->gamepadMappings[group->gamepadName];
    for (const Axes2InputDefinition& axes : group->axes2List) {
        const GamepadInputDefinition* input = m_gamepadDefinition->TryGetInput(axes.axis, Kind::Axes2);
        if (!input || !MatchConditions(axes)) continue;
        // True only for a simulated screen pad whose range is a single value: 2 to 2 gives true, 1
        // to 3 false, and 2 to 2 without the simulation false as well.
        const bool isEven = swipe.simulateScreenPad && swipe.minMultiplier == swipe.maxMultiplier;
        action.AddKeyboardAxes2(
            input->axes2.horizontalAxis, input->axes2.verticalAxis,
            {input->axes2.invertHorizontal, input->axes2.invertVertical, swipe.simulateScreenPad, isEven,
             swipe.minMultiplier, swipe.maxMultiplier, input->axes2.isDigital},
            ConditionsOf(axes),
            m_combinationsFactory->CreateGamepadCombinations(axes.combinations, *m_gamepadDefinition),
            ControllerType::Gamepad);
        AddGamepadInfo(axes.combinations, m_itemInfoFactory->TryAddGamepadAxes2(axes, *input, mapping));
    }
}

}
