#pragma once
#include "engine/core/Ref.h"

namespace engine {
class Sceneling;
}

namespace App {

enum class TargetPriority : int32_t { Priority_1 = 1, Priority_10 = 10 };

/// One scored candidate of a lock-on search.
struct TargetInfo {
    void Set(const engine::Ref<engine::Sceneling>& transform, TargetPriority priority, float distance) {
        *this = {.Transform = transform, .Priority = priority, .IsEmpty = false, .Distance = distance};
        Score = CalculateScore();
    }
    void Reset() { *this = {}; }
    /// Inverse to the distance, and ten times higher within 100 metres.
    float CalculateScore() const {
        const float closeness = 100 / std::max(Distance, 1e-6f);
        return closeness * (closeness > 1 ? 10.0f : 1.0f) * float(Priority);
    }

    engine::Ref<engine::Sceneling> Transform;
    TargetPriority Priority{};
    bool IsEmpty = true;
    float Distance = 0; ///< metres from the shooter
    float Score = 0;
};

/// Orders of candidates: negative when x comes first. Empty records always come last.
struct TargetInfoComparer {
    /// Higher scores first.
    static int Compare(const TargetInfo& x, const TargetInfo& y) { return By(x, y, -x.Score, -y.Score); }
    /// Smaller values first.
    static int CompareByPriority(const TargetInfo& x, const TargetInfo& y) {
        return By(x, y, float(x.Priority), float(y.Priority));
    }
    static int CompareByDistance(const TargetInfo& x, const TargetInfo& y) { return By(x, y, x.Distance, y.Distance); }
    static int CompareByPriorityThenDistance(const TargetInfo& x, const TargetInfo& y) {
        const int order = CompareByPriority(x, y);
        return order != 0 ? order : CompareByDistance(x, y);
    }

private:
    static int By(const TargetInfo& x, const TargetInfo& y, float keyOfX, float keyOfY) {
        if (x.IsEmpty || y.IsEmpty) return int(x.IsEmpty) - int(y.IsEmpty);
        return int(keyOfX > keyOfY) - int(keyOfX < keyOfY);
    }
};

}
