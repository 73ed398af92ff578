/*
 * Runs a head's swelling, burst and recovery on one victim at a time. SetTarget checks the victim,
 * hangs the effect on his neck and schedules Explosion; until then OnFrame scales the head bone
 * along the pulse curve. Explosion shrinks the head to nothing and deals the damage, but the
 * effect stays on the neck. Restore, called by the agent's events, gives the head its size back
 * and returns the effect, whether or not the burst has happened.
 */
#include "world/projectiles/explosions/HeadExplosion.h"
#include "engine/animation/Animator.h"
#include "engine/core/Payload.h"
#include "engine/render/Renderer.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/melee/LimbController.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/weapons/WeaponBase.h"

ENGINE_DESCRIBE(App::HeadExplosion) {
    ENGINE_FIELD(extraBlood);
    ENGINE_FIELD(headPulse);
    ENGINE_FIELD(audioHeadPumping);
    ENGINE_FIELD(meshRenderer);
    ENGINE_FIELD(explosionTime);
}

namespace App {

using engine::HumanBone, engine::Ref, engine::Vector3;

void HeadExplosion::OnObjectCreated() {
    Sceneling()->SetLocalScale(Vector3::One);
    if (const auto animator = FindComponent<engine::Animator>()) animator->SetTrigger("Prepare");
    Sceneling()->SetActive(false);
}

void HeadExplosion::SetTarget(const Ref<engine::Sceneling>& victim, const Ref<WeaponBase>& weapon, float seconds,
                              bool isPumping) {
    if (inProgress) return;
    // Without a PlayerAnimatorHandler the ragdoll is not looked up, so the victim is refused below
    // for want of a neck.
    const auto ragdoll =
        victim->FindComponent<PlayerAnimatorHandler>() ? victim->FindComponent<RagdollHelper>() : nullptr;
    headTransform = ragdoll ? ragdoll->GetBoneTransform(HumanBone::Head) : nullptr;
    const auto neck = ragdoll ? ragdoll->GetBoneTransform(HumanBone::Neck) : nullptr;
    const auto limbs = victim->FindComponent<LimbController>();
    const bool isCutOff = limbs && !limbs->IsPossibleCutBone(HumanBone::Head);
    // An inactive head is being inflated or has burst: this effect would take its size, or a stump's, for the original
    // one.
    if (!neck || !headTransform || !headTransform->IsActiveSelf() || isCutOff) return ReturnOrDestroy(Sceneling());

    inProgress = true;
    agent = victim->FindComponent<Agent>();
    m_Aggressor = weapon->Owner();
    weaponSettings = weapon->Settings();
    Sceneling()->SetParent({});
    // Set while there is no parent, so it is a world scale of one before the neck's own scale
    // plays a part.
    Sceneling()->SetLocalScale(Vector3::One);
    Sceneling()->SetParent(neck);
    // Has to be read before the first pulse; OnFrame multiplies it and Restore writes it back.
    iniHeadScale = headTransform->LocalScale();
    time = 0;
    if (const auto melee = m_Aggressor ? m_Aggressor->FindComponent<MeleeWeaponController>() : nullptr)
        melee->TryDoLongScream(agent->Health(), agent->Audio());

    if (audioHeadPumping) audioHeadPumping->SetActive(isPumping);
    // Also marks the head as taken: another effect's SetTarget sees it inactive and gives up.
    headTransform->SetActive(false);
    ShowBurst(false);
    Sceneling()->SetActive(true);
    // The handle lets Restore call off a burst that is still to come. 2 seconds are taken as they
    // are, 0 gives the authored time.
    m_Burst = CallLater(seconds > 0 ? seconds : explosionTime, [this] { Explosion(); });
    agent->Despawned().AddUnique(this, &HeadExplosion::Restore);
    agent->Resurrected().AddUnique(this, &HeadExplosion::Restore);
    agent->Respawned().AddUnique(this,
                                 &HeadExplosion::Restore); // the spawner takes the dead too when the pool is empty
}

void HeadExplosion::OnFrame(float deltaTime) {
    // Starts the pulse over after a second, dropping the rest: 0.98 + 0.05 becomes 0, not 0.03.
    time = time + deltaTime > 1 ? 0 : time + deltaTime;
    Sceneling()->SetLocalPosition({Sceneling()->LocalScale().x * -0.09f, 0, 0});
    Sceneling()->SetLocalRotation({});
    // Relative to the original size, so the growth does not add up: a curve value of 0.3 gives 1.3
    // times that size in any frame.
    if (inProgress) headTransform->SetLocalScale(iniHeadScale * (1 + headPulse.At(time)));
}

void HeadExplosion::ShowBurst(bool hasBurst) {
    if (extraBlood) extraBlood->SetActive(hasBurst);
    if (meshRenderer) meshRenderer->SetEnabled(hasBurst);
}

void HeadExplosion::Explosion() {
    // Stops the pulse in OnFrame, which would otherwise undo the zero scale set below.
    inProgress = false;
    if (const auto animator = FindComponent<engine::Animator>()) animator->SetTrigger("Explosion");
    ShowBurst(true);
    if (audioHeadPumping) audioHeadPumping->SetActive(false);
    headTransform->SetLocalScale({});
    PlaySafe(FindComponent<engine::AudioSource>());
    const auto health = agent->Health();
    // Deals the full maximum, not what is left: a victim with 30 of 100 takes 100.
    health->ApplyDamage(health->MaxHealth(), DamageTypes::Explosion, m_Aggressor, weaponSettings->m_GunType,
                        weaponSettings->m_WeaponDamage.m_CrimeMultiplier);
}

void HeadExplosion::Restore() {
    m_Burst.Cancel();
    inProgress = false;
    headTransform->SetLocalScale(iniHeadScale);
    headTransform->SetActive(true);
    ShowBurst(false);
    // Unsubscribed before the return, so that this agent's later events cannot disturb the
    // effect's next use.
    agent->Despawned().Remove(this, &HeadExplosion::Restore);
    agent->Resurrected().Remove(this, &HeadExplosion::Restore);
    agent->Respawned().Remove(this, &HeadExplosion::Restore);
    ReturnOrDestroy(Sceneling());
}

}
