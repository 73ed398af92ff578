#pragma once
#include "engine/core/Name.h"
#include "engine/render/CompileThreads.h"
#include "engine/render/Quality.h"

namespace engine {

/// Shaders that a new scene may need, compiled a little in each frame: that takes some ten seconds as long as the
/// driver has nothing stored, and who waits sees that it goes on.
class CompileQueue {
public:
    /// What is added during the call waits; otherwise it runs at once.
    void Fill(const std::function<void()>& call);
    /// When it takes long, threads help: the task is called with them first, to tell them what it will draw.
    void Add(std::function<void(CompileThreads*)> task);
    /// One slice.
    void Advance();
    void Clear();
    float Progress() const {
        return m_Done == m_Tasks.size() ? 1 : float(m_Listed + m_Done) / float(m_Tasks.size() * 2);
    }

private:
    struct Task {
        std::function<void(CompileThreads*)> run;
        std::vector<Name> keywords; ///< global ones, as they were when it was added
        Quality quality;            ///< likewise
    };
    std::vector<Task> m_Tasks;
    std::unique_ptr<CompileThreads> m_Threads;
    size_t m_Done = 0;
    size_t m_Listed = 0; ///< told to the threads, or done without them
    int m_Slices = 0;
    bool m_IsFilling = false;
};

}
