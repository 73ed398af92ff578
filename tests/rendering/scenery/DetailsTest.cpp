/*
 * Grows grass from procedural fields on a flat floor and checks where it lies, when its cells are
 * generated and drawn, and how queries read and change it. The renderer starts disabled so that
 * each test can set its fields and settings first; enabling it begins the generation. Grow does
 * this in one go and returns ids, which CellOf and MatrixOf resolve against the renderer's current
 * data. The ids therefore hold only until the next Grow or until the renderer is disabled.
 */
#include "SmallScene.h"
#include "engine/physics/Collider.h"
#include "world/rendering/details/DetailsInstancedRendererData.h"
#include "world/rendering/details/DetailsInstancedRendererExtensions.h"

using namespace Zt::DetailsRenderingSystem;
using namespace Zt::DetailsRenderingSystem::DetailsInstancedRendererExtensions;
using engine::List, engine::Ref, engine::Vector3;

namespace {

/// The game's grass on an invisible floor at height 1.
struct Details : SmallScene {
    Details() {
        // The box is 2 m high around the origin, so its upper face, where the grass stands, is at
        // y = 1.
        Add(R"("BoxCollider": {"m_Size": [400, 2, 400]})");
        renderer = Add(R"("DetailsInstancedRenderer": {
            "m_IsEnabled": false,
            "m_mesh": "Assets/world/details/details.glb#grass",
            "m_materialIndirect": "Assets/world/details/grass.material",
            "m_copyShader": "Assets/shaders/DetailsCopy.compute",
            "detailInstanceData": [{}],
            "generationSettings": {"pregenerate": true, "cellSize": 20}})")
                       ->FindComponent<DetailsInstancedRenderer>();
    }
    // The override is static and would otherwise decide the support path of later tests.
    ~Details() override { Utility::SupportOverride.reset(); }

    // Replaces all fields by a single one and generates afresh, by disabling and enabling the
    // renderer around the change. The default place is the middle of a 20 m cell, so a radius
    // below 10 stays within that cell.
    List<DetailId> Grow(float radius, float spacing, Vector3 at = {0, 1, 20}) {
        renderer->SetEnabled(false);
        renderer->ProceduralGenerationFields() = {{at, Vector3::Up, radius}};
        renderer->generationSettings.spacing = spacing;
        renderer->SetEnabled(true);
        EXPECT_TRUE(support::StepUntil([&] { return renderer->Data()->CellData()->IsFullyGenerated(); }, 600));
        List<DetailId> ids;
        EXPECT_TRUE(TryGetAllInstances(renderer, ids));
        return ids;
    }
    CellNativeData& CellOf(DetailId id) const { return renderer->Data()->CellData()->Cells()[id.cellId].result; }
    const InstanceMatrix& MatrixOf(DetailId id) const { return CellOf(id).matrices[id.instanceId]; }
    // Waits until exactly this many instances are drawn. Drawing is on just for the wait, as the
    // count changes with drawn frames.
    bool Draws(int count) const {
        engine::Loop::SetDrawing(true);
        const bool isDrawn = support::StepUntil([&] { return renderer->Data()->DrawnInstances() == count; }, 60);
        engine::Loop::SetDrawing(false);
        return isDrawn;
    }

    Ref<DetailsInstancedRenderer> renderer;
};

}

TEST_F(Details, InstancesLieOnTheGroundInsideTheirFieldAndKeepTheirSpacing) {
    renderer->detailInstanceData = {{10}, {11}, {12}};
    const Vector3 middle{10, 1, 30}; // where four cells meet
    const auto ids = Grow(9, 1, middle);
    EXPECT_GT(ids.Count(), 90);
    std::set<int> kinds, cells;
    for (const DetailId id : ids) {
        const Vector3 at = MatrixOf(id).GetPositionWS();
        EXPECT_NEAR(at.y, 1, 0.01f);
        // The bound is the radius of 9 less half the spacing of 1.
        EXPECT_LE(Distance(at, middle), 8.5f);
        kinds.insert(CellOf(id).datas[id.instanceId].arrayID);
        cells.insert(id.cellId);
        // The spacing is kept within a cell; neighbours across a border may stand closer, so they
        // are not compared.
        for (const DetailId other : ids)
            if (other.cellId == id.cellId && other != id) ASSERT_GE(Distance(at, MatrixOf(other).GetPositionWS()), 1);
    }
    EXPECT_EQ(kinds, (std::set{10, 11}));
    EXPECT_EQ(cells.size(), 4u);

    EXPECT_EQ(Grow(1.2f, 1).Count(), 1) << "a field narrower than its spacing";
    // The field covers about 254 square metres, room for thousands of instances at this spacing,
    // so the single cell fills to its capacity and stops.
    EXPECT_EQ(Grow(9, 0.2f).Count(), Cell::MaxInstances);
    EXPECT_EQ(Grow(9, 0).Count(), 0);
    EXPECT_EQ(Grow(9, 1, {0, 90, 20}).Count(), 0) << "in the air";
    renderer->generationSettings.maxNormalDistanceDiff = 1.5f;
    EXPECT_EQ(Grow(9, 1).Count(), 0);
}

TEST_F(Details, CellsAreGeneratedAndDrawnOnlyNearTheCamera) {
    renderer->generationSettings.pregenerate = false;
    renderer->cullingSettings.RenderDistance = 50;
    renderer->ProceduralGenerationFields() = {{{0, 1, 20}, Vector3::Up, 1.2f}, {{0, 1, 160}, Vector3::Up, 1.2f}};
    renderer->SetEnabled(true);
    int generated = 0;
    // From z = 0 the first field is 20 m away. From z = 90 both are 70 m away, beyond the 50, so
    // nothing is drawn but the generated instance is kept. From z = 150 the second field is near
    // and is generated too.
    for (const auto& [z, drawn, generatedSoFar] : {std::tuple(0, 1, 1), {90, 0, 1}, {150, 1, 2}}) {
        camera->SetPosition({0, 3, float(z)});
        EXPECT_TRUE(Draws(drawn)) << z;
        TryGetCurrentNumberOfGeneratedInstances(renderer, generated);
        EXPECT_EQ(generated, generatedSoFar) << z;
    }
    EXPECT_FALSE(renderer->Data()->CellData()->IsFullyGenerated());
}

TEST_F(Details, BothSupportPathsDrawTheSameAndShowChanges) {
    const auto greenPixels = [](const std::string& name) {
        return std::ranges::count_if(Draw(name), [](engine::Color c) { return c.g > 1.2f * c.b && c.g > 1.1f * c.r; });
    };
    std::vector<int64_t> pixels;
    for (const auto support : {DetailsRenderingSupport::StructuredBuffers, DetailsRenderingSupport::Textures}) {
        // The path is chosen before Grow, because enabling the renderer is what sets up its data.
        Utility::SupportOverride = support;
        ASSERT_TRUE(Draws(Grow(5, 0.5f, {0, 1, 10}).Count()));
        pixels.push_back(greenPixels("grass_" + std::to_string(int(support))));
        EXPECT_GT(pixels.back(), 500);
        TrySetAllInstanceHeightData(renderer, 6);
        // The condition itself draws frames, so this loop moves time forward and watches the
        // picture together.
        EXPECT_TRUE(support::StepUntil([&] { return greenPixels("tall_grass") > 2 * pixels.back(); }, 1));
    }
    EXPECT_NEAR(pixels[0], pixels[1], pixels[0] / 10);
}

TEST_F(Details, QueriesReadAndChangeInstancesWhileTheRendererIsInitialised) {
    std::string events;
    SubscribeInitializedEvent(renderer, [&] { events += 'I'; });
    SubscribeDisposeEvent(renderer, [&] { events += 'D'; });
    renderer->generationSettings.meshSizeMin = renderer->generationSettings.meshSizeMax = {0.8f, 1.2f, 0.8f};
    const auto ids = Grow(4, 1);
    SubscribeFullyGeneratedEvent(renderer, [&] { events += 'F'; });
    // A copy, since the changes below are written into the matrices in place.
    const InstanceMatrix before = MatrixOf(ids[3]);

    List<DetailId> near;
    TryGetAllInstancesInSphere(renderer, before.GetPositionWS(), 0, near);
    EXPECT_TRUE(near.IsEmpty());
    // 0.9 is less than the spacing of 1, so the sphere around an instance can hold no other.
    TryGetAllInstancesInSphere(renderer, before.GetPositionWS(), 0.9f, near);
    EXPECT_EQ(near, List<DetailId>{ids[3]});
    // A negative cell, a cell past the end and an instance one past the last: such ids are skipped
    // and the valid one is still written.
    near.AddRange(List<DetailId>{{-1, 0}, {99, 0}, {ids[0].cellId, ids.Count()}});
    EXPECT_TRUE(TrySetAllInstanceData(renderer, {7, 0.5f}, near.Span()));
    EXPECT_EQ(std::ranges::count(CellOf(ids[3]).datas, InstanceData(7, 0.5f)), 1);

    // Height 0 flattens the matrix, yet the next height must bring back the upright axis with the
    // width and depth unchanged.
    for (const float height : {0, 2}) TrySetInstanceHeightData(renderer, height, ids[3]); // cut, then grown again
    EXPECT_EQ(MatrixOf(ids[3]).objToWorld,
              (std::array{before.objToWorld[0], Vector3::Up * 2, before.objToWorld[2], before.GetPositionWS()}));
    EXPECT_NEAR(MatrixOf(ids[3]).worldToObj[1].y, 0.5f, 1e-4f);

    renderer->SetEnabled(false);
    int count = 1;
    // The count starts at 1 to show that a failed query also resets it to 0.
    EXPECT_FALSE(TryGetCurrentNumberOfGeneratedInstances(renderer, count) || count);
    EXPECT_FALSE(TrySetAllInstanceHeightData({}, 1));
    renderer->SetEnabled(true);
    // Enabling disposes before it initialises, which gives DI. F follows at once because the grass
    // was already full when the listener joined. Disabling adds D and enabling again DI.
    EXPECT_EQ(events, "DIFDDI");
    // The listener writes to a local string, which is gone when the renderer is torn down after
    // this body.
    renderer->OnDisposeEvent.Clear();
}

TEST_F(Details, AListenerMayReleaseTheRendererWhenItIsFullyGenerated) {
    Grow(2, 1);
    renderer->GenerateFromPGF();
    SubscribeFullyGeneratedEvent(renderer, [&] { renderer->SetEnabled(false); });
    EXPECT_TRUE(support::StepUntil([&] { return !renderer->Data(); }, 600));
    // Some more frames pass so that work left over from the generation would meet the released
    // data here.
    support::StepFrames(6);
}
