/*
 * Measures in real pictures how much of the hero the player can see, and how far the camera gets
 * into a wall. Pictures puts all his renderers on a layer of their own, so that Missing can draw
 * the same view with and without him and compare the points. The first test uses this at walls of
 * the city. The second needs no pictures: it follows the camera's position while he flies along a
 * tower.
 */
#include "engine/platform/Window.h"
#include "engine/render/Renderer.h"
#include "player/City.h"
#include "world/player/ClimbController.h"
#include "world/player/FlyController.h"
#include "world/player/camera/ThirdPersonCamera.h"

using namespace App;
using engine::KeyCode, engine::Vector3;

namespace {

/// The hero in the streets, drawn.
struct Pictures : City {
    static constexpr int HeroLayer = 31; ///< that nothing else uses

    Pictures() {
        if (!engine::Window::IsOpen()) engine::Window::Open({.width = 640, .height = 360, .isHeadless = true});
        engine::List<engine::Ref<engine::Renderer>> body;
        hero->Sceneling()->FindAllInChildren(body);
        for (const auto& part : body) part->Sceneling()->SetLayer(HeroLayer);
    }
    ~Pictures() override { engine::Loop::SetDrawing(false); }

    // Leaves the camera with the given mask; Missing puts the former one back.
    std::vector<engine::Color> Draw(uint32_t layers) const {
        director->Camera()->SetCullingMask(layers);
        director->Camera()->Render(picture);
        return picture->Read();
    }

    /// The share of him that the picture does not show, or that has the colour of what lies behind.
    float Missing() const {
        constexpr uint32_t Hero = 1u << HeroLayer;
        const auto camera = director->Camera();
        const uint32_t layers = camera->CullingMask();
        // Stays at 1, wholly missing, should the comparison not run.
        float missing = 1;
        const auto compare = [&](float) {
            // Both views of the scene are drawn before the clip plane is cleared, as the player
            // gets them. The two after it need his whole outline, including what the plane would
            // cut away.
            const auto seen = Draw(layers), without = Draw(layers & ~Hero);
            camera->SetClipPlane({});
            const auto alone = Draw(Hero), empty = Draw(0);
            int all = 0, hidden = 0;
            for (size_t i = 0; i < alone.size(); ++i) {
                // A point that looks the same without him is none of his and does not count.
                if (alone[i] == empty[i]) continue;
                ++all;
                // Taking him away changes nothing here, so something covers him or he has the
                // colour behind him. With 1000 points of his and 50 such, the result is 0.05.
                hidden += seen[i] == without[i];
            }
            // With no point of his in the picture he counts as missing altogether, which also
            // avoids a division by zero.
            missing = all > 0 ? float(hidden) / float(all) : 1;
            camera->SetCullingMask(layers);
        };
        // Added late in the frame, so that the camera already stands where this frame shows it.
        // The function refers to local variables and has to be removed before they are gone.
        engine::Loop::Add(engine::Phase::AfterLate, "compare", compare, 1000);
        engine::Loop::SetDrawing(true);
        Wait(1 / 60.f);
        engine::Loop::SetDrawing(false);
        engine::Loop::Remove("compare");
        return missing;
    }

    engine::Held<engine::Texture> picture =
        engine::NewAsset<engine::Texture>("Picture", engine::TextureInfo{.width = 160, .height = 90, .hasDepth = true});
};

}

// However close he is to a wall, and wherever the player looks.
TEST_F(Pictures, ShowTheWholeHeroAtAnyWall) {
    const auto rig = engine::Scenes::Find<ThirdPersonCamera>();
    const struct {
        const char* name;
        Vector3 place;
        float yaw;
        bool climbs;
    } walls[] = {{"ledge of the tower", {333, 50.5f, 322}, 180, false},
                 {"front of a house", {352.2f, 20.1f, 288}, 90, false},
                 {"hanging there", {355, 20.1f, 288}, 270, true}};
    for (const auto& wall : walls) {
        hero->Sceneling()->SetPose(wall.place, engine::Quaternion::Euler(0, wall.yaw, 0));
        hero->Rigidbody()->SetVelocity({});
        rig->SetRotation(engine::Quaternion::Euler(0, wall.yaw, 0));
        // Only the climber runs at his wall, and he needs the longer wait to get up it; the others
        // stand where they were put.
        Hold(KeyCode::W, wall.climbs);
        Wait(wall.climbs ? 3.5f : 0.6f);
        Hold(KeyCode::W, false);
        EXPECT_EQ(hero->ClimbController()->Running(), wall.climbs) << wall.name;
        // The direction away from the wall, which brings the camera between him and the wall. A
        // climber faces his wall, so 270 turns into 450, the same as 90.
        const float away = wall.climbs ? wall.yaw + 180 : wall.yaw;
        for (const float aside : {-60.f, -30.f, 0.f, 30.f})
            for (const float pitch : {-25.f, 0.f, 20.f}) {
                rig->SetRotation(engine::Quaternion::Euler(pitch, away + aside, 0));
                // A second for the camera to settle at the new angle.
                Wait(1);
                EXPECT_LT(Missing(), 0.08f) // so small a picture differs by some points
                    << wall.name << ", " << aside << " aside, " << pitch << " down";
            }
    }
}

// From within a tower, only strips of its front would show.
TEST_F(Pictures, StayBesideATowerAlongWhichHeFlies) {
    constexpr float Front = 0.5f, Height = 5; // metres
    const auto rig = engine::Scenes::Find<ThirdPersonCamera>();
    // The box is 20 deep around z = 10.5, so its face is at 0.5, which is Front.
    Box({0, 20, Front + 10}, {80, 80, 20});
    Put({});
    support::Press(KeyCode::X);
    Hold(KeyCode::Space);
    ASSERT_TRUE(support::StepUntil([&] { return Place().y > Height; }));
    Hold(KeyCode::Space, false);
    ASSERT_TRUE(hero->FlyController()->Running());
    for (const int framesPerSecond : {10, 144}) {
        const support::FrameRate rate(framesPerSecond);
        // Starts well outside, so that only measured positions can bring it near zero.
        float deepest = -10, time = 0;
        Wait(4, [&] {
            // The sine is cut off below zero: the view swings from along the tower to 45 degrees
            // away from it and back in about 3.1 seconds, then stays. Turning away from the tower
            // pushes the camera towards it.
            const float away = 45 * engine::Clamp01(std::sin(time += float(support::s_FrameTime)));
            rig->SetRotation(ground->Rotation() * engine::Quaternion::Euler(0, 90 + away, 0));
            // Depth behind the tower's face: negative outside, positive within.
            deepest = std::max(deepest, ground->PointToLocal(rig->Sceneling()->Position()).z - Front);
        });
        EXPECT_LT(deepest, 0) << framesPerSecond;
        // The camera may not keep out of the tower by simply creeping up to him.
        EXPECT_GT(rig->Distance(), 1.5f) << framesPerSecond;
    }
}
