#pragma once
#include "foundation/util/extensions/Element.h"

namespace App {

namespace detail {
struct SkipNone {
    bool operator()(const auto&) const { return false; }
};

/// Steps from `first` in the list's loop, `count` of them at most.
template <class Items, class Skip>
ElementOf<Items> MoveInLoop(Items& items, int first, int step, int count, const ElementOf<Items>& currentItem,
                            Skip& skipCondition) {
    const int size = int(std::size(items));
    for (int i = first; count-- > 0; i += step) {
        auto& item = items[(i + size) % size];
        if (!IsSet(skipCondition) || !skipCondition(item)) return Pick(item);
    }
    return currentItem;
}
}

inline namespace IListExt {

/// The next element that is not skipped, from the end on to the start; `currentItem` when there is none. The walk
/// starts at the first element when `currentItem` is not in the list.
template <class Items, class Skip = detail::SkipNone>
ElementOf<Items> MoveNextInLoop(Items&& items, const ElementOf<Items>& currentItem, Skip&& skipCondition = {}) {
    const int at = detail::IndexOf(items, currentItem);
    return detail::MoveInLoop(items, at + 1, 1, int(std::size(items)) - (at >= 0), currentItem, skipCondition);
}

/// The same backwards. The walk starts at the last element when `currentItem` is not in the list, and leaves out the
/// first.
template <class Items, class Skip = detail::SkipNone>
ElementOf<Items> MovePreviousInLoop(Items&& items, const ElementOf<Items>& currentItem, Skip&& skipCondition = {}) {
    const int at = std::max(detail::IndexOf(items, currentItem), 0);
    return detail::MoveInLoop(items, at - 1, -1, int(std::size(items)) - 1, currentItem, skipCondition);
}

}
}
