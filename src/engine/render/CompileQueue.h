#pragma once
#include "engine/core/Name.h"
#include "engine/render/Quality.h"

namespace engine {

/// Shaders that a new scene may need, compiled a little in each frame: that takes some ten seconds as long as the
/// driver has nothing stored, and who waits sees that it goes on.
class CompileQueue {
public:
    /// What is added during the call waits; otherwise it runs at once.
    void Fill(const std::function<void()>& call);
    void Add(std::function<void()> task);
    /// One slice.
    void Advance();
    void Clear();
    float Progress() const { return m_Done == m_Tasks.size() ? 1 : float(m_Done) / float(m_Tasks.size()); }

private:
    struct Task {
        std::function<void()> run;
        std::vector<Name> keywords; ///< global ones, as they were when it was added
        Quality quality;            ///< likewise
    };
    std::vector<Task> m_Tasks;
    size_t m_Done = 0;
    bool m_IsFilling = false;
};

}
