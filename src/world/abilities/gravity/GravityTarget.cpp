/*
 * Drives a single body through rising, hovering, falling or being pulled. Users start a phase with
 * `Lift`, `Pull`, `Fall` or `Throw` and then call `Update` in each physics step, which applies the
 * forces of the current state and ends the target when its timer runs out. Impulses and forces
 * scale with the mass, so a multiplier gives the same motion to a light and a heavy body. Virtual
 * hooks let each kind find, free and push its own bodies. A watchdog holds a shared reference to
 * active targets and ends those whose user has let go, which works only for targets owned by a
 * `shared_ptr`.
 */
#include "world/abilities/gravity/GravityTarget.h"
#include "engine/loop/Loop.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/abilities/gravity/GravityTargetKinds.h"

namespace App {

using engine::Ref;
using engine::Time;
using engine::Vector3;

/// Keeps every active target alive and finishes those whose user is gone or hidden.
class GravityTargetWatchdog {
public:
    static void Watch(GravityTarget& target) {
        // Activation may be repeated, hence the unique add. A target that no `shared_ptr` owns
        // cannot be locked and is not watched.
        if (const auto shared = target.weak_from_this().lock()) Targets().AddUnique(shared);
    }

    static void Step() {
        GravityTargetList& targets = Targets();
        for (size_t i = targets.size(); i-- > 0;) {
            // Must be read before the copy on the next line, which raises the count. A count of 1
            // means that only this list still holds the target.
            const bool isDropped = targets[i].use_count() == 1;
            const GravityTargetPtr target = targets[i];
            if (target->IsActive()) Check(*target, isDropped);
            if (!target->IsActive()) targets.Remove(target);
        }
    }

private:
    static constexpr float TimerGrace = 1.1f;   ///< seconds; some users tick only once a second
    static constexpr float LongestNeglect = 12; ///< seconds without a tick
    static constexpr float FallTime = 3;        ///< seconds

    static GravityTargetList& Targets() {
        static auto& targets = *new GravityTargetList; // must not release bodies after the engine has shut down
        return targets;
    }

    // Two stages: a neglected target is first made to fall, then deactivated when that timer ends.
    // One dropped in mid-hover falls on the next check and is released 3 seconds later. One still
    // held but not ticked gets 12 seconds before it falls.
    static void Check(GravityTarget& target, bool isDropped) {
        const double idle = Time::PhysicsNow() - target.m_LastTick;
        // Whoever dropped the target has no more use for it, so it must not go back to a cache.
        if (isDropped) target.m_ReturnToCache = {};
        if (!target.Owner() || (target.deactivationTimer.Done() && (isDropped || idle > TimerGrace)))
            target.Deactivate();
        else if (!target.deactivationTimer.Running() && (isDropped || idle > LongestNeglect))
            target.Fall(FallTime);
    }
};

namespace {
const engine::AtPhase s_Watchdog(
    engine::Phase::Contacts, "gravity targets",
    [](float) { engine::Guarded(nullptr, "gravity targets", GravityTargetWatchdog::Step); }, 100);
}

GravityTarget::GravityTarget(AbilityClips impactSounds, ReturnToCache returnToCache)
    : ImpactSounds(std::move(impactSounds)),
      m_ReturnToCache(std::move(returnToCache)),
      gravity(engine::Physics::Gravity().Length()) {}

GravityTarget::~GravityTarget() = default;

// The new target has its owner but is not active: the body stays as it is until a lift, fall or
// pull. A boss shares the impact sounds of vehicles.
GravityTargetPtr GravityTarget::Create(TargetType type, const Ref<engine::Sceneling>& owner,
                                       const AbilitySounds& sounds) {
    GravityTargetPtr target;
    if (type == TargetType::Human)
        target = std::make_shared<HumanGravityTarget>(sounds.HumanImpacts);
    else if (type == TargetType::Boss)
        target = std::make_shared<BossGravityTarget>(sounds.VehicleImpacts);
    else
        target = std::make_shared<VehicleGravityTarget>(sounds.VehicleImpacts);
    target->SetOwner(owner);
    return target;
}

void GravityTarget::SetOwner(const Ref<engine::Sceneling>& owner) {
    const Ref<engine::Sceneling> object = owner; // may be `m_Owner` itself
    // Everything below depends on this order. The reset would wipe the new owner, hold and torque
    // if it came later, and `OnSetOwner` runs last because the kinds read the owner there.
    Reset();
    if (!object) return;
    m_Owner = object;
    m_Hold = BodyHold(object, [this] { Deactivate(); });
    torque = engine::Random::InsideUnitSphere();
    Audio = object->FindComponent<engine::AudioSource>();
    OnSetOwner();
}

void GravityTarget::SetState(GravityState newState) {
    // Repeating a state does nothing, so the hover hooks run once per change and the start of a
    // rise or the hover point is not moved.
    if (newState == m_State) return;
    if (newState == GravityState::Falling) {
        OnZeroGravityChanged(false);
    } else if (newState == GravityState::ZeroGravity) {
        if (const auto body = HoldRigidbody()) zeroGravityPoint = body->Position();
        OnZeroGravityChanged(true);
    } else if (newState == GravityState::Rising && m_Rigidbody) {
        origin = m_Rigidbody->Position();
    }
    m_State = newState;
}

void GravityTarget::Activate() {
    m_IsActive = true;
    // Time spent inactive must not count as neglect, or the watchdog could drop a reused target at
    // once. The timers are stopped for a like reason: an old fall must not end the new use.
    m_LastTick = Time::PhysicsNow();
    deactivationTimer.Stop();
    liftTimer.Stop();
    GravityTargetWatchdog::Watch(*this);
    OnActivate();
}

void GravityTarget::Deactivate(bool ignoreCache) {
    // Keeps the object alive to the end of the method, since the hooks or the cache callback may
    // release the last other reference. The cache receives the target after the reset, without
    // owner or body.
    const auto self = weak_from_this().lock();
    m_IsActive = false;
    OnDeactivate();
    Reset();
    if (!ignoreCache && m_ReturnToCache) m_ReturnToCache(*this);
}

void GravityTarget::Reset() {
    // The kind forgets its parts first, then the hold undoes its changes to the body. The state is
    // set directly, so no hover hook runs on a body that is being given back.
    OnReset();
    m_Hold.Release();
    m_State = GravityState::None;
    m_Mass = 0;
    lastDistance = std::numeric_limits<float>::lowest();
    distance = 0;
    m_Rigidbody = {};
    m_Owner = {};
    CollisionHit = {};
    Metadata.reset();
    origin = torque = {};
}

void GravityTarget::Lift(float forceMultiplier) {
    if (!m_Rigidbody) return;
    // Activation has to precede the impulse, because it makes the body ragdolled or non-kinematic,
    // and a kinematic body ignores impulses. Dividing the impulse by the mass leaves gravity ×
    // multiplier: 1.5 gives about 14.7 m/s for any weight.
    Activate();
    if (!m_Rigidbody) return; // ragdolling may have despawned it
    SetState(GravityState::Rising);
    Push(m_Rigidbody, Vector3::Up * (gravity * m_Mass * forceMultiplier), engine::Push::Impulse);
    m_Rigidbody->AddLocalTorque(torque * (m_Mass * gravity * 0.5f), engine::Push::Impulse);
    // The body's own limit applies only after the next step, too late for a pelvis turned with the whole weight.
    m_Rigidbody->SetAngularVelocity(ClampLength(m_Rigidbody->AngularVelocity(), m_Rigidbody->MaxAngularSpeed()));
}

void GravityTarget::Throw(Vector3 direction, float forceMultiplier) {
    // Falling comes before the push so that the hover's extra drag is gone and a person's contacts
    // are reported from the start.
    SetState(GravityState::Falling);
    if (m_Rigidbody) Push(m_Rigidbody, direction * (gravity * m_Mass * forceMultiplier), engine::Push::Impulse);
}

void GravityTarget::Fall(float deactivateAfter) {
    // Activating stops the deactivation timer, so it must happen before that timer is started
    // below.
    if (!m_IsActive) Activate();
    SetState(GravityState::Falling);
    if (deactivateAfter <= 0)
        Deactivate();
    else
        deactivationTimer.Run(deactivateAfter);
}

void GravityTarget::Pull(const App::PullInfo& pullInfo) {
    const auto body = HoldRigidbody();
    if (!body) return;
    PullInfo = pullInfo;
    if (!m_IsActive) Activate();
    m_LastTick = Time::PhysicsNow();
    // Assigned directly, so the hooks of `SetState` do not run and a pull out of a hover keeps the
    // drag of the hover.
    m_State = GravityState::Pulling;
    OnPull();
    // Scaling by mass turns the modifier into a speed: 5 on an 80 kg body is an impulse of 400,
    // which adds 5 m/s towards the goal.
    Push(body, (PullInfo.PullToPosition - body->Position()).Unit() * (PullInfo.InitialImpulseModifier * m_Mass),
         engine::Push::Impulse);
}

void GravityTarget::Update(float deltaTime) {
    const auto self = weak_from_this().lock();
    m_LastTick = Time::PhysicsNow();
    if (!m_Rigidbody) return Deactivate();
    // If the hook leads to a reset, the state becomes `None` and none of the branches below
    // touches the missing body.
    OnUpdate(deltaTime);
    if (m_State == GravityState::Pulling)
        UpdatePulling(deltaTime);
    else if (m_State == GravityState::ZeroGravity)
        UpdateZeroGravity();
    else if (m_State == GravityState::Rising)
        UpdateRising();
    if (deactivationTimer.Done()) {
        deactivationTimer.Stop();
        Deactivate();
    }
}

void GravityTarget::UpdateRising() {
    // Compares the distance of the previous step with the largest so far. For distances 0.3, 0.5
    // and 0.48 the maximum stays 0.5, and the step after 0.48 starts the hover. The initial lowest
    // value keeps the first step from ending the rise.
    if (lastDistance > distance) return SetState(GravityState::ZeroGravity);
    distance = Distance(origin, m_Rigidbody->Position());
    lastDistance = std::max(lastDistance, distance);
}

void GravityTarget::UpdateZeroGravity() {
    const auto body = HoldRigidbody();
    if (!body) return;
    // Makes the body bob around the hover point. At or above it the force carries 0.9 of the
    // weight, so the body sinks slowly. Below it a random wait of 1 to 2 seconds starts, after
    // which 1.1 lifts it again. The height test comes second so that it overrules a finished
    // timer.
    if (liftTimer.Done()) liftMultiplier = 1.1f;
    if (body->Position().y >= zeroGravityPoint.y)
        liftMultiplier = 0.9f;
    else if (!liftTimer.InProgress())
        liftTimer.Run(engine::Random::Range(1.0f, 2.0f));
    Push(body, Vector3::Up * (m_Mass * engine::Physics::Gravity().Length() * liftMultiplier), engine::Push::Force);
}

void GravityTarget::UpdatePulling(float deltaTime) {
    const auto body = HoldRigidbody();
    if (!body) return;
    const Vector3 way = PullInfo.PullToPosition - body->Position();
    // With a multiplier of 100 and a step of 0.02 s, a near body accelerates at 9.81 × 100 × 0.02,
    // about 19.6 m/s², and one beyond the radius at about 98.
    const float boost = way.Length() > PullInfo.IncreaseForceRadius ? 5 : 1;
    Push(body, way.Unit() * (PullInfo.PullingForceMultiplier * m_Mass * gravity * deltaTime * boost),
         engine::Push::Force);
}

const AbilityClips& GravityTarget::KillSounds() const {
    // Static because the method returns a reference, which must outlive the call.
    static const AbilityClips none;
    return none;
}

void GravityTarget::PlaySound(const engine::Held<engine::AudioClip>& clip) const { PlayOneShotSafe(Audio, clip); }
void GravityTarget::PlayImpactSound() const { PlaySound(GetRandomElement(ImpactSounds)); }
void GravityTarget::PlayKillSound() const { PlaySound(GetRandomElement(KillSounds())); }

void GravityTarget::OnCollisionHit(const engine::Contact& collision) {
    const auto self = weak_from_this().lock();
    // Calls a copy, because the callback may clear `CollisionHit` while it runs, as a throw does
    // after its impact.
    if (const CollisionCallback callback = CollisionHit) callback(*this, collision);
}

std::string GravityTarget::ToString() const { return m_Owner ? m_Owner->Name() : "GravityTarget"; }

bool ContainsOwner(const GravityTargetList& targets, const Ref<engine::Sceneling>& owner) {
    return targets.Find([&](const GravityTargetPtr& target) { return target && target->Owner() == owner; });
}

void TickTargets(GravityTargetList& targets, float deltaTime) {
    for (size_t i = targets.size(); i-- > 0;) {
        // An update can run callbacks that shorten the list, so the index is checked again. The
        // copied pointer keeps the target alive even if its entry disappears. One that ends during
        // its update is removed on the next tick.
        if (i >= targets.size()) continue;
        const GravityTargetPtr target = targets[i];
        if (target && target->IsActive())
            target->Update(deltaTime);
        else
            targets.RemoveAt(i);
    }
}

}
