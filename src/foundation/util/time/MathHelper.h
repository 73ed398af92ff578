#pragma once
#include "engine/core/List.h"
#include "engine/math/Vector.h"

namespace App {

struct MathHelper {
    /// Stops at the largest and smallest number in place of running over.
    static int Truncate(double amount) {
        return int(
            std::clamp<double>(std::trunc(amount), std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
    }
    /// Asked every frame, it says yes so many times a minute on average.
    static bool HitProbabilityPerMinute(float hitPerMinute, float deltaTime);
    /// Where the endless line through two points meets the sphere: no, one or two points, in the line's direction.
    static engine::List<engine::Vector3> LineCircleIntersection(engine::Vector3 center, float radius,
                                                                engine::Vector3 rayStart, engine::Vector3 rayEnd);
    /// What two segments of one line share. False, and two zero vectors, when they lie apart.
    static bool GetParallelIntersection(engine::Vector3 begin1, engine::Vector3 end1, engine::Vector3 begin2,
                                        engine::Vector3 end2, engine::Vector3& begin, engine::Vector3& end);
};

}
