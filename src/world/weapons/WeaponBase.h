#pragma once
#include "engine/assets/Asset.h"
#include "engine/audio/AudioClip.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"
#include "foundation/records/IShopItemPreview.h"
#include "world/weapons/IWeapon.h"
#include "world/weapons/WeaponDamageHelper.h"

namespace engine {
class AudioSource;
}

namespace App {

class OffHandWeapon;
class VirtualTarget;
class WeaponPart;
struct DamageSettings;
struct HumanDamageSettigns;

/// The root component of every weapon, hand-held or mounted. It is initialised once, then assigned to an agent, armed,
/// disarmed and returned to its cache any number of times. Weapon families override the `On...` hooks.
class WeaponBase : public engine::Component, public virtual IWeaponBase, public IShopItemPreview {
    ENGINE_TYPE(WeaponBase)
public:
    void Initialize(const engine::Ref<WeaponSettingsItem>& settings, const engine::Ref<App::GameplayDirector>& director,
                    ReturnToCache returnToCache) final;
    /// Right before the instance is destroyed.
    void Deinitialize();
    void AssignWeapon(const engine::Ref<Agent>& owner);
    void SetOwner(const engine::Ref<engine::Sceneling>& owner) final { SetOwner_Internal(owner); }
    void Arm();
    void Disarm();
    void ArmOffHand();
    void DisarmOffHand();
    void RemoveWeapon();
    /// Takes the weapon from its owner and hands it to its cache, which may destroy it. Runs no disarm hooks.
    void Despawn();
    void Attack() { OnAttack(); }

    void ActivatePreview() final;
    void DeactivatePreview() final;

    /// The record named by `SelfDefinedWeaponID`, or else the one passed to `Initialize`.
    engine::Ref<WeaponSettingsItem> Settings() const final;
    const std::string& SelfDefinedWeaponID() const { return m_WeaponSettingsID; }
    const HumanDamageSettigns& HumanDamageSettings() const;
    const DamageSettings& VehicleDamageSettings() const;
    GunType GetGunType() const final;
    std::string GetGunName() const override;
    virtual float CrimeMultiplier() const;
    /// The layers that its shots may hit.
    virtual engine::LayerMask GetLayerMask() const;

    float GetDamage(const engine::Ref<Health>& health) const final;
    DamageTypes GetDamageType(const engine::Ref<Health>& health) const final;
    /// Credited to the owner. `health` may be empty.
    void ApplyDamage(const engine::Ref<Health>& health, float damage = WeaponDamageHelper::FromSettings) const;

    engine::Ref<App::GameplayDirector> GameplayDirector() const final { return m_GameplayDirector; }
    void SetGameplayDirector(const engine::Ref<App::GameplayDirector>& director) { m_GameplayDirector = director; }
    engine::Ref<Agent> AgentOwner() const final { return m_AgentOwner; }
    /// The agent's or the vehicle's object.
    const engine::Ref<engine::Sceneling>& Owner() const { return m_Owner; }
    /// Its hits count as the player's.
    bool IsPlayerOwner() const { return m_IsPlayerOwner; }
    const engine::Ref<App::VirtualTarget>& VirtualTarget() const { return m_VirtualTarget; }
    const engine::Ref<App::OffHandWeapon>& OffHandWeapon() const { return m_OffHandWeapon; }
    engine::Ref<engine::Sceneling> GetSceneling() const final { return Sceneling(); }
    engine::Vector3 Position() const { return Sceneling()->Position(); }
    bool IsArmed() const final { return m_IsArmed; }

    /// A one-shot on the weapon's own audio source; either may be missing.
    void PlaySound(const engine::Held<engine::AudioClip>& clip) const;

protected:
    virtual void OnArm() {}
    virtual void OnDisarm() {}
    virtual void OnActivatePreviewMode() {}
    virtual void OnDeactivatePreviewMode() {}
    /// This and the next run only after initialisation, and not during a preview.
    virtual void OnFixedUpdate(float) {}
    virtual void OnUpdate(float) {}
    virtual void OnAttack() {}
    virtual void OnInitialize() {}
    virtual void OnDeinitialize() {}
    virtual void SetOwner_Internal(const engine::Ref<engine::Sceneling>& owner);
    virtual void OnWeaponAssigned(const engine::Ref<Agent>&) {}
    virtual void OnWeaponRemoved() {}

    /// Whether the vehicle on this object is of an enemy category; no value when the object is none.
    static std::optional<bool> IsEnemyVehicle(const engine::Ref<engine::Sceneling>& object);

    void OnFrame(float deltaTime) override;
    void OnPhysicsStep(float step) override;

    engine::Ref<engine::AudioSource> m_AudioSource; ///< on the weapon's own object; may be missing
    bool m_IsInitialized = false;
    bool m_IsPreviewMode = false;

private:
    std::string m_WeaponSettingsID;             ///< overrides the record passed to `Initialize`; may be empty
    engine::Held<engine::AudioClip> m_ArmSound; ///< may be empty
    mutable engine::Ref<WeaponSettingsItem> m_WeaponSettings;
    mutable bool m_IsInitializeSettings = false; ///< the id has been looked up
    ReturnToCache m_RetrurnToCache;
    bool m_IsArmed = false;
    bool m_IsPlayerOwner = false;
    engine::List<engine::Ref<WeaponPart>> m_WeaponParts;
    engine::Ref<App::OffHandWeapon> m_OffHandWeapon;
    engine::Ref<App::GameplayDirector> m_GameplayDirector;
    engine::Ref<Agent> m_AgentOwner;
    engine::Ref<engine::Sceneling> m_Owner;
    engine::Ref<App::VirtualTarget> m_VirtualTarget;
};

}
