#pragma once
#include "engine/core/Event.h"
#include "engine/physics/Contact.h"
#include "foundation/app/Layers.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/abilities/AbilitySounds.h"
#include "world/characters/ragdoll/BodyHold.h"
#include <any>

namespace engine {
class AudioSource;
}

namespace App {

class GravityTarget;
using GravityTargetPtr = std::shared_ptr<GravityTarget>;
using GravityTargetList = engine::List<GravityTargetPtr>;

enum class GravityState : int32_t { None, Rising, ZeroGravity, Falling, Pulling };
enum class TargetType : int32_t { Vehicle = 1, Human = 2, Boss = 3 };

struct PullInfo {
    PullInfo() = default;
    PullInfo(engine::Vector3 position, float initialImpulseModifier, float increaseForceRadius,
             float pullingForceMultiplier)
        : PullToPosition(position),
          InitialImpulseModifier(initialImpulseModifier),
          IncreaseForceRadius(increaseForceRadius),
          PullingForceMultiplier(pullingForceMultiplier) {}
    void Configure(engine::Vector3 position, float initialImpulseModifier, float increaseForceRadius,
                   float pullingForceMultiplier) {
        *this = {position, initialImpulseModifier, increaseForceRadius, pullingForceMultiplier};
    }

    engine::Vector3 PullToPosition;
    float InitialImpulseModifier = 0; ///< metres per second, given once when the pull starts
    float IncreaseForceRadius = 0;    ///< metres; farther away the pull is five times stronger
    float PullingForceMultiplier = 0;
};

/// A body that a power or a weapon lifts, holds in zero gravity, pulls, throws and lets fall. Make it with
/// `std::make_shared`, give it an owner, and call `Update` in each physics step while it is active.
///
/// It resets itself when its owner despawns. If its user drops it or stops updating it while active, it falls and
/// ends by itself, so no victim is left hanging.
class GravityTarget : public std::enable_shared_from_this<GravityTarget> {
public:
    using ReturnToCache = std::function<void(GravityTarget&)>;
    /// `= {this, &MyPower::OnCollisionHit}` or `= {this, lambda}`: not called once that owner is destroyed.
    using CollisionCallback = engine::Listener<GravityTarget&, const engine::Contact&>;
    /// The layers whose impacts are reported.
    static constexpr engine::LayerMask hitMask = LayerMasks::Of({Layers::Impact, Layers::Climbable, Layers::Ground});
    bool HitsPeople = false; ///< their layer, too

    explicit GravityTarget(AbilityClips impactSounds = {}, ReturnToCache returnToCache = {});
    virtual ~GravityTarget();
    /// A new target of that kind on `owner`. Props count as vehicles.
    static GravityTargetPtr Create(TargetType type, const engine::Ref<engine::Sceneling>& owner,
                                   const AbilitySounds& sounds);

    /// This as a `HumanGravityTarget` or another kind; null when it is none.
    template <class T>
    T* As() {
        return dynamic_cast<T*>(this);
    }
    template <class T>
    bool Is() const {
        return dynamic_cast<const T*>(this);
    }

    /// Resets the target first.
    void SetOwner(const engine::Ref<engine::Sceneling>& owner);
    const engine::Ref<engine::Sceneling>& Owner() const { return m_Owner; }
    GravityState State() const { return m_State; }
    /// `None` stops all forces without deactivating.
    void SetState(GravityState newState);
    bool IsActive() const { return m_IsActive; }

    void Activate();
    /// Gives the body back and forgets the owner.
    void Deactivate(bool ignoreCache = false);
    /// Upwards at `forceMultiplier` times 9.81 m/s; it hovers where the rise ends.
    void Lift(float forceMultiplier);
    /// `direction` is not normalised. Does not activate.
    void Throw(engine::Vector3 direction, float forceMultiplier);
    /// Deactivates after so many seconds; at once for 0.
    void Fall(float deactivateAfter);
    void Pull(const App::PullInfo& pullInfo);
    void Update(float deltaTime);
    void Reset();

    void PlaySound(const engine::Held<engine::AudioClip>& clip) const;
    /// A random one of `ImpactSounds` or `KillSounds`, on the owner's audio source.
    void PlayImpactSound() const;
    void PlayKillSound() const;
    void OnCollisionHit(const engine::Contact& collision);
    engine::LayerMask HitLayers() const { return {hitMask.bits | (HitsPeople ? 1u << Layers::Enemy : 0)}; }
    std::string ToString() const;

    const engine::Ref<engine::Body>& Rigidbody() const { return m_Rigidbody; } ///< a vehicle's body, a human's pelvis
    void SetRigidbody(const engine::Ref<engine::Body>& body) { m_Rigidbody = body; }
    float Mass() const { return m_Mass; } ///< kg, scales every force
    void SetMass(float mass) { m_Mass = mass; }
    /// What pulls and the hovering force act on.
    virtual engine::Ref<engine::Body> HoldRigidbody() const { return m_Rigidbody; }
    /// Empty except for humans.
    virtual const AbilityClips& KillSounds() const;
    /// The guard on the owner: it also undoes changes that the user makes through it.
    BodyHold& Hold() { return m_Hold; }

    engine::Ref<engine::AudioSource> Audio; ///< the owner's; may be missing
    AbilityClips ImpactSounds;
    App::PullInfo PullInfo;         ///< of the current or last pull
    std::any Metadata;              ///< the user's own; cleared on reset
    CollisionCallback CollisionHit; ///< cleared on reset

protected:
    virtual void OnActivate() {}
    virtual void OnDeactivate() {}
    virtual void OnReset() {}
    virtual void OnSetOwner() {}
    virtual void OnZeroGravityChanged(bool) {}
    virtual void OnPull() {}
    virtual void OnUpdate(float) {}
    virtual void UpdatePulling(float deltaTime);
    /// An impulse or force on the whole owner, applied at one of its bodies.
    virtual void Push(const engine::Ref<engine::Body>& body, engine::Vector3 force, engine::Push mode) {
        body->AddForce(force, mode);
    }

    engine::Vector3 torque; ///< a random point in the unit sphere, drawn for each owner

private:
    friend class GravityTargetWatchdog;
    void UpdateRising();
    void UpdateZeroGravity();

    engine::Ref<engine::Sceneling> m_Owner;
    engine::Ref<engine::Body> m_Rigidbody;
    BodyHold m_Hold;
    ReturnToCache m_ReturnToCache;
    GravityState m_State = GravityState::None;
    bool m_IsActive = false;
    float m_Mass = 0;
    float gravity;                                             ///< metres per second squared, as at construction
    float lastDistance = std::numeric_limits<float>::lowest(); ///< the largest `distance` of this rise
    float distance = 0;                                        ///< metres from `origin`
    float liftMultiplier = 1;                                  ///< share of its weight that the hovering force carries
    engine::Vector3 origin, zeroGravityPoint;
    DurationTimer deactivationTimer{TimeType::Fixed}, liftTimer{TimeType::Fixed};
    double m_LastTick = 0; ///< physics time at which its user last drove it
};

/// Whether a target of the list has this owner.
bool ContainsOwner(const GravityTargetList& targets, const engine::Ref<engine::Sceneling>& owner);
/// Updates the active targets and drops the others, last to first. The list may change meanwhile.
void TickTargets(GravityTargetList& targets, float deltaTime);

}
