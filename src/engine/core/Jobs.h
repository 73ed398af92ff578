#pragma once

namespace engine {

/// A handle to a scheduled job. Copies refer to the same job; an empty handle counts as complete.
class JobHandle {
public:
    JobHandle() = default;
    /// Without waiting.
    bool IsDone() const;
    /// Blocks until the job is complete, helping with its dependencies meanwhile.
    void Complete() const;

private:
    friend class Jobs;
    friend class JobPool;
    JobHandle(struct Job* job, uint32_t life) : m_Job(job), m_Life(life) {}
    struct Job* m_Job = nullptr; ///< slots are reused; the generation tells jobs apart
    uint32_t m_Life = 0;
};

/// The job system. Jobs start immediately or after their dependencies, and may span frames. Their data must outlive
/// them, and they must not touch scene objects. An exception ends its job and is logged.
class Jobs {
public:
    template <class F>
    static JobHandle Run(F work, std::span<const JobHandle> after = {}) {
        return Start([work = std::move(work)](int, int) mutable { work(); }, [] { return 1; }, 1, after);
    }
    template <class F>
    static JobHandle Run(F work, JobHandle after) {
        return Run(std::move(work), std::span(&after, 1));
    }

    /// Calls `work(index)` for 0..length-1 in parallel batches. `length` is a number, or a function evaluated when the
    /// job starts.
    template <class L, class F>
    static JobHandle RunParallel(L length, int batch, F work, std::span<const JobHandle> after = {}) {
        auto each = [work = std::move(work)](int begin, int end) {
            for (int i = begin; i < end; ++i) work(i);
        };
        if constexpr (std::is_invocable_v<L&>)
            return Start(std::move(each), std::move(length), batch, after);
        else
            return Start(std::move(each), [count = int(length)] { return count; }, batch, after);
    }
    template <class L, class F>
    static JobHandle RunParallel(L length, int batch, F work, JobHandle after) {
        return RunParallel(std::move(length), batch, std::move(work), std::span(&after, 1));
    }

    /// Done when all of them are.
    static JobHandle Combine(std::span<const JobHandle> jobs) {
        return RunParallel(0, 1, [](int) {}, jobs);
    }
    static JobHandle Combine(std::initializer_list<JobHandle> jobs) {
        return Combine(std::span(jobs.begin(), jobs.size()));
    }

    /// Runs every job synchronously, for tests and debugging.
    static void SetSynchronous(bool isOn);

private:
    friend struct Job;
    struct Work {
        static constexpr size_t Room = 128; ///< bytes of captures stored inline
        alignas(16) std::byte closure[Room];
        int (*length)(void* closure);
        void (*run)(void* closure, int begin, int end);
        void (*destroy)(void* closure);
    };
    static JobHandle Reserve(Work*& work);
    static void Submit(const JobHandle& job, int batch, std::span<const JobHandle> after);

    template <class F, class L>
    static JobHandle Start(F each, L length, int batch, std::span<const JobHandle> after) {
        struct Both {
            F each;
            L length;
        };
        constexpr bool fits = sizeof(Both) <= Work::Room && alignof(Both) <= 16;
        using Stored = std::conditional_t<fits, Both, std::unique_ptr<Both>>;
        static constexpr auto of = [](void* closure) -> Both& {
            if constexpr (fits)
                return *static_cast<Both*>(closure);
            else
                return **static_cast<Stored*>(closure);
        };
        Work* work;
        const JobHandle job = Reserve(work);
        if constexpr (fits)
            new (work->closure) Both{std::move(each), std::move(length)};
        else
            new (work->closure) Stored(new Both{std::move(each), std::move(length)});
        work->length = [](void* closure) { return int(of(closure).length()); };
        work->run = [](void* closure, int begin, int end) { of(closure).each(begin, end); };
        work->destroy = [](void* closure) { static_cast<Stored*>(closure)->~Stored(); };
        Submit(job, batch, after);
        return job;
    }
};

}
