#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/math/Gradient.h"
#include "engine/render/Material.h"
#include "foundation/app/BaseBehaviour.h"

namespace engine {
class AudioSource;
}

namespace App {

enum class SurfaceType : int32_t;

/// What a hit leaves for a short time. Pooled and ticked by the `ImpactEffectsManager`.
class ImpactEffectBase : public BaseBehaviour {
    ENGINE_TYPE(ImpactEffectBase)
public:
    using ReturnToCache = std::function<void(const engine::Ref<ImpactEffectBase>&)>;

    void Initialize(App::SurfaceType surfaceType, const std::string& assetGUID, ReturnToCache returnToCache);
    /// It follows `parent` without being its child, and ends when that is deactivated. Ignored while it is shown.
    void Spawn(engine::Vector3 position, engine::Vector3 forward, const engine::Ref<engine::Sceneling>& parent,
               float duration);
    void Despawn();
    void UpdateEffect(float deltaTime);
    bool IsValid() const;
    void UpdatePositionAndRotation();

    App::SurfaceType SurfaceType() const { return m_SurfaceType; } ///< `NotSet` for custom effects
    const std::string& AssetGUID() const { return m_AssetGUID; }

protected:
    virtual void OnInitialize() {}
    virtual void OnSpawned() {}
    virtual void OnDespawned() {}
    virtual void OnUpdate(float) {}

    float m_Duration = 0, m_RemainingTime = 0; ///< seconds

private:
    App::SurfaceType m_SurfaceType{};
    std::string m_AssetGUID;
    ReturnToCache m_ReturnToCache;
    bool m_IsSpawned = false;
    engine::Ref<engine::Sceneling> m_Parent;
    bool m_IsParenting = false;
    engine::Quaternion m_InitialRotation; ///< relative to the parent
    engine::Vector3 m_InitialOffset;      ///< from the parent, in its axes
};

/// Particles, and one of some sounds.
class ImpactEffect final : public ImpactEffectBase {
    ENGINE_TYPE(ImpactEffect)
public:
    float LifeTime() const { return m_Lifetime; }

private:
    void OnInitialize() override;
    void OnSpawned() override;

    float m_Lifetime = 1; ///< seconds
    engine::List<engine::Held<engine::AudioClip>> m_Sounds;
    engine::Ref<engine::AudioSource> m_AudioSource;
};

/// A mark that fades.
class DecalEffect final : public ImpactEffectBase {
    ENGINE_TYPE(DecalEffect)
private:
    void OnInitialize() override;
    void OnSpawned() override { OnUpdate(0); }
    void OnUpdate(float) override;

    bool m_AnimateShader = false;
    engine::Name m_ShaderProperty = "_TintColor";
    int m_MaterialIndex = 0;
    engine::Gradient m_ColorGradient;          ///< over its life; multiplies the material's colour
    engine::Held<engine::Material> m_Material; ///< its own copy; nothing when it does not animate
    engine::Color m_OriginalColor;
};

}
