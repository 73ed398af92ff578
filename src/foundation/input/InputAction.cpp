/*
 * Tells whether an axis or a combination counts as pressed, and holds the tests that actions
 * share: delay, lock, conditions and combination. Combination items carry indexes into the
 * cacher's button and axis lists, so a test is a plain lookup. The delay and the input block are
 * static and are reset when the loop quits.
 */
#include "foundation/input/InputAction.h"
#include "engine/core/Describe.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "foundation/input/InputActionHelper.h"
#include "foundation/input/InputCacher.h"
#include "foundation/input/InputConditionsSolver.h"
#include "foundation/input/InputLockerManager.h"

ENGINE_DESCRIBE(App::InputActionHelper) {}

namespace App {

bool InputActionHelper::AxisPressed(float value, const AxisModulation& modulation) {
    const float pushed = modulation.invert ? -value : value, threshold = modulation.pressThreshold;
    return threshold >= 0 ? pushed >= threshold : pushed <= threshold;
}

bool InputActionHelper::CombinationsPressed(const engine::List<CombinationItem>& combinations,
                                            const engine::List<bool>& buttons, const engine::List<float>& axes) {
    return std::ranges::all_of(combinations, [&](const CombinationItem& item) {
        return item.combination == InputCombination::Button ? buttons[item.buttonIndex]
                                                            : AxisPressed(axes[item.axisIndex], item.axisModulation);
    });
}

static const bool s_StartsFresh = (engine::Loop::OnQuit("input",
                                                        [] {
                                                            InputAction::NoInputDelay = 0;
                                                            InputLockerManager::BLOCK_ALL_INPUTS = false;
                                                        }),
                                   true);

bool InputAction::IsDelayed() { return engine::Time::UnscaledNow() < NoInputDelay; }
// The locker may be null; the solver and the cacher below are not checked, so an action must be
// set up first.
bool InputAction::IsLocked() const { return m_services.locker && m_services.locker->IsActionLocked(this); }
bool InputAction::Match(const InputConditions& conditions) const { return m_services.solver->Match(conditions); }

bool InputAction::IsHeldTogether(const InputItem& item) const {
    return InputActionHelper::CombinationsPressed(item.combinations, m_services.cacher->GetButtonStates(),
                                                  m_services.cacher->GetAxisStates());
}

}
