#pragma once
#include "engine/ui/PointerEvents.h"
#include "foundation/input/touch/TouchInputs.h"

namespace engine {
class RectTransform;
}

namespace App {

class ButtonHandler;
class InputLockerManager;
class ScreenPad;

/// A button on the screen that feeds a named action. With a pad the same finger also looks around, and the button goes
/// along with it.
class EasyButton : public engine::Component,
                   public engine::IPointerDown,
                   public engine::IDrag,
                   public engine::IPointerUp,
                   public IButtonTouchInput {
    ENGINE_TYPE(EasyButton)
public:
    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override;

    bool GetButton(bool) const override { return pressed; } // fingers come between the steps of one frame and the next
    bool GetButtonDown() const override;
    bool GetButtonUp(bool& isPointerAbove) const override;
    /// The name it registers under.
    virtual const std::string& GetAxisName() const { return axisName; }

    /// The action that it stands for, whatever name it registers under: it hides while that one is locked.
    const std::string& GetAxisRaw() const { return axisName; }
    /// From now on it feeds another one.
    void ChangeAxis(const std::string& newName);

private:
    /// Counters, not times: while the game stands still many frames share one time.
    struct Moment {
        int64_t frame = -1, step = -1; ///< the step is the next one
        static Moment Now();
        bool IsNow() const;
    };

    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnObjectDestroyed() override;
    void Follow(const engine::PointerEvent& event);
    void LetGo(int pointer);

    std::string axisName;
    engine::Ref<ScreenPad> pad; ///< may be missing
    engine::Ref<engine::RectTransform> rectTransform;
    engine::Ref<ButtonHandler> buttonHandler;
    engine::Ref<InputLockerManager> inputLockerManager; ///< nothing in scenes without locks
    bool pressed = false;
    Moment pressedTime, pressedUpTime;
    bool pressedUpWithPointerAbove = false;
    static constexpr int Nobody = -2;
    int pointerId = Nobody; ///< of the fingers on it, the one that looks around
    float maxDistance = 0;  ///< how far it follows the finger, units of the canvas
};

/// Registers under a name of its own.
class EasyAxisButton final : public EasyButton {
    ENGINE_TYPE(EasyAxisButton)
public:
    const std::string& GetAxisName() const override { return inputControlName; }

private:
    std::string inputControlName;
};

}
