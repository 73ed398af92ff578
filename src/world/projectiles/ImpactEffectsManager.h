#pragma once
#include "engine/assets/Assets.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/gameplay/GameplayObject.h"

namespace engine {
class Blueprint;
struct RayHit;
}

namespace App {

class HitZone;
class ImpactEffectBase;
enum class SurfaceType : int32_t;

/// Shows impact effects and decals by surface, from `GameSettings::ImpactEffects`. An effect of which no instance is
/// parked appears a frame or two later.
class ImpactEffectsManager final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(ImpactEffectsManager)
public:
    using Reference = engine::AssetLink<engine::Blueprint>;
    static const SurfaceType DEFAULT;          ///< stands in for `NotSet`
    static constexpr float DECAL_DURATION = 7; ///< seconds

    /// For a collider without a hit zone. Water splashes even when impacts are ignored.
    void Spawn(const engine::RayHit& hit, bool ignoreImpactEffect = false, const Reference& customImpactEffect = {},
               const Reference& customWaterImpactEffect = {});
    /// `forward` is the surface normal; only the decal follows `parent`.
    void Spawn(SurfaceType surfaceType, engine::Vector3 position, engine::Vector3 forward,
               const engine::Ref<engine::Sceneling>& parent = {}, bool ignoreDecal = false);
    void Spawn(engine::Name colliderTag, engine::Vector3 position, engine::Vector3 forward,
               const engine::Ref<engine::Sceneling>& parent = {});
    /// The custom effect, or else that of the zone's surface with its decal.
    void Spawn(const engine::Ref<HitZone>& hitZone, engine::Vector3 position, engine::Vector3 forward,
               const Reference& customEffect, bool ignoreDecal);
    /// The template needs an `ImpactEffect`.
    void SpawnCustom(const Reference& assetReference, engine::Vector3 position, engine::Vector3 forward,
                     const engine::Ref<engine::Sceneling>& parent = {});

    bool CanUpdate() const override { return IsInitialized(); }
    void Update(float deltaTime) override;

private:
    using Effect = engine::Ref<ImpactEffectBase>;

    void OnInitialize() override;
    void OnDeinitialize() override;
    template <class T>
    void SpawnOfSurface(SurfaceType surface, engine::Vector3 position, engine::Vector3 forward,
                        const engine::Ref<engine::Sceneling>& parent);
    template <class Test>
    Effect TakeCached(Test test);
    template <class T>
    void Create(const Reference& reference, SurfaceType surface, std::function<void(const Effect&)> created);
    void Show(const Effect& effect, engine::Vector3 position, engine::Vector3 forward,
              const engine::Ref<engine::Sceneling>& parent);
    void ReturnToCache(const Effect& effect);

    engine::List<Effect> m_Cached, m_Used;
    engine::Ref<engine::Sceneling> m_CacheGO;
};

}
