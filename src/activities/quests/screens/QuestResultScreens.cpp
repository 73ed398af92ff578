// The screens after a completed and after a failed quest.
#include "activities/quests/QuestEnding.h"
#include "activities/quests/QuestManager.h"
#include "activities/quests/TutorialServiceManager.h"
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/GuiEffects.h"
#include "foundation/input/InputActions.h"
#include "foundation/services/ads/AdsUtils.h"
#include "foundation/settings/catalogues/QuestSettings.h"
#include "world/gui/BaseController.h"

namespace App {

using engine::Ref;

/// The quest's name, and a way on.
class QuestResultView : public BaseView {
    ENGINE_TYPE(QuestResultView)
public:
    bool IsGameplayView() const override { return false; }

    std::function<void()> Close;
    StringVar questName{""};

protected:
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(buttonClose, Close);
        inputs.OnClick(m_input->No, Close);
    }
    void OnRefresh(bool) override {
        if (VarIsDirty(questName)) textName->SetText(questName.Value());
    }

private:
    Ref<engine::Text> textName;
    Ref<engine::Button> buttonClose;
};

// What both result screens share: OnShow fills in the name and starts the ending, OnHide stops it,
// and OnClose moves on. The base class depends on View, so its members are reached through this->.
template <class View>
class QuestResultController : public BaseController<View, IQuestManager> {
protected:
    void OnInitialize() override {
        BaseController<View, IQuestManager>::OnInitialize();
        this->view->Close = [this] { OnClose(); };
    }

    void OnShow(bool resume) override {
        if (resume) return;
        this->input->SetInputDelay(0.5f); // or whoever still plays closes it unread
        const auto settings = this->context->ActiveQuest()->Settings;
        // Kept as a copy, because OnClose compares it after switching views, when the completed
        // screen may already have released the quest.
        m_QuestID = settings->ID();
        this->view->questName.SetValue(LocalizationManager::GetLocalizedText(settings->NameID));
        const auto quest = this->context->ActiveQuest();
        // The ending is looked for among the quest's children and told whether the quest was
        // finished or not.
        if ((m_Ending = quest->template FindInChildren<QuestEnding>(true))) m_Ending->Show(quest->IsFinished());
    }

    void OnHide(bool) override {
        // The exchange empties the member, so a close that follows a suspend does not hide the
        // ending twice.
        if (const auto ending = std::exchange(m_Ending, {})) ending->Hide();
    }

private:
    void OnClose() {
        if (this->input->IsInputDelayed()) return; // a finger's taps come through
        // A nested screen returns to the one below it; only when there is none to go back to does
        // gameplay come up.
        if (!this->viewsManager->BackNestedView()) this->viewsManager->ShowLastGameplayView();
        // These quests return before the ad call, which otherwise follows the change of view.
        if (TutorialServiceManager::IsTutorialQuest(this->gameplayDirector, m_QuestID) ||
            m_QuestID == TutorialServiceManager::QUEST_USE_ABILITY())
            return;
        AdsUtils::TryInterstetialAd(this->gameplayDirector);
    }

    std::string m_QuestID;
    Ref<QuestEnding> m_Ending; ///< while it is shown; may be missing
};

class QuestFailedView final : public QuestResultView {
    ENGINE_TYPE(QuestFailedView)
public:
    PanelType GetViewType() const override { return PanelType::QuestFailed; }
};

// Takes the shared behaviour as it is. Unlike the completed screen, it does not finish the active
// quest when it hides.
class QuestFailedViewController final : public QuestResultController<QuestFailedView> {
    ENGINE_TYPE(QuestFailedViewController)
};

class QuestCompletedView final : public QuestResultView {
    ENGINE_TYPE(QuestCompletedView)
public:
    PanelType GetViewType() const override { return PanelType::QuestCompleted; }
    bool IgnoreEventSystem() const override { return true; } ///< it answers Confirm itself

    IntVar rewardAmount{0};
    // Public because the controller starts it, and only for a reward above zero.
    Ref<GuiParticles> m_Coins;

private:
    void OnRegisterInputs() override {
        QuestResultView::OnRegisterInputs();
        inputs.OnClick(m_input->Yes, Close);
    }
    void OnRefresh(bool force) override {
        QuestResultView::OnRefresh(force);
        if (VarIsDirty(rewardAmount)) textReward->SetText(std::to_string(rewardAmount.Value()));
    }

    Ref<engine::Text> textReward;
};

/// Releases the quest when the screen closes for any reason.
class QuestCompletedViewController final : public QuestResultController<QuestCompletedView> {
    ENGINE_TYPE(QuestCompletedViewController)
private:
    void OnShow(bool resume) override {
        QuestResultController::OnShow(resume);
        // The suspend before a resume may already have finished the quest, so the reward is not
        // asked for again and the coins do not replay.
        if (resume) return;
        // Must be read here, while the quest is still active; OnHide finishes it.
        view->rewardAmount.SetValue(context->GetCurrentQuestReward());
        if (view->rewardAmount.Value() > 0) view->m_Coins->Play();
    }

    /// Also when another screen only covers it: that one may replace the whole stack, and this one would get no
    /// call.
    void OnHide(bool suspend) override {
        QuestResultController::OnHide(suspend);
        // Lets the release happen once: after a suspend has finished the quest, the later close
        // finds none, or one that is not finished, and leaves it alone.
        if (const auto quest = context->ActiveQuest(); quest && quest->IsFinished()) {
            // Taken before the quest is finished, since it may not be there to ask afterwards.
            m_FinishTutorial = quest->TutorialOnFinish();
            context->FinishActiveQuest();
        }
        // A suspended screen only keeps the tutorial. If it is covered first and closed later, the
        // first call stores the name and the second subscribes.
        if (!suspend && !m_FinishTutorial.empty())
            ServiceLocator::SubscribeMessage(MessageID::GUI::ViewChanged, this,
                                             &QuestCompletedViewController::ShowFinishTutorial);
    }

    /// Once the next screen is there, which would otherwise take the inputs and the time scale from the dialog.
    void ShowFinishTutorial(const engine::Payload&, const engine::Payload&) {
        // Answers one view change only; unsubscribing before the message goes out keeps a change
        // caused by the dialog from coming back here.
        ServiceLocator::UnsubscribeMessage(MessageID::GUI::ViewChanged, this,
                                           &QuestCompletedViewController::ShowFinishTutorial);
        // The exchange also clears the name, so a later hide does not subscribe for the same
        // tutorial again.
        ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, this, std::exchange(m_FinishTutorial, {}));
    }

    // Carries the tutorial from the hide that finishes the quest to the view change after closing;
    // empty when there is none to show.
    std::string m_FinishTutorial;
};

}

ENGINE_DESCRIBE(App::QuestResultView) {
    ENGINE_FIELD(textName);
    ENGINE_FIELD(buttonClose);
}
ENGINE_DESCRIBE(App::QuestFailedView) {}
ENGINE_DESCRIBE(App::QuestFailedViewController) {}
ENGINE_DESCRIBE(App::QuestCompletedView) {
    ENGINE_FIELD(textReward);
    ENGINE_FIELD(m_Coins);
}
ENGINE_DESCRIBE(App::QuestCompletedViewController) {}
