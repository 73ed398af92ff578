#pragma once
#include "engine/core/Ref.h"

namespace engine {

class Component;
struct RunletPromise;

/// A routine over several frames. Write it as a member function with parameters by value, start it with
/// `StartRunlet(FadeOut(2))`: the body runs at once up to its first wait. Waiting for another one starts it at once
/// and goes on in the frame in which it ends.
class [[nodiscard]] Runlet {
public:
    using promise_type = RunletPromise;

    Runlet(Runlet&& other) noexcept : m_Frame(std::exchange(other.m_Frame, {})) {}
    Runlet& operator=(Runlet&&) = delete;
    ~Runlet();

private:
    friend struct RunletPromise;
    friend class Runlets;
    explicit Runlet(std::coroutine_handle<RunletPromise> frame) : m_Frame(frame) {}
    std::coroutine_handle<RunletPromise> m_Frame;
};

/// Tests false once its routine has ended in any way.
class RunletHandle {
public:
    RunletHandle() = default;
    explicit operator bool() const;
    void Stop();
    friend bool operator==(RunletHandle, RunletHandle) = default;

private:
    friend class Runlets;
    uint64_t m_Id = 0;
};

/// What a routine waits for. It is asked once a frame, at its place in the frame.
struct Wait {
    enum class Kind : uint8_t { NextFrame, Seconds, RealSeconds, PhysicsStep, EndOfFrame, Until, Runlet };
    Kind kind = Kind::NextFrame;
    double seconds = 0;
    std::function<bool()> until;

    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<RunletPromise> frame);
    void await_resume() const noexcept {}
};

inline Wait NextFrame() { return {}; }
inline Wait Seconds(double scaled) { return {Wait::Kind::Seconds, scaled}; }
inline Wait RealSeconds(double seconds) { return {Wait::Kind::RealSeconds, seconds}; }
inline Wait NextPhysicsStep() { return {Wait::Kind::PhysicsStep}; }
inline Wait EndOfFrame() { return {Wait::Kind::EndOfFrame}; }
/// At least until the next frame, also when it holds already: callers store the handle after starting.
inline Wait Until(std::function<bool()> isDone) { return {Wait::Kind::Until, 0, std::move(isDone)}; }

/// A delayed or repeating call. It goes on while its object is inactive and ends with its destruction.
class CallHandle {
public:
    void Cancel();
    bool IsPending() const;

private:
    friend class Runlets;
    uint64_t m_Id = 0;
};

/// The scheduler behind `Component::StartRunlet` and `Component::CallLater`.
class Runlets {
public:
    static RunletHandle Start(Component& owner, Runlet runlet);
    /// Hosted by no object: lives across scenes until it ends or is stopped.
    static RunletHandle StartPersistent(Runlet runlet);
    static void StopAll(const Component& owner);
    /// How many routines are still going, for tests and panels.
    static int Count();

    static CallHandle Later(Component& owner, float seconds, std::function<void()> call, float repeatEvery, bool isUnscaled);

private:
    friend class Loop;
    friend class Sceneling;
    friend class RunletHandle;
    friend class CallHandle;
    friend struct Wait;
    friend struct RunletPromise;
    static void Resume(Wait::Kind place);
    static void RunCalls();
    static void OwnerGone(const Component& owner, bool isDestroyed);
    static void Clear();
};

}
