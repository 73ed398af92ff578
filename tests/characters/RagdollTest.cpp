/*
 * Puts people and the hero through the ragdoll cycle and checks each stage by stepping the
 * simulation. A push, a death, a direct call or a vehicle takes the body down; bone positions,
 * animator states and events then show whether it rests, stays down or gets up in the right place.
 * People come from the Street fixture, while the hero is tried on high ground and in the sea of
 * the city. Many checks depend on time, so the length of a wait is part of what is tested.
 */
#include "engine/animation/Animator.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "player/City.h"
#include "world/characters/damage/HitZoneManagers.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/characters/ragdoll/RigidbodyHelper.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/SwimController.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"

#include "characters/Street.h"

using namespace App;
using engine::Vector3;

TEST_F(Street, PushedPersonRagdollsRestsAndGetsUpInPlace) {
    Open();
    // The person faces along +z, so a push along -z lays him on his back and one along +z on his
    // face. isOnBack tells which stand-up animation has to follow.
    for (const auto& [name, push, isOnBack] :
         {std::tuple{"from the front", Vector3(0, 2, -15), true}, {"from behind", Vector3(0, 0, 15), false}}) {
        SCOPED_TRACE(name);
        const auto person = Person();
        const auto ragdoll = person->GetAgentComponent<RagdollHelper>();
        const auto animator = person->GetAgentComponent<PlayerAnimatorHandler>();
        std::string told;
        ragdoll->OnRagdollStart().Add(person.Get(), [&] { told += "falls "; });
        ragdoll->OnRaggdolled().Add(person.Get(), [&](bool isDown) { told += isDown ? "down " : "up "; });
        ragdoll->OnStandUpDone().Add(person.Get(), [&] { told += "stands "; });
        Wait(0.3f);
        ragdoll->ApplyForce(push, 3);
        float fastest = 0;
        Wait(2.9f, [&] {
            // Starting from zero in each frame leaves the fastest part of the last frame, which is
            // the speed at rest and not the peak of the fall.
            fastest = 0;
            for (const auto& part : ragdoll->BodyParts())
                fastest = std::max(fastest, part.rigidbody->Velocity().Length());
        });
        EXPECT_TRUE(ragdoll->VeryRagdolled());
        EXPECT_LT(fastest, 0.05f);
        // The ground's surface is at height 1, so a lying head is less than 0.4 above it; the
        // standing one further down is more than 1.5 above it.
        EXPECT_LT(ragdoll->headBone->Position().y, 1.4f);

        const Vector3 lying = ragdoll->hipsBone->Position();
        Vector3 head = ragdoll->headBone->Position();
        float leap = 0;
        bool wasOnBack = false;
        Wait(3, [&] {
            // The exchange yields the head's place in the last frame and stores the present one.
            // The second argument reads the bone and not head, so the order of evaluation does not
            // matter. The largest step shows whether the change from physics to animation jerks
            // the body.
            leap = std::max(
                leap, Distance(std::exchange(head, ragdoll->headBone->Position()), ragdoll->headBone->Position()));
            // Latched, because the state runs during only a part of the wait.
            wasOnBack = wasOnBack || animator->StandUpFromBackState().Running();
        });
        EXPECT_LT(leap, 0.12f);
        EXPECT_EQ(wasOnBack, isOnBack);
        EXPECT_TRUE(!ragdoll->Ragdolled() && head.y > 2.5f);
        // Heights are left out here: the hips lie on the ground, and only the place on the map has
        // to match.
        EXPECT_LT(Distance(lying.Flat(), person->Position().Flat()), 0.7f);
        EXPECT_NEAR(person->Position().y, 1, 0.05f);
        EXPECT_EQ(told, "falls down up stands ");
        // The next pass puts its person on the same spot, so this one has to leave first.
        person->Despawn();
    }
}

TEST_F(Street, WhoeverIsMovedWhileHeStandsUpStaysWhole) {
    Open();
    const auto person = Person();
    const auto ragdoll = person->GetAgentComponent<RagdollHelper>();
    ragdoll->ApplyForce({0, 2, -15}, 1);
    ASSERT_TRUE(support::StepUntil([&] { return ragdoll->StandingUp(); }, 8));
    Wait(0.1f);
    bool isUp = false;
    ragdoll->OnStandUpDone().Add(person.Get(), [&] { isUp = true; });
    // Moves the root 20 m in the middle of standing up. Bones that kept to their old places in the
    // world would leave the hips far behind, well over the limit of 2 checked below.
    person->Component::Sceneling()->Translate({20, 0, 0});
    float apart = 0;
    Wait(2, [&] { apart = std::max(apart, Distance(ragdoll->hipsBone->Position(), person->Position())); });
    EXPECT_LT(apart, 2);
    EXPECT_TRUE(support::StepUntil([&] { return isUp; }, 5));
}

TEST_F(Street, DeathRagdollsAndPoolingResetsIt) {
    Open();
    const auto person = Person();
    const auto ragdoll = person->GetAgentComponent<RagdollHelper>();
    int told = 0;
    ragdoll->OnRaggdolled().Add(person.Get(), [&](bool) { ++told; });
    person->Health()->Kill({}, DamageTypes::Shot, 0);
    Wait(4);
    // A second event would mean that he got up again, so a count of one also shows that the dead
    // stay down.
    EXPECT_TRUE(ragdoll->VeryRagdolled() && told == 1);
    EXPECT_LT(ragdoll->headBone->Position().y, 1.5f);
    person->Despawn();
    // The same agent is used again: the ragdoll state, the pose and the collider must all be as
    // new after the spawn.
    person->Spawn({-5, 1, 0}, {}, false);
    Wait(0.5f);
    EXPECT_FALSE(ragdoll->Ragdolled());
    EXPECT_GT(ragdoll->headBone->Position().y, 2.5f);
    EXPECT_TRUE(person->FindComponent<engine::Collider>()->IsEnabled());
}

TEST_F(Street, NoGetUpWhileFalling) {
    Open();
    const auto person = Person({0, 300, 0});
    const auto ragdoll = person->GetAgentComponent<RagdollHelper>();
    ragdoll->SetRagdolled(true);
    // A free fall of 299 m takes about 7.8 seconds at 9.81 m/s². After 6 he is still in the air
    // and must not stand up; after 14 he has landed and risen.
    Wait(6);
    EXPECT_TRUE(ragdoll->VeryRagdolled());
    Wait(8);
    EXPECT_FALSE(ragdoll->Ragdolled());
    EXPECT_NEAR(person->Position().y, 1, 0.05f);
    // Kept down by somebody.
    const auto interactor = person->GetAgentComponent<RagdollInteractor>();
    RagdollHelper::TryDoRagdoll(person->Component::Sceneling(), true);
    Wait(5);
    EXPECT_TRUE(ragdoll->VeryRagdolled());
    interactor->standUpBlocked = true;
    // The timer runs out within the following second, yet the block holds him down. Once it is
    // lifted he starts at once, without a new timer.
    interactor->SetStandUpTimer(0.1f);
    Wait(1);
    EXPECT_TRUE(ragdoll->VeryRagdolled());
    interactor->standUpBlocked = false;
    Wait(0.1f);
    EXPECT_TRUE(ragdoll->StandingUp());
}

TEST_F(Street, GetsUpBesideACarThatHasStopped) {
    Open();
    const auto object = AddFrom(
        R"({"position": [1.3, 1.8, -4], "layer": "Impact", "components": {"VehicleComponents": {}, "VehicleHitZoneManager": {}, "VehicleHitZone": {}, "BoxCollider": {}, "Body": {"m_UsesGravity": false}}})");
    const auto vehicle = object->FindComponent<VehicleComponents>();
    vehicle->Initialize(SettingsManager::VehicleSettings()->GetSettings("Vehicle.Car"), director, {}, false);
    const auto person = Person();
    person->GetAgentComponent<RagdollHelper>()->SetRagdolled(true);
    vehicle->Rigidbody()->SetVelocity({0, 0, 3});
    // At 3 m/s for 1.3 seconds the car covers 3.9 m, from z -4 to about -0.1, and stops close to
    // the person who was put at z 2.
    Wait(1.3f);
    vehicle->Rigidbody()->SetVelocity({});
    Wait(6);
    EXPECT_FALSE(person->GetAgentComponent<RagdollHelper>()->Ragdolled());
}

TEST_F(Street, CrawlsOutFromUnderAParkedCar) {
    Open();
    const auto person = Person();
    const auto ragdoll = person->GetAgentComponent<RagdollHelper>();
    ragdoll->SetRagdolled(true);
    Wait(1);
    const auto car = AddFrom(
        R"({"layer": "Impact", "components": {"BoxCollider": {"m_Size": [2, 0.8, 4]}, "Body": {"m_IsKinematic": true}}})");
    // Placed by the pelvis only after the fall, since where he comes to lie is not known
    // beforehand. The box is 0.8 high, so with its centre 0.9 above the pelvis it leaves about
    // half a metre below it.
    car->SetPosition(ragdoll->pelvis->Position() + Vector3{0.3f, 0.9f, 0});
    Wait(10);
    EXPECT_FALSE(ragdoll->Ragdolled());
    // The car is 2 wide, so more than 1 m from its centre means that he is out from under its
    // side.
    EXPECT_GT(std::abs(person->Position().x - car->Position().x), 1);
}

TEST_F(Street, VehiclesKnockDownByTheirSpeed) {
    Open();
    const auto object = AddFrom(
        R"({"position": [20, 3, 0], "components": {"VehicleComponents": {}, "VehicleHitZoneManager": {}, "VehicleHitZone": {}, "BoxCollider": {}, "Body": {"m_UsesGravity": false}}})");
    const auto vehicle = object->FindComponent<VehicleComponents>();
    vehicle->Initialize(SettingsManager::VehicleSettings()->GetSettings("Vehicle.Car"), director, {}, false);
    int news = 0;
    ServiceLocator::SubscribeMessage(MessageID::WorldEvent::PersonHitByVehicle, vehicle.Get(),
                                     [&](const engine::Payload&, const engine::Payload&) { ++news; });
    // Speeds are in km/h and are divided by 3.6 for the engine. kept is the share of the vehicle's
    // speed that the body takes over: 30 km/h is 8.33 m/s, of which a bicycle passes on half,
    // 4.17. The pair 7.99 and 8.01 encloses the speed from which a car knocks people down.
    const struct {
        VehicleType type;
        float speed;
        float damage;
        float kept;
    } cases[] = {{VehicleType::Car, 7.99f, 0, 0},
                 {VehicleType::Car, 8.01f, 40, 0.8f},
                 {VehicleType::Car, 45.01f, 60, 0.8f},
                 {VehicleType::Car, 65.01f, 100, 0.8f},
                 {VehicleType::Bicycle, 30, 15, 0.5f}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.speed);
        const auto person = Person();
        const auto ragdoll = person->GetAgentComponent<RagdollHelper>();
        vehicle->type = one.type;
        vehicle->Rigidbody()->SetVelocity({one.speed / 3.6f, 0, 0});
        // The second contact with the same vehicle must add nothing: at 8.01 km/h the loss stays
        // 40 and does not become 80.
        for (int twice = 0; twice < 2; ++twice)
            person->GetAgentComponent<RagdollInteractor>()->ProcessColliderEnter(
                object->FindComponent<engine::Collider>());
        EXPECT_EQ(500 - person->Health()->GetCurrentHealthNumeric(), one.damage);
        EXPECT_EQ(ragdoll->Ragdolled(), one.damage > 0);
        if (one.damage > 0)
            EXPECT_NEAR(ragdoll->BodyParts()[0].rigidbody->Velocity().x, one.speed / 3.6f * one.kept, 0.01f);
        person->Despawn();
    }
    // Four of the five cases knock somebody down, each with two contacts, but only three messages
    // are expected.
    EXPECT_EQ(news, 3);
}

TEST_F(HighGround, TheHeroIsThrownDownAndWalksOn) {
    const auto ragdoll = hero->RagdollHelper();
    Hold(engine::KeyCode::W);
    Wait(1);
    const float speed = Velocity().z;
    ragdoll->OnRagdollStart().Add(hero.Get(), [this] { hero->Rigidbody()->SetVelocity({}); }); // as minds do
    ragdoll->SetRagdolled(true);
    // The listener has stopped the hero's own body by now, so the parts can only have this speed
    // if it was taken over independently of what the listener does.
    EXPECT_NEAR(ragdoll->BodyParts()[0].rigidbody->Velocity().Length(), speed, 1);
    EXPECT_TRUE(hero->Rigidbody()->IsKinematic());
    Hold(engine::KeyCode::W, false);
    Wait(5);
    EXPECT_FALSE(ragdoll->Ragdolled() || hero->Rigidbody()->IsKinematic());
    const float before = Place().z;
    Hold(engine::KeyCode::W);
    Wait(1);
    EXPECT_GT(Place().z, before + 1);

    // Two hold his body: it is free when both let go.
    hero->RigidbodyHelper()->SetKinematic(true, hero);
    hero->RigidbodyHelper()->SetKinematic(true, ragdoll);
    hero->RigidbodyHelper()->SetKinematic(false, hero);
    EXPECT_TRUE(hero->Rigidbody()->IsKinematic());
    hero->RigidbodyHelper()->SetKinematic(false, ragdoll);
    EXPECT_FALSE(hero->Rigidbody()->IsKinematic());
}

TEST_F(HighGround, AParkedCarThatHeRunsIntoDoesNotKnockHimDown) {
    const auto vehicle = [&](Vector3 place) {
        engine::Ref<VehicleComponents> spawned;
        director->GetManager<VehicleSpawner>()->SpawnVehicle("Vehicle.Car", ground->PointToWorld(place),
                                                             ground->Rotation() * engine::Quaternion::Euler(0, 90, 0),
                                                             [&](const auto& made) { spawned = made; });
        // The vehicle arrives through a callback, so time is stepped until it is there. EXPECT is
        // used because ASSERT returns without a value, which a lambda returning a vehicle does not
        // allow.
        EXPECT_TRUE(support::StepUntil([&] { return bool(spawned); }));
        return spawned;
    };
    const auto parked = vehicle({0.6f, 0.5f, 9});
    const float health = hero->Health()->GetCurrentHealthNumeric();
    Wait(1);
    const Vector3 rest = parked->Position();
    Hold(engine::KeyCode::W), Hold(engine::KeyCode::LeftShift);
    Wait(3);
    Hold(engine::KeyCode::W, false), Hold(engine::KeyCode::LeftShift, false);
    EXPECT_LT((parked->Position() - rest).Flat().Length(), 0.01f) << "its brake holds";
    EXPECT_EQ(hero->Health()->GetCurrentHealthNumeric(), health);

    const auto rock = engine::Sceneling::Create("rock"); // it keeps upright, too
    rock->SetPosition(parked->Position() + ground->Rotation() * Vector3{0, 0.4f, 4});
    rock->AddComponent<engine::SphereCollider>();
    const auto body = rock->AddComponent<engine::Body>();
    body->SetMass(400);
    // Without rotation it slides straight at the car and does not roll. This is the counterpart to
    // the check above: the car withstands a runner but is not immovable.
    body->SetFrozen(engine::Freeze::Rotation);
    body->SetVelocity(ground->Rotation() * Vector3{0, 0, -15});
    Wait(1);
    EXPECT_GT((parked->Position() - rest).Flat().Length(), 0.1f) << "what rams it moves it";
    rock->Destroy();
    parked->Despawn();
    const auto rolling = vehicle(Place() + Vector3{0, 0.5f, 6});
    rolling->Rigidbody()->SetVelocity(ground->Rotation() * Vector3{0, 0, -15});
    Wait(2);
    EXPECT_LT(hero->Health()->GetCurrentHealthNumeric(), health) << "an empty one that comes at him";
}

TEST_F(City, RagdollInTheSeaRecoversIntoSwimming) {
    hero->Sceneling()->SetPosition({330, 26, 130});
    const auto ragdoll = hero->RagdollHelper();
    ragdoll->ApplyForce({3, 0, 0}, 3);
    Wait(2.9f);
    const Vector3 lying = ragdoll->hipsBone->Position();
    Wait(0.4f);
    EXPECT_TRUE(hero->SwimController()->Running() && !ragdoll->VeryRagdolled());
    // The change to swimming must take over the body where it floats and not pull it elsewhere.
    EXPECT_LT(Distance(ragdoll->hipsBone->Position(), lying), 0.7f);
    Wait(1);
    EXPECT_FALSE(ragdoll->Ragdolled());
}
