/*
 * Advances an animator's states: what each layer plays, how far along it is, how its clips are
 * weighted and when it may move on. Begin and Step both work out the asked clip weights in Mix and
 * ease the shown ones towards them in Flow. TakeTransition only picks a transition and consumes
 * its triggers; starting the next state is left to its caller. TakeTransition and Drive write the
 * parameters that the other steps read, so the order of calls matters.
 */
#include "engine/animation/AnimatorRun.h"
#include "engine/core/Copy.h"
#include "engine/math/Math.h"

namespace engine {

AnimatorRun::AnimatorRun(const Held<AnimatorController>& of) : controller(of), program(of->Compiled()) {
    for (const Program::Parameter& parameter : program.parameters) parameters.push_back(parameter.value);
    layers.resize(program.layers.size());
    for (int i = 0; i < int(layers.size()); ++i) {
        const Program::Layer& layer = program.layers[i];
        layers[i].weight = i ? layer.node->weight : 1;
        // Room for the clips that walk, turn and fade at once, so that frames in play don't allocate.
        for (AnimatorRun::Playing* playing : {&layers[i].now, &layers[i].next}) {
            playing->clips.reserve(8);
            playing->shown.reserve(8);
        }
        for (int state = 0; state < int(layer.states.size()); ++state)
            for (const auto& authored : layer.states[state].node->behaviours)
                if (authored)
                    behaviours.push_back(
                        {i, state,
                         std::unique_ptr<StateBehaviour>(static_cast<StateBehaviour*>(CopyObject(*authored)))});
        Begin(i, layers[i].now, layer.initial, 0);
        calls.push_back({true, i, layer.initial, Info(i, layers[i].now)});
    }
}

StateInfo AnimatorRun::Info(int layer, const Playing& playing) const {
    if (playing.state < 0) return {};
    const Program::State& state = StateOf(layer, playing);
    // The length is given at the present speed: 2 seconds at speed -0.5 make 4. At speed 0 the
    // unscaled length is used, which avoids a division by zero.
    const float speed = std::abs(playing.speed);
    return {state.path,
            state.name,
            state.tag,
            float(playing.time),
            speed > 0 ? playing.length / speed : playing.length,
            playing.speed,
            playing.isLooping};
}

void AnimatorRun::Begin(int layer, Playing& playing, int state, float time) const {
    playing.state = state;
    playing.time = playing.before = std::isfinite(time) ? time : 0;
    playing.isNew = true;
    playing.shown.clear();
    playing.signs = {};
    Mix(layer, playing);
    // A new state takes its asked weights at once, since Flow does not smooth while isNew is set.
    Flow(layer, playing, 0);
    const Program::State& started = StateOf(layer, playing);
    // With one clip or none and no speed parameter, Mix would give the same result each frame, so
    // Step skips it.
    playing.isFixed =
        started.speedParameter < 0 && (started.motion < 0 || program.motions[started.motion].children.empty());
}

void AnimatorRun::Step(int layer, Playing& playing, float seconds) const {
    if (!playing.isFixed) {
        Mix(layer, playing);
        Flow(layer, playing, std::abs(seconds));
    }
    playing.before = playing.time;
    const Program::State& state = StateOf(layer, playing);
    if (state.timeParameter >= 0)
        playing.time = parameters[state.timeParameter];
    else if (!playing.isNew)
        playing.time += double(seconds) * playing.speed / playing.length;
}

/// Which clips the parameters ask for, and how long they take together.
void AnimatorRun::Mix(int layer, Playing& playing) const {
    const Program::State& state = StateOf(layer, playing);
    playing.clips.clear();
    playing.isLooping = false;
    playing.speed = state.node->speed * float(Parameter(state.speedParameter, 1));
    // Loops per second, weighted over the clips: halves of a 1 second and a 2 second clip give 0.5
    // + 0.25 = 0.75, so their shared loop lasts 1.33 seconds.
    float rate = 0;
    if (state.motion >= 0) Add(playing, program.motions[state.motion], 1, 1, rate);
    playing.length = rate > 0 ? 1 / rate : 1;
    std::ranges::sort(playing.clips, std::greater(), &Share::weight);
}

/// Smooths clip weights over time.
void AnimatorRun::Flow(int layer, Playing& playing, float seconds) const {
    const float most = StateOf(layer, playing).node->flow;
    const auto find = [&](const Share& asked) { return std::ranges::find(playing.shown, asked.clip, &Share::clip); };
    float part = 1;
    if (most > 0 && !playing.isNew) {
        // The weight still to be gained; a full switch of clips counts 1. With a flow of 0.2 and
        // frames of 0.05 seconds, part is 0.25, then a third of the remaining 0.75, so the change
        // is linear.
        float change = 0;
        for (const Share& asked : playing.clips) {
            const auto known = find(asked);
            change += std::max(asked.weight - (known == playing.shown.end() ? 0 : known->weight), 0.0f);
        }
        if (change * most > seconds) part = seconds / (change * most);
    }
    // Scaling the old weights and adding the same part of the asked ones keeps a sum of 1.
    for (Share& share : playing.shown) share.weight *= 1 - part;
    for (const Share& asked : playing.clips) {
        const auto known = find(asked);
        if (known == playing.shown.end())
            playing.shown.push_back({{asked.clip, asked.weight * part}, {}});
        else
            known->weight += asked.weight * part;
    }
    std::erase_if(playing.shown, [](const Share& share) { return share.weight < 1e-4f; });
}

void AnimatorRun::Add(Playing& playing, const Program::Motion& motion, float weight, float speed, float& rate) const {
    speed *= motion.node->speed;
    if (motion.children.empty()) {
        const Clip* clip = motion.node->clip.Get();
        if (clip->length > 0)
            rate += weight * std::abs(speed) / clip->length; // so quick steps stay quick beside a slow breath
        playing.isLooping |= clip->isLooping;
        // A clip used by several children gets one entry with the summed weight, as Flow looks
        // entries up by clip.
        const auto known = std::ranges::find(playing.clips, clip, &Share::clip);
        if (known == playing.clips.end())
            playing.clips.push_back({clip, weight});
        else
            known->weight += weight;
        return;
    }
    const auto child = [&](size_t i) -> const Program::Motion& { return program.motions[motion.children[i]]; };
    const auto add = [&](size_t i, float share) {
        if (share > 1e-4f) Add(playing, child(i), weight * share, speed, rate);
    };
    const size_t count = motion.children.size();
    const float x = float(parameters[motion.parameter]);
    if (motion.parameterY < 0) {
        // Children must ascend by x. With children at 0, 2 and 4, an x of 3 stops at next = 2 and
        // gives the last two 0.5 each.
        size_t next = 0;
        while (next < count && child(next).node->x < x) ++next;
        if (next == 0 || next == count) return add(next ? count - 1 : 0, 1);
        const float part = InverseLerp(child(next - 1).node->x, child(next).node->x, x);
        add(next - 1, 1 - part);
        return add(next, part);
    }
    // A child's weight drops with the progress towards any other one.
    const Vector2 point{x, float(parameters[motion.parameterY])};
    const auto at = [&](size_t i) { return Vector2{child(i).node->x, child(i).node->y}; };
    const auto share = [&](size_t i) {
        // With children at (0, 0) and (1, 0), a point at (0.25, 0) gives shares of 0.75 and 0.25.
        // Children at the same position ignore each other, as their distance would divide by zero.
        float least = 1;
        for (size_t other = 0; other < count; ++other) {
            const Vector2 way = at(other) - at(i);
            if (other != i && way.LengthSquared() > 0)
                least = std::min(least, 1 - Dot(point - at(i), way) / way.LengthSquared());
        }
        return std::max(least, 0.0f);
    };
    float sum = 0;
    for (size_t i = 0; i < count; ++i) sum += share(i);
    if (sum <= 0) return add(0, 1);
    for (size_t i = 0; i < count; ++i) add(i, share(i) / sum);
}

bool AnimatorRun::MayLeave(const Playing& from, const Program::Transition& transition) const {
    for (const Program::Condition& condition : transition.conditions)
        if (!condition.Holds(parameters[condition.parameter])) return false;
    const double exit = transition.node->exitTime;
    if (exit < 0) return true;
    if (!from.isLooping || exit >= 1) return from.time >= exit;
    // With exit 0.75, a step from 1.7 to 1.8 passes, as floor(1.05) > floor(0.95); the next one to
    // 1.9 does not. If the conditions fail in that frame, the transition waits for the next loop.
    return std::floor(from.time - exit) > std::floor(from.before - exit); // each loop passes it once
}

const AnimatorRun::Program::Transition* AnimatorRun::TakeTransition(int index) {
    const Layer& layer = layers[index];
    if (layer.IsFading() && !layer.canBeInterrupted) return nullptr;
    int settled = Program::Exit::Own; // the machine whose first exit leads to the current state
    for (const Program::Exit& exit : StateOf(index, layer.Heading()).exits) {
        if (exit.guard && !exit.guard->Holds(parameters[exit.guard->parameter])) continue;
        if (exit.rank != Program::Exit::Own && exit.rank == settled) continue;
        const Program::Transition& transition = program.layers[index].transitions[exit.transition];
        if (!MayLeave(layer.Heading(), transition)) continue;
        // An exit that holds but leads to where the layer already is keeps the following exits of
        // its rank from pulling it away. Its triggers are not consumed.
        if (exit.leadsHere || (transition.to == layer.Heading().state && !transition.node->canRepeat)) {
            settled = exit.rank;
            continue;
        }
        for (const Program::Condition& condition : transition.conditions)
            if (program.parameters[condition.parameter].kind == ParameterNode::Kind::Trigger)
                parameters[condition.parameter] = 0;
        return &transition;
    }
    return nullptr;
}

float AnimatorRun::ShareOfOwner(int layer) const {
    const int state = program.layers[layer].during;
    if (state < 0) return 1;
    const Layer& first = layers[0];
    // A quarter into a fade from the owner to another state, the share is 0.75. A frozen pose
    // belongs to no single state, so its stored share is used.
    const float before = first.isFrozen ? layers[layer].frozenShare : float(first.now.state == state);
    return first.IsFading() ? Lerp(before, float(first.next.state == state), first.fade) : before;
}

void AnimatorRun::Drive() {
    for (size_t i = 0; i < parameters.size(); ++i) {
        const Program::Parameter& parameter = program.parameters[i];
        if (!parameter.isDriven) continue;
        // Starts from the default and adds weighted differences from it, so clips without the
        // curve change nothing: default 1, a curve at 3 and half the weight give 2.
        parameters[i] = parameter.value;
        for (const Layer& layer : layers)
            for (const Playing* playing : {&layer.now, &layer.next})
                if (playing->state >= 0)
                    for (const Share& share : playing->clips)
                        parameters[i] += layer.weight * layer.ShareOf(*playing) * share.weight *
                                         share.clip->CurveAt(parameter.name, playing->time, float(parameter.value));
    }
}

}
