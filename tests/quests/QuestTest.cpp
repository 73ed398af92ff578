#include "QuestPlayer.h"
#include "activities/money/garage/GarageManager.h"
#include "activities/quests/QuestProvider.h"
#include "activities/quests/TutorialServiceManager.h"
#include "activities/quests/screens/MonologTextControl.h"
#include "activities/shop/GunSliderControl.h"
#include "activities/shop/OwnedItemsManager.h"
#include "activities/shop/world/Shop.h"
#include "activities/shop/world/WeaponShopItems.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/assets/Assets.h"
#include "engine/loop/Loop.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/Layers.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "support/Devices.h"
#include "support/ProvingGround.h"
#include "world/ai/BossManager.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/TargetsManager.h"
#include "world/ai/machines/bosses/Boss.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/FearData.h"
#include "world/characters/damage/HitZoneManagers.h"
#include "world/crime/CrimeManager.h"
#include "world/interaction/CollectableItem.h"
#include "world/jobs/MissionManager.h"
#include "world/map/QuestMarkManager.h"
#include "world/player/CharacterControl.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/player/progression/SkillsManager.h"
#include "world/population/HumanSpawner.h"
#include "world/population/PlainView.h"
#include "world/population/VehicleSpawner.h"
#include "world/projectiles/effects/GameplayEffect.h"
#include "world/props/BreakableItem.h"
#include "world/vehicles/VehiclesManager.h"
#include "world/vehicles/aircraft/drones/DronePackage.h"
#include "world/vehicles/traffic/RoadGraph.h"

using namespace App;
using namespace support;
using engine::Ref;

class CityQuests : public ProvingGround, protected QuestPlayer {
protected:
    CityQuests() : ProvingGround("SceneSettings.City") {
        Save().FinishedQuests.Add(TutorialServiceManager::QUEST_USE_ABILITY());
        HearDialogues();
    }
    static Ref<QuestProvider> Giver(std::string_view id) {
        return *Quests()->QuestProviders().Find([&](const auto& giver) { return giver->ProviderID() == id; });
    }
    static void GoTo(std::string_view id) {
        const auto giver = Giver(id)->Sceneling();
        StandAt(giver->Position() + giver->Forward() * 1.8f, giver->EulerAngles().y + 180);
        StepSeconds(0.6f);
    }
    static void TalkTo(std::string_view id) {
        GoTo(id);
        Tap(KeyCode::E);
        ASSERT_EQ(Shown(), PanelType::QuestOffer);
    }
    static void EarnFare(int money) {
        const auto missions = Director()->GetManager<MissionManager>();
        const int key = missions->StartMission(MissionJobType::Transport, "", 0, {});
        missions->SetRewards(key, money);
        missions->FinishMission(key, true);
        if (Shown() != PanelType::Vehicle) Tap(KeyCode::Escape);
    }
    static void DefeatAttackers(int expected) {
        ASSERT_TRUE(Reaches("NPCAttack"));
        StepSeconds(1);
        int attackers = 0;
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
    template <class T>
    static engine::List<Ref<T>> Below() {
        engine::List<Ref<T>> found;
        Objective()->Sceneling()->FindAllInChildren(found);
        return found;
    }
};

TEST_F(CityQuests, ErrandsFromOfferToRewardUnlockTheNextQuests) {
    EXPECT_TRUE(Quests()->ValidateQuests());
    EXPECT_TRUE(Giver("Ida")->IsBlockedByQuest());
    Save().HeardDialogues.Clear();
    Save().FinishedQuests.Add("Monster");
    StandAt(Giver("Marla")->Position() + Vector3{1.5f, 0, 5});
    StepSeconds(1);
    EXPECT_TRUE(Save().HeardDialogues.Contains("70838")) << "she has heard what was in the crab";
    Screenshot("giver");
    TalkTo("Marla");
    Screenshot("offer");
    Tap(KeyCode::Enter);
    ASSERT_EQ(Shown(), PanelType::QuestNotification);
    StepSeconds(1);
    Screenshot("dialogue");
    const auto marla = Giver("Marla")->FindInChildren<engine::ClipPlayer>();
    EXPECT_TRUE(marla->IsPlaying("explain") && marla->IsUnscaled()) << "the game stands still, but not who speaks";
    for (int press = 0; press < 6 && Running() == "Text"; ++press) Tap(KeyCode::Enter); // pages, and all of a page
    ASSERT_TRUE(Reaches("DeliverTo"));
    EXPECT_FALSE(marla->IsUnscaled());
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
    StandAt(Objective()->GetNavigationPosition());
    ASSERT_TRUE(Reaches("DeliverFoodTo"));
    const auto customer = Data().NPC().As<EnemyAgent>();
    ASSERT_TRUE(customer);
    customer->SetFear({FearType::GunFire, customer->Position(), {}, float(engine::Time::Now())});
    EXPECT_FALSE(customer->IsScared()) << "no shot drives him off before he has eaten";
    UseTarget();
    ASSERT_TRUE(Reaches("UseInteractiveObject"));
    UseTarget();
    StepSeconds(1.5f);
    EXPECT_EQ(Shown(), PanelType::Game) << "the outcome settles first";
    const int before = Save().Score.Value();
    StandAt(Giver("Marla")->Position() + Vector3{20, 0, 5}); // who is far away only gets a call
    ASSERT_TRUE(Shows(PanelType::QuestCompleted));
    EXPECT_EQ(Save().Score.Value(), before + 500) << "a game that ends here must not lose it";
    const int experience = Save().Experience.Value();
    EXPECT_GE(experience, 1800) << "a story teaches more than its money";
    Screenshot("completed");
    const auto distanceToMarla = [] {
        return Distance(Director()->Camera()->Sceneling()->Position(), Giver("Marla")->Position());
    };
    EXPECT_LT(distanceToMarla(), 4) << "one sees who has the last word";
    ServiceLocator::SendMessage(MessageID::Player::LevelUp, nullptr, 2);
    StepSeconds(1);
    EXPECT_FALSE(Hero()->FindInChildren<GameplayEffect>()) << "the result would hide it";
    Collect(500);
    StepSeconds(0.5f);
    EXPECT_GT(distanceToMarla(), 15) << "he is where he was";
    EXPECT_TRUE(Hero()->FindInChildren<GameplayEffect>()) << "a new level is celebrated";
    EXPECT_TRUE(Save().FinishedQuests.Contains("Errands"));
    EXPECT_FALSE(Giver("Ida")->IsBlockedByQuest());
    TalkTo("Marla");
    EXPECT_EQ(Giver("Marla")->Offer()[0]->QuestID(), "ProtectionRacket");
    Tap(KeyCode::Escape);

    for (const char* quest : {"ProtectionRacket", "TargetPractice"}) Save().FinishedQuests.Add(quest);
    TalkTo("Marla");
    EXPECT_EQ(Giver("Marla")->Offer()[0]->QuestID(), "LunchIsServed") << "he has found it";
    Tap(KeyCode::Escape);
    Save().FinishedQuests.Remove("Monster");
    TalkTo("Marla");
    ASSERT_EQ(Giver("Marla")->Offer()[0]->QuestID(), "Errands") << "all are open again";
    EXPECT_FALSE(Giver("Ida")->IsBlockedByQuest()) << "who was unlocked stays";
    EXPECT_TRUE(Save().UnlockedQuestProviders.Contains("Ida")) << "also after the next start";
    Tap(KeyCode::Enter);
    EXPECT_EQ(Shown(), PanelType::Game) << "he knows the dialogue";
    EXPECT_EQ(Running(), "DeliverTo");
    for (int step = 0; step < 9 && Shown() != PanelType::QuestCompleted; ++step, StepSeconds(1))
        if (const auto objective = Objective()) objective->Finish();
    ASSERT_TRUE(Shows(PanelType::QuestCompleted));
    EXPECT_EQ(Save().Experience.Value(), experience + 500) << "once";
}

TEST_F(CityQuests, WhomThePoliceWantIsToldWhyNobodyTalksToHim) {
    const auto crimes = director->GetManager<CrimeManager>();
    const auto offered = [] { return Giver("Marla")->GetActions()[0]->TitleID; };
    const int talk = offered();
    GoTo("Marla");
    crimes->SetCrime(1.2f * crimes->Threshold(0));
    StepSeconds(1);
    Tap(KeyCode::E);
    EXPECT_EQ(Shown(), PanelType::Game);
    EXPECT_NE(offered(), talk) << "it looks like a fault";
    crimes->SetCrime(0);
    EXPECT_TRUE(StepUntil([&] { return offered() == talk; }, 2));
    TalkTo("Marla");
}

TEST_F(CityQuests, WhoIsFarFromTheGiverPlaysOnWhileSheCallsHim) {
    Save().SkillPoints.SetValue(1);
    StandAt({410, 20.1f, 310}, 180);
    Quests()->StartQuest("Errands");
    for (int step = 0; step < 9 && !Quests()->CurrentQuest()->IsFinished(); ++step, StepFrames(3))
        Objective()->Finish();
    Hold(KeyCode::W);
    const Vector3 place = Hero()->Position();
    StepSeconds(1);
    Collect(500);
    EXPECT_EQ(Shown(), PanelType::Game);
    EXPECT_NE(Quests()->Outcome().find("Marla"), std::string::npos);
    StepSeconds(1);
    Screenshot("call");
    EXPECT_GT(Distance(Hero()->Position(), place), 6) << "he did not stop for it";
    Hold(KeyCode::W, false);
    EXPECT_TRUE(StepUntil([] { return !Quests()->IsResultCalledIn(); }, 12));
}

TEST_F(CityQuests, WhoQuitsBeforeTheLessonOnPowersIsPaidHasItLater) {
    const std::string lesson = TutorialServiceManager::QUEST_USE_ABILITY();
    Save().FinishedQuests.Remove(lesson);
    Save().SkillPoints.SetValue(1);
    ASSERT_TRUE(Hero()->SkillsManager()->TryUpgrade("Skill.Tornado"));
    for (const bool isPaid : {true, false}) { // only once, although each kind of device has a lesson of its own
        const int money = Save().Score.Value();
        ServiceLocator::SendMessage(MessageID::Player::FirstLevelUp, nullptr);
        EXPECT_TRUE(StepUntil([&] { return Save().FinishedQuests.Contains(lesson); }, 3));
        EXPECT_EQ(Save().Score.Value(), money + (isPaid ? 300 : 0));
        EXPECT_TRUE(StepUntil([] { return !Quests()->IsResultCalledIn(); }, 12));
        Save().FinishedQuests.Remove(lesson);
    }
}

TEST_F(CityQuests, WhoRunsIntoADialogueStandsStillInIt) {
    Save().HeardDialogues.Clear();
    StandAt(Giver("Marla")->Position() + Vector3{0, 0, 2.5f});
    Hold(KeyCode::W);
    StepSeconds(0.4f);
    ASSERT_GT(Hero()->CharacterControl()->ForwardSpeed(), 0.5f);
    Quests()->StartQuest("Errands");
    ASSERT_TRUE(Shows(PanelType::QuestNotification));
    StepSeconds(0.3f);
    EXPECT_EQ(Hero()->CharacterControl()->ForwardSpeed(), 0);
    Hold(KeyCode::W, false);
}

TEST_F(CityQuests, ARunningQuestGoesOnWhenHeIsBackInTheCity) {
    const auto comeBack = [&] {
        engine::Loop::ShutDown();
        StartIn("SceneSettings.City");
        HearDialogues();
    };
    const std::tuple<const char*, const char*, const char*> visits[]{
        {"Errands", "GoTo", "GoTo"}, {"FairFare", "PickupPassenger", "UseVehicle"}, // the taxi has gone meanwhile
    };
    for (const auto& [quest, step, stepAfterwards] : visits) {
        Quests()->StartQuest(quest);
        for (int i = 0; i < 8 && Running() != step; ++i) {
            if (Running() == "UseVehicle") TakeQuestVehicle();
            if (Running() != "UseVehicle" && Running() != step) Objective()->Finish();
            StepFrames(3);
        }
        ASSERT_EQ(Running(), step);
        if (!Hero()->GetVehicle()) StandAt({410, 20.1f, 330});
        StepSeconds(1);
        const Vector3 place = Hero()->Position();
        comeBack();
        EXPECT_LT(Distance(Hero()->Position(), place), 10) << "or on the pavement beside it";
        EXPECT_TRUE(Reaches(stepAfterwards, 5)) << quest;
    }
    Quests()->AbandonActiveQuest();
    comeBack();
    StepSeconds(2);
    EXPECT_FALSE(Quests()->CurrentQuest());

    Quests()->StartQuest("Errands");
    for (int step = 0; step < 9 && !Quests()->CurrentQuest()->IsFinished(); ++step, StepFrames(3))
        Objective()->Finish();
    comeBack(); // before the result
    ASSERT_TRUE(StepUntil(HasResult, 4)) << "won is won";
    EXPECT_TRUE(Save().FinishedQuests.Contains("Errands"));
}

TEST_F(CityQuests, SwitchingAsksFirstAndAbandoningTakesTheVehicleBack) {
    TalkTo("Theo");
    Tap(KeyCode::Enter);
    ASSERT_TRUE(StepUntil([] { return Data().UsedVehicle().IsValid(); }));
    const auto taxi = Data().UsedVehicle().VehicleComponents();
    StandAt(taxi->Position() + Vector3{2, 0, 9});
    StepSeconds(0.5f);
    Screenshot("vehicle");

    TalkTo("Theo");
    for (const KeyCode key : {KeyCode::Down, KeyCode::Down, KeyCode::Enter}) Tap(key);
    ASSERT_EQ(Shown(), PanelType::ConfirmDialog);
    Tap(KeyCode::Escape);
    EXPECT_EQ(Quests()->CurrentQuest()->QuestID(), "FairFare");
    for (int i = 0; i < 2; ++i) Tap(KeyCode::Enter);
    ASSERT_EQ(Quests()->CurrentQuest()->QuestID(), "StreetRace");
    EXPECT_FALSE(taxi->IsSpawned());

    TalkTo("Theo");
    Tap(KeyCode::R);
    EXPECT_FALSE(Quests()->CurrentQuest());
    EXPECT_EQ(Shown(), PanelType::QuestOffer);
}

TEST_F(CityQuests, WhoeverAbandonsAQuestAtTheWheelDrivesOn) {
    Quests()->StartQuest("StreetRace");
    ASSERT_TRUE(StepUntil([] { return Data().UsedVehicle().IsValid(); }, 8));
    const auto car = Data().UsedVehicle().VehicleComponents();
    TakeWheel(car);
    Quests()->AbandonActiveQuest();
    StepSeconds(1);
    EXPECT_TRUE(car->IsSpawned() && Hero()->GetVehicle() == car);
}

TEST_F(CityQuests, WhoeverTalksInTheLessonsLastSecondsIsPaidBeforeTheOffer) {
    const std::string lesson = TutorialServiceManager::QUEST_USE_ABILITY();
    Save().FinishedQuests.Remove(lesson);
    Save().SkillPoints.SetValue(1);
    ServiceLocator::SendMessage(MessageID::Player::FirstLevelUp, nullptr);
    ASSERT_TRUE(StepUntil([] { return bool(Quests()->CurrentQuest()); }, 3));
    TalkTo("Marla");
    Tap(KeyCode::Enter);
    ASSERT_EQ(Quests()->CurrentQuest()->QuestID(), "Errands") << "he never accepted the lesson, so nobody asks";

    Quests()->AbandonActiveQuest();
    ASSERT_TRUE(StepUntil([&] { return Quests()->CurrentQuest() && Quests()->CurrentQuest()->QuestID() == lesson; }, 3))
        << "it comes back";
    while (Quests()->CurrentQuest()->CurrentObjective() != Quests()->CurrentQuest()->LastObjective()) {
        Objective()->Finish();
        StepFrames(2);
    }
    const auto crimes = director->GetManager<CrimeManager>();
    crimes->MarkCrime(CrimeType::KillPerson, 0);
    EXPECT_EQ(crimes->CriminalityValue(), 0) << "his whirlwind was the lesson";
    GoTo("Marla");
    Tap(KeyCode::E);
    Collect(300);
    EXPECT_TRUE(Save().FinishedQuests.Contains(lesson));
    ASSERT_TRUE(Shows(PanelType::QuestOffer));
    Tap(KeyCode::Enter);
    EXPECT_EQ(Quests()->CurrentQuest()->QuestID(), "Errands");
}

TEST_F(CityQuests, AResultWaitsUntilHeHasLanded) {
    const std::string lesson = TutorialServiceManager::QUEST_USE_ABILITY();
    Save().FinishedQuests.Remove(lesson);
    StandAt({312, 20.1f, 330});
    Quests()->StartQuest(lesson);
    while (!Quests()->CurrentQuest()->IsFinished()) {
        Objective()->Finish();
        StepFrames(2);
    }
    Tap(KeyCode::X);
    Hold(KeyCode::Space);
    StepSeconds(1.5f);
    Hold(KeyCode::Space, false);
    StepSeconds(5);
    EXPECT_EQ(Shown(), PanelType::Flying);
    EXPECT_FALSE(Quests()->IsLesson()) << "he may fly for long, and crimes count";
    Tap(KeyCode::X);
    Collect(300);
}

TEST_F(CityQuests, RaceFailsOnFootOrInAWreckAndCanBeRepeated) {
    const auto start = [] {
        Quests()->StartQuest("StreetRace");
        TakeQuestVehicle();
        ASSERT_TRUE(Reaches("DriveTo"));
    };
    start();
    StepSeconds(1);
    Screenshot("race");
    const auto course = Data().IntValues.GetValue("route");
    const auto rival = engine::Scenes::FindByName("Rival");
    ASSERT_TRUE(rival);
    constexpr int TooLate = 70026; // text
    for (int late = 0; late < 2; ++late) {
        Ref<VehicleComponents> left;
        Director()->GetManager<VehicleSpawner>()->SpawnVehicle("Vehicle.Van", {299, 20.1f, 318}, {},
                                                               [&](const auto& van) { left = van; });
        StepSeconds(9);
        EXPECT_GT(Distance(rival->Position(), Hero()->Position()), 20) << "it does not wait";
        ASSERT_TRUE(left && Quests()->CurrentQuest()->GoBackAfterMiss(TooLate));
        ASSERT_TRUE(Reaches("DriveTo"));
        EXPECT_EQ(Data().IntValues.GetValue("route"), course) << "what he has learned counts";
        EXPECT_LT(Distance(rival->Position(), Hero()->Position()), 6) << "side by side";
        EXPECT_FALSE(left->IsSpawned()) << "the course is clear";
    }
    EXPECT_FALSE(Quests()->CurrentQuest()->GoBackAfterMiss(TooLate)) << "then he is asked";
    const Vector3 line = Hero()->Position();
    DriveTo({445, 16, 250});
    EXPECT_TRUE(StepUntil([&] { return Distance(Hero()->Position(), line) < 10; }, 6)) << "fished out of the canal";
    Tap(KeyCode::F);
    ASSERT_TRUE(Shows(PanelType::QuestFailed));
    Screenshot("failed");
    Tap(KeyCode::Enter);
    ASSERT_TRUE(Reaches("DriveTo")) << "the next try begins at the wheel";
    EXPECT_TRUE(Hero()->GetVehicle());
    EXPECT_EQ(Data().IntValues.GetValue("route"), course);
    Tap(KeyCode::F);
    ASSERT_TRUE(Shows(PanelType::QuestFailed));
    Tap(KeyCode::Escape);
    StepSeconds(3);
    EXPECT_FALSE(Quests()->CurrentQuest());

    for (int run = 0; run < 2; ++run) {
        start();
        DriveThroughWaypoints();
        ASSERT_TRUE(Shows(PanelType::QuestCompleted, 14));
        Screenshot("won");
        EXPECT_NE(Data().Result.find("Boris"), std::string::npos) << "both times: " << Data().Result;
        Collect(450);
        StepSeconds(2);
    }
    EXPECT_FALSE(Save().FinishedQuests.Contains("StreetRace"));

    Quests()->StartQuest("StreetRace");
    ASSERT_TRUE(StepUntil([] { return Data().UsedVehicle().IsValid(); }));
    Data().UsedVehicle().VehicleComponents()->Kill();
    StepSeconds(1);
    Quests()->StartQuest("NightShift");
    StepSeconds(2);
    EXPECT_EQ(Running(), "UseVehicle") << "the failure of the quest before is not this one's";
}

TEST_F(CityQuests, WhoeverTakesTheCarBesideTheQuestsIsToldOnce) {
    Quests()->StartQuest("FairFare");
    ASSERT_TRUE(StepUntil([] { return Data().UsedVehicle().IsValid(); }, 3));
    const std::string task = Objective()->ShortDecription();
    const Vector3 taxi = Data().UsedVehicle().VehicleComponents()->Position();
    for (const auto& [id, metres, isMistaken] :
         {std::tuple("Vehicle.Van", 9.f, true), {"Vehicle.Van", 60.f, false}, {"Vehicle.Skateboard", 9.f, false}}) {
        Ref<VehicleComponents> other;
        Director()
            ->GetManager<VehiclesManager>()
            ->GetVehicleSpawner(VehicleSpawnerBase::FindSettings(id)->Category())
            ->SpawnVehicle(id, taxi + Vector3{0, 0.2f, metres}, {}, [&](const auto& spawned) { other = spawned; });
        ASSERT_TRUE(StepUntil([&] { return bool(other); }, 3)) << id;
        Hero()->GetDriver(other)->RunDirectlySitting(other, false);
        StepSeconds(1);
        ASSERT_EQ(Hero()->GetVehicle(), other) << id;
        EXPECT_EQ(Objective()->ShortDecription() != task, isMistaken) << id << metres;
        StepSeconds(6);
        EXPECT_EQ(Objective()->ShortDecription(), task) << id << metres;
        other->Despawn();
        StepSeconds(1);
    }
}

TEST_F(CityQuests, PassengerRideRewindsToTheCheckpointWhenTimeIsUp) {
    Quests()->StartQuest("FairFare");
    TakeQuestVehicle();
    ASSERT_TRUE(Reaches("PickupPassenger"));
    const Vector3 checkpoint = Hero()->GetVehicle()->Position();
    float time = 0;
    for (const bool isLate : {true, false}) {
        DriveTo(Objective()->Position());
        director->GetManager<CrimeManager>()->SetCrime(150);
        StepFrames(2);
        EXPECT_EQ(director->GetManager<CrimeManager>()->StarCount(), 0) << "nobody arrests whoever has to wait there";
        ASSERT_TRUE(Reaches("DropOffPassenger", 25)) << isLate;
        EXPECT_GT(Objective()->RemainingTime(), std::exchange(time, Objective()->RemainingTime()) + 1) << "kinder";
        if (!isLate) break;
        StepSeconds(8, [ride = Hero()->GetVehicle(), place = Hero()->GetVehicle()->Position()] {
            ride->SetPosition(place);
            ride->Rigidbody()->SetVelocity(ride->Sceneling()->Forward() * 12);
        });
        EXPECT_FALSE(AgentExtensions::IsRagdolled(Data().NPC()))
            << "she leaps out of the way of the car that she is in";
        const auto taxi = Hero()->GetVehicle()->Health();
        taxi->ApplyDamage(taxi->MaxHealth() - 20, DamageTypes::None, {}, {}, 0);
        const FrameRate coarse(10);
        const auto late = Data().NPC();
        ASSERT_TRUE(Reaches("PickupPassenger", 80));
        StepSeconds(1);
        EXPECT_TRUE(late == Data().NPC() || !late->IsSpawned()) << "she waits at her place, and nowhere else";
        EXPECT_FALSE(Hero()->GetVehicle()->passenger);
        EXPECT_LT(Distance(Hero()->Position(), checkpoint), 1) << "trees at the kerb do not count as traffic";
        EXPECT_EQ(taxi->GetCurrentHealth(), 1) << "the next try would end at the first bump";
        StepSeconds(4);
    }
    DriveTo(Objective()->Position());
    Hold(KeyCode::W); // in a hurry
    const float health = Hero()->Health()->GetCurrentHealthNumeric();
    ASSERT_TRUE(Reaches("VehicleLeave", 15));
    EXPECT_TRUE(StepUntil([] { return !Hero()->GetVehicle(); }, 4));
    Hold(KeyCode::W, false);
    EXPECT_EQ(Hero()->Health()->GetCurrentHealthNumeric(), health) << "he gets out of a car that stands";
    Collect(600);
    EXPECT_FALSE(Hero()->GetVehicle());

    const int deposit = Save().BankDeposit.Value();
    Quests()->StartQuest("NightShift");
    TakeQuestVehicle();
    for (int fare = 0; fare < 2; ++fare) {
        ASSERT_TRUE(Reaches("EarnMoney"));
        EarnFare(260);
        if (fare == 0) EXPECT_NE(Objective()->ShortDecription().find("260"), std::string::npos);
    }
    EXPECT_EQ(Save().BankDeposit.Value(), deposit + 300);
}

TEST_F(CityQuests, CarsWaitForHimBesideTheTraffic) {
    engine::List<Ref<TrafficRoute>> lanes;
    engine::Scenes::FindAll(lanes);
    ASSERT_FALSE(lanes.IsEmpty());
    for (const char* quest : {"FairFare", "NightShift", "StreetRace", "TailTheVan", "Valet"}) {
        Quests()->StartQuest(quest);
        ASSERT_TRUE(StepUntil([] { return Data().UsedVehicle().IsValid(); }, 3));
        const Vector3 car = Data().UsedVehicle().VehicleComponents()->Position();
        Ref<RoadSegment> segment;
        float gap = 100;
        for (const auto& lane : lanes)
            gap = std::min(gap, (lane->GetClosestPosition(car, segment) - car).Flat().Length());
        EXPECT_GT(gap, 2.2f) << quest;
        Quests()->AbandonActiveQuest();
    }
}

TEST_F(CityQuests, WhoIsArrestedInAShiftIsBackInHisTaxiWithWhatHeHasEarned) {
    const int deposit = Save().BankDeposit.Value();
    Quests()->StartQuest("NightShift");
    TakeQuestVehicle();
    ASSERT_TRUE(Reaches("EarnMoney"));
    EarnFare(260);
    const auto door = Hero()->GetVehicle()->door;
    door->SetLocalEulerAngles({0, 60, 0}); // as whoever pulls him out leaves it
    director->GetManager<CrimeManager>()->SetBusted(true);
    ASSERT_TRUE(Shows(PanelType::Respawn, 12));
    Confirm("back");
    EXPECT_TRUE(StepUntil([] { return bool(Hero()->GetVehicle()); }, 5));
    EXPECT_NEAR(door->LocalRotation().EulerAngles().y, 0, 0.1f);
    EXPECT_TRUE(Reaches("EarnMoney", 2));
    EarnFare(260);
    EXPECT_EQ(Save().BankDeposit.Value(), deposit + 300);
}

TEST_F(CityQuests, WhoIsArrestedAfterTheLastStepStillHasToGetClearOfThePolice) {
    const auto crimes = director->GetManager<CrimeManager>();
    StandAt({700, 20.2f, 146}, 180);
    Quests()->StartQuest("Roadblock");
    for (int step = 0; step < 9 && !Quests()->CurrentQuest()->IsFinished(); ++step, StepFrames(3))
        Objective()->Finish();
    crimes->SetCrime(1.2f * crimes->Threshold(0));
    StepSeconds(4);
    ASSERT_NE(Quests()->Outcome().find("clear of them"), std::string::npos);
    crimes->SetBusted(true);
    ASSERT_TRUE(Shows(PanelType::Respawn, 12));
    Confirm("back");
    StepSeconds(3);
    EXPECT_EQ(crimes->StarCount(), 1) << "an arrest is no escape";
    EXPECT_TRUE(Quests()->CurrentQuest() && !HasResult());
    crimes->SetCrime(0); // he has shaken them off
    Collect(1200);
}

TEST_F(CityQuests, TheRacketeersGuardsWalkTheirRounds) {
    Quests()->StartQuest("ProtectionRacket");
    ASSERT_TRUE(StepUntil([] { return bool(Data().NPC()); }));
    UseTarget();
    Tap(KeyCode::Escape);
    StandAt({390, 20.2f, 330}); // out of their sight
    ASSERT_TRUE(StepUntil([] { return Data().Enemies().Count() == 1; }));
    const auto guard = Data().Enemies()[0].Enemy;
    const engine::Vector3 post = guard->Position();
    EXPECT_TRUE(StepUntil([&] { return std::abs(guard->Position().x - post.x) > 8; }, 20));
    EXPECT_TRUE(StepUntil([&] { return Distance(guard->Position(), post) < 2; }, 20));
    EXPECT_EQ(Data().Enemies().Count(), 4);
}

TEST_F(CityQuests, FightsEndWithTheirLastEnemy) {
    Quests()->StartQuest("ProtectionRacket");
    ASSERT_TRUE(StepUntil([] { return bool(Data().NPC()); }));
    Kill(Data().NPC()->Health());
    ASSERT_TRUE(Shows(PanelType::QuestFailed)) << "he died before the talk";
    Tap(KeyCode::Escape);

    Quests()->StartQuest("ProtectionRacket");
    ASSERT_TRUE(StepUntil([] { return bool(Data().NPC()); }));
    const auto rico = Data().NPC();
    UseTarget();
    ASSERT_EQ(Shown(), PanelType::QuestNotification);
    Tap(KeyCode::Escape);
    StepSeconds(2.5f);
    ASSERT_TRUE(StepUntil([] { return Data().Enemies().Count() == 4; }));
    const auto guard = Data().Enemies()[0].Enemy;
    EXPECT_TRUE(guard->HasTarget() && rico.As<EnemyAgent>()->HasTarget()) << "he has called them";
    Screenshot("fight");
    StepSeconds(8);
    EXPECT_EQ(rico->Health()->GetCurrentHealth(), 1) << "his own people do not do the hero's work";
    Kill(rico->Health());
    ASSERT_TRUE(Reaches("Collect"));
    StepSeconds(0.5f);
    for (int round = 0; round < 3 && Running() == "Collect"; ++round) // the guards may knock him over
        for (const float x : {389.3f, 386.0f, 392.5f}) {
            if (round == 0) EXPECT_EQ(Running(), "Collect");
            StandAt({x, 20.2f, 368.5f});
            StepSeconds(0.4f);
        }
    Collect(900);
    EXPECT_TRUE(guard->IsSpawned()) << "nobody vanishes in the middle of a fight";
    EXPECT_TRUE(guard->IsScared() && !guard->HasTarget());

    StandAt({700, 20.2f, 146}, 180);
    const auto crimes = director->GetManager<CrimeManager>();
    crimes->SetCrime(1.2f * crimes->Threshold(0));
    Quests()->StartQuest("Roadblock");
    StepSeconds(1);
    EXPECT_EQ(crimes->starCount, 0) << "the police stay out of it";
    Screenshot("roadblock");
    engine::List<Ref<EnemyAgent>> gang = director->GetManager<HumanSpawner>()->SpawnedEnemies();
    gang.RemoveAll([](const Ref<EnemyAgent>& one) {
        return !one->Blackboard()->GetValue<bool>(EnemyBlackboardKey::IsQuestTarget);
    });
    ASSERT_EQ(gang.Count(), 5);
    const auto isFighting = [](const Ref<EnemyAgent>& one) { return one->HasTarget(); };
    EXPECT_TRUE(std::ranges::none_of(gang, isFighting));
    gang[0]->Health()->ApplyDamage(1, DamageTypes::Burn, {}, {}, 1);
    EXPECT_TRUE(StepUntil([&] { return std::ranges::all_of(gang, isFighting); }, 1))
        << "whoever hurts one has them all";
    for (const auto& barrier : Below<BreakableItem>()) barrier->DestroyByForce({0, 0, 3000}, 1);
    DefeatAttackers(5);
    Collect(1200);

    Quests()->StartQuest("Monster");
    StandAt(Objective()->Position(), 90); // his back to the arena
    const auto bosses = director->GetManager<BossManager>();
    ASSERT_TRUE(StepUntil([&] { return bosses->Boss() && bosses->Boss()->IsSpawned(); }));
    StepFrames(2);
    const Vector3 way = (bosses->Boss()->Position() - Hero()->Position()).Flat().Unit();
    EXPECT_GT(Dot(Hero()->Sceneling()->Forward(), way), 0.9f);
    const auto view = director->Camera()->Sceneling(); // on its flight round the arena
    EXPECT_GT(Dot(view->Forward(), (bosses->Boss()->Position() - view->Position()).Unit()), 0.8f);
    StepSeconds(1);
    Kill(bosses->Boss()->Health());
    ASSERT_TRUE(Reaches("GoTo"));
    StandAt(Objective()->Position());
    StepSeconds(2.5f); // while he looks at it
    ASSERT_TRUE(Shows(PanelType::QuestCompleted));
    const auto meal = engine::Scenes::FindByName("meal");
    EXPECT_TRUE(meal && meal->IsActive()) << "while he reads what it has eaten";
    Collect(3000);
    director->Camera()->FindInParents<ThirdPersonCamera>()->SetRotation(
        engine::Quaternion::Look((meal->Child(0)->Position() - Hero()->Position()).Flat()));
    StepSeconds(1.5f);
    EXPECT_TRUE(meal->IsActive()) << "it vanishes before his eyes";
    StandAt(Hero()->Position() + Vector3{0, 0, 200});
    EXPECT_TRUE(StepUntil([&] { return !meal->IsActive(); }, 30));
}

TEST_F(CityQuests, HarbourVehiclesAreFollowedDestroyedAndDelivered) {
    StandAt(Giver("Boris")->Position() + Vector3{0, 0, 4});
    Quests()->StartQuest("TailTheVan");
    TakeQuestVehicle();
    ASSERT_TRUE(StepUntil([] { return Data().FollowedVehicle().IsValid(); }, 3));
    const Vector3 vanStart = Objective()->GetNavigationPosition(), carStart = Hero()->Position();
    const float time = Objective()->RemainingTime();
    Hold(KeyCode::W);
    StepSeconds(2);
    EXPECT_LT(Distance(Hero()->Position(), carStart), 0.5f) << "he sees the van, and not where he drives";
    EXPECT_GE(Objective()->RemainingTime(), time);
    Hold(KeyCode::W, false);
    Tap(KeyCode::Space); // he has seen enough
    EXPECT_TRUE(StepUntil([&] { return Objective()->GetNavigationPosition().x > vanStart.x + 2; }, 4));
    DriveTo(vanStart + Vector3{-200, 0, 0});
    ASSERT_TRUE(StepUntil([&] { return Distance(Hero()->Position(), carStart) < 8; }, 3)) << "he may try again at once";
    ASSERT_TRUE(StepUntil([] { return Running() == "FollowVehicle" && Data().FollowedVehicle().IsValid(); }, 8));
    director->GetManager<CrimeManager>()->SetBusted(true);
    ASSERT_TRUE(Shows(PanelType::Respawn, 12)) << "he reads what it cost before the next try";
    Confirm("back");
    ASSERT_TRUE(StepUntil([] { return Hero()->GetVehicle() && Data().FollowedVehicle().IsValid(); }, 8));
    engine::Ref<engine::Sceneling> tailed;
    {
        const FrameRate coarse(20);
        for (int second = 0; second < 45 && Running() == "FollowVehicle"; ++second) {
            tailed = Data().FollowedVehicle().VehicleComponents()->Sceneling();
            DriveTo(tailed->Position() - tailed->Forward() * 12);
            bool isSeen = false; // it may have turned a corner
            StepSeconds(0.8f, [&] {
                if (!tailed->IsActive()) EXPECT_FALSE(std::exchange(isSeen, false)) << "he looks at it";
                isSeen = tailed->IsActive() && IsInPlainView(director, tailed->Position(), 2);
            });
        }
        ASSERT_TRUE(Reaches("DestroyVehicle"));
    }
    EXPECT_GT(Distance(Hero()->Position(), vanStart), 60);
    const auto car = Hero()->GetVehicle();
    Tap(KeyCode::F);
    StepSeconds(4);
    EXPECT_EQ(Running(), "DestroyVehicle") << "no return is open any more";
    TakeWheel(car);
    const auto near = [&](Vector3 position) {
        VehiclesManager::Vehicles all;
        director->GetManager<VehiclesManager>()->GetAllSpawnedVehiles(all);
        const auto* found = all.Find([&](const auto& vehicle) { return Distance(vehicle->Position(), position) < 6; });
        return found ? *found : nullptr;
    };
    const auto van = near(Objective()->GetNavigationPosition());
    EXPECT_TRUE(van->FindInChildren<App::QuestMark>()) << "it stays behind when a power carries the van away";
    DriveTo(van->Position() - Vector3{0, 0, 25});
    director->Camera()->FindInParents<ThirdPersonCamera>()->SetRotation(
        engine::Quaternion::Look(van->Position() - tailed->Position())); // away from the one that he has followed
    EXPECT_TRUE(StepUntil([] { return Data().Enemies().Count() == 2; }, 3)) << "somebody minds the load";
    EXPECT_TRUE(StepUntil([&] { return !tailed->IsActive() || Distance(tailed->Position(), van->Position()) > 60; }, 5))
        << "there is only one";
    van->Kill();
    Collect(1000);
    Tap(KeyCode::F);
    StepSeconds(3);

    Quests()->StartQuest("Repossession");
    ASSERT_TRUE(Reaches("DeliverVehicle"));
    StepSeconds(0.5f);
    for (const float x : {684, 664}) {
        ASSERT_EQ(Running(), "DeliverVehicle");
        TakeWheel(near({x, 20, 184}));
        DriveTo(Objective()->Position() + Vector3{0, 0, x > 670 ? 4.0f : -4.0f});
        StepSeconds(0.5f);
        Screenshot("deliver");
        Tap(KeyCode::F);
        ASSERT_TRUE(StepUntil([] { return !Hero()->GetVehicle(); }));
        StepFrames(2);
        if (x > 670) EXPECT_NE(Objective()->ShortDecription().find("1/2"), std::string::npos);
    }
    DefeatAttackers(3);
    Collect(1000);
}

TEST_F(CityQuests, DecoyCallsThePoliceAndFailsWhenHeRunsOrStays) {
    const auto crime = director->GetManager<CrimeManager>();
    Quests()->StartQuest("Decoy");
    const Vector3 plaza = Objective()->Position();
    StandAt(plaza);
    ASSERT_TRUE(Reaches("Wait"));
    StepFrames(2);
    EXPECT_EQ(crime->StarCount(), 1);
    const auto quest = Quests()->CurrentQuest();
    EXPECT_TRUE(quest->GetObjectiveAt(quest->StepToResume())->SetsStars()) << "they are there again after a restart";
    EXPECT_TRUE(StepUntil(
        [] {
            const auto hunts = [](const auto& one) {
                return !one->GetVehicle() && one->TargetsManager()->HasTarget(Hero());
            };
            engine::List<Ref<CopEnemyAgent>> officers;
            engine::Scenes::FindAll(officers);
            return std::ranges::count_if(officers, hunts) >= 2;
        },
        4))
        << "they come for him";
    StandAt(plaza + Vector3{0, 0, 50});
    ASSERT_TRUE(Shows(PanelType::QuestFailed, LongestLoss));
    Tap(KeyCode::Escape);

    Quests()->StartQuest("Decoy");
    StandAt(plaza);
    const FrameRate coarse(20);
    const auto isFailed = [] {
        Hero()->Health()->ResetHealth(1);
        return Shown() == PanelType::QuestFailed;
    };
    const auto isWarned = [] { return Running() == "Wait" && Objective()->ShortDecription().starts_with("<color"); };
    EXPECT_TRUE(StepUntil(isWarned, 6));
    EXPECT_NE(Objective()->ShortDecription().find('8'), std::string::npos) << "it tells how long he may stay away";
    EXPECT_EQ(Objective()->RemainingTime(), 0) << "only one number at a time";
    EXPECT_TRUE(StepUntil(isFailed, 8 + LongestLoss)) << "whoever stands still must not win";
    Tap(KeyCode::Escape);

    Quests()->StartQuest("Decoy");
    StandAt(plaza);
    ASSERT_TRUE(Reaches("Wait"));
    StepSeconds(3);
    Kill(Hero()->Health());
    ASSERT_TRUE(Shows(PanelType::Respawn, 12)) << "the dead neither hold out nor run away";
    EXPECT_NEAR(Distance(Hero()->Position(), plaza), 34, 15);
    Tap(KeyCode::Escape);
    StepSeconds(3);
    const auto runsAlong = [](float seconds) {
        for (float time = 0; time < seconds && Running() == "Wait"; time += 1) {
            Hero()->Health()->ResetHealth(1);
            StandAt(Objective()->GetNavigationPosition());
            StepSeconds(1);
        }
    };
    runsAlong(8);
    StandAt(Objective()->GetNavigationPosition()); // a blow may just have thrown him out of the light
    EXPECT_TRUE(Running() == "Wait" && Objective()->RemainingTime() > 1)
        << "his time begins anew: " << Running() << " " << Objective()->RemainingTime() << " s, screen "
        << int(Shown());
    runsAlong(8);
    ASSERT_TRUE(Reaches("Wait"));
    EXPECT_EQ(crime->StarCount(), 2);
    runsAlong(16);
    ASSERT_TRUE(Reaches("GoTo"));
    StandAt(Objective()->Position());
    StepSeconds(1);
    EXPECT_EQ(crime->StarCount(), 0) << "nobody looks for him there";
    Collect(1500);
}

TEST_F(CityQuests, DronesPhotographOnlyWhatTheyFaceAndDeliverOnASecondFlight) {
    Quests()->StartQuest("EyeInTheSky");
    const Vector3 pad = Objective()->Position();
    StandAt(pad);
    ASSERT_TRUE(Reaches("TakePhotoOfVehicle"));
    StepSeconds(1);
    const Vector3 car = Objective()->GetNavigationPosition();
    ASSERT_GT(Distance(car, pad), 60);
    Screenshot("drone");
    const auto lens = engine::Sceneling::Create("lens");
    const Vector3 eye = car + Vector3{0, 25, -25}, truck = car + Vector3{0, 4, -4};
    const auto wall = engine::Sceneling::Create("wall");
    wall->SetLayer(Layers::Impact);
    wall->AddComponent<engine::BoxCollider>()->SetSize({8, 4, 1});
    const std::tuple<float, bool> photos[]{{20, false}, {10, true}, {10, false}}; // degrees aside, something before it
    for (const auto& [aside, isHidden] : photos) {
        ASSERT_EQ(Running(), "TakePhotoOfVehicle");
        wall->SetPosition(isHidden ? truck : car + Vector3::Up * 90);
        lens->SetPose(eye, engine::Quaternion::Look(car - eye) * engine::Quaternion::Euler(0, aside, 0));
        ServiceLocator::SendMessage(MessageID::Drones::TakeCameraPhoto, lens, lens);
    }
    Collect(1200);
    ASSERT_FALSE(Hero()->GetVehicle()) << "the drone has flown home";

    Quests()->StartQuest("AirMail");
    const auto launch = [&](const char* id) {
        Hero()->GetDriver<DroneDriver>()->SpawnDroneAndEnter(id, Hero()->Sceneling(), Hero()->Sceneling());
        StepSeconds(1);
    };
    for (const char* id : {"Vehicle.CameraDrone", "Vehicle.CargoDrone"}) {
        EXPECT_EQ(Running(), "UseDrone");
        launch(id);
        Tap(KeyCode::F);
    }
    ASSERT_EQ(Running(), "DeliverDronePackage");
    launch("Vehicle.CargoDrone");
    const Vector3 parcel = Objective()->GetNavigationPosition();
    const std::string firstLine = Objective()->ShortDecription();
    DriveTo(parcel + Vector3::Up * 1.8f);
    Tap(KeyCode::R);
    const auto carried = Hero()->GetVehicle()->GetVehicleComponent<DronePackageModule>()->AttachedPackage();
    ASSERT_TRUE(carried);
    EXPECT_NE(Objective()->ShortDecription(), firstLine);
    DriveTo(Objective()->GetNavigationPosition() + Vector3::Up * 2.5f);
    StepSeconds(2);
    Screenshot("parcel");
    EXPECT_EQ(Running(), "DeliverDronePackage");
    Tap(KeyCode::R);
    Collect(350);
    EXPECT_FALSE(carried || Hero()->GetVehicle());
}

TEST_F(CityQuests, ThePistolIsFreeAtTheCounterAndEachTargetCountsOnce) {
    Save().GetGunSave(GunType::Pistol)->Buyed.SetValue(false);
    Quests()->StartQuest("TargetPractice");
    const int money = Save().Score.Value();
    const auto shop = engine::Scenes::Find<WeaponShop>()->Sceneling();
    StandAt(shop->Position() + shop->Forward() * 2.2f, shop->EulerAngles().y + 180);
    Tap(KeyCode::E);
    ASSERT_TRUE(Shows(PanelType::GunShop));
    const auto rack = shop->FindInChildren<GunSliderControl>();
    for (int i = 0; i < 40 && !rack->FocusedItem()->IsQuestItem(); ++i) Tap(KeyCode::Right);
    Screenshot("buy");
    Tap(KeyCode::Enter);
    Tap(KeyCode::Escape);
    ASSERT_TRUE(Reaches("ShootObject"));
    EXPECT_EQ(Save().Score.Value(), money);

    const auto targets = Below<DummyHitZoneObject>();
    ASSERT_EQ(targets.Count(), 4);
    StandAt(targets[1]->Position() + Vector3{0, 0, 8});
    for (const int index : {0, 0, 1, 2, 3}) {
        EXPECT_EQ(Running(), "ShootObject");
        if (const auto target = targets[index]; target && target->Hit) std::function(target->Hit)(target);
        StepFrames(2);
    }
    Collect(400);
}

TEST_F(CityQuests, WhoOwnsALoadedPistolIsNotSentToBuyOne) {
    const auto pistol = Save().GetGunSave(GunType::Pistol);
    pistol->Buyed.SetValue(true);
    pistol->Ammo.SetValue(0);
    pistol->AmmoReserve.SetValue(0);
    Quests()->StartQuest("TargetPractice");
    EXPECT_FALSE(Reaches("EquipWeapon"));
    pistol->Ammo.SetValue(8);
    EXPECT_TRUE(Reaches("EquipWeapon"));
}

TEST_F(CityQuests, WhatTheVacuumGunTakesAwayEndsItsObjective) {
    const auto loseVehicle = [] {
        ASSERT_TRUE(StepUntil([] { return Data().UsedVehicle().IsValid(); }, 3));
        const auto vehicle = Data().UsedVehicle().VehicleComponents();
        vehicle->KickOffCurrentDriver(true, false);
        vehicle->Despawn();
    };
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"ProtectionRacket",
         [] {
             ASSERT_TRUE(StepUntil([] { return bool(Data().NPC()); }, 3));
             engine::Ref(Data().NPC())->Despawn();
         }},
        {"StreetRace", loseVehicle},
        {"Valet", [&] { TakeQuestVehicle(), loseVehicle(); }},
    };
    for (const auto& [quest, lose] : cases) {
        Quests()->StartQuest(quest);
        lose();
        ASSERT_TRUE(Shows(PanelType::QuestFailed, LongestLoss)) << quest;
        Tap(KeyCode::Escape);
    }
}

TEST_F(CityQuests, ALostQuestBeginsAgainAtItsPlace) {
    for (const char* quest : {"Errands", "ProtectionRacket", "FairFare", "NightShift", "StreetRace", "TailTheVan",
                              "Repossession", "Roadblock", "Valet", "Decoy", "EyeInTheSky", "AirMail", "Monster"}) {
        Quests()->StartQuest(quest);
        StepSeconds(0.5f);
        Objective()->Fail(FailReason::PersonLost);
        const auto place = Quests()->CurrentQuest()->RestartObjective()->RestartPlace();
        ASSERT_TRUE(place) << quest;
        StandAt({300, 20.2f, 300});
        ASSERT_TRUE(Shows(PanelType::QuestFailed, LongestLoss)) << quest;
        Tap(KeyCode::Enter);
        StepSeconds(1);
        EXPECT_NE(Running(), "") << quest;
        const auto ridden = Hero()->GetVehicle();
        const bool isInTheAir = ridden && ridden->type == VehicleType::Drone;
        EXPECT_TRUE(isInTheAir || Distance(Hero()->Position(), place->Position()) < 8) << quest;
        if (ridden) continue;
        const Vector3 start = Hero()->Position();
        Hold(KeyCode::W);
        StepSeconds(1);
        Hold(KeyCode::W, false);
        EXPECT_GT((Hero()->Position() - start).Flat().Length(), 1) << quest << ": he is stuck";
    }
}

TEST_F(CityQuests, ABossThatIsStillLoadingStaysAwayAfterAnAbandon) {
    Quests()->StartQuest("Monster");
    Objective()->Finish();
    ASSERT_EQ(Running(), "KillBoss");
    Quests()->StartQuest("Decoy");
    StepSeconds(1);
    EXPECT_FALSE(director->GetManager<BossManager>()->Boss());
}

TEST_F(CityQuests, ValetEndsWhenTheGarageClosesOnTheCar) {
    Quests()->StartQuest("Valet");
    TakeQuestVehicle();
    ASSERT_TRUE(Reaches("Garage"));
    const Vector3 door = Objective()->Position(), bay = door - Vector3{0, 0, 5}, forecourt = door + Vector3{0, 0.2f, 3};
    DriveTo(forecourt);
    StepSeconds(3);
    DriveTo(bay);
    Tap(KeyCode::F);
    StepSeconds(3);
    StandAt(forecourt); // the door closes behind him
    StepSeconds(2);
    Collect(600);
    const auto& owned = director->GetManager<OwnedItemsManager>()->VehicleItemsManager;
    EXPECT_TRUE(owned.ContainsSharedVehicleID("Vehicle.Coupe")) << "no dealer sells it to him again";
}

class Monologue : public ProvingGround {};

TEST_F(Monologue, TypesPageAfterPageInWholeLettersAndHides) {
    const auto box = Place("Assets/gui/quests/Monolog.blueprint.json", {})->FindComponent<MonologTextControl>();
    box->Initialize("Ať <color=red>žije</color>\\n\nKing");
    box->Show();
    std::vector<std::string> seen;
    std::set<float> widths;
    StepSeconds(1, [&] {
        box->Refresh();
        widths.insert(box->FindInChildren<engine::Text>()->PreferredSize().x);
        if (seen.empty() || seen.back() != box->Content()) seen.push_back(box->Content());
    });
    EXPECT_EQ(seen, (std::vector<std::string>{"A", "Ať", "Ať ", "Ať ž", "Ať ži", "Ať žij", "Ať žije", "K", "Ki", "Kin",
                                              "King"}));
    EXPECT_LE(widths.size(), 3u) << "empty, and two pages whose words stay in their places";
    EXPECT_TRUE(box->IsActive());
    StepSeconds(2, [&] { box->Refresh(); });
    EXPECT_FALSE(box->IsActive());
}

class QuestScreens : public WithEachDevice, public CityQuests {};

TEST_P(QuestScreens, AnOfferIsChosenAbandonedAndItsDialogueRead) {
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
    if (s_Device == PlayerDevice::Touch)
        Activate(rows.Last());
    else
        for (int i = 1; i < rows.Count(); ++i) Tap(Pad::Down);
    Screenshot("offer" + DeviceSuffix());
    for (const auto& row : rows) EXPECT_EQ(row->FindChild("chosen")->IsActiveSelf(), row == rows.Last());
    Confirm("accept");
    ASSERT_TRUE(Quests()->CurrentQuest());
    EXPECT_EQ(Quests()->CurrentQuest(), Giver("Theo")->Offer().Last());

    talkTo("Theo");
    Act(KeyCode::R, Pad::X, "abandon");
    EXPECT_FALSE(Quests()->CurrentQuest());
    GoBack("close");
    ASSERT_EQ(Shown(), PanelType::Game);

    Save().HeardDialogues.Clear();
    talkTo("Marla");
    Confirm("accept");
    ASSERT_EQ(Shown(), PanelType::QuestNotification);
    for (int page = 0; page < 6 && Running() == "Text"; ++page) Confirm("continue");
    EXPECT_TRUE(Reaches("DeliverTo"));
}

PLAY_WITH(QuestScreens, Touch, Gamepad);

class PhoneQuests : PlayedWith, public CityQuests {
protected:
    PhoneQuests() : PlayedWith(PlayerDevice::Touch) {}
};

TEST_F(PhoneQuests, AJobIsPaidOnceBeforeItsResultIsClosed) {
    Quests()->StartQuest("NightShift");
    TakeQuestVehicle();
    ASSERT_TRUE(Reaches("EarnMoney"));
    const auto missions = director->GetManager<MissionManager>();
    const int key = missions->StartMission(MissionJobType::Transport, "", 0, {}), before = Save().Score.Value();
    missions->SetRewards(key, 520);
    missions->FinishMission(key, true);
    StepFrames(2);
    ASSERT_EQ(Shown(), PanelType::ResultWithRewardAds);
    Screenshot("job_result");
    EXPECT_EQ(Save().Score.Value(), before + 520) << "whoever quits now has it";
    GoBack("close");
    EXPECT_EQ(Save().Score.Value(), before + 520);
    EXPECT_EQ(Shown(), PanelType::Vehicle);
    EXPECT_NE(Running(), "EarnMoney");
}
