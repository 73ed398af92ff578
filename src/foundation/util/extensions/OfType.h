#pragma once
#include "engine/core/List.h"
#include "engine/core/Ref.h"

namespace App {

/// The first entry that is a T and still exists, in the list's order; nothing when none is.
template <class T, class Item>
engine::Ref<T> FirstOfType(const engine::List<engine::Ref<Item>>& items) {
    for (const engine::Ref<Item>& item : items)
        if (const engine::Ref<T> found = item.template As<T>()) return found;
    return {};
}

/// Adds every entry that is a T, in the list's order.
template <class T, class Item>
void AllOfType(const engine::List<engine::Ref<Item>>& items, engine::List<engine::Ref<T>>& into) {
    for (const engine::Ref<Item>& item : items)
        if (const engine::Ref<T> found = item.template As<T>()) into.Add(found);
}

}
