/*
 * Runs jobs on worker threads once the jobs they depend on are done. Submit counts the unfinished
 * predecessors; at zero, Ready asks for the length and queues the job, threads in WorkAt take
 * batches of indices, and the last to leave calls Finish, which frees the slot and readies the
 * followers. These three are entered and left with the pool's lock held but release it around a
 * job's own code, so pool state may change across a call to them.
 */
#include "engine/core/Jobs.h"
#include "engine/core/Log.h"
#include <condition_variable>

namespace engine {

struct Job : Jobs::Work {
    std::atomic<uint32_t> life = 1;
    int batch = 1;

    int waitsFor = 0;            ///< jobs before this one that are not done
    std::vector<Job*> followers; ///< keeps its memory between reuses
    Job* nextReady = nullptr;
    uint32_t visit = 0; ///< last search that visited it
    bool isQueued = false;
    int inside = 0;                ///< threads working on it
    int count = 0;                 ///< known once it starts
    std::atomic<int64_t> next = 0; ///< first index nobody took
};

namespace {

// A std::exception stops here, so that the bookkeeping after the call still runs and followers are
// not left waiting.
template <class F>
void Guard(F call) {
    try {
        call();
    } catch (const std::exception& error) {
        Log::CountFailure();
        Log::Error("A job failed: {0}", error.what());
    }
}

}

/// One lock guards everything but the indices of parallel jobs: jobs are counted in hundreds a frame, not in millions.
class JobPool {
public:
    static JobPool& Get() {
        static JobPool pool;
        return pool;
    }

    JobPool() {
        const unsigned cores = std::thread::hardware_concurrency();
        // One worker fewer than cores, within 1 to 16: 8 cores give 7, and an unknown count,
        // reported as 0, gives 1.
        for (unsigned i = 1; i < std::clamp(cores, 2u, 17u); ++i) m_Workers.emplace_back([this] { WorkOn(); });
    }
    ~JobPool() {
        {
            const std::lock_guard lock(m_Mutex);
            m_IsEnding = true;
        }
        m_Wake.notify_all();
        for (std::thread& worker : m_Workers) worker.join();
    }

    Job* Reserve() {
        const std::lock_guard lock(m_Mutex);
        if (m_Free.empty()) return &m_Jobs.emplace_back();
        Job* job = m_Free.back();
        m_Free.pop_back();
        return job;
    }

    void Submit(Job* job, int batch, std::span<const JobHandle> after) {
        std::unique_lock lock(m_Mutex);
        job->batch = std::max(batch, 1);
        for (const JobHandle& before : after) {
            // A job's life changes only under this lock, so a predecessor cannot finish between
            // this check and the registration. One listed twice is counted twice, and later
            // counted down twice.
            if (before.IsDone()) continue;
            before.m_Job->followers.push_back(job);
            ++job->waitsFor;
        }
        if (job->waitsFor == 0) Ready(job, lock);
    }

    void RunHere(Job* job) {
        int count = 0;
        Guard([&] { count = job->length(job->closure); });
        if (count > 0) Guard([&] { job->run(job->closure, 0, count); });
        std::unique_lock lock(m_Mutex);
        Finish(job, lock);
    }

    void Complete(const JobHandle& handle) {
        std::unique_lock lock(m_Mutex);
        while (!handle.IsDone()) {
            ++m_Visit;
            // Helps only with the awaited job or one it depends on, not with unrelated work. If
            // none is queued, it sleeps until some job is done or ready, then searches again.
            const auto needed =
                std::find_if(m_Queue.begin(), m_Queue.end(), [&](Job* job) { return LeadsTo(*job, handle.m_Job); });
            if (needed != m_Queue.end())
                WorkAt(*needed, lock);
            else
                m_Change.wait(lock);
        }
    }

private:
    bool LeadsTo(Job& job, const Job* last) {
        if (&job == last) return true;
        if (std::exchange(job.visit, m_Visit) == m_Visit) return false;
        return std::any_of(job.followers.begin(), job.followers.end(), [&](Job* next) { return LeadsTo(*next, last); });
    }

    /// All dependencies are done: evaluates its length and queues it.
    void Ready(Job* job, std::unique_lock<std::mutex>& lock) {
        lock.unlock();
        int count = 0;
        Guard([&] { count = job->length(job->closure); });
        lock.lock();
        // An empty job finishes without being queued, which is how Combine works. A length that
        // throws leaves 0 and ends here too.
        if (count <= 0) return Finish(job, lock);
        job->count = count;
        job->next = 0;
        job->isQueued = true;
        m_Queue.push_back(job);
        if (count > job->batch)
            m_Wake.notify_all();
        else
            m_Wake.notify_one();
        m_Change.notify_all();
    }

    void WorkAt(Job* job, std::unique_lock<std::mutex>& lock) {
        ++job->inside;
        if (job->count <= job->batch) Unqueue(job);
        lock.unlock();
        for (;;) {
            // With count 10 and batch 4, the threads take 0 to 3, 4 to 7 and 8 to 9; a begin of 12
            // ends the loop. The counter runs past count, so it has 64 bits. Relaxed order is
            // enough because the mutex orders the data.
            const int64_t begin = job->next.fetch_add(job->batch, std::memory_order_relaxed);
            if (begin >= job->count) break;
            Guard([&] { job->run(job->closure, int(begin), int(std::min<int64_t>(begin + job->batch, job->count))); });
        }
        lock.lock();
        Unqueue(job);
        // Once it is out of the queue no thread can enter, so just one sees 0 here.
        if (--job->inside == 0) Finish(job, lock);
    }

    void Unqueue(Job* job) {
        if (std::exchange(job->isQueued, false)) m_Queue.erase(std::find(m_Queue.begin(), m_Queue.end(), job));
    }

    void Finish(Job* job, std::unique_lock<std::mutex>& lock) {
        lock.unlock();
        job->destroy(job->closure); // captures may have any destructor
        lock.lock();
        // Pairs with the acquire in IsDone: a thread that sees the new life also sees what the job
        // wrote. From here on, its handles count as done.
        job->life.fetch_add(1, std::memory_order_release);
        // The followers are chained up first because Ready releases the lock, and this slot may
        // then be reserved again and gain new followers.
        Job* ready = nullptr;
        Job** last = &ready;
        for (Job* next : job->followers) {
            if (--next->waitsFor > 0) continue;
            *last = next;
            last = &next->nextReady;
        }
        *last = nullptr;
        job->followers.clear();
        m_Free.push_back(job);
        m_Change.notify_all();
        while (ready) Ready(std::exchange(ready, ready->nextReady), lock);
    }

    void WorkOn() {
        std::unique_lock lock(m_Mutex);
        for (;;) {
            m_Wake.wait(lock, [&] { return !m_Queue.empty() || m_IsEnding; });
            // Workers leave even when jobs are still queued; a job they have begun is worked
            // through first.
            if (m_IsEnding) return;
            WorkAt(m_Queue.front(), lock);
        }
    }

    std::mutex m_Mutex;
    std::condition_variable m_Wake;   ///< for workers: there is something to do
    std::condition_variable m_Change; ///< waiting callers: a job is done, or ready
    std::deque<Job> m_Jobs;           ///< places never move
    std::vector<Job*> m_Free;
    std::vector<Job*> m_Queue; ///< ready; parallel ones stay until their last index is taken
    std::vector<std::thread> m_Workers;
    uint32_t m_Visit = 0;
    bool m_IsEnding = false;
};

static std::atomic<bool> s_IsSynchronous = false;

bool JobHandle::IsDone() const { return !m_Job || m_Job->life.load(std::memory_order_acquire) != m_Life; }
void JobHandle::Complete() const {
    if (!IsDone()) JobPool::Get().Complete(*this);
}

JobHandle Jobs::Reserve(Work*& work) {
    Job* job = JobPool::Get().Reserve();
    work = job;
    return {job, job->life};
}

void Jobs::Submit(const JobHandle& job, int batch, std::span<const JobHandle> after) {
    if (!s_IsSynchronous) return JobPool::Get().Submit(job.m_Job, batch, after);
    // Jobs submitted before the switch may still be on the workers, so they are waited for.
    for (const JobHandle& before : after) before.Complete();
    JobPool::Get().RunHere(job.m_Job);
}

void Jobs::SetSynchronous(bool isOn) { s_IsSynchronous = isOn; }

}
