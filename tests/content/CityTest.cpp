/*
 * Loads the small city with drawing off and measures it with rays, capsules and path queries, so
 * that moved colliders, layers or navigation areas show up as a wrong number. The fixture loads
 * the scene anew for each test. The tests then ask physics and navigation about the same places,
 * because a spot can have ground and still have no way to it.
 */
#include "engine/assets/Assets.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Fixture.h"
#include "engine/scene/Layers.h"

using namespace engine;

/// The city as those who live in it need it.
class City : public SceneTest {
protected:
    City() {
        Loop::SetDrawing(false);
        Assets::SetWaiting(true);
        // gtest builds a new fixture for each test, but a static initialiser runs once, so
        // start-up is not repeated while the scene is.
        [[maybe_unused]] static const bool hasStarted = (Loop::RunStartUp(), true);
        Scenes::Load("SmallCity (Simple)");
        Step(3);
        Navigation::FinishCarving();
    }
    // Heights in the tests count from 20: At(0, 3, 0) is the point (300, 23, 300).
    static Vector3 At(float x, float y, float z) { return Vector3{300, 20, 300} + Vector3{x, y, z}; }
    static RayHit Below(Vector3 place) {
        // Shifts bind tighter than the bar, so this joins two single bits and inverts them. Rays
        // therefore pass through the water's surface and meet the bed.
        const LayerMask solid{~(1u << Layers::Find("IgnoreRaycast") | 1u << Layers::Find("WaterSurface"))};
        return Physics::CastRay(place, Vector3::Down, 200, {.layers = solid, .hitsTriggers = false});
    }
    static int LayerOf(const RayHit& hit) { return hit ? hit.object->Layer() : -1; }
};

TEST_F(City, SpawnPointsAreFreeAndConnected) {
    List<Ref<Sceneling>> places;
    for (const char* tag : {"PlayerInitPosition", "HospitalSpawnPosition", "PoliceSpawnPosition"})
        places.Add(Scenes::FindByTag(tag));
    const Ref<Sceneling> people = Scenes::FindByName("people");
    for (int i = 0; i < people->ChildCount(); ++i) places.Add(people->Child(i));
    // Three tagged places and 100 children of "people". Checked before the loop, so that lost
    // places cannot pass by not being looked at.
    ASSERT_EQ(places.Count(), 103);

    NavFilter pavements;
    pavements.areas = 1u << Navigation::FindArea("Walkable") | 1u << Navigation::FindArea("Crossing");
    NavPath path;
    for (const Ref<Sceneling>& place : places) {
        const Vector3 feet = place->Position();
        EXPECT_NEAR(Below(feet + Vector3::Up).point.y, feet.y, 0.05f) << place->Path();
        // The capsule's lower end is 0.5 up, more than its radius of 0.35, so the ground under the
        // feet does not count as an obstacle.
        EXPECT_TRUE(Physics::IsCapsuleFree(feet + Vector3{0, 0.5f, 0}, feet + Vector3{0, 1.5f, 0}, 0.35f,
                                           {.hitsTriggers = false, .without = Scenes::FindByTag("Player")}))
            << place->Path();
        EXPECT_LT(Navigation::Nearest(feet, 3, pavements).distance, 0.4f) << place->Path();
        // A path may be found and still end short, hence the second look at its status.
        EXPECT_TRUE(Navigation::FindPath(places[0]->Position(), feet, pavements, path) &&
                    path.Status() == NavStatus::Complete)
            << place->Path();
    }
}

TEST_F(City, BossesCrossTheRoadInTheDesertButStayOutOfTown) {
    const auto crab = Assets::Load<Blueprint>("Assets/bosses/crab.blueprint.json");
    // Taken from the blueprint's own agent, so the test follows any change to the areas a boss may
    // use.
    const NavFilter boss = crab->Root()->FindComponent<NavAgent>()->Filter();
    NavPath path;
    const auto reaches = [&](Vector3 place) {
        return Navigation::FindPath({1010, 20, 1040}, place, boss, path) && path.Status() == NavStatus::Complete;
    };
    EXPECT_TRUE(reaches({1090, 20, 1100}));
    EXPECT_TRUE(reaches({960, 20, 1190}));
    EXPECT_FALSE(reaches({1060, 20, 850}));
    EXPECT_FALSE(Navigation::Nearest({925, 20, 695}, 20)) << "nobody gets out of the courtyard";
}

TEST_F(City, CanBeClimbedSwumAndStoodOn) {
    // The bounds are relative to height 20. For the roof the ray starts at y 80 and must end
    // between 30 and 31.
    const struct {
        const char* what;
        Vector3 from;
        const char* layer;
        float low, high;
    } cases[] = {
        {"the street", At(0, 3, 0), "Ground", 0, 0.01f},
        {"a roof", At(14.6f, 60, 14.6f - 60), "Climbable", 10, 11},
        {"the tower's platform", At(30, 150, 30), "Climbable", 100, 100.5f},
        {"the middle of the bridge", At(0, 20, -148), "Ground", 5.5f, 6.1f},
        {"the beach", At(40, 3, -85), "Ground", -1, 0},
        {"the deep sea", At(40, 0, -170), "Ground", -15, -14},
        {"the bed before a quay", At(-140, 0, 0), "Ground", -15, -14},
        {"the pond", At(-36, 0, 30), "Ground", -2.5f, -1.5f},
    };
    for (const auto& c : cases) {
        const RayHit hit = Below(c.from);
        EXPECT_EQ(LayerOf(hit), Layers::Find(c.layer)) << c.what;
        EXPECT_GE(hit.point.y, 20 + c.low) << c.what;
        EXPECT_LE(hit.point.y, 20 + c.high) << c.what;
    }
    // Out of the water and up again: quays, and every side of a house
    EXPECT_EQ(LayerOf(Physics::CastRay(At(-140, -2, 10), Vector3::Right, 20, {.hitsTriggers = false})),
              Layers::Find("Climbable"));
    EXPECT_EQ(LayerOf(Physics::CastRay(At(30, 50, 0), Vector3::Forward, 30, {.hitsTriggers = false})),
              Layers::Find("Climbable"));
}
