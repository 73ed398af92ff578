#pragma once
#include "engine/core/Map.h"
#include "engine/scene/Component.h"
#include "foundation/input/ConditionSolvers.h"

namespace engine {
class Payload;
}

namespace App {

class MvcApp;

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

    /// Features provide the solvers, which are created anew with each scene's interface. Added before the
    /// first scene: `static const bool added = InputConditionsSolver::AddSource(...)`.
    using Source = void (*)(InputConditionsSolver& solver, MvcApp& app);
    static bool AddSource(Source source);
    /// For a condition and its negative form; the same one twice has none.
    template <class Solver, class... Sources>
    void Add(InputCondition plain, InputCondition inverted, const Sources&... sources) {
        m_runtimeSolvers.Add(plain, std::make_shared<Solver>(sources..., false));
        if (inverted != plain) m_runtimeSolvers.Add(inverted, std::make_shared<Solver>(sources..., true));
    }

    float CurAxisValue = 0; ///< of the axis whose conditions are tested next

private:
    void OnObjectCreated() override;
    void OnObjectDestroyed() override;
    void OnGuiCreated(const engine::Payload& sender, const engine::Payload&);

    engine::Map<InputCondition, std::shared_ptr<IInputConditionSolver>> m_runtimeSolvers;
};

}
