/*
 * Builds meshes from boxes and triangles and checks what the queries on them answer: nearest
 * points, paths, rays, edges and areas. Further tests carve meshes with obstacles, rebuild them in
 * the background, compare them with changed geometry and send them through files. A change to the
 * geometry has no effect until the mesh is built again, and the queries see a newly built mesh
 * only once Use has put it in place of the old one; building into the mesh already in use needs no
 * such call.
 */
#include "Ground.h"
#include <unistd.h>

using namespace engine;

namespace {
struct Meshes : GroundTest {};
}

TEST_F(Meshes, NearestPointCountsWithinItsRadiusHoweverLarge) {
    // From x = 900 the nearest ground is about 870 m away, so a radius of 500 finds nothing and a
    // huge one does. A radius that large must not cost accuracy either.
    const struct {
        Vector3 from;
        float radius;
        bool isFound;
        Vector3 at;
    } cases[]{
        {{5, 4, 10}, 5, true, {5, 1, 10}}, // 3 m above the ground
        {{5, 4, 10}, 2, false, {}},
        {{5, 1.02f, 10}, 0.25f, true, {5, 1, 10}},
        {{900, 1, 10}, 99999, true, {29.6f, 1, 10}}, // the mesh ends one agent's radius before the edge
        {{900, 1, 10}, 500, false, {}},
        {{2, 500, -3}, 99999, true, {2, 1, -3}},
    };
    for (const auto& c : cases) {
        const NavPoint found = Navigation::Nearest(c.from, c.radius);
        EXPECT_EQ(bool(found), c.isFound);
        if (found)
            EXPECT_LT(Distance(found.position, c.at), 0.3f)
                << found.position.x << ' ' << found.position.y << ' ' << found.position.z;
    }
}

TEST_F(Meshes, PathsGoRoundWallsOrEndNearest) {
    NavPath path;
    ASSERT_TRUE(Navigation::FindPath({-10, 1, -10}, {-10, 1, 10}, {}, path));
    EXPECT_EQ(path.Status(), NavStatus::Complete);
    EXPECT_NEAR(path.Length(), 56, 3); // to the gate and back
    const NavHit wall = Navigation::Ray({-10, 1, -10}, {-10, 1, 10});
    EXPECT_TRUE(wall);
    // The wall's face is at z = -0.5, and the mesh ends 0.4 m before it: 10 - 0.9 = 9.1.
    EXPECT_NEAR(wall.distance, 9.1f, 0.3f);
    EXPECT_FALSE(Navigation::Ray({20, 1, -10}, {20, 1, 10}));
    // The gate is 8 m wide, so from its middle it is 4 m to the wall, less the radius of 0.4.
    EXPECT_NEAR(Navigation::Edge({20, 1, 0}).distance, 3.6f, 0.4f);

    geometry.AddBox(At({20, 2, 0}), {10, 2, 1}); // the gate closes
    Use(Build());
    ASSERT_TRUE(Navigation::FindPath({-10, 1, -10}, {-10, 1, 10}, {}, path));
    EXPECT_EQ(path.Status(), NavStatus::Partial);
    // A partial path ends on the near side of the wall, at the point closest to the goal.
    EXPECT_LT(Distance(path.Corners().Last(), {-10, 1, -1}), 1);
    // There is no ground near this goal at all, so the call fails, and the path that was filled
    // before has to become invalid.
    EXPECT_FALSE(Navigation::FindPath({-10, 1, -10}, {900, 1, 10}, {}, path));
    EXPECT_EQ(path.Status(), NavStatus::Invalid);
}

TEST_F(Meshes, GroundNeedsNoThicknessAndFeetStandOnIt) {
    for (const float height : {0.12f, 0.3f, 7.33f}) {
        // The yard has to go first, or its floor at 1 m would lie above the two low sheets. What
        // remains is one flat square of two triangles.
        geometry = {};
        const Vector3 corners[]{{-20, height, -20}, {-20, height, 20}, {20, height, 20}, {20, height, -20}};
        const int indices[]{0, 1, 2, 0, 2, 3};
        geometry.AddMesh({}, corners, indices);
        Use(Build());
        EXPECT_NEAR(Navigation::Nearest({3, height, 3}, 1).position.y, height, 0.04f);
    }
}

TEST_F(Meshes, AreasCostAndClose) {
    geometry.AddBox(At({0, 0.52f, -15}), {20, 1, 10}, Road);
    Use(Build());
    EXPECT_EQ(Navigation::Nearest({0, 1, -15}, 1).area, Road);
    EXPECT_EQ(Navigation::Nearest({0, 1, -25}, 1).area, Grass);
    NavFilter noRoad, onlyRoad, dear;
    // An infinite cost closes an area, just as leaving its bit out of the mask does in the next
    // line.
    noRoad.SetCost(Road, std::numeric_limits<float>::infinity());
    onlyRoad.areas = 1 << Road;
    dear.SetCost(Road, 5);
    // The middle of the road is 5 m from its nearest edge.
    EXPECT_GT(Navigation::Nearest({0, 1, -15}, 99, noRoad).distance, 4.5f);
    EXPECT_EQ(Navigation::Nearest({25, 1, 20}, 99, onlyRoad).area, Road);
    NavPath path;
    for (const NavFilter* filter : {&noRoad, &dear}) {
        ASSERT_TRUE(Navigation::FindPath({0, 1, -25}, {0, 1, -5}, *filter, path));
        // At cost 5 the straight way counts 10 + 10 * 5 = 60, while the one past the corners is
        // about 32 m of grass.
        EXPECT_GT(path.Length(), 27); // round the road
    }
    ASSERT_TRUE(Navigation::FindPath({0, 1, -25}, {0, 1, -5}, {}, path));
    EXPECT_LT(path.Length(), 20.5f);
}

TEST_F(Meshes, LeaveOutSmallIslandsAlsoAcrossTilesAndBehindObstacles) {
    const float border = 128 * 0.2f;                          // between two tiles
    // The top of this box spans the border, so each tile holds only a part of the island. Whether
    // it is too small has to be decided for both together.
    geometry.AddBox(At({border, 1.6f, 10}), {2, 1.2f, 1.2f}); // too high to step on
    Use(Build());
    EXPECT_FALSE(Navigation::Nearest({border, 2.2f, 10}, 0.5f));

    // Four parked cars enclose a patch of 2.2 by 2.2 m.
    const auto cars = Sceneling::Create("cars");
    for (const Vector3 side : {Vector3{0, 0, -1}, {0, 0, 1}, {1, 0, 0}, {-1, 0, 0}}) {
        const auto car = Sceneling::Create("car", cars);
        car->SetPosition(Vector3{border, 1.7f, -12} + side * 2.5f);
        const auto obstacle = car->AddComponent<NavObstacle>();
        obstacle->SetShape(NavShape::Box, {}, side.x != 0 ? Vector3{2, 1.4f, 7} : Vector3{7, 1.4f, 2});
        obstacle->SetCarving(true);
    }
    // The step lets the obstacles report themselves, and the carving has to be finished before the
    // question makes sense.
    const auto distance = [&] {
        Loop::Step(0.05);
        Navigation::FinishCarving();
        return Navigation::Nearest({border, 1, -12}, 9).distance;
    };
    // The cars' outer faces are 3.5 m from the middle. Had the enclosed patch stayed, the distance
    // would be about 0.
    EXPECT_GT(distance(), 3.5f);
    // One car less joins the patch to the rest of the yard, so it is no longer an island and has
    // to come back.
    cars->FindInChildren<NavObstacle>()->Sceneling()->SetActive(false);
    EXPECT_LT(distance(), 0.1f);
}

TEST_F(Meshes, KeepHowTheFirstObstaclesCarveThemForTheseAlone) {
    constexpr Vector3 Place{5, 1, -12}, Aside{6, 0, 0};
    const auto car = Sceneling::Create("car");
    car->SetPosition(Place + Vector3{0, 0.7f, 0});
    const auto obstacle = car->AddComponent<NavObstacle>();
    obstacle->SetShape(NavShape::Box, {}, {4, 1.4f, 4});
    obstacle->SetCarving(true);
    const auto distance = [](Vector3 from) {
        // Eight steps of 0.1 s give the car time to count as standing still, which carving waits
        // for.
        for (int frame = 0; frame < 8; ++frame) Loop::Step(0.1);
        Navigation::FinishCarving();
        return Navigation::Nearest(from, 9).distance;
    };
    EXPECT_GT(distance(Place), 1.9f);
    // Puts the holes of the present obstacles into the mesh, so that Save writes them along.
    mesh->CarveObstacles();
    // The process id keeps test runs at the same time from sharing a file.
    const auto file = std::filesystem::temp_directory_path() / ("cars" + std::to_string(getpid()) + ".navmesh");
    mesh->Save(file);
    Use(NavMesh::Read(file));
    std::filesystem::remove(file);
    EXPECT_GT(distance(Place), 1.9f);
    car->SetPosition(car->Position() + Aside);
    // The hole from the file belongs to the car's old place. Once the car has moved, the ground
    // there has to return, and a new hole has to open 6 m further on.
    EXPECT_LT(distance(Place), 0.1f);
    EXPECT_GT(distance(Place + Aside), 1.9f);
}

TEST_F(Meshes, BuildInTheBackground) {
    EXPECT_FALSE(Navigation::Nearest({60, 1, 0}, 5));
    geometry.AddBox(At({50, 0.5f, 0}), {40, 1, 10});
    const auto build = [&](float size) {
        const Wait wait = mesh->BuildAsync(geometry, Bounds::Around({}, {size, 20, size}));
        // Asked right after the start, so the old mesh has to answer: during the first build x =
        // 60 is still empty, during the second it has ground from the first.
        EXPECT_EQ(bool(Navigation::Nearest({60, 1, 0}, 5)), size > 200);
        // The loop has to go on stepping while the build runs. The count ends the wait after
        // roughly 5 s of sleeping, so a build that never finishes fails the test instead of
        // hanging it.
        for (int i = 0; i < 1000 && !wait.until(); ++i) {
            Loop::Step(0.02);
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        EXPECT_TRUE(Navigation::Nearest({60, 1, 0}, 5));
    };
    build(200);
    geometry.AddBox(At({}), {90000, 1, 90000});
    build(90000); // fails: too many tiles, so the mesh stays as it is
    NavPath path;
    // The path crosses from the yard onto the ground added at x = 30, which shows that the first
    // build survived the failed one.
    ASSERT_TRUE(Navigation::FindPath({27, 1, 20}, {60, 1, 0}, {}, path));
    EXPECT_EQ(path.Status(), NavStatus::Complete);
}

TEST_F(Meshes, NameTheTilesWhoseGroundHasChangedSince) {
    const Bounds box = Bounds::Around({}, {200, 20, 200});
    // Built with the same box that ChangedTiles gets below, so that unchanged geometry names no
    // tile.
    mesh->Build(geometry, box);
    EXPECT_EQ(mesh->ChangedTiles(geometry, box).Count(), 0);
    geometry.AddBox(At({5, 1.5f, 5}), {1, 1, 1});
    const auto changed = mesh->ChangedTiles(geometry, box);
    ASSERT_EQ(changed.Count(), 1);
    // The point named has to lie within one tile's width, 25.6 m, of the new box.
    EXPECT_LT(Distance(changed[0].Flat(), {5, 0, 5}), 128 * 0.2f);
    EXPECT_GT(mesh->ChangedTiles({}, box).Count(), 1) << "no ground is left";
}

TEST_F(Meshes, RoundTripThroughFilesAndDetectCorruption) {
    const auto file = std::filesystem::temp_directory_path() / ("yard" + std::to_string(getpid()) + ".navmesh");
    geometry.AddBox(At({60, 1, 60}), {0.1f, 2, 0.1f}); // too small to stand on: its tile has no surface
    mesh->Build(geometry, Bounds::Around({}, {200, 20, 200}));
    mesh->Save(file);
    Use(NavMesh::Read(file));
    EXPECT_TRUE(Navigation::Nearest({5, 1, 10}, 1));
    std::string bytes{std::istreambuf_iterator<char>(std::ifstream(file, std::ios::binary).rdbuf()), {}};
    // Cut in half, cut to 4 bytes and empty: each has to throw instead of giving a partial mesh.
    for (const size_t size : {bytes.size() / 2, size_t(4), size_t(0)}) {
        std::ofstream(file, std::ios::binary).write(bytes.data(), std::streamsize(size));
        EXPECT_THROW(NavMesh::Read(file), Error);
    }
    // One flipped bit leaves the length as it was, so only a check of the contents can notice it.
    bytes[bytes.size() / 3] ^= 4;
    std::ofstream(file, std::ios::binary) << bytes;
    EXPECT_THROW(NavMesh::Read(file), Error);
    std::filesystem::remove(file);
}
