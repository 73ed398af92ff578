#pragma once
#include "engine/ui/Selectable.h"
#include "foundation/input/IInputAction.h"

namespace engine {
class Image;
}

namespace App {

class AbstractMessageButton;
class BaseView;
class ViewsManager;

/// Clicks the message button beside it when its action is pressed, while the button's screen is in front.
class BindAbstractMessageButton final : public engine::Component {
    ENGINE_TYPE(BindAbstractMessageButton)
private:
    void OnObjectCreated() override;
    void OnFrame(float) override;
    bool CanUse() const;

    std::string InputActionName;
    bool ChangeColorWhenPressed = false;
    engine::Color PressedColor{0.7f, 1, 0.6f, 1};
    engine::Ref<AbstractMessageButton> m_messageButton;
    engine::Ref<engine::Button> m_button; ///< without one nothing happens
    engine::Ref<IButtonAction> m_buttonAction;
    engine::ColorBlock m_initColorBlock, m_pressedColorBlock;
    engine::Ref<BaseView> m_parentView; ///< may be missing
    engine::Ref<ViewsManager> m_viewsManager;
};

/// Clicks the button beside it when its action is pressed.
class BindButton final : public engine::Component {
    ENGINE_TYPE(BindButton)
public:
    /// After the actions were built anew.
    void RefreshInput();

private:
    void OnObjectCreated() override;
    /// A button that stands in its scene's file is created before that scene's input is in use.
    void OnFirstFrame() override { RefreshInput(); }
    void OnFrame(float) override;

    std::string InputActionName;
    engine::Ref<engine::Button> m_button;
    engine::Ref<IButtonAction> m_buttonAction;
};

/// Clicks the button beside it when a stick is pushed that way.
class JoystickBindButton final : public engine::Component {
    ENGINE_TYPE(JoystickBindButton)
private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override {
        m_axes2Action->AddOnStickClickListener({this, &JoystickBindButton::Click}, axes2UsedDirection);
    }
    void OnObjectDisabled() override {
        m_axes2Action->RemoveOnStickClickListener({this, &JoystickBindButton::Click}, axes2UsedDirection);
    }
    void Click();

    std::string inputActionName;
    Axes2UsedDirection axes2UsedDirection = Axes2UsedDirection::Right;
    engine::Ref<engine::Button> m_button;
    engine::Ref<IAxes2Action> m_axes2Action;
};

enum class JoystickSide : int32_t { LeftJoystick, RightJoystick };

/// The same for the message button beside it.
class JoystickBindAbstractMessageButton final : public engine::Component {
    ENGINE_TYPE(JoystickBindAbstractMessageButton)
private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override {
        m_axes2Action->AddOnStickClickListener({this, &JoystickBindAbstractMessageButton::Click}, clickDirection);
    }
    void OnObjectDisabled() override {
        m_axes2Action->RemoveOnStickClickListener({this, &JoystickBindAbstractMessageButton::Click}, clickDirection);
    }
    void Click();

    JoystickSide joystick = JoystickSide::LeftJoystick;
    Axes2UsedDirection clickDirection = Axes2UsedDirection::Right;
    engine::Ref<AbstractMessageButton> m_messageButton;
    engine::Ref<IAxes2Action> m_axes2Action;
};

/// Sends one message as soon as its action is used, and then rests.
class SendMessageOnInput final : public engine::Component {
    ENGINE_TYPE(SendMessageOnInput)
private:
    void OnObjectCreated() override;
    void OnFrame(float) override;

    std::string action, messageID;
    engine::Ref<IButtonAction> m_buttonAction; ///< one of the three
    engine::Ref<IAxisAction> m_axisAction;
    engine::Ref<IAxes2Action> m_axes2Action;
    bool sendMessage = false;
};

}
