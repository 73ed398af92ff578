/*
 * Plays the dumpster's card games and the lockpicking minigame through simulated input, then
 * checks what they leave behind: money, health, counted attempts, locks and crime. The fixture's
 * helpers look up cards and the moving pointer in the running scene, so each helper needs its
 * panel to be open already. The tests act, wait with StepUntil for the next panel, and only then
 * read results. Tests on SearchingWith run with mouse, touch and gamepad, those on Searching just
 * once.
 */
#include "activities/money/cards/SearchingGames.h"
#include "activities/money/lockpicking/LockpickingManager.h"
#include "activities/money/lockpicking/LockpickingTrigger.h"
#include "activities/money/lockpicking/PlayerLockpicker.h"
#include "foundation/gui/PanelType.h"
#include "foundation/records/GunType.h"
#include "foundation/save/activities/BlockableActivitySaves.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "money/MoneyGround.h"
#include "world/characters/damage/Health.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/crime/CrimeManager.h"
#include "world/population/vehicles/VehicleSpawnerBase.h"
#include "world/props/StreetObjects.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehiclesManager.h"
#include "world/weapons/PlayerWeaponsComponent.h"

namespace {

using namespace App;
using namespace support;
using engine::KeyCode, engine::Ref;

class Searching : public MoneyGround {
protected:
    // The result of Find is dereferenced at once, so a card of this type must be visible and
    // interactable at the time of the call. Callers therefore wait for the right panel first.
    static Ref<CardControlBase> CardOf(ActionCardType type) {
        return *Visible<CardControlBase>().Find(
            [&](const auto& card) { return card->CardInfo.Type == type && card->Interactable; });
    }
    // A failed ASSERT leaves only this helper, and the calling test goes on. The extra 0.6 seconds
    // come after the panel is already reported as shown.
    void KneelAtTheLock() {
        Use(Find<LockpickingTrigger>(), 0.5f);
        ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::LockpickingMinigame; }));
        StepSeconds(0.6f);
    }
    // Waits until the pointer stands where the press should hit or miss, then presses. An offset
    // of -0.02 counts as in the green and 0.35 as a miss; at 0.2 neither kind presses, which keeps
    // doubtful cases near the edge out of the tests.
    static void PressWithPointer(bool isInTheGreen) {
        Ref<engine::Sceneling> pointer;
        for (const char* name : {"pointerEasy", "pointerMedium", "pointerHard"})
            if (const auto each = Find<LockpickingManager>()->FindDeep(name); each->IsActive()) pointer = each;
        // This pause has to come before the position is watched. After it, the pointer would have
        // moved on from the place that was waited for.
        StepSeconds(0.55f);
        ASSERT_TRUE(StepUntil([&] {
            const float off = std::abs(pointer->LocalPosition().x);
            return isInTheGreen ? off < 0.04f : off > 0.3f;
        }));
        // Only the gamepad leaves here; the mouse run goes on to the simulated finger as the touch
        // run does.
        if (s_Device == PlayerDevice::Gamepad) return Press(Pad::A);
        // The moment in which the finger comes down counts, not the one in which it lifts.
        const auto at = ScreenPointOf(engine::Scenes::FindByName("m_unlockButton"));
        // The 0.3 seconds give the pointer time to move on, so a lock that judged the lift would
        // see another position than the one chosen.
        engine::Input::SimulateTouch(1, engine::TouchPhase::Began, at), StepSeconds(0.3f);
        engine::Input::SimulateTouch(1, engine::TouchPhase::Ended, at), StepFrames(2);
    }
};
class SearchingWith : public WithEachDevice, public Searching {};
PLAY_WITH(SearchingWith, Mouse, Touch, Gamepad);

// The winning and malicious cards act in the first game, while the number card leads into a second
// game whose win is added to the first. The reward and the attempt are booked when the result
// panel closes, not when the cards turn.
TEST_P(SearchingWith, ADumpsterPaysItsCardsAndTheNumberGameAndPoisons) {
    Use(Find<DumpsterInteractiveObject>(), 1.6f);
    ASSERT_EQ(Shown(), PanelType::SearchingTreasureGame);
    const float health = hero->Health()->GetCurrentHealthNumeric();
    // Read before the click, because CardOf finds only cards that can still be clicked.
    int won = CardOf(ActionCardType::Win)->CardInfo.Reward;
    for (const auto type : {ActionCardType::Win, ActionCardType::Malicious, ActionCardType::SearchingNumber})
        Click(CardOf(type)->Sceneling());
    StepSeconds(0.5f);
    Look("treasure");
    ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::SearchingNumberGame; }));
    // An empty card comes first to show that it does not end the number game: the winning card
    // must still be clickable afterwards.
    Click(CardOf(ActionCardType::Empty)->Sceneling());
    StepSeconds(0.5f);
    Look("numbers");
    won += CardOf(ActionCardType::Win)->CardInfo.Reward;
    Click(CardOf(ActionCardType::Win)->Sceneling());
    ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::SearchingTreasureGame; }));
    StepSeconds(0.5f);
    Look("turned");
    int turned = 0;
    // A card counts as turned when its back is inactive, and each such card adds 1. Three were
    // clicked in this game, so three are expected.
    for (const auto& card : Visible<CardControlBase>()) turned += !card->Sceneling()->FindDeep("back")->IsActive();
    EXPECT_EQ(turned, 3) << "the others stay as they are";
    ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::ResultWithRewardAds; }));
    // The reference into this record is read twice, with 0 attempts before the panel closes and 1
    // after. That works only if Load hands out the record that the game goes on writing to.
    const auto record = ServiceLocator::Get<DumpsterSaveDataManager>()->Load(
        Find<DumpsterInteractiveObject>()->FindInParents<Dumpster>()->DumpsterSettingsID());
    const SearchingTreasureGameSaveData& games = record->m_SearchingTreasureGameSaveData;
    EXPECT_EQ(Money(), Fortune);
    EXPECT_EQ(games.m_Attempts, 0);
    GoBack("close");
    EXPECT_EQ(Shown(), PanelType::Game);
    EXPECT_EQ(Money(), Fortune + won);
    EXPECT_EQ(games.m_Attempts, 1);
    EXPECT_LT(hero->Health()->GetCurrentHealthNumeric(), health);
    StepSeconds(0.5f);
    Look("gas");
}

// Four hits in a row open the lock. Two hits, a miss and three hits leave it at three, since the
// miss takes back the first two; the single hit after that is the fourth.
TEST_P(SearchingWith, AMissCostsAllPinsAndFourOpenALockForGood) {
    KneelAtTheLock();
    for (const bool isHit : {true, true, false, true, true, true}) PressWithPointer(isHit);
    // Gives a lock that wrongly counted five hits time to close its panel before the check that it
    // is still open.
    StepSeconds(2.5f);
    Look("lock");
    ASSERT_EQ(Shown(), PanelType::LockpickingMinigame);
    PressWithPointer(true);
    ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::Game; }));
    EXPECT_EQ(Money(), Fortune + 150);
    StepSeconds(1);
    Look("strongbox");
    // The trigger can be gone after a restart only if the opening was saved.
    Restart();
    EXPECT_FALSE(engine::Scenes::Find<LockpickingTrigger>());
}

TEST_F(Searching, AStrongboxThatWasFilledAgainStaysFullWhenHeOpensAnother) {
    const auto picker = engine::Scenes::Find<PlayerLockpicker>();
    // Skips the minigame and reports success to the picker directly, because only the saved state
    // matters here.
    const auto open = [&](const Ref<LockpickingTrigger>& lock) {
        picker->StartLockpicking(lock);
        picker->EndLockpicking(true);
    };
    open(engine::Scenes::Find<LockpickingTrigger>());
    // Fills the first strongbox again. Opening the second must not write the first one down as
    // open, so a trigger has to be there after the restart.
    picker->ResetLocks();
    open(Place("Assets/money/Strongbox.blueprint.json", {0, 0, 5})->FindInChildren<LockpickingTrigger>());
    Restart();
    EXPECT_TRUE(engine::Scenes::Find<LockpickingTrigger>());
}

TEST_F(Searching, APickedCarCanBeDrivenAway) {
    const auto settings = SettingsManager::VehicleSettings()->GetSettings("Vehicle.CarB");
    Ref<VehicleComponents> car;
    // The car comes through the callback, so nothing may touch it before the wait below has seen
    // it set.
    director->GetManager<VehiclesManager>()
        ->GetVehicleSpawner(settings->Category())
        ->SpawnVehicle(settings->ID(), Origin + engine::Vector3{1.9f, 0.2f, 0}, {},
                       [&](const auto& spawned) { car = spawned; });
    ASSERT_TRUE(StepUntil([&] { return bool(car); }));
    car->Lock(LockDifficulty::Hard);
    StepSeconds(1);
    Press(KeyCode::F);
    ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::LockpickingMinigame; }));
    GoBack("m_leaveButton");
    ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::Game; }));
    const auto crimes = director->GetManager<CrimeManager>();
    EXPECT_GT(crimes->CriminalityValue(), 0) << "whoever gives up is heard";
    EXPECT_EQ(crimes->StarCount(), 0) << "once is forgiven";
    StepSeconds(1);
    Press(KeyCode::F);
    ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::LockpickingMinigame; }));
    // The fourth hit settles the lock, and leaving straight afterwards must not take that back.
    for (int pins = 0; pins < 4; ++pins) PressWithPointer(true);
    GoBack("m_leaveButton");
    ASSERT_TRUE(StepUntil([&] { return !car->IsLocked(); })) << "it was open, though it still turned";
    StepSeconds(2);
    // Picking the lock does not seat him; that takes another press of the key.
    EXPECT_FALSE(hero->GetVehicle());
    Press(KeyCode::F);
    EXPECT_TRUE(StepUntil([] { return Shown() == PanelType::Vehicle; }));

    Press(KeyCode::F);
    ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::Game; }));
    StepSeconds(2);
    car->Lock(LockDifficulty::Hard);
    // One above the lowest threshold brings the police, unlike the attempt he gave up earlier. The
    // same key must now neither start on the lock nor seat him.
    crimes->SetCrime(crimes->Threshold(0) + 1);
    StepSeconds(0.5f);
    Press(KeyCode::F);
    StepSeconds(3);
    EXPECT_TRUE(car->IsLocked() && !hero->GetVehicle()) << "not while the police are after him";
}

TEST_P(SearchingWith, BrokenPicksEndInAnOfferAndLeavingGivesControlBack) {
    hero->WeaponInventory()->SwitchToGun(GunType::Pistol);
    KneelAtTheLock();
    EXPECT_FALSE(hero->Weapons()->IsWeaponArmed());
    // Each miss breaks one pick, so this many use up the whole supply and bring the offer.
    for (int picks = 0; picks < LockpickingManager::INIT_LOCKPICK_COUNT; ++picks) PressWithPointer(false);
    ASSERT_TRUE(Element("popup"));
    Look("lockOffer");
    Act(KeyCode::R, Pad::X, "m_offerButton");
    ASSERT_TRUE(StepUntil([] { return engine::Scenes::Find<LockpickingManager>()->LockpickCount() == 2; }, 20));
    // Touch skips this round, so it leaves with two picks in hand while the others leave out of a
    // second offer. Both ways must give control back.
    if (GetParam() != PlayerDevice::Touch) {
        for (int picks = 0; picks < 2; ++picks) PressWithPointer(false);
        ASSERT_TRUE(Element("popup"));
    }
    GoBack("m_leaveButton"); // declines the offer too
    ASSERT_EQ(Shown(), PanelType::Game);
    EXPECT_EQ(Money(), Fortune);
    StepSeconds(2);
    EXPECT_FALSE(hero->Weapons()->IsWeaponArmed());
    const auto from = hero->Position();
    if (GetParam() == PlayerDevice::Touch) return;
    Press(KeyCode::A, 1);
    EXPECT_GT(Distance(from, hero->Position()), 1);
}

}
