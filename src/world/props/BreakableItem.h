#pragma once
#include "engine/core/Event.h"
#include "foundation/app/gameplay/GameplayObject.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/damage/IHitZoneOwner.h"
#include "world/sound/AudioManager.h"

namespace engine {
class Blueprint;
class Body;
}

namespace App {

class FragmentableObject;
class Trigger;

/// A street prop that stands as a kinematic body until a vehicle, a weapon or an explosion breaks it. Then it falls, or
/// is swapped for fragments.
class BreakableItem : public GameplayObject, public IHitZoneOwner, public IPhysicalObject {
    ENGINE_TYPE(BreakableItem)
public:
    static constexpr float DestroyTime = 30;        ///< seconds that a fallen prop stays
    static constexpr float MaxMomentum = 40000;     ///< kg m/s
    static constexpr float LaserMomentum = 20000;   ///< kg m/s
    static constexpr float LaserDamageInterval = 2; ///< seconds

    /// Breaks it with a push; a broken one is pushed again.
    void DestroyByForce(engine::Vector3 force, float massModifier);
    /// A vehicle runs into it. Its momentum decides whether the prop breaks.
    void Ram(const engine::Ref<engine::Body>& vehicle, engine::Vector3 velocity);
    bool BreaksFor(const engine::Body& vehicle, engine::Vector3 velocity) const;
    void DestroyByExplosion(engine::Vector3 force, engine::Vector3 explosionPosition, float explosionRadius,
                            float massModifier);
    void OnLaserDamage();
    /// Shatters a prop that has fragments.
    void ExplodeByRoboHands(engine::Vector3 force, engine::Vector3 hitPosition);
    /// Only marks it broken.
    void DestroyByFragmentablePart() { OnBroken(); }

    bool IsBroken() const { return isBroken; }
    /// Raised once, at the first break.
    engine::Event<const engine::Ref<BreakableItem>&>& Broken() { return m_Broken; }
    engine::Ref<engine::Body> GetRigidbody() const;

    engine::Ref<App::ImpactEffectsManager> ImpactEffectsManager() const override;
    engine::Ref<engine::Sceneling> Sceneling() const override { return Component::Sceneling(); }

protected:
    void OnInitialize() override;
    void OnDeinitialize() override;
    virtual void OnDynamicState() {}

private:
    friend class BreakableItemManager;
    void OnContactEnter(const engine::Contact& contact) override;
    void OnObjectDestroyed() override;
    void OnBroken();
    void DynamicState(engine::Vector3 collisionDir, float momentum);
    float MomentumOf(const engine::Body& vehicle, engine::Vector3 velocity) const;
    /// Breaks it for a weapon's force and returns the factor on that force; nothing when it shattered.
    std::optional<float> BreakByForce(engine::Vector3 force, float massModifier);
    void PlaceFragmentableObject(const engine::Ref<engine::Body>& vehicle, float momentum);
    engine::Ref<FragmentableObject> SwapForFragments();
    engine::Ref<AudioManager::Audio> PlaySound(const AudioManager::Clip& clip) const;
    void OnFallTriggerEnter(const engine::Ref<engine::Collider>& other);
    /// False once the manager need not watch it any more.
    bool OnFixedUpdate(float step);
    bool CheckIfStopped();
    bool IsCollidingWithGround() const;
    void Freeze();
    void SetCollidersEnabled(bool isEnabled);

    float breakMomentum = 4000; ///< kg m/s of a vehicle
    bool tankObject = false;    ///< a vehicle's momentum counts one eighth
    bool ignoreLaser = false;
    bool holdOnPlace = false;         ///< it only turns about its origin
    bool disableColAfterFall = false; ///< frozen without colliders once it lies still
    float explosionVelocityBoost = 1;
    engine::Vector3 localFwdAxis{0, 0, 1};               ///< forward, right, or anything else for up
    engine::Ref<engine::Sceneling> centerOfMassOverride; ///< may be missing
    bool doNotUnparentOnInit = false;
    engine::Held<engine::Blueprint> fragmentableBlueprint; ///< with it the prop shatters instead of falling
    AudioManager::AudioData audio;                         ///< the break sound
    AudioManager::Clip fallingSound, fallSound;            ///< while it falls, and when its fall trigger lands

    engine::Event<const engine::Ref<BreakableItem>&> m_Broken;
    bool isBroken = false;
    bool m_HasFallen = false; ///< it has gone dynamic at least once
    engine::Ref<Trigger> trigger;
    engine::Ref<AudioManager::Audio> audioFalling;
    DurationTimer nextLaserDamageTimer;
    float checkDelayTimer = 0; ///< seconds until the next rest check
};

/// Its crown bursts into leaves when it breaks.
class BreakableTree final : public BreakableItem {
    ENGINE_TYPE(BreakableTree)
private:
    void OnDynamicState() override;
    void SpawnFoliageEffects();

    engine::List<engine::Ref<engine::Collider>> crownColliders;
    engine::Held<engine::Blueprint> foliageEffect;
    IntRange effectsAmount; ///< for each crown collider
};

/// Watches fallen props until they lie still. Each scene makes one when it is first needed.
class BreakableItemManager final : public engine::Component {
    ENGINE_TYPE(BreakableItemManager)
public:
    static void Add(const engine::Ref<BreakableItem>& item);
    static void Remove(const engine::Ref<BreakableItem>& item);
    static void Check();

private:
    void OnPhysicsStep(float step) override;

    static engine::Ref<BreakableItemManager> instance;
    engine::List<engine::Ref<BreakableItem>> items;
};

}
