#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Occluder.h"
#include "engine/render/Quality.h"
#include "support/Vehicles.h"

namespace {

struct CityOccluders : support::VehicleGround {
    CityOccluders() : VehicleGround("SceneSettings.City") {}
};

}

// A box that reaches beyond its building's walls, or a building that is not drawn, would make things vanish.
TEST_F(CityOccluders, HideNothingThatTheBuildingsLeaveInSight) {
    using engine::Occluder, engine::Random, engine::Vector3;
    constexpr size_t Stride = 7;
    constexpr int TiedPixels = 25;    // surfaces at equal depth drawn in another order, a coarser plant far away
    constexpr float Rounding = 0.02f; // the sum of the channels changes a little with what shares a draw call
    const auto differ = [](engine::Color a, engine::Color b) {
        return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b) > Rounding;
    };
    if (!engine::Window::IsOpen()) engine::Window::Open({.width = 640, .height = 360, .isHeadless = true});
    support::StepFrames(25);
    const auto camera = engine::Camera::Main();
    const auto picture = engine::NewAsset<engine::Texture>(
        "Picture", engine::TextureInfo{.width = 320, .height = 180, .hasDepth = true});
    const std::vector<Occluder*> occluders(Occluder::All().begin(), Occluder::All().end());
    ASSERT_GT(occluders.size(), 200u);
    const auto draw = [&](bool culls) {
        for (Occluder* occluder : occluders) occluder->SetEnabled(culls);
        camera->Render(picture);
        return picture->Read();
    };
    size_t views = 0;
    const auto compare = [&](float) {
        // At full detail and not far: which coarser meshes share a draw call depends on what else is drawn.
        const float bias = std::exchange(engine::Quality::Current().detailBias, 1000);
        camera->SetFar(300);
        for (size_t i = 0; i < occluders.size(); i += Stride) {
            const auto building = occluders[i]->Sceneling();
            const engine::Bounds box = occluders[i]->LocalBounds().Transformed(building->ToWorld());
            const auto turn = engine::Quaternion::Euler({0, Random::Range(0.0f, 360.0f), 0});
            Vector3 eye = box.Center() - turn * Vector3::Forward * (box.Extents().Flat().Length() + 8);
            eye.y = i % 3 ? 22 : box.max.y + 1;
            if (std::ranges::any_of(occluders, [&](const Occluder* each) { // below a neighbour's roof nobody looks out
                    const auto house = each->Sceneling()->FindInChildren<engine::MeshRenderer>();
                    return house && house->WorldBounds().Contains(eye);
                }))
                continue;
            ++views;
            camera->Sceneling()->SetPose(eye, turn);
            const std::vector<engine::Color> all = draw(false), culled = draw(true);
            int changed = 0;
            for (size_t pixel = 0; pixel < all.size(); ++pixel) changed += differ(all[pixel], culled[pixel]);
            EXPECT_LE(changed, TiedPixels) << building->Path();
        }
        engine::Quality::Current().detailBias = bias;
    };
    engine::Loop::Add(engine::Phase::AfterLate, "compare", compare, 1000); // generated buildings are submitted by then
    support::StepFrames(1);
    engine::Loop::Remove("compare");
    EXPECT_GT(views, occluders.size() / Stride / 2);
}
