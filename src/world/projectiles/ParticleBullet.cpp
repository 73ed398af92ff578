/*
 * Flies a pooled bullet from its weapon to a first contact, then plays the burst and the choking
 * or pinning that may follow. Activate resets the last flight and, for fast bullets, casts a ray
 * that fixes the end point in advance. OnLateFrame moves the bullet, and both the trigger and the
 * arrival at that point end in OnColliderEnter, which locks it and asks the weapon for victims.
 * The weapon answers through Action, perhaps frames later, so the weapon and the flight are
 * checked again there.
 */
#include "world/projectiles/ParticleBullet.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/abilities/effects/ChokeHelper.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/interaction/Triggers.h"
#include "world/projectiles/DamageBase.h"
#include "world/projectiles/effects/SpawnTimed.h"

ENGINE_DESCRIBE(App::ParticleBullet) {
    ENGINE_FIELD(Speed);
    ENGINE_FIELD(explosionClip);
    ENGINE_FIELD(particleExplosion);
    ENGINE_FIELD(particleExplosionExtra);
    ENGINE_FIELD(fallDistance);
    ENGINE_FIELD(fallMultiplier);
    ENGINE_FIELD(choke);
    ENGINE_FIELD(pinLayerMask);
    ENGINE_FIELD(canPinToWall);
    ENGINE_FIELD(pinMaxDistance);
    ENGINE_FIELD(painMale);
    ENGINE_FIELD(painFemale);
    ENGINE_FIELD(notCollisionLayerMask);
}

namespace App {

using engine::Collider, engine::Physics, engine::RayHit, engine::Ref, engine::Vector3;

// The caller must have placed and turned the bullet already, because startPos and the aiming ray
// are taken from its pose here. The old pin is released before pinToPoint is cleared: OnLateFrame
// reads that point whenever m_Pin is held.
void ParticleBullet::Activate(const Ref<IParticleBulletWeapon>& weapon, engine::LayerMask layerMask, float seconds,
                              float range, const Ref<engine::Sceneling>& spared) {
    particleWeapon = weapon;
    m_Spared = spared;
    lifetime = seconds;
    targetLayerMask = layerMask;
    locked = preciseHit = false;
    SetEnabled(true);
    Sceneling()->SetParent({});
    m_Pin.Release();
    hips = {};
    ragdollInteractor = {};
    pinToPoint.reset();

    audioSource = FindComponent<engine::AudioSource>();
    FindComponent<Trigger>()->Enter = [this](const Ref<Collider>& collider) { OnColliderEnter(collider); };
    startPos = Sceneling()->Position();
    fallMultiplierCurrent = fallMultiplier;
    if (audioSource && audioSource->Clip()) audioSource->Play();
    // A fast bullet could jump over a thin collider between two frames: at 60 metres a second and
    // 30 frames a second it moves 2 metres a step. If the ray finds nothing, it flies freely and
    // relies on its trigger.
    if (Speed > 50) FindPrecisePoints(range);
}

void ParticleBullet::FindPrecisePoints(float range) {
    const Vector3 forward = Sceneling()->Forward();
    const RayHit aimed = Physics::CastRay(startPos, forward, range,
                                          {.layers = targetLayerMask, .hitsTriggers = false, .without = m_Spared});
    if (!aimed || IsIgnoredCollision(aimed.collider)) return;
    preciseHit = true;
    precisePoint = aimed.point;
    preciseCollider = aimed.collider;

    const RayHit wall =
        canPinToWall ? Physics::CastRay(startPos, forward, range, {.layers = pinLayerMask, .hitsTriggers = false})
                     : RayHit();
    // The wall must lie behind the victim and near him. With a victim at 10 metres and
    // pinMaxDistance at 5, a wall at 13 metres is taken, one at 15 is not.
    if (wall && !IsIgnoredCollision(wall.collider) && wall.distance > aimed.distance &&
        wall.distance < aimed.distance + pinMaxDistance)
        pinToPoint = wall.point;
}

bool ParticleBullet::IsIgnoredCollision(const Ref<Collider>& collider) const {
    return DamageBase::IsIgnoredCollision(collider, notCollisionLayerMask);
}

void ParticleBullet::OnColliderEnter(const Ref<Collider>& collider) {
    // Sensors, such as the reach of a person's fists, are not the person.
    if (locked || !collider || collider->IsTrigger() || !targetLayerMask.Has(collider->Sceneling()->Layer()) ||
        collider->Sceneling()->IsChildOf(m_Spared))
        return;
    // Locked before the weapon is asked, so that a second contact cannot start another round and
    // OnLateFrame stops the flight.
    locked = true;
    if (IsWeaponGone()) return;
    // The weapon answers over several frames: by then this bullet may be on its next flight.
    particleWeapon->ProcessTargets(collider, [flight = engine::LifeRef(Sceneling()), this](const Ref<Collider>& hit) {
        if (flight) Action(hit);
    });
}

// Runs once for each victim that the weapon reports, so the sound and explosions repeat for each.
// The collider may be empty; then only the choking is left out.
void ParticleBullet::Action(const Ref<Collider>& collider) {
    if (IsWeaponGone()) return;
    PlayOneShotSafe(audioSource, explosionClip);
    SpawnTimed(particleExplosion, Sceneling()->Position());
    SpawnTimed(particleExplosionExtra, Sceneling()->Position());
    if (const auto human = choke && collider ? collider->FindInParents<HumanAgent>() : nullptr)
        ChokeHelper::StartChoke(human, painFemale, painMale);
    if (canPinToWall) PreparePin();
}

void ParticleBullet::PreparePin() {
    const auto target = particleWeapon->LastHumanTarget();
    const auto ragdoll = target ? target->FindComponent<RagdollHelper>() : nullptr;
    if (!ragdoll) return;
    hips = ragdoll->hipsBone;
    // Hips 2 metres or more from the ragdoll's own position are not used, and he is neither
    // counted nor pinned.
    if (hips && Distance(hips->Position(), ragdoll->Position()) < 2) {
        ragdollInteractor = ragdoll->FindComponent<RagdollInteractor>();
        ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this, ChallengeType::ImpalePeopleWithCrossbow);
    } else {
        hips = {};
    }

    // Here, not on arrival: the trigger may meet him first, and the weapon may answer frames later.
    const auto body = hips ? hips->FindComponent<engine::Body>() : nullptr;
    // m_Pin is taken only after pinToPoint is known to be set, which OnLateFrame depends on. The
    // body is made kinematic so that physics does not work against the positions set there, and
    // standing up is held off for the bullet's lifetime.
    if (!body || !pinToPoint || !ragdollInteractor) return;
    m_Pin = BodyHold(target);
    m_Pin.SetKinematic(body, true).BlockStandUp();
    ragdollInteractor->SetStandUpTimer(lifetime);
}

void ParticleBullet::OnLateFrame(float deltaTime) {
    // Comes before the check of locked, since the bullet is already locked when it pins. Victim
    // and bullet move at ten times Speed: at 60 and 30 frames a second that is up to 20 metres a
    // frame, and MoveTowards stops them at the wall.
    if (m_Pin && hips) {
        const float step = Speed * 10 * deltaTime;
        hips->SetPosition(MoveTowards(hips->Position(), *pinToPoint, step));
        Sceneling()->SetPosition(MoveTowards(Sceneling()->Position(), *pinToPoint, step));
    }
    if (locked) return;
    if (preciseHit)
        FlyToPrecisePoint(deltaTime);
    else
        FlyAndFall(deltaTime);
}

void ParticleBullet::FlyToPrecisePoint(float deltaTime) {
    Sceneling()->SetPosition(MoveTowards(Sceneling()->Position(), precisePoint, Speed * deltaTime));
    // Arrival counts as a contact with the collider that the ray found, and passes the same filter
    // as the trigger. If the trigger came first, locked has already ended the flight.
    if (Distance(Sceneling()->Position(), precisePoint) < 0.01f) OnColliderEnter(preciseCollider);
}

void ParticleBullet::FlyAndFall(float deltaTime) {
    Sceneling()->Translate(Vector3::Forward * (Speed * deltaTime));
    // Flies straight until it is more than fallDistance from the start, then also drops. The drop
    // speeds up by 1 metre a second each second: from 2 it reaches 2.5 after half a second.
    if (fallDistance == 0 || Distance(Sceneling()->Position(), startPos) <= fallDistance) return;
    Sceneling()->Translate(Vector3::Down * (fallMultiplierCurrent * deltaTime));
    fallMultiplierCurrent += deltaTime;
}

}
