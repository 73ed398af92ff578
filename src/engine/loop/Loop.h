#pragma once

namespace engine {

/// The phases of a frame, in order, in which engine systems and named game hooks run.
enum class Phase : uint8_t {
    Input,      ///< devices are read
    Simulate,   ///< once for each physics step that is due, after the physics step hooks
    Contacts,   ///< after each simulation: trigger and collision callbacks
    Navigation, ///< agents advance
    Pointer,    ///< pointer events are dispatched
    // first frame and frame hooks of components
    AfterFrame,
    // coroutines and delayed calls
    Animate, ///< animators; exactly one evaluation a frame
    BeforeLate,
    // late frame hooks of components
    AfterLate,
    Skin, ///< skinned meshes, transforms for drawing
    AfterSkin,
    Shadows, ///< the shadow map
    AfterShadows,
    Draw, ///< world and canvas
    Sound,
    // end of frame waits, deferred destruction
    EndOfFrame,
    Count
};

/// The main loop. Tests and headless runs step it manually.
class Loop {
public:
    /// One frame of `seconds` of real time.
    static void Step(double seconds);
    /// Off skips the rendering phases.
    static void SetDrawing(bool isOn);
    static bool IsDrawing();

    /// Calls `call` in every frame at this phase, lower orders first. A failure in one is logged and the rest go on.
    static void Add(Phase phase, std::string name, std::function<void(float delta)> call, int order = 0);
    /// An unknown name changes nothing.
    static void Remove(std::string_view name);

    /// Runs before the first scene exists, lower orders first.
    static void AddStartUp(std::string name, int order, std::function<void()> call);
    static void RunStartUp();

    /// Ends the program after this frame; the quit event is raised while scenes, workers and the device still exist.
    static void Quit();
    static bool IsQuitting();
    static void OnQuit(std::string name, std::function<void()> call);
    /// Raises the quit event, destroys all scenes and resets the engine, its clocks too, for the next test.
    static void ShutDown();
    /// How many have ended in this process.
    static int RunsBefore();

private:
    static void PhysicsStep(float step);
};

/// Static registration of an engine system: `static const AtPhase physics(Phase::Simulate, "physics", [](float step)
/// {...});`
struct AtPhase {
    AtPhase(Phase phase, const char* name, std::function<void(float)> call, int order = 0) {
        Loop::Add(phase, name, std::move(call), order);
    }
};

/// The same for start-up functions.
struct AtStartUp {
    AtStartUp(const char* name, int order, std::function<void()> call) {
        Loop::AddStartUp(name, order, std::move(call));
    }
};

}
