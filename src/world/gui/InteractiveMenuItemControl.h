#pragma once
#include "world/interaction/InteractiveObject.h"

namespace engine {
class Button;
class Image;
class Text;
}

namespace App {

class HintBarItem;
class InputHelper;

/// Where a button of the menu stands.
struct InteractiveMenuItemSettings {
    ENGINE_RECORD(InteractiveMenuItemSettings)
    engine::Vector3 m_Postion; ///< in the menu
    int m_ID = 0;

    engine::Vector3 Position() const { return m_Postion; }
    int ID() const { return m_ID; }
};

/// One button of the menu, hidden until there is something to do.
class InteractiveMenuItemControl final : public engine::Component {
    ENGINE_TYPE(InteractiveMenuItemControl)
public:
    void Initialize(const engine::Ref<GameplayDirectorBase>& director);
    void RegisterInteractiveObject(const InteractiveAction& actionData, const engine::Held<engine::Sprite>& defaultIcon,
                                   std::function<void(const InteractiveAction&)> onExecute);
    void Unregistered();
    /// Its action may have got another one.
    void RefreshTitle();
    void SetBySettings(const InteractiveMenuItemSettings& settings);
    /// The action that clicks it; none without a name.
    void SetKey(const std::string& inputActionName, bool isShown);
    void OnClickInteraction();

    int ID() const { return m_ID; }
    bool IsReserved() const { return bool(ActionData); }

    InteractiveAction ActionData; ///< nothing while it is free
    std::function<void(const InteractiveAction&)> OnExecute;

private:
    void OnObjectCreated() override;
    void OnObjectDestroyed() override;
    void OnFirstFrame() override { ShowKeyHint(); } // its key binding is known only now
    void OnLanguageChanged(const engine::Payload&, const engine::Payload&) { ShowTitle(); }
    void OnFrame(float) override;
    void ShowTitle();
    void ShowKeyHint();

    int m_ID = 0; ///< of its place
    engine::Ref<engine::Button> m_Button;
    engine::Ref<engine::Text> m_Text; ///< for touch input
    engine::Ref<engine::Image> m_Image;
    engine::Ref<InputHelper> m_KeyHint; ///< for all others; may be missing
    engine::Ref<GameplayDirector> m_GameplayDirector;
    engine::Ref<HintBarItem> m_HintBarItem; ///< may be missing
    int m_ShownTitleID = 0;
    std::string m_Key;
};

}
