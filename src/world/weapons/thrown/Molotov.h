#pragma once
#include "world/population/IResetable.h"
#include "world/water/BaseUnderwaterTrigger.h"
#include "world/weapons/thrown/Grenade.h"

namespace engine {
class Animator;
}

namespace App {

class Health;

/// A bottle of fuel. Its effect is the `MolotovExplosion` beside it; at the end of its life it is destroyed, fire and
/// all.
class Molotov final : public Grenade {
    ENGINE_TYPE(Molotov)
private:
    void OnInitialize() override;
    void ShowAsPreview(bool isPreview) override;

    engine::Ref<engine::Sceneling> m_UnbreakedPartices; ///< the burning rag
};

/// Breaks on a hard impact, sets people and plants around it on fire, and keeps burning the vehicles and mounts that
/// stay there. Under water it only breaks.
class MolotovExplosion final : public BaseUnderwaterTrigger, public IResetable {
    ENGINE_TYPE(MolotovExplosion)
public:
    void Initialize(const engine::Ref<WeaponBase>& weapon);
    void Explode();
    void ResetStates() override;

    engine::Ref<engine::Sceneling> owner; ///< the thrower

private:
    void OnObjectEnabled() override;
    void OnFrame(float deltaTime) override;
    void OnContactEnter(const engine::Contact& collision) override { Strike(collision); }
    /// An impact may take two steps, and only the second be hard.
    void OnContactStay(const engine::Contact& collision) override { Strike(collision); }
    void Strike(const engine::Contact& collision);
    void Ignite(const engine::Ref<engine::Collider>& collider);
    void SetOnFire(const engine::Ref<engine::Sceneling>& person) const;
    void BurnTargets();
    void SetBroken(bool isBroken);

    float explosionRadius = 10;        ///< metres
    float explosionDelay = 3;          ///< seconds until one that is used again breaks by itself
    float minimalExplosionImpulse = 5; ///< newton seconds
    float damageInterval = 0.5f;       ///< seconds
    float damageOverTime = 100;        ///< each time, without a weapon
    engine::Ref<engine::Sceneling> unbreakedObject, explosionObject;

    DurationTimer explosionTimer;
    engine::List<engine::Ref<Health>> targets;
    float damageTimer = 0; ///< seconds to the next damage
    bool isExploded = false;
    bool isInitialized = false;
    engine::Ref<WeaponBase> weaponBase;
};

/// Glass breaks, then the fuel catches, each time it is shown.
class MolotovSoundBreak final : public engine::Component {
    ENGINE_TYPE(MolotovSoundBreak)
private:
    void OnObjectEnabled() override { StartRunlet(Play()); }
    engine::Runlet Play();

    engine::List<engine::Held<engine::AudioClip>> impactsGlass;
    engine::Held<engine::AudioClip> Fire;
};

}
