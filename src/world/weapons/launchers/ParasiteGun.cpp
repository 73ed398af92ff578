/*
 * Fires a parasite that flies straight until it hits something, then rides on a victim's head. The
 * projectile has two states, told apart by m_Target: without one it moves and casts for hits, with
 * one it waits for the victim's end. StickOnAgentTarget makes the change, for a person hit
 * directly or a rider thrown off a vehicle. Both states end in Despawn, whose handler bursts the
 * parasite and lets go of the victim. The gun only shows or hides the model that stands for the
 * loaded shot.
 */
#include "world/weapons/launchers/ParasiteGun.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Skeleton.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/ChallengeTypeExt.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/HitZone.h"
#include "world/crime/CrimeManager.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/projectiles/EffectsManager.h"
#include "world/sound/AudioManager.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::ParasiteGun) { ENGINE_FIELD(kranionBullet); }
ENGINE_DESCRIBE(App::ParasiteGunBullet) {
    ENGINE_FIELD(explodeClip);
    ENGINE_FIELD(explosionBlueprint);
    ENGINE_FIELD(m_BulletSpeed);
}

namespace App {

using engine::Ref, engine::Vector3;

void ParasiteGun::OnInitialize() {
    ProjectileWeapon::OnInitialize();
    kranionBullet->SetActive(false);
}

void ParasiteGun::OnArm() {
    ProjectileWeapon::OnArm();
    // The ammo can be spent when the gun is drawn, and then the model stays hidden until the
    // reload is done.
    kranionBullet->SetActive(Ammo() > 0);
}

void ParasiteGun::OnShoot(const Ref<engine::Sceneling>& outer) {
    ProjectileWeapon::OnShoot(outer);
    kranionBullet->SetActive(false);
}

void ParasiteGunBullet::OnSpawn() {
    const auto parasite = Sceneling();
    parasite->SetParent({});
    const auto& aim = m_GameplayDirector->VirtualTarget();
    // Restores the flight scale too, since a parasite that has clung to a victim was enlarged.
    parasite->SetLocalPose(m_StartPos, engine::Quaternion::Look(aim->DirectionFrom(m_StartPos, aim->GetDirection())),
                           m_FlightScale);
    m_AnimTimer = 0;
}

void ParasiteGunBullet::OnUpdate(float deltaTime) {
    // IsEmpty asks whether a target was ever set, not whether it still exists. A victim that has
    // vanished thus leads to UpdateTarget, which despawns the parasite, and not back into flight.
    m_Target.IsEmpty() ? UpdateMovement(deltaTime) : UpdateTarget(deltaTime);
}

void ParasiteGunBullet::UpdateMovement(float deltaTime) {
    const float step = m_BulletSpeed * deltaTime;
    // The cast covers the whole step before the move, or a fast parasite would pass through thin
    // things: at 100 metres per second and 60 frames it moves about 1.7 metres a frame.
    const engine::RayHit hit =
        engine::Physics::CastSphere(Position(), 0.1f, Forward(), step,
                                    {.layers = m_LayerMask, .hitsTriggers = false, .without = SparedBy(m_Owner)});
    SetPosition(Position() + Forward() * step);
    if (!hit) return;
    // A hit zone takes the hit, and the agent and vehicle handlers decide what follows. Anything
    // else ends the flight.
    if (const auto zone = hit.collider->FindComponent<HitZone>())
        zone->Hit(GetHitData(hit));
    else
        Despawn();
}

void ParasiteGunBullet::OnVehicleHitZoneHit(const Ref<VehicleComponents>& vehicle, const Ref<HitZone>&,
                                            const HitData&) {
    // A vehicle can't be a host itself, so without a rider the parasite is finished.
    if (const auto rider = ThrowOffRider(vehicle))
        StickOnAgentTarget(rider);
    else
        Despawn();
}

void ParasiteGunBullet::StickOnAgentTarget(const Ref<Agent>& agent) {
    // The pose on the head, for a parasite of the reference scale.
    constexpr float ReferenceScale = 0.15f, Growth = 1.35f;
    constexpr Vector3 Offset{-0.06482564f, 0.08070196f, -0.01770065f}, Angles{-6.092f, -80.659f, -2.789f};
    if (!agent) return;
    Choke(agent);
    Provoke(agent, m_AgentOwner, DamageTypes::Shot);
    // Looked up before this parasite is attached to the head, or it would find itself and never be
    // the first.
    m_IsFirst = !agent->FindInChildren<ParasiteGunBullet>();
    if (const auto head = agent->Animator()->Bone(engine::HumanBone::Head)) {
        Sceneling()->SetParent(head);
        const Vector3 scale = Sceneling()->LocalScale();
        // The offset follows the size: at scale 0.15 it is used as it stands, at 0.3 it is
        // doubled. Growth then enlarges the parasite, from 0.15 to about 0.2.
        Sceneling()->SetLocalPose(Offset * (scale.x / ReferenceScale), engine::Quaternion::Euler(Angles),
                                  scale * Growth);
    }
    m_Target = agent;
    agent->Despawned().Add(this, &ParasiteGunBullet::OnTargetDespawned);
    agent->Yell();
}

void ParasiteGunBullet::UpdateTarget(float deltaTime) {
    if (!m_Target) return Despawn();
    m_AnimTimer -= deltaTime;
    // The victim chokes again after a random pause of 0.3 to 1 second, so that several victims
    // don't move in step.
    if (m_AnimTimer < 0) {
        Choke(m_Target);
        m_AnimTimer = engine::Random::Range(0.3f, 1.0f);
    }
    if (m_Target->IsAlive()) return;
    // Later parasites on the same victim despawn without reporting, or one death would count
    // several times.
    if (m_IsFirst) {
        ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this,
                                    ChallengeTypeExt::ToPeopleChallengeType(GunType::ParasiteGun, true));
        if (const auto crimes = m_GameplayDirector->GetManager<CrimeManager>())
            crimes->MarkCrime(CrimeType::KillPerson, 0);
    }
    Despawn();
}

void ParasiteGunBullet::OnTargetDespawned(const Ref<Agent>& agent) {
    if (agent == m_Target) Despawn();
}

void ParasiteGunBullet::OnDespawn() {
    // Must precede the clearing of m_Target, which Burst reads to choose the direction of the
    // effect.
    if (IsSpawned()) Burst();
    // Unsubscribed while the victim is still known, so that his despawning doesn't reach a
    // parasite that has left him.
    if (m_Target) m_Target->Despawned().RemoveAll(this);
    m_Target = {};
}

void ParasiteGunBullet::Burst() {
    if (const auto& audio = m_GameplayDirector->AudioManager()) audio->Play(explodeClip, Position(), 10, 100);
    const auto& effects = m_GameplayDirector->EffectsManager();
    const auto effect = effects ? effects->GetEffect(explosionBlueprint) : nullptr;
    if (!effect) return;
    effect->Activate(Position());
    // On a victim the effect points along the parasite's up axis, in flight along its path.
    effect->Sceneling()->SetForward(m_Target ? Sceneling()->Up() : Forward());
}

}
