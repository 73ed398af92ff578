/*
 * Plays through the ways to win loot: boxes bought in the loot shop, the supply drop and the
 * Christmas event. Keys and messages drive the game, simulated time passes in small steps, and the
 * results are read from the player's save and from the prizes found in the scenes. The events come
 * from shared settings, so tests that move them to the proving ground must put the old values
 * back. The event tests also depend on the stopped clock, which they set or push forward to reach
 * the next day or the end of a season.
 */
#include "Screens.h"
#include "activities/loot/CollectableLootItem.h"
#include "activities/loot/boxes/RandomDropLootGenerator.h"
#include "activities/loot/events/ChristmasTreeTriggerZone.h"
#include "activities/loot/events/GameEvents.h"
#include "engine/input/InputAxis.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/gui/PanelType.h"
#include "foundation/records/GunType.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/weapons/CollectableGunLoad.h"

using namespace App;
using namespace support;
using engine::KeyCode;

class Loot : public Screens {
protected:
    // Asks before each step of 0.1 seconds and once more at the end, so a condition that already
    // holds costs no time. It is asked again after it has come true and must therefore have no
    // side effects.
    static bool Within(float seconds, const std::function<bool()>& isSo) {
        for (; seconds > 0 && !isSo(); seconds -= 0.1f) StepSeconds(0.1f);
        return isSo();
    }
    // Entering and leaving the shop can take a while, hence the 20 seconds. MvcApp is looked for
    // first, so that the views aren't asked for while there is none.
    static bool Shows(PanelType type) {
        return Within(20, [&] { return engine::Scenes::Find<MvcApp>() && Views()->CompareActiveViewType(type); });
    }
    // Takes a fresh list from the scenes on each call. A list taken earlier isn't changed when a
    // prize is picked up.
    static engine::List<engine::Ref<CollectableLootItem>> Prizes() {
        engine::List<engine::Ref<CollectableLootItem>> prizes;
        engine::Scenes::FindAll(prizes);
        return prizes;
    }
    static int Owned(RarityType rarity) { return LootSystemManager::GetCountByRarity(rarity, Saves().playerSave); }
    static engine::Ref<GameplayDirector> TheDirector() { return engine::Scenes::Find<GameplayDirector>(); }
};

TEST_F(Loot, BoxesAreFullAndHoldWhatAlwaysComes) {
    const RandomDropLootGenerator generator(*TheDirector()->GameConfig());
    for (const auto& [id, always] : {std::pair("LootBox.Common", "Loot.Coins"),
                                     {"LootBox.Epic", "Loot.Notes"},
                                     {"LootBox.Legendary", "Loot.Case"}}) {
        const auto box = SettingsManager::LootBoxSettings()->Find(id);
        std::set<std::string> seen;
        // The draws are random, so 200 of them stand behind each rule. The multiset keeps
        // duplicates: its size can be compared with the number of prizes the box promises, and a
        // unique row that came twice would be counted as 2.
        for (int i = 0; i < 200; ++i) {
            std::multiset<std::string> drawn;
            for (LootTableItem* row : generator.GetLoots(*box)) drawn.insert(row->LootItemSettingsItem()->ID());
            ASSERT_EQ(int(drawn.size()), box->LootCount()) << id;
            ASSERT_TRUE(drawn.contains(always)) << id;
            ASSERT_FALSE(drawn.contains("Loot.FromRareTable")) << "a table is no prize";
            ASSERT_LE(drawn.count("Loot.EstateCar"), 1u) << "a unique row";
            seen.insert(drawn.begin(), drawn.end());
        }
        // Across the 200 draws at least three different prizes must turn up, or the box would hold
        // little more than what always comes.
        EXPECT_GE(seen.size(), 3u) << id;
    }
}

TEST_F(Loot, ABoxIsBoughtOpenedAndPaysItsPrizesOnce) {
    ReachMoneyGoals();
    // The sum is set and saved by hand; after the purchase less than 40,000 of it may be left.
    Saves().playerSave.Score.SetValue(40'100);
    Saves().playerSave.Score.Save();
    Screenshot("loot 0 hud");
    Answer(KeyCode::L);
    ASSERT_EQ(Shown(), PanelType::YesNoView);
    Answer(KeyCode::Enter);
    ASSERT_TRUE(Shows(PanelType::LootShop));
    StepSeconds(1);
    Screenshot("loot 1 common");
    Answer(KeyCode::Q); // round to the dearest
    ASSERT_EQ(Owned(RarityType::Legendary), 0);
    Answer(KeyCode::R);
    EXPECT_FALSE(Element("chances"));
    Screenshot("loot 1 no list");
    Answer(KeyCode::T);
    Screenshot("loot 2 bought");
    ASSERT_EQ(Owned(RarityType::Legendary), 1);
    // Money and coins are added up, so that a prize paid in either of them shows in one sum.
    const auto owned = [] { // some prizes are coins
        return Money() + CurrencyManager::GetCurrencyQuantity(Saves().playerSave, CurrencyType::Jx_Coin);
    };
    const int left = owned();
    EXPECT_LT(Money(), 40'000);

    // The same key that bought the box now opens it, because one is owned.
    Answer(KeyCode::T);
    StepSeconds(0.9f);
    Screenshot("loot 3 opening");
    ASSERT_TRUE(Shows(PanelType::LootConfirm));
    // The box leaves the save only when its prizes are paid. Until then neither the count nor the
    // sum may change.
    EXPECT_EQ(Owned(RarityType::Legendary), 1) << "whoever quits now has his box";
    EXPECT_EQ(owned(), left);
    Answer(KeyCode::Enter); // too early
    Screenshot("loot 3 comet");
    // The prizes can be taken only once this button is there; the Enter before it must have had no
    // effect.
    ASSERT_TRUE(Within(10, [] { return bool(Element("take")); }));
    Screenshot("loot 4 prizes");
    ASSERT_EQ(Prizes().Count(), 4);
    int won = 0;
    for (const auto& prize : Prizes())
        if (prize->Category() == LootCategory::Money) won += prize->LootItem()->Amount();
    EXPECT_GE(won, 3000);
    // The range runs from `left + won` to 500 above it. With 100 left and 3,000 won, 3,100 to
    // 3,600 is accepted; paying twice would give at least 6,100. That is why `won` must be 3,000
    // or more for the check to mean anything.
    const auto expectPaidOnce = [&] { EXPECT_NEAR(owned(), left + won + 250, 250) << "perhaps with a star's money"; };
    expectPaidOnce();
    EXPECT_EQ(Owned(RarityType::Legendary), 0);
    Answer(KeyCode::Enter);
    ASSERT_TRUE(Shows(PanelType::LootShop));
    StepSeconds(1);
    Answer(KeyCode::Enter); // once too often buys no other box
    expectPaidOnce();
    EXPECT_EQ(Owned(RarityType::Legendary), 0);
    EXPECT_TRUE(Prizes().IsEmpty());

    Answer(KeyCode::Escape);
    ASSERT_TRUE(Shows(PanelType::Game));
    // Checked a third time, since leaving the shop must not pay the prizes again either.
    expectPaidOnce();
}

TEST_F(Loot, WithoutMoneyNothingIsBought) {
    const int before = Money();
    Answer(KeyCode::L);
    Answer(KeyCode::Enter);
    ASSERT_TRUE(Shows(PanelType::LootShop));
    // This test goes through the shop with joystick buttons: 9 goes round the boxes, 3 buys and 1
    // leaves.
    Answer(KeyCode::JoystickButton9); // round to the dearest
    int refusals = 0;
    // Subscribed only now, so that texts shown on the way into the shop aren't counted. The
    // handler writes to a local variable, which has to live as long as messages can arrive.
    ServiceLocator::SubscribeMessage(MessageID::GUI::ShowText, TheDirector().Get(),
                                     [&](const engine::Payload&, const engine::Payload&) { ++refusals; });
    Answer(KeyCode::JoystickButton3);
    EXPECT_EQ(refusals, 1);
    Screenshot("loot 1 refused");
    ASSERT_EQ(Shown(), PanelType::LootShop);
    EXPECT_EQ(Owned(RarityType::Legendary), 0);
    Answer(KeyCode::JoystickButton1);
    ASSERT_TRUE(Shows(PanelType::Game));
    EXPECT_EQ(Money(), before);
}

TEST_F(Loot, AKeyDoesNotReachTheHallThatIsBeingLeft) {
    Answer(KeyCode::L);
    Answer(KeyCode::Enter);
    ASSERT_TRUE(Shows(PanelType::LootShop));
    StepSeconds(1);
    Element("back")->FindComponent<engine::Button>()->Click();
    // Escape comes right after the click, while the shop is on its way out. In the game the same
    // key opens the pause menu, so a key that got through would leave another view than the game.
    Press(KeyCode::Escape);
    EXPECT_TRUE(Shows(PanelType::Game));
}

TEST_F(Loot, TheSupplyDropIsRestockedOnceADayWhereThereIsRoom) {
    const auto event = SettingsManager::GameEventItemsSetting()->Find("Event.SupplyDrop");
    // Noon leaves room on both sides of midnight, so the waiting below can't slip into another
    // day.
    engine::DateTime::Freeze(engine::DateTime::Of(2027, 1, 20, 12, 0, 0, 0, engine::DateTime::Clock::Universal));
    event->m_SceneBlueprintSettings.First().m_SceneID = "SceneSettings.ProvingGround";
    engine::Scenes::Find<GameEventsManager>()->TryInitializeEvents();
    // E asks for the supplies. The result counts what is lying there after six seconds, not just
    // what was added.
    const auto check = [] {
        Press(KeyCode::E);
        StepSeconds(6);
        return Prizes().Count();
    };
    StepSeconds(0.5f);
    // The event has already been set up, so the shared setting can go back to the city at once,
    // before an assertion could end the test.
    event->m_SceneBlueprintSettings.First().m_SceneID = "SceneSettings.City";
    engine::Scenes::Find<GameEvent>()->Sceneling()->Child(0)->SetPosition(Origin + engine::Vector3{0, 0, 3.5f});
    StepSeconds(6);
    ASSERT_EQ(Prizes().Count(), 0) << "whoever doesn't come has his gifts later";
    ASSERT_EQ(check(), 3);
    Screenshot("loot 7 supplies");
    const int before = Money();
    for (const auto& prize : Prizes()) {
        // The hero is put half a unit below each prize and given a second to pick it up. Prizes
        // are collected one at a time from a list taken beforehand.
        hero->Sceneling()->SetPosition(prize->Sceneling()->Position() - engine::Vector3{0, 0.5f, 0});
        StepSeconds(1);
    }
    hero->Sceneling()->SetPosition(Origin);
    EXPECT_GT(Money(), before);
    EXPECT_EQ(check(), 0) << "the same day";
    // 25 hours from noon lead to one o'clock on the next day, so a new restock is due.
    PassHours(25);
    EXPECT_EQ(check(), 3);
}

/// The Christmas event, moved to the proving ground and to the day of the stopped clock.
class Christmas : public Loot {
protected:
    // The members at the end of the class are initialized before this body runs, so `dates`
    // already holds the old values when they are overwritten here.
    Christmas() {
        event->m_Start = event->m_StartAction = "2030-06-01 00:00:00";
        event->m_End = "2030-07-01 00:00:00";
        event->m_SceneBlueprintSettings.First().m_SceneID = "SceneSettings.ProvingGround";
    }
    // The item belongs to the shared settings; without this the next test would find Christmas in
    // June.
    ~Christmas() override {
        std::tie(event->m_Start, event->m_StartAction, event->m_End) = dates;
        event->m_SceneBlueprintSettings.First().m_SceneID = "SceneSettings.City";
    }
    // Returns true as soon as the trigger zone stands in a scene, and gives it one second to
    // appear.
    static bool Begins() {
        engine::Scenes::Find<GameEventsManager>()->TryInitializeEvents();
        return Within(1, [] { return bool(engine::Scenes::Find<ChristmasTreeTriggerZone>()); });
    }
    // Returns how many gifts lie there after 4.5 seconds, including those left from before.
    static int AskForGifts() {
        ServiceLocator::SendMessage(MessageID::Gifts::CheckGifts, {});
        StepSeconds(4.5f);
        return Prizes().Count();
    }

    engine::Ref<GameEventSettingsItem> event = SettingsManager::GameEventItemsSetting()->Find("Event.Christmas");
    // Must stay below `event`, because members are initialized in the order of their declaration
    // and this one reads from it.
    std::tuple<std::string, std::string, std::string> dates{event->m_Start, event->m_StartAction, event->m_End};
};

TEST_F(Christmas, StaysAwayOutOfSeason) {
    // Only the start is moved. The end and `m_StartAction` still fit the clock, so it is the start
    // that keeps the event away.
    event->m_Start = "2030-06-20 00:00:00";
    EXPECT_FALSE(Begins());
}

TEST_F(Christmas, GivesGiftsOnceADayAndEndsWithFireworks) {
    ASSERT_TRUE(Begins());
    // The parent is kept, because the trigger zone is gone by the end while the fireworks are
    // still to be looked for under the same site.
    const auto site = engine::Scenes::Find<ChristmasTreeTriggerZone>()->Sceneling()->Parent();
    site->SetPosition(Origin + engine::Vector3{0, 0, 14});
    ASSERT_EQ(AskForGifts(), 3);
    Screenshot("loot 5 tree");
    EXPECT_EQ(AskForGifts(), 3) << "the same day";
    TheDirector()->Player()->Sceneling()->SetPosition(Prizes().First()->Sceneling()->Position() -
                                                      engine::Vector3{0, 0.5f, 0});
    EXPECT_TRUE(Within(3, [] { return Prizes().Count() == 2; })) << "picked up";

    TheDirector()->Player()->Sceneling()->SetPosition(Origin);
    // Two gifts are still lying there, so at least two new ones must be added to make four. A week
    // later the clock is still short of 1 July, so it isn't the date that ends the event below.
    PassHours(24 * 7); // the days that were missed count
    EXPECT_GE(AskForGifts(), 4);
    EXPECT_TRUE(Within(10, [&] { return site->FindChild("fireworks")->IsActive(); }));
    EXPECT_FALSE(engine::Scenes::Find<ChristmasTreeTriggerZone>());
    EXPECT_FALSE(Begins()) << "it is over for this player";
}

TEST_F(Christmas, LendsItsGunUntilItIsOver) {
    const auto gun = Saves().playerSave.GetGunSave(GunType::SnowGun);
    gun->Buyed.SetValue(false);
    gun->Ammo.SetValue(0);
    ASSERT_TRUE(Begins());
    // The site is put 14 units behind the starting point, so that walking backwards with S leads
    // to the gun.
    engine::Scenes::Find<ChristmasTreeTriggerZone>()->Sceneling()->Parent()->SetPosition(Origin +
                                                                                         engine::Vector3{0, 0, -14});
    StepSeconds(0.5f);
    Screenshot("loot 6 event gun");
    Hold(KeyCode::S);
    EXPECT_TRUE(Within(4, [&] { return gun->IsFromGameEvent.Value(); }));
    Hold(KeyCode::S, false);
    StepSeconds(1);
    Screenshot("loot 7 event gun taken");
    EXPECT_GT(gun->Ammo.Value(), 0);

    auto& place = SettingsManager::GameEventItemsSetting()->Find("Event.Christmas2027")->m_SceneBlueprintSettings;
    // Sets the other winter's event in the proving ground too and keeps its old place. That event
    // is over, and clearing it up must not take the gun that the current one has lent.
    const std::string city = std::exchange(place.First().m_SceneID, "SceneSettings.ProvingGround");
    engine::Scenes::Find<GameEventsManager>()->TryInitializeEvents();
    EXPECT_TRUE(gun->IsFromGameEvent.Value()) << "an earlier winter takes nothing";
    place.First().m_SceneID = city;

    // The event began on 1 June at the earliest, so 30 days lead at least to its end on 1 July.
    // The next look at the events takes back both the gun and its ammunition.
    PassHours(24 * 30);
    engine::Scenes::Find<GameEventsManager>()->TryInitializeEvents();
    EXPECT_FALSE(gun->IsFromGameEvent.Value());
    EXPECT_EQ(gun->Ammo.Value(), 0);
}
