#pragma once
#include "engine/core/Ref.h"

namespace engine {

class Component;
struct RunletPromise;
struct RunletRecord;

/// A coroutine. Write it as a member function with parameters by value and start it with `StartRunlet(FadeOut(2))`: the
/// body runs immediately up to its first wait. Awaiting another coroutine starts it immediately and resumes in the
/// frame in which it ends.
class [[nodiscard]] Runlet {
public:
    using promise_type = RunletPromise;

    Runlet(Runlet&& other) noexcept : m_Frame(std::exchange(other.m_Frame, {})) {}
    Runlet& operator=(Runlet&&) = delete;
    ~Runlet();

    /// Waiting for another coroutine.
    struct Inner;
    Inner operator co_await() &&;

private:
    friend struct RunletPromise;
    friend class Runlets;
    explicit Runlet(std::coroutine_handle<RunletPromise> frame) : m_Frame(frame) {}
    std::coroutine_handle<RunletPromise> m_Frame;
};

/// The coroutine's promise type.
struct RunletPromise {
    struct Final {
        bool await_ready() const noexcept { return false; }
        std::coroutine_handle<> await_suspend(std::coroutine_handle<RunletPromise> frame) const noexcept;
        void await_resume() const noexcept {}
    };

    RunletPromise() = default;
    /// Of a member function the compiler hands over the object first.
    template <class T, class... A>
        requires std::is_base_of_v<Object, T>
    explicit RunletPromise(T& self, A&&...) : self(const_cast<std::remove_const_t<T>*>(&self)) {}
    /// Its object was destroyed in an earlier frame; another object may be hosting or awaiting it.
    bool IsOrphan() const { return !self.IsEmpty() && !self.Answering(); }

    Runlet get_return_object() { return Runlet(std::coroutine_handle<RunletPromise>::from_promise(*this)); }
    std::suspend_always initial_suspend() const noexcept { return {}; }
    Final final_suspend() const noexcept { return {}; }
    void return_void() const {}
    void unhandled_exception() { error = std::current_exception(); }
    static void* operator new(size_t size);
    static void operator delete(void* memory, size_t size);

    Ref<Object> self;
    RunletRecord* record = nullptr;
    std::coroutine_handle<RunletPromise> outer; ///< waits for this one
    std::exception_ptr error;
};

struct Runlet::Inner {
    std::coroutine_handle<RunletPromise> frame;
    bool await_ready() const noexcept { return !frame || frame.done(); }
    std::coroutine_handle<> await_suspend(std::coroutine_handle<RunletPromise> outer) const noexcept;
    /// An exception from the inner coroutine is rethrown in the outer one.
    void await_resume() const {
        if (frame && frame.promise().error) std::rethrow_exception(frame.promise().error);
    }
};

/// Tests false once its coroutine has ended in any way.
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

/// What a coroutine waits for; polled once a frame in its phase.
struct Wait {
    enum class Kind : uint8_t { NextFrame, Seconds, RealSeconds, Until, PhysicsStep, EndOfFrame };
    Kind kind = Kind::NextFrame;
    double seconds = 0;
    std::function<bool()> until;
    const RunletPromise* routine = nullptr; ///< that waits

    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<RunletPromise> frame);
    /// Throws when the coroutine's own object is gone.
    void await_resume() const;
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
    /// How many coroutines are still going, for tests and panels.
    static int Count();

    /// Repeats when `every` is above 0.
    static CallHandle Later(Object& owner, float seconds, std::function<void()> call, float every = 0,
                            bool isUnscaled = false);

private:
    friend class Loop;
    friend class RunletHandle;
    friend class CallHandle;
    /// Resumes the coroutines whose wait has ended: frame and time waits, physics step waits or end-of-frame waits.
    static void Resume(Wait::Kind place);
    static void RunCalls();
    static void Clear();
    static RunletHandle Begin(Component* owner, Runlet runlet);
    static void Go(RunletRecord& record);
    static RunletRecord* Find(uint64_t id);
};

}
