/*
 * Plays the cash machine through its own screens and checks the hero's money, his bank deposit and
 * the screen that is open. Open walks him up to the machine and clicks down a path of named
 * buttons, after which a test solves a hack, trades shares or runs a business. CashMachineWith
 * repeats some of the tests with mouse, touch and gamepad. The hero starts with Fortune in hand,
 * so expected sums are counted from 200,000. Where a test calls Restart, the values it checks next
 * have to come out of the save.
 */
#include "activities/money/atm/ATMContexts.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "activities/money/stocks/InvestmentsSaveDataManager.h"
#include "activities/money/stocks/StockExchangeManager.h"
#include "activities/shop/OwnedItemsManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Selectable.h"
#include "foundation/gui/PanelType.h"
#include "foundation/save/activities/BlockableActivitySaves.h"
#include "money/MoneyGround.h"
#include "support/Templates.h"
#include "world/player/progression/SkillsManager.h"
#include <SDL.h>

namespace {

using namespace App;
using namespace support;
using engine::KeyCode, engine::Ref;

class CashMachine : public MoneyGround {
protected:
    // The names are clicked in the order given, each on the screen that the one before left open.
    // A failed ASSERT leaves only this method and not the test, so several callers check Shown()
    // again before they go on.
    void Open(std::initializer_list<const char*> buttons) {
        Use(engine::Scenes::Find<IATMContext>().Cast<engine::Component>()->Sceneling());
        ASSERT_EQ(Shown(), PanelType::ATMOffer);
        for (const char* button : buttons) Look(std::string("before.") + button), Click(button);
    }
    static bool IsTerminalFree() {
        return engine::Scenes::Find<IATMContext>()->IsHackingUnblocked(HackingMinigameType::HackingTerminal);
    }
    // Hacks by a direct call, without the menus, and lets each try run unsolved until the game
    // screen is back. That goes on until the terminal is blocked; after ten tries without a block
    // the assertion ends a loop that would otherwise never stop.
    static void FailAtTheTerminal() {
        FrameRate slow(10);
        for (int tries = 0; IsTerminalFree(); ++tries) {
            ASSERT_LT(tries, 10);
            engine::Scenes::Find<IATMContext>()->Hack();
            ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::Game; }, 120));
        }
    }
    void Master(const char* skill) {
        Saves().playerSave.SkillPoints.SetValue(3);
        for (int level = 0; level < 3; ++level) ASSERT_TRUE(hero->SkillsManager()->TryUpgrade(skill));
    }
    static int Deposit() { return Saves().playerSave.BankDeposit.Value(); }
    static auto Symbol(const Ref<engine::Sceneling>& item) {
        return item->FindChild("symbol")->FindComponent<engine::Image>()->GetSprite();
    }
};
class CashMachineWith : public WithEachDevice, public CashMachine {};
PLAY_WITH(CashMachineWith, Mouse, Touch, Gamepad);

TEST_F(CashMachine, MovesAllMoneyBothWaysAndKeepsIt) {
    Open({"buttonDeposit"});
    EXPECT_EQ(Money(), 0);
    // Without the restart, a deposit kept only in memory would pass too.
    Restart();
    EXPECT_EQ(Deposit(), Fortune);
    Open({"buttonWithdraw"});
    EXPECT_EQ(Money(), Fortune);
    EXPECT_EQ(Deposit(), 0);
    Answer(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::Game);
}

TEST_P(CashMachineWith, TheTerminalPaysForTheSymbolsInOrder) {
    Open({"buttonHackingTypeOffer", "m_ButtonTerminalHacking"});
    ASSERT_EQ(Shown(), PanelType::HackingScreen);
    StepSeconds(0.6f);
    Look("terminal");
    const auto grid = Element("solutionsList")->Children();
    // The puzzle gives the order in which symbols are chosen, so the loop follows it and looks
    // each one up in the grid by its sprite. The result of Find is used unchecked: the grid must
    // hold each wanted symbol.
    for (const auto& wanted : Element("puzzleList")->Children())
        Activate(*grid.Find([&](const auto& item) { return Symbol(item) == Symbol(wanted); }));
    ASSERT_EQ(Shown(), PanelType::ResultWithRewardAds);
    GoBack("close");
    EXPECT_GT(Money(), Fortune);
}

TEST_F(CashMachine, AHackWaitsForWhoLooksAtAnotherWindowOrTakesACall) {
    // Puts a system event in SDL's queue and then steps the game, because the event has no effect
    // until the loop takes it out.
    const auto tell = [](SDL_EventType type, SDL_WindowEventID what = {}) {
        SDL_Event event{.type = uint32_t(type)};
        event.window.event = uint8_t(what);
        SDL_PushEvent(&event);
        StepFrames();
    };
    const FrameRate slow(10);
    director->GetManager<OwnedItemsManager>()->CreditCardItemsManager.Add(std::make_shared<CreditCardSaveDataItem>());
    for (const auto& [button, hack] : {std::pair{"m_ButtonTerminalHacking", PanelType::HackingScreen},
                                       {"m_ButtonCreditCardHacking", PanelType::HackingCreditCard}}) {
        Open({"buttonHackingTypeOffer", button});
        ASSERT_EQ(Shown(), hack);
        StepSeconds(3);
        tell(SDL_WINDOWEVENT, SDL_WINDOWEVENT_FOCUS_LOST);
        // A hack that went on counting would be over by now: in the advert test an untouched pin
        // game ends within 60 seconds, and this waits 200.
        StepSeconds(200);
        tell(SDL_WINDOWEVENT, SDL_WINDOWEVENT_FOCUS_GAINED);
        EXPECT_EQ(Shown(), hack);
        tell(SDL_APP_WILLENTERBACKGROUND);
        tell(SDL_APP_DIDENTERFOREGROUND);
        // One single step of 200 seconds, which the hack must not take off its time as if he had
        // been playing.
        engine::Loop::Step(200); // a phone's game sleeps meanwhile
        StepFrames();
        EXPECT_EQ(Shown(), hack);
        for (int screen = 0; screen < 2; ++screen) Answer(KeyCode::Escape);
    }
}

TEST_F(CashMachine, FailedHacksBlockTheTerminalForItsPeriod) {
    FailAtTheTerminal();
    // The scene starts afresh here, so the block that shows below was read from the save and not
    // left over in memory.
    Restart();
    Open({"buttonHackingTypeOffer", "m_ButtonTerminalHacking"});
    EXPECT_EQ(Shown(), PanelType::ResultWithRewardAds);
    Look("blocked");
    PassHours(1.1);
    EXPECT_TRUE(IsTerminalFree());
}

TEST_P(CashMachineWith, ThePinGameNeedsACardAndUsesItUp) {
    Master("Skill.Hacker"); // or the time may run out before the last digit shows up
    Open({"buttonHackingTypeOffer", "m_ButtonCreditCardHacking"});
    ASSERT_EQ(Shown(), PanelType::ATMHackingTypeOffer);
    auto& cards = director->GetManager<OwnedItemsManager>()->CreditCardItemsManager;
    cards.Add(std::make_shared<CreditCardSaveDataItem>());
    Click("m_ButtonCreditCardHacking");
    StepSeconds(3);
    Look("pin");
    std::string pin;
    for (const auto& digit : Element("pin")->Children()) pin += TextOf(digit);
    for (const char needed : pin) {
        Ref<engine::Sceneling> bubble;
        // They may be gone before a cursor is there.
        engine::List<Ref<engine::Sceneling>> older = Element("numbers")->Children();
        // With the gamepad, a number that is already there when the search starts is passed over
        // and only a newer one counts. For mouse and touch the list is emptied, so such a number
        // can be taken at once.
        if (GetParam() != PlayerDevice::Gamepad) older.Clear();
        ASSERT_TRUE(StepUntil([&] {
            // A number is taken only at full size, when its scale is 1. If several fit, the last
            // one wins, as each match overwrites the one before; if none does, bubble stays empty
            // and the game steps on.
            for (const auto& each : Element("numbers")->Children())
                if (TextOf(each)[0] == needed && each->LocalScale().x == 1 && !older.Contains(each)) bubble = each;
            return bool(bubble);
        }));
        Activate(bubble);
    }
    GetParam() == PlayerDevice::Gamepad ? Press(Pad::B) : Activate(Element("close"));
    ASSERT_EQ(Shown(), PanelType::ResultWithRewardAds) << "he was still after a digit";
    GoBack("close");
    // A lost hack ends on the same kind of screen, so it is the money that tells a win from a
    // loss.
    EXPECT_GT(Money(), Fortune);
    EXPECT_TRUE(cards.GetDataItems().IsEmpty());
}

TEST_P(CashMachineWith, SharesAreBoughtFromTheDepositAndSoldAtTheLaterPrice) {
    Open({"buttonDeposit", "buttonInvestmentTypesOffer", "m_ButtonStockExchange"});
    ASSERT_EQ(Shown(), PanelType::StockExchangeMarket);
    const auto exchange = ServiceLocator::Get<StockExchangeManager>();
    const int price = exchange->MarketData()[0]->MarketPrice(), day = exchange->CurrentDayID();
    // Child 1 is the share that MarketData lists as number 0, so the first child of the content is
    // not a share.
    Click(Element("content")->Children()[1]);
    const auto quantity = Element("quantity")->FindComponent<engine::InputField>();
    EXPECT_EQ(quantity->GetText(), "1");
    Look("buyShares");
    if (GetParam() != PlayerDevice::Gamepad) {
        Click("quantity");
        EXPECT_TRUE(quantity->IsTyping());
    }
    Confirm("buttonConfirm");
    EXPECT_EQ(Deposit(), Fortune - price);
    // A day on the exchange lasts six hours, so 30 * 6 = 180 hours make 30 days, and the half hour
    // gets past the last change.
    PassHours(30 * 6 + 0.5);
    StepSeconds(0.2f);
    Look("market");
    EXPECT_EQ(exchange->CurrentDayID(), day + 30);
    StepSeconds(0.6f);
    Act(KeyCode::R, Pad::X, "buttonOwned");
    StepSeconds(0.6f);
    Look("holdings");
    Click(Element("content")->Children()[1]);
    Look("sellShares");
    Confirm("buttonConfirm");
    EXPECT_EQ(Deposit(), Fortune - price + exchange->MarketData()[0]->MarketPrice());
    EXPECT_TRUE(exchange->OwnedTransactionData().IsEmpty());
}

TEST_F(CashMachine, TheShareThatKeysChooseIsInSightAtEachVisit) {
    Open({"buttonDeposit", "buttonInvestmentTypesOffer", "m_ButtonStockExchange"});
    for (int visit = 0; visit < 2; ++visit) {
        ExpectFocusInSight("rows");
        Look("shares");
        for (const KeyCode key : {KeyCode::R, KeyCode::Escape}) Answer(key); // to his own shares and back
    }
}

TEST_F(CashMachine, ASkilledInvestorEarnsMoreOnALaterDay) {
    Master("Skill.Investor");
    Open({"buttonDeposit", "buttonInvestmentTypesOffer", "m_ButtonStockExchange"});
    const auto exchange = ServiceLocator::Get<StockExchangeManager>();
    const auto& stock = exchange->MarketData()[1];
    // A sale on the day of purchase brings the bare value; one day later, 3 per thousand come on
    // top. At a selling price of 50 the 100 shares are worth 5000, so the deposit grows by 5000
    // for 0 days and by 5000 + 5000 * 3 / 1000 = 5015 for one.
    for (const int days : {0, 1}) {
        const auto purchase = std::make_shared<TransactionSaveData>(stock->StockId(), exchange->CurrentDayID(),
                                                                    int16_t(100), stock->MarketPrice());
        ASSERT_TRUE(exchange->Buy(purchase));
        exchange->GenerateNextDay(days);
        // Read after the purchase is paid and the day has changed, so only the sale moves the
        // deposit, at the new price.
        const int before = Deposit(), value = 100 * stock->MarketPrice();
        exchange->Sell(purchase, 100);
        EXPECT_EQ(Deposit() - before, value + days * value * 3 / 1000);
    }
}

TEST_P(CashMachineWith, ABusinessAndItsCampaignEarnWhileThePlayerIsAway) {
    Open({"buttonInvestmentTypesOffer", "m_ButtonBussinessInvestment"});
    Confirm("upgrade");
    Act(KeyCode::Enter, Pad::A, "upgrade"); // too hasty to mean the next level
    StepSeconds(0.5f);
    // With the gamepad the stick goes right and back to rest, which brings the focus to the
    // newspaper slot for the A press. For the other devices both pushes are zero and choose
    // nothing.
    PushLeftStick({GetParam() == PlayerDevice::Gamepad ? 1.f : 0, 0}), StepFrames(3), PushLeftStick({});
    GetParam() == PlayerDevice::Gamepad ? Press(Pad::A) : Click("slotNewsPaper");
    Click("buy");
    ASSERT_EQ(Shown(), PanelType::Investments);
    // 5000 for the business and 180 for the campaign leave 194,820; a level bought by the hasty
    // press would show up here.
    const int left = Fortune - 5000 - 180;
    EXPECT_EQ(Money(), left);
    PassHours(4 * 24 + 1);
    Restart();
    Open({"buttonInvestmentTypesOffer", "m_ButtonBussinessInvestment"});
    StepSeconds(0.6f);
    Act(KeyCode::T, Pad::Y, "m_ButtonInfo");
    Look("earnings");
    GoBack("buttonClose");
    Look("businesses");
    // The second claim must add nothing: both rounds expect 194,820 + 3600 + 360 = 198,780.
    for (int claims = 0; claims < 2; ++claims) {
        StepSeconds(0.6f);
        Act(KeyCode::R, Pad::X, "m_ButtonClaim");
        EXPECT_EQ(Money(), left + 4 * 900 + 360);
    }
}

TEST_F(CashMachine, AnArrowKeyMovesToTheNextBusinessWhichEnterBuys) {
    Open({"buttonInvestmentTypesOffer", "m_ButtonBussinessInvestment"});
    StepSeconds(0.6f);
    Answer(KeyCode::Down);
    Answer(KeyCode::Enter);
    Press(KeyCode::Enter); // too hasty to mean its next level
    Look("hotel");
    EXPECT_EQ(Money(), Fortune - 50'000);
    PassHours(24 + 1);
    StepFrames(2);
    EXPECT_NE(TextOf(Element("m_TextEarnings")), Feedback::Money(0)) << "what falls due while he looks";
}

TEST_F(CashMachine, AnUpgradeTakesItsPriceAndWhatWasEarnedWaitsForTheClaim) {
    const auto businesses = ServiceLocator::Get<InvestmentsSaveDataManager>();
    businesses->Initialize(director);
    const std::string shop = "Investment.CornerShop";
    ASSERT_TRUE(businesses->TryUpgradeInvestmentItem(shop));
    PassHours(10 * 24 + 1);
    const int before = Money();
    ASSERT_TRUE(businesses->TryUpgradeInvestmentItem(shop));
    EXPECT_EQ(Money(), before - 12'000);
    // That is 21,000, so the ten days before the upgrade are counted at the rate of the level
    // reached after them.
    EXPECT_EQ(businesses->GetTotalAcquiredRewards(), 10 * 2100) << "at the new level";
}

TEST_F(CashMachine, AdvertsGiveTimeForThePinShorterWaitsAndASlotForShares) {
    LoadAdverts();
    director->GetManager<OwnedItemsManager>()->CreditCardItemsManager.Add(std::make_shared<CreditCardSaveDataItem>());
    Open({"buttonHackingTypeOffer", "m_ButtonCreditCardHacking"});
    ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::ResultWithRewardAds; }, 60));
    WatchAdvert(KeyCode::Enter);
    ASSERT_EQ(Shown(), PanelType::HackingCreditCard);
    // The advert must have given more than 8 seconds; after that the time runs out once more.
    StepSeconds(8);
    EXPECT_EQ(Shown(), PanelType::HackingCreditCard);
    ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::ResultWithRewardAds; }));
    GoBack("close");

    FailAtTheTerminal();
    Open({"buttonHackingTypeOffer", "m_ButtonTerminalHacking"});
    WatchAdvert(KeyCode::Enter);
    // After an advert the block ends between 0.4 and 0.4 + 0.2 = 0.6 hours.
    PassHours(0.4);
    EXPECT_FALSE(IsTerminalFree());
    PassHours(0.2);
    EXPECT_TRUE(IsTerminalFree());
    GoBack("buttonClose"), GoBack("buttonClose");

    Open({"buttonDeposit", "buttonInvestmentTypesOffer", "m_ButtonStockExchange"});
    const auto exchange = ServiceLocator::Get<StockExchangeManager>();
    for (const int day : {1, 2}) {
        WatchAdvert(KeyCode::T);
        EXPECT_EQ(exchange->CurrentDayID(), day);
        PassHours(0.01);
    }
    EXPECT_FALSE(Element("buttonReduceTime")->FindComponent<engine::Button>()->IsInteractable());
    EXPECT_TRUE(std::isdigit(TextOf(Element("reduceTitle")).front())) << "the time until there is another advert";
    while (exchange->IsAvailableSlot()) Click(Element("content")->Children()[1]), Confirm("buttonConfirm");
    // The loop above has filled the free slots, so this click opens an offer with none left, where
    // the advert adds one.
    Click(Element("content")->Children()[1]);
    WatchAdvert(KeyCode::R);
    EXPECT_TRUE(exchange->IsAvailableSlot());
}

TEST_F(CashMachine, OptionalPinScreenSwitchesShowTheResultAndDelayItsButton) {
    const auto root = InstantiateJson(R"({
        "components": {
            "QvNumbersManager": {"worldCanvas": "#canvas"},
            "QvNumbersScreenViewController": {"numbersScreenView": "#numbers", "resultScreenView": "#result",
                                              "menuScreenView": "#menu", "resultText": "#result/Text"}},
        "children": {"canvas": {"active": false, "children": {
            "lock": {"active": false, "components": {"LockImage": {},
                                                     "AudioSource": {"m_Clip": "Assets/sounds/music_loop.ogg"}}},
            "numbers": {},
            "menu": {},
            "result": {"components": {"RectTransform": {}, "Text": {}, "Button": {},
                                      "QvNumbersResultViewController": {"menuButton": "#result/Button"}}}}}}})");
    const auto canvas = root->FindChild("canvas"), result = canvas->FindChild("result"),
               lock = canvas->FindChild("lock");
    const auto shown = [&] {
        std::string names;
        for (const auto& child : canvas->Children())
            if (child->IsActive()) names += child->Name() + " ";
        return names;
    };
    root->Send("Show");
    root->Send("ShowMenu");
    EXPECT_EQ(shown(), "menu ");
    for (const bool isSuccess : {true, false}) {
        root->Send("ShowNumbers");
        EXPECT_EQ(shown(), "numbers ");
        StepSeconds(2); // the first delay, cut short, must not unlock the button
        root->Send("ShowResult", isSuccess);
        EXPECT_EQ(shown(), "numbers result ");
        EXPECT_EQ(TextOf(result), isSuccess ? "Access granted" : "Access denied");
        // The button unlocks between 1.4 and 1.4 + 0.2 = 1.6 seconds after the result appears.
        StepSeconds(1.4f);
        EXPECT_FALSE(result->FindComponent<engine::Button>()->IsInteractable());
        StepSeconds(0.2f);
        EXPECT_TRUE(result->FindComponent<engine::Button>()->IsInteractable());
    }
    lock->Send("SetOn");
    lock->Send("PlayClip");
    // The names come in the order of the children. The lock is first in the JSON but last here, so
    // SetOn is expected to move it behind the others as well.
    EXPECT_EQ(shown(), "numbers result lock ");
    EXPECT_TRUE(lock->FindComponent<engine::AudioSource>()->IsPlaying());
    lock->Send("SetOff");
    EXPECT_FALSE(lock->IsActive());
}

}
