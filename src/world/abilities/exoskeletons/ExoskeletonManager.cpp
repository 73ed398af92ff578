/*
 * Creates exoskeletons from their blueprints, synchronously or in a runlet, and decides whether a
 * returned one is kept or destroyed. Both ways of loading end in Adopt, which initializes the
 * instance, hands it a callback for its return and enters it in m_All. That list holds the worn
 * and the idle ones alike, while m_Cache holds only those waiting for reuse.
 */
#include "world/abilities/exoskeletons/ExoskeletonManager.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "foundation/settings/catalogues/ExoskeletonSettings.h"
#include "world/abilities/exoskeletons/ExoskeletonBase.h"

ENGINE_DESCRIBE(App::ExoskeletonManager::CacheData) {
    ENGINE_FIELD(ExoskeletonID);
    ENGINE_FIELD(CacheMax);
}
ENGINE_DESCRIBE(App::ExoskeletonManager) { ENGINE_FIELD(m_CacheConfig); }

namespace App {

using engine::Ref;

void ExoskeletonManager::OnInitialize() {
    m_CacheParent = engine::Sceneling::Create("~ExoskeletonsCache", Sceneling());
}

// The runlets stop first, so that no load can adopt a new instance while the list is being
// emptied. TakeLast shortens m_All by itself, so the loop ends even if an entry is empty.
void ExoskeletonManager::OnDeinitialize() {
    StopAllRunlets();
    while (!m_All.IsEmpty()) DestroyExoskeleton(m_All.TakeLast());
    m_Cache.Clear();
    m_Runlets.Clear();
}

// Searches from the end, so the instance cached last is handed out first. It stays in m_All, still
// inactive and under the cache parent, until the caller arms and attaches it.
Ref<ExoskeletonBase> ExoskeletonManager::GetExoskeletonFromCache(const Item& settings) {
    for (size_t i = m_Cache.size(); i-- > 0;) {
        const Ref<ExoskeletonBase> exoskeleton = m_Cache[i];
        if (!exoskeleton || exoskeleton->Settings() != settings) continue;
        m_Cache.RemoveAt(i);
        return exoskeleton;
    }
    return {};
}

bool ExoskeletonManager::IsInCache(const Item& settings) const {
    return m_Cache.Find(
        [&](const Ref<ExoskeletonBase>& exoskeleton) { return exoskeleton && exoskeleton->Settings() == settings; });
}

void ExoskeletonManager::CreateWeaponAsync(const Item& settings, Result result) {
    const int id = m_IdGenerator++;
    if (const auto load = StartRunlet(Load(id, settings, std::move(result)))) m_Runlets.Set(id, load);
}

// The parameters are taken by value because the coroutine goes on after the caller has returned;
// references could dangle after the co_await.
engine::Runlet ExoskeletonManager::Load(int id, Item settings, Result result) {
    const auto load =
        engine::Blueprint::InstantiateAsync(settings->m_BlueprintRef.address, this, {}, {}, m_CacheParent);
    co_await load;
    // Removed before the result is reported, so this load no longer holds back OnGetIsReadyForRun
    // when the receiver runs.
    m_Runlets.Remove(id);
    if (!m_GameplayDirector) co_return;
    const auto exoskeleton = Adopt(load.Result(), settings);
    if (result) result(exoskeleton);
}

Ref<ExoskeletonBase> ExoskeletonManager::CreateWeapon(const Item& settings) {
    const auto blueprint = settings->m_BlueprintRef.Load();
    return Adopt(blueprint ? blueprint->Instantiate({}, {}, m_CacheParent) : nullptr, settings);
}

// An object without an ExoskeletonBase is destroyed here, so a wrong template leaves nothing
// behind under the cache parent.
Ref<ExoskeletonBase> ExoskeletonManager::Adopt(const Ref<engine::Sceneling>& object, const Item& settings) {
    const auto exoskeleton = object ? object->FindComponent<ExoskeletonBase>() : nullptr;
    if (!exoskeleton) {
        if (object) object->Destroy();
        return {};
    }
    exoskeleton->Initialize(settings, m_GameplayDirector, [self = Ref(this)](const Ref<ExoskeletonBase>& returned) {
        if (self) self->ValidateAndReturnToCache(returned);
    });
    object->SetActive(false); // until it is armed
    return m_All.Add(exoskeleton);
}

const ExoskeletonManager::CacheData* ExoskeletonManager::GetCacheData(std::string_view exoskeletonID) const {
    return m_CacheConfig.Find([&](const CacheData& data) { return data.ExoskeletonID == exoskeletonID; });
}

// The count includes the returned instance itself. With CacheMax 1 and one alive, 1 < 1 is false
// and it is cached; with two alive, 1 < 2 holds and it is destroyed. Without an entry the limit is
// 0, so the instance is destroyed.
void ExoskeletonManager::ValidateAndReturnToCache(const Ref<ExoskeletonBase>& exoskeleton) {
    const std::string& id = exoskeleton->Settings()->ID();
    const CacheData* data = GetCacheData(id);
    const auto alive = std::ranges::count_if(
        m_All, [&](const Ref<ExoskeletonBase>& other) { return other && other->Settings()->ID() == id; });
    if ((data ? data->CacheMax : 0) < alive)
        DestroyExoskeleton(exoskeleton);
    else
        ReturnToCache(exoskeleton);
}

// Checks no limit; that is done by ValidateAndReturnToCache. AddUnique keeps an instance returned
// twice from being handed to two wearers. The local position and rotation are reset for the next
// wearer, the scale is kept.
void ExoskeletonManager::ReturnToCache(const Ref<ExoskeletonBase>& exoskeleton) {
    const auto object = exoskeleton->Sceneling();
    object->SetActive(false);
    m_Cache.AddUnique(exoskeleton);
    object->SetParent(m_CacheParent, false);
    object->SetLocalPose({}, {}, object->LocalScale());
}

void ExoskeletonManager::DestroyExoskeleton(const Ref<ExoskeletonBase>& exoskeleton) {
    const Ref<ExoskeletonBase> doomed = exoskeleton; // may be an entry of the lists
    if (!doomed) return;
    m_All.Remove(doomed);
    m_Cache.Remove(doomed);
    // Before Destroy, so that OnDeinitialize still finds the object and its components.
    doomed->Deinitialize();
    doomed->Sceneling()->Destroy();
}

}
