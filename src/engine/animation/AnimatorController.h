#pragma once
#include "engine/animation/Clip.h"
#include "engine/core/List.h"

namespace engine {

class Animator;

/// A snapshot of one animator state.
struct StateInfo {
    Name path; ///< "Base Layer.FightMachine.Punch"
    Name name; ///< "Punch"
    Name tag;
    float time = 0;   ///< normalized time; the integer part counts loops
    float length = 0; ///< seconds, at its present speed
    float speed = 1;
    bool isLooping = false;

    bool Is(Name pathOrName) const { return !pathOrName.IsEmpty() && (pathOrName == path || pathOrName == name); }
    float SecondsLeft() const { return length * (1 - time); }
};

/// A behaviour attached to a state in content. Each animator has its own instance.
class StateBehaviour : public Object {
    ENGINE_TYPE(StateBehaviour)
public:
    /// On entering the state, including by a cross-fade; called just after the previous state's exit.
    virtual void OnStateEnter(Animator&, const StateInfo&, int /*layer*/) {}
    virtual void OnStateUpdate(Animator&, const StateInfo&, int /*layer*/) {}
    virtual void OnStateExit(Animator&, const StateInfo&, int /*layer*/) {}
    /// When the root motion of the frame is known, before it is applied.
    virtual void OnStateMove(Animator&, const StateInfo&, int /*layer*/) {}
};

/// A state's motion: one clip, or a blend tree over one or two parameters.
struct MotionNode {
    ENGINE_RECORD(MotionNode)
    Held<Clip> clip;
    float speed = 1;
    float x = 0, y = 0;                ///< position in the parent's blend space
    std::string parameter, parameterY; ///< blend parameters; 1D when the second is empty
    List<MotionNode> children;
};

struct TransitionNode {
    ENGINE_RECORD(TransitionNode)
    std::string to;         ///< a state or machine, looked for in the same machine, then outwards
    List<std::string> when; ///< all must hold: "OnGround", "!Fight", "Forward > 0.5"
    float exitTime = -1;    ///< normalized time; negative for no exit time
    float seconds = 0.2f;   ///< of the cross-fade
    float offset = 0;       ///< normalized start time in the next state
    bool canRepeat = false; ///< may restart the state or machine that is already playing
    bool canBeInterrupted = true;
};

struct StateNode {
    ENGINE_RECORD(StateNode)
    std::string name, tag;
    MotionNode motion; ///< empty in a state that lets the lower layers through
    float speed = 1;
    float flow = 0;             ///< seconds over which blend weights are smoothed; root motion is not smoothed
    std::string speedParameter; ///< multiplies the speed
    std::string timeParameter;  ///< drives the normalized time, 0..1
    List<TransitionNode> transitions;
    List<std::unique_ptr<StateBehaviour>> behaviours;
};

struct MachineNode {
    ENGINE_RECORD(MachineNode)
    std::string name;
    std::string initial; ///< the first state unless set
    List<StateNode> states;
    List<MachineNode> machines;
    /// Any-state transitions, in priority order, also for nested machines. The first whose conditions hold wins, even
    /// if it leads to the current state. A trigger restarts the current machine.
    List<TransitionNode> transitions;
};

struct LayerNode {
    ENGINE_RECORD(LayerNode)
    std::string name;
    float weight = 1;
    List<std::string> bones; ///< mask: these bones and their descendants; all when empty
    std::string during;      ///< a base-layer state that weights this layer, which then lies below the other layers
    /// The mask's top bones keep their clip rotation relative to the root, however the lower layers rotate their
    /// parents: a torso that aims ahead over legs that strafe.
    bool isInRootSpace = false;
    MachineNode machine;
};

struct ParameterNode {
    ENGINE_RECORD(ParameterNode)
    enum class Kind { Bool, Integer, Float, Trigger };
    std::string name;
    Kind kind = Kind::Float;
    float value = 0;
};

/// State machines as content. Any number of animators share one.
class AnimatorController final : public Asset {
    ENGINE_TYPE(AnimatorController)
public:
    AnimatorController();
    ~AnimatorController() override;

    List<ParameterNode> parameters;
    List<LayerNode> layers;

    struct Program;
    /// Compiled on first use. Throws an error that names the problem.
    const Program& Compiled() const;
    /// Also reports clip events for which no described type has an operation.
    void Check() const override;

private:
    mutable std::unique_ptr<Program> m_Program;
};

}
