#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Blueprint.h"
#include "foundation/records/IShopItemPreview.h"
#include "world/weapons/thrown/IGrenade.h"

namespace App {

class Agent;

/// A throwing star. It needs no physics: it is at once where the ray to the crosshair's aim point ends.
class ThrowingWeapon final : public engine::Component, public IGrenade, public IShopItemPreview {
    ENGINE_TYPE(ThrowingWeapon)
public:
    void Initialize(const engine::Ref<WeaponSettingsItem>& weaponSettings,
                    const engine::Ref<GameplayDirector>& director) override;
    void SetThrower(const engine::Ref<engine::Sceneling>& owner) override { Owner = owner; }
    void Throw() override;
    void ActivatePreview() override { bulletBlueprint->SetActive(true); }
    void DeactivatePreview() override { bulletBlueprint->SetActive(false); }

private:
    using Clips = engine::List<engine::Held<engine::AudioClip>>;

    void Hit(const engine::Ref<engine::Collider>& collider, engine::Vector3 point);
    void ApplyDamageToEnemy(const engine::Ref<engine::Sceneling>& target) const;
    void ProvokeDriver(const engine::Ref<engine::Sceneling>& driver);
    engine::Runlet SetAggressionLater(engine::LifeRef<engine::Sceneling> driver);
    void SetAggressionImmediately(const engine::Ref<engine::Sceneling>& victim) const;
    void DisplayLinePath(engine::Vector3 from, engine::Vector3 to) const;

    float lifeTime = 5;                             ///< seconds that it stays stuck
    engine::Ref<engine::Sceneling> bulletBlueprint; ///< a child: the model for previews
    /// May be missing.
    engine::Held<engine::Blueprint> lineRendererBlueprint, impactHumanBlueprint, impactNonHumanBlueprint;
    Clips soundImpactHuman, soundImpactNonHuman, SoundWeapon;

    engine::Ref<WeaponSettingsItem> settings;
    engine::Ref<engine::Sceneling> virtualTarget, Owner;
};

/// Gives the audio source beside it a random pitch.
class SoundSpawn final : public engine::Component {
    ENGINE_TYPE(SoundSpawn)
private:
    void OnObjectCreated() override;

    float pitchRandomMultiplier = 1; ///< at most so many times higher or lower
};

}
