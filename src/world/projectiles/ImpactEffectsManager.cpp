/*
 * Turns hits into pooled effects and decals. The public calls reduce a ray hit, tag, zone or
 * surface to either a surface type or a custom template; then a parked instance is taken from
 * `m_Cached`, or a new one is loaded asynchronously. `Show` puts it in `m_Used`, where `Update`
 * drives it until its callback runs `ReturnToCache`. An instance thus moves between the two lists,
 * and both are emptied at the end of the scene.
 */
#include "world/projectiles/ImpactEffectsManager.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Tags.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "world/characters/damage/HitZone.h"
#include "world/projectiles/effects/ImpactEffect.h"

ENGINE_DESCRIBE(App::ImpactEffectsManager) {}

namespace App {

using engine::Ref, engine::Vector3;

const SurfaceType ImpactEffectsManager::DEFAULT = SurfaceType::Concrete;

namespace {

// A tag that is not listed gives `NotSet`, which `Spawn` then turns into `DEFAULT`, so untagged
// walls look like concrete.
SurfaceType SurfaceOfTag(engine::Name tag) {
    if (tag == Tags::Water || tag == Tags::WaterSplash) return SurfaceType::Water;
    if (tag == Tags::Foliage) return SurfaceType::Foliage;
    if (tag == Tags::Grass) return SurfaceType::Dirt;
    if (tag == Tags::FallenVehiclePart) return SurfaceType::Metal;
    return SurfaceType::NotSet;
}

template <class T>
const ImpactEffectsManager::Reference& TemplateOf(const ImpactEffectSettings& settings) {
    return std::is_same_v<T, DecalEffect> ? settings.DecalBlueprintRef : settings.EffectBlueprintRef;
}

}

// Walks backwards so that a removal does not shift entries still to be visited, and drops empty
// references on the way. From [A, empty, B], a test that fits A passes over B, removes the empty
// entry, returns A and leaves [B].
template <class Test>
ImpactEffectsManager::Effect ImpactEffectsManager::TakeCached(Test test) {
    for (int i = m_Cached.Count(); i-- > 0;) {
        const Effect effect = m_Cached[i];
        if (effect && !test(effect)) continue;
        m_Cached.RemoveAt(i);
        if (effect) return effect;
    }
    return {};
}

// The instance arrives later, so the callback holds its own copies of the address and of
// `created`. With an unset reference `created` is not called, which is how a surface without a
// decal is skipped.
template <class T>
void ImpactEffectsManager::Create(const Reference& reference, SurfaceType surface,
                                  std::function<void(const Effect&)> created) {
    if (!reference.IsSet()) return;
    engine::Blueprint::InstantiateAsync(reference.address, this, {}, {}, Sceneling())
        .Then(this, [this, address = reference.address, surface,
                     created = std::move(created)](const Ref<engine::Sceneling>& made) {
            if (!made) return;
            if (!IsInitialized()) return made->Destroy(); // ready after the scene's end
            const Effect effect = made->FindComponent<T>();
            if (!effect) {
                made->Destroy();
                engine::Raise("The template '" + address + "' has no " + T::StaticType().Name());
            }
            // Surface and address are what `TakeCached` later compares, and the callback is the
            // way back into the pool. `created` then receives an inactive instance and decides
            // whether to park or show it.
            effect->Initialize(surface, address, [this](const Effect& back) { ReturnToCache(back); });
            made->SetActive(false);
            created(effect);
        });
}

// The type is tested along with the surface, since impacts and decals of one surface share the
// same cache. A surface without a record in the settings shows nothing.
template <class T>
void ImpactEffectsManager::SpawnOfSurface(SurfaceType surface, Vector3 position, Vector3 forward,
                                          const Ref<engine::Sceneling>& parent) {
    if (const Effect parked =
            TakeCached([surface](const Effect& effect) { return effect->SurfaceType() == surface && effect.Is<T>(); }))
        return Show(parked, position, forward, parent);
    const auto* settings = SettingsManager::GameSettings()->ImpactEffects.Find(
        [surface](const ImpactEffectSettings& record) { return record.ImpactType == surface; });
    if (settings)
        Create<T>(TemplateOf<T>(*settings), surface,
                  [=, this](const Effect& effect) { Show(effect, position, forward, parent); });
}

void ImpactEffectsManager::Show(const Effect& effect, Vector3 position, Vector3 forward,
                                const Ref<engine::Sceneling>& parent) {
    m_Used.Add(effect);
    // A decal is no `ImpactEffect` and so has no life time of its own; it gets the fixed 7
    // seconds.
    const auto impact = effect.As<ImpactEffect>();
    effect->Spawn(position, forward, parent, impact ? impact->LifeTime() : DECAL_DURATION);
}

// Serves both freshly loaded instances, which are not in `m_Used` yet, and finished ones. The
// change of parent frees a decal from the object it was stuck to.
void ImpactEffectsManager::ReturnToCache(const Effect& effect) {
    effect->Sceneling()->SetParent(m_CacheGO);
    effect->SetActive(false);
    m_Used.Remove(effect);
    m_Cached.Add(effect);
}

void ImpactEffectsManager::OnInitialize() {
    GameplayManager::OnInitialize();
    // Has to exist before the loop below, whose instances are parked under it.
    m_CacheGO = engine::Sceneling::Create("~ImpactEffects");
    const auto park = [this](const Effect& effect) { ReturnToCache(effect); };
    for (const ImpactEffectSettings& settings : SettingsManager::GameSettings()->ImpactEffects) {
        // An amount of 3 asks for three impacts and three decals of that surface, where the record
        // names both templates.
        for (int i = 0; i < settings.PreCacheAmount; ++i) {
            Create<ImpactEffect>(settings.EffectBlueprintRef, settings.ImpactType, park);
            Create<DecalEffect>(settings.DecalBlueprintRef, settings.ImpactType, park);
        }
    }
}

void ImpactEffectsManager::OnDeinitialize() {
    GameplayManager::OnDeinitialize();
    // `Despawn` can hand an effect back through `ReturnToCache`, so the used list is emptied first
    // and the loop below destroys what came back.
    while (!m_Used.IsEmpty())
        if (const Effect effect = m_Used.TakeLast()) effect->Despawn();
    while (!m_Cached.IsEmpty())
        if (const Effect effect = m_Cached.TakeLast()) effect->Sceneling()->Destroy();
}

void ImpactEffectsManager::Update(float deltaTime) {
    // An effect whose time runs out may take itself off this list during its update. Going
    // backwards, that shifts only entries already handled.
    for (int i = m_Used.Count(); i-- > 0;) {
        if (const Effect effect = m_Used[i])
            effect->UpdateEffect(deltaTime);
        else
            m_Used.RemoveAt(i);
    }
}

void ImpactEffectsManager::Spawn(const engine::RayHit& hit, bool ignoreImpactEffect,
                                 const Reference& customImpactEffect, const Reference& customWaterImpactEffect) {
    if (!hit) return;
    const engine::Name tag = hit.collider->Sceneling()->Tag();
    // `WaterSplash` is another tag and takes the second branch: it still shows the water surface,
    // but obeys `ignoreImpactEffect`.
    if (tag == Tags::Water) {
        if (customWaterImpactEffect.IsSet())
            SpawnCustom(customWaterImpactEffect, hit.point, hit.normal);
        else
            Spawn(SurfaceType::Water, hit.point, hit.normal);
    } else if (!ignoreImpactEffect) {
        if (customImpactEffect.IsSet())
            SpawnCustom(customImpactEffect, hit.point, hit.normal);
        else
            Spawn(tag, hit.point, hit.normal, hit.collider->Sceneling());
    }
}

void ImpactEffectsManager::Spawn(SurfaceType surfaceType, Vector3 position, Vector3 forward,
                                 const Ref<engine::Sceneling>& parent, bool ignoreDecal) {
    // Afterwards `NotSet` is no longer searched for, which keeps the custom instances made under
    // it out of surface lookups.
    if (surfaceType == SurfaceType::NotSet) surfaceType = DEFAULT;
    SpawnOfSurface<ImpactEffect>(surfaceType, position, forward, {});
    if (!ignoreDecal) SpawnOfSurface<DecalEffect>(surfaceType, position, forward, parent);
}

void ImpactEffectsManager::Spawn(engine::Name colliderTag, Vector3 position, Vector3 forward,
                                 const Ref<engine::Sceneling>& parent) {
    Spawn(SurfaceOfTag(colliderTag), position, forward, parent);
}

// A decal hangs on the parent of the zone's object, not on the zone itself. `ignoreDecal` has no
// bearing on a custom effect, which comes without a decal.
void ImpactEffectsManager::Spawn(const Ref<HitZone>& hitZone, Vector3 position, Vector3 forward,
                                 const Reference& customEffect, bool ignoreDecal) {
    if (!hitZone) return;
    if (customEffect.IsSet())
        SpawnCustom(customEffect, position, forward);
    else
        Spawn(hitZone->Surface(), position, forward, hitZone->Sceneling()->Parent(), ignoreDecal);
}

// Parked instances are matched by template address, whatever their surface, so one loaded for a
// surface can be reused here if it has the same template.
void ImpactEffectsManager::SpawnCustom(const Reference& assetReference, Vector3 position, Vector3 forward,
                                       const Ref<engine::Sceneling>& parent) {
    if (const Effect parked =
            TakeCached([&](const Effect& effect) { return effect->AssetGUID() == assetReference.address; }))
        return Show(parked, position, forward, parent);
    Create<ImpactEffect>(assetReference, SurfaceType::NotSet,
                         [=, this](const Effect& effect) { Show(effect, position, forward, parent); });
}

}
