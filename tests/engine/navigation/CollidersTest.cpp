/*
 * Turns a scene of colliders into ground through a NavSurface and asks at each object's place
 * which area is found there. One loop step lies between setting up the surface and asking.
 */
#include "Ground.h"
#include "engine/navigation/NavSurface.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"

using namespace engine;

namespace {

struct FromColliders : GroundTest {
    static Ref<Sceneling> Box(const char* name, Vector3 position, Vector3 size) {
        const auto object = Sceneling::Create(name);
        object->SetPosition(position);
        object->AddComponent<BoxCollider>()->SetSize(size);
        return object;
    }
};

}

/// A floor with things on it: who stands in the way, and what the ground there is.
TEST_F(FromColliders, UsesOnlySolidStaticColliders) {
    // The yard from SetUp has to go, or its ground would answer the queries below.
    Navigation::Remove(handle);
    Box("floor", {0, 0.5f, 0}, {60, 1, 60});
    Box("wall", {-20, 2, 0}, {3, 2, 3});
    Box("trigger", {-10, 2, 0}, {3, 2, 3})->FindComponent<BoxCollider>()->SetTrigger(true);
    Box("barrel that falls", {0, 2, 0}, {3, 2, 3})->AddComponent<Body>();
    Box("left out", {10, 2, 0}, {3, 2, 3})->AddComponent<NavGround>()->m_IsLeftOut = true;
    Box("road", {20, 0.55f, 0}, {3, 1, 3})->AddComponent<NavGround>()->m_Area = "Road";
    // It reaches from y = 1 to 41, while the surface's box ends at 10. It still has to block the
    // ground.
    Box("house taller than the surface", {0, 21, -20}, {9, 40, 9});
    Box("far away", {0, 0.5f, 200}, {60, 1, 60});
    const auto ball = Sceneling::Create("ball");
    ball->SetPosition({0, 1, 20});
    ball->AddComponent<SphereCollider>()->SetRadius(2);

    const auto surface = Sceneling::Create("surface")->AddComponent<NavSurface>();
    surface->SetBox({}, {100, 20, 100});
    Loop::Step(0.02);
    const struct {
        Vector3 at;
        int area;
    } cases[]{{{-20, 1, 0}, -1},  {{-10, 1, 0}, Grass}, {{0, 1, 0}, Grass}, {{10, 1, 0}, Grass},
              {{20, 1, 0}, Road}, {{0, 1, 200}, -1},    {{0, 1, 20}, -1},   {{0, 1, -20}, -1}};
    // Area -1 means that no ground was found within 0.6 m; the blocking things are wide enough for
    // that at their middle.
    for (const auto& c : cases) EXPECT_EQ(Navigation::Nearest(c.at, 0.6f).area, c.area) << c.at.x << ' ' << c.at.z;

    // Switching the surface off has to take its ground along.
    surface->Sceneling()->SetActive(false);
    EXPECT_FALSE(Navigation::Nearest({0, 1, 0}, 99));
}
