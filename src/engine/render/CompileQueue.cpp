#include "engine/render/CompileQueue.h"

#include "engine/render/Shader.h"

namespace engine {

void CompileQueue::Clear() {
    m_Threads.reset();
    m_Tasks.clear();
    m_Listed = m_Done = 0;
}

void CompileQueue::Fill(const std::function<void()>& call) {
    m_IsFilling = true;
    call();
    m_IsFilling = false;
    if (CompileThreads::AreUseful()) m_Threads = std::make_unique<CompileThreads>();
}

void CompileQueue::Add(std::function<void(CompileThreads*)> task) {
    if (!m_IsFilling) return task(nullptr);
    const auto keywords = Shader::GlobalKeywords();
    m_Tasks.push_back({std::move(task), {keywords.begin(), keywords.end()}, Quality::Current()});
}

void CompileQueue::Advance() {
    constexpr std::chrono::milliseconds Slice(100);
    const auto end = std::chrono::steady_clock::now() + Slice;
    const auto keywords = Shader::GlobalKeywords();
    const std::vector<Name> keywordsBefore(keywords.begin(), keywords.end());
    const Quality qualityBefore = Quality::Current();
    while (m_Done < m_Tasks.size() && std::chrono::steady_clock::now() < end) {
        const bool isFirst = m_Threads && m_Listed < m_Tasks.size();
        const Task& task = m_Tasks[isFirst ? m_Listed++ : m_Done++];
        Shader::SetGlobalKeywords(task.keywords);
        Quality::Current() = task.quality;
        task.run(isFirst ? m_Threads.get() : nullptr);
    }
    Shader::SetGlobalKeywords(keywordsBefore);
    Quality::Current() = qualityBefore;
    if (m_Done == m_Tasks.size()) Clear();
}

}
