#pragma once
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"
#include "foundation/gui/controls/BatchedItemLists.h"

namespace App {

/// The rules by which a long list keeps only the entries around its visible part loaded. A result has `IsVisible` and
/// `LoadResultState`.
struct LoadWindow {
    static bool IsInView(const engine::ScrollView& scroll, const engine::Sceneling& entry) {
        const engine::Ref<engine::RectTransform> viewport = scroll.Viewport();
        const engine::Vector3 local = viewport->Sceneling()->PointToLocal(entry.Position());
        return viewport->LocalRect().Contains({local.x, local.y});
    }

    template <class Result>
    static void MarkFirstBatch(engine::List<Result>& results, int count) {
        for (int i = 0; i < std::min(count, results.Count()); ++i)
            results[i].LoadResultState = LoadRequestState::IsRequiredLoad;
    }

    /// One frame's check: visibility first, and the load window only once that is stable. True when anything changed.
    template <class Result, class IsVisible>
    static bool Check(engine::List<Result>& results, int before, int after, IsVisible isVisible) {
        bool isChanged = false;
        int first = -1, last = -1;
        for (int i = 0; i < results.Count(); ++i) {
            const bool visible = isVisible(results[i]);
            isChanged |= std::exchange(results[i].IsVisible, visible) != visible;
            if (visible && first < 0) first = i;
            if (visible) last = i;
        }
        if (isChanged || first < 0) return isChanged;
        for (int i = 0; i < results.Count(); ++i) {
            const auto state = i >= first - before && i <= last + after ? LoadRequestState::IsRequiredLoad
                                                                        : LoadRequestState::IsRequiredDestroy;
            isChanged |= std::exchange(results[i].LoadResultState, state) != state;
        }
        return isChanged;
    }
};

}
