#include "engine/render/CompileQueue.h"

#include "engine/render/Shader.h"

namespace engine {

void CompileQueue::Clear() {
    m_Tasks.clear();
    m_Done = 0;
}

void CompileQueue::Fill(const std::function<void()>& call) {
    m_IsFilling = true;
    call();
    m_IsFilling = false;
}

void CompileQueue::Add(std::function<void()> task) {
    if (!m_IsFilling) return task();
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
        const Task& task = m_Tasks[m_Done++];
        Shader::SetGlobalKeywords(task.keywords);
        Quality::Current() = task.quality;
        task.run();
    }
    Shader::SetGlobalKeywords(keywordsBefore);
    Quality::Current() = qualityBefore;
    if (m_Done == m_Tasks.size()) Clear();
}

}
