/*
 * Checks the voxel lighting on a white floor by two means: reading the baked distance and
 * occlusion atlases, and reading the brightness of screen pixels. The fixture selects a support
 * path and then a quality, and tests that change the support repeat both calls in that order.
 * Update must draw before any reading, since bakes and screenshots show the last drawn frames. One
 * group of tests runs on both support paths, a second on structured buffers alone, and the plain
 * tests at the end need no scene.
 */
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "rendering/scenery/SmallScene.h"
#include "world/rendering/voxel/VoxelRenderingSystem.h"
#include "world/rendering/voxel/lights/VoxelLightsFeature.h"
#include "world/rendering/voxel/occlusion/SkyOcclusionFeature.h"
#include "world/rendering/voxel/occlusion/StaticShadows.h"

using namespace Zt::VoxelRendering;
using engine::Color, engine::Ref, engine::Vector3;
using SkyOcclusion::SkyOcclusionFeature, SkyOcclusion::SkyOcclusionSystem;
using System = VoxelRenderingSystem;

namespace {

/// The shipped settings of quality 2 with a white floor, on each support path.
struct VoxelLighting : SmallScene, testing::WithParamInterface<VoxelRenderingSupport> {
    VoxelLighting() {
        Add(R"("VoxelVolumeBase": {})");
        Add(R"("MeshRenderer": {})")->FindComponent<engine::MeshRenderer>()->SetMesh(Floor());
        camera->SetEulerAngles({20, 0, 0});
        System::SetSupport(GetParam());
        System::SetSettingsQuality(2);
    }

    static engine::Held<engine::Mesh> Floor() {
        const auto mesh = engine::NewAsset<engine::Mesh>("Floor");
        mesh->positions = {{-50, 0, -50}, {-50, 0, 50}, {50, 0, 50}, {50, 0, -50}};
        mesh->indices = {0, 1, 2, 0, 2, 3};
        mesh->submeshes = {{0, 6, {}}};
        mesh->RecomputeNormals();
        mesh->RecomputeBounds();
        return mesh;
    }
    static Ref<engine::Sceneling> AddAt(Vector3 position, const std::string& components) {
        const auto object = Add(components);
        object->SetPosition(position);
        return object;
    }
    /// Draws slow frames, so that the features update in most of them.
    static void Update() {
        const support::FrameRate slow(2);
        engine::Loop::SetDrawing(true);
        support::StepFrames(5);
        engine::Loop::SetDrawing(false);
    }
    // The features are found by their place in the settings; a changed order makes the cast throw
    // instead of returning the wrong feature.
    static VoxelLightsFeature& Lights() { return dynamic_cast<VoxelLightsFeature&>(*System::Settings()->features[0]); }
    static SkyOcclusionFeature& Sky() { return dynamic_cast<SkyOcclusionFeature&>(*System::Settings()->features[1]); }

    /// The texel of cascade 0 around a point.
    static Color Texel(const engine::Texture& atlas, Vector3 point) {
        const engine::Vector4 cascade = Sky().system->GetSdfCascade(0);
        // The cascade holds its centre and its half size. A point at the centre maps to 0.5 and so
        // to cell 16 on each axis, which is slice 16 and index 16 * 64 + 16 = 1040. The point must
        // lie inside the cascade.
        const Vector3 cell = ((point - cascade.XYZ()) / (2 * cascade.w) + Vector3::One / 2) * 32;
        return atlas.Read(0, int(cell.z)).at(int(cell.y) * 64 + int(cell.x));
    }
    // The stored 0 to 1 stands for -1 to 3 voxels: 0.25 is the surface itself, and 1 is 4.5 m, the
    // farthest distance that can be told.
    static float DistanceAt(Vector3 point) { return (Texel(*Sky().sdfRT, point).r * 4 - 1) * Voxel; }
    // Reads the pixel that shows the point in the last drawn frame, so the point must be in view
    // and nothing may stand before it.
    float BrightnessAt(Vector3 point) const {
        const Vector3 pixel = camera->FindComponent<engine::Camera>()->WorldToScreen(point);
        return engine::Device::CaptureScreen()->Read().at(int(pixel.y) * 320 + int(pixel.x)).r;
    }

    static constexpr float Voxel = 1.5f; ///< metres, in cascade 0; voxel centres lie at odd multiples of half of it
};

TEST_P(VoxelLighting, BakesTheDistanceToEveryKindOfCaster) {
    // Each has its top 1.25 m below the probe.
    const Vector3 probe{0.75f, 5.25f, 12.75f};
    const char* casters[] = {
        R"("shadowType": "sphere", "sphere_center_halfSize": [0, 0, 0, 2])",
        R"("shadowType": "capsule", "capsule_center_halfSize": [-3, 1, 0, 1], "capsule_end": [3, 1, 0, 0])",
        R"("shadowType": "box", "box_size": [3, 2, 3, 0])",
    };
    for (const std::string caster : casters) {
        const auto object = AddAt({0.75f, 2, 12.75f}, "\"StaticShadowCaster\": {" + caster + "}");
        Update();
        EXPECT_NEAR(DistanceAt(probe), 1.25f, 0.05f) << caster;
        // The caster goes before the next one comes, or the probe would measure to the nearer of
        // the two.
        object->Destroy();
    }
    const auto turned =
        AddAt({0.75f, 5.25f, 12.75f}, R"("StaticShadowCaster": {"shadowType": "box", "box_size": [0.5, 0.5, 9, 0]})");
    turned->SetForward({1, 1, 1});
    Update();
    // The point is 5.2 m along the turned axis, inside the half length of 9, so the nearest face
    // is 0.5 m away and the sign is negative. An unturned box would leave it well outside.
    EXPECT_NEAR(DistanceAt(probe + Vector3::One * 3), -0.5f, 0.05f);
    EXPECT_GT(DistanceAt(probe + Vector3{-3, 3, 3}), 3);
    turned->Destroy();

    const auto sheet = AddAt({0, 3.25f, 0}, R"("StaticShadowCaster": {})");
    sheet->FindComponent<StaticShadowCaster>()->sdfMesh = Floor();
    Update();
    // The sheet is 2 m below the probe but has no thickness, so it is baked as if half a voxel
    // thick: 2 - 0.75 = 1.25.
    EXPECT_NEAR(DistanceAt(probe), 2 - Voxel / 2, 0.05f);
    sheet->SetActive(false);
    Update();
    EXPECT_EQ(StaticShadows::GetTrianglesBufferAndCount()->count, 0);
    // With no caster left, the distance returns to its upper limit of 3 voxels.
    EXPECT_NEAR(DistanceAt(probe), 3 * Voxel, 0.05f);
}

TEST_P(VoxelLighting, TheFloorIsDarkerUnderARoof) {
    Update(); // it comes when all is up to date
    AddAt({-7, 3.5f, 12}, R"("StaticShadowCaster": {"shadowType": "box", "box_size": [5, 0.8, 5, 0]})");
    Update();
    // The points mirror each other about the camera's plane, so distance and view angle are equal
    // and the roof alone makes the difference.
    const Vector3 covered{-7, 0, 12}, open{7, 0, 12};
    EXPECT_LT(Texel(*Sky().occlusionCascadesRT, covered).r, 0.6f);
    EXPECT_GT(Texel(*Sky().occlusionCascadesRT, open).r, 0.97f);
    EXPECT_LT(BrightnessAt(covered), BrightnessAt(open) * 0.88f);
}

TEST_P(VoxelLighting, ALampLightsOnlyItsOwnClustersAndSurroundings) {
    const auto lamp = AddAt({6, 2, 12}, R"("VoxelLight": {"m_range": 5, "m_strenght": 3})");
    // This light is behind the camera and has to be culled, which leaves a count of 1.
    AddAt({0, 2, -40}, R"("VoxelLight": {})");
    Update();
    const ClusteredLightsCPU& grid = Lights().system->Cluster();
    EXPECT_EQ(grid.GetLightsCount(), 1);
    const auto cells = grid.ClustersBuffer()->Read<ClusterCell>();
    int listed = 0;
    for (size_t i = 0; i < cells.size(); ++i) {
        if (cells[i].numOfLights == 0) continue;
        ++listed;
        // The x index runs fastest, with eight clusters across, so columns 4 to 7 are the right
        // half of the view.
        EXPECT_GE(i % 8, 4u) << "the lamp is right of the middle";
        EXPECT_EQ(cells[i].GetLightIndex(0), 0);
    }
    EXPECT_GT(listed, 0);
    EXPECT_LT(listed, grid.GetClustersCount() / 10);
    EXPECT_GT(BrightnessAt({6, 0, 12}), BrightnessAt({-6, 0, 12}) + 0.15f);

    lamp->SetPosition({-6, 2, 12});
    // The moved lamp must also be found in the new buffers, or the side where it used to be would
    // stay bright.
    Lights().clusteredLightsSettings.clustersZ += 1; // all buffers are created again
    Update();
    EXPECT_GT(BrightnessAt({-6, 0, 12}), BrightnessAt({6, 0, 12}) + 0.15f);
}

INSTANTIATE_TEST_SUITE_P(Paths, VoxelLighting,
                         testing::Values(VoxelRenderingSupport::StructuredBuffers, VoxelRenderingSupport::Textures));

// A type of its own, so that these tests can be instantiated for one support path while they share
// the fixture.
struct VoxelSystem : VoxelLighting {};

TEST_P(VoxelSystem, ChangingTheQualityLosesNoLightAndNoCaster) {
    for (int i = 0; i < 40; ++i)
        AddAt({float(i), 2, 12}, R"("VoxelLight": {}, "StaticShadowCaster": {"shadowType": "box"})");
    support::StepSeconds(1);
    EXPECT_FALSE(VoxelLights::IsCreated()) << "nothing is drawn yet";
    // From 2 to 1 the settings change, and the repeated 1 sets the same quality again; neither may
    // drop or double an entry.
    for (const int quality : {2, 1, 1}) {
        System::SetSettingsQuality(quality);
        Update();
        EXPECT_EQ(VoxelLights::LightsCount(), 40);
        EXPECT_EQ(StaticShadows::GetBoxesBufferAndCount()->count, 40);
    }
    System::SetSettingsQuality(4);
    EXPECT_TRUE(Sky().IsInitialized);

    System::SetSupport(VoxelRenderingSupport::Unsupported);
    System::SetSettingsQuality(2);
    Update();
    EXPECT_FALSE(Sky().IsInitialized || Lights().IsInitialized);
    EXPECT_GT(BrightnessAt({0, 0, 12}), 0.4f);
}

TEST_P(VoxelSystem, WithoutSupportTheNearestLampsBecomeEngineLights) {
    Add(R"("FallbackLights": {"m_Count": 1})");
    AddAt({6, 2, 12}, R"("VoxelLight": {"m_range": 5, "m_strenght": 3})");
    AddAt({-12, 2, 24}, R"("VoxelLight": {"m_range": 5, "m_strenght": 3})");
    Update();
    EXPECT_TRUE(engine::Light::All().empty());
    System::SetSupport(VoxelRenderingSupport::Unsupported);
    System::SetSettingsQuality(2);
    Update();
    EXPECT_GT(BrightnessAt({6, 0, 12}), BrightnessAt({-6, 0, 12}) + 0.1f);
    // With a count of 1 just the nearer lamp is replaced, so the floor under the far one stays
    // unlit. The point compared with it is about as far from the camera, 27 m against 26.8 m.
    EXPECT_NEAR(BrightnessAt({-12, 0, 24}), BrightnessAt({0, 0, 27}), 0.02f);
}

TEST_P(VoxelSystem, AContactShadowLiesOnTheGroundAndFadesWithHeight) {
    // The box is centred half its height below zero, so the ground that the shadow looks for is
    // level with the floor at y = 0.
    AddAt({0, -0.5f, 0}, R"("BoxCollider": {"m_Size": [100, 1, 100]})");
    const auto figure = AddAt({2, 0, 8}, R"("ContactShadow": {"m_Ground": ["Default"], "m_Size": [2, 2],
        "m_Material": "Assets/lighting/figure_shadow.material"})");
    for (const auto& [height, share] : {std::pair(0.0f, 0.5f), {0.5f, 0.75f}, {1.2f, 1.0f}}) {
        figure->SetPosition({2, height, 8});
        Update();
        // The mirrored point has no shadow, so the ratio is the share of light that remains: half
        // on the ground, all of it at 1.2 m.
        EXPECT_NEAR(BrightnessAt({2, 0, 8}) / BrightnessAt({-2, 0, 8}), share, 0.05f) << height;
    }
}

TEST_P(VoxelSystem, TheHighestQualityLightsTheWorldButNotPreviews) {
    AddAt({6, 2, 12}, R"("VoxelLight": {"m_range": 5, "m_strenght": 3})");
    System::SetSettingsQuality(3);
    Update();
    const Vector3 lit{6, 0, 12}, unlit{-6, 0, 12};
    EXPECT_GT(BrightnessAt(unlit), 0.4f);
    EXPECT_GT(BrightnessAt(lit), BrightnessAt(unlit) + 0.15f);

    engine::Shader::SetGlobalKeyword("_PREVIEW", true);
    Draw("preview");
    // The keyword is global and would otherwise stay on for everything drawn afterwards.
    engine::Shader::SetGlobalKeyword("_PREVIEW", false);
    EXPECT_GT(BrightnessAt(unlit), 0.7f);
    EXPECT_NEAR(BrightnessAt(lit), BrightnessAt(unlit), 0.02f);
}

INSTANTIATE_TEST_SUITE_P(Paths, VoxelSystem, testing::Values(VoxelRenderingSupport::StructuredBuffers));

}

TEST(VoxelSupport, FollowsTheApiAndWhatTheDeviceCanWrite) {
    using enum VoxelRenderingSupport;
    const std::pair<DeviceCapabilities, VoxelRenderingSupport> cases[] = {
        {{GraphicsApi::Vulkan, true, true, true, true}, StructuredBuffers},
        {{GraphicsApi::Vulkan, true, false, true, true}, Textures},
        {{GraphicsApi::OpenGLES3, true, true, true, true}, Textures},
        {{GraphicsApi::Metal, true, true, false, true}, Unsupported},
        {{GraphicsApi::Other, true, true, true, true}, Unsupported},
    };
    // The evaluated support is shared state. The cases after the Textures ones also show that the
    // keyword is switched off again.
    for (const auto& [device, support] : cases) {
        System::EvaluateSupport(device);
        EXPECT_EQ(System::Support(), support);
        EXPECT_EQ(engine::Shader::IsGlobalKeyword("_Zt_LIGHTSMAP_ATLAS"), support == Textures);
    }
}

TEST(LightFrustum, SeesLightsAlsoWhenLookingStraightDown) {
    using Flags = FrustumCullLightsJob::CullFlags;
    // Looking down, the view is parallel to the world's up axis, so side planes derived from that
    // axis alone would collapse.
    for (const Vector3 direction : {Vector3::Forward, Vector3::Down}) {
        const auto planes = VoxelLightsKilned::CalculateFrustumPlanes({}, direction, 60 * engine::ToRadians, 1, 1, 150);
        const auto test = [&](Vector3 center) {
            return FrustumCullLightsJob::TestFrustumAABB(planes, {center, Vector3::One});
        };
        EXPECT_EQ(test(direction * 20), Flags::VISIBLE);
        // The far limit falls between the boxes at 141 and 143, short of the 150 passed in.
        EXPECT_EQ(test(direction * 141), Flags::PARTIALLY_VISIBLE);
        EXPECT_EQ(test(direction * 143), Flags::CULLED);
        // At 20 m the view reaches 20 * tan(30°) = 11.5 m to the side, so a box at 25 m is
        // outside.
        EXPECT_EQ(test(direction * 20 + Vector3::Right * 25), Flags::CULLED);
    }
}

TEST(OcclusionCascade, SnapsToEvenMultiplesOnTies) {
    // The centre snaps to steps of 2.5, an eighth of the size 20: 6.25 is 2.5 steps and goes down
    // to 2, 3.75 is 1.5 steps and goes up to 2, so both give 5. 13 is 5.2 steps and gives 12.5.
    EXPECT_EQ(GetCurrentOcclusionCascade({6.25f, 3.75f, 13}, 20), engine::Vector4(5, 5, 12.5f, 20));
}
