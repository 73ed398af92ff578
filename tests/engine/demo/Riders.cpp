/*
 * Plays short scenes with people and cars on a flat road and checks where they end up. The fixture
 * builds the road with drawing off, and the tests place templates on it, simulate keys and step
 * the loop by sixtieths of a second. Outcomes are judged from positions, speeds and states, with
 * tolerances because physics decides the details. At the end of each test the failure log must not
 * have grown.
 */
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/demo/DemoCar.h"
#include "engine/demo/DemoRider.h"
#include "engine/demo/DemoTraffic.h"
#include "engine/demo/DemoWalker.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Scene.h"

using namespace engine;

/// People and cars from the city's own templates, on a wide road.
class Riders : public testing::Test {
protected:
    Riders() {
        Loop::SetDrawing(false);
        Scenes::SetActive(Scenes::Create("road"));
        const Ref<Sceneling> road = Sceneling::Create("road");
        // The box is 1 high and centred at -0.5, so the road's surface lies at y = 0.
        road->SetPosition({0, -0.5f, 0});
        road->AddComponent<BoxCollider>()->SetSize({400, 1, 400});
    }
    ~Riders() override {
        Input::ReleaseAll();
        Loop::ShutDown();
        EXPECT_EQ(Log::Failures(), m_Failures);
    }
    static Ref<Sceneling> Put(const std::string& name, Vector3 place) { return Assets::Load<Blueprint>("Assets/templates/" + name + ".blueprint.json")->Instantiate(place, {}); }
    // Steps until the given time is used up; the loop gets fixed steps, so real time plays no
    // part.
    static void Run(float seconds) { for (float t = 0; t < seconds; t += 1 / 60.0f) Loop::Step(1 / 60.0); }
    static void Press(KeyCode key, float seconds) {
        Input::Simulate(key, true);
        Run(seconds);
        Input::Simulate(key, false);
        // A few more steps let the game see the release before the test goes on.
        Run(0.05f);
    }

    // Set before the constructor's body runs, so failures logged while the road is built count
    // against the test too.
    int m_Failures = Log::Failures();
};

TEST_F(Riders, DriveOverSomebodyAndGetOut) {
    const Ref<Sceneling> hero = Put("walker", {-2, 0.01f, 0}), car = Put("car", {1, 0.03f, 0}), other = Put("citizen_a", {1, 0.01f, 14});
    const Ref<DemoRider> rider = hero->AddComponent<DemoRider>();
    hero->FindComponent<DemoWalker>()->SetPlayer(true);
    other->FindComponent<DemoWalker>()->SetHomeRadius(0);
    Run(1);
    Press(KeyCode::E, 0.1f);
    ASSERT_TRUE(rider->Car());

    Input::Simulate(KeyCode::W, true);
    bool wasDown = false;
    // Three seconds of driving. The fall is gathered in every step because he gets up again later,
    // and a check at the end could miss it.
    for (int i = 0; i < 180; ++i) Loop::Step(1 / 60.0), wasDown |= other->FindComponent<DemoWalker>()->IsDown();
    Input::Simulate(KeyCode::W, false);
    EXPECT_TRUE(wasDown);
    EXPECT_GT(car->Position().z, 15);
    EXPECT_LT(Distance(hero->Position(), car->FindDeep("SeatDriver")->Position()), 0.1f);
    while (rider->Car()->Speed() > 1) Press(KeyCode::Space, 0.1f);

    Press(KeyCode::E, 0.1f);
    EXPECT_FALSE(rider->Car());
    Run(1);
    EXPECT_NEAR(hero->Position().y, 0, 0.05f);
    // He must stand 1.2 to 2 away from the car's centre: beside it, neither inside nor far off.
    EXPECT_NEAR(Distance(hero->Position(), car->Position()), 1.6f, 0.4f);
    const Vector3 start = hero->Position();
    Press(KeyCode::W, 1);
    EXPECT_GT(Distance(hero->Position(), start), 2);
    Run(6);
    EXPECT_FALSE(other->FindComponent<DemoWalker>()->IsDown());
}

TEST_F(Riders, TrafficGoesRoundAndWaitsForPeople) {
    const List<Vector3> way{{20, 0, 30}, {-20, 0, 30}, {-20, 0, -30}, {20, 0, -30}};
    // The taxi starts at the last corner and drives towards the first along x = 20, with the
    // person halfway at z = 0.
    const Ref<Sceneling> car = Put("taxi", {20, 0.03f, -30}), person = Put("citizen_b", {20, 0.01f, 0});
    person->FindComponent<DemoWalker>()->SetHomeRadius(0);
    car->AddComponent<DemoTraffic>()->SetWay(way);
    Run(6);
    // It has to stop short of the person, between z = -6.5 and -1.5.
    EXPECT_NEAR(car->Position().z, -4, 2.5f);
    EXPECT_FALSE(person->FindComponent<DemoWalker>()->IsDown());

    person->Destroy();
    bool reached[4] = {};
    // 2700 steps are 45 seconds. From z = -4 round to the starting corner is 34 + 40 + 60 + 40 =
    // 174, so the taxi needs about 4 per second.
    for (int i = 0; i < 60 * 45; ++i) {
        Loop::Step(1 / 60.0);
        for (int corner = 0; corner < 4; ++corner) reached[corner] |= Distance(car->Position().Flat(), way[corner]) < 4.5f;
    }
    for (const bool wasThere : reached) EXPECT_TRUE(wasThere);

    // The player takes it over: the driver is gone, and nobody else steers.
    const Ref<Sceneling> driver = Sceneling::Create("Driver", car);
    Put("walker", car->Position() + car->Right() * -2)->AddComponent<DemoRider>()->GetIn(car->FindComponent<DemoCar>());
    EXPECT_FALSE(driver);
    Press(KeyCode::Space, 4);
    EXPECT_LT(std::abs(car->FindComponent<DemoCar>()->Speed()), 0.1f);
}
