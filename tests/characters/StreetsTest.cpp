/*
 * Plays the city at large: the hero is moved to three places, and at each the crowd has to fill
 * up, keep within reach, stand on the ground and walk. The spawner is then switched off and
 * emptied, and single people are placed by a road to run, to be thrown down and to pursue the
 * hero. Counts taken before and after show that people are reused and that nothing was logged as a
 * failure.
 */
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "support/Faint.h"
#include "support/Journey.h"
#include "support/Steps.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/ambient/AIActivityManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/FearData.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/crime/CrimeManager.h"
#include "world/gameplay/CityGameplayDirector.h"
#include "world/gameplay/QualitySchemeManager.h"
#include "world/player/camera/CameraManager.h"
#include "world/population/HumanSpawner.h"
#include "world/population/PlainView.h"
#include "world/population/VehicleSpawner.h"

using namespace App;
using engine::Ref;
using engine::Vector3;

TEST_F(Journey, PeopleWalkTheStreetsWhereverTheHeroGoes) {
    Loader()->LoadGame();
    ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    // Compared with the count at the end, so that failures logged before this point do not matter.
    const int failures = engine::Log::Failures();
    const support::FrameRate rate(30);
    const auto director = engine::Scenes::Find<CityGameplayDirector>();
    const auto hero = director->Player();
    const auto spawner = director->HumanSpawner();
    director->GetManager<VehicleSpawner>()->SetCanSpawn(false); // drivers do not walk
    // Two metres beyond the distance at which people despawn; the frightened and those with a
    // target get 16 more below.
    const float reach = float(director->QualityScheme()->GetScheme().humanSpawn.DespawnDistance) + 2;
    const auto all = [] {
        engine::List<Ref<EnemyAgent>> people;
        engine::Scenes::FindAll(people, true);
        return people.Count();
    };
    std::set<std::string> kinds;
    int walking = 0;
    for (const Vector3 place : {hero->Position(), Vector3{352, 20.2f, 307.5f}, Vector3{233, 20.2f, 367.5f}}) {
        hero->Sceneling()->SetPosition(place);
        support::StepSeconds(25);
        ASSERT_GE(spawner->GetHumanCount(), spawner->MaxHumanCount() / 4);
        // The last may be a couple and a walker, and those of the small scenes come on top.
        const auto scenePeople = std::ranges::count_if(spawner->SpawnedEnemies(), [](const auto& one) {
            const auto point =
                one->Blackboard()->template GetValue<Ref<AIActivityPoint>>(EnemyBlackboardKey::ActivityPoint);
            return point && !point->IsForNewcomers();
        });
        ASSERT_LE(spawner->GetHumanCount() - scenePeople, spawner->MaxHumanCount() + 2);
        std::map<uint64_t, Vector3> before;
        // Keyed by object id, so that after five seconds each person is compared with his own
        // earlier place.
        for (const auto& one : spawner->SpawnedEnemies()) before[one->Component::Sceneling()->Id()] = one->Position();
        support::StepSeconds(5);
        for (const auto& one : spawner->SpawnedEnemies()) {
            if (one->GetVehicle()) continue; // riders sit above the ground and despawn with their vehicle
            const Vector3 at = one->Position();
            EXPECT_TRUE(one->IsAlive());
            EXPECT_LT(Distance(at, hero->Position()), one->IsScared() || one->HasTarget() ? reach + 16 : reach)
                << one->Settings()->ID();
            const auto sight = one->Blackboard()
                                   ->GetValue<Ref<AIActivityPoint>>(EnemyBlackboardKey::ActivityPoint)
                                   .As<StreetActivityPoint>();
            if (sight && sight->IsSeat()) continue; // on a ladder
            // The ray starts a metre above the feet and reaches two below them, so it finds ground
            // that is slightly higher as well as ground he floats above.
            const auto ground = engine::Physics::CastRay(at + Vector3::Up, -Vector3::Up, 3,
                                                         {.layers = LayerMasks::Obstacles, .hitsTriggers = false});
            EXPECT_NEAR(ground.point.y, at.y, 0.35f) << at.x << " " << at.z; // a living statue has a pedestal
            const auto was = before.find(one->Component::Sceneling()->Id());
            // The condition adds 0 or 1: it counts those who were there five seconds ago and are
            // now more than 3 m away.
            walking += was != before.end() && Distance(was->second, at) > 3;
            // The list contains the person himself, whom the first half of the condition lets
            // pass.
            for (const auto& other : spawner->SpawnedEnemies())
                EXPECT_TRUE(one == other || Distance(other->Position(), at) > 0.25f) << at.x << ' ' << at.z;
            kinds.insert(one->Settings()->ID());
        }
    }
    EXPECT_GE(walking / 3, spawner->MaxHumanCount() / 8); // on average; the others sit, chat, perform or have just come
    EXPECT_GT(kinds.size(), 8u);

    // Returns made straight after the call, so it relies on SpawnForce() invoking the callback
    // before it returns.
    const auto pedestrian = [&](Vector3 place) {
        Ref<EnemyAgent> made;
        spawner->SpawnForce("Civil.Ben", place, {}, false, [&](const auto& agent) { made = agent; });
        return made;
    };
    const Vector3 road{300, 20.1f, 330};
    // Switched off before the crowd is sent away, or the spawner could fill the street again.
    spawner->SetCanSpawn(false);
    spawner->DespawnAll();
    hero->Sceneling()->SetPosition(road + Vector3{8, 0, 10});
    support::StepSeconds(2);
    const int ready = all(); // with those who were made for the small scenes around

    // Whoever runs falls as fast as he ran.
    const Ref<EnemyAgent> runner = pedestrian(road + Vector3{7, 0, -8});
    support::StepSeconds(0.2f);
    runner->SetFear({FearType::GunFire, runner->Position() + Vector3{1, 0, 0}, hero, float(engine::Time::Now()) + 20});
    Vector3 was;
    for (int tries = 0; tries < 20; ++tries) { // somebody may stand in his way at first
        was = runner->Position();
        support::StepSeconds(0.5f);
        // More than 1.5 m in half a second is over 3 m/s. Leaving the loop at that moment means
        // that he is running when the ragdoll takes over.
        if (Distance(was, runner->Position()) > 1.5f) break;
    }
    runner->RagdollHelper()->SetRagdolled(true);
    EXPECT_GT(runner->RagdollHelper()->BodyParts()[0].rigidbody->Velocity().Length(), 2);
    spawner->Despawn(runner, false); // or another one would be made

    // Thrown onto the road, he gets up and goes back to the pavement.
    const Ref<EnemyAgent> one = pedestrian(road + Vector3{7, 0, 0});
    support::StepSeconds(0.2f);
    one->Component::Sceneling()->SetPosition(road);
    one->RagdollHelper()->ApplyForce({0, 1, 0}, 1);
    support::StepSeconds(1);
    EXPECT_TRUE(one->RagdollHelper()->Ragdolled() && Distance(one->Position(), road) < 3);
    const auto isBack = [&] {
        return !one->RagdollHelper()->Ragdolled() && std::abs(one->Position().x - road.x) > 3.4f;
    };
    // Looks once a second and stops early; the 30 seconds are only the limit.
    for (int second = 0; second < 30 && !isBack(); ++second) support::StepSeconds(1);
    EXPECT_TRUE(isBack());
    // Whoever is wanted is run after, onto the road too, or shot at.
    hero->Sceneling()->SetPosition(road);
    const auto cop =
        spawner->Spawn(EnemyType::Police, road + Vector3{7, 0, 0}, true, false, {}, HumanSpawner::SpawnedSex::Random);
    // The hero stands 7 m away towards -x, so this turns the officer to face him.
    cop->Component::Sceneling()->SetRotation(engine::Quaternion::Look({-1, 0, 0}));
    director->CrimeManager()->SetCrime(1.5f * director->CrimeManager()->Threshold(1));
    const float health = hero->Health()->GetCurrentHealth();
    // Either outcome will do: he has come within 3 m, or he has hurt the hero from where he stood.
    const auto isCaught = [&] {
        return Distance(cop->Position(), hero->Position()) < 3 || hero->Health()->GetCurrentHealth() < health;
    };
    for (int second = 0; second < 20 && !isCaught(); ++second) support::StepSeconds(1);
    EXPECT_TRUE(isCaught()) << cop->Position().x << ' ' << cop->Position().z;
    EXPECT_EQ(all(), ready); // they come again, nobody is made anew
    EXPECT_EQ(engine::Log::Failures(), failures);
}
