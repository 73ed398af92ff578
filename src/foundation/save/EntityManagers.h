/*
 * Connects saved entities to the owner that loads, saves and merges them. One template keeps many
 * entities, found or made by id, and the other wraps a single one. Both register their entities
 * with the owner's listener, which lets the owner reach them as properties. In the manager of
 * many, a subclass supplies the lookup, the creation and the merge, and its CreateSaveEntity is
 * expected to end in Join. Loading sets the flag that Save depends on.
 */
#pragma once
#include "foundation/save/cloud/CloudSaveEntity.h"

namespace App {

class IGameConfig;

/// Entities of one kind, one for each id, made when they are first asked for or loaded.
template <class TSaveEntity, class TIDType>
class SaveEntitiesManagerBase : public ISaveEntityDataManager {
public:
    // The parent is kept by reference and must outlive the manager. When it is no
    // INotifyPropertyListener the cast gives null, and Join then skips the registration.
    SaveEntitiesManagerBase(std::string entityKey, AbstractSaveEntity& parentEntity,
                            const engine::Ref<IGameConfig>& gameConfig, bool isLoadOnRequest, int itemsCapacity,
                            std::function<void()> onSavedAction)
        : m_EntityKey(std::move(entityKey)),
          m_ParentEntity(parentEntity),
          m_NotifyPropertyListener(dynamic_cast<INotifyPropertyListener*>(&parentEntity)),
          m_GameConfig(gameConfig),
          m_OnSavedAction(std::move(onSavedAction)),
          m_IsLoadOnDemand(isLoadOnRequest) {
        Items.Reserve(itemsCapacity);
    }
    engine::List<std::shared_ptr<TSaveEntity>> Items;

    bool IsLoadOnDemand() const override { return m_IsLoadOnDemand; }
    void SetIsLoadOnDemand(bool value) { m_IsLoadOnDemand = value; }
    bool IsLoaded() const override { return m_IsLoaded; }
    bool IsAllowed() const override { return m_IsAllowed; }
    void SetIsAllowed(bool value) { m_IsAllowed = value; }

    /// Nothing for ids that the game does not know.
    engine::Ref<TSaveEntity> GetOrCreateSaveEntity(const TIDType& id) {
        // The shared pointer ends with this line; the entity lives on because Join has put it in
        // Items. The result is also null when CanCreateID refuses the id or when a copy has
        // nothing for it.
        return m_IsAllowed ? GetOrCreateSaveEntity_Internal(id).get() : nullptr;
    }
    // Only looks; unlike GetOrCreateSaveEntity it makes nothing.
    virtual bool IsLoadedSaveEntity(const TIDType& id) const { return bool(FindSaveEntity(id)); }

    void Load() override {
        // Entities made while the scope lives belong to the parent's store.
        const PrefStoreExt::Scope scope(m_ParentEntity.Store());
        Load_Internal();
        // Set only after Load_Internal has returned. If that throws, the manager stays unloaded
        // and Save leaves the stored data alone.
        m_IsLoaded = true;
    }
    void CheckLoad() {
        if (!m_IsLoaded) Load();
    }
    void Save() override {
        if (m_IsAllowed && m_IsLoaded) Save_Internal();
    }
    void Delete() override {
        // Delete_Internal walks Items, so the entities must be there first, or their stored data
        // would be left behind.
        CheckLoad();
        Delete_Internal();
    }
    void Dump() {
        CheckLoad();
        Dump_Internal();
    }
    void MergeCloudData(engine::List<std::shared_ptr<TSaveEntity>>* cloudItems, const CloudInfoData* cloudInfoData) {
        // No list from the cloud means no change here.
        if (!cloudItems) return;
        // Lent to OnCloudDataMerge for the length of the call; the caller keeps ownership.
        m_CloudInfoData = cloudInfoData;
        OnCloudDataMerge(*cloudItems);
        m_CloudInfoData = nullptr;
    }
    void MergeFrom(SaveEntitiesManagerBase& cloud, const CloudInfoData* cloudInfoData) {
        MergeCloudData(&cloud.Items, cloudInfoData);
    }

protected:
    virtual std::shared_ptr<TSaveEntity> GetOrCreateSaveEntity_Internal(const TIDType& id) {
        // Asking again for an id gives the same entity, which keeps one entity for each id.
        if (auto found = FindSaveEntity(id)) return found;
        const PrefStoreExt::Scope scope(m_ParentEntity.Store()); // the child of a copy belongs to that copy
        return CanCreateID(id) ? CreateSaveEntity(id) : nullptr;
    }
    virtual bool CanCreateID(const TIDType&) const { return true; }
    virtual void Save_Internal() {
        for (const auto& item : Items) item->Save();
    }
    virtual void Delete_Internal() {
        for (const auto& item : Items) item->Delete();
    }
    virtual void Dump_Internal() {
        for (const auto& item : Items) item->Dump();
    }
    /// Asks for every known id.
    virtual void Load_Internal() = 0;
    virtual std::shared_ptr<TSaveEntity> FindSaveEntity(const TIDType& id) const = 0;
    /// Makes it and hands it to `Join`.
    virtual std::shared_ptr<TSaveEntity> CreateSaveEntity(const TIDType& id) = 0;
    virtual void OnCloudDataMerge(engine::List<std::shared_ptr<TSaveEntity>>& cloudItems) = 0;

    std::shared_ptr<TSaveEntity> Join(std::shared_ptr<TSaveEntity> entity) {
        // Must come before the registration: an entity dropped here is freed, and the listener
        // would otherwise keep a pointer to it.
        if (m_ParentEntity.IsCopy() && !entity->IsStored() && !entity->IsForCloud())
            return nullptr; // a copy holds what says something
        if (m_NotifyPropertyListener) m_NotifyPropertyListener->RegisterPropertyBase(*entity);
        // Kept before it loads, so that a Load that throws does not free an entity the listener
        // already knows.
        Items.AddUnique(entity);
        entity->Load();
        return entity;
    }
    template <class Test>
    std::shared_ptr<TSaveEntity> FindItem(Test test) const {
        // Find gives a pointer to the list's element, or null when no entity passes the test.
        const auto* found = Items.Find([&](const auto& item) { return test(*item); });
        return found ? *found : nullptr;
    }

    const std::string m_EntityKey;
    AbstractSaveEntity& m_ParentEntity;
    INotifyPropertyListener* const m_NotifyPropertyListener;
    const engine::Ref<IGameConfig> m_GameConfig;
    const CloudInfoData* m_CloudInfoData = nullptr; ///< while a merge runs
    const std::function<void()> m_OnSavedAction;

private:
    bool m_IsAllowed = true, m_IsLoadOnDemand, m_IsLoaded = false;
};

/// A single entity, loaded when it is first asked for.
template <class TSaveEntity>
class SaveEntityManagerBase : public ISaveEntityDataManager {
public:
    // Without a listener the owner calls RegisterEntity later, as PlayerSaveEntity does to settle
    // the order of registration itself.
    SaveEntityManagerBase(std::unique_ptr<TSaveEntity> entity, INotifyPropertyListener* notifyPropertyListener)
        : m_Entity(std::move(entity)) {
        if (notifyPropertyListener) RegisterEntity(*notifyPropertyListener);
    }
    void RegisterEntity(INotifyPropertyListener& listener) { listener.RegisterPropertyBase(*m_Entity); }
    TSaveEntity& Entity() const {
        // Only this way in loads the entity; the status methods below go to m_Entity directly, so
        // asking IsLoaded does not cause a load.
        m_Entity->CheckLoad();
        return *m_Entity;
    }
    bool IsSaveDirty() const { return m_Entity->IsSaveDirty; }
    void SetIsSaveDirty(bool value) { m_Entity->IsSaveDirty = value; }

    bool IsLoadOnDemand() const override { return m_Entity->IsLoadOnDemand(); }
    bool IsLoaded() const override { return m_Entity->IsLoaded(); }
    bool IsAllowed() const override { return m_Entity->IsAllowed(); }
    void Load() override { m_Entity->Load(); }
    void Save() override { m_Entity->Save(); }
    void Delete() override { m_Entity->Delete(); }
    CloudSaveEntityBase* CloudEntity() override { return m_Entity.get(); }
    void Dump() { m_Entity->Dump(); }
    void MergeCloudData(TSaveEntity* cloudEntity, const CloudInfoData* cloudInfoData) {
        // Going through Entity() loads the own data first, so the cloud's is merged with what is
        // stored and not with default values.
        if (cloudEntity) Entity().MergeCloudData(cloudEntity, cloudInfoData);
    }
    void MergeFrom(SaveEntityManagerBase& cloud, const CloudInfoData* cloudInfoData) {
        // Entity() loads the cloud's side as well.
        MergeCloudData(&cloud.Entity(), cloudInfoData);
    }

private:
    std::unique_ptr<TSaveEntity> m_Entity;
};

}
