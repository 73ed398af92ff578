/*
 * Answers the conditions that decide whether an input counts. A caller uses Solve, which in
 * QuestionSolver takes the answer of Ask and applies the inversion in one place. The two solvers
 * at the end copy a flag from the mode when they are built, so the data given to Solve does not
 * affect them.
 */
#pragma once
#include "foundation/input/InputActionsDefinition.h"

namespace App {

/// Answers one condition.
class IInputConditionSolver {
public:
    virtual ~IInputConditionSolver() = default;
    /// It tests the negated form.
    virtual bool Inverted() const = 0;
    virtual void SetInverted(bool isInverted) = 0;
    virtual bool Solve(const InputConditionData& data) = 0;
    virtual void Deinitialize() = 0;
};

class BaseConditionSolver : public engine::Object, public IInputConditionSolver {
public:
    explicit BaseConditionSolver(bool isInverted) : m_Inverted(isInverted) {}
    bool Inverted() const override { return m_Inverted; }
    void SetInverted(bool isInverted) override { m_Inverted = isInverted; }
    void Deinitialize() override {}

private:
    bool m_Inverted;
};

/// Most conditions are one bool test. Without a result neither form holds.
class QuestionSolver : public BaseConditionSolver {
public:
    using BaseConditionSolver::BaseConditionSolver;
    bool Solve(const InputConditionData& data) final {
        // An answer of false holds in the inverted form, for example, as false differs from true.
        const std::optional<bool> answer = Ask(data);
        return answer && *answer != Inverted();
    }

protected:
    // Returns the plain answer; a subclass that applied Inverted itself would have it negated
    // twice.
    virtual std::optional<bool> Ask(const InputConditionData& data) const = 0;
};

// What the mode decides once, when the actions are built.

class CursorLockableSolver final : public QuestionSolver {
public:
    // Copies the flag, so a later change to the mode needs a new solver.
    CursorLockableSolver(const InputModeDefinition& mode, bool isInverted)
        : QuestionSolver(isInverted), m_isLockable(mode.cursorLockable) {}

private:
    std::optional<bool> Ask(const InputConditionData&) const override { return m_isLockable; }
    bool m_isLockable;
};

class IsDevelSolver final : public QuestionSolver {
public:
    IsDevelSolver(const InputModeDefinition& mode, bool isInverted)
        : QuestionSolver(isInverted), m_isDevel(mode.isDevel) {}

private:
    std::optional<bool> Ask(const InputConditionData&) const override { return m_isDevel; }
    bool m_isDevel;
};

}
