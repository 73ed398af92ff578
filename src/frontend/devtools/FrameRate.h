#pragma once
#include "engine/loop/Time.h"
#include "engine/math/Math.h"

namespace App {

/// Counts the frames between two calls.
class FrameRate {
public:
    /// Frames in a second of real time since the last call, and begins anew.
    int Take() {
        const int64_t frame = engine::Time::Frame();
        const double time = engine::Time::UnscaledNow();
        const int rate = time > m_Time ? engine::RoundToInt(float(double(frame - m_Frame) / (time - m_Time))) : 0;
        m_Frame = frame;
        m_Time = time;
        return rate;
    }

private:
    int64_t m_Frame = engine::Time::Frame();
    double m_Time = engine::Time::UnscaledNow();
};

}
