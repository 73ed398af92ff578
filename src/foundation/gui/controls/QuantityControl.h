#pragma once
#include "engine/ui/Selectable.h"

namespace engine {
class AudioClip;
class AudioSource;
class Text;
}

namespace App {

/// A button that tells whether it is held.
class ButtonWithStateIndicator : public engine::Button {
    ENGINE_TYPE(ButtonWithStateIndicator)
public:
    std::function<void()> OnPointerDownAction, OnPointerUpAction;

    bool IsPressedButton() const { return m_IsPressedButton; }
    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override;
    /// A key or gamepad button counts as a short press.
    void OnSubmit(const engine::SelectionEvent& event) override;
    void OnObjectDisabled() override;

protected:
    virtual void OnPointerUp_Internal() {}
    virtual void OnPointerDown_Internal() {}

private:
    bool m_IsPressedButton = false;
};

/// Toggles between its selected and its disabled sprite with each press.
class ButtonChangeSpriteByState final : public ButtonWithStateIndicator {
    ENGINE_TYPE(ButtonChangeSpriteByState)
public:
    bool IsSelected = false;

    /// For whatever it latches ends by itself.
    void SetSelected(bool isSelected) {
        if (std::exchange(IsSelected, isSelected) != isSelected) Refresh(true);
    }
    /// What it latches ends when it is hidden.
    void OnObjectDisabled() override {
        IsSelected = false;
        ButtonWithStateIndicator::OnObjectDisabled();
    }

private:
    void OnPointerDown_Internal() override { IsSelected = !IsSelected; }
    void ShowState(State, bool) override;
};

/// Picks an amount between two limits. Plus and minus repeat while held, faster and faster.
class QuantityControl final : public engine::Component {
    ENGINE_TYPE(QuantityControl)
public:
    /// Starts at the maximum.
    void Initialize(int minValue, int maxValue, int increment);
    void Show();
    void Refresh();
    void Hide();
    int Quantity() const { return quantity; }
    /// Clamps, and clicks also when nothing changes.
    void SetQuantity(int64_t value);

private:
    struct RepeatHelper {
        int StepCount = 0;
        float DecrementStepDuration = 0; ///< seconds that the interval is shortened by
        void Reset() { *this = {}; }
        void LevelUp(float seconds) { DecrementStepDuration += seconds; }
    };

    void OnFirstFrame() override { Show(); }
    void OnFrame(float) override { Refresh(); }
    void OnObjectDisabled() override { isRunletReady = true; } // its routine has stopped
    engine::Runlet Repeat();
    void Step(int direction) { SetQuantity(int64_t(quantity) + int64_t(direction) * increment); }

    engine::Ref<engine::Button> minButton, maxButton;
    engine::Ref<ButtonWithStateIndicator> minusButton, plusButton;
    engine::Ref<engine::Text> minText, minusText, quantityText, plusText, maxText;
    int increment = 10;
    int stepRepeat = 5;                 ///< repeats before they speed up
    float maxStepDuration = 0.8f;       ///< real seconds; the slowest interval
    float minStepDuration = 0.1f;       ///< real seconds; the fastest
    float stepDurationDecrement = 0.1f; ///< seconds that each further repeat takes off
    int quantity = 1, minValue = 0, maxValue = 2;
    engine::Held<engine::AudioClip> clickSound;

    engine::Ref<engine::AudioSource> audioSource;
    RepeatHelper repeatHelper;
    bool isRunletReady = true;
};

}
