/*
 * Shows the pause menu and applies what is changed in it. The view passes clicks and slider moves
 * to callbacks that the controller fills in during its initialization; the controller saves the
 * settings, sends messages or opens other views. In the other direction, each refresh copies the
 * saved settings into the view's vars, from which the sliders and buttons are drawn. Music is
 * paused while the menu is shown.
 */
#include "activities/loot/ProgressTrackerManager.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/DialogContextBase.h"
#include "foundation/gui/controls/GamePromoControl.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/sound/MusicPlayer.h"
#include "frontend/menus/options/QuickSettings.h"
#include "world/gameplay/LimitedGameModeHelper.h"
#include "world/interaction/ShopContexts.h"

namespace App {

using engine::Payload, engine::Ref;

class PauseView final : public QuickSettingsView {
    ENGINE_TYPE(PauseView)
public:
    PanelType GetViewType() const override { return PanelType::Pause; }
    bool IsGameplayView() const override { return false; }

    // Written by the controller and read in OnRefresh. The view distance is the slider's share
    // from 0 to 1, not the saved sight setting.
    FloatVar viewDistance{0}, exposure{0};
    BoolVar isMusicSettingsVisible{false}, isProgressButtonVisible{false}, isTutorialMode{false};
    StringVar title{""};
    std::function<void(float)> OnViewDistanceChange, OnExposureChange;
    std::function<void()> OnPlayersGuideClicked, OnMusicSettingsClicked, OnAchievementsClicked,
        OnProgressTrackerClicked, OnSkipTutorial;

private:
    void OnShow(bool resume) override {
        QuickSettingsView::OnShow(resume);
        SelectFirst(buttonResume);
    }

    void OnRegisterInputs() override {
        QuickSettingsView::OnRegisterInputs();
        Listen(viewDistanceSlider, OnViewDistanceChange);
        Listen(exposureSlider, OnExposureChange);
        inputs.OnClick(buttonPlayersGuide, OnPlayersGuideClicked);
        inputs.OnClick(buttonMusicSettings, OnMusicSettingsClicked);
        inputs.OnClick(buttonAchievements, OnAchievementsClicked);
        inputs.OnClick(buttonProgressTracker, OnProgressTrackerClicked);
        inputs.OnClick(buttonSkipTutorial, OnSkipTutorial);
        // The same callback as the guide button, so both ways in behave alike.
        inputs.OnClick(m_input->AltGUI, OnPlayersGuideClicked);
        inputs.OnClick(m_input->Pause, [this] { OnResume(); });
        inputs.OnClick(m_input->No, [this] { OnResume(); });
    }

    void OnRefresh(bool force) override {
        QuickSettingsView::OnRefresh(force);
        ShowValue(viewDistanceSlider, viewDistance);
        ShowValue(exposureSlider, exposure);
        if (VarIsDirty(title)) textTitle->SetText(title.Value());
        buttonMusicSettings->Sceneling()->SetActive(isMusicSettingsVisible.Value());
        buttonSkipTutorial->Sceneling()->SetActive(isTutorialMode.Value());
        // Elsewhere than on mobile the button's state is left alone, whatever
        // isProgressButtonVisible says.
        if (InputModeProvider::IsMobilePlatform())
            buttonProgressTracker->Sceneling()->SetActive(isProgressButtonVisible.Value());
    }

    // Serves the Pause and No inputs. While the promo is active they do nothing here, so that a
    // press meant for the promo does not also end the pause; without a promo control they resume.
    void OnResume() {
        const auto promo = DontDestroyOnLoadManager::GetComponent<GamePromoControl>();
        if (!promo || !promo->Sceneling()->IsActive())
            ServiceLocator::SendMessage(MessageID::InputSignal::ResumeClicked, this);
    }

    Ref<engine::Slider> viewDistanceSlider, exposureSlider;
    Ref<engine::Button> buttonResume; ///< a message button; selected first
    Ref<engine::Button> buttonPlayersGuide, buttonMusicSettings, buttonAchievements, buttonProgressTracker,
        buttonSkipTutorial;
    Ref<engine::Text> textTitle;
};

class PauseViewController final : public BaseController<PauseView> {
    ENGINE_TYPE(PauseViewController)
private:
    // The lower end of the saved sight setting, so that the slider at 0 still leaves a tenth of
    // the full range.
    static constexpr float LeastSight = 0.1f;

    // Fetched anew at each use, so the handlers and the refresh work on the same saved entity.
    SettingsSaveEntity& Options() const { return gameplayDirector->Saves()->settingsSave; }

    void OnInitialize() override {
        BaseController::OnInitialize();
        quickSettings.Initialize(*view, Options());
        // Without a music player OnShow and OnHide skip the pausing, and OnRefresh hides the music
        // button.
        musicPlayer = ServiceLocator::Get<MusicPlayer>(false);
        view->OnViewDistanceChange = [this](float value) { OnViewDistanceChange(value); };
        view->OnExposureChange = [this](float value) { OnExposureChange(value); };
        view->OnPlayersGuideClicked = [this] {
            ServiceLocator::SendMessage(MessageID::Game::ShowPlayersGuide, this, true);
        };
        view->OnMusicSettingsClicked = [this] { viewsManager->ShowNestedView(PanelType::MusicSelection); };
        view->OnAchievementsClicked = [this] {
            ServiceLocator::SendMessage(MessageID::InputSignal::PurchaseScreenOpenClicked, this,
                                        std::make_shared<ShopViewContext>(m_AchievementsShopCategoryID, viewsManager));
        };
        view->OnProgressTrackerClicked = [this] {
            ServiceLocator::SendMessage(MessageID::ProgressTracker::ShowProgressTrackerView, this);
        };
        view->OnSkipTutorial = [this] { OnSkipTutorial(); };
    }

    void OnShow(bool) override {
        view->title.SetValue(gameplayDirector->GameConfig()->TitleName());
        // The button depends only on whether the manager exists, not on any progress in it.
        view->isProgressButtonVisible.SetValue(bool(gameplayDirector->GetManager<ProgressTrackerManager>()));
        view->isTutorialMode.SetValue(LimitedGameModeHelper::GetLimitedGameMode(gameplayDirector) ==
                                      LimitedGameMode::Tutorial);
        // OnHide undoes this and the subscription below. A new step here that outlasts the menu
        // needs its counterpart there.
        if (musicPlayer) musicPlayer->SetIsPaused(true);
        quickSettings.OnShow();
        ServiceLocator::SubscribeMessage(MessageID::InputSignal::AimAssistLevelClicked, this,
                                         &PauseViewController::OnAimAssistLevelClicked);
    }

    void OnHide(bool) override {
        if (musicPlayer) musicPlayer->SetIsPaused(false);
        quickSettings.OnHide(this);
        ServiceLocator::UnsubscribeMessage(MessageID::InputSignal::AimAssistLevelClicked, this,
                                           &PauseViewController::OnAimAssistLevelClicked);
    }

    void OnRefresh(bool) override {
        quickSettings.Refresh();
        // The inverse of the formula in OnViewDistanceChange: a saved 0.55 gives (0.55 - 0.1) /
        // 0.9 = 0.5, the middle of the slider. Change both together, or the slider will jump on
        // the refresh after a move.
        view->viewDistance.SetValue((Options().sightSetting - LeastSight) / (1 - LeastSight));
        view->exposure.SetValue(Options().exposureMultiplier);
        view->isMusicSettingsVisible.SetValue(bool(musicPlayer));
    }

    // A payload without a number selects level 0.
    void OnAimAssistLevelClicked(const Payload&, const Payload& level) {
        quickSettings.SetAimAssistLevel(level.ValueOr(0));
    }

    void OnViewDistanceChange(float value) {
        // Maps the slider onto the range from 0.1 to 1: 0 gives 0.1, 0.5 gives 0.55 and 1 gives 1.
        // Values outside 0 to 1 are clamped first.
        Options().sightSetting = engine::Lerp(LeastSight, 1.f, engine::Clamp01(value));
        Options().Save();
        // The saved setting is a share, and the far plane is that share of the app's multiplier:
        // with a multiplier of 1000, 0.55 sets it to 550.
        gameplayDirector->Camera()->SetFar(Options().sightSetting * app->CameraFarMultiplier());
    }

    void OnExposureChange(float value) {
        // Stored as the slider delivers it, with no clamping or conversion, which is why OnRefresh
        // can copy it straight back.
        Options().exposureMultiplier = value;
        Options().Save();
        ServiceLocator::SendMessage(MessageID::GUI::ExposureChanged, this, value);
    }

    // Asks before skipping. The handler is attached before the question is sent, since the answer
    // arrives through it and not as a return value.
    void OnSkipTutorial() {
        const auto question = std::make_shared<YesNoViewContext>();
        question->SetMessage(1046);
        question->IsShowAsNestedView = true;
        question->OnViewResult.Add(this, [this](Ref<YesNoViewContext> answered) {
            // Every result other than Yes leaves the tutorial and its button as they were.
            if (answered->Result != DialogResult::Yes) return;
            // This only hides the button; the skipping itself is left to whoever receives the
            // message. The next OnShow reads the game mode again.
            view->isTutorialMode.SetValue(false);
            ServiceLocator::SendMessage(MessageID::Tutorials::SkipTutorial, this);
        });
        ServiceLocator::SendMessage(MessageID::DialogView::ShowDialogView, this, question);
    }

    std::string m_AchievementsShopCategoryID;
    QuickSettings quickSettings;
    Ref<MusicPlayer> musicPlayer; ///< may be missing
};

}

ENGINE_DESCRIBE(App::PauseView) {
    ENGINE_FIELD(viewDistanceSlider);
    ENGINE_FIELD(exposureSlider);
    ENGINE_FIELD(buttonResume);
    ENGINE_FIELD(buttonPlayersGuide);
    ENGINE_FIELD(buttonMusicSettings);
    ENGINE_FIELD(buttonAchievements);
    ENGINE_FIELD(buttonProgressTracker);
    ENGINE_FIELD(buttonSkipTutorial);
    ENGINE_FIELD(textTitle);
}
ENGINE_DESCRIBE(App::PauseViewController) { ENGINE_FIELD(m_AchievementsShopCategoryID); }
