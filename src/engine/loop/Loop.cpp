/*
 * Drives the program one frame at a time: Step advances the clocks in Time, runs the registered
 * calls phase by phase in a fixed order, and in between pays off scaled time in physics steps of
 * fixed length. Systems and the game register named calls, which are kept in sorted lists for the
 * phases, for start-up and for quitting. ShutDown ends a run by clearing scenes and clocks, while
 * the registered calls stay for the next run.
 */
#include "engine/loop/Loop.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/loop/Profiler.h"
#include "engine/loop/Time.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Services.h"
#include "engine/scene/Hooks.h"
#include "engine/scene/Profiled.h"
#include "engine/scene/Scene.h"

namespace engine {

constexpr float SmallestScale = 0.0001f; ///< of a pause: many divide by the time that has passed

float Time::s_Delta = 0, Time::s_UnscaledDelta = 0, Time::s_PhysicsDelta = 0.02f, Time::s_Scale = 1,
      Time::s_StepFraction = 0;
double Time::s_Now = 0, Time::s_UnscaledNow = 0, Time::s_PhysicsNow = 0, Time::s_SceneLoaded = 0;
int64_t Time::s_Frame = 0, Time::s_PhysicsStep = 0;
bool Time::s_IsInPhysicsStep = false;

double Time::SinceStart() {
    // Zero is the moment of the first call, and ShutDown does not reset it.
    static const auto start = std::chrono::steady_clock::now();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// Step subtracts this length until less than one step is owed, so with zero it would never finish.
// At the lower limit a clamped frame at scale 1 costs about 333 steps.
void Time::SetPhysicsDelta(float seconds) { s_PhysicsDelta = std::max(seconds, 0.001f); }
void Time::SetScale(float scale) { s_Scale = scale > 0 ? scale : SmallestScale; }

namespace {

constexpr double LongestFrame = 1.0 / 3; ///< longer ones are clamped: physics must not chase lost time

struct Entry {
    std::string name;
    int order;
    std::function<void(float)> call;
    bool isGone = false;
};

/// Immutable, replaced as a whole, so iteration is safe while entries change.
using Entries = std::shared_ptr<const std::vector<std::shared_ptr<Entry>>>;

struct Steps {
    std::array<Entries, int(Phase::Count)> phases;
    Entries startUp, quit;
};

Steps& All() {
    // Built on first use, whatever order the statics start in, and never freed, so it outlives
    // them too.
    static Steps& steps = *new Steps; // statics of any library add themselves
    return steps;
}

double s_Owed = 0; ///< scaled time not simulated yet
bool s_IsDrawing = true;
bool s_IsQuitting = false;
int s_RunsBefore = 0;

// Changes a copy and swaps it in, so a run under way keeps its old list. The new entry goes before
// the first one with a higher order, so equal orders run as they were added: 0 put into 0, 0, 5
// becomes the third.
void Insert(Entries& entries, std::string name, int order, std::function<void(float)> call) {
    auto all = entries ? *entries : std::vector<std::shared_ptr<Entry>>();
    const auto place = std::ranges::find_if(all, [&](const auto& other) { return other->order > order; });
    all.insert(place, std::make_shared<Entry>(Entry{std::move(name), order, std::move(call)}));
    entries = std::make_shared<const std::vector<std::shared_ptr<Entry>>>(std::move(all));
}

// Taking the list by value keeps it alive while calls add or remove entries. An entry added
// meanwhile waits for the next run; a removed one is skipped by its flag.
void Run(Entries entries, float delta = 0) {
    if (!entries) return;
    for (const auto& entry : *entries)
        if (!entry->isGone) Profiled(nullptr, entry->name.c_str(), [&] { entry->call(delta); });
}

// Indexed by Phase, so the order must match the enum. The assertion below checks the count, not
// the order.
constexpr const char* PhaseNames[] = {
    "input",      "simulate", "contacts",   "navigation", "pointer",       "after frame", "animate", "before late",
    "after late", "skin",     "after skin", "shadows",    "after shadows", "draw",        "sound",   "end of frame"};
static_assert(std::size(PhaseNames) == size_t(Phase::Count));

void Run(Phase phase, float delta) {
    const Profiler::Scope scope(nullptr, PhaseNames[int(phase)]);
    Run(All().phases[int(phase)], delta);
}

}

void Loop::Step(double seconds) {
    // Returns before any clock, counter or owed time changes, so the game goes on from where it
    // stood.
    if (Services::IsLoopFrozen()) return Run(Phase::Input, float(seconds)); // an advert covers everything
    Profiler::BeginFrame();
    // Only scaled time is clamped: a frame of 2 s at scale 1 moves s_Now by a third of a second
    // but s_UnscaledNow by the full 2.
    const double unscaled = std::clamp(seconds, 0.0, LongestFrame);
    const double scaled = unscaled * (Platform::IsPaused() ? SmallestScale : Time::s_Scale); // nobody is looking
    ++Time::s_Frame;
    Time::s_UnscaledNow += seconds;
    Time::s_Now += scaled;
    Time::s_UnscaledDelta = float(seconds);
    Time::s_Delta = float(scaled);

    Run(Phase::Input, Time::s_UnscaledDelta);
    Assets::Tick();

    s_Owed += scaled;
    // The tolerance lets a step run when rounding leaves the sum a hair short, and the max below
    // then keeps the debt from going negative. With nothing owed, a frame of 0.05 s runs two steps
    // of 0.02 and leaves 0.01, a step fraction of 0.5.
    while (s_Owed >= Time::s_PhysicsDelta - 1e-7) {
        // A copy, because a call during the step may set another length, and the time paid must
        // equal the time simulated.
        const float step = Time::s_PhysicsDelta;
        s_Owed = std::max(0.0, s_Owed - step);
        PhysicsStep(step);
    }
    Time::s_StepFraction = float(s_Owed / Time::s_PhysicsDelta);

    Run(Phase::Navigation, Time::s_Delta);
    // Pointer and sound phases get real time, so a slowed or paused game does not slow them.
    Run(Phase::Pointer, Time::s_UnscaledDelta);
    Hooks::RunFrame(Time::s_Delta);
    Run(Phase::AfterFrame, Time::s_Delta);
    Runlets::Resume(Wait::Kind::NextFrame);
    Runlets::RunCalls();
    Run(Phase::Animate, Time::s_Delta);
    Run(Phase::BeforeLate, Time::s_Delta);
    Hooks::RunLateFrame(Time::s_Delta);
    Run(Phase::AfterLate, Time::s_Delta);
    if (s_IsDrawing)
        for (Phase phase : {Phase::Skin, Phase::AfterSkin, Phase::Shadows, Phase::AfterShadows, Phase::Draw})
            Run(phase, Time::s_Delta);
    Run(Phase::Sound, Time::s_UnscaledDelta);
    Runlets::Resume(Wait::Kind::EndOfFrame);
    Run(Phase::EndOfFrame, Time::s_Delta);
    // Freeing and scene changes wait until the last phase is done, yet come before EndFrame so
    // that their time counts for this frame.
    Hooks::FreeGone();
    Scenes::Advance();
    Profiler::EndFrame();
}

// s_PhysicsNow advances before anything runs, so calls see the time at the end of the step: the
// first step of 0.02 reads 0.02.
void Loop::PhysicsStep(float step) {
    const Profiler::Scope scope(nullptr, "physics step");
    // During a step, frame time returns physics time.
    const double now = std::exchange(Time::s_Now, Time::s_PhysicsNow += step);
    const float delta = std::exchange(Time::s_Delta, step);
    ++Time::s_PhysicsStep;
    Time::s_IsInPhysicsStep = true;
    Hooks::RunPhysicsStep(step);
    Run(Phase::Simulate, step);
    Run(Phase::Contacts, step);
    Runlets::Resume(Wait::Kind::PhysicsStep);
    // Frame time comes back only after the waiting runlets have resumed, so they read physics time
    // as well.
    Time::s_IsInPhysicsStep = false;
    Time::s_Delta = delta;
    Time::s_Now = now;
}

void Loop::SetDrawing(bool isOn) { s_IsDrawing = isOn; }
bool Loop::IsDrawing() { return s_IsDrawing; }

void Loop::Add(Phase phase, std::string name, std::function<void(float)> call, int order) {
    Insert(All().phases[int(phase)], std::move(name), order, std::move(call));
}

// Drops every entry of this name from all phases; the start-up and quit lists are not searched.
void Loop::Remove(std::string_view name) {
    for (Entries& entries : All().phases) {
        if (!entries || std::ranges::find(*entries, name, [](const auto& entry) {
                            return std::string_view(entry->name);
                        }) == entries->end())
            continue;
        auto left = *entries;
        // The assignment inside the condition is intended: old and new lists share the entry, so a
        // run still walking the old list sees the mark.
        std::erase_if(left, [&](const auto& entry) { return entry->name == name && (entry->isGone = true); });
        entries = std::make_shared<const std::vector<std::shared_ptr<Entry>>>(std::move(left));
    }
}

void Loop::AddStartUp(std::string name, int order, std::function<void()> call) {
    // The wrapper ignores the delta, so start-up and quit calls can share Insert() and Run() with
    // the phases.
    Insert(All().startUp, std::move(name), order, [call = std::move(call)](float) { call(); });
}

void Loop::RunStartUp() { Run(All().startUp); }

// Only sets a flag, which Step does not read: whoever calls Step has to ask IsQuitting().
void Loop::Quit() { s_IsQuitting = true; }
bool Loop::IsQuitting() { return s_IsQuitting; }
void Loop::OnQuit(std::string name, std::function<void()> call) {
    Insert(All().quit, std::move(name), 0, [call = std::move(call)](float) { call(); });
}

void Loop::ShutDown() {
    Run(All().quit);
    Scenes::Clear();
    Runlets::Clear();
    Assets::Clear();
    Time::s_Scale = 1;
    Time::s_Delta = Time::s_UnscaledDelta = Time::s_StepFraction = 0;
    Time::s_Now = Time::s_UnscaledNow = Time::s_PhysicsNow = Time::s_SceneLoaded = 0;
    Time::s_Frame = Time::s_PhysicsStep = 0;
    s_Owed = 0;
    s_IsQuitting = false;
    // Comes last because OfRun variables reset once this count differs: those used by quit calls
    // or the clearing above still hold the values of the ending run.
    ++s_RunsBefore;
}

int Loop::RunsBefore() { return s_RunsBefore; }

}
