/*
 * Plays out vehicle jobs, arrests, rescues and car theft with simulated people, and judges the
 * outcome by money, criminality and who sits in which vehicle. A test sets off an event through a
 * key, a pose, damage or a direct call, then steps the simulation until a condition holds or a
 * time limit in seconds runs out. ASSERT_TRUE ends a test where the following lines could not
 * work, while EXPECT_TRUE lets it go on. The suites with a parameter repeat their tests for two
 * character ids, which stand for the two kinds of AI.
 */
#include "activities/quests/ObjectivePools.h"
#include "activities/quests/objectives/ObjectiveKillTarget.h"
#include "engine/navigation/NavObstacle.h"
#include "engine/physics/Collider.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/RewardsSettings.h"
#include "support/Vehicles.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/StatusEffect.h"
#include "world/characters/damage/StatusEffectsManager.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/crime/CrimeManager.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/interaction/CollectableItems.h"
#include "world/jobs/MissionHud.h"
#include "world/jobs/MissionManager.h"
#include "world/jobs/TaxiDispatching.h"
#include "world/jobs/fastfood/FastFoodDelivery.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/cars/ClownCar.h"

using namespace App;
using namespace support;
using engine::KeyCode;
using engine::Ref;
using engine::Vector3;

namespace {

// Start puts the job's vehicle into car, DriveTo moves it, and End gets the hero out and despawns
// it. A test that starts several jobs has to remove each vehicle before the next Start overwrites
// the reference.
class Jobs : public VehicleGround {
protected:
    // Tests compare the balance before and after a job, so achievements and money goals that a job
    // might complete are reached beforehand and cannot add to its pay.
    Jobs() {
        ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, {}, "steal_cars", 30); // these pay, too
        ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, {}, "work", 1'000'000);
        ReachMoneyGoals();
    }

    /// Seats the hero, far from the stop in the south-west, and presses the job key.
    Ref<JobDispatchingBase> Start(const char* id, const char* customer = "Civil.Ann") {
        SpawnPerson({0, 0, 9}, 0, customer)->Despawn(); // the last one back in the pool comes out next
        car = SpawnVehicle(id, {30, 0, 20});
        Seat(hero, car);
        StepSeconds(0.5f);
        Screenshot(std::string("offer-") + id);
        Press(KeyCode::J);
        const auto job = car->FindComponent<JobDispatchingBase>();
        // The mission may need some frames after the key press. A miss is only recorded here, and
        // the caller still gets the job.
        EXPECT_TRUE(StepUntil([&] { return IsRunning(job); }, 2)) << id;
        return job;
    }
    void End() {
        hero->FindComponent<CarDriver>()->Stop();
        // Getting out takes time, and the car must not be despawned while the hero still belongs
        // to it.
        EXPECT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }));
        car->Despawn();
        StepSeconds(0.5f);
    }
    // Asks the mission manager, not the job itself: the job runs while the current mission has its
    // key.
    bool IsRunning(const Ref<JobDispatchingBase>& job) const {
        return director->GetManager<MissionManager>()->CompareMission(job->MissionKey());
    }
    // Sets the vehicle straight onto the spot with the spot's heading, 5 cm higher so that it does
    // not start inside the ground. The two frames let the game notice the new place.
    void DriveTo(const Ref<engine::Component>& spot) {
        car->Sceneling()->SetPose(spot->Sceneling()->Position() + 0.05f * Vector3::Up, spot->Sceneling()->Rotation());
        StepFrames(2);
    }
    std::string Caption() const { return ServiceLocator::Get<MissionLabel>()->Label(); }
    auto Money() const { return director->Saves()->playerSave.Score.Value(); }

    Vehicle car;
};

// Goes through one whole ride for each of three vehicles: the customer boards at the first spot,
// the target changes to the destination, and arrival there pays the fare. All three take their
// spots from the same TaxiSpots manager.
TEST_F(Jobs, APassengerBoardsRidesAndPays) {
    const auto spots = director->GetManager<TaxiSpots>();
    for (const auto [id, customer] :
         {std::pair{"Vehicle.Taxi", "Civil.Milo"}, {"Vehicle.Bus", "Civil.Ann"}, {"Vehicle.Ambulance", "Civil.Ben"}}) {
        const auto before = Money();
        const auto job = Start(id, customer);
        ASSERT_TRUE(spots->TargetSpot()) << id;
        DriveTo(spots->TargetSpot());
        StepSeconds(1);
        Screenshot(std::string("pickup-") + id);
        // Place and passenger have to be noted now, because TargetSpot gives the destination once
        // he has boarded.
        const Vector3 pickup = spots->TargetSpot()->Position();
        const auto passenger = spots->TargetSpot()->WaitingCustomer();
        ASSERT_TRUE(StepUntil([&] { return spots->TargetIsDestination(); }, 25)) << id;
        Screenshot(std::string("ride-") + id);
        const float distance = Distance(pickup, spots->TargetSpot()->Position());
        const float perMetre = SettingsManager::RewardsSettings()->JobSettings().TaxiJobSettings()[1]->BaseTax();
        DriveTo(spots->TargetSpot());
        // The rise from level 1 to level 2 marks the finished ride, so the money is read only
        // after it.
        ASSERT_TRUE(StepUntil([&] { return job->JobLevel() == 2; }, 12)) << id;
        // The fare is the rate times the straight distance between the two spots, rounded up: at
        // 0.5 per metre, 101 m would cost 50.5 and pay 51.
        EXPECT_EQ(Money() - before, int(std::ceil(perMetre * distance))) << id;
        // The passenger must also be let go: out of the vehicle and no longer a quest character.
        EXPECT_TRUE(StepUntil([&] { return !passenger->GetVehicle() && !passenger->IsQuestCharacter(); }, 3)) << id;
        End();
    }
}

TEST_F(Jobs, AJobFailsUnpaidWhenTimeRunsOutTheCustomerDiesOrTheHeroIsArrested) {
    const auto spots = director->GetManager<TaxiSpots>();
    const auto before = Money();
    // Each entry brings about one failure and gets the mission key, which only the first one
    // needs. The arrest comes last, since after it the job is expected to stay inactive.
    const std::function<void(int)> mishaps[] = {
        [&](int key) { director->GetManager<MissionManager>()->SetRemainTime(key, 1); },
        [&](int) { spots->TargetSpot()->WaitingCustomer()->Health()->Kill({}, DamageTypes::Shot, 0); },
        [&](int) { director->CrimeManager()->SetBusted(true); }};
    const auto job = Start("Vehicle.Taxi");
    for (const auto& mishap : mishaps) {
        // Start is called only once, so after each of the first two failures the job has to come
        // back by itself with a new customer. The left side of the condition keeps TargetSpot from
        // being used before the job runs.
        ASSERT_TRUE(StepUntil([&] { return IsRunning(job) && spots->TargetSpot()->WaitingCustomer(); }, 6));
        // Raised to level 2 first, so that finding level 1 afterwards proves that the failure
        // reset it.
        job->LevelUpJobLevel();
        mishap(job->MissionKey());
        ASSERT_TRUE(StepUntil([&] { return !IsRunning(job); }, 3)) << &mishap - mishaps;
        EXPECT_EQ(job->JobLevel(), 1);
    }
    EXPECT_FALSE(job->IsActivated());
    // The balance may be lower than before, but it must not have grown.
    EXPECT_LE(Money(), before);
}

// Every TEST_P of this suite runs once with each id, which GetParam hands to Start as the
// customer.
class Customers : public Jobs, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(BothKindsOfAI, Customers, testing::Values("Civil.Ann", "Civil.Milo"));

TEST_P(Customers, WhoAreKnockedDownEndTheJobAtOnce) {
    const auto job = Start("Vehicle.Taxi", GetParam());
    const auto spot = director->GetManager<TaxiSpots>()->TargetSpot();
    ASSERT_TRUE(StepUntil([&] { return bool(spot->WaitingCustomer()); }, 6));
    const auto customer = spot->WaitingCustomer();
    // The car stands 5.5 m behind the customer on the z axis, unturned, and then gets 6 m/s along
    // z, so it reaches him in less than a second. He must survive, which shows that the fall and
    // not a death ended the job.
    car->Sceneling()->SetPose(customer->Position() + Vector3{0, 0.05f, -5.5f}, {});
    StepFrames();
    car->FindComponent<engine::Body>()->SetVelocity({0, 0, 6});
    EXPECT_TRUE(StepUntil([&] { return !IsRunning(job); }, 3));
    EXPECT_TRUE(customer->IsAlive());
}

// GetVehicle is already set while the customer walks to the door, so the two delays after it catch
// different stages of boarding. The mission then gets 0.1 s to live, and he has to end up without
// a vehicle in both cases.
TEST_P(Customers, WhoseJobEndsWhileTheyGetInGetOutAgain) {
    for (const float seconds : {0.1f, 1.5f}) { // on his way to the door, and into the seat
        const auto job = Start("Vehicle.Taxi", GetParam());
        const auto spot = director->GetManager<TaxiSpots>()->TargetSpot();
        ASSERT_TRUE(StepUntil([&] { return bool(spot->WaitingCustomer()); }, 6));
        const auto customer = spot->WaitingCustomer();
        DriveTo(spot);
        ASSERT_TRUE(StepUntil([&] { return bool(customer->GetVehicle()); }, 20));
        StepSeconds(seconds);
        director->GetManager<MissionManager>()->SetRemainTime(job->MissionKey(), 0.1f);
        EXPECT_TRUE(StepUntil([&] { return !IsRunning(job) && !customer->GetVehicle(); }, 12)) << seconds;
        End();
    }
}

TEST_P(Customers, AreServedAtTheFoodTruckAfterAFall) {
    const auto before = Money();
    const auto job = Start("Vehicle.FoodTruck", GetParam());
    const auto spot = director->GetManager<FastFoodDeliverySpots>()->TargetSpot();
    ASSERT_TRUE(StepUntil([&] { return bool(spot->WaitingCustomer()); }, 6));
    // He is knocked over before the truck arrives, so he has to get up again to be served.
    spot->WaitingCustomer()->RagdollHelper()->SetRagdolled(true);
    StepSeconds(1);
    DriveTo(spot);
    ASSERT_TRUE(StepUntil([&] { return !IsRunning(job); }, 25));
    // The mission also stops running when it fails, so only the money tells a served customer from
    // a lost one.
    EXPECT_GT(Money(), before);
}

TEST_F(Jobs, FoodIsServedAtTheCounterAndACriminalPaysWhenHeFalls) {
    for (const auto& [truck, customer] :
         {std::pair{"Vehicle.FoodTruck", "Civil.Ann"}, {"Vehicle.BurgerTruck", "Civil.Milo"}}) {
        const auto before = Money();
        const auto job = Start(truck, customer);
        const auto counter = job.As<FastFoodDeliveryDispatching>()->CustomerPlace();
        // In the vehicle's own space x points to the right, so the counter must lie more than 1 m
        // to that side of its centre.
        EXPECT_GT(car->Sceneling()->PointToLocal(counter->Position()).x, 1) << "customers stand on the pavement";
        const auto spot = director->GetManager<FastFoodDeliverySpots>()->TargetSpot();
        ASSERT_TRUE(spot);
        DriveTo(spot);
        ASSERT_TRUE(StepUntil([&] { return !IsRunning(job); }, 25)) << customer;
        EXPECT_GT(Money(), before) << customer;
        End();
    }

    // Taken anew, because the deliveries above have already paid.
    const auto before = Money();
    for (int round = 0; round < 2; ++round) { // a gangster and a van, in either order
        Start("Vehicle.Police");
        const auto crime = ServiceLocator::Get<CrimeObjectives>()->CurrentObjective();
        StepSeconds(8); // the target is far away, and must not despawn
        // The kind of crime is known only once the job has begun, so the cast decides: a kill
        // target is shot, while for anything else the vehicle has to be looked up by its place.
        if (const auto hunt = crime.As<ObjectiveKillTarget>()) {
            ASSERT_TRUE(hunt->Target()->IsSpawned());
            hunt->Target()->Health()->ApplyDamageFromPlayer(1000, DamageTypes::Shot);
        } else {
            engine::List<Vehicle> vehicles;
            engine::Scenes::FindAll(vehicles);
            // The objective gives only a position here, so whatever vehicle stands within 3 m of
            // it is destroyed.
            for (const Vehicle& van : vehicles)
                if (Distance(van->Position(), crime->Position()) < 3) van->Kill();
        }
        StepSeconds(0.2f);
        End();
    }
    // The two rewards are checked as a sum, which leaves open which round paid which.
    EXPECT_EQ(Money(), before + 280 + 340);
    // Shooting a target or blowing up a van on police duty must not count against the hero.
    EXPECT_EQ(director->CrimeManager()->CriminalityValue(), 0);
}

TEST_F(Jobs, WhoeverGoesTooFarFromHisVehicleFailsAtOnce) {
    for (const auto& [id, reach] : {std::pair{"Vehicle.Taxi", 100.0f}, {"Vehicle.Police", 150.0f}}) {
        const auto job = Start(id);
        Press(KeyCode::J);
        EXPECT_TRUE(IsRunning(job)) << "a running job has no key";
        hero->FindComponent<CarDriver>()->Stop();
        ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }));
        // Tries 3 m to either side of the limit: for the taxi the job still runs at 97 m and has
        // failed at 103 m. The car is moved and the hero stays where he got out.
        for (const float distance : {reach - 3, reach + 3}) {
            car->Sceneling()->SetPosition(hero->Position() + Vector3{distance, 0, 0});
            StepFrames(3);
            EXPECT_EQ(IsRunning(job), distance < reach) << id;
        }
        EXPECT_FALSE(job->IsActivated());
        EXPECT_EQ(Caption(), LocalizationManager::GetLocalizedText(5007));
        // End is not needed here, as the hero is already on foot.
        car->Despawn();
    }
}

// The car takes in an officer and then a civilian by driving into them, and must fire them in that
// same order, first in, first out.
TEST_F(Jobs, TheClownCarSwallowsPeopleAndFiresThemInOrder) {
    car = SpawnVehicle("Vehicle.ClownCar", {0, 0, -20});
    Seat(hero, car);
    const auto spawner = director->HumanSpawner();
    for (const char* id : {"Police.Officer", "Civil.Ann"}) {
        // SpawnPerson counts from Origin, so Origin is taken off the car's world position. The
        // victim stands 4.5 m ahead.
        const auto victim = SpawnPerson(car->Position() - Origin + Vector3{0, 0, 4.5f}, 180, id);
        Hold(KeyCode::W);
        EXPECT_TRUE(StepUntil([&] { return !victim->IsSpawned(); }, 3)) << id;
        Hold(KeyCode::W, false);
    }
    for (const EnemyType type : {EnemyType::Police, EnemyType::Civil}) {
        // Clears away the person fired before, so that the single one spawned afterwards is
        // certain to be the new shot.
        spawner->DespawnAll();
        Press(KeyCode::MouseLeft, 0.35f);
        Screenshot("clown");
        ASSERT_EQ(spawner->SpawnedEnemies().Count(), 1);
        const auto fired = spawner->SpawnedEnemies()[0];
        EXPECT_EQ(fired->Settings()->Type(), type);
        StepSeconds(1);
        // Measured at a body part, since the person flies as a ragdoll and his own position need
        // not follow it.
        EXPECT_GT(Distance(fired->RagdollHelper()->BodyParts()[0].rigidbody->Position(), car->Position()), 10);
    }
    EXPECT_FALSE(car->FindInChildren<HumanCollector>()->HasHumans());
}

TEST_F(Jobs, ADriverWhoIsThrownOutIsATheftOnlyWhenTheHeroDidIt) {
    // The innocent case has to come first: criminality is not reset between the rounds, so a theft
    // in the first would spoil the check in the second.
    for (const bool isByPlayer : {false, true}) {
        car = SpawnVehicle("Vehicle.Car", {isByPlayer ? 8.0f : -8.0f, 0, 0});
        Seat(SpawnPerson({0, 0, 8}), car);
        ASSERT_TRUE(car->KickOffCurrentDriver(true, false, isByPlayer));
        EXPECT_EQ(director->CrimeManager()->CriminalityValue() > 0, isByPlayer);
        EXPECT_EQ(car->IsStolen, isByPlayer);
    }
}

// Here the person is a passenger and the wreck throws him out, with no hero involved, so neither
// criminality nor the stolen mark may appear.
TEST_F(Jobs, APassengerWhoFallsOutOfAWreckIsNoTheft) {
    car = SpawnVehicle("Vehicle.Car", {0, 0, 8});
    // He starts right at the passenger door, so that boarding does not depend on a long walk.
    const auto person = SpawnPerson(car->passengerHandleTrigger->Position() - Origin);
    StepSeconds(0.3f);
    person->FindComponent<CarDriver>()->Run(false, false, true);
    person->FindComponent<AICharacterController>()->DriveVehicle(car, true);
    ASSERT_TRUE(StepUntil([&] { return bool(car->passenger); }, 10));
    car->health->Kill({}, DamageTypes::None, 0);
    ASSERT_TRUE(StepUntil([&] { return !car->passenger; }, 10));
    EXPECT_EQ(director->CrimeManager()->CriminalityValue(), 0);
    EXPECT_FALSE(car->IsStolen);
}

class Ambulances : public Jobs, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(BothKindsOfAI, Ambulances, testing::Values("Rescuer.Paramedic", "Rescuer.FirstAider"));

// The body lies 38 m ahead of the ambulance. The driver must stop within 19 m of it, get out and
// revive the victim on foot.
TEST_P(Ambulances, DriveToABodyAndTheirDriverRevivesIt) {
    const auto victim = SpawnPerson({-12, 0, 10});
    victim->Health()->Kill({}, DamageTypes::Shot, 0);
    car = SpawnVehicle("Vehicle.Ambulance", {-12, 0, -28});
    const auto medic = SpawnPerson({-16, 0, -28}, 0, GetParam());
    Seat(medic, car);
    ASSERT_TRUE(StepUntil([&] { return !car->GetCurrentDriver(); }, 30));
    EXPECT_LT(Distance(car->Position(), victim->Position()), 19);
    EXPECT_TRUE(StepUntil([&] { return victim->IsAlive(); }, 25));
    // The kind of AI with a tree is finished at this point. Only the other kind is also expected
    // to go back and take the wheel.
    if (medic->FindComponent<AICharacterController>()->HasTree()) return;
    EXPECT_TRUE(StepUntil([&] { return bool(car->GetCurrentDriver()); }, 30))
        << Distance(car->Position(), medic->Position());
}

TEST_F(Jobs, APatrolmanReturnsToHisCarFromABody) {
    const auto victim = SpawnPerson({-12, 0, 10});
    victim->Health()->Kill({}, DamageTypes::Shot, 0);
    car = SpawnVehicle("Vehicle.Police", {-12, 0, -28});
    const auto patrolman = SpawnPerson({-16, 0, -28}, 0, "Police.Patrolman");
    Seat(patrolman, car);
    ASSERT_TRUE(StepUntil([&] { return !car->GetCurrentDriver(); }, 30));
    ASSERT_TRUE(StepUntil([&] { return patrolman->FindComponent<PlayerAnimatorHandler>()->Investigate(); }, 25));
    Screenshot("patrolman");
    // The body disappears while he is still examining it, and he has to find his way back to the
    // car all the same.
    victim->Despawn();
    EXPECT_TRUE(StepUntil([&] { return bool(car->GetCurrentDriver()); }, 30))
        << Distance(car->Position(), patrolman->Position());
}

TEST_F(Jobs, AKilledPatrolmanDropsMoneyOnce) {
    const auto countMoney = [] {
        engine::List<engine::Ref<CollectableMoney>> money;
        engine::Scenes::FindAll(money);
        return money.Count();
    };
    const int before = countMoney();
    // Fifteen men stand in rows of five, 4 m apart: i = 7 is column 2, row 1, which gives x = 0
    // and z = 12. The count is renewed after each kill, so each is compared with the state just
    // before it.
    for (int i = 0, known = before; i < 15; ++i, known = countMoney()) {
        const auto patrolman = SpawnPerson({float(4 * (i % 5) - 8), 0, float(4 * (i / 5) + 8)}, 0, "Police.Patrolman");
        StepFrames(5);
        patrolman->Health()->Kill({}, DamageTypes::Shot, 0);
        StepFrames(5);
        // A kill may leave nothing, but never more than one item. That anything drops at all is
        // checked once, over all fifteen.
        EXPECT_LE(countMoney(), known + 1);
    }
    EXPECT_GT(countMoney(), before);
}

TEST_F(Jobs, ARiderWhoIsPulledOffGetsOnAgain) {
    for (const char* id : {"Vehicle.CityBicycle", "Vehicle.Skateboard", "Vehicle.Gyroboard", "Vehicle.Unicycle"}) {
        car = SpawnVehicle(id, {0, 0, 8});
        const auto rider = SpawnPerson({-3, 0, 8}, 0, "Civil.Milo");
        Seat(rider, car);
        StepSeconds(1);
        ASSERT_TRUE(car->KickOffCurrentDriver(true, false, false)) << id;
        // Gives him time to come off and fall, so that the driver found afterwards is one who has
        // got on again.
        StepSeconds(2);
        EXPECT_TRUE(StepUntil([&] { return bool(car->GetCurrentDriver()); }, 30))
            << id << " is " << Distance(car->Position(), rider->Position()) << " m away";
        Screenshot(std::string("again-") + id);
        rider->Despawn();
        car->Despawn();
    }
}

class Arrests : public Jobs, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(BothKindsOfAI, Arrests, testing::Values("Police.Officer", "Police.Patrolman"));

TEST_P(Arrests, APolicemanPullsAWantedDriverOut) {
    car = SpawnVehicle("Vehicle.Car", {0, 0, 0});
    Seat(hero, car);
    SpawnPerson({-6, 0, 8}, 150, GetParam());
    // A fifth above the first threshold makes the hero wanted with some room to spare.
    director->CrimeManager()->SetCrime(1.2f * director->CrimeManager()->Threshold(1));
    EXPECT_TRUE(StepUntil([&] { return director->CrimeManager()->Busted(); }, 25));
}

TEST_F(Jobs, AnOfficerWhomHeHasStruckNeedsNoStarForAnArrest) {
    car = SpawnVehicle("Vehicle.Car", {0, 0, 0});
    Seat(hero, car);
    const auto officer = SpawnPerson({-3, 0, 3}, 180, "Police.Officer");
    officer->Health()->ApplyDamage(1, DamageTypes::Punch, hero->Sceneling(), {}, 0.01f);
    // Wipes out whatever the blow has added, so it must follow the damage. The arrest can then
    // rest only on the officer having been struck.
    director->CrimeManager()->SetCrime(0);
    director->GetManager<CrimePolicePursuitManager>()->SetPursuitEnabled(false);
    EXPECT_TRUE(StepUntil([&] { return director->CrimeManager()->Busted(); }, 15));
    EXPECT_EQ(director->CrimeManager()->StarCount(), 0);
}

TEST_F(Jobs, ADoorShutsWhenTheOfficerWhoOpenedItIsStopped) {
    director->GetManager<CrimePolicePursuitManager>()->SetPursuitEnabled(false);
    // Each entry interrupts the officer in another way once the door is open. The parameter of
    // these lambdas is generic, which is why calling FindComponent with a type needs the word
    // template.
    const std::pair<const char*, std::function<void(const Ref<Agent>&)>> ways[] = {
        {"dead", [](const auto& officer) { officer->Health()->Kill({}, DamageTypes::Shot, 0); }},
        {"down", [](const auto& officer) { officer->template FindComponent<RagdollHelper>()->SetRagdolled(true); }},
        {"frozen",
         [&](const auto& officer) {
             const auto ice =
                 director->StatusEffectsManager()->GetInstance({"Assets/templates/status/frozen.blueprint.json"});
             ice->Activate(officer, hero->Sceneling(), {}, 1);
         }},
        {"gone", [](const auto& officer) { officer->Despawn(); }},
    };
    for (const auto& [name, stop] : ways) {
        SCOPED_TRACE(name);
        car = SpawnVehicle("Vehicle.Car", {0, 0, 0});
        Seat(hero, car);
        const auto officer = SpawnPerson({-3, 0, 3}, 180, "Police.Officer");
        officer->Health()->ApplyDamage(1, DamageTypes::Punch, hero->Sceneling(), {}, 0.01f);
        // A shut door has no local rotation, so the angle to Identity tells how many degrees it
        // stands open.
        const auto doorAngle = [&] { return Angle(car->door->LocalRotation(), engine::Quaternion::Identity); };
        // Waits until the officer has swung the door past 40 degrees, because stopping him earlier
        // would leave nothing to shut.
        ASSERT_TRUE(StepUntil([&] { return doorAngle() > 40; }, 15));
        stop(officer);
        EXPECT_TRUE(StepUntil([&] { return doorAngle() < 1; }, 1.5f));
        // The hero must still be seated, otherwise the door would have shut after a finished
        // arrest.
        EXPECT_TRUE(hero->GetVehicle());
        // In the last case the officer has already been despawned by the interruption itself.
        if (officer->IsSpawned()) officer->Despawn();
        car->Despawn();
        StepSeconds(1);
    }
}

TEST_F(Jobs, ADriverWhoseDoorNobodyCanReachIsHurtInHisCar) {
    car = SpawnVehicle("Vehicle.Car", {0, 0, 0});
    SpawnVehicle("Vehicle.Police", {4.5f, 0, -5}, 30); // stands in their line of fire
    const auto wall = engine::Sceneling::Create("wall")->AddComponent<engine::NavObstacle>();
    // The wall is 4 m thick and centred at x = -3.4, so it fills -5.4 to -1.4 right beside the
    // car, and 10 m to the front and back. The collider blocks bodies, while the carved obstacle
    // takes the same box out of the navigation mesh.
    wall->Sceneling()->SetPosition(Origin + Vector3{-3.4f, 2, 0});
    wall->Sceneling()->AddComponent<engine::BoxCollider>()->SetSize({4, 4, 20});
    wall->SetShape(engine::NavShape::Box, {}, {4, 4, 20});
    wall->SetCarving(true);
    Seat(hero, car);
    // Two officers stand on each side in z, all to the right of the car: x is 8, 9.5, 11 and 12.5,
    // with z changing between -5 and 5.
    for (int i = 0; i < 4; ++i) SpawnPerson({8 + 1.5f * float(i), 0, i % 2 ? 5.0f : -5.0f}, -90, "Police.Officer");
    const float health = hero->Health()->GetCurrentHealthNumeric();
    director->CrimeManager()->SetCrime(1.2f * director->CrimeManager()->Threshold(1));
    // Either outcome will do, an arrest or a loss of health. What must not happen is that the
    // officers stand about for 90 s without effect.
    EXPECT_TRUE(StepUntil(
        [&] { return director->CrimeManager()->Busted() || hero->Health()->GetCurrentHealthNumeric() < health; }, 90));
    // The test made the wall itself, so it also has to take it away.
    wall->Sceneling()->DestroyNow();
}

}
