/*
 * Plays two developer scenes through simulated keys and mouse clicks and checks the state of the
 * world and the text on the panels. Both fixtures name RestoredRates as their first base, so it is
 * built before the scene driver and destroyed after it, and the process-wide rates are put back
 * last. Clicks and texts go through lookups by scene name, so a name passed to the helpers must
 * exist in the loaded scene.
 */
#include "engine/core/Log.h"
#include "engine/physics/Physics.h"
#include "engine/render/Quality.h"
#include "engine/ui/Text.h"
#include "loot/Screens.h"
#include "support/Journey.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"

using namespace App;
using namespace support;
using engine::KeyCode, engine::Scenes, engine::Vector3;

namespace {

/// The tools change these for the rest of the process.
struct RestoredRates {
    // The physics step returns to the value read at construction; the frame rate and the
    // simulation get fixed values, whatever they were before.
    ~RestoredRates() {
        engine::Time::SetPhysicsDelta(physicsDelta);
        engine::Quality::Current().frameRate = 0;
        engine::Physics::SetSimulating(true);
    }
    float physicsDelta = engine::Time::PhysicsDelta();
};

void ClickPanel(std::string_view name) {
    // The mean of two opposite corners is the middle of the element: (100, 40) and (300, 80) give
    // (200, 60).
    const auto corners = engine::RectTransform::Of(Scenes::FindByName(name))->WorldCorners();
    const Vector3 centre = (corners[0] + corners[2]) / 2;
    engine::Input::SimulateMouse({centre.x, centre.y});
    StepFrames(2);
    Press(KeyCode::MouseLeft);
}

std::string PanelText(std::string_view name) {
    return Scenes::FindByName(name)->FindComponent<engine::Text>()->GetText();
}

class Workshop : RestoredRates, public Screens {
protected:
    Workshop() : Screens("SceneSettings.Workshop") {}
};

class Benchmark : RestoredRates, public Journey {};

}

TEST_F(Workshop, ConesGoWhenTouchedAndTheVehicleKeySeatsTheHero) {
    const auto cone = Scenes::FindByName("cone1");
    Screenshot("workshop");
    Press(KeyCode::W, 2.5f);
    EXPECT_FALSE(cone->IsActive());

    Press(KeyCode::L);
    ASSERT_TRUE(StepUntil([&] { return bool(hero->GetVehicle()); }));
    const auto first = hero->GetVehicle();
    Press(KeyCode::W, 1.5f);
    Press(KeyCode::L);
    // The hero already sits in a vehicle here, so a mere check for one would pass at once; it has
    // to be a different one.
    EXPECT_TRUE(StepUntil([&] { return hero->GetVehicle() && hero->GetVehicle() != first; }));
}

TEST_F(Workshop, ThePanelChangesThePopulationAndStartsTheExplosions) {
    Answer(KeyCode::Escape); // frees the pointer
    StepSeconds(0.6f);
    ClickPanel("showTweaker");
    ClickPanel("maxHumansPlus");
    // Read between the plus and the minus, so the check does not depend on the number the scene
    // starts with: from 7 it reads 8, then expects 7.
    const int people = std::stoi(PanelText("maxHumans"));
    ClickPanel("maxHumansMinus");
    EXPECT_EQ(std::stoi(PanelText("maxHumans")), people - 1);
    Screenshot("workshop_panel", 960, 540);

    ClickPanel("showTweaker");
    ClickPanel("startExplosions");
    Answer(KeyCode::Escape);
    std::vector<engine::Ref<Agent>> crowd;
    for (const float x : {-12.0f, 0.0f, 12.0f}) {
        crowd.push_back(SpawnPerson({x, 0, 28}));
        crowd.back()->FindComponent<IParalyzable>()->Paralyze(1000); // or they all flee from the first explosion
    }
    EXPECT_TRUE(StepUntil(
        [&] {
            return std::ranges::any_of(crowd, [](const auto& one) { return one->Health()->GetCurrentHealth() < 1; });
        },
        30));
}

TEST_F(Benchmark, FliesThroughTheTownAndReports) {
    // Taken before the scene loads, so that failures logged while loading count as well as those
    // of the flight.
    const int failures = engine::Log::Failures();
    Loader()->LoadScene("SceneSettings.Benchmark");
    ASSERT_TRUE(Arrives("Benchmark"));
    const auto camera = engine::Camera::Main();
    ASSERT_TRUE(camera && camera->IsEnabled());
    const FrameRate frames(10);
    ClickPanel("begin");
    StepSeconds(6);
    Screenshot("benchmark_flight");
    ASSERT_TRUE(StepUntil([] { return Scenes::FindByName("begin") && Scenes::FindByName("begin")->IsActive(); }, 30));
    Screenshot("benchmark_result");
    EXPECT_GT(camera->Sceneling()->Position().y, 80);
    EXPECT_TRUE(PanelText("frameCount").starts_with("Total Frames: 2"));
    EXPECT_EQ(engine::Log::Failures(), failures);
}
