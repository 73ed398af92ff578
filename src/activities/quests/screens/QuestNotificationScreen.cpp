// The dialogue of an objective, typed page by page.
#include "activities/quests/Gestures.h"
#include "activities/quests/QuestManager.h"
#include "activities/quests/QuestProvider.h"
#include "activities/quests/dialogues/AudioDialogManager.h"
#include "activities/quests/objectives/ObjectiveText.h"
#include "activities/quests/screens/Typewriter.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Sidestepper.h"
#include "world/gui/BaseController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/camera/CameraAnimations.h"
#include "world/player/camera/ThirdPersonCamera.h"

namespace App {

using engine::Ref;

class QuestNotificationView final : public BaseView {
    ENGINE_TYPE(QuestNotificationView)
public:
    PanelType GetViewType() const override { return PanelType::QuestNotification; }
    bool IsGameplayView() const override { return false; }
    bool IgnoreEventSystem() const override { return true; }

    std::function<void()> Close, Continue;
    StringVar header{""}, content{""};

private:
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(buttonContinue, Continue);
        inputs.OnClick(buttonExit, Close);
        inputs.OnClick(m_input->Yes, Continue);
        inputs.OnClick(m_input->No, Close);
    }

    void OnRefresh(bool) override {
        if (VarIsDirty(header)) textHeader->SetText(header.Value());
        if (VarIsDirty(content)) textContent->SetText(content.Value());
    }

    Ref<engine::Text> textHeader, textContent;
    Ref<engine::Button> buttonContinue, buttonExit;
};

class QuestNotificationViewController final : public BaseController<QuestNotificationView, IQuestManager> {
    ENGINE_TYPE(QuestNotificationViewController)
private:
    Ref<GameplayObjective> Objective() const {
        return context->ActiveQuest() ? context->ActiveQuest()->CurrentObjective() : nullptr;
    }

    void OnInitialize() override {
        BaseController::OnInitialize();
        view->Close = [this] { OnClose(); };
        view->Continue = [this] { OnContinue(); };
    }

    void OnShow(bool) override {
        input->SetInputDelay(0.5f); // whoever still fights, or taps twice to accept the quest, would skip it unread
        if (!audioDialogManager) audioDialogManager = std::make_unique<AudioDialogManager>(gameplayDirector);
        FaceSpeaker();
        LoadDialogue();
    }

    /// Who talks to the hero and stands before him looks at him, and the view shows both until the screen closes.
    void FaceSpeaker() {
        constexpr float Reach = 4;             // metres
        constexpr float Aside = 38, Pitch = 5; // degrees
        const auto hero = gameplayDirector->Player();
        const auto quest = context->ActiveQuest();
        if (!hero || !quest || hero->GetVehicle()) return;
        const auto& npc = quest->Data().NPC();
        const auto speaker = npc ? npc->Sceneling() : quest->Teller()->Sceneling();
        const engine::Vector3 way = (speaker->Position() - hero->Position()).Flat();
        if (way.Length() > Reach) return;
        m_Speaker = speaker;
        m_Speaker->SetActive(true); // a giver comes a little later than a hero who was brought here
        m_SpeakersGestures.emplace(speaker);
        m_HerosGestures.emplace(hero->Sceneling());
        TurnToEachOther();
        const auto camera = gameplayDirector->Camera();
        if (!(m_TurnedView = camera ? camera->FindInParents<ThirdPersonCamera>() : nullptr)) return;
        m_ViewBefore = m_TurnedView->Rotation();
        m_ViewOfBoth = engine::Quaternion::Euler(Pitch, hero->Sceneling()->EulerAngles().y + Aside, 0);
        m_TurnedView->SetRotation(m_ViewOfBoth);
    }

    /// Whoever comes back to a quest may be far away. The picture still shows who speaks.
    void CallSpeaker() {
        const auto giver = context->ActiveQuest() ? context->ActiveQuest()->Teller()->Sceneling() : nullptr;
        if (m_Speaker || !giver) return;
        if (!giver->IsActiveSelf()) {
            m_Caller = giver;
            m_Caller->SetActive(true);
        }
        TurnToViewer(giver);
        m_SpeakersGestures.emplace(giver);
    }

    /// A picture of the speaker alone is taken from where the hero would stand. Whoever has stepped aside comes back
    /// for it.
    void TurnToViewer(const Ref<engine::Sceneling>& speaker) const {
        const auto picture = Objective() ? Objective()->FindInChildren<CameraSimpleLerp>() : nullptr;
        const engine::Vector3 eye =
            picture && picture->pointA ? picture->pointA->Position() : gameplayDirector->Player()->Position();
        if (const auto giver = speaker->FindComponent<Sidestepper>())
            giver->Face(eye);
        else
            speaker->SetRotation(engine::Quaternion::Look((eye - speaker->Position()).Flat()));
    }

    void TurnToEachOther() const {
        const auto hero = gameplayDirector->Player();
        if (!m_Speaker || !hero) return;
        TurnToViewer(m_Speaker);
        hero->Sceneling()->SetRotation(engine::Quaternion::Look((m_Speaker->Position() - hero->Position()).Flat()));
    }

    void LoadDialogue() {
        m_Shown = Objective();
        pages = Typewriter::SplitIntoPages(m_Shown->LongDescription());
        headers = Typewriter::SplitIntoPages(GetObjectiveNotificationName());
        m_Typewriter = {};
        view->header.SetValue("");
        currentPageID = -1;
        isWaitingForActivation = true;
        audioDialogManager->LoadAudio(m_Shown->AudioDataItems());
    }

    std::string GetObjectiveNotificationName() const {
        if (!m_Shown->Header().empty()) return m_Shown->Header();
        const auto giver = context->GetActiveQuestProvider();
        return giver ? giver->Name() : "";
    }

    void OnRefresh(bool) override {
        m_Typewriter.Update(engine::Time::UnscaledDelta());
        if (isWaitingForActivation && view->IsActiveAndEnabled()) {
            isWaitingForActivation = false;
            if (m_Speaker)
                TurnToEachOther(); // somebody who was just turning away had one more step
            else
                FaceSpeaker(); // the objective has brought the hero to him
            CallSpeaker();
            ShowNextPage();
        }
        MoveSpeakers();
        view->content.SetValue(m_Typewriter.Laid());
    }

    void OnHide(bool) override {
        audioDialogManager->ReleaseAllAudio();
        m_Speaker = {};
        m_SpeakersGestures.reset();
        if (const auto caller = std::exchange(m_Caller, {})) caller->SetActive(false);
        m_HerosGestures.reset();
        // The objective may have chosen another view for afterwards.
        if (const auto view = std::exchange(m_TurnedView, {}); view && Angle(view->Rotation(), m_ViewOfBoth) < 1)
            view->SetRotation(m_ViewBefore);
    }

    bool ShowNextPage() {
        if (currentPageID + 1 >= pages.Count()) return false;
        m_Typewriter.Start(pages[++currentPageID], symbolsPerSecond);
        audioDialogManager->PlayAudioByPage(currentPageID);
        if (currentPageID < headers.Count()) view->header.SetValue(headers[currentPageID]);
        return true;
    }

    /// The first page is the speaker's, and he names himself again whenever it is his turn.
    void MoveSpeakers() {
        using enum Gestures::Kind;
        const bool isHero = view->header.Value() != (headers.IsEmpty() ? "" : headers[0]);
        if (m_SpeakersGestures) m_SpeakersGestures->Show(isHero ? Listen : Explain);
        if (!m_HerosGestures) return;
        m_HerosGestures->Show(isHero ? Explain : Idle);
        StandStill();
    }

    /// Whoever opened the dialogue in the middle of a run would go on running on the spot.
    void StandStill() const {
        const auto& animator = gameplayDirector->Player()->PlayerAnimatorHandler();
        animator->SetForward(0);
        animator->SetTurn(0);
        animator->StrafeX().ForceValue(0);
        animator->StrafeY().ForceValue(0);
    }

    void OnContinue() {
        if (input->IsInputDelayed()) return; // a finger's taps come through
        if (m_Typewriter.Stop())
            audioDialogManager->StopAudio();
        else if (!ShowNextPage())
            OnClose();
    }

    /// The screen goes first: finishing may open the dialogue of the next objective.
    void OnClose() {
        if (input->IsInputDelayed()) return;
        m_Typewriter.Stop();
        audioDialogManager->StopAudio();
        const auto objective = Objective();
        if (objective && objective != m_Shown && objective->IsActive() && !objective->LongDescription().empty())
            return LoadDialogue(); // the quest moved on while this screen was open already
        viewsManager->ShowLastGameplayView();
        if (const auto text = objective.As<ObjectiveText>()) text->TryFinish();
    }

    Ref<engine::Sceneling> m_Speaker; ///< when he stands before the hero
    Ref<engine::Sceneling> m_Caller;  ///< who speaks, if he is only there for the picture
    std::optional<Gestures> m_SpeakersGestures, m_HerosGestures;
    Ref<ThirdPersonCamera> m_TurnedView; ///< while it shows the speaker
    engine::Quaternion m_ViewBefore, m_ViewOfBoth;
    int symbolsPerSecond = 20;
    Ref<GameplayObjective> m_Shown;
    engine::List<std::string> pages, headers; ///< the last header stays when they run out
    Typewriter m_Typewriter;
    bool isWaitingForActivation = false;
    int currentPageID = -1;
    std::unique_ptr<AudioDialogManager> audioDialogManager;
};

}

ENGINE_DESCRIBE(App::QuestNotificationView) {
    ENGINE_FIELD(textHeader);
    ENGINE_FIELD(textContent);
    ENGINE_FIELD(buttonContinue);
    ENGINE_FIELD(buttonExit);
}
ENGINE_DESCRIBE(App::QuestNotificationViewController) { ENGINE_FIELD(symbolsPerSecond); }
