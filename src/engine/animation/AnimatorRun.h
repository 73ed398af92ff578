#pragma once
#include "engine/animation/Program.h"
#include "engine/animation/RetargetedClip.h"

namespace engine {

/// One animator's states and parameters.
struct AnimatorRun {
    using Program = AnimatorController::Program;

    struct Share {
        const Clip* clip;
        float weight;
    };
    struct ShownShare : Share {
        BlendSigns signs; ///< beside the other clips of the state
    };

    /// A playing state.
    struct Playing {
        int state = -1;
        double time = 0, before = 0; ///< normalized time at this evaluation and the previous one
        float length = 1;            ///< seconds at speed 1
        float speed = 1;
        bool isNew = true; ///< its first evaluation does not advance time
        bool isLooping = false;
        bool isFixed = false;          ///< no parameter changes its clips and its speed
        std::vector<Share> clips;      ///< highest weight first; weights sum to 1; empty in an empty state
        std::vector<ShownShare> shown; ///< the same, smoothed, as used for the pose, in the order of their appearance
        BlendSigns signs;              ///< beside the state that it follows in a cross-fade
    };

    struct Layer {
        Playing now, next;
        float fade = 0, fadeSeconds = 0;
        bool canBeInterrupted = true;
        bool isFrozen = false; ///< an interrupted cross-fade: the next one starts from the frozen pose
        Pose frozen;
        float weight = 1;
        float frozenShare = 0; ///< of the base-layer state it belongs to, in the base layer's frozen pose

        bool IsFading() const { return next.state >= 0; }
        Playing& Heading() { return IsFading() ? next : now; }
        const Playing& Heading() const { return IsFading() ? next : now; }
        bool IsSeen() const { return isFrozen || !now.clips.empty() || (IsFading() && !next.clips.empty()); }
        float ShareOf(const Playing& playing) const { return !IsFading() ? 1 : &playing == &next ? fade : 1 - fade; }
    };

    /// A state behaviour callback, queued until the evaluation dispatches it.
    struct Call {
        bool isEnter;
        int layer, state;
        StateInfo info;
    };

    struct OwnBehaviour {
        int layer, state;
        std::unique_ptr<StateBehaviour> behaviour;
    };

    Held<AnimatorController> controller;
    const Program& program;
    std::vector<double> parameters;
    std::vector<Layer> layers;
    std::vector<OwnBehaviour> behaviours;
    std::vector<Call> calls;
    RetargetedClip::Root travel; ///< root motion of the last evaluation, in local space

    explicit AnimatorRun(const Held<AnimatorController>& of);

    StateInfo Info(int layer, const Playing& playing) const;
    /// Replaces the playing state.
    void Begin(int layer, Playing& playing, int state, float time) const;
    void Step(int layer, Playing& playing, float seconds) const;
    /// The first valid transition out of the layer's target state, with its triggers consumed; null when there is none.
    const Program::Transition* TakeTransition(int layer);
    /// How much the base layer shows the state that a layer belongs to; 1 when it belongs to none.
    float ShareOfOwner(int layer) const;
    /// Writes the parameters that are driven by clip curves.
    void Drive();

private:
    const Program::State& StateOf(int layer, const Playing& playing) const {
        return program.layers[layer].states[playing.state];
    }
    double Parameter(int index, double other) const { return index < 0 ? other : parameters[index]; }
    void Mix(int layer, Playing& playing) const;
    void Flow(int layer, Playing& playing, float seconds) const;
    void Add(Playing& playing, const Program::Motion& motion, float weight, float speed, float& rate) const;
    bool MayLeave(const Playing& from, const Program::Transition& transition) const;
};

}
