/*
 * Loads the small city and checks its people: walkers keep moving, nobody is spawned inside
 * somebody else or on a roof, umbrellas follow the rain, and points of activity can be reached.
 * Each test calls Enter first, since it finds the director through which people, player and
 * activities are reached. Watch then samples the crowd once per simulated second and gathers the
 * kinds of activity it meets in a set that outlasts the call. Other tests put questions to the
 * navigation mesh, the colliders and the lanes, mostly without waiting for anybody to walk.
 */
#include "engine/core/Log.h"
#include "engine/core/Payload.h"
#include "engine/math/Random.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Layers.h"
#include "foundation/app/NavMeshAreas.h"
#include "foundation/app/Tags.h"
#include "support/Journey.h"
#include "support/Steps.h"
#include "support/StreetLife.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/NavMeshComponents.h"
#include "world/ai/ambient/AIActivityManager.h"
#include "world/ai/ambient/AIDialogManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/CityGameplayDirector.h"
#include "world/interaction/HandPropsManager.h"
#include "world/jobs/CustomerSpot.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/traffic/RoadGraph.h"
#include "world/weather/WeatherManager.h"

using namespace App;
using engine::Ref;
using engine::Vector3;

namespace {

/// Watches the people of the city, once a second.
class Streets : public Journey {
protected:
    // A failed ASSERT_TRUE only returns from this method. The tests therefore wrap the call in
    // ASSERT_NO_FATAL_FAILURE, or they would go on with an empty director.
    void Enter() {
        Loader()->LoadGame();
        ASSERT_TRUE(Arrives("SmallCity (Simple)"));
        director = engine::Scenes::Find<CityGameplayDirector>();
    }

    /// Fails when somebody who wants to move has stood for `patience` seconds, or when such people form a knot.
    void Watch(int seconds, int patience) {
        // Failures logged before the watch do not count against it, because only the difference is
        // compared at the end.
        const int failures = engine::Log::Failures();
        const auto dialogs = director->GetManager<AIDialogManager>();
        // The raw pointer serves as an identity and is not followed. Somebody seen for the first
        // time gets an entry with a rest of 0.
        std::map<const EnemyAgent*, std::pair<Vector3, int>> rests; // where he is, and for how many seconds
        while (seconds--) {
            support::StepSeconds(1);
            std::vector<Vector3> waiting;
            for (const auto& one : director->HumanSpawner()->SpawnedEnemies()) {
                // A running dialog with a responder is a talk between two; without one it is a
                // phone call.
                if (const AIDialogData* dialog = dialogs->GetRunningDialogFor(one))
                    seen.insert(dialog->Responder ? "chat" : "phone");
                if (one->Blackboard()->GetValue<Ref<AIActivityPoint>>(EnemyBlackboardKey::ActivityPoint))
                    seen.insert("sit");

                auto& [place, rest] = rests[one.Get()];
                // The place is kept while he creeps, so small steps add up: at 0.4 m a second he
                // is 1.6 m away after four seconds and his count starts again. Whoever has no wish
                // to walk starts again every second.
                if (!WantsToWalkOn(*one) || Distance(place, one->Position()) > 1.5f) place = one->Position(), rest = 0;
                // The count rises after a possible reset, so a walker stands at 1. Testing for
                // inequality reports each standstill once: with a patience of 14 it fails at 14
                // and is silent at 15 and later.
                EXPECT_NE(++rest, patience)
                    << one->Sceneling()->Name() << " is stuck at " << place.x << ' ' << place.z << ", "
                    << one->NavMeshAgent()->RemainingDistance() << " m from the end of his path at "
                    << one->NavMeshAgent()->DesiredVelocity().Length() << " m/s";
                // A short halt is no sign of a knot, so only those who have stood for more than
                // five seconds are compared.
                if (rest > 5) waiting.push_back(place);
            }
            // Each one also counts himself, at distance 0, so three within 2 m pass and four fail.
            // The failure is fatal and leaves Watch before the log is compared.
            for (const Vector3 place : waiting)
                ASSERT_LT(std::ranges::count_if(waiting, [&](Vector3 other) { return Distance(place, other) < 2; }), 4)
                    << "a knot at " << place.x << ' ' << place.z;
        }
        EXPECT_EQ(engine::Log::Failures(), failures);
    }

    Ref<CityGameplayDirector> director;
    // Grows over several calls of Watch, so that an activity met in the first minute still counts
    // in the third.
    std::set<std::string> seen;

private:
    support::FrameRate m_Rate{30};

    // Tells somebody who is blocked from somebody with a reason to stand. He must be alive, on
    // foot and have a path, and a vehicle close by excuses his waiting.
    static bool WantsToWalkOn(EnemyAgent& one) {
        const auto navigator = one.NavMeshAgent();
        if (!one.IsAlive() || one.GetVehicle() || !navigator->IsEnabled() || !navigator->HasPath()) return false;
        if (navigator->IsStopped() && !one.AICharacterController()->HasTree()) return false; // a module's "stay"
        std::array<Ref<engine::Collider>, 32> near;
        // Only the first `count` entries are filled, and the search below must end there, because
        // the lambda follows every reference it is given. More than 32 colliders do not fit.
        const int count = engine::Physics::FindInSphere(near, one.Position() + Vector3::Up, 2, {.hitsTriggers = false});
        return std::none_of(near.begin(), near.begin() + count,
                            [](const auto& collider) { return collider->Owner()->Tag() == Tags::Vehicle; });
    }
};

/// Whether a truck on its lane would graze whoever stands there.
bool IsOnLane(Vector3 place) {
    constexpr float Clearance = 1.7f; // metres from the middle of the lane
    engine::List<Ref<RoadSegment>> segments;
    FindRoadSegments(place, 5, segments);
    return std::ranges::any_of(segments, [&](const auto& segment) {
        // Find gives a pointer, null when no lane fits, which any_of reads as yes or no.
        return segment->road->routes.Find([&](const auto& lane) {
            // Here x is the distance sideways from the lane and z what remains of the segment. The
            // bounds on z leave out places before its start or past its end, and 1.6 m to either
            // side counts while 1.8 m does not.
            const Vector3 offset = lane->GetSegmentRemainDistance(segment, place);
            return std::abs(offset.x) < Clearance && offset.z > 0 && offset.z < segment->Length;
        });
    });
}

// TEST_P needs a fixture with a parameter. The number is the random seed, so that a run with a bad
// outcome can be repeated.
class StreetsSoak : public Streets, public testing::WithParamInterface<int> {};

}

// GoogleTest skips names that begin with DISABLED_ unless it is told to run them as well. Six
// places of five minutes each make the half hour, for every seed.
TEST_P(StreetsSoak, DISABLED_NobodyGetsStuckInHalfAnHourAcrossTheDistricts) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    // Seeded after loading, so that random numbers drawn by the loading do not shift those of the
    // watch.
    engine::Random::Seed(GetParam());
    for (const Vector3 place : {Vector3{308, 20.2f, 245.5f},
                                {316, 20.2f, 312},
                                {368, 20.2f, 368},
                                {706, 20.2f, 652},
                                {312, 20.2f, 600},
                                {600, 20.2f, 288}}) {
        director->Player()->SetPositionAndRotation(place, {}, false);
        // A knot ends the run here, while a single stuck person is only noted and the tour goes
        // on.
        ASSERT_NO_FATAL_FAILURE(Watch(5 * 60, 30));
    }
}
// The end of the range is excluded, so the seeds are 1 to 5.
INSTANTIATE_TEST_SUITE_P(Seeds, StreetsSoak, testing::Range(1, 6));

TEST_F(Streets, PeopleSitChatAndPhoneAroundTheCafeAndNobodyGetsStuck) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    // Ends early once all three kinds have been seen, and gives up after three minutes.
    for (int minute = 0; minute < 3 && seen.size() < 3; ++minute) {
        Watch(60, 14);
        director->HumanSpawner()->DespawnAll(); // or the same people walk about in the next minute
    }
    EXPECT_EQ(seen, (std::set<std::string>{"chat", "phone", "sit"}));

    // Nearest finds nothing when there is no mesh within the radius, which is the wanted answer
    // inside a house.
    for (const Vector3 inHouse : {Vector3{372, 20.13f, 372}, {285, 20.13f, 285}})
        EXPECT_FALSE(engine::Navigation::Nearest(inHouse, 1)) << "people would spawn inside";

    EXPECT_FALSE(engine::Navigation::Nearest({315, 21, 291.2f}, 0.5f)) << "people would spawn on the gun stall";

    engine::List<Ref<CustomerSpot>> spots;
    director->Sceneling()->FindAllInChildren(spots, true);
    // With no spots at all the loop below would pass without having checked anything.
    ASSERT_FALSE(spots.IsEmpty());
    // The point is given in the coordinates of the spot and turns with it, so the test holds
    // whichever way a spot faces.
    for (const auto& spot : spots)
        EXPECT_TRUE(engine::Navigation::Nearest(spot->Sceneling()->PointToWorld({2.4f, 0.1f, 0}), 0.8f))
            << spot->Sceneling()->Name();
}

TEST_F(Streets, NobodyAppearsWhereSomebodyElseStands) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    for (int i = 0; i < 12; ++i) {
        // Even stops move along one street, z being 368, 356 and so on down to 308 at stop 10. Odd
        // ones return to a place far from it, so the player makes a long jump each time.
        const Vector3 place = i % 2 ? Vector3{303, 20.2f, 262} : Vector3{368, 20.2f, 368 - 6.0f * float(i)};
        director->Player()->SetPositionAndRotation(place, {}, false);
        support::StepSeconds(3);
        std::string inside;
        const auto isApart = [&] { // whoever arrives out of sight may still leave somebody
            // StepUntil asks again and again, so pairs that have parted since the last try must be
            // dropped.
            inside.clear();
            const auto& people = director->HumanSpawner()->SpawnedEnemies();
            // Comparing addresses takes each pair once and nobody with himself. People in vehicles
            // are left out, since they may share a seat's surroundings.
            for (const auto& one : people)
                for (const auto& other : people)
                    if (one.Get() < other.Get() && !one->GetVehicle() && !other->GetVehicle() &&
                        Distance(one->Position(), other->Position()) <= 0.3f)
                        inside += one->Sceneling()->Name() + " and " + other->Sceneling()->Name() + ", ";
            return inside.empty();
        };
        // The message is put together only after the wait has failed, so it names the pairs of the
        // last try.
        EXPECT_TRUE(support::StepUntil(isApart, 1)) << inside << "at stop " << i;
    }
}

TEST_F(Streets, UmbrellasAreUpInTheRainAndGoneWithTheirOwners) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    // Searches the scenes anew at each call, because props come and go with the people who hold
    // them.
    const auto countOpen = [] {
        engine::List<Ref<HandProp>> props;
        engine::Scenes::FindAll(props);
        return std::ranges::count_if(props, [](const auto& one) {
            return one->IsActive() && one->AssetGUID().find("umbrella") != std::string::npos;
        });
    };
    // Bound by reference, as the wait below depends on seeing the number grow.
    const auto& people = director->HumanSpawner()->SpawnedEnemies();
    ASSERT_TRUE(support::StepUntil([&] { return people.Count() >= 8; }, 30));
    // Without this check an umbrella that was open in dry weather would pass for the effect of the
    // rain.
    EXPECT_EQ(countOpen(), 0);
    engine::Scenes::Find<Weathers::WeatherManager>()->StartRain();
    EXPECT_TRUE(support::StepUntil([&] { return countOpen() > 0; }, 30));
    // Spawning must end before everybody is removed, or newcomers with umbrellas of their own
    // would spoil the count.
    director->HumanSpawner()->SetCanSpawn(false);
    director->Sceneling()->FindChild("streetLife")->SetActive(false); // or others take the places in the small scenes
    director->HumanSpawner()->DespawnAll();
    support::StepSeconds(1);
    EXPECT_LE(countOpen(), people.Count()); // those of small scenes are back
}

TEST_F(Streets, TheHeroBesideATrafficLightIsPassed) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    support::SetStreetLife(false);
    director->Player()->SetPositionAndRotation({226.95f, 20.1f, 356.27f}, {}, false);
    support::StepSeconds(0.7f);
    Ref<EnemyAgent> guard;
    // The guard is handed over through the callback, so the test has to wait until the reference
    // is filled.
    director->HumanSpawner()->SpawnForce("Police.Guard", {227.16f, 20.1f, 365.08f}, {}, false,
                                         [&](const auto& spawned) { guard = spawned; });
    ASSERT_TRUE(support::StepUntil([&] { return bool(guard); }));
    const auto goal = engine::Sceneling::Create("point")->AddComponent<PatrolPoint>();
    goal->Sceneling()->SetPosition({221.97f, 20.1f, 355.78f});
    guard->Blackboard()->SetValue(EnemyBlackboardKey::PatrolPoints, engine::List<Ref<PatrolPoint>>{goal});
    // The goal is about 10.7 m from his start in a straight line. The 25 seconds leave him time
    // for a detour round the hero and the light.
    EXPECT_TRUE(support::StepUntil([&] { return Distance(guard->Position(), goal->Position()) < 1.3f; }, 25));
}

TEST_F(Streets, EverySightHasRoomAndCanBeReached) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    // Tries the helper on a place that lies on a lane. If it answered no everywhere, the check of
    // the scenes below could not fail.
    ASSERT_TRUE(IsOnLane({299, 20, 316}));
    std::string faults;
    for (const auto& point : director->GetManager<AIActivityManager>()->ActivityPoints()) {
        const auto sight = point.As<StreetActivityPoint>();
        if (!sight || sight->IsSeat()) continue; // whoever lies on a lounger steps off it
        const Vector3 place = point->Position();
        // A filter takes one bit per area, so the number of the area becomes a shift.
        const uint32_t yards = 1u << engine::Navigation::FindArea("Court");
        const engine::NavFilter walkable{NavMeshAgents::Humanoid(), 1u << NavMeshAreas::Walkable() | yards,
                                         engine::NavFilter::AreasOwn};
        const auto ground = engine::Navigation::Nearest(place, 0.8f, walkable);
        std::array<Ref<engine::Collider>, 4> found;
        // With its radius the capsule reaches from 0.35 m to 1.75 m above the point, so kerbs and
        // other low things are not obstacles.
        const int count = engine::Physics::FindInCapsule(found, place + Vector3::Up * 0.6f, place + Vector3::Up * 1.5f,
                                                         0.25f, {.hitsTriggers = false});
        const bool isScene = !point->IsForNewcomers(); // has things of its own, and a gap in the mesh to itself
        // People and vehicles move on and do not count. A scene is also excused for the ground and
        // for whatever hangs under the same parent as its point.
        const auto isInTheWay = [&](const Ref<engine::Collider>& one) {
            return one && one->Owner()->Tag() != Tags::Enemy && one->Owner()->Tag() != Tags::Vehicle &&
                   !(isScene && (one->Sceneling()->IsChildOf(point->Sceneling()->Parent()) ||
                                 one->Sceneling()->Layer() == Layers::Ground));
        };
        const auto obstacle = std::find_if(found.begin(), found.begin() + count, isInTheWay);
        // A scene may have no mesh below it, so it only has to keep off the lanes. Other points
        // need mesh within 0.35 m, measured flat, and a missing result is ruled out before its
        // position is read.
        if (isScene ? IsOnLane(place) : !ground || Distance(ground.position.Flat(), place.Flat()) > 0.35f)
            faults += point->Sceneling()->Path() + " is off the pavement\n";
        else if (obstacle != found.begin() + count)
            faults += point->Sceneling()->Path() + " is inside " + (*obstacle)->Sceneling()->Path() + "\n";
    }
    // Faults are gathered first, so that one run names all the bad points.
    EXPECT_TRUE(faults.empty()) << faults;
}

TEST_F(Streets, NobodyWouldSpawnOnARoof) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    const engine::NavFilter pavements{NavMeshAgents::Humanoid(), 1u << NavMeshAreas::Walkable(),
                                      engine::NavFilter::AreasOwn};
    std::string roofs;
    // A grid of 3 m has 400 by 417 points, so a roof narrower than that may slip through.
    for (float x = 100; x < 1300; x += 3)
        for (float z = 100; z < 1350; z += 3) {
            // From a height of 25.5 the radius reaches down to 21.8, so mesh at street level near
            // 20 is not found.
            const auto point = engine::Navigation::Nearest({x, 25.5f, z}, 3.7f, pavements);
            if (!point || point.position.y < 22) continue;
            // The mesh does not say what it lies on, so a short ray from a metre above it finds
            // the collider and with it a name to report.
            const auto hit =
                engine::Physics::CastRay(point.position + Vector3::Up, -Vector3::Up, 2, {.hitsTriggers = false});
            const std::string name = hit ? hit.collider->Sceneling()->Path() : "";
            if (hit && !name.ends_with("Platform") && !name.starts_with("shore/walks")) roofs += name + "\n";
        }
    EXPECT_TRUE(roofs.empty()) << roofs;
}

TEST_F(Streets, NobodyWalksThroughTheTreesAndTablesOfDowntown) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    director->Player()->SetPositionAndRotation({706, 20.2f, 652}, {}, false);
    support::StepSeconds(2); // until they are switched on
    engine::List<Ref<engine::Collider>> solids;
    engine::Scenes::FindAll(solids);
    int count = 0;
    for (const auto& solid : solids) {
        const std::string name = solid->Sceneling()->Path();
        const Vector3 middle = solid->WorldBounds().Center();
        // Keeps solids that belong to a cell of downtown and begin near the ground. Whatever hangs
        // higher than 21 does not block a walker.
        if (!name.starts_with("mainland/downtown/") || name.find("/cell_") == name.npos ||
            solid->WorldBounds().min.y > 21)
            continue;
        ++count;
        // Mesh within 0.1 m of the middle at street level would mean that no hole was cut for this
        // solid.
        EXPECT_FALSE(engine::Navigation::Nearest({middle.x, 20.08f, middle.z}, 0.1f)) << name;
    }
    // If the paths were renamed, the filter would match nothing and the loop would pass unseen.
    EXPECT_GT(count, 20);
}
