#pragma once
#include "engine/loop/Time.h"

namespace App {

/// The one place that pauses and resumes game time.
class TimeScaleManager {
public:
    static float TimeScale() { return engine::Time::Scale(); }
    static void SetTimeScale(float scale) { engine::Time::SetScale(scale); }
    /// A pause still creeps; going on always means full speed.
    static void SetTimeScale(bool isPause) { engine::Time::SetScale(isPause ? 0.0001f : 1.0f); }
};

}
