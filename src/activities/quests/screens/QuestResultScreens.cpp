// The screens after a completed and after a failed quest.
#include "activities/quests/QuestEnding.h"
#include "activities/quests/QuestManager.h"
#include "activities/quests/TutorialServiceManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/loop/Time.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/services/RateAppService.h"
#include "foundation/services/ads/AdsUtils.h"
#include "foundation/settings/catalogues/QuestSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/gui/BaseController.h"
#include "world/player/progression/ExperienceManager.h"

namespace App {

using engine::Ref;

/// The quest's name, what there is to say about its end, and a way on.
class QuestResultView : public BaseView {
    ENGINE_TYPE(QuestResultView)
public:
    bool IsGameplayView() const override { return false; }
    bool IgnoreEventSystem() const override { return true; }

    std::function<void()> Close;
    StringVar questName{""}, words{""};

protected:
    /// It comes unasked: whatever he pressed a moment ago was not meant to close it. Its buttons light up afterwards.
    void OnShow(bool resume) override {
        constexpr float Moment = 0.25f; // seconds
        BaseView::OnShow(resume);
        if (resume) return;
        for (ButtonAction* action : {&m_input->Yes, &m_input->No}) action->Rest(Moment);
        m_ReadyAt = engine::Time::UnscaledNow() + Moment;
    }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(buttonClose, Close);
        inputs.OnClick(m_input->Yes, OnYes());
        inputs.OnClick(m_input->No, Close);
    }
    virtual std::function<void()> OnYes() const { return Close; }
    void OnRefresh(bool) override {
        if (VarIsDirty(questName)) textName->SetText(questName.Value());
        if (VarIsDirty(words)) textWords->SetText(words.Value());
        for (const auto& button : {buttonClose, buttonAgain})
            if (button) button->SetInteractable(engine::Time::UnscaledNow() >= m_ReadyAt);
    }

    Ref<engine::Button> buttonAgain; ///< after a lost quest

private:
    Ref<engine::Text> textName, textWords;
    Ref<engine::Button> buttonClose;
    double m_ReadyAt = 0; ///< real time
};

template <class View>
class QuestResultController : public BaseController<View, IQuestManager> {
protected:
    void OnInitialize() override {
        BaseController<View, IQuestManager>::OnInitialize();
        this->view->Close = [this] { OnClose(); };
    }

    void OnShow(bool resume) override {
        if (resume) return;
        const auto settings = this->context->ActiveQuest()->Settings;
        m_QuestID = settings->ID();
        this->view->questName.SetValue(LocalizationManager::GetLocalizedText(settings->NameID));
        this->view->words.SetValue(Words(*settings));
        const auto quest = this->context->ActiveQuest();
        if ((m_Ending = quest->template FindInChildren<QuestEnding>(true))) m_Ending->Show(quest->IsFinished());
    }

    void OnHide(bool) override {
        if (const auto ending = std::exchange(m_Ending, {})) ending->Hide();
    }

    virtual std::string Words(const QuestSettingsItem& settings) const = 0;
    virtual bool AsksForRating() const { return false; }

    static std::string Says(const std::string& speaker, int textID) {
        return engine::Format("<color=#f7b342>{0}</color>\n{1}", speaker,
                              LocalizationManager::GetLocalizedText(textID));
    }

    void LeaveScreen() {
        if (!this->viewsManager->BackNestedView()) this->viewsManager->ShowLastGameplayView();
    }

private:
    void OnClose() {
        LeaveScreen();
        if (TutorialServiceManager::IsTutorialQuest(this->gameplayDirector, m_QuestID) ||
            m_QuestID == TutorialServiceManager::QUEST_USE_ABILITY() || AsksForRating())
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

    std::function<void()> TryAgain;

private:
    void OnRegisterInputs() override {
        QuestResultView::OnRegisterInputs();
        inputs.OnClick(buttonAgain, TryAgain);
    }
    std::function<void()> OnYes() const override { return TryAgain; }
};

class QuestFailedViewController final : public QuestResultController<QuestFailedView> {
    ENGINE_TYPE(QuestFailedViewController)
private:
    void OnInitialize() override {
        QuestResultController::OnInitialize();
        view->TryAgain = [this] {
            LeaveScreen();
            context->TryAgain();
        };
    }

    /// Why it is lost, and what the giver thinks of that.
    std::string Words(const QuestSettingsItem& settings) const override {
        const auto objective = context->ActiveQuest()->CurrentObjective();
        const std::string reason =
            objective ? LocalizationManager::GetLocalizedText(objective->FailReasonTextID()) : "";
        const auto giver = context->GetActiveQuestProvider();
        return settings.LossWordsID && giver ? reason + "\n" + Says(giver->Name(), settings.LossWordsID) : reason;
    }
};

class QuestCompletedView final : public QuestResultView {
    ENGINE_TYPE(QuestCompletedView)
public:
    PanelType GetViewType() const override { return PanelType::QuestCompleted; }

    IntVar rewardAmount{0}, experience{0}, untilNextLevel{0};

private:
    void OnRefresh(bool force) override {
        QuestResultView::OnRefresh(force);
        if (VarIsDirty(rewardAmount)) textReward->SetText(engine::Format("{0:N0}", rewardAmount.Value()));
        if (VarIsDirty(experience)) textExperience->SetText(engine::Format("+{0:N0} XP", experience.Value()));
        if (VarIsDirty(untilNextLevel)) m_NextLevel->SetText(NextLevel());
    }
    std::string NextLevel() const {
        constexpr int NextLevelTextID = 19321;
        if (untilNextLevel.Value() <= 0) return ""; // he has reached the last one
        return engine::Format(LocalizationManager::GetLocalizedText(NextLevelTextID),
                              engine::Format("{0:N0} XP", untilNextLevel.Value()));
    }

    Ref<engine::Text> textReward, textExperience, m_NextLevel;
};

/// Releases the quest when the screen closes for any reason.
class QuestCompletedViewController final : public QuestResultController<QuestCompletedView> {
    ENGINE_TYPE(QuestCompletedViewController)
private:
    void OnShow(bool resume) override {
        QuestResultController::OnShow(resume);
        if (resume) return;
        view->rewardAmount.SetValue(context->GetCurrentQuestReward());
        view->experience.SetValue(context->GetCurrentQuestExperience());
    }

    /// The experience comes while the screen opens.
    void OnRefresh(bool) override {
        const auto experience = gameplayDirector->Player()->ExperienceManager();
        view->untilNextLevel.SetValue(ExperienceManager::GetMinExperienceForLevel(experience->Level() + 1) -
                                      experience->Experience());
    }

    std::string Words(const QuestSettingsItem& settings) const override {
        const std::string& result = context->ActiveQuest()->Data().Result;
        if (settings.LastWordsID == 0) return result;
        return (result.empty() ? result : result + "\n") +
               Says(LastSpeakerOf(settings, context->GetActiveQuestProvider()), settings.LastWordsID);
    }

    bool AsksForRating() const override {
        const auto rating = DontDestroyOnLoadManager::GetComponent<RateAppService>();
        return rating && m_FinishTutorial.empty() && rating->TryReviewAfterSuccess();
    }

    /// Also when another screen only covers it: that one may replace the whole stack, and this one would get no
    /// call.
    void OnHide(bool suspend) override {
        QuestResultController::OnHide(suspend);
        if (const auto quest = context->ActiveQuest(); quest && quest->IsFinished()) {
            m_FinishTutorial = quest->TutorialOnFinish();
            context->FinishActiveQuest();
        }
        if (!suspend && !m_FinishTutorial.empty())
            ServiceLocator::SubscribeMessage(MessageID::GUI::ViewChanged, this,
                                             &QuestCompletedViewController::ShowFinishTutorial);
    }

    /// Once the next screen is there, which would otherwise take the inputs and the time scale from the dialog.
    void ShowFinishTutorial(const engine::Payload&, const engine::Payload&) {
        ServiceLocator::UnsubscribeMessage(MessageID::GUI::ViewChanged, this,
                                           &QuestCompletedViewController::ShowFinishTutorial);
        ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, this, std::exchange(m_FinishTutorial, {}));
    }

    std::string m_FinishTutorial;
};

}

ENGINE_DESCRIBE(App::QuestResultView) {
    ENGINE_FIELD(textName);
    ENGINE_FIELD(textWords);
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(buttonAgain);
}
ENGINE_DESCRIBE(App::QuestFailedView) {}
ENGINE_DESCRIBE(App::QuestFailedViewController) {}
ENGINE_DESCRIBE(App::QuestCompletedView) {
    ENGINE_FIELD(textReward);
    ENGINE_FIELD(textExperience);
    ENGINE_FIELD(m_NextLevel);
}
ENGINE_DESCRIBE(App::QuestCompletedViewController) {}
