/*
 * Plays the city's quests as a player would and checks screens, money, doors, vehicles and people
 * on the way. CityQuests starts in the city scene and adds givers, doors, fares and fights to the
 * helpers of QuestPlayer. Its tests start a quest at its giver or directly with Begin, then fulfil
 * the objectives by play, or end them with Finish() where just the beginning or the end matters.
 * QuestScreens repeats the screens for several devices, PhoneQuests plays by touch, and Monologue
 * tries the text box of the dialogues without the city.
 */
#include "QuestPlayer.h"
#include "activities/money/garage/GarageManager.h"
#include "activities/quests/ObjectivePools.h"
#include "activities/quests/QuestProvider.h"
#include "activities/quests/TutorialManager.h"
#include "activities/quests/TutorialServiceManager.h"
#include "activities/quests/screens/MonologTextControl.h"
#include "activities/shop/ControlZoneProvider.h"
#include "activities/shop/GunSliderControl.h"
#include "activities/shop/OwnedItemsManager.h"
#include "activities/shop/world/Shop.h"
#include "activities/shop/world/WeaponShopItems.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/assets/Assets.h"
#include "engine/effects/Particles.h"
#include "engine/loop/Loop.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/Layers.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/input/InputActions.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "support/Devices.h"
#include "support/ProvingGround.h"
#include "world/abilities/AbilityManager.h"
#include "world/ai/BossManager.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/TargetsManager.h"
#include "world/ai/machines/bosses/Boss.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/FearData.h"
#include "world/characters/damage/HitZoneManagers.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/crime/CrimeManager.h"
#include "world/interaction/CollectableItem.h"
#include "world/interaction/RestPlaceInteractiveObject.h"
#include "world/jobs/JobDispatchingBase.h"
#include "world/jobs/MissionManager.h"
#include "world/jobs/TaxiDispatching.h"
#include "world/map/QuestMarkManager.h"
#include "world/player/CharacterControl.h"
#include "world/player/FlyController.h"
#include "world/player/PlayerController.h"
#include "world/player/SwimController.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/player/progression/SkillsManager.h"
#include "world/population/HumanSpawner.h"
#include "world/population/PlainView.h"
#include "world/population/VehicleSpawner.h"
#include "world/population/teleports/Teleports.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/props/BreakableItem.h"
#include "world/vehicles/VehiclesManager.h"
#include "world/vehicles/aircraft/drones/DronePackage.h"
#include "world/vehicles/traffic/RoadGraph.h"
#include "world/weapons/WeaponsComponent.h"

using namespace App;
using namespace support;
using engine::Ref;

// The helpers here and in QuestPlayer are static, so the lambdas of the tests can call them
// without a capture. What is used in lower case, such as director and hero, belongs to the test
// object and has to be captured.
class CityQuests : public ProvingGround, protected QuestPlayer {
protected:
    CityQuests() : ProvingGround("SceneSettings.City") {
        // Done before the body of a test runs, so each test begins with a save in which this
        // tutorial is already behind him.
        Save().FinishedQuests.Add(TutorialServiceManager::QUEST_USE_ABILITY());
    }
    static Ref<QuestProvider> Giver(std::string_view id) {
        // The result of Find is dereferenced at once, so the id must be that of an existing giver.
        return *Quests()->QuestProviders().Find([&](const auto& giver) { return giver->ProviderID() == id; });
    }
    static void GoTo(std::string_view id) {
        const auto giver = Giver(id)->Sceneling();
        // He stands 1.8 in front of the giver with the giver's yaw plus 180 degrees, so the two
        // face each other: a giver turned to 90 gets a hero turned to 270.
        StandAt(giver->Position() + giver->Forward() * 1.8f, giver->EulerAngles().y + 180);
        StepSeconds(0.6f);
    }
    static void TalkTo(std::string_view id) {
        GoTo(id);
        Tap(KeyCode::E);
        ASSERT_EQ(Shown(), PanelType::QuestOffer);
    }
    // A quest locks the doors together or frees them together. A mixture therefore fails the test,
    // and after that the first door may answer for the others. The count is checked as well,
    // because an empty list would satisfy both all_of and none_of.
    static bool AreDoorsLocked() {
        engine::List<Ref<TeleportToMinigameInteractiveObject>> doors;
        engine::Scenes::FindAll(doors);
        const auto isLocked = [](const auto& door) { return door->LockType() == LockType::LockShowMessage; };
        EXPECT_GT(doors.Count(), 5);
        EXPECT_TRUE(std::ranges::all_of(doors, isLocked) || std::ranges::none_of(doors, isLocked));
        return isLocked(doors[0]);
    }
    // Earns the money without a drive: a transport mission is started, given its reward and
    // finished as won, with the key tying the three calls together.
    static void EarnFare(int money) {
        const auto missions = Director()->GetManager<MissionManager>();
        const int key = missions->StartMission(MissionJobType::Transport, "", 0, {});
        missions->SetRewards(key, money);
        missions->FinishMission(key, true);
        // A result may lie over the vehicle's screen and is closed here; if the vehicle's screen
        // is already back, no key is pressed.
        if (Shown() != PanelType::Vehicle) Tap(KeyCode::Escape);
    }
    // Kills one by one the enemies who live and have a target, and compares their number with the
    // expected one. NPCAttack must still be running before each kill, so an objective that ends
    // before its last attacker is noticed.
    static void DefeatAttackers(int expected) {
        ASSERT_TRUE(Reaches("NPCAttack"));
        StepSeconds(1);
        int attackers = 0;
        // Kept as a list of its own, so that those who die and vanish during the loop do not
        // disturb the iteration.
        const auto people = Director()->GetManager<HumanSpawner>()->SpawnedEnemies();
        for (const auto& enemy : people) {
            if (!enemy->IsAlive() || !enemy->HasTarget()) continue;
            EXPECT_EQ(Running(), "NPCAttack");
            ++attackers;
            Kill(enemy->Health());
            StepFrames(2);
        }
        EXPECT_EQ(attackers, expected);
    }
    // Gives the first vehicle closer than 6, not the nearest, and null if there is none. It is
    // meant for places where the vehicles stand well apart.
    static Ref<VehicleComponents> VehicleNear(Vector3 position) {
        VehiclesManager::Vehicles all;
        Director()->GetManager<VehiclesManager>()->GetAllSpawnedVehiles(all);
        const auto* found = all.Find([&](const auto& vehicle) { return Distance(vehicle->Position(), position) < 6; });
        return found ? *found : nullptr;
    }
    template <class T>
    static engine::List<Ref<T>> Below() {
        // Searches just below the running objective, so things of the same type elsewhere in the
        // city are left out.
        engine::List<Ref<T>> found;
        Objective()->Sceneling()->FindAllInChildren(found);
        return found;
    }

    // Needs no key: standing on the spot of the Collect objective is what picks the thing up. In
    // several quests this is the last step, so the result is due afterwards.
    static void TakeGun() {
        ASSERT_TRUE(Reaches("Collect"));
        StepSeconds(0.5f); // it comes a little later
        StandAt(Objective()->Position());
        StepSeconds(0.4f);
    }

private:
    // A member, so the rate holds for the whole test. Tests with long waits lay a coarser rate
    // over it for a while.
    FrameRate m_Rate{30};
};

// Plays one quest from the talk to the reward, then looks at what the giver offers next. Score and
// experience are read right before the last thing is picked up, because the reward is booked at
// that moment and not when the result is closed.
TEST_F(CityQuests, ErrandsFromOfferToRewardOpenTheNextQuest) {
    EXPECT_TRUE(Quests()->ValidateQuests());
    // Set before he comes near Marla, since the remark looked for below is about how that quest
    // ended.
    Save().FinishedQuests.Add("Monster");
    StandAt(Giver("Marla")->Position() + Vector3{1.5f, 0, 5});
    StepSeconds(1);
    EXPECT_TRUE(Save().HeardDialogues.Contains("70838")) << "she has heard what was in the crab";
    Screenshot("giver");
    TalkTo("Marla");
    EXPECT_FALSE(Giver("Marla")->GetQuest("ProtectionRacket")) << "only the next of a line";
    Screenshot("offer");
    Tap(KeyCode::Enter);
    // Clicks at once, without waiting for the input delay as SkipDialogue does. This is the second
    // of the two quick taps and must have no effect.
    engine::Scenes::FindByName("questNotification")->FindDeep("exit")->FindComponent<engine::Button>()->Click();
    StepSeconds(1);
    ASSERT_EQ(Shown(), PanelType::QuestNotification) << "the second of two quick taps does not skip it";
    Screenshot("dialogue");
    const auto marla = Giver("Marla")->FindInChildren<engine::ClipPlayer>();
    EXPECT_TRUE(marla->IsPlaying("explain") && marla->IsUnscaled()) << "the game stands still, but not who speaks";
    for (int press = 0; press < 6 && Running() == "Text"; ++press) Tap(KeyCode::Enter); // pages, and all of a page
    ASSERT_TRUE(Reaches("DeliverTo"));
    EXPECT_FALSE(marla->IsUnscaled());
    EXPECT_TRUE(ServiceLocator::GetInput()->LootScene.IsLocked()) << "whoever leaves the city loses the quest";
    EXPECT_TRUE(AreDoorsLocked());
    StandAt(Objective()->Position() + Vector3{2, 0, 6});
    StepSeconds(1);
    ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, nullptr, std::string("tutorial.guns"));
    StepFrames(2);
    EXPECT_TRUE(ServiceLocator::Get<SharedGui>()->questInfo.uiTransform->IsActive()) << "beside a tip, too";
    Screenshot("objective");
    ServiceLocator::SendMessage(MessageID::Tutorials::CloseTutorialView, nullptr);

    UseTarget();
    ASSERT_TRUE(Reaches("GoTo"));
    StepFrames(2);
    EXPECT_TRUE(engine::Scenes::FindByName("spoken")->FindInChildren<engine::Text>()) << "a word of thanks";
    const Vector3 roof = Objective()->GetNavigationPosition();
    StandAt(roof);
    // Here Reaches has to fail: for a whole second the next step must not begin, although he
    // stands at the goal.
    EXPECT_FALSE(Reaches("DeliverFoodTo", 1)) << "a gull was faster";
    Screenshot("gull");
    StandAt({342, 20.5f, 220});
    ASSERT_TRUE(Reaches("DeliverFoodTo", 60)) << "it tires above the sand, for those who don't fly after it";
    UseTarget();
    ASSERT_TRUE(Reaches("UseInteractiveObject"));
    UseTarget();
    const int before = Save().Score.Value(), experience = Save().Experience.Value();
    TakeGun();
    EXPECT_TRUE(Save().GetGunSave(GunType::SlappingSword)->Buyed.Value());
    EXPECT_EQ(Save().Score.Value(), before + 500) << "a game that ends here must not lose it";
    EXPECT_EQ(Save().Experience.Value(), experience + 1500);
    StandAt(Giver("Marla")->Position() + Vector3{20, 0, 5});
    // The key stays down from here until the result is there. One second into the walk the game
    // still shows, and at most 1.5 seconds later the result must have come.
    Hold(KeyCode::W); // he goes on, and the result comes all the same
    StepSeconds(1);
    EXPECT_EQ(Shown(), PanelType::Game) << "the outcome settles first";
    ASSERT_TRUE(Shows(PanelType::QuestCompleted, 1.5f));
    Hold(KeyCode::W, false);
    EXPECT_EQ(Save().Experience.Value(), experience + 1500);
    const auto spoken = engine::Scenes::FindByName("spoken");
    EXPECT_TRUE(StepUntil([&] { return bool(spoken->FindInChildren<engine::Text>()); }, 4)) << "she has the last word";
    Screenshot("completed");
    // Measures from the camera, not from the hero. He was put more than 20 away from Marla, so
    // less than 4 means that the result shows her, and more than 15 afterwards means that the view
    // is back with him.
    const auto distanceToMarla = [] {
        return Distance(Director()->Camera()->Sceneling()->Position(), Giver("Marla")->Position());
    };
    EXPECT_LT(distanceToMarla(), 4) << "one sees who sent him";
    Collect(500);
    EXPECT_FALSE(ServiceLocator::GetInput()->LootScene.IsLocked() || AreDoorsLocked());
    StepSeconds(0.5f);
    EXPECT_GT(distanceToMarla(), 15) << "he is where he was";
    EXPECT_TRUE(Save().FinishedQuests.Contains("Errands"));
    TalkTo("Marla");
    EXPECT_EQ(Giver("Marla")->Offer()[0]->QuestID(), "ProtectionRacket");
    Tap(KeyCode::Escape);

    // Errands was won by play and the other two are entered here, which completes her line. The
    // offer then starts with the first quest again instead of being empty.
    for (const char* quest : {"ProtectionRacket", "TargetPractice"}) Save().FinishedQuests.Add(quest);
    TalkTo("Marla");
    ASSERT_EQ(Giver("Marla")->Offer()[0]->QuestID(), "Errands") << "all are open again";
    Tap(KeyCode::Enter);
    EXPECT_EQ(Shown(), PanelType::QuestNotification) << "she tells it again";
}

// Starts a random crime objective beside the running quest and ends it again; the clean-up after
// the crime must not take the quest's mark along.
TEST_F(CityQuests, AJobThatEndsLeavesTheMarkOfTheQuest) {
    Begin("Errands");
    ASSERT_TRUE(Reaches("DeliverTo"));
    // Any QuestMark in the scenes counts. It must be true before the crime, or the check at the
    // end would prove nothing.
    const auto isMarked = [] {
        engine::List<Ref<QuestMark>> marks;
        engine::Scenes::FindAll(marks);
        return !marks.IsEmpty();
    };
    ASSERT_TRUE(isMarked());
    const auto crimes = ServiceLocator::Get<CrimeObjectives>();
    crimes->ActivateRandomObjective(Director(), {});
    ASSERT_TRUE(crimes->CurrentObjective());
    crimes->DeactivateObjective();
    EXPECT_TRUE(isMarked());
}

// Ida is blocked while FairFare is still to be won. The block falls when the quest is finished,
// before its result is closed, and returns once FairFare is taken from the list of finished
// quests.
TEST_F(CityQuests, AGiverIsThereOnceHisQuestIsWon) {
    const auto ida = Giver("Ida");
    EXPECT_TRUE(ida->IsBlockedByQuest());
    Begin("FairFare");
    // Ends one objective after the other without playing it. The three frames after each Finish()
    // let the next one begin, and the limit of twelve keeps a quest that does not end from hanging
    // the test.
    for (int step = 0; step < 12 && !Quests()->CurrentQuest()->IsFinished(); ++step, StepFrames(3)) {
        SkipDialogue();
        Objective()->Finish();
    }
    EXPECT_FALSE(ida->IsBlockedByQuest());
    GoTo("Theo");
    // The quest is won but its result has not come yet; in between, the key must not open Theo's
    // offer.
    Tap(KeyCode::E);
    EXPECT_EQ(Shown(), PanelType::Game) << "he would ask whether to abandon what is won";
    Collect(600);
    Save().FinishedQuests.Remove("FairFare"); // as when all of Theo's quests begin again
    QuestManager::Quests offer;
    // Marla's line is completed and her list asked for as well. After that Ida must still be
    // blocked, and Theo must have something to offer.
    for (const char* quest : {"Errands", "ProtectionRacket", "TargetPractice"}) Save().FinishedQuests.Add(quest);
    Quests()->GetQuestList(Giver("Marla"), offer);
    EXPECT_TRUE(ida->IsBlockedByQuest());
    TalkTo("Theo");
}

// He runs with the key held down when the dialogue opens, and must stand still although the key is
// not released. The speed is checked beforehand, because a zero would mean nothing if he had not
// been moving.
TEST_F(CityQuests, WhoRunsIntoADialogueStandsStillInIt) {
    StandAt(Giver("Marla")->Position() + Vector3{0, 0, 2.5f});
    Hold(KeyCode::W);
    StepSeconds(0.4f);
    ASSERT_GT(Hero()->CharacterControl()->ForwardSpeed(), 0.5f);
    Quests()->StartQuest("Errands");
    ASSERT_TRUE(Shows(PanelType::QuestNotification));
    StepSeconds(0.3f);
    EXPECT_EQ(Hero()->CharacterControl()->ForwardSpeed(), 0);
    Hold(KeyCode::W, false);
    StepSeconds(1);
    Screenshot("arrived");
    const auto figure = Giver("Marla")->FindInChildren<engine::Renderer>();
    // A queue of 3000 or more would mean that her figure is still drawn see-through, though she
    // has been there for more than a second.
    EXPECT_LT(figure->SharedMaterial()->Queue(), 3000) << "one sees through her, who has just come";
}

// The quest may want Marla elsewhere, but half a second into its opening talk she must still be
// active and within 0.1 of her old place. That place is read before the start, since later it
// would be compared with itself.
TEST_F(CityQuests, WhoLeavesForHisQuestTalksFirst) {
    const auto marla = Giver("Marla");
    const Vector3 home = marla->Position();
    StandAt(home + Vector3{0, 0, 2.5f});
    StepSeconds(1); // she is only there while he is near
    Quests()->StartQuest("TargetPractice");
    ASSERT_TRUE(Shows(PanelType::QuestNotification));
    StepSeconds(0.5f);
    Screenshot("talk");
    EXPECT_TRUE(marla->Sceneling()->IsActive());
    EXPECT_LT(Distance(marla->Position(), home), 0.1f);
}

// An effect that burns while a dialogue opens is switched off for the talk and on again after it.
TEST_F(CityQuests, NoFlashHangsInThePictureOfATalk) {
    const auto marla = Giver("Marla");
    StandAt(marla->Position() + Vector3{0, 0, 2.5f});
    StepSeconds(1);
    const auto blow = engine::Assets::Load<engine::Blueprint>("Assets/templates/effects/blow.blueprint.json");
    // The time of 30 is far longer than the test, so the effect cannot run out by itself and make
    // the check during the talk succeed for the wrong reason.
    const auto flash = SpawnTimed(blow, marla->Position() + Vector3::Up, {}, 30)->FindInChildren<engine::Particles>();
    EXPECT_TRUE(flash->IsEnabled());
    Quests()->StartQuest("Errands");
    ASSERT_TRUE(Shows(PanelType::QuestNotification));
    EXPECT_FALSE(flash->IsEnabled());
    SkipDialogue();
    EXPECT_TRUE(flash->IsEnabled()) << "the next blow would not be seen";
}

// The ranger gives this quest, and Marla speaks in it. She was missing, or stood with her back to the picture.
TEST_F(CityQuests, WhoSpeaksForTheGiverIsThereAndLooksIntoThePicture) {
    const auto marla = Giver("Marla");
    StandAt(Giver("Ranger")->Position() + Vector3{0, 0, 3});
    // She has to be gone before the quest starts, or the test would not show that the talk brings
    // her back. He stands with the ranger meanwhile, and it may take up to 10 seconds.
    ASSERT_TRUE(StepUntil([&] { return !marla->Sceneling()->IsActive(); }, 10));
    Quests()->StartQuest("LunchIsServed");
    StandAt(marla->Position() + Vector3{0, 0, 2.5f}); // behind her
    // Two dialogues follow each other, and both are examined in the same way. The strings name the
    // pictures and the failures; the quest does not get them.
    for (const char* talk : {"lunch_returns", "lunch_goes"}) {
        ASSERT_TRUE(Shows(PanelType::QuestNotification));
        StepSeconds(0.5f);
        Screenshot(talk);
        EXPECT_TRUE(marla->Sceneling()->IsActive());
        // Her forward direction is compared with the way to the camera. Flat() takes the height
        // out, so a camera above her does not count as a wrong turn; 5 degrees are allowed.
        const Vector3 way = Director()->Camera()->Sceneling()->Position() - marla->Position();
        EXPECT_LT(Angle(marla->Sceneling()->Forward(), way.Flat()), 5) << talk;
        EXPECT_TRUE(marla->FindInChildren<engine::ClipPlayer>()->IsPlaying("explain"));
        SkipDialogue();
    }
    Collect(1200);
}

// The talk went on with the air, while he stood up where he had lain. Whoever still lay there stayed stiff for good.
TEST_F(CityQuests, WhoIsBroughtToATalkFromTheGroundIsThereAndCanWalk) {
    const auto ragdoll = Hero()->RagdollHelper();
    const Vector3 place = Giver("Marla")->Position() + Vector3{0, 0, 2.5f}, sea{322, 16, 180};
    struct Case {
        const char* name;
        Vector3 from;
        bool standsUp;
    };
    // The second and third case leave out standsUp, which is then false: he is moved while he
    // still lies or floats. In the first case he has just begun to get up.
    for (const auto& [name, from, standsUp] : {Case{"standing up", place + Vector3{0, 0, 20}, true},
                                               {"lying", place + Vector3{0, 0, 20}},
                                               {"afloat", sea}}) {
        SCOPED_TRACE(name);
        StandAt(from);
        StepSeconds(0.5f);
        ragdoll->SetRagdolled(true);
        StepSeconds(1);
        if (standsUp) ragdoll->SetRagdolled(false);
        StandAt(place);
        StepSeconds(1);
        // The figure and the bone of its hips are checked apart, since one could arrive while the
        // other stays where he fell.
        EXPECT_LT(Distance(Hero()->Position(), place), 1);
        EXPECT_LT(Distance(ragdoll->hipsBone->Position(), place), 1.5f);
        StepSeconds(2);
        // Three seconds after the move he has to be on his feet. Walking for 1.5 seconds must
        // bring him more than 2 away, which a stiff body would not manage.
        Hold(KeyCode::W);
        StepSeconds(1.5f);
        Hold(KeyCode::W, false);
        EXPECT_GT(Distance(Hero()->Position(), place), 2);
    }
}

// Quits and comes back twice. A quest that was merely begun is gone afterwards; one that was
// finished stays won with its money, even if the game ended before the result was shown.
TEST_F(CityQuests, OnlyWhatWasWonOutlivesTheGame) {
    // Shuts the loop down and starts the city again. References to old objects are of no use after
    // that, so the checks go through Quests() and Save(), which look everything up anew.
    const auto comeBack = [&] {
        engine::Loop::ShutDown();
        StartIn("SceneSettings.City");
        StepSeconds(1);
    };
    Begin("Errands");
    comeBack();
    EXPECT_FALSE(Quests()->CurrentQuest());
    Begin("Errands");
    for (int step = 0; step < 9 && !Quests()->CurrentQuest()->IsFinished(); ++step, StepFrames(3))
        Objective()->Finish();
    // Read after the last Finish(), when the reward should already be in the save; the new game
    // must show the same sum.
    const int money = Save().Score.Value();
    comeBack(); // before the result
    EXPECT_TRUE(Save().FinishedQuests.Contains("Errands"));
    EXPECT_EQ(Save().Score.Value(), money);
}

// Theo offers several quests, and FairFare with its taxi is the running one. Choosing another has
// to ask first, declining keeps FairFare, and agreeing or abandoning ends it.
TEST_F(CityQuests, SwitchingAsksFirstAndAbandoningTakesTheVehicleBack) {
    TalkTo("Theo");
    Tap(KeyCode::Enter);
    ASSERT_TRUE(StepUntil([] { return Data().UsedVehicle().IsValid(); }));
    const auto taxi = Data().UsedVehicle().VehicleComponents();
    StandAt(taxi->Position() + Vector3{2, 0, 9});
    StepSeconds(0.5f);
    Screenshot("vehicle");

    TalkTo("Theo");
    // Two steps down and Enter choose another quest of Theo's, which opens the question.
    for (const KeyCode key : {KeyCode::Down, KeyCode::Down, KeyCode::Enter}) Tap(key);
    // Press comes without the pause that Tap makes, and the click follows at once. Both are too
    // early and must leave the question open.
    Press(KeyCode::Enter);
    engine::Scenes::FindByName("buttonAccept")->FindComponent<engine::Button>()->Click();
    ASSERT_EQ(Shown(), PanelType::ConfirmDialog) << "the second of two quick presses or taps is no answer";
    Tap(KeyCode::Escape);
    EXPECT_EQ(Quests()->CurrentQuest()->QuestID(), "FairFare");
    // The first Enter brings the question up again, and the second, after Tap's pause, agrees to
    // it.
    for (int i = 0; i < 2; ++i) Tap(KeyCode::Enter);
    ASSERT_EQ(Quests()->CurrentQuest()->QuestID(), "StreetRace");
    // The reference taken before the switch still tells what became of the taxi.
    EXPECT_FALSE(taxi->IsSpawned());
    ASSERT_TRUE(Reaches("UseVehicle"));

    TalkTo("Theo");
    // Abandoning happens within the offer, which stays open so that he can choose again.
    Tap(KeyCode::R);
    EXPECT_FALSE(Quests()->CurrentQuest());
    EXPECT_EQ(Shown(), PanelType::QuestOffer);
}

// Abandons the race while he sits in its car. The car must go, he must be out of it, the doors
// must open, and the screen must be the plain game rather than a result.
TEST_F(CityQuests, AnAbandonedQuestTakesItsCarAwayFromHim) {
    Begin("StreetRace");
    TakeQuestVehicle();
    const auto car = Data().UsedVehicle().VehicleComponents();
    Quests()->AbandonActiveQuest();
    StepSeconds(1);
    EXPECT_FALSE(car->IsSpawned() || Hero()->GetVehicle() || Quests()->CurrentQuest() || AreDoorsLocked());
    EXPECT_EQ(Shown(), PanelType::Game) << "neither won nor lost";
}

// He drives three cars of his own one after the other while the quest waits for a drone. They must
// not be kept as the quest's vehicles: once he is far away, the first two vanish and the last one
// he drove remains.
TEST_F(CityQuests, TheCarsThatHeComesInToADroneAreNotTheQuests) {
    Begin("AirMail");
    ASSERT_TRUE(Reaches("UseDrone"));
    engine::List<Ref<VehicleComponents>> cars;
    for (int i = 0; i < 3; ++i) {
        Director()->GetManager<VehicleSpawner>()->SpawnVehicle("Vehicle.Coupe",
                                                               Hero()->Position() + Vector3{4, 0.2f, 6.0f * float(i)},
                                                               {}, [&](const auto& car) { cars.Add(car); });
        // The car arrives through the callback, perhaps some frames later, so cars[i] may be used
        // only after this wait.
        ASSERT_TRUE(StepUntil([&] { return cars.Count() > i; }, 3));
        TakeWheel(cars[i]);
        StepSeconds(1);
        Tap(KeyCode::F);
        ASSERT_TRUE(StepUntil([] { return !Hero()->GetVehicle(); }, 4));
    }
    const auto areSpawned = [&] {
        return std::ranges::count_if(cars, [](const auto& car) { return car->IsSpawned(); });
    };
    // Nothing is cleared away beside him, so he goes to the ranger and gives the streets 8
    // seconds.
    StandAt(Giver("Ranger")->Position());
    StepSeconds(8);
    EXPECT_EQ(areSpawned(), 1) << "all but the last go like any others, or the streets would fill up with them";
    Quests()->AbandonActiveQuest();
    EXPECT_EQ(areSpawned(), 1) << "it goes on with him to the next quest";
}

TEST_F(CityQuests, OfficersMindNoShotsThatAQuestOrThePoliceJobAsksFor) {
    // Uses a fresh officer for each question, since one who has already taken the hero as a target
    // would go on answering yes. A shot is announced as a noise, and the officer is then asked
    // whether he holds target data about the hero.
    const auto isMinded = [&] { // by an officer who is after nobody
        // SpawnPerson takes places relative to Origin, which is therefore subtracted from the
        // position in the world.
        const auto officer = SpawnPerson(hero->Position() + Vector3{0, 0, 8} - Origin, 180, "Police.Officer");
        NoiseData shot(NoiseType::WeaponShot, hero->Position(), hero);
        ServiceLocator::SendMessage(MessageID::Noise::Occurred, hero, &shot);
        const bool isHostile = bool(officer.As<EnemyAgent>()->TargetsManager()->GetTargetData(hero));
        officer->Despawn();
        return isHostile;
    };
    const auto missions = director->GetManager<MissionManager>();
    // Brings a police car, takes its wheel and starts the job with J. Once the mission manager
    // runs the mission of this very car, he gets out, and the job goes on without him.
    const auto startPoliceJob = [&] {
        Ref<VehicleComponents> car;
        Director()->GetManager<VehicleSpawner>()->SpawnVehicle("Vehicle.Police",
                                                               Hero()->Position() + Vector3{4, 0.2f, 0}, {},
                                                               [&](const auto& spawned) { car = spawned; });
        EXPECT_TRUE(StepUntil([&] { return bool(car); }, 3));
        TakeWheel(car);
        Tap(KeyCode::J);
        const auto job = car->FindComponent<JobDispatchingBase>();
        EXPECT_TRUE(StepUntil([&] { return missions->CompareMission(job->MissionKey()); }, 3));
        Tap(KeyCode::F);
        EXPECT_TRUE(StepUntil([] { return !Hero()->GetVehicle(); }, 4));
        return car;
    };
    EXPECT_TRUE(isMinded());
    // The initialisers run from left to right, so the second job starts while the first car is
    // still on duty. That leaves two jobs with one active mission.
    const auto first = startPoliceJob(), second = startPoliceJob();
    // Moving the first car 200 away ends its job. The active mission is finished next, yet the
    // second car is still on duty, so shots are still accepted until that job is stopped by hand.
    first->SetPosition(first->Position() + Vector3{200, 0, 0}); // its job ends, the other one goes on
    missions->FinishMission(missions->ActiveMissionKey(), true);
    StepFrames(3);
    EXPECT_FALSE(isMinded()) << "the last bullet strikes after the mission's end";
    second->FindComponent<JobDispatchingBase>()->StopMission();
    EXPECT_TRUE(isMinded());
    // The same holds for a quest that asks for shots: it covers them while it runs, and no longer
    // once it is abandoned.
    Begin("TargetPractice");
    EXPECT_FALSE(isMinded());
    Quests()->AbandonActiveQuest();
    EXPECT_TRUE(isMinded());
}

// The quest is finished in the air. The result has to appear over the flight, the crime value has
// to be 0 afterwards, and he must still be flying when the result is closed.
TEST_F(CityQuests, AResultAlsoComesInFlightAndClearsHisName) {
    StandAt({312, 20.1f, 330});
    Begin("TargetPractice");
    Tap(KeyCode::X);
    Hold(KeyCode::Space);
    StepSeconds(1.5f);
    Hold(KeyCode::Space, false);
    ASSERT_EQ(Shown(), PanelType::Flying);
    const auto crimes = director->GetManager<CrimeManager>();
    // A fifth above the first threshold, so he is surely wanted before the quest ends; otherwise
    // the zero below would be no proof.
    crimes->SetCrime(1.2f * crimes->Threshold(0));
    for (int step = 0; step < 9 && !Quests()->CurrentQuest()->IsFinished(); ++step, StepFrames(3))
        Objective()->Finish();
    Collect(350);
    EXPECT_EQ(crimes->CriminalityValue(), 0);
    EXPECT_EQ(Shown(), PanelType::Flying);
}

// Loses the race by its time and by its car, wins it twice in a row, and at last checks that a
// failure that is still on its way does not strike the quest begun after it.
TEST_F(CityQuests, ARaceIsLostWithItsTimeOrItsCarAndWonAgainAndAgain) {
    const auto start = [] {
        Begin("StreetRace");
        TakeQuestVehicle();
        ASSERT_TRUE(Reaches("WaitForSeconds"));
        const Vector3 line = Hero()->Position();
        // The key is held through a second of the countdown, and the car may move by less than
        // 0.3. It is released before the race begins, so the car does not shoot off.
        Hold(KeyCode::W);
        StepSeconds(1);
        Screenshot("countdown");
        EXPECT_LT(Distance(Hero()->Position(), line), 0.3f) << "nobody starts early";
        Hold(KeyCode::W, false);
        ASSERT_TRUE(Reaches("DriveTo"));
    };
    // Waits for the failure, then checks that the doors are open and that no quest is left once
    // the screen is closed.
    const auto isLost = [](float seconds) {
        EXPECT_TRUE(Shows(PanelType::QuestFailed, seconds));
        Screenshot("failed");
        EXPECT_FALSE(AreDoorsLocked());
        Tap(KeyCode::Escape);
        EXPECT_FALSE(Quests()->CurrentQuest());
    };
    start();
    StepSeconds(0.5f);
    Screenshot("race");
    Tap(KeyCode::F);
    StepSeconds(3);
    EXPECT_EQ(Running(), "DriveTo") << "he may get in again";
    const Vector3 elsewhere{300, 20.1f, 240};
    StandAt(elsewhere);
    {
        // The time limit is really waited for. At 10 frames a second 112 seconds take about 1120
        // steps instead of 3360 at 30. The block ends the coarse rate right after the wait, before
        // the next race is driven.
        const FrameRate coarse(10);
        isLost(112);
    }
    EXPECT_LT(Distance(Hero()->Position(), elsewhere), 3) << "nobody brings him back";
    start();
    Tap(KeyCode::F);
    StepSeconds(3);
    // He is outside the car, so the race is lost through the car alone and not through his death.
    Data().UsedVehicle().VehicleComponents()->Kill();
    isLost(4);

    // The second run shows that a won race can be started again; StreetRace is missing from the
    // finished quests afterwards.
    for (int run = 0; run < 2; ++run) {
        start();
        DriveThroughWaypoints();
        ASSERT_TRUE(Reaches("LeaveCurrentVehicle"));
        Tap(KeyCode::F);
        TakeGun();
        Collect(450);
    }
    EXPECT_FALSE(Save().FinishedQuests.Contains("StreetRace"));

    Begin("StreetRace");
    ASSERT_TRUE(StepUntil([] { return Data().UsedVehicle().IsValid(); }));
    // The car is destroyed and a new quest starts a second later, before the failure has shown.
    // Two seconds on, the new quest must still be at its first objective.
    Data().UsedVehicle().VehicleComponents()->Kill();
    StepSeconds(1);
    Begin("NightShift");
    StepSeconds(2);
    EXPECT_EQ(Running(), "UseVehicle") << "the failure of the quest before is not this one's";
}

// Makes a drive return to its checkpoint when the time is up, and lets that time run out while he
// sits, swims, flies or is dead. However he spends it, he must end up at the wheel at the
// checkpoint.
TEST_F(CityQuests, TimeUpPutsHimBackIntoTheCarAtACheckpointThatIsAskedFor) {
    Begin("Tutorial.FirstDrive");
    StandAt(Objective()->Position());
    ASSERT_TRUE(Reaches("UseVehicle"));
    TakeQuestVehicle();
    ASSERT_TRUE(Reaches("DriveTo"));
    const auto car = Hero()->GetVehicle();
    const Vector3 checkpoint = car->Position();
    // Writes a field of the running objective by its name through the type information. The
    // address is cast to the type of the value without a check, so the argument must have exactly
    // the field's type: true for a bool, 9.0f and not 9 for a float.
    const auto author = [](std::string_view field, auto value) {
        void* place = GameplayObjective::StaticType().FindField(field)->In(Objective().Get());
        *static_cast<decltype(value)*>(place) = value;
    };
    author("isRestartToCheckpointOnTimesUp", true);
    author("timeLimit", 9.0f);
    const auto quest = Quests()->CurrentQuest();
    // Sends the quest back once by hand, so that the objective begins anew at the checkpoint with
    // the two values just written.
    quest->ReturnToCheckPoint(quest->FindLastActivatedCheckpoint());
    for (const PanelType way : {PanelType::Resting, PanelType::Swiming, PanelType::Flying}) {
        ASSERT_TRUE(Reaches("DriveTo"));
        Tap(KeyCode::F);
        ASSERT_TRUE(StepUntil([] { return !Hero()->GetVehicle(); }, 4));
        // Each round brings him into another state of moving, whose screen is awaited below. That
        // state has to be ended before he can sit in the car.
        if (way == PanelType::Resting)
            engine::Scenes::Find<RestPlaceInteractiveObject>()->Rest(RestType::SitDown);
        else if (way == PanelType::Swiming)
            StandAt({322, 16, 180});
        else
            Hero()->FlyController()->Run();
        // The view is turned away, so facing the road afterwards is something the return has to
        // bring about.
        engine::Input::SimulateMouseMovement({200, 0}); // he turns with the view
        ASSERT_TRUE(Shows(way, 1));
        // Waits as long as the whole limit of 9 seconds, of which getting out has already used a
        // part.
        ASSERT_TRUE(StepUntil([&] { return Hero()->GetVehicle() == car; }, 9));
        StepSeconds(1);
        EXPECT_LT(Distance(car->Position(), checkpoint), 2);
        EXPECT_LT(Angle(Hero()->Sceneling()->Rotation(), car->Sceneling()->Rotation()), 5) << "he faces the road";
        EXPECT_FALSE(Hero()->PlayerController()->IsSitting());
        EXPECT_FALSE(Hero()->SwimController()->Running() || Hero()->FlyController()->Running());
    }

    // Of the 9 seconds 5 are gone when he dies, so the limit ends during his death or behind the
    // respawn screen. He must not be put into the car until that screen is closed.
    StepSeconds(5); // it ends while he is dead
    Kill(Hero()->Health());
    ASSERT_TRUE(Shows(PanelType::Respawn, 15));
    StepSeconds(1);
    EXPECT_FALSE(Hero()->GetVehicle()) << "behind the screen";
    Tap(KeyCode::Escape);
    EXPECT_TRUE(StepUntil([&] { return Hero()->GetVehicle() == car; }, 3));
}

// Fails the quest while the passenger is still getting seated, and checks that she leaves the taxi
// and can be picked up again when the quest is repeated.
TEST_F(CityQuests, AFareWhoGotInTooLateLeavesTheTaxiAndComesToTheNext) {
    const auto picksHerUp = [] {
        Begin("FairFare");
        TakeQuestVehicle();
        ASSERT_TRUE(Reaches("PickupPassenger"));
        DriveTo(Objective()->Position());
        const auto seats = Hero()->GetVehicle()->Sceneling();
        // She belongs to the car as soon as she starts to sit down, while the objective is still
        // running. The test needs this short time in between.
        ASSERT_TRUE(StepUntil([&] { return Data().NPC()->Sceneling()->IsChildOf(seats); }, 25));
    };
    // The text chooses the case: "she" fails 2.25 seconds after she has joined the car, "he" fails
    // half a second after he gets back in, and the empty one does not fail at all, just drives on
    // and gets out.
    for (const std::string_view late : {"she is just sitting down", "he is just getting in again", ""}) {
        SCOPED_TRACE(late);
        // An ASSERT within the lambda would leave just the lambda; this macro carries its failure
        // on to the test.
        ASSERT_NO_FATAL_FAILURE(picksHerUp());
        const auto taxi = Hero()->GetVehicle();
        if (!late.empty()) {
            if (late.starts_with("he")) {
                Tap(KeyCode::F);
                StepSeconds(6);
                Tap(KeyCode::F);
            }
            StepSeconds(late.starts_with("he") ? 0.5f : 2.25f);
            // If the objective had already moved on, Fail() would strike a later step and miss the
            // moment that is meant.
            ASSERT_EQ(Running(), "PickupPassenger");
            Objective()->Fail();
            ASSERT_TRUE(Shows(PanelType::QuestFailed, 5));
            Tap(KeyCode::Escape);
            StepSeconds(8);
            EXPECT_FALSE(taxi->passenger) << "no customer finds room";
        }
        DriveTo(taxi->Position() + Vector3{0, 0, 60});
        Tap(KeyCode::F);
        ASSERT_TRUE(StepUntil([] { return !Hero()->GetVehicle(); }, 4));
    }
    // The last round did not end its quest, so this starts FairFare over while the one before is
    // still running.
    picksHerUp();
}

// Loses a fare by its time, once through his own death and once with her aboard, then brings her
// home in time. The night shift follows, to see what it pays.
TEST_F(CityQuests, AFareIsTakenHomeInTimeOrLostAndTheNightShiftPays) {
    Begin("FairFare");
    TakeQuestVehicle();
    ASSERT_TRUE(Shows(PanelType::QuestNotification));
    StepFrames(3);
    engine::List<Ref<engine::SkinnedRenderer>> parts;
    Hero()->Sceneling()->FindAllInChildren(parts);
    // One visible part of his figure is enough, as long as it is not hidden altogether during the
    // talk.
    EXPECT_TRUE(parts.Find([](const auto& part) { return part->IsEnabled(); })) << "he talks at the wheel";
    ASSERT_TRUE(Reaches("PickupPassenger"));
    {
        const FrameRate coarse(20);
        Kill(Hero()->Health());
        ASSERT_TRUE(Shows(PanelType::Respawn, 12));
        Tap(KeyCode::Escape);
        EXPECT_EQ(Running(), "PickupPassenger") << "which changes nothing";
        // Dying neither ends nor resets the objective: its clock has to be below 116 after he is
        // back, and then runs down to the failure.
        EXPECT_LT(Objective()->RemainingTime(), 116) << "the clock runs on";
        ASSERT_TRUE(Shows(PanelType::QuestFailed, 120));
        Tap(KeyCode::Escape);
    }
    // The late run comes first and ends in a failure. The run in time leaves the loop with break
    // while its quest still runs, and the lines below the loop carry on from there.
    for (const bool isLate : {true, false}) {
        Begin("FairFare");
        TakeQuestVehicle();
        ASSERT_TRUE(Reaches("PickupPassenger"));
        Tap(KeyCode::J);
        EXPECT_FALSE(Hero()->GetVehicle()->GetVehicleComponent<TaxiDispatching>()->IsActivated())
            << "it would begin after the quest, unasked";
        DriveTo(Objective()->Position());
        ASSERT_TRUE(Reaches("DropOffPassenger", 25));
        if (!isLate) break;
        // Created after the break, so it slows just the late run, where up to 90 seconds are
        // waited for.
        const FrameRate coarse(20);
        ASSERT_TRUE(Shows(PanelType::QuestFailed, 90));
        Tap(KeyCode::Escape);
        EXPECT_TRUE(StepUntil([] { return !Hero()->GetVehicle()->passenger; }, 8)) << "she takes the bus";
    }
    DriveTo(Objective()->Position());
    ASSERT_TRUE(Reaches("VehicleLeave", 15));
    EXPECT_TRUE(StepUntil([] { return !Hero()->GetVehicle(); }, 4));
    // The taxi's own fares are switched off during the quest. The component is kept in a variable,
    // because it is asked again when the quest and its data are gone.
    const auto taxi = Data().UsedVehicle().VehicleComponents()->GetVehicleComponent<TaxiDispatching>();
    EXPECT_FALSE(taxi->IsEnabled());
    TakeGun();
    Collect(600);
    EXPECT_TRUE(taxi->IsEnabled()) << "he keeps a taxi that offers no fares";

    const int deposit = Save().BankDeposit.Value();
    Begin("NightShift");
    TakeQuestVehicle();
    // One fare of 260 does not suffice, as EarnMoney must be running before the second one too.
    // After 520 in two fares the shift is over, and the deposit has grown by 300.
    for (int fare = 0; fare < 2; ++fare) {
        ASSERT_TRUE(Reaches("EarnMoney"));
        EarnFare(260);
    }
    EXPECT_EQ(Save().BankDeposit.Value(), deposit + 300);
}

// Measures how far the vehicle of a quest stands from the nearest lane, so that traffic passes it
// without touching.
TEST_F(CityQuests, CarsWaitForHimBesideTheTraffic) {
    engine::List<Ref<TrafficRoute>> lanes;
    engine::Scenes::FindAll(lanes);
    ASSERT_FALSE(lanes.IsEmpty());
    for (const char* quest : {"FairFare", "NightShift", "TailTheVan", "Valet"}) { // a race starts in its lane
        Begin(quest);
        ASSERT_TRUE(StepUntil([] { return Data().UsedVehicle().IsValid(); }, 3));
        const Vector3 car = Data().UsedVehicle().VehicleComponents()->Position();
        Ref<RoadSegment> segment;
        float gap = 100;
        // Starts from 100 and keeps the smallest distance to a lane, without the height. A car at
        // x = 10 beside a lane at x = 13 has a gap of 3 and passes; with the lane at x = 12 the
        // gap is 2 and too small.
        for (const auto& lane : lanes)
            gap = std::min(gap, (lane->GetClosestPosition(car, segment) - car).Flat().Length());
        EXPECT_GT(gap, 2.2f) << quest;
        Quests()->AbandonActiveQuest();
    }
}

// After the talk the guards appear one after the other. The first has to walk more than 5 away
// from his post and come back to within 2 of it, with 20 seconds for each way.
TEST_F(CityQuests, TheRacketeersGuardsWalkTheirRounds) {
    Begin("ProtectionRacket");
    ASSERT_TRUE(StepUntil([] { return bool(Data().NPC()); }));
    UseTarget();
    Tap(KeyCode::Escape);
    StandAt({390, 20.2f, 330}); // out of their sight
    // Waits for exactly one, to read his post before he has walked far. The second has to be there
    // by the end.
    ASSERT_TRUE(StepUntil([] { return Data().Enemies().Count() == 1; }));
    const auto guard = Data().Enemies()[0].Enemy;
    const engine::Vector3 post = guard->Position();
    EXPECT_TRUE(StepUntil([&] { return Distance(guard->Position(), post) > 5; }, 20));
    EXPECT_TRUE(StepUntil([&] { return Distance(guard->Position(), post) < 2; }, 20));
    EXPECT_EQ(Data().Enemies().Count(), 2);
}

// Plays four fights in a row: the racketeer killed too early, the racketeer with his guards, the
// roadblock and the monster. Each has to end with those who belong to it, no sooner and no later.
TEST_F(CityQuests, FightsEndWithTheirLastEnemy) {
    Begin("ProtectionRacket");
    ASSERT_TRUE(StepUntil([] { return bool(Data().NPC()); }));
    Kill(Data().NPC()->Health());
    ASSERT_TRUE(Shows(PanelType::QuestFailed)) << "he died before the talk";
    Tap(KeyCode::Escape);

    Begin("ProtectionRacket");
    ASSERT_TRUE(StepUntil([] { return bool(Data().NPC()); }));
    const auto rico = Data().NPC();
    UseTarget();
    ASSERT_EQ(Shown(), PanelType::QuestNotification);
    Tap(KeyCode::Escape);
    ASSERT_TRUE(StepUntil([] { return Data().Enemies().Count() == 2; }, 8));
    const auto guard = Data().Enemies()[0].Enemy;
    // The flag is shared with the callback, so it stays alive however late the guard is despawned.
    // It starts as false.
    const auto hasGone = std::make_shared<bool>(); // somebody else of the street may have his body by then
    guard->Despawned().Add(guard.Get(), [hasGone](const auto&) { *hasGone = true; });
    EXPECT_TRUE(StepUntil([&] { return rico.As<EnemyAgent>()->HasTarget(); }, 5));
    Screenshot("fight");
    Kill(rico->Health());
    ASSERT_TRUE(Reaches("Collect"));
    StepSeconds(0.5f);
    // The loot lies in three places. In the first round Collect must still be running before each
    // of them, so two are not enough; the further rounds repeat the places in case he missed one.
    for (int round = 0; round < 3 && Running() == "Collect"; ++round) // the guards may knock him over
        for (const float x : {391.0f, 392.6f, 389.3f}) {
            if (round == 0) EXPECT_EQ(Running(), "Collect");
            StandAt({x, 20.2f, 390});
            StepSeconds(0.4f);
        }
    Collect(800);
    EXPECT_TRUE(*hasGone) << "who is left goes with the quest";

    StandAt({700, 20.2f, 146}, 180);
    Begin("Roadblock");
    StepSeconds(1);
    Screenshot("roadblock");
    engine::List<Ref<EnemyAgent>> gang = director->GetManager<HumanSpawner>()->SpawnedEnemies();
    // The list holds the spawned enemies of the whole city. Those whose blackboard does not mark
    // them as a target of the quest are dropped, which must leave the four of the roadblock.
    gang.RemoveAll([](const Ref<EnemyAgent>& one) {
        return !one->Blackboard()->GetValue<bool>(EnemyBlackboardKey::IsQuestTarget);
    });
    ASSERT_EQ(gang.Count(), 4);
    const auto isFighting = [](const Ref<EnemyAgent>& one) { return one->HasTarget(); };
    EXPECT_TRUE(std::ranges::none_of(gang, isFighting));
    // Ten seconds are given in which they might wander off to him; he stands at z = 146, and they
    // have to stay below 118.
    StepSeconds(10);
    for (const auto& one : gang) EXPECT_LT(one->Position().z, 118) << "he has left his barrier";
    // One barrier is destroyed outright and the others by a blow; both ways must count towards the
    // objective.
    Below<BreakableItem>()[0]->Sceneling()->Destroy(); // out of his hands, when another power needs them
    for (const auto& barrier : Below<BreakableItem>()) barrier->DestroyByForce({0, 0, 3000}, 1);
    ASSERT_TRUE(Reaches("NPCAttack"));
    StandAt({700, 20.2f, 200});
    Kill(gang[0]->Health());
    // Of the four, the first is dead and the second was merely taken away alive. After a pause
    // three have to attack: the two who stayed and the second, who has come back.
    for (const auto& one : {gang[0], gang[1]}) one->Despawn();
    StepSeconds(20);
    DefeatAttackers(3); // who was beaten stays beaten, and who has only gone comes back
    TakeGun();
    Collect(900);

    Begin("Monster");
    StandAt(Objective()->Position());
    const auto bosses = director->GetManager<BossManager>();
    // The boss is loaded after the objective has begun, so there may be no Boss() at first; the
    // order of the two conditions protects the second.
    ASSERT_TRUE(StepUntil([&] { return bosses->Boss() && bosses->Boss()->IsSpawned(); }));
    StepSeconds(1);
    Kill(bosses->Boss()->Health());
    ASSERT_TRUE(Reaches("Collect"));
    EXPECT_FALSE(bosses->Boss());
    Screenshot("eaten");
    TakeGun();
    EXPECT_TRUE(Save().GetGunSave(GunType::KittyGun)->Buyed.Value()) << "it had swallowed that, too";
    ASSERT_TRUE(Shows(PanelType::QuestCompleted, 6));
    Screenshot("monster_completed");
    const auto meal = engine::Scenes::FindByName("meal");
    EXPECT_TRUE(meal && meal->IsActive()) << "it goes once he does";
    EXPECT_TRUE(Save().HeardDialogues.Contains("70347")) << "the ranger says how it goes on";
    Collect(2000);
    // The remains are cleared away when he is no longer near, so he is moved 200 away.
    StandAt(Hero()->Position() + Vector3{0, 0, 200});
    EXPECT_TRUE(StepUntil([&] { return !meal->IsActive(); }, 30));
    QuestManager::Quests next;
    Quests()->GetQuestList(Giver("Ranger"), next);
    EXPECT_EQ(next[0]->QuestID(), "LunchIsServed");
}

// Follows the van from too far and from close by, then plays the quest on: arrests during the
// waiting, the burning load, and the weapon in his hand around the drive home.
TEST_F(CityQuests, TheVanIsLostAtOnceOrWhoeverIsNearInTheEndHasFollowedIt) {
    // The distance that loses the van comes first and ends with a failure. At 12 he keeps it, and
    // the loop is left with the quest still running for the steps below.
    for (const auto& [metres, isFollowed] : {std::pair(200.0f, false), {12.0f, true}}) {
        Begin("TailTheVan");
        TakeQuestVehicle();
        ASSERT_TRUE(StepUntil([] { return Data().FollowedVehicle().IsValid(); }, 3));
        const FrameRate coarse(20);
        const auto van = Data().FollowedVehicle().VehicleComponents()->Sceneling();
        for (int second = 0; second < 45 && Running() == "FollowVehicle"; ++second) {
            // The van keeps driving, so he is put behind it again in each round, at the wanted
            // distance along its own direction.
            DriveTo(van->Position() - van->Forward() * metres);
            (void)StepUntil([] { return Running() != "FollowVehicle"; }, 0.8f); // the next goal may be where he is
        }
        if (isFollowed) break;
        ASSERT_TRUE(Shows(PanelType::QuestFailed));
        Tap(KeyCode::Escape);
    }
    ASSERT_TRUE(Reaches("GoTo"));
    DriveTo(Objective()->Position() + Vector3{4, 0, 0});
    ASSERT_TRUE(Reaches("LeaveCurrentVehicle"));
    const auto car = Hero()->GetVehicle();
    Tap(KeyCode::F);
    // He is arrested in each of the two steps. The step must be the same when the respawn screen
    // comes, and the dialogue must open once that is closed.
    for (const char* step : {"WaitForSeconds", "Text"}) { // whoever is arrested meanwhile hears Boris later
        ASSERT_TRUE(StepUntil([&] { return Running() == step; }, 3));
        director->GetManager<CrimeManager>()->SetBusted(true);
        ASSERT_TRUE(Shows(PanelType::Respawn, 15));
        EXPECT_EQ(Running(), step);
        Tap(KeyCode::Escape);
        ASSERT_TRUE(Shows(PanelType::QuestNotification));
    }
    Screenshot("unloading");
    ASSERT_TRUE(Reaches("DestroyVehicle"));
    StandAt(Objective()->Position() - Vector3{0, 0, 25});
    EXPECT_TRUE(StepUntil([] { return Data().Enemies().Count() == 2; }, 4)) << "somebody minds the load";
    const auto van = VehicleNear(Objective()->GetNavigationPosition());
    ASSERT_TRUE(van);
    // The damage comes from an explosion and is not dealt as a shot of the player; the objective
    // must accept the loss all the same.
    van->Health()->ApplyDamage(200, DamageTypes::Explosion, {}, {}, 0);
    ASSERT_TRUE(Reaches("Collect")) << "the first power suffices";
    StepSeconds(0.5f);
    TakeWheel(car);
    DriveTo(Objective()->Position());
    // A closing of its own is passed in, because Boris has to be looked at while the result is
    // still open. After it he must be gone again.
    Collect(800, [] {
        StepFrames(3);
        EXPECT_TRUE(Giver("Boris")->Sceneling()->IsActive()) << "the result shows him, far away as he is";
        Tap(KeyCode::Enter);
    });
    EXPECT_FALSE(Giver("Boris")->Sceneling()->IsActive());
    const auto& weapons = Hero()->WeaponsComponent;
    // At the wheel the weapon is still chosen but not held in the hand; it has to come back after
    // he gets out.
    EXPECT_TRUE(weapons->CurrentWeapon() && !weapons->IsWeaponArmed()) << "it would stick out of the dashboard";
    Tap(KeyCode::F);
    EXPECT_TRUE(StepUntil([&] { return weapons->IsWeaponArmed(); }, 6));
}

// Delivers both cars, fights their buyers and takes what they leave. The objective may end just
// after the second car.
TEST_F(CityQuests, CarsAreDeliveredAndTheirBuyersWantTheirMoneyBack) {
    Begin("Repossession");
    ASSERT_TRUE(Reaches("DeliverVehicle"));
    StepSeconds(0.5f);
    // The two cars are parked 20 apart, so VehicleNear with its 6 finds the right one. The 684
    // comes first, which is why x > 670 stands for the first delivery below.
    for (const float x : {684, 664}) {
        ASSERT_EQ(Running(), "DeliverVehicle");
        TakeWheel(VehicleNear({x, 20, 184}));
        // The first car is left 4 to one side of the goal and the second 4 to the other, so they
        // do not stand in each other.
        DriveTo(Objective()->Position() + Vector3{0, 0, x > 670 ? 4.0f : -4.0f});
        StepSeconds(0.5f);
        Screenshot("deliver");
        Tap(KeyCode::F);
        ASSERT_TRUE(StepUntil([] { return !Hero()->GetVehicle(); }));
        StepFrames(2);
        if (x > 670) EXPECT_NE(Objective()->ShortDecription().find("1/2"), std::string::npos);
    }
    DefeatAttackers(3);
    TakeGun();
    Collect(800);
}

// Runs the quest twice without moving its cars. If the first run left its car behind, the second
// would put another one on the same spot and the count would be 2.
TEST_F(CityQuests, CarsParkedForAQuestAreThereOnceWhenItBeginsAgain) {
    const auto isThere = [](const auto& car) { return Distance(car->Position(), {684, 20, 184}) < 3; };
    for (int run = 0; run < 2; ++run) {
        Begin("Repossession");
        ASSERT_TRUE(Reaches("DeliverVehicle"));
        StepSeconds(0.5f);
        VehiclesManager::Vehicles all;
        Director()->GetManager<VehiclesManager>()->GetAllSpawnedVehiles(all);
        EXPECT_EQ(std::ranges::count_if(all, isThere), 1);
        // The deliveries are declared done and dialogues skipped until no objective runs, which is
        // when the quest is won.
        while (Running() != "") { // he brought others
            Objective()->Finish();
            StepFrames(2);
            SkipDialogue();
        }
        Collect(800);
        Save().FinishedQuests.Remove("Repossession"); // as when all of Boris's quests begin again
    }
}

// He must stay close to a light that moves on while the police hunt him. Running away and standing
// still each have to fail; following it twice leads to the reward.
TEST_F(CityQuests, DecoyCallsThePoliceAndFailsWhenHeRunsOrStays) {
    const auto crime = director->GetManager<CrimeManager>();
    const auto begin = [] {
        Begin("Decoy");
        StandAt(Objective()->Position());
        ASSERT_TRUE(Reaches("Wait"));
    };
    // Asked at each step, and heals him each time, so that the failure comes from the objective
    // and not from his death.
    const auto isFailed = [] {
        Hero()->Health()->ResetHealth(1);
        return Shown() == PanelType::QuestFailed;
    };
    const FrameRate coarse(20);
    for (const bool runs : {true, false}) {
        begin();
        EXPECT_EQ(crime->StarCount(), 1);
        if (runs) StandAt(Objective()->Position() + Vector3{0, 0, 50});
        // Leaving by 50 fails within 3 seconds. Who stays where he is loses later, when the light
        // has left him, so 15 seconds are allowed.
        EXPECT_TRUE(StepUntil(isFailed, runs ? 3 : 15)) << "whoever stands still must not win";
        Tap(KeyCode::Escape);
    }

    begin();
    // Puts him onto the light every half second and heals him, for as long as the objective or the
    // given time lasts. Eight seconds are 16 such jumps.
    const auto runsAlong = [](float seconds) {
        for (float time = 0; time < seconds && Running() == "Wait"; time += 0.5f) {
            Hero()->Health()->ResetHealth(1);
            StandAt(Objective()->GetNavigationPosition());
            StepSeconds(0.5f);
        }
    };
    // Kept to show that the goal itself moves: after 8 seconds it must be more than 12 away from
    // here.
    const Vector3 start = Objective()->GetNavigationPosition();
    runsAlong(8);
    EXPECT_GT(Distance(Objective()->GetNavigationPosition(), start), 12) << "the light moves on";
    Screenshot("light");
    runsAlong(6);
    // A second stretch of the same kind follows the first, now with two stars; it is told apart by
    // the stars, not by its name.
    ASSERT_TRUE(Reaches("Wait"));
    EXPECT_EQ(crime->StarCount(), 2);
    runsAlong(14);
    ASSERT_TRUE(Reaches("GoTo"));
    StandAt(Objective()->Position());
    ASSERT_TRUE(Reaches("Collect"));
    EXPECT_EQ(crime->StarCount(), 0) << "nobody looks for him there";
    TakeGun();
    Collect(1000);
}

// Covers the two quests with drones: one photographs a car, the other carries a parcel. In both he
// must be able to lose the drone, or land it, and go on with another.
TEST_F(CityQuests, DronesPhotographOnlyWhatTheyFaceAndDeliverOnASecondFlight) {
    // Puts a drone of the given kind at the hero and lets him enter it directly, without a
    // station.
    const auto launch = [&](const char* id) {
        Hero()->GetDriver<DroneDriver>()->SpawnDroneAndEnter(id, Hero()->Sceneling(), Hero()->Sceneling());
        StepSeconds(1);
    };
    Begin("EyeInTheSky");
    const Vector3 pad = Objective()->Position();
    StandAt(pad);
    ASSERT_TRUE(Reaches("WaitForSeconds"));
    // He leaves the pad during the countdown. The quest has to go back to the step before instead
    // of starting the drone 60 away from him.
    StandAt(pad + Vector3{0, 0, 60}); // as after an arrest
    StepSeconds(2);
    EXPECT_EQ(Running(), "GoTo") << "it takes off only beside him";

    Begin("EyeInTheSky");
    StandAt(pad - Vector3{0, 0, 8});
    // The callback takes the wheel as soon as the car is there, so the wait below is for him
    // sitting in it.
    Director()->GetManager<VehicleSpawner>()->SpawnVehicle("Vehicle.Car", pad - Vector3{3, 0, 8}, {},
                                                           [](const auto& car) { TakeWheel(car); });
    ASSERT_TRUE(StepUntil([] { return bool(Hero()->GetVehicle()); }, 3));
    DriveTo(pad);
    Tap(KeyCode::F);
    ASSERT_TRUE(Reaches("WaitForSeconds"));
    // The drone takes him over while he is still getting in. He has to be in a vehicle and also
    // attached to it; a movement left over from the car would separate the two.
    Tap(KeyCode::F); // back in, just before it takes off
    ASSERT_TRUE(Reaches("TakePhotoOfVehicle"));
    StepSeconds(1);
    ASSERT_TRUE(Hero()->GetVehicle());
    EXPECT_TRUE(Hero()->Sceneling()->IsChildOf(Hero()->GetVehicle()->Sceneling())) << "he still got out of his car";
    const Vector3 car = Objective()->GetNavigationPosition();
    ASSERT_GT(Distance(car, pad), 60);
    Screenshot("drone");
    Tap(KeyCode::F);
    StepSeconds(2);
    ASSERT_FALSE(Hero()->GetVehicle());
    const Vector3 landed = Hero()->Position();
    Press(KeyCode::W, 1);
    EXPECT_GT(Distance(Hero()->Position(), landed), 1);
    StandAt(landed);
    ASSERT_EQ(Running(), "TakePhotoOfVehicle") << "who has landed may take off again";
    Tap(KeyCode::E);
    Tap(KeyCode::Enter);
    StepSeconds(1);
    ASSERT_TRUE(Hero()->GetVehicle()) << "he stands beside the station";
    // An empty object serves as the camera, as the message needs just its pose. It is placed 25
    // above and 25 behind the car and looks straight at it before it is turned aside.
    const auto lens = engine::Sceneling::Create("lens");
    const Vector3 eye = car + Vector3{0, 25, -25};
    // At 20 degrees the picture must not count, which the check at the start of the second round
    // proves. At 10 degrees it counts, and the thing to collect appears.
    for (const float aside : {20, 10}) { // degrees
        ASSERT_EQ(Running(), "TakePhotoOfVehicle");
        lens->SetPose(eye, engine::Quaternion::Look(car - eye) * engine::Quaternion::Euler(0, aside, 0));
        ServiceLocator::SendMessage(MessageID::Drones::TakeCameraPhoto, lens, lens);
    }
    TakeGun();
    Collect(900);
    ASSERT_FALSE(Hero()->GetVehicle()) << "the drone has flown home";

    for (const KeyCode delivers : {KeyCode::R, KeyCode::F}) { // puts the parcel down, or lands with it
        Begin("AirMail");
        // The objective asks for a cargo drone: after the camera drone UseDrone is still running,
        // and after the cargo drone it has moved on.
        for (const char* id : {"Vehicle.CameraDrone", "Vehicle.CargoDrone"}) {
            EXPECT_EQ(Running(), "UseDrone");
            launch(id);
            Tap(KeyCode::F);
        }
        ASSERT_EQ(Running(), "DeliverDronePackage");
        launch("Vehicle.CargoDrone");
        const Vector3 parcel = Objective()->GetNavigationPosition();
        const std::string firstLine = Objective()->ShortDecription();
        // Hovers 1.8 above the parcel, from where R picks it up. The text of the objective changes
        // with it, as he now has to find the receiver.
        DriveTo(parcel + Vector3::Up * 1.8f);
        Tap(KeyCode::R);
        const auto carried = Hero()->GetVehicle()->GetVehicleComponent<DronePackageModule>()->AttachedPackage();
        ASSERT_TRUE(carried);
        EXPECT_NE(Objective()->ShortDecription(), firstLine);
        DriveTo(Objective()->GetNavigationPosition() + Vector3::Up * 2.5f);
        StepSeconds(2);
        Screenshot("parcel");
        // Being above the goal for two seconds is not a delivery; the parcel has to be put down or
        // landed.
        EXPECT_EQ(Running(), "DeliverDronePackage");
        Tap(delivers);
        // After a landing he drives off in a car of his own. The quest removes its drone at that
        // point and must not take this car for it.
        if (delivers == KeyCode::F) {
            Director()->GetManager<VehicleSpawner>()->SpawnVehicle("Vehicle.Car", Hero()->Position() + Vector3{3, 0, 0},
                                                                   {}, [](const auto& own) { TakeWheel(own); });
            ASSERT_TRUE(StepUntil([] { return bool(Hero()->GetVehicle()); }, 1));
            ASSERT_TRUE(Reaches("Collect"));
            ASSERT_TRUE(Hero()->GetVehicle()) << "only a drone flies home, not the car in which he leaves";
            Tap(KeyCode::F);
            ASSERT_TRUE(StepUntil([] { return !Hero()->GetVehicle(); }, 4));
        }
        TakeGun();
        Collect(300);
        // Both the reference to the parcel and his vehicle have to be empty, so nothing of the
        // quest is left behind.
        EXPECT_FALSE(carried || Hero()->GetVehicle());
    }
}

TEST_F(CityQuests, ThePistolIsFreeAtTheCounterAndEachTargetCountsOnce) {
    // Taken away first, so the shop has to offer the pistol as an item of the quest.
    Save().GetGunSave(GunType::Pistol)->Buyed.SetValue(false);
    Begin("TargetPractice");
    const int money = Save().Score.Value();
    const auto shop = engine::Scenes::Find<WeaponShop>()->Sceneling();
    StandAt(shop->Position() + shop->Forward() * 2.2f, shop->EulerAngles().y + 180);
    Tap(KeyCode::E);
    ASSERT_TRUE(Shows(PanelType::GunShop));
    EXPECT_TRUE(ServiceLocator::Get<ControlZoneProvider>()->GetGunSlider()->FocusedItem()->IsQuestItem());
    Screenshot("buy");
    Tap(KeyCode::Enter);
    Tap(KeyCode::Escape);
    ASSERT_TRUE(Reaches("GoTo"));
    StandAt(Objective()->Position());
    ASSERT_TRUE(Reaches("ShootObject"));
    EXPECT_EQ(Save().Score.Value(), money);

    const auto targets = Below<DummyHitZoneObject>();
    ASSERT_EQ(targets.Count(), 4);
    StandAt(targets[1]->Position() + Vector3{0, 0, 8});
    // Target 0 is hit twice. If the second hit counted, the four would be complete after the
    // fourth shot, and the check before the fifth would no longer find ShootObject.
    for (const int index : {0, 0, 1, 2, 3}) {
        EXPECT_EQ(Running(), "ShootObject");
        // The handler is copied before the call, so it stays alive even if the hit removes it or
        // destroys the target. A target that is already gone is passed over.
        if (const auto target = targets[index]; target && target->Hit) std::function(target->Hit)(target);
        StepFrames(2);
    }
    Collect(350);
}

// He owns a pistol but has neither rounds nor money to buy them. The range has to provide enough,
// or the quest could not be won.
TEST_F(CityQuests, WhoeverComesToTheRangeWithAnEmptyPistolFindsRounds) {
    const auto pistol = Save().GetGunSave(GunType::Browning);
    pistol->Buyed.SetValue(true);
    Save().Score.SetValue(0);
    Begin("TargetPractice");
    // Skips the steps before the shooting by finishing them, nine at most, since just the arrival
    // at the range matters here.
    for (int step = 0; step < 9 && Running() != "ShootObject"; ++step, StepFrames(3)) Objective()->Finish();
    ASSERT_TRUE(Reaches("ShootObject"));
    ASSERT_EQ(pistol->Ammo.Value() + pistol->AmmoReserve.Value(), 0);
    StandAt(engine::Scenes::FindByName("rounds")->Position());
    StepSeconds(0.5f);
    EXPECT_GE(pistol->Ammo.Value() + pistol->AmmoReserve.Value(), 8) << "two for each target";
}

// People and cars can vanish without being damaged. An objective that needs them must fail then,
// while one that wants somebody gone must be fulfilled.
TEST_F(CityQuests, WhatTheVacuumGunTakesAwayEndsItsObjective) {
    const auto loseVehicle = [] {
        ASSERT_TRUE(StepUntil([] { return Data().UsedVehicle().IsValid(); }, 3));
        const auto vehicle = Data().UsedVehicle().VehicleComponents();
        // He is put out of the vehicle before it is despawned, so that he does not disappear along
        // with it.
        vehicle->KickOffCurrentDriver(true, false);
        vehicle->Despawn();
    };
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"ProtectionRacket",
         [] {
             ASSERT_TRUE(StepUntil([] { return bool(Data().NPC()); }, 3));
             // A reference of its own keeps the person alive during the call, even if despawning
             // clears the one in the quest's data.
             engine::Ref(Data().NPC())->Despawn();
         }},
        {"StreetRace", loseVehicle},
        {"Valet",
         [&] {
             TakeQuestVehicle();
             ASSERT_TRUE(Reaches("Garage"));
             loseVehicle();
         }},
    };
    for (const auto& [quest, lose] : cases) {
        Begin(quest);
        lose();
        ASSERT_TRUE(Shows(PanelType::QuestFailed)) << quest;
        Tap(KeyCode::Escape);
    }

    Begin("ProtectionRacket");
    ASSERT_TRUE(StepUntil([] { return bool(Data().NPC()); }, 3));
    const auto rico = Data().NPC();
    UseTarget();
    ASSERT_TRUE(Reaches("KillTarget"));
    // The same loss as in the first case, but after the talk, when the objective is to kill him:
    // now it leads on to Collect.
    rico->Despawn();
    EXPECT_TRUE(Reaches("Collect")) << "he was to be got rid of";
}

// Another quest starts a few frames after KillBoss has begun, while the boss may still be loading.
// When the loading ends, nobody must appear, so a second is waited before the check.
TEST_F(CityQuests, ABossThatIsStillLoadingStaysAwayAfterAnAbandon) {
    Begin("Monster");
    Objective()->Finish();
    ASSERT_EQ(Running(), "KillBoss");
    Begin("Decoy");
    StepSeconds(1);
    EXPECT_FALSE(director->GetManager<BossManager>()->Boss());
}

TEST_F(CityQuests, ValetEndsWhenTheGarageClosesOnTheCar) {
    Begin("Valet");
    TakeQuestVehicle();
    ASSERT_TRUE(Reaches("Garage"));
    StepFrames(2);
    EXPECT_EQ(director->GetManager<CrimeManager>()->StarCount(), 2);
    // The door is the reference for both places: the bay lies 5 behind it and the forecourt 3 in
    // front. The car waits on the forecourt first, so the door has time to open before it is
    // driven in.
    const Vector3 door = Objective()->Position(), bay = door - Vector3{0, 0, 5}, forecourt = door + Vector3{0, 0.2f, 3};
    DriveTo(forecourt);
    StepSeconds(3);
    DriveTo(bay);
    Tap(KeyCode::F);
    StepSeconds(3);
    // The quest ends when the door closes on the parked car, and that needs him to be away from
    // it.
    StandAt(door + Vector3{0, 0.2f, 25}); // the door closes behind whoever walks away
    StepSeconds(2);
    Collect(500);
}

// Needs neither the city nor a quest: the text box is placed alone on the bare ground.
class Monologue : public ProvingGround {};

TEST_F(Monologue, TypesPageAfterPageInWholeLettersAndHides) {
    const auto box = Place("Assets/gui/quests/Monolog.blueprint.json", {})->FindComponent<MonologTextControl>();
    // The text holds a colour tag, a backslash followed by n, and a real line break. None of them
    // may show up in the content; the break divides it into two pages.
    box->Initialize("Ať <color=red>žije</color>\\n\nKing");
    box->Show();
    std::vector<std::string> seen;
    std::set<float> widths;
    // Looks at the box after each step and notes the content when it has changed, so a letter that
    // stands for several frames is listed once.
    StepSeconds(1, [&] {
        box->Refresh();
        widths.insert(box->FindInChildren<engine::Text>()->PreferredSize().x);
        if (seen.empty() || seen.back() != box->Content()) seen.push_back(box->Content());
    });
    // The text must grow by letters and not by bytes: "Ať" takes three bytes in UTF-8, and a cut
    // after the second would show half a letter. No tag appears at any time, and the second page
    // starts again from its first letter.
    EXPECT_EQ(seen, (std::vector<std::string>{"A", "Ať", "Ať ", "Ať ž", "Ať ži", "Ať žij", "Ať žije", "K", "Ki", "Kin",
                                              "King"}));
    EXPECT_LE(widths.size(), 3u) << "empty, and two pages whose words stay in their places";
    EXPECT_TRUE(box->IsActive());
    // The last page stays for a while after it is complete, and then the box hides itself.
    StepSeconds(2, [&] { box->Refresh(); });
    EXPECT_FALSE(box->IsActive());
}

// Runs its tests once for each device named in PLAY_WITH below. WithEachDevice is the first base
// and so is constructed before the city is loaded.
class QuestScreens : public WithEachDevice, public CityQuests {};

TEST_P(QuestScreens, AnOfferIsChosenAbandonedAndItsDialogueRead) {
    // Like TalkTo, but with Interact() in place of the E key, so that it works on touch and
    // gamepad too.
    const auto talkTo = [](std::string_view id) {
        const auto giver = Giver(id)->Sceneling();
        StandAt(giver->Position() + giver->Forward() * 1.8f, giver->EulerAngles().y + 180);
        StepSeconds(1.2f);
        Interact();
        StepSeconds(0.6f);
        ASSERT_EQ(Shown(), PanelType::QuestOffer);
    };
    talkTo("Theo");
    auto rows = engine::Scenes::FindByName("questOffer")->FindDeep("rows")->Children();
    rows.RemoveAll([](const auto& row) { return !row->IsActive(); });
    // By touch the last row is tapped directly. With the stick it is reached by one tilt for each
    // further row, so four rows need three; the stick returns to the middle in between, or a tilt
    // would not count as a new one.
    if (s_Device == PlayerDevice::Touch)
        Activate(rows.Last());
    else
        for (int i = 1; i < rows.Count(); ++i)
            for (const float tilt : {-1.0f, 0.0f}) PushLeftStick({0, tilt}), StepSeconds(0.15f);
    Screenshot("offer" + DeviceSuffix());
    // The mark must be on the last row and on no other, and the quest accepted below must be the
    // last one offered.
    for (const auto& row : rows) EXPECT_EQ(row->FindChild("chosen")->IsActiveSelf(), row == rows.Last());
    Confirm("accept");
    ASSERT_TRUE(Quests()->CurrentQuest());
    EXPECT_EQ(Quests()->CurrentQuest(), Giver("Theo")->Offer().Last());
    ASSERT_TRUE(Reaches("UseVehicle"));

    talkTo("Theo");
    Act(KeyCode::R, Pad::X, "abandon");
    EXPECT_FALSE(Quests()->CurrentQuest());
    GoBack("close");
    ASSERT_EQ(Shown(), PanelType::Game);

    talkTo("Marla");
    Confirm("accept");
    ASSERT_EQ(Shown(), PanelType::QuestNotification);
    for (int page = 0; page < 6 && Running() == "Text"; ++page) Confirm("continue");
    EXPECT_TRUE(Reaches("DeliverTo"));
}

// A screen that opens by itself could be closed by a press that was meant for the game. The first
// quick press must therefore have no effect, on the result as well as on a lesson.
TEST_P(QuestScreens, WhatOpensWhileHePlaysStaysUntilHeCanHaveReadIt) {
    const auto press = [] { Act(KeyCode::Escape, Pad::A, "close"); };
    Begin("TargetPractice");
    for (int step = 0; step < 9 && !Quests()->CurrentQuest()->IsFinished(); ++step, StepFrames(3))
        Objective()->Finish();
    ASSERT_TRUE(Shows(PanelType::QuestCompleted));
    press();
    EXPECT_EQ(Shown(), PanelType::QuestCompleted);
    Confirm("close");
    EXPECT_EQ(Shown(), PanelType::Game);

    StepSeconds(1);
    const auto& lesson = TutorialManager::Instance()->tutorialView;
    ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, nullptr, std::string("tutorial.givers"));
    StepSeconds(0.2f);
    // The first press comes 0.2 seconds after the lesson has opened and must leave it there. The
    // second comes 0.4 seconds later and closes it.
    for (const bool hasRead : {false, true}) {
        press();
        StepSeconds(0.4f);
        EXPECT_EQ(lesson->IsDialogActive(), !hasRead);
    }
}

PLAY_WITH(QuestScreens, Touch, Gamepad);

// Base classes are constructed in the order in which they are written, so the touch device is
// chosen before CityQuests loads the city and its screens.
class PhoneQuests : PlayedWith, public CityQuests {
protected:
    PhoneQuests() : PlayedWith(PlayerDevice::Touch) {}
};

// Finishes one fare of 520, enough for the whole shift. The fare is booked before its result is
// closed and the shift's 300 after that: from 1000 the score goes to 1520 and then to 1820.
TEST_F(PhoneQuests, AJobIsPaidOnceBeforeItsResultIsClosed) {
    Begin("NightShift");
    TakeQuestVehicle();
    ASSERT_TRUE(Reaches("EarnMoney"));
    const auto missions = director->GetManager<MissionManager>();
    // The score is read after the start but before the reward is set, so it does not contain the
    // fare yet.
    const int key = missions->StartMission(MissionJobType::Transport, "", 0, {}), before = Save().Score.Value();
    missions->SetRewards(key, 520);
    missions->FinishMission(key, true);
    StepFrames(2);
    ASSERT_EQ(Shown(), PanelType::ResultWithRewardAds);
    Screenshot("job_result");
    EXPECT_EQ(Save().Score.Value(), before + 520) << "whoever quits now has it";
    GoBack("close");
    EXPECT_EQ(Save().Score.Value(), before + 520 + 300) << "the shift is done, too";
    EXPECT_EQ(Shown(), PanelType::Vehicle);
    EXPECT_NE(Running(), "EarnMoney");
}

// Shows six lessons in two window shapes and checks that the arrow of each points at the button it
// speaks of.
TEST_F(PhoneQuests, ArrowsOfLessonsPointAtTheirButtonsOnPhonesAndTablets) {
    constexpr std::pair<const char*, const char*> Lessons[] = {
        {"tutorial.fightTouch", "attack"}, {"tutorial.mapTouch", "miniMap"},    {"tutorial.flyTouch", "flyButton"},
        {"tutorial.powers", "primary"},    {"tutorial.powerTouch", "tertiary"}, {"tutorial.skillsTouch", "badge"}};
    ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, nullptr, std::string("tutorial.powerTouch"));
    StepSeconds(0.2f);
    const auto view = TutorialManager::Instance()->tutorialView;
    // The rectangle is larger than the window, so an arrow would hit it wherever it pointed. False
    // therefore means that no arrow is shown while he has no power in that place.
    EXPECT_FALSE(view->PointsAt({0, 0, 4000, 4000})) << "he has learned a skill instead of a power";
    // Now he gets a power, and the message tells the screens about it, so the buttons exist before
    // the lessons point at them.
    Hero()->AbilityManager()->SetAbility("Ability.Tornado", 2, false);
    ServiceLocator::SendMessage(MessageID::Player::AbilitiesChanged, nullptr);
    // A wide and a nearly square window arrange the buttons differently. The half second lets the
    // screens settle before the first lesson.
    for (const engine::Vector2 size : {engine::Vector2{1560, 720}, {1280, 880}}) {
        engine::Window::SetSize(int(size.x), int(size.y));
        StepSeconds(0.5f);
        for (const auto& [lesson, element] : Lessons) {
            SCOPED_TRACE(testing::Message() << lesson << ", " << size.x);
            ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, nullptr, std::string(lesson));
            StepSeconds(0.2f);
            Screenshot(lesson + std::to_string(int(size.x)));
            auto target = engine::Scenes::FindByName(element);
            // Where a button has a part called frame, that part is what the arrow has to hit;
            // otherwise the button itself.
            if (target->FindDeep("frame")) target = target->FindDeep("frame");
            EXPECT_TRUE(view->PointsAt(engine::RectTransform::Of(target)->WorldRect()));
        }
    }
    // The window outlives the test, so it is not left at the size of a tablet for those that
    // follow.
    engine::Window::SetSize(640, 360);
}
