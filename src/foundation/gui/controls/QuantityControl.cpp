#include "foundation/gui/controls/QuantityControl.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

ENGINE_DESCRIBE(App::ButtonWithStateIndicator) {}
ENGINE_DESCRIBE(App::ButtonChangeSpriteByState) {}
ENGINE_DESCRIBE(App::QuantityControl) {
    ENGINE_FIELD(minButton);
    ENGINE_FIELD(minText);
    ENGINE_FIELD(minusButton);
    ENGINE_FIELD(minusText);
    ENGINE_FIELD(quantityText);
    ENGINE_FIELD(plusButton);
    ENGINE_FIELD(plusText);
    ENGINE_FIELD(maxButton);
    ENGINE_FIELD(maxText);
    ENGINE_FIELD(increment);
    ENGINE_FIELD(stepRepeat);
    ENGINE_FIELD(maxStepDuration);
    ENGINE_FIELD(minStepDuration);
    ENGINE_FIELD(stepDurationDecrement);
    ENGINE_FIELD(quantity);
    ENGINE_FIELD(minValue);
    ENGINE_FIELD(maxValue);
    ENGINE_FIELD(clickSound);
}

namespace App {

void ButtonWithStateIndicator::OnPointerDown(const engine::PointerEvent& event) {
    m_IsPressedButton = true;
    Button::OnPointerDown(event);
    OnPointerDown_Internal();
    if (OnPointerDownAction) OnPointerDownAction();
}

void ButtonWithStateIndicator::OnPointerUp(const engine::PointerEvent& event) {
    m_IsPressedButton = false;
    Button::OnPointerUp(event);
    OnPointerUp_Internal();
    if (OnPointerUpAction) OnPointerUpAction();
}

void ButtonWithStateIndicator::OnSubmit(const engine::SelectionEvent& event) {
    if (!IsInteractable()) return;
    OnPointerDown_Internal();
    if (OnPointerDownAction) OnPointerDownAction();
    OnPointerUp_Internal();
    if (OnPointerUpAction) OnPointerUpAction();
    Button::OnSubmit(event);
}

void ButtonWithStateIndicator::OnObjectDisabled() {
    m_IsPressedButton = false;
    Button::OnObjectDisabled();
}

void ButtonChangeSpriteByState::ShowState(State, bool) {
    if (const auto image = Target().As<engine::Image>())
        image->SetSprite(IsSelected ? Sprites().selected : Sprites().disabled);
}

void QuantityControl::Initialize(int min, int max, int step) {
    minValue = min;
    maxValue = max;
    increment = step;
    SetQuantity(max);
}

void QuantityControl::Show() {
    Hide(); // the screen and the first frame both show it
    plusButton->OnPointerDownAction = [this] { Step(1); };
    minusButton->OnPointerDownAction = [this] { Step(-1); };
    plusButton->OnPointerUpAction = minusButton->OnPointerUpAction = [this] { repeatHelper.Reset(); };
    minButton->Clicked().Add(this, [this] { SetQuantity(minValue); });
    maxButton->Clicked().Add(this, [this] { SetQuantity(maxValue); });
    StopAllRunlets();
    isRunletReady = true;
    repeatHelper.Reset();
}

void QuantityControl::Hide() {
    minButton->Clicked().Clear();
    maxButton->Clicked().Clear();
}

void QuantityControl::Refresh() {
    if (IsActiveAndEnabled() && std::exchange(isRunletReady, false)) StartRunlet(Repeat());
    quantityText->SetText(engine::Format("{0:N0}", quantity));
}

void QuantityControl::SetQuantity(int64_t value) {
    quantity = int(std::min<int64_t>(std::max<int64_t>(value, minValue), maxValue));
    if (!audioSource) audioSource = FindComponent<engine::AudioSource>();
    if (audioSource && clickSound) audioSource->PlayOneShot(clickSound);
}

engine::Runlet QuantityControl::Repeat() {
    co_await engine::RealSeconds(std::max(maxStepDuration - repeatHelper.DecrementStepDuration, minStepDuration));
    ++repeatHelper.StepCount;
    const bool isPlusHeld = plusButton->IsPressedButton(), isMinusHeld = minusButton->IsPressedButton();
    if ((isPlusHeld || isMinusHeld) && repeatHelper.StepCount > stepRepeat) repeatHelper.LevelUp(stepDurationDecrement);
    if (isPlusHeld) Step(1);
    if (isMinusHeld) Step(-1);
    co_await engine::NextFrame();
    isRunletReady = true;
}

}
