/*
 * Frames the tracker's screens with a column of tabs. The view turns button and stick inputs into
 * callbacks, which the controller fills in OnInitialize; picking a tab leads to ShowSubView, which
 * swaps the inner screen and marks the tab. The tabs follow the order of the
 * ProgressTrackerSubViews setting. Showing the view picks the first tab, so the callbacks must be
 * set by then.
 */
#include "activities/loot/progress/ControlItem.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/input/InputActions.h"
#include "foundation/settings/SettingsManager.h"
#include "world/gui/BaseController.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/CanvasCamera.h"

namespace App {

/// The frame around daily rewards, challenges, the track and achievements: a column of tabs and one sub-view.
class ProgressTrackerView final : public BaseView {
    ENGINE_TYPE(ProgressTrackerView)
public:
    PanelType GetViewType() const override { return PanelType::ProgressTracker; }
    bool IsGameplayView() const override { return false; }
    bool IgnoreEventSystem() const override { return true; } // the sub-views handle `Yes` themselves

    std::function<void()> Close, NextCategory, PrevCategory, SelectFirstCategory;

private:
    void OnShow(bool resume) override {
        BaseView::OnShow(resume);
        SelectFirstCategory(); // only now are the sub-views active, so that their timers can run
    }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(closeButton, Close);
        inputs.OnClick(m_input->No, Close);
        // Just up and down are taken, from either control; DailyRewardsView scrolls with the
        // horizontal axis of the same Joystick.
        for (Axes2Action* stick : {&m_input->DPadJoystick, &m_input->Joystick}) {
            inputs.OnStick(*stick, Axes2UsedDirection::Down, NextCategory);
            inputs.OnStick(*stick, Axes2UsedDirection::Up, PrevCategory);
        }
    }

    engine::Ref<engine::Button> closeButton;
};

class ProgressTrackerViewController final : public BaseController<ProgressTrackerView> {
    ENGINE_TYPE(ProgressTrackerViewController)
public:
    void ShowSubView(PanelType type) {
        view->UnregisterInputs(false); // a sub-view that leaves clears every listener of the interface
        if (m_SubViews) m_SubViews->ShowSubView(type);
        // Has to follow the swap; otherwise closing and changing tabs would stop working once the
        // old sub-view had cleared the listeners.
        view->RegisterInputs();
        // Marked here and not in the tab's callback, so that a direct call of ShowSubView moves
        // the mark too. A type without a tab leaves the mark where it was.
        for (int i = 0; i < Categories().Count(); ++i)
            if (Categories()[size_t(i)].panelType == type) progressCategoryControls.Mark(i);
    }

private:
    static const engine::List<ProgressTrackerCategorySettingsItem>& Categories() {
        return SettingsManager::ProgressTrackerSettings()->ProgressTrackerSubViews();
    }
    void OnInitialize() override {
        BaseController::OnInitialize();
        progressCategoryControls.Create(Categories(), progressCategoryBlueprint, {}, progressCategoryList,
                                        [this](int index) {
                                            ShowSubView(Categories()[size_t(index)].panelType);
                                            // Belongs to the tab's callback, so a direct call of
                                            // ShowSubView does not play the sound.
                                            if (const auto& cameras = gameplayDirector->CameraManager())
                                                cameras->PlaySlideSound();
                                        });
        m_SubViews = FindInChildren<SubViewManager>(true);
        if (m_SubViews) m_SubViews->Initialize(app);
        view->NextCategory = [this] { progressCategoryControls.Next(); };
        view->PrevCategory = [this] { progressCategoryControls.Previous(); };
        view->SelectFirstCategory = [this] { progressCategoryControls.Choose(0); };
        // Steps back within nested views first; the last gameplay view is shown when that did not
        // succeed.
        view->Close = [this] {
            if (!viewsManager->BackNestedView()) viewsManager->ShowLastGameplayView();
        };
    }
    void OnShow(bool) override { CanvasCamera::Use(this, true); }
    void OnHide(bool) override {
        CanvasCamera::Use(this, false);
        // The view's OnShow chooses the first tab again, so the sub-view that was open is not
        // remembered.
        if (m_SubViews) m_SubViews->HideSubView();
    }

    engine::Held<engine::Blueprint> progressCategoryBlueprint;
    engine::Ref<engine::Sceneling> progressCategoryList;

    CategoryTabs progressCategoryControls;
    engine::Ref<SubViewManager> m_SubViews;
};

}

ENGINE_DESCRIBE(App::ProgressTrackerView) { ENGINE_FIELD(closeButton); }
// The tabs and the sub-view manager are left out, as OnInitialize creates the former and finds the
// latter.
ENGINE_DESCRIBE(App::ProgressTrackerViewController) {
    ENGINE_FIELD(progressCategoryBlueprint);
    ENGINE_FIELD(progressCategoryList);
}
