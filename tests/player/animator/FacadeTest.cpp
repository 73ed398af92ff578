/*
 * Drives the hero's animator through PlayerAnimatorHandler and checks what comes out: parameters,
 * states, layer weights, bone poses, clip events and the path of the body. The fixture builds a
 * hero from the mesh file, gives it the human controller and adds the handler and a minimal agent;
 * Begin() then initializes the agent. Many tests write through the handler and read the raw
 * animator, or the other way round, so a wrong name or path shows up. Transitions, events and
 * motion need Run() or Jerk() to step the loop.
 */
#include "engine/animation/ClipPlayer.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Gltf.h"
#include "engine/core/Describe.h"
#include "engine/loop/Loop.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/scene/Blueprint.h"
#include "support/Steps.h"
#include "world/characters/Agent.h"
#include "world/player/PlayerAnimatorHandler.h"

using namespace App;
using engine::Ref;

namespace {

struct Person final : Agent {
    ENGINE_TYPE(Person)
public:
    bool IsGrounded() const override { return true; }
};

}

ENGINE_DESCRIBE(Person) {}

namespace {

/// Hears what clips tell.
struct Ears final : engine::Component {
    ENGINE_TYPE(Ears)
public:
    void Step() { ++steps; }
    void Stroke() { ++strokes; }
    void Throw() { ++throws; }
    int steps = 0, strokes = 0, throws = 0;
};

}

ENGINE_DESCRIBE(Ears) {
    // One foot and one hand are registered, so a full cycle counts once: four cycles of the run
    // give about 4 steps, not 8.
    type.Operation("LeftFootSplash", &Ears::Step);
    type.Operation("RightHandSplash", &Ears::Stroke);
    type.Operation("OnThrowGrenade", &Ears::Throw);
}

namespace {

/// A hero's body with the game's own controller.
struct Facade : testing::Test {
    // The object has to be declared before the animator: members are initialized in this order,
    // and the animator is looked up on the object.
    Ref<engine::Sceneling> object =
        engine::Assets::Load<engine::Blueprint>("Assets/meshes/hero.glb")->Instantiate({3, 0, 2}, {});
    Ref<engine::Animator> animator = object->FindComponent<engine::Animator>();
    Ref<PlayerAnimatorHandler> handler;
    Ref<Person> agent;

    Facade() {
        animator->SetController(engine::Assets::Load<engine::AnimatorController>("Assets/animators/human.json"));
        handler = object->AddComponent<PlayerAnimatorHandler>();
        agent = object->AddComponent<Person>();
    }
    // Runs before the Ref members are destroyed, so they still exist while the loop shuts down.
    ~Facade() override { engine::Loop::ShutDown(); }
    // Left to the tests, because ForwardsParametersToTheWings attaches the wings first and
    // MovesAboveTheGround poses clips without it.
    void Begin() { agent->Initialize({}, {}, {}); }
    static void Run(float seconds) { support::StepSeconds(seconds); }
    /// The sharpest turn of a joint within a frame meanwhile, in degrees.
    float Jerk(float seconds) const {
        using enum engine::HumanBone;
        static constexpr std::array joints{Hips,          Spine,        Head,          LeftUpperArm,
                                           RightLowerArm, LeftUpperLeg, RightUpperLeg, LeftLowerLeg};
        float most = 0;
        // One pass is one frame: note the joints, step the loop, compare. Jerk(3) therefore
        // advances the animation by about 180 frames as well as measuring it.
        for (float t = 0; t < seconds; t += 1 / 60.0f) {
            std::array<engine::Quaternion, joints.size()> before;
            // Local rotations leave out what a joint inherits from its parent, so a turn of the
            // hips does not count again for the head.
            for (size_t i = 0; i < joints.size(); ++i) before[i] = animator->Bone(joints[i])->LocalRotation();
            engine::Loop::Step(1 / 60.0);
            for (size_t i = 0; i < joints.size(); ++i)
                most = std::max(most, Angle(before[i], animator->Bone(joints[i])->LocalRotation()));
        }
        return most;
    }
    std::string State(int layer = 0) const { return animator->CurrentState(layer).path.Text(); }
};

}

TEST_F(Facade, ReachesEveryParameterAndState) {
    Begin();
// APP_HUMAN_PARAMETERS applies these macros to its entries. 1 comes before 0 so that the setter is
// seen to change the value and the parameter is left cleared. Float() reads flags too, true as 1.
#define TRY(Kind, Property, Setter, Text)                                   \
    for (int value : {1, 0}) {                                              \
        handler->Setter(AnimatorValue::Kind(value));                        \
        EXPECT_EQ(handler->Property(), AnimatorValue::Kind(value)) << Text; \
        EXPECT_EQ(animator->Float(Text), value) << Text;                    \
        EXPECT_TRUE(animator->HasParameter(Text)) << Text;                  \
    }
// For parameters that share the property's name: given Swim, it calls SetSwim, reads Swim() and
// looks up the text "Swim".
#define TRY_SAME(Kind, Name) TRY(Kind, Name, Set##Name, #Name)
    APP_HUMAN_PARAMETERS(TRY_SAME, TRY, TRY_SAME)
    EXPECT_TRUE(animator->HasParameter("SkaterYOffset"));
// No frame is stepped in this test, so a trigger that was set still reads 1; it is reset by hand
// because no transition uses it up.
#define TRY_TRIGGER(Method, Text)                \
    handler->Method();                           \
    EXPECT_EQ(animator->Float(Text), 1) << Text; \
    animator->ResetTrigger(Text);
    APP_HUMAN_TRIGGERS(TRY_TRIGGER)
    handler->TriggerFrontFlip();
    handler->CancelTriggerFrontFlip();
    EXPECT_FALSE(animator->Bool("FrontFlip"));
// RunPrompt() has to enter the state at once, as Running() is asked without a frame in between.
#define TRY_STATE(Name, Path)    \
    handler->Name().RunPrompt(); \
    EXPECT_TRUE(handler->Name().Running()) << Path;
    // States first, then blends. Speed is the blend's change per second: at a speed of 5,
    // Update(0.1) must bring it from 0 to 0.5, halfway to the target.
    APP_HUMAN_STATES(TRY_STATE, TRY_STATE)
#define TRY_BLEND(Name, Text, Speed)      \
    handler->Name().BlendTo(1);           \
    handler->Name().Update(0.5f / Speed); \
    EXPECT_FLOAT_EQ(animator->Float(Text), 0.5f) << Text;
    APP_HUMAN_BLENDS(TRY_BLEND)
    for (const char* state : {"Magic.Magic1", "Magic.Magic2"}) {
        // The machine must report itself running in either of its states, and the climb machine
        // must not claim them too.
        animator->Play(std::string("Base Layer.") + state);
        EXPECT_TRUE(handler->MagicMachine().Running());
        EXPECT_FALSE(handler->ClimbMachine().Running());
    }
    for (const char* state : {"Sprint", "IdleToStart", "IdleRide"}) {
        animator->Play(std::string("Base Layer.BicycleMachine.") + state);
        EXPECT_TRUE(handler->BicycleDrivingMachine().Running()) << state;
    }
    for (const char* state : {"Stand", "Left", "Right", "Ride", "Jump", "Back"}) {
        animator->Play(std::string("Base Layer.BikeMachine.") + state);
        EXPECT_TRUE(handler->BikeDrivingMachine().Running()) << state;
    }
}

TEST_F(Facade, WeighsTheUpperBody) {
    Begin();
    const auto hand = [&] { return animator->Bone(engine::HumanBone::RightHand)->Position().y; };
    const auto foot = [&] { return animator->Bone(engine::HumanBone::RightFoot)->Position(); };
    Run(0.1f);
    const float hanging = hand();
    const engine::Vector3 standing = foot();
    // Setters and getters are paired as member pointers, so the four layers share one check. The
    // weight goes back to 0 at the end of a round, or this layer would still lift the hand in the
    // next.
    for (auto [set, get] :
         {std::pair{&PlayerAnimatorHandler::SetTorsoGunLayerWeight, &PlayerAnimatorHandler::TorsoGunLayerWeight},
          {&PlayerAnimatorHandler::SetLaserHandLayerWeight, &PlayerAnimatorHandler::LaserHandLayerWeight},
          {&PlayerAnimatorHandler::SetGrenadeLayerWeight, &PlayerAnimatorHandler::GrenadeLayerWeight},
          {&PlayerAnimatorHandler::SetHoldObjectLayerWeight, &PlayerAnimatorHandler::HoldObjectLayerWeight}}) {
        EXPECT_EQ((handler.Get()->*get)(), 0);
        (handler.Get()->*set)(1);
        EXPECT_EQ((handler.Get()->*get)(), 1);
        Run(0.1f);
        // The layer may move the upper body alone: the hand rises by more than 0.2 while the foot
        // stays within 0.03 of where it stood.
        EXPECT_GT(hand(), hanging + 0.2f);
        EXPECT_LT(Distance(foot(), standing), 0.03f);
        (handler.Get()->*set)(0);
    }
    handler->SetGrenadeLayerWeight(1);
    handler->TriggerThrowGrenade();
    Run(0.2f);
    EXPECT_TRUE(handler->GrenadeThrowState().Running());
    Run(1);
    EXPECT_TRUE(handler->GrenadeIdleState().Running());
}

TEST_F(Facade, ForwardsParametersToTheWings) {
    const auto back = engine::Sceneling::Create("wings", object);
    const Ref<engine::Animator> wings = back->AddComponent<engine::Animator>();
    const auto controller = engine::NewAsset<engine::AnimatorController>("Wings");
    // The controller gets parameters and no states, which is enough to see what is forwarded. The
    // test never sets FlyUpDown itself: it is derived from FlyY.
    for (const char* name :
         {"FlyX", "FlyY", "FlyZ", "FlyUpDown", "Glide", "UseCar", "Fly", "OnGround", "RandomState"}) {
        controller->parameters.Add({});
        controller->parameters.Last().name = name;
    }
    wings->SetController(controller);
    // The field is filled by name through the type's description. The cast has to repeat the
    // field's exact type, since In() gives an untyped address.
    const auto handlerOfWings = back->AddComponent<WingsAnimationHandler>();
    *static_cast<Ref<engine::Animator>*>(
        WingsAnimationHandler::StaticType().FindField("wingsAnimator")->In(handlerOfWings.Get())) = wings;
    Begin();
    agent->Spawn({3, 0, 2}, {}, false);
    handler->SetGlide(true);
    handler->SetFly(true);
    handler->SetFlyY(-0.5f);
    // The wings have no parameter named Climb, so this sends the forwarding a name that is unknown
    // to them.
    handler->SetClimb(true);
    EXPECT_TRUE(wings->Bool("Glide") && wings->Bool("Fly"));
    EXPECT_EQ(wings->Float("FlyY"), -0.5f);
    // FlyY of -0.5 gives FlyUpDown 1 and a playing speed of 1.5; with FlyY at 0 they go back to 0
    // and 1.
    agent->Update(0.1f);
    EXPECT_EQ(wings->Float("FlyUpDown"), 1);
    EXPECT_EQ(wings->Speed(), 1.5f);
    handler->SetFlyY(0);
    agent->Update(0.1f);
    EXPECT_EQ(wings->Float("FlyUpDown"), 0);
    EXPECT_EQ(wings->Speed(), 1);
}

TEST_F(Facade, ThrowOutClipMatchesTheVehicle) {
    Begin();
    handler->SetThrowOutAnimID(1);
    EXPECT_EQ(handler->ThrowOutDriverState().Hash(), "Base Layer.CarMachine.ThrowOutDriver");
    // With an empty list the ID falls back to ThrowOutDriver. Once two entries exist, ID 1 picks
    // the second, counted from 0.
    handler->throwOutAnimations.Add({handler->PunchState()});
    handler->throwOutAnimations.Add({handler->GetOnBikeState()});
    EXPECT_EQ(handler->ThrowOutDriverState().Hash(), handler->GetOnBikeState().Hash());
    EXPECT_EQ(handler->ThrowOutAnimCount(), 2);
}

TEST_F(Facade, GetsABodyBackOnItsFeet) {
    Begin();
    handler->SwimState().RunPrompt();
    // A disabled animator in the swim state is what ResetComponents() must undo, in one call and
    // without a frame.
    animator->SetEnabled(false);
    agent->ResetComponents();
    EXPECT_TRUE(animator->IsEnabled());
    EXPECT_TRUE(handler->GroundedState().Running());
    handler->TriggerKOHit();
    handler->SetChoke(101);
    EXPECT_TRUE(handler->KOPhase());
    for (bool isKinematic : {true, false}) {
        // Set again in both rounds, because the reset clears it: 101 becomes 0 whether the body is
        // kinematic or not.
        handler->SetChoke(101);
        handler->ResetRagdollDependendingParam(isKinematic);
        EXPECT_EQ(handler->Choke(), 0);
    }
    object->SetActive(false);
    animator->SetEnabled(false);
    // The animator must be enabled again even while its object is inactive.
    handler->ResetStates();
    EXPECT_TRUE(animator->IsEnabled());
}

/// What sets a flag finds the body in the state that belongs to it, and on its feet once the flag is gone.
TEST_F(Facade, FollowsTheFlagsOfEveryMode) {
    Begin();
    Run(0.1f);
    const std::pair<const char*, const char*> modes[] = {{"Climb", "ClimbMachine.ClimbIdle"},
                                                         {"PullToRope", "RopeMachine.PullToRope"},
                                                         {"PullRope", "RopeMachine.PullRope"},
                                                         {"Swim", "Swim"},
                                                         {"Fly", "Fly"},
                                                         {"Glide", "GlideMachine.Glide"},
                                                         {"UseCar", "CarMachine.SittingInCar"},
                                                         {"UseBike", "BikeMachine.Stand"},
                                                         {"UseBicycle", "BicycleMachine.Idle"},
                                                         {"UseGyroboard", "GyroboardMachine.StandingOnGyroboard"},
                                                         {"UseSkateboard", "SkateboardMachine.SkateboardGrounded"},
                                                         {"UseUnicycle", "UnicycleMachine.UniCycleIDLE"},
                                                         {"UseMount", "RiderMachine.RiderLocomotion"},
                                                         {"UseGlider", "GliderMachine.Humanoid-Glider-Idle"},
                                                         {"UseHelicopter", "SittingInHelicopter"},
                                                         {"UseTank", "SittingInTank"},
                                                         {"UseShip", "SittingInShip"},
                                                         {"SitDown", "RestMachine.Sitting"},
                                                         {"LieDown", "RestMachine.LieDown"},
                                                         {"EatSitting", "RestMachine.EatSitting"},
                                                         {"KOPhase", "KOMachine.Dazed"},
                                                         {"Crawl", "KOMachine.Crawl"},
                                                         {"Choke", "Choke.Gasp"},
                                                         {"Crouch", "Fear"},
                                                         {"Rescue", "WorkMachine.Rescue"},
                                                         {"SittingOnBench", "BenchMachine.Default"},
                                                         {"HomelessActivity", "HomelessMachine.Sitting"},
                                                         {"SocialAction", "TalkMachine.Talk"},
                                                         {"MeleeWeapon", "MeleeMachine.Idle"}};
    for (const auto& [flag, state] : modes) {
        // The saddle clips cut by 0.9 m, which the mount driver offsets by moving the root in the same frame.
        const float limit = std::string_view(flag) == "UseMount" ? 50 : 35;
        // Written as a float whatever the parameter's kind, so flags and numbers such as Choke
        // share the table.
        animator->SetFloat(flag, 1);
        // Jerk() also lets the 3 seconds pass that the way into the state may take. By then the
        // machine must have settled, with no transition left.
        EXPECT_LT(Jerk(3), limit) << flag;
        EXPECT_EQ(State(), std::string("Base Layer.") + state);
        EXPECT_FALSE(animator->IsInTransition()) << flag;
        animator->SetFloat(flag, 0);
        // The way out gets half a second more, and it must end in Grounded, where the next mode
        // starts.
        EXPECT_LT(Jerk(3.5f), limit) << flag;
        EXPECT_EQ(State(), "Base Layer.Grounded") << flag;
    }
}

/// He may dip into it for an instant while he falls, rolls or gets up, but neither knees nor toes stay there.
TEST_F(Facade, MovesAboveTheGround) {
    constexpr int Moments = 16;
    const auto player = object->AddComponent<engine::ClipPlayer>();
    const auto skin = object->FindInChildren<engine::SkinnedRenderer>();
    const auto check = [&](const engine::Held<engine::Clip>& clip) {
        player->AddClip(clip);
        player->Play(clip->Name());
        std::vector<float> lowest;
        for (int i = 0; i < Moments; ++i) {
            // Evaluate() moves on by the given time, so the first pass adds 0 and the last one
            // samples at 15/16 of the clip. A clip of 1.6 seconds is seen at 0, 0.1 and so on to
            // 1.5.
            player->Evaluate(i > 0 ? clip->length / Moments : 0);
            lowest.push_back(skin->Bake().bounds.min.y);
        }
        std::ranges::sort(lowest);
        EXPECT_GT(lowest.front(), -0.1f) << clip->Name();
        // With 16 sorted samples, index 8 being above -0.045 means that at most 8 moments lie
        // lower. A short dip therefore passes if it stays above -0.1.
        EXPECT_GT(lowest[Moments / 2], -0.045f) << clip->Name();
    };
    for (const std::string family :
         {"afflictions", "dancing", "fists", "grabs", "holding", "life", "reactions", "street"})
        for (const auto& clip : engine::GltfFile::Read("content/clips/" + family + ".glb").clips) check(clip);
    for (const char* name : {"get_up_front", "get_up_back", "land", "cower"})
        check(engine::Assets::Load<engine::Clip>(std::string("Assets/meshes/hero.glb#") + name));
}

TEST_F(Facade, AppliesRootMotion) {
    Begin();
    struct {
        float forward, walkTree, strafeX, strafeY;
        engine::Vector3 speed;
    } const ways[] = {{0.4f, 0, 0, 0, {0, 0, 1.4f}}, {1, 0, 0, 0, {0, 0, 4.2f}}, {2, 0, 0, 0, {0, 0, 15}},
                      {0, 1, 1, 0, {3, 0, 0}},       {0, 1, -1, 0, {-3, 0, 0}},  {0, 1, 0, -1, {0, 0, -2.6f}}};
    for (const auto& way : ways) {
        handler->SetForward(way.forward);
        handler->WalkTreeBlend().ForceValue(way.walkTree);
        handler->StrafeX().ForceValue(way.strafeX);
        handler->StrafeY().ForceValue(way.strafeY);
        // Leaves 0.2 seconds for the gait to change before the start is noted. At a forward value
        // of 1 the body must then cover about 8.4 in 2 seconds, and its speed may be off by 0.15 *
        // 4.2 = 0.63. Vectors are compared, so sideways drift counts too.
        Run(0.2f);
        const engine::Vector3 start = object->Position();
        Run(2);
        EXPECT_LT(Distance((object->Position() - start) / 2, way.speed), 0.15f * way.speed.Length())
            << way.forward << ' ' << way.strafeX << ' ' << way.strafeY;
    }
}

TEST_F(Facade, FiresFootAndHandEvents) {
    Begin();
    const Ref<Ears> ears = object->AddComponent<Ears>();
    handler->SetForward(1);
    Run(2.8f); // four cycles of the run
    EXPECT_NEAR(ears->steps, 4, 1);
    handler->SetForward(0);
    handler->SetSwim(true);
    handler->SetSwimZ(1);
    Run(4.5f);
    EXPECT_NEAR(ears->strokes, 3, 1);
    // No throw may be heard before the trigger, and one trigger gives exactly one.
    EXPECT_EQ(ears->throws, 0);
    handler->SetGrenadeLayerWeight(1);
    handler->TriggerThrowGrenade();
    Run(1);
    EXPECT_EQ(ears->throws, 1);
}

TEST_F(Facade, FlipsThroughALeapAndLandsOnTheRun) {
    Begin();
    handler->SetForward(2);
    handler->TriggerFrontFlip();
    handler->SetOnGround(false);
    handler->SetJump(18);
    // RunningNowOrNext() also accepts a flip that is still being blended in, as it may be 0.1
    // seconds after the trigger.
    Run(0.1f);
    EXPECT_TRUE(handler->FrontFlipState().RunningNowOrNext());
    Run(0.45f);
    EXPECT_GT(handler->JumpHeight(), 1.3f); // the legs are drawn up, and so is the capsule
    handler->SetJump(-15);
    Run(0.9f);
    EXPECT_TRUE(handler->AirborneState().Running());
    EXPECT_LT(handler->JumpHeight(), 1);
    handler->SetOnGround(true);
    Run(0.15f);
    EXPECT_TRUE(handler->GroundedState().Running()); // ready for the next jump at once
}
