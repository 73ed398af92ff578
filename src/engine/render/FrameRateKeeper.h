#pragma once

namespace engine {

/// Holds 30 frames a second: while frames take longer, it trades quality for time, a step a second, and takes them back
/// when there is room again. `Quality::relief` counts the steps.
class FrameRateKeeper {
public:
    /// What a frame took, waits for the frame limit left out.
    void Add(float seconds);

private:
    float m_Average = 0; ///< seconds
    float m_Elapsed = 0; ///< since the last decision
    int m_Calm = 0;      ///< seconds in a row with room to spare
    static constexpr int ShortestPatience = 3;
    int m_Patience = ShortestPatience; ///< calm seconds before a step is taken back
    int m_SinceRelaxed = 1000;         ///< seconds
};

}
