/*
 * Tests the walking figure on a flat floor: its speed, turning and jumping, steps over kerbs, and
 * being knocked down and getting up. MakeWalker() assembles the figure from skeleton, capsule,
 * body, ragdoll and walker. A test then steers it with a simulated key or with SetWish(), steps
 * the loop and measures the figure's position or that of its head.
 */
#include "engine/animation/Figure.h"
#include "engine/animation/Ragdoll.h"
#include "engine/assets/Assets.h"
#include "engine/input/Input.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "frontend/samples/DemoWalker.h"
#include "support/Steps.h"

using namespace engine;

struct Walkers : Animation {
    GltfFile file = GltfFile::Read("content/meshes/hero.glb");

    Walkers() {
        const Ref<Sceneling> floor = Sceneling::Create("Floor");
        floor->AddComponent<BoxCollider>()->SetSize({100, 2, 100});
        floor->SetPosition({0, -1, 0});
    }
    ~Walkers() override { Input::ReleaseAll(); }

    Ref<DemoWalker> MakeWalker(Vector3 place) {
        const Ref<Sceneling> figure =
            MakeFigure(file.skeleton, Assets::Load<AnimatorController>("Assets/Animators/walker.json"), place)
                ->Sceneling();
        const Ref<CapsuleCollider> capsule = figure->AddComponent<CapsuleCollider>();
        capsule->SetHeight(1.8f);
        capsule->SetRadius(0.3f);
        // Half the height, so the capsule ends at the figure's origin and Position().y is the
        // height of its feet.
        capsule->SetCenter({0, 0.9f, 0});
        capsule->SetSurface({.friction = 0});
        const Ref<Body> body = figure->AddComponent<Body>();
        // Without this a capsule standing on its round end would topple over.
        body->SetFrozen(Freeze::Rotation);
        body->SetMass(75);
        figure->AddComponent<Ragdoll>();
        const Ref<DemoWalker> walker = figure->AddComponent<DemoWalker>();
        walker->SetHomeRadius(0);
        return walker;
    }
    static void Run(float seconds) { support::StepSeconds(seconds); }
};

TEST_F(Walkers, GoWhereTheKeysSay) {
    const Ref<DemoWalker> walker = MakeWalker({1, 0, 2});
    const Ref<Sceneling> figure = walker->Sceneling();
    walker->SetPlayer(true);
    Input::Simulate(KeyCode::W, true);
    Run(1);
    Vector3 start = figure->Position();
    // The first second is for getting up to speed; only the second one is measured.
    Run(1);
    EXPECT_NEAR(figure->Position().z - start.z, 4.2, 0.4);

    // Turning all the time costs no speed.
    walker->SetPlayer(false);
    start = figure->Position();
    float way = 0;
    for (int i = 0; i < 120; ++i) {
        // 120 steps of 3 degrees make one full turn in two seconds. At 4.2 m/s the path is 8.4
        // metres long and ends where it began.
        walker->SetWish(Quaternion::Euler(0, float(i) * 3, 0) * Vector3::Forward);
        const Vector3 before = figure->Position();
        Loop::Step(1 / 60.0);
        way += Distance(figure->Position(), before);
    }
    EXPECT_NEAR(way, 8.4, 0.6);
    EXPECT_LT(Distance(figure->Position(), start), 0.5f); // round in a circle

    // Stands still first, so that the jump starts from the ground and without a run-up.
    walker->SetWish({});
    Run(1);
    walker->Jump();
    float highest = 0;
    for (int i = 0; i < 70; ++i) {
        Loop::Step(1 / 60.0);
        highest = std::max(highest, figure->Position().y);
    }
    EXPECT_NEAR(highest, 1.2, 0.2);
    Run(0.7f);
    EXPECT_TRUE(walker->IsOnGround());
    EXPECT_TRUE(figure->FindComponent<Animator>()->CurrentState().Is("Grounded"));
}

TEST_F(Walkers, StepOverKerbs) {
    for (float height : {0.12f, 0.2f}) {
        const Ref<Sceneling> kerb = Sceneling::Create("Kerb");
        kerb->AddComponent<BoxCollider>()->SetSize({10, 1, 2});
        // The box is 1 high, so its top lies exactly at the kerb's height, and it covers z 4 to 6
        // in front of the walker.
        kerb->SetPosition({0, height - 0.5f, 5});
        const Ref<DemoWalker> walker = MakeWalker({1, 0, 2});
        walker->SetWish(Vector3::Forward * 0.5f);
        float highest = 0;
        for (int i = 0; i < 400; ++i) {
            Loop::Step(1 / 60.0);
            highest = std::max(highest, walker->Sceneling()->Position().y);
        }
        EXPECT_GT(walker->Sceneling()->Position().z, 9) << height;
        // A small margin above the kerb: the walker should step up and not be thrown into the air.
        EXPECT_LT(highest, height + 0.1f) << height;
        // The next height uses the same places, so both have to go first.
        walker->Sceneling()->Destroy();
        kerb->Destroy();
    }
}

TEST_F(Walkers, KnockEachOtherDownAndStandUp) {
    const Ref<DemoWalker> walker = MakeWalker({1, 0, 2}), other = MakeWalker({1, 0, 3});
    Run(0.2f);
    walker->Punch();
    Run(0.5f);
    EXPECT_TRUE(other->IsDown());
    // The fall takes time: the ragdoll is given two seconds from the punch until the head must be
    // near the floor.
    Run(1.5f);
    EXPECT_LT(other->Sceneling()->FindDeep("Head")->Position().y, 0.5f);
    Run(5);
    EXPECT_FALSE(other->IsDown());
    EXPECT_GT(other->Sceneling()->FindDeep("Head")->Position().y, 1.5f);

    // A thrown crate does it too.
    const Ref<Sceneling> crate = Sceneling::Create("Crate");
    // The crate flies along x and so misses the other walker. Between its face and the capsule are
    // about 2.45 metres, or 0.16 seconds at 15 m/s, and the slight upward speed makes up for its
    // drop on the way.
    crate->SetPosition(walker->Sceneling()->Position() + Vector3(-3, 1.2f, 0));
    crate->AddComponent<BoxCollider>()->SetSize({0.5f, 0.5f, 0.5f});
    crate->AddComponent<Body>()->SetMass(40);
    crate->FindComponent<Body>()->SetVelocity({15, 1, 0});
    Run(0.4f);
    EXPECT_TRUE(walker->IsDown());
}
