#pragma once
#include "foundation/gui/BaseView.h"
#include "foundation/gui/PanelType.h"

namespace App {

class PieMenu;

/// A radial menu of quick actions. It stays open while the `HotMenu` button is held; releasing chooses the selected
/// item.
class BaseHotMenuView : public BaseView {
    ENGINE_TYPE(BaseHotMenuView)
public:
    PanelType GetViewType() const override { return PanelType::HotMenuView; }
    bool IsGameplayView() const override { return false; }
    bool IgnoreEventSystem() const override { return true; }

    std::function<void()> Close;

protected:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnHide(bool suspend) override;
    void OnRefresh(bool force) override;
    void OnRegisterInputs() override;
    void M_PieMenu_OnMenuItemSelected();

    engine::Ref<PieMenu> m_PieMenu;

private:
    void M_PieMenu_OnAnimationFinished() { m_canCancelWithRelease = true; }

    bool m_canCancelWithRelease = false; ///< the opening animation has ended
};

}
