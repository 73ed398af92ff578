/*
 * Shows the online scores in two tabs and signs the player in first where needed. The controller
 * is a state machine: opening the view or choosing a tab restarts it, OnRefresh takes it from
 * sign-in to the query, and the answer either fills the list or ends in an error text. The view
 * knows nothing of the service; it passes presses on through callbacks that the controller sets
 * and shows the message it is given. A request number ties an answer to the tab that asked for it,
 * so late answers do no harm to the list.
 */
#include "app/gameplay/GameplayDirector.h"
#include "app/localization/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "gui/BaseController.h"
#include "gui/ViewsManager.h"
#include "gui/controls/BatchedItemLists.h"
#include "input/InputActions.h"
#include "player/progression/ExperienceManager.h"
#include "save/SaveEntities.h"
#include "services/GamePlayService.h"
#include "services/LeaderboardService.h"

namespace App {

using engine::Ref;

// Turns rank and score into text once, at construction, so that filling a row only has to hand
// strings over.
class LeaderboardsItemData final : public engine::Object, public IBatchableUniversalDataItem {
public:
    LeaderboardsItemData(int position, const engine::LeaderboardScore& score)
        : Name(score.player),
          Rank(std::to_string(score.rank)),
          Score(std::to_string(score.score)),
          IsLocalPlayer(score.isOwn),
          m_Position(position) {}
    std::string ID() const override { return Name; }
    // Index in the loaded list, counted from 0, and not the rank: in the list around the player,
    // rank 48 may well stand at position 0.
    int PositionIDx() const override { return m_Position; }

    const std::string Name, Rank, Score;
    const bool IsLocalPlayer;

private:
    int m_Position;
};

class LeaderboardsItemControl final : public BatchableUniversalItemControl {
    ENGINE_TYPE(LeaderboardsItemControl)
private:
    // A row has no further blueprint or sprite to load, so these four overrides leave the work of
    // the base empty.
    Ref<KeyloadsSpawnDataBase> GetSpawnData() override { return {}; }
    Ref<KeyloadsSpriteSpawnDataBase> GetKeyloadsSpriteSpawnData() override { return {}; }
    void LoadBlueprint_Internal() override {}
    void DestroyBlueprint_Internal() override {}
    // Relies on the item being a LeaderboardsItemData, which holds because CreateData puts nothing
    // else in the list.
    void Initialize_Internal() override {
        const auto entry = DataItem().Cast<LeaderboardsItemData>();
        m_TextPlayerRank->SetText(entry->Rank);
        m_TextPlayerName->SetTags(false); // other players choose their names
        m_TextPlayerName->SetText(entry->Name);
        m_TextPlayerScore->SetText(entry->Score);
        if (entry->IsLocalPlayer) m_ImageBackgroud->SetSprite(m_SpriteLocalPlayerBackgroud);
    }

    engine::Held<engine::Sprite> m_SpriteLocalPlayerBackgroud;
    Ref<engine::Image> m_ImageBackgroud;
    Ref<engine::Text> m_TextPlayerRank, m_TextPlayerName, m_TextPlayerScore;
};

/// The scores around the player and the top scores, one tab each.
class LeaderboardsView final : public BaseView {
    ENGINE_TYPE(LeaderboardsView)
public:
    PanelType GetViewType() const override { return PanelType::Leaderboards; }
    bool IsGameplayView() const override { return false; }

    // Written by the controller in ShowTab; OnRefresh repaints the tabs only when it has changed.
    BoolVar IsTabTopSelected{false};
    // The controller fills these in OnInitialize.
    std::function<void()> CenteredTabSelected, TopTabSelected, Close;
    Ref<BatchableUniversalDataItemScrollViewChecker> m_ScrollViewChecker;
    engine::Held<engine::Blueprint> m_LeaderboardsItemControl;

    /// An empty message hides the status panel.
    void Report(const std::string& message) {
        m_ReportState->SetActive(!message.empty());
        m_ReportMessage->SetText(message);
    }

private:
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(m_ButtonClose, Close);
        inputs.OnClick(m_ButtonPlayerCentered, CenteredTabSelected);
        // The shoulder buttons share the callbacks of the two tab buttons, so both ways lead
        // through ShowTab.
        inputs.OnClick(m_input->AltGUI_LB, CenteredTabSelected);
        inputs.OnClick(m_ButtonTop, TopTabSelected);
        inputs.OnClick(m_input->AltGUI_RB, TopTabSelected);
    }
    void OnRefresh(bool) override {
        if (!VarIsDirty(IsTabTopSelected)) return;
        // Compares "is this the top button" with "is the top tab selected". With the centred tab
        // chosen, the centred button gives false == false and is highlighted, while the top button
        // gives true == false and is not.
        for (const auto& button : {m_ButtonPlayerCentered, m_ButtonTop})
            button->Target()->SetColor((button == m_ButtonTop) == IsTabTopSelected.Value() ? m_SelectedColor
                                                                                           : m_NormalColor);
    }

    Ref<engine::Button> m_ButtonClose, m_ButtonPlayerCentered, m_ButtonTop;
    Ref<engine::Sceneling> m_ReportState;
    Ref<engine::Text> m_ReportMessage;
    engine::Color m_SelectedColor, m_NormalColor; ///< of the tabs
};

class LeaderboardsViewController final : public BaseController<LeaderboardsView> {
    ENGINE_TYPE(LeaderboardsViewController)
private:
    // The numbers index textIDs in SetState, so a new state needs its text at the same place
    // there.
    enum class Status : int32_t {
        None,
        TryLogin,
        LoginError,
        LoginProcessing,
        LoadDataError,
        LoadDataProcessing,
        Completed
    };
    enum class LoadType : int32_t { Centered = 0, Top = 1 };

    void OnInitialize() override {
        BaseController::OnInitialize();
        view->Close = [this] { viewsManager->ShowLastGameplayView(); };
        view->CenteredTabSelected = [this] { ShowTab(LoadType::Centered); };
        view->TopTabSelected = [this] { ShowTab(LoadType::Top); };
        LoginGamePlayService::OnAuthStatusChange().Add(this, [this](LoginGamePlayService::Status status, int error) {
            // Only failures are taken from the event; success is noticed by OnRefresh, which polls
            // the service. A failure that arrives after the timeout or after the view was hidden
            // finds another state and is ignored.
            if (m_State == Status::LoginProcessing && (error || status == LoginGamePlayService::Status::NotAvailable))
                SetState(Status::LoginError, error);
        });
    }
    // The creator is initialized before ShowTab, because ShowTab already clears it through
    // Restart.
    void OnShow(bool) override {
        m_ItemsCreator.Initialize(gameplayDirector, view->m_ScrollViewChecker, view->m_LeaderboardsItemControl,
                                  [](const auto&) {});
        ShowTab(LoadType::Centered);
    }
    // Raises the request number and leaves the waiting states, so neither a late answer nor the
    // timeout touches the hidden view.
    void OnHide(bool) override { Restart(Status::None); }
    // Choosing the tab that is already open loads it again, which also serves as a retry after an
    // error.
    void ShowTab(LoadType type) {
        m_TypeOfLoad = type;
        view->IsTabTopSelected.SetValue(type == LoadType::Top);
        Restart(Status::TryLogin);
    }
    void Restart(Status state) {
        // Outdates a query that is still running: if the tab changes while request 1 is under way,
        // m_Request becomes 2 and the answer that carries 1 is dropped.
        ++m_Request;
        m_ItemsCreator.Clear();
        SetState(state);
    }
    // Entering a state also restarts the clock, so the sign-in and the query are timed separately.
    // An error of 0 means that there is no code to show, as after a timeout.
    void SetState(Status state, int error = 0) {
        static constexpr int textIDs[] = {0, 4209, 4210, 4209, 4212, 4211, 0}; // by state
        m_State = state;
        m_Time = 0;
        std::string message = LocalizationManager::GetLocalizedText(textIDs[int(state)]);
        if (error) message += "\n" + LocalizationManager::GetLocalizedText(4214) + " " + std::to_string(error);
        view->Report(message);
    }
    void OnRefresh(bool) override {
        const bool isSigningIn = m_State == Status::TryLogin || m_State == Status::LoginProcessing;
        // Tested before the sign-in starts, so a player who is already signed in goes from
        // TryLogin straight to the query.
        if (isSigningIn && LoginGamePlayService::IsAuthenticatePlayer()) return Load();
        if (m_State == Status::TryLogin) {
            // The state changes before the call, so a failure reported during SignInPlayer already
            // finds LoginProcessing and is not lost. It also keeps the next refresh from signing
            // in a second time.
            SetState(Status::LoginProcessing);
            LoginGamePlayService::SignInPlayer(true);
        } else if ((isSigningIn || m_State == Status::LoadDataProcessing) &&
                   (m_Time += engine::Time::UnscaledDelta()) > m_Timeout) {
            // TryLogin was dealt with above, so signing in means LoginProcessing here. The clock
            // advances only in the two waiting states, since the condition stops early in the
            // others.
            SetState(isSigningIn ? Status::LoginError : Status::LoadDataError);
        }
    }
    // Submits the level found from the saved experience plus one, so a result of 4 is sent as 5,
    // and then asks for the scores of the current tab.
    void Load() {
        // Set before the query, or an answer given at once would be overwritten by the waiting
        // state.
        SetState(Status::LoadDataProcessing);
        // Before the query, so that the player finds himself in the first list he sees.
        LeaderboardService::SubmitScore(
            ExperienceManager::GetLevelFromExperience(gameplayDirector->Saves()->playerSave.Experience.Value()) + 1);
        // The request number is copied into the callback, while self leads back to the live one
        // for comparison.
        const auto onLoaded = [self = Ref(this), request = m_Request](std::vector<engine::LeaderboardScore> scores,
                                                                      int error) {
            // Hiding the view raises the number too, so answers for a closed view also end here.
            if (!self || request != self->m_Request) return; // for an earlier tab
            error ? self->SetState(Status::LoadDataError, error) : self->CreateData(scores);
        };
        m_TypeOfLoad == LoadType::Top ? LeaderboardService::LoadTopScores(onLoaded)
                                      : LeaderboardService::LoadPlayerCenteredScores(onLoaded);
    }
    void CreateData(const std::vector<engine::LeaderboardScore>& scores) {
        // This list owns the rows; the items below are made from plain pointers into it, so it has
        // to keep them while the creator uses them.
        m_LeaderboardsData.Clear();
        BatchableUniversalDataItemControlCreator::DataItems items;
        Ref<IBatchableUniversalDataItem> own;
        for (const engine::LeaderboardScore& score : scores) {
            // The count is read before the row is added, so the rows get the positions 0, 1, 2 and
            // so on.
            items.Add(m_LeaderboardsData.Add(std::make_shared<LeaderboardsItemData>(items.Count(), score)).get());
            // The first own score wins should there be several.
            if (score.isOwn && !own) own = items.Last();
        }
        // own stays null when the player is not among the scores, as can happen in the top list.
        m_ItemsCreator.CreateItems(items, true, own);
        SetState(Status::Completed);
    }

    float m_Timeout = 30; ///< seconds to wait for the sign-in or the scores
    // Seconds in the current waiting state. As SetState zeroes it, sign-in and query may take 30
    // seconds each, 60 together.
    float m_Time = 0;
    int m_Request = 0; ///< grows with each change of tab
    Status m_State = Status::None;
    LoadType m_TypeOfLoad = LoadType::Centered;
    engine::List<std::shared_ptr<LeaderboardsItemData>> m_LeaderboardsData;
    BatchableUniversalDataItemControlCreator m_ItemsCreator;
};

}

// The code above uses these widgets but assigns none of them, so they have to be described here
// for the engine.
ENGINE_DESCRIBE(App::LeaderboardsItemControl) {
    ENGINE_FIELD(m_SpriteLocalPlayerBackgroud);
    ENGINE_FIELD(m_ImageBackgroud);
    ENGINE_FIELD(m_TextPlayerRank);
    ENGINE_FIELD(m_TextPlayerName);
    ENGINE_FIELD(m_TextPlayerScore);
}
ENGINE_DESCRIBE(App::LeaderboardsView) {
    ENGINE_FIELD(m_ButtonClose);
    ENGINE_FIELD(m_ButtonPlayerCentered);
    ENGINE_FIELD(m_ButtonTop);
    ENGINE_FIELD(m_ScrollViewChecker);
    ENGINE_FIELD(m_LeaderboardsItemControl);
    ENGINE_FIELD(m_ReportState);
    ENGINE_FIELD(m_ReportMessage);
    ENGINE_FIELD(m_SelectedColor);
    ENGINE_FIELD(m_NormalColor);
}
ENGINE_DESCRIBE(App::LeaderboardsViewController) {}
