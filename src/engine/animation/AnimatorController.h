#pragma once
#include "engine/animation/Clip.h"
#include "engine/core/List.h"

namespace engine {

class Animator;

/// What an animator tells about a state.
struct StateInfo {
    Name path; ///< "Base Layer.FightMachine.Punch"
    Name name; ///< "Punch"
    Name tag;
    float time = 0;   ///< as a share of its length; goes on beyond 1, where whole numbers count the loops
    float length = 0; ///< seconds, at its present speed
    float speed = 1;
    bool isLooping = false;

    bool Is(Name pathOrName) const { return !pathOrName.IsEmpty() && (pathOrName == path || pathOrName == name); }
    float SecondsLeft() const { return length * (1 - time); }
};

/// Behaviour hung on a state in content. Each animator has an instance of its own.
class StateBehaviour : public Object {
    ENGINE_TYPE(StateBehaviour)
public:
    /// When the state begins, be it by a cross-fade; the state before has been left just before.
    virtual void OnStateEnter(Animator&, const StateInfo&, int /*layer*/) {}
    virtual void OnStateUpdate(Animator&, const StateInfo&, int /*layer*/) {}
    virtual void OnStateExit(Animator&, const StateInfo&, int /*layer*/) {}
    /// When the root motion of the frame is known, before it is applied.
    virtual void OnStateMove(Animator&, const StateInfo&, int /*layer*/) {}
};

/// What a state shows: one clip, or several mixed by one or two parameters.
struct MotionNode {
    ENGINE_RECORD(MotionNode)
    Held<Clip> clip;
    float speed = 1;
    float x = 0, y = 0;                ///< where it stands among its siblings
    std::string parameter, parameterY; ///< what mixes the children; without the second only x counts
    List<MotionNode> children;
};

struct TransitionNode {
    ENGINE_RECORD(TransitionNode)
    std::string to;         ///< a state or machine, looked for in the same machine, then outwards
    List<std::string> when; ///< all must hold: "OnGround", "!Fight", "Forward > 0.5"
    float exitTime = -1;    ///< share of the state that must have played; below 0 it does not matter
    float seconds = 0.2f;   ///< of the cross-fade
    float offset = 0;       ///< share of the next state that is skipped
    bool canRepeat = false; ///< may begin the state or machine that already runs anew
    bool canBeInterrupted = true;
};

struct StateNode {
    ENGINE_RECORD(StateNode)
    std::string name, tag;
    MotionNode motion; ///< none in a state that leaves the layers below as they are
    float speed = 1;
    float flow = 0; ///< seconds that its pose takes at least from one clip to another; its way does not wait
    std::string speedParameter; ///< multiplies the speed
    std::string timeParameter;  ///< is the time, 0..1
    List<TransitionNode> transitions;
    List<std::unique_ptr<StateBehaviour>> behaviours;
};

struct MachineNode {
    ENGINE_RECORD(MachineNode)
    std::string name;
    std::string initial; ///< the first state unless set
    List<StateNode> states;
    List<MachineNode> machines;
    /// From any state in it, also in the machines inside. The first that holds wins, also when it leads to where the
    /// figure is already, so they stand by rank. A trigger begins even the machine that already runs anew.
    List<TransitionNode> transitions;
};

struct LayerNode {
    ENGINE_RECORD(LayerNode)
    std::string name;
    float weight = 1;
    List<std::string> bones; ///< it moves these and what hangs on them; all when empty
    std::string during; ///< a state of the first layer: it shows only as far as that one does, below the other layers
    /// Its top bones keep the rotation that its clips give them relative to the figure, however the layers below turn
    /// their parents: a torso that aims ahead over legs that run sideways.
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
    /// Ready to run: made when first needed. Raises an error that names what is wrong.
    const Program& Compiled() const;
    /// Also names a clip event that no described type has an operation for.
    void Check() const override;

private:
    mutable std::unique_ptr<Program> m_Program;
};

}
