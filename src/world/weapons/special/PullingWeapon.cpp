/*
 * Grabs what a shot hits, drags it to a point before the muzzle and keeps it there. A shot picks
 * the target through SetTarget, OnUpdate moves it nearer frame by frame, and on arrival
 * OnTargetHolding is called once. ReleaseTarget undoes the grip and may be called at any time,
 * even with no target. VacuumGun uses the arrival to swallow: people at once, vehicles after a
 * shrinking routine that has a hold of its own and does not depend on the grip.
 */
#include "world/weapons/special/PullingWeapon.h"
#include "engine/animation/Skeleton.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/math/Math.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitZone.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/hits/Hits.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::PullingWeapon) { ENGINE_FIELD(m_PullingSpeed); }
ENGINE_DESCRIBE(App::VacuumGun) {
    ENGINE_FIELD(m_Effect);
    ENGINE_FIELD(m_FinishSound);
    ENGINE_FIELD(m_TubeRenderer);
    ENGINE_FIELD(m_TubePreviewMaterial);
}

namespace App {

using engine::Ref, engine::Vector3;

void PullingWeapon::OnShoot(const Ref<engine::Sceneling>& outer) {
    const engine::Filter filter{.layers = GetLayerMask(), .hitsTriggers = false, .without = SparedBy(Owner())};
    const engine::RayHit hit =
        engine::Physics::CastSphere(outer->Position(), 0.1f, m_AttackPosition->Forward(), Range(), filter);
    // A miss, or a hit on something without a HitZone, keeps the present target.
    if (!hit || !hit.collider->FindComponent<HitZone>()) return;
    const Struck struck = Unseat(Identify(hit.collider));
    SetTarget(struck.agent ? Target(struck.agent) : Target(struck.vehicle)); // a prop makes it let go
}

void PullingWeapon::SetTarget(const Target& newTarget) {
    // Repeated hits on the same target end here; otherwise each shot would restart the pull and
    // measure the target again.
    if (newTarget == m_Target) return;
    SetState(EState::None);
    if (m_Target) OnTargetLost(m_Target);
    ReleaseTarget();
    m_Target = newTarget;
    OnTargetSet(newTarget);
    if (!newTarget) return;

    // Made before the agent and vehicle steps below, because SetAgentTarget blocks standing up
    // through this hold.
    m_Hold = BodyHold(newTarget->Sceneling(), [this] { ReleaseTarget(); });
    m_Colliders.Clear();
    newTarget->Sceneling()->FindAllInChildren(m_Colliders);
    // Each collider's box is centred on zero before it is added, so the result is the largest size
    // on each axis, not the extent of the whole. Boxes of 2 x 1 x 1 and 1 x 2 x 1 give 2 x 2 x 1,
    // and a distance of 3 metres.
    engine::Bounds size = engine::Bounds::Around({}, {});
    for (const auto& collider : m_Colliders)
        if (collider->IsEnabled() && !collider->IsTrigger())
            size.Add(engine::Bounds::Around({}, collider->WorldBounds().Size()));
    m_Offset = size.Size().Length();
    // A starting value, which SetAgentTarget and SetVehicleTarget replace for their kinds.
    m_TargetDraggingPoint = GetDraggingPoint(newTarget);
    if (const auto agent = newTarget.As<Agent>())
        SetAgentTarget(agent);
    else if (const auto vehicle = newTarget.As<VehicleComponents>())
        SetVehicleTarget(vehicle);
}

Ref<engine::Sceneling> PullingWeapon::GetDraggingPoint(const Target& target) const { return target->Sceneling(); }

void PullingWeapon::SetAgentTarget(const Ref<Agent>& agent) {
    m_TargetDraggingPoint = agent->Sceneling();
    if (const auto ragdoll = agent->GetAgentComponent<RagdollHelper>()) {
        ragdoll->SetRagdolled(true);
        // A ragdoll is dragged by its hips, since its bones move under physics and no longer
        // follow the root object.
        m_TargetDraggingPoint = ragdoll->GetBoneTransform(engine::HumanBone::Hips);
    }
    m_Hold.BlockStandUp();
}

void PullingWeapon::SetVehicleTarget(const Ref<VehicleComponents>& vehicle) {
    vehicle->KickOffCurrentDriver(true, false);
    m_TargetDraggingPoint = vehicle->Sceneling();
}

void PullingWeapon::OnUpdate(float deltaTime) {
    FirearmWeapon::OnUpdate(deltaTime);
    // Passes a copy, because OnTargetHolding may release the target and empty m_Target while the
    // callee still uses it.
    if (m_Target && m_TargetDraggingPoint) PullTarget(Target(m_Target), deltaTime);
}

void PullingWeapon::PullTarget(const Target& target, float deltaTime) {
    const Vector3 aim = m_AttackPosition->Forward();
    const Vector3 holdPoint = m_AttackPosition->Position() + aim * m_Offset;
    const Vector3 away = m_TargetDraggingPoint->Position() - holdPoint;
    // Placed by hand, the body would otherwise gather the speed of a free fall.
    if (const auto body = m_TargetDraggingPoint->FindComponent<engine::Body>()) body->SetVelocity({});

    // Pulling goes on while the target is at least 0.25 metres off and roughly ahead; for a level
    // aim, 0.5 means within 60 degrees. At 20 metres per second a frame of 0.02 seconds moves it
    // 0.4 metres, so it can overshoot. It then lies on the near side, the dot product turns
    // negative, and it is placed on the hold point. Once holding, it is placed there every frame
    // and follows the aim.
    if (m_State != EState::Holding && away.Length() >= 0.25f && Dot(away.Unit().Flat(), aim.Flat()) >= 0.5f) {
        m_TargetDraggingPoint->Translate(-away.Unit() * (deltaTime * m_PullingSpeed), false);
        SetState(EState::Pulling);
        return;
    }
    m_TargetDraggingPoint->SetPosition(holdPoint);
    if (SetState(EState::Holding)) OnTargetHolding(target);
}

void PullingWeapon::ReleaseTarget() {
    // VacuumGun calls this in every frame without shooting, so the empty case must do nothing.
    if (m_Target.IsEmpty()) return;
    m_Hold.Release();
    // Called before m_Target is cleared, so that the override still receives the target.
    OnReleaseTarget(m_Target);
    m_TargetDraggingPoint = {};
    m_Target = {};
    SetState(EState::None);
}

void VacuumGun::OnInitialize() {
    PullingWeapon::OnInitialize();
    // Kept as the resting state, to which ResetParticleEffect returns after UpdateEffect has moved
    // and resized the suction.
    m_EffectPositionOrg = m_Effect->Sceneling()->LocalPosition();
    m_EffectRotationOrg = m_Effect->Sceneling()->LocalRotation();
    m_EffectShapeOrg = {m_Effect->m_Size, m_Effect->m_Radius, m_Effect->m_Thickness};
}

void VacuumGun::OnArm() {
    PullingWeapon::OnArm();
    PlaySafe(m_AudioSource);
}

void VacuumGun::OnDisarm() {
    PullingWeapon::OnDisarm();
    // Stops the shrinking first, so that a vehicle is not swallowed after the gun has been put
    // away.
    CancelScaleDown();
    ReleaseTarget();
}

void VacuumGun::OnUpdate(float deltaTime) {
    constexpr float IdlePitch = 0.3f, FullPitch = 3;
    PullingWeapon::OnUpdate(deltaTime);
    IsShooting() ? m_Effect->Play() : m_Effect->Stop();
    IsShooting() ? UpdateEffect() : ReleaseTarget();
    if (m_AudioSource)
        m_AudioSource->SetPitch(IsShooting() ? engine::Lerp(m_AudioSource->Pitch(), FullPitch, deltaTime * 5)
                                             : IdlePitch);
}

void VacuumGun::UpdateEffect() {
    if (!m_Target) return ResetParticleEffect();
    m_Effect->Sceneling()->SetPosition(m_Target->TargetPosition()->Position());
    SetParticleEffect({.startSize = 0.1f, .radius = 0.4f, .radiusThickness = 0.8f});
}

void VacuumGun::SetParticleEffect(const EffectShape& shape) {
    m_Effect->m_Size = shape.startSize;
    m_Effect->m_Radius = shape.radius;
    m_Effect->m_Thickness = shape.radiusThickness;
}

void VacuumGun::ResetParticleEffect() {
    m_Effect->Sceneling()->SetLocalPosition(m_EffectPositionOrg);
    m_Effect->Sceneling()->SetLocalRotation(m_EffectRotationOrg);
    SetParticleEffect(m_EffectShapeOrg);
}

void VacuumGun::SetAgentTarget(const Ref<Agent>& agent) {
    PullingWeapon::SetAgentTarget(agent);
    if (const auto fire = agent->GetAgentComponent<HumanFireManager>()) fire->PlayYell();
    if (const auto health = agent->Health()) health->ApplyDamage(1, DamageTypes::Punch, Owner(), {}, 0);
}

void VacuumGun::OnTargetHolding(const Target& target) {
    if (target.Is<Agent>()) return OnScaleDownCompleted(target);
    // Separate from m_Hold, so that the shrinking can go on when ReleaseTarget drops the grip.
    m_ScaleHold = BodyHold(target->Sceneling(), [this] { CancelScaleDown(); });
    m_ScaleRunlet = StartRunlet(ScaleDown_Runlet(target));
}

// Takes the target by value, since m_Target may be emptied between frames.
engine::Runlet VacuumGun::ScaleDown_Runlet(Target target) {
    constexpr float Smallest = 0.1f, ShrinkSpeed = 5;
    const auto object = target->Sceneling();
    // Each axis loses 5 per second and stops at 0.1, so a scale of 1 takes about 0.18 seconds. The
    // loop ends when the length is down to that of a vector with 0.1 on each axis.
    for (Vector3 scale = object->LocalScale(); scale.Length() > (Vector3::One * Smallest).Length();) {
        for (int axis = 0; axis < 3; ++axis)
            scale[axis] = std::max(Smallest, scale[axis] - engine::Time::Delta() * ShrinkSpeed);
        m_ScaleHold.SetLocalScale(object, scale);
        co_await engine::NextFrame();
    }
    OnScaleDownCompleted(target);
}

void VacuumGun::CancelScaleDown() {
    m_ScaleRunlet.Stop();
    m_ScaleHold.Release();
}

void VacuumGun::OnScaleDownCompleted(const Target& target) {
    // Drops the handle instead of stopping it, because for a vehicle this runs inside that very
    // routine. An empty handle also lets CanAttack return true again.
    m_ScaleRunlet = {};
    ReleaseTarget();
    // Both holds are let go before the target is killed or despawned, so a vehicle does not go
    // away at its shrunken size.
    m_ScaleHold.Release();
    const auto agent = target.As<Agent>();
    if (const auto health = agent ? agent->Health() : nullptr; health && health->IsBoss) {
        health->IsBoss = false;                      // neither that nor its shield saves it any more
        health->Kill(Owner(), DamageTypes::None, 0); // whoever has called it pays for its death, and removes it
    } else if (agent) {
        agent->Despawn();
    } else if (const auto vehicle = target.As<VehicleComponents>()) {
        vehicle->Despawn();
    }
    PlaySound(m_FinishSound);
    ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this, ChallengeType::HooverThingsWithVacuumGun);
}

void VacuumGun::OnActivatePreviewMode() {
    if (!m_TubeRenderer) return;
    if (!m_TubePreviewMaterial.IsSet())
        return engine::Log::Error("[m_TubePreviewMaterial] is NULL! This should NOT happen!");
    // Stored only the first time; a second activation in a row would otherwise keep the preview
    // material as the original.
    if (!m_TubeMaterialOrg) m_TubeMaterialOrg = m_TubeRenderer->SharedMaterial();
    m_TubeRenderer->SetMaterial(m_TubePreviewMaterial.Load());
}

void VacuumGun::OnDeactivatePreviewMode() {
    if (m_TubeRenderer && m_TubeMaterialOrg) m_TubeRenderer->SetMaterial(m_TubeMaterialOrg);
}

}
