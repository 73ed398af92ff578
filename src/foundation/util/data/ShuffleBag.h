#pragma once
#include "engine/core/Log.h"
#include "foundation/util/extensions/CollectionExtensions.h"

namespace App {

/// Draws each item once in random order, then all of them again. What is added or loaded joins with the next round.
template <class T>
class ShuffleBag {
public:
    explicit ShuffleBag(int size = 4) {
        m_Items.Reserve(size);
        m_Bag.Reserve(size);
    }

    int Count() const { return m_Items.Count(); } ///< of all items, drawn or not
    void Add(T item) { m_Items.Add(std::move(item)); }
    /// In place of all items so far; null ones are left out.
    void Load(const engine::List<T>& initialItems) {
        if (initialItems.IsEmpty()) engine::Log::Error("Shuffle bag must have at least one item");
        m_Items.Clear();
        AddRangeNotNull(m_Items, initialItems);
    }
    void Reload() { m_Bag = m_Items; }
    /// Nothing when there are no items.
    T GetNext() {
        if (m_Items.IsEmpty()) return {};
        if (m_Bag.IsEmpty()) Reload();
        return GetAndRemoveAt(m_Bag, engine::Random::Range(0, m_Bag.Count()));
    }
    void Clear() {
        m_Items.Clear();
        m_Bag.Clear();
    }

private:
    engine::List<T> m_Items, m_Bag;
};

}
