/*
 * Asks the physics world about rays, sweeps, overlaps and closest points, and compares the answers
 * with distances worked out from the shapes' sizes. Most of these tests never step the loop: they
 * place colliders and query them straight away, so changes to the scene have to reach the queries
 * without a step. Queries that take an array fill it up to its size, nearest first, and return the
 * number of entries filled.
 */
#include "Fixture.h"
#include "engine/physics/FlatCollider.h"

class Queries : public PhysicsTest {};

/// Two triangles, a square of 2 m that faces `forward`'s opposite, with its texture upright.
static Held<Mesh> Wall() {
    const Held<Mesh> mesh = NewAsset<Mesh>("wall");
    mesh->positions = {{-1, -1, 0}, {-1, 1, 0}, {1, 1, 0}, {1, -1, 0}};
    mesh->uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    // Of the last two, one repeats vertex 1 and the other refers to vertex 9 of a mesh that has 4.
    // Both must be skipped without harm to the valid pair.
    mesh->indices = {0, 1, 2, 0, 2, 3, 1, 1, 2, 0, 9, 1}; // the last two are no triangles
    return mesh;
}

TEST_F(Queries, RaysHitEveryShape) {
    struct Case {
        const char* name;
        std::function<void(Sceneling&)> add;
        float distance;
        Vector3 normal;
    };
    // The expected distance is 10, the object's z, less the shape's reach towards the ray. The
    // box, 3 deep, gives 10 - 1.5 = 8.5 and the sphere of radius 2 gives 8.
    const Case cases[] = {
        {"box", [](Sceneling& o) { o.AddComponent<BoxCollider>()->SetSize({1, 1, 3}); }, 8.5f, Vector3::Back},
        {"sphere", [](Sceneling& o) { o.AddComponent<SphereCollider>()->SetRadius(2); }, 8, Vector3::Back},
        {"standing capsule", [](Sceneling& o) { o.AddComponent<CapsuleCollider>(); }, 9.5f, Vector3::Back},
        {"lying capsule", [](Sceneling& o) { o.AddComponent<CapsuleCollider>()->SetAxis(2); }, 9, Vector3::Back},
        {"triangles", [](Sceneling& o) { o.AddComponent<MeshCollider>()->SetMesh(Wall()); }, 10, Vector3::Back},
        {"scaled triangles",
         [](Sceneling& o) {
             o.SetLocalScale({1, 0.2f, 3});
             o.AddComponent<MeshCollider>()->SetMesh(Wall());
         },
         10, Vector3::Back},
        {"hull",
         [](Sceneling& o) {
             const Held<Mesh> mesh = NewAsset<Mesh>("block");
             for (int i = 0; i < 8; ++i)
                 mesh->positions.push_back({i & 1 ? 1.0f : -1.0f, i & 2 ? 1.0f : -1.0f, i & 4 ? 1.0f : -1.0f});
             const auto hull = o.AddComponent<MeshCollider>();
             hull->SetConvex(true);
             hull->SetMesh(mesh);
         },
         9, Vector3::Back},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        const Ref<Sceneling> object = Sceneling::Create(test.name);
        object->SetPosition({100, 5, 10});
        test.add(*object);
        // The direction has length 2, yet the distance must come out in metres. The ray runs 0.02
        // above the centre, which keeps it off the diagonal that the wall's two triangles share.
        const RayHit hit = Physics::CastRay({100, 5.02f, 0}, {0, 0, 2}, 50);
        EXPECT_EQ(hit.object, object);
        EXPECT_NEAR(hit.distance, test.distance, 0.02f);
        ExpectNear(hit.point, {100, 5.02f, test.distance}, 0.02f);
        EXPECT_GT(Dot(hit.normal, test.normal), 0.98f);
        // The nearest surface of all the cases is the sphere's, at 8, so a ray of 7.9 must stop
        // short of each.
        EXPECT_FALSE(Physics::CastRay({100, 5.02f, 0}, Vector3::Forward, 7.9f));
        // At y = 9 the ray passes 4 above the centre, and none of the shapes reaches higher than
        // 2.
        EXPECT_FALSE(Physics::CastRay({100, 9, 0}, Vector3::Forward));
        object->DestroyNow();
    }
    // A ray without direction hits nothing, and its point stays at zero.
    const RayHit miss = Physics::CastRay({}, Vector3::Zero);
    EXPECT_FALSE(miss);
    ExpectNear(miss.point, {});
}

TEST_F(Queries, SeeWhatChangedInTheSameCall) {
    // No step is made between a change and the next query, so each change has to show at once.
    const auto sees = [] { return bool(Physics::CastRay({0, 1, 0}, Vector3::Forward, 20)); };
    EXPECT_FALSE(sees());
    const Ref<BoxCollider> box = Box("box", {0, 1, 10});
    EXPECT_TRUE(sees());
    box->Sceneling()->SetPosition({5, 1, 10});
    EXPECT_FALSE(sees());
    // Centred at x = 5 and 12 wide, the box spans -1 to 11 and crosses the ray at x = 0 again.
    box->SetSize({12, 1, 1});
    EXPECT_TRUE(sees());
    box->SetEnabled(false);
    EXPECT_FALSE(sees());
    box->SetEnabled(true);
    box->Sceneling()->SetActive(false);
    EXPECT_FALSE(sees());
    box->Sceneling()->SetActive(true);
    EXPECT_TRUE(sees());
    box->Sceneling()->SetLayer(Layers::IgnoreRays);
    EXPECT_FALSE(sees());
    // The default layers leave this one out, but a mask that names it finds the box.
    EXPECT_TRUE(Physics::CastRay({0, 1, 0}, Vector3::Forward, 20, {.layers = LayerMask{1 << Layers::IgnoreRays}}));
    EXPECT_FALSE(Physics::IsSphereFree({0, 1, 10}, 1)); // overlaps see every layer
    box->Sceneling()->SetLayer(0);
    const Ref<Sceneling> holder = Sceneling::Create("holder");
    // The holder is still at the origin, so the box keeps its place until the holder moves and
    // carries it along.
    box->Sceneling()->SetParent(holder);
    holder->SetPosition({0, 40, 0});
    EXPECT_FALSE(sees());
    holder->SetPosition({});
    EXPECT_TRUE(sees());
    // Destroy, unlike DestroyNow, is not asked to act immediately, but queries must stop seeing
    // the object all the same.
    box->Sceneling()->Destroy();
    EXPECT_FALSE(sees());
}

TEST_F(Queries, SortAndKeepTheNearest) {
    // The boxes are made out of order, so the sorted names cannot come from the order of creation.
    // Number 2 is a trigger, which the second query leaves out, making room for the twin.
    for (int i : {4, 1, 3, 2, 5}) Box(std::to_string(i).c_str(), {0, 0, i * 3.0f})->SetTrigger(i == 2);
    const Ref<BoxCollider> twin = Box("twin", {0, 0, 9}); // as far as the third, but younger
    std::array<RayHit, 3> hits;
    const auto names = [&](int count) {
        std::string all;
        for (int i = 0; i < count; ++i) all += hits[i].object->Name() + " ";
        return all;
    };
    EXPECT_EQ(names(Physics::CastRay(hits, {}, Vector3::Forward)), "1 2 3 ");
    EXPECT_EQ(names(Physics::CastRay(hits, {}, Vector3::Forward, 100, {.hitsTriggers = false})), "1 3 twin ");
    EXPECT_EQ(names(Physics::CastRay(hits, {0, 0, 9}, Vector3::Forward)), "4 5 "); // not what it starts in
    EXPECT_EQ(names(Physics::CastSphere(hits, {}, 0.4f, Vector3::Forward)), "1 2 3 ");
    EXPECT_EQ(names(Physics::CastBox(hits, {}, {0.2f, 0.2f, 0.2f}, {}, Vector3::Forward, 100,
                                     {.without = twin->Sceneling()})),
              "1 2 3 ");
    std::array<Ref<Collider>, 2> found;
    // The sphere reaches from z = 5 to 13 and touches 2, 3, twin and 4. The array has room for
    // two, so the nearest pair stays, with the older of the equals first.
    ASSERT_EQ(Physics::FindInSphere(found, {0, 0, 9}, 4), 2);
    EXPECT_EQ(found[0]->Sceneling()->Name(), "3");
    EXPECT_EQ(found[1], twin);
    const Ref<Sceneling> fence =
        Box("fence", {40, 0, 3}, {0.2f, 1, 12})->Sceneling(); // its box reaches where it does not
    // Turned by 45 degrees, the fence passes about 4.1 m from the query's centre at (37, 0, 0),
    // although its bounding box contains that point. The post is 1.5 m away and must come first,
    // which fails if sorting goes by bounding boxes.
    fence->SetEulerAngles({0, -45, 0});
    Box("post", {35, 0, 0});
    ASSERT_EQ(Physics::FindInSphere(found, {37, 0, 0}, 6), 2);
    EXPECT_EQ(found[0]->Sceneling()->Name(), "post");
    EXPECT_EQ(Physics::FindInCapsule(found, {0, 0, 2}, {0, 0, 3}, 0.3f), 1);
    // The extents are half sizes: the box covers z from 3.6 to 5.4 and fits between box 1, which
    // ends at 3.5, and box 2, which starts at 5.5.
    EXPECT_EQ(Physics::FindInBox(found, {0, 0, 4.5f}, {1, 1, 0.9f}), 0);
    EXPECT_TRUE(Physics::IsBoxFree({0, 0, 4.5f}, {1, 1, 0.9f}));
    // Turned by 45 degrees, it reaches (0.9 + 1) * 0.707 = 1.34 along z, far enough to cut into
    // both neighbours.
    EXPECT_FALSE(Physics::IsBoxFree({0, 0, 4.5f}, {0.9f, 1, 1}, Quaternion::Euler(0, 45, 0)));
}

TEST_F(Queries, SweepsStopWhereTheyTouch) {
    const Ref<MeshCollider> wall = Sceneling::Create("wall")->AddComponent<MeshCollider>();
    wall->SetMesh(Wall());
    wall->Sceneling()->SetPosition({0, 0, 10});
    Box("box", {20, 0, 10}, {2, 2, 2});
    // The first x meets the flat wall at z = 10, the second the front of the solid box at 9. Both
    // are half a metre off centre, so the hit point must follow the sweep and not the collider's
    // centre.
    for (float x : {0.5f, 20.5f}) {
        const float face = x < 10 ? 10 : 9;
        RayHit hit = Physics::CastSphere({x, 0, 0}, 0.5f, Vector3::Forward);
        EXPECT_NEAR(hit.distance, face - 0.5f, 2e-3f);
        ExpectNear(hit.point, {x, 0, face}, 5e-3f);
        ExpectNear(hit.normal, Vector3::Back, 1e-2f);
        hit = Physics::CastBox({x, 0, 0}, {0.3f, 0.3f, 1}, {}, Vector3::Forward);
        EXPECT_NEAR(hit.distance, face - 1, 2e-3f);
        // What it touches already
        hit = Physics::CastSphere({x, 0, face - 0.2f}, 0.5f, {1, 0, 1});
        // The sphere already overlaps the face by 0.3. Such a hit has distance 0, and its normal
        // opposes the sweep's direction instead of following the surface.
        EXPECT_EQ(hit.distance, 0);
        ExpectNear(hit.point, {x, 0, face}, 2e-2f);
        ExpectNear(hit.normal, Vector3{-1, 0, -1}.Unit(), 1e-2f);
        // Contact comes after face - 0.5, so this sweep ends 0.1 too early.
        EXPECT_FALSE(Physics::CastSphere({x, 0, 0}, 0.5f, Vector3::Forward, face - 0.6f));
        EXPECT_FALSE(Physics::CastSphere({x, 0, 0}, 0.5f, Vector3::Back));
    }
}

TEST_F(Queries, KnowTextureCoordinatesAndClosestPoints) {
    const Ref<MeshCollider> wall = Sceneling::Create("wall")->AddComponent<MeshCollider>();
    wall->Sceneling()->SetLocalScale({2, 2, 2});
    wall->SetMesh(Wall());
    const RayHit hit = Physics::CastRay({1, -1, -3}, Vector3::Forward);
    // The wall is scaled by 2, so x = 1 is 0.5 in the mesh and u = (0.5 + 1) / 2 = 0.75. In the
    // same way y = -1 gives v = 0.25.
    EXPECT_NEAR(hit.uv.x, 0.75f, 1e-3f);
    EXPECT_NEAR(hit.uv.y, 0.25f, 1e-3f);
    EXPECT_FALSE(Physics::CastRay({1, -1, 3}, Vector3::Back)); // from behind
    ExpectNear(wall->ClosestPoint({5, 1, -1}), {2, 1, 0}, 0.01f);

    // A mesh without triangles is allowed and leaves the collider with empty bounds.
    wall->SetMesh(NewAsset<Mesh>("nothing"));
    EXPECT_TRUE(wall->WorldBounds().IsEmpty());
    const Ref<BoxCollider> box = Box("box", {0, 0, 0}, {2, 2, 2});
    ExpectNear(box->ClosestPoint({4, 0.5f, 0}), {1, 0.5f, 0}, 0.01f);
    // A point inside the box is its own closest point.
    ExpectNear(box->ClosestPoint({0.5f, 0.5f, 0}), {0.5f, 0.5f, 0});
}

TEST_F(Queries, Heightfields) {
    const Ref<TerrainCollider> ground = Sceneling::Create("ground")->AddComponent<TerrainCollider>();
    ground->Sceneling()->SetPosition({100, 10, 0});
    List<float> heights;
    // Heights are stored row after row, with columns along x and rows along z. They form one
    // tilted plane, so the expected height is exact however a cell is split into triangles.
    for (int row = 0; row < 5; ++row)
        for (int column = 0; column < 4; ++column) heights.Add(column * 1.0f + row * 0.5f);
    ground->SetHeights(4, 5, 2, heights);
    for (Vector2 at : {Vector2{1, 1}, Vector2{5.5f, 0.3f}, Vector2{2, 7.9f}}) {
        const RayHit hit = Physics::CastRay({100 + at.x, 50, at.y}, Vector3::Down);
        // Samples are 2 m apart, so the ground climbs 1 / 2 per metre in x and 0.5 / 2 in z. At
        // (2, 7.9) that makes 10 + 1 + 1.975 = 12.975.
        EXPECT_NEAR(hit.point.y, 10 + at.x / 2 + at.y / 4, 1e-3f);
        EXPECT_GT(hit.normal.y, 0.8f);
    }
    EXPECT_FALSE(Physics::CastRay({99, 50, 1}, Vector3::Down));
    // The ground is at 10.75 here, just above the sphere's centre.
    EXPECT_FALSE(Physics::IsSphereFree({101, 10.7f, 1}, 0.3f));
}

TEST_F(Queries, FlatCollidersHitTestPointsAndRays) {
    const auto make = [](const char* name, Vector3 position, Vector2 size, bool isRound) {
        const Ref<Sceneling> object = Sceneling::Create(name);
        object->SetPosition(position);
        const Ref<FlatCollider> flat = object->AddComponent<FlatCollider>();
        flat->SetSize(size);
        flat->SetRound(isRound);
        return flat;
    };
    const Ref<FlatCollider> back = make("back", {0, 0, 5}, {4, 4}, false),
                            front = make("front", {0, 0, 2}, {2, 2}, true);
    std::array<Ref<FlatCollider>, 4> found;
    ASSERT_EQ(FlatCollider::FindAt(found, {0.5f, 0.5f}), 2);
    EXPECT_EQ(found[0], front);
    // This point is 1.27 from the centre, outside the circle of radius 1 but within the square.
    EXPECT_EQ(FlatCollider::FindAt(found, {0.9f, 0.9f}), 1); // in the corner of the round one
    EXPECT_EQ(found[0], back);
    float distance = 0;
    EXPECT_EQ(FlatCollider::Find({{0, 0, 0}, Vector3::Forward}, distance), front);
    EXPECT_EQ(distance, 2);
    back->Sceneling()->SetEulerAngles({0, 0, 45});
    // After the turn a corner of the square points along x and reaches 2.83, where the side only
    // reached 2.
    EXPECT_EQ(FlatCollider::FindAt(found, {2.5f, 0}), 1);
    front->Sceneling()->SetActive(false);
    // A ray from the far side hits as well, unlike one against the triangles of a mesh.
    EXPECT_EQ(FlatCollider::Find({{0, 0, 9}, Vector3::Back}, distance), back);
    EXPECT_FALSE(FlatCollider::Find({{5, 0, 0}, Vector3::Forward}, distance));
}
