// The tournament's bracket on screen.
#include "activities/prison/screens/PrisonFightScreen.h"
#include "engine/core/Describe.h"
#include "engine/ui/PanelAnimator.h"
#include "engine/ui/Text.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/MinigameSettings.h"

namespace App {

using engine::Button, engine::List, engine::Ref;

/// One pairing.
class BaseLeaderboardItem final : public engine::Component {
    ENGINE_TYPE(BaseLeaderboardItem)
public:
    // Keeps its own definition, so `Refresh` can redraw the pairing without being given it again.
    void AssignDefinition(const LeaderBoardItemDefinition& definition) {
        Definition = definition;
        Refresh();
    }
    void Refresh() {
        const LeaderBoardState state = Definition.State;
        GlowingEffect->SetActive(state == LeaderBoardState::Highlighted);
        // The cross marks the loser, so a win of B crosses out A and the other way round. In the
        // remaining states neither cross shows.
        CrossA->SetActive(state == LeaderBoardState::WonFighterB);
        CrossB->SetActive(state == LeaderBoardState::WonFighterA);
        // While the state is `Unknown` the fighters are not touched, as the pairing may not be
        // decided yet; the names stay blank.
        Fighter1Name->SetText(state == LeaderBoardState::Unknown ? "" : Definition.FighterA->Stats.Name);
        Fighter2Name->SetText(state == LeaderBoardState::Unknown ? "" : Definition.FighterB->Stats.Name);
        // Picks out the player's name in green. The test looks at the first fighter of the
        // pairing.
        if (Definition.FighterA.Is<PlayerFighter>()) Fighter1Name->SetColor({0.2f, 1, 0, 1});
    }

private:
    Ref<engine::Text> Fighter1Name, Fighter2Name;
    Ref<engine::Sceneling> GlowingEffect, CrossA, CrossB;
    LeaderBoardItemDefinition Definition;
};

/// One round. Its pairings fade in and out together, by the animator beside it.
class LeaderboardColumn final : public engine::Component {
    ENGINE_TYPE(LeaderboardColumn)
public:
    // Definitions are matched to items by position, so the order of the children decides where a
    // pairing appears. There must be at least as many items as definitions. The items are searched
    // for once and kept.
    void InitItems(const List<LeaderBoardItemDefinition>& definitions) {
        if (items.IsEmpty()) Sceneling()->FindAllInChildren(items, true);
        for (int i = 0; i < definitions.Count(); ++i) items[i]->AssignDefinition(definitions[i]);
    }
    void PrepareIntro() { FindComponent<engine::PanelAnimator>()->PlayIntro(); }
    void PlayOutro() { FindComponent<engine::PanelAnimator>()->PlayOutro(); }

private:
    List<Ref<BaseLeaderboardItem>> items;
};

class TournamentLeaderboard final : public engine::Component {
    ENGINE_TYPE(TournamentLeaderboard)
public:
    // Copies the manager's bracket to the screen by position: `rounds[1][2]` ends up in the third
    // item of the second column. A round needs a column to go to.
    void Refresh() {
        const auto& rounds = ServiceLocator::Get<PrisonFightManager>()->TournamentLeaderboard;
        for (int i = 0; i < rounds.Count(); ++i) Columns()[i]->InitItems(rounds[i]);
    }
    void PrepareIntro() {
        // All columns start together; the rounds are not staggered.
        for (const auto& column : Columns()) column->PrepareIntro();
    }
    void PlayOutro() {
        for (const auto& column : Columns()) column->PlayOutro();
    }

private:
    // Collects the columns at first use, so the methods above work in whatever order they are
    // called. Columns added later would not be noticed.
    const List<Ref<LeaderboardColumn>>& Columns() {
        if (m_Columns.IsEmpty()) Sceneling()->FindAllInChildren(m_Columns, true);
        return m_Columns;
    }

    List<Ref<LeaderboardColumn>> m_Columns;
};

class PrisonFightTournamentView final : public PrisonFightView<PanelType::PrisonFightTournament> {
    ENGINE_TYPE(PrisonFightTournamentView)
public:
    Ref<Button> startButton, exitButton;
    Ref<engine::Text> m_PrizeText;

private:
    // Confirm and cancel stand for the two buttons, since this screen has no selection to press.
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        Map(m_input->Yes, startButton);
        Map(m_input->No, exitButton);
    }
};

class PrisonFightTournamentViewController final : public PrisonFightController<PrisonFightTournamentView> {
    ENGINE_TYPE(PrisonFightTournamentViewController)
    void OnInitialize() override {
        PrisonFightController::OnInitialize();
        // Both click handlers and `OnShow` use the result unchecked, so the leaderboard must be
        // somewhere below this object.
        leaderboard = FindInChildren<TournamentLeaderboard>(true);
        view->startButton->Clicked().Add(this, [this] {
            // Sets the fight up before the pre-fight panel opens, because that panel asks the
            // manager for the fighters as soon as it is shown.
            fightManager->TournamentFight();
            leaderboard->PlayOutro();
            Open(PanelType::PrisonFightPreFight);
        });
        // Leaving needs the outro too, as the columns have animators of their own beside the
        // panel's.
        view->exitButton->Clicked().Add(this, [this] {
            leaderboard->PlayOutro();
            BackToMenu();
        });
    }
    // Ignores whether the panel is resumed: results may have come in since the last show, so the
    // bracket is redrawn in both cases.
    void OnShow(bool) override {
        leaderboard->PrepareIntro();
        leaderboard->Refresh();
        view->m_PrizeText->SetText(
            GetFormatWithSymbol(CurrencyType::GameMoney, SettingsManager::PrisonFightSettings()->TournamentWinMoney));
    }

    Ref<TournamentLeaderboard> leaderboard;
};

}

ENGINE_DESCRIBE(App::BaseLeaderboardItem) {
    ENGINE_FIELD(Fighter1Name);
    ENGINE_FIELD(Fighter2Name);
    ENGINE_FIELD(GlowingEffect);
    ENGINE_FIELD(CrossA);
    ENGINE_FIELD(CrossB);
}
// The item and column lists are not described, because they are filled from the children at run
// time.
ENGINE_DESCRIBE(App::LeaderboardColumn) {}
ENGINE_DESCRIBE(App::TournamentLeaderboard) {}
ENGINE_DESCRIBE(App::PrisonFightTournamentView) {
    ENGINE_FIELD(startButton);
    ENGINE_FIELD(exitButton);
    ENGINE_FIELD(m_PrizeText);
}
ENGINE_DESCRIBE(App::PrisonFightTournamentViewController) {}
