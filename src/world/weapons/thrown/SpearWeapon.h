#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/core/Event.h"
#include "engine/scene/Blueprint.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/ragdoll/BodyHold.h"

namespace App {

class Health;
class MeleeWeaponTrigger;
class WeaponBase;
class WeaponSettingsItem;

/// A place on the shaft for one victim.
struct SpearSlot {
    ENGINE_RECORD(SpearSlot)
    engine::Ref<engine::Sceneling> m_Transform; ///< with an audio source for his yells
};

/// On the trigger that a spear has in flight.
class SpearThrowDetection final : public engine::Component {
    ENGINE_TYPE(SpearThrowDetection)
public:
    engine::Event<const engine::Ref<engine::Collider>&> CollisionHit;

private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override { CollisionHit.Raise(other); }
};

/// One pooled spear, in the hand, in flight or stuck. Its victims drop when it is put away or vanishes.
class SpearWeapon final : public engine::Component {
    ENGINE_TYPE(SpearWeapon)
public:
    /// The first one without a victim, if any.
    const SpearSlot* GetFreeSlot() const;
    int VictimCount() const;
    /// He has a ragdoll, is on no spear yet, and there is room for him.
    bool CanImpale(const engine::Ref<engine::Sceneling>& victim) const;
    void Impale(const engine::Ref<engine::Sceneling>& victim);
    void Throw(engine::Vector3 direction, const engine::Ref<WeaponBase>& weapon);
    /// As it is in the hand, without victims.
    void OnReset();
    engine::Ref<MeleeWeaponTrigger> GetWeaponMelleeCollider() const;

    engine::List<engine::Ref<engine::Collider>> weaponMeshCollider; ///< enabled during attacks

private:
    struct Stinged {
        BodyHold target; ///< empty while the slot is free
        engine::Ref<engine::Sceneling> hips;
        double nextScream = 0; ///< game time
    };

    void OnObjectCreated() override;
    void OnObjectDisabled() override;
    void OnLateFrame(float) override;
    void SetFlying(bool isFlying);
    void TryScream(Stinged& victim, const SpearSlot& slot) const;
    void CollisionHit(const engine::Ref<engine::Collider>& collider);
    void StabEnemy(const engine::Ref<Health>& health);
    void SetHitToCollider(const engine::Ref<engine::Sceneling>& host);
    void KeepHost(const engine::Ref<engine::Sceneling>& host);
    void ReportImpaling();

    engine::Ref<SpearThrowDetection> spearThrowDetection; ///< on a child that is active only in flight
    engine::List<SpearSlot> spearSlots;
    engine::Held<engine::Blueprint> bloodBlueprint; ///< may be missing
    float throwForce = 75;                          ///< newton seconds
    engine::List<engine::Held<engine::AudioClip>> throwSounds, impactSounds;

    std::vector<Stinged> stinged; ///< by slot
    bool flying = false;
    DurationTimer destroyTimer;
    BodyHold m_Host; ///< the person or vehicle that it sticks in
    // Of the throw; the weapon itself may be gone before the spear lands
    engine::Ref<engine::Sceneling> m_Thrower;
    engine::Ref<WeaponSettingsItem> m_Settings;
};

}
