#pragma once
#include "engine/scene/Sceneling.h"

namespace App {

/// An item that a pool shows and hides instead of destroying it.
class IToggleActive {
public:
    virtual ~IToggleActive() = default;
    virtual void ToggleActive(bool isActive) = 0;
};

/// A pool of plain objects, or of components that implement `IToggleActive`. The item returned last is handed out
/// first.
template <class T>
class GenericPool {
public:
    using Item = engine::Ref<T>;

    GenericPool() = default;
    explicit GenericPool(std::function<Item()> generator) : _objectGenerator(std::move(generator)) {}
    /// Whether it can hand out items.
    explicit operator bool() const { return bool(_objectGenerator); }

    const engine::List<Item>& activeItems() const { return m_ActiveItems; }
    const engine::List<Item>& cachedItems() const { return _objects; }
    int activeItemCount() const { return m_ActiveItems.Count(); }

    Item Get() {
        const Item item = _objects.IsEmpty() ? _objectGenerator() : _objects.TakeLast();
        Toggle(item, true);
        m_ActiveItems.Add(item);
        return item;
    }
    /// False, and no change, for an item that is not handed out.
    bool Return(Item item) {
        if (!m_ActiveItems.Remove(item)) return false;
        if (!item) return true;
        Toggle(item, false);
        _objects.Add(item);
        return true;
    }
    void ReturnAll() {
        while (!m_ActiveItems.IsEmpty()) Return(m_ActiveItems.Last());
    }
    /// Empties the pool; `release` decides what becomes of the items.
    void ReleasePool(const std::function<void(const Item&)>& release) {
        ReturnAll();
        while (!_objects.IsEmpty())
            if (const Item item = _objects.TakeLast(); item && release) release(item);
    }
    /// Sorts the active items like their objects in the hierarchy.
    void OrderActiveItems() {
        std::ranges::stable_sort(m_ActiveItems.Span(), {},
                                 [](const Item& item) { return item->Sceneling()->SiblingIndex(); });
    }
    template <class Test>
    Item FindActive(Test test) const {
        const Item* found = m_ActiveItems.Find([&](const Item& item) { return item && test(*item); });
        return found ? *found : Item();
    }

private:
    static void Toggle(const Item& item, bool isActive) {
        if constexpr (std::is_same_v<T, engine::Sceneling>)
            item->SetActive(isActive);
        else
            item->ToggleActive(isActive);
    }

    engine::List<Item> m_ActiveItems, _objects;
    std::function<Item()> _objectGenerator;
};

/// A pool that instantiates a template below `parent`. Without a template it is empty and tests false.
template <class T, class BlueprintHandle>
GenericPool<T> PoolOf(const BlueprintHandle& blueprint, const engine::Ref<engine::Sceneling>& parent) {
    if (!blueprint) return {};
    return GenericPool<T>([blueprint, parent] { return blueprint->Instantiate(parent)->template FindComponent<T>(); });
}

}
