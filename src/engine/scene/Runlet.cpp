/*
 * Runs coroutines that wait for time, frames, physics steps or conditions, and calls functions
 * after a delay. Begin gives a routine its record and lets it run to its first wait, where
 * Wait::await_suspend notes what it waits for; Resume then looks through the records and hands
 * those that are due to Go. When routines await each other, the innermost is resumed, and
 * destroying the outermost frees the chain. An id of 0 marks an ended entry, which Resume and
 * RunCalls sweep out after their loops.
 */
#include "engine/scene/Runlet.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "engine/scene/Profiled.h"
#include "engine/scene/Sceneling.h"

namespace engine {

struct RunletRecord {
    uint64_t id = 0;            ///< 0 when it has ended
    Component* owner = nullptr; ///< nothing for those that outlive scenes
    std::coroutine_handle<RunletPromise> outermost;
    std::coroutine_handle<RunletPromise> innermost; ///< where it waits
    Wait::Kind kind{};
    double until = 0;  ///< time to go on
    int64_t since = 0; ///< frame, or pass, in which the wait began
    std::function<bool()> isDone;
    bool isRunning = false;
    bool isStopped = false; ///< by itself: goes on to its next wait
};

namespace {

struct Call {
    uint64_t id;
    Ref<Object> owner;
    double due;
    float every;
    bool isUnscaled;
    std::function<void()> call;
};

std::vector<std::unique_ptr<RunletRecord>> s_Records;
std::vector<std::unique_ptr<RunletRecord>> s_Free;
std::vector<Call> s_Calls;
// Shared by routines and delayed calls. The first id is 1, so 0 can stand for none.
uint64_t s_LastId = 0;
int64_t s_Passes[2] = {}; ///< of physics steps and of frame ends
bool s_HasEnded = false;

int64_t& PassOf(Wait::Kind kind) { return s_Passes[kind == Wait::Kind::EndOfFrame]; }
// Depends on the sequence of Wait::Kind: those before PhysicsStep are measured by frame number,
// the others by their own pass counter.
bool IsOfFrames(Wait::Kind kind) { return kind < Wait::Kind::PhysicsStep; }

// The routine must be suspended, as a running frame cannot be destroyed; callers set isStopped on
// a running one instead. The handle is taken out first, so a destructor in the frame that leads
// back here cannot destroy it twice.
void End(RunletRecord& record) {
    record.id = 0;
    s_HasEnded = true;
    if (auto frame = std::exchange(record.outermost, {})) frame.destroy(); // with all that it waits for
    record.isDone = nullptr;
    record.owner = nullptr;
}

/// Coroutine frames are allocated all the time: free lists by size.
std::vector<void*>& Spare(size_t size) {
    static auto& spare = *new std::array<std::vector<void*>, 16>; // routines of statics may end after main
    // Sizes 256 to 383 share list 2 and get blocks of 384 bytes. The largest pooled size, 2047,
    // gives list 15, the last.
    return spare[size / 128];
}

}

void* RunletPromise::operator new(size_t size) {
    if (size >= 2048) return ::operator new(size);
    auto& spare = Spare(size);
    if (spare.empty()) return ::operator new((size / 128 + 1) * 128);
    void* memory = spare.back();
    spare.pop_back();
    return memory;
}

// The size picks the list, so it must be the one that was allocated. Pooled blocks are kept for
// reuse, not returned to the heap.
void RunletPromise::operator delete(void* memory, size_t size) {
    if (size >= 2048)
        ::operator delete(memory);
    else
        Spare(size).push_back(memory);
}

std::coroutine_handle<> RunletPromise::Final::await_suspend(std::coroutine_handle<RunletPromise> frame) const noexcept {
    // Returning the waiting routine resumes it without deepening the stack. The outermost has
    // none, and control goes back to Go.
    if (auto outer = frame.promise().outer) return outer;
    return std::noop_coroutine();
}

Runlet::~Runlet() {
    if (m_Frame) m_Frame.destroy();
}

Runlet::Inner Runlet::operator co_await() && { return {m_Frame}; }

std::coroutine_handle<> Runlet::Inner::await_suspend(std::coroutine_handle<RunletPromise> outer) const noexcept {
    frame.promise().outer = outer;
    // Passed down so that a wait at any depth is noted in the same record. Returning the inner
    // frame then starts it immediately.
    frame.promise().record = outer.promise().record;
    return frame;
}

void Wait::await_suspend(std::coroutine_handle<RunletPromise> frame) {
    RunletRecord& record = *frame.promise().record;
    record.innermost = frame;
    record.kind = kind;
    // Keeps a wait from ending in the pass in which it began: one from frame 10 has since 10 and
    // goes on in frame 11 at the earliest.
    record.since = IsOfFrames(kind) ? Time::Frame() : PassOf(kind);
    record.until = seconds + (kind == Kind::RealSeconds ? Time::UnscaledNow() : Time::Now());
    record.isDone = std::move(until);
    routine = &frame.promise();
}

void Wait::await_resume() const {
    if (routine->IsOrphan()) Raise("The object of a routine is gone that another one waits for");
}

RunletHandle::operator bool() const { return m_Id && Runlets::Find(m_Id); }

void RunletHandle::Stop() {
    RunletRecord* record = m_Id ? Runlets::Find(m_Id) : nullptr;
    if (!record) return;
    if (record->isRunning)
        record->isStopped = true;
    else
        End(*record);
}

RunletRecord* Runlets::Find(uint64_t id) {
    // Callers must not ask for 0, which ended records carry. A reused record gets a new id, so an
    // old handle does not find it.
    for (const auto& record : s_Records)
        if (record->id == id) return record->isStopped ? nullptr : record.get();
    return nullptr;
}

void Runlets::Go(RunletRecord& record) {
    if (record.outermost.promise().IsOrphan()) return End(record);
    record.isRunning = true;
    {
        const Profiler::Scope scope(record.owner, "routine");
        record.innermost.resume();
    }
    record.isRunning = false;
    if (record.outermost.done()) {
        const Component* owner = record.owner;
        // Thrown again just to be logged with the owner. The error lives in the coroutine frame,
        // so End has to come after this.
        if (record.outermost.promise().error)
            Profiled(owner, "routine", [&] { std::rethrow_exception(record.outermost.promise().error); });
        End(record);
    } else if (record.isStopped) {
        End(record);
    }
}

RunletHandle Runlets::Begin(Component* owner, Runlet runlet) {
    if (s_Free.empty()) s_Free.push_back(std::make_unique<RunletRecord>());
    std::unique_ptr<RunletRecord> place = std::move(s_Free.back());
    s_Free.pop_back();
    RunletRecord& record = *place;
    record.id = ++s_LastId;
    record.owner = owner;
    record.isStopped = false;
    record.outermost = record.innermost = std::exchange(runlet.m_Frame, {});
    record.outermost.promise().record = &record;
    // Listed before it runs, so that its own first part can already be found by StopAll.
    s_Records.push_back(std::move(place));
    RunletHandle handle;
    // Copied before Go, because the record's id is 0 afterwards if the routine ends without
    // waiting.
    handle.m_Id = record.id;
    Go(record);
    return handle;
}

RunletHandle Runlets::Start(Component& owner, Runlet runlet) {
    // Hooks stop routines at the moment of deactivation, so one started after that would run on
    // with an inactive object.
    if (!owner.m_Sceneling || !owner.m_Sceneling->IsActive() || owner.IsMarkedDestroyed()) {
        Log::Warning("{0}: a routine cannot start while its object is inactive", owner.Path());
        return {};
    }
    // Spares Hooks the search through all records for components that never started a routine.
    owner.m_HasRunlets = true;
    return Begin(&owner, std::move(runlet));
}

RunletHandle Runlets::StartPersistent(Runlet runlet) { return Begin(nullptr, std::move(runlet)); }

void Runlets::StopAll(const Component& owner) {
    for (size_t i = 0; i < s_Records.size(); ++i) {
        RunletRecord& record = *s_Records[i];
        if (record.owner != &owner || !record.id) continue;
        if (record.isRunning)
            record.isStopped = true;
        else
            End(record);
    }
}

int Runlets::Count() {
    return int(std::ranges::count_if(s_Records, [](const auto& record) { return record->id != 0; }));
}

void Runlets::Resume(Wait::Kind place) {
    const Profiler::Scope scope(nullptr, "routines");
    const bool isFrames = IsOfFrames(place);
    const int64_t now = isFrames ? Time::Frame() : ++PassOf(place);
    // The count is fixed first: routines started during this pass have already run to their first
    // wait.
    for (size_t i = 0, count = s_Records.size(); i < count; ++i) {
        RunletRecord& record = *s_Records[i];
        if (!record.id || record.isRunning || record.since >= now) continue;
        if (isFrames ? !IsOfFrames(record.kind) : record.kind != place) continue;
        switch (record.kind) {
        case Wait::Kind::Seconds:
            if (Time::Now() < record.until) continue;
            break;
        case Wait::Kind::RealSeconds:
            if (Time::UnscaledNow() < record.until) continue;
            break;
        case Wait::Kind::Until: {
            // The condition may use the object that is gone, so it is not asked. Go then ends the
            // routine, or await_resume raises the error in it.
            if (record.innermost.promise().IsOrphan()) break;
            bool isOver = true; // a condition that fails would fail for ever: it counts as over
            record.isRunning = true;
            Profiled(record.owner, "condition of a routine", [&] { isOver = record.isDone(); });
            record.isRunning = false;
            if (record.isStopped) End(record); // by its own condition
            if (!isOver || !record.id) continue;
            break;
        }
        default: break;
        }
        Go(record);
    }
    if (!s_HasEnded) return;
    s_HasEnded = false;
    // Keeps the sequence: from A, ended B, C, the last swaps into slot 1 and the emptied slot is
    // cut off. Ended records become reusable only here, so references held during the loop above
    // stay valid.
    size_t kept = 0;
    for (auto& record : s_Records) {
        if (record->id || record->isRunning)
            std::swap(s_Records[kept++], record);
        else
            s_Free.push_back(std::move(record));
    }
    s_Records.resize(kept);
}

CallHandle Runlets::Later(Object& owner, float seconds, std::function<void()> call, float every, bool isUnscaled) {
    CallHandle handle;
    handle.m_Id = ++s_LastId;
    s_Calls.push_back({handle.m_Id, &owner, seconds + (isUnscaled ? Time::UnscaledNow() : Time::Now()), every,
                       isUnscaled, std::move(call)});
    return handle;
}

void CallHandle::Cancel() {
    // Only marks the entry, as RunCalls may be in the middle of the list.
    for (Call& call : s_Calls)
        if (m_Id && call.id == m_Id) call.id = 0;
}

bool CallHandle::IsPending() const {
    return m_Id && std::ranges::any_of(s_Calls, [&](const Call& call) { return call.id == m_Id && call.owner; });
}

void Runlets::RunCalls() {
    const Profiler::Scope scope(nullptr, "delayed calls");
    bool hasEnded = false;
    // Entries are reached by index each time, since a call may add others and move the list. Those
    // added wait for the next run.
    for (size_t i = 0, count = s_Calls.size(); i < count; ++i) {
        if (!s_Calls[i].id || !s_Calls[i].owner) {
            hasEnded = true;
            continue;
        }
        const double now = s_Calls[i].isUnscaled ? Time::UnscaledNow() : Time::Now();
        if (now < s_Calls[i].due) continue;
        const Ref<Object> owner = s_Calls[i].owner;
        std::function<void()> call = std::move(s_Calls[i].call); // the list may grow meanwhile
        // Keeps the rhythm without catching up on every missed call: due at 10 and every 0.5, a
        // run at 10.1 gives 10.5, but a run at 12 gives 12.
        if (s_Calls[i].every > 0)
            s_Calls[i].due = std::max(s_Calls[i].due + s_Calls[i].every, now);
        else
            s_Calls[i].id = 0;
        Profiled(dynamic_cast<const Component*>(owner.Get()), "delayed call", call);
        // A call that cancelled itself has the id 0 by now and is not put back.
        if (s_Calls[i].id) s_Calls[i].call = std::move(call);
        hasEnded = true;
    }
    if (hasEnded) std::erase_if(s_Calls, [](const Call& call) { return !call.id || !call.owner; });
}

// Not to be called from inside a routine, since End needs suspended frames.
void Runlets::Clear() {
    for (size_t i = 0; i < s_Records.size(); ++i)
        if (s_Records[i]->id) End(*s_Records[i]);
    s_Records.clear();
    s_Calls.clear();
}

}
