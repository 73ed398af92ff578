/*
 * Carries impaled people on a spear, and makes it fly and stick. In the hand, Impale gives a
 * victim a record that shares its index with a slot, and OnLateFrame keeps him at that slot, in
 * flight too. Throw frees the body, and CollisionHit then decides whether the spear passes, stabs
 * or sticks; somebody stabbed in flight becomes the host it hangs on and takes no slot. OnReset
 * must come before a reuse, as it releases the holds on victims and host and stops the flight.
 */
#include "world/weapons/thrown/SpearWeapon.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Payload.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Layers.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/damage/MeleeWeaponTrigger.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/hits/Hits.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/weapons/WeaponBase.h"

ENGINE_DESCRIBE(App::SpearSlot) { ENGINE_FIELD(m_Transform); }
ENGINE_DESCRIBE(App::SpearThrowDetection) {}

ENGINE_DESCRIBE(App::SpearWeapon) {
    ENGINE_FIELD(spearThrowDetection);
    ENGINE_FIELD(spearSlots);
    ENGINE_FIELD(bloodBlueprint);
    ENGINE_FIELD(throwForce);
    ENGINE_FIELD(throwSounds);
    ENGINE_FIELD(impactSounds);
    ENGINE_FIELD(weaponMeshCollider);
}

namespace App {

using engine::Body, engine::Ref, engine::Time, engine::Vector3;

namespace {

/// Marks somebody who hangs on a spear, by the layer of his hips.
constexpr int ImpaledLayer = Layers::AreaBorder;

/// Light as a feather and in nobody's way, until the hold ends.
void SetRigidBodyMass(BodyHold& hold, const Ref<engine::Sceneling>& hips) {
    engine::List<Ref<Body>> bodies;
    hips->FindAllInChildren(bodies);
    for (const auto& body : bodies) {
        // The old values are captured before they are changed below. The body may be gone when the
        // hold ends, hence the test.
        hold.OnRelease([body, mass = body->Mass(), layer = body->Sceneling()->Layer(), collides = body->Collides()] {
            if (!body) return;
            body->SetMass(mass);
            body->Sceneling()->SetLayer(layer);
            body->SetCollides(collides);
        });
        // A body of 10 kg counts as 0.01 kg until the release puts the 10 back.
        body->SetMass(body->Mass() / 1000);
        body->Sceneling()->SetLayer(ImpaledLayer);
        body->SetCollides(false);
    }
}

}

void SpearWeapon::OnObjectCreated() {
    stinged.resize(spearSlots.Count());
    spearThrowDetection->CollisionHit.Add(this, &SpearWeapon::CollisionHit);
}

void SpearWeapon::OnObjectDisabled() {
    // Overwriting a record ends its hold, which gives the bodies back their mass, layer and
    // collisions.
    for (Stinged& victim : stinged) victim = {};
    m_Host.Release();
}

void SpearWeapon::OnReset() {
    OnObjectDisabled();
    SetFlying(false);
    destroyTimer.Stop();
}

void SpearWeapon::SetFlying(bool isFlying) {
    flying = isFlying;
    spearThrowDetection->Sceneling()->SetActive(isFlying);
    for (const auto& collider : weaponMeshCollider) collider->SetEnabled(isFlying);
    FindComponent<Body>()->SetKinematic(!isFlying);
    FindComponent<Body>()->SetInterpolated(isFlying);
}

Ref<MeleeWeaponTrigger> SpearWeapon::GetWeaponMelleeCollider() const {
    return FindInChildren<MeleeWeaponTrigger>(true);
}

// Victims

const SpearSlot* SpearWeapon::GetFreeSlot() const {
    const auto free = std::ranges::find_if(stinged, [](const Stinged& victim) { return !victim.target; });
    return free == stinged.end() ? nullptr : &spearSlots[int(free - stinged.begin())];
}

int SpearWeapon::VictimCount() const {
    return int(std::ranges::count_if(stinged, [](const Stinged& victim) { return bool(victim.target); }));
}

bool SpearWeapon::CanImpale(const Ref<engine::Sceneling>& victim) const {
    const auto hips = victim->IsActive() ? HipsOf(victim) : nullptr;
    // The layer test turns away somebody who already hangs on a spear, this one or another.
    return hips && hips->Layer() != ImpaledLayer && GetFreeSlot();
}

void SpearWeapon::Impale(const Ref<engine::Sceneling>& victim) {
    if (!CanImpale(victim)) return;
    // Slots and records run in parallel, so the distance from the first slot is the record's
    // index: the third slot gives 2. CanImpale has made sure that a slot is free.
    Stinged& record = stinged[GetFreeSlot() - &spearSlots[0]];
    RagdollHelper::TryDoRagdoll(victim, true); // for good: he stays down when he drops off
    record = {BodyHold(victim), HipsOf(victim), Time::Now()};
    record.target.BlockDespawn().BlockStandUp().SetKinematic(record.hips->FindComponent<Body>(), true);
    // The record has to be filled first: the hold that will restore the bodies is the one stored
    // in it.
    SetRigidBodyMass(record.target, record.hips);
    ReportImpaling();
}

void SpearWeapon::ReportImpaling() {
    ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this, ChallengeType::ImpalePeopleWithSpear);
}

void SpearWeapon::OnLateFrame(float) {
    if (destroyTimer.Done()) {
        OnReset();
        return ReturnOrDestroy(Sceneling());
    }
    for (int i = 0; i < spearSlots.Count(); ++i) {
        Stinged& victim = stinged[i];
        if (!victim.target) continue;
        const Vector3 position = spearSlots[i].m_Transform->Position();
        victim.target.Target()->SetPosition(position);
        victim.hips->SetPose(position, spearSlots[i].m_Transform->Rotation());
        TryScream(victim, spearSlots[i]);
    }
}

void SpearWeapon::TryScream(Stinged& victim, const SpearSlot& slot) const {
    if (flying || Time::Now() < victim.nextScream) return;
    // The wait is set before voice and health are checked, so a dead or mute victim is looked at
    // once in 5 to 10 s and not each frame.
    victim.nextScream = Time::Now() + engine::Random::Range(5.0f, 10.0f);
    const auto voice = victim.target.Target()->FindComponent<HumanFireManager>();
    if (const auto health = voice ? voice->FindComponent<Health>() : nullptr; health && !health->Dead())
        PlayRandom(slot.m_Transform->FindComponent<engine::AudioSource>(), voice->GetYellClips());
}

// Flight

void SpearWeapon::Throw(Vector3 direction, const Ref<WeaponBase>& weapon) {
    if (flying) return;
    m_Thrower = weapon->Owner();
    m_Settings = weapon->Settings();
    Sceneling()->SetParent({});
    // From a level pose this dips the point by about 27 degrees, as 0.5 down is added to 1
    // forward. It turns the model; the push below follows direction.
    Sceneling()->SetForward(Sceneling()->Forward() + Vector3::Down * 0.5f);
    SetFlying(true);
    const Vector3 toMiddle = m_Thrower ? m_Thrower->Right() * -3 : Vector3::Zero;
    // A throw along (0, 0, 1) pushes with (0, 0.2, 1) times throwForce, plus 3 towards the
    // thrower's left.
    FindComponent<Body>()->AddForce((direction + Vector3::Up * 0.2f) * throwForce + toMiddle, engine::Push::Impulse);
    PlayRandom(FindComponent<engine::AudioSource>(), throwSounds);
    destroyTimer.Run(15);
}

void SpearWeapon::CollisionHit(const Ref<engine::Collider>& collider) {
    constexpr auto Solid = LayerMasks::Of({Layers::Ground, Layers::Climbable, Layers::NotClimb});
    if (!flying || !IsHittable(collider, engine::LayerMask{~0u}, m_Thrower)) return;
    const auto object = collider->Sceneling();
    const Vector3 position = Sceneling()->Position();
    const Struck struck = Identify(collider);
    Dent(collider, AwayFrom(position, collider) * 0.5f);
    // Sticking ends the flight, so further contacts fall out at the first test.
    if (Solid.Has(object->Layer())) return SetHitToCollider(object);
    if (Burst(collider, position)) return;

    if (struck.IsCreature()) {
        const auto hips = HipsOf(struck.object);
        if (struck.object->Layer() == Layers::Player || (hips && hips->Layer() == ImpaledLayer)) return;
        // With a full load the spear knocks people down, though not for good, instead of stabbing
        // them.
        GetFreeSlot() ? StabEnemy(struck.health) : RagdollHelper::TryDoRagdoll(struck.object, false);
    } else if (const auto rider = ThrowOffRider(struck.vehicle)) {
        StabEnemy(rider->Health());
    } else if (struck.vehicle && object->Layer() == Layers::Impact) {
        KeepHost(struck.object);
        WeaponDamageHelper::ApplyDamage(struck.health, m_Settings, m_Thrower);
    }
    // Still flying here means that nobody was stabbed. The damage may have removed the object, so
    // it is tested again before the spear sticks to it.
    if (flying && object && object->IsActive() && object->Layer() == Layers::Impact) SetHitToCollider(object);
}

void SpearWeapon::StabEnemy(const Ref<Health>& health) {
    const auto hips = health && m_Thrower ? HipsOf(health->Sceneling()) : nullptr;
    if (!hips) return;
    // Asked before the damage below, after which a living victim could count as dead.
    if (!health->Dead()) ReportImpaling();
    health->ApplyDamage(health->MaxHealth(), DamageTypes::Punch, m_Thrower, {}, 0);
    KeepHost(health->Sceneling());
    // Moved to the hips before SetHitToCollider fixes it, so it sits in the body and not where the
    // contact happened.
    Sceneling()->SetPosition(hips->Position());
    SetHitToCollider(hips);
    SpawnTimed(bloodBlueprint, hips->Position(), engine::Quaternion::Look(m_Thrower->Position() - hips->Position()), 4);
}

void SpearWeapon::KeepHost(const Ref<engine::Sceneling>& host) {
    m_Host = BodyHold(host);
    // Keeps the host from being despawned while the spear hangs on it; OnObjectDisabled lets it
    // go.
    m_Host.BlockDespawn();
}

void SpearWeapon::SetHitToCollider(const Ref<engine::Sceneling>& host) {
    // The body turns kinematic before it is attached, otherwise physics would go on moving it away
    // from the host.
    SetFlying(false);
    StickTo(Sceneling(), host);
    PlayRandom(FindComponent<engine::AudioSource>(), impactSounds);
}

}
