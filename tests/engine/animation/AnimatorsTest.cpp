/*
 * Runs an Animator in fixed time steps and reads the result off its bones. Most tests use a figure
 * of three bones whose clips each hold the hips at a height of their own, so a measured height
 * tells which clips play and with what weight; the last ones use the hero's mesh file. Controllers
 * are written as JSON and given to MakeController, and small components and state behaviours
 * record the callbacks. The first step after a figure is made only begins its state, so many loops
 * run one step more than the time they check.
 */
#include "Figure.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"

using namespace engine;

namespace {

// Log of state changes in the order they are reported, such as "-Idle +Walk ". It is shared by all
// Tellers, so a test that reads it has to empty it first.
std::string s_Told;

struct Teller final : StateBehaviour {
    ENGINE_TYPE(Teller)
public:
    std::string m_Name;
    int m_Updates = 0;
    // Static because a behaviour can vanish together with its figure, while the count must still
    // be readable afterwards.
    static inline int s_Updates = 0; // of all
    void OnStateEnter(Animator&, const StateInfo& state, int) override {
        // The name from the controller's JSON follows the state's name, which shows that the field
        // was filled: Idle with "!" gives "+Idle! ", Walk without a name gives "+Walk ".
        s_Told += "+" + state.name.Text() + m_Name + " ";
    }
    void OnStateExit(Animator&, const StateInfo& state, int) override { s_Told += "-" + state.name.Text() + " "; }
    void OnStateUpdate(Animator&, const StateInfo&, int) override {
        ++m_Updates;
        ++s_Updates;
    }
};

struct Feet final : Component {
    ENGINE_TYPE(Feet)
public:
    int m_Steps = 0, m_Strength = 0;
    std::function<void()> m_OnStep;
    void Step() {
        ++m_Steps;
        // Called last, since the callback may destroy the figure and this component with it.
        if (m_OnStep) m_OnStep();
    }
    void Stamp(int strength) { m_Strength += strength; }
};

/// Takes the animator's movement and looks where it is told.
struct Driver final : Component {
    ENGINE_TYPE(Driver)
public:
    Vector3 m_Way, m_Hand;
    // Having this override is what keeps the object in place: the movement lands in m_Way and
    // nowhere else, unless the component applies it itself.
    void OnRootMotion() override { m_Way += FindComponent<Animator>()->DeltaPosition(); }
    void OnInverseKinematics(int layer) override {
        // A zero m_Hand means no goal, so the origin itself cannot be one. The callback comes with
        // a layer number, and asking for layer 0 alone gives one request however many layers there
        // are.
        if (layer == 0 && m_Hand != Vector3::Zero) FindComponent<Animator>()->SetLimbPosition(Limb::LeftHand, m_Hand);
    }
};

}

ENGINE_DESCRIBE(Teller) { ENGINE_FIELD(m_Name); }
ENGINE_DESCRIBE(Feet) {
    // Markers in a clip find these operations by name. The marker's text becomes the argument, so
    // {0.75f, "Stamp", "3"} ends in Stamp(3).
    type.Operation("Step", &Feet::Step);
    type.Operation("Stamp", &Feet::Stamp);
}
ENGINE_DESCRIBE(Driver) {}

/// A figure of three bones whose clips last a second, lift the hips to a height and walk forward at it.
struct AnimatorTest : Animation {
    // Each bone gives its name, the index of its parent and its offset from it, so the hips rest
    // at a height of 1 and the head at 2. It is declared before clips because MakeClip reads it
    // while that member is being initialised.
    Held<Skeleton> skeleton = NewAsset<Skeleton>(
        "Small", std::vector<Skeleton::Bone>{{"Root"}, {"Hips", 0, {0, 1, 0}}, {"Head", 1, {0, 1, 0}}});
    // Tests pick clips by index: 1 is "one" and 3 is "once". Clips added by a test go to the end,
    // so these indices stay valid.
    std::vector<Held<Clip>> clips{MakeClip("still", 0, false), MakeClip("one", 1, true), MakeClip("two", 2, true),
                                  MakeClip("once", 3, false)};

    Held<Clip> MakeClip(const std::string& name, float height, bool isLooping) const {
        const Held<Clip> clip = NewAsset<Clip>(name);
        clip->length = 1;
        clip->frameCount = 31;
        clip->isLooping = isLooping;
        clip->skeleton = skeleton;
        // The keys lie frame by frame, and within a frame in the order of these bones: 31 frames
        // of root and hips make 62 positions.
        clip->movedBones = {0, 1};
        for (int frame = 0; frame <= 30; ++frame) {
            // The root covers the clip's height in metres within its one second, so "two" walks at
            // 2 m/s. The hips stand still at 1 + height from the first frame to the last.
            clip->positions.push_back({0, 0, height * float(frame) / 30});
            clip->positions.push_back({0, 1 + height, 0});
        }
        return clip;
    }
    static float Height(const Ref<Animator>& animator) {
        // Takes off the resting height of the hips, so that "one" reads 1 and an even mix of "one"
        // and "two" reads 1.5.
        return animator->Bone(HumanBone::Hips)->LocalPosition().y - 1;
    }
};

// Shared by several tests. There are two states called Idle, one in the base machine and one in
// Fight, told apart by their paths. The transition on Hit belongs to the machine and not to a
// state, so it can start anywhere. No initial state is named for the base machine, so it begins in
// the first one, Idle, while Fight begins in Punch.
static constexpr const char* States = R"({
    "parameters": [{"name": "Go", "kind": "Bool"}, {"name": "Hit", "kind": "Trigger"}, {"name": "Speed"}, {"name": "Side"}],
    "layers": [{"name": "Base Layer", "machine": {
        "transitions": [{"to": "Fight", "when": ["Hit"], "seconds": 0.5}],
        "states": [
            {"name": "Idle", "tag": "calm", "motion": {"clip": "still"}, "behaviours": [{"type": "Teller", "m_Name": "!"}],
             "transitions": [{"to": "Walk", "when": ["Go", "Speed > 0.5"], "seconds": 0.5}]},
            {"name": "Walk", "motion": {"clip": "one"}, "behaviours": [{"type": "Teller"}],
             "transitions": [{"to": "Idle", "when": ["!Go"], "exitTime": 0.5, "seconds": 0}]}],
        "machines": [{"name": "Fight", "initial": "Punch", "states": [
            {"name": "Idle", "motion": {"clip": "two"}},
            {"name": "Punch", "motion": {"clip": "once"}, "behaviours": [{"type": "Teller"}],
             "transitions": [{"to": "Idle", "exitTime": 1, "seconds": 0.25}]}]}]}}]})";

TEST_F(AnimatorTest, TransitionsFollowConditions) {
    const Ref<Animator> animator = MakeFigure(skeleton, MakeController(clips, States));
    const auto path = [&] {
        // Cuts off "Base Layer.", which is 11 characters long. During a fade both ends are shown,
        // as in "Idle>Walk".
        return animator->CurrentState().path.Text().substr(11) +
               (animator->IsInTransition() ? ">" + animator->NextState().path.Text().substr(11) : "");
    };
    s_Told.clear();
    Loop::Step(0.1);
    EXPECT_TRUE(animator->CurrentState().tag == "calm");
    // Each row acts, runs its frames and then compares state and log. The rows build on each
    // other, so they cannot be reordered. The exit of the old state and the entry of the new one
    // are told when a fade begins, not when it ends. Walk has already passed its half when Go is
    // cleared, so it leaves in the middle of its next loop, within ten steps of 0.1 s. Punch needs
    // 1 s to its exit and 0.25 s to fade, which the 16 steps from Hit onwards cover.
    struct {
        const char* what;
        std::function<void()> act;
        int frames;
        const char* state;
        const char* told;
    } const steps[] = {
        {"one of two conditions", [&] { animator->SetBool("Go", true); }, 3, "Idle", "+Idle! "},
        {"both", [&] { animator->SetFloat("Speed", 1); }, 1, "Idle>Walk", "-Idle +Walk "},
        {"the fade ends", [] {}, 6, "Walk", ""},
        {"exit time not reached", [&] { animator->SetBool("Go", false); }, 1, "Walk", ""},
        {"reached in the next loop at the latest", [] {}, 10, "Idle", "-Walk +Idle! "},
        {"a machine from anywhere", [&] { animator->SetTrigger("Hit"); }, 1, "Idle>Fight.Punch", "-Idle +Punch "},
        {"the trigger is used up", [] {}, 6, "Fight.Punch", ""},
        {"the machine's own Idle", [] {}, 9, "Fight.Idle", "-Punch "},
        {"at once by code", [&] { animator->Play("Base Layer.Walk"); }, 0, "Walk", ""},
        {"told with the frame", [] {}, 1, "Walk", "+Walk "},
        {"a running one goes on", [&] { animator->Play("Walk"); }, 1, "Walk", ""},
    };
    for (const auto& [what, act, frames, state, told] : steps) {
        act();
        for (int i = 0; i < frames; ++i) Loop::Step(0.1);
        EXPECT_EQ(path(), state) << what;
        // The exchange empties the log, so a row sees just what happened during its own frames.
        EXPECT_EQ(std::exchange(s_Told, ""), told) << what;
    }
    List<Ref<Teller>> tellers;
    animator->FindBehaviours(tellers);
    // One each for the base Idle, Walk and Punch; the Idle inside Fight has no behaviour.
    ASSERT_EQ(tellers.Count(), 3);
    EXPECT_GT(tellers[0]->m_Updates, 3);
    // Two figures can share a controller, but each gets behaviours of its own, so what one counts
    // does not show up in the other.
    EXPECT_FALSE(MakeFigure(skeleton, animator->Controller())->FindBehaviour<Teller>() == tellers[0]);
}

TEST_F(AnimatorTest, TransitionsKeepTheirPriority) {
    const Ref<Animator> animator = MakeFigure(skeleton, MakeController(clips, R"({
        "parameters": [{"name": "Swim"}, {"name": "Fly"}, {"name": "Hit", "kind": "Trigger"}],
        "layers": [
            {"name": "Base", "machine": {
                "transitions": [{"to": "Hurt", "when": ["Hit"], "seconds": 0}, {"to": "Air", "when": ["Fly"], "seconds": 0}, {"to": "Water", "when": ["Swim"], "seconds": 0}],
                "states": [{"name": "Idle", "motion": {"clip": "still"}}, {"name": "Water", "motion": {"clip": "one"}, "transitions": [{"to": "Idle", "when": ["!Swim"], "seconds": 0}]}],
                "machines": [
                    {"name": "Air", "states": [{"name": "Rise", "motion": {"clip": "once"}, "transitions": [{"to": "Float", "exitTime": 0.2, "seconds": 0}]}, {"name": "Float", "motion": {"clip": "two"}}]},
                    {"name": "Hurt", "states": [{"name": "Fall", "motion": {"clip": "once"}, "transitions": [{"to": "Lie", "exitTime": 0.2, "seconds": 0}]}, {"name": "Lie", "motion": {"clip": "two"}}]}]}},
            {"name": "Sway", "during": "Idle", "machine": {"states": [{"name": "Sway", "motion": {"clip": "two"}}]}}]})"));
    // The machine's transitions are tried in their order: Hit, then Fly, then Swim. With Swim and
    // Fly both set, Air wins and stays, without beginning anew each frame, so Rise gets past its
    // exit at 0.2 and reaches Float. Clearing Fly changes nothing, as no transition leads out of
    // Air. Hit is a trigger, so a second one restarts Hurt at Fall although the figure already
    // lies.
    struct {
        const char* parameter;
        float value;
        int frames;
        const char* state;
        float height;
    } const steps[] = {
        {"Swim", 0, 1, "Base.Idle", 2},  // the layer above belongs to this state
        {"Swim", 1, 2, "Base.Water", 1}, // and shows nothing in others
        {"Fly", 1, 1, "Base.Air.Rise", 3},   {"Fly", 1, 5, "Base.Air.Float", 2}, // both hold: no way back and forth
        {"Swim", 0, 1, "Base.Air.Float", 2}, {"Fly", 0, 1, "Base.Air.Float", 2},
        {"Hit", 1, 5, "Base.Hurt.Lie", 2},   {"Hit", 1, 1, "Base.Hurt.Fall", 3}}; // a trigger begins it anew
    animator->Evaluate(0);
    for (const auto& [parameter, value, frames, state, height] : steps) {
        // Also sets the trigger: a value of 1 on Hit fires it.
        animator->SetFloat(parameter, value);
        for (int i = 0; i < frames; ++i) Loop::Step(0.1);
        EXPECT_EQ(animator->CurrentState().path.Text(), state);
        EXPECT_NEAR(Height(animator), height, 1e-3f) << state;
    }
}

TEST_F(AnimatorTest, BlendTreesFollowParameters) {
    const Ref<Animator> animator = MakeFigure(skeleton, MakeController(clips, R"({
        "parameters": [{"name": "Speed"}, {"name": "X"}, {"name": "Y"}],
        "layers": [{"name": "Base", "machine": {"states": [
            {"name": "Line", "motion": {"parameter": "Speed", "children": [{"clip": "two", "x": 2}, {"clip": "still"}, {"clip": "one", "x": 1}]}},
            {"name": "Plane", "motion": {"parameter": "X", "parameterY": "Y", "children":
                [{"clip": "still"}, {"clip": "one", "x": 1}, {"clip": "two", "y": 1}, {"clip": "once", "x": -1, "y": -1}]}}]}}]})"));
    // The children are listed out of order, and one without x sits at 0. A speed of 1.25 lies a
    // quarter of the way from "one" to "two", so the height is 0.75 * 1 + 0.25 * 2 = 1.25. Values
    // beyond the ends stay at the outermost clip: -1 gives 0 and 5 gives 2.
    for (auto [speed, height] : {std::pair{-1.0f, 0.0f}, {0.5f, 0.5f}, {1, 1}, {1.25f, 1.25f}, {5, 2}}) {
        animator->SetFloat("Speed", speed);
        Loop::Step(0.1);
        EXPECT_NEAR(Height(animator), height, 1e-4f) << speed;
    }
    animator->Play("Plane");
    // Exactly on a child's point that child plays alone, and halfway between (0, 0) and (1, 0) the
    // two share equally. A point far outside, (9, 0), falls to the clip at (1, 0).
    for (auto [x, y, height] :
         {std::tuple{0.0f, 0.0f, 0.0f}, {1, 0, 1}, {0, 1, 2}, {0.5f, 0, 0.5f}, {-1, -1, 3}, {9, 0, 1}}) {
        animator->SetFloat("X", x);
        animator->SetFloat("Y", y);
        Loop::Step(0.1);
        EXPECT_NEAR(Height(animator), height, 1e-3f) << x << ' ' << y;
    }
    // Still at (9, 0) from the last row, where "one" carries the pose.
    EXPECT_EQ(animator->PlayingClips().First()->Name(), "one");
}

TEST_F(AnimatorTest, SmoothsThePoseButNotRootMotion) {
    const Ref<Animator> animator = MakeFigure(skeleton, MakeController(clips, R"({
        "parameters": [{"name": "Speed"}],
        "layers": [{"name": "Base", "machine": {"states": [{"name": "Line", "flow": 0.4,
            "motion": {"parameter": "Speed", "children": [{"clip": "still"}, {"clip": "one", "x": 1}, {"clip": "two", "x": 2}]}}]}}]})"));
    Loop::Step(0.1);
    // With a flow of 0.4 s a change takes four steps of 0.1 s. The first goes from 0 towards 1 by
    // 0.25 a step. At 0.5 the goal moves to 2, and the remaining 1.5 are spread over four new
    // steps of 0.375. The small change to 1.9 in the last row shows at once.
    const struct {
        float speed, height;
    } frames[] = {{1, 0.25f}, {1, 0.5f}, {2, 0.875f}, {2, 1.25f}, {2, 1.625f}, {2, 2}, {1.9f, 1.9f}};
    for (const auto& [speed, height] : frames) {
        const float before = animator->Sceneling()->Position().z;
        animator->SetFloat("Speed", speed);
        Loop::Step(0.1);
        EXPECT_NEAR(Height(animator), height, 1e-3f) << speed;
        // The way walked follows the parameter without delay: at a speed of 2 it is 0.2 in one
        // step, even while the pose is still on its way there.
        EXPECT_NEAR(animator->Sceneling()->Position().z - before, 0.1f * speed, 1e-3f);
    }
}

TEST_F(AnimatorTest, NeverJumpsWhenFadesAreInterrupted) {
    const Ref<Animator> animator = MakeFigure(skeleton, MakeController(clips, States));
    Loop::Step(0.01);
    float last = Height(animator);
    for (int i = 0; i < 200; ++i) {
        // A new fade starts every 0.17 s and lasts 0.4 s, so each is cut off by the next one. This
        // also keeps Walk from reaching half of its clip, where it would switch to Idle without a
        // fade, since Go is never set.
        if (i % 17 == 0)
            animator->CrossFadeSeconds(std::array{"Walk", "Punch", "Idle", "Base Layer.Fight.Idle"}[size_t(i / 17) % 4],
                                       0.4f);
        Loop::Step(0.01);
        // The largest gap between two clips is 3, from Idle to Punch. Spread evenly over 0.4 s
        // that is 0.075 for a step of 0.01 s, so 0.1 leaves a little room while a leap would
        // exceed it.
        EXPECT_LT(std::abs(Height(animator) - last), 0.1f) << i;
        last = Height(animator);
    }
}

TEST_F(AnimatorTest, AnUpperLayerFadesOutWithoutALeapWhateverInterruptsIt) {
    // "None" and "Spent" have no motion, so in them the upper layer leaves the figure to the base,
    // which stands at height 0. "Lift" raises it to 2.
    const Ref<Animator> animator = MakeFigure(skeleton, MakeController(clips, R"({
        "layers": [{"name": "Base", "machine": {"states": [{"name": "Stand", "motion": {"clip": "still"}}]}},
            {"name": "Upper", "machine": {"states": [
                {"name": "None"}, {"name": "Lift", "motion": {"clip": "two"}}, {"name": "Spent"}]}}]})"));
    float last = 0;
    for (int frame = 0; frame < 100; ++frame) {
        if (frame == 10) animator->CrossFadeSeconds("Lift", 0.2f, 1);
        // Five steps into a fade of twenty, the layer is about a quarter in and has to go back
        // from there, not from its full weight.
        if (frame == 15) animator->CrossFadeSeconds("None", 0.2f, 1); // it has hardly faded in
        if (frame == 40) animator->CrossFadeSeconds("Lift", 0.2f, 1);
        if (frame == 70) animator->CrossFadeSeconds("Spent", 0.2f, 1);
        if (frame == 73) animator->Play("None", 1); // from one empty state to another
        Loop::Step(0.01);
        // A full fade over 2 in 0.2 s moves 0.1 a step. Dropping the layer in one step at full
        // weight would move 2.
        EXPECT_LT(std::abs(Height(animator) - last), 0.15f) << frame;
        last = Height(animator);
    }
    EXPECT_EQ(last, 0);
    EXPECT_TRUE(animator->CurrentState(1).Is("None"));
}

TEST_F(AnimatorTest, ALayerOfAStateThatWasHardlyEnteredStaysUnseen) {
    // The three base states play the same still clip, so any height comes from the layer that
    // belongs to Stand.
    const Ref<Animator> animator = MakeFigure(skeleton, MakeController(clips, R"({
        "layers": [
            {"name": "Base", "machine": {"states": [{"name": "Hurt", "motion": {"clip": "still"}},
                {"name": "Stand", "motion": {"clip": "still"}}, {"name": "Cower", "motion": {"clip": "still"}}]}},
            {"name": "Sway", "during": "Stand", "machine": {"states": [{"name": "Sway", "motion": {"clip": "two"}}]}}]})"));
    Loop::Step(0.01);
    animator->CrossFadeSeconds("Stand", 0.2f);
    for (int frame = 0; frame < 40; ++frame) {
        if (frame == 1) animator->CrossFadeSeconds("Cower", 0.2f);
        Loop::Step(0.01);
        // Stand gets one step of a fade of twenty, a share of 0.05, before Cower takes over. The
        // layer lifts by 2, so it may show 2 * 0.05 = 0.1 and must not grow with the fade that
        // follows.
        EXPECT_LT(Height(animator), 0.11f) << frame;
    }
}

TEST_F(AnimatorTest, EasesIntoAStateThatPlaysAtOnce) {
    const Ref<Animator> animator = MakeFigure(skeleton, MakeController(clips, States));
    Loop::Step(0.01);
    const float before = Height(animator);
    // Ease comes before Play: the next change of pose is then spread over 0.1 s, while the state
    // itself changes at once.
    animator->Ease(0.1f);
    animator->Play("Walk");
    Loop::Step(0.05);
    EXPECT_TRUE(animator->CurrentState().Is("Walk"));
    const float between = Height(animator);
    Loop::Step(0.05);
    const float after = Height(animator);
    EXPECT_GT(std::abs(after - before), 0.5f);
    // Half of the 0.1 s has passed at the first reading and all of it at the second. From Idle at
    // 0 to Walk at 1 the middle is 0.5.
    EXPECT_NEAR(between, (before + after) / 2, 0.01f);
}

// A quaternion and its negative are the same rotation. Once a cross-fade has ended, its clip's own sign counts again.
TEST_F(AnimatorTest, EasesThroughACrossFadeBetweenRotationsOfOppositeSigns) {
    clips.push_back(MakeClip("turned", 0, true));
    clips.back()->turnedBones = {2};
    const Quaternion turn = Quaternion::Euler(0, 40, 0);
    // The same turn of 40 degrees for each of the 31 frames, written with the opposite sign.
    clips.back()->rotations.assign(31, Quaternion{-turn.x, -turn.y, -turn.z, -turn.w});
    const Ref<Animator> animator = MakeFigure(skeleton, MakeController(clips, R"({
        "layers": [{"name": "Base", "machine": {"states": [
            {"name": "Stand", "motion": {"clip": "still"}}, {"name": "Turned", "motion": {"clip": "turned"}}]}}]})"));
    Loop::Step(0.01);
    animator->Ease(0.1f);
    // The fade ends after four steps while the ease runs for ten, so the sign the clip contributes
    // can change in the middle of the ease.
    animator->CrossFadeSeconds("Turned", 0.04f);
    Quaternion last;
    for (int frame = 0; frame < 12; ++frame) {
        Loop::Step(0.01);
        const Quaternion now = animator->Bone(HumanBone::Head)->LocalRotation();
        // Spread over ten steps, 40 degrees make about 4 a step; a wrong sign would send the head
        // the long way round.
        EXPECT_LT(Angle(now, last), 10) << frame;
        last = now;
    }
    EXPECT_LT(Angle(last, turn), 0.1f);
}

TEST_F(AnimatorTest, EasesALimbWithoutALeap) {
    clips.push_back(MakeClip("swing", 0, false));
    clips.back()->turnedBones = {2};
    for (int frame = 0; frame <= 30; ++frame) // passes the far point from where it began
        clips.back()->rotations.push_back(Quaternion::Euler(150 + 2 * float(frame), 0, 0));
    const Ref<Animator> animator = MakeFigure(skeleton, MakeController(clips, R"({
        "layers": [{"name": "Base", "machine": {"states": [
            {"name": "Stand", "motion": {"clip": "still"}}, {"name": "Swing", "motion": {"clip": "swing"}}]}}]})"));
    // The clip passes 180 degrees at its half, 0.5 s. The short ease was asked to end before that
    // point and the long one is still running there, where the shorter way back to the start
    // changes sides.
    for (const float seconds : {0.05f, 0.8f}) {
        animator->Play("Stand");
        Loop::Step(0.01);
        animator->Ease(seconds);
        animator->Play("Swing");
        Quaternion last;
        for (int frame = 0; frame < 100; ++frame) {
            Loop::Step(0.01);
            const Quaternion now = animator->Bone(HumanBone::Head)->LocalRotation();
            // A turn of 150 degrees within 0.05 s would be 30 for each step. The bound of 15
            // therefore holds only if the limb takes longer than the ease asks for.
            EXPECT_LT(Angle(now, last), 15) << seconds << ' ' << frame;
            last = now;
        }
        // The clip does not loop, so after a second it rests near its last key, 150 + 2 * 30 = 210
        // degrees.
        EXPECT_LT(Angle(last, Quaternion::Euler(210, 0, 0)), 3) << seconds;
    }
}

TEST_F(AnimatorTest, IsDrawnOnTheWayToWhereItWasMoved) {
    const Ref<Animator> animator = MakeFigure(skeleton, MakeController(clips, States));
    animator->Play("Walk"); // moves the hips
    Loop::Step(0.01);
    const auto hips = [&] { return animator->Bone(HumanBone::Hips)->Position().Flat(); };
    const Vector3 before = hips(), move{2, 0, 1};
    // Has to come before the new pose is set, as the drawn figure starts from where it was before
    // the move.
    animator->EaseMove(0.1f);
    animator->Sceneling()->SetPose(animator->Sceneling()->Position() + move, Quaternion::Euler(0, 180, 0));
    for (const float share : {0.5f, 1.0f}) {
        Loop::Step(0.05);
        // The object is already at its goal, but the bones are drawn half of the way after 0.05 s
        // and all of it after 0.1 s. Walking adds up to 0.1 in that time, which the bound allows
        // for.
        EXPECT_LT(Distance(hips(), before + move * share), 0.25f) << share; // it also walks
    }
}

TEST_F(AnimatorTest, BlendsALimbThatGoesRoundInCirclesWithoutALeap) {
    clips.push_back(MakeClip("round", 0, true));
    clips.back()->turnedBones = {2};
    // Keys 12 degrees apart make one full turn a second, or 3.6 degrees for a step of 0.01 s.
    for (int frame = 0; frame <= 30; ++frame)
        clips.back()->rotations.push_back(Quaternion::Euler(float(frame) * 12, 0, 0));
    const Ref<Animator> animator = MakeFigure(skeleton, MakeController(clips, R"({
        "parameters": [{"name": "Speed"}],
        "layers": [{"name": "Base", "machine": {"states": [
            {"name": "Stand", "motion": {"clip": "still"}},
            {"name": "Swim", "motion": {"parameter": "Speed",
                "children": [{"clip": "still"}, {"clip": "round", "x": 1}]}}]}}]})"));
    Quaternion last;
    const auto run = [&](float seconds, float speed) {
        for (float time = 0; time < seconds; time += 0.01f) {
            // The parameter needs 25 steps from 0 to 1, just as long as the fade of 0.25 s, so the
            // weights of the blend and of the fade change together.
            animator->SetFloat("Speed", MoveTowards(animator->Float("Speed"), speed, 0.04f));
            Loop::Step(0.01);
            const Quaternion turn = animator->Bone(HumanBone::Head)->LocalRotation();
            EXPECT_LT(Angle(turn, last), 20) << seconds << ' ' << speed;
            last = turn;
        }
    };
    // The times grow with i, so the speed changes and fades begin at varied angles, among them
    // those near 180 degrees where the shorter way flips. The half second at the end lets the fade
    // to Stand finish and brings the speed back to 0.
    for (int i = 1; i < 20; ++i) { // at other points of the circle each time
        animator->CrossFadeSeconds("Swim", 0.25f);
        run(0.13f * float(i), 1);
        run(0.07f * float(i), 0.3f);
        animator->CrossFadeSeconds("Stand", 0.25f);
        run(0.5f, 0);
    }
}

TEST_F(AnimatorTest, FiresEventsOncePerLoop) {
    clips[1]->markers = {{0, "Step", ""}, {0.5f, "Step", ""}, {0.75f, "Stamp", "3"}, {0.8f, "Unknown", ""}};
    // Step lengths from fine to coarse. One of 0.31 passes two markers at once, 0.75 and 0.8
    // between 0.62 and 0.93, and crosses the end of the loop between 0.93 and 1.24.
    for (double frame : {0.01, 0.07, 0.31}) {
        const Ref<Animator> animator = MakeFigure(
            skeleton,
            MakeController(
                clips,
                R"({"layers": [{"name": "Base", "machine": {"states": [{"name": "Walk", "motion": {"clip": "one"}}]}}]})"));
        const Ref<Feet> feet = animator->Sceneling()->AddComponent<Feet>();
        for (double time = 0; time < 3.26 + frame; time += frame) Loop::Step(frame); // the first one only begins
        // The clip runs for a little over 3.26 s, which passes the markers at 0, 0.5, 1, 1.5, 2,
        // 2.5 and 3. Stamp comes at 0.75, 1.75 and 2.75, each adding 3. The marker with an unknown
        // name does not disturb the others.
        EXPECT_EQ(feet->m_Steps, 7) << frame;
        EXPECT_EQ(feet->m_Strength, 9) << frame;
        EXPECT_NEAR(animator->Sceneling()->Position().z, 3.3, 0.3) << frame; // as far as its feet went
        animator->Sceneling()->Destroy();
    }
}

TEST_F(AnimatorTest, FiresNoEventsAfterDestruction) {
    clips[1]->markers = {{0.1f, "Step", ""}, {0.2f, "Step", ""}};
    const Held<AnimatorController> controller = MakeController(
        clips,
        R"({"layers": [{"name": "Base", "machine": {"states": [{"name": "Walk", "motion": {"clip": "one"}, "behaviours": [{"type": "Teller"}]}]}}]})");
    const std::function<void(Sceneling&)> ends[] = {[](Sceneling& o) { o.SetActive(false); },
                                                    [](Sceneling& o) { o.Destroy(); },
                                                    [](Sceneling& o) { o.DestroyNow(); }};
    // Each way to end a figure is tried at two moments. The markers at 0.1 and 0.2 both fall into
    // the single step of 0.25, so the second one is due when the first has already ended the
    // figure.
    for (const auto& end : ends)
        for (bool isBefore : {true, false}) { // the animators' turn in the same frame, or by the first event
            const Ref<Animator> animator = MakeFigure(skeleton, controller);
            const Ref<Feet> feet = animator->Sceneling()->AddComponent<Feet>();
            Loop::Step(0.1);
            const int told = Teller::s_Updates;
            // Counted outside the component, which may no longer exist when the checks run.
            int steps = 0;
            feet->m_OnStep = [&] {
                ++steps;
                end(*animator->Sceneling());
            };
            if (isBefore) feet->CallLater(0.05f, [&] { end(*animator->Sceneling()); });
            Loop::Step(0.25);
            EXPECT_EQ(steps, isBefore ? 0 : 1);
            // Ended by the timer, the figure gets no update of its state in that frame. Ended by
            // its first event, it gets one. Figures of earlier rounds have to be silent too, or
            // they would add to this shared count.
            EXPECT_EQ(Teller::s_Updates, isBefore ? told : told + 1);
        }
}

TEST_F(AnimatorTest, AppliesRootMotionUnlessOverridden) {
    const Held<AnimatorController> controller = MakeController(
        clips,
        R"({"layers": [{"name": "Base", "machine": {"states": [{"name": "Walk", "motion": {"clip": "two"}}]}}]})");
    const Ref<Animator> free = MakeFigure(skeleton, controller), driven = MakeFigure(skeleton, controller),
                        still = MakeFigure(skeleton, controller);
    free->Sceneling()->SetEulerAngles({0, 90, 0});
    const Ref<Driver> driver = driven->Sceneling()->AddComponent<Driver>();
    still->SetRootMotion(false);
    // 26 steps, of which the first only begins: 2.5 s at 2 m/s make 5 metres. The free figure is
    // turned by 90 degrees, so its way points along x.
    for (int i = 0; i <= 25; ++i) Loop::Step(0.1);
    EXPECT_LT(Distance(free->Sceneling()->Position(), {5, 0, 0}), 0.01f);
    EXPECT_EQ(driven->Sceneling()->Position(), Vector3::Zero);
    EXPECT_LT(Distance(driver->m_Way, {0, 0, 5}), 0.01f);
    EXPECT_EQ(still->Sceneling()->Position(), Vector3::Zero);
    // With root motion switched off, the movement must not slip into the root bone instead.
    EXPECT_EQ(still->Sceneling()->FindDeep("Root")->Position(), Vector3::Zero);

    const Ref<Sceneling> preview = driven->Sceneling()->CloneForDisplay();
    preview->FindComponent<Animator>()->Play("Walk");
    for (int i = 0; i <= 5; ++i) Loop::Step(0.1);
    // The copy takes the pose of "two", hips at 1 + 2 = 3, but does not walk away from its place.
    EXPECT_NEAR(preview->FindDeep("Hips")->Position().y, 3, 1e-4f); // posed
    EXPECT_EQ(preview->Position(), Vector3::Zero);
}

TEST_F(AnimatorTest, CurvesDriveParametersAndParametersDriveStates) {
    clips[1]->curves = {{"Height", {0, 10}}}; // over its length
    const Ref<Animator> animator = MakeFigure(
        skeleton,
        MakeController(
            clips, R"({"parameters": [{"name": "Height", "value": 2}, {"name": "Pace", "value": 2}, {"name": "Place"}],
        "layers": [{"name": "Base", "machine": {"states": [
            {"name": "Walk", "motion": {"clip": "one"}, "speedParameter": "Pace"},
            {"name": "Door", "motion": {"clip": "once"}, "timeParameter": "Place"}]}}]})"));
    for (int i = 0; i <= 2; ++i) Loop::Step(0.1);
    // Time counts in shares of the clip, not in seconds. A Pace of 2 halves the length to 0.5 s,
    // so the 0.2 s played are 0.4 of it, and the curve from 0 to 10 stands at 4.
    EXPECT_NEAR(animator->CurrentState().time, 0.4, 1e-4);
    EXPECT_NEAR(animator->CurrentState().length, 0.5, 1e-4);
    EXPECT_NEAR(animator->Float("Height"), 4, 1e-3);
    animator->SetFloat("Height", 99); // the clip wins
    animator->SetSpeed(0);
    Loop::Step(0.1);
    EXPECT_NEAR(animator->Float("Height"), 4, 1e-3);
    animator->SetSpeed(1);
    animator->Play("Door");
    animator->SetFloat("Place", 0.7f);
    Loop::Step(0.1);
    EXPECT_NEAR(animator->CurrentState().time, 0.7, 1e-4);
    // No clip drives the parameter in Door, so it falls back to the value from the controller,
    // neither the curve's last 4 nor the 99 set by hand.
    EXPECT_EQ(animator->Float("Height"), 2);

    const float nonsense = std::numeric_limits<float>::quiet_NaN(); // somebody divided by a speed of zero
    animator->SetFloat("Place", nonsense);
    animator->Play("Walk", 0, nonsense);
    animator->Evaluate(nonsense);
    animator->Sample(clips[1], nonsense);
    // An exact comparison also rules out a pose that is not a number, as such a value equals
    // nothing.
    EXPECT_EQ(Height(animator), 1);

    animator->SetUnscaled(true);
    animator->Play("Walk", 0, 0);
    Time::SetScale(0.0001f);
    // At this scale next to no scaled time passes, so reaching 0.4 again proves that the real step
    // is used.
    for (int i = 0; i <= 2; ++i) Loop::Step(0.1);
    EXPECT_NEAR(animator->CurrentState().time, 0.4, 1e-4);
}

TEST_F(AnimatorTest, HoldsASampledPose) {
    const Ref<Animator> animator = MakeFigure(skeleton, MakeController(clips, States));
    animator->Play("Base Layer.Fight.Idle");
    animator->SetEnabled(false);
    // Read without a step in between: the pose is already there when the animator is switched off.
    // A state played while it is off does not show until it is on again.
    EXPECT_NEAR(Height(animator), 2, 1e-4);
    Loop::Step(0.1);
    animator->Play("Walk");
    EXPECT_NEAR(Height(animator), 2, 1e-4);
    animator->SetEnabled(true);
    Loop::Step(0.1);
    EXPECT_NEAR(Height(animator), 1, 1e-4);
    animator->Sceneling()->SetActive(false); // begins anew
    animator->Sceneling()->SetActive(true);
    Loop::Step(0.1);
    EXPECT_TRUE(animator->CurrentState().Is("Idle"));
}

TEST_F(AnimatorTest, PlaysSingleClips) {
    const Ref<Animator> figure = MakeFigure(skeleton, nullptr);
    const Ref<ClipPlayer> player = figure->Sceneling()->AddComponent<ClipPlayer>();
    const Ref<Feet> feet = figure->Sceneling()->AddComponent<Feet>();
    clips[3]->markers = {{0.5f, "Step", ""}};
    for (const Held<Clip>& clip : clips) player->AddClip(clip);
    EXPECT_FALSE(player->Play("nonsense"));
    player->Play("once");
    for (int i = 0; i < 6; ++i) Loop::Step(0.1);
    // The player counts in seconds. After six steps it stands at 0.5, just on the marker, and the
    // second round of six checks that the marker has fired once in all.
    EXPECT_NEAR(player->Time(), 0.5, 1e-4);
    EXPECT_NEAR(Height(figure), 3, 1e-4);
    for (int i = 0; i < 6; ++i) Loop::Step(0.1);
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_EQ(feet->m_Steps, 1);
    player->CrossFade("one", 0.4f);
    for (int i = 0; i < 2; ++i) Loop::Step(0.1);
    // Half of the 0.4 s has passed, so the height is the mean of 3 and 1.
    EXPECT_NEAR(Height(figure), 2, 1e-4);
    for (int i = 0; i < 20; ++i) Loop::Step(0.1);
    EXPECT_TRUE(player->IsPlaying("one"));
    EXPECT_NEAR(Height(figure), 1, 1e-4);
}

TEST_F(AnimatorTest, LayersRespectTheirMasks) {
    clips[3]->turnedBones = {1, 2};
    // Two turned bones in 31 frames need 62 rotations. The clip turns hips and head alike, so that
    // the mask alone decides which of them moves.
    clips[3]->rotations.assign(62, Quaternion::Euler(0, 90, 0));
    const Ref<Animator> animator =
        MakeFigure(skeleton, MakeController(clips, R"({"parameters": [{"name": "Aim", "kind": "Bool"}], "layers": [
        {"name": "Base", "machine": {"states": [{"name": "Walk", "motion": {"clip": "one"}}]}},
        {"name": "Top", "bones": ["Head"], "machine": {"states": [
            {"name": "Nothing", "transitions": [{"to": "Turn", "when": ["Aim"], "seconds": 1}]}, {"name": "Turn", "motion": {"clip": "once"}}]}}]})"));
    const auto turn = [&](HumanBone bone) {
        return Angle(animator->Bone(bone)->LocalRotation(), Quaternion::Identity);
    };
    animator->SetBool("Aim", true);
    for (int i = 0; i <= 6; ++i) Loop::Step(0.1);
    // The fade takes 1 s and is about half done after seven steps. The wide tolerance covers one
    // step more or less, as 0.1 s is worth 9 degrees.
    EXPECT_NEAR(turn(HumanBone::Head), 45, 10); // fading in
    for (int i = 0; i <= 10; ++i) Loop::Step(0.1);
    EXPECT_NEAR(turn(HumanBone::Head), 90, 0.1);
    EXPECT_NEAR(turn(HumanBone::Hips), 0, 0.1);
    animator->SetLayerWeight(animator->FindLayer("Top"), 0);
    // Poses the figure anew without letting time pass, so the changed weight shows at once.
    animator->Evaluate(0);
    EXPECT_NEAR(turn(HumanBone::Head), 0, 0.1);
    // The base layer's 1 and not the 3 of "once": the mask keeps out the upper clip's movement of
    // the hips as well as its turn.
    EXPECT_NEAR(Height(animator), 1, 1e-4);
}

TEST_F(AnimatorTest, ReportsInvalidControllers) {
    const auto fails = [&](const std::string& machine, const std::string& message) {
        // Made outside the try block, as bad JSON contents are reported by Compiled() and not on
        // creation. Each case passes one machine and a part of the message it expects.
        const Held<AnimatorController> controller = MakeController(
            clips, R"({"parameters": [{"name": "A"}], "layers": [{"name": "Base", "machine": )" + machine + "}]}");
        try {
            controller->Compiled();
            ADD_FAILURE() << machine;
        } catch (const Error& error) {
            EXPECT_NE(std::string(error.what()).find(message), std::string::npos) << error.what();
        }
    };
    fails(R"({})", "no state");
    fails(R"({"initial": "B", "states": [{"name": "A"}]})", "no state 'B'");
    fails(R"({"states": [{"name": "A", "transitions": [{"to": "B", "when": ["A"]}]}]})", "no state 'B'");
    fails(R"({"states": [{"name": "A", "transitions": [{"to": "A", "when": ["C > 1"]}]}]})", "no parameter 'C'");
    fails(R"({"states": [{"name": "A", "transitions": [{"to": "A", "when": ["A > x"]}]}]})", "no number");
    fails(R"({"states": [{"name": "A"}, {"name": "A"}]})", "twice");
    fails(R"({"states": [{"name": "A", "motion": {"children": [{"clip": "one"}]}}]})", "how to mix");

    int warnings = 0;
    Log::SetSink([&](LogLevel level, const std::string&) { warnings += level == LogLevel::Warning; });
    const Ref<Animator> animator = MakeFigure(skeleton, MakeController(clips, States));
    for (int i = 0; i < 3; ++i) {
        animator->SetBool("Nonsense", true);
        animator->Play("Nowhere");
        EXPECT_EQ(animator->Float("Nonsense"), 0);
    }
    Log::SetSink({});
    // Three rounds give two warnings, one for the unknown parameter and one for the unknown state.
    // Repeats stay quiet, and so does reading the parameter after it was set.
    EXPECT_EQ(warnings, 2);
}

struct Hero : Animation {
    static const GltfFile& File() {
        // Read once and shared by the tests of this fixture. The object is never deleted, so its
        // assets are not torn down among the other statics at exit.
        static const GltfFile& file = *new GltfFile(GltfFile::Read("content/meshes/hero.glb"));
        return file;
    }
    static constexpr const char* Walk =
        R"({"layers": [{"name": "Base", "machine": {"states": [{"name": "Walk", "motion": {"clip": "walk"}}]}}]})";
};

TEST_F(Hero, KeepsHisFeetOnTheGround) {
    const Held<AnimatorController> controller = Assets::Load<AnimatorController>("Assets/Animators/walker.json");
    ASSERT_TRUE(controller);
    struct Gait {
        float forward, speed;
        float slide = 0.15f; ///< share of the speed at which a foot on the ground may move
    };
    // In the sprint a foot is down for less than two keys of the clip.
    for (const auto& [forward, speed, slide] : {Gait{0.5f, 1.4f}, {0.75f, 2.6f}, {1, 4.2f}, {1.5f, 15, 0.45f}}) {
        const Ref<Animator> animator = MakeFigure(File().skeleton, controller);
        animator->SetFloat("Forward", forward);
        for (int i = 0; i < 60; ++i) Loop::Step(0.016);
        const Vector3 start = animator->Sceneling()->Position();
        std::vector<float> slides; // of the foot that moves least: one of them stands, but for the leaps of a run
        std::array<Vector3, 2> last{};
        for (int i = 0; i <= 400; ++i) {
            const std::array<Vector3, 2> feet{animator->Bone(HumanBone::LeftToes)->Position(),
                                              animator->Bone(HumanBone::RightToes)->Position()};
            // Metres per step divided by the step's length give metres per second. The lesser of
            // the two feet counts, as the other one is swinging.
            if (i > 0) slides.push_back(std::min(Distance(feet[0], last[0]), Distance(feet[1], last[1])) / 0.005f);
            last = feet;
            Loop::Step(0.005);
        }
        EXPECT_NEAR(Distance(animator->Sceneling()->Position(), start) / 2, speed, speed * 0.15f) << forward;
        std::ranges::sort(slides);
        // At least a quarter of the samples must be slow enough, which leaves room for the moments
        // when both feet are in the air. At 1.4 m/s the limit is 0.15 * 1.4 = 0.21 m/s.
        EXPECT_LT(slides[slides.size() / 4], slide * speed) << forward;
        animator->Sceneling()->Destroy();
    }
}

TEST_F(Hero, ReachesWithHisHand) {
    const Ref<Animator> animator = MakeFigure(File().skeleton, MakeController(File().clips, Walk));
    const Ref<Driver> driver = animator->Sceneling()->AddComponent<Driver>();
    const auto hand = [&] { return animator->Bone(HumanBone::LeftHand)->Position(); };
    const Vector3 goal{-0.2f, 1.5f, 0.45f};
    Loop::Step(0.01);
    Vector3 last = hand();
    for (int i = 0; i < 90; ++i) { // he gets there, stays there, and leaves it, without a leap
        // A zero vector stops the driver from asking, and the hand then returns to the clip by
        // itself. It has 15 steps, or 0.15 s, both for getting there and for leaving.
        driver->m_Hand = i < 60 ? goal : Vector3();
        Loop::Step(0.01);
        EXPECT_LT(Distance(hand(), last), 0.12f) << i;
        if (i >= 15 && i < 60) EXPECT_LT(Distance(hand(), goal), 0.01f) << i;
        if (i >= 75) EXPECT_GT(Distance(hand(), goal), 0.3f) << i;
        last = hand();
    }
    driver->m_Hand = {0, 9, 0}; // too far: an arm stretched towards it
    for (int i = 0; i < 6; ++i) Loop::Step(0.03);
    const Vector3 arm =
        animator->Bone(HumanBone::LeftHand)->Position() - animator->Bone(HumanBone::LeftUpperArm)->Position();
    // The goal is out of reach, so the arm has its full length and only its direction can be
    // right.
    EXPECT_NEAR(arm.Length(), 0.53f, 0.02f);
    EXPECT_LT(Angle(arm, driver->m_Hand - animator->Bone(HumanBone::LeftUpperArm)->Position()), 1);
}

TEST_F(Hero, LookAtFollowsItsTarget) {
    const Ref<Animator> animator = MakeFigure(
        File().skeleton,
        MakeController(
            File().clips,
            R"({"layers": [{"name": "Base", "machine": {"states": [{"name": "Idle", "motion": {"clip": "idle"}}]}}]})"));
    const auto gaze = [&] { return animator->Bone(HumanBone::Head)->Forward(); };
    for (Vector3 target : {Vector3(2, 1.6f, 3), Vector3(-3, 3, 2), Vector3(0, 0.5f, 2)}) {
        animator->SetLookAt(target);
        Loop::Step(0.02);
        EXPECT_LT(Angle(gaze(), target - animator->Bone(HumanBone::Head)->Position()), 2);
        EXPECT_GT(animator->Bone(HumanBone::Head)->Right().y, -0.1f); // upright
    }
    // The target lies about 180 degrees from straight ahead, and the head stops at about 90.
    animator->SetLookAt({0, 1.6f, -5}, 1, 0, 1, 0, 0.5f); // behind him: no owl
    Loop::Step(0.02);
    EXPECT_NEAR(Angle(gaze(), Vector3::Forward), 90, 5);
    Loop::Step(0.02);
    EXPECT_LT(Angle(gaze(), Vector3::Forward), 15); // asked anew for each frame

    // Samples the clip's first moment straight onto the bones, without a step; he starts from
    // lying down, so the head is near the ground.
    animator->Sample(
        *std::ranges::find_if(File().clips, [](const Held<Clip>& clip) { return clip->Name() == "get_up_back"; }), 0);
    EXPECT_LT(animator->Bone(HumanBone::Head)->Position().y, 0.5f);
}

TEST_F(Hero, ClipsRetargetToOtherSkeletons) {
    // Half as large, resting in other axes.
    std::vector<Skeleton::Bone> bones(File().skeleton->Bones().begin(), File().skeleton->Bones().end());
    for (Skeleton::Bone& bone : bones) bone.position *= 0.5f;
    // Turns a bone's resting axes without moving anything else. Its children get the inverse turn
    // in position and rotation, which cancels out: R * T * (T⁻¹ * p) = R * p. Deeper bones need no
    // change, as they hang on children whose own place in the world is the same.
    const auto turnAll = [&](const char* name, Quaternion turn) {
        const auto bone = std::ranges::find(bones, name, &Skeleton::Bone::name);
        bone->rotation = bone->rotation * turn;
        for (Skeleton::Bone& child : bones)
            if (child.parent == int(bone - bones.begin()))
                child.position = turn.Inverse() * child.position, child.rotation = turn.Inverse() * child.rotation;
    };
    turnAll("LeftLowerLeg", Quaternion::Euler(0, 180, 90));
    turnAll("Spine", Quaternion::Euler(90, 0, 0));
    const Held<AnimatorController> controller = MakeController(File().clips, Walk);
    const Ref<Animator> large = MakeFigure(File().skeleton, controller),
                        small = MakeFigure(NewAsset<Skeleton>("Child", bones), controller);
    for (int i = 0; i < 30; ++i) {
        Loop::Step(0.05);
        // Both figures start at the origin, so half of the large one's position must match
        // everywhere. This covers the way walked too: the small one has to go half as far.
        for (HumanBone bone : {HumanBone::LeftFoot, HumanBone::Head, HumanBone::RightHand})
            EXPECT_LT(Distance(small->Bone(bone)->Position(), large->Bone(bone)->Position() * 0.5f), 0.01f)
                << int(bone) << ' ' << i;
    }
    // Makes sure that they really walked, or the comparison would say nothing about root motion.
    EXPECT_GT(large->Sceneling()->Position().z, 1);
}
