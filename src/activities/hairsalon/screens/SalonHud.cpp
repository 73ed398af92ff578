/*
 * Turns the level manager's figures into two progress bars, takings and experience, and offers the
 * player's guide for a limited time. The controller listens for progress and language messages,
 * reads the current level and its progress, and passes the figures to the view, which formats them
 * and looks up the captions. The guide runs the other way: a click in the view calls a function
 * that the controller has set, and the controller then sends itself as the guide's context.
 */
#include "activities/hairsalon/SaloonManager.h"
#include "activities/money/screens/ActivityScreen.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/contexts/ScreenContexts.h"
#include "foundation/gui/controls/ProgressBar.h"
#include "foundation/input/buttons/MessageButtons.h"
#include "foundation/settings/catalogues/PlayersGuide.h"
#include "world/player/camera/CameraManager.h"

namespace App::HairDresser {

/// The level's two goals, and for a short while the way to the salon's tips.
class HairDresseingGameView final : public GameViewBase {
    ENGINE_TYPE(HairDresseingGameView)
public:
    PanelType GetViewType() const override { return PanelType::HairDresseingGame; }
    bool IsAllowedBossHealthBar() const override { return false; }
    bool LockingCursor() const override { return true; }

    // Looks up the texts again on every call, so the same call serves new figures and a new
    // language. With 30 experience of 120 required, LevelProgress arrives as 0.25 and the text
    // reads 30/120 followed by the unit.
    void ShowProgress(const GameViewDataContext& figures) {
        constexpr int TakingsTextID = 11012, LevelTextID = 4039, ExperienceTextID = 4043;
        constexpr const char* formatExp = "{0}/{1} {2}";
        textCostsCaptionText->SetText(Feedback::Text(TakingsTextID));
        progressBarCosts->SetProgress(figures.CostsProgress);
        // The earned amount arrives as a float and is cut to int, so no decimals are printed.
        textCostsProgressValue->SetText(
            engine::Format(formatExp, int(figures.CostsEarned), figures.CostsRequired, "₡"));
        textLevelCaptionText->SetText(engine::Format("{0} {1}", Feedback::Text(LevelTextID), figures.Level));
        progressBarlevel->SetProgress(figures.LevelProgress);
        textLevelProgressValue->SetText(engine::Format(formatExp, int(figures.LevelExp), int(figures.LevelRequiredExp),
                                                       Feedback::Text(ExperienceTextID)));
    }

    // Set by the controller in OnInitialize. It must hold a target by the time the button or the
    // key fires, since calling an empty std::function throws.
    std::function<void()> ShowGuide;
    engine::Ref<engine::Text> textLevelCaptionText, textLevelProgressValue;
    engine::Ref<engine::Text> textCostsCaptionText, textCostsProgressValue;
    engine::Ref<ProgressBar> progressBarlevel, progressBarCosts;
    engine::Ref<engine::Button> hairDresserPlayerGuideButton;

private:
    void OnShow(bool resume) override {
        GameViewBase::OnShow(resume);
        shared->pauseButton.SetActive(true);
        shared->scoreSnippet.SetActive(true);
        shared->crosshair.SetActive(true);
        shared->leftJoystick.SetActive(true);
        // The currency shop buttons are found by type among the shared children, so no list of
        // them has to be kept here.
        engine::List<engine::Ref<CurrenyShopButton>> shopButtons;
        shared->Sceneling()->FindAllInChildren(shopButtons);
        for (const auto& button : shopButtons) button->Sceneling()->SetActive(false);
    }
    void OnRegisterInputs() override {
        GameViewBase::OnRegisterInputs();
        inputs.OnClick(hairDresserPlayerGuideButton, ShowGuide);
        // The key runs the same function as the button. HideGuideButton does not touch this
        // binding.
        inputs.OnClick(m_input->AltGUI2, ShowGuide);
    }
};

class HairDresseingGameViewController final : public GameViewBaseController<HairDresseingGameView>,
                                              public IPlayersGuideContext {
    ENGINE_TYPE(HairDresseingGameViewController)
public:
    bool IsMinorGuide() const override { return false; }
    engine::List<const IPlayersGuidePage*> Pages() const override {
        engine::List<const IPlayersGuidePage*> pages;
        // Hands out pointers into guidePages, so that list must not be resized or destroyed while
        // the guide still uses them.
        for (const PlayersGuide::Page& page : guidePages) pages.Add(&page);
        return pages;
    }

private:
    void OnInitialize() override {
        GameViewBaseController::OnInitialize();
        // Both managers are fetched before the subscription below, because OnProgressDataChange
        // uses levelManager without a check.
        levelManager = ServiceLocator::Get<LevelManager>();
        saloonManager = ServiceLocator::Get<SaloonManager>();
        // The bars start empty; captions and numbers are first written when a progress or language
        // message arrives.
        view->progressBarlevel->SetProgress(0);
        view->progressBarCosts->SetProgress(0);
        // Opening the guide ends the wait early: the timer stops and the button goes at once. The
        // controller passes itself as the payload, which is why it implements
        // IPlayersGuideContext.
        view->ShowGuide = [this] {
            guideTimer.Stop();
            HideGuideButton();
            ServiceLocator::SendMessage(MessageID::Game::ShowPlayersGuide, this, this);
        };
        guideTimer.Run(guideTimerDuration);
        for (const auto& id : {MessageID::HairDressing::ProgressDataChange, MessageID::GUI::LanguageChanged})
            ServiceLocator::SubscribeMessage(id, this, &HairDresseingGameViewController::OnProgressDataChange);
    }
    void OnObjectDestroyed() override {
        // Must name the same messages as the subscription in OnInitialize, or one could still be
        // delivered to a destroyed controller.
        for (const auto& id : {MessageID::HairDressing::ProgressDataChange, MessageID::GUI::LanguageChanged})
            ServiceLocator::UnsubscribeMessage(id, this, &HairDresseingGameViewController::OnProgressDataChange);
    }
    void OnShow(bool) override { gameplayDirector->CameraManager()->SetPlayerCamera(); }
    void OnRefresh(bool force) override {
        // Outside Play nothing is refreshed, so a button whose time runs out meanwhile stays until
        // play goes on.
        if (saloonManager->GameState() != GameState::Play) return;
        GameViewBaseController::OnRefresh(force);
        if (guideTimer.Done()) HideGuideButton();
    }
    void HideGuideButton() { view->hairDresserPlayerGuideButton->Sceneling()->SetActive(false); }

    // Neither payload is read. The figures come fresh from the level manager, so a language change
    // can use this handler too.
    void OnProgressDataChange(const engine::Payload&, const engine::Payload&) {
        const LevelSettings& level = levelManager->LevelSettings();
        const LevelProgress& progress = levelManager->LevelProgress();
        const auto share = [](int reached, int required) {
            // A goal that requires nothing counts as reached: 0 required gives 1, a full bar, and
            // avoids a division by zero. The share is not capped, so 150 of 100 gives 1.5.
            return required > 0 ? float(reached) / float(required) : 1;
        };
        view->ShowProgress({.Level = level.LevelID(),
                            .LevelProgress = share(progress.Experience, level.RequiredExperience()),
                            .LevelExp = float(progress.Experience),
                            .LevelRequiredExp = float(level.RequiredExperience()),
                            .CostsRequired = level.RequiredCosts(),
                            .CostsProgress = share(progress.CostsEarned, level.RequiredCosts()),
                            .CostsEarned = float(progress.CostsEarned)});
    }

    engine::List<PlayersGuide::Page> guidePages;
    float guideTimerDuration = 10; ///< seconds until the guide button hides
    engine::Ref<LevelManager> levelManager;
    engine::Ref<SaloonManager> saloonManager;
    DurationTimer guideTimer;
};

}

ENGINE_DESCRIBE(App::HairDresser::HairDresseingGameView) {
    ENGINE_FIELD(textLevelCaptionText);
    ENGINE_FIELD(progressBarlevel);
    ENGINE_FIELD(textLevelProgressValue);
    ENGINE_FIELD(textCostsCaptionText);
    ENGINE_FIELD(progressBarCosts);
    ENGINE_FIELD(textCostsProgressValue);
    ENGINE_FIELD(hairDresserPlayerGuideButton);
}
// The managers and the timer are absent because OnInitialize sets them up in code.
ENGINE_DESCRIBE(App::HairDresser::HairDresseingGameViewController) {
    ENGINE_FIELD(guidePages);
    ENGINE_FIELD(guideTimerDuration);
}
