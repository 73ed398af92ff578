/*
 * Puts a taxi and a citizen from the templates on a wide road and lets the taxi drive a rectangle.
 * It first has to stop for the person in its way and then, once the person is gone, complete the
 * round.
 */
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/loop/Loop.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Scene.h"
#include "frontend/samples/DemoCar.h"
#include "frontend/samples/DemoTraffic.h"
#include "frontend/samples/DemoWalker.h"
#include "support/Steps.h"

using namespace engine;

/// People and cars from the city's own templates, on a wide road.
class Riders : public testing::Test {
protected:
    Riders() {
        Loop::SetDrawing(false);
        Scenes::SetActive(Scenes::Create("road"));
        const Ref<Sceneling> road = Sceneling::Create("road");
        road->SetPosition({0, -0.5f, 0});
        road->AddComponent<BoxCollider>()->SetSize({400, 1, 400});
    }
    ~Riders() override {
        Loop::ShutDown();
        // Compared after the shutdown, so failures logged while the scene is torn down count too.
        // The member took its value before the constructor's body ran, so those from building the
        // road do as well.
        EXPECT_EQ(Log::Failures(), m_Failures);
    }
    static Ref<Sceneling> Put(const std::string& name, Vector3 place) {
        return Assets::Load<Blueprint>("Assets/templates/" + name + ".blueprint.json")->Instantiate(place, {});
    }
    static void Run(float seconds) { support::StepSeconds(seconds); }

    int m_Failures = Log::Failures();
};

TEST_F(Riders, TrafficGoesRoundAndWaitsForPeople) {
    const List<Vector3> way{{20, 0, 30}, {-20, 0, 30}, {-20, 0, -30}, {20, 0, -30}};
    const Ref<Sceneling> car = Put("taxi", {20, 0.03f, -30}), person = Put("citizen_b", {20, 0.01f, 0});
    person->FindComponent<DemoWalker>()->SetHomeRadius(0);
    car->AddComponent<DemoTraffic>()->SetWay(way);
    Run(6);
    // The person stands at z 0, between the start and the first corner, so the taxi should be
    // waiting a few metres short.
    EXPECT_NEAR(car->Position().z, -4, 2.5f);
    EXPECT_FALSE(person->FindComponent<DemoWalker>()->IsDown());

    person->Destroy();
    bool reached[4] = {};
    // The taxi needs some 170 metres to pass all corners, the one it started from last, so it must
    // average almost 4 m/s in these 45 seconds.
    for (int i = 0; i < 60 * 45; ++i) {
        Loop::Step(1 / 60.0);
        for (int corner = 0; corner < 4; ++corner)
            reached[corner] |= Distance(car->Position().Flat(), way[corner]) < 4.5f;
    }
    for (const bool wasThere : reached) EXPECT_TRUE(wasThere);
}
