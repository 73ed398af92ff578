/*
 * Lends out the properties of a target in layers. Each guard shares a State with the HeldBody on
 * the target, so a hold can be ended from either side. The setters push a claim there, and for
 * each object and property the HeldBody keeps one way back to the original and a pile of claims,
 * of which the top one is in force. A release takes the hold off the list first, then pops its
 * claims, and runs its own undo steps last.
 */
#include "world/characters/ragdoll/BodyHold.h"
#include "engine/core/Describe.h"
#include "engine/physics/Wheel.h"
#include "foundation/app/Tags.h"
#include "world/characters/Agent.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RigidbodyHelper.h"
#include "world/interaction/Triggers.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

using engine::Body;
using engine::Ref;
using engine::Sceneling;

namespace {

/// Flags, so that a group can be restored with one mask.
enum HeldProperty : uint32_t {
    Kinematic = 1,
    Gravity = 2,
    Drag = 4,
    AngularDrag = 8,
    Frozen = 16,
    DetectionMode = 32,
    ColliderEnabled = 64,
    ComponentEnabled = 128,
    Parent = 256,
    Scale = 512,
    // The two masks are for Pop only. An Override carries one single flag, because Push and
    // IsOverridden compare it with ==.
    BodyProperties = Kinematic | Gravity | Drag | AngularDrag | Frozen | DetectionMode,
    AllProperties = ~0u
};

}

/// The holds on one target and what they have overridden. Added by the first hold; stays for later ones.
class HeldBody final : public engine::Component {
    ENGINE_TYPE(HeldBody)
public:
    using Action = std::function<void()>;
    // The hold is an identity here: its address is compared and not followed. A release pops the
    // claims while somebody still owns the State, so an address cannot be taken over by a newer
    // hold.
    struct Claim {
        const BodyHold::State* hold;
        Action apply;
    };
    // Between calls there is at least one claim, since Push adds one and Pop removes the entry
    // together with its last. Pop relies on that when it asks for the last claim.
    struct Override {
        Ref<engine::Object> object;
        HeldProperty property;
        Action restore;
        engine::List<Claim> claims; ///< the last one is in force
    };

    void Push(const BodyHold::State& hold, const Ref<engine::Object>& object, HeldProperty property, Action apply,
              Action restore);
    void Pop(const BodyHold::State& hold, uint32_t properties);
    bool IsOverridden(const Ref<engine::Object>& object, HeldProperty property) const {
        return m_Overrides.Find([&](const Override& o) { return o.object == object && o.property == property; });
    }
    void ReleaseAll();

    engine::List<std::shared_ptr<BodyHold::State>> holds;

private:
    void OnObjectDisabled() override;
    void OnObjectDestroyed() override { ReleaseAll(); }

    engine::List<Override> m_Overrides;
};

// Owned by both the guard and HeldBody::holds. When the target's side ends the hold, the guard
// still has its State and sees from the empty `held` that it is lost. Copying is forbidden because
// the address identifies the claims and s_Count counts objects. That count includes released
// states which a guard still keeps, which does no harm: it only decides whether a search is
// worthwhile.
struct BodyHold::State {
    State() { ++s_Count; }
    ~State() { --s_Count; }
    State(const State&) = delete;
    void Release();

    Ref<HeldBody> held; ///< empty once released
    std::function<void()> onLost;
    engine::List<std::function<void()>> undo;
    bool blocksDespawn = false;
    bool blocksStandUp = false;
    static inline int s_Count = 0; ///< of holds in the game: mostly nobody is held
};

void HeldBody::Push(const BodyHold::State& hold, const Ref<engine::Object>& object, HeldProperty property, Action apply,
                    Action restore) {
    Override* entry = m_Overrides.Find([&](const Override& o) { return o.object == object && o.property == property; });
    // Only the first claim brings the way back. What a later hold reads as original is already the
    // value of an earlier one: if the first turns gravity off, the second records "off", and its
    // `restore` is dropped here.
    if (!entry) entry = &m_Overrides.Add({object, property, std::move(restore), {}});
    // A hold has one claim for each property. Setting it again replaces the old claim and puts the
    // new one on top, even over holds that came later.
    entry->claims.RemoveAll([&](const Claim& claim) { return claim.hold == &hold; });
    entry->claims.Add({&hold, apply});
    // The argument is called and not the copy in the entry, as hooks run by it may change
    // m_Overrides and leave `entry` pointing nowhere.
    apply();
}

// Only the end of the claim in force changes anything. Say the drag was 1, hold A sets 0 and then
// hold B sets 5. If A ends first, the drag stays 5, and the end of B restores 1. If B ends first,
// A's 0 is applied again. A hold without a claim in an entry leaves it as it is.
void HeldBody::Pop(const BodyHold::State& hold, uint32_t properties) {
    // Collected first: restoring a parent or a component runs hooks, which may take or release holds.
    engine::List<std::pair<Ref<engine::Object>, Action>> actions;
    // Backwards, so that removing an entry does not shift those still to come, and what was
    // overridden last is restored first.
    for (size_t i = m_Overrides.size(); i-- > 0;) {
        Override& entry = m_Overrides[i];
        if (!(entry.property & properties)) continue;
        const bool wasInForce = entry.claims.Last().hold == &hold;
        entry.claims.RemoveAll([&](const Claim& claim) { return claim.hold == &hold; });
        if (wasInForce) actions.Add({entry.object, entry.claims.IsEmpty() ? entry.restore : entry.claims.Last().apply});
        if (entry.claims.IsEmpty()) m_Overrides.RemoveAt(i);
    }
    for (const auto& [object, action] : actions)
        if (object) action();
}

void HeldBody::ReleaseAll() {
    // A copy, because each release removes its hold from the list. It also keeps the states alive
    // until their callbacks have run.
    const auto all = holds;
    for (size_t i = all.size(); i-- > 0;) {
        // Taken out before the release, which clears it. It is called afterwards, when the
        // holder's guard is already empty and he may take a new hold. If one callback releases
        // another hold of this list, that one's onLost is cleared and it is not told.
        const auto onLost = std::exchange(all[i]->onLost, {});
        all[i]->Release();
        if (onLost) engine::Guarded(this, "a lost hold", onLost);
    }
}

void HeldBody::OnObjectDisabled() {
    // A power may hide a person or vehicle and keep it; these tell us themselves when they despawn.
    if (!Sceneling()->IsActiveSelf() && (FindComponent<Agent>() || FindComponent<VehicleComponents>())) return;
    ReleaseAll();
}

// All fields are emptied before anything runs, so a second or nested call finds no body and
// returns. The hold leaves the list before its claims are popped: hooks that run during the
// restoring no longer find it with IsHeld.
void BodyHold::State::Release() {
    onLost = {};
    const Ref<HeldBody> body = std::exchange(held, {});
    auto steps = std::exchange(undo, {});
    if (!body) return;
    body->holds.RemoveAll([this](const auto& hold) { return hold.get() == this; });
    body->Pop(*this, AllProperties);
    while (!steps.IsEmpty()) steps.TakeLast()();
}

namespace {

// Both values are copied into the actions, and `original` is read by the caller before the new
// value is applied. Callers have to make sure that the hold and the object exist.
template <class T, class Value, class Set>
void Override(const std::shared_ptr<BodyHold::State>& hold, const Ref<T>& object, HeldProperty property, Value original,
              Value value, Set set) {
    hold->held->Push(
        *hold, object, property, [=] { std::invoke(set, *object, value); },
        [=] { std::invoke(set, *object, original); });
}

/// The ragdoll switches the colliders and bodies of a person itself. If he fell or rose during a hold, the recorded
/// value is stale: the returned function gives the one that fits his present state.
std::function<bool()> OriginalFlag(const Ref<Sceneling>& target, const engine::Component& component, bool original) {
    const auto ragdoll = target->FindComponent<RagdollHelper>();
    const bool isLimb = component.Sceneling()->Tag() == Tags::RagdollPart;
    const bool isCollider = dynamic_cast<const engine::Collider*>(&component);
    const bool isSwitched =
        isCollider ? isLimb || component.Sceneling() == target : isLimb && dynamic_cast<const Body*>(&component);
    if (!ragdoll || !isSwitched) return [original] { return original; };
    // Matches RagdollHelper::SetKinematic: a limb's collider is on while he lies, the root's
    // colliders are on while he stands, and a limb's body is kinematic while he stands.
    const bool whenDown = isLimb && isCollider;
    return [=, wasDown = ragdoll->VeryRagdolled()] {
        // Somebody is seized standing, with a limb's collider off. If he lies when the hold ends,
        // both sides below are true and the collider comes on; if he still stands, the recorded
        // "off" returns.
        if (!ragdoll || ragdoll->VeryRagdolled() == wasDown) return original;
        return ragdoll->VeryRagdolled() == whenDown;
    };
}

// Without a `lock` any hold will do. The count is asked first and spares the search for the
// component while there are no holds.
bool AnyHold(const Ref<Sceneling>& target, bool BodyHold::State::* lock) {
    const auto held = target && BodyHold::State::s_Count > 0 ? target->FindComponent<HeldBody>() : nullptr;
    return held && std::ranges::any_of(held->holds, [&](const auto& hold) { return !lock || (*hold).*lock; });
}

}

// Without a target the guard stays empty and `onLost` is dropped. The HeldBody outlives its holds,
// so a vehicle's event may be linked already; hence AddUnique.
BodyHold::BodyHold(const Ref<Sceneling>& target, std::function<void()> onLost) {
    if (!target) return;
    const auto held = target->FindOrAdd<HeldBody>();
    if (const auto vehicle = target->FindComponent<VehicleComponents>())
        vehicle->Despawned().AddUnique(held.Get(), &HeldBody::ReleaseAll);
    m_State = std::make_shared<State>();
    m_State->held = held;
    m_State->onLost = std::move(onLost);
    held->holds.Add(m_State);
}

// The old hold ends when `previous` goes out of scope, after the new one is in place. Callbacks of
// the old release therefore see the new hold in this guard.
BodyHold& BodyHold::operator=(BodyHold&& other) noexcept {
    BodyHold previous;
    previous.m_State = std::exchange(m_State, std::move(other.m_State));
    return *this;
}

BodyHold::~BodyHold() {
    if (m_State) engine::Guarded(m_State->held.Get(), "the end of a hold", [this] { Release(); });
}

Ref<Sceneling> BodyHold::Target() const { return m_State && m_State->held ? m_State->held->Sceneling() : nullptr; }

// The guard is emptied first, so undo steps that look at it find nothing held. The local pointer
// keeps the State alive when it leaves the target's list.
void BodyHold::Release() {
    if (const auto state = std::exchange(m_State, {})) state->Release();
}

BodyHold& BodyHold::BlockDespawn(bool isBlocked) {
    if (m_State) m_State->blocksDespawn = isBlocked;
    return *this;
}

BodyHold& BodyHold::BlockStandUp(bool isBlocked) {
    if (m_State) m_State->blocksStandUp = isBlocked;
    return *this;
}

BodyHold& BodyHold::SetKinematic(const Ref<Body>& body, bool isKinematic) {
    if (!*this || !body) return *this;
    // The hero may enter or leave a seat meanwhile, so what his body was before says nothing about afterwards.
    const auto hero = isKinematic && Target()->Tag() == Tags::Player ? body->FindComponent<RigidbodyHelper>() : nullptr;
    if (hero) {
        // The HeldBody is named as holder, not the single hold. Two holds that both make him
        // kinematic thus share one holder, and the helper gets `false` once, when the last claim
        // goes.
        m_State->held->Push(
            *m_State, body, Kinematic, [hero, holder = m_State->held] { hero->SetKinematic(true, holder); },
            [hero, holder = m_State->held] { hero->SetKinematic(false, holder); });
        return *this;
    }
    const auto original = OriginalFlag(Target(), *body, body->IsKinematic());
    // The root of somebody who has fallen meanwhile stays kinematic until he rises.
    const auto ragdoll = body->FindComponent<RagdollHelper>();
    m_State->held->Push(
        *m_State, body, Kinematic, [=] { body->SetKinematic(isKinematic); },
        [=] { body->SetKinematic(original() || (ragdoll && ragdoll->VeryRagdolled())); });
    return *this;
}

BodyHold& BodyHold::SetUsesGravity(const Ref<Body>& body, bool usesGravity) {
    if (*this && body) Override(m_State, body, Gravity, body->UsesGravity(), usesGravity, &Body::SetUsesGravity);
    return *this;
}

BodyHold& BodyHold::SetDrag(const Ref<Body>& body, float drag) {
    if (*this && body) Override(m_State, body, Drag, body->Drag(), drag, &Body::SetDrag);
    return *this;
}

BodyHold& BodyHold::SetAngularDrag(const Ref<Body>& body, float drag) {
    if (*this && body) Override(m_State, body, AngularDrag, body->AngularDrag(), drag, &Body::SetAngularDrag);
    return *this;
}

BodyHold& BodyHold::SetFrozen(const Ref<Body>& body, engine::Freeze frozen) {
    if (*this && body) Override(m_State, body, Frozen, body->Frozen(), frozen, &Body::SetFrozen);
    return *this;
}

BodyHold& BodyHold::SetDetection(const Ref<Body>& body, engine::Detection detection) {
    if (*this && body) Override(m_State, body, DetectionMode, body->Detection(), detection, &Body::SetDetection);
    return *this;
}

BodyHold& BodyHold::MakeKinematic() {
    if (!*this) return *this;
    engine::List<Ref<Body>> bodies;
    Target()->FindAllInChildren(bodies);
    // The limbs of a standing person are switched off by his ragdoll and are therefore passed
    // over.
    for (const auto& body : bodies)
        if (body->IsEnabled()) SetKinematic(body, true);
    return *this;
}

BodyHold& BodyHold::SetEnabled(const Ref<engine::Component>& component, bool isEnabled) {
    if (!*this || !component) return *this;
    // OriginalFlag answers for a limb's body whether it is kinematic, which is the opposite of its
    // being enabled, so a body keeps the recorded value.
    const auto original = component.Is<Body>() ? [was = component->IsEnabled()] { return was; }
                                               : OriginalFlag(Target(), *component, component->IsEnabled());
    // Colliders have a flag of their own, by which RestoreColliders can give them back while other
    // components stay switched.
    m_State->held->Push(
        *m_State, component, component.Is<engine::Collider>() ? ColliderEnabled : ComponentEnabled,
        [=] { component->SetEnabled(isEnabled); }, [=] { component->SetEnabled(original()); });
    return *this;
}

BodyHold& BodyHold::DisableColliders(bool withTriggers) {
    if (!*this) return *this;
    engine::List<Ref<engine::Collider>> colliders;
    Target()->FindAllInChildren(colliders, true);
    for (const auto& collider : colliders) {
        // A collider that is off without any hold gets no claim. That includes the limbs of a
        // standing person: ragdoll him first if they are meant.
        if (collider.Is<engine::Wheel>() || (collider->IsTrigger() && !withTriggers)) continue;
        // One that another hold has switched off must stay off when that hold ends first.
        if (collider->IsEnabled() || m_State->held->IsOverridden(collider, ColliderEnabled))
            SetEnabled(collider, false);
    }
    return *this;
}

BodyHold& BodyHold::SetParent(const Ref<Sceneling>& parent) {
    const auto target = Target();
    if (target)
        Override(m_State, target, Parent, target->Parent(), parent,
                 [](Sceneling& object, const Ref<Sceneling>& to) { object.SetParent(to ? to : nullptr); });
    return *this;
}

BodyHold& BodyHold::SetLocalScale(const Ref<Sceneling>& object, engine::Vector3 scale) {
    if (*this && object) Override(m_State, object, Scale, object->LocalScale(), scale, &Sceneling::SetLocalScale);
    return *this;
}

// Takes back this hold's claims only; the hold itself, its locks and its undo steps remain.
void BodyHold::RestoreBodies() {
    if (*this) m_State->held->Pop(*m_State, BodyProperties);
}
void BodyHold::RestoreDrag() {
    if (*this) m_State->held->Pop(*m_State, Drag);
}
void BodyHold::RestoreColliders() {
    if (*this) m_State->held->Pop(*m_State, ColliderEnabled);
}
void BodyHold::RestoreParent() {
    if (*this) m_State->held->Pop(*m_State, Parent);
}

BodyHold& BodyHold::WatchContacts(const Ref<Body>& body, engine::LayerMask layers,
                                  std::function<void(const engine::Contact&)> onContact) {
    if (!*this || !body) return *this;
    const auto detector = body->Sceneling()->AddComponent<CollisionDetector>();
    detector->LayerMask = layers;
    // The weak pointer keeps the detector from prolonging the life of the State. Contacts that
    // still arrive after the release are dropped, as `held` is empty by then.
    detector->OnCollision = [state = std::weak_ptr(m_State),
                             onContact = std::move(onContact)](CollisionDetector& source) {
        if (const auto hold = state.lock(); hold && hold->held) onContact(source.Collision);
    };
    return OnRelease([detector] {
        if (detector) detector->Destroy();
    });
}

// On an empty guard the step is dropped, not run.
BodyHold& BodyHold::OnRelease(std::function<void()> undo) {
    if (*this) m_State->undo.Add(std::move(undo));
    return *this;
}

bool BodyHold::IsHeld(const Ref<Sceneling>& target) { return AnyHold(target, nullptr); }
bool BodyHold::IsDespawnBlocked(const Ref<Sceneling>& target) { return AnyHold(target, &State::blocksDespawn); }
bool BodyHold::IsStandUpBlocked(const Ref<Sceneling>& target) { return AnyHold(target, &State::blocksStandUp); }

void BodyHold::ReleaseAll(const Ref<Sceneling>& target) {
    if (const auto held = target ? target->FindComponent<HeldBody>() : nullptr) held->ReleaseAll();
}

}

ENGINE_DESCRIBE(App::HeldBody) {}
