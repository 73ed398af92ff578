#pragma once
#include "engine/core/List.h"
#include "engine/core/Ref.h"

namespace App {

/// How a helper hands out one element of a list. Records that lie in the list itself come by reference, so that the
/// caller can tell "none" and works on the record, not on a copy; everything else comes by value.
template <class T>
using Element = std::conditional_t<std::is_base_of_v<engine::Object, T>, engine::Ref<T>, std::remove_cv_t<T>>;
template <class Items>
using ElementOf = Element<std::remove_reference_t<decltype(std::declval<Items&>()[0])>>;

namespace detail {

template <class T>
Element<T> Pick(T& item) {
    if constexpr (std::is_base_of_v<engine::Object, T>)
        return &item;
    else
        return item;
}

template <class T, class Other>
bool IsSame(const T& item, const Other& other) {
    if constexpr (std::is_base_of_v<engine::Object, T>)
        return other == &item;
    else
        return item == other;
}

/// -1 when absent.
template <class Items, class Other>
int IndexOf(const Items& items, const Other& other) {
    for (size_t i = 0, count = std::size(items); i < count; ++i)
        if (IsSame(items[i], other)) return int(i);
    return -1;
}

/// Never filled. A destroyed object is still something.
template <class T>
bool IsNothing(const T& item) {
    if constexpr (requires {
                      item.IsEmpty();
                      item.operator->();
                  })
        return item.IsEmpty();
    else if constexpr (requires {
                           item.operator->();
                           bool(item);
                       } || std::is_pointer_v<T>)
        return !item;
    else
        return false;
}

/// A callback that may be missing is a pointer or a std::function; a lambda never is.
template <class F>
bool IsSet(const F& function) {
    if constexpr (std::is_constructible_v<F, std::nullptr_t>)
        return function != nullptr;
    else
        return true;
}

}
}
