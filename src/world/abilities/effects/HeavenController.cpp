/*
 * Lifts a person or a vehicle in steps driven by the number of hits. Damage counts the hits and
 * starts two timers with the first one; OnFrame then reads the count and the timers to choose
 * between waiting, taking hold of the body, hovering, rising and giving up. A person is knocked
 * down first, because it is his ragdoll's hips that are moved, while a vehicle is moved whole. The
 * hold on the body lasts until ResetStates, which the end of the climb, a heal and the destruction
 * of the component lead to.
 */
#include "world/abilities/effects/HeavenController.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/hits/Hits.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::HeavenController) {}

namespace App {

using engine::Vector3;

constexpr int HitsToRise = 4;

void HeavenController::OnObjectCreated() {
    owner = FindComponent<Agent>();
    if (!owner) ownerVehicleComponents = FindComponent<VehicleComponents>();
}

void HeavenController::Damage(float power, const Clips& alelujaClips,
                              const engine::Held<engine::Blueprint>& travelEffect, bool vehicle) {
    isVehicle = vehicle;
    speedTravel += power;
    ++hitCount;
    if (!travelParticle) {
        travelParticle = SpawnTimed(travelEffect, Sceneling()->Position(), {}, 0);
        if (travelParticle) travelParticle->SetActive(false);
    }
    // Also true for the first hit after Hang, which sets the count back to 0 but keeps the hold
    // and the lifted body.
    if (hitCount == 1) {
        timeToHeavenTimer.Run(1.5f);
        timeToDestroyTimer.Run(40);
        if (!isVehicle) RagdollWithAleluja();
        iniPosition = Sceneling()->Position();
        if (!m_Hold) m_Hold = BodyHold(Sceneling(), [this] { ResetStates(); }); // he may hang there from last time
        m_Hold.BlockDespawn(!isVehicle);
    }
    if (hitCount == 1 || hitCount == HitsToRise)
        PlayOneShotSafe(FindComponent<engine::AudioSource>(), GetRandomElement(alelujaClips));
}

void HeavenController::RagdollWithAleluja() {
    if (const auto enemy = owner.As<EnemyAgent>()) ThrowOutDriver(enemy->GetVehicle());
    const auto health = owner->Health();
    if (!health || health->Dead()) return;
    // Hooked up before the blow, so that a later heal lets go of him. A target without health or
    // already dead gets neither the hook nor the damage.
    health->OnResetHeal().AddUnique(this, &HeavenController::ResetStates);
    health->ApplyDamageFromPlayer(health->MaxHealth(), DamageTypes::Punch);
}

void HeavenController::OnFrame(float deltaTime) {
    if (hitCount == 0) return;
    // After 40 seconds four hits or fewer give up, even during the climb; a fifth hit lets it go
    // on.
    if (timeToDestroyTimer.Done() && hitCount <= HitsToRise) return Hang();
    if (!timeToHeavenTimer.Done()) return;
    if (!m_Lifted) return StoreBody();
    if (hitCount >= HitsToRise) return Rise(deltaTime);
    // One hit hovers 1 metre above the start, two 1.3 and three 1.6, approached at half a metre a
    // second.
    const Vector3 hoverPoint = iniPosition + Vector3::Up * (0.7f + 0.3f * float(hitCount));
    m_Lifted->SetPosition(MoveTowards(m_Lifted->Position(), hoverPoint, 0.5f * deltaTime));
}

void HeavenController::StoreBody() {
    const auto ragdoll = isVehicle ? nullptr : owner->GetAgentComponent<RagdollHelper>();
    // Tried again each frame until the ragdoll is ready; m_Lifted stays empty so long.
    if (!isVehicle && !(ragdoll && ragdoll->VeryRagdolled())) return;
    m_Lifted = isVehicle ? Sceneling() : ragdoll->hipsBone;
    // On his back: the belly points along the hips' z axis.
    if (!isVehicle) m_Lifted->SetEulerAngles({-90, 90, 0});
    const auto body = m_Lifted->FindComponent<engine::Body>();
    m_Hold.SetKinematic(body, true).SetUsesGravity(body, false).BlockStandUp();
}

void HeavenController::Hang() {
    hitCount = 0;
    m_Hold.BlockDespawn(false); // or he would hang there for good
}

void HeavenController::Rise(float deltaTime) {
    speedTravel += (isVehicle ? 100 : 50) * deltaTime;
    // Centimetres become metres here: at a speed of 200, a frame of 0.02 seconds climbs 0.04
    // metres. One frame climbs 2 at most.
    m_Lifted->Translate(Vector3::Up * std::min(2.0f, speedTravel / 100 * deltaTime), false);
    if (travelParticle) {
        travelParticle->SetPosition(m_Lifted->Position() + Vector3::Down);
        travelParticle->SetActive(true);
    }
    if (std::abs(m_Lifted->Position().y - iniPosition.y) <= (isVehicle ? 50 : 30)) return;
    // Comes before the despawn, as the hold blocks a person's despawn while it lasts.
    ResetStates();
    if (owner)
        owner->Despawn();
    else if (ownerVehicleComponents)
        ownerVehicleComponents->Despawn();
}

// May run again when idle, since it leaves everything empty or at zero.
void HeavenController::ResetStates() {
    hitCount = 0;
    speedTravel = 0;
    ReturnOrDestroy(std::exchange(travelParticle, {}).Get());
    m_Hold.Release();
    m_Lifted = {};
    timeToHeavenTimer.Stop();
    timeToDestroyTimer.Stop();
    if (owner && owner->Health()) owner->Health()->OnResetHeal().Remove(this, &HeavenController::ResetStates);
}

}
