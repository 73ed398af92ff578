#pragma once
#include "foundation/gui/PanelType.h"
#include "world/gui/BaseController.h"

namespace App {

/// A screen made by content alone: it says its type, its title and which shared elements it needs.
class Screen final : public GameViewBase, public IGenericView {
    ENGINE_TYPE(Screen)
public:
    PanelType GetViewType() const override { return m_ViewType; }
    void SetViewType(PanelType type) override { m_ViewType = type; }
    bool IsGameplayView() const override { return m_IsGameplay; }
    bool IsAllowedBossHealthBar() const override { return m_IsGameplay; }
    bool LockingCursor() const override { return m_LocksCursor; }

private:
    void OnShow(bool resume) override;
    void OnRefresh(bool force) override;
    void OnRegisterInputs() override;

    PanelType m_ViewType = PanelType::Unknown;
    bool m_IsGameplay = false;
    bool m_LocksCursor = false;                      ///< the mouse looks around
    engine::List<std::string> m_SharedItems;         ///< their names in SharedGui
    engine::Ref<engine::Text> m_Title;               ///< gets the screen's name, unless a text is set; may be missing
    engine::Ref<engine::Selectable> m_FirstSelected; ///< for keys and gamepad; may be missing
};

class ScreenController final : public GameViewBaseController<Screen> {
    ENGINE_TYPE(ScreenController)
public:
    /// To the screen below, else to the game, else to the screen that the scene began with.
    void Back();
    /// On top of this one.
    void Open(PanelType type);
};

}
