/*
 * Keeps lists of records or ids that know whether they changed, and saves one such object as JSON
 * in a single entry. The entity leaves the question of change to its data: edits mark the list or
 * a record, `IsChanged` gathers the marks, and `Save` writes the whole object and clears them.
 * After reading, `Initialize` must run before the items are used, as it drops null records that
 * the other methods would dereference.
 */
#pragma once
#include "foundation/save/cloud/CloudSaveEntity.h"

/// Records in saved lists stay where they are for all who refer to them. In the store each is a plain object.
template <class T>
    requires std::is_base_of_v<engine::Object, T>
struct engine::CustomValue<std::shared_ptr<T>> {
    static constexpr const char* name = "record";
    static std::string ToText(const std::shared_ptr<T>& record) { return record ? Records::Store(*record) : "null"; }
    static void FromText(std::shared_ptr<T>& record, std::string_view json) {
        // A new object is made each time, so whoever holds the former record keeps that one
        // unchanged. Fields missing in the JSON start from a freshly constructed `T`.
        record = json == "null" ? nullptr : std::make_shared<T>();
        if (record && !Records::Restore(*record, json)) throw Error("a record is damaged");
    }
};

namespace App {

/// A list of records that knows whether it or any of them changed. Derived classes describe `m_Items` under its stored
/// name.
template <class TSaveDataItem>
class SaveDataItemsBase : public NotifyPropertyChangedBase {
public:
    using Item = std::shared_ptr<TSaveDataItem>;
    using List = engine::List<Item>;

    const List& Items() const { return m_Items; }
    void Add(const Item& item) {
        m_Items.Add(item);
        OnNotifyPropertyChanged();
    }
    bool Remove(const Item& item) {
        const bool wasThere = m_Items.Remove(item);
        if (wasThere) OnNotifyPropertyChanged();
        return wasThere;
    }
    void Clear() {
        m_Items.Clear();
        OnNotifyPropertyChanged();
    }
    template <class Test>
    Item FindItem(Test test) const {
        // The test gets a reference, so no item may be null. The result shares ownership and stays
        // valid when the item is removed from the list.
        const Item* found = m_Items.Find([&](const Item& item) { return test(*item); });
        return found ? *found : nullptr;
    }
    /// After reading.
    void Initialize() { Initialize_Internal(); }

    // What a cloud copy brings
    void Replace(const List& items) {
        // The pointers are taken over, not the records: both lists then refer to the same objects,
        // and an edit through one shows in the other.
        m_Items = items;
        OnNotifyPropertyChanged();
    }
    void ReplaceByLonger(const List& items) {
        // With equal counts the own list stays; a longer one replaces it entirely and nothing is
        // merged.
        if (items.Count() > m_Items.Count()) Replace(items);
    }
    /// Those whose id none here has.
    template <class ID>
    void AddMissing(const List& items, ID id) {
        // Each added item is already searched for the next one, so an id that occurs twice in
        // `items` is added once. `id` may be a member pointer or a function.
        for (const Item& item : items)
            if (!FindItem([&](const TSaveDataItem& own) { return std::invoke(id, own) == std::invoke(id, *item); }))
                Add(item);
    }

    bool IsChanged() const override {
        // A change found in a record is remembered in the list's own mark, which then stays until
        // it is discarded. For records that don't track changes, only adding, removing and
        // replacing count.
        if constexpr (std::is_base_of_v<NotifyPropertyChangedBase, TSaveDataItem>)
            m_IsChanged = m_IsChanged || m_Items.Find([](const Item& item) { return item->IsChanged(); });
        return m_IsChanged;
    }

protected:
    virtual void Initialize_Internal() {
        // Stored "null" elements arrive here as empty pointers. Removing them announces nothing,
        // as it is part of loading.
        m_Items.RemoveAll([](const Item& item) { return !item; });
    }
    void DiscardNotifyChanged_Internal() override {
        // The records have to be cleared as well, or the next `IsChanged` would find their marks
        // and set the list's again.
        if constexpr (std::is_base_of_v<NotifyPropertyChangedBase, TSaveDataItem>)
            for (const Item& item : m_Items) item->DiscardNotifyChanged();
        SetIsChanged(false);
    }

    List m_Items;
};

/// Ids, each once. Derived classes describe `m_IDs`.
template <class TID>
class SimpleIDSaveDataBase : public NotifyPropertyChangedBase {
public:
    const engine::List<TID>& IDs() const { return m_IDs; }
    // Nothing to tidy, but `RecordSaveEntity` calls it on whatever data it holds.
    void Initialize() {}
    void Add(const TID& id) {
        if (m_IDs.AddUnique(id)) OnNotifyPropertyChanged();
    }
    bool Remove(const TID& id) {
        const bool wasThere = m_IDs.Remove(id);
        if (wasThere) OnNotifyPropertyChanged();
        return wasThere;
    }
    void AddMissing(const engine::List<TID>& ids) {
        for (const TID& id : ids) Add(id);
    }
    void Replace(const engine::List<TID>& ids) {
        m_IDs = ids;
        OnNotifyPropertyChanged();
    }

protected:
    engine::List<TID> m_IDs;
};

/// An entity with a single record: JSON in the parameter that is named like the entity. Written when the record
/// changed.
template <class TSaveEntity, class TData>
class RecordSaveEntity : public CloudSaveEntity<TSaveEntity> {
public:
    bool IsChanged() const override { return m_Data.IsChanged(); }
    bool CanSave() const override { return this->IsLoaded() && IsChanged(); }
    void Dump() override {}

protected:
    RecordSaveEntity(std::string_view parentKey, bool isLoadOnDemand, std::function<void()> savedAction)
        : CloudSaveEntity<TSaveEntity>(parentKey, TSaveEntity::Key, std::move(savedAction)) {
        this->SetIsLoadOnDemand(isLoadOnDemand);
    }
    // The order matters: the record is reset and read, then tidied, and only then are the marks
    // cleared, so that reading and tidying don't cause a write.
    void LoadData() override {
        this->GetRecord(TSaveEntity::Key, m_Data);
        m_Data.Initialize();
        m_Data.DiscardNotifyChanged();
    }
    void SaveData() override { this->SaveRecord(TSaveEntity::Key, m_Data); }
    void DeleteData() override { this->DeleteParam(TSaveEntity::Key); }
    // `Save` and `Delete` end up here. `IsChanged` asks only the record, so without clearing it
    // the entity would be written again at each save.
    void DiscardNotifyChanged_Internal() override {
        m_Data.DiscardNotifyChanged();
        CloudSaveEntity<TSaveEntity>::DiscardNotifyChanged_Internal();
    }
    void OnResetData() override { m_Data.ResetData(); }

    TData m_Data;
};

}
