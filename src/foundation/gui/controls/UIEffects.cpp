/*
 * The base class decides when an effect waits, runs, turns round or rests, and the derived classes
 * say what is moved and when an end is reached. OnFrame either restores the default state, counts
 * down the delay or calls Execute, which checks for a turn and then takes one step up or down.
 * Activate and Deactivate only set the fields that the next OnFrame reads. Delays and steps use
 * unscaled time.
 */
#include "foundation/gui/controls/UIEffects.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "foundation/gui/GuiVars.h"
#include "foundation/gui/ViewsManager.h"

ENGINE_DESCRIBE_ENUM(App::UIEffectBase::Direction) { type.values = {{"Up", 0}, {"Down", 1}}; }
ENGINE_DESCRIBE(App::UIEffectBase) {
    ENGINE_FIELD(isActivatedOnStart);
    ENGINE_FIELD(isActiveCountRepeat);
    ENGINE_FIELD(countRepeat);
    ENGINE_FIELD(onlyOneDirection);
    ENGINE_FIELD(direction);
    ENGINE_FIELD(activeDelay);
    ENGINE_FIELD(isActiveWithDelay);
}
ENGINE_DESCRIBE(App::UIScaleEffect) {
    ENGINE_FIELD(speed);
    ENGINE_FIELD(fromValue);
    ENGINE_FIELD(toValue);
    ENGINE_FIELD(defaultValue);
}
ENGINE_DESCRIBE(App::UISelectableColorMultiplierEffect) {
    ENGINE_FIELD(speed);
    ENGINE_FIELD(defaultValue);
    ENGINE_FIELD(fromValue);
    ENGINE_FIELD(toValue);
}

namespace App {

void UIEffectBase::Activate(float delay, bool countsRepeats, int repeats) {
    activeDelay = delay;
    isActivatedOnStart = true;
    isActiveWithDelay = delay != 0;
    isActiveCountRepeat = countsRepeats;
    // A count of 0 or less keeps the one already set.
    if (repeats > 0) countRepeat = repeats;
}

void UIEffectBase::OnFirstFrame() {
    isInitialized = true;
    OnStart();
}

void UIEffectBase::OnObjectDisabled() {
    // Until the first frame OnStart has not run, and the colour effect has no control yet on which
    // to restore anything.
    if (isInitialized) SetDeactive();
}

void UIEffectBase::OnFrame(float) {
    if (!isActivatedOnStart) {
        if (!IsDefaultState()) SetDeactive();
    } else if (isActiveWithDelay) {
        // The test comes before the subtraction. A delay of 0.5 with frames of 0.25 waits two
        // frames, clears the flag in the third, and the effect takes its first step in the fourth.
        isActiveWithDelay = activeDelay > 0;
        activeDelay -= engine::Time::UnscaledDelta();
    } else {
        Execute();
    }
}

void UIEffectBase::Execute() {
    // The turn is settled before the step, so a frame that begins at an end already moves away
    // from it.
    CheckDirection();
    if (direction == Direction::Up)
        OnUpDirectionAction();
    else
        OnDownDirectionAction();
}

void UIEffectBase::CheckDirection() {
    if (direction == Direction::Up && IsUpPositionDone()) {
        direction = Direction::Down;
        // Repeats are counted at the upper end only. When the limit is met, counting is switched
        // off and the return to the default is requested for the derived class to carry out.
        if (isActiveCountRepeat && currentCountRepeat++ >= countRepeat) {
            isActiveCountRepeat = false;
            isReturnToDefaultPosition = true;
            currentCountRepeat = 1;
        }
    }
    if (direction == Direction::Down && IsDownPositionDone()) direction = Direction::Up;
}

// All three axes must have arrived: with a target of 1.3 on each, a scale of 1.3, 1.3, 1.2 is not
// there yet. Swapping the arguments gives the test for the lower end.
static bool IsAtLeast(engine::Vector3 a, engine::Vector3 b) { return a.x >= b.x && a.y >= b.y && a.z >= b.z; }

bool UIScaleEffect::IsUpPositionDone() const { return IsAtLeast(Sceneling()->LocalScale(), toValue); }
bool UIScaleEffect::IsDownPositionDone() const { return IsAtLeast(fromValue, Sceneling()->LocalScale()); }
bool UIScaleEffect::IsDefaultState() const { return detail::IsSameValue(Sceneling()->LocalScale(), defaultValue); }

void UIScaleEffect::MoveTowards(engine::Vector3 target) {
    Sceneling()->SetLocalScale(
        engine::MoveTowards(Sceneling()->LocalScale(), target, speed * engine::Time::UnscaledDelta()));
}

void UIScaleEffect::Execute() {
    // Returning before the base step keeps CheckDirection from turning the effect round, so the
    // element stays at the end it has reached.
    if (onlyOneDirection && (direction == Direction::Up ? IsUpPositionDone() : IsDownPositionDone())) return;
    if (isReturnToDefaultPosition) OnReturnToDefaultPosition();
    UIEffectBase::Execute();
}

void UIScaleEffect::OnReturnToDefaultPosition() {
    MoveTowards(defaultValue);
    // Clearing both flags together ends the run; from the next frame OnFrame only makes sure that
    // the scale is still the default.
    if (IsDefaultState()) isReturnToDefaultPosition = isActivatedOnStart = false;
}

void UISelectableColorMultiplierEffect::OnStart() {
    control = FindComponent<engine::Selectable>();
    // The whole colour block is kept, because SetMultiplier hands all of it back with only the
    // multiplier changed.
    currentValue = control->Colors();
}

void UISelectableColorMultiplierEffect::MoveTowards(float target) {
    // In real time, so that it pulses at the same pace on gameplay screens as in menus.
    const float step = speed * ViewsManager::PausedTimeScale * engine::Time::UnscaledDelta();
    SetMultiplier(engine::MoveTowards(currentValue.multiplier, target, step));
}

void UISelectableColorMultiplierEffect::SetMultiplier(float multiplier) {
    currentValue.multiplier = multiplier;
    control->SetColors(currentValue);
}

}
