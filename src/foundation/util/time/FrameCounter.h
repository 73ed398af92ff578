#pragma once

namespace App {

/// Lets work happen every few steps only.
class FrameCounter {
public:
    FrameCounter(float fetchInterval, float currentTimeCounter)
        : m_FetchInterval(fetchInterval), m_CurrentTimeCounter(currentTimeCounter) {}

    float FetchInterval() const { return m_FetchInterval; }
    void SetFetchInterval(float seconds) { m_FetchInterval = seconds; }
    float CurrentTimeCounter() const { return m_CurrentTimeCounter; }
    void SetCurrentTimeCounter(float seconds) { m_CurrentTimeCounter = seconds; }

    void Reset() { m_CurrentTimeCounter = 0; }
    /// The next `Fetch` is true.
    void PrepareToTrueFetch() { m_CurrentTimeCounter = m_FetchInterval; }
    /// Asked in every step: true once the interval has been gathered, which then starts anew.
    bool Fetch(float deltaTime) {
        const bool isDue = m_FetchInterval <= m_CurrentTimeCounter;
        m_CurrentTimeCounter = isDue ? 0 : m_CurrentTimeCounter + deltaTime;
        return isDue;
    }

private:
    float m_FetchInterval;      ///< seconds
    float m_CurrentTimeCounter; ///< seconds gathered since the last yes
};

}
