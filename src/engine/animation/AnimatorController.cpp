/*
 * Describes the fields of the controller's node types to the engine and turns those authored nodes
 * into a Program that refers to states, motions, clips, transitions and parameters by index.
 * Compiled builds the Program on first use and keeps it, and Check uses it to verify clip events.
 * Inside Compiler, Run reads the parameters first because conditions and motions look them up by
 * name, then walks each layer's machines recursively. Transition targets are collected along the
 * way and resolved as each machine ends, when its nested states exist. Invalid input ends in Raise
 * with the place named.
 */
#include "engine/animation/AnimatorController.h"
#include "engine/animation/Program.h"
#include "engine/core/Describe.h"
#include <charconv>

ENGINE_DESCRIBE(engine::StateBehaviour) {}

ENGINE_DESCRIBE(engine::MotionNode) {
    ENGINE_FIELD(clip);
    ENGINE_FIELD(speed);
    ENGINE_FIELD(x);
    ENGINE_FIELD(y);
    ENGINE_FIELD(parameter);
    ENGINE_FIELD(parameterY);
    ENGINE_FIELD(children);
}

// `to` and the texts in `when` stay plain strings here; they gain meaning only when compiled, so a
// wrong name shows up then and not when it is set.
ENGINE_DESCRIBE(engine::TransitionNode) {
    ENGINE_FIELD(to);
    ENGINE_FIELD(when);
    ENGINE_FIELD(exitTime);
    ENGINE_FIELD(seconds);
    ENGINE_FIELD(offset);
    ENGINE_FIELD(canRepeat);
    ENGINE_FIELD(canBeInterrupted);
}

ENGINE_DESCRIBE(engine::StateNode) {
    ENGINE_FIELD(name);
    ENGINE_FIELD(tag);
    ENGINE_FIELD(motion);
    ENGINE_FIELD(speed);
    ENGINE_FIELD(flow);
    ENGINE_FIELD(speedParameter);
    ENGINE_FIELD(timeParameter);
    ENGINE_FIELD(transitions);
    ENGINE_FIELD(behaviours);
}

ENGINE_DESCRIBE(engine::MachineNode) {
    ENGINE_FIELD(name);
    ENGINE_FIELD(initial);
    ENGINE_FIELD(states);
    ENGINE_FIELD(machines);
    ENGINE_FIELD(transitions);
}

ENGINE_DESCRIBE(engine::LayerNode) {
    ENGINE_FIELD(name);
    ENGINE_FIELD(weight);
    ENGINE_FIELD(bones);
    ENGINE_FIELD(during);
    ENGINE_FIELD(isInRootSpace);
    ENGINE_FIELD(machine);
}

ENGINE_DESCRIBE_ENUM(engine::ParameterNode::Kind) {
    using Kind = engine::ParameterNode::Kind;
    // Each text is paired with its enumerator explicitly, so reordering the enum changes the
    // numbers but not the texts.
    type.values = {{"Bool", int(Kind::Bool)},
                   {"Integer", int(Kind::Integer)},
                   {"Float", int(Kind::Float)},
                   {"Trigger", int(Kind::Trigger)}};
}

ENGINE_DESCRIBE(engine::ParameterNode) {
    ENGINE_FIELD(name);
    ENGINE_FIELD(kind);
    ENGINE_FIELD(value);
}

ENGINE_DESCRIBE(engine::AnimatorController) {
    ENGINE_FIELD(parameters);
    ENGINE_FIELD(layers);
}

namespace engine {

using Program = AnimatorController::Program;

// Works on one controller and fills one Program. The Program keeps pointers to the controller's
// nodes, so these must stay where they are as long as it is used. Entries refer to each other by
// index because the vectors grow during the work.
struct Compiler {
    struct Open {
        std::string from; ///< path of the machine it stands in
        int transition;
    };

    const AnimatorController& controller;
    Program& program;
    std::vector<Open> open{}; ///< transitions whose target is not known yet

    [[noreturn]] void Fail(const std::string& where, const std::string& what) const {
        Raise("Animator '" + controller.Name() + "': " + where + ": " + what);
    }

    // An empty name means "no parameter" and gives -1, while a name that is not found is an error.
    // Callers for which a parameter is mandatory must therefore test for -1 themselves, as Motion
    // does.
    int Parameter(const std::string& name, const std::string& where) const {
        if (name.empty()) return -1;
        const int found = program.FindParameter(name);
        if (found < 0) Fail(where, "there is no parameter '" + name + "'");
        return found;
    }

    // Accepts a comparison with a number or a bare parameter. "speed >= 0.5" becomes
    // GreaterOrEqual with 0.5, "grounded" becomes NotEqual 0 and "!grounded" becomes Equal 0.
    Program::Condition Condition(std::string_view text, const std::string& where) const {
        const auto trim = [](std::string_view part) {
            while (part.starts_with(' ')) part.remove_prefix(1);
            while (part.ends_with(' ')) part.remove_suffix(1);
            return std::string(part);
        };
        using Test = Program::Condition::Test;
        // Two-character signs come first: with "<" tried before "<=", the text "x<=3" would be
        // split at "<" and leave "=3", which is no number.
        static constexpr std::pair<std::string_view, Test> tests[] = {
            {"<=", Test::LessOrEqual}, {">=", Test::GreaterOrEqual}, {"==", Test::Equal}, {"!=", Test::NotEqual},
            {"<", Test::Less},         {">", Test::Greater}};
        for (const auto& [sign, test] : tests) {
            const size_t at = text.find(sign);
            if (at == std::string_view::npos) continue;
            const std::string number = trim(text.substr(at + sign.size()));
            double value = 0;
            // from_chars skips no leading spaces, hence the trimming, and it stops at the first
            // character that does not fit. Comparing the end pointer rejects leftovers such as
            // "3x".
            const auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), value);
            if (error != std::errc() || end != number.data() + number.size())
                Fail(where, "'" + std::string(text) + "' compares with no number");
            return {Parameter(trim(text.substr(0, at)), where), test, value};
        }
        const bool isNot = text.starts_with('!');
        return {Parameter(trim(text.substr(isNot)), where), isNot ? Test::Equal : Test::NotEqual, 0};
    }

    // Returns the index of the compiled motion, or -1 for a node with neither clip nor children.
    // Children are added before their parent, so they have lower indices. A node with children is
    // a mix, and its own clip is not used.
    int Motion(const MotionNode& node, const std::string& where, int depth = 0) {
        if (!node.clip && node.children.IsEmpty()) return -1;
        if (depth > 16) Fail(where, "motions are nested too deeply");
        Program::Motion motion{&node};
        if (!node.children.IsEmpty()) {
            motion.parameter = Parameter(node.parameter, where);
            motion.parameterY = Parameter(node.parameterY, where);
            if (motion.parameter < 0) Fail(where, "nothing says how to mix its motions");
            // Empty children are dropped here, so a mix may end up with fewer children than its
            // node; none at all is an error.
            for (const MotionNode& child : node.children)
                if (const int index = Motion(child, where, depth + 1); index >= 0) motion.children.push_back(index);
            if (motion.children.empty()) Fail(where, "none of its motions has a clip");
            // Sorted by x, whatever the authored order; children with equal x keep theirs.
            std::ranges::stable_sort(motion.children, {}, [&](int child) { return program.motions[child].node->x; });
        } else if (std::ranges::find(program.clips, node.clip.Get()) == program.clips.end()) {
            program.clips.push_back(node.clip.Get());
        }
        program.motions.push_back(std::move(motion));
        return int(program.motions.size()) - 1;
    }

    // Adds the transition with target -1, to be filled in when the machine around it ends. One
    // without conditions needs an exit time of 0 or more, otherwise nothing would say when to take
    // it.
    int AddTransition(Program::Layer& layer, const TransitionNode& node, const std::string& where) const {
        Program::Transition transition{-1, {}, &node};
        for (const std::string& text : node.when) transition.conditions.push_back(Condition(text, where));
        if (transition.conditions.empty() && node.exitTime < 0)
            Fail(where, "the way to '" + node.to + "' has no condition");
        layer.transitions.push_back(std::move(transition));
        return int(layer.transitions.size()) - 1;
    }

    /// The state a machine begins with.
    std::string InitialOf(const MachineNode& machine, const std::string& path, int depth = 0) const {
        if (depth > 32) Fail(path, "machines begin with one another");
        if (machine.initial.empty()) {
            if (!machine.states.IsEmpty()) return path + "." + machine.states[0].name;
            if (!machine.machines.IsEmpty())
                return InitialOf(machine.machines[0], path + "." + machine.machines[0].name, depth + 1);
            Fail(path, "has no state");
        }
        // An unknown name is returned as a path all the same; for a layer's own machine, Run then
        // finds no such state and reports it.
        return Target(machine, path, machine.initial, depth + 1).value_or(path + "." + machine.initial);
    }

    /// "State", "Machine" or "Machine.State" inside a machine, as the full path of a state.
    std::optional<std::string> Target(const MachineNode& machine, const std::string& path, std::string_view to,
                                      int depth = 0) const {
        // States win over machines of the same name. Inside "Base", "Run" gives "Base.Run",
        // "Ground" gives the path where that machine begins, and "Ground.Run" is searched as "Run"
        // within "Base.Ground".
        if (machine.states.Find([&](const StateNode& state) { return state.name == to; }))
            return path + "." + std::string(to);
        for (const MachineNode& inner : machine.machines) {
            const std::string innerPath = path + "." + inner.name;
            if (inner.name == to) return InitialOf(inner, innerPath, depth);
            if (to.size() > inner.name.size() && to.starts_with(inner.name) && to[inner.name.size()] == '.')
                return Target(inner, innerPath, to.substr(inner.name.size() + 1), depth);
        }
        return {};
    }

    /// `exits` are those of all machines around.
    void Machine(Program::Layer& layer, const MachineNode& machine, const std::string& path,
                 std::vector<Program::Exit> exits, int depth = 0) {
        if (depth > 32) Fail(path, "machines are nested too deeply");
        // Entries from here on belong to this machine and those inside it. Earlier ones come from
        // enclosing machines or their other children and must not be resolved against the names in
        // here.
        const size_t firstOpen = open.size();
        const auto add = [&](const TransitionNode& node, int rank, std::vector<Program::Exit>& to,
                             const std::string& where) {
            to.push_back({AddTransition(layer, node, where), rank});
            // The guard is a condition that is false with the parameters' initial values; if
            // several are, the last one stays.
            for (const Program::Condition& condition : layer.transitions.back().conditions)
                if (!condition.Holds(program.parameters[condition.parameter].value)) to.back().guard = condition;
            open.push_back({path, to.back().transition});
        };
        // The machine's own ways are appended to the inherited ones before the states copy the
        // list, so every state in it gets them, with the depth as rank. A state's own transitions
        // follow last.
        for (const TransitionNode& node : machine.transitions) add(node, depth, exits, path);
        for (const StateNode& node : machine.states) {
            Program::State state{.path = path + "." + node.name, .name = node.name, .tag = node.tag};
            const std::string& where = state.path.Text();
            if (std::ranges::find(layer.states, state.path, &Program::State::path) != layer.states.end())
                Fail(where, "stands there twice");
            state.motion = Motion(node.motion, where);
            state.speedParameter = Parameter(node.speedParameter, where);
            state.timeParameter = Parameter(node.timeParameter, where);
            state.exits = exits;
            state.node = &node;
            for (const TransitionNode& transition : node.transitions)
                add(transition, Program::Exit::Own, state.exits, where);
            layer.states.push_back(std::move(state));
        }
        for (const MachineNode& inner : machine.machines) {
            // Copied for each inner machine, because leadsHere depends on which one the way is
            // seen from. It is set only for this machine's transitions that name the inner machine
            // itself, may not repeat and use no trigger.
            std::vector<Program::Exit> ways = exits;
            for (Program::Exit& way : ways) {
                const Program::Transition& transition = layer.transitions[way.transition];
                const auto isTrigger = [&](const Program::Condition& condition) {
                    return program.parameters[condition.parameter].kind == ParameterNode::Kind::Trigger;
                };
                if (way.rank == depth && transition.node->to == inner.name)
                    way.leadsHere =
                        !transition.node->canRepeat && std::ranges::none_of(transition.conditions, isTrigger);
            }
            Machine(layer, inner, path + "." + inner.name, std::move(ways), depth + 1);
        }
        // All nested states are known now. Unresolved targets are left to the enclosing machine.
        const auto isFound = [&](const Open& way) {
            const std::optional<std::string> target = Target(machine, path, layer.transitions[way.transition].node->to);
            if (target) layer.transitions[way.transition].to = layer.Find(*target);
            return target.has_value();
        };
        // Names resolve from the inside out. A transition in "Base.Ground" to "Air" finds nothing
        // there, stays open, and becomes "Base.Air" when "Base" ends. What is left at the
        // outermost machine has no target anywhere, so the list is empty before the next layer
        // starts.
        open.erase(std::remove_if(open.begin() + ptrdiff_t(firstOpen), open.end(), isFound), open.end());
        if (depth == 0 && !open.empty())
            Fail(open[0].from, "there is no state '" + layer.transitions[open[0].transition].node->to + "'");
    }

    void Run() {
        for (const ParameterNode& node : controller.parameters) {
            program.m_Names.emplace_back(node.name, int(program.parameters.size()));
            program.parameters.push_back({node.name, node.kind, node.value});
        }
        // Sorting moves only the pairs of name and index; the parameters keep their authored
        // order, so the indices stay valid.
        std::ranges::sort(program.m_Names);
        for (const LayerNode& node : controller.layers) {
            Program::Layer layer{.node = &node};
            Machine(layer, node.machine, node.name, {});
            layer.initial = layer.Find(InitialOf(node.machine, node.name));
            if (layer.initial < 0) Fail(node.name, "there is no state '" + node.machine.initial + "'");
            if (!node.during.empty()) {
                // Looks in the finished first layer, so the first layer itself cannot have a
                // `during`.
                layer.during = program.layers.empty() ? -1 : program.layers[0].Find(node.during);
                if (layer.during < 0) Fail(node.name, "the first layer has no state '" + node.during + "'");
            }
            program.layers.push_back(std::move(layer));
        }
        // Layers bound to a state of the first layer come before the others, each group in
        // authored order: with only layer 2 of 1, 2 and 3 bound, the result is 2, 1, 3.
        for (bool isBound : {true, false})
            for (int i = 1; i < int(program.layers.size()); ++i)
                if ((program.layers[i].during >= 0) == isBound) program.upperLayers.push_back(i);
        // Has to follow the layers, since the clip list is complete only then. A curve with the
        // name of a parameter marks that parameter as driven.
        for (const Clip* clip : program.clips)
            for (const Clip::Curve& curve : clip->curves)
                if (const int parameter = program.FindParameter(curve.name); parameter >= 0)
                    program.parameters[parameter].isDriven = true;
    }
};

// Full paths are tried across the whole layer before short names. If several states share a name,
// the first one compiled is found, and states directly in a machine come before those nested in
// it.
int Program::Layer::Find(engine::Name pathOrName) const {
    for (size_t i = 0; i < states.size(); ++i)
        if (states[i].path == pathOrName) return int(i);
    for (size_t i = 0; i < states.size(); ++i)
        if (states[i].name == pathOrName) return int(i);
    return -1;
}

AnimatorController::AnimatorController() = default;
AnimatorController::~AnimatorController() = default;

// Covers the clips that the states' motions use, and compiles first if needed, so compile errors
// surface here too. An event passes if any known type has an operation of that name, whether or
// not an object with it is present.
void AnimatorController::Check() const {
    for (const Clip* clip : Compiled().clips)
        for (const Clip::Marker& marker : clip->markers)
            if (std::ranges::none_of(Type::All(),
                                     [&](const Type* type) { return type->FindOperation(marker.operation); }))
                Raise("Animator '" + Name() + "': nobody receives the event '" + marker.operation + "' of clip '" +
                      clip->Name() + "'");
}

const Program& AnimatorController::Compiled() const {
    if (!m_Program) {
        // Built in a local and stored only after Run has returned, so a failed compile never
        // leaves a half-filled Program behind.
        auto program = std::make_unique<Program>();
        Compiler{*this, *program}.Run();
        m_Program = std::move(program);
    }
    return *m_Program;
}

}
