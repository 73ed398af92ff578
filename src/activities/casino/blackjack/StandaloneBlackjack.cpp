// The same table outside the casino: it plays for a credit of its own, with texts of its own.
#include "activities/casino/blackjack/BlackjackControls.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/assets/Assets.h"
#include "engine/core/Describe.h"
#include "foundation/app/localization/LocalizedText.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/text/TextHelper.h"

namespace App::BlackJackMiniGame {

// The texts of the standalone table. Whether this component is found through `ServiceLocator`
// decides which source `TableText` and `ShowTableText` use.
class Translations final : public engine::Component {
    ENGINE_TYPE(Translations)
public:
    std::string BLACKJACK = "Blackjack", WINNINGS = "Winnings: ", YOU_LOSE = "You Lose!",
                INSURANCE = "Would you like insurance?", EVEN_MONEY = "Would you like even money?", YES = "Yes",
                NO = "No", DEAL = "Deal", HIT = "Hit", CLEAR = "Clear", STAND = "Stand", DOUBLE_DOWN = "Double Down",
                SPLIT = "Split", BUST = "Bust", PUSH = "Push", CREDITS = "CREDITS: ";

    std::string Get(BlackjackText text) const {
        // The list must keep the order of `BlackjackText`, since the index is the distance from
        // `Blackjack`: `Bust` is 11113, so it reads entry 13. The entries end at `Push`;
        // `NotEnoughMoney` has none and must not be asked for.
        const engine::List<std::string> texts{BLACKJACK, WINNINGS, YOU_LOSE, INSURANCE,   EVEN_MONEY, YES,  NO,  DEAL,
                                              HIT,       CLEAR,    STAND,    DOUBLE_DOWN, SPLIT,      BUST, PUSH};
        return texts[size_t(text) - size_t(BlackjackText::Blackjack)];
    }
};

// Plays for a credit held in this component, so a new player begins with the full amount again.
// `Bet` only subtracts; whether an amount is covered is for `CanBet` to answer.
class Player final : public QvPlayer {
    ENGINE_TYPE(Player)
public:
    bool CanBet(int quantity) const override { return quantity <= credit; }
    // Building up or repeating a stake is not limited by the credit here, unlike in the base
    // class, where it follows `CanBet`.
    bool CanStake(int) const override { return true; }
    int GetQuantity() const override { return credit; }
    void Bet(int quantity) override { credit -= quantity; }
    void RefuseDeal() override {}

private:
    // The stake was already taken by `Bet`, so the gross win is added back: 1000 less a bet of 100
    // is 900, and winnings of 200 make it 1100. No gambling bonus is applied.
    void Win() override { credit += totalWinnings; }

    int credit = 1000;
};

class UIStates final : public QvUIStates {
    ENGINE_TYPE(UIStates)
private:
    void OnStateChange() override {
        QvUIStates::OnStateChange();
        // `Bet` and `Win` do not touch this label, so a changed credit appears with the next state
        // change. `Translations` must be registered by then, as the result is used without a test.
        creditsText->SetText(ServiceLocator::Get<Translations>()->CREDITS + std::to_string(player->GetQuantity()));
    }
    std::string WinningsText(int amount) const override {
        // The text brings its own trailing space: 150 becomes "Winnings: 150" with the default
        // wording.
        return TableText(BlackjackText::Winnings) + std::to_string(amount);
    }

    Table::Label creditsText;
};

class ChipManager final : public QvChipManager {
    ENGINE_TYPE(ChipManager)
    engine::Held<engine::Material> GetMaterial(const std::string& name) const override {
        // The material is found by path, so the name passed in must match an asset in that folder.
        return engine::Assets::Load<engine::Material>("Chips/Materials/" + name);
    }
};

}

ENGINE_DESCRIBE(App::BlackJackMiniGame::Translations) {
    ENGINE_FIELD(BLACKJACK);
    ENGINE_FIELD(WINNINGS);
    ENGINE_FIELD(YOU_LOSE);
    ENGINE_FIELD(INSURANCE);
    ENGINE_FIELD(EVEN_MONEY);
    ENGINE_FIELD(YES);
    ENGINE_FIELD(NO);
    ENGINE_FIELD(DEAL);
    ENGINE_FIELD(HIT);
    ENGINE_FIELD(CLEAR);
    ENGINE_FIELD(STAND);
    ENGINE_FIELD(DOUBLE_DOWN);
    ENGINE_FIELD(SPLIT);
    ENGINE_FIELD(BUST);
    ENGINE_FIELD(PUSH);
    ENGINE_FIELD(CREDITS);
}
ENGINE_DESCRIBE(App::BlackJackMiniGame::Player) {}
ENGINE_DESCRIBE(App::BlackJackMiniGame::UIStates) { ENGINE_FIELD(creditsText); }
ENGINE_DESCRIBE(App::BlackJackMiniGame::ChipManager) {}

// Parts that behave as they do in the casino
#define APP_STANDALONE(Name)             \
    namespace App::BlackJackMiniGame {   \
    class Name final : public Qv##Name { \
        ENGINE_TYPE(Name)                \
    };                                   \
    }                                    \
    ENGINE_DESCRIBE(App::BlackJackMiniGame::Name) {}
// Each line defines a final class derived from the `Qv` class of the same name and describes it
// without fields. The macro opens its own namespaces, so it must be used at global scope. A part
// that needs to behave differently has to be written out, as `Player` is.
APP_STANDALONE(BlackjackGame)
APP_STANDALONE(Hand)
APP_STANDALONE(Dealer)
APP_STANDALONE(PlayerHand)
APP_STANDALONE(ChipStack)
APP_STANDALONE(ChipOnClick)
APP_STANDALONE(ChipToggle)
APP_STANDALONE(TableResetManager)
APP_STANDALONE(TotalBetText)
APP_STANDALONE(SplitBetText)
#undef APP_STANDALONE

std::string App::TableText(BlackjackText text) {
    // Without `Translations` the enum value itself serves as the text id, so the numbers in
    // `BlackjackText` must not be shifted.
    const auto translations = ServiceLocator::Get<BlackJackMiniGame::Translations>();
    return translations ? translations->Get(text) : Feedback::Text(int(text));
}
void App::ShowTableText(const Table::Node& node, BlackjackText text) {
    const Table::Label label = Table::LabelOf(node);
    // The standalone text is fixed, so this returns before a `LocalizedText` is put on the label.
    if (ServiceLocator::Get<BlackJackMiniGame::Translations>()) return label->SetText(TableText(text));
    label->Sceneling()->FindOrAdd<LocalizedText>();
    TextHelper::SetText(label, int(text));
}
