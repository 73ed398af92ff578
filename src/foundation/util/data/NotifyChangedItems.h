/*
 * Sorts a change between two states into items added, removed and unchanged. A provider's
 * GetNotifyChangedItems hands the init data to three methods that derived classes implement, and
 * packs their lists into one NotifyChangedItems. Add helps those methods to fill a list without
 * duplicates.
 */
#pragma once
#include "foundation/util/extensions/Element.h"

namespace App {

/// What a provider compares: derived classes carry the states before and after.
struct NotifyChangedInitDataBase {};

/// What became of a set of things.
template <class T>
class NotifyChangedItems {
public:
    NotifyChangedItems() = default;
    NotifyChangedItems(engine::List<T> addedItems, engine::List<T> removedItems, engine::List<T> noChangedItems) {
        Initialize(std::move(addedItems), std::move(removedItems), std::move(noChangedItems));
    }
    // Replaces all three lists, so nothing of an earlier result stays.
    void Initialize(engine::List<T> addedItems, engine::List<T> removedItems, engine::List<T> noChangedItems) {
        m_AddedItems = std::move(addedItems);
        m_RemovedItems = std::move(removedItems);
        m_NoChangedItems = std::move(noChangedItems);
    }

    const engine::List<T>& AddedItems() const { return m_AddedItems; }
    const engine::List<T>& RemovedItems() const { return m_RemovedItems; }
    const engine::List<T>& NoChangedItems() const {
        return m_NoChangedItems;
    } ///< empty when the provider does not ask for them

private:
    engine::List<T> m_AddedItems, m_RemovedItems, m_NoChangedItems;
};

template <class T, class InitData>
class NotifyChangedItemsProviderBase {
    static_assert(std::is_base_of_v<NotifyChangedInitDataBase, InitData>);
public:
    virtual ~NotifyChangedItemsProviderBase() = default;
    NotifyChangedItems<T> GetNotifyChangedItems(const InitData& initData) {
        return GetNotifyChangedItems_Internal(initData);
    }

protected:
    virtual NotifyChangedItems<T> GetNotifyChangedItems_Internal(const InitData& initData) {
        // Derived classes are asked in this order: added, removed, then unchanged.
        auto added = GetAddedItems(initData);
        auto removed = GetRemovedItems(initData);
        return {std::move(added), std::move(removed), GetNotChangedItems(initData)};
    }
    /// Unless an item in the list speaks against it.
    virtual void Add(const T& addItem, engine::List<T>& items) {
        // With 1 and 2 in the list and the test below, 2 is refused at the second item and 3 is
        // appended; an empty list takes its first item untested. Each call scans the list, which
        // adds up when many items are added.
        for (const T& item : items)
            if (!CanAddItem_Internal(addItem, item)) return;
        items.Add(addItem);
    }
    virtual bool CanAddItem_Internal(const T& addItem, const T& existsItem) {
        // An entry that counts as nothing blocks no item, not even an equal one, so such entries
        // can occur more than once.
        return detail::IsNothing(existsItem) || !(addItem == existsItem);
    }
    virtual engine::List<T> GetAddedItems(const InitData& initData) = 0;
    virtual engine::List<T> GetRemovedItems(const InitData& initData) = 0;
    virtual engine::List<T> GetNotChangedItems(const InitData& initData) = 0;
};

}
