/*
 * Runs queued shader tasks in slices of about 100 ms, one for each Advance. A queued task runs
 * under the global keywords and quality stored with it, and the previous ones are put back after
 * the slice. Once threads help, the remaining tasks run twice: first to list their draws, then to
 * compile.
 */
#include "engine/render/CompileQueue.h"

#include "engine/render/Device.h"
#include "engine/render/Shader.h"

namespace engine {

void CompileQueue::Clear() {
    m_Threads.reset();
    m_Tasks.clear();
    m_Done = m_Listed = 0;
    m_Slices = 0;
    m_IsFilling = false;
}

void CompileQueue::Fill(const std::function<void()>& call) {
    m_IsFilling = true;
    call();
    m_IsFilling = false;
}

void CompileQueue::Add(std::function<void(CompileThreads*)> task) {
    if (!m_IsFilling) return task(nullptr);
    const auto keywords = Shader::GlobalKeywords();
    m_Tasks.push_back({std::move(task), {keywords.begin(), keywords.end()}, Quality::Current()});
}

void CompileQueue::Advance() {
    constexpr std::chrono::milliseconds Slice(100);
    constexpr int Patience = 3; // slices, in which a third is done when the driver has all programs stored
    // Tested once, in the fourth slice: of 90 tasks, fewer than 30 done can bring in the threads.
    if (m_Slices++ == Patience && m_Done < m_Tasks.size() / 3 && CompileThreads::AreUseful())
        m_Threads = std::make_unique<CompileThreads>();
    const auto end = std::chrono::steady_clock::now() + Slice;
    const auto keywords = Shader::GlobalKeywords();
    const std::vector<Name> keywordsBefore(keywords.begin(), keywords.end());
    const Quality qualityBefore = Quality::Current();
    while (m_Done < m_Tasks.size() && std::chrono::steady_clock::now() < end) {
        const bool isListed = !m_Threads || m_Listed == m_Tasks.size();
        const Task& task = m_Tasks[isListed ? m_Done++ : m_Listed++];
        // Keeps both counts equal without threads, so that listing later starts at the first task
        // not yet done.
        if (!m_Threads) m_Listed = m_Done;
        Shader::SetGlobalKeywords(task.keywords);
        Quality::Current() = task.quality;
        task.run(isListed ? nullptr : m_Threads.get());
        if (m_Threads && isListed) Device::Finish(); // or the slice would count what is only queued
    }
    Shader::SetGlobalKeywords(keywordsBefore);
    Quality::Current() = qualityBefore;
    // Also ends the threads; with nothing queued it keeps m_Slices at 0.
    if (m_Done == m_Tasks.size()) Clear();
}

}
