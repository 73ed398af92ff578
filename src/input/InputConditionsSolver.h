#pragma once
#include "engine/core/Map.h"
#include "engine/scene/Component.h"
#include "input/ConditionSolvers.h"

namespace engine {
class Payload;
}

namespace App {

/// Says whether the game is in a state in which a key or control counts. Asked at every poll; nothing is remembered.
class InputConditionsSolver final : public engine::Component {
    ENGINE_TYPE(InputConditionsSolver)
public:
    /// Decided by the input mode when the actions are built.
    static constexpr InputCondition NOT_RUNTIME_CONDITIONS[] = {InputCondition::IsDevel, InputCondition::IsNotDevel,
                                                                InputCondition::CursorLockable,
                                                                InputCondition::CursorNotLockable};

    /// All of them hold. Until the scene's interface stands only an empty list does.
    bool Match(const InputConditions& conditions) const;
    /// Without those that the mode decides.
    static InputConditions TryCreateRuntimeConditions(const SavedInputConditions& conditions);

    float CurAxisValue = 0; ///< of the axis whose conditions are tested next

private:
    void OnObjectCreated() override;
    void OnObjectDestroyed() override;
    void OnGuiCreated(const engine::Payload& sender, const engine::Payload&);
    template <class Solver, class... Sources>
    void Add(InputCondition plain, InputCondition inverted, const Sources&... sources);

    engine::Map<InputCondition, std::shared_ptr<IInputConditionSolver>> m_runtimeSolvers;
};

}
