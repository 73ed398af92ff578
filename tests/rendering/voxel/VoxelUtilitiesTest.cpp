/*
 * Checks small helpers of the voxel code one at a time, each in a fresh little scene. A test adds
 * an object from a piece of JSON, fetches its component, calls it or steps the loop, and then
 * reads back poses, shaders, pixels or text. The two aligner tests share a tilted box as their
 * ground, so the expected heights follow from its slope.
 */
#include "engine/ui/Text.h"
#include "rendering/scenery/SmallScene.h"
#include "world/rendering/voxel/support/GraphicsUtilities.h"
#include "world/rendering/voxel/support/SceneComponents.h"
#include "world/rendering/voxel/support/VoxelDebug.h"

using namespace Zt::VoxelRendering;
using engine::Color, engine::Ref, engine::Vector3;

namespace {

struct VoxelUtilities : SmallScene {
    /// Its top goes through the origin, tilted by 20 degrees about z.
    static Ref<engine::Sceneling> AddSlope() {
        const auto slope = Add(R"("BoxCollider": {"m_Center": [0, -0.5, 0], "m_Size": [40, 1, 40]})");
        slope->SetEulerAngles({0, 0, 20});
        return slope;
    }
};

TEST_F(VoxelUtilities, AnAlignerFindsGroundWithinNineMetres) {
    const auto slope = AddSlope();
    // Both rows expect the same height. From 3 the ground is found at y 0 below x 0. From 10.5 it
    // is out of reach, and the object is still put just above height 0, but upright instead of
    // along the slope.
    for (const auto& [height, isFound] : {std::pair(3.0f, true), {10.5f, false}}) {
        const auto object = Add(R"("AlignWithSurface": {"transformToAlign": "#", "layerMask": "Everything",
            "positionOntoSurface": true, "offset": 0.5})");
        // The yaw of 90 degrees points forward along x, the way the slope climbs. Aligning
        // therefore pitches the forward vector, and Flat() takes that pitch out before the heading
        // is compared.
        object->SetPose({0, height, 0}, engine::Quaternion::Euler(0, 90, 0));
        object->FindComponent<AlignWithSurface>()->Align();
        EXPECT_NEAR(object->Position().y, 0.51f, 0.02f) << "without ground, over height 0";
        EXPECT_LT(Angle(object->Up(), isFound ? slope->Up() : Vector3::Up), 0.1f);
        EXPECT_LT(Angle(object->Forward().Flat(), Vector3::Right), 0.1f) << "it keeps its heading";
    }
}

TEST_F(VoxelUtilities, SavedPosesAreAlignedWhereTheirOwnerStands) {
    AddSlope();
    const auto owner = Add(R"("AlignWithSurfaceMultiple": {"layerMask": "Everything", "positionOntoSurface": true})");
    const auto aligner = owner->FindComponent<AlignWithSurfaceMultiple>();
    aligner->alignData = engine::NewAsset<AlignData>("Poses");
    for (const float x : {-2.0f, 2.0f}) {
        aligner->transformsToAlign.Add(engine::Sceneling::Create("stone", owner));
        aligner->transformsToAlign.Last()->SetLocalPosition({x, 0, 0});
    }
    // The poses are saved while the owner is at the origin. Once it has moved to x 3 the stones
    // belong at x 1 and 5, so their heights should be 1 and 5 times tan 20°, about 0.36 and 1.82.
    aligner->SavePoses();
    owner->SetPosition({3, 4, 0});
    aligner->Align();
    for (const auto& stone : aligner->transformsToAlign)
        EXPECT_NEAR(stone->Position().y, stone->Position().x * std::tan(20 * engine::ToRadians), 0.03f);
    EXPECT_NEAR(aligner->transformsToAlign[1]->Position().x, 5, 0.001f);

    // Now there are three transforms but two saved poses, and Align() is expected to move nothing.
    // The second stone just rides up with its owner from 1.82 to 3.82; had it been aligned, it
    // would be back at 1.82 and below the limit.
    aligner->transformsToAlign.Add(engine::Sceneling::Create("without a pose", owner));
    owner->SetPosition({3, 6, 0});
    aligner->Align();
    EXPECT_GT(aligner->transformsToAlign[1]->Position().y, 3.5f);
}

TEST_F(VoxelUtilities, ASpawnedCopyEndsAfterItsTime) {
    const auto spawner =
        Add(R"("InstantiateWithDestroy": {"destroyTime": 1})")->FindComponent<InstantiateWithDestroy>();
    spawner->blueprint = Template(R"("VoxelLight": {})");
    spawner->Instantiate({1, 2, 3});
    const auto copy = engine::Scenes::Find<App::VoxelLight>();
    support::StepSeconds(0.9f);
    EXPECT_EQ(copy->Sceneling()->Position(), Vector3(1, 2, 3));
    support::StepSeconds(0.2f);
    EXPECT_FALSE(copy);
}

TEST_F(VoxelUtilities, AShaderIsOverriddenAtTheStartAndPutBack) {
    const auto world = engine::Shader::Find("World"), other = engine::Shader::Find("Emissive");
    const auto material = engine::NewAsset<engine::Material>("Shared", world);
    const auto object = Add(R"("MeshRenderer": {}, "OverrideMaterialShaderLate": {"renderers": ["#/MeshRenderer"],
        "shader": "Assets/shaders/Emissive.shader"})");
    // The material has to be in place before the first frame, in which the override happens. The
    // shared asset itself is changed, so Clear() must restore it.
    object->FindComponent<engine::MeshRenderer>()->SetMaterial(material);
    support::StepFrames();
    EXPECT_EQ(material->Shader(), other);
    EXPECT_EQ(material->Values().GetFloat("_WeatherSystemOn"), 1);
    object->FindComponent<OverrideMaterialShaderLate>()->Clear();
    EXPECT_EQ(material->Shader(), world);
}

TEST_F(VoxelUtilities, ClearSwapKeepsTheLastTexture) {
    DoubleBufferRT pair(engine::NewAsset<engine::Texture>("Pair", engine::TextureInfo{.width = 2, .height = 2}),
                        Color::Red);
    // Both textures start red. After the swap the second one is current and cleared, while the red
    // one stays readable as the last.
    pair.ClearSwap();
    EXPECT_EQ(pair.Current()->Name(), "Pair1");
    EXPECT_EQ(pair.Current()->Read()[0], Color::Clear);
    EXPECT_EQ(pair.Last()->Read()[0], Color::Red);
}

TEST_F(VoxelUtilities, TheOverlayKeepsOneLineForEachKey) {
    // Key 1 is set twice: the later text replaces the earlier one but keeps its place before key
    // 2.
    for (const auto& [key, line] : {std::pair(1, "lights: 3"), {2, "boxes: 7"}, {1, "lights: 4"}})
        VoxelRenderingSystemDebugGUI::SetMessage(key, line);
    Draw("voxel_overlay");
    const auto overlay = engine::Scenes::Find<VoxelRenderingSystemDebugGUI>();
    EXPECT_EQ(overlay->Sceneling()->FindInChildren<engine::Text>()->GetText(), "lights: 4\nboxes: 7\n");
}

}
