#include "engine/render/FrameRateKeeper.h"
#include "engine/math/Math.h"
#include "engine/render/Quality.h"

namespace engine {

static constexpr int LongestPatience = 60; ///< seconds

void FrameRateKeeper::Add(float seconds) {
    constexpr float Slow = 0.032f, Fast = 0.024f; // seconds a frame
    constexpr float Longest = 0.1f;               // of frames that count in full: loading is no reason
    seconds = std::min(seconds, Longest);
    m_Average = m_Average > 0 ? LerpUnclamped(m_Average, seconds, 0.05f) : seconds;
    m_Elapsed += seconds;
    if (m_Elapsed < 1) return;
    m_Elapsed = 0;
    int& relief = Quality::Current().relief;
    m_Calm = m_Average < Fast ? m_Calm + 1 : 0;
    ++m_SinceRelaxed;
    if (m_Average > Slow && relief < Quality::MostRelief()) {
        // Where the last step back was too much, the next one waits longer.
        m_Patience = m_SinceRelaxed < m_Patience ? std::min(m_Patience * 2, LongestPatience) : ShortestPatience;
        ++relief;
    } else if (m_Calm >= m_Patience && relief > 0) {
        --relief;
        m_Calm = m_SinceRelaxed = 0;
    }
}

}
