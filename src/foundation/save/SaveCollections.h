/*
 * Gives save entities two kinds of string storage, a row addressed by index and a set of ids, both
 * kept under one key of the owning entity. Values are read from the entity by LoadData, changed in
 * memory, and written back by SaveData. Changes made through the methods are notified, while
 * direct writes to the row's public Array need RiseOnNotifyPropertyChanged afterwards. In a cloud
 * merge both take the cloud's values under PreferCloud and otherwise keep their own.
 */
#pragma once
#include "foundation/save/cloud/CloudSaveEntity.h"

namespace App {

/// A row of a fixed length.
template <class TType>
class SaveArrayProperty : public SavePropertyBase {
public:
    // The array passed in also sets the length that StringSaveArrayProperty keeps when it loads.
    SaveArrayProperty(AbstractSaveEntity& entity, std::string key, engine::List<TType> array,
                      std::function<void()> savedAction)
        : Array(std::move(array)), m_AbstractSaveEntity(entity) {
        EntityKey = std::move(key);
        PropertySavedAction = std::move(savedAction);
    }
    engine::List<TType> Array;

    // The index must lie between 0 and Count() - 1; the cast turns a negative one into a huge
    // number.
    void SetItemAtIndex(const TType& item, int index) {
        Array[size_t(index)] = item;
        OnNotifyPropertyChanged();
    }
    /// After items of `Array` were changed in place.
    void RiseOnNotifyPropertyChanged() { OnNotifyPropertyChanged(); }
    // The local length stays: with three local items and two from the cloud, the third becomes an
    // empty value, and a fourth from the cloud is dropped.
    void MergeCloudData(const engine::List<TType>* cloudArray, const CloudInfoData* cloudInfoData) {
        if (!cloudArray || !cloudInfoData || cloudInfoData->ResolveType() != CloudResolveType::PreferCloud) return;
        for (int i = 0; i < Array.Count(); ++i)
            SetItemAtIndex(i < cloudArray->Count() ? (*cloudArray)[size_t(i)] : TType(), i);
    }
    bool CanSave() const override { return IsLoaded() && IsChanged(); }

protected:
    void DeleteData() override { m_AbstractSaveEntity.DeleteParam(EntityKey); }

    // Held by reference, so the entity must outlive the property.
    AbstractSaveEntity& m_AbstractSaveEntity;
};

class StringSaveArrayProperty final : public SaveArrayProperty<std::string> {
public:
    using SaveArrayProperty::SaveArrayProperty;

private:
    void LoadData() override;
    void SaveData() override { m_AbstractSaveEntity.SaveParam(EntityKey, Array); }
    void OnCreateMockData() override { Array = {"aaa", "bbb", "ccc"}; }
};

/// Ids, each once, in the order they came.
class HashSetStringSaveCollectionProperty final : public SavePropertyBase {
public:
    HashSetStringSaveCollectionProperty(AbstractSaveEntity& entity, std::string key,
                                        std::function<void()> savedAction = {});

    // Refers to the live list, so don't add or remove while walking through it.
    const engine::List<std::string>& Collection() const { return m_Collection; }
    int Count() const { return m_Collection.Count(); }
    bool Contains(const std::string& item) const { return m_Collection.Contains(item); }
    auto begin() const { return m_Collection.begin(); }
    auto end() const { return m_Collection.end(); }

    void Add(const std::string& item);
    bool Remove(const std::string& item); ///< false when it was not there
    void Clear();
    void AddRangeUnique(const engine::List<std::string>& items);
    bool IsEntityKey(std::string_view key) const { return EntityKey == key; }
    /// Only when the player prefers the cloud.
    void MergeCloudData(const engine::List<std::string>* cloudSet, const CloudInfoData* cloudInfoData);
    bool CanSave() const override { return IsLoaded() && IsChanged(); }

private:
    void LoadData() override { m_Collection = m_AbstractSaveEntity.GetStringHashSet(EntityKey); }
    void SaveData() override { m_AbstractSaveEntity.SaveParam(EntityKey, m_Collection); }
    void DeleteData() override { m_AbstractSaveEntity.DeleteParam(EntityKey); }
    // Adds to what is there and notifies, as a real change would.
    void OnCreateMockData() override { AddRangeUnique({"aaa", "bbb", "ccc"}); }

    AbstractSaveEntity& m_AbstractSaveEntity;
    engine::List<std::string> m_Collection;
};

}
