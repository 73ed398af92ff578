/*
 * Runs a timed reaction on an injected victim and deals its damage when the time is up. Activate
 * binds the victim, picks animation, length and damage by the kind of fit, and starts the timers;
 * OnFrame then polls them for the scream, the vomit effect and the end. Finish ends a fit with its
 * damage, Release without it. As the object is pooled, Release has to undo what Activate attached:
 * the despawn handler, the victim's references, the timers and the effect's parent.
 */
#include "world/weapons/melee/CrazyVaccineController.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/math/Random.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/ai/IAIEntityBT.h"
#include "world/characters/Agent.h"
#include "world/characters/FearData.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/vehicles/drivers/ThrowOutSounds.h"

ENGINE_DESCRIBE(App::CrazyVaccineController) {
    ENGINE_FIELD(vomitEffect);
    ENGINE_FIELD(audioChoke);
    ENGINE_FIELD(damageDance);
    ENGINE_FIELD(damageChoke);
    ENGINE_FIELD(damageBees);
    ENGINE_FIELD(damageFlee);
    ENGINE_FIELD(damageVomit);
    ENGINE_FIELD(screamIntervalFrom);
    ENGINE_FIELD(screamIntervalTo);
}

namespace App {

using engine::Random;
using engine::Ref;

namespace {

// The fits share this value and differ by their animation ID. It is nonzero, and InjectingJab
// refuses a victim whose Choke is not 0, so no jab infects him again meanwhile.
constexpr int VaccineChoke = 801;
// The animator's "KOAnimationID" of each fit
constexpr float DanceAnimation = 2, ChokeAnimation = 3, VomitAnimation = 4, BeesAnimation = 5;

}

void CrazyVaccineController::Activate(const Ref<engine::Sceneling>& target, ActionType fit,
                                      const Ref<engine::Sceneling>& injector) {
    playerAnimatorHandler = target->FindComponent<PlayerAnimatorHandler>();
    health = target->FindComponent<Health>();
    if (!playerAnimatorHandler || !health) return Release();
    if (health->Agent) health->Agent->Despawned().Add(this, &CrazyVaccineController::Release);
    actionType = fit;
    aggresor = injector;
    // Has to come before the switch: TryFrighten passes this object's position on in the fear
    // data.
    Sceneling()->SetPosition(target->Position());
    playerAnimatorHandler->SetChoke(VaccineChoke);

    switch (fit) {
    case ActionType::Dance:
        playerAnimatorHandler->SetKOAnimationID(DanceAnimation);
        return StartFit(11, damageDance, false);
    case ActionType::Choke:
        playerAnimatorHandler->SetKOAnimationID(ChokeAnimation);
        return StartFit(5.17f, damageChoke, true);
    case ActionType::Bees:
        playerAnimatorHandler->SetKOAnimationID(BeesAnimation);
        return StartFit(Random::Range(4.0f, 8.0f), damageBees, true);
    // A victim without an AI cannot be frightened; his damage is then 0, and Finish skips it.
    case ActionType::Flee: return StartFit(Random::Range(4.0f, 14.0f), TryFrighten() ? damageFlee : 0, true);
    case ActionType::Vomit: StartVomiting(3.17f); return StartFit(3.17f, damageVomit, false);
    }
}

void CrazyVaccineController::StartFit(float seconds, float damage, bool screams) {
    durationTimer.Run(seconds);
    damageOnExit = damage;
    // With the default interval the scream comes at most 3 seconds in, before the shortest
    // screaming fit ends at 4.
    if (screams) screamTimer.Run(Random::Range(screamIntervalFrom, screamIntervalTo));
}

bool CrazyVaccineController::TryFrighten() const {
    const auto ai = health->FindComponent<IAIEntityBT>();
    if (ai)
        ai->SetFear({FearType::ForceFear, Sceneling()->Position(),
                     aggresor ? aggresor->FindComponent<IAttackableObject>() : nullptr, float(engine::Time::Now())});
    return bool(ai);
}

void CrazyVaccineController::StartVomiting(float seconds) {
    const auto head = playerAnimatorHandler->Animator()->Bone(engine::HumanBone::Head);
    // Without a head bone or an effect the vomit timer is not started, which lets OnFrame use
    // vomitEffect unchecked. The fit and its damage go on regardless.
    if (!head || !vomitEffect) return;
    playerAnimatorHandler->SetKOAnimationID(VomitAnimation);
    vomitEffect->SetPose(head->Position() + engine::Vector3::Up * 0.075f, health->Sceneling()->Rotation());
    vomitEffect->SetParent(head);
    vomitEffect->SetActive(true);
    vomitTimer.Run(seconds);
}

void CrazyVaccineController::OnFrame(float) {
    // An idle object in the pool gets no further than this.
    if (!durationTimer.Running()) return;
    if (!health) return Release();
    if (durationTimer.Done()) return Finish();
    if (screamTimer.Done()) {
        // Stopped and not started again, so a fit has one scream at most.
        screamTimer.Stop();
        if (!health->Dead()) Scream();
    }
    if (vomitTimer.Done()) {
        vomitTimer.Run(Random::Range(1.0f, 2.5f));
        vomitEffect->SetActive(!vomitEffect->IsActiveSelf());
    }
}

void CrazyVaccineController::Scream() const {
    const auto audio = health->FindComponent<engine::AudioSource>();
    const auto sounds = health->FindComponent<ThrowOutVictimSounds>();
    if (!audio || !sounds) return;
    if (actionType == ActionType::Choke && !audio->IsPlaying()) PlayRandom(audio, audioChoke);
    if (actionType == ActionType::Bees || actionType == ActionType::Flee) sounds->Play();
}

// Release clears the victim's references, hence the two local copies; damageOnExit and aggresor
// outlast it and are still read below. Setting Choke to 0 at the end lets a jab infect a survivor
// again.
void CrazyVaccineController::Finish() {
    if (!health) return;
    const auto victim = health;
    const auto animator = playerAnimatorHandler;
    Release(); // first: the damage may despawn him
    if (damageOnExit > 0) victim->ApplyDamage(damageOnExit, DamageTypes::Punch, aggresor, {}, 0);
    animator->SetChoke(0);
}

void CrazyVaccineController::Release() {
    if (health && health->Agent) health->Agent->Despawned().Remove(this, &CrazyVaccineController::Release);
    health = nullptr;
    playerAnimatorHandler = nullptr;
    for (DurationTimer* timer : {&durationTimer, &screamTimer, &vomitTimer}) timer->Stop();
    // The effect may hang on the victim's head, and has to come back before this object serves the
    // next victim.
    if (vomitEffect) {
        vomitEffect->SetActive(false);
        vomitEffect->SetParent(Sceneling(), false);
    }
    ReturnOrDestroy(Sceneling());
}

}
