/*
 * Shows leaderboard scores in two tabs, one centred on the player and one for the top. Choosing a
 * tab restarts a state machine that signs in, loads the scores and builds the rows, moving on from
 * OnRefresh and from the service callbacks. Each change of state goes through SetState, which
 * restarts the clock and updates the status message. A request number, raised by each tab choice
 * and on hiding, keeps answers to earlier requests from reaching the current list. Rows are drawn
 * from LeaderboardsItemData objects that the controller owns, and each fetches its avatar
 * separately.
 */
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/render/Texture.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/BatchedItemLists.h"
#include "foundation/input/InputActions.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/services/GamePlayService.h"
#include "foundation/services/LeaderboardService.h"
#include "world/gui/BaseController.h"
#include "world/player/progression/ExperienceManager.h"

namespace App {

using engine::Ref;

class LeaderboardsItemData final : public engine::Object, public IBatchableUniversalDataItem {
public:
    // The position is the row's place in this list and differs from the rank: in the centred tab,
    // a player ranked 120 may stand at position 0. Numbers are turned into text once, here.
    LeaderboardsItemData(int position, const engine::LeaderboardScore& score)
        : Name(score.player),
          Rank(std::to_string(score.rank)),
          Score(std::to_string(score.score)),
          IsLocalPlayer(score.isOwn),
          m_Position(position) {}
    // The player's name serves as the ID and is also what the avatar is requested by.
    std::string ID() const override { return Name; }
    int PositionIDx() const override { return m_Position; }
    /// Calls back with null when the player has no avatar or it cannot be loaded.
    void LoadImage(std::function<void(engine::Held<engine::Texture>)> onImageLoaded) {
        engine::GameServices::LoadPlayerImage(Name, [self = Ref(this), done = std::move(onImageLoaded)](
                                                        std::vector<std::byte> file, int error) {
            // The answer may come after a tab change has replaced the list and destroyed this
            // item. In that case the callback is not run at all, not even with null.
            if (!self) return;
            // Set on failure too, so it tells that the request has finished, not that there is a
            // picture.
            self->IsLoadedImage = true;
            done(error || file.empty() ? nullptr : engine::Texture::From(self->Name, engine::Picture::Decode(file)));
        });
    }

    const std::string Name, Rank, Score;
    const bool IsLocalPlayer;
    bool IsLoadedImage = false;

private:
    int m_Position;
};

class LeaderboardsItemControl final : public BatchableUniversalItemControl {
    ENGINE_TYPE(LeaderboardsItemControl)
private:
    // These four hooks are left empty because the row spawns nothing through them; its avatar
    // comes from LoadImage instead.
    Ref<KeyloadsSpawnDataBase> GetSpawnData() override { return {}; }
    Ref<KeyloadsSpriteSpawnDataBase> GetKeyloadsSpriteSpawnData() override { return {}; }
    void LoadBlueprint_Internal() override {}
    void DestroyBlueprint_Internal() override {}
    void Initialize_Internal() override {
        // The cast is not checked. It relies on CreateList putting nothing but
        // LeaderboardsItemData into the list.
        const auto entry = DataItem().Cast<LeaderboardsItemData>();
        m_TextPlayerRank->SetText(entry->Rank);
        m_TextPlayerName->SetTags(false); // other players choose their names
        m_TextPlayerName->SetText(entry->Name);
        m_TextPlayerScore->SetText(entry->Score);
        if (entry->IsLocalPlayer) m_ImageBackgroud->SetSprite(m_SpriteLocalPlayerBackgroud);
        // Captures the image widget rather than the row, and tests it on arrival because the row
        // may have been removed by then. A null avatar leaves the blueprint's picture in place.
        entry->LoadImage([image = m_ImagePlayer](const engine::Held<engine::Texture>& avatar) {
            if (image && avatar) image->SetSprite(engine::Sprite::Of(avatar));
        });
    }

    engine::Held<engine::Sprite> m_SpriteLocalPlayerBackgroud;
    Ref<engine::Image> m_ImageBackgroud, m_ImagePlayer;
    Ref<engine::Text> m_TextPlayerRank, m_TextPlayerName, m_TextPlayerScore;
};

/// The scores around the player and the top scores, one tab each.
class LeaderboardsView final : public BaseView {
    ENGINE_TYPE(LeaderboardsView)
public:
    PanelType GetViewType() const override { return PanelType::Leaderboards; }
    bool IsGameplayView() const override { return false; }

    BoolVar IsTabCenteredSelected{false}, IsTabTopSelected{false};
    std::function<void()> CenteredTabSelected, TopTabSelected, Close;
    Ref<BatchableUniversalDataItemScrollViewChecker> m_ScrollViewChecker;
    engine::Held<engine::Blueprint> m_LeaderboardsItemControl;

    /// An empty message hides the status panel.
    void Report(const std::string& message) {
        m_ReportState->SetActive(!message.empty());
        m_ReportMessage->SetText(message);
    }

private:
    // The shoulder inputs run the same callbacks as the tab buttons. Choosing the tab that is
    // already open is not filtered out, so it loads the scores anew.
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(m_ButtonClose, Close);
        inputs.OnClick(m_ButtonPlayerCentered, CenteredTabSelected);
        inputs.OnClick(m_input->AltGUI_LB, CenteredTabSelected);
        inputs.OnClick(m_ButtonTop, TopTabSelected);
        inputs.OnClick(m_input->AltGUI_RB, TopTabSelected);
    }
    void OnRefresh(bool) override {
        // Writing out the first pair gives the list its element type, which lets the second be
        // plain braces. The tab that is not selected wears its disabled sprite, but it stays
        // clickable, as only the picture changes here.
        for (const auto& [tab, isSelected] :
             {std::pair(m_ButtonPlayerCentered, &IsTabCenteredSelected), {m_ButtonTop, &IsTabTopSelected}})
            if (VarIsDirty(*isSelected))
                tab->FindComponent<engine::Image>()->SetSprite(isSelected->Value() ? tab->Sprites().selected
                                                                                   : tab->Sprites().disabled);
    }

    Ref<engine::Button> m_ButtonClose, m_ButtonPlayerCentered, m_ButtonTop;
    Ref<engine::Sceneling> m_ReportState;
    Ref<engine::Text> m_ReportMessage;
};

class LeaderboardsViewController final : public BaseController<LeaderboardsView> {
    ENGINE_TYPE(LeaderboardsViewController)
private:
    // The order is tied to the textIDs table in SetState, which needs one entry for each value.
    // TryLogin and TryLoadData start something, the Processing states wait for it, and the Success
    // states pass on at the next refresh.
    enum class Status : int32_t {
        None,
        TryLogin,
        LoginSuccess,
        LoginError,
        LoginProcessing,
        TryLoadData,
        LoadDataSuccess,
        LoadDataError,
        LoadDataProcessing,
        CreateData,
        Completed
    };
    enum class LoadType : int32_t { Centered = 0, Top = 1 };

    void OnInitialize() override {
        BaseController::OnInitialize();
        view->Close = [this] { viewsManager->ShowLastGameplayView(); };
        view->CenteredTabSelected = [this] { ShowTab(LoadType::Centered); };
        view->TopTabSelected = [this] { ShowTab(LoadType::Top); };
        // Added once and kept while the view is hidden, so the state test is what makes it ignore
        // events that belong to no sign-in of this view. It handles failure only; success is
        // noticed by the polling in OnRefresh.
        LoginGamePlayService::OnAuthStatusChange().Add(this, [this](LoginGamePlayService::Status status, int error) {
            if (m_State == Status::LoginProcessing && (error || status == LoginGamePlayService::Status::NotAvailable))
                SetState(Status::LoginError, error);
        });
    }
    void OnShow(bool) override {
        view->Report(LocalizationManager::GetLocalizedText(4208));
        // Has to come before ShowTab, which already clears the creator by way of Restart.
        m_ItemsCreator.Initialize(
            gameplayDirector, view->m_ScrollViewChecker, view->m_LeaderboardsItemControl, [](const auto&) {},
            m_HighlightMaterial);
        ShowTab(LoadType::Centered);
    }
    // Besides removing the rows, this raises the request number, so scores still on their way are
    // dropped when they arrive. State None then leaves OnRefresh with nothing to do.
    void OnHide(bool) override { Restart(Status::None); }
    void ShowTab(LoadType type) {
        m_TypeOfLoad = type;
        view->IsTabCenteredSelected.SetValue(type == LoadType::Centered);
        view->IsTabTopSelected.SetValue(type == LoadType::Top);
        // Begins at the sign-in even if the player is signed in already; TryLogin then moves on to
        // LoginSuccess without signing in again.
        Restart(Status::TryLogin);
    }
    void Restart(Status state) {
        ++m_Request;
        m_ItemsCreator.Clear();
        SetState(state);
    }
    void SetState(Status state, int error = 0) {
        static constexpr int textIDs[] = {0, 4209, 0, 4210, 4209, 4211, 0, 4212, 4211, 4213, 0}; // by state
        m_State = state;
        // Each state gets a clock of its own, so the sign-in may take up to 30 seconds and the
        // loading another 30.
        m_Time = 0;
        const LocalizationManager& texts = LocalizationManager::Instance();
        std::string message = texts.GetText(textIDs[int(state)]);
        // Error 0 means none and adds nothing. Error 7 adds the text 4214, a line break, the 7 and
        // another line break.
        if (error) message += texts.GetTextWithReplacedNewLine(4214) + "\n" + std::to_string(error) + "\n";
        view->Report(message);
    }
    void OnRefresh(bool) override {
        using enum Status;
        const bool isLate = (m_Time += engine::Time::UnscaledDelta()) > m_Timeout;
        switch (m_State) {
        case TryLogin:
            if (LoginGamePlayService::IsAuthenticatePlayer()) return SetState(LoginSuccess);
            // Set before signing in, because the listener from OnInitialize accepts a failure only
            // in LoginProcessing. In the other order, a failure reported during the call would be
            // missed.
            SetState(LoginProcessing);
            return LoginGamePlayService::SignInPlayer(true);
        case LoginProcessing:
            if (LoginGamePlayService::IsAuthenticatePlayer()) return SetState(LoginSuccess);
            if (isLate) SetState(LoginError);
            return;
        case LoginSuccess: return SetState(TryLoadData);
        case TryLoadData: return Load();
        case LoadDataProcessing:
            // The request number is left as it is, so scores that arrive after the timeout are
            // still accepted and replace the error.
            if (isLate) SetState(LoadDataError);
            return;
        case LoadDataSuccess: return SetState(CreateData);
        case CreateData: return CreateList();
        // The error states and Completed rest here until a tab is chosen or the view is hidden.
        default: return;
        }
    }
    void Load() {
        // Comes before the request, since an answer given during the call would otherwise have its
        // state overwritten and the view would wait for the timeout.
        SetState(Status::LoadDataProcessing);
        // Carries the number current at the time of asking. If the centred tab asked as request 1
        // and the player then opens the top tab, m_Request is 2 and the first answer is dropped.
        const auto onLoaded = [self = Ref(this), request = m_Request](std::vector<engine::LeaderboardScore> scores,
                                                                      int error) {
            if (!self || request != self->m_Request) return; // for an earlier tab
            // On an error the earlier scores stay stored but are not shown, because CreateList is
            // reached only through LoadDataSuccess.
            if (!error) self->m_LoadDataResult = std::move(scores);
            self->SetState(error ? Status::LoadDataError : Status::LoadDataSuccess, error);
        };
        m_TypeOfLoad == LoadType::Top ? LeaderboardService::LoadTopScores(onLoaded)
                                      : LeaderboardService::LoadPlayerCenteredScores(onLoaded);
    }
    void CreateList() {
        // Frees the items of the previous list. Their rows are already gone, as Restart cleared
        // the creator before this load began.
        m_LeaderboardsData.Clear();
        BatchableUniversalDataItemControlCreator::DataItems items;
        Ref<IBatchableUniversalDataItem> own;
        for (const engine::LeaderboardScore& score : m_LoadDataResult) {
            // m_LeaderboardsData holds the owning pointers, while the list given to the creator
            // merely refers to them, so it must live as long as the rows. The count is read before
            // the item is added, which numbers the positions 0, 1, 2 and so on.
            items.Add(m_LeaderboardsData.Add(std::make_shared<LeaderboardsItemData>(items.Count(), score)).get());
            // Takes the first entry marked as the player's own. It stays empty when the player is
            // not among the loaded scores, as can happen in the top tab.
            if (score.isOwn && !own) own = items.Last();
        }
        m_ItemsCreator.CreateItems(items, true, own);
        // The score submitted is the player's level plus one, so a result of 4 is sent as 5. It is
        // sent after each list has been built, for either tab, so the list on screen was loaded
        // before this submission.
        LeaderboardService::SubmitScore(
            ExperienceManager::GetLevelFromExperience(gameplayDirector->Saves()->playerSave.Experience.Value()) + 1);
        SetState(Status::Completed);
    }

    engine::Held<engine::Material> m_HighlightMaterial; ///< handed to the rows; may be missing
    float m_Timeout = 30;                               ///< seconds to wait for the sign-in or the scores
    float m_Time = 0;
    int m_Request = 0; ///< grows with each change of tab
    Status m_State = Status::None;
    LoadType m_TypeOfLoad = LoadType::Centered;
    // Holds the scores from the moment they arrive until CreateList reads them, two refreshes
    // later: the first moves to CreateData, the second builds the rows.
    std::vector<engine::LeaderboardScore> m_LoadDataResult;
    engine::List<std::shared_ptr<LeaderboardsItemData>> m_LeaderboardsData;
    BatchableUniversalDataItemControlCreator m_ItemsCreator;
};

}

ENGINE_DESCRIBE(App::LeaderboardsItemControl) {
    ENGINE_FIELD(m_SpriteLocalPlayerBackgroud);
    ENGINE_FIELD(m_ImageBackgroud);
    ENGINE_FIELD(m_TextPlayerRank);
    ENGINE_FIELD(m_ImagePlayer);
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
}
// The timeout is not described here and no method assigns it, so its initialiser decides how long
// to wait.
ENGINE_DESCRIBE(App::LeaderboardsViewController) { ENGINE_FIELD(m_HighlightMaterial); }
