#pragma once
#include "engine/core/Event.h"
#include "engine/core/Map.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

/// A pooled instance. It sets `IsActive` itself when it is spawned.
class IManagedSceneling {
public:
    using ReturnToCache = engine::Listener<const engine::Ref<IManagedSceneling>&>;

    virtual ~IManagedSceneling() = default;
    virtual const std::string& AssetGUID() const = 0; ///< of its template, as handed to `Initialize`
    virtual bool IsActive() const = 0;
    /// Once, right after it was made.
    virtual void Initialize(const std::string& assetGUID, const engine::Ref<GameplayDirector>& director,
                            const ReturnToCache& returnToCache) = 0;
    /// Forgets what `Initialize` was given.
    virtual void Deinitialize() = 0;
    /// Ends its use and goes back through `returnToCache`.
    virtual void Deactivate() = 0;
    virtual void UpdateStatus(float deltaTime) = 0;
};

/// A pool of instances of many templates, all with a component T. Register templates early: an instance that has to be
/// made on demand costs a load in that frame.
template <class T>
class ObjectManager : public GameplayManager {
public:
    using Reference = engine::AssetLink<engine::Blueprint>;

    /// Ensures that this many instances exist, in use or not; loading ones count too.
    void Register(const Reference& assetReference, int preCacheAmount = 3, bool createImmediately = false) {
        if (!assetReference.IsSet()) return;
        int missing = preCacheAmount - (createImmediately ? 0 : m_Coming.GetOr(assetReference.address, 0));
        for (const engine::Ref<T>& object : m_Objects)
            missing -= object && object->AssetGUID() == assetReference.address;
        for (; missing > 0; --missing)
            createImmediately ? void(CreateObjectImmediately(assetReference)) : CreateObject(assetReference);
    }
    /// One that is not in use: the same until its caller puts it to use. Nothing for an empty reference.
    engine::Ref<T> GetInstance(const Reference& assetReference) {
        if (!assetReference.IsSet()) return {};
        const auto* found = m_Objects.Find([&](const engine::Ref<T>& object) {
            return object && !object->IsActive() && object->AssetGUID() == assetReference.address;
        });
        return found ? *found : CreateObjectImmediately(assetReference);
    }
    void Unregister(const Reference& assetReference) {
        for (int i = m_Objects.Count(); i-- > 0;) {
            const engine::Ref<T> object = m_Objects[i];
            if (object && object->AssetGUID() != assetReference.address) continue;
            m_Objects.RemoveAt(i);
            if (!object) continue;
            object->Deactivate();
            object->Deinitialize();
            object->Sceneling()->Destroy();
        }
    }

protected:
    void OnInitialize() override {
        GameplayManager::OnInitialize();
        m_CacheObject = engine::Sceneling::Create("~Cache_" + T::StaticType().Name() + "s");
    }

    engine::List<engine::Ref<T>>
        m_Objects; ///< an instance destroyed with its parent tests false until it gets replaced

private:
    engine::InstanceLoad Instantiate(const Reference& assetReference) {
        return engine::Blueprint::InstantiateAsync(assetReference.address, this, Sceneling());
    }
    void CreateObject(const Reference& assetReference) {
        ++m_Coming[assetReference.address];
        Instantiate(assetReference)
            .Then(this, [this, guid = assetReference.address](const engine::Ref<engine::Sceneling>& made) {
                --m_Coming[guid];
                if (made) InitializeObject(made, guid);
            });
    }
    engine::Ref<T> CreateObjectImmediately(const Reference& assetReference) {
        const auto made = Instantiate(assetReference).Now();
        return made ? InitializeObject(made, assetReference.address) : engine::Ref<T>();
    }
    engine::Ref<T> InitializeObject(const engine::Ref<engine::Sceneling>& made, const std::string& assetGUID) {
        const engine::Ref<T> object = made->template FindComponent<T>();
        if (!object) {
            made->Destroy();
            engine::Raise("The template '" + assetGUID + "' has no " + T::StaticType().Name());
        }
        object->Initialize(assetGUID, GameplayDirector(), {this, &ObjectManager::ReturnToCache});
        if (engine::Ref<T>* gone = m_Objects.Find([](const engine::Ref<T>& other) { return !other; }))
            *gone = object;
        else
            m_Objects.Add(object);
        ReturnToCache(object);
        return object;
    }
    void ReturnToCache(const engine::Ref<IManagedSceneling>& obj) {
        const auto component = obj.template As<engine::Component>();
        if (!component) return;
        const engine::Ref<engine::Sceneling> object = component->Sceneling();
        object->SetParent(m_CacheObject);
        object->SetLocalPosition({});
        object->SetActive(false);
    }

    engine::Map<std::string, int> m_Coming;       ///< instances on their way, by template
    engine::Ref<engine::Sceneling> m_CacheObject; ///< where those not in use are parked
};

}
