/*
 * Keeps a fixed stock of components that are children of its own object and lends them out at
 * random. On creation every item found goes through Push, which parks it under an inactive holder;
 * Pop moves one to the scene's root and notes it as used until Push brings it back. The list of
 * all items changes only when SubstituteItem swaps one for another.
 */
#pragma once
#include "engine/math/Random.h"
#include "foundation/app/BaseBehaviour.h"

namespace App {

/// Hands out the ready-made components of one type that lie below it, and takes them back.
template <class T>
class Pooler : public BaseBehaviour {
public:
    using Items = engine::List<engine::Ref<T>>;

    /// Any of them; nothing when all are out.
    virtual engine::Ref<T> Pop() {
        if (IsEmpty()) return {};
        // The upper end is excluded: with 3 items waiting the index is 0, 1 or 2.
        const int index = engine::Random::Range(0, pooledItems.Count());
        const engine::Ref<T> item = pooledItems[index];
        pooledItems.RemoveAt(index);
        used.Add(item);
        item->Sceneling()->SetParent({});
        return item;
    }
    void Push(const engine::Ref<T>& item) {
        // Returning an item twice leaves a single entry, so Pop cannot lend it to two users.
        pooledItems.AddUnique(item);
        used.Remove(item);
        item->Sceneling()->SetParent(parentForUnused);
    }
    /// In place of one that is not out, which is destroyed.
    void SubstituteItem(const engine::Ref<T>& subItem) {
        const engine::Ref<T> old = FindUnusedItem();
        // With every item out there is nothing to replace, and subItem is neither added nor
        // parked.
        if (!old) return;
        pooledItems.Remove(old);
        allItems.Remove(old);
        old->Sceneling()->Destroy();
        allItems.Add(subItem);
        Push(subItem);
    }

    bool OwningItem(const engine::Ref<T>& item) const { return allItems.Contains(item); }
    bool IsEmpty() const { return pooledItems.IsEmpty(); }
    int Count() const { return pooledItems.Count(); }
    const Items& AllItems() const { return allItems; }
    engine::Ref<T> FindUnusedItem() const {
        const auto* found = allItems.Find([this](const engine::Ref<T>& item) { return !ExistsInUsedItems(item); });
        return found ? *found : nullptr;
    }
    bool ExistsInUsedItems(const engine::Ref<T>& item) const { return used.Contains(item); }
    bool ExistsInPooledItems(const engine::Ref<T>& item) const { return pooledItems.Contains(item); }

protected:
    void OnObjectCreated() override {
        // The holder must exist before the loop below, as Push parks the items under it.
        parentForUnused = engine::Sceneling::Create("PooledItems", Sceneling());
        parentForUnused->SetActive(false);
        Sceneling()->FindAllInChildren(allItems);
        for (const auto& item : allItems) Push(item);
    }

    Items used, pooledItems, allItems;
    engine::Ref<engine::Sceneling> parentForUnused;
};

}
