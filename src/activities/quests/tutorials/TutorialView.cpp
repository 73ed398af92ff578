/*
 * Runs the life of the tutorial overlay, from showing through fading to closing. ShowTutorial
 * stores the settings, takes time and input as they demand, and lays everything out; OnFrame then
 * keeps visibility, pointers and text up to date. A click, a key or the lifetime timer leads to
 * OnCloseDialogClick, whose outro ends in CloseDialog and Deactivate, while a close message goes
 * to CloseDialog directly. currentSettings is the shared state: it is empty while nothing shows,
 * and methods that read it without a check rely on their callers.
 */
#include "activities/quests/tutorials/TutorialView.h"
#include "activities/quests/TutorialManager.h"
#include "engine/core/Describe.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/IView.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/UIEffects.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/hints/InputHelper.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/settings/catalogues/TutorialViewSettings.h"

// No method of the class assigns these members, and they are used without a null check, so they
// have to be filled before the first tutorial shows.
ENGINE_DESCRIBE(App::TutorialView) {
    ENGINE_FIELD(arrow);
    ENGINE_FIELD(dialogContent);
    ENGINE_FIELD(persistentContent);
    ENGINE_FIELD(dialogTextFull);
    ENGINE_FIELD(dialogTextImage);
    ENGINE_FIELD(persistentTextText);
    ENGINE_FIELD(closeDialogButton);
    ENGINE_FIELD(tutorialImage);
    ENGINE_FIELD(floatingImage);
    ENGINE_FIELD(inputHelper);
    ENGINE_FIELD(randomHandCircleBlueprint);
    ENGINE_FIELD(bg_hiddenDialog);
    ENGINE_FIELD(bg_hole);
    ENGINE_FIELD(bg_holeButton);
}

namespace App {

using engine::Ref, engine::Time;

// At 60 frames a second a fade step is 1/60 / 0.15, about 0.11, so a fade takes some nine or ten
// frames.
constexpr float TutorialFadeSeconds = 0.15f, TutorialHintsDelay = 0.1f; ///< real time

void TutorialView::Initialize() {
    // ShowTutorial calls this each time; a second run would subscribe the handlers twice.
    if (std::exchange(initialized, true)) return;
    m_App = FindInParents<MvcApp>(true);
    m_Input = ServiceLocator::GetInput();
    m_Hints = m_App->FindInChildren<HintsBarManager>(true);
    closeDialogButton->Clicked().Add(this, &TutorialView::OnCloseDialogClick);
    for (const engine::Name message : {engine::Name(MessageID::Tutorials::CloseTutorialView),
                                       engine::Name(MessageID::InputSignal::EnterVehicleShopClicked),
                                       engine::Name(MessageID::GUI::ShowTrailersShop)})
        ServiceLocator::SubscribeMessage(message, this, &TutorialView::OnCloseMessage);
    ServiceLocator::SubscribeMessage(MessageID::GUI::ViewChanged, this, &TutorialView::OnViewChanged);
    ServiceLocator::SubscribeMessage(MessageID::GUI::LanguageChanged, this,
                                     [this](const engine::Payload&, const engine::Payload&) {
                                         // ShowText reads the settings unchecked, and a change of
                                         // language can come while nothing shows.
                                         if (currentSettings) ShowText();
                                     });
}

Ref<IView> TutorialView::ActiveView() const { return m_App->ViewsManager()->ActiveView(); }

bool TutorialView::IsDialogActive() const { return dialogContent->Sceneling()->IsActive(); }

bool TutorialView::isHiddenDialog() const {
    return currentSettings && currentSettings->IsDialog() && currentSettings->HiddenDialog();
}

void TutorialView::ShowTutorial(const Ref<TutorialViewItemSettings>& settings) {
    Initialize();
    // Deactivate works on the old settings, so it has to run before they are replaced: it gives
    // back the time and input that the old tutorial took.
    if (currentSettings) Deactivate();
    currentSettings = settings;
    // BelongsToActiveView compares with this, so it is stored before the first alpha is chosen.
    m_OpenedOn = ActiveView();
    Sceneling()->SetActive(true);
    FindComponent<engine::CanvasGroup>()->SetAlpha(BelongsToActiveView() ? 1 : 0);
    TakeControl();
    m_IsForGamepad = InputHelperManager::IsGamepad();
    ShowPointers();
    ShowText();
    ShowHole();
    ShowPictures();
    Pulse(FindPulseTarget());
    automaticCloseTimer.Run(settings->MaxLifetime() * 60);
    if (!settings->VehicleToBuy().empty()) TutorialManager::Instance()->MarkVehicleToBuy(settings->VehicleToBuy());
    if (settings->IsDialog()) {
        m_Input->SetInputDelay(0.5f); // or whoever still plays closes it unread
        m_Animation = StartRunlet(Animate(true));
    }
    // Once more a little later: a screen that opens at the same moment clears the bar.
    if (settings->AddHints() && m_Hints) m_Hints->AddHints(settings->TargetHintBar(), settings->Hints(), -1);
    hintsCheckTimer.Run(TutorialHintsDelay);
    ServiceLocator::SendMessage(MessageID::Tutorials::TutorialViewActivated, this);
}

void TutorialView::TakeControl() {
    if (currentSettings->StopTime() || currentSettings->IsDialog()) Time::SetScale(ViewsManager::PausedTimeScale);
    if (!currentSettings->IsDialog()) return;
    if (ActiveView()) ActiveView()->UnregisterInputs(true);
    // Remembered so that Deactivate registers inputs again only after a dialog took them. A
    // persistent text may stop time through StopTime but leaves the inputs alone.
    viewInputsUnregistered = true;
    m_Input->UnlockCursor();
}

/// A screen that opens below a dialog must not get the game running again.
void TutorialView::OnViewChanged(const engine::Payload&, const engine::Payload&) {
    if (!currentSettings) return;
    TakeControl();
    ShowPointers(); // at the elements of this screen
}

static bool IsDefeat(const Ref<IView>& view) {
    const PanelType type = view ? view->GetViewType() : PanelType::Unknown;
    return type == PanelType::Dead || type == PanelType::Busted || type == PanelType::Respawn;
}

// A text that opened on a defeat screen counts as one of the HUD, so it appears once the active
// view is a gameplay view again.
bool TutorialView::BelongsToHud() const { return m_OpenedOn && (m_OpenedOn->IsGameplayView() || IsDefeat(m_OpenedOn)); }

/// What it marks at a fixed place stands on the HUD of the hero on foot; in flight and in a vehicle nothing is there.
bool TutorialView::HasFixedTargets() const {
    return !BelongsToHud() || !ActiveView() || ActiveView()->GetViewType() == PanelType::Game;
}

bool TutorialView::BelongsToActiveView() const {
    const Ref<IView> active = ActiveView();
    if (currentSettings->IsDialog() || !m_OpenedOn || !active) return true;
    if (IsDefeat(active)) return false;
    // A text opened on one gameplay view stays visible on another; one opened in a shop that is no
    // gameplay view hides when the game returns.
    return m_OpenedOn == active || (BelongsToHud() && active->IsGameplayView());
}

void TutorialView::Pulse(const Object& target) {
    if (m_Pulse) m_Pulse->Deactivate();
    // A null target just ends the previous pulse, which is how OnObjectDisabled uses it.
    m_Pulse = target ? target->FindOrAdd<UIScaleEffect>() : nullptr;
    if (m_Pulse) m_Pulse->Activate(0, false, 0);
}

engine::Runlet TutorialView::Animate(bool isIntro) {
    const auto group = FindComponent<engine::CanvasGroup>();
    for (float progress = 0; progress < 1; progress += Time::UnscaledDelta() / TutorialFadeSeconds) {
        group->SetAlpha(isIntro ? progress : 1 - progress);
        co_await engine::NextFrame();
    }
    // The outro sets full alpha too, ready for the next tutorial. It does not flash, because
    // CloseDialog follows without waiting for a frame.
    group->SetAlpha(1);
    // Cleared before CloseDialog, which may start the next tutorial and with it a new intro in
    // this same handle.
    m_Animation = {};
    if (!isIntro) CloseDialog();
}

void TutorialView::OnFrame(float) {
    if (!currentSettings) return;
    // Moves by 4 a second in real time, so the text fades within a quarter of a second. Halfway
    // its alpha is 0.675.
    m_Fading = engine::MoveTowards(m_Fading, CoversHero() ? 1 : 0, 4 * Time::UnscaledDelta());
    // Animate writes the same alpha, so this waits until it has finished.
    if (!m_Animation)
        FindComponent<engine::CanvasGroup>()->SetAlpha(BelongsToActiveView() ? engine::Lerp(1.0f, 0.35f, m_Fading) : 0);
    // The exchange stores the new device and returns the old one, so a switch is acted on once.
    if (const bool isGamepad = InputHelperManager::IsGamepad(); std::exchange(m_IsForGamepad, isGamepad) != isGamepad) {
        ShowPointers();
        ShowText();
    }
    const bool areRingsSeen = HasFixedTargets();
    for (int i = 0; i < std::min(randomHandCircles.Count(), currentSettings->HandCircleSettings().Count()); ++i)
        randomHandCircles[i]->Sceneling()->SetActive(areRingsSeen);
    // The order matters: FollowCustomTransform overrides the visibility that ShowArrow has just
    // set.
    ShowArrow();
    FollowCustomTransform();
    if (hintsCheckTimer.Done()) {
        // Stopped so that the hints are added once more and not on each later frame.
        hintsCheckTimer.Stop();
        if (currentSettings->AddHints() && m_Hints)
            m_Hints->AddHints(currentSettings->TargetHintBar(), currentSettings->Hints(), -1);
    }
    if (automaticCloseTimer.Done() ||
        (currentSettings->IsDialog() && (m_Input->Yes.GetClick() || m_Input->No.GetClick())))
        OnCloseDialogClick();
}

void TutorialView::OnCloseDialogClick() {
    if (!currentSettings || m_Animation || (currentSettings->IsDialog() && m_Input->IsInputDelayed())) return;
    ServiceLocator::SendMessage(MessageID::Tutorials::TutorialDialogClosing, this, currentSettings);
    // Deactivate skips RefreshTimeScale for such settings, so time stays stopped after the
    // tutorial is gone.
    if (currentSettings->StopTimeAfterClose()) Time::SetScale(ViewsManager::PausedTimeScale);
    if (currentSettings->IsDialog()) m_Input->FinishPresses(); // the press that closes it does nothing else
    m_Animation = StartRunlet(Animate(false));
}

void TutorialView::CloseDialog() {
    // Deactivate empties currentSettings, but the messages below still need the settings that were
    // closed.
    const auto settings = currentSettings;
    if (!settings) return;
    Deactivate();
    if (!settings->NextTutorialID().empty() && settings->ImmediatelySwitchToNext())
        ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, this, settings->NextTutorialID());
    ServiceLocator::SendMessage(MessageID::Tutorials::TutorialDialogClosed, this, settings);
}

// Needs a current tutorial; both callers check for one.
void TutorialView::Deactivate() {
    // Comes before the settings are taken away: RemoveHints, called when the object is disabled,
    // returns early without them and would leave the hints in the bar.
    Sceneling()->SetActive(false);
    const auto settings = std::exchange(currentSettings, {});
    m_Animation = {};
    automaticCloseTimer.Stop();
    tutorialImage->SetSprite({});
    floatingImage->SetSprite({});
    if (std::exchange(viewInputsUnregistered, false) && ActiveView()) {
        ActiveView()->RegisterInputs();
        RestoreCursor();
    }
    if ((settings->StopTime() || settings->IsDialog()) && !settings->StopTimeAfterClose())
        m_App->ViewsManager()->RefreshTimeScale();
    ServiceLocator::SendMessage(MessageID::Tutorials::TutorialViewDeactivated, this);
}

void TutorialView::RestoreCursor() const {
    // Needs an active view, which Deactivate has checked.
    ActiveView()->LockingCursor() ? m_Input->TryLockCursor() : m_Input->UnlockCursor();
}

void TutorialView::OnObjectDisabled() {
    RemoveHints();
    Pulse({});
}

void TutorialView::RemoveHints() const {
    if (!currentSettings || !currentSettings->AddHints() || !m_Hints) return;
    const auto& hints = currentSettings->Hints();
    // The DontClear flag of the first hint decides for the whole list.
    if (!hints.IsEmpty() && !hints[0].DontClear) m_Hints->RemoveHints(currentSettings->TargetHintBar(), hints);
}

}
