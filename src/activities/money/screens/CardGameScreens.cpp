/*
 * Connects the two card searching games and a bare HUD to their screens. CardGameView owns the
 * cards and the score texts, while CardGameController deals them, passes clicks to the game
 * manager and refreshes the texts afterwards. A fresh OnShow deals a new set; a resumed one keeps
 * the cards that were left. The derived controllers supply the settings and what else their game
 * shows, and the HUD merely sends an exit message.
 */
#include "activities/money/cards/SearchingGames.h"
#include "activities/money/screens/ActivityScreen.h"
#include "engine/ui/Layout.h"
#include "foundation/gui/PanelType.h"
#include "foundation/settings/catalogues/MinigameSettings.h"
#include "foundation/settings/catalogues/RewardsSettings.h"

namespace App {

using engine::Ref;

/// A grid of cards, with the turns left and the money found.
template <PanelType Type>
class CardGameView : public ActivityView<Type> {
public:
    // Adds to Cards without emptying it, so DestroyCards has to run first, as Deal does.
    void CreateCards(const PexeGameSettingsBase& settings, const CardControlBase::OnClick& onClick) {
        m_GridLayoutGroup->SetColumns(settings.RowsCount());
        // IDs start at 1 and run through the whole grid: 4 columns and 5 rows give cards 1 to 20.
        for (int id = 1; id <= settings.ColumnsCount() * settings.RowsCount(); ++id) {
            Cards.Add(
                m_BlueprintCardControl->Instantiate(m_GridLayoutGroup->Sceneling())->FindComponent<CardControlBase>());
            Cards.Last()->Initialize(id, onClick);
        }
        // Gives the selection a place to start; an empty grid has no card to select.
        if (!Cards.IsEmpty()) this->SelectFirst(Cards[0]->template FindComponent<engine::Button>());
    }
    void DestroyCards() {
        // Cards is emptied before the first card is destroyed, so the view never lists a card that
        // is going away. Each card is deinitialized while its object still exists.
        for (const auto& card : std::exchange(Cards, {})) card->Deinitialize(), card->Sceneling()->Destroy();
    }
    void ShowScore(const PexaGameManagerBase& game) {
        constexpr int AttemptsTextID = 4178, MoneyTextID = 12802;
        Attempts.SetValue(engine::Format("{0}: {1}", Feedback::Text(AttemptsTextID), game.RemainAttempts()));
        Money.SetValue(engine::Format("{0}: {1}", Feedback::Text(MoneyTextID), game.Money));
    }

    PexaGameManagerBase::Cards Cards;
    StringVar Attempts{""}, Money{""};

protected:
    void OnRefresh(bool) override {
        // ActivityView::Draw writes a label only when its variable has changed, so refreshing
        // often is cheap.
        this->Draw(m_TextAttempts, Attempts);
        this->Draw(m_TextMoney, Money);
    }

    Ref<engine::GridLayoutGroup> m_GridLayoutGroup;
    Ref<engine::Text> m_TextAttempts, m_TextMoney;
    engine::Held<engine::Blueprint> m_BlueprintCardControl;
};

/// Its game manager stands on the same object.
template <class View, class Context, class Game>
class CardGameController : public BaseController<View, Context> {
protected:
    void OnInitialize() override {
        BaseController<View, Context>::OnInitialize();
        game = this->template FindComponent<Game>();
        // Replaces the plain closing of the view. A game in progress handles the request itself;
        // without one, the controller goes back to the view below or, failing that, to the last
        // gameplay view.
        this->view->Close = [this] {
            if (game->IsInitialized())
                game->Close();
            else if (!this->viewsManager->BackNestedView())
                this->viewsManager->ShowLastGameplayView();
        };
    }
    // The order matters: old cards go first, then new ones are created, and only then does the
    // game start with them. It reads the context, so callers check that there is one.
    void Deal(const PexeGameSettingsBase& settings) {
        this->view->DestroyCards();
        // The texts are refreshed after TryCard, so that they show the turns and money as the
        // click left them.
        this->view->CreateCards(settings,
                                [this](const Ref<CardControlBase>& card) { game->TryCard(card), ShowTexts(); });
        game->Initialize(*this->context, this->view->Cards, this->viewsManager, this->gameplayDirector);
    }
    void OnHide(bool suspend) override {
        if (suspend) return; // the cards wait below the other screen
        this->view->DestroyCards();
        game->Hide();
    }
    virtual void ShowTexts() { this->view->ShowScore(*game); }

    Ref<Game> game;
};

class SearchingTreasureGameView final : public CardGameView<PanelType::SearchingTreasureGame> {
    ENGINE_TYPE(SearchingTreasureGameView)
};

class SearchingTreasureGameViewController final
    : public CardGameController<SearchingTreasureGameView, SearchingTreasureGameContext, SearchingTreasureGameManager> {
    ENGINE_TYPE(SearchingTreasureGameViewController)
    void OnShow(bool resume) override {
        if (!context) return;
        // On return from another screen the cards are still there, and dealing again would throw
        // away the progress. The game is only asked whether it should stop now.
        if (resume)
            game->CheckIsStopGame();
        else
            Deal(*context->Settings->SearchingTreasureGameSettingsItem());
        // Set on both paths, after the deal or the check.
        game->IsAllowedDataRelease = true;
        ShowTexts();
    }
};

class SearchingNumberGameView final : public CardGameView<PanelType::SearchingNumberGame> {
    ENGINE_TYPE(SearchingNumberGameView)
public:
    StringVar TextHelp{""};

private:
    void OnRefresh(bool force) override { CardGameView::OnRefresh(force), Draw(m_TextHelp, TextHelp); }
    Label m_TextHelp;
};

class SearchingNumberGameViewController final
    : public CardGameController<SearchingNumberGameView, SearchingNumberGameContext, SearchingNumberGameManager> {
    ENGINE_TYPE(SearchingNumberGameViewController)
    void OnShow(bool resume) override {
        // A resumed game needs nothing here, since neither its cards nor its texts were cleared
        // when it was suspended.
        if (context && !resume) Deal(*context->Settings), ShowTexts();
    }
    // As an override it also runs after every card click, through the handler that Deal installs,
    // so the help text follows the game.
    void ShowTexts() override { CardGameController::ShowTexts(), view->TextHelp.SetValue(game->TextHelp); }
};

/// A bare HUD for games that are played in the world: only the money and a way out.
class NumbersMiniGameView final : public BaseView {
    ENGINE_TYPE(NumbersMiniGameView)
public:
    PanelType GetViewType() const override { return PanelType::NumbersGame; }
    bool IsGameplayView() const override { return true; }
    std::function<void()> onExitClick;

private:
    void OnShow(bool resume) override {
        BaseView::OnShow(resume);
        // These elements are shared between views, so this one switches on those it needs each
        // time it is shown.
        shared->scoreSnippet.SetActive(true);
        shared->pauseButton.SetActive(true);
    }
    void OnRegisterInputs() override { BaseView::OnRegisterInputs(), inputs.OnClick(exitButton, onExitClick); }
    Ref<engine::Button> exitButton;
};

class NumbersMiniGameViewController final : public BaseController<NumbersMiniGameView> {
    ENGINE_TYPE(NumbersMiniGameViewController)
    void OnInitialize() override {
        // The controller does not know the game being played; whoever listens for this message has
        // to end it.
        view->onExitClick = [this] { ServiceLocator::SendMessage(MessageID::CasinoMiniGames::Exit, this); };
    }
};

}

// The fields common to both card views, kept in one list so that the two descriptions stay alike.
// A new field in CardGameView that is to be described belongs here.
#define APP_CARD_GAME_FIELDS         \
    ENGINE_FIELD(buttonClose);       \
    ENGINE_FIELD(m_GridLayoutGroup); \
    ENGINE_FIELD(m_TextAttempts);    \
    ENGINE_FIELD(m_TextMoney);       \
    ENGINE_FIELD(m_BlueprintCardControl)
ENGINE_DESCRIBE(App::SearchingTreasureGameView) { APP_CARD_GAME_FIELDS; }
ENGINE_DESCRIBE(App::SearchingNumberGameView) {
    APP_CARD_GAME_FIELDS;
    ENGINE_FIELD(m_TextHelp);
}
#undef APP_CARD_GAME_FIELDS
ENGINE_DESCRIBE(App::SearchingTreasureGameViewController) {}
ENGINE_DESCRIBE(App::SearchingNumberGameViewController) {}
ENGINE_DESCRIBE(App::NumbersMiniGameView) { ENGINE_FIELD(exitButton); }
ENGINE_DESCRIBE(App::NumbersMiniGameViewController) {}
