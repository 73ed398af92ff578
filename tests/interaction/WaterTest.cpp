/*
 * Drops bodies into two overlapping lakes with a dry room inside and checks what floats, sinks,
 * drowns or is left alone. The fixture runs the scene, then hands its manager to the static
 * WaterManager. Tests place objects with Drop, let a number of steps pass and read position,
 * velocity or drag. The surface is at 10 and the bottom at 0, so a y below 0 means that the water
 * did not hold the object.
 */
#include "world/water/Water.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "util/SmallScene.h"
#include "world/characters/damage/Health.h"
#include "world/vehicles/boats/WatersManager.h"
#include "world/water/CustomWaterUpforce.h"
#include "world/water/WaterManager.h"

using namespace App;
using engine::Ref;
using engine::Vector3;

ENGINE_DESCRIBE(App::SmallSceneRoot) {}

namespace {

/// A lake from 0 to 10 m up with a dry room in it, and a second one that overlaps it.
struct Waters : SmallScene {
    Waters() {
        lake =
            AddFrom(
                R"({"tag": "Water", "layer": "Water", "position": [0, 5, 0], "components": {"Water": {}, "BoxCollider": {"m_Size": [100, 10, 100], "m_IsTrigger": true}}})")
                ->FindComponent<Water>();
        AddFrom(
            R"({"tag": "Water", "layer": "Water", "position": [60, 5, 0], "components": {"Water": {}, "BoxCollider": {"m_Size": [100, 10, 100], "m_IsTrigger": true}}})");
        room = AddFrom(
            R"({"tag": "UnderwaterBlocker", "position": [-30, 3, 0], "rotation": [0, 45, 0], "components": {"BoxCollider": {"m_Size": [10, 6, 2], "m_IsTrigger": true}}})");
        const auto manager = Add<WatersManager>();
        Run();
        WaterManager::Initialize(manager);
    }
    // WaterManager keeps static state, so it is cleared after each test. One test has already
    // called Deinitialize by then, so a second call has to do no harm.
    ~Waters() override { WaterManager::Deinitialize(); }

    Ref<engine::Sceneling> Drop(Vector3 position, const std::string& components, const char* tag = "Breakable") {
        const auto object = AddFrom(R"({"tag": ")" + std::string(tag) +
                                    R"(", "active": false, "components": {"BoxCollider": {}, )" + components + "}}");
        // The object is created inactive and moved first; otherwise it would come to life at the
        // origin, at the edge of the lake's box.
        object->SetPosition(position);
        object->SetActive(true);
        return object;
    }

    Ref<Water> lake;
    Ref<engine::Sceneling> room;
};

TEST_F(Waters, ReportWhatIsSubmerged) {
    // The surface itself counts as water. The second lake reaches from x 10 to 110 and covers 105.
    // The room is 10 long, 2 wide and turned by 45 degrees: an offset of 3, -3 lies 4.24 along its
    // length, within 5, while 3, 3 lies 4.24 across it, beyond 1. Its top is at 6, so 6.1 is wet
    // again.
    const struct {
        Vector3 point;
        bool isWater;
    } cases[] = {{{0, 10, 0}, true},  {{0, 10.01f, 0}, false}, {{0, -0.01f, 0}, false},
                 {{105, 5, 0}, true}, {{-30, 3, 0}, false},    {{-27, 3, -3}, false},
                 {{-27, 3, 3}, true}, {{-30, 6.1f, 0}, true}}; // the room stands askew
    for (const auto& c : cases)
        EXPECT_EQ(WaterManager::IsInsideWater(c.point), c.isWater) << c.point.x << ' ' << c.point.y;
    EXPECT_EQ(WaterManager::GetWaterOnPosition({20, 5, 0}), lake);
    room->SetActive(false);
    EXPECT_TRUE(WaterManager::IsInsideWater(Vector3{-30, 3, 0}));
    WaterManager::Deinitialize();
    EXPECT_FALSE(WaterManager::IsInsideWater(Vector3{0, 5, 0}));
}

TEST_F(Waters, FloatLightBodiesAndDampTheRest) {
    const auto light = Drop({0, 12, 0}, R"("Body": {"m_Mass": 1})");
    // x 30 lies in both lakes, which must not double the lift.
    const auto inBoth = Drop({30, 12, 0}, R"("Body": {"m_Mass": 1})");
    const auto heavy = Drop({-10, 12, 0}, R"("Body": {"m_Mass": 500})");
    const auto inRoom = Drop({-30, 5, 0}, R"("Body": {"m_Mass": 1})");
    Step(20);
    EXPECT_LT(inRoom->Position().y, 1) << "it falls in the room";
    EXPECT_GT(heavy->FindComponent<engine::Body>()->Velocity().y, -5);
    Step(180);
    EXPECT_NEAR(light->Position().y, 10.5f, 0.1f)
        << "half of its weight is lifted at the surface, and a metre above it nothing";
    EXPECT_NEAR(inBoth->Position().y, light->Position().y, 0.01f) << "lifted once";
    EXPECT_LT(heavy->Position().y, 0);
}

TEST_F(Waters, LiftAgainWhatLeftADryRoom) {
    const auto diver = Drop({0, 5, 0}, R"("Body": {"m_Mass": 1})");
    const auto guest = Drop({-30, 3, 0}, R"("Body": {"m_Mass": 1})");
    Step(10);
    const auto body = diver->FindComponent<engine::Body>();
    for (int i = 0; i < 2; ++i) { // the lake lets go of him at its next check
        diver->SetPosition({-28, 5, -2});
        // Each round restarts him at rest, so the speed read after the second comes from falling
        // in the room and not from an earlier movement.
        body->SetVelocity({});
        Step(20);
    }
    EXPECT_LT(body->Velocity().y, -3) << "it falls in the room";
    diver->SetPosition({0, 3, 0});
    guest->SetPosition({10, 3, 0});
    Step(200);
    for (const auto& swimmer : {diver, guest}) EXPECT_NEAR(swimmer->Position().y, 10.5f, 0.1f);
}

TEST_F(Waters, DrownEnemiesButNotTheirBodies) {
    const auto swimmer = Drop({0, 11, 0}, R"("Body": {}, "Health": {})", "Enemy");
    const auto body = Drop({5, 11, 0}, R"("Body": {}, "Health": {})", "Enemy");
    const auto guest = Drop({-30, 4, 0}, R"("Body": {}, "Health": {})", "Enemy");
    body->FindComponent<Health>()->Kill(nullptr, DamageTypes::None, 0);
    Step(10);
    EXPECT_TRUE(swimmer->FindComponent<Health>()->Dead());
    EXPECT_FALSE(guest->FindComponent<Health>()->Dead());
    Step(100);
    EXPECT_GT(body->Position().y, 9);
    EXPECT_LT(swimmer->Position().y, 0) << "who drowns sinks";
}

TEST_F(Waters, LetWrecksSinkAfterAWhile) {
    // The curve holds full force up to 0.8 and drops to none at 1; with a multiplier of 0.04 these
    // points are reached at times of 20 and 25.
    const auto car = Drop(
        {0, 12, 0},
        R"("Body": {"m_Mass": 800, "m_AngularDrag": 0.1}, "CustomWaterUpforce": {"curve": [[0, 1, 0, 0], [0.8, 1, 0, 0], [1, 0, 0, 0]], "timeMultiplier": 0.04})");
    const auto force = car->FindComponent<CustomWaterUpforce>();
    const auto body = car->FindComponent<engine::Body>();
    const auto isBraked = [&] { return body->AngularDrag() > 0.3f; };
    EXPECT_FALSE(force->ActiveWater());
    Step(360);
    EXPECT_EQ(force->ActiveWater(), lake);
    EXPECT_TRUE(force->IsUnderWater() && isBraked());
    // From 11 down to 7 are four metres, and four quarters carry the full weight.
    EXPECT_NEAR(car->Position().y, 7, 0.1f)
        << "a quarter of its weight for each metre, counted from one above the surface";
    Step(400);
    EXPECT_LT(car->Position().y, -1);
    // Below the bottom of the lake the car is out of the water again, so its drag has to fall back
    // from the raised value.
    EXPECT_FALSE(force->IsPartialyUnderWater() || isBraked());
}

TEST_F(Waters, ForgetWhatWasTakenOutOfThem) {
    const auto car = Drop({0, 5, 0}, R"("Body": {"m_IsKinematic": true}, "CustomWaterUpforce": {})");
    const auto force = car->FindComponent<CustomWaterUpforce>();
    Step(20);
    EXPECT_TRUE(force->IsUnderWater());
    car->SetActive(false);
    // The car moves beyond both lakes while it is inactive, so the lake has to be forgotten
    // without the car being seen to leave it. Its height of 5 is still below the surface, so
    // height alone would give the wrong answer.
    car->SetPosition({300, 5, 0});
    car->SetActive(true);
    Step(20);
    EXPECT_FALSE(force->IsPartialyUnderWater()) << "dry land, lower than the lake";
}

}
