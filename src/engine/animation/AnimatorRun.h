#pragma once
#include "engine/animation/FittedClip.h"
#include "engine/animation/Program.h"

namespace engine {

/// One animator's states and parameters.
struct AnimatorRun {
    using Program = AnimatorController::Program;

    struct Share {
        const Clip* clip;
        float weight;
    };

    /// A state that plays.
    struct Playing {
        int state = -1;
        double time = 0, before = 0; ///< shares of the length, at this evaluation and the last
        float length = 1;            ///< seconds at speed 1
        float speed = 1;
        bool isNew = true; ///< its first evaluation shows it where it begins
        bool isLooping = false;
        std::vector<Share> clips; ///< strongest first; weights sum up to 1, or nothing in an empty state
        std::vector<Share> shown; ///< the same as the pose has it, which flows after them
    };

    struct Layer {
        Playing now, next;
        float fade = 0, fadeSeconds = 0;
        bool canBeInterrupted = true;
        bool isFrozen = false; ///< a fade that was interrupted: the next begins from the pose it had reached
        Pose frozen;
        float weight = 1;

        bool IsFading() const { return next.state >= 0; }
        Playing& Heading() { return IsFading() ? next : now; }
        const Playing& Heading() const { return IsFading() ? next : now; }
        bool IsSeen() const { return isFrozen || !now.clips.empty() || (IsFading() && !next.clips.empty()); }
        float ShareOf(const Playing& playing) const { return !IsFading() ? 1 : &playing == &next ? fade : 1 - fade; }
    };

    /// Told when the evaluation comes to it.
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
    FittedClip::Root travel; ///< of the last evaluation, in the object's own axes

    explicit AnimatorRun(const Held<AnimatorController>& of);

    StateInfo Info(int layer, const Playing& playing) const;
    /// Puts a state in the place of the one that plays.
    void Begin(int layer, Playing& playing, int state, float time) const;
    void Step(int layer, Playing& playing, float seconds) const;
    /// The first way out of the state that a layer heads for, its triggers used up; nothing when it stays.
    const Program::Transition* TakeTransition(int layer);
    /// How much of the first layer a state of it has; all without a state.
    float ShareOf(int state) const;
    /// Parameters that curves of clips write.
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
