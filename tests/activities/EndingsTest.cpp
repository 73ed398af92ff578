// Plays every activity to the worst moment for it, ends the game there, and looks at what the store still knows.
#include "activities/aerial/tracks/AirTracksGameManager.h"
#include "activities/aerial/tracks/TrackManager.h"
#include "activities/aerial/wingsuit/WingsuitGameManager.h"
#include "activities/aerial/wingsuit/WingsuitTrack.h"
#include "activities/casino/blackjack/Cards.h"
#include "activities/casino/roulette/RouletteTable.h"
#include "activities/dancing/DancingManager.h"
#include "activities/dancing/DropboxMusicManager.h"
#include "activities/farming/Field.h"
#include "activities/farming/FieldPixelCounterManager.h"
#include "activities/farming/FieldsManager.h"
#include "activities/hairsalon/HairCutResults.h"
#include "activities/hairsalon/SaloonManager.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/saves/BoringGameSaveEntity.h"
#include "activities/money/atm/ATMContexts.h"
#include "activities/money/cards/SearchingGames.h"
#include "activities/money/garage/GarageManager.h"
#include "activities/money/houses/House.h"
#include "activities/money/houses/HouseManager.h"
#include "activities/money/lockpicking/LockpickingTrigger.h"
#include "activities/money/lockpicking/PlayerLockpicker.h"
#include "activities/money/stocks/InvestmentsSaveDataManager.h"
#include "activities/money/stocks/StockExchangeManager.h"
#include "activities/prison/PrisonFightManager.h"
#include "activities/shop/VendorProductSettingsProvider.h"
#include "activities/shop/purchase/AdvertPurchaseManagers.h"
#include "activities/slots/SlotPlayer.h"
#include "activities/slots/machine/SlotController.h"
#include "casino/Casino.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Preferences.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/PremiumShopItemSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/dogs/Dog.h"
#include "world/dogs/DogManager.h"
#include "world/gameplay/CityGameplayDirector.h"
#include "world/interaction/ActivityContexts.h"
#include "world/jobs/TaxiDispatching.h"
#include "world/jobs/fastfood/FastFoodDelivery.h"
#include "world/population/vehicles/VehicleSpawnerBase.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehiclesManager.h"
#include "world/vehicles/drivers/CarDriver.h"

namespace {

using namespace App;
using namespace support;
using engine::KeyCode, engine::Ref, engine::Scenes, engine::Vector3;

constexpr int Fortune = 200'000;

// Looked up at each call, because the test shuts the loop down and starts the scene again between
// its checks; a reference kept from before would belong to the old scene.
PlayerSaveEntity& Player() { return Scenes::Find<SceneBase>()->Saves()->playerSave; }

/// Money, deposit and chips in one sum.
int Wealth() {
    // Buying chips or paying into the deposit only moves money between these currencies and leaves
    // the sum alone.
    int sum = 0;
    using enum CurrencyType;
    for (const auto currency :
         {GameMoney, GameDepositMoney, RouletteMoney, BlackJackMoney, HorseRaceMoney, SuitsSlotMoney})
        sum += CurrencyManager::GetCurrencyQuantity(Player(), currency);
    return sum;
}

void Tap(std::initializer_list<KeyCode> keys) {
    // The pause comes before the key, so that whatever the previous key opened is ready for the
    // next one. Nothing is waited for after the last key; callers step on where they need its
    // result.
    for (const KeyCode key : keys) StepSeconds(0.8f), Press(key);
}
void Click(std::string_view name) {
    StepSeconds(0.6f);
    SCOPED_TRACE(name);
    Activate(Scenes::FindByName(name));
}

// --- At the tables

/// The exchange opens by itself.
void BuyChips() {
    const auto isOpen = [] {
        const auto buy = Scenes::FindByName("buy");
        return buy && buy->IsActive();
    };
    // A failed ASSERT leaves only this function, and the caller goes on clicking. The test stops
    // at its own HasFailure check once the activity has returned.
    ASSERT_TRUE(StepUntil(isOpen, 3));
    Click("buy");
    StepSeconds(0.7f);
    if (isOpen()) Click("cancel"); // it stays while there is money left
    StepSeconds(0.7f);
    // The dearest bet made with these chips is 38, on the whole wheel, so more than 100 is enough
    // for each caller.
    EXPECT_GT(Scenes::Find<CurrencyMoneyGameProvider>()->GetQuantity(), 100);
}

int StandOnTwenty() {
    BuyChips();
    Click("orangeChip");
    auto& shoe = Scenes::Find<CardDeck>()->deck;
    // Stacks the shoe before the deal. A rank is written as one less than the card's value: 9 for
    // the tens and 7 for the eight.
    for (size_t i = 0; const int card : {10, 10, 10, 8}) shoe[i++].rank = CardData::Rank(card - 1);
    Click("dealButton");
    StepSeconds(1);
    return Fortune - 10;
}

int CoverTheWheel() {
    BuyChips();
    // From -1 to 36 makes 38 spaces with a chip of 1 on each. Whatever comes up has a bet on it,
    // yet the expected sum has all 38 gone, as the game ends before the wheel has paid.
    for (int number = -1; number <= 36; ++number)
        Activate(Scenes::FindByName("space" + RouletteGame::ResultText(number)));
    Click("spinButton");
    StepSeconds(2);
    return Fortune - 38;
}

int BackEveryHorse() {
    BuyChips();
    Click("value5");
    // Six bets of 5 make the 30 taken off below. Find has to succeed for each name, as its result
    // is dereferenced at once.
    for (const char* spot : {"1_1", "2_1", "3_1", "4_1", "5_1", "6_1"})
        Activate(*Table::Tagged("betObject").Find([&](const auto& each) { return each->Name() == spot; }));
    Click("StartRaceButton");
    StepSeconds(3);
    return Fortune - 30;
}

int SpinTheReels() {
    EXPECT_TRUE(StepUntil([] { return bool(Scenes::FindByName("collect")); }));
    StepSeconds(1);
    Click("collect");
    Click("game0");
    for (int symbol = 0; const auto& reel : Slots::SlotController::CurrentSlot->slotGroupsBeh) {
        reel->simulate = true;
        for (size_t row = 0; row < 3; ++row) reel->symbOrder[row] = symbol; // another one on each reel: nothing is won
        ++symbol;
    }
    Click("ButtonSpin");
    StepSeconds(0.5f);
    // 150 were collected before the spin and 5 staked on it: 200,000 + 150 - 5 = 200,145.
    return Fortune + 150 - 5;
}

void ShowWheel() {
    const auto wheel = VendorProductSettingsProvider::Instace().GetVendorProduct("Premium.LuckyWheel");
    LuckyGamePurchaseManager::ShowLuckyWheel(Scenes::Find<CityGameplayDirector>(),
                                             wheel.As<LuckyGameShopSettingsItem>());
    StepSeconds(1);
}
int SpinTheWheel() {
    ShowWheel();
    Press(KeyCode::Enter);
    StepSeconds(1);
    return Fortune - 3000;
}

// --- In places of their own

int BlastATunnel() {
    ServiceLocator::SendMessage(MessageID::BoringGame::TutorialComplete, {}, TutorialState::Complete);
    const auto hero = Scenes::Find<PlayerAgent>()->Sceneling();
    hero->SetPose({0, 0, 2.6f}, {});
    StepSeconds(1);
    Tap({KeyCode::E, KeyCode::Enter});
    StepSeconds(0.2f);
    return Fortune - 6000;
}
// Compared as stored text, so the order of the cells and the exact spelling count too.
bool IsTunnelOpen() { return BoringUtils::Save().GetString("TunnelCells") == "[[0,0,0],[0,0,2],[1,0,1]]"; }

// Opens a fight through its menu and returns the club once the fight is on, so that callers can
// end it as they like. Pass null as the choice where the menu asks for none, as for a bet.
Ref<PrisonFightManager> Fight(const char* button, const char* choice) {
    StepSeconds(1);
    Click(button);
    if (choice) Click(choice);
    Tap({KeyCode::Enter, KeyCode::Enter});
    StepSeconds(1);
    const auto club = Scenes::Find<PrisonFightManager>();
    EXPECT_TRUE(club->IsFighting);
    return club;
}
int BeInAFight() {
    Fight("quickFightButton", "hard");
    return Fortune - 200;
}
int HaveABet() {
    Fight("placeBetButton", nullptr);
    return Fortune - 100;
}
int KnockSomebodyOut() {
    // Killing one whole side decides the fight without playing it. The 0.2 seconds let the club
    // take notice before the game ends.
    for (const auto& opponent : Fight("quickFightButton", "easy")->RightSideFighters())
        opponent->Health->Kill({}, DamageTypes::Punch, 0);
    StepSeconds(0.2f);
    // The fee of 50 is paid and the prize of 330 won: 200,280 in all.
    return Fortune - 50 + 330;
}

int LoseARound() {
    const auto club = Scenes::Find<PrisonFightManager>();
    club->TryPayFee(0, true);
    StepSeconds(1);
    Click("tournamenntButton");
    Tap({KeyCode::Enter, KeyCode::Enter, KeyCode::Enter});
    StepSeconds(1);
    EXPECT_TRUE(club->IsFighting);
    // His own side goes down this time, so the round is lost; LeaderboardLevel must be 0 after
    // each restart.
    for (const auto& own : club->LeftSideFighters()) own->Health->Kill({}, DamageTypes::Punch, 0);
    StepSeconds(0.2f);
    return Fortune;
}
bool IsRoundKept() { return ServiceLocator::Get<PrisonFightManager>()->LeaderboardLevel == 0; }

int OpenABox() {
    StepSeconds(2);
    for (int i = 0; i < 2; ++i) Tap({KeyCode::T}), StepSeconds(0.6f); // buys the first one, and opens it
    StepSeconds(2);
    // Makes sure that something was paid, because the sum returned is measured: without a purchase
    // the test would only compare the full fortune with itself.
    EXPECT_LT(Wealth(), Fortune);
    return Wealth();
}
bool IsBoxKept() { return LootSystemManager::GetTotalCount(Player()) == 1; }

int CutHair() {
    using namespace HairDresser;
    EXPECT_TRUE(StepUntil([] { return !Scenes::Find<SaloonManager>()->Customers().IsEmpty(); }, 20));
    // Only the tip of 80 shows in the expected wealth; the takings of 30 do not.
    const int stars = 5, takings = 30, experience = 10, tip = 80;
    Scenes::Find<SaloonManager>()->Customers()[0]->Finished(
        std::make_shared<ResultViewDataContext>(stars, takings, experience, tip));
    return Fortune + tip;
}

Song LastSong() {
    // Either button will do, because this runs before the purchase and again after it, when the
    // song is already owned.
    EXPECT_TRUE(StepUntil(
        [] { return bool(Scenes::FindByName("buySongButton")) || bool(Scenes::FindByName("playSongButton")); }, 20));
    return Scenes::Find<DancingManager>()->dropboxMusicManager->Songs().Last();
}
int BuyASong() {
    const Song song = LastSong();
    Tap({KeyCode::Q, KeyCode::Enter});
    return Fortune - int(song->Price);
}
bool IsSongOwned() { return !LastSong()->Locked; }

void OpenAerialGame(bool isSecond) {
    StepSeconds(1);
    if (isSecond) Tap({KeyCode::E});
    Tap({KeyCode::Enter});
    StepSeconds(2);
}
int CrossTheWingsuitLine() {
    OpenAerialGame(false);
    Tap({KeyCode::Enter, KeyCode::Enter});
    StepSeconds(1);
    // The finish is announced by message instead of being flown to. The score this leaves on the
    // track is the reward, and it must be positive, or the test would prove nothing about it.
    ServiceLocator::SendMessage(MessageID::Wingsuit::TrackFinished, {});
    StepSeconds(0.1f);
    const int reward = Scenes::Find<AerialMinigames::Wingsuit::WingsuitGameManager>()->CurrentTrack()->BestScore;
    EXPECT_GT(reward, 0);
    return Fortune + reward;
}
int TakeTheLastCheckpoint() {
    OpenAerialGame(true);
    Tap({KeyCode::Enter, KeyCode::F});
    const auto track = Scenes::Find<AirTracks::AirTracksGameManager>()->CurrentTrack();
    EXPECT_TRUE(StepUntil([&] { return bool(track->PlayersCar); }));
    StepSeconds(1);
    // Takes one before asking, then goes on until none is left to skip, which ends the run without
    // driving.
    do track->TakeCheckpoint();
    while (track->CanSkipCheckpoint());
    StepSeconds(0.7f);
    return Fortune + track->MoneyReward;
}

// --- In the streets

/// In front of a thing, with its key.
void Use(const Ref<engine::Sceneling>& thing, float distance, KeyCode key = KeyCode::E) {
    // Puts him at that distance along the thing's forward axis, slightly raised, and turns him to
    // face it. The pause lets him land and be noticed before the key is pressed.
    Scenes::Find<PlayerAgent>()->Sceneling()->SetPose(thing->Position() + thing->Forward() * distance +
                                                          Vector3::Up * 0.2f,
                                                      engine::Quaternion::Look(-thing->Forward()));
    StepSeconds(1.2f);
    Press(key);
}
template <class T>
Ref<engine::Sceneling> Find() {
    return Scenes::Find<T>()->Sceneling();
}

int Die() {
    Scenes::Find<PlayerAgent>()->FindComponent<Health>()->Kill({}, DamageTypes::Punch, 0);
    EXPECT_TRUE(StepUntil([] { return Wealth() < Fortune; }, 10)); // he pays when he is back
    return Fortune - 200;
}

int MowAField() {
    const auto field = Scenes::Find<FieldsManager>()->GetFieldInstanceByID(1);
    Scenes::Find<FieldsManager>()->TeleportPlayerOnField(field);
    StepSeconds(3);
    // Raises the event of a fully cut field, so nobody has to mow. The reward is measured, and has
    // to be positive.
    field->FindComponent<FieldPixelCounterManager>()->OnGrassCutDone.Raise();
    EXPECT_GT(Wealth(), Fortune);
    return Wealth();
}
bool IsFieldMown() { return Scenes::Find<FieldsManager>()->GetFieldInstanceByID(1)->State() == FieldState::Cutted; }

int BuyADog() {
    const auto kennel = Scenes::Find<PlayerAgent>()->DogManager();
    engine::List<DogManager::DogRef> dogs;
    kennel->LoadAllDogs(dogs);
    StepSeconds(1);
    EXPECT_TRUE(kennel->Buy(dogs.First()));
    return Wealth();
}

int BuyAHouse() {
    Use(Find<HouseShoppingZone>(), 0.3f);
    Tap({KeyCode::Enter, KeyCode::Enter}); // he is asked first
    return Fortune - 80'000 + 200;         // the first house is an achievement
}
bool IsHouseOwned() { return !Scenes::Find<HouseShoppingZone>(); }

int Deposit() {
    Use(Scenes::Find<IATMContext>().Cast<engine::Component>()->Sceneling(), 1);
    Click("buttonDeposit");
    // Cash must be 0 here, although the whole fortune is returned: Wealth counts the deposit too.
    EXPECT_EQ(Player().Score.Value(), 0);
    return Fortune;
}
int BuyShares() {
    // Leaves the machine's screen open for the buttons below and the cash at 0, so the shares are
    // paid from the deposit.
    Deposit();
    const auto exchange = ServiceLocator::Get<StockExchangeManager>();
    for (const char* button : {"buttonInvestmentTypesOffer", "m_ButtonStockExchange"}) Click(button);
    const int price = exchange->MarketData()[0]->MarketPrice();
    StepSeconds(1);
    // Child 1 of the list goes with entry 0 of the market data, whose price was read above.
    Activate(Scenes::FindByName("content")->Children()[1]);
    Tap({KeyCode::Enter});
    return Fortune - price;
}
bool AreSharesHeld() {
    const auto exchange = ServiceLocator::Get<StockExchangeManager>();
    // After a restart nobody has opened the exchange, so its data is set up here before it is
    // counted. Two transactions would mean that the purchase was entered twice.
    exchange->InitializeData();
    return exchange->OwnedTransactionData().Count() == 1;
}
int BuyABusiness() {
    Use(Scenes::Find<IATMContext>().Cast<engine::Component>()->Sceneling(), 1);
    for (const char* button : {"buttonInvestmentTypesOffer", "m_ButtonBussinessInvestment"}) Click(button);
    Tap({KeyCode::Enter});
    return Fortune - 5000;
}

int FindCoins() {
    Use(Find<DumpsterInteractiveObject>(), 1.6f);
    engine::List<Ref<CardControlBase>> cards;
    Scenes::FindAll(cards);
    int won = 0;
    StepSeconds(0.6f);
    // Takes only the first winning card: its reward is noted before the card is activated, and
    // once won is above 0 the condition fails for the others.
    for (const auto& card : cards)
        if (card->CardInfo.Type == ActionCardType::Win && won == 0)
            won = card->CardInfo.Reward, Activate(card->Sceneling());
    EXPECT_GT(won, 0);
    StepSeconds(0.1f);
    return Fortune; // it is paid with the result
}
int OpenAStrongbox() {
    const auto picker = Scenes::Find<PlayerLockpicker>();
    picker->StartLockpicking(Scenes::Find<LockpickingTrigger>());
    StepSeconds(0.5f);
    picker->EndLockpicking(true);
    return Fortune + 150;
}
// The trigger has to stay away after a restart, or the 150 could be taken twice.
bool IsStrongboxEmpty() { return !Scenes::Find<LockpickingTrigger>(); }

Ref<VehicleComponents> Vehicle(const char* id, Vector3 place) {
    const auto settings = SettingsManager::VehicleSettings()->GetSettings(id);
    // Shared and captured by value, so the callback has a place to write to even if it comes after
    // this function has given up waiting.
    const auto found = std::make_shared<Ref<VehicleComponents>>();
    Scenes::Find<CityGameplayDirector>()
        ->GetManager<VehiclesManager>()
        ->GetVehicleSpawner(settings->Category())
        ->SpawnVehicle(settings->ID(), place, {}, [found](const auto& spawned) { *found = spawned; });
    EXPECT_TRUE(StepUntil([&] { return bool(*found); }));
    StepSeconds(1);
    return *found;
}

Ref<GarageManager> Garage() {
    engine::List<Ref<GarageManager>> all;
    Scenes::FindAll(all);
    // The order of FindAll is not relied on: the garage with ID 0 is used before and after the
    // restart. It must exist, as the result is dereferenced.
    return *all.Find([](const auto& garage) { return garage->GarageID() == 0; });
}
int ParkInAGarage() {
    const auto garage = Garage()->Sceneling();
    Use(garage, 11, KeyCode::O);
    StepSeconds(4);
    Vehicle("Vehicle.CarB", garage->Position() + Vector3::Up * 0.3f);
    Press(KeyCode::O);
    StepSeconds(4);
    return Fortune;
}
bool IsCarInGarage() { return !Garage()->IsEmpty(); }

/// Drives to each stop of a job until the money comes.
template <class Spots>
int Work(const char* id) {
    const auto director = Scenes::Find<CityGameplayDirector>();
    const auto car = Vehicle(id, director->Player()->Position() + Vector3{30, 0.2f, 20});
    director->Player()->template FindComponent<CarDriver>()->RunDirectlySitting(car, false);
    StepSeconds(0.5f);
    Press(KeyCode::J);
    StepSeconds(1);
    Ref<engine::Component> stop;
    EXPECT_TRUE(StepUntil(
        [&] {
            const auto next = director->template GetManager<Spots>()->TargetSpot();
            // Places the car only when the target changes. Put there anew on each step, it could
            // not come to rest at the stop.
            if (next && next != stop) {
                stop = next;
                car->Sceneling()->SetPose(next->Sceneling()->Position() + 0.05f * Vector3::Up,
                                          next->Sceneling()->Rotation());
            }
            return Wealth() > Fortune;
        },
        60));
    // How much a job pays is not fixed here, so the wealth is measured once the first money has
    // come.
    return Wealth();
}

int SellHotDogs() { return Work<FastFoodDeliverySpots>("Vehicle.FoodTruck"); }
int DriveAPassenger() { return Work<TaxiSpots>("Vehicle.Taxi"); }

// One row of the table. Plain function pointers are enough because play hands nothing over to
// isKept: what that sees must come from the restarted game.
struct Activity {
    const char *name, *scene;
    int (*play)();         ///< to the worst moment for the game to end; tells what the player must own afterwards
    bool (*isKept)() = {}; ///< besides his money
};
// Found by the test library through the argument's type; without it, a failing row would be
// printed as raw bytes.
void PrintTo(const Activity& activity, std::ostream* out) { *out << activity.name; }

// The test compares scenes by address, so rows for the club must use Club and not repeat its text.
constexpr const char *City = "SceneSettings.ProvingGround", *Air = "SceneSettings.Aerial",
                     *Club = "SceneSettings.PrisonFightClub";
const Activity Activities[] = {
    {"Blackjack", "SceneSettings.BlackJack", StandOnTwenty},
    {"Roulette", "SceneSettings.Roulette", CoverTheWheel},
    {"HorseRace", "SceneSettings.HorsesRace", BackEveryHorse},
    {"Slots", "SceneSettings.Slots", SpinTheReels},
    {"PrizeWheel", City, SpinTheWheel},
    {"Mine", "SceneSettings.Mine", BlastATunnel, IsTunnelOpen},
    {"Farm", City, MowAField, IsFieldMown},
    {"Fight", Club, BeInAFight},
    {"WonFight", Club, KnockSomebodyOut},
    {"Bet", Club, HaveABet},
    {"Tournament", Club, LoseARound, IsRoundKept},
    {"LootBox", "SceneSettings.Loot", OpenABox, IsBoxKept},
    {"Death", City, Die},
    {"HairSalon", "SceneSettings.HairSalon", CutHair},
    {"Dancing", "SceneSettings.Dancing", BuyASong, IsSongOwned},
    {"Dogs", City, BuyADog},
    {"AirTrack", Air, TakeTheLastCheckpoint},
    {"Wingsuit", Air, CrossTheWingsuitLine},
    {"House", City, BuyAHouse, IsHouseOwned},
    {"Garage", City, ParkInAGarage, IsCarInGarage},
    {"CashMachine", City, Deposit},
    {"Shares", City, BuyShares, AreSharesHeld},
    {"Business", City, BuyABusiness},
    {"Dumpster", City, FindCoins},
    {"Lock", City, OpenAStrongbox, IsStrongboxEmpty},
    {"FoodTruck", City, SellHotDogs},
    {"Taxi", City, DriveAPassenger},
};

class Endings : public testing::TestWithParam<Activity> {
protected:
    using Store = std::vector<std::pair<std::string, engine::Preferences::Value>>;

    Endings() { PrepareNewProfile(960, 540); }
    ~Endings() override {
        engine::Input::ReleaseAll();
        engine::Loop::ShutDown();
        EXPECT_EQ(engine::Log::Failures(), m_FailuresBefore);
    }
    static Store CopyOfStore() {
        Store copy;
        for (const std::string& key : engine::Preferences::Shared().Keys(""))
            copy.emplace_back(key, engine::Preferences::Shared().Get(key));
        return copy;
    }
    static void Restore(const Store& copy) {
        auto& store = engine::Preferences::Shared();
        // Deleting comes first, as afterwards it could take the restored entries along.
        store.DeletePrefix("");
        for (const auto& [key, value] : copy) {
            // At most one of the three matches, because a Value holds one type at a time. Each
            // goes back through the setter of its own type, so an int is stored as an int again.
            if (const int* whole = std::get_if<int>(&value)) store.SetInt(key, *whole);
            if (const float* number = std::get_if<float>(&value)) store.SetFloat(key, *number);
            if (const std::string* text = std::get_if<std::string>(&value)) store.SetText(key, *text);
        }
    }

private:
    // Set before the constructor's body runs, so failures logged while the profile is prepared
    // count as well. The destructor compares after the shutdown and so includes that too.
    const int m_FailuresBefore = engine::Log::Failures();
};

TEST_P(Endings, LoseNothingAndGiveNothingTwice) {
    const Activity& activity = GetParam();
    ASSERT_TRUE(StartSceneAtOnce(activity.scene));
    for (const char* goal : {"earn_money", "spending_money", "garage_cars"}) // they would pay in the middle of it
        ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, {}, goal, 1'000'000);
    // Adds the difference, so the cash is exactly 200,000 whatever the start and the three goals
    // have paid: with 350 in hand, 199,650 is added.
    CurrencyManager::Add(Player(), Fortune - Player().Score.Value(), CurrencyType::GameMoney);
    StepSeconds(0.6f);
    const int owned = activity.play();
    // A failed activity stops here, since its sum would mean nothing after the restarts.
    ASSERT_FALSE(HasFailure());
    Screenshot(activity.name);
    // Taken before the menu and the shutdown, so it holds only what was stored during play.
    const Store stored = CopyOfStore();
    if (activity.scene != Club) { // there, whoever leaves gives up
        Scenes::Find<SceneBase>()->GetGameService<SceneLoadManager>()->LoadMainMenu();
        EXPECT_TRUE(StepUntil([] { return Scenes::Active()->Name() == "Menu_Universal"; }, 20));
    }
    // The first round checks an orderly end. The second starts from what the first restart left,
    // which shows a reward paid again or lost on loading. The third goes back to the copy taken in
    // mid-play.
    for (const char* ending : {"quit", "quit again", "killed in the act"}) {
        SCOPED_TRACE(ending);
        engine::Input::ReleaseAll();
        engine::Loop::ShutDown();
        // Has to stand between the two: after the shutdown, whose own writes it undoes, and before
        // the start, which reads the store.
        if (ending[0] == 'k') Restore(stored); // so the game had no chance to say goodbye
        ASSERT_TRUE(StartSceneAtOnce(activity.scene));
        StepSeconds(0.6f);
        EXPECT_EQ(Wealth(), owned);
        if (activity.isKept) EXPECT_TRUE(activity.isKept());
    }
}
// Each test is named after its row, so the names must be unique and made of letters, digits or
// underscores.
INSTANTIATE_TEST_SUITE_P(, Endings, testing::ValuesIn(Activities), [](const auto& info) { return info.param.name; });

}
