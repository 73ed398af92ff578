/*
 * Knocks a walking figure over in several ways and checks that it comes to rest on the floor,
 * holds together, and rises smoothly near where it lay. The fixture sets up floor, figure, capsule
 * and body and steps the scene before it adds the ragdoll. The cases run in turn on the same
 * figure, so each starts where the one before ended, and a clone is dropped last.
 */
#include "Figure.h"
#include "engine/animation/Ragdoll.h"
#include "engine/assets/Assets.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "support/Steps.h"

using namespace engine;

struct Falling : Animation {
    GltfFile file = GltfFile::Read("content/meshes/hero.glb");
    Ref<Animator> animator;
    Ref<Ragdoll> ragdoll;

    Falling() {
        const Ref<Sceneling> floor = Sceneling::Create("Floor");
        floor->AddComponent<BoxCollider>()->SetSize({100, 2, 100});
        // The box is 2 thick, so its centre at -1 puts the top at height 0.
        floor->SetPosition({0, -1, 0});
        animator =
            MakeFigure(file.skeleton, Assets::Load<AnimatorController>("Assets/Animators/walker.json"), {3, 0, 2});
        const Ref<CapsuleCollider> capsule = animator->Sceneling()->AddComponent<CapsuleCollider>();
        capsule->SetHeight(1.8f);
        capsule->SetRadius(0.3f);
        // Half the height of 1.8, so the capsule stands on the figure's origin.
        capsule->SetCenter({0, 0.9f, 0});
        const Ref<Body> body = animator->Sceneling()->AddComponent<Body>();
        body->SetFrozen(Freeze::Rotation);
        body->SetMass(75);
        Run(0.5f);
        ragdoll = animator->Sceneling()->AddComponent<Ragdoll>();
    }
    void Run(float seconds, std::function<void()> each = {}) { support::StepSeconds(seconds, each); }
    Vector3 At(HumanBone bone) const { return animator->Bone(bone)->Position(); }
};

TEST_F(Falling, LiesStillAndStandsUpWhereItLay) {
    struct Case {
        const char* name;
        Vector3 push;
        float yaw;
        bool isOnBack;
    };
    for (const Case& test : {Case{"hit from behind", {0, 0, 5}, 0, false},
                             {"hit from the front", {0, 0, -5}, 0, true},
                             {"thrown to the side", {6, 4, 0}, 130, false}}) {
        SCOPED_TRACE(test.name);
        const Ref<Sceneling> figure = animator->Sceneling();
        figure->SetEulerAngles({0, test.yaw, 0});
        // Measured straight from shoulder to hand while standing, so a bend in the arm at this
        // moment counts towards the stretch below.
        const float arm = Distance(At(HumanBone::LeftUpperArm), At(HumanBone::LeftHand));
        ragdoll->Fall(test.push);
        ragdoll->Body(HumanBone::Head)->AddForce(test.push * 3, Push::Impulse);
        float stretched = 0, lowest = 1;
        Run(4, [&] {
            // Both bone lengths are added up at each step, so bending during the fall does not
            // matter and only joints pulled apart raise the value.
            stretched = std::max(stretched, Distance(At(HumanBone::LeftUpperArm), At(HumanBone::LeftLowerArm)) +
                                                Distance(At(HumanBone::LeftLowerArm), At(HumanBone::LeftHand)) - arm);
            for (HumanBone bone : {HumanBone::Head, HumanBone::Hips, HumanBone::LeftFoot, HumanBone::RightHand})
                lowest = std::min(lowest, At(bone).y);
        });
        EXPECT_LT(At(HumanBone::Head).y, 0.45f);
        EXPECT_LT(ragdoll->Velocity().Length(), 0.05f);
        EXPECT_LT(stretched, 0.06f); // joints give way a little when it hits the ground
        EXPECT_GT(lowest, -0.06f);

        const Vector3 hips = At(HumanBone::Hips);
        Vector3 last = At(HumanBone::Head);
        float jump = 0;
        ragdoll->Rise();
        // Checked before any step: the switch to rising must not itself move the hips.
        EXPECT_LT(Distance(hips, At(HumanBone::Hips)), 0.01f);
        Run(3, [&] {
            // Keeps the longest way the head travels between two steps, which exposes a snap that
            // the end pose would hide.
            jump = std::max(jump, Distance(last, At(HumanBone::Head)));
            last = At(HumanBone::Head);
        });
        EXPECT_LT(jump, 0.12f);
        EXPECT_GT(last.y, 1.5f);
        EXPECT_LT(Distance(figure->Position().Flat(), hips.Flat()), 1);
        EXPECT_NEAR(figure->Position().y, 0, 0.05f);
        EXPECT_TRUE(animator->CurrentState().Is("Grounded"));
    }

    // The original has already fallen and risen three times; its copy must get a working ragdoll
    // of its own.
    const Ref<Sceneling> twin = animator->Sceneling()->Clone({9, 0, 9}, {});
    twin->FindComponent<Ragdoll>()->Fall({0, 0, 5});
    List<Ref<Body>> bodies;
    twin->FindAllInChildren(bodies);
    EXPECT_EQ(bodies.Count(), 12); // eleven and its own
    Run(2);
    EXPECT_LT(twin->FindDeep("Head")->Position().y, 0.45f);
}
