/*
 * Plays an AnimatorController on the bones of a skeleton. Once a frame Evaluate advances the
 * states, tells behaviours and clip events, moves the object by root motion, blends the layers
 * into one pose, writes it and bends the figure towards its goals. What plays sits in m_Run and
 * the figure in m_Bones; both are built on first need and dropped to start over. Play and
 * CrossFade change the states at once, but the enter and exit calls they cause wait in the run's
 * queue for the next evaluation.
 */
#include "engine/animation/Animator.h"
#include "engine/animation/AnimatorRun.h"
#include "engine/animation/Reach.h"
#include "engine/animation/Rig.h"
#include "engine/animation/TurnWay.h"
#include "engine/animation/UpdateList.h"
#include "engine/core/Log.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/scene/Hooks.h"
#include "engine/scene/Profiled.h"

// The values index `limbs`, `reached` and the bone chains in ReachGoals, so the order must match
// there.
ENGINE_DESCRIBE_ENUM(engine::Limb) {
    type.values = {{"LeftFoot", 0}, {"RightFoot", 1}, {"LeftHand", 2}, {"RightHand", 3}};
}
ENGINE_DESCRIBE(engine::Animator) {
    ENGINE_FIELD(m_Controller);
    ENGINE_FIELD(m_Skeleton);
    ENGINE_FIELD(m_Speed);
    ENGINE_FIELD(m_IsUnscaled);
    ENGINE_FIELD(m_HasRootMotion);
    type.Operation("SetTrigger", &Animator::SetTrigger);
    type.Operation("SetSpeed", &Animator::SetSpeed);
}

namespace engine {

using Program = AnimatorController::Program;
using Playing = AnimatorRun::Playing;

// The set is shared by all animators, so a missing name that is asked for every frame gives one
// warning per controller name, not a flood.
static void ReportOnce(const AnimatorController& controller, const char* what, Name name) {
    static std::set<std::pair<std::string, Name>> reported;
    if (reported.emplace(controller.Name() + what, name).second)
        Log::Warning("Animator '{0}' has no {1} '{2}'", controller.Name(), what, name);
}

/// The figure itself.
struct Animator::Bones {
    Rig rig;
    // `pose` is the figure as last written, before goals, and carries over to the next frame. The
    // other two are scratch space for a layer and its incoming state.
    Pose pose, layerPose, nextPose;
    struct {
        Pose from;
        std::vector<TurnWay> turns; ///< by bone
        float seconds = 0, passed = 0;
        bool isOver = true;
        std::optional<std::pair<Vector3, Quaternion>> hips; ///< where he was in the world, if he was moved
    } ease;
    // Compared by address. SetController clears it, because a new program could land where the old
    // one was.
    const Program* maskedFor = nullptr;
    std::vector<std::vector<char>> masks; ///< by layer: the bones it moves, empty for all

    // Separate weights let a hand be held in place while its turn stays with the animation, or the
    // reverse.
    struct Goal {
        Vector3 position;
        Quaternion rotation;
        float positionWeight = 0, rotationWeight = 0;
    };
    std::array<Goal, 4> limbs;
    std::array<Goal, 4> reached; ///< in the space of the object: limbs neither leap to a goal nor away from it
    struct {
        Vector3 position;
        float weight = 0, body = 0, head = 0, eyes = 0, clamp = 0;
    } look;

    // Begins with the skeleton's own bone rotations, so there is a sensible figure to write even
    // before any clip has played.
    Bones(const Held<engine::Skeleton>& skeleton, const engine::Sceneling& root) : rig(skeleton, root) {
        pose.Clear(rig.Count());
        for (size_t i = 0; i < rig.Count(); ++i) pose.rotations[i] = skeleton->Bones()[i].rotation;
    }

    // Blends from the pose saved by Animator::Ease to the one just computed, which may itself be
    // moving. `most` grows by 900 degrees a second: for an ease of 0.2 s, after 0.05 s the share
    // is 0.25 and `most` is 45 degrees.
    void Ease(float seconds) {
        constexpr float Fastest = 900; // degrees a second
        ease.passed += seconds;
        const float share = Clamp01(ease.passed / ease.seconds), most = ease.passed * Fastest;
        ease.isOver = share == 1;
        for (size_t bone = 0; bone < rig.Count(); ++bone) {
            Quaternion& turn = pose.rotations[bone];
            const Quaternion eased = ease.turns[bone].At(share, turn, most);
            // The time may be up while a bone has still not arrived, so the ease ends once the
            // share is 1 and every rotation equals its target.
            ease.isOver &= eased == turn;
            turn = eased;
            pose.offsets[bone] = Lerp(ease.from.offsets[bone], pose.offsets[bone], share);
            pose.growths[bone] = Lerp(ease.from.growths[bone], pose.growths[bone], share);
        }
        if (ease.hips) HoldHips(1 - share);
    }

    /// Keeps so much of where they were before he was moved.
    void HoldHips(float share) {
        // Turns the remembered world place into the hips' local terms under the parent as it
        // stands now. Offsets count from the skeleton's bone position, hence the subtraction,
        // while rotations are whole local ones. Share 1 holds the old place and 0 leaves the
        // animation alone.
        const int hips = rig.Skeleton().Find(HumanBone::Hips);
        const auto parent = rig.Bone(hips)->Parent();
        const auto& [position, rotation] = *ease.hips;
        const Vector3 offset = parent->PointToLocal(position) - rig.Skeleton().Bones()[hips].position;
        pose.offsets[hips] = Lerp(pose.offsets[hips], offset, share);
        pose.rotations[hips] = Slerp(pose.rotations[hips], parent->Rotation().Inverse() * rotation, share);
    }

    void MakeMasks(const Program& program) {
        // Masks depend on the program and the rig, so they are worked out once and not per frame.
        if (maskedFor == &program) return;
        maskedFor = &program;
        masks.assign(program.layers.size(), {});
        for (size_t layer = 0; layer < masks.size(); ++layer) {
            const List<std::string>& names = program.layers[layer].node->bones;
            if (names.IsEmpty()) continue;
            masks[layer].resize(rig.Count());
            for (size_t i = 0; i < rig.Count(); ++i) {
                const engine::Skeleton::Bone& bone = rig.Skeleton().Bones()[i];
                // A bone counts if it is named or its parent counts, so naming one bone takes in
                // the whole branch below it. One pass is enough only while parents stand before
                // their children in the skeleton.
                masks[layer][i] = names.Contains(bone.name) || (bone.parent >= 0 && masks[layer][bone.parent]);
            }
        }
    }

    /// Moves one bone of the pose towards another pose.
    void Mix(size_t bone, const Pose& other, float share) {
        pose.rotations[bone] = Lerp(pose.rotations[bone], other.rotations[bone], share);
        pose.offsets[bone] = Lerp(pose.offsets[bone], other.offsets[bone], share);
        pose.growths[bone] = Lerp(pose.growths[bone], other.growths[bone], share);
    }

    /// Turns the top bones of `layerPose` against the difference between their parents there and in `pose`.
    void KeepInRootSpace(const std::vector<char>& mask) {
        const auto skeleton = rig.Skeleton().Bones();
        for (size_t bone = 0; bone < mask.size(); ++bone) {
            // Picks the bones where the mask begins: inside it, with a parent outside. Bones
            // further down follow their parent and need no correction.
            if (!mask[bone] || skeleton[bone].parent < 0 || mask[skeleton[bone].parent]) continue;
            Quaternion below, own;
            for (int parent = skeleton[bone].parent; parent >= 0; parent = skeleton[parent].parent) {
                below = pose.rotations[parent] * below;
                own = layerPose.rotations[parent] * own;
            }
            // If the parents are turned 30 degrees in `pose` and 10 in the layer, about the same
            // axis, the bone is turned back by 20, and so faces where the layer's own animation
            // had it.
            layerPose.rotations[bone] = below.Inverse() * own * layerPose.rotations[bone];
        }
    }

    /// Returns how much of the pose there is: less than 1 while a layer fades in from an empty state.
    float Blend(AnimatorRun::Layer& layer, Pose& into) {
        // Clears the target first, then adds the shown clips by weight. At a fade of 0.25 the old
        // state counts 0.75 and the new one 0.25.
        const auto add = [&](Playing& playing, Pose& to, float share) {
            to.Clear(rig.Count());
            for (AnimatorRun::ShownShare& each : playing.shown)
                rig.Add(to, *each.clip, playing.time, each.weight * share, each.signs);
        };
        const float fade = layer.IsFading() ? layer.fade : 0;
        if (layer.isFrozen) {
            // Copied and not moved, since later frames of the same fade start from the frozen pose
            // again.
            into = layer.frozen;
            into.Scale(1 - fade);
        } else {
            add(layer.now, into, 1 - fade);
        }
        if (fade > 0) {
            add(layer.next, nextPose, fade);
            into.Add(nextPose, layer.next.signs);
        }
        // Read before normalising, which evens out the weight. At a fade of 0.3 from an empty
        // state, with clip weights that add up to 1, the sum is 0.3.
        const float sum = into.weight;
        into.Normalize();
        return sum;
    }
};

// --- All of them, once a frame

static const AtPhase s_Animate(Phase::Animate, "animators", [](float) {
    // Unscaled animators take the unscaled time step, so they keep their pace while game time is
    // slowed or stopped.
    UpdateList<Animator>::Each(
        [](Animator& animator) { animator.Evaluate(animator.IsUnscaled() ? Time::UnscaledDelta() : Time::Delta()); });
});

Animator::Animator() = default;
Animator::~Animator() = default;

void Animator::OnObjectEnabled() { UpdateList<Animator>::Add(*this); }

// Switching off just the component keeps the run, which later resumes where it paused. Limb goals
// are forgotten in both cases, so that limbs do not start from an old reach.
void Animator::OnObjectDisabled() {
    UpdateList<Animator>::Remove(*this);
    if (m_Bones) m_Bones->reached = {};
    if (!Sceneling()->IsActive())
        m_Run.reset(); // a reactivated object starts over
    else if (m_Run && !m_Run->calls.empty())
        Evaluate(0); // applies queued calls before it pauses
}

// Builds the run when someone first needs it, so parameters can be set before the first frame.
// Null means that there is no controller. If building fails, the first caller gets the error and
// later ones get null.
AnimatorRun* Animator::Ready() const {
    if (!m_Run && m_Controller) {
        try {
            m_Run = std::make_shared<AnimatorRun>(m_Controller);
        } catch (const Error&) {
            const_cast<Animator*>(this)->m_Controller = nullptr; // logged once; no animation from now on
            throw;
        }
    }
    return m_Run.get();
}

// Null while no skeleton can be found; Evaluate then still advances states and tells behaviours
// but draws nothing.
Animator::Bones* Animator::ReadyBones() const {
    if (!m_Bones)
        if (const Ref<engine::Skeleton> skeleton = Skeleton()) {
            m_Bones = std::make_shared<Bones>(skeleton, *Sceneling());
            // All at once while the scene starts: the first punch must not cause a hitch.
            if (const AnimatorRun* run = Ready())
                for (const auto& clip : run->program.clips) RetargetedClip::For(*clip, *skeleton);
        }
    return m_Bones.get();
}

Ref<engine::Skeleton> Animator::Skeleton() const {
    // An assigned skeleton wins. Otherwise the one of the controller's first clip is used, which
    // is why the bones can depend on the controller.
    if (m_Skeleton) return m_Skeleton;
    const AnimatorRun* run = Ready();
    return run && !run->program.clips.empty() ? Ref<engine::Skeleton>(run->program.clips[0]->skeleton)
                                              : Ref<engine::Skeleton>();
}

// Frozen poses are laid out by the old skeleton's bones, so they are given up; a fade that is
// under way goes on from the layer's current state instead.
void Animator::SetSkeleton(const Held<engine::Skeleton>& skeleton) {
    m_Skeleton = skeleton;
    m_Bones.reset();
    if (m_Run)
        for (AnimatorRun::Layer& layer : m_Run->layers) layer.isFrozen = false;
}

// Parameters, states and queued calls start over with the new run. Without an assigned skeleton
// the bones may have come from the old controller's clips and go too; otherwise they stay and just
// the masks are redone.
void Animator::SetController(const Held<AnimatorController>& controller) {
    m_Controller = controller;
    m_Run.reset();
    if (!m_Skeleton)
        m_Bones.reset();
    else if (m_Bones)
        m_Bones->maskedFor = nullptr;
}

// The next use builds both again, so earlier parameter values and the running ease are lost.
void Animator::Rebind() {
    m_Run.reset();
    m_Bones.reset();
}

// --- Parameters

bool Animator::HasParameter(Name name) const {
    const AnimatorRun* run = Ready();
    return run && run->program.FindParameter(name) >= 0;
}

double Animator::Number(Name name) const {
    const AnimatorRun* run = Ready();
    if (!run) return 0;
    const int parameter = run->program.FindParameter(name);
    if (parameter >= 0) return run->parameters[parameter];
    ReportOnce(*m_Controller, "parameter", name);
    return 0;
}

void Animator::SetNumber(Name name, double value) {
    AnimatorRun* run = Ready();
    if (!run || !std::isfinite(value)) return; // a NaN or infinite value would persist forever
    const int parameter = run->program.FindParameter(name);
    if (parameter >= 0)
        run->parameters[parameter] = value;
    else
        ReportOnce(*m_Controller, "parameter", name);
}

void Animator::SetFloat(Name name, float value, float dampTime, float deltaTime) {
    const float now = Float(name);
    // The distance left shrinks by e^(-3 * deltaTime / dampTime), about 5 % after the full
    // dampTime, whatever the frame rate. From 0 to 1 with dampTime 0.3 and a step of 0.1 the
    // result is about 0.63, and two steps of 0.05 give the same.
    SetFloat(name, dampTime > 0 ? value + (now - value) * std::exp(-3 * std::max(deltaTime, 0.0f) / dampTime) : value);
}

// --- States

bool Animator::HasState(Name state, int layer) const {
    // A negative layer searches them all.
    const AnimatorRun* run = Ready();
    if (!run) return false;
    for (int i = 0; i < int(run->layers.size()); ++i)
        if ((layer < 0 || layer == i) && run->program.layers[i].Find(state) >= 0) return true;
    return false;
}

void Animator::Go(Name name, int layer, float duration, bool isShare, float time) {
    AnimatorRun* run = Ready();
    if (!run) return;
    // A negative layer starts the state on the first layer that has it; a given layer is the sole
    // one tried. When the duration is a share, it is taken of the state the layer is heading for:
    // 0.25 of a 2 s state makes 0.5 s.
    for (int i = std::max(layer, 0); i < int(run->layers.size()); ++i) {
        const int state = run->program.layers[i].Find(name);
        if (state >= 0)
            return Begin(*run, i, state, isShare ? duration * run->Info(i, run->layers[i].Heading()).length : duration,
                         time);
        if (layer >= 0) break;
    }
    ReportOnce(*m_Controller, "state", name);
}

// Puts a state on a layer by a cut or a fade. The exit call is queued first and the enter call
// last, and Tell passes them on in that order.
void Animator::Begin(AnimatorRun& run, int index, int state, float seconds, float time) {
    AnimatorRun::Layer& layer = run.layers[index];
    // Noted before the layer changes below, so that behaviours get the info of the state being
    // left.
    run.calls.push_back({false, index, layer.Heading().state, run.Info(index, layer.Heading())});
    // A state without a motion shows nothing, and a layer uses it to let the ones below through.
    const auto isEmpty = [&](int one) { return run.program.layers[index].states[one].motion < 0; };
    // A cut here would end the fade at once and make the layer vanish with a jump.
    if (seconds <= 0 && layer.IsFading() && isEmpty(layer.next.state) && isEmpty(state)) {
        run.Begin(index, layer.next, state, time); // the layer goes on fading out
    } else if (seconds <= 0) {
        // A cut drops the incoming state and the frozen pose, which ends any fade.
        layer.next.state = -1;
        layer.isFrozen = false;
        run.Begin(index, layer.now, state, time);
    } else {
        // A layer holds two states, so a fade begun during another has no room for a third. The
        // present mix is frozen as a pose and takes the place of the old state.
        if (layer.IsFading()) {
            if (Bones* bones = ReadyBones()) {
                // Blend returns a normalised pose, so it is scaled back to the weight it had;
                // otherwise a layer that was 0.3 there would jump to full strength.
                bones->layerPose.Scale(
                    bones->Blend(layer, bones->layerPose)); // it may have been fading in from nothing
                std::swap(layer.frozen, bones->layerPose);
                // Write weighs upper layers by ShareOfOwner, so its present value is kept with the
                // frozen pose, before the states change places.
                if (index == 0)
                    for (int i : run.program.upperLayers) run.layers[i].frozenShare = run.ShareOfOwner(i);
                layer.isFrozen = true;
            }
            // The old incoming state becomes the current one, and the other slot is free for the
            // new state. Without bones nothing is frozen and the fade starts from here.
            std::swap(layer.now, layer.next);
        }
        run.Begin(index, layer.next, state, time);
        layer.fade = 0;
        layer.fadeSeconds = seconds;
    }
    // The default for states started from code; Advance overrides it right after for the
    // controller's own transitions.
    layer.canBeInterrupted = true;
    run.calls.push_back({true, index, state, run.Info(index, layer.Heading())});
}

void Animator::Play(Name state, int layer, float time) {
    // With KeepTime, a state that already plays on one of the layers in question, and is not
    // fading, simply goes on. In all other cases it starts from 0.
    if (time == KeepTime) {
        const AnimatorRun* run = Ready();
        for (int i = std::max(layer, 0); run && i < (layer < 0 ? LayerCount() : std::min(layer + 1, LayerCount())); ++i)
            if (!run->layers[i].IsFading() && run->Info(i, run->layers[i].now).Is(state)) return;
        time = 0;
    }
    Go(state, layer, 0, false, time);
}

void Animator::CrossFade(Name state, float shareOfState, int layer, float time) {
    Go(state, layer, shareOfState, true, time);
}
void Animator::CrossFadeSeconds(Name state, float seconds, int layer, float time) {
    Go(state, layer, seconds, false, time);
}

// Saves the current pose as the start; from the next evaluation on, Bones::Ease leads from it to
// whatever plays then. Call it before the change that would make the figure jump.
void Animator::Ease(float seconds) {
    Bones* bones = ReadyBones();
    if (!bones) return;
    // Who is moved and then changes his pose, or is moved twice, still comes from where he was drawn.
    auto& ease = bones->ease; // a fighter needs it for each blow: its lists keep their memory
    // A passed time of 0 means that nothing was drawn since the last call, so the remembered hips
    // still hold. Otherwise they belong to an older move.
    if (ease.passed != 0) ease.hips.reset();
    ease.from = bones->pose;
    ease.turns.clear();
    ease.turns.reserve(bones->pose.rotations.size());
    for (const Quaternion turn : bones->pose.rotations) ease.turns.emplace_back(turn);
    ease.seconds = seconds;
    ease.passed = 0;
    ease.isOver = false;
}

// Must be called before the object is moved, since it reads where the hips are in the world. Of
// two moves within a frame the first place is kept, being the one that was drawn.
void Animator::EaseMove(float seconds) {
    Ease(seconds);
    Bones* bones = ReadyBones();
    const auto* hips = bones && !bones->ease.hips ? bones->rig.Bone(HumanBone::Hips) : nullptr;
    if (hips) bones->ease.hips = {hips->Position(), hips->Rotation()};
}

StateInfo Animator::CurrentState(int layer) const {
    const AnimatorRun* run = Ready();
    // The cast turns a negative layer into a huge number, so one comparison rejects both ends, and
    // the caller gets an empty StateInfo.
    return run && size_t(layer) < run->layers.size() ? run->Info(layer, run->layers[layer].now) : StateInfo();
}

StateInfo Animator::NextState(int layer) const {
    const AnimatorRun* run = Ready();
    return run && size_t(layer) < run->layers.size() ? run->Info(layer, run->layers[layer].next) : StateInfo();
}

bool Animator::IsInTransition(int layer) const {
    const AnimatorRun* run = Ready();
    return run && size_t(layer) < run->layers.size() && run->layers[layer].IsFading();
}

// A share from 0 to 1, not seconds. IsInTransition has already made sure of the run and the
// layer's range.
float Animator::TransitionTime(int layer) const { return IsInTransition(layer) ? m_Run->layers[layer].fade : 0; }

// Lists the clips of the current state; those of an incoming state are left out until its fade is
// over.
List<Ref<Clip>> Animator::PlayingClips(int layer) const {
    List<Ref<Clip>> clips;
    const AnimatorRun* run = Ready();
    if (run && size_t(layer) < run->layers.size())
        for (const AnimatorRun::Share& share : run->layers[layer].now.clips) clips.Add(const_cast<Clip*>(share.clip));
    return clips;
}

int Animator::LayerCount() const {
    const AnimatorRun* run = Ready();
    return run ? int(run->layers.size()) : 0;
}

int Animator::FindLayer(Name name) const {
    for (int i = 0; i < LayerCount(); ++i)
        if (m_Run->program.layers[i].node->name == name.Text()) return i;
    return -1;
}

float Animator::LayerWeight(int layer) const {
    return size_t(layer) < size_t(LayerCount()) ? m_Run->layers[layer].weight : 0;
}

void Animator::SetLayerWeight(int layer, float weight) {
    // Layer 0 is refused: it is the base that the other layers are mixed into.
    if (layer > 0 && layer < LayerCount()) m_Run->layers[layer].weight = Clamp01(weight);
}

const StateBehaviour* Animator::Behaviour(int index) const {
    const AnimatorRun* run = Ready();
    return run && size_t(index) < run->behaviours.size() ? run->behaviours[index].behaviour.get() : nullptr;
}

// --- One evaluation

void Animator::Evaluate(float seconds) {
    // Checks the product, so a bad time step or a bad speed cannot spoil the stored times.
    if (!Ready() || !std::isfinite(seconds * m_Speed)) return;
    const std::shared_ptr<AnimatorRun> run = m_Run; // callbacks may set another controller
    Advance(*run, seconds * m_Speed);
    Tell(*run);
    // A behaviour or clip event may just have ended this run, and then nothing of it may be drawn.
    if (!IsRunning(*run)) return;
    if (!ReadyBones()) return;
    // Held for the same reason as the run: a callback in Travel may replace the skeleton, and the
    // frame then stops at the comparison below.
    const std::shared_ptr<Bones> bones = m_Bones;
    Travel(*run, *bones);
    if (bones != m_Bones) return;
    // Easing and limb goals get the plain time step, so m_Speed affects just the states and clips.
    Write(*run, *bones, seconds);
    // Comes last, because goals bend the bones from the pose that was just written.
    ReachGoals(*run, *bones, seconds);
}

// Shows one clip alone, at 0.5 s of a 2 s clip as a share of 0.25. States, events and `pose` stay
// untouched, so the next evaluation with bones to write covers it again.
void Animator::Sample(const Held<Clip>& clip, float seconds) {
    Bones* bones = ReadyBones();
    if (!bones) return;
    BlendSigns signs;
    bones->layerPose.Clear(bones->rig.Count());
    bones->rig.Add(bones->layerPose, *clip, clip->length > 0 ? seconds / clip->length : 0, 1, signs);
    bones->layerPose.Normalize();
    bones->rig.Write(bones->layerPose);
}

void Animator::Advance(AnimatorRun& run, float seconds) {
    for (int i = 0; i < int(run.layers.size()); ++i) {
        AnimatorRun::Layer& layer = run.layers[i];
        run.Step(i, layer.now, seconds);
        if (layer.IsFading()) {
            // An incoming state that has not been through Tell adds no time, so a fade started
            // from code shows its first frame at 0. After that a step of 0.05 s in a fade of 0.25
            // s adds 0.2, also when playing backwards.
            if (!layer.next.isNew) layer.fade += std::abs(seconds) / layer.fadeSeconds;
            run.Step(i, layer.next, seconds);
            if (layer.fade >= 1) {
                // The fade is over: the incoming state becomes the current one and the frozen pose
                // is dropped.
                std::swap(layer.now, layer.next);
                layer.next.state = -1;
                layer.isFrozen = false;
            }
        }
        // Asked after the step, so that conditions see the new times. The flag below has to follow
        // Begin, which sets it to true.
        if (const Program::Transition* way = run.TakeTransition(i)) {
            Begin(run, i, way->to, way->node->seconds, way->node->offset);
            layer.canBeInterrupted = way->node->canBeInterrupted;
        }
    }
    run.Drive();
}

/// False once a callback has disabled or destroyed the animator, or replaced its controller.
bool Animator::IsRunning(const AnimatorRun& run) const { return &run == m_Run.get() && !IsMarkedDestroyed(); }

// Tells exits and entries first, then updates, then clip events. The run is checked again before
// each callback, since the one before may have ended it.
void Animator::Tell(AnimatorRun& run) {
    const auto each = [&](int layer, int state, auto call) {
        for (AnimatorRun::OwnBehaviour& own : run.behaviours)
            if (own.layer == layer && own.state == state && IsRunning(run))
                Profiled(this, "state behaviour", [&] { call(*own.behaviour); });
    };
    // Behaviours may start further states without end.
    for (int round = 0; round < 8 && !run.calls.empty(); ++round) {
        // Taken out of the run first, so states started by a behaviour queue up for the next round
        // and do not disturb this loop. What remains after eight rounds waits for the next frame.
        std::vector<AnimatorRun::Call> due = std::exchange(run.calls, {});
        for (const AnimatorRun::Call& call : due)
            each(call.layer, call.state, [&](StateBehaviour& behaviour) {
                if (call.isEnter)
                    behaviour.OnStateEnter(*this, call.info, call.layer);
                else
                    behaviour.OnStateExit(*this, call.info, call.layer);
            });
        due.clear();
        if (run.calls.empty()) run.calls = std::move(due); // keeps its memory
    }
    if (!run.behaviours.empty())
        for (int i = 0; i < int(run.layers.size()); ++i) {
            const Playing& playing = run.layers[i].Heading();
            // A state entered in this frame has had its enter call and gets its first update in
            // the next.
            if (!playing.isNew)
                each(i, playing.state, [&, info = run.Info(i, playing)](StateBehaviour& behaviour) {
                    behaviour.OnStateUpdate(*this, info, i);
                });
        }

    for (AnimatorRun::Layer& layer : run.layers)
        for (Playing* playing : {&layer.now, &layer.next}) {
            if (playing->state < 0) continue;
            // Cleared for every occupied slot, even on a layer without weight, since Advance and
            // the updates above rely on it.
            const bool isNew = std::exchange(playing->isNew, false);
            // Layers without weight fire no events, and a blend of several clips fires just those
            // of its first.
            if (layer.weight <= 0 || playing->clips.empty() || !IsRunning(run)) continue;
            const Held<Clip> clip(const_cast<Clip*>(playing->clips[0].clip));
            clip->FireEvents(*Sceneling(), playing->before, playing->time, isNew);
        }
}

Vector3 Animator::DeltaPosition() const {
    // The travel is kept in the object's space and turned into a world direction here.
    return m_Run ? Sceneling()->ToWorld().Direction(m_Run->travel.position) : Vector3();
}
Quaternion Animator::DeltaRotation() const { return m_Run ? m_Run->travel.rotation : Quaternion(); }

// Works out how far the base layer's clips carry the object in this step; upper layers add nothing
// to it.
void Animator::Travel(AnimatorRun& run, Bones& bones) {
    run.travel = {};
    if (run.layers.empty()) return;
    const AnimatorRun::Layer& layer = run.layers[0];
    // All zero and not a neutral rotation, because weighted rotations are summed into it and
    // normalised at the end.
    Quaternion turn{0, 0, 0, 0};
    const auto add = [&](const Playing& playing, float share) {
        if (playing.state < 0) return;
        for (const AnimatorRun::Share& each : playing.clips) {
            const RetargetedClip::Root way =
                RetargetedClip::For(*each.clip, bones.rig.Skeleton()).Travel(playing.before, playing.time);
            // A quaternion and its negative mean the same turn but would cancel out in a sum, so
            // each is brought to a positive w first.
            const float weight = share * each.weight * (way.rotation.w < 0 ? -1 : 1);
            run.travel.position += way.position * (share * each.weight);
            turn = {turn.x + way.rotation.x * weight, turn.y + way.rotation.y * weight,
                    turn.z + way.rotation.z * weight, turn.w + way.rotation.w * weight};
        }
    };
    add(layer.now, layer.ShareOf(layer.now));
    add(layer.next, layer.fade);
    // With no clip playing the sum stays 0, which cannot be normalised, and the rotation remains
    // neutral.
    if (turn.w > 0) run.travel.rotation = turn.Normalized();

    for (const AnimatorRun::OwnBehaviour& own : run.behaviours)
        if (const Playing& playing = run.layers[own.layer].Heading(); own.state == playing.state)
            Profiled(this, "state behaviour",
                     [&] { own.behaviour->OnStateMove(*this, run.Info(own.layer, playing), own.layer); });
    if (Hooks::Writes(*Sceneling(),
                      Bit(Hook::RootMotion))) { // a display-only copy gets no callbacks and does not move
        // Components that take root motion are told instead, and ApplyRootMotion is not called on
        // this path.
        Hooks::Tell(*Sceneling(), Hook::RootMotion, "root motion",
                    [](Component& component) { component.OnRootMotion(); });
        return;
    }
    const bool isStill =
        run.travel.position.LengthSquared() == 0 && run.travel.rotation.w == 1; // exactly: slow turns add up
    if (m_HasRootMotion && !isStill) ApplyRootMotion();
}

void Animator::Write(AnimatorRun& run, Bones& bones, float seconds) {
    bones.MakeMasks(run.program);
    // If the base layer has nothing to show, the last pose stays and the upper layers mix into
    // that. Swapping saves a copy, as the scratch pose is overwritten anyway.
    if (!run.layers.empty() && bones.Blend(run.layers[0], bones.layerPose) > 0) std::swap(bones.pose, bones.layerPose);
    for (int i : run.program.upperLayers) {
        AnimatorRun::Layer& layer = run.layers[i];
        const float weight = layer.weight * run.ShareOfOwner(i);
        if (weight <= 0 || !layer.IsSeen()) continue;
        // A layer that is half faded in from an empty state, at weight 0.8, moves its bones 0.4 of
        // the way.
        const float share = std::min(bones.Blend(layer, bones.layerPose), 1.0f) * weight;
        const std::vector<char>& mask = bones.masks[i];
        // Needs the lower layers to be in `pose` already, since it corrects against the parents
        // found there.
        if (run.program.layers[i].node->isInRootSpace) bones.KeepInRootSpace(mask);
        for (size_t bone = 0; bone < bones.rig.Count(); ++bone) {
            if (mask.empty() || mask[bone]) bones.Mix(bone, bones.layerPose, share);
        }
    }
    // Applied to the finished blend, so the ease covers changes on any layer.
    if (!bones.ease.isOver) bones.Ease(seconds);
    bones.rig.Write(bones.pose);
}

// --- Bones

bool Animator::IsHuman() const {
    const Ref<engine::Skeleton> skeleton = Skeleton();
    return skeleton && skeleton->IsHuman();
}

Ref<engine::Sceneling> Animator::Bone(HumanBone bone) const {
    const Bones* bones = ReadyBones();
    return bones ? bones->rig.Bone(bone) : nullptr;
}

// --- Goals

void Animator::SetLimbPosition(Limb limb, Vector3 position, float weight) {
    // The position is in world space and holds for one evaluation: ReachGoals clears it once read,
    // so it must be set again each frame for as long as the limb should reach.
    if (Bones* bones = ReadyBones())
        bones->limbs[int(limb)].position = position, bones->limbs[int(limb)].positionWeight = Clamp01(weight);
}

void Animator::SetLimbRotation(Limb limb, Quaternion rotation, float weight) {
    if (Bones* bones = ReadyBones())
        bones->limbs[int(limb)].rotation = rotation, bones->limbs[int(limb)].rotationWeight = Clamp01(weight);
}

void Animator::SetLookAt(Vector3 position, float weight, float body, float head, float eyes, float clamp) {
    if (Bones* bones = ReadyBones())
        bones->look = {position, Clamp01(weight), Clamp01(body), Clamp01(head), Clamp01(eyes), Clamp01(clamp)};
}

void Animator::ReachGoals(AnimatorRun& run, Bones& bones, float seconds) {
    // Comes before the goals are read, so what a component sets in this call counts in the same
    // frame.
    for (int i = 0; i < int(run.layers.size()); ++i)
        if (i == 0 || (run.layers[i].weight > 0 && run.layers[i].IsSeen())) // most layers of a passer-by are empty
            Hooks::Tell(*Sceneling(), Hook::InverseKinematics, "inverse kinematics",
                        [i](Component& component) { component.OnInverseKinematics(i); });

    if (const auto look = std::exchange(bones.look, {}); look.weight > 0) {
        const auto turn = [&](HumanBone role, float share) {
            engine::Sceneling* bone = bones.rig.Bone(role);
            if (!bone || share <= 0) return;
            // Undoing the rest rotation gives forward in the bone's own terms, and its present
            // rotation carries that into the world: the way this bone now faces.
            const Vector3 now =
                bone->Rotation() *
                (bones.rig.Skeleton().RestRotation(bones.rig.Skeleton().Find(role)).Inverse() * Vector3::Forward);
            // The clamp limits how far the aim may leave the object's forward: 0 allows 180
            // degrees, 0.5 allows 90 and 1 none.
            const Vector3 aim = RotateTowards(Sceneling()->Forward(), (look.position - bone->Position()).Unit(),
                                              180 * (1 - look.clamp));
            AimBone(*bone, now, aim, share * look.weight);
        };
        // From the spine outwards, since turning a bone moves those below it and each then
        // measures its own remaining way. Spine and neck take half shares: a body of 0.4 gives the
        // spine 0.2 and the chest 0.4.
        turn(HumanBone::Spine, look.body / 2);
        turn(HumanBone::Chest, look.body);
        turn(HumanBone::Neck, look.head / 2);
        turn(HumanBone::Head, look.head);
        turn(HumanBone::LeftEye, look.eyes);
        turn(HumanBone::RightEye, look.eyes);
    }

    static constexpr HumanBone chains[4][3] = {
        {HumanBone::LeftUpperLeg, HumanBone::LeftLowerLeg, HumanBone::LeftFoot},
        {HumanBone::RightUpperLeg, HumanBone::RightLowerLeg, HumanBone::RightFoot},
        {HumanBone::LeftUpperArm, HumanBone::LeftLowerArm, HumanBone::LeftHand},
        {HumanBone::RightUpperArm, HumanBone::RightLowerArm, HumanBone::RightHand}};
    for (int i = 0; i < 4; ++i) {
        const auto asked = std::exchange(bones.limbs[i], {});
        auto& goal = bones.reached[i];
        // Updated just while asked for, so a released limb fades away from its last goal. Kept in
        // the object's space, the goal travels with a moving figure.
        if (asked.positionWeight > 0) goal.position = Sceneling()->PointToLocal(asked.position);
        if (asked.rotationWeight > 0) goal.rotation = Sceneling()->Rotation().Inverse() * asked.rotation;
        // A weight needs ReachTime seconds for the whole way from 0 to 1, and an evaluation of 0 s
        // leaves it as it is.
        const float most = std::abs(seconds) / ReachTime;
        goal.positionWeight = MoveTowards(goal.positionWeight, asked.positionWeight, most);
        goal.rotationWeight = MoveTowards(goal.rotationWeight, asked.rotationWeight, most);
        if (goal.positionWeight <= 0 && goal.rotationWeight <= 0) continue;
        engine::Sceneling *upper = bones.rig.Bone(chains[i][0]), *lower = bones.rig.Bone(chains[i][1]),
                          *end = bones.rig.Bone(chains[i][2]);
        if (!upper || !lower || !end) continue;
        // The target lies between the animated place and the goal. Legs get the object's forward
        // as the direction to bend in and arms its backward.
        if (goal.positionWeight > 0)
            ReachLimb(*upper, *lower, *end,
                      Lerp(end->Position(), Sceneling()->PointToWorld(goal.position), goal.positionWeight),
                      Sceneling()->Forward() * (i < 2 ? 1.0f : -1.0f));
        // Set after the reach, which turns the bones above and would carry the hand or foot along
        // with them.
        if (goal.rotationWeight > 0)
            end->SetRotation(Slerp(end->Rotation(), Sceneling()->Rotation() * goal.rotation, goal.rotationWeight));
    }
}

}
