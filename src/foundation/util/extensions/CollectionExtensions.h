#pragma once
#include "engine/math/Random.h"
#include "foundation/util/extensions/Element.h"

namespace App {

/// What lists lack. Works on every list that is reached by index; an empty list returns none, 0 or -1.
inline namespace CollectionExtensions {

/// Not for records that lie in the list itself: references to them would change their meaning.
template <class Items>
void Swap(Items& list, int fromIndex, int toIndex) {
    static_assert(!std::is_base_of_v<engine::Object, std::remove_reference_t<decltype(list[0])>>,
                  "Keep a list of references and reorder that");
    auto& from = list[fromIndex];
    auto& to = list[toIndex];
    if (&from != &to) std::swap(from, to);
}

template <class Items>
void Shuffle(Items& list) {
    for (int n = int(std::size(list)); n > 1;) {
        const int k = engine::Random::Range(0, n);
        Swap(list, k, --n);
    }
}

template <class Items>
ElementOf<Items> GetRandomElement(Items&& list) {
    const int count = int(std::size(list));
    if (count == 0) return {};
    return detail::Pick(list[count == 1 ? 0 : engine::Random::Range(0, count)]);
}
/// Without repeats the element moves to the front of the list, where the next such call does not look.
template <class Items>
ElementOf<Items> GetRandomElement(Items& list, bool allowRepeat) {
    const int count = int(std::size(list));
    if (allowRepeat || count < 2) return GetRandomElement(list);
    Swap(list, engine::Random::Range(1, count), 0);
    return list[0];
}

/// False when an equal item is there already.
template <class Items>
bool AddUnique(Items& list, const std::type_identity_t<typename Items::value_type>& item) {
    return list.AddUnique(item);
}

template <class Items, class Range>
void AddRangeUnique(Items& list, const Range& items) {
    for (size_t i = 0; i < std::size(items); ++i) list.AddUnique(items[i]);
}

template <class Items>
void AddNotNull(Items& list, const std::type_identity_t<typename Items::value_type>& item) {
    if (!detail::IsNothing(item)) list.Add(item);
}

template <class Items, class Range>
void AddRangeNotNull(Items& list, const Range& items) {
    for (const auto& item : items) AddNotNull(list, item);
}

/// -1 when absent; always 0 in a list of one element.
template <class Items>
int GetFirstIndexOf(const Items& list, const ElementOf<Items>& item) {
    return std::size(list) == 1 ? 0 : detail::IndexOf(list, item);
}

/// The first element that passes, or nothing.
template <class Items, class Match>
ElementOf<Items> Find(Items&& array, Match&& match) {
    for (size_t i = 0; i < std::size(array); ++i)
        if (match(array[i])) return detail::Pick(array[i]);
    return {};
}

/// Nothing, and the list as it was, when the index is outside.
template <class Items>
typename Items::value_type GetAndRemoveAt(Items& list, int index) {
    if (index < 0 || index >= list.Count()) return {};
    auto item = std::move(list[index]);
    list.RemoveAt(index);
    return item;
}

template <class Items, class Condition>
int Count(const Items& list, Condition&& countCondition) {
    if (!detail::IsSet(countCondition)) return int(std::size(list));
    int count = 0;
    for (const auto& item : list) count += bool(countCondition(item));
    return count;
}

/// Of floats as a float, of whole numbers as an int.
template <class Items, class Select>
auto Sum(const Items& list, Select&& getSumValue) {
    using Value = std::decay_t<decltype(getSumValue(list[0]))>;
    std::conditional_t<std::is_floating_point_v<Value>, float, uint32_t> sum = 0; // whole numbers wrap around
    if (detail::IsSet(getSumValue))
        for (size_t i = 0, count = std::size(list); i < count; ++i) sum += getSumValue(list[i]);
    if constexpr (std::is_floating_point_v<Value>)
        return sum;
    else
        return int(sum);
}

template <class Items>
int SafeCount(const Items& list) {
    return int(std::size(list));
}

template <class Items>
ElementOf<Items> GetLastOrDefault(Items&& list) {
    if (std::size(list) == 0) return {};
    return detail::Pick(list[std::size(list) - 1]);
}

/// `action` must not remove elements.
template <class Items, class Action>
void ForEach(Items&& list, Action&& action) {
    if (!detail::IsSet(action)) return;
    for (size_t i = 0, count = std::size(list); i < count; ++i) action(list[i]);
}

/// From the last to the first. `action` may change the list: each element is met at most once, and those that are
/// removed meanwhile are not.
template <class Items, class Action>
void ForEachReverse(Items& list, Action&& action) {
    if (!detail::IsSet(action)) return;
    const Items all = list;
    for (size_t i = std::size(all); i-- > 0;)
        if ((i < std::size(list) && list[i] == all[i]) || list.Contains(all[i])) action(all[i]);
}

}
}
