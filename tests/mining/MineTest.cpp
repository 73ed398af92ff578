/*
 * Plays the mine from the first blast to the sale of the ore, then checks the office, the keys,
 * the tunnels, full crews, work done while away, cloud merging and the way to the city. Tests dig
 * cells, which brings deposits, hire miners for them and wait until ore reaches the storage. They
 * read the live save, and where the stored state matters they load a second save entity from the
 * same keys. The frozen clock moves through PassHours, while the miners work in stepped game time.
 */
#include "activities/mining/BoringGameManager.h"
#include "activities/mining/BoringMiniMap.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/miners/MinerAgent.h"
#include "activities/mining/saves/BoringGameSaveEntity.h"
#include "activities/mining/screens/MiningControlItems.h"
#include "activities/mining/world/DepositManager.h"
#include "activities/mining/world/TunnelManager.h"
#include "activities/quests/TutorialManager.h"
#include "engine/input/Input.h"
#include "engine/platform/Platform.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/gui/PanelType.h"
#include "loot/Screens.h"
#include "support/Devices.h"
#include "world/player/camera/BoringCamera.h"
#include "world/player/camera/CameraManager.h"

namespace {

using namespace App;
using namespace engine;
using namespace support;

// Starts a test in the mine with exactly 1,000,000. The sum is set after the money goals are
// reached, so later checks can name exact amounts.
class Mine : public Screens {
protected:
    explicit Mine(const char* scene = "SceneSettings.Mine") : Screens(scene) {
        ReachMoneyGoals();
        Saves().playerSave.Score.SetValue(1'000'000);
    }

    static BoringGameSaveEntity& Save() { return BoringUtils::Save(); }
    static Ref<BoringGameManager> Manager() { return Scenes::Find<BoringGameManager>(); }
    static Ref<DepositManager> Deposits() { return Scenes::Find<DepositManager>(); }
    // The state is written after the message is sent, so whatever the message sets, this value is
    // the one that stays.
    static void SkipTutorial() {
        ServiceLocator::SendMessage(MessageID::BoringGame::TutorialComplete, {}, TutorialState::Complete);
        Save().TutorialState = TutorialState::CompleteWithWelcome;
    }
    // His body turns level towards the point, while the view aims 1.6 above it. The half second
    // gives the game time to notice what he stands next to.
    void StandAt(Vector3 position, Vector3 facing) {
        hero->Sceneling()->SetPose(position, Quaternion::Look((facing - position).Flat()));
        if (s_Device != PlayerDevice::Touch) LookAt(facing + Vector3::Up * 1.6f); // with the mouse
        StepSeconds(0.5f);
    }
    /// Opens a cell without the countdown.
    void Dig(int x, int y) {
        List<Ref<Cell>> cells;
        Scenes::FindAll(cells);
        // Find gives null if no cell has these coordinates, so the cell must already be in the
        // scene when this is called.
        const auto* cell = cells.Find([&](const auto& each) { return each->cellData.coordinate.IsEqualTo({x, y}); });
        ASSERT_TRUE(cell) << x << ", " << y;
        (*cell)->MineCell(director);
        StepFrames(3);
    }
    // A deposit of -1 hires a miner without work. The result is the last miner in the save: if the
    // hire is refused because the crew is complete, that is an earlier miner and not a new one.
    static MinerSavePtr Hire(int depositId, int kind = 0) {
        const auto candidate = std::make_shared<MinerSaveEntity>("Candidate", 0);
        candidate->Initialize(-1, BoringUtils::Settings().GetMinerType(kind));
        Manager()->HireMiner(candidate, depositId);
        return Save().MinerSaves.Last();
    }
    // Storage is kept by mineral, so deposits of the same mineral share this amount.
    static int Stored(const DepositSavePtr& deposit) { return Save().FindStorage(deposit->MineralTypeID)->Amount; }
    static void Picture(const char* name) {
        Screenshot(name);
        Screenshot(name);
    }
};

// Plays the same story with mouse, gamepad and touch. The device is a base listed before the mine,
// so it is chosen before the scene is built.
class NewMiner : protected PlayedWith, public Mine, public testing::WithParamInterface<PlayerDevice> {
protected:
    NewMiner() : PlayedWith(GetParam()) {}
    /// Buttons are locked briefly after a screen change.
    static void Do(KeyCode key, KeyCode padButton, const char* element) {
        StepSeconds(0.6f);
        Act(key, padButton, element);
        StepSeconds(0.3f);
    }
    static void Interact() { Do(KeyCode::E, Pad::X, "first"); }
    static void Back() { Do(KeyCode::Escape, Pad::B, "closeButton"); }
    // Closes dialogs until none is left. It also stops after a failure, since a dialog that does
    // not close would keep the loop running forever.
    static void ReadTutorial() {
        StepSeconds(0.3f);
        while (TutorialManager::Instance()->IsDialogVisible() && !HasFailure()) Do(KeyCode::Enter, Pad::A, "close");
    }
    // The device's name becomes part of the picture's name, so the three runs do not overwrite one
    // another.
    static void Look(const std::string& name) { Picture((name + testing::PrintToString(GetParam())).c_str()); }
};

TEST_P(NewMiner, BlastsHiresAndSells) {
    ASSERT_EQ(Shown(), PanelType::BoringGame);
    EXPECT_TRUE(director->CameraManager()->GetCamera<BoringCamera>());
    hero->SetPosition({1.4f, 0, 1.4f});
    StepSeconds(0.5f);
    EXPECT_EQ(Save().TutorialState, TutorialState::Welcome);
    ReadTutorial();

    StandAt({0, 0, 2.6f}, {0, 0, 8});
    Look("02 ore");
    Interact();
    ASSERT_EQ(Shown(), PanelType::YesNoView);
    Do(KeyCode::Enter, Pad::A, "yes");
    // The first blast costs 6,000 of the 1,000,000, and the next one is dearer.
    EXPECT_EQ(Money(), 994'000);
    EXPECT_EQ(Manager()->TunnelBlastCost(), 9'000);
    // The deposit appears only after the countdown, so this has to wait before the save is
    // compared.
    ASSERT_TRUE(StepUntil([] { return !Deposits()->Deposits().IsEmpty(); }));
    // The starting cell is one entry and a blast adds two, which makes three here and five after a
    // second blast.
    EXPECT_EQ(Save().GetString("TunnelCells"), "[[0,0,0],[0,0,2],[1,0,1]]");
    StepSeconds(2.5f);
    ReadTutorial();
    StepSeconds(7); // he gets up again

    const DepositSavePtr deposit = Save().DepositSaves.First();
    const Vector3 heap = Deposits()->GetDepositPosition(0);
    StandAt(heap + Vector3::Back * 2.6f, heap);
    Interact();
    ASSERT_EQ(Shown(), PanelType::BoringDeposit);
    Look("03 deposit");
    Do(KeyCode::T, Pad::Y, "hireButton");
    ASSERT_EQ(Shown(), PanelType::BoringHire);
    Do(KeyCode::Enter, Pad::A, "hireButton");
    // This press follows without the usual wait and must be ignored. One miner and a single charge
    // of 500, from 994,000 to 993,500, prove it.
    Act(KeyCode::Enter, Pad::A, "hireButton"); // too hasty to mean another one
    Look("04 hire");
    ASSERT_EQ(Save().MinerSaves.Count(), 1);
    EXPECT_EQ(Money(), 993'500);
    Act(KeyCode::Escape, Pad::B, "closeButton"); // at once, for he has what he came for
    ASSERT_EQ(Shown(), PanelType::BoringDeposit);
    Back();
    ASSERT_EQ(Shown(), PanelType::BoringGame);

    StandAt({0, 0, 1.5f}, heap);
    ASSERT_TRUE(StepUntil([&] { return Stored(deposit) > 0; }, 40));
    ReadTutorial();
    ASSERT_TRUE(StepUntil([&] { return Stored(deposit) >= 4; }));
    // What has left the deposit is exactly what lies in the storage, so no ore is lost or counted
    // twice on the way.
    EXPECT_EQ(deposit->RemainingAmount, deposit->StartingAmount - Stored(deposit));

    StandAt({1.6f, 0, 1.6f}, {2.8f, 0, 2.8f});
    Interact();
    ASSERT_EQ(Shown(), PanelType::BoringManager);
    Look("06 manager");
    Do(KeyCode::T, Pad::Y, "sellButton");
    ASSERT_EQ(Shown(), PanelType::BoringSell);
    // The stick has to return to the middle, so that it counts as one step to the right and not as
    // a stick held there.
    if (GetParam() == PlayerDevice::Gamepad) {
        PushLeftStick({1, 0});
        StepFrames(2);
        PushLeftStick({});
    } else {
        Do(KeyCode::Right, Pad::Right, "plusOneButton");
    }
    const int before = Stored(deposit);
    Look("07 storage");
    Do(KeyCode::Enter, Pad::A, "sellButton");
    // The sold amount is taken from the storage itself, so the money check holds whatever number
    // the control had reached. At least one piece must go and at least one must remain.
    const int sold = before - Stored(deposit);
    EXPECT_GE(sold, 1);
    EXPECT_GE(Stored(deposit), 1);
    EXPECT_EQ(Money(), 993'500 + sold * deposit->MineralType()->SaleValueFactor());
    EXPECT_TRUE(Save().IsTutorialCompleted());
}

// The suite has no prefix, and its tests are named after the device instead of a bare number.
INSTANTIATE_TEST_SUITE_P(, NewMiner, testing::Values(PlayerDevice::Mouse, PlayerDevice::Gamepad, PlayerDevice::Touch),
                         testing::PrintToStringParamName());

// Goes through the office with two deposits and two idle miners. The first miner is assigned,
// upgraded and fired, and the second shows what this does to the numbering.
TEST_F(Mine, TheOfficeAssignsUpgradesAndFires) {
    SkipTutorial();
    Dig(0, 1);
    Dig(1, 0);
    const MinerSavePtr first = Hire(-1), second = Hire(-1, 1);
    // Keeps hold of the miner's figure in the scene, because his save entry is gone by the time he
    // has walked off.
    const auto fired = Manager()->FindMiner(first);
    StandAt({1.6f, 0, 1.6f}, {2.8f, 0, 2.8f});
    Answer(KeyCode::E);
    Click(Views()->GetActiveView()->GetTransform()->FindInChildren<MinerControlItem>()->Sceneling());
    EXPECT_EQ(first->DepositId, -1) << "a click only marks him";
    Picture("08 manager");
    Click("assignButton");
    EXPECT_EQ(first->DepositId, 0);

    Click("upgradeButton");
    ASSERT_EQ(Shown(), PanelType::BoringDepositUpgrade);
    Answer(KeyCode::Enter);
    // Levels start at 0, and this second press comes too soon, so the level stays at 1.
    Press(KeyCode::Enter); // too hasty to mean the next level
    Picture("09 deposit upgrade");
    EXPECT_EQ(Save().DepositSaves.First()->Level, 1);
    // With the button focused, Enter reaches the screen both as its own key and as a press of the
    // button. Counted twice, the level would be 3.
    engine::EventSystem::Select(Element("upgradeButton"));
    Answer(KeyCode::Enter);
    EXPECT_EQ(Save().DepositSaves.First()->Level, 2) << "the key and the focused button count as one press";
    Answer(KeyCode::Escape);

    Click("showAssignedButton");
    // The button is looked up within the miner's row, because the screen has another one of the
    // same name for the deposit.
    Click(Views()->GetActiveView()->GetTransform()->FindInChildren<MinerControlItem>()->Sceneling()->FindChild(
        "upgradeButton"));
    ASSERT_EQ(Shown(), PanelType::BoringMinerUpgrade);
    // Read before the upgrade is paid. Firing returns the upgrade's price and the 500 for the
    // hire, so he ends up with 500 more than this.
    const int money = Money();
    Click("upgradeButton");
    Press(KeyCode::MouseLeft);
    Picture("10 miner upgrade");
    EXPECT_EQ(first->Level, 1);
    // An upgrade also starts the contract afresh at the new level's full length.
    EXPECT_EQ(first->ContractRemainingSeconds(), first->CurrentUpgradeLevel().contract.TotalSeconds());
    Click("fireButton");
    Answer(KeyCode::Enter);
    EXPECT_EQ(Money(), money + 500) << "his hire and his upgrade come back";
    EXPECT_EQ(Save().MinerSaves, List<MinerSavePtr>{second});
    // MinerId is the place in the list, so the second miner moves up to 0 when the first is gone.
    EXPECT_EQ(second->MinerId, 0);
    // The stored keys of a fired miner must go too, or his old deposit could be read back later.
    EXPECT_FALSE(first->HasKey(first->GetFullParamKey("depositId")));
    EXPECT_EQ(Deposits()->GetMinerCount(0), 0);
    Answer(KeyCode::Escape);
    Answer(KeyCode::Escape);
    EXPECT_TRUE(StepUntil([&] { return !fired->IsSpawned(); }, 30));
    // Key is a different number from MinerId: the second miner has MinerId 0 by now, yet the new
    // one gets Key 0.
    EXPECT_EQ(Hire(-1)->Key, 0) << "his slot is free again";

    Answer(KeyCode::M);
    ASSERT_EQ(Shown(), PanelType::Map);
    Picture("11 map");

    // Two fingers that close zoom out.
    const auto camera = ServiceLocator::Get<BoringMoveMap>()->MapCamera;
    const float size = camera->OrthographicSize();
    // Places two fingers at equal distances from the middle of the screen, and lets one frame pass
    // so that the phase is noticed. Going from 100 to 80 each narrows the gap from 200 to 160
    // pixels.
    const auto pinch = [&](engine::TouchPhase phase, float reach) {
        const engine::Vector2 middle = engine::Canvas::ScreenSize() * 0.5f;
        engine::Input::SimulateTouch(1, phase, middle - engine::Vector2(reach, 0));
        engine::Input::SimulateTouch(2, phase, middle + engine::Vector2(reach, 0));
        StepFrames(1);
    };
    pinch(engine::TouchPhase::Began, 100);
    pinch(engine::TouchPhase::Moved, 80);
    pinch(engine::TouchPhase::Ended, 80);
    // A larger orthographic size shows more of the mine, which means zooming out.
    EXPECT_GT(camera->OrthographicSize(), size * 1.05f);
    Answer(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::BoringGame);
}

// Moving to another row must change the details shown but not the money. After that, Enter buys
// for the row reached by the key, not for the one the screen was opened with.
TEST_F(Mine, KeysViewAnotherRowWithoutPaying) {
    SkipTutorial();
    Dig(0, 1);
    Dig(1, 0);
    const MinerSavePtr first = Hire(-1), second = Hire(-1, 1);
    const int money = Money();
    const auto moveDown = [&](PanelType screen, const Payload& context, const char* detail) {
        Views()->ShowNestedView(screen, context);
        StepFrames(2);
        const std::string before = Element(detail)->FindComponent<Text>()->GetText();
        Answer(KeyCode::Down);
        EXPECT_NE(Element(detail)->FindComponent<Text>()->GetText(), before) << detail;
    };
    // Puts the two deposits on different levels, so that their cooldown texts can differ. This
    // call itself costs nothing, as the money check below includes it.
    Save().DepositSaves.Last()->Upgrade();
    moveDown(PanelType::BoringDepositUpgrade, Save().DepositSaves.First(), "cooldownText");
    Answer(KeyCode::Escape);
    moveDown(PanelType::BoringHire, {}, "hireCostText");
    Answer(KeyCode::Escape);
    moveDown(PanelType::BoringMinerUpgrade, first, "hireCostText");
    EXPECT_EQ(Money(), money);
    Answer(KeyCode::Enter);
    EXPECT_EQ(second->Level, 1);
    Saves().playerSave.Score.SetValue(0);
    Answer(KeyCode::Enter);
    Picture("17 no money");
    Answer(KeyCode::Escape);

    // Equal amounts everywhere make it plain which one was sold from. The screen opens on the
    // first mineral and Down goes to the second, so the first must keep its 50.
    for (StorageData& storage : Save().StorageSaveData) storage.Amount = 50;
    Views()->ShowNestedView(PanelType::BoringSell, Save().StorageSaveData[0].MineralTypeID);
    Answer(KeyCode::Down);
    Answer(KeyCode::Right);
    Picture("18 storage");
    Answer(KeyCode::Enter);
    EXPECT_EQ(Save().StorageSaveData[0].Amount, 50);
    EXPECT_LT(Save().StorageSaveData[1].Amount, 50);
}

// With three rows in both lists, the third deposit is chosen. Right goes to the first miner and
// Left must return to the third deposit, not to the row level with that miner.
TEST_F(Mine, AStepToTheOtherListArrivesAtItsSelectedRow) {
    SkipTutorial();
    for (const auto& [x, y] : {std::pair{0, 1}, {1, 0}, {-1, 0}}) Dig(x, y);
    for (const int kind : {0, 1, 2}) Hire(-1, kind);
    Views()->ShowNestedView(PanelType::BoringManager);
    StepSeconds(0.6f);
    // Gives -1 when the focus is not on a deposit's row, so a focus in the wrong list fails the
    // comparison.
    const auto focusedDeposit = [] {
        const auto row = engine::EventSystem::Selected()->FindComponent<DepositControlItem>();
        return row ? row->DepositId() : -1;
    };
    const auto focusedMiner = [] {
        const auto row = engine::EventSystem::Selected()->FindComponent<MinerControlItem>();
        return row ? row->GetData() : nullptr;
    };
    for (const KeyCode key : {KeyCode::Down, KeyCode::Down, KeyCode::Enter}) Answer(key);
    ASSERT_EQ(focusedDeposit(), Save().DepositSaves.Last()->DepositId);
    Answer(KeyCode::Right);
    EXPECT_EQ(focusedMiner(), Save().MinerSaves.First());
    Answer(KeyCode::Left);
    EXPECT_EQ(focusedDeposit(), Save().DepositSaves.Last()->DepositId);
}

// The same key starts and ends the flight. Afterwards the mine's own screen must be back, not the
// city's.
TEST_F(Mine, AFlightEndsOnTheMinesHud) {
    SkipTutorial();
    const auto isShown = [&](PanelType screen) { return Views()->CompareActiveViewType(screen); };
    Press(KeyCode::X);
    ASSERT_TRUE(StepUntil([&] { return isShown(PanelType::Flying); }, 3));
    StepSeconds(1);
    EXPECT_FALSE(Scenes::FindByName("star1")) << "no police looks for him here";
    Press(KeyCode::X);
    ASSERT_TRUE(StepUntil([&] { return !isShown(PanelType::Flying); }, 5));
    EXPECT_TRUE(isShown(PanelType::BoringGame));
}

TEST_F(Mine, ARingOfGatesLeavesAPillarThatOpensAHall) {
    SkipTutorial();
    // The four cells around (1, 1) are dug first and leave it standing as a pillar. Digging it
    // last joins the four rooms into one hall.
    for (const auto& [x, y] : {std::pair{0, 1}, {1, 0}, {1, 2}, {2, 1}, {1, 1}}) Dig(x, y);
    const auto& rooms = Scenes::Find<TunnelManager>()->ActiveInstances();
    ASSERT_EQ(rooms.Count(), 4);
    for (const auto& [cell, piece] : rooms) {
        EXPECT_EQ(piece.tunnelAsset->tunnelAssetType, TunnelAssetType::RoomCorner);
        // The open corner is (8, 0, 8) in the piece's own space. It must land on the same world
        // point for all four, which holds only if each piece is turned towards the middle of the
        // hall.
        const Vector3 openCorner = piece.transform->PointToWorld({8, 0, 8});
        EXPECT_LT(Distance(openCorner, Vector3{8, 0, 8}), 0.01f) << cell->cellData.BlueprintName();
    }
    StandAt({0, 0, 0}, {8, 0, 8});
    Picture("12 hall");
}

TEST_F(Mine, AFullCrewFindsItsSpotsAtEveryFrameRate) {
    SkipTutorial();
    // A slow, a usual and a fast frame rate get a deposit each, because a miner who walks in large
    // steps could miss his spot.
    for (const auto& [fps, x, y] : {std::array{10, 0, 1}, {30, 1, 0}, {144, -1, 0}}) {
        const FrameRate rate(fps);
        Dig(x, y);
        const int id = Save().DepositSaves.Last()->DepositId;
        List<MinerSavePtr> crew;
        // The kinds go round as 0, 1, 2, 0, 1, so the five miners are mixed.
        for (int i = 0; i < BoringGameSettings::MaxMinersPerDeposit; ++i) crew.Add(Hire(id, i % 3));
        EXPECT_EQ(Hire(id)->DepositId, -1) << "the sixth has no room";
        // A contract is consumed while its miner works, so this becomes true once the whole crew
        // has reached its places.
        EXPECT_TRUE(StepUntil([&] { return std::ranges::all_of(crew, &MinerSaveEntity::IsConsuming); }, 60)) << fps;
    }
    StandAt({0, 0, 2}, Deposits()->GetDepositPosition(0));
    Picture("13 crew");
    // Three rounds of six hires make 18, and these two bring the crew to its limit of 20. The next
    // hire must change neither the number nor the money.
    Hire(-1);
    Hire(-1);
    const int money = Money();
    Hire(-1);
    EXPECT_EQ(Save().MinerSaves.Count(), BoringGameSettings::MinerCountMax);
    EXPECT_EQ(Money(), money);
}

// An hour away is far more than the last 55 pieces need, so on return the deposit is empty, the
// miner is free and the regeneration is already under way.
TEST_F(Mine, OfflineWorkIsStoredAndAnExhaustedDepositRegenerates) {
    SkipTutorial();
    Dig(0, 1);
    Hire(0);
    Save().DepositSaves.First()->RemainingAmount = 55;
    // The amount was changed in memory only. It is written out here, so that the stored deposit
    // agrees with it.
    Save().SaveDeposits();
    Platform::Paused().Raise();
    PassHours(1);
    Platform::Resumed().Raise();

    // A second entity over the same keys shows what has really been written, not what the running
    // game holds in memory.
    BoringGameSaveEntity stored("SaveRoot", "boringGameSave", true, {});
    stored.Load();
    const DepositSavePtr deposit = Save().DepositSaves.First();
    EXPECT_EQ(stored.FindStorage(deposit->MineralTypeID)->Amount, 55);
    EXPECT_EQ(stored.DepositSaves.First()->RemainingAmount, 0);
    EXPECT_EQ(stored.MinerSaves.First()->DepositId, -1);
    EXPECT_FALSE(stored.MinerSaves.First()->HasContractRemaining());
    // A miner takes 2 pieces at a time, so 55 pieces need 28 strokes. The cooldown of 20 hours
    // starts when the last one falls: after one hour away, 19 hours and the time of those strokes
    // are left.
    const int untilCollapse = int(28 * BoringUtils::MinerWait(1));
    EXPECT_NEAR(deposit->CooldownRemaining(), 19 * 3600 + untilCollapse, 2);
    EXPECT_EQ(Deposits()->GetMinerCount(0), 0);
    // Measured against the earlier clock, the cooldown would last over 1,000 hours. Loading limits
    // it to its full 20 hours. The clock is put right again before the test goes on.
    PassHours(-1000);
    stored.LoadDeposits();
    EXPECT_EQ(stored.DepositSaves.First()->CooldownRemaining(), 20 * 3600) << "a clock that was set back";
    PassHours(1000);

    Views()->ShowNestedView(PanelType::BoringDeposit, deposit);
    StepFrames(2);
    Picture("14 regenerating");
    Click("watchAdButton");
    EXPECT_EQ(Shown(), PanelType::ResultWithRewardAds);
    // The rewards are given directly, without watching adverts. Five of them are enough to use up
    // the remaining 19 hours or so.
    for (int advert = 0; advert < 5; ++advert) deposit->MiningCooldownAdReward();
    EXPECT_TRUE(StepUntil([&] { return deposit->RemainingAmount > 0; }, 3));
}

TEST_F(Mine, AContractEndsAndAGamepadRehiresAndReleases) {
    SkipTutorial();
    Dig(0, 1);
    const MinerSavePtr miner = Hire(0);
    const DepositSavePtr deposit = Save().DepositSaves.First();
    // Leaves three seconds of the contract, so that it runs out during real work within the wait
    // below. It must stop at exactly 0 and not go below.
    miner->ConsumeContract(TimeSpan::FromSeconds(miner->ContractRemainingSeconds() - 3));
    ASSERT_TRUE(StepUntil([&] { return !miner->HasDeposit(); }, 40));
    EXPECT_EQ(miner->ContractRemainingSeconds(), 0);

    constexpr KeyCode A = KeyCode::JoystickButton0, B = KeyCode::JoystickButton1, LB = KeyCode::JoystickButton9;
    Views()->ShowNestedView(PanelType::BoringDeposit, deposit);
    Answer(LB); // all miners
    Picture("16 gamepad");
    // Rehiring renews the contract and also sends him back to the deposit he had worked at.
    Answer(KeyCode::JoystickButton11);
    EXPECT_TRUE(miner->HasContractRemaining());
    EXPECT_EQ(miner->DepositId, 0);
    Answer(A);
    EXPECT_EQ(miner->DepositId, -1) << "a gamepad needs no confirmation";
    // Puts him back to work. He is the only miner, so the last piece further down would otherwise
    // stay where it is.
    Answer(A);
    Answer(B);
    ASSERT_EQ(Shown(), PanelType::BoringGame);

    const int before = Stored(deposit);
    // One piece is less than the usual two of a stroke. The storage may grow by just the one that
    // is there.
    deposit->RemainingAmount = 1;
    ASSERT_TRUE(StepUntil([&] { return deposit->IsRegenerating; }, 40));
    EXPECT_EQ(Stored(deposit), before + 1);
    EXPECT_FALSE(miner->HasDeposit());
    Answer(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::Pause);
    Answer(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::BoringGame);
}

// First, unreadable texts must load as a fresh mine: one tunnel entry and one storage entry for
// each mineral. Then a newer cloud save is merged into this one.
TEST_F(Mine, ANewerCloudBringsItsDepositsAndMinersAndDamagedTextsGiveDefaults) {
    Preferences& store = Preferences::Shared();
    BoringGameSaveEntity cloud("Cloud", "mine", true, {}), local("Local", "mine", true, {});
    // The first text breaks off in the middle and the second has an entry that is too short, so
    // both kinds of damage are covered.
    store.SetText(local.GetFullParamKey("TunnelCells"), "[[0,0");
    store.SetText(local.GetFullParamKey("Storage"), "[[1]]");
    cloud.Load();
    local.Load();
    EXPECT_EQ(local.TunnelData.Count(), 1);
    EXPECT_EQ(local.StorageSaveData.Count(), BoringUtils::Settings().AllMinerals().Count());

    // The amounts 5, 6 and 7 and the different minerals and miner types make a swapped or repeated
    // entry visible.
    for (int id = 0; id < 3; ++id) {
        cloud.GetNewDepositSave(id)->Initialise(BoringUtils::Settings().GetMineral(id), 10, 5 + id, {id, 0});
        cloud.GetNewMinerSave(BoringUtils::Settings().GetMinerType(id))->AssignDeposit(id);
    }
    const CloudInfoData answer{.m_ResolveType = CloudResolveType::Merge, .IsCloudNewer = true};
    local.MergeCloudData(&cloud, &answer);
    // Saving and loading again makes the checks below read the merged data from the store, and not
    // just from memory.
    local.Save();
    local.Load();
    ASSERT_EQ(local.MinerSaves.Count(), 3);
    for (int id = 0; id < 3; ++id) {
        EXPECT_EQ(local.DepositSaves[id]->RemainingAmount, 5 + id);
        EXPECT_EQ(local.DepositSaves[id]->MineralTypeID, id);
        EXPECT_EQ(local.MinerSaves[id]->MinerTypeID, id);
        EXPECT_EQ(local.MinerSaves[id]->DepositId, id);
    }
}

// Leaves during a paid blast, spends a short time in the city and comes back. The paid deposit
// must be there, and the miner must have gone on working.
TEST_F(Mine, TheLiftLeadsToTheCityAndTheCrewWorksOnMeanwhile) {
    SkipTutorial();
    Dig(0, 1);
    Hire(0);
    StandAt({0, 0, -2.8f}, {0, 0, -8});
    Answer(KeyCode::E);
    Answer(KeyCode::Enter); // he leaves during this blast's countdown
    BoringGameSaveEntity stored("SaveRoot", "boringGameSave", true, {});
    stored.Load();
    EXPECT_EQ(stored.DepositSaves.Count(), 2) << "what he paid for is there even if the game is closed now";
    // One entry for the start and two for each of the two blasts.
    EXPECT_EQ(stored.TunnelData.Count(), 5);
    StepSeconds(1);
    StandAt({-2.5f, 0, -2.5f}, {-8, 0, -8});
    Answer(KeyCode::E);
    ASSERT_TRUE(StepUntil([] { return !Manager() && Scenes::Find<PlayerAgent>(); }, 30));
    StepSeconds(2);
    Answer(KeyCode::Escape); // his skill points can wait
    // That is 180 seconds, which the mine has to make up for on his return.
    PassHours(0.05);         // no deposit is empty so soon
    // The old director and hero belonged to the mine's scene. Both must be fetched anew before
    // StandAt uses them.
    director = Scenes::Find<CityGameplayDirector>();
    hero = director->Player();
    const Vector3 shaft = director->Sceneling()->FindDeep("mineEntrance")->Position();
    StandAt(shaft + Vector3::Back * 14, shaft);
    Picture("15 entrance");
    StandAt(shaft + Vector3::Back, shaft);
    Answer(KeyCode::E);
    // The checks go from the manager to what it has to offer, so nothing is asked of a manager who
    // is not there yet while the scene loads.
    ASSERT_TRUE(
        StepUntil([] { return Manager() && Manager()->GameplayDirector() && !Deposits()->Deposits().IsEmpty(); }, 30));
    EXPECT_EQ(Save().DepositSaves.Count(), 2);
    const int offline = Stored(Save().DepositSaves.First());
    // Two pieces per stroke over 180 seconds. The margin of 4 leaves room for strokes begun or
    // finished around the journey.
    EXPECT_NEAR(offline, 2 * 180 / BoringUtils::MinerWait(1), 4);
    EXPECT_TRUE(StepUntil([&] { return Stored(Save().DepositSaves.First()) > offline; }));
}

class MineWorkshop : public Mine {
protected:
    MineWorkshop() : Mine("SceneSettings.MineWorkshop") {}
};

// The workshop's buttons do what normally takes play: one adds a miner, the other starts an effect
// at its spot.
TEST_F(MineWorkshop, PlaysAnEffectAndSetsATestMinerToWork) {
    SkipTutorial();
    StandAt({0.8f, 0, -2.5f}, {0, 0, 2});
    const auto deposit = Deposits()->Deposits().First();
    Scenes::FindByName("addMiner")->FindComponent<engine::Button>()->Click();
    int strokes = 0;
    // The deposit's address limits the subscription to strokes on this deposit. The counter is
    // captured by reference, so the wait below sees it grow.
    ServiceLocator::SubscribeMessage(MessageID::BoringGame::Mine, &*deposit,
                                     [&](const Payload&, const Payload&) { ++strokes; });
    EXPECT_TRUE(StepUntil([&] { return strokes > 0; }, 30));
    Scenes::FindByName("reviveTestButton")->FindComponent<engine::Button>()->Click();
    // Long enough for the effect to show, yet short enough for it still to be there when it is
    // looked for.
    StepSeconds(0.3f);
    Picture("19 workshop");
    EXPECT_TRUE(Scenes::FindByName("effectSpot")->FindInChildren<BoringEffect>());
}

}
