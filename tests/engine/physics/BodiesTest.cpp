/*
 * Runs small scenes of rigid bodies and compares where they end up, how fast they move and whether
 * they sleep. The tests build objects with the fixture's helpers, advance time with Run or with
 * single Loop::Step calls, and then read the results. A Body answers with the simulated pose,
 * while its Sceneling shows one blended between steps, so the two can differ within a frame.
 * Layers::SetTouch changes settings that do not belong to a scene, so tests that use it restore
 * them at their end.
 */
#include "Fixture.h"
#include "engine/core/Describe.h"
#include "engine/physics/Joint.h"
#include "engine/physics/StepSmoother.h"

namespace {

/// Moves by itself in each step, as chase cameras do.
class Walker final : public Component {
    ENGINE_TYPE(Walker)
    void OnPhysicsStep(float step) override {
        // This makes 10 m/s, the speed of the box in AreInterpolatedBetweenSteps, where the two
        // are compared.
        Sceneling()->SetPosition(Sceneling()->Position() + Vector3{10 * step, 0, 0});
    }
};

}

ENGINE_DESCRIBE(Walker) {}

class Bodies : public PhysicsTest {};

TEST_F(Bodies, FallAndComeToRest) {
    Floor();
    std::vector<Ref<Body>> stack;
    // Gaps of 1 cm let the boxes drop a little before they settle: the top one starts at 0.5 + 7 *
    // 1.01 = 7.57 and has to end at 7.5.
    for (int i = 0; i < 8; ++i) stack.push_back(FallingBox("box", {0, 0.5f + i * 1.01f, 0}));
    Run(4);
    for (int i = 0; i < 8; ++i) {
        EXPECT_TRUE(stack[i]->IsAsleep()) << i << ' ' << stack[i]->Velocity().Length();
        ExpectNear(stack[i]->Sceneling()->Position(), {0, 0.5f + i, 0}, 0.03f);
    }
    stack[0]->SetVelocity({1, 2, 3});
    stack[0]->Sceneling()->Destroy();
    ExpectNear(stack[0]->Velocity(), {1, 2, 3}); // answers until the frame ends, but those above fall
    Run(1);
    // With the lowest box gone the top one comes to rest one place lower, at 6.5.
    EXPECT_LT(stack[7]->Position().y, 6.7f);
}

TEST_F(Bodies, ObeyForcesOnce) {
    struct Case {
        const char* name;
        Push push;
        float velocity;
    };
    // The velocities follow from a push of 10 on 2 kg. A force acts for one step of 0.02 s, 10 *
    // 0.02 / 2 = 0.1, and an impulse gives 10 / 2 = 5. An acceleration leaves out the mass, 10 *
    // 0.02 = 0.2, and a velocity change is taken as it is. Run makes several steps after the push,
    // so a force that was not cleared after the first would give more.
    for (const Case& test : {Case{"force", Push::Force, 0.1f},
                             {"impulse", Push::Impulse, 5},
                             {"acceleration", Push::Acceleration, 0.2f},
                             {"velocity", Push::VelocityChange, 10}}) {
        SCOPED_TRACE(test.name);
        const Ref<Body> body = FallingBox("box", {0, 5, 0}, Vector3::One, 2);
        body->SetUsesGravity(false);
        body->SetAngularDrag(0);
        Run(0.1);
        body->AddForce({10, 0, 0}, test.push);
        Run(0.1);
        ExpectNear(body->Velocity(), {test.velocity, 0, 0});
        // At a point it turns too: a cube of 2 kg has 1/3 kg m2 about each axis.
        body->SetVelocity({});
        body->AddForceAt({0, 0, 1}, body->Position() + Vector3::Right, test.push);
        Run(0.1);
        // The second push is 1 instead of 10, hence a tenth of the velocity, and times 2 kg it is
        // an impulse. For Push::Impulse that is 5 / 10 * 2 = 1. With an arm of 1 m along x and an
        // inertia of 1/3 the spin is 1 * 1 / (1/3) = 3, negative about y because x cross z is -y.
        const float impulse = test.velocity / 10 * 2;
        EXPECT_NEAR(body->AngularVelocity().y, -std::min(impulse * 3, 7.0f), 0.02f);
        EXPECT_NEAR(body->Velocity().z, impulse / 2, 0.01f);
        // The next case puts its box in the same place, so this one has to be gone at once.
        body->Sceneling()->DestroyNow();
    }
}

TEST_F(Bodies, BeginWhereTheirObjectStandsAlsoAtTheOrigin) {
    for (int i = 0; i < 20; ++i) { // their memory is used again
        const Ref<Body> old = FallingBox("old", {5, 6, 7});
        old->Sceneling()->SetRotation(Quaternion::Euler(40, 30, 20));
        // Lets the turned body take part in the simulation, so that there is an old pose which the
        // next body could wrongly begin with.
        Loop::Step(0.05);
        old->Sceneling()->DestroyNow();
        Loop::Step(0.01);
        const Ref<Body> body = FallingBox("new", {});
        body->SetUsesGravity(false);
        // Frames of 15 ms are shorter than a step of 20 ms, so a blend with a pose left over from
        // the old body would show in one of them.
        for (int frame = 0; frame < 4; ++frame) {
            Loop::Step(0.015);
            ExpectNear(body->Sceneling()->Position(), {});
        }
        body->Sceneling()->DestroyNow();
        Loop::Step(0.01);
    }
}

TEST_F(Bodies, RespectConstraintsAndTeleports) {
    Floor();
    const Ref<Body> upright = FallingBox("upright", {0, 1, 0}, {0.5f, 2, 0.5f});
    upright->SetFrozen(Freeze::RotationX | Freeze::RotationZ);
    const Ref<Body> rail = FallingBox("rail", {5, 1, 0});
    rail->SetFrozen(Freeze::PositionX | Freeze::PositionY | Freeze::Rotation);
    // Pushes at the top, 1 m above the centre, which would tip the box over if it were free to
    // turn about z.
    upright->AddForceAt({0.5f, 0, 0}, {0, 2, 0}, Push::Impulse);
    rail->AddForce({3, 3, 3}, Push::VelocityChange);
    Run(0.5);
    EXPECT_GT(upright->Sceneling()->Up().y, 0.9999f);
    // Only the frozen axes are compared; z is replaced by 0 because the rail leaves it free.
    ExpectNear(Vector3(rail->Position().x, rail->Position().y, 0), {5, 1, 0});
    EXPECT_GT(rail->Position().z, 1);

    // A teleport keeps the velocity.
    const float speed = rail->Velocity().z;
    rail->Sceneling()->SetPosition({5, 1, 50});
    EXPECT_EQ(rail->Velocity().z, speed);
    // The body answers with the new place at once, before another step has run.
    ExpectNear(rail->Position(), {5, 1, 50});
    Run(0.1);
    EXPECT_NEAR(rail->Position().z, 50 + speed * 0.1f, 0.01f);

    // What is frozen on its way stops there.
    const Ref<Body> top = FallingBox("top", {20, 5, 0});
    top->SetUsesGravity(false);
    top->SetVelocity({1, 0, 1});
    top->SetAngularVelocity({0, 3, 0});
    Run(0.1);
    top->SetFrozen(Freeze::PositionX | Freeze::Rotation);
    const Vector3 place = top->Position();
    const Quaternion turn = top->Rotation();
    // A spin that is set after freezing must not turn the body either.
    top->SetAngularVelocity({0, 3, 0});
    Run(0.5);
    EXPECT_EQ(top->Position().x, place.x);
    // z stays free: at 1 m/s it covers about 0.5 m in this time.
    EXPECT_GT(top->Position().z, place.z + 0.4f);
    EXPECT_LT(Angle(top->Rotation(), turn), 0.01f);

    // Also when the body changes in other ways in the same call.
    rail->SetKinematic(true);
    rail->Sceneling()->SetPosition({5, 1, 20});
    Run(0.1);
    ExpectNear(rail->Position(), {5, 1, 20});
    rail->SetKinematic(false);

    // Switched off and on it comes back at rest.
    rail->Sceneling()->SetActive(false);
    rail->Sceneling()->SetActive(true);
    Run(0.1);
    ExpectNear(rail->Velocity(), {});
}

TEST_F(Bodies, GatherTheCollidersBelow) {
    Floor();
    const Ref<Sceneling> root = Sceneling::Create("dumb-bell");
    root->SetPosition({0, 3, 0});
    const Ref<Body> body = root->AddComponent<Body>();
    body->SetMass(10);
    const Ref<BoxCollider> left = Box("left", {-2, 3, 0}, Vector3::One, root),
                           right = Box("right", {2, 3, 0}, Vector3::One, root);
    // Two equal boxes at x = -2 and x = 2 balance at the origin of the object.
    ExpectNear(body->CenterOfMass(), {});
    // A unit cube has a sixth of its mass as inertia about its own axis, and standing 2 m off the
    // axis adds 2 * 2 = 4 per kg. About y this makes 10 * (1/6 + 4) = 41.7. Both centres lie on
    // the x axis, so nothing is added there.
    EXPECT_NEAR(body->Inertia().y, 10 * (1 / 6.0f + 4), 0.1f);
    EXPECT_NEAR(body->Inertia().x, 10 / 6.0f, 0.1f);
    // A hit names the object that has the body, and the collider of the part that was struck.
    EXPECT_EQ(Physics::CastRay({2, 9, 0}, Vector3::Down).object, root);
    EXPECT_EQ(Physics::CastRay({2, 9, 0}, Vector3::Down).collider, right);
    Run(2);
    EXPECT_NEAR(root->Position().y, 0.5f, 0.02f);

    // A body of its own splits a part off, without it the part comes back.
    const Ref<Body> own = right->Sceneling()->AddComponent<Body>();
    EXPECT_EQ(right->Body(), own);
    // Only the left box still counts for the first body, so its centre of mass moves to that box.
    ExpectNear(body->CenterOfMass(), {-2, 0, 0}, 0.02f);
    own->SetVelocity({0, 5, 0});
    Run(0.3);
    EXPECT_GT(right->Sceneling()->Position().y, 1);
    EXPECT_LT(left->Sceneling()->Position().y, 0.6f);
    own->Destroy();
    // Destroy takes effect when the frame ends, so the collider goes back to the outer body only
    // after this step.
    Loop::Step(0.02);
    EXPECT_EQ(right->Body(), body);
    right->Sceneling()->SetParent({});
    // Without a parent there is no body above the collider any more, and its own object becomes
    // the owner.
    EXPECT_FALSE(right->Body());
    EXPECT_EQ(right->Owner(), right->Sceneling());
}

TEST_F(Bodies, RideOnMovingParents) {
    // Takes the floor out of the way, because the train reaches down to y = -0.5.
    Floor()->Sceneling()->SetPosition({0, -5, 0});
    const Ref<Sceneling> train = Box("train", {0, 0, 0}, {4, 1, 40})->Sceneling();
    const Ref<Body> platform = train->AddComponent<Body>();
    platform->SetKinematic(true);
    const Ref<Body> rider = FallingBox("rider", {0, 1, 0}), loose = FallingBox("loose", {1.4f, 1, 5});
    // The rider becomes a child of the train, while the loose box only stands on it.
    rider->Sceneling()->SetParent(train);
    Run(0.5);
    for (int i = 0; i < 100; ++i) {
        // A hundred moves of 0.1 m make 10 m. The child is carried along by its parent, but the
        // loose box stays at z = 5, since setting a position drags nothing by friction. The train
        // is 40 m long and remains below it throughout.
        train->SetPosition(train->Position() + Vector3{0, 0, 0.1f}); // as a frame hook does
        Loop::Step(0.02);
    }
    EXPECT_NEAR(rider->Position().z, 10, 0.1f);
    EXPECT_NEAR(loose->Position().z, 5, 0.1f);
    // Moved by a step it takes along what stands on it.
    for (int i = 0; i < 100; ++i) {
        // Here the platform travels at 0.02 m / 0.02 s = 1 m/s. In 100 steps it goes from 10 to
        // 12, and the loose box from 5 to about 7, less what it slips at the start.
        platform->MoveTo(platform->Position() + Vector3{0, 0, 0.02f}, {});
        Loop::Step(0.02);
    }
    EXPECT_NEAR(platform->Position().z, 12, 0.01f);
    EXPECT_NEAR(loose->Position().z, 7, 0.3f);
}

TEST_F(Bodies, SlideOverSeamsBetweenTriangles) {
    const Held<Mesh> mesh = NewAsset<Mesh>("tiles");
    constexpr uint32_t Count = 40;
    for (uint32_t z = 0; z <= Count; ++z)
        for (uint32_t x = 0; x <= Count; ++x) mesh->positions.push_back({x * 1.0f, 0, z * 1.0f});
    // A row has Count + 1 = 41 corners, so adding 41 leads to the next row. The first cell gets
    // the triangles 0, 41, 42 and 0, 42, 1, which share its diagonal.
    for (uint32_t z = 0; z < Count; ++z)
        for (uint32_t x = 0; x < Count; ++x)
            for (uint32_t i : {0u, Count + 1, Count + 2, 0u, Count + 2, 1u})
                mesh->indices.push_back(z * (Count + 1) + x + i);
    Sceneling::Create("ground")->AddComponent<MeshCollider>()->SetMesh(mesh);
    for (int kind = 0; kind < 3; ++kind) {
        const Ref<Sceneling> object = Sceneling::Create("slider");
        object->SetPosition({5 + kind * 8.3f, 0.52f, 5});
        // Without friction, lost speed or a hop can only come from the edges between triangles.
        if (kind == 0) object->AddComponent<BoxCollider>()->SetSurface({0, 0});
        if (kind == 1) object->AddComponent<SphereCollider>()->SetSurface({0, 0});
        if (kind == 2) object->AddComponent<CapsuleCollider>()->SetSurface({0, 0});
        // The capsule is taller than the other two and needs a higher start. x = 20 puts it right
        // on a line between two columns of cells.
        if (kind == 2) object->SetPosition({20, 1.02f, 5});
        const Ref<Body> body = object->AddComponent<Body>();
        // An upright capsule would fall over by itself, which has nothing to do with the seams.
        if (kind == 2) body->SetFrozen(Freeze::Rotation);
        Run(0.3);
        // The slight drift to the side makes it cross edges in both directions. 150 steps at 8 m/s
        // take it about 24 m, from z = 5 to 29, still on the sheet of 40 m.
        body->SetVelocity({1, 0, 8});
        float jump = 0;
        // Keeps the greatest upward speed of the whole ride, since a short hop would be over by
        // the end.
        for (int i = 0; i < 150; ++i) Loop::Step(0.02), jump = std::max(jump, body->Velocity().y);
        EXPECT_LT(jump, 0.15f) << kind;
        EXPECT_GT(body->Velocity().z, 7.9f) << kind;
        EXPECT_LT(std::abs(object->Up().y - 1), 0.01f) << kind;
    }
}

TEST_F(Bodies, RoundOnesClimbKerbsOfTriangles) {
    constexpr float Kerb = 0.08f, Side = 20;
    const auto add = [](std::vector<Vector3> corners, std::vector<uint32_t> indices) {
        const Held<Mesh> mesh = NewAsset<Mesh>("ground");
        mesh->positions = std::move(corners);
        mesh->indices = std::move(indices);
        Sceneling::Create("ground")->AddComponent<MeshCollider>()->SetMesh(mesh);
    };
    // Three meshes meet at z = 0: the lower ground, an upright face 8 cm high that looks towards
    // -z, where the capsules come from, and the upper ground.
    add({{-Side, 0, -Side}, {-Side, 0, 0}, {Side, 0, 0}, {Side, 0, -Side}}, {0, 1, 2, 0, 2, 3});
    add({{-Side, 0, 0}, {-Side, Kerb, 0}, {Side, Kerb, 0}, {Side, 0, 0}}, {0, 1, 2, 0, 2, 3});
    add({{-Side, Kerb, 0}, {-Side, Kerb, 90}, {Side, Kerb, 90}, {Side, Kerb, 0}}, {0, 1, 2, 0, 2, 3});
    for (const float x : {-12.0f, -3.0f, 0.0f, 7.0f}) {
        const Ref<Sceneling> object = Sceneling::Create("horse");
        object->SetPosition({x, 0.46f, -6});
        const Ref<CapsuleCollider> barrel = object->AddComponent<CapsuleCollider>();
        barrel->SetRadius(0.45f);
        barrel->SetHeight(1.7f);
        // Axis 2 is z, so the barrel lies along its way. With a radius of 0.45 and its centre at
        // 0.46 it begins 1 cm above the ground.
        barrel->SetAxis(2);
        const Ref<Body> body = object->AddComponent<Body>();
        body->SetFrozen(Freeze::Rotation);
        for (int i = 0; i < 100; ++i) {
            // Keeps up the drive against friction and the kerb, but leaves the vertical speed to
            // the simulation, so the climb is not pushed along from here.
            body->SetVelocity({0, body->Velocity().y, 6});
            Loop::Step(0.02);
        }
        // Two seconds at 6 m/s lead from -6 to 6 at best. Reaching 3 means that the kerb was
        // passed, and the limit on y that the barrel was not flung up.
        EXPECT_GT(body->Position().z, 3) << x;
        EXPECT_LT(body->Position().y, 1) << x;
    }
}

TEST_F(Bodies, StayOnTheirSideOfTrianglesUnderAnyLoad) {
    const Held<Mesh> sheet = NewAsset<Mesh>("sheet");
    sheet->positions = {{-20, 0, -20}, {-20, 0, 20}, {20, 0, 20}, {20, 0, -20}};
    sheet->indices = {0, 1, 2, 0, 2, 3};
    Sceneling::Create("ground")->AddComponent<MeshCollider>()->SetMesh(sheet);
    const Ref<Body> board = FallingBox("board", {0, 0.1f, 0}, {0.3f, 0.16f, 0.9f});
    const Ref<Body> ball = FallingBox("ball", {9, -1, 0}, {0.6f, 0.6f, 0.6f});
    ball->SetVelocity({0, 5, 0});
    Run(0.5);
    // Without the sheet it would be at about -1 + 5 * 0.5 - 1.23 = 0.27 by now, so staying below 0
    // shows that triangles also stop what comes from beneath.
    EXPECT_LT(ball->Position().y, 0) << "it came from below";
    // Three tonnes land on a board only 16 cm thick and press it against the sheet.
    const Ref<Body> load = FallingBox("load", {0, 1, 0.3f}, {2, 1, 2}, 3000);
    load->SetVelocity({0, -5, 0});
    Run(2);
    load->Sceneling()->Destroy();
    Run(2);
    // Lying on the sheet its centre is at half its thickness, 0.08. Had the load pushed it
    // through, it would have fallen away in the meantime.
    EXPECT_GT(board->Position().y, 0.05f);
}

TEST_F(Bodies, ThinOnesDoNotSinkIntoTriangles) {
    const Held<Mesh> mesh = NewAsset<Mesh>("ground");
    mesh->positions = {{-50, 0, -50}, {-50, 0, 50}, {50, 0, 50}, {50, 0, -50}};
    mesh->indices = {0, 1, 2, 0, 2, 3};
    Sceneling::Create("ground")->AddComponent<MeshCollider>()->SetMesh(mesh);
    std::vector<Ref<Body>> bodies;
    // Four thicknesses times five heights make 20 plates. The number of plates so far gives the x
    // of the next, from -10 to 9, so they land apart from each other.
    for (const float thickness : {0.07f, 0.14f, 0.2f, 0.3f})
        for (const float height : {0.6f, 1.0f, 1.7f, 2.4f, 3.0f})
            bodies.push_back(FallingBox("plate", {bodies.size() * 1.0f - 10, height, 3}, {0.28f, thickness, 0.28f}));
    Run(3);
    // Resting centres lie between 0.035 and 0.15, half of the thinnest and the thickest plate. The
    // tolerance allows 0 to 0.2, and a plate that went through is below that.
    for (const auto& body : bodies) EXPECT_NEAR(body->Position().y, 0.1f, 0.1f) << body->Position().x;
}

TEST_F(Bodies, SurviveInvalidValues) {
    Floor();
    const Ref<Body> lost = FallingBox("lost", {0, 0.5f, 0}), other = FallingBox("other", {0, 1.5f, 0});
    const Ref<BoxCollider> wall = Box("wall", {5, 1, 0});
    Run(0.5);
    const float nowhere = std::numeric_limits<float>::quiet_NaN();
    // None of these values may reach the simulation: a single NaN would spread to the neighbour
    // through their contact. The stack has to stand at 0.5 and 1.5 as before.
    lost->Sceneling()->SetPosition({nowhere, 0, 0});
    wall->Sceneling()->SetPosition({0, nowhere, 0});
    lost->AddForce({nowhere, 0, 0});
    lost->SetVelocity({0, nowhere, 0});
    EXPECT_FALSE(Physics::CastRay({nowhere, 0, 0}, Vector3::Up));
    EXPECT_FALSE(Physics::CastSphere({0, 5, 0}, 1, {0, nowhere, 0}));
    // One collider without a size or place hides none of the others.
    const Ref<Sceneling> made = Sceneling::Create("made");
    made->SetPosition({nowhere, 0, 0});
    made->AddComponent<SphereCollider>();
    // The ray at x = 9 must find the floor whatever size the wall has, while the wall itself is
    // found only with the valid size, 1.
    for (float size : {nowhere, std::numeric_limits<float>::infinity(), 1.0f}) {
        wall->SetSize({size, 1, 1});
        EXPECT_TRUE(Physics::CastRay({9, 5, 9}, Vector3::Down));
        EXPECT_EQ(bool(Physics::CastRay({5, 5, 0}, Vector3::Down).collider == wall), size == 1);
    }
    // The first two numbers multiplied give 2^32, which is 0 in 32 bits, and the list holds just
    // one height. Neither may lead to a read past its end.
    made->AddComponent<TerrainCollider>()->SetHeights(1 << 16, 1 << 16, 1, {0});
    made->Destroy();
    Run(0.5);
    ExpectNear(lost->Sceneling()->Position(), {0, 0.5f, 0}, 0.02f);
    ExpectNear(other->Sceneling()->Position(), {0, 1.5f, 0}, 0.02f);
    // One box without height and one without mass; both still have to fall and come to rest on the
    // floor.
    const Ref<Body> flat = FallingBox("flat", {9, 3, 0}, {1, 0, 1}),
                    light = FallingBox("light", {12, 3, 0}, Vector3::One, 0);
    flat->Sceneling()->SetLocalScale({1, 0, 0});
    Run(2);
    EXPECT_NEAR(flat->Position().y, 0, 0.1f);
    EXPECT_NEAR(light->Position().y, 0.5f, 0.02f);
}

TEST_F(Bodies, FallWhenTheirGroundGoes) {
    Floor();
    std::vector<Ref<Body>> loads;
    std::vector<Ref<BoxCollider>> tables;
    for (int i = 0; i < 5; ++i) {
        tables.push_back(Box("table", {i * 5.0f, 5, 0}, {2, 1, 2}));
        // The last two tables move as kinematic bodies, the first three have no body.
        if (i >= 3) tables[i]->Sceneling()->AddComponent<Body>()->SetKinematic(true);
        loads.push_back(FallingBox("load", {i * 5.0f, 6, 0}));
    }
    Run(2);
    for (const Ref<Body>& load : loads) EXPECT_TRUE(load->IsAsleep());
    // Five ways to lose the ground: the table is switched off, made thinner, moved without a body,
    // moved by its object with a body, or sent off by MoveTo. The loads are asleep, so each change
    // also has to wake what lay on the table.
    tables[0]->SetEnabled(false);
    tables[1]->SetSize({2, 0.2f, 2});
    tables[2]->Sceneling()->SetPosition({10, 5, 9});
    tables[3]->Sceneling()->SetPosition({15, 5, 9});
    tables[4]->FindComponent<Body>()->MoveTo({20, 5, 9}, {});
    Run(1);
    // The loads rested at 6. The thinner table has its top at 5.1 instead of 5.5, so its load
    // sinks only to 5.6, which sets the limit for all of them.
    for (const Ref<Body>& load : loads) EXPECT_LT(load->Position().y, 5.7f) << load->Position().x;

    const Ref<Body> ghost = FallingBox("ghost", {0, 0.5f, 30}); // its own collider is what stood there
    Floor();
    Run(2);
    EXPECT_TRUE(ghost->IsAsleep());
    // The sleeping box loses its only collider and has to wake up, or it would hang in the air.
    ghost->FindComponent<Collider>()->SetEnabled(false);
    Run(1);
    EXPECT_LT(ghost->Position().y, -1);
}

TEST_F(Bodies, AreInterpolatedBetweenSteps) {
    const Ref<Body> body = FallingBox("box", {0, 100, 0});
    body->SetUsesGravity(false);
    body->SetVelocity({10, 0, 0});
    // The lamp has no body and follows the object of the box, so it shows the blended pose. The
    // camera moves itself in steps and relies on StepSmoother for the same effect.
    const Ref<Sceneling> lamp = Sceneling::Create("lamp", body->Sceneling()), camera = Sceneling::Create("camera");
    camera->AddComponent<Walker>();
    camera->AddComponent<StepSmoother>();
    Run(0.1);
    float last = body->Sceneling()->Position().x;
    for (int i = 0; i < 50; ++i) {
        Loop::Step(0.007);                                                   // steps fall into every third frame or so
        if (i >= 25) body->Sceneling()->Rotate({0, i % 2 ? 5.f : 0.01f, 0}); // turning does not hurry it on
        const float now = lamp->Position().x;
        // 10 m/s for 7 ms. Without blending, most frames would show no movement and the others a
        // jump of 0.2 m.
        EXPECT_NEAR(now - last, 0.07f, 1e-3f);
        EXPECT_NEAR(now, camera->Position().x, 1e-3f);
        last = now;
    }
    // What is shown trails the simulated position, which is already at the end of the latest step.
    EXPECT_GE(body->Position().x, last);
}

TEST_F(Bodies, KinematicChildrenStayInTheirPlaceOnOneThatTurns) {
    const Ref<Body> hand = FallingBox("hand", {0, 100, 0});
    hand->SetUsesGravity(false);
    const Ref<Body> sword =
        Box("sword", {0.5f, 101, 0}, Vector3::One * 0.2f, hand->Sceneling())->Sceneling()->AddComponent<Body>();
    sword->SetKinematic(true);
    for (int i = 0; i < 1000; ++i) {
        // Moves towards where the hand points while it is turned in each frame, 3 degrees one way
        // for 45 frames and then 1 degree back. A small error in the place of the child would add
        // up over 1000 frames.
        hand->SetVelocity(hand->Sceneling()->Forward() * 3);
        hand->Sceneling()->Rotate({0, i % 90 < 45 ? 3.f : -1.f, 0});
        Loop::Step(0.007);
    }
    // The sword began at x = 0.5 and 1 m above the hand. The tolerance leaves room for the motion
    // within one step, 3 * 0.02 = 0.06 m of travel alone.
    ExpectNear(sword->Position(), hand->Sceneling()->PointToWorld({0.5f, 1, 0}), 0.1f);
}

TEST_F(Bodies, ChangeParentsWithoutAJolt) {
    const Ref<Sceneling> bus = Sceneling::Create("bus");
    // Shifted and turned, so that a position or velocity carried over in the parent's terms
    // without conversion would show as a jump.
    bus->SetPose({7, 1, 3}, Quaternion::Euler(0, 30, 0));
    const Ref<Body> body = FallingBox("box", {0, 5, 0});
    body->SetUsesGravity(false);
    body->SetVelocity({30, 0, 0});
    Run(0.1);
    float last = body->Sceneling()->Position().x;
    for (int i = 0; i < 20; ++i) {
        // Changes come at i = 2, 7, 12 and 17: odd ones put the box into the bus and even ones
        // leave it without a parent.
        if (i % 5 == 2) body->Sceneling()->SetParent(i % 2 ? bus : Ref<Sceneling>());
        Loop::Step(0.007);
        // 30 m/s for 7 ms is 0.21 m, in frames with a change of parent as in the others.
        EXPECT_NEAR(body->Sceneling()->Position().x - last, 0.21f, 0.01f) << i;
        last = body->Sceneling()->Position().x;
    }
}

TEST_F(Bodies, ChangeLayersAtOnce) {
    Floor();
    const Ref<Body> one = FallingBox("one", {0, 0.5f, 0}), other = FallingBox("other", {5, 0.5f, 0}),
                    ignored = FallingBox("ignored", {9, 0.5f, 0});
    Run(2);
    // They have to sleep first, because the changes below must wake them.
    EXPECT_TRUE(one->IsAsleep() && other->IsAsleep());
    Layers::SetTouch(9, 0, false);
    one->Sceneling()->SetLayer(9);
    // Works on one pair of colliders, whereas the layer setting above works on all objects of the
    // two layers.
    ignored->FindComponent<Collider>()->SetIgnored(Scenes::FindByName("floor")->FindComponent<Collider>(), true);
    Run(0.5);
    EXPECT_LT(one->Position().y, 0);
    EXPECT_LT(ignored->Position().y, 0);
    EXPECT_NEAR(other->Position().y, 0.5f, 0.02f);
    // Later tests would otherwise find the two layers still apart.
    Layers::SetTouch(9, 0, true);
}

TEST_F(Bodies, DoNotTunnelThroughThinWalls) {
    Box("wall", {0, 5, 10}, {10, 10, 0.05f});
    const Ref<Body> bullet = FallingBox("bullet", {0, 5, 0}, {0.2f, 0.2f, 0.2f});
    bullet->SetDetection(Detection::Continuous);
    // This is 4 m per step, so without a sweep the bullet would go from z = 8 to z = 12 and never
    // overlap the wall of 5 cm.
    bullet->SetVelocity({0, 0, 200});
    Run(0.2);
    EXPECT_LT(bullet->Position().z, 10);
}

TEST_F(Bodies, JointedOnesDoNotTunnelEither) {
    Box("wall", {0, 5, 10}, {10, 10, 0.05f});
    const Ref<Body> limbs[]{FallingBox("arm", {0, 5, 0}, {0.2f, 0.2f, 0.2f}),
                            FallingBox("hand", {0.3f, 5, 0}, {0.2f, 0.2f, 0.2f})};
    // Fixed together, both are moved by the joint as well, and have to be swept all the same.
    limbs[1]->Sceneling()->AddComponent<FixedJoint>()->SetConnectedBody(limbs[0]);
    for (const Ref<Body>& limb : limbs) {
        limb->SetDetection(Detection::Continuous);
        // 2.6 m per step: the fourth would lead from 7.8 to 10.4, past the wall.
        limb->SetVelocity({0, 0, 130});
    }
    Run(0.3);
    // Stopped near the wall, between 8 and 10, rather than beyond it or thrown far back.
    for (const Ref<Body>& limb : limbs) EXPECT_NEAR(limb->Position().z, 9, 1);
}

TEST_F(Bodies, SweepsAreStoppedOnlyByWhatTheBodyCollidesWith) {
    Layers::SetTouch(9, 0, false);
    float x = 0;
    for (const bool isJointed : {false, true})
        for (const bool isWallOfParts : {false, true})
            for (const int wallLayer : {0, 9}) {
                SCOPED_TRACE(testing::Message() << isJointed << isWallOfParts << wallLayer);
                // Each combination gets a place of its own, 30 m further along x, as nothing is
                // removed in between.
                const Ref<Sceneling> wall = Box("wall", {x += 30, 5, 10}, {10, 10, 0.05f})->Sceneling();
                wall->SetLayer(wallLayer);
                if (isWallOfParts) {
                    wall->AddComponent<Body>()->SetKinematic(true);
                    // A second collider makes the wall a body of several parts. It sits above the
                    // wall, out of the way of the bodies at y = 5.
                    Box("coping", {x, 11, 10}, Vector3::One, wall)->Sceneling()->SetLayer(wallLayer);
                }
                const Ref<Body> bodies[]{FallingBox("arm", {x, 5, 0}, {0.2f, 0.2f, 0.2f}),
                                         FallingBox("hand", {x + 0.3f, 5, 0}, {0.2f, 0.2f, 0.2f})};
                if (isJointed) bodies[1]->Sceneling()->AddComponent<FixedJoint>()->SetConnectedBody(bodies[0]);
                for (const Ref<Body>& body : bodies) {
                    body->SetDetection(Detection::Continuous);
                    body->SetVelocity({0, 0, 130});
                }
                Run(0.2);
                // On layer 9 the wall must not slow them down at all: 130 m/s for 0.2 s is 26 m.
                // On layer 0 it has to stop them before z = 10.
                if (wallLayer == 9)
                    EXPECT_NEAR(bodies[0]->Position().z, 26, 0.1f);
                else
                    EXPECT_LT(bodies[0]->Position().z, 10);
            }
    Layers::SetTouch(9, 0, true);
}

TEST_F(Bodies, FastOnesHitThinLooseBodies) {
    for (const float offCentre : {0.0f, 0.3f}) {
        const float x = offCentre * 100;
        // Both fall freely and equally fast, so the plate stays level with the axe until it is
        // hit.
        const Ref<Body> plate = FallingBox("plate", {x, 5, 10}, {2, 2, 0.05f});
        const Ref<Body> axe = FallingBox("axe", {x, 5, 0}, {0.2f, 0.2f, 0.2f});
        // In the second case the box is 0.3 m above the origin of its object, so the path of the
        // shape differs from that of the object.
        axe->FindComponent<BoxCollider>()->SetCenter({0, offCentre, 0});
        axe->SetDetection(Detection::Continuous);
        axe->SetVelocity({0, 0, 130});
        Run(0.2);
        EXPECT_GT(plate->Velocity().z, 10) << offCentre;
    }
}

TEST_F(Bodies, GiveWayToExplosions) {
    std::vector<Ref<Body>> boxes;
    for (float x : {2.0f, 5.0f, 12.0f}) boxes.push_back(FallingBox("box", {x, 10, 0}));
    for (const Ref<Body>& box : boxes) {
        box->SetUsesGravity(false);
        box->AddExplosion(10, {0, 10, 0}, 10, 1, Push::Impulse);
    }
    Run(0.02);
    // The push fades with the distance to the surface, not to the centre: the box at x = 2 begins
    // at 1.5, which leaves 10 * (1 - 0.15) = 8.5.
    EXPECT_NEAR(boxes[0]->Velocity().Length(), 10 * (1 - 1.5f / 10), 0.1f);
    EXPECT_NEAR(boxes[1]->Velocity().Length(), 10 * (1 - 4.5f / 10), 0.1f);
    // The fourth argument lifts the boxes, although the explosion is at their own height.
    EXPECT_GT(boxes[0]->Velocity().y, 0.5f);
    // Its nearest face is 11.5 m away, outside the radius of 10.
    EXPECT_EQ(boxes[2]->Velocity().Length(), 0);
}

TEST_F(Bodies, PassThroughEverythingWhileTheyDoNotCollide) {
    Floor();
    Box("cellar", {0, -10.5f, 0}, {20, 1, 20});
    const Ref<Body> body = FallingBox("box", {0, 0.5f, 0});
    // Long enough to fall asleep, so that switching off collisions also has to wake it.
    Run(2);
    body->SetCollides(false);
    Run(1);
    EXPECT_LT(body->Position().y, -2);
    // After 1 s of fall it is at about -4.4, still well above the cellar, whose top is at -10.
    body->SetCollides(true);
    Run(3);
    EXPECT_NEAR(body->Position().y, -9.5f, 0.05f);
}
