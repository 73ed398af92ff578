#pragma once
#include "foundation/input/InputAction.h"
#include "foundation/input/InputService.h"

namespace App {

class AbstractTouchInputProvider;
class Axes2Action;
class AxisAction;
class ButtonAction;
class ButtonAndAxisAction;
class InputInfoFactory;
struct InputItemInfo;

/// Finds what content says about an action.
class InputActionDefinitionProvider final : public InputService {
    ENGINE_TYPE(InputActionDefinitionProvider)
public:
    // The first of that name, or nothing.
    const InputActionDefinition* TryGet(const std::string& actionName) {
        Init();
        return m_actionsDefinition->TryGetAction(actionName);
    }
    const GamepadDefinition* TryGetGamepadDefinition(const std::string& gamepadName) {
        Init();
        return m_actionsDefinition->TryGetGamepadByName(gamepadName);
    }

private:
    void OnInit() override;

    engine::Held<InputActionsDefinition> m_actionsDefinition;
};

/// What has to be held together with a key or stick.
class CombinationsFactory final : public InputService {
    ENGINE_TYPE(CombinationsFactory)
public:
    engine::List<CombinationItem>
    CreateKeyboardCombinations(const engine::List<InputCombinationDefinition>& definitions);
    /// Leaves out controls that the gamepad does not have.
    engine::List<CombinationItem> CreateGamepadCombinations(const engine::List<InputCombinationDefinition>& definitions,
                                                            const GamepadDefinition& gamepad);

private:
    void OnInit() override;

    engine::Ref<InputCacher> m_inputCacher;
};

/// Gives each action the keys, sticks and screen controls that content names for the active mode. Their order is that
/// in which they are asked: keyboard, then gamepad.
class InputActionBuilder final : public InputService {
    ENGINE_TYPE(InputActionBuilder)
public:
    void BuildButton(ButtonAction& action);
    void BuildAxis(AxisAction& action);
    void BuildAxes2(Axes2Action& action);
    void BuildButtonAndAxis(ButtonAndAxisAction& action);

private:
    void OnInit() override;
    /// Nothing, and an empty action, when content does not know it.
    const InputActionDefinition* DefinitionOf(InputAction& action);
    std::shared_ptr<InputActionInfo> Describe(InputAction& action, const InputActionDefinition& definition) const;
    /// Keys, single axes and screen controls.
    template <class T>
    void AddSources(T& action, const InputActionDefinition& definition);
    void AddInfo(const engine::List<InputCombinationDefinition>& combinations, InputItemInfo& to) const;
    void AddGamepadInfo(const engine::List<InputCombinationDefinition>& combinations, InputItemInfo& to) const;
    /// What the active gamepad triggers it with; nothing without one.
    const InputGroupDefinition* GamepadGroup(const InputActionDefinition& definition) const;
    /// Whether the mode allows it at all.
    bool MatchConditions(const InputDefinition& definition) const;

    InputServices m_services;
    engine::Ref<InputActionDefinitionProvider> m_actionDefinitionProvider;
    engine::Ref<AbstractTouchInputProvider> m_touchInputProvider;
    engine::Ref<InputInfoFactory> m_itemInfoFactory;
    engine::Ref<CombinationsFactory> m_combinationsFactory;
    InputModeDefinition m_mode;
    const GamepadDefinition* m_gamepadDefinition = nullptr; ///< of the active mode; the definitions keep it
};

}
