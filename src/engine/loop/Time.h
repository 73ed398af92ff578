#pragma once

namespace engine {

/// The loop's clocks, in seconds. Compare frame counters, not times, to test for "the same frame".
class Time {
public:
    /// Since the last frame, scaled; the step's length while physics runs.
    static float Delta() { return s_Delta; }
    static float UnscaledDelta() { return s_UnscaledDelta; }
    /// Scaled time since the start; physics time while physics runs.
    static double Now() { return s_Now; }
    static double UnscaledNow() { return s_UnscaledNow; }
    /// Real time since the start, also within a frame.
    static double SinceStart();
    static double SinceSceneLoaded() { return s_Now - s_SceneLoaded; }

    static double PhysicsNow() { return s_PhysicsNow; }
    static float PhysicsDelta() { return s_PhysicsDelta; } ///< 0.02 unless code sets another
    static void SetPhysicsDelta(float seconds);
    static bool IsInPhysicsStep() { return s_IsInPhysicsStep; }
    /// The interpolation factor between the last physics step (0) and the next (1).
    static float StepFraction() { return s_StepFraction; }

    static int64_t Frame() { return s_Frame; }
    static int64_t PhysicsStep() { return s_PhysicsStep; }

    static float Scale() { return s_Scale; }
    /// 1, 0.0001 for a pause, or between; 0 and less become 0.0001.
    static void SetScale(float scale);

private:
    friend class Loop;
    friend class Scenes;
    static float s_Delta, s_UnscaledDelta, s_PhysicsDelta, s_Scale, s_StepFraction;
    static double s_Now, s_UnscaledNow, s_PhysicsNow, s_SceneLoaded;
    static int64_t s_Frame, s_PhysicsStep;
    static bool s_IsInPhysicsStep;
};

}
