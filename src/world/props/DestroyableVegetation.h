#pragma once
#include "engine/audio/AudioClip.h"
#include "foundation/app/gameplay/GameplayObject.h"
#include "foundation/records/VehicleType.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/damage/IHitZoneOwner.h"
#include "world/projectiles/effects/MeshEffect.h"
#include "world/weapons/IAttackableObject.h"

namespace engine {
class Collider;
class Particles;
}

namespace App {

class AudioManager;
class FragmentableObject;

/// A plant, or a thing of the street, that burns, breaks to pieces or is squashed.
class DestroyableVegetation final : public GameplayObject, public IAttackableObject, public IHitZoneOwner {
    ENGINE_TYPE(DestroyableVegetation)
public:
    enum class State : int32_t { Ready, Burning, Burned, ReadyToDestroy, Finished };

    /// What cannot break to pieces only burns, if the explosion does.
    void Explode(float force, engine::Vector3 position, float radius, float upwardsModifier, bool isBurning);
    void Burn();
    bool IsDestroyed() const { return state != State::Ready; }
    State GetState() const { return state; }
    void SetState(State value) { state = value; }
    void SetNormalVisual();
    void SetBurnedVisual();

    engine::Ref<engine::Sceneling> TargetPosition() const override { return Sceneling(); }
    engine::Ref<engine::Sceneling> Sceneling() const override { return Component::Sceneling(); }
    engine::Ref<App::Health> Health() const override { return {}; }
    bool IsSpawned() const override { return state == State::Ready; }
    engine::Ref<App::ImpactEffectsManager> ImpactEffectsManager() const override;

private:
    struct KeptParticles {
        engine::Ref<engine::Particles> system;
        float duration;
    };

    void OnInitialize() override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& collider) override;
    void PlaceBurnedState();
    engine::Ref<FragmentableObject> BreakApart(bool isBurning);
    void RemoveBroken();
    engine::Runlet Live();
    void BurnOn();
    void StartTransition();
    void PrepareRemoval();
    void TryRemove();
    void PlaySound(const engine::Held<engine::AudioClip>& clip) const;
    static void SetEnabled(const engine::List<engine::Ref<engine::Collider>>& which, bool isEnabled);

    engine::Vector3 scaleTo; ///< of the intact look while it burns, of all when it is squashed
    engine::Held<engine::Blueprint> fragmentableBlueprint; ///< with it, it breaks
    bool scaleOnImpact = false;                            ///< vehicles squash it
    engine::Held<engine::AudioClip> impactSound;
    bool scaleDuringBurn = false;
    float burnDuration = 5;                              ///< seconds
    engine::Held<engine::Blueprint> burnEffectBlueprint; ///< without it, it burns only in pieces
    engine::Held<engine::AudioClip> ignitSound;
    float transitionTime = 4; ///< seconds of burning before the next effect
    bool keepTransitionUntilEnd = false;
    engine::Held<engine::Blueprint> transitionEffectBlueprint;
    engine::Ref<engine::Sceneling> normalState, burnedState; ///< children: how it looks before and after
    float minDestroyTime = 10;                               ///< seconds that it stays burnt; below 0 for good
    engine::List<VehicleType> IgnoredVehicles{VehicleType::Bicycle, VehicleType::Gyroboard, VehicleType::Skateboard,
                                              VehicleType::Unicycle};

    engine::List<engine::Ref<engine::Collider>> colliders, triggers;
    DurationTimer burnTimer, transitionTimer, destroyTimer;
    State state = State::Ready;
    engine::List<KeptParticles> particleEffects; ///< of a transition that is drawn out, with their own durations
    EffectData burnData;
    engine::RunletHandle routine;
};

}
