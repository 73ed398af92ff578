#pragma once
#include "engine/animation/AnimatorController.h"

namespace engine {

/// A controller with all names resolved.
struct AnimatorController::Program {
    struct Parameter {
        engine::Name name;
        ParameterNode::Kind kind;
        double value;
        bool isDriven = false; ///< written by curves of clips
    };
    struct Condition {
        enum Test : uint8_t { Less, LessOrEqual, Equal, NotEqual, Greater, GreaterOrEqual };
        int parameter;
        Test test;
        double value;
        bool Holds(double of) const {
            switch (test) {
            case Less: return of < value;
            case LessOrEqual: return of <= value;
            case Equal: return of == value;
            case NotEqual: return of != value;
            case Greater: return of > value;
            case GreaterOrEqual: return of >= value;
            }
            return false;
        }
    };
    struct Transition {
        int to; ///< state in the same layer
        std::vector<Condition> conditions;
        const TransitionNode* node;
    };
    /// An outgoing transition.
    struct Exit {
        static constexpr int Own = -1;
        int transition;
        int rank;                       ///< depth of the machine that it belongs to, or the state's own
        std::optional<Condition> guard; ///< one of its conditions, mostly unmet: the transition need not be read
        bool leadsHere = false;         ///< targets a machine that contains this state
    };
    struct Motion {
        const MotionNode* node;
        int parameter = -1, parameterY = -1;
        std::vector<int> children; ///< in order of x
    };
    struct State {
        engine::Name path, name, tag;
        int motion = -1; ///< none in an empty state
        int speedParameter = -1, timeParameter = -1;
        std::vector<Exit> exits; ///< those of the outermost machine first, its own last
        const StateNode* node;
    };
    struct Layer {
        int initial = 0;
        int during = -1; ///< the base-layer state that weights it
        std::vector<State> states;
        std::vector<Transition> transitions;
        const LayerNode* node;

        int Find(engine::Name pathOrName) const; ///< -1 when it has none
    };

    std::vector<Parameter> parameters;
    std::vector<Layer> layers;
    std::vector<int> upperLayers; ///< all but the base layer, in blending order
    std::vector<Motion> motions;
    std::vector<const Clip*> clips;

    int FindParameter(engine::Name name) const {
        const auto place =
            std::lower_bound(m_Names.begin(), m_Names.end(), name,
                             [](const auto& known, engine::Name wanted) { return known.first < wanted; });
        return place != m_Names.end() && place->first == name ? place->second : -1;
    }

private:
    friend struct Compiler;
    std::vector<std::pair<engine::Name, int>> m_Names; ///< ascending
};

}
