/*
 * Loads the string row at its fixed length and carries out changes to the string set, reporting
 * them through OnNotifyPropertyChanged.
 */
#include "foundation/save/SaveCollections.h"

namespace App {

using engine::List;

void StringSaveArrayProperty::LoadData() {
    // Taken before the load replaces Array: with three items in place and five stored, three
    // remain.
    const int length = Array.Count();
    Array = m_AbstractSaveEntity.GetStringArray(EntityKey, {}, length);
    Array.Resize(size_t(length)); // also of what another version has stored
}

HashSetStringSaveCollectionProperty::HashSetStringSaveCollectionProperty(AbstractSaveEntity& entity, std::string key,
                                                                         std::function<void()> savedAction)
    : m_AbstractSaveEntity(entity) {
    EntityKey = std::move(key);
    PropertySavedAction = std::move(savedAction);
}

// Notifies even when the item was there already and the set stays as it was.
void HashSetStringSaveCollectionProperty::Add(const std::string& item) {
    m_Collection.AddUnique(item);
    OnNotifyPropertyChanged();
}

bool HashSetStringSaveCollectionProperty::Remove(const std::string& item) {
    const bool wasThere = m_Collection.Remove(item);
    OnNotifyPropertyChanged();
    return wasThere;
}

// An already empty set sends no notification.
void HashSetStringSaveCollectionProperty::Clear() {
    if (m_Collection.IsEmpty()) return;
    m_Collection.Clear();
    OnNotifyPropertyChanged();
}

void HashSetStringSaveCollectionProperty::AddRangeUnique(const List<std::string>& items) {
    for (const std::string& item : items) m_Collection.AddUnique(item);
    OnNotifyPropertyChanged();
}

// A null cloudSet counts as an empty one when the cloud is preferred: the local ids go and none
// come in.
void HashSetStringSaveCollectionProperty::MergeCloudData(const List<std::string>* cloudSet,
                                                         const CloudInfoData* cloudInfoData) {
    if (!cloudInfoData || cloudInfoData->ResolveType() != CloudResolveType::PreferCloud) return;
    Clear();
    if (cloudSet) AddRangeUnique(*cloudSet);
}

}
