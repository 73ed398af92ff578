/*
 * Opens the water showcase with F7 and plays it with keys and mouse clicks, then burns a fuel drum
 * with the laser. Clicks are given as points in the world and turned into pixels by the main
 * camera. Success is read off the scene: an effect's component turns up and vanishes, a victim
 * dies, a drum's reference becomes empty.
 */
#include "engine/render/Camera.h"
#include "support/PowerStage.h"
#include "world/abilities/effects/QvSharkController.h"
#include "world/abilities/showcase/WaterShowcase.h"

namespace {

using namespace engine;
using namespace support;

class Showcase : public PowerStage {
protected:
    void Click(Vector3 point) {
        const Vector3 pixel = Camera::Main()->WorldToScreen(point);
        Input::SimulateMouse({pixel.x, pixel.y});
        Press(KeyCode::MouseLeft);
    }
    static Ref<Sceneling> Named(const char* name) {
        for (const auto& root : Scenes::Active()->Roots())
            if (root->Name().starts_with(name)) return root;
        return {};
    }
};

TEST_F(Showcase, KeysAndClicksCastWaterAndSummonAShark) {
    Press(KeyCode::F7);
    Input::SetCursorLocked(false);
    const auto tossed = Named("showcase")->FindDeep("TossedBall");
    ASSERT_TRUE(StepUntil([&] { return tossed->Position().y > Origin.y + 1; }, 1));
    for (const auto& [key, water] : {std::pair{KeyCode::W, "ball"}, {KeyCode::R, "tube"}}) {
        Press(key);
        Click(Origin + Vector3{0, 0, 12});
        // Found first, gone later: without the first wait, the second would pass at once for water
        // that was never cast.
        ASSERT_TRUE(StepUntil([&] { return bool(Scenes::Find<App::DestroyAnimCallback>()); }, 2)) << water;
        Screenshot(std::string("showcase-") + water);
        EXPECT_TRUE(StepUntil([&] { return !Scenes::Find<App::DestroyAnimCallback>(); }, 3)) << water;
    }
    person = SpawnVictim({1.5f, 0, 9});
    StepSeconds(0.5f);
    Click(PersonHips());
    EXPECT_TRUE(StepUntil([&] { return IsPersonDead(); }, 8));
}

TEST_F(Showcase, ALaserBurstsTheFuelDrum) {
    const auto drum = Place("Assets/abilities/showcase/fuel_drum.blueprint.json", {0, 0, 8});
    Slot("Ability.LaserBeam");
    LookAt(drum->Position() + Vector3::Up * 0.5f);
    Hold(PowerKey);
    // A reference to a destroyed object tests as false.
    EXPECT_TRUE(StepUntil([&] { return !drum; }, 5));
    Hold(PowerKey, false);
    StepSeconds(0.2f);
    Screenshot("fuel-drum");
}

}
