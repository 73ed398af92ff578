/*
 * Flies a widening electric arc forward and ends the flight at the first thing the arc touches.
 * OnSpawn aims it from m_StartPos by way of the virtual target. OnUpdate then advances in short
 * steps, and at each of them CalculatePosition spreads the balls before HitTest sweeps the gap
 * between them. The overrides for struck agents and vehicles lead to HitAgent, which knocks the
 * victim down and paralyses him.
 */
#include "world/weapons/special/ElectricBullet.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/HitZone.h"
#include "world/hits/Hits.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/ImpactEffectsManager.h"
#include "world/sound/AudioManager.h"
#include "world/weapons/VirtualTarget.h"
#include "world/weapons/special/HitReactions.h"

ENGINE_DESCRIBE(App::ElectricBullet) {
    ENGINE_FIELD(effectBlueprint);
    ENGINE_FIELD(impactBlueprintRef);
    ENGINE_FIELD(leftBall);
    ENGINE_FIELD(rightBall);
    ENGINE_FIELD(lightningPivotTransform);
    ENGINE_FIELD(expansionCurve);
    ENGINE_FIELD(sound);
    ENGINE_FIELD(forwardSpeed);
    ENGINE_FIELD(baseWidth);
}

namespace App {

using engine::Ref, engine::Vector3;

namespace {

constexpr float ArcRadius = 0.2f; ///< metres

}

void ElectricBullet::OnSpawn() {
    Sceneling()->SetParent({});
    Sceneling()->SetPose(m_StartPos, engine::Quaternion::Look(
                                         m_GameplayDirector->VirtualTarget()->DirectionFrom(m_StartPos, Forward())));
    for (const auto& part : {leftBall, rightBall, lightningPivotTransform}) part->SetActive(true);
    CalculatePosition();
}

void ElectricBullet::OnDespawn() {
    for (const auto& part : {leftBall, rightBall, Sceneling()}) part->SetLocalPosition({});
}

void ElectricBullet::OnUpdate(float deltaTime) {
    // The arc tests across the flight, not along it: long frames are split so that it cannot skip a person.
    for (float left = deltaTime * forwardSpeed; left > 0; left -= 2 * ArcRadius) {
        // At 15 m/s a frame of 0.1 s covers 1.5 m, flown as steps of 0.4, 0.4, 0.4 and 0.3 m. The
        // width is renewed after each step because HitTest reads the balls' positions.
        SetPosition(Position() + Forward() * std::min(left, 2 * ArcRadius));
        CalculatePosition();
        if (!HitTest()) continue;
        // If the hit has already despawned the bullet, the closing effects and a second Despawn
        // must not follow.
        if (!IsSpawned()) return;
        m_GameplayDirector->AudioManager()->Play(sound, {}, 10, 100);
        if (m_ImpactManager) m_ImpactManager->SpawnCustom(impactBlueprintRef, Position(), Vector3::Up);
        return Despawn();
    }
}

void ElectricBullet::CalculatePosition() {
    // With m_MaxRange 50 the spread is complete after 15 m, so 7.5 m gives a progress of 0.5. A
    // range of zero keeps progress at 0 instead of dividing by it.
    const float progress = m_MaxRange > 0 ? std::min(1.0f, Distance(Position(), m_StartPos) / (0.3f * m_MaxRange)) : 0;
    const float width = baseWidth * expansionCurve.At(progress);
    leftBall->SetLocalPosition({-width / 2, 0, 0});
    rightBall->SetLocalPosition({width / 2, 0, 0});
    lightningPivotTransform->SetLocalScale({width, 1, 1});
}

// The sweep runs along Right(), so the balls must stay on the local x axis. A solid collider
// without a HitZone also counts as a hit and ends the flight, but receives no hit data.
bool ElectricBullet::HitTest() {
    const Vector3 from = leftBall->Position();
    const engine::Filter filter{.layers = m_LayerMask, .hitsTriggers = false, .without = m_Owner};
    const engine::RayHit hit = engine::Physics::CastSphere(from, ArcRadius, Sceneling()->Right(),
                                                           Distance(from, rightBall->Position()), filter);
    if (const auto zone = hit ? hit.collider->FindComponent<HitZone>() : nullptr) {
        zone->Hit(GetHitData(hit));
        return true;
    }
    return bool(hit);
}

void ElectricBullet::OnVehicleHitZoneHit(const Ref<VehicleComponents>& vehicle, const Ref<HitZone>&, const HitData&) {
    if (const auto rider = ThrowOffRider(vehicle)) HitAgent(rider);
}

void ElectricBullet::HitAgent(const Ref<Agent>& agent) {
    // The knock-down comes before Paralyze, whose spasm and scream loops run only while the
    // ragdoll reports Ragdolled().
    KnockDown(agent, engine::Random::Range(3.0f, 10.0f));
    agent->Sceneling()->FindOrAdd<ElectricPistolSpasm>()->Paralyze(agent, m_AgentOwner);
    const auto hips = HipsOf(agent);
    if (const auto effect = hips ? m_GameplayDirector->EffectsManager()->GetEffect(effectBlueprint) : nullptr)
        effect->Activate(hips->Position(), hips);
}

}
