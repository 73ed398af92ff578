/*
 * Builds facades from footprints and checks them at three stages: the chunks generated from a
 * path, the division of near walls into floor tiles, and what the renderer finally draws. Path and
 * Chunks serve the first stage without a renderer. AddRenderer, AddBuilding and DrawnInstances
 * serve the last, where frames have to pass before the instance counts can be read. The fixture's
 * settings come from the same asset path that the renderer is given, so a flag set on them in a
 * test shows in the drawing.
 */
#include "SmallScene.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "world/rendering/buildings/BuildingGeneratorPath.h"
#include "world/rendering/buildings/BuildingGeneratorRenderer.h"
#include "world/rendering/buildings/BuildingGeneratorUtility.h"
#include "world/rendering/voxel/StaticShadowCaster.h"

using namespace Zt::BuildingGeneratorSystem;
using namespace Zt::BuildingGeneratorSystem::BuildingGeneratorUtility;
using engine::List, engine::Ref, engine::Vector3;

namespace {

/// With the game's own chunk types. A floor of "brick" is 3 m high and its tiles are 3.2 m wide.
struct Buildings : SmallScene {
    // The member initialiser has loaded the settings before this body runs, so Initialize works on
    // a complete asset.
    Buildings() { settings->Initialize(); }

    static engine::Held<ChunkInstanceDataform> Type(const std::string& name) {
        return engine::Assets::Load<ChunkInstanceDataform>("Assets/world/facades/" + name + ".asset");
    }
    // Each number becomes one level of that many floors, stacked upwards: {4, 4} gives 8 floors,
    // or 24 m of brick.
    static BuildingPathSegment Segment(std::initializer_list<int> floorsOfLevels, bool hasRoof = false) {
        BuildingPathSegment segment{.roofID = hasRoof ? Type("roof_red") : nullptr, .roofHeight = 5};
        const auto brick = Type("brick");
        for (const int floors : floorsOfLevels) segment.levels.Add({floors, brick, brick, brick, brick});
        return segment;
    }
    BuildingGeneratorPathData Path(List<Vector3> points, List<BuildingPathSegment> segments, bool closed = false) {
        // Every point needs a segment, so the list is padded with default ones. In an open path
        // the last segment has no further point to run to and yields no wall.
        segments.Resize(points.Count());
        BuildingGeneratorPathData path{closed, 20, points, segments, settings};
        path.isEditing = true;
        EXPECT_TRUE(GenerateChunks(path));
        return path;
    }
    static std::vector<NativeChunk> Chunks(const BuildingGeneratorPathData& path, Side side) {
        std::vector<NativeChunk> found;
        // Batches and Indirection run in parallel: the same batch and index lead to a chunk and to
        // its side. A mismatch between them throws in at().
        for (const auto& [batch, chunks] : path.Batches.Map())
            for (size_t i = 0; i < chunks.size(); ++i)
                if (path.Indirection.Map().at(batch).at(i).sideID == int(side)) found.push_back(chunks[i]);
        return found;
    }

    Ref<BuildingGeneratorRenderer> AddRenderer() {
        return Add(R"("BuildingGeneratorRenderer": {"settings": "Assets/world/facades/Buildings.asset"})")
            ->FindComponent<BuildingGeneratorRenderer>();
    }
    /// 32 m along x, from z = 10 to 30, and 9 m high.
    static Ref<engine::Sceneling> AddBuilding() {
        const auto object = engine::Sceneling::Create("building");
        // The object stays inactive until its path data is in place, so that enabling the path
        // finds a complete footprint.
        object->SetActive(false);
        object->AddComponent<BuildingGeneratorPath>()->GenerationData() = {
            false, 20, {{-16, 0, 10}, {16, 0, 10}}, {Segment({3}, true), {}}};
        object->SetActive(true);
        return object;
    }
    // Lets the renderer run through its stages, then reads the instance count of each draw
    // command; the one at index 1 counts floor tiles.
    static std::vector<int> DrawnInstances(const Ref<BuildingGeneratorRenderer>& renderer) {
        support::StepFrames(14);
        std::vector<int> counts;
        for (const auto& command : renderer->RendererData()->Commands()->Read<BuildingSceneData::DrawCommand>())
            counts.push_back(int(command.instanceCount));
        return counts;
    }

    engine::Held<BuildingGeneratorInstancesDataform> settings =
        engine::Assets::Load<BuildingGeneratorInstancesDataform>("Assets/world/facades/Buildings.asset");
};

}

TEST_F(Buildings, FootprintsMitreTheirCorners) {
    const struct {
        List<Vector3> front, inside;
        bool closed = false;
    } cases[] = {
        {{{0, 0, 0}, {50, 0, 0}, {100, 0, 0}}, {{0, 0, 20}, {50, 0, 20}, {100, 0, 20}}},
        {{{0, 0, 0}, {50, 0, 0}, {50, 0, 60}}, {{0, 0, 20}, {30, 0, 20}, {30, 0, 60}}},
        {{{0, 0, 0}, {100, 0, 0}, {100, 0, 100}, {0, 0, 100}},
         {{20, 0, 20}, {80, 0, 20}, {80, 0, 80}, {20, 0, 80}},
         true},
    };
    for (const auto& c : cases) {
        const auto path = Path(c.front, {Segment({1})}, c.closed);
        for (int i = 0; i < c.front.Count(); ++i) EXPECT_LT(Distance(path.insidePoints[i], c.inside[i]), 1e-3f) << i;
    }
    auto sunk = Segment({1});
    sunk.customHeight = true;
    sunk.baseHeight = -1;
    const auto slope = Path({{0, 2, 0}, {10, 5, 0}, {20, 9, 0}}, {Segment({1}), sunk});
    // Without a custom height the base goes to 5, the higher of the segment's points at 2 and 5.
    // The sunk segment keeps its own -1 although its points lie at 5 and 9.
    EXPECT_EQ(slope.segments[0].baseHeight, 5);
    EXPECT_EQ(slope.segments[1].baseHeight, -1);
}

TEST_F(Buildings, EndWallsShowOnlyAboveTheLowerNeighbourAndAtGaps) {
    const auto path = Path({{0, 0, 0}, {40, 0, 0}, {80, 0, 0}, {90, 0, 0}, {130, 0, 0}},
                           {Segment({4, 4}, true), Segment({4}), {.isMissing = true}, Segment({1})});
    std::vector<std::array<float, 3>> rightWalls; // x, bottom, top
    for (const NativeChunk& wall : Chunks(path, Side::Right)) {
        rightWalls.push_back({wall.p0.x, wall.p0.y, wall.p2.y});
        EXPECT_EQ(wall.n0, Vector3::Right);
    }
    // At x = 40 the neighbour is 12 m high, so the lower level keeps a wall of no height and the
    // upper one shows from 12 to 24. The gap bares the whole wall at x = 80. The comparison also
    // fixes the order of the chunks.
    EXPECT_EQ(rightWalls, (decltype(rightWalls){{130, 0, 3}, {40, 12, 12}, {40, 12, 24}, {80, 0, 12}}));
    // Two levels at x = 0 and one after the gap at x = 90; the left end at x = 40 is hidden by the
    // taller neighbour.
    EXPECT_EQ(Chunks(path, Side::Left).size(), 3u);
    EXPECT_EQ(Chunks(path, Side::Front).size(), 4u);

    const auto roof = Chunks(path, Side::Top);
    ASSERT_EQ(roof.size(), 4u);
    // The ridge lies at 24 + 5 = 29 m, halfway into the depth of 20, and stops 10 m short of both
    // ends, so all four sides slope.
    EXPECT_EQ(roof[0].p2, (Vector3{10, 29, 10}));
    EXPECT_EQ(roof[0].p3, (Vector3{30, 29, 10}));

    const auto boxes = GenerateStaticShadowBoxes(path);
    ASSERT_EQ(boxes.size(), 3u);
    // The box is turned with its wall: its size is depth, height and length, and its position is
    // the centre. The missing segment gets no box.
    EXPECT_LT(Distance(boxes[0].size, {20, 24, 40}) + Distance(boxes[0].position, {20, 12, 10}), 1e-3f);
}

TEST_F(Buildings, OnlyNearWallsThatFaceTheCameraBecomeFloorTiles) {
    const std::array types{TypeArgs(ChunkInstance{.floorHeight = 3, .floorWidth = 4}), TypeArgs()};
    const struct {
        float width, height, cameraZ;
        int type;
        size_t tiles;
    } cases[] = {{12, 9, -10, 0, 9}, {12, 9, 10, 0, 0},  {12, 9, -40, 0, 0},  {10, 3, -10, 0, 2}, {14, 3, -10, 0, 4},
                 {12, 0, -10, 0, 3}, {12, 9, -10, 1, 1}, {12, 9, -10, -1, 0}, {12, 9, -10, 64, 0}};
    for (const auto& c : cases) {
        const NativeChunk wall{{}, {c.width, 0, 0},   {0, c.height, 0}, {c.width, c.height, 0}, {}, {}, {}, {}, -1,
                               -1, InstanceID(c.type)};
        const auto batches = ChunkBatches::Create();
        AddRangeMappedVorn(batches, 1, types, {5, 1, c.cameraZ, 1000}, std::span(&wall, 1));
        ASSERT_EQ(batches.Map()[1].size(), c.tiles) << c.width << " by " << c.height << " from " << c.cameraZ;
        // A wall goes to exactly one of the two batches: split into tiles in batch 1, or whole in
        // batch 0. In both it would be drawn twice.
        EXPECT_EQ(batches.Map()[0].size(), c.tiles ? 0u : 1u);
        // Tiles run up a column before they move on: index 5 is column 1, floor 2 of three, hence
        // x = 4 and y = 6.
        if (c.tiles == 9) EXPECT_EQ(batches.Map()[1][5].p0, (Vector3{4, 6, 0}));
    }
    // The three indices are packed ten bits apart: 3 * 2^20 + 2 * 2^10 + 7 = 3147783.
    EXPECT_EQ(TypeArgs({TextureID(3), TextureID(2), TextureID(7)}).textureID, 3147783u);
}

TEST_F(Buildings, AViewWithTooManyTilesIsCutAtTheCapacity) {
    const auto renderer = AddRenderer();
    const auto giant = AddBuilding()->FindComponent<BuildingGeneratorPath>();
    // 14,000 floors of ten tiles ask for 140,000 instances. The edit reaches the chunks through
    // the Generate call that follows.
    giant->GenerationData().segments[0].levels[0].floors = 14'000; // of ten tiles each
    giant->Generate();
    const auto counts = DrawnInstances(renderer);
    EXPECT_EQ(counts[0] + counts[1], BuildingSceneData::MaxInstances);
}

TEST_F(Buildings, APathCollidesAndIsDrawnWhileItIsEnabled) {
    const auto renderer = AddRenderer();
    const auto building = AddBuilding();
    const auto casters = [] {
        List<Ref<Zt::VoxelRendering::StaticShadowCaster>> all;
        engine::Scenes::FindAll(all);
        return all.Count();
    };
    // The second round shows that a path enabled again comes back complete and leaves no second
    // caster behind.
    for (int round = 0; round < 2; ++round) {
        // The near front wall gives 32 / 3.2 = 10 tiles on each of three floors, 30 in all; the
        // other 7 chunks stay whole.
        EXPECT_EQ(DrawnInstances(renderer), (std::vector{7, 30, 0, 0}));
        EXPECT_NEAR(engine::Physics::CastRay({0, 2, 0}, Vector3::Forward).distance, 10, 0.01f);
        // The roof climbs from 9 m at z = 10 to 14 m at z = 20, so halfway up, at z = 15, the ray
        // meets it at 11.5 m.
        EXPECT_NEAR(engine::Physics::CastRay({0, 50, 15}, Vector3::Down).point.y, 11.5f, 0.01f);
        EXPECT_EQ(casters(), 1);

        ASSERT_TRUE(support::StepUntil([&] { return renderer->RendererData()->Stage() == CullStage::CullingStarted; }));
        building->SetActive(false); // while a job gathers its chunks
        support::StepFrames(4);
        EXPECT_EQ(DrawnInstances(renderer), (std::vector{0, 0, 0, 0}));
        EXPECT_EQ(casters(), 0);
        building->SetActive(true);
    }
    List<Ref<engine::MeshCollider>> colliders;
    building->FindAll(colliders);
    // The path has been enabled three times by now, and still there is one collider.
    EXPECT_EQ(colliders.Count(), 1);

    ASSERT_TRUE(support::StepUntil([&] { return renderer->RendererData()->Stage() == CullStage::CullingUploadData; }));
    renderer->SetEnabled(false); // with its buffer locked
    EXPECT_FALSE(BuildingGeneratorRenderer::Instance());
}

TEST_F(Buildings, TheDepthPrePassChangesNoPixel) {
    const auto renderer = AddRenderer();
    AddBuilding();
    DrawnInstances(renderer);
    const engine::Color wall = MiddlePixel("building_no_prepass");
    // The figures belong to the latest drawing, so they are kept before the next one replaces
    // them.
    const int drawCalls = engine::Device::LastFigures().drawCalls;
    settings->UseDepthPrepass = true;
    EXPECT_EQ(MiddlePixel("building_prepass"), wall);
    EXPECT_GT(engine::Device::LastFigures().drawCalls, drawCalls);
    settings->UseDepthPrepass = false;
}

TEST_F(Buildings, FarWallsShowFromOutside) {
    const auto renderer = AddRenderer();
    AddBuilding();
    const struct {
        engine::Vector3 from, to;
    } views[] = {
        {{0, 4, -50}, {0, 4, 10}}, {{0, 4, 90}, {0, 4, 30}}, {{80, 4, 20}, {16, 4, 20}}, {{-80, 4, 20}, {-16, 4, 20}}};
    for (const auto& view : views) {
        camera->SetPose(view.from, engine::Quaternion::Look(view.to - view.from));
        EXPECT_EQ(DrawnInstances(renderer)[1], 0);
        const auto isBrick = [](const engine::Color& color) { return color.r > color.b; };
        EXPECT_GT(std::ranges::count_if(Draw("building_far"), isBrick), 200);
    }
}

TEST_F(Buildings, APresetBecomesASegmentThatCanBeRaisedOnABase) {
    BuildingGeneratorSegmentDataform preset;
    preset.data = Segment({2}).levels;
    BuildingPathSegment bridge = preset.ToSegment();
    EXPECT_TRUE(Chunks(Path({{0, 0, 0}, {10, 0, 0}}, {bridge}), Side::Bottom).empty());
    bridge.baseID = Type("roof_grey");
    bridge.customHeight = true;
    bridge.baseHeight = 12;
    const auto path = Path({{0, 0, 0}, {10, 0, 0}}, {bridge});
    EXPECT_EQ(Chunks(path, Side::Bottom).size(), 1u);
    // The custom base height replaces the y of the points themselves, here 0 by 12, so the chunks
    // start from the raised footprint.
    EXPECT_EQ(path.segments[0].points[0].y, 12);
}

TEST_F(Buildings, TheTextureFallbackDrawsTheSameWallsWithoutTiles) {
    std::array<engine::Color, 2> walls;
    for (const bool useTextures : {false, true}) {
        settings->UseTextures = useTextures;
        const auto renderer = AddRenderer();
        const auto building = AddBuilding();
        EXPECT_EQ(DrawnInstances(renderer)[1], useTextures ? 0 : 30);
        walls[useTextures] = MiddlePixel(useTextures ? "building_textures" : "building_buffers");
        EXPECT_GT(walls[useTextures].r, 1.5f * walls[useTextures].b) << "brick";
        // Both objects go at once, so that the next round draws with its own renderer and building
        // alone.
        building->DestroyNow();
        renderer->Sceneling()->DestroyNow();
    }
    EXPECT_NEAR(walls[0].r, walls[1].r, 0.02f);
}
