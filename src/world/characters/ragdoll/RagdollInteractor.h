#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/List.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"
#include "world/population/IResetable.h"

namespace engine {
class AudioClip;
class AudioSource;
class Body;
class Collider;
}

namespace App {

class GlideController;
class HitHandler;
class HitZone;
class RagdollHelper;
class VehicleComponents;

/// Ragdolls a character on impacts, and lets him get up again.
class RagdollInteractor final : public UpdatableAgentComponent, public IResetable {
    ENGINE_TYPE(RagdollInteractor)
public:
    static constexpr float MIN_COLLISION_SPEED = 8; ///< km/h; slower vehicles only push

    /// He stays down for so many seconds from now.
    void SetStandUpTimer(float seconds) { standUpTimer.Run(seconds); }
    /// A vehicle comes near and may push his body.
    bool IsHitDetectionRunning() const { return isHitDetectionState; }
    void ResetStates() override;
    /// Something touches him.
    void ProcessColliderEnter(const engine::Ref<engine::Collider>& collider);

    engine::List<engine::Held<engine::AudioClip>> deathSoundClips;
    bool standUpBlocked = false; ///< he never gets up by himself

private:
    AgentComponentInitOrder GetInitOrder() const override {
        return AgentComponentInitOrder::LowPriority;
    } // once the ragdoll knows its bones
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDeinitialize() override;
    void OnDespawned() override;
    void OnUpdate(float deltaTime) override;
    void OnObjectDisabled() override { scream = false; }
    void OnContactEnter(const engine::Contact& contact) override;
    void OnContactStay(const engine::Contact& contact) override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& collider) override;

    void OnRagdolled(bool isRagdolled);
    void WatchFall();
    void LieDead();
    bool CrawlsFromUnderVehicle() const;
    void HitByVehicle(const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<engine::Collider>& collider);
    /// It stood or is empty, and he has run into it.
    bool IsPushing(const engine::Ref<VehicleComponents>& vehicle, const engine::Collider& collider);
    void CrashOfGlide(const engine::Ref<engine::Collider>& collider, const engine::Ref<HitZone>& zone);
    void Throw(float damage, DamageTypes kind, const engine::Ref<engine::Sceneling>& aggressor,
               engine::Vector3 velocity);
    void BeginHitDetection();
    void TryActivateKinematicRigidbody(float deltaTime);
    void EndHitDetection();

    engine::Ref<RagdollHelper> ragdollHelper;
    engine::Ref<HitHandler> hitHandler; ///< may be missing
    engine::Ref<engine::Body> _rigidbody, hipsRigidbody;
    engine::Ref<GlideController> playerGlideController; ///< only the hero's
    engine::Ref<engine::AudioSource> audio;
    DurationTimer standUpTimer, fallTimer, unblockFallTimer;
    engine::Ref<VehicleComponents> m_Pushed; ///< for as long as the timer runs
    DurationTimer m_PushTimer;
    bool scream = false; ///< he has
    bool isPlayer = false;
    bool isHitDetectionState = false;
    float checkVehicleCollisionTimer = 0; ///< seconds to the next look for vehicles
};

}
