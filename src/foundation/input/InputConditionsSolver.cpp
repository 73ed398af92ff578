/*
 * Answers whether a list of input conditions holds at this moment. Features put source functions
 * into one list shared by the whole program; each GUICreated message empties the solver table and
 * lets every source fill it again. Match then looks up one solver per condition, while
 * TryCreateRuntimeConditions picks out beforehand the conditions that are left for such a test.
 */
#include "foundation/input/InputConditionsSolver.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/input/InputLockerManager.h"

ENGINE_DESCRIBE(App::InputConditionsSolver) {}

namespace App {

using engine::Payload;
using engine::Ref;

// Built at the first call, so a source added while the statics of another file are set up finds
// the list ready.
static std::vector<InputConditionsSolver::Source>& Sources() {
    static std::vector<InputConditionsSolver::Source> sources;
    return sources;
}

bool InputConditionsSolver::AddSource(Source source) {
    Sources().push_back(source);
    return true;
}

void InputConditionsSolver::OnObjectCreated() {
    ServiceLocator::SubscribeMessage(MessageID::GUI::GUICreated, this, &InputConditionsSolver::OnGuiCreated);
}

void InputConditionsSolver::OnObjectDestroyed() {
    for (auto [condition, solver] : m_runtimeSolvers) solver->Deinitialize();
    ServiceLocator::UnsubscribeMessage(MessageID::GUI::GUICreated, this, &InputConditionsSolver::OnGuiCreated);
}

void InputConditionsSolver::OnGuiCreated(const Payload& sender, const Payload&) {
    m_runtimeSolvers.Clear();
    for (const Source source : Sources()) source(*this, *sender.As<MvcApp>());
}

bool InputConditionsSolver::Match(const InputConditions& conditions) const {
    if (InputLockerManager::BLOCK_ALL_INPUTS) return false;
    return std::ranges::all_of(conditions, [&](const Ref<SavedInputCondition>& condition) {
        const InputCondition type = condition->ConditionType;
        const std::shared_ptr<IInputConditionSolver>* solver = m_runtimeSolvers.Find(type);
        // The two axis conditions are tested against CurAxisValue, which the caller has to set
        // before Match; the others bring their own data.
        const bool isAxis = type == InputCondition::AxisHigherThanZero || type == InputCondition::AxisLowerThanZero;
        return solver && (*solver)->Solve(isAxis ? InputConditionData(CurAxisValue)
                                                 : condition->GetData()); // a number without a meaning never holds
    });
}

InputConditions InputConditionsSolver::TryCreateRuntimeConditions(const SavedInputConditions& conditions) {
    InputConditions found;
    // Keeps the order: from IsDevel and AxisHigherThanZero only AxisHigherThanZero is left.
    for (const auto& condition : conditions)
        if (std::ranges::find(NOT_RUNTIME_CONDITIONS, condition->ConditionType) == std::end(NOT_RUNTIME_CONDITIONS))
            found.Add(condition.get());
    return found;
}

}
