/*
 * Measures where a frame's time goes as a tree of nested scopes on the thread that began the
 * frame. BeginFrame opens the root, Open finds or creates a node below the innermost open scope,
 * and Close adds the elapsed time to that node and to its parent. EndFrame closes the root, adds
 * the frame to the running totals and keeps a description of it if it is among the slowest. Scopes
 * must close in reverse order and before EndFrame, since Close takes whichever is on top.
 */
#include "engine/loop/Profiler.h"
#include "engine/core/Name.h"
#include "engine/core/Type.h"
#include "engine/loop/Time.h"

namespace engine {

// True only between BeginFrame and EndFrame, so a root scope is open whenever Open is reached.
bool Profiler::s_IsCounting = false;

namespace {

using Clock = std::chrono::steady_clock;

constexpr size_t FramesKept = 10;
constexpr double LeastShare = 0.01; ///< of the frame; smaller parts are left out

struct Sum {
    int64_t calls = 0;
    Clock::duration time{}, inside{}; ///< whole, and that of the parts inside it
};

/// One class and hook below others.
struct Node {
    const Type* type;
    Name what;
    int parent;
    Sum frame, all;
};

// The parent is part of the key, so the same hook reached from two places gets two nodes, and
// recursion gets one for each level.
struct Key {
    int parent;
    const Type* type;
    Name what;
    bool operator==(const Key&) const = default;
};
struct KeyHash {
    size_t operator()(const Key& key) const {
        return (size_t(key.parent) * 31 + size_t(key.type)) * 31 + std::hash<Name>()(key.what);
    }
};

struct OpenScope {
    int node;
    Clock::time_point start;
};

// Nodes are only ever added: places, open scopes and parents refer to them by index.
struct State {
    bool isOn = false, isSkipped = false;
    int64_t frames = 0;
    std::thread::id thread;
    std::vector<Node> nodes{{nullptr, "whole frame", -1}}; ///< parents first
    std::unordered_map<Key, int, KeyHash> places;
    std::vector<OpenScope> open;
    std::vector<Profiler::Frame> slowest;
} s_State;

// Own time is later found as time minus inside. A scope of 5 ms with parts of 2 and 1 ms has 3 ms
// inside and 2 of its own.
void Finish(const OpenScope& scope) {
    const auto time = Clock::now() - scope.start;
    Node& node = s_State.nodes[size_t(scope.node)];
    ++node.frame.calls;
    node.frame.time += time;
    if (node.parent >= 0) s_State.nodes[size_t(node.parent)].frame.inside += time;
}

// The member pointer chooses between the sums of this frame and the totals; dividing by the number
// of frames turns totals into averages.
Profiler::Frame Describe(Sum Node::* sum, double frames) {
    const auto& nodes = s_State.nodes;
    const auto milliseconds = [&](Clock::duration time) {
        return std::chrono::duration<double, std::milli>(time).count() / frames;
    };
    // Compared with undivided sums, so the share holds for averages too. In a frame of 16 ms,
    // parts of 0.16 ms or less are dropped.
    const auto least = std::chrono::duration_cast<Clock::duration>((nodes[0].*sum).time * LeastShare);
    std::vector<std::vector<int>> inside(nodes.size());
    for (size_t i = 1; i < nodes.size(); ++i)
        if ((nodes[i].*sum).time > least) inside[size_t(nodes[i].parent)].push_back(int(i));

    Profiler::Frame frame;
    // Takes itself as a parameter because a lambda cannot name itself. Adding a part before its
    // children gives the order that Print indents by depth.
    const auto add = [&](auto& self, int index, int depth) -> void {
        const Node& node = nodes[size_t(index)];
        const Sum& its = node.*sum;
        frame.parts.push_back({(node.type ? node.type->Name() + ": " : "") + node.what.Text(), depth,
                               double(its.calls) / frames, milliseconds(its.time),
                               milliseconds(its.time - its.inside)});
        std::ranges::sort(inside[size_t(index)], std::greater(), [&](int i) { return (nodes[size_t(i)].*sum).time; });
        for (const int child : inside[size_t(index)]) self(self, child, depth + 1);
    };
    add(add, 0, 0);
    return frame;
}

}

// Read by BeginFrame alone, so switching in the middle of a frame cannot leave scopes unpaired.
void Profiler::SetOn(bool isOn) { s_State.isOn = isOn; }

// Keeps the nodes, whose indexes are still in use, and the sums of the current frame, which
// EndFrame will add in full.
void Profiler::Clear() {
    s_State.frames = 0;
    s_State.slowest.clear();
    for (Node& node : s_State.nodes) node.all = {};
}

bool Profiler::Open(const Object* object, const char* what) {
    State& state = s_State;
    // Scopes on other threads are not counted; false tells Scope not to call Close.
    if (std::this_thread::get_id() != state.thread) return false;
    const Key key{state.open.back().node, object ? &object->DescribedType() : nullptr, what};
    // The candidate index is the one the next node will get: with 5 nodes, a new key maps to 5 and
    // the push below fills that place.
    const auto [place, isNew] = state.places.try_emplace(key, int(state.nodes.size()));
    if (isNew) state.nodes.push_back({key.type, key.what, key.parent});
    // The clock is read after the lookup, so the lookup's cost falls to the parent and not to this
    // scope.
    state.open.push_back({place->second, Clock::now()});
    return true;
}

void Profiler::Close() {
    Finish(s_State.open.back());
    s_State.open.pop_back();
}

void Profiler::BeginFrame() {
    State& state = s_State;
    if (!state.isOn) return;
    for (Node& node : state.nodes) node.frame = {};
    state.thread = std::this_thread::get_id();
    state.isSkipped = false;
    // The root starts after the sums are zeroed, which keeps that work out of the measured frame.
    state.open = {{0, Clock::now()}};
    s_IsCounting = true;
}

void Profiler::EndFrame() {
    State& state = s_State;
    // Also returns when the frame began with the profiler off and no root was opened.
    if (!std::exchange(s_IsCounting, false)) return;
    Close();
    // A skipped frame enters neither the average nor the slowest frames.
    if (state.isSkipped) return;
    ++state.frames;
    for (Node& node : state.nodes) {
        node.all.calls += node.frame.calls;
        node.all.time += node.frame.time;
        node.all.inside += node.frame.inside;
    }
    const double milliseconds = std::chrono::duration<double, std::milli>(state.nodes[0].frame.time).count();
    // The list is sorted, so its last frame is the one to beat. If that took 20 ms, a frame of 18
    // is ignored and one of 25 replaces it; only frames that are kept pay for a description.
    if (state.slowest.size() == FramesKept) {
        if (milliseconds <= state.slowest.back().Milliseconds()) return;
        state.slowest.pop_back();
    }
    Frame frame = Describe(&Node::frame, 1);
    frame.start = Time::SinceStart() - milliseconds / 1000;
    state.slowest.insert(std::ranges::upper_bound(state.slowest, milliseconds, std::greater(), &Frame::Milliseconds),
                         std::move(frame));
}

// Counts only during a frame, as BeginFrame clears the mark.
void Profiler::SkipFrame() { s_State.isSkipped = true; }

const std::vector<Profiler::Frame>& Profiler::SlowestFrames() { return s_State.slowest; }
// At least 1, so that asking before the first counted frame does not divide by zero.
Profiler::Frame Profiler::Average() { return Describe(&Node::all, std::max(1.0, double(s_State.frames))); }

void Profiler::Print(std::ostream& out, const Frame& frame) {
    out << "      ms     own   calls\n" << std::fixed;
    for (const Part& part : frame.parts)
        out << std::setprecision(2) << std::setw(8) << part.milliseconds << std::setw(8) << part.ownMilliseconds
            << std::setprecision(1) << std::setw(8) << part.calls << "  " << std::string(size_t(part.depth) * 2, ' ')
            << part.name << '\n';
}

void Profiler::Print(std::ostream& out) {
    if (!s_State.frames) return;
    out << "The average of " << s_State.frames << " frames\n";
    Print(out, Average());
    for (const Frame& frame : s_State.slowest) {
        // Sets the precision again because printing the parts changes it on the stream.
        out << std::fixed << std::setprecision(1) << "\n"
            << frame.Milliseconds() << " ms, " << frame.start << " s after the start\n";
        Print(out, frame);
    }
}

}
