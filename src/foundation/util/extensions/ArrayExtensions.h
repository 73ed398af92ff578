#pragma once
#include "foundation/util/extensions/CollectionExtensions.h"

namespace App {

/// For lists of a fixed length: authored ones and the buffers of queries.
inline namespace ArrayExtensions {

using CollectionExtensions::ForEach;

/// Every element as new; the length stays.
template <class Items>
void Clear(Items&& array) {
    for (auto& item : array) item = std::remove_reference_t<decltype(item)>();
}
template <class Items>
void SetDefaulValues(Items&& array) {
    Clear(array);
}

/// -1 when absent.
template <class Items>
int IndexOf(const Items& array, const ElementOf<Items>& item) {
    return detail::IndexOf(array, item);
}
template <class Items>
bool Contains(const Items& array, const ElementOf<Items>& item) {
    return detail::IndexOf(array, item) >= 0;
}
template <class Items>
int SafeLength(const Items& array) {
    return int(std::size(array));
}
template <class Items>
ElementOf<Items> GetRandom(Items&& array) {
    return GetRandomElement(array);
}

}
}
