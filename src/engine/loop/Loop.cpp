#include "engine/loop/Loop.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "engine/platform/Services.h"
#include "engine/scene/Hooks.h"
#include "engine/scene/Scene.h"

namespace engine {

float Time::s_Delta = 0, Time::s_UnscaledDelta = 0, Time::s_PhysicsDelta = 0.02f, Time::s_Scale = 1, Time::s_StepFraction = 0;
double Time::s_Now = 0, Time::s_UnscaledNow = 0, Time::s_PhysicsNow = 0, Time::s_SceneLoaded = 0;
int64_t Time::s_Frame = 0, Time::s_PhysicsStep = 0;
bool Time::s_IsInPhysicsStep = false;

double Time::SinceStart() {
    static const auto start = std::chrono::steady_clock::now();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

void Time::SetPhysicsDelta(float seconds) { s_PhysicsDelta = std::max(seconds, 0.001f); }
void Time::SetScale(float scale) { s_Scale = scale > 0 ? scale : 0.0001f; }

namespace {

constexpr double LongestFrame = 1.0 / 3;   ///< a longer one is played as this long: physics must not chase lost time

struct Entry {
    std::string name;
    int order;
    std::function<void(float)> call;
};

struct Steps {
    std::array<std::vector<std::shared_ptr<Entry>>, int(Phase::Count)> phases;
    std::vector<Entry> startUp, quit;
};

Steps& All() {
    static Steps& steps = *new Steps;   // statics of any library add themselves
    return steps;
}

double s_Owed = 0;             ///< scaled time not simulated yet
bool s_IsDrawing = true;
bool s_IsQuitting = false;

void Insert(auto& entries, auto entry, int order, auto orderOf) {
    entries.insert(std::ranges::find_if(entries, [&](const auto& other) { return orderOf(other) > order; }), std::move(entry));
}

void Run(Phase phase, float delta) {
    auto& entries = All().phases[int(phase)];
    for (size_t i = 0; i < entries.size(); ++i) {
        const std::shared_ptr<Entry> entry = entries[i];   // it may remove itself
        Guarded(nullptr, entry->name.c_str(), [&] { entry->call(delta); });
    }
}

}

void Loop::Step(double seconds) {
    if (Services::IsLoopFrozen()) return Run(Phase::Input, float(seconds));   // an advert covers everything
    const double unscaled = std::clamp(seconds, 0.0, LongestFrame);
    const double scaled = unscaled * Time::s_Scale;
    ++Time::s_Frame;
    Time::s_UnscaledNow += seconds;
    Time::s_Now += scaled;
    Time::s_UnscaledDelta = float(seconds);
    Time::s_Delta = float(scaled);

    Run(Phase::Input, Time::s_UnscaledDelta);
    Assets::Tick();

    s_Owed += scaled;
    while (s_Owed >= Time::s_PhysicsDelta - 1e-7) {
        const float step = Time::s_PhysicsDelta;
        s_Owed = std::max(0.0, s_Owed - step);
        PhysicsStep(step);
    }
    Time::s_StepFraction = float(s_Owed / Time::s_PhysicsDelta);

    Run(Phase::Navigation, Time::s_Delta);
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
        for (Phase phase : {Phase::Skin, Phase::AfterSkin, Phase::Shadows, Phase::AfterShadows, Phase::Draw}) Run(phase, Time::s_Delta);
    Run(Phase::Sound, Time::s_UnscaledDelta);
    Runlets::Resume(Wait::Kind::EndOfFrame);
    Run(Phase::EndOfFrame, Time::s_Delta);
    Hooks::FreeGone();
    Scenes::Advance();
}

void Loop::PhysicsStep(float step) {
    // While it runs, frame time answers physics time.
    const double now = std::exchange(Time::s_Now, Time::s_PhysicsNow += step);
    const float delta = std::exchange(Time::s_Delta, step);
    ++Time::s_PhysicsStep;
    Time::s_IsInPhysicsStep = true;
    Hooks::RunPhysicsStep(step);
    Run(Phase::Simulate, step);
    Run(Phase::Contacts, step);
    Runlets::Resume(Wait::Kind::PhysicsStep);
    Time::s_IsInPhysicsStep = false;
    Time::s_Delta = delta;
    Time::s_Now = now;
}

void Loop::SetDrawing(bool isOn) { s_IsDrawing = isOn; }

void Loop::Add(Phase phase, std::string name, std::function<void(float)> call, int order) {
    auto entry = std::make_shared<Entry>(Entry{std::move(name), order, std::move(call)});
    Insert(All().phases[int(phase)], std::move(entry), order, [](const auto& other) { return other->order; });
}

void Loop::Remove(std::string_view name) {
    for (auto& entries : All().phases) std::erase_if(entries, [&](const auto& entry) { return entry->name == name; });
}

void Loop::AddStartUp(std::string name, int order, std::function<void()> call) {
    Insert(All().startUp, Entry{std::move(name), order, [call = std::move(call)](float) { call(); }}, order, [](const Entry& other) { return other.order; });
}

void Loop::RunStartUp() {
    for (const Entry& entry : All().startUp) Guarded(nullptr, entry.name.c_str(), [&] { entry.call(0); });
}

void Loop::Quit() { s_IsQuitting = true; }
bool Loop::IsQuitting() { return s_IsQuitting; }
void Loop::OnQuit(std::string name, std::function<void()> call) {
    All().quit.push_back({std::move(name), 0, [call = std::move(call)](float) { call(); }});
}

void Loop::ShutDown() {
    for (const Entry& entry : All().quit) Guarded(nullptr, entry.name.c_str(), [&] { entry.call(0); });
    Scenes::Clear();
    Runlets::Clear();
    Assets::Clear();
    Time::s_Scale = 1;
    s_Owed = 0;
    s_IsQuitting = false;
}

}
