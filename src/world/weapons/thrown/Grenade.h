#pragma once
#include "engine/assets/Assets.h"
#include "engine/scene/Blueprint.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/thrown/IGrenade.h"

namespace App {

class DamageBase;
class Poolable;

/// A thrown weapon with a fuse. It explodes, or splashes under water, and leaves when its life is over.
class Grenade : public WeaponBase, public IGrenade {
    ENGINE_TYPE(Grenade)
public:
    using WeaponBase::Initialize;
    void Initialize(const engine::Ref<WeaponSettingsItem>& settings,
                    const engine::Ref<App::GameplayDirector>& director) final {
        Initialize(settings, director, {});
    }
    void SetThrower(const engine::Ref<engine::Sceneling>& owner) final { SetOwner(owner); }
    void Throw() final;

protected:
    void OnInitialize() override;
    void OnUpdate(float deltaTime) override;
    void OnActivatePreviewMode() override { ShowAsPreview(true); }
    void OnDeactivatePreviewMode() override { ShowAsPreview(false); }
    virtual void ShowAsPreview(bool isPreview);
    /// It stays for so many seconds more, at least.
    void ExtendLife(float seconds) { m_LifeTimer = std::max(m_LifeTimer, seconds); }

private:
    void Detonate();
    void Splash();

    float m_LifeTime = 0;         ///< seconds; never shorter than the fuse
    float m_ExplosionTime = 1.8f; ///< seconds of fuse
    engine::AssetLink<engine::Blueprint> m_ExplosionBlueprintRef, m_WaterSplashBlueprintRef; ///< may be empty
    engine::Ref<engine::Sceneling> m_Effect; ///< hidden in previews; may be missing

    float m_ExplosionTimer = 0;       ///< seconds left; 0 while the fuse is not burning
    float m_LifeTimer = 0;            ///< seconds left
    engine::Ref<DamageBase> m_Damage; ///< may be missing
    engine::Ref<Poolable> m_Poolable; ///< without one it is destroyed at the end
};

/// Reports what the trigger beside it touches.
class GrenadeTrigger final : public engine::Component {
    ENGINE_TYPE(GrenadeTrigger)
public:
    using TriggerEnterEventHandler = engine::Event<const engine::Ref<engine::Collider>&>;
    TriggerEnterEventHandler _OnTriggerEnter;

private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override { _OnTriggerEnter.Raise(other); }
};

/// Clatters when the `GrenadeTrigger` beside it meets the ground.
class GrenadeSounds final : public engine::Component {
    ENGINE_TYPE(GrenadeSounds)
private:
    void OnFirstFrame() override;
    void OnTouched(const engine::Ref<engine::Collider>& other);

    engine::List<engine::Held<engine::AudioClip>> groundHitClips;
};

}
