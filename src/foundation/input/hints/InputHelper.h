#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"
#include "foundation/input/hints/ControllerType.h"

namespace engine {
class Graphic;
class Image;
class RectTransform;
class Text;
}

namespace App {

class IInputAction;
class InputActions;
class InputHelperManager;

/// Where a hint shows one key: as a picture, or by its name on an empty key cap.
struct InputHelperIcon {
    ENGINE_RECORD(InputHelperIcon)
    engine::Ref<engine::RectTransform> m_ParentRect;
    engine::Ref<engine::Image> m_IconImage, m_KeyImage;
    engine::Ref<engine::Text> m_KeyText;
};

/// Says what an action is called and which key or button of the device in use triggers it.
class InputHelper : public engine::Component {
    ENGINE_TYPE(InputHelper)
public:
    static constexpr float DEFAULT_PC_KEY_SIZE_WIDTH = 30, DEFAULT_PC_KEY_SIZE_HEIGHT = 30; ///< units of the canvas
    static constexpr engine::Vector2 DEFAULT_SIZE_DELTA{DEFAULT_PC_KEY_SIZE_WIDTH, DEFAULT_PC_KEY_SIZE_HEIGHT};

    virtual void Initialize(const engine::Ref<InputHelperManager>& manager);
    /// Raises an error when no action has the name that content gave it.
    void BindActionFromName();
    void BindAction(const engine::Ref<IInputAction>& action, int textID);
    void BindAction(const engine::Ref<IInputAction>& action, const std::string& customText);
    /// Binds it to the action of this name.
    void SetInputActionName(std::string name);
    void ChangeHintText(const std::string& text);
    void Refresh(ControllerType controller, const std::string& gamepadName);

    /// Gone after half a second of real time.
    void FadeOut() { targetAlpha = 0; }
    void SetTargetAlpha(float alpha) { targetAlpha = alpha; }
    void ResetAlpha() { ShowAlpha(0); }
    /// For a picture that is taken of it.
    void FinishFading() { ShowAlpha(targetAlpha); }

    const std::string& InputActionName() const { return inputActionName; }
    const InputHelperIcon& PrimaryIcon() const { return m_PrimaryIcon; }
    const InputHelperIcon& SecondaryIcon() const { return m_SecondaryIcon; }
    const engine::Ref<engine::Text>& ActionName() const { return m_ActionName; }

private:
    enum class RenderButton : int32_t { Primary, Alternative, Combination };

    void OnObjectEnabled() override;
    void OnFirstFrame() override;
    void OnFrame(float) override;
    void Register();
    void Bind(const engine::Ref<IInputAction>& action, int textID, const std::string& customText);
    /// Whether the other icon shows what is held together with it.
    bool RefreshIcon(RenderButton button, ControllerType controller, const std::string& gamepadName);
    void ShowKeyboard(const InputHelperIcon& icon, const struct InputItemInfo* item) const;
    void ShowAlpha(float alpha);

    std::string inputActionName;
    bool m_ShowAlternativeIcon = false; ///< the action's second key too
    InputHelperIcon m_PrimaryIcon, m_SecondaryIcon;
    engine::Ref<engine::Text> m_ActionName, m_PlusText, m_DoubleText; ///< may be missing
    bool m_dontChangeHeight = false;                                  ///< key caps keep the height of their place
    engine::Ref<InputHelperManager> m_inputHelperManager;
    engine::Ref<InputActions> m_input;
    engine::Ref<IInputAction> m_inputActionDefinition;
    bool m_isRegistered = false, m_actionBinded = false;
    int m_textLocalizedID = 0;
    std::string m_customText; ///< in place of the text with that id
    engine::List<engine::Ref<engine::Graphic>> m_uiElements;
    float currentAlpha = 0, targetAlpha = 0;
    engine::Vector2 m_savedSizeDelta; ///< of the primary icon's place, units of the canvas
};

}
